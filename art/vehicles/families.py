"""Families of parts to buy: each takes a vehicle's own measures, so that what it makes sits on that vehicle.

KITS says which vehicle is offered what, and how it differs there.
"""
import math
from functools import partial
from typing import Callable, NamedTuple
import numpy as np
import beds
import buggies
import cabs
import outfits as more
import outlines as bold
from cars import Car, lining, smooth
from details import hook, oblong, vents
from kit import block, only, outward, plate, square_lamp
from panels import both, by_level, mirror, panel, rounded
from dimensions import BODIES
from parts import BLACK, PAINT, STEEL, beam, flare, pipe, roof_height, roof_line, roof_load, room_before_wheels, spot
from shape import Shape, box, grid, lathe, loft, rod, tube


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
    s += both(spot(.052, .05, BLACK).move(half * .76, y + high * .12, z - .038)) if lamps else Shape()
    # Tread plate to stand on.
    s += only(1, lambda: both(box((inner * .52, .006, deep * .62), material='diamondPlate').move(inner * .66, y + high * .50 + .003, z - deep * .5)))
    s += both(block((.07, .11, .22), (c.rail[1], y, z - .20), .01, 'undercarriage'))
    top = (c.hood[0] + .02) if bars is None else bars
    foot, zt = y + high * .48, z - .07
    w = inner * .80
    hoops = pipe([(-w, foot, zt), (-w + .02, top - .03, zt + .01), (-w + .10, top, zt), (w - .10, top, zt), (w - .02, top - .03, zt + .01), (w, foot, zt)], .025)
    mid = foot + (top - foot) * .52
    hoops += pipe([(-w, mid, zt), (w, mid, zt)], .018, bend=False)
    # Side loops in front of the headlamps.
    face_ = lambda x: c.nose + .050 - c.nose_bow * (x / c.half) ** 2  # noqa: E731
    hoops += both(pipe([(w, top - .06, zt), (half * .84, top - .09, face_(half * .84)), (half * .91, mid, face_(half * .91)), (half * .82, foot - .015, c.nose + .045)], .021))
    return {'': s + only(1, lambda: both(block((.05, .012, .06), (w, foot + .006, zt), .004, BLACK))), '.Hoops': hoops}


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
    return s + both(only(2, lambda: block((.05, .03, .05), (half * .34, up + .035, z - .01), .005, BLACK)) + spot(.072, .06, BLACK).move(half * .34, up + .115, z + .01))


def spare_carrier(c):
    """A steel bumper with an arm that swings aside and carries the spare wheel."""
    y, half, z = c.wheel[1] + .10, c.half + .02, c.tail - .12
    end = z + min(.20, max(.11, c.axle[1] - c.spec.rear_tyre[0] * 1.06 - z - .03))
    s = beam([(-half, y + .02, end), (-half, y + .02, z + .10), (-half * .80, y, z), (half * .80, y, z), (half, y + .02, z + .10), (half, y + .02, end)], .15, .19, .02, BLACK)
    s += more.hangers(c, y, z + .24) + both(block((.07, .10, .26), (c.rail[1], y, z + .16), .01, 'undercarriage') + hook(0, 0, 0, 'redmain').turn('y', 180).move(half * .78, y - .03, z - .065)) + only(2, lambda: plate((-.25, y, z - .080), True))
    s += only(1, lambda: both(box((half * .58, .006, .10), material='diamondPlate').move(half * .40, y + .098, z)))
    x, centre, at = spare_place(c)
    at += .030
    # A post at the left corner carries the arm.
    px = -half * .74
    s += only(2, lambda: rod((px, y + .08, at), (px, y + .24, at), .036, by_level(12, 7, 5), material=BLACK))
    s += pipe([(px, y + .17, at), (x, y + .17, at), (half * .60, y + .17, at)], .026, bend=False) + pipe([(px, y + .22, at), (x - .10, centre - .02, at), (x, centre, at)], .022)
    s += block((.14, centre - y - .08, .035), (x, (centre + y) / 2 + .07, at - .012), .008, BLACK)
    s += outward(lathe([(.085, .024), (.085, 0), (0, 0)], by_level(16, 8, 5), 'z', material=BLACK, crease=40), (0, 0, 9)).move(x, centre, at - .030)
    return s + only(1, lambda: block((.10, .05, .06), (half * .60, y + .13, at), .008, STEEL))


