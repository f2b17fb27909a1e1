"""Families of parts to buy: each takes a vehicle's own measures, so that what it makes sits on that vehicle.

KITS says which vehicle is offered what, and how it differs there.
"""
import math
import numpy as np
from cars import Car, lining, smooth
from details import hook, oblong, vents, whole_wheel
from kit import block, only, outward, plate, round_lamp, square_lamp
from panels import both, by_level, mirror, panel, rounded
from parts import BLACK, DARK, PAINT, STEEL, beam, flare, front_bumper, roll, roof_load
from shape import Shape, box, grid, lathe, loft, rod, tube


def pipe(points, radius, material=BLACK, bend=True, up=None):
    return tube(smooth(points) if bend else points, radius, by_level(10, 6, 4), material=material, **({'up': up} if up else {}))


def across(half, y, z, sweep=0.0):
    """A line from side to side whose ends fall back by `sweep`."""
    return [(-half, y, z - sweep), (-half * .62, y, z - sweep * .18), (0, y, z), (half * .62, y, z - sweep * .18), (half, y, z - sweep)]


def room_before_wheels(c, z):
    """How far a bumper's ends may reach back from `z`: turned front wheels swing out ahead of their openings."""
    return max(.05, z - c.axle[0] - c.spec.tyre[0] * 1.13 - .03)


def winch_bumper(c, y=None, high=.25, face=None, bars=None, lamps=True):
    """Folded steel plate with cut corners and a tray for the winch; hoops guard grille and lamps."""
    y = c.wheel[0] + .13 if y is None else y
    half, z = min(c.half + .04, c.spec.track / 2 + c.spec.tyre[1] / 2 + .03), c.nose + .13
    inner, deep = half * .56, .20
    # A section that leans back below, tapered towards cut-off ends.
    rings = []
    for x, top, low, back in ((-half, .34, -.06, .17), (-half + .05, .42, -.16, .12), (-inner, .50, -.50, 0), (inner, .50, -.50, 0), (half - .05, .42, -.16, .12), (half, .34, -.06, .17)):
        t, b, f = y + high * top, y + high * low, z - back
        end = f - (deep * .9 if not back else min(deep * .9, room_before_wheels(c, f)))
        rings.append([(x, t, end), (x, t, max(end, f - .035)), (x, t - .035, f), (x, (t + b) / 2, f), (x, b, max(end, f - .07)), (x, b, end)])
    s = loft(np.array(rings), material=PAINT if face == 'paint' else BLACK, crease=25)
    front = z + .001
    # The winch pulls through a slot between two shackles.
    s += only(2, lambda: panel(oblong(-.17, .17, y - .045, y + .045, .03), lambda uv: np.column_stack([uv, np.full(len(uv), front)]), (0, 0, 1), (), STEEL, .004, .008, .3))
    s += only(1, lambda: panel(oblong(-.125, .125, y - .020, y + .020, .018), lambda uv: np.column_stack([uv, np.full(len(uv), front + .006)]), (0, 0, 1), (), 'black2s', .001, .001, .3))
    s += both(hook(inner * .78, y - high * .10, z - .005, 'redmain', 1.1))
    s += both(round_lamp(.052, .05, BLACK).move(half * .76, y + high * .12, z - .038)) if lamps else Shape()
    # Tread plate to stand on.
    s += only(1, lambda: both(box((inner * .52, .006, deep * .62), material='diamondPlate').move(inner * .66, y + high * .50 + .003, z - deep * .5)))
    s += both(block((.07, .11, .30), (c.rail[1], y, z - .24), .01, 'undercarriage'))
    top = (c.hood[0] + .02) if bars is None else bars
    foot, zt = y + high * .48, z - .07
    w = inner * .80
    s += pipe([(-w, foot, zt), (-w + .02, top - .03, zt + .01), (-w + .10, top, zt), (w - .10, top, zt), (w - .02, top - .03, zt + .01), (w, foot, zt)], .025)
    mid = foot + (top - foot) * .52
    s += pipe([(-w, mid, zt), (w, mid, zt)], .018, bend=False)
    # Side loops in front of the headlamps.
    s += both(pipe([(w, top - .06, zt), (half * .86, top - .09, zt - .07), (half * .95, mid, zt - .13), (half * .93, y + high * .36, zt - .12)], .021))
    return s + only(1, lambda: both(block((.05, .012, .06), (w, foot + .006, zt), .004, BLACK)))


