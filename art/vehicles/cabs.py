"""Whole cabins to buy: each takes the place of doors, roof and panes on the lower half of the same car."""
import numpy as np
from cars import Car
from details import drip, oblong
from dimensions import BODIES
from kit import door_mirror, only, outward
from lighter import pick
from outfits import slim
from panels import Detail, arch, both, by_level, clean, inset, panel, ring, rounded, turning
from parts import BLACK, PAINT, STEEL
from shape import Shape, bar, box, lathe, loft, tube

# Parts that are whole cabins, and the vehicles whose own can be taken off.
KINDS = ('Cages7', 'Cages8', 'Cages9', 'Cages10')
OFFERED = {0: (7, 9, 10), 1: (7, 10), 2: (7, 9, 10), 9: (7, 10), 10: (7, 8, 9), 11: (7, 8, 9), 13: (7, 8, 9), 30: (7, 8, 9)}
# What of a vehicle's own runs up along its cabin or hangs on its flank.
OWN = {1: ('Mid4',), 2: ('Rear1', 'Mid4')}
WOOD, FRAME, WHITE = 'PropDarkWood', 'PropPaleWood', 'PlateMain'
LAMPS = ('lights Emissive', 'pure red brake', 'reverseLL', 'lightSetB turn', 'RedGlassMain', 'OrangeGlassMain')
# Where the wall behind the cabin begins, if not a hand above the sills.
FEET = {0: .56, 1: .95, 2: .70, 9: 1.09, 13: 1.08}
# How far the wall behind can lean forward before it meets the seats there.
SLOPES = {0: .10}
# Cars that are open from the start: their flanks begin at the windscreen.
OPEN = (1, 9)


def reshaped(c, changes, kind=Car, **look):
    """The same car with another cabin: two doors, and sheet only as fine as it must be."""
    front = c.cowl + .02 if c.number in OPEN else c.doors[0]
    return kind(c.number, {'doors': (front, min(c.doors[1], -.26)), **changes}, **{'grain': 2.4, **look})


def cabin(c, windows=(), rear=True, roof=PAINT, mirrors=None):
    """Frame, doors, roof and lining of a closed cabin, and its panes."""
    half = c.cabin(c.bed is None, windows) + sum((c.door(i) for i in range(len(c.doors) - 1)), Shape())
    if mirrors:
        z = c.doors[0] - .16
        half += door_mirror(float(c.x(c.belt + .04, z)) - .01, c.belt + .08, z, *mirrors)
    frame, front = c.windscreen()
    wall, back = c.back_panel(FEET.get(c.number, c.sill + .10), rear)
    s = both(half) + c.roof_panel(material=roof) + frame + wall + (c.trim(c.back[1] if c.bed else min(c.back) + .06, cards=False) if not Detail.level else c.gloom())
    side = sum((c.pane(c.window_outline(i, -.012), 'glass1s' if i == 0 else 'glassDarkTr') for i in range(len(c.doors) - 1)), Shape())
    for w in windows:
        side += c.pane(c.quarter(*w, -.006), 'glassDarkTr') + ring(c.quarter(*w, -.004), .022, c.skin(), (1, 0, 0), material=BLACK, lift=.003)
    return s, both(side) + front + back


def post(c, material=PAINT, wide=.035):
    """The bar between the halves of a windscreen."""
    a, b = c.glass_line()
    return bar(c.windscreen_surface(np.array([(0, .0), (0, float(np.linalg.norm(b - a)))])) + (0, 0, .006), wide, .020, material=material)


def hinges(c, material=PAINT):
    """Doors that show what they hang on."""
    back = .06 if c.number in OPEN else 0
    return both(only(1, lambda: sum((box((.030, .045, .11), material=material).move(float(c.x(y, z)) + .010, y, z - back) for z in c.doors[:-1] for y in (c.sill + .20, c.belt - .12)), Shape())))


