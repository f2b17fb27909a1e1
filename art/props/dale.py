"""What stands in green hills: houses and a church of stone, a viaduct, bridges, gates, a tower for beacons, and a quarry's gear.

    blender -b --factory-startup -P art/props/dale.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'nature')]
import props
from props import Prop, Shape, TAU, bar, box, breaks, lathe, loft, loose, plain_box, plank, pole, rod, round_, sign, skin, spread, topples
from rocks import carve, globe, texture
from shape import grid, tube

STONE, TRIM, ROOF = 'PropRubble', 'PropCutStone', 'PropSlate'


def sash(wide, tall, x, y, z, back=False, sill=True):
    """A window with a frame of stone, in a wall that looks to -z."""
    s = box((wide, tall, .05), (0, 0, .02), 'PropPane') + box((wide + .36, .20, .12), (0, tall / 2 + .10, -.02), TRIM) + box((wide, .05, .05), (0, 0, -.02), 'PropWhite') + box((.05, tall, .05), (0, 0, -.02), 'PropWhite')
    for k in (-1, 1):
        s = s + box((.06, tall, .06), (k * (wide / 2 - .03), 0, -.02), 'PropWhite') + box((.14, tall, .10), (k * (wide / 2 + .07), 0, -.01), TRIM)
        s = s + box((wide, .05, .06), (0, k * (tall / 2 - .03), -.02), 'PropWhite')
    if sill:
        s = s + box((wide + .36, .12, .22), (0, -tall / 2 - .06, -.06), TRIM)
    return (s.turn('y', 180) if back else s).move(x, y, z)


def pane(wide, tall, x, y, z):
    return box((wide, tall, .06), (x, y, z), 'PropPane') + box((wide + .3, .18, .08), (x, tall / 2 + y + .09, z), TRIM)


def door(x, z, colour, back=False):
    s = box((1.0, 2.05, .06), (0, 1.10, .03), colour, .01) + box((1.4, .24, .16), (0, 2.25, -.03), TRIM) + box((1.3, .16, .5), (0, .03, -.2), TRIM)
    for k in (-1, 1):
        s = s + box((.18, 2.15, .14), (k * .59, 1.08, -.02), TRIM) + box((.30, .62, .02), (k * .2, 1.55, -.005), 'PropDark') + box((.30, .62, .02), (k * .2, .68, -.005), 'PropDark')
    return (s.turn('y', 180) if back else s).move(x, 0, z)


def gabled(w, d, h, ridge, wall=STONE, over=.28, roof=ROOF, metres=2.4):
    """Four walls and a roof whose ridge runs along x."""
    s = box((w, h + .9, d), (0, h / 2 - .45, 0), wall, metres=metres)
    for x in (-1, 1):
        s = s + skin(loft([[(x * w / 2 - .2 * (x > 0), h, -d / 2), (x * w / 2 - .2 * (x > 0), h, d / 2), (x * w / 2 - .2 * (x > 0), ridge, 0)], [(x * w / 2 + .2 * (x < 0), h, -d / 2), (x * w / 2 + .2 * (x < 0), h, d / 2), (x * w / 2 + .2 * (x < 0), ridge, 0)]], material=wall), metres)
    slope = math.atan2(ridge - h, d / 2)
    long = (d / 2 + over) / math.cos(slope)
    for z in (-1, 1):
        s = s + skin(plain_box((w + .36, .10, long), material=roof), 2.9).turn('x', z * math.degrees(slope)).move(0, ridge + .08 - (ridge - h) * (d / 2 + over) / d, z * (d / 2 + over) / 2)
    return s + box((w + .40, .16, .30), (0, ridge + .10, 0), TRIM, .03)


def chimney(x, top, pots=2):
    s = box((.62, 2.2, .95), (x, top - .3, 0), STONE, metres=2.4) + box((.74, .14, 1.07), (x, top + .76, 0), TRIM)
    for k in range(pots):
        s = s + round_([(.13, 0), (.11, .42), (.14, .46), (.14, .50), (.09, .50), (.09, .2), (0, .2)], 8, material='PropRust').move(x, top + .82, (k - (pots - 1) / 2) * .42)
    return s


def gutter(w, d, h):
    s = Shape()
    for z in (-1, 1):
        s = s + box((w + .3, .10, .12), (0, h - .12, z * (d / 2 + .30)), 'PropDark') + skin(rod((w / 2 - .3, 0, z * (d / 2 + .10)), (w / 2 - .3, h - .1, z * (d / 2 + .12)), .045, 5, material='PropDark'))
    return s


def cottage(units, colours, wall=STONE, wide=6.4, porch=False):
    """Houses under one roof, each with a door and windows on two floors; their fronts look to -z."""
    w, d, h, ridge = wide * units, 6.0, 4.9, 7.3
    s = gabled(w, d, h, ridge, wall) + gutter(w, d, h)
    mid = gabled(w, d, h, ridge, wall)
    for u in range(units):
        x0 = (u - (units - 1) / 2) * wide
        f, b = -d / 2 - .02, d / 2 + .02
        s = s + door(x0 + wide * .10, f, colours[u % len(colours)]) + door(x0 + wide * .2, b, colours[(u + 1) % len(colours)], True)
        for x, y, tall in ((-.29, 1.45, 1.25), (.34, 1.45, 1.25), (-.29, 3.75, 1.05), (.10, 3.75, 1.05), (.34, 3.75, 1.05)):
            s = s + sash(.95 if abs(x) > .2 else .6, tall, x0 + x * wide, y, f)
            mid = mid + pane(.95, tall, x0 + x * wide, y, f)
        for x, y in ((-.25, 1.45), (-.25, 3.75), (.25, 3.75)):
            s = s + sash(.85, 1.0, x0 + x * wide, y, b, True)
            mid = mid + pane(.85, 1.0, x0 + x * wide, y, b)
        mid = mid + box((1.0, 2.05, .06), (x0 + wide * .10, 1.10, f), colours[u % len(colours)])
        if porch:
            s = s + skin(plain_box((1.9, .08, 1.2), material=ROOF), 2.9).turn('x', -24).move(x0 + wide * .10, 2.62, f - .5)
            for k in (-1, 1):
                s = s + plank((.10, 2.35, .10), (x0 + wide * .10 + k * .8, 1.2, f - .95), 'PropWhite')
    for x in [-w / 2 + .32, w / 2 - .32] + [(u + .5 - units / 2) * wide - (0 if u < units - 1 else 99) for u in range(units - 1)]:
        s = s + chimney(x, ridge)
        mid = mid + box((.7, 2.6, 1.0), (x, ridge - .1, 0), STONE, metres=2.4)
    # A lantern on an arm. Its light stands off the wall, which would burn out in it.
    at, f = wide * (.1 if units % 2 else -.04), -d / 2
    s = s + bar([(at, 3.02, f), (at, 3.06, f - 1.0)], .035, .035, material='PropDark') + plain_box((.17, .24, .17), (at, 2.86, f - .95), material='PropLight') + box((.24, .05, .24), (at, 3.0, f - .95), 'PropDark')
    solid = [((w, h + 1, d), (0, h / 2 - .5, 0)), ((w, 1.2, d * .6), (0, h + .5, 0)), ((w, 1.0, d * .25), (0, h + 1.6, 0))]
    lamp = props.night_lamp((at, 2.84, f - .95), 9)
    lamp['text'] = lamp['text'].replace('Intensity = 0.7', 'Intensity = 0.3')
    return Prop(s, mid, None, solid, reach=1.6, **lamp)


def inn():
    """Whitewashed, with a sign over the door."""
    p = cottage(2, ['PropBlue', 'PropDark'], 'PropPlaster', 7.0, True)
    post = box((.07, .07, 1.3), (-5.3, 4.6, -3.6), 'PropDark') + box((.06, 1.15, .95), (-5.3, 3.95, -3.75), 'PropDark')
    for side in (90, -90):
        post = post + sign('poster', .85, 1.0, (0, 0, -.035)).turn('y', side).move(-5.3, 3.95, -3.75)
    p.forms = [p.forms[0] + post, *p.forms[1:]]
    return p


def field_barn():
    """For hay above and cows below, far from any house."""
    w, d, h, ridge = 8.2, 6.2, 4.0, 6.3
    s = gabled(w, d, h, ridge, 'PropDryStone', .2, metres=1.9)
    f = -d / 2 - .02
    s = s + box((2.6, 2.9, .08), (-.9, 1.4, f), 'PropDark') + box((3.3, .34, .18), (-.9, 3.0, f), TRIM)
    for k in range(7):
        if k < 4:
            s = s + plank((.32, 2.7, .05), (-2.0 + k * .33, 1.4, f - .05), 'PropBoards')
    s = s + box((.9, 1.1, .07), (2.3, 3.1, f), 'PropDark') + box((1.3, .2, .12), (2.3, 3.75, f), TRIM) + box((.9, 1.9, .07), (2.5, .95, f), 'PropDark') + box((1.3, .2, .12), (2.5, 2.0, f), TRIM)
    for x in (-2.6, 0, 2.6):
        for y in (1.4, 3.0):
            s = s + box((.14, .65, .05), (x, y, d / 2 + .02), 'PropDark')
    for k in range(9):                                     # through-stones stand out of the walls
        for y in (1.2, 2.4):
            s = s + box((.24, .12, .18), (-3.7 + k * .92, y, d / 2 + .05), 'PropDryStone')
    mid = gabled(w, d, h, ridge, 'PropDryStone', .2, metres=1.9) + box((2.6, 2.9, .08), (-.9, 1.4, f), 'PropDark') + box((.9, 1.9, .07), (2.5, .95, f), 'PropDark')
    return Prop(s, mid, None, [((w, h + 1, d), (0, h / 2 - .5, 0)), ((w, 1.2, d * .6), (0, h + .5, 0))], reach=1.6)


def tracery(x, z):
    """A pointed window's frame, the stone that parts its lights, and the lead between its panes."""
    def strip(a, b, wide, deep, material):
        return bar([(x + a[0], a[1], z), (x + b[0], b[1], z)], deep, wide, up=(0, 0, 1) if a[0] == b[0] else (0, 1, 0), material=material)
    s = box((.10, 1.9, .13), (x, 2.45, z), TRIM) + sum((box((1.2, .035, .03), (x, 1.5 + .38 * k, z), 'PropDark') for k in range(1, 6)), Shape())
    for k in (-1, 1):
        s = s + box((.15, 1.95, .20), (x + k * .66, 2.45, z), TRIM) + box((.03, 2.0, .03), (x + k * .31, 2.5, z), 'PropDark')
        s = s + strip((k * .66, 3.36), (0, 4.40), .15, .20, TRIM) + strip((0, 3.36), (k * .33, 3.88), .09, .13, TRIM)
    return s


