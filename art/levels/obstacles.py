"""Lays the obstacles of crawls across their ways: groups of rocks that stand only during the mission (`adds` in missions.txt).

    /usr/bin/python3 art/levels/obstacles.py [LEVEL or LEVEL/GROUP ...]

An obstacle begins so many metres along the mission's way; `up` is how many metres its rocks stick out of the ground. Who takes
care gets over them in low range. Bends between the gates hold back who hurries, in large trucks too: stones alone don't.
Some runs get something to remember in the same way: a jump, or things to knock over.
"""
import functools
import gzip
import json
import re
import struct
import sys

import numpy as np
from missions import CONTENT, Level
from stories import beside, way_of

# Metres between the left and the right wheels of a newcomer's truck.
TRACK = 1.5


@functools.cache
def top_of(path):
    """How high a model's convex colliders reach, which are what wheels roll on."""
    with gzip.open(f'{CONTENT}/{path}.glb') as f:
        data = f.read()
    file = json.loads(data[20:20 + struct.unpack_from('<I', data, 12)[0]])
    hulls = [node for node in file['nodes'] if node['name'].startswith(('Hull_', 'Box_'))]
    shapes = [file['meshes'][node['mesh']]['primitives'][0]['attributes']['POSITION'] for node in hulls]
    return max(file['accessors'][shape]['max'][1] + node.get('translation', (0, 0, 0))[1] for node, shape in zip(hulls, shapes))


