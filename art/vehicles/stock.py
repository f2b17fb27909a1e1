"""The bolt-on parts of each vehicle by category and number, and the list the game reads about them."""
import numpy as np
import families
from parts import *  # noqa: F403
from parts import (BLACK, DARK, PAINT, STEEL, bag, beam, bed_load, bracket, can, carrier, case, crate, flap, flare, front_bumper, fuel, guard, inner_wing, rack, rear_bumper, roll, roof_load, shell, steps, strap, tailpipe, toolbox, visor, wing)
from cars import BODIES, Car, lining, smooth
from kit import block, only, outward, round_lamp, square_lamp
from panels import Detail, both, by_level, mirror, panel, rounded
from shape import Shape, bar, box, grid, lathe, loft, rod, tube
from stowage import afloat, basket


def taz():
    c = Car(0)
    return {'Front0': front_bumper(c, .47, .15, material=DARK, bow=.05, back=.09, lamps=.045), 'Rear0': rear_bumper(c, .50, .14, out=.10, material=DARK, step=False) + bracket(c, c.tail - .045, 1.0),
            'FenderFlares0': both(flare(c, 0, .055, .060, cover=True) + flare(c, 1, .055, .070, cover=True)), 'FenderFlares4': flap(c, 0, .20, .20) + flap(c, 1, .20, .22)}


def hopper():
    c = Car(1)
    w, y = c.half, c.roof - .02
    path = [(1.57, .66), (1.53, .82), (1.42, .86), (.66, .86), (.52, .80), (.42, .58)]
    front = both(wing(path, .43, w + .035, .05) + inner_wing(c, path, float(c.hood_edge(1.0)) + .008, .78))
    front += both(only(2, lambda: panel(rounded([(.43, .56), (w + .02, .56), (w + .02, .80), (.43, .82)], .02), lambda uv: np.column_stack([uv, np.full(len(uv), .44)]), (0, 0, 1), (), PAINT, .004, .03, .3)))
    rear = both(flare(c, 1, .03, .025, PAINT, .015))
    hoops = sum((tube(smooth([(-w + .05, c.belt, z), (-w + .07, y - .10, z + .02), (-w + .22, y, z + .02), (w - .22, y, z + .02), (w - .07, y - .10, z + .02), (w - .05, c.belt, z)]), .018, by_level(8, 5, 3), material=PAINT)
                 for z in (-.62, c.tail + .06)), Shape())
    n = by_level(12, 6, 3)
    rows = []
    for z in np.linspace(c.cowl - .14, c.tail + .04, n):
        dip = .03 * abs(np.sin((z - .25) * 3.3))
        rows.append([(x, yy - dip * (yy > 1.5), z) for x, yy in ((w - .02, c.belt + .34), (w - .05, y - .10), (w - .10, y - .01), (w - .22, y + .02), (0, y + .035), (-w + .22, y + .02), (-w + .10, y - .01), (-w + .05, y - .10), (-w + .02, c.belt + .34))])
    cloth = outward(grid(np.array(rows), material='canvas', crease=60), (0, 1.2, -.5))
    cloth = lining(cloth, .008, 'canvas') + sum((tube(np.array(r), .010, by_level(6, 4, 3), material='canvas') for r in (rows[0], rows[-1], [q[0] for q in rows], [q[-1] for q in rows])), Shape())
    tools = rod((w + .03, .74, .18), (w + .03, .74, -.62), .016, 7, material='PropPaleWood') + box((.02, .17, .20), bevel=by_level(.006, 0, 0), material=BLACK).move(w + .03, .74, .26)
    tools += only(1, lambda: sum((box((.05, .05, .03), material=BLACK).move(w + .02, .74, z) for z in (.08, -.45)), Shape()))
    back = both(beam(np.array([(.36, .54, c.tail - .07), (.55, .54, c.tail - .07), (w, .54, c.tail - .04)]), .07, .12, .015, PAINT)) + bracket(c, c.tail - .05, .985, .33) + can(-.42, .80, c.tail - .13)
    return {'Front0': front_bumper(c, .52, .13, half=.70, out=.08, material=PAINT, back=.0, bow=0, slot=False), 'Rear0': back, 'Top0': hoops + cloth, 'Mid4': mirror(tools),
            'FenderFlares0': front, 'FenderFlares2': rear}


