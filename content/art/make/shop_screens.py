"""Store, offers, banners and the daily bonus, 1920 x 1080."""
from match_parts import *
from shop_art import GROUNDS, halo, promo_ground, rays, rounded, stroke

DARK, SECOND = '#2B2114', '#5E5038'      # text on paper
TITLE, BRIGHT = '#FFF3D6', '#FFE39A'


# Pieces

def backdrop(brand='kavrels', balance=True):
    """The darkened lobby; the balance stays lit, since coins fly to it."""
    t, s = THEMES[brand], Svg(1920, 1080)
    s.add(s.art(f'room-{brand}', 0, 0), rect(0, 0, 1920, 1080, 0, t['night'], opacity=.62))
    if balance:
        s.add(amount(s, t, 'coin', '12,480', 1504, 20, 240))
    return s, t


def dialog(s, t, x, y, w, h, title, close=True, light=None):
    """Light is the middle and the reach of the rays behind good news."""
    size = 46 if text_width(title, 46, 'Bold') < w - 290 else 40
    tw = max(340, text_width(title, size, 'Bold') + size * 2.6)
    out = soft(s, x, y + 18, w, h, 28, 22, .6) + popup(s, t, x, y, w, h)
    if light:
        out += group(halo(s, *light[:2], light[2] * .62, .45), rays(s, *light, 18, strength=.26), clip_path=s.clip(box(x + 5, y + 5, w - 10, h - 10, 23)))
    out += ribbon(s, t, x + w / 2 - tw / 2, y - 46, tw, 92) + text(title, x + w / 2, y + size * .364, size, TITLE, 'Bold', 'middle')
    return out + (round_button(s, t, 'close', x + w - 20, y + 20) if close else '')


def sum_of(s, word, x, y, size, colour, icon='icon-coin', align='middle'):
    """An amount behind its picture; y is the base line."""
    mark = size * 1.04
    x -= (mark + size * .16 + text_width(word, size, 'Bold')) * {'left': 0, 'middle': .5, 'right': 1}[align]
    return s.art(icon, x + mark / 2, y - size * .36, mark, centre=True) + text(word, x + mark + size * .16, y, size, colour, 'Bold')


def outlined(word, x, y, size, align='middle', colour='#FFFFFF', edge='#1C130A'):
    """Text that lies on a picture."""
    d = text_path(word, x, y, size, 'Bold', align)
    return stroke(d, edge, size * .24) + path(d, colour)


def action(s, t, kind, word, x, y, w, h=104, size=40, price=None, icon='icon-coin', sign=None):
    """A button with its word, what it costs or gives, and a sign before both."""
    ink, base = t['on'] if kind == 'primary' else t['text'], y + (h - 6) / 2 + size * .364
    more = size * 1.6 + text_width(price, size, 'Bold') if price else 0
    left = x + (w - text_width(word, size, 'Bold') - more + (size * 1.9 if sign else 0)) / 2
    out = button(s, t, kind, x, y, w, h) + (s.art(sign, left - size * 1.1, base - size * .36, size * 1.6, centre=True) if sign else '')
    return out + text(word, left, base, size, ink, 'Bold') + (sum_of(s, price, left + text_width(word, size, 'Bold') + size * .4, base, size, ink, icon, 'left') if price else '')


def countdown(s, t, word, x, y):
    """x and y are its middle."""
    w = text_width(word, 28, 'Bold') + 88
    return (path(box(x - w / 2, y - 26, w, 52, 26), t['night']) + path(box(x - w / 2 + 1, y - 25, w - 2, 50, 25), 'none', stroke=t['line'], stroke_width=2, opacity=.6)
            + s.art('icon-clock', x - w / 2 + 26, y, 54, centre=True) + text(word, x - w / 2 + 64, y + 10, 28, t['text'], 'Bold'))


def more_tag(s, word, x, y):
    w = text_width(word, 28, 'Bold') + 44
    return tag_plate(s, x - w / 2, y - 28, w, 'wine') + text(word, x, y + 10, 28, '#FFFFFF', 'Bold', 'middle')


def plus(x, y, colour=BRIGHT, r=11):
    return stroke(f'M{num(x - r)} {num(y)}h{2 * r}m{-r} {-r}v{2 * r}', colour, r * .56)


