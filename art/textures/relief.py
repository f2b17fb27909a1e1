"""Tools for seamless pictures of ground that are built up like the ground itself: from a relief with things lying on it."""
import os
import numpy as np
from PIL import Image
from scipy import ndimage
from scipy.spatial import cKDTree

N = 2048            # drawn at twice the stored size, so that fine things stay smooth
OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content', 'Ground')


def smooth(low, high, x):
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def noise(rng, low, high, fall=1.0):
    """Seamless noise of mean 0 and deviation 1, from `low` to `high` waves across the picture; large `fall` is softer."""
    f = np.hypot(np.fft.fftfreq(N, 1 / N)[:, None], np.fft.rfftfreq(N, 1 / N)[None, :])
    gain = np.where((f >= low) & (f <= high), np.maximum(f, 1) ** -(fall + 1.0), 0)
    n = np.fft.irfft2(np.fft.rfft2(rng.standard_normal((N, N)).astype(np.float32)) * gain, (N, N)).astype(np.float32)
    return n / n.std()


def blur(a, size):
    return ndimage.gaussian_filter(a, size, mode='wrap')


def moved(a, dx, dy):
    """The picture `a`, read at places moved by dx and dy pixels."""
    y, x = np.mgrid[0:N, 0:N]
    return ndimage.map_coordinates(a, [y + dy, x + dx], order=1, mode='grid-wrap')


def cells(rng, count, warp=None, near=2):
    """For each pixel the distances (in pixels) to its nearest seeds, and the numbers of those seeds."""
    seeds = rng.random((count, 2)) * N
    y, x = np.mgrid[0:N, 0:N].astype(np.float32)
    if warp is not None:
        y, x = y + warp[0], x + warp[1]
    places = np.stack([y % N, x % N], -1).reshape(-1, 2)
    distance, number = cKDTree(seeds, boxsize=N).query(places, k=near, workers=4)
    return distance.reshape(N, N, near).astype(np.float32), number.reshape(N, N, near), seeds


