"""Bolt-on parts that do not grow out of a body's own sheet metal: bumpers, flares, steps, racks, cages, pipes."""
import math
import numpy as np
from cars import Car, lining, smooth
from details import hook, shackle, stud
from kit import *  # noqa: F403
from kit import block, inward, only, outward, plate, round_lamp, square_lamp
from panels import Detail, arch, by_level, both, clean, inset, mirror, panel, ring, rounded, turning
from shape import Shape, ball, bar, box, grid, lathe, loft, rod, tube, unit

BLACK, STEEL, DARK, PAINT = 'black1s', 'Chromes01', 'medDarkGrey2s', 'Paintable'


def beam(path, wide, high, radius=.02, material=STEEL, lean=0.0):
    """A rounded section swept along a path that lies level."""
    path = np.asarray(path, float)
    along = unit(np.gradient(path, axis=0))
    side = unit(np.column_stack([along[:, 2], np.zeros(len(path)), -along[:, 0]]))
    o = rounded([(-wide / 2, -high / 2), (wide / 2, -high / 2), (wide / 2 - lean, high / 2), (-wide / 2, high / 2)], by_level(min(radius, wide * .45, high * .45), 0, 0))
    rings = path[:, None] + o[None, :, 0, None] * side[:, None] + o[None, :, 1, None] * np.array((0, 1.0, 0))
    return loft(rings, material=material, crease=38)


def wrap(half, y, z, bow=.04, back=.25, corner=.12, sign=1):
    """The line of a bumper: slightly bowed, its ends turned back along the body."""
    x = np.linspace(0, half - corner, by_level(5, 3, 2))
    right = [(a, y, z - sign * bow * (a / half) ** 2) for a in x]
    z1 = right[-1][2]
    right += [(half - corner + corner * math.sin(a), y, z1 - sign * corner * (1 - math.cos(a))) for a in np.linspace(0, math.pi / 2, by_level(6, 3, 2))[1:]]
    right.append((half, y, z1 - sign * (corner + back)))
    return np.array([(-a, b, c) for a, b, c in right[:0:-1]] + right)


def front_bumper(car, y, high=.17, half=None, out=.10, material=STEEL, hooks='redmain', slot=True, bow=.03, back=.18, wide=.09, lamps=None):
    half = (float(car.x(y + .1, car.nose - .2)) + .035) if half is None else half
    z = car.nose + out
    s = beam(wrap(half, y, z, bow, back), wide, high, .025, material)
    if slot:
        s += only(1, lambda: beam(wrap(half * .55, y, z + wide / 2 - .004, bow * .3, .0, .02), .012, high * .42, .005, 'black2s'))
    if hooks:
        for x in (-.40, .40):
            s += hook(x, y - high * .30, z + wide / 2 - .02 - bow * (x / half) ** 2, hooks)
    s += both(block((.07, .10, .30), (car.rail[1], y, z - .18), .01, 'undercarriage'))
    if lamps:
        s += both(spot(lamps, .05, BLACK).move(half * .66, y, z + wide / 2 - bow * .43 + .006))
    return s


