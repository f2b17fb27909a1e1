"""Cricket: the smallest, a half cab with an open tub behind it."""
from making import *  # noqa: F403

NUMBER = 22
SPEC = spec('Cricket', 890, .54, .51, 2.03, 1.20, (.325, .175, .19), (72, 6000), (98, 3500), 850, 6800, (-3.6, 3.7, 2.1, 1.4, 1, .82), 5.4, (.19, .20), 35, inertia=.1, tank=40,
            drag=(.52, 2.0), bars=(2.6, 1.6), steer=(.55, .35), droop=(.17, .19))
BODY = body(nose=1.46, tail=-1.55, half=.68, sill=.45, belt=.97, hood=(.90, .95), cowl=.66, screen=.44, roof=1.62, back=(-.30, -.36), top=.575,
            doors=(.60, -.27), arch=(.385, .385), rise=(.06, .07), rail=(.42, .32), seat=(-.28, .73, .00), bed=(-.40, .60, .95), taper=(.04, .02), square=3.0, crown=.010,
            press=((.42, -.03), (.55, 0), (.84, 0), (.855, .012), (.90, .012), (.92, 0)), blister=(.026, .02, .05))
STYLE = {'shoulder': .04, 'flat': .10, 'hood_crown': .02, 'roof_crown': .03, 'radius': .04, 'nose_bow': .02, 'bow': .03, 'pillar': .042}
DASHBOARD = 'shelf'


def build(number):
    car = Car(number)
    shell_, glass = closed(car, seats=((-.28, *car.seat[1:]), (.28, *car.seat[1:])), back_low=.58)
    tub, gate = bed(car)
    shell_ += tub + gate + drip(car) + fuel_flap(car, -1.36, .80, .05) + aerial(.56, car.hood[1] - .01, car.cowl + .02, .6)
    shell_ += strip(car, .52, car.doors[1] - .06, car.doors[0] - .01, .08, 'black1s', .012)
    # A hoop from the cab's roof down to the tub, for canvas, rope and pride.
    hoop = tube(smooth([(.56, .95, -.52), (.55, 1.36, -.52), (.50, 1.56, -.50), (-.50, 1.56, -.50), (-.55, 1.36, -.52), (-.56, .95, -.52)]), .022, by_level(10, 6, 4), material='black1s')
    shell_ += hoop + both(tube(smooth([(.53, 1.50, -.51), (.55, 1.30, -1.00), (.57, .96, -1.34)]), .019, by_level(9, 5, 4), material='black1s'))
    # Upright slots in a small flat face between eyes that stand out of the wings.
    face, surface = nose(car, (.26, .68, .86), [(.475, .80, .084, .084)], .50, bars=None, frame=None, radius=.03, deep=.05)
    shell_ += face + bars(surface, .26, .68, .86, 'posts', 7, 'Paintable', .42, -.002, .03) + badge(surface, 0, .885, (0, 0, 1), .10, .022, 'Chromes01', 1)
    shell_ += place_lamps(round_lamp(.034, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn'), surface, .50, .645, .006)
    eyes = place_lamps(round_lamp(.092, .08) + only(2, lambda: outward(lathe([(.108, -.01), (.112, -.05), (.085, -.13), (0, -.15)], by_level(24, 12, 6), 'z', material='Paintable', crease=60), (0, 0, -.05))), surface, .475, .80, .035)
    shell_ += rear_lamps(car, .555, .66, round_lamp(.040, .03, 'black1s', 'RedGlassMain', 'pure red brake') + round_lamp(.028, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn').move(0, .09, 0))
    shell_ += both(box((.26, .30, .03), material='black2s').move(.50, .60, car.nose - .035))
    return vehicle(car, shell_, glass, {'Headlights0': eyes, 'Hoods0': car.hood_panel() + vents(car.hood_top, -.20, .20, .86, 7, .05)}, car.column(), wheel=.18)


def parts(number):
    c = Car(number)
    spare = block((.10, .30, .05), (0, .84, c.tail - .03), .008, BLACK)
    return {'Front0': front_bumper(c, .47, .13, half=.62, out=.08, material=DARK, back=.02, bow=.02, slot=False, hooks=None) + guard(c, .52, .80, .22, .12, .018, BLACK, lamps=False, cross=False),
            'Rear0': rear_bumper(c, .47, .12, half=.62, out=.07, material=DARK, step=False), 'Rear1': spare, 'Mid0': steps(c, None, .024, BLACK, .05),
            'FenderFlares0': both(flare(c, 0, .050, .050, cover=True) + flare(c, 1, .050, .055, cover=True)), 'FenderFlares12': flap(c, 0, .17, .18) + flap(c, 1, .17, .18), 'Exhaust0': tailpipe(c, False, .022)}


def spares(c):
    return {'Rear1': ((0, .63 + c.spec.rear_tyre[0], c.tail - .055), 0)}


NAMES = {'Front0': 'Bumper with hoop', 'Rear0': 'Rear bumper', 'Rear1': 'Spare wheel', 'Mid0': 'Side bars', 'Headlights0': 'Headlamps', 'Hoods0': 'Bonnet', 'FenderFlares0': 'Flares', 'FenderFlares12': 'Mud flaps',
         'Exhaust0': 'Silencer'}
