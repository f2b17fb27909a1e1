"""Cliffs in pieces that stand side by side along a slope: limestone in ledges, a quarry's straight walls, pillars of ice and of dark rock.

    blender -b --factory-startup -P art/nature/cliffs.py
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, grid, hull, levels, loft, save, shade, unit
import glb
import shape
import frozen
import rocks
from towers import waves

shape.MATERIALS['StoneQuarried'] = glb.material('StoneQuarried', (1, 1, 1, 1), 0, .9)


def cliff(seed, long, high, deep, fine, ledges, rough, foot=1.6):
    """A wall that looks to -z: beds of blocks, each worn back to another depth. It sinks into the hill at both ends."""
    r = np.random.default_rng(seed)
    blocks, beds = max(6, round(long / .8)), max(4, round(high / .85))
    edges = np.concatenate([[0], np.cumsum(r.uniform(.4, 1.7, blocks))])
    edges = (edges / edges[-1] - .5) * long
    rise = np.concatenate([[0], np.cumsum(r.uniform(.4, 1.7, beds))])
    rise = rise / rise[-1] * high
    # Neighbours in a bed often broke off together; hard beds stand out over soft ones.
    stands = np.empty((beds, blocks))
    for i in range(beds):
        j = 0
        while j < blocks:
            n = int(r.integers(1, 5))
            stands[i, j:j + n] = r.uniform(-1, 1)
            j += n
    stands = rough * (.6 * stands + .8 * r.uniform(-1, 1, (beds, 1)))
    step = {2: 1, 1: 2, 0: 3}[fine]
    x, owner = [], []
    for j in range(0, blocks, step):
        a, b = edges[j], edges[min(j + step, blocks)]
        x += [a + .04, b - .04] if fine == 2 else [a] if not fine else [a, b - .3]
        owner += [j, j] if fine else [j]
    x, owner = np.array(x), np.array(owner)
    t = 2 * x / long
    # Its outline: bays and noses along it, and a crown that falls off to both sides.
    line = deep * np.abs(t) ** 3 + .55 * np.sin(t * 3.1 + seed) * (1 - np.abs(t)) + .25 * np.sin(t * 8 + 2 * seed)
    crown = high * (1 - .34 * np.abs(t) ** 2.2 + .05 * np.sin(t * 7 + seed))

    def row(y, i, back=0.0):
        y = np.minimum(y, crown)
        return np.column_stack([x, y, line + stands[min(i, beds - 1), owner] + ledges * (np.maximum(y, 0) / high) ** 1.3 + back])
    lines = [row(np.full(len(x), -foot), 0, -.2)]
    for i in range(0, beds, step):
        low, top = rise[i], rise[min(i + step, beds)]
        lines += [row(np.full(len(x), y), i) for y in ((low + .05, top - .05) if fine == 2 else (top,))]
    last = lines[-1]
    lines.append(np.column_stack([x, last[:, 1] + .16, last[:, 2] + .5]))
    lines.append(np.column_stack([x, last[:, 1] - .1, last[:, 2] + 1.8]))
    lines.append(np.column_stack([x, last[:, 1] - 2.6, last[:, 2] + 2.6]))
    p = np.array(lines)
    flat = p.reshape(-1, 3)
    worn = waves(flat, seed, 2.6)[:, None] * (.16, .10, .20) + waves(flat, seed + 1, .9)[:, None] * (.05, .05, .08)
    s = grid((flat + worn * (1 if fine else 0)).reshape(p.shape), material='StonePale', crease=38)
    a, b, c = s.p[s.f[0]]
    return s if np.cross(b - a, c - a)[2] < 0 else s.flip()


def cut(seed, long, high, deep, fine):
    """What a quarry leaves, looking to -z: level beds of which whole blocks were taken, so that the rest stands with straight sides and sharp edges."""
    r = np.random.default_rng(seed)
    beds = np.concatenate([[-1.6], np.cumsum(r.uniform(.85, 1.25, 4))])
    beds[1:] *= high / beds[-1]
    s = Shape()
    for i, (low, top) in enumerate(zip(beds[:-1], beds[1:])):
        edges = np.cumsum(np.concatenate([[0], r.uniform(1.8, 5.6, 12)]))
        edges = edges[edges < long - 1.2]
        edges = np.append(edges, long) - long / 2
        out = r.choice([0, 0, .08, .2, .45, .9], len(edges) - 1) + .42 * i + r.uniform(-.05, .05, len(edges) - 1)
        gone = (i == 3) & (r.random(len(edges) - 1) < .34)
        chip = r.uniform(-.07, .07, (len(edges) - 1, 8, 3)) * (fine == 2)
        if fine < 2:                                       # seen from afar, neighbours are one
            step = 3 - fine
            edges, out, gone, chip = np.append(edges[:-1:step], edges[-1]), out[::step], gone[::step], chip[::step]
        for a, b, z, off, c in zip(edges[:-1], edges[1:], out, gone, chip):
            if off:
                continue
            bend = deep * np.abs(2 * np.array([a, b]) / long) ** 3
            p = np.array([(x, y, z + k if front else deep + 3.2) for front in (1, 0) for x, k in ((a, bend[0]), (b, bend[1])) for y in (low, top)]) + c
            # Front, top and, from near, both sides; the hill hides the rest.
            s = s + Shape(p, [(0, 1, 3), (0, 3, 2), (1, 5, 7), (1, 7, 3), (0, 4, 5), (0, 5, 1), (2, 3, 7), (2, 7, 6)][:8 if fine else 4], 'StoneQuarried', crease=20)
    a, b, c = s.p[s.f[0]]
    return s if np.cross(b - a, c - a)[2] < 0 else s.flip()


def broken(seed, at, size, fine, peak):
    """A block of ice or rock that stands at `at`, width, height and depth in metres: it came off along planes, those of a peak lean towards its point."""
    r = np.random.default_rng(seed)
    wide, tall, thick = size
    a = (np.arange(6) + r.uniform(-.45, .45, 6)) * np.pi / 3
    up = r.uniform(.10, .42, 6) * np.cos(a) ** 2 if peak else r.uniform(-.01, .2, 6)
    side = unit(np.stack([np.sin(a), up, -np.cos(a)], -1))
    on_side = np.stack([np.sin(a) * wide / 2, np.full(6, tall * .35), -np.cos(a) * thick / 2], -1)
    tilt = .95 if peak else .45
    top = unit(np.stack([r.uniform(-tilt, tilt, 3), np.ones(3), r.uniform(-tilt, tilt * .4, 3)], -1))
    on_top = np.stack([r.uniform(-.2, .2, 3) * wide, np.full(3, tall), np.zeros(3)], -1)
    n, p = np.vstack([side, top, [(0, -1, 0)]]), np.vstack([on_side, on_top, [(0, -4, 0)]])

    def cut(n, p, off, least):
        """Takes pieces off that stand out towards `off`."""
        reach = (rocks.hewn(n, (n * p).sum(1), (0, .1 * tall, 0)).p @ off.T).max(0)
        return np.vstack([n, off]), np.vstack([p, off * (reach * r.uniform(least, .97, len(off)))[:, None]])
    # Where the last pieces have fallen from its front.
    n, p = cut(n, p, unit(np.stack([r.normal(0, .8, 3), r.uniform(.2, .8, 3), np.full(3, -1.0)], -1)), .70 if peak else .82)
    if fine == 2:                                          # corners have come off
        n, p = cut(n, p, unit(np.stack([r.normal(0, 1, 5), r.uniform(.1, .9, 5), -np.abs(r.normal(0, 1, 5))], -1)), .86)
    return rocks.hewn(n, (n * p).sum(1), (0, .1 * tall, 0)).turn('x', 19 if peak else 5).move(*at)


def front(seed, long, high, deep, material, fine):
    """A wall that looks to -z, as of a glacier or a peak: wide and narrow blocks, no two as high, and pieces that lean at their feet. Its ends turn back into what is behind."""
    r = np.random.default_rng(seed)
    peak = material == 'StonePeak'
    edges = np.concatenate([[0], np.cumsum(r.uniform(.4, 2.0, round(long / 3.6)))])
    edges = (edges / edges[-1] - .5) * long
    middle, wide = (edges[1:] + edges[:-1]) / 2, np.diff(edges)
    tall = high * r.uniform(*((.62, .88) if peak else (.8, 1.1)), len(wide))
    if peak:                                               # a buttress runs out into a point
        tall *= 1 - .6 * np.abs(middle / long - r.uniform(-.25, .25)) ** 1.1
    out = r.uniform(-1.5, 1.9, len(wide)) + deep * np.abs(2 * middle / long) ** 3
    if not fine:
        x = np.linspace(edges[0], edges[-1], round(long / 5) + 1)
        foot, top = np.interp(x, middle, out), np.interp(x, middle, tall) * r.uniform(.84, 1.08, len(x))
        s = grid([np.column_stack([x, 0 * x - 2, foot]), np.column_stack([x, top, foot + top * (.33 if peak else .09)])], material=material, crease=30)
        return s if np.cross(*(s.p[s.f[0, 1:]] - s.p[s.f[0, 0]]))[2] < 0 else s.flip()
    blocks = [((x, 0, z + 4), (w * 1.25, h, 8)) for x, z, w, h in zip(middle, out, wide, tall)]
    for _ in range(len(wide) * fine // 2):                 # what has slid down before them
        x, w = r.uniform(-.42, .42) * long, r.uniform(1.6, 4.2)
        z = np.interp(x, middle, out) + r.uniform(-.6, .9)
        blocks.append(((x, 0, z + 1.5), (w, high * r.uniform(.10, .5), 4)))
    s = sum((broken(seed * 50 + k, at, size, fine, peak) for k, (at, size) in enumerate(blocks)), Shape()).make(material)
    # The hill hides their backs.
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    n = unit(np.cross(b - a, c - a))
    seen = (n[:, 2] < .45) & (n[:, 1] > -.9)
    s.f, s.m, s.k = s.f[seen], s.m[seen], s.k[seen]
    return s


CLIFFS = {
    'ScarLong': (31, 12.0, 6.2, 3.0, 1.4, .34), 'ScarShort': (33, 8.0, 4.6, 2.6, 1.1, .30), 'ScarBroken': (36, 9.5, 5.2, 3.2, 2.0, .48),
}
CUTS = {'QuarryWall': (41, 13.0, 8.3, 1.8), 'QuarryCorner': (44, 10.0, 8.3, 2.2)}
FRONTS = {'IceFront': (151, 19, 25, 5, 'StoneIce'), 'IceFrontLow': (154, 14, 17, 4, 'StoneIce'), 'PeakWall': (161, 23, 24, 6, 'StonePeak'), 'PeakRib': (165, 15, 19, 6, 'StonePeak')}


def finish(name, looks, long, high, deep, lean):
    ring = lambda y, front, wide=1.0: [(-long / 2 * wide, y, deep), (-long * .3 * wide, y, front), (long * .3 * wide, y, front), (long / 2 * wide, y, deep), (long / 2 * wide, y, deep + 1.5), (-long / 2 * wide, y, deep + 1.5)]
    body = hull('Rock', loft([ring(-1.0, .1), ring(high * .5, .1 + lean * .4), ring(high * .92, .1 + lean, .6)]))
    save(f'Cliffs/{name}', levels('Rock', looks, [body]))
    print(f'Cliffs/{name}: {" ".join(str(s.triangles) for s in looks)}  ' + ' x '.join(f'{v:.1f}' for v in np.ptp(looks[0].p, axis=0)) + ' m')


if __name__ == '__main__':
    for name, (seed, long, high, deep, ledges, rough) in CLIFFS.items():
        forms = [cliff(seed, long, high, deep, fine, ledges, rough) for fine in (2, 1, 0)]
        finish(name, [rocks.texture(shade(s, 20, 2.0, ground=None, floor=.4, dirt=.2) if fine else s, 5.2) for s, fine in zip(forms, (2, 1, 0))], long, high, deep, ledges)
    for name, (seed, long, high, deep) in CUTS.items():
        forms = [cut(seed, long, high, deep, fine) for fine in (2, 1, 0)]
        finish(name, [rocks.texture(shade(s, 20, 2.0, ground=None, floor=.4, dirt=.2) if fine else s, 13.0) for s, fine in zip(forms, (2, 1, 0))], long, high, deep, .4)
    for name, (seed, long, high, deep, material) in FRONTS.items():
        looks = []
        for fine in (2, 1, 0):
            s = front(seed, long, high, deep, material, fine)
            ice = material == 'StoneIce'
            s = shade(s, 20, 9 if ice else 5, ground=None, floor=.45 if ice else .62, dirt=.1) if fine else s
            looks.append(frozen.clothe(frozen.snowed(s, .66 if ice else .9) if fine else (s, Shape()), 21 if ice else 12))
        finish(name, looks, long, high, deep, 2)
