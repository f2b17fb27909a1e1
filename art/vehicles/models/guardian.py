"""Guardian: an armoured carrier, wedges above and below, a hatch ring on top."""
from making import *  # noqa: F403

NUMBER = 6
SPEC = spec('Guardian', 7900, .51, 1.85, 3.60, 2.04, (.600, .36, .255), (330, 2900), (1050, 1500), 650, 3300, (-5.2, 5.6, 3.3, 2.2, 1.5, 1.15, .9, .72), 5.6, (.26, .26), 34, inertia=1.5, diesel=True,
            tank=210, drag=(.8, 6.6), tyres='truck', bars=(.5, .5), grip=(1, 1.19), diff=75, steer=(.9, .55), shift=.3, droop=(.20, .20))
BODY = body(nose=2.78, tail=-2.88, half=1.20, sill=1.06, belt=1.90, hood=(1.66, 1.88), cowl=1.52, screen=1.10, roof=2.62, back=(-2.28, -2.84), top=.92,
            doors=(1.08, .10), arch=(.70, .70), rise=(.04, .05), rail=(1.02, .46), seat=(-.58, 1.56, .52), taper=(.16, .04), square=6, crown=.0,
            belly=((2.30, .80, 1.02), (1.60, .62, .80), (-1.60, .62, .80), (-2.50, .80, 1.00)), press=((1.04, -.08), (1.34, 0), (9, 0)))
STYLE = {'radius': .03, 'pillar': .13, 'shoulder': .025, 'flat': .02, 'hood_crown': .0, 'roof_crown': .0, 'nose_bow': .03, 'bow': .0, 'fall': .0}
DASHBOARD = 'army'


def bolts(places, out=.010, material='Paintable'):
    """Heads of bolts on the right side, as (x, y, z)."""
    return only(1, lambda: sum((outward(lathe([(0, out), (.011, out), (.014, 0)], 6, 'x', material=material), (-1, 0, 0)).move(*p) for p in places), Shape()))


