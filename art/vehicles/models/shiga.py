"""Shiga: a cab-over with an open drop-side bed."""
from making import *  # noqa: F403
from stowage import behind_cab
from types import SimpleNamespace

NUMBER = 3
SPEC = spec('Shiga', 3900, .56, 1.57, 2.75, 1.60, (.470, .26, .21), (190, 3800), (460, 2000), 650, 4300, (-5.5, 5.9, 3.1, 1.65, 1), 5.4, (.24, .25), 34, inertia=.8, tank=120,
            drag=(.75, 5.2), tyres='truck', sag=.40, bars=(1.2, 1), steer=(.8, .55), shift=.45, diff=70, brakes=1.25, droop=(.18, .18))
BODY = body(nose=2.10, tail=-2.35, half=1.00, sill=1.03, belt=1.62, hood=(1.56, 1.60), cowl=2.085, screen=1.92, roof=2.42, back=(.66, .58), top=.92,
            doors=(1.94, .78), arch=(.53, .53), rise=(.07, .07), rail=(.86, .42), seat=(-.48, 1.42, 1.02), bed=(.48, 1.18, 1.57), taper=(.03, .0), crown=.012, square=3.0)
STYLE = {'radius': .07, 'pillar': .07, 'nose_bow': .06, 'bow': .06, 'roof_crown': .05}
DASHBOARD = 'truck'
SPARE = ('Front0', 'Beds1')


WOOD = 'PropPaleWood'


def cabin_of(number):
    """What the inside is built from: the driver sits over the wheel, behind him is only the wall."""
    car = Car(number)
    car.cowl = 1.93
    car.gauges = (car.seat[0], car.hood[1] + .020, car.cowl - .383)
    # The wheels steer below the floor.
    car.spec = SimpleNamespace(**{**vars(car.spec), 'track': 3.2})
    return car


