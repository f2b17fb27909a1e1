"""What stands about a show ground: stands full of people, floodlight masts, walls with banners, tents and flags, and things to drive over.

    blender -b --factory-startup -P art/props/stadium.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from props import Prop, Shape, bar, box, grid, lathe, loft, loose, plain_box, plank, rod, round_, skin, tube
from people import PAGE, PLACES, SEATS, card, dyed, flag
from shape import TAU, ball, fan, hull, levels, node, save, shade, unit
import glb

CONTENT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content')
ROWS, DEEP, RISE, WIDE = 20, 1.5, .52, 13.0      # of a stand; its rows climb as the pit's banks do


def towards(s, way):
    """Turns an open sheet so that its outside looks to one side."""
    a, b, c = (s.p[s.f[:, i]] for i in range(3))
    return s if (np.cross(b - a, c - a) @ np.asarray(way, float)).sum() > 0 else s.flip()


def sheet(points, material, metres=2.4, way=(0, 1, 0), thick=.03, crease=20):
    """A thin sheet that is seen from both sides."""
    g = towards(grid(points, material=material, crease=crease), way)
    return skin(g + g.flip().move(*(-thick * v for v in way)), metres)


def people(rows=ROWS, rise=RISE, deep=DEEP, foot=.55, seats=1.02, blocks=((-WIDE / 2 + .1, -.6), (.6, WIDE / 2 - .1)), up=.10, free=.18):
    """Some sit close together, some seats are free, and here and there one jumps up or waves a flag. Also tells who is where."""
    s, rng, seat, where = Shape(), props.rng, PAGE / SEATS, []
    for i in range(rows):
        y, z = foot + i * rise, i * deep + seats
        for x0, x1 in blocks:
            x = x0 + rng.uniform(0, .3)
            while x < x1 - seat:
                if rng.random() < up:
                    s = s + card(x, 1, y, z - .45 + rng.uniform(-.1, .1), 0, True)
                    where.append((x, 1, y, z - .45, True))
                    x += PAGE / PLACES - .1
                else:
                    count = min(int(rng.integers(1, 6)), int((x1 - x) / seat))
                    s = s + card(x, count, y + .38 + rng.uniform(-.07, .03), z + rng.uniform(-.12, .12), rng.integers(4))
                    where.append((x, count, y + .36, z, False))
                    x += count * seat
                x += seat * (rng.random() < free) * rng.uniform(.5, 2)
    return s, where


def crowd_from_far(where):
    """Who sits side by side is on one card, and nobody has a back."""
    s, seat, groups = Shape(), PAGE / SEATS, []
    for x, count, y, z, standing in where:
        last = groups[-1] if groups else None
        if last and not standing and not last[4] and last[2] == y and x - last[0] < (last[1] + .5) * seat:
            last[1] += count
        else:
            groups.append([x, count, y, z, standing])
    for x, count, y, z, standing in groups:
        s = s + card(x, count, y, z, props.rng.integers(4), standing, back=False)
    return s


def flags(where, count=9):
    """Some of those who stand wave one."""
    s, rng, up = Shape(), props.rng, [place for place in where if place[4]]
    for k in rng.permutation(len(up))[:count]:
        x, _, y, z, _ = up[k]
        s = s + flag(x + PAGE / PLACES / 2, y, z, rng.uniform(-24, 24), ('CanvasRed', 'CanvasYellow', 'CanvasBlue', 'CanvasWhite')[int(rng.integers(4))])
    return dyed(s)


def steps(seats):
    profile = []
    for i in range(ROWS):
        y, z = .55 + i * RISE, i * DEEP
        profile += [(y, z), (y, z + DEEP)]
    profile = [(-1.2, 0)] + profile
    g = grid([[(x, y, z) for y, z in profile] for x in (-WIDE / 2, WIDE / 2)], material='PropConcrete', crease=20)
    s = skin(towards(g, (0, 1, -1)), 2.4)
    for i in range(ROWS):
        y, z = .55 + i * RISE, i * DEEP
        for x in (-1, 1):
            s = s + skin(plain_box((WIDE / 2 - .8, .07, .40), (x * (WIDE / 4 + .25), y + .42, z + 1.05), material=seats[i // 5 % len(seats)]), 1.6)
        s = s + skin(plain_box((1.1, RISE / 2, .45), (0, y + RISE / 4, z + DEEP - .22), material='PropConcrete'), 2.4)
    return s


def frame_(wide=.3):
    """What closes a stand: parapets along its sides, a railing in front and behind."""
    top, back = .55 + (ROWS - 1) * RISE, ROWS * DEEP
    s = Shape()
    for x in (-1, 1):
        s = s + skin(bar([(x * WIDE / 2, .0, 0), (x * WIDE / 2, top + .1, back)], .22, 2.0, material='PropConcrete'), 2.4)
    s = s + skin(plain_box((WIDE, 2.6, .2), (0, top - .1, back), material='PropConcrete'), 2.4)
    return s


def rail(z, y):
    s = skin(rod((-WIDE / 2, y + 1.05, z), (WIDE / 2, y + 1.05, z), .03, 5, material='PropSteel')) + skin(rod((-WIDE / 2, y + .55, z), (WIDE / 2, y + .55, z), .02, 4, material='PropSteel'))
    return s + sum((skin(plain_box((.05, 1.05, .05), (x, y + .52, z), material='PropSteel')) for x in np.linspace(-WIDE / 2 + .1, WIDE / 2 - .1, 7)), Shape())


def banner(row, wide, tall, at, both=False):
    """One of the eight banners; it looks to -z."""
    x, y = wide / 2, tall / 2
    uv = [(0, (row + 1) / 8 - .004), (0, row / 8 + .004), (1, row / 8 + .004), (1, (row + 1) / 8 - .004)]
    s = Shape([(-x, -y, 0), (-x, y, 0), (x, y, 0), (x, -y, 0)], [(0, 1, 2), (0, 2, 3)], 'PropBanner', uv)
    if np.cross(s.p[1] - s.p[0], s.p[2] - s.p[0])[2] > 0:
        s.f = s.f[:, ::-1]
    return (s + (s.turn('y', 180) if both else Shape())).move(*at)


def stand(seats, roof, sponsors):
    top, back = .55 + (ROWS - 1) * RISE, ROWS * DEEP
    # Below all steps: it throws the shadow from near, too.
    slab = skin(towards(Shape([(x, y, z) for y, z in ((0, 0), (top - .1, back)) for x in (-WIDE / 2, WIDE / 2)], [(0, 2, 1), (1, 2, 3)], 'PropConcrete'), (0, 1, 0)), 2.4)
    crowd, where = people()
    near = steps(seats) + frame_() + rail(.1, .55) + crowd + flags(where) + banner(sponsors, WIDE - .4, 1.0, (0, -.05, -.03))
    front = skin(plain_box((WIDE, 1.7, .06), (0, -.3, .03), material='PropConcrete'), 2.4) + banner(sponsors, WIDE - .4, 1.0, (0, -.05, -.03))
    mid, far = slab + frame_() + front + crowd, slab + frame_() + front
    if roof:
        high = top + 6.0
        cover = sheet([[(x, y, z) for y, z in ((high + 1.6, 5.0), (high + .9, 16), (high, back + 2.5))] for x in (-WIDE / 2 - .02, WIDE / 2 + .02)], 'PropSheetBlue', 3)
        edge = skin(plain_box((WIDE + .04, .75, .10), (0, high + 1.5, 4.95), material='PropWhite'), 2) + banner(5, 7.0, .70, (0, high + 1.5, 4.88))
        posts = Shape()
        for x in (-WIDE / 2 + .1, WIDE / 2 - .1):
            posts = posts + skin(bar([(x, top - 1.5, back + .4), (x, high, back + .4)], .32, .32, (0, 0, 1), material='PropSteel'))
            posts = posts + skin(bar([(x, high - .35, back + 1.2), (x, high + 1.2, 5.3)], .16, .42, material='PropSteel')) + skin(bar([(x, top + 1.6, back + .3), (x, high + .35, 17)], .16, .22, material='PropSteel'))
        lamps = sum((plain_box((1.6, .06, .3), (x, high + 1.08, 7), material='PropLight') for x in (-3.6, 3.6)), Shape())
        near, mid, far = near + cover + edge + posts + lamps, mid + cover + edge + posts, far + cover + edge + posts
    # The evening sun stands behind the roofs. Their shadows would cut the derby pit into a dark and a bright half with straight edges.
    text = '[Model]\nMeshRenderer.CastShadows = false' if roof else None
    return Prop(near, mid, far + crowd_from_far(where), [((WIDE, 3, .3), (0, .2, .1))], reach=0, text=text)


def umbrella(x, y, z, colours):
    """Held by who sits in the sun."""
    rim = [(.62 * math.cos(a), 0, .62 * math.sin(a)) for a in np.arange(8) * TAU / 8]
    cloth = sum((towards(Shape([rim[k], rim[(k + 1) % 8], (0, .26, 0)], [(0, 1, 2)], colours[k % 2]), (0, 1, 0)) for k in range(8)), Shape())
    return skin(cloth + cloth.flip().move(0, -.01, 0) + rod((0, -.75, 0), (0, .26, 0), .012, 3, material='PropSteel')).turn('x', props.rng.uniform(-14, 14)).move(x, y, z)


def bleacher():
    """Six rows on a scaffold, for level ground."""
    rows, deep, rise, wide = 6, .82, .42, 8.3
    s = Shape()
    crowd, where = people(rows, rise, deep, .5, .53, ((-wide / 2 + .12, wide / 2 - .1),), up=.13, free=.45)
    for i in range(rows):
        y, z = .5 + i * rise, i * deep
        s = s + plank((wide, .05, deep * .96), (0, y, z + deep / 2), 'PropPaleWood') + skin(plain_box((wide, .05, .28), (0, y + .42, z + .55), material='PropRed'), 1.6)
    top, back = .5 + (rows - 1) * rise, rows * deep
    for x in np.linspace(-wide / 2, wide / 2, 5):
        s = s + skin(bar([(x, .2, 0), (x, top - .1, back - .2)], .06, .12, material='PropSteel')) + skin(rod((x, 0, back - .1), (x, top + 1.1, back - .1), .03, 5, material='PropSteel')) + skin(rod((x, 0, back * .5), (x, top * .55, back * .5), .03, 5, material='PropSteel'))
    sign = skin(plain_box((wide, .9, .04), (0, top + .65, back), material='PropWhite')) + banner(4, wide - .2, .8, (0, 0, -.04)).turn('y', 180).move(0, top + .65, back)
    s = s + sign
    sitting = [place for place in where if not place[4] and place[3] > deep]
    for k in props.rng.permutation(len(sitting))[:3]:
        x, _, y, z, _ = sitting[k]
        s = s + umbrella(x + PAGE / SEATS / 2, y + 1.32, z - .08, ('PropRed', 'PropWhite') if k % 2 else ('PropWhite', 'PropWhite'))
    s = s + flags(where, 3)
    sloped = Shape([(x, y, z) for y, z in ((.05, 0), (top - .1, back)) for x in (-wide / 2, wide / 2)], [(0, 2, 1), (1, 2, 3)], 'PropPaleWood')
    simple = skin(towards(sloped, (0, 1, 0)) + towards(sloped, (0, -1, 0))) + sign
    return Prop(s + crowd, simple + crowd, None, [((wide, 2.4, back), (0, 1.2, back / 2))], reach=0)


def wheel_of(level):
    """A steel wheel of 0.39 m radius with a tyre for soft ground: its axle is x, its outer side looks to +x."""
    n = (28, 16, 8)[level]
    if level == 2:
        return lathe([(0, -.12), (.36, -.12), (.39, -.07), (.39, .07), (.36, .12), (0, .12)], n, 'x', material='tyreDetail').solid() + lathe([(0, -.125), (.2, -.125), (.2, .125), (0, .125)], 7, 'x', material='Chromes01').solid()
    tyre = [(.225, -.10), (.26, -.125), (.34, -.13), (.375, -.10), (.385, 0), (.375, .10), (.34, .13), (.26, .125), (.225, .10)]
    s = lathe(tyre if level == 0 else tyre[::2], n, 'x', material='tyreDetail', crease=50)
    dish = [(0, .062), (.062, .062), (.075, .035), (.150, .030), (.172, .060), (.200, .045), (.212, .095), (.232, .108)]
    s = s + lathe((dish if level == 0 else dish[1::2])[::-1], n, 'x', material='Chromes01', crease=40)
    # Seen from behind there are the drum and the rim's bed around it.
    s = s + lathe([(0, -.10), (.155, -.10), (.155, -.04), (.226, -.04), (.226, -.105)], n // 2, 'x', material='PropDark', crease=40)
    if level == 0:
        # Blocks reach over the tyre's shoulders, holes let air to the drum, nuts hold the rim.
        for k, a in enumerate(np.arange(0, 360, 18)):
            side = 1 if k % 2 else -1
            s = s + plain_box((.105, .024, .060), (side * .068, .388, 0), material='tyreDetail').turn('x', a) + plain_box((.020, .055, .045), (side * .130, .350, 0), material='tyreDetail').turn('x', a)
        hole = fan([(.0345, .112 + .017 * np.cos(t), .024 * np.sin(t)) for t in np.arange(0, 2 * np.pi, np.pi / 3)], material='black1s')
        hole = hole if hole.corners()[0, 0] > 0 else hole.flip()
        s = s + sum((hole.turn('x', a) for a in np.arange(0, 360, 45)), Shape()) + sum((plain_box((.018, .014, .014), (.066, .046, 0), material='PropDark').turn('x', a) for a in np.arange(0, 360, 60)), Shape())
        s = s + lathe([(.030, .06), (.028, .085), (0, .088)], 8, 'x', material='PropDark')
    return s


PANE = 'glass2s'


def outside(model, paint, level, clear=False):
    """What can be seen of a real vehicle from outside, without its wheels. Through clear panes one sees its seats."""
    from lighter import lighter, pick, seen
    folder = os.path.join(CONTENT, 'Vehicles', str(model))
    files = [(*glb.read(folder + '.glb'), ('Body', 'Cab'))] + [(*glb.read(os.path.join(folder, f)), None) for f in sorted(os.listdir(folder)) if f.endswith('0.glb') and not f.startswith(('Exhaust', 'Cages', 'Mid', 'Top', 'BodyArmor', 'WindowTint', 'Fascia10'))]
    s, fine = Shape(), Shape()
    for doc, blob, wanted in files:
        nodes = {n['name']: n for n in doc['nodes'] if 'mesh' in n and not n['name'].startswith(('Hull', 'Box', 'Solid', 'SteeringWheel')) and (level == 0 or not n['name'].startswith('Glass'))}
        bases = {n.split('_LOD')[0] for n in nodes}
        for base in sorted(b for b in bases if not wanted or b in wanted or not level and b.startswith('Glass')):
            n = next(nodes[f'{base}{end}'] for end in ((f'_LOD{level}', '_LOD1', '') if level else ('',)) if f'{base}{end}' in nodes)
            for p in doc['meshes'][n['mesh']]['primitives']:
                kind = doc['materials'][p['material']]['name']
                # Clear covers would hide the lamps behind them.
                if kind.startswith('inter') and not clear or kind == 'glassShiny':
                    continue
                colour = paint if kind == 'Paintable' else PANE if clear and 'glass' in kind.lower() else 'ChrMirror' if clear and kind.startswith(('Chr', 'light')) and not kind.endswith('turn') else 'PropDark' if kind.startswith('inter') else 'ParkedGlass' if 'glass' in kind.lower() else 'RedGlassMain' if 'brake' in kind else 'PropWhite' if kind == 'lights Emissive' else 'PropYellow' if kind.endswith('turn') else 'Chromes01' if kind.startswith(('Chr', 'light')) else 'PlateMain' if kind == 'PlateMain' else 'PropDark' if kind == 'black1s' else 'black1s'
                piece = Shape(glb.values(doc, blob, p['attributes']['POSITION']).astype(float) + n.get('translation', (0, 0, 0)), glb.values(doc, blob, p['indices']).reshape(-1, 3), colour, crease=35)
                if model == 11 and level < 2 and base.startswith('Fascia') and kind == 'black2s':
                    # Its grille is a picture in the game: here it has bars.
                    q = piece.p[np.abs(piece.p[:, 0]) < .45]
                    (_, low, _), (wide, high, front) = q.min(0), q.max(0)
                    fine = fine + sum((plain_box((2 * wide, .010, .012), (0, y, front + .004), material='Chromes01') for y in np.linspace(low + .03, high - .03, 5)), plain_box((.012, high - low, .012), (0, (low + high) / 2, front + .004), material='Chromes01'))
                # A grille is all thin bars, and panes mirror the sky: both keep their shape.
                if level == 0 and (base.startswith('Fascia') or colour in ('ParkedGlass', PANE)):
                    fine = fine + piece
                else:
                    s = s + piece
    if level:
        return s + fine
    floor = plain_box((6, .02, 9), (0, .34, 0))
    panes, fine = pick(fine, fine.m == PANE), pick(fine, fine.m != PANE)
    return lighter(seen(s, [floor, fine]), .013, small=.07, thin=.012) + lighter(seen(fine, [floor, s]), .004) + lighter(panes, .004)


def axles(model):
    """Where a vehicle's wheels stand."""
    doc, _ = glb.read(os.path.join(CONTENT, 'Vehicles', f'{model}.glb'))
    return {n['name']: n['translation'] for n in doc['nodes'] if n.get('name') in ('WheelFL', 'WheelFR', 'WheelRL', 'WheelRR')}


