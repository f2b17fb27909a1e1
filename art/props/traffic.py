"""Who passes through a level while the player drives there: a motorcyclist, and an aeroplane that needs no more than a straight road.

    blender -b --factory-startup -P art/props/traffic.py -- [NAME ...]
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'nature')]
import bodies
import props
from people import dyed, who
from props import Shape, bake, bar, lathe, plain_box, rod, skin, tube
from remote import aeroplane, propeller
from shape import ball, block, levels, loft, node, rotation, save

# Hands on a wide handlebar; feet on pegs, a little before the hips.
bodies.ARMS['bar'] = ((.335, 1.175, .470), (1, -.35, -.2), (-.25, -.10, 1), (0, -1, .1), 'fist')
bodies.STANCES['astride'] = (((.175, .465, .055), (.42, .5, 1), 8), ((.175, .465, .055), (.42, .5, 1), 8))
FRONT, REAR, WHEEL, SEAT = (0, .345, .76), (0, .345, -.69), .345, .835
RAKE = 26                 # degrees that the fork leans back


def tyre(fine):
    """A wheel with spokes and blocks of rubber; its axle is x."""
    n, h, r = (26, .058, WHEEL) if fine else (12, .058, WHEEL)
    s = lathe([(r - .085, -.045), (r - .040, -h), (r - .006, -.030), (r - .006, .030), (r - .040, h), (r - .085, .045), (r - .085, -.045)], n, 'x', material='TyreTread', crease=40).solid()
    s = s + lathe([(r - .105, -.030), (r - .078, -.036), (r - .078, .036), (r - .105, .030), (r - .105, -.030)], n, 'x', material='PropSteel', crease=40).solid()
    s = s + lathe([(0, -.055), (.045, -.055), (.045, .055), (0, .055)], 8, 'x', material='PropSteel').solid()
    if fine:
        s = s + props.spread(rod((.030, .035, 0), (.012, r - .10, .030), .0035, 3, material='Chromes01') + rod((-.030, .035, 0), (-.012, r - .10, -.030), .0035, 3, material='Chromes01'), 14, 'x')
        s = s + sum((props.spread(plain_box((.030, .014, .042), (x, r - .004, 0), material='TyreTread'), 20, 'x', a) for x, a in ((-.020, 0), (.020, 9))), Shape())
        s = s + lathe([(.060, -.052), (.125, -.052), (.125, -.047), (.060, -.047), (.060, -.052)], 16, 'x', material='Chromes01').solid()
    else:
        s = s + props.spread(plain_box((.012, r - .1, .014), (0, (r - .1) / 2, 0), material='PropSteel'), 6, 'x')
    return dyed(s)


def fork(fine):
    """All that turns with the handlebar, as it stands when the wheel looks ahead."""
    n, (_, y, z) = 8 if fine else 5, FRONT
    s = Shape()
    for x in (-.095, .095):
        low, high = (x, y, z), (x, y + .66, z - .66 * np.tan(np.radians(RAKE)))
        s = s + rod(low, tuple(np.add(low, np.subtract(high, low) * .55)), .029, n, material='PropDark') + rod(tuple(np.add(low, np.subtract(high, low) * .5)), high, .021, n, material='Chromes01')
    s = s + plain_box((.25, .035, .075), (0, 1.0, .435), material='PropDark')
    # Wide bar with grips, levers and mirrors.
    s = s + tube([(-.37, 1.075, .30), (-.20, 1.09, .37), (-.06, 1.03, .43), (.06, 1.03, .43), (.20, 1.09, .37), (.37, 1.075, .30)], .012, n, material='PropSteel')
    for x in (-1, 1):
        s = s + rod((x * .27, 1.082, .342), (x * .385, 1.074, .295), .018, n, material='black1s')
        if fine:
            s = s + rod((x * .22, 1.085, .385), (x * .35, 1.078, .365), .006, 4, material='PropSteel') + tube([(x * .21, 1.09, .37), (x * .25, 1.20, .36), (x * .31, 1.25, .35)], .006, 4, material='PropDark')
            s = s + plain_box((.105, .060, .020), (x * .33, 1.26, .35), .008, material='PropDark')
    # Lamp with its little screen, and a mudguard high above the wheel.
    s = s + plain_box((.20, .19, .10), (0, .94, .545), .03, material='PropRed') + lathe([(0, -.03), (.068, -.03), (.068, -.012), (0, 0)], 14 if fine else 7, 'z', material='PropWhite').solid().move(0, .94, .625)
    s = s + skin(bar([(0, 1.03, .56), (0, 1.17, .50)], .19, .008, (0, 0, 1), material='PropDark'))
    s = s + skin(bar([(0, .735, z - .27), (0, .765, z - .03), (0, .755, z + .18), (0, .70, z + .38)], .125, .014, material='PropRed'))
    return dyed(s)


def machine(fine):
    """Frame, engine, tank, seat and all that is fixed to them."""
    n = 10 if fine else 6
    s = Shape()

    def ring(z, y, wide, high, sides):
        a = (np.arange(sides) + .5) * 2 * np.pi / sides
        x, up = np.cos(a), np.sin(a)
        return np.stack([np.sign(x) * np.abs(x) ** .8 * wide, y + np.sign(up) * np.abs(up) ** .8 * high, 0 * a + z], -1)

    tank = loft([ring(z, y, w, h, n + 2) for z, y, w, h in ((-.13, .835, .085, .055), (-.02, .870, .125, .095), (.16, .905, .150, .120), (.30, .900, .135, .110), (.385, .870, .070, .070))], True, material='PropRed', crease=50)
    seat = loft([ring(z, y, w, h, n) for z, y, w, h in ((-.76, .905, .070, .025), (-.66, .885, .115, .045), (-.40, .845, .130, .045), (-.16, .825, .105, .045), (-.02, .850, .070, .040))], True, material='black1s', crease=50)
    s = s + tank.solid() + seat.solid()
    # Engine: crankcase, a finned cylinder, and the pipe that runs back from it.
    s = s + plain_box((.24, .24, .40), (0, .395, .02), .04, material='PropSteel') + lathe([(0, -.145), (.085, -.145), (.095, -.12), (.095, .12), (.085, .145), (0, .145)], n, 'x', material='PropDark').solid().move(0, .40, .10)
    for k in range(6 if fine else 1):
        s = s + plain_box((.165, .014 if fine else .20, .165), (0, (.545 + k * .034) if fine else .63, .115 + k * .008 if fine else .13), material='PropSteel')
    s = s + plain_box((.120, .22, .120), (0, .63, .13), material='PropDark')
    s = s + tube([(.03, .66, .20), (.06, .56, .30), (.105, .37, .27), (.135, .30, .05), (.145, .40, -.22), (.15, .55, -.38)], .021, n, material='Chromes01')
    s = s + lathe([(0, 0), (.045, 0), (.058, .05), (.058, .36), (.040, .40), (0, .40)], n, 'z', material='PropSteel').solid().turn('y', 180).turn('x', 20).move(.155, .55, -.36)
    # Frame, swinging arm, spring, pegs.
    for x in (-.105, .105):
        s = s + tube([(x * .4, .93, .40), (x, .55, .31), (x, .27, .20), (x, .25, -.16), (x, .50, -.26), (x, .80, -.22)], .015, n - 3, material='PropDark')
        s = s + bar([(x, .43, -.20), (x, .345, -.69)], .030, .050, material='PropSteel') + rod((x, .80, -.16), (x * .9, .85, -.66), .012, 5, material='PropDark')
        s = s + rod((x, .365, -.09), (x * 2.15, .365, -.09), .012, 5, material='PropSteel')
    s = s + rod((0, .43, -.30), (0, .78, -.24), .036, n, material='PropYellow')
    # Mudguard with lamp and plate, side panels, a bag, and a guard under the engine.
    s = s + skin(bar([(0, .80, -.62), (0, .83, -.83), (0, .75, -1.03)], .15, .014, material='PropRed')) + plain_box((.11, .045, .03), (0, .80, -.985), material='RedGlassMain') + plain_box((.17, .12, .006), (0, .655, -1.035), material='PlateMain')
    for x in (-1, 1):
        s = s + loft([[(x * .105, .80, -.12), (x * .105, .60, -.16), (x * .105, .66, -.50), (x * .105, .82, -.56)], [(x * .135, .78, -.15), (x * .135, .63, -.19), (x * .135, .68, -.47), (x * .135, .80, -.52)]], True, material='PropWhite').solid()
        s = s + loft([[(x * .10, .84, .34), (x * .10, .58, .30), (x * .10, .62, .42), (x * .10, .84, .52)], [(x * .17, .82, .34), (x * .17, .62, .32), (x * .17, .66, .40), (x * .17, .82, .48)]], True, material='PropRed').solid()
    s = s + plain_box((.22, .018, .36), (0, .235, .06), material='PropSteel')
    s = s + plain_box((.32, .15, .22), (0, .985, -.70), .04, material='PropGreen') + (sum((plain_box((.03, .155, .225), (x, .985, -.70), material='PropDark') for x in (-.09, .09)), Shape()) if fine else Shape())
    return dyed(s)


def rider(fine):
    """Sits where the seat is; his own space begins there, so that he can lean from the hips."""
    man = bodies.Body(**who('rico', 'leather', 'dark jeans', 'dark boots', legs='astride', right='bar', left='bar', lean=.16, nod=-.10), seed=8)
    s = man.shape(fine)
    head = man.eyes() + (0, .030, -.065)
    n, rings = (18, 10) if fine else (9, 6)
    helmet = ball(.152, n, rings, material='PropWhite').scale(.90, 1.0, 1.08)
    # The lower edge runs round the neck; a dark visor and a peak look ahead.
    helmet = helmet + ball(.154, n, rings, material='black1s').scale(.80, .46, 1.02).move(0, .012, .014) + skin(bar([(0, .095, .10), (0, .090, .245)], .19, .012, material='PropRed')) + plain_box((.14, .070, .085), (0, -.085, .115), .02, material='PropWhite')
    helmet = helmet + skin(bar([(0, .150, -.10), (0, .157, .02), (0, .125, .11)], .050, .012, material='PropRed'))
    # His feet would stand on the ground.
    foot = bodies.STANCES['astride'][0][0][1] - .085
    return (s + dyed(helmet.turn('x', 4).move(*head))).move(0, foot + .075 - .925, 0)


def spring(name, at, radius, travel, sag, load, model):
    """A simple wheel's place and its text: pressed in by `sag` under so many kilograms."""
    force = round(load * 9.81 / sag)
    text = f'[{name}]\nWheelCollider.Radius = {radius}\nWheelCollider.SuspensionDistance = {travel}\nWheelCollider.Spring = {force}\nWheelCollider.Damper = {round(.9 * (force * load) ** .5)}\nBasicWheelControl.wheelModel = {model}'
    return node(name, position=tuple(map(float, np.add(at, (0, travel - sag, 0))))), text


