"""The rewards of a match, daily missions and contests."""
import random
from creator import anybody, medal
from lobby_screens import *

GREY = '#999999'
PLACES = (('gold', '#F1C763'), ('silver', '#DBE2E9'), ('bronze', '#D69871'))


def trough(t, x, y, w, h, r=18):
    return path(box(x, y, w, h, r), mix(t['night'], t['deep'], .4))


def scroll_bar(t, x, y, w, h, part):
    return rect(x, y, w, h, 6, t['night']) + rect(x, y, w * part if w > h else w, h if w > h else h * part, 6, t['soft'], opacity=.4)


def rays(s, x, y, far, edge):
    return group(beams(s, x, y, far, 18, '#FFDF8A', .36), halo(s, x, y, far * .5, .5), clip_path=s.clip(edge))


# Rewards of a match

def segmented_bar(s, t, x, y, w, thresholds, factors, gap, won=True, size=168):
    """Lies on paper, where the badges that are not lit can still be read. x and y are the bar's upper left corner."""
    n, h = len(thresholds), 40
    segment = next((i for i, end in enumerate(thresholds) if gap < end), n - 1)
    start = thresholds[segment - 1] if segment else 0
    reached = w * (segment + min(1, (gap - start) / (thresholds[segment] - start))) / n
    out = path(box(x, y, w, h, h / 2), s.down('#2B2114', '#4A3B26')) + fill(s, t | dict(accent=LEVEL if won else ('#C9D3DC', '#8A95A0', '#5F6A75')), x + 4, y + 4, reached - 4, h - 8)
    for i, factor in enumerate(factors):
        if i:
            out += rect(x + w * i / n - 2.5, y - 10, 5, h + 10, 2.5, s.down(*t['accent'][1:])) + text(str(thresholds[i - 1]), x + w * i / n, y - 20, 28, SECOND, 'Bold', 'middle')
        q = size * .9 ** (n - 1 - i)
        m, top = x + w * (i + .5) / n, y - 14 - q * .4
        out = (halo(s, m, top, q * .66, .9, '#FFC94A') if i == segment and won else '') + out + multiplier_badge(s, m, top, q, factor, won, i == segment)
    return out + s.art('kavrels-counter', x + reached - 36, y + h - 2, 72) + text(str(gap), x + reached, y + h + 43, 32, '#FFFFFF', 'Bold', 'middle')


def kavrels_summary(s, t, x, y, w, h):
    m = x + w / 2
    out = frame(s, t, x, y, w, h, 'Kavrels')
    for who, name, points, cx in (('you', 'You', '112', m - 400), ('mirela', 'Rival', '74', m - 20)):
        out += portrait(s, t, who, cx - 70, y + 100, 42) + text(points, cx - 8, y + 108, 60, t['text'], 'Bold') + text(name, cx - 6, y + 140, 26, t['soft'], 'Medium')
    out += text('–', m - 208, y + 116, 56, t['soft'], 'Medium', 'middle') + text('=', m + 168, y + 118, 56, t['soft'], 'Medium', 'middle') + text('38', m + 256, y + 130, 84, t['accent'][0], 'Bold') + text('point gap', m + 380, y + 128, 28, t['soft'], 'Medium')
    return out + paper(s, x + 36, y + 164, w - 72, h - 202) + segmented_bar(s, t, x + 76, y + 380, w - 152, (10, 30, 50, 80), '1235', 38, size=188)


def points_summary(s, t, x, y, w, h):
    m = x + w / 2
    out = frame(s, t, x, y, w, h, 'Coins for points') + s.art('lobby-points', x + 92, y + 138, 104, centre=True)
    out += text('38 pt', m - 60, y + 142, 54, t['text'], 'Bold', 'middle') + text('point gap', m - 60, y + 180, 26, t['soft'], 'Medium', 'middle') + text('×', m + 56, y + 152, 52, t['soft'], 'Medium', 'middle')
    out += coins(s, '50', m + 176, y + 142, 54, t['text']) + text('per point', m + 176, y + 180, 26, t['soft'], 'Medium', 'middle')
    return out + trough(t, x + 36, y + 220, w - 72, h - 256, 20) + row(s, [('=', t['soft'], 68, 'Medium'), ('icon-coin', 1), '1,900'], m, y + 315, 76, t['accent'][0])


