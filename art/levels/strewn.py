"""What wind, frost and gravity have laid about in finished levels: in drifts, ridges and heaps, never evenly, and clear of every way.

    python3 art/levels/strewn.py [Tundra ...]
"""
import glob
import gzip
import json
import os
import struct
import sys
import numpy as np
from scipy import ndimage, sparse
from scipy.sparse.linalg import spsolve
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from land import smooth, spline  # noqa: E402
import level as forge  # noqa: E402
from decor import courses  # noqa: E402
from missions import Level  # noqa: E402
from scenes import patches, room  # noqa: E402


class Place:
    """A finished level, and the room that is left in it."""

    def __init__(self, name):
        self.level, self.rng = Level(name), np.random.default_rng(len(name))
        level = self.level
        roads = [p for road in level.roads.values() for p in spline(road, 2.0)]
        gifts = [line.split()[:2] for line in open(f'{level.folder}/crates.txt') if line[:1].isdigit()]
        decor = [line.split()[1:3] for line in open(f'{level.folder}/decor.txt') if '/' in line and line[0] != '#']
        self.ways = cKDTree(np.vstack([roads, courses(level), [(x, z) for x, z, _ in level.starts], np.array(gifts + decor, float)]))
        sights = room(name)
        self.sights = cKDTree(sights[sights[:, 2] > 1, :2])
        gz, gx = np.gradient(ndimage.gaussian_filter(level.h, 2), 1 / level.cells)
        self.slope, self.falls = np.hypot(gx, gz), (-gx, -gz)

    def at(self, spots, a=None):
        a = self.level.h if a is None else a
        return ndimage.map_coordinates(a, (spots * self.level.cells).T[::-1], order=1, mode='nearest')

    def free(self, spots, way, sight=2.2):
        """Where a piece is `way` metres from all ways, starts and gifts, and hides no scene."""
        return (self.ways.query(spots)[0] > way) & (self.sights.query(spots)[0] > sight) & np.all((spots > 12) & (spots < self.level.size - 12), 1)

    def clumps(self, spots, metres):
        """Chance that gathers things: mean 0, deviation 1."""
        fields = ndimage.gaussian_filter(self.rng.standard_normal((256, 256)), metres / 4, mode='wrap')
        return ndimage.map_coordinates(fields / fields.std(), (spots / 4).T[::-1], order=1, mode='wrap')

    def lay(self, path, spots, turn, scale, way, stand=1.5, sink=0.0):
        """Lays pieces clear of all ways, and `stand` metres from what stands there; earlier ones of their kind go."""
        old = self.level.scatter.get(f'Nature/{path}', np.zeros((0, 5)))
        others = self.level.stands[:, :2]
        if len(old):
            others = others[cKDTree(old[:, [0, 2]]).query(others)[0] > .05]
        free = self.free(spots, way) & (cKDTree(others).query(spots)[0] > stand)
        pieces = np.column_stack([spots[:, 0], self.at(spots) - sink * scale, spots[:, 1], turn % 360, scale])[free]
        self.level.scatter['Nature/' + path] = pieces.astype(np.float32)
        print(f'{path}: {len(pieces)}')

    def bare(self, rock, loose, beds=None):
        """On walls no loose ground stays: the rock below it shows, with its beds. Dunes have none."""
        layers, weights = self.level.surfaces()
        done = beds and weights[layers.index(beds)].any()
        weights = weights.copy()
        side = weights.shape[1]
        middles = (np.arange(side) + .5) * self.level.size / side
        spots = np.stack(np.meshgrid(middles, middles), -1).reshape(-1, 2)
        slope = np.hypot(*np.gradient(ndimage.gaussian_filter(self.level.h, 1), 1 / self.level.cells))
        slope = (self.at(spots, ndimage.maximum_filter(slope, 3)) + .04 * self.clumps(spots, 5)).reshape(side, side)
        steep = smooth(.55, .75, slope) * smooth(.2, .45, ndimage.gaussian_filter(weights[layers.index(rock)] + (weights[layers.index(beds)] if beds else 0), 4))
        for layer in loose:
            fallen = weights[layers.index(layer)] * steep
            weights[layers.index(layer)] -= fallen
            weights[layers.index(rock)] += fallen
        if beds:
            shown = (weights[layers.index(rock)] + weights[layers.index(beds)]) * smooth(.82, 1.08, slope)
            weights[layers.index(rock)] += weights[layers.index(beds)] - shown
            weights[layers.index(beds)] = shown
        if not done:                       # a second time it would eat on into the sand
            forge.surfaces(self.level.folder, list(weights))

    def settle(self, path, way, sink, rest=.2):
        """Stones that came to lie on a slope roll down to its foot, where others lie; `sink` is how deep the ground has taken them, least and most."""
        pieces = self.level.scatter['Nature/' + path].copy()
        spots = pieces[:, [0, 2]].astype(float)
        deep = np.random.default_rng(len(pieces)).uniform(*sink, len(pieces))
        rolls = np.ones(len(spots), bool)
        while rolls.any():
            fall = np.column_stack([self.at(spots, a) for a in self.falls])
            steep = np.hypot(*fall.T)
            ahead = spots + fall / np.maximum(steep, 1e-6)[:, None]
            rolls &= (steep > rest) & (self.at(ahead) < self.at(spots) - .05) & self.free(ahead, way, way)
            spots[rolls] = ahead[rolls]
        moved = np.hypot(*(spots - pieces[:, [0, 2]]).T) > .01
        pieces[moved] = np.column_stack([spots[:, 0], self.at(spots) - deep * pieces[:, 4], spots[:, 1], pieces[:, 3], pieces[:, 4]])[moved]
        self.level.scatter['Nature/' + path] = pieces
        print(f'{path}: {moved.sum()} of {len(pieces)} rolled down')

    def root(self, path, wide, long, deep):
        """What stands on a slope goes down until the lower side of its foot, `wide` by `long` metres, is in the ground, too; the model itself reaches `deep` into it."""
        pieces = self.level.scatter['Nature/' + path].copy()
        a, turn = np.arange(12) * np.pi / 6, np.radians(pieces[:, 3:4])
        x, z = wide / 2 * np.cos(a) * pieces[:, 4:], long / 2 * np.sin(a) * pieces[:, 4:]
        spots = np.stack([pieces[:, :1] + x * np.cos(turn) + z * np.sin(turn), pieces[:, 2:3] - x * np.sin(turn) + z * np.cos(turn)], -1)
        lowest = self.at(spots.reshape(-1, 2).astype(float)).reshape(len(pieces), -1).min(1)
        hangs = np.maximum(pieces[:, 1] - deep * pieces[:, 4] + .1 - lowest, 0)
        pieces[:, 1] -= hangs
        self.level.scatter['Nature/' + path] = pieces
        print(f'{path}: {(hangs > 0).sum()} of {len(pieces)} went down, by {hangs.max():.1f} m at most')

    def rubble(self, count):
        """Lies below walls where the ground is level, and here and there in a hollow of bare rock."""
        spots = self.rng.uniform(12, self.level.size - 12, (count * 60, 2))
        wall = ndimage.maximum_filter(self.slope[::4, ::4], 7).repeat(4, 0).repeat(4, 1)[:self.slope.shape[0], :self.slope.shape[1]]
        hollow = ndimage.gaussian_filter(self.level.h, 12) - self.level.h
        chance = (smooth(.6, 1.1, self.at(spots, wall)) + .3 * smooth(.15, .6, self.at(spots, hollow))) * smooth(.30, .18, self.at(spots, self.slope))
        spots = spots[self.rng.random(len(spots)) < chance * smooth(.2, 1.6, self.clumps(spots, 14))][:count]
        self.lay('RubbleRed', spots, self.rng.uniform(0, 360, len(spots)), self.rng.uniform(.6, 1.5, len(spots)), 2.8, 0)


