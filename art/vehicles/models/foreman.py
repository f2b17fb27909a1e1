"""Foreman: a heavy working truck with a square bonnet and lockers beside its load."""
from beds import service_bed
from making import *  # noqa: F403
from stowage import service

NUMBER = 20
SPEC = spec('Foreman', 3180, .58, .82, 3.56, 1.68, (.420, .265, .215), (215, 2700), (650, 1600), 600, 3300, (-4.5, 4.6, 2.5, 1.5, 1, .75), 3.7, (.22, .23), 34, inertia=1, diesel=True, tank=110,
            drag=(.6, 3.9), bars=(2, 1.2), steer=(.7, .45), droop=(.20, .22))
BODY = body(nose=2.62, tail=-3.02, half=.99, sill=.56, belt=1.32, hood=(1.29, 1.33), cowl=1.14, screen=.82, roof=2.04, back=(-.34, -.42), top=.82,
            doors=(1.06, -.26), arch=(.50, .50), rise=(.05, .05), rail=(.60, .42), seat=(-.42, 1.00, .12), bed=(-.50, .86, 1.42), taper=(.0, .0), square=4.0, crown=.0,
            press=((.54, -.04), (.70, 0), (1.02, 0), (1.04, .014), (1.24, .014), (1.26, 0)))
# Doors and rear wall of a cab, as they lie on the first body's wheelbase.
CABS = {'one': ((1.06, -.26), (-.34, -.42)), 'half': ((1.06, -.26), (-.88, -.96)), 'two': ((1.06, -.02, -.98), (-1.12, -1.20))}


def truck(base, cab, overhang, **more):
    """Another body: its cab keeps its place behind the front axle."""
    d = (base - SPEC.base) / 2
    doors, back = CABS[cab]
    return {'base': base, 'nose': BODY['nose'] + d, 'tail': -base / 2 - overhang, 'cowl': BODY['cowl'] + d, 'screen': BODY['screen'] + d, 'doors': tuple(z + d for z in doors), 'back': tuple(z + d for z in back),
            'seat': (-.42, 1.00, .12 + d), 'bed': (back[1] + d - .08, .86, 1.42), **more}


CAP = .27
HIGH = {'roof': BODY['roof'] + CAP, 'top': .795}
VARIANTS = {1: truck(3.16, 'one', 1.05), 2: truck(3.56, 'half', 1.02), 3: truck(4.00, 'half', 1.24), 4: truck(3.80, 'two', 1.02), 5: truck(4.30, 'two', 1.24), 6: truck(3.56, 'one', 1.24, **HIGH),
            7: truck(4.30, 'two', 1.24, **HIGH)}
STYLE = {'shoulder': .03, 'flat': .06, 'hood_crown': .015, 'roof_crown': .03, 'radius': .035, 'nose_bow': .01, 'bow': .05, 'pillar': .06, 'bulge': (.50, .020)}
DASHBOARD = 'truck'


