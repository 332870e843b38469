"""What the shop sells and the bonuses give: heaps, goods, sacks, the raffle's chests, the multiplier's wheel, pictures of promotions."""
import random
from draw import *
from cards import SUITS, suit
from icons import coin, gem, line
from marks import TEAL, pack, star, voucher
from parts import ribbon

BURLAP = ('#E9C78F', '#C2935A', '#7A5028')
MOSS = ('#B5D37C', '#74A046', '#38592A')
COPPER = ('#FFB77E', '#DB7334', '#8A3A14')
ROYAL = ('#6E9BDC', '#274F99', '#10234F')
GROUNDS = dict(green=('#2E9666', '#17603F', '#0A3A28'), wine=('#C0475A', '#7C2133', '#47101D'), sea=('#3A97BD', '#1B6485', '#0B3A56'), night=('#4E64B0', '#25346A', '#0E1636'))


# Small tools

def oval(x, y, rx, ry, fill=None, **a):
    return tag('ellipse', cx=x, cy=y, rx=rx, ry=ry, fill=fill, **a)


def stroke(d, colour, width, **a):
    return path(d, 'none', stroke=colour, stroke_width=width, stroke_linecap='round', stroke_linejoin='round', **a)


def stamp(s, shape, x, y, scale=1, turn=0):
    """Places a shape that is written only once, however often it comes."""
    move = f'translate({x:.0f} {y:.0f})' + (f' rotate({turn:.0f})' if turn else '') + (f' scale({num(scale)})' if scale != 1 else '')
    return f'<use xlink:href="{s.define("g", shape)[4:-1]}" transform="{move}"/>'


def mirrored(shape, axis):
    """The shape and its mirror image."""
    return shape + group(shape, transform=f'matrix(-1 0 0 1 {num(2 * axis)} 0)')


def rounded(s, ramp, x, y, r):
    """Paint of a round body that is brightest at x, y."""
    return s.glow(x, y, r, (ramp[0], 0), (ramp[1], .5), (ramp[2], 1))


def turned(s, ramp):
    """Paint of a cylinder that stands upright."""
    light, middle, dark = ramp
    return s.down(mix(middle, dark, .5), (light, .3), (middle, .62), dark, x2=1, y2=0)


def halo(s, x, y, r, strength=.6, colour='#FFDF8A'):
    return circle(x, y, r, s.glow(x, y, r, (colour, 0, strength), (colour, .45, strength * .4), (colour, 1, 0)))


def shade(s, x, y, rx, ry=None):
    """Shadow on the ground."""
    return at(x, y, circle(0, 0, 100, s.glow(0, 0, 100, ('#000000', .55, .42), ('#000000', 1, 0))), scale=(rx / 100, (ry or rx * .14) / 100))


def sparks(*spots, colour='#FFFBE6'):
    """Glints; a spot is x, y and radius."""
    return path(''.join(f'M{x} {y - r}Q{x} {y} {x + r} {y}Q{x} {y} {x} {y + r}Q{x} {y} {x - r} {y}Q{x} {y} {x} {y - r}Z' for x, y, r in spots), colour)


def rays(s, x, y, far, n=14, colour='#FFDF8A', strength=.4):
    tip = lambda a: f'{x + far * math.sin(a):.0f} {y - far * math.cos(a):.0f}'
    half = math.pi / n * .45
    d = ''.join(f'M{num(x)} {num(y)}L{tip(2 * math.pi * i / n - half)}L{tip(2 * math.pi * i / n + half)}Z' for i in range(n))
    return path(d, s.glow(x, y, far, (colour, 0, strength), (colour, .55, strength * .35), (colour, 1, 0)))


def save(name, w, h, draw):
    s = Svg(w, h)
    s.add(draw(s)).save(name)


# Coins and gems

def lying(s, ry, thick):
    """A coin seen from the side and above, 64 wide."""
    ridges = ''.join(f'M{x} {num(ry * math.sqrt(1 - (x / 32) ** 2) + 1)}v{thick - 2}' for x in (-27, -20, -11, 0, 11, 20, 27))
    edge = f'M-32 0v{thick}a32 {ry} 0 0 0 64 0v-{thick}Z'
    return (path(edge, turned(s, ('#FFD86E', '#E09E28', '#96590C')), stroke='#7C480A', stroke_width=1.2) + stroke(ridges, '#8F560C', 1.3, opacity=.5)
            + oval(0, 0, 32, ry, s.down('#FFF3C2', '#F9CB58')) + oval(0, 0, 24.5, ry * .72, s.down('#E5A52F', '#FAD168'), stroke='#C4851C', stroke_width=1.2)
            + path(f'M0 {num(-ry * .45)}L14 0L0 {num(ry * .45)}L-14 0Z', '#FFF2BE'))


def stack(s, x, y, count, k=1):
    """Coins on one another; x and y are the foot."""
    r = random.Random(x * 7 + count)
    return ''.join(stamp(s, lying(s, 12, 9), x + r.uniform(-2.4, 2.4) * k, y - (14 + i * 10) * k, k) for i in range(count))


