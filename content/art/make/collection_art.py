"""Chests, wheel and themes of timed events, the marks and the land of quests, and the piggy bank."""
import random
from album_art import make, thing
from album_pen import *
from brands import table
from grounds import FELTS, oval as printed_oval, ring as printed_ring


def drawn(name, size, *drawings, edge=None):
    """A square file of drawings; the edge stays about two units wide."""
    make(name, size, size, lambda s: at(0, 0, Pen(s, edge or min(2, 240 / size)).draw(';'.join(drawings)), scale=size / 100))


def coins(*places):
    return ';'.join(f'at {x} {y} {num(r / 10)} 0 gold o(0 0 10) | line gold- .9 o(0 0 7.2) | flat gold+ M0 -5L4.6 0L0 5L-4.6 0Z' for x, y, r in places)


# ---- chests: boards, fittings, jewel, outline of the lid

CHESTS = dict(wood=('wood', 'steel', None, 'M13 56V42Q13 34 21 34H79Q87 34 87 42V56Z'),
              copper=('pine', 'copper', None, 'M13 56V48C13 32 24 28 34 28H66C76 28 87 32 87 48V56Z'),
              silver=('blue', 'steel', 'teal', 'M13 56V44L25 27H75L87 44V56Z'),
              gold=('red', 'gold', 'leaf', 'M13 56V46C13 28 26 24 36 24H64C74 24 87 28 87 46V56Z'),
              royal=('navy', 'gold', 'red', 'M13 56V44C13 30 28 32 34 26Q50 16 66 26C72 32 87 30 87 44V56Z'))


def chest_body(kind):
    boards, metal, jewel, _ = CHESTS[kind]
    grand = kind in ('gold', 'royal')
    return ('floor 42; ' + (f'pair rod {metal} 2.6 M14 63C4 62 4 77 15 76; pair {metal} M17 84C12 88 11 93 15 93H28V84Z; ' if grand else '')
            + f'{boards} M14 56H86L84 89H16Z; inside line {boards}- .8 M12 68H88M12 78H88 | shade r(12 58 76 6 0); pair {metal} M23 56H32V89H24Z | flat {metal}- o(27.5 68 1.1)o(27.7 78 1.1); {metal} r(13 84 74 6 2); {metal} r(11 55 78 6 2)'
            + (f'; pair {metal} M15 72Q24 74 24 85H16Z' if jewel else '')
            + f'; {metal} M40 55H60V68Q60 75 50 79Q40 75 40 68Z; flat coal- M50 62a3 3 0 0 1 1.6 5.5l1 5h-5.2l1 -5a3 3 0 0 1 1.6 -5.5z')


def chest_lid(kind):
    boards, metal, jewel, outline = CHESTS[kind]
    crown = 'gold M36 24L32 10L42 16L50 5L58 16L68 10L64 24Z; milk o(32 9 2.2)o(50 4.5 2.6)o(68 9 2.2); ' if kind == 'royal' else ''
    return (f'{crown}{boards} {outline}; inside line {boards}- .8 M10 43H90 | glass r(10 35.5 80 3.4 0); inside pair {metal} M23 14H32V58H23Z | flat {metal}- o(27.5 39 1.1)o(27.5 46 1.1)'
            + (f'; rod {metal} 2.6 {outline}' if jewel else '') + f'; {metal} r(11 50 78 6 2); {metal} r(44 47 12 12 3)'
            + (f'; {metal} M50 29L60 39L50 49L40 39Z; {jewel} M50 32.5L56.5 39L50 45.5L43.5 39Z; flat milk+ spark(48 37 2.6)' if jewel else '')
            + ('; pair teal o(27.5 43 2.8)' if kind == 'royal' else ''))