def build(number):
    car = Car(number)
    high = lowered(car, CAP if car.roof > BODY['roof'] else 0)
    roomy = len(car.doors) == 3 or car.doors[-1] - car.back[0] > .3
    windows = ((car.doors[1] - .10, car.back[0] + .10),) if roomy and len(car.doors) == 2 else ()
    body, glass = closed(car, windows=windows, colour='interr', seats=((-.42, *car.seat[1:]), (.42, *car.seat[1:])))
    if roomy:
        body += only(1, lambda: soft((1.42, .16, .46), (0, car.seat[1] - .08, car.back[1] + .46), 'interr') + soft((1.42, .54, .13), (0, car.seat[1] + .22, car.back[1] + .20), 'interr', turn=-10))
    body += drip(car, BLACK, .010) + quarter_post(car, car.doors[0] - .30) + aerial(-.84, car.hood[1] - .01, car.cowl + .14, .70) + strip(car, .80, car.doors[-1] + .02, car.doors[0] - .02, .055, BLACK, .016)
    body += both(badge(flank(car), car.doors[0] + .20, 1.14, (1, 0, 0), .20, .045)) + louvre(car, car.doors[0] + .20, .90, .20, .026, 4)
    if high:
        body += moulded_roof(car, high)
    # A frame as large as the whole face, a heavy bar across its middle and the lamps in squares at its ends.
    face, surface = nose(car, (.905, .775, 1.215), [], .62, bars=None, frame=STEEL, radius=.02, deep=.10)
    face += ring(oblong(-.925, .925, .755, 1.235, .03), .034, surface, (0, 0, 1), material=STEEL, lift=.016, edge=.010, depth=.04)
    face += bars(surface, .615, .785, 1.205, 'crate', 8, BLACK, .22, .030, .035)
    face += bar(surface(np.column_stack([np.linspace(-.905, .905, 5), np.full(5, .995)])) + (0, 0, .010), .050, .078, material=STEEL) + badge(surface, 0, .995, (0, 0, 1), .30, .040, BLACK, 6).move(0, 0, .034)
    face += only(2, lambda: both(block((.036, .44, .050), (.635, .995, float(surface(np.array([(.63, .99)]))[0, 2]) + .002), .008, STEEL)))
    face += place_lamps(square_lamp(.205, .135, .07, STEEL, radius=.014), surface, .775, 1.120, .006)
    face += place_lamps(square_lamp(.205, .090, .05, STEEL, 'OrangeGlassMain', 'lightSetB turn', .012), surface, .775, .862, .006)
    face += only(2, lambda: panel(oblong(-.50, .50, .655, .715, .02), surface, (0, 0, 1), (), 'black2s', .001, .001, step=.4, lift=.002))
    return vehicle(car, body, glass, {'Fascia0': face, 'Hoods0': car.hood_panel(), 'Beds0': service_bed(car)}, car.column(), wheel=.21)


def parts(number):
    c = Car(number)
    tall = c.roof > BODY['roof']
    y, z = (c.roof - .012, c.screen - .66) if tall else (c.roof + c.roof_crown, c.screen - .30)
    # Two turning lights and the board between them.
    top = block((.92, .030, .16), (0, y + .030, z), .010, BLACK) + both(block((.05, .05, .12), (.34, y + .005, z), .008, BLACK))
    dome = lathe([(0, 0), (.074, 0), (.074, .018), (.066, .022), (.062, .095), (.045, .118), (0, .124)], by_level(20, 9, 6), 'y', material='lightSetB turn', crease=45).solid()
    top += both(dome.move(.36, y + .044, z) + only(1, lambda: lathe([(.076, 0), (.082, .004), (.082, .020), (.070, .024)], 20, 'y', material=BLACK).move(.36, y + .043, z)))
    top += block((.46, .075, .10), (0, y + .080, z), .014, 'lightSetB turn') + only(1, lambda: sum((block((.012, .080, .106), (x, y + .080, z), .003, BLACK) for x in (-.235, -.08, .08, .235)), Shape()))
    return {'Front0': front_bumper(c, .60, .21, material=STEEL, bow=.01, back=.20, wide=.11, slot=True), 'Rear0': rear_bumper(c, .60, .17, material=STEEL, wide=.20, out=.12), 'Top0': top,
            'Mid0': steps(c, None, .045, BLACK, .07, True), 'FenderFlares0': both(flare(c, 0, .050, .050, cover=True) + flare(c, 1, .060, .050, cover=True)), 'FenderFlares9': flap(c, 0, .28, .26) + flap(c, 1, .28, .30),
            'Exhaust0': tailpipe(c, False, .040, 'RoughMetal')}


def spares(car):
    return {'Beds0': ((0, car.bed[1] + car.spec.rear_tyre[0] + .03, car.bed[0] - .16), 6)}


def loads(car):
    y, z = car.bed[1] + .02, car.tail + .44
    return {'Beds0.Load': service(car), 'Beds0.Gear': crate((.60, .36, .52), (-.20, y, z)) + fuel((.30, y, z)) + fuel((.30, y, z + .20), PAINT) + roll(.90, .13, (0, y, z + .52))}


NAMES = {'Front0': 'Chrome bumper', 'Rear0': 'Step bumper', 'Top0': 'Beacons', 'Mid0': 'Running boards', 'Fascia0': 'Front', 'Hoods0': 'Bonnet', 'FenderFlares0': 'Flares', 'FenderFlares9': 'Mud flaps', 'Beds0': 'Service bed', 'Exhaust0': 'Silencer'}
