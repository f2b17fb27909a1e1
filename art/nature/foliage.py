"""Paints the picture that all plants share: leaves, needles, grass and bark in 4 x 4 fields."""
import math
import os
import subprocess
import tempfile
import cairo
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
OUT = os.path.join(HERE, '..', '..', 'content', 'Nature')
FIELD = 512
FIELDS = ('spruce', 'pine', 'broad', 'birch', 'twig', 'sage', 'palm', 'fern', 'grass', 'drygrass', 'reed', 'flower', 'bark', 'birchbark', 'deadbark', 'cactus')


class Sheet:
    """Shapes on a field of 0..1, y upwards."""

    def __init__(self, seed):
        self.rng = np.random.default_rng(seed)
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, FIELD, FIELD)
        self.pen = cairo.Context(self.surface)
        self.pen.scale(FIELD, -FIELD)
        self.pen.translate(.02, -1)         # a margin on both sides and above
        self.pen.scale(.96, .97)

    def shape(self, points, colour):
        self.pen.set_source_rgb(*(min(max(c, 0), 1) for c in colour))
        self.pen.move_to(*points[0])
        for p in points[1:]:
            self.pen.line_to(*p)
        self.pen.fill()

    def leaf(self, x, y, angle, long, wide, colour, fold=.10):
        """Two halves in slightly different light, and a midrib between them."""
        c, s = math.cos(angle), math.sin(angle)

        def at(u, v):
            return x + c * u * long - s * v * wide, y + s * u * long + c * v * wide
        bend = self.rng.uniform(-.12, .12)
        for side, light in ((1, 1 + fold), (-1, 1 - fold)):
            self.shape([at(0, 0), at(.18, side * .32), at(.45, side * .5 + bend), at(.75, side * .33 + bend), at(1, bend), at(.5, bend * .8)],
                       np.multiply(colour, light))

    def blade(self, x, y, angle, long, wide, colour, curl=0.0, tip=1.35, base=.55):
        """A long leaf that thins out; darker at its foot."""
        spine, a = [(x, y)], angle
        n = 6
        for i in range(n):
            a += curl / n
            spine.append((spine[-1][0] + math.cos(a) * long / n, spine[-1][1] + math.sin(a) * long / n))
        for i in range(n):
            (x0, y0), (x1, y1) = spine[i], spine[i + 1]
            w0, w1 = wide * (1 - (i / n) ** 1.6), wide * (1 - ((i + 1) / n) ** 1.6)
            nx, ny = -(y1 - y0), x1 - x0
            d = math.hypot(nx, ny) or 1
            nx, ny = nx / d / 2, ny / d / 2
            light = base + (tip - base) * (i + .5) / n
            self.shape([(x0 + nx * w0, y0 + ny * w0), (x1 + nx * w1, y1 + ny * w1), (x1 - nx * w1, y1 - ny * w1), (x0 - nx * w0, y0 - ny * w0)],
                       np.multiply(colour, light))

    def vary(self, colour, by=.12):
        return np.multiply(colour, 1 + self.rng.uniform(-by, by) + self.rng.uniform(-by / 3, by / 3, 3))

    def image(self):
        self.surface.flush()
        image = np.frombuffer(self.surface.get_data(), np.uint8).reshape(FIELD, FIELD, 4)[:, :, [2, 1, 0, 3]] / 255
        return np.dstack([image[:, :, :3] / np.maximum(image[:, :, 3:], 1 / 255), image[:, :, 3]])


def needled(s, x, y, angle, long, tone, curl, forks):
    """A twig with needles all along and finer twigs of its own; what grew this year is lighter."""
    n = max(4, int(long / .011))
    s.blade(x, y, angle, long, .016, tone * .5, curl=curl, tip=1, base=.8)
    for k in range(n):
        t = k / n
        angle += curl / n
        x, y = x + math.cos(angle) * long / n, y + math.sin(angle) * long / n
        if forks and k % 3 == 1 and t < .86:
            side = 1 if k % 2 else -1
            needled(s, x, y, angle + side * s.rng.uniform(.55, .85), long * (1 - t) * s.rng.uniform(.34, .52) + .025, tone * s.rng.uniform(.86, 1.1), -side * .3, False)
        young = max(0, (t - .78) / .22) * .75 if long > .05 else t * .4
        shoot = tone * (.66 + .50 * t) * (1 - young) + np.array((.39, .46, .28)) * young
        for turn in (-1, 1, -1, 1):
            s.blade(x, y, angle + turn * s.rng.uniform(.3, 1.0), s.rng.uniform(.017, .030) * (1 - .3 * t), .0062, s.vary(shoot, .2), tip=1.3, base=.7)


