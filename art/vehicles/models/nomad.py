"""Nomad: a long estate of the better sort, whose roof rises behind the front seats."""
from making import *  # noqa: F403

NUMBER = 8
SPEC = spec('Nomad', 2150, .53, .64, 2.86, 1.56, (.385, .235, .205), (240, 4600), (430, 2800), 650, 5300, FIVE, 4.1, (.22, .24), 34, inertia=.4, tank=85,
            drag=(.5, 3.1), bars=(2.4, 1.4), steer=(.5, .34), droop=(.20, .22))
BODY = body(nose=2.22, tail=-2.50, half=.94, sill=.50, belt=1.09, hood=(1.03, 1.08), cowl=1.04, screen=.62, roof=1.74, tops=((.05, 1.80), (-.75, 1.845)), rear_roof=1.84, back=(-2.36, -2.46), top=.80,
            doors=(.96, -.14, -1.04), arch=(.46, .46), rise=(.05, .06), rail=(.52, .42), seat=(-.40, .88, .08), taper=(.03, .02), square=2.8, crown=.02,
            press=((.48, -.04), (.62, 0), (.98, .004), (1.00, .016), (1.04, .016), (1.06, 0)))
STYLE = {'shoulder': .04, 'flat': .05, 'hood_crown': .02, 'roof_crown': .03, 'radius': .035, 'nose_bow': .03, 'bow': .08, 'pillar': .045, 'bulge': (.40, .014)}
DASHBOARD = 'wood'


def build(number):
    car = Car(number)
    rear = tuple((x, car.seat[1] + .06, -.82) for x in (-.42, .42))
    shell_, glass = closed(car, True, ((-1.10, -2.28),), rear=-2.38, seats=((-.42, *car.seat[1:]), (.42, *car.seat[1:]), *rear), colour='interr', back_low=.60)
    # The filler is behind the number plate, not under the wood.
    shell_ += aerial(.78, car.hood[1] - .02, car.cowl + .12, .9) + strip(car, 1.02, car.tail + .04, car.nose - .12, .020, 'Chromes01', .012)
    shell_ += both(flare(car, 0, .026, .040, 'Chromes01', .010, cover=True) + flare(car, 1, .026, .048, 'Chromes01', .010, cover=True))
    # Panels of wood between bright strips, from wing to tail.
    for z0, z1 in ((-.92, .92), (-2.40, -1.94)):
        shell_ += strip(car, .80, z0, z1, .23, 'PropPaleWood', .010) + strip(car, .930, z0, z1, .020, 'Chromes01', .016) + strip(car, .670, z0, z1, .020, 'Chromes01', .016)
    # A broad bright grille between square lamps that stand on orange ones.
    face, surface = nose(car, (.87, .74, 1.005), [], .58, bars=None, frame='Chromes01', radius=.025, deep=.08)
    face += bars(surface, .56, .76, .99, 'crate', 5, 'Chromes01', .24, .010, .03) + place_lamps(square_lamp(.245, .145, .06, 'Chromes01'), surface, .725, .915, .004)
    face += place_lamps(square_lamp(.245, .070, .03, 'Chromes01', 'OrangeGlassMain', 'lightSetB turn'), surface, .725, .785, .004) + badge(surface, 0, .875, (0, 0, 1), .26, .050, 'ChrMirror', 4)
    shell_ += face + rear_lamps(car, .825, .84, tail_lamp(.105, .30, (.5, .25, .25)), car.back[1])
    # The back opens upwards and downwards; wood on its lower half.
    end = car.rear_surface
    shell_ += only(2, lambda: panel(oblong(-.66, .66, .68, .98, .02), end, (0, 0, -1), (), 'PropPaleWood', .004, .006, .3, lift=.010) + ring(oblong(-.69, .69, .66, 1.00, .03), .022, end, (0, 0, -1), material='Chromes01', lift=.014, edge=.005, depth=.012))
    shell_ += only(2, lambda: block((.24, .040, .030), (0, 1.055, car.back[1] - .016), .008, 'Chromes01'))
    return vehicle(car, shell_, glass, {'Hoods0': car.hood_panel() + only(1, lambda: block((.05, .035, .09), (0, car.hood[0] + .016, car.nose - .10), .010, 'ChrMirror'))}, car.column(), wheel=.20)


def rails(c):
    """Bright rails along the high half of the roof, with bars across."""
    y, z0, z1, x = c.rear_roof + .075, -.72, c.back[0] + .10, c.top - .14
    s = both(tube([(x, y - .06, z0), (x, y, z0 - .08), (x, y, z1 + .08), (x, y - .06, z1)], .016, by_level(8, 5, 3), material=STEEL))
    return s + only(2, lambda: sum((box((x * 2, .016, .045), bevel=by_level(.004, 0, 0), material=BLACK).move(0, y, z) for z in np.linspace(z0 - .22, z1 + .22, 3)), Shape()))


def parts(number):
    c = Car(number)
    hitch = block((.50, .07, .07), (0, .46, c.tail - .03), .010, BLACK) + only(2, lambda: block((.07, .06, .22), (0, .44, c.tail - .14), .008, BLACK) + ball(.030, 10, 6, material=STEEL).move(0, .515, c.tail - .23))
    spare = block((.14, .40, .07), (0, .90, c.tail - .06), .010, BLACK)
    return {'Front0': front_bumper(c, .56, .17, material=STEEL, bow=.04, back=.20, lamps=.042), 'Front1': front_bumper(c, .56, .22, out=.13, material=BLACK, wide=.14, lamps=.05) + guard(c, .64, 1.00, .46, .18),
            'Rear0': rear_bumper(c, .55, .16, material=STEEL), 'Rear1': hitch, 'Rear2': spare, 'Top0': rails(c), 'Top17': visor(c), 'Mid5': steps(c, None, .032, STEEL), 'Exhaust0': tailpipe(c, double=True)}


def spares(c):
    return {'Rear2': ((0, .66 + c.spec.rear_tyre[0], c.tail - .095), 0)}


NAMES = {'Front0': 'Chrome bumper', 'Front1': 'Winch bumper', 'Rear0': 'Chrome bumper', 'Rear1': 'Tow hitch', 'Rear2': 'Spare wheel', 'Top0': 'Roof rails', 'Top17': 'Sun visor', 'Mid5': 'Side steps', 'Hoods0': 'Bonnet',
         'Exhaust0': 'Silencer'}
SPARE = ('Front1', 'Top17')
