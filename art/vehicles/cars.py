"""Closed sheet-metal bodies: fenders, doors, glass, roof, bonnet, nose, bed and inside."""
import math
import numpy as np
from dashboards import Dashboard
from details import marker, stud, swage
from dimensions import BODIES, SPECS, arch_height, creases, side
from kit import *  # noqa: F403
from kit import block, by_level, both, door_mirror, handle, only, seat, soft
from panels import Detail, arch, clean, inset, mirror, panel, ring, rounded, turning
from shape import Shape, bar, box, fan, grid, lathe, loft, rod, tube, unit

GAP = .0032
# From further off nobody looks into a closed cabin: its panes turn dark and the inside is left out.
FAR_GLASS = 'GlassDarkReflectiveOnly'


# How each body is rounded: width of the pillars, radius of the wings' upper edge, flat strip beside the bonnet, crown of bonnet and roof,
# how far windscreen and nose bend back towards their sides, raised middle of the bonnet (half width, height), radius of the doors' corners,
# how far the bonnet bends down at the nose, how much coarser the cabin's sheet is,
# how much less the roof bulges at its ends than in its middle.
STYLES = {
    0: {'shoulder': .045, 'flat': .03, 'hood_crown': .014, 'roof_crown': .03, 'nose_bow': .035, 'bow': .06, 'pillar': .05, 'bulge': (.40, .022)},
    1: {'shoulder': .03, 'flat': .20, 'radius': .03, 'nose_bow': .01, 'bow': 0},
    5: {'flat': .31, 'hood_crown': .035, 'roof_crown': .03, 'nose_bow': .02, 'bow': .02, 'pillar': .07},
    7: {'shoulder': .03, 'flat': .08, 'hood_crown': .02, 'roof_crown': .02, 'radius': .035, 'nose_bow': .02, 'bow': .05, 'pillar': .06},
    11: {'shoulder': .035, 'hood_crown': .022, 'roof_crown': .03, 'radius': .04, 'nose_bow': .025, 'bow': .08, 'bulge': (.50, .016)},
    15: {'shoulder': .03, 'flat': .03, 'hood_crown': .012, 'roof_crown': .025, 'radius': .035, 'nose_bow': .05, 'bow': .05, 'pillar': .05, 'bulge': (.30, .022)},
    16: {'shoulder': .075, 'flat': .03, 'hood_crown': .035, 'roof_crown': .045, 'radius': .06, 'nose_bow': .13, 'bow': .15, 'bulge': (.42, .035)},
    17: {'shoulder': .10, 'flat': .02, 'hood_crown': .09, 'roof_crown': .085, 'radius': .10, 'nose_bow': .10, 'bow': .12, 'pillar': .07},
    18: {'shoulder': .06, 'flat': .02, 'hood_crown': .05, 'radius': .08, 'nose_bow': .20, 'bow': .14},
    19: {'shoulder': .05, 'flat': .04, 'hood_crown': .02, 'roof_crown': .03, 'radius': .06, 'nose_bow': .03, 'bow': .05, 'pillar': .06},
    24: {'flat': .02, 'hood_crown': .05, 'bow': .08},
    25: {'shoulder': .10, 'flat': .02, 'hood_crown': .08, 'roof_crown': .07, 'radius': .09, 'nose_bow': .12, 'bow': .10},
    30: {'shoulder': .055, 'flat': .035, 'hood_crown': .035, 'roof_crown': .04, 'radius': .055, 'nose_bow': .07, 'bow': .12, 'bulge': (.46, .016)},
}


def cut(polygon, axis, limit, above):
    """Keeps the part of a convex polygon above (or below) a limit on one axis."""
    out, sign = [], 1 if above else -1
    for a, b in zip(polygon, np.roll(polygon, -1, axis=0)):
        da, db = sign * (a[axis] - limit), sign * (b[axis] - limit)
        if da >= 0:
            out.append(a)
        if (da > 0 > db) or (da < 0 < db):
            out.append(a + (b - a) * da / (da - db))
    return np.array(out)


