"""What lies under the bonnet: the ten kinds of engine, stored once for all vehicles.

    blender -b --factory-startup -P art/vehicles/engines.py

The origin is the crankshaft's middle, belts and fan look to +z. `Engine` is what every one of a kind has; `StockIntake`, `TurboModel` and
`SuperchargerModel` are what it breathes through, one of which shows. `Fan`, `Crank` and `Alternator` turn about their own z, and the shape
`Run` moves the belt on by one rib. `bay` says where an engine stands in a vehicle.
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
import shape  # noqa: E402
from kit import block  # noqa: E402
from lighter import seen  # noqa: E402
from shape import Shape, ball, box, lathe, loft, node, rod, save, spread, tube  # noqa: E402

IRON, BRIGHT, BLACK, RED, HOSE, CABLE = 'RoughMetal', 'Chromes01', 'black1s', 'redmain', 'black2s', 'lightSetB turn'


def pipe(points, radius, n=6, material=IRON):
    """A bent pipe with its corners rounded a little."""
    p, out = np.asarray(points, float), []
    for a, b, c in zip(p, p[1:], p[2:]):
        out += [b + (a - b) * .3, b + (c - b) * .3]
    return tube([p[0], *out, p[-1]], radius, n, material=material, crease=60)


def disc(radius, thick, at, axis='z', material=BLACK, n=12, hub=0):
    """A round thing about an axis, with a smaller step on its front."""
    profile = [(0, -thick / 2), (radius, -thick / 2), (radius, thick / 2), *([(hub, thick / 2), (hub, thick * .8)] if hub else []), (0, thick * .8 if hub else thick / 2)]
    return lathe(profile, n, axis, material=material, crease=40).solid().move(*at)


def pulley(radius, at=(0, 0, 0)):
    """With three spokes that show how it turns."""
    s = lathe([(radius * .78, -.012), (radius, -.012), (radius * .9, 0), (radius, .012), (radius * .78, .012)], 10, 'z', material=IRON, crease=40)
    q = s.p[s.f]
    if (np.cross(q[:, 1] - q[:, 0], q[:, 2] - q[:, 0]) * (q.mean(1) * (1, 1, 0))).sum() < 0:
        s = s.flip()
    return (s + spread(box((radius * 1.7, radius * .3, .012), material=BRIGHT), 3, 'z') + disc(radius * .3, .03, (0, 0, .006), material=BLACK, n=6)).move(*at)


def fan(radius, blades=6):
    blade = loft([[(-w, r, -d), (w, r, d), (w, r, d + .004), (-w, r, -d + .004)] for r, w, d in ((.04, .020, .014), (radius, .038, .012))], material=BLACK, crease=40).solid()
    return spread(blade, blades) + disc(.048, .034, (0, 0, 0), material=IRON, n=10, hub=.022)


PITCH = .10         # from one rib of a belt to the next


def belt(wheels, z):
    """A belt round pulleys, given as (x, y, radius) against the clock, and the same one rib further on."""
    corners = []
    for k, (x, y, r) in enumerate(wheels):
        a, b = wheels[k - 1], wheels[(k + 1) % len(wheels)]

        def out(p, q):
            d = np.subtract(q[:2], p[:2])
            turn = math.atan2(d[1], d[0]) - math.pi / 2
            return turn + math.asin(np.clip((p[2] - q[2]) / np.hypot(*d), -1, 1)) * 1
        start, end = out(a, (x, y, r)), out((x, y, r), b)
        end += 2 * math.pi * (end < start)
        corners += [(x + math.cos(t) * r, y + math.sin(t) * r) for t in np.linspace(start, end, 7)]
    line = np.array([*corners, corners[0]])
    along = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(line, axis=0), axis=1))])
    count = 4 * round(along[-1] / PITCH)
    middle = np.mean(corners, 0)

    def loop(shift):
        rings = []
        for k in range(count):
            d = (k + shift) / count * along[-1] % along[-1]
            p = np.array([np.interp(d, along, line[:, i]) for i in (0, 1)])
            n = (p - middle) / np.linalg.norm(p - middle)
            high = .0075 if k % 4 < 2 else .0025
            rings.append([(*(p - n * .002), z + .010), (*(p + n * high), z + .010), (*(p + n * high), z - .010), (*(p - n * .002), z - .010)])
        return shape.grid(np.array(rings), along=True, material=HOSE, crease=40)
    first = loop(0)
    a = first.p[first.f]
    outward = (np.cross(a[:, 1] - a[:, 0], a[:, 2] - a[:, 0]) * (a.mean(1) - (*middle, z))).sum() > 0
    return tuple(s if outward else s.flip() for s in (first, loop(4)))


def cover(wide, high, long, at, material, lean=0, cap=True):
    """A valve cover with its rounded edges, two ribs and the oil's cap."""
    w = wide / 2
    s = loft([[(-w, 0, z), (-w, high * .6, z), (-w * .62, high, z), (w * .62, high, z), (w, high * .6, z), (w, 0, z)] for z in (-long / 2, long / 2)], material=material, crease=35)
    s += sum((box((.012, .006, long * .86), material=BRIGHT).move(x, high + .002, 0) for x in (-w * .3, w * .3)), Shape())
    if cap:
        s += disc(.022, .02, (0, high + .010, long * .36), 'y', BLACK, 8)
    return s.turn('z', lean).move(*at)


