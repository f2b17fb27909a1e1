"""Families of parts to buy that give a vehicle another outline: roofs, rams, plates, skirts, wings and what stands in place of a bed."""
import math
import numpy as np
from beds import slab, wall
from cars import lining, nose
from details import bars, oblong
from kit import block, only, outward, plate, square_lamp
from outfits import CHINS, slim
from panels import both, by_level, inset, panel, ring, rounded, turning
from parts import BLACK, DARK, PAINT, STEEL, beam, roof_height, roof_line, room_before_wheels, spot, wrap
from shape import Shape, box, grid, lathe, loft, rod, tube

WHITE, RUST, DARK_GLASS = 'PlateMain', 'PropRust', 'GlassDarkReflectiveOnly'


def framed(outline, surface, out, material=BLACK):
    """A dark pane in its rubber."""
    o = outline if turning(outline) > 0 else outline[::-1]
    return panel(outline, surface, out, (), DARK_GLASS, .002, .004, .8, lift=.006) + only(2, lambda: ring(inset(o, -.012), .016, surface, out, material=material, lift=.008))


# --- roofs

def high_roof(c, high=.40, material=WHITE):
    """A moulded roof to stand and sleep under, its brow over the windscreen."""
    z0, z1 = c.screen + .05, min(c.back) + .02
    low = min(float(roof_line(c, c.screen - .06)), float(roof_line(c, c.back[0] + .04))) - .045
    top, w = roof_height(c, c.screen - .1, c.back[0] + .1) + high, max(float(c.x(low, z)) for z in (c.screen - .1, c.back[0])) + .016
    s = slab([(z1, low), (z1 + .05, top - .03), (z1 + .20, top), (z0 - .62, top), (z0 - .10, low + .17), (z0 + .02, low + .05), (z0, low)], -w, w, .07, material)
    middle, long = (z0 + z1) / 2 - .12, (z0 - z1) * .22
    y = (low + top) / 2 + .03
    s += both(sum((framed(oblong(z - long * .72, z + long * .72, y - .085, y + .085, .05), wall(w), (1, 0, 0)) for z in (middle - long * .95, middle + long * .95)), Shape()))
    s += both(panel(oblong(z1 + .05, z0 - .12, low + .035, low + .085, 0), wall(w), (1, 0, 0), (), PAINT, 0, 0, .8, lift=.003))
    return s + only(2, lambda: block((.44, .055, .44), (0, top + .02, middle), .02, 'lightgrey 1s') + both(block((.08, .03, .03), (w * .62, top - .03, z0 - .60), .004, 'lightSetB turn')))


def canopy(c, material=PAINT):
    """A tall cover as wide as the bed, in the colour of the truck: with it a pickup looks like an estate."""
    z0, low, z1, w = c.back[1] + .03 if c.back[0] > c.back[1] else c.bed[0], c.bed[2] + .004, c.tail + .02, c.half - .035
    top = roof_height(c, c.screen, c.back[0]) + .02
    head = max(c.back) - .06
    lean = (w - float(c.x(c.roof - .05, c.back[0]))) * .8
    rows = []
    for z, y in ((head, top), (z1 + .16, top - .03), (z1 + .04, low + .28), (z1, low)):
        inner = w - lean * (y - low) / (top - low)
        foot = z0 if z == head else z
        rows.append([(w, low, foot), (inner, y - .05, z), (inner - .05, y, z), (-inner + .05, y, z), (-inner, y - .05, z), (-w, low, foot)])
    s = loft(rows, material=material, crease=30)
    side = lambda uv: np.column_stack([w - lean * (uv[:, 1] - low) / (top - low), uv[:, 1], uv[:, 0]])  # noqa: E731
    y0, y1, middle = low + .12, top - .13, (head + z1) / 2 - .02
    # Two panes to each side, the rear one running out to a point.
    s += both(framed(rounded([(head - .14, y0), (head - .14, y1), (middle + .04, y1), (middle + .04, y0)], .05), side, (1, 0, 0)) + framed(rounded([(middle - .05, y0), (middle - .05, y1), (z1 + .34, y1), (z1 + .16, y0)], .05), side, (1, 0, 0)))
    back = lambda uv: np.column_stack([uv[:, 0], low + .28 + uv[:, 1] * (top - low - .31), z1 + .04 + uv[:, 1] * .12])  # noqa: E731
    s += framed(rounded([(-w + .16, .10), (w - .16, .10), (w - .24, .84), (-w + .24, .84)], .05), back, (0, .3, -1))
    return s + only(1, lambda: both(slim([(w - lean - .10, top + .005, head - .12), (w - lean - .10, top + .05, head - .18), (w - lean - .10, top + .03, z1 + .36), (w - lean - .10, top - .01, z1 + .30)], .014)))