def loose(s, x, y, k=1, turn=0):
    return stamp(s, lying(s, 19, 7), x, y, k, turn)


def upright(s, x, y, k=1, turn=0):
    return stamp(s, at(-48, -48, coin(s)), x, y, k, turn)


def jewel(s, x, y, k=1, turn=0):
    outline = path('M24 14H72L91 40L48 91L5 40Z', '#0A5468', stroke='#0A5468', stroke_width=4, stroke_linejoin='round')
    return stamp(s, at(-48, -48, outline + gem(s)), x, y, k, turn)


def mound(s, x, y, w, h, k=.7, gems=False):
    """A poured heap; x and y are the middle of its foot."""
    r = random.Random(w + h)
    half = lambda depth: w / 2 * (depth / h) ** .72
    out = path(f'M{x - w / 2 + 10} {y}Q{x - w * .3} {y - h * .55} {x} {y - h + 4}Q{x + w * .3} {y - h * .55} {x + w / 2 - 10} {y}Z', '#0B5C70' if gems else '#9A5E10')
    dx, dy = (62 * k, 40 * k) if gems else (47 * k, 22 * k)
    rows = max(1, round(h / dy))
    for row in range(rows):
        depth = (row + .6) * h / rows
        reach = max(0, half(depth) - 30 * k)
        count = 1 + round(2 * reach / dx)
        spots = [(i / (count - 1) * 2 - 1) if count > 1 else 0 for i in range(count)]
        r.shuffle(spots)
        for u in spots:
            px, py = x + u * reach + r.uniform(-4, 4), y - h + depth + r.uniform(-3, 3)
            out += jewel(s, px, py, k, u * 30 + r.uniform(-28, 28)) if gems else loose(s, px, py, k, u * 22 + r.uniform(-18, 18))
    return out


def bowl(s, x, y, inside, ramp):
    """A footed bowl, 200 wide; what is inside stands on its rim at -86."""
    cup = 'M-100 -88C-98 -44 -58 -26 -18 -22H18C58 -26 98 -44 100 -88Q0 -66 -100 -88Z'
    flutes = ''.join(f'M{q} -72Q{q * .9} -40 {q * .3} -26' for q in (-72, -38, 0, 38, 72))
    return at(x, y, oval(0, -88, 100, 14, ramp[2]) + inside + path('M-16 -26H16Q16 -12 46 -6V0Q0 10 -46 0V-6Q-16 -12 -16 -26Z', turned(s, GOLD)) + path(cup, turned(s, ramp))
              + stroke(flutes, ramp[2], 2.5, opacity=.45) + stroke('M-100 -85Q0 -61 100 -85', '#7C480A', 9) + stroke('M-100 -88Q0 -64 100 -88', turned(s, GOLD), 9))


def chest(s, ramp, mark, inside=None):
    """A lacquered chest, 240 wide, with its foot at 0, 0. With something inside it is open; that stands on -104."""
    light, middle, dark = ramp
    body = 'M-120 -104H120L112 -12Q111 -4 102 -4H-102Q-111 -4 -112 -12Z'
    nails = lambda *spots: path(''.join(disc(x, y, 3) for x, y in spots), '#8A5510')
    if inside is None:
        lid = 'M-122 -104V-128C-122 -170 -100 -190 -64 -190H64C100 -190 122 -170 122 -128V-104Z'
        out = (path(lid, s.down(middle, (light, .22), (middle, .6), mix(middle, dark, .6))) + stroke('M-116 -150H116', dark, 2, opacity=.35) + stroke('M-50 -174H50', '#FFFFFF', 6, opacity=.35)
               + mirrored(path('M-96 -104V-130C-96 -164 -88 -184 -76 -191H-54C-66 -182 -72 -160 -72 -130V-104Z', s.down(GOLD[1], (GOLD[0], .25), GOLD[1], '#C98A1E')) + nails((-84, -132), (-78, -166)), 0))
    else:
        lid = 'M-112 -108L-124 -196C-124 -222 -100 -236 -64 -236H64C100 -236 124 -222 124 -196L112 -108Z'
        lining = 'M-102 -108L-112 -194C-112 -214 -94 -224 -62 -224H62C94 -224 112 -214 112 -194L102 -108Z'
        quilt = mirrored(stroke(''.join(f'M{q} -230l130 130' for q in range(-234, 120, 36)), light, 1.6, opacity=.3), 0)
        out = (path(lid, s.down(*GOLD)) + path(lining, s.down(mix(dark, '#000000', .55), mix(dark, middle, .5))) + group(quilt, halo(s, 0, -126, 112, .8), stroke(lining, '#000000', 12, opacity=.3), clip_path=s.clip(lining))
               + path('M-112 -116H112L120 -100H-120Z', mix(dark, '#000000', .5)) + inside)
    out += mirrored(path(box(-108, -12, 34, 16, 6), s.down(*GOLD[1:])), 0) + path(body, s.down(mix(light, middle, .5), (middle, .4), dark)) + stroke('M-114 -58H114', dark, 2, opacity=.4)
    out += mirrored(path('M-96 -104H-72L-68 -4H-90Z', s.down(*GOLD)) + nails((-83, -76), (-81, -40)), 0) + path(box(-114, -20, 228, 14, 5), s.down(*GOLD))
    out += rect(-119, -96, 238, 8, 0, '#000000', opacity=.28) + s.solid(box(-126, -112, 252, 18, 6), GOLD, 2)
    return out + s.solid('M-28 -116H28V-78Q28 -54 0 -44Q-28 -54 -28 -78Z', GOLD, 3) + suit(mark, 0, -83, 34, dark)


