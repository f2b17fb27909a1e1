"""Tyres: a carcass with lettered sides, and a tread of real blocks.

A tyre is drawn at any size. Its points are stored for an outer radius and width of 0.5 and an inner
radius and width of 0.25; COLOR_0's alpha tells how far a point follows the outer size (1) or the
rim's (0). In between both scales are mixed, so blocks keep their shape when the rim grows.
The axle is z, the outer face looks to +z.
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, TAU, ball, grid, lathe, levels, node, save, shade, unit
from sidewalls import LOOKS
import glb
import shape

R, W, RIM, RIMW = .42, .28, .21, .22        # metres at which the points were drawn
TOP = .3980                                 # carcass below the tread
DEEP = .0055                                # how much deeper all grooves are than the blocks' own height says

# Half of the carcass, from the middle of the tread over the shoulder to the rim: radius, distance from the middle.
HALF = np.array([(TOP, 0), (.3967, .055), (.3915, .098), (.3805, .122), (.360, .137), (.318, .145), (.275, .141),
                 (.247, .130), (.239, .130), (.229, .110), (.205, .094)])
_step = np.linalg.norm(np.diff(HALF, axis=0), axis=1)
_at = np.concatenate([[0], np.cumsum(_step)])
EDGE = _at[3]                               # where the tread ends and the side begins


def surface(t, height):
    """A point above the carcass: radius and width. `t` runs from the middle outwards, negative to the other side."""
    side, t = np.sign(t) + (t == 0), np.abs(t)
    r, z = np.interp(t, _at, HALF[:, 0]), np.interp(t, _at, HALF[:, 1])
    e = .012
    dr = np.interp(t + e, _at, HALF[:, 0]) - np.interp(np.maximum(t - e, 0), _at, HALF[:, 0])
    dz = np.interp(t + e, _at, HALF[:, 1]) - np.interp(np.maximum(t - e, 0), _at, HALF[:, 1])
    length = np.hypot(dr, dz)
    return r + dz / length * height, side * (z - dr / length * height)


def lug(stations, height=.0165, taper=.0022, nick=0):
    """A rubber block over rows (t, from, to[, height]): `from` and `to` are metres around the tyre."""
    rows = []
    for k, row in enumerate(stations):
        t, a, b = row[:3]
        h = height * (row[3] if len(row) > 3 else 1)
        end = taper * (1 if k == 0 else -1 if k == len(stations) - 1 else 0) * (1 if stations[-1][0] > stations[0][0] else -1)
        inset = min(taper, (b - a) * .3) * min(1, h / .008)
        points = []
        for s, lift, along in ((a, -.003, 0), (a + inset, h, end), (b - inset, h, end), (b, -.003, 0)):
            r, z = surface(np.float64(t + along), lift)
            angle = s / R
            points.append((math.cos(angle) * r, math.sin(angle) * r, z))
        rows.append(points)
    s = shape.loft(rows, True, material='TyreTread', crease=28)
    # The floor is never seen.
    keep = ~np.all(np.isin(s.f % 4, (0, 3)), 1) | (s.f.max(1) >= len(rows) * 4)
    s.f, s.m, s.k = s.f[keep], s.m[keep], s.k[keep]
    return s


def both(stations, shift=.5, pitch=0.0):
    """The same block on both sides, the other side's turned on by part of a pitch and mirrored."""
    other = [(-r[0], pitch * shift - r[2], pitch * shift - r[1], *r[3:]) for r in stations]
    return [stations, other]


def tread(kind):
    """Pitches around the tyre, the blocks of one pitch, and how high they stand."""
    n, blocks, height = pattern(kind)
    return n, blocks, height + DEEP


