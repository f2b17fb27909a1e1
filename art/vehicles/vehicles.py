"""The bodies of the vehicles, each put together from the kit in its own way."""
import math
from types import SimpleNamespace
import numpy as np
from cars import *  # noqa: F403
from cars import Car, bed, lining, nose, place_lamps, smooth, strip, tailgate
import kit
from kit import *  # noqa: F403
from kit import block, door_mirror, only, round_lamp, seat, soft, square_lamp, steering_wheel, tail_lamp
from details import aerial, badge, bars, drip, filler_box, fuel_flap, lamp_box, louvre, marker, oblong, quarter_post, shackle, side_lamps, swage, tail_ring, tail_rounds, tape, vents
from dimensions import side as dimensions_side
from panels import Detail, by_level, both, inset, mirror, panel, ring, rounded
from shape import Shape, ball, bar, box, fan, grid, lathe, loft, rod, spread, tube


def vehicle(car, body, glass=None, parts=None, column=None, places=None, wheel=.19, spinning=None):
    """`spinning`: by name what turns with the engine, each with its place and its tilt."""
    return SimpleNamespace(spinning=spinning or {}, car=car, body=body, glass=glass or {}, parts=parts or {}, column=column, places=places or {}, steering=steering_wheel(wheel) if column else None, gauges=car.gauges)


def closed(car, tail=False, windows=(), bench=False, colour='interior', rear=None, seats=(), back_low=None, mirrors=True, dash='interior', back_window=True, sump=True, pipe=True):
    """Fenders, doors, roof, glass and inside of a car; returns the body and its panes."""
    doors = range(len(car.doors) - 1)
    half = car.fender() + car.liner(0)
    if tail:
        half += car.liner(1)
    shell = car.cabin(tail, windows) + sum((car.door(i) for i in doors), Shape())
    if mirrors:
        z = car.doors[0] - .16
        shell += door_mirror(float(car.x(car.belt + .04, z)) - .01, car.belt + .08, z)
    frame, front = car.windscreen()
    low = (car.sill + .10) if back_low is None else back_low
    wall, back = car.back_panel(low, back_window)
    body = both(half) + car.keep(both(shell) + car.roof_panel() + frame + wall) + car.cowl_panel() + car.inside(rear, seats, dash, colour, bench) + car.chassis(sump=sump, pipe=pipe) + side_lamps(car)
    if tail:
        body += marker(car, max(car.tail, car.back[1]) + .11, (car.sill + car.belt) / 2 + .06, 'redmain', .070, .030)
        if back_window:
            body += hatch(car, low)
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


def two_fiddy(number=11):
    car = Car(number)
    seats = ((-.40, *car.seat[1:]), (.40, *car.seat[1:]))
    behind = tuple((x, car.seat[1], z) for z in (-.82,) for x in (-.40, .40)) if car.back[0] < -.8 else ()
    # Behind the doors of the longer cabs there are fixed windows.
    windows = ((-.38, -1.30), (-1.42, -2.66)) if not car.bed else ((-.38, car.back[0] + .10),) if len(car.doors) == 2 and behind else ()
    body, glass = closed(car, not car.bed, windows, True, 'interr', -2.80 if not car.bed else None, (*seats, *behind), .56 if not car.bed else None)
    body += strip(car, .705, car.doors[0] - .03, car.doors[1] + .03, .03, 'Chromes01', .014) + drip(car) + quarter_post(car, car.doors[0] - .36) + fuel_flap(car, -.72, .98)
    body += aerial(.80, car.hood[1] - .01, car.cowl + .16)
    body += vents(lambda uv: np.column_stack([uv[:, 0], np.full(len(uv), car.hood[1] + .016), uv[:, 1]]), -.52, .52, car.cowl + .035, 16, .035)
    body += both(badge(lambda uv: np.column_stack([car.x(uv[:, 1], uv[:, 0]), uv[:, 1], uv[:, 0]]), car.doors[0] + .18, .93, (1, 0, 0), .17, .045))
    # One wide frame round grille and lamps, as these trucks have it.
    face, surface = nose(car, (.885, .70, 1.005), [], .60, bars=None, frame='Chromes01', radius=.02, deep=.075)
    face += place_lamps(square_lamp(.235, .165, .06, bezel='Chromes01', radius=.012), surface, .735, .905, .006)
    face += place_lamps(square_lamp(.235, .062, .03, bezel='Chromes01', lens='OrangeGlassMain', bulb='lightSetB turn', radius=.008), surface, .735, .757, .006)
    face += only(2, lambda: both(block((.022, .30, .05), (.600, .853, float(surface(np.array([(.60, .85)]))[0, 2]) - .012), .005, 'Chromes01')))
    grille = bars(surface, .585, .715, .992, 'crate', 6, 'Chromes01', .20, .022, .035)
    grille += only(2, lambda: bar(surface(np.array([(-.585, .853), (0, .853), (.585, .853)])) + (0, 0, .004), .03, .040, material='Chromes01')) + badge(surface, 0, .853, (0, 0, 1), .16, .055, 'black1s', 1)
    parts = {'Fascia0': face, 'Fascia4': grille, 'Hoods0': car.hood_panel()}
    if not car.bed:
        return vehicle(car, body, glass, {**parts, 'Beds0': rear_lamps(car, .86, .93, tail_lamp(.095, .30), car.back[1] - .02) + rear_door(car, .62)}, car.column())
    box_, gate = bed(car)
    gate += badge(lambda uv: np.column_stack([uv, np.full(len(uv), car.tail - .012)]), -.58, .94, (0, 0, -1), .20, .05)
    lamp = rear_lamps(car, .905, .95, tail_lamp(.095, .34))
    pockets = only(1, lambda: both(sum((box((.032, .006, .09), material='black2s').move(float(car.x(1.10, z)) - .045, car.bed[2] + .003, z) for z in np.linspace(car.bed[0] - .25, -2.65, 3)), Shape())))
    return vehicle(car, body, glass, {**parts, 'Beds0': box_ + gate + lamp + pockets, 'Beds1': flatbed(car)}, car.column())


def hatch(car, low):
    """The seam, hinges and wiper of the door in an estate's rear end."""
    end = car.rear_surface
    wide = lambda y: float(car.x(y, car.back[1])) - .055  # noqa: E731
    foot, head = low + .055, car.rear_roof + .012 - car.drop(False) - .022
    seam = rounded([(-wide(foot), foot), (wide(foot), foot), (wide(car.belt), car.belt), (wide(head), head), (-wide(head), head), (-wide(car.belt), car.belt)], (.05, .05, .0, .05, .05, .0))
    s = only(1, lambda: ring(seam, .005, end, (0, 0, -1), material='black2s', lift=.0015))
    y = car.belt + .035
    a, b = end(np.array([(-.04, y), (.34, y + .09)]))
    s += only(1, lambda: kit.wiper(a, b, (0, .1, -1)))
    # Ridges that stiffen the sheet below the window.
    if car.belt - low > .30:
        for y in (low + .105, low + .150):
            s += swage(end, -wide(foot) + .17, wide(foot) - .17, y, (0, 0, -1))
    top = end(np.array([(.42, head + .004)]))[0]
    return s + only(1, lambda: both(block((.075, .030, .030), tuple(top), .008, 'black1s')))


def rear_door(car, low):
    """The pressed field, handle and hinges of a flap below the rear window."""
    s = only(2, lambda: panel(oblong(-.62, .62, low + .05, car.belt - .06, .05), car.rear_surface, (0, 0, -1), (), 'Paintable', by_level(.020, .010, .010), .002, .2, lift=.010))
    for y in (low + .115, low + .170):
        s += swage(lambda uv: car.rear_surface(uv) - (0, 0, .010), -.52, .52, y, (0, 0, -1))
    return s + only(2, lambda: block((.22, .05, .03), (0, car.belt - .10, float(car.rear_z(car.belt)) - .015), .008, 'black1s')) + badge(lambda uv: car.rear_surface(uv) - (0, 0, .010), -.40, low + .27, (0, 0, -1), .18, .045)


