"""What grows and lies beside a river in autumn: golden and red crowns, tawny grass, stones that water has rounded, driftwood, broken columns of basalt.

    /usr/bin/python3 art/nature/autumn.py               # the painted leaves
    blender -b --factory-startup -P art/nature/autumn.py    # the models, then their pictures for the distance
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
import foliage
import glb
import plants
import shape

for name in ('FoliageAutumn', 'FoliageAutumnFar'):
    shape.MATERIALS[name] = glb.material(name, (1, 1, 1, 1), 0, .85, double=True)
shape.MATERIALS['StoneRiver'] = glb.material('StoneRiver', (1, 1, 1, 1), 0, .8)
shape.MATERIALS['StoneBasalt'] = glb.material('StoneBasalt', (1, 1, 1, 1), 0, .85)
COLUMNS, ROWS = 4, 2                # pictures in Nature/autumnfar
# For each painted field its leaves' darker and its lighter colour.
TURNED = {'spruce': ((.54, .34, .06), (.93, .70, .22)), 'broad': ((.54, .25, .07), (.92, .60, .20)), 'birch': ((.66, .44, .09), (.94, .77, .30)), 'sage': ((.34, .08, .07), (.70, .25, .15)),
          'fern': ((.42, .24, .08), (.74, .48, .18)), 'grass': ((.44, .32, .13), (.84, .68, .36)), 'reed': ((.40, .30, .14), (.78, .64, .36))}


def turn_leaves():
    """The same twigs as in summer, in other colours: no two leaves turn alike."""
    from PIL import Image
    whole = np.asarray(Image.open(os.path.join(foliage.OUT, 'foliage.webp')).convert('RGBA')).astype(np.float32) / 255
    side = whole.shape[0] // 4
    out = whole.copy()
    rng = np.random.default_rng(77)
    for name, (dark, light) in TURNED.items():
        i = plants.FIELDS.index(name)
        box = np.s_[i // 4 * side:(i // 4 + 1) * side, i % 4 * side:(i % 4 + 1) * side]
        part = whole[box]
        r, g, b = part[..., 0], part[..., 1], part[..., 2]
        leaf = np.clip((g - np.maximum(r * .97, b)) * 14 + .3, 0, 1)
        tone = part[..., :3] @ (.3, .59, .11)
        some = part[..., 3] > .5
        low, high = np.percentile(tone[some], (5, 96))
        t = np.clip((tone - low) / (high - low), 0, 1)
        patches = foliage.noise(rng, 9, 9, side) - .5
        colour = np.array(dark) + (np.array(light) - np.array(dark)) * np.clip(t + .7 * patches, 0, 1.1)[..., None]
        colour *= (.45 + .75 * t)[..., None]
        out[box][..., :3] = part[..., :3] + (colour - part[..., :3]) * leaf[..., None]
    foliage.write(os.path.join(foliage.OUT, 'autumn.webp'), np.clip(out, 0, 1))


def pebble():
    """Granite that a river has polished: crystals of feldspar, quartz and mica, all of it in one even tone from afar, with a few straight veins."""
    sys.path.insert(0, os.path.join(HERE, '..', 'textures'))
    import relief
    n, rng = relief.N, np.random.default_rng(78)
    y, x = np.mgrid[0:n, 0:n].astype(np.float32)
    _, crystal, seeds = relief.cells(rng, 90_000, near=1)
    minerals = np.array([(.53, .525, .515)] * 11 + [(.44, .45, .46)] * 6 + [(.27, .275, .285)] * 3) * .94
    tones = minerals[rng.integers(len(minerals), size=len(seeds))] * rng.uniform(.88, 1.12, (len(seeds), 1))
    image = np.ones((n, n, 4), np.float32)
    image[..., :3] = tones[crystal.reshape(n, n)]
    image[..., :3] *= (1 + .035 * relief.noise(rng, 2, 12) + .045 * relief.noise(rng, 12, 90) + .05 * relief.noise(rng, 90, 500, .3))[..., None]
    # Veins close at the picture's borders, as they climb by whole numbers of it.
    for right, up, wide in ((1, 2, 7), (-2, 1, 4), (3, 1, 3)):
        across = ((right * x + up * y) / n + rng.random() + .012 * relief.noise(rng, 1, 9, 1.4)) % 1 - .5
        vein = relief.smooth(wide, wide * .5, np.abs(across) * n / np.hypot(right, up)) * relief.smooth(-.2, .9, relief.noise(rng, 1, 5))
        image[..., :3] += (np.array((.66, .655, .64)) - image[..., :3]) * .65 * vein[..., None]
    pits = relief.smooth(1.7, 2.6, relief.noise(rng, 40, 240, .4))
    image[..., :3] *= 1 - .45 * pits[..., None]
    foliage.write(os.path.join(foliage.OUT, 'riverstone.webp'), image.reshape(n // 2, 2, n // 2, 2, 4).mean((1, 3)), 72)


def aspen(seed, tall, fine):
    """A slim white stem, bare below, with a narrow crown of small leaves."""
    return plants.leafy(seed, tall, fine, 'birch', 'birchbark', 16, .40, .135 * tall, .092 * tall, .46, 1.2, .015, 1.35)


TREES = {
    'Aspen': (lambda f: aspen(61, 13, f), (.16, 12)),
    'AspenYoung': (lambda f: aspen(62, 6.5, f), (.09, 6)),
    'Cottonwood': (lambda f: plants.leafy(63, 16.5, f, 'broad', 'bark', 20, .24, 5.6, 2.35, 1.05, 1.25, .05, .74), (.52, 12)),
    'Larch': (lambda f: plants.spruce(64, 16, 2.8, .17, 24, .45, .80, .28, bare=4), (.28, 15)),
    'LarchYoung': (lambda f: plants.spruce(65, 6.5, 1.6, .09, 16, .40, .80, .25), (.12, 6)),
    'Dogwood': (lambda f: plants.shrub(66, 'sage', 1.8, 7, f), None),
    'WillowGold': (lambda f: plants.shrub(67, 'birch', 2.9, 8, f), None),
}
GROUND = {'TawnyGrass': ('grass', 1.5, .85, 4), 'Cattail': ('reed', 1.1, 1.8, 3), 'Bracken': ('fern', 1.2, .8, 3)}


def autumnal(s):
    for old, new in (('Foliage', 'FoliageAutumn'), ('FoliageFar', 'FoliageAutumnFar')):
        s.m[s.m == old] = new
    return s


def grow():
    for i, (name, (build, trunk)) in enumerate(TREES.items()):
        near = build(True)
        near.shape.c[:, :3] = near.shape.c[:, :3].clip(0, 1)
        last = plants.far(i, near, COLUMNS, ROWS)
        mid = last if trunk else build(False).shape
        mid.c[:, :3] = mid.c[:, :3].clip(0, 1)
        children = [shape.hull('Trunk', shape.lathe([(trunk[0], -.2), (trunk[0] * .5, trunk[1] * .8)], 6, 'y'))] if trunk else []
        text = f'[.]\nPhysicalTree.isRock = false\n\n[Tree]\nDestructibleTree.scaleMult = {trunk[1] / 10:g}' if trunk else None
        shape.save(f'Nature/{name}', shape.levels('Tree' if trunk else 'Plant', [autumnal(s.copy()) for s in (near.shape, mid, last)], children), text)
        size = np.ptp(near.shape.p, axis=0)
        print(f'Nature/{name}: {near.shape.triangles} {mid.triangles} {last.triangles}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m')
    for k, (name, (picture, wide, tall, count)) in enumerate(GROUND.items()):
        near, mid, last = (autumnal(plants.bush(90 + k, picture, wide, tall, n, True).shape) for n in (count, 2, 1))
        shape.save(f'Nature/{name}', shape.levels('Plant', [near, mid, last]))
        print(f'Nature/{name}: {near.triangles} {mid.triangles} {last.triangles}  {wide:.1f} x {tall:.1f} m')


def stones():
    import rocks
    # name: seed, size in metres; water leaves no edges.
    for name, seed, size in (('RiverRock', 71, (2.3, 1.5, 1.9)), ('RiverStone', 72, (1.1, .7, .9)), ('RiverPebble', 73, (.5, .3, .42)), ('RiverBoulder', 74, (4.2, 3.0, 3.6))):
        forms = []
        for fine in (2, 1, 0):
            p, f = rocks.globe((fine if size[0] < 1.5 else fine + 1) if fine else 0 if size[0] < 1.5 else 1)
            soft = p * (1 + .15 * np.sin(p @ (2.1, 1.3, .4) + seed) + .12 * np.sin(p @ (-1.2, 2.2, 2.9) + 2 * seed) + .05 * np.sin(p @ (4.2, -3.1, 3.9)) + .02 * np.sin(p @ (9.2, 5.1, -7.9)))[:, None]
            s = shape.Shape(np.sign(soft) * np.abs(soft) ** .92 * np.array(size) / 2, f).move(0, size[1] * .28, 0).solid().make('StoneRiver')
            s.k[:] = math.cos(math.radians(70))
            forms.append(rocks.texture(shape.shade(s, 18, size[0] * .5, ground=0, floor=.3, dirt=.1) if fine else s, 2.4 if size[0] > 1.5 else 1.3))
        p, f = rocks.globe(1)
        body = shape.hull('Rock', shape.Shape(p * np.array(size) / 2 * .97, f).move(0, size[1] * .28, 0))
        text = f'[.]\nPhysicalTree.isRock = true\n\n[Rock]\nDestructibleTree.scaleMult = {size[0] / 2:g}' if size[0] < 2.5 else None
        shape.save(f'Nature/{name}', shape.levels('Rock', forms, [body]), text)
        print(f'Nature/{name}: {" ".join(str(s.triangles) for s in forms)}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m')


def column(r, wide, tall, fine):
    """One piece with five to seven sides. Frost has broken its top off at a slant and chipped the edge."""
    sides = r.choice((5, 6, 6, 7))
    a = np.arange(sides) * shape.TAU / sides + r.uniform(-.2, .2, sides)
    k = wide / 2 * r.uniform(.86, 1.1, sides)
    ring = np.stack([np.cos(a) * k, 0 * a, np.sin(a) * k], -1)
    lean, chip, aside = r.uniform(-.32, .32, 2), r.uniform(.04, .34, sides) * wide, r.uniform(-.08, .08, 2) * wide
    slant = lambda ring: np.stack([0 * a, ring[:, 0] * lean[0] + ring[:, 2] * lean[1], 0 * a], -1)  # noqa: E731
    inner = ring * (1 - chip / wide * .9)[:, None] + (aside[0], 0, aside[1])
    top = inner + slant(inner) + (0, tall, 0)
    if not fine:
        return shape.loft([ring, ring + slant(ring) + (0, tall - .06, 0)], material='StoneBasalt', crease=25).solid()
    shoulder = ring + slant(ring) + np.stack([0 * a, tall - chip, 0 * a], -1)
    return shape.loft([ring, shoulder, top], material='StoneBasalt', crease=25).solid()


def columns():
    """Basalt that cooled in columns: a broken stand of them, a heap of fallen ones, and a single piece."""
    import rocks
    for name, seed in (('ColumnsStanding', 81), ('ColumnsFallen', 82), ('ColumnBlock', 83)):
        forms = []
        for fine in (True, False):
            r = np.random.default_rng(seed)
            parts = []
            if name == 'ColumnsStanding':
                for q in range(-3, 4):
                    for w in range(-3, 4):
                        px, pz = (q + w / 2) * .98 + r.uniform(-.07, .07), w * .85 + r.uniform(-.07, .07)
                        away = math.hypot(px * .85, pz * 1.1 + .4)
                        # Some stand alone above the others, and some broke off near the ground.
                        tall = max(4.1 - .95 * away + r.normal(0, .85), .25 + .4 * r.random()) + .9
                        if away < 2.7:
                            parts.append(column(r, r.uniform(.92, 1.2), tall, fine).move(px, -.9, pz))
                for k in range(7):
                    turn, away = r.uniform(0, shape.TAU), r.uniform(2.2, 2.7)
                    parts.append(column(r, r.uniform(.45, .9), r.uniform(.5, 1.3), fine).turn('z', 90 + r.uniform(-25, 25)).turn('y', r.uniform(0, 360)).move(away * math.cos(turn), .12, away * math.sin(turn)))
            elif name == 'ColumnsFallen':
                for k in range(8):
                    parts.append(column(r, r.uniform(.6, 1.1), r.uniform(.9, 3.6), fine).turn('z', 90 + r.uniform(-16, 16)).turn('y', r.uniform(-42, 42)).move(1.6 + r.uniform(-.7, .7), .2 + .5 * (k > 3), (k % 4 - 1.5) * .95 + .4 * (k > 3)))
            else:
                parts.append(column(r, .95, 1.5, fine).turn('z', 84).move(.75, .3, 0))
            forms.append(parts)
        near, far = (sum(parts, shape.Shape()) for parts in forms)
        size = np.ptp(near.p, axis=0)
        near, far = rocks.texture(shape.shade(near, 18, 1.4, ground=0, floor=.25, dirt=.2), 2.6), rocks.texture(far, 2.6)
        shape.save(f'Nature/{name}', shape.levels('Rock', [near, far], [shape.hull(f'{i}', p) for i, p in enumerate(forms[1])]), '[.]\nPhysicalTree.isRock = true\n\n[Rock]\nDestructibleTree.scaleMult = .8' if name == 'ColumnBlock' else None)
        print(f'Nature/{name}: {near.triangles} {far.triangles}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m')


def driftwood():
    """Trunks that floods have stripped, with the stumps of their roots."""
    for name, long, thick, seed in (('Driftwood', 8.5, .42, 85), ('DriftwoodSmall', 4.2, .2, 86)):
        forms = []
        for sides in (10, 6, 4):
            r = np.random.default_rng(seed)
            q = plants.Plant(seed)
            path = [(t * long - long / 2, thick * (.75 + .25 * math.sin(t * 5)), .05 * long * math.sin(t * 3.3)) for t in (0, .25, .5, .75, 1)]
            q.wood(path, np.array([1, .86, .74, .6, .42]) * thick, sides, 'deadbark', 3, 1)
            for k in range(7 if sides > 4 else 3):
                a = k * 2.4 + r.uniform(-.3, .3)
                out = np.array((-.45 - .4 * r.random(), math.cos(a), math.sin(a)))
                foot = np.array(path[0])
                q.wood([foot, foot + out * thick * 1.9, foot + out * thick * 3.4 + r.normal(0, .12, 3)], np.array([.42, .25, .05]) * thick, max(sides - 5, 3), 'deadbark', 2, 1)
            for k in range(3 if sides > 4 else 0):
                foot, a = np.array(path[1 + k]), r.uniform(.3, 2.8)
                q.wood([foot, foot + np.array((.3, math.sin(a), math.cos(a))) * thick * r.uniform(2.4, 4.5)], np.array([.3, .05]) * thick, 4, 'deadbark', 2, 1)
            q.shape.c[:, 2] = 0
            forms.append(q.shape)
        p = np.array([(t * long - long / 2, thick * .8 + v * thick * .75, w * thick * .75) for t in (0, 1) for v in (-1, 1) for w in (-1, 1)])
        body = shape.box((long, thick * 1.7, thick * 1.8), (0, thick * .85, 0))
        shape.save(f'Nature/{name}', shape.levels('Wood', forms, [shape.hull('Log', body)]))
        print(f'Nature/{name}: {" ".join(str(s.triangles) for s in forms)}  {long:.1f} m')


if __name__ == '__main__':
    if 'bpy' in sys.modules:
        grow()
        stones()
        columns()
        driftwood()
        import far
        far.take({name: build for name, (build, _) in TREES.items()}, COLUMNS, ROWS, 'autumnfar.webp')
    else:
        turn_leaves()
        pebble()
