"""Heads and clothes modelled from rounded solids, and hair combed over them: what the portraits of `people.py` are made of.

x is to the right in the picture, y up, z towards who looks at it; a head is about two units high. A solid is a function of points, an array of 3 rows: the distance to its surface, below 0 inside.
"""
import bpy
import numpy as np


def ball(p, c, r):
    r = np.broadcast_to(np.float32(r), 3)
    x, y, z = ((p[i] - c[i]) / r[i] for i in range(3))
    near = np.sqrt(x * x + y * y + z * z) + 1e-6
    return near * (near - 1) / (np.sqrt((x / r[0]) ** 2 + (y / r[1]) ** 2 + (z / r[2]) ** 2) + 1e-6)


def rod(p, a, b, ra, rb=None):
    rb = ra if rb is None else rb
    a, b = np.float32(a), np.float32(b)
    d = b - a
    t = np.clip(sum((p[i] - a[i]) * d[i] for i in range(3)) / max(float(d @ d), 1e-9), 0, 1)
    return np.sqrt(sum((p[i] - a[i] - t * d[i]) ** 2 for i in range(3))) - (ra + (rb - ra) * t)


def cord(p, points, radii):
    """Rods in a row; radii is one for all or one for each point."""
    radii = np.broadcast_to(radii, len(points))
    return np.minimum.reduce([rod(p, points[i], points[i + 1], radii[i], radii[i + 1]) for i in range(len(points) - 1)])


def ring(p, c, wide, deep, thick, high=None, tip=0.0):
    """Lies around the y axis, and rises by tip for each unit towards the back."""
    x, y, z = p[0] - c[0], p[1] - c[1] + tip * (p[2] - c[2]), p[2] - c[2]
    out = (np.sqrt((x / wide) ** 2 + (z / deep) ** 2) - 1) * min(wide, deep)
    return (np.sqrt((out / thick) ** 2 + (y / (high or thick)) ** 2) - 1) * min(thick, high or thick)


def join(a, b, soft):
    h = np.clip(.5 + .5 * (b - a) / soft, 0, 1)
    return b + (a - b) * h - soft * h * (1 - h)


def carve(a, b, soft):
    return -join(-a, b, soft)


def sides(p):
    """Both halves are alike."""
    return np.stack([np.abs(p[0]), p[1], p[2]])


def smooth(low, high, x):
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def normals(solid, p, e=.004):
    n = np.stack([solid(p + np.float32(np.eye(3)[i] * e)[:, None]) - solid(p - np.float32(np.eye(3)[i] * e)[:, None]) for i in range(3)])
    return n / (np.linalg.norm(n, axis=0) + 1e-9)


def skin(solid, low, high, step):
    """The surface of a solid: points (3 rows) and the corners of its faces."""
    axes = [np.arange(low[i], high[i] + step, step, dtype=np.float32) for i in range(3)]
    shape = tuple(len(a) for a in axes)
    d = np.empty(shape, np.float32)
    for i in range(0, shape[0], 16):
        g = np.stack(np.meshgrid(axes[0][i:i + 16], axes[1], axes[2], indexing='ij')).reshape(3, -1)
        d[i:i + 16] = solid(g).reshape(-1, *shape[1:])
    inside = d < 0
    cell = sum(inside[i:shape[0] - 1 + i, j:shape[1] - 1 + j, k:shape[2] - 1 + k].astype(np.int8) for i in (0, 1) for j in (0, 1) for k in (0, 1))
    mixed = (cell > 0) & (cell < 8)
    at = np.full(mixed.shape, -1, np.int64)
    at[mixed] = np.arange(mixed.sum())
    where = np.argwhere(mixed).T
    total, count = np.zeros(where.shape, np.float32), np.zeros(where.shape[1], np.float32)
    for axis in range(3):
        for one in (0, 1):
            for two in (0, 1):
                o = np.zeros((3, 1), int)
                o[(axis + 1) % 3], o[(axis + 2) % 3] = one, two
                a, b = d[tuple(where + o)], d[tuple(where + o + np.eye(3, dtype=int)[:, axis:axis + 1])]
                cut = (a < 0) != (b < 0)
                part = (where + o).astype(np.float32)
                part[axis] += np.where(cut, a / np.where(cut, a - b, 1), 0)
                total += part * cut
                count += cut
    points = total / count * step + np.float32(low)[:, None]
    faces = []
    for axis in range(3):
        u, v = (axis + 1) % 3, (axis + 2) % 3
        a, b = np.take(inside, range(shape[axis] - 1), axis), np.take(inside, range(1, shape[axis]), axis)
        w = np.argwhere(a != b).T
        w = w[:, (w[u] > 0) & (w[v] > 0) & (w[u] < shape[u] - 1) & (w[v] < shape[v] - 1)]
        eu, ev = np.eye(3, dtype=int)[:, u:u + 1], np.eye(3, dtype=int)[:, v:v + 1]
        q = np.stack([at[tuple(w - eu - ev)], at[tuple(w - ev)], at[tuple(w)], at[tuple(w - eu)]], 1)
        flip = ~a[tuple(w)]
        q[flip] = q[flip][:, ::-1]
        faces.append(q)
    for _ in range(2):
        points = points - normals(solid, points) * np.clip(solid(points), -step, step)
    return points, np.vstack(faces)


