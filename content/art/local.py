"""Pictures that code asks for by a fixed path, Assets/Bundles/Local/..., and small cards that stand for a choice."""
import things
from emoji import emoji
from round import STONES, mystery_box
from shapes import circle, linear, moved, rect
from sprites import Sprite

STONE_FILES = ('common', 'uncommon', 'rare', 'epic', 'legendary')
BOX = '#d9a4ff', '#8a3df0', '#3f0f8a'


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
    seal = circle(64, 64, 63, '#ffffff') + circle(64, 64, 56, linear('#b45cff', '#5412a8')) + emoji('crown', 17, 12, 94)
    yield Sprite('local/miniJackpotTile', 128, 128, seal)  # the clearest sign on a card