def church():
    """A nave along x and a square tower at its -x end."""
    w, d, h, ridge, t, high = 15.0, 7.6, 5.0, 9.0, 5.4, 15.5
    s, mid = Shape(), Shape()
    nave = gabled(w, d, h, ridge, STONE, .2).move(t / 2 + w / 2 - .3, 0, 0)
    body = box((t, high + 1, t), (0, high / 2 - .5, 0), STONE, metres=2.4)
    s, mid = nave + body, nave + body
    for y in (5.6, 10.2, high):
        s = s + box((t + .3, .22, t + .3), (0, y, 0), TRIM)
    for a in range(4):
        s = s + (box((1.15, 2.3, .07), (0, 12.4, 0), 'PropDark') + box((.12, 2.3, .12), (0, 12.4, -.03), TRIM) + sum((box((1.1, .09, .12), (0, 11.5 + k * .45, -.02), TRIM) for k in range(5)), Shape()) + box((1.6, .25, .14), (0, 13.65, 0), TRIM)).move(0, 0, -t / 2 - .02).turn('y', 90 * a)
        for k in range(4):                                 # battlements
            tooth = box((.85, .95, .42), (-t / 2 + .55 + k * 1.43, high + .55, -t / 2 + .05), STONE, metres=2.4) + box((.95, .12, .52), (-t / 2 + .55 + k * 1.43, high + 1.07, -t / 2 + .05), TRIM)
            s, mid = s + tooth.turn('y', 90 * a), mid + box((.85, 1.0, .42), (-t / 2 + .55 + k * 1.43, high + .55, -t / 2 + .05), STONE, metres=2.4).turn('y', 90 * a)
        corner = sum((box((.9 - .12 * k, 3.4, .9 - .12 * k), (-t / 2, 1.4 + k * 3.2, -t / 2), STONE, metres=2.4) for k in range(3)), Shape())
        s, mid = s + corner.turn('y', 90 * a), mid + corner.turn('y', 90 * a)
    clock = round_([(0, 0), (.95, 0), (.95, .07), (0, .07)], 20, 'z', 'PropDark').move(0, 8.9, -t / 2 - .10) + box((.08, .72, .03), (0, 9.2, -t / 2 - .12), 'PropYellow') + box((.5, .08, .03), (.22, 8.92, -t / 2 - .12), 'PropYellow')
    s, mid = s + clock + clock.turn('y', 90), mid + clock
    s = s + box((1.5, 2.5, .12), (0, 1.2, -t / 2 - .02), 'PropDarkWood') + box((2.1, .3, .3), (0, 2.6, -t / 2 - .05), TRIM) + box((.3, 2.6, .3), (-.9, 1.3, -t / 2 - .05), TRIM) + box((.3, 2.6, .3), (.9, 1.3, -t / 2 - .05), TRIM)
    for k in range(4):
        x = t / 2 + 2.1 + k * 3.5
        for z in (-1, 1):
            pointed = [(x - .62, 1.5), (x - .62, 3.4), (x, 4.35), (x + .62, 3.4), (x + .62, 1.5)]
            glass = loft([[(a, b, z * (d / 2 + .01)) for a, b in pointed], [(a, b, z * (d / 2 + .05)) for a, b in pointed]], material='PropPane')
            s = s + glass + tracery(x, z * (d / 2 + .05)) + box((1.6, .14, .26), (x, 1.42, z * (d / 2 + .08)), TRIM)
            mid = mid + glass
            buttress = box((.55, 3.6, .85), (x + 1.75, 1.5, z * (d / 2 + .38)), STONE, metres=2.4)
            s, mid = s + buttress, mid + buttress
    s = s + skin(rod((0, high, 0), (0, high + 5.2, 0), .05, 6, material='PropWhite')) + box((.9, .55, .02), (.48, high + 4.8, 0), 'PropRed')
    solid = [((t, high + 2, t), (0, high / 2, 0)), ((w, h + 1, d), (t / 2 + w / 2 - .3, h / 2 - .5, 0)), ((w, 2.2, d * .55), (t / 2 + w / 2 - .3, h + 1, 0))]
    return Prop(s, mid, None, solid, reach=2.5, **props.night_lamp((0, 3.4, -t / 2 - .9), 12))