def sack(s, ramp, trim=False, inside=None, badge=None):
    """A sack, 300 wide, with its foot at 0, 0. With something inside it has burst open; that stands on -196."""
    light, middle, dark = ramp
    neck = 50 if inside is None else 92
    top = -232 if inside is None else -192
    body = f'M{-neck} {top}C{-neck - 40} {top + 36} -150 -142 -150 -70C-150 -16 -92 0 0 0C92 0 150 -16 150 -70C150 -142 {neck + 40} {top + 36} {neck} {top}Z'
    folds = mirrored(path(f'M{-neck + 8} {top}Q{-neck - 30} {top + 50} {-neck - 38} {top + 92}Q{-neck - 6} {top + 46} {-neck + 24} {top}Z', dark, opacity=.4), 0)
    cloth = path(body, rounded(s, ramp, -44, -140, 230)) + folds + path('M-148 -52C-110 -8 110 -8 148 -52C138 -12 84 0 0 0C-84 0 -138 -12 -148 -52Z', dark, opacity=.45)
    cloth += stroke('M-118 -128Q-134 -100 -132 -72', '#FFFFFF', 8, opacity=.25)
    if trim:
        cloth += stroke('M-146 -58C-100 -16 100 -16 146 -58', s.down(*GOLD[:2]), 7) + stroke('M-144 -74C-100 -32 100 -32 144 -74', GOLD[0], 4, stroke_dasharray='.1 12')
    cloth += circle(0, -98, 54, dark, opacity=.35) + (badge or upright(s, 0, -99, 1.14))
    rope = lambda d, width: stroke(d, '#7C480A', width + 3, transform='translate(0 2)') + stroke(d, '#F7C95A', width) + path(d, 'none', stroke='#B9791A', stroke_width=width, stroke_dasharray='2.5 8')
    tassel = lambda x, y, turn: at(x, y, s.solid('M-6 0H6L12 30Q0 36 -12 30Z', GOLD, 2, 0) + s.solid(disc(0, 0, 8), GOLD, 2, 0), turn=turn)
    if inside is not None:
        brim = 'M-124 -208C-100 -186 -60 -182 0 -182C60 -182 100 -186 124 -208C128 -186 116 -168 98 -170C84 -152 60 -154 48 -162C30 -148 -30 -148 -48 -162C-60 -154 -84 -152 -98 -170C-116 -168 -128 -186 -124 -208Z'
        return (oval(0, -206, 124, 26, dark) + inside + cloth + path(brim, dark, opacity=.5, transform='translate(0 7)') + path(brim, s.down(light, middle))
                + rope('M104 -164C140 -150 150 -120 158 -96', 8) + tassel(159, -92, -12))
    ruffle = 'M-44 -234C-58 -260 -84 -278 -88 -304C-70 -318 -54 -300 -40 -308C-28 -326 -10 -326 0 -314C12 -328 32 -324 40 -308C56 -300 72 -318 88 -304C84 -278 58 -260 44 -234Z'
    return (path(ruffle, s.down(light, middle, mix(middle, dark, .6))) + path('M-40 -308Q-34 -266 -22 -234H-32Q-46 -270 -40 -308ZM0 -314Q8 -270 4 -234H-5Q-6 -270 0 -314ZM40 -308Q46 -270 32 -234H22Q34 -266 40 -308Z', dark, opacity=.4)
            + cloth + rope('M-50 -240Q0 -226 50 -240', 11) + rope('M-53 -228Q0 -213 53 -228', 11) + rope('M38 -226Q74 -212 84 -184', 7) + rope('M36 -226Q50 -200 52 -180', 7) + tassel(85, -180, -20) + tassel(53, -176, -6) + s.solid(disc(37, -228, 11), GOLD, 2))


