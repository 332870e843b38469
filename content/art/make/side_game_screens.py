"""The daily slot machine, the slot machines and the mini-game, 1920 x 1080."""
from shop_screens import *
from side_game_art import DAILY_WINDOW, LAMPS, LINE_COLOURS, WINDOW, line_points

# The plates of both games take the colour of their room, in every brand.
VELVET = THEMES['kavrels'] | dict(night='#080C1E', deep='#0C1330', panel='#151F46', raised='#26356E', soft='#C3CADF')
SUPPER = THEMES['kavrels'] | dict(night='#1E0A0C', deep='#34101A', panel='#4A1622', raised='#682232', soft='#E9C9BC')


def counter(s, t, picture, word, x, y, w):
    return (path(box(x, y, w, 64, 32), t['night']) + path(box(x + 1, y + 1, w - 2, 62, 31), 'none', stroke=t['line'], stroke_width=2, opacity=.6)
            + s.art(picture, x + 32, y + 32, 72, centre=True) + text(word, x + w - 28, y + 44, 34, t['text'], 'Bold', 'right'))


# The daily machine

DAILY_LINES = (((0,), '500'), ((0, 0), '1,000'), ((1, 1, 1), '1,500'), ((2, 2, 2), '2,000'), ((3, 3, 3), '3,000'), ((4, 4, 4), '5,000'), ((5, 5, 5), '7,500'), ((6, 6, 6), '10,000'), ((4, 5, 6), '20,000'), ((0, 0, 0), '50,000'))


def daily_slot(summary=False):
    """Waiting for the handle; or after the spin, with the sums in place of the pay table."""
    s, t = backdrop('brisko')
    x, y = 700, 60
    wx, wy, ww, wh = x + DAILY_WINDOW[0], y + DAILY_WINDOW[1], *DAILY_WINDOW[2:]
    s.add(halo(s, x + 440, y + 400, 700, .42, '#FFB98A'), rays(s, x + 440, y + 400, 820, 20, '#FFD0AC', .3) if summary else '', soft(s, x + 30, y + 200, 820, 620, 60, 24, .6))
    s.add(s.art('daily-slot-handle-up', x + 856, y + 136), s.art('daily-slot-cabinet', x, y), s.art('daily-slot-lights-1', x, y), s.art('daily-slot-lights-2', x, y) if summary else '', s.art('daily-slot-reels', wx, wy))
    wheels = ((2, 3, 6), (5, 3, 4), (4, 3, 2)) if summary else ((2, 6, 3), (5, 3, 4), (4, 5, 2))
    s.add(*(s.art(f'daily-slot-symbol-{n}', wx + 102 + i * 214, wy + 66 + row * 132, 128, centre=True) for i, wheel in enumerate(wheels) for row, n in enumerate(wheel)), s.art('daily-slot-glass', wx - 20, wy))
    s.add(ribbon(s, t, x + 244, y + 108, 392, 80), text('Daily bonus', x + 440, y + 164, 44, TITLE, 'Bold', 'middle'), field(s, t, x + 44, y + 690, 440))
    s.add(text('Next Free 9:41:27' if summary else 'Free Spin', x + 264, y + 748, 38, t['accent'][0], 'Bold', 'middle'), group(action(s, t, 'quiet' if summary else 'primary', 'Spin', x + 508, y + 686, 328, 96, 44), opacity=.4 if summary else None))
    s.add(round_button(s, t, 'close', 1844, 56))
    x, y, w, h = 128, 84, 496, 776
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'You won!' if summary else 'Pay table', False))
    if summary:
        for i, (word, value) in enumerate((('Win', '3,000'), ('Day 4', '5,000'))):
            s.add(cell(s, t, x + 32, y + 80 + i * 128, w - 64, 96), text(word, x + 60, y + 141 + i * 128, 36, t['soft'], 'SemiBold'), text(value, x + w - 60, y + 144 + i * 128, 46, t['text'], 'Bold', 'right'))
        s.add(circle(m, y + 192, 24, t['night'], stroke=t['line'], stroke_width=2), plus(m, y + 192), halo(s, m, y + 420, 130, .5), s.art('coins-3', m, y + 408, 216, centre=True), sum_of(s, '8,000', m, y + 590, 80, BRIGHT))
        s.add(action(s, t, 'primary', 'Video', x + 32, y + 636, w - 64, 108, 40, '500', sign='lobby-video'))
    else:
        for i, (symbols, value) in enumerate(reversed(DAILY_LINES)):
            ry = y + 62 + i * 69
            s.add(s.art('daily-slot-line-lit' if i % 5 == 0 else 'daily-slot-line', x + 28, ry), *(s.art(f'daily-slot-symbol-{n}', x + 72 + k * 66, ry + 32, 58, centre=True) for k, n in enumerate(symbols)), text(value, x + w - 48, ry + 45, 36, DARK, 'Bold', 'right'))
    for i, value in enumerate(('1,000', '2,000', '3,000', '5,000', '7,500', '10,000')):
        x, y, today = 128 + i * 280, 900, i == 3
        s.add(panel(s, t, x, y, 264, 144))
        if today:
            s.add(path(box(x, y, 264, 144, 28), s.down(t['felt'][0], t['felt'][1]) if summary else 'none', stroke=s.down(*GOLD), stroke_width=6))
        s.add(s.art(f'sack-{i + 1}', x + 64, y + 66, 112, centre=True), text(f'DAY {i + 1}', x + 186, y + 60, 28, t['text'] if today else t['soft'], 'SemiBold', 'middle'), text(value, x + 186, y + 104, 34, '#FFD700' if today else t['text'], 'Bold', 'middle'))
    return s


