"""The collection events: where they play, what grows or comes nearer while points are added, and how to take part."""
from random import Random

from emoji import emoji
from events import poster
from landscape import (HEIGHT, LILAC_CLOUDS, WIDTH, clouds, far_hills, fir, flowers, hill, lights, mountain, shade_of_top_bar, sky,
                       tree)
from screens import garland
from shapes import blur, clip, ellipse, group, line, linear, mask, moved, path, rays, rect
from sprites import Sprite
from things import brick

# ---------- the fair: a path through it, which goes on beside itself

def wave(y, height):
    """A crest that ends as it begins."""
    return f'M0 {y}C320 {y - height} 640 {y - height} 960 {y}S1600 {y + height} 1920 {y}'


def meadow(random, count, top):
    grown = flowers(random, count, top, ('#ff7fd0', '#ffd23f', '#ffffff', '#b47bff'))
    return ''.join(moved(x, 0, grown) for x in (-WIDTH, 0, WIDTH))


def fairground(random):
    b = sky('#2a1483', (.22, '#7a3fdc', 1), (.42, '#f58ad6', 1), '#ffd0a8', light='#ffe3f6', centre=(960, 440))
    b += lights(random, 60, ['#ffffff'], (1.5, 4), (0, 20, WIDTH, 300))
    b += clouds((330, 300, .7, .7), (1180, 280, .6, .7), (-130, 330, .9, .8), (1790, 330, .9, .8), colours=LILAC_CLOUDS)
    b += far_hills(['#c58af5', '#8d5fe0'], 'M0 430C200 370 420 370 640 430S1180 480 1400 430S1720 370 1920 430V640H0Z')
    b += group(emoji('ferris-wheel', 1240, 124, 360), emoji('circus-tent', 150, 172, 270), emoji('circus-tent', 400, 254, 170),
               emoji('roller-coaster', 1590, 276, 210), emoji('circus-tent', 960, 326, 140), filter=blur(1))
    b += ''.join(tree(*place) for place in ((70, 464, .7), (700, 446, .55), (840, 462, .7), (1200, 490, .6), (1570, 496, .65), (1850, 480, .8)))
    b += hill(wave(456, 44), ['#8ff0a8', '#3cc08c', '#2a9c88'], '#f0ffd0')
    b += hill(wave(700, 56), ['#86e88c', '#2fa06e'], '#e2ffc0')
    b += hill(wave(915, 44), ['#a9ec6a', '#3fae5c', '#1d7d52'], '#f0ffb8')
    return b + meadow(random, 30, 510) + meadow(random, 40, 960) + garland() + shade_of_top_bar()


# ---------- the summits: two mountains whose colours wake up from the foot

def valley(random):
    b = sky('#1470e0', (.34, '#49b4fb', 1), (.62, '#bdefff', 1), '#fff3cf', light='#fff3d0', centre=(560, 560))
    b += clouds((80, 330, 1, .95), (1400, 190, 1.1, .9), (980, 400, .7, .8), (-150, 520, .9, .85), (1720, 470, 1, .9))
    b += group(mountain(1500, 800, 620, 330, '#a8c8f0', '#7a9cd8', '#ffffff'), mountain(1800, 820, 700, 260, '#a8c8f0', '#7a9cd8', '#ffffff'),
               mountain(1180, 800, 460, 210, '#a8c8f0', '#7a9cd8', '#ffffff'), filter=blur(2), opacity=.75)
    b += far_hills(['#7fd8a0', '#3aa884'], 'M-60 770Q160 700 420 750T980 760T1500 740T1980 720V960H-60Z')
    b += ''.join(fir(*place, light='#6fd890', dark='#1c8a5a', snow='#9cf0a8') for place in ((1440, 860, .8), (1560, 850, .6), (1790, 862, 1), (1880, 856, .7), (30, 866, .8)))
    b += hill('M0 860Q300 800 640 850T1260 850T1920 830', ['#9be36a', '#2f9e4a'], '#d8ff9c')
    b += hill('M0 980Q420 900 960 960T1920 950', ['#b6ee5e', '#62c443', '#2b8a3c'], '#e9ffae')
    return b + flowers(random, 40, 990) + shade_of_top_bar()


