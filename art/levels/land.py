"""Shapes land: noise, erosion, roads that find their own way, plants that grow where they would. Arrays are [z, x]."""
import os
import sys
import numpy as np
from scipy import ndimage, sparse
from scipy.sparse.csgraph import dijkstra
from scipy.spatial import cKDTree

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, '..', 'forge'))
SIZE = 1024


def smooth(low, high, x):
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def spline(points, step=1.0):
    """Evenly spaced points on a soft curve through the given ones."""
    p = np.asarray(points, float)
    p = np.vstack([2 * p[0] - p[1], p, 2 * p[-1] - p[-2]])
    t = np.linspace(0, 1, 40, endpoint=False)[:, None]
    out = [.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t ** 2 + (3 * b - a - 3 * c + d) * t ** 3)
           for a, b, c, d in zip(p, p[1:], p[2:], p[3:])]
    return even(np.vstack(out + [p[-2:-1]]), step)


def even(line, step=1.0):
    s = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(line, axis=0).T))])
    at = np.linspace(0, s[-1], max(int(s[-1] / step), 2) + 1)
    return np.column_stack([np.interp(at, s, line[:, 0]), np.interp(at, s, line[:, 1])])


def gentle(line, radius=10, rounds=300):
    """Draws bends tighter than `radius` metres wider; spurs that lead there and back shrink away."""
    for _ in range(rounds):
        soft = ndimage.gaussian_filter1d(line, 2, axis=0, mode='nearest')
        turn = np.abs(np.gradient(np.unwrap(np.arctan2(*np.gradient(soft, axis=0).T))))
        tight = ndimage.maximum_filter1d((turn > 1 / radius).astype(float), 25)
        tight[:3] = tight[-3:] = 0
        if not tight.any():
            break
        share = ndimage.gaussian_filter1d(tight, 5)[:, None]
        share[[0, -1]] = 0
        line = even(line + (ndimage.gaussian_filter1d(line, 7, axis=0, mode='nearest') - line) * share)
    return line