def chest_lid_open(kind):
    boards, metal, _, _ = CHESTS[kind]
    inner = 'M19 47L13 21Q13 13 22 13H78Q87 13 87 21L81 47Z'
    crown = 'gold M39 13L37 4L44 8L50 1.5L56 8L63 4L61 13Z; ' if kind == 'royal' else ''
    return f'{crown}{boards} {inner}; inside flat {boards}- M25 50L20 23Q20 20 24 20H76Q80 20 80 23L75 50Z | line {boards} .7 M20 29H80M20 38H80; rod {metal} 3.6 {inner}; {metal} r(44 9 12 10 3); flat cocoa- M19 47H81L88 56H12Z; pair rod {metal} 2.6 M19 47L12.5 56'


TREASURE = 'glow 50 42 40; gold M16 57C24 34 76 34 84 57Z;' + coins((50, 37, 6), (38, 41, 6), (62, 41, 6), (27, 49, 6), (73, 49, 6), (44, 49, 6), (57, 50, 6)) + '; flat milk+ spark(30 32 5)spark(70 28 6)'
READY = 'flat lemon+ r(12 54.5 76 2 1); flat milk+ spark(10 30 6)spark(90 22 7)spark(93 52 4)spark(22 14 4)'


def chests():
    for kind in CHESTS:
        body, lid, lifted = chest_body(kind), chest_lid(kind), chest_lid_open(kind)
        for name, layers in (('body', [body]), ('lid', [lid]), ('lid-open', [lifted]), ('closed', [body, lid]), ('ready', ['glow 50 52 50', body, lid, READY]), ('open', [lifted, body])):
            drawn(f'chest-{kind}-{name}', 320, *layers, edge=1)
    drawn('chest-treasure', 320, TREASURE)
    drawn('chest-glow', 320, 'glow 50 52 50')


# ---- timed events

SEGMENTS = (('wood', 'tan'), ('silver', 'sky'), ('copper', 'lime'), ('royal', 'rose'), ('gold', 'lemon'))      # clockwise from the top
HEART = 'M50 90C40 76 8 58 8 34C8 8 42 4 50 28C58 4 92 8 92 34C92 58 60 76 50 90Z'
LANTERN = 'rod gold 3 M50 14V5; {0} o(50 46 38 32); flat {0}+ o(50 46 20 27); glow 50 48 26; line {0}- 1.2 o(50 46 26 31.5)o(50 46 10 31.5); gold r(35 10 30 9 3)r(35 74 30 8 3); red M46 82H54L57 98H43Z'
APPLE = 'rod cocoa 4 M50 28Q49 14 43 8; {0} M50 28C24 12 4 36 12 62C18 86 36 98 50 90C64 98 82 86 88 62C96 36 76 12 50 28Z; leaf M52 20C56 4 74 2 84 6C80 20 64 26 52 20Z; shine M22 50Q22 36 34 33'


def wheel(s):
    x, y = 290 * math.sin(math.radians(36)), 290 * math.cos(math.radians(36))
    out = ''
    for i, (_, tint) in enumerate(SEGMENTS):
        light, middle, dark = RAMPS[tint]
        out += at(320, 320, path(f'M0 0L{num(-x)} {num(-y)}A290 290 0 0 1 {num(x)} {num(-y)}Z', s.glow(0, 0, 290, mix(middle, dark, .4), (light, .6), middle)), turn=72 * i)
    return out + ''.join(at(320, 320, path('M0 0V-290', 'none', stroke=GOLD[2], stroke_width=10), path('M0 0V-290', 'none', stroke=GOLD[0], stroke_width=5), turn=36 + 72 * i) for i in range(5))


def bulb(s, x, y, lit=True):
    return circle(x, y, 20, s.glow(x, y, 20, ('#FFF3B8', .3, .9), ('#FFDF8A', 1, 0))) + circle(x, y, 8, '#FFFDF0') if lit else circle(x, y, 9, GOLD[2]) + circle(x, y, 7, '#D9B56A')


def wheel_rim(s):
    return (circle(320, 320, 278, 'none', stroke='#000000', stroke_width=14, opacity=.18) + circle(320, 320, 298, 'none', stroke=s.down(*GOLD), stroke_width=40) + circle(320, 320, 298, 'none', stroke=s.down('#8A5233', '#42230F'), stroke_width=28)
            + ''.join(bulb(s, 320 + 298 * math.sin(i * math.pi / 10), 320 - 298 * math.cos(i * math.pi / 10)) for i in range(20)) + s.solid(disc(320, 320, 50), GOLD, 5) + circle(320, 320, 36, s.down(*WINE)) + path(star(320, 321, 26), s.down(*GOLD[:2])))