def cone(random, *, ridge, rock, forest, snow, top):
    """1000 x 640, standing on its lower edge: woods below, rock above them, and a cap of snow with a flag."""
    shape = mask(path(ridge, '#fff'))
    left, right = rock
    b = rect(0, 0, 1000, 640, left)
    b += path('M500 0L640 150L560 260L720 420L620 640H1000V0Z', right, opacity=.85)
    b += path('M500 0L470 190L540 330L430 480L500 640H620L720 420L560 260L640 150Z', right, opacity=.35)
    for x, y, w in ((300, 330, 90), (420, 250, 60), (640, 360, 80), (360, 430, 110), (760, 450, 90)):
        b += path(f'M{x} {y}l{w * .3:.0f} -22l{w * .4:.0f} 10l{w * .3:.0f} -18', stroke='#fff', stroke_width=7, opacity=.28, stroke_linecap='round')
    b += path(snow, linear('#ffffff', '#d8ecff'))
    b += path(f'M0 640V{forest}Q120 {forest - 50} 240 {forest - 4}T480 {forest + 6}T740 {forest - 10}T1000 {forest}V640Z', linear('#5fd07a', '#1c8a4e'))
    trees = ((90, 0, .8), (180, 20, .7), (270, -8, .85), (350, 26, .7), (440, 4, .9), (540, 30, .7), (620, -2, .85), (710, 24, .75), (800, -4, .85), (900, 18, .75))
    b += ''.join(fir(x, forest + 56 + dy, s, light='#7fe08a', dark='#147a48', snow='#b8f5a8') for x, dy, s in trees)
    b += hill(f'M0 600Q260 560 500 590T1000 590', ['#9be36a', '#3aa84e'], '#d8ff9c').replace('V1080', 'V640')
    rim = path(ridge, stroke='#fff', stroke_width=12, stroke_linejoin='round', opacity=.9)
    x, y = top
    flag = line(f'M{x} {y + 16}V{y - 74}', '#8a5a3c', 9) + path(f'M{x + 4} {y - 76}L{x + 78} {y - 52}L{x + 4} {y - 26}Z', linear('#ff7f8a', '#e0283e'))
    return flag + group(b, mask=shape) + rim


def peaks(random):
    yield 'peak-1', cone(random, ridge='M6 640Q90 560 170 500L262 386L330 340L420 190L500 100L590 196L660 300L742 360L830 490Q900 560 994 640Z',
                         rock=('#b89ae0', '#6a4cb0'), forest=470, snow='M400 232L500 90L612 226L570 212L540 250L500 206L462 254L436 214Z', top=(500, 100))
    yield 'peak-2', cone(random, ridge='M6 640Q80 590 140 540L240 420L300 400L372 280L430 250L520 92L584 170L622 168L700 300L752 330L850 500Q920 580 994 640Z',
                         rock=('#8fb8ec', '#3f6cc0'), forest=520, snow='M300 400L372 280L430 250L520 84L584 170L622 168L706 310L660 296L630 340L580 280L540 330L500 270L450 340L410 306L360 370Z', top=(520, 92))


def open_foot(peak):
    """A mountain whose white edge ends at its foot."""
    above, _, edge = peak.rpartition('Z" fill="none"')
    return above + '" fill="none"' + edge


def lit_edge(peak):
    """The mountain's shape in gold, of which the game shows the strip where its colours end."""
    ridge = peak.rpartition(' d="')[2].partition('"')[0]
    return path(ridge, '#ffd23f', stroke='#ffd23f', stroke_width=12, stroke_linejoin='round')


def foreground():
    """1920 x 280: what grows before the foot of a mountain."""
    b = hill('M0 850Q330 800 700 846T1300 850T1920 826', ['#9be36a', '#2f9e4a'], '#d8ff9c')
    b += hill('M0 980Q420 900 960 960T1920 950', ['#b6ee5e', '#62c443', '#2b8a3c'], '#e9ffae')
    return moved(0, -800, b + flowers(Random(11), 40, 990))


