"""The bonus games: a wheel's rim with bulbs, and its pointer."""
from shapes import around, blur, circle, ellipse, group, linear, path, radial
from sprites import Sprite


def rim(swapped):
    """Lies over the wedges; every second bulb is lit in another colour, and swapped ones the other way round."""
    b = circle(500, 520, 444, 'none', stroke='#10063a', stroke_width=76, opacity=.5, filter=blur(14))
    b += circle(500, 508, 446, 'none', stroke='#9a4a00', stroke_width=64)
    b += circle(500, 500, 446, 'none', stroke=linear('#fff3a8', (.35, '#ffc62e', 1), '#e07c00'), stroke_width=64)
    b += circle(500, 500, 416, 'none', stroke=linear('#b35c00', '#ffd95a'), stroke_width=10)
    b += circle(500, 500, 474, 'none', stroke='#fff8cf', stroke_width=5, opacity=.9)
    white = radial('#ffffff', (.5, '#fffbd0', 1), '#ffd23f')
    for k in range(24):
        x, y = around(500, 500, 447, (k + .5) / 24)
        light, bulb = ('#ff7fb0', '#ff5f9f') if k % 2 == swapped else ('#fff3a0', white)
        b += circle(x, y, 30, radial((light, 1), (light, .5), (light, 0)))
        b += circle(x, y + 2, 15, '#a85200') + circle(x, y, 14, bulb) + circle(x - 4, y - 5, 4.5, '#fff')
    return b


def pointer():
    shadow = path('M80 178L22 74A64 64 0 1 1 138 74Z', '#10063a', opacity=.5, filter=blur(6), transform='translate(0 8)')
    return group(shadow, path('M80 176L24 76A62 62 0 1 1 136 76Z', '#fff', stroke='#fff', stroke_width=10, stroke_linejoin='round'),
                 path('M80 164L34 76A52 52 0 1 1 126 76Z', linear('#ff9dc0', '#f8347e', '#b00f50')),
                 circle(80, 58, 26, '#8e0c45'), circle(80, 55, 25, '#ffd83a'), ellipse(72, 46, 10, 7, '#fff', opacity=.9),
                 transform='translate(0 26)')


def hub():
    b = circle(90, 98, 84, '#10063a', opacity=.45, filter=blur(5)) + circle(90, 90, 86, linear('#ffe27a', '#f09a00'))
    b += ellipse(62, 42, 34, 18, '#fff', opacity=.6, transform='rotate(-24 62 42)')
    return b + circle(90, 90, 60, radial('#ffffff', (.7, '#f2f6ff', 1), '#c4d2f4'))


def sprites():
    yield Sprite('bonus/disc', 740, 740, circle(370, 370, 368, '#fff'))
    yield Sprite('bonus/hub', 180, 190, hub())
    yield Sprite('bonus/wheel-rim', 1000, 1000, rim(False))
    yield Sprite('bonus/wheel-rim-swapped', 1000, 1000, rim(True))
    yield Sprite('bonus/pointer', 160, 220, pointer())
