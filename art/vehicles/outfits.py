"""Families of parts to buy that change a vehicle's face, skin and outline: fronts, bonnets, armour, cages, roofs and pipes."""
import math
import numpy as np
from cars import nose, place_lamps, smooth
from details import bars, hook, oblong, vents
from kit import block, only, outward, plate, square_lamp
from panels import Detail, arch, both, by_level, inset, panel, ring, rounded, turning
from parts import BLACK, DARK, PAINT, STEEL, beam, pipe, roll, roof_height, roof_line, room_before_wheels, spot, strap, wrap
from shape import Shape, box, grid, lathe, loft, rod, tube


def slim(points, radius, material=BLACK, bend=True, **more):
    """A tube that costs little to draw."""
    return tube(smooth(points, 3) if bend else points, radius, by_level(8, 5, 3), material=material, **more)


# --- front and rear

def bull_bar(c, y=None, high=.16, top=None, material=STEEL, out=.13):
    """A polished beam with tall hoops over grille and wings, for those who drive where cattle sleep on the road."""
    y = c.wheel[0] + .12 if y is None else y
    half, z = float(c.x(y + .1, c.nose - .2)) + .04, c.nose + out
    top = c.hood[0] + .08 if top is None else top
    reach = min(.16, max(0, room_before_wheels(c, z) - .12))
    s = beam(wrap(half, y, z, .03, reach), .10, high, .02, material) + both(block((.07, .10, .26), (c.rail[1], y, z - .17), .01, 'undercarriage'))
    w, foot, zt = half * .44, y + high / 2 - .01, z + .015
    hoops = slim([(-w, foot, zt), (-w, top - .02, zt + .01), (-w + .08, top, zt), (w - .08, top, zt), (w, top - .02, zt + .01), (w, foot, zt)], .027, material)
    for t in (.36, .68):
        hoops += slim([(-w, foot + (top - foot) * t, zt + .005), (w, foot + (top - foot) * t, zt + .005)], .017, material, False)
    # Wider hoops before the lamps.
    edge = half * .93
    hoops += both(slim([(w, top - .07, zt), (edge - .06, top - .10, zt - .07), (edge, top - .18, zt - .10), (edge, foot, zt - .06)], .022, material))
    hoops += both(only(2, lambda: slim([(w, foot + (top - foot) * .36, zt), (edge, foot + (top - foot) * .36, zt - .09)], .014, material, False)))
    s += both(hook(half * .30, y - high * .30, z + .03, 'redmain')) + only(2, lambda: plate((0, y, z + .056)))
    return {'': s, '.Hoops': hoops}


def hangers(c, y, z):
    """What a low bumper hangs on below a high frame."""
    high = c.rail[0] - y
    return both(block((.06, high + .08, .10), (c.rail[1] - .005, y + high / 2, z), .008, 'undercarriage')) if high > .15 else Shape()


def tube_rear(c, y=None, rise=.17, shield=True):
    """Two bent tubes with a plate between them, and shackles to pull others by."""
    y = c.wheel[1] + .10 if y is None else y
    half, z = c.half * .93, c.tail - .12
    back = max(.10, min(.30, c.axle[1] - c.spec.rear_tyre[0] * 1.06 - z - .03))
    up, low = y + rise / 2, y - rise / 2
    s = slim([(-half, up, z + back), (-half, up, z + .10), (-half * .82, up, z), (half * .82, up, z), (half, up, z + .10), (half, up, z + back)], .030)
    s += slim([(-half * .86, low, z + back), (-half * .84, low, z + .10), (-half * .68, low, z + .02), (half * .68, low, z + .02), (half * .84, low, z + .10), (half * .86, low, z + back)], .026)
    for x in (.30, .66):
        s += both(slim([(half * x, low, z + .02), (half * x, up, z)], .018, BLACK, False))
    s += hangers(c, y, z + back)
    s += both(block((.07, .10, max(.16, back)), (c.rail[1], y, z + .05 + back / 2), .01, 'undercarriage') + hook(0, 0, 0, 'redmain').turn('y', 180).move(half * .48, y, z - .01))
    if not shield:
        return s
    wide = half * .29
    s += panel(oblong(-wide, wide, low + .01, up - .01, .01), lambda uv: np.column_stack([uv, np.full(len(uv), z + .006)]), (0, 0, -1), (), 'RoughMetal', .003, .008, .5)
    return s + only(2, lambda: plate((0, y, z - .012), True))