def mesh(name, points, faces, material, colours=None):
    """An object from points (3 rows); colours are linear, a row for each point."""
    m = bpy.data.meshes.new(name)
    m.vertices.add(points.shape[1])
    m.vertices.foreach_set('co', np.stack([points[0], -points[2], points[1]], 1).astype(np.float32).ravel())
    n = faces.shape[1]
    m.loops.add(faces.size)
    m.loops.foreach_set('vertex_index', faces.astype(np.int32).ravel())
    m.polygons.add(len(faces))
    m.polygons.foreach_set('loop_start', np.arange(0, faces.size, n, dtype=np.int32))
    m.polygons.foreach_set('loop_total', np.full(len(faces), n, np.int32))
    m.polygons.foreach_set('use_smooth', np.ones(len(faces), bool))
    m.update(calc_edges=True)
    if colours is not None:
        layer = m.color_attributes.new('Colour', 'FLOAT_COLOR', 'POINT')
        layer.data.foreach_set('color', np.concatenate([np.clip(colours, 0, 1), np.ones((len(colours), 1))], 1).astype(np.float32).ravel())
    m.materials.append(material)
    o = bpy.data.objects.new(name, m)
    bpy.context.scene.collection.objects.link(o)
    return o


def material(name, colour=None, rough=.6, shine=.3, metal=0.0, under=0.0, coat=0.0, grain=0.0, fine=60.0, weave=False, clear=0.0):
    """Without a colour the points' own; under is how far light shines through, grain the height of fine unevenness."""
    m = bpy.data.materials.new(name)
    m.use_nodes = True
    tree = m.node_tree
    b = tree.nodes['Principled BSDF']
    if colour is None:
        own = tree.nodes.new('ShaderNodeVertexColor')
        own.layer_name = 'Colour'
        tree.links.new(own.outputs[0], b.inputs['Base Color'])
        if under:
            tree.links.new(own.outputs[0], b.inputs['Subsurface Color'])
    else:
        b.inputs['Base Color'].default_value = (*colour, 1)
    for key, value in (('Roughness', rough), ('Specular', shine), ('Metallic', metal), ('Subsurface', under), ('Clearcoat', coat), ('Clearcoat Roughness', .04), ('Transmission', clear)):
        b.inputs[key].default_value = value
    b.inputs['Subsurface Radius'].default_value = (.10, .035, .02)
    if grain:
        place, bump = tree.nodes.new('ShaderNodeTexCoord'), tree.nodes.new('ShaderNodeBump')
        noise = tree.nodes.new('ShaderNodeTexWave' if weave else 'ShaderNodeTexNoise')
        noise.inputs['Scale'].default_value = fine
        if weave == 'RINGS':
            noise.wave_type, noise.rings_direction = 'RINGS', 'Z'
        tree.links.new(place.outputs['Object'], noise.inputs['Vector'])
        tree.links.new(noise.outputs['Fac'], bump.inputs['Height'])
        bump.inputs['Strength'].default_value, bump.inputs['Distance'].default_value = grain, .02
        tree.links.new(bump.outputs[0], b.inputs['Normal'])
    return m


def comb(name, solid, surface, flow, colour, count, long, thick, rng, lift=.02, steps=9, wild=.25, where=None):
    """Hair that lies on a solid and runs along flow, a function of points; where says on which of its points it may grow."""
    points = surface[0]
    allowed = np.flatnonzero((points[2] > -.5) & (True if where is None else where(points)))
    p = points[:, rng.choice(allowed, count)] + rng.normal(0, .006, (3, count)).astype(np.float32)
    own, height = rng.normal(0, wild, (3, count)), rng.uniform(.1, 1, count) * lift
    longs = long * rng.uniform(.6, 1.15, count)
    rows, sideways, ups = [], [], []
    for k in range(steps):
        n = normals(solid, p)
        p = p - n * (solid(p) - height * (.2 + .8 * k / (steps - 1)))
        f = flow(p) + own
        f = f - n * (f * n).sum(0)
        f /= np.linalg.norm(f, axis=0) + 1e-9
        rows.append(p)
        sideways.append(np.cross(f.T, n.T).T)
        ups.append(n)
        p = p + f * longs / (steps - 1)
    vertices = []
    for k in range(steps):
        r = thick * (1 - .85 * (k / (steps - 1)) ** 2)
        vertices += [rows[k] + sideways[k] * r, rows[k] + ups[k] * r, rows[k] - sideways[k] * r]
    v = np.stack(vertices, 2).reshape(3, -1)
    base = np.arange(count)[:, None, None] * steps * 3
    k, s = np.arange(steps - 1)[None, :, None] * 3, np.arange(3)[None, None, :]
    t = (s + 1) % 3
    faces = np.stack([base + k + s, base + k + t, base + k + 3 + t, base + k + 3 + s], -1).reshape(-1, 4)
    tone = np.array(colour)[None] * rng.normal(1, .20, (count, 1)).clip(.5, 1.6) * (1 + rng.normal(0, .03, (count, 3)))
    return mesh(name, v, faces, material(name, rough=.42, shine=.35), np.repeat(tone, steps * 3, 0))