def build(number):
    car = Car(number)
    # Above such wheels the tunnels end with the flanks.
    tunnel = car.liner
    car.liner = lambda i, **more: tunnel(i, **{**more, 'low': car.sill - .02})
    rear = tuple((x, car.seat[1] - .06, z) for z in (-.90, -1.70) for x in (-.62, .62))
    shell_, glass = closed(car, True, ((-.30, -.92), (-1.04, -1.66)), rear=-2.70, seats=((-.58, *car.seat[1:]), (.58, *car.seat[1:]), *rear), mirrors=False, back_low=1.14, back_window=False)
    x = lambda y, z: float(car.x(y, z))  # noqa: E731
    # Below the floor the hull runs together like a boat's, so that a blast goes past it.
    rows = [[(w + .05, 1.12, z), (w, low, z), (w * .3, low - .10, z), (-w * .3, low - .10, z), (-w, low, z), (-w - .05, 1.12, z)] for z, w, low in car.belly]
    shell_ += loft(rows, material='black2s', crease=20)
    # Plates bolted on: over the doors, along the flanks, on the bonnet.
    flat = lambda z0, z1, y0, y1: panel(rounded([(z0, y0), (z1, y0), (z1, y1), (z0, y1)], .05), car.skin(), (1, 0, 0), (), 'Paintable', .010, .018, .3, lift=.026)  # noqa: E731
    for z0, z1 in ((.20, 1.00), (-.98, -.10), (-2.74, -2.52)):
        plate_ = flat(z0, z1, 1.36, 1.80) + bolts([(x(y, z) + .026, y, z) for y in (1.41, 1.75) for z in np.linspace(z0 + .06, z1 - .06, 2 if z1 - z0 < .5 else 4)])
        shell_ += both(plate_)
    lid = car.hood_panel() + only(2, lambda: panel(oblong(-.52, .52, 1.90, 2.56, .04), car.hood_top, (0, 1, 0), (), 'Paintable', .010, .016, .4, lift=.022)) + vents(car.hood_top, -.34, .34, 1.74, 9, .12)
    # The panes are thick: heavy frames stand around them, and a bar parts the windscreen.
    a, b = car.glass_line()
    length = float(np.linalg.norm(b - a))
    shell_ += bar(car.windscreen_surface(np.array([(0, 0), (0, length)])) + (0, .005, .012), .13, .05, material='Paintable')
    o = rounded([(-1.04, .0), (1.04, .0), (.90, length), (-.90, length)], .04)
    shell_ += ring(inset(o if turning(o) > 0 else o[::-1], .0), .075, car.windscreen_surface, (0, .3, 1), material='Paintable', lift=.014, edge=.010, depth=.03)
    for i, w in ((0, None), (None, (-.30, -.92)), (None, (-1.04, -1.66))):
        pane = car.window_outline(0) if w is None else car.quarter(*w, 0)
        shell_ += both(ring(inset(pane if turning(pane) > 0 else pane[::-1], -.045), .050, car.skin(), (1, 0, 0), material='Paintable', lift=.016, edge=.008, depth=.02))
    # Slots before the radiator, lamps in boxes with a grille of bars.
    face, surface = nose(car, (.60, 1.28, 1.54), [], 1.10, bars=None, frame=None, radius=.03, deep=.10)
    face += bars(surface, .60, 1.28, 1.54, 'slats', 4, 'Paintable', .55, -.004, .05)
    lamp = block((.26, .22, .14), (0, 0, -.02), .015, 'Paintable') + round_lamp(.075, .05, 'black1s').move(0, 0, .058) + only(1, lambda: sum((rod((q, -.09, .075), (q, .09, .075), .007, 6, material='black1s') for q in (-.045, .0, .045)), Shape()))
    face += place_lamps(lamp, surface, .88, 1.44, .03) + place_lamps(square_lamp(.14, .05, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn'), surface, .88, 1.26, .010)
    beam_ = front_bumper(car, 1.12, .24, half=1.12, out=.08, material='Paintable', bow=.02, back=.10, wide=.14, slot=False)
    shell_ += face + beam_ + both(only(2, lambda: hook(.62, 1.10, car.nose + .14, 'redmain', 1.6)))
    # One heavy door closes the back; steps and a spare wheel beside it.
    end = car.rear_surface
    door = rounded([(-.46, 1.20), (.46, 1.20), (.40, 2.40), (-.40, 2.40)], .05)
    shell_ += panel(door, end, (0, 0, -1), [oblong(-.17, .17, 1.98, 2.16, .03)], 'Paintable', .014, .03, .3, lift=.040, back='black2s') + panel(oblong(-.17, .17, 1.98, 2.16, .03), end, (0, 0, -1), (), 'GlassDarkReflectiveOnly', 0, 0, .4, lift=.024)
    shell_ += only(2, lambda: sum((block((.16, .09, .05), (.50, y, float(car.rear_z(y)) - .050), .010, 'black1s') for y in (1.40, 2.14)), Shape()) + rod((-.34, 1.62, float(car.rear_z(1.62)) - .085), (-.16, 1.62, float(car.rear_z(1.62)) - .085), .018, 8, material='black1s'))
    # Plates are bolted to both sides of it, with steps and rails to climb up by; below hang what it tows and what marks it on the road.
    at = lambda px, py, out=0.0: np.array((px, py, float(end(np.array([(px, py)]))[0, 2]) - out))  # noqa: E731
    for y0, y1, x0, x1 in ((1.24, 1.86, .60, .90), (1.96, 2.38, .58, .82)):
        o = oblong(x0, x1, y0, y1, .04)
        shell_ += both(only(2, lambda: panel(o, end, (0, 0, -1), (), 'Paintable', by_level(.012, .010, .010), .012, .3, lift=.026))
                       + sum((stud(*at(px, py, .028), .015, 'RoughMetal', 'z') for px in (x0 + .045, x1 - .045) for py in np.linspace(y0 + .05, y1 - .05, 3 if y1 - y0 > .5 else 2)), Shape()))
    shell_ += only(1, lambda: both(tube(smooth([at(.545, 1.30), at(.545, 1.32, .075), at(.545, 1.78, .075), at(.545, 1.80)], 2), .013, 5, up=(1, 0, 0), material='black1s')))
    shell_ += only(1, lambda: sum((tube(smooth([at(.62, y), at(.62, y, .085), at(.86, y, .085), at(.86, y)], 2), .013, 5, material='black1s') for y in (1.98, 2.24)), Shape()))
    shell_ += sum((stud(*at(px, py, .042), .012, 'RoughMetal', 'z') for px, py in ((-.40, 1.26), (.40, 1.26), (-.35, 2.34), (.35, 2.34), (-.42, 1.62), (.42, 1.78), (-.385, 1.98))), Shape())
    # The door's window has a shutter, its lock a long lever.
    shell_ += only(1, lambda: block((.40, .030, .030), tuple(at(0, 2.19, .060)), .006, 'black1s') + both(block((.030, .050, .030), tuple(at(.19, 2.16, .056)), .005, 'black1s')) + block((.07, .13, .030), tuple(at(-.36, 1.62, .055)), .010, 'black1s')
                    + ring(oblong(-.205, .205, 1.945, 2.185, .040), .026, end, (0, 0, -1), material='black1s', lift=.050, edge=.004, depth=.010))
    shell_ += tape(-.92, .92, 1.10, car.back[1] - .134, .045) + both(shackle(.66, .995, car.back[1] - .08, 1.7)) + only(1, lambda: block((.13, .13, .16), (0, 1.00, car.back[1] - .08), .014, 'black1s') + rod((0, .98, car.back[1] - .18), (0, 1.06, car.back[1] - .18), .024, 8, material='RoughMetal'))
    shell_ += only(1, lambda: both(ring(oblong(-.075, .075, -.155, .155, .02), .012, lambda uv: np.column_stack([uv, np.zeros(len(uv))]), (0, 0, 1), material='black1s', lift=.030, edge=.004, depth=.030).turn('y', 180).move(1.02, 1.34, car.back[1] - .024)))
    shell_ += both(tail_lamp(.10, .26).turn('y', 180).move(1.02, 1.34, car.back[1] - .020)) + block((1.90, .16, .14), (0, 1.10, car.back[1] - .06), .02, 'Paintable') + only(2, lambda: block((.80, .04, .26), (0, .86, car.back[1] - .10), .008, 'diamondPlate') + both(rod((.36, .88, car.back[1] - .06), (.36, 1.08, car.back[1] - .06), .016, 7, material='black1s')))
    # Things a crew needs outside: mirrors, smoke pots, cans in racks.
    shell_ += both(door_mirror(x(1.96, 1.16) - .02, 2.06, 1.18, .20, .32, 'black1s', .14)) + aerial(-.86, 2.62, -1.9, 1.4) + aerial(.86, 2.62, -1.9, 1.1)
    lid += both(only(1, lambda: sum((lathe([(0, 0), (.036, 0), (.036, .15), (0, .15)], 12, 'z', material='black1s').solid().turn('x', -24).move(.52 + k * .10, 1.93, 1.66) for k in range(3)), Shape())))
    shell_ += both(fuel((0, 0, 0), 'Paintable').turn('y', 90).move(x(1.5, -2.1) + .095, 1.36, -2.30) + only(2, lambda: block((.20, .03, .42), (x(1.5, -2.1) + .09, 1.345, -2.30), .006, 'black1s')))
    return vehicle(car, shell_, glass, {'Hoods0': lid}, car.column(), wheel=.23)


def parts(number):
    c = Car(number)
    y, z = c.roof, -.20
    ring_ = lathe([(.46, 0), (.54, 0), (.54, .07), (.46, .07), (.46, 0)], by_level(28, 14, 8), 'y', material=PAINT, crease=40).move(0, y - .01, z)
    # Shields stand around the hatch, and a searchlight looks over the front one.
    shields = Shape()
    for k, (angle, high) in enumerate(((0, .36), (52, .34), (-52, .34), (100, .30), (-100, .30), (180, .28))):
        s = flat_plate(rounded([(-.25, 0), (.25, 0), (.21, high), (-.21, high)], .03), .0, edge=.008, depth=.02, step=.4, back=PAINT).turn('z', 8)
        shields += s.move(.52, .05, 0).turn('y', -90 + angle)
    top = shields.move(0, y, z) + ring_
    top += round_lamp(.11, .10, BLACK).move(.0, y + .50, z + .58) + only(2, lambda: rod((0, y + .34, z + .52), (0, y + .44, z + .54), .020, 8, material=BLACK))
    lid = lathe([(0, 0), (.44, 0), (.44, .035), (0, .045)], by_level(24, 12, 7), 'y', material=PAINT, crease=40).solid().turn('x', -78).move(0, y + .12, z - .60)
    return {'Top0': top + lid}


NAMES = {'Hoods0': 'Bonnet', 'Top0': 'Hatch ring'}