def reel_front(s):
    window = box(20, 20, 220, 580, 16)
    return (path(window, s.down(('#2A140A', 0, .75), ('#2A140A', .3, 0), ('#2A140A', .7, 0), ('#2A140A', 1, .75))) + path(box(0, 0, 260, 620, 28) + window, s.down(*GOLD), fill_rule='evenodd') + path(box(10, 10, 240, 600, 21), 'none', stroke='#5F3720', stroke_width=10)
            + s.solid('M2 284L42 310L2 336Z', WINE) + s.solid('M258 284L218 310L258 336Z', WINE))


def put(s, drawing, x, y, size, turn=0):
    """A drawing with its foot on x, y."""
    return at(x, y, at(-50, -92, Pen(s, min(2, 200 / size)).draw(drawing)), scale=size / 100, turn=turn)


def many(s, drawing, places):
    """The same drawing at several (x, y, size), written once."""
    name = s.define('g', at(-50, -92, Pen(s).draw(drawing)))[4:-1]
    return ''.join(f'<use xlink:href="{name}" transform="translate({num(x)} {num(y)}) scale({num4(size / 100)})"/>' for x, y, size in places)


def hills(w, h, *heights):
    """A ridge through evenly spaced heights, filled to the foot."""
    step = w / (len(heights) - 1)
    return f'M0 {heights[0]}' + ''.join(f'C{num((i + .5) * step)} {a} {num((i + .5) * step)} {b} {num((i + 1) * step)} {b}' for i, (a, b) in enumerate(zip(heights, heights[1:]))) + f'V{h}H0Z'


TREE = 'flat cocoa r(46 60 8 32 2); leaf o(50 30 24)o(30 50 20)o(70 50 20)o(50 54 20); glass o(42 20 10 6)'
FIR = 'flat cocoa r(46 76 8 16 1); pine M50 2L70 36H62L78 60H68L86 80H14L32 60H22L38 36H30Z'
CLOUD = 'flat milk+ r(0 70 100 22 11)o(34 66 20)o(62 70 15)'


def lantern_ground(s, w=1790, h=930):
    chance = random.Random(4)
    out = rect(0, 0, w, h, 0, s.down('#0E1636', ('#2A3A78', .28), ('#9A6080', .43), ('#F0A874', .48))) + path(''.join(oval(chance.randint(0, w), chance.randint(0, 340), chance.choice((1.2, 1.6, 2.4))) for _ in range(70)), '#FFFFFF', opacity=.7)
    out += path(hills(w, h, 370, 416, 390, 420, 396, 412, 360), '#3A3668') + path(hills(w, h, 500, 470, 520, 500, 520, 460), '#232652') + rect(0, 540, w, h - 540, 0, s.down('#3A4480', ('#18204A', .3), '#0C1330'))
    out += path(''.join(f'M{chance.randint(0, w)} {chance.randint(548, 900)}h{chance.randint(30, 90)}' for _ in range(50)), 'none', stroke='#FFC98A', stroke_width=3, stroke_linecap='round', opacity=.2)
    out += path(f'M0 60Q260 170 520 0M{w} 60Q{w - 260} 170 {w - 520} 0', 'none', stroke='#D9B27A', stroke_width=3)
    for tint, u in (('red', .16), ('orange', .42), ('teal', .66), ('pink', .86)):
        x, y = 520 * u, 60 * (1 - u) ** 2 + 340 * u * (1 - u)
        out += many(s, 'glow 50 46 70;' + LANTERN.format(tint), ((x, y + 70, 80), (w - x, y + 70, 80)))
    return group(out, clip_path=s.clip(box(0, 0, w, h, 23)))


