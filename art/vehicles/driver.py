"""The drivers: they sit with the hips at the origin and look along z. Arms are bent in the game, so that the hands stay on the wheel.

    blender -b --factory-startup -P art/vehicles/driver.py
"""
import copy
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge'), os.path.join(HERE, '..', 'props')]
import bodies  # noqa: E402
import looks  # noqa: E402
from bodies import cone  # noqa: E402
from panels import Detail, both, mirror  # noqa: E402
from shape import Shape, ball, bar, levels, save, shade  # noqa: E402

UPPER, FORE = .285, .255
# Who they are: face, jacket, trousers and hat, from looks.py. Their number is the end of the file's name.
DRIVERS = (
    dict(face='rico', top='leather', bottom='jeans', hat='cap navy'),
    dict(face='ana', top='shell', bottom='dark jeans', hat='cap red'),
    dict(face='tom', top='post coat', bottom='khaki', hat='cap black'),
    dict(face='karl', top='field shirt', bottom='cargo', hat='cap sand'),
)
bodies.STANCES['drive'] = (((.135, .640, .660), (.10, 1, 0), 8), ((.135, .640, .660), (.10, 1, 0), 8))


class Seated(bodies.Body):
    """One of the people who stand about in levels, at the wheel: who drives an open buggy is seen as closely as they are. His arms are objects of their own."""

    def __init__(self, face, top, bottom, hat, seed=4):
        super().__init__(face, top, bottom, hat=hat, size=1, legs='drive', lean=0, tilt=0, seed=seed)
        # A collar that stands, and deeper folds: so close, cloth that lies smooth looks like plastic.
        self.top = copy.copy(self.top)
        self.top.collar, self.top.folds = max(self.top.collar, .042), .0068

    def sleeve(self, p, arm):
        shoulder = arm[0]
        return cone(p, shoulder, shoulder + (arm[6] * .012, -.030, .040), .062 - .008 * self.woman, .058 - .008 * self.woman)

    def stood(self, p):
        """With the hips at the origin, and slumped a little, as one sits."""
        return (p - (0, .925, .016)) * (1, .934, 1) - (0, .020, 0)

    def piece(self, distance, low, high, count, uv):
        s = self.part(distance, low, high, .0135 if not Detail.level else .017, count)
        return self.cornered(s, uv(s)).map(self.stood)


def torso(who):
    return who.piece(who.over, (-.30, .80, -.20), (.30, 1.56, .22), (820, 170)[Detail.level], lambda s: who.on_top(s.p[s.f], s.n[s.f].mean(1), s.p[s.f].mean(1)))


def legs(who):
    s = who.piece(who.under, (-.30, .52, -.20), (.30, 1.15, .80), (420, 110)[Detail.level], lambda s: who.on_bottom(s.p[s.f], s.p[s.f].mean(1)))

    def shoes(s):
        q, ankles = s.p[s.f], np.array([leg[2] for leg in who.legs])
        return looks.shoe(who.shoes, q - ankles[np.linalg.norm(q.mean(1)[:, None] - ankles, axis=-1).argmin(1)][:, None])
    return s + who.piece(who.boots, (-.30, .50, .52), (.30, .80, .90), (130, 32)[Detail.level], shoes)


def head(who):
    s = who.face.shape(Detail.level == 0, who.hat)
    s += looks.coloured(sunglasses())
    # A little broader than those who stand about: from behind, over a jacket's collar, a head soon looks too small.
    return s.scale(who.head * 1.08, who.head, who.head * 1.04).move(0, .534, .004)


def sunglasses():
    """Dark lenses that bend round the face, and their arms back to the ears."""
    lens = ball(1, *((10, 6), (6, 4))[Detail.level], material='PropDark').scale(.0285, .0205, .0060).turn('y', 16).move(.0325, .1165, .0885)
    if Detail.level:
        return both(lens)
    arm = bar([(.0530, .1230, .0800), (.0745, .1225, .0560), (.0800, .1180, -.0060)], .0030, .0050, material='PropDark')
    return both(lens + arm) + bar([(-.0110, .1215, .0945), (.0110, .1215, .0945)], .0030, .0040, material='PropDark')


def capped(s):
    """The head with the shade of the cap's peak on the face: darkest at the brow, and gone below the chin."""
    s, y = s.copy(), s.p[:, 1] - .534
    shade_ = np.clip((y + .01) / .12, 0, 1) * np.clip(s.p[:, 2] / .05, 0, 1) * (y < .150)
    s.c[:, 0] *= 1 - .55 * shade_
    return s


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
    return sleeve(who, 0, UPPER, .060, .050, .03, (260, 60)[Detail.level])


def fore(who):
    s = sleeve(who, 0, FORE - .105, .050, .037, UPPER, (210, 50)[Detail.level])
    # The hand closes round the rim from outside, with the thumb on top.
    hand = bodies.hand('grip', not Detail.level).map(lambda p: np.column_stack([.026 - p[:, 2], p[:, 0], FORE - .098 + p[:, 1]])).flip().turn('z', -20)
    hand.n[:] = np.nan
    return s + who.cornered(hand, who.face.skin(hand.p[hand.f]))


def make(number):
    made = {'Torso': torso, 'Legs': legs, 'Head': head, 'UpperArm': upper, 'Forearm': fore}
    forms, who = {name: [] for name in made}, Seated(**DRIVERS[number], seed=4 + number)
    for Detail.level in (0, 1):
        shapes = [make_(who) for make_ in made.values()]
        still = shade(shapes[:3], 20, .3, floor=.35)
        still[2] = capped(still[2])
        for name, shape in zip(made, [*still, *shapes[3:]]):
            forms[name].append(shape)
        print(f'Driver{number}: {sum(len(s.f) for s in shapes)} triangles')
    # From far off nobody sees them.
    forms = {name: [*both_, Shape()] for name, both_ in forms.items()}

    def at(name, place, shapes, children=()):
        moved = [s.move(*-np.asarray(place, float)) if any(place) else s for s in shapes]
        main_, *lower = levels(name, moved, list(children))
        main_.position = tuple(map(float, place))
        return [main_, *lower]

    neck, shoulder = (0, .50, -.03), who.stood(who.arms[0][0])
    nodes = levels('Legs', forms['Legs'])
    upper_body = at('Head', neck, forms['Head'])
    for side, sign in (('L', -1), ('R', 1)):
        arm = levels(f'UpperArm{side}', forms['UpperArm'])
        arm[0].position = tuple(map(float, shoulder * (sign, 1, 1)))
        hand = levels(f'Forearm{side}', [mirror(s) if sign < 0 else s for s in forms['Forearm']])
        upper_body += arm + hand
    nodes += levels('Torso', forms['Torso'], upper_body)
    save(f'Vehicles/Driver{number}', nodes)


if __name__ == '__main__':
    for one in range(len(DRIVERS)):
        make(one)
