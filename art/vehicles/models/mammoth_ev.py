"""MammothEv: electric and wide, its cabin far forward over a short smooth nose."""
from making import *  # noqa: F403
from stowage import basket

NUMBER = 21
SPEC = spec('MammothEv', 3950, .50, .60, 3.48, 1.84, (.470, .305, .28), (560, 5200), (1050, 1000), 700, 9000, (-1, 1), 7.4, (.26, .26), 35, inertia=.15, tank=100,
            drag=(.40, 3.5), bars=(2.2, 1.4), steer=(.6, .4), shift=.1, diff=70, droop=(.20, .20))
BODY = body(nose=2.44, tail=-2.66, half=1.07, sill=.62, belt=1.30, hood=(1.06, 1.28), cowl=1.56, screen=.72, roof=1.90, back=(-.84, -1.02), top=.86,
            doors=(1.10, .12, -.88), arch=(.555, .555), rise=(.07, .08), rail=(.62, .45), seat=(-.48, 1.00, .56), bed=(-1.08, .92, 1.34), taper=(.12, .04), square=3.0, crown=.01,
            press=((.60, -.05), (.76, 0), (1.14, -.010), (1.16, .006), (1.26, .006)), blister=(.030, .03, .06))
STYLE = {'shoulder': .06, 'flat': .02, 'hood_crown': .03, 'roof_crown': .03, 'radius': .06, 'nose_bow': .14, 'bow': .16, 'pillar': .05, 'bulge': (.40, .020)}
DASHBOARD = 'screen'


def build(number):
    car = Car(number)
    rear = tuple((x, car.seat[1], -.58) for x in (-.50, .50))
    shell_, glass = closed(car, seats=((-.48, *car.seat[1:]), (.48, *car.seat[1:]), *rear), sump=False, pipe=False)
    tub, gate = bed(car)
    # Batteries to both sides of the motor.
    shell_ += both(only(1, lambda: block((.24, .26, .46), (.44, .80, 1.92), .02, 'RoughMetal') + sum((block((.25, .022, .43), (.44, .74 + k * .07, 1.92), .006, BLACK) for k in range(3)), Shape()) + sum((block((.05, .03, .05), (.44, .94, z), .006, 'redmain') for z in (1.78, 2.06)), Shape())))
    # A hard lid lies flush over the bed, and a battery between the rails.
    z0, _, top = car.bed
    deck = lambda uv: np.column_stack([uv[:, 0], top + .012 + .02 * (1 - (uv[:, 0] / 1.0) ** 2), uv[:, 1]])  # noqa: E731
    w = float(car.x(top - .05, car.tail + .3)) - .035
    shell_ += tub + gate + panel(oblong(-w, w, car.tail + .05, z0 - .015, .05), deck, (0, 1, 0), (), 'black1s', .012, .03, .25, back='black2s')
    shell_ += only(2, lambda: sum((panel(oblong(-w + .08, w - .08, z - .012, z + .012, .01), deck, (0, 1, 0), (), 'black2s', .002, .002, .5, lift=.002) for z in np.linspace(car.tail + .28, z0 - .22, 4)), Shape()))
    shell_ += block((1.30, .17, 2.10), (0, car.rail[0] + .02, .0), .03, 'RoughMetal') + strip(car, .70, car.doors[2] + .06, car.doors[0] - .01, .13, 'black1s', .022) + both(badge(flank(car), 1.52, 1.20, (1, 0, 0), .16, .030))
    # Sails run from the roof down to the bed's rim.
    sail = rounded([(car.back[0] + .06, car.roof - .045), (car.back[1] + .03, top + .010), (-1.86, top + .010)], (.02, .01, .03))
    shell_ += both(panel(sail, car.skin(), (1, 0, 0), (), 'Paintable', .012, .030, .2, lift=.004, back='Paintable'))
    shell_ += both(flare(car, 0, .045, .060, cover=True) + flare(car, 1, .045, .070, cover=True) + box((.40, .46, .03), material='black2s').move(.76, .78, car.nose - .21))
    # A closed face with a single line of light from wing to wing.
    face, surface = nose(car, None, [], .72, radius=.05, deep=.05, follow=True)
    w = float(car.x(1.0, car.nose - .1)) - .030
    xs = np.linspace(-w, w, by_level(17, 9, 5))
    line = lambda y, out: np.column_stack([xs, np.full(len(xs), y), surface(np.column_stack([xs, np.full(len(xs), y)]))[:, 2] + out])  # noqa: E731
    face += bar(line(.985, .004), .022, .062, material='black1s') + bar(line(.985, .014), .014, .024, material='lights Emissive')
    face += place_lamps(only(2, lambda: block((.20, .085, .05), (0, 0, 0), .015, 'black1s').turn('y', 16)), surface, .74, .875, -.006) + place_lamps(lamp_box(.17, .060, .05, 'twin', radius=.012).turn('y', 16), surface, .74, .875, .024)
    face += place_lamps(only(1, lambda: block((.12, .018, .014), (0, 0, 0), .004, 'lightSetB turn').turn('y', 16)), surface, .74, .80, .008) + badge(surface, 0, .90, (0, 0, 1), .20, .034, 'ChrMirror', 5)
    # And a red one across the back.
    y, w, end = top - .10, float(car.x(top - .1, car.tail)) - .012, car.tail - .004
    tails = bar([(-w, y, end), (w, y, end)], .030, .085, material='black1s') + bar([(-w + .02, y, end - .012), (w - .02, y, end - .012)], .014, .030, material='pure red brake')
    tails += both(only(2, lambda: block((.16, .022, .012), (w - .12, y - .028, end - .014), .003, 'lightSetB turn') + block((.10, .022, .012), (w - .27, y - .028, end - .014), .003, 'reverseLL')))
    return vehicle(car, shell_ + face + tails, glass, {'Hoods0': car.hood_panel()}, car.column(), wheel=.195)


def parts(number):
    c = Car(number)
    skid = lambda z, sign: panel(oblong(-.52, .52, .44, .60, .02), lambda uv: np.column_stack([uv, np.full(len(uv), z) + sign * (uv[:, 1] - .60) * .7]), (0, 0, sign), (), 'RoughMetal', .006, .02, .3)  # noqa: E731
    front = front_bumper(c, .67, .20, out=.02, material=DARK, bow=.13, back=.02, wide=.12) + only(2, lambda: skid(c.nose + .07, 1))
    y, x = c.roof + c.roof_crown + .05, c.top - .12
    rails = both(tube([(x, y - .05, c.screen - .18), (x, y, c.screen - .28), (x, y, c.back[0] + .16), (x, y - .05, c.back[0] + .06)], .018, by_level(8, 5, 3), material=BLACK))
    rails += block((1.30, .05, .06), (0, y + .035, c.screen - .24), .012, BLACK) + both(only(2, lambda: square_lamp(.56, .030, .02, BLACK).move(.32, y + .035, c.screen - .206)))
    return {'Front0': front, 'Rear0': rear_bumper(c, .68, .19, out=.05, material=DARK), 'Top0': rails, 'Mid0': steps(c, .60, .046, DARK, .05)}


def loads(car):
    return {'Rear0.Load': basket(car)}


NAMES = {'Hoods0': 'Bonnet', 'Front0': 'Bumper', 'Rear0': 'Bumper', 'Top0': 'Roof rails', 'Mid0': 'Rock sliders'}
