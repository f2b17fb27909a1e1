"""Rocks: grey ones are balls that chance has cut flat on many sides, large red ones lie in layers; logs and stumps.

    blender -b --factory-startup -P art/nature/rocks.py
"""
import math
import os
import sys
import numpy as np
from scipy.spatial import ConvexHull, HalfspaceIntersection

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, TAU, fan, hull, levels, save, shade, unit
import glb
import plants
import shape

for name in ('StoneGrey', 'StoneRed', 'StonePale', 'StoneVarnished', 'StoneLayered'):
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


def carve(p, seed, cuts, size, rough, chips=0.0):
    """The same rock for any number of points."""
    r = np.random.default_rng(seed)
    n = unit(r.normal(0, 1, (cuts, 3)))
    d = r.uniform(.58, .93, cuts)
    facing = p @ n.T
    reach = np.minimum(1, np.where(facing > .05, d / np.maximum(facing, .05), 9).min(1))
    waves = sum(np.sin(p @ unit(r.normal(0, 1, 3)) * r.uniform(3, 9) + r.uniform(0, 6)) for _ in range(6)) / 6
    splinters = sum(np.abs(np.sin(p @ unit(r.normal(0, 1, 3)) * r.uniform(9, 22) + r.uniform(0, 6))) for _ in range(5)) / 5 - .64
    return p * (reach * (1 + rough * waves + chips * splinters))[:, None] * np.array(size) / 2


def hewn(normals, far, within, material='StoneGrey', crease=14):
    """What lies behind all of the given planes, with edges exactly where two of them meet; `far` is how far out each lies, `within` any point inside."""
    return wrapped(HalfspaceIntersection(np.column_stack([normals, -np.asarray(far)]), np.asarray(within, float)).intersections, material, crease)


def wrapped(corners, material='StoneGrey', crease=14):
    """The smallest solid without hollows around all points."""
    corners = np.unique(np.round(corners, 4), axis=0)
    solid = ConvexHull(corners)
    faces = solid.simplices.copy()
    a, b, c = (corners[faces[:, i]] for i in range(3))
    inward = np.einsum('ij,ij->i', np.cross(b - a, c - a), solid.equations[:, :3]) < 0
    faces[inward] = faces[inward][:, ::-1]
    return Shape(corners, faces, material, crease=crease)


def layer(r, size, fine):
    """A bed of sandstone: a worn polygon with a hollow below its edge. The coarse form, which throws the shadow, leaves out every third corner of the fine one and so lies within it: where it stood out, it would darken whole sides in the sun."""
    corners = 12
    a = np.arange(corners) * TAU / corners + r.uniform(-.3, .3, corners) * TAU / corners
    k = r.uniform(.84, 1.0, corners) * (np.abs(np.cos(a)) ** 4 + np.abs(np.sin(a)) ** 4) ** -.25
    uneven = r.uniform(-.06, .06, (5, corners))
    if not fine:
        kept = np.arange(corners) % 3 != 1
        a, k, uneven = a[kept], k[kept], 0 * uneven[:, kept]
    w, h, d = np.array(size) / 2
    rings = [(-1, .92), (-.45, .96), (.35, 1.02), (.80, 1.0), (1, .92)] if fine else [(-1, .90), (.6, .98), (1, .88)]
    rings = [np.stack([np.cos(a) * k * w * s, (y + rise) * h, np.sin(a) * k * d * s], -1) for (y, s), rise in zip(rings, uneven)]
    return (shape.loft(rings, False) + fan(rings[0][::-1], rings[0].mean(0)) + fan(rings[-1], rings[-1].mean(0))).solid()


def pile(seed, size, count, red, low, fine):
    """Several blocks in one rock: beds on top of each other, or grey ones that lean together."""
    out = []
    for i in range(count):
        r = np.random.default_rng(seed * 100 + i)          # the same block however fine it is drawn
        if red:
            tall = size[1] / count
            k = 1 - .42 * (i / count) ** 1.3 + r.uniform(-.10, .07)
            s = layer(r, (size[0] * k, tall * 1.16, size[2] * k), fine == 2)
            s = s.turn('y', r.uniform(0, 25)).turn('x', r.uniform(-2.5, 2.5)).move(r.normal(0, .045) * size[0], tall * (i + .5) - size[1] * (.5 - low), r.normal(0, .045) * size[2])
        else:
            k = (.92, .72, .60, .48)[i]
            p, f = globe(2 if fine == 2 else 1 if fine else 0)
            s = Shape(carve(p, seed + i * 7, 13, (size[0] * k * .8, size[1] * k * 1.05, size[2] * k * .85), .035 if fine else 0), f).solid()
            a = i * 2.4 + seed
            s = s.turn('z', r.uniform(-22, 22)).turn('y', r.uniform(0, 90))
            s = s.move(math.cos(a) * size[0] * .27 * (i > 0), size[1] * (low - .12 * i), math.sin(a) * size[2] * .27 * (i > 0))
        out.append(s)
    return out


def texture(s, scale, beds=False):
    """Each triangle takes the picture from the side it faces most. That of beds grows upwards, as on walls; from above one sees a single thick one."""
    corner = s.f.reshape(-1)
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    axis = np.abs(np.cross(b - a, c - a)).argmax(1).repeat(3)
    normal = s.corners()
    t = s.copy()
    t.p, t.c, t.n = s.p[corner], s.c[corner], normal
    t.uv = np.where((axis == 0)[:, None], t.p[:, [2, 1]], np.where((axis == 1)[:, None], t.p[:, [0, 2]], t.p[:, [0, 1]])) / scale * (1, 1 if beds else -1)
    if beds:
        t.uv[axis == 1, 1] = .56 + .35 * t.uv[axis == 1, 1]
    t.f = np.arange(len(corner)).reshape(-1, 3)
    return t


