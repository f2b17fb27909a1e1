"""Builds the track of a race where its way leaves the roads: level ground with room to overtake, and jumps. The new stretches become roads of the level, so that done again it changes nothing. Narrow roads of races become as wide.

    /usr/bin/python3 art/levels/tracks.py Forest_PitCircuit ...
"""
import glob
import gzip
import json
import re
import struct
import sys

import numpy as np
from bends import one_way
from land import smooth
from missions import LOW, Level, forge
from scipy import ndimage
from scipy.spatial import cKDTree
from stories import way_of

# Of each race: the ground of its track, half its width, and where jumps stand, in metres from the start.
TRACKS = {
    'Forest_PitCircuit': ('dirt', 5.5, (111, 352)),
    'Forest_RidgeRace': ('gravel', 5, (170,)),
    'Hills_VillageSprint': ('dirt', 5, ()),
    'Hills_MoorRace': ('dirt', 5, (300, 505)),
    'Desert_DuneRace': ('sand', 8.5, (735,)),
    'Arena_WoodRound': ('dirt', 5, (840,)),
}
# Races whose roads are too narrow to overtake: stretches with the ground there, half the new width, and from which metre to which. Without a ground only the verges become level. None stands for the race's own track above.
WIDER = {
    'Forest_PitCircuit': [None, ('dirt', 7.5, 170, 330)],
    # Its road bends to the right there, over a brow and beside the river, where the ground falls away outside.
    'Forest_BridgeSprint': [('gravel', 5.5, 596, 668), ('gravel', 5.5, 852, 944)],
    'Desert_HighwaySprint': [('gravel', 5.5, 665, 1369)],
    'Desert_SandCircuit': [('gravel', 5.5, 945, 1415)],
    'Desert_DuneRace': [None, ('gravel', 9, 140, 250), ('gravel', 9, 440, 700), ('gravel', 7, 870, 990)],
    'Tundra_LakeSprint': [('piste', 6.5, 95, 440), ('piste', 10, 440, 830), ('piste', 7, 830, 915)],
    'Tundra_DriftRace': [('piste', 6, 0, 900)],
    'Tundra_GlacierRace': [('piste', 5.5, 240, 1280)],
    'Arena_GrandTour': [('clay', 9, 1250, 1312)],
    'Hills_MoorRace': [None, ('', 7, 730, 822)],
    'Hills_MeadowSprint': [('', 6.5, 440, 860)],
    'Hills_LaneRace': [('', 6.5, 1045, 1240)],
}
# A road is wide already if its ground is so level, and of that kind, on so much of its length, in metres.
EVENLY, MOSTLY = .5, .7
# A way that is no farther from a road's middle than this follows it, in metres.
ON_ROAD = 2.5
# Jumps: metres from the foot of the ramp, and height. Whoever is too slow to clear the top rolls over it.
JUMP = ((0, 0), (3, .12), (6, .45), (9, 1.0), (11, 1.4), (17, 1.4), (20, 1.15), (30, .1), (32, 0))
# Metres over which its ups and downs are evened out.
EVEN = 24
# Metres beside the track over which the ground leads back to what it was, and within which nothing solid grows.
VERGE, CLEAR = 7, 5
# The same within which nothing solid grows beside widened roads: trees close by make them look fast.
CLOSE = 2.5
# More of it where newcomers slide out of the bends of their first race, and where rocks were built into a slope that is filled up.
OPEN = {'Forest_PitCircuit': 5.5, 'Hills_MoorRace': 5.5}
# Metres from the track's edge to things of the level, which are moved there.
ROOM = 4