def rest(model):
    """Lets it stand on its wheels, however the ground lies."""
    x, _, z = axles(model)['WheelFL']
    return f'[.]\nGroundRest.size = {2 * abs(x):g} {2 * abs(z):g}'


def parked(model, paint, fine=True):
    """A visitor's vehicle: a real one without what can't be seen from outside, on plain wheels."""
    at, forms = axles(model), []
    for level in ((0, 1, 2) if fine else (1, 2)):
        s = outside(model, paint, level, fine and level == 0)
        for x, y, z in at.values():
            s = s + wheel_of(level).turn('y', 0 if x > 0 else 180).scale(1, y / .39, y / .39).move(x, y - .025, z)      # tyres bear weight
        if level == 0:
            # Beams between the wheels, which show below the body.
            for left, right in (('WheelFL', 'WheelFR'), ('WheelRL', 'WheelRR')):
                s = s + rod(at[left], at[right], .055, 6, material='PropDark') + ball(.15, 8, 5, material='PropDark').move(*np.add(at[left], at[right]) / 2)
        forms.append(s)
    size, middle = np.ptp(forms[0].p, axis=0), (forms[0].p.max(0) + forms[0].p.min(0)) / 2
    return Prop(*(standing(f, fine and i < 2) for i, f in enumerate(forms)), boxes=[((size[0] * .92, size[1] * .6, size[2] * .97), (0, size[1] * .38, middle[2]))], reach=0, text=rest(model))


