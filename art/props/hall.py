"""The building from inside: the workshop in which a truck is worked on, and the show room of the dealership.

The menu's camera turns in them, so walls and roofs are seen from within only and throw no shadows. A truck stands in the middle, its nose to +z.

    blender -b --factory-startup -P art/props/hall.py
"""
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from props import Shape, lathe, plain_box, plank, rod, round_, sign, skin
from outpost import engine_hoist, tool_chest, washer
from shape import grid, node, save, shade
import glb
import shape

# Inside, in metres.
SIDE, HIGH = 25.0, 6.6
HALF = SIDE / 2
for name, colour in (('PropLamp', (1, .97, .90)), ('PropWindow', (.62, .74, .86))):
    shape.MATERIALS[name] = glb.material(name, (*colour, 1), 0, .4, colour)


def box(size, at=(0, 0, 0), material='PropWhite', metres=1.6):
    return skin(plain_box(size, material=material), metres).move(*at)


def sheet(u, v, at, material, n=10, metres=2.4):
    """n x n pieces from a corner along two edges, seen from the side that u x v looks to."""
    u, v, at = (np.array(a, float) for a in (u, v, at))
    t = np.linspace(0, 1, n + 1)
    s = grid(at + t[:, None, None] * u + t[None, :, None] * v, material=material)
    if np.dot(np.cross(s.p[s.f[0, 1]] - s.p[s.f[0, 0]], s.p[s.f[0, 2]] - s.p[s.f[0, 0]]), np.cross(u, v)) < 0:
        s.f = s.f[:, ::-1]
    return skin(s, metres)


def around(wall):
    return sum((wall(k).turn('y', 90 * k) for k in range(4)), Shape())


def wall(low, dark, pale, stripe, joint='PropDark'):
    """One wall as it stands at -z, looking to +z. Joints that are narrower, or much darker than the wall, break up into dashes in the game's picture."""
    s = sheet((0, low, 0), (-SIDE, 0, 0), (HALF, 0, -HALF), dark, 12) + sheet((0, HIGH - low, 0), (-SIDE, 0, 0), (HALF, low, -HALF), pale, 12, 3.2)
    s = s + sum((box((.06, HIGH - low, .012), (x, (HIGH + low) / 2, -HALF + .004), joint) for x in np.linspace(-HALF, HALF, 9)[1:-1]), Shape())
    return s + box((SIDE, .09, .04), (0, low, -HALF + .02), stripe)


def ground(material):
    """Poured in squares, with joints between them."""
    s = sheet((0, 0, SIDE), (SIDE, 0, 0), (-HALF, 0, -HALF), material, 24)
    for at in np.linspace(-HALF, HALF, 7)[1:-1]:
        s = s + sheet((0, 0, SIDE), (.04, 0, 0), (at - .02, .002, -HALF), 'PropDark', 1) + sheet((0, 0, .04), (SIDE, 0, 0), (-HALF, .002, at - .02), 'PropDark', 1)
    return s


def trusses(colour):
    s = Shape()
    for z in np.linspace(-HALF, HALF, 6)[1:-1]:
        s = s + box((SIDE, .14, .12), (0, HIGH - .10, z), colour) + box((SIDE, .08, .08), (0, HIGH - .72, z), colour)
        for i in range(14):
            a, b = (-HALF + (i + k) * SIDE / 14 for k in (0, 1))
            s = s + rod((a, HIGH - (.14 if i % 2 else .70), z), (b, HIGH - (.70 if i % 2 else .14), z), .022, 4, material=colour)
    return s


def tyre(radius, wide):
    profile = [(.55, .06), (.92, .04), (1, .2), (1, .8), (.92, .96), (.55, .94)]
    return lathe([(r * radius, h * wide) for r, h in profile], 12, 'x', material='TyreTread', crease=40)


