"""People: modelled as soft bodies in clothes, then set down as groups that stand about, and photographed in rows for the crowd on the stands.

    blender -b --factory-startup -P art/props/people.py -- [crowd | NAME ...]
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
TOPS = ((.045, .05, .065), (.06, .08, .13), (.11, .12, .13), (.16, .15, .13), (.05, .09, .07), (.22, .20, .17), (.30, .05, .04), (.42, .13, .03), (.045, .11, .22), (.50, .48, .44), (.09, .06, .05), (.34, .25, .10), (.14, .19, .24), (.20, .05, .08), (.025, .027, .03), (.30, .33, .36))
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
}
# The crowd's picture: rows of people who sit, shown from the knees up, then rows of people who stand. All in metres; a row closes at its sides.
PAGE, SEATS, SIT, PLACES, STAND = 9.0, 16, 1.2, 12, 2.1
HEAD = 1.09                # heads of life's size look small on a screen
BOTH = {'fold', 'phone', 'clap'}


class Person:
    """Draws clothes and pose by chance; what is given stays."""

    def __init__(self, rng, sits=False, right=None, left=None, size=None, vest=False, woman=None):
        pick = lambda some: some[int(rng.integers(len(some)))]
        self.rng, self.sits = rng, sits
        self.woman = rng.random() < .4 if woman is None else woman
        self.size = size or (rng.normal(.945, .028) if self.woman else rng.normal(1.015, .032))
        self.broad = rng.normal(.93 if self.woman else 1.03, .05)
        self.belly = max(0, rng.normal(0, .025) if self.woman else rng.normal(.012, .03))
        quiet = ['knee', 'knee', 'clap', 'fold', 'phone'] if sits else ['hang', 'pocket', 'hip', 'fold', 'cup', 'phone']
        lively = ['up', 'fist', 'wave', 'point', 'clap']
        self.right = right or pick(quiet if rng.random() < .66 else lively)
        self.left = left or (self.right if self.right in BOTH or self.right == 'up' and rng.random() < .7 else pick(quiet[:2] if sits else quiet[:4]))
        self.left = self.right if self.right in BOTH else 'hang' if self.left in BOTH and not sits else 'knee' if self.left in BOTH else self.left
        self.skin, self.hair, self.top, self.legs, self.shoe = pick(SKIN), pick(HAIR), pick(TOPS), pick(LEGS), pick(SHOE)
        self.cap = pick(CAPS) if rng.random() < (.2 if self.woman else .5) else None
        self.short = rng.random() < .45
        self.coat = not self.short and rng.random() < .4                  # open over something else
        self.vest = vest
        self.under, self.mark = pick(TOPS), rng.random()
        self.beard = not self.woman and rng.random() < .3
        self.shades = rng.random() < .3
        self.look = rng.uniform(-.45, .45)
        self.turn = rng.uniform(-.25, .25)
        self.folds = rng.uniform(0, 6, 4)

    def creased(self, p, deep):
        """Cloth lies in folds, most of them where it bends."""
        a, b, c, d = self.folds
        return deep * (np.sin(p[..., 1] * 46 + 3 * np.sin(p[..., 0] * 11 + a) + 2 * np.sin(p[..., 2] * 13 + b)) + .7 * np.sin(p[..., 0] * 38 + p[..., 1] * 21 + c) * np.sin(p[..., 2] * 31 + d))

    def pattern(self, s):
        """A jacket stands open, a shirt has stripes or a print."""
        x, y, z = s.p.T
        front = (z > .02) & (np.abs(x) < .14)
        if self.vest:
            s.c[front & (np.abs(np.abs(x) - .075) < .02) | (np.abs(y - 1.08) < .025) & (np.abs(x) < .2), :3] = (.62, .62, .56)
        elif self.coat:
            s.c[front & (np.abs(x - .008 * np.sin(y * 14)) < .024 + .045 * (y - .85)), :3] = self.under
        elif self.mark < .18:
            s.c[np.sin(y * 92) > .1, :3] = self.under
        elif self.mark < .42:
            s.c[front & (np.abs(x) < .075) & (np.abs(y - 1.27) < .035 + .02 * np.sin(x * 90)), :3] = self.under
        elif self.mark < .55:
            s.c[np.abs(x) > .185, :3] = self.under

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
        if self.sits:
            return [((s * .09, .93, 0), (s * .13, .95, .40), (s * .13, .52, .42)) for s in (-1, 1)]
        a, b = self.turn * .3, abs(self.turn) * .2
        return [((s * .088, .92, 0), (s * (.10 + b), .50, .02 + a * s), (s * (.115 + b), .085, -.02 + a * s * 1.4)) for s in (-1, 1)]

    def shape(self, cell=.018, error=.003):
        """Near enough to see who it is; colours are shares of light in the first three values of a point's colour."""
        parts, w, arms, legs = [], self.broad, [self.arm(s) for s in (-1, 1)], self.limbs()
        hem = .84 if self.coat else .875

        def top(p):
            loose = .008 + .012 * self.coat
            d = join(.06, egg(p, (0, 1.29, -.01), (.156 * w + loose, .17, .110 + loose)), egg(p, (0, 1.09, .005 + self.belly * .6), (.150 * w + self.belly * .5 + loose, .18, .112 + self.belly + loose)),
                     egg(p, (0, .90, 0), (.176 + loose, .16, .130 + loose)), cone(p, arms[0][0], arms[1][0], .050, .050), cone(p, (0, 1.41, -.02), (0, 1.465, -.02), .070, .060))
            if self.woman:
                d = join(.05, d, egg(p, (0, 1.275, .075), (.125, .075, .062)))
            for shoulder, elbow, hand, fore in arms:
                if self.short:
                    d = join(.035, d, cone(p, shoulder, shoulder + (elbow - shoulder) * .72, .058, .057))
                else:
                    d = join(.035, d, cone(p, shoulder, elbow, .057 + loose * .5, .050 + loose * .3), cone(p, elbow, hand - fore * .03, .050 + loose * .3, .041 + loose * .2))
            return np.maximum(d + self.creased(p, .0035), hem - p[..., 1])

        def bottom(p):
            d = egg(p, (0, .92, -.005), (.150, .110, .110))
            for hip, knee, ankle in legs:
                end = np.asarray(ankle) + (0, -.02, 0)
                d = join(.03, d, join(.03, cone(p, hip, knee, .094, .066), cone(p, knee, end, .066, .055)))
            # What the shirt hides isn't there: it would only come through.
            return np.maximum(d + self.creased(p, .0035), p[..., 1] - hem - .035)

        def feet(p):
            d = [np.maximum(join(.02, cone(p, (a[0], a[1] - .035, a[2] - .02), (a[0] * 1.12, a[1] - .042, a[2] + .15), .047, .040), cone(p, a, (a[0], a[1] - .05, a[2]), .05, .05)), a[1] - .085 - p[..., 1]) for _, _, a in legs]
            return np.minimum(*d)

        def flesh(p):
            h = faced(p)
            d = join(.02, egg(h, (0, 1.665, -.002), (.072, .092, .090)), egg(h, (0, 1.605, .024), (.051, .058, .060)), cone(h, (0, 1.645, .088), (0, 1.620, .104), .009, .014))
            d = np.minimum(d, np.minimum(egg(h, (.074, 1.645, -.005), (.012, .030, .020)), egg(h, (-.074, 1.645, -.005), (.012, .030, .020))))
            d = join(.025, d * HEAD, cone(p, (0, 1.45, -.03), (0, 1.57, -.012), .058, .052))
            for shoulder, elbow, hand, fore in arms:
                if self.short:
                    d = np.minimum(d, join(.02, cone(p, shoulder + (elbow - shoulder) * .66, elbow, .044, .039), cone(p, elbow, hand, .041, .028)))
                side = unit(np.cross(fore, (0, 1, .3)))
                d = np.minimum(d, join(.015, egg(p, hand + fore * .055, (.036, .036, .036)), cone(p, hand, hand + fore * .125, .027, .018), cone(p, hand + fore * .02, hand + fore * .075 + side * .035, .013, .011)))
            return d

        def hair(p):
            h = faced(p)
            d = egg(h, (0, 1.672, -.010), (.083, .098, .098))
            if self.woman:
                d = join(.03, d, egg(h, (0, 1.56, -.055), (.078, .13, .045)))
            return np.maximum(d, np.minimum(h[..., 2] - .033, 1.713 - h[..., 1])) * HEAD

        def beard(p):
            h = faced(p)
            return np.maximum(np.maximum(egg(h, (0, 1.606, .024), (.058, .064, .066)), h[..., 1] - 1.632), -.01 - h[..., 2]) * HEAD

        def eyes(p):
            h = faced(p) * (1, 1, 1)
            h[..., 0] = np.abs(h[..., 0])
            if self.shades:
                return np.minimum(egg(h, (.029, 1.664, .080), (.026, .016, .012)), cone(h, (.03, 1.668, .086), (.078, 1.665, .0), .005, .005)) * HEAD
            return np.minimum(egg(h, (.028, 1.662, .080), (.011, .0055, .009)), np.minimum(cone(h, (.014, 1.680, .088), (.040, 1.682, .077), .004, .003), cone(h, (0, 1.594, .085), (.017, 1.596, .080), .0035, .003))) * HEAD

        def faced(p):
            """Where a point lies for a head that sits higher, is smaller, and looks straight ahead."""
            q = p - (0, 1.56, -.01)
            c, t = np.cos(self.look), np.sin(self.look)
            return np.stack([q[..., 0] * c - q[..., 2] * t, q[..., 1], q[..., 2] * c + q[..., 0] * t], -1) / HEAD + (0, 1.585, -.01)

        reach = max(a[2][1] for a in arms) + .2
        wide = max(abs(a[2][0]) for a in arms) + .2
        deep = max(.75 if self.sits else .3, max(a[2][2] for a in arms) + .2)
        for make, colour, low, high in ((top, VEST if self.vest else self.top, (-wide, .8, -.3), (wide, max(1.62, reach), deep)), (bottom, self.legs, (-.35, 0, -.3), (.35, 1.1, .6)),
                                        (feet, self.shoe, (-.3, -.02, -.25), (.3, .65, .7)), (flesh, self.skin, (-wide, .7, -.3), (wide, max(1.8, reach), deep)), (hair, self.hair, (-.14, 1.34, -.18), (.14, 1.80, .14)), (eyes, (.02, .016, .014), (-.14, 1.54, -.13), (.14, 1.72, .13)), *([(beard, self.hair, (-.13, 1.48, -.13), (.13, 1.68, .13))] if self.beard else ())):
            s = surface(make, low, high, cell if make in (top, bottom) else .006 if make is eyes else cell * (.62 if make in (flesh, hair) else .8))
            s.m[:] = make.__name__
            s.c = np.column_stack([np.broadcast_to(colour, (len(s.p), 3)), np.ones(len(s.p))])
            if make is top:
                self.pattern(s)
            parts.append(s)
        whole = sum(parts, Shape())
        if self.cap is not None:
            crown = surface(lambda p: (lambda h: np.maximum(egg(h, (0, 1.685, -.006), (.088, .098, .104)), 1.700 - h[..., 1]) * HEAD)(faced(p)), (-.15, 1.64, -.16), (.15, 1.82, .16), .012)
            peak = surface(lambda p: (lambda h: np.maximum(np.maximum(egg(h, (0, 1.708, .06), (.078, .018, .130)), .06 - h[..., 2]), 1.700 - h[..., 1]) * HEAD)(faced(p)), (-.2, 1.66, -.1), (.2, 1.75, .23), .009)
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


