"""Journeyman: the bonnet of a road train between low wings, and two chimneys behind the cab."""
from making import *  # noqa: F403
from stowage import behind_cab

NUMBER = 28
SPEC = spec('Journeyman', 2720, .57, .76, 3.42, 1.64, (.405, .245, .205), (185, 2700), (560, 1600), 600, 3200, (-4.1, 4.3, 2.4, 1.5, 1, .75), 3.6, (.21, .22), 34, inertia=.9, diesel=True, tank=110,
            drag=(.6, 3.5), bars=(1.4, .8), steer=(.65, .42), droop=(.20, .22))
BODY = body(nose=2.48, tail=-2.88, half=.94, sill=.52, belt=1.18, hood=(1.13, 1.23), cowl=.98, screen=.62, roof=1.88, back=(-.34, -.44), top=.76,
            doors=(.92, -.28), arch=(.48, .47), rise=(.05, .05), rail=(.54, .41), seat=(-.40, .92, .04), bed=(-.70, .80, 1.16), taper=(.09, .02), square=2.1, crown=.035,
            press=((.50, -.03), (.62, 0), (1.0, 0), (1.02, .012), (1.10, .012), (1.12, 0)), blister=(.040, .03, .14))
# Doors and rear wall of a cab, as they lie on the first body's wheelbase.
CABS = {'one': ((.92, -.28), (-.34, -.44)), 'half': ((.92, -.28), (-.84, -.94)), 'two': ((.92, -.12, -1.02), (-1.14, -1.24))}


def long(base, cab, overhang, **more):
    """Another body: its cab keeps its place behind the front axle."""
    d = (base - SPEC.base) / 2
    doors, back = CABS[cab]
    return {'base': base, 'nose': BODY['nose'] + d, 'tail': -base / 2 - overhang, 'cowl': BODY['cowl'] + d, 'screen': BODY['screen'] + d, 'doors': tuple(z + d for z in doors), 'back': tuple(z + d for z in back),
            'seat': (-.40, .92, .04 + d), 'bed': (back[1] + d - .26, .80, 1.16), **more}


SLEEPER, LOW, CAP = 4, 5, .42
VARIANTS = {1: long(3.70, 'half', 1.17), 2: long(4.00, 'two', 1.17), 3: long(3.00, 'one', .98), SLEEPER: long(4.00, 'half', 1.17, roof=BODY['roof'] + CAP, top=.735), LOW: long(3.42, 'one', 1.17, roof=1.76, screen=.56)}
STYLE = {'shoulder': .07, 'flat': .10, 'hood_crown': .07, 'roof_crown': .05, 'radius': .06, 'nose_bow': .03, 'bow': .10, 'pillar': .055}
DASHBOARD = 'truck'


def shaped(number):
    """Its bonnet is far narrower than the cab and narrows on towards the radiator."""
    car = Car(number)
    car.hood_edge = lambda z: np.interp(z, (car.cowl, car.nose), (.60, .375))
    return car