def good(s, name, count, x, y, size=112):
    """One cell of a list of goods; x and y are its middle. A voucher is named by its value: "voucher 1K"."""
    if name.startswith('voucher '):
        k = size / 200
        letters = max(26, min(54, 102 / text_width(name[8:], 1, 'Bold')) * k)
        out = s.art('voucher-classic', x, y, size, centre=True) + text(name[8:], x - 15 * k, y - 3 * k + letters * .364, letters, '#FFFFFF', 'Bold', 'middle')
    else:
        out = s.art(name, x, y, size * (1 if name == 'voucher-party' else .8), centre=True)
    return out + (outlined(count, x + size * .46, y + size * .44, max(28, size * .22), 'right') if count else '')


def goods_row(s, things, x, y, size=112, gap=8):
    return ''.join(good(s, name, count, x + (i - (len(things) - 1) / 2) * (size + gap), y, size) for i, (name, count) in enumerate(things))


def goods_tray(s, t, things, x, y, w, h, size=144):
    """What comes with the coins; x is the middle."""
    return cell(s, t, x - w / 2, y, w, h) + circle(x, y, 21, t['night'], stroke=t['line'], stroke_width=2) + plus(x, y, r=10) + goods_row(s, things, x, y + h / 2 + 2, size, 20)


def package(s, t, x, y, w, h, heap, value, price, bonus=None, was=None, things=(), colour='green', metal=False, marks=()):
    """One thing to buy: its picture on cloth, its coins on paper, and its price. Without coins, the goods take their place."""
    m, foot = x + w / 2, y + h - (232 if was or h < 620 else 216) - (0 if value else 24)
    pane = f'M{x + 8} {foot}V{y + 28}q0 -20 20 -20H{x + w - 28}q20 0 20 20V{foot}Z'
    band = 112 if things and value else 0
    top, bottom = y + 44, foot - band - 20
    k = min(w - 32, 440, (bottom - top) * 320 / 250) / 320
    ground = min(bottom, (top + bottom) / 2 + {'1': 66, '2': 80}.get(heap[-1], 120) * k)      # small heaps stand higher
    lamp = '#8FD0FF' if colour == 'night' else '#FFDF8A'
    picture = halo(s, m, ground - 90 * k, w * .56, .34, lamp) + (rays(s, m, ground - 100 * k, w * .7, 14, lamp, .3) if metal else '') + s.art(heap, m - 160 * k, ground - 258 * k, 320 * k)
    out = soft(s, x, y + 12, w, h, 28, 12, .5) + path(box(x, y, w, h, 28), s.down('#FFFCF4', '#F3E7CB')) + path(pane, rounded(s, GROUNDS[colour], m, ground - 90 * k, max(w, h * .5) * .9)) + group(picture, clip_path=s.clip(pane))
    if band:
        out += rect(x + 8, foot - band, w - 16, band, 0, '#000000', opacity=.34) + goods_row(s, things, m, foot - band / 2 + 1, 104, 16) + circle(m, foot - band, 15, GROUNDS[colour][2], stroke=GOLD[1], stroke_width=2) + plus(m, foot - band, r=7)
    out += rect(x + 8, foot, w - 16, 4, 0, s.down(*GOLD[1:]))
    if value:
        out += sum_of(s, value, m, foot + (60 if was else 76 if h < 620 else 68), 42, DARK)
    else:
        widths = [84 + text_width(count, 46, 'Bold') for _, count in things]
        left = m - (sum(widths) + 40 * (len(things) - 1)) / 2
        for (name, count), width in zip(things, widths):
            out += s.art(name, left + 38, foot + 66, 76, centre=True) + text(count, left + 84, foot + 82, 46, DARK, 'Bold')
            left += width + 40
    if was:
        half = text_width(was, 26, 'SemiBold') / 2
        out += text(was, m, foot + 98, 26, SECOND, 'SemiBold', 'middle') + stroke(f'M{num(m - half + 68)} {foot + 93}L{num(m + half + 3)} {foot + 85}', RED, 2, opacity=.85)
    out += action(s, t, 'primary' if metal else 'quiet', price, x + 16, y + h - 114, w - 32, 98, 38) + (more_tag(s, bonus, m, y + 2) if bonus else '')
    return out + ''.join(s.art(name, x + w - 44, y + 68 + i * 64, 58, centre=True) for i, name in enumerate(marks))