def build(number):
    car = Car(number)
    inner = cabin_of(number)
    car.gauges = inner.gauges
    low, bend = .70, lambda x: car.nose - car.nose_bow * (x / car.half) ** 2
    half = car.cabin(low=car.sill + .050) + car.door(0) + car.liner(0, .44)
    # Below the door the wheel's opening is cut from a skirt that runs round to the front.
    a = arch(car.axle[0], car.wheel[0], car.arch[0], car.square, low, rise=car.rise[0])
    skirt = np.vstack([[(car.back[1] + .01, low + .10), (car.back[1] + .01, car.sill + .070), (car.doors[0] - .010, car.sill + .070), (car.doors[0] - .010, low)], [q for q in a if car.back[1] + .06 < q[0] < car.doors[0] - .05]])
    half += panel(clean(skirt), car.skin(), (1, 0, 0), (), 'Paintable', .010, .03, .16, back='black2s', lift=.004)
    corner = [(car.doors[0] + .002, low), (car.doors[0] + .002, car.belt - .010), (bend(car.half) + .004, car.belt - .010), (bend(car.half) + .004, low)]
    half += panel(np.array(corner), car.skin(), (1, 0, 0), (), 'Paintable', .010, .03, .16, back='black2s', lift=.002)
    half += box((.44, .44, by_level(.016, .07, .07)), material='black2s').move(.76, .84, car.back[1] + .045)
    # Mirrors on long arms, rails to pull oneself up by, and a tread before the wheel.
    half += door_mirror(float(car.x(2.0, 1.98)) - .01, 2.02, 1.97, .17, .36, BLACK, .17) + only(2, lambda: rod((float(car.x(2.3, 1.95)) - .01, 2.28, 1.95), (float(car.x(2.0, 1.98)) + .22, 2.20, 1.97), .011, 6, material=BLACK))
    half += only(1, lambda: tube(smooth([(float(car.x(y, .66)) + d, y, .665) for y, d in ((1.20, .0), (1.22, .045), (1.70, .045), (1.72, .0))]), .011, 6, up=(0, 0, 1), material=BLACK))
    frame, front = car.windscreen()
    wall, back = car.back_panel(car.sill + .04)
    body = both(half) + car.roof_panel() + frame + wall + drip(car, BLACK, .010) + inner.inside(seats=((-.50, *car.seat[1:]), (.50, *car.seat[1:])), colour='interr', low=car.sill + .10)
    # The engine lies between the seats under a cover.
    body += only(1, lambda: block((.40, .34, .98), (0, 1.22, 1.11), .05, 'interior') + soft((.38, .05, .50), (0, 1.41, .98), 'interr'))
    s_, e_ = car.glass_line()
    body += bar(car.windscreen_surface(np.array([(0, 0), (0, float(np.linalg.norm(e_ - s_)))])) + (0, 0, .006), .050, .030, material='Paintable')
    for pivot, end in ((-.12, -.62), (.74, .24)):
        points = car.windscreen_surface(np.array([(pivot, -.02), (end, .14)]))
        body += only(1, lambda: wiper(points[0], points[1], (0, .1, 1)))
    # Face: a dark band below the panes, under it a pressed field with air for the radiator.
    w = float(car.x(1.2, car.nose)) - .004
    field = oblong(-.60, .60, .80, 1.225, .025)
    face, surface = nose(car, (.60, .80, 1.225), [], low, top=1.612, wide=w, radius=.05, bars=None, frame=None, deep=by_level(0, .06, .06))
    # The cab's floor ends behind the flap's upper edge.
    face += only(1, lambda: block((1.3, .16, .02), (0, 1.21, car.nose - .10), 0, 'black2s'))
    band = oblong(-w + .05, w - .05, 1.335, 1.555, .035)
    face += panel(band, surface, (0, 0, 1), (), BLACK, .006, .012, .3, lift=.010) + bars(lambda uv: surface(uv) + (0, 0, .020), .56, 1.360, 1.530, 'slats', 5, 'black2s', .52, .0, .012) + badge(surface, 0, 1.445, (0, 0, 1), .34, .062, STEEL, 5).move(0, 0, .030)
    face += both(only(2, lambda: square_lamp(.150, .070, .03, BLACK, 'OrangeGlassMain', 'lightSetB turn', .012)).move(*(surface(np.array([(w - .17, 1.445)]))[0] + (0, 0, .020))))
    # Below the panes a flap opens to the engine.
    lid = panel(inset(field if turning(field) > 0 else field[::-1], .005), surface, (0, 0, 1), (), 'Paintable', .006, .012, .2, back='black2s')
    lid += only(2, lambda: ring(oblong(-.57, .57, .83, 1.195, .05), .020, surface, (0, 0, 1), material='Paintable', lift=.010, edge=.009, depth=.012))
    lid += only(1, lambda: sum((panel(oblong(x, x + .235, y, y + .028, .012), surface, (0, 0, 1), (), 'black2s', .001, .001, step=.4, lift=.002) for y in np.arange(.900, 1.15, .052) for x in (-.53, -.253, .024, .301)), Shape()))
    face += only(1, lambda: both(tube(smooth([(.70, 1.19, car.nose - .03), (.70, 1.20, car.nose + .025), (.88, 1.20, car.nose + .010), (.88, 1.19, car.nose - .05)]), .011, 6, material=BLACK)))
    # A lip of sheet closes the step from the face to the panes.
    x = np.linspace(-w + .03, w - .03, by_level(9, 5, 3))
    face += bar(np.column_stack([x, np.full(len(x), 1.612), bend(x) - .028]), .050, .026, material='Paintable')
    body += face + both(only(2, lambda: block((.05, .040, .06), (.70, car.roof + .022, car.screen - .10), .010, 'lightSetB turn'))) + only(2, lambda: block((.05, .040, .06), (0, car.roof + car.roof_crown, car.screen - .10), .010, 'lightSetB turn'))
    return vehicle(car, body + frame_of(car), {'GlassFront': front, 'GlassLeft': mirror(car.pane(car.window_outline(0, -.012))), 'GlassRight': car.pane(car.window_outline(0, -.012)), 'GlassRear': back},
                   {'Hoods0': lid, 'Beds0': drop_sides(car), 'Beds1': flatbed(car)}, ((car.seat[0], car.seat[1] + .27, car.seat[2] + .40), -42), wheel=.235)


