"""What people look like: faces, hair, hats and clothes, all painted into one picture, `Props/folk`.

A face is a surface worked out from a skull, a jaw, a nose and lips; its triangles lie in rows and columns that are closest at eyes, nose and mouth, and the picture has its places the same way. Clothes have a place for breast, back, sleeve and leg each, which both sides share.
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge'), os.path.join(HERE, '..', 'nature')]
import attire  # noqa: E402
from shape import Shape, grid, loft, unit  # noqa: E402

OUT = os.path.join(HERE, '..', '..', 'content', 'Props')
# Where the processor draws, pictures whose shorter side has 512 pixels and more are halved: this one stays sharp.
WIDE, TALL, FINER = 2048, 504, 2
SKIN = dict(pale=(.61, .385, .285), light=(.55, .335, .235), tan=(.47, .28, .18), olive=(.41, .245, .155), brown=(.27, .150, .092), dark=(.16, .088, .055))
HAIR = dict(black=(.014, .012, .012), dark=(.045, .028, .018), brown=(.105, .060, .032), blond=(.38, .25, .115), grey=(.33, .32, .31), red=(.25, .095, .035), silver=(.50, .49, .465))


def join(k, *parts):
    """One surface over all parts, rounded where they meet."""
    out = parts[0]
    for d in parts[1:]:
        h = np.clip(.5 + .5 * (out - d) / k, 0, 1)
        out = out + (d - out) * h - k * h * (1 - h)
    return out


def ball(p, at, size):
    """Distance from an ellipsoid, nearly."""
    q = (p - np.asarray(at, float)) / size
    k = np.linalg.norm(q, axis=-1)
    return (k - 1) * k / np.maximum(np.linalg.norm(q / size, axis=-1), 1e-6)


def rod(p, a, b, ra, rb=None):
    a, b = np.asarray(a, float), np.asarray(b, float)
    t = np.clip((p - a) @ (b - a) / max((b - a) @ (b - a), 1e-9), 0, 1)
    return np.linalg.norm(p - a - t[..., None] * (b - a), axis=-1) - (ra + ((ra if rb is None else rb) - ra) * t)


# ---- the picture --------------------------------------------------------------------------------

class Room:
    """A place in the picture, in pixels."""
    x = y = tall = 0
    picture = np.full((TALL, WIDE, 3), .2)

    def __init__(self, wide, tall):
        if Room.x + wide > WIDE or tall > Room.tall:
            Room.x, Room.y, Room.tall = 0, Room.y + Room.tall, tall
        assert Room.y + tall <= TALL, 'no room for so many looks'
        self.left, self.top, self.wide, self.high = Room.x, Room.y, wide, tall
        Room.x += wide

    def at(self, u, v):
        """Coordinates in the picture for places in 0..1, from the lower left."""
        u, v = np.clip(u, 0, 1), np.clip(v, 0, 1)
        return np.stack([(self.left + 1 + u * (self.wide - 2)) / WIDE, (self.top + 1 + (1 - v) * (self.high - 2)) / TALL], -1)

    def places(self):
        """For each pixel, painted finer than it is stored, where it lies in 0..1."""
        x, y = (np.arange(self.wide * FINER) + .5) / FINER, (np.arange(self.high * FINER) + .5) / FINER
        return np.meshgrid(np.clip((x - 1) / (self.wide - 2), 0, 1), 1 - np.clip((y - 1) / (self.high - 2), 0, 1))

    def put(self, colour):
        c = np.clip(colour, .003, .88).reshape(self.high, FINER, self.wide, FINER, 3).mean((1, 3))
        Room.picture[self.top:self.top + self.high, self.left:self.left + self.wide] = c


class Paint:
    """Colours on many points, one laid over the other."""

    def __init__(self, base, shape):
        self.c = np.broadcast_to(np.asarray(base, float), (*shape, 3)).copy()

    def over(self, where, colour, much=1.0):
        much = (np.asarray(where, float) * much)[..., None]
        self.c = self.c * (1 - much) + np.asarray(colour, float) * much

    def shade(self, light):
        self.c = self.c * np.asarray(light)[..., None]


def soft(d, edge):
    """1 where d is below 0, 0 where it is above `edge`."""
    return np.clip(1 - d / edge, 0, 1)


def creased(x, y, strokes):
    """Light on folds in cloth: each stroke is `x, y, way in degrees, length, width, depth`, lit from above."""
    out = np.zeros(np.shape(x))
    for a, b, way, long, wide, deep in strokes:
        c, s = np.cos(np.radians(way)), np.sin(np.radians(way))
        u, v = (x - a) * c + (y - b) * s, (y - b) * c - (x - a) * s
        v = v + .22 * u * u / long * np.sign(deep + .3)
        out += abs(deep) * (v / wide) * np.exp(.5 - (v / wide) ** 2 / 2 - (u / long) ** 2)
    return out


# ---- clothes ------------------------------------------------------------------------------------

class Top:
    """What is worn above: breast, back, and one sleeve for both arms."""

    def __init__(self, paint, loose=.010, short=False, collar=0.0, hood=False, hem=.875, folds=.0035, gloves=None):
        self.room, self.paint = Room(256, 134), paint
        self.loose, self.short, self.collar, self.hood, self.hem, self.folds, self.gloves = loose, short, collar, hood, hem, folds, gloves

    def breast(self, x, y, front):
        return self.room.at((np.clip((x + .26) / .52, .005, .995) + (not front)) * 96 / 256, (y - .74) / .80)

    def sleeve(self, angle, along):
        return self.room.at((192 + 64 * np.clip((angle + .08) / 1.16, .02, 1)) / 256, 1 - along / .60)

    def draw(self, rng):
        u, v = self.room.places()
        u = u * 256
        self.front, self.back, self.arm = u < 96, (u >= 96) & (u < 192), u >= 192
        self.x, self.y = np.where(self.arm, 9, (u % 96) / 96 * .52 - .26), np.where(self.arm, 9, v * .80 + .74)
        self.angle, self.along = np.where(self.arm, (u - 192) / 64 * 1.16 - .08, 9), np.where(self.arm, (1 - v) * .60, 9)
        side = np.abs(self.x)
        # From the armpits downwards, across the waist, and down to the hem.
        strokes = [(s * rng.uniform(.09, .15), rng.uniform(1.20, 1.34), s * rng.uniform(30, 75), rng.uniform(.05, .11), rng.uniform(.006, .011), rng.uniform(.5, 1)) for s in (-1, 1, -1, 1, -1, 1)]
        strokes += [(rng.uniform(-.15, .15), rng.uniform(.90, 1.14), rng.uniform(-28, 28), rng.uniform(.05, .12), rng.uniform(.006, .011), rng.uniform(-1, 1)) for _ in range(11)]
        strokes += [(rng.uniform(-.15, .15), rng.uniform(.86, .98), rng.uniform(65, 115), rng.uniform(.05, .09), rng.uniform(.006, .010), rng.uniform(-.6, .6)) for _ in range(5)]
        backs = [(a + rng.uniform(-.04, .04), b, -c, d, e, f) for a, b, c, d, e, f in strokes]
        around = self.angle * .34
        elbow = [(rng.uniform(0, .34), rng.uniform(.20, .37), rng.uniform(-35, 35), rng.uniform(.04, .09), rng.uniform(.005, .009), rng.uniform(-1, 1)) for _ in range(12)]
        elbow += [(rng.uniform(0, .34), rng.uniform(.46, .54), rng.uniform(-12, 12), rng.uniform(.05, .10), .005, rng.uniform(.4, 1)) for _ in range(5)]
        elbow += [(rng.uniform(0, .34), rng.uniform(.03, .16), rng.uniform(35, 140), rng.uniform(.05, .10), .009, rng.uniform(-.8, .8)) for _ in range(5)]
        fold = np.where(self.front, creased(self.x, self.y, strokes), np.where(self.back, creased(self.x, self.y, backs), -creased(around, self.along, elbow)))
        self.fold = fold
        c = self.paint(self, rng)
        c.shade(np.clip(1 + .55 * np.tanh(fold * 1.2), .40, 1.65))
        c.shade(1 + .035 * rng.standard_normal(fold.shape))
        # Less light between arms and trunk, below the chin and inside the arm.
        c.shade(1 - .32 * (~self.arm) * soft(.20 - side, .07) * (self.y < 1.36) - .18 * (~self.arm) * soft(1.47 - self.y, .05) * (side < .10))
        c.shade(1 - .25 * self.arm * np.clip(np.cos(self.angle * 2 * np.pi), 0, 1))
        self.room.put(c.c)


def line(d, wide=.004):
    """A seam where d is 0."""
    return soft(np.abs(d) - wide / 2, wide * .7)


def seams(t, c, colour):
    """Shoulders, hem and cuffs."""
    dark = np.multiply(colour, .45)
    c.over(line(t.y - t.hem - .022, .003) * ~t.arm, dark, .8)
    c.over(line(np.abs(t.x) - .172 + .10 * np.clip(t.y - 1.30, 0, 1)) * (t.y > 1.24) * ~t.arm, dark, .7)
    if not t.short:
        c.over(line(t.along - .495, .003) * t.arm, dark, .9)


def tee(colour, print_=None, ring=None, stripes=None):
    def paint(t, rng):
        c = Paint(colour, t.x.shape)
        if stripes is not None:
            c.over(soft(np.sin(np.where(t.arm, 1.42 - t.along, t.y) * 2 * np.pi / .055) + .1, .3), stripes)
        if print_ is not None:
            # Two hills over a line of letters; a number on the back.
            hills = np.minimum(t.y + 1.1 * np.abs(t.x + .022) - 1.305, t.y + 1.1 * np.abs(t.x - .040) - 1.283)
            c.over(t.front * soft(hills, .004) * soft(1.225 - t.y, .003), print_)
            c.over(t.front * soft(np.abs(t.y - 1.200) - .009, .003) * soft(np.abs(t.x) - .080, .004) * (np.sin(t.x * 330) > -.45), print_)
            digit = np.where(t.x > -.01, np.abs(np.maximum(np.abs(t.x - .040) - .024, np.abs(t.y - 1.255) - .062)), np.maximum(np.abs(t.x + .040), np.abs(t.y - 1.255) - .062))
            c.over(t.back * soft(digit - .007, .003), print_)
        rib = np.multiply(colour, .7) if ring is None else ring
        c.over(~t.arm * soft(np.hypot(t.x, (t.y - 1.51) * 1.1) - .080, .006), rib)
        c.over(t.arm * soft(.165 - t.along, .004) * t.short, rib)
        seams(t, c, colour)
        return c
    return paint


def shirt(colour, check=None, rolled=False, pockets=True):
    def paint(t, rng):
        c = Paint(colour, t.x.shape)
        if check is not None:
            u, v = np.where(t.arm, t.angle * .34, t.x), np.where(t.arm, t.along, t.y)
            wide = soft(np.abs((u / .062) % 1 - .5) - .24, .03) + soft(np.abs((v / .062) % 1 - .5) - .24, .03)
            c.over(wide / 2, check, .85)
            c.over(np.maximum(soft(np.abs((u / .062) % 1 - .06) - .03, .03), soft(np.abs((v / .062) % 1 - .06) - .03, .03)), np.multiply(colour, 2.2) + .05, .4)
        dark = np.multiply(colour, .4)
        c.over(t.front * line(np.abs(t.x) - .016, .0025), dark, .8)
        c.over(t.front * soft(np.hypot(t.x, (t.y + .03) % .085 - .0425) - .0035, .002), np.add(np.multiply(colour, .4), .35))
        if pockets:
            box = np.maximum(np.abs(np.abs(t.x) - .082) - .042, np.abs(t.y - 1.245) - .052)
            c.over(t.front * line(box, .003), dark, .9)
            c.over(t.front * line(t.y - 1.272, .0025) * (box < 0), dark, .8)
            c.over(t.front * soft(box, .002), np.multiply(colour, 1.12), .35)
        # The collar's points.
        collar = t.front * soft(np.abs(np.abs(t.x) - .038 - .25 * (1.50 - t.y)) - .026, .004) * (t.y > 1.425)
        c.over(collar, np.multiply(colour, 1.15), .8)
        c.over(t.front * line(np.abs(np.abs(t.x) - .038 - .25 * (1.50 - t.y)) - .027, .003) * (t.y > 1.422), dark, .9)
        c.over(t.front * soft(np.abs(t.x) - .020 * np.clip((t.y - 1.40) / .08, 0, 1), .004) * (t.y > 1.40), (.50, .47, .42))
        c.over(~t.arm * line(t.y - 1.365 - .12 * t.x ** 2, .003) * t.back, dark, .7)
        seams(t, c, colour)
        return c
    return paint


def hoodie(colour, print_=None):
    def paint(t, rng):
        c = Paint(colour, t.x.shape)
        dark = np.multiply(colour, .42)
        pouch = np.maximum(np.abs(t.x) - .125 + .55 * np.clip(t.y - .99, 0, 1), np.abs(t.y - 1.00) - .075)
        c.over(t.front * line(pouch, .005), dark, .9)
        c.over(t.front * soft(np.abs(np.abs(t.x) - .030 - .03 * (1.45 - t.y)) - .002, .002) * (t.y > 1.27) * (t.y < 1.46), (.60, .58, .54))
        if print_ is not None:
            c.over(t.front * soft(np.abs(t.y - 1.225) - .022, .004) * soft(np.abs(t.x) - .10, .004) * (np.sin(t.x * 210 + .6) > -.55), print_)
        ribs = (~t.arm * (t.y < t.hem + .055)) | (t.arm & (t.along > .49))
        c.over(ribs * (np.sin(np.where(t.arm, t.angle * .34, t.x) * 900) > 0), dark, .35)
        c.over(ribs, np.multiply(colour, .78), .6)
        seams(t, c, colour)
        return c
    return paint


def jacket(colour, under=None, zip_=(.42, .42, .42), yoke=None, bands=None):
    """Open over something else if there is something `under` it."""
    def paint(t, rng):
        c = Paint(colour, t.x.shape)
        dark = np.multiply(colour, .38)
        if yoke is not None:
            c.over(~t.arm * soft(1.315 + .10 * np.abs(t.x) - t.y, .004) + t.arm * soft(t.along - .13, .004), yoke)
        flap = np.maximum(np.abs(np.abs(t.x) - .105 - .12 * (t.y - 1.0)) - .048, np.abs(t.y - 1.005 - .25 * (np.abs(t.x) - .1)) - .011)
        c.over(t.front * soft(flap, .003), np.multiply(colour, .80))
        c.over(t.front * line(flap, .004), dark, .9)
        chest = np.maximum(np.abs(np.abs(t.x) - .098) - .034, np.abs(t.y - 1.262) - .006)
        c.over(t.front * line(chest, .003), dark, .8)
        if under is None:
            c.over(t.front * soft(np.abs(t.x) - .012, .003), np.multiply(colour, .82))
            c.over(t.front * soft(np.abs(t.x) - .0028, .002), zip_)
        else:
            edge = .030 + .09 * np.clip(1.34 - t.y, 0, .5) * np.clip(t.y - .75, 0, 1) + .20 * np.clip(t.y - 1.34, 0, 1)
            edge = edge + .004 * np.sin(t.y * 21 + 1) + np.where(t.x > 0, .006, 0)
            inside = soft(np.abs(t.x) - edge, .003) * t.front
            c.over(t.front * soft(np.abs(t.x) - edge - .020, .004), np.multiply(colour, 1.25), .5)
            c.over(inside, under)
            c.over(inside * soft(.7 - (edge - np.abs(t.x)) / .018, .9), np.multiply(under, .35), .7)
            c.over(t.front * line(np.abs(t.x) - edge - .002, .004), zip_, .7)
            c.over(inside * soft(np.hypot(t.x, t.y - 1.51) - .088, .005), np.multiply(under, .7))
            c.over(inside * soft(t.y - .905, .005), (.04, .028, .02))
        if bands is not None:
            c.over(soft(np.abs(np.where(t.arm, t.along - .30, t.y - 1.12)) - .022, .003), bands)
        c.over(~t.arm * line(t.y - t.hem - .045, .004), dark, .7)
        seams(t, c, colour)
        return c
    return paint


def safety(colour, sleeves, band=(.62, .63, .60)):
    """A vest with bands that shine, over something with sleeves."""
    def paint(t, rng):
        c = Paint(sleeves, t.x.shape)
        hole = np.abs(t.x) - .150 + .45 * np.clip(t.y - 1.38, 0, .04) - .25 * np.clip(1.26 - t.y, 0, .25)
        neck = .032 + .42 * np.clip(t.y - 1.28, 0, 1)
        worn = ~t.arm * soft(hole, .003) * np.where(t.front, soft(neck - np.abs(t.x), .003) + (t.y < 1.28), 1) * (t.y < 1.485)
        worn = np.clip(worn, 0, 1)
        c.over(worn, colour)
        up, round_ = np.abs(np.abs(t.x) - .098) - .024, np.minimum(np.abs(t.y - 1.145), np.abs(t.y - 1.005)) - .024
        c.over(worn * np.maximum(soft(up, .003) * (t.y > 1.145), soft(round_, .003)), band)
        c.over(worn * np.maximum(line(up, .004) * (t.y > 1.17), line(round_, .004)), np.multiply(colour, .6), .8)
        c.over(worn * t.front * soft(np.abs(t.x) - .004, .002) * (t.y < 1.29), np.multiply(colour, .3))
        c.over(~t.arm * line(hole, .006), np.multiply(colour, .35), .8)
        seams(t, c, sleeves)
        return c
    return paint


def quilted(colour, lining, yoke=None):
    """A winter coat, filled with down."""
    def paint(t, rng):
        c = Paint(colour, t.x.shape)
        high = np.where(t.arm, 1.43 - t.along, t.y)
        if yoke is not None:
            c.over(soft(1.27 - high, .004), yoke)
        wave = (high + .004 * np.sin(np.where(t.arm, t.angle * 14, t.x * 40)) + .5) / .078 % 1
        c.shade(.62 + .62 * np.sin(np.pi * wave) ** .6 * (.75 + .35 * wave))
        c.over(t.front * soft(np.abs(t.x) - .016, .004), np.multiply(colour, .65))
        c.over(t.front * soft(np.abs(t.x) - .003, .002), (.45, .45, .45))
        c.over(~t.arm * soft(1.475 - t.y, .008) * t.front, lining)
        c.over(t.arm * soft(.500 - t.along, .004), np.multiply(colour, .45))
        return c
    return paint


def knit(colour, second, third):
    """A jumper with a pattern over the breast."""
    def paint(t, rng):
        c = Paint(colour, t.x.shape)
        high, side = np.where(t.arm, 1.43 - t.along, t.y), np.where(t.arm, t.angle * .34, t.x)
        band = soft(np.abs(high - 1.29) - .060, .004)
        c.over(band, second)
        c.over(band * (np.abs((side / .045) % 1 - .5) + np.abs((high - 1.29) / .05) < .62), third)
        c.over(soft(np.abs(np.abs(high - 1.29) - .071) - .004, .002), third)
        c.shade(1 + .10 * np.sin(side * 1100))
        ribs = (~t.arm * (t.y < t.hem + .05)) | (t.arm & (t.along > .47)) | (~t.arm * (np.hypot(t.x, t.y - 1.51) < .09))
        c.over(ribs, np.multiply(colour, .65), .7)
        return c
    return paint


TOPS = {
    'team red': Top(tee((.42, .035, .025), (.75, .70, .62)), short=True, folds=.004),
    'team blue': Top(tee((.030, .085, .24), (.78, .74, .66), (.70, .68, .62)), short=True, folds=.004),
    'tee': Top(tee((.30, .31, .31), (.05, .06, .07)), short=True, folds=.004),
    'striped': Top(tee((.62, .59, .53), stripes=(.050, .075, .13)), short=True, loose=.006, folds=.003),
    'check red': Top(shirt((.33, .040, .030), (.035, .030, .035)), collar=.012, hem=.850),
    'check green': Top(shirt((.070, .115, .085), (.34, .32, .25)), collar=.012, hem=.850),
    'field shirt': Top(shirt((.17, .165, .080)), collar=.014, hem=.860),
    'hoodie': Top(hoodie((.155, .165, .175), (.55, .20, .03)), loose=.018, hood=True, hem=.850, folds=.0045),
    'hoodie rust': Top(hoodie((.32, .115, .035)), loose=.018, hood=True, hem=.850, folds=.0045),
    'post coat': Top(jacket((.030, .085, .165), (.60, .56, .48)), loose=.018, collar=.020, hem=.815, folds=.004),
    'red jacket': Top(jacket((.34, .026, .020), (.60, .56, .48), (.5, .48, .42)), loose=.018, collar=.022, hem=.845, folds=.004),
    'leather': Top(jacket((.075, .042, .024), (.34, .35, .35)), loose=.016, collar=.018, hem=.855, folds=.0045),
    'shell': Top(jacket((.060, .135, .130), None, (.55, .20, .03), (.035, .045, .055)), loose=.017, collar=.030, hem=.845, folds=.004),
    'vest': Top(safety((.86, .22, .015), (.040, .052, .080)), loose=.016, collar=.012, hem=.860),
    'down orange': Top(quilted((.52, .135, .020), (.40, .33, .25), (.050, .055, .065)), loose=.034, collar=.034, hood=True, hem=.800, folds=.005, gloves='PropDark'),
    'down blue': Top(quilted((.045, .115, .235), (.40, .33, .25)), loose=.034, collar=.034, hood=True, hem=.800, folds=.005, gloves='CanvasRed'),
}


class Bottom:
    """Trousers: one leg for both."""

    def __init__(self, colour, kind='jeans', loose=.008, short=False, folds=.0035, like=None, hidden=False):
        self.room, self.like, self.hidden = like.room if like else Room(96, 118), like, hidden
        self.colour, self.kind, self.loose, self.short, self.folds = colour, kind, loose, short, folds

    def leg(self, angle, along):
        return self.room.at((angle + .08) / 1.16, 1 - (along + .12) / .99)

    def draw(self, rng):
        if self.like:
            return
        u, v = self.room.places()
        angle, along = u * 1.16 - .08, (1 - v) * .99 - .12
        around, dark = angle * .46, np.multiply(self.colour, .42)
        c = Paint(self.colour, u.shape)
        front, seam = soft(np.abs(angle - .25) - .10, .12), line(around - .23, .004)
        if self.kind == 'jeans':
            # Worn on thighs and knees.
            c.over(front * (np.exp(-((along - .20) / .16) ** 2) * .55 + np.exp(-((along - .44) / .06) ** 2) * .45), np.multiply(self.colour, 1.7) + .012)
            c.over(line(around - .224, .002), (.34, .20, .07), .5)
        c.over(seam, dark, .9)
        c.over((angle > .26) * (angle < .48) * line(along + .030 - .55 * (angle - .26), .004), dark, .9)
        pocket = np.maximum(np.abs(around - .345) - .058, np.abs(along - .055) - .068)
        c.over(line(pocket, .004), dark, .9)
        if self.kind == 'work':
            bag = np.maximum(np.abs(around - .235) - .062, np.abs(along - .30) - .075)
            c.over(line(bag, .005), dark, .9)
            c.over(soft(np.maximum(np.abs(around - .235) - .062, np.abs(along - .245) - .02), .003), np.multiply(self.colour, .8))
            knee = np.maximum(np.abs(around - .115) - .055, np.abs(along - .45) - .085)
            c.over(soft(knee, .004), np.multiply(self.colour, .70), .4)
        if self.kind == 'snow':
            c.over(soft(np.abs(around - .23) - .018, .004), (.50, .13, .02))
            c.over(soft(np.abs(along - .44) - .07, .02) * front, np.multiply(self.colour, .7))
        if self.kind == 'safe':
            c.over(np.maximum(soft(np.abs(along - .60) - .022, .003), soft(np.abs(along - .50) - .022, .003)), (.60, .61, .58))
        c.over(soft(np.abs(along + .083) - .017, .003), (.040, .027, .018))
        c.over(soft(np.abs(along + .083) - .014, .003) * soft(np.abs(around - .012) - .014, .003), (.42, .38, .28))
        strokes = [(rng.uniform(.02, .22), rng.uniform(.38, .52), rng.uniform(-25, 25), rng.uniform(.04, .09), rng.uniform(.006, .010), rng.uniform(-1, 1)) for _ in range(8)]
        strokes += [(rng.uniform(.26, .46), rng.uniform(.38, .50), rng.uniform(-18, 18), rng.uniform(.05, .09), rng.uniform(.006, .009), rng.uniform(.5, 1.1)) for _ in range(6)]
        strokes += [(rng.uniform(0, .46), rng.uniform(.70, .85), rng.uniform(-14, 14), rng.uniform(.06, .12), rng.uniform(.006, .009), rng.uniform(.4, 1)) for _ in range(11)]
        strokes += [(rng.uniform(.00, .10), rng.uniform(.00, .10), rng.uniform(10, 45), rng.uniform(.05, .09), .007, rng.uniform(.4, .9)) for _ in range(5)]
        strokes += [(rng.uniform(0, .46), rng.uniform(.15, .7), rng.uniform(70, 110), rng.uniform(.10, .20), .010, rng.uniform(-.5, .5)) for _ in range(5)]
        c.shade(np.clip(1 - .55 * np.tanh(1.2 * creased(around, along, strokes)), .4, 1.6))
        c.shade(1 + .04 * rng.standard_normal(u.shape))
        c.shade(1 - .34 * np.clip(np.cos(angle * 2 * np.pi), 0, 1) * soft(along - .35, .4))
        c.over(soft(.80 - along, .5), (.20, .145, .095), .20)                       # dust from the track
        self.room.put(c.c)


BOTTOMS = {
    'jeans': Bottom((.050, .085, .165), loose=.006),
    'dark jeans': Bottom((.024, .034, .060), loose=.004),
    'black': Bottom((.022, .022, .025), 'plain', loose=.005),
    'khaki': Bottom((.215, .165, .100), 'work', loose=.010),
    'cargo': Bottom((.085, .090, .062), 'work', loose=.012),
    'work': Bottom((.055, .066, .088), 'safe', loose=.013),
    'snow': Bottom((.040, .044, .054), 'snow', loose=.020, folds=.0045),
}
BOTTOMS['shorts'] = Bottom(None, loose=.012, short=True, like=BOTTOMS['khaki'])
BOTTOMS['jeans shorts'] = Bottom(None, loose=.008, short=True, like=BOTTOMS['jeans'])
# Nothing but bare legs, below a skirt from `attire.py`.
BARE = Bottom(None, short=True, like=BOTTOMS['jeans'], hidden=True)


# ---- faces --------------------------------------------------------------------------------------

ACROSS = ((0, 14, 45, 95, 180), (0, .20, .62, .92, 1))
ALONG = ((-.095, 0, .025, .150, .200, .240), (0, .12, .22, .82, .95, 1))
# Columns in degrees and rows in metres above the chin, for afar and for near by.
COLUMNS = ((0, 17, 38, 80, 180), (0, 5.5, 12.5, 20.5, 29, 42, 62, 92, 135, 180))
ROWS = ((-.09, -.004, .022, .056, .084, .118, .150, .200), (-.09, -.035, -.004, .008, .020, .034, .044, .0535, .062, .074, .0835, .094, .108, .1165, .126, .138, .160, .200))
# Below this line, from the brow round the ears to the nape, no hair grows.
HAIRLINE = {
    'short': ((0, 30, 48, 62, 74, 84, 96, 108, 122, 180), (.184, .186, .172, .150, .112, .104, .132, .110, .050, .016)),
    'long': ((0, 30, 46, 58, 70, 180), (.186, .180, .150, .080, -.110, -.130)),
    'bob': ((0, 30, 46, 58, 70, 180), (.172, .168, .140, .070, .012, -.020)),
    'back': ((0, 30, 48, 64, 80, 92, 104, 122, 180), (.186, .184, .166, .140, .122, .132, .128, .058, .014)),
    'bald': ((0, 54, 62, 74, 84, 94, 104, 118, 180), (.300, .300, .140, .112, .104, .122, .086, .040, .016)),
}
# Nothing grows above this on a bald head. A beard that stands off the chin begins below the mouth and runs up to the ears.
CROWN, BUSHY = .182, ((0, 16, 28, 45, 66, 84, 100), (.0400, .0420, .0480, .0600, .0850, .1180, .1250))


class Face:
    """A head with its hair. The chin's lower edge is at 0, the face looks along z."""

    def __init__(self, skin, hair, cut='short', woman=False, child=False, old=0.0, beard=0.0, eyes=(.07, .04, .022), jaw=0.0, nose=0.0, full=0.0, lips=0.0, glad=0.0, worn=None):
        self.room, self.glad, self.worn = Room(118, 118), glad, worn
        self.colour, self.tone, self.hair, self.cut, self.woman, self.child, self.old, self.beard, self.eyes = np.array(SKIN[skin]), HAIR[hair], hair, cut, woman, child, old, beard, eyes
        soft_ = woman or child
        self.jaw, self.nose, self.full, self.lips = jaw - .9 * soft_, nose - .6 * woman - .9 * child, full + .7 * child, lips + .4 * woman
        self.line = HAIRLINE[{'long': 'long', 'loose': 'long', 'bob': 'bob', 'bun': 'back', 'tail': 'back', 'bald': 'bald'}.get(cut, 'short')]

    def distance(self, p):
        """From the skin."""
        q = p.copy()
        q[..., 0] = np.abs(q[..., 0])
        jaw, full, nose = self.jaw * .004, self.full * .004, 1 + .18 * self.nose
        d = join(.030, ball(q, (0, .152, -.012), (.0745, .080, .0945)), ball(q, (0, .088, .018), (.0595 + full, .078, .066)))
        d = join(.016, d, rod(q, (.047 + jaw + full, .050, -.006), (.016 + jaw, .018, .060), .0135, .0135), ball(q, (0, .0165 - jaw * .3, .0685 + jaw), (.020, .0165, .0165)))
        # Cheekbones, and the cheeks below them.
        d = join(.020, d, ball(q, (.043, .0925, .0475), (.021 + full, .017, .022)), ball(q, (.0345, .0570, .0370), (.0225 + full, .0320, .0300 + full)))
        d = join(.012, d, rod(q, (.012, .1365, .0745), (.036, .1375, .0620), .0115 - .0035 * (self.woman or self.child)))   # brows
        # Sockets, and eyes in them.
        d = -join(.010, -d, ball(q, (.0315, .1165, .0905), (.0185, .0110, .0185)))
        d = join(.0035, d, ball(q, (.0315, .1165, .0632), (.0150, .0122, .0138)))
        d = join(.008, d, rod(q, (0, .1260, .0790), (0, .0900, .0955 * (1 + .03 * self.nose)), .0062 * nose, .0090 * nose), ball(q, (0, .0865, .0965 + .003 * self.nose), (.0098 * nose, .0088, .0098)))
        d = join(.005, d, ball(q, (.0125 * nose, .0835, .0865), (.0074, .0068, .0088)))
        d = join(.024, d, ball(q, (0, .0535, .0640), (.0330, .0240, .0185)))                             # round the mouth
        thick = .0062 + .0016 * self.lips
        d = join(.0035, d, ball(q, (0, .0592, .0812), (.0200, thick * .8, .0056)), ball(q, (0, .0486, .0800), (.0180, thick, .0060)))
        d = -join(.0040, -d, ball(q, (0, .0538, .0900), (.0230, .0016, .0050)))
        neck = .0475 if self.woman else .041 if self.child else .0565
        return join(.016, d, rod(q, (0, -.14, -.034), (0, .060, -.020), neck + .003, neck))

    def at(self, angle, y):
        """Points of the skin, in degrees from the nose."""
        a = np.radians(angle)
        way = np.stack([np.sin(a), np.zeros_like(a), np.cos(a)], -1)
        origin = np.stack([np.zeros_like(y), y, np.full_like(y, -.006)], -1)
        r = np.full(np.shape(a), .15)
        for _ in range(26):
            r = np.maximum(r - .9 * self.distance(origin + way * r[..., None]), .004)
        return origin + way * r[..., None]

    def spot(self, angle, y):
        side = np.interp(np.abs(angle), *ACROSS) * np.sign(angle)
        return self.room.at(.5 + side / 2, np.interp(y, *ALONG))

    def skin(self, q):
        """Somewhere on the neck, for arms, hands and ears."""
        return self.room.at(.35 + .3 * np.clip(q[..., 2] + .5, 0, 1), .035 + .04 * np.clip(q[..., 1] / 1.9, 0, 1))

    def normal(self, p, step=.0018):
        return unit(np.stack([self.distance(p + e) - self.distance(p - e) for e in np.eye(3) * step], -1))

    def draw(self, rng):
        u, v = self.room.places()
        angle = np.interp(np.abs(u * 2 - 1), ACROSS[1], ACROSS[0]) * np.sign(u - .5)
        y = np.interp(v, ALONG[1], ALONG[0])
        p = self.at(angle, y)
        n, x, z = self.normal(p), p[..., 0], p[..., 2]
        side, skin, dark = np.abs(x), self.colour, np.multiply(self.tone, .8)
        front = soft(.02 - z, .02)
        c = Paint(skin, x.shape)
        blotch = np.sin(x * 150 + 3 * np.sin(y * 90)) * np.sin(y * 130 + 2 * np.sin(x * 110 + 1))
        c.shade(1 + .035 * blotch + .02 * rng.standard_normal(x.shape))
        red = 1.0 if skin[0] > .35 else .5
        spot = lambda a, b, ra, rb: np.exp(-((side - a) / ra) ** 2 - ((y - b) / rb) ** 2) * front
        c.over(spot(.040, .083, .018, .014), skin * (1.10, .74, .68), .60 * red)
        c.over(spot(0, .088, .013, .010), skin * (1.10, .72, .66), .55 * red)
        c.over(spot(0, .018, .018, .010), skin * (1.05, .82, .78), .4 * red)
        c.over(soft(angle.__abs__() - 80, 10) * soft(.150 - y, .05), skin * (1.04, 1.0, .94), .4)
        # Hollows get less light.
        lit = np.ones(x.shape)
        for reach, share in ((.004, .30), (.010, .26), (.028, .12)):
            lit -= share * np.clip(1 - self.distance(p + n * reach) / reach, 0, 1)
        c.over(y < -.012, skin * (1.02, .95, .92), .8)
        lit = np.where(y < -.012, .90, np.clip(lit, .2, 1) ** 1.15)
        c.c = c.c * (1 - (1 - lit[..., None]) * (.78, .98, 1.0))
        c.shade(1 - .22 * np.clip(-n[..., 1], 0, 1) * (y > -.01))

        ex, ey = side - .0315, y - .1165
        wide, high = .0148 + .0010 * (self.woman or self.child), .0044 + .0016 * (self.woman or self.child) + .0010 * self.child
        arch = np.sqrt(np.clip(1 - (ex / wide) ** 2, 0, 1))
        upper, lower = high * arch ** .85 + .05 * ex, -.0040 * arch ** .8 + .05 * ex
        c.over(front * soft(np.abs(ey - upper - .0042) - .0004, .0022) * soft(np.abs(ex) - wide, .004), skin * (.50, .40, .36), .65)      # fold of the lid
        c.over(spot(.0310, .1045, .013, .0035), skin * (.62, .50, .50), .30 + .30 * self.old)
        white = front * soft(np.maximum(ey - upper, lower - ey), .0008) * soft(np.abs(ex) - wide, .0006)
        c.over(white, (.44, .39, .355))
        c.over(white * soft(np.hypot(ex, ey - .0004) - .0056, .0008), self.eyes)
        c.over(white * soft(np.hypot(ex, ey - .0004) - .0028, .0008), (.006, .005, .005))
        c.over(white * soft(upper - ey - .0012, .0018), (.05, .035, .03), .55)
        c.over(front * soft(np.hypot(x - np.sign(x) * .0315 - .0018, ey - .0024) - .0011, .0006), (.85, .85, .85), .9)
        lash = .0011 + .0008 * self.woman
        c.over(front * soft(np.abs(ey - upper - lash * .5) - lash, .0008) * soft(np.abs(ex) - wide - .0015 * self.woman, .001), (.016, .011, .010), .95)
        c.over(front * soft(np.abs(ey - lower) - .0004, .0010) * soft(np.abs(ex) - wide, .001), skin * (.42, .28, .25), .6)

        hairs = .75 + .35 * np.sin(side * 2600 + y * 1500)
        brow = .1335 + .0040 * (self.woman or self.child) + .0046 * np.sin(np.clip((side - .013) / .037, 0, 1) * 2.3) - .10 * np.clip(side - .040, 0, 1)
        thick = np.interp(side, (.012, .018, .036, .050), (.0018, .0032, .0027, .0008)) * (.72 if self.woman else .6 if self.child else 1.1)
        greyer = dark * 1.0 if self.hair != 'blond' else np.multiply(self.tone, .45)
        c.over(front * soft(np.abs(y - brow) - thick, .0016) * (side > .0115) * (side < .051) * hairs, greyer, .88)

        c.over(front * soft(np.hypot((side - .0070) / 1.5, y - .0800) - .0017, .0012) * (n[..., 1] < .2), skin * (.16, .09, .08), .85)
        c.over(front * line(np.hypot(side - .0120, y - .0840) - .0085, .0012) * (side > .0150), skin * (.45, .32, .28), .45)

        # Who is glad shows teeth between lips that are drawn upwards.
        glad, wide = self.glad, .0225 + .0035 * self.glad
        mouth = .0532 + .0018 * glad + (6.5 + 6 * glad - 3 * self.old) * side ** 2
        bow = .0056 + .0012 * self.lips - .0016 * np.exp(-(side / .004) ** 2) - .0012 * glad
        taper = np.sqrt(np.clip(1 - (side / wide) ** 2, 0, 1))
        low = mouth - .0078 * glad * taper
        lip = np.clip(soft(np.maximum(y - mouth - bow * taper, low - (.0072 - .0014 * glad + .0016 * self.lips) * taper - y), .0012), 0, 1) * front * (side < wide)
        c.over(lip, skin * ((.88, .46, .43) if self.woman else (.90, .62, .58)), .70 if self.woman else .50)
        c.over(lip * (y > mouth), skin * (.55, .28, .26), .30)
        c.over(lip * soft(np.abs(y - low + .0045) - .0008, .0015) * (side < .011), (.80, .62, .58), .18)
        c.over(front * soft(np.maximum(y - mouth, low - y) - .0006, .0009) * soft(side - wide + .001, .002), skin * (.20, .09, .08), .92)
        if glad:
            c.over(front * soft(np.maximum(y - mouth, low + .0012 - y), .0008) * soft(side - wide * .80, .002), (.60, .56, .50))
        c.over(spot(0, .0400, .013, .0028), skin * (.55, .45, .42), .35)
        fold = side - .0165 - .55 * (.0830 - y)
        c.over(front * soft(np.abs(fold) - .0006, .0022) * (y < .084) * (y > .050), skin * (.58, .44, .40), (.16 if self.woman or self.child else .26) + .45 * self.old + .30 * glad)
        for k in range(3):
            c.over(front * soft(np.abs(y - .1570 - .0090 * k - .0016 * np.cos(side * 90)) - .0004, .0016) * soft(side - .034, .012), skin * (.60, .48, .44), .55 * self.old)
        for k in (-1, 0, 1):
            c.over(front * soft(np.abs(ey + .0015 - k * .30 * (ex - .014)) - .0003, .0012) * (ex > .0165) * (ex < .030), skin * (.55, .44, .40), .6 * self.old)

        strands = .72 + .22 * rng.standard_normal(x.shape) + .16 * np.repeat(rng.standard_normal((1, x.shape[1])), x.shape[0], 0)
        if self.beard:
            edge = np.interp(np.abs(angle), (0, 18, 30, 48, 66, 84, 100), (.0745, .0740, .0560, .0590, .0800, .1120, .1250))
            grown = soft(y - edge, .006) * soft(-.010 - y, .012) * soft(np.abs(angle) - 88, 8)
            around = soft(.0012 - np.maximum(np.abs(y - .0532) - .0095, side - .0250), .0030)
            bare = soft(np.hypot(side / 1.9, y - .0425) - .0035, .003)
            grown = grown * (1 - (1 - around)) if self.beard < 1 else grown * around * (1 - .5 * bare)
            if self.beard < 1:
                c.over(grown, skin * (.42, .42, .45), self.beard)
            else:
                c.over(grown * np.clip(strands + .25, 0, 1), np.multiply(self.tone, .95), .94)
        # Hair begins thinly.
        grows = soft(np.interp(np.abs(angle), *self.line) - y, .009)
        if self.cut == 'bald':
            grows = grows * soft(y - CROWN, .004)
        c.over(grows * np.clip(strands + .2, 0, 1), self.tone, .95)
        self.room.put(c.c)

    # ---- its triangles

    def cornered(self, s, uv):
        corner = s.f.reshape(-1)
        t = Shape(s.p[corner], np.arange(len(corner)).reshape(-1, 3), 'PropFolk', np.reshape(uv, (-1, 2)), crease=88, normal=None if np.isnan(s.n).any() else s.n[corner])
        t.c[:] = (1, 0, 0, 1)
        return t

    def shape(self, near=True, hat=None):
        """With hair, and a hat by its name."""
        degrees = np.array([-a for a in COLUMNS[near][:0:-1]] + list(COLUMNS[near]), float)
        rows = np.array(ROWS[near])
        angle, y = np.meshgrid(degrees, rows)
        p = self.at(angle, y)
        s = grid(p, material='PropFolk', crease=88)
        # Hair covers the rest.
        middle = np.abs(angle.reshape(-1)[s.f]).mean(1), y.reshape(-1)[s.f].max(1)
        seen = (middle[0] < 104) | (middle[1] < .100)
        s.f, s.m, s.k = s.f[seen], s.m[seen], s.k[seen]
        s.n = self.normal(s.p)
        a, b, c = (s.p[s.f[:, i]] for i in range(3))
        if (np.cross(b - a, c - a) * s.n[s.f[:, 0]]).sum() < 0:
            s.f = s.f[:, ::-1]
        uv = self.spot(angle.reshape(-1), y.reshape(-1))
        whole = self.cornered(s, uv[s.f])
        if self.cut not in ('long', 'loose', 'bob'):
            whole += self.ears(near)
        if self.cut == 'bald':
            whole += self.scalp(near)
        return whole + self.locks(near, hat) + (HATS[hat].shape(near) if hat else Shape()) + (coloured(self.worn(near)) if self.worn else Shape())

    def scalp(self, near):
        """Where no hair covers it."""
        a = np.linspace(0, 2 * np.pi, 18 if near else 10, endpoint=False)
        rows = [np.column_stack([.0745 * r * np.sin(a), np.full(len(a), y), .0945 * r * np.cos(a) - .012]) for y in (.176, .198, .215, .227, .2315) for r in (np.sqrt(1 - ((y - .152) / .080) ** 2) * (.97 if y < .18 else 1.004),)]
        s = loft(rows, material='PropFolk', crease=88)
        return self.cornered(s, self.skin(s.p[s.f]))

    def ears(self, near):
        out = Shape()
        for side in (-1, 1):
            n = 9 if near else 4
            a = np.linspace(0, 2 * np.pi, n, endpoint=False)
            ring = lambda r, out_, back: np.column_stack([np.full(n, out_), r * .0275 * np.sin(a) + .003 * np.cos(a), r * .0165 * np.cos(a) * (1 + .18 * np.sin(a)) + back])
            rows = [ring(.80, 0, 0), ring(1, .012, -.004), ring(.72, .0125, -.003)] if near else [ring(.8, 0, 0), ring(1, .012, -.004)]
            s = loft(rows, material='PropFolk', crease=70).turn('y', 12).turn('x', -8).move(.0600 + .0025 * self.full, .1050, -.012)
            if side < 0:
                s = s.scale(-1, 1, 1)
            out += self.cornered(s, self.skin(s.p[s.f]))
        return out

    def locks(self, near, hat):
        """Hair as a body of its own, where it stands off the head."""
        from bodies import fewer, slope, surface
        thick = .012 if self.cut in ('long', 'loose', 'bob', 'curly', 'bald') else .008 if self.cut == 'short' else .006

        def hair(p):
            q = p.copy()
            q[..., 0] = np.abs(q[..., 0])
            angle = np.degrees(np.arctan2(q[..., 0], q[..., 2] + .006))
            d = ball(q, (0, .152, -.013), (.0745 + thick, .080 + thick * 1.2, .0945 + thick))
            d = np.minimum(d, ball(q, (0, .088, -.020), (.0600 + thick, .085, .066 + thick)))
            if self.cut == 'curly':
                d = join(.02, d, ball(q, (0, .160, -.022), (.089, .096, .106))) + .011 * np.sin(p[..., 0] * 105 + 1) * np.sin(p[..., 1] * 105) * np.sin(p[..., 2] * 105 + 2)
            elif self.cut in ('long', 'loose'):
                d = join(.025, d, ball(q, (.030, .020, -.034), (.058, .125, .050)))
            elif self.cut == 'bob':
                d = join(.025, d, ball(q, (.028, .070, -.020), (.060, .090, .068)))
            elif self.cut == 'short':
                # Brushed up over the brow.
                d = join(.015, d, ball(q, (0, .212, .050), (.050, .020, .040)))
            line = np.interp(angle, *self.line)
            d = np.maximum(d, (line - p[..., 1]) * .8)
            if self.cut == 'tail':
                d = join(.010, d, rod(p, (0, .170, -.112), (0, .130, -.140), .018, .024), rod(p, (0, .130, -.140), (0, .020, -.130), .024, .009))
            elif self.cut == 'bun':
                d = join(.008, d, ball(p, (-.066, .036, -.070), (.047, .047, .043)))
            elif self.cut == 'loose':
                # It falls over the shoulders.
                d = join(.020, d, rod(q, (.072, .130, -.010), (.088, .010, .000), .020, .031), rod(q, (.088, .010, .000), (.092, -.130, .060), .033, .030), rod(q, (.040, .020, -.060), (.045, -.170, -.100), .050, .040))
            elif self.cut == 'bald':
                d = np.maximum(d, p[..., 1] - CROWN)
                d = np.minimum(d, join(-.006, ball(q, (0, .012, .034), (.076, .074, .078)), (p[..., 1] - np.interp(angle, *BUSHY)) * .8))
            if self.cut != 'curly':
                d = d + .0014 * np.sin(angle * .55 + 3 * np.sin(p[..., 1] * 30))
            return np.maximum(d, p[..., 1] - HATS[hat].rim(p)) if hat else d
        s = surface(hair, (-.12, -.13, -.18), (.12, .28, .13), .0065 if near else .010) if self.cut != 'loose' else surface(hair, (-.15, -.24, -.18), (.15, .28, .13), .0075 if near else .010)
        if not s.triangles:
            return s
        s = fewer(s, (420 if near else 130) if self.cut in ('loose', 'bald') else (270 if near else 76) if not hat else 150 if near else 44)
        s.n = slope(hair, s.p)
        return self.cornered(s, LOCKS[self.hair].spot(s.p[s.f]))


