"""Trees, bushes and grass: cards with painted twigs on a trunk, all in one material.

Cards carry the normals of the crown they belong to, so light falls on the tree and not on single
leaves. From middle distance on a tree is a picture of itself (`far.py` takes it).
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, '..', 'forge'))
from shape import Shape, TAU, grid, hull, lathe, save, tube, unit
import glb
import shape

FIELDS = ('spruce', 'pine', 'broad', 'birch', 'twig', 'sage', 'palm', 'fern', 'grass', 'drygrass', 'reed', 'flower', 'bark', 'birchbark', 'deadbark', 'cactus')
FAR, FAR_ROWS = 5, 4                        # pictures of whole plants in Nature/far
for name in ('Foliage', 'FoliageFar'):
    shape.MATERIALS[name] = glb.material(name, (1, 1, 1, 1), 0, .85, double=True)


def field(name, u, v):
    """Texture coordinates: u to the right, v upwards, both 0..1."""
    i, edge = FIELDS.index(name), .006
    u, v = (np.clip(w, 0, 1) * (1 - 2 * edge) + edge for w in (u, v))
    return np.stack([(i % 4 + u) / 4, (i // 4 + 1 - v) / 4], -1)


class Plant:
    def __init__(self, seed):
        self.rng = np.random.default_rng(seed)
        self.shape = Shape()
        self.middle, self.size = np.zeros(3), np.ones(3)
        self.solid = False          # flesh instead of leaves

    def crown(self, middle, size):
        """The body that light and shade follow."""
        self.middle, self.size = np.array(middle, float), np.array(size, float)

    def light(self, points, up=.35, dark=.42):
        """Normals and openness of points in the crown."""
        d = (points - self.middle) / self.size
        deep = np.clip(np.linalg.norm(d, axis=-1), 0, 1)
        normal = unit(unit(d / self.size) + (0, up, 0))
        return normal, np.clip(dark + (1 - dark) * deep ** 1.6 * (.78 + .3 * np.clip(d[..., 1], -1, 1)), .25, 1)

    def card(self, name, foot, along, across, long, wide, bend=0.0, fold=0.0, rows=2, columns=2, tone=1.0, wind=1.0, centred=False, lobe=None, warp=0.0):
        """A picture from its foot along a direction. `bend` lets the tip sink, `fold` the sides; `warp` lifts two opposite corners, so that one never sees all of it from its edge. `lobe`, a middle and a size, is a part of the crown that is round by itself."""
        along, across = unit(np.asarray(along, float)), np.asarray(across, float)
        across = unit(across - along * (across @ along))
        v, u = np.meshgrid(np.linspace(0, 1, rows), np.linspace(0, 1, columns), indexing='ij')
        t = v - (.5 if centred else 0)
        p = np.asarray(foot) + along * (t * long)[..., None] + across * ((u - .5) * wide)[..., None]
        down = np.cross(across, along)
        down = down if down[1] < 0 or centred else -down
        sink = bend * long * (t ** 2) + fold * wide * ((u - .5) * 2) ** 2 + warp * wide * (2 * u - 1) * (2 * v - 1)
        p = p + down * sink[..., None]
        normal, sky = self.light(p.reshape(-1, 3))
        if lobe is not None:
            own = (p.reshape(-1, 3) - lobe[0]) / lobe[1]
            normal = unit(unit(own) * .50 + normal * .75 + (0, .25, 0))
            sky = np.clip(.80 * sky + .17 + .11 * np.clip(own[:, 1], -1.2, 1.2), .34, 1)
        reach = np.linalg.norm((p.reshape(-1, 3) - (0, p[..., 1].mean(), 0)) * (1, .3, 1), axis=1)
        colour = np.stack([sky * tone, np.full(len(sky), .25), np.clip(wind * (.25 * p.reshape(-1, 3)[:, 1] / max(self.size[1], 1) / 2 + .35 * v.reshape(-1)), 0, 1),
                           np.ones(len(sky))], -1)
        self.shape = self.shape + grid(p, material='Foliage', uv=field(name, u, v).reshape(-1, 2), colour=colour, normal=normal)

    def bough(self, y, turn, long, up, hang, t):
        """A conifer's branch, bent like a roof whose sides hang: dark near the trunk, light at its tip. `t` is how high up it grows, 0..1."""
        r = self.rng
        out, side = np.array((math.cos(turn), 0, math.sin(turn))), np.array((-math.sin(turn), 0, math.cos(turn)))
        # The lowest and longest sag and turn up again.
        v, u = np.meshgrid(np.linspace(0, 1, 3 if t < .12 else 2), np.linspace(-1, 1, 3), indexing='ij')
        half = long * .50 + .035 * self.size[1]
        p = out * (v * long - .04 * long)[..., None] + side * (u * half * math.cos(hang))[..., None]
        p[..., 1] = y + (up * v - .16 * (1 - t) * np.sin(v * math.pi) + .05 * v ** 2) * long
        p[..., 1] += r.uniform(-.22, .22) * u * half - np.abs(u) * half * math.sin(hang) * (.8 + .2 * v)
        normal = unit(out * .62 + side * (u * hang * .55)[..., None] + (0, .62, 0))
        sky = (.34 + .66 * v ** 1.15) * (.76 + .24 * t) * (1 - .18 * np.abs(u)) * r.uniform(.80, 1.10)
        colour = np.stack([sky.clip(.2, 1), np.full(v.shape, .25), (.01 * y + .35 * v).clip(0, 1), np.ones(v.shape)], -1)
        self.shape = self.shape + grid(p, material='Foliage', uv=field('spruce', (u + 1) / 2, v).reshape(-1, 2), colour=colour.reshape(-1, 4), normal=normal.reshape(-1, 3))

    def wood(self, path, radius, sides=6, name='bark', tile=2.2, sky=.75):
        """A trunk or limb; its bark runs up and back in the field."""
        path = np.asarray(path, float)
        # A ring wherever the picture turns round.
        length = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(path, axis=0), axis=1))])
        if length[-1] > tile:
            turns = np.arange(1, int(length[-1] / tile) + 1) * tile
            turns = turns[np.abs(turns[:, None] - length).min(1) > tile * .12]
            stops = np.sort(np.concatenate([length, turns]))
            radius = np.interp(stops, length, np.broadcast_to(radius, len(path)))
            path = np.stack([np.interp(stops, length, path[:, k]) for k in range(3)], 1)
        s = tube(path, radius, sides, False, up=(0, 0, 1), crease=80, material='Foliage')
        rings = len(path)
        # One more column, so that the bark closes without a seam.
        p = s.p.reshape(rings, sides, 3)
        p = np.concatenate([p, p[:, :1]], 1)
        length = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(path, axis=0), axis=1))]) / tile
        v = np.abs((length + 1) % 2 - 1)
        uv = field(name, np.broadcast_to(np.linspace(0, 1, sides + 1), (rings, sides + 1)), np.broadcast_to(v[:, None], (rings, sides + 1)))
        normal = unit(p - path[:, None])
        colour = np.zeros((rings, sides + 1, 4))
        colour[..., 0] = sky
        colour[..., 1] = .3
        colour[..., 2] = np.clip(path[:, 1:2] / 60, 0, .3)
        colour[..., 3] = 1
        w = grid(p, material='Foliage', uv=uv.reshape(-1, 2), colour=colour.reshape(-1, 4), normal=normal.reshape(-1, 3))
        f = w.f[0]
        if np.dot(np.cross(w.p[f[1]] - w.p[f[0]], w.p[f[2]] - w.p[f[0]]), w.n[f[0]]) < 0:
            w.f = w.f[:, ::-1]
        self.shape = self.shape + w


