"""Things that vehicles have in common: lamps, seats, mirrors, frames, engines.

Every builder returns a Shape in the vehicle's space, or a list of them by name.
"""
import math
import numpy as np
from panels import Detail, by_level, both, mirror, panel, ring, rounded  # noqa: F401
from shape import MATERIALS, Shape, ball, bar, box, fan, grid, lathe, loft, rod, tube, unit  # noqa: F401
import glb

for _name, _colour, _metal, _rough, *_more in (
        ('Paintable', (.35, .36, .38, 1), .15, .32), ('glass1s', (.10, .14, .14, .20), 0, .05), ('glassDarkTr', (.02, .025, .025, .52), 0, .05),
        ('glassShiny', (.75, .8, .82, .16), 0, .03), ('lights Emissive', (.95, .95, .92, 1), 0, .25), ('pure red brake', (.45, .01, .01, 1), 0, .25),
        ('reverseLL', (.85, .85, .82, 1), 0, .25), ('lightSetB turn', (.85, .32, .02, 1), 0, .25), ('RedGlassMain', (.5, .01, .01, .55), 0, .05),
        ('OrangeGlassMain', (.9, .35, .02, .6), 0, .05), ('interior', (.15, .145, .14, 1), 0, .8), ('interr', (.30, .25, .19, 1), 0, .85),
        ('black2s', (.028, .028, .03, 1), 0, .75), ('bedPgrey', (.09, .09, .092, 1), .1, .7), ('diamondPlate', (.42, .43, .44, 1), .85, .4),
        ('undercarriage', (.035, .035, .037, 1), .2, .7), ('PlateMain', (.82, .82, .78, 1), 0, .4), ('textMain', (.8, .8, .78, 1), 0, .5),
        ('GlassDarkReflectiveOnly', (.03, .04, .042, 1), .1, .06), ('canvas', (.22, .21, .14, 1), 0, .95), ('PropRust', (.34, .19, .12, 1), 0, .9)):
    MATERIALS[_name] = glb.material(_name, _colour, _metal, _rough, double='lass' in _name and 'Main' not in _name)


def only(level, build):
    """Small things are left out from a level of detail on."""
    return build() if Detail.level < level else Shape()


def sides(near, middle=8, far=6):
    return by_level(near, middle, far)


def block(size, at, bevel=.01, material='black2s', turn=0):
    """A box with broken edges, turned about x."""
    s = box(size, bevel=by_level(bevel, 0, 0), material=material)
    return (s.turn('x', turn) if turn else s).move(*at)


def soft(size, at, material='interior', turn=0, fine=3):
    """A cushion: a box whose every side bulges."""
    n = by_level(fine, 1, 1)
    t = np.linspace(-1, 1, n * 2 + 1)
    ring_ = []
    for a in np.linspace(0, 2 * math.pi, by_level(13, 9, 5))[:-1]:
        c, s = math.cos(a), math.sin(a)
        k = (abs(c) ** 5 + abs(s) ** 5) ** (-1 / 5)
        ring_.append((c * k, s * k))
    ring_ = np.array(ring_)
    rows = []
    for y in t:
        w = (1 - abs(y) ** 5 * .999) ** (1 / 5) if abs(y) < 1 else .86
        if abs(y) == 1:
            w = .80
        rows.append(np.stack([ring_[:, 0] * w * size[0] / 2, np.full(len(ring_), y * size[1] / 2), ring_[:, 1] * w * size[2] / 2], -1))
    s = loft(rows, material=material, crease=80)
    return (s.turn('x', turn) if turn else s).move(*at)


def seat(x, y, z, width=.50, colour='interior', bench=False, high=.62, wings=True):
    """Cushion, back and headrest; (x, y, z) is the hip. Those behind have no wings and are plainer."""
    fine = 3 if wings else 2
    s = soft((width, .16, .50), (x, y - .08, z + .14), colour, -5, fine)
    s += soft((width, high, .15), (x, y + high / 2 - .05, z - .16), colour, -13, fine)
    if not bench:
        s += soft((width * .5, .17, .10), (x, y + high + .07, z - .29), colour, -10, fine)
        s += only(1, lambda: block((width * .75, .16, .40), (x, y - .24, z + .12), material='black2s'))
        for sign in (-1, 1) if wings else ():
            s += only(1, lambda: soft((.09, high * .8, .17), (x + sign * width * .46, y + high * .42 - .05, z - .13), colour, turn=-13))
    return s


