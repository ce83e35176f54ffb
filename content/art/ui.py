"""White masks that the game stretches and tints."""
from shapes import around, blur, circle, group, line, mask, path, polygon, radial, rays, rect
from sprites import Sprite

WHITE = '#ffffff'


def stretched(name, side, corner, body, scale=1):
    return Sprite(name, side, side, body, scale, border=(corner,) * 4)


def sprites():
    yield stretched('ui/white', 8, 2, rect(0, 0, 8, 8, WHITE))

    # Rounded plates and rims. The small ones are for corners below 20: shrunk too far, the large ones get ragged.
    yield stretched('ui/round', 128, 63, rect(1, 1, 126, 126, WHITE, 62))
    yield stretched('ui/round-small', 32, 15, rect(1, 1, 30, 30, WHITE, 15))
    yield stretched('ui/ring', 128, 63, rect(5, 5, 118, 118, 'none', 58, stroke=WHITE, stroke_width=7))
    yield stretched('ui/soft', 160, 79, rect(36, 36, 88, 88, WHITE, 36, filter=blur(12)))

    yield Sprite('ui/cell', 64, 64, rect(3, 3, 58, 58, WHITE, 12))
    yield Sprite('ui/tab', 128, 64, path('M1 64V63A62 62 0 0 1 63 1H65A62 62 0 0 1 127 63V64Z', WHITE), border=(63, 1, 63, 62))

    # Light
    glow = radial(WHITE, (.3, WHITE, .55), (.65, WHITE, .14), (1, WHITE, 0))
    yield Sprite('ui/glow', 256, 256, circle(128, 128, 128, glow))
    fade = radial((.1, WHITE, 1), (.55, WHITE, .5), (1, WHITE, 0))
    yield Sprite('ui/burst', 1024, 1024, group(rays(512, 512, 512, 14, WHITE, turn=.012), mask=mask(circle(512, 512, 512, fade))), .75)
    yield Sprite('ui/spark', 128, 128, circle(64, 64, 40, radial(WHITE, (.25, WHITE, .5), (1, WHITE, 0)), opacity=.7)
                 + path('M64 2Q67 61 126 64Q67 67 64 126Q61 67 2 64Q61 61 64 2Z', WHITE))

    # Paper that flies at a celebration
    yield Sprite('ui/confetti', 32, 48, rect(2, 2, 28, 44, WHITE, 4))
    yield Sprite('ui/streamer', 48, 96, line('M24 8Q52 24 24 40T24 72T24 92', WHITE, 10))

    # Figures
    yield Sprite('ui/tail', 96, 96, path('M4 4H92V92H4L34 48Z', WHITE, stroke=WHITE, stroke_width=6, stroke_linejoin='round'))
    yield Sprite('ui/play', 96, 96, polygon([(26, 16), (78, 48), (26, 80)], WHITE, 14))
    yield Sprite('ui/check', 96, 96, line('M20 52L40 72L78 28', WHITE, 18))
    yield Sprite('ui/arrow', 96, 96, line('M36 20L64 48L36 76', WHITE, 18))
    yield Sprite('ui/leave', 96, 96, line('M46 18H20V78H46M42 48H80M64 30L82 48L64 66', WHITE, 13))
    yield Sprite('ui/plus', 96, 96, line('M48 20V76M20 48H76', WHITE, 20))
    yield Sprite('ui/minus', 96, 96, line('M20 48H76', WHITE, 20))
    yield Sprite('ui/cross', 96, 96, line('M28 28L68 68M68 28L28 68', WHITE, 20))
    yield Sprite('ui/pause', 96, 96, line('M34 26V70M62 26V70', WHITE, 18))
    yield Sprite('ui/waiting', 96, 96, ''.join(circle(*around(48, 48, 34, k / 8), 9, WHITE, opacity=(k + 1) / 8) for k in range(8)))