class Land:
    """A square of ground with `side` heights along an edge."""

    def __init__(self, seed, side=2049, size=SIZE):
        self.rng = np.random.default_rng(seed)
        self.side, self.size, self.cell = side, size, size / (side - 1)
        self.z, self.x = (np.mgrid[0:side, 0:side] * self.cell).astype(np.float32)
        self.h = np.zeros((side, side), np.float32)
        self.edge = np.minimum.reduce([self.x, self.z, size - self.x, size - self.z])
        self.core = np.zeros((side, side), np.float32)      # 1 on roads that exist
        self.near = {}                                      # kind of road: metres to its middle
        self.roads = []                                     # (kind, points x z, heights)

    def noise(self, long, short, fall=1.0):
        """Waves from `long` to `short` metres; mean 0, deviation 1."""
        n = self.side - 1
        f = np.hypot(np.fft.fftfreq(n, 1 / n)[:, None], np.fft.rfftfreq(n, 1 / n)[None, :])
        gain = np.where((f >= self.size / long) & (f <= self.size / short), np.maximum(f, 1) ** -(fall + 1.0), 0)
        a = np.fft.irfft2(np.fft.rfft2(self.rng.standard_normal((n, n)).astype(np.float32)) * gain, (n, n))
        return (np.pad(a, (0, 1), mode='wrap') / a.std()).astype(np.float32)

    def blur(self, a, metres):
        return ndimage.gaussian_filter(a, metres / self.cell, mode='nearest')

    def slope(self, metres=1.5):
        gz, gx = np.gradient(self.blur(self.h, metres), self.cell)
        return np.hypot(gx, gz)

    def at(self, x, z, a=None):
        a = self.h if a is None else a
        if np.ndim(x) == 0:
            return float(self.at(np.array([x]), np.array([z]), a)[0])
        return ndimage.map_coordinates(a, [np.asarray(z, float) / self.cell, np.asarray(x, float) / self.cell], order=1, mode='nearest')

    def distance(self, line, reach):
        """Metres from a line, `reach` where it is farther."""
        return self.beside(line, reach)[0]

    def beside(self, line, reach):
        """For each cell within reach of a line (points 1 m apart): distance, side (+ is right), metres along."""
        d = np.full((self.side, self.side), reach, np.float32)
        right, along = np.zeros_like(d), np.zeros_like(d)
        low = np.maximum(((line.min(0) - reach) / self.cell).astype(int), 0)
        high = np.minimum(((line.max(0) + reach) / self.cell).astype(int) + 2, self.side)
        box = np.s_[low[1]:high[1], low[0]:high[0]]
        places = np.column_stack([self.x[box].ravel(), self.z[box].ravel()])
        rough, _ = cKDTree(line[::8]).query(places, distance_upper_bound=reach + 8, workers=4)
        some = np.flatnonzero(np.isfinite(rough))
        _, k = cKDTree(line).query(places[some], workers=4)
        ahead = np.gradient(line, axis=0)
        ahead /= np.hypot(*ahead.T)[:, None]
        off = places[some] - line[k]
        t = np.clip((off * ahead[k]).sum(1), -1, 1)
        off = off - ahead[k] * t[:, None]
        far = np.hypot(*off.T)
        flat = [np.empty(len(places), np.float32) for _ in range(3)]
        for a, (value, rest) in zip(flat, ((np.minimum(far, reach), reach), (off[:, 0] * ahead[k, 1] - off[:, 1] * ahead[k, 0], 0), (k + t, 0))):
            a[:] = rest
            a[some] = value
        d[box], right[box], along[box] = (a.reshape(d[box].shape) for a in flat)
        return d, right, along

    def erode(self, drops=12, count=24000, steps=70, wear=.10):
        """Rain on a grid of 2 m: drops carry soil down and leave it where they slow."""
        k = max(int(round(2 / self.cell)), 1)
        before = np.ascontiguousarray(self.blur(self.h, .8)[::k, ::k]).astype(np.float64)
        h = before.copy()
        n, cell = len(h), self.cell * k
        rng = self.rng
        for _ in range(drops):
            p = rng.random((count, 2)) * (n - 3) + 1
            v = np.zeros((count, 2))
            water, soil = np.ones(count), np.zeros(count)
            for _ in range(steps):
                i = p.astype(int)
                f = p - i
                a, b = h[i[:, 0], i[:, 1]], h[i[:, 0], i[:, 1] + 1]
                c, d = h[i[:, 0] + 1, i[:, 1]], h[i[:, 0] + 1, i[:, 1] + 1]
                g = np.column_stack([(c - a) * (1 - f[:, 1]) + (d - b) * f[:, 1], (b - a) * (1 - f[:, 0]) + (d - c) * f[:, 0]]) / cell
                here = (a * (1 - f[:, 0]) + c * f[:, 0]) * (1 - f[:, 1]) + (b * (1 - f[:, 0]) + d * f[:, 0]) * f[:, 1]
                v = v * .55 - g * .45
                q = np.clip(p + v / np.maximum(np.hypot(*v.T), 1e-6)[:, None], 1, n - 2.01)
                j = q.astype(int)
                e = q - j
                there = ((h[j[:, 0], j[:, 1]] * (1 - e[:, 1]) + h[j[:, 0], j[:, 1] + 1] * e[:, 1]) * (1 - e[:, 0])
                         + (h[j[:, 0] + 1, j[:, 1]] * (1 - e[:, 1]) + h[j[:, 0] + 1, j[:, 1] + 1] * e[:, 1]) * e[:, 0])
                drop = here - there
                can = np.clip(drop, .002, 1.2) * water * 1.6
                move = np.where(drop < 0, -np.minimum(soil, -drop), np.where(soil > can, -(soil - can) * .25, np.minimum((can - soil) * wear, drop * .5)))
                soil += move
                for dz in (0, 1):
                    for dx in (0, 1):
                        w = np.abs(1 - dz - f[:, 0]) * np.abs(1 - dx - f[:, 1])
                        np.add.at(h, (i[:, 0] + dz, i[:, 1] + dx), -move * w)
                water *= .985
                p = q
            # Loose soil slides: without this a few streams cut ever deeper trenches.
            h += (ndimage.gaussian_filter(h, 1.2) - h) * .35
        change = ndimage.gaussian_filter(h - before, 1.5)
        change = np.where(change < 0, 3 * np.tanh(change / 3), change)
        self.h += ndimage.zoom(change, (self.side - 1) / (n - 1), order=1)[:self.side, :self.side].astype(np.float32) if k > 1 else change.astype(np.float32)

    def way(self, points, steep=.10, avoid=None, step=4):
        """The easiest way for a road past all points: it goes round hills rather than over them."""
        k = int(round(step / self.cell))
        h = self.blur(self.h, 3)[::k, ::k]
        n = len(h)
        cost = np.ones((n, n)) + 40 * smooth(44, 26, self.edge[::k, ::k])
        if avoid is not None:
            cost += 60 * ndimage.maximum_filter(avoid, k)[::k, ::k]
        cost *= 1 - .45 * np.minimum(ndimage.maximum_filter(self.core, k)[::k, ::k], 1)
        number = np.arange(n * n).reshape(n, n)
        rows, columns, prices = [], [], []
        for dz, dx in ((0, 1), (1, 0), (1, 1), (1, -1), (1, 2), (2, 1), (2, -1), (1, -2), (1, 3), (3, 1), (3, -1), (1, -3), (2, 3), (3, 2), (3, -2), (2, -3)):
            z0, z1, x0, x1 = 0, n - dz, max(-dx, 0), n - max(dx, 0)
            here, there = np.s_[z0:z1, x0:x1], np.s_[z0 + dz:z1 + dz, x0 + dx:x1 + dx]
            long = np.hypot(dz, dx) * step
            grade = np.abs(h[there] - h[here]) / long
            price = long * ((cost[here] + cost[there]) / 2 + (grade / steep) ** 2 + 30 * np.maximum(grade - steep * 1.7, 0) / steep)
            rows.append(number[here].ravel())
            columns.append(number[there].ravel())
            prices.append(price.ravel())
        graph = sparse.coo_matrix((np.concatenate(prices), (np.concatenate(rows), np.concatenate(columns))), (n * n, n * n)).tocsr()
        nodes = [int(np.clip(round(z / step), 0, n - 1)) * n + int(np.clip(round(x / step), 0, n - 1)) for x, z in points]
        line = [np.array(points[0], float)]
        for a, b in zip(nodes, nodes[1:]):
            _, before = dijkstra(graph, directed=False, indices=a, return_predecessors=True)
            part = [b]
            while part[-1] != a:
                part.append(before[part[-1]])
            line += [np.array([k % n, k // n]) * float(step) for k in part[::-1][1:]]
        line[-1] = np.array(points[-1], float)
        line = even(np.array(line))
        ends = line[[0, -1]].copy()
        for size in (12, 8):
            line = ndimage.gaussian_filter1d(line, size, axis=0, mode='nearest')
            line[0], line[-1] = ends
        return gentle(even(line))

    def road(self, kind, line, half, crown=0.0, ditch=0.0, ruts=0.0, grade=.16, bank=1.7, fill=None, level=None):
        """Lays a road of 2 x `half` metres on the land. `level` may pin heights: (metres along, height) pairs. `bank` is how far its cuts lean back on each metre of height, `fill` the same for its dams."""
        n = len(line)
        land = self.at(line[:, 0], line[:, 1], self.blur(self.h, 2.5))
        old = self.at(line[:, 0], line[:, 1], self.core) > .85
        pins = np.where(old, self.at(line[:, 0], line[:, 1]), np.nan)
        for at, height in level or ():
            pins[max(int(at) - 5, 0):int(at) + 6] = height
        held = np.isfinite(pins)
        p = ndimage.gaussian_filter1d(land, 9, mode='nearest')
        for _ in range(60):
            p[held] = pins[held]
            over, under = p.copy(), p.copy()
            for i in range(1, n):
                over[i] = min(over[i], over[i - 1] + grade)
                under[i] = max(under[i], under[i - 1] - grade)
            for i in range(n - 2, -1, -1):
                over[i] = min(over[i], over[i + 1] + grade)
                under[i] = max(under[i], under[i + 1] - grade)
            p = ndimage.gaussian_filter1d((over + under) / 2, 4, mode='nearest')
        if held.any():      # smoothing has drawn it off its pins: bring it back, and its neighbours less and less
            at = np.flatnonzero(held)
            near = at[np.abs(np.arange(n)[:, None] - at).argmin(1)]
            p += (pins - p)[near] * smooth(16, 0, np.abs(np.arange(n) - near))
        d, right, along = self.beside(line, 40)
        wander = ndimage.gaussian_filter1d(self.rng.standard_normal((2, n + 2)), 6, axis=1) * 4
        top = np.interp(along, np.arange(n), p)
        side = right + np.interp(along, np.arange(n + 2), wander[0]) * .10
        shape = crown * (1 - np.clip(d / half, 0, 1.2) ** 2)
        if ditch:
            shape -= ditch * np.exp(-((d - half - 1.1) / .65) ** 2)
        if ruts:
            deep = ruts * (1 + .7 * np.interp(along, np.arange(n + 2), wander[1]))
            for wheel in (-.8, .8):
                shape -= np.maximum(deep, .01) * np.exp(-((side - wheel) / .24) ** 2) - .25 * ruts * np.exp(-((np.abs(side - wheel) - .42) / .16) ** 2)
        wide = half + (1.8 if ditch else .5)
        drop = np.abs(self.h - top)
        lean = bank if fill is None else np.where(self.h < top, fill, bank)
        part = smooth(1, 0, (d - wide) / np.maximum(drop * lean * 1.5, 3.0)) * (1 - smooth(.55, .93, self.core)) * (d < 39.9)
        self.h = (self.h + (top + shape - self.h) * part).astype(np.float32)
        self.core = np.maximum(self.core, smooth(wide + 1, half - .3, d))
        self.near[kind] = np.minimum(self.near.get(kind, np.full_like(d, 40)), d)
        self.roads.append((kind, line, self.at(line[:, 0], line[:, 1])))
        turn = np.unwrap(np.arctan2(*np.gradient(ndimage.gaussian_filter1d(line, 2, axis=0, mode='nearest'), axis=0).T))
        bend = np.abs(np.gradient(turn))[4:-4] + 1e-6
        climb = np.abs(np.gradient(ndimage.gaussian_filter1d(self.roads[-1][2], 2)))
        worst = int(climb.argmax())
        print(f'{kind}: {n} m, steepest {climb.max():.0%} at {line[worst].round()}, typical {climb.mean():.0%}, tightest bend {1 / bend.max():.0f} m at {line[4 + int(bend.argmax())].round()}')
        return line

    def ease(self, line, half, grade, keep=None):
        """Takes out steps, as where roads leave one another, on which long vehicles would hang, and banks that stand too near. What lies on the road `keep` stays."""
        n = len(line)
        now = self.at(line[:, 0], line[:, 1], self.blur(self.h, .7))
        p = now.copy()
        for _ in range(30):
            over, under = p.copy(), p.copy()
            for i in range(1, n):
                over[i], under[i] = min(over[i], over[i - 1] + grade), max(under[i], under[i - 1] - grade)
            for i in range(n - 2, -1, -1):
                over[i], under[i] = min(over[i], over[i + 1] + grade), max(under[i], under[i + 1] - grade)
            p = (over + under) / 2
        p = ndimage.gaussian_filter1d(p, 2.2, mode='nearest')
        from_end = np.minimum(np.arange(n), np.arange(n)[::-1])
        d, _, along = self.beside(line, half + 5)
        part = smooth(half + 4.5, half, d) * (1 if keep is None else smooth(2.5, 6, self.distance(keep, 9)))
        self.h += (np.interp(along, np.arange(n), (p - now) * smooth(1, 7, from_end)) * part).astype(np.float32)
        above = self.h - np.interp(along, np.arange(n), p) - .06
        others = self.distance(np.vstack([road for _, road, _ in self.roads if road is not line]), 9)
        self.h -= (np.maximum(above, 0) * smooth(half + 3, half + .5, d) * smooth(5, 8, others)).astype(np.float32)

    def verge(self, line, half, wide=2.6, lean=.10, bank=.32):
        """Lays level ground beside a road, so that who strays from it doesn't slide down its dam or tip over at its cut: `lean` is how far it may fall there on each metre, `bank` how far it may rise."""
        n = len(line)
        top = ndimage.gaussian_filter1d(self.at(line[:, 0], line[:, 1]), 2, mode='nearest')
        d, _, along = self.beside(line, half + wide + 6)
        others = self.distance(np.vstack([road for _, road, _ in self.roads if road is not line]), 9)
        from_end = np.minimum(np.arange(n), np.arange(n)[::-1])
        off = np.maximum(d - half, 0)
        top = np.interp(along, np.arange(n), top)
        wish = np.clip(self.h, top - lean * off - .02, top + bank * off + .02)
        part = smooth(half + wide + 5.5, half + wide, d) * smooth(half - .3, half + .3, d) * smooth(3, 6, others) * np.interp(along, np.arange(n), smooth(0, 6, from_end))
        self.h += ((wish - self.h) * part).astype(np.float32)

    def widen(self, line, near, reach, half):
        """Lays the ground beside a road level with its middle, that far before and behind a place: whoever cuts the bend there stays on it."""
        i = int(np.argmin(np.hypot(*(line - near).T)))
        line = line[max(i - reach, 0):i + reach + 1]
        n = len(line)
        middle = ndimage.gaussian_filter1d(self.at(line[:, 0], line[:, 1]), 2, mode='nearest')
        from_end = np.minimum(np.arange(n), np.arange(n)[::-1])
        d, _, along = self.beside(line, half + 4)
        part = smooth(half + 3, half, d) * np.interp(along, np.arange(n), smooth(0, 6, from_end))
        self.h += ((np.interp(along, np.arange(n), middle) - self.h) * part).astype(np.float32)

    def hold(self, x, z, side, turn, top):
        """Raises the low ground round a pool that far above its water: the square that draws it would hang in the air there."""
        a = np.radians(turn)
        off = np.maximum(np.abs((self.x - x) * np.cos(a) - (self.z - z) * np.sin(a)), np.abs((self.x - x) * np.sin(a) + (self.z - z) * np.cos(a))) - side / 2
        self.h += (np.maximum(top + .06 - self.h, 0) * smooth(-1.6, -.6, off) * smooth(4.5, .6, off)).astype(np.float32)

    def jumps(self, line, half, places):
        """Heaps earth on a road for jumps: (metres along, height, metres up, metres of level top, metres down)."""
        d, _, along = self.beside(line, half + 4)
        wide = smooth(half + 2.2, half - .2, d)
        for at, high, up, top, down in places:
            t = along - at
            self.h += (high * wide * np.clip(np.minimum(t / up, (up + top + down - t) / down), 0, 1) ** 1.15 * (d < half + 3.9)).astype(np.float32)

    def mire(self, line, half, soft, seed, joins=True):
        """Lays a track with soft stretches (from, to in metres) into land that is otherwise finished: nothing else moves by it, the roads that it joins least of all, unless it cuts into them (`joins` is false).

        Returns metres to its middle, the share of deep mud, and places for posts to winch oneself from."""
        kept, self.rng = self.rng, np.random.default_rng(seed)
        fine = self.noise(14, 3)
        d, _, along = self.beside(line, 16)
        p = ndimage.gaussian_filter1d(self.at(line[:, 0], line[:, 1], self.blur(self.h, 2.5)), 9, mode='nearest')
        for end, far in ((0, np.arange(len(line))), (-1, np.arange(len(line))[::-1])) if joins else ():      # it meets the roads that it leaves at their height
            p += (self.at(*line[end]) - p[end]) * smooth(22, 3, far)
        wheels = np.exp(-((d - .8) / .26) ** 2) * .05
        roads = self.distance(np.vstack([road for kind, road, _ in self.roads if kind != 'mire']), 9)
        part = smooth(half + 5, half, d) * (d < 15.9) * smooth(0, 6, along) * smooth(0, 6, len(line) - along) * (smooth(2.5, 6, roads) if joins else 1)
        mud = np.zeros_like(self.h)
        posts = []
        for first, last in soft:
            mud = np.maximum(mud, smooth(0, 6, along - first) * smooth(0, 6, last - along) * smooth(half + 2.6, half + .2, d + .6 * fine) * (d < 15.9))
            for k, i in enumerate([*range(first + 4, last - 8, 14), last + 7, last + 19]):
                i = min(i, len(line) - 2)
                a, side = np.radians(heading(line, i, 6)), (half + 3) * (1 if k % 2 else -1)
                posts.append((*(line[i] + side * np.array([np.cos(a), -np.sin(a)])), self.rng.uniform(0, 360)))
        self.h = (self.h + (np.interp(along, np.arange(len(line)), p) - wheels - self.h) * part - mud * (.14 - .05 * fine)).astype(np.float32)
        self.roads.append(('mire', line, self.at(line[:, 0], line[:, 1])))
        self.rng = kept
        return d, mud, np.array([(a, self.at(a, b), b, t, 1) for a, b, t in posts])

    def cobbles(self, line, half, high=.085):
        """Buries boulders in a road so that their backs stand out: a way to crawl."""
        d, _, _ = self.beside(line, half + 5)
        knobs = np.maximum(self.noise(4.4, 2.0, .6) - .25, 0) + .55 * np.maximum(self.noise(2.4, 1.3, .4) - .4, 0)
        part = smooth(half + 3, half - .5, d)
        self.h += (part * np.minimum(knobs, 1.5) * high).astype(np.float32)
        return part

    def scatter(self, density, gap, count, scale=(.85, 1.2), sink=0.0):
        """Up to `count` places at least `gap` metres apart, chosen by density (0..1 per cell): rows of x, y, z, heading, scale."""
        rng = self.rng
        share = np.cumsum(density, dtype=np.float64)
        room = share[-1] * self.cell ** 2 / gap ** 2
        cells = np.searchsorted(share, rng.random(int(min(count * 4, room * 2))) * share[-1])
        p = (np.column_stack([cells % self.side, cells // self.side]) + rng.uniform(-.5, .5, (len(cells), 2))) * self.cell
        keep = np.ones(len(p), bool)
        for a, b in cKDTree(p).query_pairs(gap, output_type='ndarray') if len(p) else ():
            if keep[a] and keep[b]:
                keep[max(a, b)] = False
        p = p[keep][:count]
        s = rng.uniform(*scale, len(p))
        return np.column_stack([p[:, 0], self.at(p[:, 0], p[:, 1]) - sink * s, p[:, 1], rng.uniform(0, 360, len(p)), s]) if len(p) else np.zeros((0, 5))

    def cliffs(self, along, room, kinds, least, gap, reach=(1.9, 3.2), even=3):
        """Pieces of cliff (`kinds`: names, heights and lengths in metres) side by side through the cells chosen by `along`, `gap` metres apart,
        where the land rises by `least` from `reach` metres below to above them and all of them has `room` (metres, less than 0: none): rows for
        each model as in scatter(), and points within the rock. They look the way that land smoothed over `even` metres falls."""
        downhill = np.stack(np.gradient(-self.blur(self.h, even), self.cell), -1)[..., ::-1]
        j, i = np.nonzero(along & (room > 0))
        spots, ways = np.column_stack([i, j]) * self.cell, downhill[j, i]
        ways /= np.maximum(np.hypot(*ways.T), 1e-6)[:, None]
        low = spots + reach[0] * ways
        rise = self.at(*(spots - reach[1] * ways).T) - self.at(*low.T)
        long = max(kind[2] for kind in kinds)
        aside = np.column_stack([ways[:, 1], -ways[:, 0]])
        good = (rise > least) & np.all([self.at(*(low + part * long * aside).T, room) > 0 for part in (-.5, -.25, 0, .25, .5)], 0)
        spots, ways, low, rise = spots[good], ways[good], low[good], rise[good]
        pieces, inside = {f'Cliffs/{name}': [] for name, *_ in kinds}, []
        free = np.ones(len(spots), bool)
        last = spots[0] if len(spots) else None
        while free.any():
            k = np.flatnonzero(free)[np.hypot(*(spots[free] - last).T).argmin()]
            name, high, _ = kinds[int(self.rng.integers(len(kinds)))]
            size = np.clip(rise[k] / high * self.rng.uniform(.9, 1.08), .5, 1.2)
            pieces[f'Cliffs/{name}'].append((low[k][0], self.at(*low[k]) - .25, low[k][1], np.degrees(np.arctan2(*-ways[k])) % 360, size))
            inside.append(low[k] - reach[0] * size * ways[k])
            last = spots[k]
            free &= np.hypot(*(spots - last).T) > gap * size
        return {path: np.array(rows).reshape(-1, 5) for path, rows in pieces.items()}, inside

    def crags(self, low=.6, high=1.0, deep=1.0, where=1.0):
        """Breaks steep slopes into buttresses and ledges."""
        steep = self.blur(smooth(low, high, self.slope(5)) * where, 3)
        ridge = 1 - np.abs(self.noise(46, 5, 1.0))
        block = self.noise(26, 3, .8)
        rise = 3.2
        part = (self.h + 2.2 * self.noise(60, 8)) / rise
        ledge = (np.floor(part) + smooth(.45, .9, part % 1)) * rise - part * rise
        self.h = (self.h + steep * deep * (2.0 * ridge + .8 * block + .75 * ledge)).astype(np.float32)

    def slide(self, steepest=1.7):
        """Walls steeper than that crumble, so that their picture isn't drawn out."""
        for metres in (4, 3, 2, 2, 1.5):
            self.h += (self.blur(self.h, metres) - self.h) * smooth(steepest * .9, steepest * 1.3, self.slope(.7))

    def hone(self):
        """Straightens edges and walls along their own run: steps as wide as a cell would stand out as spikes, and from afar as dark holes."""
        h = self.h.astype(np.float64)
        # What walls lose along 3 m, then what banks and crests lose along 1.5 m; smaller bumps stay.
        for wide, reach, steepest, stays in 4 * [(1.5, 3, 1.3, .3)] + 2 * [(1, 1.5, .35, .12)]:
            gz, gx = np.gradient(ndimage.gaussian_filter(h, wide / self.cell), self.cell)
            steep = np.hypot(gx, gz)
            row, column = np.nonzero(steep > steepest)
            x, z = (g[row, column] / steep[row, column] for g in (gx, gz))
            steps = np.arange(-reach, reach + .01, .5)
            share = np.exp(-1.5 * (steps / reach) ** 2)
            near = sum(w * ndimage.map_coordinates(h, [row + m / self.cell * x, column - m / self.cell * z], order=1, mode='nearest') for m, w in zip(steps, share / share.sum()))
            off = near - h[row, column]
            h[row, column] += np.sign(off) * np.maximum(np.abs(off) - stays, 0)
        self.h = (self.h + np.clip(h - self.h, -8, 8)).astype(np.float32)

    def level(self, x, z, r, height=None):
        """Makes a round place flat; a yard, a view point."""
        d = np.hypot(self.x - x, self.z - z)
        height = float(np.median(self.h[d < r])) if height is None else height
        self.h = (self.h + (height - self.h) * smooth(r * 2.2, r, d)).astype(np.float32)

    def ring(self, x, z, r, rows=2):
        """Lines of a level's text that set tyre walls round a derby, each piece down to the lower end of its ground, and flags so far behind them that the derby's camera is never among them."""
        count = round(2 * np.pi * r / 5.85)
        turns = np.arange(count) * 2 * np.pi / count
        half = np.pi / count
        ends = self.at(x + r * np.sin(turns - half), z + r * np.cos(turns - half))
        feet = np.minimum(ends, np.roll(ends, -1)) - .08
        lines = []
        for row in range(rows):
            for turn, foot in zip(turns + row % 2 * half, feet):
                lines.append(f'Props/TyreWall {x + r * np.sin(turn):.2f} {foot + .74 * row:.2f} {z + r * np.cos(turn):.2f} {np.degrees(turn):.0f} 1')
            # The next row rests on the lower of the two below it: better a little sunk in than in the air.
            feet = np.minimum(feet, np.roll(feet, -1 if row % 2 == 0 else 1))
        for k, turn in enumerate(turns[::3]):
            lines.append(f'Props/Feather{"Red" if k % 2 else "Yellow"} {x + (r + 14) * np.sin(turn):.2f} ~ {z + (r + 14) * np.cos(turn):.2f} {np.degrees(turn):.0f} 1.4')
        return lines

    def road_points(self, gap=10):
        """Sections of level.txt with the middle of each road."""
        out = ''
        for k, (_, line, _) in enumerate(self.roads):
            stops = np.linspace(0, len(line) - 1, max(2, round(len(line) / gap) + 1)).astype(int)
            out += f'[points road{k}]\n' + ''.join(f'{line[i][0]:.1f} ~ {line[i][1]:.1f} {heading(line, i):.0f}\n' for i in stops) + '\n'
        return out

    def surface(self, a, cells=1024):
        """An array of the heights' grid, read in the middles of surface cells."""
        c = (np.arange(cells) + .5) * self.size / cells
        return self.at(*np.meshgrid(c, c), a)


def covers(land, weights, cells=1024):
    """Weights per surface cell. Traces are dropped: the game blends few kinds of ground at a time."""
    w = np.stack([np.maximum(land.surface(np.asarray(a, np.float32), cells), 0) ** 1.6 for a in weights])
    w /= np.maximum(w.sum(0), 1e-9)
    return np.where(w < .09, 0, w)


def soft_rim(shares, mud, reach=6):
    """Mud thins out over `reach` metres of drying ground instead of ending at a line. Takes and gives the shares of all layers; `mud` is the number of its layer."""
    wet, ragged = shares[mud] > .5, ndimage.gaussian_filter(np.random.default_rng(7).standard_normal(shares[mud].shape), 1.5) / .19
    out_there, inside = ndimage.distance_transform_edt(~wet), ndimage.distance_transform_edt(wet)
    rim = .48 * smooth(reach, .5, out_there + 1.2 * ragged * (out_there > 1)) * (out_there < reach + 1)
    thinned = np.where(wet, np.minimum(shares[mud], .55 + .45 * smooth(.5, 3.5, inside + ragged)), np.maximum(shares[mud], rim))
    out = shares * ((1 - thinned) / np.maximum(1 - shares[mud], 1e-6))
    # Where there was nothing but mud, earth lies below it.
    out[mud + 1] += np.where(shares[mud] > .999, 1 - thinned, 0)
    out[mud] = thinned
    return out / out.sum(0)


def clear(pieces, places, gap):
    """Leaves out pieces nearer than `gap` to any of the places (x, z)."""
    if not len(pieces) or not len(places):
        return pieces
    d, _ = cKDTree(np.asarray(places, float)).query(np.asarray(pieces)[:, [0, 2]])
    return np.asarray(pieces)[d > gap]


def gather(pieces, cover, size, height, each=20, wide=2.9):
    """Moves low plants together into patches of about `each`, where `cover` (0..1 over the whole level) is theirs."""
    rng = np.random.default_rng(len(pieces))
    pieces = np.array(pieces, float)
    theirs = lambda p: cover[np.clip((p[:, 1] / size * len(cover)).astype(int), 0, len(cover) - 1), np.clip((p[:, 0] / size * len(cover)).astype(int), 0, len(cover) - 1)] > .7
    hearts = pieces[rng.random(len(pieces)) < 1 / each][:, [0, 2]]
    near = hearts[cKDTree(hearts).query(pieces[:, [0, 2]])[1]]
    turn, far = rng.uniform(0, 2 * np.pi, len(pieces)), wide * np.sqrt(rng.random(len(pieces)))
    spots = near + np.column_stack([1.5 * np.cos(turn), np.sin(turn)]) * far[:, None]
    moved = theirs(spots)
    pieces[moved, 0], pieces[moved, 2] = spots[moved].T
    pieces[moved, 1] = height(*spots[moved].T)
    return pieces


def heading(line, i, ahead=3):
    """Degrees of a line's direction at point i: 0 is +z, 90 is +x."""
    a, b = line[max(i - ahead, 0)], line[min(i + ahead, len(line) - 1)]
    return float(np.degrees(np.arctan2(b[0] - a[0], b[1] - a[1])) % 360)
