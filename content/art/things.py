"""Things of the game that have one make: balls, medals, cut stones, boxes, shields."""
from shapes import (around, blur, circle, ellipse, group, line, linear, moved, path, polygon, radial, rect, star)

# light, base and dark
PALETTES = dict(
    blue=('#7fd0ff', '#1576e8', '#0a3f9a'), red=('#ff9d9d', '#ee2f3f', '#96101f'), purple=('#e0b0ff', '#9a3df0', '#5a14a8'),
    green=('#a8f28a', '#2fb344', '#12672a'), orange=('#ffd98a', '#ff9412', '#b04e00'), gold=('#fff6b0', '#ffc21f', '#b86200'),
    pink=('#ffb3dc', '#ff4fa3', '#8e0c45'), silver=('#f6faff', '#a9b8d0', '#4e5c7a'), bronze=('#ffd0a0', '#c87a3c', '#6e3610'),
    teal=('#b0fff0', '#1fc0b0', '#0a6a6e'), night=('#8fa0e0', '#34449c', '#141c56'))

STAR = star(64, 65, 30, .52)
SPARK = star(64, 65, 36, .42, 4)
SUN = star(64, 65, 32, .66, 8)
BOLT = [(72, 38), (45, 69), (61, 69), (55, 93), (84, 60), (67, 60)]


def mixed(one, other, share):
    """Between two colours: share 0 is the one, 1 the other."""
    parts = (round(int(one[i:i + 2], 16) * (1 - share) + int(other[i:i + 2], 16) * share) for i in (1, 3, 5))
    return '#%02x%02x%02x' % tuple(parts)


def ball(colours, face=52, content=''):
    """200 x 200: a glossy ball with a white face, on which the game or the content writes."""
    light, base, dark = colours
    white = radial('#fff', (.8, '#f2f6ff', 1), '#cfdcf2')
    return (ellipse(100, 184, 62, 9, '#02143a', opacity=.45, filter=blur(5))
            + circle(100, 98, 86, radial(light, (.55, base, 1), dark, cx=.36, cy=.3, r=.75))
            + path('M28 128A78 78 0 0 0 172 128A84 84 0 0 1 28 128Z', light, opacity=.4)
            + circle(100, 101, face + 2, dark, opacity=.45) + circle(100, 98, face, white) + content
            + ellipse(74, 40, 34, 15, '#fff', opacity=.75, transform='rotate(-24 74 40)'))


def medal(colours, content, face=None):
    """128 x 128: a thick round piece seen from the front. The face is deeper than the rim, unless given."""
    light, base, dark = colours
    deep = mixed(base, dark, .3)
    return (circle(64, 69, 57, dark) + circle(64, 62, 57, linear(light, base, deep)) + circle(64, 63, 46, dark, opacity=.5)
            + circle(64, 65, 44, face or linear(deep, mixed(base, light, .25))) + content
            + line('M20 44Q34 14 68 12', '#fff', 8, opacity=.85))


def raised(points, lip, fill='#ffffff'):
    """A figure that stands out of a medal."""
    return polygon(points, lip, 7, opacity=.7, transform='translate(0 4)') + polygon(points, fill, 7)


def emblem(points, lip, *fill):
    """128 x 128: a figure by itself, glossy."""
    paint = linear(*fill)
    return (polygon(points, lip, 14, transform='translate(0 4)') + polygon(points, paint, 8)
            + path('M64 20L77 49L108 53Q70 62 42 53L51 49Z', '#fff', opacity=.55))


def stone(sides, colours, inner=1, turn=0):
    """128 x 128: facets around a table, each lit from above left; inner below 1 makes a star cut."""
    light, base, dark = colours
    n = sides * (2 if inner < 1 else 1)
    rim = [around(64, 62, 54 * (inner if inner < 1 and k % 2 else 1), k / n + turn) for k in range(n)]
    table = [(64 + (x - 64) * .56, 58 + (y - 62) * .56) for x, y in rim]
    b = polygon(rim, dark, 12, transform='translate(0 5)') + polygon(rim, base, 10)
    for k in range(n):
        (x0, y0), (x1, y1) = rim[k], rim[(k + 1) % n]
        lit = -((x0 + x1) / 2 - 64) * .5 - ((y0 + y1) / 2 - 62)
        b += polygon([rim[k], rim[(k + 1) % n], table[(k + 1) % n], table[k]], light if lit > 0 else dark,
                     opacity=round(min(.75, abs(lit) / 60), 2))
    x, y = table[0]
    return b + polygon(table, linear(light, base)) + line(f'M{x - 12:.0f} {y + 10:.0f}l16 0', '#fff', 6, opacity=.9)


