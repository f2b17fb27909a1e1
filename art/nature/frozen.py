"""Ice and snowed-up stones: icebergs held by a lake, blocks and plates of ice, a gate of it to drive under.

    blender -b --factory-startup -P art/nature/frozen.py
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, hull, levels, save, shade, unit
import glb
import rocks
import shape
import towers

for name in ('StoneIce', 'StoneSnow', 'StonePeak'):
    shape.MATERIALS[name] = glb.material(name, (1, 1, 1, 1), 0, .6)


def capped(s, thick, steep=.52, size=3.0):
    """Snow lies on whatever looks up; it is thickest in the middle and thins out at its edges."""
    corner = np.cross(s.p[s.f[:, 1]] - s.p[s.f[:, 0]], s.p[s.f[:, 2]] - s.p[s.f[:, 0]])
    up = unit(corner)[:, 1]
    point = np.zeros(len(s.p))
    count = np.bincount(s.f.reshape(-1), minlength=len(s.p))
    np.add.at(point, s.f.reshape(-1), up.repeat(3))
    point /= np.maximum(count, 1)
    # Neighbours decide together: snow doesn't lie in single triangles.
    top = .4 * up + .6 * point[s.f].mean(1) > steep
    edge = np.zeros(len(s.p), bool)
    edge[s.f[~top].reshape(-1)] = True
    lift = np.where(edge, .01, thick * np.clip((point - steep) / (1 - steep) * 1.6, 0, 1))
    snow = Shape(s.p + np.stack([0 * lift, lift, 0 * lift], -1), s.f[top], 'StoneSnow', crease=70)
    rest = Shape(s.p, s.f[~top], s.m[0] if len(s.m) else 'StoneIce', crease=32)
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
        s = shape.loft([[(a, h, b) for a, b in ring] for h in (-t / 2, t / 2)], True, material='StoneIce', crease=20)
        out.append(s.turn('x', lean).turn('y', turn).move(*at))
    return out


def main():
    for name, (seed, size, cuts, low, turn, material, snow) in LUMPS.items():
        raw = [lump(seed, size, cuts, fine, material, low, turn) for fine in (2, 1, 0)]
        looks = []
        for fine, s in zip((2, 1, 0), raw):
            rest, cap = capped(s, snow)
            if fine:
                rest = shade(rest, 20, max(size) * .3, ground=0, floor=.6, dirt=.1)
            looks.append(clothe((rest, cap), 9 if material == 'StoneIce' and max(size) > 5 else 5 if max(size) > 2 else 3))
            if name in SUNK:
                looks[-1] = looks[-1] + drift(s, SUNK[name], (8, 12, 20)[fine])
        text = f'[.]\nPhysicalTree.isRock = true\n\n[Rock]\nDestructibleTree.scaleMult = {size[0] / 2:.2g}' if max(size) < 2 else None
        save(f'Nature/{name}', levels('Rock', looks, [hull(name, raw[2])]), text)
        print(f'Nature/{name}: {" ".join(str(s.triangles) for s in looks)}  ' + ' x '.join(f'{v:.1f}' for v in np.ptp(looks[0].p, axis=0)) + ' m')
    raw = plates(2)
    near = sum(raw, Shape())
    looks = [clothe(capped(near, .02, .8), 4)] * 2 + [clothe(capped(sum(raw[::2], Shape()), .02, .8), 4)]
    save('Nature/IcePlates', levels('Rock', looks, [hull(f'Plate{i}', s) for i, s in enumerate(raw)]))
    print(f'Nature/IcePlates: {" ".join(str(s.triangles) for s in looks)}  ' + ' x '.join(f'{v:.1f}' for v in np.ptp(near.p, axis=0)) + ' m')
    arch = [towers.opening(fine, 141, (7.6, 8.0), (14, 14.5), 7.0, ragged=.9) for fine in (2, 1, 0)]
    looks = []
    for fine, s in zip((2, 1, 0), arch):
        s = s.make('StoneIce')
        rest, cap = capped(s, .4, .6)
        looks.append(clothe((shade(rest, 20, 5, ground=0, floor=.55, dirt=.1) if fine else rest, cap), 12))
    save('Nature/IceGate', levels('Rock', looks, towers.opening_bodies(arch[2], 'Gate')))
    print(f'Nature/IceGate: {" ".join(str(s.triangles) for s in looks)}  ' + ' x '.join(f'{v:.1f}' for v in np.ptp(looks[0].p, axis=0)) + ' m')


if __name__ == '__main__':
    main()