def spruce(s):
    """A branch from its foot (below) to its tip; no two of its twigs are alike."""
    green = np.array((.262, .328, .222))
    twigs = []
    for i in range(34):
        t = np.clip(.02 + .94 * (i + s.rng.uniform(-.3, .3)) / 34, 0, .97)
        side = 1 if i % 2 else -1
        long = (.50 * (1 - t) ** .8 + .05) * s.rng.uniform(.50, 1.15) * min(1, .5 + t * 2.4)
        twigs.append((t, side, long))
    for i in s.rng.permutation(len(twigs)):
        t, side, long = twigs[i]
        needled(s, .5, t * .93, math.pi / 2 - side * math.radians(66 - 26 * t + s.rng.uniform(-14, 14)), long, s.vary(green, .20), side * s.rng.uniform(-.1, .55), True)
    s.blade(.5, 0, math.pi / 2, .88, .016, (.25, .20, .15))
    needled(s, .5, .62, math.pi / 2, .33, green, 0, True)


def pine(s):
    """Tufts of long needles at the ends of a forked branch."""
    green = np.array((.265, .32, .215))
    ends = [(.5, .80), (.30, .70), (.70, .70), (.17, .50), (.83, .51), (.38, .46), (.63, .47), (.26, .29), (.74, .29), (.5, .60), (.5, .30)]
    for x, y in ends:
        a = math.atan2(y - .05, x - .5)
        s.blade(.5 + (x - .5) * .1, .02, a, math.hypot(x - .5, y - .02), .016, (.27, .2, .14), tip=1, base=1)
    order = sorted(ends, key=lambda e: s.rng.random())
    for layer in range(2):
        for x, y in order:
            out = math.atan2(y - .2, (x - .5) * 1.3)
            tone = s.vary(green, .12)
            for k in range(95):
                a = out + s.rng.normal(0, 1.05)
                s.blade(x + s.rng.normal(0, .012), y + s.rng.normal(0, .012), a, s.rng.uniform(.11, .19), .0095, tone * (.6 + .35 * layer + .12 * s.rng.random()),
                        curl=s.rng.uniform(-.3, .3), tip=1.3, base=.62)


def spray(s, colour, twigs, leaves, long, wide, droop=0.0, tips=None, reach=.40):
    """A forked branch seen from its front: fine twigs run out in all directions, and single leaves stand along them with air between. Those in front and above catch more light.

    `twigs` run out from the middle and fork once, `leaves` is how many stand on each, `long` and `wide` their size, `reach` the picture's radius.
    """
    wood = (.27, .21, .15)
    paths = []
    for i in range(twigs):
        a = i * 2.39996 + s.rng.uniform(-.35, .35)
        # Those that start farther out fill the room between the first ones.
        start = reach * .62 * math.sqrt((i % 7) / 7) if i >= 7 else 0
        end = reach * s.rng.uniform(.52, 1.10) * (1 - .30 * math.sin(3.5 * a + 1) ** 2)
        x, y = .5 + math.cos(a) * start, .5 + math.sin(a) * start
        a += s.rng.normal(0, .25)
        paths.append((x, y, a, max(end - start, .10), s.rng.uniform(-.7, .7)))
    for x, y, a, length, curl in paths:
        s.blade(x, y, a, length, .007, wood, curl=curl, tip=1.1, base=.8)
    for layer in range(2):
        for i in s.rng.permutation(len(paths)):
            x, y, a, length, curl = paths[i]
            own = s.vary(colour, .13)
            for k in range(leaves):
                t = (k + s.rng.random()) / leaves
                b = a + curl * t
                u, v = x + math.cos(a + curl * t / 2) * length * t, y + math.sin(a + curl * t / 2) * length * t
                aside = s.rng.normal(0, .020 + .012 * t)
                u, v = u - math.sin(b) * aside, v + math.cos(b) * aside
                out = b + (1 if aside > 0 else -1) * s.rng.uniform(.2, 1.35)
                if droop:
                    out = out * (1 - droop) + droop * (-math.pi / 2 + s.rng.normal(0, .35))
                light = (.46 + .34 * layer + .20 * t) * (1 + .34 * (v - .5)) * s.rng.uniform(.84, 1.14)
                tone = s.vary(tips if tips is not None and s.rng.random() < .05 + .22 * t * layer else own, .13) * light
                grow = s.rng.uniform(.7, 1.2)
                s.leaf(u, v, out, long * grow, wide * grow, tone)