def pattern(kind):
    if kind == 'road':
        n = 30
        p = TAU * R / n
        blocks = [[(-.016, .08 * p, .82 * p), (.016, .20 * p, .94 * p)]]
        blocks += both([(.026, .06 * p, .80 * p), (.060, .30 * p, 1.04 * p)], .5, p)
        blocks += both([(.071, .0, .40 * p), (.112, .06 * p, .45 * p), (.142, .08 * p, .43 * p, .6)], .5, p)
        blocks += both([(.071, .50 * p, .90 * p), (.112, .56 * p, .94 * p), (.142, .58 * p, .92 * p, .6)], .5, p)
        return n, blocks, .0165
    if kind == 'terrain':
        n = 22
        p = TAU * R / n
        blocks = both([(.004, .02 * p, .46 * p), (.030, .16 * p, .66 * p), (.052, .10 * p, .60 * p)], .55, p)
        blocks += both([(.010, .56 * p, .92 * p), (.049, .72 * p, 1.02 * p)], .55, p)
        blocks += both([(.060, .02 * p, .60 * p), (.100, .10 * p, .68 * p), (.128, .12 * p, .66 * p, .95), (.158, .16 * p, .56 * p, .6), (.180, .22 * p, .48 * p, .15)], .5, p)
        blocks += both([(.072, .72 * p, .98 * p), (.126, .80 * p, 1.04 * p, .7)], .5, p)
        return n, blocks, .0155
    if kind == 'mud':
        n = 17
        p = TAU * R / n
        blocks = both([(.003, .05 * p, .40 * p), (.032, .22 * p, .66 * p), (.056, .14 * p, .56 * p)], .5, p)
        blocks += both([(.068, .0, .50 * p), (.104, .05 * p, .57 * p), (.126, .06 * p, .56 * p), (.152, .08 * p, .50 * p, .75), (.186, .14 * p, .42 * p, .25)], .5, p)
        blocks += both([(.080, .64 * p, .93 * p), (.108, .67 * p, .94 * p), (.128, .68 * p, .93 * p), (.146, .70 * p, .90 * p, .5)], .5, p)
        blocks += both([(.016, .76 * p, .90 * p, .45), (.046, .84 * p, .98 * p, .45)], .5, p)
        return n, blocks, .021
    if kind == 'extreme':
        n = 14
        p = TAU * R / n
        # Chevrons that push mud outwards; both sides lean the same way, so this tread has a direction.
        one = [(.004, .52 * p, .86 * p), (.040, .34 * p, .72 * p), (.080, .12 * p, .56 * p), (.112, .03 * p, .52 * p), (.134, .02 * p, .50 * p),
               (.162, .04 * p, .44 * p, .8), (.200, .12 * p, .34 * p, .2)]
        blocks = [one, [(-t, a + .5 * p, b + .5 * p, *h) for t, a, b, *h in one]]
        two = [(.092, .68 * p, .90 * p), (.116, .64 * p, .90 * p), (.140, .66 * p, .88 * p, .6)]
        blocks += [two, [(-t, a + .5 * p, b + .5 * p, *h) for t, a, b, *h in two]]
        return n, blocks, .027
    if kind == 'snow':
        n = 22
        p = TAU * R / n
        blocks = []
        for t0, t1, lean, a, b in ((.004, .034, .26, .02, .42), (.004, .034, .26, .5, .92), (.042, .074, -.22, .26, .68), (.042, .074, -.22, .76, 1.16)):
            blocks += both([(t0, a * p, b * p), (t1, (a + lean) * p, (b + lean) * p)], .5, p)
        blocks += both([(.082, .04 * p, .82 * p), (.112, .06 * p, .84 * p), (.142, .10 * p, .78 * p, .3)], .5, p)
        return n, blocks, .0145
    if kind == 'touring':
        # Ribs that run round the tyre, as on old cars: quiet, and no help at all off the road.
        n = 26
        p = TAU * R / n
        blocks = [[(t, 0, p * 1.01), (t + w, 0, p * 1.01)] for t, w in ((-.013, .026), (.024, .024), (-.048, .024), (.059, .020), (-.079, .020))]
        blocks += both([(.088, .04 * p, .93 * p), (.126, .04 * p, .93 * p, .6)], 0, p)
        return n, blocks, .0095
    if kind == 'rain':
        # Arrows that press the water out to the sides.
        n = 20
        p = TAU * R / n
        one = [(.005, .62 * p, 1.42 * p), (.045, .34 * p, 1.16 * p), (.088, .10 * p, .90 * p), (.128, .02 * p, .74 * p, .55)]
        return n, [one, [(-t, a, b, *h) for t, a, b, *h in one]], .011
    if kind == 'track':
        # Almost a slick: a few slanting cuts.
        n = 12
        p = TAU * R / n
        return n, both([(.004, .0, .985 * p), (.060, .10 * p, 1.085 * p), (.112, .10 * p, 1.08 * p), (.132, .10 * p, 1.06 * p, .4)], .5, p), .007
    if kind == 'gravel':
        # Small upright blocks, close together.
        n = 28
        p = TAU * R / n
        blocks = []
        for t, at in ((0, 0), (.036, .5), (.072, 0)):
            blocks += both([(t + .003, (at + .06) * p, (at + .80) * p), (t + .031, (at + .06) * p, (at + .80) * p)], 0, p)
        blocks += both([(.108, .54 * p, 1.32 * p), (.140, .56 * p, 1.28 * p, .6)], 0, p)
        return n, blocks, .0155
    if kind == 'rock':
        # Broad soft blocks that reach far down the sides.
        n = 15
        p = TAU * R / n
        blocks = both([(.004, .04 * p, .52 * p), (.040, .04 * p, .52 * p), (.066, .20 * p, .56 * p)], .5, p)
        blocks += both([(.006, .60 * p, .94 * p), (.036, .64 * p, .98 * p)], .5, p)
        blocks += both([(.078, .0, .44 * p), (.112, .0, .46 * p), (.140, .0, .44 * p, .9), (.196, .03 * p, .40 * p, .55), (.226, .08 * p, .34 * p, .2)], .5, p)
        blocks += both([(.078, .52 * p, .92 * p), (.112, .52 * p, .92 * p), (.140, .54 * p, .90 * p, .9), (.176, .58 * p, .86 * p, .45)], .5, p)
        return n, blocks, .022
    if kind == 'dune':
        # Nearly bare, with ribs that keep the front wheels on their line in sand.
        n = 24
        p = TAU * R / n
        blocks = [[(t, 0, p * 1.01), (t + .012, 0, p * 1.01)] for t in (-.006, .046, -.058)]
        blocks += both([(.092, .10 * p, .60 * p, .5), (.126, .16 * p, .54 * p, .4)], .5, p)
        return n, blocks, .017
    if kind == 'tractor':
        # Long bars at 45 degrees, each from the middle to the edge.
        n = 13
        p = TAU * R / n
        one = [(-.010, .70 * p, .92 * p), (.050, .38 * p, .64 * p), (.110, .08 * p, .38 * p), (.142, .00, .32 * p, .9), (.178, .02 * p, .26 * p, .35)]
        return n, [one, [(-t, a + .5 * p, b + .5 * p, *h) for t, a, b, *h in one]], .034
    if kind == 'studded':
        # The winter tyre's blocks with steel pins in them.
        n, blocks, height = pattern('snow')
        p = TAU * R / n
        return n, blocks + [s for t, at in ((.020, .30), (.058, .55), (.108, .40)) for s in both([(t - .0035, at * p - .0035, at * p + .0035, 1.42), (t + .0035, at * p - .0035, at * p + .0035, 1.42)], .5, p)], height
    if kind == 'bog':
        # A few tall hooks, and nothing between them where mud could stay.
        n = 9
        p = TAU * R / n
        one = [(-.016, .62 * p, .80 * p), (.030, .44 * p, .66 * p), (.072, .22 * p, .44 * p), (.110, .14 * p, .34 * p), (.146, .16 * p, .34 * p, .95), (.200, .20 * p, .32 * p, .5), (.228, .22 * p, .30 * p, .2)]
        return n, [one, [(-t, a + .5 * p, b + .5 * p, *h) for t, a, b, *h in one]], .043
    if kind == 'army':
        # Bars straight across, the same forwards and backwards.
        n = 20
        p = TAU * R / n
        return n, both([(.006, .10 * p, .62 * p), (.100, .10 * p, .62 * p), (.136, .12 * p, .60 * p), (.168, .16 * p, .54 * p, .35)], .5, p) + [[(-.010, .0, p * 1.01, .5), (.010, .0, p * 1.01, .5)]], .019
    # Sand paddles: few, tall and curved like scoops.
    n = 11
    p = TAU * R / n
    row = [(t, (.34 + 14 * t * t) * p, (.34 + 14 * t * t) * p + .017, 1 - 18 * t * t) for t in (-.122, -.08, -.04, 0, .04, .08, .122)]
    return n, [row], .040


