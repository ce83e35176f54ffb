"""The treats of the day: a cake for each, and the sticks of the daubers on it."""
import math

import things
from shapes import blur, circle, clip, ellipse, group, line, linear, path, radial, rect
from sprites import Sprite

# Icing and sponge
CAKES = {'little': ('blue', ('#fff0c8', '#e8b06a')), 'sweet': ('pink', ('#fff0d8', '#f0b078')), 'royal': ('purple', ('#ffe9a8', '#e0a040'))}


def cake(icing, sponge):
    """560 x 250: a round cake, on whose top things stand; it is 88 deep and begins at 16."""
    light, base, dark = icing
    pale, brown = sponge
    side = 'M32 60V176Q36 226 280 226T528 176V60Z'
    b = ellipse(280, 218, 268, 22, '#02143a', opacity=.45, filter=blur(6))
    b += path(side, linear(pale, brown, x2=1, y2=.35)) + path('M32 138Q40 188 280 188T528 138V158Q520 208 280 208T32 158Z', '#ffffff', opacity=.9)
    drips = [(a, 24 + 30 * ((k * 5) % 7) / 6) for k, a in ((k, math.pi * (k + .5) / 15) for k in range(15))]

    def poured(paint, down):
        return ''.join(line(f'M{280 - 246 * math.cos(a):.1f} {62 + 42 * math.sin(a):.1f}v{length * (.4 + .6 * math.sin(a)) + down:.1f}', paint, 16 + 34 * math.sin(a))
                       for a, length in drips)
    b += group(poured(dark, 9), opacity=.55) + poured(base, 0) + path('M32 60V78Q40 132 280 132T528 78V60Z', base)
    b += ellipse(280, 60, 258, 44, linear(light, base)) + ellipse(280, 56, 236, 35, linear(things.mixed(base, dark, .12), things.mixed(base, light, .55)))
    b += path('M60 82Q120 108 214 114', stroke='#fff', stroke_width=9, stroke_linecap='round', opacity=.7)
    cream = [(280 - 254 * math.cos(a), 180 + 44 * math.sin(a), 13 + 8 * math.sin(a)) for a in (math.pi * (k + .5) / 19 for k in range(19))]
    b += ''.join(circle(x, y + 4, r, dark, opacity=.4) + circle(x, y, r, radial('#ffffff', (.6, '#fff8f0', 1), '#e6d2e6', cx=.4, cy=.3, r=.8)) for x, y, r in cream)
    return b


def stick():
    """20 x 200: what a dauber stands on, striped like candy."""
    stripes = ''.join(path(f'M0 {y}L20 {y - 16}V{y}L0 {y + 16}Z', '#ff5c9a') for y in range(0, 220, 32))
    return (rect(0, 0, 20, 200, '#fff', 8) + group(stripes, clip_path=clip(rect(0, 0, 20, 200, '#fff', 8)))
            + rect(0, 0, 20, 200, linear(('#0a1c4a', .0), (.55, '#0a1c4a', .0), ('#0a1c4a', .4), x2=1, y2=0), 8))


def sprites():
    for name, (icing, sponge) in CAKES.items():
        yield Sprite(f'store/{name}-treat', 560, 250, cake(things.PALETTES[icing], sponge))
    yield Sprite('store/stick', 20, 200, stick())
