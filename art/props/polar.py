"""A station in the far north and what lies about it: cabins on legs, a dome, a mast, markers along the ways, a ship that the ice has caught.

    blender -b --factory-startup -P art/props/polar.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import outpost
import props
from props import Prop, Shape, TAU, ball, bar, box, grid, lathe, loft, loose, plain_box, plank, rod, round_, skin, topples, tube
from shape import fan, unit
from lines import HIGH, LONG, LOW, STERN, rail
import glb
import shape

shape.MATERIALS['StoneSnow'] = glb.material('StoneSnow', (1, 1, 1, 1), 0, .7)
shape.MATERIALS['PropShipSide'] = glb.material('PropShipSide', (1, 1, 1, 1), 0, .8)
shape.MATERIALS['WindowWarm'] = glb.material('WindowWarm', (.62, .38, .16, 1), 0, .3, (.34, .20, .07))
shape.MATERIALS['BeaconRed'] = glb.material('BeaconRed', (1, .08, .05, 1), 0, .3, (1, .06, .03))


def snow(size, at, bulge=.12):
    """A pillow of snow on a roof or a deck: full in its middle, thin at its edges."""
    w, h, d = size
    t = np.linspace(-1, 1, 7)
    u, v = np.meshgrid(t, t, indexing='ij')
    high = (1 - np.abs(u) ** 5) * (1 - np.abs(v) ** 5) * (1 + bulge * np.sin(u * 4 + w) * np.cos(v * 3 + d))
    p = np.stack([u * w / 2 * (1 - .02 * high), high * h, v * d / 2 * (1 - .02 * high)], -1)
    s = grid(p, material='StoneSnow', crease=60)
    if s.corners()[:, 1].mean() < 0:
        s = s.flip()
    return skin(s, 4).move(*at)


def roofed(long, ring, up):
    """Snow on a cabin whose roof slopes off to both sides: the wind has left it thin on one side, and it hangs over the other."""
    x, y = ring[2][0], ring[3][1]
    cut = y - ring[2][1]
    t, rows = np.linspace(-1, 1, 7), []
    for k, u in enumerate(np.linspace(-1, 1, 9)):
        reach = 1 + .16 * math.sin(2.3 * k + long) - .25 * abs(u) ** 3
        z = np.interp(t * reach, (-1.3, -.62, .5, 1.2), (-x + .25, -x + cut, x - cut, x - .35 * cut))
        roof = y - np.maximum(np.abs(z) - (x - cut), 0)
        thick = .34 * (1 - np.abs(t) ** 4) * (1 - abs(u) ** 6) + .02
        rows.append(np.column_stack([np.full(7, u * (long / 2 - .75)), up + roof + thick, z]))
    s = grid(rows, material='StoneSnow', crease=60)
    return skin(s if s.corners()[:, 1].mean() > 0 else s.flip(), 4)


def outward(s):
    """Turns an open ring of faces so that it is seen from outside."""
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    away = (a + b + c) / 3 - s.p.mean(0)
    return s if (np.cross(b - a, c - a) * away).sum() > 0 else s.flip()


def octagon(w, h, cut):
    """Corners of a tube with its edges cut off, from below and around."""
    x, y = w / 2, h / 2
    return [(x - cut, -y), (x, -y + cut), (x, y - cut), (x - cut, y), (-x + cut, y), (-x, y - cut), (-x, -y + cut), (-x + cut, -y)]


def bands(long, wide, high, up):
    """White bands round a cabin's ends, and a door in each."""
    s, band = Shape(), octagon(wide + .06, high + .06, 1.17)
    for end in (-1, 1):
        x = end * (long / 2 - 1.0)
        s = s + skin(outward(loft([[(x + e, y + up, z) for z, y in band] for e in (-.18, .18)], False, material='PropWhite', crease=25)), 2)
        s = s + plain_box((.06, 2.0, 1.0), (end * long / 2, up - .25, 0), material='PropWhite') + plain_box((.08, .5, .5), (end * long / 2, up + .25, 0), material='PropPane')
    return s


