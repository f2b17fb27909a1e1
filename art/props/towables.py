"""What stands about on wheels and can be pulled by a winch: a trailer, and vehicles whose engines have died.

    blender -b --factory-startup -P art/props/towables.py -- [NAME ...]
"""
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from props import Shape, bake, bar, box, lathe, plain_box, plank, rod, skin, spread, tube
import glb
from lighter import lighter, seen
from shape import block, levels, node, save

CONTENT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content')
GRAVITY = 9.81
# Metres that a wheel can move, of which it is pressed in by the weight.
TRAVEL, SAG = .20, .07


def wheel(r, wide, lod=0):
    """A tyre on a pressed steel rim; its axle is x and it turns on its middle."""
    h, hub = wide / 2, r * .56
    n = (22, 12, 8)[lod]
    s = lathe([(hub, -h * .9), (r * .72, -h), (r * .93, -h * .92), (r, -h * .62), (r, h * .62), (r * .93, h * .92), (r * .72, h), (hub, h * .9)], n, 'x', material='TyreTread', crease=40).solid()
    s = s + lathe([(hub, -h * .9), (hub, h * .9)], n, 'x', material='PropSteel').flip()
    s = s + lathe([(hub, -h * .2), (hub * .8, -h * .15), (hub * .5, h * .25), (hub * .28, h * .3), (hub * .26, h * .55), (0, h * .6)], n, 'x', material='PropWhite', crease=50)
    s = s + lathe([(hub, -h * .2), (hub * .8, -h * .15), (hub * .5, h * .25), (0, h * .25)], n, 'x', material='PropDark', crease=50).flip().move(-.012)
    if lod == 0:
        s = s + sum((lathe([(0, h * .34), (.010, h * .34), (.010, h * .26)], 6, 'x', material='PropSteel').turn('x', k * 72).move(0, hub * .40 * np.cos(np.radians(k * 72 + 20)), hub * .40 * np.sin(np.radians(k * 72 + 20))) for k in range(5)), Shape())
        s = s + sum((spread(plain_box((wide * .36, .02, .045), (x, r - .002, 0), material='TyreTread'), 18, 'x', a) for x, a in ((-wide * .27, 0), (wide * .27, 10))), Shape())
    return skin(s, 1.2)


def towable(name, forms, boxes, wheels, mass, radius, wide):
    """Saves a body with simple wheels. `wheels` has each one's name and place when it stands."""
    below, text = [], [f'[.]\nRigidBody.mass = {mass}\nVehicleOptimization.mainCollider = Model']
    spring = round(mass / len(wheels) * GRAVITY / SAG)
    damper = round(.55 * (spring * mass / len(wheels)) ** .5)
    tyres = {side: [wheel(radius, wide, lod).scale(side, 1, 1) for lod in range(3)] for side in (-1, 1)}
    for side in tyres:
        tyres[side][0] = bake(tyres[side][0], .3, ground=None)
    for place, at in wheels:
        top = np.add(at, (0, TRAVEL - SAG, 0))
        below.append(node(f'Spring{place}', position=tuple(map(float, top))))
        for i, s in enumerate(tyres[1 if at[0] > 0 else -1]):
            below.append(node(f'Tyre{place}' + (f'_LOD{i}' if i else ''), s, position=tuple(map(float, at))))
        text.append(f'[Spring{place}]\nWheelCollider.Radius = {radius}\nWheelCollider.SuspensionDistance = {TRAVEL}\nWheelCollider.Spring = {spring}\nWheelCollider.Damper = {damper}\nBasicWheelControl.wheelModel = Tyre{place}')
    baked = [bake(forms[0], 1.2), bake(forms[1], 1.2), *forms[2:]]
    save(f'Towables/{name}', levels('Model', baked, [block(f'{i}', size, at) for i, (size, at) in enumerate(boxes)]) + below, '\n\n'.join(text))
    size = np.ptp(forms[0].p, axis=0)
    print(f'Towables/{name}: {" ".join(str(s.triangles) for s in forms)}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m')


