"""Fills the cracks in the Tundra's frozen ground beside a run's way, and wears down their rims: light trucks that left the way rolled over in them. Once.

    /usr/bin/python3 art/levels/cracks.py
"""
import numpy as np
from land import even
from missions import Level, forge
from scipy import ndimage
from scipy.spatial import cKDTree
from stories import way_of
from tracks import marks

LEVEL, RUN = 'Tundra', 'FrostPlain'
# The cracks begin so many metres along the way. They stay shallow up to so many metres beside it, and are whole at the last figure.
FIRST = 120
SHALLOW, WHOLE = 14, 24
# Metres over which the ground is evened out: more than a crack with its rims is wide.
EVEN = 2.6


def main():
    level = Level(LEVEL)
    way = even(way_of(LEVEL, RUN)[0])[FIRST:]
    z, x = np.indices(level.h.shape) / level.cells
    apart, _ = cKDTree(way).query(np.stack([x, z], -1), distance_upper_bound=WHOLE)
    share = np.clip((WHOLE - np.minimum(apart, WHOLE)) / (WHOLE - SHALLOW), 0, 1) * np.clip((apart - 2) / 3, 0, 1)
    change = share * (ndimage.gaussian_filter(level.h, EVEN * level.cells) - level.h)
    level.h = forge.heights(level.folder, level.h + change)
    marks(level, change)
    for kind, pieces in level.scatter.items():
        level.scatter[kind] = pieces = pieces.copy()
        pieces[:, 1] += ndimage.map_coordinates(change, pieces[:, [2, 0]].T * level.cells, order=1)
    forge.scatter(level.folder, level.scatter)
    print(f'{LEVEL}: cracks up to {change.max():.1f} m deep filled beside the way of {RUN}')


if __name__ == '__main__':
    main()
