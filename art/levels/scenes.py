"""People, vehicles and what their wheels left, set where a level is seen most: along its roads and before its views.

    python3 art/levels/scenes.py [Desert ...]     sets them anew into a finished level, without building its land
"""
import gzip
import json
import os
import re
import struct
import sys
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from land import spline  # noqa: E402
from marks import Marks  # noqa: E402
import level as forge  # noqa: E402
import outcrops  # noqa: E402

# What hides nobody.
FLAT = ('Grass', 'Fern', 'Flower', 'Pebble', 'Stone', 'Ling', 'Rushes', 'Buttercups', 'BogCotton', 'Sage', 'Heather', 'Sedge', 'Rubble', 'Lilies', 'Duckweed')
# Houses: how far their fronts stand before their middles, how wide these are, and where their doors are.
HOUSES = {'Cottage': (3.0, 6.4, (.64,)), 'CottageBlue': (3.0, 6.8, (.68,)), 'CottageRow': (3.0, 16.8, (-5.04, .56, 6.16)), 'Inn': (3.0, 14.0, (-2.8, 4.2))}
# How deep stones lie in the snow or the soil.
SUNK = {'SnowStone': .17, 'PebbleGrey': .16}
# What lies deeper or higher than where it was made for, flies or floats.
LAID = {'Alligator': ('9.8', 1), 'BalloonBlue': ('~34', 1), 'Heron': ('10', 1), 'PuntAngler': ('10', 1), 'WreckWagon': ('~-.42', 1), 'OreCar': ('~-.2', 1), 'Sidelights': ('~1.13', 1)}
# What parked vehicles are painted in, one after the other; the first is their model's own.
COATS = {
    'ParkedWagon': ('', '#1f5a3a', '#5a8fb0', '#8a4a2c', '#8f2f22', '#2f5560'),
    'ParkedPickup': ('', '#3f6a74', '#7f3226', '#c08a1e', '#5d6b47'),
    'ParkedTruck': ('', '#a65a22', '#2f6f86'),
}
# Where wheels stand: to the side and along from a vehicle's middle; and how far before it its lamps are.
STANCE = {'ParkedWagon': (.8, 1.65, 2.5), 'ParkedPickup': (.8, 1.65, 2.75), 'ParkedTruck': (.9, 1.9, 3.25), 'RacePickup': (.8, 1.65, 2.73), 'ShowTruck': (1.2, 1.7, 2.35), 'ShowWagon': (1.2, 1.7, 2.44)}


def driven(path, ground, coat='', power=1.3, deep=None, lean=''):
    """A vehicle whose wheels turn: what it drives in, which flies from so high above their feet, and how far its nose and its left side are raised where the ground doesn't say it."""
    aside, along, _ = STANCE[path]
    deep = deep or (.15 if ground == 'Dust' else .5)
    return f'{path} DiggingWheels.ground={ground} DiggingWheels.wheel={aside},{deep},{along} DiggingWheels.power={power}' + (f' Lacquer.colour={coat}' if coat else '') + (f' GroundRest.lean={lean}' if lean else '')


