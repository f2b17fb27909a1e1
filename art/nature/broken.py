"""The finer forms of sandstone blocks, chimneys and arches, which only graphics cards draw: hard beds with broken edges stand out, soft ones between them are worn back.

    blender -b --factory-startup -P art/nature/broken.py [-- Window ...]

Each takes the place of the coarser form of its name (`X-fine.glb` beside `X.glb`) and has its outline, which is solid.
"""
import os
import sys
import bpy
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, TAU, levels, save, shade, unit  # noqa: E402
import rocks  # noqa: E402
import towers  # noqa: E402

# Where hard beds begin and end in the picture of beds, from its top down.
HARD = ((0, .155), (.285, .40), (.465, .65), (.725, .81), (.865, .955))


def changed(points, faces, *changes):
    """What Blender's modifiers make of a form."""
    mesh = bpy.data.meshes.new('rock')
    mesh.from_pydata(points.tolist(), [], faces.tolist())
    thing = bpy.data.objects.new('rock', mesh)
    bpy.context.collection.objects.link(thing)
    for kind, values in changes:
        change = thing.modifiers.new(kind, kind)
        for name, value in values.items():
            setattr(change, name, value)
    done = thing.evaluated_get(bpy.context.evaluated_depsgraph_get()).to_mesh()
    done.calc_loop_triangles()
    p = np.array([v.co for v in done.vertices])
    f = np.array([tuple(face.vertices) for face in done.loop_triangles])
    bpy.data.objects.remove(thing)
    return p, f


def beds(r, off, far, low, high, metres, start):
    """The hard beds between two heights and what is left of the soft ones between them, all closed. The upper ones have broken off along joints, and the lowest reaches deep into the ground."""
    spans = sorted(((start - b + k) * metres, (start - a + k) * metres) for a, b in HARD for k in (-1, 0, 1))
    spans = [s for s in spans if s[1] > low + .1 * (high - low) and s[0] < high - .06 * (high - low)]
    # What looks down would let it hover on a slope.
    kept = off[:, 1] > -.3
    off, far = off[kept], far[kept]
    wide = min(np.ptp(rocks.hewn(np.vstack([off, (0, -1, 0)]), np.append(far, -low), (0, 0, 0)).p, axis=0)[[0, 2]])

    def piece(planes, reach, bottom, top):
        planes, reach = np.vstack([planes, unit(np.array((r.normal(0, .02), 1, r.normal(0, .02)))), (0, -1, 0)]), np.append(reach, (top, -bottom))
        return rocks.hewn(planes, reach, towers.deepest(planes, reach))
    turn, cuts = r.uniform(0, TAU), []
    for i, (a, b) in enumerate(spans):
        # Each bed has lost its sharpest corner and another one; steps lead up from one side.
        p = piece(off, far, max(a, low), min(b, high)).p
        sharp = p[np.linalg.norm((p - p.mean(0))[:, [0, 2]], axis=1).argmax()] - p.mean(0)
        ways = np.array([turn + r.normal(0, .2), r.uniform(0, TAU), np.arctan2(sharp[2], sharp[0])])
        joints = unit(np.column_stack([np.cos(ways), r.normal(0, .10, 3), np.sin(ways)]))
        p = p @ joints.T
        lost = np.append(.30 * (i > 0) * r.uniform(.5, 1), r.uniform(.08, .20, 2))
        cuts.append((np.vstack([off, joints]), np.append(far - (off[:, 1] < .6) * r.uniform(0, .04) * wide, p.max(0) - lost * np.ptp(p, axis=0))))
    out = []
    for i, ((a, b), (planes, reach)) in enumerate(zip(spans, cuts)):
        out.append(piece(planes, reach, a if i else low - .45 * (high - low), min(b, high)))
        if i + 1 < len(spans):
            both = np.vstack([planes, cuts[i + 1][0]])
            out.append(piece(both, np.append(reach, cuts[i + 1][1]) - .022 * wide * (np.abs(both[:, 1]) < .6), b - .1 * (b - a), spans[i + 1][0] + .1 * (b - a)))
    return sum(out, Shape())


def clothed(s, metres, start, above=3):
    """The picture of beds runs level round the sides; what looks up is bare rock. Faces that look nearly the same way share a side, so that no bed breaks off between them."""
    corner = s.f.reshape(-1)
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    n = np.cross(b - a, c - a)
    # Each face goes by what lies around it, too.
    around = np.zeros_like(s.p)
    for i in range(3):
        np.add.at(around, s.f[:, i], n)
    n = unit(unit(around)[s.f].sum(1) + 1.5 * unit(n))
    sides = np.array([(1, 0, 0), (-1, 0, 0), (0, 0, 1), (0, 0, -1)])
    side = sides[(n @ sides.T).argmax(1)]
    flat = np.abs(n[:, 1]) > .68
    t = s.copy()
    t.p, t.c, t.n = s.p[corner], s.c[corner], s.corners()
    t.uv = np.where(flat.repeat(3)[:, None], t.p[:, [0, 2]] / above, np.column_stack([(t.p * np.cross((0, 1, 0), side).repeat(3, 0)).sum(1) / metres, start - t.p[:, 1] / metres]))
    t.f = np.arange(len(corner)).reshape(-1, 3)
    t.m = np.where(flat, 'StoneRed', 'StoneLayered').astype(object)
    return t