class Course:
    """The rocks along a mission's way."""

    def __init__(self, land, level, mission, slab, boulder, crag):
        self.land = land
        self.way, self.stops = way_of(level, mission)
        self.slab, self.boulder, self.crag = slab, boulder, crag
        self.chance, self.rocks, self.things = np.random.default_rng(1), [], []

    def rock(self, kind, metres, off, up=None, scale=1, turn=None):
        """One rock, so many metres along the way and to the right of it. Without `up` it stands on the ground."""
        name, size = kind
        scale *= size
        spot, heading = beside(self.way, metres, off)
        heading += self.chance.uniform(0, 360) if turn is None else turn
        # On a bank it would hang over the way, and uphill a step would be too high: the way's ground just before it counts there.
        feet = [(metres - 1.2, 0), (metres, off)]
        if up is None:
            up = (top_of(name) - .4) * scale
        elif abs(off) > 2:
            # Where the land falls away beside the way, the lowest ground below a slab counts.
            feet += [(metres + ahead, off + aside) for ahead in (-1.4, 0, 1.4) for aside in (-1.4, 1.4)]
        up -= self.land.at(*spot) - min(self.land.at(*beside(self.way, *foot)[0]) for foot in feet)
        self.rocks.append((name, *spot, up - top_of(name) * scale, heading % 360, scale))

    def ledge(self, metres, up, half=4, slant=0, scale=1.45):
        """A step from slabs side by side. With a slant, in metres to each side, one wheel meets it after the other."""
        for off in np.arange(-half, half + .1, 1.25 * scale):
            self.rock(self.slab, metres + slant * off / half + self.chance.uniform(-.15, .15), off, up + self.chance.uniform(-.04, .04), scale)

    def stair(self, metres, heights):
        """Slabs against each other, up and down again."""
        for k, up in enumerate(heights):
            self.ledge(metres + k * 2.2, up)

    def garden(self, metres, length, up, every=3, scale=.85):
        """Boulders below the left and the right wheels by turns, which twist a truck's axles, and higher ones beside them."""
        for k, at in enumerate(np.arange(metres, metres + length, every)):
            side = 1 if k % 2 else -1
            self.rock(self.boulder, at, side * (TRACK / 2 + .2), up + self.chance.uniform(-.05, .05), scale)
            self.rock(self.boulder, at + .4, -side * 2.9, up + .4, 1.3)

    def lean(self, metres, length, up, side):
        """Slabs below the wheels of one side, on which a truck leans to the other."""
        for at in np.arange(metres, metres + length, 1.8):
            self.rock(self.slab, at, side * (TRACK / 2 + .5), up, 1.2)

    def gate(self, metres, gap=4.4, reach=9, scale=.8):
        """Crags on both sides leave a gap to steer through, and boulders close what lies beside them."""
        for side in (-1, 1):
            off = gap / 2 + 2.6 * scale
            self.rock(self.crag, metres, side * off, None, scale, self.chance.choice([0, 180]))
            for off in np.arange(off + 2.8 * scale + 1.2, reach, 2.4):
                self.rock(self.boulder, metres + self.chance.uniform(-.5, .5), side * off, 1.5, 1.5)

    def crag_beside(self, metres, side, gap=2, scale=.75, kind=None):
        """A crag, or something else as large, on one side of the way, so many metres from the way's middle."""
        self.rock(kind or self.crag, metres, side * (gap + 2.6 * scale), None, scale, 90 - 90 * side)

    def logs(self, metres, count=2):
        """Thin logs across a road, half in the ground."""
        for at in np.arange(metres, metres + 4 * count, 4):
            # Two side by side are as wide as the road.
            for off in (-1.85, 1.85):
                spot, heading = beside(self.way, at + .15 * off, off)
                self.rocks.append(('Nature/LogThin', *spot, -.13, (heading + 3 * off) % 360, 1))

    def thing(self, name, metres, off=0, turn=0, values='', scale=1):
        """Something that people have set there; it stands on the ground."""
        spot, heading = beside(self.way, metres, off)
        self.things.append(f'Props/{name} {spot[0]:.2f} ~ {spot[1]:.2f} {(heading + turn) % 360:.0f} {scale:g} {values}'.strip())

    def jump(self, metres, people=True):
        """A table of earth that leans with the road: who is slow rolls over it, who is quick flies."""
        self.thing('TableTop', metres, values='GroundRest.size=4,15')
        for side in (-1, 1):
            self.thing('FeatherRed' if side < 0 else 'FeatherYellow', metres - 10, 3.6 * side)
            # Where trees leave them room.
            for k, at in enumerate((metres + 3, metres + 9) if people else ()):
                spot = beside(self.way, at, 6.5 * side)[0]
                if np.hypot(*(self.land.stands[:, :2] - spot).T).min() > 1.5:
                    self.thing(('Fans0', 'Friends1', 'Fans1', 'Friends4')[k + side + 1], at, 6.5 * side, -90 * side)

    def skittles(self, name, metres, rows=4, apart=1.5, first=1, values=''):
        """Things that fall, set up like skittles: one in front, or some more, and one more in each row behind."""
        for row in range(first - 1, first - 1 + rows):
            for k in range(row + 1):
                self.thing(name, metres + .9 * apart * (row + 1 - first), apart * (k - row / 2), 180 + self.chance.uniform(-25, 25), values)

    def lines(self):
        return self.things + [f'{name} {x:.2f} ~{y:.2f} {z:.2f} {turn:.0f} {scale:.2f}' for name, x, z, y, turn, scale in self.rocks]


def benches(course):
    """Steps of the old quarry. Blocks that nobody has fetched stand at its wall, crags above the drop."""
    for k in range(0, 10, 2):
        course.crag_beside(18.5 + k * 16, 1, kind=('Props/CutBlocks', 1.3))
        course.crag_beside(34.5 + k * 16, -1)
    course.stair(8, (.4, .5))
    course.ledge(26, .42)
    course.stair(40, (.4, .5, .5, .4))
    course.ledge(58, .5, slant=1.3)
    course.stair(71, (.4, .5, .5, .5))
    course.lean(87, 7, .5, 1)
    course.stair(103, (.4, .6, .6, .4))
    course.ledge(122, .5, slant=-1.3)
    course.stair(136, (.4, .45, .45, .4))
    course.ledge(153, .55)
    course.stair(166, (.4, .5, .5))