def orchard_ground(s, w=1790, h=930):
    out = rect(0, 0, w, h, 0, s.down('#5FA8C8', ('#F6DDA6', .4), ('#F7B878', .55))) + circle(1380, 380, 300, s.glow(1380, 380, 300, ('#FFF8D8', .2, 1), ('#FFF3B8', 1, 0))) + group(many(s, CLOUD, ((240, 150, 220), (1520, 130, 190), (520, 260, 130))), opacity=.7)
    out += path(hills(w, h, 400, 450, 390, 460, 410), '#B9B468') + path(hills(w, h, 500, 450, 500, 470, 510, 440), '#84A04E') + path(hills(w, h, 540, 560, 530, 560), s.down('#4F8442', '#17401F'))
    out += many(s, TREE + '; red o(36 46 4)o(56 26 4)o(68 52 4)o(50 56 4)o(22 56 4)', ((70, 560, 300), (1730, 560, 320), (330, 476, 110), (610, 490, 90), (1130, 484, 100), (1480, 500, 120)))
    return group(out, clip_path=s.clip(box(0, 0, w, h, 23)))


def header(s, token, tints, cloth):
    """900 x 180; the event's name is written about 450, 84."""
    band = 'M130 34Q450 4 770 34V138Q450 108 130 138Z'
    light, middle, dark = RAMPS[cloth]
    return (path(band, '#000000', opacity=.35, transform='translate(0 8)') + path(band, s.down(mix(light, middle, .4), middle, dark), stroke=s.down(*GOLD), stroke_width=6) + path('M140 46Q450 16 760 46M140 124Q450 95 760 124', 'none', stroke=GOLD[0], stroke_width=1.5, opacity=.6)
            + many(s, token.format(tints[1]), ((58, 146, 100), (842, 146, 100))) + many(s, token.format(tints[0]), ((132, 158, 156), (768, 158, 156))))


def printed(outline):
    """An ornament for the felt: one outline, all around deck and pile."""
    return lambda s: group(printed_ring(470, 12, at(-30, -30, path(shape([outline])), scale=.6), .5, .56), fill='#FFE7A0', opacity=.2) + printed_oval(380, 3, .35, .54)


def events():
    make('event-wheel', 640, 640, wheel)
    make('event-wheel-rim', 640, 640, wheel_rim)
    drawn('event-wheel-pointer', 96, 'gold M50 96L24 42A29 29 0 1 1 76 42Z; red o(50 31 17); shine M40 28Q42 21 49 20')
    make('event-reel', 260, 620, lambda s: path(box(10, 10, 240, 600, 21), s.down('#D9C79A', '#FFFCF0', '#D9C79A')))
    make('event-reel-front', 260, 620, reel_front)
    drawn('event-key', 192, 'turn 42 50 50 gold M52 70H74V79H66V85H74V96H52Z | rod gold 10 M50 36V98 | gold star(50 19 25 .86 8) | teal o(50 19 13) | flat milk+ spark(47 16 7) | gold r(39 44 22 7 3)')
    drawn('event-heart', 192, f'red {HEART}; shine M19 36Q19 22 32 21')
    for name, rim, face in (('', 'steel', 'coal'), ('-complete', 'gold', 'red'), ('-achieved', 'gold', 'leaf')):
        drawn('event-milestone' + name, 96, f'{rim} {HEART}; at 12 12 .76 0 {face} {HEART}' + ('; line milk+ 8 M35 46L46 57L66 35' if face == 'leaf' else ''))
    for theme, token, tints, cloth, ground, felt, outline in (('lanterns', LANTERN, ('red', 'orange'), 'wine', lantern_ground, 'midnight', 'o(50 46 38 32)r(35 6 30 9 0)r(35 77 30 8 0)r(46 85 8 15 0)'),
                                                              ('orchard', APPLE, ('red', 'lime'), 'pine', orchard_ground, 'copper', 'M50 28C24 12 4 36 12 62C18 86 36 98 50 90C64 98 82 86 88 62C96 36 76 12 50 28ZM52 20C56 4 74 2 84 6C80 20 64 26 52 20Z')):
        drawn(f'event-{theme}-token', 192, token.format(tints[0]), edge=1.6)
        make(f'event-{theme}-header', 900, 180, lambda s: header(s, token, tints, cloth))
        make(f'event-{theme}-ground', 1790, 930, ground)
        table(f'event-{theme}', FELTS[felt], printed(outline))


