"""Help that screens page through: one idea a picture and no words, since those stand below it in the player's language."""
import things
from emoji import emoji
from round import MARKS, small_wheel
from shapes import around, circle, group, linear, mask, moved, polygon, radial, rays, rect, tag
from sprites import Sprite

WIDTH, HEIGHT = 1180, 640
BLUE, GREEN = ('#40aaff', '#1884f5', '#052c78'), ('#78e246', '#3abe34', '#084c1e')
PURPLE, PINK = ('#c47eff', '#a94cff', '#360a72'), ('#ff78aa', '#f8347e', '#6e083c')
COLUMNS = 'blue', 'red', 'purple', 'green', 'orange'
NUMBERS = (4, 22, 38, 58, 66), (12, 16, 33, 47, 70), (7, 29, 45, 51, 61), (2, 18, 31, 55, 72), (9, 25, 40, 59, 64)


def mini_card(x, y, side, colours, bingo=()):
    """A card of 5 x 5 cells; those of a bingo are golden."""
    tab, base, shadow = colours
    edge, gap, corner = side * .05, side * .02, side * .1
    cell = (side - 2 * edge + gap) / 5
    body = rect(x - 5, y - 5, side + 10, side + 20, '#ffffff', corner + 5) + rect(x, y + 10, side, side, shadow, corner)
    body += rect(x, y, side, side, linear(tab, base), corner)
    for k in range(25):
        column, row = k % 5, k // 5
        paint = linear('#fff08a', '#ffb414') if (column, row) in bingo else linear('#ffffff', '#dceaff')
        place = x + edge + column * cell, y + edge + row * cell, cell - gap, cell - gap
        body += rect(*place, paint, cell * .18)
        if (column, row) in bingo:
            body += moved(place[0] + cell * .1, place[1] + cell * .08, things.emblem(things.STAR, '#a85200', '#fff', '#ffe9a0'),
                          scale=cell * .76 / 128)
    return body


