"""The collection events: where they play, what grows or comes nearer while points are added, and how to take part."""
from random import Random

from emoji import emoji
from events import poster
from landscape import (HEIGHT, WIDTH, clouds, far_hills, fir, flowers, hill, lights, mountain, shade_of_top_bar, sky,
                       tree)
from screens import garland
from shapes import (blur, circle, clip, ellipse, group, line, linear, mask, moved, path, polygon, radial, rays, rect)
from sprites import Sprite

LILAC_CLOUDS = '#fff0ff', '#f0c0f5', '#c79af0'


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
    b += clouds((80, 330, 1, .95), (1400, 250, 1.1, .9), (980, 400, .7, .8), (-150, 520, .9, .85), (1720, 470, 1, .9))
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


# ---------- the castle: what stands, and what is built on it next

STONE, DARK_STONE = ('#fff0dc', '#e8c4a0'), ('#e0b48c', '#b07a58')


def bricks(x, y, width, height):
    """Some of them, as if the others were plastered."""
    random = Random(x * 7 + y)
    return ''.join(rect(random.uniform(x + 8, x + width - 48), y + 14 + 26 * random.randrange(max(1, int(height / 26) - 1)), 38, 16, '#c88e66', 6, opacity=.45)
                   for _ in range(int(width * height / 5200)))


def wall(x, y, width, height, stone=STONE):
    """With battlements."""
    teeth = ''.join(rect(x + k * 44, y - 26, 26, 34, stone[0], 5) for k in range(int(width / 44) + (width % 44 > 20)))
    return teeth + rect(x, y, width, height, linear(*stone)) + rect(x, y, width, 12, '#fff', opacity=.4) + bricks(x, y, width, height)


def window(x, y, size=1):
    return path(f'M{x - 16 * size} {y + 30 * size}V{y}a{16 * size} {16 * size} 0 0 1 {32 * size} 0V{y + 30 * size}Z', linear('#fff6b0', '#ffb43c'), stroke='#a0623c', stroke_width=6)


def keep(x, y, width, height, roof=None):
    """A tower that stands on y."""
    b = wall(x - width / 2, y - height, width, height) + rect(x + width * .18, y - height, width * .32, height, '#b07a58', opacity=.28)
    b += window(x, y - height * .62)
    if roof:
        top = y - height
        b += polygon([(x - width * .66, top), (x, top - width * 1.35), (x + width * .66, top)], linear('#ff8ac0', '#c2287e'), 12)
        b += polygon([(x + width * .1, top), (x, top - width * 1.35), (x + width * .66, top)], '#7a1460', opacity=.25)
        flag = top - width * 1.35
        b += line(f'M{x} {flag}V{flag - 54}', '#8a5a3c', 7) + path(f'M{x + 3} {flag - 54}L{x + 52} {flag - 38}L{x + 3} {flag - 20}Z', '#ffc93c')
    return b


def gate():
    return (path('M420 640V520a80 80 0 0 1 160 0V640Z', linear('#a0623c', '#5a3020'), stroke='#fff0dc', stroke_width=14)
            + ''.join(line(f'M{x} 452V636', '#3c1e14', 6, opacity=.5) for x in (460, 500, 540)) + circle(556, 560, 8, '#ffc93c'))


def site():
    """The ground, marked out."""
    b = ellipse(500, 628, 480, 40, '#0d5a34', opacity=.35, filter=blur(10))
    b += path('M60 640Q90 596 200 600H800Q910 596 940 640Z', linear('#e8c08a', '#b8824e'))
    b += ''.join(rect(x, 584, 54, 26, linear(*DARK_STONE), 6) for x in range(130, 840, 62))
    b += line('M110 606V520M890 606V520', '#a0623c', 14) + line('M110 532Q500 566 890 532', '#ffd23f', 6)
    return b + emoji('brick', 196, 492, 110) + emoji('wood', 690, 486, 120) + emoji('hammer-and-wrench', 446, 470, 130)


def walls():
    b = ellipse(500, 628, 480, 40, '#0d5a34', opacity=.35, filter=blur(10))
    b += keep(300, 640, 130, 330) + keep(700, 640, 130, 330) + wall(300, 430, 400, 210) + keep(150, 640, 150, 260) + keep(850, 640, 150, 260)
    return b + wall(210, 480, 580, 160) + window(320, 540, .9) + window(680, 540, .9) + gate()