def spare_place(c):
    """Where the spare wheel's hub sits on the arm."""
    return .18, c.wheel[1] + c.spec.rear_tyre[0] + .21, c.tail - .17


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


def lamp_bar(c, count=4, square=False, open_top=False, foot=None):
    """A tube over the windscreen with a row of lamps on it; where the top is open it stands on the windscreen's frame."""
    z, w = c.screen - .10, c.top - .10
    y = roof_height(c, z, z - .02) + .060
    low = float(roof_line(c, z - .08)) - .030
    edge = float(c.x(low, z - .08)) + .006
    if open_top:
        z, y, low, edge = c.screen + .03, c.roof + .055, c.roof - .10, c.half - .045
    if foot:
        edge, low, w = foot, c.roof - .03, foot
    s = pipe([(-edge, low, z - .08), (-edge + .01, y - .03, z - .03), (-w + .04, y, z), (w - .04, y, z), (edge - .01, y - .03, z - .03), (edge, low, z - .08)], .019)
    s += only(1, lambda: both(block((.026, .05, .09), (edge, low, z - .08), .006, BLACK)))
    for x in np.linspace(-w + .15, w - .15, count):
        s += (square_lamp(.17, .10, .06, BLACK) if square else spot(.080, .07, BLACK)).move(x, y + (.085 if square else .110), z + .035)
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


# --- what stands on its own, and where

def anchored(size):
    """The plate that something common to all trucks stands on."""
    return lambda c: only(2, lambda: box(size, bevel=by_level(.003, 0, 0), material=BLACK))


def on_roof(c, x, z):
    return tuple(float(v) for v in c.roof_top(np.array([(x, z)]))[0] - (0, .004, 0))


COVERED = {5: -1, 14: 1, 26: 1}     # who has a cover over the bed, and the side of the cab that has room for a whip


def whip_place(c):
    """The rear right corner of the bed, of an open tub, or of the roof's gutter, also where the bed is covered."""
    model = c.number if isinstance(c.number, int) else c.number[0]
    if c.bed and model not in COVERED or not OFFERS[model][1]:
        return c.half - .060, (c.bed[2] if c.bed else c.belt) + .006, c.tail + (.34 if c.bed else .12)
    z = max(c.back) + .12
    y = float(roof_line(c, z)) - .045
    return (float(c.x(y, z)) + .018) * COVERED.get(model, 1), y, z


class Family(NamedTuple):
    """What a kind of part is called, what makes it, points, kilograms, how much it strengthens the vehicle, and the group whose parts it replaces."""
    name: str
    build: Callable
    price: int
    weight: int = 0
    health: float = 0
    group: int = 0


