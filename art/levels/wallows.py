"""Digs long mud holes into tracks of finished levels, with brown water in them, and posts beside them for winches.

    python3 art/levels/wallows.py [Forest ...]

A second time changes nothing, as long as a hole keeps its place.
"""
import os
import re
import sys
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from hanging import Model, gaps  # noqa: E402
from land import even, heading, smooth  # noqa: E402
from layers import sections  # noqa: E402
from missions import LOW, Level  # noqa: E402
import level as forge  # noqa: E402

# For each level: road, metres along it at which a hole begins and ends, and how deep it is.
HOLES = {
    'Forest': (
        (5, 134, 166, .45),
        (5, 247, 284, .50),
        (5, 535, 565, .45),
        (5, 651, 678, .50),
        (4, 146, 172, .45),
        (4, 183, 209, .50),
    ),
    'Badlands': (
        (4, 146, 180, .70),
        (4, 208, 238, .65),
        (4, 261, 290, .65),
        (4, 306, 340, .80),
        (4, 386, 416, .65),
        (4, 464, 498, .65),
    ),
}
# The ground in their holes, what keeps others from driving round them, and the colours of their water.
LOOKS = {
    'Forest': ('wallow', ('Nature/BoulderGrey', 'Nature/Log'), '#4a3726', '#33261a'),
    'Badlands': ('redmud', ('Nature/BoulderRed',), '#70402a', '#4c2819'),
}
# Metres from a hole's middle to the foot of its banks, and to where nothing changes any more.
HALF, REACH = 3.6, 5.8
# Metres of ramp at both ends.
RAMP = 7.5
# Metres by which one end of a hole's floor may be higher than the other, and metres of water over the lower one.
LEVEL, WATER = .15, .14
MUDDY = 'WaterPhysicsManager.isMud=true WaterPhysicsManager.liquidWheelDragMult=0.05 WaterPhysicsManager.submersionGripMult=0 WaterSurface.Shallow={} WaterSurface.Deep={} WaterSurface.Clarity=0.08 WaterSurface.Waves=0.04'
HEAD = '\n# Mud holes: art/levels/wallows.py\n'


def dig(level, shares, mud, line, deep):
    """Lowers the ground along a piece of road to an uneven floor between banks, and covers it with mud. Returns the height of the hole's water."""
    cell = 1 / level.cells
    low, high = np.maximum(line.min(0) - 9, 0), line.max(0) + 9
    rows, columns = (slice(int(low[k] * level.cells), int(high[k] * level.cells)) for k in (1, 0))
    z, x = np.mgrid[rows, columns] * cell
    d, along = cKDTree(line).query(np.stack([x, z], -1))
    ends = ndimage.map_coordinates(level.h, (line[[0, -1]] * level.cells).T[::-1], order=1)
    # On a slope its floor is more level than the track, so that water stands in most of it.
    track = ends[0] + (ends[1] - ends[0]) * along / (len(line) - 1)
    bed = np.minimum(track, ends.min() + LEVEL) - deep
    far = np.minimum(along, len(line) - 1 - along)
    # Wheels have churned up the floor: it is higher here and lower there.
    churned = .07 * np.sin(along / 2.3) * np.sin(x * 1.1 + z * .7)
    floor = track + (bed - track) * smooth(0, RAMP, far) + churned * smooth(2, RAMP, far)
    bank = .9 * np.maximum(d + .35 * np.sin(along * .9) - HALF, 0)
    inside = (d < REACH) & (far > 0)
    part = level.h[rows, columns]
    part[inside] = np.minimum(part, floor + bank)[inside]
    # The same for what covers the ground, on its coarser grid.
    scale = shares.shape[1] / level.size
    rows, columns = (slice(int(low[k] * scale), int(high[k] * scale)) for k in (1, 0))
    z, x = (np.mgrid[rows, columns] + .5) / scale
    d, along = cKDTree(line).query(np.stack([x, z], -1))
    far = np.minimum(along, len(line) - 1 - along)
    wet = smooth(HALF + 1.2, HALF + .2, d + .4 * np.sin(along * .7)) * smooth(1, 3, far) * (d < REACH)
    part = shares[:, rows, columns]
    part *= 1 - np.maximum(wet - part[mud], 0) / np.maximum(1 - part[mud], 1e-6)
    part[mud] = np.maximum(part[mud], wet)
    return min(ends) - deep + WATER


