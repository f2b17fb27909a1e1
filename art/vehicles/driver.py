"""The driver: sits with the hips at the origin and looks along z. Arms are bent in the game, so that the hands stay on the wheel.

    blender -b --factory-startup -P art/vehicles/driver.py
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge'), os.path.join(HERE, '..', 'props')]
import glb  # noqa: E402
import looks  # noqa: E402
from kit import only  # noqa: E402
from panels import Detail, both, by_level  # noqa: E402
from shape import MATERIALS, Shape, ball, grid, levels, loft, save, shade, tube  # noqa: E402

SHIRT, JEANS, DARK, FACE = 'driverShirt', 'driverJeans', 'black2s', looks.FACES['jon']
MATERIALS |= {SHIRT: glb.material(SHIRT, (.095, .085, .060, 1), 0, .85), JEANS: glb.material(JEANS, (.055, .075, .12, 1), 0, .9)}
SHOULDER, UPPER, FORE = (.185, .435, -.035), .285, .255


def ring(x, y, z, wide, deep, n=0, square=2.3):
    """An upright body's outline at a height: half its width and depth."""
    a = np.linspace(0, 2 * math.pi, (n or by_level(18, 10, 6)) + 1)[:-1]
    c, s = np.cos(a), np.sin(a)
    r = (np.abs(c) ** square + np.abs(s) ** square) ** (-1 / square)
    return np.column_stack([x + wide * c * r, np.full(len(a), y), z + deep * s * r])


def body(rows, material, **more):
    return loft([ring(0, *row, **more) for row in rows], material=material, crease=80)


def limb(points, radii, material, n=10):
    """A round limb whose thickness changes along it."""
    points = np.asarray(points, float)
    t = np.linspace(0, 1, by_level(9, 5, 3))
    along = np.linspace(0, 1, len(points))
    path = np.column_stack([np.interp(t, along, points[:, i]) for i in range(3)])
    return tube(path, np.interp(t, np.linspace(0, 1, len(radii)), radii), by_level(n, 6, 4), material=material, crease=80)


def torso():
    # Leans back a little against the seat.
    s = body([(-.09, .02, .165, .115), (.02, 0, .175, .125), (.12, -.02, .160, .115), (.24, -.035, .172, .118), (.34, -.04, .190, .118), (.42, -.04, .180, .100), (.475, -.035, .105, .075), (.50, -.03, .060, .058)], SHIRT)
    s += both(ball(.068, by_level(12, 7, 5), by_level(8, 5, 3), material=SHIRT).move(.185, .425, -.038))
    s += only(1, lambda: body([(.47, -.03, .068, .064), (.515, -.026, .064, .062)], DARK) + body([(-.055, .012, .176, .126), (-.02, .006, .178, .128)], DARK))
    # Belts.
    return s + only(1, lambda: tube([(-.125, .44, .045), (-.02, .22, .098), (.135, -.01, .112)], .016, 6, material=DARK))


def legs():
    s = both(limb([(.085, -.02, .02), (.125, .045, .24), (.145, .065, .44)], (.088, .078, .060), JEANS, 12))
    s += both(limb([(.145, .065, .43), (.14, -.12, .56), (.13, -.28, .66)], (.060, .058, .042), JEANS, 10))
    return s + both(limb([(.13, -.30, .63), (.13, -.31, .72), (.13, -.28, .83)], (.046, .044, .036), DARK, 8))


def skin(s):
    return s.map_uv(lambda p, uv: FACE.skin(p))


def head():
    """One of the people who stand about in levels: who drives an open buggy is seen as closely as they are."""
    return FACE.shape(Detail.level == 0, 'cap sand').scale(1.03).move(0, .543, -.006)


def upper():
    """Both parts of an arm lie along z from their joint."""
    return limb([(0, 0, 0), (0, 0, UPPER)], (.058, .056, .046), SHIRT) + only(1, lambda: ball(.046, 9, 6, material=SHIRT).move(0, 0, UPPER))


def fore():
    s = limb([(0, 0, -.005), (0, 0, .09)], (.047, .044), SHIRT, 9) + skin(limb([(0, 0, .08), (0, 0, FORE - .03)], (.040, .036, .027), 'PropFolk', 9))
    # A fist around the rim, which runs along x.
    s += ball(.045, by_level(10, 6, 4), by_level(7, 4, 3), material=DARK).scale(1, .8, 1.05).move(0, 0, FORE)
    return s + only(1, lambda: sum((limb([(x, .028, FORE - .01), (x, .030, FORE + .032), (x, -.012, FORE + .046)], (.011, .011, .009), DARK, 6) for x in (-.027, -.009, .009, .027)), Shape()))


def main():
    made = {'Torso': torso, 'Legs': legs, 'Head': head, 'UpperArm': upper, 'Forearm': fore}
    forms = {name: [] for name in made}
    for Detail.level in (0, 1):
        shapes = [make() for make in made.values()]
        still = shade(shapes[:3], 20, .3, floor=.35)
        for name, shape in zip(made, [*still, *shapes[3:]]):
            forms[name].append(shape)
        print(f'Driver: {sum(len(s.f) for s in shapes)} triangles')
    # From far off nobody sees him.
    forms = {name: [*both_, Shape()] for name, both_ in forms.items()}

    def at(name, place, shapes, children=()):
        moved = [s.move(*-np.asarray(place, float)) if any(place) else s for s in shapes]
        main_, *lower = levels(name, moved, list(children))
        main_.position = tuple(map(float, place))
        return [main_, *lower]

    neck = (0, .50, -.03)
    nodes = levels('Legs', forms['Legs'])
    upper_body = at('Head', neck, forms['Head'])
    for side, sign in (('L', -1), ('R', 1)):
        arm = levels(f'UpperArm{side}', forms['UpperArm'])
        arm[0].position = tuple(np.multiply(SHOULDER, (sign, 1, 1)))
        hand = levels(f'Forearm{side}', forms['Forearm'])
        upper_body += arm + hand
    nodes += levels('Torso', forms['Torso'], upper_body)
    save('Vehicles/Driver', nodes)


if __name__ == '__main__':
    main()
