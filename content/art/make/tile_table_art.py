"""What the tile table shows beside its tiles: their rim and shadow, the slots of melds, the board's cells, the opponent's ledge and the discard hint."""
from draw import *

CELL_W, CELL_H = 104, 150
LIGHT, GLOW = '#FFF6D8', '#FFE08A'


def rim():
    """White, so that the game can tint it. It lies behind a tile of 100 x 138."""
    s = Svg(124, 162)
    s.add(*(rect(n, n, 124 - 2 * n, 162 - 2 * n, 25 - n, '#FFFFFF', opacity=o) for n, o in ((3, .1), (5.5, .16), (8, .72)))).save('tile-rim')


def shadow():
    s = Svg(124, 162)
    s.add(*(rect(n, n, 124 - 2 * n, 162 - 2 * n, 26 - n, '#000000', opacity=.075) for n in (4, 6, 8, 10, 12, 14, 16))).save('tile-shadow')


def plus(x, y, r):
    return (circle(x, y + 2, r, '#000000', opacity=.3) + circle(x, y, r, GLOW) + circle(x, y, r * .84, '#1E8A52')
            + path(f'M{num(x - r * .46)} {y}h{num(r * .92)}M{x} {num(y - r * .46)}v{num(r * .92)}', 'none', stroke='#FFFFFF', stroke_width=num(r * .24), stroke_linecap='round'))


def slots():
    for suffix, fill in (('', .16), ('-lit', .55)):
        s = Svg(92, 138)
        s.add(rect(2, 2, 88, 134, 14, GLOW, opacity=fill), rect(2, 2, 88, 134, 14, 'none', stroke=LIGHT if suffix else GLOW, stroke_width=4), plus(46, 69, 26)).save('tile-slot' + suffix)
        # The left half; the game mirrors it. It lies over the edge of a tile and leaves the number readable.
        s = Svg(64, 150)
        edge = 'M36 3H22Q8 3 8 17V133Q8 147 22 147H36'
        s.add(path(edge + 'Z', GLOW, opacity=fill + .1), path(edge, 'none', stroke=LIGHT if suffix else '#F5B942', stroke_width=6, stroke_linecap='round'), plus(19, 112, 19)).save('tile-slot-half' + suffix)
        s = Svg(112, 150)
        s.add(rect(3, 3, 106, 144, 17, GLOW, opacity=fill), rect(3, 3, 106, 144, 17, 'none', stroke=LIGHT if suffix else '#F5B942', stroke_width=6)).save('tile-slot-joker' + suffix)


def board():
    w, h = 14 * CELL_W + 28, 3 * CELL_H + 28
    s = Svg(w, h)
    cells = ''.join(box(18 + c * CELL_W, 19 + r * CELL_H, CELL_W - 8, CELL_H - 10, 14) for r in range(3) for c in range(14))
    s.add(path(box(1.5, 1.5, w - 3, h - 3, 24), '#04202F', opacity=.32), path(box(1.5, 1.5, w - 3, h - 3, 24), 'none', stroke='#DCCB9C', stroke_width=2.5, opacity=.6),
          path(cells, '#FFFFFF', opacity=.06)).save('tile-board')


def ledge():
    s = Svg(120, 34)
    s.add(path(box(2, 8, 116, 26, 12), '#000000', opacity=.3), path(box(0, 0, 120, 26, 10), s.down('#A5663F', '#5A331E')),
          path('M8 1.5H112', 'none', stroke='#E9B98A', stroke_width=2, opacity=.6)).save('tile-ledge')


def hint():
    """An arrow that swings from the rack up to the pile."""
    s = Svg(260, 220)
    way, head = 'M14 204C120 206 200 160 210 62', 'M212 8L250 72L172 66Z'
    for dy, colour, opacity in ((5, '#000000', .35), (0, GLOW, 1)):
        s.add(group(path(way, 'none', stroke=colour, stroke_width=16, stroke_linecap='round', stroke_dasharray='22 28'),
                    path(head, colour, stroke=colour, stroke_width=8, stroke_linejoin='round'), transform=f'translate(0 {dy})', opacity=opacity))
    s.save('tile-discard-hint')


if __name__ == '__main__':
    for draw in (rim, shadow, slots, board, ledge, hint):
        draw()
