"""What stands by a river: the timber trestles of an old ore railway, bridges of logs, what beavers build, and a fishing camp.

    blender -b --factory-startup -P art/props/river.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from props import Prop, Shape, TAU, bar, box, loft, loose, plain_box, plank, pole, rod, skin
import shape

DARK = 'PropDarkWood'
TALL = 27.0                 # of a trestle's legs; what is too long stands in the ground
WIDE = 5.2


def leg(foot, head, thick):
    return loft([[np.array(p) + (a * thick, 0, b * thick) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))] for p in (foot, head)])


def bent(at, tall=TALL, fine=True):
    """Four legs that spread downwards, tied to each other; the deck's beams lie on it."""
    s, hulls = plank((WIDE + .5, .38, .36), (0, -.72, at), DARK), []
    for x, lean in ((-2.2, -.16), (-.75, -.05), (.75, .05), (2.2, .16)):
        foot, head = (x + lean * tall, -tall, at), (x, -.9, at)
        s = s + pole(foot, head, .19, 8 if fine else 4, DARK)
        hulls.append(leg(foot, head, .17))
    side = lambda y: 2.2 + .16 * (-y)  # noqa: E731
    for k in range(int(tall / 4.6)):
        y, low = -1.3 - k * 4.6, -5.9 - k * 4.6
        if -low > tall:
            break
        s = s + plank((2 * side(low) + .5, .26, .12), (0, low, at + .24), DARK)
        if fine:
            for a in (-1, 1):
                s = s + bar([(a * side(y), y, at + a * .24), (-a * side(low), low, at + a * .24)], .10, .24, (0, 0, 1), material=DARK)
    return s, hulls


def rails(long, top):
    """Two rails on narrow feet, whose heads lie at a height."""
    s = Shape()
    for x in (-.66, .66):
        s = s + plank((.075, .05, long), (x, top - .025, 0), 'PropRust') + plank((.035, .07, long), (x, top - .08, 0), 'PropRust')
    return s


def deck(long, holes=()):
    """Sleepers with planks for wheels over them, kerbs, and the beams below. Its top lies at 0."""
    s = Shape()
    for x in (-1.5, -.5, .5, 1.5):
        s = s + plank((.26, .42, long), (x, -.36, 0), DARK)
    n = int(long / .62)
    for k in range(n):
        if k not in holes:
            s = s + plank((WIDE + props.rng.uniform(-.15, .25), .16, .27), (props.rng.uniform(-.06, .06), -.14, -long / 2 + long * (k + .5) / n), DARK)
    for x in (-1.75, -1.45, -1.15, -.85, .85, 1.15, 1.45, 1.75):
        for z in (-long / 4, long / 4):
            s = s + plank((.28, .07, long / 2 - .03), (x + props.rng.uniform(-.01, .01), -.035 + props.rng.uniform(-.008, .004), z))
    for x in (-1, 1):
        s = s + plank((.22, .24, long), (x * (WIDE / 2 - .16), .05, 0), DARK)
    return s + rails(long, .03)


def deck_boxes(long):
    return [((WIDE, .5, long), (0, -.25, 0)), ((.22, .3, long), (-WIDE / 2 + .16, .05, 0)), ((.22, .3, long), (WIDE / 2 - .16, .05, 0))]


def far_deck(long):
    return plank((WIDE, .5, long), (0, -.25, 0), DARK) + plank((3.8, .03, long), (0, .0, 0))


def trestle():
    """Eight metres of it, with the legs at its near end."""
    legs, hulls = bent(-4)
    light, _ = bent(-4, fine=False)
    return Prop(deck(8.0) + legs, far_deck(8.0) + light, None, deck_boxes(8.0), hulls, reach=1.2, ground=None)


def trestle_end():
    legs, hulls = bent(0)
    return Prop(legs, bent(0, fine=False)[0], None, (), hulls, reach=1.0, ground=None)


def trestle_stub():
    """Where it broke off: its last sleepers hang over the edge."""
    legs, hulls = bent(-4, 14)
    ragged = deck(5.2, (4, 6, 7)).move(0, 0, -1.4)
    for x in (-1.5, -.5, .5, 1.5):
        ragged = ragged + bar([(x, -.36, 1.1), (x * 1.05, -.5 - .25 * abs(x), 1.9 + .7 * abs(x))], .24, .36, material=DARK)
    ragged = ragged + bar([(-1.3, -.1, 1.0), (-1.1, -1.4, 2.6), (-.9, -3.6, 3.1)], .10, .14, (1, 0, 0), material='PropRust') + bar([(1.3, -.1, 1.0), (1.35, -.7, 3.0), (1.6, -2.4, 4.2)], .10, .14, (1, 0, 0), material='PropRust')
    return Prop(ragged + legs, far_deck(5.2).move(0, 0, -1.4) + bent(-4, 14, False)[0], None, [(size, (x, y, z * 1 - 1.4)) for size, (x, y, z) in deck_boxes(5.2)], hulls, reach=1.2, ground=None)


