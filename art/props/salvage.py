"""What the people of the stories have lost: large parts of a truck, which lie beside the way until somebody loads them up.

    blender -b --factory-startup -P art/props/salvage.py -- [NAME ...]
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'vehicles')]
import props
import glb
from props import TAU, Prop, Shape, lathe, loose, plain_box, rod, round_, tube
from stadium import CONTENT
from kit import Detail, seat as soft_seat
from people import dyed
from lighter import lighter

# Found at a checkpoint from so many metres away.
FOUND = 'LostPart.reach = 30'


def read(path, wanted=None, colours=None):
    """The near model of a vehicle's part, in other colours."""
    doc, blob = glb.read(os.path.join(CONTENT, path + '.glb'))
    s = Shape()
    for n in doc['nodes']:
        if 'mesh' not in n or '_LOD' in n['name'] or n['name'].startswith(('Hull', 'Box')) or wanted and n['name'] not in wanted:
            continue
        for p in doc['meshes'][n['mesh']]['primitives']:
            kind = doc['materials'][p['material']]['name']
            s = s + Shape(glb.values(doc, blob, p['attributes']['POSITION']).astype(float) + n.get('translation', (0, 0, 0)), glb.values(doc, blob, p['indices']).reshape(-1, 3), (colours or {}).get(kind, 'PropSteel'), crease=35)
    return s


def stands(s):
    """Moves a part so that its middle is at 0 and it touches the ground."""
    low, high = s.p.min(0), s.p.max(0)
    return s.move(-(low[0] + high[0]) / 2, -low[1], -(low[2] + high[2]) / 2)


def part(forms, wide, deep):
    """A part that lies on the ground as that slopes; how wide and deep it rests there. It is loaded up before a wheel gets to it."""
    return Prop(*(dyed(stands(s)) for s in forms), reach=.4, text=f'[.]\n{FOUND}\nGroundRest.size = {wide} {deep}')


def axle():
    """An axle with its drums, down on one of them and on the housing of its gears."""
    def form(level):
        n = (14, 7)[level]
        s = lathe([(0, -1.02), (.05, -1.02), (.06, -.97), (.19, -.97), (.20, -.95), (.20, -.84), (.08, -.82), (.075, -.34), (.17, -.22), (.24, 0), (.17, .22), (.075, .34), (.08, .82), (.20, .84), (.20, .95), (.19, .97), (.06, .97), (.05, 1.02), (0, 1.02)], n, 'x', material='PropRust', crease=35)
        s = s + lathe([(.13, .12), (.055, .42), (0, .42)], n, material='PropSteel', crease=35)
        s = s + sum((lathe([(0, x - .012), (.12, x - .012), (.12, x + .012), (0, x + .012)], n, 'x', material='Chromes01', crease=35) for x in (-.985, .985)), Shape())
        return s.turn('z', 2.4)
    return part([form(0), form(1)], 1.9, .5)


def bonnet():
    """A bonnet that lies on its back edge; a level leans it on a stone."""
    s = stands(read('Vehicles/25/Hoods0', colours={'Paintable': 'ParkedWhite', 'black2s': 'PropDark'}))
    return part([s, lighter(s, .03)], 1.2, 1.1)


def engine():
    """An engine with its blower, upright on two beams."""
    s = read('Engines/V8', ('Engine', 'SuperchargerModel', 'Belt', 'Crank', 'Fan', 'Alternator Body'), {'Paintable': 'PropRed', 'black1s': 'PropDark', 'black2s': 'PropDark', 'Chromes01': 'Chromes01', 'redmain': 'PropRed'})
    s = stands(s).scale(1.7).move(0, .16, 0)
    beams = sum((plain_box((1.5, .16, .20), (0, .08, z), material='PropPaleWood') for z in (-.4, .4)), Shape())
    near, far = (stands(form + beams) for form in (s, lighter(s, .04)))
    low, high = near.p.min(0), near.p.max(0)
    return Prop(dyed(near), dyed(far), boxes=[(tuple((high - low) * .92), tuple((high + low) / 2))], reach=.6, text=loose(60))


