"""Shapes and paints as pieces of SVG text.

A paint, filter or mask is written where it is used: linear('#fff', '#000') answers the reference to it, and
document() brings along whatever its body refers to. So nobody invents names, and any two pieces can be joined.
"""
import hashlib
import math
import re

_definitions = {}


def number(value):
    return f'{value:.2f}'.rstrip('0').rstrip('.') if isinstance(value, float) else str(value)


def tag(element, *children, **attributes):
    """stroke_width=4 becomes stroke-width="4"; attributes that are None are left out."""
    listed = ''.join(f' {key.replace("_", "-")}="{number(value)}"' for key, value in attributes.items()
                     if value is not None)
    return f'<{element}{listed}>{"".join(children)}</{element}>' if children else f'<{element}{listed}/>'


def document(width, height, body):
    """A whole picture with all definitions that it uses, directly or through others."""
    needed, text = {}, body
    while found := [key for key in re.findall(r'url\(#(own\w+)\)', text) if key not in needed]:
        needed.update((key, _definitions[key]) for key in found)
        text = ''.join(needed[key] for key in found)
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
            f'viewBox="0 0 {width} {height}"><defs>{"".join(needed.values())}</defs>{body}</svg>')


def _define(element, *children, **attributes):
    key = 'own' + hashlib.md5(repr((element, children, attributes)).encode()).hexdigest()[:10]
    _definitions[key] = tag(element, *children, id=key, **attributes)
    return f'url(#{key})'


# Paints. A colour is '#rrggbb', ('#rrggbb', opacity) or (offset, '#rrggbb', opacity); without offsets they are
# spread evenly.

def _stops(colours):
    out = []
    for i, colour in enumerate(colours):
        if isinstance(colour, str):
            colour = (colour, 1)
        offset, colour, opacity = colour if len(colour) == 3 else (i / (len(colours) - 1), *colour)
        out.append(tag('stop', offset=round(offset, 3), stop_color=colour, stop_opacity=opacity))
    return out


def linear(*colours, x2=0, y2=1):
    """From top to bottom, unless told otherwise in shares of the painted shape's box."""
    return _define('linearGradient', *_stops(colours), x1=0, y1=0, x2=x2, y2=y2)


def radial(*colours, cx=.5, cy=.5, r=.5):
    return _define('radialGradient', *_stops(colours), cx=cx, cy=cy, r=r)


def blur(amount):
    return _define('filter', tag('feGaussianBlur', stdDeviation=amount), x='-40%', y='-40%', width='180%', height='180%')


def silhouette(red, green, blue):
    """A filter that leaves a picture's shape alone, in one colour; each part is from 0 to 1."""
    values = f'0 0 0 0 {red} 0 0 0 0 {green} 0 0 0 0 {blue} 0 0 0 1 0'
    return _define('filter', tag('feColorMatrix', type='matrix', values=values), color_interpolation_filters='sRGB')


def mask(*children):
    return _define('mask', *children)


def clip(*children):
    return _define('clipPath', *children)


# Shapes

def group(*children, **attributes):
    return tag('g', *children, **attributes)


def circle(cx, cy, r, fill, **more):
    return tag('circle', cx=cx, cy=cy, r=r, fill=fill, **more)


def ellipse(cx, cy, rx, ry, fill, **more):
    return tag('ellipse', cx=cx, cy=cy, rx=rx, ry=ry, fill=fill, **more)


def rect(x, y, width, height, fill, rx=0, **more):
    return tag('rect', x=x, y=y, width=width, height=height, rx=rx, fill=fill, **more)


def path(d, fill='none', **more):
    return tag('path', d=d, fill=fill, **more)


def line(d, stroke, width, **more):
    """A stroke with round ends and corners."""
    return path(d, stroke=stroke, stroke_width=width, stroke_linecap='round', stroke_linejoin='round', **more)


def polygon(points, fill, rounded=0, **more):
    """Corners are rounded by a stroke of the same paint, which makes the shape larger by half its width."""
    if rounded:
        more = dict(stroke=fill, stroke_width=rounded, stroke_linejoin='round', **more)
    return path('M' + 'L'.join(f'{x:.1f} {y:.1f}' for x, y in points) + 'Z', fill, **more)


def moved(x, y, *children, scale=1, **more):
    transform = f'translate({number(x)} {number(y)})' + (f' scale({number(scale)})' if scale != 1 else '')
    return group(*children, transform=transform, **more)


# Points

def around(cx, cy, r, turn):
    """The point at a share of a full turn, clockwise from the top."""
    return cx + r * math.sin(turn * math.tau), cy - r * math.cos(turn * math.tau)


def star(cx, cy, r, inner=.5, tips=5, turn=0):
    return [around(cx, cy, r * (inner if k % 2 else 1), k / tips / 2 + turn) for k in range(2 * tips)]


def rays(cx, cy, r, count, fill, opacity=1, turn=0):
    """Light in every second of 2 * count equal wedges."""
    wedges = ([(cx, cy), around(cx, cy, r, turn + k / count), around(cx, cy, r, turn + (k + .5) / count)]
              for k in range(count))
    return group(*(polygon(wedge, fill) for wedge in wedges), opacity=opacity)
