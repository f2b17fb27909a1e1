"""Sheet metal: panels cut to an outline on a curved surface, with rounded edges turned in.

A surface is a function from rows of two numbers to rows of points; a panel is an outline in those
two numbers. Neighbouring panels share a surface and leave a gap, as on a real body.
"""
import math
import os
import sys
import numpy as np

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', 'forge'))
from shape import Shape, grid, unit  # noqa: E402


class Detail:
    """How fine everything is built now: 0 near, 1 middle, 2 far."""
    level = 0


def by_level(near, middle, far):
    return (near, middle, far)[Detail.level]


def turning(loop):
    x, y = np.asarray(loop, float).T
    return float((x * np.roll(y, -1) - np.roll(x, -1) * y).sum())


def rounded(corners, radius):
    """A polygon with round corners; `radius` is one number or one for each corner."""
    p = np.asarray(corners, float)
    radius = np.broadcast_to(np.asarray(radius, float), (len(p),))
    out = []
    for i, r in enumerate(radius):
        a, b, c = p[i - 1], p[i], p[(i + 1) % len(p)]
        u, v = a - b, c - b
        lu, lv = np.linalg.norm(u), np.linalg.norm(v)
        cut = min(r, lu * .45, lv * .45)
        if cut < 1e-4:
            out.append(b)
            continue
        u, v = b + u / lu * cut, b + v / lv * cut
        steps = by_level(5 if r > .03 else 3, 2, 1)
        for k in range(steps + 1):
            t = k / steps
            out.append((1 - t) ** 2 * u + 2 * t * (1 - t) * b + t * t * v)
    return np.array(out)


def arch(z, y, radius, square=2.4, low=0.0, forward=True, rise=0.0):
    """The points of a wheel opening from its front foot over the top to its rear foot (or back); `rise` makes it higher than long."""
    n = by_level(22, 10, 6)
    # Sheet that ends above the wheel's centre cuts the opening short.
    foot = math.asin(min(1, max(0, (low - y) / (radius + rise))) ** (square / 2))
    t = np.linspace(foot, math.pi - foot, n + 1)
    c, s = np.cos(t), np.sin(t)
    p = np.stack([z + radius * np.sign(c) * np.abs(c) ** (2 / square), y + (radius + rise) * np.abs(s) ** (2 / square)], -1)
    if low < y:
        p = np.vstack([[p[0, 0] + (y - low) * .12, low], p, [p[-1, 0] - (y - low) * .12, low]])
    return p if forward else p[::-1]


def split(loop, step):
    """Adds points so that no edge is longer than `step`."""
    out = []
    for a, b in zip(loop, np.roll(loop, -1, axis=0)):
        n = max(1, math.ceil(np.linalg.norm(b - a) / step - .2))
        out += [a + (b - a) * k / n for k in range(n)]
    return np.array(out)


def clean(loop):
    """Drops points that lie on top of each other."""
    loop = np.asarray(loop, float)
    keep = np.linalg.norm(loop - np.roll(loop, 1, axis=0), axis=1) > 2e-4
    return loop[keep]


def inset(loop, distance):
    """Moves a loop to its left."""
    a = unit(loop - np.roll(loop, 1, axis=0))
    b = np.roll(a, -1, axis=0)
    na, nb = np.stack([-a[:, 1], a[:, 0]], -1), np.stack([-b[:, 1], b[:, 0]], -1)
    both = na + nb
    return loop + both / np.maximum((both * both).sum(1, keepdims=True) / 2, .55) * distance


def inside(points, loop):
    x, y = points[:, 0][:, None], points[:, 1][:, None]
    a, b = loop, np.roll(loop, -1, axis=0)
    crossing = (a[:, 1] > y) != (b[:, 1] > y)
    with np.errstate(divide='ignore', invalid='ignore'):
        at = a[:, 0] + (y - a[:, 1]) / (b[:, 1] - a[:, 1]) * (b[:, 0] - a[:, 0])
    return (crossing & (x < at)).sum(1) % 2 == 1


def crossed(loop, lines):
    """Adds the points where creases cross a loop, so that neighbouring panels bend at the same places."""
    out = []
    for a, b in zip(loop, np.roll(loop, -1, axis=0)):
        out.append(a)
        cuts = []
        for line in lines:
            c, d = line[:-1], line[1:]
            r, s = b - a, d - c
            w = r[0] * s[:, 1] - r[1] * s[:, 0]
            ok = np.abs(w) > 1e-12
            w = np.where(ok, w, 1)
            t = ((c[:, 0] - a[0]) * s[:, 1] - (c[:, 1] - a[1]) * s[:, 0]) / w
            u = ((c[:, 0] - a[0]) * r[1] - (c[:, 1] - a[1]) * r[0]) / w
            cuts += t[ok & (u >= 0) & (u < 1) & (t > .02) & (t < .98)].tolist()
        last = 0
        for t in sorted(cuts):
            if np.linalg.norm(b - a) * (t - last) > .003:
                out.append(a + (b - a) * t)
                last = t
    return np.array(out)