def hauler():
    c = Car(5)
    steel = front_bumper(c, .86, .24, half=1.10, out=.13, material=PAINT, back=.05, bow=0, slot=False, wide=.10) + guard(c, .94, 1.52, .62, .20, .026, PAINT, lamps=False)
    heavy = front_bumper(c, .86, .30, half=1.12, out=.16, material=BLACK, back=.08, bow=.02, wide=.16, lamps=.06) + guard(c, .96, 1.66, .86, .24, .036, BLACK)
    # Two treads hang on straps from the cab's floor.
    side = sum((box((wide, .035, .44), bevel=by_level(.008, 0, 0), material=BLACK).move(x, y, .50) + only(1, lambda: box((wide - .05, .006, .38), material='diamondPlate').move(x, y + .019, .50))
                for x, y, wide in ((c.half - .03, .52, .22), (c.half - .07, .80, .26))), Shape())
    side = both(side + only(2, lambda: sum((strap([(c.half - .20, 1.04, z), (c.half - .17, .80, z), (c.half - .10, .52, z)]) + strap([(c.half - .02, 1.00, z), (c.half + .04, .80, z), (c.half + .06, .52, z)])
                                            for z in (.295, .705)), Shape())))
    x0 = float(c.hood_edge(1.5)) - .02
    z = c.axle[0]
    front = wing([(2.70, 1.00), (2.69, 1.33), (2.60, 1.385), (z - .52, 1.385), (z - .70, 1.34), (z - .86, 1.02)], x0, 1.15, .045, PAINT)
    front += panel(rounded([(x0, .98), (1.13, .98), (1.13, 1.375), (x0, 1.375)], .05), lambda uv: np.column_stack([uv, np.full(len(uv), 2.705)]), (0, 0, 1), (), PAINT, .008, .03, .2)
    z = c.axle[1]
    wings = both(front + wing([(z + .82, 1.0), (z + .64, 1.26), (z + .40, 1.34), (z - .40, 1.34), (z - .64, 1.26), (z - .82, .95)], .74, 1.13, .03, 'black2s'))
    return {'Front13': steel, 'Front0': heavy, 'Mid3': side, 'FenderFlares0': wings + flap(c, 1, .34, .36)}


def mammoth():
    c = Car(7)
    x = c.half * .86
    snorkel = tube(smooth([(x - .05, 1.08, c.cowl + .42), (x + .16, 1.16, c.cowl + .30), (x + .09, 1.34, c.cowl + .02), (x - .06, c.roof - .02, c.screen + .03), (x - .08, c.roof + .12, c.screen - .02)]), .042, by_level(10, 6, 4), material=BLACK)
    snorkel += lathe([(0, 0), (.055, 0), (.085, .03), (.085, .11), (.05, .14), (0, .14)], by_level(16, 8, 5), 'y', material=BLACK, crease=45).solid().move(x - .08, c.roof + .11, c.screen - .02)
    # What stays on the rack at all times: fuel, and an awning rolled up along its side.
    y = c.roof + c.roof_crown + .045
    trip = sum((fuel((0, -.2, 0), paint).turn('x', 90).move(-c.top + .21, y + .085, c.back[0] + z) for paint, z in (('redmain', .28), (PAINT, .80))), Shape())
    trip += roll(1.72, .075, (c.top + .065, y - .01, (c.screen + c.back[0]) / 2 - .06), BLACK, 'z')
    cage = both(tube(smooth([(c.x(1.27, .9) + .05, 1.24, .98), (c.x(c.roof - .05, c.screen) + .05, c.roof + .02, c.screen - .06), (c.x(c.roof - .05, -1) + .05, c.roof + .04, -1.06), (c.x(1.3, -2.1) + .04, 1.30, -2.16)]), .026, by_level(9, 5, 4), material=BLACK))
    return {'Front0': front_bumper(c, .70, .22, out=.12, material=DARK, bow=.0, back=.10, wide=.12, slot=True) + guard(c, .80, 1.02, .46, .17, .024, BLACK, lamps=False, cross=False),
            'Rear0': rear_bumper(c, .68, .20, material=DARK), 'Top16': rack(c, c.screen - .14, c.back[0] - .02) + trip, 'Mid3': steps(c, .57, .04, DARK, .03), 'Mid8': snorkel,
            'Cages0': cage, 'Exhaust0': tailpipe(c, True, .038, 'RoughMetal')}


