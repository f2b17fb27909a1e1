"""Rock that wind and rain have left standing: chimneys with caps, arches to drive under, stones that balance.

    blender -b --factory-startup -P art/nature/towers.py
"""
import math
import os
import sys
import numpy as np
from scipy.interpolate import RectBivariateSpline
from scipy.optimize import linprog

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, TAU, hull, levels, loft, save, shade, unit
import rocks

BEDS = 12.0         # metres of wall in the picture of beds


def waves(p, seed, long, count=7):
    """Lumps of about `long` metres, -1 to 1; the same however finely a shape is cut."""
    r = np.random.default_rng(seed)
    return sum(np.sin(p @ unit(r.normal(0, 1, 3) * (1, .6, 1)) * TAU / long / r.uniform(.6, 1.5) + r.uniform(0, TAU)) for _ in range(count)) / count ** .5 / 1.3


def chips(p, seed, long):
    """Broken faces that meet at edges."""
    r = np.random.default_rng(seed)
    return sum(np.abs(np.sin(p @ unit(r.normal(0, 1, 3) * (1, .35, 1)) * math.pi / long / r.uniform(.7, 1.4) + r.uniform(0, TAU))) for _ in range(4)) / 4 - .64


def bed(y, seed):
    """How far the rock stands out at a height: hard beds do (1), soft ones are worn back (-1)."""
    r = np.random.default_rng(seed)
    edges, hard, at, k = [], [], -3.0, 0
    while at < 26:
        edges.append(at)
        hard.append(r.uniform(.3, 1) if k % 2 else r.uniform(-1, -.2))
        at += r.uniform(.5, 1.1) if k % 2 else r.uniform(.5, 1.7)
        k += 1
    edges, hard = np.array(edges), np.array(hard)
    i = np.clip(np.searchsorted(edges, y, 'right') - 1, 0, len(edges) - 2)
    t = np.clip((y - edges[i]) / .16, 0, 1)
    return hard[np.maximum(i - 1, 0)] * (1 - t) + hard[i] * t


def clothe(s):
    """The picture of beds stands upright on every side, grown from the ground as on the walls around."""
    t = rocks.texture(s, BEDS)
    t.uv = t.uv * (1, -1)
    return t


def wrapped(s):
    """The picture of beds once around what is round."""
    corner = s.f.reshape(-1)
    t = s.copy()
    t.p, t.c, t.n = s.p[corner], s.c[corner], s.corners()
    a = np.arctan2(t.p[:, 2], t.p[:, 0]).reshape(-1, 3)
    a = a[:, :1] + (a - a[:, :1] + math.pi) % TAU - math.pi
    t.uv = np.column_stack([a.reshape(-1) / TAU, t.p[:, 1] / BEDS])
    t.f = np.arange(len(corner)).reshape(-1, 3)
    return t


