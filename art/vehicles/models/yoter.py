"""Yoter: a small slim pickup with a low cab and a double hoop over its bed."""
from making import *  # noqa: F403

NUMBER = 10
SPEC = spec('Yoter', 1480, .55, .56, 2.62, 1.42, (.365, .225, .19), (176, 5200), (260, 3600), 750, 5900, (-3.6, 3.8, 2.1, 1.4, 1, .80), 4.4, (.21, .23), 35, inertia=.2, tank=56,
            drag=(.48, 2.4), bars=(2.6, 1.4), steer=(.42, .28), droop=(.18, .20))
BODY = body(nose=2.05, tail=-2.28, half=.82, sill=.46, belt=.98, hood=(.90, .97), cowl=.92, screen=.34, roof=1.55, back=(-.44, -.58), top=.63,
            doors=(.80, -.42), arch=(.44, .44), rise=(.06, .07), rail=(.46, .38), seat=(-.34, .71, .00), bed=(-.64, .66, 1.00), taper=(.05, .02), square=2.6, crown=.015,
            press=((.44, -.04), (.58, 0), (.80, 0), (.815, -.010), (.90, -.010), (.92, .004)), blister=(.030, .02, .06))
STYLE = {'shoulder': .04, 'flat': .03, 'hood_crown': .02, 'roof_crown': .03, 'bulge': (.36, .014), 'radius': .045, 'nose_bow': .05, 'bow': .10, 'pillar': .045, 'grain': 1.6}
SPARE = ('Front1', 'Beds1', 'Top9')
DASHBOARD = 'shelf'


def build(number):
    car = Car(number)
    body, glass = closed(car, colour='interr', seats=((-.34, *car.seat[1:]), (.34, *car.seat[1:])))
    body += strip(car, .60, car.doors[0] - .03, car.doors[1] + .03, .045, BLACK, .016) + drip(car, BLACK) + fuel_flap(car, -.86, .80, .070) + aerial(.66, car.hood[1] - .02, car.cowl + .14, .62)
    body += strip(car, .655, car.doors[1] + .02, car.doors[0] - .02, .012, 'Chromes01', .010)
    body += both(badge(flank(car), car.doors[0] + .12, .845, (1, 0, 0), .11, .030)) + quarter_post(car, car.doors[0] - .30)
    # A black band right across, with two square lamps at each end.
    face, surface = nose(car, (.735, .665, .845), [], .50, bars=None, frame=BLACK, radius=.04, deep=.07)
    for x, width in ((.405, .118), (.568, .118)):
        face += place_lamps(square_lamp(width, .122, .06, 'Chromes01', radius=.010).turn('y', 5 if x > .5 else 2), surface, x, .755, -.002)
    face += place_lamps(square_lamp(.045, .125, .03, BLACK, 'OrangeGlassMain', 'lightSetB turn', .008).turn('y', 9), surface, .690, .755, -.004)
    face += bars(surface, .315, .680, .830, 'slats', 6, BLACK, .34, .014, .03) + badge(surface, 0, .765, (0, 0, 1), .26, .050, 'Chromes01', 5)
    # Below it two mouths, and a crease that carries the light.
    face += sum((panel(oblong(x - .19, x + .19, .555, .605, .018), surface, (0, 0, 1), (), 'black2s', .001, .001, step=.3, lift=.002) for x in (-.23, .23)), Shape())
    hood = car.hood_panel() + vents(car.hood_top, .10, .30, car.cowl + .30, 5, .10)
    box_, _ = bed(car, gate=False)
    gate = tailgate(car, lamp=.125)
    end = lambda uv: np.column_stack([uv, np.full(len(uv), car.tail - .010)])  # noqa: E731
    gate += panel(oblong(-.52, .52, .73, .885, .012), end, (0, 0, -1), (), 'PlateMain', .004, .006, step=.4, lift=.004)
    # Broad bars in place of letters.
    gate += only(1, lambda: sum((panel(rounded([(x, .765), (x + .085, .765), (x + .105, .850), (x + .020, .850)], .01), end, (0, 0, -1), (), 'redmain', .002, .003, step=9, lift=.008) for x in np.linspace(-.46, .33, 6)), Shape()))
    lamps = rear_lamps(car, float(car.x(.80, car.tail)) - .062, .80, tail_lamp(.092, .24, (.5, .25, .25)))
    hooks = only(1, lambda: both(sum((block((.012, .03, .05), (float(car.x(.93, z)) + .006, .94, z), .004, BLACK) for z in np.linspace(car.bed[0] - .20, car.tail + .20, 4)), Shape())))
    return vehicle(car, body, glass, {'Fascia0': face, 'Hoods0': hood, 'Beds0': box_ + gate + lamps + hooks, 'Beds1': flatbed(car)}, car.column(), wheel=.185)


