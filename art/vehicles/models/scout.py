"""Scout: a narrow old expedition car with upright glass, a wheel on its bonnet and half a household on its roof."""
from making import *  # noqa: F403

NUMBER = 2
SPEC = spec('Scout', 1820, .52, .68, 2.36, 1.36, (.400, .20, .205), (128, 3800), (300, 1900), 700, 4300, (-3.7, 3.9, 2.25, 1.45, 1, .78), 4.5, (.22, .24), 34, inertia=.45, diesel=True, tank=68,
            drag=(.62, 2.9), sag=.44, bars=(1.3, .9), droop=(.18, .20))
BODY = body(nose=1.70, tail=-1.92, half=.80, sill=.62, belt=1.20, hood=(1.15, 1.17), cowl=.70, screen=.60, roof=1.90, back=(-1.86, -1.90), top=.715,
            doors=(.64, -.36), arch=(.46, .46), rise=(.06, .07), rail=(.56, .36), seat=(-.36, .96, -.18), taper=(.0, .0), square=4.5, crown=.0,
            press=((.58, -.03), (.68, 0), (1.13, 0), (1.15, .012), (1.185, .012), (1.205, 0)))
STYLE = {'shoulder': .030, 'flat': .12, 'hood_crown': .012, 'roof_crown': .025, 'radius': .028, 'nose_bow': .0, 'bow': .0, 'pillar': .05, 'fall': 0}
DASHBOARD = 'army'


