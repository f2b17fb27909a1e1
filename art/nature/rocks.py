"""Rocks: balls that chance has cut flat on many sides, in grey and in red stone; logs and stumps.

    blender -b --factory-startup -P art/nature/rocks.py
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, TAU, fan, hull, levels, lathe, node, save, shade, tube, unit
import glb
import plants
import shape

for name in ('StoneGrey', 'StoneRed'):
    shape.MATERIALS[name] = glb.material(name, (1, 1, 1, 1), 0, .9)


def globe(times):
    """Evenly spread points on a ball, by halving an icosahedron's edges."""
    g = (1 + 5 ** .5) / 2
    p = unit(np.array([(-1, g, 0), (1, g, 0), (-1, -g, 0), (1, -g, 0), (0, -1, g), (0, 1, g), (0, -1, -g), (0, 1, -g), (g, 0, -1), (g, 0, 1), (-g, 0, -1), (-g, 0, 1)]))
    f = np.array([(0, 11, 5), (0, 5, 1), (0, 1, 7), (0, 7, 10), (0, 10, 11), (1, 5, 9), (5, 11, 4), (11, 10, 2), (10, 7, 6), (7, 1, 8),
                  (3, 9, 4), (3, 4, 2), (3, 2, 6), (3, 6, 8), (3, 8, 9), (4, 9, 5), (2, 4, 11), (6, 2, 10), (8, 6, 7), (9, 8, 1)])
    for _ in range(times):
        edges = np.sort(np.concatenate([f[:, [0, 1]], f[:, [1, 2]], f[:, [2, 0]]]), 1)
        e, back = np.unique(edges, axis=0, return_inverse=True)
        m = back.reshape(3, -1).T + len(p)
        p = np.vstack([p, unit(p[e].mean(1))])
        f = np.concatenate([np.stack([f[:, 0], m[:, 0], m[:, 2]], 1), np.stack([f[:, 1], m[:, 1], m[:, 0]], 1), np.stack([f[:, 2], m[:, 2], m[:, 1]], 1), m])
    return p, f


def carve(p, seed, cuts, size, rough, strata=0.0):
    """The same rock for any number of points."""
    r = np.random.default_rng(seed)
    n = unit(r.normal(0, 1, (cuts, 3)))
    d = r.uniform(.58, .93, cuts)
    reach = np.ones(len(p))
    for k in range(cuts):
        facing = p @ n[k]
        # A soft minimum leaves worn edges.
        cut = np.where(facing > .05, d[k] / np.maximum(facing, .05), 9)
        reach = np.where(cut < reach, cut, reach)
    waves = sum(np.sin(p @ unit(r.normal(0, 1, 3)) * r.uniform(3, 9) + r.uniform(0, 6)) for _ in range(6)) / 6
    q = p * (reach * (1 + rough * waves))[:, None]
    if strata:                                         # ledges
        h = q[:, 1] * 3.2
        step = np.floor(h) + np.clip((h % 1) * 2.6, 0, 1)
        q[:, [0, 2]] *= (1 + strata * ((h % 1) < .34) * -1 + strata * .3 * np.sin(np.floor(h) * 2.1))[:, None]
        q[:, 1] = q[:, 1] * (1 - .5) + step / 3.2 * .5
    return q * np.array(size) / 2


def texture(s, scale):
    """Each triangle takes the picture from the side it faces most."""
    corner = s.f.reshape(-1)
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    axis = np.abs(np.cross(b - a, c - a)).argmax(1).repeat(3)
    normal = s.corners()
    t = s.copy()
    t.p, t.c, t.n = s.p[corner], s.c[corner], normal
    t.uv = np.where((axis == 0)[:, None], t.p[:, [2, 1]], np.where((axis == 1)[:, None], t.p[:, [0, 2]], t.p[:, [0, 1]])) / scale * (1, -1)
    t.f = np.arange(len(corner)).reshape(-1, 3)
    return t


