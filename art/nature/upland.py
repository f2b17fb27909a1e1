"""What grows on green hills: hawthorns that the wind has bent, rowans, gorse, heather, rushes and hay. Its plants have a picture of their own.

    /usr/bin/python3 art/nature/upland.py
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, TAU, hull, lathe, save, unit
import glb
import plants
import shape
import trees

FIELDS = ('may', 'thorn', 'rowan', 'gorse', 'ling', 'rush', 'bracken', 'hay', 'buttercup', 'cotton', 'thistle', 'twig', 'bark', 'greybark', 'mossbark', 'ivy')
PAINTED = 12
FAR, FAR_ROWS = 4, 2
for name in ('FoliageUpland', 'FoliageUplandFar'):
    shape.MATERIALS[name] = glb.material(name, (1, 1, 1, 1), 0, .85, double=True)
plants.FIELDS = FIELDS


# ---- the picture -------------------------------------------------------------------------------

def may(s):
    """Hawthorn in May: more blossom than leaves."""
    from foliage import spray
    spray(s, np.array((.30, .385, .155)), 50, 44, .0215, .0155, tips=np.array((.40, .46, .20)))
    for _ in range(34):
        a, r = s.rng.uniform(0, TAU), .40 * math.sqrt(s.rng.random())
        x0, y0 = .5 + math.cos(a) * r, .5 + math.sin(a) * r
        for _ in range(13):
            x, y = x0 + s.rng.normal(0, .022), y0 + s.rng.normal(0, .018)
            tone = s.vary((.90, .885, .83), .05) * s.rng.uniform(.80, 1.04)
            for p in range(5):
                s.leaf(x, y, p * TAU / 5 + a, .013, .012, tone, fold=.04)


def thorn(s):
    from foliage import spray
    spray(s, np.array((.275, .355, .145)), 56, 50, .0205, .0150, tips=np.array((.385, .44, .19)))


def rowan(s):
    """Leaves like feathers, and red berries."""
    ends = [(a := i * 2.39996, .37 * math.sqrt((i + .5) / 26)) for i in range(26)]
    for a, r in ends:
        s.blade(.5, .5, a, r, .011, (.34, .28, .22), tip=1.1, base=.8)
    for layer in range(2):
        for i in s.rng.permutation(26):
            a, r = ends[i]
            x, y = .5 + math.cos(a) * r, .5 + math.sin(a) * r
            for _ in range(3):
                way, tone = a + s.rng.normal(0, .8), s.vary((.335, .42, .17), .15) * (.62 + .36 * layer) * (1 + .2 * (y - .5))
                for k in range(7):
                    u, v = x + math.cos(way) * .017 * k, y + math.sin(way) * .017 * k
                    for side in (-1, 1):
                        s.leaf(u, v, way + side * 1.05, .042, .013, tone * (.85 + .05 * k))
    for k in range(9):
        a, r = k * 2.4, .33 * math.sqrt((k + .5) / 9)
        for _ in range(16):
            x, y = .5 + math.cos(a) * r + s.rng.normal(0, .017), .5 + math.sin(a) * r + s.rng.normal(0, .015)
            s.leaf(x, y, 0, .013, .013, s.vary((.74, .20, .07), .12))


def gorse(s):
    """A branch from its foot to its tip: green spines all along its shoots, and some yellow flowers towards their ends."""
    flowers = []
    s.blade(.5, 0, math.pi / 2, .88, .014, (.30, .25, .16), tip=1, base=.8)
    for i in s.rng.permutation(26):
        t = .04 + .86 * i / 26
        side = 1 if i % 2 else -1
        long = (.44 * (1 - t) ** .6 + .10) * s.rng.uniform(.6, 1.12) * min(1, .6 + 2 * t)
        a, tone = math.pi / 2 - side * s.rng.uniform(.45, 1.05), s.vary((.265, .315, .155), .16) * s.rng.uniform(.7, 1.05)
        n = int(long / .0055)
        for k in range(n):
            u = k / n
            x, y = .5 + math.cos(a) * long * u, t * .88 + math.sin(a) * long * u
            s.blade(x, y, a + s.rng.normal(0, .75), s.rng.uniform(.028, .055), .0075, s.vary(tone, .15) * (.75 + .4 * u), tip=1.25, base=.75)
            if u > .45 and s.rng.random() < .20 * (i % 3 > 0):
                flowers.append((x, y))
    for x, y in flowers:
        for _ in range(3):
            s.leaf(x + s.rng.normal(0, .010), y + s.rng.normal(0, .012), math.pi / 2 + s.rng.normal(0, .8), .024, .017, s.vary((.66, .52, .12), .10) * s.rng.uniform(.75, 1.05))


def ling(s):
    """Heather in flower."""
    for i in range(190):
        x = s.rng.uniform(.06, .94)
        a = math.pi / 2 - (x - .5) * .8 + s.rng.normal(0, .28)
        long = s.rng.uniform(.45, .95) * (1 - 1.0 * abs(x - .5))
        foot = .5 + (x - .5) * .84
        s.blade(foot, -.02, a, long, .010, (.29, .22, .17), tip=1, base=.7)
        for k in range(17):
            t = .30 + .70 * k / 17
            px, py = foot + math.cos(a) * long * t, math.sin(a) * long * t
            tone = ((.575, .325, .455), (.49, .27, .40), (.65, .41, .53))[k % 3] if t > .52 and i % 4 else (.315, .31, .165)
            s.leaf(px, py, a + s.rng.choice((-1, 1)) * s.rng.uniform(.5, 1.1), .025, .015, s.vary(tone, .13))


def rush(s):
    """Dark round stalks from one foot, brown where they have flowered."""
    for i in range(150):
        x = .5 + s.rng.normal(0, .075)
        a = math.pi / 2 - (x - .5) * 4.6 + s.rng.normal(0, .10)
        long = s.rng.uniform(.55, .98)
        s.blade(np.clip(x, .3, .7), -.02, a, long, .0105, s.vary((.255, .355, .175) if i % 6 else (.60, .50, .29), .14) * (.66 + .40 * i / 150), curl=(a - math.pi / 2) * .45, tip=1.2, base=.55)
        if i % 3 == 0:
            u, v = np.clip(x, .3, .7) + math.cos(a + .05) * long * .80, math.sin(a + .05) * long * .80
            for _ in range(7):
                s.blade(u, v, a + s.rng.normal(0, .9), .034, .007, s.vary((.42, .28, .15), .14))


def bracken(s):
    """Fronds as high as a man's hip: triangles of fine feathers on bare stalks, with air between them. A few are last year's."""
    fronds = [(k, s.rng.uniform(.62, .97)) for k in range(13)]
    for layer, k in enumerate(s.rng.permutation(13)):
        tall = fronds[k][1] * (1 - .34 * abs(k - 6) / 6)
        a, curl = math.pi / 2 + (6 - k) * .115 + s.rng.uniform(-.08, .08), (6 - k) * .10 + s.rng.uniform(-.25, .25)
        x, y, n = .5 - (6 - k) * .030, -.02, 26
        tone = s.vary((.40, .325, .21) if k in (2, 9) else (.315, .375, .165), .13) * (.70 + .34 * layer / 13)
        s.blade(x, y, a, tall, .010, np.multiply((.40, .36, .19), .8), curl=curl, tip=1.1, base=.6)
        for i in range(n):
            a += curl / n
            x, y, t = x + math.cos(a) * tall / n, y + math.sin(a) * tall / n, i / n
            if t < .34 or i % 2:
                continue
            # Widest at its foot, as no other fern is.
            size = .19 * (1 - (t - .34) / .66) ** .85 * min(1, .55 + (t - .34) * 6) + .012
            for side in (-1, 1):
                way = a + side * s.rng.uniform(1.0, 1.25)
                for m in range(max(2, int(size / .0105))):
                    r = m * .0105
                    feather = (.034 * (1 - r / (size + .01)) + .008) * s.rng.uniform(.8, 1.2)
                    light = (.74 + .44 * t) * (.80 + .5 * r / (size + .01))
                    for turn in (-1, 1):
                        s.leaf(x + math.cos(way) * r, y + math.sin(way) * r, way + turn * .95, feather, .0075, s.vary(tone, .12) * light)


def hay(s):
    """A meadow in June: seed heads over green."""
    for i in range(170):
        x = s.rng.uniform(.05, .95)
        a = math.pi / 2 + s.rng.normal(0, .2)
        s.blade(x, -.03, a, s.rng.uniform(.3, .75) * min(1, .4 + 3 * min(x, 1 - x)), .013, s.vary((.33, .43, .165), .15) * (.78 + .28 * i / 170), curl=s.rng.normal(0, .4), tip=1.25, base=.6)
    for i in range(42):
        x = s.rng.uniform(.12, .88)
        a, long = math.pi / 2 + s.rng.normal(0, .12), s.rng.uniform(.62, .93)
        s.blade(x, 0, a, long, .006, (.50, .51, .25), tip=1.1, base=.7)
        for k in range(16):
            t = long * (.74 + .26 * k / 16)
            s.blade(x + math.cos(a) * t, math.sin(a) * t, a + (1 if k % 2 else -1) * .5, .034 * (1.2 - k / 16), .009, s.vary(((.62, .53, .33), (.56, .42, .35), (.66, .60, .38))[i % 3], .1))


def buttercup(s):
    from foliage import tuft
    tuft(s, np.array((.315, .425, .16)), 84, .66, .016, .7)
    for k in range(34):
        x, y = .5 + s.rng.normal(0, .2), s.rng.uniform(.42, .86)
        s.blade(.5 + (x - .5) * .4, .05, math.atan2(y, (x - .5) * .6), y, .006, (.38, .45, .2), tip=1, base=.7)
        tone = (.93, .77, .07) if k % 5 else (.90, .89, .85)
        for p in range(5):
            s.leaf(x, y, p * TAU / 5 + k, .026, .023, s.vary(tone, .05))


def cotton(s):
    for i in range(120):
        x = .5 + s.rng.normal(0, .15)
        a = math.pi / 2 - (x - .5) * .8 + s.rng.normal(0, .16)
        s.blade(np.clip(x, .1, .9), -.02, a, s.rng.uniform(.3, .7), .009, s.vary((.56, .50, .27) if i % 3 else (.42, .44, .19), .16), curl=(a - math.pi / 2) * .8, tip=1.2, base=.5)
    for k in range(17):
        x, y = .5 + s.rng.normal(0, .2), s.rng.uniform(.55, .88)
        s.blade(.5 + (x - .5) * .4, .02, math.atan2(y, (x - .5) * .6), y, .006, (.46, .45, .24), tip=1, base=.7)
        for _ in range(24):
            s.blade(x, y, math.pi / 2 - .5 + s.rng.normal(0, .9), s.rng.uniform(.025, .055), .011, s.vary((.90, .89, .85), .04), tip=1.1, base=.88)


def thistle(s):
    for k in range(5):
        x0, tall = .26 + .12 * k, s.rng.uniform(.6, .88)
        s.blade(x0, -.02, math.pi / 2, tall, .015, (.37, .42, .25), tip=1.1, base=.7)
        for i in range(15):
            y = tall * (i + .5) / 15
            s.leaf(x0, y, math.pi / 2 + (1 if i % 2 else -1) * s.rng.uniform(.7, 1.2), .13 * (1.1 - i / 16), .032, s.vary((.36, .43, .25), .12) * (.66 + .03 * i))
        for b in range(3):
            a = math.pi / 2 + (b - 1) * .5
            u, v = x0 + math.cos(a) * .07, tall + math.sin(a) * .05
            s.leaf(u, v - .015, math.pi / 2, .034, .034, (.33, .40, .21))
            for p in range(11):
                s.blade(u, v + .014, math.pi / 2 + (p - 5) * .16, .034, .006, s.vary((.60, .28, .58), .08))


def twig(s):
    from foliage import twig as bare
    bare(s)


def bark(rng):
    from foliage import bark as old
    return old(rng)


def greybark(rng):
    """Rowan: smooth, with lines across."""
    from foliage import noise, surface
    image = surface(.6 + .25 * noise(rng, 50, 6) + .15 * noise(rng, 130, 90), (.24, .225, .20), (.56, .54, .50), 1.2)
    lichen = np.clip((noise(rng, 12, 12) * .6 + noise(rng, 50, 50) * .4 - .60) * 7, 0, .6)[:, :, None]
    image[:, :, :3] = image[:, :, :3] * (1 - lichen) + np.array((.63, .65, .55)) * lichen
    return image


def mossbark(rng):
    from foliage import noise
    image = bark(rng)
    moss = np.clip((noise(rng, 6, 9) * .6 + noise(rng, 34, 44) * .4 - .48) * 5, 0, .85)[:, :, None]
    image[:, :, :3] = image[:, :, :3] * (1 - moss) + np.array((.36, .41, .16)) * (.6 + .6 * noise(rng, 110, 130)[:, :, None]) * moss
    return image


def ivy(rng):
    return mossbark(rng)


def paint():
    from foliage import FIELD, OUT, Sheet, spread, write
    whole = np.zeros((FIELD * 4, FIELD * 4, 4))
    for i, name in enumerate(FIELDS):
        if i < PAINTED:
            sheet = Sheet(300 + i)
            globals()[name](sheet)
            part = spread(sheet.image())
        else:
            part = globals()[name](np.random.default_rng(300 + i))
        whole[i // 4 * FIELD:i // 4 * FIELD + FIELD, i % 4 * FIELD:i % 4 * FIELD + FIELD] = part
    write(os.path.join(OUT, 'upland.webp'), whole)


# ---- the plants --------------------------------------------------------------------------------

def bent(seed, tall, fine, leaf, lean, lobes=15):
    """A thorn tree on open land: every year the wind kills what grows against it, so that the crown streams away to +x."""
    q = plants.Plant(seed)
    r = q.rng
    top = np.array((lean * tall, tall * .72, 0))
    q.crown(top * (.9, 1, 1), (tall * .62, tall * .34, tall * .42))
    path = lambda t: np.array((lean * tall * t ** 1.6, tall * .70 * t, .05 * tall * math.sin(t * 5)))
    for k in range(3 if fine else 1):                       # several stems from one foot
        a = k * 2.1
        off = np.array((math.cos(a), 0, math.sin(a))) * .03 * tall
        q.wood([path(t) + off * (1 + 2.2 * t) - (0, .3 * (t == 0), 0) for t in (0, .2, .45, .75, 1)], np.array([.036, .026, .021, .014, .004]) * tall * (1 - .18 * k), 7 if fine else 4, 'mossbark', 1.6, .8)
    for i in range(lobes):
        t = (i + .5) / lobes
        a = i * 2.39996 + r.uniform(-.3, .3)
        d = math.sqrt(t)
        c = top + np.array((math.cos(a) * d * tall * .46 + .10 * tall * d, (.10 - .20 * d * d + .16 * math.cos(a) * d) * tall + r.normal(0, .03) * tall, math.sin(a) * d * tall * .33))
        lobe = tall * r.uniform(.13, .18) * (1.15 - .25 * d)
        round_ = np.array((1.15, .62, 1.0)) * lobe
        if fine:
            foot = path(r.uniform(.55, .95))
            q.wood([foot, (foot + c) / 2 - (0, .02 * tall, 0), c], np.array([.011, .007, .002]) * tall, 3, 'mossbark', 1.6, .5)
        per = 9 if fine else 4
        for k in range(per):
            y = 1 - 1.62 * (k + .5) / per
            b = k * 2.39996 + a
            out = unit(np.array((math.sqrt(max(0, 1 - y * y)) * math.cos(b), y, math.sqrt(max(0, 1 - y * y)) * math.sin(b))))
            face = unit(out + r.normal(0, .4, 3))
            along = unit(np.array((.35, 1, 0)) - face * face[1] + r.normal(0, .25, 3))
            s = lobe * r.uniform(1.2, 1.55) * (1 if fine else 1.3)
            q.card(leaf, c + out * round_ * .55, along, np.cross(along, face), s * 1.1, s * 1.2, centred=True, rows=2, columns=3 if fine else 2, tone=r.uniform(.9, 1.1), fold=.14, lobe=(c, round_ * 1.3))
    return q


def mound(seed, leaf, tall):
    """Several low bushes that have grown into each other, of uneven height; green below, in flower on top."""
    q = trees.Tree(seed, leaf)
    r = q.rng
    q.crown((0, tall * .1, 0), (tall * .9, tall, tall * .9))
    for i in range(6):
        a, out = i * 2.39996 + r.uniform(-.4, .4), math.sqrt(i / 6)
        high, wide = tall * (1 - .45 * out) * r.uniform(.8, 1.1), tall * r.uniform(.38, .52)
        q.lobe((math.cos(a) * out * tall * .62, high * .42, math.sin(a) * out * tall * .62), (wide, high * .52, wide), 15, tall * .42)
    return q.finish(.55, .3)


def card(index, q):
    p = q.shape.p
    wide, tall = np.abs(p[:, [0, 2]]).max(), p[:, 1].max()
    size = max(2 * wide, tall)
    u, v = np.array([(-wide, 0), (wide, 0), (-wide, tall), (wide, tall)]).T
    uv = np.stack([(index % FAR + .5 + u / size * .98) / FAR, (index // FAR + .99 - v / size * .98) / FAR_ROWS], -1)
    colour, up = np.tile((1, .2, 0, 1), (4, 1)).astype(float), np.tile((0.0, 1.0, 0.0), (4, 1))
    return Shape(np.stack([u, v, 0 * u], -1), [(0, 2, 3), (0, 3, 1)], 'FoliageUplandFar', uv, colour, normal=up)


# name: (build(fine), trunk's radius and height or None)
PLANTS = {
    'HawthornMay': (lambda f: plants.leafy(51, 5.6, f, 'may', 'mossbark', 14, .20, 2.5, 1.15, 1.2, 1.6, .05), (.20, 4)),
    'Hawthorn': (lambda f: plants.leafy(52, 5.0, f, 'thorn', 'mossbark', 13, .18, 2.3, 1.10, 1.25, 1.6, .05), (.20, 4)),
    'HawthornBent': (lambda f: bent(53, 4.6, f, 'thorn', .34), (.18, 3)),
    'HawthornBentMay': (lambda f: bent(54, 4.2, f, 'may', .40, 13), (.18, 3)),
    'Rowan': (lambda f: plants.leafy(55, 7.4, f, 'rowan', 'greybark', 14, .24, 2.3, 1.15, .8, 1.6, .04, .95), (.18, 6)),
    'Gorse': (lambda f: mound(56, 'gorse', 1.45), None),
    'GorseLow': (lambda f: mound(57, 'gorse', .9), None),
}
# Small things by the thousand: a few standing cards.
GROUND = {
    'Ling': ('ling', 1.15, .50, 4), 'Rushes': ('rush', 1.0, .85, 4), 'FellBracken': ('bracken', 1.5, 1.0, 3), 'HayGrass': ('hay', 1.3, .75, 3), 'Buttercups': ('buttercup', .9, .5, 3), 'BogCotton': ('cotton', .9, .55, 3), 'Thistles': ('thistle', 1.0, .95, 2),
}


def dress(s):
    """From the shared painter's name to this picture."""
    s.m[(s.m == 'Foliage') | (s.m == 'FoliageSprigs')] = 'FoliageUpland'
    s.c[:, :3] = s.c[:, :3].clip(0, 1)
    return s