class Ground:
    """Relief in millimetres, colour, and roughness of one square of ground."""

    def __init__(self, seed, metres, colour):
        self.rng = np.random.default_rng(seed)
        self.mm = metres * 1000 / N         # of one pixel
        self.height = np.zeros((N, N), np.float32)
        self.colour = np.empty((N, N, 3), np.float32)
        self.colour[:] = colour
        self.rough = np.full((N, N), .9, np.float32)

    def noise(self, low, high, fall=1.0):
        return noise(self.rng, low, high, fall)

    def tint(self, colour, share):
        self.colour += (np.asarray(colour, np.float32) - self.colour) * np.clip(share, 0, 1)[..., None]

    def shade(self, factor):
        self.colour *= np.asarray(factor, np.float32)[..., None] if np.ndim(factor) == 2 else factor

    def stones(self, count, small, large, palette, sharp=1.0, sunk=.35, flat=.7, grain=.10, rough=.85, where=None, skew=2.5):
        """Stones of `small` to `large` mm; most are small. sharp 1 gives broken faces, 0 pebbles. `where` is a share per pixel."""
        rng, mm = self.rng, self.mm
        speck = self.noise(60, 700, .3) * grain
        sizes = small + (large - small) * rng.random(count) ** skew
        for size in np.sort(sizes):
            cy, cx = rng.integers(N, size=2)
            if where is not None and rng.random() > where[cy, cx]:
                continue
            r = size / mm / 2
            reach = int(r * 1.45) + 2
            y, x = np.mgrid[-reach:reach + 1, -reach:reach + 1] / r
            angle, long = rng.uniform(0, np.pi), rng.uniform(.68, 1)
            c, s = np.cos(angle), np.sin(angle)
            u, v = (c * x + s * y), (c * y - s * x) / long
            if rng.random() < sharp:
                top = np.full(u.shape, rng.uniform(.45, .75))
                for k in range(7):
                    turn = (k + rng.uniform(-.35, .35)) / 7 * 2 * np.pi
                    steep = rng.uniform(.9, 2.6)
                    top = np.minimum(top, steep * (rng.uniform(.78, 1.08) - u * np.cos(turn) - v * np.sin(turn)))
                for k in range(2):
                    turn, steep = rng.uniform(0, 2 * np.pi), rng.uniform(.1, .5)
                    top = np.minimum(top, rng.uniform(.4, .6) - steep * (u * np.cos(turn) + v * np.sin(turn)))
            else:
                turn = np.arctan2(v, u)
                edge = 1 + .07 * np.cos(2 * turn + rng.uniform(0, 6)) + .06 * np.cos(3 * turn + rng.uniform(0, 6)) + .03 * np.cos(5 * turn)
                d = (u * u + v * v) / edge ** 2
                top = np.where(d < 1, np.sqrt(np.maximum(1 - d, 0)), d * -1.0 + 1) * .7
            rows, columns = np.arange(cy - reach, cy + reach + 1) % N, np.arange(cx - reach, cx + reach + 1) % N
            at = np.ix_(rows, columns)
            ground = self.height[at]
            z = np.median(ground) + (top * flat - sunk * .5) * size
            share = np.clip((z - ground) / (size * .05 + .4), 0, 1) * (top > 0)
            if not share.any():
                continue
            tone = np.asarray(palette[rng.integers(len(palette))]) * rng.uniform(.82, 1.16) * (1 + rng.uniform(-.025, .025, 3))
            face = tone * (1 + speck[at] + .10 * (top - .4))[..., None]
            self.height[at] = np.where(share > 0, np.maximum(ground, ground + (z - ground) * share), ground)
            self.colour[at] += (face - self.colour[at]) * share[..., None]
            self.rough[at] += (rough - self.rough[at]) * share

    def blades(self, count, long, wide, palette, lift, curl=.5, where=None, dark=.45, direction=None, spread=np.pi):
        """Thin curved things, lengths and widths in mm (pairs): grass, needles, straw. They rise to `lift` mm at their tips."""
        rng, mm = self.rng, self.mm
        steps = int(max(long) / mm * 1.15) + 2
        widths = int(max(wide) / mm) + 1
        y, x = rng.random(count) * N, rng.random(count) * N
        if where is not None:
            keep = rng.random(count) < where[y.astype(int), x.astype(int)]
            y, x = y[keep], x[keep]
            count = len(y)
        angle = rng.uniform(0, 2 * np.pi, count) if direction is None else direction + rng.uniform(-spread, spread, count)
        size = rng.uniform(*long, count) / mm
        width = rng.uniform(*wide, count) / mm
        bend = rng.normal(0, curl, count)
        tones = np.asarray(palette)[rng.integers(len(palette), size=count)] * rng.uniform(.8, 1.2, (count, 1))
        top = rng.uniform(.5, 1, count) * lift
        t = np.linspace(0, 1, steps)[None, :]
        heading = angle[:, None] + bend[:, None] * t
        px = x[:, None] + np.cumsum(np.cos(heading), 1) * size[:, None] / steps
        py = y[:, None] + np.cumsum(np.sin(heading), 1) * size[:, None] / steps
        half = width[:, None] * (1 - t ** 2.2) / 2
        h = self.height[y.astype(int) % N, x.astype(int) % N][:, None] + top[:, None] * np.sin(t * np.pi * .62)
        light = dark + (1 - dark) * (t * 1.15) ** .6
        for k in range(-widths, widths + 1):
            off = k * .5
            near = np.abs(off) <= half + .25
            ix = np.rint(px - np.sin(heading) * off)[near].astype(int) % N
            iy = np.rint(py + np.cos(heading) * off)[near].astype(int) % N
            z = h[near]
            fold = 1 + .10 * np.sign(k)
            tone = (tones[:, None, :] * (light * fold)[..., None])[near]
            order = np.argsort(z)
            ix, iy, z, tone = ix[order], iy[order], z[order], tone[order]
            over = z > self.height[iy, ix]
            ix, iy = ix[over], iy[over]
            self.height[iy, ix] = z[over]
            self.colour[iy, ix] = tone[over]
            self.rough[iy, ix] = .75

    def leaves(self, count, small, large, palette, lift=6, where=None, lobes=0):
        """Fallen leaves of `small` to `large` mm, curled at their edges."""
        rng, mm = self.rng, self.mm
        for _ in range(count):
            cy, cx = rng.integers(N, size=2)
            if where is not None and rng.random() > where[cy, cx]:
                continue
            r = rng.uniform(small, large) / mm / 2
            reach = int(r * 1.1) + 2
            y, x = np.mgrid[-reach:reach + 1, -reach:reach + 1] / r
            a, long = rng.uniform(0, 2 * np.pi), rng.uniform(.42, .62)
            u, v = np.cos(a) * x + np.sin(a) * y, (np.cos(a) * y - np.sin(a) * x) / long
            edge = (1 - u * u) * (1.15 - .35 * u) * (1 + lobes * .25 * np.cos(u * 16))
            inside = np.clip((edge - np.abs(v)) * r * .5, 0, 1) * (np.abs(u) < 1)
            at = np.ix_(np.arange(cy - reach, cy + reach + 1) % N, np.arange(cx - reach, cx + reach + 1) % N)
            z = self.height[at].mean() + lift * (rng.uniform(.2, 1) + .5 * v * v * rng.uniform(-.4, 1) + .4 * u * rng.uniform(-1, 1))
            inside = inside * (z > self.height[at] - 1)
            vein = 1 - .22 * np.exp(-(v * 12) ** 2) - .07 * (np.cos((u * 9 - np.abs(v) * 3.5) * 2) > .86)
            tone = np.asarray(palette[rng.integers(len(palette))]) * rng.uniform(.7, 1.2)
            self.colour[at] += (tone * (vein * (1 - .12 * v * rng.uniform(-1, 1)))[..., None] - self.colour[at]) * inside[..., None]
            self.height[at] = np.where(inside > .3, z, self.height[at])
            self.rough[at] += (.7 - self.rough[at]) * inside

    def finish(self, name, bright, deep=.5, relief=1.0, quality=80):
        """Darkens what lies low between neighbours, brings the mean to `bright`, and writes the pictures at half size."""
        open_ = np.ones((N, N), np.float32)
        for size in (2, 6, 18):
            drop = blur(self.height, size) - self.height
            open_ *= 1 - deep * smooth(0, 1, drop / (size * self.mm * .9)) * .75 + deep * .10 * smooth(0, 1, -drop / (size * self.mm * .9))
        colour = np.maximum(self.colour * open_[..., None], 0)
        colour = np.minimum(colour * (bright / colour.mean()), 1)
        h = self.height
        slope = relief / (2 * self.mm)
        nx = (np.roll(h, 1, 1) - np.roll(h, -1, 1)) * slope
        ny = (np.roll(h, 1, 0) - np.roll(h, -1, 0)) * slope
        long = np.sqrt(nx * nx + ny * ny + 1)
        low, high = np.percentile(h, [.5, 99.5])
        level = np.clip((h - low) / max(high - low, 1e-6), 0, 1)

        def half(a):
            return a.reshape(N // 2, 2, N // 2, 2, *a.shape[2:]).mean((1, 3))
        os.makedirs(OUT, exist_ok=True)
        bytes_ = lambda a: np.round(np.clip(half(a), 0, 1) * 255).astype(np.uint8)
        # See-through pixels keep their colour: alpha is relief here.
        picture = np.dstack([bytes_(colour), np.maximum(bytes_(level), 1)])
        Image.fromarray(picture, 'RGBA').save(f'{OUT}/{name}.webp', quality=quality, alpha_quality=70, method=6, exact=True)
        normal = np.dstack([bytes_(nx / long * .5 + .5), bytes_(ny / long * .5 + .5), bytes_(self.rough * open_ ** .3)])
        Image.fromarray(normal, 'RGB').save(f'{OUT}/{name}_n.webp', quality=quality, method=6)
        size = sum(os.path.getsize(f'{OUT}/{name}{end}.webp') for end in ('', '_n')) // 1024
        print(f'Ground/{name}: {size} KB')