def two_fiddy(number=11):
    c = Car(number)
    y = c.roof + .035
    marks = sum((box((.075, .028, .05), bevel=by_level(.010, 0, 0), material='lightSetB turn').move(x, y - .036 * (x / .7) ** 2, c.screen - .10) for x in (-.56, -.24, 0, .24, .56)), Shape())
    return {'Front0': front_bumper(c, .52, .18, material=STEEL, bow=.03, lamps=None), 'Front1': front_bumper(c, .54, .24, out=.14, material=BLACK, wide=.15, lamps=.055) + guard(c, .62, 1.08, .50, .20),
            'Rear0': rear_bumper(c, .55, .18, material=STEEL), 'Mid5': steps(c, None, .034, STEEL), 'Top18': marks, 'Top14': carrier(c), 'Top17': visor(c), 'FenderFlares0': both(flare(c, 0, .016, .014, STEEL, .010) + flare(c, 1, .016, .014, STEEL, .010)),
            'FenderFlares44': flap(c, 0) + flap(c, 1), 'Exhaust0': tailpipe(c)}


def roach(number=15):
    return roach_parts(number) if number == 15 else {}


def roach_parts(number):
    c = Car(number)
    # Flat wings with bevelled ends and a deep edge.
    f = wing([(1.72, .61), (1.60, .83), (1.46, .90), (.96, .90), (.76, .75), (.68, .50)], .56, .925, .055, edge=.015)
    r = wing([(-.62, .50), (-.72, .80), (-.90, .965), (-1.46, .965), (-1.64, .85), (-1.72, .66)], .54, .955, .070, edge=.015)
    front = tube(smooth([(-.34, .38, 1.62), (-.50, .44, 1.90), (-.44, .47, 1.98), (.44, .47, 1.98), (.50, .44, 1.90), (.34, .38, 1.62)]), .028, by_level(10, 6, 4), material=BLACK)
    front += only(2, lambda: panel(rounded([(-.20, .30), (.20, .30), (.34, .46), (-.34, .46)], .03), lambda uv: np.column_stack([uv, 1.97 - (.46 - uv[:, 1]) * 1.1]), (0, 0, 1), (), 'RoughMetal', .004, .02, .3))
    rear = both(tube(smooth([(.36, .44, -1.2), (.46, .46, -1.84), (.46, .62, -1.90), (.46, .64, -1.62)]), .022, by_level(9, 5, 4), material=BLACK))
    rear += tube([(-.47, .60, -1.90), (.47, .60, -1.90)], .026, by_level(9, 5, 4), material=BLACK)
    # The cage runs from the roof straight down to the tail.
    top = c.roof + .05
    hoop = both(tube(smooth([(.70, .44, .70), (.70, .96, .86), (.59, top, c.screen - .02), (.59, top, c.back[0] + .04), (.58, 1.0, -1.50), (.52, .70, -1.68)]), .024, by_level(9, 5, 4), material=BLACK))
    hoop += sum((tube([(-.59, top, z), (.59, top, z)], .020, by_level(8, 5, 3), material=BLACK) for z in (c.screen - .04, c.back[0] + .06)), Shape())
    hoop += block((1.02, .07, .07), (0, top + .055, c.screen - .04), .012, BLACK) + both(square_lamp(.46, .045, .03, BLACK).move(.245, top + .055, c.screen + .002))
    stinger = both(sum((tube(smooth([(.32, .50, c.tail + .22 + dz), (.40, .42, c.tail + .1), (.20, .39, c.tail - .02), (.06, .42, c.tail - .06)]), .02, by_level(8, 5, 3), material='RoughMetal') for dz in (-.08, .08)), Shape()))
    stinger += block((.34, .13, .12), (0, .43, c.tail - .10), .03, STEEL) + both(tube([(.09, .43, c.tail - .14), (.09, .43, c.tail - .22)], .030, by_level(10, 6, 4), material=STEEL))
    return {'FenderFlares0': both(f), 'FenderFlares2': both(r), 'Mid3': both(tube(smooth([(.60, .36, .66), (.82, .34, .54), (.82, .34, -.50), (.60, .36, -.62)]), .028, by_level(10, 6, 4), material=BLACK)),
            'Cages0': hoop, 'Cages1': front, 'Cages2': rear, 'Exhaust1': stinger}


