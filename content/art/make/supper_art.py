"""The plates and buttons of "Midnight Supper", for its bundle on the content host. They keep the colours of the dining room in all brands."""
from parts import *
from shop_screens import cell
from side_game_screens import SUPPER

FOLDER = os.path.join(ART, '..', 'hosted', 'MiniGame', 'midnight-supper.bundle', 'art')
PLATES = {
    'panel': (160, 160, lambda s: panel(s, SUPPER, 0, 0, 160, 160)),
    'popup': (320, 326, lambda s: popup(s, SUPPER, 0, 0, 320, 320)),
    'ribbon': (480, 96, lambda s: ribbon(s, SUPPER, 0, 0, 480, 88)),
    'cell': (132, 116, lambda s: cell(s, SUPPER, 0, 0, 132, 116)),
    # Leads from a speech to the host's beak.
    'tail': (54, 68, lambda s: path('M54 0V52L4 66Z', '#FFFCF4')),
    'round': (88, 94, lambda s: round_face(s, SUPPER, 44, 44)),
    'round-pressed': (88, 94, lambda s: round_face(s, SUPPER, 44, 44, down=True)),
    **{f'button-{kind}{"-pressed" * down}': (240, 96, lambda s, kind=kind, down=down: button(s, SUPPER, kind, 0, 0, 240, down=down)) for kind in ('primary', 'quiet') for down in (False, True)},
}

if __name__ == '__main__':
    for name, (width, height, draw) in PLATES.items():
        s = Svg(width, height)
        s.add(draw(s)).save('supper-' + name, FOLDER)