def broken(seed, size, metres):
    """A block in its three forms, from fine to coarse."""
    off, far, lies = towers.cut(np.random.default_rng(seed), 1)
    r = np.random.default_rng(seed + 500)
    half = np.array(size) / 2
    far = far / np.linalg.norm(off / half, axis=1)
    off = unit(off / half)
    outline = rocks.hewn(off, far, (0, 0, 0)).p[:, 1]
    low, high = outline.min(), outline.max()
    # A hard bed lies on top.
    start = high / metres + HARD[seed % len(HARD)][0] + .01
    s = beds(r, off, far, low, high, metres, start)
    fine = max(size) / 75
    p, f = changed(s.p, s.f, ('REMESH', {'mode': 'VOXEL', 'voxel_size': fine}), ('SMOOTH', {'factor': .5, 'iterations': 3}))
    wide = max(size)
    rough = .012 * towers.waves(p, seed, wide * .35) + .030 * towers.chips(p, seed + 2, wide * .16) + .008 * towers.chips(p, seed + 3, wide * .06)
    p = p + unit(p * (1, .2, 1)) * (1, .5, 1) * rough[:, None] * wide
    out = []
    for count in (900, 260, 70):
        s = Shape(*changed(p, f, ('DECIMATE', {'ratio': count / len(f), 'use_collapse_triangulate': True})), crease=34 if count > 100 else 50).solid()
        s = clothed(s, metres, start).turn('z', lies[0] * .7).turn('x', lies[1] * .7).move(0, size[1] * .30, 0)
        out.append(shade(s, 24, max(size) * .35, ground=0, floor=.45, dirt=.2))
    return out


def normals(p, f):
    """Which way is out of a closed surface at each point."""
    n = np.zeros_like(p)
    face = np.cross(p[f[:, 1]] - p[f[:, 0]], p[f[:, 2]] - p[f[:, 0]])
    for i in range(3):
        np.add.at(n, f[:, i], face)
    return unit(n) * np.sign(np.einsum('ij,ij->', p[f[:, 0]], face))


def stands_out(v):
    """1 where a hard bed lies in the picture of beds, 0 in a soft one, with rounded edges between them."""
    v = v % 1
    return sum(towers.smoothly(v, a - .02, a + .025) * (1 - towers.smoothly(v, b - .025, b + .02)) for a, b in HARD)


def standing(form, seed, metres, count):
    """A chimney or an arch in its three forms, from fine to coarse. Wind has worn back the soft beds of its picture, frost has split it along upright joints, and its edges have crumbled."""
    solid = sum(form, Shape()).solid()
    size = np.ptp(solid.p, axis=0)
    thin = min(size[0], size[2])
    cell = (size[0] * size[1] * 2 / 26000) ** .5
    p, f = changed(solid.p, solid.f, ('REMESH', {'mode': 'VOXEL', 'voxel_size': cell}), ('SMOOTH', {'factor': .5, 'iterations': 6}))
    n = normals(p, f)
    # Beds are nearly level, and each sticks out by its own measure.
    v = .3 - (p[:, 1] + .02 * metres * towers.waves(p, seed, metres * 1.5)) / metres
    deep = np.clip(.055 * thin - .07, .08, .5)
    ledges = stands_out(v) * (.75 + .5 * towers.waves(p * (1, .3, 1), seed + 4, metres * .5))
    joints = np.minimum(towers.chips(p * (1, .12, 1), seed + 1, metres * .32), .12)
    # What looks up has been swept smooth.
    crumbs = towers.chips(p, seed + 2, metres * .11) * (1 - np.abs(n[:, 1]))
    out = deep * (ledges - .75 + 1.5 * joints + .55 * crumbs)
    # Where the surface folded over itself, the second mesh is closed again.
    p, f = changed(p + n * (1, .25, 1) * out[:, None], f, ('REMESH', {'mode': 'VOXEL', 'voxel_size': cell * .8}))
    n = normals(p, f)
    forms = []
    for k, part in enumerate((1, .3, .07)):
        # The middle form throws the shadow, so it lies within the fine one.
        s = Shape(*changed(p - n * (0, .3, .2)[k] * deep, f, ('DECIMATE', {'ratio': part * count / len(f), 'use_collapse_triangulate': True})), crease=38 if k < 2 else 50).solid()
        forms.append(shade(clothed(s, metres, .3, metres), 20, thin * .35, ground=0, floor=.45, dirt=.2))
    return forms


# Metres that the picture of beds covers on each.
SCALES = {'BlockSmall': 2.2, 'Block': 3.2, 'BlockLarge': 5.5, 'BlockFlat': 3.6}

# The same for what stands, and the triangles of its finest form.
STANDING = {
    'ChimneyTall': (7.5, 2600), 'Chimney': (6, 2200), 'ChimneyPair': (6, 3400), 'ChimneySmall': (3.6, 1400), 'ChimneyRow': (6, 5000),
    'HoodooRed': (5.5, 2200), 'BalancedRock': (5, 2400), 'Window': (9, 9000), 'ArchSlim': (7, 7000), 'ArchRed': (6, 7000), 'BridgeRock': (6, 7000),
}


def made(name):
    """The three forms of a model."""
    if name in towers.BLOCKS:
        seed, size, _, _ = towers.BLOCKS[name]
        return broken(seed, size, SCALES[name])
    form = {**towers.TOWERS, **towers.ARCHES, 'BalancedRock': towers.balanced}[name](2)
    return standing(form if isinstance(form, list) else [form], list(STANDING).index(name) * 10, *STANDING[name])


if __name__ == '__main__':
    # Names after "--" choose some of the models.
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else [*towers.BLOCKS, *STANDING]:
        forms = made(name)
        save(f'Nature/{name}-fine', levels('Rock', forms))
        print(f'Nature/{name}-fine: {" ".join(str(s.triangles) for s in forms)}  ' + ' x '.join(f'{v:.1f}' for v in np.ptp(forms[0].p, axis=0)) + ' m')
