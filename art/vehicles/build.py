"""Makes the vehicles: body, glass, places and colliders in one file, each bolt-on part in its own.

    blender -b --factory-startup -P art/vehicles/build.py -- [ids, other bodies as 11_2] [--quick]

`--quick` leaves out the baked light; `--stock` leaves out the parts of families.py, `--bought` writes only these beside what is there, `--only Top5,Beds1` only these parts. See art/README.md, "Vehicles".
"""
import math
import os
import sys
import numpy as np

sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)), os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', 'forge')]
import cabs  # noqa: E402
import dimensions  # noqa: E402
import engines  # noqa: E402
import families  # noqa: E402
import fleet  # noqa: E402,F401
import glb  # noqa: E402
import kit  # noqa: E402
import shape  # noqa: E402
from cars import Car  # noqa: E402
from lighter import lighter, pick, seen  # noqa: E402
from panels import Detail  # noqa: E402
from shape import Shape, node  # noqa: E402
from dimensions import SPECS  # noqa: E402

CONTENT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'content')
HOLDERS = ('FrontAttachments', 'RearAttachments', 'TopAttachments', 'MidAttachments', 'Fascia', 'Headlights', 'Hoods', 'Tailgates', 'Taillights',
           'FenderFlares', 'Beds', 'BodyArmor', 'Cages', 'WindowTint', 'Exhaust', 'Horns')

CLEAR = ('ChrMirror', 'glass1s', 'glassDarkTr', 'GlassDarkReflectiveOnly', 'glassShiny', 'lights Emissive', 'pure red brake', 'reverseLL', 'lightSetB turn', 'RedGlassMain', 'OrangeGlassMain')

# Each material is a draw of its own: what looks nearly alike is one.
ALIKE = {'blackSemigloss': 'black1s', 'undercarriage': 'black2s', 'medGrey': 'RoughMetal', 'lightgrey 1s': 'PlateMain', 'RedGlassMain': 'glassShiny', 'OrangeGlassMain': 'glassShiny'}


def atlas(number, s):
    """Lays painted faces into one picture: left, right and top view above one another, front and rear beside them."""
    b = dimensions.BODIES[number if isinstance(number, int) else number[0]]
    long, wide, high = b['nose'] - b['tail'] + .9, 2 * b['half'] + .5, b['roof'] + .35
    unit = 1 / max(long + wide, 2 * high + wide, 4.5)
    p = s.p[s.f]
    n = np.cross(p[:, 1] - p[:, 0], p[:, 2] - p[:, 0])
    # A flank that leans stays with the flank.
    n = np.abs(n) * (1.25, 1, 1.1) * np.sign(n)
    k = np.abs(n).argmax(1)
    x, y, z = p[..., 0] + wide / 2, p[..., 1], p[..., 2] - b['tail'] + .45
    right = n[:, 0] > 0
    front = n[:, 2] > 0
    u = np.where((k == 2)[:, None], long + np.where(front[:, None], wide - x, x), np.where((k == 0)[:, None] & ~right[:, None], long - z, z))
    v = np.select([(k == 0) & ~right, (k == 0) & right, k == 1, (k == 2) & front], [high, 2 * high, 2 * high + wide, high], 2 * high)[:, None] - np.where((k == 1)[:, None], x, y)
    uv = np.stack([u * unit, v * unit], -1).clip(0, 1)
    out = s.copy()
    corner = s.f.reshape(-1)
    out.p, out.c, out.n = s.p[corner], s.c[corner], s.n[corner]
    out.uv, out.f = uv.reshape(-1, 2), np.arange(len(corner)).reshape(-1, 3)
    return out


def thin(shapes, body):
    """Takes from the plainer forms what doesn't show where they are drawn: a pixel is 2 cm wide there, and 7 cm from far."""
    if not Detail.level:
        return shapes
    return [lighter(seen(s, () if s is body else (body,)), by(0, .018, .05), by(0, .06, .14), by(0, .016, .04), by(1, .975, .8), by(1, .5, .3)) for s in shapes]