def motorcycle():
    """Everything but wheels, fork and rider is one mesh; these three move."""
    forms = [bake(machine(f), .5, ground=None) for f in (True, False)]
    text = ['[.]\nRigidBody.mass = 230\nMotorbikeController.kP = 0.02\nMotorbikeController.kI = 0.05\nMotorbikeController.kD = 0.003\nMotorbikeController.leanLerpFactor = 5\n\n[RiderMass]\nMassAffector.mass = 80']
    head = np.array((0, .97, .45))
    lamp = node('Lamp', position=(0., -.03, .20), rotation=(float(np.sin(.03)), 0., 0., float(np.cos(.03))))
    text.append('[Fork/Lamp]\nLight.Type = Spot\nLight.Colour = 1 0.93 0.80\nLight.Intensity = 1.2\nLight.Range = 32\nLight.Angle = 58')
    forks = [f.move(*-head) for f in (bake(fork(True), .3, ground=None), fork(False))]
    below = levels('Fork', forks, [lamp])
    below[0].position = tuple(map(float, head))
    men = levels('Rider', [bake(rider(True), .5, ground=None), rider(False)])
    men[0].position = (0., SEAT, -.27)
    below += men + [node('RiderMass', position=(0., 1.05, -.2))]
    for name, at in (('F', FRONT), ('R', REAR)):
        place, said = spring(f'Spring{name}', at, WHEEL, .22, .07, 115, f'Tyre{name}')
        below.append(place)
        text.append(said)
        wheels = levels(f'Tyre{name}', [bake(tyre(True), .2, ground=None), tyre(False)])
        wheels[0].position = tuple(map(float, at))
        below += wheels
    boxes = [block('0', (.26, .55, 1.15), (0, .60, 0)), block('1', (.44, .75, .42), (0, 1.22, -.18)), block('2', (.72, .08, .10), (0, 1.08, .33))]
    save('Traffic/Motorcycle', levels('Model', forms, boxes) + below, '\n\n'.join(text))
    print('Motorcycle:', [f.triangles for f in forms], [f.triangles for f in forks], men[0].name, rider(True).triangles)


