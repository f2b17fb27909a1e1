"""Small things that make sheet metal a vehicle: flaps, badges, rails, vents, hooks, aerials, grilles and winches."""
import math
import numpy as np
from kit import only, outward, round_lamp, sides, tail_lamp
from panels import Detail, both, by_level, inset, mirror, panel, ring, rounded, turning
from shape import Shape, ball, bar, box, lathe, rod, tube

FLAT = lambda uv: np.column_stack([uv, np.zeros(len(uv))])  # noqa: E731


def oblong(x0, x1, y0, y1, radius=.02):
    return rounded([(x0, y0), (x1, y0), (x1, y1), (x0, y1)], radius)


def fuel_flap(car, z, y, size=.085, material='Paintable'):
    """The lid over the fuel filler, on the left."""
    o = oblong(z - size, z + size, y - size * .85, y + size * .85, .03)
    s = panel(o, car.skin(), (1, 0, 0), (), material, .004, .004, step=9, lift=.0045)
    s += ring(inset(o, -.006), .007, car.skin(), (1, 0, 0), material='black2s', lift=.0015, edge=.001)
    return only(1, lambda: mirror(s))


# Where the filler is on trucks whose usual bed covers it: z and height.
FILLERS = {10: (-.86, .80), 11: (-.72, .98), 16: (-1.30, 1.14), 30: (-1.25, .96)}


def filler_box(car, deck):
    """What the fuel filler sits in where there is no sheet metal round it; it hangs on a deck at that height."""
    model = car.number if isinstance(car.number, int) else car.number[0]
    if model not in FILLERS:
        return Shape()
    z, y = FILLERS[model]
    low, high = min(y - .095, deck - .02), max(y + .095, deck - .02)
    return only(2, lambda: box((.12, high - low, .21), bevel=by_level(.010, 0, 0), material='black1s').move(.060 - float(car.x(y, z)), (low + high) / 2, z))


def badge(surface, x, y, out, width=.10, height=.035, material='ChrMirror', bars=3):
    """An emblem without a name: a plate with slanting bars."""
    lean = height * .35
    if bars < 2:
        return only(1, lambda: panel(rounded([(x - width / 2, y - height / 2), (x + width / 2, y - height / 2), (x + width / 2, y + height / 2), (x - width / 2, y + height / 2)], height * .45),
                                     surface, out, (), material, .003, .004, step=9, lift=.010))
    step = width / bars
    return only(1, lambda: sum((panel(np.array([(x0, y - height / 2), (x0 + step * .62, y - height / 2), (x0 + step * .62 + lean, y + height / 2), (x0 + lean, y + height / 2)]), surface, out, (), material,
                                      .002, .003, step=9, lift=.006) for x0 in x - width / 2 - lean / 2 + step * np.arange(bars)), Shape()))


def swage(surface, x0, x1, y, out, high=.026, material='Paintable'):
    """A round ridge pressed into sheet metal: it catches the light where a flat plate shows nothing."""
    return only(1, lambda: panel(oblong(x0, x1, y - high / 2, y + high / 2, high * .45), surface, out, (), material, high * .42, .001, step=.5, lift=.007))


def stud(x, y, z, size=.011, material='Chromes01', axis='x'):
    """The round head of a bolt or a lock that looks to the right side, or to the rear with the axis z."""
    s = outward(lathe([(0, size * .7), (size * .8, size * .55), (size, -.002)], 7, 'z', material=material), (0, 0, -1))
    return only(1, lambda: s.turn('y', 90 if axis == 'x' else 180).move(x, y, z))


def marker(car, z, y, material='lightSetB turn', wide=.085, high=.034):
    """A small lamp or reflector in a black frame, on both flanks."""
    def made():
        skin = car.skin()
        rim = panel(oblong(z - wide / 2 - .009, z + wide / 2 + .009, y - high / 2 - .009, y + high / 2 + .009, .012), skin, (1, 0, 0), (), 'black1s', .003, .004, step=9, lift=.006)
        return both(rim + panel(oblong(z - wide / 2, z + wide / 2, y - high / 2, y + high / 2, .008), skin, (1, 0, 0), (), material, .005, .002, step=9, lift=.013))
    return only(1, made)