# name: seed, cuts, size in metres, roughness, ledges
ROCKS = {
    'Pebble': (11, 12, (.55, .38, .48), .03, 0), 'Stone': (12, 14, (1.1, .8, .95), .03, 0), 'Boulder': (13, 16, (2.2, 1.8, 2.0), .04, 0),
    'Slab': (14, 13, (3.2, 1.0, 2.3), .04, 0), 'Crag': (15, 18, (4.2, 4.6, 3.6), .05, .10), 'Outcrop': (16, 20, (8.5, 3.6, 6.0), .06, .12),
}


def rock(name, material, low):
    seed, cuts, size, rough, strata = ROCKS[name]
    if material == 'StoneRed':
        seed, strata = seed + 40, strata + (.08 if size[1] > .7 else 0)
    big = size[0] > 1.5
    out = []
    for times in ((3 if size[0] > 3 else 2), 1, 0):
        p, f = globe(times)
        s = Shape(carve(p, seed, cuts, size, rough * (times > 0), strata if times > 1 else 0), f, material, crease=38 if times > 1 else 60).move(0, size[1] * low, 0)
        s = s.solid()
        out.append(texture(shade(s, 20, max(size) * .6, ground=0, floor=.25, dirt=.2) if times else s, 1.4 if not big else 2.6))
    p, f = globe(1)
    body = Shape(carve(p, seed, cuts, size, 0, 0), f).move(0, size[1] * low, 0).solid()
    return out, hull('Rock', body)


def wood(path, radius, sides, ends=True):
    q = plants.Plant(1)
    q.wood(path, radius, sides, 'bark', 1.2, .9)
    s = q.shape
    if ends:
        for at, toward, r in ((path[0], path[1], np.broadcast_to(radius, len(path))[0]), (path[-1], path[-2], np.broadcast_to(radius, len(path))[-1])):
            at, out = np.array(at, float), unit(np.subtract(at, toward).astype(float))
            side = unit(np.cross(out, (.1, .2, 1)))
            ring = [at + (side * math.cos(a) + np.cross(out, side) * math.sin(a)) * r for a in np.arange(sides) * TAU / sides]
            lid = fan(ring, at, material='Foliage', crease=20)
            f = lid.f[0]
            if np.dot(np.cross(lid.p[f[1]] - lid.p[f[0]], lid.p[f[2]] - lid.p[f[0]]), out) < 0:
                lid = lid.flip()
            lid.uv = plants.field('deadbark', .5 + (lid.p - at) @ side * .6, .5 + (lid.p - at) @ np.cross(out, side) * .15)
            s = s + lid
    s.c[:, 2] = 0
    return s


if __name__ == '__main__':
    for look, material in (('Grey', 'StoneGrey'), ('Red', 'StoneRed')):
        for name, (_, _, size, _, _) in ROCKS.items():
            parts, body = rock(name, material, .30)
            save(f'Nature/{name}{look}', [node(name + look, children=levels('Rock', parts, [body]))])
            print(f'Nature/{name}{look}: {" ".join(str(s.triangles) for s in parts)}  {size[0]} x {size[1] * .8:.1f} x {size[2]} m')
    for name, build in {
        'Log': lambda n: wood([(-2.6, .24, 0), (-.8, .27, .04), (1.0, .25, -.03), (2.6, .22, .05)], [.27, .26, .24, .21], n),
        'LogThin': lambda n: wood([(-1.9, .13, 0), (0, .15, .05), (1.9, .12, 0)], [.14, .13, .11], n),
        'Stump': lambda n: wood([(0, -.1, 0), (0, .06, 0), (.01, .22, 0), (.02, .52, .01)], [.46, .36, .29, .27], n),
    }.items():
        near, mid, last = (build(n) for n in (12, 7, 4))
        near = shade(near, 16, .5, ground=0, floor=.35)
        body = hull(name, Shape(build(8).p, build(8).f))
        save(f'Nature/{name}', [node(name, children=levels('Wood', [near, mid, last], [body]))])
        print(f'Nature/{name}: {near.triangles} {mid.triangles} {last.triangles}')