# name: seed, cuts, size in metres, blocks
ROCKS = {
    'Pebble': (11, 12, (.55, .38, .48), 1), 'Stone': (12, 14, (1.1, .8, .95), 1), 'Boulder': (13, 16, (2.2, 1.8, 2.0), 1),
    'Slab': (14, 13, (3.4, 1.1, 2.5), 2), 'Crag': (17, 18, (4.2, 5.0, 3.6), 4), 'Outcrop': (16, 20, (9.0, 3.6, 6.0), 4),
}


def rock(name, material, low):
    seed, cuts, size, blocks = ROCKS[name]
    red = material == 'StoneRed'
    seed += 40 * red
    big, out, bodies = size[0] > 1.5, [], []
    for fine in (2, 1, 0):
        if blocks > 1:
            parts = pile(seed, size, blocks + red * (blocks > 2), red, low, fine)
        else:
            # One that stands alone is seen from near: it is drawn finer than it is solid, and chipped.
            stone = lambda times, chips: Shape(carve(globe(times)[0], seed, cuts, size, .035 * (fine > 0), chips), globe(times)[1]).move(0, size[1] * low, 0).solid()  # noqa: E731
            seen = size[0] > 1 and fine > 0
            parts = [stone(fine + seen, .018 * (seen and fine == 2))]
        if fine == 1:
            bodies = [hull(f'Rock{i}', s) for i, s in enumerate(parts if blocks > 1 else [stone(1, 0)])]
        # What is small enough to have lain still for ages is dark, and stands out from sand of its own colour.
        layered = red and blocks > 1
        s = sum(parts, Shape()).make('StoneVarnished' if red and name == 'Pebble' else 'StoneLayered' if layered else material)
        # A red pebble's coarsest form is seen from a few steps off: without edges it passes for round.
        s.k[:] = math.cos(math.radians(34 if fine == 2 else 110 if red and size[0] < 1.5 and not fine else 55))
        out.append(texture(shade(s, 20, max(size) * .5, ground=0, floor=.25, dirt=.2) if fine else s, 9 if layered else 2.6 if big else 1.4, layered))
    return out, bodies


def wood(path, radius, sides, tile=1.2):
    q = plants.Plant(1)
    q.wood(path, radius, sides, 'bark', tile, .9)
    s = q.shape
    for at, toward, r in ((path[0], path[1], radius[0]), (path[-1], path[-2], radius[-1])):
        at, out = np.array(at, float), unit(np.subtract(at, toward).astype(float))
        side = unit(np.cross(out, (.1, .2, 1)))
        ring = [at + (side * math.cos(a) + np.cross(out, side) * math.sin(a)) * r for a in np.arange(sides) * TAU / sides]
        lid = fan(ring, at, material='Foliage', crease=20)
        f = lid.f[0]
        if np.dot(np.cross(lid.p[f[1]] - lid.p[f[0]], lid.p[f[2]] - lid.p[f[0]]), out) < 0:
            lid = lid.flip()
        lid.uv = plants.field('deadbark', .5 + (lid.p - at) @ side * .05, .5 + (lid.p - at) @ np.cross(out, side) * .02)
        s = s + lid
    s.c[:, 2] = 0
    return s


if __name__ == '__main__':
    for look, material in (('Grey', 'StoneGrey'), ('Red', 'StoneRed'), ('Pale', 'StonePale')):
        for name, (_, _, size, _) in ROCKS.items():
            parts, bodies = rock(name, material, .30)
            text = f'[.]\nPhysicalTree.isRock = true\n\n[Rock]\nDestructibleTree.scaleMult = {size[0] / 2:g}' if size[0] < 2.5 else None
            save(f'Nature/{name}{look}', levels('Rock', parts, bodies), text)
            print(f'Nature/{name}{look}: {" ".join(str(s.triangles) for s in parts)}  ' + ' x '.join(f'{v:.1f}' for v in parts[0].p.max(0) - np.minimum(parts[0].p.min(0) * (1, 0, 1), parts[0].p.min(0) * (1, 0, 1))) + ' m')
    for name, build in {
        'Log': lambda n, t=1.2: wood([(-2.6, .24, 0), (-.8, .27, .04), (1.0, .25, -.03), (2.6, .22, .05)], [.27, .26, .24, .21], n, t),
        'LogThin': lambda n, t=1.2: wood([(-1.9, .13, 0), (0, .15, .05), (1.9, .12, 0)], [.14, .13, .11], n, t),
        'Stump': lambda n, t=1.2: wood([(0, -.1, 0), (0, .06, 0), (.01, .22, 0), (.02, .52, .01)], [.46, .36, .29, .27], n, t),
    }.items():
        near, mid, last = (build(n, t) for n, t in ((12, 1.2), (7, 1.2), (4, 9)))
        near = shade(near, 16, .5, ground=0, floor=.35)
        body = hull(name, Shape(build(8, 9).p, build(8, 9).f))
        save(f'Nature/{name}', levels('Wood', [near, mid, last], [body]))
        print(f'Nature/{name}: {near.triangles} {mid.triangles} {last.triangles}')
