"""The bodies of the vehicles, each put together from the kit in its own way."""
from types import SimpleNamespace
import numpy as np
from cars import *  # noqa: F403
from cars import Car, bed, lining, nose, place_lamps, smooth, strip, tailgate
from kit import *  # noqa: F403
from kit import block, door_mirror, only, round_lamp, seat, soft, square_lamp, steering_wheel, tail_lamp
from dimensions import side as dimensions_side
from panels import Detail, by_level, both, inset, mirror, panel, ring, rounded
from shape import Shape, ball, bar, box, fan, grid, lathe, loft, rod, tube


def vehicle(body, glass=None, parts=None, column=None, places=None, wheel=.19):
    return SimpleNamespace(body=body, glass=glass or {}, parts=parts or {}, column=column, places=places or {}, steering=steering_wheel(wheel) if column else None)


def closed(car, tail=False, windows=(), bench=False, colour='interior', rear=None, seats=(), back_low=None, mirrors=True, hood=False, vee=True, dash='black2s', back_window=True):
    """Fenders, doors, roof, glass and inside of a car; returns the body and its panes."""
    doors = range(len(car.doors) - 1)
    half = car.fender() + car.cabin(tail, windows) + sum((car.door(i) for i in doors), Shape()) + car.liner(0)
    if tail:
        half += car.liner(1)
    if mirrors:
        z = car.doors[0] - .16
        half += door_mirror(float(car.x(car.belt + .04, z)) - .01, car.belt + .08, z)
    frame, front = car.windscreen()
    low = (car.sill + .10) if back_low is None else back_low
    wall, back = car.back_panel(low, back_window)
    body = both(half) + car.roof_panel() + car.cowl_panel() + frame + wall + car.inside(rear, seats, dash, colour, bench) + car.chassis(vee=vee)
    if hood:
        body += car.hood_panel()
    side = sum((car.pane(car.window_outline(i, -.012), 'glass1s' if i == 0 else 'glassDarkTr') for i in doors), Shape())
    side += sum((car.pane(car.quarter(*w, -.006), 'glassDarkTr') + ring(car.quarter(*w, -.004), .022, car.skin(), (1, 0, 0), material='black1s', lift=.003) for w in windows), Shape())
    return body, {'GlassFront': front, 'GlassLeft': mirror(side), 'GlassRight': side, 'GlassRear': back}


def rear_lamps(car, x, y, lamp, z=None):
    """A pair of tail lamps on the rear end."""
    s = lamp.turn('y', 180).move(x, y, (car.tail if z is None else z) - .004)
    return both(s)


def corner_lamp(car, y, z, width, height, material='lightSetB turn'):
    """A small lamp on the flank."""
    o = rounded([(z - width / 2, y - height / 2), (z + width / 2, y - height / 2), (z + width / 2, y + height / 2), (z - width / 2, y + height / 2)], .008)
    return both(panel(o, car.skin(), (1, 0, 0), (), material, .004, .006, step=9, lift=.007))


def two_fiddy():
    car = Car(11, shoulder=.035, flat=.05, hood_crown=.028, roof_crown=.03, radius=.04, nose_bow=.03, bow=.08)
    body, glass = closed(car, bench=True, seats=((-.40, *car.seat[1:]), (.40, *car.seat[1:])), colour='interr')
    body += corner_lamp(car, .95, car.nose - .12, .07, .12) + strip(car, .80, car.doors[0] - .03, car.doors[1] + .03, .022, 'Chromes01')
    face, surface = nose(car, (.56, .74, .99), [(.74, .865, .10, .085)], .60, bars='posts', bar_count=9, bar_material='Chromes01', material='Paintable', frame=None)
    face += place_lamps(square_lamp(.19, .16, bezel='Chromes01'), surface, .74, .865)
    grille = ring(rounded([(-.58, .72), (.58, .72), (.58, 1.01), (-.58, 1.01)], .03), .026, surface, (0, 0, 1), material='Chromes01', lift=.016, depth=.03, edge=.008)
    grille += bar(surface(np.array([(-.56, .865), (0, .865), (.56, .865)])) + (0, 0, .008), .03, .028, material='Chromes01')
    box_, gate = bed(car)
    lamp = rear_lamps(car, .915, .96, tail_lamp(.10, .36))
    return vehicle(body, glass, {'Fascia0': face, 'Fascia4': grille, 'Hoods0': car.hood_panel(), 'Beds0': box_ + gate + lamp, 'Beds1': flatbed(car)}, car.column())


def flatbed(car):
    """A low platform with stakes and a headboard."""
    z0, floor, top = car.bed
    z1, w, y = car.tail + .02, car.half + .02, max(floor + .10, car.wheel[1] + car.arch[1] * .92)
    s = box((w * 2, .05, z0 - z1), bevel=by_level(.01, 0, 0), material='blackSemigloss').move(0, y, (z0 + z1) / 2)
    n = by_level(9, 4, 0)
    for i in range(n):
        x = -w + .06 + (i + .5) * (w * 2 - .12) / n
        s += box(((w * 2 - .12) / n - .012, .025, z0 - z1 - .08), bevel=by_level(.005, 0, 0), material='PropPaleWood').move(x, y + .035, (z0 + z1) / 2)
    s += only(2, lambda: sum((box((w * 2 - .1, .09, .06), material='undercarriage').move(0, y - .07, z) for z in np.linspace(z0 - .15, z1 + .15, 6)), Shape()))
    for x in np.linspace(-w + .06, w - .06, 7):
        s += only(2, lambda: rod((x, y, z0 - .05), (x, car.roof - .12, z0 - .05), .018, 7, material='blackSemigloss'))
    s += rod((-w + .05, car.roof - .12, z0 - .05), (w - .05, car.roof - .12, z0 - .05), .024, 8, material='blackSemigloss')
    s += rod((-w + .05, y + .28, z0 - .05), (w - .05, y + .28, z0 - .05), .018, 8, material='blackSemigloss')
    s += both(tail_lamp(.26, .09, upright=False).turn('y', 180).move(w - .22, y - .07, z1 - .0))
    for z in np.linspace(z0 - .4, z1 + .25, 5):
        s += only(1, lambda: both(box((.02, .06, .05), material='black1s').move(w + .008, y, z)))
    return s


