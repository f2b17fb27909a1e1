"""People's bodies: a skeleton takes a pose, flesh and cloth lie round it as one smooth surface each, and faces and hands are made from numbers.

Each kind of cloth and each face has its place in one picture (`looks.py`). Where a point lies on sleeve, breast, leg or head says which spot of it the point shows, in every pose.
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, loft, unit  # noqa: E402
import looks  # noqa: E402
from looks import join  # noqa: E402

UPPER, FORE, THIGH, SHIN = .285, .255, .435, .415
SHOULDER, HIP = (.170, 1.412, -.014), (.092, .925, 0)

# Wrist, where the elbow points to, where fingers and palm look, and what the fingers do: for the right hand, with the person looking along z.
ARMS = {
    'hang': ((.245, .910, .050), (.4, 0, -1), (-.06, -1, .16), (-1, -.05, -.45), 'loose'),
    'pocket': ((.212, .935, .060), (.9, 0, -1), (-.42, -1, .12), (-1, .3, .1), 'flat'),
    'sleeved': ((.186, .915, .072), (.9, 0, -1), (-.42, -1, .12), (-1, .3, .1), None),
    'pouch': ((.132, 1.000, .128), (1, 0, -.5), (-1, -.3, .2), (0, 0, -1), None),
    'belt': ((.205, .975, .110), (1, 0, -.6), (-.60, -.75, .10), (-.2, .1, -1), 'loose'),
    'tell': ((.270, 1.150, .330), (.5, -1, -.5), (.25, .25, 1), (-.55, .8, -.1), 'loose'),
    'read': ((.120, 1.165, .300), (.8, -1, -.2), (-.40, .50, .75), (-.45, .55, -.70), 'grip'),
    'child': ((.400, 1.040, .090), (.6, -.6, -1), (.85, -.25, .35), (0, -1, -.1), 'flat'),
    'crown': ((.070, 1.350, .150), (1, -.5, -.2), (-.60, .05, .75), (0, -1, -.1), 'flat'),
    'heart': ((.070, 1.235, .195), (1, -.9, 0), (-1, .35, -.05), (0, 0, -1), 'flat'),
    'nape': ((.155, 1.560, -.060), (1, .35, .35), (-.85, .35, -.45), (-.3, 0, 1), 'flat'),
    'hip': ((.195, 1.035, .045), (1, 0, -.55), (-.62, -.30, .72), (-.3, -.8, -.5), 'flat'),
    'fold': ((-.075, 1.205, .172), (1, -.9, .1), (-1, .22, -.10), (0, -.2, -1), 'flat'),
    'folded': ((-.060, 1.165, .150), (1, -.9, .1), (-1, .10, -.35), (0, -.2, -1), None),
    'cup': ((.165, 1.165, .255), (.5, -1, -.3), (-.15, .15, 1), (-1, 0, -.15), 'grip'),
    'phone': ((.070, 1.520, .350), (.6, -1, 0), (-.25, .95, .15), (-.35, .05, -1), 'grip'),
    'held': ((.085, 1.495, .340), (.6, -1, 0), (-.35, .90, .15), (-.5, .05, -1), 'grip'),
    'point': ((.275, 1.470, .500), (.5, -1, 0), (.12, .10, 1), (-.3, -1, 0), 'point'),
    'up': ((.330, 1.930, .060), (1, 0, .3), (.10, 1, .05), (-.25, 0, 1), 'flat'),
    'hail': ((.430, 1.830, .110), (1, -.2, -.1), (.22, 1, .05), (-.15, 0, 1), 'flat'),
    'wave': ((.400, 1.690, .120), (.7, -1, -.1), (.16, 1, .05), (-.15, 0, 1), 'flat'),
    'flag': ((.310, 1.720, .170), (1, -.3, .1), (.10, .12, 1), (-1, 0, 0), 'grip'),
    'fist': ((.300, 1.800, .130), (1, -.2, .2), (-.05, 1, .05), (-.4, 0, 1), 'fist'),
    'clap': ((.060, 1.265, .315), (1, -.8, -.1), (-.18, .75, .65), (-1, 0, -.1), 'flat'),
    'knee': ((.170, 1.055, .300), (1, .1, -.4), (-.10, -.25, 1), (0, -1, -.2), 'loose'),
    'shade': ((.150, 1.650, .165), (1, -.5, .2), (-1, .25, .05), (0, -1, 0), 'flat'),
    'back': ((.045, 1.010, -.175), (1, 0, -.4), (-.9, -.4, 0), (0, 0, -1), 'loose'),
    'drink': ((.105, 1.430, .200), (.8, -1, 0), (-.75, .45, .5), (-.5, 0, -1), 'grip'),
    'strap': ((.135, 1.260, .190), (1, -1, -.2), (-.55, .85, 0), (0, 0, -1), 'fist'),
    'hug': ((.640, 1.400, .010), (.2, -1, -.5), (1, -.05, .15), (0, -1, .1), 'loose'),
    'carry': ((.150, 1.265, .205), (1, -1, 0), (-.55, .65, .25), (-.6, 0, -1), 'grip'),
    'lap': ((.075, 1.060, .320), (1, -.3, -.3), (-.75, -.1, .65), (0, -1, 0), 'loose'),
    'work': ((.130, 1.080, .400), (1, -.3, -.3), (-.3, -.25, 1), (-.4, -1, 0), 'grip'),
    'hold': ((.150, 1.330, .300), (.9, -1, -.1), (-.55, .35, .75), (-.7, 0, -.6), 'grip'),
    'show': ((.120, 1.030, .415), (.9, -.6, -.2), (-.10, -.72, .68), (-.2, -.7, -.7), 'point'),
    'ground': ((.300, .945, -.160), (.3, 0, -1), (.35, -.9, -.4), (0, -.3, 1), 'flat'),
}
BOTH = {'fold': 'folded', 'phone': 'held', 'clap': 'clap', 'back': 'back', 'carry': 'carry', 'lap': 'lap', 'work': 'work'}

# Who is taller or smaller than others.
TALL = {'jon': 1.055, 'abel': 1.04, 'tom': 1.02, 'rico': .985, 'luca': 1.0, 'wei': .955, 'karl': .975, 'otto': .99, 'lena': .965, 'maya': .95, 'ana': .925, 'ruth': .935, 'kim': .90}

# Ankle, where the knee points to, and how far the toes look outwards; first the leg that bears the weight.
STANCES = {
    'stand': (((.060, .085, -.020), (.10, 0, 1), 9), ((.170, .085, .065), (.35, 0, 1), 30)),
    'ease': (((.050, .085, -.030), (.12, 0, 1), 14), ((.110, .085, .190), (.40, 0, 1), 34)),
    'wide': (((.150, .085, -.020), (.20, 0, 1), 14), ((.215, .085, .050), (.30, 0, 1), 27)),
    'close': (((.050, .085, -.020), (0, 0, 1), 4), ((.085, .100, .040), (-.1, 0, 1), 10)),
    'walk': (((.085, .095, .255), (0, 0, 1), 4), ((.085, .150, -.330), (0, 0, 1), 4)),
    'cross': (((.080, .085, -.010), (0, 0, 1), 8), ((-.055, .085, .120), (.1, 0, 1), 4)),
    'sit': (((.150, .520, .435), (.05, 1, .3), 8), ((.175, .520, .330), (.10, 1, .3), 14)),
    'lounge': (((.130, .545, .640), (.05, 1, 0), 8), ((.175, .520, .420), (.15, 1, .2), 14)),
    'crouch': (((.150, .565, .225), (.30, 1, .9), 14), ((.140, .565, -.120), (.10, -.2, 1), 5)),
    'ride': (((.120, .480, .330), (.25, 1, .7), 8), ((.120, .480, .330), (.25, 1, .7), 8)),
}

# Who stands rests on one leg: how far the hips move over it and forwards, how much higher they are there and how far they turn; how far the breast follows, and how it tilts and turns against them.
POISE = {
    'stand': (.038, .020, .100, .12, .014, -.075, -.13),
    'ease': (.043, .028, .115, .16, .012, -.085, -.15),
    'wide': (.034, .016, .055, .06, .016, -.050, -.10),
    'close': (.036, .014, .105, .08, .010, -.080, -.12),
    'cross': (.024, .020, .070, -.08, .004, -.060, .10),
    'walk': (.012, .010, .040, -.16, .006, -.030, .22),
}


def turning(nod=0.0, look=0.0, tilt=0.0):
    """A turn for points in rows: forwards, then to the right, then over to the right."""
    (a, b), (c, d), (e, f) = ((np.cos(t), np.sin(t)) for t in (nod, look, tilt))
    return np.array(((1, 0, 0), (0, a, b), (0, -b, a))) @ np.array(((c, 0, -d), (0, 1, 0), (d, 0, c))) @ np.array(((e, -f, 0), (f, e, 0), (0, 0, 1)))


def through(p, m):
    """Points through a turn, to the last bit the same each time, which products of large matrices aren't."""
    return p[..., :1] * m[0] + p[..., 1:2] * m[1] + p[..., 2:] * m[2]


