"""Finds places for crates in the levels: easy ones beside the roads on open, level ground, others off them, the best where one has to climb. All can be driven to. Places that still fit are kept."""
import os
import sys
from collections import deque

import numpy as np

from missions import Level, folders

CELL = 4          # metres between the spots that a way is looked for on
COUNTS = dict(easy=16, medium=12, hard=8)
APART = 70
CLOSER = 55       # where a level has no room left for all crates that far apart
OVERRUN = 30      # metres that a newcomer rolls on past a crate: there is no water so near, and no slope around easy crates, where there is other room
OPEN, BESIDE = 7, 4.5      # metres without stones around new easy crates, and on both sides of the way to them
BARS = ('FenceRail', 'GuardRail', 'TyreWall', 'Barrier')
NEARBY = 35       # A newcomer may drive at an easy crate from any road that is at most so many metres farther away than the nearest.
TRUCK = 2.2       # metres without trees and stones on both sides of the way from the road to an easy crate
GENTLE = .2       # metres that the ground around easy crates rises or falls for each metre
# Settled while the levels stood a little otherwise: a crate lies here, or none does, whatever the sums say now. A third number is how many metres around.
GOOD = {'Arena': ((639.9, 512.7),), 'Hills': ((838.3, 723.0),), 'Tundra': ((422.3, 755.0),)}
BAD = {'Arena': ((1126.9, 172.2), (1233.0, 557.5), (621.9, 882.4)), 'Badlands': ((321.7, 428.1), (624.8, 422.8), (366.2, 484.6), (646.2, 217.1), (550, 692, 40)), 'Desert': ((490.8, 178.7),), 'Hills': ((458.5, 234.0), (366.2, 872.0)), 'Tundra': ((394.6, 658.5), (743.6, 665.7), (766.6, 662.6))}


def boxes(folder, kind):
    """Middle, half sizes and heading of a level's waters."""
    inside = False
    for line in open(f'{folder}/level.txt'):
        if line.startswith('['):
            inside = line.strip() == f'[{kind}]'
        elif inside and line.strip():
            x, y, z, width, _, length, heading = map(float, line.split()[:7])
            yield x, y, z, width / 2, length / 2, np.radians(heading)


def rivers(folder):
    """The same for the reaches of a level's rivers."""
    last, inside = None, False
    for line in open(f'{folder}/level.txt'):
        if line.startswith('['):
            last, inside = None, line.strip() == '[river]'
        elif inside and line.strip():
            x, y, z, width = map(float, line.split()[:4])
            if last:
                ax, ay, az, _ = last
                yield (ax + x) / 2, (ay + y) / 2, (az + z) / 2, width / 2, np.hypot(x - ax, z - az) / 2, np.arctan2(x - ax, z - az)
            last = x, y, z, width


def is_wet(x, z, h, waters):
    """Which of these points, at the heights h, lie in the water or right beside it."""
    wet = np.zeros(x.shape, bool)
    for wx, wy, wz, half, long, turn in waters:
        a, b = x - wx, z - wz
        along, across = a * np.sin(turn) + b * np.cos(turn), a * np.cos(turn) - b * np.sin(turn)
        wet |= (np.abs(across) < half + 4) & (np.abs(along) < long + 4) & (h < wy + .1)
    return wet


def is_safe(level, waters, x, z, kind):
    """Whether somebody who drives past a crate there comes to a stop before he is in the water, or on a slope."""
    far, turn = (a.ravel() for a in np.meshgrid(np.arange(6, OVERRUN + 1, 6), np.linspace(0, 2 * np.pi, 16, endpoint=False)))
    x_around, z_around = x + far * np.sin(turn), z + far * np.cos(turn)
    h = np.array([level.at(*spot) for spot in zip(x_around, z_around)])
    slope = np.abs(h - level.at(x, z)) / far
    return not is_wet(x_around, z_around, h, waters).any() and (kind != 'easy' or slope.max() < GENTLE)


def is_in_the_open(level, roads, x, z):
    """Whether no stones stand around a crate there, nor between it and the road, and no arch over the road beside it."""
    spot = np.array([x, z])
    road = roads[np.hypot(*(roads - spot).T).argmin()]
    return level.is_free(x, z, OPEN) and level.is_free_of_things(road, 3) and level.is_open(road, spot, BESIDE)


def bars(level):
    """Walls, and pieces of fences and guard rails."""
    spots, section = list(level.walls), ''
    for line in open(f'{level.folder}/level.txt'):
        words = line.split()
        if line.startswith('['):
            section = line.strip()
        elif section == '[place]' and words and words[0].removeprefix('Props/') in BARS:
            spots.append((float(words[1]), float(words[3])))
    return np.array(spots).reshape(-1, 2)


