"""The daily slot machine, the slot machines of the side room, and the mini-game "Midnight Supper"."""
from shop_art import *
from icons import crown

BRASS = THEMES['brisko']['accent']
SILVER = ('#FFFFFF', '#C3CDD6', '#5D6B78')
CHERRY = ('#FF8F86', '#D8283A', '#7C0F20')
ORANGE = ('#FFD27A', '#F68A1E', '#B04A0A')
FEATHER = ('#C48A56', '#8F5A30', '#55301A')


def scaled(shape, x, y, k):
    """Enlarges a shape about x, y."""
    return at(x - x * k, y - y * k, shape, scale=k)


def along(points, count):
    """Places at even distances on a line through the points."""
    lengths = [math.dist(a, b) for a, b in zip(points, points[1:])]
    out = []
    for i in range(count):
        left, k = sum(lengths) * i / (count - 1), 0
        while k < len(lengths) - 1 and left > lengths[k]:
            left, k = left - lengths[k], k + 1
        (x1, y1), (x2, y2) = points[k], points[k + 1]
        out.append((round(x1 + (x2 - x1) * left / lengths[k]), round(y1 + (y2 - y1) * left / lengths[k])))
    return out


def lamp(s, on):
    """Around 0, 0."""
    if on:
        return halo(s, 0, 0, 28, .95) + circle(0, 0, 11, rounded(s, ('#FFFFFF', '#FFF6CF', '#FFCF5E'), 0, -2, 13))
    return circle(0, 1, 13, '#2A1404', opacity=.7) + circle(0, 0, 10.5, rounded(s, ('#F0C877', '#B27A26', '#6A400E'), -3, -4, 16))


def reels(s, count, w, h, gap):
    """Paper drums side by side."""
    each = (w - gap * (count - 1)) / count
    return ''.join(rect(i * (each + gap), 0, each, h, 8, s.down('#E9DAB6', ('#FFFDF6', .3), ('#FFFDF6', .7), '#E9DAB6')) for i in range(count))


def glass(s, w, h):
    """Lies over the symbols and makes the drums round."""
    return rect(0, 0, w, h, 8, s.down(('#2A1404', 0, .62), ('#2A1404', .07, .26), ('#2A1404', .24, 0), ('#2A1404', .76, 0), ('#2A1404', .93, .26), ('#2A1404', 1, .62)))


def window_frame(s, x, y, w, h, metal):
    return path(box(x - 18, y - 12, w + 36, h + 36, 26), '#000000', opacity=.4) + s.solid(box(x - 18, y - 18, w + 36, h + 36, 26), metal, 0) + path(box(x - 6, y - 6, w + 12, h + 12, 14), '#1C0D06')


# Symbols, 200 x 200

def enamel(s, d, ramp, rim=9):
    """A shape of coloured glass in a gold setting."""
    edge = lambda paint, **a: path(d, paint, stroke=paint, stroke_width=rim, stroke_linejoin='round', **a)
    return edge('#6E420A', transform=f'translate(0 {num(rim * .55)})') + edge(s.down(GOLD[0], GOLD[1], '#C98A1E')) + path(d, s.down(ramp[0], (ramp[1], .42), ramp[2]), stroke=ramp[2], stroke_width=rim * .16)


def suit_symbol(name, ramp, shine):
    return lambda s: at(20, 16, enamel(s, SUITS[name], ramp, 7) + stroke(shine, '#FFFFFF', 4, opacity=.6), scale=1.6)


def leaf(s, x, y, turn, k=1):
    return at(x, y, path('M0 0C12 -24 44 -26 64 -6C46 16 16 18 0 0Z', s.down(*LEAF), stroke=LEAF[2], stroke_width=2) + stroke('M6 -1Q30 -8 52 -6', LEAF[2], 2.5, opacity=.6), turn=turn, scale=k)


def fruit(s, x, y, r, ramp):
    return (circle(x, y + 4, r, mix(ramp[2], '#000000', .25)) + circle(x, y, r, rounded(s, ramp, x - r * .35, y - r * .4, r * 1.55))
            + stroke(f'M{num(x - r * .7)} {num(y - r * .12)}A{num(r * .7)} {num(r * .7)} 0 0 1 {num(x - r * .2)} {num(y - r * .68)}', '#FFFFFF', 7, opacity=.65))


def jester(s):
    """The joker's cap."""
    side = 'M44 150C46 116 40 96 18 104C22 62 80 60 100 146Z'
    bells = ''.join(s.solid(disc(x, y, 13), GOLD, 3) + stroke(f'M{x} {y + 3}v7', '#7C480A', 3) for x, y in ((17, 112), (183, 112), (126, 22)))
    return (s.solid(side, LEAF, 4) + group(s.solid(side, SEA, 4), transform='matrix(-1 0 0 1 200 0)') + s.solid('M68 148C62 90 72 30 122 20C108 52 140 90 132 148Z', CHERRY, 0) + path('M122 20C108 52 140 90 132 148H104C108 100 94 50 122 20Z', CHERRY[2], opacity=.3)
            + s.solid('M38 146Q100 126 162 146V176Q100 158 38 176Z', GOLD, 5) + ''.join(path(f'M{x} {y - 9}l8 9l-8 9l-8 -9Z', '#A3202E') for x, y in ((64, 155), (100, 151), (136, 155))) + bells)


