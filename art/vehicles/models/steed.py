"""Steed: a low car with a load bed, long bonnet and falling rear pillars."""
from making import *  # noqa: F403
from stowage import behind_cab

NUMBER = 23
SPEC = spec('Steed', 1620, .56, .50, 2.96, 1.54, (.345, .215, .19), (260, 4800), (450, 3000), 700, 5400, (-3.0, 3.0, 1.9, 1.35, 1, .80), 3.5, (.15, .17), 33, inertia=.35, tank=70,
            drag=(.45, 2.4), bars=(2.2, .8), steer=(.55, .35), droop=(.15, .17))
BODY = body(nose=2.42, tail=-2.68, half=.93, sill=.34, belt=.92, hood=(.85, .92), cowl=.86, screen=.26, roof=1.40, back=(-.44, -.98), top=.66,
            doors=(.74, -.56), arch=(.415, .41), rise=(.03, .03), rail=(.36, .42), seat=(-.38, .56, -.08), bed=(-.988, .60, .97), taper=(.08, .018), square=2.3, crown=.04,
            press=((.32, -.05), (.50, 0), (.70, .012), (.73, -.004), (.88, 0)), blister=(.0, .02, .06))
STYLE = {'shoulder': .06, 'flat': .02, 'hood_crown': .035, 'roof_crown': .045, 'radius': .06, 'nose_bow': .10, 'bow': .16, 'pillar': .04, 'bulge': (.34, .026)}
DASHBOARD = 'wood'


def build(number):
    car = Car(number)
    # The rear window stands upright between pillars that run on down into the bed.
    cab = Car(number)
    cab.back = (car.back[0] + .02, car.back[0] - .12)
    cab.crest = cab._crest()
    half = car.fender() + car.cabin() + car.door(0) + car.liner(0) + door_mirror(float(car.x(car.belt + .04, car.doors[0] - .16)) - .01, car.belt + .07, car.doors[0] - .16, .15, .11, STEEL, .07)
    # What is seen of these pillars from the bed, and the ledge between them.
    inner = rounded(car.house(by_level(.028, .002, .002), cab.back[1] + .05, -2, car.belt - .10), .03)
    half += panel(inner, car.skin(), (-1, 0, 0), (), 'Paintable', by_level(.004, 0, 0), .010, .3, lift=by_level(.084, .012, .012))
    frame, front = car.windscreen()
    wall, back = cab.back_panel(car.sill + .10)
    body = both(half) + car.roof_panel() + car.cowl_panel() + frame + wall + cab.inside(seats=((-.38, *car.seat[1:]), (.38, *car.seat[1:])), colour='interr', bench=True) + car.chassis()
    w = float(car.x(car.belt, car.back[1])) - .06
    body += block((w * 2, .030, cab.back[1] - car.bed[0] + .03), (0, car.belt + .015, (cab.back[1] + car.bed[0]) / 2 + .01), .006, 'Paintable')
    side = car.pane(car.window_outline(0, -.012))
    body += drip(car, STEEL, .007) + fuel_flap(car, -2.18, .76, .075) + aerial(.70, car.hood[1] - .02, car.cowl + .20, .62) + strip(car, .715, car.doors[1] + .02, car.doors[0] - .02, .016, STEEL, .012)
    body += both(badge(flank(car), car.doors[0] + .24, .79, (1, 0, 0), .20, .034, STEEL, 4)) + louvre(car, car.doors[0] + .22, .52, .16, .030, 3)
    # Two dark nostrils with a pair of round lamps in each.
    low = .46
    face, surface = nose(car, None, [(.455, .665, .315, .093)], low, radius=.05, deep=.12)
    for sign in (-1, 1):
        face += ring(oblong(sign * .455 - .325, sign * .455 + .325, .562, .768, .03), .016, surface, (0, 0, 1), material=STEEL, lift=.010, edge=.006, depth=.03)
        face += only(2, lambda: sum((bar(surface(np.column_stack([np.linspace(sign * .455 - .31, sign * .455 + .31, 5), np.full(5, y)])) - (0, 0, .060), .03, .009, material=BLACK) for y in np.linspace(.595, .735, 6)), Shape()))
    for x in (.395, .625):
        face += place_lamps(round_lamp(.076, .06, STEEL), surface, x, .665, -.020)
    face += badge(surface, 0, .690, (0, 0, 1), .085, .075, STEEL, 3) + only(2, lambda: panel(oblong(-.60, .60, .490, .528, .015), surface, (0, 0, 1), (), 'black2s', .001, .001, step=.3, lift=.002))
    hood = car.hood_panel()
    # Air for the engine comes in under the windscreen, where it stands still.
    scoop = lambda uv: car.hood_top(uv) + (0, .004, 0)  # noqa: E731
    hood += both(panel(oblong(.08, .27, 1.62, 1.74, .02), scoop, (0, 1, 0), (), 'black2s', .002, .003, step=9) + only(1, lambda: sum((panel(oblong(.08, .27, z, z + .012, 0), scoop, (0, 1, 0), (), BLACK, 0, 0, step=9, lift=.006) for z in (1.65, 1.68, 1.71)), Shape())))
    box_, _ = bed(car, gate=False)
    z, x0, x1, y0, y1 = car.tail, .47, float(car.x(.85, car.tail)) - .012, car.bed[1] - .04, car.bed[2]
    gate = tailgate(car, lamp=x1 + .012 - x0 + .005) + badge(lambda uv: np.column_stack([uv, np.full(len(uv), z - .012)]), 0, .80, (0, 0, -1), .46, .040, STEEL, 7)
    posts = both(cross_plate(oblong(x0, x1, y0, y1, .02), z, -1, edge=.010, depth=.04))
    lamps = Shape()
    at_tail = lambda uv: np.column_stack([uv, np.full(len(uv), z)])  # noqa: E731
    wide = (x1 - x0 - .07) / 3
    for k in range(3):
        x = x0 + .035 + wide * (k + .5)
        field = oblong(x - wide / 2 + .013, x + wide / 2 - .013, .745, .885, .012)
        lamps += panel(field, at_tail, (0, 0, -1), (), 'pure red brake', .006, .010, step=9, lift=.010) + ring(inset(field, -.010), .012, at_tail, (0, 0, -1), material=STEEL, lift=.014, edge=.005, depth=.016)
        lamps += only(1, lambda: sum((panel(oblong(x - wide / 2 + .016, x + wide / 2 - .016, y, y + .004, 0), at_tail, (0, 0, -1), (), 'black2s', 0, 0, step=9, lift=.012) for y in (.790, .838)), Shape()))
    for k, bulb in ((0, 'reverseLL'), (2, 'lightSetB turn')):
        lamps += panel(oblong(x0 + .045 + wide * k, x0 + .025 + wide * (k + 1), .680, .712, .006), at_tail, (0, 0, -1), (), bulb, .003, .006, step=9, lift=.008)
    return vehicle(car, body, {'GlassFront': front, 'GlassLeft': mirror(side), 'GlassRight': side, 'GlassRear': back}, {'Fascia0': face, 'Hoods0': hood, 'Beds0': box_ + gate + posts + both(lamps)}, car.column(), wheel=.185)


