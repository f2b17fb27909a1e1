"""People: modelled as soft bodies in clothes, then set down as groups that stand about, and photographed in rows for the crowd on the stands.

    blender -b --factory-startup -P art/props/people.py -- [crowd] [groups]
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge'), os.path.join(HERE, '..', 'nature')]
import props  # noqa: E402
from props import Prop, Shape  # noqa: E402
from lighter import lighter  # noqa: E402
from shape import unit  # noqa: E402

OUT = os.path.join(HERE, '..', '..', 'content', 'Props')
SKIN = ((.72, .48, .35), (.60, .38, .27), (.42, .25, .17), (.24, .14, .09), (.78, .56, .44), (.66, .43, .31))
HAIR = ((.035, .025, .02), (.09, .055, .03), (.20, .12, .06), (.42, .29, .14), (.32, .31, .30), (.015, .013, .013))
# Most people dress in what doesn't show dirt; a few wear the colours of a team.
TOPS = ((.045, .05, .065), (.06, .08, .13), (.11, .12, .13), (.16, .15, .13), (.05, .09, .07), (.22, .20, .17), (.30, .05, .04), (.34, .19, .09), (.045, .11, .22), (.50, .48, .44), (.09, .06, .05), (.34, .25, .10), (.14, .19, .24), (.20, .05, .08), (.025, .027, .03), (.30, .33, .36))
LEGS = ((.045, .07, .13), (.03, .045, .085), (.022, .023, .026), (.17, .14, .10), (.08, .10, .13), (.10, .09, .07))
VEST, CAPS = (.85, .26, .02), ((.30, .04, .03), (.03, .035, .05), (.45, .43, .40), (.50, .16, .03), (.05, .10, .06), (.02, .02, .022))
SHOE = ((.03, .028, .027), (.10, .065, .04), (.40, .39, .37))


# ---- a body as distances ------------------------------------------------------------------------

def cone(p, a, b, ra, rb):
    """Distance from a round limb that gets thicker or thinner."""
    a, b = np.asarray(a, float), np.asarray(b, float)
    way = b - a
    t = np.clip((p - a) @ way / max(way @ way, 1e-9), 0, 1)
    return np.linalg.norm(p - a - t[..., None] * way, axis=-1) - (ra + (rb - ra) * t)


def egg(p, at, size, tilt=0.0):
    """Distance from an ellipsoid, nearly; `tilt` leans it forwards."""
    q = p - np.asarray(at, float)
    if tilt:
        c, s = np.cos(tilt), np.sin(tilt)
        q = np.stack([q[..., 0], q[..., 1] * c + q[..., 2] * s, q[..., 2] * c - q[..., 1] * s], -1)
    size = np.asarray(size, float)
    k = np.linalg.norm(q / size, axis=-1)
    return (k - 1) * k / np.maximum(np.linalg.norm(q / size ** 2, axis=-1), 1e-6)


def join(k, *parts):
    """One surface over all parts, rounded where they meet."""
    out = parts[0]
    for d in parts[1:]:
        h = np.clip(.5 + .5 * (out - d) / k, 0, 1)
        out = out + (d - out) * h - k * h * (1 - h)
    return out


def surface(distance, low, high, cell):
    """The triangles where a distance is 0: a point in each cell that it runs through."""
    axes = [np.arange(a - cell, b + 2 * cell, cell) for a, b in zip(low, high)]
    g = np.stack(np.meshgrid(*axes, indexing='ij'), -1)
    d = distance(g)
    if d.min() > 0:
        return Shape()
    inside = d < 0
    corners = [(i, j, k) for i in (0, 1) for j in (0, 1) for k in (0, 1)]
    part = lambda a, c: a[c[0]:a.shape[0] - 1 + c[0], c[1]:a.shape[1] - 1 + c[1], c[2]:a.shape[2] - 1 + c[2]]
    some = sum(part(inside, c).astype(int) for c in corners)
    mixed = (some > 0) & (some < 8)
    total, count = np.zeros((*mixed.shape, 3)), np.zeros(mixed.shape)
    for a in corners:
        for axis in range(3):
            if a[axis]:
                continue
            b = tuple(1 if i == axis else v for i, v in enumerate(a))
            da, db = part(d, a), part(d, b)
            crossing = (da < 0) != (db < 0)
            t = np.where(crossing, da / np.where(crossing, da - db, 1), 0)
            at = np.broadcast_to(np.asarray(a, float), (*t.shape, 3)).copy()
            at[..., axis] += t
            total += at * crossing[..., None]
            count += crossing
    number = np.full(mixed.shape, -1)
    number[mixed] = np.arange(mixed.sum())
    points = (np.argwhere(mixed) + total[mixed] / count[mixed][:, None]) * cell + [a[0] for a in axes]
    faces = []
    for axis in range(3):
        u, v = [(1, 2), (2, 0), (0, 1)][axis]
        one = np.take(inside, range(inside.shape[axis] - 1), axis)
        two = np.take(inside, range(1, inside.shape[axis]), axis)
        at = np.argwhere(one != two)
        at = at[(at[:, u] > 0) & (at[:, v] > 0) & (at[:, u] < mixed.shape[u]) & (at[:, v] < mixed.shape[v])]
        if not len(at):
            continue
        flip = ~one[tuple(at.T)]
        ring = []
        for du, dv in ((1, 1), (0, 1), (0, 0), (1, 0)):
            q = at.copy()
            q[:, u] -= du
            q[:, v] -= dv
            ring.append(number[tuple(q.T)])
        ring = np.stack(ring, 1)
        ring[flip] = ring[flip][:, ::-1]
        faces += [ring[:, [0, 2, 1]], ring[:, [0, 3, 2]]]
    s = Shape(points, np.vstack(faces), crease=88)
    return s.solid()


# ---- who stands there ---------------------------------------------------------------------------

# Joints of the right side (x > 0) and the left: elbow and hand as seen from the shoulder's height, with the person looking along z.
ARMS = {
    'hang': ((.235, 1.16, -.02), (.245, .92, .05)),
    'pocket': ((.275, 1.17, -.06), (.185, .96, .08)),
    'hip': ((.36, 1.20, -.06), (.185, 1.04, .05)),
    'fold': ((.225, 1.17, .08), (-.05, 1.19, .19)),
    'cup': ((.23, 1.17, .03), (.17, 1.25, .26)),
    'phone': ((.25, 1.24, .15), (.07, 1.47, .33)),
    'point': ((.33, 1.44, .20), (.38, 1.56, .46)),
    'up': ((.31, 1.62, .03), (.27, 1.89, .07)),
    'wave': ((.40, 1.50, .02), (.44, 1.77, .06)),
    'fist': ((.36, 1.55, .05), (.27, 1.80, .10)),
    'clap': ((.26, 1.22, .14), (.03, 1.32, .32)),
    'knee': ((.24, 1.18, .06), (.14, 1.02, .27)),
    'shade': ((.33, 1.50, .12), (.09, 1.68, .14)),
    'swing': ((.225, 1.17, .06), (.22, .97, .22)),
    'back': ((.25, 1.17, -.10), (.05, 1.01, -.19)),
    'drink': ((.29, 1.24, .17), (.06, 1.50, .20)),
    'strap': ((.25, 1.17, .05), (.11, 1.30, .15)),
    'rest': ((.23, 1.19, .16), (.04, 1.13, .33)),
    'hug': ((.42, 1.41, -.08), (.60, 1.38, .05)),
    'carry': ((.27, 1.28, .18), (.13, 1.49, .17)),
    'lap': ((.235, 1.17, .10), (.06, 1.04, .30)),
    'work': ((.25, 1.17, .12), (.14, 1.08, .38)),
}
# The crowd's picture: rows of people who sit, shown from the knees up, then a row of people who stand, and the same ones from behind, mirrored: their outlines are those of the row above.
# All in metres; a row closes at its sides.
PAGE, SEATS, SIT, PLACES, STAND = 9.0, 16, 1.2, 12, 2.1
HEAD = 1.09                # heads of life's size look small on a screen
BOTH = {'fold', 'phone', 'clap', 'back', 'rest', 'carry', 'lap', 'work'}
# Hips, knees and ankles of the right and the left leg. Who sits or crouches has his feet where they are, and comes down to them.
STANCES = {
    'stand': (((.088, .92, 0), (.105, .50, .02), (.125, .085, -.02)), ((.088, .92, 0), (.135, .50, .10), (.190, .085, .06))),
    'wide': (((.088, .92, 0), (.150, .50, .03), (.195, .085, -.02)), ((.088, .92, 0), (.145, .50, .03), (.185, .085, .02))),
    'close': (((.085, .92, 0), (.085, .50, .02), (.090, .085, -.03)), ((.085, .92, 0), (.080, .50, .07), (.085, .085, .02))),
    'walk': (((.085, .92, 0), (.090, .53, .19), (.090, .100, .27)), ((.085, .92, 0), (.085, .51, -.04), (.085, .175, -.36))),
    'cross': (((.088, .92, 0), (.080, .50, .06), (.040, .085, .05)), ((.088, .92, 0), (.060, .50, .12), (-.080, .085, .16))),
    'sit': (((.09, .93, 0), (.14, .95, .40), (.15, .52, .42)), ((.09, .93, 0), (.15, .94, .40), (.17, .52, .30))),
    'lounge': (((.09, .93, 0), (.13, .96, .41), (.12, .56, .58)), ((.09, .93, 0), (.15, .95, .40), (.16, .55, .52))),
    'crouch': (((.09, .92, 0), (.17, 1.02, .37), (.14, .60, .20)), ((.09, .92, 0), (.15, .72, .33), (.14, .58, -.06))),
    'ride': (((.09, .93, 0), (.155, .90, .38), (.13, .50, .44)), ((.09, .93, 0), (.155, .90, .38), (.13, .50, .44))),
}


class Person:
    """Draws clothes and pose by chance; what is given stays."""

    def __init__(self, rng, sits=False, right=None, left=None, size=None, vest=False, woman=None, legs=None, lean=None, child=False, warm=False, looks=None):
        pick = lambda some: some[int(rng.integers(len(some)))]
        self.rng, self.sits = rng, sits
        self.woman = rng.random() < .4 if woman is None else woman
        self.size = size or (rng.uniform(.62, .76) if child else rng.normal(.945, .032) if self.woman else rng.normal(1.015, .038))
        # Children's heads are nearly as large as their parents'.
        self.head = HEAD * (1.28 if child else 1)
        self.broad = rng.normal(.92 if self.woman or child else 1.03, .055)
        self.belly = 0 if child else min(.055, max(0, rng.normal(0, .025) if self.woman else rng.normal(.012, .032)))
        quiet = ['knee', 'knee', 'clap', 'fold', 'phone'] if sits else ['hang', 'pocket', 'hip', 'fold', 'cup', 'phone', 'back', 'strap', 'drink']
        lively = ['up', 'fist', 'wave', 'point', 'clap']
        self.right = right or pick(quiet if rng.random() < .66 else lively)
        self.left = left or (self.right if self.right in BOTH or self.right == 'up' and rng.random() < .7 else pick(quiet[:2] if sits else quiet[:4]))
        self.left = self.right if self.right in BOTH else 'hang' if self.left in BOTH and not sits else 'knee' if self.left in BOTH else self.left
        self.skin, self.hair, self.top, self.legs, self.shoe = pick(SKIN), pick(HAIR), pick(TOPS), pick(LEGS), pick(SHOE)
        self.hair = HAIR[int(rng.integers(4))] if child else self.hair
        self.cap = pick(CAPS) if rng.random() < (.2 if self.woman else .5) else None
        self.pose = legs or pick(('stand', 'stand', 'stand', 'wide', 'close', 'cross'))
        self.lean = rng.normal(.02, .03) if lean is None else lean
        self.bare = self.pose != 'ride' and rng.random() < (.45 if child else .22)         # in shorts
        self.skirt = self.woman and self.pose in ('stand', 'close') and not self.bare and rng.random() < .35
        self.hat = ('cap', 'cap', 'straw', 'wool')[int(rng.integers(4))]
        self.cut = ('long', 'tail', 'bun', 'long')[int(rng.integers(4))] if self.woman else ('short', 'short', 'full')[int(rng.integers(3))]
        self.short = rng.random() < .45
        self.coat = not self.short and rng.random() < .4                  # open over something else
        self.vest = vest
        self.under, self.mark = pick(TOPS), rng.random()
        self.beard = not self.woman and rng.random() < .3
        self.shades = rng.random() < .2
        self.look = rng.uniform(-.45, .45)
        self.turn = rng.uniform(-.25, .25)
        self.folds = rng.uniform(0, 6, 4)
        if warm:
            # Dressed for snow as well.
            self.short = self.bare = self.skirt = False
        # What somebody is known by, over all that chance has drawn.
        vars(self).update(looks or {})

    def creased(self, p, deep):
        """Cloth lies in folds, most of them where it bends."""
        a, b, c, d = self.folds
        # Trousers hang straight but for the knees and the shoes.
        deep = deep * np.where(p[..., 1] > .84, 1, .30 + .8 * np.exp(-((p[..., 1] - .52) / .07) ** 2) + .9 * np.exp(-((p[..., 1] - .14) / .06) ** 2))
        return deep * (np.sin(p[..., 1] * 46 + 3 * np.sin(p[..., 0] * 11 + a) + 2 * np.sin(p[..., 2] * 13 + b)) + .7 * np.sin(p[..., 0] * 38 + p[..., 1] * 21 + c) * np.sin(p[..., 2] * 31 + d))

    def faced(self, p):
        """Where a point lies for a head that sits higher, is smaller, and looks straight ahead."""
        q = p - (0, 1.56, -.01)
        c, t = np.cos(self.look), np.sin(self.look)
        return np.stack([q[..., 0] * c - q[..., 2] * t, q[..., 1], q[..., 2] * c + q[..., 0] * t], -1) / self.head + (0, 1.585, -.01)

    def arm(self, side):
        elbow, hand = ARMS[self.right if side > 0 else self.left]
        shoulder = np.array((side * .170 * self.broad, 1.400, -.015))
        mirror = np.array((side, 1, 1))
        elbow, hand = np.array(elbow) * mirror, np.array(hand) * mirror
        upper, fore = unit(elbow - shoulder), unit(hand - elbow)
        elbow = shoulder + upper * .275
        return shoulder, elbow, elbow + fore * .255, fore

    def limbs(self):
        """Hips, knees and ankles."""
        legs = STANCES['sit' if self.sits else self.pose]
        # The leg that bears no weight is bent, its foot a little ahead.
        return [tuple((s * x, y, z) for x, y, z in legs[(s > 0) == (self.turn > 0)]) for s in (-1, 1)]

    def trunk(self, y, loose):
        """Half the width and half the depth of a dressed body at a height, and how far it lies ahead."""
        high = (.84, .92, 1.00, 1.10, 1.20, 1.28, 1.34, 1.40, 1.435, 1.47, 1.50)
        if self.woman:
            wide, deep, ahead = (.182, .178, .162, .146, .150, .156, .156, .148, .118, .070, .050), (.128, .126, .114, .104, .116, .128, .118, .098, .082, .062, .050), (-.008, -.006, .002, .004, .012, .018, .010, -.006, -.014, -.018, -.02)
        else:
            wide, deep, ahead = (.172, .170, .166, .164, .170, .176, .178, .172, .136, .074, .054), (.120, .120, .116, .114, .122, .126, .122, .106, .088, .066, .054), (0, 0, .004, .006, .006, .004, 0, -.008, -.014, -.018, -.02)
        get = lambda row: np.interp(y, high, row)
        belly = self.belly * np.exp(-((y - 1.06) / .20) ** 2)
        free = loose * np.clip((1.42 - y) * 12, 0, 1)
        return get(wide) * self.broad + belly * .45 + free, get(deep) * (.5 + .5 * self.broad) + belly + free, get(ahead) + belly * .7

    def shape(self, cell=.018, error=.003):
        """Near enough to see who it is; colours are shares of light in the first three values of a point's colour."""
        parts, w, arms, legs, faced = [], self.broad, [self.arm(s) for s in (-1, 1)], self.limbs(), self.faced
        hem = .84 if self.coat else .875

        def top(p):
            loose = .008 + .012 * self.coat
            wide, deep, ahead = self.trunk(p[..., 1], loose)
            x, z = np.abs(p[..., 0]) / wide, np.abs(p[..., 2] - ahead) / deep
            # Flatter in front and behind than an ellipse.
            d = np.maximum(((x ** 2.3 + z ** 2.3) ** (1 / 2.3) - 1) * np.minimum(wide, deep), p[..., 1] - 1.485)
            for shoulder, elbow, hand, fore in arms:
                if self.short:
                    d = join(.035, d, cone(p, shoulder, shoulder + (elbow - shoulder) * .70, .056, .062))
                else:
                    d = join(.035, d, cone(p, shoulder, elbow, .056 + loose * .5, .049 + loose * .3), cone(p, elbow, hand - fore * .03, .050 + loose * .3, .041 + loose * .2))
            return np.maximum(d + self.creased(p, .0035), hem - p[..., 1])

        def bottom(p):
            d = egg(p, (0, .92, -.012), (.156 if self.woman else .146, .110, .116))
            if self.skirt:
                wide = np.interp(p[..., 1], (.48, .90), (.235, .165))
                d = np.maximum((np.hypot(p[..., 0], (p[..., 2] - .02) * 1.25) / wide - 1) * wide, .50 - p[..., 1])
                return np.maximum(d + self.creased(p, .003), p[..., 1] - hem - .035)
            for hip, knee, ankle in legs:
                hip, knee, end = np.asarray(hip), np.asarray(knee), np.asarray(ankle) + (0, -.02, 0)
                if self.bare:
                    d = join(.03, d, cone(p, hip, hip + (knee - hip) * .90, .096, .086))
                else:
                    d = join(.03, d, join(.03, cone(p, hip, knee, .094, .068), cone(p, knee, end, .068, .060)))
            # What the shirt hides isn't there: it would only come through.
            return np.maximum(d + self.creased(p, .0035), np.where(p[..., 2] < .13, p[..., 1] - hem - .035, -1))

        def feet(p):
            d = [np.maximum(join(.02, cone(p, (a[0], a[1] - .035, a[2] - .02), (a[0] * 1.12, a[1] - .042, a[2] + .15), .047, .040), cone(p, a, (a[0], a[1] - .05, a[2]), .05, .05)), a[1] - .085 - p[..., 1]) for _, _, a in legs]
            return np.minimum(*d)

        def flesh(p):
            h = faced(p)
            d = join(.02, egg(h, (0, 1.665, -.002), (.072, .092, .090)), egg(h, (0, 1.605, .024), (.051, .058, .060)), cone(h, (0, 1.645, .088), (0, 1.620, .104), .009, .014))
            d = np.minimum(d, np.minimum(egg(h, (.074, 1.645, -.005), (.012, .030, .020)), egg(h, (-.074, 1.645, -.005), (.012, .030, .020))))
            d = join(.02, d * self.head, cone(p, (0, 1.44, -.03), (0, 1.57, -.012), .055, .050))
            if self.bare or self.skirt:
                for _, knee, ankle in legs:
                    d = np.minimum(d, join(.02, cone(p, (knee[0], knee[1] + (.10 if not self.sits else 0), knee[2]), knee, .062, .052), cone(p, knee, np.multiply(knee, .6) + np.multiply(ankle, .4), .050, .056), cone(p, np.multiply(knee, .6) + np.multiply(ankle, .4), ankle, .054, .036)))
            for shoulder, elbow, hand, fore in arms:
                if self.short:
                    d = np.minimum(d, join(.02, cone(p, shoulder + (elbow - shoulder) * .66, elbow, .044, .039), cone(p, elbow, hand, .041, .028)))
                side = unit(np.cross(fore, (0, 1, .3)))
                d = np.minimum(d, join(.015, egg(p, hand + fore * .055, (.036, .036, .036)), cone(p, hand, hand + fore * .125, .027, .018), cone(p, hand + fore * .02, hand + fore * .075 + side * .035, .013, .011)))
            return d

        def hair(p):
            h = faced(p)
            d = egg(h, (0, 1.674, -.010), (.083, .098, .098) if self.cut != 'full' else (.092, .108, .106))
            if self.cut == 'long':
                d = join(.03, d, egg(h, (0, 1.56, -.055), (.078, .13, .045)))
            elif self.cut == 'tail':
                d = join(.02, d, cone(h, (0, 1.69, -.10), (0, 1.52, -.125), .030, .018))
            elif self.cut == 'bun':
                d = join(.015, d, egg(h, (0, 1.745, -.085), (.042, .042, .042)))
            return np.maximum(d, np.minimum(h[..., 2] - .033, 1.713 - h[..., 1])) * self.head

        def beard(p):
            h = faced(p)
            return np.maximum(np.maximum(egg(h, (0, 1.606, .024), (.058, .064, .066)), h[..., 1] - 1.632), -.01 - h[..., 2]) * self.head

        def eyes(p):
            h = faced(p) * (1, 1, 1)
            h[..., 0] = np.abs(h[..., 0])
            if self.shades:
                return np.minimum(egg(h, (.029, 1.664, .080), (.026, .016, .012)), cone(h, (.03, 1.668, .086), (.078, 1.665, .0), .005, .005)) * self.head
            return np.minimum(egg(h, (.028, 1.662, .080), (.011, .0055, .009)), np.minimum(cone(h, (.014, 1.680, .088), (.040, 1.682, .077), .004, .003), cone(h, (0, 1.594, .085), (.017, 1.596, .080), .0035, .003))) * self.head

        self.body = (top, bottom, feet, flesh, hair)
        reach = max(a[2][1] for a in arms) + .2
        wide = max(abs(v[0]) for a in arms for v in a[1:3]) + .2
        deep = max(.75 if self.sits else .3, max(a[2][2] for a in arms) + .2)
        for make, low, high in ((top, (-wide, .8, -.35), (wide, max(1.62, reach), deep)), (bottom, (-.35, 0, -.5), (.35, 1.15, .7)),
                                        (feet, (-.3, -.02, -.5), (.3, .70, .85)), (flesh, (-wide, 0 if self.bare or self.skirt else .7, -.45), (wide, max(1.8, reach), deep)), (hair, (-.14, 1.34, -.18), (.14, 1.80, .14)), (eyes, (-.14, 1.54, -.13), (.14, 1.72, .13)), *([(beard, (-.13, 1.48, -.13), (.13, 1.68, .13))] if self.beard else ())):
            s = surface(make, low, high, cell if make in (top, bottom) else .006 if make is eyes else cell * (.62 if make in (flesh, hair) else .8))
            s.m[:] = make.__name__
            s.c = np.column_stack([self.worn(make.__name__, s.p), np.ones(len(s.p))])
            parts.append(s)
        whole = sum(parts, Shape())
        if self.cap is not None:
            deep = 1.700 if self.hat != 'wool' else 1.685
            tall = .098 if self.hat == 'cap' else .112
            crown = surface(lambda p: (lambda h: np.maximum(egg(h, (0, 1.685, -.006), (.088, tall, .104)), deep - h[..., 1]) * self.head)(faced(p)), (-.15, 1.60, -.18), (.15, 1.88, .18), .012)
            brim = {'cap': lambda h: np.maximum(egg(h, (0, 1.708, .06), (.078, .018, .130)), .06 - h[..., 2]),
                    'straw': lambda h: np.maximum(np.hypot(h[..., 0], h[..., 2]) - .165, np.abs(h[..., 1] - 1.708 + 1.6 * h[..., 0] ** 2) - .007),
                    'wool': lambda h: np.maximum(egg(h, (0, 1.690, -.006), (.094, .060, .110)), np.abs(h[..., 1] - 1.705) - .020)}[self.hat]
            peak = surface(lambda p: (lambda h: np.maximum(brim(h), 1.640 - h[..., 1]) * self.head)(faced(p)), (-.26, 1.56, -.26), (.26, 1.80, .28), .009)
            for s in (crown, peak):
                s.m[:] = 'cap'
                s.c = np.column_stack([np.broadcast_to(self.cap, (len(s.p), 3)), np.ones(len(s.p))])
                whole = whole + s
        if self.right == 'phone':
            a, b = arms
            s = props.plain_box((.15, .075, .012), tuple((a[2] + b[2]) / 2 + (0, .09, .05)), material='phone')
            s.c[:] = (.015, .015, .018, 1)
            whole = whole + s
        if self.right == 'cup':
            at = arms[1][2] + arms[1][3] * .07
            s = props.lathe([(0, -.05), (.032, -.05), (.042, .07), (0, .07)], 8, 'y', material='cup').move(*at)
            s.c[:] = (.55, .53, .50, 1)
            whole = whole + s
        return whole.scale(self.size)

    def worn(self, kind, p):
        """The colour of spots on what they wear: seams, folds, faded knees, a face."""
        x, y, z = p.T
        ax, front = np.abs(x), z > .0
        soft = np.sin(x * 19 + self.folds[0] + 2 * np.sin(y * 9)) * np.sin(y * 13 + z * 17 + self.folds[1])
        weave = np.sin(x * 700) * np.sin(y * 640 + z * 500)
        base = {'top': VEST if self.vest else self.top, 'bottom': self.legs, 'feet': self.shoe, 'flesh': self.skin, 'hair': self.hair, 'beard': self.hair, 'cap': self.cap or self.top, 'eyes': (.02, .016, .014), 'phone': (.015, .015, .018), 'cup': (.55, .53, .50)}[kind]
        c = np.tile(np.asarray(base, float), (len(p), 1))

        def over(where, colour, much=1.0):
            much = np.where(where, much, 0.0)[:, None]
            c[:] = c * (1 - much) + np.asarray(colour, float) * much

        if kind == 'top':
            trunk = ax < .20
            if self.vest:
                over(trunk & (np.abs(ax - .095) < .028) | trunk & (np.abs(y - 1.08) < .03), (.66, .66, .60))
                over(~trunk & ~self.short, self.under)
            elif self.coat:
                over(front & (np.abs(x - .008 * np.sin(y * 14)) < .024 + .06 * (y - .85)), self.under)
                over(front & (np.abs(np.abs(x - .008 * np.sin(y * 14)) - .030 - .06 * (y - .85)) < .006), np.multiply(base, .45))
                over(front & trunk & (np.abs(y - 1.02 - .25 * ax) < .006) & (ax > .07) & (ax < .15), np.multiply(base, .4))
            elif self.mark < .30:
                # A checked shirt with buttons.
                wide = (np.sin(y * 78) > .25).astype(float) + (np.sin(x * 78 + z * 40) > .25)
                c[:] = c * (1 - .30 * wide[:, None]) + np.asarray(self.under) * (.30 * wide[:, None])
                over(front & (ax < .004), np.multiply(base, .4))
                over(front & (ax < .008) & (np.sin(y * 70) > .93), (.6, .58, .52))
            elif self.mark < .45:
                over(np.sin(y * 92) > .1, self.under)
            elif self.mark < .72:
                # A print on the breast.
                over(front & (np.hypot(x, (y - 1.26) * 1.3) < .070), self.under)
                over(front & (ax < .085) & (np.abs(y - 1.26) < .016), np.add(np.multiply(self.under, .4), .35))
                over(front & (ax < .06) & (np.abs(y - 1.17) < .008), self.under)
            elif self.mark < .85:
                over(ax > .185, self.under)
            over((y > 1.435) & trunk, np.multiply(base, .62))                                   # collar
            over((np.abs(ax - .178 * self.broad) < .004) & (y > 1.20), np.multiply(base, .55))    # shoulder seams
            over(y < .89 + .01 * np.sin(x * 30), np.multiply(base, .70), .8)
            c *= (1 + 26 * self.creased(p, .0035) + .10 * soft + .05 * weave)[:, None]
        elif kind == 'bottom':
            jeans = self.legs[2] > self.legs[0] * 1.2
            worn = np.exp(-((y - .70) / .16) ** 2) + .8 * np.exp(-((y - .50) / .06) ** 2)
            c *= (1 + (.9 if jeans else .25) * worn * np.clip(z * 12 + .3, 0, 1))[:, None]
            over(np.abs(z + .005) < .005, np.multiply(base, .5), .8)
            over(~front & (np.abs(y - .86) < .004) & (ax > .03) & (ax < .13) | ~front & (np.abs(ax - .03) < .004) & (y > .74) & (y < .86) | ~front & (np.abs(ax - .13) < .004) & (y > .74) & (y < .86), np.multiply(base, .45))
            over(front & (ax < .005) & (y > .78), np.multiply(base, .5))
            over(front & (np.abs(y - .87 + .5 * (ax - .07)) < .005) & (ax > .07), np.multiply(base, .45))
            over((y > .885) & (ax < .19) & (np.abs(z) < .135), (.035, .024, .016))
            over(front & (z < .135) & (y > .885) & (ax < .022), (.42, .40, .34))
            c *= (1 + 24 * self.creased(p, .0035) + .14 * soft + .05 * weave)[:, None]
            over(y < .30, (.20, .145, .095), np.clip(.5 - y * 1.7 + .12 * soft, 0, .5))              # dust from the track
        elif kind == 'feet':
            low = .022 + (.09 * 0)
            over(y < low, (.05, .045, .04) if self.shoe[0] > .3 else (.32, .29, .25))
            over((ax % .12 > .04) & (z > .05) & (np.sin(z * 330) > .4) & (y > .06), np.multiply(base, 2.2), .7)
            over(y < .12, (.20, .145, .095), .3)
        elif kind in ('flesh', 'beard', 'hair'):
            h = self.faced(p)
            hx, hy, hz = h.T
            side = np.abs(hx)
            if kind == 'flesh':
                face, light = (hz > .03) & (hy > 1.5) & (hy < 1.76), np.asarray(self.skin)
                c *= (1 + .06 * soft)[:, None]
                over(face, light * (1.25, .82, .78), .5 * np.exp(-((side - .042) / .018) ** 2 - ((hy - 1.632) / .018) ** 2))       # cheeks
                over(face, light * (1.15, .80, .76), .5 * np.exp(-(hx / .014) ** 2 - ((hy - 1.625) / .014) ** 2))                  # nose
                over(face, light * .58, .55 * np.exp(-((side - .029) / .018) ** 2 - ((hy - 1.668) / .011) ** 2))                   # sockets
                over(face, light * .60, .4 * np.exp(-(hx / .016) ** 2 - ((hy - 1.609) / .005) ** 2))                             # below the nose
                if not self.woman:
                    over((hy < 1.618) & (hy > 1.53) & (hz > -.01), light * .62 + .012, .30)
                over(face & (((side - .029) / .013) ** 2 + ((hy - 1.660) / .0062) ** 2 < 1), (.52, .50, .47))
                over(face & (((side - .029) / .0058) ** 2 + ((hy - 1.660) / .0062) ** 2 < 1), (.03, .022, .018))
                over(face & (np.abs(hy - 1.681 + 6 * (side - .030) ** 2) < .0045) & (side > .012) & (side < .048), np.multiply(self.hair, .7))
                over(face & ((hx / .025) ** 2 + ((hy - 1.592) / .0085) ** 2 < 1), light * (.92, .50, .48) if not self.woman else (.38, .07, .06))
                over(face & (side < .023) & (np.abs(hy - 1.593) < .0018), light * .25)
                over((hy > 1.47) & (hy < 1.56) & (hz > -.02), light * .55, np.clip((1.565 - hy) * 6, 0, .45))                     # below the chin
            else:
                strands = np.sin(np.arctan2(hx, hz + .02) * 46 + 3 * np.sin(hy * 40)) + .6 * np.sin(hx * 300 + hy * 90)
                c *= (1.05 + .13 * strands)[:, None]
                c += (.03 * np.clip(hy - 1.70, 0, 1) * 6)[:, None]
        elif kind == 'cap':
            h = self.faced(p)
            over((h[:, 2] > .06) & (np.abs(h[:, 0]) < .030) & (np.abs(h[:, 1] - 1.745) < .016), (.62, .58, .50))
            over(np.abs(h[:, 0]) < .002, np.multiply(base, .5))
            over((h[:, 2] > .09) & (h[:, 1] < 1.705), np.multiply(base, .4))
        return np.clip(c, .004, .85)

    def hidden(self, p, n):
        """How much other limbs and clothes stand before each spot: 1 lies open."""
        open_ = np.ones(len(p))
        for reach, share in ((.03, .35), (.08, .35), (.18, .30)):
            at = p + n * reach
            near = np.min([part(at) for part in self.body], 0)
            open_ -= share * np.clip(1 - near / reach, 0, 1)
        return .42 + .58 * np.clip(open_, 0, 1)

    def stand(self, p):
        """Nobody stands like a post: weight rests on one leg, shoulders turn, and backs bend."""
        # Down to the feet.
        low = max(0, min(ankle[1] for _, _, ankle in self.limbs()) - .1) * self.size
        if self.sits:
            return p - (0, low, 0)
        sway, twist, side = self.turn * .20, self.turn * 1.1, self.turn * .22
        x, y, z = (p / self.size).T
        up = np.clip((y - .85) / .5, 0, 1)
        up = up * up * (3 - 2 * up)
        a = twist * up
        x, z = x * np.cos(a) + z * np.sin(a), z * np.cos(a) - x * np.sin(a)
        # Bent forwards and to the side above the hips.
        for angle, part in ((self.lean, 1), (-side, 0)):
            t, high = angle * np.clip((y - .88) / .35, 0, 1), np.maximum(y - .92, 0)
            rest = y - high
            if part:
                z, y = z * np.cos(t) + high * np.sin(t), rest + high * np.cos(t) - z * np.sin(t)
            else:
                x, y = x * np.cos(t) + high * np.sin(t), rest + high * np.cos(t) - x * np.sin(t)
        x = x + sway * np.sin(np.clip(y / 1.5, 0, 1.15) * np.pi)
        return np.column_stack([x, y - .15 * np.abs(sway) * np.clip(y, 0, 1), z]) * self.size - (0, low, 0)


