"""The title, one letter after the other; its o is a ball."""
from shapes import blur, circle, ellipse, group, linear, polygon, radial, star, tag
from sprites import Sprite

# letter, x, y, turn
LETTERS = ('L', 130, 342, -9), ('u', 322, 302, -5), ('m', 560, 278, -1), ('r', 976, 286, 5), ('a', 1146, 320, 9)
BALL = 800, 186


def letters(fill, width=0, down=0, **more):
    stroke = dict(stroke=fill, stroke_width=width) if width else {}
    return ''.join(tag('text', letter, transform=f'translate({x} {y + down}) rotate({turn})', text_anchor='middle', fill=fill, **stroke, **more)
                   for letter, x, y, turn in LETTERS)


def ball(x, y):
    red = radial('#ff9d9d', (.55, '#ee2f3f', 1), '#96101f', cx=.36, cy=.3, r=.75)
    return (circle(x, y + 22, 122, '#0a2a7a') + circle(x, y, 122, '#1560d8') + circle(x, y, 107, '#fff') + circle(x, y, 93, red)
            + circle(x, y + 3, 54, '#96101f', opacity=.5) + circle(x, y, 53, '#fff') + polygon(star(x, y + 2, 36, .52), '#ffb414', 8)
            + ellipse(x - 30, y - 66, 36, 15, '#fff', opacity=.8, transform=f'rotate(-24 {x - 30} {y - 66})'))


def title():
    words = letters('#04163f', 64, 34, opacity=.5, filter=blur(14)) + letters('#0a2a7a', 64, 22) + letters('#1560d8', 64)
    words += letters('#ffffff', 34) + letters('#b34a00', 10, 4) + letters(linear('#ffffff', (.3, '#fff3a0', 1), (.62, '#ffc21f', 1), '#ff7a0a'))
    return group(words, font_family='Lilita One', font_size=340, stroke_linejoin='round') + ball(*BALL)


def sprites():
    # With room for the shadow.
    yield Sprite('brand/title', 1280, 440, group(title(), transform='translate(26 9) scale(.96)'))
    # What the system shows for the program: the ball alone.
    yield Sprite('brand/icon', 256, 256, group(ball(136, 125), transform='scale(.94)'))
