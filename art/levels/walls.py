"""Dry-stone walls that follow the land: a model for each square of ground, so that only near ones cost, and only they stay in memory."""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, '..', 'forge')]
from shape import Shape, box, fan, grid, levels, node, save

SQUARE = 112            # metres
HIGH, FOOT, BACK = 1.12, .36, .24
STONES = 1.6            # metres that the picture covers
SOLID = 5               # metres of wall in a collider


def split(line, keep, least=5):
    """The parts of a line in which `keep` holds."""
    edges = np.flatnonzero(np.diff(np.concatenate([[0], keep.astype(int), [0]])))
    return [line[a:b] for a, b in zip(edges[::2], edges[1::2]) if b - a >= least]


def frame(line):
    ahead = np.gradient(line, axis=0)
    ahead /= np.hypot(*ahead.T)[:, None]
    return np.column_stack([ahead[:, 1], -ahead[:, 0]])


def piece(land, line, begin, lids, fine, rng):
    """A stretch of wall. Its coping stones stand on edge, no two as high."""
    right = frame(line)
    low = land.at(line[:, 0], line[:, 1])
    n = len(line)
    rows = [(-FOOT, -.45), (-BACK - .02, HIGH - .16), (-BACK * .7, HIGH), (BACK * .7, HIGH), (BACK + .02, HIGH - .16), (FOOT, -.45)] if fine else [(-FOOT, -.45), (-BACK, HIGH), (BACK, HIGH), (FOOT, -.45)]
    points, uv = np.empty((n, len(rows), 3)), np.empty((n, len(rows), 2))
    run = begin + np.concatenate([[0], np.cumsum(np.hypot(*np.diff(line, axis=0).T))])
    gone = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(rows, axis=0).T))])
    for k, (aside, up) in enumerate(rows):
        rough = rng.normal(0, 1, (2, n)) * np.array(((.02, .055) if up > .5 else (.03, 0)))[:, None] * fine
        points[:, k] = np.column_stack([line[:, 0] + right[:, 0] * (aside + rough[0]), low + up + rough[1], line[:, 1] + right[:, 1] * (aside + rough[0])])
        uv[:, k] = np.column_stack([run / STONES, np.full(n, gone[k] / STONES)])
    light = np.tile([.5 if up < 0 else 1 for _, up in rows], n)
    colour = np.column_stack([light, np.full(len(light), .25), np.zeros(len(light)), np.ones(len(light))])
    s = grid(points, material='PropDryStone', uv=uv.reshape(-1, 2), colour=colour, crease=50)
    a, b, c = s.p[s.f[len(rows) - 2]]                      # on top
    s = s if np.cross(b - a, c - a)[1] > 0 else s.flip()
    for end, there in zip(lids, (0, -1)):
        if end:
            across = np.array([(aside, up) for aside, up in rows]) / STONES
            lid = fan(points[there] if there else points[there][::-1], material='PropDryStone', uv=across if there else across[::-1], colour=colour[:len(rows)], crease=50)
            a, b, c = lid.p[lid.f[0]]
            out = np.append(line[there] - line[1 if there == 0 else -2], 0)[[0, 2, 1]]
            s = s + (lid if np.cross(b - a, c - a) @ out > 0 else lid.flip())
    return s


def blocks(land, line, name):
    """Boxes for what drives against it, each laid along the ground."""
    out = []
    for first in range(0, len(line) - 1, SOLID):
        a, b = line[first], line[min(first + SOLID, len(line) - 1)]
        long = np.hypot(*(b - a))
        ya, yb = land.at(*a), land.at(*b)
        turn, tilt = np.arctan2(*(b - a)) / 2, -np.arctan2(yb - ya, long) / 2
        (sy, cy), (sx, cx) = (np.sin(turn), np.cos(turn)), (np.sin(tilt), np.cos(tilt))
        middle = (a + b) / 2
        out.append(node(f'Box_{name}_{first}', box((2 * FOOT - .1, HIGH + .5, np.hypot(long, yb - ya) + .1), material='collider'),
                        position=(middle[0], (ya + yb) / 2 + (HIGH - .5) / 2, middle[1]), rotation=(cy * sx, sy * cx, -sy * sx, cy * cx)))
    return out


def build(land, folder, lines):
    """Writes the walls along lines of points a metre apart, and returns their places for level.txt."""
    rng = np.random.default_rng(77)
    squares = {}
    for number, line in enumerate(lines):
        first = 0
        while first < len(line) - 1:
            last = min(first + 28, len(line) - 1)
            last = len(line) - 1 if len(line) - last < 8 else last
            part = line[first:last + 1]
            key = tuple((part[len(part) // 2] // SQUARE).astype(int))
            forms = squares.setdefault(key, ([Shape()], [Shape()], [Shape()], []))
            lids = first == 0, last == len(line) - 1
            forms[0].append(piece(land, part, first, lids, True, rng))
            forms[1].append(piece(land, part[sorted({*range(0, len(part), 3), len(part) - 1})], first, lids, False, rng))
            forms[2].append(piece(land, part[sorted({*range(0, len(part), 9), len(part) - 1})], first, (False, False), False, rng))
            forms[3].extend(blocks(land, part, f'{number}_{first}'))
            first = last
    name = f'Levels/{os.path.basename(folder)}/Walls'
    for i, (*forms, solid) in enumerate(squares.values()):
        save(f'{name}{i}', levels('Walls', [sum(form, Shape()) for form in forms], solid))
    print(f'{name}: {sum(len(line) for line in lines)} m in {len(squares)} pieces, {sum(sum(s.triangles for s in forms[0]) for forms in squares.values())} triangles near, {sum(len(forms[3]) for forms in squares.values())} colliders')
    return '\n'.join(f'{name}{i} 0 0 0 0 1 StoneWall=true' for i in range(len(squares)))
