"""Venturer: a rounded family off-roader, one bow from nose to tail."""
from making import *  # noqa: F403
from stowage import bicycles

NUMBER = 4
SPEC = spec('Venturer', 1960, .55, .62, 2.76, 1.58, (.375, .245, .215), (250, 5800), (330, 4000), 750, 6400, (-3.4, 3.8, 2.2, 1.5, 1.08, .80), 4.1, (.20, .22), 34, inertia=.2, tank=72,
            drag=(.38, 2.8), bars=(2.6, 1.4), steer=(.5, .34), droop=(.18, .20))
BODY = body(nose=2.22, tail=-2.30, half=.94, sill=.47, belt=1.12, hood=(.97, 1.10), cowl=1.18, screen=.40, roof=1.70, tops=((.0, 1.755), (-.78, 1.745)), rear_roof=1.60, back=(-1.62, -2.27), top=.71,
            doors=(.89, -.04, -.92), arch=(.455, .455), rise=(.05, .06), rail=(.50, .42), seat=(-.40, .86, .20), taper=(.15, .10), square=2.2, crown=.03, rake=.03,
            press=((.45, -.04), (.62, 0), (.88, .010), (.92, -.006), (1.08, .004)), blister=(.035, .03, .12))
STYLE = {'shoulder': .07, 'flat': .03, 'hood_crown': .045, 'roof_crown': .05, 'radius': .06, 'nose_bow': .16, 'bow': .16, 'pillar': .045, 'bulge': (.42, .018)}
DASHBOARD = 'screen'


def build(number):
    car = Car(number)
    rear = tuple((x, car.seat[1], -.74) for x in (-.42, .42))
    shell_, glass = closed(car, True, ((-.98, -2.0),), rear=-2.16, seats=((-.41, *car.seat[1:]), (.41, *car.seat[1:]), *rear), back_low=.56)
    shell_ += fuel_flap(car, -1.94, .95) + strip(car, .60, -.90, .90, .10, 'black1s', .018)
    shell_ += both(flare(car, 0, .040, .045, cover=True) + flare(car, 1, .040, .055, cover=True))
    # A closed shield with two lines of light; slim lamps rise towards the corners.
    face, surface = nose(car, (.79, .775, .905), [], .56, bars=None, frame=None, radius=.05, deep=.07, follow=True)
    face += panel(oblong(-.44, .44, .765, .915, .05), surface, (0, 0, 1), (), 'Paintable', .012, .03, .2, lift=.010) + badge(surface, 0, .84, (0, 0, 1), .15, .050, 'ChrMirror', 1)
    for y in (.795, .885):
        face += only(2, lambda: panel(oblong(-.40, .40, y - .007, y + .007, .005), surface, (0, 0, 1), (), 'lights Emissive', .002, .004, .3, lift=.018))
    face += place_lamps(lamp_box(.30, .105, .06, 'twin', slant=.030, radius=.02).turn('y', 15), surface, .625, .835, .012)
    face += place_lamps(only(2, lambda: block((.22, .12, .05), (0, 0, 0), .03, 'black1s').turn('y', 12)), surface, .66, .655, -.010) + place_lamps(round_lamp(.042, .04, 'black1s').turn('y', 10), surface, .66, .655, .018)
    face += place_lamps(only(2, lambda: block((.09, .022, .016), (0, 0, 0), .005, 'lightSetB turn').turn('y', 14)), surface, .66, .735, .004)
    # Tall lamps climb the rear pillars.
    lamps = Shape()
    for y0, y1, bulb in ((1.17, 1.50, 'pure red brake'), (1.07, 1.16, 'lightSetB turn'), (.98, 1.06, 'reverseLL'), (.96, 1.52, 'black1s')):
        x = lambda y: float(car.x(y, car.back[1])) - .016  # noqa: E731
        o, lift = np.array([(x(y0) - .080, y0), (x(y0), y0), (x(y1), y1), (x(y1) - .080, y1)]), .012
        if bulb == 'black1s':
            o, lift = inset(o if turning(o) > 0 else o[::-1], -.008), .007
        lamps += both(panel(rounded(o, .012), car.rear_surface, (0, 0, -1), (), bulb, .004, .010, .3, lift=lift))
    shell_ += rear_door(car, .58)
    return vehicle(car, shell_, glass, {'Fascia0': face, 'Hoods0': car.hood_panel(), 'Taillights0': lamps}, car.column(), wheel=.19)


def rails(c):
    """Two rails that follow the roof's bow."""
    z = np.linspace(c.screen - .30, c.back[0] + .10, by_level(9, 5, 3))
    y = np.interp(z, c.crest[:, 0], c.crest[:, 1]) + .055
    x = c.top - .10
    return both(tube(np.vstack([(x, y[0] - .05, z[0] + .05), np.column_stack([np.full(len(z), x), y, z]), (x, y[-1] - .06, z[-1] - .05)]), .014, by_level(8, 5, 3), material=STEEL)
                + only(1, lambda: sum((block((.03, .05, .06), (x, y[i] - .026, z[i]), .006, BLACK) for i in (2, len(z) - 3)), Shape())))


def parts(number):
    c = Car(number)
    hitch = block((.46, .06, .06), (0, .40, c.tail - .03), .010, BLACK) + only(2, lambda: block((.06, .05, .20), (0, .385, c.tail - .13), .008, BLACK) + ball(.028, 10, 6, material=STEEL).move(0, .455, c.tail - .21))
    return {'Front0': front_bumper(c, .50, .17, material=DARK, bow=.15, back=.12, slot=True, hooks=None), 'Front1': front_bumper(c, .52, .21, out=.11, material=BLACK, bow=.13, wide=.14, lamps=.05) + guard(c, .60, .96, .42, .16, cross=False),
            'Rear0': rear_bumper(c, .52, .17, out=.06, material=DARK, step=False), 'Rear1': hitch, 'Top0': rails(c), 'Top9': roof_box(c), 'Mid4': steps(c, None, .040, BLACK, .06, True)}


def roof_box(c):
    """Bars across the roof's rails with a closed case on them."""
    y, z = max(h for _, h in c.tops) + c.roof_crown + .06, (c.screen + c.back[0]) / 2
    return only(2, lambda: sum((box((c.top * 1.7, .022, .06), bevel=by_level(.006, 0, 0), material=BLACK).move(0, y, z + d) for d in (-.42, .42)), Shape())) + soft((.86, .30, 1.60), (0, y + .17, z), 'black1s') + only(2, lambda: sum((both(block((.045, y - rail + .03, .06), (c.top - .10, (y + rail) / 2, z + d), .006, BLACK)) for d in (-.42, .42) for rail in [float(np.interp(z + d, c.crest[:, 0], c.crest[:, 1])) + .055]), Shape()))


def loads(car):
    return {'Rear0.Load': bicycles(car, ('PlateMain',))}


NAMES = {'Front0': 'Bumper', 'Front1': 'Winch bumper', 'Rear0': 'Bumper', 'Rear1': 'Tow hitch', 'Top0': 'Roof rails', 'Top9': 'Roof rack', 'Mid4': 'Running boards', 'Fascia0': 'Front', 'Hoods0': 'Bonnet', 'Taillights0': 'Tail lamps'}
SPARE = ('Front1', 'Top9')
BESIDE = ('Top9',)
