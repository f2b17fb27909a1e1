"""A fuel station by a lonely road: a shop with a workshop beside it, a roof over the pumps, the pumps, and the sign that is seen from far.

    blender -b --factory-startup -P art/props/station.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'nature')]
import props
from props import Prop, Shape, ball, box, grid, lathe, loft, plain_box, tube
from shopfront import spot, tone
import glb
import shape

# What a lamp lights from within, and all else that is painted.
LIT, PAINTED = 'PropShop', 'PropStation'
for name in (LIT, PAINTED):
    shape.MATERIALS[name] = glb.material(name, (1, 1, 1, 1), 0, .6)


def panel(name, corners, part=(0, 0, 1, 1), lit=False, cells=(1, 1)):
    """A picture between four corners: lower left, upper left, upper right and lower right, as one sees them who reads it. In cells it takes finer shadows."""
    a, b, c, d = np.array(corners, float)
    n, m = cells
    points, uv = [], []
    for u in np.linspace(0, 1, n + 1):
        for v in np.linspace(0, 1, m + 1):
            points.append((a * (1 - u) + d * u) * v + (b * (1 - u) + c * u) * (1 - v))
            uv.append(spot(name, part[0] + (part[2] - part[0]) * u, part[1] + (part[3] - part[1]) * v))
    faces = [f for i in range(n) for k in range(m) for o in (i * (m + 1) + k,) for f in ((o + 1, o, o + m + 1), (o + 1, o + m + 1, o + m + 2))]
    return Shape(points, faces, LIT if lit else PAINTED, np.array(uv), crease=30)


def front(name, x, y, wide, tall, z, **more):
    """A picture that looks to -z, its middle at x, y."""
    w, h = wide / 2, tall / 2
    return panel(name, [(x - w, y - h, z), (x - w, y + h, z), (x + w, y + h, z), (x + w, y - h, z)], **more)


def both(name, x, y, wide, tall, z, thick, **more):
    """A board with a picture on either side."""
    face = front(name, 0, 0, wide, tall, -thick / 2 - .004, **more)
    return (face + face.turn('y', 180) + plain(plain_box((wide + .05, tall + .05, thick)), 'dark')).move(x, y, z)


def plain(s, colour, lit=False):
    """One colour, nowhere quite the same."""
    s = s.copy()
    corner = s.f.reshape(-1)
    normal = s.corners()
    s.p, s.c, s.n, s.f = s.p[corner], s.c[corner], normal, np.arange(len(corner)).reshape(-1, 3)
    u, v = .5 + .5 * np.sin(s.p @ (1.9, .7, 2.3)), .5 + .5 * np.sin(s.p @ (.8, 2.6, 1.1) + 1)
    s.uv = np.stack(tone(colour, u, v), -1)
    return s.make(LIT if lit else PAINTED)


def block(size, at, colour, bevel=0.0, lit=False):
    return plain(plain_box(size, at, bevel), colour, lit)


def pipe(path, radius, colour, sides=6):
    return plain(tube(path, radius, sides), colour)


def pierced(x0, x1, high, z, holes, deep=.14, seen=(0, 1)):
    """A wall that looks to -z, with openings (left, low, right, top) set back into it."""
    s = Shape()
    xs = sorted({x0, x1, *(x for hole in holes for x in (hole[0], hole[2]))})
    ys = sorted({0, high, *(y for hole in holes for y in (hole[1], hole[3]))})
    share = lambda x: seen[0] + (seen[1] - seen[0]) * (x - x0) / (x1 - x0)  # noqa: E731
    for a, b in zip(xs, xs[1:]):
        for c, d in zip(ys, ys[1:]):
            if not any(h[0] <= a and b <= h[2] and h[1] <= c and d <= h[3] for h in holes):
                s = s + panel('wall', [(a, c, z), (a, d, z), (b, d, z), (b, c, z)], (share(a), 1 - d / high, share(b), 1 - c / high))
    for a, c, b, d in holes:
        for p, q in (((a, c), (a, d)), ((a, d), (b, d)), ((b, d), (b, c)), ((b, c), (a, c))):
            s = s + plain(Shape([(*p, z), (*q, z), (*q, z + deep), (*p, z + deep)], [(0, 2, 1), (0, 3, 2)], crease=10), 'cream')
    return s


def tyre(x, y, z, lean=0.0, turn=0.0):
    ring = lathe([(.20, -.10), (.33, -.11), (.38, -.07), (.38, .07), (.33, .11), (.20, .10), (.20, -.10)], 14, 'z')
    return plain(ring, 'rubber').turn('x', lean).turn('y', turn).move(x, y, z)


def fuel_station():
    """Its doors and the pumps before it look to -z; the pumps themselves are `FuelPump`."""
    left, middle, right, z0, z1, low, high = -5.6, 1.3, 5.0, 1.0, 6.2, 3.7, 4.35
    s = Shape()
    # The yard: slabs that were cast one by one and have sunk since.
    edges = np.linspace(-8.5, 8.5, 5), (-8.1, -4.35, -.6, 3.15, 6.9)
    for i in range(4):
        for k in range(4):
            a, b, c, d = edges[0][i], edges[0][i + 1], edges[1][k], edges[1][k + 1]
            s = s + box((b - a - .05, .5, d - c - .05), ((a + b) / 2, -.195 + props.rng.uniform(0, .012), (c + d) / 2), 'PropConcrete', metres=2.4)
    yard = box((17, .5, 15), (0, -.19, -.6), 'PropConcrete', metres=2.4)
    # What dripped from trucks, and sand that the wind has left.
    for u, v, wide, deep, x, z, size, turn in ((.5, .25, .25, .25, -1.6, -2.6, 3.4, 20), (.5, .25, .25, .25, 1.9, -6.2, 3.6, 130), (.5, .25, .25, .25, -3.6, -6.0, 2.4, 250), (.5, .25, .25, .25, 3.3, -.9, 3.8, 70), (.5, .5, .25, .25, -6.6, -.4, 2.2, 0), (.5, .5, .25, .25, 5.6, -4.4, 2.6, 90)):
        corners = Shape([(a * size / 2, .078, b * size / 2) for a, b in ((-1, -1), (-1, 1), (1, 1), (1, -1))], [(0, 1, 2), (0, 2, 3)], 'MarkSand', np.array([(u + wide * a, v + deep * b) for a, b in ((.01, .01), (.01, .99), (.99, .99), (.99, .01))]))
        s = s + corners.turn('y', turn).move(x, 0, z)
    for x, z, long, turn, side in ((-8.0, -.6, 14.6, 0, 1), (0, -7.7, 16.6, 90, 1), (8.0, -.6, 14.6, 0, -1)):
        strip = Shape([(a * side * .8, .076, b * long / 2) for a, b in ((-1, -1), (-1, 1), (1, 1), (1, -1))], [(0, 1, 2), (0, 2, 3)], 'MarkSand', np.array([(.377, 0), (.377, long / 5), (.498, long / 5), (.498, 0)]))
        strip = strip if np.cross(strip.p[1] - strip.p[0], strip.p[2] - strip.p[0])[1] > 0 else strip.flip()
        s = s + strip.turn('y', turn).move(x, 0, z)

    # The shop, and the workshop that stands higher.
    window, door, gate = (-4.25, .72, -.65, 2.42), (-.25, .04, .75, 2.14), (1.75, .04, 4.55, 2.80)
    s = s + pierced(left, middle, low, z0, (window, door)) + pierced(middle, right, high, z0, (gate,), .22, (.3, .9))
    s = s + panel('mural', [(left, 0, z1), (left, low, z1), (left, low, z0), (left, 0, z0)], cells=(3, 3)) + panel('wall', [(right, 0, z0), (right, high, z0), (right, high, z1), (right, 0, z1)], cells=(3, 3))
    s = s + panel('wall', [(middle, 0, z1), (middle, low, z1), (left, low, z1), (left, 0, z1)], cells=(3, 2)) + panel('wall', [(right, 0, z1), (right, high, z1), (middle, high, z1), (middle, 0, z1)], cells=(2, 2))
    s = s + panel('wall', [(middle, low, z1), (middle, high, z1), (middle, high, z0), (middle, low, z0)], (0, 0, 1, .2))
    for a, b, top in ((left, middle, low), (middle, right, high)):            # the flat roof lies behind a low wall
        s = s + block((b - a - .3, .06, z1 - z0 - .3), ((a + b) / 2, top - .34, (z0 + z1) / 2), 'grey')
        for x, z, w, d in (((a + b) / 2, z0 + .08, b - a + .12, .28), ((a + b) / 2, z1 - .08, b - a + .12, .28), (a + .08, (z0 + z1) / 2, .28, z1 - z0), (b - .08, (z0 + z1) / 2, .28, z1 - z0)):
            s = s + block((w, .10, d), (x, top + .03, z), 'red')
    x0, y0, x1, y1 = window
    s = s + panel('window', [(x0, y0, z0 + .12), (x0, y1, z0 + .12), (x1, y1, z0 + .12), (x1, y0, z0 + .12)], lit=True)
    for x in np.linspace(x0 + .03, x1 - .03, 4):
        s = s + block((.06, y1 - y0, .07), (x, (y0 + y1) / 2, z0 + .09), 'steel')
    for y in (y0 + .03, y1 - .36, y1 - .03):
        s = s + block((x1 - x0, .05, .07), ((x0 + x1) / 2, y, z0 + .09), 'steel')
    s = s + block((x1 - x0 + .2, .07, .24), ((x0 + x1) / 2, y0 - .03, z0 - .03), 'cream', .015)
    s = s + panel('door', [(door[0], door[1], z0 + .1), (door[0], door[3], z0 + .1), (door[2], door[3], z0 + .1), (door[2], door[1], z0 + .1)], lit=True) + pipe([(.62, .95, z0 + .04), (.62, 1.30, z0 + .04)], .018, 'steel')
    s = s + panel('shutter', [(gate[0], gate[1], z0 + .2), (gate[0], gate[3], z0 + .2), (gate[2], gate[3], z0 + .2), (gate[2], gate[1], z0 + .2)])
    for x in (gate[0] - .22, gate[2] + .22):                                   # posts that have kept trucks off the walls
        s = s + panel('bands', [(x - .09, 0, z0 - .34), (x - .09, .95, z0 - .34), (x + .09, .95, z0 - .34), (x + .09, 0, z0 - .34)], (0, 0, .3, 1)) + block((.18, .95, .18), (x, .475, z0 - .24), 'yellow')
    s = s + front('notices', 1.02, 1.55, .50, .34, z0 - .012) + front('name', 3.15, 3.55, 3.0, .47, z0 - .05, lit=True) + block((3.06, .52, .05), (3.15, 3.55, z0 - .02), 'dark')

    # The roof over the pumps grows out of the shop; its corners are round.
    wide, out, under, thick, r = 4.4, -7.4, 4.42, .50, 1.3
    a = np.linspace(0, math.pi / 2, 6)
    corner = np.stack([-wide + r - r * np.cos(a), out + r - r * np.sin(a)], -1)
    side = np.vstack([[(-wide, z0 - .02)], corner[:3]])
    brow = np.vstack([corner[2:], corner[::-1][:4] * (-1, 1)])
    for way in (side, brow, side[::-1] * (-1, 1)):
        far = np.append(0, np.cumsum(np.hypot(*np.diff(way, axis=0).T)))
        rows = [[(x, under + y, z) for y in (thick, 0)] for x, z in way]
        band = grid(rows, material=LIT, crease=40)
        uv = np.array([spot('edge', t, v) for t in far / far[-1] for v in (0, 1)])
        band.uv = uv
        n = np.cross(band.p[band.f[0, 1]] - band.p[band.f[0, 0]], band.p[band.f[0, 2]] - band.p[band.f[0, 0]])
        s = s + (band if n @ (way[0][0] + way[-1][0], 0, way[0][1] + way[-1][1] + 6) > 0 else band.flip())
    outline = np.vstack([side, corner[3:], corner[::-1] * (-1, 1), [(wide, z0 - .02)]])
    for y, colour, up in ((under + .02, 'ceiling', -1), (under + thick - .07, 'grey', 1)):
        lid = shape.fan([(x, y, z) for x, z in outline], (0, y, -3.2))
        n = np.cross(lid.p[lid.f[0, 1]] - lid.p[lid.f[0, 0]], lid.p[lid.f[0, 2]] - lid.p[lid.f[0, 0]])[1]
        s = s + plain(lid if n * up > 0 else lid.flip(), colour)
    for x in (-2.6, 2.6):
        for z in (-6.0, -2.0):
            s = s + block((1.5, .05, .26), (x, under - .005, z), 'lamp', lit=True)
        s = s + plain(lathe([(.13, .1), (.13, under + .02)], 12, 'y'), 'white').move(x, 0, -4.2) + plain(lathe([(.30, under - .22), (.13, under - .42)][::-1], 12, 'y'), 'white').move(x, 0, -4.2)
        post = lathe([(.17, .1), (.17, 1.0), (.13, 1.0)], 12, 'y')
        post.uv = np.array([spot('bands', u * 2 % 1.0, 1 - np.clip(y, 0, 1)) for u, y in zip(post.uv[:, 0], post.p[:, 1])])
        s = s + post.make(PAINTED).move(x, 0, -4.2)
    for x in (-2.0, 0, 2.0):                                                   # the name stands on it
        s = s + pipe([(x, under + thick - .1, -6.9), (x, under + thick + .25, -6.9)], .03, 'dark', 4) + pipe([(x, under + thick - .1, -6.2), (x, under + thick + .8, -6.88)], .02, 'dark', 4)
    s = s + both('name', 0, under + thick + .62, 5.4, .84, -6.9, .10, lit=True)
    # The kerb round the pumps.
    s = s + box((7.4, .20, 1.1), (0, .11, -4.2), 'PropConcrete', .05) + block((7.44, .07, 1.14), (0, .115, -4.2), 'yellow', .02)
    for k in range(9):
        s = s + plain(lathe([(.05, 0), (.05, .17), (0, .17)], 7, 'y'), ('red', 'yellow', 'teal')[k % 3]).move(-.16 + .11 * (k % 3), .21 + .17 * (k // 3), -4.2 + .02 * (k % 2))
    s = s + plain(lathe([(.12, 0), (.15, .28), (.13, .28), (.11, .06), (0, .06)], 10, 'y'), 'blue').move(3.25, .21, -4.05) + pipe([(3.25, .25, -4.05), (3.42, .95, -4.1)], .014, 'wood', 4)

    # What stands about: cold drinks, ice, a seat in the shade, tyres, a tank, what the shop runs on.
    s = s + block((.86, 1.84, .72), (-5.0, .98, z0 - .40), 'blue', .03) + front('cooler', -5.0, .99, .80, 1.72, z0 - .765, lit=True)
    ice = front('ice', 0, 0, 1.7, 1.0, -.385) + block((1.74, 1.04, .76), (0, 0, 0), 'white', .02) + block((1.78, .06, .80), (0, .54, 0), 'steel')
    s = s + ice.turn('y', 90).move(left - .42, .58, 2.35)
    for x in (-3.8, -.9):
        s = s + block((.06, .42, .36), (x, .26, .42), 'dark')
    s = s + block((3.1, .05, .16), (-2.4, .48, .34), 'red') + block((3.1, .05, .16), (-2.4, .48, .52), 'red') + block((3.1, .16, .04), (-2.4, .80, .68), 'red') + pipe([(-3.7, .5, .62), (-3.7, .84, .70)], .02, 'dark', 4) + pipe([(-1.1, .5, .62), (-1.1, .84, .70)], .02, 'dark', 4)
    s = s + tyre(5.42, .43, 1.5, -14, 90) + tyre(5.60, .43, 1.75, -20, 82) + sum((tyre(5.65, .16 + k * .215, 2.75, 90, 20 * k) for k in range(4)), Shape())
    tank = plain(lathe([(0, -1.25), (.28, -1.18), (.46, -.98), (.50, -.75), (.50, .75), (.46, .98), (.28, 1.18), (0, 1.25)], 12, 'z'), 'white').move(6.35, .98, 4.9)
    s = s + tank + block((.7, .55, .14), (6.35, .30, 4.2), 'grey') + block((.7, .55, .14), (6.35, .30, 5.6), 'grey') + pipe([(6.35, 1.45, 4.9), (6.35, 1.58, 4.9), (5.6, 1.56, 4.9), (5.02, 1.2, 4.9)], .025, 'brass', 5)
    s = s + both('blade', left - .02, low + .15, .46, 1.84, z0 - .28, .08, lit=True) + block((.06, .06, .5), (left, low + .6, z0 - .1), 'dark')
    # On the wall with the picture: the meter, its pipe to a mast, and a drain.
    s = s + block((.10, .55, .38), (left - .06, 1.65, 5.55), 'steel', .015) + pipe([(left - .06, 1.9, 5.55), (left - .06, low + 1.5, 5.55), (left - .06, low + 1.62, 5.35)], .032, 'steel', 6) + pipe([(left - .07, .15, 5.95), (left - .07, low - .2, 5.95)], .05, 'rust', 6) + block((.22, .2, .26), (left - .1, low - .12, 5.95), 'rust')
    for x, y, z in ((.25, 2.72, z0), (3.15, 3.05, z0)):
        s = s + pipe([(x, y, z), (x, y + .16, z - .16), (x, y + .10, z - .38)], .016, 'dark', 4) + plain(lathe([(.17, -.04), (.05, .08), (0, .09)], 10, 'y'), 'green').move(x, y + .02, z - .38) + plain(ball(.055, 7, 4), 'lamp', lit=True).move(x, y - .02, z - .38)
    # On the roof.
    s = s + block((1.3, .75, 1.0), (-3.7, low + .15, 4.4), 'steel', .03) + block((1.0, .03, .8), (-3.7, low + .54, 4.4), 'dark') + pipe([(-.6, low - .3, 5.0), (-.6, low + .95, 5.0)], .10, 'rust', 8) + plain(lathe([(.20, 0), (0, .14)], 8, 'y'), 'rust').move(-.6, low + 1.0, 5.0)
    s = s + pipe([(4.3, high - .3, 5.6), (4.3, high + 3.6, 5.6)], .022, 'steel', 4) + sum((pipe([(4.3 - w, high + y, 5.6), (4.3 + w, high + y, 5.6)], .010, 'steel', 3) for w, y in ((.75, 3.5), (.62, 3.2), (.5, 2.9), (.4, 2.6))), Shape())

    mid = yard + panel('mural', [(left, 0, z1), (left, low, z1), (left, low, z0), (left, 0, z0)]) + panel('wall', [(right, 0, z0), (right, high, z0), (right, high, z1), (right, 0, z1)]) + panel('wall', [(right, 0, z1), (right, high, z1), (left, high - .5, z1), (left, 0, z1)])
    mid = mid + panel('wall', [(left, 0, z0), (left, low, z0), (middle, low, z0), (middle, 0, z0)]) + panel('wall', [(middle, 0, z0), (middle, high, z0), (right, high, z0), (right, 0, z0)]) + front('shutter', 3.15, 1.42, 2.8, 2.76, z0 - .03) + front('window', -2.45, 1.57, 3.6, 1.7, z0 - .03, lit=True) + front('door', .25, 1.09, 1.0, 2.1, z0 - .03, lit=True)
    mid = mid + block((middle - left, .12, z1 - z0), ((left + middle) / 2, low, (z0 + z1) / 2), 'red') + block((right - middle, .12, z1 - z0), ((right + middle) / 2, high, (z0 + z1) / 2), 'red')
    # It throws the near form's shadow, so it may not stand out of it.
    plan = np.vstack([side[:2], corner[3:4], corner[5:], corner[::-1][:1] * (-1, 1), corner[::-1][2:3] * (-1, 1), side[:2][::-1] * (-1, 1)]) * (.985, 1) + (0, .05)
    mid = mid + plain(loft([[(x, y, z) for x, z in plan] for y in (under + .03, under + thick - .03)], True), 'ceiling') + front('edge', 0, under + thick / 2, 2 * (wide - r), thick - .04, out + .03, lit=True)
    for x in (-1, 1):
        near, far = (z0, out + r) if x < 0 else (out + r, z0)
        mid = mid + panel('edge', [(x * wide * .99, y, z) for y, z in ((under + .02, near), (under + thick - .02, near), (under + thick - .02, far), (under + .02, far))], lit=True)
        mid = mid + block((.24, under, .24), (x * 2.6, under / 2, -4.2), 'white')
    mid = mid + both('name', 0, under + thick + .62, 5.4, .84, -6.9, .10, lit=True) + block((.86, 1.84, .72), (-5.0, .98, z0 - .40), 'blue') + block((.76, 1.04, 1.74), (left - .42, .58, 2.35), 'white') + block((.9, .95, 2.3), (6.35, .98, 4.9), 'white') + block((7.4, .2, 1.1), (0, .11, -4.2), 'yellow')
    boxes = [((17, .5, 15), (0, -.19, -.6)), ((middle - left, low, z1 - z0), ((left + middle) / 2, low / 2, (z0 + z1) / 2)), ((right - middle, high, z1 - z0), ((right + middle) / 2, high / 2, (z0 + z1) / 2)), ((2 * wide, thick, z0 - out), (0, under + thick / 2, (z0 + out) / 2)), ((7.4, .2, 1.1), (0, .11, -4.2))]
    boxes += [((.34, under, .34), (x, under / 2, -4.2)) for x in (-2.6, 2.6)] + [((.9, 1.9, .75), (-5.0, .95, z0 - .40)), ((.8, 1.1, 1.8), (left - .42, .55, 2.35)), ((1.0, 1.5, 2.5), (6.35, .75, 4.9)), ((3.1, .9, .4), (-2.4, .45, .5)), ((.6, 1.0, .6), (5.6, .5, 2.75))]
    return Prop(s, mid, None, boxes, reach=2.2, **props.night_lamp((0, 4.1, -4.2), 18))


def fuel_pump():
    """With a hose on either side; it has seen some summers."""
    def body(corners):
        out = []
        for y, w, d in ((.14, .31, .21), (1.34, .31, .21), (1.44, .285, .185), (1.49, .22, .13)) if corners else ((.14, .31, .21), (1.49, .29, .19)):
            out.append([(x * w, y, z * d) for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1))])
        return plain(loft(out, True, crease=30), 'red')
    s = box((1.1, .14, .8), (0, .07, 0), 'PropConcrete', .02) + body(True)
    face = front('pump', 0, .76, .58, 1.18, -.214, lit=True)
    s = s + face + face.turn('y', 180)
    s = s + block((.10, .12, .06), (0, 1.54, 0), 'steel') + plain(lathe([(0, -.055), (.14, -.055), (.175, -.03), (.175, .03), (.14, .055), (0, .055)], 16, 'z'), 'white', lit=True).move(0, 1.76, 0)
    badge = front('badge', 0, 1.76, .25, .25, -.058, lit=True)
    s = s + badge + badge.turn('y', 180)
    for x in (-1, 1):
        s = s + block((.035, .62, .16), (x * .322, .92, 0), 'steel')
        s = s + pipe([(x * .33, 1.36, .07), (x * .42, 1.46, .06), (x * .50, 1.30, .03), (x * .53, .75, .0), (x * .50, .34, -.02), (x * .45, .27, -.03), (x * .41, .36, -.04), (x * .385, .62, -.05), (x * .38, .84, -.05)], .017, 'rubber', 6)
        s = s + block((.05, .17, .06), (x * .375, .92, -.05), 'dark', .012) + pipe([(x * .375, 1.0, -.05), (x * .372, 1.10, -.05), (x * .350, 1.16, -.05)], .013, 'steel', 6) + pipe([(x * .375, .86, -.09), (x * .375, .94, -.12), (x * .375, 1.0, -.08)], .007, 'dark', 4)
    mid = box((1.1, .14, .8), (0, .07, 0), 'PropConcrete') + body(False) + face + face.turn('y', 180) + block((.30, .30, .08), (0, 1.74, 0), 'white', lit=True)
    return Prop(s, mid, None, [((1.1, .14, .8), (0, .07, 0)), ((.70, 1.8, .46), (0, .95, 0))])


def tall_sign():
    """Seen from far down the road, and from both sides."""
    boards = both('badge', 0, 7.75, 2.3, 2.3, 0, .26, lit=True) + both('name', 0, 6.18, 3.3, .52, 0, .20, lit=True) + both('prices', 0, 4.55, 1.62, 2.2, 0, .16, lit=True)
    posts = lambda sides: sum((pipe([(x, -.6, 0), (x, 8.6, 0)], .085, 'steel', sides) for x in (-.98, .98)), Shape())  # noqa: E731
    s = boards + posts(10) + sum((pipe([(-.98, y, 0), (.98, y, 0)], .03, 'steel', 5) for y in (3.3, 5.82, 6.52)), Shape()) + sum((block((.42, .24, .42), (x, .05, 0), 'grey', .03) for x in (-.98, .98)), Shape())
    # A row of bulbs along its top, as far as they still burn.
    for k in range(9):
        s = s + plain(ball(.055, 6, 4), 'lamp' if k not in (2, 6) else 'dark', lit=k not in (2, 6)).move(-1.0 + k * .25, 9.0, 0)
    return Prop(s, boards + posts(3), None, [((2.2, 8.9, .24), (0, 4.3, 0))], reach=.6)


THINGS = {'FuelStation': fuel_station, 'FuelPump': fuel_pump, 'SignTall': tall_sign}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
