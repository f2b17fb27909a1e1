"""Lists what hangs in the air in finished levels, and dead trees that stick out of living ones; with --mend it sets all of it down, and the dead trees go.

    python3 art/levels/hanging.py [--mend] [Forest ...]

A thing hangs if a side of its foot is more than 20 cm above the ground: a tree on a slope whose roots don't reach down, a rock
that sticks out of a wall. It comes last, after the scripts that still shape the land, and a second time changes nothing.
"""
import glob
import os
import sys
import numpy as np
from scipy import ndimage

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from missions import CONTENT  # noqa: E402
from strewn import Place  # noqa: E402
import level as forge  # noqa: E402
import glb  # noqa: E402

# Metres between the ground and the lower side of a foot from which on one sees it.
GAP = .2
# What swims, stands in water or on ice, hangs on poles, stands on each other, or falls into place when the level begins.
FREE = ('Lilies', 'Duckweed', 'Ice', 'Trawler', 'Punt', 'Canoe', 'Stick', 'Beaver', 'PlankRoad', 'Heron', 'Alligator', 'Anglers', 'PolarLights', 'Headlamps', 'Sidelights', 'Lamps', 'Balloon', 'TyreWall', 'WinchLine', 'BridgeRock', 'Towables/', 'Levels/')
# On walls of rock they would be dark stains from afar: the steepest ground, as rise by run, on which they grow.
DARK = {'DesertBush': .62, 'Sagebrush': .62}
# Rocks with beds. In a wall, which has beds of its own, they would look like bricks that stick out of it.
BEDDED = {'HoodooRed': .7, 'CragRed': .7, 'OutcropRed': .7, 'SlabRed': .7, 'BoulderRed': .8, 'Block': .8, 'BlockFlat': .8, 'BlockLarge': .8}
# Long things that can be turned until they lie along a slope.
LYING = ('Log', 'Driftwood')


class Model:
    """What a level needs to know of a model to set it down: the lower side of its foot, its size, and what it is."""

    def __init__(self, path):
        self.feet, sizes, materials = [], [], set()
        # Graphics cards draw a finer form of some models, whose roots spread wider.
        for file in (f'{CONTENT}/{path}.glb', f'{CONTENT}/{path}-fine.glb'):
            if not os.path.exists(file):
                continue
            doc, blob = glb.read(file)
            points, wood = [], []

            def visit(index, place):
                n = doc['nodes'][index]
                if n['name'].startswith(('Hull_', 'Box_', 'Solid_')) or '_LOD' in n['name']:
                    return
                own = lambda p: place(turned(n.get('rotation', (0, 0, 0, 1)), p * n.get('scale', (1, 1, 1))) + n.get('translation', (0, 0, 0)))
                for part in doc['meshes'][n['mesh']]['primitives'] if 'mesh' in n else ():
                    points.append(own(glb.values(doc, blob, part['attributes']['POSITION']).astype(float)))
                    material = doc['materials'][part['material']]['name']
                    materials.add(material)
                    if material.startswith('Foliage') and 'COLOR_0' in part['attributes']:
                        is_wood = np.abs(glb.values(doc, blob, part['attributes']['COLOR_0'])[:, 1] - .3) < .012
                        wood.append(points[-1][is_wood])
                for child in n.get('children', ()):
                    visit(child, own)

            for top in doc['scenes'][0]['nodes']:
                visit(top, lambda p: p)
            if points:
                points = np.vstack(points)
                wood = np.vstack(wood) if wood else points[:0]
                sizes += [points.min(0), points.max(0)]
                self.feet.append(foot(wood if len(wood) else points, .25 if path.startswith('Nature/') and not len(wood) else .08))
                self.has_wood = len(wood) > 0
        self.low, self.high = (np.min(sizes, 0), np.max(sizes, 0)) if sizes else (np.zeros(3), np.zeros(3))
        self.tall = self.high[1] - max(self.low[1], 0)
        self.is_stone = any(m.startswith('Stone') for m in materials)
        text = f'{CONTENT}/{path}.txt'
        # Such things lean with the slope by themselves.
        self.leans = os.path.exists(text) and 'GroundRest' in open(text).read()


def turned(q, p):
    """Points after a turn by a quaternion."""
    axis, w = np.array(q[:3]), q[3]
    return p + 2 * np.cross(axis, np.cross(axis, p) + w * p)


def foot(points, thick):
    """The lowest points of a model, a layer some centimetres thick. What begins above the ground, such as a car on separate wheels, counts as if it began there."""
    low = points[points[:, 1] < points[:, 1].min() + thick] - (0, max(points[:, 1].min(), 0), 0)
    return low[np.unique(np.round(low[:, [0, 2]] * 4), axis=0, return_index=True)[1]]


