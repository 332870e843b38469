"""Art of the lobby's buttons, the menu, missions, contests and the rewards of a match."""
from draw import *
from cards import suit
from icons import VIOLET, coin, crown, kavrel, line
from marks import MILK, TEAL, hat, star

SILVER = ('#FFFFFF', '#C9D3DC', '#6F7D8A')
BRONZE = ('#FFD2AE', '#D68E5C', '#84461F')
PEWTER = ('#D5DCE2', '#9AA4AE', '#59646F')
SLATE = ('#9AA4AE', '#5F6A75', '#333B44')
METALS = dict(gold=GOLD, silver=SILVER, bronze=BRONZE, other=SEA)


def stroke(d, colour, width, **a):
    return path(d, 'none', stroke=colour, stroke_width=width, stroke_linecap='round', stroke_linejoin='round', **a)


def small(inside, x, y, size, turn=0):
    """A drawing of the 96 grid, with its middle at x, y."""
    return at(x, y, at(-48, -48, inside), scale=size / 96, turn=turn)


def plump(s, d, ramp, width=5, lip=3):
    """A solid whose corners are rounded off."""
    paint = s.down(ramp[0], (ramp[1], .55), mix(ramp[1], ramp[2], .3))
    return (path(d, ramp[2], stroke=ramp[2], stroke_width=width, stroke_linejoin='round', transform=f'translate(0 {lip})')
            + path(d, paint, stroke=paint, stroke_width=width, stroke_linejoin='round'))


def little_card(s, x, y, turn, name, size=1):
    face = path(box(-19, -28, 38, 56, 6), '#8C7B55', transform='translate(0 3)') + path(box(-19, -28, 38, 56, 6), s.down(*MILK[:2]), stroke='#CDBB90', stroke_width=1)
    return at(x, y, face, suit(name, 0, 0, 25, RED if name in ('hearts', 'diamonds') else INK), turn=turn, scale=size)


def scallops(x, y, r, n):
    """Edge of a seal."""
    spot = lambda i: f'{num(x + r * math.sin(2 * math.pi * i / n))} {num(y - r * math.cos(2 * math.pi * i / n))}'
    q = num(r * math.pi / n * 1.25)
    return f'M{spot(0)}' + ''.join(f'A{q} {q} 0 0 1 {spot(i + 1)}' for i in range(n)) + 'Z'


# Footer and lobby

def album(s):
    return (s.solid(box(18, 14, 66, 72, 7), MILK, 3, 0) + stroke('M26 79.5H80M26 83H80', '#B9A574', 1.2) + path('M60 70H71V94L65.5 89L60 94Z', s.down(*WINE[:2]))
            + s.solid(box(12, 7, 72, 69, 8), SEA, 2) + path('M20 7H26V76H20Q12 76 12 80V15Q12 7 20 7Z', '#0C3A5C', opacity=.6) + stroke('M14 20H24M14 63H24', GOLD[1], 3.5)
            + path('M68 7H76Q84 7 84 15V23ZM84 60V68Q84 76 76 76H68Z', s.down(*GOLD[:2])) + little_card(s, 47, 42, -12, 'spades', .74) + little_card(s, 61, 42, 10, 'hearts', .74))


def challenge(s):
    rings = ''.join(circle(44, 50, r, s.down(*ramp[:2])) for r, ramp in ((31, MILK), (22, WINE), (13, MILK)))
    return (s.solid(disc(44, 50, 39), WINE, 4) + rings + circle(44, 50, 6.5, s.down(*GOLD)) + stroke('M46 52L78 26', '#3A0912', 5, opacity=.3) + stroke('M44 50L80 14', '#7A4A10', 7) + stroke('M44 50L80 14', GOLD[0], 3.5)
            + plump(s, 'M69 24L70 12L79 4L80 14L90 15L82 24Z', GOLD, 3, 2))


def mini_game(s):
    def die(x, y, turn, ramp, ink, pips):
        return at(x, y, s.solid(box(-23, -23, 46, 46, 11), ramp, 5), *(circle(px * 11.5, py * 11.5, 4.6, ink) for px, py in pips), turn=turn)
    return die(64, 33, 16, TEAL, '#FFFFFF', ((-1, -1), (0, 0), (1, 1), (1, -1), (-1, 1))) + die(33, 58, -12, MILK, RED, ((-1, 1), (0, 0), (1, -1)))