def awards(s, t, x, y, w, h):
    """The stamped badge, coins and experience, and what else the match has brought."""
    out = frame(s, t, x, y, w, h, 'You win!') + trough(t, x + 36, y + 72, w - 72, 132, 20) + coins(s, '57K', x + 64, y + 166, 76, t['accent'][0], 'left')
    out += at(x + w - 200, y + 140, multiplier_badge(s, 0, 0, 148, '3'), turn=10) + round_button(s, t, 'info', x + w - 82, y + 138, 30)
    cw = (w - 72 - 24) / 3
    for i, (icon, word, note) in enumerate((('level-star', '180', 'Experience'), ('icon-pack', '2', 'Packs'), ('icon-quest', '3x', 'Quest'))):
        left = x + 36 + i * (cw + 12)
        out += cell(s, t, left, y + 220, cw, h - 256) + row(s, [(icon, 1.7), word], left + cw / 2, y + 282, 36, t['text']) + text(note, left + cw / 2, y + h - 56, 26, t['soft'], 'Medium', 'middle')
    return out


def level_up(s, t, x, y, w, h):
    m, cy = x + w / 2, y + 276
    out = soft(s, x, y + 18, w, h, 28, 22, .6) + popup(s, t, x, y, w, h) + rays(s, m, cy, 520, box(x + 5, y + 5, w - 10, h - 10, 23)) + ribbon(s, t, m - 200, y - 44, 400, 100) + text('Level up!', m, y + 26, 56, '#FFE7A0', 'Bold', 'middle')
    out += ''.join(at(m, cy - 184, s.art('level-laurel', -244, 0, 200), scale=(side, 1)) for side in (1, -1)) + s.art('level-shield', m, cy, 380, centre=True) + words(m, cy + 44, '17', 148, '#FFFFFF', 'Bold', 'middle')
    return out + trough(t, x + 36, y + h - 160, w - 72, 124, 20) + coins(s, '12,500', m, y + h - 75, 64, t['accent'][0])


def video_offer(s, t, x, y, w, h):
    """Follows the level's bonus, once its coins have flown."""
    m = x + w / 2
    out = soft(s, x, y + 10, w, h, 28, 14, .5) + panel(s, t, x, y, w, h) + text('Watch a video for more coins', m, y + 52, 30, t['text'], 'Medium', 'middle')
    out += button(s, t, 'primary', x + 36, y + 74, w - 72, 100) + row(s, [('lobby-video', 1.45), 'Watch', ('icon-coin', 1.1), '2.5K'], m, y + 136, 40, t['on'])
    return out + action(s, t, 'quiet', 'No Thanks', m - 140, y + 188, 280)


def match_rewards():
    s = backdrop()
    return s.add(kavrels_summary(s, T, 32, 56, 1256, 530), points_summary(s, T, 32, 656, 600, 392), awards(s, T, 664, 656, 624, 392), level_up(s, T, 1320, 56, 568, 672), video_offer(s, T, 1320, 758, 568, 296))


# Daily missions

def challenge_card(s, t, x, y, state, icon, title, tables='', progress=(0, ''), prize='', extra=None):
    """300 x 556: active, complete, collected, locked or super."""
    w, h = 300, 556
    m, light = x + w / 2, state in ('active', 'complete')
    out = soft(s, x, y + 10, w, h, 24, 12, .45)
    if state in ('complete', 'super'):
        out += path(box(x - 6, y - 6, w + 12, h + 12, 30), s.down(*t['accent']))
    out += path(box(x, y, w, h, 24), s.down('#FFFDF5', '#F3E7CB') if light else s.down('#8E1F30', '#47101D') if state == 'super' else t['night'])
    if light:
        out += path(box(x + 8, y + 8, w - 16, 152, 18), s.glow(m, y + 84, 190, *t['felt']))
    elif state != 'super':
        out += path(box(x + 1, y + 1, w - 2, h - 2, 23), 'none', stroke=t['soft'], stroke_width=2, opacity=.3)
    ink, second = (ON_PAPER, SECOND) if light else (t['text'], '#F3D2CC') if state == 'super' else (t['soft'], t['soft'])
    out += (halo(s, m, y + 88, 84, .6) if state in ('complete', 'super') else '') + s.art(icon, m, y + 86, 124, centre=True, opacity=.4 if state in ('locked', 'collected') else None)
    out += lines(s, title, m, y + (206 if len(title) > 1 else 224), 32, ink, 'Bold', gap=1.15)
    if state == 'collected':
        return out + s.art('mission-done', m, y + 372, 148, centre=True) + text('Collected', m, y + 508, 30, t['soft'], 'SemiBold', 'middle')
    out += row(s, [('icon-coin',), prize] + ([('  ', ink, 20, 'Bold'), (extra[0], 1.4), extra[1]] if extra else []), m, y + 414, 38, t['accent'][0] if state == 'super' else ink)
    if state == 'locked':
        return out + s.art('icon-lock', m, y + 312, 88, centre=True) + text('Locked', m, y + 508, 30, t['soft'], 'SemiBold', 'middle')
    out += text(tables, m, y + 282, 26, second, 'Medium', 'middle') + bar(s, t, x + 24, y + 306, w - 64 - text_width(progress[1], 28, 'Bold'), progress[0], 28) + text(progress[1], x + w - 24, y + 330, 28, ink, 'Bold', 'right') + rect(x + 24, y + 358, w - 48, 2, 0, second, opacity=.2)
    return out + action(s, THEMES['brisko'] if state == 'super' else t, 'primary' if state == 'complete' else 'quiet', 'Collect' if state == 'complete' else 'Play', x + 20, y + h - 108, w - 40, 92, 36)