def dominion():
    c = Car(16)
    wide = both(flare(c, 0, .095, .080, BLACK, .035, cover=True) + flare(c, 1, .095, .100, BLACK, .035, cover=True))
    z = c.bed[0] - .28
    bars = both(tube(smooth([(c.half - .14, c.bed[2], z), (c.half - .22, c.bed[2] + .42, z + .04), (0, c.bed[2] + .44, z + .04)]), .036, by_level(12, 6, 4), material=BLACK)
                + tube(smooth([(c.half - .20, c.bed[2] + .40, z + .03), (c.half - .12, c.bed[2] + .02, z - .62)]), .030, by_level(10, 6, 4), material=BLACK))
    for x in np.linspace(-.42, .42, 4):
        bars += round_lamp(.08, .07, BLACK).move(x, c.bed[2] + .54, z + .08)
    front = front_bumper(c, .66, .22, out=.06, material=DARK, bow=.13, back=.16, wide=.14, lamps=None)
    front += both(square_lamp(.13, .07, .04, BLACK).move(.70, .66, c.nose + .135 - .13 * .45)) + only(2, lambda: panel(rounded([(-.44, .46), (.44, .46), (.52, .56), (-.52, .56)], .02), lambda uv: np.column_stack([uv, c.nose + .10 + (uv[:, 1] - .56) * .8]), (0, 0, 1), (), 'RoughMetal', .006, .02, .3))
    return {'Front0': front, 'Rear0': rear_bumper(c, .66, .19, material=DARK), 'Mid0': steps(c, None, .045, BLACK, .07, True), 'Mid4': bars, 'FenderFlares0': wide,
            'FenderFlares3': flap(c, 0, .30, .22) + flap(c, 1, .30, .24), 'Exhaust0': tailpipe(c, False, .04, STEEL, True)}


def laborer():
    c = Car(17)
    f = shell(c.axle[0], c.wheel[0] + .04, .51, .48, 1.0, -14, 196, .045, .028, bulge=.03, stretch=1.12)
    r = shell(c.axle[1], c.wheel[1] + .045, .52, .62, .985, -14, 194, .085, .03, bulge=.03, stretch=1.10)
    y = c.roof + .10
    w, z0, z1 = .70, .30, c.tail + .25
    ladder = both(tube([(w, y, z0), (w, y, z1)], .024, by_level(9, 5, 4), material=BLACK) + sum((rod((w - .02, c.bed[2], z), (w, y, z), .020, 7, material=BLACK) for z in (c.bed[0] - .10, z1 + .12)), Shape()))
    ladder += sum((rod((-w, y, z), (w, y, z), .018, 7, material=BLACK) for z in (z0 - .05, c.bed[0] - .10, (c.bed[0] + z1) / 2, z1 + .12)), Shape())
    ladder += both(bar([(.14, y + .05, z0 + .15), (.14, y + .05, z1 - .2)], .025, .06, material='PropPaleWood')) + only(1, lambda: sum((rod((-.14, y + .05, z), (.14, y + .05, z), .012, 6, material='PropPaleWood') for z in np.linspace(z0, z1, 11)), Shape()))
    riders = both(loft([[(.40 + x * w, .50 + y, c.nose + .125 + d) for x, y in ((-1, -.10), (1, -.10), (1, .10), (-1, .10))] for w, d in ((.035, 0), (.032, .035), (.018, .055))], material=STEEL, crease=50))
    board = both(box((.20, .03, 1.86), bevel=by_level(.010, 0, 0), material=BLACK).move(.86, .47, -.02))
    return {'Front0': front_bumper(c, .50, .14, half=.86, material=STEEL, bow=.07, back=.05, slot=False, hooks=None) + riders, 'Rear0': rear_bumper(c, .52, .13, half=.80, material=STEEL, step=False), 'Top0': ladder, 'Mid0': board,
            'FenderFlares0': both(f), 'FenderFlares12': both(r), 'Exhaust0': tailpipe(c, True)}


def derp():
    c = Car(19)
    front = tube(smooth([(-.62, 1.44, 1.58), (-.64, 1.44, 1.74), (.64, 1.44, 1.74), (.62, 1.44, 1.58)]), .034, by_level(10, 6, 4), material=BLACK)
    front += both(tube(smooth([(.36, 1.44, 1.74), (.34, 1.10, 1.66), (.26, .98, 1.40)]), .026, by_level(9, 5, 4), material=BLACK)) + only(2, lambda: block((.42, .16, .16), (0, 1.30, 1.66), .02, 'RoughMetal'))
    # For a truck that swims: two oars along the rack, and a lifebuoy at its end.
    w, y = c.top + .01, c.roof + c.roof_crown + .10
    oar = rod((0, 0, .80), (0, 0, -.80), .019, 7, material='PropPaleWood') + box((.022, .13, .46), bevel=by_level(.009, 0, 0), material='PropPaleWood').move(0, 0, -1.0)
    gear = oar.move(w + .02, y + .04, .12) + only(2, lambda: oar.scale(1, 1, -1).move(w + .02, y - .05, -.30))
    t = np.linspace(0, 2 * np.pi, by_level(25, 13, 7))
    buoy = tube(np.column_stack([np.cos(t) * .24, np.sin(t) * .24, np.zeros(len(t))]), .058, by_level(9, 6, 4), up=(0, 0, 1), material='redmain')
    for a in range(4):
        buoy += only(1, lambda: tube([(np.cos(b) * .24, np.sin(b) * .24, 0) for b in np.radians(a * 90 + np.array((30, 45, 60)))], .060, 9, up=(0, 0, 1), material='canvas'))
    return {'Front0': front, 'Top0': rack(c, .78, -1.40, .12, BLACK, 4, 9) + gear + buoy.turn('x', 90).move(-.45, y - .02, -1.06)}