def tube_bumper(c, y=None, rise=.20, paint=BLACK):
    """Two bent tubes with a plate of bare metal between them that runs down below the engine."""
    y = c.wheel[0] + .10 if y is None else y
    half, z = c.half * .80, c.nose + .12
    up, low = y + rise / 2, y - rise / 2
    end = max(.17, min(.34, room_before_wheels(c, z)))
    s = pipe([(-half, up, z - end), (-half + .02, up, z - .14), (-half * .74, up, z), (half * .74, up, z), (half - .02, up, z - .14), (half, up, z - end)], .030, paint)
    s += pipe([(-half * .80, low, z - end), (-half * .74, low, z - .15), (-half * .56, low, z - .03), (half * .56, low, z - .03), (half * .74, low, z - .15), (half * .80, low, z - end)], .027, paint)
    s += both(pipe([(half * .52, low, z - .03), (half * .56, up, z)], .020, paint, False) + pipe([(half * .76, low, z - .20), (half * .93, up, z - .09)], .018, paint, False))
    s += both(only(2, lambda: block((.07, rise + .03, .30), (c.rail[1], y, z - .20), .01, 'undercarriage')))
    # The skid plate bends under the car.
    w = min(half * .46, c.rail[1] + .04)
    for (y0, z0), (y1, z1) in (((up - .02, z - .015), (low - .01, z - .042)), ((low - .01, z - .042), (low - .11, z - .34))):
        lean = lambda uv, a=(y0, z0), b=(y1, z1): np.column_stack([uv[:, 0], a[0] + (b[0] - a[0]) * uv[:, 1], a[1] + (b[1] - a[1]) * uv[:, 1]])  # noqa: E731
        s += panel(rounded([(-w, 0), (w, 0), (w * .94, 1), (-w * .94, 1)], .01), lean, (0, -.2, 1), (), 'RoughMetal', .006, .012, .4)
    s += both(hook(w + .05, y - .02, z - .035, 'redmain'))
    return s + both(only(2, lambda: block((.05, .03, .05), (half * .34, up + .035, z - .01), .005, BLACK)) + round_lamp(.072, .06, BLACK).move(half * .34, up + .115, z + .01))


def spare_carrier(c, y=None, wheel=None, x=.18, out=0.0, rim='lightgrey 1s'):
    """A steel bumper with an arm that swings aside, the spare wheel on it."""
    y = c.wheel[1] + .10 if y is None else y
    half, z = c.half + .02, c.tail - .12 - out
    radius, wide = c.spec.rear_tyre[0] - .01, c.spec.rear_tyre[1]
    s = beam([(-half, y + .02, z + .20), (-half, y + .02, z + .10), (-half * .80, y, z), (half * .80, y, z), (half, y + .02, z + .10), (half, y + .02, z + .20)], .15, .19, .02, BLACK)
    s += both(block((.07, .10, .26), (c.rail[1], y, z + .16), .01, 'undercarriage') + hook(0, 0, 0, 'redmain').turn('y', 180).move(half * .78, y - .03, z - .065)) + only(2, lambda: plate((-.25, y, z - .080), True))
    s += only(1, lambda: both(box((half * .58, .006, .10), material='diamondPlate').move(half * .40, y + .098, z)))
    centre = (y + radius + .12) if wheel is None else wheel
    at = z - .02
    # A post at the left corner carries the arm.
    px = -half * .74
    s += only(2, lambda: rod((px, y + .08, at), (px, y + .24, at), .036, by_level(12, 7, 5), material=BLACK))
    s += pipe([(px, y + .17, at), (x, y + .17, at), (half * .60, y + .17, at)], .026, bend=False) + pipe([(px, y + .22, at), (x - .10, centre - .02, at), (x, centre, at)], .022)
    s += block((.14, centre - y - .08, .035), (x, (centre + y) / 2 + .07, at - .012), .008, BLACK)
    s += only(1, lambda: block((.10, .05, .06), (half * .60, y + .13, at), .008, STEEL))
    return s + whole_wheel(radius, wide, rim).turn('y', 180).move(x, centre, at - .030)


def roof_line(c, z):
    return np.interp(z, c.crest[:, 0], c.crest[:, 1])


def roof_height(c, z0, z1):
    """The highest place of a roof between two places along it."""
    return float(np.max(roof_line(c, np.linspace(z1, z0, 9)))) + c.roof_crown