def turned(q):
    """Degrees from the nose, alike on both sides, and height above the chin."""
    return np.degrees(np.arctan2(np.abs(q[..., 0]), q[..., 2] + .006)), q[..., 1]


class Locks:
    """A colour of hair."""

    def __init__(self, tone):
        self.room, self.tone = Room(48, 59), np.array(tone)

    def spot(self, q):
        angle, y = turned(q)
        return self.room.at(angle / 180, (y + .13) / .40)

    def draw(self, rng):
        u, v = self.room.places()
        c = Paint(self.tone, u.shape)
        strand = np.repeat(rng.standard_normal((1, u.shape[1])), u.shape[0], 0)
        strand = .5 * strand + .5 * np.repeat(np.repeat(rng.standard_normal((1, u.shape[1] // 4)), 4, 1), u.shape[0], 0)
        c.shade(np.clip(1 + .30 * strand + .12 * np.sin(u * 60 + 4 * np.sin(v * 9)), .45, 1.8))
        c.shade(.75 + .45 * np.exp(-((v - .80) / .10) ** 2) + .10 * v)
        self.room.put(c.c)


class Hat:
    """A cap, a hat with a brim, or a woollen one."""
    CENTRE, HALF = np.array((0, 0, -.012)), np.array((.0875, .1075))

    def __init__(self, kind, colour, second=None):
        self.room, self.kind, self.colour, self.second = Room(48, 59), kind, np.array(colour), second

    def rim(self, p):
        """Its lower edge: higher before than behind."""
        return {'cap': .156, 'wool': .146}.get(self.kind, .157) + .20 * p[..., 2]

    def spot(self, q):
        angle, y = turned(q)
        return self.room.at(angle / 180, (y - .10) / .18)

    def ring(self, n, wide, y, dip=0.0):
        a = np.linspace(0, 2 * np.pi, n, endpoint=False) + np.pi / 2
        p = np.column_stack([np.cos(a) * self.HALF[0] * wide, np.full(n, y), np.sin(a) * self.HALF[1] * wide]) + self.CENTRE
        p[:, 1] += .20 * p[:, 2] + dip * (np.cos(a) ** 2)
        return p

    def shape(self, near):
        n, low = 16 if near else 10, float(self.rim(np.zeros(3)))
        rows = {
            'cap': ((1.0, 0), (1.02, .040), (.90, .074), (.58, .096), (.10, .103)),
            'wool': ((1.06, -.006), (1.09, .014), (1.05, .032), (1.00, .036), (.98, .066), (.72, .102), (.20, .116)),
            'brim': ((1.0, 0), (1.0, .058), (.92, .098), (.62, .110), (.10, .104)),
            'west': ((1.0, 0), (1.01, .062), (.92, .116), (.55, .110), (.10, .098)),
        }[self.kind]
        if not near:
            rows = rows[::2] if len(rows) > 5 else (rows[0], rows[2], rows[4])
        s = loft([self.ring(n, w, low + h) for w, h in rows], material='PropFolk', crease=60)
        if self.kind == 'cap':
            across, out = np.linspace(-1, 1, 9 if near else 5), np.linspace(0, 1, 4 if near else 2)
            peak = []
            for t in out:
                a = across * np.radians(58 - 10 * t)
                x, z = np.sin(a) * self.HALF[0] * (1.0 - .10 * t), np.cos(a) * self.HALF[1] + .068 * t * (1 - .35 * across ** 2) - .012
                peak.append(np.column_stack([x, low + .2 * self.HALF[1] + .004 - .012 * t - .026 * across ** 2 * (.4 + .6 * t), z]))
            bill = grid(peak, material='PropFolk', crease=60)
            s += bill.flip() + bill.move(0, -.003, 0)
        elif self.kind in ('brim', 'west'):
            lift = .050 if self.kind == 'west' else -.018
            rings = [self.ring(n, 1, low + .004), self.ring(n, 1.42, low - .004, lift * .35), self.ring(n, 1.78, low - .010, lift)]
            disc = grid(rings, around=True, material='PropFolk', crease=60)
            s += disc + disc.flip().move(0, -.004, 0)
        t = Face.cornered(self, s, self.spot(s.p[s.f]))
        return t

    def draw(self, rng):
        u, v = self.room.places()
        angle, y = u * 180, v * .18 + .10
        c = Paint(self.colour, u.shape)
        if self.kind == 'wool':
            c.shade(1 + .22 * np.sin(angle * .9))
            if self.second is not None:
                c.over(soft(np.abs(y - .205) - .010, .003), self.second)
        elif self.kind == 'cap':
            c.over(line(np.abs((angle + 30) % 60 - 30), 1.5) * (y > .19), self.colour * .5, .8)
            if self.second is not None:
                c.over(soft(np.maximum(angle - 24, np.abs(y - .215) - .016), .004), self.second)
                c.over(soft(np.maximum(angle - 16, np.abs(y - .215) - .006), .003), self.colour)
        else:
            c.over(soft(np.abs(y - .182) - .012, .002), self.colour * .30 if self.second is None else self.second)
            if self.second is not None:
                c.shade(1 + .14 * np.sin(angle * 2.2) * np.sin(y * 900))
        c.shade(1 + .05 * rng.standard_normal(u.shape))
        self.room.put(c.c)


class Turned(Hat):
    """A hat by its outline, from the edge to the top: how far it stands off the head, and how high. Its picture runs the same way, with bands of other colours across it."""

    def __init__(self, outline, colour, bands, weave=False, peak=False):
        super().__init__('turned', colour)
        self.outline, self.bands, self.weave, self.peak = np.array(outline), bands, weave, peak
        way = np.append(0, np.cumsum(np.linalg.norm(np.diff(self.outline, axis=0), axis=1)))
        self.along = way / way[-1]

    def shape(self, near):
        n, low = 24 if near else 14, float(self.rim(np.zeros(3)))
        a = np.arange(n) * 2 * np.pi / n
        rows = []
        for out, high in self.outline:
            x, z = (self.HALF[0] + out) * np.sin(a), (self.HALF[1] + out) * np.cos(a) + self.CENTRE[2]
            # A wide brim lies level, or its dark side would show, and hangs at its sides.
            rows.append(np.column_stack([x, low + high + max(.20 - 1.0 * max(out - .01, 0), .04) * z - .9 * np.maximum(out - .04, 0) ** 1.5 * np.sin(a) ** 2, z]))
        s = grid(rows, around=True, material='PropFolk', crease=50)
        s.uv = self.room.at(np.tile(np.abs((a / np.pi + 1) % 2 - 1), len(rows)), np.repeat(self.along, n))
        p, q, r = (s.p[s.f[:, i]] for i in range(3))
        s = s if np.cross(q - p, r - p)[:, 1].sum() > 0 else s.flip()
        if self.outline[0, 0] > .05:
            below = grid(rows[:4], around=True, material='PropFolk', crease=60).move(0, -.004, 0)
            below.uv = s.uv[:len(below.p)]
            p, q, r = (below.p[below.f[:, i]] for i in range(3))
            s += below if np.cross(q - p, r - p)[:, 1].sum() < 0 else below.flip()
        t = Face.cornered(self, s, s.uv[s.f])
        return t + coloured(attire.peak(near, low)) if self.peak else t

    def draw(self, rng):
        u, v = self.room.places()
        c = Paint(self.colour, u.shape)
        if self.weave:
            c.shade(1 + .16 * np.sin(v * 130) + .05 * np.sin(u * 150))
        for low, high, colour in self.bands:
            c.over((v >= low) & (v < high), colour)
        c.shade(1 + .04 * rng.standard_normal(u.shape))
        self.room.put(c.c)


FACES = {
    'tom': Face('olive', 'brown', beard=.45, eyes=(.10, .14, .17), jaw=.6),
    'abel': Face('dark', 'black', full=.4, nose=.7, lips=1.0, jaw=.3, glad=1.0),
    'karl': Face('olive', 'grey', old=1.0, beard=1.0, eyes=(.13, .18, .22), nose=.8, full=.6),
    'rico': Face('brown', 'black', beard=1.0, jaw=.5, nose=.5),
    'jon': Face('light', 'blond', beard=1.0, eyes=(.11, .17, .20), jaw=.9, glad=0.6),
    'wei': Face('tan', 'black', full=.5, nose=-.4, eyes=(.03, .02, .014), glad=0.5),
    'bruno': Face('pale', 'red', 'bald', beard=1.0, old=.3, full=.6, nose=.9, eyes=(.09, .06, .03), glad=.8, worn=attire.headphones),
    'omar': Face('brown', 'black', beard=.45, nose=.8, jaw=.3, old=.3, glad=0.8),
    'otto': Face('light', 'grey', old=.8, beard=.20, full=.9, nose=.9, eyes=(.10, .14, .17), glad=0.5),
    'luca': Face('olive', 'dark', 'curly', jaw=.1, nose=.6, glad=1.0),
    'lena': Face('light', 'blond', 'tail', woman=True, eyes=(.11, .18, .22), glad=1.0),
    'maya': Face('brown', 'black', 'curly', woman=True, lips=.8, nose=.3, glad=0.8),
    'ana': Face('olive', 'dark', 'long', woman=True, full=.1),
    'kim': Face('light', 'black', 'bob', woman=True, nose=-.4, full=.4, eyes=(.03, .02, .014), glad=0.5),
    'ruth': Face('pale', 'brown', 'bob', woman=True, old=.5, full=.3, eyes=(.08, .11, .07)),
    'ines': Face('light', 'silver', 'loose', woman=True, old=.7, nose=.4, glad=.8, worn=attire.glasses),
    'marta': Face('tan', 'silver', 'bun', woman=True, old=.9, full=.3, eyes=(.11, .17, .20), glad=.8),
    'boy': Face('light', 'brown', child=True, glad=1.0),
    'girl': Face('light', 'blond', 'long', child=True, woman=True, eyes=(.11, .18, .22), glad=0.7),
    'kid': Face('brown', 'black', 'curly', child=True, glad=1.0),
}
LOCKS = {name: Locks(HAIR[name]) for name in ('black', 'dark', 'brown', 'blond', 'grey', 'red')}
HATS = {
    'cap red': Hat('cap', (.34, .030, .022), (.62, .58, .50)),
    'cap navy': Hat('cap', (.028, .045, .095), (.55, .20, .03)),
    'cap sand': Hat('cap', (.36, .30, .20)),
    'bush': Hat('brim', (.20, .17, .10)),
    'straw': Hat('brim', (.52, .39, .21), (.035, .10, .24)),
    'felt': Hat('west', (.115, .068, .038)),
    'wool': Hat('wool', (.070, .080, .095), (.48, .14, .025)),
    'wool red': Hat('wool', (.33, .035, .028), (.62, .59, .52)),
}


# ---- shoes and plain things ---------------------------------------------------------------------

class Shoe:
    def __init__(self, colour, sole, boot=True):
        self.room, self.colour, self.sole, self.boot = Room(48, 59), np.array(colour), sole, boot

    def draw(self, rng):
        u, v = self.room.places()
        z, y = u * .30 - .085, v * .17 - .085
        c = Paint(self.colour, u.shape)
        c.over(soft(np.abs(z - .055 - .5 * y) - .028, .006) * (y > -.055), self.colour * .55)
        c.over(soft(np.abs(z - .060 - .5 * y) - .016, .004) * (y > -.045) * (np.sin(y * 520) > .5), (.26, .23, .18) if self.boot else (.62, .60, .57))
        c.over(soft(.135 - z, .004) * (y > -.07), self.colour * (.7 if self.boot else 1.3), .7)
        c.over(line(y + .028, .004) * (z < .03), self.colour * .4)
        c.shade(1 + .05 * rng.standard_normal(u.shape))
        c.over(soft(y + .060, .003), self.sole)
        c.over(soft(y + .02, .06), (.20, .145, .095), .35)
        self.room.put(c.c)


SHOES = {'boots': Shoe((.105, .062, .032), (.030, .026, .022)), 'dark boots': Shoe((.030, .028, .027), (.020, .019, .018)), 'white': Shoe((.46, .45, .43), (.58, .57, .54), False), 'trainers': Shoe((.060, .075, .105), (.55, .54, .51), False)}


def shoe(name, q):
    """Points from the ankle."""
    return SHOES[name].room.at((q[..., 2] + .085) / .30, (q[..., 1] + .085) / .17)


# Things in plain colours, by what they are made of.
PLAIN = {'PropSteel': (.22, .23, .24), 'PropPaleWood': (.36, .27, .17), 'PropDark': (.030, .031, .034), 'PropWhite': (.70, .69, .65), 'CanvasRed': (.50, .035, .025), 'CanvasYellow': (.72, .42, .04), 'CanvasBlue': (.04, .13, .30), 'PropSteelLight': (.42, .43, .44)}
SWATCH = Room(48, 59)
# Models that are made already know where their looks lie in the picture: what is new takes its place behind them.
HATS['cap black'] = Hat('cap', (.022, .023, .025), (.34, .33, .30))
# Below these small ones there is room for as many again.
Room.x, Room.y, Room.tall = LOCKS['black'].room.left, LOCKS['black'].room.top + 59, 59
LOCKS['silver'] = Locks(HAIR['silver'])
STRAW, TEAL, POST, PIPING = (.80, .60, .23), (.012, .30, .265), (.030, .095, .205), (.60, .085, .025)
# Wide enough to know her by from afar.
HATS['sun'] = Turned(((.178, -.022), (.120, -.010), (.060, -.002), (.010, .003), (.010, .040), (.005, .074), (-.012, .104), (-.042, .122), (-.084, .127)), STRAW, ((.40, .51, TEAL),), weave=True)
HATS['post'] = Turned(((.004, -.004), (.005, .034), (.040, .066), (.044, .076), (.034, .086), (-.020, .092), (-.084, .094)), POST, ((0, .17, (.012, .018, .034)), (.17, .21, PIPING), (.38, .45, PIPING)), peak=True)
PLAIN |= {'ScarfTeal': TEAL, 'SkirtBrick': (.30, .050, .026), 'SkirtHem': (.60, .36, .13), 'SkirtGrey': (.27, .285, .30), 'PostRed': PIPING, 'Leather': (.20, .085, .032), 'RibRed': (.13, .012, .010), 'Brass': (.66, .42, .09)}
SWATCHES = SWATCH, Room(48, 59)


def plain(name, q):
    """The colour of plain things, for corners of triangles."""
    k = list(PLAIN).index(name)
    return np.broadcast_to(SWATCHES[k // 8].at((k % 4 + .5) / 4, (k // 4 % 2 + .5) / 2), (*q.shape[:-1], 2))


def coloured(s):
    """The same shape with its plain materials taken from this picture, so that it is drawn together with the people."""
    corner = s.f.reshape(-1)
    uv = np.concatenate([plain(m, s.p[f]) for m, f in zip(s.m, s.f)])
    t = Shape(s.p[corner], np.arange(len(corner)).reshape(-1, 3), 'PropFolk', uv, normal=s.corners())
    t.c[:] = (1, 0, 0, 1)
    return t


def paint():
    """Paints everything anew."""
    from foliage import write
    for k, look in enumerate((*TOPS.values(), *BOTTOMS.values(), *FACES.values(), *LOCKS.values(), *HATS.values(), *SHOES.values())):
        look.draw(np.random.default_rng(k))
    for k, room in enumerate(SWATCHES):
        u, v = room.places()
        room.put(np.array(list(PLAIN.values()))[k * 8 + np.minimum((v * 2).astype(int), 1) * 4 + np.minimum((u * 4).astype(int), 3)])
    write(f'{OUT}/folk.webp', np.dstack([np.sqrt(Room.picture), np.ones(Room.picture.shape[:2])]), 88)


if __name__ == '__main__':
    paint()
