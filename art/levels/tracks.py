"""Builds the track of a race where its way leaves the roads: level ground with room to overtake, and jumps. The new stretches become roads of the level, so that done again it changes nothing.

    /usr/bin/python3 art/levels/tracks.py Forest_PitCircuit ...
"""
import re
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
}
# A way that is no farther from a road's middle than this follows it, in metres.
ON_ROAD = 2.5
# Jumps: metres from the foot of the ramp, and height. Whoever is too slow to clear the top rolls over it.
JUMP = ((0, 0), (3, .12), (6, .45), (9, 1.0), (11, 1.4), (17, 1.4), (20, 1.15), (30, .1), (32, 0))
# Metres over which its ups and downs are evened out.
EVEN = 18
# Metres beside the track over which the ground leads back to what it was, and within which nothing solid grows.
VERGE, CLEAR = 7, 4
# Metres from the track's edge to things of the level, which are moved there.
ROOM = 2.5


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
        return re.sub(r'^((?:Props|Towables|Nature)/(?!Arch)\S+) (\S+) (\S+) (\S+)', moved, section[0], flags=re.M)

    return re.sub(r'^\[place\]\n(?:.+\n)+', those, text, flags=re.M)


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


def main(races):
    for race in races:
        name, title = race.split('_')
        layer, half, jumps = TRACKS[race]
        level = Level(name)
        way = one_way(way_of(name, title)[0])
        closed = np.hypot(*(way[0] - way[-1])) < 60
        if closed:
            gap = int(np.hypot(*(way[0] - way[-1])) * 2)
            way = np.vstack([way, np.linspace(way[-1], way[0], gap + 1)[1:-1]])
        wrap = 'wrap' if closed else 'nearest'
        roads = np.vstack([np.column_stack([np.interp(np.arange(0, len(road) - 1, .05), np.arange(len(road)), np.array(road)[:, k]) for k in (0, 1)]) for road in level.roads.values() if len(road) > 1])
        new = cKDTree(roads).query(way)[0] > ON_ROAD
        new = ndimage.binary_opening(new, iterations=8)
        if not new.any():
            print(f'{race}: its track is there')
            continue
        share = ndimage.gaussian_filter1d(ndimage.binary_dilation(new, iterations=12).astype(float), 8, mode=wrap)
        now = ndimage.map_coordinates(ndimage.gaussian_filter(level.h, 2 * level.cells), way.T[::-1] * level.cells, order=1)
        exact = ndimage.map_coordinates(level.h, way.T[::-1] * level.cells, order=1)
        profile = exact + (ndimage.gaussian_filter1d(now, 2 * EVEN, mode=wrap) - exact) * share
        for metres in jumps:
            profile += np.interp(np.arange(len(way)) / 2 - metres, *zip(*JUMP), left=0, right=0)
        built = np.maximum(share, sum(np.interp(np.arange(len(way)) / 2 - metres, (-3, 0, 32, 35), (0, 1, 1, 0)) for metres in jumps))
        reach = half + 2 * VERGE
        z, x = np.indices(level.h.shape) / level.cells
        off, at = cKDTree(way).query(np.stack([x, z], -1), distance_upper_bound=reach)
        near, at = np.isfinite(off), np.minimum(at, len(way) - 1)
        off = np.where(near, off, reach)
        change = np.where(near, (profile[at] - level.h) * built[at] * smooth(half + VERGE + np.minimum(np.abs(profile[at] - level.h), 2) * 3, half, off), 0)
        # The sides of a jump are walls otherwise.
        level.h = forge.heights(level.folder, level.h + ndimage.gaussian_filter(change, .6 * level.cells))
        names, weights = level.surfaces()
        side = weights.shape[1]
        rows, columns = np.mgrid[:side, :side] * (level.size / side)
        off, at = cKDTree(way).query(np.column_stack([columns.ravel(), rows.ravel()]), distance_upper_bound=reach)
        cover = np.where(np.isfinite(off), smooth(half + .8, half - 1.2, np.where(np.isfinite(off), off, reach)) * built[np.minimum(at, len(way) - 1)], 0).reshape(side, side)
        weights = weights * (1 - cover)
        weights[names.index(layer)] += cover
        forge.surfaces(level.folder, weights)
        gone, track = 0, cKDTree(way[built > .05])
        for kind, pieces in level.scatter.items():
            if len(pieces):
                pieces = pieces.copy()
                pieces[:, 1] += ndimage.map_coordinates(change, pieces[:, [2, 0]].T * level.cells, order=1)
                far = track.query(pieces[:, [0, 2]])[0]
                stays = far > half + (CLEAR if kind.startswith('Nature/') and not any(low in kind for low in LOW) else 0)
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
        crates_aside(level, way[built > .05], half)
        print(f'{race}: {len(way) / 2:.0f} m, {new.sum() / 2:.0f} of them new, ground moved by up to {np.abs(change).max():.1f} m, steepest {np.abs(np.diff(profile)).max() * 2:.0%}, {gone} plants and stones cleared')


if __name__ == '__main__':
    main(sys.argv[1:])
