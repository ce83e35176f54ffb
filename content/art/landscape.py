"""Pieces of landscapes, 1920 x 1080: sky with light from behind, clouds, water, hills, and what grows and drifts there."""
from shapes import (around, blur, circle, ellipse, group, line, linear, mask, moved, path, polygon, radial, rays, rect)

WIDTH, HEIGHT = 1920, 1080
DAY_CLOUDS = '#ffffff', '#dcf0ff', '#a9d4f5'
LILAC_CLOUDS = '#fff0ff', '#f0c0f5', '#c79af0'
MEADOW = '#ff6fa8', '#ffd23f', '#ffffff', '#ff8a3c'


# In the air

def sky(*colours, light, centre=(960, 560), strength=.22):
    cx, cy = centre
    sun = radial('#fffdf0', (.2, light, .95), (.5, light, .4), (1, light, 0))
    fade = mask(circle(cx, cy, 1150, radial('#fff', '#000')))
    return (rect(0, 0, WIDTH, HEIGHT, linear(*colours))
            + group(rays(cx, cy, 1300, 14, '#fff', strength, .02), mask=fade) + circle(cx, cy, 640, sun))


def cloud(x, y, size=1, opacity=1, colours=DAY_CLOUDS):
    """One body lit from above, puffs that catch the light, and a darker lower edge."""
    top, bottom, shade = colours
    puffs = (60, 0, 56), (120, -34, 72), (196, -20, 62), (258, 4, 46)
    outline = rect(0, -4, 310, 60, '#fff', 30) + ''.join(circle(*puff, '#fff') for puff in puffs)
    body = group(rect(-10, -110, 330, 180, linear(top, bottom)), *(
        circle(cx - r * .1, cy + r * .08, r * .86, radial((top, .95), (.6, top, .5), (1, top, 0), cx=.42, cy=.3))
        for cx, cy, r in puffs), mask=mask(outline))
    return moved(x, y, moved(0, 9, rect(0, -4, 310, 60, shade, 30)), body, scale=size, opacity=opacity)


def clouds(*places, colours=DAY_CLOUDS):
    return ''.join(cloud(*place, colours=colours) for place in places)


def lights(random, count, colours, size, area=(0, 20, WIDTH, 520)):
    """Stars, snow, bubbles or sparks within a box."""
    left, top, right, bottom = area
    return ''.join(circle(random.uniform(left, right), random.uniform(top, bottom), random.uniform(*size),
                          random.choice(colours), opacity=round(random.uniform(.35, .95), 2)) for _ in range(count))


def shade_of_top_bar():
    return rect(0, 0, WIDTH, 200, linear(('#062a6b', .6), ('#062a6b', 0)))


# On the ground

def far_hills(colours, *crests):
    """Blurred by distance; a sharp copy below the crest keeps the edges of the picture covered."""
    paint = linear(*colours)
    shapes = [path(crest, paint) for crest in crests]
    return group(*shapes, filter=blur(4)) + moved(0, 8, *shapes)


def hill(crest, colours, edge):
    """Ground below a curve, its crest lit from behind and its face softly shaded."""
    ground = f'{crest}V{HEIGHT}H0Z'
    glow = path(crest, stroke=edge, stroke_width=26, stroke_linecap='square', opacity=.28, filter=blur(7), transform='translate(0 12)')
    return (path(ground, linear(*colours)) + glow
            + path(crest, stroke=edge, stroke_width=8, opacity=.85, transform='translate(0 -2)'))


def sea(random, y, height, colours):
    waves = []
    for _ in range(64):
        wave = random.randrange(y + 8, y + height - 30)
        near = (wave - y + 30) / 120
        waves.append(ellipse(random.randrange(WIDTH), wave, random.randrange(20, 90) * near, 1 + 2 * near, '#fff', opacity=.42))
    return (rect(0, y, WIDTH, height, linear(*colours)) + ''.join(waves)
            + ellipse(960, y + 16, 420, 16, '#fff8c8', opacity=.7, filter=blur(5)))


def flowers(random, count, top, colours=MEADOW, keep=(0, 0)):
    """Scattered over the ground, none between the two x of keep."""
    out = []
    while len(out) < count:
        x, y, r = random.randrange(WIDTH), random.randrange(top, 1075), random.uniform(5, 9)
        colour = random.choice(colours)
        if keep[0] < x < keep[1]:
            continue
        petals = (circle(*around(x, y, r * 1.2, k / 5), r, colour) for k in range(5))
        out.append(''.join(petals) + circle(x, y, r * .75, '#fff3a0'))
    return ''.join(out)


