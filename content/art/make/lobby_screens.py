"""The lobby and the table with all that features put on them; menu, rules and settings."""
import base64
from grounds import RANKS, plates
from match_parts import *
from match_tiles import CARDS, ground, window
from progress_art import stroke

T = THEMES['kavrels']
TITLE, ON_WOOD, ON_PAPER, SECOND = '#FFF3D6', '#E3C9A6', '#2B2114', '#5E5038'
LEVEL = ('#A97BEA', '#6A3CB8', '#4A2593')
MARGIN, COLUMN, COLUMN_HEIGHT, SHELF = 32, 224, 728, 160
TILE_W, TILE_H, CHOSEN = 244, 464, 1.14


def row(s, items, x, y, size, colour, weight='Bold', align='middle', gap=.22):
    """Words and pictures on the base line y. A picture is (name,) or (name, scale); a word in another style is (word, colour, size, weight)."""
    items = [(i, colour, size, weight) if isinstance(i, str) else i for i in items]
    widths = [text_width(i[0], *i[2:]) if len(i) == 4 else size * (i + (1.15,))[1] for i in items]
    gap *= size
    x -= (sum(widths) + gap * (len(items) - 1)) * dict(left=0, middle=.5, right=1)[align]
    out = ''
    for item, w in zip(items, widths):
        out += text(item[0], x, y, item[2], item[1], item[3]) if len(item) == 4 else s.art(item[0], x + w / 2, y - size * .35, w, centre=True)
        x += w + gap
    return out


def coins(s, amount, x, y, size, colour, align='middle'):
    return row(s, [('icon-coin',), amount], x, y, size, colour, align=align)


def action(s, t, kind, word, x, y, w, h=88, size=34):
    return button(s, t, kind, x, y, w, h) + text(word, x + w / 2, y + h / 2 - 3 + size * .364, size, t['on'] if kind == 'primary' else t['text'], 'Bold', 'middle')


def rule(t, x, y, w):
    return rect(x, y - 1, w, 2, 0, t['line'], opacity=.3)


def halo(s, x, y, r, strength=.5, colour='#FFDF8A'):
    return circle(x, y, r, s.glow(x, y, r, (colour, 0, strength), (colour, 1, 0)))


def paper(s, x, y, w, h, r=20):
    return path(box(x, y + 4, w, h, r), '#000000', opacity=.3) + path(box(x, y, w, h, r), s.down('#FFFDF5', '#F3E7CB'))


def dots(t, x, y, n, current, step=34, r=8):
    return ''.join(circle(x + (i - (n - 1) / 2) * step, y, r * (1.25 if i == current else 1), t['accent'][0] if i == current else t['soft'], opacity=None if i == current else .4) for i in range(n))


def dialog(s, t, x, y, w, h, title, size=46):
    """Popup with its title and its close button."""
    tw = text_width(title, size, 'Bold') + 150
    return (soft(s, x, y + 20, w, h, 28, 24, .6) + popup(s, t, x, y, w, h) + ribbon(s, t, x + w / 2 - tw / 2, y - 44, tw, 92) + text(title, x + w / 2, y + 2 + size * .364, size, TITLE, 'Bold', 'middle')
            + round_button(s, t, 'close', x + w - 20, y + 16))


def caption(word, x, y):
    return text(word, x, y, 28, T['soft'], 'Medium', 'middle')


def backdrop(dim=.45):
    s = Svg(1920, 1080)
    return s.add(s.art('room-kavrels', 0, 0), rect(0, 0, 1920, 1080, 0, T['night'], opacity=dim))


# Header

def lobby_header(s, t, width, p):
    out = panel(s, t, MARGIN + 8, 24, 436, 104, 52) + portrait(s, t, 'you', 92, 76, 58) + text('Anouk', 168, 68, 34, t['text'], 'Bold')
    out += row(s, [('LVL', t['soft'], 26, 'Medium'), p['level']], 444, 68, 32, '#DCC4FF', align='right') + bar(s, t, 168, 84, 184, p['progress'], 26) + text(f'{p["progress"] * 100:.1f}%', 444, 106, 26, t['soft'], 'SemiBold', 'right')
    out += circle(136, 116, 20, t['night'], stroke=t['line'], stroke_width=2) + s.art('avatar/icon/pen', 136, 116, 26, centre=True)
    if p.get('new_items'):
        out += badge(s, 46, 36, p['new_items'], 26)
    for i, letter in enumerate('fG'):
        x = 536 + i * 92
        out += path(disc(x, 66, 34), '#000000', opacity=.4) + path(disc(x, 62, 34), s.down(t['raised'], t['deep'])) + circle(x, 62, 32.5, 'none', stroke=t['soft'], stroke_width=3, opacity=.7) + text(letter, x, 75, 36, t['text'], 'Bold', 'middle')
    out += text('Sign in', 582, 128, 26, t['soft'], 'Medium', 'middle')
    right = width - MARGIN
    out += round_button(s, t, 'menu', right - 44, 76) + amount(s, t, 'coin', p['coins'], right - 384, 44, 276, plus=True)
    x = right - 384
    if p.get('gems'):
        x -= 164
        out += amount(s, t, 'gem', p['gems'], x, 44, 148)
    out += s.art('icon-piggy', x - 72, 64 if p.get('piggy_lock') else 72, 92, centre=True)
    return out + (note_plate(s, t, x - 72, 114, [('icon-lock', 1), p['piggy_lock']]) if p.get('piggy_lock') else '')


def note_plate(s, t, x, y, items, colour=None):
    """Small dark plate at the foot of a picture: a lock, a time, a state."""
    w = sum(text_width(i, 26, 'Bold') if isinstance(i, str) else 32 for i in items) + 28
    return path(box(x - w / 2, y - 18, w, 36, 18), t['night'], stroke=t['line'], stroke_width=2, stroke_opacity=.6) + row(s, items, x, y + 9.5, 26, colour or t['text'])


