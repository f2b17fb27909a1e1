"""G8k: the longest, four doors and a long bed under a canopy."""
from making import *  # noqa: F403
from stowage import spare

NUMBER = 26
SPEC = spec('G8k', 3420, .57, .76, 4.36, 1.74, (.425, .27, .215), (340, 2900), (900, 1700), 600, 3500, (-3.9, 4.0, 2.35, 1.5, 1, .74), 3.9, (.21, .22), 41, inertia=1, diesel=True, tank=130,
            drag=(.5, 3.9), bars=(2, 1), shift=.3, steer=(.5, .34), droop=(.20, .22))
BODY = body(nose=2.96, tail=-3.50, half=1.03, sill=.60, belt=1.34, hood=(1.25, 1.35), cowl=1.66, screen=1.10, roof=2.00, back=(-.82, -.94), top=.80,
            doors=(1.56, .46, -.66), arch=(.515, .51), rise=(.05, .05), rail=(.62, .43), seat=(-.44, 1.04, .66), bed=(-1.00, .94, 1.44), taper=(.05, .02), square=2.8, crown=.02,
            press=((.58, -.05), (.74, 0), (1.10, -.006), (1.13, .010), (1.28, .010), (1.30, 0)), blister=(.030, .03, .08))
CABS = {'one': ((1.56, .14), (.06, -.04)), 'half': ((1.56, .14), (-.46, -.58)), 'two': ((1.56, .46, -.66), (-.82, -.94))}


def truck(base, cab, overhang, **more):
    """A body with a bed: the cab keeps its place behind the front axle."""
    d = (base - SPEC.base) / 2
    doors, back = CABS[cab]
    return {'base': base, 'nose': BODY['nose'] + d, 'tail': -base / 2 - overhang, 'cowl': BODY['cowl'] + d, 'screen': BODY['screen'] + d, 'doors': tuple(z + d for z in doors), 'back': tuple(z + d for z in back),
            'seat': (-.44, 1.04, .66 + d), 'bed': (back[1] + d - .06, .94, 1.44), **more}


CARRIER, BOX = 6, 7
# Across and up: where the spare wheel hangs before the tailgate.
SPARE_AT = .44, 1.13
VARIANTS = {1: truck(3.56, 'one', 1.30), 2: truck(3.70, 'half', 1.08), 3: truck(4.10, 'half', 1.30), 4: truck(3.96, 'two', 1.08), 5: truck(4.36, 'two', 1.32, roof=2.16, top=.82),
            CARRIER: {**truck(3.60, 'two', 1.00), 'back': (-2.56, -2.74), 'bed': None}, BOX: truck(4.00, 'one', 1.30)}
STYLE = {'shoulder': .06, 'flat': .03, 'hood_crown': .05, 'roof_crown': .04, 'radius': .055, 'nose_bow': .06, 'bow': .12, 'pillar': .05, 'bulge': (.46, .045)}
DASHBOARD = 'truck'