def toward(s, *way):
    """Turns a sheet so that its first face looks that way."""
    a, b, c = s.p[s.f[0]]
    return s if np.cross(b - a, c - a) @ way > 0 else s.flip()


def arch(long, half, rise, crown, wide, parapet, steps, metres, material='PropAshlar'):
    """A bridge's side walls, the vault below it and its deck: y = 0 is where one drives, z runs along it."""
    a = np.linspace(math.pi, 0, steps + 1)
    z, y = half * np.cos(a), -crown - rise + rise * np.sin(a)
    s = Shape()
    z_all, y_all = np.concatenate([[-long / 2], z, [long / 2]]), np.concatenate([[y[0]], y, [y[-1]]])
    for side in (-1, 1):
        x = side * wide / 2
        wall = grid([[(x, b, c) for b, c in zip(y_all, z_all)], [(x, -.05, c) for c in z_all]], material=material, crease=20)
        s = s + toward(wall, side, 0, 0)
        s = s + box((.40, parapet + .02, long), (x - side * .20, parapet / 2 - .01, 0), material, metres=metres) + box((.56, .16, long), (x - side * .20, parapet + .06, 0), TRIM) + box((.20, .24, long), (x + side * .02, -.10, 0), TRIM)
        ring = grid([[(x + side * .05, b * 1, c) for b, c in zip(y, z)], [(x + side * .05, -crown - rise + (rise + .45) * math.sin(k), (half + .45) * math.cos(k)) for k in a]], material=TRIM, crease=20)
        s = s + toward(ring, side, 0, 0)
    vault = grid([[(x, b, c) for b, c in zip(y, z)] for x in (-wide / 2, wide / 2)], material=material, crease=50)
    middle = len(vault.f) // 2
    p, q, r = vault.p[vault.f[middle]]
    s = s + (vault if np.cross(q - p, r - p)[1] < 0 else vault.flip())
    return skin(s, metres) + box((wide - .7, .12, long), (0, -.06, 0), 'PropConcrete', metres=2.2)


def opening_ends(wide, end, tall, material):
    """Walls that lead on to a bridge from both sides of the road, at each end that is named."""
    return [props.opening_end((x * (wide / 2 - .2), 0, z), (x * 2.6, 0, math.copysign(6, z)), tall, .42, .5, 1.9, material) for x in (-1, 1) for z in end]


def viaduct():
    """One arch of fourteen metres and the pier at its -z end; parts stand in a row along z."""
    long, wide, half, crown, deep, parapet = 14.0, 6.6, 5.7, 1.15, 21.0, 1.0

    def pier(n):
        top, foot = -crown - half, -deep
        rings = [[(x * (3.3 + k * .10), y, z * (1.30 + k * .13) - long / 2) for x, z in ((-1, -1), (-1, 1), (1, 1), (1, -1))] for k, y in enumerate(np.linspace(top, foot, n))]
        return skin(loft(rings, material='PropAshlar', crease=20), 2.6) + box((wide + .5, .4, 3.0), (0, top, -long / 2), TRIM, metres=2.6)
    s = arch(long, half, half, crown, wide, parapet, 12, 2.6) + pier(5)
    mid = arch(long, half, half, crown, wide, parapet, 6, 2.6) + pier(2)
    solid = [((wide, 1.15, long), (0, -.575, 0)), ((wide, deep, 3.0), (0, -deep / 2 - .5, -long / 2))] + [((.42, parapet + .2, long), (x * (wide / 2 - .2), parapet / 2 + .1, 0)) for x in (-1, 1)]
    solid += [((wide, 3.2, 1.5), (0, -2.6, z * (long / 2 - 1.6))) for z in (-1, 1)] + [((wide, 1.2, 2.2), (0, -1.6, z * (long / 2 - 3.3))) for z in (-1, 1)]
    return Prop(s, mid, None, solid, reach=3, ground=None)


def abutment():
    """Where a viaduct ends: a block of stone with wings that hold the dam."""
    wide, deep = 6.6, 13.0
    s = box((wide + .8, deep, 4.4), (0, -deep / 2 - .05, 0), 'PropAshlar', metres=2.6)
    for x in (-1, 1):
        s = s + box((.42, 1.1, 5.6), (x * (wide / 2 - .2), .5, .6), 'PropAshlar', metres=2.6) + box((.56, .16, 5.6), (x * (wide / 2 - .2), 1.06, .6), TRIM) + box((1.2, 2.3, 1.2), (x * (wide / 2 + .1), .35, -2.0), 'PropAshlar', metres=2.6) + box((1.4, .25, 1.4), (x * (wide / 2 + .1), 1.6, -2.0), TRIM)
        wing = loft([[(x * 3.5, -deep, 0), (x * 3.5, .1, 0), (x * 3.5, .1, 1.0), (x * 3.5, -deep, 1.0)], [(x * 9.5, -deep, 3.0), (x * 9.5, -4.6, 3.0), (x * 9.5, -4.6, 4.0), (x * 9.5, -deep, 4.0)]], material='PropAshlar', crease=20)
        s = s + skin(wing, 2.6)
    s = s + box((wide - .7, .12, 4.6), (0, -.06, 0), 'PropConcrete', metres=2.2)
    walls = opening_ends(wide, [3.3], 1.1, 'PropAshlar')
    s = s + skin(sum(walls, Shape()), 2.6)
    return Prop(s, None, None, [((wide + .8, deep, 4.4), (0, -deep / 2 - .02, 0))] + [((.42, 1.3, 5.6), (x * (wide / 2 - .2), .6, .6)) for x in (-1, 1)] + [((1.2, 2.4, 1.2), (x * (wide / 2 + .1), .4, -2.0)) for x in (-1, 1)], walls, reach=2, ground=None)


