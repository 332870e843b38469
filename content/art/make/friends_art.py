"""The popup of friends, its channels, and the layers of shared pictures."""
from draw import *
from icons import coin, line
from progress_art import stroke
from shop_art import halo, save, sparks

GROUND = (480, 600)
SHARED = 'social/sharing/general/'
HEART = 'M48 84C20 64 8 48 8 32C8 18 18 9 30 9C38 9 45 13 48 20C51 13 58 9 66 9C78 9 88 18 88 32C88 48 76 64 48 84Z'


def person(s, x, y, k, cloth):
    return at(x, y, s.solid('M-25 44C-25 20 -14 14 0 14C14 14 25 20 25 44Q25 47 22 47H-22Q-25 47 -25 44Z', cloth, 3)
              + s.solid(disc(0, -3, 15), ('#FFE7CB', '#F0C296', '#C78D5E'), 2, .3), scale=k)


def company(s, x, y):
    """Three friends, one before the others."""
    return (halo(s, x, y + 20, 214, .55) + person(s, x - 92, y + 2, 2.9, SEA) + person(s, x + 92, y + 2, 2.9, WINE)
            + path(f'M{x - 96} {y + 140}C{x - 96} {y + 60} {x - 50} {y + 40} {x} {y + 40}S{x + 96} {y + 60} {x + 96} {y + 140}Z', '#000000', opacity=.18) + person(s, x, y + 14, 3.5, LEAF))


def coins_ground(s):
    """A heap before the friends, and single coins that fall."""
    falling = ''.join(at(x, y, coin(s), scale=k, turn=turn, opacity=o) for x, y, k, turn, o in (
        (26, 60, .7, -20, .9), (372, 26, .62, 16, .9), (420, 190, .46, 30, .7), (2, 250, .5, 12, .7)))
    return company(s, 226, 196) + s.art('coins-4', 226, 436, 380, centre=True) + falling + sparks((110, 330, 18), (356, 350, 14), (300, 60, 11))


def hearts_ground(s):
    hearts = ''.join(at(x, y, s.solid(HEART, WINE, 4), scale=k, turn=turn, opacity=o) for x, y, k, turn, o in (
        (20, 60, .8, -16, .95), (366, 30, .7, 14, .95), (150, 400, 1.5, -10, 1), (300, 440, .9, 16, .95), (60, 470, .7, -20, .9)))
    return company(s, 226, 196) + hearts


def ticket(s, w=560, h=116):
    """Paper with a notch at each end, as codes come on."""
    m = h / 2
    sheet = f'M16 0H{w - 16}Q{w} 0 {w} 16V{m - 16}A16 16 0 0 0 {w} {m + 16}V{h - 16}Q{w} {h} {w - 16} {h}H16Q0 {h} 0 {h - 16}V{m + 16}A16 16 0 0 0 0 {m - 16}V16Q0 0 16 0Z'
    return (path(sheet, '#7A6436', transform='translate(0 6)') + path(sheet, s.down('#FFFDF4', '#F4E8C8'))
            + path(box(26, 12, w - 52, h - 24, 10), 'none', stroke='#C79A3C', stroke_width=3, stroke_dasharray='10 8'))


def tick(s, is_on):
    ring = s.solid(disc(48, 46, 38), GOLD if is_on else IVORY, 4)
    return ring + (stroke('M30 47L43 60L67 33', '#3B2204', 11) if is_on else circle(48, 46, 29, '#10231B', opacity=.8))


def mail(s):
    return (s.solid(box(8, 20, 80, 58, 8), IVORY, 4) + stroke('M14 28L48 54L82 28', '#A88B4C', 5) + stroke('M14 72L36 50M82 72L60 50', '#D8C594', 4))


def web_mail(s):
    return mail(s) + s.solid(disc(72, 70, 20), SEA, 3) + stroke('M72 58V82M60 70H84M65 61Q59 70 65 79M79 61Q85 70 79 79', '#FFFFFF', 3)


BUBBLE = 'M20 12H76Q88 12 88 24V54Q88 66 76 66H46L28 84V66H20Q8 66 8 54V24Q8 12 20 12Z'


def message(s):
    return s.solid(BUBBLE, LEAF, 4) + stroke('M26 30H70M26 46H54', '#FFFFFF', 7)


