"""Ice and snowed-up stones: icebergs held by a lake, blocks and plates of ice, a gate of it to drive under.

    blender -b --factory-startup -P art/nature/frozen.py
"""
import os
import sys
import numpy as np
from scipy.spatial import ConvexHull

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, hull, levels, save, shade, unit
import glb
import rocks
import shape
import towers

for name in ('StoneIce', 'StoneIceDeep', 'StoneSnow', 'StonePeak'):
    shape.MATERIALS[name] = glb.material(name, (1, 1, 1, 1), 0, .6)


def capped(s, thick, steep=.52, lip=True):
    """Snow lies on whatever looks up. Its edge runs across faces where they grow too steep; seen from near, it has a `lip`."""
    corner = np.cross(s.p[s.f[:, 1]] - s.p[s.f[:, 0]], s.p[s.f[:, 2]] - s.p[s.f[:, 0]])
    # Points at one place decide together, and so do neighbours: snow doesn't lie in single triangles.
    _, same = np.unique(np.round(s.p, 3), axis=0, return_inverse=True)
    f = same.reshape(-1)[s.f]
    n = f.max() + 1
    up = np.zeros((n, 3))
    np.add.at(up, f.reshape(-1), corner.repeat(3, 0))
    up = unit(up)[:, 1]
    for _ in range(2):
        total, count = np.zeros(n), np.zeros(n)
        np.add.at(total, f.reshape(-1), up[f].sum(1).repeat(3))
        np.add.at(count, f.reshape(-1), 3.0)
        up = .4 * up + .6 * total / np.maximum(count, 1)
    p = np.zeros((n, 3))
    p[f.reshape(-1)] = s.p[s.f.reshape(-1)]
    over = up - steep + .05 * np.sin(p[:, 0] * 2.1 + 1.3 * p[:, 2]) * np.sin(p[:, 2] * 1.7 - .6 * p[:, 0])
    over = np.where(np.abs(over) < .004, .004, over)
    lift = thick * (.35 + .65 * np.clip(over / (1 - steep) * 2.2, 0, 1))
    bare, white, edges = [], [], []
    for tri in f:
        high = over[tri] > 0
        if high.all() or not high.any():
            (white if high[0] else bare).append([p[k] + (0, lift[k] * high[0], 0) for k in tri])
            continue
        # The corner that stands alone comes first.
        first = int(np.flatnonzero(high == (high.sum() == 1))[0])
        a, b, c = np.roll(tri, -first)
        ab, ac = (p[a] + (p[k] - p[a]) * over[a] / (over[a] - over[k]) for k in (b, c))
        edge = np.array((0, .35 * thick * lip, 0))
        tall = lambda k: p[k] + (0, lift[k], 0)
        if over[a] > 0:
            white.append([tall(a), ab + edge, ac + edge])
            bare += [[ab, p[b], p[c]], [ab, p[c], ac]]
            edges += [[ab + edge, ab, ac], [ab + edge, ac, ac + edge]]
        else:
            bare.append([p[a], ab, ac])
            white += [[ab + edge, tall(b), tall(c)], [ab + edge, tall(c), ac + edge]]
            edges += [[ac + edge, ac, ab], [ac + edge, ab, ab + edge]]

    def joined(faces, material, crease):
        if not faces:
            return Shape()
        points, number = np.unique(np.round(np.array(faces).reshape(-1, 3), 4), axis=0, return_inverse=True)
        number = number.reshape(-1, 3)
        whole = (number[:, 0] != number[:, 1]) & (number[:, 1] != number[:, 2]) & (number[:, 2] != number[:, 0])
        return Shape(points, number[whole], material, crease=crease)
    return joined(bare, s.m[0] if len(s.m) else 'StoneIce', 32), joined(white + edges * lip, 'StoneSnow', 80)


def snowed(s, steep):
    """Blocks with large faces wear snow on those that look up."""
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    white = unit(np.cross(b - a, c - a))[:, 1] > steep
    rest, snow = s.copy(), s.copy().make('StoneSnow')
    rest.f, rest.m, rest.k = s.f[~white], s.m[~white], s.k[~white]
    snow.f, snow.m, snow.k = s.f[white], snow.m[white], s.k[white]
    return rest, snow


def drift(s, ground, count):
    """Snow that the wind has laid round the foot of a block; `ground` is how deep that is sunk."""
    tall = np.ptp(s.p[:, 1])
    foot = s.p[np.abs(s.p[:, 1] - ground) < .2 * tall]
    a = np.linspace(0, 2 * np.pi, count + 1)
    reach = np.array([np.max(foot[:, 0] * np.cos(t) + foot[:, 2] * np.sin(t)) for t in a])
    lee = 1 + .35 * np.cos(a - .8)
    rows = [(reach * .80, .17 * lee), (reach * 1.02, .10 * lee), (reach * (1.10 + .22 * lee) + .05 * tall, 0 * a - .03)]
    ring = [[(r * np.cos(t), ground + up * tall, r * np.sin(t)) for r, up, t in zip(far, high, a)] for far, high in rows]
    g = shape.grid(ring, material='StoneSnow', crease=80)
    p, q, r = g.p[g.f[0]]
    g = g if np.cross(q - p, r - p)[1] > 0 else g.flip()
    return rocks.texture(g, 5)