def cleaner(radius, at, material=BRIGHT):
    """A round air cleaner: lid, element, and the nut in the middle."""
    x, y, z = at
    s = lathe([(0, .036), (radius, .036), (radius, .046), (radius * .80, .056), (0, .058)], 20, 'y', material=material, crease=50).solid()
    s += lathe([(radius * .88, .002), (radius * .88, .040)], 20, 'y', material=RED, crease=50)
    s += lathe([(0, -.006), (radius, -.006), (radius, .006), (0, .006)], 20, 'y', material=material, crease=50).solid()
    return (s + disc(.014, .02, (0, .066, 0), 'y', BLACK, 6)).move(x, y, z)


def cone(at, radius=.055, long=.13, axis='z'):
    """An open air filter: pleated red cloth between a black lid and a ring."""
    a = np.arange(18)
    rings = [[(math.cos(t) * r * k, math.sin(t) * r * k, z) for t, k in zip(a * 2 * math.pi / 18, np.where(a % 2, 1, .88))] for r, z in ((radius, 0), (radius * .72, long))]
    s = loft(rings, material=RED, crease=30) + disc(radius * .76, .014, (0, 0, long), n=10) + disc(radius * 1.04, .02, (0, 0, -.004), n=12)
    return (s.turn('y', 90) if axis == 'x' else s).move(*at)


def snail(size=1.0):
    """A turbocharger: hot housing at -z, cold one at +z, the bearing between them."""
    def housing(z, material):
        a = np.linspace(0, 1.85 * math.pi, 12)
        r = np.linspace(.026, .044, 12)
        return tube(np.stack([np.cos(a) * .052, np.sin(a) * .052, np.full(12, z)], -1), r, 7, up=(0, 0, 1), material=material, crease=60) + disc(.050, .05, (0, 0, z), material=material, n=10)
    s = housing(-.055, IRON) + housing(.055, BRIGHT) + disc(.030, .07, (0, 0, 0), material=IRON, n=8)
    return (s + disc(.040, .05, (0, 0, .105), material=BRIGHT, n=10)).scale(size)