def rear_bumper(car, y, high=.17, half=None, out=.10, material=STEEL, step=True, wide=.12, hitch=True, plate_at=0.0):
    half = (float(car.x(y + .1, car.tail + .2)) + .008) if half is None else half
    # Its lower edge lies high, so that one sees the tyres below it.
    y, high = y + high * .26, high * .74
    z = car.tail - out
    s = beam(wrap(half, y, z, .015, .14, .09, -1), wide, high, .022, material)
    if material == STEEL:
        s += only(1, lambda: beam(wrap(half * .93, y, z - wide / 2 + .003, .013, .0, .02, -1), .014, high * .24, .005, 'black2s'))
    # Reflectors to both sides, and lamps that light the plate from above.
    s += only(2, lambda: both(block((.11, .030, .012), (half * .70, y, z - wide / 2 - .002 + .015 * .49), .004, 'redmain')))
    s += only(1, lambda: sum((block((.050, .020, .046), (plate_at + dx, y + .092, z - wide / 2 - .006), .006, BLACK) + block((.034, .006, .024), (plate_at + dx, y + .080, z - wide / 2 - .014), .002, 'ChrMirror') for dx in (-.10, .10)), Shape()))
    # Shackles to tow by below it, bolts that hold it to the frame, the socket for a trailer's lamps.
    face = z - wide / 2
    s += only(1, lambda: both(shackle(half * .56, y - high / 2 - .016, face + .024, 1.15)))
    s += both(sum((stud(half * q, y + high * .24, face + .015 * q * q, .012, 'RoughMetal', 'z') for q in (.52, .90)), Shape()))
    if half > .7:
        s += only(1, lambda: outward(lathe([(0, .030), (.026, .028), (.030, .018), (.030, -.02)], 10, 'z', material=BLACK), (0, 0, -1)).turn('y', 180).move(half * .34, y - high / 2 - .034, face + .03))
        # Rubber horns keep what it meets off the steel.
        s += only(1, lambda: both(block((.052, high * 1.16, .050), (half * .47 if half * .47 > .34 else .34, y, face - .006), .012, 'black2s')))
    if step:
        # Ribbed rubber to stand on, to both sides of the plate.
        s += only(1, lambda: both(box((half * .62, .008, wide * .74), material='black2s').move(half * .44, y + high / 2 + .002, z)
                                  + sum((box((half * .58, .005, .010), material=material).move(half * .44, y + high / 2 + .008, z + k * wide * .24) for k in (-1, 0, 1)), Shape())))
    if hitch:
        # Low enough to leave the plate free.
        foot = y - high / 2 - .105
        s += only(1, lambda: box((.075, .075, .16), bevel=.008, material='undercarriage').move(0, foot, z - .02) + ball(.028, 10, 6, material=STEEL).move(0, foot + .075, z - .10)
                  + rod((0, foot, z - .10), (0, foot + .06, z - .10), .012, 7, material=STEEL))
    s += both(block((.07, .10, .26), (car.rail[1], y, z + .16), .01, 'undercarriage'))
    return s + only(2, lambda: plate((plate_at, y + .01, z - wide / 2 - .008), True))


def guard(car, y0, y1, half=.34, out=.16, radius=.026, material=BLACK, posts=(.34,), lamps=True, cross=True):
    """A hoop of tubes in front of the grille."""
    z = car.nose + out
    s = tube(smooth([(-half, y0, z), (-half, y1 - .03, z + .015), (-half + .08, y1, z + .01), (half - .08, y1, z + .01), (half, y1 - .03, z + .015), (half, y0, z)]), radius, by_level(10, 6, 4), material=material)
    if cross:
        s += tube([(-half, (y0 + y1) / 2 + .02, z + .01), (half, (y0 + y1) / 2 + .02, z + .01)], radius * .8, by_level(8, 5, 3), material=material)
    if lamps:
        s += both(spot(.085, .07, BLACK).move(half * .55, y1 - .11, z + .05))
    return s


def flare(car, i, wide=.05, thick=.05, material=BLACK, lip=.03, low=None, cover=False):
    """A lip round a wheel opening, on the right side. One that is to `cover` keeps the opening round where the sheet metal is cut out higher; the tyre has room inside it."""
    low = car.sill + .03 if low is None else low
    a = arch(car.axle[i], car.wheel[i], car.arch[i], car.square, low, rise=0 if cover else car.rise[i])
    if i == 0:
        a = a[a[:, 0] < car.nose - .045]
    else:
        a = a[a[:, 0] > car.tail + .045]
    t = unit(np.gradient(a, axis=0))
    n = np.column_stack([t[:, 1], -t[:, 0]])
    centre = np.array((car.axle[i], car.wheel[i]))
    n = np.where(((a - centre) * n).sum(1, keepdims=True) < 0, -n, n)
    rings = []
    for (z, y), (nz, ny) in zip(a, n):
        row, room = [], max(0, ny) * car.rise[i] if cover else 0
        for r, x in by_level(((room - .006, -.03), (room * .92 - .010, wide * (.30 if cover else .96)), (-.006, wide * .90), (.004, wide), (lip, wide * .97), (thick + lip, wide * (.62 if cover else .35)), (thick + lip + .012, -.012)),
                             *[((room - .006, -.03), (0, wide), (lip, wide * .97), (thick + lip + .01, -.012))] * 2):
            yy, zz = y + ny * r, z + nz * r
            row.append((float(car.x(min(yy, car.belt), zz)) + x, yy, zz))
        rings.append(row)
    s = loft(rings, material=material, crease=75 if cover else 42)
    if wide < .04 or material != BLACK:
        return s
    # Bolts hold a wide one to the sheet metal.
    for k in np.linspace(1.5, len(a) - 2.5, 7).round().astype(int) if not Detail.level else ():
        p, q = np.array(rings[k][-3]), np.array(rings[k][-2])
        s += stud(*(p * .45 + q * .55 + (.002, 0, 0)), .012, 'RoughMetal')
    return s


