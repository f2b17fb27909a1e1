"""Beds to buy for trucks: lockers for work, a cabin to live in, and what the driver moves."""
import numpy as np
from cars import smooth
from details import filler_box, oblong
from kit import block, only, tail_lamp
from panels import arch, both, by_level, clean, inset, panel, ring, rounded, turning
from parts import BLACK, PAINT, STEEL, roof_height
from shape import Shape, box, loft, rod, tube


def wall(x):
    """A surface that stands along the vehicle."""
    return lambda uv: np.column_stack([np.full(len(uv), x), uv[:, 1], uv[:, 0]])


def across(z):
    return lambda uv: np.column_stack([uv, np.full(len(uv), z)])


def locker(outline, surface, out, latch, paint='PlateMain'):
    """A door on the service bed: a raised field in its gap, with a latch at (across, up)."""
    s = panel(outline, surface, out, (), paint, .007, .010, step=.5, lift=.009)
    s += only(2, lambda: ring(inset(outline if turning(outline) > 0 else outline[::-1], -.008), .009, surface, out, material='black2s', lift=.0015, edge=0))
    return s + only(1, lambda: panel(oblong(latch[0] - .045, latch[0] + .045, latch[1] - .026, latch[1] + .026, .010), surface, out, (), BLACK, .004, .006, step=9, lift=.014)
                    + panel(oblong(latch[0] - .028, latch[0] + .028, latch[1] - .008, latch[1] + .008, .004), surface, out, (), STEEL, .002, .004, step=9, lift=.022))


def service_bed(car, paint='PlateMain'):
    """White lockers along both sides, tread plate on them and between them."""
    z0, floor, top = car.bed
    z1, w, low = car.tail + .035, car.half + .012, car.sill + .04
    inner, guard = w - .462, w - .262
    a = arch(car.axle[1], car.wheel[1], car.arch[1], car.square, low, rise=car.rise[1])
    p = np.vstack([[(z0, low), (z0, top), (z1, top), (z1, low)], [q for q in a[::-1] if q[0] > z1 + .02]])
    half = panel(clean(p), wall(w), (1, 0, 0), (), paint, by_level(.012, 0, 0), .03, .3) + car.liner(1, float(car.x(car.wheel[1], car.axle[1])) - inner - .012, low=low)
    # One tall locker before the wheel, a flat one over it, one behind.
    front, back, over = car.axle[1] + car.arch[1] + .05, car.axle[1] - car.arch[1] - .05, car.wheel[1] + car.arch[1] + car.rise[1] + .05
    doors = [(front, z0 - .04, low + .04), (back + .02, front - .02, over), (z1 + .05, back, low + .10)]
    if z0 - front > 1.15:
        doors[:1] = [(front, (front + z0) / 2 - .012, low + .04), ((front + z0) / 2 + .012, z0 - .04, low + .04)]
    for a0, a1, y in doors:
        if a1 - a0 > .22:
            half += locker(oblong(a0, a1, y, top - .05, .025), wall(w), (1, 0, 0), ((a0 + a1) / 2, min(top - .12, (y + top) / 2 + .10)), paint)
    half += box((w - inner + .02, .016, z0 - z1 + .01), bevel=by_level(.004, 0, 0), material='diamondPlate').move((w + inner) / 2, top + .006, (z0 + z1) / 2)
    half += panel(oblong(z1, z0, floor, top, .01), wall(inner), (-1, 0, 0), (), paint, .004, .01, .6)
    half += panel(oblong(inner, w, low, top, by_level(.015, 0, 0)), across(z1), (0, 0, -1), (), paint, by_level(.010, 0, 0), .03, .4)
    half += panel(oblong(inner, w, low, top, by_level(.015, 0, 0)), across(z0), (0, 0, 1), (), paint, by_level(.010, 0, 0), .03, .4)
    # The ends: two doors over one another, below them the lamps.
    middle = (low + .22 + top) / 2
    for y0, y1 in ((low + .22, middle - .012), (middle + .012, top - .04)):
        half += locker(oblong(inner + .035, w - .035, y0, y1, .02), across(z1), (0, 0, -1), ((inner + w) / 2, (y0 + y1) / 2), paint)
    half += tail_lamp(w - inner - .10, .105, (.5, .25, .25), upright=False).turn('y', 180).move((w + inner) / 2, low + .115, z1 - .016)
    s = both(half)
    s += box((inner * 2, .030, z0 - z1 - .02), material='bedPgrey').move(0, floor, (z0 + z1) / 2) + only(1, lambda: sum((box((.05, .010, z0 - z1 - .06), material='bedPgrey').move(x, floor + .02, (z0 + z1) / 2) for x in np.linspace(-inner + .08, inner - .08, 8)), Shape()))
    s += box((inner * 2 + .01, top - low - .02, .035), material=paint).move(0, (top + low) / 2, z0 - .018) + box((inner * 2, floor - low - .02, .05), bevel=by_level(.008, 0, 0), material=paint).move(0, (floor + low) / 2 - .02, z1 + .02)
    # A low flap of tread plate between them.
    flap_ = oblong(-inner + .012, inner - .012, floor - .01, floor + .36, .02)
    s += panel(flap_, across(z1 - .004), (0, 0, -1), (), 'diamondPlate', .010, .035, .4, back='diamondPlate') + only(2, lambda: block((.16, .045, .02), (0, floor + .29, z1 - .012), .006, BLACK))
    # A guard of bars keeps the load out of the rear window.
    high = car.rear_roof - .06
    s += tube(smooth([(-guard, top, z0 - .05), (-guard + .02, high, z0 - .05), (guard - .02, high, z0 - .05), (guard, top, z0 - .05)]), .024, by_level(9, 5, 4), up=(0, 0, 1), material=BLACK)
    s += only(2, lambda: sum((rod((-guard + .01, y, z0 - .05), (guard - .01, y, z0 - .05), .010, 6, material=BLACK) for y in np.linspace(top + .08, high - .09, 5)), Shape()))
    # A vice on the right corner, for work on the spot.
    return s + only(1, lambda: block((.12, .05, .16), (w - .17, top + .04, z1 + .16), .008, 'RoughMetal') + block((.09, .10, .05), (w - .17, top + .11, z1 + .12), .010, 'RoughMetal') + block((.09, .09, .05), (w - .17, top + .105, z1 + .21), .010, 'RoughMetal')
                    + rod((w - .17, top + .10, z1 + .05), (w - .17, top + .10, z1 + .24), .014, 7, material=STEEL) + rod((w - .24, top + .10, z1 + .05), (w - .10, top + .10, z1 + .05), .006, 6, material=STEEL))