def beck_bridge():
    """A lane's bridge: 14 m along z, with a flat arch for the water."""
    long, wide = 14.0, 6.6
    s, mid = (arch(long, 3.9, 1.75, .62, wide, .85, n, 2.4, STONE) for n in (10, 5))
    for form in (0, 1):
        ends = sum((box((wide - .02, 4.3, 3.1), (0, -2.35, z * (long / 2 - 1.55)), STONE, metres=2.4) for z in (-1, 1)), Shape())
        s, mid = (s + ends, mid) if form == 0 else (s, mid + ends)
    for x in (-1, 1):
        for z in (-1, 1):
            s = s + box((.75, 1.5, .75), (x * (wide / 2 - .2), .45, z * long / 2), STONE, .04, metres=2.4) + box((.9, .18, .9), (x * (wide / 2 - .2), 1.26, z * long / 2), TRIM, .03)
    walls = opening_ends(wide, [-long / 2, long / 2], .9, STONE)
    s, mid = (form + skin(sum(walls, Shape()), 2.4) for form in (s, mid))
    solid = [((wide, .62, long), (0, -.31, 0))] + [((wide, 3.0, 3.1), (0, -1.8, z * (long / 2 - 1.55))) for z in (-1, 1)] + [((.42, 1.1, long), (x * (wide / 2 - .2), .45, 0)) for x in (-1, 1)]
    return Prop(s, mid, None, solid, walls, reach=2, ground=None)


def gate():
    """A field's gate of five bars; hit hard, it gives way."""
    s = Shape()
    for y in (.28, .50, .72, .95, 1.22):
        s = s + plank((3.3, .08, .03), (0, y, 0), 'PropPaleWood')
    for x in (-1.6, 1.6):
        s = s + plank((.09, 1.15, .07), (x, .75, 0), 'PropPaleWood')
    s = s + plank((3.3, .07, .03), (0, 0, 0), 'PropPaleWood').turn('z', 16).move(0, .74, .035) + plank((.07, 1.0, .03), (0, .74, -.03), 'PropPaleWood')
    mid = sum((plank((3.3, .10, .04), (0, y, 0), 'PropPaleWood') for y in (.3, .72, 1.2)), Shape())
    return Prop(s, mid, None, [((3.3, 1.1, .08), (0, .75, 0))], text=breaks(1200, 45))


def gate_post():
    """One long stone, set on end where a wall stops."""
    p, f = globe(1)
    s = Shape(carve(p, 7, 12, (.62, 2.9, .48), .03), f, crease=30).move(0, .25, 0).solid().make('StoneGrey')
    return Prop(texture(s, 1.6), None, None, [((.42, 1.7, .34), (0, .75, 0))])


def menhir(seed, size):
    """A standing stone."""
    def form(times, chips):
        p, f = globe(times)
        return texture(Shape(carve(p, seed, 15, size, .05, chips), f, crease=34).move(0, size[1] * .30, 0).solid().make('StoneGrey'), 2.4)
    return Prop(form(3, .02), form(1, 0), None, hulls=[form(1, 0)], reach=1.5)


def beacon():
    """A round watch tower on the highest hill; the weather has had the better half of its crown."""
    n, rng = 28, np.random.default_rng(3)
    turn = np.arange(n + 1) * TAU / n
    tall = 10.5 + 1.4 * np.sin(turn * 1.0 + 1) - 2.6 * np.exp(-((turn - 4.2) / .55) ** 2) + rng.uniform(-.25, .25, n + 1)
    tall[-1] = tall[0]
    tall = np.where((np.arange(n + 1) % 4 < 2) & (tall > 10.6), tall + .8, tall)

    def shell(top, out, back, steps):
        rows = [[(r * math.cos(a), y if y < 9 else h, r * math.sin(a)) for a, h in zip(turn[::steps], top[::steps])] for r, y in ((4.1 + out, -1.2), (3.8 + out, .8), (3.35 + out, 99))]
        s = grid(rows, material=STONE, crease=60)
        u = np.tile(turn[::steps] * 3.6, 3)
        s.uv = np.column_stack([np.round(TAU * 3.6 / 2.4) * 2.4 * u / (TAU * 3.6), s.p[:, 1]]) / 2.4
        p, q, r = s.p[s.f[0]]
        outward = np.cross(q - p, r - p) @ (p * (1, 0, 1)) > 0
        return s if outward != back else s.flip()
    near = shell(tall, 0, False, 1) + shell(tall, -.75, True, 1)
    rim = grid([[(r * math.cos(a), h, r * math.sin(a)) for a, h in zip(turn, tall)] for r in (3.35, 2.60)], material=STONE, crease=60)
    near = near + skin(toward(rim, 0, 1, 0), 2.4)
    near = near + (box((1.5, 2.7, .3), (0, 1.35, -3.78), 'PropDark') + box((2.2, .4, .5), (0, 2.85, -3.75), TRIM) + box((.35, 2.8, .5), (-.9, 1.4, -3.78), TRIM) + box((.35, 2.8, .5), (.9, 1.4, -3.78), TRIM))
    for a, y in ((70, 4.5), (160, 6.5), (250, 4.8), (0, 7.2)):
        near = near + (box((.32, 1.25, .3), (0, y, -3.62), 'PropDark') + box((.75, .2, .34), (0, y + .75, -3.60), TRIM)).turn('y', a)
    mid = shell(tall, 0, False, 2) + shell(tall, -.75, True, 2) + box((1.5, 2.7, .3), (0, 1.35, -3.78), 'PropDark')
    return Prop(near, mid, None, hulls=[lathe([(4.1, -1), (3.35, 9)], 12, 'y')], reach=2.5)


def derrick():
    """A quarry's crane: a mast held by stays, and a boom that has not moved for fifty years."""
    def lattice(a, b, wide, bays, fine):
        a, b = np.array(a, float), np.array(b, float)
        way = (b - a) / np.linalg.norm(b - a)
        side = np.cross(way, (0, 0, 1.0))
        side /= np.linalg.norm(side)
        other = np.cross(way, side)
        s, at = Shape(), lambda t, k: a + (b - a) * t + (side * (1, 1, -1, -1)[k % 4] + other * (1, -1, -1, 1)[k % 4]) * wide * (.35 + .65 * math.sin(math.pi * min(max(t, .04), .96)) ** .5)
        for k in range(4):
            s = s + tube([at(t, k) for t in np.linspace(0, 1, 6 if fine else 3)], .06 if fine else .09, 4 if fine else 3, False, material='PropRust')
            if fine:
                for i in range(bays):
                    s = s + rod(at(i / bays, k), at((i + 1) / bays, k + 1), .028, 3, material='PropRust')
        return s
    top, tip = (0, 15.5, 0), (13.5, 10.5, 0)

    def form(fine):
        s = lattice((0, .4, 0), top, .42, 13, fine) + lattice((.5, 1.6, 0), tip, .40, 14, fine)
        for end in ((-11, -.3, 7), (-11, -.3, -7), (2, -.3, 13), (2, -.3, -13)):
            s = s + rod(top, end, .025 if fine else .05, 3, material='PropDark')
        for k in (-.2, .2):
            s = s + rod((0, 15.3, k), (tip[0] - .2, tip[1], k), .02 if fine else .04, 3, material='PropDark')
        return s + rod(tip, (tip[0], 3.4, 0), .022, 3, material='PropDark') + box((.4, .7, .3), (tip[0], 3.1, 0), 'PropYellow')
    near = form(True) + box((3.2, .8, 3.2), (0, .1, 0), 'PropConcrete', .04) + box((2.2, 2.0, 2.0), (-2.9, 1.1, 0), 'PropSheetGreen', metres=2) + skin(round_([(.6, -.7), (.6, .7), (0, .7)], 12, 'z', 'PropRust')).move(-1.2, 1.2, 0)
    mid = form(False) + box((3.2, .8, 3.2), (0, .1, 0), 'PropConcrete') + box((2.2, 2.0, 2.0), (-2.9, 1.1, 0), 'PropSheetGreen', metres=2)
    return Prop(near, mid, None, [((3.2, .9, 3.2), (0, .1, 0)), ((1.1, 15, 1.1), (0, 7.5, 0)), ((2.2, 2.1, 2.0), (-2.9, 1.1, 0))], reach=1.5)