HEAD = '# People, vehicles and their tracks: art/levels/scenes.py'
# Instead: what a level shows in place of a view before which things were set. Things: model (with its values after a blank), x, z, heading, and the height of its foot if it doesn't stand on the ground. Tracks: points on the way of a vehicle. Spots: what, x, z, metres. Clear: what grew or lay at x, z was in somebody's way. Floors: from x, z to x, z, and how high above the ground one stands there.
SCENES = {
    'Forest': dict(
        wild=(
            ('Flowers', 549.38, 399.14, 2.4, 12), ('Fern', 563.21, 405.68, 2.4, 9), ('Flowers', 127.11, 203.21, 2.2, 12), ('Fern', 131.51, 204.02, 2.6, 10),
            ('GrassTall', 121.4, 200.16, 2.2, 9), ('Flowers', 122.84, 196.25, 1.8, 8), ('Fern', 594.04, 631.23, 2.6, 10), ('Flowers', 596.17, 628.32, 1.5, 7),
            ('Flowers', 487.01, 141.1, 1.8, 8), ('GrassTall', 487.09, 143.26, 2, 8), ('Flowers', 434.61, 216.79, 1.8, 8), ('GrassTall', 436.53, 217.77, 2, 8),
            ('Flowers', 146.18, 187.31, 1.8, 10), ('Fern', 145.49, 183.94, 1.6, 6),
        ),
        soil='MarkEarth',
        views=(
            # An evening fire by the great lake, before the western crags; somebody comes along the shore.
            (208, 1.6, 220, 296, -2, (('Campfire', 10.4, -2.75, 0), ('Campers', 12.3, -1.5, -24), ('Tent', 15.8, -6.6, 99), (driven('ParkedPickup', 'Water', '#a8301f', 1.2, .5), 14, 5.3, 212))),
            # Off the gravel road's bend, below the white rocks.
            (371, 1.9, 765, 345, -2, ((driven('RacePickup', 'Mud', power=1.5, lean='13.7,14.7'), 9.3, -3.2, 217, 30), ('StormLamp', 7.2, -5.4, 0))),
            # Up the creek to its bridge.
            (529, 2.2, 422.5, 70, -2, ((driven('ParkedWagon', 'Water', '#c2641f', 1.15, .6), 9.5, -1.8, 205, 9.45), ('Anglers', 13, 8.4, 80))),
            # Between old trunks.
            (431, 1.5, 476, 54, -3, (('Tent', 19.2, -2.2, 128), ('Campfire', 16.8, 1.2, 6), ('Campers1', 18.8, 2.1, 12), ('Lantern', 21.3, 1.6, 180), ('ParkedWagon Lacquer.colour=#d2c6a6', 19.6, 6, 212))),
            # Through the shallows of the eastern lake, before its cliffs.
            (867, 1.3, 640, 88, -3, ((driven('ParkedWagon', 'Water', '#2f6fa8', 1, .6), 10.2, 1.9, 214), ('StormLamp', 6.6, 4.4, 0))),
            # Up the creek through its pools.
            (386, 1.6, 386, 42, -2, ((driven('ParkedTruck', 'Water', '#7d7a4a', 1.3, .7), 10, 3, 208, 9.3), ('StormLamp', 7, -1.7, 0))),
            (506, 1.4, 164.5, 201, -7, ()),
            # A mud hole under old trunks, by the bridge.
            (552.1, 1.3, 453.6, 180, -5, ((driven('ParkedPickup', 'Mud', '#d09a24', 1.1, lean='4,3'), 8.8, -1.9, 150, '~-.15'),)),
            # Across the great lake to the mountains: large wheels in its shallows.
            (111.8, 1.1, 337.3, 147, -5, ((driven('ShowTruck', 'Water', power=1.2, deep=.6, lean='3,2'), 9.3, 1.9, 222, 9.5), ('PuntAngler', 23, -7, 70))),
            # Up from the great woods, with all of them below.
            (476, 1.6, 671, 184, 4, ((driven('ParkedPickup', 'Dust', '#3f8a94', 1.1), 9.6, -2.4, 212), ('StormLamp', 7, 1.6, 0))),
        ),
        # Nearer to the fire between the trunks.
        instead={3: (437.9, 1.5, 480.0, 56, -3)},
        # Mud that wheels have dug.
        worn=(
            ('dirt', 1, ((5.4, -1.4), (9.3, -3.6), (15, -6.8)), 1.8), ('mud', 1, ((6.2, -1.9), (9.3, -3.6), (14, -6.3)), 1.25),
            ('dirt', 7, ((6, 0), (9.2, -1.9), (13.8, -4.6)), 1.8), ('mud', 7, ((6.6, -.4), (9.2, -1.9), (13, -4.1)), 1.3),
        ),
        # The brook runs on below the bridge, between its stone ends. Who misses it can drive through on its other side.
        mounds=(('culvert', (548.35, 429.97), 72, (2.9, 6.0), 9.25, 0, 0), ('ford', (557.9, 433.0), 72, (1.5, 3.6), 9.5, 0, .2), ('stream', (538.2, 426.7), 72, (2.2, 3.4), 9.2, 0, .2)),
        sown=(
            ('Flowers', 0, 6, -2.4, 2.2, 12), ('GrassTall', 0, 8, 3, 1.8, 8), ('Fern', 3, 6, -2.6, 2, 9), ('Fern', 3, 9, 4, 2.4, 9),
        ),
        clear=((550.7, 442.9), (110.4, 327.7), (113.1, 330.1), (872.5, 642.1), (112.1, 330.6), (112.3, 329.3), (111, 330.5), (116.3, 331.4), (117.6, 330.2), (454.6, 229.6), (128.8, 199.7), (369, 347), (547.3, 397.9), (548.7, 401.1), (547.6, 401.2),
            (746.6, 358.5), (536.8, 418.4), (744, 535.2), (753.3, 360.7), (749.5, 522.1), (142.8, 496.2), (541.5, 406.4), (122.6, 206.2), (597.6, 621.6), (368.5, 352.4), (368.3, 345.7), (745.4, 539.5), (603.8, 637.2), (367.7, 344.6),
            (878.9, 588.8), (605.4, 637.7), (428.3, 211.9), (376.3, 348.5), (108.2, 332.3), (460.7, 225.1), (750.4, 519.3), (754.4, 514.5), (366, 349.7), (461.7, 225.1), (366.5, 346.8), (743.1, 538.1), (351.1, 363.4), (367.5, 350),
            (368.5, 349.4), (110.5, 333.1), (111.8, 332.7), (886.5, 593.5), (111.7, 334), (888.1, 599.2), (887.9, 594.7), (885.4, 594.1), (884.3, 595.1), (888, 596.8), (110.9, 334.6), (353.8, 361), (748.5, 528.6), (885.9, 596.3),
            (603.8, 638.1), (887.5, 596.1),
            # Inside the bends of the forest race, where rivals piled up at the trunks.
            (338.9, 201.5), (339.3, 206.6), (339.6, 211.9), (343.6, 193.7), (340.8, 195.3), (353.5, 190), (402.3, 498), (402.3, 494.3), (404.2, 496), (400.1, 492.4), (408.6, 500.3), (343, 232.5), (335.8, 241.5), (351.9, 349), (355.1, 343.8), (349.3, 348.5),
            # A lone pine on the skyline behind a finish: from there its trunk is too thin to be seen, and its crown hangs in the air.
            (39.4, 525.3)),
        things=(
            # By the lake: a fire, and who sits up late.
            ('ParkedWagon', 131.5, 188.6, 230), ('Friends0', 125.8, 196.8, 152), ('Friends3', 130.6, 198.2, 112), ('Tent', 122.6, 192.4, 120),
            # Before the race.
            ('Friends5', 459.3, 227.3, 224),
            # On the far bank of the ford.
            ('ParkedTruck', 371.4, 343.6, 322),
            # Woodcutters.
            ('ParkedTruck', 601.6, 637, 236), ('Crew', 597.4, 639.8, 24), ('LogPile', 608.2, 643, 240),
            # At the lookout.
            ('Friends2', 732.2, 764.6, 10), ('ParkedPickup', 711.2, 741.4, 60),
            # Anglers above the bridge.
            ('Friends1', 539.4, 411.6, 250),
            # Guests in the yard.
            ('Friends4', 490.6, 127.4, 120), ('Crew', 505.2, 121.8, 260), ('Friends3', 492, 133.6, 60),
            # Who reads a map by the bridge, fishes, and waits for the race.
            ('ParkedWagon', 544.73, 406.23, 146), ('MapTable', 549.63, 403.94, 2),
            ('Anglers', 884.34, 598.42, 190), ('Tent', 890.37, 596.87, 90), ('Campfire', 526.78, 410.95, 0), ('Friends1', 527.08, 416, 255), ('Tent', 523.48, 414, 315),
            ('Fans1', 448.65, 222.64, 30), ('Marshal', 448.21, 205.84, 109), ('FeatherYellow', 445.55, 222.57, 25), ('FeatherYellow', 451.04, 205.68, 145), ('ParkedWagon', 463.95, 225.59, 243),
            ('StormLamp', 602.39, 633.72, 20), ('Lantern', 139.95, 495.47, 42),
        ),
        tracks=(
            ((561, 380), (556.6, 394), (552, 408), (547.6, 424)), ((558.6, 380), (554.8, 394), (551, 408), (546.8, 424)),
            ((494, 112), (499, 124), (502, 138), (506, 156)), ((500, 110), (497, 122), (499.6, 136), (504.4, 152)), ((489, 120), (496, 127), (502, 140), (508, 158)), ((504, 116), (501, 126), (497, 138), (500, 152)),
            ((360, 344), (364, 338), (371, 342)),
            ((590, 614), (598, 624), (606, 630)), ((541, 396), (543, 402), (543.6, 406)),
        ),
        spots=(('puddleLong', 549.6, 412, 3.4), ('puddle', 497.6, 127, 4.2), ('puddleLong', 503.4, 133, 3.6), ('puddle', 495.2, 121, 2.6), ('steps', 127.6, 196, 4.4), ('steps', 490.6, 129, 4), ('oil', 503, 124, 2.2)),
    ),
    'Desert': dict(
        wild=(
            ('Sagebrush', 758.03, 754.29, 3, 9), ('Sagebrush', 455.46, 795.39, 2, 6), ('Sagebrush', 744.57, 403.76, 2.2, 6), ('DryGrass', 739.91, 406.59, 1.4, 9),
            ('DryGrass', 739.53, 415.05, 1.6, 8), ('DryGrass', 630.12, 628.4, 1.2, 8), ('Sagebrush', 919.71, 808.8, 1.4, 5), ('DryGrass', 795.45, 451.61, 2, 9),
            ('Sagebrush', 784.39, 451.31, 2.2, 6), ('DryGrass', 770.63, 738.12, 2, 8), ('Sagebrush', 766.03, 752.09, 3, 9), ('Sagebrush', 772.95, 755.55, 3, 9),
        ),
        soil='MarkSand',
        views=(
            # The station, in the evening's sun.
            (477.4, 1.5, 128.4, 67, 5, ()),
            # Where the canyon opens.
            (625.9, 1.5, 630.7, 70, -2, (('ParkedTruck', 16.8, 7.2, 188), ('MapTable', 9.0, 5.1, 16))),
            # Across the pool from under the palms.
            (160, 1.7, 300, 197, 2, (('Campfire', 11, -3.2, 0), ('Campers4', 13.4, -3.2, 14), ('Tent', 11.6, -8.2, 120))),
            # What came down in the dunes.
            (264, 1.8, 879, 62, 4, (('PlaneWreck', 21, -1.4, 28), ('ParkedWagon', 34, 14, 220))),
            # Below the eastern mesa, where the herd grazes.
            (882, 1.6, 229, 8, 1, (('ParkedWagon', 21.5, 9.6, 214), ('Campfire', 17, 6.6, 0), ('Campers3', 19, 6.6, 12))),
            # Guests at the house.
            (453.4, 1.6, 803.6, 94, 1, ()),
            (916, 1.7, 811, 45, -3, (('WindPump', 30.9, -1.5, 10), ('ParkedPickup', 8.4, 2.2, 235), ('Friends4', 6.3, 4, 30), ('StormLamp', 5.8, 2.5, 0))),
            (678.5, 1.6, 648.7, 64, -4, (('ParkedWagon', 12.5, 2.4, 205), ('Crew', 11.4, 4.5, 200), ('TyreLoose', 11.8, 4.6, 0))),
            # The mine in the canyon's wall.
            (764.4, 1.7, 746.4, 92, -1, ()),
            (793.2, 1.7, 455, 203, 2, (('Spotters', 7, -2, 172),)),
        ),
        # Nearer to what is to be seen.
        instead={0: (479.2, 1.4, 129.0, 66, 2), 1: (631.2, 1.5, 633.8, 105, 0), 2: (160.3, 1.6, 296, 190, 0), 3: (266.5, 1.7, 881.8, 64, 4)},
        floors=((483.5, 128.9, 500.5, 143.9, .14),),
        # A wall of rock for the mine, and the level heap before it; a level yard for the house.
        mounds=(
            ('ledges', (800.1, 739.6), 66, (12, 11.5), 35.5, .10, .7), ('ledges', (783.0, 750.5), 60, (2.0, 3.2), 30.6, .2, .45), ('ledges', (787.1, 740.2), 70, (2.4, 3.0), 31.4, .2, .45),
            ('heap', (780.7, 742.4), 66, (4.4, 4.6), 26.3, 0, .25), ('wall', (778.3, 743.1), 66, (2.3, 4.9), 26.3, 0, 0), ('cut', (780.4, 744.0), 66, (1.9, 1.5), 26.3, 0, 0),
            ('yard', (476.6, 804.7), 48, (7.4, 3.9), 26.44, 0, .3),
        ),
        sown=(
            ('Flowers', 2, 6, 2.6, 1.8, 9), ('GrassTall', 2, 8, -6, 2, 8), ('DryGrass', 3, 9, 6, 2.4, 9), ('DryGrass', 8, 8, 5.4, 2, 8), ('Sagebrush', 8, 11, -9, 3, 9), ('Sagebrush', 5, 10, 8, 2, 6),
            ('Sagebrush', 0, 6.4, -5.6, 1.3, 4), ('DryGrass', 0, 4.4, 3.0, 1.3, 8), ('DryGrass', 0, 4.6, -2.6, 1.1, 6), ('DryGrass', 0, 9.5, 8.2, 1.6, 8),
            ('DryGrass', 4, 5.4, 4.4, 1.3, 8), ('Sagebrush', 4, 15, 10.5, 2.2, 6), ('DryGrass', 4, 9, 8, 1.8, 9), ('DryGrass', 4, 4.6, -5.4, 1.2, 7),
            # What clings to bare rock, where sand has gathered.
            ('DryGrass', 1, 3.4, 3.9, 1.0, 7), ('Sagebrush', 1, 7.5, 8.8, 1.4, 5),
            ('DryGrass', 6, 5, 3.4, 1.2, 8), ('Sagebrush', 6, 9, 7.8, 1.4, 5), ('DryGrass', 9, 6.6, -4.8, 2, 9), ('Sagebrush', 9, 9, 6, 2.2, 6),
        ),
        clear=((627.4, 628.3), (763.9, 743.9), (662.4, 771),
            (162.2, 249.3), (927.9, 814.7), (773.3, 741.3), (486.3, 147.5), (475.6, 147.4), (765.2, 742.3), (774.9, 742.6), (458, 821.4), (871.1, 232.8), (925.4, 827), (455.5, 821.8), (679.9, 644.6), (767.8, 743.2), (873.7, 236.4),
            (760.5, 743), (465.2, 818.3), (454.5, 825.7), (161.3, 241.1), (692.2, 647.5), (892.3, 225), (762.3, 737.5), (769.7, 741.5), (157.5, 289.7), (902.2, 240.9), (893, 233.6), (759.5, 739.4), (475.1, 146.6), (765, 743.9),
            (486.3, 146.9), (638.4, 624.6), (452.5, 820.8), (760.5, 738.4), (460.3, 822.1), (891.2, 241.2), (688.4, 647), (466.5, 815), (888.5, 241.5), (763.3, 742), (163.9, 245.7), (475.8, 146.1), (638.9, 629.1), (904.9, 248.8),
            (897.3, 246.4), (763.4, 740.3), (895.1, 235.2), (637.6, 624.9), (895.8, 237.6), (903.4, 244), (280.2, 893.9), (899.8, 259.3), (898.3, 240.5), (889.4, 242.7), (281.4, 887), (905.6, 251.7), (892.1, 229.9), (902.1, 252.9),
            (765.1, 739.2), (484.4, 147), (901.7, 238.6), (897.6, 236.8), (896.9, 240.6), (902.5, 241.6), (898.2, 250.2), (277.7, 891.9), (929.7, 813.3), (156.3, 243.1), (153, 244), (151.8, 244.8), (156.3, 240.4), (162.3, 252.7),
            (156, 242), (154.4, 243.1), (156.6, 246), (157.8, 249.2), (153.9, 244.4), (162.3, 250.8), (157.9, 246.5), (151.5, 243.1), (157.1, 240.6), (157.1, 246.7), (157.7, 242), (156.4, 248.4), (153.2, 245.5), (152.4, 242.3),
            (159.3, 249.2), (163.2, 253.2), (155.4, 240.7), (157.6, 243.4), (158.8, 240.3), (153.3, 242.8), (159.7, 243.6), (158.7, 242.3), (156.5, 247.6), (158.1, 241.1), (158.9, 247.9), (161.5, 250.5), (161.9, 230.6), (163.5, 234.4),
            (161.3, 228.8), (162.8, 233), (160.7, 235.1), (163.4, 228.2), (161.2, 233.2), (737.9, 411), (637.6, 627.2), (475.2, 804.3), (463.6, 818.3), (794.5, 738.4)),
        things=(
            ('Friends3', 464.5, 812.5, 110), ('ParkedPickup', 473.7, 797.8, 312),
            # Nobody leaves the aeroplane before help comes.
            ('Campfire', 280.3, 895.7, 0), ('Campers2', 281.8, 897.5, 56), ('StormLamp', 286.2, 888.1, 0),
            # Up on the rocks by the arch.
            ('ParkedWagon', 746.1, 415.2, 285),
            # Somebody fills up.
            ('ParkedOther', 489.6, 130.7, 82), ('Friends5', 486.2, 134.6, 215),
            # The morning shift.
            ('Mine', 781.3, 744.4, 66), ('Crew', 777.6, 745.3, 300),
        ),
        tracks=(
            ((252, 868), (262, 876), (271, 885), (280, 889.2)), ((318, 898), (306, 897), (294, 893), (282, 889.6)),
            ((336, 858), (352, 848), (374, 838), (396, 836), (420, 838)), ((334, 866), (356, 852), (382, 846), (410, 842)),
            ((462, 123), (470, 127), (480, 131.5), (490, 129.4)), ((470, 122.6), (478, 128), (482, 135)),
        ),
        rubber=(((440, 116.4), (462, 116.3), (490, 116.6)), ((474, 119.9), (500, 119.6), (530, 119.8)), ((456, 119.4), (464, 121.6), (472, 125.2))),
        spots=(('oil', 492.5, 132.6, 2.4), ('oil', 487, 129, 2.2), ('steps', 467, 812, 4)),
    ),
    'Tundra': dict(
        wild=(
            ('GrassFrost', 113.89, 716.44, 1.8, 10), ('GrassFrost', 104.83, 721.12, 1.8, 9),
            ('GrassFrost', 331.4, 892.57, 1.8, 10), ('GrassFrost', 331.53, 882.37, 1.8, 9), ('GrassFrost', 826.71, 815.13, 1.5, 9), ('GrassFrost', 834.44, 817.2, 1.8, 10),
            # Round the feet of the ribs.
            ('GrassFrost', 776.73, 481.94, 1.5, 9), ('GrassFrost', 780.62, 484.77, 2, 12), ('GrassFrost', 770.63, 489.79, 1.4, 7), ('PebbleGrey', 777.77, 482.66, 1.2, 5),
            # Willows by the springs stand together, with open ground between.
            ('Willow', 790.93, 278.55, 15, 0), ('Willow', 808.79, 295.46, 13, 0), ('Willow', 841.43, 320.83, 24, 0), ('Willow', 788.53, 277.82, 3.6, 4), ('WillowLow', 788.53, 277.82, 4.4, 16), ('Willow', 793.14, 267.1, 3.4, 10),
            ('Willow', 811.61, 294.43, 2.6, 7), ('Willow', 837.16, 314.93, 4, 9), ('Willow', 849.12, 324.41, 5, 12), ('GrassFrost', 776.95, 292.79, 2.2, 12), ('GrassFrost', 782.76, 297.06, 1.8, 8),
        ),
        soil='MarkSnow',
        views=(
            (863, 1.7, 706, 38, 0, (('Igloo', 23, -.6, 24), ('CampersCold', 17.4, 1.6, 12), ('Campfire', 15, 1.4, 25))),
            # Anglers in the shelter of the ship.
            (434, 1.7, 560, 338, -1, (('IceAnglers', 11, 3.4, 16), ('ParkedPickup', 9, -3.4, 146))),
            # Through the stream that never freezes.
            (779.6, 1.2, 301.2, 104, -2, (('ParkedWagon', 9.5, -2.2, 140), ('SkyWatchers', 12.6, 6.8, 150))),
            (882, 1.7, 312, 136, 0, (('ParkedWagon', 15, 2.4, 200), ('LogPile', 18, 6.8, 20), ('CrewCold', 13.8, 5, 10), ('Campfire', 12.4, 7.4, 0))),
            # Off the road, below the peaks.
            (850.4, 1.3, 767.4, 8, -4, (('ParkedWagon', 7.9, -2.3, 150),)),
            # Out of the gorge in the ice.
            (506, 1.3, 672, 25, -2, (('ParkedPickup', 9.7, -3, 136),)),
            # Below the glacier's front.
            (640, 1.7, 670, 330, 3, (('SkiPlane', 20, -3.4, 34), ('DogTeam', 15.6, 4.6, 24))),
            (264, 1.7, 262, 290, 0, (('ParkedTruck', 18, -2.6, 205), ('FriendsCold', 15.6, .8, 10))),
            # Out from under the ribs.
            (766.6, 1.4, 472.5, 36, -1, (('ParkedPickup', 9.4, 6.2, 160),)),
            # Through the gate of ice.
            (502, 1.7, 598, 357, 5, (('ParkedWagon', 16, 7.8, 162), ('Lantern', 17.6, 11.6, 180))),
        ),
        # The igloo below its peaks; a cabin by the road through the woods; a camp between snowy spruces; the station; another camp.
        instead={
            0: (861.5, 2, 706, 17, -1), 3: (743.5, 1.5, 199.4, 99, -2), 6: (840.4, 1.5, 206.8, 266, -1), 7: (258.5, 1.5, 264, 291, -2), 9: (886, 1.5, 309, 150, -2),
        },
        things=(
            ('CrewCold', 562.8, 837.6, 138), ('Lantern', 563.4, 839.5, 308), ('Lantern', 555.2, 851, 218), ('SkyWatchers', 535.9, 916.8, 158), ('FriendsCold', 535, 906.5, 342), ('Snowman', 246.4, 274.8, 130), ('Lantern', 772.7, 499.4, 217),
            # A cabin in the woods.
            ('Cabin', 765.2, 185.4, 127), ('ParkedWagon', 757, 192.4, 287), ('Campfire', 754.3, 188.5, 93), ('CampersCold', 756.3, 187.8, 103), ('LogPile', 758.9, 181.1, 153), ('Lantern', 760.8, 190.6, 273),
            # A stop below the peaks.
            ('ParkedTruck', 858.8, 720.3, 154), ('Lantern', 859.7, 777.2, 340),
            # Light between the ribs.
            ('StormLamp', 777.57, 479.19, 0), ('StormLamp', 772.35, 494.39, 0), ('StormLamp', 789.35, 493.71, 0), ('StormLamp', 784.08, 508.84, 0),
            # A night below the western hills.
            ('Tent', 106.9, 509.4, 45), ('Campfire', 115.1, 507.2, 285), ('FriendsCold', 113.1, 507, 295), ('Lantern', 110.4, 511.1, 105),
            # Who camps by the road through the woods.
            ('ParkedTruck', 826.4, 208.8, 85), ('Campfire', 832.5, 211.1, 253), ('FriendsCold', 830.2, 211.3, 263), ('Tent', 827.3, 214.4, 123),
        ),
        # What flies from the wheels of who drives there; the number tells which one of its kind, from 0.
        driving={
            ('ParkedTruck', 0): 'DiggingWheels.ground=Snow GroundRest.depth=0.1', ('ParkedPickup', 0): 'DiggingWheels.ground=Snow Lacquer.colour=#b8541c', ('ParkedPickup', 1): 'DiggingWheels.ground=Snow Lacquer.colour=#a3281c GroundRest.depth=0.1',
            ('ParkedPickup', 2): 'DiggingWheels.ground=Snow Lacquer.colour=#c99a24 GroundRest.depth=0.12', ('ParkedWagon', 1): 'DiggingWheels.ground=Water', ('ParkedWagon', 3): 'DiggingWheels.ground=Snow Lacquer.colour=#a3281c GroundRest.depth=0.12',
        },
        sown=(
            ('GrassFrost', 7, 6.5, -3.6, 1.7, 9), ('GrassFrost', 7, 9, 5.2, 2.4, 14), ('WillowLow', 7, 10.5, 6, 1.6, 3), ('SnowStone', 7, 8.4, 4.4, 1.2, 3), ('PebbleGrey', 7, 6, 2.2, 1.3, 6),
            ('GrassFrost', 0, 7, 4.4, 2.2, 13), ('GrassFrost', 0, 10, -6.4, 2.2, 10), ('SnowStone', 0, 9, 6, 1.3, 3), ('WillowLow', 0, 12, 7.6, 2, 4), ('PebbleGrey', 0, 7.4, 4, 1.4, 6),
            ('GrassFrost', 9, 7, 4.6, 1.6, 10), ('SnowStone', 9, 9.6, 5.4, 1, 2), ('PebbleGrey', 9, 8, 5.2, 1.2, 5),
        ),
        clear=((426.8, 563), (832.6, 797.1), (828.8, 812.4), (833.3, 805.5), (826.1, 810.7), (826.2, 808.5), (830.9, 807.1), (110.5, 710.7), (114, 715.3), (118.6, 723),
               (876.7, 720.2), (866.8, 793), (871.5, 789.7), (868.1, 786.7), (872.5, 793.1), (862.5, 782.3), (861.4, 778.4), (862.7, 781.1), (881.2, 801.5), (780, 300.7), (782, 295.8), (784.2, 293.6), (775.2, 301.9), (532.3, 738.6),
               (762.6, 188), (763, 184.9), (761.9, 182.7), (760.6, 184.9), (768.5, 186.3), (769.4, 183.4), (836.7, 213.1), (831.3, 215.1), (858.2, 755.5), (856.4, 759.4), (848, 782.5), (125.0, 516.7), (125.5, 521.2),
            (116.5, 722.2), (112.3, 722.2), (120, 730.6), (118.7, 731.5), (111.6, 721.1), (113.8, 721.5), (120, 728.3), (113.3, 717.9), (109.9, 714.3), (119.7, 724), (783.3, 289.1), (117, 726), (111.2, 715.9), (109.8, 716.5),
            (107.9, 714.4), (108.1, 710.4),
            (859.2, 715.9), (769.9, 300.6), (862.2, 724.9), (776.3, 301.5), (863.1, 725.8), (847.6, 778.1), (850.2, 764.2), (780.3, 291.2), (775.9, 298.2), (782.9, 291.6), (778.5, 293.1), (776.2, 295.2)),
        tracks=(
            ((264.2, 265.5), (259.1, 266.1), (252.6, 265.7), (248.2, 268.4), (243.2, 274.9), (235.1, 282.1)),
            ((258.1, 254.6), (255.6, 259.3), (252.1, 261.4), (246.6, 260.9), (236.5, 262.4)),
            ((860.8, 709.0), (865.4, 713.0), (872.1, 716.7), (875.3, 724.3), (878.0, 734.9)),
            ((866.3, 706.0), (869.2, 711.3), (871.1, 718.7), (873.0, 722.3)),
            ((643.8, 673.4), (639.6, 676.7), (633.7, 680.2), (629.4, 682.4), (620.2, 686.3), (611.7, 692.9)),
            ((106.9, 712.2), (109.1, 717.8), (111.5, 723.4), (111.5, 730.6), (112.5, 742.8)),
            ((829.1, 822.5), (831.1, 817.9), (834.5, 812.9), (839.8, 806.7), (847.1, 799.3)),
            ((504.9, 599.2), (503.6, 605.1), (503.5, 612.1), (506.9, 618.3), (507.5, 626.3)),
            ((884.9, 313.4), (889.1, 307.8), (893.8, 301.2), (899.3, 292.6), (905.6, 284.7)),
        ),
    ),
    'Hills': dict(
        wild=(
            ('Buttercups', 482.62, 341.61, 3.4, 30), ('Buttercups', 474.57, 341.09, 4, 34), ('Buttercups', 488.56, 346.95, 1.7, 10), ('Flowers', 469.2, 341.48, 4.5, 18),
            ('Flowers', 488.16, 350.7, 1.6, 6), ('Buttercups', 873.36, 517.99, 2.8, 24), ('Flowers', 868.96, 517.17, 3, 14), ('HayGrass', 867.04, 521.36, 4, 18),
            ('Buttercups', 876.41, 521.38, 1.5, 9), ('Buttercups', 898.27, 505.02, 2.4, 20), ('Flowers', 901.42, 505.58, 2, 8), ('Flowers', 463.19, 369.44, 3, 14),
            ('Buttercups', 476.07, 336.69, 2.6, 22), ('Buttercups', 479.53, 346.94, 3, 22), ('Flowers', 482.51, 337.38, 1.7, 10), ('HayGrass', 473.93, 348.54, 4, 20), ('Flowers', 468.65, 345.06, 3.4, 14), ('GrassTall', 595.8, 452.94, 2.6, 14), ('Buttercups', 597.49, 448.13, 2.2, 18),
            ('Flowers', 595.88, 455.98, 1.8, 9), ('Rushes', 597.52, 444.3, 1.4, 7), ('Flowers', 587.65, 217.93, 1.2, 6), ('Buttercups', 585.11, 210.98, 1.4, 9), ('Ling', 359.39, 872.65, 2.2, 18), ('Ling', 360.83, 864.76, 1.8, 14), ('BogCotton', 360.53, 867.55, 1.2, 7),
            ('Ling', 366.2, 861.5, 3, 18), ('Ling', 363.8, 874.73, 2.6, 14), ('Buttercups', 438.55, 263.36, 2.4, 18), ('Flowers', 443.24, 262.23, 2.4, 14), ('FellBracken', 440.49, 270.73, 3.4, 16), ('Buttercups', 446.97, 264.4, 2.6, 16), ('Buttercups', 885.42, 416.5, 2.6, 22),
            ('Flowers', 889.47, 419.14, 2.2, 14), ('Buttercups', 893.59, 422.32, 2.4, 16), ('HayGrass', 882.32, 420.33, 3, 14), ('HayGrass', 470.85, 549.73, 3, 12), ('Buttercups', 470.61, 548.74, 3, 16), ('Flowers', 444.21, 370.42, 1.6, 8), ('Buttercups', 447.31, 370.69, 1.8, 12),
        ),
        views=(
            # The bog on the black moor: what fears no mud.
            (181.5, 1.4, 733.5, 48, 0, (('ShowTruck', 10.6, 1.8, 220), ('Campfire', 10.2, -4.9, 0), ('Friends0', 13.2, -5.4, 130), ('Floodlight', 2, -7, 50))),
            # Out of the ring of old stones.
            (357.5, 1.4, 865, 60, 0, (('ParkedWagon', 8.9, 0.3, 205), ('Campfire', 10.5, 4, 0), ('Campers2', 12.6, 4.6, 10), ('Tent', 17, -5, 120), ('StormLamp', 4.4, -3.9, 0))),
            # Up the beck from the ford below the viaduct.
            (597, 1.5, 440.5, 72, 1, (('ParkedTruck', 10.5, 0.6, 209), ('Campfire', 10.6, -6.4, 0), ('Campers', 12.6, -7.4, 10), ('Tent', 18, -10, 120), ('StormLamp', 6.6, -4.6, 0), ('StormLamp', 5, -4.8, 0))),
            # Straight down the fell, with the whole dale below.
            (434, 1.6, 252, 38, 3, (('ParkedWagon', 9.2, 1.5, 30), ('StormLamp', 6.6, 4.6, 0))),
            # Down through the heather from the old tower.
            (328, 1.5, 90, 338, -3, (('ParkedWagon', 9.2, 2.5, 198), ('ParkedPickup', 11, -2.9, 155))),
            # Where the pavement breaks off above the dale.
            (606, 1.7, 690, 148, -4, (('Spotters', 8.8, -6.4, 140), ('ParkedWagon', 9.8, -3.2, 145), ('StormLamp', 3.6, -4.2, 0))),
            (820.5, 1.5, 729.8, 79, -7, (('ParkedTruck', 13.4, -3.3, 205), ('CutBlocks', 9.8, 5.5, 12), ('Crew', 8.6, 1.5, 10), ('Lantern', 12.4, 8.3, 180), ('Floodlight', 16.5, 1.6, 0), ('StormLamp', 9.3, 2.9, 0))),
            # Through the shallows of the mere.
            (852, 1.3, 429.5, 62, 0, (('RacePickup', 8, 0.6, 212), ('Headlamps', 5.64, -0.87, 212), ('StormLamp', 3, -3.4, 0))),
            # Over the bank on to the western hairpins.
            (167, 1.4, 241.5, 50, -1, (('ParkedPickup', 8.5, 0, 205), ('StormLamp', 3.4, -3.6, 0))),
            # Not everybody takes the bridge.
            (446, 1.4, 429, 222, -2, (('ParkedWagon', 8.5, 0, 210), ('StormLamp', 3.5, -3.8, 0))),
        ),
        # What flies from the wheels of who drives there, and other paint; the number tells which one of its kind, from 0.
        driving={
            'ShowTruck': 'DiggingWheels.ground=Mud DiggingWheels.power=1.3 DiggingWheels.wheel=1.3,0.4,1.65',
            'RacePickup': 'GroundRest.size=1.9,3.4 DiggingWheels.ground=Water DiggingWheels.wheel=0.8,0.45,1.65 DiggingWheels.power=1.1',
            ('ParkedTruck', 0): 'Lacquer.colour=#a65a22 DiggingWheels.ground=Water DiggingWheels.wheel=0.95,0.8,1.9 DiggingWheels.power=1.1',
            ('ParkedPickup', 1): 'DiggingWheels.ground=Mud',
            ('ParkedPickup', 2): 'Lacquer.colour=#c08a1e DiggingWheels.ground=Dust',
            ('ParkedPickup', 3): 'Lacquer.colour=#7f3226 DiggingWheels.ground=Dust DiggingWheels.power=1.4',
            ('ParkedWagon', 2): 'Lacquer.colour=#1f5a3a',
            ('ParkedWagon', 4): 'Lacquer.colour=#2f5560 DiggingWheels.ground=Dust',
            ('ParkedWagon', 5): 'Lacquer.colour=#5a8fb0',
            ('ParkedWagon', 6): 'Lacquer.colour=#c08a1e DiggingWheels.ground=Water DiggingWheels.wheel=0.8,0.8,1.3',
        },
        sown=(
            ('Flowers', 5, 5.4, -2.6, 1.0, 6), ('Fern', 5, 7, -8.6, 1.6, 8), ('Ling', 5, 12, -4, 1.6, 8), ('SlabPale', 6, 6.4, -7, 2.6, 4), ('PebblePale', 6, 3.4, 4.6, 2, 8),
        ),
        things=(
            # He paints the viaduct.
            ('Painters', 702.6, 422.7, 64), ('Lantern', 698.6, 428, 104),
            # A picnic above the mere, and a boat on its far bank.
            ('ParkedWagon', 868.05, 522.3, 158), ('PicnicBench', 872.2, 525.7, 306), ('ParasolRed', 872.2, 527, 286), ('Family', 869.9, 525.3, 304),
            # Before the inn.
            ('PicnicBench', 462.6, 388.1, 147), ('ParkedPickup', 448.9, 383.3, 84), ('Friends5', 454.1, 383.3, 250),
            ('ParkedWagon', 911.0, 495.2, 280), ('Canoe', 903.3, 495.4, 155), ('Lantern', 904.6, 498.2, 270),
            # Where the road to the viaduct turns.
            ('Lantern', 561.15, 267.1, 154),
            # Balloons over the dale, and who looks at them from the churchyard.
            ('BalloonRed', 484.0, 366.98, 5), ('Family', 483.01, 346.32, 153), ('Graves', 472.64, 342.5, 171), ('Graves', 466.81, 346.12, 157), ('BalloonBlue', 481.69, 341.33, 38),
            # Mud in a gateway.
            ('ParkedPickup', 469.2, 508.2, 278), ('Lantern', 463.8, 508.5, 270),
            # Haymaking behind the wall.
            ('Tractor', 469.89, 545.54, 4), ('Lantern', 467.29, 545.65, 34), ('Friends1', 472.59, 546.6, 225), ('RoundBale', 472.82, 544.51, 245), ('RoundBale', 471.88, 542.96, 305),
            # Market before the church.
            ('StallRed', 452.8, 367.28, 144), ('StallYellow', 461.87, 366.9, 144), ('Friends1', 450.88, 371.38, 290), ('Crew', 458.15, 371.11, 260),
            # Anglers at the mere, and lamps by the hairpins.
            ('Anglers', 890.37, 426.63, 355), ('PuntAngler', 872.77, 440.55, 55), ('Lantern', 880.3, 422.48, 165), ('Lantern', 581.1, 226.27, 130), ('Spotters', 585.44, 220.65, 150),
        ),
        laid={'PuntAngler': '20', 'BalloonBlue': '~47'},
        # Nearer to the trucks.
        instead={0: (183, 1.1, 735, 49, -1), 4: (327, 1.2, 92.5, 340, -5), 5: (608, 1.5, 687.5, 143, 1), 6: (824, 1.4, 732, 82, -5), 8: (168.3, 1.1, 243, 52, -5)},
        # Where loaders drive: ground, before which view, metres ahead and to the right, half the width.
        worn=(('dirt', 6, ((-1.6, -9), (4.4, -5.5), (8.4, -4.2), (14.4, -5)), .9), ('dirt', 6, ((4.4, 14), (5.4, 6), (6, -1), (8.4, -4.2)), .8)),
        clear=((715.7, 418.7), (712.7, 419.9), (709.8, 424.2), (706.5, 417.4), (476.9, 552.8), (877.3, 519), (891.6, 504.4), (894.8, 500.7), (891.9, 513.8), (605.6, 457.1), (613.3, 436.6),
            (875, 525), (880.2, 523.8), (884.6, 507.7), (880.5, 519.3), (700.7, 420.7), (874.4, 526.2), (876.3, 526.9), (701.4, 425.2), (891, 505), (887.2, 516.1), (426.3, 432.7), (882.7, 516.1), (711.5, 418.5), (701.5, 419.2),
            (885.6, 516.6), (875, 528.1), (426.1, 429.6), (868.1, 528.2), (425.1, 431.4), (887.9, 505.6), (707.3, 419.9), (887.7, 506.9), (875.3, 529.9), (876.1, 524.5), (711.6, 420.5), (886.7, 505.8), (426.4, 430.6), (464.8, 545.4),
            (479.2, 549.3), (482.3, 555.3), (710.3, 418.2), (712.2, 418.7), (887.1, 507.2), (477, 550.9), (497.6, 326.4), (868, 527.4), (465.1, 540.1), (782.4, 704.1), (502.4, 325.4), (500.8, 326), (783.2, 703.1), (784.9, 703.9),
            (469.6, 548), (892.5, 506.2), (893.2, 505.4), (495.9, 326.4), (882.1, 516.7), (470, 550.5), (710.7, 420.6), (875.4, 524.2), (711, 421.7), (707, 421.4), (491.8, 340.4), (424.2, 429), (709.1, 415.5), (705.3, 420.6),
            (760, 691.1), (884.2, 517.3), (454.1, 370.4), (466.2, 542.4)),
    ),
    'Arena': dict(
        views=(
            # The darling of the crowd on what is left of two cars.
            (495.6, 1.0, 872.6, 350, -5, (('Marshal', 10.5, -4.6, 10), ('Crew', 4.96, 5.85, 30))),
            # The start.
            (470.2, 0.6, 906.0, 15, -7, ()),
            # Stuck in the mud.
            (479.8, 1.3, 857.0, 335, -2, ()),
            # Nose to nose in a derby.
            (521.8, 0.8, 899.2, 357, -7, ()),
            # Off the ramp, over what is left of two cars.
            (516.7, 0.7, 860.9, 337, -9, ()),
            # Over logs, before the main stand.
            (492.8, 0.7, 914.1, 8, -7, ()),
            # Over a heap of earth, with the whole ring behind.
            (454.2, 0.7, 823.2, 34, -8, ()),
            # Two race round the bend.
            (508.8, 0.7, 944.6, 27, -8, ()),
            # Through the mud hole on great wheels.
            (466.7, 0.8, 839.2, 345, -6, ()),
            # Over old tyres below the great wheel.
            (613.6, 0.9, 662.2, 325, -10, ((driven('ShowTruck', 'Dust', power=1.5, lean='13,2'), 9.63, -3.28, 115, 30.42), ('TyreWall', 9.09, -2.10, 115), ('TyreWall', 8.74, -1.38, 115), ('TyreWall', 8.41, -0.65, 115), ('Marshal', 11.56, -6.93, 105), ('Floodlight', 3, -6.5, 35))),
        ),
        # What flies from the wheels of who drives there.
        driving={'RacePickup': 'DiggingWheels.ground=Water'},
        laid={'PuntAngler': '42.77'},
        things=(
            ('Sidelights', 689.49, 814.33, 131.5),
            # Where everybody starts.
            ('ShowTruck', 619.56, 751.23, 169), ('Family', 620.26, 746.39, 147),
            # Below the main stand.
            ('Marshal', 454.56, 914.91, 205),
            # An evening by the woods' pond, and who drives through its shallows.
            ('Campfire', 1100.6, 382.8, 0), ('Campers4', 1098.6, 383.2, 270), ('ParkedWagon', 1094, 379, 60), ('PuntAngler', 1094.5, 399, 250),
            ('RacePickup', 1113.2, 391, 130), ('Sidelights', 1115.35, 389.2, 130), ('Headlamps', 1115.04, 389.46, 130),
        ),
    ),
    'Badlands': dict(
        wild=(
            ('DryGrass', 596.19, 628.26, 2.4, 14), ('Sagebrush', 599.63, 620.24, 3, 12), ('DryGrass', 444.05, 380.91, 2.6, 14), ('Sagebrush', 434.78, 378.61, 2.6, 10),
            ('Sagebrush', 219.83, 378.55, 2.6, 10), ('DryGrass', 220.45, 372.99, 2, 10), ('DesertBush', 213.02, 381.53, 3, 5), ('DryGrass', 182.83, 686.04, 2.6, 12),
            ('DryGrass', 598.19, 628.56, 2.4, 14), ('Sagebrush', 601.63, 620.54, 3, 12), ('DesertBush', 605.11, 618.11, 3, 5), ('Sagebrush', 669.54, 646.23, 1.6, 5),
            ('DryGrass', 513.38, 849.86, 1.4, 9), ('Sagebrush', 517.12, 843.98, 1.6, 5), ('DryGrass', 519.41, 843.54, 1.2, 7),
        ),
        soil='MarkEarth',
        views=(
            # On its way through the great arch.
            (555, 1.7, 412, 357, -1, (('ParkedTruck', 15, 4.6, 212),)),
            # Two arches, and the pool in the wash that shows them once more.
            (626, 1.5, 520, 215, 0, ((driven('RacePickup', 'Water', power=1.3, deep=.5), 8.8, -.4, 205), ('Campfire', 12.8, -7, 0), ('Friends1', 14.8, -6.4, 0), ('MapTable', 35, 8, 20), ('StormLamp', 5.6, -2.5, 0))),
            # The whole land, from the rim.
            (736, 2.4, 218.5, 347, 2, (('Spotters', 7.6, -3.9, 172), ('ParkedWagon', 10.4, -12, 150))),
            # A camp where chimneys stand round a hollow.
            (290, 1.6, 830, 88, 0, (('Campfire', 13.5, -1.6, 0), ('Campers3', 15.7, -2.8, 12), ('Tent', 18, 2.6, 120), ('ParkedWagon', 20, -8.4, 200))),
            # Water for cattle.
            (801.3, 1.6, 334.8, 320, -3, (('WaterTower', 16.26, 2.23, 20), ('Trough', 13, 4.9, 70), ('StormLamp', 11.6, 5.6, 0), (driven('ParkedPickup', 'Dust', '#b8541c'), 12, 1.5, 160), ('Friends2', 10.8, 4, 20))),
            # Down from the painted hills.
            (420, 1.6, 806, 122, -1, ((driven('ParkedPickup', 'Dust', '#3f6a74', 1.4), 10.5, 1.2, 205),)),
            # Below the bridge of rock over the slot.
            (208.8, 1.6, 493, 80, -6, (('Spotters', 13, 7.2, 190), ('StormLamp', 8.5, -1, 0), ('StormLamp', 23.5, 6.3, 0), ('StormLamp', 33, 5.2, 0))),
            # A night by the pool in the wash.
            (820.4, 1.5, 724.9, 322, -1, (('Campfire', 20, 3, 0), ('Campers2', 22.2, 2.2, 10), ('Tent', 24.5, 7.5, 115), ('ParkedWagon', 26, -3.5, 165))),
            # A lorry that needs a spanner.
            (323.1, 1.7, 441.5, 240, 0, (('ParkedTruck', 14.4, 0, 150), ('Crew', 11.4, 3.4, 200), ('TyreLoose', 11.8, 3.5, 0), ('StormLamp', 15.9, 3.4, 0))),
            # Below the northern wall.
            (367, 1.7, 822, 112, 0, ((driven('RacePickup', 'Dust', power=1.4), 10.5, 2.2, 210),)),
        ),
        things=(
            # Left behind when the ore had run out.
            ('OreCar', 193.4, 686.4, 10), ('Lantern', 190.6, 681.5, 300),
            # It missed the bend, long ago.
            ('WreckWagon', 674.07, 646.39, 172),
            # The old post station.
            ('Cabin', 439.85, 392.16, 2), ('Friends3', 437.65, 382.42, 10), ('ParkedWagon', 432.87, 383.87, 130),
        ),
        instead={0: (554.2, 1.5, 414.6, 1, 0), 2: (736, 2.4, 218.5, 330, 2), 6: (208.8, 1.6, 493, 82, -7), 5: (421.2, 1.5, 805.2, 122, 0), 8: (304, 1.6, 441, 132, 0)},
        tracks=(
            ((557.3, 414.1), (555.7, 421.1), (554.7, 430.0), (552.4, 441.9)),
            ((445.5, 375.6), (440.3, 379.5), (435.6, 382.1), (430.0, 385.9)),
            ((312.1, 436.5), (309.3, 431.4), (303.4, 425.5), (293.4, 420.9)),
            ((323.9, 436.2), (317.9, 432.5), (311.5, 425.6)),
        ),
        sown=(
            ('DryGrass', 8, 7, -4, 2.6, 14), ('Sagebrush', 8, 8, 5, 2.6, 10), ('Sagebrush', 0, 7, 5.4, 2, 7),
            ('DryGrass', 9, 6.4, -3.2, 1.3, 9), ('Sagebrush', 9, 9.5, -5.6, 1.6, 5), ('DryGrass', 9, 6.6, 2.6, .9, 5),
            ('DryGrass', 1, 5.6, -3.9, .9, 7), ('DryGrass', 2, 6.5, -6.4, 1.0, 6), ('Sagebrush', 2, 9, -9.4, 1.4, 5),
            ('DryGrass', 3, 7.5, -3.4, 1.4, 9), ('Sagebrush', 3, 9, 3.4, 1.6, 5), ('DryGrass', 3, 11, 4.6, 1.2, 7), ('DryGrass', 5, 7, -2.2, 1.3, 9), ('Sagebrush', 5, 11, 4.4, 2, 7),
        ),
        clear=((601.5, 633.8), (660.9, 647.5), (627.1, 516.6),
               # These held up who slid off a bend.
               (559.45, 761.17), (569.52, 759.84), (558.48, 761.11), (570.93, 573.31), (570.63, 574.38), (571.66, 574.42), (570.03, 573.06),
            (619.6, 488.7), (812.9, 750.7), (439.5, 389.7), (665.9, 633.5), (608, 528), (144.7, 570.8), (746.3, 339), (304.7, 438.3), (602, 632.3), (743.7, 338.4), (190.4, 685), (138, 572.7), (560, 423.5), (560.3, 421.8),
            (600, 631.2), (437.2, 385.7), (622.5, 491), (306.6, 434.3), (561.4, 424.9), (741, 339.9), (605.7, 617.7), (625.9, 497.2), (561.2, 427.7), (190.9, 688.3), (605.3, 618.7), (592.2, 623.6), (188.3, 688), (218, 372.5),
            (307.6, 434.3), (670.1, 637.5), (666.5, 633), (619.7, 486.6), (676.9, 646.1), (675.6, 643.9), (622.3, 492.2), (527.2, 846), (614, 529.1), (731.5, 346.6), (675, 649.6), (745.3, 338.6), (618, 538.1), (803.4, 330.3),
            (347.9, 808.8)),
    ),
    'Creek': dict(
        soil='MarkEarth',
        views=(
            # Somebody came by water.
            (666, 1.8, 651, 32, -8, ((driven('ParkedTruck', 'Water', '#a35a2a'), 13.99, .69, 200), ('Campfire', 9.38, -6.51, 13), ('Canoe', 12.75, -5.11, 73))),
            (833.1, 1.8, 817.7, 26, -13, (('Anglers', 18, -11, 120), ('ParkedWagon', 21, -7.4, 6))),
            # Halfway through the ford.
            (456.5, 1.6, 526.5, 332, -1, (('ParkedWagon', 16.2, 5.8, 222), ('Friends4', 17.6, -6.2, -6))),
            # A night by the lake.
            (302, 1.4, 280, 120, 0, (('ParkedWagon Lacquer.colour=#2f5560', 11.1, 2.25, 205), ('Tent', 14.5, -7, 110), ('Campfire', 9.6, -2, 0), ('Campers3', 11.8, -2.4, 10))),
            # Large wheels on the gravel banks.
            (424, 1.46, 499, 14, -2, ((driven('ShowTruck', 'Water', power=1.7, deep=.8), 17, -8, 151),)),
            # What is left of the trestle makes good firewood.
            (312.1, 1.9, 205, 245, 1, ((driven('ParkedTruck', 'Water', '#a65a22', 1.2, .6), 11.18, -3.62, 177), ('LogPile', 11.4, 5.87, 60), ('Crew', 8.59, 4.07, 20), ('Campfire', 7.88, 1.8, 115))),
            # Down the gorge, past a fire.
            (735, 1.5, 733.5, 345, -5, ((driven('ParkedWagon', 'Water', '#b06a24', 1.5, .6), 10.66, .78, 195),)),
            # Down the rapids below it.
            (630.8, 1.47, 624.3, 62, -4, ((driven('RacePickup', 'Water', power=1.6) + ' GroundRest.size=1.7,3.3', 9.86, 1.05, 168),)),
            # Where the river comes into the lake.
            (375.2, 1.46, 411.2, 342, -2, ((driven('ParkedPickup', 'Water', '#8f2f22', 1.5), 9.2, .15, 218),)),
            (703.6, 26.6, 695.7, 221, 9, (('Campfire', 55, 8, 0), ('Campers4', 57.4, 8.2, 0))),
        ),
        # Nearer to the people.
        instead={1: (831.7, 1.8, 826.2, 26, -13), 2: (454.2, 1.5, 530.9, 332, 0)},
        things=(
            # Who fishes below the rapids.
            ('Anglers', 647.8, 626.2, 138),
            # A fire in the gorge.
            ('Campfire', 723, 747.4, 0), ('Campers1', 721.3, 746.4, 227), ('StormLamp', 738.9, 738.7, 215),
            # Lights at the bridge.
            ('Lantern', 574.08, 600.71, 245), ('Lantern', 584.14, 579.13, 245),
            # Out on the lake, and where he set off.
            ('PuntAngler', 381, 390, 60), ('Lantern', 396.3, 393.4, 250),
            ('StormLamp', 327.3, 327.0, 200), ('PuntAngler', 336.5, 325.2, 150),
            ('Canoe', 319.5, 334.5, 158), ('Lantern', 319.3, 330.7, 268),
            # Above the fall; who dares to drive over the trestle first; and below the dam.
            ('Tent', 869.7, 870.1, 268), ('Campfire', 869.4, 873.2, 208), ('Spotters', 687.1, 710.4, 298), ('Anglers', 277.6, 191.6, 331),
            # Where logs bear the road through the aspens.
            ('Lantern', 380.94, 77.32, 30),
        ),
        laid={'PuntAngler': '15.74'},
        # Where they have trodden down the grass.
        worn=(('dirt', 3, ((7.6, -3.2), (10.4, -2), (11.6, 1.6)), 1.5),),
        # On the jetty.
        floors=((326.5, 326, 328.5, 328, 0.67),),
        clear=((636.5, 624.2), (449.5, 527.6), (275.8, 193.9), (425.4, 105.6), (427.7, 100.3), (424.8, 102), (426.4, 104.4), (460.2, 125.2), (832.1, 840.7), (447.7, 550.6), (449, 549.9), (450.4, 549.9),
            # Stones beside the river trail, on to which the current pushes whoever comes through the water.
            (435.2, 532.6), (435.8, 536.2), (440, 532.8), (433.9, 530), (435.3, 532.8), (443.2, 535.8), (433.1, 535.2), (440.9, 537.1), (442.5, 534), (439, 534.6), (437.2, 530.4), (437.7, 535), (433.9, 536.7), (438.1, 533.4), (436.9, 533.8), (435, 530), (433.3, 535.2), (440.5, 537.3), (443.7, 537.1), (436.9, 529.2), (439.1, 533.5), (438.9, 531.5), (433.4, 532.1), (441.7, 533.7), (435.2, 533.4), (445.1, 535.4)),
        # Through the ford.
        tracks=(
            ((486, 484), (477, 495), (467, 511), (456, 528), (445, 546), (434, 564), (428, 574), (433, 583)), ((484, 488), (474.6, 497), (464, 512), (454, 529), (443.6, 545), (431, 562), (425.6, 573)),
            ((480, 492), (473, 502), (464.6, 518), (452, 535), (440, 549)),
        ),
    ),
    'Swamp': dict(
        clear=(
            (793.9, 661.4), (689, 244.5), (800.2, 661.5), (795.7, 662), (795.2, 660.7),
        ),
        views=(
            # Along the causeway, past the drowned church. No vehicle stands on it: there is room for one only.
            (511.4, 1.3, 311.8, 246, 0, ()),
            (364, 1.8, 302, 94, 0, (('PuntAngler', 13.2, 6.9, 104),)),
            # Between dead trees.
            (681.5, 1.4, 266.9, 62, 0, ((driven('ParkedWagon', 'Water', '#5a8fb0', deep=.4), 8.96, 1.25, 153),)),
            # Out of the pool under the lookout, by the last of his strength.
            (720.5, 1.3, 776, 243, -5, ((driven('ParkedPickup', 'Mud', '#c08a1e', 1.5, lean='7,-4'), 9.72, -2.57, 157, 9.62), ('Campfire', 9.36, 3.65, 117), ('Campers3', 10.33, 5.93, 7))),
            (803.5, 1.2, 690, 154, 0, ((driven('ParkedWagon', 'Water', '#8f2f22', 1.4, .6), 9.83, -.77, 172),)),
            # Along the drowned road, a way for large wheels.
            (508.6, 1.5, 598.6, 172, 0, ()),
            # Over the bridge.
            (605, 3.87, 332.7, 74, 1, (('Lantern', 7.52, -3.36, 286),)),
            # To the hut on stilts, where no road leads.
            (740.5, 1.68, 196, 64, 0, ((driven('ParkedTruck', 'Water', '#a65a22', 1.2, .8), 9.85, -3.54, 180),)),
            (427.5, 1.1, 306.8, 204, -2, ()),
            # One winches himself out of the canal before the dredger.
            (604.6, 1.5, 613.6, 217, -1, ((driven('RacePickup', 'Mud', deep=.4, lean='16,3'), 10.91, -2.46, 143, 9.55), ('WinchPost', 4.65, 3.51, 143), ('WinchLine GroundRest.lean=-10,0', 4.75, 3.31, 314, 11.9))),
        ),
        # Home from fishing; and who stands or drifts in the water and waits.
        things=(('Lantern', 499.1, 313, 82), ('PuntAngler', 614.9, 326.8, 145), ('PuntAngler', 758.4, 198.6, 140), ('PuntAngler', 423.0, 282.6, 265), ('Heron', 428.3, 293.9, 70), ('Heron', 502, 321.1, 320), ('Heron', 717.3, 242.9, 230), ('Alligator', 710.2, 243.3, 180), ('Alligator', 809.5, 685, 250)),
    ),
}