# World

def tabs(s, t, x, y, chosen=1, special=True):
    pages = (('Fast', '1 round'), ('Regular', '20 pts'), ('Long', '40 pts'))
    w = 200
    x -= (3 * w + 12 + (236 if special else 0)) / 2
    out = path(box(x, y, 3 * w + 12, 92, 28), t['night'], opacity=.7) + path(box(x + 1, y + 1, 3 * w + 10, 90, 27), 'none', stroke=t['line'], stroke_width=2, opacity=.4)
    for i, (name, note) in enumerate(pages):
        left = x + 6 + i * w
        if i == chosen:
            out += path(box(left, y + 6, w, 80, 22), s.down(mix(t['raised'], '#FFFFFF', .14), t['raised'])) + rect(left + 48, y + 83, w - 96, 6, 3, s.down(*t['accent'][:2]))
        out += text(name, left + w / 2, y + 42, 32, t['text'] if i == chosen else t['soft'], 'Bold', 'middle') + text(note, left + w / 2, y + 72, 26, t['text'] if i == chosen else t['soft'], 'Medium', 'middle')
    if special:
        left = x + 3 * w + 36
        out += button(s, t, 'quiet', left, y + 2, 212, 92) + s.art('footer-game-room', left + 46, y + 43, 56, centre=True) + text('Jokers', left + 84, y + 56, 32, t['text'], 'Bold')
    return out


def seal(s, icon, x, y):
    """Marks a table that counts for a contest or a mission."""
    return path(disc(x, y + 3, 28), '#000000', opacity=.35) + path(disc(x, y, 28), s.down(*T['accent'])) + circle(x, y, 24.5, s.down(T['raised'], T['night'])) + s.art(icon, x, y, 38, centre=True)


def tile(s, rank, cards, buy_in, name='Gin', target='', factor=None, per_point=None, rewards=(), marks=(), voucher=None, locked=None, capped=False, wild=False, chosen=False):
    """One table, drawn from 0, 0."""
    t, w, h = plates(RANKS[rank], T), TILE_W, TILE_H
    middle, top = w / 2, h * .46
    ink, second, violet = (t['text'], t['soft'], '#E6D5FF') if wild else (ON_PAPER, SECOND, '#5E32AA')
    out = soft(s, 0, 12, w, h, 28, 14, .5) + (path(box(-5, -5, w + 10, h + 10, 33), s.down(*T['accent'])) if chosen else '')
    out += ground(s, rank, wild, 0, 0, w, h, bool(locked)) + group(fan(s, ['classic-' + c for c in cards.split()], middle, h * .295, w * .37, 12, .52), clip_path=s.clip(window(0, 0, w, h)))
    if locked:
        out += path(window(0, 0, w, h), t['night'], opacity=.66) + s.art('icon-lock', middle, h * .21, 104, centre=True)
    out += ribbon(s, T, -4, top - 32, w + 8, 64) + text(name, middle, top + 13, 34, TITLE, 'Bold', 'middle')
    if capped:
        out += lines(s, ["YOU'RE A PRO!", 'YOUR BALANCE', 'IS TOO HIGH', 'FOR THIS TABLE'], middle, top + 70, 26, t['text'], 'SemiBold', gap=1.2)
        return out + rule(t, 40, h - 72, w - 80) + coins(s, buy_in, middle, h - 26, 32, t['soft'])
    if locked:
        return out + text(locked, middle, top + 116, 38, t['text'], 'Bold', 'middle') + rule(t, 40, h - 108, w - 80) + coins(s, buy_in, middle, h - 48, 32, t['soft'])
    if per_point:
        terms = ['+', ('icon-coin', 1), per_point, ('per Pt', second, 26, 'SemiBold')]
    else:
        terms = [('lobby-turbo', 1.2) if target == 'turbo' else target, *([(' ', ink, 16, 'Bold'), ('icon-kavrel', 1.15), (factor, violet, 32, 'Bold')] if factor else [])]
    out += row(s, terms, middle, top + 78, 32, ink) + rect(28, top + 92, w - 56, 2, 0, second, opacity=.2)
    if rewards:
        out += ''.join(row(s, [(icon, 1.35), word], middle + (i - (len(rewards) - 1) / 2) * 92, top + 129, 26, second) for i, (icon, word) in enumerate(rewards))
    else:
        out += group(*(suit(name, middle + (i - 1.5) * 34, top + 121, 19) for i, name in enumerate(('spades', 'hearts', 'clubs', 'diamonds'))), fill=second, opacity=.3)
    out += button(s, T if chosen else t, 'primary' if chosen else 'quiet', 14, h - 100, w - 28, 88)
    out += row(s, ['Play', ('icon-voucher', 1.4) if voucher else ('icon-coin', 1.15), buy_in], middle, h - 48, 31, T['on'] if chosen else t['text'])
    if voucher:
        out += badge(s, w - 24, h - 96, voucher, 26, (t['raised'], t['deep']))
    return out + ''.join(seal(s, icon, 40 if icon == 'icon-hat' else w - 40, 40) for icon in marks)


def world(s, t, p, x, y, name_y, gap):
    """Name, tabs, tables, arrows and dots; x and y are the middle of the tables."""
    out = ribbon(s, t, x - 200, name_y - 44, 400, 88) + text(p['rank'].capitalize(), x, name_y + 16, 46, TITLE, 'Bold', 'middle') + tabs(s, t, x, y - 392, special=p['jokers'])
    out += at(x, y, halo(s, 0, 0, 300, .3), scale=(.9, 1.25))
    for i, table in enumerate(p['tables']):
        k = i - len(p['tables']) // 2
        offset = k * (TILE_W + gap) + ((k > 0) - (k < 0)) * TILE_W * (CHOSEN - 1) / 2
        out += at(x + offset, y, at(-TILE_W / 2, -TILE_H / 2, tile(s, p['rank'], chosen=k == 0, **table)), scale=CHOSEN if k == 0 else 1)
    index = list(RANKS).index(p['rank'])
    return out + dots(t, x, y + 318, 7, index) + (round_button(s, t, 'arrow-left', x - 184, y + 316, 34) if index else '') + round_button(s, t, 'arrow-right', x + 184, y + 316, 34)