def game_room(s):
    """The joker's cap."""
    bells = ''.join(s.solid(disc(x, y, 7.5), GOLD, 2) for x, y in ((9, 52), (87, 52), (56, 10)))
    return (s.solid('M22 72C24 56 20 44 9 46C14 24 42 28 50 70Z', WINE, 2) + s.solid('M74 72C72 56 76 44 87 46C82 24 54 28 46 70Z', SEA, 2) + s.solid('M32 72C28 46 36 20 54 12C54 30 68 46 64 72Z', LEAF, 2)
            + s.solid('M20 68Q48 60 76 68Q80 76 76 84Q48 77 20 84Q16 76 20 68Z', GOLD) + path('M48 66l5 6l-5 6l-5 -6ZM31 69l4 5l-4 5l-4 -5ZM65 69l4 5l-4 5l-4 -5Z', '#B3242F') + bells)


def invite(s):
    return (s.solid(box(6, 20, 84, 58, 9), MILK, 4) + stroke('M11 73L38 48M85 73L58 48', '#C9B486', 2.5) + path('M9 25L48 58L87 25Z', '#8C7B55', opacity=.35, transform='translate(0 3)')
            + path('M8 25Q10 20 15 20H81Q86 20 88 25L52 55Q48 58 44 55Z', s.down('#FFFFFF', '#F6EBD0')) + s.solid(scallops(48, 53, 14, 10), WINE, 2) + suit('hearts', 48, 53.5, 15, '#FFE7A0'))


def wardrobe(s):
    """A shirt on its hanger."""
    shirt = 'M35 28L20 33L6 52L19 62L26 54V84Q26 87 29 87H67Q70 87 70 84V54L77 62L90 52L76 33L61 28Q48 42 35 28Z'
    return (stroke('M48 25V20C58 16 56 6 48 6C43 6 41 9 41 12', GOLD[1], 4.5) + stroke('M30 32L48 23L66 32', WOOD[0], 6) + s.solid(shirt, TEAL, 4)
            + path('M35 28Q40 38 48 42L40 51L30 31ZM61 28Q56 38 48 42L56 51L66 31Z', s.down(*MILK[:2])) + ''.join(circle(48, y, 2.8, GOLD[0]) for y in (55, 66, 77)))


def hourglass(s):
    glass = 'M27 16H69C69 34 58 40 53 47C58 54 69 60 69 78H27C27 60 38 54 43 47C38 40 27 34 27 16Z'
    return (path(glass, s.down('#E6F7FB', '#9CCBDC')) + path('M33 29H63C60 37 53 41 48 47C43 41 36 37 33 29ZM29 78C31 68 42 66 48 60C54 66 65 68 67 78Z', s.down(GOLD[1], '#D9921F')) + stroke('M48 46V62', GOLD[1], 2.5)
            + stroke('M32 20Q32 27 35 32', '#FFFFFF', 3, opacity=.8) + s.solid(box(17, 6, 62, 12, 5), WOOD, 2) + s.solid(box(17, 76, 62, 12, 5), WOOD))


def video(s):
    holes = ''.join(rect(x, y, 8, 6, 2, '#DDF1FA') for x in (15, 29.5, 44, 58.5, 73) for y in (19, 69))
    return s.solid(box(7, 13, 82, 68, 12), SEA, 4) + rect(7, 29, 82, 36, 0, '#0C3A5C', opacity=.65) + holes + plump(s, 'M41 36L60 46L41 56Z', GOLD, 6, 2)


def apps(s):
    plates = ((10, 8, LEAF, 'clubs'), (51, 8, WINE, 'hearts'), (10, 50, SEA, 'diamonds'), (51, 50, GOLD, 'spades'))
    return ''.join(s.solid(box(x, y, 35, 35, 9), ramp) + suit(name, x + 17.5, y + 17.5, 20, '#6A3F0A' if ramp is GOLD else '#FFFCF4') for x, y, ramp, name in plates)


def turbo(s):
    bolt = 'M56 9L22 52H44L38 84L74 38H51Z'
    return stroke(bolt, '#7A4A10', 13, transform='translate(0 1.5)') + plump(s, bolt, GOLD, 6)