def chat(s):
    return (s.solid('M36 8H80Q90 8 90 18V44Q90 54 80 54H78V68L62 54H36Q26 54 26 44V18Q26 8 36 8Z', SEA, 3)
            + s.solid('M16 34H58Q68 34 68 44V64Q68 74 58 74H36L22 88V74H16Q6 74 6 64V44Q6 34 16 34Z', IVORY, 3)
            + ''.join(circle(x, 54, 4.5, '#8A6A3A') for x in (22, 37, 52)))


def megaphone(s):
    return (s.solid('M30 58L36 82Q37 87 42 86L48 85Q52 84 51 79L46 58Z', WOOD, 3) + s.solid('M10 36Q10 30 16 30H40L74 12Q80 10 80 16V74Q80 80 74 78L40 60H16Q10 60 10 54Z', WINE, 4)
            + s.solid(box(34, 28, 9, 35, 3), GOLD, 1) + stroke('M88 32Q94 45 88 58', IVORY[1], 6))


def hand_on(s):
    """An arrow that leaves a tray."""
    return s.solid('M12 44H28V70H68V44H84V78Q84 86 76 86H20Q12 86 12 78Z', GOLD, 4) + line(s, 'M48 60V14M32 28L48 12L64 28', 11)


def network(s):
    links = stroke('M48 46L20 24M48 46L78 26M48 46L28 78M48 46L74 74', '#D8C594', 6)
    return links + ''.join(s.solid(disc(x, y, r), ramp, 3) for x, y, r, ramp in (
        (20, 24, 11, SEA), (78, 26, 12, LEAF), (28, 78, 12, WINE), (74, 74, 10, GOLD), (48, 46, 16, IVORY)))


def share_ground(s):
    """Tall felt with cards in its corners."""
    w, h = 460, 819
    cards = ''.join(s.art(name, x, y, 130, turn=turn, centre=True) for name, x, y, turn in (
        ('card-classic-hearts-queen', 52, 560, -20), ('card-classic-spades-ace', 412, 568, 18), ('card-classic-diamonds-king', 70, -34, 14), ('card-classic-clubs-jack', 390, -34, -12)))
    return rect(0, 0, w, h, 0, s.glow(230, 330, 560, '#2A8A5F', '#17603F', '#0A3A28')) + cards


def share_frame(s):
    return rect(0, 0, 380, 290, 10, s.down('#FFFEFA', '#EFE3C6'))


def words(texts, size, colour, w, lip=None):
    out = ''
    for row, words_ in enumerate(texts):
        y = size * (1.05 + 1.2 * row)
        if lip:
            out += text(words_, w / 2, y + 3, size, lip, 'Bold', 'middle')
        out += text(words_, w / 2, y, size, colour, 'Bold', 'middle')
    return out


def logo(s):
    return s.solid(box(0, 0, 220, 76, 18), WOOD, 6) + text('RUMMY', 110, 54, 46, GOLD[0], 'Bold', 'middle')


if __name__ == '__main__':
    save('friends-coins', *GROUND, coins_ground)
    save('friends-hearts', *GROUND, hearts_ground)
    save('friends-ticket', 560, 122, ticket)
    save('friend-ticked', 96, 96, lambda s: tick(s, True))
    save('friend-unticked', 96, 96, lambda s: tick(s, False))
    for name, draw in dict(mail=mail, webmail=web_mail, message=message, chat=chat, public=megaphone, other=hand_on, network=network).items():
        save('share-' + name, 96, 96, draw)
    save(SHARED + 'background/felt', 460, 819, share_ground)
    save(SHARED + 'frame/paper', 380, 290, share_frame)
    save(SHARED + 'frame-text/victory', 380, 66, lambda s: words(['What a match!'], 36, '#3B2204', 380))
    save(SHARED + 'top/come', 400, 84, lambda s: words(['Play with me!'], 50, '#FFF7E4', 400, lip='#08241B'))
    save(SHARED + 'bottom/free', 400, 50, lambda s: words(['Free coins for you'], 32, '#FFE7A0', 400, lip='#08241B'))
    save(SHARED + 'bottom-swipe/swipe', 400, 50, lambda s: words(['Swipe up to join'], 32, '#FFE7A0', 400, lip='#08241B'))
    save(SHARED + 'game-logo/rummy', 220, 84, logo)
