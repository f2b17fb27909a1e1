"""Dashboards: what a driver looks at all day, so each kind of vehicle has one of its own.

Pieces are made upright as the driver sees them, x to the right and -z towards him, and then leant against the dashboard's face.
"""
import math
import numpy as np
from kit import block, cluster, outward, soft
from shape import Shape, bar, box, lathe, loft, rod, tube

# The padded shelf below the windscreen and the face under it, as height above the bonnet's end and distance from it.
PLAIN = ((.015, -.03), (.035, -.20), (.01, -.34), (-.10, -.38), (-.26, -.30), (-.28, 0))
PROFILES = {
    'board': ((.02, -.03), (.03, -.25), (.015, -.335), (-.03, -.345), (-.17, -.37), (-.26, -.33), (-.28, 0)),
    'pad': ((.015, -.03), (.04, -.18), (.03, -.33), (-.005, -.365), (-.03, -.335), (-.15, -.385), (-.27, -.31), (-.28, 0)),
    'shelf': ((.015, -.03), (.03, -.22), (.012, -.335), (-.035, -.35), (-.145, -.37), (-.24, -.32), (-.26, 0)),
}
# Which kind a model has; the others stay plain.
KINDS = {0: 'shelf', 5: 'truck', 7: 'army', 11: 'wood', 15: 'race', 16: 'screen', 17: 'truck', 25: 'race'}
SHAPES = {'truck': 'board', 'army': 'board', 'race': 'board', 'wood': 'shelf', 'shelf': 'shelf', 'screen': 'pad'}


def knob(radius=.016, deep=.018, material='black1s'):
    return outward(lathe([(radius, 0), (radius * .88, -deep), (0, -deep)], 10, 'z', material=material), (0, 0, 9))


def eye(radius=.036, frame='medGrey'):
    """A round air vent."""
    s = outward(lathe([(radius, 0), (radius * .94, -.012), (radius * .80, -.002), (0, -.002)], 12, 'z', material='black2s'), (0, 0, 9))
    s += outward(lathe([(radius * 1.02, -.011), (radius * .86, -.013)], 12, 'z', material=frame), (0, 0, 9))
    return s + sum((box((radius * 1.5, .003, .006), material='medGrey').move(0, k * radius * .42, -.006) for k in (-1, 0, 1)), Shape())


def grille(width, height, slats, frame='black1s', upright=False):
    """A square air vent."""
    s = block((width, height, .018), (0, 0, -.004), .005, frame)
    for k in range(slats):
        at = (k + .5) / slats - .5
        s += box((.004, height * .8, .004) if upright else (width * .84, .004, .004), material='medGrey').move(*((at * width * .8, 0, -.0145) if upright else (0, at * height * .8, -.0145)))
    return s


def switches(count, apart=.030, material='medGrey'):
    """A row of levers that click up and down."""
    s = block((count * apart + .012, .034, .008), (0, 0, -.002), .003, 'black1s')
    for k in range(count):
        x = (k - (count - 1) / 2) * apart
        s += rod((x, 0, -.006), (x, .009 if k % 3 else -.009, -.028), .0038, 6, material=material)
    return s


def mark(width, height, material='lightgrey 1s'):
    """A flat field, such as a label."""
    w, h = width / 2, height / 2
    return outward(Shape([(-w, -h, 0), (w, -h, 0), (w, h, 0), (-w, h, 0)], [(0, 1, 2), (0, 2, 3)], material), (0, 0, 9)).move(z=-.002)


def meter(radius, angle):
    """A small round instrument whose hand stands still: oil, air and the like."""
    s = outward(lathe([(radius * 1.15, -.002), (radius * 1.08, -.009), (radius * .96, -.004), (0, -.004)], 12, 'z', material='black1s'), (0, 0, 9))
    s += outward(lathe([(radius * 1.16, -.0085), (radius * 1.02, -.0095)], 12, 'z', material='Chromes01'), (0, 0, 9))
    hand = mark(radius * .09, radius * .8).move(0, radius * .32, -.004)
    return s + hand.turn('z', angle) + sum((mark(radius * .07, radius * .18).move(0, radius * .8, -.0035).turn('z', a) for a in (-120, -60, 0, 60, 120)), Shape())


def grip(x0, x1, out=.045, material='black1s'):
    """A handle to hold on to where it gets rough."""
    return tube([(x0, 0, 0), (x0, 0, -out), (x1, 0, -out), (x1, 0, 0)], .011, 7, material=material)


