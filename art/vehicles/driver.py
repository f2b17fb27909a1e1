"""The driver: sits with the hips at the origin and looks along z. Arms are bent in the game, so that the hands stay on the wheel.

    blender -b --factory-startup -P art/vehicles/driver.py
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge'), os.path.join(HERE, '..', 'props')]
import bodies  # noqa: E402
import looks  # noqa: E402
from bodies import cone  # noqa: E402
from panels import Detail, mirror  # noqa: E402
from shape import Shape, levels, save, shade  # noqa: E402

SHOULDER, UPPER, FORE = (.172, .437, -.030), .285, .255
bodies.STANCES['drive'] = (((.135, .640, .660), (.10, 1, 0), 8), ((.135, .640, .660), (.10, 1, 0), 8))


class Seated(bodies.Body):
    """One of the people who stand about in levels, at the wheel: who drives an open buggy is seen as closely as they are. His arms are objects of their own."""

    def __init__(self):
        super().__init__('jon', 'check red', 'jeans', hat='cap sand', size=1, legs='drive', lean=0, tilt=0, seed=4)

    def sleeve(self, p, arm):
        shoulder = arm[0]
        return cone(p, shoulder, shoulder + (arm[6] * .012, -.030, .040), .061, .058)

    def stood(self, p):
        """With the hips at the origin, and slumped a little, as one sits."""
        return (p - (0, .925, .016)) * (1, .934, 1) - (0, .020, 0)

    def piece(self, distance, low, high, count, uv):
        s = self.part(distance, low, high, .0135 if not Detail.level else .017, count)
        return self.cornered(s, uv(s)).map(self.stood)


def torso(who):
    return who.piece(who.over, (-.30, .80, -.20), (.30, 1.56, .22), (620, 170)[Detail.level], lambda s: who.on_top(s.p[s.f], s.n[s.f].mean(1), s.p[s.f].mean(1)))


def legs(who):
    s = who.piece(who.under, (-.30, .52, -.20), (.30, 1.15, .80), (420, 110)[Detail.level], lambda s: who.on_bottom(s.p[s.f], s.p[s.f].mean(1)))

    def shoes(s):
        q, ankles = s.p[s.f], np.array([leg[2] for leg in who.legs])
        return looks.shoe(who.shoes, q - ankles[np.linalg.norm(q.mean(1)[:, None] - ankles, axis=-1).argmin(1)][:, None])
    return s + who.piece(who.boots, (-.30, .50, .52), (.30, .80, .90), (130, 32)[Detail.level], shoes)


def head(who):
    return who.face.shape(Detail.level == 0, who.hat).scale(1.03).move(0, .543, -.006)


def sleeve(who, z0, z1, r0, r1, start, count):
    """Cloth round a part of an arm that lies along z, in folds; `start` is how far along the arm it begins."""
    def distance(p):
        q = p + (0, 1.2, start)
        return np.maximum(np.maximum(cone(p, (0, 0, z0), (0, 0, z1), r0, r1) + who.creases(q, who.top.folds * .9), p[..., 2] - z1 - .012), z0 - .08 - p[..., 2])
    s = who.part(distance, (-.09, -.09, z0 - .08), (.09, .09, z1 + .07), .0115 if not Detail.level else .017, count)
    q = s.p[s.f]
    # Its inner side looks down.
    turned, middle = (np.arctan2(a[..., 0], -a[..., 1]) / math.tau for a in (q, q.mean(1)))
    return who.cornered(s, who.top.sleeve(turned + np.round(middle[:, None] % 1 - turned), q[..., 2] + start))


def upper(who):
    """Both parts of an arm lie along z from their joint."""
    return sleeve(who, 0, UPPER, .060, .050, .03, (200, 60)[Detail.level])


def fore(who):
    s = sleeve(who, 0, FORE - .105, .050, .037, UPPER, (170, 50)[Detail.level])
    # The hand closes round the rim, which runs along x.
    hand = bodies.hand('grip', not Detail.level).map(lambda p: np.column_stack([-p[:, 0], .026 - p[:, 2], FORE - .098 + p[:, 1]]))
    hand.n[:] = np.nan
    return s + who.cornered(hand, who.face.skin(hand.p[hand.f]))


def main():
    made = {'Torso': torso, 'Legs': legs, 'Head': head, 'UpperArm': upper, 'Forearm': fore}
    forms, who = {name: [] for name in made}, Seated()
    for Detail.level in (0, 1):
        shapes = [make(who) for make in made.values()]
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
        hand = levels(f'Forearm{side}', [mirror(s) if sign < 0 else s for s in forms['Forearm']])
        upper_body += arm + hand
    nodes += levels('Torso', forms['Torso'], upper_body)
    save('Vehicles/Driver', nodes)


if __name__ == '__main__':
    main()
