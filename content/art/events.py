"""What tells of events: posters, which the services hand out."""
from random import Random

from emoji import emoji
from shapes import blur, circle, clip, ellipse, group, linear, moved, radial, rays, rect, tag
from sprites import Sprite
from stages import STAGES


def words(text, x, y, size, shadow):
    at = dict(x=x, font_family='Lilita One', font_size=size, text_anchor='middle', stroke_linejoin='round')
    return (tag('text', text, y=y + size * .07, fill=shadow, stroke=shadow, stroke_width=size * .2, **at)
            + tag('text', text, y=y, fill=linear('#ffffff', '#ffe9a8'), **at))


def poster(landscape, left, middle, right):
    """1244 x 724: where it happens, with its heroes before it. The game writes on the dark part below them."""
    scene = moved(-30, -10, landscape, scale=.68)
    scene += circle(622, 300, 420, radial(('#fff', .75), ('#fff', 0))) + rays(622, 300, 900, 16, '#fff', .12)
    scene += ellipse(622, 526, 260, 30, '#000', opacity=.3, filter=blur(10)) + emoji(middle, 392, 80, 460)
    scene += emoji(left, 60, 286, 330, flip=True) + emoji(right, 900, 316, 270)
    scene += rect(0, 540, 1244, 184, linear(('#1b0b5e', 0), ('#1b0b5e', .85)))
    return group(scene, clip_path=clip(rect(0, 0, 1244, 724, '#fff', 30)))


def stage(name):
    landscape, _, _ = STAGES[name]
    return landscape(Random(name))


def sprites():
    yield Sprite('events/castle-week-news', 1244, 724, poster(stage('castle-dream'), 'unicorn', 'castle', 'crown'))
    yield Sprite('events/double-points', 1244, 724, poster(stage('coconut-cove'), 'carousel-horse', 'ticket', 'wrapped-gift'))
    yield Sprite('icons/double-points', 128, 128, emoji('ticket', 0, 16, 112) + words('×2', 90, 52, 62, '#4a1fa8'))
