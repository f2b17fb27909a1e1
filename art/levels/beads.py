"""Makes groups of small stones in finished levels look as if the ground had laid them bare: few of one size, most half buried, and none in a row like beads on a string.

    python3 art/levels/beads.py [Desert ...]
"""
import os
import sys
import numpy as np
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from strewn import Place  # noqa: E402
import level as forge  # noqa: E402

# For each level its small stones, and how much of their height can lie below the ground.
STONES = {'Desert': (('StoneRed', .30), ('PebbleRed', .14))}
NEAR = 2.6      # metres within which stones look like one row


def strung(spots):
    """Which stones lie between two others in a line; of neighbours in it every other one counts."""
    out = np.zeros(len(spots), bool)
    for i, near in enumerate(cKDTree(spots).query_ball_point(spots, NEAR)):
        near = [k for k in near if k != i and not out[k]]
        ways = spots[near] - spots[i]
        ways /= np.maximum(np.hypot(*ways.T), 1e-6)[:, None]
        out[i] = len(near) > 1 and (ways @ ways.T).min() < -.86
    return out


def bury(place, kinds):
    rng, scatter = place.rng, place.level.scatter
    pieces = [scatter[f'Nature/{kind}'].astype(float) for kind, _ in kinds]
    spots = np.vstack(pieces)[:, [0, 2]]
    gone = strung(spots)
    crowded = np.array([len(near) > 3 for near in cKDTree(spots).query_ball_point(spots, NEAR)])
    first = 0
    for (kind, deep), rows in zip(kinds, pieces):
        part = np.s_[first:first + len(rows)]
        first += len(rows)
        size = .3 + 1.2 * rng.random(len(rows)) ** 2.5
        sunk = place.at(rows[:, [0, 2]]) - deep * size * rng.uniform(.5, 1, len(rows))
        rows[crowded[part], 4] = size[crowded[part]]
        rows[crowded[part], 1] = sunk[crowded[part]]
        scatter[f'Nature/{kind}'] = rows[~gone[part]].astype(np.float32)
        print(f'{kind}: {crowded[part].sum()} of {len(rows)} are half buried, {gone[part].sum()} gone')


if __name__ == '__main__':
    for name in sys.argv[1:] or STONES:
        place = Place(name)
        bury(place, STONES[name])
        forge.scatter(place.level.folder, place.level.scatter)
