"""The decks that players can own: a bundle and three pictures of each for the content host, and the pictures of the built-in two."""
import cards
from cards import H, W
from draw import *

HOSTED = os.path.normpath(os.path.join(ART, '..', 'hosted', 'Decks'))

# The back's light, dark and metal, then the ink, robe and trim of the black suits and of the red ones.
DESIGNS = dict(
    orchard=('#E07B2E', '#8A3412', '#FFE9B0', ('#1F3A22', '#3E7A34', '#B9D77A'), ('#B8300F', '#D8641C', '#FFD07A')),
    seaside=('#2FA3B8', '#0B4A66', '#F2FAF5', ('#0E3355', '#14708C', '#9FDCE0'), ('#C42B3E', '#E0604F', '#FFD2B8')),
    midnight=('#34407F', '#0E1233', '#F0C560', ('#171A40', '#2B3170', '#E3B652'), ('#AD1650', '#84184A', '#F0C560')),
)


def motif(name, colour):
    """One piece of a deck's pattern, about 20 wide."""
    if name == 'orchard':
        return circle(0, 2, 6.5, colour) + path('M0 -4Q2 -12 9 -11Q8 -4 0 -4Z', colour)
    if name == 'seaside':
        return path('M-10 -1q5 -7 10 0t10 0M-10 5q5 -7 10 0t10 0', 'none', stroke=colour, stroke_width=2, stroke_linecap='round')
    return path('M0 -10Q1 -1 10 0Q1 1 0 10Q-1 1 -10 0Q-1 -1 0 -10Z', colour)


def cloth(svg, name, x, y, w, h, medal=True):
    light, dark, metal = DESIGNS[name][:3]
    ground = box(x, y, w, h, 7)
    pattern = ''.join(at(x + w / 2 + 28 * (k + row % 2 / 2), y + h / 2 + 24 * row, motif(name, metal)) for row in range(-5, 6) for k in range(-3, 4))
    svg.add(path(ground, svg.down(light, dark)), group(pattern, opacity=.4, clip_path=svg.clip(ground)), path(box(x + 3, y + 3, w - 6, h - 6, 5), 'none', stroke=metal, stroke_width=1.5))
    if medal:
        middle = x + w / 2, y + h / 2
        svg.add(circle(*middle, 34, dark, stroke=metal, stroke_width=2.5), at(*middle, group(motif(name, metal), transform='scale(2.3)')))


def view(faces, back):
    svg = Svg(368, 288)
    for name, x, y, turn in zip([back, *faces], (104, 184, 264), (152, 136, 152), (-14, 0, 14)):
        svg.add(svg.art(name, x, y, W, turn, centre=True))
    return svg


def title(word):
    svg = Svg(320, 64)
    svg.add(text(word, 160, 47, 42, '#FFF3D6', 'Bold', 'middle'))
    return svg


def deck(name):
    _, dark, metal, black, red = DESIGNS[name]
    folder = os.path.join(HOSTED, f'{name}.bundle', 'art', f'deck-{name}')
    cards.DECKS[name] = dict(spades=black, clubs=black, hearts=red, diamonds=red)
    faces = [(s, rank) for s in ('diamonds', 'clubs', 'hearts', 'spades') for rank in cards.RANKS[1:] + ['ace']]
    for index, face in enumerate(faces):
        cards.card(name, *face).save(f'Cards_{index}', folder)
    back = Svg(W, H)
    cards.sheet(back)
    cloth(back, name, 7, 7, W - 14, H - 14)
    back.save('Card_Back', folder)
    back.save(f'{name}-back', HOSTED)
    for part, w, h in (('Front', 150, 220), ('Top', 170, 35), ('Side', 15, 220)):
        pack = Svg(w, h)
        cloth(pack, name, 0, 0, w, h, medal=part == 'Front')
        if part == 'Front':
            pack.add(path(box(14, 166, 122, 32, 8), dark, stroke=metal, stroke_width=1.5), text(name.title(), 75, 189, 20, metal, 'Bold', 'middle'))
        pack.save(f'Pack_{part}', folder)
    with open(os.path.join(HOSTED, f'{name}.bundle', 'links.txt'), 'w', encoding='utf-8') as links:
        links.writelines(f'art/deck-{name}/Joker_{n}.svg = art/card-joker-{n}.svg\n' for n in (1, 2))
    own = os.path.relpath(folder, ART)
    view([f'{own}/Cards_49', f'{own}/Cards_37'], f'{own}/Card_Back').save(f'{name}-view', HOSTED)
    title(name.title()).save(f'{name}-title', HOSTED)


if __name__ == '__main__':
    for design in DESIGNS:
        deck(design)
    for design, back, word in (('classic', 'card-back-1', 'Classic'), ('four', 'card-back-2', 'Four colors')):
        view([f'card-{design}-clubs-queen', f'card-{design}-diamonds-king'], back).save(f'deck-{design}')
        title(word).save(f'deck-{design}-title')