def planks(c, windows):
    """Flanks of boards in a frame of paler wood, from the doors to the tail."""
    z0, z1, skin = c.doors[0] - .07, c.back[1] + .05, c.skin()
    low, arch_ = c.sill + .13, c.wheel[1] + c.arch[1] + c.rise[1] + .05
    mid = c.axle[1] + c.arch[1] + .06
    o = np.array([(z0, low), (z0, c.belt - .01), (z1, c.belt - .01), (z1, arch_), (mid - .06, arch_), (mid, arch_ - .06), (mid, low)])
    s = panel(o, skin, (1, 0, 0), (), WOOD, .002, .004, .4, lift=.005)
    rail = lambda pts, wide=.042: bar(np.array([(float(c.x(y, z)) + .010, y, z) for z, y in np.linspace(*pts, by_level(4, 2, 2))]), .020, wide, material=FRAME)  # noqa: E731
    s += sum((rail([p, q]) for p, q in zip(o, np.roll(o, -1, axis=0))), Shape())
    # Posts stand at the doors' edges and between the panes.
    for z in (c.doors[1] + .03, c.doors[1] - .05):
        s += rail([(z, low), (z, c.belt)])
    ends = [c.doors[1] - .10, *((a[1] + b[0]) / 2 for a, b in zip(windows, windows[1:]))]
    for z in ends:
        s += rail([(z, c.belt), (z, c.roof - .14)])
    return s + only(2, lambda: rail([(z0 - .10, c.sash - .04), (z1, c.sash - .04)], .030))


def round_cab(c, wood=False, roof=PAINT):
    """A cabin with a domed roof, thick pillars and small panes, as they were built once."""
    long = c.bed is None
    d = reshaped(c, {'roof': c.roof - .03, 'top': c.top - .05, 'screen': c.cowl - (c.cowl - c.screen) * .55, 'back': (c.back[1] + (SLOPES.get(c.number, .30) if long else .10), c.back[1])},
                 radius=.17, roof_crown=.085, dome=.80, pillar=.085, bow=.04, sash=c.belt + .075)
    # Boards leave room for panes, sheet is closed like a van's.
    start, end = d.doors[1] - .15, d.back[0] + .02
    windows = ((start, (start + end) / 2 + .035), ((start + end) / 2 - .035, end)) if wood else ()
    s, panes = cabin(d, windows, False, roof, mirrors=(.12, .12, STEEL))
    if wood:
        s += both(planks(d, windows))
    # A pair of small panes behind.
    w, y = .30, d.belt + .30
    for x in (-w / 2 - .03, w / 2 + .03):
        o = oblong(x - w / 2, x + w / 2, y - .085, y + .085, .06)
        panes += panel(o, d.rear_surface, (0, 0, -1), (), 'GlassDarkReflectiveOnly', 0, 0, .5, lift=.004)
        s += only(2, lambda: ring(o, .014, d.rear_surface, (0, 0, -1), material=STEEL, lift=.006, edge=0))
    s += post(d) + hinges(d) + (Shape() if long else drip(d, STEEL))
    # A brow of sheet keeps the sun off; it comes out of the roof.
    a, z = d._head()
    w = float(d.x(d.roof - .06, d.screen)) - .05
    rows = []
    for x in np.linspace(-w, w, by_level(9, 5, 3)):
        fall, (_, y, back) = (x / w) ** 2, d.roof_top(np.array([(x, z - .11)]))[0]
        rows.append([(x, y - .008, back), (x, a + .020 - .05 * fall, z + .15 - .10 * fall), (x, a + .008 - .05 * fall, z + .14 - .10 * fall), (x, min(y - .020, a + .005), back)])
    s += loft(rows, material=PAINT, crease=40)
    return {'': s, '.Glass': panes}


def box_cab(c, high=.10, roof=WHITE):
    """A tall square cabin with an upright windscreen and small panes, for long ways."""
    long = c.bed is None
    d = reshaped(c, {'roof': c.roof + high, 'top': c.half - .035, 'screen': c.cowl - .10, 'back': (c.back[1] + .02, c.back[1])},
                 radius=.035, roof_crown=.012, pillar=.075, bow=.0, sash=c.belt + .10)
    step = (d.doors[1] - .10 - d.back[0]) / 3
    windows = tuple((d.doors[1] - .14 - k * step, d.doors[1] + .02 - (k + 1) * step) for k in range(3)) if long else ((d.doors[1] - .14, d.back[0] + .08),) if d.doors[1] - d.back[0] > .50 else ()
    s, panes = cabin(d, windows, True, roof, mirrors=(.15, .26, BLACK))
    s += post(d, BLACK, .05) + hinges(d, BLACK)
    # A visor over the whole width, and ribs pressed into the roof.
    w, y, z = float(d.x(d.roof - .05, d.screen)) - .02, d.roof - .012, d.screen
    s += loft([[(x, y, z - .02), (x, y - .045, z + .20), (x, y - .060, z + .20), (x, y - .030, z - .02)] for x in (-w, w)], material=BLACK, crease=30)
    return {'': s + roof_ribs(d, roof), '.Glass': panes}