def blower(long, at, wide=.20):
    """A ribbed blower with two belts' drive and a scoop with three flaps on top."""
    x, y, z = at
    w = wide / 2
    s = loft([[(-w, 0, e), (-w * 1.04, .07, e), (-w * .6, .125, e), (w * .6, .125, e), (w * 1.04, .07, e), (w, 0, e)] for e in (-long / 2, long / 2)], material=BRIGHT, crease=35)
    s += sum((box((wide * 1.10, .115, .008), material=IRON).move(0, .062, e) for e in np.linspace(-long * .42, long * .42, 7)), Shape())
    s += disc(.075, .035, (0, .062, long / 2 + .030), material=IRON, n=14, hub=.03)
    # The scoop: open to the front, its flaps red.
    q = [[(-w * .85, .135, e), (-w * .95, h, e + d), (w * .95, h, e + d), (w * .85, .135, e)] for e, h, d in ((-long * .36, .185, 0), (long * .10, .225, .0), (long * .30, .232, .030))]
    s += loft(q, material=BLACK, crease=35)
    s += sum((box((w * .50, .060, .004), material=RED).turn('x', -20).move(e * w * .58, .182, long * .30 + .024) for e in (-1, 0, 1)), Shape())
    return s.move(x, y, z)


def inline(n, pitch, diesel):
    """One row of cylinders: exhaust to the left, inlet to the right."""
    long = n * pitch + .07
    half = long / 2
    zs = (np.arange(n) - (n - 1) / 2) * pitch
    s = block((.23, .25, long), (0, .03, 0), .02, IRON) + block((.20, .10, long * .94), (0, -.13, -.01), .03, BLACK)
    s += sum((disc(.020, .012, (.117, .05, z), 'x', BRIGHT, 8) for z in zs[::2]), Shape())
    s += block((.25, .10, long * 1.01), (0, .205, 0), .015, BRIGHT if not diesel else IRON)
    if diesel:
        # One low cover for each pair of cylinders, and a pipe to each nozzle from the big pump beside the block.
        s += sum((cover(.20, .06, pitch * 1.84, (0, .255, (a + b) / 2), BLACK, cap=k == 0) for k, (a, b) in enumerate(zip(zs[::2], zs[1::2]))), Shape())
        s += block((.11, .12, n * .058 + .05), (.185, .07, .02), .02, BRIGHT) + disc(.062, .05, (.185, .07, .02 + n * .029 + .05), material=IRON, n=12)
        s += sum((pipe([(.185, .13, .02 + (k - (n - 1) / 2) * .050), (.185, .20, .02 + (k - (n - 1) / 2) * .050), (.150, .285, z), (.085, .290, z)], .006, 4, BRIGHT) for k, z in enumerate(zs)), Shape())
        s += disc(.046, .13, (-.17, .00, half * .5), 'y', RED, 12)
    else:
        if n == 4:
            # Two camshafts, with the plugs' wires between them.
            s += sum((cover(.105, .062, long * .96, (x, .255, 0), RED, cap=x > 0) for x in (-.062, .062)), Shape())
            s += box((.03, .03, long * .9), material=BLACK).move(0, .27, 0)
        else:
            s += cover(.19, .085, long * .96, (0, .255, 0), BRIGHT)
        s += sum((pipe([(0 if n == 4 else -.11, .26, z), (-.06 if n == 4 else -.16, .345 if n == 4 else .30, z + .01), (-.15, .27, half * .55)], .007, 4, HOSE) for z in zs), Shape())
        s += disc(.045, .08, (-.17, .20, half * .55 + .02), 'y', BLACK, 10)
    # Exhaust: a pipe from each cylinder into one that leads down.
    s += sum((pipe([(-.11, .20, z), (-.185, .19, z), (-.20, .10, z * .6 - .03)], .021, 6) for z in zs), Shape()) + pipe([(-.20, .13, zs[-1] * .6), (-.20, .08, -.03), (-.20, -.06, -half * .7)], .030, 7)
    # Inlet: a pipe for each cylinder from a log above them.
    s += sum((pipe([(.11, .215, z), (.19, .225, z), (.205, .285, z)], .020, 6, BRIGHT) for z in zs[:: 1 if n == 4 else 1]), Shape())
    s += rod((.205, .300, -half * .86), (.205, .300, half * .90), .038, 8, material=BLACK if diesel else BRIGHT)
    air = (.205, .300, half * .90)
    stock = pipe([air, (.205, .305, half + .05), (.10, .32, half + .075)], .034, 8, HOSE) + block((.17, .12, .20), (-.01, .335, half - .03), .02, BLACK) + block((.178, .014, .208), (-.01, .352, half - .03), .004, IRON)
    turbo = snail(1.05).move(-.235, .235, half * .30) + cone((-.235, .235, half * .30 + .135), .060, .12)
    turbo += pipe([(-.235, .285, half * .30 + .06), (-.20, .375, half * .75), (.06, .375, half * .92), (.205, .345, half * .95), (.205, .300, half * .80)], .030, 8, BRIGHT)
    turbo += pipe([(-.235, .19, half * .30 - .05), (-.215, .09, half * .1), (-.20, -.02, -half * .5)], .032, 7)
    charger = blower(min(long * .62, .30), (.205, .270, 0), .15)
    return s, stock, turbo, charger, half, (.0, .18, .0), (.165, .12)


