"""The finer forms of trees and bushes, which only graphics cards draw: sprigs of small leaves on real branches, so that the sky shows through a crown.

    /usr/bin/python3 art/nature/trees.py [-- Broadleaf Pine ...]

Each takes the place of the coarser form of its name (`X-fine.glb` beside `X.glb`), has the same trunk, and a picture for the distance in Nature/sprigsfar.
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
import glb
import plants
import shape
from shape import Shape, TAU, grid, unit

FIELDS = ('broad', 'birch', 'small', 'rowan', 'spruce', 'pine', 'larch', 'aspen', 'cottonwood', 'may', 'sage', 'dogwood', 'bark', 'birchbark', 'deadbark', 'twig')
FAR, FAR_ROWS = 6, 5                # pictures of whole plants in Nature/sprigsfar
for name in ('FoliageSprigs', 'FoliageSprigsFar'):
    shape.MATERIALS[name] = glb.material(name, (1, 1, 1, 1), 0, .85, double=True)


def along(path, t):
    """A point of a path and its direction there, `t` 0..1."""
    k = min(t, .9999) * (len(path) - 1)
    i = int(k)
    return path[i] + (path[i + 1] - path[i]) * (k - i), unit(path[i + 1] - path[i])


class Tree(plants.Plant):
    """Collects sprigs and wood; `finish` then darkens what lies deep in the crown."""

    def __init__(self, seed, leaf):
        super().__init__(seed)
        self.leaf, self.cards, self.tone = leaf, [], 1

    def sprig(self, foot, way, size, leaf=None, wide=1.0, tone=1.0, face=None, lobe=None):
        """A flat card with a sprig that grows from its foot along a direction. `lobe` is the middle of the part of the crown it belongs to."""
        way = unit(way)
        face = self.rng.normal(0, 1, 3) + (0, .7, 0) if face is None else face
        across = unit(np.cross(way, face))
        half = across * size * wide / 2
        self.cards.append((np.array([foot - half, foot + half, foot + half + way * size, foot - half + way * size]), leaf or self.leaf, tone * self.tone, lobe))

    def trunk(self, path, radius, sides, name, tile=2.2, roots=5, flare=.9):
        """A stem that widens into roots at its foot and goes on below the ground."""
        r = self.rng
        start = r.uniform(0, TAU)
        path, radius = np.asarray(path, float), np.asarray(radius, float)
        low = [0, .25, .6, 1.2]                       # heights at which the roots' outline is kept, in radii
        foot = radius[0]
        heights = np.array([-.35] + [h * foot * 2 for h in low])
        rings = [np.interp(heights, path[:, 1], path[:, k]) for k in (0, 2)]
        a = np.linspace(0, TAU, sides + 1)
        lobe = np.maximum(np.cos((a - start) * roots), -.2) * .5 + .5
        points, lengths = [], []
        for k, h in enumerate(heights):
            wide = max(0, 1 - max(h, 0) / (foot * 2.6)) ** 2.2 * flare
            ring = foot * (1 + wide * (.25 + 1.15 * lobe)) * (1.12 if h < 0 else 1)
            points.append(np.stack([rings[0][k] + np.cos(a) * ring, np.full(len(a), h), rings[1][k] + np.sin(a) * ring], -1))
            lengths.append(h)
        above = path[:, 1] > heights[-1] + .1
        for p, w in zip(path[above], radius[above]):
            points.append(np.stack([p[0] + np.cos(a) * w, np.full(len(a), p[1]), p[2] + np.sin(a) * w], -1))
            lengths.append(p[1])
        # The bark's picture runs up and back; a ring wherever it turns.
        lengths, points = np.array(lengths), np.array(points)
        turns = [h for h in np.arange(1, int(lengths[-1] / tile) + 1) * tile if np.abs(lengths - h).min() > tile * .08]
        stops = np.sort(np.concatenate([lengths, turns]))
        flat = points.reshape(len(points), -1)
        p = np.stack([np.interp(stops, lengths, flat[:, k]) for k in range(flat.shape[1])], 1).reshape(len(stops), len(a), 3)
        v = np.abs((stops / tile + 1) % 2 - 1)
        middle = p[:, :-1].mean(1, keepdims=True)
        colour = np.zeros((*p.shape[:2], 4))
        colour[..., 0] = np.clip(.52 + .16 * p[..., 1], .52, .8)
        colour[..., 1], colour[..., 2], colour[..., 3] = .3, np.clip(p[..., 1] / 60, 0, .3), 1
        uv = plants.field(name, np.broadcast_to(np.linspace(0, 1, len(a)), p.shape[:2]), np.broadcast_to(v[:, None], p.shape[:2]))
        w = grid(p, material='Foliage', uv=uv.reshape(-1, 2), colour=colour.reshape(-1, 4), normal=unit((p - middle) * (1, .3, 1)).reshape(-1, 3))
        f = w.f[0]
        if np.dot(np.cross(w.p[f[1]] - w.p[f[0]], w.p[f[2]] - w.p[f[0]]), w.n[f[0]]) < 0:
            w.f = w.f[:, ::-1]
        self.shape = self.shape + w

    def lobe(self, middle, size, count, long):
        """A cloud of leaves: sprigs like shingles all round it, and some that grow out of it and make its edge ragged. Few hang below it."""
        r, middle, size = self.rng, np.asarray(middle, float), np.asarray(size, float)
        for i in range(count):
            high = 1 - 1.62 * (i + r.random()) / count
            a = i * 2.39996 + r.uniform(-.3, .3)
            flat = math.sqrt(max(0, 1 - high * high))
            out = np.array((flat * math.cos(a), high, flat * math.sin(a)))
            shingle = i % 3 > 0
            at = middle + out * size * (r.uniform(.62, .95) if shingle else r.uniform(.45, .80))
            round_ = np.array((-math.sin(a), 0, math.cos(a))) * r.normal(0, .6)
            way = unit(out * (.45 if shingle else 1) + round_ + r.normal(0, .30, 3) + (0, .45, 0))
            face = out + r.normal(0, .45, 3) if shingle else None
            grown = long * r.uniform(.72, 1.15)
            self.sprig(at - way * grown * .45, way, grown, wide=1.05, tone=r.uniform(.88, 1.10), face=face, lobe=middle)

    def finish(self, deep=.50, cell=.6):
        """Light falls in from above and from all sides; each sprig takes some of it."""
        p = np.array([c[0] for c in self.cards])
        middle = p.mean(1)
        low = middle.min(0) - 3 * cell
        side = np.ceil((middle.max(0) - low) / cell).astype(int) + 4
        room = np.zeros(side)
        area = np.linalg.norm(p[:, 1] - p[:, 0], axis=1) * np.linalg.norm(p[:, 3] - p[:, 0], axis=1)
        np.add.at(room, tuple(((middle - low) / cell).astype(int).T), area * .38 / cell ** 2)
        # Seen over some cells, or the light would flicker from one to the next.
        for axis in range(3):
            room = (np.roll(room, 1, axis) + 2 * room + np.roll(room, -1, axis)) / 4
        ways = [unit((math.cos(a) * math.cos(e), math.sin(e), math.sin(a) * math.cos(e))) for e, n in ((.25, 7), (.75, 6), (1.35, 3)) for a in np.arange(n) * TAU / n + e]

        def arriving(points):
            light = np.zeros(len(points))
            for way in ways:
                depth = np.zeros(len(points))
                for k in range(1, 12):
                    at = ((points + way * (k * cell) - low) / cell).astype(int)
                    inside = np.all((at >= 0) & (at < side), 1)
                    depth[inside] += room[tuple(at[inside].T)]
                light += np.exp(-deep * depth) / len(ways)
            return light

        corners = p.reshape(-1, 3)
        light = arriving(corners)
        most = np.percentile(light, 94)
        light = (light / most).clip(0, 1)
        # Within the crown a trunk lies in the shade of the leaves: as bright as below them it would look like a pole.
        self.shape.c[:, 0] *= .30 + .70 * (arriving(self.shape.p) / most).clip(0, 1)
        # A crown is made of light tops and of the dark below them.
        sky = (.12 + .88 * light ** 1.25).reshape(-1, 4)
        wind = np.clip(.10 + .25 * p[..., 1] / max(p[..., 1].max(), 1) + (0, 0, .28, .28), 0, 1)
        normal, _ = self.light(corners)
        lobes = np.array([c[3] if c[3] is not None else (np.nan,) * 3 for c in self.cards]).repeat(4, 0)
        normal = np.where(np.isnan(lobes), normal, unit(normal * .6 + unit(corners - lobes) * .8))
        points, faces, uvs, colours = [], [], [], []
        corner = np.array([(0, 0), (1, 0), (1, 1), (0, 1)], float)
        for i, (four, leaf, tone, _) in enumerate(self.cards):
            points.append(four)
            faces += [(4 * i, 4 * i + 1, 4 * i + 2), (4 * i, 4 * i + 2, 4 * i + 3)]
            uv = corner if i % 2 else corner * (-1, 1) + (1, 0)
            uvs.append(plants.field(leaf, uv[:, 0], uv[:, 1]))
            colours.append(np.stack([(sky[i] * tone).clip(0, 1), np.full(4, .25), wind[i], np.ones(4)], -1))
        leaves = Shape(np.concatenate(points), faces, 'Foliage', np.concatenate(uvs), np.concatenate(colours), normal=normal)
        # For middle distance, a third of the sprigs are left, and those are larger.
        kept = (np.arange(len(corners)) // 4 * 7) % 3 == 0
        number = np.cumsum(kept) - 1
        some = np.array(faces)[kept[np.array(faces)[:, 0]]]
        foot = leaves.p.reshape(-1, 4, 3)[:, :2].mean(1).repeat(4, 0)
        self.fewer = Shape((foot + (leaves.p - foot) * 1.55)[kept], number[some], 'FoliageSprigs', leaves.uv[kept], leaves.c[kept], normal=leaves.n[kept])
        self.fewer.c[:, :3] = self.fewer.c[:, :3].clip(0, 1)
        self.shape = self.shape + leaves
        self.shape.c[:, :3] = self.shape.c[:, :3].clip(0, 1)
        self.shape.m[self.shape.m == 'Foliage'] = 'FoliageSprigs'
        return self


def leafy(seed, tall, leaf, wood, low, spread, thick, limbs=13, size=.95, rise=.55, top=.80, subs=7, per=7, droop=0.0, belly=.42, sway=.03, tone=1.0):
    """A broad crown: limbs leave the trunk in a spiral and end in clouds of leaves, each of some `subs` times `per` sprigs.

    `low` is the share of the height at which limbs begin, `spread` the crown's radius, `thick` the trunk's, `size` a sprig's length; `rise`
    is how steeply limbs go up, `droop` how far their ends hang, `belly` the share of the crown at which it is widest.
    """
    q = Tree(seed, leaf)
    q.tone = tone
    r = q.rng
    q.crown((0, tall * (low + 1) / 2, 0), (spread, tall * (1 - low) / 2, spread))
    lean, phase = r.uniform(-1, 1, 2) * sway * tall, r.uniform(0, 6)
    stem = lambda t: np.array((lean[0] * (math.sin(t * 3.1 + phase) - math.sin(phase)), tall * t, lean[1] * (math.sin(t * 3.9 + phase) - math.sin(phase))))  # noqa: E731
    ts = np.array([0, low * .5, low, low + (top - low) * .4, low + (top - low) * .75, top, .93])
    q.trunk([stem(t) for t in ts], thick * np.array([1, .80, .70, .50, .30, .16, .05]), 9, wood)
    for i in range(limbs):
        t = (i + r.uniform(.2, .8)) / limbs
        start = low + (top - low) * t ** 1.1
        # An uneven outline: some limbs are long, some are missing on one side.
        out = math.sin(math.pi * np.clip(t ** (math.log(.5) / math.log(belly)) * .86 + .10, 0, 1)) ** .75
        long = spread * (.30 + .72 * out) * r.uniform(.74, 1.16)
        a = i * 2.39996 + r.uniform(-.4, .4)
        up = rise * (.55 + 1.3 * t) + r.uniform(-.12, .12)
        way = unit((math.cos(a), up, math.sin(a)))
        foot = stem(start)
        reach = long / math.hypot(way[0], way[2])
        reach = min(reach, (tall * 1.02 - foot[1]) / max(way[1], .1))
        path = [foot]
        for k in range(3):
            way = unit(way + r.normal(0, .13, 3) + (0, .10 - droop * (k + 1) * .45, 0))
            path.append(path[-1] + way * reach / 3)
        girth = thick * .42 * (1.15 - .75 * t)
        q.wood(path, girth * np.array([1, .70, .42, .10]), 4, wood, 2.2, .42)
        # Limbs end in clouds of leaves, which close to a crown.
        wide = (.30 + .20 * out) * spread * r.uniform(.85, 1.15)
        middle, _ = along(path, r.uniform(.55, .95))
        q.lobe(middle, (wide, wide * (.72 + .5 * droop), wide), round(subs * per * 1.35), size)
    wide = spread * .42
    q.lobe(stem(.90) - (0, wide * .35, 0), (wide, wide * .9, wide), subs * per, size)
    wide = spread * .55
    q.lobe(stem((low + top) / 2 + .05), (wide, tall * (top - low) * .42, wide), round(subs * per * 1.3), size * 1.25)
    return q.finish()


def gnarled(seed, tall, spread, thick, leaf, wood, stems=4, size=.62, tone=1.0):
    """A desert tree, bent by wind: twisted stems part near the ground and carry flat, ragged clouds of leaves with sky between them, the lowest of which lie on the ground."""
    q = Tree(seed, leaf)
    q.tone = tone
    r = q.rng
    q.crown((0, tall * .42, 0), (spread, tall * .58, spread))
    q.trunk([(0, 0, 0), (.02, tall * .12, .01), (.08, tall * .22, .05)], thick * np.array([1, .85, .45]), 9, wood, roots=6, flare=1.1)
    for i in range(stems):
        a = i * TAU / stems + r.uniform(-.5, .5)
        way = unit((math.cos(a) * r.uniform(.25, .75), 1, math.sin(a) * r.uniform(.25, .75)))
        long, path = tall * (1.0 if i == 0 else r.uniform(.62, .92)), [np.array((0, tall * .09, 0))]
        for _ in range(4):
            way = unit(way + r.normal(0, .26, 3) * (1, .4, 1) + (0, .10, 0))
            path.append(path[-1] + way * long / 4.3)
        q.wood(path, thick * .62 * np.array([1, .72, .50, .30, .08]), 5, wood, 2.2, .55)
        for t in (.36, .44, .60, .70, .86, .98):
            at, _ = along(path, t)
            b = r.uniform(0, TAU)
            wide = spread * r.uniform(.24, .36) * (1.1 - .3 * t)
            middle = at + np.array((math.cos(b), r.uniform(-.1, .3), math.sin(b))) * spread * r.uniform(.25, .50) * (1.25 - t)
            middle[1] = max(middle[1], wide * .5)
            q.wood([at, (at + middle) / 2 - (0, .06, 0), middle], thick * np.array([.20, .12, .03]), 3, wood, 2, .45)
            q.lobe(middle, (wide, wide * .62, wide), 27, size)
    for i in range(4):
        a, wide = i * 2.4 + r.uniform(-.4, .4), spread * r.uniform(.22, .32)
        q.lobe(np.array((math.cos(a), 0, math.sin(a))) * spread * r.uniform(.35, .62) + (0, wide * .45, 0), (wide, wide * .6, wide), 22, size * .9)
    return q.finish()


def pine(seed, tall, spread, thick, low=.45, limbs=20, size=1.0):
    """A bare trunk, broken stubs, and boughs that carry needles in flat layers."""
    q = Tree(seed, 'pine')
    r = q.rng
    q.crown((0, tall * (low + 1) / 2, 0), (spread, tall * (1 - low) / 2, spread))
    lean = r.uniform(-.5, .5, 2)
    stem = lambda t: np.array((lean[0] * t * t * 2, tall * t, lean[1] * t * t * 2))  # noqa: E731
    q.trunk([stem(t) for t in (0, .25, .5, .75, .96)], thick * np.array([1, .78, .58, .32, .05]), 9, 'bark', flare=.6)
    for i in range(6):
        at = stem(r.uniform(low * .55, low))
        a = i * 2.4 + r.uniform(-.3, .3)
        q.wood([at, at + np.array((math.cos(a), r.uniform(-.2, .2), math.sin(a))) * r.uniform(.3, 1.0)], thick * np.array([.14, .04]), 3, 'deadbark', 2, .5)
    for i in range(limbs):
        t = (i + r.random()) / limbs
        start = low + (.95 - low) * t
        long = spread * (math.sin(math.pi * (.20 + .72 * t)) ** .8) * r.uniform(.62, 1.15)
        a = i * 2.39996 + r.uniform(-.4, .4)
        way, path = unit((math.cos(a), .05 + .75 * t, math.sin(a))), [stem(start)]
        for k in range(3):
            path.append(path[-1] + unit(way + r.normal(0, .10, 3) + (0, -.10 + .14 * k, 0)) * long / 3)
        q.wood(path, thick * .30 * (1.1 - .6 * t) * np.array([1, .7, .45, .12]), 4, 'bark', 2.2, .45)
        # Needles lie on boughs in flat, uneven layers.
        for part, wide in ((.58, .30), (.92, .36)):
            middle, _ = along(path, part)
            wide *= long * r.uniform(.8, 1.25)
            q.lobe(middle + (0, wide * .12, 0), (wide, wide * .42, wide), 13, size)
    for _ in range(9):
        q.sprig(stem(.94), unit(r.normal(0, .6, 3) + (0, .8, 0)), size, wide=1.1)
    return q.finish(.42)


def spruce(seed, tall, wide, thick, leaf='spruce', low=.09, whorls=24, slim=.85, hang=.75, bare=0, size=1.0):
    """Tiers of boughs that sink and turn up at their ends; twigs hang from both of their sides."""
    q = Tree(seed, leaf)
    r = q.rng
    q.crown((0, tall * .38, 0), (wide, tall * .62, wide))
    q.trunk([(0, tall * t, 0) for t in (0, .3, .65, .985)], thick * np.array([1, .72, .38, .04]), 8, 'bark', flare=.55)
    turn, thin = r.uniform(0, TAU, 2)
    for k in range(whorls):
        t = np.clip((k + r.uniform(-.3, .3)) / whorls, 0, 1) ** .90
        ring = r.uniform(.82, 1.12)
        turn += 1.2 + r.uniform(-.3, .3)
        count = 6 if t < .55 else 5 if t < .85 else 4
        for i in range(count):
            a = turn + i * TAU / count + r.uniform(-.3, .3)
            long = (wide * (1 - t) ** slim * (1 - .30 * math.exp(-t * 12)) + .022 * tall) * ring * r.uniform(.70, 1.12) * (1 - .12 * math.cos(a - thin))
            if r.random() < .06:
                long *= .5
            foot = np.array((0, tall * (low + (.965 - low) * t + r.uniform(-.4, .4) / whorls), 0))
            out = np.array((math.cos(a), 0, math.sin(a)))
            side = np.array((-out[2], 0, out[0]))
            up = .75 * (t - .35)
            # Middle line of the bough: it sinks, then its end turns up.
            line = lambda s: foot + out * long * s + np.array((0, long * (up * s - .26 * (1 - t) * math.sin(s * 2.6)), 0))  # noqa: E731
            tone = r.uniform(.88, 1.08)
            reach = long * 1.05
            q.sprig(line(.06), line(.62) - line(.06), reach * .62, wide=min(1.0, 1.15 / max(reach * .62, .5) + .45), face=(0, 1, 0) + side * r.uniform(-.2, .2), tone=tone)
            q.sprig(line(.46), line(1.0) - line(.46), reach * .60, wide=.95, face=(0, 1, 0) + side * r.uniform(-.2, .2), tone=tone)
            pairs = 3 if long > 1.4 * size else 2 if long > .6 * size else 1
            for m in range(pairs):
                for way in (-1, 1):
                    s = .22 + .62 * (m + r.random() * .8) / pairs
                    hanging = unit(side * way * .75 + out * .42 - np.array((0, hang * (1 - .6 * t) * r.uniform(.6, 1.3), 0)))
                    twig = min(long * .50 * (1.25 - s * .7), 1.15 * size) + .12
                    q.sprig(line(s), hanging, twig, wide=.85, face=out * .6 + (0, 1, 0), tone=tone * .95)
    for i in range(bare):
        a, y = i * 2.4 + r.uniform(-.4, .4), tall * low * (.35 + .62 * i / bare)
        q.sprig(np.array((0, y, 0)), (math.cos(a), -.2, math.sin(a)), wide * r.uniform(.3, .55), 'twig', tone=.7)
    for a in (0, math.pi / 2):
        q.sprig(np.array((0, tall * .915, 0)), (0, 1, 0), tall * .09, wide=.5, face=(math.cos(a), 0, math.sin(a)))
    # Twigs hang before the trunk on all sides. Of boughs that point at the eye one sees the edge only, which would leave it bare.
    for k in range(2 * whorls):
        t, a = (k + .5) / whorls / 2, k * 2.39996
        out, long = np.array((math.cos(a), 0, math.sin(a))), wide * (1 - t) ** slim + .022 * tall
        foot = out * (thick * (1 - t) + .16 * long) + (0, tall * (low + .03 + (.95 - low) * t), 0)
        q.sprig(foot, out * .45 - (0, 1, 0), min(.55 * long + .15, 1.25 * size), wide=1.05, face=out, tone=.92)
    return q.finish(.46)


def bush(seed, tall, wide, leaf, stems=11, size=.50, per=9, wood='bark', droop=0.0, weeds=8):
    """Several bushes that have grown into each other: uneven heaps of leaves down to the ground, shoots that stand out of them, and sprouts around their foot."""
    q = Tree(seed, leaf)
    r = q.rng
    q.crown((0, tall * .1, 0), (wide * .55, tall, wide * .55))
    heaps = 7
    for i in range(heaps):
        a, outer = i * 2.39996 + r.uniform(-.4, .4), math.sqrt(i / heaps)
        high = tall * (.92 - .50 * outer) * r.uniform(.80, 1.12)
        foot = np.array((math.cos(a), 0, math.sin(a))) * outer * wide * .42
        round_ = wide * r.uniform(.22, .30)
        q.lobe(foot + (0, high * .44, 0), (round_, high * .52, round_), round(1.35 * stems * per / heaps), size)
        q.wood([foot * .4 - (0, .08, 0), foot * .8 + (0, high * .4, 0), foot + (0, high * .75, 0)], np.array([.010, .006, .002]) * tall, 3, wood, 2, .20)
    for i in range(weeds):
        a, d = i * 2.4 + r.uniform(-.5, .5), wide * r.uniform(.28, .46)
        out = np.array((math.cos(a), 0, math.sin(a)))
        for _ in range(2):
            q.sprig(out * d - (0, .05, 0), unit(out * .4 + r.normal(0, .3, 3) + (0, .9, 0)), size * r.uniform(.6, 1.0), wide=.9, tone=.92)
    return q.finish(.55, .3)


def far(index, q):
    """A card with the plant's picture, as high and as wide as its longer side; the game turns it to the eye."""
    s = plants.far(index, q, FAR, FAR_ROWS)
    s.m[s.m == 'FoliageFar'] = 'FoliageSprigsFar'
    return s


