"""The names of the timed events on their headers, for the bundles on the content host."""
from draw import *

HOSTED = os.path.normpath(os.path.join(ART, '..', 'hosted', 'Topicals'))

for theme, name in dict(lanterns='Lantern Night', orchard='Apple Harvest').items():
    header = Svg(900, 180)
    header.add(header.art(f'event-{theme}-header', 0, 0))
    header.add(text(name, 450, 95, 58, '#4E0D18' if theme == 'lanterns' else '#42230F', 'Calistoga', 'middle'), text(name, 450, 92, 58, '#FFF3D6', 'Calistoga', 'middle'))
    header.save('Header', os.path.join(HOSTED, f'{theme}.bundle', 'art', f'event-{theme}'))