def fill(loops, step, lines=()):
    """Triangles between an outer loop and holes, with points of a grid inside. Edges follow the given lines."""
    points = np.vstack(loops)
    edges, start = [], 0
    for loop in loops:
        n = len(loop)
        edges += [(start + i, start + (i + 1) % n) for i in range(n)]
        start += n
    near = points
    for line in lines:
        near = np.vstack([near, *[a + (b - a) * np.linspace(0, 1, math.ceil(np.linalg.norm(b - a) / .03) + 1)[:, None] for a, b in zip(line, line[1:])]])
        line = np.vstack([*[a + (b - a) * np.linspace(0, 1, max(2, math.ceil(np.linalg.norm(b - a) / .11) + 1))[:-1, None] for a, b in zip(line, line[1:])], line[-1:]])
        ok = inside(line, loops[0])
        for hole in loops[1:]:
            ok &= ~inside(line, hole)
        ok &= np.min(np.linalg.norm(line[:, None] - points[None], axis=2), axis=1) > .009
        if ok.any():
            index = np.cumsum(ok) - 1 + len(points)
            edges += [(int(index[k]), int(index[k + 1])) for k in np.flatnonzero(ok[:-1] & ok[1:])]
            points = np.vstack([points, line[ok]])
    if step:
        low, high = loops[0].min(0), loops[0].max(0)
        n = np.maximum(1, np.ceil((high - low) / step)).astype(int)
        mesh = np.stack(np.meshgrid(*(np.linspace(low[i], high[i], n[i] + 1)[1:-1] if n[i] > 1 else [low[i]] for i in (0, 1))), -1).reshape(-1, 2)
        if len(mesh) and min(n) > 1:
            ok = inside(mesh, loops[0])
            for hole in loops[1:]:
                ok &= ~inside(mesh, hole)
            mesh = mesh[ok]
            if len(mesh):
                far = np.min(np.linalg.norm(mesh[:, None] - near[None], axis=2), axis=1) > step * .42
                points = np.vstack([points, mesh[far]])
    # Only Blender has it; figures are also read without.
    from mathutils import Vector
    from mathutils.geometry import delaunay_2d_cdt
    v, _, f, _, _, _ = delaunay_2d_cdt([Vector(p) for p in points], edges, [], 0, 1e-6, False)
    v, f = np.array([tuple(p) for p in v]), np.array([t for t in f if len(t) == 3])
    middle = v[f].mean(1)
    ok = inside(middle, loops[0])
    for hole in loops[1:]:
        ok &= ~inside(middle, hole)
    return v, f[ok]


def normals(surface, uv, out):
    # The plainer forms have no corners along the creases, so their light evens these out.
    h = by_level(2e-3, .05, .12)
    du = surface(uv + (h, 0)) - surface(uv - (h, 0))
    dv = surface(uv + (0, h)) - surface(uv - (0, h))
    n = unit(np.cross(du, dv))
    return np.where((n * out).sum(1, keepdims=True) < 0, -n, n)


def pressed(s, v, surface, out, lines):
    """Gives each side of a crease its own light: shared by both, it would run on into the triangles as a row of teeth."""
    a, b = (np.vstack([line[k:len(line) - 1 + k] for line in lines]) for k in (0, 1))
    along = ((v[:, None] - a) * (b - a)).sum(2) / np.maximum(((b - a) ** 2).sum(1), 1e-9)
    away = np.linalg.norm(v[:, None] - a - (b - a) * along.clip(0, 1)[..., None], axis=2)
    on, line = away.min(1) < .004, unit(b - a)[away.argmin(1)]
    across = np.column_stack([-line[:, 1], line[:, 0]])
    middle = v[s.f].mean(1)
    for i in range(3):
        corner = s.f[:, i]
        way = across[corner] * np.sign(((middle - v[corner]) * across[corner]).sum(1))[:, None]
        n, nearer = (normals(surface, v[corner] + way * step, out) for step in (.008, .005))
        # Where a surface is round all over, there is no edge to keep.
        bent = on[corner] & ((n * s.n[corner]).sum(1) < .9985) & ((n * nearer).sum(1) > .9993)
        sharp = Shape(s.p[s.f[bent, i]], (), normal=n[bent])
        s.f[bent, i] = len(s.p) + np.arange(bent.sum())
        for key in ('p', 'c', 'n', 'uv'):
            setattr(s, key, np.concatenate([getattr(s, key), getattr(sharp, key)]))
    return s