# The slot machines

def machine(s, t, count, reels, result, win, spin='active', glowing=(), line=None):
    """Room, cabinet and footer. A reel is a list of symbols; three reels with two or four of them stop between symbols."""
    x, y = 340, 16
    wx, wy, ww, wh = x + WINDOW[0], y + WINDOW[1], *WINDOW[2:]
    step, pitch, size = ((338, 270, 236), (201.6, 198, 172))[count == 5]
    s.add(s.art('slots-room', 0, 0), soft(s, x, y + 100, 1240, 820, 60, 24, .7), s.art('slots-cabinet', x, y), s.art(f'slots-reels-{count}', wx, wy))
    s.add(*(s.art('slots-lamp', x + px, y + py, centre=True) for px, py in LAMPS[::2]))
    spot = lambda i, row: (wx + ww / 2 + (i - (count - 1) / 2) * step, wy + wh / 2 + (row - (len(reels[i]) - 1) / 2) * pitch)
    inside = ''.join(s.art('slots-glow', *spot(*place), size * 1.4, centre=True) for place in glowing)
    if line:
        inside += s.art(f'slots-line-{line}', wx, wy)
    inside += ''.join(s.art(f'slots-symbol-{name}', *spot(i, row), size, centre=True) for i, reel in enumerate(reels) for row, name in enumerate(reel))
    s.add(group(inside, clip_path=s.clip(box(wx, wy, ww, wh, 8))), s.art('slots-glass', wx, wy), ribbon(s, t, 738, y + 66, 444, 84), text('Velvet Sevens', 960, y + 126, 50, '#FFE7A0', 'Bold', 'middle'))
    for n in range(1, 6 if count == 3 else 0):
        for side, (px, py) in zip((-1, 1), line_points(n)):
            mx, my = wx + px + side * 28, wy + py
            s.add(halo(s, mx, my, 60, 1) if n == line else '', s.art(f'slots-line-mark-{n}', mx, my + 1, 68 if n == line else 54, centre=True), text(str(n), mx, my + 10, 28, '#FFFFFF', 'Bold', 'middle'))
    s.add(text(result, 960, y + 851, 36, BRIGHT, 'Bold', 'middle'), counter(s, t, 'icon-coin', '14,080', 60, 36, 220), round_button(s, t, 'close', 1836, 68))
    # footer
    s.add(rect(0, 908, 1920, 172, 0, s.down('#8A5233', ('#5F3720', .25), '#351B0D')), path(''.join(f'M0 {q}C600 {q + 5} 1300 {q - 5} 1920 {q + 2}' for q in range(920, 1080, 9)), 'none', stroke='#2A140A', stroke_width=1.6, opacity=.35), rect(0, 904, 1920, 6, 0, s.down(*GOLD)))
    s.add(action(s, t, 'quiet', 'Pay table', 40, 944, 240, 108, 36), cell(s, t, 340, 938, 440, 116), round_button(s, t, 'plus', 720, 994), round_button(s, t, 'minus', 400, 994))
    s.add(text('Bet', 560, 976, 28, t['soft'], 'Medium', 'middle'), text('400', 560, 1030, 50, t['text'], 'Bold', 'middle'), action(s, t, 'quiet', 'Max bet', 804, 944, 232, 108, 36))
    s.add(cell(s, t, 1096, 938, 424, 116), text('Win', 1308, 976, 28, t['soft'], 'Medium', 'middle'), sum_of(s, win, 1308, 1032, 54, BRIGHT), spin_key(s, t, spin, 1560, 926))