def flap(car, i, wide=.26, high=.26, material='black2s'):
    """A mud flap behind a wheel."""
    z = car.axle[i] - car.arch[i] - .015
    x = car.spec.track / 2
    top = max(car.sill + .08, car.wheel[i] + .02)
    if z < car.tail + .06:
        z = car.tail + .06
    s = box((wide, high, .012), bevel=by_level(.004, 0, 0), material=material)
    if i == 1:
        # Behind the rear wheels they bear a print, and a strip of steel that keeps them down.
        print_ = lambda a, b, y0, y1, m: panel(np.array([(a, y0), (b, y0), (b + .03, y1), (a + .03, y1)]), lambda uv: np.column_stack([uv, np.full(len(uv), -.008)]), (0, 0, -1), (), m, 0, 0, 9)  # noqa: E731
        s += only(1, lambda: sum((print_(a * wide - .015, (a + .13) * wide - .015, -high * .12, high * .16, 'PlateMain' if a < .2 else 'redmain') for a in (-.32, -.13, .06, .25)), Shape())
                  + box((wide * .94, .030, .006), material=STEEL).move(0, -high / 2 + .045, -.010))
    return both(s.turn('x', -6).move(x, top - high / 2, z) + only(1, lambda: box((wide, .03, .02), material=BLACK).move(x, top - high + .03, z - .012)))


def shell(zc, yc, radius, x0, x1, start, end, drop=.06, lip=.05, material=PAINT, stretch=1.0, bulge=.0):
    """A round fender over a wheel, on the right side: an arc about the axle, its outer edge rolled down."""
    n, m = by_level(22, 10, 6), by_level(9, 5, 3)
    rows = []
    for a in np.radians(np.linspace(start, end, n)):
        row = []
        for u in np.linspace(0, 1, m):
            r = radius + bulge * math.sin(math.pi * u) - drop * u ** 3.5 - (lip if u > .999 else 0)
            x = x0 + (x1 - x0) * min(1.0, u * 1.06) ** .92
            row.append((x, yc + math.sin(a) * r, zc + math.cos(a) * r * stretch))
        rows.append(row)
    s = outward(grid(np.array(rows), material=material, crease=70), ((x0 + x1) / 2, yc, zc))
    edges = [tube([row[-1] for row in rows], .009, by_level(7, 4, 3), material=material)] + [tube(row, .008, by_level(6, 4, 3), material=material) for row in (rows[0], rows[-1])]
    return lining(s) + only(2, lambda: sum(edges, Shape()))


def wing(path, x0, x1, lip=.04, material=PAINT, edge=0.0):
    """A flat fender along a side-view path (z, y), its outer edge turned down, on the right side; `edge` is the radius of a rolled rim."""
    p = smooth([(x1, y, z) for z, y in path], 6)
    # The lip hangs towards the wheel, not straight down.
    t = unit(np.gradient(p[:, 1:], axis=0))
    hang = np.column_stack([-t[:, 1], t[:, 0]])
    hang = np.where(((np.mean([(b, a) for a, b in path], axis=0) - (.35, 0) - p[:, 1:]) * hang).sum(1, keepdims=True) < 0, -hang, hang)
    rows = np.array([[(x0, y, z), (x1 - .025, y, z), *((x, y + h * d[0], z + h * d[1]) for x, h in ((x1 - .006, .006), (x1, .024), (x1, .024 + lip)))] for (_, y, z), d in zip(p, hang)])
    s = lining(outward(grid(rows, material=material, crease=40), ((x0 + x1) / 2, path[0][1] - .25, float(np.mean([q[0] for q in path])))))
    if edge:
        s += only(2, lambda: sum((tube(line, edge, by_level(7, 4, 3), material=material) for line in (rows[:, -1], rows[0], rows[-1])), Shape()))
    return s


