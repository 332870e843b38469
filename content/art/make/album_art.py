"""The album: cards, set emblems, frames, packs, wild cards, gifts and covers."""
import random
from album_pen import *
from album_sets import HARBOR, SETS
from icons import FRONT, SIDE, kavrel

PICTURE, WIDTH, HEIGHT = 216, 240, 320      # a card's picture; the card
RARITY = {1: 'tan', 2: 'leaf', 3: 'blue', 4: 'red', 5: 'navy', 6: 'gold'}
RARITIES = ((1, 1, 1, 2, 2, 2, 3, 3, 4, 5), (1, 1, 2, 2, 3, 3, 4, 4, 5, 6), (1, 2, 2, 3, 3, 4, 4, 5, 5, 6))      # of the first, second and third four sets
# Three skies or walls, which the cards of a set take in turn (each from above to below), and the ground.
SCENES = dict(club=((('#E9B96A', '#FBE6B4'), ('#86BDB0', '#DDF0DC'), ('#DE9A86', '#FBDDC4')), '#237A52'),
              meadow=((('#7CC6EC', '#E4F6F4'), ('#F7CF8E', '#FFF5D6'), ('#9AD9CE', '#F1FADF')), '#8CC760'),
              coast=((('#74BDEA', '#E6F6FB'), ('#F5B08A', '#FFF0CC'), ('#8FD3D6', '#F4FAE8')), '#4BA3CF'),
              night=((('#111A44', '#33478C'), ('#0C2440', '#1F6284'), ('#1A1C40', '#5A4474')), '#16234E'),
              parlour=((('#F2AFAE', '#FFE6DA'), ('#9CD3C0', '#E9F7E6'), ('#9EC4E6', '#E8F2FA')), '#FFF6E4'),
              stage=((('#D9985A', '#FCE3B0'), ('#4E9AA4', '#C6E8DE'), ('#6F8CC4', '#D6E2F4')), '#9A5C34'),
              woods=((('#8FC8A0', '#F0F6CE'), ('#EFC27E', '#FFF2CE'), ('#7DB9B8', '#E2F2DC')), '#5E9E52'),
              reef=((('#7FDDE2', '#2694B8'), ('#8ADFCB', '#1F9A9E'), ('#90CFF2', '#3480C0')), '#F0D9A2'),
              road=((('#7FC0EE', '#EAF6FA'), ('#F6BC86', '#FFF3D2'), ('#A4D8DA', '#FBF6DC')), '#D9BE82'),
              snow=((('#5E9CD6', '#CFE8F8'), ('#41609E', '#A9C4E8'), ('#7FB4D0', '#F8DFD6')), '#F2F8FD'),
              fair=((('#F8C868', '#FFF3C8'), ('#7FCFD6', '#E6F8F0'), ('#F5A9A0', '#FFE9D6')), '#E8B878'),
              hall=((('#56688C', '#9FB0C8'), ('#8A4450', '#CE948C'), ('#3F7468', '#93BCA4')), '#6B5A52'))