def trestle_fallen():
    """What lies below the gap: a span with its back broken, legs across each other."""
    span = deck(7.0, (3, 7)).turn('x', 24).turn('z', 11).move(.3, 1.9, 1.2)
    other = deck(4.5, (1, 5)).turn('x', -38).turn('z', -8).turn('y', 24).move(-1.5, 1.3, -4.6)
    legs, hulls = Shape(), []
    r = np.random.default_rng(12)
    for k in range(13):
        a, long = r.uniform(-1.1, 1.1) + (k % 2) * 2.2, r.uniform(3.5, 8)
        at = r.uniform(-1, 1, 2) * (3.6, 6)
        way = np.array((math.sin(a), 0, math.cos(a))) * long / 2
        low, high = r.uniform(-.3, .3), r.uniform(.4, 3.0)
        one, two = (at[0], low, at[1]) - way, (at[0], high, at[1]) + way
        legs = legs + pole(one, two, .18, 7, DARK)
        hulls.append(leg(one, two, .15))
    tilted = [plain_box(size, at).turn('x', 24).turn('z', 11).move(.3, 1.9, 1.2) for size, at in deck_boxes(7.0)[:1]] + [plain_box(size, at).turn('x', -38).turn('z', -8).turn('y', 24).move(-1.5, 1.3, -4.6) for size, at in deck_boxes(4.5)[:1]]
    mid = far_deck(7.0).turn('x', 24).turn('z', 11).move(.3, 1.9, 1.2) + far_deck(4.5).turn('x', -38).turn('z', -8).turn('y', 24).move(-1.5, 1.3, -4.6) + legs
    return Prop(span + other + legs, mid, None, (), tilted + hulls, reach=1.2)


def sleepers():
    """Three metres of a line that nobody uses: rusty rails, and sleepers sunk into the bed."""
    s = Shape()
    for k in range(4):
        s = s + plank((2.5 + props.rng.uniform(-.2, .15), .16, .25), (props.rng.uniform(-.08, .08), -.045, -1.12 + .75 * k), DARK)
    s = s + rails(3.05, .075)
    return Prop(s, s, None, (), reach=.3, ground=None)


def log_bridge(long, pier):
    """Whole trunks from bank to bank with split logs across. Its top lies at 0."""
    wide, s = 5.0, Shape()
    for k, x in enumerate((-2.0, -1.2, -.4, .4, 1.2, 2.0)):
        s = s + pole((x, -.62, -long / 2 - .6 - .3 * (k % 2)), (x, -.62, long / 2 + .5 + .3 * (k % 3)), .36 - .02 * (k % 3), 9, DARK)
    n = int(long / .34)
    for k in range(n):
        at = -long / 2 + long * (k + .5) / n
        a, b = props.rng.uniform(-.14, .14, 2)
        s = s + pole((-wide / 2 + a, -.145, at), (wide / 2 + b, -.145, at), .155, 6, 'PropBoards' if k % 5 else DARK)
    for x in (-1, 1):
        s = s + pole((x * (wide / 2 - .25), .16, -long / 2), (x * (wide / 2 - .25), .16, long / 2), .17, 8, DARK)
    boxes = [((wide, .9, long), (0, -.46, 0)), ((.34, .34, long), (-wide / 2 + .25, .15, 0)), ((.34, .34, long), (wide / 2 - .25, .15, 0))]
    hulls = []
    for x, z in ((-1, -1), (-1, 1), (1, -1), (1, 1)):                 # the kerbs go on outwards and sink into the ground
        a, b = (x * (wide / 2 - .25), .16, z * long / 2), (x * (wide / 2 + .85), -.45, z * (long / 2 + 3.4))
        s = s + pole(a, b, .17, 8, DARK)
        hulls.append(rod(a, b, .17, 6))
    if pier:                                                          # a crib of logs, full of stones
        for k in range(9):
            y = -1.15 - k * .34
            for side in (-1, 1):
                s = s + (pole((-2.6, y, side * .95), (2.6, y, side * .95), .18, 6, DARK) if k % 2 else pole((side * 2.2, y, -1.3), (side * 2.2, y, 1.3), .18, 6, DARK))
        s = s + box((4.3, 3.0, 1.8), (0, -2.5, 0), 'PropStones', metres=1.3)
        boxes.append(((4.9, 3.3, 2.2), (0, -2.6, 0)))
    mid = plank((wide, .3, long), (0, -.15, 0)) + plank((4.6, .7, long + 1), (0, -.62, 0), DARK) + sum((plank((.3, .34, long), (x * (wide / 2 - .25), .15, 0), DARK) for x in (-1, 1)), Shape())
    if pier:
        mid = mid + box((4.8, 3.2, 2.1), (0, -2.5, 0), 'PropStones', metres=1.3)
    return Prop(s, mid, None, boxes, hulls, reach=1.2, ground=None)


