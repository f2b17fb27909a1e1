"""Animals that live in the levels. Each leg, the neck and the tail are objects of their own, so that the game can move them.

    blender -b --factory-startup -P art/props/animals.py -- [NAME ...]
"""
import os
import sys
import numpy as np
from scipy.interpolate import PchipInterpolator

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, '..', 'forge')]
from shape import TAU, ball, levels, loft, save, shade, tube
import glb
import shape

COATS = {'FurRed': (.205, .098, .042), 'FurPale': (.58, .50, .39), 'FurDark': (.075, .055, .045), 'FurGrey': (.20, .18, .155), 'FurTan': (.25, .165, .10), 'FurWhite': (.62, .595, .53), 'FurFace': (.05, .045, .042), 'FurHorn': (.34, .26, .17), 'FurEye': (.008, .007, .006)}
for name, colour in COATS.items():
    shape.MATERIALS[name] = glb.material(name, (*colour, 1), 0, .25 if name == 'FurEye' else .88)


def rings(stations, sides=12, between=1, lumps=0.0, **more):
    """A body through ovals: (x, y, z, half its width, half its height) each; narrow on top, round below. `lumps` curls its wool."""
    a = np.arange(sides) * TAU / sides
    out = []
    if between > 1:
        t = np.linspace(0, len(stations) - 1, (len(stations) - 1) * between + 1)
        stations = np.stack([PchipInterpolator(np.arange(len(stations)), np.array(stations)[:, k])(t) for k in range(5)], 1)
        if lumps:
            r = np.random.default_rng(3)
            bumps = 1 + lumps * np.minimum(np.abs(r.normal(0, 1, (len(stations), sides))), 1.3)
            return loft([np.stack([px + np.cos(a) * w * b, py + np.sin(a) * h * b, np.full(sides, pz) + r.normal(0, .3 * lumps * w, sides)], -1) for (px, py, pz, w, h), b in zip(stations, bumps)], crease=60, **more)
    for px, py, pz, w, h in stations:
        out.append(np.stack([px + np.cos(a) * w * (1 - .10 * np.sin(a)), py + np.sin(a) * h, np.full(sides, pz)], -1))
    return loft(out, crease=80, **more)


def part(name, s, children=(), **pose):
    """One that moves, and is the same from far."""
    return [shape.node(name, s, children, **pose), shape.node(name + '_LOD1', s), shape.node(name + '_LOD2', s)]


def pale_below(s, pale, from_=-.45):
    """White bellies."""
    n = s.corners().reshape(-1, 3, 3).mean(1)[:, 1]
    pairs = len(n) // 2 * 2                 # both halves of a square
    n[:pairs] = n[:pairs].reshape(-1, 2).mean(1).repeat(2)
    s.m[n < from_] = pale
    return s


def antler(side, size):
    beam = [(side * .04, .10, -.02), (side * .13 * size, .22 * size + .05, -.12), (side * .27 * size, .42 * size + .05, -.10), (side * .30 * size, .62 * size, .06), (side * .24 * size, .74 * size, .17)]
    s = tube(beam, [.018, .017, .015, .011, .004], 5, material='FurHorn')
    for k, (y, z) in ((1, (.16, .14)), (2, (.20, .07)), (3, (.17, -.03))):
        foot = np.array(beam[k])
        s = s + tube([foot, foot + np.array((side * .02, y * size * .6, z * .7)), foot + np.array((side * .01, y * size, z))], [.012, .009, .003], 4, material='FurHorn')
    return s


def curl(side):
    t = np.linspace(0, 1, 9)
    a = .6 + t * 4.4
    r = .13 - .035 * t
    path = np.stack([side * (.05 + .13 * t), .08 + np.sin(a) * r, -.06 - np.cos(a) * r], -1)
    return tube(path, .040 * (1 - t * .8) + .004, 7, material='FurHorn')


