"""Axles for every suspension type, built from one table.

A model stands between the wheels at the height of their centres, nose to +z. Moving parts are shafts,
links and springs that the game stretches between two points each frame: such an object lies at its
first point and looks at its second, and its `Stretch` child is two units long along y.

    blender -b --factory-startup -P art/axles/axles.py -- [TYPE ...]
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, '..', 'forge'))
from shape import Shape, TAU, ball, bar, box, grid, hull, lathe, levels, loft, node, rod, save, shade, spread, tube, unit
import shape
from lighter import lighter

HALF = .78                                  # from the middle to a wheel's centre
PAINT, DARK, BLACK, METAL = 'Chromes01', 'medDarkGrey2s', 'black1s', 'RoughMetal'
UPRIGHT = (math.sqrt(.5), 0, 0, math.sqrt(.5))


def quaternion(side, up, ahead):
    m = np.stack([side, up, ahead], 1)
    w = math.sqrt(max(0, 1 + m[0, 0] + m[1, 1] + m[2, 2])) / 2
    if w > 1e-4:
        return (m[2, 1] - m[1, 2]) / (4 * w), (m[0, 2] - m[2, 0]) / (4 * w), (m[1, 0] - m[0, 1]) / (4 * w), w
    i = int(np.argmax(np.diag(m)))
    j, k = (i + 1) % 3, (i + 2) % 3
    q = [0.0, 0, 0, 0]
    q[i] = math.sqrt(max(0, 1 + m[i, i] - m[j, j] - m[k, k])) / 2
    q[j], q[k] = (m[j, i] + m[i, j]) / (4 * q[i]), (m[k, i] + m[i, k]) / (4 * q[i])
    q[3] = (m[k, j] - m[j, k]) / (4 * q[i])
    return tuple(q)


def look(direction):
    ahead = unit(np.asarray(direction, float))
    up = np.array((0, 1.0, 0)) if abs(ahead[1]) < .999 else np.array((0, 0, -1.0))
    side = unit(np.cross(up, ahead))
    return quaternion(side, np.cross(ahead, side), ahead)


def lying(s):
    """From a shape along z, one unit long, to the `Stretch` child's space."""
    return s.map(lambda p: np.stack([p[:, 0], p[:, 2] * 2, -p[:, 1]], -1))


def plain(a, b):
    """Two forms of a part for near and middle distance; from far it is not drawn."""
    return [a, b, Shape()]


class Axle:
    """Collects a model's objects and the text beside it."""

    def __init__(self, front):
        self.front, self.inner = front, -1 if front else 1     # where the vehicle's middle lies
        self.end = 'F' if front else 'R'
        self.top, self.text, self.refs, self.at, self.used = [], {}, {'AxleDriveshafts': [], 'LeftCalipers': [], 'RightCalipers': []}, {}, set()

    def mark(self, parent, name, x=0.0, y=0.0, z=0.0):
        n = node(name, position=(x, y, z))
        parent.children.append(n)
        return n

    def place(self, path, world):
        self.at[path] = np.array(world, float)
        return path

    def link(self, name, first, second, forms, inversed=False, length=True, half=False, zlock=False, **more):
        """A part between two named points."""
        self.used.update((first, second))
        a, b = (self.at[first], self.at[second]) if not inversed else (self.at[second], self.at[first])
        long = np.linalg.norm(b - a)
        way = (0, 1, 0) if more.get('coil') and not inversed else b - a
        # One material for each moving part: they are drawn one by one.
        forms = [f.make(f.m[0]) if len(f.m) else f for f in forms]
        mesh = levels(more.get('mesh', 'Part'), [lying(s) for s in forms])
        stretch = node('Stretch', None, mesh, rotation=UPRIGHT, scale=(1, long / 2 if length else .5, 1))
        self.top.append(node(name, None, [stretch], position=tuple(a), rotation=look(way)))
        t = {'Driveshaft.AxleAttachment': first, 'Driveshaft.TransferboxAttachment': second, 'Driveshaft.meshTransform': f'{name}/Stretch',
             'Driveshaft.XZscale': 1}
        if inversed:
            t['Driveshaft.inversed'] = 'true'
        if not length:
            t['Driveshaft.controlLength'] = 'false'
        self.text[name] = t
        if half:
            self.refs['AxleDriveshafts'].append(name)
        return name

    def towers(self):
        """Brackets on the frame that springs and dampers hang on, so that none ends in the air."""
        s = [Shape(), Shape()]
        for name, (x, y, z) in self.at.items():
            if name in self.used and name.startswith(('DamperHigh', 'SpringHigh', 'Tower')):
                side, foot = np.sign(x), min(.15, y - .14)
                for fine in (True, False):
                    for dz in (-1, 1):
                        hoop = [(x - side * .01, y + .012, z), (x - side * .03, y - .01, z + dz * .05), (x - side * .055, foot, z + dz * .11)]
                        s[not fine] += tube(hoop if fine else hoop[::2], .013, 7 if fine else 3, material=BLACK)
        if len(s[0].f):
            # A lowered truck has no room for the brackets, and its springs hang higher in the frame.
            self.refs['moveUpWhenLowered'] = [name for name in self.at if name in self.used and name.startswith(('DamperHigh', 'SpringHigh', 'Tower'))]
            self.refs['HideWhenLowered'] = ['Towers']
            self.top += levels('Towers', plain(*(q.paint(dirt=.5) for q in s)))

    def write(self, path):
        self.towers()
        lines = ['[.]']
        for key, value in self.refs.items():
            if value or value == 0:
                lines.append(f'AxleRefs.{key} = {", ".join(value) if isinstance(value, list) else value}')
        for section, values in self.text.items():
            lines += ['', f'[{section}]'] + [f'{k} = {v}' for k, v in values.items()]
        save(path, self.top, '\n'.join(lines))