ALL = 99        # the group of a part that takes the place of its whole category
LOAD, MAST, HORNS, PIPE, CRANE, AWNING, FLAG, LAMPS = range(10, 18)     # groups that no stock part belongs to
FAMILIES = {
    'Front4': Family('Winch bumper with bars', winch_bumper, 3600, 68, .08), 'Front5': Family('Tube bumper', tube_bumper, 1900, 34, .05), 'Front6': Family('Bull bar', more.bull_bar, 2200, 46, .06),
    'Rear4': Family('Steel bumper and spare wheel', spare_carrier, 2600, 72, .05, ALL), 'Rear5': Family('Tube rear bumper', more.tube_rear, 1300, 22, .04),
    'Top3': Family('Expedition rack', expedition_rack, 3400, 95, 0, LOAD), 'Top4': Family('Roof light bar', lamp_bar, 1800, 14), 'Top5': Family('Roof tent', more.roof_tent, 4200, 88, 0, LOAD),
    'Top6': Family('Surfboards', more.boards, 1600, 26, 0, LOAD), 'Top7': Family('Light mast', anchored((.24, .010, .20)), 3900, 24, 0, MAST), 'Top8': Family('Air horns', anchored((.26, .008, .40)), 900, 5, 0, HORNS),
    'Top11': Family('Camper', beds.camper, 9800, 240, 0, ALL),
    'Front7': Family('Ram', bold.ram, 3200, 120, .10), 'Front8': Family('Front apron', bold.air_dam, 1700, 9), 'Front9': Family('Nerf bar', bold.nerf_bar, 800, 6), 'Mid14': Family('Side skirts', bold.skirts, 1300, 12), 'Top22': Family('Rear wing', bold.rear_wing, 1500, 11, 0, LOAD),
    'Top19': Family('Canopy', bold.canopy, 3100, 62, 0, LOAD), 'Top20': Family('High roof', bold.high_roof, 3800, 70, 0, LOAD), 'Top21': Family('Hard top', bold.hard_top, 2900, 85, .05),
    'BodyArmor2': Family('War plates', bold.war_plates, 4200, 140, .14, ALL), 'Beds6': Family('Racing frame', bold.race_frame, 5800, -40, .04),
    'Top23': Family('Cage rack', buggies.cage_rack, 1400, 38, 0, LOAD), 'Top24': Family('Sprint wing', buggies.sprint_wing, 2200, 16, 0, LOAD), 'Mid15': Family('Flank plates', buggies.flank_plates, 900, 14, .05), 'Rear7': Family('Spare wheel on the tail', buggies.tail_spare, 1100, 34, 0, 1),
    'FenderFlares8': Family('Pontoon wings', bold.pontoons, 2600, 24), 'Fascia12': Family('Front with old grille', bold.old_face, 2300, 6, 0, ALL), 'Hoods5': Family('Hot rod bonnet', bold.hot_rod_hood, 2400, 8),
    'Mid9': Family('Whip flag', anchored((.06, .012, .06)), 400, 1, 0, FLAG), 'Mid10': Family('Awning', more.awning, 1100, 16, 0, AWNING), 'Mid11': Family('Rock sliders', sliders, 1500, 44, .04),
    'Mid12': Family('Snorkel', breather, 1300, 5, 0, PIPE), 'Mid13': Family('Crane', anchored((.26, .010, .26)), 5200, 86, 0, CRANE),
    'Fascia10': Family('Front with round lamps', more.face, 1900, 0, 0, ALL), 'Fascia11': Family('Desert racer front', partial(more.face, kind='desert'), 2600, 0, 0, ALL), 'Headlights5': Family('Search lamps', more.pillar_lamps, 700, 4, 0, LAMPS),
    'Hoods2': Family('Bonnet with scoop', bonnet, 2200, 4), 'Hoods3': Family('Louvred bonnet', more.louvred, 1700, -3), 'Hoods4': Family('Cut-out bonnet', more.cut_out, 1500, -5),
    'FenderFlares6': Family('Wide flares', wide_flares, 1400, 9), 'FenderFlares7': Family('Box flares', more.box_flares, 2400, 12),
    'Beds3': Family('Service bed', beds.lockers, 5200, 130, .05), 'Beds4': Family('Tipping bed', beds.tipper, 6400, 150, .05), 'Beds5': Family('Long stake bed', beds.stake_bed, 5600, 90, .03),
    'BodyArmor0': Family('Door armour', more.armour, 2800, 75, .10), 'BodyArmor1': Family('Window bars', more.guards, 1200, 15, .04, 1), 'Cages5': Family('Outer cage', more.outer_cage, 3200, 58, .12, ALL), 'Cages6': Family('Roll cage', more.roll_cage, 2100, 34, .10, ALL),
    'Cages7': Family('Round cab', cabs.round_cab, 4600, 20, 0, ALL), 'Cages8': Family('Expedition cab', cabs.box_cab, 5400, 60, .04, ALL), 'Cages9': Family('Open cab', cabs.open_cab, 3300, -90, .06, ALL), 'Cages10': Family('Armoured cab', cabs.armoured_cab, 6200, 210, .16, ALL),
    'WindowTint0': Family('Dark windows', more.tint, 600), 'Exhaust4': Family('Chimneys', more.stacks, 1900, 18, 0, ALL), 'Exhaust5': Family('Side pipes', more.side_pipes, 1700, 10, 0, ALL),
}
# Models that many parts share: the file, where it stands, and how it is turned there, in degrees.
COMMON = {
    'Top7': ('Common/LightMast', lambda c: on_roof(c, -.30, c.screen - .26), (0, 0, 0)), 'Top8': ('Common/AirHorns', lambda c: on_roof(c, .30, c.screen - .42), (0, 0, 0)),
    'Mid9': ('Whip', whip_place, (-7, 0, 0)), 'Mid13': ('Common/Crane', lambda c: (.25 + (.12 if c.number == 17 else 0) - c.half, c.bed[1] + .030, c.tail + .28), (0, 180, 0)),
}
# Where a light bar fits on.
BARS = {
    'Front4': lambda c, how: (0, (how.get('bars') or c.hood[0] + .02) + .065, c.nose + .06), 'Front6': lambda c, how: (0, c.hood[0] + .135, c.nose + how.get('out', .13) + .015),
    'Top23': lambda c, how: (0, buggies.FRAMES[c.number][0][0] + .165, buggies.FRAMES[c.number][0][1] - .03),
    'Top3': lambda c, how: (0, c.roof + .20, c.bed[0] - .08) if c.bed else (0, roof_height(c, c.screen - .34, c.back[0] + .10) + .235, c.screen - how.get('front', .34) - .02),
}
HOOPED = ('Front4', 'Front6')
# What a part takes off, if the vehicle has it, and keeps off while it is on. Of two, the one without which a hole would be left names the other: a bed names the canopy.
OVER_BED = ('Top11', 'Top19', 'Top22', 'Top3', 'Top5', 'Top6', 'Mid9', 'Mid13')
EXCLUDES = {
    # Wide flares would stand up beside a flat deck.
    'Beds1': (*OVER_BED, 'Exhaust4', 'Cages5', 'FenderFlares6', 'FenderFlares7', 'FenderFlares8'), 'Beds3': OVER_BED, 'Beds4': (*OVER_BED, 'Exhaust4', 'Cages5', 'FenderFlares6', 'FenderFlares7', 'FenderFlares8'),
    # Flares stay where the wheels no longer are.
    'Beds5': (*OVER_BED, 'Exhaust4', 'Cages5', *(f'FenderFlares{n}' for n in (0, 3, 6, 7, 8, 12, 44, 45))),
    'Top11': ('Exhaust4', 'Cages5', 'Mid9', 'Mid12', 'Mid13'), 'Top6': ('Top4', 'Top7', 'Top8', 'Top9', 'Top14', 'Top18'), 'Top7': ('Top9', 'Top14'), 'Top8': ('Top9', 'Top14'),
    'Top19': ('Exhaust4', 'Cages5', 'Mid9', 'Mid13'), 'Top20': ('Top4', 'Top7', 'Top8', 'Top9', 'Top14', 'Top17', 'Top18', 'Cages5', 'Mid9', 'Mid12'), 'Top21': ('Top4',),
    'Beds6': (*OVER_BED, 'Exhaust4', 'Cages5', 'FenderFlares0', 'FenderFlares6', 'FenderFlares8'), 'Mid14': ('Exhaust5',), 'FenderFlares8': ('FenderFlares1', 'FenderFlares3', 'FenderFlares4', 'FenderFlares44', 'FenderFlares45', 'Mid0', 'Mid3', 'Mid6', 'Mid11', 'Mid14', 'Exhaust5'),
    # Its grille stands where bars would be.
    'Fascia12': ('Front1', 'Front4', 'Front5', 'Front6', 'Front7', 'Front8'),
    'Cages5': ('Top3', 'Top5', 'Top6', 'Mid12'), 'Exhaust4': ('Top3', 'Top5'), 'Exhaust5': ('Mid11',),
}
ON_ROOF = ('Top7', 'Top8', 'Top9', 'Top14')      # what a rack or a tent covers where there is no bed for it to stand on
# What sits at either end, and what along the flanks, of bodies that may differ in their cabs.
AT_FRONT = ('Front4', 'Front5', 'Front6', 'Front7', 'Front8', 'Front9', 'Fascia10', 'Fascia11', 'Fascia12', 'Hoods5', 'Headlights5', 'Hoods2', 'Hoods3', 'Hoods4')
OTHER_FACES = ((26, 6),)
AT_REAR = ('Rear4', 'Rear5')
ALONG = ('FenderFlares6', 'FenderFlares7', 'FenderFlares8', 'Mid11', 'Mid14', 'Exhaust5')
NEEDS_BED = ('Top19', 'Beds6', 'Top11', 'Mid13', 'Beds3', 'Beds4', 'Beds5', 'Exhaust4')
OPEN_ONLY = ('Cages6', 'Top21')
UNLESS_BED = ('Mid10', 'Top20')
OF_TUBES = ('Top23', 'Top24', 'Mid15', 'Rear7')
NEEDS_ROOF = ('Top20', 'Top22', 'BodyArmor2', 'Fascia12', 'Top3', 'Top5', 'Top6', 'Top7', 'Top8', 'Mid9', 'Mid10', 'Mid12', 'Fascia10', 'Fascia11', 'FenderFlares6', 'FenderFlares7', 'BodyArmor0', 'BodyArmor1', 'Cages5', 'WindowTint0', 'Exhaust5')