def spruce(seed, tall, wide, low=.11, whorls=26, hang=.92, slim=.74, ragged=.20, rise=.35, bare=0, hanging=0):
    """Boughs in loose rings from which twigs hang; no two are as long, some are broken off, and one side of the tree is thinner.

    `hang` is how steeply twigs fall from a bough, `slim` above 1 makes a spire and below it a full cone, `ragged` is how much
    boughs differ, `rise` how far the upper ones point up, `bare` how many dead ones are left below the crown,
    `hanging` how many twigs hide the trunk where boughs point at the eye, of which one sees the edge only.
    """
    q = Plant(seed)
    r = q.rng
    q.crown((0, tall * .38, 0), (wide * 1.05, tall * .62, wide * 1.05))
    # What is seen of the trunk between boughs lies in their shade.
    q.wood([(0, -.3, 0), (0, tall * .3, 0), (0, tall * .97, 0)], [tall * .018 + .04, tall * .010 + .02, .012], 5, tile=2.8, sky=.22)
    thin, turn = r.uniform(0, TAU, 2)
    for k in range(whorls):
        t = min(1, max(0, (k + r.uniform(-.25, .25)) / whorls)) ** .92          # from the lowest to the top
        ring = r.uniform(1 - ragged * .7, 1 + ragged * .5)
        turn += 1.2 + r.uniform(-.3, .3)
        count = 5 if t < .86 else 4 if t < .95 else 3
        for i in range(count):
            a = turn + i * TAU / count + r.uniform(-.28, .28)
            long = wide * (1 - t) ** slim * (1 - .38 * math.exp(-t * 11)) + .022 * tall
            long *= ring * r.uniform(1 - ragged * 1.5, 1 + ragged * .7) * (1 - .14 * math.cos(a - thin))
            if t > .05 and r.random() < ragged * .35:
                long *= .55
            y = tall * (low + (.955 - low) * t + r.uniform(-.62, .62) / whorls)
            q.bough(y, a, long, rise * (t - .42) * 1.9 - .10 + r.uniform(-.09, .09), hang * (1 - .45 * t), t)
    for i in range(bare):
        a, y = i * 2.4 + r.uniform(-.4, .4), tall * low * (.35 + .62 * i / bare)
        q.card('twig', (0, y, 0), (math.cos(a), -.25, math.sin(a)), (-math.sin(a), 0, math.cos(a)), wide * r.uniform(.25, .5), wide * .3, tone=.55)
    # The leader stands up.
    for a in (0, math.pi / 2):
        q.card('spruce', (0, tall * .885, 0), (0, 1, 0), (math.cos(a), 0, math.sin(a)), tall * .125, tall * .05)
    for k in range(hanging):
        t, a = (k + .5) / hanging, k * 2.39996
        out, long = np.array((math.cos(a), 0, math.sin(a))), wide * (1 - t) ** slim + .022 * tall
        size = .60 * long + .04 * tall
        q.card('spruce', out * (.02 * tall * (1 - t) + .14 * long) + (0, tall * (low + .04 + (.94 - low) * t), 0), out * .45 - (0, 1, 0), (-out[2], 0, out[0]), size, size * 1.05, tone=.9)
    return q


