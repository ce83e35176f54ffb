"""The grounds of bingo cards: plate, column letters and empty cells in one picture each, so that a card costs little to draw.

The scenes below templates/cards lay numbers and marks over the cells, by the same sizes."""
from shapes import blur, group, linear, rect, tag
from sprites import Sprite

MARGIN = 20  # around the card, for its shadow or light

#          tab, base, gradient, shadow
BLUE = '#3579e6', '#1f5fd0', '#0b2f86', '#061e5a'
GOLD = '#ffd646', '#ffb814', '#ec7800', '#8c3e00'
LETTERS = (('B', '#40aaff', '#1884f5', '#052c78'), ('I', '#ff6b70', '#f23a4c', '#6e0620'), ('N', '#c47eff', '#a94cff', '#360a72'),
           ('G', '#78e246', '#3abe34', '#084c1e'), ('O', '#ffd646', '#ffb814', '#8c3e00'))

# width, height, edge, height of the letters' row, gap, corner of the cells, rim, size of the letters
KINDS = {'large': (649, 731, 12, 94, 5, 16, 5, 66), 'middle': (604, 448, 12, 66, 5, 14, 5, 46), 'small': (256, 296, 7, 37, 3, 8, 3, 28)}


def plate(w, h, corner, rim, colours, won):
    tab, base, gradient, shadow = colours
    lip, sides = rim + 1, (-rim, -rim, w + 2 * rim, h + 2 * rim + 2)
    around = (rect(-8, -8, w + 16, h + 18, '#ffd23f', corner + 10, filter=blur(5)) if won else
              rect(0, 10, w, h, '#04123a', corner, opacity=.6, filter=blur(6)))
    return (around + rect(*sides, linear('#ffffff', '#d6e8ff'), corner + rim) + rect(0, 0, w, h, shadow, corner)
            + rect(0, 0, w, h - lip, linear(tab, base), corner) + rect(0, 0, w, h - lip, linear((gradient, 0), gradient), corner))


def letter(text, x, y, size, shadow):
    common = dict(x=x, text_anchor='middle', font_family='Lilita One', font_size=size, stroke_linejoin='round')
    return (tag('text', text, y=y + size / 17, fill=shadow, stroke=shadow, stroke_width=size / 6.5, **common)
            + tag('text', text, y=y, fill='#ffffff', stroke=shadow, stroke_width=size / 6.5, **common)
            + tag('text', text, y=y, fill=linear('#ffffff', '#e2f2ff'), **common))


def card(w, h, edge, head, gap, corner, rim, size, won=False):
    body = plate(w, h, corner * 2, rim, GOLD if won else BLUE, won)
    across, down = (w - 2 * edge + gap) / 5, (h - head - edge + gap) / 5
    for column, (text, tab, base, shadow) in enumerate(LETTERS):
        x = edge + column * across
        if won:
            body += rect(x - 2, edge - 2, across - gap + 4, head - edge - gap + 4, '#ffffff', corner + 2)
        body += rect(x, edge, across - gap, head - edge - gap, linear(tab, base), corner)
        body += letter(text, x + (across - gap) / 2, edge + (head - edge - gap) / 2 + size * .35, size, shadow)
        for row in range(5):
            body += rect(x, head + row * down, across - gap, down - gap, linear('#ffffff', '#dceaff'), corner)
    return body


def dead(w, h, edge, head, gap, corner, rim, size):
    """A place without a card"""
    across, down = (w - 2 * edge + gap) / 5, (h - head - edge + gap) / 5
    cells = ''.join(rect(edge + column * across, head + row * down, across - gap, down - gap, '#ffffff', corner, opacity=.14)
                    for column in range(5) for row in range(5))
    return rect(2, 2, w - 4, h - 4, '#04123a', corner * 2, opacity=.42, stroke='#ffffff', stroke_width=2, stroke_opacity=.5) + cells


def sprites():
    for name, sizes in KINDS.items():
        w, h = (side + 2 * MARGIN for side in sizes[:2])
        yield Sprite(f'cards/{name}', w, h, group(card(*sizes), transform=f'translate({MARGIN} {MARGIN})'))
        yield Sprite(f'cards/{name}-won', w, h, group(card(*sizes, won=True), transform=f'translate({MARGIN} {MARGIN})'))
    w, h = KINDS['small'][:2]
    yield Sprite('cards/dead', w, h, dead(*KINDS['small']))
