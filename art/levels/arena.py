"""Arena: an old clay pit in farmland, with stands on its banks, floodlights and a mud hole; beside it drag strips on every kind of ground, one of them a mile long."""
import numpy as np
from scipy import ndimage
from land import Land, clear, covers, even, gentle, heading, smooth, spline
import level
from layers import sections
from light import sections as light_of
from marks import Marks

FOLDER = 'content/Levels/Arena'
SIZE = 1440               # the mile strip runs from corner to corner
land = Land(31, side=2049, size=SIZE)
rng = land.rng
x, z = land.x, land.z
PLAIN = 30.0              # on which all strips lie
S = 2 ** -.5

# Everything is laid out along the mile strip: u runs with it to the north-east, v to its left. Both are 0 in the level's middle.
u, v = (x + z - SIZE) * S, (z - x) * S


def at(a, b):
    return np.array([SIZE / 2 + (a - b) * S, SIZE / 2 + (a + b) * S])


def ways(*points):
    return [tuple(at(*p)) for p in points]


def box(u0, u1, v0, v1):
    """Metres from a rectangle of the layout; below 0 inside."""
    return np.maximum(np.maximum(u0 - u, u - u1), np.maximum(v0 - v, v - v1))


def facing(a, b):
    """The heading of a direction in the layout."""
    d = at(a, b) - at(0, 0)
    return float(np.degrees(np.arctan2(*d)) % 360)


# ---- the land before anybody came --------------------------------------------------------------
land.h = PLAIN + 2.2 * land.noise(640, 90, 1.5) + .4 * land.noise(90, 20)
hills = smooth(-250, -400, v + 26 * land.noise(260, 50))             # woods to the right of the strips
ridge = smooth(430, 580, v + 20 * land.noise(240, 50))               # heath behind the pit
land.h += hills * (13 + 12 * land.noise(330, 50, 1.2)).clip(-4) + ridge * (9 + 7 * land.noise(280, 60, 1.2)).clip(-2)
gaps = smooth(30, 75, np.abs(v))                                     # the mile leaves through them
land.h += smooth(95, 12, land.edge + 16 * land.noise(190, 30)) * (17 + 9 * land.noise(210, 40)) * (.1 + .9 * gaps)
land.erode(drops=6, wear=.06)
land.crags(.5, .9, .6, hills)
POND = (70.0, -505.0, 46.0)
pond = np.hypot((u - POND[0]) * .75, v - POND[1]) + 7 * land.noise(70, 12)
WATER = float(np.percentile(land.h[pond < 40], 30)) - .8
land.h = np.where(pond < 95, np.minimum(land.h, WATER - 2.2 + 2.4 * smooth(8, POND[2], pond) + .9 * smooth(POND[2], 60, pond) + 8 * smooth(56, 95, pond) ** 1.5), land.h).astype(np.float32)

# Round the pond the ground stays dry.
land.h = np.where((pond > 50) & (pond < 230), np.maximum(land.h, WATER + 1.3 * smooth(50, 66, pond)), land.h).astype(np.float32)

# ---- level ground for strips and visitors ------------------------------------------------------
flat = np.minimum.reduce([box(-985, 985, -14, 38), box(-285, 455, -196, -14), box(-290, 290, 30, 118)])
land.h += (PLAIN - land.h) * smooth(60, 4, flat + 6 * land.noise(80, 20))

# ---- the pit -----------------------------------------------------------------------------------
PIT = (-40.0, 272.0)      # its middle
LONG, SHORT = 100.0, 62.0 # half the floor's length and width
FLOOR = PLAIN - 10.0
RIM = FLOOR + 13
turn = np.linspace(0, 2 * np.pi, 1600)


def ring(long, short):
    """A closed way round the pit's middle, with the mile, from its right end."""
    return even(np.array([at(PIT[0] + long * np.cos(a), PIT[1] + short * np.sin(a)) for a in turn]))


edge = ring(LONG, SHORT)
inside = ((u - PIT[0]) / LONG) ** 2 + ((v - PIT[1]) / SHORT) ** 2 < 1
out = land.distance(edge, 130)
out = np.where(inside, -out, out)          # metres from the floor's edge, outwards
bank = np.interp(out, [-1, 2, 7, 41], [FLOOR, FLOOR + .5, FLOOR + 1.2, RIM])
land.h = np.where(out < 53, bank, land.h + (RIM - land.h) * smooth(96, 50, out))
land.h += (land.noise(60, 12) * .22) * smooth(44, 60, out) * smooth(110, 90, out)
land.h = land.blur(land.h.astype(np.float32), .9)

# ---- roads -------------------------------------------------------------------------------------
def line(*points):
    return even(np.array([at(*p) for p in points], float))


def ramp(kind, low, high, **more):
    """A straight way through the bank, from the pit's floor up to the land."""
    way = line(low, high)
    off, _, along = land.beside(way, 34)
    part = np.clip((along - 14) / (len(way) - 18), 0, 1)
    climb = FLOOR + (PLAIN - FLOOR) * (.55 * part + .45 * smooth(0, 1, part))
    walls = np.clip((off - 8.5) / .45, 0, None)                     # of the cutting: hardly wider at its top
    land.h = np.where((off < 33) & (out > -2), np.minimum(land.h, climb + walls), land.h).astype(np.float32)
    return land.road(kind, way, half=6.5, grade=.16, bank=.15)


gates = {'main': ramp('clay', (-40, 212), (-40, 104)), 'west': ramp('clay', (-138, 272), (-252, 284)), 'east': ramp('clay', (58, 272), (172, 284))}
mile = land.road('tarmac', line((-965, 0), (965, 0)), half=6.5, crown=.05, grade=.02)
back = land.road('gravel', line((-950, 26), (940, 26)), half=2.8, crown=.05, grade=.03)
OVAL = (38.0, 43.0)       # half a straight, and the bends' radius


def track_round(long, r):
    """Two straights with half circles between them, from the end to which the mile leads, to the left."""
    bend = np.linspace(0, np.pi / 2, 40)
    quarter = np.column_stack([long + r * np.cos(bend), r * np.sin(bend)])
    half = np.vstack([quarter, quarter[::-1] * (-1, 1)])
    whole = np.vstack([half, half[::-1] * (1, -1)])
    return even(np.array([at(PIT[0] + a, PIT[1] + b) for a, b in whole]))


oval = land.road('clay', track_round(*OVAL), half=6.5, grade=.02)
track = dict(half=3.6, ruts=.02, grade=.13)
meadow = land.road('clay', gentle(land.way(ways((-250, 284), (-345, 330), (-315, 480), (-90, 560), (150, 505), (262, 400), (170, 284)), .09), 30), **track)
wood = land.road('track', gentle(land.way(ways((-235, -205), (-390, -300), (-330, -470), (-130, -610), (50, -672), (235, -600), (268, -480), (205, -370), (330, -270), (440, -205)), .09, (land.h < WATER + .6).astype(np.float32)), 16), **{**track, 'half': 2.4})
yard = land.road('gravel', line((-236, -205), (-236, 26)), half=4, grade=.03)
lane = land.road('gravel', line((440, -205), (440, 26)), half=2.8, grade=.03)
quarter = land.road('tarmac', line((-262, -40), (452, -40)), half=5, crown=.04, grade=.02)
eighth = land.road('tarmac', line((-262, -66), (170, -66)), half=5, crown=.04, grade=.02)
land.ease(meadow, 3.6, .13)
land.ease(wood, 2.4, .14)
# Where it runs on a dam, races need room beside each other.
land.widen(wood, (661, 243), 70, 5.5)
land.widen(wood, (998, 141), 32, 5.5)
# The oval's ends are banked.
d, right, _ = land.beside(oval, 16)
ends = smooth(OVAL[0] - 6, OVAL[0] + 26, np.abs(u - PIT[0])) * inside
land.h += (ends * (np.clip(right * -1, -6, 9) + 6) * .13 * smooth(15, 9, d) * smooth(12, 30, np.abs(v - PIT[1]))).astype(np.float32)