def build(number):
    car = Car(number)
    kind = 0 if isinstance(number, int) else number[1]
    z = car.doors[-1]
    front = ((-.44, *car.seat[1:]), (.44, *car.seat[1:]))
    if len(car.doors) == 3:
        behind = tuple((x, car.seat[1], car.back[0] + .26 if car.bed else z + .16) for x in (-.44, .44))
        shell_, glass = closed(car, not car.bed, () if car.bed else ((z - .10, car.back[0] + .16),), rear=None if car.bed else car.back[1] + .08, seats=(*front, *behind), mirrors=False, back_low=None if car.bed else .70)
    elif car.back[0] < z - .3:
        shell_, glass = closed(car, windows=((z - .10, car.back[0] + .10),), seats=(*front, *((x, car.seat[1], car.back[0] + .26) for x in (-.44, .44))), mirrors=False)
    else:
        shell_, glass = closed(car, seats=front, mirrors=False)
    shell_ += drip(car) + fuel_flap(car, car.axle[1] - .66, 1.10) + aerial(.82, car.hood[1] - .02, car.cowl + .14, .9) + both(badge(flank(car), car.doors[0] + .18, 1.20, (1, 0, 0), .20, .045))
    # Mirrors on long arms see past any trailer.
    at = car.doors[0] - .16
    shell_ += door_mirror(float(car.x(car.belt + .06, at)) - .01, car.belt + .14, at, .19, .33, 'black1s', .17) + mirror(door_mirror(float(car.x(car.belt + .06, at)) - .01, car.belt + .14, at, .19, .33, 'black1s', .17))
    made = {('Fascia51' if kind == CARRIER else 'Fascia0'): carrier_face(car) if kind == CARRIER else truck_face(car)}
    made['Hoods24' if kind == CARRIER else 'Hoods0'] = car.hood_panel() + (vents(car.hood_top, -.30, .30, car.cowl + .40, 8, .10) if kind == CARRIER else Shape())
    if kind == CARRIER:
        lamps = rear_lamps(car, .905, 1.12, tail_lamp(.105, .52, (.5, .25, .25)), car.back[1] - .02)
        return vehicle(car, shell_, glass, {**made, 'Tailgate0': rear_door(car, .72), 'Taillights0': lamps}, car.column(), wheel=.205)
    if kind == BOX:
        return vehicle(car, shell_ + cargo_box(car), glass, made, car.column(), wheel=.205)
    tub, gate = bed(car)
    tub += gate + rear_lamps(car, .945, 1.20, tail_lamp(.110, .42, (.5, .25, .25))) + badge(lambda uv: np.column_stack([uv, np.full(len(uv), car.tail - .012)]), 0, 1.14, (0, 0, -1), .52, .075, 'Chromes01', 4)
    return vehicle(car, shell_, glass, {**made, 'Beds0': tub + cap(car, car.roof + .005, car.roof - .04, PAINT)}, car.column(), wheel=.205)


def truck_face(car):
    """A tall frame that widens upwards, parted by two bars, and lamps as tall as it is."""
    face, surface = nose(car, (.58, .80, 1.20), [(.80, 1.07, .135, .135)], .68, bars=None, frame=None, radius=.03, deep=.09)
    outer, inner = [(-.47, .775), (.47, .775), (.62, 1.225), (-.62, 1.225)], [(-.43, .81), (.43, .81), (.565, 1.19), (-.565, 1.19)]
    face += panel(rounded(outer, .03), surface, (0, 0, 1), [rounded(inner, .02)], 'Chromes01', .010, .035, .3, lift=.020)
    face += both(panel(np.array([(.47, .79), (.59, .79), (.59, 1.16)]), surface, (0, 0, 1), (), 'Paintable', .004, .03, .3, lift=.002))
    for y, w in ((.935, .485), (1.065, .525)):
        face += only(2, lambda: bar(surface(np.column_stack([np.linspace(-w, w, 5), np.full(5, y)])) + (0, 0, .010), .04, .055, material='Chromes01'))
    face += bars(surface, .46, .82, 1.18, 'slats', 6, 'black1s', .40, .030, .02) + badge(surface, 0, 1.00, (0, 0, 1), .30, .075, 'black1s', 3)
    face += place_lamps(square_lamp(.225, .235, .07, 'Chromes01').turn('y', 5), surface, .795, 1.08, .004) + place_lamps(square_lamp(.225, .070, .03, 'Chromes01', 'OrangeGlassMain', 'lightSetB turn').turn('y', 5), surface, .795, .895, .004)
    return face