def offer(without='', closed=True, **how):
    return without.split(), closed, how


def pick(names, **how):
    """Some parts only; those of `roof` take the place of a rack that the vehicle has."""
    chosen = names.split()
    roof = {n: {'group': 0} for n in how.pop('roof', '').split()}
    return [n for n in FAMILIES if n not in chosen and n not in roof and n not in how], True, roof | how


# What doesn't suit a vehicle, whether it has a closed roof, and how its own parts differ: `group` is the one whose parts it replaces there.
OFFERS = {
    0: offer(Cages7={'roof': cabs.WHITE}, BodyArmor1={'windows': ((-.50, -1.5),)}),
    1: offer(closed=False, **{f'Fascia{n}': {'top': .965, 'wide': .555} for n in (10, 11, 12)}, Top4={'open_top': True, 'group': 1}, Headlights5={'open_top': True}, Exhaust5={}, Mid9={}, FenderFlares7={'front': False, 'group': 1}, FenderFlares8={'group': ALL}),
    2: offer('Mid12 Top3', Rear5={'group': ALL}, BodyArmor1={'windows': ((-.50, -1.06), (-1.16, -1.78))}, **{n: {'group': 0} for n in ('Top5', 'Top6', 'Top7', 'Top8', 'Top20', 'Top22')}),
    9: offer('Cages6', False, Top4={'open_top': True, 'group': 1}, Headlights5={'open_top': True}, Exhaust5={}, BodyArmor0={}, Mid9={}, Fascia10={'top': 1.056, 'wide': .585}, Fascia11={'top': 1.056, 'wide': .585}, Fascia12={'top': 1.056, 'wide': .585}, FenderFlares6={'front': False, 'group': 1}, FenderFlares7={'front': False, 'group': 1}, FenderFlares8={'group': ALL}),
    10: offer(Cages7={'roof': cabs.WHITE}, Mid11={'group': 1}, Mid14={'group': 1}),
    11: offer(),
    13: offer(Cages7={'wood': True}, Top3={'front': .64}, BodyArmor1={'windows': ((-1.08, -2.03),)}),
    30: offer(Cages8={'roof': cabs.PAINT}),
    3: pick('Front6 Rear5 Top4 Top7 Top8 Mid9 Mid13 BodyArmor1 WindowTint0'),
    4: pick('Front8 Mid14 Rear4 Front4 Front6 Rear5 Hoods3 Fascia11 FenderFlares7 WindowTint0 Mid9', roof='Top5 Top6'),
    5: pick('Front7 Hoods4 Mid9 Front4 Front6 Hoods2 Hoods3 Top4 Top7 Top8 BodyArmor1 WindowTint0'),
    6: pick('Front7 Rear4 Front6 Rear5 Top4 Top7 Top8 Mid9 BodyArmor0 Headlights5', Front6={'out': .42, 'y': 1.09}, Front7={'out': .34}),
    7: pick('Front7 BodyArmor2 Hoods4 Front4 Front6 Rear4 Hoods2 Hoods3 FenderFlares7 BodyArmor0 WindowTint0 Mid9', roof='Top5 Top6'),
    8: pick('Top20 Front4 Front6 Hoods2 Hoods3 Mid12 FenderFlares7 WindowTint0 Mid9', Top20={'group': 0}, roof='Top5 Top6'),
    12: pick('Front8 Mid14 Top22 Front5 Front6 Hoods2 Hoods3 Hoods4 FenderFlares7 Headlights5 Top5 Top6 Mid9 WindowTint0'),
    14: pick('Mid9 Front4 Front6 Rear4 Fascia10 Fascia11 Hoods2 Hoods3 Hoods4 FenderFlares7 WindowTint0', Top4={'group': 1}),
    15: pick('Front5 Rear5 Hoods2 Hoods3 Headlights5 BodyArmor0 BodyArmor1 WindowTint0', Rear5={'shield': False}),
    16: pick('Top19 Beds6 Front8 Mid14 Front4 Front6 Fascia10 Fascia11 Hoods2 Hoods4 Top3 Top11 Beds3 Beds4 Beds5 Exhaust4 Mid9 WindowTint0'),
    17: pick('Top19 Rear4 Front4 Front6 Rear5 Hoods2 Hoods3 Headlights5 Top11 Mid9 Mid13 WindowTint0', Top19={'group': 0}, roof='Top6'),
    18: pick('Front5 Rear5 Headlights5 Top23 Top24 Mid15 Rear7', Top4={'foot': .49}),
    19: pick('Mid9 Mid10 Headlights5 BodyArmor1 WindowTint0', roof='Top3 Top4 Top5 Top6 Top8'),
    20: pick('Front4 Front6 Fascia10 Fascia11 Hoods2 Hoods3 Top4 Top8 Mid12 Beds4 Mid9 BodyArmor1 WindowTint0'),
    21: pick('Front8 Mid14 Hoods4 Rear4 Front4 Front6 FenderFlares7 BodyArmor0 Headlights5 Mid9 Mid13 WindowTint0', roof='Top3 Top5 Top6'),
    22: pick('Top20 Mid14 Front4 Front5 Front6 Hoods2 Hoods3 Headlights5 FenderFlares7 Top8 Mid9 BodyArmor1 WindowTint0'),
    23: pick('Top19 Front8 Mid14 Front5 Hoods2 Hoods3 Hoods4 FenderFlares7 Headlights5 Top6 Mid9 WindowTint0'),
    24: pick('Front5 Rear5 Top23 Top24 Mid15 Rear7'),
    25: pick('Top8 Mid9 Headlights5 BodyArmor1 WindowTint0', roof='Top5 Top6'),
    26: pick('Mid9 Front4 Front6 Fascia10 Fascia11 Hoods2 Hoods3 Top4 Top8 Mid12 Beds3 Beds4 Beds5 WindowTint0'),
    27: pick('Mid9 Front4 Fascia10 Fascia11 Hoods2 Hoods3 FenderFlares7 BodyArmor0 BodyArmor1 WindowTint0'),
    28: pick('Top19 Front4 Front6 Rear5 Hoods2 Hoods3 Top4 Top8 Mid9 Mid13 Beds3 Beds4 WindowTint0'),
    29: pick('Top20 Front8 Mid14 Rear4 Front4 Front5 Rear5 Fascia11 Hoods3 FenderFlares7 Top3 Top5 Top6 Mid10 WindowTint0'),
}
KITS = {}       # by vehicle: what it is offered, and how that differs