def inner_wing(car, path, x, side):
    """The wall between a front wheel and the engine below a flat wing with the side-view path (z, y): from the sheet beside the engine, which ends at the height `side` and lies at `x`,
    down and in towards the frame, so that a turned wheel has room."""
    low = car.rail[0] + .03
    line = np.array(sorted(path))
    rows = []
    for z in np.linspace(line[0, 0] + .01, line[-1, 0] - .02, by_level(14, 7, 5)):
        high = max(float(np.interp(z, *line.T)) - .012, side + .01)
        y = np.linspace(high, low, by_level(7, 4, 3))
        rows.append(np.column_stack([np.interp(y, (low, low + .08, side), (car.rail[1] + .06, car.rail[1] + .08, x)), y, np.full(len(y), z)]))
    return lining(outward(grid(np.array(rows), material='black2s', crease=60), (0, low + .2, car.axle[0])))


def steps(car, y=None, radius=.035, material=BLACK, out=.06, flat=False):
    """Bars or boards below the doors."""
    y = car.sill - .03 if y is None else y
    z0, z1 = car.axle[0] - car.arch[0] - .08, car.axle[1] + car.arch[1] + .08
    if car.bed:
        z1 = max(z1, car.back[1] - .1)
    x = float(car.x(car.sill, (z0 + z1) / 2)) + out
    if flat:
        s = box((.17, .035, z0 - z1), bevel=by_level(.012, 0, 0), material=material).move(x - .06, y, (z0 + z1) / 2)
        s += only(1, lambda: sum((box((.11, .006, .05), material='diamondPlate').move(x - .05, y + .02, z) for z in np.linspace(z0 - .1, z1 + .1, 9)), Shape()))
    else:
        s = tube(smooth([(x - .14, y, z0 + .04), (x, y, z0 - .08), (x, y, z1 + .08), (x - .14, y, z1 - .04)]), radius, by_level(10, 6, 4), material=material)
        s += only(1, lambda: sum((box((.05, .006, .34), material='black2s').move(x, y + radius - .001, z) for z in ((z0 + z1) / 2 + .25,)), Shape()))
    for z in np.linspace(z0 - .15, z1 + .15, 3):
        s += only(2, lambda: rod((x - .03, y, z), (car.rail[1], car.rail[0], z), .018, 6, material='undercarriage'))
    return both(s)


def rack(car, z0, z1, high=.10, material=BLACK, lamps=4, slats=8, wide=None):
    """A roof basket with lamps on its front rail."""
    y = car.roof + car.roof_crown + .03
    w = car.top - .03 if wide is None else wide
    r = .016
    loop = smooth([(-w, y + high, (z0 + z1) / 2), (-w, y + high, z0), (w, y + high, z0), (w, y + high, z1), (-w, y + high, z1), (-w, y + high, (z0 + z1) / 2)])
    s = tube(loop, r, by_level(8, 5, 3), material=material) + only(2, lambda: tube(loop - (0, high, 0), r, by_level(8, 5, 3), material=material))
    for z in np.linspace(z0, z1, slats):
        s += only(2, lambda: rod((-w, y, z), (w, y, z), r * .7, 6, material=material))
        s += only(1, lambda: both(rod((w, y, z), (w, y + high, z), r * .7, 6, material=material)))
    for z in (z0 - .12, z1 + .12):
        s += only(2, lambda: both(rod((w - .02, y, z), (w + .03, car.roof - .01, z), r, 6, material=material)))
    for x in np.linspace(-w + .14, w - .14, lamps) if lamps else ():
        s += round_lamp(.07, .06, BLACK).move(x, y + high + .03, z0 + .05)
    return s