def expedition_rack(c, front=.34, load=True):
    """A long basket with sand boards along its side and luggage in it: on the roof, or on posts over a load bed."""
    z0, z1, w = c.screen - front, c.back[0] + .10, c.top - .02
    if c.bed:
        z0, z1, w = c.bed[0] - .06, max(c.tail + .22, c.bed[0] - 1.75), c.half - .10
    y, high, r = (c.roof + .02 if c.bed else roof_height(c, z0, z1) + .055), .13, .015
    rail = np.array([(-w, 0, z1), (-w, 0, z0 - .06), (-w + .06, 0, z0), (w - .06, 0, z0), (w, 0, z0 - .06), (w, 0, z1), (-w, 0, z1)])
    s = sum((tube(rail + (0, y + h, 0), q, by_level(8, 5, 3), material=BLACK) for h, q in by_level(((0, r), (high * .5, r * .7), (high, r)), ((high, r), (0, r)), ((high * .5, high * .3),))), Shape())
    n = max(4, round((z0 - z1) / .17))
    s += only(2, lambda: sum((box((w * 2, .014, .05), material=BLACK).move(0, y, z) for z in np.linspace(z0 - .06, z1 + .04, n)), Shape()))
    s += only(1, lambda: both(sum((rod((w, y, z), (w, y + high, z), r * .7, 6, material=BLACK) for z in np.linspace(z0 - .06, z1, max(3, n // 2))), Shape())))
    if c.bed:
        low = c.bed[2] + .006
        for z, lean in ((z0 - .10, -.03), (z1 + .12, .03)):
            s += both(tube([(w, y, z), (w - .01, low, z + lean)], .024, by_level(9, 5, 4), material=BLACK) + only(2, lambda: block((.09, .018, .13), (w - .01, low + .004, z + lean), .004, BLACK)))
        s += both(only(2, lambda: tube([(w, y - .01, z0 - .42), (w - .01, low + .30, z0 - .12)], .015, by_level(7, 4, 3), material=BLACK)))
        s += both(only(2, lambda: tube([(w - .005, (low + y) / 2, z0 - .11), (w - .005, (low + y) / 2, z1 + .13)], .015, by_level(7, 4, 3), material=BLACK)))
    else:
        for z in (z0 - .14, (z0 + z1) / 2, z1 + .12):
            low = float(roof_line(c, z)) - .045
            at = float(c.x(low, z)) + .004
            s += only(2, lambda: both(tube([(w - .02, y, z), (at, low, z)], .015, by_level(7, 4, 3), material=BLACK) + block((.025, .045, .08), (at, low, z), .005, BLACK)))
    if load:
        s += roof_load(w - .05, y + .010, z0, z0 - min(z0 - z1, 1.45))
    long = min(1.10, (z0 - z1) * .8)
    s += only(2, lambda: sum((box((.014, .25, long), bevel=by_level(.004, 0, 0), material='redmain').move(-w - .028 - k * .020, y + .075, (z0 + z1) / 2) for k in (0, 1)), Shape()))
    return s + only(1, lambda: sum((box((.006, .045, .10), material='black2s').move(-w - .057, y + .075 + h, (z0 + z1) / 2 + d * long) for h in (-.06, .06) for d in (-.36, -.18, 0, .18, .36)), Shape()))


def lamp_bar(c, count=4, square=False, open_top=False):
    """A tube over the windscreen with a row of lamps on it; where the top is open it stands on the windscreen's frame."""
    z, w = c.screen - .10, c.top - .10
    y = roof_height(c, z, z - .02) + .060
    low = float(roof_line(c, z - .08)) - .030
    edge = float(c.x(low, z - .08)) + .006
    if open_top:
        z, y, low, edge = c.screen + .03, c.roof + .055, c.roof - .10, c.half - .045
    s = pipe([(-edge, low, z - .08), (-edge + .01, y - .03, z - .03), (-w + .04, y, z), (w - .04, y, z), (edge - .01, y - .03, z - .03), (edge, low, z - .08)], .019)
    s += only(1, lambda: both(block((.026, .05, .09), (edge, low, z - .08), .006, BLACK)))
    for x in np.linspace(-w + .15, w - .15, count):
        s += (square_lamp(.17, .10, .06, BLACK) if square else round_lamp(.080, .07, BLACK)).move(x, y + (.085 if square else .110), z + .035)
        s += only(2, lambda: block((.04, .05, .03), (x, y + .028, z + .004), .005, BLACK))
    return s


def sliders(c, y=None, out=.09, material=BLACK):
    """A square beam along the sill with a second tube outside it, strong enough to lift the car by."""
    y = c.sill - .035 if y is None else y
    z0, z1 = c.axle[0] - c.arch[0] - .10, c.axle[1] + c.arch[1] + .10
    x = float(c.x(c.sill, (z0 + z1) / 2))
    s = box((.065, .085, z0 - z1), bevel=by_level(.010, 0, 0), material=material).move(x - .01, y, (z0 + z1) / 2)
    s += pipe([(x + .01, y + .005, z0 - .03), (x + out, y + .020, z0 - .20), (x + out, y + .020, z1 + .20), (x + .01, y + .005, z1 + .03)], .024, material)
    for z in np.linspace(z0 - .24, z1 + .24, 4):
        s += only(2, lambda: rod((x, y, z), (x + out, y + .020, z), .015, 6, material=material))
    for z in np.linspace(z0 - .18, z1 + .18, 3):
        s += only(2, lambda: block((x - c.rail[1], .05, .06), ((x + c.rail[1]) / 2, y - .005, z), .006, 'undercarriage'))
    s += only(1, lambda: box((out * .75, .005, (z0 - z1) * .52), material='diamondPlate').move(x + out * .52, y + .030, (z0 + z1) / 2))
    return both(s)


def wide_flares(c, wide=.10, thick=.075, front=True):
    """Black flares with bolts round both wheel openings, wide enough for larger tyres."""
    s = Shape()
    for i in ((0, 1) if front else (1,)):
        s += flare(c, i, wide, thick, BLACK, .045, cover=True)
        r = c.arch[i] + thick + .012
        for a in np.radians(np.linspace(28, 152, 7)):
            y, z = c.wheel[i] + math.sin(a) * (r + c.rise[i] * math.sin(a)), c.axle[i] + math.cos(a) * r
            if c.tail + .08 < z < c.nose - .08 and y < c.belt - .03:
                s += only(1, lambda: outward(lathe([(.012, 0), (.012, .010), (0, .012)], 6, 'x', material=STEEL), (-9, 0, 0)).move(float(c.x(y, z)) + wide * .50, y, z))
    return both(s)


def scoop(c, z=None, wide=.24, long=.52, high=.085):
    """A scoop on the bonnet whose mouth looks ahead."""
    z1 = c.cowl + .22 if z is None else z
    z0 = z1 + long
    rows = []
    for t in np.linspace(0, 1, by_level(8, 4, 3)):
        z_, w, h = z1 + long * t, wide * (.78 + .22 * t), high * math.sin(t * math.pi / 2) ** .8
        x = np.array((-1.06, -1, -.93, -.80, 0, .80, .93, 1, 1.06)) * w
        rows.append(c.hood_top(np.column_stack([x, np.full(9, z_)])) + np.column_stack([np.zeros(9), np.array((-.006, .004, .62, .95, 1.05, .95, .62, .004, -.006)) * h, np.zeros(9)]))
        rows[-1][[0, -1], 1] -= .006
    s = lining(outward(grid(np.array(rows), material=PAINT, crease=50), (0, c.hood[1] - .6, (z0 + z1) / 2)), .006, 'black2s')
    end = rows[-1]
    mouth = np.array([(p[0] * .90, p[1]) for p in end[1:-1]])
    inner = lambda uv: np.column_stack([uv, np.full(len(uv), z0 - .045)])  # noqa: E731
    s += panel(mouth, inner, (0, 0, 1), (), 'black2s', 0, 0, .5)
    s += only(2, lambda: tube(end[1:-1], .009, by_level(7, 4, 3), material=PAINT))
    return s + only(1, lambda: sum((rod((-wide * .88, y, z0 - .020), (wide * .88, y, z0 - .020), .004, 5, material=BLACK) for y in np.linspace(float(end[4][1]) - high * .70, float(end[4][1]) - high * .25, 3)), Shape()))


def bonnet(c, lid=True, **how):
    """The car's own bonnet with a scoop and slots; where the bonnet isn't a part, only what is put on it."""
    s = scoop(c, **how)
    wide = how.get('wide', .24)
    z = c.cowl + (c.nose - c.cowl) * .30
    edge = float(c.hood_edge(z)) - .06
    if edge - wide > .12:
        s += both(vents(c.hood_top, wide + .07, edge, z, 4, .20))
    return s + (c.hood_panel() if lid else Shape())


def breather(c, y=None, z=None, side=1, top=None, radius=.036):
    """A snorkel from the wing along the windscreen's edge to a head above the roof."""
    y, z = c.hood[1] - .12 if y is None else y, c.cowl + .24 if z is None else z
    x = float(c.x(y, z))
    top = c.roof + .10 if top is None else top
    head = c.screen - .02
    line = lambda h: c.cowl + (head - c.cowl) * (h - c.hood[1]) / (c.roof - c.hood[1])  # noqa: E731
    rise = [(float(c.x(h, line(h))) + radius + .012, h, line(h) + .01) for h in (c.belt + .10, (c.belt + c.roof) / 2, c.roof - .06)]
    s = pipe([(x - .07, y, z), (x + radius + .004, y + .01, z - .01), (x + radius + .014, y + .05, z - .10), *rise, (rise[-1][0] - .01, top, head - .01)], radius)
    s += only(2, lambda: block((.012, .13, .15), (x + .002, y, z), .004, BLACK))
    s += only(1, lambda: sum((block((.05, .022, .05), (p[0] - radius * .6, p[1], p[2] - .01), .005, BLACK) for p in rise[1:]), Shape()))
    r = radius
    head_ = lathe([(0, 0), (r * 1.2, 0), (r * 1.8, .03), (r * 1.8, .12), (r * 1.2, .145), (0, .145)], by_level(16, 7, 5), 'y', material=BLACK, crease=45).solid().move(rise[-1][0] - .01, top - .01, head - .01)
    s += head_
    return s if side > 0 else mirror(s)


# By number: what a part is called, what makes it, its price, and how much it strengthens the vehicle.
FAMILIES = {
    'Front4': ('Winch bumper with bars', winch_bumper, 3600, .08), 'Front5': ('Tube bumper', tube_bumper, 1900, .05), 'Rear4': ('Steel bumper and spare wheel', spare_carrier, 2600, .05),
    'Top3': ('Expedition rack', expedition_rack, 3400, 0), 'Top4': ('Roof light bar', lamp_bar, 1800, 0), 'Mid11': ('Rock sliders', sliders, 1500, .04), 'Mid12': ('Snorkel', breather, 1300, 0),
    'FenderFlares6': ('Wide flares', wide_flares, 1400, 0), 'Hoods2': ('Bonnet with scoop', bonnet, 2200, 0),
}
ALL = 99        # the group of a part that takes the place of its whole category
# What each vehicle is offered: the group whose parts it replaces, and how its own differs.
KITS = {
    0: {'Front4': (0, {}), 'Front5': (0, {}), 'Rear4': (ALL, {}), 'Top3': (0, {}), 'Top4': (1, {}), 'Mid11': (0, {}), 'Mid12': (1, {}), 'FenderFlares6': (0, {}), 'Hoods2': (0, {'lid': False})},
    1: {'Front4': (0, {}), 'Front5': (0, {}), 'Rear4': (ALL, {}), 'Top4': (1, {'open_top': True}), 'Mid11': (1, {}), 'Hoods2': (0, {})},
    2: {'Front4': (0, {}), 'Front5': (0, {}), 'Rear4': (ALL, {}), 'Mid11': (1, {}), 'FenderFlares6': (0, {}), 'Hoods2': (0, {})},
    9: {'Front4': (0, {}), 'Front5': (0, {}), 'Rear4': (ALL, {}), 'Top4': (1, {'open_top': True}), 'Mid11': (0, {}), 'Hoods2': (0, {'lid': False})},
    10: {'Front4': (0, {}), 'Front5': (0, {}), 'Rear4': (ALL, {}), 'Top3': (0, {}), 'Top4': (1, {}), 'Mid11': (1, {}), 'Mid12': (2, {}), 'FenderFlares6': (0, {}), 'Hoods2': (0, {})},
    11: {'Front4': (0, {}), 'Front5': (0, {}), 'Rear4': (ALL, {}), 'Top3': (1, {}), 'Top4': (0, {}), 'Mid11': (0, {}), 'Mid12': (1, {}), 'FenderFlares6': (0, {}), 'Hoods2': (0, {})},
    30: {'Front4': (0, {}), 'Front5': (0, {}), 'Rear4': (ALL, {}), 'Top3': (1, {}), 'Top4': (0, {}), 'Mid11': (0, {}), 'Mid12': (1, {}), 'FenderFlares6': (0, {}), 'Hoods2': (0, {})},
    13: {'Front4': (0, {}), 'Front5': (0, {}), 'Rear4': (ALL, {}), 'Top3': (1, {'front': .64}), 'Top4': (0, {}), 'Mid11': (0, {}), 'Mid12': (1, {}), 'FenderFlares6': (0, {}), 'Hoods2': (0, {})},
}


def fitted(number):
    """The parts of all families that a vehicle is offered, by category and number. Further bodies of a model have none yet."""
    if not isinstance(number, int):
        return {}
    c = Car(number)
    return {name: FAMILIES[name][1](c, **how) for name, (_, how) in KITS.get(number, {}).items()}
