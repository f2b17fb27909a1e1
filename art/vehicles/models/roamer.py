"""Roamer: a tourer, half of which is bonnet."""
from making import *  # noqa: F403

NUMBER = 12
SPEC = spec('Roamer', 1790, .54, .56, 2.90, 1.56, (.385, .235, .205), (205, 5200), (330, 3200), 700, 5800, (-3.4, 3.5, 2.0, 1.4, 1, .80), 4.0, (.19, .20), 34, inertia=.28, tank=78,
            drag=(.42, 2.6), bars=(2.2, 1.2), steer=(.45, .3), droop=(.17, .18))
BODY = body(nose=2.42, tail=-2.04, half=.90, sill=.48, belt=1.05, hood=(.99, 1.06), cowl=.50, screen=.04, roof=1.60, tops=((-.40, 1.635),), rear_roof=1.58, back=(-1.30, -1.86), top=.68,
            doors=(.40, -.80), arch=(.46, .46), rise=(.04, .06), rail=(.48, .40), seat=(-.36, .75, -.40), taper=(.20, .12), square=2.1, crown=.05,
            press=((.46, -.03), (.58, 0), (.96, 0), (.985, .012), (1.02, .012), (1.04, 0)), blister=(.040, .03, .14))
STYLE = {'shoulder': .09, 'flat': .02, 'hood_crown': .08, 'roof_crown': .06, 'radius': .08, 'nose_bow': .12, 'bow': .14, 'pillar': .05}
DASHBOARD = 'wood'


def build(number):
    car = Car(number)
    body, glass = closed(car, True, ((-.88, -1.42),), colour='interr', rear=-.97, seats=((-.36, *car.seat[1:]), (.36, *car.seat[1:]), ), back_low=car.belt - .03, mirrors=False, dash='interr')
    # A low bench behind: under this roof nobody sits there for long.
    body += only(1, lambda: soft((1.04, .15, .44), (0, car.seat[1] - .10, -1.02), 'interr') + soft((1.04, .42, .12), (0, car.seat[1] + .12, -1.28), 'interr', turn=-16)
                 + block((1.04, .03, .80), (0, .58, -1.34), .0, 'interior') + block((1.30, .03, .52), (0, .945, -1.60), .01, 'interior'))
    z = car.doors[0] - .10
    body += both(round_mirror(float(car.x(car.belt, z)) - .02, car.belt + .02, z))
    body += drip(car, STEEL, .007) + fuel_flap(car, -1.72, .86, .065) + aerial(.62, car.hood[1] - .04, car.cowl + .16, .58) + strip(car, 1.003, car.tail + .16, car.doors[0] - .012, .016, STEEL, .010)
    body += louvre(car, car.doors[0] + .26, .70, .20, .036, 5) + both(badge(flank(car), car.doors[0] + .30, .935, (1, 0, 0), .17, .030, STEEL, 1)) + quarter_post(car, car.doors[0] - .26)
    body += both(only(2, lambda: ring(inset(car.window_outline(0), .012), .014, car.skin(), (1, 0, 0), material=STEEL, lift=.008, edge=0)))
    # The tail: a deck below the window and a rounded end with the spare wheel let into it.
    w, top, low = float(car.x(car.belt, car.tail + .03)) - .004, car.belt, .42
    end = lambda uv: np.column_stack([uv, car.tail + .035 - .055 * (1 - (uv[:, 0] / w) ** 2)])  # noqa: E731
    t = np.linspace(0, math.tau, by_level(33, 15, 9))[:-1]
    well, middle, r = np.column_stack([np.cos(t), np.sin(t)]), (0, .740), .290
    body += panel(rounded([(-w, low), (w, low), (w, top), (-w, top)], (.03, .03, .05, .05)), end, (0, 0, -1), [well * r + middle], 'Paintable', .014, .04, .14, back='black2s')
    rim = end(well * (r - .005) + middle) - (0, 0, .004)
    body += inward(grid(np.stack([rim, rim * (1, 1, 0) + (0, 0, car.tail + .17)]), around=True, material='black2s'), (0, middle[1], car.tail + .1)) + sum((fan(rim * (1, 1, 0) + (0, 0, car.tail + .165), material='black2s').map(lambda p: p) if k else fan(rim[::-1] * (1, 1, 0) + (0, 0, car.tail + .165), material='black2s') for k in (0, 1)), Shape())
    body += only(2, lambda: ring(well * (r + .012) + middle, .016, end, (0, 0, -1), material=STEEL, lift=.006, edge=0))
    body += whole_wheel(.266, .175, 'Chromes01', 10).turn('y', 180).move(0, middle[1], car.tail + .130) + only(2, lambda: outward(lathe([(.062, .0), (.055, .028), (0, .036)], 14, 'z', material=STEEL), (0, 0, -9)).turn('y', 180).move(0, middle[1], car.tail - .005))
    deck = lambda uv: np.column_stack([uv[:, 0], top + .004 + .012 * (1 - (uv[:, 0] / w) ** 2), uv[:, 1]])  # noqa: E731
    body += panel(np.array([(-w, car.tail + .030), (w, car.tail + .030), (w + .01, car.back[1] + .05), (-w - .01, car.back[1] + .05)]), deck, (0, 1, 0), (), 'Paintable', .006, .03, .3)
    lamps = Shape()
    for x, lens, bulb, size in ((.62, 'RedGlassMain', 'pure red brake', .055), (.475, 'OrangeGlassMain', 'lightSetB turn', .040)):
        lamps += round_lamp(size, .03, STEEL, lens, bulb).turn('y', 180).move(x, .865, float(end(np.array([(x, .865)]))[0, 2]) - .006)
    lamps += round_lamp(.026, .03, STEEL, 'glassShiny', 'reverseLL').turn('y', 180).move(.475, .775, float(end(np.array([(.475, .775)]))[0, 2]) - .006)
    body += both(lamps)
    # An upright radiator in its frame, a large lamp to each side, small ones below them.
    low = .52
    face, surface = nose(car, (.200, .585, .930), [(.545, .800, .128, .128)], low, bars=None, frame=None, radius=.16, deep=.10, follow=True)
    face += ring(oblong(-.222, .222, .560, .955, .035), .034, surface, (0, 0, 1), material=STEEL, lift=.026, edge=.012, depth=.05)
    face += bars(surface, .195, .590, .925, 'posts', 11, STEEL, .34, .006, .03) + only(2, lambda: bar(surface(np.array([(0, .58), (0, .94)])) + (0, 0, .012), .026, .020, up=(0, 0, 1), material=STEEL))
    face += place_lamps(round_lamp(.122, .10, STEEL), surface, .545, .800, .022) + place_lamps(round_lamp(.040, .04, STEEL, 'OrangeGlassMain', 'lightSetB turn'), surface, .640, .615, .012) + place_lamps(round_lamp(.058, .05, STEEL), surface, .355, .640, .020)
    face += badge(surface, 0, .975, (0, 0, 1), .085, .030, STEEL, 1)
    # Along the bonnet runs a bright line, and louvres to both sides of it.
    z = np.linspace(car.cowl + .12, car.nose - .06, by_level(14, 5, 3))
    ridge = bar(car.hood_top(np.column_stack([np.zeros(len(z)), z])) + (0, .004, 0), .016, .014, material=STEEL)
    hood = car.hood_panel() + ridge + both(vents(car.hood_top, .16, .34, 1.18, 5, .26))
    return vehicle(car, body, glass, {'Fascia0': face, 'Hoods0': hood}, car.column(), wheel=.20)


