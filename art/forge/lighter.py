"""Takes triangles out of a shape that is only seen from some way off.

Points move onto their neighbours as long as the surface stays within a given distance of where it
was. Normals and colours stay those of the finer shape, so that light falls on both alike.
"""
import heapq
import math
import numpy as np
from shape import Shape, glb

# Directions spread evenly over a sphere, in an order that soon finds a way out.
_i = np.arange(48) * 29 % 48
_y = 1 - (2 * _i + 1) / 48
_turn = _i * math.pi * (3 - math.sqrt(5))
WAYS = np.column_stack((np.sqrt(1 - _y * _y) * np.cos(_turn), _y, np.sqrt(1 - _y * _y) * np.sin(_turn)))


def pick(s, faces):
    """The chosen triangles, each with corners of its own."""
    corner = s.f[faces].reshape(-1)
    out = Shape()
    out.p, out.uv, out.c, out.n = s.p[corner], s.uv[corner], s.c[corner], s.n[corner]
    out.f, out.m, out.k = np.arange(len(corner)).reshape(-1, 3), s.m[faces], s.k[faces]
    return out


def weld(s):
    """Points that lie in one place, and for each triangle the numbers of its places."""
    _, first, place = np.unique(glb.whole(s.p * 5e3), axis=0, return_index=True, return_inverse=True)
    return s.p[first], place.reshape(-1)[s.f]


def without_specks(s, small, thin):
    """Leaves out loose pieces shorter than `small` or narrower than `thin`."""
    _, faces = weld(s)
    root = np.arange(faces.max(initial=-1) + 1)
    while True:
        low = root[faces].min(1)
        new = root.copy()
        np.minimum.at(new, faces.reshape(-1), np.repeat(low, 3))
        new = new[new]
        if (new == root).all():
            break
        root = new
    piece = root[faces[:, 0]]
    low, high = np.full((len(root), 3), 9e9), np.full((len(root), 3), -9e9)
    np.minimum.at(low, piece.repeat(3), s.p[s.f].reshape(-1, 3))
    np.maximum.at(high, piece.repeat(3), s.p[s.f].reshape(-1, 3))
    size = np.sort(high - low, axis=1)
    return pick(s, ((size[:, 2] >= small) & (size[:, 1] >= thin))[piece])


def seen(s, others=()):
    """Leaves out triangles that can't be seen from anywhere. Needs Blender's Python."""
    from mathutils import Vector
    from mathutils.bvhtree import BVHTree
    s = _cornered(s)
    whole = sum(others, s)
    tree = BVHTree.FromPolygons(whole.p.tolist(), whole.f.tolist())
    q = s.p[s.f]
    n = np.cross(q[:, 1] - q[:, 0], q[:, 2] - q[:, 0])
    n /= np.maximum(np.linalg.norm(n, axis=1, keepdims=True), 1e-12)
    spots = np.stack([q[:, 0] * a + q[:, 1] * b + q[:, 2] * c for a, b, c in ((1 / 3,) * 3, (.8, .1, .1), (.1, .8, .1), (.1, .1, .8))], 1)
    # A large one may peep out between things that cover its middle and corners, or along an edge.
    fine = np.array([(a, b, 7 - a - b) for a in range(1, 6) for b in range(1, 7 - a)] + [np.roll((.15, a, 6.85 - a), k) for k in range(3) for a in (.6, 1.7, 2.8, 3.9, 5, 6.2)]) / 7
    large = np.linalg.norm(np.cross(q[:, 1] - q[:, 0], q[:, 2] - q[:, 0]), axis=1) > .002
    ways = [Vector(w) for w in WAYS]
    keep = np.zeros(len(q), bool)
    for i in range(len(q)):
        up = (WAYS @ n[i]) > .08
        for spot in (*spots[i], *(fine @ q[i] if large[i] else ())):
            start = Vector(spot + n[i] * 2e-3)
            if any(up[k] and tree.ray_cast(start, ways[k], 20)[3] is None for k in range(len(ways))):
                keep[i] = True
                break
    return pick(s, keep)


