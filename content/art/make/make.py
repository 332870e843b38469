"""Makes the art again.
   python3 make.py                        the SVG files (Python 3)
   python3 make.py sketches FOLDER        pictures of whole screens made of them (the .NET SDK too)
   python3 make.py sketches FOLDER NAME   one of them"""
import os, subprocess, sys, tempfile
from draw import HERE


def make_art():
    for script in ('icons', 'cards', 'tiles', 'brands', 'avatars', 'parts', 'marks', 'grounds', 'match_tiles', 'match_parts', 'wardrobe'):
        subprocess.run([sys.executable, os.path.join(HERE, script + '.py')], check=True)


def make_sketches(out, names):
    import creator, match_screens, screens
    draw = ['dotnet', 'run', os.path.join(HERE, 'render.cs'), '--']
    with tempfile.TemporaryDirectory() as folder:
        for name in names or [*screens.SCREENS, 'tile-table', *match_screens.SCREENS, *creator.PICTURES]:
            script = 'creator.py' if name in creator.PICTURES else 'match_screens.py' if name in match_screens.SCREENS else 'screens.py'
            subprocess.run([sys.executable, os.path.join(HERE, script), folder, name], check=True)
            svg, png = os.path.join(folder, name), os.path.join(out, name + '.png')
            if name == 'tile-table':
                subprocess.run([*draw, 'tilt', svg + '-back.svg', svg + '-plane.svg', svg + '-front.svg', png, *map(str, screens.CORNERS)], check=True)
            else:
                subprocess.run([*draw, 'picture', svg + '.svg', png], check=True)


if sys.argv[1:2] == ['sketches']:
    make_sketches(sys.argv[2], sys.argv[3:])
else:
    make_art()
