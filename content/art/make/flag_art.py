"""The flags of profiles, simplified for their small size."""
import math
from draw import *

WHITE = '#FFFFFF'


def rect(x, y, w, h, colour):
    return path(f'M{num(x)} {num(y)}h{num(w)}v{num(h)}h{num(-w)}Z', colour)


def rows(*colours):
    return ''.join(rect(0, 64 * i / len(colours), 96, 64, colour) for i, colour in enumerate(colours))


def columns(*colours):
    return ''.join(rect(96 * i / len(colours), 0, 96, 64, colour) for i, colour in enumerate(colours))


def line(d, colour, width):
    return path(d, 'none', stroke=colour, stroke_width=width)


def nordic(ground, *crosses):
    return rows(ground) + ''.join(line('M35 0V64M0 32H96', colour, width) for colour, width in crosses)


def star(x, y, r, colour):
    points = ((x + math.sin(i * math.pi / 5) * r * (.4 if i % 2 else 1), y - math.cos(i * math.pi / 5) * r * (.4 if i % 2 else 1)) for i in range(10))
    return path('M' + 'L'.join(f'{num(a)} {num(b)}' for a, b in points) + 'Z', colour)


NAVY, SCARLET = '#012169', '#C8102E'
UNION = rows(NAVY) + line('M0 0L96 64M96 0L0 64', WHITE, 12) + line('M0 0L96 64M96 0L0 64', SCARLET, 4) + line('M48 0V64M0 32H96', WHITE, 20) + line('M48 0V64M0 32H96', SCARLET, 12)
ENSIGN = group(UNION, transform='scale(.5)') + rect(48, 0, 48, 64, NAVY) + rect(0, 32, 96, 32, NAVY)
SOUTHERN_CROSS = ((72, 12), (60, 29), (84, 25), (72, 52))
LEAF = 'M48 11l4 8l4 -2l-2 12l6 -5l1 3l6 -1l-2 7l3 2l-11 9l1 4l-9 -1v9h-2v-9l-9 1l1 -4l-11 -9l3 -2l-2 -7l6 1l1 -3l6 5l-2 -12l4 2Z'
FLAGS = dict(
    br=rows('#009C3B') + path('M48 7L87 32L48 57L9 32Z', '#FFDF00') + circle(48, 32, 15, '#002776') + line('M34 28Q49 25 62 36', WHITE, 3),
    us=rows(*['#B22234', WHITE] * 6, '#B22234') + rect(0, 0, 42, 34.5, '#3C3B6E') + ''.join(star(6 + 7.5 * x, 5.5 + 8 * y, 2.6, WHITE) for x in range(5) for y in range(4)),
    au=ENSIGN + star(24, 48, 9, WHITE) + ''.join(star(x, y, 4.5, WHITE) for x, y in SOUTHERN_CROSS) + star(78, 36, 2.5, WHITE),
    nz=ENSIGN + ''.join(star(x, y, 6.5, WHITE) + star(x, y, 4.2, SCARLET) for x, y in SOUTHERN_CROSS),
    ca=columns('#D52B1E', WHITE, WHITE, '#D52B1E') + path(LEAF, '#D52B1E'),
    gb=UNION,
    be=columns('#111111', '#FDDA24', '#EF3340'),
    at=rows(SCARLET, WHITE, SCARLET),
    dk=nordic(SCARLET, (WHITE, 10)),
    fi=nordic(WHITE, ('#002F6C', 16)),
    fr=columns('#0055A4', WHITE, '#EF4135'),
    de=rows('#111111', '#DD0000', '#FFCE00'),
    ie=columns('#169B62', WHITE, '#FF883E'),
    il=rows(WHITE) + line('M0 11H96M0 53H96', '#0038B8', 9) + line('M48 20L58.5 38H37.5ZM48 44L58.5 26H37.5Z', '#0038B8', 2.2),
    it=columns('#009246', WHITE, '#CE2B37'),
    lu=rows('#EF3340', WHITE, '#00A3E0'),
    no=nordic('#BA0C2F', (WHITE, 16), ('#00205B', 8)),
    es=rows('#AA151B', '#F1BF00', '#F1BF00', '#AA151B'),
    se=nordic('#006AA7', ('#FECC02', 12)),
    ch=rows('#DA291C') + line('M48 12V52M28 32H68', WHITE, 12),
    ae=rows('#00732F', WHITE, '#111111') + rect(0, 0, 26, 64, '#EE1C25'),
)

if __name__ == '__main__':
    for code, cloth in FLAGS.items():
        svg = Svg(96, 64)
        svg.add(group(cloth, clip_path=svg.clip(box(1, 1, 94, 62, 9))), line(box(1.5, 1.5, 93, 61, 9), '#FFF7E4', 3))
        svg.save(f'flags/{code}')
