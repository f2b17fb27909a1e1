"""The vehicles in figures, and the set-up texts made from them.

    python3 art/vehicles/specs.py       writes content/Vehicles/Setups/<id>.txt

Metres, kilograms, newton-metres, metric horsepower, degrees. The models take wheelbase, track and
tyres from here too, so that what is seen is what drives.
"""
import math
import os
import sys
from types import SimpleNamespace as Spec

CONTENT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content')


def spec(name, kerb, front, height, base, track, tyre, power, torque, idle, red, gears, final, travel, lock, **more):
    """`kerb` weight ready to drive, `front` share of it on the front wheels, `height` of its centre of mass,
    `tyre` (radius, width, rim radius), `power` and `torque` each with its engine speed,
    `gears` reverse first, `travel` front and rear."""
    s = Spec(name=name, kerb=kerb, front=front, height=height, base=base, track=track, tyre=tyre, rear_tyre=tyre, power=power,
             torque=torque, idle=idle, red=red, gears=gears, final=final, travel=travel, lock=lock, inertia=.25, rear_lock=0, diesel=False,
             sag=.46, bars=(2.5, 1.2), tyres='offroad', grip=(1, 1), drag=(.45, 2.6), drive='AWD', steer=(.55, .35), shift=.35, tank=60, tanks=1,
             diff=60, brakes=1, droop=(.16, .18), damping=(.36, .58))
    vars(s).update(more)
    # Road springs need room to be soft: three quarters of what is drawn as room above the wheel, twice.
    travel = tuple(max(t, min(t * 1.3, .30)) if t > .1 else t for t in travel)
    # What bump stops leave of it above the standing wheel: further up, tyres would touch the body.
    s.room = tuple(t * (STOPS - s.sag) if t > .1 else t * (1 - s.sag) for t in travel)
    return s


STOPS = 5 / 6

# What carries each model's front and rear, as the game's tables have it: leaves or coils on a solid axle, independent wheels, nothing but tyres.
SPRUNG = 'ic ll cc ll ic ll ii ii cc ll ll ll ll cl ll ii il ll ii -- ll ii cc cl cc cc il cc cl ii il'.split()


def leaf_force(x):
    """The part of its greatest force that a pack of leaves gives at a part of its travel, as the game's progressive curve has it."""
    points = ((0, 0), (.25, .13), (.5, .34), (.75, .63), (1, 1))
    (x0, y0), (x1, y1) = next(pair for pair in zip(points, points[1:]) if x <= pair[1][0])
    return y0 + (x - x0) / (x1 - x0) * (y1 - y0)