# The lower edge of the panel between bonnet and bumper.
CHINS = {0: .54, 1: .58, 2: .66, 4: .56, 8: .58, 9: .60, 10: .50, 11: .60, 13: .60, 14: .64, 16: .70, 20: .62, 26: .68, 27: .68, 29: .49, 30: .58}


def face(c, kind='retro', lamp=None, radius=None, top=None, **how):
    """The panel between bonnet and bumper with other lamps and another grille; `lamp` is where the right one sits."""
    low = CHINS[c.number]
    top = float(c.hood_line(c.nose - .02)) - .012 if top is None else top
    wide = how.get('wide') or float(c.x((low + top) / 2, c.nose - c.nose_bow)) - .004
    y1 = top - .035
    r = radius or min(.100, (top - low) * .26, wide * .16)
    x, y = lamp or (wide - r * 1.2 - .035, y1 - r * 1.16)
    if kind == 'retro':
        # Large round lamps in the colour of the car, and a low mouth of wire between them.
        g = x - r * 1.30 - .03
        face_, surface = nose(c, (g, max(low + .05, y - r * 1.1), min(y1, y + r * 1.02)), [(x, y, r * 1.15, r * 1.15)], low, top, bars=None, frame=PAINT, deep=.10, **how)
        face_ += place_lamps(spot(r, .08, STEEL), surface, x, y, -.004)
        g0, g1 = max(low + .05, y - r * 1.1), min(y1, y + r * 1.02)
        face_ += bars(surface, g - .012, g0 + .010, g1 - .010, 'posts', max(7, round(g / .045)), STEEL, .34, .014, .03)
        if y - r * 1.2 - low > .07:
            face_ += place_lamps(square_lamp(.13, .035, .03, BLACK, 'OrangeGlassMain', 'lightSetB turn', .008), surface, x, (y - r * 1.15 + low) / 2, .006)
        return face_
    # One dark mouth across the whole front with two pairs of lamps in it, like a car that races through deserts at night.
    g, g0, g1 = wide - .035, y - r * 1.22, min(y1, y + r * 1.22)
    face_, surface = nose(c, (g, g0, g1), [], low, top, bars=None, frame=BLACK, deep=.10, **how)
    inner = x - r * 2.5
    for at in (x, inner):
        face_ += place_lamps(spot(r * .96, .07, BLACK), surface, at, y, .000)
    half = inner - r * 1.2
    face_ += bars(surface, half, g0 + .008, g1 - .008, 'slats', 7, BLACK, .30, .016, .02)
    face_ += both(only(2, lambda: block((.022, g1 - g0, .04), (half + .006, (g0 + g1) / 2, float(surface(np.array([(half, y)]))[0, 2]) - .014), .004, BLACK)))
    face_ += sum((place_lamps(square_lamp(.05, .018, .02, BLACK, 'OrangeGlassMain', 'lightSetB turn', .004), surface, a, g1 - .020, .004) for a in (half * .28, half * .75)), Shape())
    return face_


def pillar_lamps(c, size=.072, open_top=False):
    """A pair of search lamps beside the windscreen's foot."""
    z = c.cowl + .14
    x = float(c.x(c.hood[1] - .02, z)) - .105
    y = float(c.hood_line(z)) + .004
    if open_top:
        x, y, z = c.half - .05, c.belt + .03, c.cowl + .02
    s = only(2, lambda: block((.05, .012, .07), (x, y, z), .004, BLACK) + rod((x, y, z), (x, y + .06, z), .009, 6, material=BLACK))
    return both(s + spot(size, .07, STEEL).move(x, y + .05 + size * 1.1, z + .02))


# --- bonnets and wings

def lip(front, rear, high):
    """Sheet raised between two lines, dark below its front edge, which the eye sees from where one looks at a bonnet."""
    return outward(grid([front, rear], material=PAINT), (0, 0, 0)) + outward(grid([front - (0, high, 0), front - (0, .004, .004)], material='black2s'), (0, 0, -9))