def timmy():
    c = Car(25)
    z = c.bed[0] - .22
    hoop = both(tube(smooth([(.74, c.bed[2] - .4, z), (.74, c.roof + .04, z), (0, c.roof + .06, z)]), .036, by_level(12, 6, 4), material=STEEL)
                + tube(smooth([(.72, c.roof + .02, z), (.66, c.bed[2] - .3, c.tail + .35)]), .032, by_level(10, 6, 4), material=STEEL))
    for x in np.linspace(-.54, .54, 5):
        hoop += round_lamp(.09, .07, STEEL).move(x, c.roof + .16, z + .05)
    return {'Top0': hoop}


def mule(number=30):
    c = Car(number)
    return {'Front0': front_bumper(c, .53, .19, material=STEEL, bow=.07, lamps=None), 'Front1': front_bumper(c, .54, .22, out=.13, material=BLACK, bow=.05, wide=.14, lamps=.055) + guard(c, .62, .98, .46, .18, lamps=True, cross=False),
            'Rear0': rear_bumper(c, .54, .17, material=STEEL), 'Top9': carrier(c), 'Mid0': steps(c, None, .032, BLACK), 'FenderFlares0': both(flare(c, 0, .042, .065, cover=True) + flare(c, 1, .042, .065, cover=True)),
            'FenderFlares45': flap(c, 0) + flap(c, 1)}


BUILDERS = {0: taz, 1: hopper, 5: hauler, 7: mammoth, 11: two_fiddy, 15: roach, 16: dominion, 17: laborer, 19: derp, 25: timmy, 30: mule}


def parts(number):
    model, further = (number, ()) if isinstance(number, int) else (number[0], (number,))
    return (BUILDERS[model](*further) if model in BUILDERS else {}) | families.fitted(number)


# The files of vehicles that have one of their own, by number.
OWN = {}


# Where spare wheels hang on parts: place, and how far the wheel is tipped from upright onto its back, in degrees.
FLAT = 90


def spares(number):
    c = Car(number)
    model = number if isinstance(number, int) else number[0]
    if model in OWN:
        return OWN[model].spares(c) if hasattr(OWN[model], 'spares') else {}
    if model in (11, 16, 17, 30) and c.bed:
        # Upright behind the cab, leaning a little.
        return {'Beds0': ((0, c.bed[1] + c.spec.rear_tyre[0] + .03, c.bed[0] - (.10 if model != 16 else .42)), 6)}
    return {0: {'Rear0': ((0, 1.0, c.tail - .045), 0)}, 1: {'Rear0': ((.33, .985, c.tail - .05), 0)}, 5: {'Beds0': ((0, c.bed[1] + .66, c.bed[0] - .10), 4)} if c.bed else {},
            7: {'Top16': ((0, c.roof + c.roof_crown + .045, c.back[0] + .52), FLAT)}}.get(model, {})