# ---- quests

STAGES = ((200, 300), (548, 276), (896, 304), (1244, 272), (1592, 296))      # where the road passes the five stages
FLAME = 'M50 3C54 22 68 26 69 42L76 32C94 58 82 94 50 94C18 94 8 62 26 38L32 48C30 28 46 22 50 3Z'
FLAME_CORE = 'M52 34C56 48 72 56 70 72C68 94 32 94 30 72C30 64 35 62 37 57L42 64C42 50 50 46 52 34Z'
FLAME_HEART = 'M50 62C56 70 61 73 60 80C58 91 42 91 40 80C40 72 48 70 50 62Z'
STONE = 'floor 40; {0} M10 72V80C10 97 90 97 90 80V72Z; {0} o(50 72 40 14); {1} o(50 71 31 9.5)'
BAG = '''floor 34; {0} M38 32L26 12Q38 16 42 9Q50 16 58 9Q62 16 74 12L62 32Z; {0} M38 32C14 46 6 72 16 85Q22 92 50 92Q78 92 84 85C94 72 86 46 62 32Z; line {0}- 1.2 M42 38L36 48M58 38L64 48; rod {1} 4.4 M35 33H65; rod {1} 2.4 M62 34Q74 36 76 48; shine M22 66Q23 55 30 48
    turn -10 50 68 {1} r(35 53 30 30 7) | flat {0}- {2}'''


def quest_ground(s, w=1790, h=930):
    """The land lies in the upper third; prizes and tables stand on the grass below."""
    out = rect(0, 0, w, h, 0, s.down('#4F9FD0', ('#BFE6EE', .15), ('#FFF0C8', .23))) + group(many(s, CLOUD, ((60, 130, 80), (450, 76, 100), (1400, 76, 130), (1020, 120, 90))), opacity=.85)
    for x, y, r in ((330, 76, 200), (110, 130, 160), (700, 96, 200), (540, 136, 150), (1130, 84, 200), (1370, 116, 170)):
        out += path(f'M{x - r * 1.3} {y + r}L{x} {y}L{x + r * 1.3} {y + r}Z', '#8FB6CE') + path(f'M{x} {y}L{x + r * 1.3} {y + r}H{x + 40}Z', '#76A0BE') + path(f'M{x} {y}l52 40l-30 -6l-18 16l-20 -18l-36 8Z', '#F6FBFD')
    out += path(hills(w, h, 210, 186, 220, 196, 216, 200, 170), s.down('#A9D482', ('#6FAE5C', .2)))
    out += many(s, FIR, ((34, 246, 104), (352, 226, 84), (396, 238, 62), (724, 242, 80), (1050, 232, 96), (1100, 238, 62), (1420, 226, 84)))
    out += path(hills(w, h, 246, 226, 250, 228, 240, 214), s.down('#86C45C', ('#4A9648', .25), ('#1F6038', .6), '#123F2A')) + put(s, thing('Castle'), 1676, 244, 200)
    points = ((-60, 270), *STAGES)
    road = 'M-60 270' + ''.join(f'C{a + 170} {b + 44} {c - 170} {d - 44} {c} {d}' for (a, b), (c, d) in zip(points, points[1:])) + 'Q1676 304 1676 248'
    out += path(road, 'none', stroke='#9A7440', stroke_width=46, transform='translate(0 5)') + path(road, 'none', stroke='#F3DCA4', stroke_width=44) + path(road, 'none', stroke='#B98A4A', stroke_width=7, stroke_dasharray='1 24', stroke_linecap='round')
    out += many(s, TREE, ((26, 372, 76), (1766, 350, 80))) + many(s, 'ring 5 50 70 flat milk+ o(50 54 11); flat lemon o(50 70 9)', ((80, 346, 26), (362, 350, 26), (380, 470, 24), (708, 344, 28), (726, 520, 22), (1066, 350, 28), (1074, 450, 22), (1420, 340, 28), (1414, 540, 24)))
    return group(out, clip_path=s.clip(box(0, 0, w, h, 23)))