def gill(course):
    """Boulders that the beck has rounded."""
    for k in range(11):
        course.crag_beside(18.5 + k * 16.2, -1 if k % 2 else 1, gap=1.6, kind=('Nature/RiverBoulder', 1.4))
    course.garden(8, 5, .42)
    course.ledge(26, .38)
    course.garden(40, 8, .42)
    course.ledge(58, .38)
    course.garden(73, 8, .42)
    course.lean(88, 6, .4, 1)
    course.garden(105, 8, .42)
    course.ledge(123, .38)
    course.garden(138, 8, .42)
    course.ledge(154, .38, slant=-1.3)
    course.garden(170, 8, .42)
    course.ledge(187, .38)


def scars(course):
    """The cliffs' white steps, one after the other."""
    for k in range(11):
        course.crag_beside(18.5 + k * 16.2, -1 if k % 2 else 1)
    course.ledge(9, .45)
    course.ledge(26, .5, slant=1.3)
    course.stair(41, (.3, .45, .45, .4))
    course.lean(56, 7, .5, 1)
    course.garden(72, 8, .5)
    course.ledge(88, .6)
    course.stair(104, (.4, .6, .6, .4))
    course.ledge(122, .55, slant=-1.3)
    course.lean(137, 7, .5, -1)
    course.garden(152, 8, .55)
    course.stair(170, (.4, .45, .4))
    course.ledge(186, .5)


def gorge(course):
    """What the ice has broken off and carried along lies between its walls."""
    for k in range(11):
        course.crag_beside(18.5 + k * 16.2, -1 if k % 2 else 1)
    course.ledge(9, .45)
    course.rock(PLATES, 26, 0, .45, 1, 0)
    course.garden(42, 8, .5)
    course.ledge(58, .5, slant=1.3)
    course.stair(72, (.4, .7, .7, .4))
    course.rock(PLATES, 88, 0, .5, 1, 180)
    course.lean(104, 7, .45, 1)
    course.ledge(123.5, .5)
    course.garden(138, 8, .5)
    course.rock(PLATES, 154, 0, .5, 1, 0)
    course.stair(170, (.4, .7, .4))
    course.ledge(186, .5)


def moraine(course):
    """Between gates of crags, each 18 m, lies something else."""
    for k in range(8):
        course.gate(36 + k * 17.75)
    course.ledge(25, .4, half=4.5)
    course.ledge(45, .5, slant=1.3)
    course.garden(59.5, 8, .5)
    course.stair(77.2, (.4, .7, .7, .35))
    course.lean(94, 8, .55, 1)
    course.ledge(116, .55, slant=-1.3)
    course.garden(131, 8, .55)
    course.lean(147, 8, .6, -1)
    course.ledge(170, .55)


def pingo(course):
    """Crags stand on the drop's and on the wall's side by turns."""
    for k in range(10):
        course.crag_beside(24 + k * 15.5, -1 if k % 2 else 1)
    course.ledge(16, .45)
    course.rock(PLATES, 46, 0, .45, 1, 0)
    course.ledge(53, .5, slant=1.3)
    course.ledge(67.3, .5)
    course.garden(75, 6, .5)
    course.stair(99, (.4, .6, .6, .4))
    course.lean(111, 7, .6, 1)
    course.ledge(127.5, .5)
    course.garden(137.5, 8, .5)
    course.rock(PLATES, 160, 0, .5, 1, 0)
    course.ledge(173, .55)


def fallen_trees(course):
    """What the last storm has left on the road; nothing of it on the bridge."""
    for metres, count in ((120, 2), (350, 3), (430, 1), (500, 2), (590, 3)):
        course.logs(metres, count)


def ice_road(course):
    """Plates that the lake has pushed up, over which a truck leaps."""
    for metres in (130, 245, 370, 490, 620, 860, 985, 1090):
        course.rock(PLATES, metres, 0, .3, 1, 0)


def woods_jumps(course):
    """One jump where the track is level, and a long one downhill."""
    course.jump(372)
    course.jump(588)


