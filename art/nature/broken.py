"""The finer forms of sandstone blocks, which only graphics cards draw: soft beds are worn back, and steps have broken off at their corners.

    blender -b --factory-startup -P art/nature/broken.py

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


def fewer(points, faces, count):
    """The same form with about `count` triangles, which stay where its edges are."""
    mesh = bpy.data.meshes.new('rock')
    mesh.from_pydata(points.tolist(), [], faces.tolist())
    thing = bpy.data.objects.new('rock', mesh)
    bpy.context.collection.objects.link(thing)
    change = thing.modifiers.new('fewer', 'DECIMATE')
    change.ratio = count / len(faces)
    change.use_collapse_triangulate = True
    done = thing.evaluated_get(bpy.context.evaluated_depsgraph_get()).to_mesh()
    p = np.array([v.co for v in done.vertices])
    f = np.array([tuple(face.vertices) for face in done.polygons])
    bpy.data.objects.remove(thing)
    return p, f


def clothed(s, metres, start):
    """The picture of beds runs level round its sides; from above one sees it at a slant. Faces that look nearly the same way share a side, so that no bed breaks off between them."""
    corner = s.f.reshape(-1)
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    n = np.cross(b - a, c - a)
    # Each face goes by what lies around it, too.
    around = np.zeros_like(s.p)
    for i in range(3):
        np.add.at(around, s.f[:, i], n)
    n = unit(unit(around)[s.f].sum(1))
    sides = np.array([(1, 0, 0), (-1, 0, 0), (0, 0, 1), (0, 0, -1), (0, 1.25, 0), (0, -1.25, 0)])
    side = unit(sides[(n @ sides.T).argmax(1)]).repeat(3, 0)
    up = np.where(np.abs(side[:, 1:2]) > .5, (.14, .62, .55), (0, 1, 0))
    t = s.copy()
    t.p, t.c, t.n = s.p[corner], s.c[corner], s.corners()
    t.uv = np.stack([(t.p * unit(np.cross(up, side))).sum(1), (t.p * up).sum(1) + start * metres], -1) / metres
    t.f = np.arange(len(corner)).reshape(-1, 3)
    return t


def broken(seed, size, beds, metres):
    """A block in its three forms, from fine to coarse."""
    off, far, lies = towers.cut(np.random.default_rng(seed), 1)
    r = np.random.default_rng(seed + 500)
    p, faces = rocks.globe(5)
    facing = p @ off.T
    p = p * np.where(facing > .05, far / np.maximum(facing, .05), 9).min(1)[:, None]
    # Steps that broke off, each along a joint and down to a bed.
    for k in range(3 + beds):
        a, down = r.uniform(0, TAU), r.uniform(.05, .75)
        joint = unit(np.array([np.cos(a), r.normal(0, .12), np.sin(a)]))
        out = p @ joint
        away = out.max() * r.uniform(.55, .9)
        gone = (out > away) & (p[:, 1] > down)
        p[gone] *= np.maximum(away / out[gone], down / p[gone, 1])[:, None]
    edges = np.cumsum(r.uniform(.5, 1.5, 2 * beds + 1))
    edges = edges / edges[-1] * 2.2 - 1.1
    worn = np.where(np.arange(len(edges) + 1) % 2, r.uniform(.05, .12, len(edges) + 1), r.uniform(0, .03, len(edges) + 1))
    y = p[:, 1] + .05 * towers.waves(p, seed, 1.6)
    back = worn[0] + sum((high - low) * towers.smoothly(y, edge - .02, edge + .02) for low, high, edge in zip(worn, worn[1:], edges))
    p = p * (1 - back[:, None] * (1, 0, 1)) * (1 + .035 * towers.waves(p, seed + 1, .9) + .06 * towers.chips(p, seed + 2, .5))[:, None]
    out = []
    for count in (900, 260, 70):
        s = Shape(*fewer(p, faces, count), crease=38 if count > 100 else 50)
        s = clothed(s.scale(*np.array(size) / 2), metres, lies[2]).make('StoneLayered')
        s = s.turn('z', lies[0]).turn('x', lies[1]).move(0, size[1] * .30, 0)
        out.append(shade(s, 24, max(size) * .35, ground=0, floor=.45, dirt=.2))
    return out


if __name__ == '__main__':
    for name, values in towers.BLOCKS.items():
        forms = broken(*values)
        save(f'Nature/{name}-fine', levels('Rock', forms))
        print(f'Nature/{name}-fine: {" ".join(str(s.triangles) for s in forms)}  ' + ' x '.join(f'{v:.1f}' for v in np.ptp(forms[0].p, axis=0)) + ' m')