def missions():
    t, s = T, backdrop()
    x, y, w, h = 32, 64, 1376, 780
    s.add(dialog(s, t, x, y, w, h, 'Daily Missions'), fan(s, ['joker-2', 'joker-1'], x + 112, y + 44, 96, 20, .56), text('Each challenge opens the next', x + 232, y + 112, 30, t['text'], 'Medium'))
    s.add(row(s, [('icon-clock', 1.25), ('Ends in', t['soft'], 30, 'Medium'), '07:12:45'], x + w - 96, y + 112, 34, t['text'], align='right'))
    cards = (('collected', 'mission-play', ['Play 3 games']), ('complete', 'mission-gin', ['Win 2 rounds', 'with Gin'], '500 tables & above', (1, '2/2'), '1.5K'),
             ('active', 'mission-win', ['Win 3 games'], '500 tables & above', (.67, '2/3'), '2K', ('icon-pack', '1')), ('locked', 'mission-coins', ['Earn 10K coins'], '', (0, ''), '2.5K'))
    s.add(*(challenge_card(s, t, x + 49 + i * 326, y + 152, *card) for i, card in enumerate(cards)), scroll_bar(t, x + 49, y + h - 48, w - 98, 12, .8))
    # when all are collected
    y, h = 884, 164
    s.add(soft(s, x, y + 10, w, h, 28, 14, .5), panel(s, t, x, y, w, h), s.art('mission-done', x + 108, y + 82, 116, centre=True), text('All done for today!', x + 196, y + 78, 42, t['text'], 'Bold'), text('Come back for new challenges.', x + 196, y + 122, 30, t['soft'], 'Medium'))
    s.add(trough(t, x + w - 572, y + 28, 544, 108), row(s, [('icon-clock', 1.1), ('New missions in', t['soft'], 28, 'Medium'), '07:12:45'], x + w - 300, y + 96, 42, t['accent'][0]))
    # the last one
    x, y, w, h = 1464, 64, 424, 984
    m = x + w / 2
    s.add(soft(s, x, y + 18, w, h, 28, 22, .6), popup(s, t, x, y, w, h), rays(s, m, y + 360, 620, box(x + 5, y + 5, w - 10, h - 10, 23)), ribbon(s, t, m - 150, y - 44, 300, 92), text('Unlocked!', m, y + 18, 44, '#FFE7A0', 'Bold', 'middle'))
    s.add(words(m, y + 114, 'Super challenge', 40, t['text'], 'Bold', 'middle'), challenge_card(s, t, m - 150, y + 152, 'super', 'mission-super', ['Win 3 games', 'in a row'], '1K tables & above', (0, '0/3'), '5K', ('icon-pack', '2')))
    return s.add(lines(s, ['One more, for the', 'biggest prize today.'], m, y + 772, 30, t['text']), action(s, t, 'primary', 'OK', m - 150, y + 848, 300, 96, 38))


# Contests

def contests_page(title='Contests'):
    s = backdrop()
    return s.add(dialog(s, T, 160, 72, 1600, 968, title), round_button(s, T, 'info', 1636, 88))