SUNK = {'IcebergLarge': .8, 'Iceberg': .5, 'IceBlock': .3, 'IceBlockSmall': .12}      # as the level sets them down


def clothe(parts, metres):
    rest, snow = parts
    a, b = rocks.texture(rest, metres), rocks.texture(snow, 5)
    a.uv = a.uv * (1, -1)
    return a + b


def broken(p, seed, size, fine):
    """Ice breaks along planes: steep walls on all sides, one or two slanting tops, notches where a wall met another."""
    r = np.random.default_rng(seed)
    a = np.arange(7) * 2 * np.pi / 7 + r.uniform(-.35, .35, 7)
    walls = np.stack([np.cos(a), r.uniform(-.12, .34, 7), np.sin(a)], -1)
    tops = np.stack([r.uniform(-.55, .55, 3), np.ones(3), r.uniform(-.55, .55, 3)], -1)
    n = unit(np.vstack([walls, tops, [(0, -1, 0)]]))
    d = np.concatenate([r.uniform(.50, .92, 7), r.uniform(.62, .95, 3), [.8]])
    facing = p @ n.T
    reach = np.where(facing > .03, d / np.maximum(facing, .03), 9).min(1)
    far = p * np.minimum(reach, 1.45)[:, None] * np.array(size) / 2
    if fine:
        far *= 1 + .16 * towers.chips(far, seed + 1, max(size) * .42)[:, None] + .03 * towers.waves(far, seed + 2, max(size) * .2)[:, None]
    return far


def lump(seed, size, cuts, fine, material, low=.0, turn=0.0, rough=.04):
    points, faces = rocks.globe((1, 2, 3)[fine])
    carved = broken(points, seed, size, fine) if material == 'StoneIce' else rocks.carve(points, seed, cuts, size, rough if fine else 0, .03 * (fine == 2))
    s = Shape(carved, faces, material).solid()
    return s.turn('z', turn).move(0, size[1] * low, 0)


# name: (seed, size in metres, cuts, how far out of the ground its middle is, lean, material, thickness of the snow)
LUMPS = {
    'IcebergLarge': (101, (17, 15, 12), 10, .16, 9, 'StoneIce', .5),
    'Iceberg': (105, (10, 9, 8), 9, .18, -12, 'StoneIce', .4),
    'IceBlock': (108, (3.6, 3.0, 2.9), 8, .2, 14, 'StoneIce', .18),
    'IceBlockSmall': (110, (1.5, 1.1, 1.2), 8, .2, -10, 'StoneIce', .08),
    'SnowCrag': (113, (6.5, 5.0, 5.2), 13, .18, 6, 'StoneGrey', .35),
    'SnowBoulder': (117, (2.8, 2.0, 2.5), 14, .2, 0, 'StoneGrey', .2),
    'SnowStone': (119, (1.2, .8, 1.0), 13, .2, 0, 'StoneGrey', .1),
}


def plates(fine):
    """What two floes push up where they meet: slabs that lean on one another."""
    out, r = [], np.random.default_rng(131)
    for k in range(7):
        w, d, t = r.uniform(1.4, 3.0), r.uniform(1.0, 2.0), r.uniform(.28, .45)
        turn, lean, at = r.uniform(-35, 35), r.uniform(18, 62) * (1 if k % 2 else -1), (-3.4 + 1.1 * k, r.uniform(.15, .5), r.uniform(-.5, .5))
        ring = [(-w / 2, -d / 2), (-w * .1, -d * .56), (w / 2, -d * .4), (w * .46, d * .42), (0, d / 2), (-w * .5, d * .3)]
        # Seen from near, sun and wind have taken the edges off.
        rows = ((-.5, .95), (-.2, 1), (.22, .99), (.5, .88)) if fine else ((-.5, 1), (.5, 1))
        s = shape.loft([[(a * wide, h * t, b * wide) for a, b in ring] for h, wide in rows], True, material='StoneIce', crease=20)
        out.append(s.turn('x', lean).turn('y', turn).move(*at))
    return out