def shield(s):
    """The jack's."""
    d = 'M100 18C122 32 146 36 168 34C172 104 152 154 100 182C48 154 28 104 32 34C54 36 78 32 100 18Z'
    band = path('M20 132L100 74L180 132V166L100 108L20 166Z', s.down(*IVORY[:2])) + path('M100 0H200V200H100Z', '#000000', opacity=.16)
    return enamel(s, d, ('#66738F', '#2F3A58', '#141A2C'), 12) + group(band, clip_path=s.clip(d)) + path(star(100, 53, 16), GOLD[0]) + stroke('M45 50Q44 76 50 98', '#FFFFFF', 6, opacity=.4)


def rose(s):
    """The queen's."""
    ramp = ('#FFC2CE', '#EE6A8C', '#A32A52')
    ring = lambda d, start, paint: ''.join(path(d, paint, stroke=ramp[2], stroke_width=2.5, transform=f'rotate({start + i * 72})') for i in range(5))
    bloom = (ring('M0 0C-58 -26 -48 -76 -12 -72Q0 -78 12 -72C48 -76 58 -26 0 0Z', 0, s.down(ramp[0], (ramp[1], .4), ramp[2])) + ring('M0 4C-44 -14 -36 -52 0 -50C36 -52 44 -14 0 4Z', 36, s.down('#FFD3DB', (ramp[1], .5), ramp[2]))
             + circle(0, 0, 26, rounded(s, ramp, -6, -8, 40), stroke=ramp[2], stroke_width=2.5) + stroke('M1 1C-8 2 -8 -9 1 -10C14 -10 15 9 1 13C-12 15 -20 4 -17 -8', ramp[2], 3.5))
    return leaf(s, 70, 138, 150, 1.1) + leaf(s, 130, 138, 42, 1.1) + at(100, 92, bloom)


def seven(s):
    return enamel(s, 'M36 24H168V54C138 88 124 126 122 176H66C70 132 88 98 116 66H68V82H36Z', CHERRY, 13) + stroke('M47 66V35H130', '#FFFFFF', 6, opacity=.55)


def cherries(s):
    return stroke('M58 104C70 66 94 42 118 22C116 58 124 86 140 110', '#4C6B22', 8) + leaf(s, 116, 24, 16, 1.05) + fruit(s, 142, 142, 42, CHERRY) + fruit(s, 58, 132, 44, CHERRY)


def orange(s):
    pores = path(''.join(disc(x, y, 2.4) for x, y in ((132, 134), (146, 116), (118, 154), (140, 148), (152, 132))), ORANGE[2], opacity=.4)
    return fruit(s, 100, 112, 72, ORANGE) + pores + stroke('M100 46L96 26', '#5A3A18', 8) + leaf(s, 100, 40, -14, 1.1)


def melon(s):
    half = lambda r: f'M{-r} 0A{r} {r} 0 0 0 {r} 0Z'
    seeds = ''.join(at(0, 0, path(f'M0 {far - 9}Q8 {far + 5} 0 {far + 6}Q-8 {far + 5} 0 {far - 9}Z', '#3A1218'), turn=a) for far, a in ((50, -60), (52, -20), (52, 20), (50, 60), (26, -38), (26, 38)))
    return at(92, 64, path(half(92), '#0B3A24', transform='translate(0 5)') + path(half(92), s.down(*LEAF[1:])) + path(half(80), '#E6F5C4') + path(half(72), s.down('#FF8A80', '#E0303E')) + stroke('M-62 7H62', '#FFFFFF', 4, opacity=.4) + seeds, turn=-18)


def clover(s):
    one = at(-40, -77, path(SUITS['hearts'], s.down('#8FDC8E', '#35A057', '#17693F'), stroke='#12543A', stroke_width=3.5) + stroke('M50 36V82', '#D5F7C8', 3.5, opacity=.6), scale=.8)
    return stroke('M100 96Q100 156 122 184', '#17693F', 10) + ''.join(at(100, 92, one, turn=a, scale=1.04) for a in (45, 135, 225, 315))


def horseshoe(s):
    d = 'M38 22H80V44C62 62 60 84 62 102C66 130 82 142 100 142C118 142 134 130 138 102C140 84 138 62 120 44V22H162V42L156 46C172 66 177 90 174 112C168 158 136 180 100 180C64 180 32 158 26 112C23 90 28 66 44 46L38 42Z'
    return enamel(s, d, ('#9CCBF2', '#3A7FC6', '#173F7C'), 9) + mirrored(path(''.join(disc(x, y, 5.5) for x, y in ((51, 70), (44, 106), (58, 140))), '#FFF3CF'), 100) + circle(100, 161, 5.5, '#FFF3CF')


def bell(s):
    body = 'M100 28C136 28 148 58 150 90C152 120 160 132 176 146H24C40 132 48 120 50 90C52 58 64 28 100 28Z'
    return (circle(100, 24, 11, 'none', stroke='#B47616', stroke_width=7) + s.solid(disc(100, 168, 18), ('#F3B93F', '#C4851C', '#7C480A'), 3) + path(body, turned(s, GOLD), stroke='#96590C', stroke_width=3) + stroke('M47 116Q100 104 153 116', '#96590C', 4, opacity=.55)
            + stroke('M68 92Q68 54 90 44', '#FFFFFF', 7, opacity=.7) + path(box(16, 140, 168, 22, 11), turned(s, GOLD), stroke='#96590C', stroke_width=3))


DAILY_SYMBOLS = (jester, suit_symbol('clubs', LEAF, 'M37 24Q38 13 48 11'), suit_symbol('diamonds', ('#FFC978', '#EE7F1C', '#A8460A'), 'M27 49Q40 38 48 22'), suit_symbol('hearts', CHERRY, 'M14 32Q14 17 27 14'),
                 shield, rose, lambda s: at(100, 101, path('M10 28L30 46L48 14L66 46L86 28L78 72H18Z', '#8A5510', stroke='#8A5510', stroke_width=3, stroke_linejoin='round', transform='translate(-48 -46)') + at(-48, -46, crown(s)), scale=2))
