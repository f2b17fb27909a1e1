"""What drives, lies and sells at a show: trucks in the colours of those who pay for them, cars that many wheels have crushed, and a van that sells food.

    blender -b --factory-startup -P art/props/show.py -- [NAME ...]
"""
import math
import os
import sys
import cairo
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from props import Prop, Shape, TAU, bar, box, lathe, plain_box, rod, round_
from stadium import Driven, axles, outside, parked, rest, sheet, turning, wheel_of
from people import dyed
from lighter import lighter, seen

OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content', 'Props')
PAGE = 1024                # pixels of the liveries' picture
# Who wears what: the first row of the sides' picture, how tall it is, and the rows of half a roof below it.
LIVERIES = {'ShowTruck': (0, 256, 128), 'RacePickup': (384, 256, 128), 'FoodVan': (768, 256, 0)}


def liveries():
    """Sides from tail to nose, then half of what is seen from above, from the middle outwards."""
    from foliage import write
    page = cairo.ImageSurface(cairo.FORMAT_ARGB32, PAGE, PAGE)
    c = cairo.Context(page)
    rng = np.random.default_rng(4)

    def area(y, high, colour):
        c.reset_clip()
        c.rectangle(0, y, PAGE, high)
        c.clip()
        c.set_source_rgb(*colour)
        c.paint()

    def words(text, x, y, size, ink, edge=None, slant=True, wide=1.0, lean=0.0):
        c.save()
        c.translate(x, y)
        c.transform(cairo.Matrix(wide, -lean, 0, 1, 0, 0))
        c.select_font_face('DejaVu Sans', cairo.FONT_SLANT_OBLIQUE if slant else cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD)
        c.set_font_size(size)
        e = c.text_extents(text)
        c.move_to(-e.width / 2 - e.x_bearing, size * .36)
        c.text_path(text)
        if edge:
            c.set_source_rgb(*edge)
            c.set_line_width(size * .17)
            c.set_line_join(cairo.LINE_JOIN_ROUND)
            c.stroke_preserve()
        c.set_source_rgb(*ink)
        c.fill()
        c.restore()

    def flames(y, high, colour, reach, count, seed):
        """Tongues that lick back from the nose."""
        r = np.random.default_rng(seed)
        c.set_source_rgb(*colour)
        c.move_to(PAGE, y - 20)
        for k in range(count):
            a, b = y + high * k / count, y + high * (k + 1) / count
            tip, bend = PAGE * (1 - reach * r.uniform(.6, 1)), r.uniform(-.25, .05) * high
            root = PAGE * (1 - reach * .22)
            c.curve_to(PAGE * (1 - reach * .35), a, (tip + root) / 2, a + bend * .4, tip, (a + b) / 2 + bend)
            c.curve_to((tip + root) / 2, b + bend * .5, root - 40, b - 2, root, b)
        c.line_to(PAGE, y + high + 20)
        c.close_path()
        c.fill()

    y, side, roof = LIVERIES['ShowTruck']
    area(y, side, (.05, .30, .13))
    flames(y, side, (.90, .80, .08), .84, 5, 3)
    flames(y + 8, side - 16, (.93, .42, .04), .66, 5, 5)
    flames(y + 16, side - 32, (.72, .05, .03), .42, 4, 8)
    words('BOG KING', 178, y + 136, 50, (.97, .96, .90), (.03, .04, .03), lean=.06)
    words('MUDHOOK', 560, y + 196, 30, (.97, .96, .90), (.03, .04, .03))
    words('7', 560, y + 146, 66, (.97, .96, .90), (.03, .04, .03))
    area(y + side, roof, (.05, .30, .13))
    flames(y + side, roof * 1.1, (.90, .80, .08), .80, 3, 9)
    flames(y + side - 6, roof, (.93, .42, .04), .55, 3, 12)

    y, side, roof = LIVERIES['RacePickup']
    area(y, side, (.86, .86, .82))
    for k, colour in enumerate(((.08, .20, .45), (.93, .66, .08), (.80, .10, .05))):
        c.set_source_rgb(*colour)
        x = 700 - 74 * k
        c.move_to(x, y - 5)
        c.line_to(x + 60, y - 5)
        c.line_to(x - 150, y + side + 5)
        c.line_to(x - 210 - (400 if k == 2 else 0), y + side + 5)
        c.line_to(x - 210 - (400 if k == 2 else 0), y + side - 70)
        c.line_to(x - 150, y + side - 70)
        c.close_path()
        c.fill()
    c.set_source_rgb(.96, .96, .93)
    c.arc(530, y + 154, 42, 0, TAU)
    c.fill_preserve()
    c.set_source_rgb(.05, .05, .05)
    c.set_line_width(5)
    c.stroke()
    words('98', 530, y + 153, 56, (.05, .05, .05))
    words('ANVIL TYRES', 150, y + 128, 34, (.07, .07, .08))
    words('KETTLE OIL', 640, y + 214, 28, (.98, .96, .92))
    words('DEEP RUT', 890, y + 132, 30, (.80, .10, .05))
    area(y + side, roof, (.86, .86, .82))
    c.set_source_rgb(.80, .10, .05)
    c.rectangle(0, y + side, PAGE, 34)
    c.fill()
    c.set_source_rgb(.08, .20, .45)
    c.rectangle(0, y + side + 42, PAGE, 12)
    c.fill()

    y, side, _ = LIVERIES['FoodVan']
    area(y, side, (.90, .84, .66))
    c.set_source_rgb(.10, .36, .36)
    c.rectangle(0, y + 150, PAGE, 110)
    c.fill()
    c.set_source_rgb(.93, .66, .08)
    c.rectangle(0, y + 142, PAGE, 8)
    c.fill()
    words('GRIDDLE & GRIT', 512, y + 200, 74, (.97, .92, .78), (.05, .16, .16))
    words('HOT FOOD  ·  COFFEE  ·  CHIPS', 512, y + 34, 42, (.10, .36, .36), slant=False)

    c.reset_clip()
    picture = np.frombuffer(page.get_data(), np.uint8).reshape(PAGE, PAGE, 4)[..., [2, 1, 0, 3]] / 255
    # Wheels have thrown mud at the trucks' lower halves.
    for name in ('ShowTruck', 'RacePickup'):
        y, side, _ = LIVERIES[name]
        for _ in range(1400):
            at = 1 - abs(rng.normal(0, .20))
            if at < .1:
                continue
            size, x, py = rng.exponential(1.1) + .7, rng.choice((.2, .8)) * PAGE + rng.normal(0, 130), y + side * at
            i, j = np.ogrid[max(y, int(py - 12)):min(y + side, int(py + 13)), max(0, int(x - 18)):min(PAGE, int(x + 19))]
            spot = np.hypot(i - py, (j - x) / rng.uniform(1, 1.8)) < size
            if not spot.any():
                continue
            picture[i[0, 0]:i[-1, 0] + 1, j[0, 0]:j[0, -1] + 1, :3][spot] = np.array((.36, .22, .13)) * rng.uniform(.8, 1.1)
    write(f'{OUT}/liveries.webp', picture, 80)