def standing(s, shaded):
    """A parked vehicle as the game draws it: what isn't painted is as dirty as the rest, and panes keep no light from the seats."""
    from lighter import pick
    s = dyed(s)
    s.m[s.m == 'PropPeople'] = 'PropWorn'
    if not shaded:
        return s
    panes = pick(s, s.m == PANE)
    s = shade(pick(s, s.m != PANE), 18, .8, ground=-.001, floor=.3, dirt=.25)
    # Bowls of lamps gather light, however deep they lie.
    bright = (s.m == 'ChrMirror').repeat(3)
    s.c[bright, 0] = np.maximum(s.c[bright, 0], .7)
    return s + panes


class Driven:
    """Where the turning wheels of a vehicle hang that drives on the spot: over its own, which are one with its body. Each place is named after what hangs there, whose radius it is told."""

    def __init__(self, model, wheel='TurningWheel', radius=.39):
        self.places = [glb.Node(wheel, position=(x, y - .02, z), rotation=(0, 0, 0, 1) if x > 0 else (0, 1, 0, 0), scale=(1.1, 1.05 * y / radius, 1.05 * y / radius)) for x, y, z in axles(model).values()]

    def save(self, name):
        save(f'Props/{name}', self.places)
        print(f'Props/{name}: 0  0.0 x 0.0 x 0.0 m')


def turning(near, middle):
    """A wheel that turns; what it covers throws its shadow."""
    return Prop(dyed(near), dyed(middle), reach=.3, ground=-1, text='[Model]\nMeshRenderer.CastShadows = false')