# ---- parts -------------------------------------------------------------------------------------

def brake(side, tier, fine):
    """Disc, calliper and upright in the wheel's own space; drawn for the right, where outside is +x."""
    if not fine:                                         # little of it shows behind a rim
        s = lathe([(.146, -.006), (.146, -.028), (0, -.028)], 8, 'x', material='BrakeRotor', crease=30).flip()
        s = s + box((.062, .15, .075), (-.02, .055, -.105), material=('BrakeRotor', 'redmain')[min(tier, 1)]) + box((.06, .20, .075), (-.07, 0, 0), material='BrakeRotor')
        return s if side > 0 else s.scale(-1, 1, 1)
    n = 20
    disc = lathe([(.052, -.006), (.146, -.006), (.146, -.028), (0, -.028)], n, 'x', material='BrakeRotor', crease=30).flip()
    hat = lathe([(.066, -.02), (.066, .022), (.058, .027), (.0, .027)], 12, 'x', material='BrakeRotor', crease=30)
    colour = ('BrakeRotor', 'redmain')[min(tier, 1)]
    a = np.radians(np.linspace(-36, 36, 5))
    rings = []
    for x, low, high in ((-.052, .090, .150), (-.048, .086, .158), (.010, .086, .158), (.016, .092, .150)):
        rings.append([(x, math.sin(t) * r, -math.cos(t) * r) for t, r in [(t, high) for t in a] + [(t, low) for t in a[::-1]]])
    body, k = loft(rings, False, material=colour, crease=40), len(a)
    for ring, out in ((rings[0], -1), (rings[-1], 1)):
        lid = grid([ring[:k], ring[k:][::-1]], material=colour, crease=40)
        f = lid.p[lid.f[0]]
        body = body + (lid if np.cross(f[1] - f[0], f[2] - f[0])[0] * out > 0 else lid.flip())
    f = body.p[body.f[0]]
    body = body if np.cross(f[1] - f[0], f[2] - f[0]) @ (f.mean(0) - (0, 0, -.12)) > 0 else body.flip()
    s = disc + hat + body.turn('x', 28)
    upright = box((.045, .20, .075), (-.062, 0, 0), .012, material='BrakeRotor') + rod((-.055, 0, 0), (-.11, 0, 0), .042, 12, material='BrakeRotor')
    s = s + tube([(-.045, .10, -.10), (-.12, .16, -.10), (-.20, .20, -.05)], .006, 5, material='BrakeRotor')
    s = s + upright
    return s if side > 0 else s.scale(-1, 1, 1)


