"""The stages: a landscape and a tile for the lobby each."""
from random import Random

from landscape import cloud, far_hills, flowers, hill, shade_of_top_bar, sky
from sprites import Sprite


def background(stage, body):
    return Sprite(f'stages/{stage}/background', 1920, 1080, body + shade_of_top_bar())


def castle():
    lilac = ('#fff7ff', '#f6d9ff', '#c79af0')
    b = sky('#4a25c9', (.34, '#9a55f2', 1), (.62, '#f79be6', 1), '#ffe6c9', light='#ffe3f6')
    for place in (330, 250, .8, .85), (1330, 210, .9, .85), (-120, 430, 1.1, .9), (1690, 400, 1.1, .9), (760, 150, .5, .7):
        b += cloud(*place, lilac)
    b += far_hills(['#c58af5', '#8d5fe0'], 'M-60 700Q200 590 420 690T900 700T1400 690T1980 640V900H-60Z')
    b += hill('M0 880Q260 780 620 860T1240 870T1920 830', ['#8fe39a', '#2a9c78'], '#e2ffc0')
    b += hill('M0 990Q420 890 960 970T1920 960', ['#a9ec6a', '#3fae5c', '#1d7d52'], '#f0ffb8')
    return b + flowers(Random(4), 40, 1000, ['#ff7fd0', '#ffd23f', '#ffffff', '#b47bff'])


def sprites():
    yield background('castle-dream', castle())