def build(number):
    car = Car(number)
    rear = tuple((x, car.seat[1], -1.15) for x in (-.34, .34))
    shell_, glass = closed(car, True, ((-.50, -1.06), (-1.16, -1.78)), rear=-1.84, seats=((-.36, *car.seat[1:]), (.36, *car.seat[1:]), *rear), back_low=.70)
    shell_ += both(tube([(float(car.x(1.862, z)) + .006, 1.862, z) for z in (car.screen - .03, car.back[0] + .02)], .010, by_level(6, 4, 3), material='lightgrey 1s')) + strip(car, .80, car.doors[1] + .02, car.doors[0] - .02, .022, 'RoughMetal', .010) + fuel_flap(car, -1.66, 1.02)
    # A second roof of bright sheet keeps the sun off.
    lid = lambda uv: car.roof_top(uv) + (0, .028, 0)  # noqa: E731
    shell_ += panel(oblong(-.60, .60, car.back[0] + .10, car.screen - .08, .06), lid, (0, 1, 0), (), 'lightgrey 1s', .010, .020, .25)
    # Rivets and hinges: nothing here is hidden.
    shell_ += only(1, lambda: both(sum((block((.016, .06, .05), (float(car.x(y, car.doors[0])) + .006, y, car.doors[0] + .004), .004, 'black1s') for y in (.82, 1.10)), Shape())))
    shell_ += both(only(1, lambda: block((.10, .016, .05), (.42, car.hood[1] + .028, car.cowl + .10), .004, 'black1s')))
    # Between the wings wire mesh with the lamps let into it; the wings themselves are bare.
    face, surface = nose(car, (.50, .74, 1.08), [], .66, bars=None, frame=None, deep=.10, radius=.02)
    face += ring(oblong(-.505, .505, .735, 1.085, .03), .030, surface, (0, 0, 1), material='Paintable', lift=.010, edge=.006, depth=.03)
    face += place_lamps(round_lamp(.092, .08, 'lightgrey 1s'), surface, .365, .93, -.018)
    face += place_lamps(round_lamp(.034, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn'), surface, .665, .99, .006) + place_lamps(round_lamp(.034, .03, 'black1s'), surface, .665, .88, .006)
    mesh = bars(surface, .47, .755, 1.065, 'honey', 5, 'RoughMetal', sink=.032) + badge(surface, -.02, 1.115, (0, 0, 1), .13, .035, 'RoughMetal', 1)
    # A single door in the middle of the back, its hinges on the left.
    door = oblong(-.40, .40, .76, 1.74, .06)
    end = car.rear_surface
    shell_ += ring(door, .012, end, (0, 0, -1), material='black2s', lift=.003, edge=0) + only(2, lambda: ring(oblong(-.38, .38, .79, 1.14, .04), .020, end, (0, 0, -1), material='Paintable', lift=.010, edge=.008, depth=.012))
    shell_ += only(1, lambda: sum((block((.12, .05, .02), (.42, y, car.back[1] - .012), .005, 'black1s') for y in (.90, 1.16, 1.62)), Shape())) + only(2, lambda: block((.03, .12, .03), (-.34, 1.17, car.back[1] - .022), .008, 'black1s'))
    lamps = Shape()
    for y, lens, bulb in ((.98, 'OrangeGlassMain', 'lightSetB turn'), (.88, 'RedGlassMain', 'pure red brake'), (.78, 'glassShiny', 'reverseLL')):
        lamps += round_lamp(.034, .03, 'black1s', lens, bulb).move(0, y, 0)
    shell_ += rear_lamps(car, .665, 0, lamps, car.back[1] + .004)
    wheel = whole_wheel(.38, .19, 'lightgrey 1s').turn('x', -90).move(0, car.hood[1] + .030, 1.20)
    lid_ = car.hood_panel() + only(1, lambda: both(block((.05, .05, .035), (car.half - .20, car.hood[0] + .02, 1.60), .008, 'black1s')))
    return vehicle(car, shell_, glass, {'Fascia0': face, 'Fascia4': mesh, 'Hoods0': lid_, 'Hoods0.Wheel': wheel}, car.column(), wheel=.205)


def parts(number):
    c = Car(number)
    y = c.roof + .10
    front = front_bumper(c, .60, .15, half=.80, out=.11, material='lightgrey 1s', back=.0, bow=0, slot=False)
    back = both(beam(np.array([(.46, .60, c.tail - .06), (.60, .60, c.tail - .06), (.80, .60, c.tail - .04)]), .08, .14, .012, BLACK)) + only(2, lambda: block((.90, .04, .16), (0, .56, c.tail - .07), .01, 'diamondPlate'))
    cans = sum((fuel((0, 0, 0), m).turn('y', 90).move(x, .78, c.tail - .10) for x, m in ((-.60, 'redmain'),)), Shape())
    cans += only(2, lambda: block((.22, .03, .38), (-.60, .77, c.tail - .10), .006, BLACK))
    # The ladder to the roof goes with the cans on the other side.
    cans += both(Shape()) + sum((tube(smooth([(x, .72, c.tail - .03), (x, .76, c.tail - .09), (x, y + .02, c.back[0] - .10), (x, y + .12, c.back[0] + .06)]), .014, by_level(8, 5, 3), material=BLACK) for x in (.50, .74)), Shape())
    cans += only(2, lambda: sum((rod((.50, h, c.tail - .075), (.74, h, c.tail - .075), .011, 6, material=BLACK) for h in np.linspace(.86, 1.86, 5)), Shape()))
    load = case((.62, .28, .46), (-.30, y + .045, -1.36)) + roll(.92, .15, (.04, y + .045, -.72)) + bag((.50, .28, .44), (.40, y + .045, -1.36)) + case((.70, .24, .50), (-.26, y + .045, -.10), 'bedPgrey')
    load += fuel((.40, y + .045, .06)) + fuel((.40, y + .045, -.14), PAINT) + strap([(-.70, y + .05, -.10), (-.60, y + .30, -.10), (.08, y + .30, -.10), (.12, y + .05, -.10)]) + strap([(-.70, y + .05, -1.36), (-.60, y + .34, -1.36), (.62, y + .34, -1.36), (.70, y + .05, -1.36)])
    x = float(c.x(1.1, .9))
    pipe_ = tube(smooth([(x - .10, .98, 1.05), (x + .05, 1.00, 1.02), (x + .05, 1.20, .80), (x - .02, 1.90, .68), (x - .02, 2.12, .66)]), .040, by_level(10, 6, 4), material=BLACK)
    pipe_ += lathe([(0, 0), (.05, 0), (.075, .03), (.075, .11), (.05, .14), (0, .14)], by_level(16, 8, 5), 'y', material=BLACK, crease=45).solid().move(x - .02, 2.10, .66)
    return {'Front0': front, 'Rear0': back, 'Rear1': cans, 'Top0': rack(c, c.screen + .02, c.back[0] + .02, .12, BLACK, 0, 9, .72) + load, 'Mid4': pipe_,
            'FenderFlares0': both(flare(c, 0, .045, .040, cover=True) + flare(c, 1, .045, .050, cover=True)), 'FenderFlares3': flap(c, 0, .20, .24) + flap(c, 1, .20, .26)}


NAMES = {'Front0': 'Channel bumper', 'Rear0': 'Step bumper', 'Rear1': 'Jerry cans', 'Top0': 'Roof rack', 'Mid4': 'Snorkel', 'Fascia0': 'Front', 'Fascia4': 'Grille', 'Hoods0': 'Bonnet',
         'FenderFlares0': 'Flares', 'FenderFlares3': 'Mud flaps'}