def coins(s, size):
    """Six heaps on 320 x 280; they all stand on 256."""
    if size == 1:
        return shade(s, 160, 250, 104) + stack(s, 134, 240, 5, 1.3) + upright(s, 194, 212, .98, 8) + sparks((96, 150, 13))
    if size == 2:
        return shade(s, 160, 250, 132) + stack(s, 150, 226, 9, 1.2) + stack(s, 96, 244, 5, 1.2) + stack(s, 218, 238, 6, 1.2) + upright(s, 166, 220, .88, -8) + sparks((208, 122, 14), (74, 160, 10))
    if size == 3:
        return (shade(s, 160, 250, 154) + stack(s, 130, 210, 11, 1.08) + stack(s, 198, 212, 13, 1.08) + stack(s, 72, 232, 7, 1.08) + stack(s, 254, 234, 8, 1.08) + mound(s, 160, 252, 230, 76, .8)
                + upright(s, 196, 222, .8, 10) + sparks((84, 110, 14), (252, 100, 11)))
    if size == 4:
        return (shade(s, 160, 250, 158) + at(156, 244, sack(s, BURLAP, inside=mound(s, 0, -186, 236, 96, 1.05)), scale=.7) + stack(s, 266, 248, 7, .95) + stack(s, 52, 250, 4, .95)
                + loose(s, 222, 250, .8, -8) + loose(s, 98, 252, .8, 10) + sparks((70, 74, 14), (246, 62, 12)))
    if size == 5:
        return (shade(s, 160, 250, 160) + stack(s, 44, 236, 8, .92) + stack(s, 278, 236, 10, .92) + at(160, 244, bowl(s, 0, 0, mound(s, 0, -74, 204, 100, .68), SEA), scale=1.2)
                + mound(s, 74, 258, 130, 40, .7) + mound(s, 250, 258, 124, 42, .7) + sparks((70, 70, 15), (238, 48, 13), (276, 96, 9)))
    return (shade(s, 160, 252, 160) + stack(s, 34, 228, 11, .88) + stack(s, 288, 228, 13, .88) + at(160, 240, chest(s, WINE, 'diamonds', mound(s, 0, -100, 238, 104, .74)), scale=.96)
            + mound(s, 72, 262, 140, 58, .7) + mound(s, 250, 262, 138, 52, .7) + upright(s, 166, 242, .56, -10) + sparks((110, 56, 15), (222, 66, 12), (22, 82, 11)))


def gems(s, size):
    glints = lambda *spots: sparks(*spots, colour='#EFFFFD')
    if size == 1:
        return shade(s, 160, 250, 96) + jewel(s, 206, 222, .74, 22) + jewel(s, 142, 200, 1.25, -10) + glints((106, 156, 15))
    if size == 2:
        return shade(s, 160, 250, 126) + jewel(s, 160, 178, 1.4) + jewel(s, 96, 216, .95, -24) + jewel(s, 226, 216, .95, 24) + jewel(s, 166, 232, .62, 8) + glints((206, 130, 16), (66, 176, 10))
    if size == 3:
        return shade(s, 160, 250, 150) + jewel(s, 160, 136, 1.3, 4) + mound(s, 160, 248, 272, 100, .8, True) + glints((116, 92, 16), (246, 160, 12))
    if size == 4:
        return (shade(s, 160, 250, 156) + at(158, 244, sack(s, WINE, inside=mound(s, 0, -176, 236, 96, 1, True), badge=jewel(s, 0, -94, .9)), scale=.7)
                + jewel(s, 58, 230, .66, -24) + jewel(s, 262, 226, .76, 20) + jewel(s, 222, 244, .46, -12) + glints((72, 76, 14), (244, 60, 12)))
    if size == 5:
        return (shade(s, 160, 250, 158) + at(160, 244, bowl(s, 0, 0, mound(s, 0, -68, 204, 100, .64, True), GOLD), scale=1.2) + mound(s, 66, 254, 124, 54, .6, True) + mound(s, 256, 254, 120, 56, .6, True)
                + glints((72, 70, 15), (240, 48, 13), (282, 104, 9)))
    return (shade(s, 160, 252, 160) + at(160, 240, chest(s, ROYAL, 'diamonds', mound(s, 0, -98, 238, 104, .7, True)), scale=.96) + mound(s, 66, 260, 128, 74, .6, True) + mound(s, 251, 260, 126, 70, .6, True)
            + jewel(s, 164, 244, .52, 12) + glints((108, 58, 15), (224, 68, 12), (22, 130, 11)))


# The daily bonus

SACKS = ((BURLAP, .64), (MOSS, .71), (SEA, .78), (COPPER, .85), (WINE, .92), (ROYAL, 1))


def day_sack(s, day, burst=False):
    """On 440 x 400, standing on 376; from the third day on, coins lie beside it."""
    ramp, k = SACKS[day - 1]
    out = shade(s, 220, 372, 200 * k) + at(220, 372, sack(s, ramp, day > 3, mound(s, 0, -186, 236, 110, .95) if burst else None), scale=k)
    if day > 2:
        out += stack(s, 220 - 150 * k, 380, day, 1)
    if day > 4:
        out += stack(s, 220 + 160 * k, 378, day - 2, 1) + loose(s, 220 + 104 * k, 371, .9, -8)
    return out


def spray(s):
    """Coins that a burst throws up, on 640 x 400; they come from the middle of the lower edge."""
    r, out = random.Random(4), ''
    for far, count in ((170, 5), (250, 7), (330, 6)):
        for i in range(count):
            a = (i / (count - 1) - .5) * (2.3 if far < 300 else 1.7) + r.uniform(-.07, .07)
            reach = far + r.uniform(-16, 16)
            tip = lambda k, turn=0: (320 + reach * k * math.sin(a + turn), 390 - reach * k * math.cos(a + turn))
            out += path('M%.0f %.0fL%.0f %.0fL%.0f %.0fZ' % (*tip(.55), *tip(1, -12 / reach), *tip(1, 12 / reach)), '#FFE7A0', opacity=.2)
            out += upright(s, *tip(1), r.uniform(.48, .66), r.uniform(-30, 30)) if i % 2 else loose(s, *tip(1), r.uniform(.7, .95), r.uniform(-60, 60))
    return out + sparks((130, 100, 16), (490, 70, 14), (316, 20, 12), (50, 230, 12), (596, 220, 15), (392, 200, 10))


