"""Paints the ground textures: seamless colour with relief in alpha, and normals with roughness.

    python3 art/textures/ground.py [name ...]

Everything grows from one relief: stones, blades and cracks are laid on it, then colour, shade and normals follow.
"""
import os
import sys
import numpy as np
from PIL import Image, ImageDraw
from scipy import ndimage as nd

N = 1024
OUT = 'content/Ground'
rng = np.random.default_rng(1)


def noise(scale, rough=1.0, seed=None, stretch=(1, 1)):
    """Seamless clouds with features of about `scale` pixels; mean 0, spread 1. Higher `rough` adds finer parts."""
    r = np.random.default_rng(seed if seed is not None else rng.integers(1 << 30))
    f = np.fft.fft2(r.standard_normal((N, N)))
    ky, kx = np.meshgrid(np.fft.fftfreq(N) * N * stretch[1], np.fft.fftfreq(N) * N * stretch[0], indexing='ij')
    k = np.hypot(kx, ky)
    peak = N / scale
    power = np.where(k < peak, (k / peak) ** 2, (np.maximum(k, 1e-9) / peak) ** -(2.6 - rough))
    power[0, 0] = 0
    out = np.fft.ifft2(f * power).real
    return out / out.std()


def blur(a, s):
    return nd.gaussian_filter(a, s, mode='wrap')


def smooth(a, b, x):
    t = np.clip((x - a) / (b - a), 0, 1)
    return t * t * (3 - 2 * t)


def mix(a, b, t):
    return np.asarray(a, float) * (1 - t[..., None]) + np.asarray(b, float) * t[..., None]


def hex_(*codes):
    """Screen colours as they are painted."""
    return [np.array([int(c[i:i + 2], 16) / 255 for i in (1, 3, 5)]) for c in codes]


def stones(height, colour, count, sizes, palette, lift=.8, flat=1.0, sharp=.35, bury=.35):
    """Lays faceted stones of `sizes` pixels radius, larger ones rarer, into relief and colour."""
    small, large = sizes
    radii = np.sort(small * (large / small) ** (rng.random(count) ** 2.6))
    palette = np.array(palette)
    for r in radii:
        cx, cy = rng.integers(N, size=2)
        m = int(r * 1.5) + 2
        ys, xs = (np.arange(cy - m, cy + m + 1) % N), (np.arange(cx - m, cx + m + 1) % N)
        y, x = np.mgrid[-m:m + 1, -m:m + 1].astype(float)
        a, squash = rng.random() * np.pi, rng.uniform(.62, 1)
        u, v = (x * np.cos(a) + y * np.sin(a)) / r, (y * np.cos(a) - x * np.sin(a)) / r / squash
        # An angular outline: the largest of several planes around a middle.
        angles = np.sort(rng.random(7)) * 2 * np.pi
        d = np.max([(u * np.cos(t) + v * np.sin(t)) * rng.uniform(.85, 1.15) for t in angles] + [np.hypot(u, v) * .92], axis=0)
        dome = np.clip(1 - d ** (1 / sharp if sharp < 1 else 2), 0, 1) ** .5
        tilt = (u * rng.normal() + v * rng.normal()) * .16
        top = r * lift * flat * (dome * (1 + tilt) - bury)
        window = np.ix_(ys, xs)
        base = height[window]
        level = base.min() * .5 + base.mean() * .5
        new = np.where(d < 1, level + top, -1e9)
        over = new > base
        cover = over & (d < 1)
        height[window] = np.where(cover, new, base)
        tint = palette[rng.integers(len(palette))] * rng.uniform(.78, 1.2) + rng.normal(0, .012, 3)
        grain = 1 + .10 * rng.standard_normal(d.shape)
        colour[window] = np.where(cover[..., None], tint * nd.uniform_filter(grain, 2)[..., None], colour[window])