def module(colour, wide=5.2, high=4.3, long=10.5, windows=3, big=False):
    """A cabin that stands on legs, so that no drift buries it; its ends are along x."""
    up = 2.3 + high / 2
    ring = octagon(wide, high, 1.15)
    small = octagon(wide * .72, high * .70, .8)
    stations = [(-long / 2, small), (-long / 2 + .7, ring), (long / 2 - .7, ring), (long / 2, small)]
    hull_ = skin(loft([[(x, y + up, z) for z, y in outline] for x, outline in stations], True, material=colour, crease=25), 3.2)
    s = hull_
    s = s + bands(long, wide, high, up)
    for side in (-1, 1):
        z = side * (wide / 2 + .015)
        if big:
            s = s + box((long * .62, 1.5, .06), (0, up + .25, z), 'PropPane') + sum((box((.09, 1.56, .1), (x, up + .25, z), 'PropDark') for x in np.linspace(-long * .31, long * .31, 6)), Shape())
        else:
            for x in np.linspace(-long * .28, long * .28, windows):
                s = s + box((1.0, .72, .05), (x, up + .35, z), 'PropPane', .01) + box((1.14, .86, .03), (x, up + .35, z - side * .005), 'PropDark', .02)
    legs = Shape()
    for x in (-long * .32, long * .32):
        for side in (-1, 1):
            z = side * wide * .36
            legs = legs + round_([(.17, -.1), (.17, 2.7), (0, 2.7)], 10, material='PropSteel').move(x, 0, z) + round_([(.24, 1.0), (.24, 2.7), (0, 2.7)], 10, material='PropDark').move(x, 0, z)
            legs = legs + box((1.1, .16, 1.7), (x, .05, z), 'PropYellow', .05)
            legs = legs + rod((x, .5, z), (x * .55, 2.5, z), .05, 5, material='PropSteel')
    s = s + skin(legs) + roofed(long, ring, up)
    s = s + box((.9, .35, .7), (long * .2, up + high / 2 + .25, .3), 'PropSteel', .03) + round_([(.07, 0), (.07, 1.0), (0, 1.0)], 7, material='PropSteel').move(-long * .25, up + high / 2, -.5)
    mid = skin(loft([[(x, y + up, z) for z, y in outline] for x, outline in stations], True, material=colour, crease=25), 3.2) + sum((plain_box((.35, 2.6, .35), (x * long * .32, 1.2, z * wide * .36), material='PropSteel') for x in (-1, 1) for z in (-1, 1)), Shape())
    mid = skin(mid, 3.2) + sum((box((long * .6, .8, .05), (0, up + .3, z * (wide / 2 + .015)), 'PropPane') for z in (-1, 1)), Shape()) + roofed(long, ring, up) + bands(long, wide, high, up)
    boxes = [((long, high, wide), (0, up, 0))] + [((.5, 2.4, .5), (x * long * .32, 1.2, z * wide * .36)) for x in (-1, 1) for z in (-1, 1)]
    return Prop(s, mid, skin(plain_box((long, high, wide), (0, up, 0), material=colour), 3), boxes, reach=1.6)


def lights(count=3):
    """Hooded lamps above a cabin's windows; they hang on the wall, and their light stands for that of the rooms too."""
    s = Shape()
    for x in np.linspace(-2.94, 2.94, count):
        s = s + box((.36, .05, .26), (x, .60, 0), 'PropDark', .012) + plain_box((.28, .03, .18), (x, .565, 0), material='PropLight')
    return Prop(skin(s), skin(s), None, reach=0, **props.night_lamp((0, -.6, -1.8), 15))


def passage():
    """Joins two cabins, 3 m long along x."""
    ring = octagon(1.9, 2.3, .4)
    s = skin(loft([[(x, y + 4.3, z) for z, y in ring] for x in (-1.7, -.5, .5, 1.7)], True, material='PropDark', crease=25), 2)
    s = s + sum((skin(loft([[(x + e, y * 1.06 + 4.3, z * 1.06) for z, y in ring] for e in (-.07, .07)], True, material='PropSteel', crease=25), 2) for x in (-1.1, -.4, .4, 1.1)), Shape())
    return Prop(s, None, None, [((3.4, 2.3, 1.9), (0, 4.3, 0))], reach=.8)


