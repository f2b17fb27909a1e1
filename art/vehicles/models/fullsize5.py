"""Fullsize5: a full-size American; short with a sloping cap, long with four doors, open, and with beds behind one, one and a half or two cabins."""
from making import *  # noqa: F403
from stowage import basket

NUMBER = 14
SPEC = spec('Fullsize5', 2390, .57, .70, 2.84, 1.68, (.410, .255, .205), (265, 4400), (510, 2800), 650, 5200, FIVE, 4.2, (.21, .22), 34, inertia=.45, tank=115,
            drag=(.54, 3.4), bars=(1.5, .7), droop=(.21, .23))
BODY = body(nose=2.46, tail=-2.40, half=1.00, sill=.54, belt=1.22, hood=(1.13, 1.20), cowl=1.08, screen=.64, roof=1.92, back=(-.46, -.56), top=.80,
            doors=(1.02, -.40), arch=(.498, .485), rise=(.05, .04), rail=(.58, .43), seat=(-.43, .96, .08), bed=(-.62, .84, 1.235), taper=(.03, .02), square=3.4, crown=.006,
            press=((.52, -.045), (.66, 0), (.84, .004), (.86, -.010), (1.10, -.010), (1.125, .010), (1.18, .010), (1.20, 0)), blister=(.030, .03, .04))
# Doors and rear wall of a cab, as they lie on the short wheelbase.
CABS = {'one': ((1.02, -.40), (-.46, -.56)), 'half': ((1.02, -.40), (-.98, -1.08)), 'two': ((1.02, -.12, -1.06), (-1.14, -1.24))}


def truck(base, cab, overhang):
    """A body with a bed: the cab keeps its place behind the front axle."""
    d = (base - SPEC.base) / 2
    doors, back = CABS[cab]
    return {'base': base, 'nose': BODY['nose'] + d, 'tail': -base / 2 - overhang, 'cowl': BODY['cowl'] + d, 'screen': BODY['screen'] + d, 'doors': tuple(z + d for z in doors), 'back': tuple(z + d for z in back),
            'seat': (-.43, .96, .08 + d), 'bed': (back[1] + d - .06, .84, 1.235)}


ESTATE, OPEN = 1, 2
VARIANTS = {ESTATE: {**truck(3.30, 'two', .98), 'back': (-2.44, -2.58), 'bed': None}, OPEN: {},
          3: truck(3.00, 'one', 1.02), 4: truck(3.36, 'one', 1.16), 5: truck(3.36, 'half', .98), 6: truck(3.86, 'half', 1.12), 7: truck(3.66, 'two', .98), 8: truck(4.10, 'two', 1.12)}
STYLE = {'shoulder': .045, 'flat': .05, 'hood_crown': .028, 'roof_crown': .035, 'radius': .045, 'nose_bow': .04, 'bow': .10, 'pillar': .055, 'bulge': (.52, .022)}
DASHBOARD = 'wood'