# The two columns

def quiet_plate(s, t, x, y, h, colour=None):
    """The columns are darker than the room and have no rim, so that the tables stay the subject."""
    edge = box(x, y, COLUMN, h, 28)
    out = path(edge, mix(t['night'], '#000000', .2), opacity=.72) + path(edge, 'none', stroke=t['soft'], stroke_width=2, opacity=.16)
    return out + (path(edge, s.glow(x + COLUMN / 2, y + h * .3, h * .72, (colour, 0, .62), (colour, 1, .08))) if colour else '')


def bonus_panel(s, t, x, y, bonuses, count):
    """Four rows of 94; a waiting daily bonus takes two."""
    out, top = quiet_plate(s, t, x, y, 392), y + 8
    for i, (icon, name, value, state) in enumerate(bonuses):
        h = 188 if state == 'daily' else 94
        if state in ('ready', 'daily'):
            out += path(box(x + 8, top, COLUMN - 16, h - 4, 21), s.down(t['raised'], t['panel']), stroke=t['line'], stroke_width=2.5)
        elif i and bonuses[i - 1][3] not in ('ready', 'daily'):
            out += rule(t, x + 20, top - 1, COLUMN - 40)
        if state == 'daily':
            out += halo(s, x + 112, top + 72, 70) + s.art(icon, x + 112, top + 72, 108, centre=True) + text(name, x + 112, top + 162, 30, t['text'], 'Bold', 'middle')
        else:
            out += s.art(icon, x + 48, top + 45, 52, centre=True) + text(name, x + 86, top + 38, 26, t['text'] if state == 'ready' else t['soft'], 'Medium')
            out += text(value, x + 86, top + 72, 26, t['soft'], 'SemiBold') if state == 'waits' else coins(s, value, x + 84, top + 72, 28, t['text'], 'left')
        if state == 'double':
            out += text('x2', x + 206, top + 72, 26, t['accent'][0], 'Bold', 'right')
        top += h
    return out + (badge(s, x + COLUMN - 10, y + 8, count, 26) if count else '')


def carousel(s, t, x, y, title, icon, pages):
    """A page of 378 x 538, scaled to the column."""
    m = x + COLUMN / 2
    out = quiet_plate(s, t, x, y, 319, '#14636F') + s.art(icon, m, y + (100 if pages else 116), 120, centre=True) + lines(s, title, m, y + (212 if pages else 232), 30, t['text'], 'SemiBold', gap=1.2)
    return out + (dots(t, m, y + 292, pages, 0, 24, 5.5) if pages else '')


def banner(s, t, x, y, units, icon, title, time, colour):
    """One, two or three units of 170 high."""
    h, m = units * 186 - 16, x + COLUMN / 2
    out = quiet_plate(s, t, x, y, h, colour)
    if units == 1:
        return out + s.art(icon, m, y + 52, 68, centre=True) + text(title[0], m, y + 118, 28, t['text'], 'SemiBold', 'middle') + text(time, m, y + 150, 26, t['soft'], 'Medium', 'middle')
    return out + s.art(icon, m, y + 112, 128, centre=True) + lines(s, title, m, y + 232, 32, t['text'], 'SemiBold', gap=1.2) + text(time, m, y + h - 36, 26, t['soft'], 'Medium', 'middle')


# Footer

def footer_button(s, t, x, y, icon, name, count=None, progress=None, note=None, lock=None, off=None, new=False, momentum=None, ends_in=None, collect=False):
    """x is its middle, y the upper edge of the shelf. One mark at the picture's foot, one in each upper corner."""
    dim, marked = lock or off, progress or note or lock or off or ends_in or collect
    out = halo(s, x, y + 52, 76, .6) if collect else ''
    out += tag('ellipse', cx=x, cy=y + 97, rx=44, ry=7, fill='#000000', opacity=.35) + s.art(icon, x, y + (47 if marked else 56), 80 if marked else 88, centre=True, opacity=.5 if dim else None)
    out += words(x, y + 146, name, 26, ON_WOOD if dim else TITLE, 'SemiBold', 'middle')
    if progress:
        out += path(box(x - 76, y + 82, 152, 36, 18), t['night'], stroke=t['line'], stroke_width=2, stroke_opacity=.6) + rect(x - 66, y + 93, 66, 14, 7, t['soft'], opacity=.25) + rect(x - 66, y + 93, 66 * progress[0], 14, 7, s.down(*t['accent'][:2]))
        out += text(progress[1], x + 37, y + 109.5, 26, t['text'], 'Bold', 'middle')
    if lock or off or note:
        out += note_plate(s, t, x, y + 100, [('icon-lock', 1), lock] if lock else [off] if off else note, t['soft'] if off else None)
    if ends_in:
        out += path(box(x - 74, y + 52, 148, 66, 18), t['night'], stroke=t['line'], stroke_width=2, stroke_opacity=.6) + lines(s, ['ENDS IN:', ends_in], x, y + 80, 26, t['text'], 'SemiBold', gap=1.12)
    if collect:
        out += pill(s, x, y + 99, 'Collect', 26)
    if new:
        out += badge(s, x - 54, y + 30, 'New', 26, TAGS['green'])
    if momentum:
        out += pill(s, x - 56, y + 30, momentum, 26)
    return out + (badge(s, x + 50, y + 30, count, 26) if count else '')