def tree(x, y, size, light='#a8ec6a', dark='#2c9a4e', trunk='#8a5a3c'):
    """Round, standing on (x, y)."""
    leaves = ''.join(circle(cx, cy, r, radial(light, dark, cx=.38, cy=.28, r=.8))
                     for cx, cy, r in ((-34, -92, 40), (34, -92, 40), (0, -128, 48), (0, -86, 40)))
    return moved(x, y, path('M-9 4L-7 -70H7L9 4Z', trunk), leaves, scale=size)


def fir(x, y, size, light='#5fc8a0', dark='#0f5f6a', snow='#ffffff'):
    """Three tiers, each with snow on its lower edge."""
    tiers = ''
    for w, bottom, top in ((56, -18, -96), (46, -66, -140), (34, -112, -178)):
        tiers += polygon([(-w, bottom), (0, top), (w, bottom)], linear(light, dark), 8)
        tiers += line(f'M{-w} {bottom}Q{-w / 2} {bottom - 12} 0 {bottom}T{w} {bottom}', snow, 10)
    return moved(x, y, rect(-8, -20, 16, 26, '#6a4632', 3), tiers, polygon([(-9, -160), (0, -180), (9, -160)], snow, 8), scale=size)


def mountain(x, y, width, height, lit, dark, cap):
    """A peak over (x, y) in light from the left, with snow on top."""
    left, right, top, w, h = x - width / 2, x + width / 2, y - height, width * .15, height * .3
    face = [(x, top), (right, y), (x + width * .08, y), (x - width * .05, y - height * .45)]
    snow = [(0, 0), (1, 1), (.45, .8), (.1, 1.2), (-.4, .82), (-1, 1)]
    return (polygon([(left, y), (x, top), (x + 2, y)], linear(cap, lit, lit)) + polygon([(x - 2, top), *face[1:]], linear(lit, dark))
            + polygon([(x + w * dx, top + h * dy) for dx, dy in snow], cap, 14))


def volcano(x, y, width, height, lit, dark, lava=('#fff3a0', '#ffb01f', '#ff4a1f')):
    """Hollow slopes, a glowing crater, and lava that runs down from it."""
    left, right, top, rim = x - width / 2, x + width / 2, y - height, width * .1
    slope = f'M{left} {y}Q{x - rim * 1.5} {y - height * .3} {x - rim} {top}H{x + rim}Q{x + rim * 1.5} {y - height * .3} {right} {y}Z'
    flows = (f'M{x - rim} {top}Q{x} {top + 18} {x + rim} {top}L{x + rim * 1.05} {top + height * .2}q-10 26 -20 0l-4 -18q-9 -16 -16 4'
             f'L{x + rim * .2} {top + height * .52}q-14 30 -28 0L{x - rim * .35} {top + height * .2}q-8 -16 -16 0l-2 {height * .12}q-10 24 -20 0Z')
    return (circle(x, top, rim * 5, radial((lava[2], .8), (lava[2], .3), (lava[2], 0))) + path(slope, linear(lit, dark, x2=1, y2=0))
            + path(flows, linear(*lava)) + ellipse(x, top, rim, 9, lava[0]))


def tower(x, y, width, height, wall, roof):
    """Seen from afar: a wall, a pointed roof, a lit window."""
    return (rect(x - width / 2, y - height, width, height, wall)
            + polygon([(x - width * .7, y - height), (x, y - height - width * 1.5), (x + width * .7, y - height)], roof, 4)
            + rect(x - width * .12, y - height * .8, width * .24, width * .42, '#fff2b0', width * .12))


def seaweed(x, y, height, colour, width=16):
    """Swaying leaves on one root."""
    out = ''
    for side, share in ((-1, .7), (1, .8), (0, 1)):
        h, bend = height * share, height * .16
        tip = side * height * .22
        out += line(f'M{x} {y}C{x - bend:.0f} {y - h * .35:.0f} {x + bend + tip:.0f} {y - h * .65:.0f} {x + tip:.0f} {y - h:.0f}', colour, width)
    return out


def coral(x, y, size, light, dark):
    """A branching one."""
    branches = ('M0 0V-150', 'M0 -40Q-56 -52 -60 -112', 'M0 -62Q54 -70 62 -128', 'M-58 -84Q-92 -92 -94 -128', 'M60 -100Q94 -106 98 -146', 'M0 -104Q-24 -116 -28 -158')
    return moved(x, y, *(moved(dx, dy, *(line(d, colour, w) for d in branches)) for dx, dy, colour, w in ((0, 4, dark, 30), (0, 0, light, 26), (-5, -2, '#ffffff44', 6))), scale=size)