class Car:
    """Builds the pieces of one vehicle; a piece is a Shape in the vehicle's space."""

    def __init__(self, number, changes=None, **look):
        """`changes` are measures that differ from the vehicle's, `look` how its sheet is rounded there: for another cabin on the same car."""
        self.own = {**BODIES[number], **(changes or {})}
        vars(self).update(self.own)
        self.number, self.spec = number, SPECS[number]
        # What belongs to the cabin, so that another can take its place.
        self.upper = []
        style = {'pillar': .055, 'shoulder': .045, 'flat': .05, 'hood_crown': .03, 'bow': .07, 'nose_bow': .05, 'roof_crown': .035, 'bulge': None, 'radius': .05, 'fall': .05, 'grain': 1, 'dome': 0, **STYLES[number if isinstance(number, int) else number[0]], **look}
        vars(self).update(style)
        self.rear_roof = self.rear_roof or self.roof
        self.sash = look.get('sash', self.belt + .02)       # where side windows begin
        # The plainer forms have no covers behind the pillars, so the windscreen lies flush with them.
        self.bow = by_level(self.bow, .01, .01)
        self.foot = self.cowl
        self.axle = (self.spec.base / 2, -self.spec.base / 2)
        self.wheel = tuple(arch_height(number, i) for i in (0, 1))
        self.lines = creases(number)
        self.crest = self._crest()
        # The middle of the instruments, in front of the driver.
        self.gauges = (self.seat[0], self.hood[1] + .020, self.cowl - .383)

    def _crest(self):
        """The cabin's upper outline (z, y), rising z; its round corners set where glass ends."""
        p = self.house()
        p = rounded(p, [0 if q[1] < self.belt + .01 else self.radius * 1.5 for q in p])
        low = np.argsort(p[:, 0])
        p = p[low]
        if self.back[0] < self.back[1]:
            # Below a roof that runs out over the rear window there is no outline.
            p = p[(p[:, 0] > self.foot - .5) | (p[:, 1] > self.rear_roof - self.drop(False) * 2)]
        return p[np.concatenate([[True], np.diff(p[:, 0]) > 1e-5])]

    def drop(self, front=True):
        """How far below the roof the front or rear window ends."""
        a = np.array((self.foot - self.screen, self.roof - self.belt)) if front else np.array((self.back[0] - self.back[1], self.rear_roof - self.belt))
        return max(.03, self.radius * .62 * float(a[1] / np.linalg.norm(a)))

    # --- surfaces

    def x(self, y, z):
        return side(self.number, y, z, self.own)

    def skin(self, top=None, r=None):
        """The right side; with `top`, a height along z, it rolls over to the middle there."""
        r = self.shoulder if r is None else r

        def plain(uv):
            return np.column_stack([self.x(uv[:, 1], uv[:, 0]), uv[:, 1], uv[:, 0]])

        def rolled(uv):
            z, v = uv.T
            low = top(z) - r
            phi = np.clip((v - low) / r, 0, math.pi / 2)
            y = np.minimum(v, low)
            return np.column_stack([self.x(y, z) - r * (1 - np.cos(phi)) - np.maximum(v - low - r * math.pi / 2, 0), y + r * np.sin(phi), z])
        return rolled if top else plain

    def hood_line(self, z):
        t = np.clip((np.asarray(z, float) - self.cowl) / (self.nose - self.cowl), -.5, 1)
        return self.hood[1] + (self.hood[0] - self.hood[1]) * np.maximum(t, 0) ** (1.6 if self.hood[1] - self.hood[0] > .05 else 1) - self.fall * np.clip((t - .88) / .12, 0, 1) ** 2

    def hood_edge(self, z):
        """Half the bonnet's width."""
        return self.x(self.hood_line(z) - self.shoulder, z) - self.shoulder - self.flat

    def hood_top(self, uv):
        x, z = uv.T
        w = np.maximum(self.hood_edge(z), .1)
        # The crown dies away towards the nose, where the bonnet meets a level edge.
        fade = 1 - .92 * np.clip(((z - self.cowl) / (self.nose - self.cowl) - .62) / .36, 0, 1) ** 1.5
        y = self.hood_line(z) + self.hood_crown * fade * (1 - np.clip(np.abs(x) / w, 0, 1) ** 2.2)
        if self.bulge:
            width, high = self.bulge
            t = np.clip((z - self.cowl) / (self.nose - self.cowl), 0, 1)
            k = np.clip((width * (1 - .25 * t) - np.abs(x)) / .035, -1, 1)
            y = y + high * (.5 + .5 * np.sin(k * math.pi / 2)) * np.clip((1.02 - t) / .25, 0, 1) ** .5
        return np.column_stack([x, y, z])

    def roof_top(self, uv):
        x, z = uv.T
        line = np.interp(z, self.crest[:, 0], self.crest[:, 1])
        far = np.abs(2 * z - self.screen - self.back[0]) / (self.screen - self.back[0])
        return np.column_stack([x, line + self.roof_crown * (1 - self.dome * np.minimum(far, 1.05) ** 3) * (1 - np.clip(np.abs(x) / self.top, 0, 1.1) ** 2) - .004, z])

    def glass_line(self):
        """The windscreen's middle line: foot and head as (y, z)."""
        return np.array((self.hood[1] + .025, self.cowl - .005)), self._head()

    def _head(self):
        d = self.drop()
        return np.array((self.roof - d, self.screen + .012 + (self.foot - self.screen) * d / (self.roof - self.belt)))

    def windscreen_surface(self, uv):
        a, b = self.glass_line()
        t = uv[:, 1] / np.linalg.norm(b - a)
        w = self.half
        return np.column_stack([uv[:, 0], a[0] + (b[0] - a[0]) * t - .01 * (uv[:, 0] / w) ** 2, a[1] + (b[1] - a[1]) * t - self.bow * (uv[:, 0] / w) ** 2])

    def rear_z(self, y):
        t = np.clip((np.asarray(y, float) - self.belt) / (self.rear_roof - self.belt), -.2, 1.1)
        return self.back[1] + (self.back[0] - self.back[1]) * np.maximum(t, 0)

    def rear_surface(self, uv):
        x, y = uv.T
        return np.column_stack([x, y, self.rear_z(y) + .03 * (x / self.half) ** 2])

    # --- outlines in (z, y)

    def house(self, shrink=0.0, z0=9, z1=-9, low=None):
        """The side view of the cabin from the belt up, drawn in by `shrink`, between two places along z."""
        deep = 1.5
        slope = (self.back[1] - self.back[0]) / (self.rear_roof - self.belt)
        front = (self.foot - self.screen) / (self.roof - self.belt)
        p = np.array([(self.foot + front * deep, self.belt - deep), (self.screen, self.roof), *self.tops, (self.back[0], self.rear_roof), (self.back[1] + slope * deep, self.belt - deep)])
        p = inset(p if turning(p) > 0 else p[::-1], shrink) if shrink else p
        p = cut(cut(p, 0, z0, False), 0, z1, True)
        return cut(p, 1, self.belt if low is None else low, True)

    # --- panels, right side unless said otherwise

    def fender(self, low=None, hole=True, front=0.0, material='Paintable'):
        low = self.sill + .02 if low is None else low
        z0, z1 = self.doors[0] + GAP, self.nose - self.nose_bow - front
        r = self.shoulder
        top = lambda z: float(self.hood_line(z)) - r + r * math.pi / 2 + self.flat  # noqa: E731
        # The front edge follows the nose, which bends back towards its sides.
        skin = self.skin(self.hood_line)
        edge = []
        for k in np.linspace(0, 1, by_level(12, 5, 3)):
            foot = max(low, self.wheel[0] + .06) if hole else low
            z = z1
            for _ in range(4):
                v = top(z) + (foot - top(z)) * k
                z = self.nose - .006 - front - self.nose_bow * (float(skin(np.array([(z, v)]))[0, 0]) / self.half) ** 2
            edge.append((z, v))
        line = [(z, top(z)) for z in np.linspace(z0, edge[0][0], by_level(14, 5, 3))[:-1]] + edge[:-1]
        z1 = edge[-1][0]
        a = arch(self.axle[0], self.wheel[0], self.arch[0], self.square, low, rise=self.rise[0])
        bottom = [(z1, max(low, self.wheel[0] + .06)), *a, (z0, low)] if hole else [(z1, low), (z0, low)]
        if hole:
            bottom = [p for p in bottom if p[0] < z1 - .02 or p[1] > self.wheel[0] + .05]
            if a[0][0] > z1:
                # The opening runs out through the nose: a post stays beside the lamps.
                bottom = [(z1, low), (z1 - .06, low), *[p for p in a if p[0] < z1 - .07], (z0, low)]
        return panel(np.array(line + bottom), self.skin(self.hood_line), (1, .6, 0), (), material, .011, .03, .13, lines=self.lines)

    def cabin(self, tail=False, windows=(), low=None, material='Paintable', hole=True):
        """The frame round the doors; with `tail` it runs on to the rear end, over the wheels."""
        low = self.sill if low is None else low
        top = self.house()
        upper = [p for p in rounded(top, [0 if p[1] < self.belt + .01 else self.radius * 1.5 for p in top])]
        upper = np.array(upper)
        start = int(np.argmax(upper[:, 0] + (upper[:, 1] < self.belt + .01) * 5))
        upper = np.roll(upper, -start, axis=0)
        if upper[1][1] < upper[-1][1]:
            upper = np.vstack([upper[:1], upper[1:][::-1]])
        front = [(self.doors[0] + .002, low), (self.doors[0] + .002, self.belt - .012)]
        if tail:
            a = arch(self.axle[1], self.wheel[1], self.arch[1], self.square, low, forward=False, rise=self.rise[1])
            end = self.tail + .02
            lower = [(end, self.belt), (end, max(low, self.wheel[1] + .02)), *[p for p in a if hole and p[0] > end + .03]]
        else:
            lower = [(self.back[1], low)]
        outline = clean(np.vstack([front, upper, lower]))
        holes = [self.door_outline(i, -GAP) for i in range(len(self.doors) - 1)] + [self.quarter(*w, 0) for w in windows]
        return panel(outline, self.skin(), (1, 0, 0), holes, material, .02, .06, .16 * self.grain, back=by_level('interr', None, None), lines=self.lines)

    def door_outline(self, i, shrink=0.0):
        low = self.sill + .075 + shrink
        p = self.house(self.pillar + shrink, self.doors[i] - (.03 if i == 0 else .028) - shrink, self.doors[i + 1] + .028 + shrink, low)
        p = rounded(p, self.radius)
        if i:
            # A rear door gives way to the wheel opening.
            r = self.arch[1] + .055 + shrink
            c = np.array((self.axle[1], self.wheel[1]))
            d = p - c
            length = np.linalg.norm(d, axis=1)
            near = (length < r) & (p[:, 0] < self.axle[1] + r)
            p = np.where(near[:, None], c + d / length[:, None] * r, p)
        return p

    def window_outline(self, i, shrink=0.0):
        last = i == len(self.doors) - 2
        p = self.house(self.pillar + .048 + shrink, self.doors[i] - .075 - shrink, self.doors[i + 1] + (.08 if last else .07) + shrink, self.sash + shrink)
        return rounded(p, self.radius * .7)

    def quarter(self, z0, z1, shrink=0.0):
        """A fixed side window between two places along z."""
        return rounded(self.house(self.pillar + .035 + shrink, z0 - shrink, z1 + shrink, self.sash + shrink), self.radius * .7)

    def door(self, i, mirror_=True):
        window = self.window_outline(i)
        s = panel(self.door_outline(i), self.skin(), (1, 0, 0), [window], 'Paintable', .008, .03, .13 * self.grain, lift=.003, back=by_level('interior', None, None), lines=self.lines)
        s += ring(inset(window if turning(window) > 0 else window[::-1], -.006), .02, self.skin(), (1, 0, 0), material='black1s', lift=.003, edge=.003, depth=.02)
        y, z = self.belt - .10, self.doors[i + 1] + .14
        s += only(2, lambda: handle(float(self.x(y, z)) + .003, y, z))
        # A weather strip, into which the pane sinks.
        seal = np.linspace(window[:, 0].min() - .012, window[:, 0].max() + .012, 4)
        s += only(1, lambda: bar(np.column_stack([self.x(self.sash - .006, seal) + .004, np.full(4, self.sash - .006), seal]), .014, .020, material='black1s'))
        for h in (self.sill + .2, self.belt - .14):
            z = self.doors[i] - .03
            s += only(1, lambda: rod((float(self.x(h, z)) - .002, h - .035, z + .008), (float(self.x(h, z)) - .002, h + .035, z + .008), .009, 7, material='Paintable'))
        return s

    def pane(self, outline, material='glass1s', drop=-.014):
        return panel(outline, self.skin(), (1, 0, 0), (), by_level(material, FAR_GLASS, FAR_GLASS), .002, .003, .3, lift=drop)

    def roof_panel(self, front=.0, rear=.0, material='Paintable'):
        # From where the outline reaches the head of one window to the head of the other.
        z = np.linspace(min(self.back), self.foot, 600)
        line = np.interp(z, self.crest[:, 0], self.crest[:, 1])
        z0, z1 = z[line >= self.roof - self.drop()].max() + front, z[line >= self.rear_roof - self.drop(False)].min() + .006 - rear
        # Welded to the frame: it reaches into the frame's rounded edge, so that no gap flickers from afar.
        w = lambda z: float(self.x(self.roof, z)) - .009  # noqa: E731
        p = [(w(z0) - .02, z0), (w(z1) - .01, z1), (-w(z1) + .01, z1), (-w(z0) + .02, z0)]
        if self.tops:
            # A bent roof is as wide at each place as the sides are at its height there.
            zs = np.linspace(z0, z1, by_level(25, 13, 7))
            wide = [float(self.x(np.interp(z, self.crest[:, 0], self.crest[:, 1]), z)) - .009 for z in zs]
            p = [(wide[0] - .05, z0), *zip(wide[1:-1], zs[1:-1]), (wide[-1] - .04, z1), (-wide[-1] + .04, z1), *[(-w, z) for w, z in zip(wide[1:-1], zs[1:-1])][::-1], (-wide[0] + .05, z0)]
            return panel(np.array(p), self.roof_top, (0, 1, 0), (), material, .016, .05, .17 * self.grain)
        return panel(rounded(p, .07), self.roof_top, (0, 1, 0), (), material, .016, .05, .17 * self.grain)

    def windscreen(self):
        a, b = self.glass_line()
        length = np.linalg.norm(b - a)
        edge = by_level(.035, .008, .008)
        low, high = float(self.x(self.belt, self.cowl)) - edge, float(self.x(self.roof - self.drop(), self.screen)) - edge
        p = rounded([(-low, .0), (low, .0), (high, length), (-high, length)], (.05, .05, .07, .07))
        s = ring(p, .03, self.windscreen_surface, (0, .3, 1), material='black1s', edge=.005, depth=.03, step=.3)
        glass = panel(inset(p if turning(p) > 0 else p[::-1], .012), self.windscreen_surface, (0, .3, 1), (), by_level('glass1s', FAR_GLASS, FAR_GLASS), .001, .002, .3, lift=-.003)
        return s, glass

    def cowl_panel(self):
        """The black strip below the windscreen, with its wipers."""
        z0, z1 = self.cowl + .085, self.cowl - .02
        w = float(self.x(self.belt - .03, self.cowl)) - .06

        def surface(uv):
            return np.column_stack([uv[:, 0], self.hood[1] + .012 + .01 * (1 - (uv[:, 0] / w) ** 2), uv[:, 1] - self.bow * (uv[:, 0] / self.half) ** 2])
        s = panel(np.array([(-w, z1), (w, z1), (w, z0), (-w, z0)]), surface, (0, 1, 0), (), 'black1s', .004, .05, .4)
        a, b = self.glass_line()
        length = np.linalg.norm(b - a)
        for pivot, end in ((-.16 * w, -.62 * w), (.62 * w, .12 * w)):
            points = self.windscreen_surface(np.array([(pivot, -.01), (end, length * .18)]))
            s += only(1, lambda: wiper(points[0], points[1], (0, .5, 1)))  # noqa: F405
        return s

    def hood_panel(self, holes=(), material='Paintable', front=.0):
        z0, z1 = self.cowl + .09, self.nose - .012 - front
        zs = np.linspace(z0, z1, by_level(12, 4, 3))
        edge = [(float(self.hood_edge(z)) - GAP * 1.5, z) for z in zs]
        bend = lambda x, z: z - (self.bow * (x / self.half) ** 2 if z < z0 + .01 else self.nose_bow * (x / self.half) ** 2)  # noqa: E731
        across = [(x, z1) for x in np.linspace(edge[-1][0], -edge[-1][0], by_level(9, 4, 3))[1:-1]]
        rear = [(x, z0) for x in np.linspace(-edge[0][0], edge[0][0], by_level(9, 4, 3))[1:-1]]
        p = np.array(edge + across + [(-x, z) for x, z in edge[::-1]] + rear)
        p = np.array([(x, bend(x, z) if z in (z0, z1) else z) for x, z in p])
        lines = ()
        if self.bulge and not len(holes):
            # The sides of the raised middle are narrower than the sheet's triangles.
            z = np.linspace(z0 + .05, z1 - .06, 7)
            x = self.bulge[0] * (1 - .25 * np.clip((z - self.cowl) / (self.nose - self.cowl), 0, 1))
            lines = [np.column_stack([side_ * (x + d), z]) for side_ in (-1, 1) for d in (-.035, 0, .035)]
        return panel(p, self.hood_top, (0, 1, .2), holes, material, .016, .035, .13, lines=lines)

    def back_panel(self, low, window=True, material='Paintable'):
        """The rear wall of a single cab with its window."""
        w = lambda y: float(self.x(y, self.back[1])) - .009  # noqa: E731
        top = self.rear_roof + .012 - self.drop(False)
        ys = np.linspace(low, top, by_level(9, 4, 3))
        p = [(w(y), y) for y in ys] + [(-w(y), y) for y in ys[::-1]]
        y0, y1 = self.belt + .06, self.rear_roof - self.drop(False) - .07
        hole = rounded([(-w(y0) + .13, y0), (w(y0) - .13, y0), (w(y1) - .10, y1), (-w(y1) + .10, y1)], .06)
        s = panel(np.array(p), self.rear_surface, (0, 0, -1), [hole] if window else (), material, .016, .04, .17 * self.grain)
        if not window:
            return s, Shape()
        s += ring(inset(hole, -.012), .026, self.rear_surface, (0, 0, -1), material='black1s', lift=.003)
        if self.bed:
            # A lamp over the window lights the load.
            at = self.rear_surface(np.array([(0, y1 + .038)]))[0]
            s += only(1, lambda: block((.25, .040, .030), tuple(at + (0, 0, -.004)), .008, 'black1s') + block((.10, .024, .012), tuple(at + (0, 0, -.020)), .003, 'redmain')
                      + both(block((.050, .024, .012), tuple(at + (.086, 0, -.020)), .003, 'PlateMain')))
        return s, panel(hole, self.rear_surface, (0, 0, -1), (), by_level('glassDarkTr', FAR_GLASS, FAR_GLASS), .001, .002, .4, lift=-.006)

    def liner(self, i, width=.42, material='black2s', low=0.0, back=None, top=9):
        """The inside of a wheel opening: a tunnel closed towards the middle."""
        z, y, r = self.axle[i], self.wheel[i], self.arch[i] + .012
        low = max(low, y + .04)
        a = arch(z, y, r, self.square, low, rise=self.rise[i] + .02)
        a[:, 0] = np.clip(a[:, 0], self.tail + .05, self.nose - .05 - self.nose_bow)
        # It ends below bonnet and deck.
        a[:, 1] = np.minimum(a[:, 1], np.minimum(self.hood_line(a[:, 0]) - .045, top) if i == 0 else top)
        x0 = self.x(np.minimum(a[:, 1], self.belt - .05), a[:, 0]) - .022
        x1 = float(self.x(y, z)) - width
        rows = np.stack([np.column_stack([x0, a[:, 1], a[:, 0]]), np.column_stack([np.full(len(a), x1), a[:, 1], a[:, 0]])])
        s = grid(rows, material=material, crease=60)
        centre = np.array((x1 + .1, y, z))
        q = s.p[s.f]
        n = np.cross(q[:, 1] - q[:, 0], q[:, 2] - q[:, 0])
        if (n * (q.mean(1) - centre)).sum() > 0:
            s = s.flip()
        wall = fan(rows[1], material=material)
        q = wall.p[wall.f]
        n = np.cross(q[:, 1] - q[:, 0], q[:, 2] - q[:, 0]).sum(0)
        s = s + (wall if n[0] > 0 else wall.flip())
        return s + only(1, lambda: s.flip().make(back or material).move(-.006, .006))

    # --- inside

    def inside(self, rear=None, seats=(), dash='interior', colour='interior', bench=False, low=None, tub=None):
        """Floor, cards, dashboard, seats and headliner of a closed cabin; below the sill it is only `tub` to each side, if that is given."""
        end = self.back[1] if rear is None else rear
        if Detail.level:
            return self.core(end)
        floor = (self.sill + .06) if low is None else low
        # The carpet lies on the frame, and a tunnel covers the gearbox between the seats.
        carpet, gears = max(floor, self.rail[0] + .085), self.axle[0] - .85
        front = self.cowl + .12
        w = float(self.x(self.sill + .1, 0)) - .035
        foot, card = (tub, self.sill) if tub else (w, floor)
        # Between the front wheels the footwell leaves them room to steer.
        well, (r, tread, _), lock = self.axle[0] - self.arch[0] - .03, self.spec.tyre, math.radians(self.lock or self.spec.lock)
        tight = min(foot, self.spec.track / 2 - tread / 2 * math.cos(lock) - r * math.sin(lock) - .02)
        s = Shape()
        for wide, z0, z1 in ((foot, end + .02, min(front, well)), (tight, well, front - .02)):
            if z1 > z0:
                s += box((wide * 2, .03, z1 - z0), material='undercarriage').move(0, floor - .03, (z0 + z1) / 2) + box((wide * 2, .012, z1 - z0), material='interior').move(0, carpet, (z0 + z1) / 2)
        if self.rail[0] + .18 > floor:
            s += loft([[(-w0, floor, z), (-w0 * .85, self.rail[0] + up, z), (w0 * .85, self.rail[0] + up, z), (w0, floor, z)]
                       for z, w0, up in ((max(gears + .45, front - .03), .25, .28), (gears + .12, .24, .20), (gears - .16, .28, .19), (gears - .46, .28, .17), (gears - .56, .12, .08))], material='interior', crease=40)
        if front > well and tight < foot:
            high, middle = self.hood[1] - floor - .05, (self.hood[1] + floor) / 2 - .03
            s += both(box((.015, high, front - well), material='interior').move(tight, middle, (front + well) / 2) + box((foot - tight, high, .015), material='interior').move((foot + tight) / 2, middle, well))
        s += box(((tight if front > well else foot * .95) * 2, self.hood[1] - floor - .03, .03), material='interior').move(0, (self.hood[1] + floor) / 2 - .02, front - .03)
        # Without a floor as wide as the cab, tyres come up below the dashboard.
        s += Dashboard(self, w).build(dash, self.sill + .03 if tub else 0)
        sx = self.seat[0]
        if Detail.level < 1:
            s += rod((0.02, floor, self.cowl - .34), (.02, floor + .42, self.cowl - .50), .009, 8, material='blackSemigloss')
            s += Shape() + soft((.05, .06, .05), (.02, floor + .45, self.cowl - .51), 'black1s')
            for k, dx in enumerate((-.12, .02, .12)):
                s += block((.05, .07, .015), (sx + dx, floor + .17, self.cowl - .12), .004, 'black1s', turn=30)
            s += rod((sx, self.seat[1] + .20, self.seat[2] + .52), (sx, self.hood[1] - .12, self.cowl - .22), .025, 8, material='black1s')
        for k, (x, y, z) in enumerate(seats or ((sx, *self.seat[1:]), (-sx, *self.seat[1:]))):
            width = .5 if not bench else min(abs(sx) * 1.75, .8)
            s += seat(x, y, z, width, colour, bench, wings=k < 2)
        return s + self.keep(self.trim(end, colour, card))

    def keep(self, s):
        """Notes what belongs to the cabin."""
        self.upper.append(s)
        return s

    def trim(self, end, colour='interior', card=None, cards=True):
        """What covers doors, pillars and roof inside."""
        s, card = Shape(), self.sill + .06 if card is None else card
        for i in range(len(self.doors) - 1 if cards else 0):
            z0, z1 = self.doors[i] - .05, self.doors[i + 1] + .05
            s += only(2, lambda: both(panel(rounded([(z0, card + .02), (z1, card + .02), (z1, self.belt - .01), (z0, self.belt - .01)], .05), self.skin(), (-1, 0, 0), (),
                                            colour, .01, .02, .4, lift=.075)))
            s += only(1, lambda: both(soft((.06, .05, .30), (float(self.x(self.belt - .2, z1)) - .10, self.belt - .22, (z0 + z1) / 2 - .05), 'black1s')))
        w1 = self.top - .05
        s += panel(np.array([(-w1, max(end, self.back[0]) + .06), (w1, max(end, self.back[0]) + .06), (w1, self.screen - .07), (-w1, self.screen - .07)]), self.roof_top, (0, -1, 0), (), 'interr', .01, .01, .5, lift=.035)
        s += only(1, self.pillars)
        s += only(1, lambda: soft((.20, .06, .025), (0, self.roof - .10, self.screen + .02), 'black1s'))
        return s

    def core(self, end):
        """A dark filling that closes the plainer forms' gaps."""
        top = min(max(self.wheel[i] + self.arch[i] for i in (0, 1)) + .02, self.hood[0] - .10)
        inner = min(self.spec.track / 2 - self.spec.tyre[1] / 2 - .04, self.half - .1, float(self.hood_edge(self.axle[0])) - .03)
        front, out = self.nose - .12 - self.nose_bow, Shape()
        if top < self.hood[0] - .06:
            rows = []
            for z, high in ((front, self.hood[0] - .05), (self.cowl, self.hood[1] - .04), (min(end, self.back[1]) + .05, self.belt - .04)):
                w0, w1 = float(self.x(top, z)) - .05, float(self.x(high, z)) - .07
                if z > self.cowl - .01:
                    # Some bonnets are far narrower than the cab.
                    w0, w1 = (min(w, float(self.hood_edge(z)) - .03) for w in (w0, w1))
                rows.append([(w0, top, z), (w1, high, z), (-w1, high, z), (-w0, top, z)])
            out += loft(rows, material='black2s')
        low = self.sill + .05
        if low < top:
            out += box((inner * 2, top - low, front - end - .05), material='black2s').move(0, (top + low) / 2, (front + end) / 2)
            z0, z1 = self.axle[0] - self.arch[0] - .03, max(end, self.axle[1] + self.arch[1]) + .03
            w = float(self.x(low, 0)) - .05
            out += box((w * 2, top - low, z0 - z1), material='black2s').move(0, (top + low) / 2, (z0 + z1) / 2)
        return out + self.keep(self.gloom())

    def gloom(self):
        """The same above the belt."""
        foot, head = float(self.x(self.belt, self.cowl)) - .07, float(self.x(self.roof, 0)) - .08
        ring_ = lambda w, y, a, b: [(w, y, a), (w, y, b), (-w, y, b), (-w, y, a)]  # noqa: E731
        return loft([ring_(foot, self.belt - .06, self.cowl - .12, self.back[1] + .06), ring_(head, min(self.roof, self.rear_roof) - .05, self.screen - .06, self.back[0] + .06)], material='black2s')

    def pillars(self):
        """Covers inside, along the edges of the windows and the roof."""
        (head_y, head_z), end = self._head(), self.back[0] - (self.back[0] - self.back[1]) * self.drop(False) / (self.rear_roof - self.belt)
        tail_y = self.rear_roof - self.drop(False)
        w = lambda y, z: float(self.x(y, z)) - .062  # noqa: E731
        foot = (w(self.belt, self.foot), self.belt - .03, self.foot - .085)
        head, rear = (w(head_y, head_z), head_y - .022, head_z - .09), (w(tail_y, end), tail_y - .022, end + .085)
        base = (w(self.belt, self.back[1]), self.belt - .05, self.back[1] + .09)
        path = smooth([foot, head, *((w(y, z), y - .040, z) for z, y in self.tops), rear, base])
        s = both(bar(path, .085, .05, material='interior'))
        for (x, y, z), dz in ((head, .030), (rear, -.030)):
            s += bar([(-x, y + .01, z + dz), (0, y + .014, z + dz * .8), (x, y + .01, z + dz)], .07, .045, material='interior')
        return s

    def column(self):
        """Where the steering wheel sits and how its column leans."""
        return (self.seat[0], self.seat[1] + .27, self.seat[2] + .46), -28

    # --- below

    def chassis(self, rails=None, sump=True, tank=(.0, .0), pipe=True, box_at=None):
        y, x = self.rail
        nose, tail = self.nose - .10, self.tail + .12
        up = self.wheel[1] + .17
        zr = self.axle[1]
        line = rails or [(x, y + .04, nose), (x, y + .04, self.axle[0] + .3), (x, y, self.axle[0] - .5), (x, y, zr + .75), (x, max(y + .06, up), zr + .25), (x, max(y + .06, up), zr - .25),
                         (x, y + .05, tail + .25), (x, y + .05, tail)]
        s = frame_rail(line)  # noqa: F405
        for z, yy in ((nose, y + .04), (self.axle[0] - .62, y), (zr + .85, y), (tail + .05, y + .05)):
            s += only(2, lambda: box((x * 2, .09, .07), material='undercarriage').move(0, yy, z))
        if Detail.level < 1 and sump:
            high = min(.52, (self.hood[0] - .12 - y - .14) / .76)
            at = (0, y + .14, self.axle[0] - .02)
            # An engine of engines.py stands over the sump.
            s += sump_of(at, height=high)  # noqa: F405
            tall = min(.50, self.hood[0] - .09 - y - .06)
            s += block((.62, tall, .05), (0, y + .06 + tall / 2, min(self.axle[0] + .52, self.nose - .16)), .01, 'black1s')
        z = self.axle[0] - .85 if box_at is None else box_at
        s += only(1, lambda: driveline(y + .02, z))  # noqa: F405
        s += only(2, lambda: soft((.42, .24, .80), (x - .36, y + .03, zr + 1.15), 'black1s') if tank else Shape())
        if pipe:
            p = [(-.24, y + .10, self.axle[0] - .35), (-.26, y - .03, self.axle[0] - .9), (-.27, y - .03, zr + .8), (-.30, self.wheel[1] + .22, zr + .15),
                 (-.34, self.wheel[1] + .20, zr - .2), (-self.rail[1] - .12, y - .05, self.tail + .25), (-self.rail[1] - .16, y - .12, self.tail - .02)]
            s += only(2, lambda: exhaust(smooth(p), ((-.27, y - .03, zr + 1.05), .55, .10)))  # noqa: F405
            s += only(2, lambda: tube([p[-1], np.add(p[-1], (-.004, -.008, -.09))], .036, by_level(12, 6, 4), material='Chromes01'))
            s += only(1, lambda: tube([np.add(p[-1], (-.004, -.008, -.088)), np.add(p[-1], (-.004, -.008, -.092))], .029, 10, material='black2s'))
        return s + self.below_tail()

    def below_tail(self):
        """What hangs between the rails behind the axle and shows below the rear bumper: a spare wheel under a load bed, or else a tank with its straps."""
        (y, x), room = self.rail, self.axle[1] - self.tail - .30
        if Detail.level == 2 or room < .30:
            return Shape()
        z, y = self.tail + .06 + room / 2, y - .04
        r = min(room / 2, x - .055, .37)
        if self.bed and r > .27:
            tyre = lathe([(r * .56, -.085), (r * .90, -.10), (r, -.07), (r, .07), (r * .90, .10), (r * .56, .085)], by_level(28, 12, 6), 'y', material='black2s', crease=35).solid()
            return tyre.move(0, y, z) + lathe([(0, -.035), (r * .30, -.035), (r * .42, -.055), (r * .58, -.088)], by_level(20, 10, 6), 'y', material='RoughMetal', crease=40).solid().move(0, y, z)
        long = min(room, .50)
        s = soft((x * 1.62, .22, long), (0, y, z), 'RoughMetal')
        return s + only(1, lambda: both(box((.035, .232, long + .012), bevel=.012, material='undercarriage').move(x * .42, y, z)))