def shelf(s, t, y, width):
    grain = ''.join(f'M0 {y + q}C{width * .3} {y + q + 5} {width * .7} {y + q - 5} {width} {y + q + 2}' for q in range(14, SHELF, 9))
    return (rect(0, y, width, SHELF, 0, s.down('#7A482C', ('#552F1B', .3), '#351B0D')) + path(grain, 'none', stroke='#2A140A', stroke_width=1.6, opacity=.35)
            + rect(0, y - 4, width, 5, 0, s.down(*t['accent'])) + rect(0, y + 1, width, 7, 0, '#000000', opacity=.3))


def footer(s, t, y, width, buttons):
    """The features in the middle; the game room stands to their left, inviting and the wardrobe to their right."""
    step, apart, n = 180, 36, len(buttons)
    out = shelf(s, t, y, width)
    for i, b in enumerate(buttons):
        out += footer_button(s, t, width / 2 + (i - (n - 1) / 2) * step + apart * ((i >= n - 2) - (i == 0)), y, **b)
    out += ''.join(rect(width / 2 + (i - n / 2) * step + side * apart / 2 - 1, y + 32, 2, 104, 0, t['line'], opacity=.3) for i, side in ((1, -1), (n - 2, 1)))
    return out + panel(s, t, width - 80, y + 34, 120, 92) + s.art('lobby-apps', width - 38, y + 80, 52, centre=True)


GAME_ROOM = dict(icon='footer-game-room', name='Jokers Room', off='Closed')
INVITE = dict(icon='footer-invite', name='free coins', note=[('icon-coin', 1.1), '5K'])
REGULAR = dict(
    level='16', progress=.62, coins='212,480', gems='145', new_items='2', rank='champion', jokers=True, count='1',
    tables=[dict(cards='spades-7 hearts-7 clubs-7', buy_in='5K', target='20 Pt', factor='2x', rewards=[('icon-pack', '1')], voucher='2'),
            dict(cards='diamonds-8 diamonds-9 diamonds-10', buy_in='10K', name='Wild', per_point='50', rewards=[('icon-pack', '1'), ('icon-quest', '2x')], marks=['icon-mission']),
            dict(cards='hearts-jack hearts-queen hearts-king', buy_in='20K', target='20 Pt', factor='3x', rewards=[('icon-pack', '2'), ('icon-quest', '3x')], marks=['icon-mission', 'icon-hat']),
            dict(cards='spades-king diamonds-king clubs-king', buy_in='30K', target='20 Pt', factor='5x', rewards=[('icon-pack', '3'), ('icon-quest', '4x')], marks=['icon-mission', 'icon-hat']),
            dict(cards='spades-ace hearts-ace clubs-ace', buy_in='50K', locked='Level 20')],
    bonuses=[('lobby-hourly', 'Hourly', '500', 'ready'), ('icon-gift', 'Daily', '07:12:45', 'waits'), ('lobby-video', 'Video', '250', ''), ('icon-friends', 'Invite', '5K', 'double')],
    carousel=(['Table of', 'the day'], 'icon-cards', 3),
    banners=[(2, 'mission-coins', ['Weekend', 'sale'], '31:12:45', '#7C2133'), (1, 'icon-trophy', ['Top contest'], '00:18:20', '#24538C'), (1, 'icon-gift', ['A gift for you'], '05:40:02', '#14636F')],
    footer=[GAME_ROOM, dict(icon='icon-mission', name='Missions', count='1', progress=(.67, '2/3')), dict(icon='icon-quest', name='Quests', progress=(.4, '40%')), dict(icon='icon-trophy', name='Contests'),
            dict(icon='footer-album', name='Album', count='3', note=['52:10:08']), dict(icon='footer-challenge', name='Challenge'), dict(icon='footer-mini-game', name='Mini Game'), INVITE, dict(icon='footer-avatar', name='Avatar Creator', count='2')])
NEWCOMER = dict(
    level='1', progress=0, coins='5,000', piggy_lock='lvl 9', rank='beginners', jokers=False, count='2',
    tables=[dict(cards='spades-2 hearts-2 clubs-2', buy_in='100', target='20 Pt', factor='2x'), dict(cards='hearts-3 hearts-4 hearts-5', buy_in='250', target='20 Pt', factor='2x'),
            dict(cards='hearts-jack hearts-queen hearts-king', buy_in='500', target='20 Pt', factor='3x'), dict(cards='spades-king diamonds-king clubs-king', buy_in='750', locked='Level 2'),
            dict(cards='spades-ace hearts-ace clubs-ace', buy_in='1K', locked='Level 3')],
    bonuses=[('icon-gift', 'Daily bonus', '', 'daily'), ('lobby-video', 'Video', '250', ''), ('icon-friends', 'Invite', '5K', '')],
    carousel=(['How to', 'play'], 'menu-rules', 0),
    banners=[(2, 'mission-coins', ['Starter', 'offer'], '47:58:12', '#7C2133')],
    footer=[GAME_ROOM, dict(icon='icon-mission', name='Missions', lock='lvl 3'), dict(icon='icon-quest', name='Quests', lock='LVL 8'), dict(icon='icon-trophy', name='Contests', lock='LVL 10'), INVITE, dict(icon='footer-avatar', name='Avatar Creator')])


def lobby_parts(s, p, width=1920, height=1080):
    """Header and footer hold to their edges, the columns to the sides; the world stays in the middle."""
    t, down = T, (height - 1080) / 2
    out = at(width / 2, height / 2, s.art('room-kavrels', 0, 0, centre=True), scale=max(width / 1920, height / 1080))
    out += world(s, t, p, width / 2, 548 + down, 76 + down * .9, 22 + (width - 1920) / 15) + lobby_header(s, t, width, p)
    top = 160 + down
    out += bonus_panel(s, t, MARGIN, top, p['bonuses'], p['count']) + carousel(s, t, MARGIN, top + COLUMN_HEIGHT - 319, *p['carousel'])
    for units, *content in p['banners']:
        out += banner(s, t, width - MARGIN - COLUMN, top, units, *content)
        top += units * 186
    return out + footer(s, t, height - SHELF, width, p['footer'])


