"""A signal for crossings: three lamps and a board that counts, each an object of its own. It looks to -z, to who comes along.

    blender -b --factory-startup -P art/props/signal.py
"""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from props import Prop, Shape, box, lathe, round_, skin, topples
import glb
import shape

LAMPS = (('Red', 2.86, (.16, .01, .01)), ('Amber', 2.54, (.16, .09, .01)), ('Green', 2.22, (.01, .11, .03)))
for name, _, colour in LAMPS:
    shape.MATERIALS['Signal' + name] = glb.material('Signal' + name, (*colour, 1), 0, .25)
shape.MATERIALS['PropTimer'] = glb.material('PropTimer', (1, 1, 1, 1), 0, .6)


def signal():
    s = round_([(.13, -.3), (.13, .05), (.075, .09), (.06, .5), (.055, 3.5), (0, 3.52)], 10, material='PropSteel')
    s = s + box((.36, 1.08, .2), (0, 2.54, -.16), 'PropDark', .03) + box((.52, 1.26, .03), (0, 2.54, -.05), 'PropDark', .012)
    s = s + box((.34, .30, .12), (0, 1.78, -.13), 'PropDark', .02)
    lamps = []
    for name, y, _ in LAMPS:
        hood = shape.grid([[(lambda a: (shape.math.cos(a) * .125, y + shape.math.sin(a) * .125, z))(shape.math.radians(-25 + 230 * k / 12)) for k in range(13)] for z in (-.25, -.46)], material='PropDark', crease=70)
        s = s + skin(hood) + skin(hood.flip().scale(.97, 1, 1))
        lens = lathe([(.115, -.0), (.10, .018), (.05, .034), (0, .038)], 16, 'z', material='Signal' + name, crease=60).solid().turn('y', 180)
        lamps.append(shape.node(name, lens, position=(0, y, -.262)))
    half, tall = .14, .105
    face = Shape([(-half, -tall, 0), (-half, tall, 0), (half, tall, 0), (half, -tall, 0)], [(0, 1, 2), (0, 2, 3)], 'PropTimer', [(0, 1), (0, 0), (1, 0), (1, 1)])
    lamps.append(shape.node('Timer', face, position=(0, 1.78, -.195)))
    return Prop(s, None, None, [((.2, 3.5, .2), (0, 1.75, 0))], text=topples(.2), reach=.6, children=lamps)


if __name__ == '__main__':
    signal().save('TrafficSignal')