def housing(axle, tier, heavy, fine):
    """Tubes, differential and brackets, along x."""
    r = (.040, .043, .046)[tier] * (1.25 if heavy else 1)
    off = .17 if axle.front else 0
    n = 14 if fine else 6
    s = rod((-HALF + .10, 0, 0), (HALF - .10, 0, 0), r, n, material=PAINT)
    pig, i = (.135 if not heavy else .165), axle.inner
    ring = np.array([(.0, -.115), (.06, -.112), (.098, -.085), (1, -.052), (1, .02), (.92, .055), (.62, .10), (.40, .115)])
    ring[3:, 0] *= pig
    if fine:
        case = lathe(ring, 18, material=PAINT, crease=35)
        cover = spread(rod((0, pig * .86, -.062), (0, pig * .86, -.052), .008, 6, material=PAINT), 10)
        snout = lathe([(pig * .42, .10), (.052, .20), (.050, .23), (.035, .235), (0, .235)], 14, material=PAINT, crease=35)
    else:
        case, cover = lathe([(0, -.11), (pig, -.05), (pig, .03), (.06, .12)], 8, material=PAINT, crease=35), Shape()
        snout = lathe([(.055, .11), (.045, .235), (0, .235)], 6, material=PAINT)
    s = s + (case + cover + snout).turn('y', 0 if i > 0 else 180).move(off, .0, 0)
    for x in (-1, 1):
        if fine:
            s = s + lathe([(r, -.02), (r + .024, -.02), (r + .024, .0), (r, .0)], 12, 'x', material=PAINT, crease=30).flip().solid().move(x * (HALF - .13), 0, 0)
            # Perches, and the fork that carries steered hubs.
            s = s + box((.085, .02, .12), (x * .47, r + .008, 0), .004, material=PAINT)
            if axle.front:
                s = s + bar([(x * (HALF - .12), -.10, 0), (x * (HALF - .15), 0, 0), (x * (HALF - .12), .10, 0)], .06, .030, (1, 0, 0), material=PAINT)
        if heavy or tier == 2:                          # a truss above the tube
            s = s + bar([(x * (HALF - .18), r, 0), (x * .33, r + .075, 0), (x * .10, r + .085, 0)], .03, .012, material=PAINT)
    return s


def spring(turns, radius, wire, fine):
    """A coil along z, one unit long."""
    if not fine:                                         # its turns run together
        return rod((0, 0, .02), (0, 0, .98), radius * .85, 5, material='Coils')
    steps = int(turns * 9) + 1
    t = np.linspace(0, 1, steps)
    a = t * turns * TAU
    grow = .02 + .96 * t
    path = np.stack([np.cos(a) * radius, np.sin(a) * radius, grow], -1)
    return tube(path, wire * 1.05, 4, up=(0, 0, 1), material='Coils', crease=80).map(lambda p: p)


def damper_low(long, r, fine, reservoir=False, material='Shocks'):
    """The body that sits on the axle, drawn in metres along z."""
    if not fine:
        return rod((0, 0, 0), (0, 0, long), r, 4, material=material)
    n = 10
    s = lathe([(0, 0), (r * .8, .005), (r, .02), (r, long), (r * .42, long + .012)], n, material=material, crease=30) + ball(r * .9, 8, 4, material=BLACK)
    s = s + lathe([(r * 1.02, long * .84), (r * 1.12, long * .86), (r * 1.12, long * .94), (r * 1.02, long * .96)], n, material=METAL, crease=30)
    if reservoir:
        s = s + rod((r * 2.3, 0, long * .35), (r * 2.3, 0, long * .95), r * .8, n, material='Shocks') + box((r * 3, r * .5, .02), (r * 1.2, 0, long * .62), material=METAL)
    return s


def damper_top(long, r, fine):
    if not fine:
        return rod((0, 0, .01), (0, 0, long), r * .42, 3, material='ChrMirror')
    n = 8
    return rod((0, 0, .01), (0, 0, long), r * .42, n, material='ChrMirror') + ball(r * .8, n, 4, material=BLACK) + rod((0, 0, .02), (0, 0, .05), r * 1.05, n, material=METAL)


def metric(s, long):
    """Drawn in metres, kept at its size: parts that turn but don't stretch."""
    return s


def arm(r, fine, bend=0.0):
    """A link with bushes at both ends, one unit long."""
    n = 8 if fine else 3
    path = [(0, 0, 0), (0, bend, .5), (0, 0, 1)] if bend else [(0, 0, 0), (0, 0, 1)]
    s = tube(path, r, n, material=DARK)
    if fine:
        for z in (0, 1):
            s = s + rod((-r * 1.6, 0, 0), (r * 1.6, 0, 0), r * 1.5, n, material=METAL).scale(1, 1, .9).map(lambda p, z=z: p * (1, 1, 2) + (0, 0, z))
    return s


def wishbone(wide, fine, r=.017):
    """Two legs from a ball joint at 0 to a hinge of a given width at 1."""
    n = 7 if fine else 3
    s = sum((rod((0, 0, .03), (x * wide / 2, 0, 1), r, n, material=DARK) for x in (-1, 1)), Shape())
    s = s + rod((-wide / 2 - .03, 0, 1), (wide / 2 + .03, 0, 1), r * 1.25, n, material=METAL)
    if fine:
        s = s + box((wide * .40, .014, .08), (0, 0, .42), material=DARK) + lathe([(.026, -.02), (.026, .02), (0, .028)], 8, 'y', material=METAL).solid()
    return s