def lobby_of(p, dim=0):
    s = Svg(1920, 1080)
    return s.add(lobby_parts(s, p), rect(0, 0, 1920, 1080, 0, T['night'], opacity=dim))


def shapes():
    """The lobby in a high and in a wide window, and the states of a footer button."""
    s = backdrop(.75)
    for x, width, height, k, name in ((32, 1920, 1440, .35, '4:3'), (728, 2520, 1080, .46, '21:9')):
        y = 276 - height * k / 2
        edge = box(x, y, width * k, height * k, 12)
        s.add(group(at(x, y, lobby_parts(s, REGULAR, width, height), scale=k), clip_path=s.clip(edge)), path(edge, 'none', stroke=T['line'], stroke_width=2), caption(f'{name}, {width} × {height}', x + width * k / 2, 566))
    notes = ('Header and footer hold to their edges, the two columns to the sides. Nothing changes its size.', 'A high window gives the world\'s name a line of its own; a wide one moves the tables apart, from 22 to 62.')
    s.add(lines(s, notes, 960, 646, 30, T['text'], gap=1.5), shelf(s, T, 800, 1920), caption('States of a footer button, in its own size', 960, 770))
    states = (('running', {}), ('locked', dict(lock='LVL 17')), ('coming soon', dict(off='Soon')), ('closed', dict(off='Closed')), ('ended', dict(off='Ended')), ('new', dict(new=True)),
              ('bar, counter', dict(progress=(.4, '40%'), count='2')), ('momentum', dict(progress=(.8, '80%'), momentum='3x')), ('countdown', dict(ends_in='07:12:45')), ('to collect', dict(collect=True)))
    for i, (name, state) in enumerate(states):
        x = 114 + i * 188
        s.add(footer_button(s, T, x, 800, 'icon-event', 'Event', **state), caption(name, x, 1012))
    return s


def tile_kinds():
    s = backdrop()
    packs = [('icon-pack', '2')]
    kinds = (('by points', dict(target='20 Pt', factor='2x')), ('by rounds', dict(target='3 Rd', factor='1.5x')), ('turbo', dict(name='Turbo', target='turbo', factor='3x')), ('coins for points', dict(name='Wild', per_point='50')),
             ('Contract', dict(name='Contract', target='5 Rd')), ('wild, kavrels', dict(name='Wild', target='40 Pt', factor='4x', wild=True)), ('wild, packs', dict(name='Wild', target='40 Pt', factor='5x', wild=True, rewards=packs)),
             ('voucher', dict(target='20 Pt', factor='2x', voucher='2')), ('packs, quest', dict(target='20 Pt', factor='2x', rewards=[*packs, ('icon-quest', '3x')])), ('packs, event', dict(target='20 Pt', factor='3x', rewards=[*packs, ('icon-event', '2x')])),
             ('contest, mission', dict(target='20 Pt', factor='3x', marks=['icon-hat', 'icon-mission'])), ('balance too high', dict(locked=True, capped=True)), ('level too low', dict(locked='Level 40')), ('not open yet', dict(locked='Upcoming')))
    for i, (word, kind) in enumerate(kinds):
        rank, x, y = list(RANKS)[i % 7], 28 + i % 7 * 270, 24 + i // 7 * 528
        cards = ' '.join(f'{name}-{CARDS[rank]}' for name in ('spades', 'hearts', 'clubs'))
        s.add(at(x, y, tile(s, rank, cards, ('500', '1K', '2.5K', '5K', '10K', '25K', '50K')[i % 7], **kind)), caption(word, x + TILE_W / 2, y + 502))
    return s


# At the table

STRIP_X, STRIP_Y, STRIP_W, STRIP_H = 1368, 112, 472, 116
CONTEST_Y, CONTEST_W, CONTEST_H = 376, 376, 448
FEATURES = (('icon-event', '35/50', .7, '2x', 'Fortune Chests', 'Knock: 5, Gin: 10'), ('icon-quest', '40%', .4, '3x', 'River Cruise', 'Stage 2'), ('icon-mission', '2/3', .67, None, 'Win 3 games', '500 tables & above'))


def strip(s, t):
    """Closed: timed event, quest and mission at the upper right; the two banners on the rim."""
    out = ''
    for i, (icon, value, part, factor, *_) in enumerate(FEATURES):
        x, y = STRIP_X + i * 160, STRIP_Y
        out += soft(s, x, y + 8, 152, STRIP_H, 24, 10, .35) + panel(s, t, x, y, 152, STRIP_H, 24) + s.art(icon, x + 36, y + 44, 48, centre=True) + text(value, x + 102, y + 58, 26, t['text'], 'Bold', 'middle') + bar(s, t, x + 14, y + 78, 124, part, 24)
        out += pill(s, x + 104, y + 4, factor, 26) if factor else ''
    for x, icon, colour in ((272, 'mission-coins', '#8E1F30'), (376, 'icon-gift', '#14636F')):
        out += path(disc(x, 55, 42), '#000000', opacity=.4) + path(disc(x, 50, 42), s.down(colour, mix(colour, '#000000', .45))) + circle(x, 50, 40.5, 'none', stroke=t['line'], stroke_width=3) + s.art(icon, x, 49, 56, centre=True)
    return out


def open_panel(s, t, x, y, icon, value, part, factor, title, note):
    """Open, a panel takes the whole strip, and the other two slide up."""
    out = soft(s, x, y + 8, STRIP_W, STRIP_H, 24, 10, .35) + panel(s, t, x, y, STRIP_W, STRIP_H, 24) + s.art(icon, x + 50, y + 58, 72, centre=True)
    out += text(title, x + 98, y + 37, 28, t['text'], 'Bold') + text(note, x + 98, y + 68, 26, t['soft'], 'Medium') + bar(s, t, x + 96, y + 81, 256, part, 24) + text(value, x + STRIP_W - 18, y + 102, 26, t['accent'][0], 'Bold', 'right')
    return out + (pill(s, x + STRIP_W - 46, y + 34, factor, 26) if factor else text('07:12:45', x + STRIP_W - 18, y + 37, 26, t['soft'], 'Medium', 'right'))