def spin_key(s, t, look, x, y):
    word, note, ink = dict(active=('Spin', 'Hold for auto', t['on']), inactive=('Spin', 'Hold for auto', '#DDE1EC'), auto=('Auto', 'Press to stop', '#FFFFFF'))[look]
    return s.art(f'slots-spin-{look}', x, y) + text(word, x + 160, y + 70, 52, ink, 'Bold', 'middle') + text(note, x + 160, y + 104, 26, ink, 'SemiBold', 'middle')


THREE = (('bell', 'melon'), ('cherries', 'bell', 'horseshoe'), ('seven', 'bell'))


def slot_machine():
    s = Svg(1920, 1080)
    machine(s, VELVET, 3, THREE, 'Payline 4 Paid 2,000', '2,000', glowing=((0, 0), (1, 1), (2, 1)), line=4)
    return s


def five_reels():
    """With a big win."""
    s, t = Svg(1920, 1080), VELVET
    reels = [r.split() for r in ('orange seven clover', 'bell seven cherries', 'melon seven horseshoe', 'gem seven orange', 'cherries clover bell')]
    machine(s, t, 5, reels, 'FREE GAMES:3/10', '12,000', 'inactive', [(i, 1) for i in range(4)])
    s.add(rect(460, 192, 1000, 594, 8, '#101C52', opacity=.8), s.art('slots-big-win', 960, 490, 1000, centre=True), soft(s, 640, 500, 640, 200, 28, 18, .7), popup(s, t, 660, 500, 600, 196), ribbon(s, t, 700, 420, 520, 124))
    return s.add(text('Big win!', 960, 510, 80, '#FFE7A0', 'Bold', 'middle'), sum_of(s, '12,000', 960, 648, 88, BRIGHT))


def pay_table():
    """The figures are examples; the machine's own table gives the real ones."""
    s, t = Svg(1920, 1080), VELVET
    machine(s, t, 3, THREE, 'Payline 4 Paid 2,000', '2,000')
    x, y, w, h = 280, 110, 1360, 770
    s.add(rect(0, 0, 1920, 904, 0, t['night'], opacity=.86), dialog(s, t, x, y, w, h, 'Pay table'), text('Three on a line pay this many times the bet', 960, y + 104, 32, t['soft'], 'SemiBold', 'middle'))
    for i, (name, times) in enumerate((('gem', 100), ('seven', 40), ('bell', 5), ('horseshoe', 4), ('clover', 3), ('melon', 2), ('orange', 1.5), ('cherries', 1))):
        cx, cy = x + 48 + i // 4 * 644, y + 136 + i % 4 * 104
        s.add(path(box(cx, cy, 620, 94, 20), s.down('#FFFCF4', '#EBDCB8')), *(s.art(f'slots-symbol-{name}', cx + 64 + k * 96, cy + 47, 86, centre=True) for k in range(3)), text(f'x{times}', cx + 588, cy + 64, 46, DARK, 'Bold', 'right'))
    for n in range(1, 6):
        cx, cy = x + 48 + (n - 1) * 257, y + 580
        (_, y1), (_, y2) = line_points(n)
        s.add(cell(s, t, cx, cy, 236, 148), *(rect(cx + 66 + k * 52, cy + 18, 48, 112, 6, '#F3E7CB') for k in range(3)), stroke(f'M{cx + 68} {num(cy + 18 + y1 * .189)}L{cx + 216} {num(cy + 18 + y2 * .189)}', LINE_COLOURS[n - 1], 8))
        s.add(s.art(f'slots-line-mark-{n}', cx + 35, cy + 75, 52, centre=True), text(str(n), cx + 35, cy + 84, 28, '#FFFFFF', 'Bold', 'middle'))
    return s


