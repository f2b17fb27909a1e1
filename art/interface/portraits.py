"""The people who tell the game's stories, each with several faces: glad, serious, moved. Writes Interface/Story<name><Face>.webp.

    blender -b --factory-startup -P art/interface/portraits.py -- [--only Bruno:Moved,Ines] [--draft] [--to DIR]
"""
import os
import sys
import bpy
import numpy as np
from mathutils import Vector
from PIL import Image, ImageEnhance, ImageFilter

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, HERE)
from sculpting import ball, carve, comb, cord, join, material, mesh, ring, rod, sides, skin, smooth  # noqa: E402

INTERFACE = os.path.join(HERE, '..', '..', 'content', 'Interface')
WIDE, HIGH = 500, 600

# What a face does: mouth corners up, mouth open, its half width; brows up inside and outside; how far upper and lower lids are open; cheeks up; tears.
FACES = {
    'Glad': dict(corner=.165, open=.125, wide=.335, inner=.035, outer=.040, upper=.47, lower=.20, cheek=.085, wet=0),
    'Serious': dict(corner=.014, open=0, wide=.235, inner=.030, outer=.004, upper=.50, lower=.40, cheek=0, wet=0),
    'Moved': dict(corner=.095, open=0, wide=.275, inner=.085, outer=-.02, upper=.42, lower=.34, cheek=.025, wet=1),
}


def light(colour):
    """Linear colour of one written as #rrggbb."""
    c = np.array([int(colour[i:i + 2], 16) for i in (1, 3, 5)]) / 255
    return tuple(np.where(c < .04045, c / 12.92, ((c + .055) / 1.055) ** 2.4))