def collected(s):
    return s.solid(disc(48, 46, 42), GOLD, 4) + circle(48, 46, 35, s.down(*LEAF[1:])) + stroke('M31 47L43 59L66 34', '#FFFDF3', 10)


# Goods

def ticket_shape(x, y, w, h, bite):
    m = y + h / 2
    return f'M{x + 10} {y}H{x + w - 10}q10 0 10 10V{m - bite}a{bite} {bite} 0 0 0 0 {2 * bite}V{y + h - 10}q0 10 -10 10H{x + 10}q-10 0 -10 -10V{m + bite}a{bite} {bite} 0 0 0 0 {-2 * bite}V{y + 10}q0 -10 10 -10Z'


def big_voucher(s, party):
    """200 x 124; the value of a classic one is written around 84, 58."""
    ramp = ('#FFB070', '#D2621E', '#7C3010') if party else ('#4CBFAB', '#17796C', '#0B4A44')
    out = s.solid(ticket_shape(2, 2, 196, 114, 15), ramp, 6) + path(box(24, 14, 122, 90, 9), ramp[2], opacity=.4) + path(box(24, 14, 122, 90, 9), 'none', stroke=GOLD[0], stroke_width=2.5, opacity=.85)
    out += stroke('M155 10V110', ramp[2], 4, stroke_dasharray='.1 9') + ''.join(path(f'M174 {y - 9}l8 9l-8 9l-8 -9Z', s.down(*GOLD[:2])) for y in (26, 92))
    if party:
        person = lambda x, k, paint: at(x, 92, s.solid('M-26 0C-26 -24 -14 -30 0 -30C14 -30 26 -24 26 0Z', paint, 2, 0) + s.solid(disc(0, -48, 15), paint, 2, 0), scale=k)
        out += person(106, .92, GOLD) + person(68, 1.04, IVORY)
    return out


def ticket(s):
    """Lets you into the mini-game: a supper card with a dome."""
    dome = path('M31 56C31 43 38 37 48 37C58 37 65 43 65 56Z' + box(27, 57.5, 42, 4.5, 2) + disc(48, 34, 3.4), '#8E1D2E')
    return at(48, 47, at(-48, -47, s.solid(ticket_shape(5, 21, 86, 53, 7), ('#F2867C', '#C2323E', '#761526'), 4) + path(box(17, 26.5, 62, 42, 5), '#FFF6DC', stroke=GOLD[1], stroke_width=2) + dome), turn=-12)


def heart(s):
    shape = SUITS['hearts']
    return at(4, 3, path(shape, '#6E1022', transform='translate(0 5)') + path(shape, rounded(s, ('#FF9C94', '#E0384A', '#9A1830'), 32, 24, 80)) + stroke('M15 31C15 22 21 16 29 16', '#FFFFFF', 6, opacity=.65), scale=.88)


def screen(s):
    return s.solid(box(8, 18, 80, 60, 12), IVORY, 4) + path(box(15, 25, 66, 46, 6), s.down(*SEA[1:])) + path('M40 36L61 48L40 60Z', '#FFFFFF', stroke='#FFFFFF', stroke_width=4, stroke_linejoin='round')


def no_adverts(s):
    ban = disc(48, 46, 39) + 'M21 19L75 73'
    return at(48, 46, at(-48, -48, screen(s)), scale=.74) + stroke(ban, '#761526', 9, transform='translate(0 4)') + stroke(ban, s.along(0, 4, 0, 90, '#F5837B', '#C8323C'), 9)


def extra_coins(s):
    return stack(s, 36, 84, 5, .92) + s.solid('M70 8L93 36H80V64H60V36H47Z', ('#A6EDB4', '#3FB06C', '#17603F'), 4)


def deck_box(s):
    cards = at(52, 38, path(box(-20, -30, 40, 56, 5), s.down(*IVORY[:2]), stroke=IVORY[2], stroke_width=1.5) + suit('hearts', 6, -18, 14, RED), turn=14) + at(42, 36, path(box(-20, -30, 40, 56, 5), s.down(*IVORY[:2]), stroke=IVORY[2], stroke_width=1.5) + suit('spades', -6, -18, 14, INK), turn=-9)
    return cards + s.solid('M20 32H38Q48 42 58 32H76V82Q76 88 70 88H26Q20 88 20 82Z', ROYAL, 4) + path(box(26, 43, 44, 39, 4), 'none', stroke=GOLD[1], stroke_width=2) + suit('spades', 48, 62, 26, s.down(*GOLD[:2]))


def rosette(s):
    """For goods that have no picture of their own."""
    return mirrored(s.solid('M30 52L48 60L36 90L30 79L18 81Z', WINE, 2, 0), 48) + s.solid(star(48, 39, 36, .86, 12), GOLD, 3, 0) + circle(48, 39, 24, s.down(*WINE[1:])) + path(star(48, 40, 18), s.down(*GOLD[:2]))


