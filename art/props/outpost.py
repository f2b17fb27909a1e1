"""Larger things people built or left outdoors: a cabin, power poles, a billboard, wrecks, and what stands about a workshop.

    blender -b --factory-startup -P art/props/outpost.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'nature')]
import props
from props import Prop, Shape, TAU, ball, bar, box, breaks, lathe, loft, loose, plain_box, plank, pole, rod, round_, sign, skin, topples, tube
import glb
from lighter import lighter, seen
from people import dyed
from plants import Plant
from shape import fan, hull, save, levels, shade

CONTENT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content')
# Where wires hang on a power pole, aside and up; `levels/wires.py` hangs them.
WIRES = ((-.95, 8.72), (0, 9.20), (.95, 8.72))


def power_pole():
    s = pole((0, -.8, 0), (0, 9.0, 0), .14, 8) + plank((2.2, .13, .11), (0, 8.45, -.14), 'PropDarkWood')
    for x in (-1, 1):
        s = s + rod((x * .75, 8.42, -.14), (0, 7.75, -.12), .018, 4, material='PropSteel')
    for x, y in WIRES:
        s = s + round_([(.035, 0), (.06, .04), (.035, .08), (.06, .12), (.03, .18), (0, .19)], 7, material='PropGreen').move(x, y - .20, -.14 if x else 0)
    s = s + round_([(.23, 0), (.25, .06), (.25, .78), (.20, .86), (0, .88)], 10, material='PropSteel').move(.42, 7.0, .05)
    mid = pole((0, -.8, 0), (0, 9.0, 0), .14, 4) + plank((2.2, .13, .11), (0, 8.45, -.14), 'PropDarkWood')
    return Prop(s, mid, pole((0, -.3, 0), (0, 9.0, 0), .14, 3), [((.28, 9.8, .28), (0, 4.1, 0))], reach=.5)


def billboard():
    s = sum((pole((x, -.7, .12), (x, 5.4, .12), .11, 7) + pole((x, -.5, 1.7), (x, 3.7, .2), .07, 5) for x in (-2.1, 0, 2.1)), Shape())
    for k in range(8):
        s = s + plank((5.3, .44, .04), (0, 2.1 + k * .46, -.02))
    s = s + sign('poster', 4.9, 3.4, (0, 3.72, -.06)) + plank((5.5, .06, .5), (0, 1.78, -.3), 'PropDarkWood')
    mid = sign('poster', 5.0, 3.6, (0, 3.7, -.06)) + skin(plain_box((5.3, 3.7, .08), (0, 3.7, 0), material='PropBoards'), 1.2) + sum((pole((x, -.4, .12), (x, 5.4, .12), .11, 3) for x in (-2.1, 2.1)), Shape())
    return Prop(s, mid, None, [((5.3, 5.6, .4), (0, 2.7, .05))], reach=.8)


def cabin():
    """A log cabin with a porch to -z."""
    w, d, h, ridge = 6.4, 4.6, 2.5, 4.1
    s, r = box((w + .5, 1.9, d + .5), (0, -.82, 0), 'PropStones', metres=1.3), .13            # its foot reaches down a slope
    n = int(h / (r * 1.8))
    for k in range(n):
        y = .22 + k * r * 1.8
        for z in (-1, 1):
            if z < 0 and y < 2.2:                         # door and window
                for a, b in ((-w / 2 - .25, -2.2), (-1.1, .1), (1.1, w / 2 + .25)) if y > .95 else ((-w / 2 - .25, .1), (1.1, w / 2 + .25)):
                    s = s + pole((a, y, z * d / 2), (b, y, z * d / 2), r, 7)
            else:
                s = s + pole((-w / 2 - .25, y, z * d / 2), (w / 2 + .25, y, z * d / 2), r, 7)
        for x in (-1, 1) if k < n - 1 else ():            # the roof lies on those before the last
            s = s + pole((x * w / 2, y + r * .9, -d / 2 - .2), (x * w / 2, y + r * .9, d / 2 + .2), r, 7)
    top = .22 + n * r * 1.8 - r
    s = s + plank((1.0, 2.05, .06), (.6, 1.2, -d / 2), 'PropPaleWood') + box((1.1, 1.25, .03), (-1.65, 1.55, -d / 2 + .02), 'PropPane') + plank((1.2, .08, .12), (-1.65, .92, -d / 2 - .08), 'PropPaleWood') + plank((.06, 1.25, .06), (-1.65, 1.55, -d / 2 - .03), 'PropPaleWood') + plank((1.1, .06, .06), (-1.65, 1.55, -d / 2 - .03), 'PropPaleWood')
    for x in (-1, 1):                                     # gables and roof
        low = top - .25
        gable = loft([[(x * w / 2 + side, y, z) for y, z in ((low, -d / 2), (low, d / 2), (top, d / 2), (ridge, 0), (top, -d / 2))] for side in (-.05, .05)], material='PropBoards')
        s = s + skin(gable, 1.2, 1)
    slope = math.atan2(ridge - top, d / 2)
    roofs = Shape()
    for z, reach in ((-1, .4), (1, .5)):
        long = (d / 2 + reach) / math.cos(slope)
        roofs = roofs + skin(plain_box((w + 1.1, .07, long), material='PropSheetRed'), 2.4).turn('x', z * math.degrees(slope)).move(0, ridge + .05 - (ridge - top) * (d / 2 + reach) / d, z * (d / 2 + reach) / 2)
    # The porch has a flatter roof of its own, high enough to stand under.
    front, eaves, back = -d / 2 - 2.0, 2.02, ridge + .05 - (ridge - top) * (d / 2 + .3) / (d / 2)
    fall = math.atan2(back - eaves, 1.7)
    roofs = roofs + skin(plain_box((w + 1.1, .06, 1.7 / math.cos(fall)), material='PropSheetRed'), 2.4).turn('x', -math.degrees(fall)).move(0, (back + eaves) / 2, front + .85)
    s = s + roofs + plank((w + 1.1, .08, .25), (0, ridge + .07, 0), 'PropDarkWood')
    s = s + plank((w + .3, .10, 1.7), (0, .10, -d / 2 - .95)) + sum((pole((x, 0, -d / 2 - 1.65), (x, eaves + .03, -d / 2 - 1.65), .07, 6) for x in (-w / 2, -.4, w / 2)), Shape())
    s = s + box((.8, 4.9, .7), (w / 2 + .42, 2.3, .6), 'PropStones', .03, metres=1.3)
    # A lantern hangs from the porch's roof.
    lamp = 0, 1.92, -d / 2 - .9
    s = s + box((.12, .18, .12), lamp, 'PropPane') + sum((plank((.17, .03, .17), (0, lamp[1] + y, lamp[2]), 'PropDarkWood') for y in (-.10, .10)), Shape()) + plank((.02, .14, .02), (0, 2.09, lamp[2]), 'PropDarkWood')
    mid = skin(plain_box((w, top, d), (0, top / 2, 0), material='PropDarkWood'), 1.0) + roofs + box((.8, 4.9, .7), (w / 2 + .42, 2.3, .6), 'PropStones') + plain_box((1.1, 1.25, .03), (-1.65, 1.55, -d / 2 - .02), material='PropPane') + plain_box((1.0, 2.05, .04), (.6, 1.2, -d / 2 - .02), material='PropPaleWood')
    return Prop(s, mid, None, [((w + .5, top + .2, d + .4), (0, top / 2, 0)), ((w + .3, .15, 1.7), (0, .08, -d / 2 - .95)), ((.9, 4.9, .8), (w / 2 + .42, 2.3, .6)), ((w + 1, .8, d), (0, top + .4, 0))], reach=1.5, **props.night_lamp(lamp, 9))


def log_pile():
    """Felled trunks between stakes, ready to be fetched."""
    s, mid, r = Shape(), Shape(), .21
    rng = props.rng
    for row, count in enumerate((6, 5, 4, 3)):
        for k in range(count):
            x, y = (k - (count - 1) / 2) * r * 2.05, r + row * r * 1.78
            size, off = r * rng.uniform(.82, 1.0), rng.uniform(-.2, .2)
            s = s + pole((x, y, -2.2 + off), (x, y, 2.2 + off), size, 8, 'PropDarkWood')
            for z in (-2.2, 2.2):
                lid = lathe([(size * .93, 0), (0, 0)], 8, 'z', material='PropPaleWood')
                s = s + skin(lid if z > 0 else lid.turn('y', 180), .8).solid().move(x, y, z + off + (.004 if z > 0 else -.004))
    for x in (-1, 1):
        for z in (-1.3, 1.3):
            s = s + pole((x * r * 6.6, -.4, z), (x * r * 6.2, 1.7, z), .05, 5)
    mid = skin(loft([[(-r * 6.2, 0, z), (r * 6.2, 0, z), (r * 3.2, r * 7.2, z), (-r * 3.2, r * 7.2, z)] for z in (-2.2, 2.2)], material='PropDarkWood'), .8, 2)
    return Prop(s, mid, None, hulls=[loft([[(-r * 6.4, 0, z), (r * 6.4, 0, z), (r * 3.3, r * 7.3, z), (-r * 3.3, r * 7.3, z)] for z in (-2.2, 2.2)])], reach=.8)


def outwards(s):
    """A surface whose faces look away from the middle."""
    f = s.p[s.f]
    inside = np.einsum('ij,ij->i', np.cross(f[:, 1] - f[:, 0], f[:, 2] - f[:, 0]), f.mean(1) - (0, .3, .2)).sum() < 0
    return s.flip() if inside else s


def tent():
    """A tunnel tent on three hoops; its cloth sags between them. The fly stands out on two poles before the door, which looks to -z."""
    hoops = ((-1.20, 1.06, 1.22), (.05, 1.12, 1.34), (1.18, .88, .98), (1.62, .50, .36))

    def arch(z, wide, tall, n, cut=0.0):
        return [(-wide * math.copysign(abs(math.cos(a)) ** .78, math.cos(a)), tall * math.sin(a) ** .86, z) for a in np.linspace(cut, math.pi - cut, n)]

    def between(first, last, n, steps):
        rows = []
        for t in np.linspace(0, 1, steps + 1):
            z, wide, tall = (np.array(first) * (1 - t) + np.array(last) * t)
            sag = math.sin(t * math.pi)
            rows.append(arch(z, wide * (1 - .05 * sag), tall * (1 - .045 * sag), n))
        return rows

    forms = []
    # The farther form throws the shadow: its cloth has to sag, too, or it would darken the near one's.
    for n, steps in ((17, 4), (7, 2)):
        body = Shape()
        for k in range(3):
            rows = between(hoops[k], hoops[k + 1], n, steps if k < 2 else max(1, steps - 2))
            skirt = 2 if n > 7 else 0
            body = body + outwards(props.grid([row[skirt:n - skirt] for row in rows], material='CanvasOrange', crease=60))
            if skirt:
                body = body + outwards(props.grid([row[:skirt + 1] for row in rows], material='CanvasGrey', crease=60)) + outwards(props.grid([row[n - skirt - 1:] for row in rows], material='CanvasGrey', crease=60))
        z, wide, tall = hoops[0]
        body = body + outwards(fan(arch(z + .02, wide * .99, tall * .99, n), (0, .5, z + .02), material='CanvasGrey')) + outwards(fan(arch(*hoops[3], n), (0, .1, 1.75), material='CanvasOrange'))
        # The door: dark inside, its cloth rolled up beside it.
        body = body + outwards(fan([(x * .58 + .08, y * .86 + .05, z - .015) for x, y, _ in arch(z, wide, tall, n)], (.08, .45, z - .015), material='PropDark'))
        fly = props.grid([arch(z + .01, wide * 1.02, tall * 1.02, n, .62), arch(z - .50, wide * 1.02, tall * 1.03, n, .66), arch(z - 1.02, wide * 1.05, tall * 1.08, n, .72)], material='CanvasGrey', crease=60)
        body = body + fly + fly.flip().move(0, -.008, 0)
        if n > 7:
            for hoop in hoops[:3]:
                body = body + tube(arch(hoop[0], hoop[1] * 1.012, hoop[2] * 1.012, n), .019, 4, False, material='PropDark')
            for side in (-1, 1):
                corner = np.array(arch(z - 1.02, wide * 1.05, tall * 1.08, n, .72)[0 if side < 0 else -1])
                body = body + rod((corner[0], -.06, corner[2]), corner + (0, .05, 0), .015, 5, material='PropSteel') + rod(corner, (corner[0] + side * .75, 0, corner[2] - .8), .005, 3, material='PropWhite')
                for h, out in ((hoops[1], .95), (hoops[2], .7)):
                    body = body + rod((side * h[1] * .93, h[2] * .6, h[0]), (side * (h[1] + out), 0, h[0] + .12), .005, 3, material='PropWhite') + rod((side * (h[1] + out - .02), -.05, h[0] + .1), (side * (h[1] + out + .03), .09, h[0] + .14), .012, 4, material='PropSteel')
            body = body + tube([(-.52, .12, z - .06), (-.55, .62, z - .07), (-.36, .98, z - .06)], .055, 7, True, material='CanvasYellow')
            body = body + plain_box((1.5, .02, .95), (0, .015, z - .5), material='CanvasBlue') + tube([(.22, .12, z - .62), (.72, .12, z - .50)], .11, 9, True, material='CanvasRed') + box((.34, .30, .24), (-.42, .17, z - .55), 'PropDark', .06)
        forms.append(dyed(body))
    return Prop(*forms, None, [((2.0, .9, 2.8), (0, .45, .2))], text=loose(9), reach=.8)


def sawn(r):
    """A trunk's end, looking along x: bark, pale wood, and the rings in it."""
    s, edges = Shape(), (1, .93, .70, .65, .43, .38, .13, 0)
    for k, (a, b) in enumerate(zip(edges, edges[1:])):
        s = s + lathe([(r * a, .012 * (1 - a)), (r * b, .012 * (1 - b))], 10, 'x', material=('PropBoards', 'SawnWood', 'SawnRing')[0 if k == 0 else 1 + (k + 1) % 2])
    return s if s.corners()[:, 0].mean() > 0 else s.flip()