def louvred(c, lid=True, matt=True):
    """A bonnet with rows of louvres, its middle painted black against glare."""
    span = c.nose - c.cowl
    s = c.hood_panel() if lid else Shape()
    wide = min(.30, float(c.hood_edge(c.cowl + span * .8)) - .24)
    if matt:
        s += panel(oblong(-wide, wide, c.cowl + .13, c.nose - .09 - c.nose_bow * .2, .04), c.hood_top, (0, 1, .1), (), 'black2s', .002, .012, .11, lift=.008)
    inner, outer = wide + .04, float(c.hood_edge(c.cowl + span * .5)) - .05
    if outer - inner > .08:
        step, high = span * .58 / 6, .013
        for k in range(7):
            z = c.cowl + span * .20 + k * step
            front, rear = (c.hood_top(np.array([(x, z + dz) for x in (inner, inner + .03, (inner + outer) / 2, outer - .03, outer)])) + np.array([(0, up * e, 0) for e in (.1, 1, 1.05, 1, .1)]) for dz, up in ((step * .72, high), (0, .001)))
            s += only(1, lambda: both(lip(front, rear, high)))
    return s


def cut_out(c, long=None, wide=None):
    """A bonnet with a hole over the engine, its edge rolled."""
    span = c.nose - c.cowl
    long = min(.62, span * .50) if long is None else long
    wide = min(.24, float(c.hood_edge(c.axle[0])) * .42) if wide is None else wide
    z = min(c.axle[0] + .02, c.nose - .16 - long / 2)
    hole = oblong(-wide, wide, z - long / 2, z + long / 2, .07)
    s = c.hood_panel(holes=[hole]) if not Detail.level else c.hood_panel() + panel(hole, c.hood_top, (0, 1, 0), (), 'black2s', 0, 0, 9, lift=.004)
    s += only(1, lambda: tube(np.vstack([c.hood_top(hole), c.hood_top(hole[:1])]) + (0, .004, 0), .010, 6, material=BLACK))
    # Pins hold it down in place of the latch.
    edge = float(c.hood_edge(c.nose - .25)) - .07
    return s + only(1, lambda: both(block((.05, .006, .05), (edge, float(c.hood_top(np.array([(edge, c.nose - .20)]))[0, 1]) + .003, c.nose - .20), .002, STEEL)))


def box_flares(c, wide=.12, thick=.085, front=True, material=PAINT):
    """Square-shouldered flares in the colour of the car, as wide as racing tyres."""
    s = Shape()
    for i in (0, 1) if front else (1,):
        a = arch(c.axle[i], c.wheel[i], c.arch[i], c.square, c.sill + .02)
        a = a[a[:, 0] < c.nose - .045] if i == 0 else a[a[:, 0] > c.tail + .045]
        t = np.gradient(a, axis=0)
        n = np.column_stack([t[:, 1], -t[:, 0]]) / np.maximum(np.linalg.norm(t, axis=1, keepdims=True), 1e-9)
        n = np.where(((a - (c.axle[i], c.wheel[i])) * n).sum(1, keepdims=True) < 0, -n, n)
        rings = []
        for (z, y), (nz, ny) in zip(a, n):
            room = max(0, ny) * c.rise[i]
            profile = by_level(((room - .006, -.03), (room * .9 - .008, wide * .40), (-.004, wide * .94), (.006, wide), (thick * .62, wide * .99), (thick * .74, wide * .93), (thick + .085, -.012)),
                               *[((room - .006, -.03), (0, wide), (thick * .68, wide), (thick + .085, -.012))] * 2)
            rings.append([(float(c.x(min(y + ny * r, c.belt), z + nz * r)) + x, y + ny * r, z + nz * r) for r, x in profile])
        s += loft(rings, material=material, crease=32)
    return both(s)


# --- skin

