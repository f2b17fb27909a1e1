"""A bed that carries other vehicles: its deck slides back and tilts until they can drive up.

    blender -b --factory-startup -P art/vehicles/carrier.py [-- --quick]
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
import vehicles  # noqa: E402
from build import finish  # noqa: E402
from cars import Car  # noqa: E402
from kit import block, only, round_lamp, tail_lamp  # noqa: E402
from panels import Detail, both, by_level  # noqa: E402
from shape import Shape, ball, bar, box, hull, lathe, node, rod, save, tube  # noqa: E402

BLACK, STEEL, PAINT = 'blackSemigloss', 'Chromes01', 'Paintable'
NUMBER = 5
PIVOT = np.array((0, 1.20, -3.05))      # the deck tilts about the frame's rear end
FRONT, TAIL, TOP, HALF = -.46, -4.50, 1.54, 1.06
HINGE = np.array((0, TOP - .03, TAIL))
LOW, HIGH = (.30, 1.02, -2.35), (.30, 1.24, -1.00)      # ends of the right cylinder, on the frame and on what tilts
RAMP = .60
STOP = .62      # height of the hoop across the upper end: higher than wheels climb
# Where the rope leaves the winch on the deck's front end; its model stands behind that.
WINCH = np.array((0, TOP + .11, FRONT - .38))


def frame(car):
    """What never moves: rails on the vehicle's own frame, the board behind the cab with its lamps, and the lamps at the rear."""
    x, y = car.rail[1], car.rail[0] + .11
    s = both(bar([(x, y + .05, FRONT), (x, y + .05, PIVOT[2] - .10)], .085, .10, material=BLACK))
    s += both(block((.05, .26, .22), (x - .10, PIVOT[1] - .05, PIVOT[2]), .01, BLACK))
    s += rod((-x, *PIVOT[1:]), (x, *PIVOT[1:]), .035, by_level(12, 7, 5), material=STEEL)
    # The board: a frame with bars before the cab's window, and beacons on top.
    z, top, w = FRONT + .11, car.roof + .04, HALF - .06
    s += tube([(-w, TOP - .10, z), (-w, top - .10, z), (-w + .10, top, z), (w - .10, top, z), (w, top - .10, z), (w, TOP - .10, z)], .035, by_level(10, 6, 4), material=BLACK)
    s += rod((-w, TOP + .10, z), (w, TOP + .10, z), .028, by_level(9, 6, 4), material=BLACK)
    s += only(1, lambda: sum((rod((a, TOP + .10, z), (a, top, z), .014, 7, material=BLACK) for a in np.linspace(-w, w, 13)[1:-1]), Shape()))
    s += both(bar([(w, TOP - .02, z), (x, y + .08, z + .02)], .06, .08, material=BLACK))
    s += block((1.16, .05, .15), (0, top + .055, z), .012, BLACK) + both(block((.34, .085, .13), (.38, top + .12, z), .03, 'lightSetB turn'))
    s += only(1, lambda: both(round_lamp(.055, .06, BLACK).turn('y', 180).move(w - .20, top - .12, z - .05)))
    # Boxes for straps between the axles, guards over the wheels, and a beam with lamps under the deck.
    s += both(block((.34, .36, .62), (.80, .80, -1.02 + .02), .02, PAINT) + only(1, lambda: block((.012, .05, .12), (.975, .86, -1.0), .004, STEEL)))
    s += block((1.86, .12, .08), (0, .92, -3.36), .015, BLACK) + both(block((.07, .22, .30), (x, .98, -3.22), .01, BLACK))
    return s + both(tail_lamp(.30, .10, upright=False).turn('y', 180).move(.72, .93, -3.405))


def cradle():
    """Carries the deck, and tilts."""
    x = .36
    s = both(bar([(x, 1.27, FRONT - .06), (x, 1.27, PIVOT[2] - .08)], .08, .14, material=BLACK))
    for z in np.linspace(FRONT - .25, PIVOT[2] + .25, by_level(5, 3, 0)):
        s += block((2 * x, .08, .07), (0, 1.26, z), 0, BLACK)
    return s + only(2, lambda: both(block((.05, .12, .10), (HIGH[0], 1.23, HIGH[2]), .008, BLACK)))