# Store

COIN_PACKAGES = (('10,000', '$0.99', {}), ('33,000', '$2.99', dict(bonus='10% MORE', was='WAS 30,000')), ('62,500', '$4.99', dict(bonus='25% MORE', was='WAS 50,000', things=[('voucher 500', '')])),
                 ('150,000', '$9.99', dict(bonus='50% MORE', was='WAS 100,000', things=[('voucher 1K', 'x2')], marks=['multiplier-mark-wheel'])),
                 ('350,000', '$19.99', dict(bonus='75% MORE', was='WAS 200,000', things=[('icon-pack', 'x2'), ('voucher 1K', 'x3')], marks=['icon-mission'])),
                 ('800,000', '$39.99', dict(bonus='100% MORE', was='WAS 400,000', things=[('goods-deck', ''), ('icon-pack', 'x5')], colour='night', metal=True)))
GEM_PACKAGES = ((2, '$0.99', dict(things=[('icon-gem', '20x')])), (4, '$4.99', dict(bonus='20% MORE', things=[('icon-gem', '120x'), ('goods-ticket', '1x')])),
                (6, '$9.99', dict(bonus='50% MORE', things=[('icon-gem', '300x'), ('goods-ticket', '3x')], metal=True)))


def store(gems=False):
    s, t = backdrop()
    x, y, w, h = 48, 104, 1824, 944
    s.add(dialog(s, t, x, y, w, h, 'Store'))
    for i, (icon, word) in enumerate((('coin', 'Coins'), ('gem', 'Gems'))):
        tx, chosen = x + 40 + i * 248, i == gems
        s.add(path(box(tx, y + 36, 236, 88, 24), s.down(mix(t['raised'], '#FFFFFF', .16), t['raised']) if chosen else t['night'], opacity=None if chosen else .7), rect(tx + 24, y + 116, 188, 8, 4, s.down(*t['accent'][:2])) if chosen else '')
        s.add(s.art('icon-' + icon, tx + 54, y + 78, 56, centre=True), text(word, tx + 96, y + 91, 36, t['text'] if chosen else t['soft'], 'Bold'))
    s.add(text('LEVELS 1-19', x + w - 364, y + 90, 28, t['soft'], 'SemiBold', 'right'), countdown(s, t, '23:41:08', x + w - 220, y + 80))
    if gems:
        for i, (size, price, more) in enumerate(GEM_PACKAGES):
            s.add(package(s, t, x + 72 + i * 572, y + 176, 536, 720, f'gems-{size}', None, price, colour='night', **more))
        return s.add(amount(s, t, 'gem', '20', 1328, 20, 160))
    for i, (value, price, more) in enumerate(COIN_PACKAGES):
        s.add(package(s, t, x + 40 + i * 293, y + 168, 279, 604, f'coins-{i + 1}', value, price, **more))
    return s.add(strip(s, t, x + 40, y + 792, 1744, 120))


def strip(s, t, x, y, w, h):
    """An offer at the foot of the store."""
    m = y + h / 2
    return (promo_ground(s, 'wine', x, y, w, h, (.06, .5)) + s.art('promo-starter', x + 112, m - 3, 130, centre=True) + words(x + 216, m + 14, 'Starter offer', 40, TITLE, 'Bold') + countdown(s, t, '47:12:30', x + 596, m)
            + sum_of(s, '30,000', x + 760, m + 17, 48, BRIGHT, align='left') + plus(x + 1028, m) + goods_row(s, [('icon-pack', 'x2'), ('voucher 500', 'x3'), ('goods-deck', '')], x + 1236, m - 2, 100, 16) + action(s, t, 'quiet', '$1.99', x + w - 263, m - 44, 247, 94, 38))


# Offers