def build(number):
    car = Car(number)
    body_ = 0 if isinstance(number, int) else number[1]
    front = ((-.43, *car.seat[1:]), (.43, *car.seat[1:]))
    z = car.doors[-1]
    if body_ == OPEN:
        shell_, glass = without_roof(car)
    elif len(car.doors) == 3:
        behind = tuple((x, car.seat[1], car.back[0] + .26 if car.bed else z + .16) for x in (-.43, .43))
        shell_, glass = closed(car, not car.bed, () if car.bed else ((z - .10, z - .74), (z - .86, car.back[0] + .14)), rear=None if car.bed else car.back[1] + .08, seats=(*front, *behind), back_low=None if car.bed else .64)
    elif car.back[0] < z - .3:
        shell_, glass = closed(car, windows=((z - .10, car.back[0] + .10),), seats=(*front, *((x, car.seat[1] - .04, car.back[0] + .26) for x in (-.43, .43))))
    else:
        shell_, glass = closed(car, seats=front)
    shell_ += (drip(car) if body_ != OPEN else Shape()) + fuel_flap(car, car.axle[1] - .60, 1.0) + aerial(.80, car.hood[1] - .01, car.cowl + .16)
    shell_ += strip(car, .74, z + .02, car.doors[0] - .03, .055, 'black1s', .016) + both(badge(flank(car), car.doors[0] + .16, 1.02, (1, 0, 0), .16, .040))
    # Two lamps over two in a tall bright frame, parted by a bar.
    face, surface = nose(car, (.90, .78, 1.085), [], .64, bars=None, frame='Chromes01', radius=.025, deep=.085)
    for y in (1.008, .858):
        face += place_lamps(square_lamp(.255, .112, .055, 'Chromes01'), surface, .755, y, .004)
    n = by_level(9, 4, 3)
    face += bar(surface(np.column_stack([np.linspace(-.895, .895, n), np.full(n, .933)])) + (0, 0, .004), .045, .042, material='Chromes01')
    face += place_lamps(square_lamp(.24, .045, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn'), surface, .755, .705, .006)
    grille = bars(surface, .60, .80, .912, 'posts', 17, 'RoughMetal', .30, .010, .025) + bars(surface, .60, .954, 1.066, 'posts', 17, 'RoughMetal', .30, .010, .025) + badge(surface, 0, .933, (0, 0, 1), .18, .060, 'black1s', 1)
    made = {'Fascia0': face, 'Fascia1': grille, 'Hoods0': car.hood_panel()}
    if not car.bed:
        # The estate's window winds down into its gate.
        shell_ += rear_lamps(car, .885, .98, tail_lamp(.115, .38, (.5, .25, .25)), car.back[1] - .02)
        y0, y1 = car.belt + .06, car.roof - .16
        upper = only(2, lambda: ring(oblong(-.70, .70, y0 - .02, y1, .07), .018, car.rear_surface, (0, 0, -1), material='Chromes01', lift=.012, edge=.005, depth=.01))
        return vehicle(car, shell_, glass, {**made, 'Tailgate0': rear_door(car, .66), 'Tailgate1': upper}, car.column())
    tub, _ = bed(car, gate=False)
    tub += rear_lamps(car, .915, 1.02, tail_lamp(.125, .38, (.5, .25, .25)))
    if body_ > OPEN:
        return vehicle(car, shell_, glass, {**made, 'Beds0': tub + gates(car)['Tailgate0'], 'Beds1': flatbed(car)}, car.column())
    # The short ones have their tub in one piece with the body, and a gate in two halves.
    return vehicle(car, shell_ + tub, glass, {**made, **gates(car)}, car.column())


def without_roof(car):
    """Windscreen, low doors and a hoop; the tub behind has a bench."""
    (d0, d1), low, belt = car.doors, car.sill, car.belt - .012
    half = car.fender() + car.liner(0) + door_mirror(float(car.x(belt, d0 - .16)) - .01, car.belt + .08, d0 - .16)
    half += panel(oblong(car.back[1], d0 + .002, low, low + .068, .01), car.skin(), (1, 0, 0), (), 'Paintable', .010, .04, .16, back='interr')
    half += panel(oblong(car.back[1], d1 + .020, low + .075, belt, .01), car.skin(), (1, 0, 0), (), 'Paintable', .010, .04, .16, back='interr', lines=car.lines)
    half += panel(rounded([(d0 - .030, low + .075), (d0 - .030, belt), (d1 + .026, belt), (d1 + .026, low + .075)], .03), car.skin(), (1, 0, 0), (), 'Paintable', .010, .03, .13, lift=.003, back='interior', lines=car.lines)
    half += only(2, lambda: handle(float(car.x(car.belt - .10, d1 + .14)) + .003, car.belt - .10, d1 + .14))
    x = float(car.x(car.belt, 0)) - .042
    half += block((.085, .030, d0 - .03 - car.back[1]), (x, belt + .004, (d0 - .03 + car.back[1]) / 2), .010, 'black1s')
    frame, glass = car.windscreen()
    a, b = car.glass_line()
    length, wide = float(np.linalg.norm(b - a)), float(car.x(car.roof - .1, car.screen)) - .030
    foot = float(car.x(car.belt, car.cowl)) - .030
    frame += bar(car.windscreen_surface(np.array([(-foot, .0), (-wide, length), (-wide * .5, length + .012), (wide * .5, length + .012), (wide, length), (foot, .0)])), .055, .055, material='Paintable')
    # Of the closed car's inside all stays but what hangs below its roof.
    car.pillars = Shape
    inner = car.inside(seats=((-.43, *car.seat[1:]), (.43, *car.seat[1:]))) if not Detail.level else box((1.7, .30, 1.5), material='black2s').move(0, car.belt - .22, .25)
    inner.f, inner.m, inner.k = (q[(inner.p[inner.f][:, :, 1] < car.roof - .125).any(1)] for q in (inner.f, inner.m, inner.k))
    z, y = car.back[1] - .12, car.roof - .05
    hoop = tube(smooth([(.84, car.belt - .1, z), (.80, y - .10, z), (.68, y, z), (-.68, y, z), (-.80, y - .10, z), (-.84, car.belt - .1, z)]), .034, by_level(11, 6, 4), material='black1s')
    hoop += both(tube(smooth([(.74, y - .03, z), (.80, y - .30, z - .55), (.84, car.belt, z - 1.05)]), .028, by_level(9, 5, 4), material='black1s'))
    bench = soft((1.24, .15, .46), (0, car.bed[1] + .30, -1.20), 'interior') + soft((1.24, .50, .13), (0, car.bed[1] + .56, -1.46), 'interior', turn=-10) + block((1.16, .22, .40), (0, car.bed[1] + .12, -1.20), .02, 'black2s')
    return both(half) + car.cowl_panel() + frame + inner + hoop + bench + car.chassis(), {'GlassFront': glass}


def gates(car):
    """The lower half is of sheet with a bright field, the upper one a frame round a window that stands in the cap."""
    z0, floor, top = car.bed
    w = float(car.x(top - .06, car.tail)) - .135
    lower = tailgate(car) + only(2, lambda: panel(oblong(-w + .15, w - .15, floor + .085, floor + .19, .02), lambda uv: np.column_stack([uv, np.full(len(uv), car.tail - .010)]), (0, 0, -1), (), 'Chromes01', .006, .010, .3, lift=.008))
    rim = tube([(-w, top + .018, car.tail + .03), (w, top + .018, car.tail + .03)], .020, by_level(8, 5, 3), material='black1s') + both(only(1, lambda: block((.05, .06, .05), (w - .06, top + .02, car.tail + .02), .008, 'black1s')))
    return {'Tailgate0': lower, 'Tailgate1': rim}


def parts(number):
    c = Car(number)
    y = c.roof + .035
    marks = sum((box((.075, .028, .05), bevel=by_level(.010, 0, 0), material='lightSetB turn').move(x, y - .036 * (x / .7) ** 2, c.screen - .10) for x in (-.56, -.24, 0, .24, .56)), Shape())
    sides_ = both(sum((block((.018, .055, .14), (float(c.x(.80, z)) + .006, .80, z), .006, 'Chromes01') + block((.012, .038, .115), (float(c.x(.80, z)) + .014, .80, z), .004, m)
                       for z, m in ((c.nose - .30, 'lightSetB turn'), (c.tail + .22, 'redmain'))), Shape()))
    cover = {'Top10': cap(c, c.roof + .015, c.bed[2] + .26)} if isinstance(number, int) or number[1] == OPEN else {}
    return {**cover, 'Front0': front_bumper(c, .56, .20, material=STEEL, bow=.05, lamps=None), 'Front1': front_bumper(c, .58, .24, out=.14, material=BLACK, wide=.15, lamps=.055) + guard(c, .68, 1.10, .50, .20),
            'Rear0': rear_bumper(c, .58, .19, material=STEEL), 'Mid5': steps(c, None, .036, STEEL), 'Top14': marks, 'Top17': visor(c),
            'FenderFlares0': both(flare(c, 0, .030, .036, STEEL, .010, cover=True) + flare(c, 1, .030, .036, STEEL, .010, cover=True)), 'FenderFlares22': flap(c, 0) + flap(c, 1), 'FenderFlares30': sides_, 'Exhaust0': tailpipe(c)}


NAMES = {'Front0': 'Chrome bumper', 'Front1': 'Winch bumper', 'Rear0': 'Step bumper', 'Mid5': 'Side steps', 'Top10': 'Sloping cap', 'Top14': 'Roof lamps', 'Top17': 'Sun visor', 'Fascia0': 'Front', 'Fascia1': 'Grille', 'Hoods0': 'Bonnet',
         'Tailgate0': 'Lower tailgate', 'Tailgate1': 'Upper tailgate', 'FenderFlares0': 'Chrome lips', 'FenderFlares22': 'Mud flaps', 'FenderFlares30': 'Side markers', 'Beds0': 'Bed', 'Beds1': 'Flatbed', 'Exhaust0': 'Silencer'}
SPARE = ('Front1', 'Top17', 'Beds0', 'Beds1')


def spares(c):
    """Upright behind the cab, leaning a little."""
    return {'Beds0': ((0, c.bed[1] + c.spec.rear_tyre[0] + .03, c.bed[0] - .10), 6)} if truck_bed(c) else {}


def loads(c):
    return {'Rear0.Load': basket(c), **(bed_load(c) if truck_bed(c) else {})}


def truck_bed(c):
    return c.bed and not isinstance(c.number, int) and c.number[1] > OPEN