def vee(n, diesel, lean=45):
    """Two rows of cylinders."""
    pitch, rows = (.118 if diesel else .108), n // 2
    long = rows * pitch + .09
    half = long / 2
    zs = (np.arange(rows) - (rows - 1) / 2) * pitch
    s = block((.30, .20, long), (0, .03, 0), .03, IRON) + block((.22, .11, long * .94), (0, -.12, -.01), .03, BLACK)
    paint = BLACK if diesel else BRIGHT if n == 8 else RED
    t = math.radians(lean)
    for side in (-1, 1):
        along = np.array((side * math.sin(t), math.cos(t), 0))
        at = lambda d, z=0: tuple(along * d + (0, 0, z + side * .012))  # noqa: E731,B023
        s += box((.17, .15, long * .96), bevel=.012, material=IRON).turn('z', -side * lean).move(*at(.16))
        s += box((.185, .065, long), bevel=.010, material=IRON if diesel else BRIGHT).turn('z', -side * lean).move(*at(.262))
        s += cover(.15, .058, long * .95, at(.292), paint, -side * lean, side > 0)
        # Exhaust from the outer side of each head.
        outer = np.array((side * math.cos(t), -math.sin(t), 0))
        for z in zs:
            a = along * .262 + outer * .085 + (0, 0, z + side * .012)
            s += pipe([a, a + outer * .045 + (0, -.015, -.01), (side * .285, .035, z * .55 - .06)], .020, 6, IRON if diesel else BRIGHT)
        s += pipe([(side * .285, .05, half * .35), (side * .285, .02, -half * .3), (side * .26, -.10, -half * .8)], .030, 7)
        if not diesel:
            # The plugs' wires, over the covers.
            s += sum((pipe([(0, .315, -half + .03), along * .36 + (-side * .03, .012, z * .7), along * .31 + outer * .085 + (0, 0, z)], .006, 4, RED if n == 8 else HOSE) for z in zs), Shape())
    # Inlet manifold in the valley.
    s += loft([[(-w, .17, z), (-w * .9, h, z), (w * .9, h, z), (w, .17, z)] for z, w, h in ((-half * .82, .10, .235), (-half * .5, .13, .262), (half * .5, .13, .262), (half * .82, .10, .235))], material=IRON if diesel else BRIGHT, crease=35)
    s += sum((box((.26, .028, .034), bevel=.008, material=IRON).move(0, .258, z) for z in zs), Shape())
    if diesel:
        # The pump lies in the valley with a pipe to every nozzle.
        s += block((.12, .09, .17), (0, .315, half * .45), .02, BRIGHT) + disc(.055, .04, (0, .315, half * .45 + .10), material=IRON, n=12)
        s += sum((pipe([(side * .03, .355, half * .45 - .05 + .03 * k), (side * .10, .375, z * .8 + .03), (side * .205, .300, z)], .006, 4, BRIGHT) for side in (-1, 1) for k, z in enumerate(zs)), Shape())
        s += sum((rod((side * .075, .285, -half * .8), (side * .075, .285, half * .15), .030, 7, material=BLACK) for side in (-1, 1)), Shape())
        stock = block((.30, .085, .24), (0, .395, -half * .30), .025, BLACK) + pipe([(.10, .395, -half * .30 + .12), (.14, .395, half * .5), (.24, .36, half * .95)], .034, 8, HOSE)
        turbo = snail(1.15).turn('y', 180).move(0, .385, -half * .62) + pipe([(0, .43, -half * .62 - .065), (.09, .43, -half * .2), (.09, .40, half * .55), (.24, .33, half * .92)], .034, 8, BRIGHT)
        turbo += pipe([(0, .385, -half * .62 - .13), (-.12, .40, -half * .6), (-.15, .40, half * .45), (-.24, .33, half * .85)], .038, 8, HOSE) + sum((pipe([(side * .06, .37, -half * .55), (side * .17, .30, -half * .95), (side * .27, .06, -half * .7)], .024, 6) for side in (-1, 1)), Shape())
        charger = blower(min(.34, long * .8), (0, .300, -.02))
    else:
        s += disc(.042, .085, (0, .295, -half + .03), 'y', BLACK, 10, .02)
        if n == 8:
            s += block((.13, .055, .13), (0, .285, .01), .01, IRON)
            stock = cleaner(.175, (0, .320, .01))
        else:
            # Long pipes that cross over from a flat chamber.
            stock = sum((pipe([(side * .10, .255, z), (side * .15, .33, z), (-side * .02, .355, z + .02)], .021, 6, BRIGHT) for side in (-1, 1) for z in zs), Shape())
            stock += block((.16, .050, long * .80), (0, .362, .01), .02, BLACK) + pipe([(0, .362, half * .80), (.02, .362, half + .02), (.20, .33, half + .05)], .034, 8, HOSE)
        turbo = sum((pipe([(side * .02, .34, half * .5), (side * .12, .375, half * .80), (side * .26, .30, half * .85), (side * .315, .20, half * .40)], .028, 7, BRIGHT) + snail(.9).move(side * .325, .16, half * .10) + cone((side * .325, .16, half * .10 + .115), .050, .10) for side in (-1, 1)), Shape())
        turbo += block((.15, .10, .24), (0, .318, .0), .02, BRIGHT) + sum((box((.156, .012, .02), material=IRON).move(0, .365, z) for z in np.linspace(-.09, .09, 5)), Shape())
        charger = blower(min(.38, long * .80), (0, .262, 0), .22)
    return s, stock, turbo, charger, half, (0, .17, 0), (.20, .20)