# Midnight Supper

WON = (('coins-2', '3,500'), ('icon-pack', 'x2'), ('voucher 1K', ''))


def hearts(s, left, x, y, size=64):
    return ''.join(s.art('goods-heart' if i < left else 'supper-heart-off', x + (i - 1) * size * 1.06, y, size, centre=True) for i in range(3))


def won(s, t, things, x, y, w, h, gap=12):
    """Prizes in their cells, from x on."""
    out = ''
    for i, (name, count) in enumerate(things):
        cx = x + i * (w + gap)
        out += cell(s, t, cx, y, w, h)
        out += s.art(name, cx + w / 2, y + h / 2 - 16, h * .92, centre=True) + outlined(count, cx + w / 2, y + h - 14, 30) if 'coins' in name else good(s, name, count, cx + w / 2, y + h / 2, min(w - 20, h - 8))
    return out


def track(s, t, x, y, now, best, playing=True):
    """Ten stages on a brass rail, counted from 1."""
    step = 136
    place = lambda n: x + 88 + (n - 1) * step
    out = soft(s, x, y + 10, 1400, 148, 74, 12, .5) + panel(s, t, x, y, 1400, 148, 74) + bar(s, t, place(1), y + 64, 9 * step, (now - 1) / 9, 20)
    for n in range(1, 11):
        kind = 'safe' if n in (1, 5) else 'super' if n == 8 else 'regular'
        passed = n < now
        out += (circle(place(n), y + 75, 40, t['night']) if passed else '') + s.art(f'supper-stage-{kind}', place(n), y + 75, 108, centre=True, opacity=(.2 if kind == 'regular' else .5) if passed else None)
        out += text(str(n), place(n), y + 86, 36, t['soft'] if passed else DARK if kind == 'regular' else '#FFFFFF', 'Bold', 'middle')
    out += s.art('supper-flag', place(best) + 12, y - 30, 72)
    if playing:
        out += halo(s, place(now), y + 72, 104, .9) + circle(place(now), y + 72, 64, s.down(*GOLD)) + portrait(s, t, 'you', place(now), y + 72, 57, False) + pill(s, place(now), y + 138, str(now), 30)
    return out


def speech(s, rows, x, y, w, h):
    """The host speaks; the tail points to his beak."""
    d = box(x, y, w, h, 28) + f'M{x + 2} {y + 52}V{y + 104}L{x - 44} {y + 118}Z'
    return path(d, '#000000', opacity=.35, transform='translate(0 6)') + path(d, '#FFFCF4') + lines(s, rows, x + 36, y + 58, 34, DARK, 'SemiBold', 'left')