def box(colours, content):
    """128 x 128: a gift box with a golden clasp; the content is on its front."""
    light, base, dark = colours
    return (rect(14, 44, 100, 76, dark, 14) + rect(14, 40, 100, 74, linear(light, base), 14) + rect(6, 22, 116, 34, dark, 12)
            + rect(6, 18, 116, 34, linear(light, base), 12) + rect(14, 23, 100, 8, '#fff', 4, opacity=.45)
            + rect(14, 54, 100, 8, dark, opacity=.35) + rect(52, 18, 24, 34, linear('#fff3a0', '#ffb41a')) + content)


def open_box(colours):
    """320 x 320: a box at the moment when it opens."""
    light, base, dark = colours
    clasp = linear('#fff3a0', '#ffb41a')
    lid = (rect(-122, -26, 244, 66, dark, 22) + rect(-122, -34, 244, 64, linear(light, base), 22)
           + rect(-106, -25, 212, 14, '#fff', 7, opacity=.45) + rect(-24, -34, 48, 64, clasp))
    return (ellipse(160, 304, 130, 13, '#02143a', opacity=.45, filter=blur(6)) + group(lid, transform='translate(196 62) rotate(17)')
            + path('M46 172L66 136H254L274 172Z', dark, stroke=dark, stroke_width=14, stroke_linejoin='round')
            + path('M54 172L72 144H248L266 172Z', linear('#fff8cf', '#ffd23f'))
            + ellipse(160, 150, 120, 54, radial(('#fffbe0', 1), ('#ffe27a', .7), ('#ffc21f', 0)))
            + rect(40, 166, 240, 136, dark, 28) + rect(40, 162, 240, 130, linear(light, base), 28)
            + rect(54, 170, 212, 12, '#fff', 6, opacity=.45) + rect(136, 162, 48, 40, clasp, 10)
            + raised(star(160, 244, 32, .52), dark, '#fff6bd'))


def shield(colours, content):
    """128 x 128: the sign of a league or tier."""
    light, base, dark = colours
    outline = 'M64 8Q88 22 114 22Q120 88 64 120Q8 88 14 22Q40 22 64 8Z'
    return (path(outline, dark, transform='translate(0 4)') + path(outline, linear('#ffffff', light, base))
            + moved(11.5, 10, path(outline, linear(base, (.3, base, 1), dark)), scale=.82)
            + path('M26 32Q46 30 64 20V64Q40 64 25 58Q24 44 26 32Z', '#fff', opacity=.22) + content)


def coin(tilt=0):
    """128 x 128: the game's coin."""
    gold = '#fff3a0', '#ffb81f', '#b35c00'
    face = medal(gold, raised(STAR, '#b35c00', '#fff6bd'), linear('#f7a512', '#ffc93a'))
    return group(face, transform=f'rotate({tilt} 64 64)') if tilt else face


def coin_pile(columns):
    """Coins lying in stacks: x, y of the ground, and how many, the farthest first. 40 wide, 10 high each."""
    b = ''
    for x, y, count in columns:
        for k in range(count):
            top = y - k * 10
            b += (ellipse(x, top, 22, 9, '#b35c00') + rect(x - 22, top - 7, 44, 7, linear('#fff3a0', '#ffb81f', '#e08a00', x2=1, y2=0))
                  + ellipse(x, top - 7, 22, 9, linear('#fff6b0', '#ffc93a')) + ellipse(x, top - 7, 15, 5.5, '#f7a512', opacity=.8))
    return b


def chain(links, colours):
    """32 high and 26 a link: rings seen from the front and from the side by turns."""
    light, base, dark = colours
    b = ''
    for k in range(links):
        x = 8 + 26 * k
        if k % 2:
            b += line(f'M{x} 16H{x + 26}', dark, 13) + line(f'M{x} 15H{x + 26}', linear(light, base), 8)
        else:
            ring = dict(fill='none', rx=11)
            b += rect(x - 5, 5, 36, 22, stroke=dark, stroke_width=9, **ring) + rect(x - 5, 5, 36, 22, stroke=base, stroke_width=5.5, **ring)
            b += line(f'M{x + 5} 5H{x + 21}', light, 2.5)
    return b


def brick(x, y, scale=1):
    """100 wide and 78 high; its lowest corner stands on x, y."""
    b = polygon([(0, 0), (-62, -26), (-62, -56), (0, -30)], linear('#ff7a4e', '#dc4428'), 5)
    b += polygon([(0, 0), (36, -19), (36, -49), (0, -30)], linear('#c63a24', '#9c2416'), 5)
    b += polygon([(0, -30), (-62, -56), (-26, -75), (36, -49)], linear('#ffc096', '#ff9462'), 5)
    b += ''.join(ellipse(-13 + step * 17, -52.5 + step * 7.1, 7, 4, '#a8321e') for step in (-1, 0, 1))
    return moved(x, y, b, scale=scale)


def bricks():
    """A small heap, 128 x 128."""
    return brick(91, 100, .8) + brick(60, 116, .8) + brick(75, 84, .8)