# ---- mud, water and strips ---------------------------------------------------------------------
HOLE = (PIT[0] - 40, PIT[1], 21.0, 14.0)
hole = np.hypot((u - HOLE[0]) / HOLE[2], (v - HOLE[1]) / HOLE[3]) + .05 * land.noise(14, 4)
land.h -= (.62 * smooth(1.05, .62, hole) - .30 * np.exp(-((hole - 1.16) / .10) ** 2)).astype(np.float32)
STRIPS = {'grass': -92.0, 'mud': -118.0, 'sand': -144.0, 'water': -170.0}
START, EIGHTH, QUARTER, MILE = -200.0, 201.0, 402.0, 1610.0


def strip(name, wide=5.2, before=40, after=130):
    """Metres from one of the narrow strips; below 0 on it."""
    return box(START - before, START + EIGHTH + after, STRIPS[name] - wide, STRIPS[name] + wide)


land.h -= .34 * smooth(.4, -1.2, strip('water', 5.4, 6, 12)).astype(np.float32) * smooth(-6, 6, u - START + 4) * smooth(6, -6, u - START - EIGHTH - 8)
land.h += .02 * land.noise(7, 1.5, .7) * smooth(.5, -1, strip('mud'))
slope = land.slope()
wild = (1 - np.clip(land.core, 0, 1)) * smooth(1, 6, flat) * smooth(50, 60, out)
land.h += wild * land.noise(9, 1.4, .7) * (.03 + .07 * smooth(.5, .9, slope))
# Fields and woods need no millimetres: in coarser steps the file is a quarter smaller.
step = 8 * (land.h.max() - land.h.min()) / 65535
land.h = np.where(wild > .99, land.h.min() + np.round((land.h - land.h.min()) / step) * step, land.h)
land.h = level.heights(FOLDER, land.h.astype(np.float32)).astype(np.float32)

# ---- what covers the ground --------------------------------------------------------------------
slope = land.slope()
patch, fine = land.noise(90, 8), land.noise(12, 2)
tarmac, gravel, clay, trail = (land.near[k] for k in ('tarmac', 'gravel', 'clay', 'track'))
# Fields of a rotated grid, hedges between them; each field has its own crop.
fu, fv = (u + 14 * land.noise(500, 150)) / 168, (v + 30 + 10 * land.noise(500, 150)) / 118
crop = rng.random((64, 64))[np.floor(fu).astype(int) % 64, np.floor(fv).astype(int) % 64]
to_hedge = np.minimum(np.minimum(fu % 1, 1 - fu % 1) * 168, np.minimum(fv % 1, 1 - fv % 1) * 118)
farm = (1 - hills) * (1 - ridge) * smooth(4, 22, flat) * smooth(96, 108, out) * smooth(60, 90, land.edge)
woods = np.maximum(hills * smooth(62, 84, pond), ridge * smooth(.1, .7, land.noise(130, 30)))
floor = smooth(5.5, 3.5, out + .8 * fine)
terrace = smooth(4, 7, out) * smooth(43, 40, out)
apron = smooth(1.5, -.5, box(-274, START - 3, -186, -26) + .5 * fine)
court = smooth(3, -2, box(-150, 70, 44, 112) + 2 * fine)          # where visitors walk and trucks wait
on = {name: smooth(.5, -.4, strip(name) + .25 * fine) for name in STRIPS}
bed = smooth(WATER + .4, WATER, land.h + .12 * fine) * (pond < 90) * smooth(5, 9, trail)
camp = smooth(1, -1, np.minimum(np.hypot(x - 1102.5, z - 381.5) - 5.2, np.hypot((u + 115) / 1.5, v - 41.5) - 6.5) + 2.2 * fine)              # where visitors sleep by the pond, and where a truck climbs over tyres
weights = {
    'mud': 6 * smooth(1.08, .92, hole + .05 * fine) + 6 * on['mud'] + 2.2 * bed,
    'dirt': np.maximum.reduce([9 * camp, .9 * farm * (crop > .74), 1.9 * smooth(2.6, 1.5, trail + .25 * fine), .35 * smooth(.9, 1.6, patch), .8 * smooth(5.4, 4, clay + .5 * fine) * (out > 6), .8 * terrace * smooth(.3, 1.1, patch + .5 * fine)]),
    'meadow': np.maximum.reduce([4 * smooth(3.6, 2.7, gravel + .2 * fine), 1.5 * smooth(7.4, 5.6, tarmac), (4.5 + patch) * court * (clay > 7), 5 * on['water'], .8 * smooth(41, 43, out) * smooth(52, 50, out)]),
    'grass': .55 + .5 * patch.clip(0, 1) + .9 * terrace + 3 * on['grass'] + .8 * farm * (crop < .34),
    'clay': np.maximum(8 * floor * (1 - smooth(1.1, .95, hole)), 7 * smooth(7.4, 6.4, clay + .35 * fine) * ((clay < 3.9) | (out < 95))),
    'stubble': 2.6 * farm * (crop >= .34) * (crop <= .74),
    'sand': 6 * on['sand'],
    'tarmac': np.maximum.reduce([9 * smooth(5.3, 4.9, tarmac), 9 * smooth(6.8, 6.4, np.abs(v)) * (np.abs(u) < 966), 6 * apron]),
}
# Wheels have worn a line into the oval, and rings where people played; what they throw up lies along the wall.
line_ = land.distance(oval, 12)
rings = np.minimum.reduce([np.abs(np.hypot(u - PIT[0] - a, v - PIT[1] - b) - r) for a, b, r in ((66, 14, 7), (62, -20, 9), (-12, 25, 8), (-8, -27, 7), (-74, 20, 6.5), (20, 33, 9))])
worn = np.maximum(smooth(3.6, 1.4, np.abs(line_ - .8 + .7 * patch)), .8 * smooth(2.0, .6, rings)) * (out < 0)
weights['dirt'] = np.maximum(weights['dirt'], 9 * worn)
weights['meadow'] = np.maximum(weights['meadow'], 3 * smooth(-3.5, -.5, out + 1.5 * fine) * (out < 3) * smooth(6, 8, clay))
weights['clay'] = weights['clay'] * (1 - .9 * worn)
weights['grass'] = weights['grass'] * (1 - np.clip(floor + apron + on['mud'] + on['sand'] + on['water'] + bed, 0, 1)) * smooth(2.6, 3.4, gravel)
# What one sees before the pit is grass and the way in.
front = smooth(6, 0, box(-130, 50, 108, 176)) * (out > 3)
for name in ('dirt', 'meadow', 'stubble'):
    weights[name] = weights[name] * (1 - front)
# The court is meadow, and earth where it is trodden: each further kind of ground costs time, and there most people start. Its tracks lie on it.
for name in set(weights) - {'meadow', 'clay'}:
    weights[name] = weights[name] * (1 - court)
# Where all drive in, before the stalls, round the great wheel and between the pits nothing grows any more.
trodden = np.minimum.reduce([np.abs(u + 40) - 24, np.hypot((u + 112) / 1.25, v - 82) - 26, np.maximum(np.abs(v - 80) - 10, np.abs(u - 26) - 56)])
trodden = smooth(.8, -.8, trodden + 1.7 * fine + 1.3 * land.noise(4, 1.2) + 3.2 * smooth(.7, 1.5, land.noise(13, 4))) * court * smooth(3, 8, v - 44) * (clay > 4)
weights['dirt'] = np.maximum(weights['dirt'], 12 * trodden)
weights['meadow'] = weights['meadow'] * (1 - trodden)
level.surfaces(FOLDER, covers(land, weights.values()))