def shaft(r, fine, boots=True):
    """A driven shaft with joints at both ends."""
    n = 10 if fine else 3
    s = tube([(0, 0, .0), (0, 0, 1)], r, n, material=METAL)
    if fine and boots:
        s = s + lathe([(.01, .02), (.046, .02), (.046, .05), (.040, .09), (.042, .10), (.032, .14), (.034, .15), (.022, .19)], 8, material=BLACK, crease=50)
        s = s + lathe([(.022, .81), (.034, .85), (.032, .86), (.042, .90), (.040, .91), (.046, .95), (.046, .98), (.01, .98)], 8, material=BLACK, crease=50)
    elif fine:
        for z in (.03, .97):
            s = s + box((r * 3.0, r * 1.1, .028), (0, 0, z), material=METAL) + box((r * 1.1, r * 3.0, .028), (0, 0, z + .012 * (1 if z < .5 else -1)), material=METAL)
    return s


def leaf(leaves, fine, wide=.064):
    """Half a leaf spring: from the seat on the axle at 0 to the eye on the frame at 1."""
    s = Shape()
    z = np.linspace(-.02, 1, 5 if fine else 3)
    for k in range(min(leaves, 5) if fine else 1):
        reach = 1 - .80 * k / leaves
        zz = z * reach + (.02 if k == 0 else 0) * 0
        y = -.13 * (zz - zz * zz) - .0105 * k * (1 if fine else 2)
        s = s + bar(np.stack([np.zeros(len(zz)), y, zz], -1), wide, .009 if fine else .03, material=DARK, crease=30)
    if fine:
        s = s + rod((-wide * .55, 0, 1), (wide * .55, 0, 1), .022, 8, material=METAL).map(lambda p: p * (1, 1, 1))
    return s


# ---- whole axles -------------------------------------------------------------------------------

def callipers(a, tier):
    """Brakes that the game hangs on the wheels, with the points that links hold on to."""
    for side, letter, key in ((-1, 'L', 'LeftCalipers'), (1, 'R', 'RightCalipers')):
        inner = -side
        marks = [node(f'Driveshaft{a.end}{letter}', position=(inner * .09, 0, 0)), node('LowerBall', position=(inner * .075, -.115, 0)),
                 node('UpperBall', position=(inner * .085, .135, 0)), node('SteerBall', position=(inner * .085, .02, a.inner * .12))]
        near, mid = (shade(brake(side, tier, f), 16, .2, floor=.3, dirt=.3) for f in (True, False))
        body = levels('caliper', plain(near, mid), [*marks, shape.block('Caliper', (.10, .24, .24), (inner * .04, 0, 0))])
        a.top.append(node(f'Mount{letter}', None, [node(f'Caliper{letter}', None, body)], position=(side * HALF, 0, 0)))
        base = f'Mount{letter}/Caliper{letter}'
        a.refs[key] = [base]
        for m in marks:
            a.place(f'{base}/caliper/{m.name}', np.array((side * HALF, 0, 0)) + m.position)


def live(a, tier, heavy, marks):
    """The beam, its points and its colliders. Its own z runs from the right wheel to the left."""
    near, mid, last = (shade(housing(a, tier, heavy, f).turn('y', 90), 16, .25, floor=.35, dirt=.45) if f is not None else None for f in (True, False, None))
    tube_far = rod((0, 0, -HALF + .1), (0, 0, HALF - .1), .05, 4, material=PAINT) + box((.2, .24, .24), (0, 0, .17 if a.front else 0), material=PAINT)
    points = []
    for name, world in marks.items():
        x, y, z = world
        points.append(node(name, position=(z, y, -x)))         # the same turn as the mesh
        a.place(f'LiveAxle/{name}', world)
    r = .05
    body = [hull('Axle', rod((0, 0, -HALF + .12), (0, 0, HALF - .12), r, 8)), hull('Diff', ball(.15, 8, 4).move(0, 0, -.17 if a.front else 0))]
    # "bead" in the name gives it the undercarriage's paint.
    a.top.append(node('LiveAxle', None, levels('HousingWeldbead', [near, lighter(mid, .014, .05), tube_far]) + points + body, rotation=(0, -math.sqrt(.5), 0, math.sqrt(.5))))
    a.text['LiveAxle'] = {'LiveAxle.defaultMass': 260 if heavy else 200}


