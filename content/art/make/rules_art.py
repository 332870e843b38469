"""The logos above the rules of a variant: its name on a plate in the colour of its felt."""
from draw import *
from grounds import FELTS

LOGOS = {'oklahoma': ('Oklahoma', 'ochre'), 'gin-only': ('Gin Only', 'emerald'), 'faceless': ('Faceless', 'slate'), '7-go': ('7 Go', 'petrol'),
         'jokers': ('Jokers', 'midnight'), 'jokers-gin-only': ('Jokers Gin', 'midnight'), '8-jokers': ('8 Jokers', 'midnight'), 'classic': ('Classic', 'azure'),
         'rummy-51': ('Rummy 51', 'wine'), 'rummy-40': ('Rummy 40', 'copper'), 'rummy-30': ('Rummy 30', 'berry')}


def logo(name, felt):
    s = Svg(600, 140)
    s.add(path(box(4, 12, 592, 124, 62), '#000000', opacity=.35), path(box(4, 4, 592, 124, 62), s.down(*GOLD)), path(box(10, 10, 580, 112, 56), s.down(*FELTS[felt])))
    s.add(path(box(19, 19, 562, 94, 47), 'none', stroke=GOLD[0], stroke_width=2, opacity=.45))
    s.add(*(path(f'M{x} 48l13 18l-13 18l-13-18z', s.down(*GOLD)) for x in (66, 534)))
    word = text_path(name, 300, 90, 68, 'Calistoga', 'middle')
    return s.add(path(word, '#000000', opacity=.45, transform='translate(0 4)'), path(word, s.along(0, 38, 0, 96, '#FFFCEF', GOLD[0])))


if __name__ == '__main__':
    for key, (name, felt) in LOGOS.items():
        logo(name, felt).save('rules-' + key)
