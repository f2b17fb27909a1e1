"""Dry-stone walls of the Hills leave room beside the lanes on which races are driven, and what has tumbled at their ends holds nobody. Done again it changes nothing.

    /usr/bin/python3 art/levels/verges.py        after tumbled.py
"""
import glob
import gzip
import json
import struct

import numpy as np
from bends import one_way
from missions import Level, forge
from scipy import ndimage
from scipy.spatial import cKDTree
from stories import way_of
from tumbled import ends, read

# The hairpins' walls keep trucks from falling, and stay.
RACES = ('VillageSprint', 'MeadowSprint', 'LaneRace')
# Metres by which walls are moved away from a lane, the distance up to which they move by all of that, and from which on they stay.
MOVE, NEAR, FAR = 2.4, 8, 18
# A wall with its middle nearer than this hasn't been moved yet.
OLD = 6.3
# Metres of a wall's end that have tumbled so low that a truck rolls over them.
ROLLED = 1.5
# What lies within so many metres of a wall moves with it.
WITH = 4.5
# Stones that have fallen from a wall's end, within so many metres of it, and those beside lanes are no larger than this: low trucks hang on others.
FALLEN, BESIDE, STONE = 3.5, 7, .5


def main():
    level = Level('Hills')
    way = np.vstack([one_way(way_of('Hills', race)[0]) for race in RACES])
    lanes = cKDTree(way)
    ground = lambda spots: ndimage.map_coordinates(level.h, (spots * level.cells).T[::-1], order=1, mode='nearest')
    files = sorted(glob.glob(f'{level.folder}/Walls*.glb'))
    walls = cKDTree(level.walls)
    if lanes.query(level.walls)[0].min() > OLD:
        stones = level.scatter['Nature/PebblePale'].copy()
        large = (cKDTree(ends(files)).query(stones[:, [0, 2]])[0] < FALLEN) | (lanes.query(stones[:, [0, 2]])[0] < BESIDE)
        large &= stones[:, 4] > STONE
        stones[large, 4] = STONE
        if large.any():
            level.scatter['Nature/PebblePale'] = stones
            forge.scatter(level.folder, level.scatter)
        print(f'nothing to move, {large.sum()} stones made smaller')
        return

    def moved(spots):
        far, at = lanes.query(spots)
        off = spots - way[at]
        return spots + off / np.maximum(far, .1)[:, None] * (MOVE * np.clip((FAR - far) / (FAR - NEAR), 0, 1))[:, None]

    tumbled, trimmed = cKDTree(ends(files)), 0
    for file in files:
        data, size, model = read(file)
        points = lambda accessor: np.ndarray((accessor['count'], 3), '<f4', data, 28 + size + model['bufferViews'][accessor['bufferView']].get('byteOffset', 0) + accessor.get('byteOffset', 0), (model['bufferViews'][accessor['bufferView']].get('byteStride', 12), 4))
        done = set()
        for node in model['nodes']:
            if 'mesh' not in node:
                continue
            accessors = [model['accessors'][part['attributes']['POSITION']] for part in model['meshes'][node['mesh']]['primitives']]
            if node['name'].startswith('Box_'):
                # Boxes share their forms: they are moved and turned, and those at the ends slide into their neighbours.
                x, y, z = node['translation']
                qx, qy, qz, qw = node['rotation']
                ahead = accessors[0]['max'][2] * np.array([2 * (qx * qz + qw * qy), 1 - 2 * (qx * qx + qy * qy)])
                tips = np.array([(x, z) - ahead, (x, z) + ahead])
                above = y - ground(tips).mean()
                for tip, inward in zip(tips.copy(), (1, -1)):
                    if tumbled.query(tip)[0] < .05:
                        tips += inward * ahead / np.hypot(*ahead) * ROLLED
                        trimmed += 1
                tips = moved(tips)
                low, high = ground(tips)
                long = np.hypot(*(tips[1] - tips[0]))
                turn, tilt = np.arctan2(*(tips[1] - tips[0])) / 2, -np.arctan2(high - low, long) / 2
                (sy, cy), (sx, cx) = (np.sin(turn), np.cos(turn)), (np.sin(tilt), np.cos(tilt))
                node['rotation'] = [float(n) for n in (cy * sx, sy * cx, -sy * sx, cy * cx)]
                middle = tips.mean(0)
                node['translation'] = [float(middle[0]), float((low + high) / 2 + above), float(middle[1])]
                continue
            for accessor in accessors:
                if id(accessor) in done:
                    continue
                done.add(id(accessor))
                p = points(accessor)
                old = p[:, [0, 2]].astype(float)
                new = moved(old)
                p[:, 1] += ground(new) - ground(old)
                p[:, [0, 2]] = new
                accessor['min'], accessor['max'] = p.min(0).tolist(), p.max(0).tolist()
        text = json.dumps(model, separators=(',', ':')).encode()
        text += b' ' * (-len(text) % 4)
        whole = struct.pack('<I4s', len(text), b'JSON') + text + bytes(data[20 + size:])
        with open(file, 'wb') as f, gzip.GzipFile('', 'wb', 9, f, mtime=0) as packed:
            packed.write(struct.pack('<4sII', b'glTF', 2, 12 + len(whole)) + whole)
    count = 0
    for kind, pieces in level.scatter.items():
        if len(pieces):
            pieces = pieces.copy()
            spots = pieces[:, [0, 2]].astype(float)
            along = (walls.query(spots)[0] < WITH) & (lanes.query(spots)[0] < FAR)
            new = moved(spots[along])
            pieces[along, 1] += ground(new) - ground(spots[along])
            pieces[along, 0], pieces[along, 2] = new.T
            level.scatter[kind] = pieces
            count += along.sum()
    forge.scatter(level.folder, level.scatter)
    print(f'{trimmed} ends of walls trimmed, {count} plants and stones moved with the walls')


if __name__ == '__main__':
    main()
