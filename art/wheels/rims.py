"""Rims: a barrel, a face with windows or spokes, hub, nuts and valve, from a table of designs.

Drawn in metres for a bead radius of 0.21 and a width of 0.22, stored for 0.25 and 0.25.
The axle is z, the outer face looks to +z.
"""
import math
import os
import sys
import numpy as np

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', 'forge'))
from lighter import lighter
from shape import Shape, TAU, box, grid, lathe, levels, loft, node, rod, save, shade, spread

RIM, RIMW = .21, .22
PAINT = 'Chromes01'
# Behind the face all is dark, so that windows and spokes stand out from afar.
SHADE = 'black1s'


def barrel(n, depth, style='plain', lip=PAINT, coarse=False):
    """What is seen of the bed that carries the tyre: the outer lip, and the inside, dark from `depth` inwards."""
    if coarse:
        return lathe([(.222, .106), (.214, .114), (.201, depth)], n, material=PAINT, crease=50) + lathe([(.201, depth), (.18, -.03), (.205, -.108)], n, material=SHADE, crease=50)
    if style == 'deep':
        front = [(.223, .104), (.223, .113), (.218, .117), (.210, .114), (.205, .104)]
    elif style == 'step':
        front = [(.223, .104), (.223, .113), (.219, .116), (.213, .113), (.210, .102), (.203, .100), (.200, .090)]
    else:
        front = [(.223, .104), (.223, .112), (.218, .115), (.211, .110), (.206, .096)]
    front.append((.198, min(depth, front[-1][1] - .004)))
    s = lathe(front, n, material=lip, crease=45)
    return s + lathe([front[-1], (.178, min(.02, depth - .01)), (.178, -.06), (.197, -.085), (.213, -.110), (.222, -.104)], n, material=SHADE, crease=45)


def curve(dish):
    r, z = np.array(dish).T
    return lambda radius: np.interp(radius, r, z)


def window(kind, m):
    """A window's outline within -1..1 (around) and -1..1 (outwards), and the square it is cut from."""
    # Every eighth turn must be met: there lie the corners of a sector.
    a = np.arange(m) * TAU / m + (0 if m == 8 else math.pi / m)
    x, y = np.cos(a), np.sin(a)
    square = np.stack([x, y]) / np.maximum(np.abs(x), np.abs(y))
    power = {'round': 2, 'oval': 2, 'slot': 4, 'trapeze': 6, 'delta': 5, 'fan': 5, 'petal': 2.6}[kind]
    k = (np.abs(x) ** power + np.abs(y) ** power) ** (-1 / power)
    x, y = x * k, y * k
    if kind == 'delta':
        x = x * (.18 + .82 * (y + 1) / 2)
    elif kind == 'trapeze':
        x = x * (.62 + .38 * (y + 1) / 2)
    elif kind == 'petal':
        x = x * (.5 + .5 * (y + 1) / 2)
    elif kind == 'fan':
        x = x * .82 + .35 * y
    return x, y, *square