# name: builder, and whether it's a tree (with a trunk that stops vehicles)
PLANTS = {
    'Broadleaf': (lambda: leafy(6, 9.9, 'broad', 'bark', .22, 4.6, .30, 15, .95), True),
    'BroadleafTall': (lambda: leafy(7, 14.8, 'broad', 'bark', .26, 4.6, .36, 17, 1.05, .75), True),
    'Birch': (lambda: leafy(8, 12.2, 'birch', 'birchbark', .22, 2.5, .16, 19, .85, .95, .86, 5, 6, .35, .38), True),
    'BirchYoung': (lambda: leafy(9, 6.2, 'birch', 'birchbark', .16, 1.5, .09, 13, .62, 1.0, .86, 4, 5, .25, .38), True),
    'Pine': (lambda: pine(4, 13.6, 4.2, .28), True),
    'PineBroad': (lambda: pine(5, 10.2, 4.0, .24, .42, 17), True),
    'Spruce': (lambda: spruce(1, 14.5, 2.9, .26), True),
    'SpruceYoung': (lambda: spruce(2, 5.5, 1.45, .10, low=.05, whorls=14, slim=.9, hang=.55, size=.62), True),
    'SpruceOld': (lambda: spruce(3, 18.3, 3.1, .34, low=.17, whorls=25, bare=7, size=1.1), True),
    'Bush': (lambda: bush(15, 1.9, 2.2, 'small', 12, .42, 13), False),
    'Thicket': (lambda: bush(16, 2.5, 3.0, 'broad', 14, .52, 13), False),
    'Pinyon': (lambda: gnarled(19, 5.0, 2.1, .20, 'sage', 'bark', 3, .70, .74), True),
    'Juniper': (lambda: gnarled(17, 4.3, 2.4, .24, 'sage', 'deadbark'), True),
    'Aspen': (lambda: leafy(61, 13.6, 'aspen', 'birchbark', .38, 2.5, .15, 19, .80, .8, .88, 5, 6, .1, .40), True),
    'AspenYoung': (lambda: leafy(62, 7.0, 'aspen', 'birchbark', .30, 1.4, .08, 14, .60, .9, .88, 4, 5, .1, .40), True),
    'BirchGold': (lambda: leafy(60, 10.4, 'aspen', 'birchbark', .22, 2.2, .14, 17, .80, .95, .86, 5, 6, .35, .38), True),
    'Cottonwood': (lambda: leafy(63, 16.8, 'cottonwood', 'bark', .22, 6.4, .52, 19, 1.2, .6, .80, 8, 7), True),
    'Larch': (lambda: spruce(64, 16, 2.9, .27, 'larch', .16, 22, .85, .6, 4), True),
    'LarchYoung': (lambda: spruce(65, 6.6, 1.6, .11, 'larch', .08, 14, .9, .5, size=.65), True),
    'Dogwood': (lambda: bush(66, 2.1, 2.0, 'dogwood', 12, .44, 12), False),
    'WillowGold': (lambda: bush(67, 3.6, 3.0, 'aspen', 14, .60, 13), False),
    'Alder': (lambda: bush(9, 3.2, 3.2, 'aspen', 14, .56, 13), False),
    'Hawthorn': (lambda: leafy(52, 5.6, 'small', 'bark', .18, 2.8, .20, 15, .66, .5, .76, 7, 7), True),
    'HawthornMay': (lambda: leafy(51, 6.0, 'may', 'bark', .20, 2.9, .20, 15, .66, .5, .76, 7, 7), True),
    'Rowan': (lambda: leafy(55, 8.0, 'rowan', 'bark', .24, 2.7, .17, 15, .72, .75, .82, 6, 7), True),
}


def build(name):
    plants.FIELDS = FIELDS
    return PLANTS[name][0]()


if __name__ == '__main__':
    asked = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else []
    for i, name in enumerate(PLANTS):
        if asked and name not in asked:
            continue
        near, is_tree = build(name), PLANTS[name][1]
        card = far(i, near)
        shape.save(f'Nature/{name}-fine', shape.levels('Tree' if is_tree else 'Plant', [near.shape, card if is_tree else near.fewer, card]))
        size = np.ptp(near.shape.p, axis=0)
        print(f'Nature/{name}-fine: {near.shape.triangles}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m')
    import far as pictures
    pictures.take({name: lambda _, name=name: build(name) for name in PLANTS}, FAR, FAR_ROWS, 'sprigsfar.webp', 512,
                  dict.fromkeys(('Pine', 'PineBroad', 'Spruce', 'SpruceYoung', 'SpruceOld', 'Larch', 'LarchYoung'), 1.5))
