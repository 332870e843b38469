"""The pictures that explain a first kavrels win or an event of chests, and those of the two reward overlays."""
from draw import *
from progress_art import SLATE, counter, stroke
from shop_art import halo, rays, save, shade, sparks

VIOLET = ('#A67BEA', '#6F3FC2', '#3A1B78')
STEP = (260, 200)


def figure(word, x, y, size, fill):
    return text(word, x, y, size, fill, 'Bold', 'middle')


def badge(s, x, y, size, factor, **a):
    k = size / 192
    return group(s.art('kavrels-badge-gold', x, y, size, centre=True), figure(factor, x, y + 42 * k, 60 * k, '#FFFFFF'), **a)


def lead(s):
    """Two columns of points; what the winner has more is violet, and measured."""
    return (shade(s, 112, 186, 108, 10) + s.solid(box(22, 96, 76, 86, 10), GOLD, 4) + s.solid(box(22, 48, 76, 56, 10), VIOLET, 3)
            + s.solid(box(110, 104, 76, 78, 10), SLATE, 4) + s.art('icon-crown', 60, 26, 62, centre=True)
            + stroke('M106 49H232M194 104H232', VIOLET[1], 4, stroke_dasharray='2 9')
            + stroke('M216 60V93M207 68L216 58L225 68M207 85L216 95L225 85', VIOLET[1], 6) + sparks((150, 22, 11), (172, 34, 6), colour=GOLD[1]))


def bar(s):
    """The fill has reached the last of three badges."""
    return (halo(s, 196, 76, 64, .9) + badge(s, 38, 100, 62, '1x', opacity=.45) + badge(s, 108, 92, 78, '2x', opacity=.45) + badge(s, 196, 74, 116, '3x')
            + rect(6, 140, 248, 30, 15, s.down('#2B2114', '#4A3A25')) + s.solid(box(10, 144, 190, 22, 11), VIOLET, 0)
            + rect(70, 134, 5, 40, 2.5, s.down(*GOLD[:2])) + rect(144, 134, 5, 40, 2.5, s.down(*GOLD[:2])) + sparks((198, 154, 15)))


def prize(s):
    """A coin goes through the badge and comes out as a heap."""
    return (halo(s, 172, 124, 76, .8) + s.art('coins-3', 170, 122, 190, centre=True) + s.art('icon-coin', 36, 158, 56, centre=True)
            + stroke('M32 118Q30 52 128 44M114 30L130 44L116 60', VIOLET[1], 7) + badge(s, 62, 58, 96, '3x'))


def quest_map(s):
    """An unrolled map. The boosts lie on it, so its trail keeps to the edges."""
    sheet = 'M56 44Q270 22 480 40T904 40V356Q690 378 480 360T56 360Z'
    trail = stroke('M132 300C170 372 250 290 330 322S520 300 620 326S850 300 826 130', WOOD[1], 7, stroke_dasharray='2 18', opacity=.75)
    hills = ''.join(path(f'M{x} {y}l26 -42l16 24l12 -14l22 32z', WOOD[0], opacity=.4) for x, y in ((100, 130), (150, 152), (690, 112)))
    cross = stroke('M810 80l34 34M844 80l-34 34', WINE[1], 11)
    roll = s.solid(box(-9, 0, 18, 400, 9), GOLD, 4) + rect(-30, 22, 60, 356, 20, s.along(-30, 0, 30, 0, IVORY[2], (IVORY[0], .4), IVORY[2]))
    return (path(sheet, '#000000', opacity=.3, transform='translate(0 14)') + s.solid(sheet, ('#FBF0D2', '#EFD9A6', '#B8935A'), 5)
            + group(halo(s, 480, 200, 330, .9, '#FFFFFF'), rays(s, 480, 200, 460, 20, '#E9A93A', .5), clip_path=s.clip(sheet))
            + hills + trail + cross + circle(128, 290, 11, LEAF[1]) + at(46, 0, roll) + at(914, 0, roll))


def event_chest(s):
    """A full chest between two strings of pennants."""
    colours = (WINE, GOLD, SEA, LEAF, WINE)
    spots = ((62, 101, 32), (126, 135, 23), (190, 157, 14), (254, 168, 5), (318, 168, -4))
    pennants = ''.join(at(x, y, s.solid('M-27 0H27L0 62Z', ramp, 3), turn=turn) for (x, y, turn), ramp in zip(spots, colours))
    string = pennants + stroke('M14 66Q180 200 400 158', IVORY[1], 5) + s.solid(disc(14, 66, 11), GOLD)
    chest = ''.join(s.art(layer, 320, 0, 360) for layer in ('chest-glow', 'chest-gold-lid-open', 'chest-treasure', 'chest-gold-body'))
    return string + at(1000, 0, string, scale=(-1, 1)) + chest + sparks((330, 80, 18), (676, 60, 14), (700, 110, 9), (300, 44, 9))


def event_page(s, heading, *drawings):
    """A page of an event's rules, on the sky of the orchard."""
    page = box(3, 3, 954, 594, 28)
    arrows = ''.join(stroke(f'M{x} 300h50m-22 -24l24 24l-24 24', '#FFFDF0', 13) for x in (290, 606))
    return (path(page, s.down('#4F97B8', ('#8CBBA8', .45), '#3F7A4B'), stroke=s.down(*GOLD), stroke_width=6) + rect(180, 34, 600, 76, 38, '#08241B', opacity=.75)
            + figure(heading, 480, 86, 42, '#FFF3D6') + ''.join(halo(s, x, 300, 170, .8, '#FFFFFF') for x in (165, 480, 795)) + arrows + ''.join(drawings))


def event_keys(s):
    """A won round brings keys, and keys open the chest."""
    return event_page(s, 'Keys open your chest', s.art('card-classic-hearts-ace', 95, 200, 140), s.art('event-key', 480, 300, 230, centre=True), s.art('chest-gold-ready', 800, 302, 250, centre=True),
                      figure('Play', 165, 512, 38, '#FFFFFF'), figure('Get keys', 480, 512, 38, '#FFFFFF'), figure('Open it', 795, 512, 38, '#FFFFFF'))


def event_chests(s):
    """An open chest leads to the reel, and that to the next one."""
    reel = at(400, 160, s.art('event-reel', 0, 0, 118) + ''.join(s.art(f'chest-{kind}-closed', 59, 52 + 88 * i, 90, centre=True) for i, kind in enumerate(('copper', 'royal', 'silver'))) + s.art('event-reel-front', 0, 0, 118), scale=1.02)
    return event_page(s, 'Every chest leads to the next', s.art('chest-wood-open', 165, 296, 270, centre=True), reel, s.art('chest-royal-ready', 800, 298, 250, centre=True),
                      figure('Collect', 165, 512, 38, '#FFFFFF'), figure('Spin', 460, 512, 38, '#FFFFFF'), figure('Open the next', 795, 512, 38, '#FFFFFF'))


if __name__ == '__main__':
    for name, draw in (('lead', lead), ('bar', bar), ('prize', prize)):
        save('explain-' + name, *STEP, draw)
    save('kavrels-counter-grey', 96, 80, lambda s: counter(s, SLATE[1:] + ('#20262C',)))
    save('reward-quest-map', 960, 410, quest_map)
    save('reward-event-chest', 1000, 360, event_chest)
    save('event-info-keys', 960, 600, event_keys)
    save('event-info-chests', 960, 600, event_chests)
    save('page-mark', 48, 48, lambda s: circle(24, 24, 10, '#FFFFFF', opacity=.45))
    save('page-mark-shown', 48, 48, lambda s: s.solid(disc(24, 24, 15), GOLD, 3))