def cone(p, a, b, ra, rb):
    """Distance from a round limb that gets thicker or thinner."""
    a, b = np.asarray(a, float), np.asarray(b, float)
    way = b - a
    t = np.clip((p - a) @ way / max(way @ way, 1e-9), 0, 1)
    return np.linalg.norm(p - a - t[..., None] * way, axis=-1) - (ra + (rb - ra) * t)


def reach(a, b, first, second, pole):
    """Elbow or knee between two ends, and the far end, no farther away than the limb is long."""
    a, b = np.asarray(a, float), np.asarray(b, float)
    way = b - a
    far = min(np.linalg.norm(way), (first + second) * .998)
    way = unit(way)
    along = (first ** 2 - second ** 2 + far ** 2) / (2 * far)
    out = np.asarray(pole, float) - way * (way @ np.asarray(pole, float))
    return a + way * along + unit(out) * np.sqrt(max(first ** 2 - along ** 2, 0)), a + way * far


def surface(distance, low, high, cell):
    """The triangles where a distance is 0: a point in each cell that it runs through."""
    axes = [np.arange(a - cell, b + 2 * cell, cell) for a, b in zip(low, high)]
    g = np.stack(np.meshgrid(*axes, indexing='ij'), -1)
    # Only what lies near the surface is worked out finely.
    rough = distance(g[::4, ::4, ::4])
    rough = rough.repeat(4, 0).repeat(4, 1).repeat(4, 2)[:g.shape[0], :g.shape[1], :g.shape[2]]
    near, d = np.abs(rough) < 8 * cell, rough.copy()
    d[near] = distance(g[near])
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
    return Shape(points, np.vstack(faces), 'PropFolk', crease=88).solid()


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
    out = Shape([v.co[:] for v in made.vertices], [t.vertices[:] for t in made.loop_triangles], 'PropFolk', crease=88)
    bpy.data.objects.remove(o)
    return out