def campfire():
    s, far, rng = Shape(), Shape(), props.rng
    for k in range(13):                                               # stones from the next brook, each of its own shape
        a, size = k * TAU / 13, rng.uniform(.085, .125)
        lumps = rng.normal(0, 1, (3, 3))
        stone = ball(size, 7, 4, material='StoneGrey', crease=50).map(lambda p: p * (1 + .16 * np.sin(p / size @ lumps + 2 * k).sum(1, keepdims=True) / 1.7) * (1.15, .82, .95))
        s = s + skin(stone, 1.1, offset=rng.random(2)).turn('y', rng.uniform(0, 360)).move(math.cos(a) * .52, .045, math.sin(a) * .52)
    for k in range(6):
        wood = Plant(k)
        wood.wood([(.34, .02, 0), (.13, .17, .01), (-.06, .34 + .02 * k, .02)], [.040, .037, .030], 6, 'bark', 1.5, .55)
        s = s + wood.shape.make('PropBark').turn('y', k * 60 + rng.uniform(-14, 14))
    for k in range(3):                                                # to sit on: sunk in by a third, so that they lie on uneven ground, too; sawn at both ends
        trunk, long = Plant(k + 3), (.82, .66, .74)[k]
        way = [(x, .05 + rng.uniform(-.008, .008), rng.uniform(-.02, .02)) for x in np.linspace(-long, long, 5)]
        thick = np.array([.188, .173, .168, .160, .148]) * rng.uniform(.96, 1.08, 5)
        trunk.wood(way, thick, 10, 'bark', 1.1, .95)
        log = trunk.shape.make('PropBark')
        for side, r in ((-1, thick[0]), (1, thick[-1])):
            end = sawn(r * 1.01)
            log = log + (end if side > 0 else end.turn('y', 180)).move(*way[0 if side < 0 else -1]).move(-side * .006)
        # The stub of a branch.
        stub = Plant(k)
        stub.wood([(.1, .15, .07), (.16, .27, .14)], [.035, .026], 5, 'bark', 1.5, .95)
        s = s + (log + stub.shape.make('PropBark')).move(0, 0, 1.5).turn('y', 60 + k * 105)
        # The farther form throws the shadow: without a log in it, the near one would seem to hover.
        far = far + rod((-long + .01, .05, 1.5), (long - .01, .05, 1.5), .142, 6, material='PropBark').turn('y', 60 + k * 105)
    # Ash, and what glows in it; coals that have broken along the grain.
    s = s + lathe([(.47, .012), (.30, .05), (0, .075)], 12, 'y', material='PropSteel').solid()
    coals = Shape()
    for k in range(40):
        a, r = k * 2.4, .36 * math.sqrt((k + .5) / 40)
        size = rng.uniform(.03, .075), rng.uniform(.025, .045), rng.uniform(.03, .05)
        coals = coals + plain_box(size, material='Embers' if k % 5 in (0, 2) else 'black1s').turn('z', rng.uniform(-30, 30)).turn('y', rng.uniform(0, 180)).move(math.cos(a) * r, .085 - r * .12 + rng.uniform(0, .02), math.sin(a) * r)
    coals = coals.paint(sky=1, dirt=0)
    fire = props.night_lamp((0, .55, 0), 12)
    fire['text'] = '[.]\nCampfire.Enabled = true\nGroundRest.size = 2.6 2.6\n\n' + fire['text']
    return Prop(dyed(s + coals), far + box((1.1, .12, 1.1), (0, .05, 0), 'StoneGrey') + plain_box((.5, .05, .5), (0, .12, 0), material='Embers').paint(sky=1, dirt=0), None, [((1.1, .16, 1.1), (0, .06, 0))], reach=.5, **fire)