def flatbed(car):
    """A low platform with stakes and a headboard."""
    z0, floor, top = car.bed
    z1, w, y = car.tail + .02, car.half + .02, max(floor, car.wheel[1] + car.arch[1]) + .10
    s = box((w * 2, .05, z0 - z1), bevel=by_level(.01, 0, 0), material='blackSemigloss').move(0, y, (z0 + z1) / 2)
    n = by_level(9, 4, 0)
    for i in range(n):
        x = -w + .06 + (i + .5) * (w * 2 - .12) / n
        s += box(((w * 2 - .12) / n - .012, .025, z0 - z1 - .08), bevel=by_level(.005, 0, 0), material='PropPaleWood').move(x, y + .035, (z0 + z1) / 2)
    s += only(2, lambda: sum((box((w * 2 - .1, .09, .06), material='undercarriage').move(0, y - .07, z) for z in np.linspace(z0 - .15, z1 + .15, 6)), Shape())) + tape(-w + .06, w - .06, y, z1 - .003, .038)
    for x in np.linspace(-w + .06, w - .06, 7):
        s += only(2, lambda: rod((x, y, z0 - .05), (x, car.roof - .12, z0 - .05), .018, 7, material='blackSemigloss'))
    s += rod((-w + .05, car.roof - .12, z0 - .05), (w - .05, car.roof - .12, z0 - .05), .024, 8, material='blackSemigloss')
    s += rod((-w + .05, y + .28, z0 - .05), (w - .05, y + .28, z0 - .05), .018, 8, material='blackSemigloss')
    # Guards over the wheels; flares sit on them.
    s += both(car.liner(1, .34, low=car.sill + .04, top=y - .035)) + filler_box(car, y)
    s += both(tail_lamp(.26, .09, upright=False).turn('y', 180).move(w - .22, y - .07, z1 - .0))
    for z in np.linspace(z0 - .4, z1 + .25, 5):
        s += only(1, lambda: both(box((.02, .06, .05), material='black1s').move(w + .008, y, z)))
    return s


def flank(car):
    """The flank as a surface, for things that lie on it."""
    return lambda uv: np.column_stack([car.x(uv[:, 1], uv[:, 0]), uv[:, 1], uv[:, 0]])


def dominion():
    car = Car(16)
    rear_seats = tuple((x, car.seat[1], -.52) for x in (-.40, .40))
    body, glass = closed(car, seats=((-.42, *car.seat[1:]), (.42, *car.seat[1:]), *rear_seats))
    body += strip(car, .675, car.doors[0] - .02, car.doors[2] + .04, .11, 'black1s', .028) + louvre(car, car.doors[0] + .17, 1.02, .20, .030, 4) + fuel_flap(car, -1.30, 1.14)
    # A tall black mouth between slim lamps that bend round the corners.
    face, surface = nose(car, (.885, .80, 1.205), [], .70, bars=None, frame='black1s', radius=.05, deep=.10)
    lamp = lamp_box(.26, .125, .06, 'twin', slant=.02, radius=.02).turn('y', 14)
    face += place_lamps(lamp, surface, .745, 1.115, .012)
    face += place_lamps(panel(rounded([(-.11, -.011), (.13, -.011), (.13, .011), (-.11, .011)], .006), lambda uv: np.column_stack([uv, np.zeros(len(uv))]), (0, 0, 1), (), 'lightSetB turn', .003, .02, step=9).turn('y', 14), surface, .745, 1.022, .016)
    face += place_lamps(only(2, lambda: block((.21, .15, .06), (0, 0, 0), .02, 'black1s').turn('y', 12)), surface, .755, .905, -.012)
    face += bars(surface, .60, .83, 1.18, 'honey', 3, 'black1s', sink=.03) + only(2, lambda: bar(surface(np.column_stack([np.linspace(-.62, .62, 7), np.full(7, 1.015)])) + (0, 0, .004), .05, .085, material='black1s'))
    face += badge(surface, 0, 1.015, (0, 0, 1), .40, .05, 'Chromes01', 6)
    for x in (-.12, 0, .12):
        face += only(1, lambda: block((.05, .018, .02), (x, 1.165, float(surface(np.array([(x, 1.165)]))[0, 2]) + .002), .004, 'lightSetB turn'))
    scoop = vents(car.hood_top, -.30, -.08, 1.86, 2, .22) + vents(car.hood_top, .12, .34, 1.86, 2, .22)
    box_, gate = bed(car)
    gate += badge(lambda uv: np.column_stack([uv, np.full(len(uv), car.tail - .012)]), 0, 1.14, (0, 0, -1), .80, .09, 'black1s', 7)
    lamp = rear_lamps(car, .925, 1.20, tail_ring(.115, .36))
    return vehicle(car, body, glass, {'Fascia0': face, 'Hoods0': car.hood_panel() + scoop, 'Beds0': box_ + gate + lamp}, car.column())