def contests():
    t, s = T, contests_page()
    x, w, y = 208, 1480, 152
    pool, players, rank, time = (x + c for c in (590, 812, 950, 1144))
    listed = (('COMPLETED CONTESTS', None, []),
              ('LIVE CONTESTS', 'TIME', [('500 - 2.5K', '48,500', '86', '12', '00:18:20', '30m'), ('5K - 50K', '1,264,000', '173', '---', '14:42:07', '1d')]),
              ('UPCOMING CONTESTS', 'STARTS IN', [('500 - 2.5K', '10,000', '', '', '00:21:20', '30m'), ('5K - 50K', '250,000', '', '', '14:45:07', '1d')]))
    for name, time_title, entries in listed:
        live = time_title == 'TIME'
        s.add('' if entries else trough(t, x, y + 4, w, 80, 20), s.art('icon-arrow-' + ('down' if entries else 'right'), x + 28, y + 44, 40, centre=True), text(name, x + 64, y + 55, 30, '#FFFFFF' if entries else GREY, 'Bold', track=1))
        titles = ((pool, 'PRIZE POOL'), (time, time_title), *(((players, 'players'), (rank, 'my rank')) if live else ())) if entries else ()
        s.add(*(text(word, m, y + 55, 26, t['soft'], 'Medium', 'middle') for m, word in titles))
        y += 84 if entries else 92
        for tables, prize, count, place_, left, duration in entries:
            h = 140 if live else 124
            c = y + h / 2
            s.add(cell(s, t, x, y, w, h) if live else trough(t, x, y, w, h, 20), halo(s, x + 76, c, 66, .4) if live else '', s.art('contest-trophy-gold' if live else 'icon-clock', x + 76, c, 112 if live else 72, centre=True))
            s.add(text('Tables', x + 152, c - 12, 26, t['soft'], 'Medium'), text(tables, x + 152, c + 30, 36, t['text'], 'Bold'), s.art('icon-info', x + 376, c + 17, 40, centre=True))
            s.add(coins(s, prize, pool, c + 16, 46 if live else 38, t['accent'][0]), text(count, players, c + 14, 38, t['text'], 'SemiBold', 'middle'), text(place_, rank, c + 16, 46, GREY if place_ == '---' else '#FFFFFF', 'Bold', 'middle'))
            s.add(text(left, time, c + 2, 36, '#FFFFFF', 'Bold', 'middle'), text('DURATION: ' + duration, time, c + 38, 26, t['soft'], 'Medium', 'middle'))
            if live:
                s.add(action(s, t, 'quiet' if place_ == '---' else 'primary', 'Ranking', x + w - 196, c - 44, 172, 92, 30))
            else:
                s.add(at(x + w - 160, c - 48, toggle(s, t, 0, 0, False), scale=.7), text('Remind me', x + w - 110, c + 46, 26, t['soft'], 'Medium', 'middle'))
            y += h + 12
    s.add(scroll_bar(t, x + w + 14, 160, 12, 824, .86))
    return s


def leaderboard_row(s, t, x, y, w, rank, person, name, points, prize, move=None):
    """The player's own row is of paper."""
    own, c = person is None, y + 48
    ink = ON_PAPER if own else t['text']
    out = paper(s, x, y, w, 94, 18) if own else trough(t, x, y, w, 97)
    metal, colour = PLACES[rank - 1] if rank < 4 else (None, ON_PAPER if own else GREY)
    out += text(str(rank), x + 44, c + 14, 38, colour, 'Bold', 'middle') + (s.art('contest-trophy-' + metal, x + 112, c, 76, centre=True) if metal else s.art('contest-' + move, x + 112, c, 40, centre=True) if move else '')
    out += portrait(s, t, 'you', x + 208, c, 38, False) if own else medal(s, t, person, x + 208, c, 38, rank, 0)
    out += text(name, x + 268, c + 12, 34, ink, 'SemiBold') + text(points, x + w - 290, c + 12, 34, ink, 'Bold', 'right')
    return out + (coins(s, prize, x + w - 32, c + 12, 34, ON_PAPER if own else t['accent'][0], 'right') if prize else '')