def mast():
    """Thirty metres high; its lamps look to -z and down."""
    s = box((2.0, .7, 2.0), (0, .1, 0), 'PropConcrete', .05) + skin(tube([(0, .2, 0), (0, 14, 0), (0, 29, 0)], [.46, .36, .24], 12, material='PropSteel'))
    for k in range(26):
        s = s + skin(plain_box((.42, .04, .04), (0, 2 + k, .46 - k * .007), material='PropSteel'))
    head, glow = Shape(), Shape()
    for y in range(4):
        head = head + skin(plain_box((6.4, .08, .08), (0, y * .95, .1), material='PropSteel'))
        for x in np.linspace(-2.8, 2.8, 6):
            head = head + box((.86, .70, .34), (x, y * .95, -.1), 'PropDark', .05)
            glow = glow + plain_box((.74, .58, .02), (x, y * .95, -.29), material='PropLight')
    for x in (-3.1, 0, 3.1):
        head = head + skin(plain_box((.1, 3.4, .1), (x, 1.4, .12), material='PropSteel'))
    tilt = lambda a: a.turn('x', 32).move(0, 27.6, -.4)
    plate = plain_box((6.4, 3.7, .3), (0, 1.4, 0), material='PropDark') + plain_box((6.0, 3.3, .02), (0, 1.4, -.2), material='PropLight')
    trunk = skin(tube([(0, 0, 0), (0, 27.6, 0)], [.46, .24], 5, material='PropSteel'))
    return Prop(s + tilt(head + glow), trunk + tilt(plate), None, [((2, 1.0, 2), (0, .1, 0)), ((.8, 28, .8), (0, 14, 0))], reach=0)


def wall(row):
    """Six metres of concrete wall with a banner on the side that looks to -z."""
    profile = [(-.42, -.3), (-.42, .10), (-.20, .34), (-.13, 1.10), (.13, 1.10), (.20, .34), (.42, .10), (.42, -.3)]
    s = skin(loft([[(x, y, z) for z, y in profile] for x in (-3.02, 3.02)], material='PropConcrete', crease=20), 2.4)
    s = s + banner(row, 5.4, .68, (0, .72, -.195)) + banner((row + 3) % 7, 5.4, .68, (0, .72, -.195)).turn('y', 180)
    return Prop(s, s, None, [((6.04, 1.4, .5), (0, .4, 0))], reach=0)


def gate():
    """The way in: two towers of containers and a beam with the name, for trucks of any size."""
    s, half = Shape(), 8.2
    for x in (-1, 1):
        for k, paint in enumerate(('PropSheetBlue', 'PropSheetRed', 'PropSheetBlue')):
            s = s + skin(plain_box((2.5, 2.56, 6.0), (x * half, 1.29 + k * 2.6, .12 * (k - 1)), material=paint), 2.2) + skin(plain_box((2.56, .12, 6.06), (x * half, 2.58 + k * 2.6, .12 * (k - 1)), material='PropDark'))
    beam = Shape()
    for z in (-1.1, 1.1):
        for y in (7.9, 9.9):
            beam = beam + skin(rod((-half - 1, y, z), (half + 1, y, z), .07, 6, material='PropSteel'))
    for k in range(12):
        x0, x1 = -half - 1 + k * (2 * half + 2) / 12, -half - 1 + (k + 1) * (2 * half + 2) / 12
        for z in (-1.1, 1.1):
            beam = beam + skin(rod((x0, 7.9 if k % 2 else 9.9, z), (x1, 9.9 if k % 2 else 7.9, z), .035, 4, material='PropSteel'))
    signs = skin(plain_box((13.2, 1.9, .2), (0, 8.95, -1.3), material='PropDark')) + banner(5, 13.0, 1.65, (0, 8.95, -1.42)) + skin(plain_box((13.2, 1.9, .2), (0, 8.95, 1.3), material='PropDark')) + banner(5, 13.0, 1.65, (0, 0, -.12)).turn('y', 180).move(0, 8.95, 1.3)
    signs = signs + sum((banner(r, 5.0, .95, (0, 0, 0)).move(x * half * 0, y, 0).turn('y', 0).move(x * half, 0, -3.2).map(lambda p, x=x: np.column_stack([(p[:, 0] - x * half) * .48 + x * half, p[:, 1], p[:, 2]])) for x, r, y in ((-1, 0, 3.9), (1, 6, 3.9))), Shape())
    lamps = sum((plain_box((.8, .12, .3), (x, 7.75, -1.1), material='PropLight') for x in (-4.5, -1.5, 1.5, 4.5)), Shape())
    return Prop(s + beam + signs + lamps, s + signs + skin(plain_box((2 * half + 2, .5, 2), (0, 7.9, 0), material='PropSteel')), None, [((2.6, 8, 6.1), (x * half, 3.9, 0)) for x in (-1, 1)], reach=0)


def draped(a, b, low, high, material, deep=.05, folds=7, n=20):
    """Cloth that hangs between two points x, z, in folds that open towards its foot."""
    a, b = np.asarray(a, float), np.asarray(b, float)
    out = unit(np.array((b[1] - a[1], a[0] - b[0])))
    t = np.linspace(0, 1, n)
    wave = np.sin(t * folds * TAU + props.rng.uniform(0, 6)) + .4 * np.sin(t * folds * 1.7 * TAU)
    rows = [[(*(a + (b - a) * t_ + out * w * deep * (.25 + .75 * k)),) for t_, w in zip(t, wave)] for k in (1, .5, 0)]
    points = [[(x, y, z) for x, z in row] for row, y in zip(rows, (low, (low + high) / 2, high))]
    g = towards(grid(points, material=material, crease=80), (-out[0], 0, -out[1]))
    return skin(g + g.flip().move(out[0] * .006, 0, out[1] * .006), 2)


def roof(half, low, high, materials, sag=.35, wide=None, fine=True):
    """A pointed roof whose cloth sags between its peak and its edges; it ends in a scalloped border."""
    s, wide, strips = Shape(), wide or half, 4
    t, n = np.linspace(0, 1, 6 if fine else 3), 5 if fine else 2
    climb = t ** (1 + sag * 2) * .82 + t * .18
    for side, (reach, off) in enumerate(((wide, half), (half, wide)) * 2):
        for k in range(strips):
            across = np.linspace(-1 + 2 * k / strips, -1 + 2 * (k + 1) / strips, n)
            rows = [[(x * reach * (1 - p), low + (high - low) * c - .05 * np.cos(x * np.pi / 2) * (1 - p) - .025 * np.cos((x * strips / 2) * TAU) * (1 - p) * p * 4, -off * (1 - p)) for x in across] for p, c in zip(t, climb)]
            cloth = towards(grid(rows, material=materials[(k + side) % 2], crease=50), (0, 1, 0))
            hem = [[(x * reach, low - .05 * np.cos(x * np.pi / 2) - d * (.22 + .15 * np.sqrt(abs(np.sin((x + 1) * strips * np.pi / 2 * 1.0)))), -off - .015 * d) for x in across] for d in (0, 1)]
            border = towards(grid(hem, material=materials[(k + side + 1) % 2], crease=50), (0, 0, -1))
            s = s + (skin(cloth + border, 2) + skin((cloth + border).flip().move(0, -.008, .008), 2)).turn('y', side * 90)
    return s


def ropes(half, low, wide=None):
    """Guy lines from the corners to pegs."""
    s, wide = Shape(), wide or half
    for x in (-1, 1):
        for z in (-1, 1):
            foot = (x * (wide + 1.15), .02, z * (half + 1.15))
            s = s + rod((x * wide, low, z * half), foot, .010, 3, material='PropWhite') + rod((foot[0], -.1, foot[2]), (foot[0] + x * .05, .16, foot[2] + z * .05), .014, 4, material='PropSteel')
    return s


