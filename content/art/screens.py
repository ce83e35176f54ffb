"""Backgrounds that belong to no stage: the home island and the fair."""
from random import Random

from emoji import emoji
from landscape import (HEIGHT, WIDTH, clouds, far_hills, flowers, hill, lights, sea, shade_of_top_bar, sky, tree)
from shapes import blur, circle, group, path, radial
from sprites import Sprite


def island(random, guests, keep=(0, 0)):
    """Guests stand behind the last hill; no flowers grow between the two x of keep."""
    b = sky('#1372e0', (.38, '#3fb0fb', 1), (.66, '#a9e6ff', 1), '#fff3cf', light='#fff3d0')
    b += clouds((10, 300, 1.1, .95), (1560, 270, 1.15, .95), (500, 190, .6, .75), (1200, 176, .66, .75), (-150, 500, .95, .85), (1740, 490, .95, .85))
    b += far_hills(['#5fd08b', '#2b9a7c'], 'M-60 640Q100 560 260 618T560 640Z', 'M1360 640Q1520 540 1680 600T1980 610V640Z')
    b += sea(random, 632, 260, ['#38d0e8', '#12a5dc', '#0c7fc9'])
    b += hill('M0 850Q260 740 620 840T1240 850T1920 800', ['#9be36a', '#2f9e4a'], '#d8ff9c')
    b += guests + hill('M0 960Q420 850 960 940T1920 930', ['#b6ee5e', '#62c443', '#2b8a3c'], '#e9ffae')
    return b + flowers(random, 46, 975, keep=keep) + shade_of_top_bar()


def garland():
    """Bulbs on four hanging strings."""
    b = ''
    for left in range(0, WIDTH, 480):
        b += path(f'M{left} 118Q{left + 240} 214 {left + 480} 118', stroke='#2a0f5e', stroke_width=6)
        for k in range(1, 9):
            t = k / 9
            x, y, colour = left + 480 * t, 132 + 192 * t * (1 - t), ('#ffe66a', '#ff7fb0', '#7fe0ff', '#b4ff7a')[k % 4]
            b += circle(x, y, 44, radial((colour, .6), (colour, .25), (colour, 0))) + circle(x, y, 11, colour) + circle(x - 3, y - 4, 4, '#fff')
    return b


def fair(random):
    b = sky('#1b0b5e', (.35, '#5a1fb8', 1), (.68, '#c93fc0', 1), '#ff9a6a', light='#ffc9f0', centre=(960, 600))
    b += lights(random, 90, ['#ffffff'], (1.5, 4))
    b += clouds((150, 330, .9, .5), (1480, 300, .9, .5), colours=('#d9a6ff', '#a863e0', '#6a35b0'))
    b += group(emoji('ferris-wheel', 1330, 360, 540), emoji('circus-tent', -40, 440, 500), emoji('circus-tent', 1590, 560, 400), filter=blur(2), opacity=.6)
    b += hill('M0 900Q420 830 960 880T1920 870', ['#8a3fd0', '#4a1f9a'], '#ffb8f5')
    b += hill('M0 1000Q420 930 960 985T1920 975', ['#6a2fc0', '#2f1278'], '#d98cff')
    return b + garland() + shade_of_top_bar()


def sprites():
    palms = emoji('palm-tree', -60, 590, 380) + emoji('palm-tree', 1600, 600, 370)
    friends = (emoji('lion', 36, 690, 290, flip=True) + emoji('unicorn', 236, 610, 340, flip=True)
               + emoji('t-rex', 1376, 636, 350) + emoji('fox', 1626, 704, 280))
    for name, body in {'lobby': island(Random(4), palms), 'splash': island(Random(4), friends, (480, 1440)), 'fair': fair(Random(4))}.items():
        yield Sprite(f'backgrounds/{name}', WIDTH, HEIGHT, body)
