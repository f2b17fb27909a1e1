"""Levels the ground on which a race's vehicles wait for its start, where the road is too narrow for two beside each other: their wheels would stand in the ditch or on the bank. Done again it changes nothing.

    /usr/bin/python3 art/levels/grids.py [LEVEL ...]
"""
import re
import sys

import numpy as np
from land import smooth
from missions import LOW, Level, forge
from scipy import ndimage
from scipy.spatial import cKDTree
from tracks import aside, crates_aside, marks

GRIDS = {
    'Forest': ('BridgeSprint', 'ForestCircuit', 'RidgeRace'),
    'Desert': ('DuneRace',),
    'Tundra': ('DriftRace',),
}
# Metres from the start's middle to the grid's sides, to its rear and to its front, and over how many the ground leads back to what it was.
HALF, REAR, FRONT, VERGE = 4.7, 15, 20, 4
# Metres beside the grid within which nothing solid grows, and the lean of a place, in metres, that needs nothing.
CLEAR, LEAN = 1.5, .12


def grid(level, race):
    text = open(f'{level.folder}/missions.txt').read()
    x, z, heading = map(float, re.search(rf'^\[\S+ {race}\]\n.*?^marker (\S+) (\S+) (\S+)', text, re.M | re.S).groups())
    ahead = np.array([np.sin(np.radians(heading)), np.cos(np.radians(heading))])
    return np.array([x, z]), ahead, np.array([ahead[1], -ahead[0]])


def even_out(level, race):
    middle, ahead, right = grid(level, race)
    at = lambda spots: ndimage.map_coordinates(level.h, np.asarray(spots).T[::-1] * level.cells, order=1)
    along = np.arange(-REAR - VERGE, FRONT + VERGE + .1, .5)
    # The road's own middle, from which it has its height.
    roads = np.vstack([np.column_stack([np.interp(np.arange(0, len(road) - 1, .05), np.arange(len(road)), np.array(road)[:, k]) for k in (0, 1)]) for road in level.roads.values() if len(road) > 1])
    line = middle + along[:, None] * ahead
    off, near = cKDTree(roads).query(line)
    line = np.where((off < HALF)[:, None], roads[near], line)
    height = ndimage.gaussian_filter1d(at(line), 3, mode='nearest')
    inner = (along > -REAR) & (along < FRONT)
    lean = max(np.abs(at(middle + along[:, None] * ahead + side * right) - height)[inner].max() for side in (-3.5, 3.5))
    if lean < LEAN:
        print(f'{race}: its grid is level')
        return
    z, x = np.indices(level.h.shape) / level.cells
    far, aside_by = (x - middle[0]) * ahead[0] + (z - middle[1]) * ahead[1], np.abs((x - middle[0]) * right[0] + (z - middle[1]) * right[1])
    lacking = np.interp(far, along, height) - level.h
    within = lambda far: smooth(-REAR - VERGE, -REAR, far) * smooth(FRONT + VERGE, FRONT, far)
    change = lacking * within(far) * smooth(HALF + VERGE + np.minimum(np.abs(lacking), 2) * 2, HALF, aside_by)
    level.h = forge.heights(level.folder, level.h + change)
    names, weights = level.surfaces()
    side = weights.shape[1]
    rows, columns = np.mgrid[:side, :side] * (level.size / side)
    cover = within((columns - middle[0]) * ahead[0] + (rows - middle[1]) * ahead[1]) * smooth(HALF + .6, HALF - .8, np.abs((columns - middle[0]) * right[0] + (rows - middle[1]) * right[1]))
    spot = (middle * side / level.size).astype(int)
    ground = np.argmax(weights[:, spot[1] - 2:spot[1] + 3, spot[0] - 2:spot[0] + 3].sum((1, 2)))
    weights = weights * (1 - cover)
    weights[ground] += cover
    forge.surfaces(level.folder, weights)
    gone = 0
    for kind, pieces in level.scatter.items():
        if len(pieces):
            pieces = pieces.copy()
            pieces[:, 1] += ndimage.map_coordinates(change, pieces[:, [2, 0]].T * level.cells, order=1)
            solid = kind.startswith(('Nature/', 'Cliffs/')) and not any(low in kind for low in LOW)
            apart = pieces[:, [0, 2]] - middle
            stays = (np.abs(apart @ right) > HALF + CLEAR * solid) | (apart @ ahead < -REAR) | (apart @ ahead > FRONT)
            gone += (~stays).sum()
            level.scatter[kind] = pieces[stays]
    forge.scatter(level.folder, level.scatter)
    file = f'{level.folder}/level.txt'
    text = aside(open(file).read(), line[inner], HALF + 1)
    with open(file, 'w') as f:
        f.write(text)
    marks(level, change)
    crates_aside(level, line[inner], HALF)
    print(f'{race}: leant by up to {lean:.1f} m, ground ({names[ground]}) moved by up to {np.abs(change).max():.1f} m, {gone} plants and stones cleared')


def main(levels):
    for name in levels or GRIDS:
        for race in GRIDS[name]:
            even_out(Level(name), race)


if __name__ == '__main__':
    main(sys.argv[1:])