def lighter(s, error, small=0.0, thin=0.0, paint=.95, rest=.5):
    """
    The shape with fewer triangles, nowhere further than about `error` from where it was. `paint` and `rest` tell how
    far the light on a surface may turn, as cosines: polished sheet shows every dent.
    """
    if not len(s.f):
        return s
    s = _cornered(s)
    if small or thin:
        s = without_specks(s, small, thin)
    places, faces = weld(s)
    good = (faces[:, 0] != faces[:, 1]) & (faces[:, 1] != faces[:, 2]) & (faces[:, 0] != faces[:, 2])
    s, faces = pick(s, good), faces[good]
    if not len(faces):
        return s
    p = [tuple(map(float, v)) for v in places]
    f = faces.tolist()
    look = [[3 * i, 3 * i + 1, 3 * i + 2] for i in range(len(f))]
    normals = [tuple(map(float, v)) for v in s.n]
    material = s.m.tolist()
    around = [set() for _ in p]
    for i, face in enumerate(f):
        for v in face:
            around[v].add(i)
    looks = [{} for _ in p]
    for i, face in enumerate(f):
        for k in range(3):
            looks[face[k]][look[i][k]] = material[i]

    def across(face):
        a, b, c = (p[v] for v in face)
        x1, y1, z1, x2, y2, z2 = b[0] - a[0], b[1] - a[1], b[2] - a[2], c[0] - a[0], c[1] - a[1], c[2] - a[2]
        return y1 * z2 - z1 * y2, z1 * x2 - x1 * z2, x1 * y2 - y1 * x2

    # Each place keeps the planes it lies on, summed up: how far another place is from them all.
    planes = np.zeros((len(p), 10))

    def plane(v, n, through, weight=1.0):
        x, y, z = n
        w = -(x * through[0] + y * through[1] + z * through[2])
        planes[v] += np.array((x * x, x * y, x * z, x * w, y * y, y * z, y * w, z * z, z * w, w * w)) * weight

    edges = {}
    for i, face in enumerate(f):
        n = across(face)
        long = math.sqrt(n[0] ** 2 + n[1] ** 2 + n[2] ** 2)
        if long < 1e-12:
            continue
        n = (n[0] / long, n[1] / long, n[2] / long)
        for v in face:
            plane(v, n, p[face[0]])
        for a, b in ((0, 1), (1, 2), (2, 0)):
            edges.setdefault((min(face[a], face[b]), max(face[a], face[b])), []).append((i, n))
    # An open edge, or one between two materials, keeps its line.
    for (a, b), sides in edges.items():
        if len(sides) == 2 and material[sides[0][0]] == material[sides[1][0]]:
            continue
        x, y, z = (j - i for i, j in zip(p[a], p[b]))
        for _, n in sides[:2]:
            wall = y * n[2] - z * n[1], z * n[0] - x * n[2], x * n[1] - y * n[0]
            long = math.sqrt(wall[0] ** 2 + wall[1] ** 2 + wall[2] ** 2)
            if long > 1e-9:
                wall = wall[0] / long, wall[1] / long, wall[2] / long
                plane(a, wall, p[a])
                plane(b, wall, p[a])
    planes = planes.tolist()
    limit = error * error

    def cost(u, v):
        q, r = planes[u], planes[v]
        x, y, z = p[v]
        a = [i + j for i, j in zip(q, r)]
        far = (a[0] * x + 2 * (a[1] * y + a[2] * z + a[3])) * x + (a[4] * y + 2 * (a[5] * z + a[6])) * y + (a[7] * z + 2 * a[8]) * z + a[9]
        d = p[u]
        return max(far, 0) + 2e-6 * ((x - d[0]) ** 2 + (y - d[1]) ** 2 + (z - d[2]) ** 2)

    version = [0] * len(p)
    heap = []

    def offer(u, v):
        c = cost(u, v)
        if c < limit:
            heapq.heappush(heap, (c, u, v, version[u], version[v]))

    for a, b in edges:
        offer(a, b)
        offer(b, a)
    while heap:
        _, u, v, at_u, at_v = heapq.heappop(heap)
        if version[u] != at_u or version[v] != at_v:
            continue
        moved, turned = [i for i in around[u] if v not in f[i]], []
        for i in moved:
            old = across(f[i])
            new = across([v if w == u else w for w in f[i]])
            size = math.sqrt((old[0] ** 2 + old[1] ** 2 + old[2] ** 2) * (new[0] ** 2 + new[1] ** 2 + new[2] ** 2))
            if old[0] * new[0] + old[1] * new[1] + old[2] * new[2] < .15 * size or size < 1e-14:
                break
            # The corner takes over the look of one that was there and faces the same way.
            n = normals[look[i][f[i].index(u)]]
            best, other = max(((n[0] * normals[c][0] + n[1] * normals[c][1] + n[2] * normals[c][2], c) for c, m in looks[v].items() if m == material[i]), default=(0, -1))
            if best < (paint if material[i] == 'Paintable' else rest):
                break
            turned.append(other)
        if len(turned) < len(moved):
            continue
        for i in [i for i in around[u] if v in f[i]]:
            for w in f[i]:
                around[w].discard(i)
        for i, other in zip(moved, turned):
            k = f[i].index(u)
            f[i][k], look[i][k] = v, other
            around[v].add(i)
        planes[v] = [i + j for i, j in zip(planes[u], planes[v])]
        around[u] = set()
        version[u] += 1
        version[v] += 1
        near = {w for i in around[v] for w in f[i]} - {v}
        for w in sorted(near):
            offer(v, w)
            offer(w, v)
    left = sorted({i for faces_here in around for i in faces_here})
    if not left:
        return Shape()
    corner = np.array([look[i] for i in left]).reshape(-1)
    out = Shape()
    out.p = np.array([p[v] for i in left for v in f[i]])
    out.uv, out.c, out.n = s.uv[corner], s.c[corner], s.n[corner]
    out.f, out.m, out.k = np.arange(len(corner)).reshape(-1, 3), s.m[left], s.k[left]
    return out


def _cornered(s):
    """Each corner by itself, with the normal it shows."""
    normal = s.corners()
    out = pick(s, np.arange(len(s.f)))
    # Rounded, so that the last bits of sums don't decide between equal choices: each run gives the same shape.
    out.p, out.n = glb.grid(out.p), glb.whole(normal * 4096) / 4096
    return out