def hopper():
    """Where stone was broken and fell into the wagons: a box of rust on legs, with a chute up the bank."""
    s = Shape()
    legs = [(x, z) for x in (-2.6, 2.6) for z in (-2.2, 2.2)]
    for x, z in legs:
        s = s + box((.34, 5.4, .34), (x, 2.4, z), 'PropRust')
    for z in (-2.2, 2.2):
        for k in (-1, 1):
            s = s + rod((-2.6 * k, .2, z), (2.6 * k, 4.8, z), .06, 4, material='PropRust')
    bin_ = skin(loft([[(x * 1.0, 4.0, z * .9) for x, z in ((-1, -1), (-1, 1), (1, 1), (1, -1))], [(x * 3.0, 6.2, z * 2.6) for x, z in ((-1, -1), (-1, 1), (1, 1), (1, -1))], [(x * 3.0, 9.6, z * 2.6) for x, z in ((-1, -1), (-1, 1), (1, 1), (1, -1))]], material='PropRust', crease=20), 2)
    shed = box((6.4, 2.4, 5.6), (0, 10.8, 0), 'PropSheet', metres=2.2) + skin(plain_box((7.0, .10, 6.4), material='PropSheetRed'), 2.4).turn('x', 9).move(0, 12.3, 0)
    belt = bar([(0, 11.2, 2.6), (0, 3.5, 17.5)], 1.5, .5, material='PropSteel')
    s = s + bin_ + shed + skin(belt, 2) + box((1.4, 1.2, .05), (-1.5, 10.9, -2.83), 'PropGlass') + box((1.4, 1.2, .05), (1.5, 10.9, -2.83), 'PropGlass')
    for z, y in ((8, 8.2), (13, 5.6)):
        for k in (-1, 1):
            s = s + skin(rod((k * 1.6, -.4, z), (k * .6, y, z), .10, 5, material='PropRust'))
    for k in range(-2, 3):
        s = s + box((.10, 3.2, .10), (k * 1.4, 7.9, -2.66), 'PropRust')
    mid = bin_ + shed + skin(belt, 2) + sum((box((.34, 5.4, .34), (x, 2.4, z), 'PropRust') for x, z in legs), Shape())
    return Prop(s, mid, None, [((.5, 5.4, .5), (x, 2.4, z)) for x, z in legs] + [((6, 8, 5.4), (0, 8.4, 0))], reach=2)


def cut_block(w, h, d, r):
    """A block as it was split off: the halves of the drill holes show on two sides. It reaches into the ground, which is nowhere level."""
    def side(x, z, turn):
        holes = np.arange(-x + r.uniform(.14, .24), x - .1, .29)
        line = [(-x + .02, -z)] + [(a + b * .022, -z + c) for a in holes for b, c in ((-1, 0), (0, .014), (1, 0))] + [(x - .02, -z)]
        return np.array(line) * turn

    plan = np.vstack([side(w / 2, d / 2, 1), side(w / 2, d / 2, -1)])
    walls = loft([np.insert(plan, 1, y, axis=1) for y in (.03, h - .03)], lids=False, material='PropCutStone', crease=30)
    a, b, c = walls.p[walls.f[0]]
    walls = walls if np.cross(b - a, c - a)[2] < 0 else walls.flip()
    lid = plain_box((w, .05, d), (0, h - .025, 0), .015, material='PropCutStone')
    return skin(walls + lid + lid.move(0, .05 - h, 0), 1.5, offset=r.random(2))


def cut_blocks():
    """Blocks that were sold and never fetched, with sticks between them for the crane's slings."""
    s, solid, mid, r = Shape(), [], Shape(), np.random.default_rng(12)
    for x, y, z, w, h, d, a in ((-1.25, 0, 0, 2.3, 1.0, 1.2, 3), (1.3, 0, .1, 2.2, 1.05, 1.25, -4), (-.1, 1.12, .05, 2.4, .9, 1.15, 7), (.2, 0, 1.6, 2.2, .9, 1.1, -9), (3.6, 0, .4, 1.9, .95, 1.3, 22)):
        deep = .5 if y == 0 else 0
        s = s + cut_block(w, h + deep, d, r).turn('y', a).move(x, y - deep, z)
        mid = mid + box((w, h + deep, d), (0, (h - deep) / 2, 0), 'PropCutStone').turn('y', a).move(x, y, z)
        solid.append(((w, h, d), (x, y + h / 2, z)))
    for x in (-.9, .7):
        s = s + box((.1, .12, 1.3), (x, 1.07, .05), 'PropDarkWood')
    return Prop(s, mid, None, solid, reach=1)


def graves(seed):
    """Two rows in a churchyard, sunk in and leaning, with what was planted there."""
    s, mid, solid, r = Shape(), Shape(), [], np.random.default_rng(seed)
    for k in range(9):
        x, z = (k % 5 - 2) * 1.75 + r.uniform(-.3, .3) + .6 * (k > 4), 2.9 * (k > 4) + r.uniform(-.25, .25)
        w, h, t = r.uniform(.52, .78), r.uniform(.75, 1.25), .11
        if k == 2:                                         # a cross on two steps
            stone = box((.95, .3, .7), (0, .0, 0), TRIM, .02) + box((.62, .26, .45), (0, .26, 0), TRIM, .02) + box((.18, 1.35, .15), (0, 1.0, 0), TRIM, .02) + box((.74, .17, .17), (0, 1.32, 0), TRIM, .02)
        elif k == 6:                                       # a chest
            stone = box((.95, .62, 1.9), (0, .2, .5), TRIM, .03) + box((1.15, .12, 2.1), (0, .56, .5), TRIM, .03)
        else:
            top = [(w / 2 * math.cos(a), h + w * (.48 if k % 3 else .22) * math.sin(a)) for a in np.linspace(0, math.pi, 8)]
            line = [(w / 2, -.35), *top, (-w / 2, -.35)]
            stone = skin(loft([[(a, b, c) for a, b in line] for c in (-t / 2, t / 2)], material=TRIM, crease=35), 1.7, offset=r.random(2))
        a, lean = r.uniform(-9, 9), 0 if k in (2, 6) else r.uniform(-9, 9)
        s, mid = s + stone.turn('x', lean).turn('y', a).move(x, 0, z), mid + box((w, h + .2, .14), (x, h / 2, z), TRIM)
        solid.append(((w, h, .3) if k != 6 else (1.1, .62, 2.0), (x, h / 2 if k != 6 else .3, z if k != 6 else z + .5)))
    return Prop(s, mid, None, solid, reach=.7)