FIVE = (-3.4, 3.6, 2.05, 1.38, 1, .80)
VEHICLES = {
    0: spec('Taz', 1060, .54, .56, 2.20, 1.38, (.345, .205, .195), (92, 5600), (134, 3400), 850, 6300, (-3.5, 3.55, 1.95, 1.32, .97, .78), 4.5,
            (.19, .22), 36, inertia=.14, tank=42, drag=(.42, 2.2), steer=(.45, .3), droop=(.15, .17)),
    1: spec('Hopper', 1120, .52, .55, 2.04, 1.30, (.365, .185, .205), (71, 4000), (148, 2000), 750, 4600, (-3.9, 3.1, 1.65, 1, .78), 4.88,
            (.17, .17), 33, inertia=.2, tank=50, drag=(.62, 2.3), sag=.42, bars=(1.2, .8), droop=(.12, .12)),
    5: spec('Hauler', 6900, .50, 1.80, 3.90, 1.92, (.585, .315, .26), (236, 2600), (760, 1500), 650, 3000,
            (-9.2, 9.5, 6.7, 4.8, 3.5, 2.6, 1.95, 1.5, 1.2, 1, .8), 5.3, (.25, .26), 35, inertia=1.6, diesel=True, tank=210, tanks=2, sag=.38,
            drag=(.75, 6), tyres='truck', bars=(.5, .5), steer=(.9, .6), shift=.45, diff=75, droop=(.20, .20)),
    7: spec('Mammoth', 3150, .50, .78, 3.30, 1.82, (.47, .315, .21), (205, 3400), (590, 1800), 700, 4000, (-3.6, 4.0, 2.35, 1.5, 1, .76), 4.9,
            (.26, .26), 35, inertia=.9, diesel=True, tank=95, drag=(.6, 4.0), bars=(1.6, 1), diff=70, steer=(.65, .45), droop=(.20, .20)),
    11: spec('TwoFiddy', 2480, .57, .70, 3.38, 1.68, (.400, .245, .205), (233, 4000), (510, 2400), 700, 5000, FIVE, 4.1,
             (.20, .21), 33, inertia=.5, tank=72, drag=(.52, 3.3), bars=(1.2, .5), droop=(.21, .23)),
    15: spec('BeachRoach', 690, .40, .44, 2.40, 1.57, (.345, .215, .19), (112, 5200), (165, 3400), 850, 6200, (-3.8, 3.78, 2.06, 1.35, .98, .80), 4.37,
             (.28, .32), 28, rear_tyre=(.385, .30, .19), inertia=.12, tank=38, drag=(.70, 1.7), bars=(1.2, .5), steer=(.4, .28), droop=(.20, .22)),
    16: spec('Dominion', 2590, .56, .72, 3.68, 1.86, (.445, .315, .215), (456, 5000), (690, 3400), 700, 6000,
             (-4.9, 4.7, 2.99, 2.15, 1.8, 1.52, 1.28, 1, .85, .69, .63), 4.1, (.34, .36), 35, inertia=.4, tank=98, drag=(.42, 3.5),
             bars=(2, .8), shift=.18, diff=70, sag=.42, steer=(.5, .32), droop=(.27, .29)),
    17: spec('Laborer', 2190, .56, .69, 3.30, 1.64, (.395, .235, .19), (188, 3800), (420, 2000), 650, 4600, FIVE, 3.9,
             (.19, .21), 33, inertia=.5, tank=76, drag=(.53, 3.1), bars=(1, .5), droop=(.20, .22)),
    18: spec('Edge', 760, .43, .50, 2.28, 1.54, (.375, .255, .18), (98, 8000), (104, 6200), 1300, 8800, (-3.2, 3.0, .74), 8.2,
             (.38, .40), 36, inertia=.08, tank=38, sag=.50, drag=(.65, 1.9), bars=(1.4, 1), steer=(.38, .26), shift=.12, droop=(.24, .26)),
    19: spec('Derp', 1480, .50, .74, 1.98, 1.86, (.78, .60, .33), (46, 3000), (152, 1900), 800, 3400, (-4.1, 4.2, 2.5, 1.55, 1, .75), 13.5,
             (.10, .10), 0, inertia=.35, diesel=True, tank=58, drag=(.8, 4), sag=.45, bars=(0, 0), diff=95, steer=(.5, .35), brakes=.52, droop=(.07, .07), damping=(.3, .4)),
    24: spec('Rocky', 1820, .54, .72, 2.84, 1.76, (.505, .345, .225), (425, 6000), (575, 4400), 800, 6800, (-3.3, 3.1, 1.85, 1.3, 1, .78), 5.4,
             (.38, .40), 42, inertia=.35, tank=60, drag=(.7, 2.8), bars=(1, .9), diff=95, sag=.40, rear_lock=14, droop=(.27, .29)),
    25: spec('LilTimmy', 4700, .50, .84, 3.45, 2.76, (.84, .90, .32), (1450, 6500), (1720, 5000), 1000, 7600, (-2.2, 3, 1.7, 1), 6.5,
             (.56, .56), 28, inertia=.7, grip=(1.5, 1), tank=60, drag=(.8, 6.5), bars=(2.8, 2.8), diff=95, sag=.45, rear_lock=25, steer=(.5, .35),
             shift=.12, droop=(.32, .32), damping=(.46, .92)),
    30: spec('Mule', 1960, .57, .67, 3.36, 1.64, (.385, .235, .19), (196, 4200), (375, 2600), 700, 5000, FIVE, 3.9,
             (.24, .21), 34, inertia=.45, tank=68, drag=(.49, 3.0), bars=(1.4, .5), droop=(.20, .23)),
}