def offers():
    """With one item, and with three."""
    s, t = backdrop(balance=False)
    x, y, w, h = 40, 92, 700, 944
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'Starter offer', light=(m, y + 240, 380)), s.art('promo-starter', m, y + 222, 420, centre=True), sum_of(s, '30,000', m - 104, y + 480, 72, BRIGHT), more_tag(s, '50% MORE', m + 186, y + 454))
    s.add(goods_tray(s, t, [('icon-pack', 'x2'), ('voucher 500', 'x3'), ('goods-deck', '')], m, y + 536, w - 144, 172), action(s, t, 'primary', '$1.99', m - 200, y + 734, 400, 108, 46), countdown(s, t, '47:12:30', m, y + 886))
    x, w = 788, 1084
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'Evening specials'), text('Three ways to a longer evening', m, y + 108, 34, t['text'], 'SemiBold', 'middle'), countdown(s, t, '05:59:42', m, y + 886))
    items = (('coins-2', '36,000', '$2.99', dict(bonus='20% MORE')), ('coins-4', '80,000', '$4.99', dict(bonus='60% MORE', things=[('voucher 1K', 'x2')], colour='sea', marks=['icon-mission'])),
             ('coins-6', '200,000', '$9.99', dict(bonus='100% MORE', things=[('icon-pack', 'x3'), ('goods-ticket', '2x')], colour='night', metal=True)))
    for i, (heap, value, price, more) in enumerate(items):
        s.add(package(s, t, x + 40 + i * 342, y + 176, 320, 660, heap, value, price, **more))
    return s


def raffle():
    """Before the purchase, and its win screen."""
    s, t = backdrop(balance=False)
    x, y, w, h = 40, 92, 1140, 944
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'Lucky chests'), text('Win up to', m, y + 108, 34, t['soft'], 'SemiBold', 'middle'), sum_of(s, '250,000', m, y + 188, 76, BRIGHT))
    for i, (value, things) in enumerate((('50,000', []), ('75,000', []), ('100,000', [('icon-pack', '')]), ('250,000', [('icon-pack', 'x3')]))):
        cx = x + 44 + i * 267
        s.add(cell(s, t, cx, y + 228, 251, 196), s.art(f'coins-{i + 2}', cx + (88 if things else 126), y + 298, 148, centre=True), goods_row(s, things, cx + 194, y + 308, 88), sum_of(s, value, cx + 126, y + 402, 34, t['text']))
    for i, colour in enumerate(('wine', 'sea', 'green')):
        cx = m + (i - 1) * 352
        s.add(halo(s, cx, y + 610, 180, .4), s.art(f'raffle-{colour}', cx, y + 580, 344, centre=True), action(s, t, 'primary', 'Choose', cx - 140, y + 736, 280))
    s.add(text('One chest for', m - 60 + 108, y + 896, 34, t['soft'], 'SemiBold', 'right'), text('$4.99', m + 62, y + 897, 42, t['text'], 'Bold'))
    x, w = 1228, 644
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'You won!', light=(m, y + 400, 480)), s.art('sack-spray', m, y + 240, 560, centre=True), s.art('raffle-sea-open', m, y + 420, 440, centre=True))
    return s.add(sum_of(s, '100,000', m, y + 684, 80, BRIGHT), goods_tray(s, t, [('icon-pack', '')], m, y + 736, 260, 164))


def multiplier():
    """The offer after a marked purchase, and its summary."""
    s, t = backdrop(balance=False)
    x, y, w, h = 40, 92, 1140, 944
    cx, cy, m = x + 364, y + 492, x + 908
    s.add(dialog(s, t, x, y, w, h, 'Multiply your coins', light=(cx, cy, 520)), soft(s, cx - 300, cy - 284, 600, 600, 300, 16, .5), s.art('multiplier-wheel', cx, cy, 640, centre=True))
    s.add(*(at(cx, cy, words(0, -176, factor, 64 if len(factor) < 4 else 56, '#FFF7E4', 'Bold', 'middle'), turn=i * 60) for i, factor in enumerate(('x5', 'x1.5', 'x3', 'x1', 'x2.5', 'x2'))))
    s.add(s.art('multiplier-rim', cx, cy, 640, centre=True), s.art('multiplier-pointer', cx, cy - 302, 84, centre=True))
    s.add(s.art('coins-5', m, y + 280, 320, centre=True), text('Win up to', m, y + 470, 36, t['soft'], 'SemiBold', 'middle'), sum_of(s, '900,000', m, y + 548, 62, BRIGHT))
    s.add(lines(s, ['The wheel multiplies the', 'coins you have just bought.'], m, y + 612, 28, t['text']), action(s, t, 'primary', 'Spin for $9.99', m - 184, y + 700, 368, 112, 42))
    x, w = 1228, 644
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'You won!', False, (m, y + 230, 380)), s.art('coins-4', m, y + 204, 380, centre=True), cell(s, t, x + 48, y + 400, w - 96, 368))
    for i, (word, value) in enumerate((('Your purchase', '150,000'), ('Wheel, x2', '300,000'))):
        s.add(text(word, x + 80, y + 468 + i * 76, 32, t['soft'], 'SemiBold'), sum_of(s, value, x + w - 80, y + 471 + i * 76, 40, t['text'], align='right'))
    s.add(stroke(f'M{x + 80} {y + 588}H{x + w - 80}', t['line'], 2, opacity=.6), text('Together', m, y + 642, 32, t['soft'], 'SemiBold', 'middle'), sum_of(s, '450,000', m, y + 726, 76, BRIGHT))
    return s.add(action(s, t, 'primary', 'Collect', m - 170, y + 800, 340, 108, 44))


