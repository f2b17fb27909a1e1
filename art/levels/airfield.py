"""What makes the Arena's plain an old airfield on which a festival is held: hangars and their tower, camps, stands and banks of tyres along the runway, worn asphalt, and copses and hedges between the fields.

    python3 art/levels/airfield.py        sets it anew into the finished level
"""
import os
import re
import sys
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from land import even, smooth, spline  # noqa: E402
import level as forge  # noqa: E402
from marks import Marks  # noqa: E402
from decor import courses  # noqa: E402
from scenes import footprint  # noqa: E402
from strewn import Place  # noqa: E402
from wires import power_line  # noqa: E402

HEAD = '# The old airfield: art/levels/airfield.py'
S, HALF = 2 ** -.5, 720
# The layout is that of arena.py: u runs along the runway, v to its left.
PIT = (-40, 272, 162, 124)                       # its middle, and how far its banks and visitors reach
GROUNDS = ((-296, -72, -204, -14), (-72, 462, -204, -84), (-300, 160, 14, 124))      # where strips, stalls and visitors' trucks are
PLANTS = ('Broadleaf', 'BroadleafTall', 'Birch', 'BirchYoung', 'Hawthorn', 'HawthornMay', 'PineBroad', 'DeadTree', 'Thicket', 'Bush', 'Gorse', 'Thistles')
# Everything that has asphalt: from u, to u, v of its middle, and half its width.
RUNWAYS = (-950, 950, 0, 6.2), (-258, 448, -40, 4.8), (-258, 166, -66, 4.8)
# Where hay waits to be fetched.
HAY = (-930, 66), (-610, -110), (470, 120), (900, 60), (-820, -110)
# Old hedgerows on banks of earth, with high trees, beside the ways on which most drives lead: u and v of their ends, and how high their banks are.
ROWS = (
    ((-950, 13), (-20, 13), .7), ((20, 13), (950, 13), .7), ((-955, -19), (-300, -18), 1.3), ((470, -18), (955, -19), 1.3), ((-950, 40), (-330, 39), 1.1), ((460, 40), (945, 40), 1.1),
    ((-220, -20), (430, -20), 0), ((-220, -53), (430, -53), 0), ((-215, -79), (430, -79), 0), ((-250, -60), (-252, -200), .9), ((455, -60), (456, -200), .9),
)
# What people have built for good: weeds grow along its walls, and trees around houses.
BUILDINGS = ('Hangar', 'ControlTower', 'HayBarn', 'FuelTank', 'WaterTower', 'ContainerRed', 'ContainerBlue', 'PlaneWreck', 'WreckTruck', 'Church', 'Cottage', 'CottageBlue', 'CottageRow')
PLAIN = 30.0
# Each kind costs draws of its own: what looks nearly like another kind becomes one of those.
ALIKE = {'Fans2': 'Fans0', 'Friends1': 'Friends0', 'ShowWall2': 'ShowWall0', 'ShowWall3': 'ShowWall1', 'ParasolBlue': 'ParasolRed', 'ParkedOther': 'ParkedWagon', 'ContainerBlue': 'ContainerRed'}
# Whoever arrives passes these people closely; each group has thousands of triangles there: u, v, how far around, and metres between two groups.
ARRIVAL = (-40, 100, 75, 6.5)
# Old asphalt before the hangars: u of its middle, half its length, and v of its middle.
APRONS = (-752, 64, 76), (714, 42, -74), (560, 18, 76)
SIZES = {'Hangar': 17, 'ControlTower': 8, 'HayBarn': 8, 'PitRed': 6, 'PitBlue': 6, 'StallRed': 4, 'StallYellow': 4, 'Bleacher': 5, 'EarthHeap': 6, 'PlaneWreck': 6, 'ShowScreen': 7, 'FoodVan': 3.5, 'Garland': 0}


def at(u, v):
    u, v = np.asarray(u, float), np.asarray(v, float)
    return np.stack([HALF + (u - v) * S, HALF + (u + v) * S], -1)


def layout(spots):
    return (spots[:, 0] + spots[:, 1] - 2 * HALF) * S, (spots[:, 1] - spots[:, 0]) * S