def steering_wheel(radius=.19):
    """In its own space: the column runs along z, the driver sits at -z."""
    n = sides(28, 12, 8)
    a = np.linspace(0, 2 * math.pi, n + 1)
    path = np.stack([np.cos(a), np.sin(a), np.zeros(n + 1)], -1) * radius
    rings = []
    for p in path[:-1]:
        d = p / radius
        b = np.linspace(0, 2 * math.pi, sides(8, 5, 4) + 1)[:-1]
        rings.append(p + .015 * (np.cos(b)[:, None] * d + np.sin(b)[:, None] * np.array((0, 0, 1.0))))
    s = grid(np.array(rings), around=True, along=True, material='black2s', crease=80)
    s = s.solid()
    s += lathe([(0, -.02), (.055, -.018), (.062, 0), (.05, .03), (0, .03)], sides(16), 'z', material='black1s').solid()
    for angle in (0, 180, 270):
        t = math.radians(angle)
        s += rod((.04 * math.cos(t), .04 * math.sin(t), 0), ((radius - .005) * math.cos(t), (radius - .005) * math.sin(t), 0), .011, sides(6, 4, 3), material='medGrey')
    return s


def round_lamp(radius, depth=.09, bezel='Chromes01', lens='glassShiny', bulb='lights Emissive'):
    """A lamp that looks along z; its rim lies at z = 0."""
    n = sides(28 if radius > .08 else 18 if radius > .05 else 12, 10 if radius > .05 else 7, 6)
    if Detail.level:
        # From further off a bright disc in its ring says as much.
        s = outward(lathe([(radius * .98, .004), (0, .014)], n, 'z', material=bulb), (0, 0, -1))
        s += outward(lathe([(radius * 1.12, .002), (radius * .98, .006)], n, 'z', material=bezel), (0, 0, -1))
        return s + outward(lathe([(radius * 1.12, .002), (radius * .7, -depth), (0, -depth)], n, 'z', material='black1s'), (0, 0, 0))
    s = lathe([(radius * 1.13, -.012), (radius * 1.13, .004), (radius * 1.07, .012), (radius * 1.0, .006), (radius * .97, -.01)], n, 'z', material=bezel).scale(1, 1, 1)
    s = outward(s, (0, 0, -.05))
    s += outward(lathe([(radius * .99, -.010), (radius * .82, -.022)], n, 'z', material='black1s'), (0, 0, -9))
    bowl = lathe([(radius * .83, -.020), (radius * .76, -depth * .45), (radius * .54, -depth * .80), (radius * .30, -depth), (0, -depth)], n, 'z', material='ChrMirror', crease=60)
    s += inward(bowl, (0, 0, .05))
    s += only(2, lambda: outward(lathe([(radius * 1.12, -.008), (radius * 1.04, -depth * .5), (radius * .5, -depth - .012), (0, -depth - .015)], n, 'z', material='black1s', crease=60), (0, 0, 0)))
    s += ball(radius * .30, sides(10), 5, material=bulb).scale(1, 1, .7).move(z=-depth * .62)
    if Detail.level < 2:
        s += outward(lathe([(radius * .985, -.006), (radius * .8, .010), (radius * .45, .020), (0, .024)], n, 'z', material=bulb if lens in ('RedGlassMain', 'OrangeGlassMain') else lens, crease=80), (0, 0, -.4))
    else:
        s += outward(lathe([(radius * .98, -.002), (0, .01)], n, 'z', material=bulb), (0, 0, -.4))
    return s