def propshaft(a, low=.0):
    """From the differential to the transfer box; turns with the gearbox."""
    off = .17 if a.front else 0
    if 'LiveAxle/Pinion' not in a.at:
        a.top.append(node('Pinion', position=(off, low, a.inner * .235)))
        a.place('Pinion', (off, low, a.inner * .235))
    first = 'LiveAxle/Pinion' if 'LiveAxle/Pinion' in a.at else 'Pinion'
    a.top.append(node('TransferBox', position=(off * .9, .10, a.inner * 1.15)))
    a.place('TransferBox', (off * .9, .10, a.inner * 1.15))
    a.link('Propshaft', first, 'TransferBox', plain(shaft(.032, True, False), shaft(.032, False)), mesh='Spinner')
    a.text['Propshaft/Stretch/Spinner'] = {'PartSpinner.rotationAxis': 'Y', 'PartSpinner.rotationType': 'GearboxOutputRPM', 'PartSpinner.axle': 'Front' if a.front else 'Rear'}


def steering(a):
    """A rod between the hubs; on rear axles only shown with rear steering."""
    name = a.link('TieRod', f'MountL/CaliperL/caliper/SteerBall', f'MountR/CaliperR/caliper/SteerBall', plain(arm(.014, True), arm(.014, False)))
    if not a.front:
        a.refs['RearWheelSteerRefs'] = [name]


def fixed(a, name, world):
    a.top.append(node(name, position=tuple(world)))
    return a.place(name, world)


def shocks(a, low, high, r, tier, coil=None, reservoir=False, name='Damper'):
    """Dampers on both sides: body on the axle, rod on the frame; with `coil` a spring around them."""
    for side, letter in ((-1, 'L'), (1, 'R')):
        first, second = (p.format(letter) for p in (low, high))
        long = np.linalg.norm(a.at[second] - a.at[first])
        lower, upper = long * .56, long * .62
        a.link(f'{name}Body{letter}', first, second, plain(damper_low(lower, r, True, reservoir), damper_low(lower, r, False)), length=False)
        a.link(f'{name}Rod{letter}', first, second, plain(damper_top(upper, r, True), damper_top(upper, r, False)), inversed=True, length=False)
        if coil:
            turns, radius, wire = coil
            a.link(f'Coil{letter}', first, second, plain(spring(turns, radius, wire, True), spring(turns, radius, wire, False)), mesh='coilover')


def solid_leaf(a, tier, heavy):
    i = a.inner
    marks = {'Pinion': (.17 if a.front else 0, 0, i * .235)}
    for x, letter in ((-1, 'L'), (1, 'R')):
        marks[f'Seat{letter}'] = (x * .47, .075, 0)
        marks[f'DamperLow{letter}'] = (x * .40, .02, -i * .07)
    live(a, tier, heavy, marks)
    callipers(a, tier)
    leaves = 4 + tier + 2 * heavy
    for x, letter in ((-1, 'L'), (1, 'R')):
        for end, z in (('Front', .58), ('Back', -.62)):
            fixed(a, f'{end}Eye{letter}', (x * .47, .18, z))
            a.link(f'Leaf{end}{letter}', f'LiveAxle/Seat{letter}', f'{end}Eye{letter}', plain(leaf(leaves, True, .064 + .012 * heavy), leaf(2, False)), mesh='Leaf')
            a.refs.setdefault('LeafSpringScalables', []).append(f'Leaf{end}{letter}/Stretch/Leaf')
        # Behind, a bed or a floor lies low over the axle: dampers lean forwards below it.
        fixed(a, f'DamperHigh{letter}', (x * .36, .50, -i * .16) if a.front else (x * .31, .31, .28))
    shocks(a, 'LiveAxle/DamperLow{}', 'DamperHigh{}', (.026, .030, .034)[tier], tier, reservoir=tier > 0)
    propshaft(a)
    steering(a)