def canvas(name, at, reach):
    """The night lamp of a tent that falls down when a vehicle drives into it."""
    lamp = props.night_lamp(at, reach)
    return {**lamp, 'text': f'[.]\nCanvasTent.model = Props/{name}\n\n' + lamp['text']}


def marquee(name, first, second):
    """A pointed tent over a stall, open to -z, with what it sells."""
    half, low, high = 2.6, 2.45, 4.7
    s = roof(half, low, high, (first, second)) + ropes(half, low)
    s = s + sum((skin(rod((x * (half - .05), 0, z * (half - .05)), (x * (half - .05), low, z * (half - .05)), .035, 6, material='PropSteel')) for x in (-1, 1) for z in (-1, 1)), Shape())
    s = s + skin(rod((0, high - .1, 0), (0, high + .55, 0), .025, 5, material='PropSteel')) + sheet([[(x, high + .5 - t * .26 * (1 if x else 0) - .1 * (x > 0) * 0, 0) for x in (0, .25, .5)] for t in (0, 1)], first, 2, (0, 0, -1), .004)
    w = half - .08
    walls = draped((-w, w), (w, w), 0, low, second) + draped((-w, -w * .35), (-w, w), 0, low, second) + draped((w, w), (w, -w * .1), 0, low, second)
    walls = walls + draped((-w, -w * .45), (-w, -w * .95), 0, low, first, .07, 3, 12)        # one side is drawn back
    counter = box((4.3, .98, .55), (0, .50, -half + .55), 'PropBoards', .02) + box((4.5, .06, .75), (0, 1.02, -half + .52), 'PropPaleWood', .01) + banner(int(props.rng.integers(7)), 3.4, .66, (0, .52, -half + .26))
    goods = Shape()
    for k in range(9):
        x = -1.95 + k * .48 + props.rng.uniform(-.08, .08)
        kind = props.rng.integers(4)
        if kind == 0:
            goods = goods + round_([(.05, 0), (.05, .2), (.02, .27), (.02, .32), (0, .32)], 7, material=('PropGreen', 'PropRed', 'PropDark')[k % 3]).move(x, 1.05, -half + .45)
        elif kind == 1:
            goods = goods + box((.34, .16, .26), (x, 1.13, -half + .5), 'PropBoards', .01)
        elif kind == 2:
            goods = goods + round_([(.10, 0), (.13, .16), (.12, .16), (0, .13)], 9, material='PropSteel').move(x, 1.05, -half + .5)
        else:
            goods = goods + sum((round_([(.035, 0), (.045, .11), (0, .11)], 6, material='PropWhite').move(x + a, 1.05, -half + .42 + b) for a, b in ((0, 0), (.1, .02), (.05, .1))), Shape())
    shelf = sum((box((3.9, .04, .34), (0, y, half - .35), 'PropPaleWood') for y in (.9, 1.5)), Shape()) + sum((box((.26, .3, .22), (-1.7 + .38 * k, y + .17, half - .35), ('PropRed', 'PropYellow', 'PropBlue', 'PropWhite', 'PropBoards')[int(props.rng.integers(5))], .01) for k in range(10) for y in (.9, 1.5) if props.rng.random() < .8), Shape())
    menu = box((.72, 1.25, .06), (0, 0, 0), 'PropDark', .01).turn('x', -10).move(-half - .25, .62, -half - .5) + sum((plain_box((.5 - .1 * (k % 3), .05, .01), (-.04 * (k % 3), .42 - .14 * k, -.036), material='PropWhite') for k in range(6)), Shape()).turn('x', -10).move(-half - .25, .62, -half - .5)
    whole = s + walls + counter + goods + shelf + menu
    simple = roof(half, low, high, (first, second), fine=False) + skin(plain_box((.05, low, 2 * w), (w, low / 2, 0), material=second)) + skin(plain_box((.05, low, 2 * w), (-w, low / 2, 0), material=second)) + skin(plain_box((2 * w, low, .05), (0, low / 2, w), material=second)) + skin(plain_box((4.3, 1.0, .6), (0, .5, -half + .55), material='PropBoards')) + skin(plain_box((3.9, .5, .3), (0, 1.2, half - .4), material=first))
    plain = [(-half, low, -half), (half, low, -half), (half, low, half), (-half, low, half), (0, high, 0)]
    far = skin(Shape(plain, [(0, 4, 1), (2, 4, 3)], first).solid() + Shape(plain, [(1, 4, 2), (3, 4, 0)], second).solid(), 2) + skin(plain_box((2 * half, low - .9, 2 * half), (0, low - (low - .9) / 2, .02), material=second), 2)
    # The roof is solid too: it keeps the camera behind a truck from looking through the canvas.
    return Prop(dyed(whole), dyed(simple), dyed(far), [((2 * half, 2.4, 2 * half), (0, 1.2, 0)), ((1.2 * half, 1.5, 1.2 * half), (0, 3.15, 0))], reach=1.6, **canvas(name, (0, 2.2, -half - .15), 13))


def pit(name, first, second):
    """Shade for a truck and its crew: a long roof on legs, a wall with a banner behind, tools beside it."""
    half, wide, low, high = 2.4, 3.9, 2.75, 4.3
    s = roof(half, low, high, (first, second), .25, wide) + ropes(half, low, wide)
    s = s + sum((skin(rod((x * (wide - .06), 0, z * (half - .06)), (x * (wide - .06), low, z * (half - .06)), .04, 6, material='PropSteel')) for x in (-1, 1) for z in (-1, 1)), Shape())
    back = draped((-wide + .1, half - .08), (wide - .1, half - .08), .1, low, second, .035, 9, 26) + banner(int(props.rng.integers(7)), 5.6, 1.0, (0, 1.9, half - .2))
    bench = box((2.2, .06, .7), (-2.3, .92, half - .65), 'PropPaleWood', .01) + sum((box((.07, .9, .07), (-2.3 + x, .45, half - .65 + z), 'PropSteel') for x in (-1, 1) for z in (-.28, .28)), Shape())
    chest = box((.95, .9, .5), (2.5, .55, half - .6), 'PropRed', .02) + sum((box((.86, .015, .01), (2.5, .30 + .14 * k, half - .86), 'PropSteel') for k in range(5)), Shape())
    things = sum((box((.3, .18, .2), (-3.0 + .42 * k, 1.04, half - .65), ('PropRed', 'PropSteel', 'PropYellow', 'PropDark')[k % 4], .01) for k in range(4)), Shape())
    cans = sum((box((.34, .46, .17), (1.2 + .24 * k, .24, half - .5), ('PropRed', 'PropGreen')[k % 2], .03).turn('y', props.rng.uniform(-8, 8) * 0) for k in range(3)), Shape())
    spare = sum((lathe([(.2, 0), (.38, .02), (.41, .08), (.41, .2), (.38, .26), (.2, .28), (.2, 0)], 16, 'y', material='TyreTread', crease=40).move(-3.35, k * .27, -half + .6) for k in range(3)), Shape())
    cones = sum((plain_box((.38, .03, .38), (x, .015, z), material='PropDark') + lathe([(.14, .03), (.026, .68), (0, .69)], 8, 'y', material='CanvasRed').move(x, 0, z) + lathe([(.112, .24), (.075, .42)], 8, 'y', material='PropWhite').move(x, 0, z) for x, z in ((3.9, -5.6), (-3.9, -5.7))), Shape())
    whole = s + back + bench + chest + things + cans + spare + cones
    simple = roof(half, low, high, (first, second), .25, wide, False) + skin(plain_box((2 * wide - .2, low, .04), (0, low / 2, half - .1), material=second)) + banner(2, 5.6, 1.0, (0, 1.9, half - .2)) + sum((skin(plain_box((.07, low, .07), (x * wide, low / 2, -half), material='PropSteel')) for x in (-1, 1)), Shape()) + skin(plain_box((.95, .9, .5), (2.5, .55, half - .6), material='PropRed'))
    return Prop(dyed(whole), dyed(simple), None, [((7.6, 2.6, .3), (0, 1.3, half - .1)), *(((.15, 2.6, .15), (x * (wide - .06), 1.3, -half)) for x in (-1, 1)), ((2 * wide - .4, .8, 2 * half - .4), (0, 3.2, 0))], reach=1.6, **canvas(name, (0, 2.5, -half), 14))