def guard_rail():
    """Four metres of steel rail on posts, along x. It holds high trucks, too, whose bumpers are above it."""
    profile = [(.30, .045), (.36, .0), (.44, .045), (.52, .045), (.60, .0), (.66, .045)]
    rail = props.grid([[(x, y + .05, -z) for y, z in profile] for x in (-2, 2)], material='PropSteel', crease=20)
    s = skin(rail + rail.flip().move(0, 0, .006), 1.2) + sum((box((.10, 1.15, .14), (x, .15, .08), 'PropSteel') for x in (-1.5, .5)), Shape())
    return Prop(s, skin(plain_box((4, .38, .05), (0, .53, 0), material='PropSteel')) + sum((plain_box((.1, 1.0, .12), (x, .2, .08), material='PropSteel') for x in (-1.5, .5)), Shape()), None, [((4.0, 1.7, .3), (0, .85, .07))], reach=.5)


def wreck(model, tilt):
    """A vehicle's body without its finer details, rusted through and sunk into the ground."""
    doc, blob = glb.read(os.path.join(CONTENT, 'Vehicles', f'{model}.glb'))
    forms = []
    for name in ('Body', 'Body_LOD1'):
        s = Shape()
        mesh = next(n['mesh'] for n in doc['nodes'] if n['name'] == name)
        for p in doc['meshes'][mesh]['primitives']:
            kind = doc['materials'][p['material']]['name']
            if 'glass' in kind.lower():
                continue
            rust = 'PropRust' if kind == 'Paintable' or 'light' in kind or 'Chr' in kind or 'red' in kind else 'PropDark'
            part = Shape(glb.values(doc, blob, p['attributes']['POSITION']).astype(float), glb.values(doc, blob, p['indices']).reshape(-1, 3), rust, crease=35)
            s = s + part
        if name == 'Body':
            s = lighter(seen(s), .022, .10, .03, rest=.4)
        s = skin(s, 2.2).turn('x', tilt).turn('z', tilt * .7)
        low = np.percentile(s.p[:, 1], 4)
        forms.append(s.move(0, -low - .12, 0))
    size, middle = np.ptp(forms[0].p, axis=0), (forms[0].p.max(0) + forms[0].p.min(0)) / 2
    return Prop(*forms, None, [((size[0] * .92, size[1] * .55, size[2] * .95), (middle[0], size[1] * .2, middle[2])), ((size[0] * .8, size[1] * .4, size[2] * .4), (middle[0], size[1] * .62, middle[2]))], reach=1)