def tundra(place):
    # Grass stands out of the snow in patches, where it lies thin.
    frost = place.level.scatter['Nature/GrassFrost']
    kept = place.clumps(frost[:, [0, 2]].astype(float), 7) > -.25
    for path, x, z, reach, _ in patches('Tundra'):
        kept |= (path == 'GrassFrost') & (np.hypot(frost[:, 0] - x, frost[:, 2] - z) <= reach + .01)
    place.level.scatter['Nature/GrassFrost'] = frost[kept]
    # The lake's ice has pushed itself up along seams.
    seams = (
        ((455, 470), (520, 520), (590, 535), (660, 560), (742, 548)),
        ((430, 606), (470, 600), (520, 640), (560, 650)),
        ((600, 470), (650, 500), (720, 470)),
        ((412, 560), (427, 563), (435, 566), (439, 573), (447, 581)),
        ((590, 680), (603, 677), (621, 675), (632, 673.5), (640, 677), (643, 686), (646, 697)),
    )
    line = np.vstack([spline(seam, 5) for seam in seams])
    turn = np.degrees(np.arctan2(*np.gradient(line, axis=0).T)) + 90
    frozen = (place.at(line) > 20.05) & (place.at(line) < 20.9) & (place.at(line, place.slope) < .12)
    line, turn, rng = line[frozen], turn[frozen], place.rng
    place.lay('IcePlates', line + rng.normal(0, .7, line.shape), turn + rng.normal(0, 14, len(line)), rng.uniform(.4, 1.0, len(line)), 7, 3, .12)
    # Who races on ice slides far.
    plates = place.level.scatter['Nature/IcePlates']
    place.level.scatter['Nature/IcePlates'] = plates[cKDTree(courses(place.level, '[race')).query(plates[:, [0, 2]])[0] > 13]