def build(number):
    car = shaped(number)
    high = lowered(car, CAP if car.roof > BODY['roof'] else 0)
    # A long cab has seats behind, and windows beside them unless there are doors.
    roomy = len(car.doors) == 3 or car.doors[-1] - car.back[0] > .3
    fixed = roomy and len(car.doors) == 2
    # The bonnet's flanks, and the cab's own front beside it.
    flanks = lambda uv: np.column_stack([car.hood_edge(uv[:, 0]) + .010 - .030 * np.clip((.95 - uv[:, 1]) / .3, 0, 1), uv[:, 1], uv[:, 0]])  # noqa: E731
    z = np.linspace(car.cowl + .095, car.nose - .03, by_level(9, 4, 3))
    half = panel(np.vstack([np.column_stack([z, car.hood_line(z) - .022]), [(car.nose - .03, .66), (car.cowl + .095, .66)]]), flanks, (1, 0, 0), (), 'Paintable', .010, .03, .16, back='black2s')
    half += only(1, lambda: sum((panel(oblong(a, a + .034, .985, 1.095, .014), flanks, (1, 0, 0), (), 'black2s', .002, .003, step=9, lift=.003) for a in np.arange(car.axle[0] - .29, car.axle[0] + .35, .066)), Shape()))
    half += only(2, lambda: bar(flanks(np.column_stack([z, car.hood_line(z) - .075])) + (.008, 0, 0), .010, .014, material=STEEL))
    half += panel(oblong(car.doors[0] + .004, car.cowl + .10, car.sill, car.belt - .010, .03), car.skin(), (1, 0, 0), (), 'Paintable', .010, .03, .14, back='black2s', lines=car.lines)
    half += cross_plate(rounded([(.50, car.sill), (car.half - .02, car.sill), (car.half - .02, car.belt - .012), (.50, car.belt + .02)], .05), car.cowl + .112, 1)
    half += car.cabin(windows=(((car.doors[1] - .08, car.back[0] + .10),) if fixed else ())) + sum((car.door(i) for i in range(len(car.doors) - 1)), Shape())
    half += door_mirror(float(car.x(car.belt + .10, car.doors[0] - .10)) - .01, car.belt + .22, car.doors[0] - .10, .13, .26, STEEL, .13)
    frame, front = car.windscreen()
    wall, back = car.back_panel(car.sill + .08)
    body = both(half) + car.roof_panel() + car.cowl_panel() + frame + wall + car.inside(seats=((-.40, *car.seat[1:]), (.40, *car.seat[1:])), colour='interr') + car.chassis(pipe=False)
    if roomy:
        body += only(1, lambda: soft((1.36, .16, .46), (0, car.seat[1] - .08, car.back[1] + .46), 'interr') + soft((1.36, .54, .13), (0, car.seat[1] + .22, car.back[1] + .20), 'interr', turn=-10))
    body += drip(car, STEEL, .008) + quarter_post(car, car.doors[0] - .28) + strip(car, 1.06, car.doors[-1] + .02, car.doors[0] - .02, .020, STEEL, .012) + both(badge(flank(car), car.doors[0] - .34, .97, (1, 0, 0), .22, .040, STEEL, 1))
    if high:
        # Above the driver's head there is a bed.
        body += moulded_roof(car, high) + both(only(2, lambda: block((.012, .15, .34), (car.top - .020, car.roof + high * .46, car.back[0] + .44), .005, 'GlassDarkReflectiveOnly')))
    # Shade for the driver, and the row of lamps that says how wide a truck is.
    body += visor(car) + sum((only(2, lambda: block((.050, .034, .075), (x, *((car.roof + high * .47, car.screen - .135) if high else (car.roof + car.roof_crown * (1 - (x / car.top) ** 2) + .014, car.screen - .10))), .012, 'lightSetB turn')) for x in (-.50, -.25, 0, .25, .50)), Shape())
    glass = sum((car.pane(car.window_outline(i, -.012), 'glass1s' if i == 0 else 'glassDarkTr') for i in range(len(car.doors) - 1)), Shape())
    if fixed:
        w = (car.doors[1] - .08, car.back[0] + .10)
        glass += car.pane(car.quarter(*w, -.006), 'glassDarkTr') + ring(car.quarter(*w, -.004), .022, car.skin(), (1, 0, 0), material=BLACK, lift=.003)
    # The radiator stands upright in a heavy frame.
    face, surface = nose(car, (.285, .665, 1.070), [], .60, bars=None, frame=None, wide=.385, radius=.05, deep=.09)
    face += ring(oblong(-.345, .345, .615, 1.110, .060), .062, surface, (0, 0, 1), material=STEEL, lift=.034, edge=.018, depth=.06)
    face += bars(surface, .28, .67, 1.065, 'posts', 15, STEEL, .36, .004, .030) + only(2, lambda: bar(surface(np.array([(-.28, .87), (.28, .87)])) + (0, 0, .008), .022, .024, material=STEEL))
    face += both(block((.16, .26, .30), (.400, .66, car.nose - .29), .03, 'Paintable')) + block((.86, .11, .04), (0, .60, car.nose - .12), .02, 'Paintable')
    face += badge(surface, 0, 1.082, (0, 0, 1), .15, .030, BLACK, 5).move(0, 0, .036)
    y = float(car.hood_top(np.array([(0, car.nose - .10)]))[0, 1])
    ridge = np.linspace(car.cowl + .12, car.nose - .10, by_level(12, 5, 3))
    lid = car.hood_panel() + bar(car.hood_top(np.column_stack([np.zeros(len(ridge)), ridge])) + (0, .004, 0), .020, .016, material=STEEL)
    # A bird with its wings laid back.
    lid += only(1, lambda: loft([[(a * w, y + b * h + up, car.nose - .10 + d) for a, b in ((-1, 0), (-.3, 1), (.3, 1), (1, 0))] for w, h, up, d in ((.012, .010, .045, -.16), (.060, .022, .040, -.08), (.018, .030, .024, 0), (.006, .010, .030, .05))], material=STEEL, crease=50)
                + block((.020, .040, .05), (0, y + .015, car.nose - .12), .004, STEEL))
    box_, _ = bed(car, gate=False)
    x = float(car.x(.95, car.tail)) - .070
    lamps = sum((round_lamp(r, .03, STEEL, lens, bulb).turn('y', 180).move(x, h, car.tail - .012) for h, r, lens, bulb in ((1.045, .050, 'RedGlassMain', 'pure red brake'), (.915, .050, 'OrangeGlassMain', 'lightSetB turn'))), Shape())
    lamps += only(2, lambda: block((.060, .030, .02), (x, .835, car.tail - .012), .006, 'reverseLL'))
    # Planks on the floor and a rail of wood on the edge.
    planks = only(2, lambda: both(box((.050, .050, car.bed[0] - car.tail - .16), bevel=by_level(.008, 0, 0), material='PropPaleWood').move(float(car.x(1.10, car.axle[1])) - .050, car.bed[2] + .050, (car.bed[0] + car.tail) / 2)
                  + sum((block((.056, .060, .05), (float(car.x(1.10, car.axle[1])) - .050, car.bed[2] + .035, a), .006, STEEL) for a in np.linspace(car.bed[0] - .16, car.tail + .16, 4)), Shape())))
    n = by_level(9, 4, 0)
    planks += sum((box((1.30 / n - .016, .018, car.bed[0] - car.tail - .10), material='PropPaleWood').move(-.65 + (k + .5) * 1.30 / n, car.bed[1] + .026, (car.bed[0] + car.tail) / 2) for k in range(n)), Shape())
    return vehicle(car, body, {'GlassFront': front, 'GlassLeft': mirror(glass), 'GlassRight': glass, 'GlassRear': back},
                   {'Fascia0': face, 'Hoods0': lid, 'Headlights0': both(headlamp().move(0, 0, car.axle[0] - SPEC.base / 2)), 'Tailgate1': tailgate(car) + badge(lambda uv: np.column_stack([uv, np.full(len(uv), car.tail - .012)]), 0, .96, (0, 0, -1), .70, .070, STEEL, 7),
                    'Taillights1': both(lamps), 'Beds0': box_ + planks}, car.column(), wheel=.215)