def purchase():
    """Its result; the offer for missing coins; a failure, and the question before an offer is left."""
    s, t = backdrop(balance=False)
    x, y, w, h = 32, 92, 580, 944
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'Thank you!', False, (m, y + 270, 380)), s.art('coins-6', m, y + 256, 420, centre=True), sum_of(s, '800,000', m, y + 526, 76, BRIGHT))
    s.add(goods_tray(s, t, [('goods-deck', ''), ('icon-pack', 'x5')], m, y + 580, 420, 176), action(s, t, 'primary', 'OK', m - 170, y + 796, 340, 108, 44))
    x, w = 640, 540
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'More coins'), text('You need at least', m, y + 116, 34, t['text'], 'SemiBold', 'middle'), sum_of(s, '12,520', m - 110, y + 168, 40, BRIGHT), text('more to play.', m - 8, y + 167, 34, t['text'], 'SemiBold'))
    s.add(package(s, t, m - 210, y + 240, 420, 660, 'coins-2', '33,000', '$2.99', '10% MORE', metal=True))
    x, w, h = 1224, 660, 432
    m = x + w / 2
    s.add(dialog(s, t, x, y, w, h, 'Purchase Canceled'), lines(s, ['Your purchase is incomplete and', "your account wasn't charged."], m, y + 122, 32, t['text']), text('You can still complete your purchase!', m, y + 236, 32, t['text'], 'Medium', 'middle'))
    s.add(action(s, t, 'primary', 'Complete purchase', m - 240, y + 288, 480))
    y += 512
    s.add(dialog(s, t, x, y, w, h, 'Are you sure?', False), s.art('coins-5', x + 150, y + 160, 220, centre=True), text('Win up to', m + 116, y + 138, 36, t['soft'], 'SemiBold', 'middle'), sum_of(s, '250,000', m + 116, y + 212, 58, BRIGHT))
    return s.add(action(s, t, 'quiet', 'Leave', x + 40, y + 288, 240), action(s, t, 'primary', 'Stay', x + 304, y + 288, 316))


# Banners, in the sizes of the lobby's columns

def page(s, t, x, y, colour, picture, title, chosen):
    """A page of the carousel: 378 x 538, shown 224 wide, so its text is 50 high."""
    dots = ''.join(circle(189 + (i - 1.5) * 40, 494, 11 if i == chosen else 9, BRIGHT if i == chosen else t['soft'], opacity=None if i == chosen else .4) for i in range(4))
    return at(x, y, s.art(f'promo-page-{colour}', 0, 0), s.art(f'promo-{picture}', 189, 172, 330, centre=True), lines(s, title, 189, 380, 50, t['text'], 'Bold', gap=1.2), dots, scale=224 / 378)