def shop(s):
    """Three piles of coins."""
    def pile(x, foot, n):
        return ''.join(path(f'M{x - 17} {y}v6a17 7 0 0 0 34 0v-6Z', s.down('#E2A12C', GOLD[2])) + tag('ellipse', cx=x, cy=y, rx=17, ry=7, fill=s.down(*GOLD[:2])) for y in range(foot, foot - 8 * n, -8))
    return pile(50, 62, 7) + pile(22, 72, 4) + pile(76, 70, 5) + small(coin(s), 48, 69, 48)


# Menu and settings: signs in ivory

BROWN = '#5E5030'


def profile(s):
    return s.solid('M16 80C16 58 30 53 48 53C66 53 80 58 80 80Q80 84 76 84H20Q16 84 16 80Z', IVORY, 4) + s.solid(disc(48, 28, 19), IVORY)


def question(s):
    return s.solid(disc(48, 46, 40), IVORY, 4) + stroke('M35 35C36 20 61 20 61 35C61 45 48 44 48 54', BROWN, 9) + circle(48, 69, 5.5, BROWN)


def support(s):
    return line(s, 'M19 52V44A29 29 0 0 1 77 44V62Q77 80 54 80', 8) + s.solid(box(8, 42, 20, 30, 9), IVORY) + s.solid(box(68, 42, 20, 30, 9), IVORY) + s.solid(box(40, 73, 20, 13, 6.5), IVORY)


def privacy(s):
    return s.solid('M48 7C58 14 70 17 82 17C84 52 72 74 48 86C24 74 12 52 14 17C26 17 38 14 48 7Z', IVORY, 4) + path('M48 30a9 9 0 0 1 5 16.5l2.5 14h-15l2.5 -14a9 9 0 0 1 5 -16.5z', BROWN)


def code(s):
    return s.solid('M13 22H83Q89 22 89 28V36A10.5 10.5 0 0 0 89 57V65Q89 71 83 71H13Q7 71 7 65V57A10.5 10.5 0 0 0 7 36V28Q7 22 13 22Z', IVORY, 4) + ''.join(path(star(x, 47, 9.5), BROWN) for x in (30, 48, 66))


def rules(s):
    page = 'M46 24C36 16 20 15 7 18V74C20 71 36 72 46 80Z'
    return s.solid(page, IVORY, 4) + at(96, 0, s.solid(page, IVORY, 4), scale=(-1, 1)) + suit('spades', 26, 46, 22, BROWN) + stroke('M59 36Q69 31 80 32M59 48Q69 43 80 44M59 60Q69 55 80 56', BROWN, 4)


def music(s):
    return line(s, 'M36 68V22L76 13V60M36 34L76 25', 8) + s.solid(disc(26, 70, 14), IVORY, 4) + s.solid(disc(66, 62, 14), IVORY, 4)


def bell(s):
    return s.solid(disc(48, 77, 10), IVORY) + s.solid('M48 8Q54 8 54 14C68 18 72 30 72 44C72 58 76 62 82 68Q84 73 78 73H18Q12 73 14 68C20 62 24 58 24 44C24 30 28 18 42 14Q42 8 48 8Z', IVORY, 4)


def add_friend(s):
    return small(profile(s), 38, 50, 86) + line(s, 'M78 24V50M65 37H91', 8)


def more_games(s):
    return ''.join(s.solid(box(x, y, 35, 35, 9), IVORY) + suit(name, x + 17.5, y + 17.5, 20, BROWN) for x, y, name in ((10, 8, 'clubs'), (51, 8, 'hearts'), (10, 50, 'diamonds'), (51, 50, 'spades')))


def clips(s):
    """A film camera."""
    return s.solid(box(8, 26, 56, 44, 10), IVORY, 4) + plump(s, 'M70 42L86 31V65L70 54Z', IVORY, 5, 4)


def people(s):
    return small(profile(s), 66, 42, 62) + small(profile(s), 36, 52, 76)


def photos(s):
    return s.solid(box(9, 16, 78, 62, 10), IVORY, 4) + path('M18 68L38 42L51 58L60 49L78 68Z', BROWN) + circle(66, 33, 7, BROWN)


# Missions

def rosette(s, ramp):
    tails = 'M30 56L20 88L34 83L42 93L50 60ZM66 56L76 88L62 83L54 93L46 60Z'
    return path(tails, s.down(ramp[1], ramp[2])) + s.solid(scallops(48, 39, 32, 14), GOLD) + circle(48, 39, 24, s.down(ramp[2], ramp[1]))


