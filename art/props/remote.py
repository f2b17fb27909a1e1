"""What people brought to lonely country: an aeroplane on skis, another that came down in the dunes, a mine, a wind pump, and bones in the clay.

    blender -b --factory-startup -P art/props/remote.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'nature')]
import props
from props import Prop, Shape, TAU, bar, box, grid, lathe, loft, plank, pole, rod, skin
from people import dyed
from rocks import hewn
from shape import tube, unit


def oval(wide, high, at, z, corners=10, square=2.6):
    """A ring of a fuselage: flatter sides than a circle has."""
    a = (np.arange(corners) + .5) * TAU / corners
    x, y = np.cos(a), np.sin(a)
    return np.stack([np.sign(x) * np.abs(x) ** (2 / square) * wide, np.sign(y) * np.abs(y) ** (2 / square) * high + at, 0 * a + z], -1)


def wing(span, chord, tip, thick, paint, sides=7, fine=True):
    """Both halves along x, with its front edge to -z; `span` is from one end to the other."""
    t = np.array([0, .06, .25, .60, 1, .60, .25, .06]) if fine else np.array([0, .25, 1, .25])
    up = np.array([0, .55, 1, .62, 0, -.12, -.16, -.2]) if fine else np.array([0, 1, 0, -.2])
    rings = []
    for x in np.linspace(-1, 1, sides):
        c = chord + (tip - chord) * abs(x) ** 2.2
        rings.append(np.stack([0 * t + x * span / 2, up * thick * c / chord, (t - .35) * c], -1))
    return skin(loft(rings, True, material=paint, crease=50), 2.4)


def aeroplane(body, stripe, fine, prop_turn=20, right=1.0, bent=0):
    """A high-winged aeroplane for short strips, its nose to -z and its floor at y = 0. `right` is the share of the right wing that it still has."""
    stations = [(-3.95, .50, .50, .78), (-3.7, .66, .66, .78), (-2.75, .70, .70, .80), (-2.7, .60, .74, .82), (-1.7, .66, .80, .86), (-1.0, .68, 1.0, 1.04), (.9, .68, 1.0, 1.04), (2.4, .46, .66, 1.06), (5.1, .12, .26, 1.18)]
    n = 12 if fine else 8
    s = skin(loft([oval(w, h, at, z, n) for z, w, h, at in stations], True, material=body, crease=40), 2.4)
    # Panes before and beside who flies, and a stripe along the body.
    for x in (-1, 1):
        for z, long in ((-.55, .70), (.28, .70), (1.02, .46)) if fine else ((0, 2.2),):
            s = s + box((.05, .50, long), (x * .665, 1.52, z), 'ParkedGlass')
        for a, b in (((-2.6, .61, .80), (-1.0, .695, .92)), ((-1.0, .695, .92), (.9, .695, .96)), ((.9, .695, .96), (2.4, .475, 1.04)), ((2.4, .475, 1.04), (4.9, .17, 1.16))):
            s = s + skin(bar([(x * a[1], a[2], a[0]), (x * b[1], b[2], b[0])], .03, .17, material=stripe))
    pane = [(-.52, 1.30, -1.66), (.52, 1.30, -1.66), (.50, 1.96, -1.04), (-.50, 1.96, -1.04)]
    front = Shape(pane, [(0, 2, 1), (0, 3, 2)], 'ParkedGlass')
    s = s + front + front.flip().move(0, -.01, .01)
    # The engine: cylinders in a ring behind the cowl's open front.
    s = s + lathe([(0, -.02), (.44, 0)], 10, 'z', material='PropDark').turn('y', 180).move(0, .78, -3.97)
    if fine:
        for k in range(7):
            a = k * TAU / 7
            s = s + rod((.14 * math.sin(a), .78 + .14 * math.cos(a), -4.0), (.42 * math.sin(a), .78 + .42 * math.cos(a), -4.0), .075, 5, material='PropSteel')
    s = s + lathe([(0, -.42), (.12, -.26), (.15, 0)], 8, 'z', material=stripe).move(0, .78, -4.05)
    for k in (0, 1):
        blade = skin(loft([[(x, y, z) for x, z in ((-w, -.02 - tw * w), (w, -.02 + tw * w), (w, .02 + tw * w), (-w, .02 - tw * w))] for y, w, tw in ((.05, .05, 1.0), (.45, .11, .8), (1.0, .10, .5), (1.25, .05, .3))], True, material='PropDark'))
        if bent:
            blade.p[:, 2] += bent * np.clip(blade.p[:, 1] - .3, 0, 2) ** 2
        s = s + blade.turn('z', 180 * k + prop_turn).move(0, .78, -4.22)
    # Wings with their struts.
    whole = wing(12.4, 1.85, 1.45, .26, body, 9 if fine else 5, fine)
    if right < 1:
        whole.p[:, 0] = np.where(whole.p[:, 0] > 0, whole.p[:, 0] * right, whole.p[:, 0])
    s = s + whole.move(0, 2.02, -.35)
    for x in (-1, 1):
        if x < 0 or right > .6:
            s = s + skin(bar([(x * .64, .42, -.5), (x * 3.3, 2.04, -.6)], .12, .05, material=stripe)) + skin(bar([(x * .64, .42, .2), (x * 3.3, 2.04, .2)], .10, .05, material=stripe))
            s = s + box((1.3, .04, .42), (x * 5.0, 2.07, .72), stripe)
    # Tail.
    s = s + wing(4.3, 1.25, .85, .11, body, 5, fine).move(0, 1.30, 4.75)
    fin = [(3.5, 1.3), (4.6, 2.75), (5.35, 2.8), (5.55, 1.15)]
    s = s + skin(loft([[(x * w, y, z) for z, y in fin] for x, w in ((-1, .05), (1, .05))], True, material=stripe))
    return s


def ski_plane():
    def whole(fine):
        # It rests on its tail's ski, its nose in the air.
        s = aeroplane('PropRed', 'PropWhite', fine).move(0, .50, 1.7).turn('x', 11).move(0, .38, -1.7)
        for x in (-1, 1):
            s = s + skin(bar([(x * .5, 1.3, -1.7), (x * 1.25, .22, -1.7)], .12, .07, material='PropSteel')) + (skin(bar([(x * .45, 1.2, -.6), (x * 1.25, .24, -1.5)], .07, .05, material='PropSteel')) if fine else Shape())
            s = s + skin(bar([(x * 1.25, .36, -3.3), (x * 1.25, .12, -2.9), (x * 1.25, .06, -2.2), (x * 1.25, .06, -.5)] if fine else [(x * 1.25, .30, -3.2), (x * 1.25, .06, -2.5), (x * 1.25, .06, -.5)], .36, .05, material='PropYellow'))
        return s + skin(bar([(0, .95, 4.4), (0, .08, 4.6)], .06, .06, material='PropSteel')) + skin(bar([(0, .16, 4.1), (0, .05, 4.4), (0, .05, 5.0)], .2, .04, material='PropYellow'))
    return Prop(dyed(whole(True)), dyed(whole(False)), None, [((1.4, 1.8, 8.8), (0, 1.5, .6)), ((12.2, .3, 1.8), (0, 2.75, -.1)), ((2.9, .4, 2.8), (0, .2, -1.9))], reach=1.2)


def plane_wreck():
    """It came down in the sand long ago; the wind has piled a dune against it."""
    def whole(fine):
        s = aeroplane('WreckPlane', 'WreckStripe', fine, 62, .42, .34)
        return s.turn('x', -7).turn('z', -8).move(0, -.42, 0)
    return Prop(dyed(whole(True)), dyed(whole(False)), None, [((1.5, 2.2, 9.0), (0, .9, .6)), ((6.2, .4, 1.9), (-3.4, 1.9, -.2))], reach=1.2)


def crag(seed, size, at, metres=4.5):
    """A piece of the rock that a tunnel was driven into, with edges where it broke."""
    r = np.random.default_rng(seed)
    sides = np.vstack([np.eye(3), -np.eye(3)]) + r.normal(0, .13, (6, 3))
    chips = unit(r.normal(0, 1, (7, 3)) + (0, .5, 0))
    far = np.append(r.uniform(.86, 1.02, 6), np.abs(chips).sum(1) * r.uniform(.66, .82, 7))
    return skin(hewn(unit(np.vstack([sides, chips])), far, (0, 0, 0), 'StoneRed', 18).scale(*np.array(size) / 2).move(*at), metres)


def spoil(rows, columns):
    """What came out of a mine lies before it, flat on top for the rails, and runs down on three sides."""
    z, u = np.linspace(.6, -10.5, rows), np.linspace(-1, 1, columns)
    lumps = np.random.default_rng(8).normal(0, 1, (40, 40))
    points = []
    for i, a in enumerate(z):
        x = np.sign(u) * (1.0 * np.minimum(np.abs(u) * 2.2, 1) + 4.4 * np.maximum(np.abs(u) - .45, 0) / .55)
        away = np.hypot(np.maximum(np.abs(x) - 1.05, 0), np.maximum(-7.2 - a, 0))
        rough = .13 * lumps[np.round((a + 11) * 3).astype(int), np.round((u + 1) * 19).astype(int)] * np.minimum(away, 1)
        points.append(np.stack([x * (1 + .04 * np.sin(a * 1.7)), -.04 - .74 * away + rough, np.full(columns, a)], -1))
    s = grid(points, material='StoneRed', crease=60)
    return skin(s if s.corners()[:, 1].mean() > 0 else s.flip(), 3.2)


def mine():
    """The way into a mine: timbers in a crag, rails that run out of the dark to -z, and below them what was brought out."""
    rocks = [crag(3, (3.6, 8.2, 5.6), (-3.7, .0, 2.5)), crag(5, (3.4, 7.6, 5.8), (3.6, .5, 2.7)), crag(11, (6.6, 2.9, 5.2), (.1, 4.5, 2.7)), crag(14, (2.4, 4.0, 2.6), (-5.0, -1.5, -.5))]
    s = sum(rocks, Shape()) + spoil(9, 10)
    for z in (-.25, 1.6):
        for x in (-1, 1):
            s = s + pole((x * 1.75, -.6, z), (x * 1.45, 2.75, z), .17, 8)
        s = s + pole((-2.0, 2.86, z), (2.0, 2.86, z), .18, 8)
    for k in range(7):
        for x in (-1, 1):
            s = s + plank((.06, .34, 3.2), (x * (1.83 - .035 * k), .15 + k * .39, 1.35))
    for k in range(8):
        s = s + plank((.42, .07, 3.4), (-1.6 + k * .455, 3.06, 1.4), 'PropDarkWood')
    dark = loft([[(-1.9, -.5, 2.7), (1.9, -.5, 2.7), (1.9, 3.1, 2.7), (-1.9, 3.1, 2.7)], [(-1.9, -.5, 2.9), (1.9, -.5, 2.9), (1.9, 3.1, 2.9), (-1.9, 3.1, 2.9)]], True, material='PropNight')
    s = s + skin(dark)
    s = s + plank((2.3, .46, .05), (0, 3.42, -.48), 'PropPaleWood') + plank((.07, .5, .05), (-.9, 3.15, -.44)) + plank((.07, .5, .05), (.9, 3.15, -.44))
    for k in range(13):
        s = s + plank((1.5, .10, .17), (props.rng.normal(0, .04), .02, 1.9 - k * .72), 'PropDarkWood')
    for x in (-1, 1):
        s = s + skin(bar([(x * .42, .11, 2.6), (x * .42, .11, -7.0)], .05, .09, material='PropRust'))
        s = s + pole((x * .42, -.5, -7.1), (x * .42, .62, -7.1), .10, 6)
    s = s + pole((-.8, .52, -7.0), (.8, .52, -7.0), .11, 6)         # keeps tubs from going over the edge

    # A tub full of ore.
    def tub(z):
        t = skin(loft([[(-.42, .42, z - .62), (.42, .42, z - .62), (.42, .42, z + .62), (-.42, .42, z + .62)], [(-.62, 1.12, z - .86), (.62, 1.12, z - .86), (.62, 1.12, z + .86), (-.62, 1.12, z + .86)]], True, material='PropRust'))
        for x in (-1, 1):
            for w in (-.42, .42):
                t = t + lathe([(0, -.05), (.20, -.05), (.20, .05), (0, .05)], 10, 'x', material='PropDark').move(x * .42, .34, z + w)
        a = np.linspace(-1, 1, 6)
        u, v = np.meshgrid(a, a, indexing='ij')
        heap = np.stack([u * .60, 1.08 + .34 * (1 - u * u) * (1 - v * v) + .06 * np.sin(u * 9 + v * 7), z + v * .83], -1)
        g = grid(heap, material='StoneRed', crease=30)
        return t + skin(g if g.corners()[:, 1].mean() > 0 else g.flip(), 2)
    s = s + tub(-3.9)
    # A lantern on an arm of the first post, so that those who walk in have it beside them.
    lantern = pole((1.50, 2.35, -.25), (1.50, 2.62, -1.15), .055, 5) + pole((1.52, 1.85, -.25), (1.50, 2.50, -.80), .045, 4) + rod((1.50, 2.60, -1.05), (1.50, 2.36, -1.05), .02, 4, material='PropDark')
    lantern = lantern + box((.15, .22, .15), (1.50, 2.20, -1.05), 'PropLight') + box((.27, .07, .27), (1.50, 2.34, -1.05), 'PropDark') + box((.21, .05, .21), (1.50, 2.08, -1.05), 'PropDark')
    mid = sum(rocks, Shape()) + spoil(5, 6) + sum((pole((x * 1.7, -.6, -.25), (x * 1.45, 2.8, -.25), .17, 4) for x in (-1, 1)), Shape()) + pole((-2.0, 2.86, -.25), (2.0, 2.86, -.25), .18, 4)
    mid = mid + skin(dark.move(0, 0, -1.4)) + tub(-3.9)
    return Prop(s + lantern, mid, None, [((.5, 3, 3.2), (x * 1.7, 1.5, 1.3)) for x in (-1, 1)] + [((4, .5, 3.2), (0, 3.0, 1.3)), ((3.8, 3.4, .3), (0, 1.4, 2.8)), ((1.3, 1.3, 1.8), (0, .7, -3.9)), ((2.1, 3.0, 7.8), (0, -1.55, -3.4))],
                [Shape(rock.p, rock.f) for rock in rocks], reach=1.4, ground=None, **props.night_lamp((1.4, 2.0, -1.3), 14))


def wind_pump():
    """A wheel of many blades on a lattice mast, and the trough it fills."""
    high = 9.2
    def frame(fine):
        s = Shape()
        corners = [(-1, -1), (1, -1), (1, 1), (-1, 1)]
        at = lambda c, y: (c[0] * (1.25 - 1.05 * y / high), y, c[1] * (1.25 - 1.05 * y / high))
        for c in corners:
            s = s + skin(bar([at(c, -.4), at(c, high)], .09, .09, material='PropSteel'))
        for k, (y0, y1) in enumerate(((.3, 2.8), (2.8, 5.0), (5.0, 7.0), (7.0, high - .2))):
            for i in range(4):
                a, b = corners[i], corners[(i + 1) % 4]
                s = s + skin(bar([at(a, y1), at(b, y1)], .06, .06, material='PropSteel'))
                if fine:
                    s = s + skin(bar([at(a, y0), at(b, y1)], .035, .035, material='PropSteel')) + skin(bar([at(b, y0), at(a, y1)], .035, .035, material='PropSteel'))
        blades = 18 if fine else 9
        for k in range(blades):
            a = k * TAU / blades
            w = .20 if fine else .34
            one = Shape([(-w * .45, .55, 0), (w * .45, .55, .10), (w, 1.65, .16), (-w, 1.65, -.06)], [(0, 1, 2), (0, 2, 3)], 'PropSheet')
            s = s + skin(one + one.flip().move(0, 0, -.008)).turn('z', math.degrees(a)).move(0, high + .35, -.75)
        for r in (.75, 1.45) if fine else ():
            a = np.linspace(0, TAU, 19)
            s = s + tube(np.stack([r * np.cos(a), high + .35 + r * np.sin(a), 0 * a - .68], -1), .018, 3, False, material='PropSteel')
        s = s + lathe([(0, -.25), (.16, -.2), (.16, .35), (0, .4)], 8, 'z', material='PropRust').move(0, high + .35, -.62) + skin(bar([(0, high + .35, -.4), (0, high + .35, 2.4)], .05, .08, material='PropSteel'))
        tail = Shape([(0, -.42, 1.5), (0, .42, 1.5), (0, .62, 2.9), (0, -.62, 2.9)], [(0, 1, 2), (0, 2, 3)], 'PropSheetRed')
        s = s + skin(tail + tail.flip().move(-.01, 0, 0)).move(0, high + .35, 0)
        return s
    trough = skin(lathe([(0, .08), (1.5, .08), (1.5, .62), (1.62, .62), (1.62, -1.9)], 18, 'y', material='PropConcrete')).move(-3.1, 0, 0)
    if trough.corners()[:, 1].mean() < 0:
        trough = trough.flip()
    water = lathe([(1.5, .48), (0, .48)], 18, 'y', material='ParkedGlass').move(-3.1, 0, 0)
    if water.corners()[:, 1].mean() < 0:
        water = water.flip()
    pipe = tube([(0, -.3, 0), (0, 1.0, 0), (-.3, 1.1, 0), (-1.9, 1.0, 0), (-2.0, .8, 0)], .045, 6, material='PropRust') + rod((0, 1, 0), (0, high, 0), .025, 4, material='PropSteel')
    return Prop(dyed(frame(True) + trough + water + pipe), dyed(frame(False) + trough), None, [((2.6, 3, 2.6), (0, 1.5, 0)), ((3.2, .7, 3.2), (-3.1, .3, 0))], reach=1.0)


def fossil():
    """A hunter of another age, dug out of the clay down to its belly: tail, spine, ribs, a leg and its skull, which looks to +z."""
    line = np.array([(-7.9, -.35, .9), (-6.2, .10, .35), (-4.2, .72, -.1), (-2.0, 1.62, -.1), (0, 2.02, .05), (1.7, 1.86, .1), (3.0, 1.42, .0), (4.1, 1.16, -.1), (5.1, 1.14, -.1)])

    def spine(z):
        return np.stack([np.interp(z, line[:, 0], line[:, 2]), np.interp(z, line[:, 0], line[:, 1]), z], -1)

    def blade(a, b, c, d, thick=.05):
        """A thin plate between four corners."""
        ring = np.array([a, b, c, d], float)
        off = unit(np.cross(ring[1] - ring[0], ring[2] - ring[0])) * thick / 2
        return loft([ring - off, ring + off], True, material='PropBone', crease=30)

    def skeleton(fine):
        n, joints = (6, 30) if fine else (4, 30)
        bone = lambda path, thick, sides=5, up=(0, 1, 0): tube(path, thick, sides if fine else 3, up=up, material='PropBone', crease=70)
        z = np.linspace(-7.6, 5.1, joints * 2 + 1)
        size = np.interp(z, (-7.6, -2, .5, 3, 5.1), (.05, .19, .21, .17, .13))
        s = bone(spine(z) if fine else spine(z[::4]), size * np.where(np.arange(len(z)) % 2, .62, 1) if fine else size[::4] * .85, n)
        for at in z[1:-1:2] if fine else z[9:-9:4]:
            high = float(np.interp(at, (-7.6, -2, .6, 3, 5.1), (.05, .42, .52, .36, .16)))
            p = spine(np.array([at]))[0]
            s = s + blade(p + (0, .05, -.10), p + (0, high + .08, -.16), p + (0, high + .08, .0), p + (0, .05, .08))
        for k, at in enumerate(np.linspace(-1.0, 3.0, 9)):
            p, a = spine(np.array([at]))[0], np.linspace(0, 1, 6 if fine else 4)
            wide = (.74, .95, 1.1, 1.18, 1.18, 1.1, .98, .82, .64)[k]
            for side in (-1, 1):
                gone = .45 if (side, k) == (1, 2) else 1     # one has broken
                bend = a * 2.05 * gone
                s = s + bone(np.stack([p[0] + side * (.1 + wide * np.sin(bend)), p[1] - (p[1] + .5) * (1 - np.cos(bend)) / 1.46 + .04 * np.sin(bend * 2), at - .5 * a ** 1.5], -1), np.interp(a, (0, .5, 1), (.075, .07, .05)))
        # Hips and what still stands of its legs.
        for side in (-1, 1):
            hip = spine(np.array([-1.9]))[0] + (side * .24, 0, 0)
            s = s + blade(hip + (0, .1, -.75), hip + (side * .06, .46, -.3), hip + (side * .06, .42, .4), hip + (0, .02, .62), .07) + blade(hip + (0, .02, .4), hip + (0, -.1, -.2), hip + (0, -1.5, .5), hip + (0, -1.45, .8), .09)
            knee, foot = hip + (side * .62, -.62, 1.25), hip + (side * .72, -2.0, .2)
            s = s + bone([hip + (side * .05, -.05, .0), hip + (side * .2, -.16, .22), knee - (0, -.1, .2), knee], (.17, .12, .11, .17), 6) + bone([knee, knee * .8 + foot * .2, foot], (.15, .09, .1), 6)
            shoulder = spine(np.array([2.7]))[0] + (side * .72, -.35, 0)
            s = s + blade(shoulder + (-side * .3, .35, -.95), shoulder + (-side * .3, .5, -.9), shoulder + (0, -.32, .42), shoulder + (0, -.55, .2), .06) + bone([shoulder + (0, -.4, .3), shoulder + (side * .16, -.95, .0), shoulder + (side * .1, -1.25, .5)], (.08, .06, .04), 4, (1, 0, 0))
        # The skull: bars round its openings, and teeth.
        head = Shape()
        for side in (-1, 1):
            at = lambda z, y: (side * np.interp(z, (0, .55, 1.9), (.30, .34, .11)), y, z)
            bars = [([at(0, .05), at(.45, -.02), at(1.2, -.10), at(1.92, -.06)], (.08, .07, .085, .07)), ([at(0, .05), at(.05, .46), at(.5, .62), at(.95, .56), at(1.5, .42), at(1.86, .22), at(1.92, -.06)], (.08, .10, .09, .10, .08, .08, .06)),
                    ([at(.40, .60), at(.46, .3), at(.42, -.02)], (.07, .05, .06)), ([at(.82, .58), at(.90, .25), at(.98, -.08)], (.085, .06, .08)), ([at(1.45, .42), at(1.42, .2), at(1.5, -.08)], (.09, .07, .10)),
                    ([at(-.05, .02), at(.5, -.34), at(1.2, -.46), at(1.86, -.46)], (.07, .11, .09, .07))]
            for path, thick in bars if fine else bars[:2] + bars[3:]:
                head = head + bone(path, np.array(thick), 5)
            for k, z in enumerate(np.linspace(.95, 1.85, 8) if fine else ()):
                x = at(z, 0)[0]
                for root, tip in ((-.12, -.30 + .05 * (k % 2)), (-.42, -.28)):
                    head = head + loft([[(x - .026, root, z - .03), (x + .026, root, z - .03), (x, root, z + .035)], [(x - .002, tip, z - .05), (x + .002, tip, z - .05), (x, tip, z - .045)]], True, material='PropBone', crease=30)
        roof = grid([[(-.34 * w, y, z), (0, y + .05, z), (.34 * w, y, z)] for z, y, w in ((.02, .46, .9), (.5, .66, 1), (.95, .60, .8), (1.5, .46, .55), (1.88, .22, .34))], material='PropBone', crease=60)
        head = head + roof.flip() + roof.move(0, -.04, 0)
        return s + head.turn('x', 9).move(-.1, .98, 5.15)
    near, far = (skin(skeleton(fine), 2.2) for fine in (True, False))
    return Prop(near, far, None, hulls=[loft([[(-w, -.5, z), (w, -.5, z), (.25, top, z), (-.25, top, z)] for z, w, top in ((-2.6, .9, 1.4), (.4, 1.2, 2.3), (3.2, .8, 1.5))]), loft([[(-.4, .1, z), (.2, .1, z), (.2, 1.5, z), (-.4, 1.5, z)] for z in (3.4, 7.0)])], reach=.7)


THINGS = {'SkiPlane': ski_plane, 'Fossil': fossil, 'PlaneWreck': plane_wreck, 'Mine': mine, 'WindPump': wind_pump}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