def pine(seed, tall, fine):
    q = Plant(seed)
    r = q.rng
    lean = r.uniform(-.4, .4, 2)
    bow = lambda t: np.array((lean[0] * t * t * 2, tall * t, lean[1] * t * t * 2))
    q.crown(bow(.76), (tall * .26, tall * .30, tall * .26))
    q.wood([bow(t) - (0, .3 * (t == 0), 0) for t in (0, .3, .6, .93)], np.array([.024, .017, .012, .004]) * tall, 7 if fine else 3, tile=2.2 if fine else 9)
    limbs = 19 if fine else 11
    for i in range(limbs):
        t = .46 + .48 * (i + .5 * r.random()) / limbs
        a = i * 2.4 + r.uniform(-.3, .3)
        long = tall * (.27 * math.sin(math.pi * min(1, (1.03 - t) / .62 * .72 + .12)) + .03)
        out = unit(np.array((math.cos(a), .12 + .65 * max(0, t - .7), math.sin(a))))
        foot = bow(t)
        end = foot + out * long
        if fine:
            q.wood([foot, foot + out * long * .5 - (0, .05 * long, 0), end], [.05, .035, .015], 3, tile=9, sky=.55)
        for k in range(7 if fine else 4):
            at = foot + out * long * (.34 + .11 * k if fine else .4 + .19 * k) + r.normal(0, .12, 3)
            size = tall * r.uniform(.115, .155) * (1 if fine else 1.25)
            way = unit(out * .8 + r.normal(0, .45, 3) + (0, .25, 0))
            q.card('pine', at - way * size * .3, way, np.cross(way, r.normal(0, 1, 3) * (.5, 1, .5)), size * 1.15, size * 1.25, bend=.2, rows=2, columns=3 if fine else 2, fold=.28, tone=r.uniform(.72, 1.0) + .22 * (way[1] > 0) * way[1])
    return q