CLOUDS = 'glass o(6 16 12 5)o(14 12 9 7)o(24 16 10 5); glass o(84 30 10 4)o(92 26 9 7)o(102 30 9 4)'
# What stands behind the ground, which begins at 78, and what lies on it.
SCENERY = dict(club=('row 8 16 0 glass M-8 -10h3V78h-3Z; flat wood r(-10 73 120 6 0); flat wood+ r(-10 73 120 1.5 0)', 'glass o(50 94 46 9)'),
               meadow=(CLOUDS + '; flat lime+ M-10 80V68Q14 56 44 72Q80 56 110 66V80Z', 'flat milk+ o(2 90 1.6)o(96 86 1.6)o(88 101 1.6)o(14 102 1.6); line leaf 1.2 M-2 99l1 -4l2 4M98 96l1 -4l2 4'),
               coast=(CLOUDS + '; flat teal+ M70 79Q88 64 110 72V79Z', 'line sky+ 1.2 M-4 86q4 3 8 0t8 0M84 90q4 3 8 0t8 0M20 101q4 3 8 0t8 0M66 102q4 3 8 0'),
               night=('', ''),
               parlour=('row 6 22 0 glass M-10 -10h11V78h-11Z', 'row 6 22 0 flat rose+ M-10 78h11v32h-11Z; shade r(-10 78 120 2 0)'),
               stage=('glass M38 -10H62L96 80H4Z; pair wine M-10 -10H16C14 16 6 36 -3 46L2 80H-10Z | line wine- 1 M6 -8Q4 22 -6 42 | gold r(-10 44 9 4 2)', 'line wood- .7 M-10 87H110M-10 98H110; glass o(50 92 44 8)'),
               woods=('row 4 34 0 glass M-2 22L12 52H6L16 78H-20L-10 52H-16Z; pair flat leaf+ M0 40L10 60H6L14 79H-14L-6 60H-10Z', 'flat orange+ o(2 94 3 1.5)o(96 100 3 1.5)o(92 86 2.4 1.2)'),
               reef=('glass M10 -10H24L2 70H-10ZM44 -10H52L40 60H30Z; line sky+ .8 o(94 14 3)o(99 25 2)o(92 33 1.4)o(4 44 2); pair line teal 3 M-2 88c-6 -10 6 -14 0 -26', ''),
               road=(CLOUDS + '; flat sky M-10 80V66L8 50L28 70L44 62L62 74L90 52L110 70V80Z; flat lime+ M-10 80V74Q30 68 56 77Q84 70 110 74V80Z', ''),
               snow=('glass M-10 80V62L10 46L36 72L62 64L88 44L110 64V80Z', 'flat sky M-10 98Q20 92 44 104H-10Z'),
               fair=('ring 10 50 52 glass M50 52L38 -40H62Z; row 4 32 0 flat red M-8 -8h13l-6.5 11Z | flat blue M8 -8h13l-6.5 11Z', ''),
               hall=('glass M6 80V36C6 -14 94 -14 94 36V80Z; pair shade r(-10 8 13 7 1)r(-10 28 10 7 1)r(-8 48 11 7 1)r(-10 66 10 7 1)r(0 -5 14 7 1)', 'flat wine M20 78H80L96 110H4Z; line gold 1 M24 78L10 110M76 78L90 110'))


def make(name, w, h, draw):
    s = Svg(w, h)
    s.add(draw(s)).save(name)


def scene(s, kind, n):
    """What is behind card n, from -10 to 110 both ways."""
    skies, ground = SCENES[kind]
    pen, (behind, upon), chance = Pen(s), SCENERY[kind], random.Random(n)
    out = rect(-10, -10, 120, 120, 0, s.down(skies[n % 3][0], (skies[n % 3][1], .78)))
    if kind in ('night', 'snow'):
        out += path(''.join(oval(chance.randint(-6, 106), chance.randint(-6, 100), chance.choice((.5, .7, 1.1))) for _ in range(34)), '#FFFFFF', opacity=.75)
    out += pen.draw(behind)
    if kind != 'night':
        edge = 'M-10 90Q20 82 50 87T110 86' if kind == 'reef' else 'M-10 80Q50 74 110 80' if kind in ('meadow', 'woods', 'snow') else 'M-10 78H110'
        out += path(edge + 'V110H-10Z', s.down(ground, mix(ground, '#20303A', .16)))
    return out + pen.draw(upon)


def picture(s, kind, n, drawing):
    return group(at(15, 13, scene(s, kind, n), Pen(s).draw(drawing), scale=1.86), clip_path=s.clip(box(0, 0, PICTURE, PICTURE, 0)))


def emblem(s, kind, drawing):
    """Medallion of a set, 192 wide."""
    return (s.solid(disc(96, 96, 88), GOLD, 5) + group(at(21, 20, scene(s, kind, 0), scale=1.5), clip_path=s.clip(disc(96, 96, 78))) + circle(96, 96, 78, 'none', stroke=GOLD[2], stroke_width=2.5)
            + at(27, 22, Pen(s).draw(drawing), scale=1.38))


