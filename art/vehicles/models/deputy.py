"""Deputy: a long low estate on duty, whose roof runs out over a rear window that leans inwards."""
from making import *  # noqa: F403

NUMBER = 13
SPEC = spec('Deputy', 1840, .53, .62, 2.82, 1.52, (.385, .215, .19), (140, 4000), (310, 2000), 650, 4600, FIVE, 4.3, (.20, .21), 34, inertia=.45, tank=75,
            drag=(.54, 2.9), bars=(1.6, .7), steer=(.55, .36), droop=(.18, .20))
BODY = body(nose=2.14, tail=-2.36, half=.88, sill=.48, belt=1.10, hood=(1.06, 1.10), cowl=1.00, screen=.80, roof=1.72, back=(-2.26, -2.05), top=.78,
            doors=(.94, -.06, -1.00), arch=(.45, .45), rise=(.05, .05), rail=(.50, .40), seat=(-.38, .84, .05), taper=(.02, .02), square=3.0, crown=.01,
            press=((.46, -.04), (.60, 0), (.90, 0), (.915, .014), (1.00, .014), (1.015, 0)))
VARIANTS = {
    1: {'base': 2.42, 'nose': 1.94, 'tail': -2.12, 'cowl': .80, 'screen': .60, 'doors': (.74, -.44), 'back': (-2.00, -1.80), 'seat': (-.38, .84, -.15)},     # short, with two doors
    2: {'doors': (.94, -.32), 'back': (-.38, -.48), 'bed': (-.54, .70, 1.115)},                                                                          # half cab with a bed
}
STYLE = {'shoulder': .04, 'flat': .05, 'hood_crown': .02, 'roof_crown': .03, 'radius': .035, 'nose_bow': .03, 'bow': .06, 'pillar': .045, 'bulge': (.34, .014), 'grain': 1.7}
DASHBOARD = 'wood'


def star(z, y, size):
    """The outline of a star with five points."""
    a = np.arange(10) * math.pi / 5
    r = np.where(np.arange(10) % 2 == 0, size, size * .42)
    return np.column_stack([z + np.sin(a) * r, y + np.cos(a) * r])


def build(number):
    car = Car(number)
    front = ((-.40, *car.seat[1:]), (.40, *car.seat[1:]))
    behind = tuple((x, car.seat[1], car.doors[2] + .16) for x in (-.40, .40)) if len(car.doors) == 3 else ()
    windows = () if car.bed else ((car.doors[-1] - .08, car.back[1] + .02),)
    shell_, glass = closed(car, not car.bed, windows, rear=None if car.bed else car.back[1] + .06, seats=(*front, *behind), bench=True, back_low=None if car.bed else car.belt - .02)
    shell_ += drip(car) + aerial(.72, car.hood[1] - .01, car.cowl + .10, .95) + fuel_flap(car, car.axle[1] - .62, .80, .06) + quarter_post(car, car.doors[0] - .30)
    shell_ += strip(car, .957, car.tail + .06, car.doors[0] - .002, .020, 'Chromes01', .012) + strip(car, .957, car.doors[0] + .008, car.nose - .10, .020, 'Chromes01', .012)
    # A star on each front door says who comes.
    z = (car.doors[0] + car.doors[1]) / 2
    shell_ += both(only(2, lambda: panel(star(z, .745, .125), flank(car), (1, 0, 0), (), 'lightgrey 1s', .002, .003, .2, lift=.006)) + only(1, lambda: ring(oblong(z - .15, z + .15, .595, .895, .149), .010, flank(car), (1, 0, 0), material='lightgrey 1s', lift=.006, edge=0)))
    # Lamps and grille share one bright frame from wing to wing.
    face, surface = nose(car, (.79, .76, .97), [], .60, bars=None, frame='Chromes01', radius=.03, deep=.08)
    face += bars(surface, .50, .775, .955, 'slats', 6, 'RoughMetal', .36, .010, .03)
    face += both(only(2, lambda: block((.024, .20, .05), (.535, .865, float(surface(np.array([(.535, .865)]))[0, 2]) - .012), .005, 'Chromes01')))
    face += place_lamps(round_lamp(.088, bezel='Chromes01'), surface, .665, .865, .004) + place_lamps(square_lamp(.13, .045, .03, 'Chromes01', 'OrangeGlassMain', 'lightSetB turn'), surface, .665, .69, .006)
    face += badge(surface, 0, .865, (0, 0, 1), .24, .040, 'Chromes01', 6)
    made = {'Fascia0': face, 'Hoods0': car.hood_panel()}
    if car.bed:
        tub, gate = bed(car)
        return vehicle(car, shell_, glass, {**made, 'Beds0': tub + gate + rear_lamps(car, .825, .88, tail_lamp(.070, .30))}, car.column(), wheel=.205)
    # Behind the slanting window lies a short deck above the gate.
    w = float(car.x(1.0, car.tail)) - .012
    shell_ += block((w * 2, .030, car.back[1] - car.tail), (0, car.belt - .012, (car.back[1] + car.tail) / 2), .010, 'Paintable')
    end = lambda uv: np.column_stack([uv, np.full(len(uv), car.tail + .012)])  # noqa: E731
    shell_ += both(panel(oblong(w - .16, w, car.sill + .08, car.belt - .03, .02), end, (0, 0, -1), (), 'Paintable', .010, .04, .3)) + block((w * 2 - .3, .12, .05), (0, car.sill + .12, car.tail + .04), .01, 'Paintable')
    gate = panel(oblong(-w + .166, w - .166, car.sill + .19, car.belt - .03, .03), end, (0, 0, -1), (), 'Paintable', .010, .04, .2)
    gate += only(2, lambda: panel(oblong(-w + .26, w - .26, car.sill + .27, car.belt - .12, .03), end, (0, 0, -1), (), 'Paintable', by_level(.018, .009, .009), .002, .2, lift=.009)) + only(2, lambda: block((.18, .045, .025), (0, car.belt - .075, car.tail - .004), .007, 'Chromes01'))
    return vehicle(car, shell_, glass, {**made, 'Tailgate0': gate, 'Taillights0': rear_lamps(car, w - .080, .87, tail_lamp(.070, .34), car.tail + .010)}, car.column(), wheel=.205)