def leafy(seed, tall, fine, name, wood, lobes, low, spread, size, stout=1.0, bark_tile=2.5, bowed=0.0, tall_lobes=.66):
    """Broad crowns: limbs fork and end in lobes of leaves, wide ones below and small ones on top, with air between them.

    `low` is the share of the height at which the crown begins, `size` a lobe's radius in metres, `tall_lobes` its height to its width.
    """
    q = Plant(seed)
    r = q.rng
    middle = np.array((0, tall * (low + 1) / 2, 0))
    half = np.array((spread, tall * (1 - low) / 2, spread))
    q.crown(middle, half * 1.05)
    sway = r.uniform(-1, 1, 2) * (.03 + bowed) * tall
    trunk = lambda t: np.array((sway[0] * math.sin(t * 2.4), tall * t, sway[1] * math.sin(t * 2.4 + .5)))
    top = .80
    stem = [trunk(t) for t in (0, low * .5, low, (low + top) / 2, top)]
    stem[0] = np.array((0, -.3, 0))
    q.wood(stem, np.array([.034, .024, .019, .011, .003]) * tall * stout, 7 if fine else 4, wood, bark_tile)
    # Many small lobes: few large ones look like balls.
    large = size > 1.5
    lobes, size = round(lobes * 1.5), size * .80
    for i in range(lobes):
        t = (i + .5) / lobes
        h = low + .04 + (.94 - low) * t ** .92
        wide = math.sin(math.pi * (.16 + .80 * t)) ** .8                # widest a little below the middle
        a = i * 2.39996 + r.uniform(-.35, .35)
        c = trunk(h) + np.array((math.cos(a), 0, math.sin(a))) * spread * wide * r.uniform(.42, .92)
        if i == lobes - 1:
            c = trunk(.93)
        lobe = size * r.uniform(.68, 1.25) * (1 - .30 * t)
        round_ = np.array((1.0, tall_lobes, 1.0)) * lobe
        if fine and i < lobes - 1 and i % 3 < 2:
            foot = trunk(max(low * .85, h - .17))
            q.wood([foot, (foot + c) / 2 - (0, .015 * tall, 0), c], np.array([.0105, .007, .002]) * tall * stout * (1.15 - .5 * t), 3, wood, bark_tile, .5)
        per = 11 if fine else 4
        for k in range(per):
            y = 1 - 1.72 * (k + .5) / per                           # few leaves hang below
            b = k * 2.39996 + a
            out = unit(np.array((math.sqrt(max(0, 1 - y * y)) * math.cos(b), y, math.sqrt(max(0, 1 - y * y)) * math.sin(b))))
            p = c + out * round_ * r.uniform(.45, 1.28) * (.74 if y > .7 else 1)
            # Seen from the ground no card on the crown's outline may show its edge: it would stand out as a bare strip.
            turned = b + (.85, -.85)[k % 2]
            face = unit(np.array((math.cos(turned), .30 * y, math.sin(turned))) + r.normal(0, .55, 3) * .45)
            along = unit(np.array((0, 1, 0)) - face * face[1] + r.normal(0, .25, 3) + 1e-3)
            s = lobe * r.uniform(.85, 1.6) * (1 if fine else 1.3)
            q.card(name, p, along, np.cross(along, face), s * 1.05, s * 1.25, centred=True, rows=2, columns=2, tone=r.uniform(.86, 1.14), lobe=(c, round_ * 1.35), warp=.17 * large)
    return q


def dead(seed, tall, fine):
    q = Plant(seed)
    r = q.rng
    q.crown((0, tall * .6, 0), (tall * .4, tall * .5, tall * .4))
    path = [np.array((0, -.3, 0))]
    for t in (.25, .5, .75, 1):
        path.append(np.array((r.normal(0, .05) * tall * t, tall * t, r.normal(0, .05) * tall * t)))
    q.wood(path, np.array([.034, .024, .018, .011, .002]) * tall, 7 if fine else 4, 'deadbark', 3, .95)
    for i in range(11 if fine else 5):
        t = .28 + .62 * i / (11 if fine else 5)
        k = t * 4
        foot = path[int(k)] * (1 - k % 1) + path[min(int(k) + 1, 4)] * (k % 1)
        a = i * 2.4 + r.uniform(-.4, .4)
        out = unit(np.array((math.cos(a), r.uniform(.25, .9), math.sin(a))))
        long = tall * (.42 * (1.1 - t)) * r.uniform(.7, 1.1)
        elbow = foot + out * long * .5
        end = elbow + unit(out + (0, .5, 0) + r.normal(0, .25, 3)) * long * .5
        if fine:
            q.wood([foot, elbow, end], np.array([.010, .006, .001]) * tall * (1.2 - t * .5), 4, 'deadbark', 2, .95)
        for m in range(3 if fine else 1):
            way = unit(end - foot + r.normal(0, .35, 3) * long)
            q.card('twig', foot + (end - foot) * (.35 + .25 * m if fine else .0), way, r.normal(0, 1, 3), long * (.75 if fine else 1.1), long * (.7 if fine else .9), wind=.4)
    return q


