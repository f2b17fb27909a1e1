"""What people brought to lonely country: an aeroplane on skis, another that came down in the dunes, a mine, a house of mud bricks, and a wind pump.

    blender -b --factory-startup -P art/props/remote.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'nature')]
import props
from props import Prop, Shape, TAU, bar, box, plain_box, grid, lathe, loft, plank, pole, rod, skin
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


def propeller(bent=0):
    """Two blades about z."""
    blade = skin(loft([[(x, y, z) for x, z in ((-w, -.02 - tw * w), (w, -.02 + tw * w), (w, .02 + tw * w), (-w, .02 - tw * w))] for y, w, tw in ((.05, .05, 1.0), (.45, .11, .8), (1.0, .10, .5), (1.25, .05, .3))], True, material='PropDark'))
    if bent:
        blade.p[:, 2] += bent * np.clip(blade.p[:, 1] - .3, 0, 2) ** 2
    return blade + blade.turn('z', 180)


def aeroplane(body, stripe, fine, prop_turn=20, right=1.0, bent=0):
    """A high-winged aeroplane for short strips, its nose to -z and its floor at y = 0. `right` is the share of the right wing that it still has; without `prop_turn` it has no propeller."""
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
    if prop_turn is not None:
        s = s + propeller(bent).turn('z', prop_turn).move(0, .78, -4.22)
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


def heap(rows, stone='StoneRed', metres=2.4, crease=34):
    """Loose stone through rows of points."""
    g = grid(rows, material=stone, crease=crease)
    n = np.cross(g.p[g.f[:, 1]] - g.p[g.f[:, 0]], g.p[g.f[:, 2]] - g.p[g.f[:, 0]]).sum(0)
    return skin(g if n[1] > 0 else g.flip(), metres)


def tub(full=True):
    """A cart for ore, its wheels on the rails at y = .11."""
    t = Shape()
    for k in range(4):                                        # riveted sheets, thicker at their brims
        out = [[(-.42, .46, -.62), (.42, .46, -.62), (.42, .46, .62), (-.42, .46, .62)], [(-.60, 1.12, -.86), (.60, 1.12, -.86), (.60, 1.12, .86), (-.60, 1.12, .86)]]
        a, b, c, d = out[0][k], out[0][(k + 1) % 4], out[1][(k + 1) % 4], out[1][k]
        side = Shape([a, b, c, d], [(0, 1, 2), (0, 2, 3)], 'PropIron')
        t = t + side + side.flip().scale(.94, 1, .96) + skin(bar([d, c], .06, .07, material='PropIron'))
    floor = Shape(out[0], [(0, 1, 2), (0, 2, 3)], 'PropIron')
    t = skin(t + floor + floor.flip())
    for z in (-.66, .66):
        t = t + skin(bar([(-.20, .40, z * 1.1), (.20, .40, z * 1.1)], .12, .12, material='PropIron'))
    for x in (-1, 1):
        t = t + skin(bar([(x * .30, .38, -.72), (x * .30, .38, .72)], .08, .12, material='PropIron'))
        for z in (-.42, .42):
            t = t + skin(lathe([(0, -.04), (.10, -.05), (.10, -.03), (.17, -.03), (.20, .05), (0, .05)], 12, 'x', material='PropIron')).move(x * .42, .31, z)
    if full:
        u, v = np.meshgrid(np.linspace(-1, 1, 7), np.linspace(-1, 1, 8), indexing='ij')
        rough = np.random.default_rng(6).uniform(-.09, .11, u.shape)
        t = t + heap(np.stack([u * .57, 1.04 + (.34 + rough) * (1 - u ** 4) * (1 - v ** 4) , v * .83], -1), metres=1.6, crease=12)
    return t


def mine():
    """The way into a mine: frames of timber that lead into a wall of rock, rails that run out of the dark to -z, and the chute at their end. It stands on a level heap before the rock."""
    rng = np.random.default_rng(2)
    s, mid = Shape(), Shape()
    # Frames, each a little out of true; towards the dark they get smaller, so that the way seems longer than it is.
    for k, (z, size) in enumerate(((-2.5, 1.0), (-1.45, .96), (-.55, .90), (.1, .82))):
        lean = rng.normal(0, .035, 2)
        frame = Shape()
        for x, tip in ((-1, lean[0]), (1, lean[1])):
            frame = frame + pole((x * 1.72 * size, -.5, z), ((x * 1.42 + tip) * size, 2.66 * size, z), .17 * size, 9 if k < 2 else 6, 'PropOldWood')
        frame = frame + pole((-2.05 * size, 2.80 * size + lean[0], z), (2.10 * size, 2.80 * size + lean[1], z), .19 * size, 9 if k < 2 else 6, 'PropOldWood')
        s = s + frame
        if k == 0:
            for x in (-1, 1):                                 # braces, and wedges above the posts
                s = s + pole((x * 1.50, 1.75, z - .02), (x * .80, 2.66, z - .02), .09, 6, 'PropOldWood')
            mid = mid + frame
    for k in range(8):                                        # boards behind the frames, with gaps, some slipped
        for x in (-1, 1):
            s = s + plank((.05, .27, 3.0 + rng.uniform(-.2, .3)), (0, 0, 0), 'PropDarkWood').turn('x', rng.normal(0, 1.2)).move(x * (1.93 - .037 * k), .16 + k * .34, -1.0 + rng.uniform(-.12, .12))
    for k in range(9):
        s = s + plank((.40, .06, 3.1), (0, 0, 0), 'PropDarkWood').turn('x', rng.normal(0, .8)).move(-1.78 + k * .445, 3.02, -1.05 + rng.uniform(-.15, .15))
    # Stones that came down on the roof lie there.
    for x, z, size in ((-1.5, -.2, .62), (-.75, .15, .85), (.15, -.35, .55), (.8, .1, .95), (1.5, -.4, .5), (.3, .5, .7), (-1.3, .6, .8), (-.3, -1.3, .34), (1.1, -1.5, .30)):
        stone = hewn(unit(np.vstack([np.eye(3), -np.eye(3), rng.normal(0, 1, (4, 3))]) + rng.normal(0, .16, (10, 3))), np.append(rng.uniform(.7, 1, 6), rng.uniform(.8, 1.1, 4)), (0, 0, 0), 'StoneRed', 18)
        s = s + skin(stone.scale(size * .62, size * .42, size * .52).turn('y', rng.uniform(0, 90))).move(x, 3.05 + size * .30, z)
    mid = mid + skin(box((3.8, .5, 2.6), (0, 3.2, -.4), 'StoneRed'))
    dark = plain_box((3.7, 3.1, .1), (0, 1.45, .28), material='black1s')
    s, mid = s + dark, mid + dark.move(0, 0, -.9)
    # Rails on sleepers, and who watches over them.
    last = -8.3
    for k in range(15):
        s = s + plank((1.45 + rng.uniform(-.1, .15), .10, .17), (0, 0, 0), 'PropDarkWood').turn('y', rng.normal(0, 2.5)).move(rng.normal(0, .04), .03, .1 - k * .58)
    for x in (-1, 1):
        s = s + skin(bar([(x * .42, .125, .2), (x * .42, .125, last)], .055, .09, material='PropIron'))
    s = s + tub().move(0, 0, -4.6) + tub(False).turn('z', 101).turn('y', 24).move(2.75, .56, -5.6)
    mid = mid + skin(loft([[(-.42, .3, -5.2), (.42, .3, -5.2), (.42, .3, -4.0), (-.42, .3, -4.0)], [(-.6, 1.25, -5.4), (.6, 1.25, -5.4), (.6, 1.25, -3.8), (-.6, 1.25, -3.8)]], True, material='PropIron'))
    # Logs hold the heap where the rails end; a chute leads down to who loads there.
    crib = Shape()
    for k in range(6):
        crib = crib + pole((-2.5 + rng.uniform(-.2, .1), -.12 - k * .33, last - .12), (2.5 + rng.uniform(-.1, .2), -.12 - k * .33, last - .12), .165, 7, 'PropOldWood')
    for x in (-2.1, -.95, .95, 2.1):
        crib = crib + pole((x, -2.4, last - .40), (x, .35 if abs(x) > 1 else .95, last - .34), .13, 7, 'PropOldWood')
    crib = crib + pole((-1.2, .80, last - .36), (1.2, .80, last - .36), .11, 7, 'PropOldWood')
    s, mid = s + crib, mid + crib
    slide = Shape()
    for k in range(4):
        slide = slide + plank((.30, .05, 2.5), (-.47 + k * .313, 0, 0), 'PropOldWood')
    for x in (-1, 1):
        slide = slide + plank((.05, .36, 2.5), (x * .64, .16, 0), 'PropOldWood')
    slide = slide.turn('x', -17).move(0, -.32, last - 1.30)
    s = s + slide + sum((pole((x * .70, -2.4, last - 2.0), (x * .70, -.30, last - 2.0), .07, 6, 'PropOldWood') for x in (-1, 1)), Shape()) + pole((-.85, -.63, last - 2.0), (.85, -.63, last - 2.0), .06, 6, 'PropOldWood')
    mid = mid + slide
    # A warning, tools, and a lantern on an arm of the first post, so that those who walk in have it beside them.
    s = s + props.sign('rocks', .62, .62, (-1.62, 1.72, -2.72)) + plank((1.5, .34, .04), (0, 3.14, -2.74), 'PropOldWood')
    for x, a in ((2.02, 9), (2.22, 13)):
        s = s + (rod((0, 0, 0), (0, 1.15, 0), .018, 5, material='PropOldWood') + skin(bar([(-.22, 1.10, 0), (0, 1.16, 0), (.22, 1.10, 0)] if a < 10 else [(0, 1.1, 0), (0, 1.42, .03)], .04 if a < 10 else .20, .05 if a < 10 else .02, material='PropIron'))).turn('x', a).move(x, 0, -2.95)
    lantern = pole((1.45, 2.35, -2.5), (1.42, 2.55, -3.35), .05, 5, 'PropOldWood') + rod((1.42, 2.54, -3.27), (1.42, 2.32, -3.27), .012, 4, material='PropIron')
    lantern = lantern + box((.13, .20, .13), (1.42, 2.16, -3.27), 'PropLight') + skin(lathe([(.13, 0), (.03, .10), (0, .10)], 8, 'y', material='PropIron')).move(1.42, 2.26, -3.27) + skin(box((.17, .04, .17), (1.42, 2.05, -3.27), 'PropIron'))
    return Prop(s + lantern, mid, None, [((.5, 3, 4.2), (x * 1.75, 1.5, -.6)) for x in (-1, 1)] + [((4.4, .8, 3.6), (0, 3.3, -.8)), ((3.4, 3, .3), (0, 1.5, 1.0)), ((1.3, 1.3, 1.8), (0, .7, -4.6)), ((5.0, 2.4, .5), (0, -1.1, last - .25)), ((1.4, .5, 2.2), (0, -.35, last - 1.2)), ((1.3, 1.2, 1.9), (2.75, .5, -5.6))], reach=1.4, ground=None, **props.night_lamp((1.42, 2.16, -3.27), 14))


def adobe():
    """A house of mud bricks, its door to -z: a high room, a low one beside it, and a roof of poles before both that throws stripes of shade."""
    rng = np.random.default_rng(12)

    def block(x, z, wide, deep, high, fine):
        """Walls lean in a little, and nobody has ever drawn one of their edges with a ruler."""
        n = 5 if fine else 1
        rings = []
        for y, inside in ((-.8, -.10), (.4, -.04), (high * .6, .02), (high - .14, .07), (high, .17)) if fine else ((-.8, -.08), (high, .08)):
            w, d, r = wide / 2 - inside, deep / 2 - inside, .20
            ring = []
            for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1)):
                for u in ((-.5, .5) if fine else (0,)):
                    # Two points for each rounded corner, in the order round the house.
                    first = (a, b) in ((-1, -1), (1, 1))
                    ring.append((x + a * (w - r * ((u < 0) != first) * fine), y, z + b * (d - r * ((u < 0) == first) * fine)))
            rings.append(ring)
        s = loft(rings, True, material='PropAdobe', crease=62)
        if n > 1:
            s.p += rng.normal(0, .012, s.p.shape)
        return skin(s, 2.6)

    def opening(x, y, wide, tall, front, door=False):
        """Set deep into the wall, with a beam above it."""
        t = box((wide + .14, tall + .14, .10), (x, y, front - .02), 'PropBlueWood') + (plank((wide, tall, .05), (x, y, front - .07), 'PropBlueWood') if door else box((wide, tall, .04), (x, y, front - .06), 'PropPane'))
        if not door:
            t = t + box((.05, tall, .05), (x, y, front - .09), 'PropBlueWood') + box((wide, .05, .05), (x, y, front - .09), 'PropBlueWood')
        return t + plank((wide + .5, .16, .16), (x, y + tall / 2 + .13, front - .04), 'PropOldWood')

    fronts = -2.3, -1.7
    s = block(-.9, 0, 5.6, 4.6, 3.25, True) + block(3.35, .35, 3.4, 4.1, 2.62, True)
    mid = block(-.9, 0, 5.6, 4.6, 3.25, False) + block(3.35, .35, 3.4, 4.1, 2.62, False)
    holes = opening(-2.3, 1.55, .95, .95, fronts[0]) + opening(-.35, 1.06, .95, 2.05, fronts[0], True) + opening(3.5, 1.45, .80, .80, fronts[1]) + opening(0, 1.55, .8, .8, 0).turn('y', 90).move(-3.68, 0, .3)
    s, mid = s + holes, mid + box((.95, .95, .1), (-2.3, 1.55, fronts[0] - .04), 'PropPane') + box((.95, 2.05, .1), (-.35, 1.06, fronts[0] - .04), 'PropBlueWood') + box((.8, .8, .1), (3.5, 1.45, fronts[1] - .04), 'PropPane')
    for x in np.linspace(-3.2, 1.4, 6):                                   # the ends of the beams that bear its roof
        s = s + pole((x, 2.80, fronts[0] + .3), (x + rng.normal(0, .02), 2.78, fronts[0] - .42), .085, 7, 'PropOldWood')
    for x in np.linspace(2.2, 4.6, 4):
        s = s + pole((x, 2.18, fronts[1] + .3), (x, 2.16, fronts[1] - .36), .075, 7, 'PropOldWood')
    # The shade before the door.
    shade = Shape()
    for x in (-3.5, -1.2, 1.5):
        shade = shade + pole((x, -.5, -4.9), (x + rng.normal(0, .04), 2.42, -4.9), .08, 7, 'PropOldWood')
    shade = shade + pole((-3.9, 2.48, -4.9), (1.9, 2.46, -4.9), .08, 7, 'PropOldWood')
    for x in np.linspace(-3.6, 1.6, 6):
        shade = shade + pole((x, 2.60, fronts[0] + .1), (x + rng.normal(0, .05), 2.56, -5.3), .055, 6, 'PropOldWood')
    mid = mid + shade
    for k in range(15):
        shade = shade + pole((-3.9 + rng.uniform(-.2, .1), 2.67, -2.5 - k * .19), (1.9 + rng.uniform(-.1, .25), 2.66 + rng.normal(0, .01), -2.5 - k * .19 + rng.normal(0, .03)), .030, 4, 'PropOldWood')
    s = s + shade
    # A ladder, an oven, a bench, pots, chilies that hang to dry, a pipe from the stove.
    for x in (2.05, 2.50):
        s = s + pole((x, -.1, -2.75), (x, 3.5, -1.75), .035, 6, 'PropOldWood')
    for k in range(8):
        s = s + pole((2.0, .3 + k * .40, -2.64 + k * .111), (2.55, .3 + k * .40, -2.64 + k * .111), .022, 5, 'PropOldWood')
    oven = lathe([(.78, -.2), (.76, .25), (.62, .66), (.36, .92), (0, 1.02)], 14, 'y', material='PropAdobe', crease=60)
    s = s + skin(oven, 2.6).move(5.7, 0, -3.0) + skin(lathe([(.0, -.02), (.24, 0)], 10, 'z', material='PropNight')).turn('y', 180).move(5.66, .30, -3.76)
    mid = mid + skin(lathe([(.78, -.2), (.62, .66), (0, 1.02)], 6, 'y', material='PropAdobe'), 2.6).move(5.7, 0, -3.0)
    s = s + plank((1.5, .06, .36), (-2.35, .46, -2.62), 'PropOldWood') + sum((plank((.08, .46, .30), (x, .22, -2.62), 'PropOldWood') for x in (-2.9, -1.8)), Shape())
    for x, z, size in ((.45, -2.66, .24), (.86, -2.6, .17), (-3.45, -4.5, .26), (1.7, -4.4, .20)):
        s = s + skin(lathe([(size * .5, 0), (size, size * .8), (size * .72, size * 1.5), (size * .86, size * 1.7), (size * .6, size * 1.5), (0, size * 1.3)], 10, 'y', material='PropClay')).move(x, 0, z)
    for x in (-1.15, .42, -2.95):
        s = s + skin(lathe([(0, -.34), (.075, -.24), (.085, -.02), (.03, .20), (0, .22)], 6, 'y', material='PropClay')).move(x, 1.85, fronts[0] - .16)
    s = s + rod((-2.7, 3.0, .9), (-2.7, 4.2, .9), .075, 7, material='PropIron') + skin(lathe([(.16, 0), (0, .12)], 7, 'y', material='PropIron')).move(-2.7, 4.22, .9)
    # Washing between the house and a post.
    rope = lambda t: np.array([-3.7 - 4.3 * t, 2.12 - .9 * t * (1 - t), -1.2 - .5 * t])  # noqa: E731
    s = s + tube([rope(t) for t in np.linspace(0, 1, 7)], .008, 3, material='PropWhite') + pole((-8.0, -.5, -1.7), (-8.0, 2.3, -1.7), .05, 6, 'PropOldWood')
    for at, wide, tall, colour in ((.16, .62, .85, 'PropWhite'), (.33, .42, .62, 'PropRed'), (.47, .44, .95, 'PropBlue'), (.66, .95, 1.05, 'PropWhite'), (.84, .36, .5, 'PropYellow')):
        u, v = np.meshgrid(np.linspace(-.5, .5, 4), np.linspace(0, 1, 4), indexing='ij')
        hang = np.stack([rope(at)[0] + u * wide, rope(at)[1] - v * tall, rope(at)[2] + .05 * np.sin(u * 7 + at * 30) * v + .10 * v * v], -1)
        cloth = grid(hang, material=colour, crease=70)
        s = s + cloth + cloth.flip().move(0, 0, .006)
        mid = mid + skin(box((wide, tall, .03), (rope(at)[0], rope(at)[1] - tall / 2, rope(at)[2] + .03), colour))
    return Prop(dyed(s), dyed(mid), None, [((5.6, 4.2, 4.6), (-.9, 1.2, 0)), ((3.4, 3.4, 4.1), (3.35, .9, .35)), ((1.5, 1.2, 1.5), (5.7, .4, -3.0)), *(((.2, 3.2, .2), (x, 1.0, -4.9)) for x in (-3.5, -1.2, 1.5)), ((6, .3, 2.8), (-1, 2.6, -3.9))], reach=1.5, **props.night_lamp((-.9, 2.2, -3.2), 10))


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


THINGS = {'SkiPlane': ski_plane, 'PlaneWreck': plane_wreck, 'Mine': mine, 'Adobe': adobe, 'WindPump': wind_pump}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
