"""What single people wear that nobody else has, in plain colours: things on the head, and things over their clothes.

Head things lie in the head's own space: the chin's lower edge is at 0, the face looks along z. The others take a `Body` and lie on it in its pose. All have fewer triangles for some metres off.
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, '..', 'forge')]
from shape import TAU, Shape, ball, grid, lathe, loft, rod, tube  # noqa: E402


# ---- on the head --------------------------------------------------------------------------------

def glasses(near):
    """Round ones."""
    a, s = np.arange(12 if near else 8) * TAU / (12 if near else 8), Shape()
    for side in (-1, 1):
        x, y = side * .0325 + .0245 * np.cos(a), .1150 + .0235 * np.sin(a)
        s += hoop(np.column_stack([x, y, .0930 - 5 * np.maximum(np.abs(x) - .022, 0) ** 2]), .0024 if near else .0034)
        s += rod((side * .0560, .1180, .0860), (side * .0720, .1160, .0050), .0020, 3, material='PropDark')
    return s + rod((-.0085, .1200, .0950), (.0085, .1200, .0950), .0022, 3, material='PropDark')


def hoop(path, thick):
    """A closed wire that faces forwards."""
    middle = path.mean(0)
    out = path - middle
    out = out / np.linalg.norm(out, axis=1, keepdims=True)
    rings = np.stack([path + out * thick, path + (0, 0, thick), path - out * thick, path - (0, 0, thick)], 1)
    s = grid(rings, around=True, along=True, material='PropDark', crease=80)
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    return s.flip() if (np.cross(b - a, c - a) * ((a + b + c) / 3 - middle))[:, :2].sum() < 0 else s


def headphones(near):
    """With a microphone before the mouth."""
    a = np.linspace(0, np.pi, 11 if near else 7)
    s = tube(np.column_stack([.0900 * np.cos(a), .115 + .1300 * np.sin(a), np.full(len(a), -.010)]), .0085, 5 if near else 4, up=(0, 0, 1), material='PropDark')
    for side in (-1, 1):
        shell = lathe([(0, 0), (.036, 0), (.040, .012), (.034, .026), (0, .028)], 10 if near else 7, 'x', material='PropDark', crease=50) + lathe([(0, .027), (.022, .028), (.018, .035), (0, .036)], 8 if near else 6, 'x', material='CanvasRed', crease=50)
        shell = shell.move(.072, .108, -.010)
        s += shell if side > 0 else shell.scale(-1, 1, 1)
    return s + (tube([(.092, .088, .004), (.088, .050, .050), (.060, .040, .095), (.036, .043, .112)], .0032, 3, material='PropDark') + ball(.0095, 6, 4, material='PropDark').move(.032, .044, .114) if near else Shape())


def peak(near, low):
    """Of a postwoman's cap, whose band begins so high, and the brass horn above it."""
    across, rows = np.linspace(-1, 1, 9 if near else 5), []
    for t in (0, .5, 1) if near else (0, 1):
        a = across * np.radians(66 - 10 * t)
        x, z = np.sin(a) * .0925, np.cos(a) * .1125 + .062 * t * (1 - .45 * across ** 2) - .012
        rows.append(np.column_stack([x, low + .20 * z + .002 - .020 * t - .016 * across ** 2 * t, z]))
    s = grid(rows, material='PropDark', crease=60)
    p, q, r = (s.p[s.f[:, i]] for i in range(3))
    s = s if np.cross(q - p, r - p)[:, 1].sum() > 0 else s.flip()
    return s + s.flip().move(0, -.003, 0) + ball(.013, 8, 4, material='Brass').scale(1.5, 1, .5).move(0, low + .076, .128)


# ---- over their clothes -------------------------------------------------------------------------

def lie(body, points, out, behind=False):
    """Where points of the straight body, given by how far right and how high they are, lie on what it wears, so far off the cloth."""
    points = np.asarray(points, float)
    way = -1 if behind else 1
    q = np.column_stack([points, np.full(len(points), .32 * way)])
    for _ in range(40):
        p = body.pose_of(q)
        # Arms before the breast don't count.
        cloth = np.where(q[:, 1] < 1.38, body.trunk(p) - body.top.folds, body.over(p))
        q[:, 2] -= way * .6 * np.clip(cloth - out, -.02, .08)
    return body.pose_of(q)


def strip(body, line, wide, colour, out=.006, behind=False):
    """A flat band of cloth or leather along a line on breast or back."""
    line = np.asarray(line, float)
    way = np.gradient(line, axis=0)
    across = np.column_stack([way[:, 1], -way[:, 0]]) / np.linalg.norm(way, axis=1, keepdims=True) * np.broadcast_to(wide, len(line))[:, None] / 2
    s = grid([lie(body, line - across, out * .4, behind), lie(body, line, out, behind), lie(body, line + across, out * .4, behind)], material=colour, crease=70)
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    return s.flip() if np.cross(b - a, c - a)[:, 2].sum() * (-1 if behind else 1) < 0 else s