def palm(seed, tall, fine, lean=.05, crown=.40):
    """Fronds rise, arch over and hang; the oldest lie dry against the trunk. `lean` and `crown`, a frond's length, are shares of the height."""
    q = Plant(seed)
    r = q.rng
    bow = lambda t: np.array((lean * tall * t ** 2, tall * t * (1 - .4 * lean), .02 * tall * t ** 2))
    q.wood([bow(t) - (0, .3 * (t == 0), 0) for t in (0, .12, .4, .7, 1)], np.array([.040, .025, .020, .018, .022]) * tall, 8 if fine else 4, 'deadbark', 1.2, .9)
    top = bow(1)
    q.crown(top - (0, .8, 0), (tall * .45, tall * .30, tall * .45))
    count = 38 if fine else 16
    for i in range(count):
        a, t = i * 2.39996 + r.uniform(-.2, .2), i / count
        dry = t > .86
        out = np.array((math.cos(a), 1.7 - 2.5 * t ** .8 + r.uniform(-.15, .15) - .9 * dry, math.sin(a)))
        long = tall * crown * r.uniform(.80, 1.12) * (.62 if dry else .78 + .3 * math.sin(math.pi * min(1, t + .2)))
        q.card('palm', top - (0, .05 * tall * t, 0), out, (-math.sin(a), 0, math.cos(a)), long, long * r.uniform(.28, .36), bend=.30 + .30 * t * (not dry), fold=.30, rows=5 if fine else 3, columns=3 if fine else 2,
               tone=(.55 if dry else r.uniform(.72, 1.08) * (1.08 - .35 * t)))
    return q


def saguaro(seed, tall, fine, arms=4):
    """A ribbed column with arms that turn upwards."""
    q = Plant(seed)
    r = q.rng
    n = 12 if fine else 6

    def column(path, radius, many):
        path = np.asarray(path, float)
        q.wood(path, radius, many, 'cactus', tall * .35, .95)
    column([(0, -.3, 0), (0, tall * .1, 0), (0, tall * .5, 0), (0, tall * .9, 0), (0, tall * .97, 0), (0, tall, 0)], np.array([.036, .042, .048, .043, .030, .002]) * tall, n)
    for i in range(arms):
        a = i * TAU / arms + r.uniform(-.5, .5)
        out, y = np.array((math.cos(a), 0, math.sin(a))), tall * r.uniform(.32, .55)
        reach, rise = tall * r.uniform(.12, .17), tall * r.uniform(.2, .38)
        path = [(0, y, 0), out * reach * .7 + (0, y + .01 * tall, 0), out * reach + (0, y + .07 * tall, 0), out * reach * 1.05 + (0, y + rise, 0),
                out * reach * 1.05 + (0, y + rise + .035 * tall, 0)]
        column(path, np.array([.026, .029, .031, .029, .002]) * tall, 8 if fine else 4)
    q.size = np.array((1, tall * 8, 1))
    q.solid = True
    return q