def roof_ribs(c, material):
    z0, z1 = c.screen - .10, c.back[0] + .10
    return only(2, lambda: sum((box((.07, .016, z0 - z1), material=material).move(x, c.roof + c.roof_crown * (1 - (x / c.top) ** 2) + .002, (z0 + z1) / 2) for x in np.linspace(-.72, .72, 5) * c.top), Shape()))


class Plated(Car):
    """A car whose cabin has slits in place of windows, and a plate in place of its windscreen."""

    def eyes(self):
        """At what height the driver looks out."""
        return min(self.seat[1] + .66, self.roof - .15)

    def slit(self, z0, z1, high=.065, shrink=0.0):
        y = self.eyes() - .02
        return rounded([(z1 + shrink, y - high + shrink), (z0 - shrink, y - high + shrink), (z0 - shrink, y + high - shrink), (z1 + shrink, y + high - shrink)], .02)

    def window_outline(self, i, shrink=0.0):
        z = self.doors[i] - (self.foot - self.screen) * .55
        return self.slit(min(z, self.doors[i]) - .10, self.doors[i + 1] + .14, shrink=shrink)

    def quarter(self, z0, z1, shrink=0.0):
        return self.slit(z0, z1, .05, shrink)

    def windscreen(self):
        """A sheet with two openings, over each a shutter that is folded up."""
        a, b = self.glass_line()
        long = float(np.linalg.norm(b - a))
        w0, w1 = float(self.x(self.belt, self.cowl)) - .030, float(self.x(self.roof, self.screen)) - .020
        y1 = min(long * (self.eyes() - a[0]) / (b[0] - a[0]) + .075, long - .090)
        y0 = y1 - .18
        w = w0 + (w1 - w0) * .6 - .08
        holes = [rounded([(sx + .05, y0), (sx + w - .06, y0), (sx + w - .06, y1), (sx + .05, y1)], .02) for sx in (0, -w + .01)]
        # The driver looks past the sheet, but not past its frame.
        rim = np.array([(-w0, 0), (w0, 0), (w1, long), (-w1, long)])
        sheet = inset(rim, .06)
        frame = panel(rim, self.windscreen_surface, (0, .3, 1), [sheet], PAINT, .004, .02, .4, back=by_level('interior', None, None))
        s = panel(sheet, self.windscreen_surface, (0, .3, 1), holes, PAINT, .004, .02, .4)
        for o in holes:
            s += panel(o, self.windscreen_surface, (0, .3, 1), (), by_level('glass1s', 'GlassDarkReflectiveOnly', 'GlassDarkReflectiveOnly'), .001, .002, .5, lift=-.006)
            (x0, _), (x1, _) = o.min(0), o.max(0)
            low, out = (self.windscreen_surface(np.array([(x, y1 + .03) for x in (x0, x1)])) + d for d in ((0, 0, .012), (0, -.05, .21)))
            s += loft([[*(low + (0, d, 0)), *(out + (0, d, 0))[::-1]] for d in (0, .014)], material=PAINT, crease=20)
        return frame, s