def carrier(car, slats=4, material=BLACK):
    """Two rails along the roof with bars across."""
    z0, z1, x = car.screen - .16, car.back[0] + .12, car.top - .09
    high = car.roof + car.roof_crown + .05
    s = both(tube([(x, high - .05, z0), (x, high, z0 - .07), (x, high, z1 + .07), (x, high - .05, z1)], .014, by_level(7, 4, 3), material=material))
    for z in np.linspace(z0 - .12, z1 + .12, slats):
        s += only(2, lambda: box((x * 2, .016, .045), bevel=by_level(.004, 0, 0), material=material).move(0, high, z))
    return s


def visor(car, material=PAINT):
    """A shade over the windscreen."""
    x = np.linspace(-car.top + .03, car.top - .03, by_level(7, 4, 3))
    line = lambda y, z: np.column_stack([x, y + .03 * (1 - (x / car.top) ** 2), z - .05 * (x / car.top) ** 2])  # noqa: E731
    sheet = outward(grid(np.array([line(car.roof + .012, car.screen - .02), line(car.roof - .01, car.screen + .10), line(car.roof - .045, car.screen + .19)]), material=material, crease=60), (0, 0, 0))
    return lining(sheet, .006)


def tailpipe(car, side_exit=False, radius=.032, material=STEEL, double=False):
    """A silencer with a polished end."""
    x, y, z = car.half * .62, car.rail[0] - (.02 if side_exit else .11), car.tail
    s = tube(smooth([(.24, y, car.axle[1] + .95), (x, y - .01, car.axle[1] + .62), (x + .04, y, car.axle[1] + .5)] if side_exit else
                    [(.22, car.wheel[1] + .20, car.axle[1] + .1), (.34, car.wheel[1] + .20, car.axle[1] - .25), (x, y + .01, z + .30), (x + .02, y, z + .02)]), radius, by_level(10, 6, 4), material='RoughMetal')
    end = (x + .04, y, car.axle[1] + .5) if side_exit else (x + .02, y, z + .02)
    mouth = np.array((end[0] + .13, y - .01, end[2] - .06) if side_exit else (end[0], y, end[2] - .13))
    s += tube([end, mouth], radius * 1.35, by_level(12, 7, 4), material=material)
    s += only(1, lambda: tube([mouth - unit(mouth - end) * .01, mouth + unit(mouth - end) * .002], radius * 1.12, 12, material='black2s'))
    return s + (mirror(s) if double else Shape())


def bracket(car, z, y, x=0.0):
    """What a spare wheel hangs on at the rear end: a plate with studs on two arms."""
    plate_ = lathe([(0, -.030), (.075, -.030), (.085, -.022), (.085, 0), (0, 0)], by_level(18, 8, 5), 'z', material=BLACK, crease=40).solid()
    s = plate_.move(x, y, z + .020) + block((.10, .46, .030), (x, y, z + .030), .008, BLACK) + only(2, lambda: block((.34, .07, .028), (x, y - .14, z + .030), .008, BLACK))
    studs = [(x + math.cos(a) * .057, y + math.sin(a) * .057) for a in np.arange(5) * math.tau / 5]
    return s + only(1, lambda: sum((rod((a, b, z), (a, b, z - .05), .007, 6, material='RoughMetal') for a, b in studs), Shape()))


def strap(points, wide=.034, material=BLACK):
    """A belt laid over things, through points across the vehicle (x, y) at one place along it."""
    return only(2, lambda: bar(smooth(points, 3), .006, wide, up=(0, 0, 1), material=material))


def case(size, at, material='medDarkGrey2s'):
    """A hard case with a lid, ribs and two latches that look to the rear."""
    w, h, d = size
    s = block((w, h * .60, d), (at[0], at[1] + h * .30, at[2]), .018, material) + block((w + .012, h * .38, d + .012), (at[0], at[1] + h * .81, at[2]), .024, material)
    s += only(1, lambda: sum((block((.030, h * .92, d + .022), (at[0] + x * w, at[1] + h * .50, at[2]), .008, material) for x in (-.36, .36)), Shape()))
    return s + only(1, lambda: sum((block((.055, .050, .016), (at[0] + x * w, at[1] + h * .62, at[2] - d / 2 - .012), .004, STEEL) for x in (-.20, .20)), Shape()))