def side_lamps(car):
    """Turn signals on the front wings, between the wheel opening and the wing's upper edge."""
    z = car.axle[0] - .05
    low, high = car.wheel[0] + car.arch[0] + car.rise[0], float(car.hood_line(z)) - car.shoulder
    return marker(car, z, low * .30 + high * .70) if high - low > .10 else Shape()


def tape(x0, x1, y, z, high=.050):
    """Bands that shine red and white in others' headlamps, across the rear of working trucks."""
    n = max(2, round((x1 - x0) / .17))
    x = np.linspace(x0, x1, n + 1)
    return only(1, lambda: sum((panel(oblong(a, b, y - high / 2, y + high / 2, 0), lambda uv: np.column_stack([uv, np.full(len(uv), z)]), (0, 0, -1), (), ('redmain', 'PlateMain')[k % 2], 0, 0, step=9)
                                for k, (a, b) in enumerate(zip(x, x[1:]))), Shape()))


def drip(car, material='Paintable', radius=.008):
    """The gutter along the roof's edge, over the doors."""
    z = np.linspace(car.screen + .03, car.back[0] + .02, by_level(9, 3, 2))
    y = np.interp(z, car.crest[:, 0], car.crest[:, 1]) - .038
    return only(2, lambda: both(tube(np.column_stack([car.x(y, z) + .006, y, z]), radius, by_level(6, 4, 3), material=material))).paint(sky=.45)


def vents(surface, x0, x1, z, n=6, length=.16, out=(0, 1, 0), material='black2s', lean=.0):
    """Slots side by side, cut into sheet."""
    return only(1, lambda: sum((panel(oblong(x, x + (x1 - x0) / n * .5, z - length / 2, z + length / 2, 0), surface, out, (), material, 0, 0, step=9, lift=.0016)
                                for x in np.linspace(x0, x1, n, endpoint=False)), Shape()))


def hook(x, y, z, material='redmain', size=1.0):
    """A shackle on its lug, looking along z."""
    a = np.linspace(-.35, math.pi + .35, by_level(9, 5, 4))
    bow = np.column_stack([np.full(len(a), x), y - .010 * size + np.cos(a) * .034 * size, z + .052 * size + np.sin(a) * .040 * size])
    s = only(1, lambda: tube(bow, .0105 * size, 7, up=(1, 0, 0), material=material))
    return s + only(2, lambda: box((.022 * size, .062 * size, .075 * size), bevel=by_level(.006, 0, 0), material='black2s').move(x, y, z + .022 * size))


def shackle(x, y, z, size=1.0, material='redmain'):
    """A bow to tow by that hangs from a lug, across the vehicle; y is the height of its pin."""
    bow = np.array([(-.026, 0), (-.031, -.034), (-.017, -.064), (.017, -.064), (.031, -.034), (.026, 0)]) * size
    return only(1, lambda: tube(np.column_stack([x + bow[:, 0], y + bow[:, 1], np.full(len(bow), z)]), .0095 * size, 6, up=(0, 0, 1), material=material)
                + rod((x - .042 * size, y, z), (x + .042 * size, y, z), .009 * size, 6, material='RoughMetal') + box((.024 * size, .060 * size, .050 * size), material='black2s').move(x, y + .014 * size, z + .012 * size))


def aerial(x, y, z, length=.75, lean=-.22, material='black1s'):
    return only(1, lambda: lathe([(0, 0), (.016, 0), (.010, .022), (0, .024)], 8, 'y', material=material).solid().move(x, y - .006, z)
                + rod((x, y, z), (x, y + length * math.cos(lean), z + length * math.sin(lean)), .0032, 4, material=material))