def supper(now=4, playing=True, mood='calm', things=WON, may_collect=True):
    """All that stays on the screen."""
    s, t = Svg(1920, 1080), SUPPER
    s.add(s.art('supper-room', 0, 0), ribbon(s, t, 40, 22, 480, 88), text('Midnight Supper', 280, 82, 46, TITLE, 'Bold', 'middle'), round_button(s, t, 'info', 588, 64), countdown(s, t, '5 Days', 756, 66))
    s.add(hearts(s, 2, 1262, 66) if playing else '', counter(s, t, 'goods-ticket', '2' if playing else '3', 1408, 34, 152), counter(s, t, 'icon-gem', '20', 1584, 34, 176), round_button(s, t, 'close', 1836, 64), track(s, t, 40, 148, now, 7, playing))
    s.add(soft(s, 1464, 158, 416, 148, 28, 12, .5), popup(s, t, 1464, 148, 416, 148), s.art('supper-jackpot', 1544, 220, 112, centre=True), text('Jackpot', 1612, 206, 30, t['soft'], 'SemiBold'), text('25,000', 1612, 258, 44, BRIGHT, 'Bold'), good(s, 'icon-pack', 'x3', 1816, 220, 80))
    s.add(s.art(f'supper-host-{mood}', 24, 326), soft(s, 40, 898, 1840, 160, 28, 12, .5), panel(s, t, 40, 888, 1840, 164), lines(s, ['Your', 'prizes'], 136, 962, 36, t['text'], 'Bold', gap=1.16))
    s.add(path(box(232, 904, 1264, 132, 24), t['night'], opacity=.6), won(s, t, things, 240, 912, 146, 116), '' if things else text('What you win is kept here.', 864, 981, 32, t['soft'], 'Medium', 'middle'))
    s.add(group(action(s, t, 'primary' if may_collect else 'quiet', 'Collect', 1528, 916, 320, 112, 44), opacity=None if may_collect else .4))
    return s, t


def dish(s, x, inside=None, chosen=False):
    """x is its middle; with something inside, the dome is lifted."""
    out = s.art('supper-platter', x - 168, 548, 336)
    if inside is None:
        return out + s.art('supper-dome', x - 168, 548, 336)
    return out + (s.art('supper-light', x, 680, 400, centre=True) if chosen else '') + inside + s.art('supper-dome', x + 34, 486, 280, centre=True, turn=16)


def mini_game(opened=False):
    s, t = supper(mood='glad' if opened else 'calm', may_collect=not opened)
    places = [660 + i * 346 for i in range(4)]
    if not opened:
        return s.add(speech(s, ['Four dishes tonight, and one of them ticks.', 'Which may I serve you?'], 420, 372, 780, 140), *(dish(s, x) for x in places))
    inside = (s.art('supper-skip-1', places[0], 704, 180, centre=True), s.art('coins-3', places[1], 692, 270, centre=True) + pill(s, places[1], 822, '2,500', 38), s.art('supper-bomb', places[2] + 8, 700, 200, centre=True), s.art('supper-win-all', places[3], 704, 180, centre=True))
    return s.add(*(dish(s, x, thing, i == 1) for i, (x, thing) in enumerate(zip(places, inside))))


def mini_game_start():
    s, t = supper(1, False, things=(), may_collect=False)
    s.add(speech(s, ['Good evening! Ten courses are waiting,', 'and the jackpot comes with the last.'], 480, 392, 760, 290))
    return s.add(action(s, t, 'primary', 'Start', 660, 540, 400, 112, 44, '1', 'goods-ticket'))