def sticks(count, place, seed, long=(1.2, 3.4), thick=(.03, .085)):
    """Gnawed branches; `place` gives each its middle and the way it points."""
    r, s = np.random.default_rng(seed), Shape()
    for k in range(count):
        at, way = place(r, k / count)
        way = np.asarray(way, float)
        way *= r.uniform(*long) / 2 / np.linalg.norm(way)
        s = s + pole(np.asarray(at) - way, np.asarray(at) + way, r.uniform(*thick), 4, DARK if r.random() < .6 else 'PropBoards')
    return s


def lodge():
    def place(r, t):
        a, up = r.uniform(0, TAU), r.uniform(.05, 1) ** .8
        out = math.sqrt(max(0, 1 - up * up))
        p = np.array((math.cos(a) * out * 3.3, up * 2.0 - .1, math.sin(a) * out * 3.3))
        down = np.array((math.cos(a) * .9, -.65 * out - .12, math.sin(a) * .9)) + r.normal(0, .42, 3) * (1, .25, 1)
        return p, down
    dome = shape.lathe([(3.3, -.9), (3.2, 0), (2.8, .85), (1.9, 1.5), (.8, 1.85), (0, 1.95)], 12, 'y', material=DARK)
    dome = skin(dome, 1.2)
    s = dome + sticks(230, place, 31)
    return Prop(s, dome + sticks(60, place, 31, thick=(.06, .1)), dome, [((4.2, 2.2, 4.2), (0, .6, 0))], reach=.8)


def dam():
    """Six metres of it along x; the still water lies to +z."""
    def place(r, t):
        x, side = r.uniform(-3.1, 3.1), r.uniform(-1, 1)
        y = .55 - 1.15 * abs(side) ** 1.3 + r.uniform(-.1, .1)
        return (x, y, side * 1.7 - .3), (r.normal(0, .8), -.45 * np.sign(side) * abs(side) * (1 if side < 0 else -1) * -1, 1 if r.random() < .75 else .2)
    core = skin(loft([[(x, -1.4, -2.6), (x, .35, -.75), (x, .45, .2), (x, -1.4, 1.8)] for x in (-3.2, 3.2)], material=DARK), 1.2)
    return Prop(core + sticks(170, place, 33), core + sticks(40, place, 33, thick=(.06, .1)), core, (), [loft([[(x, -1.4, -2.6), (x, .45, -.75), (x, .5, .2), (x, -1.4, 1.8)] for x in (-3.2, 3.2)])], reach=.8)


def canoe():
    stations = np.linspace(-1, 1, 13)
    def ring(t, inset):
        half = .44 * (1 - abs(t) ** 2.3) ** .8 + .012 - inset
        rise = .19 * abs(t) ** 3.2
        out = []
        for a in np.linspace(-1, 1, 9):
            out.append((half * math.copysign(abs(a) ** .62, a), rise + .05 + inset + (.38 + rise) * abs(a) ** 2.6, t * 2.45))
        return out
    outside = props.grid([ring(t, 0) for t in stations], material='PropGreen', crease=60)
    inside = props.grid([ring(t * .985, .022) for t in stations], material='PropPaleWood', crease=60)
    edges = [[(ring(t, 0)[k], ring(t * .985, .022)[k]) for t in stations] for k in (0, 8)]
    rails = props.grid(edges[0], material='PropPaleWood').flip() + props.grid(edges[1], material='PropPaleWood')
    s = skin(outside, 1.2) + skin(inside.flip(), 1.2) + skin(rails)
    for z in (-1.2, 0, 1.1):
        s = s + plank((.80 - .12 * abs(z), .03, .2), (0, .36, z), 'PropPaleWood')
    s = s + pole((-.2, .45, -1.2), (.26, .47, .6), .02, 5, 'PropPaleWood') + plank((.14, .02, .45), (.3, .48, .8), 'PropPaleWood')
    return Prop(s, skin(outside, 1.2) + skin(inside.flip(), 1.2), None, [((.7, .42, 4.2), (0, .24, 0))], text=loose(32), reach=.5)