SYMBOLS = dict(seven=seven, cherries=cherries, orange=orange, melon=melon, clover=clover, horseshoe=horseshoe, bell=bell, gem=lambda s: jewel(s, 100, 94, 1.95) + sparks((52, 40, 20), colour='#FFFFFF'))


# The daily machine, 880 x 800

DAILY_WINDOW = (124, 226, 632, 396)
DAILY_LAMPS = along([(74, 610)] + [(440 - 366 * math.cos(a * math.pi / 40), 236 - 192 * math.sin(a * math.pi / 40)) for a in range(41)] + [(806, 610)], 29)


def daily_cabinet(s):
    arch = lambda k: f'M{40 + k} 680V236A{400 - k} {226 - k} 0 0 1 {840 - k} 236V680Z'
    lacquer = s.down('#B23E50', ('#7C2133', .35), '#4E1220')
    out = s.solid(box(828, 400, 44, 132, 14), BRASS, 4) + s.solid(arch(0), BRASS, 0) + path(arch(10), s.down('#5A1524', '#350A15')) + path(arch(58), lacquer, stroke=BRASS[1], stroke_width=4)
    out += group(rays(s, 440, 220, 380, 30, BRASS[0], .6), clip_path=s.clip(arch(60))) + ''.join(stamp(s, lamp(s, False), x, y) for x, y in DAILY_LAMPS) + window_frame(s, *DAILY_WINDOW, BRASS)
    out += path('M40 650H840L872 676H8Z', s.down(*BRASS[1::-1])) + s.solid('M8 674H872V770Q872 794 848 794H32Q8 794 8 770Z', BRASS, 6, 0) + path('M16 680H864V768Q864 786 846 786H34Q16 786 16 768Z', s.down('#7C2133', '#3A0F1A'))
    return out


def daily_glass(s):
    """672 x 396, to lie 20 left of the window; the two points mark the line that pays."""
    return at(20, 0, glass(s, 632, 396) + stroke('M3 132H629M3 264H629', BRASS[2], 3, opacity=.55)) + mirrored(path('M4 176L40 198L4 220Z', s.down(*CHERRY), stroke='#FFF3EA', stroke_width=4, stroke_linejoin='round'), 336)


def handle(s, reach):
    """120 x 560, turning about 40, 330; reach is how far the knob stands above that."""
    y, r = 330 - reach, 42 if reach > 0 else 48
    rod = f'M31 330L{62 - 8} {y}h16L49 330Z'
    return path(rod, turned(s, SILVER)) + path(box(0, 290, 58, 80, 18), s.down(BRASS[1], (BRASS[0], .25), BRASS[1], BRASS[2])) + stroke('M14 294V366', BRASS[2], 3, opacity=.6) + fruit(s, 62, y, r, CHERRY)


def daily_sparks(s, seed):
    """Current that runs around the window while the wheels turn: show the two pictures by turns."""
    r, (x, y, w, h) = random.Random(seed), DAILY_WINDOW
    corners = [(x - 12, y - 12), (x + w + 12, y - 12), (x + w + 12, y + h + 12), (x - 12, y + h + 12), (x - 12, y - 12)]
    d = 'M' + 'L'.join(f'{px + r.randint(-11, 11)} {py + r.randint(-11, 11)}' for px, py in along(corners, 84)[:-1]) + 'Z'
    return stroke(d, '#FFD873', 18, opacity=.22) + stroke(d, '#FFE7A0', 8, opacity=.55) + stroke(d, '#FFFFFF', 3)


def streaks(s):
    """A turning wheel, 204 x 396; it joins itself above and below."""
    colours = (CHERRY[1], GOLD[1], LEAF[1])
    return ''.join(rect(x - 11, i * 132 + 66 - reach, 22, 2 * reach, 11, s.down((c, 0, 0), (c, .5, .85), (c, 1, 0))) for i, c in enumerate(colours) for x, reach in ((62, 40), (82, 58), (102, 66), (122, 58), (142, 40)))


def pay_line(s, lit):
    """Ground of a line in a pay table, 440 x 64."""
    if lit:
        return path(box(0, 0, 440, 64, 18), s.down('#FFE9AE', '#F3B93F')) + path(box(3, 3, 434, 58, 15), 'none', stroke='#FFFFFF', stroke_width=2, opacity=.7)
    return path(box(0, 0, 440, 64, 18), s.down('#FFFCF4', '#EBDCB8'))


# The machines of the side room, 1240 x 900

WINDOW = (120, 176, 1000, 594)
HALF_CHAIN = along([(33, 850), (33, 160), (47, 127), (80, 113), (349, 113), (349, 72), (361, 46), (388, 34), (620, 34)], 21)
LAMPS = HALF_CHAIN + [(1240 - x, y) for x, y in HALF_CHAIN[-2::-1]]      # in the order of the chain
LINE_COLOURS = ('#E0384A', '#2F84D0', '#27A05A', '#F08A1C', '#17A8AC')


def cabinet(s):
    def outline(k):
        return (f'M{k} 900V{160}Q{k} {80 + k} 80 {80 + k}H{316 + k}V72Q{316 + k} {2 + k} 388 {2 + k}H852Q{924 - k} {2 + k} {924 - k} 72V{80 + k}H1160Q{1240 - k} {80 + k} {1240 - k} 160V900Z')
    out = s.solid(outline(0), GOLD, 0) + path(outline(9), s.down('#182456', '#0A1030')) + path(outline(56), s.down('#35489A', ('#25346A', .3), '#151F46'), stroke=GOLD[1], stroke_width=3)
    out += ''.join(stamp(s, lamp(s, False), x, y) for x, y in LAMPS) + window_frame(s, *WINDOW, GOLD)
    return out + path(box(270, 806, 700, 64, 32), '#080C1E', stroke=GOLD[1], stroke_width=3) + mirrored(stroke('M90 838H196', GOLD[1], 3, opacity=.6) + path('M226 824l14 14l-14 14l-14 -14Z', s.down(*GOLD)), 620)