def beast(tall, coat, pale, dark, long=1.0, stout=1.0, head=None, neck=.40, wool=False, tail='FurPale'):
    """`tall` is its height at the shoulder, all else goes by it. `head` adds what grows on it."""
    k = tall
    leg = .56 * k
    deep, wide = .19 * k * stout, .135 * k * stout
    sag = .155 + .025 * wool                # wool fills a hollow back
    body = rings([(0, leg + .22 * k, -.56 * k * long, wide * .30, deep * .42), (0, leg + .22 * k, -.52 * k * long, wide * .78, deep * .82), (0, leg + .20 * k, -.36 * k * long, wide * 1.06, deep * 1.02), (0, leg + sag * k, -.08 * k, wide * 1.03, deep * .98),
                  (0, leg + sag * k, .18 * k * long, wide * 1.02, deep * 1.08), (0, leg + .20 * k, .38 * k * long, wide * .88, deep * 1.0), (0, leg + .24 * k, .50 * k * long, wide * .50, deep * .62)], 20 if wool else 14, 4 if wool else 2, .13 * wool, material=coat)
    if not wool:
        body = pale_below(body, pale)
        body = body + ball(.10 * k, 8, 5, material=tail).scale(.95, 1.15, .5).move(0, leg + .20 * k, -.545 * k * long)
    # The neck stands on the shoulders, its head looks ahead.
    up, ahead = neck * k, .30 * k
    neck_ = rings([(0, -.07 * k, -.10 * k, .085 * k * stout, .14 * k), (0, .10 * k, .03 * k, .070 * k * stout, .11 * k), (0, up * .75, ahead * .72, .052 * k, .078 * k), (0, up, ahead, .05 * k, .06 * k)], 10, material=coat)
    skull = [(0, .03, -.085, .030, .04), (0, .02, -.05, .062, .070), (0, .01, .03, .060, .070), (0, -.02, .11, .040, .050), (0, -.035, .20, .032, .036), (0, -.04, .235, .022, .024)]
    if wool:
        # A pale muzzle and a tuft tell the dark face from the grass behind it.
        skull = rings(skull[:4], 10, material='FurFace') + rings([(0, -.02, .105, .042, .052), *skull[4:]], 10, material='FurPale') + ball(.058, 7, 5, material=coat).scale(1, .7, .9).move(0, .075, -.035)
    else:
        skull = rings(skull, 10, material=coat)
    skull = skull + ball(.026, 6, 4, material='FurEye').scale(1, .7, .6).move(0, -.035, .24)
    for side in (-1, 1):
        skull = skull + ball(.014, 6, 4, material='FurEye').move(side * .056, .03, .045)
        ear = loft([[(0, 0, .012), (.012, 0, 0), (0, 0, -.012), (-.012, 0, 0)], [(0, .07, .034), (.008, .07, 0), (0, .07, -.034), (-.008, .07, 0)], [(0, .155, .004), (.003, .155, 0), (0, .155, -.004), (-.003, .155, 0)]], material='FurFace' if wool else coat, crease=70)
        skull = skull + ear.turn('z', -side * (98 if wool else 48)).move(side * .05, .065, -.045)
    if head:
        skull = skull + head
    neck_ = neck_ + skull.scale(k * (1.30 if wool else 1.02)).turn('x', 12).move(0, up + .03 * k, ahead + .03 * k)
    tail_ = tube([(0, 0, 0), (0, -.06 * k, -.05 * k), (0, -.16 * k, -.045 * k)], [.030 * k, .032 * k, .012 * k], 6, up=(0, 0, 1), material=tail)

    def limb(front, side):
        """A thigh down to its joint, and the shin below it."""
        joint = leg * (.52 if front else .55)
        back = 0 if front else -.07 * k
        upper = tube([(0, .13 * k, .01 * k), (0, -.04 * k, .02 * k * (not front)), (0, -(leg - joint), back)], [.050 * k * stout, (.055 if front else .074) * k * stout, .027 * k], 8, up=(0, 0, 1), material=coat)
        lower = tube([(0, .015 * k, 0), (0, -joint * .5, -back * .35), (0, -joint + .05 * k, -back * .55)], [.026 * k, .017 * k, .019 * k], 7, up=(0, 0, 1), material=dark if wool else coat) + \
            tube([(0, -joint + .055 * k, -back * .55), (0, -joint, -back * .55 + .015 * k)], [.020 * k, .028 * k], 6, up=(0, 0, 1), material='FurDark')
        shin = part('Shin', lower, position=(0, -(leg - joint), back))
        return part(f'Leg{"F" if front else "R"}{"L" if side < 0 else "R"}', upper, shin, position=(side * wide * .50, leg, (.34 * k if front else -.40 * k) * long))
    forms = [shade(body, 14, .4 * k, ground=0, floor=.45), body]
    children = part('Neck', neck_, position=(0, leg + .26 * k, .42 * k * long)) + part('Tail', tail_, position=(0, leg + .27 * k, -.56 * k * long))
    return levels('Body', [*forms, body], children + [n for front in (True, False) for side in (-1, 1) for n in limb(front, side)])


ANIMALS = {
    'Deer': lambda: beast(.92, 'FurRed', 'FurPale', 'FurDark'),
    'Stag': lambda: beast(1.08, 'FurRed', 'FurPale', 'FurDark', 1, 1.12, antler(-1, 1) + antler(1, 1), .44),
    'Reindeer': lambda: beast(1.05, 'FurGrey', 'FurWhite', 'FurDark', 1.05, 1.2, antler(-1, .95) + antler(1, .95), .28, tail='FurWhite'),
    'Bighorn': lambda: beast(.95, 'FurTan', 'FurWhite', 'FurDark', .95, 1.25, curl(-1) + curl(1), .34, tail='FurWhite'),
    'Sheep': lambda: beast(.72, 'FurWhite', 'FurWhite', 'FurFace', 1.05, 1.45, None, .26, True, 'FurWhite'),
}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else ANIMALS:
        objects = ANIMALS[name]()
        save(f'Animals/{name}', objects)
        print(f'Animals/{name}')