def broad(s):
    spray(s, np.array((.285, .368, .185)), 52, 44, .0225, .0145, tips=np.array((.39, .44, .225)))


def birch(s):
    spray(s, np.array((.325, .405, .215)), 52, 42, .0205, .0145, .45, np.array((.41, .46, .255)))


def sage(s):
    """Wiry stems that spread from one foot and carry small leaves in bunches. The air between the bunches is wide enough to be seen from afar, where the picture shrinks."""
    stems = 19
    for k in sorted(range(stems), key=lambda k: (k * 7) % stems):
        a = math.pi / 2 + (k - (stems - 1) / 2) * .112 + s.rng.uniform(-.06, .06)
        long, curl, dry = s.rng.uniform(.60, .97) * (1 - .42 * abs(a - math.pi / 2)), s.rng.uniform(-.5, .5), k % 5 == 3
        x, y, n = .5, .03, 40
        s.blade(x, y, a, long, .011, (.34, .285, .23), curl=curl, tip=1.1, base=.7)
        bunch = s.rng.uniform(0, 1)
        for i in range(n):
            a += curl / n
            x, y, t = x + math.cos(a) * long / n, y + math.sin(a) * long / n, i / n
            if t < .30 or dry and t < .72:
                continue
            # A bunch every eighth of the stem, and bare wood between them.
            dense = math.sin(math.pi * ((t * 8 + bunch) % 1))
            if dense < .45:
                continue
            for side in (-1, 1):
                b = a + side * s.rng.uniform(.5, 1.1)
                reach = s.rng.uniform(.018, .062) * dense
                s.blade(x, y, b, reach, .005, (.38, .32, .25), tip=1, base=.8)
                for m in range(5):
                    r = reach * (m + .8) / 5
                    light = (.66 + .46 * t) * (.70 + .50 * m / 5) * s.rng.uniform(.8, 1.2)
                    s.leaf(x + math.cos(b) * r, y + math.sin(b) * r, b + s.rng.normal(0, .8), .021, .009, s.vary((.415, .43, .315), .14) * light)


def twig(s):
    """Bare forked wood."""
    def grow(x, y, a, long, wide, depth):
        s.blade(x, y, a, long, wide, s.vary((.44, .385, .33), .1), curl=s.rng.uniform(-.3, .3), tip=1.1, base=.85)
        if depth:
            for k in range(4):
                t = .25 + .2 * k + s.rng.uniform(-.05, .05)
                grow(x + math.cos(a) * long * t, y + math.sin(a) * long * t, a + (1 if k % 2 else -1) * s.rng.uniform(.45, .85), long * (1 - t * .55) * .58, wide * .62, depth - 1)
    grow(.5, 0, math.pi / 2, .95, .034, 3)


def palm(s):
    """A frond from its foot to its tip."""
    for layer, light in ((0, .75), (1, 1)):
        for i in range(44):
            t = .10 + .88 * i / 43
            for side in (-1, 1):
                long = .42 * math.sin(math.pi * min(1, t * .92 + .12)) ** .7 * s.rng.uniform(.9, 1.05) + .05
                a = math.pi / 2 - side * math.radians(62 - 34 * t + 7 * layer)
                s.blade(.5, t * .93, a, long, .021, s.vary((.35, .395, .225), .16) * light, curl=-side * .25, tip=1.2, base=.7)
    s.blade(.5, 0, math.pi / 2, .96, .020, (.47, .44, .24), tip=1.1, base=.8)


def fern(s):
    for k in range(11):
        a = math.pi / 2 + (k - 5) * .235 + s.rng.uniform(-.06, .06)
        long, curl, x, y = s.rng.uniform(.62, .88), (5 - k) * -.10, .5, .02
        tone = s.vary((.25, .345, .155), .2)
        n = 26
        for i in range(n):
            a += curl / n
            x, y = x + math.cos(a) * long / n, y + math.sin(a) * long / n
            size = .125 * math.sin(math.pi * min(1, (i + 3) / n * .95)) ** .8
            for side in (-1, 1):
                s.leaf(x, y, a + side * 1.05, size, size * .30, tone * (.55 + .65 * i / n))


def tuft(s, colour, count, tall, wide, spread=.5, tip=1.35):
    for i in range(count):
        x = .5 + s.rng.normal(0, .11)
        a = math.pi / 2 - (x - .5) * 1.4 + s.rng.normal(0, spread * .26)
        s.blade(np.clip(x, .2, .8), -.02, a, tall * s.rng.uniform(.55, 1), wide * s.rng.uniform(.7, 1.2), s.vary(colour, .16) * (.72 + .34 * i / count),
                curl=(a - math.pi / 2) * s.rng.uniform(.2, .75), tip=tip, base=.45)