def weight(r):
    """How far a radius follows the outer size."""
    return np.clip((r - .222) / (.375 - .222), 0, 1)


def unscale(s, extra=0):
    """From metres to the stored form."""
    s = s.copy()
    w = weight(np.hypot(s.p[:, 0], s.p[:, 1]))
    radial, width = 4 * RIM * (1 - w) + 2 * R * w, 4 * RIMW * (1 - w) + 2 * W * w
    s.p = s.p / np.stack([radial, radial, width], -1)
    s.c[:, 3] = w
    return s


def letter(s, outer=.372, inner=.228):
    """Texture coordinates of the sides: twice around, the picture's top outside, readable from outside."""
    r, a = np.hypot(s.p[:, 0], s.p[:, 1]), np.arctan2(s.p[:, 1], s.p[:, 0])
    # The seam's points belong to triangles on both sides: each triangle goes on from its first corner.
    corner = s.f.reshape(-1)
    side = s.m.repeat(3) == 'TyreSide'
    s = s.copy()
    for key in ('p', 'c', 'n'):
        setattr(s, key, getattr(s, key)[corner])
    a = a[corner].reshape(-1, 3)
    a = a[:, :1] + (a - a[:, :1] + math.pi) % TAU - math.pi
    z = s.p[:, 2]
    u = np.sign(z) * a.reshape(-1) / TAU * 2
    v = np.clip((outer - r[corner]) / (outer - inner), 0, 1) * .92
    # The tread takes its colour from the plain strip below the lettering: one material, one draw.
    s.uv = np.where(side[:, None], np.stack([u, v], -1), np.stack([a.reshape(-1) * 2, np.full(len(u), .97)], -1)).round(3)
    s.m[:] = 'TyreSide'
    s.f = np.arange(len(corner)).reshape(-1, 3)
    return s