def deck():
    """Two tracks with bars for grip beside planks, between raised edges, and a plate for the winch that pulls a dead vehicle up."""
    long, middle = FRONT - TAIL, (FRONT + TAIL) / 2
    s = block((2 * HALF, .05, long), (0, TOP - .03, middle), by_level(.01, 0, 0), BLACK)
    s += both(block((.66, .012, long - .06), (.62, TOP - .002, middle), 0, 'bedPgrey'))
    s += only(1, lambda: sum((both(bar([(.34, TOP + .008, z), (.90, TOP + .008, z)], .022, .012, material='RoughMetal')) for z in np.arange(TAIL + .10, FRONT - .45, .13)), Shape()))
    s += sum((block((.114, .014, long - .06), (x, TOP + .002, middle), 0, 'PropPaleWood') for x in by_level((-.195, -.065, .065, .195), (-.13, .13), (0,))), Shape())
    s += both(bar([(HALF - .02, TOP + .015, FRONT), (HALF - .02, TOP + .015, TAIL)], .05, .13, material=PAINT))
    s += only(2, lambda: both(bar([(.50, TOP - .085, FRONT - .04), (.50, TOP - .085, TAIL + .04)], .06, .08, material=BLACK)))
    for z in np.linspace(FRONT - .35, TAIL + .30, 7):
        s += only(1, lambda: both(block((.012, .045, .10), (HALF + .010, TOP + .015, z), 0, BLACK) + block((.07, .010, .11), (.24, TOP + .008, z), 0, BLACK)))
    for z in (FRONT - 1.0, middle, TAIL + .35):
        s += only(1, lambda: both(block((.008, .032, .07), (HALF + .008, TOP - .02, z), 0, 'lightSetB turn')))
    s += block((.60, .015, .26), (0, TOP + .01, FRONT - .20), 0, BLACK)
    # Wheels end here: with the deck out, nothing stands behind its upper end.
    w, z = HALF - .06, FRONT - .04
    s += tube([(-w, TOP, z), (-w, TOP + STOP - .12, z), (-w + .12, TOP + STOP, z), (w - .12, TOP + STOP, z), (w, TOP + STOP - .12, z), (w, TOP, z)], .035, by_level(10, 6, 4), material=PAINT)
    return s + rod((-w, TOP + STOP / 2, z), (w, TOP + STOP / 2, z), .028, by_level(9, 6, 4), material=PAINT)


def ramp():
    """The last piece of the way up; drawn flat behind the deck."""
    y, z = HINGE[1], TAIL - RAMP / 2 - .02
    s = both(sum((bar([(x, y + .005, TAIL - .02), (x, y + .005, TAIL - .02 - RAMP)], .035, .05, material=BLACK) for x in by_level((.29, .62, .95), (.29, .95), (.29, .95))), Shape()))
    s += both(sum((bar([(.29, y + .018, a), (.95, y + .018, a)], .032, .018, material='RoughMetal') for a in np.linspace(TAIL - .06, TAIL - RAMP, by_level(9, 6, 4))), Shape()))
    s += only(1, lambda: both(block((.10, .004, .07), (.86, y - .022, z), 0, 'redmain') + block((.10, .004, .07), (.38, y - .022, z), 0, 'redmain')))
    s += both(only(2, lambda: block((.05, .06, .07), (.90, y, TAIL - .01), .01, BLACK) + block((.05, .06, .07), (.34, y, TAIL - .01), .01, BLACK)))
    return s + rod((-HALF + .10, y, TAIL), (HALF - .10, y, TAIL), .016, by_level(8, 5, 4), material=STEEL)


def barrel(length=.95):
    """A cylinder along z from its foot; the rod comes out of it."""
    s = lathe([(0, 0), (.05, 0), (.05, length), (.036, length + .02), (0, length + .02)], by_level(14, 8, 5), 'z', material=BLACK, crease=40).solid()
    return s + only(2, lambda: ball(.055, 10, 6, material=BLACK))


def piston():
    """Two units long along y, as what is stretched has to be."""
    return lathe([(0, 0), (.026, 0), (.026, 2), (0, 2)], by_level(12, 7, 5), 'y', material='ChrMirror', crease=40).solid()


TEXT = '''[Cradle/Deck/Winch]
WinchRef.ModelPos = Cradle/Deck/WinchModel

[.]
AuxController.platform = Cradle/Deck
AuxController.Controls.0.transformToMove = Cradle/Deck
AuxController.Controls.0.type = Position
AuxController.Controls.0.Axis = Z
AuxController.Controls.0.speed = 0.4
AuxController.Controls.0.minValue = 0
AuxController.Controls.0.maxValue = 2.4
AuxController.Controls.0.additionalControls.0.transformToMove = Cradle/Deck/Ramp
AuxController.Controls.0.additionalControls.0.type = Rotation
AuxController.Controls.0.additionalControls.0.Axis = X
AuxController.Controls.0.additionalControls.0.minValue = -84
AuxController.Controls.0.additionalControls.0.maxValue = 6
AuxController.Controls.1.transformToMove = Cradle
AuxController.Controls.1.type = Rotation
AuxController.Controls.1.Axis = X
AuxController.Controls.1.speed = 0.14
AuxController.Controls.1.minValue = 0
AuxController.Controls.1.maxValue = 18.5
'''
CYLINDER = '''
[Cylinder{side}]
Driveshaft.AxleAttachment = Foot{side}
Driveshaft.TransferboxAttachment = Cradle/Head{side}
Driveshaft.meshTransform = Cylinder{side}/Rod
'''