# ---- groups that stand about ---------------------------------------------------------------------

# Things in plain colours share the people's palette: what is of one material is drawn at once.
PLAIN = {'PropSteel': (.22, .23, .24), 'PropBoards': (.20, .125, .07), 'PropPaleWood': (.36, .27, .17), 'PropDark': (.045, .047, .05), 'PropWhite': (.70, .69, .65), 'PropRed': (.46, .045, .03), 'PropBlue': (.04, .12, .27),
         'PropYellow': (.62, .38, .035), 'PropGreen': (.08, .17, .09), 'TyreTread': (.024, .023, .022), 'tyreDetail': (.020, .020, .020), 'black1s': (.016, .016, .018), 'Chromes01': (.36, .365, .37), 'PlateMain': (.62, .60, .50),
         'RedGlassMain': (.32, .012, .010), 'CanvasRed': (.50, .035, .025), 'CanvasWhite': (.72, .71, .67), 'CanvasYellow': (.72, .42, .04), 'CanvasBlue': (.04, .13, .30)}
COLOURS = [tuple(c) for c in dict.fromkeys((*SKIN, *HAIR, *TOPS, *LEGS, *CAPS, *SHOE, VEST, (.02, .016, .014), (.015, .015, .018), (.55, .53, .50), *PLAIN.values()))]
CELLS = 9                  # of the palette's sides
SHARES = {'top': 210, 'bottom': 130, 'feet': 56, 'flesh': 210, 'hair': 48, 'eyes': 40, 'beard': 24, 'cap': 52, 'phone': 12, 'cup': 20}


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


