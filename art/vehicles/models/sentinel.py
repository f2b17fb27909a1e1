"""Sentinel: an upright carrier of people with a high roof."""
from making import *  # noqa: F403

NUMBER = 27
SPEC = spec('Sentinel', 2420, .52, .80, 2.98, 1.48, (.420, .225, .205), (160, 3500), (400, 1700), 650, 4100, (-4.0, 4.3, 2.4, 1.5, 1, .80), 4.4, (.22, .24), 34, inertia=.6, diesel=True, tank=130,
            drag=(.62, 3.8), bars=(2.4, 1.4), steer=(.6, .4), droop=(.20, .22))
BODY = body(nose=2.02, tail=-2.78, half=.86, sill=.62, belt=1.24, hood=(1.13, 1.20), cowl=.96, screen=.74, roof=1.98, back=(-2.70, -2.76), top=.76,
            doors=(.90, -.16), arch=(.49, .49), rise=(.06, .07), rail=(.58, .38), seat=(-.38, 1.00, .02), taper=(.03, .0), square=2.6, crown=.012,
            press=((.58, -.04), (.72, 0), (1.10, 0), (1.12, .012), (1.18, .012), (1.20, 0)), blister=(.030, .02, .04))
BED = (.86, 1.26)
VARIANTS = {
    1: {'doors': (.90, -.06, -.98)},                                                                                      # four doors
    2: {'back': (-.26, -.36), 'bed': (-.42, *BED)},                                                                       # one cabin
    3: {'doors': (.90, -.06, -.98), 'back': (-1.06, -1.16), 'bed': (-1.22, *BED)},                                        # two cabins
    4: {'base': 3.50, 'nose': 2.28, 'tail': -3.10, 'cowl': 1.22, 'screen': 1.00, 'doors': (1.16, .10), 'back': (.0, -.10), 'seat': (-.38, 1.00, .28), 'bed': (-.16, *BED)},      # one cabin, long bed
}
STYLE = {'shoulder': .05, 'flat': .05, 'hood_crown': .03, 'roof_crown': .04, 'radius': .045, 'nose_bow': .04, 'bow': .04, 'pillar': .05, 'bulge': (.40, .016)}
DASHBOARD = 'army'


