"""The screens of albums, quests, timed events and the piggy bank."""
from album_art import RARITIES
from album_sets import SETS
from collection_art import CHESTS, SEGMENTS, STAGES
from grounds import FELTS
from match_parts import *

T = THEMES['kavrels']
TITLE, PRIZE, PAPER_TEXT, PAPER_NOTE = '#FFF3D6', T['accent'][0], '#2B2114', '#5E5038'


# ---- pieces

def screen(dark=0):
    s = Svg(1920, 1080)
    return s.add(s.art('room-kavrels', 0, 0), rect(0, 0, 1920, 1080, 0, T['night'], opacity=dark))


def put(s, name, x, y, width, turn=0, **a):
    return s.art(name, x, y, width, turn, centre=True, **a)


def label(word, x, y, size, colour=T['text'], weight='Bold'):
    """Text whose middle is x, y."""
    return text(word, x, y + size * .364, size, colour, weight, 'middle')


def counted(s, icon, word, x, y, size, colour=T['text']):
    """A picture and a number, together about x, y."""
    left = x - (size * 1.2 + 8 + text_width(word, size, 'Bold')) / 2
    return put(s, icon, left + size * .6, y, size * 1.2) + text(word, left + size * 1.2 + 8, y + size * .364, size, colour, 'Bold')


def action(s, word, x, y, w, h=96, kind='primary', size=38):
    return button(s, T, kind, x - w / 2, y - h / 2, w, h) + label(word, x, y - 3, size, T['on'] if kind == 'primary' else T['text'])


def countdown(s, word, x, y):
    w = text_width(word, 32, 'Bold') + 104
    return amount(s, T, 'clock', word, x - w / 2, y - 32, w)


def flag(s, word, x, y, ramp='wine'):
    w = text_width(word, 28, 'Bold') + 40
    return tag_plate(s, x - w / 2, y - 28, w, ramp) + label(word, x, y, 28, '#FFFFFF')


def light(s, x, y, r, strength=.55):
    return circle(x, y, r, s.glow(x, y, r, ('#FFDF8A', 0, strength), ('#FFD060', .5, strength * .35), ('#FFD060', 1, 0)))


def greyed(s, name, x, y, width, opacity):
    """A file of the kit without its colours, about x, y."""
    def grey(found):
        level = round(sum(int(found[0][i:i + 2], 16) * share for i, share in ((1, .3), (3, .59), (5, .11))))
        return '#' + f'{level:02X}' * 3

    own = Svg(0, 0)
    placed = put(own, name, x, y, width, opacity=opacity)
    renamed = lambda source: re.sub(r'(id="|url\(#|href="#)', r'\g<1>grey-', source)
    s.defs += [renamed(re.sub(r'#[0-9A-F]{6}\b', grey, one)) for one in own.defs]
    return renamed(placed)


def title(s, word, y=16, w=640):
    return soft(s, 960 - w / 2, y + 10, w, 96, 20, 12, .5) + ribbon(s, T, 960 - w / 2, y, w, 96) + label(word, 960, y + 48, 50, TITLE)


