"""Heaps up gentle shoulders beside a road that runs over a steep bank, so that who leaves it in a bend gets back on. Once for each bank; the number is its line below.

    /usr/bin/python3 art/levels/shoulders.py 1
"""
import re
import sys

import numpy as np
from land import even
from missions import CONTENT, LOW, Level, forge
from scipy import ndimage
from scipy.spatial import cKDTree
from stories import way_of
from tracks import marks

# Level, road, from which point of it to which (or race, and from which metre to which), how many metres the shoulders reach from its middle, over how many they are smoothed, and how far from the middle they begin and are whole. With a further number the road leans by so much in a metre: its left side (its right one, if the number is negative) rises from the middle, and holds whoever slides outwards. Another says up to how many metres from the middle nothing solid stays, if not CLEAR, and a last one how much steeper it becomes with each metre, as a cycle track does.
BANKS = [('Desert', 2, 1, 13, 22, 4, 4, 9), ('Desert', 4, 23, 46, 18, 1.2, 4, 9), ('Badlands', 0, 34, 70, 13, 1, 3, 5.5),
         ('Desert', 'DuneRace', 140, 250, 20, 1, 0, 3, .08), ('Desert', 'DuneRace', 440, 700, 20, 1, 0, 3, .08), ('Hills', 'MoorRace', 715, 836, 13, 1, 4, 7), ('Forest', 'PitCircuit', 4, 32, 12, .5, 1.5, 3),
         ('Tundra', 'FrostPlain', 322, 412, 26, 1, 3, 6), ('Swamp', 'HeronFord', 470, 544, 9, .5, .6, 1.6),
         ('Forest', 'PitCircuit', 135, 305, 19, 1, 1, 4, -.01, 24, .022)]
# Height of roads on planks: a shoulder beside them begins there, and not on the ground below them.
PLANKS = {'Swamp': 10.88}
# How much the shoulders fall in a metre.
FALL = .1
# Metres over which a road begins and ends to lean.
GRADUAL = 20
# Nothing solid stands on a shoulder, so many metres from the road's middle: whoever slips off would end there.
CLEAR = 9


def sizes():
    """How far each plant and stone reaches from its middle, in metres."""
    found = re.findall(r'^(\S+): .*?([\d.]+) x [\d.]+ x ([\d.]+) m', open(f'{CONTENT}/Nature/list.txt').read(), re.M)
    return {name: max(float(wide), float(long)) / 2 for name, wide, long in found}


def main():
    far = sizes()
    for name, road, first, last, reach, smooth, begin, whole, *more in [BANKS[int(number) - 1] for number in sys.argv[1:]]:
        rise, clear, steeper = *more, *(0, CLEAR, 0)[len(more):]
        level = Level(name)
        way = even(way_of(name, road)[0][2 * first:2 * last] if isinstance(road, str) else np.array(level.roads[road][first:last], float))
        z, x = np.indices(level.h.shape) / level.cells
        apart, at = cKDTree(way).query(np.stack([x, z], -1), distance_upper_bound=reach + 4)
        near, at, apart = np.isfinite(apart), np.minimum(at, len(way) - 1), np.minimum(apart, reach + 4)
        middle = ndimage.map_coordinates(level.h, way.T[::-1] * level.cells, order=1)
        middle = np.maximum(middle, PLANKS.get(name, -np.inf))
        ahead = np.gradient(way, axis=0)[at]
        left = ahead[..., 0] * (z - way[at, 1]) > ahead[..., 1] * (x - way[at, 0])
        leans = (left == (rise > 0)) & (rise != 0)
        shoulder = np.where(leans, (abs(rise) * apart + steeper * apart ** 2 / 2) * np.clip(np.minimum(at, len(way) - 1 - at) / GRADUAL, 0, 1), -.1 - FALL * np.maximum(apart - 5, 0))
        lacking = np.where(near, np.maximum(ndimage.gaussian_filter1d(middle, 3)[at] + shoulder - level.h, 0), 0)
        lacking *= np.clip((reach + 4 - apart) / 8, 0, 1) * (at > 0) * (at < len(way) - 1)
        heaped = ndimage.gaussian_filter(lacking, smooth * level.cells) * np.clip((apart - begin) / (whole - begin), 0, 1)
        level.h = forge.heights(level.folder, level.h + heaped)
        marks(level, heaped)
        line = cKDTree(way)
        for kind, pieces in level.scatter.items():
            if kind in far and not any(low in kind for low in LOW):
                off = line.query(pieces[:, [0, 2]])[0] if len(pieces) else np.zeros(0)
                pieces = pieces[off - far[kind] * pieces[:, 4] > clear]
            rise = ndimage.map_coordinates(heaped, pieces[:, [2, 0]].T * level.cells, order=1)
            # Rocks that were built into the slope would stand hollow on it.
            stays = (rise < .5) | (not kind.startswith('Cliffs/'))
            level.scatter[kind] = pieces[stays]
            level.scatter[kind][:, 1] += rise[stays]
        forge.scatter(level.folder, level.scatter)
        print(f'{name}: up to {heaped.max():.1f} m heaped up beside road {road}')


if __name__ == '__main__':
    main()