def cut(s, above):
    """Only what lies where a value of each point is above 0, with a clean edge."""
    out, p, n, sides = [], list(s.p), list(s.n), above > 0
    between = {}

    def edge(a, b):
        key = min(a, b), max(a, b)
        if key not in between:
            t = above[a] / (above[a] - above[b])
            between[key] = len(p)
            p.append(s.p[a] + (s.p[b] - s.p[a]) * t)
            n.append(unit(s.n[a] + (s.n[b] - s.n[a]) * t))
        return between[key]
    for f in s.f:
        inside = sides[f]
        if inside.all():
            out.append(tuple(f))
        elif inside.any():
            # Begins with the corner that is alone on its side.
            k = int(np.flatnonzero(inside == (inside.sum() == 1))[0])
            a, b, c = f[k], f[(k + 1) % 3], f[(k + 2) % 3]
            d, e = edge(a, b), edge(a, c)
            out += [(a, d, e)] if inside.sum() == 1 else [(d, b, c), (d, c, e)]
    return Shape(p, out, 'PropFolk', crease=88, normal=n)


def slope(distance, p, step=.004):
    """Where a surface looks."""
    return unit(np.stack([distance(p + e) - distance(p - e) for e in np.eye(3) * step], -1))


# ---- hands --------------------------------------------------------------------------------------

# How far the fingers' first and second joints are bent, from the forefinger to the little finger, and the thumb's way.
FINGERS = {
    'loose': (((22, 34), (28, 38), (34, 42), (40, 46)), (.55, .75, .42)),
    'flat': (((4, 6), (2, 5), (4, 6), (8, 8)), (.78, .62, .10)),
    'fist': (((80, 100), (84, 100), (86, 100), (86, 100)), (-.10, .62, .78)),
    'grip': (((48, 58), (52, 60), (56, 62), (60, 64)), (.28, .62, .78)),
    'point': (((2, 4), (80, 100), (84, 100), (86, 100)), (.05, .70, .72)),
}


