"""The stages. Each is a landscape, a tile for the lobby and a hero; a new one needs some ten lines."""
from dataclasses import dataclass
from random import Random

from emoji import emoji
from landscape import (clouds, coral, far_hills, fir, flowers, hill, lights, mountain, sea, seaweed,
                       shade_of_top_bar, sky, tower, tree, volcano)
from shapes import blur, circle, clip, ellipse, group, line, linear, path, radial, rays, rect
from sprites import Sprite

STAGES = {}

@dataclass
class Tile:
    """What the lobby shows of a stage: a place in its light, with two small things before it."""
    heaven: tuple
    glow: str
    ground: tuple
    place: str  # an emoji, or SVG that stands on (250, 400)
    left: str
    right: str


COMING_SOON = Tile(('#20307c', '#7f9cf0'), '#e6ecff', ('#6f86d8', '#2c3f96'), 'crystal-ball', 'compass', 'sparkles')
ALL_STAGES = Tile(('#5a2be0', '#ffb8f0'), '#fff6d0', ('#ffd65c', '#f09a1c'), 'trophy', 'star', 'sports-medal')  # their common boards


def stage(name, hero, tile):
    """Makes the decorated landscape a stage; it draws with its own random numbers."""
    def add(landscape):
        STAGES[name] = landscape, hero, tile
        return landscape
    return add


@stage('coconut-cove', 'parrot',
       Tile(('#16b4ff', '#b9f4ff'), '#fffbd0', ('#ffe08a', '#f3a83c'), 'desert-island', 'parrot', 'coconut'))
def cove(random):
    b = sky('#0b7fe0', (.3, '#2fc0f5', 1), (.58, '#a5f0f5', 1), '#fff0c0', light='#fff6d0')
    b += clouds((260, 210, .8, .85), (1400, 190, .85, .85), (-140, 380, 1, .9), (1730, 360, 1, .9))
    b += sea(random, 560, 420, ['#4fe0e0', '#17b4dc', '#0a86c8'])
    b += group(emoji('desert-island', 1050, 350, 290), emoji('sailboat', 330, 430, 190), filter=blur(1.5))
    b += hill('M0 830Q300 800 620 900T1300 900T1920 820', ['#fff0b4', '#f7c765', '#e89c3c'], '#ffffff')
    b += ''.join(ellipse(x, 1010, 110, 16, '#a8661c', opacity=.45, filter=blur(5)) for x in (110, 1810))
    b += emoji('spiral-shell', 505, 975, 70) + emoji('crab', 1500, 960, 84) + emoji('coconut', 1290, 990, 70)
    return b + emoji('palm-tree', -110, 560, 470) + emoji('palm-tree', 1570, 560, 470)


@stage('castle-dream', 'unicorn',
       Tile(('#8a4bff', '#ffb2f0'), '#fff0ff', ('#8fe36a', '#2c9e58'), 'castle', 'unicorn', 'crown'))
def castle(random):
    b = sky('#4a25c9', (.34, '#9a55f2', 1), (.62, '#f79be6', 1), '#ffe6c9', light='#ffe3f6')
    b += clouds((330, 250, .8, .85), (1330, 210, .9, .85), (-120, 430, 1.1, .9), (1690, 400, 1.1, .9),
                (760, 150, .5, .7), colours=('#fff7ff', '#f0ccff', '#c79af0'))
    b += rect(1236, 610, 176, 100, '#c9a0f4')
    for x, width, height in (1250, 44, 150), (1300, 60, 230), (1358, 44, 170), (1404, 34, 130):
        b += tower(x, 710, width, height, '#c9a0f4', '#a06be8')
    b += far_hills(['#c58af5', '#8d5fe0'], 'M-60 700Q200 590 420 690T900 700T1400 690T1980 640V900H-60Z')
    b += ''.join(tree(*place) for place in ((90, 850, .9), (190, 834, .7), (1730, 850, .75), (1846, 850, 1)))
    b += hill('M0 880Q260 780 620 860T1240 870T1920 830', ['#8fe39a', '#2a9c78'], '#e2ffc0')
    b += hill('M0 990Q420 890 960 970T1920 960', ['#a9ec6a', '#3fae5c', '#1d7d52'], '#f0ffb8')
    return b + flowers(random, 44, 1000, ['#ff7fd0', '#ffd23f', '#ffffff', '#b47bff'])