def aside(text, track, room):
    """Moves what always stands on a track or right beside it away from its middle."""
    tree = cKDTree(track)

    def moved(found):
        spot = np.array([float(found[2]), float(found[4])])
        far, at = tree.query(spot)
        if far >= room:
            return found[0]
        print('  moved aside:', found[0])
        off = spot - track[at]
        if far < .5:
            ahead = track[min(at + 2, len(track) - 1)] - track[max(at - 2, 0)]
            off = np.array([ahead[1], -ahead[0]])
        x, z = track[at] + off / np.hypot(*off) * room
        return f'{found[1]} {x:.2f} {found[3]} {z:.2f}'

    def those(section):
        return re.sub(r'^((?:Props|Towables|Nature)/(?!Arch|PowerPole|Viaduct|.*Bridge)\S+) (\S+) (\S+) (\S+)', moved, section[0], flags=re.M)

    return re.sub(r'^\[place\]\n(?:.+\n)+', those, text, flags=re.M)


def marks(level, change):
    """Tracks, puddles and stone walls lie on the ground and move with it."""
    for file in glob.glob(f'{level.folder}/Marks*.glb') + glob.glob(f'{level.folder}/Walls*.glb'):
        with gzip.open(file) as f:
            data = f.read()
        length, = struct.unpack_from('<I', data, 12)
        head, body, moved = json.loads(data[20:20 + length]), bytearray(data[28 + length:]), False
        done = set()
        for node in head['nodes']:
            x, y, z = node.get('translation', (0, 0, 0))
            if node['name'].startswith('Box_'):
                rise = ndimage.map_coordinates(change, np.array([[z], [x]]) * level.cells, order=1)[0]
                if abs(rise) > .01:
                    node['translation'], moved = [x, y + float(rise), z], True
                continue
            for part in head['meshes'][node['mesh']]['primitives'] if 'mesh' in node else ():
                if part['attributes']['POSITION'] in done:
                    continue
                done.add(part['attributes']['POSITION'])
                places = head['accessors'][part['attributes']['POSITION']]
                view = head['bufferViews'][places['bufferView']]
                spots = np.ndarray((places['count'], 3), '<f4', body, view.get('byteOffset', 0) + places.get('byteOffset', 0), (view.get('byteStride', 12), 4))
                rise = ndimage.map_coordinates(change, np.stack([spots[:, 2] + z, spots[:, 0] + x]) * level.cells, order=1)
                if np.abs(rise).max() > .01:
                    spots[:, 1] += rise
                    places['min'], places['max'], moved = spots.min(0).tolist(), spots.max(0).tolist(), True
        if moved:
            head = json.dumps(head, separators=(',', ':')).encode()
            head += b' ' * (-len(head) % 4)
            whole = struct.pack('<III', 0x46546C67, 2, 28 + len(head) + len(body)) + struct.pack('<II', len(head), 0x4E4F534A) + head + struct.pack('<II', len(body), 0x004E4942) + body
            with open(file, 'wb') as f:
                f.write(gzip.compress(whole, 9, mtime=0))


def crates_aside(level, track, half):
    """Moves crates that lie on a track to the nearest free place beside it."""
    file, tree = f'{level.folder}/crates.txt', cKDTree(track)
    stands = cKDTree(np.vstack([pieces[:, [0, 2]] for kind, pieces in level.scatter.items() if len(pieces) and not any(low in kind for low in LOW)]))
    lines = open(file).read().splitlines()
    for k, line in enumerate(lines):
        if not re.match(r'[\d.]+ [\d.]+ \d+$', line):
            continue
        x, z, heading = map(float, line.split())
        if tree.query((x, z))[0] > half + 2:
            continue
        ring = [(x + away * np.sin(a), z + away * np.cos(a)) for away in range(2, 30) for a in np.linspace(0, 2 * np.pi, 24, endpoint=False)]
        spot = next(spot for spot in ring if half + 4 < tree.query(spot)[0] < half + 9 and stands.query(spot)[0] > 3.5 and level.steepness(*spot) < .7)
        lines[k] = '%.1f %.1f %.0f' % (*spot, heading)
        print('  crate moved aside:', line, 'to', lines[k])
    with open(file, 'w') as f:
        f.write('\n'.join(lines) + '\n')


