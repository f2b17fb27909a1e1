"""What people built on ground that doesn't bear them, and what the water has taken back.

    blender -b --factory-startup -P art/props/marsh.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from bodies import Body
from people import dyed, who
from props import Prop, Shape, TAU, ball, bar, box, grid, lathe, loft, plain_box, plank, pole, rod, round_, skin, tube
from shape import unit


def trestle(long=6.0, wide=3.7):
    """A plank road on piles; its deck lies at 0. Nothing but two low beams keeps wheels on it."""
    rng, s = props.rng, Shape()
    for x in (-1.15, 0, 1.15):
        s = s + pole((x, -.30, -long / 2 - .1), (x, -.30, long / 2 + .1), .16, 7)
    n = 24
    for k in range(n):
        s = s + plank((wide + rng.uniform(-.25, .22), .11, long / n * .92), (rng.uniform(-.08, .08), -.055 + rng.uniform(-.012, .008), -long / 2 + long * (k + .5) / n), 'PropWetWood' if rng.random() < .85 else 'PropDarkWood')
    for x in (-1, 1):
        s = s + pole((x * (wide / 2 - .16), .08, -long / 2), (x * (wide / 2 - .16), .08, long / 2), .085, 6)
        for z in (-long / 2 + .5, long / 2 - .5):
            top = rng.uniform(.25, .75)
            s = s + pole((x * (wide / 2 + .06) + rng.normal(0, .05), -3.4, z + rng.normal(0, .12)), (x * (wide / 2 + .05), top, z), .125, 7, 'PropWetWood')
    for z in (-long / 2 + .5, long / 2 - .5):
        s = s + pole((-wide / 2 - .25, -.50, z), (wide / 2 + .25, -.50, z), .12, 6) + pole((-wide / 2, -2.6, z + .05), (wide / 2, -.7, z + .05), .055, 5)
    mid = skin(plain_box((wide, .14, long), (0, -.07, 0), material='PropWetWood'), 1.0, 0) + sum((plank((.15, .16, long), (x * (wide / 2 - .16), .08, 0), 'PropDarkWood') + sum((pole((x * wide / 2, -3.0, z), (x * wide / 2, .5, z), .12, 4, 'PropWetWood') for z in (-long / 2 + .5, long / 2 - .5)), Shape()) for x in (-1, 1)), Shape())
    boxes = [((wide, .4, long), (0, -.2, 0))] + [((.17, .17, long), (x * (wide / 2 - .16), .08, 0)) for x in (-1, 1)]
    return Prop(s, mid, None, boxes, reach=1.2, ground=None)


def footbridge():
    """Five metres for people, with a rail on one side."""
    rng, s, long, wide = props.rng, Shape(), 5.0, 1.3
    for x in (-.45, .45):
        s = s + pole((x, -.17, -long / 2 - .1), (x, -.17, long / 2 + .1), .07, 5)
    for k in range(22):
        if k not in (7, 15):
            s = s + plank((wide + rng.uniform(-.1, .1), .05, long / 22 * .88), (rng.uniform(-.04, .04), -.025, -long / 2 + long * (k + .5) / 22), 'PropWetWood')
    for z in (-2.2, 0, 2.2):
        s = s + pole((.62, -3, z), (.62 + rng.normal(0, .04), 1.05, z + rng.normal(0, .05)), .055, 5) + pole((-.62, -3, z), (-.62, .05, z), .055, 5)
    s = s + pole((.62, 1.0, -long / 2), (.62, .96, long / 2), .035, 5) + pole((.62, .55, -long / 2), (.62, .52, long / 2), .028, 4)
    mid = skin(plain_box((wide, .08, long), (0, -.04, 0), material='PropWetWood'), 1.0, 0) + plank((.06, .06, long), (.62, 1.0, 0), 'PropDarkWood') + sum((pole((.62, -2, z), (.62, 1.05, z), .05, 3) for z in (-2.2, 0, 2.2)), Shape())
    return Prop(s, mid, None, [((wide, .3, long), (0, -.15, 0)), ((.08, 1.1, long), (.62, .5, 0))], reach=.8, ground=None)


def corduroy():
    """Logs laid across soft ground, four metres of way."""
    rng, s, long, wide = props.rng, Shape(), 4.0, 3.6
    n, boxes = 17, []
    for k in range(n):
        r, z = rng.uniform(.105, .15), -long / 2 + long * (k + .5) / n
        y = .07 - r + rng.uniform(-.035, .03)
        a, b = -wide / 2 - rng.uniform(0, .4), wide / 2 + rng.uniform(0, .4)
        s = s + pole((a, y, z + rng.normal(0, .03)), (b, y + rng.normal(0, .015), z + rng.normal(0, .03)), r, 7, 'PropWetWood' if rng.random() < .6 else 'PropDarkWood')
        if k % 4 == 2:
            boxes.append(((wide, .16, .12), (0, .02, z)))
    mid = skin(plain_box((wide + .3, .12, long), (0, .0, 0), material='PropWetWood'), .9, 0)
    return Prop(s, mid, None, [((wide, .5, long), (0, -.20, 0)), *boxes], reach=.5, ground=None)


def stilt_hut():
    """A hut on piles, its floor 1.6 m up, steps down to -z."""
    rng, s = props.rng, Shape()
    w, d, h, f = 5.6, 4.4, 2.35, 1.6
    for x in (-w / 2, 0, w / 2):
        for z in (-d / 2 - 1.7, -d / 2, 0, d / 2):
            s = s + pole((x + rng.normal(0, .05), -3, z), (x, f + (h + .1 if z == -d / 2 - 1.7 else 0), z), .12, 7, 'PropWetWood')
    n = 30
    for k in range(n):
        z = -d / 2 - 1.8 + (d + 1.9) * (k + .5) / n
        s = s + plank((w + .5 + rng.uniform(-.06, .06), .05, (d + 1.9) / n * .93), (0, f, z), 'PropDarkWood')
    n = 26
    for k in range(n):
        x = -w / 2 + w * (k + .5) / n
        s = s + plank((w / n * .94, h + .1, .03), (x, f + h / 2, d / 2), 'PropBoards')
        if not (-.1 < x < .95 or -2.1 < x < -.9):
            s = s + plank((w / n * .94, h + .5, .03), (x, f + h / 2 + .2, -d / 2), 'PropBoards')
        elif x < -.5:
            s = s + plank((w / n * .94, .85, .03), (x, f + .45, -d / 2), 'PropBoards') + plank((w / n * .94, .9, .03), (x, f + h + .05, -d / 2), 'PropBoards')
        else:
            s = s + plank((w / n * .94, .5, .03), (x, f + h + .2, -d / 2), 'PropBoards')
    for k in range(21):
        z = -d / 2 + d * (k + .5) / 21
        top = h + .5 * (1 - (k + .5) / 21)
        for x in (-1, 1):
            s = s + plank((.03, top, d / 21 * .94), (x * w / 2, f + top / 2, z), 'PropBoards')
    s = s + box((1.2, 1.0, .03), (-1.5, f + 1.35, -d / 2 + .02), 'PropPane') + plank((1.0, 1.95, .05), (.43, f + 1.0, -d / 2 + .03), 'PropPaleWood')
    for x in (-2.12, -.88):
        s = s + plank((.09, 1.1, .07), (x, f + 1.35, -d / 2 - .03), 'PropPaleWood')
    s = s + plank((1.35, .09, .09), (-1.5, f + .84, -d / 2 - .03), 'PropPaleWood') + plank((1.35, .09, .07), (-1.5, f + 1.87, -d / 2 - .03), 'PropPaleWood') + plank((.05, 1.0, .05), (-1.5, f + 1.35, -d / 2 - .02), 'PropPaleWood')
    long = d + 2.9
    slope = math.atan2(.5, d)
    roof = skin(plain_box((w + .9, .05, long), material='PropRust'), 2.2).turn('x', math.degrees(slope)).move(0, f + h + .36, -.75)
    s = s + roof + round_([(.11, 0), (.11, 1.5), (.2, 1.52), (0, 1.75)], 9, material='PropSteel').move(1.7, f + h + .1, .9)
    for x in (-w / 2 - .1, w / 2 + .1):
        s = s + pole((x, f + .95, -d / 2 - 1.75), (x, f + .95, -d / 2), .04, 5)
    s = s + pole((-w / 2, f + .95, -d / 2 - 1.75), (-.2, f + .95, -d / 2 - 1.75), .04, 5) + pole((1.15, f + .95, -d / 2 - 1.75), (w / 2, f + .95, -d / 2 - 1.75), .04, 5)
    for k in range(7):
        s = s + plank((1.2, .05, .24), (.45, f - .22 * (k + 1), -d / 2 - 1.9 - .25 * k), 'PropDarkWood')
    for x in (-.18, 1.08):
        s = s + plank((.06, .16, 2.6), (0, 0, 0), 'PropDarkWood').turn('x', -41).move(x, f - .95, -d / 2 - 2.7)
    s = s + round_([(.05, 0), (.09, .04), (.09, .20), (.04, .26), (0, .28)], 8, material='PropLight').move(-.35, f + 1.95, -d / 2 - .2)
    mid = skin(plain_box((w, h + .2, d), (0, f + h / 2 + .1, 0), material='PropBoards'), 1.1, 1) + roof + skin(plain_box((w + .5, .08, d + 1.9), (0, f, -.85), material='PropDarkWood'), 1.0, 0) + plain_box((1.2, 1.0, .03), (-1.5, f + 1.35, -d / 2 - .02), material='PropPane') + plain_box((1.0, 1.95, .03), (.43, f + 1.0, -d / 2 - .02), material='PropPaleWood') + \
        sum((pole((x, -3, z), (x, f, z), .12, 4, 'PropWetWood') for x in (-w / 2, w / 2) for z in (-d / 2 - 1.7, 0, d / 2)), Shape())
    boxes = [((w, h + .4, d), (0, f + h / 2 + .2, 0)), ((w + .5, .2, d + 1.9), (0, f - .08, -.85))] + [((.26, f + 2, .26), (x, f / 2 - 1, z)) for x in (-w / 2, 0, w / 2) for z in (-d / 2 - 1.7, -d / 2, 0, d / 2)]
    return Prop(s, mid, None, boxes, reach=1.6, ground=None, **props.night_lamp((-.35, f + 2.07, -d / 2 - .2), 15))


def steeple():
    """A chapel that the water has taken: tower, ridge and gable stand out. Origin at the water's level."""
    rng, s = props.rng, Shape()
    w, top, deep = 4.2, 9.6, -5
    for side in range(4):
        # Walls with round openings for the bell; one corner has crumbled.
        wall = Shape()
        for y0, y1, gap in ((deep, 6.1, 0), (6.1, 8.5, .62), (8.5, top, 0)):
            if gap:
                wall = wall + sum((box((w / 2 - gap, y1 - y0, .45), (x * (w / 2 + gap) / 2, (y0 + y1) / 2, 0), 'PropStones', metres=1.5) for x in (-1, 1)), Shape())
            else:
                wall = wall + box((w, y1 - y0, .45), (0, (y0 + y1) / 2, 0), 'PropStones', metres=1.5)
        arch = Shape()
        for k in range(7):
            a = math.pi * (k + .5) / 7
            arch = arch + box((.30, .26, .5), (0, 0, 0), 'PropStones', metres=1.5).turn('z', math.degrees(a) - 90).move(math.cos(a) * .66, 8.05 + math.sin(a) * .55, 0)
        s = s + (wall + arch).move(0, 0, -w / 2 + .2).turn('y', side * 90)
        s = s + box((.62, top - deep, .62), (0, (top + deep) / 2, 0), 'PropStones', metres=1.5).move(w / 2 - .1, 0, -w / 2 + .1).turn('y', side * 90)
        s = s + box((w + .5, .22, .5), (0, 5.9, -w / 2), 'PropStones', metres=1.5).turn('y', side * 90) + box((w + .6, .26, .6), (0, top, -w / 2), 'PropStones', metres=1.5).turn('y', side * 90)
    # The spire: shingles, torn open on one side.
    ring = lambda r, y: [(r * math.cos(a), y, r * math.sin(a)) for a in np.arange(8) * TAU / 8 + TAU / 16]
    rows = [(3.05, top + .1), (2.25, top + 2.0), (1.5, top + 4.4), (.78, top + 7.0), (.06, top + 9.8)]
    spire = skin(grid([ring(r, y) for r, y in rows], around=True, material='PropShingle', crease=20), 1.3)
    a, b, c = spire.p[spire.f[0]]
    if np.cross(b - a, c - a) @ ((a + b + c) / 3 * (1, 0, 1)) < 0:
        spire = spire.flip()
    hole = [i for i, f in enumerate(spire.f) if 35 < math.degrees(math.atan2(*spire.p[f].mean(0)[[2, 0]])) < 82 and top + 1.5 < spire.p[f].mean(0)[1] < top + 5]
    keep = np.setdiff1d(np.arange(len(spire.f)), hole)
    spire.f, spire.m, spire.k = spire.f[keep], spire.m[keep], spire.k[keep]
    s = s + spire + spire.flip().make('PropDarkWood')
    for k in range(8):
        a = k * TAU / 8 + TAU / 16
        s = s + pole((2.9 * math.cos(a), top, 2.9 * math.sin(a)), (.05 * math.cos(a), top + 9.6, .05 * math.sin(a)), .07, 4)
    s = s + rod((0, top + 9.5, 0), (.12, top + 11.4, 0), .035, 5, material='PropRust') + plain_box((.9, .05, .05), (.08, top + 10.7, 0), material='PropRust')
    s = s + round_([(.10, .62), (.26, .52), (.34, .22), (.46, 0), (.42, 0), (0, .5)], 14, material='PropRust').move(0, 7.15, 0) + pole((-w / 2, 7.95, 0), (w / 2, 7.95, 0), .10, 6)
    # Behind narrow panes something glows by night.
    panes = sum((plain_box((.46, 1.7, .05), (0, 3.7, -w / 2 - .03), material='PropPane').turn('y', side * 90) for side in range(4)), Shape())
    panes = skin(panes, .9)
    s = s + panes
    # The nave: its roof's ridge, with rafters that show.
    long, ridge, half = 12.5, 2.5, 3.6
    for k in range(11):
        z = w / 2 + long * (k + .3) / 11
        for x in (-1, 1):
            s = s + pole((0, ridge, z), (x * half, -2.2, z), .075, 5, 'PropWetWood')
    s = s + pole((0, ridge + .03, w / 2), (0, ridge - .35, w / 2 + long), .10, 6, 'PropWetWood')
    for x in (-1, 1):
        for k in range(15):
            t = (k + .5) / 15
            if t > .52 and rng.random() < .45 + .5 * (t - .5):
                continue
            a, b = w / 2 + (rng.uniform(.0, 1.5) if rng.random() < .25 else 0), w / 2 + long * rng.uniform(.62, 1.0)
            s = s + plank((.42, .035, b - a), (0, 0, (a + b) / 2), 'PropShingle').turn('z', -x * 52.5).move(x * half * t, ridge + .08 - (ridge + 2.2) * t, 0)
    mid = sum((box((w, top - deep, .45), (0, (top + deep) / 2, -w / 2 + .2), 'PropStones', metres=1.5).turn('y', k * 90) for k in range(4)), Shape()) + spire + \
        sum((skin(plain_box((5.9, .06, long * .7), material='PropShingle'), 1.3).turn('z', -x * 52.5).move(x * half / 2, ridge - 2.3, w / 2 + long * .35) for x in (-1, 1)), Shape())
    mid = mid + panes
    roof = [loft([[(0, ridge, z), (half, -2.4, z), (-half, -2.4, z)] for z in (w / 2, w / 2 + long)])]
    return Prop(s, mid, None, [((w + .6, top - deep, w + .6), (0, (top + deep) / 2, 0))], hulls=roof, reach=1.8, ground=None, **props.night_lamp((0, 7.2, 0), 9))


