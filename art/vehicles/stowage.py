"""What vehicles carry at their tails all the time: seen from behind, a bare tailgate is nothing but a plate.

Each belongs to a part by its name ('Rear0.Load'), comes off with it, and is only drawn near by.
"""
import math
import numpy as np
from kit import block, only, outward
from panels import both
from parts import BLACK, PAINT, STEEL, bracket, case, crate, fuel, roll
from shape import Shape, bar, lathe, rod, tube


def bicycle(at, frame='redmain', turned=False):
    """A bicycle that hangs across the vehicle, its hubs at the height and place of `at`."""
    def made():
        r, s = .325, Shape()
        a = np.linspace(0, math.tau, 29)
        for x in (-.52, .52):
            s += tube(np.column_stack([x + np.cos(a) * r, np.sin(a) * r, np.zeros(29)]), .024, 6, up=(0, 0, 1), material='black2s')
            s += tube(np.column_stack([x + np.cos(a) * (r - .027), np.sin(a) * (r - .027), np.zeros(29)]), .008, 4, up=(0, 0, 1), material=BLACK)
            s += sum((rod((x, 0, 0), (x + math.cos(t) * (r - .03), math.sin(t) * (r - .03), 0), .0016, 3, material='RoughMetal') for t in np.arange(16) * math.tau / 16), Shape())
            s += rod((x, 0, -.05), (x, 0, .05), .022, 7, material=BLACK)
        crank, seat, head, fork = (-.08, -.05), (-.20, .40), (.33, .42), (.37, .30)
        for (x0, y0), (x1, y1), thick in ((crank, seat, .015), (crank, fork, .019), ((-.185, .36), head, .016), ((-.52, 0), crank, .009), ((-.52, 0), (-.185, .36), .008), (fork, head, .021)):
            s += rod((x0, y0, 0), (x1, y1, 0), thick, 7, material=frame)
        s += sum((rod((.52, 0, z), (.375, .30, z * .7), .012, 6, material=BLACK) for z in (-.045, .045)), Shape())
        s += rod((-.20, .40, 0), (-.215, .49, 0), .012, 6, material=STEEL) + block((.25, .045, .13), (-.225, .505, 0), .018, 'black2s')
        s += rod((.33, .42, 0), (.31, .50, 0), .014, 6, material=BLACK) + tube([(.30, .52, -.30), (.34, .51, -.10), (.34, .51, .10), (.30, .52, .30)], .011, 6, material=BLACK)
        s += lathe([(0, -.006), (.085, -.006), (.085, .006), (0, .006)], 14, 'z', material=BLACK).solid().move(-.08, -.05, .045)
        s += rod((-.08, -.05, .05), (.04, -.17, .07), .009, 6, material='RoughMetal') + rod((-.08, -.05, -.05), (-.20, .07, -.07), .009, 6, material='RoughMetal')
        # Small enough to hang behind a vehicle without standing out at its sides.
        return (s.turn('y', 180) if turned else s).scale(.86).move(*at)
    return only(1, made)


def bicycles(car, frames):
    """A carrier on the tow ball with bicycles on it, the first one nearest to the vehicle."""
    z, y = car.tail - .20, car.rail[0] + .02
    deep = .20 * len(frames) + .08

    def made():
        s = rod((0, y, z + .14), (0, y, z - deep), .026, 8, material=BLACK) + tube([(0, y, z - .02), (0, y + .30, z - .04), (0, y + 1.02, z - .04)], .024, 8, up=(0, 0, 1), material=BLACK)
        for k in range(len(frames)):
            at = z - .16 - .20 * k
            s += both(bar([(.18, y + .035, at), (.72, y + .035, at)], .075, .028, material='RoughMetal')) + rod((-.2, y + .02, at), (.2, y + .02, at), .016, 6, material=BLACK)
            s += rod((0, y + .74 - .08 * k, z - .04), (.05 * (-1) ** k, y + .68, at), .011, 6, material=BLACK)
        return s
    s = only(1, made)
    for k, frame in enumerate(frames):
        s += bicycle((0, y + .345, z - .16 - .20 * k), frame, k % 2 == 1)
    return s


def afloat(car):
    """For a truck that swims: fenders on ropes at both corners of its tail, and a ladder to climb out of the water."""
    y, z = car.roof + car.roof_crown + .08, car.back[1] - .06

    def made():
        s = Shape()
        for x in (-.70, .70):
            s += rod((x, y, car.back[0] + .02), (x, y - .02, z - .06), .008, 5, material='canvas') + rod((x, y - .02, z - .06), (x, car.belt + .16, z - .12), .008, 5, material='canvas')
            profile = [(0, .20), (.030, .19), (.035, .15), (.085, .10), (.095, 0), (.095, -.20), (.085, -.26), (.035, -.31), (0, -.32)]
            s += lathe(profile, 12, 'y', material='redmain', crease=50).solid().move(x, car.belt, z - .14) + outward(lathe([(.097, -.02), (.097, -.08)], 12, 'y', material='PlateMain'), (0, -.05, 0)).move(x, car.belt, z - .14)
        foot, steps = car.belt - .62, 8
        for x in (.24, .54):
            s += tube([(x, y - .02, car.back[0] + .02), (x, y + .01, z - .03), (x, car.belt, z - .13), (x, foot, z - .16)], .014, 7, up=(1, 0, 0), material=STEEL)
        for t in (np.arange(steps) + .5) / steps:
            h = foot + (y - .10 - foot) * t
            s += rod((.24, h, np.interp(h, (foot, car.belt, y), (z - .16, z - .13, z - .03))), (.54, h, np.interp(h, (foot, car.belt, y), (z - .16, z - .13, z - .03))), .012, 6, material=STEEL)
        return s
    return only(1, made)


