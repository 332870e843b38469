"""The pictures of promotions on the content host. The game lays texts and buttons over their lower half."""
from draw import *
from grounds import FELTS
from shop_art import halo

FOLDER = os.path.join(ART, '..', 'hosted', 'Messages', 'pictures')
HEIGHT = 600
# Title, felt, art, width and the height of the art.
PICTURES = {'offer': ('Top up', 'wine', 'coins-5', 700, 200), 'offers': ('Take your pick', 'midnight', None, 1120, 0), 'gift': ('On the house', 'petrol', 'promo-gift', 700, 250),
            'item': ('A new look', 'berry', 'footer-avatar', 700, 220), 'news': ('The store is open', 'azure', 'promo-starter', 700, 330)}


def picture(title, felt, art, width, size):
    s, middle, y = Svg(width, HEIGHT), width / 2, 104 + size / 2
    inside = box(12, 12, width - 24, HEIGHT - 24, 18)
    s.add(path(box(6, 6, width - 12, HEIGHT - 12, 24), s.down(*GOLD)), path(inside, s.glow(middle, y, width * .8, *FELTS[felt])))
    beams = ''.join(f'M{num(middle)} {num(y)}' + ''.join(f'L{num(middle + 900 * math.sin(a))} {num(y - 900 * math.cos(a))}' for a in (i * math.pi / 9, (i + .45) * math.pi / 9)) + 'Z' for i in range(18))
    s.add(group(path(beams, s.glow(middle, y, 380, ('#FFE7A0', 0, .22), ('#FFE7A0', 1, 0))), halo(s, middle, y, 190, .4), clip_path=s.clip(inside)))
    s.add(path(box(20, 20, width - 40, HEIGHT - 40, 12), 'none', stroke=GOLD[0], stroke_width=1.5, opacity=.4))
    if art:
        s.add(s.art(art, middle, y, size * (1 if art.startswith('footer') else 1.17), centre=True))
    word = text_path(title, middle, 84, 48, 'Calistoga', 'middle')
    return s.add(path(word, '#000000', opacity=.45, transform='translate(0 3)'), path(word, s.along(0, 48, 0, 90, '#FFFCEF', GOLD[0])))


# The banners of a promotional world: two lines, felt and art.
WORLD = {'store': (('To the', 'store'), 'wine', 'coins-6', 300), 'contests': (('Win a', 'contest'), 'midnight', 'contest-trophy-gold', 260), 'missions': (("Today's", 'missions'), 'petrol', 'chest-gold-open', 280)}


def world_banner(words, felt, art, size):
    s = Svg(340, 520)
    s.add(path(box(3, 3, 334, 514, 30), s.down(*GOLD)), path(box(9, 9, 322, 502, 24), s.glow(170, 190, 380, *FELTS[felt])), halo(s, 170, 190, 170, .5), s.art(art, 170, 200, size, centre=True))
    for line, word in enumerate(words):
        s.add(path(text_path(word, 170, 406 + 56 * line, 48, 'Calistoga', 'middle'), '#FFFCEF'))
    return s


if __name__ == '__main__':
    for name, parts in WORLD.items():
        world_banner(*parts).save('promo-' + name, os.path.dirname(FOLDER))
    for name, parts in PICTURES.items():
        picture(*parts).save(name, FOLDER)