def frame(s, rarity, missing=False):
    """Lies over the picture, which shows through at 12, 46. The ace has an arch and corner leaves."""
    light, middle, dark = ramp = ('#C9CCC8', '#9DA39F', '#5A615D') if missing else RAMPS[RARITY[rarity]]
    window = 'M14 260V96Q14 70 40 66Q44 48 70 48H170Q196 48 200 66Q226 70 226 96V260Z' if rarity == 6 else box(14, 48, 212, 212, 12)
    trim = ramp if missing else GOLD if rarity > 3 else IVORY
    out = path(box(1, 1, 238, 318, 18) + window, s.along(0, 0, 150, 320, light, (middle, .3), (mix(light, middle, .6), .6), mix(middle, dark, .45)), fill_rule='evenodd')
    out += path(box(2, 2, 236, 316, 17), 'none', stroke=s.down(*trim), stroke_width=4) + path(window, 'none', stroke=dark, stroke_width=6) + path(window, 'none', stroke=s.down(*trim[:2]), stroke_width=3)
    half = 17 * rarity + 8
    out += path(box(120 - half, 7, 2 * half, 38, 19), '#4C524F' if missing else s.down('#FFFDF3', '#F4E8C8'), stroke=dark, stroke_width=1.5)
    if rarity == 6:
        leaves = s.solid('M6 104C2 80 8 60 26 54C30 70 22 90 6 104Z', ramp, 1.5) + s.solid('M8 210C24 218 34 236 34 256C14 250 6 232 8 210Z', ramp, 1.5) + s.solid(disc(24, 60, 8), ramp if missing else WINE, 1.5)
        out += leaves + group(leaves, transform='matrix(-1 0 0 1 240 0)')
    return out


def name_ribbon(s, missing=False):
    paper = ('#DADCD8', '#BFC3BF', '#6E7470') if missing else ('#FFFDF3', '#F6E6BE', '#A98B52')
    return path('M0 4H240L232 27L240 50H0L8 27Z', '#000000', opacity=.28, transform='translate(0 4)') + path('M1 2H239L231 26L239 50H1L9 26Z', s.down(*paper[:2]), stroke=paper[2], stroke_width=1.5)


def empty_mark(s):
    petals = SIDE + 'M53 70C74 69 88 55 89 29C69 31 55 45 53 70Z' + FRONT + box(20, 66, 56, 12, 5) + 'M36 78H60C58 85 53 90 48 93C43 90 38 85 36 78Z'
    return path(petals, '#333836', stroke='#C9CCC8', stroke_width=5, stroke_linejoin='round')


def lattice(s, x, y, w, h, ink, opacity=.22, step=24):
    lines = ''.join(f'M{x + i} {y}l{h} {h}M{x + i + h} {y}l{-h} {h}' for i in range(-h, w, step))
    return path(lines, 'none', stroke=ink, stroke_width=1.4, opacity=opacity, clip_path=s.clip(box(x, y, w, h, 8)))


def seal(s, x, y, r):
    """The album's sign: a star of eight points on night blue."""
    return (s.solid(star(x, y, r, .9, 16), GOLD, 3) + circle(x, y, r * .76, s.down(*RAMPS['navy'][1:]), stroke=GOLD[2], stroke_width=2)
            + at(x, y, path(spark(0, 0, r * .5), GOLD[1]), turn=45) + path(spark(x, y, r * .7), s.down('#FFFFFF', GOLD[0], GOLD[1])))


def back(s):
    return (path(box(1, 1, 238, 318, 18), s.down(*IVORY[:2])) + path(box(10, 10, 220, 300, 11), s.glow(120, 150, 200, *RAMPS['navy'])) + lattice(s, 20, 20, 200, 280, GOLD[0])
            + path(box(20, 20, 200, 280, 8), 'none', stroke=GOLD[1], stroke_width=2.5) + seal(s, 120, 160, 66) + path(''.join(spark(x, y, 13) for x in (44, 196) for y in (46, 274)), GOLD[0]))