def hard_top(c, material=WHITE):
    """A steel cabin for an open car: doors to the roof, panes all round."""
    low, w, lean = c.belt + .012, c.half - .006, .07
    top = c.roof + .05
    head, foot, z1, post = c.screen + .015, c.cowl - .07, c.tail + .05, c.doors[1] + .02
    side = lambda uv: np.column_stack([w - lean * (uv[:, 1] - low) / (top - low), uv[:, 1], uv[:, 0]])  # noqa: E731
    edge = lambda y: foot + (head - foot) * (y - low) / (top - low)  # noqa: E731
    y0, y1 = low + .055, top - .115
    front = rounded([(edge(y0) - .075, y0), (edge(y1) - .060, y1), (post + .045, y1), (post + .045, y0)], .04)
    rear = rounded([(post - .055, y0 + .03), (post - .055, y1), (z1 + .15, y1), (z1 + .12, y0 + .03)], .05)
    s = panel(rounded([(foot, low), (head, top - .030), (z1 + .05, top - .030), (z1, low)], .02), side, (1, 0, 0), [front, rear], material, .006, .02, .9, back=by_level('interr', None, None))
    panes = Shape()
    for o in (front, rear):
        panes += panel(o, side, (1, 0, 0), (), by_level('glassDarkTr', DARK_GLASS, DARK_GLASS), .001, .002, .5, lift=-.006) + only(2, lambda: ring(inset(o if turning(o) > 0 else o[::-1], -.006), .014, side, (1, 0, 0), material=BLACK, lift=.003))
    door = rounded([(edge(low) - .030, low + .003), (edge(y1 + .05) - .018, y1 + .05), (post, y1 + .05), (post, low + .003)], .04)
    s = both(s + panes + only(1, lambda: ring(door, .008, side, (1, 0, 0), material='black2s', lift=.002, edge=0)))
    roof = lambda uv: np.column_stack([uv[:, 0], top + .014 * (1 - (uv[:, 0] / w) ** 2), uv[:, 1]])  # noqa: E731
    half = w - lean + .006
    s += panel(rounded([(half, z1 + .035), (half, head + .02), (-half, head + .02), (-half, z1 + .035)], .05), roof, (0, 1, 0), (), material, .014, .05, .9, back=by_level('interr', None, None))
    s += only(2, lambda: sum((box((.05, .012, (head - z1) * .76), bevel=by_level(.004, 0, 0), material=material).move(x, top + .014, (head + z1) / 2) for x in (-.36, -.12, .12, .36)), Shape()))
    end = lambda uv: np.column_stack([uv[:, 0], uv[:, 1], z1 + .05 * (uv[:, 1] - low) / (top - low)])  # noqa: E731
    hole = oblong(-w + .17, w - .17, low + .09, top - .13, .05)
    s += panel(rounded([(-w, low), (w, low), (w - lean, top - .02), (-w + lean, top - .02)], .03), end, (0, 0, -1), [hole], material, .006, .02, .9, back=by_level('interr', None, None))
    return s + panel(hole, end, (0, 0, -1), (), by_level('glassDarkTr', DARK_GLASS, DARK_GLASS), .001, .002, .5, lift=-.006) + only(2, lambda: ring(inset(hole if turning(hole) > 0 else hole[::-1], -.006), .014, end, (0, 0, -1), material=BLACK, lift=.003))


# --- for those who drive through things