def face(d, m, fine, thin=False):
    """A dished disc from the hub to the barrel with windows all around; bevelled edges and walls."""
    n, kind, half, low, high = d['windows']
    z = curve(d['dish'])
    inner, outer = d['dish'][0][0], .2      # ends unseen behind the barrel
    x, y, bx, by = window(kind, m)
    mid, tall = (low + high) / 2, (high - low) / 2
    deep = d.get('thick', .014)
    step = math.pi / n

    def at(angle, r, sink=0.0):
        return np.stack([np.sin(angle) * r, np.cos(angle) * r, z(r) - sink], -1)

    hole_r, hole_a = mid + y * tall, x * half / mid
    below, above = max(low - .007, inner + .001), min(high + .007, .199)
    edge = at(bx * step, np.where(by > 0, mid + by * (above - mid), mid + by * (mid - below)))
    wide = min(.003, half * .2)
    lip = at((x * (half + wide)) / mid, mid + y * (tall + wide))
    rings = [edge, lip] if fine else [edge]
    rings += [at(hole_a, hole_r, .003 if fine else 0)] + [at(hole_a, hole_r, deep)] * (not thin)
    one = outwards(grid(np.array(rings), around=True, material=PAINT, crease=32))
    one.c[-m:, 0] = .35
    if fine:
        one.m[-2 * m:] = SHADE
    # Plain dish on both sides of the windows, on the same corners.
    for border, ends in ((-1, (inner, below)), (1, (above, outer))):
        turns = np.unique(bx[np.abs(by - border) < 1e-6].round(6)) * step
        knots = [ends[0]] + [r for r, _ in d['dish'] if ends[0] + .002 < r < ends[1] - .002] + [ends[1]]
        one = one + outwards(grid([at(turns, np.full(len(turns), r)) for r in (knots if fine else ends)], material=PAINT, crease=32))
    return spread(one, n)


def outwards(s):
    """Turns a sheet so that its first face looks along the axle."""
    a, b, c = s.p[s.f[0]]
    return s.flip() if np.cross(b - a, c - a)[2] < 0 else s