def trailer():
    """Two axles, boarded sides, and a drawbar that rests on its own small wheel."""
    w, long, deck = .95, 1.75, .66
    s = sum((bar([(x, deck - .09, -long), (x, deck - .09, long)], .07, .12, material='PropDark') for x in (-.62, .62)), Shape())
    s = s + sum((bar([(-w, deck - .06, z), (w, deck - .06, z)], .06, .08, material='PropDark') for z in np.linspace(-long + .04, long - .04, 6)), Shape())
    s = s + sum((plank((.155, .03, 2 * long), (x, deck, 0), 'PropPaleWood') for x in np.linspace(-w + .09, w - .09, 12)), Shape())
    mid = skin(plain_box((2 * w, .12, 2 * long), (0, deck - .04, 0), material='PropPaleWood'))
    for x in (-w, w):
        for k in range(3):
            s = s + plank((.022, .115, 2 * long), (x, deck + .09 + k * .135, 0), 'PropPaleWood')
        for z in np.linspace(-long + .05, long - .05, 5):
            s = s + box((.04, .46, .05), (x * 1.03, deck + .18, z), 'PropSteel')
        mid = mid + skin(plain_box((.03, .40, 2 * long), (x, deck + .22, 0), material='PropPaleWood'))
    for z in (-long, long):
        for k in range(3):
            s = s + plank((2 * w, .115, .022), (0, deck + .09 + k * .135, z), 'PropPaleWood')
        mid = mid + skin(plain_box((2 * w, .40, .03), (0, deck + .22, z), material='PropPaleWood'))
    # Drawbar with its eye, chains, and the jockey wheel.
    eye = (0, .46, long + 1.35)
    frame = sum((bar([(x, deck - .10, long - .3), (0, eye[1], eye[2] - .18)], .07, .10, material='PropDark') for x in (-.62, .62)), Shape())
    s = s + frame + bar([(0, eye[1], eye[2] - .30), (0, eye[1], eye[2])], .09, .10, material='PropSteel')
    s = s + lathe([(.05, -.022), (.085, -.022), (.085, .022), (.05, .022), (.05, -.022)], 16, 'y', material='PropSteel').solid().move(eye[0], eye[1], eye[2] + .06)
    s = s + rod((.13, .16, long + .80), (.13, .92, long + .80), .026, 8, material='PropSteel') + lathe([(0, -.03), (.10, -.03), (.10, .03), (0, .03)], 14, 'x', material='TyreTread', crease=40).solid().move(.13, .105, long + .80) + tube([(.13, .92, long + .80), (.13, .97, long + .80), (.25, .97, long + .80), (.25, 1.04, long + .80)], .010, 5, material='PropSteel')
    # Mudguards, lamps, and what somebody left on it.
    for x in (-1, 1):
        s = s + bar([(x * 1.10, .50, 1.02), (x * 1.10, .80, .82), (x * 1.10, .83, 0), (x * 1.10, .80, -.82), (x * 1.10, .50, -1.02)], .24, .018, (1, 0, 0), material='PropSteel')
        s = s + box((.16, .10, .03), (x * .78, deck - .10, -long - .03), 'PropRed') + box((.10, .03, .02), (x * .78, deck - .02, -long - .03), 'PropWhite')
    load = sum((lathe([(0, 0), (.14, 0), (.14, 2.9), (0, 2.9)], 10, 'z', material='PropDarkWood').solid().move(x, y, -1.45) for x, y in ((-.55, deck + .16), (-.25, deck + .16), (.06, deck + .16), (-.40, deck + .41), (-.10, deck + .41))), Shape())
    s = s + skin(load, 1.4) + props.round_([(.28, 0), (.29, .3), (.28, .86), (0, .86)], 16, material='PropBlue').move(.58, deck + .02, .9)
    mid = mid + frame + skin(load.make('PropDarkWood'), 1.4)
    far = skin(plain_box((2 * w, .55, 2 * long), (0, deck + .18, 0), material='PropPaleWood'))
    boxes = [((2 * w + .06, .14, 2 * long), (0, deck - .05, 0)), ((.06, .42, 2 * long), (-w, deck + .22, 0)), ((.06, .42, 2 * long), (w, deck + .22, 0)), ((2 * w, .50, .06), (0, deck + .22, long)), ((2 * w, .50, .06), (0, deck + .22, -long)), ((1.3, .46, 2.9), (-.25, deck + .26, 0)), ((.12, .12, 1.3), (0, .50, long + .75))]
    wheels = [('FL', (-1.10, .36, .42)), ('FR', (1.10, .36, .42)), ('RL', (-1.10, .36, -.42)), ('RR', (1.10, .36, -.42))]
    towable('Trailer', [s, mid, far], boxes, wheels, 950, .36, .21)


def dead(name, model, radius, mass, paint):
    """An old vehicle that was left where it stopped: dull paint, dark panes, no driver."""
    parts = [f'Vehicles/{model}'] + [f'Vehicles/{model}/{kind}0' for kind in ('Hoods', 'Beds', 'Tailgates', 'Front', 'Rear', 'Fascia', 'Headlights', 'Taillights')]
    read = [glb.read(os.path.join(CONTENT, part + '.glb')) for part in parts if os.path.exists(os.path.join(CONTENT, part + '.glb'))]
    forms = []
    for lod in ('', '_LOD1', '_LOD2'):
        s = Shape()
        for doc, blob in read:
            meshes = {n['name']: n['mesh'] for n in doc['nodes'] if 'mesh' in n and not n['name'].startswith(('Hull_', 'Box_', 'Solid_'))}
            for part, mesh in meshes.items():
                if part.endswith(('_LOD1', '_LOD2')) or part in ('SteeringWheel', 'Tach', 'Needle', 'ShiftLight'):
                    continue
                for p in doc['meshes'][meshes.get(part + lod, mesh)]['primitives']:
                    kind = doc['materials'][p['material']]['name']
                    low = kind.lower()
                    made = 'PropGlass' if 'glass' in low else paint if kind == 'Paintable' else 'PropSteel' if 'chr' in low else 'PropRed' if 'red' in low else 'PropWhite' if 'light' in low else 'PropDark'
                    s = s + Shape(glb.values(doc, blob, p['attributes']['POSITION']).astype(float), glb.values(doc, blob, p['indices']).reshape(-1, 3), made, crease=35)
        if not lod:
            s = lighter(seen(s), .014, .06, .03, rest=.6)
        forms.append(skin(s, 2.2))
    doc = read[0][0]
    nodes = {n['name']: n.get('translation', (0, 0, 0)) for n in doc['nodes'] if n.get('name', '').startswith('Wheel')}
    wheels = [(k[5:], (v[0], radius, v[2])) for k, v in nodes.items() if k in ('WheelFL', 'WheelFR', 'WheelRL', 'WheelRR')]
    low, high = forms[0].p.min(0), forms[0].p.max(0)
    long, middle = high[2] - low[2], (high[2] + low[2]) / 2
    boxes = [((high[0] * 1.8, .50, long), (0, .80, middle)), ((high[0] * 1.6, .55, long * .34), (0, high[1] - .32, middle + long * .04))]
    towable(name, forms, boxes, wheels, mass, radius, .24)


MADE = {'Trailer': trailer, 'Pickup': lambda: dead('Pickup', 11, .40, 1500, 'PropBlue'), 'Runabout': lambda: dead('Runabout', 0, .34, 950, 'PropRed')}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else MADE:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        MADE[name]()