# ---- about a workshop --------------------------------------------------------------------------

def tool_chest():
    """Two steel cabinets on castors, one drawer pulled out, and what was used last on the mat on top."""
    def cabinet(w, h, d, y, drawers, out=None):
        s, deep = box((w, h, d), (0, y + h / 2, 0), 'PropRed', .012), d / 2
        inside = h - .05
        tall = inside / sum(drawers)
        at = y + .025
        for k, share in enumerate(drawers):
            high, far = share * tall, .20 if k == out else 0
            # Each front stands before a dark gap, below a bright grip along its whole width.
            s = s + plain_box((w - .05, high - .002, .004), (0, at + high / 2, -deep - .001), material='PropDark')
            s = s + box((w - .065, high - .014, .018), (0, at + high / 2, -deep - .008 - far), 'PropRed', .004)
            s = s + box((w - .09, .016, .022), (0, at + high - .020, -deep - .022 - far), 'Chromes01', .004)
            if far:
                s = s + plain_box((w - .10, high - .05, far), (0, at + high / 2 - .02, -deep - far / 2), material='PropSteel')
                s = s + sum((rod((x, at + high - .035, -deep - .03), (x + .02, at + high - .035, -deep - far + .03), .009, 5, material='Chromes01') for x in np.linspace(-w * .36, w * .36, 7)), Shape())
            at += high
        return s
    low, top = cabinet(.86, .74, .50, .15, (3, 2, 2, 1.4, 1.4), 3), cabinet(.74, .42, .42, .91, (1.6, 1.2, 1))
    s = low + top + plain_box((.80, .012, .44), (0, .897, 0), material='PropDark') + plain_box((.68, .010, .36), (0, 1.335, 0), material='PropDark')
    s = s + tube([(.44, .42, -.17), (.50, .45, -.17), (.50, .45, .17), (.44, .42, .17)], .013, 6, material='Chromes01')
    s = s + sum((lathe([(0, -.024), (.058, -.024), (.064, -.012), (.064, .012), (.058, .024), (0, .024)], 12, 'x', material='PropDark').move(x, .064, z) + plain_box((.07, .05, .07), (x, .135, z), material='PropSteel') for x in (-.33, .33) for z in (-.18, .18)), Shape())
    rag = box((.22, .035, .16), (0, 0, 0), 'PropBlue', .015).turn('y', 24).move(.20, 1.355, .03)
    can = lathe([(.032, 0), (.032, .15), (.014, .17), (.014, .19), (0, .19)], 10, 'y', material='PropYellow').move(-.27, 1.34, .06)
    spanner = rod((-.12, 1.348, -.10), (.10, 1.348, -.05), .010, 5, material='Chromes01') + box((.05, .014, .04), (.12, 1.348, -.045), 'Chromes01', .004)
    mid = plain_box((.86, .74, .50), (0, .52, 0), material='PropRed') + plain_box((.74, .42, .42), (0, 1.12, 0), material='PropRed')
    for w, y, z, n, step in ((.80, .25, -.255, 5, .145), (.68, .98, -.215, 3, .135)):
        mid = mid + sum((plain_box((w, .03, .012), (0, y + k * step, z), material=m) for k in range(n) for m in ('Chromes01',)), Shape()) + sum((plain_box((w, .012, .010), (0, y + k * step + .022, z), material='PropDark') for k in range(n)), Shape())
    mid = mid + plain_box((.74, .10, .40), (0, .07, 0), material='PropDark')
    return Prop(dyed(s + rag + can + spanner), dyed(mid), None, [((.84, 1.32, .5), (0, .67, 0))], text=loose(80))