def bench(x, wide=3.2):
    """A workbench with drawers and a vice, and a board of tools above."""
    z = -HALF + .5
    s = plank((wide, .07, .78), (x, .92, z), 'PropPaleWood') + box((wide, .05, .70), (x, .30, z), 'PropDark')
    for k in (-1, 1):
        s = s + box((.08, .9, .70), (x + k * (wide / 2 - .06), .45, z), 'PropDark')
    s = s + box((.70, .66, .66), (x - wide / 2 + .55, .57, z), 'PropRed')
    for k in range(4):
        s = s + box((.54, .018, .02), (x - wide / 2 + .55, .82 - k * .16, z + .34), 'PropSteel')
    s = s + box((.16, .14, .26), (x + wide / 2 - .45, 1.03, z + .2), 'PropBlue') + box((.20, .06, .06), (x + wide / 2 - .45, 1.12, z + .34), 'PropSteel')
    s = s + box((.34, .20, .22), (x + .3, 1.06, z - .05), 'PropOrange') + round_([(.07, 0), (.07, .24), (.03, .29), (0, .29)], 10, material='PropSteel').move(x - .35, .955, z)
    return s + sign('tools', 2.2, 1.25).turn('y', 180).move(x, 2.0, -HALF + .06)


def tyres(x):
    """A rack with three boards of tyres, each row of another size."""
    z, s = -HALF + .5, Shape()
    for k in (-1, 1):
        for d in (-.33, .33):
            s = s + box((.06, 3.1, .06), (x + k * 1.55, 1.55, z + d), 'PropOrange')
    for y, r, wide in ((.20, .46, .33), (1.22, .42, .29), (2.16, .38, .25)):
        s = s + box((3.1, .06, .70), (x, y, z), 'PropSteel')
        for k in range(int(2.95 / (wide + .02))):
            s = s + tyre(r, wide).turn('x', 23 * k).move(x - 1.47 + k * (wide + .02), y + .03 + r, z)
    return s


def boxes(x):
    """A shelf with parts in boxes."""
    z, s = -HALF + .42, Shape()
    for k in (-1, 0, 1):
        s = s + box((.05, 2.5, .60), (x + k * 1.5, 1.25, z), 'PropBlue')
    for y in (.12, .82, 1.52, 2.22):
        s = s + box((3.0, .04, .60), (x, y, z), 'PropSteel')
        at = -1.42
        while at < 1.2:
            wide, tall = props.rng.uniform(.26, .52), props.rng.uniform(.18, .46)
            if abs(at + wide / 2) > wide / 2 + .03 or at > 0:
                s = s + box((wide, tall, .42), (x + at + wide / 2, y + .02 + tall / 2, z + props.rng.uniform(0, .06)), props.rng.choice(['PropPaleWood', 'PropDark', 'PropRed', 'PropYellow', 'PropWhite']))
            at += wide + .05
    return s


def bottles(x):
    """Gas for welding, chained to the wall."""
    s = sum((round_([(.13, 0), (.13, 1.3), (.05, 1.46), (.05, 1.6), (0, 1.6)], 12, material=m).move(x + d, 0, -HALF + .25) for d, m in ((-.16, 'PropBlue'), (.16, 'PropRed'))), Shape())
    return s + box((.74, .05, .03), (x, 1.0, -HALF + .40), 'PropSteel')


def windows():
    """A band of frosted glass under the roof."""
    s = Shape()
    for k in range(7):
        x = (k - 3) * 3.3
        s = s + box((2.8, .95, .03), (x, 5.0, -HALF + .03), 'PropWindow') + box((2.96, .06, .07), (x, 4.49, -HALF + .05), 'PropDark') + box((2.96, .06, .07), (x, 5.51, -HALF + .05), 'PropDark')
        s = s + sum((box((.05, 1.0, .06), (x + d, 5.0, -HALF + .05), 'PropDark') for d in (-1.45, -.5, .5, 1.45)), Shape())
    return s


def door(x):
    """The gate that the trucks come in through, down, with a row of panes. What holds for the joints of a wall holds for the gaps between its panels."""
    s = sum((box((4.5, .46, .05), (x, .27 + .53 * k, -HALF + .06), 'PropWindow' if k == 4 else 'PropPanel') for k in range(8)), Shape())
    s = s + box((4.5, 4.2, .05), (x, 2.12, -HALF + .05), 'PropFloor')
    s = s + sum((box((.10, .53, .07), (x + d, .27 + .53 * 4, -HALF + .07), 'PropSteel') for d in (-2.2, -1.1, 0, 1.1, 2.2)), Shape())
    for k in (-1, 1):
        s = s + box((.20, 4.4, .16), (x + k * 2.36, 2.2, -HALF + .08), 'PropYellow')
    return s + box((4.92, .26, .20), (x, 4.32, -HALF + .10), 'PropYellow')