def headlamps():
    """Stands at a parked vehicle's nose, whose lamps burn by night."""
    s = sum((plain_box((.16, .12, .02), (x, .9, .02), material='Chromes01') for x in (-.62, .62)), Shape())
    lamp = props.night_lamp((0, 0, 0), 26, 14)
    sides = {'Left': -.72, 'Right': .72}
    return Prop(dyed(s), None, None, reach=0, children=[glb.Node(side, position=(x, .98, -.02), children=lamp['children']) for side, x in sides.items()],
                text='\n\n'.join(lamp['text'].replace('[Lamp]', f'[{side}/Lamp]') for side in sides))


class Sidelights:
    """Lamps alone, at their own height, for the nose of whatever waits with its lights on: they glare by night, but don't light the ground."""

    def save(self, name):
        lamp = props.night_lamp((0, 0, 0), .5, 14)
        sides = {'Left': -.69, 'Right': .69}
        save(f'Props/{name}', [glb.Node(side, position=(x, 0, 0), children=lamp['children']) for side, x in sides.items()], '\n\n'.join(lamp['text'].replace('[Lamp]', f'[{side}/Lamp]') for side in sides))
        print(f'Props/{name}: 0  1.4 x 0.0 x 0.0 m')


class Lamps:
    """A parked vehicle's own lamps, to be set where it stands: they lean with it, and burn by night."""

    def __init__(self, model):
        self.model = model

    def save(self, name):
        doc, _ = glb.read(os.path.join(CONTENT, 'Vehicles', f'{self.model}.glb'))
        at = {n['name'][9:]: np.add(n['translation'], (0, 0, .06)) for n in doc['nodes'] if n.get('name') in ('HeadlightLeft', 'HeadlightRight')}
        lamp = props.night_lamp((0, 0, 0), 26, 14)
        save(f'Props/{name}', [glb.Node(side, position=tuple(map(float, place)), children=lamp['children']) for side, place in at.items()],
             '\n\n'.join([rest(self.model), *(lamp['text'].replace('[Lamp]', f'[{side}/Lamp]') for side in at)]))
        print(f'Props/{name}: 0  1.4 x 0.0 x 0.0 m')


def parasol(first, second):
    """A table to stand at, in the shade of eight panels of cloth."""
    s = skin(rod((0, 0, 0), (0, 2.75, 0), .022, 6, material='PropSteel')) + round_([(.30, 0), (.30, .05), (.04, .09), (0, .09)], 12, material='PropDark') + round_([(.40, 1.05), (.40, 1.08), (0, 1.08)], 14, material='PropPaleWood')
    for k in range(8):
        a, b = (k * TAU / 8, (k + 1) * TAU / 8)
        rows = [[(r * math.cos(t) * (1 - .04 * math.sin((t - a) / (b - a) * math.pi) * (r > 1)), y - .05 * math.sin((t - a) / (b - a) * math.pi) * r, r * math.sin(t)) for t in np.linspace(a, b, 4)] for r, y in ((1.55, 2.06), (1.5, 2.26), (.75, 2.56), (0, 2.72))]
        cloth = towards(grid(rows, material=(first, second)[k % 2], crease=40), (0, 1, 0))
        s = s + skin(cloth + cloth.flip().move(0, -.008, 0), 2)
    s = s + sum((round_([(.03, 0), (.042, .11), (0, .11)], 6, material='PropWhite').move(x, 1.08, z) for x, z in ((.2, .1), (-.12, .22), (-.1, -.2))), Shape())
    simple = skin(rod((0, 0, 0), (0, 2.6, 0), .03, 3, material='PropSteel')) + skin(plain_box((.7, .05, .7), (0, 1.06, 0), material='PropPaleWood'))
    for k in range(8):
        a, b = (k * TAU / 8, (k + 1) * TAU / 8)
        cloth = towards(Shape([(1.55 * math.cos(a), 2.08, 1.55 * math.sin(a)), (1.55 * math.cos(b), 2.08, 1.55 * math.sin(b)), (0, 2.72, 0)], [(0, 1, 2)], (first, second)[k % 2]), (0, 1, 0))
        simple = simple + cloth + cloth.flip().move(0, -.01, 0)
    return Prop(dyed(s), dyed(simple), None, [((.5, 1.1, .5), (0, .55, 0))], reach=1)


def railing():
    """Two and a half metres of steel barrier on flat feet, as crowds lean on."""
    corners = [(-1.2, .18, 0), (-1.2, 1.02, 0), (-1.12, 1.1, 0), (1.12, 1.1, 0), (1.2, 1.02, 0), (1.2, .18, 0), (-1.2, .18, 0)]
    s = sum((skin(rod(a, b, .021, 6, material='PropSteel')) for a, b in zip(corners, corners[1:])), Shape())
    s = s + sum((skin(rod((x, .18, 0), (x, 1.1, 0), .008, 3, material='PropSteel')) for x in np.linspace(-1.05, 1.05, 15)), Shape())
    s = s + sum((skin(plain_box((.06, .02, .62), (x, .02, 0), material='PropSteel')) + skin(rod((x, .02, 0), (x, .2, 0), .02, 4, material='PropSteel')) for x in (-.95, .95)), Shape())
    mid = skin(plain_box((2.4, .05, .04), (0, 1.08, 0), material='PropSteel')) + skin(plain_box((2.4, .05, .04), (0, .2, 0), material='PropSteel')) + sum((skin(plain_box((.05, 1.1, .04), (x, .55, 0), material='PropSteel')) for x in (-1.2, -.4, .4, 1.2)), Shape())
    return Prop(dyed(s), dyed(mid), None, [((2.4, 1.1, .1), (0, .55, 0))], reach=0)