def snow_skittles(course, stop):
    """Snowmen between flags just before a checkpoint, which nobody drives past. They are of loose snow, and cost no time."""
    course.skittles('Snowman', stop - 5, 3, first=3, values='RigidBody.mass=10')
    for side in (-1, 1):
        course.thing('FeatherRed' if side < 0 else 'FeatherYellow', stop - 5, 5 * side)


def snowmen(course):
    """Somebody has set up skittles at all checkpoints."""
    for stop in course.stops[:-1]:
        snow_skittles(course, stop)


def expedition(course):
    """A long way has something to look forward to: plates of ice to leap over on the lake, jumps where it is level, and skittles in between."""
    for metres in (440, 650):
        course.rock(PLATES, metres, 0, .3, 1, 0)
    for metres in (160, 1330):
        course.jump(metres, people=False)
    for stop in (2, 8, 13, 16):
        snow_skittles(course, course.stops[stop])


def old_wrecks(course):
    """Jumps, and flat cars to land behind."""
    for metres in (118, 436):
        course.jump(metres)
        for k in (0, 1):
            course.thing('CrushedCars', metres + 13.5 + 7 * k)


def lost_post(course):
    """What the mail truck has lost before its road climbs along the canyon's wall."""
    for metres in (70, 140, 210, 350, 395):
        course.skittles('Crate', metres, 3, 1.3)
    course.jump(295, people=False)


def finale(course):
    """Fireworks on both sides of the last metres, out of everybody's reach."""
    for k in range(8):
        course.thing('FireworkCrate', 372 + 6 * k, 13.5 if k % 2 else -13.5, values=f'RocketCrate.checkpoints=5 TriggerEnabler.timeToEnable={.4 * k:.1f} RocketCrate.burning=1.2', scale=1.3)


# For each level its groups: the mission, and what lies on its way.
COURSES = {
    'Arena': {
        'finale': ('LastTrick', finale),
    },
    'Badlands': {
        'lostpost': ('PostRoadHome', lost_post),
    },
    'Desert': {
        'oldwrecks': ('PoolTrack', old_wrecks),
    },
    'Forest': {
        'fallentrees': ('GravelDash', fallen_trees),
        'woodsjumps': ('EasternWoods', woods_jumps),
    },
    'Hills': {
        'benches': ('CrawlBenches', benches),
        'gill': ('CrawlGill', gill),
        'scars': ('CrawlScars', scars),
    },
    'Tundra': {
        'expedition': ('GrandRound', expedition),
        'gorge': ('CrawlGorge', gorge),
        'iceplates': ('IceRoad', ice_road),
        'moraine': ('CrawlMoraine', moraine),
        'pingo': ('CrawlPingo', pingo),
        'snowmen': ('FrostPlain', snowmen),
    },
}
# Slabs, boulders and crags, with the scales at which those of all levels are equally large.
ROCKS = {
    'Forest': (('Nature/SlabGrey', 1), ('Nature/BoulderGrey', 1), ('Nature/CragGrey', 1)),
    'Tundra': (('Nature/SlabGrey', 1), ('Nature/SnowBoulder', 1), ('Nature/SnowCrag', 1)),
    'Hills': (('Nature/SlabPale', 1), ('Nature/RiverBoulder', .55), ('Nature/OutcropPale', .85)),
}
PLATES = 'Nature/IcePlates', 1


def main(levels):
    for name in levels or COURSES:
        level, _, only = name.partition('/')
        land = Level(level)
        path = f'{CONTENT}/Levels/{level}/level.txt'
        text = open(path).read()
        for group, (mission, lay) in COURSES[level].items():
            if only not in ('', group):
                continue
            course = Course(land, level, mission, *ROCKS.get(level, (None, None, None)))
            lay(course)
            text = re.sub(rf'\[place {group}\]\n.*?(\n\n|\Z)', '', text, flags=re.S)
            text = text.rstrip('\n') + f'\n\n[place {group}]\n' + '\n'.join(course.lines()) + '\n'
            print(f'{level} {group}: {len(course.lines())} things')
        with open(path, 'w') as f:
            f.write(text)


if __name__ == '__main__':
    main(sys.argv[1:])
