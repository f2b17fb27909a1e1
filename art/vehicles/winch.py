"""The winch models of all levels, from a small electric one to a heavy one with two motors.

    blender -b --factory-startup -P art/vehicles/winch.py

Its origin is the vehicle's `WinchMount`: it sits on a tray before the bumper and pulls along z.
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from kit import block, only  # noqa: E402
from panels import Detail, both, by_level  # noqa: E402
from shape import Shape, bar, box, lathe, levels, rod, save, shade, tube  # noqa: E402

BLACK, STEEL, GREY = 'black1s', 'Chromes01', 'medDarkGrey2s'
# For each level: drum's length and radius, motor's length, housing, rope, rollers round the rope's way out, control box, second motor.
LEVELS = (
    (.13, .030, .10, GREY, STEEL, False, False, False), (.15, .032, .11, BLACK, STEEL, False, False, False),
    (.17, .034, .12, BLACK, STEEL, True, False, False), (.18, .036, .13, GREY, STEEL, True, True, False),
    (.19, .038, .14, BLACK, STEEL, True, True, False), (.20, .040, .15, BLACK, 'canvas', False, True, False),
    (.21, .042, .16, GREY, 'canvas', False, True, False), (.22, .044, .17, 'redmain', 'canvas', False, True, False),
    (.23, .046, .18, BLACK, 'redmain', False, True, True), (.24, .048, .19, 'redmain', BLACK, False, True, True),
)


def turned(profile, x, y, z, material, near=12, sign=1):
    """A turned piece that lies across the vehicle; `profile` has (radius, distance from the middle)."""
    return lathe(profile, by_level(near, 8, 6), 'x', material=material, crease=40).solid().scale(sign, 1, 1).move(x, y, z)


def winch(drum, core, motor, housing, rope, rollers, control, twin):
    y, z, r = core + .045, .17, core + .022
    half = drum / 2
    s = block((drum + 2 * motor * .8, .010, .17), (0, 0, z - .01), 0, BLACK) + only(2, lambda: both(block((.012, .07, .12), (half + .02, -.03, .08), 0, BLACK)))
    # Rope in layers on the drum between two flanges, the gears on one side and the motor on the other.
    turns = by_level(max(6, round(drum / .022)), 1, 1)
    waves = [(core + (.006 if i % 2 else 0), x) for i, x in enumerate(np.linspace(-half, half, 2 * turns + 1))]
    s += turned([(0, -half), *waves, (0, half)], 0, y, z, rope, 10)
    s += only(2, lambda: both(turned([(0, 0), (r, 0), (r, .008), (0, .008)], half, y, z, STEEL)))
    end = half + .008
    s += turned([(r * .9, 0), (r * 1.08, .012), (r * 1.08, motor * .55), (r * .80, motor * .66), (r * .45, motor * .70), (0, motor * .70)], end, y, z, housing)
    body = [(r * .96, 0), (r * .96, motor * .12), (r * .84, motor * .16), (r * .84, motor * .88), (r * .70, motor), (0, motor)]
    s += turned(body, -end, y, z, housing, sign=-1)
    if twin:
        s += turned([(0, 0), *((a * .72, b) for a, b in body)], -end, y + r * 1.45, z - .01, housing, sign=-1)
    for a in (55, 125, 215):
        at = y + math.sin(math.radians(a)) * r * .98, z + math.cos(math.radians(a)) * r * .98
        s += only(1, lambda: rod((-end, *at), (end, *at), .005, 5, material=STEEL))
    s += only(1, lambda: turned([(.012, 0), (.012, .02), (0, .02)], end + motor * .70, y, z, 'redmain', 8))
    if control:
        s += block((drum * .85, .045, .07), (0, y + r + .022, z - .02), .010, BLACK)
        s += only(1, lambda: block((drum * .40, .003, .035), (0, y + r + .046, z - .02), 0, housing) + tube([(-half * .6, y + r + .03, z + .01), (-half * .9, y + r + .02, z + .03), (-end - .02, y + r * .7, z + .02)], .005, 5, material='redmain'))
    # The way out for the rope, and its hook.
    front, gap = z + .095, half * .62
    if rollers:
        s += both(only(2, lambda: rod((gap + .012, y - .035, front), (gap + .012, y + .035, front), .010, 8, material=STEEL)))
        s += sum((rod((-gap, y + dy, front - .012), (gap, y + dy, front - .012), .010, by_level(8, 5, 3), material=STEEL) for dy in (-.026, .026)), Shape())
        s += both(block((.008, .09, .045), (gap + .028, y, front - .010), 0, BLACK))
    else:
        s += sum((block((gap * 2 + .07, .020, .022), (0, y + dy, front - .008), .007, STEEL if rope == STEEL else GREY) for dy in (-.026, .026)), Shape())
        s += both(block((.030, .034, .022), (gap + .020, y, front - .008), 0, STEEL if rope == STEEL else GREY))
    s += both(only(2, lambda: block((.012, y, .09), (gap + .040, y / 2, front - .045), 0, BLACK)))
    return s + only(2, lambda: rod((0, y + core * .8, z), (0, y, front + .02), .005, 5, material=rope))


def hook(size=1.0):
    """A hook with its eye at the origin, hanging out along z, and the shackle that ties the rope to it."""
    # Shank, throat, back, tip: x, z and the iron's radius there.
    x, z, r = np.array(((0, 0, .009), (0, .022, .009), (.014, .040, .010), (.030, .060, .013), (.029, .086, .014), (.008, .106, .014), (-.018, .100, .012), (-.030, .080, .009), (-.034, .064, .005))).T
    t = np.linspace(0, len(x) - 1, by_level(22, 10, 6))
    way = [np.convolve(np.pad(np.interp(t, range(len(x)), v), 1, 'edge'), (.25, .5, .25), 'valid') for v in (x, z, r)]
    s = tube(np.stack([way[0], np.zeros(len(t)), way[1]], -1), way[2], by_level(10, 6, 4), material='redmain', crease=70)
    # The latch that keeps the strap in, and the eye round which the rope is laid.
    s += only(2, lambda: rod((.016, 0, .046), (-.031, 0, .066), .004, 5, material=STEEL))
    a = np.linspace(2 * math.pi, 0, by_level(9, 6, 4))
    s += lathe(np.stack([.020 - .006 * np.cos(a), .006 * np.sin(a)], -1), by_level(16, 9, 6), 'x', material=STEEL, crease=70).move(0, 0, -.016)
    return s.scale(size)


def bracket():
    """What a rear winch hangs on, under the vehicle's frame, which lies higher than the tow bar. Like the winch it looks along the rope."""
    s = both(bar([(.09, -.005, .22), (.09, .0, .0), (.09, .06, -.12), (.09, .34, -.40)], .014, .07, material=BLACK))
    s += block((.22, .07, .10), (0, .33, -.42), .008, BLACK) + both(bar([(.09, -.01, -.02), (.09, .02, -.62)], .04, .04, material=BLACK))
    return s + only(1, lambda: sum((rod((-.115, y, z), (.115, y, z), .011, by_level(7, 5, 4), material=STEEL) for y, z in ((.10, -.15), (.28, -.34))), Shape()))


