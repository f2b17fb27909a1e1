"""Things people left in the landscape, from cones to a garage.

    blender -b --factory-startup -P art/props/props.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, '..', 'forge'), os.path.join(HERE, '..', 'wheels')]
from shape import Shape, TAU, ball, bar, box as plain_box, fan, grid, hull, lathe, levels, loft, node, rod, save, shade, spread, tube, unit
import glb
import shape

# Colours and pictures of these materials stand in Materials/library.txt.
for name in ('PropLight', 'PropGlass', 'PropPane'):
    shape.MATERIALS[name] = glb.material(name, *{'PropLight': ((1, .95, .82, 1), 0, .3, (1, .9, .7)), 'PropGlass': ((.05, .07, .08, 1), 0, .08), 'PropPane': ((.05, .07, .08, 1), 0, .08)}[name])
shape.MATERIALS['PlasticOrange'] = glb.material('PlasticOrange', (.85, .22, .03, 1), 0, .45)
shape.MATERIALS['PlasticWhite'] = glb.material('PlasticWhite', (.8, .8, .78, 1), 0, .45)
SIGNS = ('ford', 'rocks', 'steep', 'bend', 'mud', 'animal', 'chevron', 'stripes', 'trail', 'camp', 'fuel', 'start', 'finish', 'garage', 'poster', 'tools')
BODY = 'RigidBody'
rng = np.random.default_rng(5)


def skin(s, metres=1.6, along=None, offset=None):
    """Texture coordinates from the side each triangle faces; `along` is the axis that boards run in."""
    corner = s.f.reshape(-1)
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    axis = np.abs(np.cross(b - a, c - a)).argmax(1).repeat(3)
    t = s.copy()
    normal = s.corners()
    t.p, t.c = s.p[corner], s.c[corner]
    t.n = normal
    t.f = np.arange(len(corner)).reshape(-1, 3)
    pairs = {0: (2, 1), 1: (0, 2), 2: (0, 1)}
    uv = np.empty((len(corner), 2))
    for k, (u, v) in pairs.items():
        if along == v:
            u, v = v, u
        uv[axis == k] = t.p[axis == k][:, [u, v]] * (1, -1)
    t.uv = uv / metres + (offset if offset is not None else (0, 0))
    return t


def box(size, at=(0, 0, 0), material='PropWhite', bevel=0.0, metres=1.6, **more):
    return skin(plain_box(size, (0, 0, 0), bevel, material=material, **more), metres, offset=rng.random(2) if material != 'PropSheet' else None).move(*at)


def plank(size, at=(0, 0, 0), material='PropBoards', bevel=0.0):
    """One board: its grain runs along its longest side, and it shows a single board of the picture."""
    long = int(np.argmax(size))
    s = plain_box(size, (0, 0, 0), bevel, material=material)
    t = skin(s, 1.0, long)
    wide = sorted(size)[1]
    row = rng.integers(4) / 4 + .125
    t.uv = np.stack([t.uv[:, 0] / 1.8 + rng.random(), row + np.clip(t.uv[:, 1] / max(wide, .01), -.5, .5) * .21], -1)
    return t.move(*at)


def pole(a, b, radius, n=8, material='PropDarkWood'):
    """A round post with the grain along it."""
    s = rod(a, b, radius, n, material=material)
    way = unit(np.subtract(b, a).astype(float))
    side = unit(np.cross(way, (.3, .2, 1)))
    d = s.p - np.array(a)
    s.uv = np.stack([d @ way / 1.8 + rng.random(), .125 + .10 * np.clip((d @ side) / radius, -1, 1)], -1)
    return s


def round_(profile, n, axis='y', material='PropWhite', metres=1.2, **more):
    s = lathe(profile, n, axis, material=material, **more)
    r = max(p[0] for p in profile)
    s.uv = np.stack([s.uv[:, 0] * max(1, round(TAU * r / metres)), s.p[:, 'xyz'.index(axis)] / metres], -1)
    return s


def sign(name, wide, tall, at=(0, 0, 0), both=False):
    """A thin plate with a sign on the side that looks to -z."""
    i = SIGNS.index(name)
    x, y = wide / 2, tall / 2
    p = [(-x, -y, 0), (-x, y, 0), (x, y, 0), (x, -y, 0)]
    uv = [(i % 4 + u * .98 + .01, i // 4 + v * .98 + .01) for u, v in ((0, 1), (0, 0), (1, 0), (1, 1))]
    s = Shape(p, [(0, 1, 2), (0, 2, 3)], 'PropSigns', np.array(uv) / 4)
    if np.cross(np.subtract(p[1], p[0]), np.subtract(p[2], p[0]))[2] > 0:
        s.f = s.f[:, ::-1]
    back = skin(s.move(0, 0, .004).flip().make('PropSteel'))
    s = s + (s.turn('y', 180).move(0, 0, .006) if both else back)
    return s.move(*at)


def bake(s, reach=1.0, rays=18, ground=-.001):
    return shade(s, rays, reach, ground=ground, floor=.3, dirt=.25)


class Prop:
    """Meshes for near, middle and far, colliders, and what the text beside says."""

    def __init__(self, near, mid=None, last=None, boxes=(), hulls=(), solid=None, text=None, reach=1.0, children=(), ground=-.001):
        self.forms = [s for s in (near, mid, last) if s is not None]
        self.boxes, self.hulls, self.solid, self.text, self.reach, self.children, self.ground = boxes, hulls, solid, text, reach, children, ground

    def save(self, name, folder='Props'):
        forms = [bake(s, self.reach, ground=self.ground) if i < 2 and self.reach else s for i, s in enumerate(self.forms)]
        below = [shape.block(f'{i}', size, at) for i, (size, at) in enumerate(self.boxes)] + [hull(f'{i}', s) for i, s in enumerate(self.hulls)]
        if self.solid is not None:
            below.append(node('Solid_0', Shape(self.solid.p, self.solid.f, 'collider')))
        text = self.text
        save(f'{folder}/{name}', levels('Model', forms, below) + list(self.children), text)
        size = np.ptp(self.forms[0].p, axis=0)
        print(f'{folder}/{name}: {" ".join(str(s.triangles) for s in forms)}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m' + ('  falls' if text and ('Light' not in text or 'PhysicalTree' in text) and 'CastShadows' not in text and 'GroundRest' not in text else ''))


def night_lamp(at, reach, tilt=None, falls=None):
    """A light that shows only by night, and its text. Tilted, it shines down at what lies before the thing. On a post that `falls`, given its size, it goes out when a vehicle knocks the post over."""
    a = math.radians(tilt or 0) / 2
    kind = 'Point' if tilt is None else 'Spot'
    return dict(children=[glb.Node('Lamp', position=at, rotation=(math.sin(a), 0, 0, math.cos(a)))],
                text=(topples(falls) + '\n\n' if falls else '') + f'[Lamp]\nLight.Type = {kind}\nLight.Colour = 1 0.84 0.62\nLight.Intensity = 0.7\nLight.Range = {reach}\nLight.Angle = 120')


def loose(mass, more=''):
    return f'[.]\n{BODY}.mass = {mass}{more}'


def topples(size):
    """Tips over from its foot like a tree and stands again later."""
    return f'[.]\nPhysicalTree.isSign = true\n\n[Model]\nDestructibleTree.scaleMult = {size}'


def breaks(force, mass):
    """Stands until it is hit hard."""
    return f'[Model]\nFence.MinImpactForce = {force}\nFence.MassOfFinalObject = {mass}'


# ---- small things ------------------------------------------------------------------------------

def cone():
    base = box((.38, .03, .38), (0, .015, 0), 'PropDark', .01)
    body = round_([(.14, .03), (.115, .16)], 14, material='PlasticOrange') + round_([(.115, .16), (.088, .30)], 14, material='PlasticWhite') + \
        round_([(.088, .30), (.070, .40)], 14, material='PlasticOrange') + round_([(.070, .40), (.052, .50)], 14, material='PlasticWhite') + round_([(.052, .50), (.026, .68), (.015, .69), (0, .69)], 14, material='PlasticOrange')
    mid = box((.38, .03, .38), (0, .015, 0), 'PropDark') + round_([(.14, .03), (0, .69)], 7, material='PlasticOrange')
    return Prop(base + body, mid, None, [((.38, .03, .38), (0, .015, 0))], [lathe([(.13, .03), (.02, .69)], 8, 'y')], text=loose(3))


def barrel(colour):
    r, h = .29, .88
    ribs = [(0, 0), (r, .0), (r, .015), (r * .97, .03), (r * .97, .28), (r * 1.01, .30), (r * .97, .32), (r * .97, .56), (r * 1.01, .58), (r * .97, .60), (r * .97, .85), (r, .865), (r, .88), (r * .95, .88), (r * .94, .86), (0, .86)]
    s = round_(ribs, 20, material=colour, crease=30) + round_([(.03, .86), (.03, .875), (0, .875)], 8, material='PropSteel').move(.17, 0, 0)
    return Prop(s, round_([(r, 0), (r, h), (0, h)], 10, material=colour), round_([(r, 0), (r, h), (0, h)], 5, material=colour), hulls=[lathe([(r, 0), (r, h)], 12, 'y')], text=loose(22))


def crate(size):
    w = size
    s = Shape()
    n = max(3, round(w / .19))
    for k in range(n):
        x = -w / 2 + w * (k + .5) / n
        for z in (-1, 1):
            s = s + plank((w / n * .94, w * .96, .018), (x, w / 2, z * (w / 2 - .012)))
            s = s + plank((.018, w * .96, w / n * .94), (z * (w / 2 - .012), w / 2, x))
        s = s + plank((w / n * .94, .018, w * .98), (x, w - .009, 0))
    for a in range(4):
        side = plank((w, .07, .022), (0, .035, w / 2), 'PropPaleWood') + plank((w, .07, .022), (0, w - .035, w / 2), 'PropPaleWood') + plank((.07, w - .14, .022), (-w / 2 + .035, w / 2, w / 2), 'PropPaleWood')
        brace = plank((w * 1.18, .07, .018), material='PropPaleWood').turn('z', 42).move(0, w / 2, w / 2)
        s = s + (side + brace).turn('y', a * 90)
    flat = skin(plain_box((w, w, w), (0, w / 2, 0), material='PropBoards'), w * 1.1)
    return Prop(s, flat, None, [((w + .02, w, w + .02), (0, w / 2, 0))], text=loose(round(90 * w ** 3 + 8)))


def tyres():
    """Four worn tyres on a pile."""
    s, mid = Shape(), Shape()
    for k in range(4):
        r, h = .36, .23
        profile = [(r * .52, .02), (r * .62, .0), (r * .9, .01), (r, .05), (r, h - .05), (r * .9, h - .01), (r * .62, h), (r * .52, h - .02), (r * .52, .02)]
        t = lathe(profile, 20, 'y', material='TyreTread', crease=40)
        lugs = spread(plain_box((.02, .07, .05), (r, .055, 0), material='TyreTread'), 16, 'y') + spread(plain_box((.02, .07, .05), (r, h - .055, 0), material='TyreTread'), 16, 'y', 11)
        where = (rng.normal(0, .025), k * h * .98, rng.normal(0, .025))
        s = s + (t + lugs).turn('y', rng.uniform(0, 90)).move(*where)
        mid = mid + lathe([(r * .55, .01), (r, .05), (r, h - .05), (r * .55, h), (r * .55, .01)], 10, 'y', material='TyreTread', crease=40).move(*where)
    return Prop(s, mid, lathe([(.36, 0), (.36, .9), (0, .9)], 6, 'y', material='TyreTread'), hulls=[lathe([(.37, 0), (.37, .9)], 10, 'y')], text=loose(55, "\nTireStack.tyres = 4"))


def tyre():
    profile = [(.19, .02), (.23, .0), (.33, .01), (.37, .05), (.37, .18), (.33, .22), (.23, .23), (.19, .21), (.19, .02)]
    s = lathe(profile, 20, 'y', material='TyreTread', crease=40) + spread(plain_box((.02, .08, .055), (.37, .06, 0), material='TyreTread'), 16, 'y') + spread(plain_box((.02, .08, .055), (.37, .17, 0), material='TyreTread'), 16, 'y', 11)
    return Prop(s, lathe([(.20, .01), (.37, .05), (.37, .18), (.20, .22), (.20, .01)], 10, 'y', material='TyreTread', crease=40), None, hulls=[lathe([(.37, 0), (.37, .23)], 12, 'y')], text=loose(16, "\nTireColliderDisabler = true"))


def pallet():
    s = Shape()
    for z in (-.36, 0, .36):
        for x in (-.52, 0, .52):
            s = s + plank((.14, .09, .10), (x, .055, z), 'PropPaleWood')
        s = s + plank((1.2, .018, .10), (0, .009, z), 'PropPaleWood')
    for k in range(7):
        s = s + plank((.12, .02, .80), (-.54 + k * .18, .122, 0), 'PropPaleWood')
    return Prop(s, skin(plain_box((1.2, .13, .8), (0, .066, 0), material='PropPaleWood')), None, [((1.2, .132, .8), (0, .066, 0))], text=loose(20))


def post_sign(name, square=True, tall=2.1):
    size = .72
    plate = sign(name, size, size)
    if square:
        plate = plate.turn('z', 0)
    near = plate.move(0, tall - size / 2, -.036) + skin(rod((0, -.3, 0), (0, tall, 0), .030, 8, material='PropSteel')) + box((.05, .03, .02), (0, tall - .15, -.025), 'PropSteel') + box((.05, .03, .02), (0, tall - size + .12, -.025), 'PropSteel')
    mid = plate.move(0, tall - size / 2, -.036) + rod((0, -.3, 0), (0, tall, 0), .03, 3, material='PropSteel')
    return Prop(near, mid, None, [((.09, tall + .3, .09), (0, tall / 2 - .15, 0)), ((size, size, .03), (0, tall - size / 2, -.03))], text=topples(.12))


def bend_board(turn):
    """Stands outside a bend of a race and points round it: `turn` is 0 to the right and 180 to the left."""
    plates = Shape()
    for x in (-.45, .45):
        plates = plates + sign('chevron', .9, .9).turn('z', turn).move(x, 1.55, -.06)
    near = plates + plank((1.86, .96, .03), (0, 1.55, -.03), 'PropDarkWood') + pole((-.7, -.4, .03), (-.7, 2.0, .03), .05) + pole((.7, -.4, .03), (.7, 2.0, .03), .05)
    mid = plates + pole((-.7, -.4, .03), (-.7, 2.0, .03), .05, 3) + pole((.7, -.4, .03), (.7, 2.0, .03), .05, 3)
    return Prop(near, mid, None, [((1.8, 2.0, .1), (0, 1.0, 0))], text=topples(.2))


def trail_sign(name):
    near = pole((-.42, -.4, .04), (-.42, 1.55, .04), .055) + pole((.42, -.4, .04), (.42, 1.55, .04), .055) + plank((1.06, .10, .05), (0, 1.50, -.02), 'PropDarkWood') + sign(name, .74, .74, (0, 1.05, -.045)) + plank((.78, .78, .03), (0, 1.05, -.02), 'PropDarkWood')
    mid = sign(name, .74, .74, (0, 1.05, -.045)) + pole((-.42, -.4, .04), (-.42, 1.55, .04), .055, 3) + pole((.42, -.4, .04), (.42, 1.55, .04), .055, 3)
    return Prop(near, mid, None, [((1.0, 1.9, .14), (0, .6, 0))], text=topples(.2))


def barrier():
    """A striped board on feet."""
    s = Shape()
    for k in range(3):
        s = s + sign('stripes', .62, .22, (-.62 + k * .62, .92, -.02), True)
    for x in (-.75, .75):
        s = s + plank((.05, 1.0, .05), (x, .52, .02), 'PropPaleWood') + plank((.07, .05, .62), (x, .025, .0), 'PropPaleWood')
    s = s + plank((1.86, .22, .02), (0, .92, .0), 'PropPaleWood')
    # From afar stripes would melt into pink: there it is old red paint.
    mid = plain_box((1.86, .24, .05), (0, .92, -.01), material='PropRust') + sum((plain_box((.06, .80, .06), (x, .40, .02), material='PropPaleWood') for x in (-.75, .75)), Shape())
    return Prop(s, mid, None, [((1.86, .24, .05), (0, .92, 0)), ((.08, 1.0, .6), (-.75, .5, 0)), ((.08, 1.0, .6), (.75, .5, 0))], text=loose(16))


def fence(kind):
    """Three metres of fence between posts of its own: where pieces join, rails run between two posts, and one that is driven over leaves the next ones whole."""
    s, long = Shape(), 3.0
    if kind == 'rail':
        s = pole((-1.5, -.4, 0), (-1.5, 1.2, 0), .07)
        for y in (.45, .95):
            s = s + pole((-1.6, y, .06), (1.58, y + rng.uniform(-.03, .03), .06), .045, 6, 'PropBoards')
        s = s + pole((1.5, -.4, .125), (1.5, 1.16, .125), .065)
        boxes, tall = [((3.1, .7, .10), (0, .70, .06)), ((.15, 1.6, .15), (-1.5, .4, 0))], 1.2
    elif kind == 'board':
        s = pole((-1.5, -.4, 0), (-1.5, 1.65, 0), .06) + plank((3.0, .09, .035), (0, .45, .05)) + plank((3.0, .09, .035), (0, 1.25, .05))
        for k in range(17):
            s = s + plank((.155, 1.55 + rng.uniform(-.05, .05), .02), (-1.41 + k * .1765, .83, .078)).turn('z', rng.uniform(-.4, .4))
        s = s + pole((1.42, -.4, 0), (1.42, 1.6, 0), .06)
        boxes, tall = [((3.0, 1.6, .10), (0, .82, .06))], 1.65
    else:
        s = Shape()
        for x in (-1.5, 0, 1.5):
            s = s + skin(rod((x, -.4, 0), (x, 1.15, 0), .028, 6, material='PropSteel'))
        for y in (.3, .65, 1.0):
            s = s + tube([(-1.5, y, .03), (-.75, y - .015, .03), (0, y, .03), (.75, y - .015, .03), (1.5, y, .03)], .006, 3, False, material='PropSteel')
        boxes, tall = [((3.0, .9, .05), (0, .65, .03))], 1.15
    flat = skin(plain_box((3.0, tall * .3, .05), (0, tall * .75, .05), material='PropBoards')) if kind != 'wire' else None
    mid = (skin(plain_box((3.0, tall - .1, .04), (0, tall / 2, .07), material='PropBoards'), 1.0, 1) if kind == 'board' else
           plank((3.1, .09, .06), (0, .45, .06)) + plank((3.1, .09, .06), (0, .95, .06)) + plank((.13, 1.2, .13), (-1.5, .6, 0)) + plank((.12, 1.16, .12), (1.5, .58, .125)) if kind == 'rail' else None)
    return Prop(s, mid, flat if kind == 'rail' else None, boxes, text=breaks(1500, {'rail': 60, 'board': 90, 'wire': 30}[kind]))


def wall():
    """Three metres of dry stone."""
    s = Shape()
    body = grid([[(x, y, z) for x in np.linspace(-1.5, 1.5, 9)] for y, z in ((0, -.32), (.55, -.27), (1.0, -.22), (1.06, 0), (1.0, .22), (.55, .27), (0, .32))], material='PropStones', crease=40)
    bump = rng.normal(0, .02, body.p.shape) * (np.abs(np.abs(body.p[:, :1]) - 1.5) > .01)
    body.p = body.p + bump
    f = body.p[body.f[0]]
    body = body if np.cross(f[1] - f[0], f[2] - f[0])[2] < 0 else body.flip()
    s = skin(body, 1.3)
    for k in range(9):                                   # loose stones on top
        stone = plain_box((rng.uniform(.24, .36), rng.uniform(.12, .17), .40), bevel=.04, material='PropStones').turn('y', rng.uniform(-12, 12)).turn('z', rng.uniform(-6, 6))
        s = s + skin(stone, 2.6, offset=rng.random(2)).move(-1.35 + k * .335, 1.08, 0)
    for x in (-1, 1):
        s = s + skin(plain_box((.06, 1.05, .62), (x * 1.49, .52, 0), material='PropStones'), 1.3)
    mid = skin(plain_box((3, 1.12, .54), (0, .56, 0), material='PropStones'), 1.3)
    return Prop(s, mid, None, [((3.0, 1.16, .56), (0, .58, 0))])


def bench():
    s = Shape()
    for k in range(4):
        s = s + plank((1.8, .04, .17), (0, .74, -.27 + k * .18), bevel=.006)
    for z in (-.68, .68):
        s = s + plank((1.8, .04, .14), (0, .44, z - .075), bevel=.006) + plank((1.8, .04, .14), (0, .44, z + .075), bevel=.006)
    for x in (-.62, .62):
        s = s + plank((.05, .09, 1.56), (x, .38, 0), 'PropDarkWood') + plank((.05, .08, .70), (x, .69, 0), 'PropDarkWood')
        for z in (-1, 1):
            s = s + plank((.05, .86, .09), material='PropDarkWood').turn('x', -z * 27).move(x + .05, .36, z * .42)
    mid = plank((1.8, .05, .72), (0, .74, 0)) + plank((1.8, .05, .3), (0, .44, -.68)) + plank((1.8, .05, .3), (0, .44, .68)) + plank((.06, .7, .5), (-.62, .35, 0), 'PropDarkWood') + plank((.06, .7, .5), (.62, .35, 0), 'PropDarkWood')
    return Prop(s, mid, None, [((1.8, .76, .75), (0, .38, 0)), ((1.8, .46, 1.6), (0, .23, 0))], text=loose(70))


def container(paint):
    w, h, d = 2.44, 2.59, 6.06
    s = Shape()
    side = []
    n = 30
    for k in range(n + 1):                               # real corrugation on the long sides
        side += [(-d / 2 + .12 + (d - .24) * (k + e) / (n + 1), t) for e, t in ((.0, 0), (.28, 0), (.5, .035), (.78, .035))]
    for x in (-1, 1):
        points = [[(x * (w / 2 - .01 - t), y, z) for z, t in side] for y in (.16, h - .10)]
        g = grid(points, material=paint, crease=20)
        f = g.p[g.f[0]]
        s = s + skin(g if np.cross(f[1] - f[0], f[2] - f[0])[0] * x > 0 else g.flip(), 2.2)
        for z in (-1, 1):
            s = s + box((.14, h, .14), (x * (w / 2 - .07), h / 2, z * (d / 2 - .07)), paint)
        s = s + box((.10, .16, d - .2), (x * (w / 2 - .05), .08, 0), paint) + box((.08, .10, d - .2), (x * (w / 2 - .04), h - .05, 0), paint)
    s = s + box((w - .1, .04, d - .1), (0, h - .04, 0), paint) + box((w - .2, .04, d - .2), (0, .14, 0), 'PropDark')
    s = s + box((w - .26, h - .26, .05), (0, h / 2 + .02, d / 2 - .06), paint)
    for x in (-1, 1):                                    # doors at -z
        s = s + box((w / 2 - .08, h - .28, .05), (x * (w / 4 - .035), h / 2 + .02, -d / 2 + .05), paint, .01)
        for k in (.22, .62):
            s = s + skin(rod((x * k, .15, -d / 2), (x * k, h - .12, -d / 2), .018, 6, material='PropSteel')) + box((.30, .04, .03), (x * (k + .08), 1.1, -d / 2 - .015), 'PropSteel')
    for y in (.07, h - .07):
        s = s + box((w - .2, .13, .10), (0, y, -d / 2 + .05), paint) + box((w - .2, .13, .10), (0, y, d / 2 - .05), paint)
    mid = skin(plain_box((w, h, d), (0, h / 2, 0), material=paint.replace('Prop', 'PropSheet') if paint != 'PropWhite' else 'PropSheet'), 2.4)
    return Prop(s, mid, None, [((w, h, d), (0, h / 2, 0))], reach=2)


def floodlight():
    s = box((.55, .30, .55), (0, .05, 0), 'PropConcrete', .03) + skin(tube([(0, .2, 0), (0, 6.8, 0)], [.08, .05], 8, material='PropSteel')) + box((1.5, .07, .07), (0, 6.75, 0), 'PropSteel')
    for x in (-.55, 0, .55):
        lamp = box((.40, .30, .14), (0, 0, 0), 'PropDark', .02) + plain_box((.34, .24, .01), (0, 0, -.075), material='PropLight')
        s = s + lamp.turn('x', 28).move(x, 6.58, -.12)
    mid = rod((0, 0, 0), (0, 6.8, 0), .065, 4, material='PropSteel') + plain_box((1.5, .3, .14), (0, 6.6, -.1), material='PropDark') + plain_box((1.4, .2, .01), (0, 6.6, -.18), material='PropLight')
    return Prop(s, mid, None, [((.55, .3, .55), (0, .05, 0)), ((.16, 6.8, .16), (0, 3.4, 0))], reach=.6, **night_lamp((0, 6.4, -.4), 22, 118, falls=.7))


def tower():
    """A water tower on timber legs."""
    s, top = Shape(), 6.2
    feet = [(x, z) for x in (-1, 1) for z in (-1, 1)]
    for x, z in feet:
        s = s + pole((x * 1.55, -.5, z * 1.55), (x * 1.15, top, z * 1.15), .12)
    for y, k in ((2.0, 1.46), (4.2, 1.30)):
        for a in range(4):
            s = s + pole((-k, y, k), (k, y, k), .06, 6).turn('y', a * 90)
    for a in range(4):
        s = s + pole((-1.46, 2.0, 1.46), (1.30, 4.2, 1.30), .035, 5, 'PropSteel').turn('y', a * 90) + pole((1.46, 2.0, 1.46), (-1.30, 4.2, 1.30), .035, 5, 'PropSteel').turn('y', a * 90)
    for k in range(9):
        s = s + plank((3.4, .08, .34), (0, top + .04, -1.45 + k * .3625))
    tank = lathe([(1.5, 0), (1.55, 1.2), (1.5, 2.5)], 22, 'y', material='PropBoards', crease=20)
    tank.uv = np.stack([tank.p[:, 1] / 2, np.arctan2(tank.p[:, 2], tank.p[:, 0]) / TAU * 8], -1)
    tank = skin_round(tank, 1.5)
    s = s + tank.move(0, top + .08, 0)
    for y in (.2, .85, 1.5, 2.2):
        s = s + round_([(1.52, y), (1.57, y + .01), (1.57, y + .06), (1.52, y + .07)], 22, material='PropSteel', crease=40).move(0, top + .08, 0)
    s = s + round_([(1.75, 2.5), (1.76, 2.54), (0, 3.45)], 16, material='PropSheetRed', crease=20).move(0, top + .08, 0) + round_([(0, 2.49), (1.75, 2.5)], 16, material='PropDark').move(0, top + .08, 0)
    s = s + skin(tube([(1.0, top, 0), (1.0, 1.0, 0), (1.35, .85, 0)], .05, 6, material='PropSteel'))
    mid = sum((pole((x * 1.55, -.5, z * 1.55), (x * 1.15, top, z * 1.15), .12, 3) for x, z in feet), Shape()) + skin_round(lathe([(1.5, 0), (1.5, 2.5)], 10, 'y', material='PropBoards'), 1.5).move(0, top + .08, 0) + \
        round_([(1.75, 2.5), (0, 3.45)], 10, material='PropSheetRed').move(0, top + .08, 0) + plank((3.4, .08, 3.2), (0, top + .04, 0))
    boxes = [((.3, top, .3), (x * 1.4, top / 2, z * 1.4)) for x, z in feet] + [((3.2, 2.7, 3.2), (0, top + 1.3, 0))]
    return Prop(s, mid, None, boxes, reach=1.5)


def skin_round(s, r):
    """Boards upright around a tank."""
    corner = s.f.reshape(-1)
    t = s.copy()
    t.n, t.p, t.c = s.corners(), s.p[corner], s.c[corner]
    a = np.arctan2(t.p[:, 2], t.p[:, 0]).reshape(-1, 3)
    a = a[:, :1] + (a - a[:, :1] + math.pi) % TAU - math.pi
    t.uv = np.stack([t.p[:, 1] / 2.2, a.reshape(-1) / TAU * round(TAU * r / .7)], -1)
    t.f = np.arange(len(corner)).reshape(-1, 3)
    return t


def opening_end(at, way, tall, thick=.14, sinks=.25, deep=1.2, material='PropStones'):
    """The end of a rail or wall on a bridge: it opens outwards like a funnel, then sinks into the ground, so that whoever misses the bridge slides back on to it.

    `at` is where the bridge's own rail ends, `way` leads from there to where the ground covers the new one.
    """
    at, way = np.asarray(at, float), np.asarray(way, float)
    aside = unit(np.cross(way, (0, 1, 0))) * thick / 2
    outline = [(0, -deep), (0, tall), (.65, tall), (1, -sinks), (1, -deep)]
    return loft([[at + way * t + (0, y, 0) + aside * k for t, y in outline] for k in (-1, 1)], material=material, crease=20)


def bridge():
    """Eight metres over a stream, as wide as the road that leads over it; its deck lies at 0."""
    long, wide = 8.0, 4.9
    s = Shape()
    for x in (-1.8, -.6, .6, 1.8):
        s = s + pole((x, -.34, -long / 2), (x, -.34, long / 2), .17, 8)
    n = 32
    for k in range(n):
        s = s + plank((wide + rng.uniform(-.12, .12), .10, long / n * .93), (rng.uniform(-.04, .04), -.05, -long / 2 + long * (k + .5) / n))
    for x in (-1, 1):
        s = s + plank((.16, .16, long), (x * (wide / 2 - .14), .08, 0), 'PropDarkWood')
        for z in (-3.6, -1.2, 1.2, 3.6):
            s = s + pole((x * (wide / 2 + .06), -.4, z), (x * (wide / 2 + .06), 1.0, z), .065, 6)
        s = s + pole((x * (wide / 2 + .06), .95, -long / 2), (x * (wide / 2 + .06), .95, long / 2), .05, 6) + pole((x * (wide / 2 + .06), .55, -long / 2), (x * (wide / 2 + .06), .55, long / 2), .035, 5)
        s = s + box((wide + .8, 1.4, .5), (0, -.82, x * (long / 2 - .1)), 'PropStones', metres=1.3)
    ends, hulls = Shape(), []
    for x, z in ((-1, -1), (-1, 1), (1, -1), (1, 1)):
        start, way = np.array((x * (wide / 2 + .06), 0, z * long / 2)), np.array((x * 2.1, 0, z * 5.8))

        def at(t, y):
            return start + way * t + (0, y, 0)
        ends = ends + pole(at(0, .95), at(.65, .95), .05, 6) + pole(at(.65, .95), at(1, -.3), .05, 6) + pole(at(0, .55), at(.76, .55), .035, 5) + sum((pole(at(t, -1.1), at(t, 1.0), .065, 6) for t in (.02, .34, .65)), Shape())
        hulls.append(opening_end(start, way, 1.0))
        # Planks lead out of the ditch up to the deck.
        ramp = [[(x * (wide / 2 - .6), y, z * long / 2), (x * (wide / 2), y, z * long / 2), (x * (wide / 2 + 1.4), y - .4, z * (long / 2 + 4)), (x * (wide / 2 - .6), y - .4, z * (long / 2 + 4))] for y in (-.5, -.03)]
        hulls.append(loft(ramp))
        for k in range(6):
            inner, outer = -.5 + k * .1, -.45 + k * .36
            ends = ends + bar([(x * (wide / 2 + inner), -.06, z * (long / 2 - .05)), (x * (wide / 2 + outer), -.46, z * (long / 2 + 4 + rng.uniform(-.15, .1)))], .33, .06, material='PropDarkWood')
    s = s + ends
    mid = skin(plain_box((wide, .1, long), (0, -.05, 0), material='PropBoards'), 1.0, 0) + ends + sum((plank((.08, .08, long), (x * (wide / 2 + .06), .95, 0)) + plank((.16, .16, long), (x * (wide / 2 - .14), .08, 0), 'PropDarkWood') for x in (-1, 1)), Shape()) + \
        sum((box((wide + .8, 1.4, .5), (0, -.82, z * (long / 2 - .1)), 'PropStones') for z in (-1, 1)), Shape())
    boxes = [((wide, .4, long), (0, -.2, 0)), ((.16, .16, long), (-wide / 2 + .14, .08, 0)), ((.16, .16, long), (wide / 2 - .14, .08, 0)), ((.14, 1.0, long), (-wide / 2 - .06, .5, 0)), ((.14, 1.0, long), (wide / 2 + .06, .5, 0))]
    return Prop(s, mid, None, boxes, hulls, reach=1.2, ground=None)


def arch(name):
    """A gate of lattice girders over the track, seven metres wide."""
    s, half, tall = Shape(), 3.9, 4.6

    def girder(a, b, size=.34):
        a, b = np.array(a, float), np.array(b, float)
        way, long = unit(b - a), np.linalg.norm(b - a)
        side = np.array((0, 0, 1.0))
        up = np.cross(way, side)
        out = Shape()
        corners = [side * i + up * j for i, j in ((1, 1), (1, -1), (-1, -1), (-1, 1))]
        for c in corners:
            out = out + rod(a + c * size / 2, b + c * size / 2, .022, 5, material='PropSteel')
        n = int(long / size)
        for k in range(n):
            p, q = a + way * long * k / n, a + way * long * (k + 1) / n
            for i in range(4):
                c, d = (corners[i], corners[(i + 1) % 4]) if k % 2 else (corners[(i + 1) % 4], corners[i])
                out = out + rod(p + c * size / 2, q + d * size / 2, .010, 3, material='PropSteel')
        return out
    for x in (-1, 1):
        s = s + girder((x * half, .2, 0), (x * half, tall, 0)) + box((.9, .24, .9), (x * half, .1, 0), 'PropConcrete', .03)
    s = s + girder((-half, tall, 0), (half, tall, 0))
    signs = Shape()
    for k, picture in enumerate((('stripes', name, 'stripes'))):
        wide = 1.15 if k != 1 else 3.0
        signs = signs + sign(picture, wide, 1.0, ((-1, 0, 1)[k] * 2.1, tall + .05, -.24)) + sign(picture, wide, 1.0).turn('y', 180).move((-1, 0, 1)[k] * 2.1, tall + .05, .24)
    for x in (-1, 1):
        signs = signs + sign('chevron', .5, .5, (x * half, 1.5, -.22))
    mid = signs + plain_box((half * 2, .30, .30), (0, tall, 0), material='PropSteel') + sum((plain_box((.34, tall, .34), (x * half, tall / 2, 0), material='PropSteel') for x in (-1, 1)), Shape())
    boxes = [((.5, tall, .5), (x * half, tall / 2, 0)) for x in (-1, 1)] + [((half * 2, .5, .5), (0, tall, 0))]
    return Prop(s + signs, mid, None, boxes, reach=.6)


# ---- the garage --------------------------------------------------------------------------------

def garage():
    """A workshop with two bays, doors up, to -z; lit inside."""
    w, d, h, ridge = 13.0, 9.0, 4.2, 5.6
    wall = 'PropSheetGreen'
    s = box((w + .6, .24, d + 1.6), (0, -.10, -.4), 'PropConcrete', metres=2.4)
    inner = Shape()

    def panel(x0, x1, y0, y1, z, out, material=wall):
        """A wall piece along x with a lining inside."""
        size = (x1 - x0, y1 - y0, .12)
        at = ((x0 + x1) / 2, (y0 + y1) / 2, z)
        return skin(plain_box(size, at, material=material), 2.4)
    # Front: piers and lintel around two doors of 4.0 x 3.3 m; an office door on the right.
    doors = [(-5.9, -1.9), (-1.3, 2.7)]
    front, y = -d / 2, 3.3
    for a, b in ((-w / 2, -5.9), (-1.9, -1.3), (2.7, 3.5), (4.5, w / 2)):
        s = s + panel(a, b, 0, y, front, -1)
    s = s + panel(-w / 2, w / 2, y, h, front, -1) + panel(3.5, 4.5, 2.15, y, front, -1)
    s = s + panel(-w / 2, w / 2, 0, h, d / 2, 1)
    for x in (-1, 1):
        s = s + skin(plain_box((.12, h, d), (x * w / 2, h / 2, 0), material=wall), 2.4)
        gable = loft([[(x * w / 2 - .06, h, -d / 2), (x * w / 2 - .06, h, d / 2), (x * w / 2 - .06, ridge, 0)], [(x * w / 2 + .06, h, -d / 2), (x * w / 2 + .06, h, d / 2), (x * w / 2 + .06, ridge, 0)]], material=wall)
        s = s + skin(gable, 2.4)
    # Roof with an overhang, gutters, and a sign above the doors.
    slope = math.hypot(d / 2 + .5, (ridge - h) * (d / 2 + .5) / (d / 2))
    for z in (-1, 1):
        sheet = plain_box((w + .9, .07, slope), material='PropSheet')
        roof = skin(sheet, 2.6).turn('x', z * math.degrees(math.atan2(ridge - h, d / 2)))
        s = s + roof.move(0, (ridge + h - (ridge - h) * .5 / (d / 2)) / 2 + .07, z * (d / 2 + .5) / 2)
        s = s + box((w + .9, .09, .10), (0, h - .14, z * (d / 2 + .52)), 'PropDark')
    s = s + box((w + .9, .06, .30), (0, ridge + .10, 0), 'PropDark')
    board = sign('garage', 4.6, 1.7).move(-1.6, 4.95, front - .62)
    s = s + board + box((4.8, 1.84, .06), (-1.6, 4.95, front - .58), 'PropDark') + sum((rod((x, 4.6, front - .55), (x, 4.75, front + .6), .03, 5, material='PropSteel') for x in (-3.6, -1.6, .4)), Shape())
    for a, b in doors:                                   # rolled-up doors and frames
        s = s + skin(tube([(a, y + .18, front + .26), (b, y + .18, front + .26)], .19, 10, material='PropWhite')) + box((b - a, .10, .04), (((a + b) / 2), y - .05, front + .07), 'PropYellow')
        for x in (a, b):
            s = s + box((.09, y, .18), (x, y / 2, front - .01), 'PropWhite')
    s = s + box((.92, 2.1, .05), (4.0, 1.06, front + .02), 'PropWhite', .01) + box((.50, .55, .02), (4.0, 1.55, front - .015), 'PropPane') + rod((4.32, 1.02, front - .07), (4.38, 1.02, front - .07), .02, 6, material='PropSteel')
    s = s + box((1.25, .95, .03), (5.5, 1.7, front - .07), 'PropPane') + sum((box(size, at, 'PropWhite') for size, at in (((1.41, .07, .06), (5.5, 2.2, front - .08)), ((1.41, .07, .10), (5.5, 1.2, front - .10)), ((.07, 1.0, .06), (4.84, 1.7, front - .08)), ((.07, 1.0, .06), (6.16, 1.7, front - .08)), ((.04, .95, .05), (5.5, 1.7, front - .08)))), Shape())
    for x in (-6.2, -1.6, 3.1):                          # lamps over the doors
        s = s + tube([(x, 3.75, front), (x, 3.95, front - .25), (x, 3.85, front - .42)], .018, 5, material='PropDark') + round_([(.0, .10), (.05, .09), (.17, .0)], 12, material='PropDark', crease=50).flip().solid().move(x, 3.76, front - .44) + ball(.06, 8, 4, material='PropLight').move(x, 3.78, front - .44)
    # Inside: a pale lining, lights, a lift, benches and shelves.
    inner = inner + skin(plain_box((w - .2, h - .1, .02), (0, h / 2, d / 2 - .075), material='PropPlaster'), 3)
    for x in (-1, 1):
        inner = inner + skin(plain_box((.02, h - .1, d - .2), (x * (w / 2 - .075), h / 2, 0), material='PropPlaster'), 3)
    for x in (-3.9, .7):
        for z in (-2.2, 1.6):
            inner = inner + box((1.5, .06, .22), (x, 3.92, z), 'PropSteel') + plain_box((1.4, .02, .14), (x, 3.88, z), material='PropLight')
    for x in (-4, 0, 4):                                 # roof trusses
        inner = inner + skin(bar([(x, h, -d / 2), (x, h, d / 2)], .09, .14, material='PropSteel')) + skin(bar([(x, h, -d / 4), (x, (h + ridge) / 2 + .35, 0), (x, h, d / 4)], .05, .07, (1, 0, 0), material='PropSteel'))
    for x in (-1, 1):                                    # two-post lift in the left bay
        post = box((.34, 2.9, .26), (0, 1.45, 0), 'PropBlue', .02) + box((.55, .03, .7), (0, .02, 0), 'PropSteel')
        arms = bar([(-x * .16, .32, 0), (-x * .95, .30, .55)], .10, .08, material='PropDark') + bar([(-x * .16, .32, 0), (-x * .95, .30, -.55)], .10, .08, material='PropDark')
        inner = inner + (post + arms).move(-3.9 + x * 1.62, 0, .8)
    inner = inner + box((3.4, .10, .14), (-3.9, 2.95, .8), 'PropBlue')
    bench_z = d / 2 - .45
    inner = inner + plank((4.2, .07, .72), (.9, .92, bench_z), 'PropPaleWood') + sum((plank((.09, .88, .09), (x, .44, z), 'PropDarkWood') for x in (-1.1, .9, 2.9) for z in (bench_z - .28, bench_z + .28)), Shape()) + plank((4.1, .04, .6), (.9, .25, bench_z), 'PropDarkWood')
    inner = inner + sign('tools', 2.2, 1.3, (.4, 1.85, d / 2 - .10)) + sign('poster', .7, .95, (2.4, 1.95, d / 2 - .10))
    inner = inner + box((.20, .16, .28), (-.7, 1.04, bench_z), 'PropBlue', .02) + box((.30, .10, .12), (-.7, 1.14, bench_z), 'PropBlue', .015)      # vice
    inner = inner + box((.42, .30, .26), (2.4, 1.10, bench_z), 'PropRed', .015) + round_([(.05, 0), (.05, .18), (0, .18)], 8, material='PropYellow').move(1.5, .955, bench_z) + round_([(.07, 0), (.07, .22), (0, .22)], 10, material='PropSteel').move(1.75, .955, bench_z - .1)
    chest = box((.76, .96, .48), (0, .58, 0), 'PropRed', .015) + sum((box((.68, .012, .01), (0, .22 + k * .135, -.245), 'PropSteel') for k in range(6)), Shape())
    inner = inner + (chest + sum((lathe([(0, -.02), (.05, -.02), (.05, .02), (0, .02)], 8, 'x', material='PropDark').move(x, .05, z) for x in (-.3, .3) for z in (-.17, .17)), Shape())).move(-1.0, 0, d / 2 - .5).move(-.95, 0, 0)
    for y in (.35, 1.05, 1.75):                          # shelves with tyres on the right
        inner = inner + box((.55, .04, 2.6), (w / 2 - .42, y, 1.6), 'PropSteel')
        for k in range(7 if y < 1.5 else 0):
            inner = inner + lathe([(.17, -.10), (.28, -.11), (.32, -.07), (.32, .07), (.28, .11), (.17, .10)], 14, 'z', material='TyreTread', crease=40).move(w / 2 - .42, y + .34, .50 + k * .36)
    for z in (.35, 2.85):
        inner = inner + box((.5, 2.2, .05), (w / 2 - .42, 1.1, z), 'PropSteel')
    for k, colour in enumerate(('PropBlue', 'PropOrange', 'PropDark')):
        inner = inner + box((.42, .26, .50), (w / 2 - .42, 1.90, .75 + k * .7), colour, .01)
    for x, z, colour in ((-6.0, 3.9, 'PropBlue'), (-5.35, 3.95, 'PropRed'), (-5.95, 3.25, 'PropGreen')):
        inner = inner + round_([(.29, 0), (.29, .88), (0, .88)], 16, material=colour, crease=30).move(x, .02, z)
    for a, b in doors:
        for x in (a + .25, b - .25):
            inner = inner + skin(plain_box((.10, .004, d - 1.2), (x, .024, -.2), material='PropYellow'))
    # The lamps inside are not real lights: the room is only half as dark as it would be.
    s, inner = shade([s, inner], 18, 2.5, ground=-.001, floor=.3, dirt=.25)
    inside = (np.abs(s.p[:, 0]) < w / 2) & (s.p[:, 2] > front) & (s.p[:, 2] < d / 2) & (s.p[:, 1] < h)
    for part, where in ((inner, slice(None)), (s, inside)):
        part.c[where, 0] = .5 + .5 * part.c[where, 0]
    whole = s + inner
    mid = box((w + .6, .24, d + 1.6), (0, -.10, -.4), 'PropConcrete') + skin(plain_box((w, h, d), (0, h / 2, 0), material=wall), 2.4) + board.move(0, 0, -.02)
    for x in (-1, 1):
        mid = mid + skin(loft([[(x * w / 2 - .06, h, -d / 2), (x * w / 2 - .06, h, d / 2), (x * w / 2 - .06, ridge, 0)], [(x * w / 2 + .06, h, -d / 2), (x * w / 2 + .06, h, d / 2), (x * w / 2 + .06, ridge, 0)]], material=wall), 2.4)
        mid = mid + skin(plain_box((w + .9, .07, slope), material='PropSheet'), 2.6).turn('x', x * math.degrees(math.atan2(ridge - h, d / 2))).move(0, (ridge + h) / 2, x * (d / 2 + .5) / 2)
    for a, b in doors:
        mid = mid + plain_box((b - a, y, .04), ((a + b) / 2, y / 2, front - .05), material='PropDark')
    boxes = [((w + .6, .24, d + 1.6), (0, -.10, -.4)), ((w, h, .14), (0, h / 2, d / 2)), ((.14, h, d), (-w / 2, h / 2, 0)), ((.14, h, d), (w / 2, h / 2, 0)), ((w, h - y, .2), (0, (h + y) / 2, front)),
             ((.6, y, .2), (-6.2, y / 2, front)), ((.6, y, .2), (-1.6, y / 2, front)), ((3.8, y, .2), (4.6, y / 2, front)), ((w + .8, .3, d + 1), (0, h + .3, 0)),
             ((.4, 2.9, .3), (-5.52, 1.45, .8)), ((.4, 2.9, .3), (-2.28, 1.45, .8)), ((5.4, .95, .8), (.3, .48, bench_z)), ((.6, 2.2, 2.6), (w / 2 - .42, 1.1, 1.6))]
    return Prop(whole, mid, None, boxes, reach=0, **night_lamp((-1.6, 3.2, front - 1.6), 17))


def shed():
    """A tumbledown hut."""
    s, w, d, h = Shape(), 3.6, 2.8, 2.1
    for x, y, z in ((-1, 0, -1), (1, 0, -1), (-1, 0, 1), (1, 0, 1)):
        s = s + pole((x * w / 2, -.3, z * d / 2), (x * w / 2, h + (.45 if z < 0 else 0), z * d / 2), .08)
    n = 18
    for k in range(n):
        x = -w / 2 + w * (k + .5) / n
        if not 6 <= k <= 10:
            s = s + plank((w / n * .95, h + .40, .022), (x, h / 2 + .2, -d / 2)).turn('z', rng.uniform(-.3, .3))
        s = s + plank((w / n * .95, h, .022), (x, h / 2, d / 2))
    for k in range(14):
        z = -d / 2 + d * (k + .5) / 14
        for x in (-1, 1):
            top = h + .45 * (1 - (k + .5) / 14)
            s = s + plank((.022, top, d / 14 * .95), (x * w / 2, top / 2, z))
    s = s + skin(plain_box((w + .7, .05, d + .9), material='PropSheetRed'), 2).turn('x', 9).move(0, h + .30, 0)
    lean = lambda p: p + np.stack([0 * p[:, 0], np.where(p[:, 1] > 1, .22 - p[:, 2] / d * .45, 0), 0 * p[:, 0]], -1)      # walls follow the roof
    mid = skin(plain_box((w, h, d), (0, h / 2, 0), material='PropBoards').map(lean), 1, 1) + skin(plain_box((w + .7, .05, d + .9), material='PropSheetRed'), 2).turn('x', 9).move(0, h + .30, 0)
    return Prop(s, mid, None, [((w, h + .4, d), (0, h / 2 + .2, 0))], reach=1.5)


PROPS = {
    'Cone': cone, 'BarrelRed': lambda: barrel('PropRed'), 'BarrelBlue': lambda: barrel('PropBlue'), 'Crate': lambda: crate(.7), 'CrateLarge': lambda: crate(1.1),
    'TyreStack': tyres, 'TyreLoose': tyre, 'Pallet': pallet, 'Barrier': barrier, 'SignFord': lambda: post_sign('ford'), 'SignRocks': lambda: post_sign('rocks'),
    'SignSteep': lambda: post_sign('steep'), 'SignBend': lambda: post_sign('bend'), 'SignMud': lambda: post_sign('mud'), 'SignAnimal': lambda: post_sign('animal'),
    'BendRight': lambda: bend_board(0), 'BendLeft': lambda: bend_board(180),
    'SignChevron': lambda: post_sign('chevron', tall=1.2), 'SignTrail': lambda: trail_sign('trail'), 'SignCamp': lambda: trail_sign('camp'), 'FenceRail': lambda: fence('rail'),
    'FenceBoard': lambda: fence('board'), 'FenceWire': lambda: fence('wire'), 'StoneWall': wall, 'PicnicBench': bench,
    'ContainerBlue': lambda: container('PropBlue'), 'ContainerRed': lambda: container('PropRed'), 'Floodlight': floodlight, 'WaterTower': tower, 'Bridge': bridge,
    'ArchStart': lambda: arch('start'), 'ArchFinish': lambda: arch('finish'), 'Garage': garage, 'Shed': shed,
}

if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else PROPS
    for name in chosen:
        rng = np.random.default_rng(sum(map(ord, name)))
        PROPS[name]().save(name)