def trough():
    s = box((2.1, .62, .95), (0, .25, 0), 'PropCutStone', .05, metres=1.8) + box((1.75, .03, .62), (0, .545, 0), 'PropGlass') + skin(rod((-.7, .2, .55), (-.7, .95, .55), .035, 5, material='PropSteel')) + skin(rod((-.7, .92, .55), (-.7, .88, .15), .03, 5, material='PropSteel'))
    return Prop(s, box((2.1, .62, .95), (0, .25, 0), 'PropCutStone'), None, [((2.1, .62, .95), (0, .25, 0))])


def round_bale():
    """Hay of one summer; it rolls."""
    r, w = .68, 1.22
    s = round_([(0, -w / 2), (r * .93, -w / 2), (r, -w / 2 + .08), (r, w / 2 - .08), (r * .93, w / 2), (0, w / 2)], 18, 'x', 'PropStraw', crease=50)
    s = s + sum((tube([(x, r * 1.01 * math.cos(a), r * 1.01 * math.sin(a)) for a in np.linspace(0, TAU, 17)], .012, 3, False, material='PropWhite') for x in (-.3, 0, .3)), Shape())
    mid = round_([(0, -w / 2), (r, -w / 2), (r, w / 2), (0, w / 2)], 9, 'x', 'PropStraw')
    return Prop(s.move(0, r, 0), mid.move(0, r, 0), None, hulls=[lathe([(r, -w / 2), (r, w / 2)], 14, 'x').move(0, r, 0)], text=loose(210))


def phone_box():
    s = box((.92, .14, .92), (0, .02, 0), 'PropConcrete') + box((.90, .22, .90), (0, .18, 0), 'PropRed', .01) + box((.98, .16, .98), (0, 2.28, 0), 'PropRed', .03) + box((.86, .14, .86), (0, 2.42, 0), 'PropRed', .05) + box((.74, 2.0, .74), (0, 1.25, 0), 'PropPane')
    for x in (-1, 1):
        for z in (-1, 1):
            s = s + box((.10, 2.0, .10), (x * .40, 1.25, z * .40), 'PropRed')
    for a in range(4):
        s = s + (sum((box((.72, .035, .03), (0, .5 + k * .27, -.42), 'PropRed') for k in range(7)), Shape()) + sum((box((.03, 1.9, .03), (x, 1.25, -.42), 'PropRed') for x in (-.2, .2)), Shape()) + box((.66, .12, .02), (0, 2.29, -.495), 'PropWhite')).turn('y', 90 * a)
    mid = box((.90, 2.4, .90), (0, 1.25, 0), 'PropRed') + box((.70, 1.8, .94), (0, 1.25, 0), 'PropPane')
    return Prop(s, mid, None, [((.92, 2.5, .92), (0, 1.25, 0))], reach=.5)


def street_lamp():
    s = round_([(.20, -.3), (.20, .25), (.13, .32), (.10, .9), (.055, 1.0), (.045, 3.1), (.08, 3.2), (0, 3.2)], 10, material='PropDark') + skin(rod((-.42, 2.85, 0), (.42, 2.85, 0), .022, 5, material='PropDark'))
    lantern = loft([[(x * .13, 3.22, z * .13) for x, z in ((-1, -1), (-1, 1), (1, 1), (1, -1))], [(x * .22, 3.72, z * .22) for x, z in ((-1, -1), (-1, 1), (1, 1), (1, -1))]], material='PropLight', crease=20)
    roof = skin(loft([[(x * .27, 3.72, z * .27) for x, z in ((-1, -1), (-1, 1), (1, 1), (1, -1))], [(x * .06, 3.95, z * .06) for x, z in ((-1, -1), (-1, 1), (1, 1), (1, -1))]], material='PropDark', crease=20))
    return Prop(s + lantern + roof, skin(rod((0, -.2, 0), (0, 3.2, 0), .06, 4, material='PropDark')) + lantern, None, [((.2, 3.6, .2), (0, 1.6, 0))], **props.night_lamp((0, 3.3, 0), 15, falls=.7))


def market_cross():
    s = Shape()
    for k in range(4):
        s = s + box((3.6 - k * .85, .32, 3.6 - k * .85), (0, .16 + k * .32, 0), 'PropCutStone', .03, metres=2.2)
    s = s + round_([(.22, 1.28), (.17, 3.9), (.30, 4.05), (.30, 4.2), (0, 4.2)], 8, material='PropCutStone') + box((.9, .22, .20), (0, 4.75, 0), 'PropCutStone', .03) + box((.22, 1.1, .20), (0, 4.7, 0), 'PropCutStone', .03)
    mid = box((3.6, .5, 3.6), (0, .2, 0), 'PropCutStone') + box((2.0, 1.2, 2.0), (0, .6, 0), 'PropCutStone') + box((.34, 4.0, .34), (0, 3.1, 0), 'PropCutStone')
    return Prop(s, mid, None, [((3.6, .5, 3.6), (0, .2, 0)), ((2.0, 1.28, 2.0), (0, .64, 0)), ((.5, 4, .5), (0, 3, 0))], reach=.8)


def finger_post():
    s = skin(rod((0, -.4, 0), (0, 2.7, 0), .055, 8, material='PropWhite')) + round_([(.08, 2.7), (.08, 2.8), (0, 2.86)], 8, material='PropWhite')
    for a, y in ((0, 2.5), (90, 2.28), (180, 2.5), (270, 2.28)):
        arm = plain_box((1.05, .18, .03), (.60, 0, 0), material='PropWhite') + plain_box((.80, .05, .035), (.58, 0, 0), material='PropDark')
        s = s + skin(arm).turn('y', a + 8).move(0, y, 0)
    return Prop(s, skin(rod((0, -.4, 0), (0, 2.8, 0), .06, 3, material='PropWhite')) + skin(plain_box((2.1, .2, .04), (0, 2.4, 0), material='PropWhite')), None, [((.14, 3, .14), (0, 1.2, 0))], text=topples(.2))


def big_wheel(r, w, rim, lugs, steps=20):
    """A farm tyre with its slanting bars; the axle is x."""
    s = round_([(r * .58, -w * .46), (r * .80, -w * .5), (r * .95, -w * .42), (r * .97, 0), (r * .95, w * .42), (r * .80, w * .5), (r * .58, w * .46)], steps, 'x', 'TyreTread', crease=40)
    for side in (-1, 1):
        bar_ = plain_box((w * .50, r * .07, r * .075), (0, 0, 0), material='TyreTread').turn('y', side * 32).move(side * w * .22, r * .975, 0)
        s = s + spread(bar_, lugs, 'x', 180 / lugs * (side > 0))
    return s + round_([(0, -w * .12), (r * .20, -w * .16), (r * .22, -w * .02), (r * .58, -w * .30), (r * .60, -w * .46)], 16, 'x', rim, crease=30) + round_([(r * .60, w * .46), (r * .58, w * .30), (r * .22, w * .02), (r * .20, w * .16), (0, w * .12)], 16, 'x', rim, crease=30)


