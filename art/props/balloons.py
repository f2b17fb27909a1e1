"""Balloons that drift over a dale, their burners lit: drawn from far, so their cloth is a few large panels.

    blender -b --factory-startup -P art/props/balloons.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'nature')]
import looks  # noqa: E402
import props  # noqa: E402
from bodies import Body  # noqa: E402
from people import dyed, who  # noqa: E402
from props import Prop, Shape, TAU, lathe, plain_box, rod, tube  # noqa: E402
import glb  # noqa: E402
import shape  # noqa: E402

shape.MATERIALS['PropBalloon'] = glb.material('PropBalloon', (1, 1, 1, 1), 0, .8)
# Half its width at heights above the basket's floor.
OUTLINE = ((3.9, 1.35), (5.2, 2.35), (7.2, 3.9), (9.6, 5.65), (12.2, 7.15), (14.8, 7.95), (17.2, 7.85), (19.2, 6.85), (20.8, 5.15), (21.9, 2.9), (22.3, 0))


def cloth(colours, gores, inner):
    """Gores that bulge between their seams; `colours` says which one a panel has by its gore and row."""
    s = Shape()
    for k in range(gores):
        a0, a1 = k * TAU / gores, (k + 1) * TAU / gores
        for row, ((y0, r0), (y1, r1)) in enumerate(zip(OUTLINE, OUTLINE[1:])):
            turns = np.linspace(a0, a1, inner + 1)
            bulge = 1 + .028 * np.sin(np.linspace(0, math.pi, inner + 1))
            panel = props.grid([[(r * b * math.cos(a), y, r * b * math.sin(a)) for a, b in zip(turns, bulge)] for y, r in ((y0, r0), (y1, r1))], material=colours(k, row), crease=34)
            away = (panel.corners() * (math.cos((a0 + a1) / 2), 0, math.sin((a0 + a1) / 2))).sum(1).mean() + panel.corners()[:, 1].mean() * (row > 7)
            s = s + (panel if away > 0 else panel.flip())
    return s


def balloon(colours, seed):
    """0 is the ground below its basket, in which two wave."""
    near, far = dyed(cloth(colours, 20, 3)).make('PropBalloon'), dyed(cloth(colours, 10, 1)).make('PropBalloon')
    skirt = lathe([(1.05, 3.15), (1.35, 3.92)], 20, 'y', material='CanvasGrey')
    skirt = skirt + skirt.flip()
    # Wicker, edged with leather; its frame carries the burner.
    w, s = .72, Shape()
    for k in range(8):
        s = s + sum((plain_box(size, at, material='PropPaleWood' if k % 2 else 'PropBoards') for size, at in (((2 * w, .125, .05), (0, .08 + k * .13, -w)), ((2 * w, .125, .05), (0, .08 + k * .13, w)), ((.05, .125, 2 * w), (-w, .08 + k * .13, 0)), ((.05, .125, 2 * w), (w, .08 + k * .13, 0)))), Shape())
    s = s + plain_box((2 * w, .05, 2 * w), (0, .03, 0), material='PropBoards') + tube([(x * w, 1.14, z * w) for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1), (-1, -1))], .05, 6, material='PropDark')
    for x in (-1, 1):
        for z in (-1, 1):
            s = s + rod((x * w, 1.1, z * w), (x * .42, 2.25, z * .42), .022, 5, material='PropSteel') + rod((x * .42, 2.25, z * .42), (x * 1.0, 3.95, z * 1.0), .010, 3, material='PropSteel')
    s = s + tube([(x * .42, 2.25, z * .42) for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1), (-1, -1))], .022, 5, material='PropSteel') + sum((lathe([(.10, 2.20), (.13, 2.50), (.11, 2.50), (0, 2.3)], 9, 'y', material='Chromes01').solid().move(x, 0, 0) for x in (-.17, .17)), Shape())
    flame = sum((lathe([(.05, 2.42), (.10, 2.75), (.06, 3.25), (0, 3.8)], 7, 'y', material='BalloonFlame').solid().move(x, 0, 0) for x in (-.17, .17)), Shape()).paint(sky=1, dirt=0)
    people = [who('omar', 'check red', 'jeans', hat='cap navy', right='wave', left='hang'), who('lena', 'hoodie rust', 'jeans', right='point', left='hang')]
    crew = [Shape(), Shape()]
    for k, one in enumerate(people):
        body = Body(seed=seed + k, **one)
        for form, fine in enumerate((True, False)):
            b = body.shape(fine)
            # Legs don't show behind the wicker.
            b.f, b.m, b.k = (v[b.p[b.f][:, :, 1].min(1) > .80] for v in (b.f, b.m, b.k))
            crew[form] = crew[form] + b.turn('y', 150 + 60 * k).move((-.32, .34)[k], .05, (-.12, .10)[k])
    basket = dyed(plain_box((2 * w, 1.1, 2 * w), (0, .58, 0), material='PropBoards'))
    light = props.night_lamp((0, 2.9, 0), 22)
    # Thin cloth: its shadow would lie over a whole village.
    light['text'] = '[Model]\nMeshRenderer.CastShadows = false\n\n' + light['text']
    return Prop(near + dyed(s + skirt) + flame + crew[0], far + dyed(s + skirt) + flame + crew[1], far + basket, [((2 * w, 1.15, 2 * w), (0, .58, 0))], reach=0, **light)


THINGS = {
    # Slanting bands; broad stripes below a band.
    'BalloonRed': lambda: balloon(lambda gore, row: ('CanvasRed', 'CanvasRed', 'CanvasYellow', 'CanvasYellow', 'CanvasOrange')[(gore + row) % 5], 3),
    'BalloonBlue': lambda: balloon(lambda gore, row: 'CanvasWhite' if row in (4, 5) and gore // 2 % 2 else 'CanvasOrange' if row in (4, 5) else ('CanvasBlue', 'CanvasBlue', 'CanvasWhite', 'CanvasWhite')[gore % 4] if row < 8 else 'CanvasBlue', 8),
}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