def smoothly(x, low, high):
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def column(seed, tall, wide, fine, neck=.5, cap=1.25, at=(0, 0), deep=1.2):
    """A chimney: a foot, a shaft that tapers to a neck, and the hard bed on top that has kept it."""
    r = np.random.default_rng(seed)
    head = min(1.9, tall * .16)
    top = tall - head - .25
    if fine:
        # Each bed overhangs the softer foot of the one that lies on it.
        beds = np.cumsum(np.append(0, np.random.default_rng(seed + 9).uniform(.6, 1.4, 4)))
        beds *= top / beds[-1]
        u = np.linspace(0, 1, (2, 6)[fine - 1])
        y = np.concatenate([[-deep], *((low + (.16 if low else 0)) * (1 - u) + high * u for low, high in zip(beds, beds[1:]))])
        stands = np.concatenate([[1.0], *(.90 + .17 * u ** .6 - .10 * (k == 3) * u for k in range(4)), [1]])
    else:
        y, stands = np.linspace(-deep, top, 3), np.ones(4)
    y = np.concatenate([y, [tall - head, tall - head + .12, tall - head * .45, tall - head * .12, tall]])
    rows = len(y)
    t = np.clip(y / (tall - head), 0, 1)
    shaft = wide / 2 * (1 + .55 * (1 - t) ** 3 - (1 - neck) * t ** 1.3)
    shaft[:-4] *= stands
    shaft[-4:] = wide / 2 * np.array([.72, 1, .97, .62]) * cap * max(neck, .55)
    # Joints have split it off along flat sides; from near, each has a point in its middle.
    a = (np.arange(6) + r.uniform(-.3, .3, 6)) * TAU / 6 + r.uniform(0, 6)
    sides, far = np.stack([np.cos(a), np.sin(a)], -1), r.uniform(.72, .98, 6)
    ring = np.array([np.linalg.solve(sides[[k, (k + 1) % 6]], far[[k, (k + 1) % 6]]) for k in range(6)])
    ring /= np.maximum(np.linalg.norm(ring, axis=1, keepdims=True) / 1.15, 1)
    if fine == 2:
        ring = np.stack([ring, (ring + np.roll(ring, -1, 0)) / 2], 1).reshape(-1, 2)
    around = len(ring)
    ring = np.stack([ring[:, 0], np.zeros(around), ring[:, 1]], -1)
    lean = r.normal(0, .035, 2)
    p = ring[None] * shaft[:, None, None]
    p[..., 1] = y[:, None]
    flat = p.reshape(-1, 3) + (at[0], 0, at[1])
    out = .085 * bed(flat[:, 1] + .9 * waves(flat, seed + 1, 4), 5) + .17 * waves(flat, seed, 3.4) + .34 * chips(flat, seed + 2, 2.6)
    out *= np.where(np.repeat(np.arange(rows), around) >= rows - 4, .55, 1)
    p = p * (1 + out.reshape(rows, around, 1) * (1, 0, 1))
    # No bed lies quite over the one below.
    beds = np.column_stack([np.zeros(rows), y, np.zeros(rows)])
    p[..., 0] += at[0] + (lean[0] * y + .10 * wide * waves(beds, seed + 3, 3.5))[:, None]
    p[..., 2] += at[1] + (lean[1] * y + .10 * wide * waves(beds, seed + 4, 3.5))[:, None]
    return loft(p, True, crease=36)


def worn(seed, tall, wide, fine, cap):
    """A chimney of the same measures as `column`, in rock that sand and rain have rounded: soft beds are necks, hard ones rings, and a boulder of the hardest lies on top."""
    if not fine:
        return column(seed, tall, wide, 0, .54, cap)
    r = np.random.default_rng(seed + 70)
    head, y, out = tall * .19, [-1.2, -.2], [1.0, 1.0]
    low, hard = 0.0, True
    while low < tall - head - .25:
        high = min(low + r.uniform(.5, 1.2) * (1 if hard else .5), tall - head - .02)
        if high > tall - head - .4:
            high = tall - head - .02
        stands = r.uniform(.98, 1.08) if hard else r.uniform(.84, .91)
        for t, k in ((.14, .98), (.84, 1.0)) if fine == 2 else ((.5, 1),):
            y.append(low + (high - low) * t)
            out.append(stands * k)
        low, hard = high, not hard
    y, out = np.array(y), np.array(out)
    t = np.clip(y / (tall - head), 0, 1)
    reach = wide / 2 * (1 + .62 * (1 - t) ** 3 - .32 * t ** 1.2) * out
    over = ((0, .80), (.08, 1.0), (.34, 1.10), (.62, 1.04), (.86, .78), (1, .30)) if fine == 2 else ((.05, .8), (.4, 1.08), (.95, .6))
    y = np.append(y, [tall - head + head * h for h, _ in over])
    reach = np.append(reach, [wide / 2 * .64 * cap * k for _, k in over])
    around = (0, 8, 13)[fine]
    a = np.arange(around) * TAU / around
    p = np.stack([np.cos(a)[None] * reach[:, None], np.broadcast_to(y[:, None], (len(y), around)), np.sin(a)[None] * reach[:, None]], -1)
    flat = p.reshape(-1, 3)
    lumps = 1 + .13 * waves(flat, seed, 3.0) + .26 * chips(flat * (1, .5, 1), seed + 2, 2.2)
    p = p * (1 + (lumps.reshape(len(y), around, 1) - 1) * (1, 0, 1))
    lean = np.column_stack([np.zeros_like(y), y, np.zeros_like(y)])
    p[..., 0] += (.10 * waves(lean, seed + 3, 5) * wide)[:, None]
    p[..., 2] += (.10 * waves(lean, seed + 4, 5) * wide)[:, None]
    return loft(p, True, crease=48)


def column_bodies(parts, name):
    """Three convex pieces for each chimney: foot, shaft and cap."""
    out = []
    for i, s in enumerate(parts):
        rings = s.p[:8 * 6].reshape(8, 6, 3)
        for k, (a, b) in enumerate(((0, 3), (2, 5), (4, 8))):
            out.append(hull(f'{name}{i}{k}', loft(rings[a:b], True)))
    return out