def roll(length, radius, at, material='canvas', along='x'):
    """A tent or sleeping bag rolled up, held by two belts."""
    n = by_level(13, 7, 5)
    flat = radius * .84
    profile = [(0, -length / 2), (radius * .70, -length / 2 - .004), (radius * .96, -length / 2 + .030), (radius, -length * .25), (radius * 1.03, 0), (radius, length * .25), (radius * .96, length / 2 - .030),
               (radius * .70, length / 2 + .004), (0, length / 2)]
    s = lathe(profile if not Detail.level else profile[::2], n, along, material=material, crease=50).solid()
    for t in (-.30, .30):
        s += only(1, lambda: lathe([(radius * 1.035, length * t - .016), (radius * 1.055, length * t - .012), (radius * 1.055, length * t + .012), (radius * 1.035, length * t + .016)], n, along, material=BLACK))
    return s.scale(1, flat / radius, 1).move(at[0], at[1] + flat, at[2])


def bag(size, at, material='canvas'):
    """A full travelling bag with a flap and its handle."""
    s = soft(size, (at[0], at[1] + size[1] / 2, at[2]), material)
    s += only(1, lambda: soft((size[0] * .96, size[1] * .30, size[2] * 1.03), (at[0], at[1] + size[1] * .86, at[2]), material))
    return s + only(1, lambda: tube(smooth([(at[0] - .08, at[1] + size[1] * .98, at[2]), (at[0] - .07, at[1] + size[1] + .045, at[2]), (at[0] + .07, at[1] + size[1] + .045, at[2]), (at[0] + .08, at[1] + size[1] * .98, at[2])]), .008, 6, material=BLACK))


def fuel(at, material='redmain'):
    """A fuel can that stands across the vehicle."""
    x, y, z = at
    s = block((.345, .43, .165), (x, y + .215, z), .035, material)
    s += only(1, lambda: sum((bar([(x - .12, y + a, z + d), (x + .12, y + b, z + d)], .012, .018, up=(0, 0, 1), material=material) for d in (-.085, .085) for a, b in ((.09, .33), (.33, .09))), Shape()))
    s += only(1, lambda: sum((rod((x - .11, y + .462, z + d), (x + .06, y + .462, z + d), .010, 6, material=material) for d in (-.045, 0, .045)), Shape()) + both(block((.018, .04, .11), (0, 0, 0), .004, material).move(.08, 0, 0)).move(x - .025, y + .445, z))
    return s + only(2, lambda: rod((x + .13, y + .42, z), (x + .17, y + .475, z), .026, 8, material=BLACK))


def crate(size, at, material='PropPaleWood'):
    """An open frame of planks round a load."""
    w, h, d = size
    x, y, z = at
    s = block((w - .05, h * .86, d - .05), (x, y + h * .43, z), .01, 'bedPgrey')
    for k in range(3):
        t = y + h * (.16 + .34 * k)
        s += sum((box((w, h * .24, .018), bevel=by_level(.003, 0, 0), material=material).move(x, t, z + e * (d / 2 - .009)) + box((.018, h * .24, d), bevel=by_level(.003, 0, 0), material=material).move(x + e * (w / 2 - .009), t, z) for e in (-1, 1)), Shape())
    return s + only(1, lambda: sum((box((.045, h, .045), material=material).move(x + a * (w / 2 - .03), y + h / 2, z + b * (d / 2 - .03)) for a in (-1, 1) for b in (-1, 1)), Shape()))