GOODS = {'ticket': ticket, 'heart': heart, 'no-adverts': no_adverts, 'extra-coins': extra_coins, 'deck': deck_box, 'other': rosette,
         'more': lambda s: ''.join(s.solid(disc(x, 46, 10), IVORY, 4) for x in (19, 48, 77))}


# Raffle and multiplier

RAFFLE = dict(wine=(WINE, 'hearts'), sea=(SEA, 'spades'), green=(LEAF, 'clubs'))


def raffle_chest(s, colour, opened):
    ramp, mark = RAFFLE[colour]
    return shade(s, 160, 256, 156) + at(160, 254, chest(s, ramp, mark, mound(s, 0, -100, 232, 78, .74) if opened else None)) + (sparks((106, 84, 15), (218, 70, 12)) if opened else '')


def wheel(s, r, fields=6):
    """Around 0, 0; the middle of the first field is at the top."""
    edge = lambda i: f'{num(r * math.sin((i - .5) * 2 * math.pi / fields))} {num(-r * math.cos((i - .5) * 2 * math.pi / fields))}'
    paints = [s.glow(0, 0, r, (GROUNDS[c][2], .1), (GROUNDS[c][1], .6), (GROUNDS[c][0], 1)) for c in ('wine', 'sea', 'green')]
    return (''.join(path(f'M0 0L{edge(i)}A{r} {r} 0 0 1 {edge(i + 1)}Z', paints[i % 3]) for i in range(fields)) + stroke(''.join(f'M0 0L{edge(i)}' for i in range(fields)), GOLD[1], max(2, r / 52)))


def wheel_rim(s):
    studs = ''.join(at(300, 300, circle(0, -274, 9, '#7C480A') + circle(0, -274, 7, '#FFF8DC'), turn=i * 15) for i in range(24))
    return (circle(300, 306, 274, 'none', stroke='#5E3608', stroke_width=36) + circle(300, 300, 252, 'none', stroke='#000000', stroke_width=14, opacity=.25) + circle(300, 300, 274, 'none', stroke=s.down(*GOLD), stroke_width=36)
            + circle(300, 300, 274, 'none', stroke='#A86A12', stroke_width=20, opacity=.5) + studs + circle(300, 305, 60, '#000000', opacity=.35) + upright(s, 300, 301, 1.4))


def pointer(s):
    d = 'M12 14H68Q78 14 74 24L45 90Q40 99 35 90L6 24Q2 14 12 14Z'
    return path(d, '#000000', opacity=.35, transform='translate(0 8)') + s.solid(d, IVORY, 3) + path('M19 25H61L40 75Z', s.down(*WINE))


def multiplier_mark(s, kind):
    out = s.solid(disc(48, 46, 43), GOLD, 4)
    if kind == 'wheel':
        return out + at(48, 46, wheel(s, 35)) + s.solid(disc(48, 46, 8), GOLD, 1) + s.solid('M38 2H58L48 24Z', IVORY, 2, 0)
    out += circle(48, 46, 35, s.down(*GROUNDS['night'][1:]))
    if kind == 'lottery':
        return out + ''.join(circle(x, y, 14, rounded(s, ramp, x - 5, y - 6, 24)) + circle(x, y, 6.5, '#FFFDF3') for x, y, ramp in ((48, 31, WINE), (34, 55, SEA), (62, 55, LEAF)))
    spokes = ''.join(stroke('M48 24V68', STEEL[0], 5, transform=f'rotate({a} 48 46)') for a in (0, 60, 120))
    return out + circle(48, 46, 30, s.down(*STEEL[1:])) + circle(48, 46, 15, 'none', stroke='#39444C', stroke_width=5) + spokes + s.solid(disc(48, 46, 8), GOLD, 2)


# Pictures of promotions, 360 x 300

def plain_card(s, name, x, y, w, turn=0):
    h, ink = w * 1.42, RED if name in ('hearts', 'diamonds') else INK
    sheet = box(-w / 2, -h / 2, w, h, w * .09)
    return at(x, y, path(sheet, '#000000', opacity=.28, transform='translate(-2 3)') + path(sheet, s.down('#FFFEFA', '#F1E4C6')) + suit(name, 0, 0, w * .5, ink) + suit(name, -w * .33, -h * .37, w * .18, ink), turn=turn)


def promo_starter(s):
    inside = at(-92, -226, pack(s), scale=1.15, turn=-14) + plain_card(s, 'spades', 26, -178, 74, 8) + plain_card(s, 'hearts', 66, -164, 74, 26) + mound(s, 0, -100, 236, 58, .74)
    return (shade(s, 180, 276, 176) + at(180, 270, chest(s, WOOD, 'clubs', inside), scale=1.04) + stack(s, 40, 280, 5, .95) + loose(s, 92, 274, .8, 8) + at(238, 184, voucher(s), scale=1.25) + sparks((34, 96, 16), (330, 70, 13), (322, 150, 9)))