def flat():
    """Four cylinders lying on their sides, cooled by a fan in a tall housing."""
    s = block((.20, .22, .40), (0, 0, 0), .03, IRON)
    for side in (-1, 1):
        for z in (-.085, .095):
            z += side * .02
            s += sum((disc(.072, .010, (side * (.13 + .022 * k), 0, z), 'x', BRIGHT, 10) for k in range(6)), Shape()) + disc(.055, .15, (side * .18, 0, z), 'x', IRON, 8)
            s += pipe([(side * .29, -.03, z), (side * .30, -.11, z), (side * .16, -.14, -.16)], .020, 6)
        s += block((.085, .15, .36), (side * .285, 0, .01 + side * .02), .015, BRIGHT) + cover(.13, .045, .34, (side * .328, 0, .01 + side * .02), BLACK, -side * 90, False)
        s += pipe([(side * .26, .06, .01), (side * .20, .16, .03), (side * .13, .19, .04)], .022, 6, BRIGHT) + disc(.034, .10, (side * .13, .215, .04), 'y', IRON, 8)
    # The fan's housing stands across, over the engine's end.
    s += loft([[(math.cos(a) * r * 1.08, .20 + math.sin(a) * r, z) for a in np.linspace(0, 2 * math.pi, 17)[:-1]] for r, z in ((.135, -.135), (.155, -.12), (.155, -.035), (.135, -.02))], material=BLACK, crease=40)
    s += block((.46, .10, .12), (0, .10, -.075), .03, BLACK) + rod((0, .22, -.02), (0, .22, .13), .055, 10, material=IRON)
    stock = sum((cleaner(.075, (side * .13, .265, .04)) for side in (-1, 1)), Shape())
    turbo = snail(.95).move(.20, .27, .10) + cone((.20, .27, .215), .050, .10) + pipe([(.15, .32, .15), (.02, .355, .13), (-.13, .33, .07), (-.13, .27, .04)], .026, 7, BRIGHT) + pipe([(.13, .27, .04), (.13, .33, .07), (.06, .35, .12)], .026, 7, BRIGHT)
    charger = blower(.18, (0, .29, .04), .16)
    return s, stock, turbo, charger, .20, None, None