def island(peak):
    """128 x 128: the mountain on a round piece of meadow, beside the words of a banner."""
    b = ellipse(64, 111, 61, 15, linear('#3a9a3e', '#17642c')) + ellipse(64, 107, 61, 15, linear('#b6ee5e', '#62c443'))
    b += moved(8, 22, peak, scale=.112) + path('M12 92Q64 104 116 92V100Q64 118 12 100Z', linear('#9be36a', '#6ccb48'))
    return b + ''.join(fir(*place, light='#7fe08a', dark='#147a48', snow='#b8f5a8') for place in ((26, 110, .22), (42, 114, .17), (100, 112, .24)))


# ---------- how to take part

def thing(name, x, y, size):
    return moved(x, y, brick(80, 112, 1.22), scale=size / 128) if name == 'brick' else emoji(name, x, y, size)


def help_picture(colours, point, prize, ground):
    """1244 x 724: what to do, in three pictures. The game writes on the dark part below them."""
    b = rect(0, 0, 1244, 724, linear(*colours)) + rays(622, 260, 1000, 16, '#fff', .1) + ground
    b += rect(0, 480, 1244, 244, linear(('#1b0b5e', 0), ('#1b0b5e', .85)))
    for x, colours in ((212, ('#1884f5', '#0646b4')), (622, ('#a94cff', '#5412a8')), (1032, ('#ffb814', '#dc7400'))):
        b += rect(x - 176, 82, 352, 390, '#04123a', 44, opacity=.3, filter=blur(10))
        b += rect(x - 176, 68, 352, 386, '#ffffff', 44) + rect(x - 168, 76, 336, 370, linear(*colours), 36)
    b += ''.join(rect(82 + k % 3 * 90, 128 + k // 3 * 90, 82, 82, '#ffe08a' if k == 4 else '#ffffff', 14) for k in range(9))
    b += thing(point, 176, 222, 74) + emoji('backhand-index-pointing-up', 222, 258, 116)
    b += thing(point, 512, 150, 220) + emoji(prize, 918, 144, 228)
    b += ''.join(path(f'M{x} 242h34v-34l56 52l-56 52v-34h-34z', '#ffffff', stroke='#04123a', stroke_width=8, stroke_linejoin='round') for x in (372, 782))
    return group(b, clip_path=clip(rect(0, 0, 1244, 724, '#fff', 30)))


def sprites():
    for name, landscape in {'carnival': fairground, 'summit': valley}.items():
        yield Sprite(f'collections/{name}/background', WIDTH, HEIGHT, landscape(Random(11)))
    for name, body in peaks(Random(3)):
        yield Sprite(f'collections/summit/{name}', 1000, 640, open_foot(body), 1.16)
        yield Sprite(f'collections/summit/{name}-edge', 1000, 640, lit_edge(body))
    yield Sprite('lobby/summit', 128, 128, island(open_foot(next(peaks(Random(3)))[1])), 1.6)
    yield Sprite('summits/meadow', WIDTH, 280, foreground())
    yield Sprite('collections/carnival/horse', 512, 512, emoji('carousel-horse', 0, 0, 512, flip=True))
    grass = path('M0 640Q420 560 800 630T1244 600V724H0Z', linear('#a9ec6a', '#1d7d52'))
    snow = path('M0 640Q420 560 800 630T1244 600V724H0Z', linear('#ffffff', '#8fbcec'))
    for name, picture in {
            'carnival': (('#5a1fb8', '#f58ad6'), 'ticket', 'wrapped-gift', grass),
            'summit': (('#1470e0', '#bdefff'), 'compass', 'wrapped-gift', grass),
            'castle': (('#3a1fb0', '#ffa8d8'), 'brick', 'wrapped-gift', grass),
            'polar': (('#0a1450', '#5fc8d8'), 'fish', 'wrapped-gift', snow)}.items():
        yield Sprite(f'events/{name}-help', 1244, 724, help_picture(*picture))
    yield Sprite('events/summit-ticket', 1244, 724, poster(valley(Random(11)), 'ram', 'admission-tickets', 'compass'))