def bench():
    """The driver's seat, red as on its first day."""
    forms = []
    for level in (0, 1):
        Detail.level = level
        s = soft_seat(0, .3, 0, .75, 'PropRed', high=.85)
        forms.append(s)
    return part(forms, .7, .6)


def springs():
    """Two coils around their dampers, side by side."""
    def one(level):
        a = np.linspace(0, 6 * TAU, (73, 31)[level])
        coil = tube(np.stack([np.cos(a) * .20, .10 + a / TAU * .17, np.sin(a) * .20], -1), .038, (7, 4)[level], material='PropRed')
        return coil + round_([(.07, 0), (.07, .65), (.035, .66), (.035, 1.25), (0, 1.25)], (10, 5)[level], material='Chromes01')
    return part([(one(level).turn('z', 86).move(.6, .22, 0) + one(level).turn('z', 86).turn('y', 35).move(.5, .22, .62)).scale(.62) for level in (0, 1)], .9, .6)


def lamps():
    """The row of lamps from the roof, still on its bar."""
    def form(level):
        n = (18, 8)[level]
        lamp = lathe([(0, -.16), (.10, -.15), (.21, -.02), (.22, .05), (.19, .06)], n, material='PropDark', crease=35) + lathe([(.19, .055), (0, .075)], n, material='PropWhite', crease=35)
        s = sum((lamp.move(x, .62, .04) for x in (-.96, -.48, 0, .48, .96)), Shape())
        s = s + tube([(-1.2, 0, 0), (-1.2, .36, 0), (1.2, .36, 0), (1.2, 0, 0)], .045, (8, 4)[level], material='Chromes01')
        return s + sum((rod((x, 0, -.5), (x, .36, 0), .035, 5, material='Chromes01') for x in (-1.2, 1.2)), Shape())
    return part([form(level).turn('x', -20).scale(.6) for level in (0, 1)], 1.4, .5)


def blanket():
    """Somebody's picnic blanket, with a basket that nobody came back for."""
    s = sum((plain_box((.3, .02, .3), (x * .3, .012, z * .3), material='CanvasRed' if (x + z) % 2 else 'CanvasWhite') for x in range(-4, 5) for z in range(-3, 4)), Shape())
    basket = lathe([(0, .02), (.30, .02), (.38, .36), (.34, .36), (.28, .08), (0, .08)], 14, 'y', material='PropPaleWood', crease=35) + tube([(-.36, .34, 0), (-.24, .66, 0), (0, .76, 0), (.24, .66, 0), (.36, .34, 0)], .025, 6, material='PropPaleWood')
    return part([form.scale(.7) for form in (s + basket.move(.4, 0, .2), plain_box((2.7, .03, 2.1), (0, .02, 0), material='CanvasRed') + basket.move(.4, 0, .2))], 1.8, 1.4)


def kettle():
    """A kettle for a whole workshop."""
    s = round_([(0, 0), (.30, 0), (.36, .06), (.34, .28), (.20, .44), (.12, .47), (.12, .49), (.04, .50), (.05, .56), (0, .58)], 18, material='PropRed')
    spout = tube([(.30, .14, 0), (.48, .24, 0), (.56, .44, 0)], .05, 8, material='PropRed')
    handle = tube([(-.26, .38, 0), (-.22, .66, 0), (0, .76, 0), (.22, .66, 0), (.26, .38, 0)], .025, 6, material='PropDark')
    return part([form.scale(.6) for form in (s + spout + handle, round_([(0, 0), (.36, .06), (.20, .44), (0, .56)], 8, material='PropRed'))], .4, .4)


THINGS = {'LostAxle': axle, 'LostBonnet': bonnet, 'LostEngine': engine, 'LostSeat': bench, 'LostSprings': springs, 'LostLamps': lamps, 'LostBlanket': blanket, 'LostKettle': kettle}

if __name__ == '__main__':
    for name in (sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else None) or THINGS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