def strokes(height, colour, count, length, width, palette, lift=2.0, curl=.35, lean=None):
    """Lays blades or needles as curved strokes; later ones lie higher."""
    k = 2
    image = Image.new('RGB', (N * k, N * k))
    image.paste(Image.fromarray((np.clip(colour, 0, 1) * 255).astype(np.uint8)).resize((N * k, N * k)))
    relief = Image.new('F', (N * k, N * k))
    relief.paste(Image.fromarray(height.astype(np.float32)).resize((N * k, N * k)))
    pen, press = ImageDraw.Draw(image), ImageDraw.Draw(relief)
    palette = np.array(palette)
    base = height.mean()
    for i in range(count):
        x, y = rng.random(2) * N
        a = rng.random() * 2 * np.pi if lean is None else rng.normal(lean[0], lean[1])
        l, bend = rng.uniform(*length), rng.normal() * curl
        tint = palette[rng.integers(len(palette))] * rng.uniform(.75, 1.22)
        points = [(x, y)]
        for s in range(3):
            a += bend / 3
            points.append((points[-1][0] + np.cos(a) * l / 3, points[-1][1] + np.sin(a) * l / 3))
        high = base + lift * (.3 + 1.2 * i / count)
        for ox in (-N, 0, N):
            for oy in (-N, 0, N):
                if not (-l < x + ox < N + l and -l < y + oy < N + l):
                    continue
                for s in range(3):
                    seg = [((p[0] + ox) * k, (p[1] + oy) * k) for p in points[s:s + 2]]
                    w = max(1, int(round(k * rng.uniform(*width) * (1 - .25 * s))))
                    shade = .72 + .2 * s
                    pen.line(seg, tuple(int(255 * min(1, max(0, c * shade))) for c in tint), w)
                    press.line(seg, float(high + s * lift * .25), w)
    colour[:] = np.asarray(image.resize((N, N), Image.BOX), float) / 255
    height[:] = np.asarray(relief.resize((N, N), Image.BOX), float)


def cracks(scale, width, seed=0):
    """How near each pixel lies to the border between cells: 1 on the border."""
    r = np.random.default_rng(seed)
    count = int((N / scale) ** 2)
    p = r.random((count, 2)) * N
    tiled = np.concatenate([p + (ox, oy) for ox in (-N, 0, N) for oy in (-N, 0, N)])
    from scipy.spatial import cKDTree
    wx, wy = noise(scale * .8, .8, seed + 5) * scale * .12, noise(scale * .8, .8, seed + 6) * scale * .12
    y, x = np.mgrid[0:N, 0:N]
    d, _ = cKDTree(tiled).query(np.stack([x + wx, y + wy], -1), k=2, workers=-1)
    return 1 - smooth(0, width, d[..., 1] - d[..., 0])


def finish(name, height, colour, rough, depth=1.0, shade=.55):
    """Shades hollows, then writes colour, relief, normals and roughness. `depth` is pixels of relief per unit."""
    h = height * depth
    hollow = np.clip((blur(h, 3) - h) * .12, -.25, 1) + np.clip((blur(h, 14) - h) * .05, -.25, 1)
    colour = np.clip(colour * (1 - shade * np.clip(hollow, -.3, .9))[..., None], 0, 1)
    dx = (np.roll(h, -1, 1) - np.roll(h, 1, 1)) / 2
    dy = (np.roll(h, -1, 0) - np.roll(h, 1, 0)) / 2
    length = np.sqrt(dx * dx + dy * dy + 1)
    normal = np.stack([-dx / length, -dy / length], -1) * .5 + .5
    low, high = np.percentile(height, [.5, 99.5])
    relief = np.clip((height - low) / (high - low), 0, 1)
    os.makedirs(OUT, exist_ok=True)
    rgba = np.dstack([colour, relief])
    Image.fromarray((rgba * 255 + .5).astype(np.uint8), 'RGBA').save(f'{OUT}/{name}.webp', quality=84, alpha_quality=70, method=6, exact=True)
    maps = np.dstack([normal, np.clip(rough, .04, 1) * np.ones((N, N))])
    Image.fromarray((maps * 255 + .5).astype(np.uint8), 'RGB').save(f'{OUT}/{name}_n.webp', quality=86, method=6)


def tarmac():
    h = noise(200, .2) * .6 + noise(5, 1) * .25
    c = mix(*hex_('#47474a', '#5c5a57'), smooth(-1.6, 1.8, noise(160, .9)))
    stones(h, c, 26000, (1.3, 3.6), hex_('#6e6c69', '#5a5958', '#8a857c', '#4b4a4b', '#7d7468'), .55, bury=.5)
    c = c * (1 - .16 * smooth(.6, 1.6, noise(110, .8)))[..., None]
    line = cracks(420, 2.6, 3) * smooth(-.1, .7, noise(260, .6))
    h -= line * 5
    c = mix(c, hex_('#26262a')[0], line * .85)
    return h, c, .86 - .1 * smooth(.4, 1.5, noise(120, .7)), .8


def gravel():
    h = noise(120, .5) * 2 + noise(4, 1) * .6
    c = mix(*hex_('#6f6656', '#8d826d'), smooth(-1.5, 1.5, noise(60, 1)))
    tints = hex_('#9b958a', '#84807a', '#a99f8c', '#77706a', '#b3aca0', '#8d7c66', '#696a6d')
    stones(h, c, 30000, (1.5, 5), tints, .8)
    stones(h, c, 2600, (5, 17), tints, .7)
    dust = smooth(-.2, 1.4, noise(90, .9) - (h - blur(h, 10)) * .2)
    c = mix(c, hex_('#978a73')[0], dust * .45)
    return h, c, .93, .55