def slots_room(s):
    """Blue velvet between gilt pillars."""
    out = rect(0, 0, 1920, 1080, 0, '#0E1636') + ''.join(rect(x, 0, 96, 1080, 0, s.down('#0C1330', ('#26377A', .45), '#0C1330', x2=1, y2=0)) for x in range(0, 1920, 96))
    out += rect(0, 0, 1920, 1080, 0, s.glow(960, 440, 1100, ('#5B74D6', 0, .5), ('#0E1636', .62, .3), ('#060918', 1, .85)))
    fan = ''.join(at(0, 0, path('M0 0L-13 -74Q0 -96 13 -74Z', s.down('#FFFBE6', '#F7C95A'), stroke='#96590C', stroke_width=2), turn=a) for a in (-57, 57, -38, 38, -19, 19, 0))
    pillar = (rect(110, 0, 120, 1080, 0, s.down('#0A1030', ('#1D2A60', .4), '#0A1030', x2=1, y2=0)) + stroke('M110 0V1080M230 0V1080', GOLD[1], 3, opacity=.7) + stroke('M146 560V1080M170 590V1080M194 560V1080', GOLD[1], 2, opacity=.35)
              + halo(s, 170, 400, 230, .5) + at(170, 450, fan + s.solid('M-28 -8H28Q24 22 6 30L0 62L-6 30Q-24 22 -28 -8Z', GOLD, 3)))
    return out + mirrored(pillar, 960)


def line_points(n):
    """Line n of the three reels, from edge to edge of the window."""
    left, right = ((0, 0), (-1, -1), (1, 1), (-1, 1), (1, -1))[n - 1]
    edge = 1.5 if left != right else 1
    return (0, 297 + left * 135 * edge), (1000, 297 + right * 135 * edge)


def win_line(s, n):
    (x1, y1), (x2, y2) = line_points(n)
    d = f'M{x1} {num(y1)}L{x2} {num(y2)}'
    return stroke(d, LINE_COLOURS[n - 1], 24, opacity=.22) + stroke(d, '#FFFFFF', 13) + stroke(d, LINE_COLOURS[n - 1], 8)


def line_mark(s, n):
    colour = LINE_COLOURS[n - 1]
    return s.solid(disc(28, 27, 26), GOLD, 2) + circle(28, 27, 21, s.down(mix(colour, '#000000', .15), mix(colour, '#000000', .45)))


def symbol_glow(s):
    """Behind a symbol that wins, 280 x 280."""
    return halo(s, 140, 140, 140, .95, '#FFC93C') + rays(s, 140, 140, 140, 14, '#F5A623', .9) + sparks((44, 60, 16), (238, 84, 12), (226, 222, 15), colour='#F5A623')


def spin_button(s, ramp):
    """320 x 140."""
    return (path(box(0, 6, 320, 134, 67), '#000000', opacity=.45) + path(box(0, 0, 320, 134, 67), s.down('#96590C', GOLD[1], GOLD[0])) + path(box(7, 7, 306, 120, 60), '#1C0D06')
            + s.solid(box(11, 9, 298, 109, 54.5), ramp, 6, .8) + path(box(44, 17, 232, 30, 15), s.down(('#FFFFFF', 0, .45), ('#FFFFFF', 1, 0))))


def big_win(s):
    """Behind the words and the amount, 900 x 560."""
    return at(450, 280, rays(s, 0, 0, 450, 20, strength=.9) + halo(s, 0, 0, 400, .8), scale=(1, .62)) + mound(s, 450, 230, 520, 150, 1) + jewel(s, 300, 176, .7, -20) + jewel(s, 590, 168, .7, 18) + sparks((220, 110, 22), (690, 90, 18), (520, 50, 14))


def promo_slots(s):
    out = shade(s, 174, 280, 166) + at(300, 44, handle(s, 240), scale=.42) + s.solid('M30 250V104A142 84 0 0 1 314 104V250Z', GOLD, 0) + path('M36 250V104A136 78 0 0 1 308 104V250Z', s.down('#35489A', '#151F46'))
    out += ''.join(stamp(s, lamp(s, True), 172 - 118 * math.cos(a * math.pi / 8), 98 - 56 * math.sin(a * math.pi / 8), .6) for a in range(9)) + path(star(172, 82, 20), s.down(*GOLD[:2]))
    out += s.solid(box(44, 112, 256, 120, 14), GOLD, 2) + at(51, 119, rect(0, 0, 242, 106, 8, '#1C0D06') + reels(s, 3, 242, 106, 4) + ''.join(stamp(s, seven(s), 2 + i * 82, 16, .37) for i in range(3)) + glass(s, 242, 106))
    return out + s.solid(box(16, 244, 312, 30, 10), GOLD, 5) + stack(s, 44, 288, 3, .8) + loose(s, 298, 276, .8, -8)


# Midnight Supper: an owl serves covered dishes, and under one of them ticks a bomb