def parts(number):
    c = Car(number)
    y, w, z0, z1 = c.roof + .10, c.half - .115, c.bed[0] - .09, c.bed[0] - .66
    hoop = sum((tube(smooth([(-w, c.bed[2] - .02, z), (-w, y - .02, z), (-w + .10, y, z), (w - .10, y, z), (w, y - .02, z), (w, c.bed[2] - .02, z)]), .027, by_level(11, 6, 4), up=(0, 0, 1), material=BLACK) for z in (z0, z1)), Shape())
    hoop += both(tube([(w - .02, y - .035, z0), (w - .02, y - .035, z1)], .020, by_level(8, 5, 3), material=BLACK) + tube([(w, y - .30, z0), (w, c.bed[2] + .05, z1)], .018, by_level(8, 5, 3), material=BLACK))
    hoop += both(only(2, lambda: sum((block((.09, .020, .11), (w, c.bed[2] + .006, z), .006, BLACK) for z in (z0, z1)), Shape())))
    for x in np.linspace(-.48, .48, 4):
        hoop += round_lamp(.078, .07, BLACK).move(x, y + .115, z0 + .02) + only(2, lambda: block((.035, .06, .03), (x, y + .035, z0), .005, BLACK))
    front = front_bumper(c, .47, .15, material=BLACK, bow=.05, back=.22, out=.09, slot=True, lamps=None, hooks='redmain')
    front += guard(c, .52, .90, .36, .16, .024, BLACK, lamps=True, cross=False)
    return {'Front0': front, 'Front1': front_bumper(c, .48, .21, out=.12, material=BLACK, bow=.04, wide=.14, lamps=.050) + winch(0, .60, c.nose + .12, .40) + guard(c, .56, .84, .44, .20, lamps=False, cross=False),
            'Rear0': rear_bumper(c, .48, .13, material=BLACK), 'Top9': carrier(c), 'Mid5': hoop,
            'FenderFlares0': both(flare(c, 0, .055, .050, cover=True) + flare(c, 1, .055, .055, cover=True)) + flap(c, 0, .22, .20) + flap(c, 1, .22, .22)}


def spares(car):
    return {'Beds0': ((0, car.bed[1] + car.spec.rear_tyre[0] + .03, car.bed[0] - .13), 6)} if car.bed else {}


def loads(car):
    y, z = car.bed[1] + .02, car.tail + .34
    return {'Beds0.Gear': case((.62, .30, .40), (-.10, y, z)) + fuel((.0, y, z + .34)) + strap([(-.44, y, z), (-.42, y + .31, z), (.22, y + .31, z), (.24, y, z)])}


NAMES = {'Front0': 'Bumper with hoop', 'Front1': 'Winch bumper', 'Rear0': 'Rear bumper', 'Top9': 'Roof rails', 'Mid5': 'Double hoop', 'Fascia0': 'Front', 'Hoods0': 'Bonnet', 'FenderFlares0': 'Flares',
         'Beds0': 'Short bed', 'Beds1': 'Flatbed'}
