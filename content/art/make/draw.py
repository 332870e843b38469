"""Small SVG writer shared by all art scripts: numbers, gradients, letters as paths, colours."""
import json, math, os, re

HERE = os.path.dirname(os.path.abspath(__file__))
ART = os.path.join(HERE, '..')
LETTERS = json.load(open(os.path.join(HERE, 'letters.json'), encoding='utf-8'))

# Inks shared by cards and tiles: one set of four colours in the whole game.
INK, RED, BLUE, GREEN = '#1B2130', '#C4202F', '#1B58A6', '#17693F'
PAPER = '#FFFCF4'
# Ramps run light, middle, dark; every solid thing is painted with one of them.
GOLD = ('#FFE7A0', '#F3B93F', '#A86A12')
IVORY = ('#FFFDF3', '#F4E8C8', '#BFA774')
WOOD = ('#B9794A', '#8A4F2B', '#4E2814')
LEAF = ('#6CC58C', '#2E8F5B', '#12543A')
WINE = ('#EE7B74', '#C2323E', '#761526')
SEA = ('#8CD0EA', '#3A8FBF', '#15517A')
STEEL = ('#F2F5F7', '#B9C4CC', '#66747F')

THEMES = {
    'kavrels': dict(name='Kavrels', night='#08241B', deep='#0C3226', panel='#12442F', raised='#1C5C42', felt=('#2A8A5F', '#17603F', '#0A3A28'),
                    accent=('#FFE39A', '#F2B83E', '#B27415'), on='#3B2204', line='#D9AE52', text='#FFF7E4', soft='#BFD8C8'),
    'brisko': dict(name='Brisko', night='#250910', deep='#3A0F1A', panel='#561827', raised='#722538', felt=('#A93A4C', '#7C2133', '#47101D'),
                   accent=('#FFD0AC', '#EE9A66', '#AA5428'), on='#3A1405', line='#DB9468', text='#FFF3EA', soft='#E9C3BC'),
    'tessora': dict(name='Tessora', night='#071D2E', deep='#0C2F47', panel='#124463', raised='#1D5D82', felt=('#3489AC', '#1B6485', '#0B3A56'),
                    accent=('#FFFCEF', '#F3E5BF', '#B59C66'), on_paper=('#3B95BA', '#1C6A8F', '#0D3F5C'), on='#12324A', line='#DCCB9C', text='#FFFAEC', soft='#BBD7E4'),
}


def num(v):
    s = f'{v:.2f}'.rstrip('0').rstrip('.')
    return '0' if s in ('-0', '') else s


def mix(a, b, t):
    pair = [[int(c[i:i + 2], 16) for i in (1, 3, 5)] for c in (a, b)]
    return '#%02X%02X%02X' % tuple(round(x + (y - x) * t) for x, y in zip(*pair))


def attrs(a):
    return ''.join(f' {k.rstrip("_").replace("_", "-")}="{num(v) if isinstance(v, (int, float)) else v}"' for k, v in a.items() if v is not None)


def tag(name, *inside, **a):
    body = ''.join(inside)
    return f'<{name}{attrs(a)}>{body}</{name}>' if body else f'<{name}{attrs(a)}/>'


def path(d, fill=None, **a):
    return tag('path', d=d, fill=fill, **a)


def rect(x, y, w, h, r=0, fill=None, **a):
    return tag('rect', x=x, y=y, width=w, height=h, rx=r or None, fill=fill, **a)


def circle(x, y, r, fill=None, **a):
    return tag('circle', cx=x, cy=y, r=r, fill=fill, **a)


def group(*inside, **a):
    return tag('g', *inside, **a)


def at(x, y, *inside, scale=1, turn=0, **a):
    t = f'translate({num(x)} {num(y)})' + (f' rotate({num(turn)})' if turn else '')
    t += (f' scale({num4(scale)})' if isinstance(scale, (int, float)) else f' scale({num4(scale[0])} {num4(scale[1])})') if scale != 1 else ''
    return group(*inside, transform=t, **a)


def num4(v):
    return f'{v:.4f}'.rstrip('0').rstrip('.')


def box(x, y, w, h, r):
    """Rounded rectangle as a path, to be joined with others."""
    return f'M{num(x + r)} {num(y)}h{num(w - 2 * r)}a{num(r)} {num(r)} 0 0 1 {num(r)} {num(r)}v{num(h - 2 * r)}a{num(r)} {num(r)} 0 0 1 {num(-r)} {num(r)}h{num(2 * r - w)}a{num(r)} {num(r)} 0 0 1 {num(-r)} {num(-r)}v{num(2 * r - h)}a{num(r)} {num(r)} 0 0 1 {num(r)} {num(-r)}z'


def disc(x, y, r):
    return f'M{num(x - r)} {num(y)}a{num(r)} {num(r)} 0 1 1 {num(2 * r)} 0a{num(r)} {num(r)} 0 1 1 {num(-2 * r)} 0z'


def text_width(s, size, weight='SemiBold', track=0):
    glyphs, kerning = LETTERS[weight]['glyphs'], LETTERS[weight]['kerning']
    return sum(glyphs[c][0] for c in s) * size / 1000 + sum(kerning.get(s[i:i + 2], 0) for i in range(len(s) - 1)) * size / 1000 + track * (len(s) - 1)


def text_path(s, x, y, size, weight='SemiBold', align='left', track=0, squeeze=1):
    """Outline of a line of text; y is the base line."""
    glyphs, kerning = LETTERS[weight]['glyphs'], LETTERS[weight]['kerning']
    k = size / 1000
    x -= text_width(s, size, weight, track) * squeeze * {'left': 0, 'middle': .5, 'right': 1}[align]
    out = []
    for i, c in enumerate(s):
        out.append(re.sub(r'(-?\d+) (-?\d+)', lambda m: num(x + int(m[1]) * k * squeeze) + ' ' + num(y + int(m[2]) * k), glyphs[c][1]))
        x += (glyphs[c][0] * k + track + kerning.get(s[i:i + 2], 0) * k) * squeeze
    return ''.join(out)