def grass(s):
    """A strip of sward: blades all along the foot, in loose bunches of uneven height."""
    for i in range(230):
        x = s.rng.uniform(.04, .96)
        bunch = .55 + .30 * math.sin(x * 17 + 1) * math.sin(x * 7) + .12 * math.sin(x * 41)
        edge = min(1, .35 + 3.2 * min(x, 1 - x))
        a = math.pi / 2 + s.rng.normal(0, .30)
        s.blade(x, -.03, a, s.rng.uniform(.45, 1) * bunch * edge * 1.12, s.rng.uniform(.010, .020), s.vary((.295, .360, .145) if i % 7 else (.44, .42, .22), .14) * (.82 + .25 * i / 230),
                curl=(a - math.pi / 2) * s.rng.uniform(.3, 1.1), tip=1.25, base=.66)


def drygrass(s):
    tuft(s, np.array((.65, .59, .43)), 130, .93, .013, .62, 1.2)


def reed(s):
    tuft(s, np.array((.40, .46, .20)), 44, .93, .026, .16, 1.2)
    for k in range(7):
        x = .2 + .6 * k / 6 + s.rng.uniform(-.03, .03)
        top = s.rng.uniform(.72, .92)
        s.blade(.5 + (x - .5) * .6, 0, math.atan2(top, (x - .5) * .4), top, .010, (.47, .45, .24), tip=1, base=.7)
        s.shape([(x - .012, top - .13), (x + .012, top - .13), (x + .014, top - .02), (x, top), (x - .014, top - .02)], s.vary((.34, .21, .12), .1))


def flower(s):
    tuft(s, np.array((.33, .42, .18)), 70, .72, .018, .6)
    for k in range(24):
        x, y = .5 + s.rng.normal(0, .19), s.rng.uniform(.45, .86)
        s.blade(.5 + (x - .5) * .3, .05, math.atan2(y, (x - .5) * .7), y, .007, (.36, .43, .2), tip=1, base=.7)
        tone = ((.87, .80, .30), (.86, .85, .80), (.55, .42, .68))[k % 3]
        for p in range(6):
            s.leaf(x, y, p * 1.05 + k, .036, .026, s.vary(tone, .06))
        s.leaf(x - .008, y, 0, .018, .018, (.72, .5, .12))


def noise(rng, rows, columns, size=FIELD):
    """Smooth noise that closes at all borders."""
    a = rng.random((rows, columns))
    for axis, n in ((0, rows), (1, columns)):
        t = np.arange(size) * n / size
        i, f = t.astype(int), t % 1
        f = f * f * (3 - 2 * f)
        f = f[:, None] if axis == 0 else f[None, :]
        a = np.take(a, i % n, axis) * (1 - f) + np.take(a, (i + 1) % n, axis) * f
    return a


def surface(height, low, high, depth=3.0):
    """Colours a relief: pits dark, edges lit from one side."""
    slope = np.clip((np.roll(height, 3, 1) - np.roll(height, -3, 1)) * depth, -.35, .35)
    image = np.array(low) + (np.array(high) - low) * np.clip(height, 0, 1)[:, :, None]
    return np.dstack([np.clip(image * (1 + slope[:, :, None]), 0, 1), np.ones(height.shape)])


def bark(rng):
    # Plates with deep furrows between them, grey where lichen grows.
    crack = np.abs(noise(rng, 9, 30) * .6 + noise(rng, 24, 64) * .4 - .5) * 3.6
    image = surface(np.clip(crack, 0, 1) * .7 + noise(rng, 64, 128) * .3, (.165, .142, .120), (.40, .355, .31), 1.4)
    image[:, :, :3] *= (.86 + .28 * noise(rng, 5, 7))[:, :, None] * (1 + .10 * (noise(rng, 11, 9) - .5)[:, :, None] * (-1, .4, .3))
    return image.clip(0, 1)


def birchbark(rng):
    base = .80 + .13 * noise(rng, 60, 8) + .07 * noise(rng, 120, 90)
    marks = noise(rng, 46, 7) * noise(rng, 90, 16)
    scars = np.clip((marks - .42) * 14, 0, 1)
    image = surface(base, (.12, .11, .10), (.80, .78, .73), .8)
    image[:, :, :3] = image[:, :, :3] * (1 - .82 * scars[:, :, None])
    return image