def bars(surface, half, y0, y1, style='slats', count=5, material='Chromes01', thick=.4, sink=.012, deep=.03, lean=0.0):
    """What fills a grille's mouth. 'slats' lie, 'posts' stand, 'crate' has both, 'honey' is a mesh of rhombs."""
    s = Shape()
    n = by_level(7, 3, 2)

    def lying(y, high, back, stuff=material):
        path = surface(np.column_stack([np.linspace(-half - .004, half + .004, n), np.full(n, y)])) - (0, 0, back)
        return bar(path, deep, high, material=stuff)

    def standing(x, wide, back, stuff=material):
        a, b = surface(np.array([(x, y0 - .004), (x, y1 + .004)]))
        return bar([a - (0, 0, back), b - (0, 0, back)], wide, deep, up=(0, 0, 1), material=stuff)
    high, wide = (y1 - y0) / count * thick, 2 * half / count * thick
    if style in ('slats', 'crate'):
        for y in y0 + (y1 - y0) * (np.arange(count) + .5) / count:
            s += only(2, lambda: lying(y, high, sink))
    if style == 'posts':
        for x in -half + 2 * half * (np.arange(count) + .5) / count:
            s += only(2, lambda: standing(x, wide, sink))
    if style == 'crate':
        across = max(2, round(half * 2 / (y1 - y0) * count * .62))
        for x in -half + 2 * half * (np.arange(across) + .5) / across:
            s += only(1, lambda: standing(x, high * .7, sink + .010))
    if style == 'honey':
        across = max(3, round(half * 2 / (y1 - y0) * count))
        pitch = 2 * half / across
        for k in range(-count, across):
            for way in (1, -1):
                # Slanting wires, cut off at the mouth's sides.
                a, b = np.array((-half + k * pitch, y0)), np.array((-half + (k + count) * pitch, y1))
                t0, t1 = max(0, (-half - a[0]) / (b[0] - a[0])), min(1, (half - a[0]) / (b[0] - a[0]))
                if t1 - t0 > .05:
                    p = np.array([a + (b - a) * t for t in np.linspace(t0, t1, 3)]) * (way, 1)
                    s += only(1, lambda: bar(surface(p) - (0, 0, sink + .008), .009, .012, up=(0, 0, 1), material=material))
    return s


def winch(x, y, z, width=.44, material='black1s'):
    """Drum between two housings, with a roller fairlead in front; looks along z."""
    s = lathe([(0, -width * .28), (.052, -width * .28), (.052, width * .28), (0, width * .28)], sides(14), 'x', material='RoughMetal').solid().move(x, y, z)
    for sign in (-1, 1):
        s += lathe([(0, -width * .13), (.066, -width * .13), (.072, -width * .08), (.072, width * .08), (.066, width * .13), (0, width * .13)], sides(14), 'x', material=material, crease=40).solid().move(x + sign * width * .40, y, z)
    s += only(1, lambda: both(rod((.105, -.035, 0), (.105, .035, 0), .012, 7, material='RoughMetal')).move(x, y - .005, z + .115)
              + rod((-.11, .038, 0), (.11, .038, 0), .012, 7, material='RoughMetal').move(x, y - .005, z + .115) + rod((-.11, -.038, 0), (.11, -.038, 0), .012, 7, material='RoughMetal').move(x, y - .005, z + .115))
    return s + only(1, lambda: box((.26, .10, .010), bevel=.003, material=material).move(x, y - .005, z + .098))


def snorkel(x, y, z, pillar, top, radius=.036, material='black1s'):
    """An intake from the right wing along the windscreen's edge to a head above the roof."""
    from cars import smooth
    (x1, y1, z1) = pillar
    s = tube(smooth([(x - .06, y, z), (x + .035, y + .01, z), (x + .03, y + .06, z - .16), (x1 + .05, y1, z1), (x1 + .02, top, z1 - .10)]), radius, sides(10, 6, 4), material=material)
    return s + lathe([(0, 0), (radius * 1.2, 0), (radius * 1.75, .03), (radius * 1.75, .12), (radius * 1.2, .145), (0, .145)], sides(14, 7, 5), 'y', material=material, crease=45).solid().move(x1 + .02, top - .01, z1 - .10)


