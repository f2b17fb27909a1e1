"""The Creek's old ore railway: rails without gaps, and sleepers that lie as the ground below them does.

    python3 art/levels/rails.py          again whenever the ground of its bed has changed
"""
import os
import sys
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge'), os.path.join(HERE, '..', 'props')]
import props  # noqa: E402
from land import spline  # noqa: E402
from missions import Level  # noqa: E402
from shape import Shape, bar, levels, save  # noqa: E402

NAME = 'Levels/Creek/Rails'
WAYS = 1, 2                 # numbers of the roads on which it runs
# Metres: between sleepers, between the rails, and of their heads above the bed. Then how many sleepers make a piece, which is drawn or not as a whole.
GAP, GAUGE, HIGH, PIECE = .72, 1.32, .055, 36


def lay(level, line, rng):
    """One piece from near, and from some way off."""
    at = lambda spots: ndimage.map_coordinates(level.h, np.atleast_2d(spots).T[::-1] * level.cells, order=1)
    ahead = np.gradient(line, axis=0)
    ahead /= np.hypot(*ahead.T)[:, None]
    right = np.column_stack([ahead[:, 1], -ahead[:, 0]])
    beds = [at(line + side * GAUGE / 2 * right) for side in (-1, 1)]
    near, far = Shape(), Shape()
    some = np.unique(np.append(np.arange(0, len(line), 3), len(line) - 1))
    for side, bed in zip((-1, 1), beds):
        x, z = (line + side * GAUGE / 2 * right).T
        # Between two of its points the ground may rise.
        high = ndimage.maximum_filter1d(bed, 3) + HIGH - .07
        rail = props.skin(bar(np.column_stack([x, high, z])[some], .07, .14, material='PropRust'))
        near, far = near + rail, far + rail
    for k in range(len(line) - 1):
        if rng.random() < .06:                            # rotten away
            continue
        board = props.plank((2.45 + rng.uniform(-.2, .15), .14, .24), (rng.uniform(-.08, .08), 0, 0), 'PropDarkWood')
        p, turn = board.p, rng.normal(0, .02)
        across, along = right[k] + turn * ahead[k], ahead[k] - turn * right[k]
        tilt, rise = (beds[1][k] - beds[0][k]) / GAUGE, np.subtract(*at([line[k] + .3 * ahead[k], line[k] - .3 * ahead[k]])) / .6
        high = (beds[0][k] + beds[1][k]) / 2 - .04 + rng.uniform(-.012, .006)
        board.p = np.column_stack([line[k, 0] + p[:, 0] * across[0] + p[:, 2] * along[0], high + p[:, 1] + p[:, 0] * tilt + p[:, 2] * rise, line[k, 1] + p[:, 0] * across[1] + p[:, 2] * along[1]])
        board.n[:] = np.nan
        corner = p[board.f]
        top, sides = corner[:, :, 1].min(1) > 0, np.ptp(corner[:, :, 0], axis=1) > 1
        for seen, whole in ((top | sides & (corner[:, :, 1].max(1) > 0) & (np.ptp(corner[:, :, 1], axis=1) > .1), True), (top, False)):
            part = board.copy()
            part.f, part.m, part.k = board.f[seen], board.m[seen], board.k[seen]
            near, far = (near + part, far) if whole else (near, far + part)
    return near, far


def main():
    level, rng, nodes, laid = Level('Creek'), np.random.default_rng(7), [], np.zeros((1, 2))
    for way in WAYS:
        line = spline(level.roads[way], GAP)[5:-8]
        # Where both lines meet, one goes on.
        line = line[cKDTree(laid).query(line)[0] > 3]
        for run in np.split(line, np.flatnonzero(np.hypot(*np.diff(line, axis=0).T) > 2) + 1):
            for first in range(0, len(run) - 4, PIECE):
                nodes += levels(f'Rails{len(nodes) // 3}', [*lay(level, run[first:first + PIECE + 1], rng), Shape()])      # not drawn from afar
        laid = np.vstack([laid, line])
    save(NAME, nodes)


if __name__ == '__main__':
    main()