class Head:
    """A head with a face; who it belongs to says how its skin, nose, chin, lips and lines are."""

    def __init__(self, face, tone, lips, iris, nose=1.0, chin=1.0, old=0.0, jaw=1.0, rosy=1.0):
        self.f, self.tone, self.lips, self.iris_colour, self.old, self.rosy = FACES[face], np.array(light(tone)), np.array(light(lips)), np.array(light(iris)), old, rosy
        self.nose, self.chin, self.jaw = nose, chin, jaw
        self.eye, self.size = (.275, .06), .172
        f = self.f
        x = np.linspace(0, 1, 6)
        lift = f['corner'] * x ** 1.7
        self.mouth = -.525
        self.top = [(f['wide'] * t, self.mouth + c + .035 * (1 - t)) for t, c in zip(x, lift)]
        self.low = [(f['wide'] * t, self.mouth + c - (f['open'] + .036) * (1 - t ** 2.2)) for t, c in zip(x, lift)]
        self.top3 = [(a, b, self.front(a, b) - .012 - .05 * (a / .3) ** 2) for a, b in self.top]
        self.low3 = [(a, b, self.front(a, b) - .022 - .045 * (a / .3) ** 2) for a, b in self.low]
        self.deep = self.front(*self.eye)
        # Where closed lips meet.
        middle = [(a[0] * 1.04, (a[1] + b[1]) / 2 + .002) for a, b in zip(self.top, self.low)]
        self.seam = [(a, b, self.front(a, b, self.closed) + .002) for a, b in middle]
        self.centre = np.array([self.eye[0], self.eye[1], self.deep - self.size * .58])

    def front(self, x, y, solid=None):
        z = np.linspace(1.3, 0, 900, dtype=np.float32)
        d = (solid or self.bone)(np.stack([np.full_like(z, x), np.full_like(z, y), z]))
        return float(z[np.argmax(d < 0)])

    def bone(self, p):
        """The head without eyes and lips."""
        q, f, n = sides(p), self.f, self.nose
        d = join(ball(q, (0, .30, -.12), (.74, .80, .86)), ball(q, (0, -.20, .10), (.62 * self.jaw, .78, .63)), .12)
        d = join(d, ball(q, (0, -.62, .12), (.47 * self.jaw, .34, .47)), .12)
        d = join(d, ball(q, (0, -.85, .44), (.17 * self.chin, .12, .13)), .12)
        d = join(d, ball(q, (0, -.50, .46), (.27, .20, .215)), .12)
        d = join(d, ball(q, (.36, -.20 + f['cheek'], .46 + f['cheek'] * .4), (.20, .17, .18)), .10)
        d = join(d, rod(q, (.10, .27, .64), (.43, .27, .46), .075, .06), .12)
        d = join(d, rod(q, (0, .20, .66), (0, -.12, .80 + .05 * n), .050, .080 * n), .09)
        d = carve(d, ball(q, (.275, .06, .80), (.195, .150, .25)), .07)
        d = join(d, ball(q, (0, -.185, .85 + .05 * n), (.10 * n, .09 * n, .10 * n)), .05)
        d = join(d, ball(q, (.10 * n, -.205, .77 + .02 * n), (.062 * n, .062 * n, .085)), .035)
        d = carve(d, ball(q, (.052 * n, -.275, .83 + .03 * n), (.026, .022, .045)), .02)
        d = join(d, ball(q, (.75, -.04, -.10), (.07, .19, .12)), .05)
        neck = rod(q, (0, -.55, -.12), (0, -1.75, -.22), .36 * self.jaw, .40)
        return join(d, neck, .10)

    def closed(self, p):
        """With lips, but no opening between them."""
        q, f, d = sides(p), self.f, self.bone(p)
        # Lines from the nose to beside the mouth, and beside the eyes.
        strong = .010 + .016 * self.old + .10 * f['corner']
        w = f['wide']
        line = [(.165, -.20), (.235, -.31), (w + .065, -.45 + f['corner'] * .5), (w + .075, -.56)]
        d = carve(d, cord(q, [(a, b, self.front(a, b) + .012) for a, b in line], [.012, strong, strong, .008]) + .004, .05)
        if self.old:
            for a, b in (((.47, .10), (.55, .15)), ((.48, .05), (.56, .05)), ((.47, .0), (.54, -.05))):
                d = carve(d, rod(q, (*a, self.front(*a) + .008), (*b, self.front(*b) + .008), .011 * self.old, .006), .025)
            d = carve(d, cord(q, [(a, b, self.front(a, b) + .010) for a, b in ((.15, -.07), (.25, -.125), (.38, -.10))], .012 * self.old), .04)
        full = 1 if f['open'] else .74
        lips = join(cord(q, self.top3, full * np.array([.040, .044, .038, .032, .022, .010])), cord(q, self.low3, full * np.array([.052, .052, .047, .038, .024, .010])), .010)
        return join(d, lips, .030)

    def solid(self, p):
        q, f, d = sides(p), self.f, self.closed(p)
        w = f['wide']
        if not f['open']:
            d = carve(d, cord(q, self.seam, [.013, .013, .013, .013, .012, .007]), .014)
        if f['open']:
            x = np.minimum(q[0], w)
            upper = np.interp(x, *zip(*self.top)).astype(np.float32) - .030
            lower = np.interp(x, *zip(*self.low)).astype(np.float32) + .034
            gap = np.maximum(np.maximum(q[1] - upper, lower - q[1]), np.maximum(q[0] - w, .35 - q[2]))
            d = carve(d, gap, .014)
        return d

    def colours(self, p):
        q, f = sides(p), self.f
        c = np.repeat(self.tone[None], p.shape[1], 0)
        blush = sum(np.exp(-((q[0] - x) ** 2 + (q[1] - y) ** 2) / r ** 2) * k for x, y, r, k in ((.38, -.20, .20, .8), (0, -.19, .13, .75), (.74, 0, .2, .7), (0, -.9, .2, .25))) * self.rosy
        c = c * (1 - np.clip(blush, 0, 1)[:, None] * np.array([.02, .26, .26]))
        c *= 1 - .22 * np.exp(-((q[0] - .28) ** 2 + (q[1] - .05) ** 2) / .17 ** 2)[:, None] * np.array([.6, 1, .9])
        lip = np.minimum(cord(q, self.top3, [.036, .040, .034, .028, .018, .006]), cord(q, self.low3, [.046, .046, .042, .034, .020, .006]))
        k = (1 - smooth(-.004, .016, lip))[:, None]
        c = c * (1 - k) + self.lips * k
        if not f['open']:
            c *= 1 - .62 * (1 - smooth(.004, .026, cord(q, self.seam, [.006, .006, .006, .006, .005, .001])))[:, None]
        spots = sum(np.sin(p[0] * a + k) * np.sin(p[1] * b + k * 2) * np.sin(p[2] * a * .7 + k) for k, (a, b) in enumerate(((31, 37), (47, 41), (23, 29))))
        return c * (1 + .035 * spots[:, None])

    def build(self, fine, look):
        flesh = material('skin', rough=.46, shine=.42, under=.16, grain=.10, fine=46)
        p, faces = skin(self.solid, (-.92, -1.72, -.75), (.92, 1.0, 1.1), fine)
        mesh('head', p, faces, flesh, self.colours(p))
        for s in (-1, 1):
            self.build_eye(s, look)
        if self.f['open']:
            self.build_teeth(fine)

    gap = None

    def build_teeth(self, fine):
        y = self.mouth + .0
        z = self.front(0, y) - .16

        def teeth(p):
            row = ball(p, (0, y - .015, z - .22), (.36, .40, .32))
            row = np.maximum(row, np.abs(p[1] - y + .045 - self.f['corner'] * (p[0] / self.f['wide']) ** 2) - .062)
            places = np.array([0, .078, .150, .214, .27])
            between = np.min([np.abs(np.abs(p[0]) - x) for x in places], 0)
            d = row + .012 * np.exp(-(between / .006) ** 2)
            if self.gap:
                d = carve(d, np.maximum(np.abs(p[0] - self.gap) - .028, z - .12 - p[2]), .010)
            return d
        p, faces = skin(teeth, (-.37, y - .2, .2), (.37, y + .25, .8), fine * .75)
        mesh('teeth', p, faces, material('teeth', (.80, .74, .64), rough=.22, shine=.5, under=.1))
        p, faces = skin(lambda p: ball(p, (0, y - .135, z - .17), (.17, .05, .22)), (-.3, y - .3, .1), (.3, y, .9), fine)
        mesh('tongue', p, faces, material('tongue', (.50, .11, .09), rough=.3, under=.1))
        p, faces = skin(lambda p: ball(p, (0, y - .08, z - .42), (.30, .25, .10)), (-.4, y - .5, -.2), (.4, y + .3, .6), fine * 2)
        mesh('throat', p, faces, material('throat', (.08, .012, .012)))

    def build_eye(self, s, look):
        e, r, f = self.centre * (s, 1, 1), self.size, self.f
        # The ball: its pole looks at the player.
        gaze = np.array(look) - e
        gaze /= np.linalg.norm(gaze)
        right = np.cross((0, 1, 0), gaze)
        right /= np.linalg.norm(right)
        up = np.cross(gaze, right)
        a, b = np.meshgrid(np.linspace(0, 1.9, 130), np.linspace(0, 2 * np.pi, 97)[:-1], indexing='ij')
        bulge = r * (1 + .035 * np.exp(-(a / .42) ** 4))
        p = e[:, None, None] + bulge * (np.cos(a) * gaze[:, None, None] + np.sin(a) * (np.cos(b) * right[:, None, None] + np.sin(b) * up[:, None, None]))
        i, j = np.meshgrid(range(129), range(96), indexing='ij')
        faces = np.stack([i * 96 + j, i * 96 + (j + 1) % 96, (i + 1) * 96 + (j + 1) % 96, (i + 1) * 96 + j], -1).reshape(-1, 4)[:, ::-1]
        ray = 1 + .20 * np.sin(b * 23 + 2 * np.sin(b * 7)) * np.sin(b * 11 + 1)
        t = a / .50
        iris = self.iris_colour * (ray * (.75 + .9 * np.exp(-((t - .55) / .2) ** 2)) * (1 + .35 * -np.sin(b)))[..., None]
        iris = iris * (1 - .75 * smooth(.78, 1.0, t))[..., None]
        pupil = smooth(.40, .46, t)[..., None]
        white = np.array((.80, .76, .71)) * (1 - .35 * smooth(.8, 1.6, a)[..., None] * np.array([.2, 1, 1]))
        k = smooth(.96, 1.07, t)[..., None]
        c = (np.array((.004, .004, .005)) * (1 - pupil) + iris * pupil) * (1 - k) + white * k
        mesh('eye', p.reshape(3, -1), faces, material('eye', rough=.12, shine=.5, coat=1), c.reshape(-1, 3))
        # Lids turn around an axis from corner to corner.
        u = np.linspace(0, np.pi, 60)
        s0 = np.clip(np.sin(np.pi * (u - .40) / (np.pi - .80)), 0, 1) * ((u > .40) & (u < np.pi - .40))
        along = np.cos(u) * s
        tilt = .04 - .07 * np.cos(u)
        skin_ = material('lid', rough=.44, shine=.42, under=.12, grain=.06, fine=46)
        for which in (1, -1):
            edge = tilt + (f['upper'] * s0 ** .62 if which > 0 else -f['lower'] * s0 ** .75)
            rows = []
            for more, far in ((0, .99), (0, 1.045), (.035, 1.085), (.10, 1.105), (.25, 1.115), (.5, 1.12), (.8, 1.11), (1.2, 1.08)):
                v = edge + which * more
                w = r * far
                rows.append(np.stack([e[0] + w * along, e[1] + w * np.sin(u) * np.sin(v), e[2] + w * np.sin(u) * np.cos(v)]))
            q = np.stack(rows, 1)
            i, j = np.meshgrid(range(len(rows) - 1), range(len(u) - 1), indexing='ij')
            n = len(u)
            faces = np.stack([i * n + j, i * n + j + 1, (i + 1) * n + j + 1, (i + 1) * n + j], -1).reshape(-1, 4)
            c = np.repeat(self.tone[None] * (.80, .70, .68), q[0].size, 0).reshape(len(rows), n, 3)
            c[:2] *= (.75, .5, .45) if which > 0 else (.95, .75, .7)
            mesh('lid', q.reshape(3, -1), faces, skin_, c.reshape(-1, 3))
            if which > 0:
                self.lashes(np.stack([q[:, 1, k] for k in range(6, n - 6)], 1), e)
        if f['wet']:
            # Tears stand on the lower lid.
            v = tilt - f['lower'] * s0 ** .75 + .03
            q = np.stack([e[0] + r * 1.03 * along, e[1] + r * 1.03 * np.sin(u) * np.sin(v), e[2] + r * 1.03 * np.sin(u) * np.cos(v)])[:, 12:-12]
            tube(q, .012 * np.sin(np.linspace(0, np.pi, q.shape[1])) + .002, material('tear', (.95, .97, 1), rough=.02, shine=.6, clear=1))

    def lashes(self, line, e):
        tube(line + (line - e[:, None]) * .02, .0075, material('lashes', (.018, .011, .008), rough=.6))

    def brows(self, colour, thick, rng, count=420):
        f = self.f
        line = [(.115, .255 + f['inner'] * 1.0), (.21, .305 + f['inner'] * .55 + f['outer'] * .4), (.33, .315 + f['outer'] * .9), (.455, .255 + f['outer'] * .7)]
        for s in (-1, 1):
            spots = [(s * a, b, self.front(a, b) - .004) for a, b in line]

            def solid(p, spots=spots):
                return cord(p, spots, [.030 * thick, .034 * thick, .028 * thick, .012 * thick])

            def flow(p, s=s):
                return np.stack([np.full(p.shape[1], s * 1.0), .75 - 3.2 * (np.abs(p[0]) - .11), -.3 * np.abs(p[0])])
            surface = skin(solid, (-.6, 0, .3), (.6, .6, 1.0), .012)
            comb('brow', solid, surface, flow, light(colour), count, .13, .0055, rng, lift=.02, steps=6, wild=.22)


