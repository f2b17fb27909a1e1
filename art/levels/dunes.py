"""Lets the sand of finished dunes slide down until no face is steeper than sand can lie: below a sharp crest it leaves one smooth, even slope. On the Tundra's glacier snow rounds the rims
of the crevasses, and no block of ice hangs over a slope.

    python3 art/levels/dunes.py [Desert ...]
"""
import os
import sys
import numpy as np
from scipy import ndimage

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from land import smooth  # noqa: E402
from strewn import Place  # noqa: E402
import level as forge  # noqa: E402

STEEPEST = .62      # metres down in a metre: 32 degrees


def slide(h, loose, cell, steps):
    """Moves sand from each cell to lower neighbours; `loose` is the share of each cell's surplus that may go."""
    for _ in range(steps):
        change = np.zeros_like(h)
        for di, dj in ((0, 1), (1, 0), (1, 1), (1, -1)):
            a = np.s_[:len(h) - di, max(0, -dj):h.shape[1] - max(0, dj)]
            b = np.s_[di:, max(0, dj):h.shape[1] - max(0, -dj)]
            drop = h[a] - h[b]
            over = np.sign(drop) * np.maximum(np.abs(drop) - STEEPEST * cell * np.hypot(di, dj), 0) * .16 * np.minimum(loose[a], loose[b])
            change[a] -= over
            change[b] += over
        h += change
    return h


def settle(place, h):
    """Changes the land's heights; what stands there goes up and down with it."""
    level = place.level
    before = level.h
    level.h = forge.heights(level.folder, h)
    change = level.h - before
    for path, pieces in level.scatter.items():
        if len(pieces):
            level.scatter[path] = pieces + np.outer(place.at(pieces[:, [0, 2]].astype(float), change), (0, 1, 0, 0, 0)).astype(np.float32)
    forge.scatter(level.folder, level.scatter)
    print(f'{(np.abs(change) > .1).sum() / level.cells ** 2:.0f} m2 moved, by up to {np.abs(change).max():.1f} m')


def crevasses(place):
    """Rounds sheer rims on top of the ice, a metre or two wide. The glacier's front stays sheer."""
    h, cells = place.level.h, place.level.cells
    rise = ndimage.maximum_filter(np.hypot(*np.gradient(h, 1 / cells)), 5)
    z, x = np.mgrid[0:len(h), 0:len(h)] / cells
    top = smooth(750, 758, z) * smooth(345, 355, x) * smooth(790, 780, x)
    share = ndimage.gaussian_filter(smooth(1.0, 1.8, rise), 2) * top
    at = share > 0
    share[at] *= smooth(4.2, 6.5, place.ways.query(np.column_stack([x[at], z[at]]))[0])
    settle(place, h + (ndimage.gaussian_filter(h, 2.5) - h) * share)


def dunes(place):
    level, cells = place.level, place.level.cells
    layers, weights = level.surfaces()
    sand = ndimage.zoom(ndimage.gaussian_filter(weights[layers.index('sand')].astype(np.float32), 2), (len(level.h) - 1) / weights.shape[1], order=1)
    sand = np.pad(sand, ((0, len(level.h) - len(sand)), (0, len(level.h) - sand.shape[1])), mode='edge')
    z, x = np.mgrid[0:len(sand), 0:len(sand)] / cells
    loose = smooth(.45, .75, sand)
    at = loose > 0
    # Ways, and who stands in the dunes, stay where they are.
    spots = np.column_stack([x[at], z[at]])
    loose[at] *= smooth(2.5, 6, place.ways.query(spots, distance_upper_bound=7)[0].clip(0, 7)) * smooth(3, 7, place.sights.query(spots, distance_upper_bound=8)[0].clip(0, 8))
    rows, columns = (np.flatnonzero(at.any(i)) for i in (1, 0))
    part = np.s_[rows[0]:rows[-1] + 1, columns[0]:columns[-1] + 1]
    h = level.h.astype(np.float32).copy()
    h[part] = slide(h[part].copy(), loose[part].astype(np.float32), 1 / cells, 500)
    settle(place, h)


# The snow around the foot of a block of ice: metres across, how deep the block is sunk, and how far it may go down.
ICE = {'IcebergLarge': (24, .8, 4), 'Iceberg': (14.8, .5, 2.6), 'IceBlock': (5.2, .3, 1.4), 'IceBlockSmall': (2.1, .12, .7)}


def tundra(place):
    crevasses(place)
    for kind, (wide, sunk, most) in ICE.items():
        path = f'Nature/{kind}'
        before = place.level.scatter[path]
        place.root(kind, wide, wide, -sunk)
        # Where the slope is too steep for it to stand, it slid away long ago.
        after = place.level.scatter[path]
        place.level.scatter[path] = after[before[:, 1] - after[:, 1] < most * after[:, 4]]
        print(f'{kind}: {len(place.level.scatter[path])} stay')
    forge.scatter(place.level.folder, place.level.scatter)


LEVELS = {'Desert': dunes, 'Tundra': tundra}

if __name__ == '__main__':
    for name in sys.argv[1:] or LEVELS:
        LEVELS[name](Place(name))