def quests():
    make('quest-ground', 1790, 930, quest_ground)
    table('quest', FELTS['petrol'], printed('M22 4H30V10L88 30L30 52V96H22Z'))
    pole = 'rod wood 3.4 M42 70V8; gold o(42 7 3.6)'
    drawn('quest-stage-inactive', 192, STONE.format('steel', 'coal'), 'rod steel 5 M40 46V38a10 10 0 0 1 20 0V46; steel r(32 44 36 28 6); flat coal o(50 55 4)r(48 56 4 9 1)')
    drawn('quest-stage-current', 192, STONE.format('gold', 'blue'), pole, 'red M44 12Q56 8 64 14T86 16L78 28L86 40Q74 44 64 38T44 36Z')
    drawn('quest-stage-completed', 192, 'glow 50 46 48', STONE.format('gold', 'red'), 'gold star(50 42 33 .52); shine M48 22L44 32; flat milk+ spark(16 24 7)spark(86 20 6)')
    drawn('quest-stage-awarded', 192, STONE.format('gold', 'leaf'), 'gold o(50 45 27); leaf o(50 45 21); line milk+ 6 M39 46L47 54L61 37')
    for name, (outer, core, heart) in {'': ('red', 'orange', 'lemon+'), '-max': ('blue', 'sky', 'milk+'), '-out': ('coal', 'steel-', 'steel')}.items():
        drawn('quest-flame' + name, 192, f'{outer} {FLAME}; flat {core} {FLAME_CORE}; flat {heart} {FLAME_HEART}' + ('; flat lemon+ spark(14 22 10)spark(86 14 8)' if name == '-max' else ''))
    drawn('quest-boost', 192, 'gold star(50 50 48 .8 12); teal o(50 50 33); turn -12 50 50 milk r(29 29 42 42 9) | flat coal o(40 40 4)o(60 40 4)o(40 60 4)o(60 60 4) | flat red o(50 50 4.4)')
    for rank, look in enumerate((('tan', 'ivory', 'o(50 68 4.4)'), ('blue', 'steel', 'o(44 62 3.8)o(56 74 3.8)'), ('red', 'gold', 'o(42 60 3.4)o(50 68 3.4)o(58 76 3.4)')), 1):
        drawn(f'quest-bag-{rank}', 192, BAG.format(*look))


# ---- the piggy bank

PIG = '''rod rose 2.6 M12 52C2 52 1 42 6 41C11 41 10 48 3 47; pink r(31 74 12 15 4)r(67 74 12 15 4); rose M70 30C74 18 82 15 89 18C92 26 90 34 85 40Z; flat pink M77 30Q80 21 86 22Q87 29 84 35Z; rose r(20 72 14 20 5)r(54 74 14 18 5); flat rose- M20 88H34Q34 92 30 92H24Q20 92 20 88ZM54 88H68Q68 92 64 92H58Q54 92 54 88Z
    rose o(50 56 41 31); inside glass o(40 36 20 7) | line rose- 3.2 M28 32Q35 28.4 43 28; rose M48 36C44 24 48 15 55 13C62 17 66 24 66 31Q58 38 48 36Z; flat pink M52 32Q50 22 55 18Q61 23 61 29Z; shine M14 50Q16 42 22 37'''