def stairs():
    """Open steps up to a door, 2.6 m high; they begin at -z."""
    s = Shape()
    for k in range(11):
        s = s + box((1.1, .05, .30), (0, .24 * (k + 1), -3.1 + .27 * k), 'PropSteel')
    for x in (-.58, .58):
        s = s + bar([(x, .1, -3.3), (x, 2.75, -.3)], .06, .2, material='PropYellow') + rod((x, 1.1, -3.2), (x, 3.7, -.3), .03, 5, material='PropYellow') + sum((rod((x, .24 * k, -3.1 + .27 * k), (x, .24 * k + 1.0, -3.1 + .27 * k), .02, 4, material='PropYellow') for k in (1, 5, 9)), Shape())
    s = s + box((1.9, .08, 1.5), (0, 2.7, .4), 'PropSteel')
    return Prop(skin(s), None, None, [((1.2, .3, 3.4), (0, .6, -2.2)), ((1.9, 1.6, 2.2), (0, 1.9, 0))], reach=.8)


def dome():
    """A ball of white panels over an aerial, on a round house."""
    r, n, sides = 4.2, 15, 26
    rings = []
    for k in range(n + 1):
        a = -1.05 + (math.pi / 2 + 1.05) * k / n
        turn = (np.arange(sides) + .5 * (k % 2)) * TAU / sides
        rings.append(np.stack([np.cos(turn) * r * max(math.cos(a), .012), np.full(sides, 6.4 + r * math.sin(a)), np.sin(turn) * r * max(math.cos(a), .012)], -1))
    ball_ = loft(rings, True, material='PlasticWhite', crease=60)
    # No two panels have weathered alike.
    corner = ball_.f.reshape(-1)
    ball_.p, ball_.uv, ball_.n, ball_.c, ball_.f = ball_.p[corner], ball_.uv[corner], ball_.corners(), ball_.c[corner], np.arange(len(corner)).reshape(-1, 3)
    ball_.c[:, 0] = props.rng.uniform(.80, 1, len(ball_.f) // 2 + 1).repeat(6)[:len(corner)]
    base = round_([(2.9, -.4), (2.9, 3.0), (3.2, 3.05), (3.2, 3.25), (0, 3.25)], 16, material='PropBlue', crease=30)
    s = ball_ + base + box((1.0, 2.0, .1), (0, 1.1, -2.88), 'PropWhite', .02) + sum((rod((3.15 * math.cos(a), 3.2, 3.15 * math.sin(a)), (3.15 * math.cos(a), 4.1, 3.15 * math.sin(a)), .025, 4, material='PropSteel') for a in np.arange(12) * TAU / 12), Shape())
    mid = loft(rings[::3], True, material='PlasticWhite', crease=60) + round_([(2.9, -.4), (2.9, 3.2), (0, 3.2)], 9, material='PropBlue')
    return Prop(s, mid, None, hulls=[lathe([(3.0, -.3), (3.2, 3.2)], 10, 'y'), lathe([(2.4, 3.3), (4.2, 6.4), (2.2, 9.8)], 10, 'y')], reach=2)


def mast():
    """A lattice of steel, 26 m high, held by ropes; red lamps burn on it by night."""
    high, w = 26, .55
    s = Shape()
    feet = [(w * math.cos(a), w * math.sin(a)) for a in np.arange(3) * TAU / 3]
    for x, z in feet:
        s = s + rod((x, -.3, z), (x, high, z), .045, 5, material='PropSteel')
    for k in range(20):
        y = k * high / 20
        for i in range(3):
            (a, b), (c, d) = feet[i], feet[(i + 1) % 3]
            s = s + rod((a, y, b), (c, y + high / 20, d), .022, 3, material='PropRed' if k // 4 % 2 else 'PropWhite')
    ropes = Shape()
    for y, far in ((12, 8), (24, 12)):
        for i in range(3):
            a = i * TAU / 3 + .5
            ropes = ropes + rod((0, y, 0), (far * math.cos(a), 0, far * math.sin(a)), .018, 3, material='PropDark')
    s = skin(s + ropes) + sum((box((.1, 1.8, .1), (x, high + .8, 0), 'PropSteel') for x in (-.3, .3)), Shape()) + sum((rod((-1.3, y, 0), (1.3, y, 0), .03, 4, material='PropSteel') for y in (18, 20, 22)), Shape())
    s = s + lathe([(0, -.12), (1.1, .23), (1.25, .5), (1.15, .5), (0, .1)], 12, 'z', material='PropWhite').solid().turn('y', 180).move(0, 15, -.6) + ball(.14, 5, 4, material='BeaconRed').move(0, high + .2, 0)
    mid = skin(sum((rod((x, -.3, z), (x, high, z), .07, 3, material='PropSteel') for x, z in feet), Shape()) + ropes)
    return Prop(s, mid, mid, [((1.2, 26, 1.2), (0, 13, 0))], reach=0)


def marker(colour='PropOrange'):
    """A cane with a flag, to find the way home by."""
    pole_ = rod((0, -.4, 0), (.04, 2.7, .02), .022, 5, material='PropPaleWood')
    t = np.linspace(0, 1, 5)
    flag = grid([[(.04 + .62 * u, 2.65 - v * .42 - .10 * u * u, .05 * math.sin(u * 5) + .02) for u in t] for v in (0, 1)], material=colour, crease=60)
    s = skin(pole_ + flag + flag.flip())
    return Prop(s, skin(rod((0, 0, 0), (.04, 2.7, 0), .03, 3, material='PropPaleWood') + flag + flag.flip()), None, [((.08, 2.7, .08), (0, 1.3, 0))], text=topples(.28), reach=0)


def fuel_tank():
    s = lathe([(0, -3.2), (1.0, -3.1), (1.35, -2.7), (1.35, 2.7), (1.0, 3.1), (0, 3.2)], 18, 'z', material='PropWhite', crease=35).move(0, 2.0, 0)
    s = skin(s, 2.5) + sum((skin(lathe([(1.37, z - .07), (1.39, z), (1.37, z + .07)], 18, 'z', material='PropRed').move(0, 2.0, 0)) for z in (-1.8, 0, 1.8)), Shape())
    s = s + sum((box((2.3, 1.3, .25), (0, .4, z), 'PropSteel', .03) for z in (-1.8, 1.8)), Shape()) + snow((1.7, .2, 5.6), (0, 3.28, 0)) + box((.5, .8, .4), (1.4, 1.1, -2.2), 'PropDark', .03)
    mid = skin(lathe([(0, -3.2), (1.35, -2.8), (1.35, 2.8), (0, 3.2)], 9, 'z', material='PropWhite').move(0, 2.0, 0), 2.5) + box((2.2, 1.2, 4), (0, .4, 0), 'PropSteel')
    return Prop(s, mid, None, [((2.7, 3.3, 6.2), (0, 1.7, 0))], reach=1)


def igloo():
    """Blocks of snow in a winding row, and a way in at -z."""
    n, rows, r = 15, 7, 2.2
    s = Shape()
    for k in range(rows):
        a0, a1 = math.pi / 2 * k / rows * .93, math.pi / 2 * (k + 1) / rows * .93
        count = max(5, round(n * math.cos(a0)))
        for i in range(count):
            t0, t1 = (i + .04 + .5 * (k % 2)) * TAU / count, (i + .96 + .5 * (k % 2)) * TAU / count
            mid_turn = (t0 + t1) / 2
            if k < 3 and math.sin(mid_turn) < -.93:
                continue
            q = [[(rr * math.cos(a) * math.cos(t), rr * math.sin(a), rr * math.cos(a) * math.sin(t)) for t, a in ((t0, a0 + .012), (t1, a0 + .012), (t1, a1 - .012), (t0, a1 - .012))] for rr in (r * .86, r)]
            s = s + loft(q, True, material='StoneSnow', crease=30)
    inner = lathe([(r * .9 * math.cos(a), r * .9 * math.sin(a)) for a in np.linspace(-.1, 1.55, 6)], 12, 'y', material='StoneSnow')
    for k in range(3):
        arch = []
        for rr in (.62, .88):
            arch.append([(rr * math.cos(a), rr * 1.05 * math.sin(a) + .05) for a in np.linspace(0, math.pi, 7)])
        z0, z1 = -r * .86 - .55 * k, -r * .86 - .55 * k - .52
        ring = arch[1] + arch[0][::-1]
        s = s + loft([[(x, y, z) for x, y in ring] for z in (z0, z1)], True, material='StoneSnow', crease=30)
    s = skin(s + inner, 3)
    mid = skin(lathe([(r * math.cos(a), r * math.sin(a)) for a in np.linspace(-.1, 1.55, 5)], 9, 'y', material='StoneSnow') + plain_box((1.6, 1.0, 1.6), (0, .45, -r - .6), material='StoneSnow'), 3)
    return Prop(s, mid, None, hulls=[lathe([(r, 0), (r * .8, r * .6), (r * .2, r * .98)], 9, 'y')], reach=.6)


def ribs():
    """What the sea has left of a whale: its ribs stand in two rows, wide enough for a truck between them."""
    s, mid, hulls = Shape(), Shape(), []
    for k in range(8):
        z = -8.5 + 2.35 * k
        size = 1 - .012 * (k - 3) ** 2
        for side in (-1, 1):
            a = np.linspace(0, 1, 15)
            path = np.stack([side * (4.1 * size * np.cos(a * 1.35) + .15), -.7 + 5.6 * size * np.sin(a * 1.42), z + .5 * a ** 2 + 0 * a], -1)
            thick = np.interp(a, np.linspace(0, 1, 8), (.19, .2, .19, .17, .15, .12, .09, .04)) * size
            s = s + tube(path, thick, 9, material='PropBone')
            mid = mid + tube(path[::2], thick[::2], 6, material='PropBone')
            hulls.append(tube(path[:9:4], .2, 4))
    skull = loft([[(w * math.cos(t), .2 + h * max(math.sin(t), -.25), z) for t in np.arange(16) * TAU / 16] for z, w, h in ((10.4, 1.5, 1.5), (12, 1.7, 1.6), (13.6, 1.1, 1.1), (15.5, .7, .6), (17.6, .3, .25))], True, material='PropBone', crease=60)
    s, mid = (skin(form + skull.move(5.2, 0, -4), 2.2) for form in (s, mid))
    return Prop(s, mid, None, hulls=hulls, reach=0)


def section(z):
    """Half a ring of the ship at a station: widths and heights from her keel to her rail."""
    t = (z - STERN) / LONG
    beam = 4.1 * (1 - max(0, (t - .55) / .45) ** 2.3) * (.86 + .14 * min(1, t / .2))
    top = float(rail(z))
    flare = 1 + .16 * max(0, t - .5)
    return np.array([.05, .62, .93, 1.0, 1.0 * flare, 1.02 * flare]) * max(beam, .06), np.array([-2.6, -1.8, -.4, .8, top - 1.1, top])


def rake(z, y):
    return z + (.42 * max(y, 0) if z > 16 else .25 * max(y, 0) * max(0, (z - 9) / 7))


def on_side(side, z, y, out=0.0):
    """A point of her side, `out` metres off it."""
    w, h = section(z)
    return np.array((side * (np.interp(y, h, w) + out), y, rake(z, y)))


def plated(stations, rows, dent=0.0):
    """Both her sides from below the ice to the rail, with the picture of them; plates sink in between frames."""
    s = Shape()
    for side in (-1, 1):
        points, uv = [], []
        for z in stations:
            top = float(rail(z))
            heights = np.concatenate([np.linspace(-.4, .8, 2)[:-1], np.linspace(.8, top - 1.1, rows + 1)[:-1], [top - 1.1, top]])
            inward = dent * abs(math.sin((z - STERN) / .76 * math.pi))
            points.append([on_side(side, z, y, -inward * (.25 if k in (0, len(heights) - 1) else 1)) for k, y in enumerate(heights)])
            uv += [((z - STERN) / LONG, 1 - (y - LOW) / HIGH) for y in heights]
        g = grid(points, material='PropShipSide', crease=50, uv=uv)
        s = s + (g if (g.corners()[:, 0] * side).mean() > 0 else g.flip())
    return s


def fittings():
    """What breaks the line of her sides: a strake, a rail under snow, portholes, tyres for fenders, anchors, her name, icicles."""
    s, r = Shape(), np.random.default_rng(71)
    stations = np.linspace(STERN, 16.6, 23)
    for side in (-1, 1):
        line = lambda drop, out: np.array([on_side(side, z, float(rail(z)) - drop, out) for z in stations])
        s = s + skin(tube(line(1.1, .03), .085, 6, material='PropDark')) + skin(tube(line(0, -.04), .075, 6, material='PropDark')) + skin(tube(line(-.07, -.04), .10, 6, material='StoneSnow'), 4)
        for z in (2.2, 4.4, 6.6, 8.8, 11.0):
            y = float(rail(z)) - 1.62
            at = on_side(side, z, y, .012)
            ahead, up = unit(on_side(side, z + .3, y) - on_side(side, z - .3, y)), unit(on_side(side, z, y + .2) - on_side(side, z, y - .2))
            away = np.cross(ahead, up)
            away = away * np.sign(away[0] * side)
            ring = lambda radius, out: [at + away * out + radius * (math.cos(a) * ahead + math.sin(a) * up) for a in np.arange(14) * TAU / 14]
            for part in (loft([ring(.25, -.02), ring(.25, .05), ring(.17, .05), ring(.17, 0)], False, material='PropSteel', crease=30), fan(ring(.18, .01), at + away * .01, material='WindowWarm')):
                s = s + skin(part if (part.corners() @ away).mean() > 0 else part.flip())
        for z in (-11.5, -2.2, 4.9):
            top = float(rail(z))
            at = on_side(side, z, top - 1.75, .17)
            tyre = lathe([(.26, -.10), (.40, -.12), (.47, -.05), (.47, .05), (.40, .12), (.26, .10), (.26, -.10)], 16, 'x', material='TyreTread', crease=50)
            s = s + skin(tyre.move(*at)) + skin(rod(at + (0, .45, 0), on_side(side, z, top, .05), .018, 4, material='PropDark'))
        at = on_side(side, 14.0, float(rail(14.0)) - 1.75, .12)
        slant = unit(on_side(side, 14.6, at[1]) - on_side(side, 13.4, at[1]))
        s = s + skin(rod(at + (0, .25, 0), at - (0, .42, 0), .05, 6, material='PropRust') + bar([at - slant * .36 - (0, .08, 0), at - slant * .30 - (0, .40, 0), at - (0, .46, 0), at + slant * .30 - (0, .40, 0), at + slant * .36 - (0, .08, 0)], .12, .12, material='PropRust'))
        # Her name, to be read from the left on both bows.
        ends = [on_side(side, z, float(rail(z)) - drop, .13) for z, drop in ((10.6, .78), (13.6, .78), (13.6, .34), (10.6, .34))]
        left, right = (0, .2) if side > 0 else (.2, 0)
        u = [.2 + left, .2 + right, .2 + right, .2 + left]
        board = Shape(ends, [(0, 1, 2), (0, 2, 3)], 'PropShipSide', uv=list(zip(u, (.1125, .1125, 0, 0))))
        s = s + (board if (board.corners()[:, 0] * side).mean() > 0 else board.flip())
        for z in np.sort(r.uniform(STERN + .3, 15.5, 90)):
            top, long = on_side(side, z, float(rail(z)) - 1.15, .09), r.uniform(.08, .42) * (.6 + .4 * math.sin(z * 1.7))
            s = s + skin(lathe([(.024, 0), (0, -long)], 4, 'y', material='StoneIce').move(*top))
    return s


def banked(lean, ice):
    """Snow that the wind has laid along her, where she comes out of the ice."""
    s = Shape()
    for side in (-1, 1):
        rows = []
        for k, z in enumerate(np.linspace(STERN - .2, 16.2, 40)):
            column = lean(Shape([on_side(side, z, y) for y in np.linspace(-.4, 2.9, 24)], [(0, 1, 2)])).p
            x, far = (np.interp(ice, column[:, 1], column[:, i]) for i in (0, 2))
            tall = .16 + .13 * math.sin(k * .55 + side) + .09 * math.sin(k * 1.3) + .30 * math.exp(-((z + 9) / 4.5) ** 2)
            wide = .7 + 2.6 * max(tall, .05)
            rows.append([(x - side * .35, ice + tall * 1.1, far), (x + side * .12, ice + tall, far), (x + side * wide * .4, ice + tall * .55, far), (x + side * wide, ice - .06, far)])
        g = grid(rows, material='StoneSnow', crease=80)
        s = s + skin(g if g.corners()[:, 1].mean() > 0 else g.flip(), 4)
    return s


def ship():
    """A trawler with a list to one side; the ice reaches up to her water line. Her bow points to +z."""
    n = 15
    at = np.linspace(STERN, STERN + LONG, n)
    rings = [section(z) for z in at]
    inner = Shape()
    for side in (-1, 1):
        g = grid([[on_side(side, z, y, -.09) for y in (h[4] - .1, h[5] - .01)] for (w, h), z in zip(rings, at)], material='PropShip', crease=35)
        inner = inner + skin(g if (g.corners()[:, 0] * side).mean() < 0 else g.flip(), 3.4)
    stern_w, stern_h = rings[0]
    stern = Shape([(sx * stern_w[i], stern_h[i], at[0]) for sx in (-1, 1) for i in range(6)], [f for i in range(5) for f in ((i, i + 1, 7 + i), (i, 7 + i, 6 + i))], 'PropHull', crease=30)
    s = inner + skin(stern if stern.corners()[:, 2].mean() < 0 else stern.flip(), 3)
    for k in range(n - 1):                                   # deck, half a metre below the rail, under snow
        (w0, h0), (w1, h1) = rings[k], rings[k + 1]
        y0, y1 = h0[5] - .8, h1[5] - .8
        d = Shape([(-w0[4], y0, rake(at[k], y0)), (w0[4], y0, rake(at[k], y0)), (w1[4], y1, rake(at[k + 1], y1)), (-w1[4], y1, rake(at[k + 1], y1))], [(0, 1, 2), (0, 2, 3)], 'StoneSnow')
        s = s + skin(d if d.corners()[:, 1].mean() > 0 else d.flip(), 4)
    house = box((5.6, 2.6, 7.2), (0, 3.6, -7.2), 'PropShip', .12, metres=3) + box((5.0, 2.3, 4.6), (0, 6.0, -6.6), 'PropShip', .12, metres=3) + box((4.2, 2.2, 3.4), (0, 8.2, -5.8), 'PropShip', .10, metres=3)
    house = house + box((5.8, .14, 7.5), (0, 4.9, -7.2), 'PropRed') + box((5.2, .14, 5.0), (0, 7.15, -6.6), 'PropRed') + box((4.6, .16, 3.9), (0, 9.35, -5.8), 'PropRed')
    for x in np.linspace(-1.7, 1.7, 5):
        house = house + box((.66, .85, .06), (x, 8.5, -4.08), 'PropGlass', .01)
    for side in (-1, 1):
        house = house + sum((box((.06, .8, .62), (side * 2.11, 8.5, z), 'PropGlass', .01) for z in (-4.7, -5.6, -6.5)), Shape()) + sum((lathe([(0, -.02), (.24, -.02), (.24, .03), (0, .03)], 9, 'x', material='PropDark').move(side * 2.80, 3.9, z) for z in (-4.8, -6.4, -8, -9.6)), Shape()) + box((.08, .9, .9), (side * 2.5, 6.2, -6.0), 'PropGlass')
    house = house + snow((4.2, .22, 3.4), (0, 9.43, -5.8)) + snow((5.4, .2, 2.2), (0, 4.97, -9.8))
    funnel = skin(lathe([(.75, 0), (.72, 3.0), (.6, 3.0), (.6, 2.6), (0, 2.6)], 12, 'y', material='PropRed').move(0, 7.1, -8.4), 2) + skin(lathe([(.77, 1.5), (.76, 2.2)], 12, 'y', material='PropShip').move(0, 7.1, -8.4), 2)
    rig = rod((0, 2.5, 6.2), (0, 12.6, 6.0), .17, 7, material='PropYellow') + rod((0, 3.4, 5.9), (-2.6, 9.6, .4), .09, 5, material='PropYellow') + rod((0, 3.4, 5.9), (2.9, 9.2, -.2), .09, 5, material='PropYellow')
    rig = rig + rod((0, 9.3, -5.9), (0, 14.4, -5.9), .10, 6, material='PropShip') + bar([(-1.4, 12.6, -5.9), (1.4, 12.6, -5.9)], .10, .14, material='PropShip') + bar([(-2.6, 2.2, -14.2), (-2.6, 6.6, -14.2)], .3, .3, (0, 0, 1), material='PropYellow') + bar([(2.6, 2.2, -14.2), (2.6, 6.6, -14.2)], .3, .3, (0, 0, 1), material='PropYellow') + bar([(-2.8, 6.5, -14.2), (2.8, 6.5, -14.2)], .35, .35, material='PropYellow')
    stays = sum((rod(a, b, .022, 3, material='PropDark') for a, b in (((0, 12.5, 6), (0, 4.75, 18.9)), ((0, 12.5, 6), (0, 14.2, -5.9)), ((0, 12.4, 6), (-3.9, 3.4, 3)), ((0, 12.4, 6), (3.9, 3.4, 3)), ((0, 14.2, -5.9), (-2.6, 6.6, -14.2)), ((0, 14.2, -5.9), (2.6, 6.6, -14.2)))), Shape())
    hatch = box((2.8, .8, 3.6), (0, 2.7, .8), 'PropSteel', .06) + snow((2.7, .2, 3.5), (0, 3.1, .8)) + round_([(.5, 0), (.5, .9), (0, .9)], 10, material='PropGreen').move(0, 3.2, 9.4)
    frames = np.concatenate([np.arange(STERN, 16.8, .38), [STERN + LONG]])
    whole = s + plated(frames, 3, .035) + fittings() + house + funnel + skin(rig) + skin(stays) + hatch
    mid = s + plated(at, 1) + skin(plain_box((5.6, 2.6, 7.2), (0, 3.6, -7.2), material='PropShip') + plain_box((5.0, 2.3, 4.6), (0, 6.0, -6.6), material='PropShip') + plain_box((4.2, 2.2, 3.4), (0, 8.2, -5.8), material='PropShip'), 3) + box((4.3, .7, 3.45), (0, 8.5, -5.8), 'PropGlass') + funnel + skin(rig)
    lean = lambda q: q.turn('z', 9).turn('x', -2.5).move(0, .1, 0)
    far = lean(skin(loft([[(-w[4], -1, z), (w[4], -1, z), (w[5], h[5], z), (-w[5], h[5], z)] for (w, h), z in list(zip(rings, at))[::3]], True, material='PropHull') + plain_box((5, 7, 5), (0, 5.8, -6.6), material='PropShip'), 3))
    parts = [loft([[(sx * max(rings[k][0][i], .3), rings[k][1][i], at[k]) for sx, i in ((-1, 1), (1, 1), (1, 5), (-1, 5))] for k in (a, b)], True) for a, b in ((0, 5), (5, 10), (10, 13), (13, 14))] + [plain_box((5.6, 7.5, 6), (0, 5.6, -6.6))]
    snowed = banked(lean, 1.35)
    return Prop(lean(whole) + snowed, lean(mid) + snowed, far, hulls=[lean(p) for p in parts], reach=1.5)


def snowed_cabin():
    """A log cabin that winter has half buried: thick snow on its roofs, and drifts against all sides but the door's."""
    house = outpost.cabin()
    wide, deep, eaves, ridge = 6.4, 4.6, 2.43, 4.1          # as in `outpost.cabin`
    slope = math.atan2(ridge - eaves, deep / 2)
    white = snow((wide + 1.2, .42, 1.5), (0, ridge - .12, 0)) + snow((.95, .2, .85), (wide / 2 + .42, 4.74, .6))
    for side, reach in ((-1, .4), (1, .5)):
        long = (deep / 2 + reach) / math.cos(slope)
        white = white + snow((wide + 1.2, .36, long + .15), (0, .02, 0)).turn('x', side * math.degrees(slope)).move(0, ridge + .05 - (ridge - eaves) * (deep / 2 + reach) / deep, side * (deep / 2 + reach) / 2)
    back = ridge + .05 - (ridge - eaves) * (deep / 2 + .3) / (deep / 2)
    fall = math.atan2(back - 2.02, 1.7)
    white = white + snow((wide + 1.2, .30, 1.8), (0, .02, 0)).turn('x', -math.degrees(fall)).move(0, (back + 2.02) / 2, -deep / 2 - 1.15)
    a = np.linspace(0, TAU, 25)
    x, z = np.cos(a), np.sin(a)
    wall = np.minimum((wide / 2 + .3) / np.maximum(np.abs(x), 1e-6), np.where(z < 0, deep / 2 + 2, deep / 2 + .3) / np.maximum(np.abs(z), 1e-6))
    high = (1 + .25 * np.sin(3 * a + 1)) * np.where(z < 0, .35 + .65 * np.abs(x) ** 2, 1)
    rows = [np.column_stack([x * r, y, z * r]) for r, y in ((wall * .9, 1.25 * high), (wall + .5, 1.0 * high), (wall + 1.8, .45 * high), (wall + 4.2, -.35 + 0 * a))]
    bank = grid(rows, material='StoneSnow', crease=80)
    white = white + skin(bank if bank.corners()[:, 1].mean() > 0 else bank.flip(), 4)
    house.forms = [form + white for form in house.forms]
    return house


THINGS = {
    'PolarRed': lambda: module('PolarOrange', 6.4, 5.4, 13, big=True), 'PolarBlue': lambda: module('PolarBlue'), 'PolarPassage': passage, 'PolarStairs': stairs, 'PolarLights': lights,
    'PolarDome': dome, 'PolarMast': mast, 'FuelTank': fuel_tank, 'MarkerOrange': marker, 'MarkerBlue': lambda: marker('PropBlue'), 'Igloo': igloo, 'WhaleRibs': ribs, 'Trawler': ship, 'CabinSnow': snowed_cabin,
}

if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS
    for name in chosen:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