def marks(s, count, x, y, size):
    """Kavrels in a row about x; y is their middle."""
    return ''.join(at(x + (i - count / 2) * size, y - size / 2, kavrel(s), scale=size / 96) for i in range(count))


def foil(s, ramp, top, bottom):
    """A bag between two heights, crimped at the ends that it has."""
    light, middle, dark = ramp
    teeth = lambda start, step, y, d: ''.join(f'L{num(start + (i + .5) * step)} {y + d}L{num(start + (i + 1) * step)} {y}' for i in range(14))
    whole = f'M15 12{teeth(15, 15, 12, -8)}V44Q219 160 225 276V306{teeth(225, -15, 306, 8)}V276Q21 160 15 44Z'
    out = path(whole, s.along(15, 0, 225, 0, mix(middle, dark, .4), (mix(light, middle, .3), .16), (middle, .5), (middle, .8), mix(middle, dark, .65)), stroke=dark, stroke_width=2, stroke_linejoin='round')
    ribs = ''.join(f'M{x} 16v20M{x} 284v20' for x in range(22, 222, 7))
    rays = path(star(120, 140, 260, .12, 14), '#FFFFFF', opacity=.15, clip_path=s.clip('M18 46H222V274H18Z'))
    out += path(ribs, 'none', stroke=dark, stroke_width=2, opacity=.4) + rays + path('M16 41H224V47H16ZM16 273H224V279H16Z', s.down(*GOLD[:2]))
    return group(out, clip_path=s.clip(f'M0 {top}H240V{bottom}H0Z'))


def pack(s, rarity, top=0, bottom=320):
    out = foil(s, RAMPS[RARITY[rarity]], top, bottom)
    if bottom == 320:
        leaf = lambda turn: at(120, 212, path(box(-37, -136, 74, 104, 8), s.down('#FFFEFA', '#EEDFBC'), stroke=IVORY[2], stroke_width=2), path(box(-30, -129, 60, 90, 4), s.down('#8CD0EA', '#FFF3C8')), path(spark(0, -114, 10), '#FFFFFF'), turn=turn)
        half = 15 * rarity + 9
        out += ''.join(leaf(a) for a in ((-11, 11), (-19, 19, 0))[rarity > 2]) + seal(s, 120, 168, 44)
        out += s.solid(box(120 - half, 218, 2 * half, 44, 22), IVORY, 2) + marks(s, rarity, 120, 240, 30)
        if rarity == 6:
            out += at(80, 42, Pen(s, 2).draw('gold M10 30L30 48L50 16L70 48L90 30L80 76H20Z; red o(50 58 7); milk o(10 28 6)o(50 14 7)o(90 28 6)'), scale=.8)
    return out


JESTER = '''teal M34 66C30 48 20 42 10 54C4 22 40 22 50 60Z; red M66 66C70 48 80 42 90 54C96 22 60 22 50 60Z; lemon M34 66C36 42 40 22 52 10C60 26 64 44 66 66Z
    ivory M27 64Q50 56 73 64V76Q50 68 27 76Z; suit diamonds 50 66 9 red; suit spades 37 68 7 coal; suit clubs 63 68 7 coal; gold o(10 58 6)o(90 58 6)o(53 9 6); flat milk+ spark(18 14 6)spark(84 14 5)'''


def wild_card(s, rarity):
    light, middle, dark = RAMPS[RARITY[rarity]]
    inner = box(12, 12, 216, 296, 10)
    return (path(box(1, 1, 238, 318, 18), s.along(0, 0, 200, 320, GOLD[0], GOLD[1], GOLD[0], GOLD[2])) + path(inner, s.glow(120, 140, 200, light, (middle, .45), dark), stroke=GOLD[2], stroke_width=2)
            + path(star(120, 140, 300, .12, 16), '#FFFFFF', opacity=.16, clip_path=s.clip(inner)) + path(box(20, 20, 200, 280, 6), 'none', stroke=GOLD[0], stroke_width=1.5, opacity=.8)
            + s.solid(disc(120, 140, 84), GOLD, 3) + circle(120, 140, 76, s.glow(120, 130, 86, '#3F5496', '#141C3C')) + at(38, 62, Pen(s).draw(JESTER), scale=1.64)
            + s.solid(box(108 - 15.5 * rarity, 246, 31 * rarity + 24, 44, 22), IVORY, 2) + marks(s, rarity, 120, 268, 31))