def mission_play(s):
    return little_card(s, 32, 46, -14, 'spades', 1.2) + little_card(s, 62, 48, 12, 'hearts', 1.2)


def mission_win(s):
    return rosette(s, WINE) + plump(s, star(48, 39, 16), GOLD, 3, 1.5)


def mission_row(s):
    return plump(s, star(20, 60, 17), GOLD, 4) + plump(s, star(76, 60, 17), GOLD, 4) + plump(s, star(48, 38, 27), GOLD)


def mission_buy_in(s):
    def chip(x, y, ramp):
        return s.solid(disc(x, y, 29), ramp, 5) + circle(x, y, 24.5, 'none', stroke='#FFFCF4', stroke_width=7, stroke_dasharray='9 10.24') + circle(x, y, 16, 'none', stroke='#FFFCF4', stroke_width=1.5, opacity=.7)
    return chip(62, 34, SEA) + chip(36, 56, WINE) + small(coin(s), 36, 56, 30)


def mission_multiplier(s):
    return small(kavrel(s), 40, 44, 84) + s.solid(disc(72, 68, 20), GOLD) + stroke('M64 60L80 76M80 60L64 76', '#5A320A', 6)


def mission_rounds(s):
    return (stroke('M83 40A36 36 0 1 1 66 16', GOLD[2], 9, transform='translate(0 3)') + stroke('M83 40A36 36 0 1 1 66 16', s.down(*GOLD[:2]), 9)
            + plump(s, 'M70 5L80 26L57 25Z', GOLD, 4, 2) + little_card(s, 47, 49, 0, 'clubs', .8))


def mission_gin(s):
    return little_card(s, 25, 62, -18, 'hearts', .92) + little_card(s, 71, 62, 18, 'hearts', .92) + little_card(s, 48, 58, 0, 'hearts', .96) + small(crown(s), 48, 22, 44)


def mission_super(s):
    return s.solid(scallops(48, 46, 41, 16), GOLD, 4) + circle(48, 46, 33, s.down(WINE[2], WINE[1])) + small(crown(s), 48, 44, 52)


def mission_stamp(s):
    return s.solid(scallops(48, 46, 41, 16), LEAF, 4) + circle(48, 46, 32, 'none', stroke='#FFFFFF', stroke_width=2, opacity=.55) + stroke('M31 47L43 59L66 34', '#0C3D28', 10, transform='translate(0 2.5)') + stroke('M31 47L43 59L66 34', '#FFFFFF', 10)


# Levels and kavrels

def level_star(s):
    facets = ''.join(path('M48 50V8L59 35Z', '#3A1B78', opacity=.2, transform=f'rotate({a} 48 50)') for a in range(0, 360, 72))
    return plump(s, star(48, 50, 41, .5), VIOLET, 6) + facets


def level_shield(s):
    """The number is laid on at 160, 160."""
    shield = 'M160 22C194 44 232 54 272 54C280 170 246 254 160 300C74 254 40 170 48 54C88 54 126 44 160 22Z'
    inner = lambda k: f'translate(160 156) scale({k}) translate(-160 -156)'
    return (s.solid(shield, GOLD, 8) + path(shield, GOLD[2], transform=inner(.89)) + group(path(shield, s.down('#A97BEA', ('#6A3CB8', .45), VIOLET[2])), path('M160 22C194 44 232 54 272 54C280 170 246 254 160 300Z', '#2A1260', opacity=.18), transform=inner(.86))
            + path(shield, 'none', stroke='#E9D8FF', stroke_width=2.5, opacity=.5, transform=inner(.77)) + plump(s, star(160, 240, 14), GOLD, 3, 2))


def laurel(s):
    """The left branch; the right one is its mirror."""
    leaf, out = 'M0 0C-13 -12 -12 -34 0 -48C12 -34 13 -12 0 0Z', stroke('M150 304C70 284 30 200 52 76', GOLD[2], 6)
    for x, y, turn, k in ((126, 295, -70, .8), (99, 280, -58, 1), (75, 253, -40, 1.05), (58, 219, -22, 1.05), (48, 181, -9, 1), (46, 142, 1, .94), (48, 106, 8, .84)):
        out += ''.join(at(x, y, s.solid(leaf, GOLD, 2, 0), turn=turn + side, scale=k) for side in (-34, 30))
    return out + at(52, 80, s.solid(leaf, GOLD, 2, 0), turn=10, scale=.9)