def lockers(c, rise=.22, paint='PlateMain'):
    """The service bed for a lighter truck: its lockers reach above the sides of the usual bed."""
    z0, floor, top = c.bed
    c.bed = (z0, floor, top + rise)
    s = service_bed(c, paint)
    c.bed = (z0, floor, top)
    return s


def slab(profile, x0, x1, edge=.03, material='PlateMain'):
    """What a convex side view (z, y) makes from one side to the other, its edges rounded."""
    p = rounded(profile, by_level(.05, .03, 0))
    p = p if turning(p) > 0 else p[::-1]
    steps = by_level(((x0, edge), (x0 + edge * .3, edge * .3), (x0 + edge, 0), (x1 - edge, 0), (x1 - edge * .3, edge * .3), (x1, edge)), ((x0, 0), (x1, 0)), ((x0, 0), (x1, 0)))
    return loft([[(x, y, z) for z, y in inset(p, d)] for x, d in steps], material=material, crease=35)


def camper(c, high=.60, material='PlateMain', stripe=PAINT):
    """A cabin to live in that sits on the bed, its bunk over the cab."""
    z0, low, z1, w = c.bed[0], c.bed[2] + .012, c.tail + .03, c.half - .012
    deck = roof_height(c, c.screen, c.back[0]) + .045
    top, front = deck + high, c.screen - .06
    s = slab([(z1, low), (z1 + .02, top), (z0 - .02, top), (z0 - .02, low)], -w, w, material=material)
    s += slab([(z0 - .07, deck), (z0 - .07, top - .003), (front - .20, top - .003), (front, deck + .20), (front, deck)], -w + .003, w - .003, material=material)
    # Windows to both sides, a door behind, a slit before the bunk.
    frame = lambda o, surface, out: panel(o, surface, out, (), 'GlassDarkReflectiveOnly', .002, .006, .6, lift=.006) + ring(inset(o if turning(o) > 0 else o[::-1], -.014), .018, surface, out, material=BLACK, lift=.008)  # noqa: E731
    middle = (z0 + z1) / 2
    s += both(frame(oblong(middle - .34, middle + .26, deck + .02, deck + .32, .05), wall(w), (1, 0, 0)) + frame(oblong(front - .62, front - .24, deck + .20, deck + .38, .04), wall(w - .003), (1, 0, 0)))
    lean = lambda uv: np.column_stack([uv[:, 0], deck + .20 + uv[:, 1] * (high - .203), front - uv[:, 1] * .20])  # noqa: E731
    s += only(2, lambda: panel(oblong(-w * .62, w * .62, .26, .76, .05), lean, (0, .4, 1), (), 'GlassDarkReflectiveOnly', .002, .006, .6, lift=.006))
    door = oblong(-.30, .30, low + .04, top - .10, .05)
    s += only(2, lambda: ring(door, .012, across(z1), (0, 0, -1), material='black2s', lift=.002, edge=0) + panel(oblong(-.18, .18, top - .52, top - .20, .04), across(z1), (0, 0, -1), (), 'GlassDarkReflectiveOnly', .002, .006, .6, lift=.006))
    s += only(1, lambda: block((.03, .10, .03), (.24, (low + top) / 2, z1 - .012), .006, BLACK))
    # A band in the colour of the truck, and lamps at the upper corners.
    band = deck - .10
    s += both(panel(oblong(z1 + .03, z0 - .05, band - .05, band + .05, 0), wall(w), (1, 0, 0), (), stripe, 0, 0, .7, lift=.003) + only(2, lambda: block((.09, .035, .02), (w - .12, top - .06, z1 - .004), .004, 'pure red brake') + block((.09, .035, .03), (w - .14, top - .045, front - .195), .004, 'lightSetB turn')))
    s += panel(oblong(-w + .05, w - .05, band - .05, band + .05, 0), across(z1), (0, 0, -1), (), stripe, 0, 0, .9, lift=.003)
    # A fan on the roof, and bars to hold on to behind.
    s += only(2, lambda: block((.40, .06, .40), (0, top + .02, middle), .02, 'lightgrey 1s')) + only(1, lambda: both(tube(smooth([(.46, low + .10, z1), (.46, low + .14, z1 - .045), (.46, top - .30, z1 - .045), (.46, top - .26, z1)], 3), .011, 6, material=STEEL)))
    return s