def feather(row):
    """A tall flag that the wind bends a little, with a sponsor's name on both sides."""
    y = np.linspace(.9, 4.6, 9)
    width = .78 * np.sqrt(np.clip((4.7 - y) / 1.2, 0, 1)) * (1 - .1 * (y < 1.1))
    lean = .05 * (y / 4) ** 2
    s = Shape()
    for side in (-1, 1):
        points = [[(.04 + lean[i] + t * width[i], y[i] - .1 * t, .10 * math.sin(t * 3 + y[i]) * t + .003 * side) for t in (0, .5, 1)] for i in range(9)]
        # The name runs upwards; half a banner holds it once.
        cloth = towards(grid(points, material='PropBanner', crease=60), (0, 0, side))
        across, up = (cloth.p[:, 0] - .04) / .80, (cloth.p[:, 1] - .9) / 3.7
        cloth.uv = np.column_stack([.02 + .46 * up, (row + .04 + .92 * (across if side < 0 else 1 - across)) / 8])
        s = s + cloth
    s = s + dyed(tube(np.column_stack([lean, y, 0 * y]), .022, 5, material='PropWhite').paint(sky=1) + rod((0, 0, 0), (0, .92, 0), .03, 5, material='PropSteel'))
    return Prop(s, s, None, [((.1, 3, .1), (0, 1.5, 0))], reach=0)


def timing():
    """From here the strips are watched: two floors over a stair, windows to -z."""
    s = Shape()
    for x in (-2.6, 2.6):
        for z in (-1.7, 1.7):
            s = s + skin(plain_box((.2, 8.6, .2), (x, 4.3, z), material='PropSteel'))
    for y in (2.9, 5.9):
        s = s + box((5.8, .25, 4.0), (0, y, 0), 'PropSteel', .02) + box((5.6, .95, 3.8), (0, y + .6, 0), 'PropWhite', .02, metres=2.4) + box((5.5, 1.25, 3.7), (0, y + 1.7, 0), 'PropPane') + box((5.8, .30, 4.0), (0, y + 2.5, 0), 'PropRed', .02)
        s = s + sum((skin(plain_box((.08, 1.3, .08), (x, y + 1.7, -1.87), material='PropWhite')) for x in np.linspace(-2.7, 2.7, 5)), Shape())
    s = s + box((6.4, .16, 4.8), (0, 8.75, 0), 'PropWhite', .03) + banner(7, 5.6, .7, (0, 3.45, -1.93)) + banner(3, 5.6, .7, (0, 6.45, -1.93))
    for k in range(11):
        s = s + skin(plain_box((.9, .05, .3), (3.4, .25 + k * .27, -1.5 + k * .28), material='PropSteel'))
    s = s + skin(rod((-2, 8.8, .8), (-2, 13, .8), .04, 5, material='PropSteel'))
    # Sponsors on the sides, too: from the mile the tower is seen end on.
    ends = sum((banner(row, 3.7, .7, (0, y, -2.93)).turn('y', a) for a in (90, 270) for row, y in ((5, 3.45), (3, 6.45))), Shape())
    floors = sum((skin(plain_box(size, (0, y + up, 0), material=m)) for y in (2.9, 5.9) for size, up, m in (((5.7, 1.25, 3.9), .5, 'PropWhite'), ((5.6, 1.3, 3.8), 1.7, 'PropPane'), ((5.8, .4, 4), 2.5, 'PropRed'))), Shape())
    mid = floors + ends + banner(7, 5.6, .7, (0, 3.45, -1.98)) + banner(3, 5.6, .7, (0, 6.45, -1.98)) + sum((skin(plain_box((.2, 3, .2), (x, 1.5, z), material='PropSteel')) for x in (-2.6, 2.6) for z in (-1.7, 1.7)), Shape())
    return Prop(s + ends, mid, None, [((5.6, 9, 3.8), (0, 4.5, 0))], reach=0)


def scores():
    """A dark board for the best times; the game writes on its side that looks to -z."""
    s = box((5.2, 4.2, .18), (0, 3.6, .04), 'PropDark', .03) + banner(7, 5.2, .55, (0, 5.95, -.07)) + skin(plain_box((5.3, .62, .16), (0, 5.95, .02), material='PropDark'))
    for x in (-2.1, 2.1):
        s = s + skin(rod((x, 0, .2), (x, 5.6, .2), .08, 8, material='PropSteel')) + skin(rod((x, .1, 1.7), (x, 3.6, .24), .04, 6, material='PropSteel')) + box((.5, .16, .5), (x, .08, .2), 'PropConcrete', .02)
    return Prop(s, s, None, [((5.2, 4.6, .3), (0, 3.7, .04)), ((.3, 3, .3), (-2.1, 1.5, .2)), ((.3, 3, .3), (2.1, 1.5, .2))], reach=0, children=[glb.Node('Face', position=(0, 3.3, -.1)), glb.Node('Title', position=(0, 5.35, -.1))],
                text='[Face]\nWorldText.Height = 0.24\nWorldText.MinSize = 0\nWorldText.MaxDistance = 45\n\n[Title]\nWorldText.Height = 0.17\nWorldText.MinSize = 0\nWorldText.MaxDistance = 45\n\n[.]\nLeaderboardLister.myText = Face\nLeaderboardLister.title = Title')


# ---- things to drive over ----------------------------------------------------------------------

def deck(profile, wide, colour='PropYellow'):
    """Planks on a steel frame along a profile of (z, y), and its convex pieces."""
    s, solids = Shape(), []
    for (z0, y0), (z1, y1) in zip(profile, profile[1:]):
        long = math.hypot(z1 - z0, y1 - y0)
        n = max(1, round(long / .34))
        angle = -math.degrees(math.atan2(y1 - y0, z1 - z0))
        for k in range(n):
            t = (k + .5) / n
            s = s + plank((wide, .07, long / n * .93), (0, 0, 0), 'PropPaleWood').turn('x', angle).move(0, y0 + (y1 - y0) * t - .035, z0 + (z1 - z0) * t)
        for x in (-1, 1):
            s = s + skin(bar([(x * (wide / 2 + .06), y0 - .03, z0), (x * (wide / 2 + .06), y1 - .03, z1)], .12, .20, material=colour))
        corners = [(x * (wide / 2 + .1), y, z) for x in (-1, 1) for z, y in ((z0, -.5), (z0, y0), (z1, y1), (z1, -.5))]
        solids.append(Shape(corners))
    top = max(profile, key=lambda p: p[1])
    for x in (-1, 1):
        for z, y in profile:
            if y > .3:
                s = s + skin(plain_box((.10, y + .3, .10), (x * wide / 2, (y - .3) / 2 - .05, z), material='PropSteel'))
        side = [(x * (wide / 2), -.3, profile[0][0])] + [(x * (wide / 2), y - .08, z) for z, y in profile] + [(x * (wide / 2), -.3, profile[-1][0])]
        s = s + skin(towards(props.fan(side, material='PropDark'), (x, 0, 0)))
    return Prop(s, s, None, hulls=solids, reach=0)