def solid_coil(a, tier, heavy, over, trophy=False, monster=False):
    """Coils and links. `over`: the spring sits on the damper."""
    i = a.inner
    tall = .46 + .14 * (trophy or heavy) + .16 * monster
    marks = {'Pinion': (.17 if a.front else 0, 0, i * .235)}
    for x, letter in ((-1, 'L'), (1, 'R')):
        marks[f'Seat{letter}'] = (x * (.44 if not over else .50), .06, 0)
        marks[f'DamperLow{letter}'] = (x * .52, .01, -i * .08)
        marks[f'LinkLow{letter}'] = (x * .50, -.06, i * .05)
        marks[f'LinkHigh{letter}'] = (x * .16, .15, i * .02)
    live(a, tier, heavy, marks)
    callipers(a, tier)
    for x, letter in ((-1, 'L'), (1, 'R')):
        if a.front or monster:
            fixed(a, f'SpringHigh{letter}', (x * .42, .06 + tall * (1 if over else .62), -i * .03 * over))
            fixed(a, f'DamperHigh{letter}', (x * .44, .52 + .1 * (trophy or monster), -i * .14))
        else:
            # Behind, a bed or a floor lies low over the axle: what is long leans forwards below it.
            fixed(a, f'SpringHigh{letter}', (x * .38, .35, .34) if over else (x * .42, .31, 0))
            fixed(a, f'DamperHigh{letter}', (x * .40, .33, .30) if not over else (x * .46, .36, -.36))
        fixed(a, f'FrameLow{letter}', (x * .36, .04, i * (.85 + .15 * (trophy or monster))))
        fixed(a, f'FrameHigh{letter}', (x * .30, .17, i * .72))
        thick = .020 + .004 * tier + .006 * heavy
        a.link(f'LowerLink{letter}', f'LiveAxle/LinkLow{letter}', f'FrameLow{letter}', plain(arm(thick, True), arm(thick, False)))
        a.link(f'UpperLink{letter}', f'LiveAxle/LinkHigh{letter}', f'FrameHigh{letter}', plain(arm(thick * .85, True), arm(thick * .85, False)))
        if not over:
            forms = plain(spring(6, .062, .0075, True), spring(6, .062, .009, False))
            a.link(f'Coil{letter}', f'LiveAxle/Seat{letter}', f'SpringHigh{letter}', forms, mesh='coilspring', coil=True)
    size = (.026, .032, .036)[tier] * (1.2 if heavy else 1)
    if over:
        shocks(a, 'LiveAxle/Seat{}', 'SpringHigh{}', size, tier, (9 if tier else 7, size * 1.75, .0068 + .002 * heavy), tier > 0)
        if trophy or monster:                            # a second, bypassed damper
            shocks(a, 'LiveAxle/DamperLow{}', 'DamperHigh{}', size * 1.1, tier, None, True, 'Bypass')
    else:
        shocks(a, 'LiveAxle/DamperLow{}', 'DamperHigh{}', size, tier)
    propshaft(a)
    steering(a)


def independent(a, tier):
    """A differential on the frame, wishbones, driven shafts and struts."""
    i = a.inner
    callipers(a, tier)
    near, mid = (shade(part, 16, .25, floor=.35, dirt=.4) for part in (carrier(a, tier, True), carrier(a, tier, False)))
    a.top.append(node('DiffBox', None, levels('CarrierWeldbead', [near, lighter(mid, .014, .05), box((.6, .22, .3), material=PAINT)], [shape.block('Diff', (.62, .24, .34), (0, -.02, 0))])))
    a.refs['diffDropBox'] = 'DiffBox'
    a.refs['moveForNegativeStretch'] = ['DiffBox']
    a.refs['collidersToDisableAtHighSpeed'] = ['DiffBox/CarrierWeldbead']
    for x, letter in ((-1, 'L'), (1, 'R')):
        base = f'MountL/CaliperL/caliper/' if x < 0 else f'MountR/CaliperR/caliper/'
        for name, at in (('Joint', (x * .16, 0, 0)), ('LowerHinge', (x * .27, -.11, 0)), ('UpperHinge', (x * .36, .145, 0))):
            fixed(a, name + letter, at)
        a.link(f'HalfShaft{letter}', f'{base}Driveshaft{a.end}{letter}', f'Joint{letter}', plain(shaft(.018 + .003 * tier, True), shaft(.02, False)), half=True)
        a.link(f'LowerArm{letter}', base + 'LowerBall', f'LowerHinge{letter}', plain(wishbone(.34, True, .018 + .003 * tier), wishbone(.34, False)), half=True)
        a.link(f'UpperArm{letter}', base + 'UpperBall', f'UpperHinge{letter}', plain(wishbone(.24, True, .013 + .003 * tier), wishbone(.24, False)), half=True)
        fixed(a, f'Tower{letter}', (x * .42, .50, -.02 * i) if a.front else (x * .36, .40, .06))
        a.place(f'{base}LowerBall', a.at[f'{base}LowerBall'])
    size = (.024, .029, .034)[tier]
    shocks(a, 'Mount{0}/Caliper{0}/caliper/LowerBall', 'Tower{}', size, tier, (8, size * 1.85, .0066), tier > 0)
    propshaft(a)
    steering(a)


