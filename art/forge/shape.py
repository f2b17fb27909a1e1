"""Shapes from numbers: small solids that add up to models, and their way into a file.

Everything is in the game's space. A `Shape` is a bag of triangles; builders return one, `+` joins
them. Faces seen from outside run clockwise, which in a left-handed space makes
cross(b - a, c - a) point outwards. Normals are worked out at the end: triangles that meet at a
point at less than the crease angle are smoothed over.
"""
import math
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import glb

TAU = 2 * math.pi
TEXTURED = ('Mark', 'Foliage', 'Stone', 'Prop', 'Polar', 'Tyre', 'Paintable')


class Shape:
    def __init__(self, points=(), faces=(), material='medGrey', uv=None, colour=None, crease=35, normal=None):
        self.p = np.asarray(points, float).reshape(-1, 3)
        self.f = np.asarray(faces, int).reshape(-1, 3)
        n = len(self.p)
        self.m = np.full(len(self.f), material, object)
        self.k = np.full(len(self.f), math.cos(math.radians(crease)))
        self.uv = np.zeros((n, 2)) if uv is None else np.asarray(uv, float).reshape(-1, 2)
        # open to the sky, dirt, wind, and one value free for the kind of model
        self.c = np.tile((1.0, .3, 0, 1), (n, 1)) if colour is None else np.asarray(colour, float).reshape(-1, 4)
        self.n = np.full((n, 3), np.nan) if normal is None else np.asarray(normal, float).reshape(-1, 3)

    def copy(self):
        s = Shape()
        for key, value in self.__dict__.items():
            setattr(s, key, value.copy())
        return s

    def __add__(self, other):
        if isinstance(other, int):
            return self
        s = Shape()
        for key in ('p', 'm', 'k', 'uv', 'c', 'n'):
            setattr(s, key, np.concatenate([getattr(self, key), getattr(other, key)]))
        s.f = np.concatenate([self.f, other.f + len(self.p)])
        return s

    __radd__ = __add__

    def map(self, move):
        """Moves every point by a function of all points; mirrored results keep their outside."""
        s = self.copy()
        s.p = np.asarray(move(self.p), float)
        return s

    def move(self, x=0, y=0, z=0):
        return self.map(lambda p: p + (x, y, z))

    def scale(self, x, y=None, z=None):
        y, z = (x if y is None else y), (x if z is None else z)
        s = self.map(lambda p: p * (x, y, z))
        ok = ~np.isnan(s.n[:, 0])
        s.n[ok] = unit(s.n[ok] / (x, y, z))
        if x * y * z < 0:
            s.f = s.f[:, ::-1]
        return s

    def turn(self, axis, degrees):
        """Turns about 'x', 'y' or 'z' the way the game does: +90 about y takes z to x, about x y to z, about z x to y."""
        r = rotation(axis, degrees)
        s = self.map(lambda p: p @ r.T)
        ok = ~np.isnan(s.n[:, 0])
        s.n[ok] = s.n[ok] @ r.T
        return s

    def flip(self):
        s = self.copy()
        s.f = s.f[:, ::-1]
        s.n = -s.n
        return s

    def solid(self):
        """Turns a closed shape the right side out."""
        a, b, c = (self.p[self.f[:, i]] for i in range(3))
        return self.flip() if np.einsum('ij,ij->', a, np.cross(b, c)) < 0 else self

    def paint(self, **values):
        """Sets sky, dirt, wind or free to a number or to a function of the points."""
        s = self.copy()
        for key, value in values.items():
            s.c[:, ('sky', 'dirt', 'wind', 'free').index(key)] = value(s.p) if callable(value) else value
        return s

    def make(self, material):
        s = self.copy()
        s.m[:] = material
        return s

    def map_uv(self, change):
        s = self.copy()
        s.uv = np.asarray(change(s.p, s.uv), float)
        return s

    @property
    def triangles(self):
        return len(self.f)

    def corners(self):
        """Normals for each corner of each triangle."""
        a, b, c = (self.p[self.f[:, i]] for i in range(3))
        n = np.cross(b - a, c - a)
        area = np.linalg.norm(n, axis=1)
        direction = n / np.maximum(area, 1e-12)[:, None]
        place = np.unique(glb.whole(self.p[self.f].reshape(-1, 3) * 1e5), axis=0, return_inverse=True)[1].reshape(-1)
        order = np.argsort(place, kind='stable')
        start = np.concatenate([[0], np.flatnonzero(np.diff(place[order])) + 1])
        count = np.diff(np.append(start, len(order)))
        # Weighted by the corner's angle, so that the diagonal of a quad does not show.
        pts = self.p[self.f]
        angle = np.empty((len(self.f), 3))
        for i in range(3):
            u, v = unit(pts[:, (i + 1) % 3] - pts[:, i]), unit(pts[:, (i + 2) % 3] - pts[:, i])
            angle[:, i] = np.arccos(np.clip((u * v).sum(1), -1, 1))
        weight = angle.reshape(-1)
        out = np.empty((len(order), 3))
        for size in np.unique(count):
            group = order[start[count == size][:, None] + np.arange(size)]
            face = group // 3
            d = direction[face]
            near = np.einsum('gid,gjd->gij', d, d) > self.k[face][:, :, None] - 1e-6
            out[group] = np.einsum('gij,gj,gjd->gid', near, weight[group], d)
        out = np.where(np.linalg.norm(out, axis=1, keepdims=True) > 1e-9, out, direction[np.arange(len(out)) // 3])
        own = self.n[self.f.reshape(-1)]
        return unit(np.where(np.isnan(own), out, own))

    def parts(self, morphs=None):
        """Triangles by material for a file. `morphs`: name -> the same shape with moved points."""
        if not len(self.f):
            return []
        corner = self.f.reshape(-1)
        normal = self.corners()
        moved = {k: (s.p[corner], None) for k, s in (morphs or {}).items()}
        faces = np.arange(len(corner)).reshape(-1, 3)
        # Plain materials need no texture coordinates.
        return [glb.Part(MATERIALS.get(m) or glb.material(m), faces[self.m == m], self.p[corner], normal,
                         self.uv[corner] if m.startswith(TEXTURED) else None, self.c[corner], moved) for m in sorted(set(self.m))]


def unit(v):
    return v / np.maximum(np.linalg.norm(v, axis=-1, keepdims=True), 1e-12)


def rotation(axis, degrees):
    c, s = math.cos(math.radians(degrees)), math.sin(math.radians(degrees))
    return np.array({'x': ((1, 0, 0), (0, c, -s), (0, s, c)),
                     'y': ((c, 0, s), (0, 1, 0), (-s, 0, c)),
                     'z': ((c, -s, 0), (s, c, 0), (0, 0, 1))}[axis], float)


def grid(points, around=False, along=False, **more):
    """A sheet through rows of points; `around` closes each row, `along` joins the last row to the first."""
    points = np.asarray(points, float)
    rows, columns = points.shape[:2]
    i, j = np.meshgrid(np.arange(rows - (not along)), np.arange(columns - (not around)), indexing='ij')
    a, b = i * columns + j, i * columns + (j + 1) % columns
    c, d = (i + 1) % rows * columns + (j + 1) % columns, (i + 1) % rows * columns + j
    faces = np.stack([a, b, c, a, c, d], -1).reshape(-1, 3)
    u, v = np.meshgrid(np.linspace(0, 1, rows), np.linspace(0, 1, columns), indexing='ij')
    more.setdefault('uv', np.stack([v, u], -1))
    return Shape(points, faces, **more)


def fan(ring, centre=None, **more):
    """A flat lid on a ring."""
    ring = np.asarray(ring, float)
    n = len(ring)
    if centre is None and n > 2:
        return Shape(ring, [(0, i, i + 1) for i in range(1, n - 1)], **more)
    return Shape(np.vstack([ring, [centre]]), [(i, (i + 1) % n, n) for i in range(n)], **more)


def loft(rings, lids=True, **more):
    """A closed solid through rings of equal length."""
    rings = np.asarray(rings, float)
    s = grid(rings, around=True, **more)
    if lids:
        s = s + fan(rings[0][::-1], **more) + fan(rings[-1], **more)
        return s.solid()
    return s


def lathe(profile, n, axis='z', arc=360, **more):
    """A profile of (radius, height) turned about an axis. Outside when the profile runs from low to high."""
    profile = np.asarray(profile, float)
    # A full turn ends on points of its own, so that pictures close.
    n += arc == 360
    a = np.linspace(0, math.radians(arc), n)
    r, h = profile[:, 0], profile[:, 1]
    ring = np.stack([np.cos(a)[:, None] * r, np.sin(a)[:, None] * r, np.broadcast_to(h, (n, len(h)))], -1)
    s = grid(ring, **more).flip()
    s.uv = np.stack([np.repeat(a / TAU, len(h)), np.tile(np.linspace(0, 1, len(h)), n)], -1)
    # A point where the radius is nothing needs no second triangle.
    q = s.p[s.f]
    flat = np.linalg.norm(np.cross(q[:, 1] - q[:, 0], q[:, 2] - q[:, 0]), axis=1) < 1e-9
    s.f, s.m, s.k = s.f[~flat], s.m[~flat], s.k[~flat]
    if axis == 'x':
        s = s.map(lambda p: p[:, [2, 0, 1]])
    elif axis == 'y':
        s = s.map(lambda p: p[:, [1, 2, 0]])
    return s


def box(size, at=(0, 0, 0), bevel=0, **more):
    """A box, its edges cut off by `bevel` metres."""
    x, y, z = (v / 2 for v in size)
    if not bevel:
        p = [(a * x, b * y, c * z) for a in (-1, 1) for b in (-1, 1) for c in (-1, 1)]
        quads = [(0, 1, 3, 2), (4, 6, 7, 5), (0, 4, 5, 1), (2, 3, 7, 6), (0, 2, 6, 4), (1, 5, 7, 3)]
        faces = [t for a, b, c, d in quads for t in ((a, b, c), (a, c, d))]
        return Shape(p, faces, **more).solid().move(*at)
    b = min(bevel, x * .45, y * .95, z * .45)
    more.setdefault('crease', 50)

    def ring(h, inset):
        u, w = x - inset, z - inset
        return [(u - b, h, -w), (u, h, -w + b), (u, h, w - b), (u - b, h, w), (-u + b, h, w), (-u, h, w - b), (-u, h, -w + b), (-u + b, h, -w)]
    return loft([ring(-y, b), ring(-y + b, 0), ring(y - b, 0), ring(y, b)], **more).move(*at)


def frame(path, up=(0, 1, 0)):
    """Directions across a path at each of its points."""
    path = np.asarray(path, float)
    along = unit(np.gradient(path, axis=0))
    side = np.cross(np.broadcast_to(np.asarray(up, float), along.shape), along)
    weak = np.linalg.norm(side, axis=1) < 1e-3
    side[weak] = np.cross((1.0, 0, 0), along[weak])
    side = unit(side)
    return along, side, np.cross(along, side)


def tube(path, radius, n=8, lids=True, up=(0, 1, 0), **more):
    """A pipe along a path; the radius may differ from point to point."""
    path = np.asarray(path, float)
    _, side, top = frame(path, up)
    a = np.arange(n) * TAU / n
    r = np.broadcast_to(np.asarray(radius, float), (len(path),))
    rings = path[:, None] + r[:, None, None] * (np.cos(a)[None, :, None] * side[:, None] + np.sin(a)[None, :, None] * top[:, None])
    more.setdefault('crease', 50)
    return loft(rings, lids, **more) if lids else grid(rings, around=True, **more)


def rod(a, b, radius, n=8, **more):
    """A straight pipe between two points."""
    return tube([a, b], radius, n, up=(0, 1, 0) if abs(unit(np.subtract(b, a))[1]) < .9 else (0, 0, 1), **more)


def bar(path, width, height, up=(0, 1, 0), **more):
    """A rectangular section along a path."""
    path = np.asarray(path, float)
    _, side, top = frame(path, up)
    w, h = np.broadcast_to(width, (len(path),))[:, None] / 2, np.broadcast_to(height, (len(path),))[:, None] / 2
    return loft(np.stack([path - side * w - top * h, path + side * w - top * h, path + side * w + top * h, path - side * w + top * h], 1), **more)


def ball(radius, n=10, rings=6, **more):
    a = np.linspace(-math.pi / 2, math.pi / 2, rings + 1)
    more.setdefault('crease', 80)
    return lathe(np.stack([np.cos(a) * radius, np.sin(a) * radius], -1).round(9), n, 'y', **more).solid()


def spread(shape, n, axis='z', start=0.0):
    """n copies about an axis."""
    return sum((shape.turn(axis, start + 360 * i / n) for i in range(n)), Shape())


def uncovered(light, covered, faces):
    """Points right under a moulding are never seen, but their darkness would run over the sheet around it: they take on their neighbours' light."""
    light, covered = light.copy(), covered.copy()
    a, b = np.vstack([faces[:, [i, j]] for i, j in ((0, 1), (1, 2), (2, 0), (1, 0), (2, 1), (0, 2))]).T
    for _ in range(6):
        known = covered[a] & ~covered[b]
        total, count = np.zeros(len(light)), np.zeros(len(light))
        np.add.at(total, a[known], light[b[known]])
        np.add.at(count, a[known], 1)
        light[count > 0] = (total / np.maximum(count, 1))[count > 0]
        covered[count > 0] = False
    return light


def shade(shapes, rays=28, reach=.6, ground=None, floor=.0, dirt=None, count=None):
    """Bakes how open each point lies to the sky, seen past all given shapes; with `count` only the first ones come back. Needs Blender's Python."""
    from mathutils import Vector
    from mathutils.bvhtree import BVHTree
    several = isinstance(shapes, (list, tuple))
    shapes = list(shapes) if several else [shapes]
    whole = sum(shapes, Shape())
    points, faces = whole.p, whole.f
    if ground is not None:
        edge = np.abs(points).max() * 4 + 1
        faces = np.vstack([faces, [[len(points), len(points) + 1, len(points) + 2], [len(points), len(points) + 2, len(points) + 3]]])
        points = np.vstack([points, [(-edge, ground, -edge), (-edge, ground, edge), (edge, ground, edge), (edge, ground, -edge)]])
    tree = BVHTree.FromPolygons(points.tolist(), faces.tolist())
    k = np.arange(rays) + .5
    height, turn = np.sqrt(1 - k / rays), k * math.pi * (1 + 5 ** .5)      # denser towards the normal
    low = np.sqrt(1 - height ** 2)
    dome = np.stack([np.cos(turn) * low, np.sin(turn) * low, height], -1)
    out = []
    for s in shapes[:count]:
        s = s.copy()
        if len(s.f):
            # Corners that share a place and a direction share the result.
            corner, normal = s.f.reshape(-1), s.corners()
            s.p, s.uv, s.c, s.n = s.p[corner], s.uv[corner], s.c[corner], np.where(np.isnan(s.n[corner]), np.nan, normal)
            s.f = np.arange(len(corner)).reshape(-1, 3)
            keys, first, back = np.unique(glb.whole(np.hstack([s.p * 1e4, normal * 100])), axis=0, return_index=True, return_inverse=True)
            light, near = np.empty(len(first)), np.empty(len(first))
            for i, index in enumerate(first):
                n = normal[index]
                side = unit(np.cross(n, (0, 1, 0) if abs(n[1]) < .9 else (1, 0, 0)))
                rays_here = dome @ np.stack([side, np.cross(n, side), n])
                origin = Vector(s.p[index] + n * 1e-3 * max(1, reach))
                hits = [tree.ray_cast(origin, Vector(r), reach)[3] for r in rays_here]
                light[i] = sum(1 if hit is None else (hit / reach) ** 1.5 for hit in hits) / rays
                near[i] = sum(hit is not None and hit < .06 for hit in hits) / rays
            light = uncovered(light, near > .85, back.reshape(-1, 3))
            s.c[:, 0] *= floor + (1 - floor) * light[back.reshape(-1)]
            if dirt is not None:
                s.c[:, 1] = np.clip(dirt + (1 - light[back.reshape(-1)]) * .8, 0, 1)
        out.append(s)
    return out if several else out[0]


def node(name, shape=None, children=(), morphs=None, **pose):
    return glb.Node(name, shape.parts(morphs) if shape is not None else (), children, **pose)


def levels(name, shapes, children=()):
    """A node with its meshes for middle and far distance beside it."""
    return [node(name, shapes[0], children)] + [node(f'{name}_LOD{i}', s) for i, s in enumerate(shapes[1:], 1)]


def hull(name, shape, limit=60):
    """A convex collider from a shape's points."""
    points = np.unique(glb.whole(shape.p * 1e4), axis=0)
    if len(points) > limit:
        raise ValueError(f'{name}: {len(points)} points, a hull takes {limit}')
    # A file keeps only points that faces use, and a collider needs them all; some shapes are mere points.
    faces = shape.f if len(np.unique(shape.f)) == len(shape.p) else [(i, i + 1, i + 2) for i in range(len(shape.p) - 2)]
    return node('Hull_' + name, Shape(shape.p, faces, 'collider'))


def block(name, size, at):
    return node('Box_' + name, box(size, at, material='collider'))


def save(path, objects, text=None):
    """Writes a model and the text beside it. The file itself becomes the root; `objects` lie below it."""
    base = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content', path)
    os.makedirs(os.path.dirname(base), exist_ok=True)
    glb.write(base + '.glb', objects)
    if text:
        with open(base + '.txt', 'w') as f:
            f.write(text.strip() + '\n')


def _materials():
    m, out = glb.material, {}
    for name, colour, metal, rough in (
        ('Chromes01', (.55, .56, .58), .9, .25), ('ChrMirror', (.8, .8, .82), 1, .06), ('black1s', (.02, .02, .022), 0, .5),
        ('blackSemigloss', (.012, .012, .013), .1, .3), ('medDarkGrey1s', (.09, .09, .095), .2, .5), ('medDarkGrey2s', (.06, .06, .063), .1, .55),
        ('medGrey', (.25, .25, .26), .2, .5), ('lightgrey 1s', (.5, .5, .5), .3, .4), ('BrakeRotor', (.36, .35, .34), .85, .38),
        ('RoughMetal', (.3, .29, .28), .8, .6), ('Shocks', (.6, .06, .03), .2, .35), ('Coils', (.07, .07, .075), .3, .4),
        ('TyreMud', (.13, .085, .05), 0, .7), ('TyreMudLump', (.15, .1, .06), 0, .75), ('redmain', (.5, .02, .02), 0, .35), ('tyreDetail', (.018, .018, .018), 0, .85), ('TyreTread', (.022, .021, .02), 0, .9),
        ('TyreSide', (.026, .026, .026), 0, .8)):
        out[name] = m(name, (*colour, 1), metal, rough)
    return out


MATERIALS = _materials()