def hand(shape, near):
    """From the wrist at 0 with the fingers along y, the thumb towards x and the palm towards z."""
    bends, thumb = FINGERS[shape]
    around = [(c, s) for c, s in ((1, -.25), (.8, .9), (0, 1), (-.85, .85), (-1, -.25), (0, -1))] if near else [(1, 0), (0, 1), (-1, 0), (0, -1)]
    palm = lambda y, w, t, x=0, z=0: [(x + w * a, y, z + t * b) for a, b in around]

    def finger(root, way, out, lengths, radius, bend, tip=.68):
        way, out = unit(np.array(way, float)), unit(np.array(out, float))
        side, at, rings = np.cross(way, out), np.array(root, float), []
        ring = lambda r: [at + r * (side * a + out * b) for a, b in ((1, 0), (0, 1), (-1, 0), (0, -1))]
        rings.append(ring(radius * 1.05))
        for k, (length, angle) in enumerate(zip(lengths, bend)):
            c, w = np.cos(np.radians(angle)), np.sin(np.radians(angle))
            way, out = way * c + out * w, out * c - way * w
            at = at + way * length
            rings.append(ring(radius * (.98, tip)[k]))
        return loft(rings, material='PropFolk', crease=88)

    if near and shape == 'fist':
        s = loft([palm(-.02, .025, .020), palm(.030, .035, .021, 0, .002), palm(.066, .042, .031, 0, .010), palm(.094, .042, .029, 0, .012), palm(.110, .032, .016, 0, .008)], material='PropFolk', crease=88)
        return s + finger((.030, .016, .016), (-.12, .90, .42), (-.9, -.1, .3), (.046, .036), .0125, (4, 52))
    if near:
        s = loft([palm(-.02, .025, .020), palm(.035, .037, .017, .002, .002), palm(.092, .040, .013, 0, .003)], material='PropFolk', crease=88)
        for x, length, radius, bend in zip((.0295, .0098, -.0098, -.0285), (.074, .083, .077, .060), (.0102, .0106, .0100, .0088), bends):
            # Fingers that hold something lie close together: seen from near by, gaps between them look torn.
            close = shape == 'grip'
            s = s + finger((x, .084, .003), (0 if close else x * 1.2, 1, 0), (0, 0, 1), (length * .52, length * .48), radius * (1.2 if close else 1), bend, .95 if close else .68)
        return s + finger((.026, .018, .006), thumb, (-.4, 0, 1), (.046, .036), .0125, (0, 18))
    # All fingers as one.
    bend = np.radians(bends[1])
    tip = np.array((0, .092, .003)) + .045 * np.array((0, np.cos(bend[0]), np.sin(bend[0])))
    end = tip + .040 * np.array((0, np.cos(bend.sum()), np.sin(bend.sum())))
    return loft([palm(-.02, .025, .020), palm(.060, .042, .017, .003), palm(tip[1], .038, .011, 0, tip[2]), palm(end[1], .028, .008, 0, end[2])], material='PropFolk', crease=88)


# ---- a whole person -----------------------------------------------------------------------------