def dirt():
    h = noise(220, .8) * 4 + noise(30, .9) * 1.6 + noise(5, 1) * .5
    c = mix(*hex_('#6d523a', '#8f7050'), smooth(-1.6, 1.6, noise(130, 1.1)))
    c = mix(c, hex_('#a78a66')[0], smooth(.4, 2, noise(26, 1)) * .5)
    stones(h, c, 5200, (1.2, 4), hex_('#8b7a64', '#7a6a58', '#998a76', '#64513e'), .7)
    stones(h, c, 210, (4, 15), hex_('#8f8474', '#7d7467', '#a0937e'), .55, bury=.5)
    strokes(h, c, 900, (8, 34), (.5, 1.0), hex_('#8c7350', '#5b452f', '#a89067'), .8)
    line = cracks(90, 1.8, 8) * smooth(.5, 1.5, noise(200, .5))
    h -= line * 2
    return h, c * (1 - .25 * line)[..., None], .95, .6


def mud():
    h = noise(170, .5) * 7 + noise(42, .6) * 4
    # Lumps that lugs have pressed up, in rows as wheels leave them.
    y, x = np.mgrid[0:N, 0:N] * 2 * np.pi / N
    rows = np.maximum(np.sin(x * 9 + noise(200, .2) * .5), 0) * np.maximum(np.sin(y * 20 + 2 * np.sin(x * 9) + noise(150, .2) * .7), -.2)
    h += rows * 5 * smooth(-.3, .9, noise(260, .3)) + noise(9, .9) * .7
    c = mix(*hex_('#43311f', '#5c4630'), smooth(-1.2, 1.5, (h - blur(h, 40)) / 9 + noise(80, 1) * .5))
    stones(h, c, 500, (1.5, 5), hex_('#5b4a39', '#6b5a48'), .5, bury=.5)
    wet = smooth(.25, -1.3, (h - blur(h, 60)) / 7)
    pool = smooth(.75, 1, wet)
    h = np.where(pool > 0, np.maximum(h, blur(h, 8) * pool + h * (1 - pool)), h)
    return h, c * (1 - .35 * wet)[..., None], .72 - .5 * wet, .42


def grass():
    h = noise(150, .7) * 3
    c = mix(*hex_('#3f3a20', '#4e4a28'), smooth(-1, 1, noise(30, 1)))
    greens = hex_('#5d7030', '#6d7f38', '#4c6128', '#7c8a44', '#8a8f50', '#56692e')
    strokes(h, c, 26000, (10, 30), (.9, 1.9), hex_('#46562a', '#3b4a22', '#555f30'), 2.5, .7)
    strokes(h, c, 24000, (10, 34), (.7, 1.6), greens, 4, .8)
    strokes(h, c, 2600, (10, 32), (.6, 1.2), hex_('#a59a62', '#b3a874', '#8d8450'), 5, .8)
    patch = smooth(-.8, 1.8, noise(240, .8))
    return h, mix(c, c * np.array([1.16, 1.06, .82]), patch), .9, .5


def forest():
    h = noise(180, .7) * 4 + noise(12, 1) * .6
    c = mix(*hex_('#3b2c1d', '#54402a'), smooth(-1.3, 1.3, noise(70, 1.1)))
    strokes(h, c, 20000, (9, 22), (.5, 1.1), hex_('#6e5030', '#5a3f26', '#80603c', '#493421', '#8f7148'), 2, .25)
    stones(h, c, 1500, (3, 8), hex_('#7d5a34', '#8c6a3c', '#64482a', '#94773f'), .22, bury=.1)
    moss = smooth(.3, 2.3, noise(130, 1.1) + .35 * noise(14, 1)) * .8
    green = mix(*hex_('#48502a', '#636b3a'), smooth(-1, 1, noise(6, 1)))
    c = c * (1 - moss[..., None]) + green * moss[..., None]
    h += moss * (3 + noise(6, 1) * .6)
    strokes(h, c, 420, (30, 110), (1.4, 3.0), hex_('#5c4630', '#4a382a', '#756048'), 5, .3)
    return h, c, .94, .5