def contest_tab(s, t, rank):
    """What stays at the left edge while the contest panel is away."""
    y = 664
    return soft(s, -30, y + 8, 134, 124, 24, 10, .35) + panel(s, t, -30, y, 134, 124, 24) + s.art('icon-trophy', 52, y + 44, 64, centre=True) + pill(s, 52, y + 96, rank, 26)


def contest_panel(s, t, x, y, page, buttons):
    """Pool and time above, buttons below, one page of 240 between them."""
    w, h = CONTEST_W, CONTEST_H
    hidden = 0 if x else 32
    out = soft(s, x, y + 12, w, h, 28, 16, .5) + panel(s, t, x - hidden, y, w + hidden, h) + coins(s, '48,500', x + 20, y + 50, 38, t['accent'][0], 'left') + row(s, [('icon-clock', 1.1), '00:18:20'], x + 27, y + 88, 26, t['text'], 'SemiBold', 'left')
    out += round_button(s, t, 'arrow-left', x + w - 48, y + 52, 32) + page(s, t, x + 12, y + 106, w - 24)
    bw = (w - 24 + 8) / len(buttons)
    return out + ''.join(action(s, t, 'quiet', word, x + 12 + i * bw, y + h - 92, bw - 8, 82, 26) for i, word in enumerate(buttons))


def ranks_page(players):
    def page(s, t, x, y, w):
        out = ''
        for i, (rank, who, name, move) in enumerate(players):
            top, own = y + i * 81, who == 'you'
            out += paper(s, x, top, w, 72, 18) if own else path(box(x, top, w, 75, 18), t['night'], opacity=.6)
            ink = ON_PAPER if own else t['text']
            out += s.art('contest-trophy-' + ('gold', 'silver', 'bronze')[rank - 1], x + 44, top + 37, 62, centre=True) if rank < 4 else text(str(rank), x + 36, top + 48, 32, ink, 'Bold', 'middle')
            out += s.art('contest-' + move, x + 73, top + 37, 28, centre=True) if move else ''
            out += portrait(s, t, who, x + 124, top + 37, 28, False) + (row(s, [('icon-trophy',), name], x + 166, top + 48, 30, ink, align='left') if name[0].isdigit() else text(name, x + 168, top + 48, 30, ink, 'Bold'))
        return out
    return page


def intro_page(s, t, x, y, w):
    return path(box(x, y, w, 237, 18), t['night'], opacity=.6) + portrait(s, t, 'you', x + w / 2, y + 92, 68) + text('play 1 game to enter', x + w / 2, y + 208, 30, t['text'], 'Bold', 'middle')


def info_page(s, t, x, y, w):
    out = path(box(x, y, w, 237, 18), t['night'], opacity=.6) + rule(t, x + 20, y + 136, w - 40)
    for i, (name, factor) in enumerate((('Win', '2x'), ('Lose', '1x'))):
        out += text(name, x + 24, y + 54 + i * 56, 30, t['text'], 'Bold') + row(s, [('Entry', t['soft'], 28, 'Medium'), factor], x + w - 24, y + 54 + i * 56, 40, t['accent'][0], align='right')
    return out + lines(s, ['Play WILD tables and', 'multiply your score'], x + w / 2, y + 178, 28, t['text'])


def multiplier_badge(s, x, y, size, factor, gold=True, lit=True):
    """x and y are the middle of its round field."""
    k = size / 192
    return (s.art('kavrels-badge-' + ('gold' if gold else 'grey'), x - 96 * k, y - 116 * k, size, opacity=None if lit else .3)
            + row(s, [factor, ('x', '#FFFFFF' if lit else '#454A49', max(26, 44 * k), 'Bold')], x, y + 24 * k, 66 * k, '#FFFFFF' if lit else '#454A49', gap=.02))


def table_full():
    t, s = T, Svg(1920, 1080)
    s.add(table(s, 'kavrels'), their_hand(s, 'back-2', 10), header(s, t, [('', 'Gin'), ('Round', '3'), ('TARGET:', '100Pt.'), ('Entry', '2,500')]))
    s.add(round_button(s, t, 'menu', 72, 58), round_button(s, t, 'chat', 1848, 58))
    s.add(player(s, t, 'mirela', '', '48', 100, 146, ''), text('Mirela', 242, 220, 34, t['text'], 'Bold'), player(s, t, 'you', '', '64', 100, 864, '', .68), text('Anouk', 262, 938, 34, t['text'], 'Bold'))
    s.add(place(s, t, 836, 470, 196), place(s, t, 1084, 470, 196), deck(s, t, 'back-1', '24', 836, 470, 196), playing_card(s, 'classic-diamonds-10', 1090, 470, 196, 5), playing_card(s, 'classic-clubs-jack', 1084, 468, 196, -1.5))
    hand = Fan(11, 1006, 884, 188, 80, 2400)
    s.add(*(hand.card(s, 'classic-' + n, i) for i, n in enumerate('spades-9 diamonds-9 clubs-9 hearts-5 hearts-6 hearts-7 hearts-8 clubs-ace diamonds-2 spades-3 diamonds-queen'.split())), hand.mark(s, 0, 2), hand.mark(s, 3, 6))
    x = 1562
    s.add(button(s, t, 'quiet', x, 656, 280, 92), row(s, [('icon-sort', 1.4), 'Sort'], x + 140, 712, 36, t['text']), soft(s, x, 776, 280, 236, 28, 12, .35), panel(s, t, x, 768, 280, 236))
    s.add(text('Deadwood', x + 22, 834, 26, t['soft'], 'Medium'), text('6/10', x + 260, 836, 42, t['text'], 'Bold', 'right'), action(s, t, 'primary', 'Knock', x + 14, 874, 252, 116, 42), multiplier_badge(s, 1784, 576, 136, '2'))
    s.add(strip(s, t), contest_panel(s, t, 0, CONTEST_Y, ranks_page([(11, 'tobias', '9,250', None), (12, 'you', '8,500', 'up'), (13, 'deniz', '7,750', 'down')]), ('Top 3', 'Prizes', 'Info')))
    y = CONTEST_Y + 224
    return s.add(path(f'M{CONTEST_W + 22} {y - 16}l-18 16l18 16Z', '#FBF5E5'), paper(s, CONTEST_W + 20, y - 58, 274, 116), lines(s, ['Reach rank 10', 'to qualify for a', 'coin prize.'], CONTEST_W + 157, y - 22, 26, ON_PAPER, 'SemiBold', gap=1.2))