def round_mirror(x, y, z):
    """A small round mirror on a stalk, on the right side."""
    s = only(2, lambda: tube([(x, y, z), (x + .05, y + .05, z - .01), (x + .09, y + .085, z - .01)], .009, 7, material=STEEL))
    bowl = lathe([(0, .045), (.040, .036), (.062, .010), (.066, -.006), (.060, -.012)], by_level(18, 9, 6), 'z', material=STEEL, crease=60)
    return s + outward(bowl, (0, 0, -.02)).move(x + .115, y + .105, z - .01) + outward(lathe([(.061, -.010), (0, -.010)], by_level(18, 9, 6), 'z', material='ChrMirror'), (0, 0, 9)).move(x + .115, y + .105, z - .01)


def parts(number):
    c = Car(number)
    x, y, z0, z1 = float(c.x(c.sill + .05, 0)) + .040, c.sill - .005, c.axle[0] - c.arch[0] - .06, c.axle[1] + c.arch[1] + .10
    pipes = tube(smooth([(x - .20, y + .02, z0 + .08), (x, y, z0 - .08), (x, y, z1 + .05), (x + .07, y - .01, z1 - .04)]), .036, by_level(12, 7, 4), material=STEEL)
    pipes += outward(lathe([(.036, -.58), (.062, -.54), (.062, .54), (.036, .58)], by_level(16, 8, 5), 'z', material='RoughMetal', crease=50), (0, 0, 0)).move(x, y, (z0 + z1) / 2)
    pipes += only(1, lambda: sum((block((.010, .016, .060), (x + .061, y, (z0 + z1) / 2 + k * .10), .003, 'black2s') for k in range(-4, 5)), Shape()))
    # Thin bumpers with upright horns.
    horn = lambda z, s: both(loft([[(.27 + a * w, .50 + b * h, z + s * d) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))] for w, h, d in ((.030, .085, -.01), (.028, .080, .045), (.016, .050, .068))], material=STEEL, crease=50))  # noqa: E731
    return {'Front0': front_bumper(c, .49, .095, material=STEEL, bow=.15, back=.22, out=.09, wide=.055, slot=False, hooks=None) + horn(c.nose + .105, 1),
            'Rear0': rear_bumper(c, .49, .095, material=STEEL, step=False, hitch=False, wide=.055, out=.10) + horn(c.tail - .125, -1), 'Mid4': both(pipes)}


NAMES = {'Front0': 'Chrome bumper', 'Rear0': 'Chrome bumper', 'Mid4': 'Side pipe', 'Fascia0': 'Front', 'Hoods0': 'Bonnet'}