def lamps(rows, long, material='PropLamp'):
    s = Shape()
    for x in rows:
        for z in (-7.6, -3.8, 0, 3.8, 7.6):
            s = s + box((.24, .05, long), (x, HIGH - 1.0, z), material) + box((.32, .05, long + .1), (x, HIGH - .95, z), 'PropWhite')
            s = s + sum((rod((x, HIGH - .95, z + d), (x, HIGH - .1, z + d), .014, 3, material='PropDark') for d in (-long / 2.4, long / 2.4)), Shape())
    return s


def workshop():
    """Concrete, benches, racks of tyres, and the gate behind."""
    floor = ground('PropFloor')
    for x in (-2.3, 2.3):
        floor = floor + sheet((0, 0, 7.4), (.10, 0, 0), (x - .05, .004, -3.7), 'PropYellow', 1)
    for z in (-3.75, 3.65):
        floor = floor + sheet((0, 0, .10), (4.7, 0, 0), (-2.35, .004, z), 'PropYellow', 1)
    shell = floor + around(lambda k: wall(1.3, 'PropNight', 'PropWall', 'PropAccent', 'PropPanel'))
    shell = shell + sheet((0, 0, SIDE), (-SIDE, 0, 0), (HALF, HIGH, -HALF), 'PropSheet', 8) + trusses('PropDark') + lamps((-6.6, -2.2, 2.2, 6.6), 2.4)
    # These belong to the wall, as their shadows on it would be jagged: the light comes from almost straight above.
    shell = shell + door(0) + sign('garage', 4.2, 1.2).turn('y', 180).move(0, 5.35, -HALF + .08)
    back = tyres(-6.2) + bench(6.2) + boxes(10.2) + bottles(-9.2)
    left = windows() + bench(-8.4) + boxes(-4.6) + bench(0) + tyres(4.6) + bench(9.2)
    front = windows() + tyres(-8.6) + bench(-4.2) + sign('poster', .9, 1.25).turn('y', 180).move(-1.5, 2.1, -HALF + .06) + boxes(1.0) + tyres(5.0) + bench(9.0)
    right = windows() + boxes(-9.0) + tyres(-5.2) + bench(-1.2) + bottles(1.4) + boxes(4.0) + tyres(8.2)
    tools = back + left.turn('y', 90) + front.turn('y', 180) + right.turn('y', 270)
    for what, x, z, turn in ((tool_chest, -10.9, 7.0, 90), (tool_chest, 10.9, -3.2, 270), (engine_hoist, 10.3, 10.3, 40), (washer, -10.4, -10.2, 130)):
        tools = tools + what().forms[0].turn('y', turn).move(x, 0, z)
    for x, z, colour in ((10.6, -10.9, 'PropBlue'), (9.9, -11.3, 'PropBlue'), (-11.2, 10.6, 'PropRed')):
        tools = tools + round_([(.29, 0), (.29, .88), (.27, .88), (.27, .86), (0, .86)], 16, material=colour).move(x, 0, z)
    return shell, tools


def rail():
    """One of two that raise a truck: its tread lies at 0, and the rams below it are sunk in the floor."""
    s = box((.92, .05, 6.6), (0, -.025, 0), 'PropPanel') + sum((box((.06, .13, 6.6), (x, -.07, 0), 'PropAccent') for x in (-.43, .43)), Shape())
    s = s + sum((box((.70, .006, .03), (0, .003, z), 'PropDark') for z in np.arange(-3.1, 3.2, .31)), Shape())
    s = s + sum((box((.92, .10, .10), (0, -.09, z), 'PropDark') for z in (-3.0, -1.5, 0, 1.5, 3.0)), Shape())
    return s + sum((round_([(.09, -1.3), (.09, -.05), (0, -.05)], 16, material='PropSteel').move(0, 0, z) + round_([(.15, -.20), (.15, -.05), (0, -.05)], 16, material='PropDark').move(0, 0, z) for z in (-2.0, 2.0)), Shape())