# ---- what grows --------------------------------------------------------------------------------
away = smooth(4, 5.5, trail) * smooth(5.5, 7, gravel) * smooth(9, 11, tarmac) * smooth(11, 14, clay) * (land.edge > 8) * ((land.h > WATER + .4) | (pond > 95)) * smooth(2, 6, flat) * (out > 58)
hedge = away * farm * smooth(3.2, 1.6, to_hedge) * smooth(-1.2, -.6, land.noise(60, 14))
thick = smooth(-1.1, -.2, land.noise(75, 14)) * .9 + .1
stand = away * woods * thick * smooth(1.0, .75, slope) * smooth(6, 7.5, trail)
brim = away * woods * smooth(13, 7, trail)
kind = land.noise(170, 30)
trees, woody = {}, []
for path, density, gap, count in (
        ('BroadleafTall', stand * smooth(.4, -.4, kind) + .16 * hedge, 7, 1500),
        ('Broadleaf', stand * (.2 + smooth(.5, -.4, kind)) + .30 * hedge + .002 * away * (1 - woods) * (1 - farm), 6.2, 2300),
        ('Birch', stand * smooth(-.5, .4, kind) + .12 * hedge, 3.8, 3600),
        ('PineBroad', away * ridge * (.12 * thick + .02), 7, 420),
        ('BirchYoung', away * (.15 * woods + .5 * brim * smooth(-.4, .3, kind) + .10 * ridge), 2.6, 1500),
        ('DeadTree', stand * .12, 14, 90)):
    pieces = land.scatter(np.clip(density, 0, 1).astype(np.float32), gap, count, sink=.05)
    for other in woody:
        pieces = clear(pieces, trees[other][:, [0, 2]] if len(trees[other]) else [], 3.2 if 'Young' not in path else 2)
    trees['Nature/' + path] = pieces
    woody.append('Nature/' + path)
for path, density, gap, count in (
        ('Thicket', hedge + .4 * brim * smooth(.2, -.5, kind) + .04 * stand, 2.1, 3000),
        ('Bush', .6 * hedge + .3 * brim + .05 * away * ridge, 2.4, 1900),
        ('Fern', away * woods * smooth(.85, .6, slope) * (.2 + .7 * brim) * smooth(-.6, .5, patch + .6 * fine), .9, 7000),
        ('Flowers', away * (1 - woods) * smooth(.4, 1.2, fine + patch) * (crop < .34), .8, 3000),
        ('GrassTall', np.maximum.reduce([away * (1 - woods) * .5 * smooth(.2, 1, patch), .8 * smooth(11, 9, tarmac) * smooth(7.6, 8.6, tarmac) * (out > 60), .9 * hedge, .7 * smooth(8, 6, trail) * smooth(4, 5, trail)]), .8, 9000),
        ('DryGrass', away * farm * (crop >= .34) * (crop <= .74) * .25, 1.0, 5000),
        ('Reeds', smooth(WATER - .5, WATER - .2, land.h) * smooth(WATER + .3, WATER + .05, land.h) * (pond < 90) * smooth(-.6, .3, patch), .8, 900)):
    trees['Nature/' + path] = land.scatter(np.clip(density, 0, 1).astype(np.float32), gap, count, sink=.03)
for path, density, gap, count, sink in (
        ('BoulderGrey', away * (.10 * hills * smooth(.5, .8, slope) + .006 * woods), 5, 160, .25),
        ('StoneGrey', away * (.05 * woods + .3 * bed), 2, 700, .12)):
    trees['Nature/' + path] = land.scatter(np.clip(density, 0, 1).astype(np.float32), gap, count, scale=(.7, 1.35), sink=sink)

# Straw waits on the fields to be fetched. Missions lead past it: it keeps its places, whatever luck the plants before it have used up.
land.rng = rng = np.random.Generator(np.random.PCG64(31).advance(116613182))
trees['Props/Bales'] = [*land.scatter((away * farm * (crop >= .34) * (crop <= .74) * (to_hedge > 9)).astype(np.float32), 24, 320, scale=(1.5, 1.9))]

# ---- what people built -------------------------------------------------------------------------
lines, places, masts = [], [], []


def put(path, a, b, aside=0.0, scale=1.0, y=None):
    """Adds to the pieces that stand for themselves: everywhere seen, drawn together. Heading 0 looks along the mile."""
    px, pz = at(a, b)
    places.append((px, pz))
    if path == 'LightMast':
        masts.append((a, b, 28.4 * scale, aside + 180, 32))
    trees.setdefault('Props/' + path, []).append((px, land.at(px, pz) if y is None else y, pz, (aside + 45) % 360, scale))


def place(path, a, b, aside=0.0, y='~', scale=1, values='', group=lines):
    px, pz = at(a, b)
    places.append((px, pz))
    group.append(f'{path} {px:.2f} {y} {pz:.2f} {(aside + 45) % 360:.0f} {scale}{" " * bool(values)}{values}')


def round_pit(metres, gap, where=lambda a, b: True, start=0.0):
    """Places at a distance from the floor's edge, `gap` metres apart: u, v, and the heading in the layout that looks outwards."""
    a = np.linspace(0, 2 * np.pi, 4000)
    p = np.column_stack([PIT[0] + (LONG + metres) * np.cos(a), PIT[1] + (SHORT + metres) * np.sin(a)])
    s = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(p, axis=0).T))])
    for at_ in np.arange(start, s[-1] - gap * .6, s[-1] / round(s[-1] / gap)):
        i = int(np.searchsorted(s, at_))
        du, dv = p[(i + 3) % 4000] - p[i - 3]
        if where(*p[i]):
            # Outwards lies to the right of the way round; a heading of 90 looks to -v.
            yield p[i][0], p[i][1], np.degrees(np.arctan2(du, dv))


# Stands: under a roof behind the pit, open ones to both sides of the way in, people on the grass at its ends.
far_side = [p for p in round_pit(8, 13.15, start=1.5) if p[1] > PIT[1] + 46]
near_side = [p for p in round_pit(8, 13.15, start=6) if p[1] < PIT[1] - 44 and abs(p[0] - PIT[0]) > 19]
for k, (a, b, out_) in enumerate(far_side):
    put('StandRoof', a, b, out_)
for k, (a, b, out_) in enumerate(near_side):
    put('StandRed' if k % 4 < 2 else 'StandBlue', a, b, out_)
for metres in (10, 12.5, 15, 18, 21, 24, 27, 30.5, 34, 38):
    for a, b, out_ in round_pit(metres, 3.5, start=metres % 3):
        if abs(a - PIT[0]) > 72 and abs(b - 279) > 17 and rng.random() < .95 - .016 * metres:
            put(f'Fans{rng.integers(3)}', a + rng.uniform(-1.2, 1.2), b + rng.uniform(-1, 1), out_ + rng.uniform(-14, 14))
for k, (a, b, out_) in enumerate(round_pit(1.9, 6.0)):
    if min(np.hypot(a - g, b - h) for g, h in ((-40, PIT[1] - SHORT), (PIT[0] - LONG, 272), (PIT[0] + LONG, 272))) > 9.5:
        put(f'ShowWall{k // 5 % 4}', a, b, out_)
for k, (a, b, out_) in enumerate(round_pit(54.5, 6.0)):
    if (abs(a + 40) > 16 or b > PIT[1]) and abs(b - 281) > 16:
        put(f'ShowWall{k // 6 % 4}', a, b, out_ + 180)
for a in (38, 90, 142, 218, 247, 293, 322):
    t = np.radians(a)
    p = PIT[0] + (LONG + 47) * np.cos(t), PIT[1] + (SHORT + 47) * np.sin(t)
    put('LightMast', *p, -np.degrees(np.arctan2(p[1] - PIT[1], p[0] - PIT[0])))
for k, (a, b, out_) in enumerate(round_pit(50, 17, start=5)):
    if (abs(a + 40) > 16 or b > PIT[1]) and abs(b - 281) > 18:
        put('FeatherRed' if k % 2 else 'FeatherYellow', a, b, out_)