# --- a bed for a longer wheelbase

def stretch(c):
    """How far the rear axle can go back before its wheels touch the bumper."""
    return min(.36, c.axle[1] - c.spec.rear_tyre[0] * 1.15 - c.tail - .06)


def stake_bed(c, planks='PropPaleWood'):
    """Stakes and planks round a platform, whose weight rests between the axles because the rear one stands farther back."""
    z0, z1, w, y = c.bed[0], c.tail + .02, c.half + .01, tub_height(c)
    front, rear = c.axle
    c.axle = (front, rear - stretch(c))
    s = both(c.liner(1, .34, low=c.sill + .04, top=y - .035))
    c.axle = (front, rear)
    s += box((w * 2, .05, z0 - z1), bevel=by_level(.008, 0, 0), material=BLACK).move(0, y, (z0 + z1) / 2) + box((w * 2 - .10, .020, z0 - z1 - .08), material=planks).move(0, y + .032, (z0 + z1) / 2)
    s += both(box((.07, .10, z0 - z1 - .1), material='undercarriage').move(c.rail[1], y - .075, (z0 + z1) / 2))
    high = .50
    for h in (.11, .27, .43):
        s += both(box((.022, .10, z0 - z1 - .06), bevel=by_level(.004, 0, 0), material=planks).move(w - .045, y + h, (z0 + z1) / 2)) + box((w * 2 - .12, .10, .022), bevel=by_level(.004, 0, 0), material=planks).move(0, y + h, z1 + .045)
    s += both(only(2, lambda: sum((block((.045, high, .055), (w - .020, y + high / 2, z), .005, BLACK) for z in np.linspace(z0 - .06, z1 + .06, 6)), Shape()) + sum((block((.055, high, .030), (x, y + high / 2, z1 + .022), .005, BLACK) for x in (w * .33, w * .86)), Shape())))
    # A frame of bars before the rear window.
    head = c.rear_roof - .04
    s += tube(smooth([(-w + .05, y, z0 - .04), (-w + .07, head, z0 - .04), (w - .07, head, z0 - .04), (w - .05, y, z0 - .04)], 3), .024, by_level(8, 5, 3), up=(0, 0, 1), material=BLACK)
    s += only(2, lambda: sum((rod((x, y, z0 - .04), (x, head, z0 - .04), .012, 6, material=BLACK) for x in np.linspace(-w + .24, w - .24, 6)), Shape()))
    beam_ = y - .15
    return s + filler_box(c, y) + block((w * 2 - .10, .12, .05), (0, beam_, c.tail + .07), .010, BLACK) + both(tail_lamp(.28, .085, upright=False).turn('y', 180).move(w - .26, beam_, c.tail + .042))