class Dashboard:
    """The dashboard of a closed cabin, from door to door."""

    def __init__(self, car, width):
        model = car.number if isinstance(car.number, int) else car.number[0]
        self.car, self.width = car, width
        self.kind = KINDS.get(model, 'plain')
        self.profile = PROFILES.get(SHAPES.get(self.kind), PLAIN)

    def lean(self, s, x, y):
        """Puts a piece on the face, so many metres below the bonnet's end."""
        for (y0, z0), (y1, z1) in zip(self.profile[1:], self.profile[2:]):
            if y1 <= y <= y0:
                z = z0 + (y0 - y) / max(y0 - y1, 1e-6) * (z1 - z0)
                slope = math.degrees(math.atan2(z0 - z1, y0 - y1))
                return s.turn('x', slope).move(x, self.car.hood[1] + y, self.car.cowl + z)
        raise ValueError(f'no dashboard at {y}')

    def build(self, material, foot):
        car, w = self.car, self.width
        s = loft([[(x, max(car.hood[1] + y, foot), car.cowl + z) for y, z in self.profile] for x in np.linspace(-w + .03, w - .03, 5)], material=material, crease=50)
        return s + self.hood() + cluster(*car.gauges, 12) + getattr(self, self.kind)()

    def hood(self):
        """The housing of the driver's instruments and what shades them."""
        sx, y, z = self.car.seat[0], self.car.hood[1] + .020, self.car.cowl - .374
        square = self.kind in ('truck', 'army', 'wood')
        top = ((.225, .075), (-.225, .075)) if square else ((.20, .055), (-.20, .055)) if self.kind == 'screen' else ((.205, .070), (-.205, .070))
        s = loft([[(sx + dx, y + dy, z + dz) for dx, dy in ((-.225, -.085), (.225, -.085), *top)] for dz in (0, .20)], material='black1s')
        if self.kind == 'screen':
            a = np.radians(np.linspace(0, 180, 9))
            return s + bar(np.column_stack([sx + .228 * np.cos(a), y - .045 + .125 * np.sin(a) ** .6, np.full(9, z + .035)]), .12, .012, up=(0, 0, 1), material='interior')
        return s + box((.47 if square else .43, .010, .20), bevel=.004, material='black2s').move(sx, y + (.080 if square else .075), z + .070)

    def plain(self):
        """Radio, air vents, switches and glove box."""
        w, sx = self.width, self.car.seat[0]
        radio = block((.24, .075, .020), (0, 0, 0), .006, 'black1s') + block((.15, .035, .006), (0, .003, -.012), .002, 'black2s') + mark(.07, .005).move(0, .005, -.014)
        radio += sum((knob(.014, .016, 'medGrey').move(k * .10, 0, -.010) for k in (-1, 1)), Shape())
        s = self.lean(radio, 0, -.055) + sum((self.lean(knob(.020, .020), x, -.145) for x in (-.075, 0, .075)), Shape())
        s += sum((self.lean(grille(.095, .060, 4), x, -.055) for x in (-w + .10, w - .10, .19)), Shape())
        return s + self.lean(block((.38, .105, .014), (0, 0, 0), .008, 'interior') + block((.07, .016, .014), (0, .030, -.010), .004, 'medGrey'), -sx, -.160)

    def wood(self):
        """A broad American one: a band of wood between chrome, a radio with push buttons, the ashtray below it."""
        w, sx = self.width, self.car.seat[0]
        x0, x1 = sx + .26, w - .05
        middle, wide = (x0 + x1) / 2, x1 - x0
        wood = block((wide, .085, .010), (0, 0, -.001), .002, 'PropDarkWood').map_uv(lambda p, uv: np.column_stack([p[:, 0] * .9, p[:, 1] * .9 + .37]))
        s = self.lean(wood + sum((box((wide, .006, .014), material='Chromes01').move(0, k * .045, -.002) for k in (-1, 1)), Shape()), middle, -.092)
        x = sx + .44
        radio = block((.21, .066, .016), (0, 0, -.008), .003, 'Chromes01') + block((.135, .024, .006), (0, .012, -.017), .002, 'black2s') + mark(.11, .004).move(0, .014, -.019)
        radio += sum((block((.022, .012, .010), (k * .027, -.016, -.018), .002, 'black1s') for k in (-2, -1, 0, 1, 2)), Shape())
        radio += sum((knob(.012, .018, 'Chromes01').move(k * .088, 0, -.016) for k in (-1, 1)), Shape())
        s += self.lean(radio, x, -.092)
        s += sum((self.lean(eye(.036, 'Chromes01'), k, -.092) for k in (x + .165, w - .12)), Shape()) + self.lean(eye(.034, 'Chromes01'), -w + .11, -.080)
        s += self.lean(block((.15, .040, .014), (0, 0, 0), .004, 'black1s') + block((.05, .008, .010), (0, .010, -.010), .002, 'Chromes01'), x, -.185 if self.profile[-2][0] < -.20 else -.14)
        s += self.lean(block((.030, .020, .010), (0, 0, -.006), .003, 'Chromes01'), w - .33, -.092)
        # The gear lever stands on the column.
        y, z = self.car.hood[1], self.car.cowl
        return s + rod((sx + .03, y - .06, z - .42), (sx + .20, y - .015, z - .47), .007, 7, material='Chromes01') + soft((.05, .028, .028), (sx + .215, y - .012, z - .474), 'black1s')

    def screen(self):
        """A tall screen with a map between upright vents, a row of knobs, and a console between the seats."""
        car, w, sx = self.car, self.width, self.car.seat[0]
        y, z = car.hood[1], car.cowl
        road = lambda points, thick, material: bar([(*p, 0) for p in points], thick, .0012, up=(0, 0, 1), material=material)  # noqa: E731
        s = block((.30, .185, .018), (0, 0, 0), .008, 'black1s') + box((.276, .160, .002), material='GlassDarkReflectiveOnly').move(0, 0, -.0095)
        s += (road([(-.13, -.03), (-.05, -.012), (.01, .03), (.13, .045)], .005, 'medGrey') + road([(-.09, .07), (-.05, -.012), (-.06, -.072)], .004, 'medGrey')
              + road([(.02, -.072), (.012, -.02), (.01, .03), (.05, .074)], .008, 'Paintable') + lathe([(.007, 0), (0, 0)], 8, 'z', material='lightgrey 1s').flip().move(.012, -.02, -.002)).move(0, 0, -.0115)
        s = s.turn('x', 9).move(.03, y - .035, z - .405)
        s += sum((self.lean(grille(.044, .105, 4, 'black1s', True), x, -.095) for x in (-.165, .225)), Shape())
        s += self.lean(grille(.105, .050, 3), -w + .11, -.080) + self.lean(grille(.105, .050, 3), w - .11, -.080)
        s += self.lean(block((.30, .038, .012), (0, 0, 0), .004, 'black1s') + sum((knob(.015, .020, 'medGrey').move(k * .105, 0, -.006) for k in (-1, 0, 1)), Shape()), .03, -.180)
        # A seam of bright metal runs along the pad, and leather lies on the passenger's side.
        s += self.lean(box((w - .31, .007, .008), material='Chromes01'), (w + .25) / 2, -.062)
        s += self.lean(block((w - .36, .062, .014), (0, 0, 0), .010, 'interr'), (w + .28) / 2, -.108)
        end, low = car.seat[2] - .10, car.sill + .06
        high = car.seat[1] + .12 - low
        s += box((.21, high, z - .34 - end), bevel=.015, material='interior').move(0, low + high / 2, (z - .34 + end) / 2) + soft((.20, .07, .32), (0, low + high + .03, end + .16), 'interr')
        s += sum((outward(lathe([(.040, 0), (.036, .005), (.032, 0), (0, 0)], 12, 'y', material='black2s'), (0, -9, 0)).move(-.045 + k * .09, low + high + .001, end + .42) for k in (0, 1)), Shape())
        return s + soft((.05, .09, .06), (0, low + high + .05, end + .56), 'black1s') + box((.11, .004, .12), material='black1s').move(0, low + high + .002, end + .56)

    def truck(self):
        """Steel plate full of round gauges, switches and warnings, and a handle for the man beside the driver."""
        w, sx = self.width, self.car.seat[0]
        x = sx + .49
        plate = block((.44, .120, .010), (0, 0, -.002), .003, 'medGrey')
        plate += sum((meter(.027, a).move(-.165 + k * .066, .022, -.006) for k, a in enumerate((-40, 25, 80, -75, 10))), Shape())
        plate += switches(6, .030).move(-.105, -.036, -.006) + switches(3, .034, 'Chromes01').move(.075, -.036, -.006) + mark(.05, .016).move(.170, .022, -.006) + mark(.05, .022).move(.170, -.030, -.006)
        s = self.lean(plate, x, -.095) + self.lean(eye(.034), -w + .11, -.085) + self.lean(eye(.034), w - .09, -.085)
        s += self.lean(grip(-.12, .12), w - .29 if w > .8 else w - .22, -.055) + self.lean(block((.24, .075, .012), (0, 0, 0), .004, 'black2s'), w - .29 if w > .8 else w - .22, -.115)
        y, z = self.car.hood[1], self.car.cowl
        for k, high in enumerate((-.19, -.26)):
            at = sx + .42 + k * .085
            s += rod((at, self.car.sill + .08, z - .36), (at, y + high, z - .50), .009, 7, material='blackSemigloss') + soft((.042, .046, .042), (at, y + high + .02, z - .505), 'black1s' if k else 'medGrey')
        return s

    def army(self):
        """The engine sits between the seats: on its wide cover a radio set, before it switches under guards."""
        car, w, sx = self.car, self.width, self.car.seat[0]
        y, z = car.hood[1], car.cowl
        end, low, high = car.seat[2] - .25, car.sill + .06, y - .27 - car.sill
        s = box((.56, high, z - .32 - end), bevel=.03, material='interior').move(0, low + high / 2 - .03, (z - .32 + end) / 2)
        top = low + high - .03
        set_ = block((.25, .10, .17), (0, .05, 0), .008, 'black1s') + block((.22, .075, .006), (0, .052, -.087), .002, 'medGrey')
        set_ += sum((knob(.012, .014).move(x, .035, -.089) for x in (-.085, .085)), Shape()) + meter(.022, 30).move(.03, .062, -.088) + mark(.05, .010).move(-.065, .072, -.089)
        set_ += tube([(-.125, .05, -.05), (-.17, .03, -.12), (-.16, .00, -.19), (-.08, .012, -.22)], .006, 5, material='black1s') + block((.045, .032, .08), (-.06, .016, -.23), .008, 'black1s')
        s += set_.move(.09, top, z - .46)
        panel_ = block((.36, .100, .010), (0, 0, -.002), .003, 'black1s') + switches(5, .034, 'lightgrey 1s').move(-.06, .020, -.006) + switches(4, .040).move(-.06, -.026, -.006)
        panel_ += sum((meter(.022, a).move(.130, yy, -.006) for yy, a in ((.026, -60), (-.026, 40))), Shape())
        s += self.lean(panel_, .0, -.090) + self.lean(eye(.036), -w + .11, -.085) + self.lean(eye(.036), w - .10, -.085)
        return s + self.lean(grip(-.17, .17, .05, 'medGrey'), -sx + .06, -.045) + self.lean(block((.42, .085, .012), (0, 0, 0), .006, 'interr'), -sx + .06, -.115)

    def shelf(self):
        """Painted sheet like the body's, round vents, a handle across the passenger's side, and a ball that shows how far it leans."""
        w, sx = self.width, self.car.seat[0]
        x0, x1 = sx + .26, w - .04
        s = self.lean(block((x1 - x0, .082, .008), (0, 0, -.001), .003, 'Paintable'), (x0 + x1) / 2, -.090)
        radio = block((.175, .054, .014), (0, 0, -.006), .004, 'black1s') + block((.10, .022, .006), (0, .006, -.014), .002, 'black2s') + mark(.05, .006).move(-.01, .007, -.016)
        radio += sum((knob(.011, .016, 'medGrey').move(k * .070, 0, -.012) for k in (-1, 1)), Shape())
        s += self.lean(radio, sx + .40, -.090) + self.lean(grip(-.13, .13, .042), w - .30, -.066) + self.lean(eye(.034, 'lightgrey 1s'), -w + .10, -.085)
        s += self.lean(eye(.034, 'lightgrey 1s'), w - .085, -.100) + self.lean(switches(4), sx + .40, -.165)
        y, z = self.car.hood[1], self.car.cowl
        compass = outward(lathe([(.024, -.030), (.030, -.006), (.024, .016), (0, .026)], 12, 'y', material='black1s'), (0, -9, 0)) + mark(.030, .012).move(0, -.004, -.028)
        return s + compass.move(0, y + .058, z - .20)

    def race(self):
        """Bare aluminium with what a race needs: switches, a start button, two warning lamps."""
        w, sx = self.width, self.car.seat[0]
        x = sx + .46 if sx else .40
        plate = block((.30, .115, .008), (0, 0, -.002), .002, 'RoughMetal') + switches(5, .042, 'Chromes01').move(-.02, .026, -.005)
        plate += knob(.020, .014, 'black1s').move(-.10, -.028, -.005) + knob(.015, .020, 'Chromes01').move(-.10, -.028, -.006) + meter(.024, 70).move(-.035, -.028, -.005) + meter(.024, -20).move(.025, -.028, -.005)
        plate += mark(.055, .020).move(.10, -.028, -.005) + sum((knob(.003, .004, 'medGrey').move(i * .14, j * .048, -.005) for i in (-1, 1) for j in (-1, 1)), Shape())
        s = self.lean(plate, x, -.095)
        wide = (x - .17) - (sx + .25) if sx else 0
        if wide > .02:
            s += self.lean(block((wide, .115, .006), (0, 0, -.001), .002, 'RoughMetal'), sx + .25 + wide / 2, -.095)
        if w - .05 > x + .17:
            wide = w - .05 - x - .17
            s += self.lean(block((wide, .115, .006), (0, 0, -.001), .002, 'RoughMetal') + grip(-wide * .38, wide * .38, .045), x + .17 + wide / 2, -.095)
        return s