def plane():
    """A bush plane on three wheels, level on the ground, so that it looks where it rolls."""
    up, forms = .40, []
    for fine in (True, False):
        s = aeroplane('PropYellow', 'PropBlue', fine, None).turn('y', 180)
        for x in (-1, 1):
            s = s + skin(bar([(x * .45, .16, .10), (x * 1.15, -.12, .10)], .16, .05, material='PropSteel'))
        s = s + skin(bar([(0, .30, 3.05), (0, -.10, 3.10)], .07, .07, material='PropSteel'))
        s = s + lathe([(0, -.05), (.43, -.05), (.43, 0), (0, 0)], 10, 'z', material='PropDark').solid().move(0, .78, 3.98)
        forms.append(dyed(s).move(0, up, 0))
    forms = [bake(forms[0], 1.2, ground=None), bake(forms[1], 1.2, ground=None)]
    # Above twice its take-off speed it is borne by twice its weight.
    text = ['[.]\nRigidBody.mass = 900\nVehicleOptimization.mainCollider = Model\nLiftForceGenerator.takeoffSpeed = 16\nLiftForceGenerator.maxLiftForce = 17660\nLiftForceGenerator.speedToForce = 27\nLiftForceGenerator.timeToFullSpeed = 8\nLiftForceGenerator.spinny = Propeller']
    below = []
    wheel = [dyed(lathe([(0, -.05), (.11, -.05), (.12, -.085), (.23, -.075), (.26, -.03), (.26, .03), (.23, .075), (.12, .085), (.11, .05), (0, .05)], n, 'x', material='TyreTread', crease=40).solid() + lathe([(0, -.056), (.10, -.056), (.10, .056), (0, .056)], n, 'x', material='PropWhite').solid()) for n in (18, 8)]
    for name, at, load in (('N', (0, .26, 3.10), 180), ('L', (-1.2, .26, .10), 360), ('R', (1.2, .26, .10), 360)):
        place, said = spring(f'Spring{name}', at, .26, .24, .08, load, f'Tyre{name}')
        made = levels(f'Tyre{name}', wheel)
        made[0].position = tuple(map(float, at))
        below += [place, *made]
        text.append(said)
    # The propeller turns about its own x, which looks ahead.
    turned = node('Propeller', dyed(propeller()).turn('y', 90), position=(0., .78 + up, 4.22), rotation=(0., -float(np.sin(np.pi / 4)), 0., float(np.cos(np.pi / 4))))
    boxes = [block('0', (1.3, 1.5, 5.2), (0, 1.20, 1.2)), block('1', (.5, .6, 4.0), (0, 1.55, -3.4)), block('2', (6.0, .2, 1.5), (0, 2.43, .35))]
    save('Traffic/Plane', levels('Model', forms, boxes) + below + [turned], '\n\n'.join(text))
    print('Plane:', [f.triangles for f in forms])


MADE = {'Motorcycle': motorcycle, 'Plane': plane}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else MADE:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        MADE[name]()