def cracked(solid, corners, r, count):
    """A block with cracks through it: each piece has moved a little, and broke along planes of its own."""
    normals = []
    for n in solid.equations[:, :3]:                       # a wall that is bent a little breaks as one
        if not any(n @ other > .97 for other in normals):
            normals.append(n)
    normals, spots = np.array(normals), []
    while len(spots) < count:
        spot = r.uniform(corners.min(0), corners.max(0))
        if (solid.equations[:, :3] @ spot + solid.equations[:, 3] < -.5).all() and all(np.linalg.norm(spot - other) > 1.3 for other in spots):
            spots.append(spot)
    out = []
    for spot in spots:
        walls = unit(normals + r.normal(0, .09, normals.shape))
        # Turned about the point before the middle of the piece, a wall stays where vehicles feel it.
        far = (walls * (spot + normals * ((corners @ normals.T).max(0) - normals @ spot)[:, None])).sum(1) + r.uniform(-.2, .12, len(walls))
        others = np.array([other for other in spots if other is not spot])
        cracks = unit(others - spot)
        planes, far = np.vstack([walls, cracks]), np.append(far, (cracks * (others + spot) / 2).sum(1) + .08)
        piece = rocks.hewn(planes, far, spot)
        off = unit(r.normal(0, 1, (9, 3)))
        reach = (piece.p @ off.T).max(0) - off @ spot
        out.append(rocks.hewn(np.vstack([planes, off]), np.append(far, off @ spot + reach * r.uniform(.86, .97, 9)), spot, 'StoneIce', 20))
    return out


def gate(arch, fine):
    """An arch of large blocks, one for each stretch of its collider, broken along planes; where one drives through, the ice is clear and deep."""
    out, r = [], np.random.default_rng(143)
    rings = arch.p[:9 * 6].reshape(9, 6, 3)
    for k in range(8):
        middles = rings[k:k + 2].mean(1, keepdims=True)
        along = unit(middles[1] - middles[0]) * .35
        # From near, blocks reach into each other, so that no light falls through where their edges have come off. The middle
        # form throws the shadow: it must not stand out of the near one.
        corners = (rings[k:k + 2] + np.stack([-along, along]) if fine == 2 else middles + (rings[k:k + 2] - middles) * .9).reshape(-1, 3)
        if fine == 2:                                      # what lies behind the cracks is whole
            solid = ConvexHull(corners)
            out += cracked(solid, corners, r, 7)
            out.append(rocks.hewn(solid.equations[:, :3], -.35 - solid.equations[:, 3], corners.mean(0), 'StoneIce', 20))
        else:
            out.append(rocks.wrapped(corners, 'StoneIce', 20))
    s = sum(out, Shape())
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    n, at = unit(np.cross(b - a, c - a)), (a + b + c) / 3
    inside = (n * (at - (0, 1, 0)) * (1, 1, 0)).sum(1) < -.45 * np.linalg.norm((at - (0, 1, 0)) * (1, 1, 0), axis=1)
    s.m[inside] = 'StoneIceDeep'
    return s


def main():
    for name, (seed, size, cuts, low, turn, material, snow) in LUMPS.items():
        raw = [lump(seed, size, cuts, fine, material, low, turn) for fine in (2, 1, 0)]
        looks = []
        for fine, s in zip((2, 1, 0), raw):
            rest, cap = capped(s, snow, lip=fine == 2)
            if fine:
                rest = shade(rest, 20, max(size) * .3, ground=0, floor=.6, dirt=.1)
            looks.append(clothe((rest, cap), (13 if max(size) > 5 else 9 if max(size) > 2 else 6) if material == 'StoneIce' else 5 if max(size) > 2 else 3))
            if name in SUNK:
                looks[-1] = looks[-1] + drift(s, SUNK[name], (8, 12, 20)[fine])
        text = f'[.]\nPhysicalTree.isRock = true\n\n[Rock]\nDestructibleTree.scaleMult = {size[0] / 2:.2g}' if max(size) < 2 else None
        save(f'Nature/{name}', levels('Rock', looks, [hull(name, raw[2])]), text)
        print(f'Nature/{name}: {" ".join(str(s.triangles) for s in looks)}  ' + ' x '.join(f'{v:.1f}' for v in np.ptp(looks[0].p, axis=0)) + ' m')
    raw = plates(False)
    near = sum(plates(True), Shape())
    looks = [clothe(capped(s, .02, .8), 9) for s in (near, sum(raw, Shape()), sum(raw[::2], Shape()))]
    save('Nature/IcePlates', levels('Rock', looks, [hull(f'Plate{i}', s) for i, s in enumerate(raw)]))
    print(f'Nature/IcePlates: {" ".join(str(s.triangles) for s in looks)}  ' + ' x '.join(f'{v:.1f}' for v in np.ptp(near.p, axis=0)) + ' m')
    arch = towers.opening(0, 141, (7.6, 8.0), (14, 14.5), 7.0, ragged=.9)
    looks = []
    for fine in (2, 1, 0):
        s = gate(arch, fine)
        looks.append(clothe(snowed(shade(s, 20, 6, ground=0, floor=.62, dirt=.1) if fine else s, .72), 13))
    save('Nature/IceGate', levels('Rock', looks, towers.opening_bodies(arch, 'Gate')))
    print(f'Nature/IceGate: {" ".join(str(s.triangles) for s in looks)}  ' + ' x '.join(f'{v:.1f}' for v in np.ptp(looks[0].p, axis=0)) + ' m')


if __name__ == '__main__':
    main()