def loads(number):
    """What parts carry if the build says so (`Gear`), and what gives way to a spare wheel (`Toolbox`)."""
    c = Car(number)
    model = number if isinstance(number, int) else number[0]
    if model in OWN:
        return OWN[model].loads(c) if hasattr(OWN[model], 'loads') else {}
    y = c.roof + c.roof_crown
    if model == 7:
        return {'Rear0.Load': basket(c), 'Top16.Gear': roof_load(c.top - .05, y + .045, c.screen - .16, c.screen - .98)}
    if model == 19:
        return {'Top0.Load': afloat(c), 'Top0.Gear': roof_load(c.top - .05, y + .045, .74, -1.36)}
    if model in (11, 30) and not c.bed:
        return {}
    if model == 17:
        z = c.bed[0] - .12
        crates = crate((.62, .40, .62), (-.29, c.bed[1] + .02, z - .34)) + crate((.50, .52, .50), (.34, c.bed[1] + .02, z - .30)) + roll(.60, .10, (-.29, c.bed[1] + .42, z - .34))
        return {'Beds0.Toolbox': only(1, lambda: crates), 'Beds0.Gear': roll(1.1, .15, (0, c.bed[1] + .02, z - .92))
                + fuel((.36, c.bed[1] + .02, z - 1.20)) + bag((.66, .30, .40), (-.24, c.bed[1] + .02, z - 1.34))}
    if model == 5:
        z, y = c.bed[0] - .55, c.bed[1] + .06
        return {'Beds0.Gear': crate((.95, .70, .80), (-.50, y, z - .52)) + crate((.80, .50, .80), (.55, y, z - .52)) + bag((.74, .34, .46), (.55, y + .50, z - .52)) + case((.80, .42, .56), (-.58, y, z - 1.36))
                + fuel((.25, y, z - 1.30)) + fuel((.25, y, z - 1.52)) + fuel((.66, y, z - 1.30), PAINT) + roll(1.5, .20, (-.10, y, z - 1.98))}
    if model in (11, 16, 30):
        return bed_load(c)
    return {}