def banner(s, t, x, y, units, colour, picture, rows, time=None):
    """One, two or three units high. A row is a title, or a number with or without its coin."""
    h, m = units * 186 - 16, x + 112
    size, top = ((80, 112), (184, 208), (208, 260))[units - 1]
    out = promo_ground(s, colour, x, y, 224, h, (.5, size * .6 / h)) + s.art(picture, m, y + (46, 94, 124)[units - 1], height=size * .84, centre=True)
    base = y + top
    for word, kind in rows:
        big = (30, 36, 38)[units - 1]
        out += sum_of(s, word, m, base + 4, big, BRIGHT) if kind == 'coins' else text(word, m, base + 4, big + 6, BRIGHT, 'Bold', 'middle') if kind == 'number' else text(word, m, base, 28, t['text'], 'SemiBold', 'middle')
        base += (34, 42, 48)[units - 1]
    return out + (sum_of(s, time, m, y + h - (18 if units == 1 else 22), 26, t['soft'], 'icon-clock') if time else '')


def voucher_badge(s, t, value, count, x, y, w, time=None):
    """x and y are the middle of the ticket."""
    return good(s, 'voucher ' + value, '', x, y, w) + badge(s, x + w * .48, y - w * .3, count, 28 if w > 150 else 26) + (countdown(s, t, time, x, y + w * .31 + 28) if time else '')


KINDS_OF_GOODS = (('icon-coin', '2.5K', 'Coins'), ('voucher 1K', 'x2', 'Voucher'), ('voucher-party', 'x2', 'Party'), ('icon-pack', 'x3', 'Pack'), ('goods-deck', '', 'Deck'), ('goods-extra-coins', '25%', 'Extra'), ('goods-no-adverts', 'Lifetime', 'No adverts'),
                  ('icon-chest', '', 'Loot box'), ('goods-heart', '3x', 'Hearts'), ('icon-gem', '20x', 'Gems'), ('goods-ticket', '2x', 'Tickets'), ('goods-other', 'x2', 'Others'))


def banners():
    s, t = backdrop(balance=False)
    note = lambda word, x, y: text(word, x, y, 26, t['soft'], 'Medium', 'middle')
    for i, more in enumerate((('night', 'tip', ['A good tip', 'for tonight']), ('sea', 'gift', ['A gift', 'for you']), ('green', 'table', ['Table of', 'the day']), ('wine', 'slots', ['Velvet', 'Sevens']))):
        s.add(page(s, t, 40 + i * 244, 40, *more, i))
    s.add(note('Pages of the carousel, shown 224 × 319', 518, 398))
    s.add(banner(s, t, 1088, 40, 2, 'wine', 'promo-starter', [('Starter offer', ''), ('30,000', 'coins'), ('$1.99', '')], '47:12:30'), banner(s, t, 1332, 40, 2, 'night', 'coins-6', [('Up to', ''), ('100%', 'number'), ('more coins', '')], '23:41:08'), note('Two units, 224 × 356', 1322, 434))
    s.add(banner(s, t, 1648, 40, 3, 'sea', 'coins-5', [('Weekend sale', ''), ('80,000', 'coins'), ('60% MORE', '')], '31:12:45'), action(s, t, 'quiet', '$4.99', 1668, 430, 184, 92, 36), note('Three, 224 × 542', 1760, 620))
    s.add(banner(s, t, 40, 440, 1, 'sea', 'promo-gift', [('Free coins', ''), ('2,000', 'coins')]), banner(s, t, 284, 440, 1, 'night', 'icon-trophy', [('184,250', 'coins')], '03:18:09'), panel(s, t, 528, 440, 224, 170), s.art('icon-spinner', 640, 525, 72, centre=True))
    s.add(note('One unit, 224 × 170', 274, 648), note('While it loads', 640, 648))
    # at the table: the panel lies under the rim, over the opponent's plate
    x, y = 976, 540
    s.add(circle(x - 72, y + 49, 44, '#000000', opacity=.4), circle(x - 72, y + 44, 43, rounded(s, GROUNDS['wine'], x - 72, y + 36, 56), stroke=t['line'], stroke_width=3), s.art('coins-2', x - 72, y + 28, 100, centre=True))
    s.add(soft(s, x, y + 10, 600, 216, 28, 10, .5), popup(s, t, x, y, 600, 216), halo(s, x + 128, y + 112, 96, .5), s.art('coins-3', x + 128, y + 100, 208, centre=True), sum_of(s, '36,000', x + 384, y + 76, 48, BRIGHT), more_tag(s, '20% MORE', x + 128, y + 2))
    s.add(action(s, t, 'primary', '$2.99', x + 248, y + 100, 288, 92), round_button(s, t, 'close', x + 592, y + 10, 36), note('Button and panel at the table, 600 × 216', x + 300, y + 262))
    s.add(voucher_badge(s, t, '2.5K', '3', 128, 742, 168), voucher_badge(s, t, '2.5K', '3', 336, 742, 168, '2 Days'), voucher_badge(s, t, '500', '2', 520, 756, 104), voucher_badge(s, t, '500', '2', 700, 756, 104, '04:10:55'))
    for i, (name, count, word) in enumerate(KINDS_OF_GOODS):
        x = 40 + i * 154
        s.add(cell(s, t, x, 876, 146, 146), good(s, name, count, x + 73, 948, 124), note(word, x + 73, 1056))
    return s


