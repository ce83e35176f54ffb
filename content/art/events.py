"""What tells of events: a banner for the lobby, and a poster that its tap opens. The services hand them out."""
from random import Random

from emoji import emoji
from landscape import lights
from shapes import blur, circle, clip, ellipse, group, linear, moved, radial, rays, rect, tag
from sprites import Sprite
from stages import STAGES


def banner(colours, left, right):
    """880 x 200, to lie on a plate of 840 x 160, over whose upper edge the two things look."""
    ground = rect(20, 40, 840, 160, linear(*colours), 44) + rays(440, 120, 520, 14, '#fff', .13, .018)
    ground += circle(440, 130, 330, radial(('#fff', .28), ('#fff', 0))) + lights(Random(left), 26, ['#ffffff'], (2, 6), (40, 50, 840, 190))
    ground += rect(36, 48, 808, 54, linear(('#fff', .35), ('#fff', .1)), 27)
    ground += ellipse(136, 196, 100, 16, '#000', opacity=.3, filter=blur(6)) + ellipse(752, 196, 90, 16, '#000', opacity=.3, filter=blur(6))
    return group(ground, clip_path=clip(rect(20, 40, 840, 160, '#fff', 44))) + emoji(left, 40, 2, 190) + emoji(right, 664, 12, 176)


def words(text, x, y, size, shadow):
    at = dict(x=x, font_family='Lilita One', font_size=size, text_anchor='middle', stroke_linejoin='round')
    return (tag('text', text, y=y + size * .07, fill=shadow, stroke=shadow, stroke_width=size * .2, **at)
            + tag('text', text, y=y, fill=linear('#ffffff', '#ffe9a8'), **at))


def poster(landscape, title, line, left, middle, right):
    """1244 x 724: where it happens, with its heroes before it."""
    scene = moved(-30, -10, landscape, scale=.68)
    scene += circle(622, 300, 420, radial(('#fff', .75), ('#fff', 0))) + rays(622, 300, 900, 16, '#fff', .12)
    scene += ellipse(622, 526, 260, 30, '#000', opacity=.3, filter=blur(10)) + emoji(middle, 392, 80, 460)
    scene += emoji(left, 60, 286, 330, flip=True) + emoji(right, 900, 316, 270)
    scene += rect(0, 540, 1244, 184, linear(('#1b0b5e', 0), ('#1b0b5e', .85)))
    return group(scene + words(title, 622, 640, 128, '#4a1fa8') + words(line, 622, 698, 42, '#4a1fa8'),
                 clip_path=clip(rect(0, 0, 1244, 724, '#fff', 30)))


def stage(name):
    landscape, _, _ = STAGES[name]
    return landscape(Random(name))


def sprites():
    yield Sprite('events/castle-week', 880, 200, banner(('#b45cff', '#5a14c8'), 'castle', 'unicorn'))
    yield Sprite('events/aurora-bay', 880, 200, banner(('#2fc7c0', '#123a9a'), 'penguin', 'snowman'))
    yield Sprite('events/castle-week-news', 1244, 724,
                 poster(stage('castle-dream'), 'Castle Week', 'Come and play in Castle Dream', 'unicorn', 'castle', 'crown'))
    yield Sprite('events/double-points', 1244, 724,
                 poster(stage('coconut-cove'), 'Double Points', 'All weekend, on every card', 'party-popper', 'ticket', 'wrapped-gift'))
    yield Sprite('icons/double-points', 128, 128, emoji('ticket', 0, -6, 112) + words('×2', 82, 116, 58, '#4a1fa8'))