def wild_glow(s, rarity):
    """Edge of the page while a wild card is placed; cut at 64 on all sides."""
    light = {4: '#FF8A80', 5: '#9DB6FF', 6: '#FFD873'}[rarity]
    return ''.join(path(box(28, 28, 136, 136, 28), 'none', stroke=light, stroke_width=w, opacity=.04) for w in range(54, 8, -2)) + path(box(28, 28, 136, 136, 28), 'none', stroke=mix(light, '#FFFFFF', .5), stroke_width=6)


GIFTS = {1: ('tan', 'red'), 2: ('leaf', 'ivory'), 3: ('blue', 'gold'), 4: ('red', 'gold'), 5: ('gold', 'wine')}      # paper and ribbon by level


def gift_box(level, form):
    paper, ribbon = GIFTS[level]
    body = {1: 'M20 50V85C20 96 80 96 80 85V50Z', 2: 'r(16 48 68 44 3)', 3: 'r(26 38 48 54 3)'}[form]
    x, y, w = {1: (20, 50, 60), 2: (16, 48, 68), 3: (26, 38, 48)}[form]
    pattern = ('', 'row 4 0 12 row 7 12 0 glass o(14 48 2.2)', 'row 9 12 0 glass M-14 96l34 -60h5l-34 60Z', 'row 4 0 13 row 6 14 0 flat gold+ spark(15 48 3.4)', 'row 4 0 14 row 6 14 0 glass M15 40l6 7l-6 7l-6 -7Z')[level - 1]
    return f'floor {w // 2 + 6}; {paper} {body}; ' + (f'inside {pattern}; ' if pattern else '') + f'inside shade r({x} {y} {w} 7 0); {ribbon} M44 {y}H56V92.5H44Z; flat {paper}- o(50 {y} {w / 2} 2.6)'


def gift_lid(level, form):
    paper, ribbon = GIFTS[level]
    y = 28 if form == 3 else 38
    lid = {1: 'M16 40C16 33 84 33 84 40V51C84 57 16 57 16 51Z', 2: 'r(11 38 78 14 3)', 3: 'r(21 28 58 13 3)'}[form]
    loops = f'pair {ribbon} M48 {y}C30 {y + 2} 20 {y - 6} 25 {y - 18}C32 {y - 28} 44 {y - 14} 50 {y - 2}Z | flat {ribbon}- M44 {y - 3}C36 {y - 4} 30 {y - 8} 31 {y - 13}C36 {y - 14} 41 {y - 8} 44 {y - 3}Z'
    tall = f'{ribbon} M50 {y}C38 {y - 14} 42 {y - 26} 50 {y - 26}C58 {y - 26} 62 {y - 14} 50 {y}Z; ' if level > 2 else ''
    knot = f'gold o(50 {y - 3} 7); teal o(50 {y - 3} 4.4)' if level == 5 else f'{ribbon} r(44 {y - 8} 12 10 4)'
    return f'{paper} {lid}; inside {ribbon} r(43 20 14 40 0); {tall}{loops}; {knot}'