# The court before the way in: everybody starts here.
put('ShowGate', -40, 118, 90 + 180)
for a in (-84, 4):
    put('LightMast', a, 121, -90)
for k in range(7):
    for side in (-1, 1):
        put('FeatherYellow' if k % 2 else 'FeatherRed', -40 + side * 14, 49 + 9.08 * k, 0)
show = np.random.default_rng(12)
GROUPS = ('Friends0', 'Friends1', 'Family', 'Fans0', 'Friends0', 'Family', 'Friends1')


def people(a, b, aside=None, kinds=GROUPS):
    put(kinds[int(show.integers(len(kinds)))], a, b, show.uniform(0, 360) if aside is None else aside)


for k, (a, b) in enumerate(((-67, 100), (-67, 91), (-67, 81), (-67, 71), (-67, 61), (-13, 100), (-13, 91), (-13, 81), (-13, 71), (-13, 61))):
    side = 1 if a < -40 else -1
    aside = (180 if a < -40 else 0) + show.uniform(-4, 4)
    put('FoodVan' if k in (1, 7) else 'StallRed' if k % 2 else 'StallYellow', a, b, aside)
    people(a + side * 4.3, b + show.uniform(-1, 1), aside + 180 + show.uniform(-15, 15), ('Fans0', 'Fans1', 'Fans2', 'Friends1'))
    put('ParasolRed', a + side * 7.2, b + 4.4, 0)
    people(a + side * (8.3 + show.uniform(-.4, .4)), b + 3.6)
# Behind walls people line the way in.
for k in range(9):
    for side in (-1, 1):
        b = 52 + 6.05 * k
        put(f'ShowWall{(k // 3 + (side > 0)) % 4}', -40 + side * 13.2, b, 0 if side > 0 else 180)
        for row in (0, 1):
            if rng.random() < .95 - .55 * row:
                put(f'Fans{rng.integers(3)}', -40 + side * (14.6 + 2.2 * row) + rng.uniform(-.3, .3), b + rng.uniform(-1.6, 1.6), (0 if side > 0 else 180) + rng.uniform(-20, 20))
# Along the walls stands what marshals need, clear of who drives there.
for k in range(5):
    for side in (-1, 1):
        b = 54 + 11.5 * k + 3 * (side > 0)
        if (k + (side > 0)) % 2:
            put('Marshal', -40 + side * 11.6, b + 3, 0 if side > 0 else 180)
        else:
            put('Bales', -40 + side * 11.7, b + 5, 90, scale=1.2)
place('Props/Cone', -50.9, 54)
place('Props/Cone', -29.1, 57)
# Trucks on show, behind ropes of steel.
for a, b, aside, kind_ in ((-79, 97, 200, 'ShowTruck'), (-79, 87, 165, 'RacePickup'), (-79, 77, 195, 'ParkedWagon')):
    put(kind_, a, b, aside)
    put('Crew', a + 1.2, b + 4.2, show.uniform(0, 360))
for k in range(12):
    put('SteelBarrier', -74.3, 73 + 2.5 * k, 180)
# The pits: crews work on both sides of an alley.
RACERS = ('ParkedTruck', 'RacePickup', 'ParkedWagon', 'ParkedPickup')
for k in range(6):
    for side in (-1, 1):
        a, b = 15 + 10.4 * k, 80 + side * 13
        put('PitRed' if (k + (side > 0)) % 2 else 'PitBlue', a, b, -90 * side)
        put(RACERS[(k + (side > 0) * 2) % 4], a + show.uniform(-.6, .6) - 1.0, b - side * 1.9, 90 * side + show.uniform(-5, 5))
        put('Crew', a + 2.2, b - side * (3.0 + show.uniform(-.5, 1)), show.uniform(0, 360))
        if show.random() < .6:
            people(a + show.uniform(-3, 3), b - side * 7.4, None, ('Friends0', 'Friends1'))
put('Garland', 20, 80, 0, scale=1.7)
put('Garland', 42, 80, 0, scale=1.7)
put('Garland', 64, 80, 0, scale=1.7)
# Visitors' vehicles on the meadow.
for row in range(6):
    for k in range(15):
        if rng.random() < .84:
            put(('ParkedTruck', 'ParkedWagon', 'ParkedPickup', 'ParkedOther', 'ParkedWagon', 'ParkedPickup')[rng.integers(6)], 92 + 4.1 * k + rng.uniform(-.3, .3), 44 + 12.5 * row + rng.uniform(-.5, .5), 90 + rng.integers(2) * 180 + rng.uniform(-4, 4))
# Camp: rings of tents and vehicles, each round its fire.
for k, (a, b) in enumerate(((-250, 62), (-222, 84), (-252, 98), (-196, 96), (-182, 66), (-222, 56))):
    put('Campfire', a, b)
    put('Campers', a + 2.8, b + .8, 105 + 180)
    people(a - 1.5, b - 2.8, 20, ('Friends0', 'Friends1'))
    turn_ = show.uniform(0, 60)
    for i in range(5):
        t = np.radians(turn_ + 72 * i + show.uniform(-9, 9))
        far = show.uniform(7, 8.6)
        kind_ = ('Tent', RACERS[(k + i) % 3], 'Tent', 'PicnicBench', 'Tent')[i]
        put(kind_, a + far * np.cos(t), b + far * np.sin(t), np.degrees(np.arctan2(-np.sin(t), np.cos(t))) + (90 if 'Parked' in kind_ else 180) + show.uniform(-15, 15))
    if k % 2:
        put('Garland', a, b + 1, show.uniform(0, 180), scale=.9)

# Along the strips.
for k in range(9):
    put('Bleacher', START + 22 + 11.5 * k, -17, 270)
put('TimingTower', START - 8, -18.5, 90)
for a in (-120, 40, 200):
    put('LightMast', a, -13, 90)
    put('LightMast', a, 17, 270)
for name, b in STRIPS.items():
    for side in (-1, 1):
        for k in range(7):
            place('Props/Bales', START + 20 + 28 * k, b + side * 8.2, 0)
# Who rolls onto it flies.
place('Props/Launcher', 330, -150)
for k in range(8):
    place('Props/Bales', 330 + 9 * np.cos(k * .785), -150 + 9 * np.sin(k * .785), k * -45.0 + 90)
place('Props/SignSteep', 318, -150, 0)
# Crews watch the lights beside the lanes.
for a, b in ((START - 4, -33), (START - 10, -47.5), (START - 5, -72.5), (START + 6, -53)):
    put('Crew', a, b, show.uniform(0, 360))
for k, b in enumerate((-46, -53, -60, -73)):
    put(RACERS[k], START - 24 - 3 * (k % 2), b, show.uniform(-4, 4))
    people(START - 21, b + 2.6)
# The best of everybody, by the strips' names in the account.
for k, (board, kind_) in enumerate((('QuarterTimeFastestMotor', 'Time'), ('TimeFastestMotor', 'Time'), ('MileSpeedFastestMotor', 'Speed'))):
    place('Props/ScoreBoard', START - 84, -46 - 9 * k, 180, values=f'LeaderboardLister.leaderboardName={board} LeaderboardLister.myType={kind_}')
for path, a, b, aside in (('SignTall', -252, 34, 90), ('FuelStation', -205, 62, 90), ('WaterTower', -262, -210, 30), ('ContainerRed', -292, -30, 4), ('ContainerBlue', -292, -60, 358), ('ContainerRed', -290.5, -33.2, 12)):
    place('Props/' + path, a, b, aside)
for k in range(6):
    place('Props/TyreStack', 948 + (k % 2), -4.5 + 1.8 * k, 0)
for k in range(6):
    place('Props/Barrier', 966, -5 + 2 * k, 90)

# ---- what makes it a fair ----------------------------------------------------------------------
fair = np.random.default_rng(8)