def dominion():
    car = Car(16, shoulder=.075, flat=.03, hood_crown=.035, roof_crown=.045, radius=.06, nose_bow=.13, bow=.15, bulge=(.42, .035))
    rear_seats = tuple((x, car.seat[1], -.52) for x in (-.40, .40))
    body, glass = closed(car, seats=((-.42, *car.seat[1:]), (.42, *car.seat[1:]), *rear_seats))
    body += strip(car, .655, car.doors[0] - .02, car.doors[2] + .04, .12, 'black1s', .03)
    face, surface = nose(car, (.64, .84, 1.19), [(.80, 1.06, .105, .12)], .72, bars='mesh', bar_count=8, frame='black1s', radius=.06)
    face += place_lamps(square_lamp(.20, .23, bezel='black1s', radius=.03, rows=1), surface, .80, 1.06, .01)
    face += both(panel(rounded([(.705, .95), (.895, .95), (.895, .975), (.705, .975)], .008), surface, (0, 0, 1), (), 'lights Emissive', .003, .006, step=9, lift=.02))
    face += bar(surface(np.array([(-.58, 1.0), (-.3, 1.0), (0, 1.0), (.3, 1.0), (.58, 1.0)])) + (0, 0, .004), .03, .05, material='black1s')
    for x in (-.12, 0, .12):
        face += only(2, lambda: block((.05, .018, .02), (x, 1.0, float(surface(np.array([(x, 1.0)]))[0, 2]) + .022), .004, 'lightSetB turn'))
    box_, gate = bed(car)
    lamp = rear_lamps(car, .93, 1.19, tail_lamp(.11, .36, bezel='black1s'))
    return vehicle(body, glass, {'Fascia0': face, 'Hoods0': car.hood_panel(), 'Beds0': box_ + gate + lamp}, car.column())


