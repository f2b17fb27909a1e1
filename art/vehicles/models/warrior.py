"""Warrior: an open car with a long flat bonnet and a soft top that runs down to its tail."""
from making import *  # noqa: F403

NUMBER = 9
SPEC = spec('Warrior', 1350, .53, .56, 2.50, 1.48, (.400, .25, .19), (104, 4100), (238, 1900), 650, 4700, (-3.8, 3.9, 2.2, 1.4, 1, .80), 4.5, (.20, .20), 34, inertia=.4, tank=62,
            drag=(.60, 2.5), bars=(2.6, 1.1), steer=(.55, .36), sag=.44, droop=(.16, .17))
BODY = body(nose=1.90, tail=-1.70, half=.78, sill=.58, belt=1.10, hood=(1.06, 1.10), cowl=.58, screen=.42, roof=1.80, back=(-.52, -1.62), top=.66,
            doors=(.46, -.46), arch=(.47, .47), rise=(.02, .05), rail=(.54, .36), seat=(-.35, .90, -.24), taper=(.05, .0), crown=.0)
STYLE = {'shoulder': .03, 'flat': .21, 'radius': .04, 'nose_bow': .015, 'bow': .0, 'hood_crown': .015, 'bulge': (.30, .014)}


def build(number):
    car = Car(number)
    w, floor, z0, z1 = car.half, car.sill + .02, *car.doors
    dip = floor + .06
    a = arch(car.axle[1], car.wheel[1], car.arch[1], 2.6, floor - .03, forward=False, rise=car.rise[1])
    outline = rounded([(car.cowl + .02, floor - .03), (car.cowl + .02, car.belt), (z0, car.belt), (z0, dip), (z1, dip), (z1, car.belt), (car.tail + .02, car.belt), (car.tail + .02, car.wheel[1] + .1)],
                      (.01, .03, .02, .06, .10, .02, .03, .03))
    tub = flat_plate(np.vstack([outline, [p for p in a if p[0] > car.tail + .05]]), w, edge=.012, depth=.035, step=.14, back='Paintable')
    rim = lambda *p: tube([(w - .012, y, z) for z, y in p], .013, by_level(8, 5, 3), material='Paintable')  # noqa: E731
    tub += rim((car.cowl, car.belt), (z0 + .004, car.belt)) + rim((z1 - .004, car.belt), (car.tail + .03, car.belt))
    # Low steel doors on outer hinges.
    door = rounded([(z0 - .006, dip + .006), (z0 - .006, car.belt), (z1 + .006, car.belt), (z1 + .006, dip + .006)], (.06, .02, .02, .10))
    tub += flat_plate(door, w + .004, edge=.010, depth=.03, back='Paintable') + only(2, lambda: flat_plate(inset(door if turning(door) > 0 else door[::-1], .075), w + .004, edge=.008, depth=.008, back=None, lift=.007))
    tub += only(1, lambda: sum((block((.020, .035, .13), (w + .012, y, z0 - .03), .005, 'black1s') for y in (dip + .12, car.belt - .09)), Shape())) + only(2, lambda: handle(w + .006, car.belt - .07, z1 + .12, .12, 'black1s'))
    hw = float(car.hood_edge(1.1))
    engine_side = flat_plate(rounded([(car.cowl, .80), (car.nose - .03, .80), (car.nose - .03, car.hood[0] - .03), (car.cowl, car.hood[1] - .03)], .01), hw - .01, depth=.03, step=.2)
    shell_ = car.keep(both(tub)) + both(car.liner(1, .30, back='Paintable') + engine_side)
    for high, m in ((0, 'Paintable'), (-.025, 'undercarriage')):
        shell_ += box((w * 2 - .06, .022, car.cowl - car.tail - .02), material=m).move(0, floor + high, (car.cowl + car.tail) / 2)
    fire = rounded([(-w + .03, floor), (w - .03, floor), (w - .03, car.belt + .02), (-w + .03, car.belt + .02)], .04)
    shell_ += cross_plate(fire, car.cowl + .02, 1, depth=.04) + cross_plate(fire, car.cowl - .06, -1, depth=.01)
    shell_ += loft([[(x, y, z) for y, z in ((car.belt + .02, car.cowl + .02), (car.belt + .04, car.cowl - .12), (car.belt - .01, car.cowl - .17), (car.belt - .22, car.cowl - .13))] for x in np.linspace(-w + .03, w - .03, 3)],
                   material='black2s', crease=40)
    car.gauges = (car.seat[0], car.belt - .070, car.cowl - .170)
    shell_ += cluster(*car.gauges)
    for x in (-.35, .35):
        shell_ += seat(x, car.seat[1], car.seat[2], .48, 'interior', False, .54) + only(2, lambda: box((.44, .16, .42), material='black2s').move(x, floor + .10, car.seat[2] + .12))
    shell_ += soft((.90, .12, .38), (0, floor + .32, car.tail + .46), 'interior') + soft((.90, .38, .10), (0, floor + .52, car.tail + .25), 'interior', turn=-8)
    # The windscreen folds on to the bonnet: one pane in a flat frame.
    base, top = car.belt + .05, car.roof - .03
    lean = lambda uv: np.column_stack([uv[:, 0], uv[:, 1], car.cowl - .03 - (uv[:, 1] - base) * .24])  # noqa: E731
    pane = rounded([(-w + .10, base + .08), (w - .10, base + .08), (w - .125, top - .06), (-w + .125, top - .06)], .05)
    shield = panel(rounded([(-w + .03, base), (w - .03, base), (w - .06, top), (-w + .06, top)], .05), lean, (0, 0, 1), [pane], 'Paintable', .010, .035, .3, back='Paintable')
    glass = panel(pane, lean, (0, 0, 1), (), 'glass1s', .001, .002, .4, lift=-.016)
    shield += both(only(2, lambda: block((.05, .12, .05), (w - .11, base - .01, car.cowl + .01), .008, 'black1s'))) + both(only(1, lambda: wiper(lean(np.array([(.14, base + .03)]))[0] + (0, 0, .01), lean(np.array([(.52, base + .14)]))[0] + (0, 0, .01))))
    shell_ += car.keep(shield + both(door_mirror(w - .03, 1.22, car.cowl - .08, .13, .17, 'black1s', .07))) + car.chassis() + aerial(-w + .05, car.belt + .01, car.cowl - .04, .8)
    # Tail: a gate between two posts.
    gate = w - .20
    shell_ += cross_plate(oblong(-gate, gate, floor + .02, car.belt, .03), car.tail + .012, -1, depth=.035, edge=.010) + only(2, lambda: cross_plate(oblong(-gate + .09, gate - .09, floor + .10, car.belt - .09, .04), car.tail + .012, -1, depth=.01, lift=.010))
    shell_ += both(cross_plate(oblong(gate + .006, w, floor - .03, car.belt, .02), car.tail + .012, -1, depth=.035, edge=.010))
    # Upright slots between square lamps.
    face, surface = nose(car, (.285, .70, .97), [(.445, .87, .095, .072)], .60, top=car.hood[0] - .004, bars=None, frame=None, wide=hw + .045, radius=.05)
    face += bars(surface, .285, .70, .97, 'posts', 8, 'Paintable', .46, -.004, .04) + badge(surface, 0, 1.01, (0, 0, 1), .12, .022, 'Chromes01', 1)
    lamps = place_lamps(square_lamp(.175, .130, .06, 'black1s'), surface, .445, .87, -.004)
    tails = both(tail_lamp(.095, .24).turn('y', 180).move(w - .095, car.belt - .17, car.tail - .004))
    return vehicle(car, shell_, {'GlassFront': glass}, {'Fascia0': face, 'Hoods0': jeep_hood(car, hw), 'Headlights0': lamps, 'Taillights0': tails}, ((car.seat[0], car.seat[1] + .25, car.seat[2] + .46), -30), wheel=.195)