def finished(name):
    """Another sketch as the ground of this one. make.py draws it first, into the folder in which it runs this."""
    with open(name + '.png', 'rb') as f:
        return f'<image width="1920" height="1080" xlink:href="data:image/png;base64,{base64.b64encode(f.read()).decode()}"/>'


def table_places():
    """The same places at the two other tables, and what is shown there when it is open."""
    s, k = backdrop(1), .475
    for x, name, brand in ((32, 'contract-table', 'brisko'), (976, 'tile-table', 'tessora')):
        edge = box(x, 24, 1920 * k, 1080 * k, 12)
        s.add(group(at(x, 24, finished(name), strip(s, THEMES[brand]), contest_tab(s, THEMES[brand], '12'), scale=k), clip_path=s.clip(edge)), path(edge, 'none', stroke=T['line'], stroke_width=2))
    for i, feature in enumerate(reversed(FEATURES)):
        s.add(open_panel(s, T, 32, 568 + i * 166, *feature))
    s.add(caption('Open: as wide as the strip', 260, 1058), contest_panel(s, T, 600, 568, intro_page, ('Prizes', 'Info')), caption('Before the first match', 788, 1058))
    s.add(contest_panel(s, T, 1056, 568, ranks_page([(1, 'mirela', 'Mirela', None), (2, 'you', 'Anouk', None), (3, 'tobias', 'Tobias', None)]), ('Prizes', 'Info')), caption('Names and points take turns', 1244, 1058))
    return s.add(contest_panel(s, T, 1512, 568, info_page, ('Back',)), caption('What a match brings', 1700, 1058))


# Menu, rules and settings

def menu(s, t):
    x, w = 1456, 464
    out = soft(s, x - 10, 0, w + 60, 1080, 0, 20, .6) + rect(x, 0, w, 1080, 0, s.down(t['raised'], (t['panel'], .25), t['deep'])) + rect(x, 0, 4, 1080, 0, s.down(*t['accent']))
    out += portrait(s, t, 'you', x + 76, 68, 46) + text('Anouk', x + 140, 81, 36, t['text'], 'Bold') + round_button(s, t, 'close', 1844, 68)
    entries = (('menu-profile', 'My Profile'), ('menu-invite', 'Invite Friends'), ('menu-code', 'Redeem Code'), ('menu-rules', 'How to Play'), ('icon-gear', 'Settings'), ('menu-apps', 'More Games'), ('menu-help', 'Help'), ('menu-support', 'Support'), ('menu-privacy', 'Privacy Policy'))
    for i, (icon, name) in enumerate(entries):
        y = 134 + i * 88
        out += (rule(t, x + 28, y, w - 56) if i % 3 == 0 else '') + (path(box(x + 16, y + 6, w - 32, 78, 20), t['night'], opacity=.5) if name == 'How to Play' else '')
        out += s.art(icon, x + 76, y + 45, 54, centre=True) + text(name, x + 140, y + 57, 34, t['text'], 'SemiBold')
    out += rule(t, x + 28, 926, w - 56)
    for i, icon in enumerate(('clips', 'people', 'photos', 'music')):
        m = x + 76 + i * 104
        out += circle(m, 978, 37, t['night'], stroke=t['line'], stroke_width=2, stroke_opacity=.6) + s.art('menu-' + icon, m, 978, 44, centre=True)
    return out + text('Version 1.4.0', x + w / 2, 1058, 26, t['soft'], 'Medium', 'middle')


def groups(s, t, hands, x, y, w, step, gap):
    """Groups of cards, centred on x, each with a word below; melds wear the gold line."""
    widths = [w + step * (len(cards.split()) - 1) for cards, *_ in hands]
    x -= (sum(widths) + gap * (len(hands) - 1)) / 2
    out = ''
    for (cards, word, is_meld), width in zip(hands, widths):
        out += meld(s, [c if c.startswith('back') else 'classic-' + c for c in cards.split()], x, y, w, step) + (stroke(f'M{num(x + 6)} {num(y - 16)}h{num(width - 12)}', '#FFD873', 8) if is_meld else '')
        out += note_plate(s, t, x + width / 2, y + w * CARD + 32, [word], t['accent'][0] if is_meld else None)
        x += width + gap
    return out


def kavrels_diagram(s, t, x, y, k):
    gaps = ('under 10', '10 to 29', '30 or more')
    return ''.join(multiplier_badge(s, x + (i - 1) * 176 * k, y + (88 - i * 8) * k, (124 + i * 20) * k, factor) + note_plate(s, t, x + (i - 1) * 176 * k, y + 100 * CARD * k + 32, [gaps[i]]) for i, factor in enumerate('123'))


def cards_diagram(*hands, step=.5, w=100, gap=36):
    return lambda s, t, x, y, k: groups(s, t, hands, x, y + (100 - w) * k * CARD / 2, w * k, w * k * step, gap * k)