def gaps(level, pieces, model):
    """How far the highest side of each piece's foot is above the ground. A piece is x, y, z, heading, scale."""
    pieces = np.asarray(pieces, float)
    highest = np.full(len(pieces), -99.0)
    a = np.radians(pieces[:, 3:4])
    for points in model.feet:
        px, py, pz = (points[:, k] * pieces[:, 4:5] for k in range(3))
        x = pieces[:, :1] + px * np.cos(a) + pz * np.sin(a)
        z = pieces[:, 2:3] - px * np.sin(a) + pz * np.cos(a)
        ground = ndimage.map_coordinates(level.h, np.stack([z, x]) * level.cells, order=1, mode='nearest')
        highest = np.maximum(highest, (pieces[:, 1:2] + py - ground).max(1))
    return highest


def settle(place, path, pieces, model, steep):
    """Sets scattered pieces down. Stones and logs for which a slope is too steep lie where they found hold nearby; whatever else stands in a sheer wall goes."""
    level, pieces = place.level, pieces.copy()
    high = gaps(level, pieces, model)
    sticks = lambda some: place.at(some[:, [0, 2]].astype(float), steep) > BEDDED.get(path[7:], 99)
    high[sticks(pieces)] = 99
    hung = (high > GAP).sum()
    # A rock may vanish into the slope by a third; a trunk, whose foot is the only thing that hangs, by a metre or so.
    deepest = (1.1 if model.has_wood and model.tall > 3 else .36 * model.tall if model.is_stone else .45 * model.tall) * pieces[:, 4]
    lies, rolls = path.split('/')[1].startswith(LYING), model.is_stone or path.split('/')[1].startswith(LYING)
    for away in (0,) * 6 * lies + tuple(np.linspace(1, 14, 40)) * rolls:
        late = np.flatnonzero(high > (GAP if away == 0 else deepest + GAP - .05))
        if not len(late):
            break
        other, around = pieces[late].copy(), place.rng.uniform(0, 2 * np.pi, len(late))
        other[:, 3] = place.rng.uniform(0, 360, len(late))
        if away:
            other[:, 0] += away * np.cos(around)
            other[:, 2] += away * np.sin(around)
            other[:, 1] += (ground(level, other[:, [0, 2]]) - ground(level, pieces[late][:, [0, 2]]))
        found = gaps(level, other, model)
        better = found < high[late]
        if away:
            better &= (found < deepest[late]) & place.free(other[:, [0, 2]].astype(float), 7.5) & ~sticks(other)
        pieces[late[better]], high[late[better]] = other[better], found[better]
    hangs = high > GAP
    pieces[hangs, 1] -= np.minimum(high, deepest)[hangs] - .02
    stays = ~hangs | (high < deepest + GAP - .05)
    return pieces[stays], hung, (~stays).sum()


def overgrown(level, models):
    """Takes away dead trees that stand within a living one's crown: it would seem to have a bare pole for its top."""
    trees = {path: pieces for path, pieces in level.scatter.items() if path.startswith('Nature/') and len(pieces) and models(path).has_wood and models(path).tall > 3}
    dead = [path for path in trees if path[7:].startswith(('DeadTree', 'Snag'))]
    for path in dead:
        inside = np.zeros(len(trees[path]), bool)
        for other in trees.keys() - set(dead):
            crown = .9 * np.abs([models(other).low[[0, 2]], models(other).high[[0, 2]]]).mean()
            away = np.hypot(*(trees[path][:, None, [0, 2]] - trees[other][None, :, [0, 2]]).T).T
            inside |= (away < crown * trees[other][:, 4]).any(1)
        if inside.any():
            print(f'{path}: {inside.sum()} of {len(inside)} stand within living trees')
            level.scatter[path] = trees[path][~inside]


def placed(level):
    """What level.txt places: number of its line, path, and a row as scattered things have."""
    section = ''
    for number, line in enumerate(open(f'{level.folder}/level.txt')):
        words = line.split('#')[0].split()
        if line.startswith('['):
            section = line.strip()[1:-1].split(' ')[0]
        elif section == 'place' and len(words) >= 4:
            x, z = float(words[1]), float(words[3])
            ground = float(ndimage.map_coordinates(level.h, [[z * level.cells], [x * level.cells]], order=1, mode='nearest')[0])
            y = ground + float(words[2][1:] or 0) if words[2][0] == '~' else float(words[2])
            more = [float(w) for w in words[4:6] if '=' not in w]
            yield number, words[0], (x, y, z, *(more + [0, 1][len(more):]))


def rests(row, things, models):
    """Whether a thing stands on another one, such as a pump on its station's floor."""
    for path, other in things:
        if other is not row:
            a, model = np.radians(other[3]), models(path)
            dx, dz = row[0] - other[0], row[2] - other[2]
            x, z, y = (dx * np.cos(a) - dz * np.sin(a)) / other[4], (dx * np.sin(a) + dz * np.cos(a)) / other[4], (row[1] - other[1]) / other[4]
            if np.all((np.array((x, z)) > model.low[[0, 2]] - .2) & (np.array((x, z)) < model.high[[0, 2]] + .2)) and model.low[1] - .1 < y < model.high[1] + .1 and model.high[0] - model.low[0] > 2:
                return True
    return False