def square_lamp(width, height, depth=.07, bezel='Chromes01', lens='glassShiny', bulb='lights Emissive', radius=.012, rows=1):
    """A rectangular lamp that looks along z; its rim lies at z = 0."""
    w, h = width / 2, height / 2
    if Detail.level:
        s = box((width + .024, height + .024, .03), material=bezel).move(z=-.012)
        return s + panel(np.array([(-w, -h), (w, -h), (w, h), (-w, h)]), lambda uv: np.column_stack([uv, np.full(len(uv), .006)]), (0, 0, 1), (), bulb, 0, 0, 9)
    flat = lambda z=0: (lambda uv: np.column_stack([uv, np.full(len(uv), z)]))  # noqa: E731
    edge = rounded([(-w, -h), (w, -h), (w, h), (-w, h)], radius)
    wide = rounded([(-w - .012, -h - .012), (w + .012, -h - .012), (w + .012, h + .012), (-w - .012, h + .012)], radius + .01)
    s = panel(wide, flat(.004), (0, 0, 1), [edge], bezel, .004, .02, step=9)
    back = rounded([(-w * .8, -h * .8), (w * .8, -h * .8), (w * .8, h * .8), (-w * .8, h * .8)], radius * .8)
    if len(back) == len(edge):
        bowl = grid(np.stack([np.column_stack([edge, np.full(len(edge), -.002)]), np.column_stack([back, np.full(len(back), -depth)])]), around=True, material='ChrMirror')
        s += inward(bowl, (0, 0, -depth / 2))
        s += outward(bowl.scale(1.05, 1.05, 1.03).make('black1s'), (0, 0, -depth / 2))
    s += panel(back, flat(-depth), (0, 0, 1), (), 'ChrMirror', .001, .001, step=9)
    for k in range(rows):
        s += ball(min(h * .62, w * .5), sides(12), 6, material=bulb).scale(1, 1, .6).move((k - (rows - 1) / 2) * width / rows, 0, -depth * .7)
    s += panel(edge, flat(0), (0, 0, 1), (), lens if Detail.level < 2 else bulb, .003, .003, step=9)
    return s


def tail_lamp(width, height, split=(.55, .22, .23), upright=True, bezel='black1s'):
    """Brake, turn and reverse lamp under one another (or side by side), looking along z."""
    s, at = Shape(), .5
    w, h = width / 2, height / 2
    if Detail.level:
        s = box((width + .02, height + .02, .03), material=bezel).move(z=-.012)
        for share, bulb in zip(split, ('pure red brake', 'lightSetB turn', 'reverseLL')):
            low, high, at = at - share, at, at - share
            x0, x1, y0, y1 = (-w, w, low * height, high * height) if upright else (low * width, high * width, -h, h)
            s += panel(np.array([(x0, y0), (x1, y0), (x1, y1), (x0, y1)]), lambda uv: np.column_stack([uv, np.full(len(uv), .006)]), (0, 0, 1), (), bulb, 0, 0, 9)
        return s
    flat = lambda uv: np.column_stack([uv, np.zeros(len(uv))])  # noqa: E731
    s += panel(rounded([(-w - .01, -h - .01), (w + .01, -h - .01), (w + .01, h + .01), (-w - .01, h + .01)], .014), flat, (0, 0, 1), (), bezel, .005, .03, step=9)
    s += ring(rounded([(-w - .010, -h - .010), (w + .010, -h - .010), (w + .010, h + .010), (-w - .010, h + .010)], .014), .009, flat, (0, 0, 1), material='Chromes01', lift=.012, edge=.0045, depth=.012)
    for share, bulb in zip(split, ('pure red brake', 'lightSetB turn', 'reverseLL')):
        low, high = at - share, at
        at = low
        x0, x1, y0, y1 = (-w, w, low * height, high * height) if upright else (low * width, high * width, -h, h)
        g = .004
        s += lens((x0 + g, x1 - g, y0 + g, y1 - g), bulb)
    return s


def lens(field, material):
    """The ribbed glass of a tail lamp between x0, x1, y0 and y1: it bulges, and each rib catches the light in its own way."""
    x0, x1, y0, y1 = field
    n = max(2, round((x1 - x0) / .022))
    x = np.linspace(x0, x1, n * 2 + 1)
    ribs = np.where(np.arange(n * 2 + 1) % 2, .0035, 0)
    rows = []
    for y, out in ((y0, .002), (y0 + .006, .009), ((y0 + y1) / 2, .012), (y1 - .006, .009), (y1, .002)):
        rows.append(np.column_stack([x, np.full(len(x), y), np.where((x > x0) & (x < x1), out + ribs, .002)]))
    return outward(grid(np.array(rows), material=material, crease=20), (0, 0, -1))


def outward(s, centre):
    """Turns a sheet so that its faces look away from a point."""
    q = s.p[s.f]
    n = np.cross(q[:, 1] - q[:, 0], q[:, 2] - q[:, 0])
    return s.flip() if (n * (q.mean(1) - centre)).sum() < 0 else s


def inward(s, centre):
    return outward(s, centre).flip()