def roof_load(w, y, z0, z1):
    """Luggage in a roof basket half as wide as `w` from place to place along it, fastened with belts."""
    deep = z0 - z1
    s = case((.62, .30, .44), (-w + .37, y, z0 - .28)) + case((.52, .26, .44), (w - .32, y, z0 - .28), 'bedPgrey')
    s += roll(min(1.15, w * 1.5), .135, (-.06, y, z0 - .66))
    s += strap([(-w, y, z0 - .28), (-w + .05, y + .31, z0 - .28), (-.03, y + .31, z0 - .28), (.12, y + .27, z0 - .28), (w - .05, y + .27, z0 - .28), (w, y, z0 - .28)])
    if deep > 1.5:
        s += bag((.72, .30, .40), (-w + .44, y, z0 - 1.04)) + fuel((w - .26, y, z0 - .95)) + fuel((w - .26, y, z0 - 1.14), PAINT)
        s += strap([(-w, y, z0 - 1.04), (-w + .08, y + .30, z0 - 1.04), (-.10, y + .32, z0 - 1.04), (.10, y + .02, z0 - 1.04)])
    return s


def toolbox(car, high=.42):
    """A chest of tread plate across the bed behind the cab."""
    z0, floor, top = car.bed
    w = float(car.x(top - .05, z0)) - .085
    y = top - high * .80
    s = box((w * 2 - .16, high * .80, .44), bevel=by_level(.010, 0, 0), material=BLACK).move(0, y + high * .36, z0 - .30)
    s += both(box((w - .02, high * .12, .50), bevel=by_level(.014, 0, 0), material=BLACK).move(w / 2 + .004, top + .022, z0 - .30))
    s += only(1, lambda: both(sum((box((w * .80, .008, .030), material='medDarkGrey2s').move(w / 2, top + .022 + high * .06 + .003, z0 - .30 + dz) for dz in np.linspace(-.17, .17, 5)), Shape())))
    return s + only(1, lambda: both(block((.10, .05, .016), (w * .5, top - .045, z0 - .528), .005, STEEL)))


def lying(at, material='redmain'):
    """A fuel can on its side."""
    return fuel((0, -.2, 0), material).turn('x', 90).move(*at)


def on_toolbox(car):
    """A tarpaulin rolled up and fuel cans, belted to the chest behind the cab."""
    z0, _, top = car.bed
    y, z = top + .050, z0 - .30
    w = min(.62, car.half - .36)

    def made():
        s = roll(w + .28, .105, (-w + (w + .28) / 2, y, z), 'canvas') + lying((w - .02, y + .085, z - .02)) + lying((w - .37, y + .085, z - .02), PAINT)
        return s + strap([(w - .02, y, z + .24), (w - .02, y + .18, z + .20), (w - .02, y + .18, z - .22), (w - .02, y, z - .25)])
    return only(1, made)


def can(x, y, z):
    """A fuel can."""
    s = box((.17, .34, .46), bevel=by_level(.035, 0, 0), material=PAINT).turn('y', 90).move(x, y, z)
    return s + only(1, lambda: rod((x - .10, y + .20, z), (x + .10, y + .20, z), .012, 6, material=PAINT) + box((.02, .24, .03), material=BLACK).move(x, y, z - .095))


def bed_load(c):
    """A toolbox behind the cab, and luggage fastened at the bed's end."""
    floor, z1 = c.bed[1] + .02, c.tail + .10
    w = min(.46, c.half - .47)
    return {'Beds0.Toolbox': toolbox(c) + on_toolbox(c), 'Beds0.Gear': case((.78, .36, .48), (-w + .36, floor, z1 + .40)) + fuel((w - .10, floor, z1 + .26)) + fuel((w - .10, floor, z1 + .46), PAINT)
            + roll(.95, .14, (0, floor, z1 + .82)) + strap([(-w - .02, floor, z1 + .40), (-w, floor + .37, z1 + .40), (w * .5, floor + .37, z1 + .40), (w * .5 + .02, floor, z1 + .40)])}