def carrier(a, tier, fine):
    """Differential with its cross member."""
    i, off = a.inner, .17 if a.front else 0
    pig = .115
    s = lathe([(0, -.11), (.06, -.108), (pig * .95, -.07), (pig, -.03), (pig, .03), (.07, .10), (.05, .20), (.045, .235), (0, .235)], 16 if fine else 7, material=PAINT, crease=35)
    s = s.turn('y', 0 if i > 0 else 180).move(off, 0, 0) + rod((-.16, 0, 0), (.20, 0, 0), .045, 12 if fine else 6, material=PAINT)
    for z in (-.17, .17):
        s = s + bar([(-.30, -.10, z), (-.20, -.145, z), (.20, -.145, z), (.30, -.10, z)], .05, .035, material=DARK)
    for x in (-1, 1):
        s = s + box((.045, .05, .46), (x * .29, -.105, 0), .008 if fine else 0, material=DARK)
        if fine:
            s = s + bar([(x * .29, -.09, .15), (x * .37, .14, .12)], .035, .012, (0, 0, 1), material=DARK) + bar([(x * .29, -.09, -.15), (x * .37, .14, -.12)], .035, .012, (0, 0, 1), material=DARK)
    if tier and fine:                                    # skid plate
        s = s + box((.52, .008, .44), (0, -.168, 0), .002, material=METAL)
    return s


def beam(fine, tier):
    """A swinging half axle from the hub at 0 to its hinge at 1."""
    w = .030 + .005 * tier
    s = bar([(0, 0, 0), (0, .0, .12), (0, -.03, .45), (0, .0, .92), (0, 0, 1)], np.array([.05, w * 2, w * 2.6, w * 2, .05]), np.array([.09, .085, .10, .075, .05]), material=PAINT)
    if fine:
        s = s + rod((-.05, 0, 1), (.05, 0, 1), .03, 10, material=METAL) + box((.022, .24, .06), (0, 0, .0), .006, material=PAINT)
    return s


def traction_beam(a, tier):
    """Two beams that cross, each hinged on the other side of the frame."""
    i = a.inner
    callipers(a, tier)
    for x, letter, key in ((-1, 'L', 'LeftTTBArm'), (1, 'R', 'RightTTBArm')):
        base = f'Mount{letter}/Caliper{letter}/caliper/'
        fixed(a, f'Hinge{letter}', (-x * .22, 0, x * .05))
        name = a.link(f'Beam{letter}', f'{base}Driveshaft{a.end}{letter}', f'Hinge{letter}', plain(beam(True, tier), beam(False, tier)), mesh='BeamWeldbead')
        a.refs[key] = name
        fixed(a, f'ArmFrame{letter}', (x * .40, .02, i * .95))
        a.link(f'RadiusArm{letter}', base + 'LowerBall', f'ArmFrame{letter}', plain(arm(.022 + .004 * tier, True), arm(.022, False)))
        fixed(a, f'Tower{letter}', (x * .47, .50, -i * .04))
    a.refs['ttbAngleOffset'] = 0
    a.refs['collidersToDisableAtHighSpeed'] = ['DiffBox/DiffWeldbead']
    near, mid = (shade(beam_diff(a, f), 16, .25, floor=.35, dirt=.4) for f in (True, False))
    a.top.append(node('DiffBox', None, levels('DiffWeldbead', plain(near, mid), [shape.block('Diff', (.26, .26, .30), (.17, 0, 0))])))
    size = (.025, .030, .036)[tier]
    shocks(a, 'Mount{0}/Caliper{0}/caliper/UpperBall', 'Tower{}', size, tier, (7, size * 2, .0078), tier > 0)
    propshaft(a)
    steering(a)


def beam_diff(a, fine):
    pig = .12
    s = lathe([(0, -.11), (.06, -.108), (pig, -.06), (pig, .03), (.06, .10), (.045, .235), (0, .235)], 16 if fine else 7, material=PAINT, crease=35)
    return s.turn('y', 0 if a.inner > 0 else 180).move(.17 if a.front else 0, 0, 0)


TYPES = {
    'StockSolidAxleLeaf': lambda a: solid_leaf(a, 0, False), 'ProSolidAxleLeaf': lambda a: solid_leaf(a, 1, False), 'CompSolidAxleLeafHD': lambda a: solid_leaf(a, 2, True),
    'StockSolidAxleCoil': lambda a: solid_coil(a, 0, False, False), 'ProSolidAxleCoilover': lambda a: solid_coil(a, 1, False, True),
    'CompSolidAxleCoilover': lambda a: solid_coil(a, 2, False, True), 'CompSolidAxleTrophy': lambda a: solid_coil(a, 2, False, True, True),
    'CompSolidAxleCoiloverHD': lambda a: solid_coil(a, 2, True, True), 'MonsterSolidAxleCoiloverHD': lambda a: solid_coil(a, 2, True, True, False, True),
    'StockIndependent': lambda a: independent(a, 0), 'ProIndependent': lambda a: independent(a, 1), 'CompIndependent': lambda a: independent(a, 2),
    'TractionBeamIndependent': lambda a: traction_beam(a, 0), 'ProTractionBeamIndependent': lambda a: traction_beam(a, 1), 'CompTractionBeamIndependent': lambda a: traction_beam(a, 2),
}
LORRIES = {'StockSolidAxleLeaf': lambda a: solid_leaf(a, 0, True), 'ProSolidAxleLeaf': lambda a: solid_leaf(a, 1, True), 'StockSolidAxleCoil': lambda a: solid_coil(a, 0, True, False)}