def sluice():
    """A gate in a dam: two walls, a lifting board of oak, and the spindle that lifts it. Water flows along z."""
    s = Shape()
    for x in (-1, 1):
        s = s + box((.75, 5.2, 4.6), (x * 2.1, -1.2, 0), 'PropConcrete', .05, metres=2.4) + box((.95, .22, 4.9), (x * 2.1, 1.45, 0), 'PropConcrete', .03, metres=2.4)
        s = s + bar([(x * 1.66, -3.5, 0), (x * 1.66, 4.0, 0)], .16, .16, (0, 0, 1), material='PropRust') + skin(plain_box((.2, .2, .2), (x * 1.66, 4.0, 0), material='PropRust'))
    for k in range(9):
        s = s + plank((3.2, .33, .12), (0, -2.3 + k * .345, 0), 'PropWetWood')
    s = s + box((3.8, .26, .28), (0, 4.0, 0), 'PropRust') + rod((0, .6, 0), (0, 5.0, 0), .05, 7, material='PropSteel')
    wheel = lathe([(.50, -.03), (.56, 0), (.50, .03), (.46, 0)], 18, 'y', material='PropRust') + sum((rod((0, 0, 0), (.5 * math.cos(a), 0, .5 * math.sin(a)), .022, 4, material='PropRust') for a in np.arange(5) * TAU / 5), Shape())
    s = s + skin(wheel).move(0, 4.62, 0) + plank((5.2, .08, 1.1), (0, 1.62, 1.3), 'PropDarkWood') + sum((pole((x, 1.6, 1.82), (x, 2.65, 1.82), .045, 5) for x in (-2.4, 0, 2.4)), Shape()) + pole((-2.5, 2.6, 1.82), (2.5, 2.6, 1.82), .04, 5)
    mid = sum((box((.85, 5.3, 4.7), (x * 2.1, -1.1, 0), 'PropConcrete', metres=2.4) + plain_box((.16, 4.5, .16), (x * 1.66, 1.9, 0), material='PropRust') for x in (-1, 1)), Shape()) + skin(plain_box((3.2, 3.1, .12), (0, -.9, 0), material='PropWetWood'), 1, 0) + plain_box((3.8, .26, .28), (0, 4.0, 0), material='PropRust')
    return Prop(s, mid, None, [((.95, 5.3, 4.8), (x * 2.1, -1.1, 0)) for x in (-1, 1)] + [((3.2, 3.4, .3), (0, -.8, 0)), ((3.8, 3, .3), (0, 3.2, 0))], reach=1.5, ground=None)