def enter():
    """Works out the kits once all vehicles are known."""
    import stock
    for number, (without, closed, how) in OFFERS.items():
        own = stock.NAMES[number]
        if 'BodyArmor1' in how:
            how = {'BodyArmor2': how['BodyArmor1'], **how}
        if 'Hoods0' not in own:
            # The bonnet belongs to the body: parts only lie on it.
            how = {'Hoods2': {'lid': False}, 'Hoods3': {'lid': False}, **how}
            without = [*without, 'Hoods4']
        if 'Fascia0' not in own:
            without = [*without, 'Fascia10', 'Fascia11', 'Fascia12']
        has_bed = BODIES[number]['bed'] is not None
        without = [*without, *(name for name in cabs.KINDS if int(name[5:]) not in cabs.OFFERED.get(number, ()))]
        unfit = {*without, *(() if number in buggies.FRAMES else OF_TUBES), *(() if has_bed else NEEDS_BED), *(OPEN_ONLY if closed else NEEDS_ROOF), *(UNLESS_BED if has_bed else ())}
        KITS[number] = {name: how.get(name, {}) for name in FAMILIES if name not in unfit or name in how and name not in without}


def shaped(number):
    """The car as its own builder has it: some bonnets narrow on towards the radiator."""
    import stock
    return getattr(stock.OWN.get(number if isinstance(number, int) else number[0]), 'shaped', Car)(number)


