"""Pictures for particles, tyre marks and glare: white or grey, so that the game can tint them, with see-through edges."""
import math
import os
import numpy as np
from PIL import Image
from scipy import ndimage

OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content', 'Sprites')


def smooth(low, high, x):
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def field(n):
    y, x = (np.mgrid[0:n, 0:n] + .5) / n * 2 - 1
    return x, -y, np.hypot(x, y)


def noise(rng, n, low, high, fall=1.0):
    f = np.hypot(np.fft.fftfreq(n, 1 / n)[:, None], np.fft.rfftfreq(n, 1 / n)[None, :])
    gain = np.where((f >= low) & (f <= high), np.maximum(f, 1) ** -(fall + 1.0), 0)
    a = np.fft.irfft2(np.fft.rfft2(rng.standard_normal((n, n))) * gain, (n, n))
    return a / a.std()


def save(name, light, alpha, quality=88):
    os.makedirs(OUT, exist_ok=True)
    light = np.clip(light if light.ndim == 3 else np.repeat(light[..., None], 3, 2), 0, 1)
    picture = np.round(np.dstack([light, np.clip(alpha, 0, 1)]) * 255).astype(np.uint8)
    Image.fromarray(picture, 'RGBA').save(f'{OUT}/{name}.webp', quality=quality, alpha_quality=90, method=6, exact=True)
    print(f'Sprites/{name}: {os.path.getsize(f"{OUT}/{name}.webp") // 1024 + 1} KB')


def puff(name, seed, n, balls, ragged, thin):
    """A cloud of round billows, lit from above left."""
    rng = np.random.default_rng(seed)
    x, y, r = field(n)
    wx, wy = noise(rng, n, 2, 18) * ragged, noise(rng, n, 2, 18) * ragged
    height = np.zeros((n, n))
    cover = np.zeros((n, n))
    for _ in range(balls):
        a, far = rng.uniform(0, 2 * np.pi), .52 * np.sqrt(rng.random())
        size = rng.uniform(.20, .40) * (1.15 - far)
        d = np.hypot(x + wx - far * np.cos(a), y + wy - far * np.sin(a)) / size
        bump = np.sqrt(np.clip(1 - d * d, 0, 1)) * size + .12 * (1 - far)
        height = np.maximum(height, np.where(d < 1, bump, 0))
        cover += np.exp(-(d * 1.05) ** 2) * .55
    height = ndimage.gaussian_filter(height, n / 32) + noise(rng, n, 3, 14, 1.4) * .014
    gy, gx = np.gradient(height, 2 / n)
    light = (-(gx * -.5 + gy * -.65) * -.55 + .75) / np.sqrt(gx * gx + gy * gy + 1) ** .5
    alpha = (1 - np.exp(-cover * 1.1)) * smooth(.96, .18, r + .06 * noise(rng, n, 2, 14, 1.3)) * thin
    save(name, .55 + .45 * np.clip(light, 0, 1.1), alpha * (.85 + .15 * smooth(-1, 1, noise(rng, n, 4, 30))))


def lumps(name, seed, n, count, sizes, tones):
    """Flying bits: large ones in the middle, crumbs round them."""
    rng = np.random.default_rng(seed)
    x, y, _ = field(n)
    light, alpha = np.full((n, n), np.mean(tones)), np.zeros((n, n))
    for size in sorted(rng.uniform(*sizes, count) ** 1.0):
        far = (1 - size / sizes[1] * .55) * .78 * np.sqrt(rng.random())
        a = rng.uniform(0, 2 * np.pi)
        u, v = x - far * np.cos(a), y - far * np.sin(a)
        turn = np.arctan2(v, u)
        edge = size * (1 + .22 * np.cos(2 * turn + rng.uniform(0, 6)) + .14 * np.cos(3 * turn + rng.uniform(0, 6)) + .09 * np.cos(5 * turn + rng.uniform(0, 6)))
        d = np.hypot(u, v) / edge
        inside = smooth(1 + 2.5 / n / size, 1 - 2.5 / n / size, d)
        shade = tones[0] + (tones[1] - tones[0]) * np.clip(.55 + .5 * (v - u * .6) / size, 0, 1)
        light = light + (shade - light) * inside
        alpha = np.maximum(alpha, inside)
    save(name, light, alpha)