def electric():
    """A motor with its gears below, the box that feeds it on top, and orange cables between them."""
    s = lathe([(0, -.17), (.13, -.17), (.145, -.15), (.145, .15), (.13, .17), (0, .17)], 18, 'x', material=BRIGHT, crease=40).solid().move(.02, .02, .03)
    s += sum((disc(.152, .010, (x, .02, .03), 'x', IRON, 18) for x in np.linspace(-.09, .13, 7)), Shape()) + disc(.165, .10, (-.20, .00, .0), 'x', IRON, 16) + disc(.11, .10, (-.20, -.05, -.14), 'x', IRON, 14)
    s += block((.50, .10, .44), (0, .245, 0), .025, BRIGHT) + block((.44, .035, .38), (0, .305, 0), .012, BLACK)
    s += sum((box((.42, .018, .010), material=IRON).move(0, .330, z) for z in np.linspace(-.16, .16, 9)), Shape())
    s += sum((pipe([(x, .225, .21), (x, .20, .29), (x + .02, .08, .25), (x + .02, .04, .17)], .014, 7, CABLE) for x in (-.05, .0, .05)), Shape())
    s += pipe([(.25, .25, -.06), (.33, .25, -.06), (.36, .12, -.20), (.34, -.05, -.32)], .018, 7, CABLE) + pipe([(.25, .25, -.12), (.31, .25, -.12), (.33, .10, -.24), (.30, -.05, -.34)], .018, 7, CABLE)
    s += disc(.034, .11, (-.29, .20, .14), 'y', HOSE, 10, .02) + pipe([(-.29, .15, .14), (-.27, .08, .20), (-.12, .05, .20)], .012, 6, HOSE)
    return s, Shape(), Shape(), Shape(), .25, None, None


# Where engines stand that have no bonnet over them: the crankshaft's middle, heading in degrees, size.
OPEN = {15: ((0, .55, -1.34), 180, .92), 18: ((0, .50, -1.10), 180, .68), 24: ((0, .74, 1.12), 0, .80)}
# Under bonnets that leave no choice: behind a cab-over's front flap, in a hull's wedge, across a boat's bow, below a blower.
PLACED = {3: ((0, .88, 1.56), 0, 1.0), 6: ((0, 1.22, 1.95), 0, 1.05), 19: ((0, 1.42, 1.36), 90, .66), 25: ((0, 1.68, 1.42), 0, 1.12)}
# The largest of them with all that it wears.
TRIANGLES = 2300
LENGTHS = {'EV': .50, 'I4': .56, 'I6': .75, 'V6': .50, 'V8': .61, 'I4d': .60, 'I6d': .80, 'V6d': .53, 'V8d': .65}
STOCK = {0: 'I4', 5: 'V8d', 7: 'V8d', 9: 'I6', 21: 'EV', 1: 'I4', 2: 'I6d', 4: 'V6', 8: 'V8', 10: 'V6', 11: 'V8', 12: 'I6', 13: 'I6', 14: 'V8', 16: 'V6', 17: 'V8', 20: 'I6d', 22: 'I4', 23: 'V8', 26: 'V8d', 27: 'I6d', 28: 'I6d', 29: 'V6', 30: 'V8'}