def multiplier(s, gold):
    """The factor is laid on at 96, 116."""
    rim, field = (GOLD, ('#8653D6', '#4A2593')) if gold else (PEWTER, SLATE[1:])
    crest = kavrel(s) if gold else ''.join(s.solid(d, PEWTER, 2) for d in ('M43 70C22 69 8 55 7 29C27 31 41 45 43 70Z', 'M53 70C74 69 88 55 89 29C69 31 55 45 53 70Z', 'M48 5C60 19 65 33 61 48C58 59 54 62 54 71H42C42 62 38 59 35 48C31 33 36 19 48 5Z'))
    return (small(crest, 96, 38, 82) + s.solid(scallops(96, 116, 67, 20), rim, 5) + circle(96, 116, 57, rim[2]) + circle(96, 117, 54, s.down(*field))
            + circle(96, 117, 49, 'none', stroke='#FFFFFF', stroke_width=1.5, opacity=.3) + stroke('M56 98A44 44 0 0 1 88 73', '#FFFFFF', 4, opacity=.35))


def counter(s, ramp=('#7C4CCB', '#5E32AA', '#3A1B78')):
    """Hangs below the end of the fill; the gap is laid on at 48, 46."""
    return s.solid('M18 16H36L48 2L60 16H78Q94 16 94 32V58Q94 74 78 74H18Q2 74 2 58V32Q2 16 18 16Z', ramp, 4)


def coins_for_points(s):
    return little_card(s, 34, 42, -12, 'diamonds', 1.2) + small(coin(s), 64, 62, 58)


# Contests

def cup(s, ramp):
    handle = 'M72 58H40C34 104 58 124 92 130'
    arms = stroke(handle, ramp[2], 15, transform='translate(0 5)') + stroke(handle, s.along(0, 50, 0, 136, ramp[0], ramp[1]), 15)
    bowl = 'M66 36H190C192 108 168 150 128 154C88 150 64 108 66 36Z'
    return (arms + at(256, 0, arms, scale=(-1, 1)) + s.solid('M116 148H140C138 172 144 184 162 194H94C112 184 118 172 116 148Z', ramp, 0) + s.solid(box(106, 150, 44, 13, 6.5), ramp) + s.solid(bowl, ramp, 4)
            + path('M160 36H190C192 108 168 150 128 154C152 134 162 92 160 36Z', ramp[2], opacity=.25) + s.solid(box(58, 24, 140, 18, 9), ramp, 4) + stroke('M83 56C84 88 90 110 102 126', '#FFFFFF', 7, opacity=.55)
            + path(star(128, 92, 27), ramp[2], opacity=.75, stroke=ramp[2], stroke_width=4, stroke_linejoin='round') + path(star(128, 94, 23), ramp[0])
            + s.solid(box(80, 192, 96, 34, 7), WOOD, 0) + s.solid(box(68, 222, 120, 16, 6), WOOD, 5) + rect(104, 201, 48, 14, 4, s.down(*ramp[:2])))


def wing(s, ramp):
    """The left wing; it turns about 236, 176."""
    feather = 'M0 0C-30 20 -110 24 -{0} 0C-{1} -28 -50 -26 0 0Z'
    long = ''.join(at(236, 176, s.solid(feather.format(n, n - 50), ramp, 3), turn=turn) for turn, n in ((-14, 140), (0, 176), (14, 208), (28, 236), (42, 240)))
    short = ''.join(at(238, 176, s.solid(feather.format(200, 150), (mix(ramp[0], '#FFFFFF', .4), ramp[0], ramp[1]), 4, 0), turn=turn, scale=(k, .7)) for turn, k in ((-4, .4), (14, .5), (32, .6)))
    return long + short


def movement(s, up):
    return plump(s, 'M48 24L76 68H20Z', ('#B5F2BF', '#6FD084', '#1F7A45'), 10) if up else plump(s, 'M48 70L76 26H20Z', ('#FFB4A8', '#FF7A6B', '#9E2A26'), 10)


def contest_hat(s):
    """Stands on an offer; title, pool, and rank or time are centred on 208."""
    return s.solid(box(44, 4, 274, 126, 24), GOLD, 4) + path(box(48, 8, 266, 118, 20), s.down('#6B1624', '#3F0B15')) + small(hat(s), 54, 66, 108)


