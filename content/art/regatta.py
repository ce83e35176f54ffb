"""The Island Regatta: three heroes of the stages sail for the largest treasure, each with a crew of players."""
from random import Random

import things
from emoji import emoji
from landscape import HEIGHT, WIDTH, clouds, far_hills, sea, shade_of_top_bar, sky
from shapes import around, blur, clip, ellipse, group, line, linear, moved, path, rect, star
from sprites import Sprite

# Colours of the crew, and its captain: an emoji, where it stands and how large
CREWS = {'parrots': ('red', ('parrot', 42, 128, 262)), 'penguins': ('blue', ('penguin', 36, 130, 256)),
         'unicorns': ('purple', ('unicorn', 18, 122, 280))}


def boat(colours, captain):
    """512 x 512, sailing to the right before the wind. Its keel is 44 above the lower edge."""
    light, base, dark = colours
    rim = dict(stroke='#fff', stroke_width=14, stroke_linejoin='round')
    sail = 'M262 58Q380 28 462 66Q522 190 470 322Q372 282 262 306Q318 180 262 58Z'
    hull = 'M20 356Q250 386 494 340Q478 452 392 460H118Q42 452 20 356Z'
    b = rect(242, 10, 24, 380, '#fff', 12) + path(sail, '#fff', **rim) + path(hull, '#fff', **rim)
    b += rect(246, 14, 16, 380, linear('#f0b070', '#9a5a2c'), 8)
    b += path('M262 18Q300 8 336 26Q304 34 262 46Z', linear('#fff3a0', '#ffb41a'))
    b += path(sail, linear(light, (.3, base, 1), dark))
    b += path('M384 44Q424 46 462 66Q522 190 470 322Q432 306 392 299Q434 180 384 44Z', '#fff', opacity=.2)
    b += path('M276 70Q380 44 452 76Q462 92 470 112Q380 82 292 104Z', '#fff', opacity=.4)
    b += things.raised(star(388, 192, 52, .52), dark, '#fff6bd') + emoji(*captain, flip=True)
    b += path(hull, linear(light, (.25, base, 1), dark)) + line('M24 360Q250 390 490 344', '#fff', 17)
    return b + line('M44 404Q250 424 470 392', '#fff', 9, opacity=.4)


def foam():
    """512 x 72: where a boat cuts the water."""
    def crest(y, height, *colours):
        return path(f'M48 {y}q16 {-height} 32 0{"t32 0" * 12}Q450 {y + 32} 256 {y + 34}T48 {y}Z', linear(*colours))
    return crest(24, 20, '#fff', '#fff') + crest(35, 16, ('#a5ecfa', 1), ('#a5ecfa', 0))


def bay(random):
    """The horizon lies at 300."""
    b = sky('#1372e0', (.17, '#3fb0fb', 1), (.3, '#a9e6ff', 1), '#fff3cf', light='#fff3d0', centre=(960, 290))
    b += clouds((40, 214, 1, .95), (1560, 206, 1.05, .95), (470, 180, .6, .75), (1240, 176, .6, .75))
    b += far_hills(['#5fd08b', '#2b9a7c'], 'M-60 306Q80 226 260 276T620 308Z', 'M1300 308Q1500 218 1700 272T1980 286V308Z')
    b += sea(random, 300, 240, ['#4fe0ee', '#1fb8e6'])
    b += rect(0, 539, WIDTH, HEIGHT - 539, linear('#1fb8e6', '#0a80cc', '#0a5cae'))
    for _ in range(34):
        b += ellipse(random.randrange(WIDTH), random.randrange(560, 1060), random.randrange(60, 170), 5, '#fff', opacity=.2)
    return b + group(emoji('desert-island', 1650, 152, 190), emoji('palm-tree', 60, 152, 150), filter=blur(1)) + shade_of_top_bar()


def laurel(colours):
    """200 x 200: two branches around a face of 124."""
    light, base, dark = colours
    leaf = 'M0 0C-15 -13 -15 -35 0 -52C15 -35 15 -13 0 0Z'
    edge = branch = ''
    for k in range(7):
        turn = 196 + 22.5 * k
        x, y = around(100, 100, 80, turn / 360)
        for lean in (34, -30):
            at = f'translate({x:.1f} {y:.1f}) rotate({turn + 90 + lean:.1f}) scale({1 - .045 * k:.2f})'
            edge += path(leaf, '#fff', stroke='#fff', stroke_width=11, stroke_linejoin='round', transform=at)
            branch += path(leaf, dark, transform=f'translate(0 3) {at}') + path(leaf, linear(light, base, things.mixed(base, dark, .4)), transform=at)
            branch += path('M0 -6V-42', stroke=dark, stroke_width=2.5, opacity=.45, transform=at)
    other = 'translate(200 0) scale(-1 1)'
    return edge + group(edge, transform=other) + branch + group(branch, transform=other)


def buoy():
    """180 x 320: a buoy with the flag of the finish. The water is at 282."""
    cloth = 'M92 18Q120 4 142 18T174 18V96Q158 110 136 96T92 96Z'
    squares = ''.join(rect(92 + 17 * x, 2 + 19 * y, 17, 19, '#14285a') for x in range(5) for y in range(6) if (x + y) % 2)
    b = ellipse(84, 286, 78, 13, '#fff', opacity=.55)
    b += rect(78, 6, 18, 200, '#fff', 9) + path(cloth, '#fff', stroke='#fff', stroke_width=12, stroke_linejoin='round')
    b += rect(82, 10, 10, 200, linear('#f0b070', '#9a5a2c'), 5)
    b += group(path(cloth, '#fff') + squares + path('M142 18Q158 32 174 18V96Q158 110 142 98Z', '#0a1c4a', opacity=.14), clip_path=clip(path(cloth, '#fff')))
    body = 'M52 200Q84 190 116 200L142 272Q84 296 26 272Z'
    b += path(body, '#fff', stroke='#fff', stroke_width=14, stroke_linejoin='round')
    b += path(body, linear('#ff9d7a', (.35, '#ff5a3c', 1), '#b8201a'))
    b += path('M42 228Q84 244 126 228L134 250Q84 268 34 250Z', linear('#ffffff', '#d6e2f6'))
    b += path('M58 206L42 262', stroke='#fff', stroke_width=9, stroke_linecap='round', opacity=.55)
    return b + path('M8 282q13 -15 26 0t26 0t26 0t26 0t26 0t22 0Q140 306 84 306T8 282Z', linear('#fff', '#a5ecfa'))


def sprites():
    yield Sprite('teams/bay', WIDTH, HEIGHT, bay(Random(6)))
    yield Sprite('teams/foam', 512, 72, foam())
    yield Sprite('teams/buoy', 180, 320, buoy())
    for rank, metal in enumerate(('gold', 'silver', 'bronze'), 1):
        yield Sprite(f'teams/laurel-{rank}', 200, 200, laurel(things.PALETTES[metal]), 1.5)
    for name, (colour, captain) in CREWS.items():
        colours = things.PALETTES[colour]
        yield Sprite(f'teams/{name}', 512, 512, boat(colours, captain))
        yield Sprite(f'teams/{name}-sign', 128, 128, things.shield(colours, emoji(captain[0], 24, 21, 80, flip=True)), 2)
        yield Sprite(f'lobby/{name}-boat', 128, 128, moved(0, 0, boat(colours, captain), scale=.25), 1.6)