def text(s, x, y, size, fill, weight='SemiBold', align='left', track=0, **a):
    return path(text_path(s, x, y, size, weight, align, track), fill, **a)


class Svg:
    """One picture: shapes, and the gradients, clips and filters they use."""

    def __init__(self, w, h):
        self.w, self.h, self.defs, self.body, self.known = w, h, [], [], {}

    def define(self, name, *inside, **a):
        key = tag(name, *inside, **a)
        if key not in self.known:
            self.known[key] = f'a{len(self.known) + 1}'
            self.defs.append(tag(name, *inside, id=self.known[key], **a))
        return f'url(#{self.known[key]})'

    def stops(self, colours):
        out = []
        for i, c in enumerate(colours):
            offset = i / (len(colours) - 1)
            opacity = None
            if isinstance(c, tuple):
                c, offset, opacity = (c + (None,))[:3] if len(c) < 3 else c
            out.append(tag('stop', offset=offset, stop_color=c, stop_opacity=opacity))
        return out

    def down(self, *colours, **a):
        a = {'x1': 0, 'y1': 0, 'x2': 0, 'y2': 1} | a
        return self.define('linearGradient', *self.stops(colours), **a)

    def along(self, x1, y1, x2, y2, *colours):
        return self.define('linearGradient', *self.stops(colours), gradientUnits='userSpaceOnUse', x1=x1, y1=y1, x2=x2, y2=y2)

    def glow(self, x, y, r, *colours, **a):
        return self.define('radialGradient', *self.stops(colours), gradientUnits='userSpaceOnUse', cx=x, cy=y, r=r, **a)

    def clip(self, d):
        return self.define('clipPath', path(d))

    def shadow(self, dy=6, blur=6, opacity=.35, colour='#000000'):
        return self.define('filter', tag('feDropShadow', dx=0, dy=dy, stdDeviation=blur, flood_color=colour, flood_opacity=opacity),
                           x='-30%', y='-30%', width='160%', height='170%')

    def blur(self, b):
        return self.define('filter', tag('feGaussianBlur', stdDeviation=b), x='-50%', y='-50%', width='200%', height='200%')

    def add(self, *parts):
        self.body += parts
        return self

    def solid(self, d, ramp, lip=3, shine=.55, **a):
        """The one way things are made: a dark lip below, a face lit from above, a thin light along its upper edge."""
        light, middle, dark = ramp
        out = path(d, mix(dark, '#000000', .12), transform=f'translate(0 {num(lip)})') if lip else ''
        out += path(d, self.down(light, (middle, .45), mix(middle, dark, .35)))
        if shine:
            out += path(d, 'none', stroke=self.down(('#FFFFFF', 0, shine), ('#FFFFFF', .5, 0)), stroke_width=4, clip_path=self.clip(d))
        return group(out, **a) if a else out

    def source(self):
        body, defs = '\n'.join(self.body), list(self.defs)
        shapes = re.findall(r'<path d="([^"]{80,})"', body)
        for d in dict.fromkeys(shapes):      # a shape that comes again is written once
            if shapes.count(d) > 1:
                name = f's{len(defs) + 1}'
                defs.append(tag('path', id=name, d=d))
                body = body.replace(f'<path d="{d}"', f'<use xlink:href="#{name}"')
        body = re.sub(r'><(?!/)', '>\n<', body)
        defs = '<defs>\n' + '\n'.join(defs) + '\n</defs>\n' if defs else ''
        return (f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="{num(self.w)}" height="{num(self.h)}" viewBox="0 0 {num(self.w)} {num(self.h)}">\n'
                + defs + body + '\n</svg>\n')

    def save(self, name, folder=ART):
        file = os.path.join(folder, name + '.svg')
        os.makedirs(os.path.dirname(file), exist_ok=True)
        with open(file, 'w', encoding='utf-8') as f:
            f.write(self.source())

    def art(self, name, x, y, width=None, turn=0, height=None, centre=False, **a):
        """Places a file of the kit; its shapes are written once, however often it is used."""
        prefix = re.sub(r'[^a-z0-9]+', '-', name.lower()).lstrip('-')
        if name not in self.known:
            source = open(os.path.join(ART, name + '.svg'), encoding='utf-8').read()
            w, h = map(float, re.search(r'viewBox="0 0 (\S+) (\S+)"', source).groups())
            inside = re.sub(r'^.*?<svg[^>]*>|</svg>\s*$', '', source, flags=re.S).strip()
            inside = re.sub(r'(id="|url\(#|href="#)', rf'\g<1>{prefix}-', inside)
            defs = re.search(r'<defs>(.*?)</defs>', inside, re.S)
            if defs:
                self.defs.append(defs.group(1).strip())
                inside = inside.replace(defs.group(0), '').strip()
            self.defs.append(f'<g id="{prefix}">{inside}</g>')
            self.known[name] = (w, h)
        w, h = self.known[name]
        k = width / w if width else height / h if height else 1
        t = f'translate({num(x)} {num(y)})' + (f' rotate({num(turn)})' if turn else '') + (f' scale({num4(k)})' if k != 1 else '')
        if centre:
            t += f' translate({num(-w / 2)} {num(-h / 2)})'
        return tag('use', xlink__href='#' + prefix, transform=t, **a).replace('xlink--href', 'xlink:href')