def stones(name, seed, n, count, sizes):
    """Single sharp-edged stones, far apart from each other, each with a lit and a shaded face."""
    rng = np.random.default_rng(seed)
    x, y, _ = field(n)
    light, alpha = np.full((n, n), .7), np.zeros((n, n))
    for i in range(count):
        far, turn = .86 * np.sqrt((i + rng.random()) / count), i * 2.4 + rng.uniform(-.3, .3)
        r = sizes[0] + (sizes[1] - sizes[0]) * rng.random() ** 3
        u, v = x - far * np.cos(turn), y - far * np.sin(turn)
        # Each side cuts off what lies beyond it.
        sides = np.sort(rng.uniform(0, 2 * np.pi) + np.arange(6) * np.pi / 3 + rng.uniform(-.4, .4, 6))
        d = np.max([(u * np.cos(a) + v * np.sin(a)) / rng.uniform(.6, 1) for a in sides], axis=0) / r
        inside = smooth(1 + 1.3 / n / r, 1 - 1.3 / n / r, d)
        ridge = rng.uniform(-.3, .3)
        light = light + (np.where(v - ridge * u > rng.uniform(-.2, .2) * r, 1, .5) - light) * inside
        alpha = np.maximum(alpha, inside)
    save(name, light, alpha)


def spurt(name, seed, n, drops, sizes, mist, tones):
    """What a wheel throws up, thick at the root below: a veil of mist, drawn out into streaks, with drops in and around it."""
    rng = np.random.default_rng(seed)
    x, y, _ = field(n)
    up = (y + 1) / 2
    # Ways from the root: across the fan from -1 to 1, and along it from 0 to 1.
    fan = x / (.16 + .74 * up ** .8) + .10 * noise(rng, n, 2, 12, 1.0)
    along = np.hypot(x * .8, y + 1) / 1.85
    streaks = noise(rng, n, 3, 60, .5)
    rows = np.clip(((fan * .5 + .5) * (n - 1)).astype(int), 0, n - 1)
    columns = np.clip((along * .22 * (n - 1)).astype(int), 0, n - 1)
    veil = smooth(1, .25, np.abs(fan)) * smooth(0, .12, along) * smooth(1.0, .15, along)
    veil = np.clip(veil * (.70 + .34 * ndimage.gaussian_filter(streaks[columns, rows], n / 256)) * (.85 + .25 * noise(rng, n, 3, 40, .9)), 0, 1) * mist
    light, alpha = tones[0] + (tones[1] - tones[0]) * (.45 + .35 * up + .10 * noise(rng, n, 3, 30, .8)), veil
    for _ in range(drops):
        far = rng.beta(1.5, 1.6)
        side = np.clip(rng.normal(0, .42), -1, 1) * (.12 + .76 * far ** .8)
        at = -.92 + 1.78 * far
        r = (sizes[0] + (sizes[1] - sizes[0]) * rng.random() ** 4) * (1.2 - .5 * far)
        # Drops are drawn out along their way from the root.
        turn, long = math.atan2(side, at + 1.1), rng.uniform(1.1, 2.6)
        u, v = (x - side) * math.cos(turn) - (y - at) * math.sin(turn), (x - side) * math.sin(turn) + (y - at) * math.cos(turn)
        d = np.hypot(u, v / long) / r
        inside = smooth(1 + 1.6 / n / r, 1 - 1.6 / n / r, d) * rng.uniform(.55, 1)
        light = light + (tones[0] + (tones[1] - tones[0]) * np.clip(.6 + .5 * (v - u) / r, 0, 1) - light) * inside
        alpha = np.maximum(alpha, inside * (.4 + .6 * mist))
    save(name, light, alpha * smooth(1, .86, np.maximum(np.abs(x), np.abs(y))))