def armour(c, windows=()):
    """Steel plates bolted to doors and flanks."""
    s, skin = Shape(), c.skin()
    spans = [(c.doors[i] - .05, c.doors[i + 1] + .05) for i in range(len(c.doors) - 1)]
    rear = c.axle[1] + c.arch[1] + .10
    if spans[-1][1] - .10 - rear > .22:
        spans.append((min(spans[-1][1] - .07, (c.bed[0] if c.bed else 9) - .05), rear))
    for k, (z0, z1) in enumerate(spans):
        z1 = max(z1, rear)
        if z0 - z1 < .20:
            continue
        low, high = c.sill + .13, c.belt - .165
        outline = np.array([(z1 + .05, low), (z0 - .05, low), (z0, low + .05), (z0, high - .05), (z0 - .05, high), (z1 + .05, high), (z1, high - .05), (z1, low + .05)])
        s += panel(outline, skin, (1, 0, 0), (), 'RoughMetal', .004, .012, .3, lift=.016)
        s += only(1, lambda: sum((block((.010, .020, .020), (float(c.x(y, z)) + .020, y, z), 0, BLACK) for z in np.linspace(z1 + .05, z0 - .05, max(3, round((z0 - z1) / .22))) for y in (low + .035, high - .035)), Shape()))
        # A rib across, welded on.
        middle = (low + high) / 2
        s += only(2, lambda: panel(oblong(z1 + .06, z0 - .06, middle - .022, middle + .022, 0), skin, (1, 0, 0), (), DARK, .004, .014, .5, lift=.032))
    return both(s)