def armoured_cab(c):
    """A cabin of flat plates that lean inwards, with slits to look through and a hatch on top."""
    long = c.bed is None
    d = reshaped(c, {'roof': c.roof - .02, 'top': c.half - .22, 'screen': c.cowl - .30, 'back': (c.back[1] + (SLOPES.get(c.number, .34) if long else .16), c.back[1])}, Plated, radius=.012, roof_crown=.0, pillar=.06, bow=.0)
    windows = ((d.doors[1] - .22, d.doors[1] - .52),) if long else ()
    s, panes = cabin(d, windows, False)
    s += hinges(d, BLACK)
    # The hatch lies open.
    x, y, z = min(-c.seat[0], d.top - .32), d.roof + .012, (d.screen + d.back[0]) / 2
    s += lathe([(.25, 0), (.27, .035), (.22, .045), (.20, 0)], by_level(16, 9, 6), 'y', material=BLACK, crease=40).move(x, y, z) + outward(lathe([(0, .02), (.20, .02)], by_level(14, 8, 5), 'y', material=PAINT), (x, -9, 0)).move(x, y, z)
    rivets = lambda y, z0, z1, n: sum((box((.014, .022, .022), material=BLACK).move(float(d.x(y, z)) + .004, y, z) for z in np.linspace(z0, z1, n)), Shape())  # noqa: E731
    s += both(only(1, lambda: rivets(d.roof - .075, d.screen - .08, d.back[0] + .10, 9) + rivets(d.belt + .06, d.doors[1] - .08, d.back[1] + .10, 5 if long else 0)))
    return {'': s, '.Glass': panes}


def open_cab(c):
    """No roof and no doors: a tub that one climbs into, two hoops of tube and a low pane."""
    long = c.bed is None
    z0, end, top = c.doors[0] + .002, c.tail + .02 if long else c.back[1], c.belt - .014
    dip, rear = c.sill + .30, min(c.doors[1], -.26)
    line = rounded([(z0, c.sill), (z0, top), (z0 - .13, top), (z0 - .30, dip), (rear + .24, dip), (rear + .06, top + .02), (end, top + .02), (end, c.sill)], (0, .01, .10, .16, .16, .12, .01, 0))
    edge = np.array([p for p in line if p[1] > dip - .01])
    if long:
        foot = max(c.sill, c.wheel[1] + .02)
        a = arch(c.axle[1], c.wheel[1], c.arch[1], c.square, c.sill, forward=False, rise=c.rise[1])
        line = clean(np.vstack([line[:-1], [(end, foot)], [p for p in a if p[0] > end + .03]]))
    half = panel(line, c.skin(), (1, 0, 0), (), PAINT, .014, .035, .18, back=by_level('interior', None, None), lines=c.lines)
    # Its upper edge is rolled round a tube.
    half += tube([(float(c.x(y, z)) - .012, y, z) for z, y in edge[::by_level(1, 2, 2)]], .016, by_level(7, 4, 3), material=BLACK)
    foot = FEET.get(c.number, c.sill + .10)
    w = lambda y: float(c.x(y, c.back[1])) - .012  # noqa: E731
    s = both(half) + panel(np.array([(w(foot), foot), (w(top), top), (-w(top), top), (-w(foot), foot)]), c.rear_surface, (0, 0, -1), (), PAINT, .014, .035, .25, back=by_level('interior', None, None))
    # The cage: a hoop behind the seats, a second one over the cowl, a cross between them.
    r, y, z = .026, c.roof - .02, min(c.seat[2] - .38, c.back[1] + .10) if not long else c.seat[2] - .44
    a, b, f = c.half - .14, c.top - .06, c.cowl - .10
    z = max(z, c.back[1] + .06)
    high = c.roof - .05
    s += slim([(-a, foot, z), (-a, c.belt, z), (-b, y, z), (b, y, z), (a, c.belt, z), (a, foot, z)], r, up=(0, 0, 1))
    s += slim([(-a, c.belt - .05, f), (-b - .02, high, c.screen - .06), (b + .02, high, c.screen - .06), (a, c.belt - .05, f)], r, up=(0, 0, 1))
    s += both(slim([(b, y - .01, z), (b + .01, high, c.screen - .06)], r * .9, BLACK, False)) + only(2, lambda: slim([(-b, y, z), (b, high, c.screen - .08)], r * .8, BLACK, False) + slim([(-a + .01, c.sill + .35, z), (b, y - .03, z)], r * .8, BLACK, False))
    tail = (c.half - .11, c.belt - .02, c.back[1] + .10) if long else (c.half - .14, c.belt - .02, c.back[1] + .02)
    s += both(slim([(b, y - .02, z), tail], r * .9, BLACK, False))
    # A bar to climb over where the door was.
    s += both(slim([(float(c.x(dip, z0)) - .03, dip + .16, z0 - .10), (float(c.x(dip, 0)) + .005, dip + .14, z0 - .30), (float(c.x(dip, 0)) + .005, dip + .14, rear + .30), (a, dip + .24, rear)], r * .9))
    # A low pane with a thick rim.
    p, q = c.glass_line()
    long_ = float(np.linalg.norm(q - p)) * .50
    w0 = float(c.x(c.belt, c.cowl)) - .10
    pane = rounded([(-w0, .01), (w0, .01), (w0 - .07, long_), (-w0 + .07, long_)], (.03, .03, .12, .12))
    s += ring(pane, .028, c.windscreen_surface, (0, .3, 1), material=BLACK, edge=.005, depth=.03, step=.3)
    glass = panel(inset(pane if turning(pane) > 0 else pane[::-1], .012), c.windscreen_surface, (0, .3, 1), (), 'glass1s', .001, .002, .3, lift=-.003)
    if Detail.level:
        # From further off seats and dashboard are no more than that.
        for x in {c.seat[0], -c.seat[0]}:
            s += box((.46, .62, .14), material='black2s').turn('x', -12).move(x, c.seat[1] + .26, c.seat[2] - .20)
    return {'': s, '.Glass': glass}