def mini_game_states():
    """Game over with and without prizes, the question, and the collect screen after the last stage."""
    s, t = Svg(1920, 1080), SUPPER
    s.add(s.art('supper-room', 0, 0), rect(0, 0, 1920, 1080, 0, t['night'], opacity=.82))
    x, y, w, h = 36, 76, 644, 968
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'Game over', False), halo(s, m + 100, y + 250, 190, .5, '#FF7A4A'), s.art('supper-host-sorry', x + 40, y + 66, 290), s.art('supper-platter', m - 10, y + 160, 290), s.art('supper-bomb', m + 142, y + 270, 220, centre=True))
    s.add(bubble(s, x + 40, y + 428, w - 80, 72), text('Oh dear. Shall I bring another?', m, y + 475, 32, DARK, 'SemiBold', 'middle'))
    s.add(text('You would lose', m, y + 552, 32, t['soft'], 'SemiBold', 'middle'), won(s, t, WON, x + 112, y + 572, 132, 128), action(s, t, 'primary', 'Revive', x + 40, y + 724, w - 80, 108, 44, '10', 'icon-gem'), action(s, t, 'quiet', 'Give up', x + 162, y + 848, 320, 90, 36))
    x, w, h = 716, 488, 462
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'Game over', False), s.art('supper-smoke', m, y + 142, 216, centre=True), s.art('supper-bomb', m + 4, y + 136, 124, centre=True), action(s, t, 'primary', 'Revive · FREE', x + 40, y + 236, w - 80, 100, 40), action(s, t, 'quiet', 'Give up', x + 104, y + 348, 280, 90, 36))
    top, h = y + 540, 428
    s.add(dialog(s, t, x, top, w, h, 'Stop here?', False), lines(s, ['Collecting your prizes', 'ends this supper.'], m, top + 112, 32, t['text'], 'SemiBold'), action(s, t, 'primary', 'Keep playing', x + 40, top + 196, w - 80, 100, 40), action(s, t, 'quiet', 'Collect', x + 104, top + 310, 280, 90, 36))
    x, w, h = 1240, 644, 968
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'Well played!', False, (m + 120, y + 250, 340)), s.art('supper-host-glad', x + 40, y + 66, 290), s.art('supper-platter', m - 10, y + 160, 290), s.art('supper-jackpot', m + 135, y + 262, 250, centre=True))
    s.add(text('Jackpot', m, y + 460, 34, t['soft'], 'SemiBold', 'middle'), sum_of(s, '25,000', m - 64, y + 544, 72, BRIGHT), good(s, 'icon-pack', 'x3', m + 184, y + 514, 116), text('All your prizes', m, y + 626, 32, t['soft'], 'SemiBold', 'middle'))
    return s.add(won(s, t, (('coins-4', '18,500'), ('icon-pack', 'x4'), ('voucher 1K', 'x2'), ('icon-gem', '15x')), x + 40, y + 648, 132, 128), action(s, t, 'primary', 'Collect', x + 122, y + 816, 400, 112, 44))


def mini_game_rules():
    """Its three pages."""
    s, t = Svg(1920, 1080), SUPPER
    s.add(s.art('supper-room', 0, 0), rect(0, 0, 1920, 1080, 0, t['night'], opacity=.82))
    pages = (('Choose a dish', (('goods-ticket', 'A supper costs one', 'ticket, or some gems.'), ('supper-dome', 'Lift one dome at each', 'stage and win its prize.'), ('supper-jackpot', 'The last stage serves', 'the jackpot.'))),
             ('Mind the bomb', (('supper-bomb', 'It ends the supper and', 'takes all your prizes.'), ('goods-heart', 'Revive and play on', 'while you have hearts.'), ('supper-stage-safe', 'Safe stages hide', 'no bomb.'))),
             ('Dishes of luck', (('supper-skip-2', 'Skip one or two', 'stages at once.'), ('supper-win-all', 'Win the prizes under', 'all the domes.'), ('supper-stage-super', 'Super stages serve', 'larger prizes.'))))
    for i, (title, rows) in enumerate(pages):
        x, y, w, h = 32 + i * 628, 100, 588, 920
        s.add(dialog(s, t, x, y, w, h, title))
        for k, (picture, *sentence) in enumerate(rows):
            top = y + 92 + k * 228
            s.add(cell(s, t, x + 32, top, w - 64, 212), s.art(picture, x + 116, top + 104, 136, centre=True), lines(s, sentence, x + 200, top + 96, 28, t['text'], 'SemiBold', 'left'))
        s.add(*(circle(x + w / 2 + (k - 1) * 40, y + 838, 11 if k == i else 8, BRIGHT if k == i else t['soft'], opacity=None if k == i else .4) for k in range(3)))
        s.add(round_button(s, t, 'arrow-left', x + 140, y + 838) if i else '', round_button(s, t, 'arrow-right', x + w - 140, y + 838) if i < 2 else '')
    return s


PICTURES = {'daily-slot': daily_slot, 'daily-slot-summary': lambda: daily_slot(True), 'slot-machine': slot_machine, 'slot-machine-pay-table': pay_table, 'slot-machine-five-reels': five_reels,
            'mini-game': mini_game, 'mini-game-start': mini_game_start, 'mini-game-open': lambda: mini_game(True), 'mini-game-states': mini_game_states, 'mini-game-rules': mini_game_rules}