def promo_table(s):
    leg = lambda x: path(f'M{x - 13} 226h26l-6 58h-14Z', turned(s, WOOD))
    out = shade(s, 180, 282, 150) + leg(86) + leg(274) + path('M12 196v16a168 54 0 0 0 336 0v-16Z', turned(s, (WOOD[1], WOOD[2], '#2A140A'))) + oval(180, 196, 168, 54, s.down(*WOOD[:2]))
    out += oval(180, 195, 148, 43, rounded(s, ('#4DBB85', '#1F7A50', '#0F4A32'), 180, 190, 170), stroke=GOLD[1], stroke_width=3) + path('M140 62H220L330 200H30Z', s.down(('#FFE9AE', 0, .6), ('#FFE9AE', 1, 0)))
    out += shade(s, 180, 212, 84) + ''.join(plain_card(s, n, 180 + i * 36, 158 + abs(i) * 7, 68, i * 17) for i, n in ((-1, 'clubs'), (0, 'diamonds'), (1, 'spades'))) + stack(s, 74, 208, 4, .66) + stack(s, 290, 204, 6, .66) + stack(s, 262, 222, 2, .66)
    return out + stroke('M180 3V20', GOLD[2], 5) + oval(180, 64, 20, 13, '#FFFBE6') + path('M120 62C124 34 150 20 180 20C210 20 236 34 240 62Z', turned(s, WINE)) + s.solid(box(114, 57, 132, 9, 4), GOLD, 1) + s.solid(box(168, 13, 24, 11, 4), GOLD, 1)


def promo_gift(s):
    loop = s.solid('M-4 -22C-40 -16 -76 -30 -70 -58C-62 -84 -26 -70 -4 -22Z', GOLD, 3) + path('M-16 -30C-36 -32 -54 -40 -52 -52C-46 -62 -30 -50 -16 -30Z', '#A86A12')
    lid = s.solid(box(-106, -22, 212, 44, 9), ('#F48C83', '#D23F49', '#8E1D2E'), 4) + rect(-19, -22, 38, 48, 0, turned(s, GOLD)) + mirrored(loop, 0) + s.solid(box(-16, -42, 32, 26, 10), GOLD, 2)
    dots = ''.join(suit(n, x, y, 22, '#FFD9CC') for n, x, y in (('spades', 112, 200), ('hearts', 138, 242), ('diamonds', 222, 200), ('clubs', 248, 242)))
    return (shade(s, 180, 276, 166) + halo(s, 186, 150, 120, .9) + mound(s, 180, 172, 186, 44, .7) + s.solid(box(86, 166, 188, 106, 9), WINE, 5) + group(dots, opacity=.4) + rect(161, 166, 38, 111, 0, turned(s, GOLD))
            + at(170, 92, lid, turn=-13, scale=.96) + stack(s, 54, 280, 4, .9) + upright(s, 298, 250, .68, 10) + upright(s, 304, 112, .46, -14) + sparks((40, 160, 14), (326, 176, 12), (290, 36, 14)))


def promo_tip(s):
    glass = 'M0 -74C40 -74 62 -44 62 -14C62 18 34 30 30 60H-30C-34 30 -62 18 -62 -14C-62 -44 -40 -74 0 -74Z'
    beams = ''.join(stroke('M0 -88V-104', '#FFE7A0', 7, transform=f'rotate({a} 0 -10)') for a in (-76, -38, 0, 38, 76))
    bulb = (halo(s, 0, -10, 116, .8) + beams + path(glass, rounded(s, ('#FFFDF0', '#FFE58F', '#F0A92E'), -10, -26, 100)) + stroke('M-12 60V26L-22 4M12 60V26L22 4', '#C4851C', 4) + suit('hearts', 0, -10, 44, '#E0563A')
            + stroke('M-46 -22Q-42 -50 -16 -58', '#FFFFFF', 7, opacity=.85) + oval(0, 94, 15, 10, '#5E3608') + path(box(-31, 58, 62, 36, 9), turned(s, GOLD)) + stroke('M-29 71H29M-29 82H29', '#8A5510', 3))
    return shade(s, 180, 280, 160) + ''.join(plain_card(s, n, 128 + i * 50, 194 + abs(i) * 10, 104, i * 16) for i, n in ((-1, 'spades'), (0, 'diamonds'), (1, 'clubs'))) + at(250, 124, bulb, turn=12, scale=.94)


PROMOS = dict(starter=promo_starter, table=promo_table, gift=promo_gift, tip=promo_tip)


def world_header(s):
    """A walnut sign in bulbs, over a promotional world of the lobby. Its text goes on the board."""
    out = ribbon(s, THEMES['kavrels'], 40, 20, 560, 96)
    bulbs = [(x, y) for x in range(76, 580, 40) for y in (24, 112)]
    out += ''.join(circle(x, y, 13, s.glow(x, y, 13, ('#FFE7A0', 0, .75), ('#FFE7A0', 1, 0))) + circle(x, y, 5.5, '#FFFBE6', stroke='#A86A12', stroke_width=1.5) for x, y in bulbs)
    return out + ''.join(at(x, 68, s.solid(disc(0, 0, 30), GOLD, 3) + path(disc(0, 0, 22), s.down(*WINE)) + suit(name, 0, 0, 26, '#FFF7E4')) for x, name in ((40, 'spades'), (600, 'hearts')))


