"""Parts to buy for cars of bare tubes, which have no sheet metal to hang anything on."""
import numpy as np
from details import oblong
from kit import block, only
from outfits import slim
from outlines import spare
from panels import both, by_level, panel, rounded
from parts import BLACK, PAINT, STEEL, fuel, roll, strap
from shape import Shape, box, loft, rod

# By model: the roof's height, front and rear end and half width; a flank's line from front to rear (z, lower and upper edge, distance from the middle); where the tail can carry a wheel.
FRAMES = {18: ((1.74, .20, -.50, .44), ((.62, .50, .93, .585), (.05, .50, 1.02, .605), (-.52, .50, 1.00, .590)), (0, 1.13, -1.46)),
          24: ((2.00, -.05, -.68, .46), ((.30, .74, 1.24, .585), (-.20, .74, 1.36, .590), (-.72, .74, 1.26, .575)), (0, 1.20, -1.66))}


def cage_rack(c):
    """A tray on the cage with a spare wheel, cans and a tent."""
    y, z0, z1, w = FRAMES[c.number][0]
    y, z1 = y + .045, z1 - .38
    rail = [(-w, z0 - .05), (w, z0 - .05), (w, z1), (-w, z1), (-w, z0 - .05)]
    s = slim([(x, y, z) for x, z in rail], .015, BLACK, False) + slim([(x, y + .10, z) for x, z in rail], .013, BLACK, False)
    s += only(1, lambda: sum((rod((x, y, z), (x, y + .10, z), .010, 6, material=BLACK) for x, z in rail[:-1]), Shape())) + only(2, lambda: sum((box((w * 2, .012, .05), material=BLACK).move(0, y, z) for z in np.linspace(z0 - .10, z1 + .05, 6)), Shape()))
    s += both(only(2, lambda: sum((rod((w - .04, y - .07, z), (w - .04, y, z), .014, 6, material=BLACK) for z in (z0 - .10, z1 + .44)), Shape())))
    s += spare(c.spec.tyre[0] * .96, .24).turn('x', -90).move(.0, y + .02, z1 + .36)
    return s + roll(.74, .10, (0, y + .005, z0 - .15)) + strap([(-w, y, z0 - .15), (0, y + .20, z0 - .15), (w, y, z0 - .15)])


def sprint_wing(c, material=PAINT):
    """A wing as large as the car, set over the cage: it presses the car into the bend."""
    y, z0, z1, w = FRAMES[c.number][0]
    y, w, z0, z1 = y + .34, w + .22, z0 + .10, z1 - .42
    chord = [(0, .0), (.12, .045), (.45, .085), (.80, .12), (1, .20), (.80, .095), (.45, .058), (.12, .012)]
    s = loft([[(x, y + h, z0 + (z1 - z0) * t) for t, h in chord] for x in (-w, w)], material=material, crease=30)
    end = rounded([(z0 + .06, y - .10), (z0 + .02, y + .14), (z1 + .02, y + .34), (z1 - .04, y - .06)], .04)
    s += sum((loft([[(x + d, b, a) for a, b in end] for d in (-.007, .007)], material=material, crease=30) for x in (-w, w)), Shape())
    roof = y - .34
    return s + both(slim([(w - .26, roof - .05, z0 - .16), (w - .22, y + .03, z0 - .20)], .015, STEEL, False) + slim([(w - .26, roof - .05, z1 + .48), (w - .22, y + .10, z1 + .30)], .015, STEEL, False))


def flank_plates(c, material=PAINT):
    """Sheets along the flanks that reach up to the elbows, with a window of net above them."""
    rows = FRAMES[c.number][1]
    z = [r[0] for r in rows][::-1]
    at = lambda uv: np.column_stack([np.interp(uv[:, 0], z, [r[3] for r in rows][::-1]) + .022, uv[:, 1], uv[:, 0]])  # noqa: E731
    outline = rounded([(r[0], r[1] + .02) for r in rows] + [(r[0], r[2]) for r in rows[::-1]], .03)
    s = panel(outline, at, (1, 0, 0), (), material, .008, .016, .3, back='black2s')
    low, high = min(r[1] for r in rows) + .10, min(r[2] for r in rows) - .07
    s += only(2, lambda: panel(oblong(z[0] + .10, z[-1] - .10, low, high, .04), at, (1, 0, 0), (), BLACK, .004, .006, .5, lift=.006))
    return both(s + only(1, lambda: sum((block((.020, .022, .022), tuple(at(np.array([(a, b)]))[0] + (.008, 0, 0)), 0, STEEL) for a in np.linspace(z[0] + .05, z[-1] - .05, 5) for b in (low - .045,)), Shape())))


def tail_spare(c):
    """A spare wheel on a frame over the tail, with a can to each side."""
    x, y, z = FRAMES[c.number][2]
    s = spare(c.spec.tyre[0], .26).turn('y', 180).turn('x', 24).move(x, y + .10, z - .02)
    s += both(slim([(.30, y - .34, z + .10), (.24, y - .06, z + .02), (.14, y + .12, z + .06)], .018)) + slim([(-.26, y - .10, z + .03), (.26, y - .10, z + .03)], .016, BLACK, False)
    return s + both(fuel((0, 0, 0)).turn('y', 90).move(.42, y - .30, z + .26))