def deadbark(rng):
    return surface(np.clip(noise(rng, 4, 40) * .55 + noise(rng, 10, 90) * .45, 0, 1), (.26, .225, .19), (.66, .60, .53), 2)


def cactus(rng):
    """Ribs with rows of pale spines."""
    v, u = np.mgrid[0:FIELD, 0:FIELD] / FIELD
    rib = np.abs(np.cos(u * math.pi * 17))
    image = surface(rib * .55 + noise(rng, 20, 60) * .45, (.165, .175, .125), (.300, .310, .225), .5)
    # Old skin turns to cork in places.
    cork = np.clip((noise(rng, 7, 18) * .6 + noise(rng, 40, 70) * .4 - .62) * 5, 0, .32)[:, :, None]
    image[:, :, :3] = image[:, :, :3] * (1 - cork) + np.array((.40, .35, .25)) * cork
    spine = ((rib > .985) * ((v * 44 % 1) < .30) * .4)[:, :, None]
    image[:, :, :3] = image[:, :, :3] * (1 - spine) + np.array((.74, .70, .52)) * spine
    return image


def spread(image):
    """Carries colours out under the transparent parts, so that small versions get no dark edges."""
    colour, alpha = image[:, :, :3] * image[:, :, 3:], image[:, :, 3:]
    layers = [(colour, alpha)]
    while layers[-1][0].shape[0] > 4:
        c, a = layers[-1]
        layers.append(tuple(v.reshape(v.shape[0] // 2, 2, v.shape[1] // 2, 2, -1).mean((1, 3)) for v in (c, a)))
    filled = layers[-1][0] / np.maximum(layers[-1][1], 1e-4)
    for c, a in layers[-2::-1]:
        below = filled.repeat(2, 0).repeat(2, 1)
        filled = c + below * (1 - a)
    return np.dstack([np.clip(filled, 0, 1), image[:, :, 3]])


def write(path, image, quality=86):
    """Lossy colour, exact below the transparent parts."""
    data = (np.clip(image, 0, 1) * 255 + .5).astype(np.uint8)
    with tempfile.NamedTemporaryFile(suffix='.png', delete=False) as f:
        pass
    subprocess.run(['convert', '-size', f'{data.shape[1]}x{data.shape[0]}', '-depth', '8', 'rgba:-', 'png32:' + f.name], input=data.tobytes(), check=True)
    subprocess.run(['cwebp', '-quiet', '-exact', '-m', '6', '-q', str(quality), '-alpha_q', '60', f.name, '-o', path], check=True)
    os.unlink(f.name)


def stone(rng, tones, layers):
    """Weathered stone that closes at its borders: `layers` gives it the bands of sandstone."""
    rough = noise(rng, 5, 5) * .35 + noise(rng, 13, 13) * .3 + noise(rng, 40, 40) * .2 + noise(rng, 128, 128) * .15
    crack = np.clip(1 - np.abs(noise(rng, 6, 6) * .6 + noise(rng, 17, 17) * .4 - .5) * 30, 0, 1)
    band = noise(rng, 16, 2) * .7 + noise(rng, 48, 3) * .3
    relief = rough * (1 - layers) + band * layers - crack * .18 * (1 - layers)
    relief = (relief - relief.mean()) / relief.std() * .2 + .5
    low, high, tint = (np.array(t) for t in tones)
    image = surface(relief, low, high, 1.5)
    patch = np.clip((noise(rng, 9, 9) * .6 + noise(rng, 50, 50) * .4 - .56) * 7, 0, .55 * (1 - layers * .7))[:, :, None]
    image[:, :, :3] = image[:, :, :3] * (1 - patch) + tint * patch * (.7 + .6 * rough[:, :, None])
    return image


if __name__ == '__main__':
    os.makedirs(OUT, exist_ok=True)
    whole = np.zeros((FIELD * 4, FIELD * 4, 4))
    for i, name in enumerate(FIELDS):
        paint = globals()[name]
        if i < 12:
            sheet = Sheet(i)
            paint(sheet)
            field = spread(sheet.image())
        else:
            field = paint(np.random.default_rng(i))
        whole[i // 4 * FIELD:i // 4 * FIELD + FIELD, i % 4 * FIELD:i % 4 * FIELD + FIELD] = field
    write(os.path.join(OUT, 'foliage.webp'), whole)
    write(os.path.join(OUT, 'stonered.webp'), stone(np.random.default_rng(2), ((.38, .20, .125), (.78, .52, .35), (.84, .66, .49)), .62), 82)