def castle():
    b = ellipse(500, 628, 480, 40, '#0d5a34', opacity=.35, filter=blur(10))
    b += keep(500, 640, 150, 370, True) + keep(300, 640, 130, 330, True) + keep(700, 640, 130, 330, True) + wall(300, 430, 400, 210)
    b += keep(150, 640, 150, 260, True) + keep(850, 640, 150, 260, True)
    return b + window(430, 460, .8) + window(570, 460, .8) + wall(210, 480, 580, 160) + window(320, 540, .9) + window(680, 540, .9) + gate()


def castle_hill(random):
    b = sky('#3a1fb0', (.3, '#8a55f2', 1), (.58, '#ffa8d8', 1), '#ffe6b8', light='#fff0d0', centre=(560, 600))
    b += clouds((60, 300, 1, .9), (1380, 230, 1, .85), (1000, 380, .7, .8), (-140, 520, 1, .9), (1740, 480, 1, .9), colours=LILAC_CLOUDS)
    b += far_hills(['#d09af5', '#9a6ae0'], 'M-60 760Q200 660 460 740T1000 760T1500 710T1980 700V960H-60Z')
    b += ''.join(tree(*place) for place in ((40, 872, .8), (1240, 858, .7), (1380, 850, .9), (1790, 858, .8), (1890, 862, 1)))
    b += hill('M0 860Q300 800 640 840T1260 850T1920 830', ['#8fe39a', '#2a9c78'], '#e2ffc0')
    b += hill('M0 980Q420 900 960 960T1920 950', ['#a9ec6a', '#3fae5c', '#1d7d52'], '#f0ffb8')
    return b + flowers(random, 40, 990, ['#ff7fd0', '#ffd23f', '#ffffff', '#b47bff']) + shade_of_top_bar()


# ---------- how to take part

def help_picture(colours, point, prize, ground):
    """1244 x 724: what to do, in three pictures. The game writes on the dark part below them."""
    b = rect(0, 0, 1244, 724, linear(*colours)) + rays(622, 260, 1000, 16, '#fff', .1) + ground
    b += rect(0, 480, 1244, 244, linear(('#1b0b5e', 0), ('#1b0b5e', .85)))
    for x, colours in ((212, ('#1884f5', '#0646b4')), (622, ('#a94cff', '#5412a8')), (1032, ('#ffb814', '#dc7400'))):
        b += rect(x - 176, 82, 352, 390, '#04123a', 44, opacity=.3, filter=blur(10))
        b += rect(x - 176, 68, 352, 386, '#ffffff', 44) + rect(x - 168, 76, 336, 370, linear(*colours), 36)
    b += ''.join(rect(82 + k % 3 * 90, 128 + k // 3 * 90, 82, 82, '#ffe08a' if k == 4 else '#ffffff', 14) for k in range(9))
    b += emoji(point, 176, 222, 74) + emoji('backhand-index-pointing-up', 222, 258, 116)
    b += emoji(point, 512, 150, 220) + emoji(prize, 918, 144, 228)
    b += ''.join(path(f'M{x} 242h34v-34l56 52l-56 52v-34h-34z', '#ffffff', stroke='#04123a', stroke_width=8, stroke_linejoin='round') for x in (372, 782))
    return group(b, clip_path=clip(rect(0, 0, 1244, 724, '#fff', 30)))


def sprites():
    for name, landscape in {'carnival': fairground, 'summit': valley, 'castle': castle_hill}.items():
        yield Sprite(f'collections/{name}/background', WIDTH, HEIGHT, landscape(Random(11)))
    for name, body in peaks(Random(3)):
        yield Sprite(f'collections/summit/{name}', 1000, 640, open_foot(body), 1.16)
        yield Sprite(f'collections/summit/{name}-edge', 1000, 640, lit_edge(body))
    yield Sprite('summits/meadow', WIDTH, 280, foreground())
    for name, body in {'site': site, 'walls': walls, 'castle': castle}.items():
        yield Sprite(f'collections/castle/{name}', 1000, 640, body())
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