def pit():
    """What the rail leaves in the floor."""
    s = sheet((0, 0, 6.7), (1.0, 0, 0), (-.5, .003, -3.35), 'PropNight', 1)
    return s + sum((sheet((0, 0, 6.8), (.05, 0, 0), (x, .005, -3.4), 'PropAccent', 1) for x in (-.53, .48)), Shape())


def showroom():
    """Dark walls and a pale disc in a ring of light, so that nothing is brighter than the truck."""
    floor = ground('PropTiles')
    disc = lathe([(4.3, .0), (4.3, .012), (0, .012)], 72, 'y', material='PropStage')
    ring = lathe([(4.42, 0), (4.42, .016), (4.3, .016), (4.3, 0)], 72, 'y', material='PropLamp')
    shell = floor + disc + ring + around(lambda k: wall(.25, 'PropSteel', 'PropNight', 'PropLamp'))
    shell = shell + sheet((0, 0, SIDE), (-SIDE, 0, 0), (HALF, HIGH, -HALF), 'PropDark', 8) + trusses('PropDark')
    # Long soft lamps: what makes a body's lines run along the paint.
    for x in (-5.2, -1.75, 1.75, 5.2):
        shell = shell + box((.50, .05, 15), (x, HIGH - 1.0, 0), 'PropLamp') + box((.62, .08, 15.2), (x, HIGH - .95, 0), 'PropDark')
    # Wooden fins with light behind them, in groups along the walls.
    fins = Shape()
    for x in (-7.4, 0, 7.4):
        fins = fins + sum((plank((.10, 4.6, .16), (x + d, 2.6, -HALF + .18), 'PropPaleWood') for d in np.linspace(-2.3, 2.3, 17)), Shape())
        fins = fins + box((5.0, .05, .10), (x, 4.98, -HALF + .12), 'PropLamp') + box((5.0, .05, .10), (x, .30, -HALF + .12), 'PropLamp')
    # Seats for those who can't decide.
    seats = Shape()
    for x in (-3.7, 3.7):
        seats = seats + box((2.0, .16, .75), (x, .36, -HALF + .95), 'PropDark') + box((2.0, .50, .16), (x, .62, -HALF + .55), 'PropDark') + box((1.8, .28, .55), (x, .14, -HALF + .95), 'PropSteel')
    for x in (-11.3,):
        seats = seats + round_([(.30, 0), (.36, .62), (.32, .62), (.30, .56), (0, .56)], 18, material='PropWhite').move(x, 0, -HALF + 1.2)
        seats = seats + sum((rod((x, .5, -HALF + 1.2), (x + np.cos(a) * r, h, -HALF + 1.2 + np.sin(a) * r), .022, 4, material='PropGreen') for a, r, h in ((.3, .3, 1.9), (1.5, .36, 1.7), (2.8, .3, 2.1), (4.0, .4, 1.6), (5.2, .32, 1.8), (.9, .14, 2.2))), Shape())
        for a, r, h in ((.3, .3, 1.9), (1.5, .36, 1.7), (2.8, .3, 2.1), (4.0, .4, 1.6), (5.2, .32, 1.8), (.9, .14, 2.2)):
            leaf = lathe([(0, -.34), (.10, -.1), (.11, .1), (0, .40)], 6, 'y', material='PropGreen').scale(1.2, 1, .35)
            seats = seats + leaf.turn('y', np.degrees(-a)).move(x + np.cos(a) * r, h, -HALF + 1.2 + np.sin(a) * r)
    return shell, around(lambda k: fins + seats)


def write(name, build):
    shell, tools = shade(list(build()), 20, 1.8, floor=.35, dirt=.1)
    save(f'Props/{name}', [node('Shell', shell), node('Tools', tools)], '[Shell]\nMeshRenderer.CastShadows = false')
    print(f'Props/{name}: {shell.triangles + tools.triangles}  {SIDE:.1f} x {HIGH:.1f} x {SIDE:.1f} m')


if __name__ == '__main__':
    for name, s in (('LiftRail', shade(rail(), 20, .8, floor=.35, dirt=.1)), ('LiftPit', pit())):
        save(f'Props/{name}', [node('Model', s)])
        print(f'Props/{name}: {s.triangles}  1.0 x 1.3 x 6.8 m')
    for name, build in (('Workshop', workshop), ('ShowRoom', showroom)):
        props.rng = np.random.default_rng(11)
        write(name, build)
