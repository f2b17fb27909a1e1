"""Cliffs in pieces that stand side by side along a slope: limestone in ledges, a quarry's straight walls, pillars of ice and of dark rock.

    blender -b --factory-startup -P art/nature/cliffs.py
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, grid, hull, levels, loft, save, shade
import frozen
import rocks
from towers import chips, waves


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
        edges = np.cumsum(np.concatenate([[0], r.uniform(1.5, 3.6, 12)]))
        edges = edges[edges < long - 1.2]
        edges = np.append(edges, long) - long / 2
        out = r.choice([0, 0, .12, .3, .75, 1.3], len(edges) - 1) + .42 * i + r.uniform(-.05, .05, len(edges) - 1)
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
            s = s + Shape(p, [(0, 1, 3), (0, 3, 2), (1, 5, 7), (1, 7, 3), (0, 4, 5), (0, 5, 1), (2, 3, 7), (2, 7, 6)][:8 if fine else 4], 'StonePale', crease=20)
    a, b, c = s.p[s.f[0]]
    return s if np.cross(b - a, c - a)[2] < 0 else s.flip()


def front(seed, long, high, deep, material, fine):
    """A wall that looks to -z, as of a glacier or a peak: pillars with clefts between them, no two as high. Its ends turn back into what is behind."""
    r = np.random.default_rng(seed)
    count = round(long / 2.5)
    edges = np.concatenate([[0], np.cumsum(r.uniform(.4, 1.8, count))])
    edges = (edges / edges[-1] - .5) * long
    out, crown, cleft = r.uniform(-1.3, 1.3, count), high * (1 - r.uniform(0, .24, count)), r.uniform(.2, 2.6, count)
    if material == 'StonePeak':                            # a buttress runs out into a point
        crown *= 1 - .62 * np.abs((edges[:-1] + edges[1:]) / long - r.uniform(-.3, .3)) ** 1.2
    # From a height on, what stood before them has fallen.
    broken_at, gone = high * r.uniform(.25, .8, count), r.uniform(0, 2.0, count)
    step = (3, 1, 1)[fine]
    x, column, back = [], [], []
    for j in range(0, count, step):
        a, b = edges[j], edges[min(j + step, count)]
        for part, deeper in ((.06, .3), (.38, -.3), (.74, .1), (.97, cleft[j])) if fine == 2 else ((.1, 0), (.95, cleft[j])) if fine else ((0, 0),):
            x.append(a + part * (b - a))
            column.append(j)
            back.append(deeper)
    x, column, back = np.array(x), np.array(column), np.array(back)
    line = out[column] + deep * np.abs(2 * x / long) ** 3.5

    def row(y):
        up = np.minimum(y, crown[column] - .5 * np.maximum(back, 0))
        fallen = gone[column] * np.clip((up - broken_at[column]) / 1.2, 0, 1)
        return np.column_stack([x + .05 * up * np.sin(column * 2.3), up, line + back * np.clip(up / high * 1.6, .15, 1) + fallen + 1.6 * np.maximum(up, 0) / high])
    rows = [row(y) for y in (-2.0, *np.linspace(.08, .97, (1, 5, 11)[fine]) * high, high)]
    last = rows[-1]
    rows += [last + (0, .25, 1.2), last + (0, .1, 4.0), last + (0, -4.5, 5.5)] if fine else [last + (0, -4, 5)]
    p = np.array(rows)
    flat = p.reshape(-1, 3)
    rough = 1.1 * chips(flat, seed, 5.5) + .35 * waves(flat, seed + 1, 4.0)
    s = grid((flat + rough[:, None] * (.35, .25, 1.3) * (fine > 0)).reshape(p.shape), material=material, crease=30)
    a, b, c = s.p[s.f[0]]
    return s if np.cross(b - a, c - a)[2] < 0 else s.flip()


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
        finish(name, [rocks.texture(shade(s, 20, 2.0, ground=None, floor=.4, dirt=.2) if fine else s, 7.0) for s, fine in zip(forms, (2, 1, 0))], long, high, deep, .4)
    for name, (seed, long, high, deep, material) in FRONTS.items():
        looks = []
        for fine in (2, 1, 0):
            s = front(seed, long, high, deep, material, fine)
            # Snow on top, but for the far form: of one material, that costs next to nothing.
            rest, snow = frozen.capped(s, .12, .62 if material == 'StoneIce' else .45, fine == 2) if fine else (s, Shape())
            looks.append(frozen.clothe((shade(rest, 20, 4, ground=None, floor=.5, dirt=.1) if fine else rest, snow), 12))
        finish(name, looks, long, high, deep, 2)
