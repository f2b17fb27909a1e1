"""What makes a show ground a fair: a great wheel, strings of bulbs, a picture wall, tyre walls, heaps of earth, and lines on tarmac.

    blender -b --factory-startup -P art/props/fair.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from props import Prop, Shape, TAU, bar, box, grid, lathe, plain_box, rod, skin, sign, tube
from people import dyed
from shape import unit
from stadium import banner, towards
import glb
import shape

# Dim enough to show their colour, and yet brighter by night than all around them.
BULBS = {'FairGold': (.62, .36, .10), 'FairRed': (.62, .05, .03)}
for name, glow in BULBS.items():
    shape.MATERIALS[name] = glb.material(name, (*glow, 1), 0, .3, glow)


# A shadow is drawn anew for each material in each of the sun's pictures: thin things go without.
SHADELESS = '[Model]\nMeshRenderer.CastShadows = false'


def shadeless(prop):
    prop.text = f'{prop.text}\n\n{SHADELESS}' if prop.text else SHADELESS
    return prop


def bulb(at, size, material='FairGold'):
    return lathe([(0, -size), (size * .8, -size * .5), (size * .8, size * .4), (0, size)], 5, 'y', material=material, crease=180).move(*at)


def wheel():
    """Stands along x: sixteen cabins round a hub 18 m above the ground."""
    hub, radius, cabins = 18.0, 14.6, 16
    rim = [(radius * math.sin(a), radius * math.cos(a)) for a in np.linspace(0, TAU, 33)[:-1]]

    def turning(fine):
        s = Shape()
        step = 1 if fine else 2
        for z in (-1.05, 1.05):
            for k in range(0, 32, step):
                (x0, y0), (x1, y1) = rim[k], rim[(k + step) % 32]
                s = s + bar([(x0, hub + y0, z), (x1, hub + y1, z)], .16, .22, material='CanvasWhite')
                # Lit in stripes of colour, as seen from the whole ground.
                s = s + bulb((x0 * 1.012, hub + y0 * 1.012, z * 1.14), .25 if fine else .32, ('FairGold', 'FairRed')[k // 2 % 2])
            for k in range(0, 32, 2 * step):
                x, y = rim[k]
                s = s + rod((0, hub, z * 1.3), (x, hub + y, z), .055, 3, material='CanvasWhite')
                if fine:
                    for part in (.38, .62, .82):
                        s = s + bulb((x * part, hub + y * part, z * 1.18), .11, 'FairGold')
        for k in range(cabins):
            x, y = rim[2 * k]
            colour = ('CanvasRed', 'CanvasYellow', 'CanvasBlue', 'CanvasWhite')[k % 4]
            body = skin(lathe([(0, -1.9), (.75, -1.9), (1.02, -1.45), (1.02, -.95)], 8 if fine else 5, 'y', material=colour))
            roof = skin(lathe([(1.15, -.05), (.1, .35), (0, .35)], 8 if fine else 5, 'y', material=colour))
            s = s + (body + body.flip() + roof + roof.flip()).move(x, hub + y, 0)
            if fine:
                s = s + rod((x, hub + y, -1.1), (x, hub + y, 1.1), .05, 4, material='CanvasWhite') + sum((rod((x + a, hub + y - 1, b), (x + a, hub + y, b), .03, 3, material='CanvasWhite') for a in (-.7, .7) for b in (-.6, .6)), Shape())
        return s

    legs = skin(lathe([(.75, -1.9), (.75, 1.9), (0, 1.9)], 12, 'z', material='CanvasYellow').move(0, hub, 0)) + skin(lathe([(0, -1.9), (.75, -1.9)], 12, 'z', material='CanvasYellow').move(0, hub, 0))
    for z in (-1, 1):
        for x in (-1, 1):
            legs = legs + skin(bar([(x * 7.5, -.3, z * 4.2), (0, hub, z * 1.7)], .42, .42, material='CanvasWhite'))
        legs = legs + skin(bar([(-3.9, hub * .47, z * 3.1), (3.9, hub * .47, z * 3.1)], .25, .25, material='CanvasWhite'))
    legs = legs + box((9, .9, 7), (0, .2, 0), 'CanvasBlue') + banner(5, 8.6, .8, (0, .25, -3.54)) + banner(5, 8.6, .8, (0, 0, 0)).turn('y', 180).move(0, .25, 3.54)
    feet = [((1, 7, 1), (x * 6.2, 3, z * 3.8)) for x in (-1, 1) for z in (-1, 1)]
    return shadeless(Prop(dyed(turning(True) + legs), dyed(turning(False) + legs), None, [((9, 1.3, 7), (0, .1, 0)), *feet], reach=0, **props.night_lamp((0, 5, -5.5), 34)))


def garland():
    """A wire with bulbs between two poles 14 m apart, across a way."""
    x = np.linspace(-7, 7, 15)
    y = 5.3 - 1.0 * (1 - (x / 7) ** 2)
    wire = tube(np.column_stack([x, y, 0 * x])[::2], .018, 3, False, material='PropSteel', crease=180).paint(free=0)      # widened from afar, as power lines are
    s = wire + sum((skin(rod((a, 0, 0), (a, 5.4, 0), .05, 5, material='PropSteel')) for a in (-7, 7)), Shape())
    bulbs = sum((bulb((a, b - .13, 0), .065) for k, (a, b) in enumerate(zip(x[1:-1], y[1:-1]))), Shape())
    simple = wire + sum((skin(rod((a, 0, 0), (a, 5.4, 0), .05, 3, material='PropSteel')) for a in (-7, 7)), Shape())
    dots = sum((lathe([(0, -.075), (.07, 0), (0, .075)], 3, 'y', material='FairGold', crease=180).move(a, b - .13, 0) for a, b in zip(x[1:-1], y[1:-1])), Shape())
    lamp = props.night_lamp((0, 0, 0), 7)
    lamps = [glb.Node(f'Bulb{k}', position=(a, b - .13, 0), children=lamp['children']) for k, (a, b) in enumerate(zip(x[1:-1], y[1:-1]))]
    text = '\n\n'.join(lamp['text'].replace('[Lamp]', f'[Bulb{k}/Lamp]').replace('0.7', '0.2') for k in range(len(lamps)))
    return shadeless(Prop(s + bulbs, simple + dots, None, [((.14, 5, .14), (a, 2.5, 0)) for a in (-7, 7)], reach=0, children=lamps, text=text))


def screen():
    """Shows those far away what happens; its picture looks to -z."""
    wide, tall, low = 12.8, 7.2, 4.2
    face = Shape([(-wide / 2, 0, 0), (-wide / 2, tall, 0), (wide / 2, tall, 0), (wide / 2, 0, 0)], [(0, 1, 2), (0, 2, 3)], 'PropPicture', [(0, 1), (0, 0), (1, 0), (1, 1)])
    s = towards(face, (0, 0, -1)).move(0, low, -.36) + box((wide + .5, tall + .5, .6), (0, low + tall / 2, 0), 'PropDark') + banner(5, 8.0, .9, (0, low + tall + .85, -.2), True) + skin(plain_box((8.2, 1.1, .2), (0, low + tall + .85, -.05), material='PropDark'))
    for x in (-4.6, 4.6):
        s = s + skin(plain_box((.5, low + tall, .5), (x, (low + tall) / 2, .55), material='PropSteel')) + skin(bar([(x, -.2, 4.2), (x, low + tall * .6, .7)], .3, .3, material='PropSteel')) + box((1.3, .8, 5.2), (x, .2, 2.2), 'PropConcrete')
    return Prop(s, s, None, [((1.3, 9, 5), (x, 4, 2.2)) for x in (-4.6, 4.6)], reach=0)


def tyre_wall():
    """Six metres of old tyres, three high and painted in turn, to catch who comes off the track."""
    near, mid, r = Shape(), Shape(), .375
    # From some way off a tyre is one straight band whose light still tells that it is round, darkest where it lies on the next.
    band = lathe([(r, 0), (r, .25)], 6, 'y')
    band.n = unit(band.p * (1, 0, 1) / r + np.outer(band.p[:, 1] / .25 - .5, (0, 1.9, 0)))
    band = band.paint(sky=lambda p: np.where(p[:, 1] > .1, 1, .38))
    for k in range(8):
        x = (k - 3.5) * .75
        for row in range(3):
            colour = ('PropWhite', 'PropRed')[(k // 2 + row) % 2]
            # Only the tread is painted: the black sides between show that these are tyres.
            tyre = lathe([(r * .84, 0), (r, .05)], 12, 'y', material='TyreTread', crease=60) + lathe([(r, .05), (r * 1.015, .125), (r, .20)], 12, 'y', material=colour, crease=60)
            tyre = tyre + lathe([(r, .20), (r * .84, .25), (r * .55, .235)], 12, 'y', material='TyreTread', crease=60)
            near = near + tyre.move(x + props.rng.normal(0, .012), row * .25, props.rng.normal(0, .025))
            mid = mid + band.make(colour).move(x, row * .25, 0)
        top = lathe([(r * .82, .75), (r * .5, .75), (r * .45, .6), (0, .6)], 10, 'y', material='TyreTread').move(x, 0, 0)
        near, mid = near + top, mid + lathe([(r, .75), (0, .75)], 6, 'y', material='TyreTread').move(x, 0, 0)
    last = sum((plain_box((3, .74, .7), (x, .37, 0), material=colour) for x, colour in ((-1.5, 'PropRed'), (1.5, 'PropWhite'))), Shape())
    # Nobody sees what stands on the ground or against the next one.
    q = last.p[last.f]
    last.f, last.m, last.k = (v[(np.ptp(q[..., 0], axis=1) > 1) & (q[..., 1].max(1) > .1)] for v in (last.f, last.m, last.k))
    return Prop(dyed(near), dyed(mid), dyed(last), [((6, .8, .74), (0, .35, 0))], reach=0, text='[.]\nCushion = true')


def heap(seed, wide, high):
    """Earth from a tipper: steep, lumpy, with a foot of clods."""
    rng = np.random.default_rng(seed)
    a = np.linspace(0, TAU, 23)
    waves = sum(rng.uniform(.03, .10) * np.cos(k * a + rng.uniform(0, 6)) for k in (2, 3, 5, 7))
    rings = []
    for part, tall in ((1.0, -.12), (.93, .05), (.78, .30), (.58, .62), (.36, .88), (.16, .99)):
        bump = 1 + waves + (rng.normal(0, .035, 23) if part < 1 else 0)
        bump[-1] = bump[0]
        rings.append([(wide * part * b * math.cos(t), high * tall * (1 + .5 * (b - 1)), wide * .8 * part * b * math.sin(t)) for t, b in zip(a, bump)])
    rings.append([(0, high, 0)] * 23)
    s = skin(towards(grid(rings, material='PropClay', crease=50), (0, 1, 0)), 3.2)
    outline = np.array([[p for p in ring[:-1:3]] for ring in rings[1:5]]).reshape(-1, 3)
    return Prop(s, s, None, hulls=[Shape(outline)], reach=0)


def lines():
    """Old paint on 24 m of tarmac: what is left of an edge on both sides, and of the dashes between two lanes. Runs along z."""
    s = Shape()
    for x, pieces in ((-4.4, ((-12, -7.1), (-6.4, -5.9), (-4.6, 2.3), (3.7, 8.2), (8.6, 11.1))), (4.4, ((-11.2, -4.4), (-3.1, -2.2), (-1.0, 5.2), (5.5, 6.4), (7.8, 12))), (0, ((-10.4, -7.8), (-4.3, -2.4), (-2.2, -1.6), (1.6, 3.9), (7.7, 10.4)))):
        for a, b in pieces:
            y = .06 if x == 0 else .012
            s = s + Shape([(x - .06, y, a), (x - .06, y, b), (x + .06, y, b), (x + .06, y, a)], [(0, 1, 2), (0, 2, 3)], 'PropConcrete')
    return shadeless(Prop(skin(s), skin(s), skin(s), reach=0))


def start_lines():
    """A chequered band across two lanes, and a box for each to wait in. Runs along z."""
    s = Shape()
    for row in range(2):
        for k in range(18):
            s = s + plain_box((.49, .02, .49), ((k - 8.5) * .49, .03, (row - .5) * .49), material='PropWhite' if (k + row) % 2 else 'PropDark')
    for x in (-2.2, 2.2):
        s = s + sum((plain_box((.14, .02, 6), (x + a, .03, -4.2), material='PropYellow') for a in (-1.6, 1.6)), Shape()) + plain_box((3.34, .02, .14), (x, .03, -7.2), material='PropYellow')
    return shadeless(Prop(skin(s), skin(s), skin(s), reach=0))


def country_gate():
    """A gate 11 m wide with a board over it, which is read from both sides."""
    half, s = 6.3, Shape()
    for x in (-1, 1):
        s = s + skin(plain_box((.62, 6.6, .62), (x * half, 3.3, 0), material='PropYellow'), 2) + skin(plain_box((1.3, .5, 1.3), (x * half, .25, 0), material='PropDark'))
        # Arrows on the posts, one above the other, lead the eye in.
        s = s + sum((skin(plain_box((.64, .3, .64), (x * half, 1.3 + 1.1 * k, 0), material='PropDark')) for k in range(4)), Shape())
    s = s + skin(plain_box((2 * half + 1.6, 1.9, .3), (0, 5.6, 0), material='PropDark')) + sum((skin(plain_box((2 * half + 1.6, .14, .36), (0, y, 0), material='PropYellow')) for y in (4.62, 6.58)), Shape())
    words = 'WorldText.Height = 0.65\nWorldText.MinSize = 0\nWorldText.MaxDistance = 90\nSignText.text = ToTheCountry'
    faces = [glb.Node('Front', position=(0, 5.6, -.2)), glb.Node('Back', position=(0, 5.6, .2), rotation=(0, 1, 0, 0))]
    return Prop(dyed(s), dyed(s), dyed(s), [((.7, 6.6, .7), (x * half, 3.3, 0)) for x in (-1, 1)], reach=0, children=faces, text=f'[Front]\n{words}\n\n[Back]\n{words}')


THINGS = {
    'CountryGate': country_gate, 'GreatWheel': wheel, 'Garland': garland, 'ShowScreen': screen, 'TyreWall': tyre_wall, 'EarthHeap': lambda: heap(8, 6.4, 2.9),
    'LaneLines': lines, 'StartLines': start_lines,
}

if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS
    for name in chosen:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