def sand():
    y, x = np.mgrid[0:N, 0:N] * 2 * np.pi / N
    warp = noise(230, .3) * .9 + noise(80, .3) * .25
    wave = np.sin(y * 19 + x * 3 + warp * 2.2)
    h = (wave + .35 * np.sin(2 * (y * 19 + x * 3 + warp * 2.2) + .8)) * 3 * smooth(-2, .8, noise(300, .2)) + noise(200, .5) * 2 + noise(3, 1) * .28
    c = mix(*hex_('#b8915f', '#d6b27e'), smooth(-1.8, 1.8, noise(150, .8) + wave * .35))
    c = c * (1 + .05 * noise(2.2, 1.4))[..., None]
    stones(h, c, 260, (1.3, 4), hex_('#9d7d58', '#8d7458', '#c2a074'), .5)
    return h, c, .92, .5


def strata(base, light, dark, stain, seed, bands):
    r = noise(260, .9, seed) + .5 * noise(70, 1, seed + 1)
    ridge = -np.abs(noise(120, .9, seed + 2)) * 5 - np.abs(noise(34, .9, seed + 3)) * 2.2
    h = r * 4 + ridge + noise(6, 1.1, seed + 4) * .7
    if bands:
        y = np.mgrid[0:N, 0:N][0] * 2 * np.pi / N
        layer = np.sin(y * 11 + r * 1.6) + .5 * np.sin(y * 27 + r * 2.3)
        h += np.round(layer * 2) * 1.6
    line = np.maximum(cracks(260, 4, seed), .7 * cracks(120, 2.2, seed + 1) * smooth(.1, 1, noise(200, .4, seed + 9)))
    h -= line * 7
    t = smooth(-1.8, 1.8, r * .7 + noise(14, 1.2, seed + 5) * .5)
    c = mix(dark, light, t)
    if bands:
        c = mix(c, base, smooth(-.2, .9, layer) * .6)
    c = mix(c, stain, smooth(.7, 1.9, noise(60, 1.1, seed + 6)) * .55)
    c = c * (1 - .5 * line)[..., None] * (1 + .05 * noise(2.5, 1.3, seed + 7))[..., None]
    return h, c, .88, .55


def rock():
    return strata(*hex_('#8f8a80', '#a39d92', '#6a665f', '#8f8d62'), 40, False)


def redrock():
    return strata(*hex_('#b8754c', '#c98f63', '#96573a', '#d9b58c'), 70, True)


def snow():
    h = noise(190, .4) * 5 + noise(36, .7) * 1.3 + noise(3, 1.2) * .3
    c = mix(*hex_('#dfe6ef', '#f6f8fb'), smooth(-1.2, 1.2, (h - blur(h, 30)) / 3))
    return h, c, .62 + .1 * noise(2, 1.5), .5


def ice():
    h = noise(260, .3) * 1.2 + noise(20, .8) * .15
    c = mix(*hex_('#8fb0c2', '#c6dbe6'), smooth(-1.7, 1.7, noise(170, 1)))
    line = np.maximum(cracks(300, 3, 5), .6 * cracks(130, 1.7, 6))
    c = mix(c, hex_('#eef5fa')[0], np.clip(line * .8 + blur(line, 5) * .5, 0, 1))
    c = mix(c, hex_('#f2f6fa')[0], smooth(.6, 1.8, noise(50, 1.1)) * .6)
    return h - line, c, .12 + .35 * smooth(.2, 1.6, noise(50, 1.1)), .5


def concrete():
    h = noise(240, .4) * .8 + noise(4, 1.1) * .28
    c = mix(*hex_('#8e8a82', '#a8a399'), smooth(-1.7, 1.7, noise(150, 1.1)))
    stones(h, c, 3000, (.9, 2), hex_('#7b7770', '#b3aea4'), .15)
    y, x = np.mgrid[0:N, 0:N]
    joint = np.maximum(1 - abs(x - 6) / 5, 1 - abs(y - 6) / 5).clip(0, 1)
    h -= joint * 6
    c = c * (1 - .55 * joint)[..., None]
    c = mix(c, hex_('#4c463e')[0], smooth(1.0, 2.4, noise(60, .8)) * .5)
    line = cracks(520, 1.8, 11) * smooth(.3, .9, noise(300, .4))
    return h - line * 3, c * (1 - .5 * line)[..., None], .86, .7


ALL = [tarmac, gravel, dirt, mud, grass, forest, sand, rock, redrock, snow, ice, concrete]
if __name__ == '__main__':
    for make in ALL:
        if len(sys.argv) > 1 and make.__name__ not in sys.argv[1:]:
            continue
        rng = np.random.default_rng(sum(map(ord, make.__name__)))
        h, c, rough, depth = make()
        finish(make.__name__, h, c, rough, depth)
        print(make.__name__, os.path.getsize(f'{OUT}/{make.__name__}.webp') // 1024, 'KB', os.path.getsize(f'{OUT}/{make.__name__}_n.webp') // 1024, 'KB')