def promo_ground(s, colour, x, y, w, h, light=(.5, .34), r=28):
    """Dim cloth with a lamp on it; light says where the picture stands."""
    bright, middle, dark = GROUNDS[colour]
    cloth = s.glow(x + w * light[0], y + h * light[1], max(w, h) * .72, (mix(bright, middle, .35), 0), (mix(middle, dark, .3), .45), (mix(dark, '#000000', .2), 1))
    return path(box(x, y, w, h, r), cloth) + path(box(x + 1.5, y + 1.5, w - 3, h - 3, r - 1.5), 'none', stroke=GOLD[0], stroke_width=r / 14, opacity=.3)


def write_art():
    for n in range(1, 7):
        save(f'coins-{n}', 320, 280, lambda s: coins(s, n))
        save(f'gems-{n}', 320, 280, lambda s: gems(s, n))
        save(f'sack-{n}', 440, 400, lambda s: day_sack(s, n))
        save(f'sack-{n}-burst', 440, 400, lambda s: day_sack(s, n, True))
    save('sack-spray', 640, 400, spray)
    save('sack-collected', 96, 96, collected)
    for name, draw in GOODS.items():
        save(f'goods-{name}', 96, 96, draw)
    save('voucher-classic', 200, 124, lambda s: big_voucher(s, False))
    save('voucher-party', 200, 124, lambda s: big_voucher(s, True))
    for colour in RAFFLE:
        save(f'raffle-{colour}', 320, 280, lambda s: raffle_chest(s, colour, False))
        save(f'raffle-{colour}-open', 320, 280, lambda s: raffle_chest(s, colour, True))
    save('multiplier-wheel', 600, 600, lambda s: at(300, 300, wheel(s, 260)))
    save('multiplier-rim', 600, 600, wheel_rim)
    save('multiplier-pointer', 80, 104, pointer)
    for kind in ('wheel', 'lottery', 'vault'):
        save(f'multiplier-mark-{kind}', 96, 96, lambda s: multiplier_mark(s, kind))
    for name, draw in PROMOS.items():
        save(f'promo-{name}', 360, 300, draw)
    save('promo-header', 640, 136, world_header)
    for colour in GROUNDS:
        save(f'promo-page-{colour}', 378, 538, lambda s: promo_ground(s, colour, 0, 0, 378, 538, r=47))


def caption(word, x, y):
    return text(word, x, y, 26, THEMES['kavrels']['soft'], 'Medium', 'middle')


def shop_kit():
    """The pieces, with the names of their files."""
    s = Svg(1920, 1080)
    s.add(rect(0, 0, 1920, 1080, 0, THEMES['kavrels']['panel']))
    for n in range(1, 7):
        x = 24 + (n - 1) * 204
        s.add(s.art(f'coins-{n}', x, 8, 196), s.art(f'gems-{n}', x, 204, 196), s.art(f'sack-{n}', x, 404, 196), s.art(f'sack-{n}-burst', x, 610, 196))
        s.add(*(caption(name, x + 98, y) for name, y in ((f'coins-{n}', 204), (f'gems-{n}', 400), (f'sack-{n}', 610), (f'sack-{n}-burst', 816))))
    for i, name in enumerate(PROMOS):
        x, y = 1300 + i % 2 * 304, 10 + i // 2 * 262
        s.add(s.art(f'promo-{name}', x, y, 264), caption(f'promo-{name}', x + 132, y + 246))
    for i, colour in enumerate(RAFFLE):
        s.add(s.art(f'raffle-{colour}', 1264 + i * 150, 530, 144), s.art(f'raffle-{colour}-open', 1264 + i * 150, 660, 144))
    s.add(caption('raffle-wine, -sea, -green; -open', 1486, 816), s.art('multiplier-wheel', 1724, 590, 180), s.art('multiplier-rim', 1724, 590, 180), s.art('multiplier-pointer', 1802, 584, 24), caption('multiplier-…', 1814, 816))
    for i, name in enumerate(GOODS):
        x = 90 + i * 158
        s.add(s.art(f'goods-{name}', x, 916, 104, centre=True), caption(name, x, 1004))
    s.add(caption('goods-…', 564, 1050), s.art('voucher-classic', 1140, 872, 150), s.art('voucher-party', 1304, 872, 150), caption('classic', 1215, 1004), caption('party', 1379, 1004), caption('voucher-…', 1297, 1050))
    for i, kind in enumerate(('wheel', 'lottery', 'vault')):
        s.add(s.art(f'multiplier-mark-{kind}', 1528 + i * 102, 916, 88, centre=True), caption(kind, 1528 + i * 102, 1004))
    return s.add(caption('multiplier-mark-…', 1630, 1050), s.art('sack-collected', 1850, 916, 80, centre=True), caption('collected', 1850, 1004), caption('sack-…', 1850, 1050))


PICTURES = {'shop-kit': shop_kit}

if __name__ == '__main__':
    write_art()