def tube(line, radius, stuff, corners=8):
    """A cord along points (3 rows)."""
    n = line.shape[1]
    way = np.gradient(line, axis=1)
    way /= np.linalg.norm(way, axis=0) + 1e-9
    side = np.cross(way.T, (0.03, .02, 1)).T
    side /= np.linalg.norm(side, axis=0) + 1e-9
    up = np.cross(way.T, side.T).T
    a = np.linspace(0, 2 * np.pi, corners + 1)[:-1]
    radius = np.broadcast_to(radius, n)
    p = line[:, :, None] + radius[None, :, None] * (side[:, :, None] * np.cos(a) + up[:, :, None] * np.sin(a))
    i, j = np.meshgrid(range(n - 1), range(corners), indexing='ij')
    faces = np.stack([i * corners + j, i * corners + (j + 1) % corners, (i + 1) * corners + (j + 1) % corners, (i + 1) * corners + j], -1).reshape(-1, 4)
    return mesh('cord', p.reshape(3, -1), faces, stuff)


def dress(before, wide=1.12, up=.13):
    """Brings clothes nearer to the head: all that was made since before, a list of objects."""
    for o in set(bpy.data.objects) - set(before):
        o.location.z, o.scale = up, (wide, 1.04, 1)


def thing(name, solid, low, high, step, stuff, colours=None):
    p, faces = skin(solid, low, high, step)
    mesh(name, p, faces, stuff, None if colours is None else colours(p))
    return p, faces