def main(quick):
    car = Car(NUMBER)
    forms = {}
    for Detail.level in (0, 1, 2):
        body = vehicles.BUILDERS[NUMBER]().body
        made = {'Frame': frame(car), 'Cradle': cradle(), 'Deck': deck(), 'Ramp': ramp(), 'Barrel': barrel(), 'Rod': piston()}
        # The cylinders are shaded where they are none: they lie in the open.
        fixed = finish(NUMBER, [made[n] for n in ('Frame', 'Cradle', 'Deck', 'Ramp')], quick, [body])
        loose = finish(NUMBER, [made[n].move(0, 3, 0) for n in ('Barrel', 'Rod')], True, [body])
        for name, shape in zip(made, [*fixed, *(s.move(0, -3, 0) for s in loose)]):
            forms.setdefault(name, []).append(shape)
        print(f'Carrier: {sum(len(s.f) for s in (*fixed, *loose))} triangles')

    back = np.array((-1, 1, -1))

    def piece(name, shapes, children=(), position=(0, 0, 0), rotation=(0, 0, 0, 1)):
        """A node with its forms for distance."""
        return [node(name, shapes[0], list(children), position=tuple(position), rotation=rotation)] + [node(f'{name}_LOD{i}', s) for i, s in enumerate(shapes[1:], 1)]

    def behind(origin, name):
        """Seen from a point that looks back, where what moves goes forward."""
        return [s.move(*-origin).turn('y', 180) for s in forms[name]]

    def solid(name, size, at, origin=PIVOT):
        return hull(name, box(size).move(*np.subtract(at, origin) * (back if origin.any() else 1)))

    long, middle = FRONT - TAIL, (FRONT + TAIL) / 2
    up = np.radians(-84) / 2
    flap = piece('Ramp', behind(HINGE, 'Ramp'), [solid('Ramp', (1.94, .05, RAMP), (0, HINGE[1], TAIL - RAMP / 2), HINGE)], (HINGE - PIVOT) * back, (np.sin(up), 0, 0, np.cos(up)))
    solids = [solid('Deck', (2 * HALF, .07, long), (0, TOP - .035, middle)), solid('Stop', (2 * HALF, STOP, .07), (0, TOP + STOP / 2, FRONT - .04))]
    solids += [solid(f'Edge{n}', (.05, .13, long), (sign * (HALF - .02), TOP + .015, middle)) for n, sign in enumerate((-1, 1))]
    size = 1.2
    mount = [node('Winch', position=tuple((WINCH - PIVOT) * back), scale=(size,) * 3), node('WinchModel', position=tuple((WINCH - PIVOT) * back - np.array((0, .084, .30)) * size))]
    platform = piece('Deck', behind(PIVOT, 'Deck'), [*flap, *solids, *mount])
    heads = [node(f'Head{side}', position=tuple((np.multiply(HIGH, (sign, 1, 1)) - PIVOT) * back)) for side, sign in (('L', -1), ('R', 1))]
    nodes = piece('Frame', forms['Frame'], [solid('Board', (2 * HALF, car.roof - TOP + .2, .08), (0, (car.roof + TOP) / 2, FRONT + .11), np.zeros(3)), solid('Rails', (1.0, .34, 2.95), (0, 1.07, -1.92), np.zeros(3))])
    nodes += piece('Cradle', behind(PIVOT, 'Cradle'), [*platform, *heads], PIVOT, (0, 1, 0, 0))
    for side, sign in (('L', -1), ('R', 1)):
        foot = tuple(np.multiply(LOW, (sign, 1, 1)))
        # A quarter turn lays the rod's y along the cylinder's z.
        inner = piece('Rod', forms['Rod'], rotation=(np.sqrt(.5), 0, 0, np.sqrt(.5)))
        nodes += [node(f'Foot{side}', position=foot), node(f'Cylinder{side}', children=[*piece('Barrel', forms['Barrel']), *inner], position=foot)]
    text = TEXT + ''.join(CYLINDER.format(side=side) for side in 'LR')
    save(f'Vehicles/{NUMBER}/Beds2', nodes, text)


if __name__ == '__main__':
    main('--quick' in sys.argv)