def patterns():
    """Columns, rows, diagonals and the four corners."""
    kinds = (
        (('#40aaff', '#1884f5', '#052c78'), [(1, row) for row in range(5)]),
        (('#78e246', '#3abe34', '#084c1e'), [(column, 3) for column in range(5)]),
        (('#c47eff', '#a94cff', '#360a72'), [(k, k) for k in range(5)]),
        (('#ff78aa', '#f8347e', '#6e083c'), [(0, 0), (4, 0), (0, 4), (4, 4)]),
    )
    return ''.join(mini_card(232 + k % 2 * 424, 12 + k // 2 * 318, 284, *kind) for k, kind in enumerate(kinds))


def autoplay():
    """From a card that the player daubs to many that daub by themselves."""
    daubed = [(0, 1), (2, 2), (3, 0), (4, 3), (1, 4)]
    blue, green = ('#40aaff', '#1884f5', '#052c78'), ('#78e246', '#3abe34', '#084c1e')
    many = ''.join(mini_card(690 + k % 3 * 152, 84 + k // 3 * 164, 128, green, daubed[k % 3:]) for k in range(9))
    arrow = polygon([(500, 280), (580, 280), (580, 236), (648, 312), (580, 388), (580, 344), (500, 344)], '#ffd646', 16)
    return mini_card(60, 140, 360, blue, daubed[:2]) + emoji('backhand-index-pointing-up', 250, 330, 230) + arrow + many


def write(text, x, y, size, fill, **more):
    """Centred on x, standing on y."""
    return tag('text', str(text), x=x, y=y, font_family='Lilita One', font_size=size, text_anchor='middle', fill=fill, **more)


def card(x, y, side, daubed=(), bingo=(), lit=()):
    """A card with its letters and numbers. Cells are (column, row)."""
    gap, edge, head = side * .015, side * .03, side * .13
    cell, height = (side - 2 * edge - 4 * gap) / 5, (side * .96 - head - 2 * edge - 5 * gap) / 5
    ground = ('#ffd646', '#ee8a00', '#7c3800') if bingo else ('#3579e6', '#1f5fd0', '#061e5a')
    body = rect(x - 7, y - 7, side + 14, side + 14, '#ffffff', 32) + rect(x, y + 10, side, side * .97, ground[2], 26)
    body += rect(x, y, side, side * .97, linear(*ground[:2]), 26)
    for column in range(5):
        left, base = x + edge + column * (cell + gap), things.PALETTES[COLUMNS[column]]
        body += rect(left, y + edge, cell, head, linear(things.mixed(base[0], base[1], .6), base[1]), 10)
        body += write('BINGO'[column], left + cell / 2, y + edge + head * .8, head * .85, '#ffffff')
        for row in range(5):
            top, place = y + edge + head + gap + row * (height + gap), (column, row)
            paint = ('#fff08a', '#ffc21e') if place in bingo or place in lit else ('#ffffff', '#dceaff')
            body += rect(left, top, cell, height, linear(*paint), 10)
            if place in daubed or place in bingo:
                colour, figure = MARKS['bingo-1' if place in bingo else 'daub']
                mark = things.medal(things.PALETTES[colour], things.raised(figure, things.PALETTES[colour][2]))
                body += moved(left + cell / 2 - height * .45, top + height * .05, mark, scale=height * .9 / 128)
            else:
                body += write(NUMBERS[row][column], left + cell / 2, top + height * .73, height * .66, '#7a2e00' if place in lit else '#14285a')
    return body


def arrow(x, y, scale=1.):
    points = [(0, -32), (70, -32), (70, -76), (140, 0), (70, 76), (70, 32), (0, 32)]
    return moved(x, y, polygon(points, '#7c3800', 18, transform='translate(0 9)') + polygon(points, linear('#fff08a', '#ffb414'), 16), scale=scale)


def light(x, y, r):
    fade = mask(circle(x, y, r, radial((.2, '#ffffff', .8), (1, '#ffffff', 0))))
    return group(rays(x, y, r, 12, '#ffe27a'), mask=fade) + circle(x, y, r * .9, radial(('#fff3b0', .8), ('#fff3b0', 0)))


def ball(colour, x, y, side, content):
    return moved(x, y, things.ball(things.PALETTES[colour], 62, content), scale=side / 200)


def daubing():
    """A called ball, the finger on its number, and the row that it completes."""
    b = ball('green', 24, 150, 330, write(51, 100, 122, 74, '#14285a')) + arrow(390, 310)
    return (b + card(580, 30, 570, daubed=[(0, 2), (1, 2), (2, 2), (4, 2), (1, 0), (4, 4), (0, 4)], lit=[(3, 2)])
            + emoji('backhand-index-pointing-up', 905, 352, 220))


def called(x, y, letter, number, colour):
    """A called ball as it stands above the cards."""
    paint = linear(*colour[:2])
    b = rect(x - 7, y - 7, 270, 190, '#ffffff', 40) + rect(x, y + 10, 256, 170, '#8c3e00', 34) + rect(x, y, 256, 170, linear('#ffd646', '#ec7800'), 34)
    b += rect(x + 14, y + 14, 228, 142, linear('#ffffff', '#dceaff'), 24) + rect(x + 14, y + 14, 84, 142, paint, 24) + rect(x + 74, y + 14, 24, 142, paint)
    return b + write(letter, x + 56, y + 111, 74, '#ffffff') + write(number, x + 168, y + 120, 100, '#14285a')


def first_steps():
    """All that a newcomer has to know: a called number and the finger on it; the little wheels on the card and the great one."""
    b = card(336, 14, 580, daubed=[(0, 0), (2, 2), (1, 4)], lit=[(2, 1)])
    b += wheel(366 + 4 * 110.8, 117, 77) + wheel(366, 385, 77) + wheel(366 + 3 * 110.8, 385, 77)
    b += called(8, 158, 'N', 33, PURPLE) + arrow(280, 250, .52) + emoji('backhand-index-pointing-up', 562, 256, 230)
    b += group(arrow(0, 0, .62), transform='translate(924 118) rotate(52)') + light(985, 430, 194) + wheel(805, 250, 360)
    pointer = [(955, 232), (1015, 232), (985, 296)]
    return b + polygon(pointer, '#ffffff', 30) + polygon(pointer, '#f8347e', 15)


def power_ups():
    """The meter fills with every call; what comes out of it helps on the cards."""
    bolt = emoji('high-voltage', 46, 43, 108)
    b = light(210, 225, 208) + ball('gold', 50, 70, 320, bolt)
    b += rect(36, 440, 348, 84, '#ffffff', 42) + rect(42, 446, 336, 72, '#04245c', 36) + rect(50, 454, 320, 56, linear('#ffd646', '#ffb814'), 28)
    b += rect(66, 460, 288, 16, '#ffffff', 8, opacity=.5) + arrow(430, 310)
    b += card(600, 30, 550, daubed=[(1, 1), (3, 0), (2, 4), (0, 3)])
    return b + light(870, 335, 190) + ball('gold', 770, 230, 200, bolt)


def jackpots():
    """A bingo that runs through a crown."""
    b = card(30, 30, 570, daubed=[(0, 0), (3, 4), (1, 1)], bingo=[(column, 2) for column in range(5)])
    b += light(315, 335, 190) + emoji('crown', 220, 232, 190) + arrow(645, 310)
    b += light(965, 320, 214)
    pile = things.coin_pile([(40, 100, 5), (90, 94, 8), (140, 100, 6), (16, 122, 3), (66, 124, 6), (116, 124, 7), (164, 122, 3), (92, 142, 3)])
    return b + moved(790, 190, pile, scale=1.9) + emoji('crown', 860, 70, 210)


def wheel(x, y, side):
    return moved(x, y, small_wheel(), scale=side / 128)


def prize_wheel():
    """Tiles with wheels fill the meter, and the meter turns the great wheel."""
    b = ''.join(ball('red', x, y, 210, moved(49, 46, small_wheel(), scale=.8)) for x, y in ((30, 40), (200, 215), (30, 390)))
    pointer = polygon([(850, 36), (910, 36), (880, 108)], '#f8347e', 18)
    return b + arrow(450, 310) + light(880, 330, 300) + wheel(630, 70, 500) + polygon([(850, 36), (910, 36), (880, 108)], '#ffffff', 34) + pointer


def fifty_fifty():
    """Red or blue: whoever is right goes on and wins more."""
    def choice(x, light_, base, dark):
        return (rect(x - 7, 203, 324, 244, '#ffffff', 56) + rect(x, 222, 310, 222, dark, 50) + rect(x, 210, 310, 216, linear(light_, base), 50)
                + rect(x + 20, 222, 270, 70, '#ffffff', 34, opacity=.3))
    b = choice(40, '#40aaff', '#1884f5', '#052c78') + choice(830, '#ff6b70', '#f23a4c', '#6e0620') + light(590, 320, 260)
    b += circle(590, 330, 184, '#9a4a00') + circle(590, 320, 184, linear('#fff3a8', '#ffc62e', '#e07c00'))
    for k in range(8):
        points = [(590, 320)] + [around(590, 320, 156, (k + i / 8) / 8) for i in range(9)]
        b += polygon(points, '#1884f5' if k % 2 else '#f23a4c')
    b += circle(590, 320, 46, linear('#fff3a8', '#ffc62e'))
    return b + write('?', 195, 368, 150, '#ffffff') + write('?', 985, 368, 150, '#ffffff')


def sprites():
    for name, body in {'FirstHelp': first_steps(), 'CardSelectHelp': daubing(), 'PowerupHelp': power_ups(), 'JackpotHelp': jackpots(), 'PrizeWheelHelp': prize_wheel(),
                       'FiftyFiftyHelp': fifty_fifty(), 'CardSelectHelpPatterns': patterns(), 'AutoPlayUnlockedHelpScreen': autoplay()}.items():
        yield Sprite(f'local/{name}', WIDTH, HEIGHT, body)