def before(view, ahead, right, turn=0):
    """Where something stands for who looks from a view: metres ahead and to the right; turned by 180 it faces him."""
    x, _, z, heading = view[:4]
    a = np.radians(heading)
    return x + ahead * np.sin(a) + right * np.cos(a), z + ahead * np.cos(a) - right * np.sin(a), (heading + turn) % 360


def things(name):
    scene = SCENES[name]
    return [*scene.get('things', ()), *((path, *before(view, ahead, right, turn), *foot) for view in scene.get('views', ()) for path, ahead, right, turn, *foot in view[5])]


def views(name):
    """The lines of a level's good places for pictures."""
    shown = [SCENES[name].get('instead', {}).get(i, view[:5]) for i, view in enumerate(SCENES[name]['views'])]
    return ''.join(f'{x} ~{up} {z} {heading} {pitch}\n' for x, up, z, heading, pitch in shown)


def room(name):
    """Places where nothing may grow, and how near: around all things, before who looks, and between him and what he came to see."""
    free = [(x, z, 2.2) for _, x, z, *_ in things(name)] + [(x, z, .6) for x, z in SCENES[name].get('clear', ())]
    for view in SCENES[name].get('views', ()):
        free += [(*before(view, ahead, 0)[:2], 2.2) for ahead in (0, 2, 4)]
        for _, ahead, right, *_ in view[5]:
            free += [(*before(view, m, right * m / ahead)[:2], 1.5) for m in np.arange(5, ahead, 1.2)]
    return np.array(free)


