"""Turns the wardrobe (art/avatar/items.json) into what the game loads: a template for each item, the catalogues, the list of
   bundles, the chances of bots, the default items, and the table for avatars in the old format."""
import glob, json, os, shutil
from draw import ART

CONTENT = os.path.join(ART, '..')
BUILT_IN = os.path.join(CONTENT, 'bundles', 'AvatarBundles')
HOSTED = os.path.join(CONTENT, 'hosted', 'AvatarBundles_2')
DEFAULTS = os.path.join(CONTENT, 'templates', 'avatars', 'pieces')
MAPPING = os.path.join(CONTENT, '..', 'src', 'Client', 'card_games', 'avatars', 'avatar_mapping.json')

# Raise the version of a bundle whose items have changed, or devices go on using the one in their cache.
VERSIONS = {'2': 1, '3': 1, '4': 1}
LETTERS = dict(Body='D', Face='F', Hair='H', Outfit='O', Accessory='A', Trophy='B', Costume='C', Keepsake='I')
# Owned and shown among goods, but never worn.
KEEPSAKE = dict(id='4_iu01', kind='Keepsake', gender='Unisex', order=10, level=1, inventory='4901', bots=0, featured=False, files=['icon/featured'])
# The old format numbered the items of each kind from 1 to this.
OLD_ITEMS = dict(Hair=12, Face=8, Outfit=6, Accessory=6)


def write(path, text):
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, 'w', encoding='utf-8') as f:
        f.write(text + '\n')


def write_list(path, entries):
    write(path, '[\n' + ',\n'.join('  ' + json.dumps(entry) for entry in entries) + '\n]')


def bundle_of(item):
    return item['id'].split('_')[0]


def close_up(view):
    """The anchors that let this part of the square fill a square node."""
    x, y, width, height = view
    side = max(width, height)
    left, top = x - (side - width) / 2, y - (side - height) / 2
    return ' '.join(f'{edge / side:.3f}' for edge in (-left, -top, 256 - left, 256 - top))


def template(item, art_folder):
    main, *others = [f'{art_folder}/{name}' for name in item['files']]
    # Further files are named by what they are: -back, -front, -fat, -bust.
    values = dict(item=item['id'], art=main) | {name.rsplit('-', 1)[1]: name for name in others}
    if item['kind'] in ('Accessory', 'Outfit'):
        values['closeUp'] = close_up(item['view'])
    element = f'Avatar{item["kind"]}' if item['kind'] in ('Face', 'Hair', 'Costume') else 'AvatarItem'
    return f'<{element} ' + ' '.join(f'{name}="{value}"' for name, value in values.items()) + '/>'


def catalogue_entry(item):
    return dict(ID=item['id'], StoreOrder=item['order'], MinLevel=item['level'], InventoryID=item['inventory'], Type=LETTERS[item['kind']],
                Gender=item['gender'][0], Animated=False, Featured=item['featured'], Prefab='item-' + item['id'])


def make_bundle(bundle, items):
    is_built_in = bundle == '1'
    folder = os.path.join(BUILT_IN if is_built_in else HOSTED, f'2_AvatarItems_{bundle}.bundle')
    shutil.rmtree(folder, ignore_errors=True)
    # The built-in bundle shows the program's own art. A hosted one brings its pictures along, under names of its own.
    art_folder = 'avatar' if is_built_in else f'avatar-{bundle}'
    for item in items:
        write(os.path.join(folder, 'templates', f'item-{item["id"]}.xml'), template(item, art_folder))
    if not is_built_in:
        links = [f'art/{art_folder}/{name}.svg = art/avatar/{name}.svg' for item in items for name in item['files']]
        write(os.path.join(folder, 'links.txt'), '\n'.join(links))
    catalogue = os.path.join(folder, 'catalogue.json') if is_built_in else os.path.join(HOSTED, f'catalogue_{bundle}.json')
    write_list(catalogue, map(catalogue_entry, items))


def make_defaults(items):
    for path in glob.glob(os.path.join(DEFAULTS, 'Default*.xml')):
        os.remove(path)
    for gender in ('Male', 'Female'):
        for kind in ('Body', 'Face', 'Hair', 'Outfit'):
            first = next(item for item in items if (item['kind'], item['gender']) == (kind, gender))
            write(os.path.join(DEFAULTS, f'Default{gender}{kind}.xml'), template(first, 'avatar'))


def make_mapping(items):
    mapping = {}
    for kind, count in OLD_ITEMS.items():
        for gender in ('Unisex',) if kind == 'Accessory' else ('Male', 'Female'):
            fitting = [item for item in items if (item['kind'], item['gender']) == (kind, gender)]
            # Each hair style comes in six colours: take every style once.
            step = 6 if kind == 'Hair' else 1
            for number, item in enumerate(fitting[::step][:count], 1):
                mapping[f'{LETTERS[kind]}_{gender[0]}_{number}'] = item['id']
    write(MAPPING, json.dumps(mapping, indent=2))


def main():
    with open(os.path.join(ART, 'avatar', 'items.json'), encoding='utf-8') as f:
        items = json.load(f) + [KEEPSAKE]
    for bundle in ('1', *VERSIONS):
        make_bundle(bundle, [item for item in items if bundle_of(item) == bundle])
    write_list(os.path.join(HOSTED, 'avatar_bundles_list.json'),
               [dict(id=bundle, version=str(version), imageVersion='1', action='add') for bundle, version in VERSIONS.items()])
    write_list(os.path.join(HOSTED, 'avatar_items_percent.json'), [dict(id=item['inventory'], botPercent=item['bots']) for item in items if item['bots']])
    make_defaults(items)
    make_mapping(items)


if __name__ == '__main__':
    main()