def jetty():
    """Nine metres out over the water, along z; the land lies at -z. Its top lies at 0."""
    s = Shape()
    for k in range(36):
        s = s + plank((1.9 + props.rng.uniform(-.08, .08), .05, .235), (0, -.025, -4.4 + .25 * k))
    for x in (-.75, .75):
        s = s + plank((.14, .18, 9), (x, -.14, 0), DARK)
        for z in (-3.2, -.4, 2.2, 4.35):
            s = s + pole((x * 1.25, -3.4, z), (x * 1.25, .5 if z > 4 else .12, z), .10, 7, DARK)
    mid = plank((1.9, .2, 9), (0, -.1, 0)) + sum((pole((x, -3, z), (x, .3, z), .1, 3, DARK) for x in (-.9, .9) for z in (-3.2, 4.35)), Shape())
    return Prop(s, mid, None, [((1.9, .3, 9), (0, -.15, 0))] + [((.22, 3.6, .22), (x, -1.6, z)) for x in (-.94, .94) for z in (-.4, 2.2, 4.35)], reach=.8, ground=None)


def rack():
    """Trout that dry in the smoke."""
    s = Shape()
    for z in (-1.3, 1.3):
        s = s + pole((-.75, 0, z), (.08, 2.05, z), .045, 5, DARK) + pole((.75, 0, z), (-.08, 2.05, z), .045, 5, DARK)
    for x, y in ((0, 1.95), (-.28, 1.30), (.28, 1.30)):
        s = s + pole((x, y, -1.5), (x, y, 1.5), .03, 5, 'PropBoards')
        for k in range(11):
            z = -1.2 + .24 * k
            fish = loft([[(x - w, y - .05 - h, z), (x, y - .05 - h, z - w * 2.4), (x + w, y - .05 - h, z), (x, y - .05 - h, z + w * 2.4)] for h, w in ((.0, .004), (.05, .018), (.16, .024), (.30, .014), (.34, .004), (.39, .016))], material='PropSteel')
            s = s + skin(fish)
    return Prop(s, s, None, [((1.2, 2.0, 2.8), (0, 1.0, 0))], text=loose(30), reach=.6)


def ore_car():
    """A hopper of the old line; rust has eaten through it."""
    s = Shape()
    body = loft([[(-1.0, 1.0, z) for z in (-2.0, 2.0)] + [(1.0, 1.0, z) for z in (2.0, -2.0)], [(-1.35, 2.55, z) for z in (-2.7, 2.7)] + [(1.35, 2.55, z) for z in (2.7, -2.7)]], False, material='PropRust')
    inner = body.flip().scale(.975, 1, .985)
    s = s + skin(body, 2.0) + skin(inner, 2.0)
    for z in (-2.2, -1.1, 0, 1.1, 2.2):
        for x in (-1, 1):
            s = s + bar([(x * 1.05, 1.05, z * .8), (x * 1.40, 2.55, z)], .09, .09, (0, 0, 1), material='PropRust')
    for x in (-1, 1):
        s = s + box((.12, .14, 5.6), (x * 1.38, 2.55, 0), 'PropRust') + box((.2, .26, 6.2), (x * .55, .88, 0), 'PropRust')
        for z in (-2.1, -1.2, 1.2, 2.1):
            s = s + skin(shape.lathe([(0, -.05), (.40, -.05), (.42, .05), (.34, .07), (0, .07)], 14, 'x', material='PropRust')).move(x * .72, .42, z)
        s = s + box((.1, .2, 1.5), (x * .82, .5, -1.65), 'PropDark') + box((.1, .2, 1.5), (x * .82, .5, 1.65), 'PropDark')
    for z in (-1, 1):
        s = s + box((2.7, .12, .12), (0, 2.55, z * 2.75), 'PropRust') + box((.3, .3, .5), (0, .9, z * 3.2), 'PropDark')
        for w in (1.2, 2.1):
            s = s + rod((-.72, .42, z * w), (.72, .42, z * w), .06, 5, material='PropDark')
    floor = skin(plain_box((2.0, .06, 4.0), (0, 1.0, 0), material='PropRust'), 2.0)
    return s + floor


def car_prop(tipped):
    s = ore_car()
    boxes = [plain_box((2.5, 1.7, 5.4), (0, 1.8, 0)), plain_box((1.5, .9, 5.2), (0, .5, 0))]
    if tipped:
        turn = lambda q: q.turn('z', 78).turn('x', 5).move(1.2, 1.15, 0)  # noqa: E731
        s, boxes = turn(s), [turn(b) for b in boxes]
    return Prop(s, s, None, (), boxes, reach=1.2)


PROPS = {
    'Trestle': trestle, 'TrestleEnd': trestle_end, 'TrestleStub': trestle_stub, 'TrestleFallen': trestle_fallen, 'Sleepers': sleepers,
    'LogBridge': lambda: log_bridge(24, True), 'LogBridgeShort': lambda: log_bridge(13, False),
    'BeaverLodge': lodge, 'BeaverDam': dam, 'Canoe': canoe, 'Jetty': jetty, 'FishRack': rack, 'OreCar': lambda: car_prop(False), 'OreCarFallen': lambda: car_prop(True),
}

if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else ()
    for name, build in PROPS.items():
        if not chosen or name in chosen:
            build().save(name)