@stage('magma-peak', 't-rex',
       Tile(('#2b1168', '#ff7a3c'), '#ffd28a', ('#5b2a7a', '#2a0f4a'), 'volcano', 't-rex', 'gem-stone'))
def magma(random):
    b = sky('#160848', (.34, '#4c1a86', 1), (.6, '#c93a6a', 1), '#ffab4a', light='#ffd08a', centre=(960, 600))
    b += clouds((180, 270, 1, .8), (1380, 240, 1.05, .8), (-150, 470, 1.1, .9), (1720, 440, 1.1, .9),
                colours=('#b06ad8', '#6a2f9c', '#3c1470'))
    b += volcano(330, 900, 900, 450, '#7a3aa6', '#32125c') + volcano(1610, 900, 960, 520, '#7a3aa6', '#32125c')
    b += lights(random, 90, ['#ffd23f', '#ff8a3c', '#fff3a0'], (2, 6), (0, 240, 1920, 1000))
    b += hill('M0 850Q300 770 640 850T1260 850T1920 800', ['#7a3596', '#3a1463'], '#ff9a5a')
    b += ellipse(960, 958, 560, 60, '#ff7a1f', opacity=.55, filter=blur(18))
    b += path('M420 950Q960 880 1500 950Q960 1010 420 950Z', linear('#fff3a0', '#ffb01f', '#ff5a1f'))
    return b + hill('M0 960Q240 900 520 968T1400 968T1920 920', ['#54217c', '#230b45'], '#ff7f5a')


@stage('coral-kingdom', 'octopus',
       Tile(('#0a5fd0', '#3fe0d8'), '#c8fff0', ('#ffb46a', '#d8568a'),  'coral', 'octopus', 'oyster'))
def coral_kingdom(random):
    b = sky('#0aa0e0', (.3, '#0b7fd0', 1), (.7, '#0a55b0', 1), '#0a3a8c', light='#aef6ff', centre=(960, -60), strength=.3)
    b += lights(random, 60, ['#ffffff', '#bff6ff'], (3, 13), (0, 150, 1920, 950))
    b += far_hills(['#1f7fc8', '#135a9e'], 'M-60 760Q160 600 380 720T860 790T1330 720T1980 640V1000H-60Z')
    b += group(emoji('turtle', 1330, 380, 200), emoji('dolphin', 360, 330, 230), emoji('fish', 620, 560, 70), emoji('fish', 700, 610, 54), opacity=.8, filter=blur(1.5))
    b += ''.join(seaweed(x, 900, h, c) for x, h, c in ((60, 330, '#1fa88a'), (300, 240, '#2fc28a'), (1660, 260, '#2fc28a'), (1850, 360, '#1fa88a')))
    b += hill('M0 880Q300 820 640 890T1280 890T1920 850', ['#f7c98a', '#b8688a'], '#fff0c0')
    b += coral(180, 990, 1.5, '#ff6fa0', '#b82a6a') + coral(1740, 1000, 1.6, '#ff9a4a', '#c2501a') + coral(430, 1010, .9, '#b47bff', '#6a2fc0') + coral(1500, 1010, .9, '#ff6fa0', '#b82a6a')
    return b + hill('M0 1000Q420 940 960 1000T1920 980', ['#ffe0a0', '#e8985a'], '#ffffff') + emoji('spiral-shell', 640, 975, 70) + emoji('crab', 1200, 970, 80)


@stage('aurora-bay', 'penguin',
       Tile(('#10206a', '#5fe0c0'), '#d0fff0', ('#ffffff', '#a8d0f5'), 
            mountain(250, 400, 400, 300, '#a8ccf5', '#5a84c8', '#ffffff') + fir(120, 404, 1) + fir(372, 404, .8), 'penguin', 'snowflake'))