def soft_top(c):
    """Canvas over the doors and down to the tail, with clear panes."""
    w, y, low = c.half, c.roof, c.belt + .02
    lean = lambda uv: np.column_stack([w - .012 - .12 * np.maximum(uv[:, 1] - low, 0) ** 1.15, uv[:, 1], uv[:, 0]])  # noqa: E731
    head, hoop, tail = (c.screen - .01, y - .02), (c.back[0], y - .01), (c.tail + .05, low + .05)
    side = rounded([(c.doors[1] - .02, low), (c.doors[1] - .02, y - .05), (hoop[0], y - .05), (tail[0], tail[1]), (tail[0], low)], (.01, .05, .10, .04, .01))
    clear = rounded([(c.doors[1] - .10, low + .08), (c.doors[1] - .10, y - .16), (hoop[0] - .06, y - .16), (-1.34, low + .08)], (.04, .04, .06, .05))
    s = both(panel(side, lean, (1, 0, 0), [clear], 'canvas', .006, .012, .25, back='canvas') + panel(clear, lean, (1, 0, 0), (), 'glassDarkTr', 0, 0, .5, lift=-.004))
    # Frames with clear panes stand on the doors.
    door = rounded([(c.doors[0] - .02, low), (c.cowl - .20, y - .06), (c.doors[1] + .01, y - .06), (c.doors[1] + .01, low)], (.02, .08, .04, .01))
    hole = inset(door if turning(door) > 0 else door[::-1], .055)
    s += both(panel(door, lean, (1, 0, 0), [hole], 'canvas', .006, .012, .3, back='canvas') + panel(hole, lean, (1, 0, 0), (), 'glassDarkTr', 0, 0, .5, lift=-.004))
    s += bar([(x, y - .022, c.screen - .005) for x in (-w + .06, 0, w - .06)], .05, .04, material='canvas')
    # The roof hangs a little between its bows.
    path = [head, (.10, y + .004), (-.20, y + .002), hoop] + [(hoop[0] + (tail[0] - hoop[0]) * t, hoop[1] + (tail[1] - hoop[1]) * t - .035 * math.sin(math.pi * t)) for t in (.12, .35, .6, .85, 1)]
    rows = []
    for z, h in path[::by_level(1, 1, 2)]:
        edge = float(lean(np.array([(z, h)]))[0, 0])
        rows.append([(sign * (edge - out), h - down, z) for sign, steps_ in ((1, ((0, .055), (.012, .018), (.06, .0))), (-1, ((.06, .0), (.012, .018), (0, .055)))) for out, down in steps_])
    s += lining(outward(grid(np.array(rows), material='canvas', crease=60), (0, 1.2, -.4)), .008, 'canvas')
    back = lambda uv: np.column_stack([uv[:, 0], hoop[1] + (tail[1] - hoop[1]) * uv[:, 1] - .035 * np.sin(math.pi * uv[:, 1]) + .004, hoop[0] + (tail[0] - hoop[0]) * uv[:, 1]])  # noqa: E731
    return s + panel(rounded([(-.42, .30), (.42, .30), (.42, .80), (-.42, .80)], .04), back, (0, 1, -1), (), 'GlassDarkReflectiveOnly', 0, 0, .3, lift=.003)