def build(number):
    car = Car(number)
    z = car.doors[-1]
    front = ((-.38, *car.seat[1:]), (.38, *car.seat[1:]))
    behind = tuple((x, car.seat[1], car.doors[2] + .16) for x in (-.38, .38)) if len(car.doors) == 3 else ()
    if car.bed:
        shell_, glass = closed(car, seats=(*front, *behind))
    else:
        n = 1 if len(car.doors) == 3 else 2
        ends = np.linspace(z - .10, car.back[0] + .12, n + 1)
        # Benches along both sides face each other.
        benches = Shape()
        if len(car.doors) == 2:
            benches = both(soft((.40, .12, 1.9), (.56, 1.04, -1.70), 'interior') + soft((.10, .44, 1.9), (.72, 1.32, -1.70), 'interior'))
        shell_, glass = closed(car, True, [(a - .02, b + .04) for a, b in zip(ends, ends[1:])], rear=car.back[1] + .10, seats=(*front, *behind), back_low=.74)
        shell_ += only(1, lambda: benches)
    shell_ += drip(car) + fuel_flap(car, car.axle[1] - .62, 1.02) + strip(car, .86, z + .02, car.doors[0] - .02, .030, 'black1s', .014) + aerial(-.70, car.hood[1], car.cowl + .12, .9)
    shell_ += vents(car.hood_top, -.24, .24, car.cowl + .34, 8, .10) + both(only(1, lambda: block((.04, .045, .06), (.60, car.hood[0] + .036, car.nose - .22), .008, 'lightSetB turn')))
    # Round lamps beside a grille that narrows downwards, in a panel that stands back between the wings.
    face, surface = nose(car, (.36, .80, 1.05), [(.565, .945, .094, .094)], .68, bars=None, frame=None, deep=.08, radius=.05)
    frame = np.array([(-.30, .785), (.30, .785), (.385, 1.065), (-.385, 1.065)])
    face += ring(rounded(frame, .03), .026, surface, (0, 0, 1), material='black1s', lift=.012, edge=.008, depth=.03) + bars(surface, .335, .80, 1.05, 'slats', 6, 'black1s', .45, .002, .03)
    face += both(panel(np.array([(.30, .80), (.375, .80), (.375, 1.05)]), surface, (0, 0, 1), (), 'Paintable', .004, .02, .3, lift=.004))
    face += place_lamps(round_lamp(.100, .08, 'black1s'), surface, .565, .945, .006) + place_lamps(tail_lamp(.050, .15, (.01, .98, .01)), surface, .745, .945, .004) + badge(surface, 0, .925, (0, 0, 1), .16, .060, 'Chromes01', 1)
    shell_ += both(box((.28, .34, .03), material='black2s').move(.62, .68, car.nose - .06))
    made = {'Fascia0': face, 'Hoods0': car.hood_panel()}
    if car.bed:
        tub, gate = bed(car)
        return vehicle(car, shell_, glass, {**made, 'Beds0': tub + gate + rear_lamps(car, .785, 1.04, tail_lamp(.085, .28))}, car.column(), wheel=.205)
    shell_ += rear_lamps(car, .745, .84, tail_lamp(.080, .22), car.back[1])
    # Two doors meet in the middle of the back.
    end, y0, y1 = car.rear_surface, .78, car.belt + .02
    doors = both(panel(oblong(.006, .66, y0, y1, .02), end, (0, 0, -1), (), 'Paintable', .008, .010, .2, lift=.012) + only(2, lambda: panel(oblong(.08, .58, y0 + .08, y1 - .09, .03), end, (0, 0, -1), (), 'Paintable', .008, .008, .3, lift=.020)))
    doors += only(2, lambda: bar([(0, car.belt + .05, float(car.rear_z(car.belt + .05)) - .012), (0, car.roof - .14, float(car.rear_z(car.roof - .14)) - .012)], .05, .03, material='Paintable'))
    doors += only(1, lambda: block((.05, .16, .035), (.05, car.belt - .10, car.back[1] - .030), .008, 'black1s') + both(sum((block((.035, .07, .035), (.675, y, car.back[1] - .014), .006, 'black1s') for y in (.90, 1.18)), Shape())))
    return vehicle(car, shell_, glass, {**made, 'Tailgate0': doors}, car.column(), wheel=.205)


def high_roof(c):
    """A tall cap over the whole cabin: room to stand up, with small panes in its brow and along its sides."""
    z0, z1, high, low = c.screen - .02, c.back[0] + .04, c.roof + .40, c.roof - .03
    w = lambda y: float(c.x(c.roof, 0)) + .012 - .10 * max(0, y - low)  # noqa: E731
    side_ = lambda uv: np.column_stack([float(c.x(c.roof, 0)) + .012 - .10 * np.maximum(uv[:, 1] - low, 0), uv[:, 1], uv[:, 0]])  # noqa: E731
    brow = z0 - .34
    o = rounded([(z0, low), (z0 - .04, c.roof + .05), (brow, high), (z1, high), (z1 - .02, low)], (.01, .06, .10, .08, .01))
    holes = [oblong(a, a + .52, c.roof + .12, c.roof + .28, .05) for a in np.linspace(z1 + .24, brow - .66, 3)]
    s = both(panel(o, side_, (1, 0, 0), holes, PAINT, .02, .03, .2, back='interior') + sum((panel(h, side_, (1, 0, 0), (), 'GlassDarkReflectiveOnly', 0, .0, .4, lift=-.006) for h in holes), Shape()))
    path = smooth([(0, low, z0), (0, c.roof + .05, z0 - .04), (0, high, brow), (0, high, (brow + z1) / 2), (0, high, z1), (0, low, z1 - .02)], 6)
    rows = [[(x * (w(y) - .006), y + .035 * (1 - x * x) * (y > c.roof + .2), z + .03 * (1 - x * x) * (z > brow)) for x in np.linspace(-1, 1, by_level(9, 5, 3))] for _, y, z in path]
    s += lining(outward(grid(np.array(rows), material=PAINT, crease=50), (0, c.roof - .3, (z0 + z1) / 2)), .010, 'interior')
    at = lambda uv: np.column_stack([uv[:, 0], c.roof + .05 + (high - c.roof - .05) * uv[:, 1], z0 - .04 + (brow - z0 + .04) * uv[:, 1] + .03 * (1 - uv[:, 0] ** 2) + .004])  # noqa: E731
    s += panel(oblong(-.50, .50, .26, .74, .06), at, (0, .6, 1), (), 'GlassDarkReflectiveOnly', 0, 0, .3, lift=.026)
    return s + both(tube([(w(high) - .10, high + .05, brow - .1), (w(high) - .10, high + .05, z1 + .1)], .016, by_level(8, 5, 3), material=BLACK) + only(1, lambda: sum((rod((w(high) - .10, high - .01, q), (w(high) - .10, high + .05, q), .012, 6, material=BLACK) for q in np.linspace(brow - .12, z1 + .12, 5)), Shape())))