def opening(fine, seed, inner, outer, deep, lean=0.0, ragged=1.0):
    """A wall with a hole worn through it: `inner` and `outer` are half width and height, `deep` its thickness."""
    def form(along, side):
        """The worn wall before it broke: rings of points around it, and for each which way is out."""
        t = spread(along)
        a = math.pi * t
        up, out = np.sin(a), -np.cos(a)
        low = -1.6 * (1 - smoothly(up, 0, .05))
        hole = np.stack([out * inner[0] * (1 - .10 * up ** 4), inner[1] * up ** .62 + low, 0 * a], -1)
        crown = 1 + ragged * (.13 * np.sin(t * 9 + seed) + .08 * np.sin(t * 17 + 2 * seed)) * smoothly(up, .3, .6)
        edge = np.stack([np.sign(out) * np.abs(out) ** .5 * outer[0], outer[1] * up ** .5 * crown + low, 0 * a], -1)
        across = np.linspace(0, 1, side + 2)
        rings = []
        for front in (1, -1):
            w = across if front > 0 else across[::-1]
            face = hole[:, None] + (edge - hole)[:, None] * w[None, :, None]
            # Worn thin at the top, thick at its feet, round at all edges.
            thick = deep / 2 * (1 + .75 * np.clip(1 - face[..., 1] / outer[1], 0, 1) ** 2) * np.sqrt(np.maximum(1 - np.abs(2 * w - 1) ** 3.2, .16))
            face[..., 2] = front * thick + lean * face[..., 1]
            rings.append(face)
        p = np.concatenate(rings, 1)
        away = p - p.mean(1, keepdims=True)
        away[..., 1] *= .3
        return p, unit(away)

    def spread(along):
        """The finer forms have more rings in their feet, which rise steeply."""
        u = np.linspace(-1, 1, along)
        return (1 + np.sign(u) * (1 - (1 - np.abs(u)) ** (1.5 if along > 9 else 1))) / 2

    # What broke off is the same for all forms and for the collider: the finer ones only lead softly from one point to the next.
    p, away = form(9, 1)
    flat = p.reshape(-1, 3)
    rough = .42 * bed(flat[:, 1] + .3 * waves(flat, seed + 1, 11), 5) + .9 * waves(flat, seed + 3, 8) + .5 * waves(flat, seed + 4, 3.5) + 1.5 * chips(flat, seed + 2, 4.2)
    rough = rough.reshape(9, 6)
    if fine:
        along, side = ((20, 2), (46, 7))[fine - 1]
        p, away = form(along, side)
        rough = np.hstack([RectBivariateSpline(np.linspace(0, 1, 9), np.linspace(0, 1, 3), part, kx=3, ky=2)(spread(along), np.linspace(0, 1, side + 2)) for part in (rough[:, :3], rough[:, 3:])])
    if fine == 2:
        # The middle form throws the shadow: where it stood out of this one, it would darken its sunny side.
        flat = p.reshape(-1, 3)
        rough += (.2 * bed(flat[:, 1] + .3 * waves(flat, seed + 1, 11), 5) + .5 * chips(flat, seed + 5, 6) + .42).reshape(rough.shape)
    return loft(p + away * rough[..., None] * min(1, deep / 6), True, crease=60)


def opening_bodies(s, name):
    """A convex piece for each stretch of the arch."""
    rings = s.p[:9 * 6].reshape(9, 6, 3)
    return [hull(f'{name}{i}', loft(rings[i:i + 2], True)) for i in range(8)]


def fin(seed, count, fine):
    """Chimneys in a row that still share a foot. They stand on slopes, and reach down to where these end."""
    r = np.random.default_rng(seed)
    out, x = [], 0.0
    for i in range(count):
        tall, wide = r.uniform(.62, 1.12) * 10, r.uniform(2.2, 3.4)
        out.append(column(seed * 10 + i, tall, wide, fine, r.uniform(.42, .62), r.uniform(1.1, 1.45), (x, r.normal(0, .5)), 3.4))
        x += wide * r.uniform(.78, .98)
    return [s.move(-x / 2, 0, 0) for s in out]


