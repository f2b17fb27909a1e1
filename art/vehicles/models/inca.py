"""Inca: an old family van that should never leave the road."""
from making import *  # noqa: F403
from stowage import bicycles

NUMBER = 29
SPEC = spec('Inca', 1590, .55, .58, 2.86, 1.48, (.345, .205, .175), (112, 4800), (250, 2600), 750, 5400, (-3.2, 3.4, 1.95, 1.3, .95, .74), 5.3, (.18, .18), 33, inertia=.25, tank=75,
            drag=(.44, 2.7), bars=(1.6, .6), steer=(.55, .36), droop=(.17, .17))
BODY = body(nose=2.18, tail=-2.30, half=.88, sill=.435, belt=1.04, hood=(.81, 1.02), cowl=1.48, screen=.62, roof=1.70, tops=((-.40, 1.725),), rear_roof=1.69, back=(-2.00, -2.22), top=.70,
            doors=(.98, -.06, -1.04), arch=(.405, .405), rise=(.065, .035), rail=(.45, .42), seat=(-.38, .80, .50), taper=(.09, .04), square=2.4, crown=.035,
            press=((.42, -.05), (.54, 0), (.67, .006), (.69, -.006), (.97, -.004)))
STYLE = {'shoulder': .06, 'flat': .02, 'hood_crown': .03, 'roof_crown': .05, 'radius': .06, 'nose_bow': .12, 'bow': .14, 'pillar': .05}
DASHBOARD = 'shelf'


def build(number):
    car = Car(number)
    behind = tuple((x * wide, car.seat[1], z) for z, wide in ((-.62, .42), (-1.46, .20)) for x in (-1, 1))
    shell_, glass = closed(car, True, ((1.42, 1.02), (-1.10, -1.96)), False, 'interr', -2.16, ((-.40, *car.seat[1:]), (.40, *car.seat[1:]), *behind), .52, sump=False)
    shell_ += drip(car, 'black1s') + fuel_flap(car, -1.86, .86) + aerial(.74, car.hood[1] - .02, car.cowl + .08, .7)
    # Years ago the strip along its flanks passed for wood. A rail carries the sliding door.
    for z0, z1 in ((-.99, .99), (-2.18, -1.85)):
        shell_ += strip(car, .575, z0, z1, .13, 'PropPaleWood', .010) + strip(car, .650, z0, z1, .016, 'Chromes01', .014) + strip(car, .500, z0, z1, .016, 'Chromes01', .014)
    shell_ += strip(car, .965, -2.10, -1.10, .022, 'black2s', .006)
    face, surface = nose(car, (.815, .598, .742), [], .49, bars=None, frame='black1s', radius=.04, deep=.07, follow=True)
    face += bars(surface, .30, .635, .725, 'slats', 4, 'black1s', .45, .004, .03) + badge(surface, 0, .757, (0, 0, 1), .10, .026, 'Chromes01', 1)
    face += place_lamps(square_lamp(.34, .125, .05, 'black1s').turn('y', 9), surface, .505, .67, .004) + place_lamps(square_lamp(.10, .125, .04, 'black1s', 'OrangeGlassMain', 'lightSetB turn').turn('y', 24), surface, .745, .67, .010)
    # Tall lamps lie in the rear pillars and lean with them.
    lamps = Shape()
    for y0, y1, bulb in ((1.23, 1.53, 'pure red brake'), (1.12, 1.22, 'lightSetB turn'), (1.02, 1.11, 'reverseLL'), (1.00, 1.55, 'black1s')):
        x = lambda y: float(car.x(y, car.back[1])) - .014  # noqa: E731
        o, lift = np.array([(x(y0) - .085, y0), (x(y0), y0), (x(y1), y1), (x(y1) - .085, y1)]), .004
        if bulb == 'black1s':
            o, lift = inset(o if turning(o) > 0 else o[::-1], -.008), .001
        lamps += both(panel(rounded(o, .010), car.rear_surface, (0, 0, -1), (), bulb, .004, .010, .3, lift=lift + .006))
    shell_ += rear_door(car, .50) + lamps + only(2, lambda: panel(oblong(-.58, .58, .61, .75, .02), car.rear_surface, (0, 0, -1), (), 'PropPaleWood', .004, .014, .3, lift=.022))
    return vehicle(car, shell_, glass, {'Fascia0': face, 'Hoods0': car.hood_panel()}, car.column(), wheel=.195)


def parts(number):
    c = Car(number)
    return {'Front0': front_bumper(c, .50, .16, material=DARK, bow=.11, back=.12, slot=True, hooks=None), 'Rear0': rear_bumper(c, .51, .15, out=.09, material=DARK, step=False), 'FenderFlares0': flap(c, 0, .18, .12) + flap(c, 1, .18, .12)}


def loads(car):
    return {'Rear0.Load': bicycles(car, ('redmain',))}


NAMES = {'Front0': 'Bumper', 'Rear0': 'Bumper', 'Fascia0': 'Front', 'Hoods0': 'Bonnet', 'FenderFlares0': 'Mud flaps',
         'Mid9': 'Whip flag'}      # made by flags.py
SPARE = ('Mid9',)