def save_others():
    """The bracket, and the hook that is carried out: larger than life, or nobody would see it at the end of a rope. Its bend is at the origin, its eye 0.28 m before it."""
    forms = []
    for Detail.level in (0, 1, 2):
        forms.append(hook(2.4).move(0, 0, -.24))
    save('Winches/Hook', levels('Hook', [shade(forms[0], 16, .2, floor=.4), *forms[1:]]))
    forms = []
    for Detail.level in (0, 1):
        forms.append(bracket())
    save('Winches/Bracket', levels('Bracket', [shade(forms[0], 16, .2, floor=.3), forms[1], Shape()]))


def main():
    nodes = []
    for number, design in enumerate(LEVELS, 1):
        forms = []
        for Detail.level in (0, 1):
            forms.append(winch(*design))
        # From far off nobody sees it.
        nodes += levels(f'Level{number}', [shade(forms[0], 16, .2, floor=.3), forms[1], Shape()])
        print(f'Level{number}: ' + ' '.join(str(len(s.f)) for s in forms))
    parked = []
    for Detail.level in (0, 1):
        parked.append(hook().turn('x', 65).move(0, .084, .30))
    nodes += levels('Hook', [shade(parked[0], 16, .2, floor=.4), parked[1], Shape()])
    save_others()
    save('Winches/Winch', nodes, '[.]\nModelManager.PrimaryModels = ' + ', '.join(f'Level{n}' for n in range(1, len(LEVELS) + 1)))


if __name__ == '__main__':
    main()