def fitted(number):
    """The parts of all families that a vehicle is offered, by category and number; other bodies wear those of the first one that fit them too."""
    model, out = (number, {}) if isinstance(number, int) else (number[0], {name: s for name, s in fitted(number[0]).items() if name.split('.')[0] in shared(number)})
    c = shaped(number)
    for name, how in KITS.get(model, {}).items():
        if number != model and name not in ANEW.get(number, ()):
            continue
        made = FAMILIES[name].build(c, **{k: v for k, v in how.items() if k != 'group'})
        out |= {name + piece: s for piece, s in made.items()} if isinstance(made, dict) else {name: made}
        if name in COMMON:
            out[name] = made.move(*COMMON[name][1](c))
    return out


def shared(key):
    """What fits another body too: all that sits at an end that looks the same from its axle on. On another wheelbase the game moves it there."""
    a, b = Car(key[0]), Car(key)
    ahead = lambda c: (c.nose - c.axle[0], c.cowl - c.axle[0], *c.hood, c.half, c.sill, c.arch[0])  # noqa: E731
    behind = lambda c: (c.tail - c.axle[1], c.half, c.wheel[1])  # noqa: E731
    near = lambda f: np.allclose(f(a), f(b), atol=.002)  # noqa: E731
    out = [*(AT_FRONT if near(ahead) and key not in OTHER_FACES else ()), *(AT_REAR if near(behind) else ())]
    return out + [*ALONG] if near(ahead) and near(behind) and a.spec.base == b.spec.base and a.arch == b.arch else out