def jump():
    """A striped ramp over a track and its edges: who is fast flies from its lip over the table to the slope behind it. A banner high above tells of it from afar; its posts stand where nobody slides to."""
    wide, rise, posts_at = 18.4, [(-10, 0), (-6.5, .42), (-3.2, 1.12), (0, 1.95)], 11.2
    ramp = deck(rise + [(5, 1.75), (16, 0)], wide, 'PropRed')
    s = ramp.forms[0]
    # Paint on the planks: broad bands up to the lip, and an edge where the table ends.
    for (z0, y0), (z1, y1) in [*zip(rise, rise[1:]), ((4.2, 1.78), (5, 1.75))]:
        long, angle, n = math.hypot(z1 - z0, y1 - y0), -math.degrees(math.atan2(y1 - y0, z1 - z0)), max(1, round((z1 - z0) / 1.2))
        for k in range(n):
            t = (k + .5) / n
            for i in range(10):
                colour = 'PropWhite' if (i + k + round(z0)) % 2 else 'PropRed'
                s = s + skin(plain_box((wide / 10, .012, long / n), (0, 0, 0), material=colour)).turn('x', angle).move((i - 4.5) * wide / 10, y0 + (y1 - y0) * t + .008, z0 + (z1 - z0) * t)
    posts = []
    for x in (-1, 1):
        at = x * posts_at
        for k in range(8):
            s = s + skin(rod((at, 1.1 * k - .3, 0), (at, 1.1 * k + .8, 0), .16, 8, material='PropWhite' if k % 2 else 'PropRed'))
        posts.append(((.34, 8.6, .34), (at, 4.2, 0)))
    s = s + skin(plain_box((2 * posts_at + .4, 1.3, .12), (0, 7.9, .08), material='PropRed')) + sum((banner(row, 7.2, 1.1, (x, 7.9, 0)) for row, x in ((4, -7.3), (5, 0), (6, 7.3))), Shape())
    s = s + dyed(sum((flag((k - 5) * 2.1, 7.5, .1, 0, ('CanvasRed', 'CanvasYellow', 'CanvasBlue', 'CanvasWhite')[k % 4]) for k in range(11)), Shape()))
    return Prop(s, s, None, posts, hulls=ramp.hulls, reach=0)


def log():
    """A trunk across the way, half sunk; chains of them make a bed of logs."""
    s = props.pole((-2.6, .02, 0), (2.6, .02, 0), .24, 9)
    a = np.linspace(0, TAU, 9)[:-1]
    return Prop(s, s, None, hulls=[Shape([(x, .02 + .24 * math.cos(t), .24 * math.sin(t)) for x in (-2.6, 2.6) for t in a])], reach=0)


def launcher():
    """A steel plate that throws up whatever rolls onto it."""
    s = round_([(0, .0), (2.0, .0), (2.0, .05), (1.8, .12), (0, .12)], 28, material='PropSteel') + round_([(1.75, .125), (1.45, .125)], 28, material='PropYellow') + round_([(.9, .128), (0, .128)], 28, material='PropRed')
    s = s + sum((box((.22, .5, .22), (math.cos(a) * 2.1, .2, math.sin(a) * 2.1), 'PropDark', .03) for a in np.arange(4) * TAU / 4 + .4), Shape())
    text = '[.]\nlayer = Ignore Raycast\nBoxCollider.Size = 2.4 1.2 2.4\nBoxCollider.Centre = 0 0.8 0\nBoxCollider.IsTrigger = true\nRigidbodyThrower.speed = 100'
    return Prop(s, s, None, [((3.6, .2, 3.6), (0, .02, 0))], reach=0, text=text)


def fireworks():
    """A crate of rockets. Their fuse burns while it still stands like a wall; then it goes up with whoever comes near."""
    s = sum((props.plank((1.5, .2, .04), (0, .12 + .22 * k, z)) + props.plank((.04, .2, 1.5), (x, .12 + .22 * k, 0)) for k in range(4) for x, z in ((-.74, -.74), (.74, .74))), Shape())
    s = s + box((1.42, .03, 1.42), (0, .7, 0), 'PropDark')
    for k, (x, z) in enumerate((x, z) for x in (-.45, 0, .45) for z in (-.45, 0, .45)):
        s = s + round_([(.14, .7), (.14, 1.25), (.15, 1.25), (0, 1.5)], 8, material=('PropRed', 'PropYellow', 'PropBlue')[k % 3]).move(x, 0, z)
    text = '[.]\nBoxCollider.Size = 1.9 1.5 1.9\nBoxCollider.Centre = 0 0.75 0\nTriggerEnabler.timeToEnable = 25\nRigidbodyThrower.speed = 8\nRigidbodyThrower.bursts = true'
    return Prop(s, s, None, reach=0, text=text)


THINGS = {
    'StandBlue': lambda: stand(('PropBlue', 'PropDark'), False, 0), 'StandRed': lambda: stand(('PropRed', 'PropDark'), False, 2), 'StandRoof': lambda: stand(('PropBlue', 'PropRed'), True, 3),
    'LightMast': mast,
    'ShowWall0': lambda: wall(1), 'ShowWall1': lambda: wall(4), 'ShowWall2': lambda: wall(6), 'ShowWall3': lambda: wall(0), 'ShowGate': gate,
    'StallRed': lambda: marquee('StallRed', 'CanvasRed', 'CanvasWhite'), 'StallYellow': lambda: marquee('StallYellow', 'CanvasYellow', 'CanvasWhite'), 'FeatherRed': lambda: feather(0), 'FeatherYellow': lambda: feather(2),
    'PitRed': lambda: pit('PitRed', 'CanvasRed', 'CanvasWhite'), 'PitBlue': lambda: pit('PitBlue', 'CanvasBlue', 'CanvasWhite'), 'SteelBarrier': railing, 'ParasolRed': lambda: parasol('CanvasRed', 'CanvasWhite'), 'ParasolBlue': lambda: parasol('CanvasBlue', 'CanvasYellow'),
    'Headlamps': headlamps, 'Sidelights': Sidelights, 'LampsTruck': lambda: Lamps(5), 'LampsWagon': lambda: Lamps(7), 'LampsPickup': lambda: Lamps(11), 'Bleacher': bleacher, 'ParkedTruck': lambda: parked(5, 'ParkedGreen'), 'ParkedWagon': lambda: parked(7, 'ParkedBlue'), 'ParkedPickup': lambda: parked(11, 'ParkedWhite'), 'ParkedOther': lambda: parked(11, 'ParkedRed', False), 'TimingTower': timing, 'ScoreBoard': scores,
    'Kicker': lambda: deck([(-3.4, 0), (3.4, 1.1)], 4.8), 'TableTop': lambda: deck([(-8.5, 0), (-2.5, 1.25), (2.5, 1.25), (9, 0)], 4.8), 'WideTop': lambda: deck([(-9, 0), (-2.5, 1.1), (2.5, 1.1), (10, 0)], 13.4), 'ShowJump': jump, 'SteepBox': lambda: deck([(-5.5, 0), (-1.6, 1.7), (1.6, 1.7), (5.5, 0)], 4.4, 'PropRed'),
    'TurningWheel': lambda: turning(wheel_of(0), wheel_of(1)), 'ParkedTruckWheels': lambda: Driven(5), 'ParkedWagonWheels': lambda: Driven(7), 'ParkedPickupWheels': lambda: Driven(11), 'RacePickupWheels': lambda: Driven(16),
    'ShowLog': log, 'Launcher': launcher, 'FireworkCrate': fireworks,
}

if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS
    for name in chosen:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