SNOUT = 'flat pink+ o(56 61 5.4 4); pink o(76 59 11.5 8.6); flat pink- o(72 59 1.8 3)o(80.5 59 1.8 3); line milk+ 1.2 M69 54.6Q73 52.4 78 52.8'
OPEN_EYES = 'flat milk+ o(63 46 5 5.8)o(80 44.5 4.2 5.4); eye 64 46.6 3.6; eye 80.6 45 3.2'
GRIN = 'flat wine- M62 68Q70 72 79 70Q76 79 69 78Q63 76 62 68Z; flat pink o(70 76 3.6 1.8)'
FACES = dict(calm=OPEN_EYES + '; line rose- 1.4 M63 69Q69 75 77 71.5M59 38.5q3 -2 6 -1M76 37q2.5 -1 4.5 .6',
             hopeful=OPEN_EYES + '; line rose- 1.4 M66 73Q71 70.5 76 73M58 40q4 0 7 -3M76 35.5q1.6 2.4 4.6 2.4',
             glad=f'line coal 1.9 M58.5 48Q63 41 67.5 48M76.5 46Q80 40 84 46; {GRIN}',
             proud=f'{OPEN_EYES}; line rose- 1.4 M60 39q3 -2.4 6 -1.2M76 37q2.4 -1.4 4.4 .2; {GRIN}',
             refusing='line coal 1.9 M59 42L67 46L59 50M84 41L77 45L84 48; line rose- 1.5 M64 73q2 -3 4 0t4 0t4 0; sky M92 28q5 8 0 9q-5 -1 0 -9Z',
             asleep='line coal 1.7 M58.5 46Q63 51 67.5 46M76.5 44.5Q80 49 84 44.5; flat rose- o(71 73 2.4 2)',
             startled='flat milk+ o(63 45 5.6 6.6)o(80 43.5 4.8 6.2); eye 63 43 2.2; eye 79.6 42 2; flat wine- o(70 74 3.4 4)')
NIGHTCAP = 'blue M54 28C54 8 72 2 84 8C94 14 96 26 95 36C90 30 88 26 84 24L84 34Z; inside flat lemon+ star(68 16 3)star(80 14 2.2)star(76 24 2.2); rod milk 5.4 M54 29Q70 25 84 35; milk o(95 38 4.2)'
SNORE = 'line sky+ 2 M34 14h7l-7 8h7; line sky+ 1.5 M23 8h5l-5 6h5; line sky+ 1.1 M14 4h3.6l-3.6 4.4h3.6'
CRACK = 'M45 20L43 36L52 46L44 58L53 70L46 80L49 96'
SPARKS = 'flat lemon+ spark(8 24 6)spark(94 12 5)spark(95 78 4.4)spark(7 76 4)spark(20 10 3)spark(72 6 3)'
HEAP = 'floor 40; gold M16 89C26 58 74 58 84 89Q50 95 16 89Z;' + coins((50, 62, 7), (39, 69, 7), (61, 69, 7), (29, 78, 7), (50, 75, 7), (71, 78, 7), (19, 87, 6), (81, 87, 6), (36, 86, 7), (64, 86, 7), (50, 87, 7))
PADLOCK = 'rod steel 4 M23 62V55a8 8 0 0 1 16 0V62; gold r(16 60 30 25 5); flat gold- o(31 70 3.2)r(29.5 71 3 8 1)'


def pig(face, filled, *over):
    """The window in its side shows how full it is: 0, 1 or 2."""
    inside = ('', 'inside flat gold M16 62Q30 57 44 62V76H16Z', 'inside flat gold r(16 44 28 32 0)')[filled]
    money = ((), ((25, 64, 4), (34, 63, 4), (30, 68, 3.6)), ((26, 53, 4), (34, 54, 4), (23, 61, 4), (37, 62, 3.8), (30, 60, 4), (30, 67, 4)))[filled]
    return ';'.join((PIG, 'navy o(30 60 12)', inside, coins(*money), 'rod gold 2.2 o(30 60 12.4); line milk+ 1.2 M21.5 57Q23 52 28 51', SNOUT, FACES[face], *over))


def pig_half(s, side):
    edge = CRACK + ('V100H0V0H45Z' if side == 'left' else 'V100H100V0H45Z')
    return group(Pen(s, .7).draw(pig('glad', 0)), clip_path=s.clip(edge)) + path(CRACK, 'none', stroke=RAMPS['rose'][2], stroke_width=1.4, clip_path=s.clip(oval(50, 56, 41, 31)))