def badlands(place):
    for path, way, sink in (('BlockLarge', 10, (.5, 1.9)), ('BlockFlat', 7, (.2, .7)), ('Block', 5, (.15, .75)), ('BlockSmall', 4, (.05, .35))):
        place.settle(path, way, sink)
    for path, wide, long, deep in (('ChimneyRow', 14, 4.6, 3.4), ('ChimneyTall', 5.2, 5.2, 1.2), ('ChimneyPair', 7, 4.6, 1.2), ('Chimney', 4.0, 4.0, 1.2), ('ChimneySmall', 3.0, 3.0, 1.2)):
        place.root(path, wide, long, deep)
    place.rubble(1100)


def creek(place):
    """Broken columns hold out at the lip of the fall and rocks lie at its foot, so that neither is a straight line."""
    fill_pits(place, 'meadow', ('basalt',))
    text = open(f'{place.level.folder}/level.txt').read()
    rows = np.array([line.split()[:4] for line in text[text.index('[river]'):].split('\n\n')[0].split('\n')[1:]], float)
    steps = -np.diff(rows[:, 1])
    first, last = np.flatnonzero(steps > .8)[[0, -1]]
    ahead = rows[last + 1, [0, 2]] - rows[first, [0, 2]]
    ahead /= np.hypot(*ahead)
    right = np.array([ahead[1], -ahead[0]])
    # Metres to the right and ahead, how high the middle stands above the water, heading, scale.
    for path, at, reach, stones in (
        ('ColumnsStanding', first, 8.5, ((-6.0, .3, -3.1, 40, .85), (-2.3, .2, -1.95, 130, .5), (1.9, .0, -1.75, 75, .42), (5.9, .4, -3.4, 300, .92))),
        ('RiverBoulder', last + 1, 7.5, ((-6.6, .2, -.9, 30, .95), (-2.6, .8, -1.2, 110, .7), (1.6, 1.0, -1.35, 250, .75), (6.2, .1, -.8, 200, 1.05))),
        ('RiverBoulder', first, 4.9, ((-4.3, -.3, -.55, 70, .55), (-.3, .1, -.42, 160, .38), (.7, -.5, -.35, 20, .26), (3.9, .0, -.5, 310, .5))),
    ):
        pieces = place.level.scatter['Nature/' + path]
        away = np.hypot(*(pieces[:, [0, 2]] - rows[at, [0, 2]]).T) > reach
        new = [(*(rows[at, [0, 2]] + r * right + a * ahead), rows[at, 1] + up, turn, scale) for r, a, up, turn, scale in stones]
        place.level.scatter['Nature/' + path] = np.vstack([pieces[away], [(px, y, pz, turn, scale) for px, pz, y, turn, scale in new]]).astype(np.float32)