class Airfield(Place):
    def __init__(self):
        super().__init__('Arena')
        self.kinds, self.built, self.lines = {}, [], []
        scatter = self.level.scatter
        # A second run begins where the first one did.
        for name in PLANTS:
            old = scatter.get('Nature/' + name, np.zeros((0, 5), np.float32))
            spots = old[:, [0, 2]].astype(float)
            u, v = layout(spots)
            # Between the strips single trees would stand like toys; and by late summer nothing blooms any more.
            lone = (np.abs(u - 80) < 390) & (v > -204) & (v < -8) | (np.abs(v - 13) < 6)
            scatter['Nature/' + name] = old[~(self.is_plain(spots) | lone | (name in ('Gorse', 'HawthornMay')))]
        for name in list(scatter):
            if name.startswith('Props/') and len(scatter[name]):
                u, v = layout(scatter[name][:, [0, 2]].astype(float))
                mine = np.zeros(len(u), bool) if name == 'Props/LaneLines' or name == 'Props/StartLines' else self.is_free_land(u, v)
                if name in ('Props/Church', 'Props/Cottage', 'Props/CottageBlue', 'Props/CottageRow', 'Props/LightMast'):
                    continue
                if name == 'Props/Bales':
                    mine = cKDTree(at(*np.transpose(HAY))).query(scatter[name][:, [0, 2]])[0] < 28
                scatter[name] = scatter[name][~mine]
        for kind, like in ALIKE.items():
            pieces = scatter.pop('Props/' + kind, None)
            if pieces is not None:
                scatter['Props/' + like] = np.vstack([scatter['Props/' + like], pieces])
        u, v, reach, gap = ARRIVAL
        stay = np.zeros((0, 2))
        for name in ('Fans0', 'Fans1', 'Friends0', 'Family'):
            pieces, kept = scatter['Props/' + name], []
            for piece in pieces:
                spot = piece[[0, 2]].astype(float)
                if np.hypot(*(spot - at(u, v))) > reach or not len(stay) or np.hypot(*(stay - spot).T).min() > gap:
                    kept.append(piece)
                    stay = np.vstack([stay, spot])
            scatter['Props/' + name] = np.array(kept, np.float32)
        self.stands = np.vstack([p[:, [0, 2]] for n, p in scatter.items() if n.startswith('Props/') and 'Lines' not in n and len(p)])

        # Who races needs more room than who drives by. The points of his way are up to 12 m apart.
        way = courses(self.level)
        step = np.diff(way, axis=0)
        beside = np.hypot(*step.T) < 14
        self.raced = cKDTree(np.vstack([way, *(way[:-1][beside] + part * step[beside] for part in (.2, .4, .6, .8))]))

    def is_free_land(self, u, v):
        """Outside the pit and the grounds that arena.py fills."""
        free = (((u - PIT[0]) / PIT[2]) ** 2 + ((v - PIT[1]) / PIT[3]) ** 2 > 1.1) & (np.abs(v) > 8)
        for u0, u1, v0, v1 in GROUNDS:
            free &= (u < u0) | (u > u1) | (v < v0) | (v > v1)
        return free & (np.abs(u) < 975) & (v > -236) & (v < 425)

    def is_plain(self, spots):
        u, v = layout(spots)
        return self.is_free_land(u, v) & np.all((spots > 60) & (spots < 2 * HALF - 60), 1)

    # ---- things --------------------------------------------------------------------------------
    def put(self, path, u, v, aside=0.0, scale=1.0, wide=None):
        """Sets a thing down if it is clear of all ways and of what stands there already. Heading 0 looks along the runway."""
        spot = at(u, v)[None]
        wide = SIZES.get(path, 2.6 if 'Parked' in path or path in ('Tent', 'RacePickup', 'WreckTruck') else 1.2) if wide is None else wide
        near = [w + wide for (p, w) in self.built if np.hypot(*(p - spot[0])) < (w + wide) * .92] if wide else []
        if self.ways.query(spot)[0][0] < wide + 4.4 or self.raced.query(spot)[0][0] < wide + 7.5 or near or wide and cKDTree(self.stands).query(spot)[0][0] < wide + 1.5:
            return False
        if wide:
            self.built.append((spot[0], wide))
        around = spot + wide * .8 * np.array([(0, 0), (1, 0), (-1, 0), (0, 1), (0, -1)])
        foot = self.at(around)
        path = ALIKE.get(path, path)
        self.kinds.setdefault('Props/' + path, []).append((spot[0, 0], foot[0] if wide < 5 else foot.min(), spot[0, 1], (aside + 45) % 360, scale))
        return True

    def camp(self, u, v, tents, vehicles, side):
        """Tents and vehicles round a fire, with flags that one sees from far; `side` is 1 to the runway's left."""
        rng = self.rng
        self.put('Campfire', u, v)
        self.put('Campers', u + 2.8, v + .8, 285, wide=.8)
        self.put('Garland', u, v + 5, rng.uniform(-30, 30), scale=.9)
        self.put('StallRed' if rng.random() < .5 else 'StallYellow', u + rng.uniform(-4, 4), v + side * 13, -90 * side)
        for k in range(tents + vehicles):
            t, far = 2.4 * k + rng.uniform(-.3, .3), 7.5 + 1.5 * np.sqrt(k) + rng.uniform(0, 2)
            path = 'Tent' if k % 3 or k // 3 >= vehicles else ('ParkedPickup', 'ParkedWagon', 'ParkedTruck', 'ParkedOther')[int(rng.integers(4))]
            self.put(path, u + 1.5 * far * np.cos(t), v + far * np.sin(t), np.degrees(-t) + rng.uniform(-25, 25))
        for k in range(3):
            self.put('FeatherRed' if k % 2 else 'FeatherYellow', u - 14 + 14 * k, v - side * 13, 0, scale=1.3, wide=.6)

    def stand_up(self):
        """Everything that people built."""
        rng, put = self.rng, self.put
        for u, v, side in ((-776, 146, 1), (-732, 146, 1), (690, -150, -1), (738, -146, -1), (560, 150, 1)):
            # Somewhere near there, where the ground is level and nothing stands.
            near = [(u + a, v + side * b) for a in range(-24, 25, 6) for b in range(-18, 40, 6)]
            fall = [np.ptp(self.at(at(*spot) + 13 * np.array([(0, 0), (1, 0), (-1, 0), (0, 1), (0, -1)]))) for spot in near]
            for k in np.argsort(fall):
                if fall[k] > .9 or put('Hangar', *near[k], -90 * side):
                    break
        put('ControlTower', -650, 118, -90)
        put('ControlTower', 640, -112, 90)
        for u, v, path, aside in ((-664, 146, 'FuelTank', 0), (-656, 146, 'FuelTank', 0), (-612, 84, 'PlaneWreck', 130), (-728, 120, 'WreckTruck', 60), (-826, 138, 'WaterTower', 0), (656, -134, 'FuelTank', 0), (775, -84, 'PlaneWreck', 300), (592, 126, 'WreckTruck', 200),
                                  (-838, 70, 'HayBarn', 8), (860, 84, 'HayBarn', -12), (-880, -84, 'HayBarn', 80), (842, 66, 'Tractor', 60), (-862, -70, 'Tractor', 200), (-530, -78, 'Digger', 40), (520, 66, 'Digger', 300)):
            put(path, u, v, aside)
        for k, (u, v) in enumerate(((-682, 124), (-679, 124), (-777, 126), (610, -112), (613, -112), (714, -118), (-450, -82), (-447, -82), (530, 126), (533, 126))):
            put('ContainerRed' if k % 3 else 'ContainerBlue', u, v, 90 * (k % 2) + rng.uniform(-4, 4), wide=1.4)
        # What has gathered in the yards between weeds.
        for a, half, b in APRONS:
            for k in range(8):
                u, v = a + rng.uniform(-.95, .95) * half, b + rng.uniform(-56, 56)
                path = ('ParkedTruck', 'TyreWall', 'ContainerRed', 'ParkedPickup', 'TyreWall', 'Bales', 'WreckTruck')[k % 7]
                put(path, u, v, 90 * (k % 2) + rng.uniform(-12, 12), wide=1.6 if path in ('TyreWall', 'Bales') else 3)
        # Stands face the runway, between banks of earth with tyres before them.
        for u0, v, count in ((-470, -24, 7), (480, 41, 6), (-600, 41, 6), (590, -24, 6)):
            for k in range(count):
                put('Bleacher', u0 + 9.2 * k, v, -90 if v > 0 else 90, wide=3.9)
            for k in range(count + 4):
                put('TyreWall', u0 - 10 + 6.1 * k, v - np.sign(v) * 5.4, 90, wide=.3)
        for u, v in ((-905, 46), (-890, 43), (-872, 47), (-925, -24), (-908, -27), (-640, -27), (-622, -24), (910, -25), (926, -28), (890, 44), (905, 47), (-380, 44), (-366, 47), (770, 43), (785, 46)):
            if put('EarthHeap', u, v, rng.uniform(-20, 20), scale=rng.uniform(.7, 1.15)):
                for k in range(2):
                    put('TyreWall', u - 3 + 6.1 * k, v - np.sign(v) * 7.4, 90, wide=.2)
        # Racing teams under their roofs.
        for u0, v, count in ((-570, -40, 4), (640, 52, 4), (-350, 52, 2)):
            side = np.sign(v)
            for k in range(count):
                put('PitRed' if k % 2 else 'PitBlue', u0 + 13 * k, v, -90 * side)
                put(('RacePickup', 'ParkedTruck', 'ShowTruck')[k % 3], u0 + 13 * k, v - side * 9, -90 * side + rng.uniform(-20, 20), wide=2.4)
        put('ShowScreen', -540, 112, 200)
        put('ShowScreen', 430, -28, 200, wide=5)
        # Between the runway and the strips: more stands, trucks that wait, walls of tyres, straw.
        for k in range(6):
            put('Bleacher', 60 + 9.2 * k, -24, 90, wide=3.9)
            put('Bleacher', 250 + 9.2 * k, -24, 90, wide=3.9)
            put('Bleacher', -20 + 9.2 * k, -78, 90, wide=3.2)
            put('Bleacher', 190 + 9.2 * k, -74, 90, wide=3.2)
        for u in np.arange(-66, 440, 6.1):
            if self.clumps(at(u, -53)[None], 8)[0] > .1:
                put('TyreWall', u, -53 + rng.uniform(-.2, .2), 90, wide=.3)
        for k, u in enumerate((-62, -48, -34, -6, 10, 26, 132, 146, 160, 320, 336, 352, 392)):
            put('PitRed' if k % 2 else 'PitBlue', u, -24, 90, wide=4.5)
            put(('ParkedTruck', 'RacePickup', 'ShowTruck')[k % 3], u + rng.uniform(-2, 2), -53, rng.uniform(-30, 30), wide=2)
        for u in np.arange(-68, 440, 18):
            put('FeatherRed' if rng.random() < .5 else 'FeatherYellow', u, -12.5, 90, scale=1.2, wide=.3)
            put('Bales', u + 6, -50, rng.uniform(60, 120), scale=1.3, wide=.8)
        for u, v, tents, vehicles in ((-440, 92, 10, 3), (-500, 100, 8, 2), (-340, 96, 7, 2), (-700, -92, 8, 3), (-370, -96, 8, 3), (820, -92, 8, 3), (215, 76, 9, 3), (270, 104, 8, 2), (340, 72, 9, 3), (400, 104, 8, 2), (720, 96, 8, 3)):
            self.camp(u, v, tents, vehicles, np.sign(v))
        for u0, v in HAY:
            for _ in range(9):
                put('Bales', u0 + rng.uniform(-22, 22), v + rng.uniform(-16, 16), rng.uniform(0, 360), scale=rng.uniform(1.5, 1.9))

    # ---- relief --------------------------------------------------------------------------------
    def raise_banks(self):
        """Heaps earth up below the hedgerows, clear of ways and of all that stands there."""
        level, cells = self.level, self.level.cells
        spots = np.vstack([even(np.array([at(*first), at(*last)]), 1.5) for first, last, _ in ROWS])
        high = np.concatenate([np.full(len(even(np.array([at(*first), at(*last)]), 1.5)), high) for first, last, high in ROWS])
        near = np.zeros(level.h.shape, bool)
        near[tuple(np.clip(np.round(spots * cells).astype(int), 0, len(near) - 1).T[::-1])] = True
        rows, columns = np.nonzero(ndimage.binary_dilation(near, iterations=9))
        ground = np.stack([columns, rows], -1) / cells
        off, nearest = cKDTree(spots).query(ground)
        stands = np.vstack([self.stands, level.stands[:, :2], *(spot + wide * .7 * np.array([(0, 0), (1, 0), (-1, 0), (0, 1), (0, -1)]) for spot, wide in self.built)])
        rise = high[nearest] * smooth(4.6, .6, off) * smooth(-1.1, -.3, self.clumps(ground, 14)) * (1 + .18 * self.clumps(ground, 4))
        rise *= smooth(7.5, 10.5, self.ways.query(ground)[0]) * smooth(8, 11, self.raced.query(ground)[0]) * smooth(2.5, 5, cKDTree(stands).query(ground)[0])
        before = level.h
        level.h = before.copy()
        # A second run heaps up no more.
        level.h[rows, columns] = np.maximum(before[rows, columns], np.where(rise > .02, PLAIN + rise, 0))
        for path, pieces in level.scatter.items():
            if len(pieces):
                places = pieces[:, [0, 2]].astype(float)
                pieces = pieces.copy()
                pieces[:, 1] += self.at(places) - self.at(places, before)
                level.scatter[path] = pieces
        forge.heights(level.folder, level.h)

    # ---- plants --------------------------------------------------------------------------------
    def grow(self, kind, spots, scale, way, room=2.0, away=5.0, steep=.4, anywhere=False):
        spots = np.asarray(spots, float).reshape(-1, 2)
        if not len(spots):
            return
        free = (anywhere | self.is_plain(spots)) & self.free(spots, way, 9) & (self.raced.query(spots)[0] > 7.5) & (cKDTree(self.stands).query(spots)[0] > away + room) & (self.at(spots, self.slope) < steep)
        free &= self.walls.query(spots)[0] > 1 + room
        if self.built:
            places, wide = np.array([p for p, _ in self.built]), np.array([w for _, w in self.built])
            free &= (np.hypot(*(spots[:, None] - places).transpose(2, 0, 1)) > wide + room).all(1)
        spots, rng = spots[free], self.rng
        pieces = np.column_stack([spots[:, 0], self.at(spots) - .05, spots[:, 1], rng.uniform(0, 360, len(spots)), rng.uniform(*scale, len(spots))])
        self.kinds.setdefault('Nature/' + kind, []).extend(pieces)

    def copse(self, u, v, wide, long, turn):
        """High trees in the middle, young growth and bushes towards the rim, and high grass around."""
        rng = self.rng
        t, r = rng.uniform(0, 2 * np.pi, 900), np.sqrt(rng.uniform(0, 1.9, 900))
        a, b = r * np.cos(t) * long, r * np.sin(t) * wide
        c, s = np.cos(np.radians(turn)), np.sin(np.radians(turn))
        spots, r = at(u + a * c - b * s, v + a * s + b * c), r + rng.normal(0, .10, 900)
        kept = []
        for i in range(len(spots)):
            gap = 4.6 if r[i] < .75 else 3.2 if r[i] < 1 else 2.2
            if r[i] < 1.25 and all(np.hypot(*(spots[i] - spots[j])) > gap for j in kept):
                kept.append(i)
        spots, r, draw = spots[kept], r[kept], rng.random(len(kept))
        high = r < .75
        self.grow('BroadleafTall', spots[high & (draw < .45)], (.75, 1.15), 10)
        self.grow('Broadleaf', spots[high & (draw >= .45) & (draw < .8)], (.8, 1.2), 10)
        self.grow('Birch', spots[high & (draw >= .8) | ~high & (r < 1) & (draw < .35)], (.75, 1.1), 10)
        self.grow('BirchYoung', spots[~high & (draw >= .35) & (draw < .5)], (.6, 1.1), 8)
        self.grow('Thicket', spots[~high & (draw >= .5) & (draw < .85)], (.6, 1.1), 7.5)
        self.grow('Bush', spots[~high & (draw >= .85)], (.6, 1.1), 7.5)

    def hedge(self, *points):
        """A closed, uneven hedge with a tree or three every now and then, and gaps."""
        rng = self.rng
        line = even(np.array([at(*p) for p in points]), 1.6)
        thick = self.clumps(line, 16)
        line = line[thick > -.75] + rng.normal(0, .5, (int((thick > -.75).sum()), 2))
        draw, tall = rng.random(len(line)), self.clumps(line, 9)
        trees = (tall > .75) & (draw < .42)
        self.grow('Broadleaf', line[trees & (draw < .22)], (.55, .95), 10)
        self.grow('BroadleafTall', line[trees & (draw >= .22) & (draw < .32)], (.6, .95), 10)
        self.grow('Hawthorn', line[trees & (draw >= .32)], (.7, 1.1), 10)
        self.grow('Thicket', line[~trees & (draw < .75)], (.55, 1.05), 7.5, 1)
        self.grow('Bush', line[~trees & (draw >= .75)], (.6, 1.2), 7.5, 1)

    def row(self, line, anywhere=True):
        """An old hedgerow that nobody trims: high trees in groups, bushes between them, high grass at their feet, and gaps."""
        rng = self.rng
        line = even(line, 1.4)
        way = np.gradient(line, axis=0)
        side = np.column_stack([way[:, 1], -way[:, 0]]) / np.hypot(*way.T)[:, None]
        thick, tall = self.clumps(line, 13), self.clumps(line, 11)
        free = dict(away=.6, anywhere=anywhere)
        spots, next_ = [], 0.0
        for i, spot in enumerate(line):
            if i * 1.4 >= next_ and tall[i] > -.35:
                spots.append(spot + side[i] * rng.normal(0, .9))
                next_ = i * 1.4 + rng.uniform(4.5, 10.5)
        spots, draw = np.array(spots), rng.random(len(spots))
        self.grow('BroadleafTall', spots[draw < .42], (.75, 1.2), 10, 2, **free)
        self.grow('Broadleaf', spots[(draw >= .42) & (draw < .68)], (.8, 1.2), 10, 2, **free)
        self.grow('Birch', spots[(draw >= .68) & (draw < .86)], (.75, 1.1), 10, 2, **free)
        self.grow('Hawthorn', spots[draw >= .86], (.7, 1.1), 10, 2, **free)
        low = (line + side * rng.normal(0, .9, (len(line), 1)))[thick > -.3]
        draw = rng.random(len(low))
        self.grow('Thicket', low[draw < .42], (.5, 1.0), 8, .8, **free)
        self.grow('Bush', low[(draw >= .42) & (draw < .72)], (.5, 1.1), 8, .8, **free)
        grass = np.repeat(line, 2, 0)
        grass = grass + np.repeat(side, 2, 0) * rng.normal(0, 2.2, (len(grass), 1)) + rng.normal(0, .5, (len(grass), 2))
        draw = rng.random(len(grass))
        self.grow('HayGrass', grass[draw < .62], (.9, 1.5), 7.6, 0, **free)
        self.grow('Thistles', grass[draw > .9], (.7, 1.25), 7.6, 0, **free)

    def footings(self):
        """Points along the walls of all buildings, and the way out from there."""
        points, out = [], []
        for name in BUILDINGS:
            pieces = np.vstack([self.level.scatter.get('Props/' + name, np.zeros((0, 5))), np.reshape(self.kinds.get('Props/' + name, []), (-1, 5))])
            parts = footprint(name)
            x0, z0, x1, z1 = *parts[:, :2].min(0), *parts[:, 2:].max(0)
            for x, _, z, turn, scale in pieces:
                c, s = np.cos(np.radians(turn)), np.sin(np.radians(turn))
                for a, b, normal in (((x0, z0), (x1, z0), (0, -1)), ((x0, z1), (x1, z1), (0, 1)), ((x0, z0), (x0, z1), (-1, 0)), ((x1, z0), (x1, z1), (1, 0))):
                    edge = np.linspace(a, b, max(2, int(np.hypot(b[0] - a[0], b[1] - a[1]) / .8))) * scale
                    # Doors stay open.
                    edge = edge[(normal[1] == 0) | (np.abs(edge[:, 0] - (x0 + x1) / 2) > .32 * (x1 - x0))]
                    points.append(np.column_stack([x + edge[:, 0] * c + edge[:, 1] * s, z - edge[:, 0] * s + edge[:, 1] * c]))
                    out.append(np.tile((normal[0] * c + normal[1] * s, -normal[0] * s + normal[1] * c), (len(edge), 1)))
        self.feet, self.out = np.vstack(points), np.vstack(out)
        self.walls = cKDTree(self.feet)

    def overgrow(self):
        """Nettles, thistles and bushes along walls, where no mower comes."""
        rng, away = self.rng, self.ways.query(self.feet)[0]
        for kind, share, reach, scale in (('HayGrass', .95, 1.1, (.7, 1.3)), ('HayGrass', .6, 2.4, (.6, 1.1)), ('Thistles', .5, .9, (.7, 1.2)), ('Bush', .13, 1.0, (.35, .7)), ('Thicket', .07, 1.3, (.35, .7))):
            kept = (rng.random(len(self.feet)) < share) & (self.clumps(self.feet, 5) > -.7) & (away > 7) & (self.raced.query(self.feet)[0] > 8)
            spots = self.feet[kept] + self.out[kept] * rng.uniform(.15, reach, (kept.sum(), 1)) + rng.normal(0, .2, (kept.sum(), 2))
            self.kinds.setdefault('Nature/' + kind, []).extend(np.column_stack([spots[:, 0], self.at(spots) - .04, spots[:, 1], rng.uniform(0, 360, len(spots)), rng.uniform(*scale, len(spots))]))

    def shelter(self):
        """High trees and bushes stand around houses, as they do in every village."""
        rng = self.rng
        houses = np.vstack([self.level.scatter['Props/' + name][:, [0, 2]] for name in ('Church', 'Cottage', 'CottageBlue', 'CottageRow')]).astype(float)
        for kind, count, scale, reach, room in (('BroadleafTall', 3, (.7, 1.1), (9, 21), 3.2), ('Broadleaf', 3, (.7, 1.1), (8, 20), 3.2), ('Hawthorn', 2, (.6, 1.0), (7, 16), 1.6), ('Thicket', 9, (.5, 1.0), (6, 20), .6), ('Bush', 9, (.5, 1.0), (6, 20), .6)):
            turn, far = rng.uniform(0, 2 * np.pi, (len(houses), count)), rng.uniform(*reach, (len(houses), count))
            self.grow(kind, (houses[:, None] + np.stack([np.cos(turn), np.sin(turn)], -1) * far[..., None]).reshape(-1, 2), scale, 9, room, away=1.5, anywhere=False)

    def scrub(self):
        """Bushes and small trees climb the hills around the field."""
        spots = self.rng.uniform(40, 2 * HALF - 40, (60000, 2))
        steep = self.at(spots, self.slope)
        spots = spots[(steep > .22) & (steep < 1) & (self.clumps(spots, 22) + .6 * self.clumps(spots, 7) > .75)]
        kept = []
        taken = set()
        for spot in spots:
            cell = tuple((spot // 5).astype(int))
            if cell not in taken:
                taken.add(cell)
                kept.append(spot)
        spots = np.array(kept)
        draw = self.rng.random(len(spots))
        for kind, low, high, scale in (('Broadleaf', 0, .22, (.6, 1.1)), ('Birch', .22, .4, (.6, 1)), ('Hawthorn', .4, .6, (.6, 1.1)), ('Thicket', .6, .85, (.7, 1.3)), ('Bush', .85, 1, (.7, 1.3))):
            self.grow(kind, spots[(draw >= low) & (draw < high)], scale, 10, 1, steep=1.0)

    def plant(self):
        for first, last, _ in ROWS:
            self.row(np.array([at(*first), at(*last)]))
        # Tracks over the fields have theirs, too, now on one side and now on the other.
        for road in self.level.roads.values():
            line = even(np.array(road), 4)
            if len(line) > 12 and not np.ptp(layout(line)[1]) < 1:
                way = np.gradient(line, axis=0)
                side = np.column_stack([way[:, 1], -way[:, 0]]) / np.hypot(*way.T)[:, None]
                for off in (-13.5, 13.5, -34, 34):
                    self.row(line + side * off, anywhere=False)
        # Copses come close to the runway, with room between them for the view.
        for side in (-1, 1):
            for u in np.arange(-930, 940, 58):
                if abs(u - 80) > 400 and self.rng.random() < .62:
                    self.copse(u + self.rng.uniform(-14, 14), side * self.rng.uniform(44, 66), self.rng.uniform(6, 10), self.rng.uniform(11, 21), self.rng.uniform(-25, 25))
        self.shelter()
        self.scrub()
        self.overgrow()
        for line in (
                ((-960, 132), (-850, 134)), ((-610, 134), (-420, 140), (-300, 150)), ((-890, 90), (-880, 240)), ((-600, 140), (-590, 300)), ((-290, -216), (-60, -214), (200, -218), (460, -214)), ((-410, 150), (-420, 320)), ((-960, 235), (-600, 245), (-330, 232)),
                ((610, 140), (800, 132), (955, 138)), ((490, 110), (480, 300)), ((690, 140), (700, 330)), ((830, 110), (850, 260)), ((300, 140), (310, 300)), ((300, 225), (690, 238), (900, 230)),
                ((-960, -60), (-800, -52), (-700, -46)), ((-960, -140), (-760, -132), (-520, -140), (-310, -150)), ((-840, -50), (-850, -230)), ((-610, -130), (-600, -235)), ((-410, -60), (-405, -220)),
                ((790, -138), (955, -140)), ((790, -110), (800, -230)), ((900, -50), (905, -200)), ((470, -60), (468, -128))):
            self.hedge(*line)
        for spot in (
                (-905, 160, 17, 30, 20), (-760, 196, 12, 60, -2), (-500, 160, 16, 30, 10), (-350, 190, 20, 28, 60), (-790, 260, 26, 42, 0), (-480, 280, 24, 40, 30), (-640, 350, 26, 50, -10),
                (-900, -100, 13, 24, 70), (-770, -180, 18, 40, 0), (-650, -165, 14, 26, 10), (-480, -180, 18, 36, -8), (-340, -120, 12, 24, 80), (-590, -62, 9, 16, 10),
                (560, 192, 12, 44, 5), (650, 168, 14, 24, -4), (780, 165, 16, 34, 10), (900, 170, 18, 30, 40), (400, 190, 18, 34, 80), (560, 290, 24, 44, 0), (790, 300, 26, 44, 20), (250, 170, 13, 24, 0),
                (480, -98, 9, 18, 80), (590, -140, 10, 18, 80), (700, -196, 14, 56, 0), (780, -160, 14, 30, 60), (870, -120, 13, 28, 10), (930, -180, 18, 30, 0), (590, -215, 10, 26, 0), (430, -222, 9, 30, 0), (-220, -224, 9, 34, 0), (-70, -224, 9, 40, 0), (90, -226, 9, 36, 0), (260, -224, 9, 40, 0)):
            self.copse(*spot)
        # Nobody mows beside the ways: hay stands there, and thistles.
        spots = self.rng.uniform(60, 2 * HALF - 60, (90000, 2))
        away = self.ways.query(spots)[0]
        rank = self.clumps(spots, 7) + .5 * self.clumps(spots, 2.6)
        verge = spots[(rank > .35) & (self.rng.random(len(spots)) < smooth(34, 9, away))]
        self.grow('HayGrass', verge[:5200], (.8, 1.35), 4.6 + 4, 0)
        self.grow('Thistles', verge[5200:6300], (.7, 1.2), 8.6, 0)

    # ---- ground --------------------------------------------------------------------------------
    def paint(self, ways):
        """Grass eats into the runway's rims and grows through its joints; an apron of old asphalt lies before the hangars, and lanes of earth lead over the fields."""
        names, weights = self.level.surfaces()
        weights, side = weights.copy(), weights.shape[1]
        middles = (np.arange(side) + .5) * 2 * HALF / side
        cells = np.stack(np.meshgrid(middles, middles), -1).reshape(-1, 2)
        u, v = layout(cells)
        away = self.ways.query(cells, distance_upper_bound=9)[0]
        free = self.is_free_land(u, v)
        coarse, fine = self.clumps(cells, 26), self.clumps(cells, 3.2)

        def cover(name, share):
            """At least this share of the ground is so covered; a second run changes nothing."""
            share, layer = share.reshape(side, side), names.index(name)
            grows = share > weights[layer]
            left = np.where(grows, (1 - share) / np.maximum(1 - weights[layer], 1e-6), 1)
            kept = np.where(grows, share, weights[layer])
            weights[:] = weights * left
            weights[layer] = kept

        open_ = free * smooth(5, 8, away)
        cover('stubble', .75 * open_ * smooth(.35, 1.2, coarse + .45 * fine))
        cover('meadow', .8 * open_ * smooth(.5, 1.3, -coarse + .55 * fine))
        apron = np.maximum.reduce([smooth(2, -2, np.maximum(np.abs(u - a) - half, np.abs(v - b) - 60) + 2.5 * fine) for a, half, b in APRONS])
        cover('tarmac', apron * free * smooth(3.5, 5, away))
        cover('dirt', .85 * apron * free * smooth(.9, 1.6, fine + .4 * coarse) * smooth(4, 6, away))
        # Grass has broken the aprons up, most of all at their rims, and nobody mows the hedgerows.
        cover('stubble', .95 * apron * free * smooth(.45, .95, .8 * self.clumps(cells, 2.2) + .45 * self.clumps(cells, 9)) * smooth(4.5, 6, away))
        beside = cKDTree(np.vstack([even(np.array([at(*first), at(*last)]), 1.5) for first, last, _ in ROWS])).query(cells, distance_upper_bound=8)[0]
        cover('grass', .92 * smooth(5.5, 3.5, beside + .5 * fine) * smooth(5, 6.5, away))
        rim = (np.abs(u) < 960) * smooth(4.9, 6.4, np.abs(v) + .55 * fine + .35 * coarse) * smooth(9, 8, np.abs(v))
        cover('grass', .9 * rim)
        for way in ways:
            off = cKDTree(way).query(cells, distance_upper_bound=6)[0]
            cover('dirt', .9 * smooth(2.5, 1.2, off + .35 * fine) * free * smooth(3, 5, away))
        forge.surfaces(self.level.folder, list(weights))

    def mark(self, ways):
        """Rubber, oil, mended spots and dirt in the joints of the runway, and the ruts of the lanes."""
        rng = self.rng

        class Ground:
            at = staticmethod(lambda x, z: self.at(np.stack([x, z], -1).reshape(-1, 2).astype(float)).reshape(np.shape(x)))
        marks = Marks(Ground, step=4.0)
        for first, last, middle, half in RUNWAYS:
            for _ in range(int((last - first) / 50)):
                long = rng.uniform(25, 130)
                u, off = rng.uniform(first, last - long), middle + rng.choice((-1, 1)) * rng.uniform(.8, half - 2.8)
                for wheel in (-.8, .8):
                    marks.strip([at(u, off + wheel), at(u + long / 2, off + wheel + rng.normal(0, .3)), at(u + long, off + wheel + rng.normal(0, .8))], 'rubber', .34, rng.uniform(.35, .85), fade=12)
            u = first
            while u < last:
                marks.strip([at(u, middle - half), at(u + rng.normal(0, .15), middle), at(u, middle + half)], 'swept', rng.uniform(.3, .7), rng.uniform(.6, 1), fade=.5, step=2.0)
                if rng.random() < .4:
                    spot = at(u + rng.uniform(3, 9), middle + rng.uniform(2.2 - half, half - 2.2))
                    marks.patch('shade', *spot, rng.uniform(2, 4.5), 45, rng.uniform(1, 3), rng.uniform(.3, .6), cell=6)
                if rng.random() < .16:
                    marks.patch('oil', *at(u + 5, middle + rng.uniform(-3, 3)), rng.uniform(1.5, 3), cell=6)
                u += rng.uniform(11, 24)
        # The yards before the hangars: oil where trucks stood, dirt that wheels carried in, and water in the hollows.
        for a, half, b in APRONS:
            for kind, count, size in (('oil', 26, (1.2, 3.2)), ('shade', 16, (3, 7)), ('puddle', 9, (2.5, 5.5)), ('clods', 10, (2, 4))):
                for _ in range(count):
                    spot = at(a + rng.uniform(-.9, .9) * half, b + rng.uniform(-46, 46))
                    if self.walls.query(spot)[0] > 4 and self.ways.query(spot)[0] > 9:
                        marks.patch(kind, *spot, rng.uniform(*size), cell=2.5, strength=rng.uniform(.6, 1))
            for _ in range(9):
                far, turn = rng.uniform(20, 45), rng.uniform(-.5, .5)
                u, v = a + rng.uniform(-.7, .7) * half, b + rng.uniform(-20, 20)
                marks.wheels(np.array([at(u - far * np.sin(turn), v - far / 2), at(u, v), at(u + far * np.sin(turn + .4), v + far / 2)]), kind='worn', wide=.5, strength=rng.uniform(.4, .8))
        for side in (-1, 1):
            marks.strip([at(-955, side * 5.7), at(0, side * 5.8), at(955, side * 5.7)], 'swept', 1.3, .9, flip=side > 0, step=8)
        for way in ways:
            marks.wheels(way, kind='worn', wide=.62, strength=.9)
        self.lines.append(marks.build(self.level.folder, 'Runway'))

    def write(self):
        for path, pieces in self.kinds.items():
            old = self.level.scatter.get(path, np.zeros((0, 5), np.float32))
            if path == 'Nature/HayGrass':
                old = old[:0]
            self.level.scatter[path] = np.vstack([old, np.array(pieces, np.float32).reshape(-1, 5)]).astype(np.float32)
        forge.scatter(self.level.folder, {path: pieces for path, pieces in self.level.scatter.items() if len(pieces)})
        file = f'{self.level.folder}/level.txt'
        text = re.sub(re.escape(HEAD) + r'\n(?:\S.*\n?)*', '', open(file).read()).rstrip('\n')
        open(file, 'w').write('\n'.join([text, HEAD, '[place]', *self.lines]) + '\n')
        print({path.split('/')[1]: len(pieces) for path, pieces in self.kinds.items()})


# Lanes that lead over the fields, from one way to another.
LANES = (
    ((-860, 30), (-850, 70), (-800, 150), (-660, 190), (-500, 210), (-390, 250), (-300, 276)), ((-600, 30), (-610, 60), (-575, 120), (-545, 200)),
    ((460, 30), (450, 90), (420, 150), (330, 200), (240, 262)), ((880, 30), (870, 70), (800, 110), (700, 190), (540, 250), (380, 300)),
    ((-900, -8), (-870, -50), (-800, -100), (-700, -120), (-560, -100), (-420, -170), (-300, -206)), ((930, -8), (900, -70), (830, -110), (720, -160), (600, -180), (470, -206)),
)

if __name__ == '__main__':
    field = Airfield()
    ways = [even(np.asarray(spline(np.array([at(*p) for p in lane]), 1.0)), 1.6) for lane in LANES]
    for way in ways:
        field.built += [(p, 1.6) for p in way[::2]]
    field.stand_up()
    field.footings()
    field.raise_banks()
    field.plant()
    field.paint(ways)
    field.mark(ways)

    class Land:
        at = staticmethod(lambda x, z: float(field.at(np.array([[x, z]], float))[0]))
    wires, _ = power_line(Land, field.level.folder, [at(-955, 39), at(-640, 37), at(-310, 39)], 44)
    field.lines += wires
    field.write()