# What the game bends to the measures of another body, if both have a bed or neither has.
BENT = ('Top3', 'Top4', 'Top5', 'Top6', 'Top7', 'Top8', 'Top11', 'Top19', 'Top20', 'Top22', 'Mid9', 'Mid10', 'Mid12', 'Mid13', 'Exhaust4', 'Cages5', 'BodyArmor0', 'BodyArmor2')
# What is made anew for other bodies, as it has wheel openings or panes in it, or stands on what the first one lacks.
BEDS, PANES, ROOFS = ('Beds3', 'Beds4', 'Beds5', 'Beds6'), ('WindowTint0', 'BodyArmor1'), ('Top3', 'Top4', 'Top5', 'Top6', 'WindowTint0')
ANEW = {**{key: (*BEDS, *PANES) for key in ((11, 1), (11, 2), (30, 1), (30, 2))}, **{key: PANES for key in ((11, 3), (30, 3), (30, 4), (30, 5), (13, 1))}, (11, 4): ROOFS, (30, 6): ROOFS, (13, 2): ('Top3', 'Top4', 'Top5', 'Cages5', 'WindowTint0')}
# Bodies that wear the parts of an earlier one where they have none of their own.
LIKE = {(11, 2): 1, (14, 5): 4, (20, 7): 5, (27, 3): 2, (28, 4): 2, (30, 4): 1, (30, 5): 2, (30, 6): 2}


def measures(key):
    """The text that says where a body ends and bends."""
    c = Car(key)
    out = [f'[{0 if isinstance(key, int) else key[1]}]', 'along = ' + ' '.join(f'{z:.4g}' for z in (c.tail, min(c.back), max(c.back), c.screen, c.cowl, c.nose)),
           f'up = 0 {c.belt:.4g} {c.roof:.4g}', f'top = {c.top:.4g}']
    return '\n'.join([*out, *([f'bed = {c.bed[0]:.4g}'] if c.bed else ()), *([f'like = {LIKE[key]}'] if key in LIKE else ())])


def bends_to(number, name, fits):
    """The bodies that a part is bent to."""
    others = [key for key in BODIES if not isinstance(key, int) and key[0] == number and key[1] not in fits]
    if name in BEDS:
        return [key[1] for key in others if BODIES[key]['bed'] == BODIES[number]['bed']]
    return [key[1] for key in others if name in BENT and (BODIES[key]['bed'] is None) == (BODIES[number]['bed'] is None)]


def group(number, name):
    return KITS[number][name].get('group', FAMILIES[name].group)


def excludes(number, name):
    """What this vehicle has of what can't be worn beside a part."""
    import stock
    if name in cabs.KINDS:
        return [n for n in cabs.excludes(number) if n in stock.NAMES[number]]
    roof = ON_ROOF if name in ('Top3', 'Top5') and BODIES[number]['bed'] is None else ()
    return [n for n in (*EXCLUDES.get(name, ()), *roof) if n in stock.NAMES[number]]