def desert(place):
    # Nothing that has a trunk stands in the pool.
    text = open(f'{place.level.folder}/level.txt').read()
    pool = np.array(text[text.index('[water]'):].split('\n')[1].split()[:3], float)
    for path in ('Juniper', 'DesertBush', 'Saguaro', 'Palm', 'PalmYoung', 'DeadTree', 'Sagebrush'):
        pieces = place.level.scatter['Nature/' + path]
        dry = (place.at(pieces[:, [0, 2]].astype(float)) > pool[1] + .3) | (np.hypot(*(pieces[:, [0, 2]] - pool[[0, 2]]).T) > 75)
        place.level.scatter['Nature/' + path] = pieces[dry]
        print(f'{path}: {(~dry).sum()} stood in the water')
    # What grows stands together where its seeds fell and a little water runs, with open ground between.
    for path, metres, least in (('Saguaro', 34, -.35), ('DesertBush', 20, -.45), ('Sagebrush', 16, -.45), ('DryGrass', 9, -.15)):
        pieces = place.level.scatter['Nature/' + path]
        spots = pieces[:, [0, 2]].astype(float)
        kept = (place.clumps(spots, metres) > least) | (place.sights.query(spots)[0] < 12)
        place.level.scatter['Nature/' + path] = pieces[kept]
        print(f'{path}: {kept.sum()} of {len(kept)} are left')
    place.bare('redrock', ('sand', 'dirt'), 'strata')
    for path, way, sink in (('BoulderRed', 7, (.3, .9)), ('StoneRed', 5, (.1, .35))):
        place.settle(path, way, sink, .42)
    place.rubble(800)


def soften(place, boxes):
    """Roads that wind down a slope have left sheer steps beside their banks: there the ground becomes one even slope, and all that stands on it follows."""
    level, cells = place.level, place.level.cells
    z, x = np.mgrid[0:len(level.h), 0:len(level.h)] / cells
    inside = np.any([(x > x0) & (x < x1) & (z > z0) & (z < z1) for x0, x1, z0, z1 in boxes], 0)
    sheer = (np.abs(np.diff(level.h, axis=0, append=level.h[-1:])) > 1.2) | (np.abs(np.diff(level.h, axis=1, append=level.h[:, -1:])) > 1.2)
    if not (sheer & inside).any():
        return
    moved = (ndimage.distance_transform_edt(~(sheer & inside)) / cells < 24) & (x > 2) & (x < level.size - 2)
    moved[moved] = place.ways.query(np.column_stack([x[moved], z[moved]]))[0] > 6.5
    even_out(place, moved)


def fill_pits(place, ground, walls):
    """Holes with sheer sides, left in the open where ledges of rock were set into the land: grass grows over them."""
    level, cells = place.level, place.level.cells
    reach = np.hypot(*np.mgrid[-10:11, -10:11]) < 10.5
    deep = ndimage.grey_closing(level.h, footprint=reach) - level.h
    holes, count = ndimage.label(deep > .25, np.ones((3, 3)))
    each = np.arange(1, count + 1)
    layers, weights = level.surfaces()
    side = weights.shape[1]
    at = (np.arange(len(level.h)) * side / len(level.h)).astype(int)
    stone = ndimage.uniform_filter(sum(weights[layers.index(name)] for name in walls), 15)[at][:, at]
    area = ndimage.sum(deep > .25, holes, each) / cells ** 2
    middles = np.array(ndimage.center_of_mass(deep > .25, holes, each))[:, ::-1] / cells
    sheer = np.hypot(*np.gradient(level.h, 1 / cells)) > 1
    open_ = (area > .4) & (area < 70) & (ndimage.maximum(deep, holes, each) > .6) & (ndimage.sum(sheer, holes, each) > 3) & (ndimage.minimum(stone, holes, each) < .3)
    open_ &= (place.ways.query(middles)[0] > 9) & np.all((middles > 90) & (middles < level.size - 90), 1)
    text = open(f'{level.folder}/level.txt').read()
    river = spline(np.array([line.split()[0:3:2] for line in text[text.index('[river]'):].split('\n\n')[0].split('\n')[1:]], float), 2.0)
    open_ &= cKDTree(river).query(middles)[0] > 25
    moved = ndimage.binary_dilation(np.isin(holes, each[open_]), iterations=3)
    moved[moved] = place.ways.query(np.argwhere(moved)[:, ::-1] / cells)[0] > 4.5
    if not moved.any():
        return
    print(f'{open_.sum()} pits filled')
    even_out(place, moved)
    weights = weights.copy()
    z, x = np.nonzero(moved)
    filled = np.zeros((side, side))
    filled[at[z], at[x]] = 1
    filled = ndimage.gaussian_filter(ndimage.binary_dilation(filled > 0, iterations=2).astype(float), 1)
    for name in ('rock', *walls):
        bare = weights[layers.index(name)] * filled
        weights[layers.index(name)] -= bare
        weights[layers.index(ground)] += bare
    forge.surfaces(level.folder, list(weights))