# Category and number: name, price, group (parts of a group replace each other), part of the stock build.
NAMES = {
    0: {'Front0': 'Bumper', 'Rear0': 'Bumper and spare wheel', 'FenderFlares0': 'Flares', 'FenderFlares4': 'Mud flaps', 'Hoods0': 'Bonnet', 'Fascia0': 'Front'},
    1: {'Fascia0': 'Front', 'Front0': 'Channel bumper', 'Rear0': 'Spare wheel and can', 'Top0': 'Soft top', 'Mid4': 'Shovel', 'Hoods0': 'Bonnet', 'Tailgate0': 'Tailgate', 'FenderFlares0': 'Front wings',
        'FenderFlares2': 'Rear lips'},
    5: {'Front13': 'Channel bumper and grille guard', 'Front0': 'Expedition bumper', 'Mid3': 'Steps', 'Fascia0': 'Front', 'Hoods0': 'Bonnet', 'FenderFlares0': 'Wings', 'Beds0': 'Cargo bed with canvas', 'Beds1': 'Flatbed', 'Beds2': 'Tilting car carrier'},
    7: {'Front0': 'Bumper with hoop', 'Rear0': 'Bumper', 'Top16': 'Roof rack', 'Mid3': 'Rock sliders', 'Mid8': 'Snorkel', 'Hoods0': 'Bonnet', 'Tailgate0': 'Tailgate', 'Cages0': 'Outer cage', 'Exhaust0': 'Side pipe'},
    11: {'Front0': 'Chrome bumper', 'Front1': 'Winch bumper', 'Rear0': 'Step bumper', 'Mid5': 'Side steps', 'Top18': 'Roof lamps', 'Top17': 'Sun visor', 'Top14': 'Roof rails', 'Beds0': 'Long bed', 'Beds1': 'Flatbed', 'FenderFlares0': 'Chrome lips',
         'FenderFlares44': 'Mud flaps', 'Exhaust0': 'Silencer', 'Hoods0': 'Bonnet', 'Fascia0': 'Front', 'Fascia4': 'Grille'},
    15: {'Headlights0': 'Row of lamps', 'Mid3': 'Nerf bars', 'Hoods0': 'Front lid', 'Tailgate0': 'Engine lid', 'Taillights0': 'Tail lamps', 'FenderFlares0': 'Front wings', 'FenderFlares2': 'Rear wings',
         'Cages0': 'Outer cage', 'Cages1': 'Front bumper', 'Cages2': 'Rear bumper', 'Exhaust1': 'Twin pipes',
         'Mid9': 'Whip flag'},     # made by flags.py
    16: {'Front0': 'Bumper', 'Rear0': 'Bumper', 'Mid0': 'Running boards', 'Mid4': 'Sport bar', 'Fascia0': 'Front', 'Hoods0': 'Bonnet', 'FenderFlares0': 'Wide flares', 'FenderFlares3': 'Mud flaps',
         'Beds0': 'Short bed', 'Exhaust0': 'Twin silencer'},
    17: {'Front0': 'Chrome bumper', 'Rear0': 'Chrome bumper', 'Top0': 'Ladder rack', 'Mid0': 'Running boards', 'Fascia0': 'Front', 'Hoods0': 'Bonnet', 'FenderFlares0': 'Front wings', 'FenderFlares12': 'Rear wings',
         'Beds0': 'Wooden bed', 'Exhaust0': 'Side pipe'},
    18: {'Mid9': 'Whip flag'},       # made by flags.py
    19: {'Front0': 'Winch bumper', 'Hoods0': 'Bonnet', 'Top0': 'Roof rack'},
    24: {'Mid9': 'Pair of whip flags'},     # made by flags.py
    25: {'Top0': 'Light bar', 'Hoods0': 'Bonnet'},
    30: {'Front0': 'Chrome bumper', 'Front1': 'Winch bumper', 'Rear0': 'Step bumper', 'Top9': 'Roof rails', 'Mid0': 'Side bars', 'Fascia0': 'Front', 'Fascia4': 'Grille frame', 'Fascia5': 'Side markers', 'Headlights0': 'Headlamps',
         'Hoods0': 'Bonnet', 'Tailgate1': 'Tailgate', 'Taillights1': 'Tail lamps', 'FenderFlares0': 'Flares', 'FenderFlares45': 'Mud flaps', 'Beds0': 'Bed', 'Beds1': 'Flatbed'},
}
SPARES = {5: ('Front0', 'Beds1', 'Beds2'), 11: ('Front1', 'Beds1', 'Top14', 'Top17'), 15: ('Mid9',), 18: ('Mid9',), 24: ('Mid9',), 30: ('Front1', 'Beds1', 'Top9')}
BESIDE = {11: ('Top14',), 15: ('Mid9',), 18: ('Mid9',), 24: ('Mid9',)}       # spare parts that are worn beside those of the stock build
# What hangs on another part: it comes off first.
ON = {13: {'Rear6': ('Tailgate', 0, 'Rear', 5)}}
# What holds a vehicle together can be replaced, but not taken off.
FIXED = {9: ('Cages0',)}
# Builds name none of these parts, so that they come with the body.
WITH_BODY = {**{n: ('Hoods0',) for n in (3, 5, 6, 7, 9, 19, 21, 25)}, 0: ('Hoods0', 'Fascia0'), 1: ('Fascia0',)}
PRICES = {'Front': 1200, 'Rear': 900, 'Top': 1400, 'Mid': 800, 'Fascia': 600, 'Headlights': 500, 'Hoods': 1100, 'Tailgate': 700, 'Taillights': 400, 'FenderFlares': 600, 'Beds': 2400, 'Cages': 2000, 'Exhaust': 900}
# What can't be worn beside a part: a flatbed leaves nothing for some to hang on, and a rack over the bed needs the room of a hoop.
EXCLUDES = {
    2: {'Top20': ('Rear1',), 'Cages5': ('Top0', 'Mid4'), 'Headlights5': ('Mid4',)},
    6: {'Top7': ('Top0',)},
    9: {'Exhaust5': ('Mid4',), 'FenderFlares8': ('Mid4',), 'Fascia10': ('Headlights0',), 'Fascia11': ('Headlights0',), 'Fascia12': ('Headlights0',)},
    10: {'Fascia12': ('Front0',), 'Beds6': ('Mid5',), 'Top19': ('Mid5',), 'Top22': ('Mid5',), 'Top3': ('Mid5',), 'Top5': ('Mid5',), 'Top6': ('Mid5',), 'Top11': ('Mid5',), 'Beds1': ('Mid5',), 'Beds3': ('Mid5',), 'Beds4': ('Mid5',), 'Beds5': ('Mid5',), 'Exhaust4': ('Mid5',), 'Cages5': ('Mid5',)},
    11: {'Beds1': ('FenderFlares0',), 'Exhaust5': ('Mid5',), 'FenderFlares8': ('Mid5',)},
    13: {'FenderFlares8': ('Mid4', 'Mid5'), 'Fascia12': ('Front0',), 'Exhaust5': ('Mid6',), **{n: ('Top10',) for n in ('Top5', 'Top6', 'Top7', 'Top8', 'Top22')}},
    15: {'Front5': ('Cages1',), 'Rear5': ('Cages2',)},
    16: {**{n: ('Mid4',) for n in ('Top19', 'Beds6', 'Top3', 'Top11', 'Beds3', 'Beds4', 'Beds5', 'Exhaust4')}, 'Mid9': ('Top3',), 'Beds4': ('Mid4', 'FenderFlares0')},
    20: {'Top8': ('Top0',), 'Beds4': ('FenderFlares0',)},
    26: {'Beds4': ('FenderFlares0',)},
    12: {'Mid9': ('Top5', 'Top6')},
    21: {'Mid9': ('Top3',)},
    25: {'Mid9': ('Top5',)},
    28: {**{n: ('Tailgate1', 'Taillights1', 'Exhaust0') for n in ('Beds3', 'Beds4')}, 'Top19': ('Exhaust0',)},
    30: {**{n: ('Tailgate1', 'Taillights1') for n in ('Beds1', 'Beds3', 'Beds4', 'Beds5', 'Beds6')}, 'Fascia10': ('Headlights0',), 'Fascia11': ('Headlights0',), 'Fascia12': ('Headlights0',), 'Exhaust5': ('Mid0',)},
}
FLAGS = {'Whip flag': 400, 'Pair of whip flags': 800}
HEALTH = {'Front': .04, 'Rear': .03, 'Cages': .08, 'Mid': .02, 'Beds': .02}