def lamp_box(width, height, depth=.06, kind='twin', bezel='black1s', slant=0.0, radius=.015):
    """A modern headlamp that looks along z: a dark housing with projectors and a bright line."""
    w, h = width / 2, height / 2
    o = rounded([(-w, -h), (w, -h + slant), (w, h + slant), (-w, h)], radius)
    lens = 'glassShiny'
    if Detail.level:
        s = panel(o, FLAT, (0, 0, 1), (), bezel, 0, 0, 9)
        return s + panel(oblong(-w * .7, w * .7, -h * .5, h * .5, .01), FLAT, (0, 0, 1), (), 'lights Emissive', 0, 0, 9, lift=.004)
    s = ring(inset(o if turning(o) > 0 else o[::-1], -.010), .012, FLAT, (0, 0, 1), material=bezel, lift=.004, edge=.003, depth=.02)
    s += panel(o, FLAT, (0, 0, 1), (), 'black1s', .002, .002, step=9, lift=-depth)
    centres = (-w * .42, w * .40) if kind == 'twin' else (0,)
    r = min(h * .62, w * .36)
    for x in centres:
        y = slant * (x + w) / (2 * w)
        eye = lathe([(r * 1.15, .012), (r * 1.05, .022), (r * .95, .006), (r * .8, 0)], 16, 'z', material='ChrMirror', crease=40)
        s += outward(eye, (0, 0, -1)).move(x, y, -depth * .8) + ball(r * .84, 10, 4, material='lights Emissive').scale(1, 1, .45).move(x, y, -depth * .72)
    # The bright line along the lower edge.
    line = rounded([(-w * .90, -h * .86), (w * .90, -h * .86 + slant), (w * .90, -h * .66 + slant), (-w * .90, -h * .66)], .004)
    s += panel(line, FLAT, (0, 0, 1), (), 'lights Emissive', .002, .012, step=9, lift=-depth * .35)
    return s + panel(o, FLAT, (0, 0, 1), (), lens, .003, .003, step=9, lift=.002)


def tail_ring(width, height):
    """A modern tail lamp: a glowing frame in a dark housing, turn and reverse lamp inside it."""
    w, h = width / 2, height / 2
    if Detail.level:
        return tail_lamp(width, height, (.6, .2, .2))
    o = oblong(-w, w, -h, h, .02)
    s = panel(o, FLAT, (0, 0, 1), (), 'black1s', .005, .03, step=9)
    s += ring(oblong(-w + .010, w - .010, -h + .012, h - .012, .018), .020, FLAT, (0, 0, 1), material='pure red brake', lift=.006)
    for y0, y1, bulb in ((-.02, h - .055, 'pure red brake'), (-h * .40, -.035, 'lightSetB turn'), (-h + .045, -h * .40 - .015, 'reverseLL')):
        s += panel(oblong(-w + .040, w - .040, y0, y1, .006), FLAT, (0, 0, 1), (), bulb, .003, .004, step=9, lift=.005)
    return s


def tail_rounds(radius=.045):
    """Round lamps above one another: brake, turn and reverse."""
    colours = (('RedGlassMain', 'pure red brake'), ('OrangeGlassMain', 'lightSetB turn'), ('glassShiny', 'reverseLL'))
    return sum((round_lamp(radius, .03, 'black1s', lens, bulb).move(0, (1 - k) * radius * 2.5, .004) for k, (lens, bulb) in enumerate(colours)), Shape())


def louvre(car, z, y, wide=.16, high=.022, n=5):
    """Black slots one above the other in a front wing."""
    return only(1, lambda: both(sum((panel(oblong(z - wide / 2, z + wide / 2, y + k * high, y + (k + .55) * high, 0), car.skin(car.hood_line), (1, 0, 0), (), 'black2s', 0, 0, step=9, lift=.002)
                                     for k in range(n)), Shape())))