def carcass(n, points=None, lift=0):
    """The body of the tyre. `points` picks some of the half profile."""
    half = HALF if points is None else HALF[list(points)]
    profile = np.concatenate([half[::-1] * (1, -1), half[1:]])
    s = lathe(profile, n, material='TyreTread', crease=60)
    a = s.p[s.f]
    s.m[np.hypot(a[..., 0], a[..., 1]).mean(1) < .378] = 'TyreSide'
    return s


def middle(kind):
    """The tyre from some way off: blocks only bend the outline."""
    n, _, height = tread(kind)
    n = min(max(n, 10), 11)
    half = np.array([(.412, .112), (.325, .147), (.206, .106)])
    profile = np.concatenate([half[::-1] * (1, -1), half])
    a = np.arange(n * 2) * TAU / (n * 2)
    deep = min(height, .024) * .75
    rings, open_ = [], []
    for i, angle in enumerate(a):
        low = (profile[:, 0] > .38) & ((i + (profile[:, 1] > 0)) % 2 > 0)
        r = profile[:, 0] + .006 - deep * low
        rings.append(np.stack([np.cos(angle) * r, np.sin(angle) * r, profile[:, 1]], -1))
        # Dark between the blocks: that, more than their shape, is what is seen of them.
        open_.append(np.where(low, .15, np.where(profile[:, 0] > .38, 1.0, .8)))
    s = grid(rings, along=True, material='TyreTread', crease=32).flip()
    q = s.p[s.f]
    s.m[np.hypot(q[..., 0], q[..., 1]).mean(1) < .375] = 'TyreSide'
    return s.paint(dirt=.5, sky=np.concatenate(open_))


def far():
    s = lathe([(.21, -.10), (.36, -.145), (.414, -.118), (.414, .118), (.36, .145), (.21, .10)], 11, material='TyreTread', crease=50)
    return s.paint(dirt=.5)


