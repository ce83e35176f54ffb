"""What a round is played with: balls, marks on the cards, rewards, power-ups, and the stones of mastery."""
import things
from emoji import emoji
from shapes import circle, linear, moved, polygon, radial, star, tag
from sprites import Sprite
from things import BOLT, PALETTES, SPARK, STAR, SUN, medal, raised

COLUMNS = dict(b='blue', i='red', n='purple', g='green', o='orange')

MARKS = {'daub': ('pink', STAR), 'power': ('teal', BOLT), 'bingo-1': ('gold', STAR), 'bingo-2': ('green', SPARK),
         'bingo-3': ('purple', SUN), 'bingo-4': ('orange', BOLT)}

# Colour never speaks alone: stones differ in cut.
STONES = {'common': (5, ('#f3f8ff', '#a9b8d0', '#5a6a88')), 'uncommon': (4, ('#d8ffb0', '#4fc83a', '#13702a')),
          'rare': (6, ('#c8f0ff', '#2fa4ff', '#0a4cae')), 'epic': (8, ('#f0ccff', '#a94cff', '#5412a8'), 1, 1 / 16),
          'legendary': (5, ('#fff6b0', '#ffae1a', '#b35000'), .62)}


def small_wheel():
    wedges = ''.join(polygon([(64, 64), *((64 + 56 * x, 64 + 56 * y) for x, y in arc)], colour) for colour, arc in (
        (('#f8347e', '#2fa4ff', '#ffae1a', '#a94cff')[k % 4], [(star(0, 0, 1, 1, 40)[(k * 10 + i) % 80]) for i in range(11)]) for k in range(8)))
    return (circle(64, 68, 61, '#9a4a00') + circle(64, 64, 61, linear('#fff3a8', '#ffc62e', '#e07c00')) + wedges
            + circle(64, 64, 15, '#b35c00') + circle(64, 62, 14, radial('#fff', '#ffd23f')))


def power_ups():
    """name, colour of the ball, and what is on its face, around (100, 98)"""
    daub = medal(PALETTES['pink'], raised(STAR, '#8e0c45'))

    def centred(body, scale):
        return moved(100 - 64 * scale, 97 - 64 * scale, body, scale=scale)

    yield 'extra-daub', 'pink', centred(daub, .8)
    yield 'double-daub', 'purple', moved(45, 46, daub, scale=.56) + moved(80, 76, daub, scale=.56)
    yield 'instant-bingo', 'gold', emoji('high-voltage', 46, 43, 108)
    yield 'xp-tile', 'blue', centred(xp_star(), .8)
    yield 'coin-tile', 'orange', centred(things.coin(), .8)
    yield 'gem-tile', 'teal', emoji('gem-stone', 50, 49, 100)
    yield 'mastery-tile', 'green', centred(things.stone(*STONES['rare']), .78)
    yield 'bonus-round-tile', 'red', centred(small_wheel(), .82)


def xp_star():
    return things.emblem(star(64, 66, 52, .52), '#a85200', '#fff6a0', '#ffd21f', '#ff9a0a')


def mystery_box(colours):
    return things.box(colours, emoji('white-question-mark', 37, 56, 54))


def bolt():
    """Three pieces of lightning side by side; each begins and ends in the middle, so that any two join."""
    out = ''
    for frame, (a, b) in enumerate(((-9, 7), (8, -6), (-5, -10))):
        way = f'M{32 + 64 * frame} -4 l{a} 24 l{b - a} 24 l{-b} 24'
        for colour, width, opacity in (('#ff5ad2', 22, .35), ('#5ad8ff', 13, .6), ('#ffffff', 5, 1)):
            out += tag('path', d=way, fill='none', stroke=colour, stroke_width=width, opacity=opacity, stroke_linejoin='round')
    return out


def balloon():
    """White, so that the game can tint it"""
    return (tag('path', d='M75 176 q-10 12 0 22 t0 20', fill='none', stroke='#ffffff', stroke_width=3, opacity=.8)
            + polygon([(75, 164), (64, 180), (86, 180)], '#d5dcec')
            + tag('path', d='M75 4 C118 4 144 36 144 76 C144 122 106 158 75 168 C44 158 6 122 6 76 C6 36 32 4 75 4 Z',
                  fill=radial('#ffffff', '#f2f5fc', '#b9c3dc', cx=.42, cy=.34, r=.72))
            + tag('ellipse', cx=50, cy=46, rx=17, ry=25, fill='#ffffff', opacity=.9, transform='rotate(32 50 46)'))


def sprites():
    yield Sprite('round/balloon', 150, 222, balloon())
    yield Sprite('round/bolt', 192, 64, bolt())
    yield Sprite('round/wheel', 128, 128, small_wheel(), 1.5)
    for letter, colour in COLUMNS.items():
        yield Sprite(f'round/ball-{letter}', 200, 200, things.ball(PALETTES[colour]), 1.25)
    yield Sprite('round/ball', 200, 200, things.ball(PALETTES['gold'], 60), 1.5)
    for name, (colour, figure) in MARKS.items():
        yield Sprite(f'round/{name}', 128, 128, medal(PALETTES[colour], raised(figure, PALETTES[colour][2])),
                     2 if name == 'daub' else 1)  # it stands among other daubers
    for name, colour, content in power_ups():
        yield Sprite(f'power-ups/{name}', 200, 200, things.ball(PALETTES[colour], 62, content))
    for name, cut in STONES.items():
        yield Sprite(f'mastery/{name}', 128, 128, things.stone(*cut))

    # Drawn small on cells and in rows of amounts, and large in popups
    for name, body in {'coin': things.coin(), 'star': xp_star()}.items():
        yield Sprite(f'icons/{name}', 128, 128, body, 1.5)
        yield Sprite(f'icons/small/{name}', 48, 48, moved(0, 0, body, scale=.375))
    yield Sprite('icons/small/gem-stone', 48, 48, emoji('gem-stone', 0, 0, 48))
    yield Sprite('icons/small/box', 48, 48, moved(0, 0, mystery_box(('#d9a4ff', '#8a3df0', '#3f0f8a')), scale=.375))