def frame_of(car):
    """Two long rails with all that hangs on them."""
    y, x = car.rail
    s = frame_rail([(x, y - .04, car.nose - .12), (x, y, .9), (x, y, car.tail + .06)], .085, .20)
    for z in (1.9, .35, -.55, -1.9, car.tail + .12):
        s += only(2, lambda: box((x * 2, .13, .08), material='undercarriage').move(0, y - (.24 if z == 1.9 else 0), z))
    s += only(1, lambda: block((.30, .16, .60), (0, .64, 1.40), .04, 'undercarriage') + block((.70, .16, .06), (0, .66, 1.92), .01, BLACK)) + only(2, lambda: driveline(y - .06, .45))
    tank = lathe([(0, -.40), (.21, -.40), (.235, -.37), (.235, .37), (.21, .40), (0, .40)], by_level(22, 10, 6), 'z', material='RoughMetal', crease=50).solid()
    s += tank.move(.70, .70, -.14) + only(1, lambda: sum((lathe([(.238, -.02), (.246, -.016), (.246, .016), (.238, .02)], 22, 'z', material=BLACK).move(.70, .70, -.14 + d) for d in (-.22, .22)), Shape()))
    # On the left the batteries and the silencer.
    s += block((.36, .34, .44), (-.72, .72, .16), .014, BLACK) + only(1, lambda: block((.38, .03, .46), (-.72, .90, .16), .006, 'RoughMetal'))
    s += only(2, lambda: exhaust(smooth([(-.30, .80, .9), (-.60, .66, .55), (-.66, .62, -.2), (-.80, .60, -.72), (-1.0, .58, -.80)]), ((-.68, .64, -.34), .52, .13), .038))
    z = car.axle[1]
    return s + both(wing([(z + .70, .72), (z + .60, .99), (z + .37, 1.090), (z - .37, 1.090), (z - .60, .99), (z - .70, .66)], .62, .965, .03, 'black2s')) + flap(car, 1, .30, .34)


def drop_sides(car):
    """A platform with sides of planks that fold down, two to each side."""
    z0, floor, top = car.bed
    z1, w = car.tail, 1.03
    s = box((w * 2, .085, z0 - z1), bevel=by_level(.012, 0, 0), material='Paintable').move(0, floor - .045, (z0 + z1) / 2)
    n = by_level(12, 5, 1)
    s += sum((box(((w * 2 - .10) / n - .010, .022, z0 - z1 - .06), bevel=by_level(.003, 0, 0), material=WOOD).move(-w + .05 + (k + .5) * (w * 2 - .10) / n, floor + .006, (z0 + z1) / 2) for k in range(n)), Shape())
    s += only(2, lambda: sum((box((1.28, .10, .07), material='undercarriage').move(0, floor - .12, z) for z in np.linspace(z0 - .14, z1 + .14, 7)), Shape()))
    high = top - floor - .03

    def flank_(z, long):
        """Three planks in a frame of steel, on the right side."""
        t = Shape()
        for k in range(3):
            t += box((.030, high / 3 - .012, long - .03), bevel=by_level(.005, 0, 0), material=WOOD).move(w - .022, floor + .03 + high * (k + .5) / 3, z)
        t += only(2, lambda: sum((box((.016, high, .055), bevel=by_level(.004, 0, 0), material='Paintable').move(w + .002, floor + .03 + high / 2, z + a) for a in np.linspace(-long / 2 + .06, long / 2 - .06, 4)), Shape()))
        t += only(1, lambda: sum((block((.030, .050, .075), (w + .002, floor + .010, z + a), .006, BLACK) for a in np.linspace(-long / 2 + .06, long / 2 - .06, 4)), Shape()))
        return t + only(2, lambda: box((.044, .022, long - .02), bevel=by_level(.006, 0, 0), material='Paintable').move(w - .020, top + .006, z))
    posts = (z0 - .035, (z0 + z1) / 2, z1 + .035)
    for a, b in zip(posts, posts[1:]):
        s += both(flank_((a + b) / 2, a - b - .07))
    s += both(sum((block((.055, high + .07, .060), (w - .018, floor + .02 + high / 2, z), .010, 'Paintable') + only(1, lambda: block((.020, .075, .030), (w + .020, top - .06, z), .005, STEEL)) for z in posts), Shape()))
    # The rear flap is made like them.
    for k in range(3):
        s += box((w * 2 - .12, high / 3 - .012, .030), bevel=by_level(.005, 0, 0), material=WOOD).move(0, floor + .03 + high * (k + .5) / 3, z1 + .020)
    s += only(2, lambda: sum((box((.055, high, .016), bevel=by_level(.004, 0, 0), material='Paintable').move(x, floor + .03 + high / 2, z1 - .002) for x in (-.80, -.28, .28, .80)), Shape())) + only(2, lambda: box((w * 2 - .10, .022, .044), bevel=by_level(.006, 0, 0), material='Paintable').move(0, top + .006, z1 + .018))
    # A wall of bars behind the cab, with the spare wheel's place before it.
    y = car.roof - .34
    s += tube(smooth([(-w + .05, floor, z0 - .03), (-w + .06, y, z0 - .03), (w - .06, y, z0 - .03), (w - .05, floor, z0 - .03)]), .028, by_level(10, 6, 4), up=(0, 0, 1), material='Paintable')
    s += sum((box((w * 2 - .14, high / 3 - .012, .026), bevel=by_level(.005, 0, 0), material=WOOD).move(0, floor + .03 + high * (k + .5) / 3, z0 - .03) for k in range(3)), Shape())
    s += only(1, lambda: sum((rod((x, top, z0 - .03), (x, y, z0 - .03), .012, 6, material='Paintable') for x in np.linspace(-.75, .75, 7)), Shape()))
    beam_ = block((1.72, .17, .05), (0, floor - .20, z1 + .06), .012, BLACK)
    lamps = both(tail_lamp(.30, .105, (.45, .28, .27), upright=False).turn('y', 180).move(.70, floor - .20, z1 + .030))
    return s + beam_ + lamps + only(2, lambda: plate((0, floor - .20, z1 + .028), True))