def along(path, a0, a1, b, gap, aside, **more):
    for a in np.arange(a0, a1, gap):
        put(path if isinstance(path, str) else path[int(fair.integers(len(path)))], a, b, aside, **more)


# Old tyres catch who leaves the oval, except where races and visitors come in. Earth for tomorrow's ramps lies where nobody drives.
WAYS_IN = (443, 819.5), (544, 854), (571, 932), (537, 847), (564, 948)
gaps = []
for x_, z_ in track_round(OVAL[0], OVAL[1] + 9.6)[::6]:
    a, b = (x_ + z_ - SIZE) * S - PIT[0], (z_ - x_) * S - PIT[1]
    t = np.degrees(np.arctan2(b, max(abs(a) - OVAL[0], 0) * np.sign(a)))
    if min(np.hypot(x_ - i, z_ - j) for i, j in WAYS_IN) > 10:
        put('TyreWall', PIT[0] + a, PIT[1] + b, -t)
    else:
        gaps.append((a, b, -t))
for a, b in ((-50, 26), (-13, 25), (-60, -22), (-20, -26)):
    put('EarthHeap', PIT[0] + a, PIT[1] + b, fair.uniform(0, 360), scale=fair.uniform(.5, .75))
for k, (a, b, out_) in enumerate(round_pit(3.3, 11, start=4)):
    if (abs(a + 40) > 16 or b > PIT[1]) and abs(b - 272) > 16:
        put('FeatherYellow' if k % 2 else 'FeatherRed', a, b, out_, scale=.9)
for a, b, out_ in round_pit(45, 30, start=8):
    if abs(a - PIT[0]) > 112 and 24 < abs(b - 279) < 60 and b < PIT[1]:
        put('ShowScreen', a, b, out_)
put('GreatWheel', -104, 90, 62)
for k, (a, b) in enumerate(((-138, 90), (-137, 76), (-130, 63), (-117, 57), (-103, 56), (-90, 60), (-116, 108))):
    away_ = np.degrees(np.arctan2(90 - b, a + 104))
    put('FoodVan' if k == 4 else 'StallYellow' if k % 2 else 'StallRed', a, b, away_)
    put(f'Fans{k % 3}', -104 + .80 * (a + 104), 90 + .80 * (b - 90), away_ + fair.uniform(165, 195))
    put('ParasolBlue' if k % 2 else 'ParasolRed', -104 + .62 * (a + 104) + 2, 90 + .62 * (b - 90) + 2, 0)
    people(-104 + .60 * (a + 104), 90 + .60 * (b - 90))
for a, b, aside in ((-121, 84, 60), (-88, 78, 110), (-104, 70, 0)):
    put('Garland', a, b, aside, scale=1.1)
for _ in range(15):
    t, far = fair.uniform(0, 2 * np.pi), fair.uniform(9, 17)
    people(-104 + far * np.cos(t), 84 + .8 * far * np.sin(t))
for a, b in ((-92, 78), (-114, 76), (-96, 70), (-122, 84), (-88, 92), (-110, 68)):
    put('PicnicBench' if fair.random() < .6 else 'ParasolRed', a, b, fair.uniform(0, 360))
# One of their poles would stand in the gate to the country.
for k in (0, 1, 2, 3, 5):
    put('Garland', -40, 52 + 9.5 * k, 90, scale=1.95)
# Lines on all tarmac.
for b, first, last in ((-40, START - 54, START + QUARTER + 240), (-66, START - 54, START + EIGHTH + 160), (0, -950, 952)):
    along('LaneLines', first, last, b, 24, 0)
for a, b in ((START, -40), (START, -66), (-930, 0)):
    put('StartLines', a, b, 0)
# People stand between the lanes of earth, behind walls, and sit along the last one.
for b in (-105, -131, -157):
    for side in (-1, 1):
        along(('ShowWall0', 'ShowWall1', 'ShowWall2', 'ShowWall3'), START + 6, START + 92, b + side * 3.4, 6.05, side * 90)
        for a in np.arange(START + 7, START + 90, 2.9):
            put(f'Fans{fair.integers(3)}', a, b + side * 2.0, side * 90 + fair.uniform(-50, 50))
    along(('FeatherRed', 'FeatherYellow'), START + 9, START + 92, b, 12.1, 90)
    put('LightMast', START + 104, b, 180, scale=.6)
along('Bleacher', START + 2, START + 112, -183, 9.2, 90)
for b in STRIPS.values():
    put('StartLines', START - 1, b, 0, scale=1.1)
    put('ArchStart', START + 1.5, b, 0, scale=1.35)
    put('ArchFinish', START + EIGHTH, b, 0, scale=1.35)
# Who drives next waits before the lanes.
for b in (-105, -131, -157):
    for k in range(3):
        put(('ParkedTruck', 'RacePickup', 'ParkedPickup', 'RacePickup')[int(fair.integers(4))], START - 9 - 8.5 * k, b + fair.uniform(-.6, .6), fair.uniform(-5, 5))
        put(f'Fans{k}', START - 12 - 8.5 * k, b + 3.2, fair.uniform(0, 360))
    for side in (-1, 1):
        along('TyreWall', START - 2, START + 5, b + side * 3.4, 6.05, side * 90)
for k in range(7):
    put('StallRed' if k % 2 else 'StallYellow', START - 62, -92 - 14 * k, 180)