def scarf(colour):
    """Wound about the neck, with one end on the breast."""
    def make(body, near):
        n = 14 if near else 9
        a, s = np.arange(n) * TAU / n, Shape()
        for high, wide, thick, turn in ((1.475, .086, .034, 0), (1.512, .074, .027, 1.4)):
            rings = []
            for b in a:
                r, t = wide + .006 * np.sin(3 * b + turn), thick * (1 + .14 * np.sin(4 * b + turn))
                middle = np.array((r * np.sin(b), high - .022 * np.cos(b) + .005 * np.sin(2 * b + turn), -.022 + r * 1.02 * np.cos(b)))
                out = np.array((np.sin(b), 0, np.cos(b)))
                rings.append([middle + t * (out * np.cos(c) + np.array((0, .95, 0)) * np.sin(c)) for c in np.arange(6 if near else 5) * TAU / (6 if near else 5)])
            wound = grid(body.pose_of(np.array(rings)), around=True, along=True, material=colour, crease=80)
            p, q, r = (wound.p[wound.f[:, i]] for i in range(3))
            s += wound if np.einsum('ij,ij->', p, np.cross(q, r)) > 0 else wound.flip()
        end = strip(body, [(.030, 1.455), (.040, 1.38), (.050, 1.29), (.052, 1.20), (.060, 1.11)], (.050, .075, .088, .098, .110), colour, .026)
        return s + end
    return make


def skirt(colour, hem, low=.42, tucked=True):
    """Over the hips to below the knees, wider where it swings, with a seam in another colour. A shirt is tucked into it below a belt, a coat hangs over it."""
    def make(body, near):
        n = 22 if near else 12
        a = np.arange(n) * TAU / n
        feet = np.mean([leg[2] for leg in body.legs], 0)
        rows = np.array([(1.065, .150, .112), (1.030, .157, .120), (.970, .186, .142), (.900, .204, .158), (.780, .212, .170), (.600, .226, .192), (.540, .234, .202), (low + .06, .244, .214), (low, .250, .222)])
        if not tucked:
            rows = np.vstack([((.880, .150, .100), (.800, .180, .122), (.710, .204, .150)), rows[5:]])
        rings = []

        def worn(p):
            shirt = np.minimum(body.trunk(p), body.hips(p) - .006 - body.top.loose * .35) - .010
            return np.minimum(body.bare(p) - .018, shirt if tucked else 1)
        for y, wide, deep in rows:
            fall = np.clip((.92 - y) / .5, 0, 1)
            middle = body.pose_of(np.array((0, max(y, .90), 0))) - (0, max(.90 - y, 0), 0)
            middle = middle + (feet - middle) * (1, 0, 1) * .65 * fall
            swing = 1 + fall * .055 * np.cos(7 * a + 1)
            straight = np.column_stack([wide * swing * np.sin(a), np.zeros(n), deep * swing * np.cos(a)])
            straight = straight @ (body.hip[2] * (1 - fall) + np.eye(3) * fall)
            # Wide enough for what is below it.
            least = np.linalg.norm(straight, axis=1)
            way, far = straight / least[:, None], np.full(n, .36)
            for _ in range(30):
                far = np.maximum(far - .7 * np.clip(worn(middle + way * far[:, None]) - .010, -.01, .08), least)
            far = np.maximum(far, (np.roll(far, 1) + np.roll(far, -1)) / 2)
            rings.append(middle + way * far[:, None])
        s, end = Shape(), len(rings) - 1
        for first, last, c in ((0, 1, 'PropDark' if tucked else colour), (1, end - 1, colour), (end - 1, end, hem)):
            s += grid(rings[first:last + 1], around=True, material=c, crease=80)
        p, q, r = (s.p[s.f[:, i]] for i in range(3))
        s = s if (np.cross(q - p, r - p) * (p - np.mean(rings, (0, 1))) * (1, 0, 1)).sum() > 0 else s.flip()
        # Its inner side shows below the hem.
        inside = grid(rings[-3:], around=True, material='PropDark', crease=80)
        p, q, r = (inside.p[inside.f[:, i]] for i in range(3))
        return s + (inside.flip() if (np.cross(q - p, r - p) * (p - np.mean(rings, (0, 1))) * (1, 0, 1)).sum() > 0 else inside)
    return make


def tie(colour):
    """With a white collar."""
    def make(body, near):
        s = strip(body, [(0, 1.462), (0, 1.435), (0, 1.36), (0, 1.25), (0, 1.13)], (.050, .036, .044, .058, .070), colour, .014)
        for side in (-1, 1):
            s += strip(body, [(side * .012, 1.478), (side * .040, 1.455), (side * .064, 1.425)], (.034, .050, .020), 'PropWhite', .012)
        return s
    return make


def lapels(colour, trim):
    """Along the open front of a jacket, with a bright edge."""
    def make(body, near):
        s = Shape()
        for side in (-1, 1):
            line = np.array([(.058, 1.490), (.080, 1.44), (.076, 1.36), (.062, 1.27), (.050, 1.17)])
            s += strip(body, line * (side, 1), (.036, .046, .046, .038, .018), colour, .014) + strip(body, (line + (.026, 0)) * (side, 1), .012, trim, .018)
        return s
    return make


def satchel(colour, flap):
    """A large bag at the left hip, and its strap over the right shoulder."""
    def make(body, near):
        over = [(.105, 1.440), (.070, 1.36), (.010, 1.25), (-.060, 1.13), (-.130, 1.02)]
        s = strip(body, over, .042, colour, .010) + strip(body, over, .042, colour, .010, behind=True)
        at = body.pose_of(np.array((-.245, .900, .030)))
        bag = loft([[(x * w, y, z * d) for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1))] for y, w, d in ((-.135, .046, .150), (-.120, .056, .165), (.100, .050, .165), (.125, .030, .155))], material=colour, crease=30)
        lid = loft([[(x * w - .006, y, z * d) for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1))] for y, w, d in ((-.010, .058, .170), (.110, .056, .170), (.135, .034, .160))], material=flap, crease=30)
        return s + (bag + lid).turn('y', -8).move(*at)
    return make