def engine_hoist():
    s = bar([(-.45, .12, -.9), (-.38, .12, .7)], .08, .08, material='PropRed') + bar([(.45, .12, -.9), (.38, .12, .7)], .08, .08, material='PropRed') + bar([(-.40, .13, .62), (.40, .13, .62)], .08, .08, material='PropRed')
    s = s + bar([(0, .12, .62), (0, 1.75, .52)], .09, .09, (0, 0, 1), material='PropRed') + bar([(0, 1.72, .60), (0, 2.05, -.75)], .08, .08, material='PropRed') + rod((0, .55, .55), (0, 1.80, .05), .04, 8, material='PropSteel')
    s = s + rod((0, 2.03, -.70), (0, 1.45, -.70), .012, 4, material='PropSteel')
    engine = box((.42, .36, .58), (0, 1.02, -.70), 'PropSteel', .03) + sum((box((.20, .14, .56), (0, 0, 0), 'PropDark', .03).turn('z', a).move(x, 1.25, -.70) for x, a in ((-.15, 28), (.15, -28))), Shape()) + lathe([(0, -.03), (.13, -.03), (.13, .03), (0, .03)], 12, 'z', material='PropSteel').move(0, 1.0, -1.03) + round_([(.10, 0), (.10, .07), (0, .08)], 10, material='PropBlue').move(0, 1.38, -.72)
    s = skin(s + engine) + sum((lathe([(0, -.02), (.055, -.02), (.055, .02), (0, .02)], 8, 'x', material='PropDark').move(x, .055, z) for x, z in ((-.45, -.85), (.45, -.85), (-.38, .66), (.38, .66))), Shape())
    return Prop(s, box((.42, .5, .58), (0, 1.1, -.70), 'PropSteel') + rod((0, .1, .6), (0, 1.8, .5), .05, 4, material='PropRed') + rod((0, 1.75, .6), (0, 2.05, -.75), .05, 4, material='PropRed'), None, [((.95, .2, 1.7), (0, .1, -.1)), ((.2, 2.0, .3), (0, 1.0, .55)), ((.45, .6, .6), (0, 1.1, -.7))], reach=.6)