def ease(*points):
    """A smooth line through points, 3 rows."""
    p = np.array(points, float).T
    t = np.arange(p.shape[1])
    fine = np.linspace(0, t[-1], 12 * t[-1] + 1)
    from scipy.interpolate import CubicSpline
    return CubicSpline(t, p, axis=1)(fine)


def shoulders(p, wide=1.0):
    q = sides(p)
    d = rod(q, (0, -1.72, -.28), (.62 * wide, -1.92, -.30), .36, .33)
    d = join(d, rod(q, (.62 * wide, -1.92, -.30), (.95 * wide, -2.9, -.22), .34, .30), .15)
    return join(d, ball(q, (0, -2.55, -.15), (.85 * wide, .95, .52)), .25)


def bruno(face, fine, look, rng):
    """Bruno, who has told the stands of the Arena for thirty years what they see."""
    head = Head(face, '#dba080', '#b8655a', '#6f4a24', nose=1.22, chin=1.1, jaw=1.10, rosy=1.3, old=.2)
    head.build(fine, look)
    head.brows('#5c351d', 1.25, rng)
    hair = '#7d4a28'
    f = head.f

    def beard(p):
        q = sides(p)
        d = ball(q, (0, -.68, .10), (.62, .56, .61))
        lip = np.interp(np.minimum(q[0], f['wide'] + .05), *zip(*[(a, b - .06) for a, b in head.low]))
        # Free of cheeks and mouth.
        cheek = -.36 + .75 * np.clip(q[0] - .33, 0, 1) + .10 * smooth(.05, .30, q[0])
        free = np.where(q[0] < f['wide'] + .03, np.minimum(lip, cheek), cheek)
        return carve(d, (free - q[1]) * .7, .05)

    def down(p):
        return np.stack([p[0] * .55, np.full(p.shape[1], -1.0), .25 - .3 * np.abs(p[0])])
    dark = material('under hair', tuple(np.array(light(hair)) * .55), rough=.8)
    surface = thing('beard', beard, (-.8, -1.45, -.6), (.8, .2, .95), fine * 1.2, dark)
    comb('beard', beard, surface, down, light(hair), 15000, .30, .0052, rng, lift=.055, wild=.22)
    line = [(.0, head.top[0][1] + .075), (.12, head.top[2][1] + .068), (.24, head.top[4][1] + .025), (f['wide'] + .055, head.top[5][1] - .065)]
    spots = [(a, b, head.front(min(a, .32), b) + .012) for a, b in line]

    def moustache(p):
        return cord(sides(p), spots, [.048, .070, .062, .022])
    surface = thing('moustache', moustache, (-.5, -.8, .3), (.5, -.2, 1.1), .016, dark)
    comb('moustache', moustache, surface, lambda p: np.stack([np.sign(p[0]) * 1.0, -.45 - .8 * np.abs(p[0]), -.5 * np.abs(p[0])]), light('#8d5730'), 2400, .24, .0048, rng, lift=.022, wild=.20)

    def crop(p):
        q = sides(p)
        d = ball(q, (0, .34, -.16), (.775, .80, .88))
        # It has gone to the sides.
        return carve(carve(d, ball(q, (0, .95, .55), (.69, .86, 1.75)), .05), ball(q, (0, -.1, .80), (.67, .9, .84)), .05)
    surface = thing('hair', crop, (-.95, -.5, -1.1), (.95, 1.3, .9), fine * 1.3, dark)
    comb('hair', crop, surface, lambda p: np.stack([p[0] * .5 + .25, .5 + 0 * p[0], -.8 + 0 * p[0]]), light('#74431f'), 11000, .30, .0052, rng, lift=.045, wild=.16)
    # Headphones, and the microphone that he has worn out four of.
    black, steel, red = material('black', (.018, .020, .024), rough=.38, shine=.5), material('steel', (.55, .57, .60), rough=.25, metal=1), material('red', (.42, .03, .02), rough=.3, coat=.6)
    a = np.linspace(-.08, np.pi + .08, 60)
    tube(np.stack([.90 * np.cos(a), .14 + 1.01 * np.sin(a), -.10 + 0 * a]), .062, black, 12)
    tube(np.stack([.90 * np.cos(a), .14 + 1.045 * np.sin(a), -.05 + 0 * a]), .020, steel)
    for s in (-1, 1):
        thing('can', lambda p: join(ball(p, (s * .86, .02, -.06), (.13, .26, .24)), ball(p, (s * .80, .02, -.06), (.10, .28, .27)), .02), (-1.15, -.4, -.5), (1.15, .4, .4), .025, black)
        thing('disc', lambda p: ball(p, (s * .965, .02, -.04), (.055, .16, .15)), (-1.15, -.4, -.5), (1.15, .4, .4), .02, red)
    z = head.front(.3, -.55)
    tube(ease((.90, -.16, 0), (.86, -.50, .25), (.66, -.70, .58), (.44, -.70, .78)), .018, black)
    thing('microphone', lambda p: rod(p, (.46, -.70, .78), (.36, -.69, .86), .060), (.1, -1, .5), (.7, -.4, 1.1), .015, material('foam', (.03, .03, .035), rough=.95, grain=.8, fine=90))
    bare = list(bpy.data.objects)
    # A bomber jacket that was new when the stands were, and an open collar.
    leather = material('jacket', light('#8e1f1a'), rough=.50, shine=.45, grain=.35, fine=14)

    def jacket(p):
        q = sides(p)
        d = shoulders(p, 1.10)
        return carve(d, np.maximum(q[0] - .05 - .42 * np.clip(q[1] + 2.55, 0, 2), -q[2] + .05), .04)
    thing('jacket', jacket, (-1.7, -2.6, -.9), (1.7, -1.2, .7), .034, leather)
    thing('shirt', lambda p: shoulders(p, 1.0) + .05, (-1.2, -2.6, -.6), (1.2, -1.2, .6), .04, material('shirt', light('#e6dccb'), rough=.85, grain=.25, fine=70, weave=True))

    def collar(p):
        q = sides(p)
        return cord(q, [(.0, -1.34, -.66), (.40, -1.33, -.40), (.50, -1.50, .02), (.34, -1.85, .38), (.10, -2.45, .50)], [.09, .10, .105, .10, .08])
    thing('collar', collar, (-.8, -2.6, -.9), (.8, -1.1, .7), .03, material('rib', light('#6e1512'), rough=.8, grain=.6, fine=16, weave=True))
    for s in (-1, 1):
        tube(ease((s * .52, -1.38, -.30), (s * .61, -1.54, .04), (s * .45, -1.88, .42), (s * .20, -2.45, .56)), .016, material('trim', light('#e8b23a'), rough=.4, coat=.3))
    dress(bare)