def set_down(level, path, row, model, high, others):
    """A new place for something built that hangs: lower, or some steps aside where the ground is too steep for it."""
    row, least = np.array(row, float), .3 * model.tall * row[4]
    if high - .08 > least:
        ways = np.vstack([*level.roads.values(), others])
        ways = ways[np.hypot(*(ways - row[[0, 2]]).T) > .05]
        room = min(np.hypot(*(ways - row[[0, 2]]).T).min(), 4)
        for away in np.arange(.5, 8.1, .5):
            around = np.arange(0, 2 * np.pi, .4)
            spots = row[[0, 2]] + away * np.column_stack([np.cos(around), np.sin(around)])
            tries = np.column_stack([spots[:, 0], ground(level, spots), spots[:, 1], np.tile(row[3:], (len(spots), 1))])
            found = gaps(level, tries, model)
            found[[np.hypot(*(ways - spot).T).min() < room - .3 for spot in spots]] = 99
            if found.min() - .08 < least:
                row, high = tries[found.argmin()], found.min()
                break
    row[1] -= np.clip(high - .08, 0, least)
    return row


def ground(level, spots):
    return ndimage.map_coordinates(level.h, np.asarray(spots, float).T[::-1] * level.cells, order=1, mode='nearest')


def main(name, mend):
    place, known = Place(name), {}
    level = place.level
    models = lambda path: known[path] if path in known else known.setdefault(path, Model(path))
    steep = np.hypot(*np.gradient(ndimage.gaussian_filter(level.h, 1.5 * level.cells), 1 / level.cells))
    hangs = lambda path, row: gaps(level, [row], models(path))[0] if models(path).feet and not models(path).leans else 0
    print(f'== {name}')
    for path, pieces in level.scatter.items():
        if len(pieces) and not any(free in path for free in FREE) and path.startswith('Nature/'):
            grows = place.at(pieces[:, [0, 2]].astype(float), steep) < DARK.get(path[7:], 99)
            if not grows.all():
                print(f'{path}: {(~grows).sum()} of {len(pieces)} grow on walls')
                level.scatter[path] = pieces = pieces[grows]
            settled, hung, gone = settle(place, path, pieces, models(path), steep)
            if hung:
                print(f'{path}: {hung} of {len(pieces)} hang' + (f', {gone} of them on sheer walls' if gone else ''))
                level.scatter[path] = settled.astype(np.float32)
    overgrown(level, models)
    things = [(number, path, row) for number, path, row in placed(level) if os.path.exists(f'{CONTENT}/{path}.glb') and not any(free in path for free in FREE)]
    standing = [(path, row) for _, path, row in things]
    others = np.array([(row[0], row[2]) for _, row in standing])
    lines = open(f'{level.folder}/level.txt').read().split('\n')
    for number, path, row in things:
        high = hangs(path, row)
        if high > GAP and not rests(row, standing, models):
            new = set_down(level, path, row, models(path), high, others)
            aside = np.hypot(new[0] - row[0], new[2] - row[2])
            print(f'{path} at {row[0]:.1f} {row[2]:.1f}: {high:.2f} m' + (f', {aside:.1f} m aside' if aside else ''))
            words = lines[number].split(' ')
            words[1:4] = f'{new[0]:.2f}', f'~{new[1] - ground(level, [new[[0, 2]]])[0]:.2f}', f'{new[2]:.2f}'
            lines[number] = ' '.join(words)
    for path, pieces in level.scatter.items():
        if path.startswith('Props/') and len(pieces) and not any(free in path for free in FREE):
            pieces, stays = pieces.copy(), np.ones(len(pieces), bool)
            for k, row in enumerate(pieces):
                high = hangs(path, row)
                if high > 2 * GAP:
                    pieces[k] = set_down(level, path, row, models(path), high, np.delete(pieces, k, 0)[:, [0, 2]])
                    stays[k] = hangs(path, pieces[k]) < 2 * GAP
                    print(f'{path} at {row[0]:.1f} {row[2]:.1f}: {high:.2f} m' + ('' if stays[k] else ', no room for it'))
            level.scatter[path] = pieces[stays]
    if mend:
        forge.scatter(level.folder, level.scatter)
        with open(f'{level.folder}/level.txt', 'w') as f:
            f.write('\n'.join(lines))


if __name__ == '__main__':
    for name in [a for a in sys.argv[1:] if a != '--mend'] or sorted(os.path.basename(os.path.dirname(f)) for f in glob.glob(f'{CONTENT}/Levels/*/crates.txt')):
        main(name, '--mend' in sys.argv)