def card(s, number, n, x, y, width=240, owned=True, new=False, turn=0):
    """Card n of a set, about x, y: picture, frame, kavrels, ribbon and name."""
    name, rarity, missing = list(SETS[number - 1][1])[n], RARITIES[(number - 1) // 4][n], '' if owned else '-missing'
    picture = f'album/card-{number}-{n}'
    out = soft(s, 4, 10, 232, 316, 18, 7, .4) if owned else ''
    out += rect(12, 46, 216, 216, 0, '#C9CCC8') + (s.art(picture, 12, 46) if owned else greyed(s, picture, 120, 154, 216, .6)) + s.art(f'album-frame-{rarity}{missing}', 0, 0)
    out += ''.join(put(s, 'icon-kavrel' if owned else 'album-kavrel-empty', 120 + (i - (rarity - 1) / 2) * 34, 26, 33) for i in range(rarity))
    out += s.art('album-ribbon' + missing, 0, 256) + label(name, 120, 282, 28, '#572301' if owned else '#323232')
    return at(x, y, at(-120, -160, out, flag(s, 'NEW', 204, 232) if new else ''), scale=width / 240, turn=turn)


def prize(s, x, y, coins, *things, size=38, wide=104, colour=PRIZE):
    """Goods side by side over their coins; x, y is the middle of the goods."""
    shown = ''.join(s.art(name, x + (i - (len(things) - 1) / 2) * wide, y, height=wide, centre=True) for i, name in enumerate(things))
    return shown + counted(s, 'icon-coin', coins, x, y + wide / 2 + size * .6 + 8, size, colour)


def table_tile(s, x, y, felt, name, target, bet, mark, count=None, w=248, h=244):
    """A table that counts; x, y is its upper left corner."""
    out = soft(s, x, y + 8, w, h, 24, 10, .45) + path(box(x, y, w, h, 24), s.down('#FFFDF5', '#F3E7CB')) + path(box(x + 7, y + 7, w - 14, h - 112, 18), s.glow(x + w / 2, y + 50, w * .7, *FELTS[felt][1:]))
    out += label(name, x + w / 2, y + (h - 100) / 2 - 10, 36) + label(target, x + w / 2, y + (h - 100) / 2 + 32, 28, T['text'], 'SemiBold') + button(s, T, 'quiet', x + 10, y + h - 98, w - 20, 88) + counted(s, 'icon-coin', bet, x + w / 2, y + h - 57, 34)
    if count:
        return out + put(s, 'album-pack-' + count[0], x + 36, y + 12, 54, -10) + tag_plate(s, x + w - 112, y - 24, 120, 'sea') + put(s, mark, x + w - 84, y + 2, 54) + label(count, x + w - 30, y + 4, 28, '#FFFFFF')
    return out + put(s, mark, x + w - 16, y + 10, 84)


# ---- albums

def album_rim(s, name, heading, coins):
    """What stands around every page of the album."""
    out = round_button(s, T, 'arrow-left', 84, 64) + title(s, name) + amount(s, T, 'coin', '12,480', 1526, 32, 236) + round_button(s, T, 'info', 1836, 64)
    out += rect(0, 916, 1920, 164, 0, s.down('#8A5233', ('#5F3720', .25), '#351B0D')) + path(''.join(f'M0 {q}C600 {q + 5} 1300 {q - 5} 1920 {q + 2}' for q in range(926, 1080, 9)), 'none', stroke='#2A140A', stroke_width=1.6, opacity=.35) + rect(0, 912, 1920, 5, 0, s.down(*T['accent']))
    out += panel(s, T, 700, 932, 520, 132) + put(s, 'coins-4', 786, 994, 144) + label(heading, 1030, 968, 28, T['soft'], 'SemiBold') + counted(s, 'icon-coin', coins, 1030, 1020, 52, PRIZE)
    out += button(s, T, 'primary', 48, 942, 288, 116) + put(s, 'album-pack-3', 112, 990, 80, -8) + label('Packs', 240, 997, 42, T['on']) + badge(s, 326, 948, '7')
    out += put(s, 'gift-3-icon', 440, 996, 112) + words(510, 986, 'Gifts', 34, TITLE, 'Bold') + put(s, 'icon-kavrel', 526, 1020, 36) + words(550, 1030, '32/40', 28, '#E3C9A6')
    out += put(s, 'album-wild-5', 1316, 998, 80, 6) + badge(s, 1356, 950, '3') + words(1388, 1010, '47:12:05', 34, TITLE, 'Bold')
    return out + put(s, 'album-mark-archive', 1660, 996, 104) + words(1728, 1010, 'Archive', 34, TITLE, 'Bold')


def album():
    s = screen()
    s.add(soft(s, 60, 146, 1800, 760, 28, 16, .6), s.art('album-spread', 60, 128))
    for i, owned in enumerate((10, 9, 7, 8, 6, 5, 7, 10, 4, 3, 2, 0)):
        x, y = 252 + i // 6 * 884 + i % 3 * 266, 294 + i % 6 // 3 * 328
        s.add(circle(x, y + 10, 98, '#6B4A1E', opacity=.3, filter=s.blur(7)), put(s, f'album/set-{i + 1}', x, y, 220), label(SETS[i][0], x, y + 132, 32, PAPER_TEXT))
        if owned == 10:
            s.add(put(s, 'album-mark-done', x + 78, y + 62, 100), label('Completed', x, y + 176, 28, GREEN))
        else:
            s.add(bar(s, T, x - 106, y + 162, 136, owned / 10), text(f'{owned}/10', x + 40, y + 186, 28, PAPER_NOTE, 'Bold'))
        if i in (2, 6):
            s.add(flag(s, 'NEW', x + 70, y - 80))
    return s.add(countdown(s, 'ENDS IN: 23 days', 350, 64), album_rim(s, 'Small Wonders', 'COMPLETE TO WIN', '450,000'))


def album_set():
    s = screen()
    s.add(soft(s, 170, 146, 1580, 760, 28, 16, .6), s.art('album-leaf', 170, 128))
    for n in range(10):
        s.add(card(s, 7, n, 960 + (n % 5 - 2) * 292, 329 + n // 5 * 346, 240, n not in (3, 6, 8), n in (5, 9)))
    return s.add(round_button(s, T, 'arrow-left', 88, 508, 52), round_button(s, T, 'arrow-right', 1832, 508, 52), album_rim(s, 'Forest', "SET'S PRIZE", '15,000'), put(s, 'album/set-7', 716, 66, 124))


def pack_opening():
    s = album()
    s.add(rect(0, 0, 1920, 1080, 0, T['night'], opacity=.965), beams(s, 330, 520, 760, 16, '#FFDF8A', .4), light(s, 330, 520, 400))
    s.add(at(330, 570, put(s, 'album-back', 0, -130, 270), soft(s, -160, -150, 320, 400, 10, 16, .5), put(s, 'album-pack-6-torn', 0, 0, 380), turn=-6), badge(s, 486, 790, '1', 52, (T['raised'], T['deep'])))
    for i, (number, n, new) in enumerate(((8, 9, True), (3, 6, False), (9, 6, True), (2, 2, False), (5, 0, False), (11, 7, True), (4, 5, False))):
        x, y = 1704 - i % 4 * 308, 330 + i // 4 * 420
        s.add(light(s, x, y, 300, .7) if i == 0 else '', card(s, number, n, x, y, 276, new=new), put(s, 'album-mark-boom', x - 116, y - 112, 84) if i in (1, 2) else '')
    return s


def packs_and_gifts():
    s = screen(.55)
    s.add(panel(s, T, 40, 24, 1840, 372), label('TAP ON AVAILABLE PACK TO OPEN IT', 960, 66, 34), round_button(s, T, 'close', 1816, 88))
    for i, count in enumerate((3, 1, 0, 2, 0, 1)):
        x = 270 + i * 276
        pack = put(s, f'album-pack-{i + 1}', x, 240, 200)
        s.add(light(s, x, 240, 150, .4) + pack + badge(s, x + 84, 124, str(count), 32) if count else greyed(s, f'album-pack-{i + 1}', x, 240, 200, .35))
    s.add(put(s, 'album-mark-boom', 458, 140, 80), put(s, 'album-mark-mania', 1010, 140, 80))
    s.add(frame(s, T, 40, 460, 1160, 590, 'CHOOSE A GIFT'), round_button(s, T, 'close', 1176, 476))
    s.add(cell(s, T, 76, 532, 264, 380), label('WIN UP TO', 208, 576, 30, T['soft'], 'SemiBold'), prize(s, 208, 678, '20,000', 'album-pack-4', 'icon-voucher', size=40, wide=112), path('M104 822H312', 'none', stroke=T['line'], stroke_width=2, opacity=.4), counted(s, 'icon-kavrel', '40/40', 208, 866, 36))
    for i in range(3):
        x, jump = 496 + i * 266, 22 * (i == 1)
        s.add(light(s, x, 680, 150, .35), put(s, 'gift-podium', x, 790, 250), put(s, 'gift-3-2-box', x, 672 - jump, 256), put(s, 'gift-3-2-lid', x, 672 - jump * 1.5, 256), action(s, 'Pick me', x, 878, 216, 88, 'quiet', 34))
    s.add(text('GIFT LEVEL', 84, 992, 30, T['soft'], 'SemiBold'), put(s, 'gift-3-icon', 330, 978, 80), bar(s, T, 384, 964, 560, .5, 36), put(s, 'gift-4-icon', 998, 978, 80), text('LVL3', 1060, 995, 36, PRIZE, 'Bold'))
    s.add(frame(s, T, 1248, 460, 632, 590, "SET'S PRIZE"), group(beams(s, 1564, 670, 300, 14, '#FFDF8A', .5), clip_path=s.clip(box(1264, 504, 600, 520, 0))), put(s, 'album/set-8', 1564, 664, 264), put(s, 'album-mark-done', 1664, 744, 112), counted(s, 'icon-coin', '15,000', 1564, 858, 60, PRIZE), action(s, 'Collect', 1564, 966, 340))
    return s


def wild_cards():
    s = screen(.55)
    s.add(frame(s, T, 40, 56, 900, 464, 'Wild cards'), round_button(s, T, 'info', 68, 72), round_button(s, T, 'close', 912, 72))
    for i, (count, left) in enumerate((('2', '47:12:05'), ('1', '5 days'), (None, None))):
        x, picture = 216 + i * 274, put(s, f'album-wild-{i + 4}', 216 + i * 274, 266, 210)
        s.add(soft(s, x - 100, 140, 200, 276, 16, 10, .5) + picture + badge(s, x + 98, 134, count, 32) + countdown(s, left, x, 456) if count else greyed(s, f'album-wild-{i + 4}', x, 266, 210, .35))
    s.add(frame(s, T, 988, 56, 892, 464, 'Use your wild card?'), round_button(s, T, 'close', 1852, 72), put(s, 'album-wild-5', 1126, 290, 180, -5), put(s, 'icon-arrow-right', 1256, 290, 64), card(s, 7, 8, 1416, 290, 240))
    s.add(lines(s, ('Fox', '5 Kavrels Card'), 1702, 226, 34, T['text'], 'Bold'), action(s, 'Swap', 1702, 386, 264))
    s.add(frame(s, T, 40, 592, 900, 464, 'Album archive'), round_button(s, T, 'close', 912, 608))
    for x, cover, name, have, whole in ((300, 'wonders', 'Small Wonders', 71, 120), (680, 'sea', 'A Sea Journey', 40, 40)):
        s.add(s.art(f'album-cover-{cover}', x - 141, 646, 266), label(name, x, 928, 26, TITLE), bar(s, T, x - 138, 998, 164, have / whole), text(f'{have}/{whole}', x + 38, 1022, 28, T['text'], 'Bold'))
    s.add(flag(s, 'Current', 146, 684, 'sea'), flag(s, 'Completed', 528, 684, 'green'))
    # while a wild card is placed: its header, its glow, and the cards that it can and cannot replace
    s.add(path(box(1000, 620, 868, 424, 24), s.down('#FFFCF0', '#F3E4C2')), *(path(box(1000, 620, 868, 424, 24), 'none', stroke='#9DB6FF', stroke_width=w, opacity=.04 if w > 6 else 1) for w in range(54, 4, -2)))
    s.add(ribbon(s, T, 1164, 568, 540, 80), put(s, 'album-wild-5', 1196, 604, 72, -8), text('Unlock', 1262, 620, 32, TITLE, 'Bold'), text('1–5 Kavrels', 1382, 620, 32, '#FFCB51', 'Bold'), text('card', 1570, 620, 32, TITLE, 'Bold'))
    s.add(card(s, 7, 7, 1154, 854), card(s, 7, 8, 1434, 854, owned=False), path(box(1310, 690, 248, 328, 21), 'none', stroke='#4A6AD0', stroke_width=8), put(s, 'album-wild-5', 1508, 884, 84, 10), card(s, 12, 9, 1714, 854, owned=False))
    return s


def album_cards():
    s = screen(.5)
    for i, (name, cards, _, _) in enumerate(SETS):
        x, y = 24 + i // 6 * 948, 20 + i % 6 * 175
        s.add(put(s, f'album/set-{i + 1}', x + 28, y + 28, 60), text(f'{i + 1}  {name}', x + 68, y + 40, 30, T['text'], 'Bold'))
        for n in range(len(cards)):
            s.add(group(s.art(f'album/card-{i + 1}-{n}', x + n * 92.5, y + 64, 90), clip_path=s.clip(box(x + n * 92.5, y + 64, 90, 90, 10))))
    return s


# ---- quests and timed events

def themed(ground):
    s = screen(.8)
    return s.add(soft(s, 60, 110, 1800, 940, 28, 24, .7), popup(s, T, 60, 92, 1800, 940), s.art(ground, 65, 97))


def quest():
    s = themed('quest-ground')
    s.add(title(s, 'The Road to the Castle', 40, 720), round_button(s, T, 'close', 1836, 112), countdown(s, '2 days', 290, 150))
    s.add(path(disc(84, 117, 44), '#000000', opacity=.4), circle(84, 112, 44, s.down(T['raised'], T['deep']), stroke=T['line'], stroke_width=3), label('?', 84, 112, 54))
    stages = (('awarded', '500', ['coins-2']), ('completed', '1,000', ['coins-3']), ('current', '1,500', ['album-pack-2']), ('inactive', '2,500', ['icon-voucher']), ('inactive', '5,000', ['coins-4', 'album-pack-5']))
    for (x, y), (state, coins, things) in zip(STAGES, stages):
        x, y = x + 65, y + 97
        top, plate = 458, box(x - 144, 458, 288, 260, 28) + f'M{x - 20} 459L{x} 438L{x + 20} 459Z'
        s.add(put(s, 'quest-stage-' + state, x, y - 42, 150), soft(s, x - 144, top + 10, 288, 260, 28, 10, .4))
        if state == 'current':
            s.add(path(plate, 'none', stroke='#FFD45E', stroke_width=16, stroke_linejoin='round'))
        s.add(path(plate, s.down('#FFFDF5', '#F3E7CB')), group(prize(s, x, top + 58, coins, *things, size=36, wide=90, colour=PAPER_TEXT), opacity=.7 if state == 'awarded' else None))
        if state == 'completed':
            s.add(action(s, 'Collect', x, top + 205, 256, 88))
        elif state == 'awarded':
            s.add(label('Collected', x, top + 212, 32, GREEN))
        else:
            s.add(bar(s, T, x - 128, top + 196, 255, .6 if state == 'current' else 0, 34), badge(s, x + 25, top + 213, '60%', 28, (T['raised'], T['deep'])) if state == 'current' else '')
    s.add(panel(s, T, 100, 756, 620, 244), light(s, 196, 876, 90, .4), put(s, 'quest-flame', 196, 872, 150), text('Momentum', 296, 820, 38, T['text'], 'Bold'))
    s.add(text('X2', 296, 896, 46, PRIZE, 'Bold'), bar(s, T, 372, 862, 252, .7, 36), text('X3', 638, 892, 34, T['soft'], 'Bold'), put(s, 'icon-clock', 318, 950, 44), text('24:10', 352, 961, 32, T['text'], 'SemiBold'))
    for i, (felt, name, bet, bag) in enumerate((('meadow', 'Beginners', '500', 1), ('emerald', 'Advanced', '1,000', 1), ('petrol', 'Expert', '2,500', 2), ('azure', 'Champion', '10,000', 3))):
        s.add(table_tile(s, 752 + i * 272, 756, felt, name, '100 Pt', bet, f'quest-bag-{bag}'))
    return s


def timed_event():
    s = themed('event-lanterns-ground')
    token = 'event-lanterns-token'
    s.add(s.art('event-lanterns-header', 510, 10), label('Lantern Night', 960, 82, 58, TITLE), round_button(s, T, 'close', 1836, 112), countdown(s, '41:26:08', 960, 196))
    s.add(bar(s, T, 290, 520, 1440, .535, 44), panel(s, T, 96, 502, 248, 80, 40), put(s, token, 132, 534, 116), label('225/300', 256, 542, 30))
    for i, (kind, points, state) in enumerate((('wood', 'Free', 'open'), ('wood', '60', 'open'), ('copper', '150', 'ready'), ('silver', '300', 'closed'), ('gold', '500', 'closed'), ('royal', '800', 'closed'))):
        x, size = 420 + i * 256, 250 if i == 5 else 230 if state == 'ready' else 200
        s.add(beams(s, x, 420, 200, 12, '#FFDF8A', .6) if state == 'ready' else '', put(s, f'chest-{kind}-{state}', x, 520 - size * .44, size))
        s.add(badge(s, x, 542, points, 30, (T['raised'], T['deep']) if state == 'closed' else TAGS['green']))
        s.add(put(s, 'album-mark-done', x + 70, 470, 72) if state == 'open' else action(s, 'Collect', x, 626, 232, 88) if state == 'ready' else '')
    s.add(tooltip(s, T, 1290, 250, 308, 84), counted(s, 'icon-coin', '3,500', 1388, 292, 34, PAPER_TEXT), put(s, 'album-pack-4', 1504, 292, 48), put(s, 'icon-voucher', 1560, 292, 56))
    s.add(panel(s, T, 100, 700, 620, 300), put(s, token, 156, 748, 60), text('How to earn', 200, 760, 34, T['text'], 'Bold'))
    for i, (name, value) in enumerate((('Opponent pick up', '2'), ('Kavrels', '3'), ('Knock', '5'), ('Gin', '10'))):
        y = 814 + i * 49
        s.add(path(f'M128 {y - 25}H692', 'none', stroke=T['line'], stroke_width=1.5, opacity=.35), text(name, 132, y + 11, 30, T['text'], 'Medium'), text(value, 640, y + 12, 32, PRIZE, 'Bold', 'right'), put(s, token, 670, y, 40))
    s.add(put(s, 'icon-kavrel', 266, 862, 36))
    for i, (felt, name, bet, times) in enumerate((('meadow', 'Beginners', '500', '1x'), ('emerald', 'Advanced', '1,000', '1x'), ('petrol', 'Expert', '2,500', '2x'), ('azure', 'Champion', '10,000', '3x'))):
        s.add(table_tile(s, 752 + i * 272, 724, felt, name, '100 Pt', bet, token, times, h=276))
    return s


def event_wheel():
    s = screen(.55)
    s.add(frame(s, T, 40, 64, 760, 976, 'Apple Harvest'), group(s.art('event-orchard-ground', 45, 69, 1100), clip_path=s.clip('M45 92Q45 69 68 69H772Q795 69 795 92V520H45Z')), ribbon(s, T, 220, 24, 400, 80), label('Apple Harvest', 420, 64, 40, TITLE), rect(45, 518, 750, 4, 0, T['line']))
    s.add(countdown(s, '41:26:08', 420, 152), beams(s, 420, 360, 170, 12, '#FFFFFF', .6), put(s, 'chest-gold-ready', 420, 350, 360))
    s.add(put(s, 'event-key', 120, 590, 88), bar(s, T, 170, 570, 220, 1, 40), text('40/40', 402, 602, 32, T['text'], 'Bold'), action(s, 'Claim', 644, 592, 240))
    s.add(cell(s, T, 76, 664, 688, 340), bar(s, T, 176, 830, 500, .78, 32), put(s, 'event-heart', 132, 846, 76), label('400/600', 160, 906, 28))
    for i, (state, count, thing) in enumerate((('-achieved', '100', 'coins-3'), ('-complete', '300', 'album-pack-3'), ('', '600', 'coins-5'))):
        x = 176 + 500 * (i + 1) / 3
        s.add(tooltip(s, T, x - 64, 686, 128, 104), s.art(thing, x, 738, height=88, centre=True), put(s, 'event-milestone' + state, x, 848, 68))
        s.add(action(s, 'Collect', x, 942, 200, 88, 'quiet', 34) if state == '-complete' else label(count, x, 906, 28, T['soft']))
    s.add(frame(s, T, 840, 64, 720, 976, 'Your next chest'), light(s, 1200, 520, 350, .4), put(s, 'event-wheel', 1200, 520, 640))
    s.add(*(at(1200, 520, put(s, f'chest-{kind}-closed', 0, -186, 176), turn=72 * i) for i, (kind, _) in enumerate(SEGMENTS)), put(s, 'event-wheel-rim', 1200, 520, 640), put(s, 'event-wheel-pointer', 1200, 206, 104), action(s, 'Spin', 1200, 936, 360, 112, size=44))
    s.add(s.art('event-reel', 1610, 210), *(put(s, f'chest-{kind}-closed', 1740, 320 + i * 190, 190) for i, kind in enumerate(('copper', 'royal', 'silver'))), s.art('event-reel-front', 1610, 210), action(s, 'Spin', 1740, 936, 260, 112, 'quiet', 44))
    return s


# ---- the piggy bank

def sign_board(s, kind, x, y, width):
    return soft(s, x, y + 16, width, width * .75, 40, 18, .6) + s.art('piggy-board-' + kind, x, y, width) + ('' if kind == 'asleep' else s.art('piggy-lights-1', x, y, width) + s.art('piggy-lights-2', x, y, width, opacity=.35))


def piggy_bank():
    s = screen(.7)
    s.add(beams(s, 520, 520, 900, 18, '#FFDF8A', .3), light(s, 520, 520, 520), put(s, 'gift-podium', 510, 880, 760), put(s, 'piggy-full', 510, 530, 760), put(s, 'piggy-sparks', 510, 520, 820))
    s.add(title(s, 'Piggy bank', 32, 520), round_button(s, T, 'info', 84, 80), round_button(s, T, 'close', 1836, 80), sign_board(s, 'awake', 1000, 190, 800))
    s.add(label('your piggy is full', 1400, 304, 64, PRIZE), label("don't let it go to waste", 1400, 376, 38, T['text'], 'SemiBold'), counted(s, 'icon-coin', '36,000', 1400, 478, 92))
    for i, name in enumerate(('coins-4', 'album-pack-3', 'icon-voucher')):
        x = 1400 + (i - 1) * 190
        s.add(path(box(x - 84, 556, 168, 160, 20), '#000000', opacity=.28), light(s, x, 636, 76, .4), s.art(name, x, 636, height=128, centre=True))
    return s.add(countdown(s, '19:42:10', 1400, 842), button(s, T, 'primary', 1090, 900, 620, 124), label('break for $2.99', 1450, 959, 48, T['on']), put(s, 'piggy-hammer', 1176, 956, 132, 32))


def piggy_boards():
    s = screen(.7)
    s.add(sign_board(s, 'asleep', 40, 40, 592), label('sshh…', 336, 200, 64, PRIZE), lines(s, ('your piggy is sleeping', 'come back later'), 336, 290, 34, T['text'], 'SemiBold'), put(s, 'gift-podium', 336, 884, 440), put(s, 'piggy-asleep', 336, 690, 420), put(s, 'piggy-snore', 336, 690, 420))
    s.add(sign_board(s, 'boost', 664, 40, 592), put(s, 'piggy-rocket-flame', 830, 130, 88), put(s, 'piggy-rocket', 830, 130, 88), label('+50%', 990, 130, 72, PRIZE), label('you saved', 890, 208, 30, T['text'], 'SemiBold'), label('24,000', 1044, 208, 36, '#F4EBED'), path('M976 212L1112 204', 'none', stroke='#FF4A3C', stroke_width=4))
    s.add(label('break now and get', 960, 262, 32, T['text'], 'SemiBold'), counted(s, 'icon-coin', '36,000', 960, 332, 64), text('offer ends in:', 800, 420, 28, T['text'], 'SemiBold'), text('07:15:32', 994, 420, 28, '#FBBE05', 'Bold'))
    s.add(put(s, 'gift-podium', 960, 884, 440), put(s, 'piggy-filling', 960, 690, 420), action(s, 'break for $2.99', 960, 1004, 420))
    s.add(beams(s, 1584, 720, 330, 14, '#FFDF8A', .5), sign_board(s, 'awake', 1288, 40, 592), label('all yours!', 1584, 136, 56, PRIZE), prize(s, 1584, 262, '36,000', 'coins-4', 'album-pack-3', 'icon-voucher', size=56, wide=136))
    return s.add(put(s, 'gift-podium', 1584, 884, 440), put(s, 'piggy-broken', 1584, 676, 460), put(s, 'piggy-hammer', 1800, 610, 170, -50))


def kit():
    s = screen(.35)

    def row(names, x, y, size, step, note):
        s.add(*(s.art(name, x + (i + .5) * step, y + size / 2, height=size, centre=True) for i, name in enumerate(names)), label(note, x + len(names) * step / 2, y + size + 20, 26, T['soft'], 'Medium'))

    for i, state in enumerate(('closed', 'ready', 'open')):
        row([f'chest-{kind}-{state}' for kind in CHESTS], 20 + i * 632, 20, 120, 122, 'chest-wood, -copper, -silver, -gold, -royal' if i == 0 else '-' + state)
    for i, state in enumerate(('locked', 'empty', 'filling', 'fed', 'full', 'refusing', 'asleep', 'cracked', 'broken', 'hammer')):
        row(['piggy-' + state], 20 + i * 188, 190, 176, 188, '-' + state if i else 'piggy-locked')
    row([f'album-pack-{r}' for r in range(1, 7)], 24, 424, 156, 116, 'album-pack-1 to -6')
    row([f'album-wild-{r}' for r in (4, 5, 6)] + ['album-back'], 740, 424, 156, 126, 'album-wild-4 to -6, album-back')
    s.add(*(s.art(f'album/card-{number}-{n}', 1270 + i * 104 + 5, 440 + 19, 90) + s.art(f'album-frame-{i + 1}', 1270 + i * 104, 440, 100) for i, (number, n) in enumerate(((2, 0), (3, 4), (4, 6), (5, 7), (6, 8), (12, 9)))), label('album-frame-1 to -6', 1580, 600, 26, T['soft'], 'Medium'))
    row([f'gift-{level}-icon' for level in range(1, 6)], 24, 644, 120, 116, 'gift-1 to -5')
    row(['album-mark-' + name for name in ('boom', 'mania', 'done', 'archive')], 630, 660, 104, 116, 'album-mark-…')
    row(['quest-stage-' + name for name in ('inactive', 'current', 'completed', 'awarded')], 1120, 644, 120, 116, 'quest-stage-…')
    row(['album-cover-wonders', 'album-cover-sea'], 1610, 628, 176, 144, 'album-cover-…')
    row(['quest-flame-out', 'quest-flame', 'quest-flame-max', 'quest-boost', 'quest-bag-1', 'quest-bag-2', 'quest-bag-3'], 24, 884, 106, 108, 'quest-flame, quest-boost, quest-bag-1 to -3')
    row(['event-key', 'event-heart', 'event-lanterns-token', 'event-orchard-token'], 796, 888, 104, 108, 'event-key, -heart, tokens')
    for i, name in enumerate(('table-quest', 'table-event-lanterns', 'table-event-orchard')):
        s.add(s.art(name, 1256 + i * 216, 876, 206))
    return s.add(label('table-quest, table-event-lanterns, -orchard', 1576, 1012, 26, T['soft'], 'Medium'))


PICTURES = {'album': album, 'album-set': album_set, 'pack-opening': pack_opening, 'album-packs-and-gifts': packs_and_gifts, 'album-wild-cards': wild_cards, 'album-cards': album_cards, 'quest': quest,
            'timed-event': timed_event, 'timed-event-wheel': event_wheel, 'piggy-bank': piggy_bank, 'piggy-boards': piggy_boards, 'collection-kit': kit}