def parts(number):
    c = Car(number)
    x = float(c.x(1.1, c.cowl + .1))
    intake = tube(smooth([(x - .10, 1.04, c.cowl + .34), (x + .05, 1.06, c.cowl + .30), (x + .05, 1.26, c.cowl + .06), (x - .04, c.roof - .02, c.screen + .05), (x - .05, c.roof + .26, c.screen + .02)]), .042, by_level(10, 6, 4), material=BLACK)
    intake += lathe([(0, 0), (.055, 0), (.080, .03), (.080, .12), (.055, .15), (0, .15)], by_level(16, 8, 5), 'y', material=BLACK, crease=45).solid().move(x - .05, c.roof + .25, c.screen + .02)
    front = front_bumper(c, .62, .16, half=.84, out=.12, material=BLACK, bow=.02, back=.06, slot=False) + guard(c, .70, 1.14, .50, .19, .028, BLACK, lamps=True) + both(tube(smooth([(.50, 1.02, c.nose + .20), (.74, 1.00, c.nose + .14), (.78, .70, c.nose + .12)]), .024, by_level(9, 5, 4), material=BLACK))
    out = {'Front0': front, 'Mid0': intake, 'FenderFlares0': both(flare(c, 0, .050, .048, cover=True) + flare(c, 1, .050, .056, cover=True)), 'FenderFlares5': flap(c, 0, .22, .26) + flap(c, 1, .22, .28)}
    if c.bed:
        return {**out, 'Rear0': rear_bumper(c, .64, .16, material=BLACK), 'Exhaust3': tailpipe(c, True, .036, 'RoughMetal')}
    back = rear_bumper(c, .62, .15, material=BLACK)
    back += whole_wheel(.41, .22, 'lightgrey 1s').turn('y', 180).move(-.34, 1.14, c.back[1] - .085) + only(2, lambda: block((.12, .50, .05), (-.34, 1.06, c.back[1] - .045), .008, BLACK))
    rails = sum((tube(smooth([(q, .72, c.back[1] - .05), (q, 1.2, c.back[1] - .09), (q, c.roof, c.back[0] - .09), (q, c.roof + .46, c.back[0] - .04), (q, c.roof + .47, c.back[0] + .10)]), .015, by_level(8, 5, 3), material=BLACK) for q in (.34, .62)), Shape())
    back += rails + only(2, lambda: sum((rod((.34, y, c.back[1] - .075), (.62, y, c.back[1] - .075), .012, 6, material=BLACK) for y in np.linspace(.86, c.roof + .32, 7)), Shape()))
    return {**out, 'Rear0': back, 'Top0': high_roof(c), 'Exhaust0': tailpipe(c, False, .034)}


def spares(c):
    return {'Beds0': ((0, c.bed[1] + c.spec.rear_tyre[0] + .03, c.bed[0] - .10), 6)} if c.bed else {}


def loads(c):
    return bed_load(c) if c.bed else {}


NAMES = {'Front0': 'Bull bar', 'Rear0': 'Ladder and spare wheel', 'Top0': 'High roof', 'Mid0': 'Snorkel', 'Fascia0': 'Front', 'Hoods0': 'Bonnet', 'Tailgate0': 'Rear doors', 'FenderFlares0': 'Flares', 'FenderFlares5': 'Mud flaps', 'Exhaust0': 'Silencer',
         'Beds0': 'Bed', 'Exhaust3': 'Side pipe'}
SPARE = ('Beds0', 'Exhaust3')
