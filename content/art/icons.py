"""Icons of things, taken as they are."""
from emoji import emoji
from sprites import Sprite

NAMES = '''
wrapped-gift party-popper four-leaf-clover love-letter bullseye trophy ticket shopping-cart money-bag gear gem-stone
crown locked high-voltage
'''


def sprites():
    for name in NAMES.split():
        yield Sprite(f'icons/{name}', 128, 128, emoji(name, 0, 0, 128))
