"""Pieces of landscapes, 1920 x 1080: sky with light from behind, clouds, water, hills, flowers."""
from shapes import (around, blur, circle, ellipse, group, line, linear, mask, moved, path, radial, rays, rect)

WIDTH, HEIGHT = 1920, 1080
DAY_CLOUDS = ('#ffffff', '#e6f5ff', '#a9d4f5')


def sky(*colours, light, centre=(960, 560)):
    cx, cy = centre
    sun = radial('#fffdf0', (.2, light, .95), (.5, light, .4), (1, light, 0))
    fade = mask(circle(cx, cy, 1150, radial('#fff', '#000')))
    return (rect(0, 0, WIDTH, HEIGHT, linear(*colours))
            + group(rays(cx, cy, 1300, 14, '#fff', .22, .02), mask=fade) + circle(cx, cy, 640, sun))


def cloud(x, y, size=1, opacity=1, colours=DAY_CLOUDS):
    """Lit from above, with a darker lower edge."""
    top, bottom, shade = colours

    def shape(fill):
        puffs = (60, 0, 56), (120, -34, 72), (196, -20, 62), (258, 4, 46)
        return rect(0, -4, 310, 60, fill, 30) + ''.join(circle(*puff, fill) for puff in puffs)

    return moved(x, y, moved(0, 9, shape(shade)), shape(linear(top, bottom)), scale=size, opacity=opacity)


def far_hills(colours, *paths):
    """Blurred by distance; a sharp copy below the crest keeps the edges of the picture covered."""
    shapes = [path(d) for d in paths]
    return group(group(*shapes, filter=blur(5)), moved(0, 9, *shapes), fill=linear(*colours)).replace(' fill="none"', '')


def hill(crest, colours, edge):
    """Ground below a curve, its crest lit from behind."""
    return (path(f'{crest}V{HEIGHT}H0Z', linear(*colours))
            + path(crest, stroke=edge, stroke_width=10, opacity=.8, transform='translate(0 -3)'))


def sea(random, y, height, colours):
    waves = []
    for _ in range(64):
        wave = random.randrange(y + 8, y + height - 30)
        near = (wave - y + 30) / 120
        waves.append(ellipse(random.randrange(WIDTH), wave, random.randrange(20, 90) * near, 1 + 2 * near, '#fff', opacity=.42))
    return (rect(0, y, WIDTH, height, linear(*colours)) + ''.join(waves)
            + ellipse(960, y + 16, 420, 16, '#fff8c8', opacity=.7, filter=blur(5)))


def flowers(random, count, top, colours, keep=(0, 0)):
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


def shade_of_top_bar():
    return rect(0, 0, WIDTH, 200, linear(('#062a6b', .6), ('#062a6b', 0)))