def widened(level, way, layer, half, first, last):
    """Where a race's road becomes wider, at each point of its way."""
    part = np.zeros(len(way), bool)
    part[2 * first:2 * last] = True
    middle = ndimage.map_coordinates(level.h, way.T[::-1] * level.cells, order=1)
    ahead = np.gradient(way, axis=0)
    aside = np.column_stack([ahead[:, 1], -ahead[:, 0]]) / np.hypot(*ahead.T)[:, None] * (half - 1.5)
    names, weights = level.surfaces()
    kind = weights[names.index(layer)] if layer else np.ones_like(weights[0])
    even = []
    for spots in (way - aside, way + aside):
        is_level = np.abs(ndimage.map_coordinates(level.h, spots.T[::-1] * level.cells, order=1) - middle) < EVENLY
        even.append(is_level & (ndimage.map_coordinates(kind, spots.T[::-1] * len(kind) / level.size, order=1) > .5))
    return part & ((even[0] & even[1])[part].mean() < MOSTLY)


def build(race, wide=None):
    name, title = race.split('_')
    layer, half, jumps = (*wide[:2], ()) if wide else TRACKS[race]
    level = Level(name)
    way = one_way(way_of(name, title)[0])
    closed = np.hypot(*(way[0] - way[-1])) < 60
    if closed:
        gap = int(np.hypot(*(way[0] - way[-1])) * 2)
        way = np.vstack([way, np.linspace(way[-1], way[0], gap + 1)[1:-1]])
    wrap = 'wrap' if closed else 'nearest'
    roads = np.vstack([np.column_stack([np.interp(np.arange(0, len(road) - 1, .05), np.arange(len(road)), np.array(road)[:, k]) for k in (0, 1)]) for road in level.roads.values() if len(road) > 1])
    new = cKDTree(roads).query(way)[0] > ON_ROAD
    # Short stretches of a road between new ones are built anew, too.
    new = ndimage.binary_closing(np.pad(ndimage.binary_opening(new, iterations=8), 50), iterations=45)[50:-50]
    wider = widened(level, way, *wide) if wide else np.zeros_like(new)
    if wide:
        new[:] = False
    if not (new | wider).any():
        print(f'{race}: its track is there')
        return
    share = ndimage.gaussian_filter1d(ndimage.binary_dilation(new | wider, iterations=12).astype(float), 8, mode=wrap)
    now = ndimage.map_coordinates(ndimage.gaussian_filter(level.h, 2 * level.cells), way.T[::-1] * level.cells, order=1)
    exact = ndimage.map_coordinates(level.h, way.T[::-1] * level.cells, order=1)
    profile = exact + (ndimage.gaussian_filter1d(now, 2 * EVEN, mode=wrap) - exact) * share
    # Where it meets a road it is as high as that, and from there to the next it follows.
    met = np.flatnonzero(cKDTree(roads).query(way)[0] < 1)
    lacking = np.interp(np.arange(len(way)), met, (exact - profile)[met], period=len(way) if closed else None)
    profile += ndimage.gaussian_filter1d(lacking, 8, mode=wrap)
    for metres in jumps:
        profile += np.interp(np.arange(len(way)) / 2 - metres, *zip(*JUMP), left=0, right=0)
    built = np.maximum(share, sum(np.interp(np.arange(len(way)) / 2 - metres, (-3, 0, 32, 35), (0, 1, 1, 0)) for metres in jumps))
    reach = half + 2 * VERGE
    z, x = np.indices(level.h.shape) / level.cells
    off, at = cKDTree(way).query(np.stack([x, z], -1), distance_upper_bound=reach)
    near, at = np.isfinite(off), np.minimum(at, len(way) - 1)
    off = np.where(near, off, reach)
    change = np.where(near, (profile[at] - level.h) * built[at] * smooth(half + VERGE + np.minimum(np.abs(profile[at] - level.h), 2) * 3, half, off), 0)
    # Roads beside the track stay as they are, and the ground below things that stand at a height of their own.
    fixed = re.findall(r'^\w+/\S+ (\S+) [\d.]+ (\S+)', open(f'{level.folder}/level.txt').read(), re.M)
    around = np.array([(float(east) + far * np.sin(a), float(north) + far * np.cos(a)) for east, north in fixed for far in (0, 3, 6) for a in range(6)])
    others = np.vstack([roads, around.reshape(-1, 2)])
    others = others[cKDTree(way).query(others)[0] > half + 2]
    change *= smooth(2, 8, cKDTree(others).query(np.stack([x, z], -1), distance_upper_bound=9)[0].clip(max=9))
    # Its edges are walls otherwise; on the track itself gullies would show through.
    change += (ndimage.gaussian_filter(change, .6 * level.cells) - change) * smooth(half - 1, half + 1, off)
    level.h = forge.heights(level.folder, level.h + change)
    if layer:
        names, weights = level.surfaces()
        side = weights.shape[1]
        rows, columns = np.mgrid[:side, :side] * (level.size / side)
        off, at = cKDTree(way).query(np.column_stack([columns.ravel(), rows.ravel()]), distance_upper_bound=reach)
        cover = np.where(np.isfinite(off), smooth(half + .8, half - 1.2, np.where(np.isfinite(off), off, reach)) * built[np.minimum(at, len(way) - 1)], 0).reshape(side, side)
        weights = weights * (1 - cover)
        weights[names.index(layer)] += cover
        forge.surfaces(level.folder, weights)
    gone, track, whole = 0, cKDTree(way[built > .05]), cKDTree(way)
    for kind, pieces in level.scatter.items():
        if len(pieces):
            pieces = pieces.copy()
            pieces[:, 1] += ndimage.map_coordinates(change, pieces[:, [2, 0]].T * level.cells, order=1)
            solid = kind.startswith(('Nature/', 'Cliffs/')) and not any(low in kind for low in LOW)
            stays = (track if wider.any() or not solid else whole).query(pieces[:, [0, 2]])[0] > half + (OPEN.get(race, CLOSE) if wider.any() else CLEAR) * solid
            gone += (~stays).sum()
            level.scatter[kind] = pieces[stays]
    forge.scatter(level.folder, level.scatter)
    file = f'{level.folder}/level.txt'
    text = open(file).read()
    number = max(level.roads) + 1
    groups, count = ndimage.label(np.r_[new, new] if closed else new)
    added = ''
    for k in range(1, count + 1):
        some = np.flatnonzero(groups == k)
        # A stretch of a circuit over its start is whole in the middle of two rounds.
        if closed and (some[0] == 0 or some[0] > len(way)):
            continue
        points = way[np.arange(some[0] - 8, some[-1] + 28, 20) % len(way) if closed else np.clip(np.arange(some[0] - 8, some[-1] + 28, 20), 0, len(way) - 1)]
        headings = np.degrees(np.arctan2(*np.gradient(points, axis=0).T)) % 360
        added += f'[points road{number}]\n' + ''.join(f'{x:.1f} ~ {z:.1f} {heading:.0f}\n' for (x, z), heading in zip(points, headings)) + '\n'
        number += 1
    first = text.index('[points soft0]') if '[points soft0]' in text else text.index('[water]') if '[water]' in text else text.index('[place]')
    with open(file, 'w') as f:
        f.write(aside(text[:first] + added + text[first:], way[built > .05], half + ROOM))
    marks(level, change)
    crates_aside(level, way[built > .05], half)
    print(f'{race}: {len(way) / 2:.0f} m, {(new | wider).sum() / 2:.0f} of them new, ground moved by up to {np.abs(change).max():.1f} m, steepest {np.abs(np.diff(profile)).max() * 2:.0%}, {gone} plants and stones cleared')


def main(races):
    for race in races:
        for wide in WIDER.get(race, [None]):
            build(race, wide)


if __name__ == '__main__':
    main(sys.argv[1:])