def even_out(place, moved):
    """Stretches the ground over a part of the land like a skin, and all that stands there follows."""
    level, cells = place.level, place.level.cells
    # Every height is the mean of those beside it.
    at = np.argwhere(moved)
    number = np.full(moved.shape, -1)
    number[moved] = np.arange(len(at))
    table, fixed = sparse.lil_matrix((len(at), len(at))), np.zeros(len(at))
    table.setdiag(4)
    for step in ((1, 0), (-1, 0), (0, 1), (0, -1)):
        beside = tuple((at + step).T)
        known = number[beside] < 0
        table[np.flatnonzero(~known), number[beside][~known]] = -1
        fixed[known] += level.h[beside][known]
    rise = np.zeros(level.h.shape)
    rise[moved] = spsolve(table.tocsr(), fixed) - level.h[moved]
    level.h = forge.heights(level.folder, level.h + rise)
    level.scatter = {path: pieces + np.outer(place.at(pieces[:, [0, 2]].astype(float), rise), (0, 1, 0, 0, 0)).astype(np.float32) if len(pieces) else pieces for path, pieces in level.scatter.items()}
    for file in sorted(glob.glob(f'{level.folder}/Walls*.glb')):
        follow(file, lambda spots: place.at(spots, rise))
    print(f'{len(at) / cells ** 2:.0f} m2 of ground softened')


def follow(file, rise):
    """Lifts a stretch of wall to ground that has moved."""
    with gzip.open(file) as f:
        data = bytearray(f.read())
    size = struct.unpack_from('<I', data, 12)[0]
    model = json.loads(data[20:20 + size])
    changed = False
    for node in model['nodes']:
        if node['name'].startswith('Box_'):
            x, y, z = node['translation']
            up = float(rise(np.array([[x, z]]))[0])
            node['translation'][1] = round(y + up, 6)
            changed |= abs(up) > .01
    for node in model['nodes']:
        if changed and node['name'].startswith('Walls'):
            for part in model['meshes'][node['mesh']]['primitives']:
                accessor = model['accessors'][part['attributes']['POSITION']]
                view = model['bufferViews'][accessor['bufferView']]
                first = 28 + size + view.get('byteOffset', 0) + accessor.get('byteOffset', 0)
                points = np.frombuffer(data, np.float32, accessor['count'] * 3, first).reshape(-1, 3).copy()
                points[:, 1] += rise(points[:, [0, 2]].astype(float))
                data[first:first + points.nbytes] = points.tobytes()
                accessor['min'], accessor['max'] = points.min(0).tolist(), points.max(0).tolist()
    if changed:
        text = json.dumps(model, separators=(',', ':')).encode()
        text += b' ' * (-len(text) % 4)
        rest = bytes(data[20 + size:])
        whole = struct.pack('<I4s', len(text), b'JSON') + text + rest
        with open(file, 'wb') as f, gzip.GzipFile('', 'wb', 9, f, mtime=0) as packed:
            packed.write(struct.pack('<4sII', b'glTF', 2, 12 + len(whole)) + whole)