def bay(c):
    """Where a vehicle's engine stands, as in OPEN. It is as large as fits between fan and cab, under the bonnet and between the wheels."""
    model = c.number if isinstance(c.number, int) else c.number[0]
    if model in OPEN or model in PLACED:
        return OPEN.get(model) or PLACED[model]
    kind = STOCK[model]
    front, rear = min(c.axle[0] + .52, c.nose - .16) - .10, c.cowl + .14
    top = .36 if kind == 'EV' else .41 if kind[0] == 'I' else .39 if kind in ('V6', 'V8') else .44
    crank, lid = c.rail[0] + .06, float(c.hood_line((front + rear) / 2)) - .045
    wide = .22 if kind[0] == 'I' else .31
    size = max(.70, min(1.08 if c.spec.tyre[0] < .55 else 1.30, (front - rear) / LENGTHS[kind], (lid - crank) / top, (float(c.x(c.wheel[0], c.axle[0])) - .40) / wide))
    # Close below the bonnet, where a cut-out one shows it, and with its middle over the axle if there is room.
    half = LENGTHS[kind] / 2 * size
    return (0, max(crank, min(crank + .16, lid - top * size)), min(front - half, max(rear + half, c.axle[0] + .02))), 0, size


def beside(model):
    """The text for the object `EngineBay`."""
    return '[EngineBay]\nEngineBay.hasBonnet = ' + ('false' if model in OPEN else 'true')


KINDS = {'I4': lambda: inline(4, .100, False), 'I6': lambda: inline(6, .098, False), 'V6': lambda: vee(6, False, 32), 'V8': lambda: vee(8, False), 'I4d': lambda: inline(4, .112, True),
         'I6d': lambda: inline(6, .108, True), 'V6d': lambda: vee(6, True, 38), 'V8d': lambda: vee(8, True), 'EV': electric, 'H4': flat}


def hidden(s):
    """Not drawn from middle distance on."""
    return [s, *(node(f'{s.name}_LOD{k}') for k in (1, 2))]


def make(name):
    s, stock, turbo, charger, half, fan_at, alternator = KINDS[name]()
    parts = {'Engine': s, 'StockIntake': stock, 'TurboModel': turbo, 'SuperchargerModel': charger}
    # What lies inside the block costs nothing.
    parts = {key: seen(p) if len(p.f) else p for key, p in parts.items()}
    lit = dict(zip(parts, shape.shade([p if len(p.f) else Shape() for p in parts.values()], 20, .3, floor=.22)))
    nodes = []
    for key, one in lit.items():
        if len(one.f):
            nodes += hidden(node(key, one.paint(dirt=.25)))
    count = sum(len(p.f) for p in parts.values())
    if fan_at:
        z = half + .030
        ax, ay = alternator
        wheels = [(0, 0, .075), (ax, ay, .034), (0, fan_at[1], .052)]
        first, moved = belt(wheels, z)
        body = disc(.058, .12, (ax, ay, half - .055), material=BRIGHT, n=12)
        nodes += hidden(node('Belt', first, morphs={'Run': moved})) + hidden(node('Alternator Body', body))
        nodes += hidden(node('Crank', pulley(.073), position=(0, 0, z))) + hidden(node('Alternator', pulley(.032), position=(ax, ay, z)))
        nodes += hidden(node('Fan', pulley(.050) + fan(.185).move(0, 0, .045), position=(0, fan_at[1], z)))
        count += len(first.f) + len(body.f) + 2 * len(pulley(.05).f) + len(fan(.185).f) + len(pulley(.05).f)
    elif name == 'H4':
        first, moved = belt([(0, 0, .070), (0, .22, .050)], .225)
        nodes += hidden(node('Belt', first, morphs={'Run': moved})) + hidden(node('Crank', pulley(.068), position=(0, 0, .225))) + hidden(node('Alternator', pulley(.048), position=(0, .22, .225)))
    save(f'Engines/{name}', nodes)
    print(f'Engines/{name}: ' + ', '.join(f'{key} {len(p.f)}' for key, p in parts.items()) + f', turning {count - sum(len(p.f) for p in parts.values())}')


if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else KINDS
    for one in chosen:
        make(one)