def cap(c, y0, y1, material=BLACK, bend=1.25):
    """A cover over the bed, as high as `y0` at the cab and `y1` at the gate, with side windows and a flap of glass."""
    z0, z1, low = c.back[0] - .03, c.tail + .05, c.bed[2] + .004
    line = lambda z: y0 + (y1 - y0) * np.clip((z0 - np.asarray(z, float)) / (z0 - z1), 0, 1) ** bend  # noqa: E731
    zs = np.linspace(z0, z1, 12)
    side = clean(np.vstack([[(z0 - .045, low)], np.column_stack([zs, line(zs) - .03]), [(z1, low)]]))
    hole = rounded(np.vstack([[(z0 - .14, low + .10)], np.column_stack([zs[1:9] - .02, line(zs[1:9]) - .15]), [(zs[8] - .02, low + .10)]]), .03)
    s = both(panel(side, c.skin(), (1, 0, 0), [hole], material, .012, .03, .16, back='black2s') + panel(hole, c.skin(), (1, 0, 0), (), 'GlassDarkReflectiveOnly', .001, .002, .3, lift=-.006))
    top = lambda uv: np.column_stack([uv[:, 0], line(uv[:, 1]) + .035 * (1 - (uv[:, 0] / .9) ** 2) - .012, uv[:, 1]])  # noqa: E731
    wide = lambda z: float(c.x(float(line(z)), z)) - .010  # noqa: E731
    edge = [(wide(z), z) for z in zs]
    s += panel(rounded([*edge, *[(-x, z) for x, z in edge[::-1]]], [.04, *[0] * 10, .05, .05, *[0] * 10, .04]), top, (0, 1, -.3), (), material, .014, .04, .18, back='black2s')
    for k in (.28, .50, .72):
        z = z0 + (z1 - z0) * k
        s += only(2, lambda: both(panel(rounded([(.16, z - .03), (.60, z - .03), (.60, z + .03), (.16, z + .03)], .02), top, (0, 1, 0), (), material, .006, .006, .3, lift=.010)))
    end = lambda uv: np.column_stack([uv, np.full(len(uv), z1 - .01) + .03 * (uv[:, 0] / .9) ** 2])  # noqa: E731
    w = wide(z1) - .02
    flap_ = rounded([(-w - .03, low), (w + .03, low), (w - .02, y1 + .005), (-w + .02, y1 + .005)], .03)
    return s + panel(flap_, end, (0, 0, -1), (), 'GlassDarkReflectiveOnly', .006, .02, .3, back='black2s') + ring(flap_, .030, end, (0, 0, -1), material=material, lift=.006)


def pipe(points, radius, material=BLACK, bend=True, up=None):
    return tube(smooth(points) if bend else points, radius, by_level(10, 6, 4), material=material, **({'up': up} if up else {}))


def spot(radius, depth=.07, bezel=BLACK):
    """A round lamp for parts that carry many: it looks along z and costs a quarter of one in a vehicle's face."""
    n = 20 if radius > .085 else 16
    if Detail.level:
        return round_lamp(radius, depth, bezel)
    s = outward(lathe([(radius * 1.12, -.010), (radius * 1.11, .008), (radius * .97, .004)], n, 'z', material=bezel, crease=40), (0, 0, -.03))
    s += inward(lathe([(radius * .97, .000), (radius * .62, -depth * .72), (0, -depth)], n, 'z', material='ChrMirror', crease=60), (0, 0, .05))
    s += outward(lathe([(radius * .30, -depth * .72), (0, -depth * .52)], 8, 'z', material='lights Emissive', crease=60), (0, 0, -1))
    s += outward(lathe([(radius * .98, .002), (radius * .55, .014), (0, .020)], n, 'z', material='glassShiny', crease=80), (0, 0, -.4))
    return s + outward(lathe([(radius * 1.12, -.008), (radius * .72, -depth - .008), (0, -depth - .014)], n, 'z', material=BLACK, crease=60), (0, 0, 0))


def room_before_wheels(c, z):
    """How far a bumper's ends may reach back from `z`: turned front wheels swing out ahead of their openings."""
    return max(.05, z - c.axle[0] - c.spec.tyre[0] * 1.13 - .045)


def roof_line(c, z):
    return np.interp(z, c.crest[:, 0], c.crest[:, 1])


def roof_height(c, z0, z1):
    """The highest place of a roof between two places along it."""
    return float(np.max(roof_line(c, np.linspace(z1, z0, 9)))) + c.roof_crown