def prickly(seed, fine):
    """Thick round pads with thorns that grow out of each other, from a short trunk."""
    q = Plant(seed)
    r, needles = q.rng, np.random.default_rng(seed + 1)
    sides = 13 if fine else 8
    a = np.arange(sides) * TAU / sides

    def pad(foot, way, flat, size, depth):
        way, flat = unit(way), unit(flat - way * (flat @ way))
        side = np.cross(way, flat)
        # Narrow where it grows out of the other one, widest above its middle.
        high, wide = .5 - .52 * np.cos(a), .43 * np.sin(a) * (1 - .16 * np.cos(a))
        rings = [foot + size * (way * (.54 + (high - .54) * k)[:, None] + side * (wide * k)[:, None] + flat * h) for h, k in (((-.085, .74), (0, 1), (.085, .74)) if fine else ((0, 1),))]
        s = shape.loft(rings, False, material='Foliage', crease=80) if fine else Shape(material='Foliage')
        for ring, h in ((rings[0][::-1], -.115), (rings[-1], .115)):
            s = s + shape.fan(ring, foot + size * (way * .54 + flat * h), material='Foliage', crease=80)
        s = s.solid() if fine else s
        uv = np.stack([(s.p - foot) @ side / size + .5, (s.p - foot) @ way / size], -1)
        s.uv = field('cactus', .5 + (uv[:, 0] - .5) * .075, uv[:, 1] * .3 + .3)
        # Young pads are lighter, and the rim catches the light.
        rim = np.clip(np.abs((s.p - foot - way * size * .54) @ flat) / size / .1, 0, 1)
        s.c[:, 0] = np.clip((.74 + s.p[:, 1] * .4) * (1.12 - .14 * rim), 0, 1) * r.uniform(.9, 1.1)
        q.shape = q.shape + s
        if fine:
            # Thorns in rows on both faces and round the rim.
            for k in range(11):
                u, v = needles.uniform(-.30, .30), needles.uniform(.2, .9)
                face = -1 if k % 2 else 1
                at, out = foot + size * (way * v + side * u + flat * face * .088), unit(flat * face + needles.normal(0, .45, 3))
                if k > 6:
                    t = needles.uniform(.6, TAU - .6)
                    at = foot + size * (way * (.5 - .51 * math.cos(t)) + side * .43 * math.sin(t) * (1 - .16 * math.cos(t)))
                    out = unit(at - foot - way * size * .5)
                across = np.cross(out, unit(needles.normal(0, 1, 3))) * .0035
                thorn = Shape([at - across, at + across, at + out * .045], [(0, 1, 2)], 'Foliage')
                thorn.uv = field('drygrass', np.full(3, .5), np.full(3, .3))
                q.shape = q.shape + thorn
        if depth:
            for k in range(2 if depth < 3 else 3):
                b = (k - .5) * 1.2 + r.normal(0, .25)
                turn = unit(flat + side * r.normal(0, .8) + way * .1)
                pad(foot + way * size * (.53 + .42 * math.cos(b)) + side * size * .38 * math.sin(b), way * math.cos(b * .7) + side * math.sin(b * .7) + (0, .25, 0), turn, size * r.uniform(.68, .85), depth - 1)
    q.wood([(0, -.5, 0), (0, -.05, 0), (.01, .10, 0), (.02, .20, .01)], [.15, .12, .10, .04], 9 if fine else 5, 'deadbark', 1.2, .6)
    for k in range(3):
        b = k * 2.2
        pad(np.array((math.cos(b) * .07, -.04, math.sin(b) * .07)), np.array((math.cos(b) * .6, 1, math.sin(b) * .6)), np.array((-math.sin(b), .1, math.cos(b))), .42, 2)
    return q


def yucca(seed, fine):
    """A ball of green daggers, and the stalk of last year's flowers."""
    q = Plant(seed)
    r = q.rng
    q.crown((0, .35, 0), (.75, .7, .75))
    count = 54 if fine else 16
    for i in range(count):
        a, high = i * 2.39996, 1 - 1.05 * (i + .5) / count
        out = unit(np.array((math.cos(a) * math.sqrt(max(0, 1 - high * high)), high + .12, math.sin(a) * math.sqrt(max(0, 1 - high * high)))))
        side = unit(np.cross(out, (0, 1, .01))) * (.028 if fine else .055)
        foot, long = np.array((0, .16, 0)) + out * .08, r.uniform(.55, .74)
        p = np.array([foot - side, foot + side, foot + out * long * .55 + side * 1.1 - (0, .01, 0), foot + out * long * .55 - side * 1.1 - (0, .01, 0), foot + out * long - (0, .05 * (1 - high), 0)])
        normal, sky = q.light(p)
        colour = np.stack([np.clip(sky * r.uniform(.85, 1.2), 0, 1), np.full(5, .25), np.full(5, .05), np.ones(5)], -1)
        uv = field('cactus', .5 + np.array([-.02, .02, .02, -.02, 0]), np.array([.1, .1, .5, .5, .9]))
        q.shape = q.shape + Shape(p, [(0, 1, 2), (0, 2, 3), (3, 2, 4)], 'Foliage', uv, colour, normal=normal)
    if fine:
        q.wood([(0, .2, 0), (.03, 1.0, .02), (.02, 1.75, .05)], [.022, .016, .006], 4, 'deadbark', 1, .95)
        for i in range(9):
            a = i * 2.4
            q.card('twig', (.02, 1.1 + .065 * i, .03), (math.cos(a), .7, math.sin(a)), (-math.sin(a), 0, math.cos(a)), .22, .2, wind=.2)
    return q