# ---- groups that stand about ---------------------------------------------------------------------

# Things in plain colours share the people's palette: what is of one material is drawn at once.
PLAIN = {'PropSteel': (.22, .23, .24), 'PropBoards': (.20, .125, .07), 'PropPaleWood': (.36, .27, .17), 'PropDark': (.045, .047, .05), 'PropWhite': (.70, .69, .65), 'PropRed': (.46, .045, .03), 'PropBlue': (.04, .12, .27),
         'PropYellow': (.62, .38, .035), 'PropGreen': (.08, .17, .09), 'TyreTread': (.024, .023, .022), 'tyreDetail': (.020, .020, .020), 'black1s': (.016, .016, .018), 'Chromes01': (.36, .365, .37), 'PlateMain': (.62, .60, .50),
         'RedGlassMain': (.32, .012, .010), 'CanvasRed': (.50, .035, .025), 'CanvasWhite': (.72, .71, .67), 'CanvasYellow': (.72, .42, .04), 'CanvasBlue': (.04, .13, .30), 'CanvasOrange': (.60, .17, .022), 'CanvasGrey': (.20, .22, .22)}
COLOURS = [tuple(c) for c in dict.fromkeys((*SKIN, *HAIR, *TOPS, *LEGS, *CAPS, *SHOE, VEST, (.02, .016, .014), (.015, .015, .018), (.55, .53, .50), *PLAIN.values()))]
CELLS = 9                  # of the palette's sides
SHARES = {'top': 220, 'bottom': 150, 'feet': 56, 'flesh': 210, 'hair': 48, 'eyes': 40, 'beard': 24, 'cap': 52, 'phone': 12, 'cup': 20}