def behind_cab(car):
    """Crates, cans and a rolled tarpaulin that lean on the cab's wall."""
    z0, floor, top = car.bed
    y, z = floor + .03, z0 - .34
    w = min(.60, car.half - .42)
    high = top - floor - .02

    def made():
        s = crate((w * 1.05, high * .92, .46), (-w * .48, y, z)) + roll(w * 1.05, .12, (-w * .48, y + high * .92, z), 'canvas')
        return s + fuel((w * .52, y + high - .42, z + .10)) + fuel((w * .52, y + high - .42, z - .10), PAINT) + block((.40, max(.02, high - .42), .44), (w * .52, y + (high - .42) / 2, z), .01, BLACK)
    return only(1, made)


def chevrons(x0, x1, y0, y1, z, lean=1, wide=.11):
    """Slanting bands in red and white on a field that looks to the rear."""
    def made():
        s = Shape()
        low = x0 - (y1 - y0) if lean > 0 else x0
        for k in range(math.ceil((x1 - x0 + y1 - y0) / wide)):
            a = low + k * wide
            band = [(a, y0), (a + wide, y0), (a + wide + lean * (y1 - y0), y1), (a + lean * (y1 - y0), y1)] if lean > 0 else [(a, y0), (a + wide, y0), (a + wide - (y1 - y0), y1), (a - (y1 - y0), y1)]
            for edge, keep in ((x0, 1), (x1, -1)):
                out = []
                for (ax, ay), (bx, by) in zip(band, band[1:] + band[:1]):
                    if (ax - edge) * keep >= 0:
                        out.append((ax, ay))
                    if ((ax - edge) * keep >= 0) != ((bx - edge) * keep >= 0):
                        t = (edge - ax) / (bx - ax)
                        out.append((edge, ay + (by - ay) * t))
                band = out
                if not band:
                    break
            if len(band) > 2:
                p = np.array([(x, y, z) for x, y in band])
                s += outward(Shape(p, np.array([(0, i, i + 1) for i in range(1, len(p) - 1)]), ('redmain', 'PlateMain')[k % 2]), (0, 0, z + 9))
        return s
    return only(1, made)


def cone(at, size=.48):
    """A traffic cone with two white bands."""
    def made():
        s = block((size * .62, .030, size * .62), (0, .015, 0), .006, BLACK)
        rings = [(size * .21, .03), (size * .165, size * .30), (size * .135, size * .46), (size * .10, size * .62), (size * .075, size * .76), (size * .035, size)]
        for k, (a, b) in enumerate(zip(rings, rings[1:])):
            s += outward(lathe([a, b], 12, 'y', material='PlateMain' if k % 2 else 'redmain'), (0, size * .3, 0))
        return s.move(*at)
    return only(1, made)


def service(car):
    """Warning stripes on a working truck's lockers, cones on one of them and a ladder along the other."""
    z0, floor, top = car.bed
    z1, w = car.tail + .035, car.half + .012
    inner, low = w - .462, car.sill + .04
    s = Shape()
    for sign in (-1, 1):
        x0, x1 = sorted((sign * (inner + .055), sign * (w - .055)))
        s += chevrons(x0, x1, low + .245, low + .345, z1 - .020, sign)
    s += chevrons(-inner + .05, inner - .05, floor + .03, floor + .15, z1 - .018, 1)
    s += cone((-w + .20, top + .014, z1 + .24)) + cone((-w + .20, top + .014, z1 + .62))
    return s


def basket(car):
    """A tray on the tow ball, loaded to both sides of the number plate."""
    y, z0, z1 = car.rail[0] + .02, car.tail - .22, car.tail - .70

    def made():
        z, w = (z0 + z1) / 2, .74
        s = rod((0, y - .02, z0 + .16), (0, y - .02, z1), .028, 8, material=BLACK)
        for high in (0, .11):
            s += tube([(-w, y + high, z0), (w, y + high, z0), (w, y + high, z1), (-w, y + high, z1), (-w, y + high, z0)], .013, 6, material=BLACK)
        s += sum((rod((x, y, z0), (x, y, z1), .008, 5, material=BLACK) for x in np.linspace(-w, w, 13)), Shape()) + sum((rod((x, y, z_), (x, y + .11, z_), .010, 5, material=BLACK) for x in (-w, -.30, .30, w) for z_ in (z0, z1)), Shape())
        s += case((.42, .34, .40), (-w + .23, y + .01, z)) + fuel((w - .20, y + .01, z - .10)) + fuel((w - .20, y + .01, z + .10), PAINT)
        return s + roll(.44, .075, (-w + .23, y + .36, z), 'canvas')
    return only(1, made)


def spare(car, x, y):
    """What a spare wheel hangs on at one side of the tailgate, and a fuel can on its tray at the other."""
    z = car.tail - .06
    tray = only(1, lambda: block((.40, .030, .20), (-x, y - .30, z - .08), .006, BLACK) + fuel((-x, y - .285, z - .09)) + bar([(-x - .19, y - .06, z - .182), (-x + .19, y - .06, z - .182)], .006, .034, up=(0, 0, 1), material=BLACK))
    return bracket(car, z, y, x) + tray