RULES = (
    ('Make melds', ['A set is three or four cards of one rank.', 'A run is three or more of a suit in a row.'], cards_diagram(('spades-9 diamonds-9 clubs-9', 'Set', True), ('hearts-5 hearts-6 hearts-7 hearts-8', 'Run', True))),
    ('Draw and discard', ['Take a card from the deck or the pile,', 'then lay one of yours on the pile.'], cards_diagram(('back-1 back-1 back-1', 'Deck', False), ('spades-4 diamonds-10 clubs-jack', 'Pile', False), step=.06, gap=64)),
    ('Knock', ['Cards outside melds are deadwood.', 'With 10 points or less you may knock.'], cards_diagram(('clubs-10 clubs-jack clubs-queen clubs-king', 'Meld', True), ('hearts-ace diamonds-2 spades-3', 'Deadwood 6', False))),
    ('Go Gin', ['All ten cards in melds, no deadwood:', 'that is Gin, and it earns a bonus.'], cards_diagram(('spades-4 hearts-4 clubs-4', 'Set', True), ('clubs-7 clubs-8 clubs-9', 'Run', True), ('hearts-9 hearts-10 hearts-jack hearts-queen', 'Run', True), step=.32, w=88, gap=20)),
    ('Count the round', ['The lower deadwood wins the difference.', 'Beating the knocker earns a bonus.'], cards_diagram(('hearts-ace diamonds-2 spades-3', 'You: 6', False), ('clubs-4 hearts-6 spades-king', 'Rival: 20', False))),
    ('Win kavrels', ['The wider your lead at the end,', 'the higher your multiplier.'], kavrels_diagram))


def rule_page(s, t, x, y, w, h, page, k, size):
    """A diagram on felt, its heading and two lines."""
    title, sentences, diagram = RULES[page]
    m = x + w / 2
    out = path(box(x, y, w, h, 20), s.glow(m, y + h / 2, w * .62, *t['felt']), stroke=t['line'], stroke_width=2, stroke_opacity=.6) + diagram(s, t, m, y + (h - 100 * CARD * k - 22) / 2, k)
    return out + text(title, m, y + h + size * 1.95, size * 1.3, t['accent'][0], 'Bold', 'middle') + lines(s, sentences, m, y + h + size * 3.55, size, t['text'])


def menu_and_rules():
    t, s = T, backdrop()
    x, y, w, h = 104, 120, 1240, 860
    s.add(menu(s, t), dialog(s, t, x, y, w, h, 'How to Play'), rule_page(s, t, x + 136, y + 88, w - 272, 420, 2, 1.8, 34))
    return s.add(round_button(s, t, 'arrow-left', x + 76, y + 298), round_button(s, t, 'arrow-right', x + w - 76, y + 298), dots(t, x + w / 2, y + h - 84, len(RULES), 2), action(s, t, 'quiet', 'Read more', x + w - 300, y + h - 128, 256))


def rule_pages():
    s = backdrop()
    for page in range(len(RULES)):
        x, y = 24 + page % 3 * 632, 24 + page // 3 * 528
        s.add(soft(s, x, y + 10, 608, 504, 28, 14, .5), panel(s, T, x, y, 608, 504), rule_page(s, T, x + 16, y + 16, 576, 290, page, 1.02, 27), dots(T, x + 304, y + 474, len(RULES), page, 24, 5.5))
    return s


def settings():
    t, s = T, lobby_of(REGULAR, .8)
    w, h = 1322, 780
    x, y = 960 - w / 2, 170
    s.add(dialog(s, t, x, y, w, h, 'Settings'))
    for i, (icon, name, value) in enumerate((('icon-sound', 'Sound', .8), ('menu-music', 'Music', .4), ('menu-bell', 'Notifications', None))):
        top = y + 80 + i * 104
        s.add(button(s, t, 'quiet', x + 64, top, 96, 92) if value else '', s.art(icon, x + 112, top + 43, 56, centre=True), text(name, x + 192, top + 56, 36, t['text'], 'SemiBold'))
        s.add(slider(s, t, x + 520, top, w - 584, value) if value else toggle(s, t, x + w - 208, top))
    s.add(rule(t, x + 64, y + 404, w - 128))
    for i, letter in enumerate('fG'):
        top = y + 428 + i * 108
        s.add(circle(x + 112, top + 44, 38, t['night'], stroke=t['soft'], stroke_width=3, stroke_opacity=.6), text(letter, x + 112, top + 58, 40, t['text'], 'Bold', 'middle'), action(s, t, 'quiet' if i else 'primary', 'Connect', x + w - 364, top, 300, 92, 36))
    s.add(text('Sign in with Facebook', x + 192, y + 466, 34, t['text'], 'SemiBold'), row(s, ['& get', ('10,000', '#E9C063', 30, 'Bold'), 'free coins!'], x + 192, y + 504, 30, t['soft'], 'Medium', 'left'), s.art('icon-gift', x + w - 364, y + 444, 64, centre=True, turn=-10))
    s.add(text('Sign in with Google', x + 192, y + 592, 34, t['text'], 'SemiBold'), rule(t, x + 64, y + 654, w - 128), text('User ID: 7F3K-92QD', x + 64, y + 718, 28, t['soft'], 'Medium'))
    for word, right in (('Privacy Policy', x + w - 340), ('Delete Account', x + w - 64)):
        width = text_width(word, 28, 'SemiBold')
        s.add(text(word, right, y + 718, 28, t['text'], 'SemiBold', 'right'), rect(right - width, y + 728, width, 2, 0, t['soft'], opacity=.6))
    return s


PICTURES = {'lobby-full': lambda: lobby_of(REGULAR), 'lobby-new': lambda: lobby_of(NEWCOMER), 'lobby-shapes': shapes, 'lobby-tiles': tile_kinds, 'table-full': table_full, 'table-places': table_places,
            'menu-and-rules': menu_and_rules, 'menu-rule-pages': rule_pages, 'menu-settings': settings}