def ram(c, y=None, material=RUST, out=.10):
    """A wedge of steel plates that throws aside what lies in the way, with teeth along its lower edge."""
    y = c.wheel[0] - .04 if y is None else y
    half, top = float(c.x(c.belt - .1, c.nose - .2)) + .07, c.hood[0] - .03
    z = c.nose + out
    tip, end = z + .34, z - .02 if room_before_wheels(c, z) > .10 else z + .06
    # Each half leans back; its upper edge rolls forward like a plough's.
    def blade(x):
        k = abs(x) / half
        at = tip + (end - tip) * k ** 1.15
        return [(x, y - .10, at + .05), (x, y + .12, at - .04), (x, top - .10, at - .06), (x, top, at + .02)]
    sheet = outward(grid(np.array([blade(x) for x in np.linspace(-half, half, by_level(9, 5, 3))]), material=material, crease=18), (0, (y + top) / 2, -9))
    s = lining(sheet, .022, BLACK)
    for x in (.22, .50, .78):
        b = np.array(blade(x * half))
        s += only(2, lambda: both(sum((box((.026, float(np.linalg.norm(q - p)), .045), material=BLACK).turn('x', math.degrees(math.atan2(q[2] - p[2], q[1] - p[1]))).move(*((p + q) / 2 + (0, 0, .012))) for p, q in zip(b, b[1:])), Shape())))
    teeth = np.linspace(-.88, .88, 9) * half
    s += only(2, lambda: sum((loft([[(x + a * w, y - .10 - d, blade(x)[0][2] + .02 + e) for a, e in ((-1, .0), (1, .0), (1, .03), (-1, .03))] for w, d in ((.040, -.03), (.012, .085))], material=STEEL, crease=20) for x in teeth), Shape()))
    s += both(block((.08, .14, tip - c.nose - .02), (c.rail[1], y + .10, (tip + c.nose) / 2 - .16), .01, 'undercarriage'))
    return s + both(only(2, lambda: rod((half * .62, top - .22, z - .12), (half * .62, top - .20, blade(half * .62)[2][2]), .022, 6, material=BLACK))) + both(spot(.060, .05, BLACK).move(half * .55, top + .075, blade(half * .55)[3][2] - .02))