def without_puddles(text, holes):
    """Takes away water and mud patches that lie where there is a hole now."""
    kept, section = [], ''
    for line in text.split('\n'):
        words = line.split()
        section = line if line.startswith('[') else section
        if section not in ('[water]', '[mud]') or len(words) < 6 or np.hypot(*(holes - (float(words[0]), float(words[2]))).T).min() > 5:
            kept.append(line)
    return '\n'.join(kept)


def beside(line, metres, side):
    """A spot beside a way, and the way's heading there."""
    turn = heading(line, metres, 4)
    a = np.radians(turn)
    return *(line[metres] + side * np.array([np.cos(a), -np.sin(a)])), turn


def main(name):
    level, log = Level(name), Model('Nature/Log')
    names, shares = level.surfaces()
    path = f'{level.folder}/level.txt'
    # What others have added behind these holes stays.
    text = re.sub(rf'{HEAD}.*?(?=\n\n# |\n\n\[place \w|\Z)', '', open(path).read(), flags=re.S).rstrip('\n') + '\n'
    ground, rocks, *colours = LOOKS[name]
    if ground not in names:
        names, shares = [*names, ground], np.concatenate([shares, 0 * shares[:1]])
        text = text.replace('\n\n[start]\n', f'\n{sections([ground])}\n[start]\n', 1)
    shares = shares.copy()
    holes, water, points, things, posts = [], '[water]\n', '', '[place]\n', []
    soft = len(re.findall(r'^.points soft', text, re.M))
    for k, (road, first, last, deep) in enumerate(HOLES[name]):
        road = even(np.array(level.roads[road], float))
        line = road[first:last + 1]
        holes.append(line)
        top = dig(level, shares, names.index(ground), line, deep)
        x, z = (line[0] + line[-1] + 2 * line[len(line) // 2]) / 4
        turn = np.degrees(np.arctan2(*(line[-1] - line[0])))
        water += f'{x:.1f} {top:.2f} {z:.1f} {2 * HALF + 2.4:.1f} 0.4 {last - first - 3} {turn % 360:.0f} {MUDDY.format(*colours)}\n'
        way = road[first - 30:last + 19][::10]
        points += f'\n[points soft{soft + k}]\n' + ''.join(f'{x:.1f} ~ {z:.1f} {heading(way, i, 1):.0f}\n' for i, (x, z) in enumerate(way))
        x, z, turn = beside(road, first - 16, 4.6)
        things += f'Props/SignMud {x:.2f} ~ {z:.2f} {turn % 360:.0f} 1\n'
        # Whoever would drive round it finds boulders and logs there.
        for i, metres in enumerate(range(first + 2, last, 7)):
            for side in (-1, 1):
                x, z, turn = beside(road, metres, side * (HALF + 4.2 + 1.3 * np.sin(3.7 * metres + side)))
                if len(rocks) == 1 or (i + (side > 0)) % 2:
                    things += f'{rocks[0]} {x:.2f} ~-0.3 {z:.2f} {metres * 77 % 360} {1 + .3 * np.sin(metres):.2f}\n'
                else:
                    # It lies along the slope, wherever that leads.
                    lies = [(x, level.at(x, z), z, a, 1) for a in range(0, 180, 6)]
                    gap = gaps(level, lies, log)
                    if gap.min() < .5:
                        things += f'{rocks[1]} {x:.2f} ~{-max(gap.min(), 0):.2f} {z:.2f} {lies[gap.argmin()][3]} 1\n'
        for i, metres in enumerate([*range(first + 5, last, 11), last + 7, last + 18]):
            x, z, _ = beside(road, metres, (HALF + 2.2) * (1 if i % 2 else -1))
            posts.append((x, z, metres * 50 % 360))
    level.h = forge.heights(level.folder, level.h)
    forge.surfaces(level.folder, list(shares))
    with open(path, 'w') as f:
        f.write(without_puddles(text, np.vstack(holes)) + HEAD + water + points + '\n' + things)
    posts = np.array([(x, level.at(x, z), z, turn, 1) for x, z, turn in posts], np.float32)
    holes, known = cKDTree(np.vstack(holes)), level.scatter.setdefault('Props/WinchPost', posts[:0])
    level.scatter['Props/WinchPost'] = np.vstack([known[cKDTree(posts[:, [0, 2]]).query(known[:, [0, 2]])[0] > 1], posts])
    for model, pieces in level.scatter.items():
        if len(pieces) and 'WinchPost' not in model:
            room = HALF + (1.2 if any(low in model for low in LOW) else 2.8)
            level.scatter[model] = pieces[holes.query(pieces[:, [0, 2]])[0] > room]
    forge.scatter(level.folder, level.scatter)


if __name__ == '__main__':
    for name in sys.argv[1:] or HOLES:
        main(name)
