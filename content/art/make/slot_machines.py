"""The parts of the slot machines that follow from the server's figures: pay tables, lines and lamps."""
import json
from side_game_art import *

FIGURES = os.path.join(ART, '..', '..', 'src', 'LocalServer', 'Features', 'Slots', 'machines.json')
MACHINES = os.path.join(ART, '..', 'hosted', 'sideGamesAssets', 'Slots3')
PIECES = os.path.join(ART, '..', 'templates', 'slots', 'pieces')
MADE = '<!-- Written by art/make/slot_machines.py. -->\n'


def write(file, content):
    os.makedirs(os.path.dirname(file), exist_ok=True)
    with open(file, 'w', encoding='utf-8') as f:
        f.write(MADE + content + '\n')


def times(pay):
    return f'x{num(pay)}' if pay else '-'


def grid(cells, columns, x, y, dx, dy):
    """Each cell is an element without its place."""
    return ''.join(f'  {cell[:-2]} anchor="top-left" x="{num(x + i % columns * dx)}" y="{num(y + i // columns * dy)}"/>\n' for i, cell in enumerate(cells))


def lamps():
    lit = ''.join(f'  <Picture name="Lamp{i}" art="slots-lamp" size="56" anchor="top-left" x="{x - 28}" y="{y - 28}" touchable="false"/>\n' for i, (x, y) in enumerate(LAMPS))
    return f'<Node fill="parent" view="ShiningLights" state="Alternating" _lights="{" ".join(f"Lamp{i}" for i in range(len(LAMPS)))}">\n{lit}</Node>'


# Three reels

def marks_of_three():
    marks = ''
    for n in range(1, 6):
        for side, (x, y) in zip((-1, 1), line_points(n)):
            marks += f'  <PayLineMark number="{n}" x="{num(x + side * 28 - 500)}" y="{num(y - 297)}"/>\n'
    return f'<Node fill="parent">\n{marks}</Node>'


def lines_of_three():
    lines = ''
    for n in range(1, 6):
        ends = ''.join(f'<PayLineMark number="{n}" size="68" x="{num(x + side * 28 - 500)}" y="{num(y - 297)}"/>' for side, (x, y) in zip((-1, 1), line_points(n)))
        lines += f'  <PayLine name="Line{n}" art="slots-line-{n}" active="false">{ends}</PayLine>\n'
    return f'<Node fill="parent">\n{lines}</Node>'


def pay_table_of_three(figures):
    note = f'Three on a line pay this many times the bet, any three fruits {times(figures["anyFruits"])}'
    pays = [f'<SlotPay symbol="{symbol}" pays="{times(pay)}"/>' for symbol, (pay,) in figures['pays'].items()]
    # Downwards first, as in a list.
    cells = [pays[i // 2 + i % 2 * 4] for i in range(8)]
    lines = [f'<PayLineCell number="{n}"/>' for n in range(1, 6)]
    return f'<SlotPayTable note="{note}">\n{grid(cells, 2, 48, 136, 644, 104)}{grid(lines, 5, 48, 580, 257, 0)}</SlotPayTable>'


# Five reels

def colour_of(n):
    """One of twenty."""
    return mix(LINE_COLOURS[n % 5], ('#000000', '#FFFFFF', '#6A2FB0', '#000000')[n // 5], (0, .25, .45, .3)[n // 5])


def path_of(line, w, h):
    places = [(w * (.5 + (i - 2) * .2016), h * (.5 + (int(row) - 1) / 3)) for i, row in enumerate(line)]
    return 'M' + 'L'.join(f'{num(x)} {num(y)}' for x, y in [(0, places[0][1]), *places, (w, places[-1][1])])


def line_of_five(n, line):
    d = path_of(line, 1000, 594)
    return stroke(d, colour_of(n), 24, opacity=.22) + stroke(d, '#FFFFFF', 13) + stroke(d, colour_of(n), 8)


def save(name, w, h, drawing, folder):
    s = Svg(w, h)
    s.add(drawing).save(name, folder)


def lines_of_five(lines):
    return '<Node fill="parent">\n' + ''.join(f'  <PayLine name="Line{n}" art="slots-five-line-{n}" active="false"/>\n' for n in range(1, len(lines) + 1)) + '</Node>'


def pay_table_of_five(figures):
    free = figures['freeGames']
    note = f'Equal symbols from the left pay this many times the bet. Three {free["symbol"]}s anywhere: {free["games"]} free games'
    pays = [f'<SlotPays symbol="{symbol}" three="{times(a)}" four="{times(b)}" five="{times(c)}"/>' for symbol, (a, b, c) in figures['pays'].items()]
    lines = [f'<PayLineOfFiveCell number="{n}"/>' for n in range(1, len(figures['lines']) + 1)]
    return f'<SlotPayTable note="{note}">\n{grid(pays, 2, 48, 122, 644, 90)}{grid(lines, 10, 48, 500, 127.2, 118)}</SlotPayTable>'


if __name__ == '__main__':
    with open(FIGURES, encoding='utf-8') as f:
        machines = json.load(f)
    three, five = (os.path.join(MACHINES, f'2_Slots{count}_0_1.bundle') for count in (3, 5))
    write(os.path.join(PIECES, 'SlotLamps.xml'), lamps())
    write(os.path.join(three, 'templates', 'pieces', 'LinesOfThree.xml'), lines_of_three())
    write(os.path.join(three, 'templates', 'pieces', 'MarksOfThree.xml'), marks_of_three())
    write(os.path.join(three, 'templates', 'pieces', 'PayTableOfThree.xml'), pay_table_of_three(machines['three']))
    write(os.path.join(five, 'templates', 'pieces', 'LinesOfFive.xml'), lines_of_five(machines['five']['lines']))
    write(os.path.join(five, 'templates', 'pieces', 'PayTableOfFive.xml'), pay_table_of_five(machines['five']))
    for n in range(1, 6):
        (_, y1), (_, y2) = line_points(n)
        save(f'slots-small-line-{n}', 156, 112, stroke(f'M4 {num(y1 * 112 / 594)}L152 {num(y2 * 112 / 594)}', LINE_COLOURS[n - 1], 8), os.path.join(three, 'art'))
    for n, line in enumerate(machines['five']['lines']):
        save(f'slots-five-line-{n + 1}', 1000, 594, line_of_five(n, line), os.path.join(five, 'art'))
        save(f'slots-small-five-line-{n + 1}', 116, 72, stroke(path_of(line, 116, 72), colour_of(n), 5), os.path.join(five, 'art'))