def balanced(fine):
    """A boulder on a foot that is too thin for it."""
    foot = column(71, 4.2, 2.7, fine, .42, .9)
    points, faces = rocks.globe(3 if fine == 2 else 2 if fine else 1)
    stone = Shape(rocks.carve(points, 77, 15, (5.4, 4.4, 4.6), .035, .02 * (fine == 2)), faces, crease=34).solid().move(.35, 5.9, .1)
    return [foot, stone]


def deepest(normals, far):
    """The point that lies farthest behind the nearest of the given planes."""
    return linprog((0, 0, 0, -1), np.column_stack([normals, np.ones(len(normals))]), far, bounds=[(None, None)] * 3 + [(0, None)]).x[:3]


def bedded(s, metres, start):
    """Like `clothe`, for a piece that will be turned with its beds: they run round its sides, and its top is what one of them looks like from above. `start` is the first bed's place in the picture."""
    corner = s.f.reshape(-1)
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    n = unit(np.cross(b - a, c - a)).repeat(3, 0)
    up = np.where(np.abs(n[:, 1:2]) > .75, (.14, .62, .55), (0, 1, 0))
    t = s.copy()
    t.p, t.c, t.n = s.p[corner], s.c[corner], s.corners()
    t.uv = np.stack([(t.p * unit(np.cross(up, n))).sum(1), start * metres + (t.p * up).sum(1)], -1) / metres
    t.f = np.arange(len(corner)).reshape(-1, 3)
    return t


def cut(r, fine):
    """The planes along which a block broke off, none quite square to the next, and lost its corners since; and how it lies: two angles, and where in the picture its first bed is."""
    sides = np.vstack([np.eye(3), -np.eye(3)]) + r.normal(0, .16, (6, 3))
    corners = np.array([(x, y, z) for x in (-1, 1) for y in (-1, 1) for z in (-1, 1)]) + r.normal(0, .4, (8, 3))
    splits = r.normal(0, 1, (6, 3))
    off, far, lies = [sides], [r.uniform(.82, 1.04, 6)], None
    # The finer forms have lost more corners, but lie as the coarse one does, which is solid.
    for some, least in ((corners[:4], .70), (corners[4:] if fine else (), .70), (splits[:3 * fine], .88)):
        if len(some):
            reach = rocks.hewn(unit(np.vstack(off)), np.concatenate(far), (0, 0, 0)).p @ unit(some).T
            off.append(some)
            far.append(reach.max(0) * r.uniform(least, .97, len(some)))
        lies = lies or (r.uniform(-14, 14), r.uniform(-12, 12), r.uniform())
    return unit(np.vstack(off)), np.concatenate(far), lies


def block(fine, seed, size, beds, metres):
    """A piece of some hard beds. From near its soft beds are worn back."""
    r = np.random.default_rng(seed)
    off, far, lies = cut(r, fine)
    whole = rocks.hewn(off, far, (0, 0, 0), crease=18)
    if fine == 2 and beds > 1:
        low, high = whole.p[:, 1].min(), whole.p[:, 1].max()
        thick = np.cumsum(np.append(0, r.uniform(.5, 1.5, beds)))
        edges = low + (high - low) * thick / thick[-1]
        edges[[0, -1]] += (-.1, .1)
        parts = []
        for k in range(beds):
            worn = r.uniform(.04, .09) if k % 2 == beds % 2 else r.uniform(0, .02)
            planes = np.vstack([off, (0, 1, 0), (0, -1, 0)])
            reach = np.concatenate([far * (1 - worn * (np.abs(off[:, 1]) < .5)), [edges[k + 1] + .01, .01 - edges[k]]])
            parts.append(rocks.hewn(planes, reach, deepest(planes, reach), crease=18))
        whole = sum(parts, Shape())
    turned = bedded(whole.scale(*np.array(size) / 2), metres, lies[2])
    return [turned.turn('z', lies[0]).turn('x', lies[1]).move(0, size[1] * .30, 0)]


def rubble(fine):
    """What crumbles off a wall and lies at its foot, too low to stop a wheel. From afar nobody sees it."""
    out = []
    for k in range((0, 3, 8)[fine]):
        r = np.random.default_rng(900 + k)
        n = unit(np.vstack([np.eye(3), -np.eye(3)]) + r.normal(0, .24, (6, 3)))
        corners = unit(r.normal(0, 1, (2, 3)) + (0, .6, 0))
        size, a, far = (.13 + .30 * r.uniform() ** 1.6) * (1 + .6 * (k < 2)), r.uniform(0, TAU), r.uniform(0, 1) ** .7 * 1.7
        # They reach down far enough to stand in the ground where it falls away.
        stone = rocks.hewn(np.vstack([n, corners]), np.append(r.uniform(.7, 1, 6) * (1, 1, 1, 1, 1.7, 1), r.uniform(.85, 1, 2)), (0, 0, 0), crease=18)
        out.append(bedded(stone.scale(size * r.uniform(.8, 1.2), size * r.uniform(.75, 1.05), size * .9), 2, r.uniform()).turn('y', r.uniform(0, 360)).turn('z', r.uniform(-16, 16)).move(far * np.cos(a), size * .12, far * np.sin(a)))
    return sum(out, Shape()).make('StoneVarnished')