def smooth(points, n=5):
    """A path with its corners rounded."""
    p = np.asarray(points, float)
    out = [p[0]]
    for a, b, c in zip(p, p[1:], p[2:]):
        r = min(np.linalg.norm(a - b), np.linalg.norm(c - b)) * .45
        u, v = b + unit(a - b) * min(r, .16), b + unit(c - b) * min(r, .16)
        for t in np.linspace(0, 1, by_level(n, 3, 2)):
            out.append((1 - t) ** 2 * u + 2 * t * (1 - t) * b + t * t * v)
    return np.array(out + [p[-1]])


def bed(car, gate=True, ribs=True, inner='black2s', low=None, rail_cap=True, gate_style=None):
    """A load bed with its inside; returns the bed and the tailgate."""
    z0, floor, top = car.bed
    z1 = car.tail + .035
    low = car.sill + .03 if low is None else low
    r = .028
    line = lambda z: np.full(np.shape(z), top)  # noqa: E731
    vt = top - r + r * math.pi / 2 + .035
    a = arch(car.axle[1], car.wheel[1], car.arch[1], car.square, low, rise=car.rise[1])
    # Behind the wheels the sheet ends higher: from behind one sees the tyres.
    tuck = min(.10, max(floor - .09 - low, 0))
    end = [(z1, vt), (z1, low + .04 + tuck)]
    p = np.vstack([[(z0, low), (z0, vt)], end, [(q[0], q[1]) for q in a[::-1] if q[0] > z1 + .02]])
    s = both(panel(clean(p), car.skin(line, r), (1, .4, 0), (), 'Paintable', .014, .03, .14, lines=car.lines))
    w = float(car.x(top - .05, (z0 + z1) / 2)) - r - .045
    thick = .03
    # the inside: floor with ribs, walls, wheel boxes
    s += box((w * 2, .03, z0 - z1 - .02), material=inner).move(0, floor, (z0 + z1) / 2)
    s += only(1, lambda: sum((box((.05, .012, z0 - z1 - .06), material=inner).move(x, floor + .02, (z0 + z1) / 2) for x in np.linspace(-w + .1, w - .1, 11)), Shape()))
    for sign in (-1, 1):
        s += box((thick, top - floor, z0 - z1 - .02), material=inner).move(sign * (w + .0), (top + floor) / 2 - .004, (z0 + z1) / 2)
        if car.wheel[1] + car.arch[1] + car.rise[1] > floor:
            ends = max(car.axle[1] - car.arch[1] - .03, z1 + .02), min(car.axle[1] + car.arch[1] + .03, z0 - .02)
            high = max(car.wheel[1] + car.arch[1] + car.rise[1] - floor + .04, .15)
            wide = w - float(car.x(car.wheel[1], car.axle[1])) + .46
            s += box((wide, high, ends[1] - ends[0]), bevel=by_level(.035, 0, 0), material=inner).move(sign * (w - wide / 2 + .01), floor + high / 2, sum(ends) / 2)
    full = float(car.x(top - .05, z0)) - .03
    # Its narrow upper edge would glitter in full light.
    s += box((full * 2, top - low - .1, .04), bevel=by_level(.008, 0, 0), material='Paintable').move(0, (top + low) / 2 + .045, z0 - .024).paint(sky=lambda p: np.where(p[:, 1] > top - .02, .45, 1))
    s += both(car.liner(1, low=low))
    # the end below the tailgate and the posts that carry the lamps
    foot = floor - .05
    if foot - low - tuck > .03:
        s += box((full * 2 - .01, foot - low - tuck, .05), bevel=by_level(.012, 0, 0), material='Paintable').move(0, (foot + low + tuck) / 2, z1 + .015)
    # Reflectors to both sides, behind the wheels.
    s += marker(car, z1 + .085, (low + tuck + top) / 2 + .02, 'redmain', .070, .030)
    s += both(box((.135, top - foot - .02, .045), bevel=by_level(.012, 0, 0), material='Paintable').move(float(car.x(top - .06, car.tail)) - .070, (top + foot) / 2 - .01, z1 + .012))
    return s, tailgate(car, gate_style) if gate else Shape()