def parts(number):
    c = Car(number)
    x, y, z0, z1 = float(c.x(c.sill + .05, 0)) + .035, c.sill + .01, c.axle[0] - c.arch[0] - .10, c.axle[1] + c.arch[1] + .10
    # Two pipes in one shield below each door.
    pipes = sum((tube(smooth([(x - .22, y + dy, z0 + .06), (x - .01, y + dy, z0 - .06), (x, y + dy, z1 + .05), (x + .07, y + dy - .01, z1 - .03)]), .030, by_level(10, 6, 4), material=STEEL) for dy in (-.035, .035)), Shape())
    pipes += only(2, lambda: sum((block((.020, .022, .66), (x + .033, y + dy, (z0 + z1) / 2), .005, 'RoughMetal') for dy in (-.035, .035)), Shape())) + only(1, lambda: sum((block((.05, .17, .03), (x + .005, y, z), .006, BLACK) for z in (z0 - .20, (z0 + z1) / 2, z1 + .16)), Shape()))
    hitch = block((.075, .075, .20), (0, .345, c.tail - .10), .008, BLACK) + ball(.030, by_level(12, 8, 5), by_level(7, 4, 3), material=STEEL).move(0, .435, c.tail - .20) + rod((0, .35, c.tail - .19), (0, .43, c.tail - .20), .014, 7, material=STEEL)
    hitch += both(only(1, lambda: hook(.16, .345, c.tail - .02, BLACK, .7).scale(1, 1, 1)))
    # A lip on the roof's rear edge.
    n = by_level(9, 5, 3)
    w = c.top - .03
    rows = []
    for t in np.linspace(-1, 1, n):
        h, z = c.roof + c.roof_crown * (1 - t * t) - .012, c.back[0] + .05 + .03 * t * t
        rows.append([(t * w, h + a, z + b) for a, b in ((-.006, .06), (.016, -.03), (.036, -.135), (.028, -.140), (-.010, -.05))])
    lip = loft(rows, material=PAINT, crease=40)
    return {'Front0': front_bumper(c, .41, .13, material=STEEL, bow=.10, back=.26, out=.07, wide=.07, slot=False, hooks=None) + both(only(2, lambda: square_lamp(.15, .045, .03, BLACK, 'OrangeGlassMain', 'lightSetB turn').move(.56, .41, c.nose + .104 - .10 * .40))),
            'Rear0': rear_bumper(c, .50, .13, material=STEEL, step=False, hitch=False, wide=.08, out=.07), 'Rear1': hitch, 'Top0': lip, 'Mid0': both(pipes),
            'FenderFlares0': both(flare(c, 0, .016, .014, STEEL, .010) + flare(c, 1, .016, .014, STEEL, .010)), 'FenderFlares16': flap(c, 0, .22, .16) + flap(c, 1, .22, .17), 'Exhaust0': tailpipe(c, False, .032, STEEL, True)}


def loads(car):
    return {'Beds0.Load': behind_cab(car)}


NAMES = {'Front0': 'Chrome bumper', 'Rear0': 'Chrome bumper', 'Rear1': 'Tow hitch', 'Top0': 'Roof spoiler', 'Mid0': 'Side pipe', 'Fascia0': 'Front', 'Hoods0': 'Bonnet', 'FenderFlares0': 'Chrome lips', 'FenderFlares16': 'Mud flaps',
         'Beds0': 'Bed', 'Exhaust0': 'Twin pipes'}