def cover(s, cloth, kind, things):
    """A bound book, 400 x 520; the title is written on its plate, whose middle is 212, 424."""
    light, middle, dark = RAMPS[cloth]
    window = 'M76 350V176C76 20 348 20 348 176V350Z'
    out = path(box(14, 14, 382, 502, 18), dark) + path(box(30, 16, 360, 492, 10), s.down(*IVORY[:2])) + path('M40 502H384V24', 'none', stroke=IVORY[2], stroke_width=1.5)
    out += path(box(4, 4, 378, 494, 18), s.glow(212, 200, 380, mix(light, middle, .4), (middle, .55), dark)) + lattice(s, 56, 22, 310, 458, GOLD[0], .12)
    out += path('M22 4H44V498H22Q4 498 4 480V22Q4 4 22 4Z', s.along(4, 0, 44, 0, dark, middle, dark)) + path(''.join(box(4, y, 40, 7, 2) for y in (56, 72, 422, 438)), s.down(*GOLD))
    out += path(box(56, 20, 312, 462, 10), 'none', stroke=GOLD[1], stroke_width=2.5) + path(''.join(spark(x, 46, 14) for x in (82, 342)), GOLD[0])
    view = at(72, 66, scene(s, kind, 0), scale=2.8) + ''.join(at(x, y, Pen(s).draw(drawing), scale=k) for drawing, x, y, k in things)
    out += group(view, clip_path=s.clip(window)) + path(window, 'none', stroke=GOLD[2], stroke_width=11) + path(window, 'none', stroke=s.down(*GOLD[:2]), stroke_width=7)
    return out + s.solid(box(46, 380, 332, 88, 12), GOLD, 3) + path(box(51, 385, 322, 78, 8), s.down('#8A5233', ('#5F3720', .5), '#42230F'))


def leaves(s, w, spine):
    """The open album, 768 high: a spread with its spine, or one wide leaf."""
    light, middle, dark = RAMPS['navy']
    out = path(box(0, 8, w, 760, 28), dark) + path(box(0, 0, w, 760, 28), s.down(light, (middle, .1), middle)) + path(box(8, 8, w - 16, 744, 21), 'none', stroke=GOLD[1], stroke_width=2.5)
    out += ''.join(path(box(18 + 5 * i, 22 - 2 * i, w - 36 - 10 * i, 722 - 2 * i, 14), tint) for i, tint in enumerate(('#BFA774', '#E4D3A8', '#CDB988')))
    out += path(box(32, 16, w - 64, 716, 12), s.down('#FFFCF0', '#F3E4C2'))
    if spine:
        out += rect(w / 2 - 90, 16, 180, 716, 0, s.along(w / 2 - 90, 0, w / 2 + 90, 0, ('#6B4A1E', 0, 0), ('#6B4A1E', .42, .14), ('#6B4A1E', .5, .46), ('#6B4A1E', .54, .1), ('#6B4A1E', 1, 0)))
        for x in (52, w / 2 + 36):
            out += path(box(x, 36, w / 2 - 88, 676, 8), 'none', stroke='#C9A55C', stroke_width=2, opacity=.7) + path(''.join(spark(x + dx, y, 15) for dx in (0, w / 2 - 88) for y in (36, 712)), '#C9A55C')
    return out


MARKS = {'boom': 'orange star(50 50 48 .78 12); turn -14 40 54 milk r(24 28 30 44 4); turn 10 56 50 milk r(40 25 33 47 4) | line leaf 7 M56.5 38V59M46 48.5H67',
         'mania': 'teal star(50 50 48 .78 12); lemon M50 16L76 44H62V52H38V44H24Z; lemon r(38 57 24 9 2)r(38 71 24 6 2)',
         'done': 'pair red M30 60L16 92L30 88L38 99L50 66Z; gold star(50 42 40 .88 16); leaf o(50 42 28); line milk+ 8 M36 43L46 53L64 32',
         'archive': 'wood r(4 82 92 9 3); wine r(10 20 22 62 3); navy r(34 10 22 72 3); flat gold r(10 28 22 4 0)r(10 68 22 4 0)r(34 18 22 4 0)r(34 68 22 4 0)spark(45 44 8); turn -15 70 82 teal r(70 22 20 60 3) | flat gold r(70 30 20 4 0)r(70 68 20 4 0)'}


def podium(s):
    return (path('M8 30V56A152 28 0 0 0 312 56V30Z', s.along(8, 0, 312, 0, GOLD[2], GOLD[0], GOLD[2])) + path('M8 30V50A152 28 0 0 0 312 50V30Z', s.along(8, 0, 312, 0, '#42230F', '#8A5233', '#42230F'))
            + path(oval(160, 30, 152, 28), s.down(*GOLD[:2])) + path(oval(160, 29, 146, 24), s.down('#222E5C', '#4A5EA0')))


