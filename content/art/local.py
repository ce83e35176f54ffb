"""Pictures that code asks for by a fixed path, Assets/Bundles/Local/..., the help that screens page through, and
small cards that stand for a choice."""
import things
from emoji import emoji
from round import STONES, mystery_box
from shapes import linear, moved, polygon, rect
from sprites import Sprite

STONE_FILES = ('common', 'uncommon', 'rare', 'epic', 'legendary')
BOX = '#d9a4ff', '#8a3df0', '#3f0f8a'
WIDTH, HEIGHT = 1180, 640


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


def small_cards(columns, rows, width, height, gap, edge, corner):
    body = ''
    for k in range(columns * rows):
        x, y = edge + k % columns * (width + gap), edge + k // columns * (height + gap)
        body += rect(x - edge, y - edge, width + 2 * edge, height + 2 * edge, '#084c1e', corner + edge)
        body += rect(x, y, width, height, linear('#ffffff', '#d2e4ff'), corner)
        body += rect(x, y, width, height * .32, linear('#ff6b70', '#f23a4c'), corner)
    return body


def sprites():
    yield Sprite('icons/cards-2', 110, 60, small_cards(2, 1, 48, 54, 8, 3, 8), 1.5)
    yield Sprite('icons/cards-15', 132, 68, small_cards(5, 3, 22, 18, 4, 2, 4), 1.5)
    for number, name in enumerate(STONE_FILES):
        yield Sprite(f'local/StageMasteryStone_{number}', 128, 128, things.stone(*STONES[name]), 2)
    crown = moved(0, 0, things.stone(*STONES['epic'])) + emoji('crown', 26, 20, 76)
    yield Sprite('local/StageMasteryStones_Complete', 128, 128, crown, 2)
    yield Sprite('local/mystery_box', 128, 128, mystery_box(BOX), 1.5)
    yield Sprite('local/miniJackpotTile', 128, 128, emoji('crown', 4, 4, 120))
    yield Sprite('local/CardSelectHelpPatterns', WIDTH, HEIGHT, patterns())
    yield Sprite('local/AutoPlayUnlockedHelpScreen', WIDTH, HEIGHT, autoplay())