def bush(seed, name, wide, tall, count, standing=False):
    """Domed cards on a half ball, or upright ones in a star."""
    q = Plant(seed)
    r = q.rng
    q.crown((0, tall * .15, 0), (wide * .62, tall * .9, wide * .62))
    for i in range(count):
        a = i * 2.39996 if not standing else i * math.pi / count + r.uniform(-.15, .15) if count > 1 else -math.pi / 2       # a single card lies along x: the game turns it
        side = np.array((-math.sin(a), 0, math.cos(a)))
        if standing:
            q.card(name, (0, -.04, 0), (0, 1, 0), side, tall * r.uniform(.9, 1.1), wide * r.uniform(.9, 1.1), tone=r.uniform(.9, 1.08), wind=1.6)
        else:
            h = (i + .5) / count * 1.2 - .2
            out = np.array((math.cos(a) * math.sqrt(1 - h * h), h, math.sin(a) * math.sqrt(1 - h * h)))
            p = out * (wide * .34, tall * .58, wide * .34) + (0, tall * .12, 0)
            along = unit(np.cross(out, r.normal(0, 1, 3)))
            size = (wide + tall) * .29 * r.uniform(.85, 1.2)
            q.card(name, p, along, np.cross(along, out), size, size, centred=True, rows=3, columns=2, bend=.2, tone=r.uniform(.82, 1.1))
    if standing:                                       # lit like the ground it stands on
        q.shape.n[:] = (0, 1, 0)
        low = q.shape.p[:, 1] < tall * .1
        q.shape.c[:, 0] = np.where(low, .55, 1) * q.shape.c[:, 0].clip(.85, 1)
        q.shape.c[:, 2] = np.where(low, 0, .8)
    return q


def shrub(seed, name, tall, stems, fine):
    """Stems from one foot, each with a few lobes of leaves: ragged, not a ball."""
    q = Plant(seed)
    r = q.rng
    q.crown((0, tall * .35, 0), (tall * .75, tall * .75, tall * .75))
    for i in range(stems):
        # The outer ones lean farther and are shorter: a dome.
        a, outer = i * 2.39996 + r.uniform(-.4, .4), i / stems
        long = tall * (1.02 - .30 * outer) * r.uniform(.84, 1.08)
        way = unit(np.array((math.cos(a), 0, math.sin(a))) * (.12 + .95 * outer) + (0, 1, 0))
        for k in range(3 if fine else 1):
            t = .20 + .34 * k if fine else .52
            c = way * long * t + r.normal(0, .05, 3) * tall
            lobe = tall * r.uniform(.19, .28) * (1.06 - .12 * t) * (1 if fine else 1.7)
            for m in range(5 if fine else 2):
                b = a + m * 2.1 + r.uniform(-.3, .3)
                face = unit(np.array((math.cos(b), .45, math.sin(b))) + way * .4)
                up = unit(way + r.normal(0, .2, 3))
                s = lobe * (r.uniform(1.4, 2.2) if fine else 2.3)
                q.card(name, c + face * lobe * r.uniform(.2, .6), up, np.cross(up, face), s, s, centred=True, rows=2, columns=2, tone=r.uniform(.78, .98), lobe=(c, np.full(3, lobe * 1.3)))
    return q


def wiry(seed, name, tall, fine):
    """A desert bush: all of it rises from one foot and spreads like a fan, so that its outline is ragged and the ground shows through."""
    q = Plant(seed)
    r = q.rng
    q.crown((0, tall * .1, 0), (tall * .8, tall * 1.0, tall * .8))
    count = 11 if fine else 4
    for i in range(count):
        a = i * 2.39996 + r.uniform(-.3, .3)
        lean = (.18 + .85 * (i / count) ** .8) if fine else .45
        out = np.array((math.cos(a) * lean, 1, math.sin(a) * lean))
        long = tall * r.uniform(.82, 1.12) * (1 - .12 * lean)
        q.card(name, np.array((math.cos(a), 0, math.sin(a))) * .06 * tall - (0, .05, 0), out, (-math.sin(a), 0, math.cos(a)), long, long * r.uniform(.85, 1.1) * (1 if fine else 1.35), rows=2, columns=3 if fine else 2, fold=-.10 if fine else 0, tone=r.uniform(.80, 1.08))
    return q