def leaderboard():
    t, s = T, contests_page('Leaderboard')
    x, w, r = 208, 1024, random.Random(8)
    s.add(round_button(s, t, 'arrow-left', x + 44, 176), text('TABLES: 500-2.5K', x + 112, 188, 34, t['text'], 'Bold'), row(s, [('icon-clock', 1.2), '00:18:20'], x + w - 8, 188, 36, '#FFFFFF', align='right'))
    s.add(*(text(word, x + dx, 260, 26, t['soft'], 'Medium', align) for word, dx, align in (('Rank', 20, 'left'), ('Player', 268, 'left'), ('Points', w - 290, 'right'), ('Prize', w - 32, 'right'))))
    rivals = (('Mirela', '31,250', '14,550', None), ('Tobias', '28,000', '9,700', None), ('Deniz', '24,750', '5,820', None), ('Greta', '19,500', '3,880', 'up'), ('Ravi', '18,250', '3,880', 'down'), ('Noor', '15,000', '2,910', None))
    for i, rival in enumerate(rivals):
        s.add(leaderboard_row(s, t, x, 276 + i * 105, w, i + 1, anybody(r, 'male' if rival[0] in ('Tobias', 'Deniz', 'Ravi') else 'female'), *rival))
    s.add(leaderboard_row(s, t, x, 910, w, 12, None, 'Anouk', '8,500', '', 'up'), scroll_bar(t, x + w + 12, 276, 12, 622, .12))
    # the paytable, unfolded
    x, w = 1288, 424
    m = x + w / 2
    s.add(cell(s, t, x, 152, w, 852), halo(s, m, 250, 96, .4), *(at(m, 180, s.art('contest-wing-gold', -150, -4, 142), scale=(side, 1)) for side in (1, -1)), s.art('contest-trophy-gold', m, 248, 152, centre=True))
    s.add(text('PRIZE POOL', m, 364, 26, t['soft'], 'Medium', 'middle', 1), coins(s, '48,500', m, 426, 56, t['accent'][0]), button(s, t, 'quiet', x + 24, 456, w - 48, 88), row(s, ['Paytable', ('icon-arrow-up', 1.2)], m, 509, 32, t['text']))
    for i, (ranks, prize) in enumerate((('1', '14.55K'), ('2', '9,700'), ('3', '5,820'), ('4-5', '3,880'), ('6-7', '2,910'), ('8-10', '1,620'))):
        y = 560 + i * 72
        s.add(rule(t, x + 24, y, w - 48) if i else '', text(ranks, x + 36, y + 48, 34, PLACES[i][1] if i < 3 else t['text'], 'Bold'), s.art('contest-trophy-' + PLACES[i][0], x + 100, y + 36, 54, centre=True) if i < 3 else '', coins(s, prize, x + w - 36, y + 48, 34, t['text'], 'right'))
    return s


def more_states():
    """A contest's prize, a lost kavrels match, and the hat of an offer."""
    t, s = T, backdrop()
    for x, metal, colour, place_, prize in ((32, *PLACES[0], '1st Place', '14,550'), (664, 'other', t['text'], '7th Place', '2,910')):
        y, w, h = 64, 600, 984
        m = x + w / 2
        s.add(soft(s, x, y + 18, w, h, 28, 22, .6), popup(s, t, x, y, w, h), rays(s, m, y + 300, 560 if metal == 'gold' else 380, box(x + 5, y + 5, w - 10, h - 10, 23)), ribbon(s, t, m - 200, y - 44, 400, 92), text('Contest win', m, y + 18, 46, TITLE, 'Bold', 'middle'))
        s.add(*(at(m, y + 176, s.art('contest-wing-' + metal, -282, 0, 272), scale=(side, 1)) for side in (1, -1)), s.art('contest-trophy-' + metal, m, y + 300, 340, centre=True), words(m, y + 580, place_, 80, colour, 'Bold', 'middle'))
        s.add(trough(t, x + 36, y + 640, w - 72, 140, 20), coins(s, prize, m, y + 736, 72, t['accent'][0]), action(s, t, 'primary', 'Collect', x + 100, y + 828, w - 200, 108, 42))
    x, y, w = 1296, 64, 592
    m = x + w / 2
    s.add(paper(s, x, y, w, 520, 28))
    for i, (name, points) in enumerate((('Rival', '96Pt'), ('You', '74Pt'))):
        s.add(text(name, x + 48, y + 68 + i * 52, 34, SECOND, 'SemiBold'), text(points, x + w - 48, y + 68 + i * 52, 38, ON_PAPER, 'Bold', 'right'))
    s.add(text('–', x + w - 176, y + 118, 38, SECOND, 'Bold', 'right'), rect(x + 48, y + 140, w - 96, 2, 0, SECOND, opacity=.4), text('point gap', x + 48, y + 190, 34, SECOND, 'SemiBold'), text('22', x + w - 48, y + 192, 46, RED, 'Bold', 'right'))
    s.add(segmented_bar(s, t, x + 32, y + 392, w - 64, (10, 30, 50, 80), '1235', 22, False, 128), caption("The multiplier's tooltip, when behind", m, y + 568))
    for i, note in enumerate((['RANK: 12', ('contest-up', 1)], ['00:18:20'])):
        top = 692 + i * 156
        s.add(s.art('contest-hat', m - 168, top), text('Contest #412', m + 40, top + 39, 26, '#F3D2CC', 'Medium', 'middle'), coins(s, '48,500', m + 40, top + 78, 34, t['accent'][0]), row(s, note, m + 40, top + 113, 26, '#FFFFFF'))
    return s.add(caption('Hat of an offer: rank and time in turn', m, 1036))


PICTURES = {'match-rewards': match_rewards, 'missions': missions, 'contests': contests, 'contests-leaderboard': leaderboard, 'progress-states': more_states}