def broken(s):
    half = lambda side, x, turn: at(x, 90, at(-50, -92, pig_half(s, side)), scale=.72, turn=turn)
    return Pen(s).draw('glow 50 54 46; floor 47') + half('left', 41, -9) + half('right', 61, 10) + Pen(s, .7).draw(HEAP.replace('floor 40; ', '') + ';' + coins((50, 42, 5), (43, 26, 4.4), (56, 14, 4)) + '; rose M8 92L12 84L19 92ZM84 93L91 85L94 93Z;' + SPARKS)


def lamps():
    """Places around a board of 800 x 600, clockwise."""
    return [(x, 22) for x in range(58, 743, 76)] + [(778, y) for y in range(72, 529, 76)] + [(x, 578) for x in range(742, 57, -76)] + [(22, y) for y in range(528, 71, -76)]


def board(s, ramp):
    return (path(box(0, 0, 800, 600, 44), s.down(*GOLD)) + path(box(5, 5, 790, 590, 39), s.down('#8A5233', ('#5F3720', .5), '#42230F')) + path(box(42, 42, 716, 516, 16), s.glow(400, 240, 480, *ramp), stroke=GOLD[1], stroke_width=4)
            + ''.join(bulb(s, x, y, False) for x, y in lamps()))


def piggy():
    spill = coins((36, 24, 6), (27, 27, 4.6), (41, 15, 4.6))
    states = dict(locked=pig('calm', 0, PADLOCK), empty=pig('hopeful', 0), filling=pig('calm', 1), fed=pig('glad', 1), full=pig('proud', 2, spill), refusing=pig('refusing', 2, spill),
                  asleep=pig('asleep', 0, NIGHTCAP), cracked=pig('startled', 2, 'line rose- 1.3 M44.3 26L43 36L52 46L44 58L53 70L46 80L47 86M52 46l5 -7M53 70l5 2'))
    for name, drawing in states.items():
        drawn(f'piggy-{name}', 480, 'floor 38', drawing, edge=.8)
    make('piggy-broken', 480, 480, lambda s: at(0, 0, broken(s), scale=4.8))
    for side in ('left', 'right'):
        make(f'piggy-half-{side}', 480, 480, lambda s: at(0, 0, pig_half(s, side), scale=4.8))
    for name, drawing in dict(coins=HEAP, sparks=SPARKS, snore=SNORE).items():
        drawn(f'piggy-{name}', 480, drawing)
    drawn('piggy-hammer', 320, 'wood r(45 26 10 70 4); red r(43.5 66 13 30 5); line red- .8 M44 74l12 -3M44 81l12 -3M44 88l12 -3; steel r(22 8 56 26 4); pair gold r(16 5 11 32 4); gold M50 13L58 21L50 29L42 21Z; shine M31 13H42')
    drawn('piggy-rocket', 96, 'turn 36 50 50 red M38 46L22 62V76L40 66ZM62 46L78 62V76L60 66Z | milk M50 0C70 16 70 46 62 68H38C30 46 30 16 50 0Z | red M50 0Q60 8 64 20H36Q40 8 50 0Z | gold o(50 38 10) | blue o(50 38 6)')
    drawn('piggy-rocket-flame', 96, 'turn 36 50 50 orange M39 68Q35 88 50 106Q65 88 61 68Z | flat lemon+ M45 68Q43 82 50 92Q57 82 55 68Z')
    for name, ramp in dict(awake=('#8E2238', '#6A1628', '#3E0E1A'), asleep=('#32437C', '#222E5C', '#141C3C'), boost=('#14737F', '#0E5260', '#083642')).items():
        make(f'piggy-board-{name}', 800, 600, lambda s: board(s, ramp))
    for turn in (0, 1):
        make(f'piggy-lights-{turn + 1}', 800, 600, lambda s: ''.join(bulb(s, x, y) for x, y in lamps()[turn::2]))


if __name__ == '__main__':
    for write in (chests, events, quests, piggy):
        write()
