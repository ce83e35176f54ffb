"""What players collect and buy: daubers, signs of leagues and tiers, boxes, piles of coins and gems."""
import things
from emoji import emoji
from shapes import circle, ellipse, blur, linear, moved, star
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

METALS = 'bronze', 'silver', 'gold', 'teal', 'purple', 'red'
BOXES = dict(common='silver', uncommon='green', rare='blue', epic='purple', legendary='gold', master='pink')

# Ever more stacks, the farthest first
COINS = ([(64, 112, 3)], [(44, 110, 3), (86, 114, 5)], [(64, 94, 6), (36, 112, 3), (92, 114, 4)],
         [(42, 92, 7), (86, 92, 6), (26, 112, 2), (64, 116, 4), (104, 114, 3)],
         [(64, 90, 7), (26, 98, 5), (102, 98, 6), (44, 114, 4), (86, 114, 3)],
         [(42, 90, 7), (88, 90, 7), (64, 96, 8), (24, 108, 4), (105, 108, 5), (46, 118, 4), (84, 118, 3)])
GEMS = ([(26, 40, 76)], [(2, 42, 70), (54, 50, 70)], [(30, 12, 70), (-2, 52, 68), (60, 52, 68)],
        [(2, 12, 66), (60, 12, 66), (-2, 54, 64), (66, 54, 64), (30, 52, 70)],
        [(31, -6, 66), (-2, 20, 64), (66, 20, 64), (-2, 58, 62), (68, 58, 62), (30, 52, 70)],
        [(31, -10, 64), (0, 6, 60), (66, 6, 60), (14, 32, 62), (52, 32, 62), (-2, 60, 62), (68, 60, 62), (30, 54, 70)])


def dauber(colour, thing):
    face = linear('#ffffff', '#e4eefc')
    return things.medal(PALETTES[colour], ellipse(64, 94, 24, 5, '#0a1c4a', opacity=.25) + emoji(thing, 29, 28, 70), face)


def sprites():
    for members in DAUBERS.values():
        for name, (colour, thing) in members.items():
            yield Sprite(f'daubers/{name}', 128, 128, dauber(colour, thing), 2)
            yield Sprite(f'round/daubers/{name}', 80, 80, moved(0, 0, dauber(colour, thing), scale=.625))
    for rank, metal in enumerate(METALS, 1):
        colours = PALETTES[metal]
        yield Sprite(f'badges/league-{rank}', 128, 128, things.shield(colours, things.raised(star(64, 62, 28, .52), colours[2])), 1.5)
        yield Sprite(f'badges/vip-{rank}', 128, 128, things.shield(colours, emoji('crown', 30, 26, 68)), 1.5)
    for rarity, colour in BOXES.items():
        front = things.raised(star(64, 84, 15, .52), PALETTES[colour][2], '#fff6bd')
        yield Sprite(f'boxes/{rarity}', 128, 128, things.box(PALETTES[colour], front), 1.5)
    for amount, (coins, gems) in enumerate(zip(COINS, GEMS), 1):
        shadow = ellipse(64, 118, min(58, 18 + 15 * amount), 8, '#02143a', opacity=.4, filter=blur(4))
        yield Sprite(f'store/coins-{amount}', 128, 132, shadow + things.coin_pile(coins), 1.5)
        yield Sprite(f'store/gems-{amount}', 128, 132, shadow + ''.join(emoji('gem-stone', *place) for place in gems), 1.5)