def finish(number, shapes, quick=False, others=()):
    """Bakes light and dirt into shapes that stand together, the body first, and lays out their paint."""
    shapes = [s.copy() for s in shapes]
    for s in shapes:
        s.m = np.array([ALIKE.get(m, m) for m in s.m], object)
    if quick:
        return [atlas(number, s) if len(s.f) else s for s in thin(shapes, next(iter(others), shapes[0]))]
    shaded = shape.shade([*shapes, *others], by(28, 18, 12), .55, ground=0.0, floor=.12, count=len(shapes))
    shaded = thin(shaded, next(iter(others), shaded[0]))
    low, high = dimensions.BODIES[number]['sill'], dimensions.BODIES[number]['belt']
    out = []
    for s in shaded:
        if len(s.f):
            # Lamps and glass make or let through their own light.
            bright = np.array([m in CLEAR for m in s.m])
            s.c[s.f[bright].reshape(-1), 0] = 1
            inner = s.f[np.array([m.startswith('inter') for m in s.m])].reshape(-1)
            s.c[inner, 0] = .4 + .6 * s.c[inner, 0]
            s = s.paint(dirt=lambda p, s=s: np.clip(.95 - (p[:, 1] - low * .7) / (high - low * .7) * .75 + (1 - s.c[:, 0]) * .35, .05, 1))
            s = atlas(number, s)
        out.append(s)
    return out


def by(*values):
    return values[Detail.level]


def hulls(number):
    """Plain bodies for collisions: engine bay to tail below the windows, the cabin, and what hangs below high sills."""
    b, s = dimensions.BODIES[number], SPECS[number]
    low = max(b['sill'], s.tyre[0] * .9)
    stations = [(b['nose'], max(low, s.tyre[0]), b['hood'][0] - .03), (b['cowl'], b['sill'], b['hood'][1]), (b['back'][1], b['sill'], b['belt']),
                (b['tail'], max(low, s.rear_tyre[0]), b['bed'][2] if b['bed'] else b['belt'])]

    def tub(ends):
        rows = []
        for z, y0, y1 in ends:
            ys = np.array((y0, (y0 + y1) / 2, y1))
            x = dimensions.side(number, ys, z)
            rows.append([(x[0], ys[0], z), (x[1], ys[1], z), (x[2] - .04, ys[2], z), (-x[2] + .04, ys[2], z), (-x[1], ys[1], z), (-x[0], ys[0], z)])
        return shape.loft(rows)
    out = [shape.hull('Front', tub(stations[:2])), shape.hull('Middle', tub(stations[1:3]))]
    if b['tail'] < b['back'][1] - .1:
        out.append(shape.hull('Rear', tub(stations[2:])))
    if b['belly']:
        out.append(shape.hull('Belly', shape.loft([[(w, b['sill'], z), (w, y + .2, z), (w - .14, y, z), (-w + .14, y, z), (-w, y + .2, z), (-w, b['sill'], z)] for z, w, y in b['belly']])))
    foot, head = (float(dimensions.side(number, y, 0)) - .04 for y in (b['belt'], b['roof']))
    rows = [[(sx * w, y, z) for sx in (-1, 1) for z in ends][i] for w, y, ends in ((foot, b['belt'], (b['back'][1], b['cowl'])), (head, b['roof'], (b['back'][0], b['screen'])))
            for i in (0, 1, 3, 2)]
    return out + [shape.hull('Cabin', shape.loft([rows[:4], rows[4:]]))]