def handle(x, y, z, length=.15, material='Chromes01'):
    """A door handle on the right side, with the recess behind it and the lock beside it."""
    s = tube([(x - .004, y, z - length / 2), (x + .022, y, z - length / 2 + .02), (x + .026, y, z), (x + .022, y, z + length / 2 - .02), (x - .004, y, z + length / 2)],
             .011, sides(7, 4, 3), material=material)

    def around():
        flat = lambda uv: np.column_stack([np.full(len(uv), x), uv[:, 1], uv[:, 0]])  # noqa: E731
        cup = rounded([(z - length * .64, y - .038), (z + length * .64, y - .038), (z + length * .64, y + .034), (z - length * .64, y + .034)], .030)
        lock = outward(lathe([(0, .010), (.010, .009), (.014, -.002)], 9, 'x', material=material), (-1, 0, 0)).move(x, y - .004, z + length * .64 + .032)
        return panel(cup, flat, (1, 0, 0), (), 'black2s', .003, .003, step=9, lift=.003) + ring(cup, .007, flat, (1, 0, 0), material='black1s', lift=.008, edge=.0045, depth=.008) + lock
    return s + only(1, around)


def door_mirror(x, y, z, width=.15, height=.19, material='black1s', arm=.10):
    """A mirror on an arm, on the right side."""
    s = soft((width, height, .09), (x + arm + width / 2, y + .03, z), material)
    s += only(2, lambda: rod((x - .02, y - .05, z + .01), (x + arm + .03, y - .03, z), .013, sides(7, 4, 3), material=material))
    s += only(2, lambda: rod((x - .02, y + .02, z + .01), (x + arm + .03, y + .01, z), .010, sides(7, 4, 3), material=material))
    w, h = width / 2 - .016, height / 2 - .016
    cx = x + arm + width / 2
    s += panel(rounded([(cx - w, y + .03 - h), (cx + w, y + .03 - h), (cx + w, y + .03 + h), (cx - w, y + .03 + h)], .03),
               lambda uv: np.column_stack([uv, np.full(len(uv), z - .0455)]), (0, 0, -1), (), 'ChrMirror', .003, .003, step=9)
    return s


def wiper(a, b, out=(0, .3, 1)):
    """A wiper arm and blade lying on the glass from its pivot a to its end b."""
    a, b = np.asarray(a, float), np.asarray(b, float)
    lift = unit(np.asarray(out, float)) * .018
    s = ball(.016, 8, 4, material='black1s').move(*a)
    s += bar([a + lift * .6, (a + b) / 2 + lift * 1.5, b * .55 + a * .45 + lift], .012, .008, material='black1s')
    along = unit(b - a)
    return s + bar([b - along * .40 + lift * .4, b + along * .06 + lift * .4], .010, .014, material='black2s')


def coil(at, radius, height, turns=6, wire=.008, material='Coils'):
    n = sides(turns * 12, turns * 5, 3)
    t = np.linspace(0, 1, n + 1)
    path = np.stack([np.cos(t * turns * 2 * math.pi) * radius, t * height, np.sin(t * turns * 2 * math.pi) * radius], -1) + np.asarray(at)
    return tube(path, wire, sides(6, 4, 3), material=material)


def sump_of(at, length=.62, width=.5, height=.52):
    x, y, z = at
    return block((width * .44, .16, length * .82), (x, y - height * .30, z + .02), .04, 'undercarriage')


def fan(radius, blades=7):
    """A fan that looks along z; the game turns it."""
    s = lathe([(0, -.02), (radius * .26, -.02), (radius * .24, .02), (0, .025)], 14, 'z', material='black1s').solid()
    for k in range(blades):
        s += box((radius * .34, radius * .76, .006), material='lightgrey 1s').turn('y', 32).move(0, radius * .60, 0).turn('z', k * 360 / blades)
    return s


def pulley(radius, spokes=5):
    """A pulley with a toothed belt's width, open between its spokes; the game turns it."""
    s = lathe([(radius * .80, -.022), (radius, -.022), (radius, .022), (radius * .80, .022), (radius * .80, -.022)], 22, 'z', material='Chromes01', crease=40)
    s += lathe([(0, -.024), (radius * .28, -.024), (radius * .26, .030), (0, .034)], 14, 'z', material='black1s').solid()
    for k in range(spokes):
        s += box((radius * .16, radius * .62, .016), material='Chromes01').move(0, radius * .52, 0).turn('z', k * 360 / spokes)
    return s


def frame_rail(points, width=.075, height=.14, material='undercarriage'):
    """Both rails of a frame along (half distance, height, z), right side given."""
    return both(bar(points, width, height, material=material))