def figure(person, part=1.0):
    whole, out = person.shape(.02), Shape()
    for kind, count in SHARES.items():
        if part < .5 and kind in ('phone', 'cup'):
            continue
        for colour in {tuple(c) for c in whole.c[np.unique(whole.f[whole.m == kind]), :3].round(4)} if (whole.m == kind).any() else ():
            at = int(np.abs(np.subtract(COLOURS, colour)).sum(1).argmin())
            break
        else:
            continue
        s = Shape(whole.p, whole.f[whole.m == kind])
        used, faces = np.unique(s.f, return_inverse=True)
        s = fewer(Shape(whole.p[used], faces.reshape(-1, 3), 'PropPeople', crease=88), max(12, int(count * part)))
        s.m[:], s.k[:] = 'PropPeople', np.cos(np.radians(88))
        s.uv = np.tile(((at % CELLS + .5) / CELLS, (at // CELLS + .5) / CELLS), (len(s.p), 1))
        s.c = np.tile((1.0, 0, 0, 1), (len(s.p), 1))
        out = out + s
    return out


def group(seed, spots, cards, **more):
    """People at spots of x, z and the way they look (0 is -z), and what shows of them from afar."""
    rng = np.random.default_rng(seed)
    who = [Person(rng, **{**more, **(own[0] if own else {})}) for _, _, _, *own in spots]
    forms = [Shape(), Shape()]
    for person, (x, z, look, *_) in zip(who, spots):
        for k, part in enumerate((.95, .34)):
            forms[k] = forms[k] + figure(person, part).turn('y', 180 + look).move(x, 0, z)
    far = Shape()
    for x0, count, z in cards:
        far = far + card(x0, count, 0, z, int(rng.integers(2)), True)
    return Prop(*forms, far, reach=.5)


def fans(seed):
    rng = np.random.default_rng(seed)
    spots = [(x + rng.uniform(-.12, .12), z + rng.uniform(-.1, .1), rng.uniform(-22, 22)) for z, row in ((0, (-1.15, -.3, .5, 1.2)), (.75, (-.75, .4))) for x in row]
    return group(seed, spots, ((-1.5, 4, 0), (-1.2, 3, .75)))


THINGS = {
    'Fans0': lambda: fans(3), 'Fans1': lambda: fans(8), 'Fans2': lambda: fans(15),
    'Friends0': lambda: group(31, ((-.5, 0, 70), (.45, .1, -80), (.05, .7, 170)), ((-.7, 2, .2),)),
    'Friends1': lambda: group(44, ((-.35, 0, 25), (.35, .05, -15, dict(right='point'))), ((-.7, 2, 0),)),
    'Crew': lambda: group(52, ((-.6, 0, 40, dict(right='hip')), (.4, .2, -60, dict(right='cup'))), ((-.7, 2, 0),), vest=True, woman=False),
    'Marshal': lambda: group(61, ((0, 0, 0, dict(right='up')),), ((-.37, 1, 0),), vest=True),
}


# ---- photographed for the stands ----------------------------------------------------------------

def card(x0, count, y0, z, row, standing=False, wind=.3):
    """Some people next to each other, cut out of a row of the picture."""
    places, tall = (PLACES, STAND) if standing else (SEATS, SIT)
    low = (4 * SIT if standing else 0) + row * tall
    at, wide = props.rng.integers(places) / places, count / places
    top, bottom, x1 = (low + .02) / PAGE, (low + tall - .02) / PAGE, x0 + PAGE * wide
    uv = [(at, bottom), (at, top), (at + wide, top), (at + wide, bottom)]
    s = Shape([(x0, y0, z), (x0, y0 + tall, z), (x1, y0 + tall, z), (x1, y0, z)], [(0, 1, 2), (0, 2, 3)], 'PropCrowd', uv, normal=[(0, .75, -.66)] * 4)
    return s.paint(sky=1, dirt=0, wind=lambda p: wind * (p[:, 1] > y0 + .1))


def photograph(side=1024):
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
    for row in range(2):
        for k in range(PLACES):
            stand(Person(rng).shape(.02).turn('y', rng.uniform(-30, 30)), (k + .5 + rng.uniform(-.06, .06)) * PAGE / PLACES, PAGE - 4 * SIT - (row + 1) * STAND + .03)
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
    # Below what is see-through lies the colour of cloth, so that edges don't turn black.
    picture[..., :3] = np.where(picture[..., 3:] > .02, picture[..., :3], .2)
    write(f'{OUT}/crowd.webp', picture, 80)


if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else ['crowd', *THINGS]
    for name in chosen:
        if name == 'crowd':
            photograph()
            palette()
            continue
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