def drizzle(name, seed, n, drops, sizes):
    """Single drops that fly upwards in the picture, most of them tiny, each drawn out along its way and bright at its upper rim."""
    rng = np.random.default_rng(seed)
    x, y, _ = field(n)
    light, alpha = np.full((n, n), .9), np.zeros((n, n))
    for _ in range(drops):
        side, at = np.clip(rng.normal(0, .36, 2), -.92, .92)
        r, long = sizes[0] + (sizes[1] - sizes[0]) * rng.random() ** 4, rng.uniform(1, 2.4)
        d = np.hypot(x - side, (y - at) / long) / r
        inside = smooth(1 + 1.6 / n / r, 1 - 1.6 / n / r, d) * rng.uniform(.6, 1)
        light = light + (.78 + .22 * np.clip(.5 + (y - at) / r / long, 0, 1) - light) * inside
        alpha = np.maximum(alpha, inside)
    save(name, light, alpha)


def strands(name, seed, n):
    """Wet mud in the air, four pictures in one: ropes that fly upwards in the picture and fall apart into lumps and drops."""
    rng = np.random.default_rng(seed)
    half = n // 2
    x, y, _ = field(half)
    light, alpha = np.zeros((n, n)), np.zeros((n, n))
    for place in range(4):
        # The thickness of all that flies close together melts into one body.
        body = np.zeros((half, half))

        def drop(cx, cy, r, long):
            return np.exp(-(((x - cx) / r) ** 2 + ((y - cy) / r / long) ** 2) * .7)

        ropes = (1, 2, 1, 3)[place]
        for rope in range(ropes):
            middle, lean, bend = rng.uniform(-.25, .25) * (ropes > 1), rng.uniform(-.3, .3), rng.uniform(-.16, .16)
            low, high = -.78 + .5 * rope / ropes * rng.random(), .66 - .6 * rope / ropes * rng.random()
            thick = (.15, .10, .19, .07)[place] * rng.uniform(.8, 1.1)
            for t in np.linspace(0, 1, 26):
                r = thick * (.25 + .75 * smooth(0, .8, t)) * (.62 + .38 * math.sin(t * 15 + seed + 2 * place + rope)) + .01
                body += .55 * drop(middle + lean * (t - .5) + bend * math.sin(t * 6), low + (high - low) * t, r, 1.1)
        for _ in range((10, 18, 8, 26)[place]):
            r = .02 + .06 * rng.random() ** 3
            body = np.maximum(body, 1.1 * drop(np.clip(rng.normal(0, .38), -.85, .85), rng.uniform(-.85, .85), r, rng.uniform(1.2, 2.4)))
        body *= 1 + .10 * noise(rng, half, 3, 14)
        cover = smooth(.42, .58, body) * smooth(1, .88, np.maximum(np.abs(x), np.abs(y)))
        height = np.log1p(np.clip(body - .4, 0, None) * 3) * .11 + .012 * noise(rng, half, 6, 30)
        gy, gx = np.gradient(ndimage.gaussian_filter(height, .8), 2 / half)
        down = 1 / np.sqrt(gx * gx + gy * gy + 1)
        # Dark and wet: where a lump faces up, the sky gleams on it.
        facing = np.clip((.45 * gx * -1 + .75 * gy + .5) * down, 0, 1)
        tone = .38 + .24 * facing + .55 * smooth(.72, .95, facing)
        top, left = place // 2 * half, place % 2 * half
        light[top:top + half, left:left + half], alpha[top:top + half, left:left + half] = tone, cover
    save(name, light, alpha)