def fat(s):
    """Under-inflated look: the sides swell and the tread bulges."""
    r = np.hypot(s.p[:, 0], s.p[:, 1])
    swell = np.exp(-((r - .315) / .055) ** 2)
    p = s.p.copy()
    p[:, 2] += np.sign(p[:, 2]) * (.030 * swell + .008 * (r > .38))
    crown = np.where(r > .38, .010 * (1 - (np.abs(s.p[:, 2]) / .14) ** 2), 0)
    p[:, :2] *= (1 + crown / r)[:, None]
    return s.map(lambda _: p)


def low(s):
    """A side with hardly any height: flat, its blocks drawn up to the shoulder."""
    r, out = np.hypot(s.p[:, 0], s.p[:, 1]), np.abs(s.p[:, 2])
    side = (r < .385) & (out > .09)
    flat = np.interp(r, [.20, .23, .36, .385], [.104, .120, .130, .126])
    above = out - np.interp(r, HALF[::-1, 0], HALF[::-1, 1])
    p = s.p.copy()
    p[side, 2] = (np.sign(p[:, 2]) * (flat + above * .5))[side]
    return s.map(lambda _: p)


def mud(kind, rng):
    """Mud packed between the blocks, in three forms, and lumps that stand out of it. Both follow the outer size only."""
    n, _, height = tread(kind)

    def coat(n, points, lift=0.0):
        profile = np.array([surface(np.float64(t), height * h + lift) for t, h in points])
        s = lathe(profile, n, material='TyreMud', crease=80)
        s.uv = s.uv * (6, 1)
        return s
    base = coat(30, ((-.16, .2), (-.122, .72), (-.06, .78), (0, .8), (.06, .78), (.122, .72), (.16, .2)))
    # The plainer tyres have no blocks for it to lie between.
    plain = [coat(20, ((-.15, .4), (-.115, .9), (.115, .9), (.15, .4)), .008), coat(11, ((-.13, .8), (.13, .8)), .010)]
    lumps = Shape()
    for i in range(44):
        t, a, size = rng.uniform(-.15, .15), (i + rng.uniform(0, .8)) * TAU / 44, rng.uniform(.016, .036)
        r, z = surface(np.float64(t), height * .35)
        lump = ball(size, 5, 3, material='TyreMudLump').map(lambda p: p * (1 + .3 * rng.random((len(p), 1)))).scale(.5, 1.25, 1.1)
        lump.uv = lump.p[:, [1, 2]] * 9 + rng.random(2)
        lumps = lumps + lump.move(r, 0, z).turn('z', math.degrees(a))
    return [s.map(lambda p: p / (2 * R, 2 * R, 2 * W)).paint(dirt=1) for s in (lumps, base, *plain)]


KINDS = {0: 'road', 1: 'terrain', 2: 'snow', 3: 'mud', 4: 'paddle', 5: 'extreme', 6: 'touring', 7: 'rain', 8: 'track', 9: 'gravel', 10: 'rock', 11: 'dune', 12: 'tractor', 13: 'studded', 14: 'bog', 15: 'army'}
# Grip forwards on each ground, compared with the all-terrain tyre; sideways it is the same.
GROUNDS = ('asphalt', 'rock', 'offroad', 'mud', 'sand', 'snow', 'ice')
GRIP = {0: (1.1, .95, .85, .7, .8, .75, .8), 1: (1, 1, 1, 1, 1, 1, 1), 2: (.98, .95, .95, .9, .95, 1.3, 1.35),
        3: (.9, 1.05, 1.1, 1.3, 1.05, 1.1, .9), 4: (.7, .7, 1, 1.1, 1.5, 1.15, .7), 5: (.95, 1.12, 1.15, 1.45, 1.1, 1.15, .9),
        6: (1.04, .92, .82, .66, .84, .7, .74), 7: (1.12, .98, .88, .74, .78, .82, .86), 8: (1.22, 1.0, .78, .55, .7, .55, .6), 9: (1.03, 1.0, 1.12, .98, .98, 1.02, .95),
        10: (.94, 1.28, 1.08, 1.1, 1.0, 1.0, .92), 11: (.92, .9, .92, .75, 1.28, .9, .7), 12: (.74, .95, 1.12, 1.38, 1.12, 1.2, .8), 13: (.9, .92, .95, .92, .92, 1.34, 1.65),
        14: (.62, .92, 1.05, 1.62, 1.2, 1.2, .7), 15: (.95, 1.02, 1.06, 1.12, 1.04, 1.06, .95)}
