"""The start of the program: the brands' names, their splash pictures, and the winter layers of the lobby. The last two lie on the content host."""
import math, os, random
from match_screens import *

HOSTED = os.path.join(ART, '..', 'hosted')
HOLIDAY = os.path.join(HOSTED, 'every-brand', 'HolidayLayers', 'holidaylayers_android.bundle', 'art')
NEEDLES = ('#0B3A28', '#17603F', '#3E9B68', '#8FD3A8')


def wordmark(brand):
    t, s = THEMES[brand], Svg(560, 140)
    word = text_path(t['name'], 280, 108, 124, 'Calistoga', 'middle', 1)
    s.add(path(word, '#000000', opacity=.35, transform='translate(0 10)'), path(word, mix(t['accent'][2], '#000000', .45), transform='translate(0 5)'))
    s.add(path(word, s.along(0, 22, 0, 114, *t['accent'])))
    return s


def light(brand):
    lamp, s = THEMES[brand]['felt'][0], Svg(280, 280)
    s.add(circle(140, 140, 140, s.glow(140, 140, 140, (lamp, 0, .85), (lamp, .4, .3), (lamp, 1, 0))))
    return s


def splash(brand):
    """It covers the window. Being wide, it keeps its scale from 16:9 to 21:9, and with that the places of the built-in logo."""
    t, s = THEMES[brand], Svg(2560, 1080)
    s.add(s.art(f'room-{brand}', 0, -180, 2560))
    s.add(at(320, 0, s.art(f'loader-light-{brand}', 960, 380, 1120, centre=True), beams(s, 960, 400, 1100, 16, t['accent'][0], .16),
             crest(s, brand, 960, 308), s.art(f'wordmark-{brand}', 960, 662, centre=True)))
    return s


def twig(chance, x, y, turn, length):
    """A twig of fir that points along the x axis before it is turned: dark needles first, frosted ones on top."""
    layers = [path(f'M0 0H{length}', stroke=WOOD[2], stroke_width=5, stroke_linecap='round')]
    for depth, colour in enumerate(NEEDLES):
        needles = ''
        for along in range(0, length, 7 + 4 * depth):
            for side in (-1, 1):
                angle = math.radians(side * chance.uniform(24, 62 - 8 * depth))
                reach = chance.uniform(34, 48) * (1 - .12 * depth) * (1 - .3 * along / length)
                needles += f'M{along} 0l{round(reach * math.cos(angle))} {round(reach * math.sin(angle))}'
        layers.append(path(needles, stroke=colour, stroke_width=4.4 - .6 * depth, stroke_linecap='round'))
    return at(x, y, *layers, turn=turn)


def bauble(s, x, top, y, r, ramp):
    return (path(f'M{x} {top}V{y - r}', stroke=GOLD[1], stroke_width=2.5) + rect(x - 8, y - r - 10, 16, 14, 3, s.down(*GOLD))
            + circle(x, y, r, s.glow(x - r * .35, y - r * .4, r * 1.5, (ramp[0], 0, 1), (ramp[1], .45, 1), (ramp[2], 1, 1)))
            + path(f'M{x - r + 1} {y + 2}Q{x} {y + r * .6} {x + r - 1} {y + 2}', 'none', stroke=IVORY[0], stroke_width=4, stroke_dasharray='1 9', stroke_linecap='round')
            + circle(x - r * .38, y - r * .42, r * .16, '#FFFFFF', opacity=.7))


def berries(s, x, y):
    return ''.join(circle(x + dx, y + dy, 11, s.down(*WINE)) + circle(x + dx - 3, y + dy - 4, 3, '#FFFFFF', opacity=.7) for dx, dy in ((-10, -5), (10, -6), (0, 11)))


def bough():
    """Hangs in the upper left corner."""
    s, chance = Svg(560, 380), random.Random(1)
    s.add(bauble(s, 70, 60, 300, 38, WINE), bauble(s, 180, 40, 214, 30, GOLD), bauble(s, 320, 20, 160, 26, SEA), bauble(s, 440, 0, 104, 20, WINE))
    s.add(*(twig(chance, *place) for place in ((290, -8, 8, 220), (150, -6, 20, 210), (-10, 40, 72, 180), (40, -10, 34, 190), (-20, 0, 46, 170), (-10, 4, 6, 220))))
    s.add(berries(s, 64, 58), berries(s, 236, 32))
    return s


def sprig():
    """Grows out of the left edge and ends above its lower one, so it can also stand higher."""
    s, chance = Svg(340, 380), random.Random(2)
    s.add(*(twig(chance, *place) for place in ((-30, 250, -62, 200), (-30, 270, 14, 220), (-30, 260, -36, 240), (-30, 268, -10, 300))))
    s.add(bauble(s, 170, 236, 322, 26, GOLD), berries(s, 58, 232), berries(s, 128, 150))
    return s


if __name__ == '__main__':
    for name in THEMES:
        wordmark(name).save(f'wordmark-{name}')
        light(name).save(f'loader-light-{name}')
        splash(name).save('splash-1', os.path.join(HOSTED, name, 'Splash'))
    bough().save('holiday-bough', HOLIDAY)
    sprig().save('holiday-sprig', HOLIDAY)