def tailgate(car, style=None, lamp=.13, low=None):
    """The flap at the end of the bed, with an embossed field and its handle."""
    z0, floor, top = car.bed
    w = float(car.x(top - .06, car.tail)) - lamp
    low = floor - .04 if low is None else low
    surface = lambda uv: np.column_stack([uv, np.full(len(uv), car.tail)])  # noqa: E731
    s = panel(rounded([(-w, low), (w, low), (w, top), (-w, top)], .03), surface, (0, 0, -1), (), 'Paintable', .014, .045, .15)
    field = rounded([(-w + .12, low + .09), (w - .12, low + .09), (w - .12, top - .12), (-w + .12, top - .12)], .05)
    s += only(2, lambda: panel(field, surface, (0, 0, -1), (), 'Paintable', by_level(.020, .010, .010), .002, .2, lift=.010))
    for y in (low + .09 + (top - low - .21) * np.array((.13, .28))) if top - low > .38 else ():
        s += swage(lambda uv: surface(uv) - (0, 0, .010), -w + .20, w - .20, y, (0, 0, -1))
    # A rubber edge to load over, and bolts that hold the hinges.
    s += only(1, lambda: block((w * 2 - .05, .012, .060), (0, top + .003, car.tail + .020), .004, 'black2s'))
    s += both(sum((stud(w * .74 + dx, low + .010, car.tail - .022, .009, axis='z') for dx in (-.015, .015)), Shape()))
    # A recessed handle in a bright frame, straps of the hinges, and a lock.
    s += only(2, lambda: block((.22, .060, .02), (0, top - .062, car.tail - .006), .006, 'black1s'))
    s += only(1, lambda: block((.17, .018, .020), (0, top - .052, car.tail - .020), .006, 'Chromes01') + both(block((.055, .050, .030), (w * .74, low + .006, car.tail - .006), .008, 'black1s')))
    s += only(1, lambda: lathe([(0, -.004), (.011, -.004), (.013, 0)], 10, 'z', material='Chromes01').solid().move(.15, top - .062, car.tail - .016))
    s += panel(rounded([(-w, low), (w, low), (w, top), (-w, top)], .03), surface, (0, 0, 1), (), 'bedPgrey', .006, .01, .6, lift=.042)
    return s