def solids(part, gap=.25):
    """A convex body for each piece of a part that stands by itself: one around all four fender flares would carry the vehicle like a sled."""
    groups = []
    for face in part.p[part.f]:
        low, high = face.min(0) - gap / 2, face.max(0) + gap / 2
        near = [g for g in groups if (g[0] <= high).all() and (g[1] >= low).all()]
        groups = [g for g in groups if not any(g is n for n in near)]
        groups.append((np.min([low, *(g[0] for g in near)], 0), np.max([high, *(g[1] for g in near)], 0), [face, *(f for g in near for f in g[2])]))
    # The outermost points in directions spread evenly over a sphere.
    n = np.arange(20)
    y, turn = 1 - (2 * n + 1) / len(n), n * math.pi * (3 - math.sqrt(5))
    ways = np.column_stack((np.sqrt(1 - y * y) * np.cos(turn), y, np.sqrt(1 - y * y) * np.sin(turn)))
    out = []
    for i, (_, _, faces) in enumerate(groups):
        points = np.concatenate(faces)
        points = np.unique(points[(points @ ways.T).argmax(0)], axis=0)
        out.append(shape.hull(f'Part{i}', Shape(points, np.array([(0, k, k + 1) for k in range(1, len(points) - 1)]))))
    return out


def turned(x=0.0, y=0.0):
    """A pose that looks along its z, first tipped about x, then turned about y, in degrees."""
    a, b = math.radians(x) / 2, math.radians(y) / 2
    return (math.sin(a) * math.cos(b), math.cos(a) * math.sin(b), -math.sin(a) * math.sin(b), math.cos(a) * math.cos(b))


def instruments(number, at):
    """The needles and shining marks of the dashboard, and the text that joins them to what they show."""
    s = SPECS[number]
    top = math.ceil(s.red / 1000 + .3) * 1000
    fast = max(60, math.ceil(s.red * 2 * math.pi / 60 / s.final / min(abs(g) for g in s.gears[1:]) * s.tyre[0] * 2.237 / 20) * 20)
    # In the gauges' own units: lowest and highest value, and how far they go below zero.
    spans = {'Tach': (0, top, 0), 'Speedo': (0, fast, 0), 'WaterTemp': (100, 260, 0), 'WaterTempM': (40, 130, 0), 'Oil': (0, 80, 0), 'OilM': (0, 6, 0), 'Volts': (8, 16, 0),
             'Boost25': (0, 25, 15), 'Boost50': (0, 50, 15), 'BoostM': (0, 2, 1)}
    children, text = [], ['[Gauges]', *(f'GaugesManager.{n} = Gauges/{n}' for n in kit.GAUGES)]
    for name, (x, y, r, count) in kit.GAUGES.items():
        low, high, below = spans[name]
        zero = kit.SWEEP - below / (high + below) * 2 * kit.SWEEP
        hand = node('Needle', kit.needle(r), position=(0, 0, -.006))
        below_ = [hand, node('Needle_LOD1')]
        text += ['', f'[Gauges/{name}]', f'Gauge.Needle = Gauges/{name}/Needle', f'Gauge.negMaxAngle = {kit.SWEEP}', f'Gauge.zeroAngle = {zero:.1f}', f'Gauge.maxAngle = {-kit.SWEEP}',
                 f'Gauge.negMaxValue = {below}', f'Gauge.minValue = {low}', f'Gauge.maxValue = {high}', f'Gauge.NeedleRenderer = Gauges/{name}/Needle', f'Gauge.GaugeRenderer = Gauges/{name}']
        if name == 'Tach':
            light = kit.outward(shape.lathe([(0, -.004), (.006, -.003)], 8, 'z', material='lightgrey 1s'), (0, 0, 9))
            below_ += [node('ShiftLight', light, position=(0, -r * .55, 0)), node('ShiftLight_LOD1')]
            text.append(f'Gauge.ShiftLightRenderer = Gauges/{name}/ShiftLight')
        children += [node(name, kit.marks(r, count), below_, position=(x, y, 0)), node(f'{name}_LOD1')]
    return node('Gauges', None, children, position=at), '\n'.join(text)


PANES = ('glass1s', 'glassDarkTr', 'glassShiny')