# Daily bonus

DAYS = ('1000', '2000', '3000', '5000', '7500', '10K')


def day_panel(s, t, day, x, y, today, done):
    w, h, m = 256, 272, x + 128
    out = ''
    if today and not done:
        out += path(box(x - 8, y - 8, w + 16, h + 16, 34), t['accent'][1], opacity=.55, filter=s.blur(14)) + path(box(x - 6, y - 6, w + 12, h + 12, 26), s.down(*t['accent'])) + path(box(x, y, w, h, 20), s.down('#FFFCF4', '#F3E7CB'))
    else:
        out += cell(s, t, x, y, w, h)
    paper = today and not done
    out += s.art(f'sack-{day}', m, y + 122, 190, centre=True, opacity=.45 if done else None) + text(f'Day {day}', m, y + 42, 30, DARK if paper else t['soft'], 'Bold', 'middle')
    return out + (s.art('sack-collected', m, y + 228, 68, centre=True) if done else sum_of(s, DAYS[day - 1], m, y + 250, 36, DARK if paper else t['text']))


def daily_bonus(prize=False):
    """The fourth day: ready to tap; or its prize page, with the video that follows."""
    s, t = backdrop('tessora' if prize else 'kavrels')
    x, y, w, h = 96, 104, 1728, 944
    s.add(dialog(s, t, x, y, w, h, 'Daily bonus', light=(x + 460 if prize else 960, y + 330, 520)), *(day_panel(s, t, d, x + 56 + (d - 1) * 272, y + 628, d == 4, d < 4 + prize) for d in range(1, 7)))
    if not prize:
        s.add(s.art('sack-4', 960, y + 230, 560, centre=True), action(s, t, 'primary', 'Tap to collect', 760, y + 502, 400, 100))
        for side, rows in ((-1, ['Come back every day:', 'the sack grows.']), (1, ['Miss a day', 'and you start over.'])):
            s.add(lines(s, rows, 960 + side * 560, y + 300, 34, t['soft'], 'SemiBold'))
        return s
    cx, left, right = x + 460, x + 960, x + w - 88
    s.add(s.art('sack-spray', cx, y + 236, 600, centre=True), s.art('sack-4-burst', cx, y + 366, 520, centre=True), cell(s, t, left - 32, y + 96, right - left + 64, 352))
    for i, (word, value) in enumerate((('4 DAYS IN A ROW', '5K'), ('PRIZE', '2.5K'))):
        s.add(text(word, left, y + 176 + i * 84, 34, t['text'], 'SemiBold'), sum_of(s, value, right, y + 180 + i * 84, 46, t['text'], align='right'))
    s.add(stroke(f'M{left} {y + 304}H{right}', t['line'], 2, opacity=.6), text('TOTAL', left, y + 390, 42, t['text'], 'Bold'), sum_of(s, '7.5K', right, y + 404, 80, BRIGHT, align='right'))
    return s.add(action(s, t, 'primary', 'Watch a video', left - 32, y + 480, right - left + 64, 112, 40, '500', sign='lobby-video'))


PICTURES = {'store': store, 'store-gems': lambda: store(True), 'offers': offers, 'offers-raffle': raffle, 'offers-multiplier': multiplier, 'offers-purchase': purchase,
            'offers-banners': banners, 'daily-bonus': daily_bonus, 'daily-bonus-prize': lambda: daily_bonus(True)}