def mule(number=30):
    car = Car(number)
    behind = tuple((x, car.seat[1], -.66) for x in (-.40, .40)) if len(car.doors) == 3 or not car.bed else ()
    windows = ((-.30, -1.20), (-1.32, -2.50)) if not car.bed else ((-.30, car.back[0] - .10),) if len(car.doors) == 2 and car.back[0] < -.6 else ()
    body, glass = closed(car, not car.bed, windows, False, 'interr', -2.64 if not car.bed else None, ((-.41, *car.seat[1:]), (.41, *car.seat[1:]), *behind), .54 if not car.bed else None)
    body += strip(car, .70, car.doors[0] - .03, car.doors[1] + .03, .05) + fuel_flap(car, -1.25, .96) + aerial(.74, car.hood[1] - .02, car.cowl + .12)
    body += both(badge(flank(car), car.doors[0] + .17, .93, (1, 0, 0), .13, .035))
    low = .58
    # A slim face: lamps and grille in one band that bends round the corners, with a breathing slot below.
    face, surface = nose(car, (.865, .745, .905), [], low, bars=None, frame=None, deep=.07, radius=.04)
    face += bars(surface, .50, .755, .895, 'slats', 5, 'black1s', .42, .016, .03)
    slot = oblong(-.42, .42, .635, .685, .02)
    face += panel(slot, surface, (0, 0, 1), (), 'black2s', .001, .001, step=.3, lift=.002) + badge(surface, 0, .825, (0, 0, 1), .17, .06, 'ChrMirror', 1)
    grille = ring(rounded([(-.49, .735), (.49, .735), (.49, .915), (-.49, .915)], .03), .020, surface, (0, 0, 1), material='Chromes01', lift=.010, edge=.006, depth=.03)
    marks = both(square_lamp(.085, .135, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn', .015).turn('y', 24).move(*(surface(np.array([(.835, .825)]))[0] + (.006, 0, -.012))))
    lamps = place_lamps(square_lamp(.27, .135, .07, bezel='black1s', rows=1).turn('y', 7), surface, .645, .825)
    parts = {'Fascia0': face, 'Fascia4': grille, 'Fascia5': marks, 'Headlights0': lamps, 'Hoods0': car.hood_panel()}
    if not car.bed:
        return vehicle(car, body, glass, {**parts, 'Tailgate1': rear_door(car, .58), 'Taillights1': rear_lamps(car, .84, .90, tail_lamp(.10, .28, (.5, .25, .25)), car.back[1] - .02)}, car.column())
    box_, _ = bed(car, gate=False)
    gate = tailgate(car) + badge(lambda uv: np.column_stack([uv, np.full(len(uv), car.tail - .012)]), .52, .92, (0, 0, -1), .16, .04)
    return vehicle(car, body, glass, {**parts, 'Beds0': box_, 'Beds1': flatbed(car),
                                 'Tailgate1': gate, 'Taillights1': rear_lamps(car, .885, .95, tail_lamp(.10, .30, (.5, .25, .25)))}, car.column())


def laborer():
    car = Car(17)
    half = car.fender(low=.62) + car.cabin() + car.door(0) + car.liner(0, .36)
    half += door_mirror(float(car.x(car.belt + .04, car.doors[0] - .16)) - .01, car.belt + .08, car.doors[0] - .16, .13, .13, 'Chromes01')
    frame, front = car.windscreen()
    wall, back = car.back_panel(car.sill + .1)
    body = both(half) + car.roof_panel() + car.cowl_panel() + frame + wall + car.inside(bench=True, seats=((-.34, *car.seat[1:]), (.34, *car.seat[1:])), colour='interr') + car.chassis()
    body += drip(car) + quarter_post(car, car.doors[0] - .30) + strip(car, 1.102, car.doors[1] + .02, car.nose - .55, .022, 'Chromes01', .012) + aerial(.66, car.hood[1] - .05, car.cowl + .10)
    body += both(badge(flank(car), 1.62, 1.03, (1, 0, 0), .22, .04, 'Chromes01'))
    side = car.pane(car.window_outline(0, -.012))
    # A broad smile of chrome bars with the lamps at its ends.
    face, surface = nose(car, (.50, .70, .90), [(.60, .93, .112, .112)], .58, bars=None, frame=None, radius=.14, deep=.09)
    face += bars(surface, .50, .70, .90, 'slats', 4, 'Chromes01', .46, .0, .05)
    face += ring(oblong(-.525, .525, .675, .925, .09), .030, surface, (0, 0, 1), material='Chromes01', lift=.016, edge=.010, depth=.03)
    face += place_lamps(round_lamp(.105), surface, .60, .93, .014) + place_lamps(round_lamp(.042, .03, 'Chromes01', 'OrangeGlassMain', 'lightSetB turn'), surface, .625, .755, .010)
    face += badge(surface, 0, .975, (0, 0, 1), .30, .045, 'Chromes01', 5)
    ornament = only(1, lambda: loft([[(x * w, y, z) for x, y in ((-1, 0), (-.4, h), (.4, h), (1, 0))] for w, h, z in ((.010, .004, 1.25), (.022, .030, 1.75), (.014, .018, 2.16), (.004, .003, 2.24))], material='ChrMirror', crease=50)
                    .map(lambda p: np.column_stack([p[:, 0], p[:, 1] + car.hood_top(p[:, [0, 2]])[:, 1] - .002, p[:, 2]])))
    return vehicle(car, body, {'GlassFront': front, 'GlassLeft': mirror(side), 'GlassRight': side, 'GlassRear': back},
                   {'Fascia0': face, 'Hoods0': car.hood_panel() + ornament, 'Beds0': step_bed(car)}, car.column(), wheel=.21)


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
    # The flap behind has a pressed field with two ridges, hooks to both sides, and hinges.
    s += only(1, lambda: panel(oblong(-w + .09, w - .09, floor + .02, top - .08, .04), end(z1 - .010), (0, 0, -1), (), 'Paintable', .020, .002, .2, lift=.010))
    s += sum((swage(end(z1 - .020), -w + .17, w - .17, floor + .02 + (top - floor - .10) * q, (0, 0, -1)) for q in (.30, .70)), Shape())
    s += only(1, lambda: both(block((.030, .095, .026), (w - .035, top - .065, z1 - .018), .006, 'black1s') + rod((w - .035, top - .035, z1 - .034), (w + .030, top - .035, z1 - .020), .007, 6, material='RoughMetal') + block((.075, .055, .026), (w * .62, floor - .045, z1 - .018), .008, 'black1s')))
    s += panel(o, end(z1 + .035), (0, 0, 1), (), 'Paintable', .002, .002, .6) + panel(o, end(z0 - .035), (0, 0, -1), (), 'Paintable', .002, .002, .6)
    s += both(only(2, lambda: round_lamp(.055, .04, 'Chromes01', 'RedGlassMain', 'pure red brake').turn('y', 180).move(w + .10, floor + .06, z1 - .02)
                   + rod((w, floor + .03, z1 + .04), (w + .10, floor + .06, z1 + .03), .014, 6, material='black1s')))
    for z in np.linspace(z0 - .12, z1 + .1, 4):
        s += only(1, lambda: both(box((.02, top - floor + .02, .06), bevel=.005, material='Paintable').move(w + .03, (top + floor) / 2 - .03, z)))
    return s


def taz():
    car = Car(0)
    rear = tuple((x, car.seat[1] + .05, -1.02) for x in (-.28, .28))
    body, glass = closed(car, tail=True, windows=((-.50, -1.5),), rear=-1.56, seats=((-.33, *car.seat[1:]), (.33, *car.seat[1:]), *rear), back_low=.56)
    # Round eyes in a black band across an upright nose.
    face, surface = nose(car, (.625, .70, .895), [], .54, bars=None, frame='black1s', radius=.05, deep=.06)
    face += bars(surface, .365, .715, .88, 'slats', 3, 'Paintable', .46, .006, .04)
    face += place_lamps(round_lamp(.088, bezel='Chromes01'), surface, .485, .80, .012) + badge(surface, 0, .925, (0, 0, 1), .14, .030)
    face += place_lamps(round_lamp(.030, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn'), surface, .56, .635, .006)
    body += rear_lamps(car, .625, .70, tail_lamp(.085, .20), car.back[1]) + drip(car, 'black1s') + aerial(-.60, car.hood[1], car.cowl + .08) + fuel_flap(car, -1.30, .965, .055)
    body += strip(car, .50, car.doors[0] - .01, car.doors[1] + .01, .10, 'black1s', .014) + both(badge(flank(car), car.doors[0] + .12, .965, (1, 0, 0), .10, .032))
    body += only(2, lambda: block((.03, .05, .14), (.36, 1.0, car.back[1] - .015), .01, 'black1s'))
    body += only(1, lambda: sum((rod((-.64, y, car.back[1] - .03), (-.64, y + .07, car.back[1] - .03), .012, 7, material='black1s') for y in (.84, 1.02)), Shape()))
    return vehicle(car, body, glass, {'Fascia0': face, 'Hoods0': car.hood_panel() + vents(car.hood_top, -.26, .26, .82, 8, .05)}, car.column())


def mammoth():
    car = Car(7)
    rear = tuple((x, car.seat[1], -.92) for x in (-.62, .62))
    body, glass = closed(car, tail=True, windows=((-1.13, -1.95),), rear=-2.2, seats=((-.62, *car.seat[1:]), (.62, *car.seat[1:]), *rear), back_low=car.belt - .02)
    a, b = car.glass_line()
    body += bar(car.windscreen_surface(np.array([(0, 0), (0, float(np.linalg.norm(b - a)))])) + (0, 0, .006), .05, .03, material='Paintable')
    # A wide flat front: lamps behind bars in square niches, slots between them.
    face, surface = nose(car, (.50, .86, 1.10), [(.78, .985, .135, .115)], .70, bars=None, frame=None, deep=.07)
    face += bars(surface, .50, .86, 1.10, 'slats', 4, 'Paintable', .45, .004, .05)
    face += place_lamps(round_lamp(.088, .032, bezel='black1s'), surface, .80, .985, -.035) + place_lamps(only(1, lambda: sum((rod((x, -.13, 0), (x, .13, 0), .008, 6, material='black1s') for x in (-.07, .03, .11)), Shape())), surface, .78, .985, .012)
    face += place_lamps(square_lamp(.11, .05, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn'), surface, .86, .80)
    lid = car.hood_panel() + vents(car.hood_top, -.46, .46, 1.62, 12, .34) + both(only(1, lambda: block((.045, .05, .05), (.62, car.hood[0] + .045, 2.02), .01, 'black1s')))
    body += face
    body += louvre(car, car.doors[0] + .16, 1.06, .20, .030, 5) + fuel_flap(car, -1.45, 1.13)
    w = float(car.x(1.0, car.tail)) - .03
    end = lambda uv: np.column_stack([uv, np.full(len(uv), car.tail + .03)])  # noqa: E731
    gate = panel(rounded([(-w + .16, .78), (w - .16, .78), (w - .16, car.belt - .03), (-w + .16, car.belt - .03)], .03), end, (0, 0, -1), (), 'Paintable', .01, .04, .2)
    gate += only(2, lambda: panel(oblong(-w + .28, w - .28, .86, car.belt - .12, .04), end, (0, 0, -1), (), 'Paintable', by_level(.018, .009, .009), .002, .2, lift=.009))
    gate += only(2, lambda: block((.18, .05, .03), (0, 1.23, car.tail + .01), .008, 'black1s') + both(block((.05, .05, .03), (w - .3, .80, car.tail + .015), .008, 'black1s')))
    body += both(panel(rounded([(w - .15, .70), (w, .70), (w, car.belt - .02), (w - .15, car.belt - .02)], .02), end, (0, 0, -1), (), 'Paintable', .01, .04, .3))
    body += rear_lamps(car, w - .075, 1.04, tail_rounds(.046), car.tail + .03)
    body += block((w * 2, .05, .30), (0, car.belt - .035, car.tail + .17), .01, 'Paintable') + block((w * 2 - .1, .10, .05), (0, .735, car.tail + .05), .01, 'black2s')
    return vehicle(car, body, glass, {'Hoods0': lid, 'Tailgate0': gate}, car.column(), wheel=.20)


def timmy():
    car = Car(25)
    half = car.fender(low=1.60) + car.cabin() + car.door(0)
    frame, front = car.windscreen()
    wall, back = car.back_panel(car.sill + .08)
    body = both(half) + car.roof_panel() + car.cowl_panel() + frame + wall + drip(car)
    body += car.inside(seats=((0, *car.seat[1:]),), low=1.62)
    face, surface = nose(car, (.50, 1.74, 1.94), [(.635, 1.93, .105, .105)], 1.60, bars=None, frame=None, radius=.12, deep=.09)
    face += bars(surface, .50, 1.74, 1.94, 'slats', 4, 'Chromes01', .46, .0, .05) + ring(oblong(-.525, .525, 1.715, 1.965, .09), .030, surface, (0, 0, 1), material='Chromes01', lift=.016, edge=.010, depth=.03)
    body += face + place_lamps(round_lamp(.098), surface, .635, 1.93, .014) + place_lamps(round_lamp(.04, .03, 'Chromes01', 'OrangeGlassMain', 'lightSetB turn'), surface, .64, 1.75, .01)
    # A blower looks out of the bonnet, and open pipes out of the wings.
    lid = car.hood_panel(holes=[oblong(-.235, .235, 1.135, 1.715, .04)] if not Detail.level else ())
    top = float(car.hood_top(np.array([(0, 1.45)]))[0, 1])
    body += block((.42, .16, .52), (0, top + .03, 1.42), .03, 'RoughMetal') + block((.36, .13, .44), (0, top + .15, 1.42), .03, 'Chromes01')
    body += only(1, lambda: sum((block((.40, .018, .010), (0, top + .05 + k * .035, 1.685), .003, 'Chromes01') for k in range(3)), Shape()))
    body += loft([[(sx * w, y, z) for sx, y in ((-1, top + .21), (1, top + .21), (1, top + .21 + h), (-1, top + .21 + h))] for w, h, z in ((.13, .06, 1.20), (.20, .13, 1.38), (.21, .15, 1.66))], material='redmain')
    body += only(2, lambda: block((.37, .10, .02), (0, top + .285, 1.662), .01, 'black2s'))
    body += both(only(2, lambda: sum((pipe([(.40, 1.86, 1.16 + k * .13), (.62, 1.90, 1.05 + k * .10), (.90, 1.91, 1.03 + k * .10), (.98, 2.02, .96 + k * .10), (1.02, 2.15, .86 + k * .10)], .027, 'Chromes01') for k in range(4)), Shape())))
    guard_ = pipe([(-.60, 1.50, 2.16), (-.64, 1.50, 2.34), (.64, 1.50, 2.34), (.60, 1.50, 2.16)], .040) + pipe([(-.50, 1.50, 2.34), (-.46, 1.72, 2.36), (.46, 1.72, 2.36), (.50, 1.50, 2.34)], .030)
    box_, gate = bed(car, low=1.60)
    body += guard_ + box_ + gate + rear_lamps(car, .855, 1.97, tail_rounds(.038)) + monster_frame()
    body += pipe([(-.70, 1.52, -2.28), (-.74, 1.52, -2.42), (.74, 1.52, -2.42), (.70, 1.52, -2.28)], .040)
    side = car.pane(car.window_outline(0, -.012))
    # The blower's belt runs outside.
    body += only(1, lambda: both(block((.010, .17, .030), (.073, top + .065, 1.705), 0, 'black1s')))
    belts = {'Pulley': (kit.pulley(.085), (0, top + .15, 1.70), 0), 'LowerPulley': (kit.pulley(.06), (0, top - .02, 1.71), 0)}
    return vehicle(car, body, {'GlassFront': front, 'GlassLeft': mirror(side), 'GlassRight': side, 'GlassRear': back}, {'Hoods0': lid}, car.column(), spinning=belts)


def wing(path, x0, x1, lip=.04, material='Paintable'):
    import parts
    return parts.wing(path, x0, x1, lip, material)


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
    s += only(2, lambda: sump_of((0, 1.46, 1.40), .66, .6, .56) + driveline(1.22, .60))  # noqa: F405
    s += only(2, lambda: lathe([(0, -.45), (.2, -.45), (.24, -.40), (.24, .40), (.2, .45), (0, .45)], 16, 'x', material='redmain', crease=50).solid().move(0, 1.48, -1.9))
    return s


def hauler():
    car = Car(5)
    hw = float(car.hood_edge(1.5))
    # A narrow bonnet between wings of their own, in front of a cab as wide as the truck.
    corner = oblong(car.doors[0] + .004, car.cowl + .10, car.sill, car.belt - .012, .03)
    half = panel(corner, car.skin(), (1, 0, 0), (), 'Paintable', .010, .03, .14, back='black2s', lines=car.lines) + car.cabin() + car.door(0)
    half += cross_plate(oblong(hw - .03, car.half - .02, car.sill, car.belt - .02, .04), car.cowl + .128, 1)
    half += flat_plate(rounded([(car.cowl + .08, 1.17), (car.nose - .02, 1.17), (car.nose - .02, car.hood[0] - .03), (car.cowl + .08, car.hood[1] - .03)], .01), hw - .012, depth=.03, step=.2)
    half += only(1, lambda: sum((flat_plate(oblong(z, z + .05, 1.46, 1.62, .02), hw - .012, edge=.002, depth=.002, material='black2s', back=None, lift=.002) for z in np.arange(1.55, 2.50, .13)), Shape()))
    half += door_mirror(float(car.x(1.9, .9)) - .01, 2.02, .90, .20, .36, 'black1s', .18)
    half += only(1, lambda: rod((float(car.x(1.3, .95)) + .02, 1.20, .99), (float(car.x(1.6, .95)) + .02, 1.62, .99), .012, 7, material='black1s'))
    frame, front = car.windscreen()
    wall, back = car.back_panel(car.sill + .08)
    body = both(half) + car.roof_panel() + car.cowl_panel() + frame + wall + drip(car, 'black1s', .011)
    body += car.inside(seats=((-.48, *car.seat[1:]), (.48, *car.seat[1:])), colour='interr')
    body += both(only(2, lambda: block((.06, .045, .04), (.62, car.roof + car.roof_crown - .005, car.screen - .14), .01, 'lightSetB turn')))
    a, b = car.glass_line()
    body += bar(car.windscreen_surface(np.array([(0, 0), (0, float(np.linalg.norm(b - a)))])) + (0, 0, .006), .05, .03, material='Paintable')
    y, x = car.rail
    body += frame_rail([(x, y, 2.9), (x, y, 0), (x, y, -3.25)], .09, .22)  # noqa: F405
    for z in (2.8, 1.0, -.4, -1.5, -2.4, -3.2):
        body += only(2, lambda: box((x * 2, .14, .09), material='undercarriage').move(0, y, z))
    body += only(2, lambda: sump_of((0, 1.05, 1.75), .95, .66, .60) + block((.90, .58, .06), (0, 1.32, 2.62), .01, 'black1s') + driveline(.86, .55))  # noqa: F405
    for sign in (-1, 1):
        tank = lathe([(0, -.42), (.24, -.42), (.27, -.38), (.27, .38), (.24, .42), (0, .42)], by_level(20, 10, 6), 'z', material='Paintable', crease=50).solid()
        body += tank.move(sign * .74, .86, -.62)
        body += only(1, lambda: sum((lathe([(.275, -.02), (.282, -.018), (.282, .018), (.275, .02)], 20, 'z', material='black1s').move(sign * .74, .86, -.62 + dz) for dz in (-.22, .22)), Shape()))
    body += only(2, lambda: tube(smooth([(1.0, 1.2, .0), (1.02, 1.25, -.24), (1.02, 2.55, -.24), (1.02, 2.68, -.34)]), .055, 10, material='RoughMetal')
                 + lathe([(0, -.4), (.09, -.4), (.1, -.37), (.1, .37), (.09, .4), (0, .4)], 14, 'y', material='black1s').solid().move(1.02, 1.95, -.24))
    face, surface = nose(car, (.47, 1.10, 1.60), [], .98, bars=None, frame=None, wide=hw + .01, radius=.06, deep=.10)
    face += bars(surface, .47, 1.10, 1.60, 'posts', 9, 'Paintable', .40, -.004, .045)
    eyes = round_lamp(.115, bezel='black1s').move(.90, 1.26, 2.72) + only(2, lambda: block((.30, .06, .10), (.80, 1.12, 2.60), .01, 'black1s'))
    eyes += square_lamp(.10, .05, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn').move(.90, 1.445, 2.66)
    face += both(eyes)
    return vehicle(car, body, {'GlassFront': front, 'GlassLeft': mirror(car.pane(car.window_outline(0, -.012))), 'GlassRight': car.pane(car.window_outline(0, -.012)), 'GlassRear': back},
                   {'Fascia0': face, 'Hoods0': jeep_hood(car, hw), 'Beds0': cargo(car), 'Beds1': flatbed(car)}, car.column(), {f'FuelTank{hand}': ((x, .86, -.62), (0, 0)) for hand, x in (('Left', -.74), ('Right', .74))}, wheel=.24)


def cargo(car):
    """A high cargo box of slats with bows and a canvas."""
    z0, floor, top = car.bed
    z1, w = car.tail, 1.12
    s = box((w * 2, .10, z0 - z1), bevel=by_level(.012, 0, 0), material='Paintable').move(0, floor, (z0 + z1) / 2)
    s += only(2, lambda: sum((box((1.5, .12, .08), material='undercarriage').move(0, floor - .10, z) for z in np.linspace(z0 - .2, z1 + .2, 6)), Shape()))
    for k, y in enumerate((floor + .17, floor + .36, floor + .55)):
        s += both(box((.035, .15, z0 - z1 - .04), bevel=by_level(.008, 0, 0), material='Paintable').move(w - .03, y, (z0 + z1) / 2))
        s += box((w * 2 - .02, .15, .035), bevel=by_level(.008, 0, 0), material='Paintable').move(0, y, z1 + .03)
        s += box((w * 2 - .02, .15, .035), bevel=by_level(.008, 0, 0), material='Paintable').move(0, y, z0 - .03)
    s += tape(-w + .12, w - .12, floor, z1 - .004)
    # The frame ends in a beam with the number plate, shackles, and a jaw for trailers.
    y, x = car.rail
    s += only(2, lambda: block((x * 2 + .36, .22, .05), (0, y, -3.275), .010, 'black1s') + kit.plate((0, y + .035, -3.306), True))
    s += only(1, lambda: both(shackle(x + .06, y - .10, -3.315, 1.6) + block((.10, .034, .012), (x + .08, y + .05, -3.304), .003, 'redmain')) + block((.12, .10, .14), (0, y - .12, -3.33), .012, 'black1s')
              + rod((0, y - .19, -3.37), (0, y - .05, -3.37), .022, 8, material='RoughMetal'))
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
    car = Car(1)
    w, floor = car.half, car.sill + .02
    dip = floor + .17
    zr, ra = car.axle[1], car.arch[1]
    a = arch(zr, car.wheel[1], ra, 2.0, floor - .03, forward=False, rise=car.rise[1])  # noqa: F405
    outline = rounded([(car.cowl + .02, floor - .03), (car.cowl + .02, car.belt + .03), (car.doors[0] + .02, car.belt + .03), (car.doors[0] - .04, dip), (car.doors[1] + .06, dip),
                       (car.doors[1] - .04, car.belt), (car.tail + .02, car.belt), (car.tail + .02, car.wheel[1] + .1)], (.01, .04, .10, .10, .10, .10, .04, .03))
    outline = np.vstack([outline, [p for p in a if p[0] > car.tail + .05]])
    half = car.liner(1, .28, back='Paintable')
    side = flat_plate(outline, w, edge=.012, depth=.035, step=.14, back='Paintable')
    # rolled edge along the top of the tub
    side += tube(smooth([(w - .012, car.belt + .032, car.cowl), (w - .012, car.belt + .032, car.doors[0] + .03), (w - .012, dip + .01, car.doors[0] - .04), (w - .012, dip + .01, car.doors[1] + .06),
                         (w - .012, car.belt + .004, car.doors[1] - .04), (w - .012, car.belt + .004, car.tail + .03)]), .014, by_level(8, 5, 3), material='Paintable')
    # sides of the engine bay and the bracket to the fender
    hw = float(car.hood_edge(1.0))
    half += flat_plate(rounded([(car.cowl, .78), (car.nose - .03, .78), (car.nose - .03, car.hood[0] - .03), (car.cowl, car.hood[1] - .03)], .01), hw - .01, depth=.03, step=.2)
    body = both(half) + car.keep(both(side))
    body += box((w * 2 - .06, .025, car.cowl - car.tail - .02), material='Paintable').move(0, floor, (car.cowl + car.tail) / 2)
    body += box((w * 2 - .06, .02, car.cowl - car.tail - .02), material='undercarriage').move(0, floor - .025, (car.cowl + car.tail) / 2)
    fire = rounded([(-w + .03, floor), (w - .03, floor), (w - .03, car.belt + .03), (-w + .03, car.belt + .03)], .05)
    body += cross_plate(fire, car.cowl + .02, 1, depth=.04) + cross_plate(fire, car.cowl - .06, -1, depth=.01)
    body += loft([[(x, y, z) for y, z in ((car.belt + .03, car.cowl + .02), (car.belt + .045, car.cowl - .10), (car.belt - .02, car.cowl - .13), (car.belt - .20, car.cowl - .10))]
                  for x in np.linspace(-w + .02, w - .02, 3)], material='Paintable', crease=40)
    car.gauges = (car.seat[0], car.belt - .085, car.cowl - .134)
    body += cluster(*car.gauges)  # noqa: F405
    for sign in (-1, 1):
        body += seat(sign * .33, car.seat[1], car.seat[2], .46, 'canvas', True, .48)
        body += only(2, lambda: box((.44, .18, .42), material='Paintable').move(sign * .33, floor + .10, car.seat[2] + .12))
    body += soft((.86, .12, .36), (0, floor + .30, car.tail + .42), 'canvas') + soft((.86, .36, .10), (0, floor + .50, car.tail + .22), 'canvas', turn=-8)
    # folding windscreen
    top, base = car.roof - .02, car.belt + .07
    lean = lambda uv: np.column_stack([uv, car.cowl - .02 - (uv[:, 1] - base) * .16])  # noqa: E731
    frame_ = rounded([(-w + .04, base), (w - .04, base), (w - .06, top), (-w + .06, top)], .05)
    holes = [rounded([(s * .03, base + .07), (s * (w - .11), base + .07), (s * (w - .13), top - .06), (s * .03, top - .06)], .035) for s in (-1, 1)]
    shield = panel(frame_, lean, (0, 0, 1), holes, 'Paintable', .010, .035, .3, back='Paintable')
    glass = sum((panel(h, lean, (0, 0, 1), (), 'glass1s', .001, .002, .4, lift=-.016) for h in holes), Shape())
    shield += both(only(2, lambda: block((.04, .10, .05), (w - .10, base - .02, car.cowl + .01), .008, 'black1s')))
    shield += both(only(1, lambda: wiper(lean(np.array([(.20, top - .04)]))[0] + (0, 0, .01), lean(np.array([(.34, base + .14)]))[0] + (0, 0, .01))))  # noqa: F405
    body += car.keep(shield + both(door_mirror(w - .05, 1.12, car.cowl - .03, .12, .15, 'black1s', .06)))
    # slotted front with its lamps set back
    face, surface = nose(car, (.27, .68, .91), [(.40, .82, .088, .088)], .58, top=car.hood[0] - .005, bars=None, frame=None, wide=hw + .055, radius=.05)
    face += bars(surface, .27, .68, .91, 'slats', 6, 'Paintable', .42, .0, .04) + place_lamps(round_lamp(.082, bezel='black1s'), surface, .40, .82, -.01)
    face += both(only(2, lambda: round_lamp(.035, .04, 'black1s', 'OrangeGlassMain', 'lightSetB turn').move(*(surface(np.array([(.40, .67)]))[0] + (0, 0, .012)))))
    body += car.chassis()
    tw = w - .20
    gate = cross_plate(rounded([(-tw, floor + .02), (tw, floor + .02), (tw, car.belt), (-tw, car.belt)], .03), car.tail + .012, -1, depth=.035, edge=.010)
    gate += only(2, lambda: cross_plate(rounded([(-tw + .1, floor + .10), (tw - .1, floor + .10), (tw - .1, car.belt - .08), (-tw + .1, car.belt - .08)], .04), car.tail + .012, -1, depth=.01, lift=.01))
    gate += only(1, lambda: both(tube(smooth([(tw - .02, car.belt - .05, car.tail), (tw + .05, car.belt - .16, car.tail - .015), (tw + .07, car.belt - .02, car.tail)]), .006, 6, material='black1s')))
    body += both(cross_plate(rounded([(tw + .006, floor - .03), (w, floor - .03), (w, car.belt), (tw + .006, car.belt)], .02), car.tail + .012, -1, depth=.035, edge=.010))
    body += both(only(2, lambda: round_lamp(.045, .04, 'black1s', 'RedGlassMain', 'pure red brake').turn('y', 180).move(w - .10, car.belt - .12, car.tail - .02)))
    return vehicle(car, body, {'GlassFront': glass}, {'Fascia0': face, 'Hoods0': jeep_hood(car, hw), 'Tailgate0': gate}, ((car.seat[0], car.seat[1] + .24, car.seat[2] + .44), -32), wheel=.205)


def jeep_hood(car, hw):
    """A flat lid whose sides turn down, with catches."""
    s = car.hood_panel()
    z0, z1 = car.cowl + .09, car.nose - .03
    s += both(panel(np.array([(z0, car.hood[1] - .10), (z1, car.hood[0] - .10), (z1, car.hood[0] - .035), (z0, car.hood[1] - .012)]),
                    lambda uv: np.column_stack([np.full(len(uv), hw + .006), uv[:, 1], uv[:, 0]]), (1, 0, 0), (), 'Paintable', .006, .012, .2))
    s += both(only(1, lambda: block((.02, .09, .035), (hw + .016, car.hood[0] - .10, z1 - .18), .006, 'black1s')))
    return s + only(1, lambda: both(block((.05, .03, .06), (hw - .16, car.hood[1] + .035, z0 + .10), .01, 'black2s')))


def flipped(number):
    """The rear of a vehicle as if it were its front."""
    car = Car(number)
    car.x = lambda y, z: dimensions_side(number, y, -np.asarray(z, float))
    return car


def roach(number=15):
    car = Car(number)
    # The engine deck is built like a second bonnet that looks to the rear.
    rear = flipped(number)
    rear.nose, rear.cowl, rear.hood, rear.doors, rear.bulge = -car.tail - .10, -car.back[1] - .06, (.935, car.belt), (-car.back[1] + .004,), None
    rear.axle, rear.wheel, rear.arch = (tuple(reversed(q)) for q in (car.axle, car.wheel, car.arch))
    rear.axle = (-rear.axle[0], -rear.axle[1])
    end = lambda s: s.scale(1, 1, -1)  # noqa: E731
    half = car.fender(low=.44) + car.cabin() + car.door(0) + end(rear.fender(low=.50)) + lining(car.liner(0, .34) + car.liner(1, .20, top=.90))
    half += door_mirror(float(car.x(1.02, .62)) - .01, 1.04, .60, .15, .10, 'black1s', .06)
    frame, front = car.windscreen()
    wall, back = car.back_panel(.70)
    body = both(half) + car.roof_panel(material='Paintable' if number == 15 else 'canvas') + frame + wall + car.cowl_panel()
    body += car.inside(seats=((-.30, *car.seat[1:]), (.30, *car.seat[1:])), colour='interr', bench=number != 15)
    body += strip(car, .44, car.doors[1] - .26, car.doors[0] + .02, .10, 'black1s', .020) + drip(car) + aerial(-.50, car.hood[1] - .02, car.cowl + .16)
    body += louvre(car, -.52, .80, .16, .024, 4)
    body += box((.84, .05, 2.6), bevel=by_level(.02, 0, 0), material='undercarriage').move(0, .34, 0)
    body += both(pipe([(.34, .42, 1.5), (.40, .38, .9), (.42, .36, -.9), (.34, .46, -1.5)], .03, 'black1s'))
    # Nobody looks into the corners of nose and tail.
    body += box((1.06, .24, .10), material='black2s').move(0, .55, 1.69) + both(box((.24, .32, .03), material='black2s').move(.52, .60, car.tail + .10))
    # A blunt face: four square lamps side by side in one dark slot, under a beak.
    face, surface = nose(car, (.47, .575, .715), [], .44, bars=None, frame='black1s', radius=.03, deep=.07)
    body += face + both(only(2, lambda: block((.05, .14, .03), (.535, .645, float(surface(np.array([(.535, .645)]))[0, 2]) - .008), .006, 'lightSetB turn')))
    body += bars(surface, .26, .475, .525, 'posts', 9, 'black1s', .3, -.004, .012)
    lamps = sum((place_lamps(square_lamp(.185, .115, .05, bezel='black1s', radius=.014), surface, x, .645, -.004) for x in (.115, .345)), Shape())
    # The tail is cut off upright, a grille for the engine's air between slim lamps.
    stern, skin_ = nose(rear, (.30, .72, .84), [], .66, bars=None, frame=None, radius=.02, deep=.04)
    body += end(stern + bars(skin_, .30, .72, .84, 'posts', 13, 'black1s', .35))
    tails = end(place_lamps(tail_lamp(.20, .075, upright=False), skin_, .44, .78, .006))
    side_ = car.pane(car.window_outline(0, -.012))
    panes = {'GlassFront': front, 'GlassLeft': mirror(side_), 'GlassRight': side_, 'GlassRear': back}
    lid = end(rear.hood_panel() + sum((vents(rear.hood_top, x - .13, x + .13, 1.05, 8, .05) for x in (-.22, .22)), Shape()))
    made = {'Hoods0': car.hood_panel(), 'Tailgate0': lid, 'Headlights0': lamps, 'Taillights0': tails}
    if number != 15:
        # The soft top comes in one piece: its build has no parts.
        import stock
        return vehicle(car, body + sum((*made.values(), *stock.roach_parts(number).values()), Shape()), panes, {}, car.column(), wheel=.18)
    return vehicle(car, body, panes, made, car.column(), wheel=.18)


def edge(number=18):
    car = Car(number)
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
    s += car.hood_panel() + vents(car.hood_top, -.24, .24, .92, 7, .10)
    s += only(2, lambda: panel(rounded([(-.13, 1.04), (.13, 1.04), (.20, 1.34), (-.20, 1.34)], .03), car.hood_top, (0, 1, 0), (), 'black1s', .008, .012, .2, lift=.012))
    z0, z1 = .72, car.nose - .15
    # Far enough inside that the turned wheels clear it.
    s += both(flat_plate(rounded([(z0, .60), (z1, .52), (z1, .74), (z0 + .02, .96)], .06), .42, material='Paintable', back='black2s'))
    # Flat wings in the body's colour, black flares outside them.
    for sign in (1, -1):
        z = car.axle[0] if sign > 0 else car.axle[1]
        path = [(z + sign * .49, .79), (z + sign * .40, .925), (z + sign * .20, 1.005), (z - sign * .18, 1.02), (z - sign * .42, .91), (z - sign * .50, .67)]
        s += both(wing(path, .44, .74, .02) + wing([(a, b - .022) for a, b in path], .70, .88, .030, 'black2s'))
    skin_ = lambda uv: np.column_stack([.60 - .05 * (uv[:, 0] / .6) ** 2 + .03 * (uv[:, 1] - .5), uv[:, 1], uv[:, 0]])  # noqa: E731
    door = rounded([(.66, .48), (.66, .86), (.34, .90), (-.02, .76), (-.50, .92), (-.56, .48)], (.05, .08, .15, .2, .08, .05))
    s += both(panel(door, skin_, (1, 0, 0), (), 'Paintable', .014, .04, .13, back='black2s') + only(2, lambda: panel(rounded([(.50, .56), (.50, .74), (.1, .66), (-.38, .74), (-.38, .56)], .05), skin_, (1, 0, 0), (), 'black2s', .008, .01, .4, lift=.006)))
    # bed, engine and roof
    s += box((.92, .03, .62), material='black2s').move(0, .82, -1.20) + both(flat_plate(rounded([(-.92, .80), (-1.50, .80), (-1.50, .98), (-1.0, 1.02)], .05), .47, material='Paintable', back='black2s'))
    s += cross_plate(rounded([(-.46, .80), (.46, .80), (.46, .97), (-.46, .97)], .03), -1.50, -1, back='black2s')
    roof = lambda uv: np.column_stack([uv[:, 0], 1.695 + .03 * (1 - (uv[:, 0] / .5) ** 2) - .10 * np.clip((uv[:, 1] - .1) / .3, 0, 1) ** 2 * .5, uv[:, 1]])  # noqa: E731
    s += panel(rounded([(.48, .26), (.50, -.56), (-.50, -.56), (-.48, .26)], .10), roof, (0, 1, 0), (), 'Paintable', .016, .045, .15, back='black2s')
    for x in (-.28, .28):
        s += seat(x, .62, -.30, .44, 'interior', False, .60) + only(1, lambda: both(pipe([(abs(x) - .10, 1.14, -.42), (abs(x) - .09, .95, -.22), (abs(x) - .05, .62, -.16)], .014, 'redmain')))
    s += loft([[(x, yy, z) for yy, z in ((.98, .70), (1.0, .50), (.90, .42), (.72, .46), (.70, .70))] for x in np.linspace(-.50, .50, 3)], material='black2s', crease=45)
    car.gauges = (-.28, .885, .408)
    s += cluster(*car.gauges) + only(1, lambda: block((.46, .17, .05), (-.28, .885, .436), .01, 'black1s'))  # noqa: F405
    # lamps: a slanting pair in the nose
    # The face leans back under the bonnet's edge: two slanting lamps and a dark mouth.
    face = lambda uv: np.column_stack([uv, car.nose + .004 - .20 * (uv[:, 0] / .66) ** 2 - .16 * (uv[:, 1] - .62)])  # noqa: E731
    s += panel(rounded([(-.44, .44), (.44, .44), (.56, .762), (-.56, .762)], .04), face, (0, 0, 1), [oblong(-.22, .22, .50, .66, .03)], 'Paintable', .012, .05, .12, back='black2s')
    s += panel(oblong(-.30, .30, .46, .70, .02), face, (0, 0, 1), (), 'black2s', .002, .002, .4, lift=-.05) + bars(face, .22, .50, .66, 'slats', 3, 'black1s', .4)
    s += both(lamp_box(.25, .095, .05, 'twin', slant=.040).turn('y', 20).move(.385, .665, float(face(np.array([(.385, .665)]))[0, 2]) + .030))
    s += badge(face, 0, .72, (0, 0, 1), .14, .035, 'Chromes01')
    s += both(pipe([(.28, .36, 1.50), (.30, .36, 1.66), (.28, .60, 1.68), (.0, .62, 1.70)], .022, m))
    s += both(tail_lamp(.05, .15, (.6, .2, .2)).turn('y', 180).move(.42, .89, -1.535))
    glass = {}
    if number != 18:
        # For work: a pane in front, a wall behind, and high sides round the load.
        pane = lambda uv: np.column_stack([uv[:, 0], uv[:, 1], .775 - (uv[:, 1] - .98) * .80])  # noqa: E731
        glass['GlassFront'] = panel(rounded([(-.50, 1.0), (.50, 1.0), (.46, 1.60), (-.46, 1.60)], .05), pane, (0, 0, 1), (), 'glass1s', .003, .005, .4)
        s += ring(rounded([(-.52, .98), (.52, .98), (.48, 1.62), (-.48, 1.62)], .06), .030, pane, (0, 0, 1), material='black1s', lift=.004)
        s += both(flat_plate(oblong(-1.50, -.98, .98, 1.20, .03), .47, material='black1s')) + cross_plate(oblong(-.47, .47, .96, 1.20, .03), -1.505, -1, material='black1s')
        s += box((1.0, .05, .05), bevel=by_level(.01, 0, 0), material='black1s').move(0, 1.74, .20) + only(2, lambda: both(square_lamp(.36, .05, .03, 'black1s').move(.21, 1.74, .232)))
    s += only(2, lambda: pipe([(.1, .62, -1.3), (.16, .66, -1.5), (.16, .68, -1.66)], .045, 'RoughMetal'))
    return vehicle(car, s, glass, {}, ((-.28, .92, .24), -30), wheel=.17)


def derp():
    car = Car(19)
    half = car.fender(low=car.sill, hole=False) + car.cabin(True, ((-.38, -1.46),), hole=False) + car.door(0)
    half += door_mirror(float(car.x(1.95, .5)) - .01, 2.02, .62, .15, .22, 'black1s', .12)
    frame, front = car.windscreen()
    wall, back = car.back_panel(car.sill)
    body = both(half) + car.roof_panel() + car.cowl_panel() + frame + wall
    rear_ = ((-.275, 1.45, -.75), (.275, 1.45, -.75))
    body += car.inside(seats=((-.275, *car.seat[1:]), (.275, *car.seat[1:]), *rear_), low=1.08, tub=.54)
    # a boat's hull between the tyres
    rows = []
    for z, w, low in car.belly:
        inner, deep = w - .03, max(1.05, low + .04)
        rows.append([(w - .16, deep, z), (inner, max(deep, low + .25), z), (inner, 1.66, z), (w, 1.66, z), (w, low + .22, z), (w - .14, low, z), (-w + .14, low, z), (-w, low + .22, z), (-w, 1.66, z), (-inner, 1.66, z), (-inner, max(deep, low + .25), z), (-w + .16, deep, z)])
    body += loft(rows, False, material='RoughMetal', crease=30).solid() + sum((loft([[(x, y, z + d) for x, y, _ in row[3:9]] for d in (-.012, .012)], material='RoughMetal', crease=30) for row in (rows[0], rows[-1]) for z in (row[0][2],)), Shape())
    # Its stern: a hatch on hinges, welded ribs, tow eyes, and the screw that drives it when it swims.
    body += only(2, lambda: block((.66, .54, .03), (0, 1.25, -1.628), .02, 'RoughMetal') + block((.20, .04, .05), (0, 1.46, -1.65), .01, 'black1s'))
    body += only(1, lambda: sum((block((.06, .03, .030), (x, .985, -1.645), .006, 'black1s') for x in (-.22, .22)), Shape()) + sum((block((.030, .62, .022), (x, 1.26, -1.628), .006, 'RoughMetal') for x in (-.42, .42)), Shape()))
    body += both(only(1, lambda: tube(smooth([(.36, .93, -1.56), (.36, .95, -1.68), (.36, 1.03, -1.68), (.36, 1.05, -1.60)]), .014, 7, material='redmain')))
    body += only(1, lambda: sum((both(box((.014, .045, 1.0), bevel=.005, material='RoughMetal').move(.566, y, 0)) for y in (.96, 1.16, 1.36, 1.56)), Shape()))
    guard_ = lathe([(.168, -.05), (.186, -.05), (.186, .05), (.168, .05), (.168, -.05)], by_level(24, 12, 6), 'z', material='black1s', crease=40)
    blade = loft([[(x * math.cos(a) * w, r, x * math.sin(a) * w + d) for x, d in ((-1, -.004), (1, -.004), (1, .004), (-1, .004))] for r, w, a in ((.02, .022, 1.0), (.09, .055, .75), (.155, .040, .5))], material='RoughMetal', crease=50).solid()
    body += (guard_ + only(2, lambda: spread(blade, 3) + lathe([(0, -.05), (.030, -.03), (.030, .05), (0, .07)], 10, 'z', material='Chromes01').solid()) + block((.03, .22, .07), (0, .17, 0), .006, 'black1s')).move(0, .84, -1.70)
    body += only(2, lambda: rod((0, .84, -1.66), (0, .90, -1.40), .018, 7, material='RoughMetal'))
    body += both(box((car.half - .57, .04, 3.1), bevel=by_level(.015, 0, 0), material='black2s').move((car.half + .47) / 2, car.sill, -.05))
    # A bow with broad lamps, and bright rails on a dark body.
    face, surface = nose(car, (.44, 1.46, 1.64), [], 1.42, bars=None, frame='Chromes01', radius=.10, deep=.06)
    face += bars(surface, .44, 1.46, 1.64, 'honey', 4, 'Chromes01') + place_lamps(lamp_box(.24, .17, .06, 'one', radius=.04), surface, .70, 1.56, .012)
    face += place_lamps(square_lamp(.16, .04, .03, 'black1s', 'OrangeGlassMain', 'lightSetB turn'), surface, .70, 1.452, .006) + badge(surface, 0, 1.55, (0, 0, 1), .26, .05, 'Chromes01', 4)
    body += face + rear_lamps(car, .80, 1.76, tail_lamp(.08, .18), car.back[1] - .005)
    body += strip(car, 1.70, -1.50, 1.30, .05, 'Chromes01', .016) + drip(car, 'Chromes01', .010)
    lid = car.hood_panel() + vents(car.hood_top, -.30, .30, 1.32, 10, .10) + both(only(2, lambda: pipe([(.60, 1.83, 1.50), (.62, 1.93, 1.46), (.62, 1.95, 1.24), (.60, 1.86, 1.20)], .013)))
    body += both(only(2, lambda: sum((rod((.56, .72 + k * .26, -.02 + dz), (.70, .72 + k * .26, -.02 + dz), .014, 6, material='black1s') for k in range(3) for dz in (-.14, .14)), Shape())
                      + sum((rod((.70, .72 + k * .26, -.16), (.70, .72 + k * .26, .12), .016, 6, material='black1s') for k in range(3)), Shape())))
    side_ = car.pane(car.window_outline(0, -.012)) + car.pane(car.quarter(-.38, -1.46, -.006), 'glassDarkTr') + ring(car.quarter(-.38, -1.46, -.004), .022, car.skin(), (1, 0, 0), material='black1s', lift=.003)
    return vehicle(car, body, {'GlassFront': front, 'GlassLeft': mirror(side_), 'GlassRight': side_, 'GlassRear': back}, {'Hoods0': lid}, car.column())


def rocky():
    car = Car(24)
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
    car.gauges = (-.29, 1.285, .175)
    s += cluster(*car.gauges) + only(1, lambda: block((.46, .17, .05), (-.29, 1.285, .203), .01, 'black1s'))  # noqa: F405
    for x in (-.27, .27):
        s += seat(x, .92, -.32, .46, 'black2s', False, .64)
        s += only(1, lambda: both(pipe([(abs(x) - .10, 1.48, -.46), (abs(x) - .09, 1.25, -.22), (abs(x) - .05, .92, -.16)], .014, 'redmain')))
    s += only(2, lambda: driveline(.76, .35))  # noqa: F405
    s += block((.60, .34, .44), (0, 1.0, -1.12), .04, 'medGrey') + only(2, lambda: block((.72, .44, .06), (0, 1.28, -1.28), .012, 'black1s', 20))
    for x in (-.24, -.08, .08, .24):
        s += round_lamp(.062, .05, 'black1s').turn('x', 6).move(x, 1.91, .07)
    s += both(tail_lamp(.05, .14, (.7, .15, .15)).turn('y', 180).move(.34, .88, -1.755))
    s += both(round_lamp(.05, .05, 'black1s').move(.24, .86, 1.76))
    return vehicle(car, s, {}, {}, ((car.seat[0], car.seat[1] + .27, car.seat[2] + .30), -30), wheel=.17, spinning={'Fan': (kit.fan(.18), (0, 1.29, -1.33), 20)})


BUILDERS = {0: taz, 1: hopper, 5: hauler, 7: mammoth, 11: two_fiddy, 15: roach, 16: dominion, 17: laborer, 18: edge, 19: derp, 24: rocky, 25: timmy, 30: mule}