def panel(outline, surface, out, holes=(), material='Paintable', edge=.006, depth=.02, step=.15, lift=0.0, back=None, lines=()):
    """A piece of sheet on a surface. `out` points roughly away from the vehicle, `lift` raises it off the surface;
    `back` is the material of its inner side (sheets of 20 mm and more have one). `lines` are the surface's creases."""
    step = by_level(step, step * 3.2, 0)
    lines = by_level(lines, (), ())
    loops = []
    for k, loop in enumerate([outline, *holes]):
        loop = clean(loop)
        if (turning(loop) > 0) != (k == 0):
            loop = loop[::-1]
        loops.append(crossed(split(loop, by_level(max(step, .06), .6, 3)), lines))
    out = np.asarray(out, float)
    rings = ((0, 0),) if not edge else by_level(((0, 0), (45, 0), (90, 0), (90, 1)) if edge > .012 else ((0, 0), (50, 0), (90, 1)), ((0, 0), (90, 0)), ((0, 0),))
    # Sheet is bent more sharply round doors and panes than at a body's corners, so that the gaps there stay thin.
    edges = [edge, *[min(edge, .009)] * len(holes)]
    borders = [inset(loop, e) for loop, e in zip(loops, edges)] if len(rings) > 1 else loops
    v, f = fill(borders, step, lines)
    n = normals(surface, v, out)
    points = surface(v) + n * lift
    a, b, c = (points[f[:, i]] for i in range(3))
    wrong = (np.cross(b - a, c - a) * n[f[:, 0]]).sum(1) < 0
    f[wrong] = f[wrong][:, ::-1]
    s = pressed(Shape(points, f, material, normal=n), v, surface, out, lines) if lines else Shape(points, f, material, normal=n)
    if len(rings) > 1:
        for loop, border, e in zip(loops, borders, edges):
            base, top = surface(loop), surface(border)
            nb = normals(surface, border, out)
            away = base - top
            away = unit(away - (away * nb).sum(1, keepdims=True) * nb)
            rows, turned = [], []
            for angle, deep in rings:
                cos, sin = math.cos(math.radians(angle)), math.sin(math.radians(angle))
                rows.append(top + away * e * sin + nb * (lift - e * (1 - cos) - deep * (depth + edge - e)))
                turned.append(unit(nb * cos + away * sin))
            rows, turned = np.array(rows), np.array(turned)
            strip = grid(rows, around=True, material=material, normal=turned.reshape(-1, 3))
            # Little light falls into a gap; without this the edges glitter from afar.
            strip.c[:, 0] = np.repeat([1 if not angle else .7 if angle < 90 else .1 if deep else .35 for angle, deep in rings], len(border))
            q, w = strip.p[strip.f], strip.n[strip.f].mean(1)
            wrong = (np.cross(q[:, 1] - q[:, 0], q[:, 2] - q[:, 0]) * w).sum(1) < 0
            strip.f[wrong] = strip.f[wrong][:, ::-1]
            s = s + strip
    if (back or depth >= .02) if Detail.level == 0 else (back and Detail.level == 1):
        v, f = fill(loops, .35 if Detail.level == 0 else 0)
        n = normals(surface, v, out)
        points = surface(v) + n * (lift - depth - edge)
        a, b, c = (points[f[:, i]] for i in range(3))
        wrong = (np.cross(b - a, c - a) * n[f[:, 0]]).sum(1) > 0
        f[wrong] = f[wrong][:, ::-1]
        s = s + Shape(points, f, back or 'black2s', normal=-n)
    return s


def ring(outline, width, surface, out, **more):
    """A narrow band inside an outline: seals, frames, chrome lines."""
    loop = clean(outline)
    if turning(loop) < 0:
        loop = loop[::-1]
    # Edges of a few millimetres only glitter.
    more['edge'] = by_level(more.get('edge', 0) if more.get('edge', 0) > .004 else 0, 0, 0)
    more.setdefault('step', 9)
    return panel(loop, surface, out, [inset(loop, width)], **more)


def mirror(s):
    return s.scale(-1, 1, 1)


def both(s):
    return s + mirror(s)