def painted(s, name, turned=False):
    """Lays a livery over all panels: sides from the side, the rest from above."""
    y, side, roof = LIVERIES[name]
    some = s.m == 'PropLivery'
    q = s.p[s.f[some]]
    low, high = q.min((0, 1)), q.max((0, 1))
    corner = s.f.reshape(-1)
    t = s.copy()
    t.n = s.corners()
    t.p, t.uv, t.c, t.f = s.p[corner], s.uv[corner], s.c[corner], np.arange(len(corner)).reshape(-1, 3)
    n = np.cross(q[:, 1] - q[:, 0], q[:, 2] - q[:, 0])
    above = np.abs(n[:, 1]) > .75 * np.linalg.norm(n, axis=1)
    along = (q[..., 2] - low[2]) / (high[2] - low[2])
    # Words read from the left on both sides.
    left = q[:, :, 0].mean(1) < 0
    if turned:
        along = np.where(left[:, None], 1 - along, along)
    v = np.where(above[:, None] & (roof > 0), y + side + 3 + np.abs(q[..., 0]) / max(high[0], -low[0]) * (roof - 6), y + 3 + (high[1] - q[..., 1]) / (high[1] - low[1]) * (side - 6))
    t.uv[some.repeat(3)] = np.stack([along * .99 + .005, v / PAGE], -1).reshape(-1, 2)
    return t