def is_barred(walls, a, b):
    """Whether a wall or fence stands between two spots."""
    length = np.hypot(*(b - a))
    along = (walls - a) @ ((b - a) / length)
    off = np.hypot(*(walls - a - along[:, None] * (b - a) / length).T)
    return np.any((along > 0) & (along < length) & (off < 3.2))


def is_in_reach(level, roads, walls, x, z, kind):
    """Whether no wall stands between a crate and the road. Easy crates have nothing at all before them, and no wall towards other roads nearby."""
    spot = np.array([x, z])
    off = np.hypot(*(roads - spot).T)
    road = roads[off.argmin()]
    if kind != 'easy':
        return not is_barred(walls, road, spot)
    return level.is_open(road, spot, TRUCK) and not any(is_barred(walls, other, spot) for other in roads[off < off.min() + NEARBY])


def present(level):
    """The crates that the level has now, by kind."""
    places, kind = {kind: [] for kind in COUNTS}, None
    if os.path.exists(f'{level.folder}/crates.txt'):
        for line in open(f'{level.folder}/crates.txt'):
            if line.startswith('['):
                kind = line.strip()[1:-1]
            elif line.strip() and line[0] != '#':
                places[kind].append(tuple(map(float, line.split())))
    return places


def drivable(level, steepest, waters):
    """Which spots of the grid can be reached from the roads without a slope that is too steep, and without wading."""
    side = int(level.size / CELL)
    at = (np.arange(side) * CELL * level.cells).astype(int)
    h = level.h[np.ix_(at, at)]
    x, z = np.meshgrid(np.arange(side) * CELL, np.arange(side) * CELL)
    dry = ~is_wet(x, z, h, waters)
    seen = np.zeros((side, side), bool)
    queue = deque()
    for road in level.roads.values():
        for rx, rz in road:
            i, j = int(rz / CELL), int(rx / CELL)
            if not seen[i, j]:
                seen[i, j] = True
                queue.append((i, j))
    while queue:
        i, j = queue.popleft()
        for a, b in ((i + 1, j), (i - 1, j), (i, j + 1), (i, j - 1)):
            if 12 < a < side - 12 and 12 < b < side - 12 and not seen[a, b] and dry[a, b] and abs(h[a, b] - h[i, j]) < steepest * CELL:
                seen[a, b] = True
                queue.append((a, b))
    return seen & dry


def listed(places, name, x, z):
    return any(np.hypot(x - a, z - b) < (around or [.1])[0] for a, b, *around in places.get(name, ()))


def main():
    for name in sys.argv[1:] or folders():
        level = Level(name)
        waters = [*boxes(level.folder, 'water'), *rivers(level.folder)]
        reach = {kind: drivable(level, steepest, waters) for kind, steepest in (('easy', .25), ('medium', .36), ('hard', .48))}
        roads = np.array([p for road in level.roads.values() for p in road])
        walls = bars(level)
        rng = np.random.default_rng(11)
        chosen, found = [], {kind: [] for kind in COUNTS}
        before = present(level)
        for kind in ('hard', 'medium', 'easy'):
            # Crates rather lie closer together than on a cliff. The last tries are for levels without so much dry land.
            for tried in range(-len(before[kind]), 80000):
                apart, is_last = APART if tried < 40000 else CLOSER, tried > 60000
                if len(found[kind]) == COUNTS[kind]:
                    break
                x, z, heading = before[kind][tried] if tried < 0 else (*rng.uniform(70, level.size - 70, 2), rng.uniform(0, 360))
                good = listed(GOOD, name, x, z)
                if listed(BAD, name, x, z) or not (good or reach[kind][int(z / CELL), int(x / CELL)]) or any(np.hypot(x - a, z - b) < apart for a, b in chosen):
                    continue
                if not is_in_reach(level, roads, walls, x, z, kind):
                    continue
                off = np.hypot(*(roads - (x, z)).T).min()
                around = np.array([level.at(x + 22 * np.sin(a), z + 22 * np.cos(a)) for a in np.linspace(0, 6.28, 9)])
                climb = level.at(x, z) - around.min()
                fits = dict(easy=9 < off < 24, medium=35 < off < 120, hard=off > 30 and climb > 5.5)[kind]
                if good or fits and level.is_free(x, z, 3.2) and (kind != 'easy' or tried < 0 or is_last or is_in_the_open(level, roads, x, z)) and (kind == 'hard' or is_last or is_safe(level, waters, x, z, kind)):
                    chosen.append((x, z))
                    found[kind].append((x, z, heading))
        with open(f'{level.folder}/crates.txt', 'w') as f:
            f.write('# Made by art/levels/crates.py\n')
            for kind in COUNTS:
                f.write(f'[{kind}]\n' + ''.join('%.1f %.1f %.0f\n' % spot for spot in found[kind]) + '\n')
        print(name, {kind: len(spots) for kind, spots in found.items()})


if __name__ == '__main__':
    sys.exit(main())