def ines(face, fine, look, rng):
    """Ines, who looks for stones in the desert and keeps an old machine there."""
    head = Head(face, '#cd9068', '#b0624c', '#5f4526', nose=.95, chin=.9, old=.75, jaw=.93)
    head.build(fine, look)
    head.brows('#8b857c', .75, rng, 300)
    grey = material('under hair', (.16, .15, .14), rough=.8)

    def hair(p):
        q = sides(p)
        d = join(ball(q, (0, .25, -.2), (.84, .85, .86)), cord(q, [(.60, .2, -.06), (.68, -.45, -.06), (.68, -.95, .0), (.56, -1.36, .08)], [.19, .15, .13, .06]), .15)
        d = join(d, rod(q, (0, -.3, -.5), (0, -1.2, -.55), .52, .40), .2)
        return carve(d, ball(q, (0, -.30, .85), (.60, 1.15, .95)), .06)
    surface = thing('hair', hair, (-1.1, -1.9, -1.1), (1.1, 1.1, .9), fine * 1.6, grey)
    comb('hair', hair, surface, lambda p: np.stack([.26 * np.sin(p[1] * 5 + p[2] * 4) + .3 * np.sign(p[0]) * (p[1] > .3), -1 + 0 * p[0], .12 * np.cos(p[1] * 5)]), light('#b5aea5'), 9000, .75, .0075, rng, lift=.05, steps=12, wild=.10)
    # Round glasses.
    wire = material('wire', (.05, .035, .025), rough=.25, metal=.6)
    a, (x, y) = np.linspace(0, 2 * np.pi, 49), head.eye
    z = head.centre[2] + head.size + .095
    for s in (-1, 1):
        tube(np.stack([s * (x + .012) + .222 * np.cos(a), y - .015 + .205 * np.sin(a), z - .10 * np.abs(s * x + .222 * np.cos(a)) ** 2]), .0125, wire)
        tube(ease((s * .505, y + .02, z - .03), (s * .555, y + .03, z - .22), (s * .57, y + .03, z - .50)), .011, wire)
    tube(ease((-.07, y + .03, z), (0, y + .06, z + .02), (.07, y + .03, z)), .012, wire)
    bare = list(bpy.data.objects)
    # The coat, and a scarf.
    cloth = material('coat', light('#6d6a45'), rough=.9, shine=.15, grain=.5, fine=22, weave=True)
    thing('coat', lambda p: shoulders(p, 1.02), (-1.7, -2.6, -.9), (1.7, -1.2, .7), .034, cloth)
    for s in (-1, 1):
        thing('lapel', lambda p: cord(p, [(s * .42, -1.50, -.1), (s * .44, -1.72, .25), (s * .22, -2.25, .42)], [.10, .15, .10]), (-.9, -2.6, -.5), (.9, -1.2, .8), .03, cloth)
    teal = material('scarf', light('#2f8f8a'), rough=.75, shine=.2, grain=.3, fine=30, weave=True)

    def scarf(p):
        fold = .022 * np.sin(p[1] * 34 + 5 * np.sin(p[0] * 2.5) + p[2] * 6)
        d = ring(p, (0, -1.30, -.12), .47, .50, .15, .20, .22)
        d = join(d, cord(p, [(.10, -1.45, .42), (.20, -1.75, .50), (.26, -2.15, .52)], [.10, .14, .17]), .06)
        return (join(d, ball(p, (.10, -1.43, .44), (.14, .12, .11)), .03) + fold) * .8
    thing('scarf', scarf, (-.9, -2.5, -.95), (.9, -.95, .8), .022, teal)
    dress(bare)
    # The straw hat with its band.
    straw = material('straw', light('#dcb871'), rough=.75, shine=.2, grain=.55, fine=11, weave='RINGS')

    def tilted(p):
        y, z = p[1] - .55, p[2] + .05
        return np.stack([p[0], y * .985 - z * .17, z * .985 + y * .17])

    def hat(p):
        q = tilted(p)
        out = np.sqrt(q[0] ** 2 + (q[2] / 1.03) ** 2)
        brim = np.maximum(np.abs(q[1] + .10 * np.clip(out - .8, 0, 1) ** 1.5 + .05 * np.cos(2 * np.arctan2(q[2], q[0])) * (out - .8)) - .022, out - 1.46)
        crown = np.maximum(ball(q, (0, .0, 0), (.86, .74, .88)), -q[1])
        crown = carve(crown, ball(q, (0, .84, 0), (.26, .20, .62)), .12)
        return join(brim, crown, .05) * .9
    thing('hat', hat, (-1.6, .1, -1.6), (1.6, 1.6, 1.6), .026, straw)
    thing('band', lambda p: np.maximum(np.abs(np.sqrt(tilted(p)[0] ** 2 + (tilted(p)[2] / 1.02) ** 2) - .855 + .12 * tilted(p)[1] ** 2) - .022, np.abs(tilted(p)[1] - .13) - .075), (-1, .3, -1.1), (1, 1.3, 1.1), .022, teal)