def parts(number):
    c = Car(number)
    w = c.half
    path = [(1.86, .79), (1.80, .945), (1.62, .975), (.92, .975), (.74, .89), (.60, .62)]
    front = both(wing(path, .50, w + .045, .05) + inner_wing(c, path, float(c.hood_edge(1.1)) + .008, .80))
    front += both(only(2, lambda: panel(rounded([(.50, .705), (w + .03, .705), (w + .03, .925), (.50, .945)], .02), lambda uv: np.column_stack([uv, np.full(len(uv), 1.85)]), (0, 0, 1), (), PAINT, .004, .03, .3)))
    front += both(square_lamp(.11, .05, .03, BLACK, 'OrangeGlassMain', 'lightSetB turn').move(.66, .855, 1.872))
    y = c.roof - .06
    cage = tube(smooth([(w - .08, .64, -.56), (w - .08, 1.5, -.56), (w - .16, y, -.55), (-w + .16, y, -.55), (-w + .08, 1.5, -.56), (-w + .08, .64, -.56)]), .027, by_level(10, 6, 4), material=BLACK)
    cage += both(tube(smooth([(w - .16, y - .01, -.55), (w - .17, y - .01, .26), (w - .13, 1.14, .44)]), .022, by_level(9, 5, 4), material=BLACK) + tube(smooth([(w - .14, y - .06, -.57), (w - .13, 1.30, -1.22), (w - .12, 1.06, -1.50)]), .022, by_level(9, 5, 4), material=BLACK))
    spare = block((.12, .40, .06), (.16, .96, c.tail - .04), .008, BLACK) + only(2, lambda: block((.62, .06, .05), (.28, .84, c.tail - .035), .008, BLACK))
    cans = fuel((-.50, .74, c.tail - .11)) + only(2, lambda: block((.40, .03, .20), (-.50, .73, c.tail - .11), .006, BLACK))
    return {'Front0': front_bumper(c, .55, .14, half=.74, out=.13, material=BLACK, back=.0, bow=0, slot=False), 'Rear0': both(beam(np.array([(.34, .56, c.tail - .07), (.56, .56, c.tail - .07), (w, .56, c.tail - .04)]), .07, .13, .015, BLACK)),
            'Rear2': cans, 'Rear13': spare, 'Top0': soft_top(c), 'Mid4': steps(c, None, .028, BLACK, .05), 'FenderFlares0': front, 'FenderFlares10': both(flare(c, 1, .055, .030, BLACK, .02)), 'Cages0': cage}


def spares(c):
    return {'Rear13': ((.16, .64 + c.spec.rear_tyre[0], c.tail - .07), 0)}


NAMES = {'Front0': 'Channel bumper', 'Rear0': 'Bumper', 'Rear13': 'Spare wheel', 'Rear2': 'Jerry cans', 'Top0': 'Soft top', 'Mid4': 'Side bars', 'Fascia0': 'Front', 'Hoods0': 'Bonnet', 'Headlights0': 'Headlamps', 'Taillights0': 'Tail lamps',
         'FenderFlares0': 'Front wings', 'FenderFlares10': 'Rear wings', 'Cages0': 'Roll cage'}