TOWERS = {
    'ChimneyTall': lambda fine: [column(41, 13.5, 3.4, fine, .46, 1.5)],
    'Chimney': lambda fine: [column(43, 8.6, 2.7, fine, .55, 1.35)],
    'ChimneyPair': lambda fine: [column(45, 10.2, 3.0, fine, .50, 1.3, (-1.1, 0)), column(46, 7.4, 2.6, fine, .52, 1.5, (1.5, .4))],
    'ChimneySmall': lambda fine: [column(48, 4.3, 2.0, fine, .60, 1.3)],
    'ChimneyRow': lambda fine: fin(5, 5, fine),
    'HoodooRed': lambda fine: [worn(47, 7.8, 2.7, fine, 1.3)],
}
ARCHES = {
    'Window': lambda fine: opening(fine, 51, (8.2, 9.6), (21, 16.5), 6.2),
    'ArchSlim': lambda fine: opening(fine, 55, (9.5, 10.2), (13.5, 13.6), 4.2, ragged=.5),
    'ArchRed': lambda fine: opening(fine, 63, (6.5, 7.2), (11.0, 10.8), 4.6, ragged=.45),
    'BridgeRock': lambda fine: opening(fine, 58, (10.5, 5.6), (14.5, 8.4), 5.0, ragged=.3),
}


# Seed, size, beds, and metres that the picture covers.
BLOCKS = {'BlockSmall': (81, (1.2, .8, 1.0), 1, 3), 'Block': (82, (2.4, 1.7, 2.1), 3, 4.5), 'BlockLarge': (84, (5.4, 4.2, 4.4), 5, 7), 'BlockFlat': (86, (4.6, 1.2, 3.4), 2, 7)}
ROUND = {'HoodooRed'}


def finish(parts, fine, size, clothed=False):
    s = sum(parts, Shape()).make('StoneLayered')
    s = shade(s, 24, size * .35, ground=0, floor=.5, dirt=.2) if fine else s
    return s if clothed else clothe(s)


def main():
    for name, build in {**TOWERS, **ARCHES, 'BalancedRock': balanced, **{name: (lambda fine, v=values: block(fine, *v)) for name, values in BLOCKS.items()}}.items():
        parts = [build(fine) for fine in (2, 1, 0)]
        parts = [p if isinstance(p, list) else [p] for p in parts]
        size = np.ptp(sum(parts[0], Shape()).p, axis=0)
        text = None
        if name in TOWERS:
            bodies = column_bodies(parts[2], name)
        elif name in ARCHES:
            bodies = opening_bodies(parts[2][0], name)
        elif name in BLOCKS:
            bodies = [hull(name, parts[2][0])]
            if max(size) < 2:
                text = f'[.]\nPhysicalTree.isRock = true\n\n[Rock]\nDestructibleTree.scaleMult = {size[0] / 2:.2g}'
        else:
            bodies = column_bodies(parts[2][:1], name) + [hull('Stone', parts[2][1])]
        shapes = [finish(p, fine, size.max(), name in BLOCKS or name in ROUND) for p, fine in zip(parts, (2, 1, 0))]
        shapes = [wrapped(s) for s in shapes] if name in ROUND else shapes
        save(f'Nature/{name}', levels('Rock', shapes, bodies), text)
        print(f'Nature/{name}: {" ".join(str(s.triangles) for s in shapes)}  ' + ' x '.join(f'{v:.1f}' for v in size) + ' m')
    looks = [rubble(fine) for fine in (2, 1, 0)]
    save('Nature/RubbleRed', levels('Plant', looks))
    print(f'Nature/RubbleRed: {" ".join(str(s.triangles) for s in looks)}  ' + ' x '.join(f'{v:.1f}' for v in np.ptp(looks[0].p, axis=0)) + ' m')


if __name__ == '__main__':
    main()