def supper_room(s, has_moon=True):
    """The club's dining room; the dishes stand on the table at 790. In wide windows it goes on without a second moon."""
    r = random.Random(8)
    out = rect(0, 0, 1920, 1080, 0, s.down('#1B0C08', ('#4A2616', .45), '#2A140A'))
    out += ''.join(path(box(x, 130, 200, 560, 8), '#000000', fill_opacity=.2, stroke='#B9794A', stroke_width=2, stroke_opacity=.3) for x in (24, 248))
    for x in (720, 1170, 1620):
        pane = f'M{x - 160} 760V300A160 160 0 0 1 {x + 160} 300V760Z'
        town, lights, left = '', '', x - 170
        while left < x + 160:
            w, top = r.randint(44, 74), r.randint(520, 620)
            town += f'M{left} 760V{top}l{w // 2} {-r.choice((0, 0, 22, 34))}L{left + w} {top}V760Z'
            lights += ''.join(f'M{left + 10 + c * 18} {top + 16 + f * 28}h8v13h-8Z' for c in range((w - 10) // 18) for f in range(5) if r.random() < .3)
            left += w
        sky = sparks(*((x + r.randint(-140, 140), r.randint(330, 500), r.randint(3, 7)) for _ in range(7)), colour='#DCE6FF')
        moon = halo(s, x + 70, 410, 120, .4, '#DCE6FF') + path(f'M{x + 76} 372a40 40 0 1 0 32 58a34 34 0 0 1 -32 -58Z', '#FFF6D6') if has_moon and x == 1620 else ''
        out += path(pane, s.down('#0A1230', ('#1B2F68', .55), '#4A4A80')) + group(sky, moon, path(town, '#0E1534'), path(lights, '#FFCF6E', opacity=.7), clip_path=s.clip(pane))
        out += stroke(f'M{x} 140V760M{x - 160} 340H{x + 160}', '#2A140A', 8) + path(pane, 'none', stroke='#2A140A', stroke_width=20) + path(pane, 'none', stroke='#B9794A', stroke_width=4, opacity=.7)
    velvet = s.down('#3A0912', ('#9A2638', .2), ('#4E0F1C', .36), ('#A82C40', .52), ('#4E0F1C', .68), ('#8E2234', .84), '#3A0912', x2=1, y2=0)
    drape = path('M-128 0H128C124 240 70 420 36 510C52 600 66 690 70 770H-70C-66 690 -52 600 -36 510C-70 420 -124 240 -128 0Z', velvet) + stroke('M-38 506Q0 522 38 506', GOLD[1], 11) + s.solid('M-6 520H6L12 562H-12Z', GOLD, 2, 0)
    out += ''.join(stamp(s, drape, x, 0) for x in (495, 945, 1395, 1845))
    out += rect(0, 0, 1920, 760, 0, s.down(('#12060A', 0, .75), ('#12060A', .45, .12), ('#12060A', 1, .25))) + at(1170, 700, halo(s, 0, 0, 900, .34, '#FFBE5C'), scale=(1, .45)) + halo(s, 230, 600, 330, .34, '#FFBE5C')
    out += rect(0, 730, 1920, 126, 0, s.down('#BFA774', ('#F4E8C8', .4), '#FFF9E8')) + rect(0, 856, 1920, 224, 0, s.down('#2A140A', ('#5F3720', .12), '#2A140A')) + rect(0, 854, 1920, 12, 0, s.down('#E9D8AE', '#BFA774'))
    out += rect(0, 756, 1920, 76, 0, s.down('#6A1626', '#9A2638')) + stroke('M0 760H1920M0 827H1920', GOLD[1], 3)
    return out + rect(0, 0, 1920, 1080, 0, s.glow(1040, 660, 1250, ('#12060A', .5, 0), ('#12060A', 1, .7)))


def platter(s):
    """Platter and dome share one square of 320 x 280."""
    return shade(s, 160, 252, 160, 26) + path('M10 232v6a150 28 0 0 0 300 0v-6Z', turned(s, ('#F3B93F', '#B47616', '#6E420A'))) + oval(160, 232, 150, 28, s.down(GOLD[1], GOLD[0])) + oval(160, 231, 138, 23, s.down('#AEB9C4', '#FFFFFF')) + oval(160, 233, 108, 15, s.down('#98A5B1', '#E6ECF1'))


def dome(s, ramp=SILVER):
    d = 'M36 224C36 134 88 84 160 84C232 84 284 134 284 224Q160 256 36 224Z'
    light = path('M62 196C64 150 88 118 124 106C102 130 90 164 90 202Z', '#FFFFFF', opacity=.8) + path('M270 214C270 168 252 130 220 110C242 140 250 178 248 218Z', '#FFD9A0', opacity=.45)
    return (path(d, s.glow(124, 126, 200, (ramp[0], 0), (ramp[1], .42), (ramp[2], .92), (mix(ramp[2], '#000000', .2), 1))) + light + stroke('M42 196Q160 226 278 196', ramp[2], 4, stroke_dasharray='.1 11', opacity=.6)
            + stroke('M35 226Q160 258 285 226', '#6E420A', 12) + stroke('M35 223Q160 255 285 223', turned(s, GOLD), 11) + path('M134 90Q154 82 154 66H166Q166 82 186 90Q160 98 134 90Z', turned(s, GOLD)) + circle(160, 54, 18, rounded(s, GOLD, 154, 47, 28)))


def bomb(s):
    """The losing dish. This and the other signs are 200 x 200."""
    skull = (path('M0 -34C22 -34 34 -20 34 -2C34 10 28 16 20 20V30Q20 35 15 35H-15Q-20 35 -20 30V20C-28 16 -34 10 -34 -2C-34 -20 -22 -34 0 -34Z', s.down(*IVORY[:2]))
             + path(disc(-14, -2, 9.5) + disc(14, -2, 9.5) + 'M0 9l5 9h-10Z', '#1B2130') + stroke('M-7 27V35M7 27V35', '#1B2130', 3))
    return (stroke('M126 52C134 26 152 42 168 26', '#D9B27A', 7) + at(122, 60, s.solid(box(-19, -14, 38, 30, 6), GOLD, 2), turn=28) + circle(92, 124, 68, rounded(s, ('#77839F', '#2C3448', '#0C0F1A'), 68, 94, 108), stroke='#8793B0', stroke_width=2)
            + stroke('M38 112A56 56 0 0 1 72 72', '#FFFFFF', 7, opacity=.5) + at(94, 128, skull, turn=8) + halo(s, 170, 28, 28, 1, '#FFB03A') + path(star(170, 26, 22, .42, 8), '#FF9A2E') + path(star(170, 26, 13, .45, 8), '#FFF6CF'))


def smoke(s):
    """Bursts out behind the bomb, 320 x 260."""
    puffs = ((74, 146, 42), (246, 146, 44), (112, 92, 46), (168, 72, 42), (214, 98, 42), (160, 150, 70), (116, 184, 38), (206, 186, 38), (34, 92, 11), (288, 84, 13), (276, 208, 8))
    cloud = lambda k, lift: ''.join(disc(x - lift * .4, y - lift, r * k) for x, y, r in puffs)
    return (at(160, 130, path(star(0, 0, 128, .62, 11), s.glow(0, 0, 128, ('#FFE07A', .6), ('#F0642A', 1))), scale=(1.22, 1)) + path(cloud(1, 0), '#A89A98') + path(cloud(.86, 5), s.down('#FFF6EC', '#D9CBC4')))


def seal(s, ramp):
    return s.solid(star(100, 98, 90, .9, 20), GOLD, 5, 0) + circle(100, 98, 72, s.down(*ramp[1:]), stroke='#96590C', stroke_width=3)


def skip(s, stages):
    return seal(s, SEA) + ''.join(at(x, 98, line(s, 'M-16 -32L16 0L-16 32', 19)) for x in ((102,) if stages == 1 else (81, 125)))


def win_all(s):
    small = lambda x, y: at(x, y, s.solid('M-28 14C-28 -8 -16 -18 0 -18C16 -18 28 -8 28 14Z' + disc(0, -22, 5), IVORY, 0) + s.solid(box(-32, 14, 64, 7, 3), GOLD, 2, 0))
    return seal(s, LEAF) + small(100, 68) + small(70, 114) + small(130, 114)


def jackpot(s):
    return shade(s, 100, 184, 96) + mound(s, 100, 184, 192, 64, .62) + at(100, 76, at(-48, -46, crown(s)), scale=1.5, turn=-6) + sparks((22, 96, 12), (182, 84, 10))


def owl(s, mood='calm'):
    """The head waiter, 440 x 520; he stands on 508."""
    coat = ('#4A5878', '#232C46', '#10152A')
    wing = 'M0 -26C40 -34 84 -22 128 -40C132 -24 124 -14 112 -8C122 -2 118 10 100 14C106 24 96 32 78 32C56 46 22 42 0 30Z'
    arm = lambda turn: at(0, 0, s.solid(wing, FEATHER, 3, .25) + stroke('M70 -4L110 -8M62 14L98 14', FEATHER[2], 3, opacity=.6) + path('M36 -32Q48 4 40 42L52 39Q60 4 48 -31Z', '#FFFDF3') + path('M-26 -22Q6 -38 38 -33Q50 4 42 43Q0 48 -26 22Z', s.down(*coat)), turn=turn)
    raised = dict(calm=-12, glad=-42, sorry=52)[mood]
    out = shade(s, 190, 504, 150) + mirrored(''.join(s.solid(box(x, 478, 19, 30, 9), ORANGE, 2, 0) for x in (122, 139, 156)), 190) + at(296, 322, arm(raised))
    body = 'M190 226C262 226 296 290 296 366C296 448 262 488 190 488C118 488 84 448 84 366C84 290 118 226 190 226Z'
    out += path(body, s.down(*IVORY[:2])) + path('M126 290L190 376L254 290L272 440L214 484L190 466L166 484L108 440Z', s.down(*WINE[1:])) + ''.join(s.solid(disc(190, y, 7), GOLD, 2, 0) for y in (396, 422, 448))
    out += stroke('M192 422Q216 444 238 414', GOLD[1], 3) + mirrored(path('M140 226C92 250 66 300 66 366C66 420 78 462 70 494C110 490 138 452 146 404C150 350 140 290 140 226Z', s.down(*coat)) + path('M140 246L108 298L124 310L114 326L147 384Z', '#56658A'), 190)
    out += path('M88 290C50 310 40 380 70 404C92 418 120 412 134 404L126 362C104 366 104 330 88 290Z', s.down(*coat), stroke=coat[2], stroke_width=2)
    out += s.solid('M128 364C150 356 170 362 178 372C172 378 168 380 164 380C172 388 164 396 154 394C154 404 142 406 134 402Z', FEATHER, 2, .2)
    out += path('M82 366Q102 358 122 362L128 458Q104 466 84 460Z', s.down('#FFFFFF', '#E6DCC4')) + stroke('M85 444Q104 450 126 443', WINE[1], 4)
    head = mirrored(s.solid('M76 110C62 80 58 48 64 20C80 42 110 50 146 60Z', FEATHER, 0, .3), 190) + path('M190 46C276 46 326 94 326 160C326 226 270 266 190 266C110 266 54 226 54 160C54 94 104 46 190 46Z', rounded(s, FEATHER, 160, 90, 220))
    head += path('M190 130C172 92 140 88 118 92C86 100 72 130 72 164C72 216 126 250 190 250C254 250 308 216 308 164C308 130 294 100 262 92C240 88 208 92 190 130Z', s.down('#FFF6E0', '#EBCF9E')) + stroke('M174 68l16 12l16 -12M180 90l10 8l10 -8', FEATHER[2], 4, opacity=.5)
    for x, side in ((134, -1), (246, 1)):
        if mood == 'glad':
            head += stroke(f'M{x - 26} 170Q{x} 132 {x + 26} 170', '#2A1A16', 10)
        else:
            look = 5 if mood == 'calm' else 0
            head += circle(x, 160, 37, rounded(s, ('#FFE08A', '#F7B232', '#C9741A'), x, 176, 52), stroke='#3A2212', stroke_width=4) + circle(x + look, 161, 23, '#1A1216') + circle(x + look - 8, 151, 8, '#FFFFFF') + circle(x + look + 9, 171, 3.5, '#FFFFFF')
        if mood == 'sorry':
            head += path(f'M{x + side * 39} 162A39 39 0 0 {int(side < 0)} {x - side * 31} 136Z', '#D9B27A', stroke='#3A2212', stroke_width=4, stroke_linejoin='round')
        brow = f'M{x - side * 30} 100Q{x} 112 {x + side * 42} 122' if mood == 'sorry' else f'M{x - side * 28} 110Q{x + side * 6} 90 {x + side * 42} 110'
        head += stroke(brow, FEATHER[2], 9) + oval(x + side * 14, 214, 18, 10, '#F0806A', opacity=.35)
    head += circle(246, 160, 46, '#FFFFFF', fill_opacity=.1, stroke=s.down(*GOLD), stroke_width=6) + stroke('M286 184C312 226 300 270 268 296', GOLD[1], 3, stroke_dasharray='5 5')
    head += (path('M174 202Q190 250 206 202Z', '#8C2B33') if mood != 'sorry' else '') + s.solid('M190 176C202 176 210 184 208 194C206 206 196 216 190 222C184 216 174 206 172 194C170 184 178 176 190 176Z', ORANGE, 2)
    tie = mirrored(s.solid('M186 278L148 260Q140 280 148 302L186 286Z', CHERRY, 2, .3), 190) + s.solid(box(179, 270, 22, 24, 8), CHERRY, 2)
    return out + group(head, transform=f'rotate({dict(calm=3, glad=-3, sorry=-6)[mood]} 190 240)') + tie


def stage(s, kind):
    """112 x 112; the number is written around 56, 56."""
    if kind == 'safe':
        return enamel(s, 'M56 8C70 17 84 19 99 18C101 62 89 86 56 101C23 86 11 62 13 18C28 19 42 17 56 8Z', ('#3FA56C', '#1E7649', '#12543A'), 8)
    if kind == 'super':
        return s.solid(star(56, 55, 54, .74, 10), GOLD, 3, 0) + circle(56, 55, 34, s.down(*WINE[1:]), stroke='#96590C', stroke_width=2)
    return s.solid(disc(56, 55, 42), IVORY, 4) + circle(56, 55, 37, 'none', stroke=GOLD[1], stroke_width=3) + circle(56, 55, 29, s.down('#EBDCB8', '#FFFDF3'))


def flag(s):
    return stroke('M14 14V92', '#6E420A', 7) + stroke('M13 14V91', GOLD[1], 5) + s.solid('M17 16C36 8 48 24 76 16L64 35L76 52C48 60 36 44 17 52Z', CHERRY, 2) + path(star(39, 34, 11), GOLD[0]) + s.solid(disc(14, 10, 7), GOLD, 1)


def heart_half(s, right):
    crack = 'M48 0V22L40 38L55 50L43 64L48 96'
    return group(heart(s), clip_path=s.clip(crack + ('H96V0Z' if right else 'H0V0Z')))


def supper_icon(s):
    return at(-2, -1, platter(s) + dome(s), scale=.3125) + sparks((82, 22, 10), (14, 30, 6))


def write_art():
    for n, draw in enumerate(DAILY_SYMBOLS):
        save(f'daily-slot-symbol-{n}', 200, 200, draw)
    save('daily-slot-cabinet', 880, 800, daily_cabinet)
    save('daily-slot-reels', 632, 396, lambda s: reels(s, 3, 632, 396, 10))
    save('daily-slot-glass', 672, 396, daily_glass)
    save('daily-slot-turning', 204, 396, streaks)
    for name, reach in (('up', 280), ('half', 110), ('down', -170)):
        save(f'daily-slot-handle-{name}', 120, 560, lambda s: handle(s, reach))
    for n in (1, 2):
        save(f'daily-slot-lights-{n}', 880, 800, lambda s: ''.join(stamp(s, lamp(s, True), x, y) for x, y in DAILY_LAMPS[n - 1::2]))
        save(f'daily-slot-sparks-{n}', 880, 800, lambda s: daily_sparks(s, n))
    save('daily-slot-line', 440, 64, lambda s: pay_line(s, False))
    save('daily-slot-line-lit', 440, 64, lambda s: pay_line(s, True))

    for name, draw in SYMBOLS.items():
        save(f'slots-symbol-{name}', 200, 200, draw)
    for count, gap in ((3, 14), (5, 8)):
        save(f'slots-reels-{count}', 1000, 594, lambda s: reels(s, count, 1000, 594, gap))
    for n in range(1, 6):
        save(f'slots-line-{n}', 1000, 594, lambda s: win_line(s, n))
        save(f'slots-line-mark-{n}', 56, 56, lambda s: line_mark(s, n))
    for name, ramp in (('active', GOLD), ('inactive', ('#8E96AC', '#5A6177', '#343A4E')), ('auto', ('#5CC088', '#1E7649', '#0F4A32'))):
        save(f'slots-spin-{name}', 320, 140, lambda s: spin_button(s, ramp))
    save('slots-room', 1920, 1080, slots_room)
    save('slots-cabinet', 1240, 900, cabinet)
    save('slots-glass', 1000, 594, lambda s: glass(s, 1000, 594))
    save('slots-lamp', 56, 56, lambda s: at(28, 28, lamp(s, True)))
    save('slots-glow', 280, 280, symbol_glow)
    save('slots-big-win', 900, 560, big_win)
    save('icon-minus', 96, 96, lambda s: line(s, 'M19 47H77'))
    save('promo-slots', 360, 300, promo_slots)

    save('supper-room', 1920, 1080, supper_room)
    save('supper-room-beside', 1920, 1080, lambda s: supper_room(s, has_moon=False))
    save('supper-platter', 320, 280, platter)
    save('supper-dome', 320, 280, dome)
    save('supper-dome-gold', 320, 280, lambda s: dome(s, ('#FFF8DC', '#F3B93F', '#96590C')))
    save('supper-light', 320, 320, lambda s: halo(s, 160, 160, 160, .9) + rays(s, 160, 160, 160, 14, strength=.9))
    save('supper-smoke', 320, 260, smoke)
    for name, draw in {'bomb': bomb, 'skip-1': lambda s: skip(s, 1), 'skip-2': lambda s: skip(s, 2), 'win-all': win_all, 'jackpot': jackpot}.items():
        save(f'supper-{name}', 200, 200, draw)
    for mood in ('calm', 'glad', 'sorry'):
        save(f'supper-host-{mood}', 440, 520, lambda s: owl(s, mood))
    for kind in ('regular', 'safe', 'super'):
        save(f'supper-stage-{kind}', 112, 112, lambda s: stage(s, kind))
    save('supper-flag', 80, 96, flag)
    save('supper-heart-left', 96, 96, lambda s: heart_half(s, False))
    save('supper-heart-right', 96, 96, lambda s: heart_half(s, True))
    save('supper-heart-off', 96, 96, lambda s: at(4, 5, path(SUITS['hearts'], '#000000', fill_opacity=.45, stroke='#C9A98F', stroke_width=5, stroke_linejoin='round'), scale=.88))
    save('supper-icon', 96, 96, supper_icon)


def side_game_kit():
    """The pieces, with the names of their files."""
    s = Svg(1920, 1080)
    s.add(rect(0, 0, 1920, 1080, 0, THEMES['kavrels']['panel']), path(box(24, 20, 860, 140, 20), PAPER), path(box(908, 20, 988, 140, 20), PAPER))
    s.add(*(s.art(f'daily-slot-symbol-{n}', 94 + n * 120, 90, 112, centre=True) for n in range(7)), caption('daily-slot-symbol-0 to -6', 454, 194))
    s.add(*(s.art(f'slots-symbol-{name}', 982 + i * 120, 90, 112, centre=True) for i, name in enumerate(SYMBOLS)), caption('slots-symbol-seven to -gem', 1402, 194))
    daily = s.art('daily-slot-cabinet', 0, 0) + s.art('daily-slot-lights-1', 0, 0) + s.art('daily-slot-reels', 124, 226) + ''.join(s.art('daily-slot-turning', 124 + i * 214, 226) for i in range(3)) + s.art('daily-slot-glass', 104, 226) + s.art('daily-slot-sparks-1', 0, 0)
    s.add(at(24, 226, daily, scale=.4), caption('cabinet, lights, turning, sparks', 216, 584), *(s.art(f'daily-slot-handle-{name}', 420 + i * 64, 270, 56) for i, name in enumerate(('up', 'half', 'down'))), caption('handle', 512, 584))
    lines = s.art('slots-cabinet', 0, 0) + s.art('slots-reels-3', 120, 176) + s.art('slots-glass', 120, 176) + ''.join(s.art(f'slots-line-{n}', 120, 176) for n in range(1, 6))
    s.add(at(640, 226, lines, scale=.356), caption('slots-cabinet, -line-1 to -5', 860, 584), *(s.art(f'slots-spin-{name}', 1112, 240 + i * 104, 200) for i, name in enumerate(('active', 'inactive', 'auto'))), caption('slots-spin-…', 1212, 584))
    s.add(s.art('slots-big-win', 1330, 236, 300), s.art('slots-glow', 1420, 420, 120), caption('slots-big-win, -glow', 1480, 584), s.art('promo-slots', 1640, 300, 264), caption('promo-slots', 1772, 584))
    for i, mood in enumerate(('calm', 'glad', 'sorry')):
        s.add(s.art(f'supper-host-{mood}', 24 + i * 272, 668, 272))
    s.add(caption('supper-host-calm, -glad, -sorry', 420, 1040))
    for i, name in enumerate(('platter', 'dome', 'dome-gold', 'smoke', 'bomb', 'jackpot')):
        s.add(s.art(f'supper-{name}', 946 + i * 174, 716, 156, centre=True), caption(name, 946 + i * 174, 828))
    for i, name in enumerate(('skip-1', 'skip-2', 'win-all', 'stage-safe', 'stage-regular', 'stage-super', 'flag', 'heart-left', 'heart-off', 'icon')):
        s.add(s.art(f'supper-{name}', 916 + i * 103, 916, height=92, centre=True), caption(name.replace('stage-', '').replace('heart-', ''), 916 + i * 103, 996))
    return s.add(caption('supper-…, supper-stage-…, supper-heart-…', 1380, 1040))


PICTURES = {'side-game-kit': side_game_kit}

if __name__ == '__main__':
    write_art()