def light_bar(c):
    """A red and a blue dome, which flash, and a siren on a bar across the roof."""
    y, z = c.roof + c.roof_crown + .03, c.screen - .46
    s = block((1.16, .030, .16), (0, y, z), .008, BLACK) + both(only(2, lambda: block((.04, .09, .10), (.60, y - .03, z), .008, BLACK)))
    for x, lamp in ((.40, 'LedLight redEmissive'), (-.40, 'LedLight blueEmissive')):
        s += only(1, lambda: soft((.34, .13, .20), (x, y + .080, z), lamp)) if not Detail.level else box((.34, .12, .18), material=lamp).move(x, y + .075, z)
    s += block((.30, .10, .16), (0, y + .065, z), .02, STEEL) + only(1, lambda: sum((block((.25, .010, .012), (0, y + .035 + k * .022, z + .080), .002, BLACK) for k in range(4)), Shape()))
    return s


def push_bar(c):
    y, z = .54, c.nose + .17
    s = front_bumper(c, y, .16, material=STEEL, bow=.03, back=.16, slot=False, hooks=None)
    s += both(block((.055, .62, .05), (.30, y + .25, z + .03), .010, BLACK) + only(1, lambda: block((.030, .52, .022), (.30, y + .27, z + .064), .006, 'black2s')))
    return s + sum((tube([(-.30, h, z + .03), (.30, h, z + .03)], .018, by_level(8, 5, 3), material=BLACK) for h in (y + .18, y + .50)), Shape())


def parts(number):
    c = Car(number)
    out = {'Front0': push_bar(c), 'Front1': front_bumper(c, .54, .22, out=.13, material=BLACK, wide=.14, lamps=.05) + guard(c, .62, 1.02, .46, .18), 'Rear0': rear_bumper(c, .54, .16, material=STEEL, step=False),
           'Top17': visor(c), 'Top14': carrier(c), 'FenderFlares0': both(flare(c, 0, .030, .036, STEEL, .010, cover=True) + flare(c, 1, .030, .036, STEEL, .010, cover=True)), 'FenderFlares1': flap(c, 0, .22, .22) + flap(c, 1, .22, .22)}
    # Bars below the doors, as long as the body asks for.
    out[{0: 'Mid6', 1: 'Mid4', 2: 'Mid5'}[0 if isinstance(number, int) else number[1]]] = steps(c, None, .030, STEEL)
    if not c.bed:
        out['Top10'] = light_bar(c)
        out['Rear6'] = tube(smooth([(-.74, .64, c.tail - .08), (-.74, .98, c.tail - .08), (-.34, .98, c.tail - .08)]), .022, by_level(8, 5, 3), material=BLACK)
    return out


def spares(c):
    return {'Rear6': ((-.34, .60 + c.spec.rear_tyre[0], c.tail - .105), 0)}


NAMES = {'Front0': 'Push bar', 'Front1': 'Winch bumper', 'Rear0': 'Bumper', 'Rear6': 'Spare wheel', 'Top10': 'Light bar', 'Top17': 'Sun visor', 'Top14': 'Roof rails', 'Mid6': 'Side steps', 'Mid4': 'Side steps', 'Mid5': 'Side steps',
         'Fascia0': 'Front', 'Hoods0': 'Bonnet', 'Tailgate0': 'Tailgate', 'Taillights0': 'Tail lamps', 'FenderFlares0': 'Chrome lips', 'FenderFlares1': 'Mud flaps', 'Beds0': 'Bed'}
SPARE = ('Front1', 'Top17', 'Top14', 'Mid4', 'Mid5', 'Beds0')
BESIDE = ('Top14',)
