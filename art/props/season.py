"""What is set up in the levels on holidays: a snowman, pennants for July, lanterns from pumpkins and a ghost from a sheet.

    blender -b --factory-startup -P art/props/season.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from props import Prop, Shape, TAU, ball, box, lathe, loose, night_lamp, pole, rod, round_, skin
import glb
import shape

shape.MATERIALS['Pumpkin'] = glb.material('Pumpkin', (.62, .17, .015, 1), 0, .5)
shape.MATERIALS['Sheet'] = glb.material('Sheet', (.68, .67, .63, 1), 0, .9, double=True)
shape.MATERIALS['Snow'] = glb.material('Snow', (.80, .84, .90, 1), 0, .9)
shape.MATERIALS['BulbGold'] = glb.material('BulbGold', (1, .72, .28, 1), 0, .3, (1, .72, .28))


def snowman():
    s = Shape()
    for y, r in ((.38, .46), (.98, .34), (1.46, .23)):
        s = s + ball(r, 16, 10, material='Snow', crease=80).scale(1, .92, 1).move(0, y, 0)
    s = s + lathe([(.028, 0), (0, .26)], 7, 'z', material='PlasticOrange').turn('y', 180).move(0, 1.46, -.21)
    for x, y, r, z in ((-.08, 1.54, .025, -.205), (.08, 1.54, .025, -.205), (0, 1.10, .028, -.335), (0, .96, .028, -.345), (0, .82, .028, -.34)):
        s = s + ball(r, 6, 4, material='PropDark').move(x, y, z)
    s = s + round_([(.29, 1.64), (.29, 1.67), (.185, 1.68), (.175, 1.95), (0, 1.96)], 14, material='PropDark') + round_([(.187, 1.69), (.186, 1.75)], 14, material='PropRed')
    s = s + round_([(.25, 1.24), (.27, 1.29), (.24, 1.34)], 14, material='PropRed') + box((.10, .34, .04), (.14, 1.10, -.31), 'PropRed')
    for x in (-1, 1):
        hand = np.array((x * .78, 1.28, -.08))
        s = s + pole((x * .28, 1.02, 0), hand, .018, 5, 'PropDarkWood') + sum((pole(hand - (x * .08, .03, 0), hand + (x * .10 * math.cos(a), .10 * math.sin(a) + .04, .03), .008, 4, 'PropDarkWood') for a in (-.3, .5, 1.3)), Shape())
    return Prop(s, reach=.6, boxes=[((.8, 1.9, .8), (0, .95, 0))], text=loose(40))


def pumpkin(r, seed):
    """Ribs all round, a lid with its stalk, and a face that shines."""
    a = np.arange(28) * TAU / 28
    ribs = 1 - .09 * np.abs(np.sin(a * 4.5))
    rows = []
    for t in np.linspace(-1, 1, 10):
        k = math.sqrt(max(1 - abs(t) ** 2.6, 0))
        rows.append(np.stack([np.cos(a) * ribs * r * k, np.full(28, r * .8 * (1 + t) - .03 * r * (abs(t) > .9)), np.sin(a) * ribs * r * k], -1))
    s = shape.loft(rows, material='Pumpkin', crease=50) + rod((0, r * 1.5, 0), (r * .12, r * 1.86, .05 * r), r * .09, 6, material='PropGreen')
    rng = np.random.default_rng(seed)

    def cut(points):
        out = []
        for px, py in points:
            px, py = px * r, py * r
            z = -math.sqrt(max(r * r * .98 - px * px - ((py - r * .8) * .9) ** 2, 0)) - .006
            out.append((px, py, z))
        flat = shape.fan(out, np.mean(out, 0) - (0, 0, .012), material='BulbGold')
        return flat if np.cross(np.subtract(out[1], out[0]), np.subtract(out[2], out[0]))[2] < 0 else flat.flip()
    for x in (-1, 1):
        s = s + cut([(x * .20, .86), (x * .54, .92), (x * .36, 1.22)])
    s = s + cut([(-.09, .70), (.09, .70), (0, .86)])
    teeth = [(-.58, .66), (-.40, .50), (-.30, .58), (-.18, .42), (0, .40), (.18, .42), (.30, .58), (.40, .50), (.58, .66), (.22, .56), (0, .52), (-.22, .56)]
    s = s + cut(teeth)
    return s.turn('y', rng.uniform(-25, 25))


def pumpkins():
    s = pumpkin(.34, 1) + pumpkin(.25, 2).move(-.66, 0, -.18) + pumpkin(.20, 3).move(.58, 0, -.25)
    return Prop(s, reach=.4, boxes=[((1.5, .5, .6), (-.05, .25, -.1))], **night_lamp((0, .5, -.9), 6))


def ghost():
    """It hangs from a bent pole and turns its face to -z."""
    a = np.arange(26) * TAU / 26
    rows = []
    for t, r in ((0, .02), (.05, .13), (.12, .19), (.24, .23), (.36, .21), (.48, .24), (.68, .33), (.88, .42), (1, .47)):
        fold = 1 + .22 * t * np.cos(a * 7 + t * 2)
        rows.append(np.stack([np.cos(a) * r * fold, 2.15 - 1.35 * t + .10 * t * t * np.cos(a * 7), np.sin(a) * r * fold], -1))
    s = props.grid(rows, True, material='Sheet', crease=80)
    for x, y, w, h in ((-.085, 1.86, .042, .07), (.085, 1.86, .042, .07), (0, 1.68, .05, .075)):
        s = s + ball(1, 10, 6, material='PropDark').scale(w, h, .03).move(x, y, -.215)
    s = s + skin(shape.tube([(0, -.4, .75), (0, 1.6, .72), (0, 2.35, .5), (0, 2.42, .12), (0, 2.14, 0)], .028, 6, material='PropDarkWood'))
    return Prop(s, reach=0, **night_lamp((0, 1.5, -.9), 7))


def pennants():
    """Two poles with a line of small flags between them, along x."""
    s = Shape()
    for x in (-3, 3):
        s = s + pole((x, -.5, 0), (x, 3.0, 0), .05, 7, 'PropPaleWood') + ball(.09, 8, 5, material='PropYellow').move(x, 3.05, 0)
    t = np.linspace(-1, 1, 22)
    line = np.stack([3 * t, 2.35 + .55 * t * t, 0 * t], -1)
    s = s + shape.tube(line, .008, 3, False, material='PropDark', crease=180).paint(free=0)
    for k in range(20):
        p, q = line[k], line[k + 1]
        tip = (p + q) / 2 - (0, .36, 0) + (0, 0, .05 * math.sin(k * 1.7))
        one = Shape([p, q, tip], [(0, 1, 2)], ('PropRed', 'PropWhite', 'PropBlue')[k % 3])
        s = s + skin(one) + skin(one.flip().move(0, 0, .006))
    return Prop(s, reach=0, boxes=[((.1, 3, .1), (x, 1.5, 0)) for x in (-3, 3)])


THINGS = {'Snowman': snowman, 'Pumpkins': pumpkins, 'Ghost': ghost, 'Pennants': pennants}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