def stands_on_bed(number, name):
    """Whether a part would hang in the air without the vehicle's own bed."""
    return BODIES[number]['bed'] is not None and name in (*OVER_BED, 'Exhaust4') and not (name == 'Mid9' and number in COVERED)


def joints(number, name):
    """Where the pieces of a part turn, by name."""
    return {'Tub': beds.tipper_pivot(Car(number))} if name == 'Beds4' else {}


def first_off(name, piece):
    """The text of a part that comes off only once a piece of it has."""
    return [f'# The {piece.lower()} {"break" if piece[-1] == "s" else "breaks"} off first.', '[.]', 'Attachment.breakable = false', '', f'[{name}/{piece}]', 'Attachment.breakable = true', 'Attachment.nextToBreak = .', '']


def hinges(number, name, shape):
    """Where a bonnet or tailgate keeps hanging when it comes loose: places by name, and the text that marks them."""
    if not name.startswith(('Hoods', 'Tailgate')):
        return {}, ''
    low, high = shape.p.min(0), shape.p.max(0)
    # Bonnets turn at the windscreen, tailgates at their foot; a cab-over's flap and the lids of what has its engine behind turn at their upper edge.
    model = number if isinstance(number, int) else number[0]
    above = model == 3 or model == 15 and name.startswith('Tailgate')
    y, z = (high[1], low[2]) if name.startswith('Hoods') or above else (low[1], (low[2] + high[2]) / 2)
    places = {f'Hinge{hand}': (float(x), float(y), float(z)) for hand, x in (('L', low[0] * .92), ('R', high[0] * .92))}
    return places, '\n'.join(line for place in places for line in (f'[{name}/{place}]', 'HingeAnchorRef = true', ''))


def beside(number, name):
    """Empty objects that a part needs by name, and the text beside it."""
    places, text = {}, []
    if (number, name) == (23, 'Top0'):
        # Its roof spoiler works.
        return {'Wing': (0, 1.43, -.42)}, '[Top0/Wing]\nWing.area = 0.6\nWing.dragCoefficient = 0.12\nWing.angleOfAttack = 6'
    if (number, name) == (2, 'Hoods0'):
        return {}, '\n'.join(first_off(name, 'Wheel'))
    model = number if isinstance(number, int) else number[0]
    if name not in KITS.get(model, {}):
        return places, ''
    c, how = Car(number), KITS[model][name]
    if name in COMMON:
        path, place, turn = COMMON[name]
        text += ['[.]', 'TransformContainer.count = 1', 'TransformContainer.positions = {:.4g} {:.4g} {:.4g}'.format(*place(c)), 'TransformContainer.rotations = {} {} {}'.format(*turn), f'CommonModel.path = Vehicles/{path}', '']
    if name in BARS:
        places['LightBar'] = BARS[name](c, how)
        text += ['# A light bar fits on it.', f'[{name}/LightBar]', 'LightManager.currentLight = -1', '']
    if name == 'Rear4':
        places['Spare'] = spare_place(c)
        text += ['[Rear4/Spare]', 'SpareTireLocation = true', '']
    if name in HOOPED:
        text += first_off(name, 'Hoops')
    if name == 'Hoods4':
        text += [f'[{name}]', 'EngineOpening = true', '']
    if name.startswith('Exhaust'):
        ends = more.pipe_ends(c, name)
        text += ['[.]', 'Attachment.breakable = true', 'Attachment.pipeEnds = ' + ', '.join(f'{sign * x:.3g} {y:.3g} {z:.3g} 180' for sign in (-1, 1) for x, y, z in (ends,)), '']
    if name in cabs.KINDS:
        text += ['[.]', f"OtherCab.isOpen = {'true' if name == 'Cages9' else 'false'}", '']
    if name == 'Beds5':
        places['RearAxle'] = (0, c.wheel[1], c.axle[1] - beds.stretch(c))
        text += ['# The rear axle goes back to here.', '[Beds5/RearAxle]', 'StretchMarker = true', '']
    if name == 'Beds4':
        text += beds.TIPPER.split('\n')
    return places, '\n'.join(text).strip()