# Farther off lies the village that all this belongs to.
put('Church', 520, -150, 70, scale=1.25)
for k in range(16):
    a, b = 520 + 26 * (k % 6) - 60 + fair.uniform(-5, 5), -196 + 30 * (k // 6) + fair.uniform(-5, 5)
    if np.hypot(a - 520, b + 150) > 24:
        put(('Cottage', 'CottageBlue', 'CottageRow', 'Cottage')[int(fair.integers(4))], a, b, fair.choice((70, 250, 160)) + fair.uniform(-8, 8))

# A gate in the wall, in sight of those who start: through it everybody gets out to the country.
OUT = ((-40, 88), (-34, 91), (-27, 91), (-19, 91), (-11, 90), (-3, 86), (3, 79), (5, 70), (8, 61), (14, 52), (20, 43), (25, 35), (30, 27))
for path, pieces in trees.items():
    if path.startswith('Props/') and pieces:
        spots = np.array([p[:3:2] for p in pieces], float)
        a, b = (spots.sum(1) - SIZE) * S, (spots[:, 1] - spots[:, 0]) * S
        trees[path] = [p for p, i, j in zip(pieces, a, b) if i < -30 or min(np.hypot(i - k, j - l) for k, l in OUT) > 6.5]
place('Props/CountryGate', -26.8, 91)

# The lane between the walls, from the pit's gate out to the tracks. Who is led somewhere from the start goes along it.
LANE = '[points lane0]\n' + ''.join('{:.1f} ~ {:.1f} 135\n'.format(*at(-40, b)) for b in range(98, 25, -9)) + '\n'
LANE += '[points lane1]\n' + ''.join('{:.1f} ~ {:.1f} 90\n'.format(*at(a, b)) for a, b in OUT) + '\n'
# From the oval in the pit to the roads that leave it.
for k, (ways_out, aside) in enumerate(((((-40, 229), (-40, 220)), 135), (((-121, 272), (-130, 272)), 225), (((41, 272), (50, 272)), 45)), 2):
    LANE += f'[points lane{k}]\n' + ''.join('{:.1f} ~ {:.1f} {}\n'.format(*at(a, b), aside) for a, b in ways_out) + '\n'

# The strips themselves: name, start, heading and length.
with open(f'{FOLDER}/strips.txt', 'w') as f:
    f.write('# Made by art/levels/arena.py\n[strips]\n')
    for name, a, b, long in (('1Mile', -930, 0, MILE), ('1/4', START, -40, QUARTER), ('1/8', START, -66, EIGHTH), *((f'1/8-{name}', START, b, EIGHTH) for name, b in STRIPS.items())):
        f.write('{} {:.2f} {:.2f} 45 {:.0f}\n'.format(name, *at(a, b), long))

# ---- what is set up in the pit -----------------------------------------------------------------
# Each mission asks for its own; the playground stands there while nobody races.
SETS = {'playground': [], 'jumps': [], 'halftime': [], 'wreckyard': [], 'boxes': [], 'slalom': [], 'kegs': [], 'trick': [], 'pitwall': land.ring(*at(PIT[0] + 34, PIT[1]).round(2), 34.5)}


def build(name, path, a, b, aside=0.0, **more):
    place('Props/' + path, PIT[0] + a, PIT[1] + b, aside, group=SETS[name], **more)


CHAIN = 'ObstacleGenerator.amountOfClones={} ObstacleGenerator.offset=0,0,{}'
build('playground', 'TableTop', 6, 20, 0)
build('playground', 'SteepBox', 34, 20, 0)
build('playground', 'Kicker', 6, -20, 180)
build('playground', 'CrushedCars', -4, -20, 90)
build('playground', 'CrushedCars', -9, -20, 270)
# Logs by turns left and right, the highest in the middle.
build('playground', 'ShowLog', 26, -20, 0, values='ObstacleGenerator.amountOfClones=9 ObstacleGenerator.offset=0.8,0,1.2 ObstacleGenerator.checkeredX=true ObstacleGenerator.scaleOffset=1.07 ObstacleGenerator.scaleDownAfterHalf=true')
build('playground', 'ContainerRed', 54, 0, 90)
build('playground', 'ContainerBlue', 20, 2, 12)
for k in range(6):
    build('playground', 'TyreStack', 44, -5 + 2 * k, 0)
# Ramps on the straights of the oval, seen from afar, with people beside them.
LIPS = ((6, -OVAL[1], 1, 0), (-4, OVAL[1], -1, 180))
for a, b, ahead, aside in LIPS:
    # Nothing stands where a truck slides to that misses the ramp.
    inside = b - np.sign(b) * 13
    build('jumps', 'ShowJump', a, b, aside)
    for k in range(6):
        build('jumps', 'Bales', a + ahead * (5 * k - 12), inside)
    for k, who in enumerate(('Fans0', 'Friends1', 'Fans1', 'Friends4', 'Fans2', 'Friends2')):
        build('jumps', who, a + ahead * (4.2 * k - 11), b - np.sign(b) * 15.2, aside + 90)
    for k, colour in enumerate(('Red', 'Yellow', 'Red')):
        build('jumps', f'Feather{colour}', a + ahead * (3.4 * k - 17), b - np.sign(b) * 13.2, aside)
# In the show race flattened cars lie on them, and rockets rise beside the last jumps.
SETS['halftime'] += SETS['jumps']
for a, b, ahead, aside in LIPS:
    for k in (-1, 0, 1):
        build('halftime', 'CrushedCars', a + ahead * 2.6, b + 4.4 * k, aside, y='~1.55', scale=.75)
# Nobody comes in then, so tyres close the gaps. The last ones would stand in the first.
for a, b, aside in gaps[:-1]:
    build('halftime', 'TyreWall', a, b, aside)
ROCKETS = 'RocketCrate.lap=3 {}TriggerEnabler.timeToEnable=0 RocketCrate.burning={}'
for k, burning in enumerate((1, 1.6, 2.2, 2.8, 3.4)):
    build('halftime', 'FireworkCrate', 8 * k - 8, 22 + 4 * (k % 2) - OVAL[1], scale=1.3, values=ROCKETS.format('RocketCrate.checkpoints=3 ', burning))
for k, burning in enumerate((1.5, 2.1)):
    build('halftime', 'FireworkCrate', -4 - 8 * k, OVAL[1] - 22, 180, scale=1.3, values=ROCKETS.format('', burning))
# For derbies: wrecks to hide behind, and boxes to fall from.
for a, b, aside in ((8, 0, 20), (34, 26, 70), (58, 0, 120), (34, -26, 160)):
    build('wreckyard', 'CrushedCars', a, b, aside)
for a, b, aside in ((34, 0, 0), (34, 0, 90)):
    build('boxes', 'SteepBox', a, b, aside)
for a, b in ((14, 18), (54, 18), (14, -18), (54, -18)):
    build('boxes', 'TyreStack', a, b)
    build('boxes', 'BarrelRed', a + 1.2, b + .8)
# Barrels on the oval, now left, now right, that rivals steer round.
for side in (-1, 1):
    for k, a in enumerate((-26, -8, 10, 28)):
        build('slalom', 'BarrelRed', a, side * (OVAL[1] + (2.4 if k % 2 else -2.4)), 0, values='tag=Obstacle')
# Crates that one can hide behind until their fuses are lit: the last figure tells after how many seconds.
# Three stand in the middle, where all see them from the start. They go off in groups, which nobody overlooks.
for far, turn_, lit in ((5, 22, 27), (5, 142, 28), (5, 262, 29), (22.5, 20, 48), (22.5, 67, 49), (22.5, 155, 50), (22.5, 200, 70), (22.5, 290, 72)):
    t = np.radians(turn_ - 45)
    build('kegs', 'FireworkCrate', 34 + far * np.cos(t), -far * np.sin(t), turn_ - 45, scale=1.3, values=f'TriggerEnabler.timeToEnable={lit}')
# A round over everything, with a plate at its end that throws once more.
build('trick', 'WideTop', 4, -OVAL[1], 0)
build('trick', 'ShowLog', 24, OVAL[1], 0, values=CHAIN.format(8, 1.3))
build('trick', 'CrushedCars', -8, OVAL[1] - 2.2, 0)
build('trick', 'CrushedCars', -8, OVAL[1] + 2.2, 0)
build('trick', 'Launcher', -13.6, 0, 0, values='RigidbodyThrower.speed=13')
for side in (-1, 1):
    for k in range(3):
        build('trick', 'BarrelRed', -20 + 3 * k, side * 3.6)

# While nobody races, four start on the oval, and one is stuck in the mud.
GRID = ((2, 2.7, 'RacePickup'), (2.6, -2.9, 'ParkedPickup'), (11, 2.9, 'ParkedWagon'), (11.4, -2.7, 'RacePickup'))
# How high and how far before a vehicle's middle its lamps are.
LAMPS = {'RacePickup': (1.13, 2.80), 'ParkedPickup': (.95, 2.72), 'ParkedOther': (.95, 2.72), 'ParkedWagon': (1.06, 2.44), 'ShowTruck': (1.92, 2.35), 'ShowWagon': (1.98, 2.44), 'ParkedTruck': (1.25, 3.25)}


def lit(kind_, y=None, raised=0.0):
    """What was built last waits with its lights on, its nose raised by so many degrees."""
    t = np.radians(raised)
    high, nose = np.array([[np.cos(t), np.sin(t)], [-np.sin(t), np.cos(t)]]) @ LAMPS[kind_]
    px, pz, turn = (float(SETS['playground'][-1].split()[i]) for i in (1, 3, 4))
    px, pz = px + nose * np.sin(np.radians(turn)), pz + nose * np.cos(np.radians(turn))
    places.append((px, pz))
    SETS['playground'].append(f'Props/Sidelights {px:.2f} ' + (f'~{high}' if y is None else f'{y + high:.2f}') + f' {pz:.2f} {turn:.0f} 1')


def act(kind_, a, b, aside, up, nose=0.0, left=0.0, values='', wheel='.8,.15,1.65', power=1.4):
    """Somebody shows what his truck can do: so high above the ground, with its nose and its left side raised by so many degrees."""
    foot = land.at(*at(PIT[0] + a, PIT[1] + b)) + up
    build('playground', kind_, a, b, aside, y=f'{foot:.2f}', values=f'{values} GroundRest.lean={nose},{left} DiggingWheels.wheel={wheel} DiggingWheels.power={power}'.strip())
    lit(kind_, foot, nose)


for k, (a, off, kind_) in enumerate(GRID):
    build('playground', kind_, a, OVAL[1] + off, 180 + 2 * off, values=('GroundRest.lean=4,2 DiggingWheels.power=1.5', 'Lacquer.colour=#c8641e GroundRest.lean=4,-2 DiggingWheels.power=1.5', '', '')[k])
    lit(kind_)
build('playground', 'ArchStart', 19, OVAL[1], 0, scale=1.6)
build('playground', 'Crew', 6, OVAL[1] - 6.2, 30)
act('RacePickup', -31, 2, 140, -.32, 4, 5, 'DiggingWheels.ground=Mud', power=1.3)
# One has climbed onto cars that were crushed before.
build('playground', 'CrushedCars', -6, 2, 80)
act('ShowTruck', -6, 2, 80, .42, 8, -3, wheel='1.2,-.4,1.7', power=1)
# Two slide round the bend in their own dust, the first on two wheels.
t = np.radians((64, 49))
bend = np.column_stack([OVAL[0] + OVAL[1] * np.cos(t), OVAL[1] * np.sin(t)])
act('RacePickup', *bend[0], -178, .09, 1.2, 12, power=1.8)
build('playground', 'ParkedPickup', *bend[1], -156, values='Lacquer.colour=#3f6a74 GroundRest.size=1.7,3.3 DiggingWheels.power=1.5')
lit('ParkedPickup')
# One has landed on the crushed cars behind the ramp (another ramp stands free), one ploughs over a heap of earth, and two push each other nose to nose.
GREAT = '1.3,.1,1.72'
build('playground', 'Kicker', 60, -20, 180)
build('playground', 'CrushedCars', 49.6, -20, 90)
act('ShowWagon', -5.7, -20, 180, .45, 8, 0, 'Lacquer.colour=#1d56b0', GREAT)
build('playground', 'EarthHeap', -67.1, -10.6, 125, y='~-.5', scale=.54)
act('ShowWagon', -66, -9, 125, .22, 11, 5, 'Lacquer.colour=#d08a14', GREAT, 2.2)
act('ShowTruck', 30.9, 3.4, 60, .30, 12, wheel=GREAT, power=1.8)
act('ShowWagon', 35.1, .6, 190, -.07, -1, 1, 'Lacquer.colour=#a81f18', GREAT, 1.8)
# One fears no mud.
act('ShowWagon', -50, -1, 180, -.38, 4, -4, 'Lacquer.colour=#6fae1a DiggingWheels.ground=Mud', '1.3,.7,1.72', 1.5)
# What has carried soldiers climbs over logs.
build('playground', 'ShowLog', 19.5, 31, 0, values=CHAIN.format(7, 1.1))
build('playground', 'ShowLog', 21.2, 31, 0)
build('playground', 'ShowLog', 21.45, 31, 0, y='~.42')
act('ParkedTruck', 23.4, 31, 180, .43, 6.6, 1, 'Lacquer.colour=#a65a22', '.95,.15,1.95')

# ---- what everybody leaves on the ground -------------------------------------------------------
marks = Marks(land, step=2.0, free=lambda x_, z_: 1 - (np.hypot(((x_ + z_ - SIZE) * S - HOLE[0]) / HOLE[2], ((z_ - x_) * S - HOLE[1]) / HOLE[3]) < 1.15))


def trace(*points, kind='tread', **more):
    marks.wheels(spline(np.array(ways(*points), float), 1.0), kind=kind, **more)


def spot(kind, a, b, size, **more):
    marks.patch(kind, *at(a, b), size, **more)


for k in range(6):
    off, bend = show.normal(0, 2.6), show.normal(0, 1.2)
    trace((-40 + 1.4 * off, 34), (-40 + off, 56), (-40 + off + bend, 78), (-40 + off * .7, 98), (-40 + off * .5, 122), (-40 + off * .8, 150), strength=show.uniform(.6, 1))
for k in range(3):
    side = show.choice((-1, 1))
    trace((-40 + side * 46, 26 + show.normal(0, 1)), (-40 + side * 22, 27.5), (-40 + side * 7, 34), (-41 + show.normal(0, 2), 50), (-40 + show.normal(0, 2), 74), strength=show.uniform(.5, .9))
for a, b, size in ((-47.5, 57, 4.4), (-32, 69, 3.0), (-32, 90, 4.4), (-48.5, 97, 3.4), (-57, 84, 2.6), (-24, 76, 2.6)):
    spot('straw', a, b, size)
for side in (-1, 1):
    edge_ = [(-40 + side * 12.45, b) for b in (49.5, 76, 105)]
    marks.strip(ways(*(edge_ if side > 0 else edge_[::-1])), 'swept', 1.1)
for _ in range(70):
    side, b = show.choice((-1, 1)), show.uniform(50, 106)
    spot('litter' if show.random() < .65 else 'steps', -40 + side * show.uniform(15, 23.5), b, show.uniform(2, 3.2))
# Feet have trodden the fair's square and the ground around the camp's fires.
for _ in range(46):
    t, far = show.uniform(0, 6.3), show.uniform(7, 27)
    spot(('steps', 'litter', 'steps', 'straw')[int(show.integers(4))], -106 + far * np.cos(t), 86 + .85 * far * np.sin(t), show.uniform(2.4, 4))
for a, b, size in ((-120, 92, 4.5), (-113, 106, 3.2), (-90, 71, 4), (-126, 74, 3.4)):
    spot('straw', a, b, size)
for k in range(4):
    trace((-150, 84 + 5 * k), (-128, 80 + 8 * k + show.normal(0, 2)), (-104 + show.normal(0, 4), 106 + 1.5 * k), (-74, 110 - 2 * k), strength=.8)
for a, b in ((-250, 62), (-222, 84), (-252, 98), (-196, 96), (-182, 66), (-222, 56)):
    for _ in range(5):
        spot('steps', a + show.normal(0, 2.4), b + show.normal(0, 2.4), 4)
# The pits' alley.
for k in range(6):
    off = show.uniform(-3, 3)
    trace((2, 80 + off), (26, 80 + off + show.normal(0, 1)), (50, 80 + off + show.normal(0, 1)), (80, 80 + off), strength=show.uniform(.5, 1), kind='worn' if k < 2 else 'tread', wide=.6 if k < 2 else .36)
    for side in (-1, 1):
        a = 15 + 10.4 * k
        trace((a - 1, 80 + side * 12), (a - 1 + show.normal(0, .3), 80 + side * 6), (a + show.choice((-1, 1)) * 6, 80 + side * 1.5), strength=.8)
        spot('oil', a + show.uniform(-2, 2), 80 + side * 10.5, 1.4)
        if show.random() < .5:
            spot('straw', a + 4.6, 80 + side * show.uniform(2, 6), show.uniform(2.2, 4))
# In the pit: the racing line, and rings where trucks danced.
for off in (-3.4, -1.9, -.4, .9, 2.2, 3.6):
    marks.strip(track_round(OVAL[0], OVAL[1] + off)[::2], 'worn', .95, show.uniform(.65, 1), step=2.8)
for a, b, r in ((66, 14, 7), (62, -20, 9), (-12, 25, 8), (-8, -27, 7), (20, 33, 9)):
    t = np.linspace(0, show.uniform(4, 6), 40) + show.uniform(0, 6)
    trace(*[(PIT[0] + a + r * np.cos(v_), PIT[1] + b + r * np.sin(v_)) for v_ in t])
for k in range(9):
    a, b, t = PIT[0] + show.uniform(-50, 66), PIT[1] + show.uniform(-26, 26), show.uniform(0, 6.3)
    trace((a, b), (a + 14 * np.cos(t), b + 14 * np.sin(t)), (a + 27 * np.cos(t + .35), b + 27 * np.sin(t + .35)), (a + 38 * np.cos(t + .8), b + 38 * np.sin(t + .8)), strength=.9)
for k in range(14):
    t = show.uniform(0, 6.3)
    spot('puddle' if k % 3 else 'puddleLong', PIT[0] + (OVAL[0] + 20) * np.cos(t) * show.uniform(.5, 1.25), PIT[1] + OVAL[1] * np.sin(t) * show.uniform(.6, 1.15), show.uniform(2.5, 5.5))
    spot('clods', PIT[0] + show.uniform(-70, 70), PIT[1] + show.uniform(-48, 48), show.uniform(2, 3.5))
# Rubber before and behind the start lines, oil where engines wait.
for b, long in ((-40, 75), (-66, 60)):
    for lane_ in (-2.2, 2.2):
        for k in range(2):
            off = show.normal(0, .25)
            trace((START - 13, b + lane_ + off), (START + 10, b + lane_ + off), (START + long * show.uniform(.5, 1), b + lane_ + off + show.normal(0, .3)), kind='rubber', wide=.42, strength=.9)
        spot('oil', START - 6, b + lane_, 2.6)
for b in (-92, -118, -144, -170):
    for k in range(3):
        off = show.normal(0, .8)
        trace((START - 34, b + off * 2), (START - 12, b + off), (START + 8, b + off), (START + 40, b + off), strength=.9)
    spot('oil', START - 9, b, 2.6)
    spot('clods', START - 4, b + show.uniform(-3, 3), 3.5)
    spot('puddleLong', START - 20 + show.uniform(-4, 4), b + show.uniform(-5, 5), 4)
for path, size, long in (('ShowTruck', 4.2, 1.5), ('RacePickup', 3.0, 2.05), ('FoodVan', 3.0, 1.0), ('ParkedTruck', 3.4, 2.0), ('ParkedPickup', 2.9, 2.05), ('ParkedOther', 2.9, 2.05), ('ParkedWagon', 2.8, 1.85)):
    for x_, _, z_, way_, _ in trees.get('Props/' + path, ()):
        marks.patch('shade', x_, z_, size, way_, long, cell=3)
for a, off, _ in GRID:
    spot('shade', PIT[0] + a, PIT[1] + OVAL[1] + off, 3.0, heading=45, stretch=2, strength=.8, cell=3)
for a, b in ((-4, -20), (-9, -20), (-6, 2)):
    spot('shade', PIT[0] + a, PIT[1] + b, 6.6, heading=45, strength=1, cell=3)
lines.append(marks.build(FOLDER))
# For derbies the pit is strewn with straw, in the middle and before the tyre wall, and fights have left their tracks.
RING, fight, luck = (PIT[0] + 34, PIT[1]), Marks(land, step=2.0, seed=8), np.random.default_rng(8)
for far, count, size in ((3.5, 7, 5.5), (30.5, 34, 5.0), (32.0, 26, 4.2)):
    for k in range(count):
        t, off = 2 * np.pi * (k + luck.uniform(-.3, .3)) / count, far + luck.normal(0, .7)
        fight.patch('straw', *at(RING[0] + off * np.cos(t), RING[1] + off * np.sin(t)), size * luck.uniform(.8, 1.25))
for k in range(16):
    t, r, long = luck.uniform(0, 2 * np.pi), luck.uniform(7, 17), luck.uniform(1.2, 3.4)
    a, b = RING[0] + 11 * np.cos(t), RING[1] + 11 * np.sin(t)
    turns = t + np.linspace(0, long, 24)
    fight.wheels(np.array([at(a + r * np.cos(v_), b + r * np.sin(v_)) for v_ in turns]), kind='rubber' if k % 3 else 'tread', strength=luck.uniform(.6, 1))
SETS['pitwall'].append(fight.build(FOLDER, 'Pit'))

# From these places one sees far: u, v, and the way one looks. No tree grows before them.
for a, b, aside in ((-57.2, 64, -82), (-119.5, 103, 36), (97, 311, 153), (-132, 236, 30), (POND[0] - 80, POND[1] + 16, 20)):
    t = np.radians(-aside)
    places += [tuple(at(a + np.cos(t) * d, b + np.sin(t) * d)) for d in range(0, 46, 5)]
for path in trees:
    if path.startswith('Nature'):
        trees[path] = clear(trees[path], places, 3.5)
level.scatter(FOLDER, trees)

# ---- the text ----------------------------------------------------------------------------------
starts = [at(-40 + (-4 if k % 2 else 4) * (k > 0), 74 - 9 * ((k + 1) // 2)) for k in range(10)]
PUDDLE = 'WaterSurface.Shallow=#7f5f35 WaterSurface.Deep=#5e4523 WaterSurface.Clarity=0.15 WaterSurface.Waves=0.12'


def spots(*rows):
    return ''.join('{:.1f} ~{} {:.1f} {:.0f} {}\n'.format(at(a, b)[0], high, at(a, b)[1], (aside + 45) % 360, pitch) for a, b, high, aside, pitch in rows)


def room(a, b, wide, deep, long, aside=0, y='~', more=''):
    """A box of water, mud or a zone: `long` metres along its heading."""
    px, pz = at(a, b)
    return f'{px:.1f} {y} {pz:.1f} {wide} {deep} {long} {(aside + 45) % 360:.0f} {more}'.rstrip() + '\n'


hole_bed = land.at(*at(HOLE[0], HOLE[1]))
channel = land.at(*at(START + 100, STRIPS['water']))
level.text(FOLDER, f'''
# Made by art/levels/arena.py
[level]
number = 5
size = {SIZE}
temperature = 15
mudHolds = false
ranked = true
winchSpeed = 200
rivalTyres = 1 3 4 7
air = arena
nightAir = arenaNight
music = stadium workshop ridge trail
nightMusic = stadium ridge embers
missionMusic = stadium chase redline
raceMusic = redline stadium chase

{light_of('Arena')}
{sections(weights, grass=dict(grassColour='#857a3e', texture='Ground/meadow'), meadow=dict(surface='offroad', deform=10, rut=.03, grass=.9, grassHeight=.16, grassColour='#66663a', texture='Ground/grass'))}
[start]
''' + ''.join(f'{a:.1f} ~0.1 {b:.1f} 315\n' for a, b in starts) + f'''
[points views]

{land.road_points()}{LANE}[points crowd]
{spots((-40, PIT[1] + 92, 3, 0, 0), (-100, PIT[1] - 84, 3, 0, 0), (20, PIT[1] - 84, 3, 0, 0), (START + 70, -18, 2, 0, 0), *((a, b, 2, 0, 0) for a, b in ((83, -26), (273, -26), (213, -76), (3, -80))))}
[points masts]
{spots(*masts)}
[points deer]
{spots((-200, -470, 0, 0, 0), (190, -600, 0, 90, 0), (60, 640, 0, 200, 0))}
[floodlight]
{room(PIT[0], PIT[1], 2 * SHORT + 96, 1, 2 * LONG + 96)}{room(-40, 98, 44, 1, 104)}{room(-40, 54, 8, 1, 12)}{room(90, -70, 200, 1, 720)}{room(-660, 0, 30, 1, 460)}{room(560, 0, 30, 1, 560)}
[water]
{room(HOLE[0], HOLE[1], 2 * HOLE[3], 1.2, 2 * HOLE[2], 0, f'{hole_bed + .30:.2f}', PUDDLE)}{room(START + 100, STRIPS['water'], 11.2, 1, 222, 0, f'{channel + .26:.2f}')}{room(POND[0], POND[1], 190, 4, 190, 0, f'{WATER:.2f}')}
[zone nowinch]
{room(-40, 76, 40, 12, 60, 90, '~6')}
[zone derby]
{room(PIT[0] + 34, PIT[1], 70, 12, 70, 0, '~9')}
[place]
''' + '\n'.join(lines) + ''.join(f'\n\n[place {name}]\n' + '\n'.join(group) for name, group in SETS.items()))
print({k[k.index('/') + 1:]: len(v) for k, v in trees.items()})