def outer(part, beside=(), kept=PANES):
    """Without what its own sheet hides, as one buys many parts for a vehicle, or what lies beside it. What lies behind glass stays."""
    if Detail.level or not len(part.f):
        return part
    clear = np.array([m in kept for m in part.m])
    return seen(pick(part, ~clear), beside) + pick(part, clear)


def lit(number, body, parts, quick, whole=True):
    """Finishes a body and its parts by name, or these alone. Spare parts don't stand together with those they replace: each is lit alone at the body."""
    import stock
    spare = [n for n in parts if n.split('.')[0] in stock.SPARES.get(number if isinstance(number, int) else number[0], ()) or n.endswith('.Gear') or not whole]
    worn = {**body, **{n: outer(part) for n, part in parts.items() if n not in spare}} if whole else {}
    done = dict(zip(worn, finish(number, worn.values(), quick))) if worn else {}
    for n in spare:
        if n.split('.')[0] in cabs.KINDS:
            # It stands where the body's own cabin does, and whoever sits in it sees its lining.
            done[n] = finish(number, [outer(parts[n], [body['Body']], (*PANES, 'interior', 'interr'))], quick, [body['Body']])[0]
        else:
            done[n] = finish(number, [outer(parts[n])], quick, body.values())[0]
    return done


def same(a, b):
    return a.p.shape == b.p.shape and a.f.shape == b.f.shape and np.abs(a.p - b.p).max(initial=0) < 1e-4 and (a.m == b.m).all()


def pieces_of(part, names):
    """The names of what belongs to a part but shows by itself, such as luggage."""
    return [n for n in names if n.startswith(part + '.')]


def carried(part, children, mount):
    """The objects below a part for its luggage and its spare wheel, and the text that says what they are."""
    text = []
    if mount:
        place, tilt = mount
        children.append(node('Spare', position=place, rotation=turned(tilt)))
        instead = any(c.name == 'Toolbox' for c in children)
        text += [f'[{part}/Spare]', f'SpareTireLocation.IncompatibleObj = {part}/Toolbox' if instead else 'SpareTireLocation = true', '']
    if any(c.name == 'Gear' for c in children):
        text += [f'[{part}/Gear]', 'RackGear = true', 'active = false']
    return '\n'.join(text)


def save_parts(number, folder, own, pieces, lods):
    """Writes a file for each part, and the list of all parts beside them."""
    import stock
    mounts = stock.spares(number)
    for name in own:
        part = [node(name, pieces[name])] + [node(f'{name}_LOD{i}', lod[name]) for i, lod in enumerate(lods, 1) if name in lod]
        if not name.startswith('WindowTint'):
            part[0].children += solids(cabs.upper(number, pieces[name]) if name in cabs.KINDS else pieces[name])
        joints = families.joints(number, name)
        loose = []
        for p in pieces_of(name, pieces):
            own_ = p.split('.')[1]
            # What moves forward is seen from a joint that looks back.
            at = joints.get(own_)
            placed = (lambda s: s) if at is None else (lambda s, at=at: s.move(*-np.asarray(at)).turn('y', 180))  # noqa: E731
            loose += [node(own_ + end, placed(s[p])) for end, s in (('', pieces), ('_LOD1', lods[0]), ('_LOD2', lods[1]))]
            if own_ in ('Hoops', 'Wheel'):
                loose[-3].children = solids(pieces[p])
            if at is not None:
                loose[-3].position, loose[-3].rotation, loose[-3].children = tuple(at), (0, 1, 0, 0), solids(placed(pieces[p]))
        text = carried(name, loose, mounts.get(name))
        part[0].children += loose
        places, more = families.beside(number, name)
        hinges, marks = families.hinges(number, name, pieces[name])
        part[0].children += [node(n, position=at) for n, at in (places | hinges).items()]
        text = '\n'.join(t for t in (text, more, marks) if t)
        shape.save(f'{folder}/{name}', part, text)
    if own and isinstance(number, int):
        bodies = [key for key in dimensions.BODIES if key == number or not isinstance(key, int) and key[0] == number]
        for name, text in (('parts', stock.catalogue(number)), *([('bodies', '\n\n'.join(map(families.measures, bodies)) + '\n')] if len(bodies) > 1 else ())):
            with open(os.path.join(CONTENT, folder, f'{name}.txt'), 'w') as f:
                f.write(text)


