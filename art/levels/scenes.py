"""People, vehicles and what their wheels left, set where a level is seen most: along its roads and before its views.

    python3 art/levels/scenes.py [Desert ...]     sets them anew into a finished level, without building its land
"""
import os
import re
import sys
import numpy as np
from scipy import ndimage

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from land import spline  # noqa: E402
from marks import Marks  # noqa: E402

HEAD = '# People, vehicles and their tracks: art/levels/scenes.py'
# Things: model, x, z, heading. Tracks: points on the way of a vehicle. Spots: what, x, z, metres.
SCENES = {
    'Forest': dict(
        soil='MarkEarth',
        things=(
            # By the lake: a fire, and who sits up late.
            ('ParkedWagon', 131.5, 188.6, 230), ('Friends0', 125.8, 196.8, 60), ('Friends1', 130.6, 198.2, 190), ('Tent', 122.6, 192.4, 120),
            # On the far bank of the ford.
            ('ParkedTruck', 371.4, 343.6, 322), ('Friends1', 366.8, 346.2, 330), ('Campfire', 374.8, 348.6, 0),
            # Woodcutters.
            ('ParkedTruck', 601.6, 637, 236), ('Crew', 597.4, 639.8, 150), ('LogPile', 608.2, 643, 240),
            # At the lookout.
            ('Friends1', 732.2, 764.6, 10), ('ParkedPickup', 711.2, 741.4, 60),
            # Anglers above the bridge.
            ('ParkedPickup', 543.6, 407, 20), ('Friends1', 539.4, 411.6, 250), ('Campfire', 540.4, 415.4, 0),
            # Guests in the yard.
            ('Friends0', 490.6, 127.4, 120), ('Crew', 505.2, 121.8, 260), ('Friends1', 492.4, 139.6, 60),
        ),
        tracks=(
            ((561, 380), (556.6, 394), (552, 408), (547.6, 424)), ((558.6, 380), (554.8, 394), (551, 408), (546.8, 424)),
            ((494, 112), (499, 124), (502, 138), (506, 156)), ((500, 110), (497, 122), (499.6, 136), (504.4, 152)), ((489, 120), (496, 127), (502, 140), (508, 158)), ((504, 116), (501, 126), (497, 138), (500, 152)),
            ((356, 372), (356.6, 362), (357.6, 352)), ((360, 344), (364, 338), (371, 342)),
            ((590, 614), (598, 624), (606, 630)), ((541, 396), (543, 402), (543.6, 406)),
        ),
        spots=(('puddle', 553.2, 403.4, 3.0), ('puddleLong', 549.6, 412, 3.4), ('puddle', 556.6, 398.2, 2.0), ('puddle', 497.6, 127, 4.2), ('puddleLong', 503.4, 133, 3.6), ('puddle', 495.2, 121, 2.6), ('steps', 127.6, 196, 4.4), ('steps', 490.6, 129, 4), ('oil', 503, 124, 2.2),
               ('litter', 491, 136, 2.4)),
    ),
    'Desert': dict(
        soil='MarkSand',
        things=(
            # Somebody fills up. Everybody starts in view of it: the plainest vehicle will do.
            ('ParkedOther', 490.4, 129.2, 92), ('Friends0', 485.6, 131.6, 60),
            # Guests at the cabin.
            ('Friends0', 464.5, 812.5, 110),
            # At the canyon's mouth, with a tent among the junipers.
            ('ParkedTruck', 740.6, 746, 62), ('Friends1', 742.8, 750.6, 250), ('Tent', 734, 750, 110), ('Campfire', 739.6, 752.4, 0), ('PicnicBench', 735, 744.5, 30),
            # Camp below the palms.
            ('ParkedWagon', 158, 247.5, 150), ('Tent', 152.5, 243.5, 120), ('Tent', 163.4, 251, 230), ('Campfire', 160.6, 242.2, 0), ('Friends0', 162.8, 244.0, 240), ('Friends1', 157.4, 241.4, 70),
            # Up on the dune.
            ('ParkedTruck', 280.5, 889.4, 75), ('Friends1', 286.2, 887.6, 270), ('Campfire', 287.6, 891.5, 0),
            # Before the arch on the slick rock.
            ('ParkedTruck', 745, 414.4, 96), ('Friends1', 751.5, 417.6, 220), ('Campfire', 754, 415.2, 0),
        ),
        tracks=(
            ((252, 868), (262, 876), (271, 885), (280, 889.2)), ((240, 884), (256, 890), (270, 890), (279, 889)), ((318, 898), (306, 897), (294, 893), (282, 889.6)),
            ((724, 727), (732, 737), (740, 745.6)), ((716, 722), (735, 733), (752, 744), (768, 752)),
            ((176, 212), (173, 224), (166, 236), (158.4, 246)), ((186, 222), (176, 230), (166, 240), (160, 252)),
            ((336, 858), (352, 848), (374, 838), (396, 836), (420, 838)), ((334, 866), (356, 852), (382, 846), (410, 842)),
            ((726, 404), (733, 409), (744, 414)), ((690, 664), (699, 671), (708, 680), (716, 690)),
            ((462, 123), (470, 127), (480, 131.5), (490, 129.4)), ((470, 122.6), (478, 128), (482, 135)),
        ),
        rubber=(((440, 116.4), (462, 116.3), (490, 116.6)), ((474, 119.9), (500, 119.6), (530, 119.8)), ((456, 119.4), (464, 121.6), (472, 125.2))),
        spots=(('oil', 492.5, 132.6, 2.4), ('oil', 487, 129, 2.2), ('steps', 161, 243, 4), ('steps', 740, 751, 4), ('steps', 286, 889.5, 3.5), ('steps', 467, 812, 4)),
    ),
}


def build(land, folder):
    """Writes the marks, and returns the lines that set the scenes."""
    scene = SCENES[os.path.basename(folder)]
    marks = Marks(land, scene['soil'])
    for way in scene['tracks']:
        marks.wheels(spline(way), strength=.85)
    for way in scene.get('rubber', ()):
        marks.wheels(spline(way), kind='rubber', wide=.3, strength=.8)
    for kind, x, z, size in scene['spots']:
        marks.patch(kind, x, z, size)
    lines = []
    for path, x, z, turn in scene['things']:
        if path.startswith('Parked'):
            marks.patch('shade', x, z, 3.0, turn, 2.0, cell=3)
        if path == 'ParkedWagon' or path == 'ParkedTruck':
            # Its lamps burn by night.
            nose, a = (2.5 if path == 'ParkedWagon' else 3.25), np.radians(turn)
            lines.append(f'Props/Headlamps {x + nose * np.sin(a):.2f} ~ {z + nose * np.cos(a):.2f} {turn} 1')
        lines.append(f'Props/{path} {x:.2f} ~ {z:.2f} {turn} 1')
    return [HEAD, marks.build(folder), *lines]


if __name__ == '__main__':
    from missions import Level
    for name in sys.argv[1:] or SCENES:
        level = Level(name)
        level.at = lambda x, z, level=level: ndimage.map_coordinates(level.h, [np.asarray(z) * level.cells, np.asarray(x) * level.cells], order=1)
        file = f'{level.folder}/level.txt'
        text = open(file).read()
        text = re.sub(re.escape(HEAD) + r'\n(?:\S.*\n?)*', '', text).rstrip('\n')
        # The last section of a level is what stands in it.
        open(file, 'w').write(text + '\n' + '\n'.join(build(level, os.path.relpath(level.folder))) + '\n')