def patches(name):
    """Patches of small plants that break up plain ground: what, x, z, radius, count; 0 clears a place of them. Scenes say before which view they grow, and how many metres ahead and to the right; `wild` ones are left of views that are gone."""
    yield from SCENES[name].get('wild', ())
    for path, view, ahead, right, reach, count in SCENES[name].get('sown', ()):
        yield path, *before(SCENES[name]['views'][view], ahead, right)[:2], reach, count


def sown(name, grown, at, free):
    for path, x, z, reach, count in patches(name):
        rng, path = np.random.default_rng([int(x), int(z), count]), 'Nature/' + path
        old = grown.get(path, np.zeros((0, 5), np.float32))
        old = old[np.hypot(old[:, 0] - x, old[:, 2] - z) > reach]
        a, r = rng.uniform(0, 2 * np.pi, count), reach * rng.random(count) ** .62
        spots = np.stack([x + r * np.cos(a), z + r * np.sin(a)], -1)
        spots = spots[cKDTree(free[free[:, 2] > 2, :2]).query(spots)[0] > 1.6]
        turn, scale = rng.uniform(0, 360, len(spots)), rng.uniform(.65, 1.25, len(spots))
        height = at(*spots.T) - SUNK.get(path[7:], 0) * scale
        grown[path] = np.vstack([old, np.stack([spots[:, 0], height, spots[:, 1], turn, scale], -1)]).astype(np.float32)