class Body:
    """Somebody in a pose; `looks.py` says what face, clothes and hat of these names look like. `holds` has a thing for each hand, 1 the right one, in the hand's own space, and `attire` what is worn over the clothes, from `attire.py`."""

    def __init__(self, face, top, bottom, shoes='boots', hat=None, size=None, right='hang', left='hang', legs='stand', holds=None, broad=1.0, belly=0.0, lean=.02, look=0.0, nod=0.0, tilt=None, weight=1, sway=1.0, seed=0, attire=()):
        self.attire = attire
        self.face, self.top, self.bottom, self.shoes, self.hat = looks.FACES[face], looks.TOPS[top], looks.BOTTOMS[bottom] if bottom else looks.BARE, shoes, hat
        self.woman, self.child = self.face.woman, self.face.child
        self.size = size or TALL.get(face) or (.66 if self.child else .945 if self.woman else 1.01)
        self.holds, self.broad, self.belly = holds or {}, broad, belly
        self.pose, self.lean, self.look, self.nod, self.weight, self.sway = legs, lean, look, nod, weight, sway
        self.hands = {1: right, -1: BOTH.get(right, left)}
        self.sits = legs in ('sit', 'lounge', 'crouch', 'ride')
        self.head = 1.42 if self.child else 1.0 if self.woman else 1.03
        rng = np.random.default_rng(seed)
        self.folds = rng.uniform(0, 6, 4)
        self.tilt = rng.uniform(-.10, .10) if tilt is None else tilt
        self.poise()
        self.legs, self.arms = [self.leg(s) for s in (1, -1)], [self.arm(s) for s in (1, -1)]

    # ---- how hips and breast stand to each other

    def poise(self):
        """Where hips and breast are: each has a point of the straight body, the place that it takes, and a turn."""
        over, ahead, high, turned, follows, against, back = np.multiply(POISE.get(self.pose, np.zeros(7)), self.sway)
        side, t = self.weight, self.lean
        middle, neck = np.array((0, .925, 0)), np.array((0, 1.40, -.020))
        self.hip = middle, middle + (side * over, 0, ahead), turning(0, side * turned, -side * high)
        self.breast = neck, middle + (side * follows, 0, ahead * .4) + (neck - middle) @ turning(t), turning(t, side * back, -side * against)
        if self.sits:
            return
        # As low as lets both feet stay where they are, and the leg that bears the weight almost straight.
        drop = 0
        for s in (1, -1):
            ankle, hip = np.array(STANCES[self.pose][s != side][0]) * (s, 1, 1), self.pose_of(np.array(HIP) * (s, 1, 1))
            long = (THIGH + SHIN) * (.9995 if s == side else .996)
            drop = max(drop, hip[1] - ankle[1] - np.sqrt(long ** 2 - (hip[0] - ankle[0]) ** 2 - (hip[2] - ankle[2]) ** 2))
        self.hip[1][1] -= drop
        self.breast[1][1] -= drop

    def share(self, y):
        """How far a height of the straight body goes with the breast."""
        h = np.clip((y - .96) / .30, 0, 1)[..., None]
        return h * h * (3 - 2 * h)

    def pose_of(self, q):
        """Where a point of the straight body goes."""
        (a, b, c), (d, e, f), share = self.hip, self.breast, self.share(q[..., 1])
        return (through(q - a, c) + b) * (1 - share) + (through(q - d, f) + e) * share

    def rest(self, p):
        """Where a point would lie if the body stood straight."""
        (a, b, c), (d, e, f) = self.hip, self.breast
        low, high = through(p - b, c.T) + a, through(p - e, f.T) + d
        share = self.share((low[..., 1] + high[..., 1]) / 2)
        return low * (1 - share) + high * share

    def arm(self, side):
        pose = self.hands[side]
        if pose == 'pocket' and not self.top.short:
            # Jackets have pockets of their own, and a shirt hangs over those of the trousers.
            pose = 'pouch' if self.top.loose > .012 else 'sleeved'
        wrist, pole, fingers, palm, shape = ARMS[pose]
        mirror = np.array((side, 1, 1))
        # A shoulder goes up with its arm.
        up = np.clip((wrist[1] - 1.35) / .5, 0, 1)
        shoulder = self.pose_of((np.array(SHOULDER) + (-.018 * up, .040 * up, 0)) * (side * self.broad * (.90 if self.woman or self.child else 1), 1, 1))
        wrist = np.array(wrist) * mirror
        share = self.share(wrist[1])
        turn = lambda v: unit(np.array(v, float) * mirror @ (self.hip[2] * (1 - share) + self.breast[2] * share))
        elbow, wrist = reach(shoulder, self.pose_of(wrist), UPPER, FORE, turn(pole))
        return shoulder, elbow, wrist, turn(fingers), turn(palm), shape, side

    def leg(self, side):
        ankle, pole, toes = STANCES[self.pose][side != self.weight]
        mirror = np.array((side, 1, 1))
        hip = self.pose_of(np.array(HIP) * mirror)
        knee, ankle = reach(hip, np.array(ankle) * mirror, THIGH, SHIN, np.array(pole) * mirror)
        return hip, knee, ankle, np.radians(toes) * side, side

    def eyes(self):
        """Where they are."""
        return self.stood(self.pose_of(np.array((0, 1.640, .060))))

    # ---- cloth

    def trunk(self, p):
        """Distance from the dressed trunk."""
        p = self.rest(p)
        y = p[..., 1]
        high = (.80, .86, .92, 1.00, 1.08, 1.16, 1.24, 1.32, 1.38, 1.43, 1.465, 1.50)
        if self.woman:
            wide, deep, ahead = (.176, .180, .176, .156, .140, .140, .146, .150, .140, .108, .076, .058), (.118, .124, .122, .108, .098, .102, .118, .118, .098, .080, .066, .056), (-.010, -.014, -.010, 0, .004, .008, .018, .012, -.004, -.016, -.020, -.022)
        else:
            wide, deep, ahead = (.160, .164, .163, .156, .154, .160, .168, .172, .162, .126, .088, .064), (.108, .114, .114, .108, .106, .110, .120, .122, .108, .088, .072, .060), (-.006, -.010, -.006, 0, .004, .006, .008, .004, -.006, -.016, -.020, -.022)
        get = lambda row: np.interp(y, high, row)
        belly = self.belly * np.exp(-((y - 1.04) / .15) ** 2)
        free = self.top.loose * np.clip((1.42 - y) * 10, .25, 1)
        wide, deep = get(wide) * self.broad + belly * .5 + free, get(deep) * (.45 + .55 * self.broad) + belly + free
        x, z = np.abs(p[..., 0]) / wide, np.abs(p[..., 2] - get(ahead) - belly * .6) / deep
        # Flatter in front and behind than an ellipse.
        return ((x ** 2.4 + z ** 2.4) ** (1 / 2.4) - 1) * np.minimum(wide, deep)

    def creases(self, p, deep):
        """Cloth lies in folds that run aslant, most of them where it bends."""
        a, b, c, d = self.folds
        x, y, z = p[..., 0], p[..., 1], p[..., 2]
        wave = np.sin(y * 44 + 9 * np.abs(x) + 2.5 * np.sin(x * 13 + a) + 2 * np.sin(z * 15 + b)) + .6 * np.sin(x * 34 + y * 19 + c) * np.sin(z * 27 + d)
        return deep * wave

    def hem(self):
        return max(self.top.hem, .862) if self.sits else self.top.hem

    def sleeve(self, p, arm):
        shoulder, elbow, wrist, *_ = arm
        loose, thin = self.top.loose, .82 if self.woman or self.child else 1
        if self.top.short:
            return np.maximum(cone(p, shoulder, elbow, .056 * thin + loose * .4, .052 * thin + loose), (p - shoulder) @ unit(elbow - shoulder) - .165)
        fore = unit(wrist - elbow)
        d = join(.008, cone(p, shoulder, elbow, .055 * thin + loose * .7, .046 * thin + loose * .6), cone(p, elbow, wrist, .046 * thin + loose * .6, .033 * thin + loose * .6))
        # Cut off at the wrist, where cloth gathers a little before the cuff.
        return np.maximum(d, (p - wrist) @ fore - .012)

    def over(self, p):
        """Shirt, jacket or coat."""
        q = self.rest(p)
        d = np.maximum(self.trunk(p), q[..., 1] - 1.492 - self.top.collar * .5)
        for arm in self.arms:
            up = np.clip((arm[1][1] - arm[0][1]) / UPPER, 0, 1)
            d = join(.03 + .02 * up, d, cone(p, self.pose_of(np.array((arm[6] * .030, 1.488, -.030))), arm[0], .034, (.038 if self.woman else .046) + self.top.loose * .4))
        if not self.sits:
            d = join(.03, d, self.hips(p) - .006 - self.top.loose * .35)
        for arm in self.arms:
            d = join(.028, d, self.sleeve(p, arm))
        if self.top.collar:
            ring = np.maximum(cone(q, (0, 1.40, -.030), (0, 1.56, -.012), .078, .072 + self.top.loose * .2), q[..., 1] - 1.500 - self.top.collar + .35 * np.clip(q[..., 2], 0, 1))
            d = join(.012, d, ring)
        if self.top.hood:
            h = (q - (0, 1.470, -.105)) / (.118, .062, .060)
            d = join(.018, d, (np.linalg.norm(h, axis=-1) - 1) * .060)
        hem = self.hem()
        return np.maximum(d + self.creases(q, self.top.folds), hem - .06 - q[..., 1])

    def hips(self, p):
        q, wide = self.rest(p), self.wide()
        seat = np.stack([np.abs(q[..., 0]) - .062, q[..., 1] - .905, q[..., 2] + .040], -1) / (.098, .100, .088)
        d = join(.04, (np.linalg.norm(seat, axis=-1) - 1) * .088, cone(q, (-.055, .935, .005), (.055, .935, .005), .108, .108))
        return join(.03, d, *(cone(p, hip, hip + (knee - hip) * .35, .088 * wide + self.bottom.loose * .4, .080 * wide + self.bottom.loose * .4) for hip, knee, *_ in self.legs))

    def wide(self):
        return (1.05 if self.woman else 1) * (.86 if self.child else 1)

    def under(self, p):
        """Trousers or shorts."""
        loose, wide, d = self.bottom.loose, self.wide(), self.hips(p)
        for hip, knee, ankle, *_ in self.legs:
            if self.bottom.short:
                end = hip + (knee - hip) * .90
                d = join(.026, d, np.maximum(cone(p, hip, knee, .090 * wide + loose * .4, .074 * wide + loose), (p - end) @ unit(knee - hip)))
                continue
            shin = unit(ankle - knee)
            back = np.cross(np.cross(shin, (0, 0, -1.0)), shin)
            calf = knee * .72 + ankle * .28 + back * .014
            leg = join(.008, cone(p, hip, knee, .090 * wide + loose * .4, .063 * wide + loose * .7), join(.03, cone(p, knee, calf, .062 * wide + loose * .7, .058 * wide + loose), cone(p, calf, ankle, .057 * wide + loose, .052 + loose * 1.3)))
            d = join(.026, d, np.maximum(leg, (p - ankle) @ shin - .042))
        bends = .25 + .9 * sum(np.exp(-(np.linalg.norm(p - knee, axis=-1) / .085) ** 2) + .9 * np.exp(-(np.linalg.norm(p - ankle, axis=-1) / .10) ** 2) for _, knee, ankle, *_ in self.legs)
        q = self.rest(p)
        d = d + .012 * np.clip((q[..., 1] - self.hem() + .01) * 50, 0, 1)
        # What the shirt hides isn't there: it would only come through.
        return np.maximum(d + self.creases(p, self.bottom.folds * bends), np.where(q[..., 2] < .14, q[..., 1] - self.hem() - .045, -1))

    def boots(self, p):
        d = np.full(p.shape[:-1], 9.0)
        for _, _, ankle, toes, _ in self.legs:
            q = p - ankle
            c, s = np.cos(toes), np.sin(toes)
            q = np.stack([q[..., 0] * c - q[..., 2] * s, q[..., 1], q[..., 2] * c + q[..., 0] * s], -1)
            one = join(.022, cone(q, (0, -.038, -.022), (0, -.046, .070), .043, .043), cone(q, (0, -.046, .070), (0, -.054, .152), .043, .034), cone(q, (0, .020, -.006), (0, -.02, -.006), .040, .044))
            d = np.minimum(d, np.maximum(one - .006 * (q[..., 1] < -.062), -.085 - q[..., 1]))
        return d

    def bare(self, p):
        """Arms and legs that no cloth covers."""
        d = np.full(p.shape[:-1], 9.0)
        if self.top.short:
            for shoulder, elbow, wrist, *_ in self.arms:
                fore = elbow * .72 + wrist * .28
                one = join(.015, cone(p, shoulder * .45 + elbow * .55, elbow, .044, .038), cone(p, elbow, fore, .038, .041), cone(p, fore, wrist, .041, .026))
                d = np.minimum(d, one)
        if self.bottom.short:
            for hip, knee, ankle, *_ in self.legs:
                back = unit(np.cross(np.cross(ankle - knee, (0, 0, -1.0)), ankle - knee))
                calf = knee * .70 + ankle * .30 + back * .016
                d = np.minimum(d, join(.02, cone(p, knee * .8 + hip * .2, knee, .048, .047), cone(p, knee, calf, .046, .051), cone(p, calf, ankle, .050, .033)))
        return d

    # ---- which spot of the picture a point shows

    def on_top(self, p, n, middle):
        """Breast, back or sleeve: for each triangle the spots of its corners."""
        out = np.zeros((len(p), 3, 2))
        trunk = self.trunk(middle)
        arms = np.stack([self.sleeve(middle, a) for a in self.arms])
        straight = self.rest(p)
        which = np.where((arms.min(0) < trunk - .004) & (np.abs(self.rest(middle)[:, 0]) > .10), arms.argmin(0), -1)
        for k, arm in enumerate(self.arms):
            some = which == k
            out[some] = self.top.sleeve(*self.limb(p[some], middle[some], arm[0], arm[1], arm[2], arm[6]))
        front = n @ self.breast[2][2] > 0
        for face in (True, False):
            some = (which < 0) & (front == face)
            out[some] = self.top.breast(straight[some][..., 0], straight[some][..., 1], face)
        return out

    def limb(self, p, middle, a, b, c, side):
        """How far round a limb points lie, from its inner side forwards, and how far along it."""
        first, second = np.linalg.norm(b - a), np.linalg.norm(c - b)

        def along(q):
            t, u = (q - a) @ unit(b - a), (q - b) @ unit(c - b)
            return np.where(t > first, first + np.maximum(u, 0), t)
        late = along(middle) > first
        way = np.where(late[:, None], unit(c - b), unit(b - a))
        ahead = np.broadcast_to((0, 0, 1.0), way.shape)
        # A limb that points forwards has its front where its upper side is.
        ahead = np.where((np.abs(way[:, 2]) > .75)[:, None], (0, 1.0, 0) * np.sign(way[:, 2:]), ahead)
        ahead = unit(ahead - way * (way * ahead).sum(1, keepdims=True))
        inner = unit(np.cross(ahead, way)) * side
        inner = np.where(((inner * (-side, 0, 0)).sum(1) < 0)[:, None], -inner, inner)

        def angle(q, ahead, inner):
            r = q - np.where(late.reshape(late.shape + (1,) * (q.ndim - 1)), b, a)
            return np.arctan2((r * ahead).sum(-1), (r * inner).sum(-1)) / (2 * np.pi)
        centre = angle(middle, ahead, inner) % 1
        turned = angle(p, ahead[:, None], inner[:, None])
        return turned + np.round(centre[:, None] - turned), along(p)

    def on_bottom(self, p, middle):
        out = np.zeros((len(p), 3, 2))
        right = self.rest(middle)[:, 0] > 0
        if not self.sits:
            legs = [np.minimum(cone(middle, h, k, .09, .06), cone(middle, k, a, .06, .05)) for h, k, a, *_ in self.legs]
            right = np.where(middle[:, 1] < .80, legs[0] < legs[1], right)
        for some, leg in ((right, self.legs[0]), (~right, self.legs[1])):
            out[some] = self.bottom.leg(*self.limb(p[some], middle[some], leg[0], leg[1], leg[2], leg[4]))
        return out

    # ---- the whole

    def part(self, distance, low, high, cell, count):
        s = surface(distance, low, high, cell)
        if not s.triangles:
            return s
        s = fewer(s, count)
        s.n = slope(distance, s.p)
        return s

    def cornered(self, s, uv):
        """Each triangle with corners of its own, which show these spots."""
        corner = s.f.reshape(-1)
        t = Shape(s.p[corner], np.arange(len(corner)).reshape(-1, 3), 'PropFolk', uv.reshape(-1, 2), crease=88, normal=s.n[corner] if not np.isnan(s.n[0, 0]) else None)
        t.c[:] = (1, 0, 0, 1)
        return t

    def shape(self, near=True):
        """As seen from near by, or plainer for some metres off."""
        counts = {'over': 640, 'under': 440, 'boots': 130, 'bare': 150} if near else {'over': 165, 'under': 112, 'boots': 32, 'bare': 36}
        cell = .0135 if near else .017
        wrists = np.array([a[2] for a in self.arms] + [a[1] for a in self.arms])
        trunk = self.pose_of(np.array([(x, y, z) for x in (-.24, .24) for y in (.80, 1.10, 1.56) for z in (-.22, .20)]))
        low, high = np.minimum(wrists.min(0) - .12, trunk.min(0) - .05), np.maximum(wrists.max(0) + .12, trunk.max(0) + .05)
        low[1] = .66
        whole = Shape()

        s = self.part(self.over, low, high, cell, counts['over'])
        s = cut(s, self.rest(s.p)[:, 1] - self.hem() - .010 * np.sin(s.p[:, 0] * 15 + self.folds[0]))
        whole += self.cornered(s, self.on_top(s.p[s.f], s.n[s.f].mean(1), s.p[s.f].mean(1)))
        feet = np.array([l[1] for l in self.legs] + [l[2] for l in self.legs])
        low, high = np.minimum(feet.min(0) - .13, (-.29, .78, -.20)), np.maximum(feet.max(0) + .13, (.29, 1.06, .22))
        if not self.bottom.hidden:
            s = self.part(self.under, low, high, cell, counts['under'])
            whole += self.cornered(s, self.on_bottom(s.p[s.f], s.p[s.f].mean(1)))
        s = self.part(self.boots, low - (.05, 0, .05), (high[0] + .05, feet[2:, 1].max() + .12, high[2] + .22), cell * .8, counts['boots'])
        ankles = np.array([l[2] for l in self.legs])
        q = s.p[s.f]
        which = np.linalg.norm(q.mean(1)[:, None] - ankles, axis=-1).argmin(1)
        q = q - ankles[which][:, None]
        whole += self.cornered(s, looks.shoe(self.shoes, q))
        if self.top.short or self.bottom.short:
            low, high = np.minimum(low, wrists.min(0) - .1), np.maximum(high, wrists.max(0) + .2)
            s = self.part(self.bare, low, high, cell * .8, counts['bare'] * (self.top.short + self.bottom.short))
            if s.triangles:
                whole += self.cornered(s, self.face.skin(s.p[s.f]))
        for arm in self.arms:
            if arm[5]:
                s = hand(arm[5], near)
                side = np.cross(arm[4], arm[3]) * arm[6]
                r = np.stack([unit(side), arm[3], unit(np.cross(arm[3], np.cross(arm[4], arm[3])))])
                scale = (.92 if self.woman else 1.02) * (1.08 if self.child else 1) * (1.12 if self.top.gloves else 1)
                s = s.map(lambda p: p * scale @ r + arm[2])
                if np.linalg.det(r) < 0:
                    s = s.flip()
                s.n[:] = np.nan
                uv = looks.plain(self.top.gloves, s.p[s.f]) if self.top.gloves else self.face.skin(s.p[s.f])
                whole += self.cornered(s, uv)
                if arm[6] in self.holds:
                    s = self.holds[arm[6]]
                    s = s.map(lambda p: p @ r + arm[2])
                    whole += looks.coloured(s.flip() if np.linalg.det(r) < 0 else s)
        for thing in self.attire:
            whole += looks.coloured(thing(self, near))
        whole += self.above(near)
        return whole.map(self.stood)

    def above(self, near):
        """Head, hair and hat."""
        s = self.face.shape(near, self.hat)
        turn = turning(self.nod + self.lean, self.look, self.tilt)
        straight, chin = self.breast[2], self.pose_of(np.array((0, 1.530, -.006)))
        base = s.p[:, 1:2] < .02
        # The neck stays in its collar while the head turns.
        share = np.clip((s.p[:, 1:2] + .09) / .10, 0, 1) if base.any() else 1
        p = s.p * self.head
        s.p = chin + (p @ straight) * (1 - share) + (p @ turn) * share
        known = ~np.isnan(s.n[:, 0])
        s.n[known] = s.n[known] @ turn
        return s

    def stood(self, p):
        """Points on the ground, as tall as they have to be."""
        low = min(leg[2][1] for leg in self.legs) - .085 if self.pose != 'ride' else 0
        return (p - (0, low, 0)) * self.size
