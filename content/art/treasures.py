"""What players collect: daubers, signs of tiers, boxes, the balls of the hourly bonus."""
import things
from emoji import emoji
from round import COLUMNS
from shapes import ellipse, group, linear, moved, polygon, silhouette, star, tag
from sprites import Sprite
from things import PALETTES

# A set for each stage, and one of the first hours
DAUBERS = dict(
    classic=dict(clover=('green', 'four-leaf-clover'), heart=('red', 'red-heart'), moon=('night', 'crescent-moon'), rainbow=('blue', 'rainbow')),
    cove=dict(parrot=('teal', 'parrot'), crab=('orange', 'crab'), pineapple=('gold', 'pineapple'), hibiscus=('pink', 'hibiscus')),
    castle=dict(unicorn=('purple', 'unicorn'), crown=('red', 'crown'), dragon=('green', 'dragon-face'), rose=('pink', 'rose')),
    magma=dict(dinosaur=('orange', 't-rex'), fire=('red', 'fire'), gem=('night', 'gem-stone'), bomb=('gold', 'bomb')),
    coral=dict(octopus=('blue', 'octopus'), turtle=('teal', 'turtle'), dolphin=('night', 'dolphin'), shell=('pink', 'spiral-shell')),
    aurora=dict(penguin=('blue', 'penguin'), bear=('teal', 'polar-bear'), snowman=('night', 'snowman'), snowflake=('purple', 'snowflake')))

# Of the tiers from Bronze to Diamond: each has the colour of its name.
METALS = 'bronze', 'silver', 'gold', 'green', 'red', 'blue'


def streak(name):
    """A ball of the hourly bonus, with its letter."""
    letter = tag('text', name.upper(), x=100, y=130, text_anchor='middle', font_family='Lilita One', font_size=92, fill='#14285a')
    return things.ball(PALETTES[COLUMNS[name]], 54, letter)


def dauber(colour, thing):
    face = linear('#ffffff', '#e4eefc')
    return things.medal(PALETTES[colour], ellipse(64, 94, 24, 5, '#0a1c4a', opacity=.25) + emoji(thing, 29, 28, 70), face)


def missing(thing):
    """A dauber that the player doesn't have yet: only the shape of its picture."""
    shape = group(emoji(thing, 29, 28, 70), filter=silhouette(.47, .55, .72))
    return things.medal(('#c9d5ee', '#8e9fc6', '#4c5a82'), shape, linear('#eef3ff', '#cfdaf0'))


def sprites():
    for members in DAUBERS.values():
        for name, (colour, thing) in members.items():
            yield Sprite(f'daubers/{name}', 128, 128, dauber(colour, thing), 2)
            yield Sprite(f'daubers/missing/{name}', 128, 128, missing(thing), 2)
            yield Sprite(f'round/daubers/{name}', 80, 80, moved(0, 0, dauber(colour, thing), scale=.625))
    for rank, metal in enumerate(METALS, 1):
        yield Sprite(f'badges/vip-{rank}', 128, 128, things.shield(PALETTES[metal], emoji('crown', 30, 26, 68)), 1.5)
    front = things.raised(star(64, 84, 15, .52), PALETTES['purple'][2], '#fff6bd')
    yield Sprite('boxes/epic', 128, 128, things.box(PALETTES['purple'], front), 1.5)
    for rarity, colour in ('epic', 'purple'), ('legendary', 'gold'):
        yield Sprite(f'boxes/open-{rarity}', 320, 320, things.open_box(PALETTES[colour]), 1.5)
    for name in COLUMNS:
        yield Sprite(f'badges/streak-{name}', 200, 200, streak(name), 1.2)
    unlit = polygon(star(100, 101, 32, .52), '#aebbd8', 8)
    yield Sprite('badges/streak-off', 200, 200, things.ball(('#6f86b8', '#33487e', '#18264e'), 54, unlit), 1.2)