def spokes(d, fine):
    """Arms from the hub to the barrel: rows of (radius, half width, front, thickness, turn)."""
    out = Shape()
    rows = d['arm']
    for offset in d.get('pair', (0,)):
        rings = []
        for r, half, front, thick, *turn in rows if fine else (rows[0], rows[len(rows) // 2], rows[-1]):
            turn = math.radians((turn[0] if turn else 0) + offset * (r - rows[0][0]) / (rows[-1][0] - rows[0][0]) + d.get('root', 0) * np.sign(offset))
            cut = min(half * .35, .005)
            section = [(-half, front - thick), (-half, front - cut), (-half + cut, front), (half - cut, front), (half, front - cut), (half, front - thick)] if fine else \
                [(-half, front - thick), (-half, front), (half, front), (half, front - thick)]
            rings.append([(math.cos(turn) * x + math.sin(turn) * r, math.cos(turn) * r - math.sin(turn) * x, z) for x, z in section])
        out = out + loft(rings, False, material=d.get('armpaint', PAINT), crease=32).solid()
    return spread(out, d['arms'])


def hub(d, n, fine):
    """The plate that the axle's studs go through."""
    z, r = d['dish'][0][1] if 'dish' in d else d['hub'][1], d['dish'][0][0] if 'dish' in d else d['hub'][0]
    s = lathe([(r, z - .02), (r, z - .002), (r - .002, z), (0, z)] if 'dish' not in d else [(r + .004, z - .003), (r + .001, z + .001), (0, z + .001)], n, material=PAINT, crease=40)
    if not fine:
        return s
    nuts, ring = d.get('nuts', (5, .057))
    for i in range(nuts):
        a = TAU * (i + .5) / nuts
        x, y = math.sin(a) * ring, math.cos(a) * ring
        s = s + lathe([(.0125, 0), (.0125, .002)], 8, material=PAINT).move(x, y, z)
    return s


def centre(d, fine):
    """Cap and nuts, a part of its own because spare wheels go without."""
    z = d['dish'][0][1] if 'dish' in d else d['hub'][1]
    cap, paint = d.get('cap', 'small'), d.get('cappaint', 'ChrMirror')
    shapes = {
        'small': [(.036, 0), (.036, .012), (.032, .020), (.018, .024), (0, .025)],
        'flat': [(.040, 0), (.040, .008), (.037, .011), (0, .012)],
        'dome': [(.088, -.002), (.088, .012), (.080, .026), (.055, .038), (.025, .043), (0, .044)],
        'hub': [(.048, 0), (.048, .035), (.044, .040), (.030, .041), (.028, .052), (0, .053)],
        'spin': [(.034, 0), (.031, .03), (.020, .048), (0, .052)],
        'moon': [(.150, .004), (.147, .014), (.125, .032), (.085, .046), (.040, .053), (0, .055)],
    }[cap]
    if not fine:
        shapes = [shapes[0], shapes[len(shapes) // 2], shapes[-1]]
    s = lathe(shapes, 20 if fine else 8, material=paint, crease=30).move(0, 0, z)
    if cap in ('dome', 'moon') or not fine:
        return s
    nuts, ring = d.get('nuts', (5, .057))
    for i in range(nuts):
        a = TAU * (i + .5) / nuts
        nut = lathe([(.0095, 0), (.0095, .016), (.006, .021), (0, .021)], 6, material=paint, crease=30)
        s = s + nut.move(math.sin(a) * ring, math.cos(a) * ring, z)
    return s


def extras(d):
    """Valve, balance weight and, on bead rings, bolts."""
    s = rod((.190, .012, .070), (.178, .012, .094), .0035, 5, material='black1s') + box((.006, .035, .012), (-.196, 0, .075), material='black1s')
    if 'ring' in d:
        count, paint = d['ring']
        s = s + lathe([(.228, .106), (.228, .121), (.225, .124), (.203, .124), (.200, .120), (.198, .100)], 40, material=paint, crease=40)
        bolt = lathe([(.0052, 0), (.0052, .005), (0, .005)], 6, material='RoughMetal', crease=30).move(0, .2145, .124)
        s = s + spread(bolt, count, start=360 / count / 2)
    return s


def corners(d):
    return 12 if d['windows'][0] <= 8 else 8


def behind(d):
    """The face as it is seen from under the vehicle."""
    z, r = d['dish'][0][1] if 'dish' in d else d['hub'][1], d['dish'][0][0] if 'dish' in d else d['hub'][0]
    deep = d.get('thick', .014)
    s = lathe([(0, z - deep - .008), (r, z - deep)], 14, material=PAINT)
    if 'windows' in d:
        s = s + face(d, corners(d), False, True).flip().move(0, 0, -deep)
    return s.make(SHADE).paint(sky=.45)


def build(d, fine):
    """All of the rim but its centre."""
    edge = d['dish'][-1][1] if 'dish' in d else min(r[2] - r[3] for r in d['arm'][-2:])
    s = barrel(40 if fine else 14, edge - .012, d.get('lip', 'plain'), d.get('lippaint', PAINT), not fine)
    if fine:
        s = s + behind(d)
    if 'windows' in d:
        s = s + face(d, corners(d) if fine else 4 if d['windows'][0] > 8 else 8, fine)
    if 'arm' in d:
        s = s + spokes(d, fine)
    s = s + hub(d, 24 if fine else 8, fine)
    return s + extras(d) if fine else s


def far(d):
    """A lip and a dark dish."""
    z = d['dish'][0][1] if 'dish' in d else d['hub'][1]
    lip = lathe([(.222, .10), (.208, .114), (.13, z * .5 + .02), (0, z + .02)], 8, material=PAINT, crease=50)
    r = np.hypot(lip.p[:, 0], lip.p[:, 1])
    return lip.paint(sky=np.interp(r, [0, .12, .14, .20, .22], [.9, .8, .35, .6, 1]))


def arms(*rows):
    return {'arm': rows}


def design():
    """Every rim: id -> (name, price, list of variants)."""
    steel = {'dish': [(.072, .026), (.090, .030), (.120, .050), (.150, .052), (.172, .036), (.190, .030)], 'lip': 'plain'}
    truck = {'dish': [(.080, .046), (.100, .040), (.135, .020), (.165, .012), (.186, .020)], 'nuts': (8, .066), 'cap': 'hub', 'cappaint': 'medDarkGrey1s'}
    out = {
        0: ('Steel', 400, [{**steel, 'windows': (8, 'round', .0165, .126, .161), 'cap': 'flat', 'cappaint': 'blackSemigloss'}]),
        2: ('Depot', 900, [{**truck, 'windows': (8, 'oval', .019, .115, .160)}]),
        5: ('Slotter', 800, [{'dish': [(.074, .040), (.095, .050), (.130, .060), (.165, .066), (.192, .060)], 'windows': (5, 'slot', .036, .118, .160),
                              'lip': 'deep', 'cap': 'spin', 'thick': .02}]),
        7: ('Verge', 1200, [{'hub': (.070, .060), 'nuts': (6, .055), 'arms': 6, 'pair': (-9, 9), 'root': 3.5, 'cap': 'flat', 'cappaint': 'medDarkGrey1s',
                             **arms((.060, .013, .060, .026), (.110, .0105, .074, .024), (.160, .010, .088, .022), (.205, .013, .096, .020))}]),
        10: ('Pylon', 1300, [{'hub': (.074, .055), 'arms': 5, 'cap': 'small', 'cappaint': 'blackSemigloss',
                              **arms((.060, .030, .055, .030), (.105, .022, .070, .030), (.155, .024, .084, .026), (.206, .037, .094, .020))}]),
        13: ('Filament', 1700, [{'hub': (.066, .062), 'arms': 10, 'pair': (-4.2, 4.2), 'root': 0, 'cap': 'flat', 'cappaint': 'blackSemigloss',
                                 **arms((.056, .0085, .062, .022), (.120, .0065, .080, .018), (.206, .007, .100, .016))}]),
        17: ('Rallye Eight', 700, [{'hub': (.066, .044), 'arms': 8, 'nuts': (4, .050), 'cap': 'small', 'cappaint': 'medGrey',
                                    **arms((.054, .013, .044, .022), (.090, .011, .062, .020), (.130, .0125, .066, .020), (.205, .026, .058, .020))}]),
        20: ('Anvil Lock', 3200, [{'dish': [(.080, .020), (.100, .030), (.140, .046), (.178, .052), (.196, .060)], 'windows': (6, 'trapeze', .034, .112, .172),
                                   'nuts': (8, .064), 'cap': 'hub', 'cappaint': 'RoughMetal', 'ring': (24, 'medDarkGrey2s'), 'thick': .024}]),
        55: ('Switchback', 2600, [{'dish': [(.078, .028), (.110, .042), (.150, .062), (.196, .078)], 'windows': (9, 'fan', .0165, .108, .180), 'nuts': (5, .062),
                                   'cap': 'spin', 'cappaint': 'medDarkGrey1s', 'ring': (18, 'lightgrey 1s'), 'thick': .022}]),
    }
    # One stamping, many years: holes, caps and rings differ.
    out[23] = ('Foundry', 500, [
        {**steel, 'windows': (12, 'round', .009, .138, .158), 'cap': 'dome'},
        {**steel, 'windows': (8, 'round', .0135, .132, .161), 'cap': 'dome', 'cappaint': PAINT},
        {**steel, 'windows': (16, 'slot', .006, .136, .160), 'cap': 'moon'},
        {**steel, 'windows': (8, 'oval', .022, .134, .158), 'cap': 'flat', 'cappaint': 'blackSemigloss'},
        {**truck, 'windows': (6, 'oval', .024, .114, .160), 'nuts': (6, .064)},
        {**truck, 'windows': (5, 'oval', .030, .118, .156), 'nuts': (5, .062), 'cappaint': 'ChrMirror'},
        {**truck, 'windows': (6, 'trapeze', .026, .116, .160), 'nuts': (6, .064), 'lip': 'step', 'lippaint': 'ChrMirror'},
        {**steel, 'windows': (10, 'slot', .013, .134, .160), 'cap': 'dome', 'lippaint': 'ChrMirror'},
        {**steel, 'windows': (5, 'slot', .032, .128, .162), 'cap': 'spin', 'lip': 'step', 'lippaint': 'ChrMirror'}])
    rally = {'dish': [(.070, .034), (.092, .048), (.130, .058), (.168, .052), (.190, .044)], 'lip': 'step', 'lippaint': 'ChrMirror'}
    out[24] = ('Boulevard', 900, [
        {**rally, 'windows': (5, 'slot', .026, .122, .152), 'cap': 'spin'},
        {**rally, 'windows': (8, 'slot', .017, .122, .154), 'cap': 'dome'},
        {**rally, 'windows': (10, 'petal', .016, .108, .162), 'cap': 'spin', 'thick': .018},
        {**rally, 'windows': (15, 'slot', .0065, .112, .162), 'cap': 'dome', 'cappaint': PAINT},
        {**rally, 'windows': (8, 'trapeze', .021, .112, .166), 'cap': 'hub', 'nuts': (8, .062)},
        {**rally, 'windows': (12, 'delta', .018, .104, .166), 'cap': 'spin'},
        {**rally, 'windows': (6, 'petal', .030, .106, .166), 'cap': 'dome', 'thick': .02}])
    wagon = {'dish': [(.074, .022), (.100, .034), (.150, .056), (.194, .066)], 'lip': 'deep', 'thick': .01}
    out[26] = ('Wagoner', 600, [
        {**wagon, 'windows': (8, 'delta', .036, .098, .180), 'cap': 'hub', 'cappaint': 'ChrMirror'},
        {**wagon, 'windows': (6, 'delta', .048, .100, .180), 'cap': 'hub', 'cappaint': 'medDarkGrey1s', 'nuts': (6, .060)},
        {**wagon, 'windows': (10, 'delta', .028, .100, .180), 'cap': 'small'}])
    out[27] = ('Parkway', 1000, [
        {'hub': (.076, .050), 'arms': 5, 'pair': (-13, 13), 'root': 7, 'cap': 'small', **arms((.064, .014, .050, .026), (.130, .013, .072, .024), (.206, .016, .088, .020))},
        {'hub': (.076, .050), 'arms': 6, 'cap': 'flat', 'nuts': (6, .058), **arms((.064, .024, .050, .026), (.120, .016, .074, .024), (.206, .030, .090, .020))},
        {'hub': (.078, .046), 'arms': 7, 'cap': 'small', 'lippaint': 'ChrMirror', 'lip': 'step',
         **arms((.066, .019, .046, .026, 0), (.125, .015, .068, .024, 5), (.206, .025, .082, .020, 12))}])
    turbine = {'dish': [(.072, .040), (.110, .056), (.150, .066), (.194, .070)], 'thick': .02, 'lip': 'deep'}
    out[28] = ('Turbine', 1100, [
        {**turbine, 'windows': (12, 'fan', .0125, .106, .176), 'cap': 'dome'},
        {**turbine, 'windows': (16, 'fan', .009, .106, .178), 'cap': 'spin'},
        {**turbine, 'windows': (8, 'fan', .0185, .106, .174), 'cap': 'hub', 'nuts': (8, .062), 'cappaint': 'medDarkGrey1s'},
        {**turbine, 'windows': (10, 'petal', .018, .100, .178), 'cap': 'flat'},
        {**turbine, 'windows': (7, 'petal', .027, .100, .178), 'cap': 'hub', 'nuts': (6, .060), 'cappaint': 'blackSemigloss'}])
    out.update(shop())
    return out


def shop():
    """Rims that no vehicle leaves the yard with, put together from a few dishes and arms."""
    bowl = {'dish': [(.076, -.010), (.105, .004), (.150, .040), (.194, .078)], 'thick': .018}               # deep inside the barrel
    flat = {'dish': [(.074, .052), (.110, .058), (.150, .062), (.194, .066)], 'thick': .02}
    dome = {'dish': [(.074, .070), (.100, .076), (.145, .074), (.175, .062), (.194, .050)], 'thick': .018}
    step = {'dish': [(.076, .020), (.098, .024), (.118, .054), (.160, .060), (.194, .064)], 'thick': .02}

    def arm(count, thick_end, waist, end, front=.058, rise=.034, twist=0, thick=.026, **more):
        rows = ((.060, thick_end, front, thick, 0), (.105, waist, front + rise * .45, thick, twist * .35), (.155, (waist + end) / 2, front + rise * .8, thick * .9, twist * .7),
                (.206, end, front + rise, thick * .8, twist))
        return {'hub': (.074, front), 'arms': count, 'arm': rows, **more}
    steel, black, chrome, dark = 'RoughMetal', 'blackSemigloss', 'ChrMirror', 'medDarkGrey1s'
    table = {
        1: ('Porthole', 600, {**flat, 'windows': (6, 'round', .022, .118, .164), 'cap': 'flat', 'cappaint': black}),
        3: ('Five Star', 900, arm(5, .034, .020, .030, cap='spin')),
        4: ('Cartwheel', 1100, arm(12, .0095, .0075, .010, cap='small', cappaint=dark)),
        6: ('Duo Eight', 1500, arm(4, .020, .014, .016, pair=(-12, 12), root=6, cap='flat', cappaint=black)),
        8: ('Saw', 1300, arm(9, .014, .012, .018, twist=22, cap='small')),
        9: ('Lantern', 800, {**dome, 'windows': (7, 'trapeze', .026, .112, .166), 'cap': 'flat', 'cappaint': dark}),
        11: ('Hollow', 1700, {**bowl, 'windows': (6, 'trapeze', .032, .116, .176), 'cap': 'hub', 'cappaint': dark, 'lip': 'deep'}),
        12: ('Mesh', 1900, arm(14, .0065, .0055, .0065, pair=(-8, 8), cap='flat', cappaint=chrome, thick=.018)),
        14: ('Tri Blade', 2100, arm(3, .040, .028, .062, cap='small', cappaint=black)),
        15: ('Pepper', 500, {**flat, 'windows': (18, 'round', .0075, .140, .158), 'cap': 'dome'}),
        16: ('Bastion', 2400, {**step, 'windows': (8, 'slot', .020, .128, .172), 'cap': 'hub', 'cappaint': steel, 'ring': (16, dark), 'nuts': (8, .064)}),
        18: ('Seven Up', 1200, arm(7, .020, .014, .022, cap='spin', cappaint=dark)),
        19: ('Windmill', 1400, arm(6, .026, .018, .030, twist=-16, cap='small')),
        21: ('Clover', 1000, {**dome, 'windows': (4, 'petal', .046, .104, .170), 'cap': 'spin', 'thick': .024}),
        22: ('Sixgun', 1300, {**flat, 'windows': (6, 'oval', .026, .106, .170), 'cap': 'hub', 'nuts': (6, .060)}),
        25: ('Gravel Ten', 1500, arm(10, .014, .009, .016, cap='flat', cappaint=black, rise=.02)),
        29: ('Vortex', 2200, arm(11, .0105, .009, .014, twist=30, cap='flat', cappaint=dark)),
        30: ('Ironclad', 2600, {**bowl, 'windows': (12, 'slot', .012, .122, .178), 'cap': 'hub', 'cappaint': steel, 'ring': (24, steel), 'nuts': (8, .064)}),
        31: ('Harvest', 700, {**step, 'windows': (10, 'oval', .013, .130, .166), 'cap': 'hub', 'cappaint': dark, 'nuts': (8, .064), 'lip': 'step'}),
        32: ('Fork', 1600, arm(5, .018, .012, .014, pair=(-14, 14), root=5, cap='small', cappaint=black, rise=.04)),
        33: ('Petal', 1200, {**dome, 'windows': (9, 'petal', .020, .104, .172), 'cap': 'flat'}),
        34: ('Quarry', 2300, {**step, 'windows': (5, 'trapeze', .044, .122, .176), 'cap': 'hub', 'cappaint': steel, 'ring': (20, 'lightgrey 1s')}),
        35: ('Needle', 2000, arm(18, .0060, .0050, .0065, cap='flat', cappaint=black, thick=.016)),
        36: ('Old Post', 900, arm(12, .012, .011, .012, front=.03, rise=.03, cap='dome', lip='deep')),
        37: ('Moonshiner', 600, {**flat, 'windows': (6, 'slot', .010, .150, .164), 'cap': 'moon'}),
        38: ('Shard', 1800, {**flat, 'windows': (10, 'delta', .027, .098, .182), 'cap': 'flat', 'cappaint': black}),
        39: ('Trench', 2500, arm(8, .020, .015, .020, front=-.005, rise=.085, cap='hub', cappaint=dark, nuts=(8, .060), lip='deep')),
        40: ('Twin Six', 1700, arm(6, .011, .009, .010, pair=(-10, 10), root=9, cap='spin')),
        41: ('Scoop', 1500, {**bowl, 'windows': (8, 'fan', .020, .108, .176), 'cap': 'small', 'lip': 'step', 'lippaint': chrome}),
        42: ('Compass', 1600, arm(4, .036, .018, .040, cap='spin', cappaint=dark)),
        43: ('Ratchet', 2100, {**step, 'windows': (14, 'fan', .0105, .128, .176), 'cap': 'hub', 'cappaint': steel}),
        44: ('Bobbin', 800, {**dome, 'windows': (12, 'slot', .009, .112, .168), 'cap': 'small', 'cappaint': dark}),
        45: ('Claw Lock', 2900, arm(6, .028, .020, .032, ring=(18, dark), cap='hub', cappaint=steel, nuts=(6, .060))),
        46: ('Sunday', 1100, {**dome, 'windows': (20, 'slot', .0055, .108, .170), 'cap': 'dome', 'lip': 'step', 'lippaint': chrome}),
        47: ('Tusk', 1900, arm(5, .026, .016, .034, twist=20, cap='flat', cappaint=black)),
        48: ('Sieve', 700, {**step, 'windows': (16, 'round', .009, .140, .162), 'cap': 'hub', 'nuts': (6, .060), 'cappaint': dark}),
        49: ('Deep Five', 2400, arm(5, .030, .022, .034, front=-.015, rise=.10, lip='deep', cap='small', cappaint=black)),
        50: ('Arrowhead', 1700, {**flat, 'windows': (7, 'delta', .040, .100, .182), 'cap': 'hub', 'cappaint': black}),
        51: ('Spindle', 1300, arm(16, .0085, .0060, .0085, front=.045, cap='spin', thick=.018)),
        52: ('Boulder Lock', 3100, {**bowl, 'windows': (5, 'oval', .040, .112, .176), 'cap': 'hub', 'cappaint': dark, 'ring': (32, steel), 'nuts': (8, .064)}),
        53: ('Dune Six', 2000, arm(6, .022, .012, .018, pair=(-5, 5), root=2, ring=(18, 'lightgrey 1s'), cap='flat', cappaint=black)),
        54: ('Crosshatch', 2300, arm(9, .0085, .0070, .0085, pair=(-17, 17), root=0, cap='flat', cappaint=dark, thick=.020)),
    }
    return {number: (name, price, [d]) for number, (name, price, d) in table.items()}


def store(s):
    return s.map(lambda p: p / (4 * RIM, 4 * RIM, 4 * RIMW))


REFERENCE = '[.]\nRimReference.RimRenderer = Rim\nRimReference.RimCenterRenderer = RimCenter\nRimReference.hasPaintableMat = true'


def make(index, variant, d):
    full, cap = shade([build(d, True), centre(d, True)], 20, .09, floor=.12, dirt=.15)
    mid, midcap = shade([build(d, False), centre(d, False)], 12, .09, floor=.12, dirt=.15)
    full, cap, mid, midcap, last = (store(s) for s in (full, cap, lighter(mid, .028, .04), lighter(midcap, .028, .05), far(d)))
    path = f'Rims/{index}' + (f'_{variant}' if variant is not None else '')
    empty = Shape()
    save(path, levels('Rim', [full, mid, last]) + levels('RimCenter', [cap, midcap, empty]), REFERENCE)
    print(f'{path}: {full.triangles}+{cap.triangles} {mid.triangles}+{midcap.triangles} {last.triangles}')


def ring(index, d):
    """Clamping rings over the outer bead."""
    count, height, paint, teeth = d
    s = lathe([(.234, .098), (.234, .112 + height), (.230, .116 + height), (.206, .116 + height), (.202, .112 + height), (.200, .098)], 40, material=PAINT, crease=40)
    bolt = lathe([(.0055, 0), (.0055, .006), (.004, .007), (0, .007)], 6, material=paint, crease=30).move(0, .218, .116 + height)
    s = s + spread(bolt, count, start=180 / count)
    if teeth:
        s = s + spread(box((.030, .010, .012), (0, .237, .106), .003, material=PAINT), count // 2)
    mid = lathe([(.234, .10), (.230, .116 + height), (.202, .116 + height)], 14, material=PAINT, crease=40)
    last = lathe([(.234, .11), (.202, .117 + height)], 8, material=PAINT, crease=60)
    save(f'Beadlocks/{index}', levels('bead', [store(shade(s, 16, .05, floor=.3)), store(mid), store(last)]),
         '[.]\nBeadlockRef.enabled = true')


def spacer():
    """What joins twin wheels: a hub between two flanges, two units long along y and one wide."""
    def tube_(n, rings):
        return lathe(rings, n, 'y', material=PAINT, crease=35).solid()
    full = [(0, -1), (.5, -1), (.5, -.86), (.34, -.80), (.30, -.60), (.30, .60), (.34, .80), (.5, .86), (.5, 1), (0, 1)]
    s = tube_(24, full)
    for y in (-1, 1):
        nut = lathe([(.045, 0), (.045, .07), (0, .07)], 6, 'y', material='black1s', crease=30).solid().scale(1, -y, 1).move(.41, y * .86, 0)
        s = s + spread(nut, 8, 'y', 22.5)
    save('Rims/Spacer', levels('Spacer', [shade(s, 16, .3, floor=.3), tube_(10, full[::3]), Shape()]))


if __name__ == '__main__':
    chosen = [int(a) for a in sys.argv[sys.argv.index('--') + 1:]] if '--' in sys.argv else None
    for index, (name, price, variants) in design().items():
        if chosen is None or index in chosen:
            for v, d in enumerate(variants):
                make(index, v if len(variants) > 1 else None, d)
    if not chosen:
        with open(os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content', 'Rims', 'catalogue.txt'), 'w') as f:
            f.write('# Rims by number; a path for each variant, below Rims/.\n')
            for index, (name, price, variants) in sorted(design().items()):
                paths = [f'{index}_{v}' for v in range(len(variants))] if len(variants) > 1 else [str(index)]
                f.write(f'\n[{index}]\nrimName = {name}\nrimPrice = {price}\nprefabPaths = {", ".join(paths)}\n')
        spacer()
        # Number 0 is "no ring": the wheel builder always hangs one on.
        save('Beadlocks/0', [node('bead')])
        for i, d in enumerate([(24, .004, 'RoughMetal', False), (32, .006, 'black1s', False), (16, .010, 'RoughMetal', True), (20, .006, 'redmain', True)], 1):
            ring(i, d)
        with open(os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content', 'Beadlocks', 'catalogue.txt'), 'w') as f:
            f.write('# Beadlock rings by number; 0 is a wheel without one.\n')
            for i, (name, price) in enumerate([('None', 0), ('Clamp', 900), ('Dark Clamp', 1200), ('Claw', 1600), ('Red Line', 2000)]):
                f.write(f'\n[{i}]\nname = {name}\nprice = {price}\n')