def yards(level, name):
    """What people tread around their houses: strips of ground (layer, points, half their width), and beds of flowers before the walls (x, z, radius)."""
    strips, beds = [(layer, [before(SCENES[name]['views'][view], *spot)[:2] for spot in spots], half) for layer, view, spots, half in SCENES[name]['worn']], []
    ways = [np.array(road) for road in level.roads.values()]
    for kind, (front, wide, doors) in HOUSES.items():
        for x, _, z, heading, _ in level.scatter.get('Props/' + kind, ()):
            a = np.radians(heading)
            out = lambda right, ahead: (x + right * np.cos(a) - ahead * np.sin(a), z - right * np.sin(a) - ahead * np.cos(a))
            strips.append(('gravel', (out(-wide / 2 - .6, front + .5), out(wide / 2 + .6, front + .5)), .75))
            for right in doors:
                # To the road, if it lies before the house.
                far = min(min(np.hypot(*(way - out(right, front + ahead)).T).min() + ahead for way in ways) for ahead in (4, 7))
                if far < 16:
                    strips.append(('gravel', (out(right, front), out(right, front + far - 2.5)), .8))
            if kind == 'Inn':                              # guests stop before it
                strips.append(('gravel', (out(-wide / 2, front + 3), out(wide / 2, front + 3)), 3.2))
            edges = np.sort([-wide / 2 - .4, wide / 2 + .4, *(right + s * 1.3 for right in doors for s in (-1, 1))])
            for left, right in edges.reshape(-1, 2):
                beds += [(*out(m, front + 1.7), .55) for m in np.arange(left + .5, right - .3, .95)]
            # Grass wears off at the back, too.
            strips.append(('dirt', (out(-wide / 2, -front - .7), out(wide / 2, -front - .7)), .7))
    return strips, beds