ICONS = {'footer-album': album, 'footer-challenge': challenge, 'footer-mini-game': mini_game, 'footer-game-room': game_room, 'footer-invite': invite, 'footer-avatar': wardrobe,
         'lobby-hourly': hourglass, 'lobby-video': video, 'lobby-apps': apps, 'lobby-turbo': turbo, 'lobby-points': coins_for_points, 'level-star': level_star,
         'contest-up': lambda s: movement(s, True), 'contest-down': lambda s: movement(s, False),
         'mission-play': mission_play, 'mission-win': mission_win, 'mission-row': mission_row, 'mission-coins': shop, 'mission-buy-in': mission_buy_in, 'mission-multiplier': mission_multiplier,
         'mission-rounds': mission_rounds, 'mission-gin': mission_gin, 'mission-super': mission_super, 'mission-done': mission_stamp,
         'menu-profile': profile, 'menu-invite': add_friend, 'menu-apps': more_games, 'menu-rules': rules, 'menu-help': question, 'menu-support': support, 'menu-privacy': privacy, 'menu-code': code, 'menu-music': music, 'menu-bell': bell,
         'menu-clips': clips, 'menu-people': people, 'menu-photos': photos}
PIECES = {name: (96, 96, draw) for name, draw in ICONS.items()} | {
    'kavrels-badge-gold': (192, 192, lambda s: multiplier(s, True)), 'kavrels-badge-grey': (192, 192, lambda s: multiplier(s, False)), 'kavrels-counter': (96, 80, counter),
    'level-shield': (320, 320, level_shield), 'level-laurel': (160, 320, laurel), 'contest-hat': (320, 136, contest_hat)}
for metal, ramp in METALS.items():
    PIECES[f'contest-trophy-{metal}'] = (256, 256, lambda s, ramp=ramp: cup(s, ramp))
    PIECES[f'contest-wing-{metal}'] = (256, 224, lambda s, ramp=ramp: wing(s, ramp))


def make_art():
    for name, (w, h, draw) in PIECES.items():
        s = Svg(w, h)
        s.add(draw(s)).save(name)


def sheet():
    """All of it, with the names of the files."""
    t = THEMES['kavrels']
    s = Svg(1920, 1080)
    s.add(rect(0, 0, 1920, 1080, 0, t['deep']))
    label = lambda word, x, y: text(word, x, y, 26, t['soft'], 'Medium', 'middle')
    rows = [[n for n in ICONS if n.split('-')[0] in subjects] for subjects in (('footer', 'lobby'), ('mission', 'level'), ('menu',))]
    for r, row in enumerate(rows):
        for i, name in enumerate(row):
            x, y = 110 + i * 1700 / (len(row) - 1), 16 + r * 186
            subject, rest = name.split('-', 1)
            s.add(s.art(name, x - 54, y, 108), label(subject + '-', x, y + 136), label(rest, x, y + 164))
    for x, name, factor in ((130, 'gold', '3x'), (330, 'grey', '2x')):
        s.add(s.art('kavrels-badge-' + name, x - 84, 586, 168), text(factor, x, 707, 52, '#FFFFFF', 'Bold', 'middle'))
    s.add(label('kavrels-badge-gold, -grey', 230, 790), s.art('kavrels-counter', 512, 650), label('kavrels-counter', 560, 790))
    s.add(s.art('level-laurel', 760, 584, 90), at(1060, 584, s.art('level-laurel', 0, 0, 90), scale=(-1, 1)), s.art('level-shield', 820, 580, 180), label('level-shield, level-laurel', 910, 790))
    s.add(s.art('contest-hat', 1170, 610), label('contest-hat', 1330, 790), s.art('contest-up', 1610, 650, 80), s.art('contest-down', 1720, 650, 80), label('contest-up, -down', 1706, 790))
    for i, metal in enumerate(METALS):
        x = 250 + i * 473
        s.add(*(at(x, 836, s.art(f'contest-wing-{metal}', -206, -10, 196), scale=(side, 1)) for side in (1, -1)), s.art(f'contest-trophy-{metal}', x - 104, 820, 208), label(f'contest-trophy-{metal}, -wing-', x, 1054))
    return s


PICTURES = {'progress-kit': sheet}

if __name__ == '__main__':
    make_art()
