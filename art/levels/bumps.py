"""Rounds off bumps whose edges tip a truck over at speed. Once for each; the number is its line below.

    /usr/bin/python3 art/levels/bumps.py 1
"""
import sys

import numpy as np
from land import smooth
from missions import Level, forge
from scipy import ndimage

# Level, the bump's middle, metres from there over which the ground is smoothed, and over how many metres.
BUMPS = [('Forest', 472, 216, 12, 3.2)]


def main():
    for name, x, z, reach, over in [BUMPS[int(number) - 1] for number in sys.argv[1:]]:
        level = Level(name)
        row, column = np.indices(level.h.shape) / level.cells
        share = smooth(reach, reach - 5, np.hypot(column - x, row - z))
        soft = ndimage.gaussian_filter(level.h, over * level.cells)
        level.h = forge.heights(level.folder, level.h + share * (soft - level.h))
        print(f'{name}: the ground at {x}, {z} is round')


if __name__ == '__main__':
    main()
