"""Decorations for the days around New Year: lights for a young spruce with presents below it, a wreath, and a string along the garage.

    blender -b --factory-startup -P art/props/winter.py -- [NAME ...]
"""
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from props import Prop, Shape, TAU, ball, box, lathe, night_lamp, pole, tube
from people import dyed
from shape import fan
import glb
import shape

BULBS = {'BulbGold': (1, .72, .28), 'BulbRed': (1, .12, .07), 'BulbGreen': (.12, .85, .22), 'BulbBlue': (.16, .38, 1)}
for name, glow in BULBS.items():
    shape.MATERIALS[name] = glb.material(name, (*glow, 1), 0, .3, glow)

# The height at which a tree's presents lie, above all grass.
DECK = .38


def string(path, gap, size=.045):
    """A wire with coloured bulbs at even distances below it."""
    path = np.asarray(path, float)
    run = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(path, axis=0), axis=1))])
    s = tube(path, .008, 3, False, material='PropDark', crease=180)
    for k, at in enumerate(np.arange(gap / 2, run[-1], gap)):
        place = [np.interp(at, run, path[:, i]) for i in range(3)]
        s = s + ball(size, 4, 2, material=list(BULBS)[k % 4], crease=180).move(*place).move(0, -size, 0)
    return s


def star(size):
    a = np.arange(10) * TAU / 10 + TAU / 4
    r = np.where(np.arange(10) % 2, .42, 1) * size
    ring = np.stack([np.cos(a) * r, np.sin(a) * r, 0 * a], -1)
    return fan(ring, (0, 0, size * .28), material='BulbGold', crease=5) + fan(ring[::-1], (0, 0, -size * .28), material='BulbGold', crease=5)


def present(wide, tall, paper, ribbon):
    s = box((wide, tall, wide), (0, tall / 2, 0), paper)
    s = s + box((wide + .015, tall + .015, .07), (0, tall / 2, 0), ribbon) + box((.07, tall + .015, wide + .015), (0, tall / 2, 0), ribbon)
    return s + sum((box((.20, .025, .07), (0, 0, 0), ribbon).turn('z', 32 * x).move(x * .08, tall + .06, 0) for x in (-1, 1)), Shape())


def stage(wide, top):
    """A low deck of planks with a skirt that reaches below uneven ground: it stands on summer grass as well as on snow."""
    planks = 13
    each = wide / planks
    s = sum((box((each - .02, .05, wide), (each * (k - (planks - 1) / 2), top - .025, 0), 'PropPaleWood' if k % 3 else 'PropDarkWood') for k in range(planks)), Shape())
    for turn in range(0, 360, 90):
        for board in range(3):
            s = s + box((wide + .04, .20, .05), (0, top - .15 - .21 * board, -wide / 2), 'PropDarkWood').turn('y', turn)
    return s


def tree_lights():
    """Fits `Nature/SpruceYoung` at the same place, which gets a stage, so that nobody wonders what it does on a meadow."""
    t = np.linspace(.04, .90, 70)
    a = t ** 1.25 * 7 * TAU
    r = 1.5 * (1 - t) ** .78 * (1 - .30 * np.exp(-t * 9)) + .13
    s = string(np.stack([np.cos(a) * r, 5.2 * (.07 + .87 * t), np.sin(a) * r], -1), .42, .055) + star(.27).move(0, 5.30, 0)
    for x, z, turn, *what in ((-.9, -1.3, 12, .46, .36, 'PropRed', 'PropYellow'), (-.25, -1.55, 40, .34, .26, 'PropBlue', 'PropWhite'), (.55, -1.35, -15, .52, .28, 'PropGreen', 'PropRed'), (1.35, -.5, 25, .40, .44, 'PropYellow', 'PropRed')):
        s = s + present(*what).turn('y', turn).move(x, DECK, z)
    # A blanket of cotton wool lies round the trunk.
    rng = np.random.default_rng(5)
    a = np.arange(22) * TAU / 22
    r = 1.25 + rng.uniform(-.12, .12, 22)
    s = s + fan(np.stack([r * np.cos(a), np.full(22, DECK + .015), r * np.sin(a)], -1)[::-1], (0, DECK + .12, 0), material='PropWhite', crease=60)
    return Prop(dyed(s + stage(3.9, DECK).move(0, 0, -.2)), reach=0, **night_lamp((0, 2.2, -1.7), 8))


def wreath():
    """Twigs of fir round a hoop, with a bow and lights, hung between two leaning poles; it looks to -z."""
    high, r = 1.72, .60
    s = pole((-.95, -.4, .12), (.10, 2.86, .10), .045, 7) + pole((.95, -.4, .22), (-.10, 2.90, .02), .045, 7)
    s = s + tube([(0, 2.62, .04), (0, high + r, -.02)], .012, 4, material='PropDark')
    rng = np.random.default_rng(12)
    for k in range(84):
        a = k * TAU / 84
        twig = lathe([(0, 0), (.08, .10), (0, .40)], 4, 'y', material='PropGreen', crease=20)
        twig = twig.turn('x', rng.uniform(-45, 5)).turn('z', rng.uniform(20, 75) * (.6 if k % 2 else -.6))
        s = s + twig.move(0, r - .12, -.02).turn('z', -np.degrees(a)).move(0, high, 0)
    for k in range(12):
        a = (k + .5) * TAU / 12
        s = s + ball(.045, 6, 4, material='BulbGold', crease=180).move(r * np.sin(a), high + r * np.cos(a), -.24)
    for x in (-1, 1):
        s = s + box((.30, .17, .07), (0, 0, 0), 'PropRed').turn('z', 22 * x).move(x * .16, high - r + .06, -.24) + box((.09, .42, .03), (0, 0, 0), 'PropRed').turn('z', 16 * x).move(x * .08, high - r - .20, -.23)
    s = s + box((.10, .12, .10), (0, high - r + .02, -.25), 'PropRed')
    return Prop(dyed(s), reach=.5, boxes=[((1.7, 2.6, .3), (0, 1.3, .1))], **night_lamp((0, high, -1.0), 7))


def garage_lights():
    """Fits `Props/Garage` at the same place: swags below its gutter, and up both edges of the roof."""
    x = np.linspace(-6.9, 6.9, 43)
    front = np.stack([x, 3.98 - .20 * np.abs(np.sin(np.linspace(0, 7 * np.pi, 43))), np.full(43, -5.16)], -1)
    s = string(front, .34, .055)
    for side in (-1, 1):
        s = s + string([(side * 7.0, 4.02, -5.1), (side * 7.0, 5.68, 0), (side * 7.0, 4.02, 5.1)], .40, .055)
    return Prop(dyed(s), reach=0)


DECORATIONS = {'TreeLights': tree_lights, 'Wreath': wreath, 'GarageLights': garage_lights}

if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else DECORATIONS
    for name in chosen:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        DECORATIONS[name]().save(name)