def wheel_lift():
    """Two posts with arms, as they stand outdoors."""
    s = Shape()
    for x in (-1, 1):
        post = box((.34, 2.9, .28), (0, 1.45, 0), 'PropBlue', .02) + box((.60, .03, .80), (0, .015, 0), 'PropSteel') + box((.38, .5, .10), (-x * .02, .42, -.17), 'PropYellow', .01)
        arms = bar([(-x * .16, .22, 0), (-x * 1.0, .20, .75)], .10, .07, material='PropDark') + bar([(-x * .16, .22, 0), (-x * 1.0, .20, -.75)], .10, .07, material='PropDark')
        pads = sum((round_([(.08, 0), (.08, .05), (0, .05)], 10, material='PropDark').move(-x * 1.0, .22, z) for z in (-.75, .75)), Shape())
        s = s + (post + arms + pads).move(x * 1.75, 0, 0)
    s = s + box((3.6, .10, .16), (0, 2.95, 0), 'PropBlue')
    return Prop(skin(s), None, None, [((.4, 3.0, .4), (x * 1.75, 1.5, 0)) for x in (-1, 1)], reach=.8)


def lift_plate():
    """Raises one wheel: its tread lies at 0, and the ram it rides on is sunk in the ground."""
    w, d, t = .66, .74, .05
    s = box((w, t, d), (0, -t / 2 + .004, 0), 'PropSteel', .008)
    s = s + sum((box((.052, .005, .012), (0, 0, 0), 'PropSteel').turn('y', 45 if (i + j) % 2 else -45).move(-.21 + .07 * i, .006, -.245 + .07 * j) for i in range(7) for j in range(8)), Shape())
    for side in (-1, 1):
        s = s + sum((box((.04, .007, d / 9), (side * (w / 2 - .03), .007, -d / 2 + (k + .5) * d / 9), 'PropDark' if k % 2 else 'PropYellow') for k in range(9)), Shape())
        s = s + sum((box(((w - .1) / 7, .007, .04), (-(w - .1) / 2 + (k + .5) * (w - .1) / 7, .007, side * (d / 2 - .03)), 'PropYellow' if k % 2 else 'PropDark') for k in range(7)), Shape())
        s = s + box((.05, .05, d - .08), (side * .18, -t - .02, 0), 'PropDark')
    ram = round_([(.055, -1.1), (.055, -t), (0, -t)], 16, material='PropSteel') + round_([(.11, -t - .05), (.11, -t), (0, -t)], 16, material='PropYellow')
    return Prop(skin(s) + ram, None, None, [((w, .16, d), (0, -.08, 0))], reach=0)


