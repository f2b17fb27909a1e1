"""Walls of rock in finished levels: they run smoothly across the ground's cells, which would show a sheer edge as a saw, and at their feet and around large stones lies what wind and rain have brought there.

    python3 art/levels/talus.py [Badlands ...]

It comes last: each time it heaps up more.
"""
import os
import sys
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from land import smooth  # noqa: E402
import level as forge  # noqa: E402
from strewn import Place  # noqa: E402

# For each level: what lies at the foot of walls, and the stones that stand in sand, with half their width in metres.
LEVELS = {
    'Badlands': (('scree', 'redsand'), {'BlockLarge': 2.6, 'BlockFlat': 2.1, 'Block': 1.2, 'ChimneyTall': 1.9, 'ChimneyPair': 2.4, 'Chimney': 1.5, 'ChimneySmall': 1.1}),
    'Desert': (('gravel', 'sand'), {'BoulderRed': 1.0, 'SlabRed': 1.5, 'CragRed': 1.9, 'OutcropRed': 3.6}),
}


def to_wall(h, cells):
    """How many metres each place is from the nearest wall."""
    steep = np.hypot(*np.gradient(ndimage.gaussian_filter(h, 1), 1 / cells)) > 1.15
    wall = steep & (ndimage.maximum_filter(h, 9) - ndimage.minimum_filter(h, 9) > 2.2)
    return ndimage.distance_transform_edt(~wall) / cells


def chips(place, path, count):
    """Broken pieces lie along the feet of the walls that one drives past, the largest right below them."""
    level, rng = place.level, place.rng
    spots = rng.uniform(12, level.size - 12, (count * 400, 2))
    away = place.at(spots, to_wall(level.h, level.cells))
    above = place.at(spots, ndimage.maximum_filter(level.h, int(7 * level.cells))) - place.at(spots)
    seen = (away > .2) & (away < 4.5) & (above > 2.5)
    spots, away = spots[seen], away[seen]
    slope = place.at(spots, np.hypot(*np.gradient(level.h, 1 / level.cells)))
    chance = np.exp(-away / 2) * smooth(-1.2, .6, place.clumps(spots, 5)) * smooth(15, 8, place.ways.query(spots)[0]) * smooth(1, .6, slope)
    kept = (rng.random(len(spots)) < chance) & place.free(spots, 2.4)
    spots, away, slope = spots[kept][:count], away[kept][:count], slope[kept][:count]
    scale = .20 + .36 * rng.random(len(spots)) ** 2 * np.exp(-away / 4)
    pieces = np.column_stack([spots[:, 0], place.at(spots) - .35 * scale * slope, spots[:, 1], rng.uniform(0, 360, len(spots)), scale])
    level.scatter['Nature/' + path] = np.vstack([level.scatter['Nature/' + path], pieces]).astype(np.float32)
    print(f'{path}: {len(pieces)} more')


def main(name):
    place = Place(name)
    level, cells = place.level, place.level.cells
    loose, stones = LEVELS[name]
    before = level.h
    side = len(before)
    z, x = np.mgrid[0:side, 0:side] / cells
    h = before.copy()
    # Each wall spreads over some cells, so that its edge and foot run smoothly across them.
    rise = np.hypot(*np.gradient(h, 1 / cells))
    sheer = smooth(1.2, 2.4, ndimage.maximum_filter(rise, 3))
    at = sheer > 0
    sheer[at] *= smooth(2.6, 3.6, place.ways.query(np.column_stack([x[at], z[at]]))[0])
    h += (ndimage.gaussian_filter(h, 1.2) - h) * sheer
    # At the feet lie slopes of sand and rubble, here high and there low.
    near = to_wall(h, cells)
    strip = (near < 3) & (x > 3) & (z > 3) & (x < level.size - 3) & (z < level.size - 3)
    spots = np.column_stack([x[strip], z[strip]])
    room = smooth(2.7, 4.2, place.ways.query(spots)[0])
    heap = np.zeros_like(h)
    heap[strip] = (.75 + .35 * place.clumps(spots, 9) + .25 * place.clumps(spots, 4)).clip(.15, 1.5) * room
    foot = ndimage.minimum_filter(h, 5)
    fill = ndimage.gaussian_filter(foot + heap * np.clip(1 - near / (1.9 * heap + .05), 0, 1), 1.0)
    fill = np.where(heap > .05, np.maximum(fill - h, 0), 0)
    # Sand gathers around stones.
    drift = np.zeros_like(h)
    for path, half in stones.items():
        for px, _, pz, _, scale in level.scatter.get(f'Nature/{path}', ()):
            reach = half * scale + 1.7
            i0, i1, j0, j1 = (int(np.clip(v * cells, 0, side - 1)) for v in (pz - reach, pz + reach + 1, px - reach, px + reach + 1))
            d = np.hypot(x[i0:i1, j0:j1] - px, z[i0:i1, j0:j1] - pz)
            drift[i0:i1, j0:j1] = np.maximum(drift[i0:i1, j0:j1], min(.34 * half * scale, .6) * smooth(reach, half * scale * .7, d))
    at = drift > 0
    drift[at] *= smooth(2.8, 4.5, place.ways.query(np.column_stack([x[at], z[at]]))[0])
    level.h = forge.heights(level.folder, h + np.maximum(fill, drift))
    # What stands on the land goes up and down with it; stones keep their height, so that the sand covers their feet.
    change, without = level.h - before, h - before
    for path, pieces in level.scatter.items():
        if len(pieces):
            by = without if path[7:] in stones else change
            level.scatter[path] = pieces + np.outer(place.at(pieces[:, [0, 2]].astype(float), by), (0, 1, 0, 0, 0)).astype(np.float32)
    if name == 'Badlands':
        chips(place, 'RubbleRed', 11000)
    forge.scatter(level.folder, level.scatter)
    layers, weights = level.surfaces()
    weights = weights.copy()
    count = weights.shape[1]
    middles = (np.arange(count) + .5) * level.size / count
    spots = np.stack(np.meshgrid(middles, middles), -1).reshape(-1, 2)
    share = smooth(.08, .35, place.at(spots, np.maximum(fill, .6 * drift))).reshape(count, count)
    stony = smooth(-.5, .5, place.clumps(spots, 5)).reshape(count, count)
    weights *= 1 - .9 * share
    weights[layers.index(loose[0])] += .9 * share * stony
    weights[layers.index(loose[1])] += .9 * share * (1 - stony)
    forge.surfaces(level.folder, list(weights))
    print(f'{name}: {(np.abs(without) > .05).sum() / cells ** 2:.0f} m2 of walls are smoother, {(fill > .1).sum() / cells ** 2:.0f} m2 of rubble at their feet')


if __name__ == '__main__':
    for name in sys.argv[1:] or LEVELS:
        main(name)
