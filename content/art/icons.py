"""Icons: pictures of the package as they are, and what it lacks."""
import things
from emoji import emoji
from sprites import Sprite

NAMES = '''
alarm-clock balloon bell bullseye compass confetti-ball credit-card crown crystal-ball envelope fire fish gear
gem-stone globe-with-meridians handshake headphone heart-suit hourglass-done information key love-letter magic-wand money-bag
rocket shopping-bags shopping-cart speaker-high-volume stopwatch studio-microphone television ticket trophy unlocked warning
wrapped-gift 1st-place-medal 2nd-place-medal 3rd-place-medal backhand-index-pointing-up
'''
LARGE = 'carousel-horse ferris-wheel locked sleeping-face'
FIGURES = '''
carousel-horse castle circus-tent compass fish penguin snowflake snowman unicorn
'''
HEADS = '''
bear cat-face chipmunk dog-face fox frog hamster koala lion monkey-face mouse-face octopus owl panda penguin pig-face
rabbit-face raccoon tiger-face unicorn
'''


def team():
    """Three players, the middle one in front, with the faces that players have on the boards."""
    return emoji('panda', -2, 12, 76) + emoji('lion', 54, 12, 76) + emoji('fox', 22, 38, 86)


def sprites():
    yield Sprite('icons/team', 128, 128, team(), 2)
    yield Sprite('icons/chain', 112, 32, things.chain(4, things.PALETTES['silver']))
    yield Sprite('icons/chain-link', 42, 32, things.chain(1, things.PALETTES['silver']))
    for name in NAMES.split():
        yield Sprite(f'icons/{name}', 128, 128, emoji(name, 0, 0, 128))
    for name in LARGE.split():
        yield Sprite(f'icons/{name}', 128, 128, emoji(name, 0, 0, 128), 1.5)
    yield Sprite('icons/brick', 128, 128, things.brick(80, 112, 1.22))
    yield Sprite('lobby/bricks', 128, 128, things.bricks(), 1.6)
    yield Sprite('inbox/postbox', 512, 512, emoji('postbox', 0, 0, 512))
    yield Sprite('inbox/empty', 512, 512, emoji('open-mailbox-with-lowered-flag', 0, 0, 512))
    for name in FIGURES.split():  # beside the words of banners
        yield Sprite(f'lobby/{name}', 128, 128, emoji(name, 0, 0, 128), 1.6)
    for name in HEADS.split():
        yield Sprite(f'avatars/{name}', 128, 128, emoji(name, 0, 0, 128))
    yield Sprite('boards/trophy', 512, 512, emoji('trophy', 0, 0, 512))