def washer():
    """A pressure washer: a motor and its pump in a frame of tubes on two wheels, the hose on its drum, the lance in its clip."""
    wheel = lathe([(0, -.030), (.075, -.034), (.080, -.040), (.145, -.040), (.158, -.022), (.158, .022), (.145, .040), (.080, .040), (.075, .034), (0, .030)], 18, 'x', material='PropDark', crease=35)
    hub = lathe([(0, -.046), (.050, -.044), (.066, -.036), (.066, .036), (.050, .044), (0, .046)], 12, 'x', material='PropYellow')
    s = sum(((wheel + hub).move(x, .158, .16) for x in (-.33, .33)), Shape()) + rod((-.33, .158, .16), (.33, .158, .16), .012, 6, material='PropSteel')
    for x in (-.24, .24):
        s = s + tube([(x, .06, -.34), (x, .16, -.32), (x, .20, .10), (x, .34, .24), (x, .92, .40), (x * .9, 1.00, .42)], .017, 7, material='PropYellow') + rod((x, .02, -.34), (x, .10, -.34), .024, 7, material='PropDark')
    s = s + tube([(-.216, 1.00, .42), (-.10, 1.01, .425), (.10, 1.01, .425), (.216, 1.00, .42)], .021, 7, material='PropDark') + plain_box((.48, .012, .46), (0, .205, -.09), material='PropSteel')
    # The motor: cooling fins round its cylinder, a fan cover with a pull start, tank and exhaust.
    s = s + box((.24, .20, .24), (-.05, .32, -.08), 'PropSteel', .02) + sum((box((.20, .010, .20), (-.05, .44 + k * .022, -.08), 'Chromes01', .002) for k in range(5)), Shape())
    s = s + lathe([(0, 0), (.060, .004), (.115, .012), (.125, .040), (.125, .085), (0, .085)], 16, 'x', material='PropDark').turn('y', 180).move(-.10, .36, -.08) + box((.26, .11, .20), (-.05, .62, -.06), 'PropRed', .035) + lathe([(.030, 0), (.030, .022), (0, .022)], 10, 'y', material='PropDark').move(-.08, .672, -.06)
    s = s + lathe([(0, -.05), (.045, -.05), (.045, .05), (0, .05)], 10, 'z', material='PropSteel').move(.11, .50, -.14)
    # The pump with its gauge.
    s = s + box((.12, .12, .18), (.14, .29, -.06), 'Chromes01', .015) + sum((lathe([(.022, 0), (.022, .05), (0, .05)], 8, 'y', material='PropYellow').move(.14, .35, z) for z in (-.11, -.06, -.01)), Shape()) + lathe([(0, -.012), (.030, -.012), (.030, .012), (0, .012)], 12, 'z', material='PropWhite').move(.20, .42, -.06)
    a = np.linspace(0, 6 * TAU, 73)
    s = s + tube(np.stack([np.linspace(-.17, .17, 73), .80 + np.cos(a) * .105, .30 + np.sin(a) * .105], -1), .013, 5, material='PropDark') + sum((lathe([(0, -.006), (.145, -.006), (.145, .006), (0, .006)], 16, 'x', material='PropYellow').move(x, .80, .30) for x in (-.19, .19)), Shape())
    s = s + tube([(.17, .90, .30), (.30, .70, .20), (.36, .45, .02), (.32, .42, -.02)], .012, 5, material='PropDark')
    s = s + rod((.32, .42, -.02), (.32, 1.26, .20), .010, 6, material='Chromes01') + box((.035, .17, .06), (.32, .52, .01), 'PropDark', .01) + rod((.32, 1.26, .20), (.32, 1.32, .215), .016, 6, material='PropRed')
    mid = sum((lathe([(0, -.04), (.158, -.04), (.158, .04), (0, .04)], 9, 'x', material='PropDark').move(x, .158, .16) for x in (-.33, .33)), Shape()) + sum((rod((x, .16, -.32), (x, .20, .10), .018, 3, material='PropYellow') + rod((x, .22, .12), (x * .9, 1.00, .42), .018, 3, material='PropYellow') for x in (-.24, .24)), Shape())
    mid = mid + rod((-.216, 1.00, .42), (.216, 1.00, .42), .02, 3, material='PropDark') + plain_box((.24, .34, .24), (-.05, .40, -.08), material='PropSteel') + plain_box((.26, .11, .20), (-.05, .62, -.06), material='PropRed') + plain_box((.14, .16, .18), (.14, .30, -.06), material='Chromes01') + lathe([(0, -.19), (.12, -.19), (.12, .19), (0, .19)], 8, 'x', material='PropDark').move(0, .80, .30)
    return Prop(dyed(s), dyed(mid), None, [((.7, .75, .55), (0, .38, 0))], text=loose(28))


