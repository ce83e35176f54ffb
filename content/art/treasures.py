"""What players collect: daubers, signs of tiers, boxes, the balls of the hourly bonus."""
import things
from emoji import emoji
from round import COLUMNS
from shapes import circle, ellipse, group, line, linear, moved, path, polygon, radial, silhouette, star, tag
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


def box_ticket():
    """128 x 128: it opens the golden box, which it shows."""
    outline = 'M14 30H114Q122 30 122 38V52A12 12 0 0 0 122 76V90Q122 98 114 98H14Q6 98 6 90V76A12 12 0 0 0 6 52V38Q6 30 14 30Z'
    light, base, dark = PALETTES['purple']
    b = path(outline, dark, transform='translate(0 6)') + path(outline, linear(light, base))
    b += line('M28 40V90M100 40V90', '#ffffff', 4, stroke_dasharray='1 9', opacity=.8)
    front = things.raised(star(64, 84, 15, .52), PALETTES['gold'][2], '#fff6bd')
    return group(b + moved(33, 26, things.box(PALETTES['gold'], front), scale=.5), transform='rotate(-12 64 64)')


def crown():
    """512 x 440, of gold: the crown of the Grand jackpot."""
    tips = (46, 132, 27), (256, 50, 34), (466, 132, 27)
    body = 'M84 372L48 146L160 238L256 62L352 238L464 146L428 372Q256 420 84 372Z'
    band = 'M76 330Q256 380 436 330L428 392Q256 440 84 392Z'

    def outline(colour, width, down=0):
        edge = dict(stroke=colour, stroke_width=width, stroke_linejoin='round')
        return moved(0, down, path(body, colour, **edge), path(band, colour, **edge), *(circle(x, y, r + width / 2 - 4, colour) for x, y, r in tips))

    b = outline('#ffffff', 34) + outline('#8c3e00', 14, 8)
    b += path(body, linear('#fff08a', '#ffc21e', '#f08a00'), stroke='#ffd23f', stroke_width=8, stroke_linejoin='round')
    b += path('M256 62L352 238L464 146L428 372Q342 394 256 396Z', '#e27800', opacity=.3)
    b += path('M66 176L82 300M250 104L196 214', stroke='#fffde0', stroke_width=13, stroke_linecap='round', opacity=.85)
    b += path(band, linear('#fff6a8', '#ffb814', '#e27800')) + path('M84 340Q256 388 428 340', stroke='#fffde0', stroke_width=7, stroke_linecap='round', opacity=.9)
    for x, y, r in tips:
        b += circle(x, y, r, radial('#fffde0', '#ffd23f', '#f08a00', cx=.38, cy=.3, r=.75))
    for x, y, r, light, dark in ((256, 386, 27, '#ff9ac4', '#c2145c'), (158, 378, 19, '#8fe0ff', '#0e62c8'), (354, 378, 19, '#8fe0ff', '#0e62c8')):
        b += circle(x, y, r + 5, '#b35000') + circle(x, y, r, radial('#ffffff', light, dark, cx=.36, cy=.28, r=.8))
    return b + polygon([(256, 196), (284, 244), (256, 292), (228, 244)], '#b35000', 16) + polygon([(256, 196), (284, 244), (256, 292), (228, 244)], linear('#ffb0d0', '#f8347e', '#9b0d4b'), 6)


def sprites():
    for members in DAUBERS.values():
        for name, (colour, thing) in members.items():
            yield Sprite(f'daubers/{name}', 128, 128, dauber(colour, thing), 2)
            yield Sprite(f'daubers/large/{name}', 128, 128, dauber(colour, thing), 4.5)
            yield Sprite(f'daubers/missing/{name}', 128, 128, missing(thing), 2)
            yield Sprite(f'round/daubers/{name}', 80, 80, moved(0, 0, dauber(colour, thing), scale=.625))
    for rank, metal in enumerate(METALS, 1):
        yield Sprite(f'badges/vip-{rank}', 128, 128, things.shield(PALETTES[metal], emoji('crown', 30, 26, 68)), 1.5)
    front = things.raised(star(64, 84, 15, .52), PALETTES['purple'][2], '#fff6bd')
    yield Sprite('boxes/epic', 128, 128, things.box(PALETTES['purple'], front), 1.5)
    for rarity, colour in ('epic', 'purple'), ('legendary', 'gold'):
        yield Sprite(f'boxes/open-{rarity}', 320, 320, things.open_box(PALETTES[colour]), 1.5)
    yield Sprite('icons/box-ticket', 128, 128, box_ticket(), 1.5)
    for name in COLUMNS:
        yield Sprite(f'badges/streak-{name}', 200, 200, streak(name), 1.2)
    yield Sprite('jackpots/crown', 512, 440, crown())
    off = polygon(star(64, 68, 46, .54), '#ffffff', 26) + polygon(star(64, 68, 46, .54), linear('#7fa6ee', '#2f5cc0'), 10)
    yield Sprite('icons/star-off', 128, 128, off)
    unlit = polygon(star(100, 101, 32, .52), '#aebbd8', 8)
    yield Sprite('badges/streak-off', 200, 200, things.ball(('#6f86b8', '#33487e', '#18264e'), 54, unlit), 1.2)