def wheel_mass(tyre):
    """As the game guesses it, from a few known rims and tyres."""
    def between(points, x):
        i = 1 if x < points[1][0] else len(points) - 1
        (x0, m0), (x1, m1) = points[i - 1], points[i]
        return m0 + max(x - x0, 0) / (x1 - x0) * (m1 - m0)
    r, _, rim = tyre
    return between(((.3048, 2.7), (.635, 42), (.762, 60.4)), 2 * rim) + between(((.558, 5.2), (.965, 55), (1.6764, 343)), 2 * r)


def setup(s, sprung):
    """The set-up text of a vehicle. Every section names all its keys: a missing one would be taken from a later section."""
    wheels = 2 * wheel_mass(s.tyre) + 2 * wheel_mass(s.rear_tyre)
    axles = 200 * sum(kind in 'lc' for kind in sprung)
    # Several tanks hang beside the frame and weigh by themselves.
    tanks = 4 * s.tanks + s.tank * (.12 + .832) if s.tanks > 1 else 0
    weight = round(max(s.kerb - wheels - axles - tanks, .45 * s.kerb), -1)
    share = (s.front, 1 - s.front)
    # 0 is a car, 1 a truck of seven tonnes: it stops later and holds less in bends.
    heavy = min(max((s.kerb - 1500) / 5500, 0), 1)
    # Brakes of more than 2 g lock the wheels on any ground; those of trucks are not as strong as their tyres.
    stops = min(1, (.95 - .3 * heavy) / 2.25) if heavy > .18 else 1
    out = [f'# {s.name}']

    def section(name, **values):
        out.extend(['', f'[{name}]'] if len(out) > 1 else [f'[{name}]'])
        for key, v in values.items():
            v = str(v) if isinstance(v, (bool, str, int)) else f'{v:.4g}' if abs(v) < 1000 else f'{v:.0f}'
            out.append(f"{key.replace('_', '-') if key.startswith('gear') else key}={v}")

    section('body', weight=weight, weightRepartition=s.front, centerOfMass=f'(0.00, {s.height:.2f}, {s.base * (s.front - .5):.2f})', inertiaFactor=1,
            dragCoefficent=s.drag[0], dragArea=s.drag[1])
    section('engine', minRPM=s.idle, maxRPM=s.red, maxPower=s.power[0], maxPowerRPM=s.power[1], maxTorque=s.torque[0], maxTorqueRPM=s.torque[1],
            canStall=False, revLimiter=True, revLimiterTime=.1, engineInertia=s.inertia, engineFrictionFactor=.25, engineOrientation='(0.00, 0.00, 1.00)',
            fuelConsumptionAtCostantSpeed=round(4 + s.kerb / 350, 1), fuelConsumptionSpeed=80)
    ratios = {'gear-ratio-r': s.gears[0], **{f'gear-ratio-{i}': g for i, g in enumerate(s.gears[1:], 1)}}
    band = s.red - s.idle
    section('transmission', transmissionType=s.drive, gears=len(s.gears) - 1, **ratios, finalDriveRatio=s.final, drivetrainInertia=round(.02 + s.kerb / 40000, 3),
            differentialLockCoefficient=s.diff, shifter=False, automatic=True, autoReverse=True, shiftDownRPM=round(s.idle + .22 * band, -1),
            shiftUpRPM=round(s.red * .915, -1), shiftTime=s.shift, autoClutch=True,
            engageRPM=round(s.idle * 1.12 + .06 * band, -1), disengageRPM=round(s.idle * 1.02, -1))
    for i, axle in enumerate(('frontAxle', 'rearAxle')):
        load = s.kerb * share[i] / 2
        # A wheel drops by `droop` when the vehicle is lifted. That, not the way up, makes a spring soft and lets an axle twist.
        travel = s.room[i] + s.droop[i]
        sag = s.droop[i] / travel
        # A spring gives half its rate at full compression, whatever the travel.
        force = leaf_force(sag) if sprung[i] == 'l' else sag
        rate = load * 9.81 / (.5 * force)
        slope = (leaf_force(min(sag + .05, 1)) - leaf_force(sag - .05)) / .1 if sprung[i] == 'l' else 1
        critical = 2 * math.sqrt(.5 * rate * slope / travel * load)
        section('suspensions-' + axle, suspensionTravel=round(travel, 3), suspensionRate=round(rate, -2),
                bumpRate=round(critical * s.damping[0] / 2.6, -1), reboundRate=round(critical * s.damping[1] / 2.6, -1), fastBumpFactor=.3, fastReboundFactor=.3,
                camber=0, antiRollBarRate=round(s.kerb * s.bars[i] * .15, -1), maxSteeringAngle=(s.lock, s.rear_lock)[i])
    for i, axle in enumerate(('frontAxle', 'rearAxle')):
        # Each wheel ends with the sum of both axles' torque: enough to lock it on dry ground, not much more.
        # Short and tall vehicles would stand on their nose: they have less.
        need = s.kerb * 9.81 / 4 * (s.tyre, s.rear_tyre)[i][0] * s.brakes * stops
        section('brakes-' + axle, brakeFrictionTorque=round(need * (.75, .5)[i], -1), handbrakeFrictionTorque=round(need * (0, 1.6)[i], -1))
    section('brakes', frontRearBrakeBalance=.6, frontRearHandBrakeBalance=0)
    for i, axle in enumerate(('frontAxle', 'rearAxle')):
        section('tires-' + axle, tireType=s.tyres + ('_front', '_rear')[i], forwardGripFactor=s.grip[0], sidewaysGripFactor=round(s.grip[1] * (1 - .14 * heavy), 2), tiresPressure=200,
                optimalTiresPressure=200)
    for i, axle in enumerate(('frontAxle', 'rearAxle')):
        tyre = (s.tyre, s.rear_tyre)[i]
        for side in ('left', 'right'):
            section(f'wheels-{axle}-{side}', mass=round(wheel_mass(tyre)), radius=tyre[0], rimRadius=tyre[2], width=tyre[1])
    section('controllerType', controller='mobile')
    for kind in ('axisController', 'mouseController', 'mobileController'):
        section(kind, smoothInput=True, throttleTime=.35, throttleReleaseTime=.2, maxThrottleInReverse=1, brakesTime=.35, brakesReleaseTime=.2, steerTime=s.steer[0],
                steerReleaseTime=s.steer[1], veloSteerTime=.1, veloSteerReleaseTime=.05, steerCorrectionFactor=0, steerAssistance=False,
                SteerAssistanceMinVelocity=20, TCS=True, TCSThreshold=0, TCSMinVelocity=20, ABS=True, ABSThreshold=0, ABSMinVelocity=20, ESP=True,
                ESPStrength=2, ESPMinVelocity=35)
    section('arcader', enabled=False, minVelocity=35, overallStrength=.5, COGHelperStrength=1, torqueHelperStrength=1, gripHelperStrength=1)
    for k in range(s.tanks):
        part = s.tank / s.tanks
        section(f'fuelTank-{k + 1}', tankCapacity=round(part), currentFuel=round(part), tankWeight=round(4 + part * .12, 1), fuelDensity=.832 if s.diesel else .737)
    section('forcefeedback', enabled=False, factor=1000, multiplier=.5, smoothingFactor=.5, clampValue=20, invertForceFeedback=False)
    return '\n'.join(out) + '\n'


def write():
    os.makedirs(os.path.join(CONTENT, 'Vehicles', 'Setups'), exist_ok=True)
    for number, s in VEHICLES.items():
        with open(os.path.join(CONTENT, 'Vehicles', 'Setups', f'{number}.txt'), 'w') as f:
            f.write(setup(s, SPRUNG[number]))


if __name__ == '__main__':
    # Not this script's own tables, but those that all scripts share.
    sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', 'forge'))
    import specs
    import fleet  # noqa: F401
    specs.write()