def headlamp():
    """A lamp in a housing like a drop, low on the right wing."""
    pod = outward(lathe([(0, -.34), (.045, -.30), (.095, -.18), (.120, -.05), (.123, .0)], by_level(22, 10, 6), 'z', material='Paintable', crease=70), (0, 0, -.1))
    return (pod + round_lamp(.105, .09, STEEL)).move(.685, .800, 2.330) + only(2, lambda: block((.05, .12, .14), (.685, .66, 2.18), .02, 'Paintable')) + round_lamp(.034, .03, STEEL, 'OrangeGlassMain', 'lightSetB turn').move(.865, .760, 2.235)


def parts(number):
    c = shaped(number)
    wings = shell(c.axle[0], c.wheel[0] + .045, .530, .385, 1.0, -10, 194, .050, .035, bulge=.035, stretch=1.16)
    z0, z1, y = c.axle[0] - c.arch[0] - .10, c.axle[1] + c.arch[1] + .06, .47
    middle = c.seat[2] + .14
    board = block((.26, .030, z0 - z1), (.875, y, (z0 + z1) / 2), .010, 'Paintable') + only(1, lambda: sum((block((.20, .008, .42), (.875, y + .018, a), .002, 'diamondPlate') for a in np.linspace(z0 - .26, z1 + .26, 4)), Shape()))
    board += only(2, lambda: bar([(1.008, y, z0), (1.008, y, z1)], .010, .034, material=STEEL))
    # The fuel rides in a bright drum below the door.
    drum = lathe([(0, -.42), (.120, -.42), (.140, -.39), (.140, .39), (.120, .42), (0, .42)], by_level(22, 10, 6), 'z', material=STEEL, crease=50).solid().move(.80, .345, middle)
    drum += only(1, lambda: sum((lathe([(.142, -.018), (.148, -.014), (.148, .014), (.142, .018)], 22, 'z', material=BLACK).move(.80, .345, middle + d) for d in (-.24, .24)), Shape()))
    x, z, high = .77, (c.back[1] + c.bed[0]) / 2 - .005, c.roof + .40
    pipe_ = tube(smooth([(.42, .50, z + .02), (x, .56, z), (x, .80, z), (x, high, z), (x + .015, high + .10, z - .09)]), .034, by_level(12, 7, 5), up=(0, 0, 1), material=STEEL)
    guard_ = outward(lathe([(.040, .95), (.060, .98), (.060, 1.78), (.040, 1.81)], by_level(18, 9, 6), 'y', material=STEEL, crease=50), (0, 1.4, 0)).move(x, 0, z)
    guard_ += only(1, lambda: sum((block((.010, .034, .006), (x + math.sin(a) * .060, h, z + math.cos(a) * .060), 0, 'black2s') for a in (.4, 1.57, 2.7) for h in np.arange(1.06, 1.74, .075)), Shape()))
    return {'Front0': front_bumper(c, .50, .20, half=1.0, material=STEEL, bow=.05, back=.14, out=.15, wide=.09, slot=False, hooks='redmain'), 'Rear0': rear_bumper(c, .54, .16, material=STEEL, wide=.16), 'Mid0': both(board + drum),
            'FenderFlares0': both(wings + flare(c, 1, .045, .034, PAINT, .018, cover=True)), 'Exhaust0': both(pipe_ + guard_)}


def spares(car):
    return {'Beds0': ((0, car.bed[1] + car.spec.rear_tyre[0] + .05, car.bed[0] - .12), 6)}


def loads(car):
    y, z = car.bed[1] + .04, car.tail + .50
    return {'Beds0.Toolbox': behind_cab(car), 'Beds0.Gear': crate((.62, .38, .62), (-.30, y, z)) + crate((.50, .48, .50), (.34, y, z)) + roll(1.0, .15, (0, y, z + .56)) + bag((.60, .30, .40), (-.20, y, z + .96))}


NAMES = {'Front0': 'Chrome bumper', 'Rear0': 'Step bumper', 'Mid0': 'Running boards', 'Fascia0': 'Front', 'Headlights0': 'Headlamps', 'Hoods0': 'Bonnet', 'Tailgate1': 'Tailgate', 'Taillights1': 'Tail lamps', 'FenderFlares0': 'Front wings',
         'Beds0': 'Long bed', 'Exhaust0': 'Chimneys'}
