"""Wheels made in one piece, for vehicles whose own wheels no rim and tyre could be put together to.

    blender -b --factory-startup -P art/wheels/whole.py

`Wheels/<vehicle>/<rim>` is worn in place of that rim with the vehicle's own tyre. Drawn in metres; the game brings it to the wheel's radius.
The axle is z, the outer face looks to +z.
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, TAU, lathe, levels, loft, rod, save, shade, spread
from tyres import GROUNDS, letter

# Half of a balloon tyre from the middle of the tread to the rim: radius, distance from the middle.
HALF = np.array([(.738, 0), (.735, .10), (.722, .175), (.694, .236), (.648, .276), (.585, .296), (.515, .294), (.445, .272), (.385, .238), (.352, .205)])
_at = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(HALF, axis=0), axis=1))])
SIDE = .675                     # radius below which a point belongs to the side
PITCHES = 20


def surface(t, height):
    """A point above the carcass; `t` runs from the middle of the tread outwards, negative to the other side."""
    side, t = (1 if t >= 0 else -1), abs(t)
    at = lambda s: np.array((np.interp(s, _at, HALF[:, 0]), np.interp(s, _at, HALF[:, 1])))  # noqa: E731
    along = at(t + .015) - at(max(t - .015, 0))
    along /= np.linalg.norm(along)
    r, z = at(t) + np.array((along[1], -along[0])) * height
    return r, side * z


def lug(rows, height, material='TyreTread'):
    """A block over rows (t, from, to[, share of the height]), in parts of a pitch around the tyre."""
    rings = []
    for t, a, b, *share in rows:
        h = height * (share[0] if share else 1)
        edge = min(.05, (b - a) * .25)
        ring = []
        for s, lift in ((a, -.006), (a + edge, h), (b - edge, h), (b, -.006)):
            r, z = surface(t, lift)
            angle = s * TAU / PITCHES
            ring.append((math.cos(angle) * r, math.sin(angle) * r, z))
        rings.append(ring)
    return loft(rings, material=material, crease=30).solid()


def other(rows):
    """The same block on the other side, so that both ways of rolling look alike."""
    return [(-t, .5 - b, .5 - a, *share) for t, a, b, *share in rows]


def tread():
    bar = [(.012, .06, .42), (.070, .14, .52), (.140, .24, .62), (.200, .30, .66), (.255, .33, .64, .85), (.320, .36, .58, .35)]
    block = [(.120, .74, 1.02), (.185, .80, 1.06), (.240, .82, 1.03, .7)]
    one = sum((lug(rows, .044) for rows in (bar, other(bar), block, other(block))), Shape())
    # Ridges down the sides keep the soft rubber from folding.
    rib = [(.345, .40, .54, .5), (.42, .41, .53), (.50, .42, .52, .4)]
    return one + sum((lug(rows, .009, 'TyreSide') for rows in (rib, other(rib))), Shape())


def carcass(n, points):
    half = HALF[list(points)]
    s = lathe(np.concatenate([half[::-1] * (1, -1), half[1:]]), n, material='TyreTread', crease=60)
    q = s.p[s.f]
    s.m[np.hypot(q[..., 0], q[..., 1]).mean(1) < SIDE] = 'TyreSide'
    return s


def darken_grooves(s):
    """The broad grooves between the lugs lie open, but must be seen as grooves: there the tyre has its darkest value."""
    r, out = np.hypot(s.p[:, 0], s.p[:, 1]), np.abs(s.p[:, 2])
    s.c[(r > SIDE) & (r < np.interp(out, HALF[:6, 1], HALF[:6, 0]) + .008), 0] *= .4
    return s


def tyre(level):
    if level == 0:
        return carcass(40, range(10)) + spread(tread(), PITCHES)
    if level == 2:
        return carcass(11, (0, 3, 5, 9))
    s, n = carcass(28, (0, 2, 3, 5, 7, 9)), 14
    # From further off blocks are a toothed outline with dark gaps.
    a = np.round(np.arctan2(s.p[:, 1], s.p[:, 0]) / TAU * 2 * n)
    high = (a + (s.p[:, 2] > 0)) % 2 > 0
    outer = np.hypot(s.p[:, 0], s.p[:, 1]) > SIDE
    s.p[:, :2] *= np.where(outer & high, 1.036, 1)[:, None]
    s.c[:, 0] = np.where(outer & ~high, .2, 1)
    return s


def rim(level):
    """A closed float disc, clamped to the tyre by a ring of bolts."""
    n = (40, 14, 9)[level]
    steel, dark = 'RoughMetal', 'medDarkGrey2s'
    if level == 2:
        return lathe([(.36, .215), (.30, .21), (.17, .10), (0, .12)], n, material=steel)
    ring = [(.372, .198), (.374, .236), (.366, .244), (.318, .244), (.310, .236), (.306, .205)]
    dish = [(.306, .205), (.285, .150), (.250, .128), (.205, .128), (.180, .150), (.150, .168), (.110, .170), (.106, .176), (0, .176)]
    s = lathe(ring if level == 0 else ring[1::2], n, material=dark, crease=35) + lathe(dish if level == 0 else dish[::2], n, material=steel, crease=32)
    s += lathe([(0, -.16), (.30, -.16), (.345, -.21)], n, material='black1s') + inner(level)
    hub = lathe([(.072, .172), (.072, .235), (.062, .250), (.030, .252), (.028, .262), (0, .262)], (18, 8)[level], material=dark, crease=35)
    if level:
        return s + hub
    bolt = lathe([(.011, 0), (.011, .010), (.007, .014), (0, .014)], 6, material=steel, crease=30)
    s += spread(bolt.move(0, .342, .244), 24) + spread(bolt.scale(1.3).move(0, .128, .168), 8)
    # Pressed ribs across the dish, and the valve that lets the engine's exhaust fill the tyre.
    rib = loft([[(x * w, r, z) for x, z in ((-1, low), (-.6, high), (.6, high), (1, low))] for r, w, low, high in ((.190, .016, .136, .146), (.225, .020, .124, .146), (.262, .016, .130, .148))], material=steel, crease=35).solid()
    s += spread(rib, 12, start=15)
    return s + hub + rod((.235, .06, .12), (.235, .06, .185), .010, 8, material=dark)


def inner(level):
    """What is seen from under the vehicle: the brake, the case of the last gear and the shaft that drives it."""
    n, steel, dark = (28, 12)[level], 'RoughMetal', 'medDarkGrey2s'
    case = [(0, -.290), (.062, -.290), (.070, -.262), (.128, -.250), (.146, -.232), (.150, -.160)]
    s = lathe(case if level == 0 else case[1::2], n, material=dark, crease=35)
    s += rod((0, 0, -.28), (0, 0, -.40), .040, 10 if level == 0 else 6, material=steel)
    if level:
        return s
    s += lathe([(.140, -.196), (.262, -.196), (.262, -.180), (.140, -.180)], n, material=steel, crease=35)
    s += loft([[(x, y, z) for x, y in ((-.07, .20), (.07, .20), (.08, .285), (-.08, .285))] for z in (-.225, -.155)], material=dark, crease=35).solid()
    bolt = lathe([(0, -.014), (.009, -.014), (.011, 0)], 6, material=steel, crease=30)
    rib = loft([[(x * .007, r, z) for x, z in ((-1, low), (-1, high), (1, high), (1, low))] for r, low, high in ((.145, -.16, -.225), (.295, -.16, -.172))], material=dark, crease=35).solid()
    return s + spread(bolt.move(0, .108, -.254), 8) + spread(rib, 10, start=18)


def text(grip):
    lines = ['TireReference.TireRenderer = Tire', 'TireReference.Deformer = Tire']
    lines += [f'TireReference.myFrictions.{ground}GripMult{side} = {g}' for ground, g in zip(GROUNDS, grip) if g != 1 for side in ('', 'Side')]
    return '[.]\n' + '\n'.join(lines) + '\n\n[Tire]\nTireDeformation.thisTireDeformationMultiplier = 1'


if __name__ == '__main__':
    tyres = [letter(tyre(level), SIDE, .36) for level in range(3)]
    rims = [rim(level) for level in range(3)]
    for s in tyres:
        s.c[:, 1] = .5
    tyres[0], rims[0] = shade([tyres[0], rims[0]], 20, .10, floor=.22, dirt=.35)
    tyres[0] = darken_grooves(tyres[0])
    save('Wheels/19/0', levels('Tire', tyres) + levels('Rim', rims), text((.95, 1, 1, 1.05, 1.1, 1.1, .9)))
    print('wheel 19:', *(t.triangles + r.triangles for t, r in zip(tyres, rims)))