def tractor():
    """Small, red and older than its driver. It looks to -z."""
    s = sum((big_wheel(.70, .36, 'PropYellow', 18).move(x * .80, .68, .62) + big_wheel(.36, .17, 'PropYellow', 14, 14).move(x * .62, .35, -1.18) for x in (-1, 1)), Shape())
    hood = skin(loft([[(x * w, y + k * h, z) for x, k in ((-1, 0), (-1, .72), (-.62, 1), (.62, 1), (1, .72), (1, 0))] for z, w, y, h in ((-1.52, .22, .72, .52), (-1.46, .27, .68, .60), (-.2, .29, .68, .66), (.05, .29, .68, .62))], material='PropRed', crease=42), 1.6)
    s = s + hood + box((.34, .42, .03), (0, .98, -1.53), 'PropDark') + sum((box((.36, .02, .04), (0, .82 + k * .08, -1.54), 'PropSteel') for k in range(5)), Shape())
    s = s + box((.42, .34, 2.1), (0, .60, -.35), 'PropDark', .04) + box((.50, .46, .8), (0, .70, .55), 'PropDark', .05) + skin(rod((-.85, .68, .62), (.85, .68, .62), .10, 8, material='PropDark')) + skin(rod((-.60, .36, -1.18), (.60, .36, -1.18), .05, 6, material='PropDark'))
    for x in (-1, 1):
        arc = [(x * .80, .70 + .80 * math.cos(a), .62 + .80 * math.sin(a)) for a in np.linspace(-1.25, 1.0, 8)]
        s = s + skin(bar(arc, .40, .035, (x, 0, 0), material='PropRed')) + round_([(0, -.07), (.085, -.05), (.085, .03), (0, .03)], 10, 'z', 'PropWhite').move(x * .36, 1.06, -1.40)
    s = s + skin(rod((.20, 1.30, -.80), (.20, 2.0, -.80), .028, 7, material='PropRust')) + skin(rod((0, 1.25, .02), (0, 1.50, .28), .02, 5, material='PropDark')) + tube([(.19 * math.cos(a), 1.50 + .10 * math.sin(a), .28 + .16 * math.sin(a)) for a in np.linspace(0, TAU, 13)], .015, 4, False, material='PropDark')
    s = s + box((.42, .06, .38), (0, 1.12, .72), 'PropDark', .02) + box((.42, .30, .05), (0, 1.28, .92), 'PropDark', .02) + skin(rod((0, .9, .72), (0, 1.1, .72), .04, 5, material='PropDark'))
    mid = hood + box((.5, .5, 2.6), (0, .66, -.1), 'PropDark') + box((.42, .4, .4), (0, 1.15, .8), 'PropDark')
    for x in (-1, 1):
        mid = mid + round_([(0, -.18), (.70, -.18), (.70, .18), (0, .18)], 10, 'x', 'TyreTread').move(x * .80, .68, .62) + round_([(0, -.08), (.36, -.08), (.36, .08), (0, .08)], 8, 'x', 'TyreTread').move(x * .62, .35, -1.18)
    return Prop(s, mid, None, [((1.9, 1.35, 1.4), (0, .68, .62)), ((1.3, 1.3, 2.0), (0, .65, -.7))], reach=.8)


def hay_barn():
    """Open on all sides under a round roof of sheet, half full of this summer's hay. Its length runs along x."""
    w, d, eave, bays = 13.5, 7.4, 4.9, 3
    s, mid = Shape(), Shape()
    for k in range(bays + 1):
        x = (k / bays - .5) * w
        for z in (-1, 1):
            s, mid = s + box((.20, eave + .5, .20), (x, eave / 2 - .25, z * d / 2), 'PropRust'), mid + box((.22, eave + .5, .22), (x, eave / 2 - .25, z * d / 2), 'PropRust')
        truss = [(x, eave + 1.9 * math.sin(a), -d / 2 * math.cos(a)) for a in np.linspace(0, math.pi, 9)]
        s = s + skin(bar(truss, .10, .14, (1, 0, 0), material='PropRust')) + skin(rod((x, eave, -d / 2), (x, eave, d / 2), .05, 5, material='PropRust'))
    for fine in (True, False):
        a = np.linspace(-.10, math.pi + .10, 13 if fine else 7)
        rows = [[(x, eave + .12 + (1.95 + k) * math.sin(b), -(d / 2 + .15 + k) * math.cos(b)) for b in a] for x, k in ((-w / 2 - .5, 0), (w / 2 + .5, 0))]
        top = toward(skin(grid(rows, material='PropSheetRed', crease=50), 2.4), 0, 0, -1)
        roof = top + top.move(0, -.06, 0).flip()
        if fine:
            s = s + roof
        else:
            mid = mid + roof
    end = [(w / 2 + .05, 2.2, -d / 2)] + [(w / 2 + .05, eave + 1.9 * math.sin(a), -d / 2 * math.cos(a)) for a in np.linspace(0, math.pi, 9)] + [(w / 2 + .05, 2.2, d / 2)]
    gable = skin(loft([end, [(x - .08, y, z) for x, y, z in end]], material='PropSheetRed', crease=20), 2.4)
    s, mid = s + gable, mid + gable
    for bay, high in ((0, 5), (1, 3), (2, 6)):             # bales in courses, one laid across the other
        for row in range(high):
            wide = w / bays - .35 - (.5 * (row == high - 1))
            deep = d - 1.0 - 1.3 * (row == high - 1)
            s = s + sum((skin(plain_box((wide / 5 - .03, .68, deep), (0, 0, 0), .05, material='PropStraw'), 1.4).move((bay - 1) * w / bays + (k - 2) * wide / 5 + .04 * math.sin(9 * row + k), .33 + row * .69, .08 * math.sin(5 * row + 3 * k)) for k in range(5)), Shape())
        mid = mid + skin(plain_box((w / bays - .35, high * .69, d - 1.0), ((bay - 1) * w / bays, high * .345, 0), material='PropStraw'), 1.4)
    return Prop(s, mid, None, [((w, 3.6, d - .6), (0, 1.8, 0)), ((w + .8, .3, d + .3), (0, eave + 1.1, 0))], reach=2.2, **props.night_lamp((0, 4.6, -d / 2 - .4), 15))