def hills(place):
    """No field is like its neighbour: hay lies in swaths, meadows are in seed, and pastures and open slopes have tawny patches."""
    winding = (0, 262, 110, 345), (838, 1024, 150, 325), (410, 625, 165, 300)
    soften(place, winding)
    layers, weights = place.level.surfaces()
    weights, side = weights.copy(), weights.shape[1]
    cells = (np.stack(np.meshgrid(np.arange(side), np.arange(side)), -1).reshape(-1, 2) + .5) * place.level.size / side
    square = lambda a: a.reshape(side, side)
    # Where the steps were, their rock is under grass.
    steepness = square(place.at(cells, np.hypot(*np.gradient(ndimage.gaussian_filter(place.level.h, 2), 1 / place.level.cells))))
    grown = smooth(1.0, .8, steepness) * np.any([(cells[:, 0] > x0) & (cells[:, 0] < x1) & (cells[:, 1] > z0) & (cells[:, 1] < z1) for x0, x1, z0, z1 in winding], 0).reshape(side, side)
    grown *= square(place.ways.query(cells, distance_upper_bound=9)[0] > 4.4)
    rock, most = weights[layers.index('limestone')], 1 - grown
    weights[layers.index('turf')] += np.maximum(rock - most, 0)
    weights[layers.index('limestone')] = np.minimum(rock, most)
    # Walls and ways part them.
    parted = square((cKDTree(walls(place.level)).query(cells, distance_upper_bound=9)[0] < 3.4) | (place.ways.query(cells, distance_upper_bound=9)[0] < 3.6))
    fields, count = ndimage.label(~parted)
    steep = ndimage.mean(square(place.at(cells, place.slope)), fields, np.arange(count + 1))
    rocky = ndimage.mean(weights[layers.index('limestone')], fields, np.arange(count + 1))
    sizes = np.bincount(fields.ravel(), minlength=count + 1)
    # They reach up to the walls.
    beyond, nearest = ndimage.distance_transform_edt(parted, return_indices=True)
    fields = np.where(beyond < 4, fields[tuple(nearest)], 0)
    rng = np.random.default_rng(31)
    use, offset = rng.random(count + 1), rng.uniform(0, 5, count + 1)
    wave, broad = square(place.clumps(cells, 9)), square(place.clumps(cells, 26))
    tawny = .75 * smooth(.35, 1.1, .75 * broad + .5 * wave) + .12
    z, x = np.mgrid[0:side, 0:side]
    for field, where in enumerate(ndimage.find_objects(fields), 1):
        if not 500 < sizes[field] < 26000:
            continue
        mine = fields[where] == field
        if use[field] < .34 and steep[field] < .2 and rocky[field] < .05:
            # Nobody mows hillsides, nor between rocks. Swaths run the longer way.
            a, b = x[where], z[where]
            _, axes = np.linalg.eigh(np.cov(a[mine], b[mine]))
            across = (a * axes[0, 0] + b * axes[1, 0] + .9 * wave[where] + offset[field]) % 5.2
            tawny[where][mine] = (.12 + .88 * smooth(0, .9, across) * smooth(3.3, 2.4, across))[mine]
        elif .34 < use[field] < .58:
            tawny[where][mine] = (.40 + .45 * smooth(-.8, .9, wave[where]))[mine]
        else:
            tawny[where][mine] *= .6
    # The ground beside ways stays what it is.
    aside = square(place.ways.query(cells, distance_upper_bound=9)[0] > 4.4)
    green, dry = layers.index('turf'), layers.index('grass')
    both = weights[green] + weights[dry]
    share = np.where(aside, tawny, weights[dry] / np.maximum(both, 1e-6))
    weights[green], weights[dry] = both * (1 - share), both * share
    forge.surfaces(place.level.folder, list(weights))


def walls(level):
    """Points every metre along a level's dry-stone walls."""
    ends = []
    for file in sorted(glob.glob(f'{level.folder}/Walls*.glb')):
        with gzip.open(file) as f:
            data = f.read()
        for node in json.loads(data[20:20 + struct.unpack_from('<I', data, 12)[0]])['nodes']:
            if node['name'].startswith('Box_'):
                x, _, z = node['translation']
                qx, qy, qz, qw = node['rotation']
                ahead = np.array([2 * (qx * qz + qw * qy), 1 - 2 * (qx * qx + qy * qy)])
                ends.append(np.array([x, z]) + np.linspace(-2.5, 2.5, 6)[:, None] * ahead)
    return np.vstack(ends)


STREWN = {'Tundra': tundra, 'Badlands': badlands, 'Desert': desert, 'Creek': creek, 'Hills': hills}

if __name__ == '__main__':
    for name in sys.argv[1:] or STREWN:
        place = Place(name)
        STREWN[name](place)
        forge.scatter(place.level.folder, place.level.scatter)