def drop_frame(fine):
    """What a monster truck's links and towers hold on to below its body: rails from axle to axle, 3 m long; the game stretches them."""
    s = Shape()
    for x in (-1, 1):
        s = s + box((.07, .13, 3.5), (x * .365, .09, 0), .008 if fine else 0, material=PAINT)
        for z in (-1.45, -.5, .5, 1.45):                  # mounts of the body
            s = s + box((.06, .20, .09), (x * .365, .25, z), material=BLACK) + (box((.11, .03, .13), (x * .365, .35, z), material=BLACK) if fine else Shape())
    for z in (-1.70, -.78, 0, .78, 1.70):
        s = s + rod((-.365, .10, z), (.365, .10, z), .035, 12 if fine else 5, material=PAINT)
    if fine:
        for z in (-1, 1):
            s = s + rod((-.34, .10, z * .05), (.34, .10, z * .74), .018, 8, material=BLACK) + rod((.34, .10, z * .05), (-.34, .10, z * .74), .018, 8, material=BLACK)
    return shade(s, 16, .25, floor=.35, dirt=.5)


def gear_case(fine):
    """What lifts an axle over its hubs: two gears on top of each other in a cast case, drawn around the hub; it lies across, open to neither side."""
    n = 8 if fine else 5
    low, high = np.linspace(math.pi, math.tau, n), np.linspace(0, math.pi, n)
    outline = lambda r: [(math.cos(t) * r, math.sin(t) * r) for t in low] + [(math.cos(t) * r * .88, .10 + math.sin(t) * r * .88) for t in high]  # noqa: E731
    s = loft([[(x, y, z) for z, y in outline(r)] for x, r in ((-.050, .078), (-.042, .094), (.042, .094), (.050, .078))], material=METAL, crease=40)
    if fine:
        bolts = [(math.cos(t) * .080, math.sin(t) * .080) for t in np.linspace(math.pi + .2, math.tau - .2, 4)] + [(math.cos(t) * .070, .10 + math.sin(t) * .070) for t in np.linspace(.2, math.pi - .2, 4)]
        s = s + sum((rod((-.054, y, z), (.054, y, z), .009, 5, material=BLACK) for z, y in bolts), Shape()) + box((.110, .030, .030), material=BLACK).move(0, -.055, 0)
        s = s + sum((box((.092, .16, .010), material=METAL).move(0, .05, z) for z in (-.093, .093)), Shape())
    return shade(s, 16, .25, floor=.35, dirt=.5)


if __name__ == '__main__':
    if sys.argv[-1] == 'GearCase' or '--' not in sys.argv:
        save('Suspensions/Generic/GearCase', levels('Case', plain(gear_case(True), gear_case(False))))
    if sys.argv[-1] == 'DropFrame' or '--' not in sys.argv:
        save('Suspensions/Generic/DropFrame', levels('Frame', plain(drop_frame(True), drop_frame(False))))
    chosen = [k for k in sys.argv[sys.argv.index('--') + 1:] if k in TYPES] if '--' in sys.argv else TYPES
    for kind in chosen:
        for front in (True, False):
            a = Axle(front)
            TYPES[kind](a)
            a.write(f'Suspensions/Generic/{"Front" if front else "Rear"}/{kind}')
    # What lorries stand on from the works is as stout as the best of the others.
    for kind, build in LORRIES.items():
        for front in (True, False) if kind in chosen else ():
            a = Axle(front)
            build(a)
            # The weight of the whole lorry counts on this.
            a.text['LiveAxle']['LiveAxle.defaultMass'] = 200
            a.write(f'Suspensions/Heavy/{"Front" if front else "Rear"}/{kind}')
    if chosen is TYPES:
        for end in ('Front', 'Rear'):                    # a vehicle without visible axles
            save(f'Suspensions/Generic/{end}/None', [node('Nothing')], '[.]\nAxleRefs.massMult = 1')
