"""What stands along a drag strip: the tree of start lights for a lane, and the board that its time shows on.

    blender -b --factory-startup -P art/props/strip.py -- [NAME ...]
"""
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from props import Prop, Shape, TAU, bake, box, round_, skin
from shape import ball, lathe, levels, node, rod, save
from stadium import banner
import glb
import shape

shape.MATERIALS['DragLamp'] = glb.material('DragLamp', (.035, .035, .04, 1), 0, .12)
shape.MATERIALS['DragCase'] = glb.material('DragCase', (.018, .019, .021, 1), .1, .5)

# Lamps by name: side and height on the case, and radius. Those without a side come once.
LAMPS = {
    'PreStage': ((-.13, 3.10, .052), (.13, 3.10, .052)), 'Stage': ((-.13, 2.93, .052), (.13, 2.93, .052)),
    'Amber0': ((0, 2.66, .125),), 'Amber1': ((0, 2.34, .125),), 'Amber2': ((0, 2.02, .125),), 'Green': ((0, 1.70, .125),), 'Red': ((0, 1.38, .125),),
    'Red2': ((-.205, 1.20, .05),), 'Red3': ((.205, 1.20, .05),), 'Blue': ((-.205, 3.28, .05),), 'Blue2': ((.205, 3.28, .05),),
}


def tree():
    """The lamps look to -z, where the driver comes from."""
    s = box((.56, 2.32, .16), (0, 2.24, 0), 'DragCase', .03) + box((.60, .06, .20), (0, 3.43, 0), 'PropYellow', .01) + box((.60, .06, .20), (0, 1.05, 0), 'PropYellow', .01)
    s = s + rod((0, 0, .02), (0, 1.1, .02), .065, 10, material='PropSteel') + box((.62, .16, .62), (0, .08, .02), 'PropConcrete', .03)
    lamps = []
    for name, places in LAMPS.items():
        glass = Shape()
        for x, y, r in places:
            hood = lathe([(r * 1.12, 0), (r * 1.16, r * .9), (r * 1.06, r * .9), (r * 1.02, 0)], 18, 'z', material='PropDark').turn('y', 180).move(x, y, -.08)
            s = s + hood
            glass = glass + ball(r, 14, 8, material='DragLamp').scale(1, 1, .45).move(x, y, -.085)
        lamps.append(node(name, glass))
    mid = skin(box((.56, 2.32, .16), (0, 2.24, 0), 'DragCase'), 1) + box((.13, 1.1, .13), (0, .55, .02), 'PropSteel')
    return s, mid, lamps, [((.56, 2.4, .2), (0, 2.24, 0)), ((.3, 1.1, .3), (0, .55, .02))]


def board():
    """A dark board on two posts; the digits that the game puts on it lie just before its face, which looks to -z."""
    s = box((3.5, 1.30, .16), (0, 3.25, .02), 'DragCase', .02) + box((3.62, .07, .24), (0, 3.93, 0), 'PropYellow', .01) + box((3.62, .07, .24), (0, 2.57, 0), 'PropYellow', .01)
    for x in (-1.35, 1.35):
        s = s + rod((x, 0, .14), (x, 3.85, .14), .07, 8, material='PropSteel') + rod((x, .1, 1.2), (x, 2.6, .16), .035, 6, material='PropSteel')
        s = s + box((.5, .16, .5), (x, .08, .14), 'PropConcrete', .02) + box((.4, .14, .4), (x, .07, 1.2), 'PropConcrete', .02)
    # Those who come from behind see who paid for it.
    s = s + sum((banner(row, 3.4, .40, (0, 0, 0)).turn('y', 180).move(0, 3.67 - .42 * k, .103) for k, row in enumerate((0, 2, 5))), Shape())
    mid = box((3.5, 1.36, .16), (0, 3.25, .02), 'DragCase') + sum((box((.14, 2.6, .14), (x, 1.3, .14), 'PropSteel') for x in (-1.35, 1.35)), Shape())
    return s, mid, [], [((3.5, 1.4, .3), (0, 3.25, .02)), ((.3, 2.6, .3), (-1.35, 1.3, .14)), ((.3, 2.6, .3), (1.35, 1.3, .14))]


THINGS = {'DragTree': tree, 'DragBoard': board}

if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS
    for name in chosen:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        near, mid, more, boxes = THINGS[name]()
        thing = Prop(near, mid, None, boxes)
        thing.children = more
        thing.save(name)