def thing(name):
    return next(cards[name] for _, cards, _, _ in SETS if name in cards)


def write_art():
    listed = []
    for number, (title, cards, kind, sign) in enumerate(SETS, 1):
        for n, drawing in enumerate(cards.values()):
            make(f'album/card-{number}-{n}', PICTURE, PICTURE, lambda s: picture(s, kind, n, drawing))
        make(f'album/set-{number}', 192, 192, lambda s: emblem(s, kind, cards[sign]))
        listed.append(dict(set=number, name=title, cards=[dict(name=name, rarity=rarity) for name, rarity in zip(cards, RARITIES[(number - 1) // 4])]))
    with open(os.path.join(ART, 'album', 'sets.json'), 'w', encoding='utf-8') as f:
        f.write('[\n' + ',\n'.join(json.dumps(one) for one in listed) + '\n]\n')
    for rarity in RARITY:
        make(f'album-frame-{rarity}', WIDTH, HEIGHT, lambda s: frame(s, rarity))
        make(f'album-frame-{rarity}-missing', WIDTH, HEIGHT, lambda s: frame(s, rarity, True))
        make(f'album-pack-{rarity}', WIDTH, HEIGHT, lambda s: pack(s, rarity))
        make(f'album-pack-{rarity}-boom', WIDTH, HEIGHT, lambda s: pack(s, rarity) + at(1, 14, Pen(s, 2).draw(MARKS['boom']), scale=.96))
        make(f'album-pack-{rarity}-strip', WIDTH, HEIGHT, lambda s: pack(s, rarity, 0, 41))
        make(f'album-pack-{rarity}-torn', WIDTH, HEIGHT, lambda s: pack(s, rarity, 41))
    for rarity in (4, 5, 6):
        make(f'album-wild-{rarity}', WIDTH, HEIGHT, lambda s: wild_card(s, rarity))
        make(f'album-wild-glow-{rarity}', 192, 192, lambda s: wild_glow(s, rarity))
    make('album-back', WIDTH, HEIGHT, back)
    make('album-ribbon', WIDTH, 56, name_ribbon)
    make('album-ribbon-missing', WIDTH, 56, lambda s: name_ribbon(s, True))
    make('album-kavrel-empty', 96, 96, empty_mark)
    make('album-kavrels-6', 6 * 96, 96, lambda s: ''.join(at(96 * i, 0, kavrel(s)) for i in range(6)))
    make('album-spread', 1800, 768, lambda s: leaves(s, 1800, True))
    make('album-leaf', 1580, 768, lambda s: leaves(s, 1580, False))
    make('gift-podium', 320, 88, podium)
    for name, drawing in MARKS.items():
        make(f'album-mark-{name}', 96, 96, lambda s: at(1, 0, Pen(s, 2).draw(drawing), scale=.94))
    for level in GIFTS:
        for form in (1, 2, 3):
            make(f'gift-{level}-{form}-box', 300, 300, lambda s: at(0, 0, Pen(s, .9).draw(gift_box(level, form)), scale=3))
            make(f'gift-{level}-{form}-lid', 300, 300, lambda s: at(0, 0, Pen(s, .9).draw(gift_lid(level, form)), scale=3))
        make(f'gift-{level}-icon', 96, 96, lambda s: at(-4, -7, Pen(s).draw(gift_box(level, 2) + ';' + gift_lid(level, 2)), scale=1.04))
    make('album-cover-wonders', 400, 520, lambda s: cover(s, 'navy', 'meadow', ((thing('Balloon'), 196, 82, 1.3), (thing('Butterfly'), 116, 116, .56), (thing('Fox'), 88, 186, 1.66), (thing('Toadstool'), 250, 256, .9))))
    make('album-cover-sea', 400, 520, lambda s: cover(s, 'wine', 'coast', ((HARBOR['Lighthouse'], 92, 96, 2.4),)))


if __name__ == '__main__':
    write_art()