def quarter_post(car, z, lean=.03):
    """The bar that parts a front door's small vent window from the large one."""
    y0, y1 = car.belt + .02, float(np.interp(z, car.crest[:, 0], car.crest[:, 1])) - car.pillar - .045
    y = np.linspace(y0, y1, 3)
    return only(2, lambda: both(bar(np.column_stack([car.x(y, z) - .006, y, z - lean * (y - y0) / (y1 - y0)]), .014, .018, up=(1, 0, 0), material='black1s')))


def whole_wheel(radius=.38, width=.22, rim='lightgrey 1s', holes=8):
    """A wheel that a part always carries, its outer face to +z; the axle lies at the origin, the inner side at z = 0."""
    w, r = width, radius * .54
    tread = lathe([(r, .02), (radius * .80, .0), (radius * .95, .012), (radius * .985, .05), (radius * .985, w - .05), (radius * .95, w - .012), (radius * .80, w), (r * 1.03, w - .015)], sides(36, 14, 9), 'z', material='black2s', crease=40)
    s = outward(tread, (0, 0, w / 2))
    n = 26
    s += only(1, lambda: sum((box((radius * .13, .020, w * .46), material='black2s').move(0, radius * .985, w * (.27 if k % 2 else .73)).turn('z', k * 360 / n) for k in range(n)), Shape()))
    dish = [(r * 1.04, w - .012), (r, w - .03), (r * .90, w - .045), (r * .84, w * .52), (r * .60, w * .62), (r * .40, w * .60), (r * .34, w * .70), (0, w * .70)]
    s += outward(lathe(dish if not Detail.level else dish[::2] + dish[-1:], sides(28, 12, 8), 'z', material=rim, crease=50), (0, 0, -9))
    s += only(1, lambda: sum((outward(lathe([(r * .075, .003), (0, .003)], 8, 'z', material='black2s'), (0, 0, -9)).move(0, r * .73, w * .585).turn('z', k * 360 / holes) for k in range(holes)), Shape()))
    return s + outward(lathe([(r, .03), (0, .03)], sides(16, 8, 6), 'z', material='black2s'), (0, 0, 9))


def lowered(car, cap):
    """Takes the height of a moulded roof off a car, so that its sheet metal ends below it; returns how high that roof is."""
    if cap:
        car.roof = car.rear_roof = car.roof - cap
        car.crest = car._crest()
    return cap


def moulded_roof(car, high, material='Paintable'):
    """A roof of plastic that gives room to stand or to sleep, set on the cab's gutter. The car is `lowered` before."""
    from shape import loft
    y, z0, z1, w = car.roof - .012, car.screen - .015, car.back[0] + .012, car.top + .012
    rings = []
    for up, side_, front, rear in ((0, 0, 0, 0), (.035, .004, .012, .002), (high * .45, .022, .11, .010), (high * .80, .050, .24, .024), (high * .95, .095, .36, .055), (high, .19, .50, .14)):
        corner = rounded([(-w + side_, z1 + rear), (w - side_, z1 + rear), (w - side_, z0 - front), (-w + side_, z0 - front)], (.07, .07, .16, .16))
        rings.append(np.column_stack([corner[:, 0], np.full(len(corner), y + up), corner[:, 1]]))
    s = loft(rings, material=material, crease=50)
    # A seam where it sits on the gutter, and ribs that keep it stiff.
    seam = rings[1] + (0, -.012, 0)
    s += only(2, lambda: tube(np.vstack([seam, seam[:1]]), .009, by_level(6, 4, 3), material='black1s'))
    return s + only(1, lambda: sum((box((.030, .014, (z0 - z1) * .42), bevel=.005, material=material).move(x, y + high + .002, (z0 + z1) / 2 - .13) for x in (-.42, -.14, .14, .42)), Shape()))