def great_wheel(radius, wide, rim, level, colour='PropYellow'):
    """A tyre as tall as a man, with arrows of rubber, on a painted rim: its axle is x, its outer side looks to +x."""
    n, half = (24, 14, 9)[level], wide / 2
    tyre = [(rim, -half * .72), (rim * 1.12, -half * .90), (radius * .72, -half * 1.0), (radius * .90, -half * .88), (radius * .945, -half * .60), (radius * .955, 0)]
    tyre = tyre + [(r, -a) for r, a in tyre[-2::-1]]
    s = lathe(tyre if level < 2 else tyre[::2], n, 'x', material='TyreTread', crease=50)
    dish = [(0, .02), (rim * .30, .02), (rim * .36, -.05), (rim * .78, -.10), (rim * .90, half * .5), (rim * 1.04, half * .76)]
    s = s + lathe(dish[::-1], n, 'x', material=colour, crease=35)
    s = s + lathe([(0, -half * .2), (rim, -half * .2), (rim * 1.02, -half * .74)], n // 2, 'x', material='PropDark', crease=35)
    if level:
        return s
    pitches = 16
    for k in range(pitches):
        for side in (-1, 1):
            lug = bar([(side * half * .06, radius * .965, -.03), (side * half * .95, radius * .90, .11)], radius * .105, radius * .085, (0, 1, 0), material='tyreDetail')
            s = s + lug.turn('x', (k + .25 * side) * 360 / pitches)
    if level == 0:
        for a in np.arange(0, 360, 45):
            hole = fan_x(rim * .57, rim * .13).turn('x', a)
            s = s + hole + plain_box((.03, .03, .03), (.03, rim * .22, 0), material='Chromes01').turn('x', a + 20)
        s = s + lathe([(rim * .14, .02), (rim * .12, .12), (0, .13)], 10, 'x', material='PropRed')
    return s


def fan_x(at, size):
    """A dark hole in a rim that looks to +x."""
    from shape import fan
    s = fan([(-.055, at + size * math.cos(t), size * 1.2 * math.sin(t)) for t in np.arange(0, TAU, TAU / 7)], material='black1s')
    return s if s.corners()[0, 0] > 0 else s.flip()


def on_great_wheels(s, level, colour='PropYellow'):
    """Sets a body on wheels from a tractor, with all that holds them."""
    for x, y, z in axles(25).values():
        s = s + great_wheel(y, .80, .36, level, colour).turn('y', 0 if x > 0 else 180).turn('x', 7 * z).move(x, y - .03, z)
        # Half an axle: as stout as a lorry's, or it can't be seen from the start line. A link holds it under the frame.
        near = [(.36, 0), (.33, .13), (.19, .34), (.16, .40), (.15, abs(x) - .52), (.25, abs(x) - .44), (.25, abs(x) - .10)]
        s = s + lathe(near if level < 2 else near[::2], (10, 8, 5)[level], 'x', material=colour).turn('y', 0 if x > 0 else 180).move(0, y, z)
        if level < 2:
            s = s + rod((x * .42, y - .04, z), (x * .30, y + .26, z * .25), .075, (8, 5)[level], material='PropSteel')
            # Spring and damper stand between axle and frame.
            s = s + rod((x * .36, y + .12, z), (x * .26, y + .78, z * .94), .085, (8, 5)[level], material='PropRed')
    return s


def show_truck():
    """The crowd's darling: a pickup's cab high above its wheels."""
    forms = []
    for level in (0, 1, 2):
        s = on_great_wheels(lighter(outside(25, 'PropLivery', level), (.012, .036, .066)[level]), level)
        forms.append(dyed(painted(s, 'ShowTruck', True)))
    return Prop(*forms, boxes=[((3.4, 1.6, 5.0), (0, .9, 0)), ((1.9, 1.2, 4.6), (0, 2.1, 0))], reach=.8, text=rest(25))


def show_wagon():
    """Who challenges him: a wagon's body high above the same wheels, with a number on its doors. Levels choose its paint."""
    up, forms = .92, []
    for level in (0, 1, 2):
        s = lighter(outside(7, 'ParkedWhite', level), (.028, .060, .090)[level]).move(0, up, 0)
        door = np.abs(s.p[(np.abs(s.p[:, 2]) < 1) & (np.abs(s.p[:, 1] - up - .82) < .23), 0]).max(initial=.9)
        s = s + plain_box((1.62, .10, 4.0), (0, up + .42, 0), material='PropDark')
        for side in (-1, 1):
            if level < 2:
                s = s + bar([(side * .42, up + .28, -2.0), (side * .42, up + .28, 2.0)], .10, .16, material='PropSteel') + number(side * (door + .012), up + .86, -.1)
        forms.append(dyed(on_great_wheels(s, level, 'PropRed')))
    return Prop(*forms, boxes=[((3.4, 1.6, 5.0), (0, .9, 0)), ((1.9, 1.3, 4.6), (0, 2.2, 0))], reach=.8, text=rest(25))


def number(x, y, z, size=.27):
    """A white disc with a racer's number, cut out of his livery, that looks to the side on which it is."""
    first, t = LIVERIES['RacePickup'][0], np.arange(0, TAU, TAU / 16)
    points = [(0, 0), *zip(np.cos(t), np.sin(t))]
    s = Shape([(x, y + size * b, z + size * a) for a, b in points], [(0, k + 1, (k + 1) % 16 + 1) for k in range(16)], 'PropLivery',
              [((530 + 44 * a * np.sign(x)) / PAGE, (first + 154 - 44 * b) / PAGE) for a, b in points])
    return s if s.corners()[0, 0] * x > 0 else s.flip()


def race_pickup():
    """One of those who race here, in its sponsors' colours."""
    at, forms = axles(16), []
    for level in (0, 1, 2):
        s = lighter(outside(16, 'PropLivery', level), (.008, .03, .05)[level])
        for x, y, z in at.values():
            s = s + wheel_of(level).turn('y', 0 if x > 0 else 180).scale(1.12, y / .39, y / .39).move(x, y - .02, z)
        forms.append(dyed(painted(s, 'RacePickup', True)))
    return Prop(*forms, boxes=[((2.2, 1.3, 5.6), (0, .8, 0))], reach=.8, text=rest(16))


# ---- crushed -----------------------------------------------------------------------------------

def finer(s, longest, rounds=3):
    """The same surface with more triangles: edges longer than `longest` get a point in their middle, on both sides."""
    for _ in range(rounds):
        q = s.p[s.f]
        long = np.stack([np.linalg.norm(q[:, i] - q[:, (i + 1) % 3], axis=1) > longest for i in range(3)], 1)
        if not long.any():
            break
        faces, material, crease, n = [], [], [], len(s.p)
        points, uvs, colours, normals = [s.p], [s.uv], [s.c], [s.n]
        for i, (a, b, c) in enumerate(s.f):
            new = []
            for k, (u, v) in enumerate(((a, b), (b, c), (c, a))):
                if long[i, k]:
                    for some, own in ((points, s.p), (uvs, s.uv), (colours, s.c), (normals, s.n)):
                        some.append((own[[u]] + own[[v]]) / 2)
                    new.append(n)
                    n += 1
                else:
                    new.append(None)
            ab, bc, ca = new
            count = sum(v is not None for v in new)
            if count == 0:
                made = [(a, b, c)]
            elif count == 3:
                made = [(a, ab, ca), (ab, b, bc), (ca, bc, c), (ab, bc, ca)]
            else:
                # Turned so that the first edge is cut, and the last one isn't.
                while ab is None or ca is not None:
                    a, b, c, ab, bc, ca = b, c, a, bc, ca, ab
                made = [(a, ab, c), (ab, b, c)] if bc is None else [(a, ab, c), (ab, b, bc), (ab, bc, c)]
            faces += made
            material += [s.m[i]] * len(made)
            crease += [s.k[i]] * len(made)
        t = s.copy()
        t.p, t.uv, t.c, t.n = (np.concatenate(v) for v in (points, uvs, colours, normals))
        t.f, t.m, t.k = np.array(faces), np.array(material, object), np.array(crease)
        s = t
    return s


def crushed(model, paint, seed, level):
    """Rolled over until the roof lies on the doors: the floor rests on the ground, bonnet and boot have folded, tyres have burst."""
    r = np.random.default_rng(seed)
    at = axles(model)
    sill, belt = .34, .95
    s = outside(model, paint, level + 1).copy()
    # Panes are gone: what is left of a window is a dark gap.
    s.m[s.m == 'ParkedGlass'] = 'PropDark'
    s.n[:] = np.nan
    s = finer(s, (.16, .6)[level], 5)
    # Sheet folds along straight lines: through which point, which way, how deep and how wide.
    folds = [(r.uniform(-.7, .7), z + r.uniform(-.2, .2), r.uniform(-.7, .7) + (math.pi / 2 if k % 4 == 3 else 0), deep, r.uniform(.12, .18))
             for k, (z, deep) in enumerate(zip(np.linspace(-1.85, 1.85, 7), (.13, -.06, .10, .12, .09, -.07, .14)))]
    tilt = r.choice((-1, 1)) * .08

    def press(p):
        x, y, z = p.T
        body, cabin = np.clip((y - sill) / (belt - sill), 0, 1), np.maximum(y - belt, 0)
        # Wheels rolled along both sides of the middle, not quite straight.
        rolled = np.clip((.34 - np.abs(np.abs(x - .07 * z * np.sign(tilt)) - .46)) / .13, 0, 1)
        sunk = sum(deep * np.clip(1 - np.abs((z - z0) * math.cos(a) + (x - x0) * math.sin(a)) / wide, 0, 1) for x0, z0, a, deep, wide in folds)
        top = .08 + body * .50 + cabin * (.20 + tilt * x) - body ** 2 * (.07 * rolled + sunk * (1 - .4 * np.clip(np.abs(x), 0, 1)))
        # Doors and wings have buckled along a line half-way up, in one place more than in the next.
        buckled = 1 - np.abs(2 * np.clip(body + .12 * np.sin(2.3 * z + seed), 0, 1) - 1)
        wider = 1 + .17 * buckled * (.65 + .35 * np.sin(4.1 * z + seed * 2)) + .06 * np.clip(cabin / .5, 0, 1) - .10 * sunk
        return np.column_stack([x * wider, np.where(y < sill, .01 + np.maximum(y, 0) * .07 / sill, top), z - .5 * sunk * body * np.clip(np.abs(z) - 1.2, 0, 1) * np.sign(z)])

    s = s.map(press)
    s.n[:] = np.nan
    # Sheet that has folded is flat between its creases.
    s.k[:] = math.cos(math.radians(11))
    s = lighter(seen(s, [plain_box((6, .01, 9), (0, -.01, 0))]), (.031, .09)[level], small=.12, thin=.025)
    scratched = s.m == paint
    if scratched.any():
        painted_, rest = s.copy(), s.copy()
        painted_.f, painted_.m, painted_.k = s.f[scratched], s.m[scratched], s.k[scratched]
        rest.f, rest.m, rest.k = s.f[~scratched], s.m[~scratched], s.k[~scratched]
        s = rest + props.skin(painted_, 1.7)
    for x, y, z in at.values():
        # Rims stand on burst tyres, and lean out.
        size = .84 * y / .39
        s = s + wheel_of(min(2, level + 1)).turn('y', 0 if x > 0 else 180).scale(.9, size, size).turn('z', r.uniform(6, 16) * np.sign(x)).turn('y', r.uniform(-14, 14)).move(x, y * .70, z).map(lambda p: np.column_stack([p[:, 0], np.maximum(p[:, 1], 0), p[:, 2]]))
    return s


# Height of crushed cars for wheels, along z: they give way, so that a truck rolls over them without leaping.
BACKS = ((-3.4, -.12), (-2.3, .27), (-1.2, .46), (1.2, .46), (2.3, .27), (3.4, -.12))


OLD = ((12, 'WreckYellow'), (4, 'WreckTeal'))


def wrecks():
    """Two cars side by side, with glass and torn sheet around them."""
    forms, r = [Shape(), Shape()], np.random.default_rng(3)
    for k, (model, paint) in enumerate(OLD):
        for level in (0, 1):
            forms[level] = forms[level] + crushed(model, paint, 30 + k, level).turn('y', (-3, 4)[k]).move((k - .5) * 2.15, 0, .25 * k)
    shards = Shape()
    for _ in range(70):
        side = r.choice((-1, 1))
        x, z, size = side * r.uniform(2.1, 3.1), r.uniform(-2.6, 2.8), r.uniform(.03, .09)
        if r.random() < .3:
            x, z = r.uniform(-2, 2), r.choice((-1, 1)) * r.uniform(2.4, 3.2)
        shards = shards + plain_box((size, .006, size * r.uniform(.5, 1.4)), material='PropSteel' if r.random() < .75 else 'Chromes01').turn('y', r.uniform(0, 90)).move(x, .012, z)
    forms[0] = forms[0] + shards
    return Prop(*(dyed(f) for f in forms), None, hulls=[Shape([(x, y, z) for x in (-2.25, 2.25) for z, y in BACKS])], reach=.8)


def old_cars():
    """The same two before a monster truck has rolled over them."""
    forms, boxes = [Shape(), Shape()], []
    for k, (model, paint) in enumerate(OLD):
        whole = parked(model, paint, False)
        for level, s in enumerate(whole.forms):
            forms[level] = forms[level] + props.skin(s, 1.7).turn('y', (-3, 4)[k]).move((k - .5) * 2.15, 0, .25 * k)
        (size, (_, y, z)), = whole.boxes
        boxes.append((size, ((k - .5) * 2.15, y, z + .25 * k)))
    return Prop(*forms, boxes=boxes, reach=0, text='[.]\nOldCars.model = Props/CrushedCars')


# ---- food --------------------------------------------------------------------------------------

def food_van():
    """A trailer that sells hot food through a hatch on the side that looks to -z; it gets its power from a humming box behind."""
    long, low, high, deep = 4.8, .45, 2.95, 2.1
    first, tall, _ = LIVERIES['FoodVan']
    x0, x1, y0, y1 = -1.75, 1.75, 1.56, 2.36

    def panel(a, b, c, d):
        """A part of the painted side, a to b along x, c to d in height."""
        uv = [((x + long / 2) / long, (first + 2 + (high - y) / (high - low) * (tall - 4)) / PAGE) for x, y in ((a, c), (a, d), (b, d), (b, c))]
        s = Shape([(a, c, 0), (a, d, 0), (b, d, 0), (b, c, 0)], [(0, 1, 2), (0, 2, 3)], 'PropLivery', uv)
        return s if s.corners()[0, 2] < 0 else s.flip()

    front = panel(-long / 2, long / 2, low, y0) + panel(-long / 2, x0, y0, y1) + panel(x1, long / 2, y0, y1) + panel(-long / 2, long / 2, y1, high)
    back = panel(-long / 2, long / 2, low, high).turn('y', 180).move(0, 0, deep / 2)
    s = front.move(0, 0, -deep / 2) + back + sum((plain_box((.03, high - low, deep), (x, (high + low) / 2, 0), material='CanvasWhite') for x in (-long / 2 + .015, long / 2 - .015)), Shape())
    s = s + box((long + .06, .10, deep + .08), (0, high + .04, 0), 'PropWhite', .03) + box((long, .12, deep - .05), (0, low - .05, 0), 'PropDark')
    # Inside: a lit kitchen.
    inside = plain_box((long - .1, high - low - .1, .02), (0, (high + low) / 2, .15), material='PropSteel') + plain_box((long - .1, .03, 1.2), (0, y0 - .05, -.45), material='PropSteel') + plain_box((x1 - x0 - .4, .03, .10), (0, y1 + .02, -.5), material='PropLight')
    for k in range(11):
        x = -1.6 + .31 * k + props.rng.uniform(-.05, .05)
        inside = inside + plain_box((.2, props.rng.uniform(.10, .26), .16), (x, y0 + .33, .05), material=('PropRed', 'PropYellow', 'PropWhite', 'PropGreen')[int(props.rng.integers(4))])
    inside = inside + plain_box((3.4, .02, .22), (0, y0 + .19, .04), material='PropPaleWood')
    inside = inside + sum((round_([(.10, 0), (.12, .18), (.11, .18), (0, .15)], 9, material='PropDark').move(x, y0 - .03, -.35) for x in (-1.2, -.85, .9)), Shape())
    # The hatch stands up as a roof, the shelf below it holds cups and bottles.
    flap = sum((sheet([[(x0 + (x1 - x0) * (k + a) / 7, 0, -t * 1.25) for t in (0, 1)] for a in (0, 1)], ('CanvasRed', 'CanvasWhite')[k % 2], 2) for k in range(7)), Shape()).turn('x', 10).move(0, y1 + .06, -deep / 2)
    flap = flap + sum((rod((x, y0 + .2, -deep / 2), (x, y1 + .24, -deep / 2 - 1.1), .012, 4, material='PropSteel') for x in (x0 + .05, x1 - .05)), Shape())
    shelf = box((x1 - x0 + .1, .04, .38), (0, y0 - .04, -deep / 2 - .18), 'PropPaleWood', .01)
    goods = Shape()
    for k in range(9):
        x, kind = -1.5 + .37 * k + props.rng.uniform(-.06, .06), int(props.rng.integers(3))
        goods = goods + (round_([(.035, 0), (.035, .13), (.012, .19), (0, .19)], 7, material=('PropRed', 'PropYellow')[k % 2]) if kind == 0 else round_([(.032, 0), (.044, .12), (0, .11)], 7, material='PropWhite') if kind == 1 else plain_box((.18, .06, .12), (0, .03, 0), material='PropPaleWood')).move(x, y0 - .02, -deep / 2 - .20)
    board = (box((.62, .95, .03), (0, .50, 0), 'PropDark', .01) + sum((plain_box((.42 - .09 * (k % 3), .035, .01), (-.03 * (k % 3), .82 - .12 * k, -.02), material='PropWhite') for k in range(6)), Shape())).turn('x', -12).turn('y', 14).move(2.2, 0, -deep / 2 - .9)
    under = Shape()
    for x in (-.1, .72):
        for side in (-1, 1):
            under = under + wheel_of(1).turn('y', 90 if side < 0 else -90).scale(.80).move(x, .31, side * (deep / 2 - .10))
    under = under + bar([(-long / 2 - 1.2, .42, 0), (-long / 2 + .3, .42, 0)], .10, .10, material='PropSteel') + rod((-long / 2 - .9, 0, 0), (-long / 2 - .9, .9, 0), .03, 6, material='PropSteel') + sum((rod((x, 0, z), (x, low, z), .025, 5, material='PropSteel') for x in (-2.2, 2.2) for z in (-.9, .9)), Shape())
    gas = sum((round_([(.15, 0), (.155, .5), (.08, .62), (.05, .70), (0, .70)], 10, material=m).move(-long / 2 - .30, .45, z) for m, z in (('PropRed', -.25), ('PropRed', .12))), Shape())
    power = box((.8, .55, .5), (1.9, .36, deep / 2 + 1.5), 'PropYellow', .03) + box((.86, .06, .56), (1.9, .06, deep / 2 + 1.5), 'PropDark')
    cable = props.tube([(1.7, .30, deep / 2 + 1.25), (1.5, .02, deep / 2 + 1.0), (.6, .02, deep / 2 + .9), (.2, .02, deep / 2 + .4), (.3, .5, deep / 2 + .02)], .018, 5, material='PropDark')
    near = s + inside + flap + shelf + goods + board + under + gas + power + cable
    simple = s + plain_box((x1 - x0, y1 - y0, .02), (0, (y0 + y1) / 2, -.2), material='PropSteel') + flap + shelf + plain_box((1.6, .6, deep - .2), (.3, .3, 0), material='PropDark')
    return Prop(dyed(near), dyed(simple), None, [((long, 2.6, deep), (0, 1.6, 0))], reach=1.2, **props.night_lamp((0, 2.2, -deep / 2 - .5), 13))


def show_wheel(colour):
    """One of those great wheels, to be turned."""
    return turning(*(great_wheel(GREAT, .80, .36, level, colour) for level in (0, 1)))


GREAT = axles(25)['WheelFL'][1]     # its radius
THINGS = {
    'ShowTruck': show_truck, 'ShowWagon': show_wagon, 'RacePickup': race_pickup, 'CrushedCars': wrecks, 'OldCars': old_cars, 'FoodVan': food_van,
    'TurningYellowWheel': lambda: show_wheel('PropYellow'), 'TurningRedWheel': lambda: show_wheel('PropRed'),
    'ShowTruckWheels': lambda: Driven(25, 'TurningYellowWheel', GREAT), 'ShowWagonWheels': lambda: Driven(25, 'TurningRedWheel', GREAT),
}

if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else ['liveries', *THINGS]
    for name in chosen:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        if name == 'liveries':
            liveries()
        else:
            THINGS[name]().save(name)
