"""The worlds of the tile table, as bundles of the content host: a calm room in the colours of the felt that lies in it."""
import random
from draw import *
from grounds import FELTS

WORLDS = os.path.join(ART, '..', 'hosted', 'tessora', 'Worlds')
LAMP = '#FFE08A'
FLOOR = 800       # where the wall ends


def paper(motif, width, height):
    """Wallpaper: one outline, in rows that are shifted against each other."""
    def draw(s, light):
        d = ''.join(motif(k * width + width // 2 * (row % 2), row * height) for row in range(FLOOR // height + 2) for k in range(1920 // width + 2))
        return path(d, 'none', stroke=light, stroke_width=2.5, opacity=.2)
    return draw


leaves = paper(lambda x, y: f'M{x} {y - 44}q34 44 0 88q-34 -44 0 -88v88', 128, 96)
waves = paper(lambda x, y: f'M{x - 60} {y}a60 54 0 0 0 120 0M{x - 40} {y}a40 36 0 0 0 80 0', 120, 60)
lozenges = paper(lambda x, y: f'M{x} {y - 70}l40 70l-40 70l-40 -70Z', 96, 84)
mosaic = paper(lambda x, y: f'M{x - 30} {y - 30}h60v60h-60ZM{x} {y - 42}l42 42l-42 42l-42 -42Z', 144, 100)


def arches(s, light):
    d = ''.join(f'M{x - 84} {FLOOR}V130a84 84 0 0 1 168 0V{FLOOR}Z' for x in range(120, 1920, 240))
    return path(d, s.down((light, 0, .3), (light, 1, .04)), stroke=light, stroke_width=3, stroke_opacity=.35)


def curtains(s, light):
    folds = ''.join(rect(x, 0, 96, FLOOR, 0, s.along(x, 0, x + 96, 0, ('#000000', 0, .22), (light, .5, .16), ('#000000', 1, .22))) for x in range(0, 1920, 96))
    swags = ''.join(f'M{x} 0v30q160 90 320 0V0Z' for x in range(0, 1920, 320))
    return folds + path(swags, '#000000', opacity=.25) + path(swags, 'none', stroke=LAMP, stroke_width=3, opacity=.35)


def stars(s, light):
    r = random.Random(7)
    return ''.join(circle(r.randint(0, 1920), r.randint(0, FLOOR), r.uniform(1.2, 3.4), '#FFF6D8', opacity=r.uniform(.2, .8)) for _ in range(170))


def lanterns(s, light):
    return ''.join(circle(x, y, 170, s.glow(x, y, 170, (LAMP, 0, .3), (LAMP, 1, 0))) + path(f'M{x} 0V{y - 36}', 'none', stroke=LAMP, stroke_width=2, opacity=.4)
                   + rect(x - 24, y - 36, 48, 72, 22, s.down('#FFEFC0', '#E9A84A'), opacity=.8) for x, y in ((60, 380), (570, 60), (1350, 60), (1860, 380)))


def bunting(strings):
    """One string of pennants more for each step of wildness."""
    def draw(s, light):
        out = ''
        for string in range(strings):
            sag = lambda x: 12 + 104 * string + 46 * abs(math.sin(math.pi * (x + 240 * string) / 480))
            for k, x in enumerate(range(0, 1920, 60)):
                out += path(f'M{x + 4} {num(sag(x + 4))}L{x + 56} {num(sag(x + 56))}L{x + 30} {num(sag(x + 30) + 52)}Z', (WINE, GOLD, SEA, LEAF)[k % 4][1])
        return group(out, opacity=.5)
    return draw


# id: felt, the felt's picture, what the wall shows, the version in the bundle's name
ROOMS = {
    '2': ('emerald', 'room-2', [leaves], ''), '3': ('petrol', 'room-3', [waves], ''), '4': ('azure', 'room-4', [arches], '_v2'),
    '5': ('copper', 'room-5', [mosaic, lanterns], ''), '6': ('wine', 'room-6', [curtains, lanterns], ''), '7': ('ink', 'room-7', [stars, arches], ''),
    'jokers': ('midnight', '8-jokers', [lozenges, bunting(1)], ''), 'jokers_wild': ('amber', '8-jokers-wild', [lozenges, bunting(2)], ''),
    'jokers_wilder': ('ember', '8-jokers-wilder', [lozenges, bunting(3), lanterns], ''),
}


def room(felt, wall):
    light, middle, dark = FELTS[felt]
    night = mix(dark, '#000000', .5)
    s = Svg(1920, 1080)
    s.add(rect(0, 0, 1920, 1080, 0, s.down(mix(dark, '#000000', .15), night)), rect(0, 0, 1920, 1080, 0, s.glow(960, 300, 1100, (middle, 0, .7), (middle, 1, 0))))
    s.add(*(draw(s, light) for draw in wall))
    boards = ''.join(f'M{960 + 130 * k} {FLOOR}L{960 + 190 * k} 1080' for k in range(-8, 9))
    s.add(rect(0, FLOOR, 1920, 1080 - FLOOR, 0, s.down(mix(night, WOOD[2], .3), mix(night, WOOD[2], .7))), path(boards, 'none', stroke='#000000', stroke_width=2, opacity=.3),
          rect(0, FLOOR - 18, 1920, 18, 0, mix(night, WOOD[1], .35)))
    return s.add(rect(0, 0, 1920, 1080, 0, s.glow(960, 460, 1250, (night, .5, 0), (night, 1, .6))))


def write(folder, name, content):
    os.makedirs(os.path.dirname(os.path.join(folder, name)), exist_ok=True)
    with open(os.path.join(folder, name), 'w', encoding='utf-8') as f:
        f.write(content + '\n')


if __name__ == '__main__':
    for world, (felt, picture, wall, version) in ROOMS.items():
        bundle = os.path.join(WORLDS, f'world_{world}_platform_2{version}.bundle')
        art = 'tile-room-' + world.replace('_', '-')
        room(felt, wall).save(art, os.path.join(bundle, 'art'))
        write(bundle, f'templates/World Tessora {world}.xml', f'<Picture art="{art}" fit="Cover" fill="parent"/>')
        write(bundle, 'links.txt', f'art/GameBG World Tessora {world}.svg = art/table-{picture}.svg')