def sticks(wide, long, high, count, rng, fine=True):
    """Branches that beavers have laid on top of each other, all leaning the same way."""
    s = Shape()
    for k in range(count):
        u, v = rng.uniform(-1, 1), rng.uniform(-1, 1)
        x, z = u * long / 2, v * wide / 2
        y = high * (1 - abs(v) ** 1.6) * (1 - .25 * u * u) - .1 + rng.uniform(-.08, .10)
        size, r = rng.uniform(.8, 2.3), rng.uniform(.018, .06)
        a = rng.normal(0, .55) + (math.pi / 2 if rng.random() < .7 else 0)
        way = np.array((math.cos(a), rng.normal(0, .14) - .35 * v * math.sin(a) * high / wide * 2, math.sin(a)))
        s = s + pole(np.array((x, y, z)) - way * size / 2, np.array((x, y, z)) + way * size / 2, r, 4 if fine else 3, ('PropWetWood', 'PropDarkWood', 'PropPaleWood')[int(rng.choice(3, p=(.5, .38, .12)))])
    return s


def mound(wide, long, high, material='PropMud', steps=9):
    rows = [[(x * long / 2, max(0, high * (1 - abs(v) ** 1.8) * (1 - .3 * x * x)) - .35 * (abs(v) == 1), v * wide / 2) for v in np.linspace(-1, 1, 7)] for x in np.linspace(-1, 1, steps)]
    s = grid(rows, material=material, crease=80)
    a, b, c = s.p[s.f[len(s.f) // 2]]
    return skin(s if np.cross(b - a, c - a)[1] > 0 else s.flip(), 2.2)


def beaver_dam():
    """Eleven metres of sticks and mud across a stream; it runs along x."""
    rng = props.rng
    core = mound(3.0, 11.4, 1.05)
    return Prop(core + sticks(2.9, 11, 1.12, 230, rng), core + sticks(2.9, 11, 1.12, 55, rng, False), None, hulls=[loft([[(x, -1, -1.6), (x, 1.05, -.35), (x, 1.05, .35), (x, -1, 1.6)] for x in (-5.6, 5.6)])], reach=.5, ground=None)


def lodge():
    """Where the beavers live."""
    rng = props.rng
    core = skin(lathe([(2.55, -.5), (2.3, .2), (1.75, .95), (.9, 1.5), (0, 1.7)], 14, 'y', material='PropMud', crease=80), 2.2)
    return Prop(core + sticks(4.4, 4.5, 1.8, 190, rng), core + sticks(4.4, 4.5, 1.8, 45, rng, False), None, hulls=[lathe([(2.3, -.5), (1.7, .9), (.7, 1.6)], 8, 'y')], reach=.5, ground=None)


def punt():
    """A flat boat; it floats at 0."""
    s, long = Shape(), 4.8
    path = np.linspace(-1, 1, 9)
    rise = lambda t: .34 * abs(t) ** 3.2
    half = lambda t: .56 - .17 * t * t
    rows = [[(-half(t) - .07, .30 + rise(t), t * long / 2), (-half(t), -.12 + rise(t), t * long / 2), (half(t), -.12 + rise(t), t * long / 2), (half(t) + .07, .30 + rise(t), t * long / 2)] for t in path]
    shell = grid(rows, material='PropWetWood', crease=25)
    a, b, c = shell.p[shell.f[shell.triangles // 2]]
    if np.cross(b - a, c - a)[1] > 0:
        shell = shell.flip()
    s = s + skin(shell, 1.2, 2) + skin(shell.flip(), 1.2, 2).move(0, .02, 0).make('PropDarkWood')
    for t in (-.55, .1, .62):
        s = s + plank((2 * half(t) + .05, .035, .24), (0, .17 + rise(t), t * long / 2), 'PropPaleWood')
    for x in (-1, 1):
        s = s + bar([(x * (half(t) + .07), .31 + rise(t), t * long / 2) for t in path], .06, .05, material='PropDarkWood')
    for z in (-1, 1):
        s = s + plank((.90, .42, .05), (0, .42, z * (long / 2 - .01)), 'PropWetWood')
    s = s + pole((-.3, .22, -2.2), (.15, .42, 2.3), .022, 5, 'PropPaleWood')
    mid = skin(shell, 1.2, 2) + skin(shell.flip(), 1.2, 2).make('PropDarkWood')
    return Prop(s, mid, None, [((1.1, .5, 4.4), (0, .08, 0))], reach=.6, ground=None)


def dredger():
    """A chain dredger that dug the canals, and that nobody came to fetch. It lies listing on the bottom; 0 is the water."""
    s = Shape()
    hull_ = loft([[(-2.6, y, -6.2 - .5 * (y > 0)), (2.6, y, -6.2 - .5 * (y > 0)), (2.6, y, 6.4), (-2.6, y, 6.4)] for y in (-1.2, 1.15)], material='PropRust', crease=20)
    s = s + skin(hull_, 2.4) + box((5.5, .10, 13.4), (0, 1.18, -.05), 'PropRust', metres=2.0)
    s = s + box((3.3, 2.5, 4.0), (0, 2.45, 3.3), 'PropSheetGreen', metres=2.2) + box((3.7, .14, 4.5), (0, 3.75, 3.3), 'PropRust', metres=2.2) + box((2.2, 1.9, 1.9), (0, 4.75, 2.6), 'PropSheetGreen', metres=2.2) + box((2.6, .12, 2.3), (0, 5.75, 2.6), 'PropRust', metres=2.2)
    for x, z, w_, d_ in ((0, 1.63, 1.9, .04), (-1.11, 2.6, .04, 1.4), (1.11, 2.6, .04, 1.4)):
        s = s + plain_box((w_, .85, d_), (x, 5.05, z), material='PropPane')
    # Somebody has moved in: there is light aboard by night.
    panes = sum((plain_box((.55, .6, .06), (x, 2.75, 1.29), material='PropPane') for x in (-1.1, 0, 1.1)), Shape()) + \
        sum((plain_box((.06, .7, .62), (x * 1.66, 2.8, z), material='PropPane') for x in (-1, 1) for z in (2.2, 3.4, 4.6)), Shape()) + plain_box((.62, .7, .06), (-.7, 2.8, 5.31), material='PropPane')
    panes = skin(panes, 1.1)
    s = s + panes
    s = s + round_([(.36, 0), (.36, 4.4), (.43, 4.4), (.43, 4.6), (.3, 4.6), (0, 4.4)], 9, material='PropRust', metres=1.6).move(.7, 3.8, 4.4)
    for x in (-1, 1):                                        # the frame that holds the ladder of buckets
        s = s + bar([(x * 1.7, 1.2, -1.2), (x * 1.15, 8.2, -4.1)], .30, .30, (0, 0, 1), material='PropRust') + bar([(x * 1.7, 1.2, -5.9), (x * 1.15, 8.2, -4.1)], .24, .24, (0, 0, 1), material='PropRust')
        s = s + rod((x * 1.15, 8.2, -4.1), (x * 1.4, 3.8, 4.6), .03, 4, material='PropSteel')
        for t in (.3, .6):
            s = s + bar([(x * (1.7 - .55 * t), 1.2 + 7 * t, -1.2 - 2.9 * t), (x * (1.7 - .55 * t), 1.2 + 7 * t, -5.9 + 1.8 * t)], .14, .14, material='PropRust')
    s = s + box((2.9, .35, .35), (0, 8.25, -4.1), 'PropRust') + lathe([(0, -.3), (.62, -.3), (.62, .3), (0, .3)], 12, 'x', material='PropRust').move(0, 7.4, -4.1)
    foot, head = np.array((0, -1.6, -14.2)), np.array((0, 7.3, -4.2))
    way = unit(head - foot)
    up = np.cross(way, (1, 0, 0))
    up = up if up[1] > 0 else -up
    for x in (-.62, .62):
        s = s + bar([foot + (x, 0, 0), head + (x, 0, 0)], .16, .42, up, material='PropRust')
    n = 13
    for k in range(n):
        at = foot + (head - foot) * (k + .5) / n
        s = s + plain_box((1.3, .1, .12), at, material='PropRust')
        bucket = loft([[(-.5, 0, -.28), (.5, 0, -.28), (.5, 0, .28), (-.5, 0, .28)], [(-.58, .5, -.48), (.58, .5, -.48), (.58, .5, .42), (-.58, .5, .42)]], material='PropRust', crease=20)
        tilt = math.degrees(math.atan2(way[1], way[2]))
        s = s + bucket.turn('x', -tilt).move(*(at + up * .28))
    s = s + bar([(0, 7.6, -4.6), (0, 3.2, -.2), (2.8, 2.4, .8)], .9, .1, material='PropRust')         # the chute
    for x in (-1, 1):
        for z in (-5, -2.5, 0, 5.9):
            s = s + rod((x * 2.5, 1.2, z), (x * 2.5, 2.2, z), .025, 4, material='PropSteel')
        s = s + rod((x * 2.5, 2.2, -5), (x * 2.5, 2.2, .2), .022, 4, material='PropSteel')
    plain = s.m == 'PropRust'
    flat = skin(Shape(s.p, s.f[plain], 'PropRust'), 1.8)
    rest = s.copy()
    rest.f, rest.m, rest.k = s.f[~plain], s.m[~plain], s.k[~plain]
    s = (rest + flat).turn('z', 5).turn('x', -2).move(0, -.15, 0)
    mid = skin(hull_, 2.4) + box((3.3, 2.5, 4.0), (0, 2.45, 3.3), 'PropSheetGreen') + box((2.2, 2.0, 1.9), (0, 4.75, 2.6), 'PropSheetGreen') + box((3.7, .14, 4.5), (0, 3.75, 3.3), 'PropRust') + round_([(.36, 0), (.36, 4.5), (0, 4.5)], 6, material='PropRust').move(.7, 3.8, 4.4) + \
        sum((bar([(x * 1.7, 1.2, -1.2), (x * 1.15, 8.2, -4.1)], .3, .3, (0, 0, 1), material='PropRust') + bar([(x * 1.7, 1.2, -5.9), (x * 1.15, 8.2, -4.1)], .24, .24, (0, 0, 1), material='PropRust') for x in (-1, 1)), Shape()) + bar([foot, head], 1.4, .7, up, material='PropRust')
    mid = (skin(mid, 1.8) + panes).turn('z', 5).turn('x', -2).move(0, -.15, 0)
    return Prop(s, mid, None, [((5.6, 2.6, 13.2), (0, 0, 0)), ((3.6, 5, 4.4), (0, 3.6, 3.3)), ((3.2, 7, .8), (0, 4.5, -2.6))], reach=2.2, ground=None, **props.night_lamp((-3.0, 3.2, 5.6), 14))


def lookout():
    """A tower to look over the moss from, seven metres up, its ladder to -z."""
    rng, s, f = props.rng, Shape(), 7.2
    for x in (-1, 1):
        for z in (-1, 1):
            s = s + pole((x * 2.1, -1, z * 2.1), (x * 1.35, f + 2.3, z * 1.35), .13, 8)
    corner = lambda y: 2.1 - .75 * (y + 1) / (f + 3.3)
    for a in range(4):
        for y0, y1 in ((.5, 3.4), (3.5, 6.6)):
            side = pole((-corner(y0), y0, -corner(y0)), (corner(y1), y1, -corner(y1)), .06, 5) + pole((corner(y0), y0, -corner(y0)), (-corner(y1), y1, -corner(y1)), .06, 5) + pole((-corner(y1), y1, -corner(y1)), (corner(y1), y1, -corner(y1)), .07, 5)
            s = s + side.turn('y', a * 90)
    for k in range(16):
        s = s + plank((3.5, .05, .20), (0, f, -1.65 + 3.3 * (k + .5) / 16), 'PropDarkWood')
    for a in range(4):
        rail = Shape()
        for k in range(13):
            if a or abs(k - 6) > 2:
                rail = rail + plank((.2, 1.0, .03), (-1.55 + 3.1 * (k + .5) / 13, f + .55, -1.6), 'PropBoards')
        s = s + (rail + plank((3.3, .09, .09), (0, f + 1.08, -1.6), 'PropDarkWood')).turn('y', a * 90)
    roof = sum((skin(Shape([(-2.15, f + 2.2, -2.15), (2.15, f + 2.2, -2.15), (0, f + 3.4, 0)], [(0, 2, 1)], 'PropShingle'), 1.3).turn('y', a * 90) for a in range(4)), Shape())
    s = s + roof + roof.flip().make('PropDarkWood')
    for x in (-.28, .28):
        s = s + pole((x, -.3, -3.5), (x, f + .9, -1.75), .05, 5)
    for k in range(19):
        t = (k + .8) / 20
        s = s + pole((-.3, -.3 + (f + 1.0) * t, -3.5 + 1.75 * t), (.3, -.3 + (f + 1.0) * t, -3.5 + 1.75 * t), .025, 4)
    mid = sum((pole((x * 2.1, -1, z * 2.1), (x * 1.35, f + 2.3, z * 1.35), .13, 4) for x in (-1, 1) for z in (-1, 1)), Shape()) + skin(plain_box((3.5, 1.15, 3.4), (0, f + .5, 0), material='PropBoards'), 1, 1) + roof
    return Prop(s, mid, None, [((.5, f + 3, .5), (x * 1.75, f / 2, z * 1.75)) for x in (-1, 1) for z in (-1, 1)] + [((3.5, 1.1, 3.4), (0, f + .5, 0))], reach=1.4)


def peat_stack():
    """Sods set up to dry in the wind."""
    rng, s = props.rng, Shape()
    for row in range(5):
        count = 13 - row
        for k in range(count):
            for z in (-.26, .26):
                s = s + skin(plain_box((.40, .17, .44), material='PropPeat'), .8, offset=rng.random(2)).turn('y', rng.normal(0, 4)).move((k - (count - 1) / 2) * .43 + rng.normal(0, .02), .08 + row * .175, z + rng.normal(0, .02))
    mid = skin(loft([[(-2.8, 0, z), (2.8, 0, z), (2.0, .9, z), (-2.0, .9, z)] for z in (-.5, .5)], material='PropPeat'), 1.4)
    return Prop(s, mid, None, hulls=[loft([[(-2.8, 0, z), (2.8, 0, z), (2.0, .9, z), (-2.0, .9, z)] for z in (-.5, .5)])], reach=.5)


def lantern():
    """A lamp on a leaning post, for those who come home in the fog."""
    s = pole((0, -2.2, 0), (.16, 3.3, 0), .085, 7, 'PropWetWood') + pole((.14, 3.05, 0), (.86, 3.2, 0), .045, 5) + pole((.14, 2.4, 0), (.62, 3.12, 0), .032, 4)
    lamp = round_([(.0, .0), (.10, .02), (.10, .04), (.075, .05), (.09, .29), (.12, .30), (.05, .39), (0, .41)], 8, material='PropDark') + round_([(.078, .055), (.092, .28)], 8, material='PropLight')
    s = s + lamp.move(.80, 2.72, 0) + rod((.80, 3.12, 0), (.80, 3.2, 0), .01, 3, material='PropSteel')
    mid = pole((0, -1, 0), (.16, 3.3, 0), .085, 4, 'PropWetWood') + plain_box((.18, .3, .18), (.80, 2.88, 0), material='PropLight')
    return Prop(s, mid, None, [((.2, 3.6, .2), (.06, 1.7, 0))], reach=.4, ground=None, **props.night_lamp((.80, 2.88, 0), 13, falls=.5))


def winch_post():
    """An oak pile with an iron ring, driven in deep where people keep getting stuck."""
    s = pole((0, -1.5, 0), (.03, 1.45, .02), .19, 10, 'PropDarkWood') + skin(lathe([(.19, 0), (.15, .07), (0, .10)], 10, 'y', material='PropPaleWood')).move(.03, 1.45, .02)
    for y in (.82, 1.22):
        s = s + skin(lathe([(.203, 0), (.203, .09)], 12, 'y', material='PropSteel' if y < 1 else 'PropWhite')).move(.02, y, .01)
    ring = props.tube([(.23 + .10 * math.sin(a), .80 - .10 * math.cos(a), 0) for a in np.linspace(0, TAU, 11)], .018, 5, material='PropRust')
    s = s + skin(ring) + skin(ring).turn('y', 180)
    mid = pole((0, -.5, 0), (.03, 1.5, .02), .19, 5)
    return Prop(s, mid, mid, [((.36, 2.0, .36), (.01, .5, .01))], reach=.4, ground=None)


def winch_line():
    """Six metres of taut steel rope along z, with its hook at the far end."""
    s = tube([(0, 0, 0), (0, 0, 5.8)], .014, 5, material='PropSteel') + tube([(0, .05, 5.82), (0, .02, 5.92), (0, -.05, 5.95), (0, -.09, 5.88)], .022, 5, material='PropRed')
    return Prop(dyed(s), dyed(tube([(0, 0, 0), (0, 0, 6)], .022, 3, material='PropSteel')), None, reach=0, ground=None)


def alligator():
    """It drifts with its eyes above the water, which is at .2; 3.4 m long, its snout points to -z."""
    n = 11
    a = np.linspace(0, TAU, n + 1)[:-1] + TAU / 4

    def ring(z, x, y, w, h):
        """Flat below, with two rows of scales along the back."""
        ridge = 1 + .16 * ((np.abs(np.cos(a)) > .2) & (np.abs(np.cos(a)) < .62) & (np.sin(a) > .6))
        return np.stack([x + w * np.cos(a), y + h * np.maximum(np.sin(a), -.55) * ridge, np.full(n, z)], -1)
    way = ((1.95, .52, .045, .012, .035), (1.60, .40, .075, .035, .075), (1.20, .20, .11, .065, .105), (.75, .05, .15, .105, .135), (.35, 0, .185, .19, .165), (.05, 0, .20, .245, .185), (-.30, 0, .205, .25, .185), (-.60, .01, .195, .20, .155), (-.78, .02, .19, .145, .125),
           (-.90, .03, .185, .155, .120), (-1.02, .035, .165, .130, .085), (-1.20, .04, .135, .085, .055), (-1.42, .05, .125, .075, .048), (-1.50, .05, .115, .045, .030))
    s = loft([ring(*station) for station in way], True, material='Scales', crease=32)
    bottom = s.corners().reshape(-1, 3, 3).mean(1)[:, 1] < -.5
    s.m[bottom] = 'PropPaleWood'
    # Scales stand up along the tail.
    for z in np.linspace(.45, 1.85, 15):
        x, y, h = (np.interp(z, [w[0] for w in way[::-1]], [w[k] for w in way[::-1]]) for k in (1, 2, 4))
        s = s + loft([[(x - .012, y + h * .8, z - .05), (x + .012, y + h * .8, z - .05), (x + .012, y + h * .8, z + .05), (x - .012, y + h * .8, z + .05)], [(x, y + h + .055, z + .03)] * 4], material='Scales', crease=20)
    for side in (-1, 1):
        for z, back in ((-.42, .02), (.42, .14)):
            s = s + tube([(side * .17, .18, z), (side * .36, .15, z + back), (side * .42, .03, z + back - .10), (side * .47, .015, z + back - .24)], [.075, .055, .040, .045], 6, material='Scales')
        s = s + ball(.034, 6, 4, material='Scales').move(.03 + side * .065, .300, -.93) + ball(.016, 5, 4, material='PropYellow').move(.03 + side * .088, .305, -.945) + ball(.020, 5, 3, material='Scales').move(.05 + side * .025, .170, -1.45)
        # A row of teeth that shows though the mouth is shut.
        s = s + sum((plain_box((.008, .022, .012), (.045 + side * (.080 + .05 * k / 6), .118 + .004 * k, -1.40 + .06 * k), material='PropWhite') for k in range(7)), Shape())
    mid = loft([ring(*station)[::2] for station in way[::2]], True, material='Scales', crease=40)
    return Prop(dyed(s), dyed(mid), None, [((.5, .36, 2.4), (0, .17, -.2))], reach=0, ground=None)


def heron():
    """It stands in shallow water on thin legs and waits for a fish; 0 is the water."""
    s = Shape()
    body = loft([[(w * math.cos(a), y + h * math.sin(a), z) for a in np.arange(9) * TAU / 9] for z, y, w, h in ((.36, .50, .010, .012), (.22, .56, .055, .045), (.02, .63, .090, .085), (-.12, .68, .075, .085), (-.20, .73, .035, .045))], True, material='Plumes', crease=70)
    wing = loft([[(w * math.cos(a), h * math.sin(a), z) for a in np.arange(7) * TAU / 7] for z, w, h in ((.34, .004, .006), (.20, .016, .034), (.04, .028, .070), (-.10, .028, .070), (-.18, .008, .022))], True, material='CanvasGrey', crease=60)
    s = s + body + sum((wing.turn('x', 26).turn('y', side * 5).move(side * .072, .635, .02) for side in (-1, 1)), Shape())
    s = s + tube([(0, .73, -.19), (0, .86, -.27), (0, .98, -.20), (0, 1.08, -.17), (0, 1.13, -.22)], [.040, .026, .020, .021, .026], 7, up=(1, 0, 0), material='PropWhite')
    s = s + ball(.036, 8, 5, material='PropWhite').scale(.8, .85, 1.3).move(0, 1.14, -.25) + lathe([(.016, 0), (.001, .17)], 6, 'z', material='PropYellow').solid().turn('y', 180).turn('x', 6).move(0, 1.138, -.285)
    s = s + sum((tube([(x * .024, 1.155, -.27), (x * .030, 1.165, -.21), (x * .012, 1.125, -.08)], [.007, .010, .002], 4, material='PropDark') + ball(.006, 5, 3, material='PropDark').move(x * .030, 1.146, -.275) for x in (-1, 1)), Shape())
    for x, knee in ((-.035, .0), (.035, .05)):
        s = s + tube([(x, .60, 0), (x, .30, .03 - knee), (x * 1.1, -.35, -.02 - knee)], [.016, .008, .008], 5, material='PropDark')
    return Prop(dyed(s), None, None, reach=0)


def angler():
    """Somebody sits in his punt with a rod, a lantern before him; it floats at 0."""
    boat, pole_ = punt(), Shape()
    sits = Body(**who('karl', 'check green', 'cargo', hat='straw', legs='sit', right='work', left='work', lean=.08, nod=.12), seed=3)
    pole_ = pole_ + tube([(.10, .72, -.05), (.16, 1.05, -.85), (.24, 1.48, -2.0), (.30, 1.60, -2.9)], [.016, .011, .006, .003], 5, material='PropPaleWood') + rod((.30, 1.60, -2.9), (.34, 0, -3.2), .0022, 3, material='PropWhite') + ball(.030, 6, 4, material='PropRed').move(.34, .01, -3.2)
    pole_ = pole_ + lathe([(.13, 0), (.15, .26), (.14, .26), (0, .03)], 10, 'y', material='PropSteel').solid().move(-.2, .06, 1.5)
    # The lantern hangs over the bow.
    pole_ = pole_ + tube([(-.32, .3, -1.75), (-.34, 1.25, -1.80), (-.30, 1.42, -1.98), (-.28, 1.38, -2.12)], .016, 5, material='PropDark') + plain_box((.13, .03, .13), (-.28, 1.34, -2.12), material='PropDark') + plain_box((.13, .03, .13), (-.28, 1.13, -2.12), material='PropDark')
    glass = plain_box((.09, .17, .09), (-.28, 1.235, -2.12), material='PropPane')
    forms = [f + dyed(pole_) + glass + sits.shape(near).turn('y', 180).move(0, -.14, .28) for f, near in zip(boat.forms, (True, False))]
    return Prop(*forms, None, boat.boxes, reach=.6, ground=None, **props.night_lamp((-.28, 1.25, -2.12), 10))


PROPS = {'Alligator': alligator, 'Heron': heron, 'PuntAngler': angler, 'PlankRoad': trestle, 'Footbridge': footbridge, 'Corduroy': corduroy, 'StiltHut': stilt_hut, 'Steeple': steeple, 'Sluice': sluice, 'StickDam': beaver_dam, 'StickLodge': lodge, 'Punt': punt, 'Dredger': dredger,
         'Lookout': lookout, 'PeatStack': peat_stack, 'Lantern': lantern, 'WinchPost': winch_post, 'WinchLine': winch_line}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else PROPS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        PROPS[name]().save(name)