def marta(face, fine, look, rng):
    """Marta, who brought the post to the Badlands as long as there was any."""
    head = Head(face, '#a86f4c', '#8a4436', '#21404b', nose=1.08, chin=.95, old=1.0, jaw=.95)
    head.gap = .039
    head.build(fine, look)
    head.brows('#e8e2d8', .8, rng, 300)
    white = material('under hair', (.42, .40, .37), rough=.8)

    def hair(p):
        q = sides(p)
        d = ball(q, (0, .22, -.20), (.82, .86, .86))
        return carve(d, ball(q, (0, -.20, .86), (.665, 1.25, .93)), .05)
    surface = thing('hair', hair, (-1, -.9, -1.1), (1, 1.1, .9), fine * 1.4, white)
    comb('hair', hair, surface, lambda p: np.stack([.05 * p[0], -.55 + 0 * p[0], -.8 + 0 * p[0]]), light('#eee8de'), 7000, .5, .0070, rng, lift=.035, steps=10, wild=.10, where=lambda p: p[1] > -.62)

    def knot(p):
        return ball(p, (.66, -.62, -.42), (.34, .32, .32))
    surface = thing('knot', knot, (.2, -1.1, -.9), (1.1, -.2, .1), fine * 1.6, white)
    comb('knot', knot, surface, lambda p: np.stack([-(p[1] + .62), p[0] - .66, .25 + 0 * p[0]]), light('#eee8de'), 3500, .5, .0070, rng, lift=.03, steps=10, wild=.10)
    bare = list(bpy.data.objects)
    # The uniform, the strap of the bag.
    blue = material('coat', light('#2c4a63'), rough=.85, shine=.2, grain=.35, fine=26, weave=True)
    red, brass = material('piping', light('#c9472c'), rough=.55), material('brass', (.80, .52, .16), rough=.22, metal=1)
    thing('coat', lambda p: shoulders(p, 1.0), (-1.7, -2.6, -.9), (1.7, -1.2, .7), .034, blue)
    thing('shirt', lambda p: ring(p, (0, -1.38, -.16), .43, .45, .04, .09, .30), (-.7, -1.8, -.9), (.7, -1, .6), .02, material('linen', (.80, .77, .70), rough=.85))
    for s in (-1, 1):
        thing('tip', lambda p: cord(p, [(s * .08, -1.48, .33), (s * .24, -1.62, .33)], [.075, .035]), (-.5, -1.9, 0), (.5, -1.2, .6), .016, material('linen', (.80, .77, .70), rough=.85))
        thing('lapel', lambda p: cord(p, [(s * .48, -1.42, -.15), (s * .50, -1.66, .18), (s * .20, -2.3, .40)], [.08, .13, .10]), (-.9, -2.6, -.5), (.9, -1.2, .8), .03, blue)
        tube(ease((s * .55, -1.40, -.12), (s * .62, -1.68, .25), (s * .28, -2.35, .50)), .015, red)
    thing('tie', lambda p: join(ball(p, (0, -1.56, .37), (.085, .085, .07)), cord(p, [(0, -1.62, .37), (0, -2.3, .44)], [.05, .12]), .03), (-.3, -2.5, 0), (.3, -1.3, .7), .018, red)
    thing('strap', lambda p: np.maximum(shoulders(p) - .035, np.abs(.63 * (p[0] + .80) + .78 * (p[1] + 1.55)) - .095) * .9, (-1.6, -2.6, -.9), (1.6, -1.2, .8), .024, material('strap', light('#7a4a2a'), rough=.5, shine=.4, grain=.2, fine=20))

    dress(bare)
    # The cap: crown, band with piping, peak, and a horn of brass.
    def tilted(p):
        y, z = p[1] - .50, p[2] + .05
        return np.stack([p[0], y * .98 - z * .20, z * .98 + y * .20])

    def out(q):
        return np.sqrt(q[0] ** 2 + (q[2] / 1.04) ** 2)

    def crown(p):
        q = tilted(p)
        return join(ball(q, (0, .42, .02), (1.06, .25, 1.08)), np.maximum(out(q) - .84, np.abs(q[1] - .2) - .16), .10)
    thing('crown', crown, (-1.2, .3, -1.3), (1.2, 1.5, 1.3), .028, blue)
    thing('band', lambda p: np.maximum(np.abs(out(tilted(p)) - .85) - .03, np.abs(tilted(p)[1] - .09) - .10) - .006, (-1.1, .0, -1.2), (1.1, 1.1, 1.2), .024, material('band', (.012, .022, .040), rough=.8, grain=.3, fine=40, weave=True))

    def peak(p):
        q = tilted(p)
        sheet = np.abs(q[1] + .04 + .26 * q[0] ** 2 + .34 * (q[2] - .72)) - .018
        return np.maximum(np.maximum(sheet, np.sqrt((q[0] / .80) ** 2 + ((q[2] - .42) / .86) ** 2) * .8 - .8), .80 - out(q)) * .8 - .006
    thing('peak', peak, (-1, -.2, .0), (1, 1.2, 1.6), .018, material('peak', (.012, .014, .018), rough=.16, shine=.6, coat=1))
    a = np.linspace(0, 2 * np.pi, 97)

    def back(points):
        """From the cap's own space."""
        x, y, z = points
        return np.stack([x, .50 + y * .98 + z * .20, -.05 + z * .98 - y * .20])
    for y, r in ((.195, .89), (.40, 1.065)):
        tube(back(np.stack([r * np.cos(a), y + 0 * a, 1.04 * r * np.sin(a)])), .016, red)
    tube(back(np.stack([.075 * np.cos(a) - .02, .30 + .075 * np.sin(a), 1.00 + 0 * a])), .024, brass)
    horn = back(np.stack([np.linspace(.03, .20, 12), .25 + np.linspace(0, .09, 12), np.full(12, 1.00)]))
    tube(horn, np.linspace(.018, .055, 12), brass)