def grow():
    for i, (name, (build, trunk)) in enumerate(PLANTS.items()):
        near = build(True)
        last = card(i, near)
        children, text = [], None
        if trunk:
            r, h = trunk
            children = [hull('Trunk', lathe([(r, -.2), (r * .5, h * .8)], 6, 'y'))]
            text = f'[.]\nPhysicalTree.isRock = false\n\n[Tree]\nDestructibleTree.scaleMult = {h / 10:g}'
        save(f'Nature/{name}', shape.levels('Tree' if trunk else 'Plant', [dress(near.shape), last, last], children), text)
        size = np.ptp(near.shape.p, axis=0)
        print(f'Nature/{name}: {near.shape.triangles} {last.triangles} {last.triangles}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m')
    for k, (name, (picture, wide, tall, count)) in enumerate(GROUND.items()):
        near, mid, last = (dress(plants.bush(80 + k, picture, wide, tall, n, True).shape) for n in (count, 2, 1))
        save(f'Nature/{name}', shape.levels('Plant', [near, mid, last]))
        print(f'Nature/{name}: {near.triangles} {mid.triangles} {last.triangles}  {wide:.1f} x {tall:.1f} m')


if __name__ == '__main__':
    import far
    paint()
    grow()
    far.take({name: build for name, (build, _) in PLANTS.items()}, FAR, FAR_ROWS, 'uplandfar.webp', 384)