def far(index, q, columns=FAR, rows=FAR_ROWS):
    """A card with the plant's picture, as high and as wide as its longer side; the game turns it to the eye."""
    p = q.shape.p
    wide, tall = np.abs(p[:, [0, 2]]).max(), p[:, 1].max()
    size = max(2 * wide, tall)
    u, v = np.array([(-wide, 0), (wide, 0), (-wide, tall), (wide, tall)]).T
    uv = np.stack([(index % columns + .5 + u / size * .98) / columns, (index // columns + .99 - v / size * .98) / rows], -1)
    # No light shines through a cactus.
    colour, up = np.tile((1, .3 if q.solid else .2, 0, 1), (4, 1)).astype(float), np.tile((0.0, 1.0, 0.0), (4, 1))
    return Shape(np.stack([u, v, 0 * u], -1), [(0, 2, 3), (0, 3, 1)], 'FoliageFar', uv, colour, normal=up)


# name: (build(fine), trunk's radius and height or None)
PLANTS = {
    'Spruce': (lambda f: spruce(1, 14, 2.9), (.30, 14)),
    'SpruceYoung': (lambda f: spruce(2, 5.2, 1.45, .07, 15, .55, .80, rise=.5), (.12, 5)),
    'SpruceOld': (lambda f: spruce(3, 18, 3.0, .17, 25, 1.0, .85, .30, bare=5), (.38, 18)),
    'Pine': (lambda f: pine(4, 13, f), (.28, 13)),
    'PineBroad': (lambda f: pine(5, 9.5, f), (.24, 9)),
    'Broadleaf': (lambda f: leafy(6, 9.8, f, 'broad', 'bark', 13, .22, 3.9, 1.75, .85), (.30, 9)),
    'BroadleafTall': (lambda f: leafy(7, 14.5, f, 'broad', 'bark', 17, .27, 3.9, 1.9, .82, tall_lobes=.78), (.36, 12)),
    'Birch': (lambda f: leafy(8, 12, f, 'birch', 'birchbark', 18, .22, 1.9, 1.10, .50, 1.15, .01, 1.25), (.16, 11)),
    'BirchYoung': (lambda f: leafy(9, 6, f, 'birch', 'birchbark', 11, .16, 1.05, .72, .50, 1.15, .04, 1.2), (.10, 6)),
    'DeadTree': (lambda f: dead(10, 8.5, f), (.24, 8)),
    'Palm': (lambda f: palm(11, 8, f, .15), (.20, 8)),
    'Saguaro': (lambda f: saguaro(12, 5.5, f), (.26, 5)),
    'Prickly': (lambda f: prickly(13, f), None),
    'DesertBush': (lambda f: wiry(14, 'sage', 1.25, f), None),
    'Bush': (lambda f: shrub(15, 'broad', 1.7, 5, f), None),
    'Thicket': (lambda f: shrub(16, 'birch', 2.3, 7, f), None),
    'Juniper': (lambda f: leafy(17, 4.6, f, 'sage', 'deadbark', 9, .20, 2.1, 1.05, 1.5, .8, .10), (.22, 3)),
    'Yucca': (lambda f: yucca(18, f), None),
    'Pinyon': (lambda f: leafy(19, 5.6, f, 'pine', 'bark', 10, .24, 2.0, 1.15, 1.35, .85, .06), (.24, 4)),
    'PalmYoung': (lambda f: palm(20, 4.6, f, .26, .62), (.18, 4)),
}
# Small things by the thousand: a few standing cards.
GROUND = {
    'Grass': ('grass', .8, .8, 3), 'GrassTall': ('grass', 1.5, .8, 4), 'DryGrass': ('drygrass', .9, .6, 3), 'Reeds': ('reed', 1.0, 1.5, 3),
    'Fern': ('fern', 1.1, .75, 3), 'Flowers': ('flower', .9, .6, 3), 'Sagebrush': ('sage', .9, .7, 3),
}


if __name__ == '__main__':
    for i, (name, (build, trunk)) in enumerate(PLANTS.items()):
        near = build(True)
        near.shape.c[:, :3] = near.shape.c[:, :3].clip(0, 1)
        # Woods stand thick: at middle distance a tree's picture is as good as its branches, and far cheaper.
        last = far(i, near)
        mid = last if trunk else build(False).shape
        mid.c[:, :3] = mid.c[:, :3].clip(0, 1)
        children = []
        if trunk:
            r, h = trunk
            children = [hull('Trunk', lathe([(r, -.2), (r * .5, h * .8)], 6, 'y'))]
        text = f'[.]\nPhysicalTree.isRock = false\n\n[Tree]\nDestructibleTree.scaleMult = {trunk[1] / 10:g}' if trunk else None
        save(f'Nature/{name}', shape.levels('Tree' if trunk else 'Plant', [near.shape, mid, last], children), text)
        size = np.ptp(near.shape.p, axis=0)
        print(f'Nature/{name}: {near.shape.triangles} {mid.triangles} {last.triangles}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m')
    for k, (name, (picture, wide, tall, count)) in enumerate(GROUND.items()):
        near, mid, last = (bush(30 + k, picture, wide, tall, n, True).shape for n in (count, 2, 1))
        save(f'Nature/{name}', shape.levels('Plant', [near, mid, last]))
        print(f'Nature/{name}: {near.triangles} {mid.triangles} {last.triangles}  {wide:.1f} x {tall:.1f} m')