PEOPLE = {
    'Ines': (ines, 'LoadingDesert', (1, .92, .80), (.72, .84, 1), 8),
    'Marta': (marta, 'LoadingBadlands', (1, .90, .78), (.75, .84, 1), -8),
    'Bruno': (bruno, 'LoadingArena', (1, .93, .85), (.75, .85, 1), -9),
}


def lamp(energy, at, size, colour, target=(0, -.1, 0)):
    o = bpy.data.objects.new('lamp', bpy.data.lights.new('lamp', 'AREA'))
    o.data.energy, o.data.color, o.data.size = energy, colour, size
    at, target = Vector((at[0], -at[2], at[1])), Vector((target[0], -target[2], target[1]))
    o.location, o.rotation_euler = at, (target - at).to_track_quat('-Z', 'Y').to_euler()
    bpy.context.scene.collection.objects.link(o)


def portray(name, face, out, draft):
    for o in list(bpy.data.objects):
        bpy.data.objects.remove(o)
    person, place, sun, sky, turn = PEOPLE[name]
    far, a = 11.0, np.radians(turn)
    eye = np.array((far * np.sin(a), .15, far * np.cos(a)))
    person(face, .028 if draft else .017, eye, np.random.default_rng(7))
    scene = bpy.context.scene
    world = bpy.data.worlds.new('sky')
    scene.world, world.use_nodes = world, True
    world.node_tree.nodes['Background'].inputs[0].default_value = (*sky, 1)
    world.node_tree.nodes['Background'].inputs[1].default_value = .42
    lamp(520, (-3.2, 2.6, 4.4), 1.7, sun)
    lamp(90, (3.5, .2, 4.5), 3, sky)
    lamp(420, (3.4, 2.2, -3.2), 1.2, sun)
    lamp(220, (-3.6, 1.5, -3.0), 1.2, sky)
    camera = bpy.data.objects.new('eye', bpy.data.cameras.new('eye'))
    camera.data.lens, camera.data.sensor_fit, camera.data.sensor_height = 118, 'VERTICAL', 36
    at, aim = Vector((eye[0], -eye[2], eye[1])), Vector((0, 0, -.26))
    camera.location, camera.rotation_euler = at, (aim - at).to_track_quat('-Z', 'Y').to_euler()
    scene.collection.objects.link(camera)
    scene.camera = camera
    r = scene.render
    r.engine, r.film_transparent, r.filepath = 'CYCLES', True, f'{bpy.app.tempdir}photo.png'
    r.resolution_x, r.resolution_y = (WIDE * 3 // 5, HIGH * 3 // 5) if draft else (WIDE * 3 // 2, HIGH * 3 // 2)
    r.threads_mode, r.threads = 'FIXED', 4
    scene.cycles.samples, scene.cycles.use_denoising, scene.cycles.use_adaptive_sampling = 20 if draft else 80, False, True
    scene.cycles.max_bounces, scene.cycles.sample_clamp_indirect = 5, 3
    scene.view_settings.view_transform, scene.view_settings.look = 'Filmic', 'High Contrast'
    bpy.ops.render.render(write_still=True)
    picture = Image.open(r.filepath).convert('RGBA')
    back = Image.open(os.path.join(INTERFACE, place + '.webp')).convert('RGB')
    h = back.height
    w = h * WIDE // HIGH
    back = back.crop((back.width // 2 - w // 2, 0, back.width // 2 + w // 2, h)).resize(picture.size, Image.LANCZOS)
    back = ImageEnhance.Brightness(back.filter(ImageFilter.GaussianBlur(picture.width / 45))).enhance(.72).convert('RGBA')
    back.alpha_composite(picture)
    back = back.convert('RGB')
    if not draft:
        back = back.resize((WIDE, HIGH), Image.LANCZOS)
    back.save(out, quality=90, method=6)


if __name__ == '__main__':
    words = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else []
    only = words[words.index('--only') + 1].split(',') if '--only' in words else list(PEOPLE)
    folder = words[words.index('--to') + 1] if '--to' in words else INTERFACE
    for one in only:
        name, _, face = one.partition(':')
        for f in [face] if face else FACES:
            portray(name, f, os.path.join(folder, f'Story{name}{f}.{"png" if "--draft" in words else "webp"}'), '--draft' in words)