def parts(number):
    c = Car(number)
    # A channel of steel as high as the lamps that lie in it.
    y, z = .66, c.nose + .085
    steel = beam(wrap(1.0, y, z, .05, .10, .09), .10, .25, .018, PAINT) + both(block((.09, .12, .24), (c.rail[1], y + .03, z - .17), .01, 'undercarriage'))
    for x, size in ((.72, .24),):
        steel += both(square_lamp(size, .135, .07, BLACK, radius=.014).turn('y', 3).move(x, y + .005, z + .054 - .05 * x * x)) + both(square_lamp(.060, .135, .04, BLACK, 'OrangeGlassMain', 'lightSetB turn', .010).turn('y', 6).move(.90, y + .005, z + .052 - .05 * .81))
    steel += only(2, lambda: beam(wrap(.46, y + .01, z + .048, .011, .0, .02), .010, .085, .004, 'black2s')) + both(hook(.50, y - .085, z + .030, 'redmain', 1.1)) + only(1, lambda: both(block((.30, .012, .08), (.62, y + .130, z - .012), .003, 'diamondPlate')))
    heavy = front_bumper(c, .68, .30, half=1.05, out=.15, material=BLACK, back=.08, bow=.05, wide=.16, lamps=None) + both(square_lamp(.24, .13, .07, BLACK, radius=.014).move(.74, .70, c.nose + .206)) + winch(0, .70, c.nose + .17, .50) + guard(c, .80, 1.34, .80, .21, .034, BLACK, lamps=False)
    return {'Front10': steel, 'Front0': heavy}


def spares(car):
    return {'Beds0': ((0, car.bed[1] + car.spec.rear_tyre[0] + .03, car.bed[0] - .08), 4)}


def loads(car):
    z, y = car.bed[0] - .55, car.bed[1] + .02
    return {'Beds0.Toolbox': behind_cab(car), 'Beds0.Gear': crate((.85, .62, .80), (-.48, y, z - .50)) + crate((.74, .44, .74), (.48, y, z - .50)) + bag((.66, .32, .42), (.48, y + .44, z - .50)) + case((.80, .40, .54), (-.50, y, z - 1.28)) + fuel((.22, y, z - 1.24)) + fuel((.62, y, z - 1.24), PAINT)}


NAMES = {'Hoods0': 'Front flap', 'Front10': 'Channel bumper', 'Beds0': 'Drop-side bed', 'Front0': 'Expedition bumper', 'Beds1': 'Flatbed'}
