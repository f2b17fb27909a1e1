"""Dry-stone walls of the Hills don't end as if cut off: their last metres have tumbled, and the stones lie about in the grass.

    python3 art/levels/tumbled.py        once after strewn.py; a second time changes nothing
"""
import glob
import gzip
import json
import os
import struct
import sys
import numpy as np
from scipy.spatial import cKDTree

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from strewn import Place  # noqa: E402
import level as forge  # noqa: E402
from walls import HIGH  # noqa: E402

# Metres of wall that have tumbled, and how high the last stones still stand.
LONG, LOW = 2.3, .16


def read(file):
    with gzip.open(file) as f:
        data = bytearray(f.read())
    size = struct.unpack_from('<I', data, 12)[0]
    return data, size, json.loads(data[20:20 + size])


def ends(files):
    """Where walls end: ends of colliders that don't touch another one. x, z."""
    found = []
    for file in files:
        _, _, model = read(file)
        for node in model['nodes']:
            if node['name'].startswith('Box_'):
                x, _, z = node['translation']
                qx, qy, qz, qw = node['rotation']
                ahead = np.array([2 * (qx * qz + qw * qy), 1 - 2 * (qx * qx + qy * qy)])
                half = model['accessors'][model['meshes'][node['mesh']]['primitives'][0]['attributes']['POSITION']]['max'][2]
                found += [(x, z) + ahead * half, (x, z) - ahead * half]
    found = np.array(found)
    near = cKDTree(found).query(found, k=2)[0][:, 1]
    return found[near > 1.2]


def tumble(place, file, tree):
    """Lowers a stretch of wall towards its end, stone by stone."""
    data, size, model = read(file)
    changed = False
    for node in model['nodes']:
        if not node['name'].startswith('Walls') or 'mesh' not in node:
            continue
        for part in model['meshes'][node['mesh']]['primitives']:
            accessor = model['accessors'][part['attributes']['POSITION']]
            view = model['bufferViews'][accessor['bufferView']]
            first = 28 + size + view.get('byteOffset', 0) + accessor.get('byteOffset', 0)
            points = np.frombuffer(data, np.float32, accessor['count'] * 3, first).reshape(-1, 3).copy()
            spots = points[:, [0, 2]].astype(float)
            far, ground = tree.query(spots)[0], place.at(spots)
            step = .13 * np.sin(7.1 * spots[:, 0] + 3.3 * spots[:, 1])
            most = ground + LOW + HIGH * np.clip((far - .3) / LONG, 0, 2) + np.where(far < LONG + .4, step, 0)
            lower = (points[:, 1] > most) & (far < LONG + .4)
            if lower.any():
                points[lower, 1] = most[lower]
                data[first:first + points.nbytes] = points.tobytes()
                accessor['min'], accessor['max'] = points.min(0).tolist(), points.max(0).tolist()
                changed = True
    if changed:
        text = json.dumps(model, separators=(',', ':')).encode()
        text += b' ' * (-len(text) % 4)
        rest = bytes(data[20 + size:])
        whole = struct.pack('<I4s', len(text), b'JSON') + text + rest
        with open(file, 'wb') as f, gzip.GzipFile('', 'wb', 9, f, mtime=0) as packed:
            packed.write(struct.pack('<4sII', b'glTF', 2, 12 + len(whole)) + whole)
    return changed


if __name__ == '__main__':
    place = Place('Hills')
    files = sorted(glob.glob(f'{place.level.folder}/Walls*.glb'))
    stops = ends(files)
    # Beside gates they are kept up.
    gates = [[float(line.split()[i]) for i in (1, 3)] for line in open(f'{place.level.folder}/level.txt') if line.startswith(('Props/Gate', 'Props/SpringGate'))]
    gates += [list(piece[[0, 2]]) for path, pieces in place.level.scatter.items() if 'Gate' in path and path.startswith('Props/') for piece in pieces]
    stops = stops[cKDTree(gates).query(stops)[0] > 3.5] if gates else stops
    tree = cKDTree(stops)
    print(f'{len(stops)} ends of walls, {sum(tumble(place, file, tree) for file in files)} of {len(files)} pieces changed')
    rng = np.random.default_rng(4)
    for kind, count, wide, scale, sunk in (('PebblePale', 8, .75, (.7, 1.7), .10), ('Bush', 1, .9, (.25, .45), .05), ('Thistles', 2, 1.0, (.6, 1.0), .05)):
        old = place.level.scatter.get('Nature/' + kind, np.zeros((0, 5), np.float32))
        old = old[tree.query(old[:, [0, 2]])[0] > 2.6]
        spots = (stops[:, None] + rng.normal(0, wide, (len(stops), count, 2))).reshape(-1, 2)
        spots = spots[(tree.query(spots)[0] < 2.5) & (place.ways.query(spots)[0] > 3.4)]
        pieces = np.column_stack([spots[:, 0], place.at(spots) - sunk, spots[:, 1], rng.uniform(0, 360, len(spots)), rng.uniform(*scale, len(spots))])
        place.level.scatter['Nature/' + kind] = np.vstack([old, pieces]).astype(np.float32)
        print(f'{kind}: {len(pieces)}')
    forge.scatter(place.level.folder, place.level.scatter)