# Tyres that hum on tarmac: how far apart their blocks are, and how loud.
HUM = {3: (.85, .8), 4: (.5, 1), 5: (.65, 1.1), 10: (.75, .8), 12: (.6, 1.2), 14: (.42, 1.3), 15: (1, .7)}
PRICES = {0: 300, 1: 0, 2: 900, 3: 1400, 4: 1800, 5: 2600, 6: 200, 7: 700, 8: 1600, 9: 1200, 10: 2200, 11: 1100, 12: 2000, 13: 1500, 14: 3400, 15: 800}


def text(index):
    """What the game needs to know about a tyre."""
    t = {'InsideScaler': 'InsideScaler', 'OutsideScaler': 'OutsideScaler', 'TireRenderer': 'Tire', 'Deformer': 'Tire', 'tireWidthAxisId': 0, 'sidewallMaterialId': 0,
         'texturePaths': ', '.join(LOOKS)}
    if index:
        t |= {'InsideScalerMud': 'InsideScalerMud', 'OutsideScalerMud': 'OutsideScalerMud', 'OutsideScalerMudBase': 'OutsideScalerMudBase',
              'BlobsRenderer': 'OutsideScalerMud', 'MudBaseRenderer': 'OutsideScalerMudBase'}
    if index in HUM:
        t |= {'mudTire': 'true', 'blockSpacingMult': HUM[index][0], 'mudTireVolumeMult': HUM[index][1]}
    for ground, grip in zip(GROUNDS, GRIP[index]):
        if grip != 1:
            t |= {f'myFrictions.{ground}GripMult': grip, f'myFrictions.{ground}GripMultSide': grip}
    return '[.]\n' + '\n'.join(f'TireReference.{k} = {v}' for k, v in t.items()) + '\n\n[Tire]\nTireDeformation.thisTireDeformationMultiplier = 1'


def make(index):
    kind = KINDS[index]
    n, blocks, height = tread(kind)
    full = carcass(34, (0, 2, 3, 4, 5, 6, 7, 8, 10))
    one = sum((lug(b, height) for b in blocks), Shape())
    full = full + shape.spread(one, n)
    full.c[:, 1] = .5
    full = shade(letter(full), 20, .035, floor=.24, dirt=.45)
    mid = shade(letter(middle(kind)), 12, .05, floor=.5)
    turned = {'rotation': (0, -math.sqrt(.5), 0, math.sqrt(.5))}
    stored = [unscale(s) for s in (full, mid, far())]

    def keys(s):
        return {'TireBlend.Fat': _key(s, fat), 'TireBlend.LowProfile': _key(s, low)}

    def _key(s, change):
        moved = change(s)
        w = weight(np.hypot(s.p[:, 0], s.p[:, 1]))
        radial, width = 4 * RIM * (1 - w) + 2 * R * w, 4 * RIMW * (1 - w) + 2 * W * w
        return moved.map(lambda p: p / np.stack([radial, radial, width], -1))

    children = [node('InsideScaler', **turned), node('OutsideScaler', **turned),
                node('Tire', stored[0], morphs=keys(full)), node('Tire_LOD1', stored[1], morphs=keys(mid)), node('Tire_LOD2', stored[2])]
    if index:
        lumps, *base = mud(kind, np.random.default_rng(index))
        children += [node('InsideScalerMud'), *levels('OutsideScalerMud', [lumps, Shape()]), *levels('OutsideScalerMudBase', base)]
    save(f'Tyres/{index}', children, text(index))
    print(f'tyre {index} {kind}: {full.triangles} {mid.triangles} {stored[2].triangles}')


if __name__ == '__main__':
    chosen = [int(a) for a in sys.argv[sys.argv.index('--') + 1:]] if '--' in sys.argv else KINDS
    for i in chosen:
        make(i)
    with open(os.path.join(HERE, '..', '..', 'content', 'Tyres', 'catalogue.txt'), 'w') as f:
        f.write('# Tyres by number.\n' + ''.join(f'\n[{i}]\nname = {KINDS[i].capitalize()}\nprice = {PRICES[i]}\n' for i in KINDS))