def plant(grown, strips, beds, at):
    """Takes away what grew on the strips, and sets flowers into the beds."""
    trodden = cKDTree(np.vstack([np.linspace(points[0], points[-1], 40) for _, points, _ in strips]))
    bedded = np.array([bed[:2] for bed in beds], float).reshape(-1, 2)
    for path, pieces in grown.items():
        if path.startswith('Nature/') and len(pieces):
            grown[path] = pieces[(trodden.query(pieces[:, [0, 2]])[0] > .9) & (cKDTree(bedded).query(pieces[:, [0, 2]])[0] > .75)]
    rng = np.random.default_rng(9)
    bedded = rng.permutation(bedded)
    for path, mine in zip(('Nature/Flowers', 'Nature/Buttercups', 'Nature/Fern'), np.split(bedded, [len(bedded) // 2, len(bedded) * 4 // 5])):
        spots = mine + rng.normal(0, .18, mine.shape)
        new = np.column_stack([spots[:, 0], at(*spots.T), spots[:, 1], rng.uniform(0, 360, len(spots)), rng.uniform(.7, 1.1, len(spots))])
        grown[path] = np.vstack([grown.get(path, np.zeros((0, 5))), new]).astype(np.float32)


def tread(level, strips):
    """Wears the strips into the ground; what has been worn before stays as it is."""
    layers, weights = level.surfaces()
    side = weights.shape[1]
    cell, before = level.size / side, weights.copy()
    zs, xs = (np.mgrid[0:side, 0:side] + .5) * cell
    for layer, points, half in strips:
        k, p = layers.index(layer), np.array(points, float)
        for a, b in zip(p[:-1], p[1:]):
            low, high = np.floor((np.minimum(a, b) - half - 2) / cell).astype(int), np.ceil((np.maximum(a, b) + half + 2) / cell).astype(int)
            part = np.s_[max(low[1], 0):high[1], max(low[0], 0):high[0]]
            x, z = xs[part], zs[part]
            t = np.clip(((x - a[0]) * (b[0] - a[0]) + (z - a[1]) * (b[1] - a[1])) / max(((b - a) ** 2).sum(), 1e-6), 0, 1)
            far = np.hypot(x - a[0] - t * (b[0] - a[0]), z - a[1] - t * (b[1] - a[1]))
            want = np.clip((half + .55 - far) / .9, 0, 1)
            w = weights[(slice(None), *part)]
            new = np.maximum(w[k], want)
            rest = np.where(w[k] < .999, (1 - new) / np.maximum(1 - w[k], 1e-6), 0)
            w *= rest
            w[k] = new
    if np.abs(weights - before).max() > .03:
        forge.surfaces(level.folder, list(weights))


def dry(land, folder):
    """Tells for x and z where no river washes tracks away."""
    text = open(f'{folder}/level.txt').read()
    if '[river]' not in text:
        return None
    rows = np.array([line.split()[:3] for line in text.split('[river]\n')[1].split('\n\n')[0].split('\n')], float)
    near = cKDTree(rows[:, [0, 2]])
    return lambda x, z: np.clip((land.at(x, z) - rows[near.query(np.stack([x, z], -1))[1], 1]) / .10, 0, 1)


def footprint(path):
    """Left, back, right and front of the parts of a thing that a truck would drive against; of people, all of them."""
    with gzip.open(f'{os.path.dirname(os.path.abspath(__file__))}/../../content/Props/{path}.glb') as f:
        data = f.read()
    model = json.loads(data[20:20 + struct.unpack_from('<I', data, 12)[0]])
    parts = {True: [], False: []}
    for node in model['nodes']:
        if 'mesh' in node:
            place, shape = node.get('translation', (0, 0, 0)), model['accessors'][model['meshes'][node['mesh']]['primitives'][0]['attributes']['POSITION']]
            low, high = np.add(shape['min'], place), np.add(shape['max'], place)
            if low[1] < 1.6:                               # else one drives below it
                parts[node['name'].startswith(('Box_', 'Hull_', 'Solid_'))].append((low[0], low[2], high[0], high[2]))
    return np.array(parts[True] or parts[False])


def in_the_way(name, folder):
    """Says what stands nearer to the middle of a mission's way than a truck needs, or a rival in the outer lane."""
    if not os.path.exists(f'{folder}/missions.txt'):
        return
    ways = {}
    for line in open(f'{folder}/missions.txt'):
        if line.startswith('['):
            mission = line.strip()[1:-1]
        elif line.startswith('way'):
            ways.setdefault(mission, []).extend(np.array(line.split()[1:], float).reshape(-1, 2))
    for path, x, z, turn, *_ in things(name):
        path = path.split()[0]
        a, parts = np.radians(turn), footprint(path)
        for mission, way in ways.items():
            way, room = np.array(way), 4 if 'race' in mission else 2.2
            way = np.vstack([way[:-1] + np.diff(way, axis=0) * t for t in np.arange(0, 1, .1)]) - (x, z)
            right, ahead = way @ (np.cos(a), -np.sin(a)), way @ (np.sin(a), np.cos(a))
            left = min(np.hypot(np.clip(right, part[0], part[2]) - right, np.clip(ahead, part[1], part[3]) - ahead).min() for part in parts) if len(parts) else room
            if left < room:
                print(f'{name}: {path} at {x:.1f}, {z:.1f} stands {left:.1f} m from the middle of [{mission}]')


def settled(grown, at):
    """Lowers plants and stones whose ground was dug away since they were sown. Says whether there were any; what floats on water stays."""
    found = False
    for path, pieces in grown.items():
        if path.startswith('Nature/') and len(pieces) and not any(name in path for name in ('Lilies', 'Duckweed')):
            ground = at(pieces[:, 0], pieces[:, 2])
            hangs = pieces[:, 1] - ground > .35
            if hangs.any():
                found, grown[path] = True, np.where(hangs[:, None] & (np.arange(5) == 1), ground[:, None], pieces).astype(np.float32)
    return found


def build(land, folder):
    """Writes the marks, and returns the lines that set the scenes."""
    name = os.path.basename(folder)
    scene = SCENES[name]
    marks = Marks(land, scene.get('soil'), free=dry(land, folder))
    for way in scene.get('tracks', ()):
        marks.wheels(spline(way), strength=.5)
    for way in scene.get('rubber', ()):
        marks.wheels(spline(way), kind='rubber', wide=.3, strength=.8)
    for kind, x, z, size in scene.get('spots', ()):
        marks.patch(kind, x, z, size)
    in_the_way(name, folder)
    lines, painted = [], dict.fromkeys(COATS, 0)
    for path, x, z, turn, *foot in things(name):
        path, *values = path.split()
        flying = scene.get('driving', {}).get((path, painted.get(path)), scene.get('driving', {}).get(path))
        if path.startswith('Parked'):
            if 'soil' in scene:
                marks.patch('shade', x, z, 3.0, turn, 2.0, cell=3)
        if scene.get('soil') == 'MarkSnow':
            # Who stands about in snow has trodden it, and a fire has sooted it.
            if path.endswith('Cold'):
                marks.patch('steps', x, z, 4.6, turn, strength=.8)
            elif path == 'Campfire':
                marks.patch('oil', x, z, 4.2, strength=.7)
        if path == 'ParkedWagon' or path == 'ParkedTruck' or path == 'ParkedPickup' and (values or flying):
            # Its lamps burn by night, and lean as it does.
            leans = ''.join(f' {word}' for word in (*values, *(flying or '').split()) if word.startswith('GroundRest'))
            lines.append(f'Props/Lamps{path[6:]} {x:.2f} {foot[0] if foot else "~"} {z:.2f} {turn:g} 1{leans}')
        elif path in STANCE and values:
            nose, a = STANCE[path][2], np.radians(turn)
            raised = [float(value.split('=')[1].split(',')[0]) for value in values if value.startswith('GroundRest.lean')]
            up = .8 if path.startswith('Show') else 0
            up = f'{foot[0] + up + nose * np.sin(np.radians(sum(raised))):.2f}' if foot else f'~{up or ""}'
            # What leans far to a side takes them along; they sit .8 m up, which goes back when the nose rises.
            leans = ''.join(f' {value}' for value in values if value.startswith('GroundRest.lean') and abs(float(value.split(',')[1])) > 5)
            nose -= .8 * np.sin(np.radians(sum(raised))) if leans else 0
            lines.append(f'Props/Headlamps {x + nose * np.sin(a):.2f} {up} {z + nose * np.cos(a):.2f} {turn:g} 1{leans}')
        elif path == 'ShowTruck':
            a = np.radians(turn)
            lines.append(f'Props/Sidelights {x + 2.35 * np.sin(a):.2f} ~1.92 {z + 2.35 * np.cos(a):.2f} {turn:g} 1')
        y, scale = LAID.get(path, ('~', 1))
        y = scene.get('laid', {}).get(path, y)
        for x0, z0, x1, z1, up in scene.get('floors', ()):
            if x0 < x < x1 and z0 < z < z1:
                y = f'~{up}'
        if foot:
            y = foot[0]
        coat = ''
        if path in COATS and not any(value.startswith('Lacquer') for value in values):
            coat = COATS[path][painted[path] % len(COATS[path])]
            painted[path] += 1
        lines.append(f'Props/{path} {x:.2f} {y} {z:.2f} {turn:g} {scale:g}' + (f' Lacquer.colour={coat}' if coat and 'Lacquer' not in (flying or '') else '') + (f' {flying}' if flying else '') + ''.join(f' {value}' for value in values))
    return [HEAD, '[place]', *([marks.build(folder)] if 'soil' in scene else []), *lines]


if __name__ == '__main__':
    from missions import Level
    for name in sys.argv[1:] or SCENES:
        level = Level(name)
        level.at = lambda x, z, level=level: ndimage.map_coordinates(level.h, [np.asarray(z) * level.cells, np.asarray(x) * level.cells], order=1)
        file = f'{level.folder}/level.txt'
        text = open(file).read()
        if 'mounds' in SCENES[name]:
            outcrops.shape(level, SCENES[name]['mounds'])
        text = re.sub(re.escape(HEAD) + r'\n(?:\S.*\n?)*', '', text).rstrip('\n')
        if 'views' in SCENES[name]:
            text = re.sub(r'(\[points views\]\n)(?:\S.*\n)*', lambda m: m[1] + views(name), text)
            free = room(name)
            near = [(cKDTree(free[free[:, 2] == reach, :2]), reach) for reach in np.unique(free[:, 2])]
            grown = {path: pieces[np.all([places.query(pieces[:, [0, 2]])[0] > reach for places, reach in near if reach > 2 or reach < 1 or not any(low in path for low in FLAT)], 0)] if path.startswith('Nature/') and len(pieces) else pieces
                     for path, pieces in level.scatter.items()}
            sown(name, grown, level.at, free)
            if 'worn' in SCENES[name]:
                strips, beds = yards(level, name)
                tread(level, strips)
                plant(grown, strips, beds, level.at)
            if settled(grown, level.at) or any(len(grown[path]) != len(level.scatter.get(path, ())) for path in grown):
                forge.scatter(level.folder, grown)
        lines = build(level, os.path.relpath(level.folder))
        open(file, 'w').write(text + '\n' + '\n'.join(lines) + '\n')