def aurora(random):
    b = sky('#0a1450', (.4, '#1f4a9c', 1), (.72, '#5fc8d8', 1), '#e0fff0', light='#c8fff0', centre=(960, 620), strength=.12)
    b += lights(random, 120, ['#ffffff', '#d8f0ff'], (1, 3.5), (0, 20, 1920, 480))
    for d, colour in (('M-40 420Q300 120 720 300T1400 210T1960 330', '#4dffb0'), ('M-40 330Q400 60 840 210T1500 110T1960 200', '#9a7bff')):
        b += path(d, stroke=colour, stroke_width=120, opacity=.42, filter=blur(34)) + path(d, stroke='#e8fff6', stroke_width=16, opacity=.4, filter=blur(9))
    b += mountain(300, 760, 760, 360, '#8fb8ec', '#5a84c8', '#ffffff') + mountain(1640, 760, 840, 410, '#8fb8ec', '#5a84c8', '#ffffff')
    b += sea(random, 740, 200, ['#6fe0e8', '#2a90d0', '#1a5aa8'])
    b += ''.join(fir(*place) for place in ((70, 890, 1.2), (200, 880, .9), (1730, 880, .9), (1850, 890, 1.3)))
    b += hill('M0 880Q260 820 600 890T1300 890T1920 850', ['#ffffff', '#a8cff5'], '#ffffff')
    return b + hill('M0 990Q420 920 960 990T1920 960', ['#ffffff', '#c8e2fb', '#88b4ea'], '#ffffff') + lights(random, 60, ['#ffffff'], (3, 7), (0, 200, 1920, 1060))


def draw_tile(name, tile):
    """500 x 560 with its golden frame."""
    random = Random(name)
    gold = linear('#fffbe6', '#ffc93c', '#f08a12')
    ground = linear(*tile.ground)
    inside = rect(40, 30, 420, 480, linear(*tile.heaven)) + rays(250, 250, 520, 12, '#fff', .16, .2)
    inside += circle(250, 240, 250, radial((tile.glow, .95), (tile.glow, 0)))
    inside += lights(random, 22, ['#ffffff'], (3, 12), (60, 50, 440, 300))
    inside += ellipse(130, 470, 230, 120, ground, opacity=.75) + ellipse(370, 490, 260, 140, ground)
    inside += ellipse(250, 392, 140, 20, '#000', opacity=.35, filter=blur(7))
    inside += tile.place if tile.place.startswith('<') else emoji(tile.place, 92, 92, 316)
    inside += emoji(tile.left, 56, 300, 136) + emoji(tile.right, 352, 342, 90)
    inside += path('M40 30H460V120Q250 190 40 120Z', linear(('#fff', .55), ('#fff', 0)), opacity=.55)
    return (rect(26, 34, 448, 502, '#06204f', 62, opacity=.5, filter=blur(12)) + rect(22, 14, 456, 510, '#b85a08', 62)
            + rect(22, 14, 456, 500, gold, 62) + rect(34, 26, 432, 478, '#a24a06', 52, opacity=.55)
            + group(inside, clip_path=clip(rect(42, 34, 416, 470, '#fff', 44)))
            + rect(44, 36, 412, 466, 'none', 42, stroke='#fff', stroke_width=5, opacity=.55)
            + line('M60 40Q120 18 250 19T440 40', '#fff', 6, opacity=.9))


def sprites():
    for name, (landscape, hero, tile) in STAGES.items():
        yield Sprite(f'stages/{name}/background', 1920, 1080, landscape(Random(name)) + shade_of_top_bar())
        yield Sprite(f'stages/{name}/tile', 500, 560, draw_tile(name, tile))
        yield Sprite(f'stages/{name}/hero', 512, 512, emoji(hero, 0, 0, 512))
    yield Sprite('stages/coming-soon/tile', 500, 560, draw_tile('coming-soon', COMING_SOON))
    yield Sprite('boards/tile', 500, 560, draw_tile('boards', ALL_STAGES))