def mule():
    car = Car(30, shoulder=.055, flat=.035, hood_crown=.035, roof_crown=.04, radius=.055, nose_bow=.07, bow=.12)
    body, glass = closed(car, windows=((-.30, -.84),), seats=((-.41, *car.seat[1:]), (.41, *car.seat[1:])), colour='interr')
    body += strip(car, .74, car.doors[0] - .03, car.doors[1] + .03, .05)
    low = .62
    face, surface = nose(car, (.44, .76, .93), [(.70, .845, .145, .07)], low, bars='slats', bar_count=4, bar_material='black1s', frame=None)
    grille = ring(rounded([(-.46, .745), (.46, .745), (.46, .945), (-.46, .945)], .03), .03, surface, (0, 0, 1), material='Chromes01', lift=.012, edge=.008, depth=.03)
    marks = both(square_lamp(.06, .13, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn').move(*(surface(np.array([(.885, .845)]))[0] + (0, 0, -.004))))
    lamps = place_lamps(square_lamp(.28, .13, bezel='Chromes01', rows=1), surface, .70, .845)
    box_, _ = bed(car, gate=False)
    return vehicle(body, glass, {'Fascia0': face, 'Fascia4': grille, 'Fascia5': marks, 'Headlights0': lamps, 'Hoods0': car.hood_panel(), 'Beds0': box_, 'Beds1': flatbed(car),
                                 'Tailgate1': tailgate(car), 'Taillights1': rear_lamps(car, .895, .96, tail_lamp(.10, .30, (.5, .25, .25)))}, car.column())


def laborer():
    car = Car(17, shoulder=.10, flat=.02, hood_crown=.09, roof_crown=.085, radius=.10, nose_bow=.10, bow=.12, pillar=.07)
    half = car.fender(low=.62, hole=False) + car.cabin() + car.door(0)
    half += door_mirror(float(car.x(car.belt + .04, car.doors[0] - .16)) - .01, car.belt + .08, car.doors[0] - .16, .14, .14, 'Chromes01')
    frame, front = car.windscreen()
    wall, back = car.back_panel(car.sill + .1)
    body = both(half) + car.roof_panel() + car.cowl_panel() + frame + wall + car.inside(bench=True, seats=((-.34, *car.seat[1:]), (.34, *car.seat[1:])), colour='interr') + car.chassis()
    side = car.pane(car.window_outline(0, -.012))
    face, surface = nose(car, (.36, .74, 1.00), [(.54, .93, .10, .10)], .62, bars='slats', bar_count=4, frame='Chromes01', radius=.12)
    face += place_lamps(round_lamp(.095), surface, .54, .93, .01)
    return vehicle(body, {'GlassFront': front, 'GlassLeft': mirror(side), 'GlassRight': side, 'GlassRear': back},
                   {'Fascia0': face, 'Hoods0': car.hood_panel(), 'Beds0': step_bed(car)}, car.column(), wheel=.21)


def step_bed(car):
    """A narrow box between separate fenders, with planks, stake pockets and a chained tailgate."""
    z0, floor, top = car.bed
    z1, w = car.tail + .02, .66
    s = box((w * 2, .04, z0 - z1), material='undercarriage').move(0, floor - .03, (z0 + z1) / 2)
    n = by_level(9, 4, 1)
    for i in range(n):
        x = -w + (i + .5) * w * 2 / n
        s += box((w * 2 / n - .014, .022, z0 - z1 - .02), bevel=by_level(.004, 0, 0), material='PropPaleWood').move(x, floor, (z0 + z1) / 2)
    wall = lambda x: (lambda uv: np.column_stack([np.full(len(uv), x), uv[:, 1], uv[:, 0]]))  # noqa: E731
    o = rounded([(z1, floor - .06), (z0, floor - .06), (z0, top), (z1, top)], .02)
    s += both(panel(o, wall(w + .02), (1, 0, 0), (), 'Paintable', .01, .03, .2) + panel(o, wall(w - .01), (-1, 0, 0), (), 'Paintable', .002, .002, .5))
    s += both(tube([(w + .005, top, z0), (w + .005, top, z1)], .026, by_level(10, 6, 4), material='Paintable'))
    end = lambda z: (lambda uv: np.column_stack([uv, np.full(len(uv), z)]))  # noqa: E731
    o = rounded([(-w - .01, floor - .06), (w + .01, floor - .06), (w + .01, top + .01), (-w - .01, top + .01)], .02)
    s += panel(o, end(z1 - .01), (0, 0, -1), (), 'Paintable', .012, .04, .2) + panel(o, end(z0 + .01), (0, 0, 1), (), 'Paintable', .01, .04, .3)
    s += panel(o, end(z1 + .035), (0, 0, 1), (), 'Paintable', .002, .002, .6) + panel(o, end(z0 - .035), (0, 0, -1), (), 'Paintable', .002, .002, .6)
    s += both(only(2, lambda: round_lamp(.055, .04, 'Chromes01', 'RedGlassMain', 'pure red brake').turn('y', 180).move(w + .10, floor + .06, z1 - .02)
                   + rod((w, floor + .03, z1 + .04), (w + .10, floor + .06, z1 + .03), .014, 6, material='black1s')))
    for z in np.linspace(z0 - .12, z1 + .1, 4):
        s += only(1, lambda: both(box((.02, top - floor + .02, .06), bevel=.005, material='Paintable').move(w + .03, (top + floor) / 2 - .03, z)))
    return s


def taz():
    car = Car(0, shoulder=.05, flat=.03, hood_crown=.03, roof_crown=.035, radius=.05, nose_bow=.05, bow=.08, pillar=.05)
    rear = tuple((x, car.seat[1] + .05, -1.02) for x in (-.28, .28))
    body, glass = closed(car, tail=True, windows=((-.50, -1.5),), hood=True, rear=-1.56, seats=((-.33, *car.seat[1:]), (.33, *car.seat[1:]), *rear), vee=False, back_low=.56)
    face, surface = nose(car, (.36, .66, .82), [(.52, .74, .095, .095)], .52, bars='posts', bar_count=6, bar_material='Paintable', frame=None)
    face += place_lamps(round_lamp(.088), surface, .52, .74)
    body += face + rear_lamps(car, .62, .80, tail_lamp(.075, .24), car.back[1]) + corner_lamp(car, .80, car.nose - .16, .08, .045)
    body += only(2, lambda: block((.03, .05, .14), (.36, 1.0, car.back[1] - .015), .01, 'black1s').turn('y', 0))
    return vehicle(body, glass, {}, car.column())


def mammoth():
    car = Car(7, shoulder=.03, flat=.08, hood_crown=.02, roof_crown=.02, radius=.035, nose_bow=.02, bow=.05, pillar=.06)
    rear = tuple((x, car.seat[1], -.92) for x in (-.62, .62))
    body, glass = closed(car, tail=True, hood=True, rear=-2.2, seats=((-.62, *car.seat[1:]), (.62, *car.seat[1:]), *rear), back_low=car.belt - .02, vee=True)
    face, surface = nose(car, (.52, .84, 1.03), [(.78, .93, .095, .095)], .72, bars='posts', bar_count=8, bar_material='Paintable', frame=None)
    face += place_lamps(round_lamp(.088, bezel='black1s'), surface, .78, .93)
    body += face + corner_lamp(car, 1.0, car.nose - .14, .06, .06)
    w = float(car.x(1.0, car.tail)) - .03
    end = lambda uv: np.column_stack([uv, np.full(len(uv), car.tail + .03)])  # noqa: E731
    gate = panel(rounded([(-w + .16, .78), (w - .16, .78), (w - .16, car.belt - .03), (-w + .16, car.belt - .03)], .03), end, (0, 0, -1), (), 'Paintable', .01, .04, .2)
    gate += only(2, lambda: block((.18, .05, .03), (0, 1.10, car.tail + .01), .008, 'black1s') + both(block((.05, .05, .03), (w - .3, .80, car.tail + .015), .008, 'black1s')))
    body += both(panel(rounded([(w - .15, .70), (w, .70), (w, car.belt - .02), (w - .15, car.belt - .02)], .02), end, (0, 0, -1), (), 'Paintable', .01, .04, .3))
    body += rear_lamps(car, w - .075, 1.02, tail_lamp(.085, .26), car.tail + .03)
    return vehicle(body, glass, {'Tailgate0': gate}, car.column(), wheel=.20)


def timmy():
    car = Car(25, shoulder=.06, flat=.03, hood_crown=.035, roof_crown=.035, radius=.05, nose_bow=.06, bow=.10, bulge=(.36, .05), arch_y=1.34)
    half = car.fender(low=1.56) + car.cabin() + car.door(0)
    frame, front = car.windscreen()
    wall, back = car.back_panel(car.sill + .08)
    body = both(half) + car.roof_panel() + car.cowl_panel() + frame + wall + car.hood_panel()
    body += car.inside(seats=((0, *car.seat[1:]),), low=1.5)
    face, surface = nose(car, (.50, 1.78, 2.0), [(.72, 1.90, .12, .07)], 1.62, bars='slats', bar_count=3, frame='Chromes01')
    body += face + place_lamps(square_lamp(.23, .13), surface, .72, 1.90)
    box_, gate = bed(car, low=1.56)
    body += box_ + gate + rear_lamps(car, .875, 1.98, tail_lamp(.10, .26)) + monster_frame()
    side = car.pane(car.window_outline(0, -.012))
    return vehicle(body, {'GlassFront': front, 'GlassLeft': mirror(side), 'GlassRight': side, 'GlassRear': back}, {}, car.column())


def pipe(points, radius=.026, material='Chromes01', round_=True):
    """A bent tube of a frame or cage."""
    return tube(smooth(points) if round_ and len(points) > 2 else np.asarray(points, float), radius, by_level(9, 5, 3), material=material)


def monster_frame():
    m, r = 'Chromes01', .042
    s = both(pipe([(.42, 1.22, 2.15), (.42, 1.16, .9), (.42, 1.16, -.9), (.42, 1.22, -2.15)], r, m))
    s += both(pipe([(.44, 1.52, 2.0), (.46, 1.50, 0), (.44, 1.52, -2.0)], r, m))
    for z in (-2.1, -1.4, -.75, 0, .75, 1.4, 2.1):
        s += pipe([(-.42, 1.18, z), (.42, 1.18, z)], r * .8, m) + both(pipe([(.42, 1.18, z), (.45, 1.51, z * .95)], r * .8, m))
    for z in (-1.4, 0, 1.4):
        s += only(2, lambda: both(pipe([(.42, 1.18, z), (.45, 1.51, z + .6)], r * .6, m)))
    s += only(2, lambda: engine((0, 1.46, 1.0), .66, .6, .56) + driveline(1.22, .2))  # noqa: F405
    s += only(2, lambda: lathe([(0, -.45), (.2, -.45), (.24, -.40), (.24, .40), (.2, .45), (0, .45)], 16, 'x', material='redmain', crease=50).solid().move(0, 1.48, -1.9))
    return s


def hauler():
    car = Car(5, shoulder=.05, flat=.10, hood_crown=.03, roof_crown=.03, radius=.05, nose_bow=.02, bow=.02, pillar=.07)
    half = car.fender(low=1.02) + car.cabin() + car.door(0) + car.liner(0)
    half += door_mirror(float(car.x(1.9, .9)) - .01, 1.98, .86, .18, .34, 'black1s', .16)
    frame, front = car.windscreen()
    wall, back = car.back_panel(car.sill + .08)
    body = both(half) + car.roof_panel() + car.hood_panel() + car.cowl_panel() + frame + wall
    body += car.inside(seats=((-.48, *car.seat[1:]), (.48, *car.seat[1:])), colour='interr')
    a, b = car.glass_line()
    body += bar(car.windscreen_surface(np.array([(0, 0), (0, float(np.linalg.norm(b - a)))])) + (0, 0, .006), .05, .03, material='Paintable')
    y, x = car.rail
    body += frame_rail([(x, y, 2.9), (x, y, 0), (x, y, -3.25)], .09, .22)  # noqa: F405
    for z in (2.8, 1.0, -.4, -1.5, -2.4, -3.2):
        body += only(2, lambda: box((x * 2, .14, .09), material='undercarriage').move(0, y, z))
    body += only(2, lambda: engine((0, 1.05, 1.75), .95, .66, .60) + driveline(.86, .55))  # noqa: F405
    for sign in (-1, 1):
        tank = lathe([(0, -.42), (.24, -.42), (.27, -.38), (.27, .38), (.24, .42), (0, .42)], by_level(20, 10, 6), 'z', material='Paintable', crease=50).solid()
        body += tank.move(sign * .74, .86, -.62)
        body += only(1, lambda: sum((lathe([(.275, -.02), (.282, -.018), (.282, .018), (.275, .02)], 20, 'z', material='black1s').move(sign * .74, .86, -.62 + dz) for dz in (-.22, .22)), Shape()))
    body += only(2, lambda: tube(smooth([(1.0, 1.2, .0), (1.02, 1.25, -.24), (1.02, 2.55, -.24), (1.02, 2.68, -.34)]), .055, 10, material='RoughMetal')
                 + lathe([(0, -.4), (.09, -.4), (.1, -.37), (.1, .37), (.09, .4), (0, .4)], 14, 'y', material='black1s').solid().move(1.02, 1.95, -.24))
    face, surface = nose(car, (.46, 1.06, 1.50), [(.72, 1.30, .115, .115)], .98, bars='posts', bar_count=10, bar_material='Paintable', frame=None)
    face += place_lamps(round_lamp(.105, bezel='black1s'), surface, .72, 1.30)
    face += both(square_lamp(.10, .05, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn').move(*(surface(np.array([(.72, 1.12)]))[0])))
    return vehicle(body, {'GlassFront': front, 'GlassLeft': mirror(car.pane(car.window_outline(0, -.012))), 'GlassRight': car.pane(car.window_outline(0, -.012)), 'GlassRear': back},
                   {'Fascia0': face, 'Beds0': cargo(car), 'Beds1': flatbed(car)}, car.column(), wheel=.24)


def cargo(car):
    """A high cargo box of slats with bows and a canvas."""
    z0, floor, top = car.bed
    z1, w = car.tail, 1.12
    s = box((w * 2, .10, z0 - z1), bevel=by_level(.012, 0, 0), material='Paintable').move(0, floor, (z0 + z1) / 2)
    s += only(2, lambda: sum((box((w * 1.9, .12, .08), material='undercarriage').move(0, floor - .10, z) for z in np.linspace(z0 - .2, z1 + .2, 6)), Shape()))
    for k, y in enumerate((floor + .17, floor + .36, floor + .55)):
        s += both(box((.035, .15, z0 - z1 - .04), bevel=by_level(.008, 0, 0), material='Paintable').move(w - .03, y, (z0 + z1) / 2))
        s += box((w * 2 - .02, .15, .035), bevel=by_level(.008, 0, 0), material='Paintable').move(0, y, z1 + .03)
        s += box((w * 2 - .02, .15, .035), bevel=by_level(.008, 0, 0), material='Paintable').move(0, y, z0 - .03)
    posts = np.linspace(z0 - .08, z1 + .08, 5)
    for z in posts:
        s += both(box((.05, .68, .07), bevel=by_level(.008, 0, 0), material='Paintable').move(w + .005, floor + .32, z))
    # canvas over five bows: sags between them
    n = by_level(17, 9, 5)
    zs = np.linspace(z0 - .02, z1 + .02, n)
    a = np.linspace(0, np.pi, by_level(15, 9, 6))
    rows = []
    for z in zs:
        sag = .022 * np.sin((z - posts[0]) / (posts[1] - posts[0]) * np.pi) ** 2
        c, q = np.cos(a), np.sin(a)
        x = (w + .015 - sag) * np.sign(c) * np.abs(c) ** .38
        y = floor + .62 + (2.72 - floor - .62 - sag) * q ** .42
        rows.append(np.column_stack([x, y, np.full(len(a), z)]))
    rows = np.array(rows)
    s += outward(grid(rows, material='canvas', crease=70), (0, 1.9, (z0 + z1) / 2))  # noqa: F405
    s += inward(grid(rows * (.985, .992, 1), material='canvas', crease=70), (0, 1.9, (z0 + z1) / 2))  # noqa: F405
    s += sum((tube(rows[k] - (0, .004, 0), .014, by_level(6, 4, 3), material='canvas') for k in (0, -1)), Shape())
    front = fan(rows[0], material='canvas')  # noqa: F405
    s += front + front.flip().move(z=-.02)
    s += both(tail_lamp(.30, .10, upright=False, bezel='black1s').turn('y', 180).move(.85, floor - .14, z1 + .06))
    return s


def flat_plate(outline, x, out=1, **more):
    """A flat panel that stands along the vehicle at a distance from its middle."""
    surface = lambda uv: np.column_stack([np.full(len(uv), x), uv[:, 1], uv[:, 0]])  # noqa: E731
    return panel(outline, surface, (out, 0, 0), more.pop('holes', ()), more.pop('material', 'Paintable'), more.pop('edge', .008), more.pop('depth', .03), more.pop('step', .16), back=more.pop('back', 'black2s'), **more)


def cross_plate(outline, z, out=1, **more):
    """A flat panel that stands across the vehicle."""
    surface = lambda uv: np.column_stack([uv, np.full(len(uv), z)])  # noqa: E731
    return panel(outline, surface, (0, 0, out), more.pop('holes', ()), more.pop('material', 'Paintable'), more.pop('edge', .008), more.pop('depth', .03), more.pop('step', .16), back=more.pop('back', 'black2s'), **more)


def hopper():
    car = Car(1, shoulder=.03, flat=.20, hood_crown=.03, radius=.03, nose_bow=.01, bow=0)
    w, floor = car.half, car.sill + .02
    dip = floor + .17
    zr, ra = car.axle[1], car.arch[1]
    a = arch(zr, car.wheel[1], ra, 2.0, floor - .03, forward=False)  # noqa: F405
    outline = rounded([(car.cowl + .02, floor - .03), (car.cowl + .02, car.belt + .03), (car.doors[0] + .02, car.belt + .03), (car.doors[0] - .04, dip), (car.doors[1] + .06, dip),
                       (car.doors[1] - .04, car.belt), (car.tail + .02, car.belt), (car.tail + .02, car.wheel[1] + .1)], (.01, .04, .10, .10, .10, .10, .04, .03))
    outline = np.vstack([outline, [p for p in a if p[0] > car.tail + .05]])
    half = flat_plate(outline, w, edge=.012, depth=.035, step=.14, back='Paintable') + car.liner(1, .40)
    # rolled edge along the top of the tub
    half += tube(smooth([(w - .012, car.belt + .032, car.cowl), (w - .012, car.belt + .032, car.doors[0] + .03), (w - .012, dip + .01, car.doors[0] - .04), (w - .012, dip + .01, car.doors[1] + .06),
                         (w - .012, car.belt + .004, car.doors[1] - .04), (w - .012, car.belt + .004, car.tail + .03)]), .014, by_level(8, 5, 3), material='Paintable')
    # sides of the engine bay and the bracket to the fender
    hw = float(car.hood_edge(1.0))
    half += flat_plate(rounded([(car.cowl, .64), (car.nose - .03, .64), (car.nose - .03, car.hood[0] - .03), (car.cowl, car.hood[1] - .03)], .01), hw - .01, depth=.03, step=.2)
    body = both(half)
    body += box((w * 2 - .06, .025, car.cowl - car.tail - .02), material='Paintable').move(0, floor, (car.cowl + car.tail) / 2)
    body += box((w * 2 - .06, .02, car.cowl - car.tail - .02), material='undercarriage').move(0, floor - .025, (car.cowl + car.tail) / 2)
    fire = rounded([(-w + .03, floor), (w - .03, floor), (w - .03, car.belt + .03), (-w + .03, car.belt + .03)], .05)
    body += cross_plate(fire, car.cowl + .02, 1, depth=.04) + cross_plate(fire, car.cowl - .06, -1, depth=.01)
    body += loft([[(x, y, z) for y, z in ((car.belt + .03, car.cowl + .02), (car.belt + .045, car.cowl - .10), (car.belt - .02, car.cowl - .13), (car.belt - .20, car.cowl - .10))]
                  for x in np.linspace(-w + .02, w - .02, 3)], material='Paintable', crease=40)
    for dx, r in ((-.12, .05), (.0, .05), (.12, .035)):
        body += only(1, lambda: dial(car.seat[0] + dx, car.belt - .045, car.cowl - .131, r))  # noqa: F405
    for sign in (-1, 1):
        body += seat(sign * .33, car.seat[1], car.seat[2], .46, 'canvas', True, .48)
        body += only(2, lambda: box((.44, .18, .42), material='Paintable').move(sign * .33, floor + .10, car.seat[2] + .12))
        body += box((.26, car.belt - floor - .12, car.cowl - car.tail - .96), bevel=by_level(.03, 0, 0), material='Paintable').move(sign * (w - .15), (floor + car.belt - .10) / 2, (car.tail + car.doors[1] - .08) / 2 + .0)
    body += soft((.86, .12, .36), (0, floor + .30, car.tail + .42), 'canvas') + soft((.86, .36, .10), (0, floor + .50, car.tail + .22), 'canvas', turn=-8)
    # folding windscreen
    top, base = car.roof - .02, car.belt + .07
    lean = lambda uv: np.column_stack([uv, car.cowl - .02 - (uv[:, 1] - base) * .16])  # noqa: E731
    frame_ = rounded([(-w + .04, base), (w - .04, base), (w - .06, top), (-w + .06, top)], .05)
    holes = [rounded([(s * .03, base + .07), (s * (w - .11), base + .07), (s * (w - .13), top - .06), (s * .03, top - .06)], .035) for s in (-1, 1)]
    body += panel(frame_, lean, (0, 0, 1), holes, 'Paintable', .010, .035, .3, back='Paintable')
    glass = sum((panel(h, lean, (0, 0, 1), (), 'glass1s', .001, .002, .4, lift=-.016) for h in holes), Shape())
    body += both(only(2, lambda: block((.04, .10, .05), (w - .10, base - .02, car.cowl + .01), .008, 'black1s')))
    body += both(only(1, lambda: wiper(lean(np.array([(.20, top - .04)]))[0] + (0, 0, .01), lean(np.array([(.34, base + .14)]))[0] + (0, 0, .01))))  # noqa: F405
    body += both(door_mirror(w - .05, 1.12, car.cowl - .03, .12, .15, 'black1s', .06))
    # slotted front with its lamps set back
    face, surface = nose(car, (.30, .70, .90), [(.40, .82, .088, .088)], .58, top=car.hood[0] - .005, bars='posts', bar_count=7, bar_material='Paintable', frame=None, wide=hw + .055, radius=.05)
    body += face + place_lamps(round_lamp(.082, bezel='black1s'), surface, .40, .82, -.01)
    body += both(only(2, lambda: round_lamp(.035, .04, 'black1s', 'OrangeGlassMain', 'lightSetB turn').move(*(surface(np.array([(.40, .67)]))[0] + (0, 0, .012)))))
    body += car.chassis(vee=False)
    tw = w - .20
    gate = cross_plate(rounded([(-tw, floor + .02), (tw, floor + .02), (tw, car.belt), (-tw, car.belt)], .03), car.tail + .012, -1, depth=.035, edge=.010)
    gate += only(2, lambda: cross_plate(rounded([(-tw + .1, floor + .10), (tw - .1, floor + .10), (tw - .1, car.belt - .08), (-tw + .1, car.belt - .08)], .04), car.tail + .012, -1, depth=.01, lift=.01))
    gate += only(1, lambda: both(tube(smooth([(tw - .02, car.belt - .05, car.tail), (tw + .05, car.belt - .16, car.tail - .015), (tw + .07, car.belt - .02, car.tail)]), .006, 6, material='black1s')))
    body += both(cross_plate(rounded([(tw + .006, floor - .03), (w, floor - .03), (w, car.belt), (tw + .006, car.belt)], .02), car.tail + .012, -1, depth=.035, edge=.010))
    body += both(only(2, lambda: round_lamp(.045, .04, 'black1s', 'RedGlassMain', 'pure red brake').turn('y', 180).move(w - .10, car.belt - .12, car.tail - .02)))
    return vehicle(body, {'GlassFront': glass}, {'Hoods0': jeep_hood(car, hw), 'Tailgate0': gate}, ((car.seat[0], car.seat[1] + .24, car.seat[2] + .44), -32), wheel=.205)


def jeep_hood(car, hw):
    """A flat lid whose sides turn down, with catches."""
    s = car.hood_panel()
    z0, z1 = car.cowl + .09, car.nose - .03
    s += both(panel(np.array([(z0, car.hood[1] - .10), (z1, car.hood[0] - .10), (z1, car.hood[0] - .035), (z0, car.hood[1] - .012)]),
                    lambda uv: np.column_stack([np.full(len(uv), hw + .006), uv[:, 1], uv[:, 0]]), (1, 0, 0), (), 'Paintable', .006, .012, .2))
    s += both(only(1, lambda: block((.02, .09, .035), (hw + .016, car.hood[0] - .10, z1 - .18), .006, 'black1s')))
    return s + only(1, lambda: both(block((.05, .03, .06), (hw - .16, car.hood[1] + .035, z0 + .10), .01, 'black2s')))


def flipped(number, **more):
    """The rear of a vehicle as if it were its front."""
    car = Car(number, **more)
    car.x = lambda y, z: dimensions_side(number, y, -np.asarray(z, float))
    return car


def roach():
    car = Car(15, shoulder=.13, flat=.0, hood_crown=.10, roof_crown=.10, radius=.20, nose_bow=.14, bow=.10, pillar=.06, bulge=None)
    rear = flipped(15, shoulder=.13, flat=.0, hood_crown=.10, nose_bow=.12, bow=.10)
    rear.nose, rear.cowl, rear.hood, rear.doors, rear.axle, rear.belt = -car.tail - .10, -car.back[1] - .06, (.66, 1.0), (-car.back[1] + .02,), (-car.axle[1], 0), car.belt
    end = lambda s: s.scale(1, 1, -1)  # noqa: E731
    half = car.fender(low=.40, hole=False) + car.cabin() + car.door(0) + end(rear.fender(low=.46, hole=False))
    half += door_mirror(float(car.x(1.02, .52)) - .01, 1.05, .5, .12, .12, 'Chromes01', .05)
    frame, front = car.windscreen()
    wall, back = car.back_panel(.70)
    body = both(half) + car.roof_panel() + frame + wall + car.cowl_panel()
    body += car.inside(seats=((-.30, *car.seat[1:]), (.30, *car.seat[1:])), colour='interr')
    body += box((.84, .05, 2.6), bevel=by_level(.02, 0, 0), material='undercarriage').move(0, .34, 0)
    # flat four in the open tail
    z = car.tail + .22
    body += block((.30, .26, .34), (0, .58, z), .03, 'RoughMetal') + both(box((.20, .15, .30), bevel=.01, material='RoughMetal').move(.26, .56, z))
    body += only(1, lambda: sum((both(box((.17, .165, .012), material='medGrey').move(.27, .56, z + dz)) for dz in np.linspace(-.13, .13, 8)), Shape()))
    body += only(2, lambda: lathe([(0, -.07), (.15, -.07), (.16, -.05), (.16, .05), (.15, .07), (0, .07)], 18, 'z', material='black1s', crease=40).solid().move(0, .80, z + .06)
                 + both(lathe([(0, 0), (.05, 0), (.055, .10), (0, .11)], 12, 'y', material='Chromes01').solid().move(.22, .68, z)))
    tub = pipe([(.34, .42, 1.5), (.40, .38, .9), (.42, .36, -.9), (.34, .46, -1.5)], .03, 'black1s')
    body += both(tub)
    lid = rear.hood_panel()
    lid = end(lid)
    face, surface = nose(car, None, [], .42, radius=.06)
    body += face
    lamps = both(round_lamp(.085).move(.47, .70, 1.63) + rod((.47, .60, 1.56), (.42, .50, 1.45), .015, 7, material='black1s'))
    tails = both(round_lamp(.05, .05, 'Chromes01', 'RedGlassMain', 'pure red brake').turn('y', 180).move(.50, .72, car.tail + .12) + rod((.50, .72, car.tail + .16), (.40, .66, car.tail + .28), .012, 6, material='black1s'))
    side_ = car.pane(car.window_outline(0, -.012))
    return vehicle(body, {'GlassFront': front, 'GlassLeft': mirror(side_), 'GlassRight': side_, 'GlassRear': back},
                   {'Hoods0': car.hood_panel(), 'Tailgate0': lid, 'Headlights0': lamps, 'Taillights0': tails}, car.column(), wheel=.18)


def edge():
    car = Car(18, shoulder=.06, flat=.02, hood_crown=.05, radius=.08, nose_bow=.20, bow=.14)
    y, m, r = .42, 'black1s', .026
    # frame and cage
    cage = [(.52, .50, .80), (.55, .95, .74), (.50, 1.62, .22), (.50, 1.66, -.50), (.52, 1.10, -1.02), (.50, .80, -1.50)]
    s = both(pipe(cage, r, m) + pipe([(.50, 1.66, -.48), (.55, .95, -.62), (.50, .44, -.66)], r, m) + pipe([(.26, y, 1.55), (.40, y - .02, .9), (.52, y - .02, .7), (.52, y - .02, -.7), (.30, y, -1.5)], r, m)
             + pipe([(.30, y, -1.5), (.34, .80, -1.52), (.50, .80, -1.2)], r * .8, m) + pipe([(.24, .44, 1.56), (.28, .74, 1.50), (.52, .93, .76)], r * .8, m))
    for p in ((.50, 1.64, .22), (.50, 1.67, -.48), (.52, 1.10, -1.02), (.55, .95, .74), (.50, .80, -1.48)):
        s += pipe([(-p[0], p[1], p[2]), (0, p[1] + (.02 if p[1] > 1.5 else 0), p[2]), p], r * .9, m)
    s += only(2, lambda: pipe([(-.5, 1.60, -.55), (0, 1.28, -.80), (.5, 1.12, -1.0)], r * .7, m))
    # floor, nose, doors, rear wings
    s += box((1.0, .03, 1.5), material='black2s').move(0, y + .02, .02)
    hood = car.hood_panel()
    s += hood
    z0, z1 = .72, car.nose - .15
    s += both(panel(rounded([(z0, .60), (z1, .52), (z1, .74), (z0 + .02, 1.0)], .06), car.skin(car.hood_line), (1, .3, 0), (), 'Paintable', .014, .04, .13))
    # fenders over the front wheels
    fender = []
    for t in np.linspace(0, 1, by_level(12, 6, 4)):
        a = np.radians(20 + 120 * t)
        q = np.array((car.axle[0] + np.cos(a) * .47, car.wheel[0] + np.sin(a) * .46))
        fender.append([(.50, q[1] + .03, q[0]), (.70, q[1] + .02, q[0]), (.83, q[1] - .015, q[0]), (.845, q[1] - .05, q[0])])
    fender = np.array(fender)
    wing = outward(grid(fender, material='Paintable', crease=50), (.65, car.wheel[0], car.axle[0]))  # noqa: F405
    rims = [tube(np.array([row[k] for row in fender]) - (0, .004, 0), .010, by_level(7, 4, 3), material='Paintable') for k in (3,)] + [tube(fender[k], .010, by_level(7, 4, 3), material='Paintable') for k in (0, -1)]
    wing = lining(wing) + sum(rims, Shape())
    back_wing = wing.scale(1, 1, -1).move(z=car.axle[0] + car.axle[1])
    s += both(wing + back_wing)
    skin_ = lambda uv: np.column_stack([.60 - .05 * (uv[:, 0] / .6) ** 2 + .03 * (uv[:, 1] - .5), uv[:, 1], uv[:, 0]])  # noqa: E731
    door = rounded([(.66, .48), (.66, .86), (.34, .90), (-.02, .76), (-.50, .92), (-.56, .48)], (.05, .08, .15, .2, .08, .05))
    s += both(panel(door, skin_, (1, 0, 0), (), 'Paintable', .014, .04, .13, back='black2s') + only(2, lambda: panel(rounded([(.50, .56), (.50, .74), (.1, .66), (-.38, .74), (-.38, .56)], .05), skin_, (1, 0, 0), (), 'black2s', .008, .01, .4, lift=.006)))
    # bed, engine and roof
    s += box((.92, .03, .62), material='black2s').move(0, .82, -1.20) + both(flat_plate(rounded([(-.92, .80), (-1.50, .80), (-1.50, .98), (-1.0, 1.02)], .05), .47, material='Paintable', back='black2s'))
    s += cross_plate(rounded([(-.46, .80), (.46, .80), (.46, .97), (-.46, .97)], .03), -1.50, -1, back='black2s')
    s += only(2, lambda: block((.34, .30, .44), (0, .60, -.98), .03, 'medGrey') + block((.26, .14, .30), (0, .70, -1.28), .03, 'RoughMetal'))
    roof = lambda uv: np.column_stack([uv[:, 0], 1.695 + .03 * (1 - (uv[:, 0] / .5) ** 2) - .10 * np.clip((uv[:, 1] - .1) / .3, 0, 1) ** 2 * .5, uv[:, 1]])  # noqa: E731
    s += panel(rounded([(.48, .26), (.50, -.56), (-.50, -.56), (-.48, .26)], .10), roof, (0, 1, 0), (), 'Paintable', .016, .045, .15, back='black2s')
    for x in (-.28, .28):
        s += seat(x, .62, -.30, .44, 'interior', False, .60) + only(1, lambda: both(pipe([(abs(x) - .10, 1.14, -.42), (abs(x) - .09, .95, -.22), (abs(x) - .05, .62, -.16)], .014, 'redmain')))
    s += loft([[(x, yy, z) for yy, z in ((.98, .70), (1.0, .50), (.90, .42), (.72, .46), (.70, .70))] for x in np.linspace(-.50, .50, 3)], material='black2s', crease=45)
    s += only(1, lambda: dial(-.34, .905, .415, .05) + dial(-.22, .905, .415, .05))
    # lamps: a slanting pair in the nose
    face = lambda uv: np.column_stack([uv, car.nose - .10 - .55 * (uv[:, 0] / .8) ** 2 - .1 * (uv[:, 1] - .5)])  # noqa: E731
    s += panel(rounded([(-.46, .46), (.46, .46), (.50, .70), (-.50, .70)], .05), face, (0, 0, 1), (), 'black2s', .012, .05, .15)
    eye = rounded([(.20, .58), (.40, .60), (.47, .685), (.24, .645)], .02)
    s += both(panel(eye, face, (0, 0, 1), (), 'lights Emissive', .004, .01, .3, lift=.008) + panel(eye, face, (0, 0, 1), (), 'glassShiny', .004, .008, .3, lift=.018))
    s += both(pipe([(.28, .36, 1.50), (.30, .36, 1.66), (.28, .60, 1.68), (.0, .62, 1.70)], .022, m))
    s += both(tail_lamp(.05, .15, (.6, .2, .2)).turn('y', 180).move(.42, .89, -1.535))
    s += only(2, lambda: pipe([(.1, .62, -1.3), (.16, .66, -1.5), (.16, .68, -1.66)], .045, 'RoughMetal'))
    return vehicle(s, {}, {}, ((-.28, .92, .24), -30), wheel=.17)


def derp():
    car = Car(19, shoulder=.05, flat=.04, hood_crown=.02, roof_crown=.03, radius=.06, nose_bow=.03, bow=.05, pillar=.06)
    half = car.fender(low=car.sill, hole=False) + car.cabin(True, ((-.38, -1.46),), hole=False) + car.door(0)
    half += door_mirror(float(car.x(1.95, .5)) - .01, 2.02, .62, .15, .22, 'black1s', .12)
    frame, front = car.windscreen()
    wall, back = car.back_panel(car.sill)
    body = both(half) + car.roof_panel() + car.hood_panel() + car.cowl_panel() + frame + wall
    rear_ = ((-.4, 1.45, -.75), (.4, 1.45, -.75))
    body += car.inside(seats=((-.34, *car.seat[1:]), (.34, *car.seat[1:]), *rear_), low=1.08)
    # a boat's hull between the tyres
    rows = []
    for z, w, low in ((1.60, .30, 1.30), (1.42, .46, .92), (1.05, .55, .66), (0, .56, .60), (-1.05, .55, .62), (-1.62, .50, .86)):
        rows.append([(w, 1.66, z), (w, low + .22, z), (w - .14, low, z), (-w + .14, low, z), (-w, low + .22, z), (-w, 1.66, z)])
    body += loft(rows, material='Paintable', crease=30)
    body += box((car.half * 2 - .10, .04, 3.1), bevel=by_level(.015, 0, 0), material='black2s').move(0, car.sill + .0, -.05)
    face, surface = nose(car, (.34, 1.44, 1.56), [(.62, 1.58, .085, .085)], 1.36, bars='slats', bar_count=3, bar_material='black1s', frame=None, radius=.08)
    face = face + place_lamps(round_lamp(.08, bezel='black1s'), surface, .62, 1.58)
    body += face + rear_lamps(car, .80, 1.76, tail_lamp(.08, .18), car.back[1] - .005)
    body += both(only(2, lambda: sum((rod((.56, .72 + k * .26, -.02 + dz), (.70, .72 + k * .26, -.02 + dz), .014, 6, material='black1s') for k in range(3) for dz in (-.14, .14)), Shape())
                      + sum((rod((.70, .72 + k * .26, -.16), (.70, .72 + k * .26, .12), .016, 6, material='black1s') for k in range(3)), Shape())))
    side_ = car.pane(car.window_outline(0, -.012)) + car.pane(car.quarter(-.38, -1.46, -.006), 'glassDarkTr') + ring(car.quarter(-.38, -1.46, -.004), .022, car.skin(), (1, 0, 0), material='black1s', lift=.003)
    return vehicle(body, {'GlassFront': front, 'GlassLeft': mirror(side_), 'GlassRight': side_, 'GlassRear': back}, {}, car.column())


def rocky():
    car = Car(24, shoulder=.05, flat=.02, hood_crown=.05, radius=.05, nose_bow=.05, bow=.08)
    m, r, y = 'Paintable', .030, .66
    s = both(pipe([(.34, y + .02, 1.72), (.36, y, .8), (.46, y, .5), (.46, y, -.8), (.34, y + .06, -1.70)], r, m)
             + pipe([(.36, 1.00, 1.74), (.50, 1.16, .60), (.56, 1.22, .30), (.52, 1.84, -.02), (.52, 1.92, -.70), (.50, 1.30, -1.55), (.42, .95, -1.72)], r, m)
             + pipe([(.52, 1.92, -.68), (.56, 1.20, -.78), (.46, y, -.80)], r, m) + pipe([(.56, 1.22, .32), (.50, .95, .40), (.46, y, .5)], r, m) + pipe([(.55, 1.20, -.76), (.56, 1.08, -.2), (.55, 1.20, .32)], r * .9, m)
             + pipe([(.34, y + .02, 1.72), (.37, 1.00, 1.74)], r, m) + pipe([(.42, .95, -1.72), (.34, y + .06, -1.70)], r, m) + pipe([(.46, y, -.8), (.46, 1.12, -1.65)], r * .8, m)
             + pipe([(.36, y, .86), (.42, 1.06, 1.28)], r * .8, m) + pipe([(.52, 1.90, -.66), (.44, 1.0, -1.70)], r * .7, m))
    for p in ((.36, 1.00, 1.74), (.34, y + .02, 1.72), (.52, 1.86, -.02), (.52, 1.92, -.69), (.56, 1.22, .32), (.42, .95, -1.72), (.34, y + .06, -1.70), (.46, y, -.8), (.46, y, .5), (.55, 1.2, -.77)):
        s += pipe([(-p[0], p[1], p[2]), p], r * .92, m)
    s += only(2, lambda: pipe([(-.5, 1.91, -.68), (.5, 1.86, -.04)], r * .7, m) + pipe([(.5, 1.91, -.68), (-.5, 1.86, -.04)], r * .7, m) + pipe([(-.52, 1.9, -.69), (.5, 1.22, -.77)], r * .7, m))
    roof = lambda uv: np.column_stack([uv[:, 0], 1.955 - .10 * (uv[:, 1] + .4) - .02 * (uv[:, 0] / .5) ** 2, uv[:, 1]])  # noqa: E731
    s += panel(rounded([(.50, -.02), (.50, -.68), (-.50, -.68), (-.50, -.02)], .05), roof, (0, 1, 0), (), 'RoughMetal', .008, .02, .2, back='black2s')
    bonnet = lambda uv: np.column_stack([uv[:, 0], 1.05 + .21 * np.clip((1.74 - uv[:, 1]) / 1.4, 0, 1) ** .8 + .03 * (1 - (uv[:, 0] / .5) ** 2), uv[:, 1]])  # noqa: E731
    vents = [rounded([(sx * .10, z), (sx * .28, z), (sx * .28, z + .045), (sx * .10, z + .045)], .012) for sx in (-1, 1) for z in (.85, .95, 1.05, 1.15)] if Detail.level == 0 else []
    s += panel(rounded([(.53, .34), (.35, 1.72), (-.35, 1.72), (-.53, .34)], .04), bonnet, (0, 1, 0), vents, 'Paintable', .012, .035, .13)
    side_ = lambda uv: np.column_stack([.575 - .02 * np.abs(uv[:, 0]), uv[:, 1], uv[:, 0]])  # noqa: E731
    s += both(panel(rounded([(.38, .72), (.30, 1.16), (-.20, 1.03), (-.72, 1.15), (-.76, .72)], (.03, .05, .2, .05, .03)), side_, (1, 0, 0), (), 'Paintable', .010, .025, .14, back='black2s'))
    s += box((.90, .02, 1.40), material='diamondPlate').move(0, y + .02, -.12) + box((.80, .03, 2.6), bevel=by_level(.01, 0, 0), material='RoughMetal').move(0, y - .035, .1)
    s += loft([[(x, yy, z) for yy, z in ((1.22, .30), (1.24, .14), (1.14, .08), (1.0, .12), (1.0, .30))] for x in np.linspace(-.52, .52, 3)], material='black1s', crease=45)
    s += cross_plate(rounded([(-.45, y), (.45, y), (.52, 1.2), (-.52, 1.2)], .02), .42, -1, material='RoughMetal', back='RoughMetal')
    for dx in (-.08, .08):
        s += only(1, lambda: dial(car.seat[0] + dx, 1.15, .08, .055))
    for x in (-.27, .27):
        s += seat(x, .92, -.32, .46, 'black2s', False, .64)
        s += only(1, lambda: both(pipe([(abs(x) - .10, 1.48, -.46), (abs(x) - .09, 1.25, -.22), (abs(x) - .05, .92, -.16)], .014, 'redmain')))
    s += only(2, lambda: engine((0, .82, 1.16), .60, .54, .40) + driveline(.76, .35))  # noqa: F405
    s += only(2, lambda: both(sum((pipe([(.22, 1.0, 1.0 + k * .12), (.32, .96, 1.0 + k * .12), (.36, .86, .85), (.40, .74, .3)], .02, 'RoughMetal') for k in range(4)), Shape())))
    s += block((.60, .34, .44), (0, 1.0, -1.12), .04, 'medGrey') + only(2, lambda: block((.72, .44, .06), (0, 1.28, -1.28), .012, 'black1s', 20))
    s += only(1, lambda: lathe([(0, -.01), (.17, -.01), (.17, .01), (0, .01)], 18, 'z', material='medGrey').solid().turn('x', 20).move(0, 1.29, -1.25))
    for x in (-.24, -.08, .08, .24):
        s += round_lamp(.062, .05, 'black1s').turn('x', 6).move(x, 1.91, .07)
    s += both(tail_lamp(.05, .14, (.7, .15, .15)).turn('y', 180).move(.34, .88, -1.755))
    s += both(round_lamp(.05, .05, 'black1s').move(.24, .86, 1.76))
    return vehicle(s, {}, {}, ((car.seat[0], car.seat[1] + .27, car.seat[2] + .42), -30), wheel=.17)


BUILDERS = {0: taz, 1: hopper, 5: hauler, 7: mammoth, 11: two_fiddy, 15: roach, 16: dominion, 17: laborer, 18: edge, 19: derp, 24: rocky, 25: timmy, 30: mule}