def dyed(s):
    """The same shape with all its plain materials taken from the palette."""
    s = s.copy()
    corner = s.f.reshape(-1)
    s.p, s.n, s.uv, s.c, s.f = s.p[corner], s.n[corner], s.uv[corner], s.c[corner], np.arange(len(corner)).reshape(-1, 3)
    for name, colour in PLAIN.items():
        at, some = COLOURS.index(colour), s.m == name
        s.uv[some.repeat(3)] = (at % CELLS + .5) / CELLS, (at // CELLS + .5) / CELLS
        s.m[some] = 'PropPeople'
    return s


def palette():
    from foliage import write
    picture = np.ones((CELLS * 16, CELLS * 16, 4))
    for i, colour in enumerate(COLOURS):
        x, y = i % CELLS * 16, i // CELLS * 16
        picture[y:y + 16, x:x + 16, :3] = np.sqrt(colour)
    write(f'{OUT}/people.webp', picture, 95)


def fewer(s, count):
    """The same shape with about so many triangles. Needs Blender."""
    import bpy
    if s.triangles <= count:
        return s
    m = bpy.data.meshes.new('part')
    m.from_pydata(s.p.tolist(), [], s.f.tolist())
    o = bpy.data.objects.new('part', m)
    bpy.context.scene.collection.objects.link(o)
    change = o.modifiers.new('fewer', 'DECIMATE')
    change.ratio = count / s.triangles
    made = o.evaluated_get(bpy.context.evaluated_depsgraph_get()).to_mesh()
    made.calc_loop_triangles()
    out = Shape([v.co[:] for v in made.vertices], [t.vertices[:] for t in made.loop_triangles], 'PropPeople', crease=88)
    bpy.data.objects.remove(o)
    return out


class Wardrobe:
    """The picture that all people who stand about take their looks from: a square for each, smaller ones for how they look from afar."""
    SIDE, WIDE, TALL, SMALL = 256, 8, 6, 2

    def __init__(self):
        self.picture = np.full((self.TALL * self.SIDE, self.WIDE * self.SIDE, 3), .2)
        self.near = self.far = 0

    def square(self, part):
        """The corner and the side of the next free square, in pixels."""
        if part > .5:
            k, self.near = self.near, self.near + 1
            return k % self.WIDE * self.SIDE, k // self.WIDE * self.SIDE, self.SIDE
        k, self.far = self.far, self.far + 1
        big, small, side = self.WIDE * self.TALL - 1 - k // self.SMALL ** 2, k % self.SMALL ** 2, self.SIDE // self.SMALL
        return big % self.WIDE * self.SIDE + small % self.SMALL * side, big // self.WIDE * self.SIDE + small // self.SMALL * side, side

    def save(self):
        from foliage import write
        assert self.near + -(-self.far // self.SMALL ** 2) <= self.WIDE * self.TALL, 'no room for so many people'
        write(f'{OUT}/folk.webp', np.dstack([np.sqrt(self.picture), np.ones(self.picture.shape[:2])]), 82)


def unfold(s, large):
    """Texture coordinates in 0..1 for each corner of each triangle; `large` moves points apart where more is to be seen. Needs Blender."""
    import bpy
    m = bpy.data.meshes.new('whole')
    m.from_pydata(large.tolist(), [], s.f.tolist())
    o = bpy.data.objects.new('whole', m)
    bpy.context.scene.collection.objects.link(o)
    bpy.context.view_layer.objects.active = o
    o.select_set(True)
    m.uv_layers.new(name='own')
    bpy.ops.object.mode_set(mode='EDIT')
    bpy.ops.mesh.select_all(action='SELECT')
    bpy.ops.uv.smart_project(angle_limit=np.radians(72), island_margin=0)
    bpy.ops.uv.select_all(action='SELECT')
    bpy.ops.uv.average_islands_scale()
    bpy.ops.object.mode_set(mode='OBJECT')
    uv = np.empty(len(m.loops) * 2)
    m.uv_layers['own'].data.foreach_get('uv', uv)
    # Blender may turn a face's first corner: corners are found by their points.
    points = np.empty(len(m.loops), int)
    m.loops.foreach_get('vertex_index', points)
    assert (points.reshape(-1, 3) == s.f).all()
    bpy.data.objects.remove(o)
    return packed(uv.reshape(-1, 3, 2), s.f)


def packed(uv, faces, gap=.007):
    """Lays the pieces of a cut up surface in rows, as large as they fit into a square."""
    _, spot = np.unique(np.column_stack([faces.reshape(-1), (uv.reshape(-1, 2) * 1e4).round()]), axis=0, return_inverse=True)
    spot = spot.reshape(-1, 3)
    root = np.arange(spot.max() + 1)
    while True:
        new = root.copy()
        np.minimum.at(new, spot.reshape(-1), root[spot].min(1).repeat(3))
        new = new[new]
        if (new == root).all():
            break
        root = new
    pieces = [np.flatnonzero(root[spot[:, 0]] == k) for k in np.unique(root[spot[:, 0]])]
    uv = uv.copy()
    for faces_ in pieces:
        own = uv[faces_] - uv[faces_].min((0, 1))
        uv[faces_] = own if own[..., 0].max() <= own[..., 1].max() else np.stack([own[..., 1], own[..., 0].max() - own[..., 0]], -1)
    sizes = np.array([uv[f].max((0, 1)) for f in pieces])
    order = np.argsort(-sizes[:, 1])

    def rows(scale):
        x = y = tall = 0
        for k in order:
            wide, high = sizes[k] * scale + gap
            if x + wide > 1:
                x, y, tall = 0, y + tall, 0
            tall = max(tall, high)
            yield k, x, y
            x += wide
            if y + tall > 1 or wide > 1:
                yield None, 0, 0
                return

    low, high = 0, 1 / sizes.max()
    for _ in range(24):
        middle = (low + high) / 2
        low, high = (low, middle) if any(k is None for k, _, _ in rows(middle)) else (middle, high)
    for k, x, y in rows(low):
        uv[pieces[k]] = uv[pieces[k]] * low + (x + gap / 2, y + gap / 2)
    return uv


def dress(person, s, kinds, rooms, part):
    """Paints what a person looks like, and gives the shape the place of each spot in the picture."""
    from scipy import ndimage
    head = np.isin(kinds, ('hair', 'beard', 'cap', 'eyes'))
    points = np.zeros(len(s.p), bool)
    points[s.f[head]] = True
    points |= (s.p[:, 1] > 1.50 * person.size) & (np.hypot(s.p[:, 0], s.p[:, 2]) < .16)
    neck = np.array((0, 1.5 * person.size, 0))
    uv = unfold(s, np.where(points[:, None], neck + (s.p - neck) * 2.1, s.p))
    left, top, side = rooms.square(part)
    corner = s.f.reshape(-1)
    normal = s.corners().reshape(-1, 3, 3)
    at = uv * (side - 4) + 2
    place, out, known = np.zeros((side, side, 3)), np.zeros((side, side, 3)), np.full((side, side), -1)
    direction = np.zeros((side, side, 3))
    for k, (a, b, c) in enumerate(at):
        low, high = np.floor(np.min((a, b, c), 0)).astype(int) - 1, np.ceil(np.max((a, b, c), 0)).astype(int) + 2
        x, y = np.meshgrid(np.arange(max(0, low[0]), min(side, high[0])), np.arange(max(0, low[1]), min(side, high[1])))
        d = (b[0] - a[0]) * (c[1] - a[1]) - (c[0] - a[0]) * (b[1] - a[1])
        if abs(d) < 1e-9:
            continue
        v = ((x + .5 - a[0]) * (c[1] - a[1]) - (c[0] - a[0]) * (y + .5 - a[1])) / d
        w = ((b[0] - a[0]) * (y + .5 - a[1]) - (x + .5 - a[0]) * (b[1] - a[1])) / d
        inside = np.minimum(np.minimum(v, w), 1 - v - w) > -.02
        x, y, v, w = x[inside], y[inside], v[inside][:, None], w[inside][:, None]
        p, n = s.p[s.f[k]], normal[k]
        place[y, x], direction[y, x], known[y, x] = p[0] * (1 - v - w) + p[1] * v + p[2] * w, n[0] * (1 - v - w) + n[1] * v + n[2] * w, k
    for kind in set(kinds):
        some = (known >= 0) & (kinds[known] == kind)
        if some.any():
            p = place[some] / person.size
            out[some] = person.worn(kind, p) * person.hidden(p, unit(direction[some]))[:, None]
    # What lies between the pieces takes the nearest colour.
    near = ndimage.distance_transform_edt(known < 0, return_indices=True)[1]
    rooms.picture[top:top + side, left:left + side] = out[near[0], near[1]]
    t = Shape(person.stand(s.p[corner]), np.arange(len(corner)).reshape(-1, 3), 'PropFolk', (at.reshape(-1, 2) + (left, top)) / (rooms.WIDE * rooms.SIDE, rooms.TALL * rooms.SIDE), crease=88)
    t.c[:] = (1.0, 0, 0, 1)
    return t


def figure(person, rooms, part=1.0):
    whole, out, kinds = person.shape(.02), Shape(), []
    for kind, count in SHARES.items():
        if part < .5 and kind in ('phone', 'cup') or kind == 'eyes' and not person.shades or not (whole.m == kind).any():
            continue
        s = Shape(whole.p, whole.f[whole.m == kind])
        used, faces = np.unique(s.f, return_inverse=True)
        s = fewer(Shape(whole.p[used], faces.reshape(-1, 3), 'PropFolk', crease=88), max(12, int(count * part)))
        kinds += [kind] * len(s.f)
        out = out + s
    return dress(person, out, np.array(kinds), rooms, part)


def group(rooms, seed, spots, cards, things=None, parts=(1.3, .5), **more):
    """People at spots of x, z and the way they look (0 is -z), and what shows of them from afar. `up` sets one on another's shoulders; `parts` is how fine they are near by and farther off."""
    rng = np.random.default_rng(seed)
    who, up = [], []
    for _, _, _, *own in spots:
        own = {**more, **(own[0] if own else {})}
        up.append(own.pop('up', 0))
        who.append(Person(rng, **own))
    forms = [Shape(), Shape()]
    for person, high, (x, z, look, *_) in zip(who, up, spots):
        for k, part in enumerate(parts):
            forms[k] = forms[k] + figure(person, rooms, part).move(0, high, -.10 * bool(high)).turn('y', 180 + look).move(x, 0, z)
    if things is not None:
        forms = [f + dyed(t) for f, t in zip(forms, things)]
    far = Shape()
    for x0, count, z in cards:
        far = far + card(x0, count, 0, z, 0, True)
    return Prop(*forms, far, reach=0)


def fans(rooms, seed, own):
    """Six who cheer, some of them in poses of their own."""
    rng = np.random.default_rng(seed)
    spots = [[x + rng.uniform(-.12, .12), z + rng.uniform(-.1, .1), rng.uniform(-26, 26)] for z, row in ((0, (-1.25, -.35, .5, 1.35)), (.85, (-.8, .45))) for x in row]
    for k, how in own.items():
        spots[k].append(how)
    return group(rooms, seed, spots, ((-1.5, 4, 0), (-1.2, 3, .75)))


def chair(colour, x, z, look):
    """A folding one, for whoever sits there and looks that way: its cloth, and a plain form for afar."""
    seat = props.plain_box((.50, .03, .44), (0, .43, .10), material=colour) + props.plain_box((.50, .42, .03), (0, 0, 0), material=colour).turn('x', -14).move(0, .68, -.17)
    legs = sum((props.rod((a, 0, -.12), (a, .62, .30), .012, 4, material='PropSteel') + props.rod((a, 0, .30), (a, .86, -.20), .012, 4, material='PropSteel') + props.plain_box((.05, .02, .40), (a, .64, .08), material='PropDark') for a in (-.27, .27)), Shape())
    return [f.turn('y', 180 + look).move(x, 0, z) for f in (seat + legs, seat)]


def flag(x, y, z, lean, colour):
    """In somebody's hand."""
    cloth = props.grid([[(t * .85, 1.05 - h - .10 * t, .07 * np.sin(4 * t + 2 * h)) for t in np.linspace(0, 1, 5)] for h in (0, .55)], material=colour, crease=80)
    return (props.rod((0, -.15, 0), (0, 1.08, 0), .012, 4, material='PropPaleWood') + cloth + cloth.flip()).turn('z', lean).move(x, y, z)


def straw_hat(x, y, z):
    """With a wide brim and a ribbon, for who wears it there."""
    straw = props.lathe([(0, .004), (.105, .002), (.205, -.022), (.206, -.014), (.118, .012), (.112, .070), (.092, .108), (0, .114)], 14, 'y', material='PropPaleWood')
    return (straw + props.lathe([(.110, .010), (.122, .010), (.118, .040), (.108, .040)], 14, 'y', material='CanvasBlue')).move(x, y, z)


def camp(rooms):
    """By a fire: two have chairs, the third tells them something."""
    spots = ((-.75, .1, 24, dict(sits=True, right='cup', left='knee')), (.25, .35, -12, dict(sits=True, right='lap')), (1.15, -.35, -70, dict(right='point', left='cup', legs='stand')))
    things = [a + b for a, b in zip(chair('CanvasBlue', *spots[0][:3]), chair('CanvasRed', *spots[1][:3]))]
    return group(rooms, 77, spots, ((-.7, 2, .2),), things, warm=True)


def known(rooms, seed, held, looks, **more):
    """One of those who have a name and a portrait in the menus. Players stop right before them, so they are finer than others."""
    return group(rooms, seed, ((0, 0, 0, dict(lean=0, looks=dict(turn=0, look=0, mark=1, shades=False, broad=1, **looks), **more)),), ((-.37, 1, 0),), [held] * 2, (2, 1), warm=True)


THINGS = {
    'Fans0': lambda r: fans(r, 3, {0: dict(right='up', left='up'), 2: dict(legs='wide', right='fist', left='hip'), 5: dict(right='clap')}),
    'Fans1': lambda r: fans(r, 8, {1: dict(right='phone', legs='close'), 3: dict(child=True, right='up', left='up', legs='wide'), 4: dict(right='fist', left='fist')}),
    'Fans2': lambda r: fans(r, 15, {0: dict(right='hug', left='cup'), 2: dict(right='wave', left='pocket'), 4: dict(right='up', left='hang', lean=-.08)}),
    'Friends0': lambda r: group(r, 31, ((-.55, 0, 62, dict(right='cup', left='pocket', legs='stand')), (.5, .05, -66, dict(right='point', left='hip', legs='wide')), (.05, .85, 172, dict(right='fold', legs='cross'))), ((-.7, 2, .2),), warm=True),
    'Friends1': lambda r: group(r, 44, ((-.52, 0, 46, dict(right='cup', left='pocket', woman=False, legs='stand')), (.46, .06, -34, dict(right='hip', left='strap', woman=True, legs='close'))), ((-.7, 2, 0),), warm=True),
    'Family': lambda r: group(r, 90, ((-.35, 0, 12, dict(woman=False, size=1.04, right='carry', legs='wide', lean=0)), (-.35, 0, 12, dict(child=True, legs='ride', size=.66, right='up', left='wave', up=1.24)), (.42, .1, -16, dict(woman=True, right='shade', left='hip')), (.95, -.15, -4, dict(child=True, right='point', legs='walk'))), ((-.7, 2, 0),)),
    'Campers': camp,
    'Crew': lambda r: group(r, 52, ((-.6, .1, 78, dict(legs='crouch', right='work')), (.55, .2, -52, dict(right='hip', left='cup', legs='stand'))), ((-.7, 2, 0),), vest=True, woman=False, warm=True),
    'Marshal': lambda r: group(r, 61, ((0, 0, 0, dict(right='up', left='hip', legs='wide')),), ((-.37, 1, 0),), [flag(-.27, 1.92, -.08, 24, 'CanvasYellow')] * 2, vest=True, woman=False, size=1.0),
    # Who gives the stories' missions, dressed as in `interface/ines.py`, `marta.py` and `bruno.py`.
    'Ines': lambda r: known(r, 5, straw_hat(0, 1.625, .008), dict(skin=SKIN[1], hair=(.36, .35, .33), cut='long', cap=None, top=(.15, .16, .065), legs=LEGS[3], coat=False), woman=True, size=.95, right='wave', left='hip', legs='stand'),
    'Marta': lambda r: known(r, 6, props.plain_box((.19, .125, .006), (-.43, 1.81, -.09), material='PropWhite'), dict(skin=SKIN[1], hair=(.62, .60, .56), cut='bun', hat='cap', cap=(.025, .055, .12), top=(.035, .095, .18), under=(.62, .59, .53), legs=LEGS[1], coat=True), woman=True, size=.95, right='wave', left='strap', legs='close'),
    'Bruno': lambda r: known(r, 7, props.rod((-.10, 1.43, -.215), (-.035, 1.55, -.17), .015, 6, material='PropDark') + props.rod((-.042, 1.537, -.175), (-.018, 1.582, -.155), .03, 6, material='PropSteel'), dict(skin=SKIN[4], hair=(.26, .12, .05), cut='short', beard=True, cap=None, top=(.32, .022, .018), under=(.62, .59, .53), legs=LEGS[2], coat=True), woman=False, size=1.02, right='drink', left='up', legs='wide'),
}


# ---- photographed for the stands ----------------------------------------------------------------

def card(x0, count, y0, z, row, standing=False, wind=.3, back=True):
    """Some people next to each other, cut out of a row of the picture. Those who stand have a back, too."""
    places, tall = (PLACES, STAND) if standing else (SEATS, SIT)
    at, wide = props.rng.integers(places) / places, count / places
    x1, s = x0 + PAGE * wide, Shape()
    for side, deep, up in ((0, 0, -.66), (1, .12, .66))[:1 + back] if standing else ((row, 0, -.66),):
        low = (4 * SIT if standing else 0) + side * tall
        top, bottom = (low + .02) / PAGE, (low + tall - .02) / PAGE
        uv = [(at, bottom), (at, top), (at + wide, top), (at + wide, bottom)]
        s = s + Shape([(x0, y0, z + deep), (x0, y0 + tall, z + deep), (x1, y0 + tall, z + deep), (x1, y0, z + deep)], [(0, 1, 2), (0, 2, 3)], 'PropCrowd', uv, normal=[(0, .75, up)] * 4)
    return s.paint(sky=1, dirt=0, wind=lambda p: wind * (p[:, 1] > y0 + .1))


def photograph(side=512):
    """Half the usual size: drivers see stands from the track, and each level with people on them holds the picture unpacked."""
    import bpy
    from foliage import write
    rng = np.random.default_rng(21)
    for o in list(bpy.data.objects):
        bpy.data.objects.remove(o)
    scene = bpy.context.scene
    cloth = bpy.data.materials.new('cloth')
    cloth.use_nodes = True
    tree = cloth.node_tree
    colour = tree.nodes.new('ShaderNodeVertexColor')
    colour.layer_name = 'own'
    tree.links.new(colour.outputs[0], tree.nodes['Principled BSDF'].inputs['Base Color'])
    tree.nodes['Principled BSDF'].inputs['Roughness'].default_value = .9

    def stand(s, x, y):
        m = bpy.data.meshes.new('person')
        m.from_pydata((s.p[:, [0, 2, 1]] * (-1, -1, 1) + (x, 0, y)).tolist(), [], s.f.tolist())
        m.polygons.foreach_set('use_smooth', np.ones(len(s.f), bool))
        own = m.color_attributes.new('own', 'FLOAT_COLOR', 'POINT')
        own.data.foreach_set('color', np.column_stack([s.c[:, :3], np.ones(len(s.p))]).reshape(-1).astype(np.float32))
        m.materials.append(cloth)
        for a in (-PAGE, 0, PAGE) if x < .8 or x > PAGE - .8 else (0,):
            o = bpy.data.objects.new('person', m)
            o.location = (a, 0, 0)
            scene.collection.objects.link(o)

    for row in range(4):
        for k in range(SEATS):
            if rng.random() < .96:
                s = Person(rng, sits=True, size=rng.uniform(.9, 1.0)).shape(.02)
                s.f = s.f[s.p[s.f][:, :, 1].min(1) > .81]
                stand(s.turn('y', rng.uniform(-20, 20)), (k + .5 + rng.uniform(-.08, .08)) * PAGE / SEATS, PAGE - (row + 1) * SIT - .80)
    for k in range(PLACES):
        who, x = Person(rng).shape(.02).turn('y', rng.uniform(-30, 30)), (k + .5 + rng.uniform(-.06, .06)) * PAGE / PLACES
        stand(who, x, PAGE - 4 * SIT - STAND + .03)
        stand(who.turn('y', 180), PAGE - x, PAGE - 4 * SIT - 2 * STAND + .03)
    world = bpy.data.worlds.new('sky')
    scene.world = world
    world.use_nodes = True
    world.node_tree.nodes['Background'].inputs[0].default_value = (.92, .96, 1, 1)
    world.node_tree.nodes['Background'].inputs[1].default_value = .75
    lamp = bpy.data.lights.new('sun', 'SUN')
    lamp.energy, lamp.angle = 2.6, .6
    sun = bpy.data.objects.new('sun', lamp)
    sun.rotation_euler = (.70, .35, 0)
    eye = bpy.data.cameras.new('eye')
    eye.type, eye.ortho_scale = 'ORTHO', PAGE
    camera = bpy.data.objects.new('eye', eye)
    camera.location, camera.rotation_euler = (PAGE / 2, -8, PAGE / 2), (np.pi / 2, 0, 0)
    for o in (sun, camera):
        scene.collection.objects.link(o)
    scene.camera = camera
    r = scene.render
    r.engine, r.film_transparent, r.resolution_x, r.resolution_y, r.filepath = 'CYCLES', True, side, side, bpy.app.tempdir + 'crowd.png'
    r.threads_mode, r.threads = 'FIXED', 3
    scene.cycles.samples, scene.cycles.use_denoising, scene.view_settings.view_transform = 40, False, 'Standard'
    bpy.ops.render.render(write_still=True)
    from PIL import Image
    picture = np.asarray(Image.open(r.filepath).convert('RGBA')).astype(float) / 255
    backs = round((4 * SIT + STAND) / PAGE * side)
    picture[backs:] = picture[backs:, ::-1]
    # Below what is see-through lies the colour of cloth, so that edges don't turn black.
    picture[..., :3] = np.where(picture[..., 3:] > .02, picture[..., :3], .2)
    write(f'{OUT}/crowd.webp', picture, 80)


if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else ['crowd', 'groups']
    if 'crowd' in chosen:
        photograph()
        palette()
    if 'groups' in chosen:
        rooms = Wardrobe()
        for name, make in THINGS.items():
            props.rng = np.random.default_rng(sum(map(ord, name)))
            make(rooms).save(name)
        rooms.save()