def flame():
    rng = np.random.default_rng(9)
    n = 128
    x, y, _ = field(n)
    bend = noise(rng, n, 1, 7) * .09 * smooth(-1, .6, y)
    wide = .56 * smooth(-.98, -.45, y) * smooth(.98, -.6, y) ** .8
    body = smooth(1.05, .25, np.abs(x + bend) / np.maximum(wide, .02)) * (1 + .22 * noise(rng, n, 3, 16))
    heat = np.clip(body * smooth(1.1, -.5, y + .25 * np.abs(x)), 0, 1)
    colour = np.dstack([smooth(0, .30, heat), smooth(.08, .85, heat) * .95, smooth(.55, 1.1, heat) * .85])
    save('flame', np.maximum(colour, (.7, .12, .02)), body * smooth(-1, -.8, y))


def glow():
    _, _, r = field(64)
    save('dot', np.ones_like(r), smooth(1, 0, r) ** 1.5)
    x, y, r = field(64)
    save('spark', np.dstack([np.ones_like(r), .55 + .45 * smooth(.5, 0, r), .25 + .75 * smooth(.3, 0, r)]), np.clip(np.exp(-(x * 7) ** 2) * smooth(1, .1, np.abs(y)) + .6 * np.exp(-(r * 5) ** 2), 0, 1))
    x, y, r = field(256)
    a = np.arctan2(y, x)
    star = sum(np.exp(-(np.sin(a - t) * r * 46) ** 2) * smooth(1, .05, r) ** 1.6 * w for t, w in ((.35, .55), (1.92, .35), (2.75, .4)))
    ring = np.exp(-((r - .62) * 26) ** 2) * .05
    light = np.exp(-(r * 9) ** 2) + .42 * np.exp(-(r * 3.4) ** 2) + star * .6 + ring
    save('flare', np.ones_like(r), light * smooth(1, .8, r))


def ring():
    """Seen from above: foam that runs outwards where something hit the water."""
    rng = np.random.default_rng(12)
    n = 128
    x, y, r = field(n)
    wave = np.exp(-((r - .68 + .05 * noise(rng, n, 2, 9)) * 9) ** 2) + .5 * np.exp(-((r - .36) * 10) ** 2)
    save('ring', np.ones((n, n)), wave * smooth(-1.1, .9, noise(rng, n, 6, 40)) * smooth(1, .86, r))


def skid():
    """A tyre's mark: along the picture it goes on without a seam, across it fades at both edges."""
    rng = np.random.default_rng(13)
    n = 256
    u = (np.mgrid[0:n, 0:n][1] + .5) / n
    v = (np.mgrid[0:n, 0:n][0] + .5) / n
    grooves = 1 - .55 * sum(np.exp(-((u - c) * 42) ** 2) for c in (.28, .5, .72))
    blocks = 1 - .35 * smooth(.80, .95, np.cos(2 * np.pi * (v * 12 + np.abs(u - .5) * 3.5)) * .5 + .5)
    worn = smooth(-2.2, .6, noise(rng, n, 3, 60, .3))
    save('skid', np.ones((n, n)), smooth(.02, .12, u) * smooth(.98, .88, u) * grooves * blocks * (.55 + .45 * worn))


if __name__ == '__main__':
    puff('smoke', 1, 256, 26, .035, .95)
    puff('dust', 2, 256, 40, .075, .75)
    puff('spray', 3, 256, 34, .11, .8)
    puff('steam', 4, 128, 20, .06, .5)
    lumps('clod', 5, 128, 46, (.015, .24), (.35, 1.0))
    stones('gravel', 6, 256, 22, (.016, .06))
    drizzle('drops', 7, 256, 330, (.005, .030))
    lumps('snow', 8, 128, 60, (.03, .16), (.86, 1.0))
    lumps('spatter', 14, 128, 70, (.008, .065), (.45, 1.0))
    spurt('mud', 10, 256, 1100, (.004, .044), .16, (.38, 1.0))
    spurt('splash', 15, 256, 700, (.004, .022), .85, (.78, 1.0))
    strands('strands', 16, 512)
    flame()
    glow()
    ring()
    skid()
