"""White masks that the game stretches and tints."""
from shapes import blur, circle, group, line, mask, path, polygon, radial, rays, rect
from sprites import Sprite

WHITE = '#ffffff'


def stretched(name, side, corner, body, scale=1):
    return Sprite(name, side, side, body, scale, border=(corner,) * 4)


def sprites():
    yield stretched('ui/white', 8, 2, rect(0, 0, 8, 8, WHITE))

    # Rounded plates and rims. The small ones are for corners below 20: shrunk too far, the large ones get ragged.
    yield stretched('ui/round', 128, 63, rect(1, 1, 126, 126, WHITE, 62))
    yield stretched('ui/round-small', 32, 15, rect(.5, .5, 31, 31, WHITE, 15))
    yield stretched('ui/ring', 128, 63, rect(5, 5, 118, 118, 'none', 58, stroke=WHITE, stroke_width=7))
    yield stretched('ui/soft', 160, 79, rect(36, 36, 88, 88, WHITE, 36, filter=blur(12)))

    # Light
    glow = radial(WHITE, (.3, WHITE, .55), (.65, WHITE, .14), (1, WHITE, 0))
    yield Sprite('ui/glow', 256, 256, circle(128, 128, 128, glow))
    fade = radial((.1, WHITE, 1), (.55, WHITE, .5), (1, WHITE, 0))
    yield Sprite('ui/burst', 1024, 1024, group(rays(512, 512, 512, 14, WHITE, turn=.012), mask=mask(circle(512, 512, 512, fade))), .75)
    yield Sprite('ui/spark', 128, 128, circle(64, 64, 40, radial(WHITE, (.25, WHITE, .5), (1, WHITE, 0)), opacity=.7)
                 + path('M64 2Q67 61 126 64Q67 67 64 126Q61 67 2 64Q61 61 64 2Z', WHITE))

    # Figures
    yield Sprite('ui/tail', 96, 96, path('M4 4H92V92H4L34 48Z', WHITE, stroke=WHITE, stroke_width=6, stroke_linejoin='round'))
    yield Sprite('ui/play', 96, 96, polygon([(26, 16), (78, 48), (26, 80)], WHITE, 14))
    yield Sprite('ui/check', 96, 96, line('M20 52L40 72L78 28', WHITE, 18))