def bodies_with(number):
    """The bodies of a model that each of its parts is made for."""
    import vehicles
    level, Detail.level, found = Detail.level, 2, {}
    for key in (k for k in BODIES if k == number or not isinstance(k, int) and k[0] == number):
        body = 0 if key == number else key[1]
        for name in {**vehicles.BUILDERS[number](*[key][:body]).parts, **parts(key)}:
            found.setdefault(name, []).append(body)
    Detail.level = level
    for (model, body), like in families.LIKE.items():
        for name in families.BEDS if model == number else ():
            if like in found.get(name, ()) and body not in found[name] and BODIES[model, body]['bed']:
                found[name].append(body)
    return found


def catalogue(number):
    """The text that lists a vehicle's parts."""
    out, groups = [], {}
    fits = bodies_with(number)
    count = sum(k == number or not isinstance(k, int) and k[0] == number for k in BODIES)
    for name, title in NAMES.get(number, {}).items():
        category, part = name.rstrip('0123456789'), name[len(name.rstrip('0123456789')):]
        extra = name in SPARES.get(number, ())
        # A spare part replaces the stock one of its category; parts of the stock build stand together.
        alone = not extra or name in BESIDE.get(number, ())
        group = groups.get(category, 0) if alone else 0
        groups[category] = groups.get(category, 0) + alone
        kit = families.KITS.get(number, {})
        price = getattr(OWN.get(number), 'PRICES', {}).get(name) or FLAGS.get(title) or PRICES.get(category, 0) * (2 if extra else 1)
        health = HEALTH.get(category, 0) * (1.5 if extra else 1)
        if name in kit:
            own = families.FAMILIES[name]
            group, price, health = families.group(number, name), own.price, own.health
        out.append(f'''[{category} {part}]
name = {title}
nonExclusiveID = {group}
attachmentPrice = {price}
isDefaultAttachment = {'false' if extra else 'true'}
affectHealth = {health:.3g}
''')
        if 0 < len(fits.get(name, ())) < count:
            out[-1] += f"bodies = {', '.join(map(str, fits[name]))}\n"
            if bent := families.bends_to(number, name, fits[name]):
                out[-1] += f"bentTo = {', '.join(map(str, bent))}\n"
        if on := ON.get(number, {}).get(name):
            out[-1] += f'requiresAnotherAttachment = true\nrequiredAttachmentCategory = {on[0]}\nrequiredAttachmentId = {on[1]}\n'
            if len(on) > 2:
                out[-1] += f'canSubstituteRequiredAttachment = true\nsubstituteAttachmentCategory = {on[2]}\nsubstituteAttachmentId = {on[3]}\n'
        if name in FIXED.get(number, ()):
            out[-1] += 'uninstallable = false\n'
        if name in kit and 'Beds0' in NAMES[number] and families.stands_on_bed(number, name):
            out[-1] += 'multiplePossibleRequiredAttachments = true\nrequiredAttachmentCategories = Beds\nrequiredAttachmentIds = 0\n'
        if name in WITH_BODY.get(number, ()):
            out[-1] += 'comesWithBody = true\n'
        if name in kit and own.weight:
            out[-1] += f'weight = {own.weight}\n'
        if excluded := dict.fromkeys([*EXCLUDES.get(number, {}).get(name, ()), *families.excludes(number, name)]):
            split = [(n.rstrip('0123456789'), n[len(n.rstrip('0123456789')):]) for n in excluded]
            out[-1] += f'''multiplePossibleIncompatibleAttachments = true
incompatibleAttachmentCategories = {', '.join(c for c, _ in split)}
incompatibleAttachmentIds = {', '.join(i for _, i in split)}
'''
    return '\n'.join(out)