def bales(colour='PropYellow'):
    s = Shape()
    for x, y, z, a in ((0, .24, 0, 0), (1.15, .24, .04, 3), (.55, .71, .02, -2)):
        s = s + box((1.1, .46, .52), (0, 0, 0), 'PropStraw', .04, metres=.9).turn('y', a).move(x - .55, y, z)
    return Prop(s, box((2.2, .46, .52), (0, .24, 0), 'PropStraw') + box((1.1, .46, .52), (0, .71, 0), 'PropStraw'), None, [((2.25, .46, .52), (0, .23, 0)), ((1.1, .46, .52), (0, .7, 0))], reach=.5, text='[.]\nStrawBale.model = Props/Bales')


PLACES = {
    'PowerPole': power_pole, 'Billboard': billboard, 'Cabin': cabin, 'LogPile': log_pile, 'Tent': tent, 'Campfire': campfire,
    'GuardRail': guard_rail, 'WreckTruck': lambda: wreck(5, 4), 'WreckWagon': lambda: wreck(7, -5), 'ToolChest': tool_chest, 'EngineHoist': engine_hoist, 'WheelLift': wheel_lift,
    'PressureWasher': washer, 'Bales': bales, 'LiftPlate': lift_plate,
}

if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else PLACES
    for name in chosen:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        PLACES[name]().save(name)