# --- a bed that tips

def tub_height(c):
    """Over the flares round the rear wheels."""
    return max(c.bed[1] + .10, c.wheel[1] + c.arch[1] + .10)


def tipper_pivot(c):
    return np.array((0, tub_height(c) - .10, c.tail + .10))


def tipper_frame(c):
    """What stays when the tub goes up: a frame on the truck's own, wings over the wheels, and a beam with the lamps."""
    z0, y, w = c.bed[0], tub_height(c), c.half
    (x, high), pivot = (c.rail[1], y - .115), tipper_pivot(c)
    s = both(box((.07, .08, z0 - pivot[2] + .05), material='undercarriage').move(x, high, (z0 + pivot[2]) / 2 - .02))
    s += both(only(2, lambda: block((.05, .16, .12), (x - .07, pivot[1] - .02, pivot[2]), .008, BLACK))) + rod((-x - .05, *pivot[1:]), (x + .05, *pivot[1:]), .026, by_level(10, 6, 4), material=STEEL)
    s += both(c.liner(1, .34, low=c.sill + .04, top=y - .035))
    # Low enough for the tub's edge to pass behind it.
    beam_ = y - .205
    s += block((w * 2 - .10, .12, .05), (0, beam_, c.tail + .07), .010, BLACK) + both(tail_lamp(.28, .085, upright=False).turn('y', 180).move(w - .26, beam_, c.tail + .042))
    return s + both(only(2, lambda: block((.06, high - c.rail[0] + .02, .07), (x, (high + c.rail[0]) / 2, z0 - .16), 0, 'undercarriage')))


def tub(c, paint=PAINT, high=.34):
    """Steel walls with ribs round a flat floor, and a shield over the cab's rear window."""
    z0, y, w, z1 = c.bed[0] - .02, tub_height(c), c.half + .01, c.tail + .02
    top, thick = y + high, .035
    s = box((w * 2, .05, z0 - z1), material='bedPgrey').move(0, y - .025, (z0 + z1) / 2) + both(only(2, lambda: box((.06, .05, z0 - z1 - .1), material='undercarriage').move(c.rail[1], y - .060, (z0 + z1) / 2)))
    s += both(box((thick, high, z0 - z1), bevel=by_level(.008, 0, 0), material=paint).move(w - thick / 2, y + high / 2, (z0 + z1) / 2) + box((thick + .03, .035, z0 - z1 + .01), bevel=by_level(.008, 0, 0), material=paint).move(w - thick / 2, top, (z0 + z1) / 2))
    s += both(only(2, lambda: sum((block((.035, high - .03, .055), (w + .012, y + high / 2 - .01, z), .006, paint) for z in np.linspace(z0 - .05, z1 + .06, 5)), Shape())))
    s += box((w * 2 - .05, high, thick), bevel=by_level(.008, 0, 0), material=paint).move(0, y + high / 2, z1 + thick / 2) + only(2, lambda: sum((block((.055, high - .05, .03), (x, y + high / 2, z1 - .008), .006, paint) for x in (-w * .5, 0, w * .5)), Shape()))
    # The front wall rises to the roof and leans over it a little.
    head = c.rear_roof - .02
    s += box((w * 2 - .05, head - y, thick), bevel=by_level(.008, 0, 0), material=paint).move(0, (head + y) / 2, z0 - .045)
    s += both(panel(np.array([(z0 - .05, top), (z0 - .05, head), (z0 - .42, top)]), wall(w - .03), (1, 0, 0), (), paint, .003, .012, 1, back=paint))
    return s + only(1, lambda: sum((block((.045, head - top - .04, .03), (x, (head + top) / 2, z0 - .065), .005, paint) for x in (-w * .55, 0, w * .55)), Shape()))


def tipper(c):
    """Sand and stones slide out of it: the tub turns about its rear edge."""
    return {'': tipper_frame(c), '.Tub': tub(c)}


TIPPER = '''[.]
AuxController.Controls.0.transformToMove = Beds4/Tub
AuxController.Controls.0.type = Rotation
AuxController.Controls.0.Axis = X
AuxController.Controls.0.speed = 0.16
AuxController.Controls.0.minValue = 0
AuxController.Controls.0.maxValue = 48'''
