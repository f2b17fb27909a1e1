"""What is left of an old airfield: a hangar with a round roof, and the tower from which its runway was watched.

    blender -b --factory-startup -P art/props/airfield.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE]
import props
from props import Prop, Shape, bar, box, grid, loft, plain_box, rod, skin

WIDE, LONG, HIGH, EAVES = 26.0, 30.0, 9.4, 3.2      # of the hangar


def arch(sides, wide=WIDE, high=HIGH):
    """Points of the roof from one eaves to the other: x and y."""
    t = np.linspace(0, np.pi, sides + 1)
    return [(-wide / 2 * math.cos(a), EAVES + (high - EAVES) * math.sin(a) ** .9) for a in t]


def roof(sides, paint, metres=2.4):
    """Sheets from eaves to eaves, some newer than others; each is seen from both sides."""
    s, line = Shape(), arch(sides)
    bays = np.linspace(-LONG / 2, LONG / 2, 6 if sides > 8 else 2)
    for k, (z0, z1) in enumerate(zip(bays[:-1], bays[1:])):
        for i, ((x0, y0), (x1, y1)) in enumerate(zip(line[:-1], line[1:])):
            old = sides > 8 and (k * 7 + i * 5) % 11 == 0
            part = Shape([(x0, y0, z0), (x0, y0, z1), (x1, y1, z1), (x1, y1, z0)], [(0, 1, 2), (0, 2, 3)], 'PropRust' if old else paint)
            up = np.cross(part.p[1] - part.p[0], part.p[2] - part.p[0])
            part = part if up[1] > 0 or up[1] == 0 and up[0] * x0 > 0 else part.flip()
            # Ribs of the sheets run over the roof, from side to side.
            reach = np.hypot(x1 - x0, y1 - y0)
            part.uv = np.array([(z0, i * reach), (z1, i * reach), (z1, (i + 1) * reach), (z0, (i + 1) * reach)]) / metres
            s = s + part
    return s


def gable(z, open_, paint, sides):
    """The end wall at z with its doors slid `open_` metres apart; what is behind them lies in the dark."""
    s, line, way = Shape(), arch(sides), -1 if z < 0 else 1
    door, top = 9.5, 6.0
    # Above and beside the doors.
    for (x0, y0), (x1, y1) in zip(line[:-1], line[1:]):
        low = [top if -door <= (x0 + x1) / 2 <= door else 0] * 2
        part = Shape([(x0, min(low[0], y0), z), (x0, y0, z), (x1, y1, z), (x1, min(low[1], y1), z)], [(0, 1, 2), (0, 2, 3)], paint)
        s = s + (part if np.cross(part.p[1] - part.p[0], part.p[2] - part.p[0])[2] * way > 0 else part.flip())
    s = skin(s, 2.4, 1)
    for x in (-1, 1):
        # Two leaves on each side, one before the other.
        s = s + skin(plain_box((door - open_ / 2, top, .16), (x * (door + open_ / 2) / 2, top / 2, z + way * .12), material='PropSheet' if open_ else paint), 2.4, 1)
    s = s + box((2 * door + 1.6, .35, .35), (0, top + .1, z + way * .16), 'PropRust')
    return s + plain_box((2 * door + 4, top + .4, .1), (0, top / 2, z - way * .35), material='PropDark')


def hangar():
    def whole(sides, fine):
        s = roof(sides, 'PropSheetGreen') + gable(-LONG / 2, 7.5, 'PropSheetGreen', sides) + gable(LONG / 2, 0, 'PropSheetGreen', sides)
        for x in (-1, 1):
            s = s + skin(plain_box((.4, EAVES + .8, LONG), (x * (WIDE / 2 - .1), EAVES / 2 - .4, 0), material='PropConcrete'), 2.4)
            if fine:
                # Buttresses, and windows between them.
                for k, z in enumerate(np.linspace(-LONG / 2 + .3, LONG / 2 - .3, 7)):
                    s = s + skin(plain_box((.9, EAVES + .6, .45), (x * (WIDE / 2 + .2), EAVES / 2 - .3, z), material='PropConcrete'), 2.4)
                    if k:
                        s = s + box((.1, 1.1, 2.6), (x * (WIDE / 2 + .10), 2.0, z - 2.5), 'PropPane')
        if fine:
            # The rim of the roof stands out at both ends.
            line = arch(sides, WIDE + .5, HIGH + .2)
            for z in (-1, 1):
                s = s + skin(bar([(x, y, z * (LONG / 2 + .1)) for x, y in line], .5, .18, (0, 0, 1), material='PropRust'), 2.4)
            for z in (-8, 0, 8):
                s = s + box((1.1, .9, 1.1), (0, HIGH + .25, z), 'PropSheet') + box((1.5, .12, 1.5), (0, HIGH + .85, z), 'PropRust')
        return s
    return Prop(whole(14, True), whole(8, False), None, [((WIDE + .6, 7.5, LONG), (0, 3.4, 0))], reach=2.5)


def control_tower():
    """Two floors of white concrete, a balcony all round, and on top a cabin of glass whose panes lean outwards."""
    def whole(fine):
        s = box((9.0, 7.6, 8.0), (0, 3.1, 0), 'PropPlaster', metres=3) + box((5.2, 3.4, 4.2), (6.2, 1.0, 1.2), 'PropPlaster', metres=3) + box((5.6, .25, 4.6), (6.3, 2.8, 1.2), 'PropConcrete')
        s = s + box((10.6, .30, 9.6), (0, 7.0, 0), 'PropConcrete')
        low, high = 2.5, 3.0
        for material, y0, y1, a, b in (('PropPlaster', 7.1, 8.1, low, low), ('ParkedGlass', 8.1, 10.2, low, high)):
            rings = [[(x * r, y, z * r) for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1))] for y, r in ((y0, a), (y1, b))]
            s = s + skin(loft(rings, True, material=material), 3)
        s = s + box((7.2, .35, 7.2), (0, 10.35, 0), 'PropConcrete') + skin(rod((1.6, 10.4, 1.4), (1.6, 15.5, 1.4), .06, 5, material='PropSteel'))
        for x in (-1, 1):
            for z in (-1, 1):
                s = s + skin(bar([(x * low, 8.0, z * low), (x * high, 10.3, z * high)], .22, .22, material='PropWhite'))
        for floor in (1.5, 5.0):
            for way in (-1, 1):
                for x in (-3, 0, 3):
                    s = s + box((1.7, 1.3, .08), (x, floor + .2, way * 4.0), 'PropPane')
                for z in (-2.2, 2.2):
                    s = s + box((.08, 1.3, 1.7), (way * 4.5, floor + .2, z), 'PropPane')
        if fine:
            # Sills, railing, aerials, bars between the panes, and rust where rain runs down.
            for floor in (.95, 4.45):
                s = s + box((9.2, .12, 8.2), (0, floor, 0), 'PropConcrete')
            for y in (7.65, 8.15):
                for way in (-1, 1):
                    s = s + skin(rod((-5.2, y, way * 4.7), (5.2, y, way * 4.7), .03, 4, material='PropSteel')) + skin(rod((way * 5.2, y, -4.7), (way * 5.2, y, 4.7), .03, 4, material='PropSteel'))
            for x in np.linspace(-5.2, 5.2, 6):
                for way in (-1, 1):
                    s = s + plain_box((.05, 1.05, .05), (x, 7.65, way * 4.7), material='PropSteel')
            for k in (-1, 0, 1):
                for way in (-1, 1):
                    s = s + skin(bar([(k * 1.3, 8.1, way * (low + .02)), (k * 1.5, 10.2, way * (high + .02))], .08, .08, material='PropWhite')) + skin(bar([(way * (low + .02), 8.1, k * 1.3), (way * (high + .02), 10.2, k * 1.5)], .08, .08, material='PropWhite'))
            for y in (12.6, 14.0, 15.2):
                s = s + skin(rod((.9, y, 1.4), (2.3, y, 1.4), .03, 4, material='PropSteel'))
            s = s + skin(rod((-2, 10.4, -1.6), (-2, 12.2, -1.6), .04, 4, material='PropSteel')) + box((.5, .5, .5), (-2, 12.3, -1.6), 'PropRed')
            s = s + box((1.1, 2.1, .1), (6.6, 1.05, -.95), 'PropGreen')
        return s
    return Prop(whole(True), whole(False), None, [((9.0, 9, 8.0), (0, 3.6, 0)), ((5.2, 3.6, 4.2), (6.2, 1.1, 1.2))], reach=1.5)


THINGS = {'Hangar': hangar, 'ControlTower': control_tower}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