def make(number, quick=False, bought=False, only=(), own_only=False):
    """Writes a vehicle and its parts. Another body of it, (model, variant), brings only those parts that don't look the same."""
    import stock
    import vehicles
    b, s = dimensions.BODIES[number], SPECS[number]
    model, variant = (number, 0) if isinstance(number, int) else number
    near, lods, pieces, whole = None, [], {}, not (bought or only)
    for level in (0, 1, 2):
        Detail.level = level
        made = vehicles.BUILDERS[model](*[number][:variant])
        made.parts.update(stock.parts(number) | stock.loads(number))
        if not whole:
            made.parts = {n: part for n, part in made.parts.items() if n.split('.')[0] in (only or families.KITS[model])}
        elif own_only:
            made.parts = {n: part for n, part in made.parts.items() if n.split('.')[0] not in families.KITS[model]}
        # Only a body that is offered other cabins comes apart.
        body, cab = cabs.parted(made) if number in cabs.OFFERED else (made.body, None)
        shell = {'Body': body} | ({'Cab': cab} if cab else {})
        if level == 0:
            own = [n for n in made.parts if '.' not in n]
            if variant:
                common = {}
                for key in (model, *([(model, families.LIKE[number])] if number in families.LIKE else ())):
                    common |= {**vehicles.BUILDERS[model](*[key][:key != model]).parts, **stock.parts(key), **stock.loads(key)}
                own = [n for n in own if not all(p in common and same(made.parts[p], common[p]) for p in [n, *pieces_of(n, made.parts)])]
            near, pieces = made, lit(number, {**shell, **made.glass}, made.parts, quick, whole)
            worn = [n for n in made.parts if n.split('.')[0] not in stock.SPARES.get(model, ()) and not n.endswith('.Gear')]
            # Room for what is bought.
            if whole:
                pieces['Body'] = outer(pieces['Body'])
                if cab:
                    pieces['Cab'] = outer(pieces['Cab'], [pieces['Body']])
            pieces['SteeringWheel'] = made.steering
        else:
            shell[[*shell][-1]] += sum(made.glass.values(), Shape())
            lods.append(lit(number, shell, made.parts, quick, whole))
    folder = f'Vehicles/{model}' + (f'_{variant}' if variant else '')
    if not whole:
        save_parts(number, folder, own, pieces, lods)
        return
    places = {'Fixed_Camera_Driver_View': ((b['seat'][0], b['seat'][1] + .68, b['seat'][2] - .02), (4, 0)), 'Fixed_Camera_Hood': ((0, b['hood'][1] + .16, b['cowl'] + .05), (3, 0)),
              'Fixed_Camera_Interior': ((0, b['roof'] - .25, b['seat'][2] - .45), (8, 8)), 'Fixed_Camera_1': ((b['half'] + .45, s.tyre[0] + .35, b['tail'] + .1), (6, -12)),
              'Fixed_Camera_2': ((-b['half'] - .5, s.tyre[0] + .25, b['nose'] - .1), (4, 172)), 'Fixed_Camera_3': ((0, b['roof'] + .45, b['back'][1] - .3), (12, 0)),
              'NameTag': ((0, b['roof'] + .6, 0), (0, 180)), 'AirIntake': ((0, b['hood'][0] - .1, s.base / 2), (0, 0)), 'WinchMount': ((0, s.tyre[0] + .14, b['nose'] + .10), (0, 0)),
              'HitchRear': ((0, s.rear_tyre[0] + .02, b['tail'] - .10), (0, 180)), 'PlateFront': ((0, s.tyre[0] + .02, b['nose'] + .18), (0, 0)),
              'PlateRear': ((0, s.rear_tyre[0] + .12, b['tail'] - .12), (0, 180)), 'HeadlightLeft': ((-b['half'] * .7, b['hood'][0] - .14, b['nose'] + .03), (2, 0)),
              'HeadlightRight': ((b['half'] * .7, b['hood'][0] - .14, b['nose'] + .03), (2, 0)), 'ExhaustOutlet': ((b['half'] * -.6, b['sill'] - .02, b['tail']), (0, 180))}
    places.update(near.places)
    place = engines.bay(Car(number))
    body = [node('Body', pieces['Body'], hulls(number) + [node(n, pieces[n]) for n in near.glass])]
    body += [node(f'Body_LOD{i}', lod['Body']) for i, lod in enumerate(lods, 1)]
    if number in cabs.OFFERED:
        body[0].children += [node('Cab', pieces['Cab'])] + [node(f'Cab_LOD{i}', lod['Cab']) for i, lod in enumerate(lods, 1)]
    # Panes are part of the plainer forms.
    for pane in body[0].children[:]:
        if pane.name.startswith('Glass'):
            body[0].children += [node(f'{pane.name}_LOD1')]
    top = [node('COM', position=(0, s.height, s.base * (s.front - .5)))]
    top += [node(n, position=at) for n, at in dimensions.wheels(number).items()]
    top += body
    if pieces['SteeringWheel'] is not None:
        (x, y, z), tilt = near.column
        top.append(node('SteeringWheel', pieces['SteeringWheel'], position=(x, y, z), rotation=turned(-tilt)))
    for name, (part, at, tilt) in near.spinning.items():
        top += [node(name, part, position=at, rotation=turned(tilt)), node(f'{name}_LOD1')]
    top.append(node('VisualAttachments', children=[node(h) for h in HOLDERS]))
    top += [node(n, position=at, rotation=turned(*look)) for n, (at, look) in places.items()]
    if place:
        at, heading, size = place
        top.append(node('EngineBay', position=at, rotation=turned(0, heading), scale=(size,) * 3))
    gauges, text = instruments(number, near.gauges)
    # Tanks that one sees weigh by themselves, and get lighter.
    text += ''.join(f'\n\n[{name}]\nFuelTank = true' for name in places if name.startswith('FuelTank'))
    if place:
        text += '\n\n' + engines.beside(model)
    text += ''.join(f'\n\n[{name}]\nPartSpinner.rotationAxis = Z\nPartSpinner.rotationType = EngineRPM' + ('\nPartSpinner.isFan = true' if name == 'Fan' else '') for name in near.spinning)
    shape.save(folder, [*top, gauges], text)
    save_parts(number, folder, own, pieces, lods)
    # What the stock vehicle costs to draw, without its wheels and axles.
    shown = [pieces[n] for n in (*shell, *near.glass, *worn)]
    size = np.ptp(np.concatenate([q.p for q in shown if len(q.p)]), axis=0)
    print(f'{folder}: {sum(len(q.f) for q in shown)} ' + ' '.join(str(sum(len(lod[n].f) for n in (*shell, *worn))) for lod in lods)
          + '; {:.2f} x {:.2f} x {:.2f}'.format(*size) + f'; {len(set(np.concatenate([q.m for q in shown])))} materials; ' + ', '.join(f'{n} {len(pieces[n].f)}' for n in ('Body', *own)))


def wanted(text):
    model, _, variant = text.partition('_')
    return (int(model), int(variant)) if variant else int(model)


if __name__ == '__main__':
    arguments = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else []
    for n in [wanted(a) for a in arguments if a[0].isdigit()] or dimensions.BODIES:
        make(n, '--quick' in arguments, '--bought' in arguments, arguments[arguments.index('--only') + 1].split(',') if '--only' in arguments else (), '--stock' in arguments)