def digger():
    """An excavator on tracks that waits for Monday, its bucket on the ground before it. It looks to -z."""
    def form(fine):
        s = Shape()
        for x in (-1, 1):
            a = np.concatenate([np.linspace(math.pi / 2, -math.pi / 2, 7 if fine else 3), np.linspace(-math.pi / 2, -3 * math.pi / 2, 7 if fine else 3)])
            belt = [(.47 + .44 * math.sin(b), (1.35 if i < len(a) // 2 else -1.35) + .46 * math.cos(b)) for i, b in enumerate(a)]
            s = s + skin(loft([[(x * 1.18 + k, y, z) for y, z in belt] for k in (-.29, .29)], material='TyreTread', crease=30), 1.2)
            if fine:
                for k in range(14):
                    for y in (.93, .02):
                        s = s + plain_box((.62, .05, .09), (x * 1.18, y, -1.4 + k * .215), material='PropDark')
                s = s + sum((round_([(0, -.03), (.20, -.03), (.20, .03), (0, .03)], 10, 'x', 'PropRust').move(x * 1.50, .42, z) for z in np.linspace(-1.3, 1.3, 6)), Shape())
        s = s + box((2.0, .45, 2.2), (0, .75, 0), 'PropDark', metres=2) + box((2.5, .95, 2.4), (0, 1.62, .55), 'PropYellow', .12 if fine else 0, metres=2.2) + box((2.5, 1.15, .75), (0, 1.68, 1.95), 'PropYellow', .25 if fine else 0, metres=2.2)
        s = s + box((1.0, 1.75, 1.6), (-.75, 2.05, -.85), 'PropYellow', .08 if fine else 0, metres=2.2) + box((.84, .95, 1.64), (-.75, 2.35, -.85), 'PropGlass') + box((1.04, .95, 1.30), (-.75, 2.35, -.85), 'PropGlass')
        boom = bar([(.25, 1.7, -.5), (.25, 3.6, -2.1), (.25, 4.35, -3.3), (.25, 4.15, -5.0)], [.42, .46, .42, .30], [.5, .72, .60, .34], material='PropYellow')
        stick = bar([(.25, 4.55, -4.75), (.25, 3.1, -5.7), (.25, 1.25, -6.2)], [.28, .30, .24], [.30, .48, .26], material='PropYellow')
        s = s + skin(boom, 2.2) + skin(stick, 2.2)
        bowl = [(1.35, -6.35), (1.25, -5.75), (.75, -5.35), (.20, -5.45), (.03, -5.95), (.10, -6.0), (.28, -5.60), (.75, -5.50), (1.10, -5.80), (1.15, -6.30)]
        s = s + skin(loft([[(.25 + k, y, z) for y, z in bowl] for k in (-.62, .62)], material='PropRust', crease=30), 1.2) + sum((box((.04, 1.0, .72), (.25 + k, .68, -5.85), 'PropRust') for k in (-.62, .62)), Shape())
        if fine:
            s = s + sum((plain_box((.10, .22, .06), (.25 + k, -.02, -6.02), material='PropSteel') for k in np.linspace(-.5, .5, 5)), Shape())
            for a, b in (((-.12, 1.6, -1.0), (-.02, 3.5, -2.5)), ((.62, 1.6, -1.0), (.52, 3.5, -2.5)), ((.25, 4.75, -3.2), (.25, 4.75, -4.7)), ((.25, 3.9, -5.65), (.25, 1.75, -6.5))):
                mid_ = tuple((p + q) / 2 for p, q in zip(a, b))
                s = s + skin(rod(a, mid_, .085, 7, material='PropYellow')) + skin(rod(mid_, b, .05, 7, material='PropSteel'))
            s = s + skin(rod((.9, 2.0, 1.2), (.9, 2.75, 1.2), .06, 7, material='PropRust')) + sum((round_([(0, -.05), (.09, -.03), (.09, .03), (0, .03)], 8, 'z', 'PropWhite').move(x, 3.0, -1.66) for x in (-1.1, -.4)), Shape())
            s = s + box((2.3, .06, .04), (0, 2.3, 2.34), 'PropDark') + sum((plain_box((.05, .5, .05), (x, 2.35, 1.2), material='PropDark') for x in (.1, 1.15)), Shape())
        return s
    return Prop(form(True), form(False), None, [((3.0, 1.0, 3.8), (0, .5, 0)), ((2.6, 2.0, 3.6), (0, 2.0, .5)), ((1.3, 1.4, 1.1), (.25, .7, -5.9))], reach=1.2)


def stone_heap():
    """What was blasted off the wall, tipped where it is to be loaded."""
    r = np.random.default_rng(8)

    def heap(n, rings):
        a = np.arange(n) * TAU / n
        wide = 4.6 + .5 * np.sin(a * 2 + 1) + .4 * np.sin(a * 3)
        rows = [[(wide[i] * k * math.cos(b), y + .14 * math.sin(7 * b + 5 * k) * (0 < k < 1), wide[i] * .8 * k * math.sin(b)) for i, b in enumerate(a)] for k, y in rings]
        return loft(rows, material='StonePale', crease=60)
    low = heap(14, ((1.04, -.4), (.96, .15), (.62, 1.25), (.30, 2.25), (.08, 2.75)))
    s = texture(low, 1.1)
    for i in range(30):
        k, a = math.sqrt(r.uniform(.02, 1.25)), r.uniform(0, TAU)
        size = r.uniform(.35, .85) * (1.35 if k > .8 else 1)
        p, f = globe(1)
        stone = Shape(carve(p, 300 + i, 10, (size * 1.3, size * .95, size), .04), f, crease=26).solid().make('StonePale')
        s = s + texture(stone.turn('y', r.uniform(0, 360)), 1.3).move(4.5 * k * math.cos(a), max(2.85 - 2.85 * k, .10) + .16, 3.6 * k * math.sin(a))
    return Prop(s, texture(heap(8, ((1.1, -.4), (.5, 1.6), (.1, 2.9))), 1.1), None, hulls=[heap(8, ((1.0, -.4), (.5, 1.6), (.1, 2.7)))], reach=1.2)


PLACES = {
    'Cottage': lambda: cottage(1, ['PropGreen']), 'CottageBlue': lambda: cottage(1, ['PropBlue'], 'PropPlaster', 6.8, True), 'CottageRow': lambda: cottage(3, ['PropRed', 'PropBlue', 'PropGreen'], wide=5.6), 'Inn': inn,
    'FieldBarn': field_barn, 'Church': church, 'Viaduct': viaduct, 'Abutment': abutment, 'BeckBridge': beck_bridge, 'Gate': gate, 'GatePost': gate_post,
    'Menhir': lambda: menhir(21, (1.5, 3.6, .95)), 'MenhirLow': lambda: menhir(22, (1.9, 2.3, 1.1)), 'Beacon': beacon, 'Derrick': derrick, 'Hopper': hopper, 'CutBlocks': cut_blocks,
    'Graves': lambda: graves(5), 'Trough': trough, 'RoundBale': round_bale, 'PhoneBox': phone_box, 'MarketCross': market_cross, 'FingerPost': finger_post, 'StreetLamp': street_lamp,
    'Tractor': tractor, 'HayBarn': hay_barn, 'Digger': digger, 'StoneHeap': stone_heap,
}

if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else PLACES
    for name in chosen:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        PLACES[name]().save(name)