def nose(car, grille, lamps, low, top=None, material='Paintable', bars='slats', frame='Chromes01', bar_count=5, bar_material='Chromes01', out=.0, deep=.06, wide=None, radius=.03, follow=False):
    """The panel between the bonnet and the bumper. `grille` = (half width, low, high), `lamps` = outlines of holes as (x, y, half width, half height).
    With `follow` its upper edge climbs with the bonnet where a bent nose runs back."""
    top = float(car.hood_line(car.nose - .02)) - .012 if top is None else top

    def surface(uv):
        x, y = uv.T
        return np.column_stack([x, y, car.nose + out - car.nose_bow * (x / car.half) ** 2])
    w = wide if wide else float(car.x((low + top) / 2, car.nose - car.nose_bow)) - .004
    edge = [(w, top), (-w, top)]
    if follow:
        edge = [(x, float(car.hood_line(car.nose - .02 - car.nose_bow * (x / car.half) ** 2)) - .012) for x in np.linspace(w, -w, by_level(11, 5, 3))]
    p = rounded([(-w, low), (w, low), *edge], [radius, radius, radius, *[0] * (len(edge) - 2), radius])
    holes = []
    g, g0, g1 = grille or (0, 9, 9)
    mouth = rounded([(-g, g0), (g, g0), (g, g1), (-g, g1)], .025)
    if grille:
        holes.append(mouth)
    else:
        frame = bars = None
    for x, y, a, b in lamps:
        if abs(x) - a > g or y + b < g0 or y - b > g1:
            for sign in (-1, 1):
                cx = sign * x
                if a == b:
                    t = np.linspace(0, 2 * math.pi, by_level(25, 13, 7))[:-1]
                    holes.append(np.column_stack([cx + np.cos(t) * a, y + np.sin(t) * a]))
                else:
                    holes.append(rounded([(cx - a, y - b), (cx + a, y - b), (cx + a, y + b), (cx - a, y + b)], .015))
    s = panel(p, surface, (0, 0, 1), holes, material, .012, .05, .14)
    # Behind the openings it is dark, unless one is to see through them.
    if deep:
        s += panel(rounded([(-w + .03, low + .02), (w - .03, low + .02), (w - .03, top - .02), (-w + .03, top - .02)], .02), surface, (0, 0, 1), (), 'black2s', .002, .02, .5, lift=-deep)
    if frame:
        s += ring(inset(mouth, -.014), .022, surface, (0, 0, 1), material=frame, lift=.008, edge=.005, depth=.02)
    curve = lambda x0, x1, y, lift: surface(np.column_stack([np.linspace(x0, x1, by_level(7, 3, 2)), np.full(by_level(7, 3, 2), y)])) + (0, 0, lift)  # noqa: E731
    if bars == 'slats':
        for y in np.linspace(g0, g1, bar_count + 2)[1:-1]:
            s += only(2, lambda: bar(curve(-g - .005, g + .005, y, -.008), .03, (g1 - g0) / bar_count * .32, material=bar_material))
    elif bars == 'posts':
        for x in np.linspace(-g, g, bar_count + 2)[1:-1]:
            at = surface(np.array([(x, (g0 + g1) / 2)]))[0]
            s += only(2, lambda: box((g * 2 / bar_count * .36, g1 - g0 + .01, .03), bevel=by_level(.006, 0, 0), material=bar_material).move(x, at[1], at[2] - .012))
    elif bars == 'mesh':
        for y in np.linspace(g0, g1, bar_count + 2)[1:-1]:
            s += only(1, lambda: bar(curve(-g, g, y, -.016), .008, .008, material='black1s'))
        for x in np.linspace(-g, g, int(bar_count * g * 2 / (g1 - g0)) + 2)[1:-1]:
            at = surface(np.array([(x, (g0 + g1) / 2)]))[0]
            s += only(1, lambda: box((.008, g1 - g0, .008), material='black1s').move(x, at[1], at[2] - .02))
    return s, surface


def place_lamps(shape, surface, x, y, out=.0):
    """A pair of lamps set into the nose."""
    at = surface(np.array([(x, y)]))[0]
    one = shape.move(at[0], at[1], at[2] + out)
    return one + mirror(one)


def strip(car, y, z0, z1, high=.035, material='black1s', thick=.012):
    """A moulding along both flanks."""
    z = np.linspace(z0, z1, by_level(10, 4, 2))
    return both(bar(np.column_stack([car.x(y, z) + thick * .3, np.full(len(z), y), z]), thick, high, material=material))


def lining(s, thick=.008, material='black2s'):
    """Gives a thin sheet its other side."""
    if Detail.level == 2:
        return s
    n = np.zeros_like(s.p)
    np.add.at(n, s.f.reshape(-1), s.corners())
    inner = s.flip().make(material)
    inner.p = s.p - unit(n) * thick
    return s + inner