def war_plates(c, windows=(), material=RUST):
    """Plates before all panes with slits to look through, more of them along the flanks, and a saw of spikes on the wings."""
    s, skin = Shape(), c.skin()
    panes = [c.window_outline(i) for i in range(len(c.doors) - 1)] + [c.quarter(*w) for w in windows]
    for o in panes:
        o = inset(o if turning(o) > 0 else o[::-1], -.035)
        (z0, y0), (z1, y1) = o.min(0), o.max(0)
        eye = y0 + (y1 - y0) * .66
        hole = [oblong(z0 + .10, z1 - .16, eye - .030, eye + .030, .01)] if z1 - z0 > .40 else []
        s += panel(o, skin, (1, 0, 0), hole, material, .004, .014, .5, lift=.026, back=BLACK)
        s += only(1, lambda: sum((block((.014, .024, .024), (float(c.x(y, z)) + .030, y, z), 0, BLACK) for z, y in o[::max(1, len(o) // 4)] * .96 + np.array(((z0 + z1) / 2, (y0 + y1) / 2)) * .04), Shape()))
    # The doors, in overlapping sheets.
    for i in range(len(c.doors) - 1):
        z0, z1 = c.doors[i] - .04, max(c.doors[i + 1] + .03, c.axle[1] + c.arch[1] + .10)
        if z0 - z1 > .25:
            low, high = c.sill + .10, c.belt - .03
            middle = low + (high - low) * .52
            s += panel(np.array([(z1, low), (z0, low + .03), (z0 - .02, middle + .03), (z1 + .03, middle)]), skin, (1, 0, 0), (), DARK, .004, .012, .6, lift=.014)
            s += panel(np.array([(z1 + .04, middle - .04), (z0 - .06, middle - .01), (z0 - .03, high), (z1, high - .02)]), skin, (1, 0, 0), (), material, .004, .012, .6, lift=.028)
    s = both(s)
    # Before the windscreen a sheet with one long slit.
    a, b = c.glass_line()
    long = float(np.linalg.norm(b - a))
    w0, w1 = float(c.x(c.belt, c.cowl)) - .03, float(c.x(c.roof - .05, c.screen)) - .03
    sheet = lambda uv: c.windscreen_surface(uv) + (0, .012, .030)  # noqa: E731
    wide = w0 + (w1 - w0) * .6
    s += panel(np.array([(-w0, .03), (w0, .03), (w1, long - .01), (-w1, long - .01)]), sheet, (0, .4, 1), [oblong(x0, x1, long * .46, long * .66, .02) for x0, x1 in ((-wide + .12, -.05), (.05, wide - .12))], material, .005, .014, .5, back=BLACK)
    return s + only(2, lambda: sum((rod(*(sheet(np.array([(x, y)]))[0] for y in (long * .44, long * .68)), .008, 5, material=BLACK) for x in np.linspace(-wide + .22, wide - .22, 8)), Shape()))


# --- for the road

def air_dam(c, material=PAINT):
    """A deep front in the colour of the car, with a splitter and large mouths."""
    y0, y1 = max(.16, c.wheel[0] * .46), max(c.wheel[0] + .24, CHINS.get(c.number, 0) + .03)
    half, z = float(c.x(c.wheel[0] + .2, c.nose - .2)) + .03, c.nose + .07
    reach = room_before_wheels(c, z)
    line = lambda x, d=0: z + d - .10 * (x / half) ** 2  # noqa: E731
    end = z - max(.06, reach - .03)
    xs = np.linspace(-half + .03, half - .03, by_level(9, 5, 3))
    path = [(-half, end), *((x, line(x)) for x in xs), (half, end)]
    rings = [[(x, y0, a - .02), (x, y0 + .03, a + .02), (x, y1 - .09, a), (x, y1, a - .05), (x, y1 - .01, a - .10), (x, y0, a - .12)] for x, a in path]
    s = loft(rings, material=material, crease=35)
    front = lambda uv: np.column_stack([uv, line(uv[:, 0], .014)])  # noqa: E731
    s += panel(rounded([(-half * .50, y0 + .07), (half * .50, y0 + .07), (half * .40, y1 - .12), (-half * .40, y1 - .12)], .03), front, (0, 0, 1), (), 'black2s', 0, 0, .10, lift=.004)
    s += both(panel(rounded([(half * .60, y0 + .07), (half * .88, y0 + .09), (half * .88, y1 - .12), (half * .56, y1 - .12)], .03), front, (0, 0, 1), (), 'black2s', 0, 0, .4, lift=.004) + spot(.045, .04, BLACK).move(half * .73, (y0 + y1) / 2 - .02, line(half * .73, .024)))
    s += only(2, lambda: bars(front, half * .42, y0 + .08, y1 - .13, 'slats', 3, BLACK, .3, -.004, .01))
    lip = rounded([(-half - .02, end + .02), (half + .02, end + .02), (half, line(half) + .02), *((x, line(x, .075)) for x in xs[::-1][1:-1]), (-half, line(half) + .02)], 0)
    return s + loft([[(x, y, a) for x, a in lip] for y in (y0 - .018, y0)], material=BLACK, crease=30)


def skirts(c, material=PAINT):
    """Panels that carry the flanks down between the wheels."""
    z0, z1 = c.axle[0] - c.arch[0] - .035, c.axle[1] + c.arch[1] + .035
    low, high = max(.17, c.wheel[0] * .50), c.sill + .07
    rings = []
    for z, out, d in ((z0, .022, .0), (z0 - .16, .040, .0), (z1 + .20, .044, .0), (z1, .060, .03)):
        x = float(c.x(high, z))
        rings.append([(x - .01, high, z), (x + out, high - .05, z), (x + out + .018, low + .05, z), (x + out, low - d, z), (x - .12, low, z), (x - .12, high - .02, z)])
    s = loft(rings, material=material, crease=30)
    x = float(c.x(high, 0))
    return both(s + only(2, lambda: box((.10, .014, z0 - z1 - .20), material=BLACK).move(x + .03, low - .012, (z0 + z1) / 2)))


def rear_wing(c, material=PAINT):
    """A wing across the tail on two struts: over the bed, or at the roof's end."""
    if c.bed:
        y, z, w, foot = c.roof - .06, c.tail + .12, c.half - .05, c.bed[2]
        x = w - .06
    else:
        y, z, w, foot = c.rear_roof + .13, min(c.back) - .02, c.top - .02, float(roof_line(c, c.back[0] + .16)) - .01
        x = w * .62
    chord = [(0, .0), (.09, .026), (.20, .030), (.30, .006), (.20, .000), (.09, -.006)]
    s = loft([[(a, y + h, z + .24 - d) for d, h in chord] for a in (-w, w)], material=material, crease=35)
    s += both(box((.010, .13, .33), bevel=by_level(.004, 0, 0), material=material).move(w + .005, y - .005, z + .09))
    return s + both(loft([[(x + d, y + .004, z + .06), (x + d, y + .004, z + .18), (x + d, foot, z + (.30 if c.bed else .34)), (x + d, foot, z + (.14 if c.bed else .20))] for d in (-.010, .010)], material=BLACK, crease=20))


# --- for deserts

def spare(radius, wide):
    """A wheel that a part always carries, as plain as things are that lie among others; its outer face to +z."""
    n, w = by_level(18, 12, 7), wide
    s = lathe([(0, w * .30), (radius * .16, w * .34), (radius * .20, w * .62), (radius * .50, w * .70), (radius * .56, w * .98)], n, 'z', material='lightgrey 1s', crease=40)
    tyre = lathe([(radius * .56, w), (radius * .80, w), (radius, w * .86), (radius, w * .14), (radius * .80, 0), (0, 0)], n, 'z', material='black2s', crease=50)
    s = outward(s, (0, 0, -9)) + outward(tyre, (0, 0, w / 2))
    return s + only(1, lambda: sum((box((radius * .16, .030, w * .44), material='black2s').move(0, radius * .99, w * (.28 if k % 2 else .72)).turn('z', k * 20) for k in range(18)), Shape()))


def race_frame(c):
    """In place of the bed a frame of tubes with two spare wheels and the tank between them, under short wings."""
    z0, floor, w = c.bed[0] - .02, c.bed[1], c.half - .10
    head, tail, low = c.roof - .02, c.tail + .06, c.rail[0] + .06
    y = c.wheel[1] + c.arch[1] + .12
    # Between the wheels.
    r, inner = .026, c.rail[1] + .05
    s = slim([(-w + .03, low, z0 - .04), (-w + .03, head - .12, z0 - .06), (-w + .16, head, z0 - .06), (w - .16, head, z0 - .06), (w - .03, head - .12, z0 - .06), (w - .03, low, z0 - .04)], r, up=(0, 0, 1))
    s += both(slim([(w - .10, head - .04, z0 - .08), (w - .16, y + .10, tail + .36), (inner + .04, low + .14, tail)], r) + slim([(w - .03, low + .05, z0 - .05), (inner, low + .05, z0 - .16), (inner, low + .05, tail)], r, BLACK, False) + slim([(w - .03, y, z0 - .05), (w - .15, y + .02, tail + .30)], r * .8, BLACK, False)
              + only(2, lambda: slim([(inner, low + .06, z0 - .20), (inner + .08, y + .06, c.axle[1] + .05), (inner, low + .06, tail + .10)], r * .7, BLACK, False)))
    s += sum((slim([(-x, h, z), (x, h, z)], r * .8, BLACK, False) for x, h, z in ((inner, low + .07, tail), (w - .16, y + .08, tail + .36), (inner, low + .05, (z0 + tail) / 2))), Shape())
    # Two wheels lean on each other over the tank.
    for d in (.44, -.04):
        s += spare(min(c.spec.rear_tyre[0], .42), .25).turn('x', -56).move(0, floor + .10, c.axle[1] - .02 + d)
    s += block((.92, .26, .44), (0, low + .20, z0 - .36), .02, 'redmain')
    # Short wings over the wheels, in the colour of the truck.
    z = c.axle[1]
    reach = c.arch[1] + .06
    a = [(z + reach * math.cos(t), c.wheel[1] + reach * math.sin(t) * 1.02) for t in np.radians(np.linspace(12, 168, by_level(12, 7, 5)))]
    out = c.half + .05
    s += both(loft([[(out - .46, h, v), (out - .02, h, v), (out, h - .03, v), (out, h - .075, v), (out - .03, h - .03, v), (out - .46, h - .02, v)] for v, h in a], material=PAINT, crease=30))
    s += both(panel(rounded([(z0 + .02, low + .05), (z0 + .02, c.bed[2]), (z + reach * .75, c.bed[2]), (z + reach + .02, c.wheel[1] + .20), (z + reach + .02, low + .05)], .02), wall(c.half - .012), (1, 0, 0), (), PAINT, .006, .02, .5, back='black2s'))
    return s + both(square_lamp(.14, .06, .03, BLACK, 'RedGlassMain', 'pure red brake').turn('y', 180).move(inner + .02, low + .16, tail - .03)) + both(only(2, lambda: square_lamp(.07, .06, .03, BLACK, 'OrangeGlassMain', 'lightSetB turn').turn('y', 180).move(inner - .12, low + .16, tail - .03)))


# --- from an older time

def pontoons(c, wide=None, front=True, material=PAINT):
    """Round wings that stand out from the flanks like those of old, with boards between them."""
    s, wide = Shape(), wide or c.half * .21
    for i in (0, 1) if front else (1,):
        r, flat = c.arch[i] + .015, c.half - .05
        rings = []
        for t in np.linspace(0, 1, by_level(15, 9, 6)):
            a = math.radians((-4 if i == 0 else -20) + (200 if i == 0 else 202) * t)
            # Full over the wheel, running out thin at both ends.
            full = math.sin(math.pi * min(1, max(0, .10 + t * .80))) ** .6
            rise = c.rise[i] * max(0, math.sin(a))
            row = [(0, -.05), (.0, wide * .86), (.014, wide), (.05, wide * 1.02), (.115 * full + .02, wide * .80), (.165 * full + .02, wide * .38), (.185 * full + .02, -.04)]
            ring_ = [(flat + x, c.wheel[i] + math.sin(a) * (r + h + rise), c.axle[i] + math.cos(a) * (r + h) * 1.05) for h, x in row]
            # Its edges end in the flank, not in what is behind that.
            for k in (0, -1):
                _, y, z = ring_[k]
                ring_[k] = (max(flat - .05, float(c.x(max(y, c.sill), min(max(z, c.tail + .05), c.nose - .05))) - .014), y, z)
            rings.append(ring_)
        s += loft(rings, material=material, crease=50)
    # The board lies against the sill and ends within the wings.
    y = c.sill - .012
    z0, z1 = (c.axle[i] + way * math.sqrt(max(.01, reach ** 2 - (y - c.wheel[i]) ** 2)) * 1.05 for i, way in ((0, -1), (1, 1)) for reach in (c.arch[i] + .060,))
    x0, x1 = float(c.x(c.sill, (z0 + z1) / 2)) - .07, c.half - .05 + wide * .80
    board = box((x1 - x0, .030, z0 - z1), bevel=by_level(.010, 0, 0), material=BLACK).move((x0 + x1) / 2, y, (z0 + z1) / 2)
    board += only(1, lambda: sum((box((.012, .006, z0 - z1 - .02), material=STEEL).move(x, y + .018, (z0 + z1) / 2) for x in np.linspace(x0 + .10, x1 - .03, 3)), Shape()))
    return both(s + board)


def old_face(c, **how):
    """A tall rounded grille of bright bars between lamps in pods."""
    low = CHINS[c.number]
    top = how.pop('top', None) or float(c.hood_line(c.nose - .02)) - .012
    wide = how.get('wide') or float(c.x((low + top) / 2, c.nose - c.nose_bow)) - .004
    face_, surface = nose(c, None, [], low, top, **how)
    # The grille stands out before the sheet like a shield.
    g, base = min(.30, wide * .40), low - .06
    head = top + .035
    shield = lambda t: g * (.56 + .44 * math.sin(math.pi * min(1, .20 + t * .62)))  # noqa: E731
    ts = np.linspace(0, 1, by_level(9, 5, 3))
    front = lambda x, y: float(surface(np.array([(x, y)]))[0, 2])  # noqa: E731
    rows = []
    for t in ts:
        y, w = base + (head - base) * t, shield(t) * (1 if t < .9 else .86)
        z = c.nose + .11 - .05 * t * t
        rows.append([(-w - .02, y, c.nose - .08), (-w, y, z - .035), (-w * .5, y, z), (0, y, z + .012), (w * .5, y, z), (w, y, z - .035), (w + .02, y, c.nose - .08)])
    s = face_ + loft(rows, material=PAINT, crease=40)
    inner = lambda uv: np.column_stack([uv[:, 0], uv[:, 1], c.nose + .122 - .05 * ((uv[:, 1] - base) / (head - base)) ** 2 - .047 * (np.abs(uv[:, 0]) / g) ** 1.6])  # noqa: E731
    hole = rounded([(-g * .70, base + .09), (g * .70, base + .09), (g * .88, head - .16), (g * .60, head - .055), (-g * .60, head - .055), (-g * .88, head - .16)], .05)
    s += panel(hole, inner, (0, 0, 1), (), 'black2s', 0, 0, .06, lift=.002) + only(2, lambda: ring(hole, .014, inner, (0, 0, 1), material=STEEL, lift=.012, edge=.004, depth=.02))
    s += only(2, lambda: sum((tube([inner(np.array([(x, y)]))[0] + (0, 0, .012) for y in np.linspace(base + .10, head - .07 - .10 * (abs(x) / g) ** 2, 5)], .007, 5, material=STEEL) for x in np.linspace(-g * .68, g * .68, 9)), Shape()))
    # Lamps in long pods.
    r, x, y = min(.098, wide * .13), g + (wide - g) * .56, top - .13
    at = front(x, y)
    pod = lathe([(0, -.14), (r * .70, -.12), (r * 1.10, -.02), (r * 1.22, .085), (r * 1.14, .10)], by_level(16, 9, 6), 'z', material=PAINT, crease=50)
    s += both(outward(pod, (0, 0, 0)).move(x, y, at + .02) + spot(r * 1.04, .07, STEEL).move(x, y, at + .112) + only(2, lambda: square_lamp(.075, .05, .03, STEEL, 'OrangeGlassMain', 'lightSetB turn').move(x, y - .20, front(x, y - .20) + .006)))
    return s


def nerf_bar(c, y=None):
    """A thin bright blade of a bumper with two upright horns."""
    y, z = c.wheel[0] + .13 if y is None else y, c.nose + .17
    half = float(c.x(y + .1, c.nose - .2)) + .01
    s = beam(wrap(half, y, z, .05, min(.14, max(0, room_before_wheels(c, z) - .12))), .045, .085, .020, STEEL) + both(block((.05, .05, .22), (c.rail[1], y, z - .13), .008, 'undercarriage'))
    return s + both(only(2, lambda: block((.036, .21, .045), (half * .46, y + .01, z + .022), .014, STEEL))) + only(2, lambda: plate((0, y - .105, z + .010)))


def hot_rod_hood(c, lid=True):
    """A tall narrow bonnet between bare flanks: it rises over the engine, whose pipes leave through its sides."""
    s = c.hood_panel() if lid else Shape()
    z0, z1 = c.nose - .05, c.cowl + .13
    w0, w1 = .27, min(.50, float(c.hood_edge(z1)) - .10)
    rows = []
    for t in np.linspace(0, 1, by_level(7, 4, 3)):
        z, w = z1 + (z0 - z1) * t, w1 + (w0 - w1) * t
        y = float(c.hood_line(z)) + c.hood_crown * .5
        h = .125 * (1 - .35 * t) * (1 if 0 < t < 1 else .80)
        rows.append([(-w, y - .02, z), (-w * .96, y + h * .70, z), (-w * .66, y + h, z), (0, y + h * 1.16, z), (w * .66, y + h, z), (w * .96, y + h * .70, z), (w, y - .02, z)])
    s += loft(rows, material=PAINT, crease=35)
    middle = c.cowl + (c.nose - c.cowl) * .52
    for k in range(4):
        z = middle + (k - 1.5) * .115
        w = w1 + (w0 - w1) * (z - z1) / (z0 - z1)
        y = float(c.hood_line(z)) + .045
        s += both(slim([(w - .02, y, z), (w + .075, y + .035, z), (w + .15, y - .01, z - .07), (w + .17, y - .01, z - .16)], .024, STEEL))
    return s