def carrier_face(car):
    """The people carrier has a low mouth between wide lamps."""
    face, surface = nose(car, (.90, .92, 1.10), [], .68, bars=None, frame='black1s', radius=.04, deep=.09)
    face += bars(surface, .54, .93, 1.09, 'honey', 3, 'Chromes01', sink=.020) + place_lamps(lamp_box(.30, .150, .06, 'twin', radius=.03).turn('y', 6), surface, .735, 1.01, .006)
    face += badge(surface, 0, 1.01, (0, 0, 1), .26, .070, 'Chromes01', 1) + place_lamps(square_lamp(.20, .045, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn'), surface, .74, .85, .006)
    return face


def cargo_box(car):
    """A closed box of ribbed sheet on the frame, with a roller door."""
    z0, z1, y0, y1, w = car.bed[0] - .04, car.tail, 1.00, 2.62, 1.10
    # Its corners lie beside the frame's bars: under them they would darken whole sides.
    s = box((w * 2, y1 - y0, z0 - z1), bevel=.07, material='Paintable').move(0, (y0 + y1) / 2, (z0 + z1) / 2)
    s += only(2, lambda: both(sum((block((.016, y1 - y0 - .24, .050), (w + .004, (y0 + y1) / 2, z), .005, 'Paintable') for z in np.linspace(z0 - .18, z1 + .18, 9)), Shape())))
    s += both(bar([(w + .004, y0 + .03, z0 - .02), (w + .004, y0 + .03, z1 + .02)], .03, .07, material='RoughMetal') + bar([(w + .004, y1 - .04, z0 - .02), (w + .004, y1 - .04, z1 + .02)], .03, .07, material='RoughMetal'))
    s += block((1.86, 1.36, .02), (0, 1.78, z1 - .008), .006, 'lightgrey 1s') + only(1, lambda: sum((block((1.84, .010, .010), (0, y, z1 - .020), .002, 'black1s') for y in np.linspace(1.20, 2.34, 8)), Shape()) + block((.16, .05, .04), (0, 1.18, z1 - .03), .008, 'black1s'))
    s += both(square_lamp(.14, .05, .02, 'black1s', 'RedGlassMain', 'redmain').turn('y', 180).move(.98, 2.52, z1 - .004) + tail_lamp(.30, .10, upright=False).turn('y', 180).move(.82, y0 - .10, z1 + .02))
    for z in (car.axle[1],):
        s += both(parts_wing(z))
    return s + only(2, lambda: both(bar([(car.rail[1], .90, z0 - .1), (car.rail[1], .90, z1 + .1)], .07, .20, material='undercarriage')))


def parts_wing(z):
    return wing([(z + .62, .62), (z + .52, .88), (z + .30, .965), (z - .30, .965), (z - .52, .88), (z - .62, .62)], .70, 1.06, .04, 'black2s')


def parts(number):
    c = Car(number)
    kind = 0 if isinstance(number, int) else number[1]
    out = {'Rear0': rear_bumper(c, .64, .20, material=STEEL) + (spare(c, *SPARE_AT) if kind < CARRIER else Shape()), 'Mid0': steps(c, None, .050, BLACK, .07, True), 'Exhaust0': tailpipe(c, False, .045)}
    flares = lambda wide, m: both(flare(c, 0, wide, .050, m, .020, cover=True) + (flare(c, 1, wide, .050, m, .020, cover=True) if kind != BOX else Shape()))  # noqa: E731
    if kind == CARRIER:
        return {**out, 'Front3': front_bumper(c, .62, .22, material=DARK, bow=.06, back=.18, lamps=.05), 'FenderFlares12': flares(.085, BLACK)}
    return {**out, 'Front0': front_bumper(c, .62, .24, material=STEEL, bow=.06, back=.18, lamps=.05), 'FenderFlares0': flares(.050, PAINT)}


def spares(car):
    x, y = SPARE_AT
    return {'Rear0': ((x, y, car.tail - .06), 0)} if car.bed and (isinstance(car.number, int) or car.number[1] < CARRIER) else {}


NAMES = {'Front0': 'Chrome bumper', 'Front3': 'Bumper', 'Rear0': 'Step bumper', 'Mid0': 'Running boards', 'Fascia0': 'Front', 'Fascia51': 'Front', 'Hoods0': 'Bonnet', 'Hoods24': 'Bonnet', 'FenderFlares0': 'Flares', 'FenderFlares12': 'Wide flares',
         'Beds0': 'Canopy', 'Tailgate0': 'Tailgate', 'Taillights0': 'Tail lamps', 'Exhaust0': 'Silencer'}
SPARE = ('Front3', 'Fascia51', 'Hoods24', 'FenderFlares12', 'Tailgate0', 'Taillights0')