def excludes(number):
    """What sits on the roof, the doors or the panes of the vehicle's own cabin; where there is a bed, some of it stands there."""
    on = ('Top0', 'Top21', 'Top4', 'Top7', 'Top8', 'Top9', 'Top10', 'Top11', 'Top14', 'Top17', 'Top18', 'Top20', 'Mid10', 'Mid12', 'Headlights5', 'BodyArmor0', 'BodyArmor1', 'BodyArmor2', 'WindowTint0')
    return (*on, *(('Top6', 'Top19') if BODIES[number]['bed'] else ('Top3', 'Top5', 'Top6', 'Top22', 'Mid9')), *OWN.get(number, ()))


def parted(made):
    """A body without its cabin, and the cabin with all that lies on it."""
    c, s = made.car, made.body
    if not c.upper:
        return s, Shape()
    key = lambda p: [tuple(q) for q in np.round(p * 1e4).astype(int)]  # noqa: E731
    known = set(key(sum(c.upper, Shape()).p))
    own = np.array([k in known for k in key(s.p)])
    cab = own[s.f].all(1)
    # Whatever small thing lies wholly on its skin goes with it, except lamps.
    group, before = np.arange(len(s.p)), None
    while not np.array_equal(group, before):
        low, before = group[s.f].min(1), group.copy()
        for i in range(3):
            np.minimum.at(group, s.f[:, i], low)
        group = group[group]
    x, y, z = s.p.T
    y0, end = FEET.get(c.number, c.sill) - .01, min(c.back) - .07
    skin = c.x(y, z) - .035
    on = (z < c.doors[0] + .03) & (z > end) & ((y > c.sill) & (np.abs(x) > skin) & (z > (end if c.bed is None else c.back[1] - .05)) | (y > c.roof - .10) | (y > y0) & (z < c.rear_z(y) + .03))
    lamps = np.array([m in LAMPS for m in s.m])
    count = np.bincount(group, minlength=len(group))
    whole = np.bincount(group, on, len(group)) == count
    lit = np.zeros(len(group), bool)
    lit[group[s.f[lamps].reshape(-1)]] = True
    # A lamp is made of many pieces: what lies close to a bulb stays with it.
    bulbs = s.p[np.unique(s.f[lamps].reshape(-1))] if lamps.any() else np.zeros((0, 3))
    first = s.f[:, 0]
    rest = np.flatnonzero(~cab & whole[group[first]])
    if len(bulbs) and len(rest):
        middle = s.p[s.f[rest]].mean(1)
        near = np.array([np.abs(bulbs - m).max(1).min() < .06 for m in middle])
        beside = np.zeros(len(group), bool)
        beside[group[first[rest[near]]]] = True
        rest = rest[~beside[group[first[rest]]]]
    cab[rest] = True
    return pick(s, ~cab), pick(s, cab)


def upper(number, s):
    """What of a cabin is solid: its lower half lies where the body is, between the wheels."""
    return pick(s, s.p[s.f][..., 1].min(1) > BODIES[number]['belt'] - .02)