def guards(c, windows=(), rows=4):
    """Bars over the side windows."""
    s = Shape()
    outlines = [c.window_outline(i) for i in range(len(c.doors) - 1)] + [c.quarter(*w) for w in windows]
    for o in outlines:
        at = lambda z, y: (float(c.x(y, z)) + .022, y, z)  # noqa: E731
        o = inset(o if turning(o) > 0 else o[::-1], -.018)[::by_level(2, 3, 4)]
        s += tube(np.array([at(*p) for p in [*o, o[0]]]), .011, by_level(6, 4, 3), material=BLACK)
        low, high = o[:, 1].min(), o[:, 1].max()
        for y in np.linspace(low, high, rows + 2)[1:-1]:
            # Each bar ends at the frame.
            z = np.sort([a[0] + (b[0] - a[0]) * (y - a[1]) / (b[1] - a[1]) for a, b in zip(o, np.roll(o, -1, axis=0)) if (a[1] > y) != (b[1] > y)])
            if len(z) > 1:
                s += only(2, lambda: tube([at(z[0], y), at(z[-1], y)], .008, by_level(6, 4, 3), material=BLACK))
        s += only(1, lambda: sum((block((.03, .02, .03), (at(*p)[0] - .014, p[1], p[0]), 0, BLACK) for p in o[::max(1, len(o) // 5)]), Shape()))
    return both(s)


def tint(c):
    """Dark film on all side and rear windows."""
    if Detail.level:
        return Shape()      # from further off all panes are dark
    import vehicles
    model = c.number if isinstance(c.number, int) else c.number[0]
    glass = vehicles.BUILDERS[model](*[c.number][:c.number != model]).glass
    s = sum((pane for name, pane in glass.items() if name != 'GlassFront'), Shape())
    s = s.copy()
    keep = np.array([m in ('glass1s', 'glassDarkTr') for m in s.m])
    s.f, s.m, s.k = s.f[keep], s.m[keep], s.k[keep]
    n = np.zeros_like(s.p)
    np.add.at(n, s.f.reshape(-1), s.corners())
    n /= np.maximum(np.linalg.norm(n, axis=1, keepdims=True), 1e-9)
    return s.map(lambda p: p + n * .003).make('glassDarkTr')


def outer_cage(c, material=BLACK, radius=.024):
    """Tubes outside along pillars, roof and flanks."""
    out = .058
    x = lambda y, z: float(c.x(y, z)) + out  # noqa: E731
    top = float(roof_line(c, c.screen - .06)) + .015
    end = max(c.back[0], c.back[1] - .16 if not c.bed else -9) + .04
    high = float(roof_line(c, end - .01)) + .015
    path = [(x(c.hood[1] - .13, c.cowl + .34) - .02, c.hood[1] - .13, c.cowl + .34), (x(c.belt, c.cowl) + .005, c.belt + .02, c.cowl + .06),
            (x(c.roof - .06, c.screen) + .005, top, c.screen - .04), (x(high - .06, end) + .005, high, end)]
    if c.bed:
        path.append((c.half - .11, c.bed[2] + .01, c.bed[0] - .55))
    else:
        foot = max(c.back[1], end) + .06
        path += [(x(c.belt, foot) + .002, c.belt + .06, foot), (x(c.belt, foot) - out, c.belt - .03, foot)]
    s = both(slim(path, radius, material))
    a, b = path[2], path[3]
    for p, fall in ((a, -.02), (b, .02)):
        s += slim([(-p[0], p[1], p[2]), (-p[0] * .6, p[1] + c.roof_crown + .01, p[2]), (p[0] * .6, p[1] + c.roof_crown + .01, p[2]), p], radius * .85, material, up=(0, 0, 1))
    # Along the doors, from one wheel opening to the other.
    y = c.sill + .065
    z0, z1 = c.axle[0] - c.arch[0] - .24, c.axle[1] + c.arch[1] + .24
    s += both(slim([(x(y, z0) - .05, y, z0), (x(y, z0), y, z0 - .10), (x(y, z1), y, z1 + .10), (x(y, z1) - .05, y, z1)], radius * .85, material))
    foot = path[0]
    return s + both(only(2, lambda: sum((block((.03, .09, .10), (float(c.x(p[1], p[2])) + .008, p[1], p[2]), .004, material) for p in (foot,)), Shape())))


def roll_cage(c, drop=.13):
    """A hoop behind the seats of an open car, with stays to the rear and rails to the foot of the windscreen."""
    w, y, z = c.half - .09, c.roof - drop, c.seat[2] - .31
    # Its feet stand on the wheel boxes.
    floor = c.wheel[1] + c.spec.rear_tyre[0] + .06 if abs(z - c.axle[1]) < c.spec.rear_tyre[0] + .06 else c.sill + .05
    s = slim([(-w, floor, z), (-w, y - .18, z), (-w + .09, y, z), (w - .09, y, z), (w, y - .18, z), (w, floor, z)], .025, up=(0, 0, 1))
    s += both(slim([(w - .09, y - .01, z), (w - .09, y - .01, c.cowl - .20), (w - .04, c.belt + .04, c.cowl - .04)], .021) + slim([(w - .03, y - .10, z - .02), (w - .02, c.belt + .20, c.tail + .34), (w - .02, c.belt - .05, c.tail + .16)], .021))
    s += slim([(-w + .09, y - .01, c.cowl - .20), (w - .09, y - .01, c.cowl - .20)], .019, BLACK, False) + slim([(-w + .01, floor + .45, z), (w - .09, y - .03, z)], .019, BLACK, False)
    return s + both(only(2, lambda: block((.09, .016, .11), (w, floor, z), .004, BLACK)))


# --- roof

def platform(c, long, rise=.055):
    """A place to put things on the roof, or on hoops over the bed: its height, front and rear end, half its width, and what carries it."""
    if c.bed:
        z0, w, y, low = c.bed[0] - .10, c.half - .10, c.roof + .02, c.bed[2] + .006
        z1 = max(c.tail + .12, z0 - long)
        s = sum((slim([(-w, low, z), (-w + .01, y - .05, z), (-w + .06, y, z), (w - .06, y, z), (w - .01, y - .05, z), (w, low, z)], .022, up=(0, 0, 1)) for z in (z0 - .06, z1 + .06)), Shape())
        s += both(slim([(w - .10, y, z0 + .03), (w - .10, y, z1 - .03)], .018, BLACK, False) + only(2, lambda: sum((block((.09, .018, .12), (w, low + .004, z), .004, BLACK) for z in (z0 - .06, z1 + .06)), Shape())))
        s += both(only(2, lambda: slim([(w - .01, low + .12, z0 - .07), (w - .015, y - .09, z1 + .07)], .013, BLACK, False)))
        return y + .022, z0, z1, w - .06, s
    z0, w = c.screen - .18, c.top - .03
    z1 = max(c.back[0] + .08, z0 - long)
    y, s = roof_height(c, z0, z1) + rise, Shape()
    for z in np.linspace(z0 - .10, z1 + .10, 3 if z0 - z1 > 1.1 else 2):
        low = float(roof_line(c, z)) - .045
        at = float(c.x(low, z)) + .004
        s += box((w * 2, .022, .055), bevel=by_level(.005, 0, 0), material=BLACK).move(0, y, z)
        s += both(only(2, lambda: tube([(w - .02, y, z), (at, low, z)], .014, by_level(7, 4, 3), material=BLACK) + block((.024, .05, .08), (at, low, z), .004, BLACK)))
    return y + .012, z0, z1, w, s


def layers(w, z0, z1, steps, material, corner=.05):
    """A box with rounded corners through (height, drawn in by) steps."""
    rings = []
    for y, d in steps:
        o = rounded([(-w + d, z1 + d), (w - d, z1 + d), (w - d, z0 - d), (-w + d, z0 - d)], by_level(corner, 0, 0))
        rings.append(np.column_stack([o[:, 0], np.full(len(o), y), o[:, 1]]))
    return loft(rings, material=material, crease=35)


def roof_tent(c, material=PAINT, cloth='canvas'):
    """A tent that folds into a hard shell, its ladder strapped on top."""
    y, z0, z1, w, s = platform(c, 1.34)
    w = min(w + .03, .70)
    s += layers(w, z0, z1, ((y, .01), (y + .045, 0)), BLACK) + layers(w, z0, z1, ((y + .045, .025), (y + .125, .025)), cloth)
    s += layers(w, z0, z1, ((y + .125, -.006), (y + .17, -.006), (y + .215, .018), (y + .235, .07)), material)
    s += only(1, lambda: both(sum((block((.022, .11, .045), (w + .004, y + .105, z), .004, STEEL) for z in (z0 - .22, z1 + .22)), Shape())))
    a, b = z0 - .12, z1 + .12
    s += only(2, lambda: both(box((.030, .022, a - b), material='RoughMetal').move(.17, y + .252, (a + b) / 2)))
    return s + only(1, lambda: sum((box((.34, .016, .030), material='RoughMetal').move(0, y + .252, z) for z in np.linspace(a - .08, b + .08, 5)), Shape()))


def board(long, wide, thick=.055, material='redmain'):
    """A board to ride waves with, along z from its tail."""
    rings = []
    for t in np.linspace(0, 1, by_level(11, 6, 4)):
        w = max(.012, wide / 2 * (1 - abs(2 * t - 1.04) ** 3.0 * (.98 if t > .5 else .55)))
        rise, h = .10 * max(0, t - .72) ** 2 / .08, thick * (.35 + .65 * math.sin(math.pi * min(.93, max(.07, t))))
        rings.append([(x * w, y * h + rise, t * long) for x, y in ((-1, 0), (-.72, .5), (.72, .5), (1, 0), (.72, -.5), (-.72, -.5))])
    return loft(rings, material=material, crease=45)


def boards(c):
    """Two boards for the sea, strapped flat."""
    long = 2.15
    if c.bed:
        # One end lies on a bar on the cab, the other on a hoop over the bed.
        z0, back = c.screen - .16, c.bed[0] - .80
        y = roof_height(c, c.screen - .1, c.back[0]) + .075
        w, low, wide = c.half - .10, c.bed[2] + .006, c.top - .05
        s = slim([(-w, low, back), (-w + .01, y - .05, back), (-w + .06, y, back), (w - .06, y, back), (w - .01, y - .05, back), (w, low, back)], .022, up=(0, 0, 1))
        s += both(only(2, lambda: slim([(w - .005, y - .30, back), (w, low, back + .42)], .015, BLACK, False) + block((.09, .018, .12), (w, low + .004, back), .004, BLACK)))
        bar_ = c.screen - .34
        edge = float(roof_line(c, bar_)) - .045
        at = float(c.x(edge, bar_)) + .004
        s += slim([(-at, edge, bar_), (-wide, y - .005, bar_), (wide, y - .005, bar_), (at, edge, bar_)], .018, up=(0, 0, 1)) + both(only(2, lambda: block((.024, .05, .08), (at, edge, bar_), .004, BLACK)))
        y += .022
        belts = (bar_, back)
    else:
        y, z0, z1, wide, s = platform(c, 1.5)
        belts = (z0 - .10, z1 + .10)
    wide = min(wide, .66)
    z = z0 + .18
    for x, material, thick in ((-wide * .46, 'redmain', .058), (wide * .46, 'PlateMain', .050)):
        s += board(long, wide * .80, thick, material).move(x, y + .032, z - long)
        s += only(1, lambda: box((.014, .004, long * .62), material=BLACK).move(x, y + .032 + thick / 2 + .001, z - long * .48))
    return s + sum((strap([(-wide * .95, y - .005, b), (-wide * .85, y + .068, b), (0, y + .066, b), (wide * .85, y + .066, b), (wide * .95, y - .005, b)]) for b in belts), Shape())


def awning(c, side=1):
    """An awning rolled up along the roof's edge."""
    z0, z1 = c.screen - .22, c.back[0] + .16
    long, z = min(1.9, z0 - z1), (z0 + z1) / 2
    y = float(roof_line(c, z)) - .07
    x = max(float(c.x(float(roof_line(c, a)) - .07, a)) for a in (z0, z, z1)) + .095
    s = roll(long, .070, (x, y, z), BLACK, 'z')
    for a in (z + long * .32, z - long * .32):
        s += only(2, lambda: box((.11, .030, .05), material=BLACK).move(x - .055, y + .010, a))
    return s if side > 0 else s.scale(-1, 1, 1)


def horn_pipe(long, mouth):
    """A trumpet along z."""
    p = [(0, 0), (.016, 0), (.016, long * .30), (.022, long * .62), (mouth * .60, long * .90), (mouth, long), (mouth * .94, long - .004), (mouth * .50, long * .895), (.010, long * .66), (0, long * .65)]
    return lathe(p if not Detail.level else [(0, 0), (.020, 0), (.022, long * .62), (mouth, long), (0, long)], by_level(14, 7, 5), 'z', material=STEEL, crease=45).solid()


# --- pipes

def stacks(c, top=None, x=None):
    """Two chimneys behind the cab."""
    x = c.half - .19 if x is None else x
    z, foot, top = c.bed[0] - .105, c.bed[1], c.roof + .30 if top is None else top
    s = lathe([(0, foot), (.048, foot), (.048, top - .16), (.050, top - .15), (.050, top), (.043, top), (.043, top - .10), (0, top - .10)], by_level(14, 7, 5), 'y', material=STEEL, crease=40).solid()
    # A shield with slots where hands could touch it.
    s += lathe([(.049, c.bed[2] + .12), (.068, c.bed[2] + .14), (.068, c.roof - .06), (.049, c.roof - .04)], by_level(14, 7, 5), 'y', material='RoughMetal', crease=40)
    s += only(1, lambda: sum((box((.050, .016, .008), material='black2s').move(0, y, -.067) for y in np.linspace(c.bed[2] + .20, c.roof - .12, 9)), Shape()))
    s += only(2, lambda: lathe([(.048, c.bed[2] + .045), (.085, c.bed[2] + .045), (.085, c.bed[2] + .058), (.048, c.bed[2] + .058)], 12, 'y', material=BLACK, crease=40))
    s = s.move(x, 0, z)
    return both(s) + slim([(-x, foot + .30, z), (x, foot + .30, z)], .014, BLACK, False)


def side_pipes(c, y=None):
    """Pipes along the sills under a bright shield, which end before the rear wheels."""
    y = c.sill - .045 if y is None else y
    z0, z1 = c.axle[0] - c.arch[0] - .10, c.axle[1] + c.arch[1] + .10
    x = float(c.x(c.sill, (z0 + z1) / 2)) + .035
    s = slim([(x - .30, y + .02, z0 + .06), (x - .04, y + .01, z0 - .02), (x, y, z0 - .14), (x, y, z1 + .16), (x + .02, y - .005, z1 + .05)], .040, STEEL)
    s += lathe([(.046, z1 + .24), (.058, z1 + .27), (.058, z0 - .27), (.046, z0 - .24)], by_level(12, 7, 5), 'z', material='RoughMetal', crease=40).move(x, y, 0)
    s += only(1, lambda: sum((box((.008, .030, .07), material='black2s').move(x + .056, y + .004, z) for z in np.linspace(z1 + .36, z0 - .36, 7)), Shape()))
    s += only(2, lambda: sum((rod((x, y, z), (c.rail[1], max(y, c.rail[0] - .02), z), .013, 6, material='undercarriage') for z in (z0 - .34, z1 + .34)), Shape()))
    return both(s)


def pipe_ends(c, name):
    """Where the right one of two pipes ends."""
    return (c.half - .19, c.roof + .30, c.bed[0] - .105) if name == 'Exhaust4' else (float(c.x(c.sill, 0)) + .055, c.sill - .05, c.axle[1] + c.arch[1] + .13)