def driveline(height, box_at):
    """Gearbox and transfer case."""
    s = loft([[(math.cos(a) * r, height + .03 + math.sin(a) * r, z) for a in np.linspace(0, 2 * math.pi, 11)[:-1]]
              for r, z in ((.19, box_at + .42), (.17, box_at + .32), (.12, box_at + .10), (.11, box_at - .22))], material='RoughMetal')
    s += block((.34, .24, .22), (.08, height, box_at - .30), .04, 'RoughMetal')
    return s


def exhaust(points, muffler, radius=.028, tip=True):
    """A pipe with a silencer; `muffler` = (middle, length, radius)."""
    s = tube(points, radius, sides(8, 5, 3), material='RoughMetal')
    (x, y, z), length, r = muffler
    s += lathe([(0, -length / 2), (r * .8, -length / 2), (r, -length / 2 + .03), (r, length / 2 - .03), (r * .8, length / 2), (0, length / 2)],
               sides(14, 8, 5), 'z', material='RoughMetal', crease=50).solid().scale(1, .72, 1).move(x, y, z)
    return s


def plate(at, back=False):
    """A number plate with its frame."""
    w, h = .26, .065
    s = panel(rounded([(-w, -h), (w, -h), (w, h), (-w, h)], .01), lambda uv: np.column_stack([uv, np.zeros(len(uv))]), (0, 0, 1), (), 'PlateMain', .003, .006, step=9)
    s += ring(rounded([(-w - .012, -h - .012), (w + .012, -h - .012), (w + .012, h + .012), (-w - .012, h + .012)], .014), .014,
              lambda uv: np.column_stack([uv, np.zeros(len(uv))]), (0, 0, 1), material='black1s', lift=.004)
    return (s.turn('y', 180) if back else s).move(*at)


def dial(x, y, z, radius, n=20):
    """The fixed part of a gauge that looks back at the driver; its needle and scale move and shine by themselves."""
    s = outward(lathe([(0, 0), (radius, 0), (radius * 1.12, -.004), (radius * 1.16, .01)], n, 'z', material='black1s'), (0, 0, 9))
    return (s + outward(lathe([(radius * 1.02, -.0045), (radius * 1.10, -.0045)], n, 'z', material='lightgrey 1s'), (0, 0, 9))).move(x, y, z)


# The instruments: place beside the middle of the cluster, radius, number of marks.
GAUGES = {'Tach': (-.085, 0, .062, 9), 'Speedo': (.085, 0, .062, 13), 'WaterTemp': (-.182, .028, .025, 3), 'WaterTempM': (-.182, .028, .025, 3), 'Oil': (-.182, -.038, .025, 5),
          'OilM': (-.182, -.038, .025, 5), 'Volts': (.182, .028, .025, 5), 'Boost25': (.182, -.038, .025, 6), 'Boost50': (.182, -.038, .025, 6), 'BoostM': (.182, -.038, .025, 6)}
SWEEP = 130         # degrees from the top to either end of a scale


def cluster(x, y, z, small=20):
    """The fixed parts of all instruments around a middle; `small` is how round the little ones are."""
    places = {at[:3] for at in GAUGES.values()}
    return only(1, lambda: sum((dial(x + dx, y + dy, z, r, 20 if r > .04 else small) for dx, dy, r in sorted(places)), Shape()))


def marks(radius, count):
    """The shining marks of a scale, seen from -z."""
    s = Shape()
    for a in np.radians(np.linspace(-SWEEP, SWEEP, count)):
        d, side = np.array((math.sin(a), math.cos(a), 0)), np.array((math.cos(a), -math.sin(a), 0)) * radius * .035
        s += Shape([d * radius * .76 - side, d * radius * .93 - side, d * radius * .93 + side, d * radius * .76 + side], [(0, 1, 2), (0, 2, 3)], 'textMain')
    return outward(s, (0, 0, 9)).move(z=-.003)


def needle(radius):
    """Points up at rest; its second material shines."""
    s = Shape([(-radius * .065, -radius * .2, 0), (0, radius * .86, 0), (radius * .065, -radius * .2, 0)], [(0, 1, 2)], 'textMain')
    return outward(s, (0, 0, 9)) + outward(lathe([(0, -.002), (radius * .16, -.001)], 8, 'z', material='black1s'), (0, 0, 9))
