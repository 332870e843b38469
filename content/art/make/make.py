"""Makes the art again.
   python3 make.py                            the SVG files (Python 3)
   python3 make.py sketches FOLDER            pictures of whole screens made of them (the .NET SDK too)
   python3 make.py sketches FOLDER NAME ...   some of them"""
import importlib, os, subprocess, sys, tempfile
from draw import HERE

# Later scripts place files that earlier ones have written.
ART = ('icons', 'cards', 'tiles', 'tile_table_art', 'brands', 'avatars', 'parts', 'marks', 'grounds', 'tile_worlds', 'match_tiles', 'match_parts', 'wardrobe', 'avatar_bundles',
       'progress_art', 'shop_art', 'side_game_art', 'album_art', 'collection_art', 'reward_art', 'loader_art', 'rules_art', 'promo_art', 'deck_art', 'flag_art', 'friends_art', 'event_art', 'slot_machines')
# Each of these lists its sketches in PICTURES.
SKETCHES = ('screens', 'match_screens', 'creator', 'lobby_screens', 'progress_art', 'progress_screens', 'shop_art', 'shop_screens',
            'side_game_art', 'side_game_screens', 'collection_screens')
# Sketches that show other sketches.
NEEDS = {'table-places': ('contract-table', 'tile-table')}


def make_art():
    for script in ART:
        subprocess.run([sys.executable, os.path.join(HERE, script + '.py')], check=True)


def render(*arguments):
    subprocess.run(['dotnet', 'run', os.path.join(HERE, 'render.cs'), '--', *arguments], check=True, cwd=HERE)


def make_tile_table(folder, png):
    """Its board is laid into perspective between two flat layers."""
    import screens
    layers = ('back', 'plane', 'front')
    for layer, svg in zip(layers, screens.tile_table()):
        svg.save(layer, folder)
    render('tilt', *(os.path.join(folder, layer + '.svg') for layer in layers), png, *map(str, screens.CORNERS))


def make_sketches(out, names):
    pictures = {name: draw for script in SKETCHES for name, draw in importlib.import_module(script).PICTURES.items()}
    os.makedirs(out, exist_ok=True)
    os.chdir(out)
    wanted = [needed for name in names or [*pictures, 'tile-table'] for needed in (*NEEDS.get(name, ()), name)]
    with tempfile.TemporaryDirectory() as folder:
        for name in dict.fromkeys(wanted):
            png = os.path.abspath(name + '.png')
            if name == 'tile-table':
                make_tile_table(folder, png)
            else:
                pictures[name]().save(name, folder)
                render('picture', os.path.join(folder, name + '.svg'), png)


if sys.argv[1:2] == ['sketches']:
    make_sketches(sys.argv[2], sys.argv[3:])
else:
    make_art()
