"""Hills: a green dale with a beck, a village at a crossing and a viaduct; hairpins up one side, cliffs, a quarry and a moor on the other."""
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree
from land import Land, clear, covers, gather, even, gentle, heading, smooth, spline
import level
from layers import sections
from light import sections as light_of
import walls

FOLDER = 'content/Levels/Hills'
WATER = 20.0
land = Land(404)
x, z, rng = land.x, land.z, land.rng

# ---- the dale ----------------------------------------------------------------------------------
# Everything lies by how far it is from the line along which the dale runs; south of it is `right`.
dale = spline([(-60, 545), (80, 522), (230, 472), (390, 441), (540, 448), (690, 478), (840, 474), (960, 442), (1084, 420)])
away, right, along = land.beside(dale, 760)
south = smooth(-30, 30, right)
beck = spline([(-50, 548), (60, 512), (120, 536), (190, 492), (262, 452), (318, 470), (380, 434), (470, 426), (528, 462), (590, 440), (652, 462), (712, 500), (772, 474), (850, 470), (905, 450), (962, 456), (1074, 420)])
to_beck, _, _ = land.beside(beck, 60)
MERE = (878, 462)
to_mere = np.hypot((x - MERE[0]) * .62, z - MERE[1]) - 40 + 4 * land.noise(80, 14)
steepness = land.noise(560, 190, 1.2)
reach_s = away * (1 + .10 * steepness) + 6 * land.noise(160, 50)
reach_n = away * (1 + .09 * land.noise(520, 160, 1.2)) + 8 * land.noise(170, 45)
rise_s = np.interp(reach_s, [0, 46, 66, 98, 126, 280, 335, 400, 480], [21.2, 21.8, 25.5, 28, 36, 92, 101, 105, 104])
rise_n = np.interp(reach_n, [0, 44, 90, 145, 205, 265, 335, 425, 520, 620], [21.2, 21.7, 25, 33, 46, 58, 70, 86, 100, 104])
land.h = rise_n + (rise_s - rise_n) * south
high = smooth(30, 70, land.h)
land.h += high * (6.5 * land.noise(340, 90, 1.4) + .35 * land.noise(60, 16))
BEACON, PASS = (318, 116), (600, 118)
for a, b, r, up in ((*BEACON, 74, 8), (*PASS, 66, -11), (806, 150, 92, 13), (90, 240, 90, 10), (600, 905, 120, 16), (930, 900, 120, 8), (950, 640, 90, -10)):
    land.h += up * np.exp(-((x - a) ** 2 + (z - b) ** 2) / r ** 2)

# A moor lies level behind the first hill in the north-west.
MOOR = (196, 800)
moor = smooth(1.30, .66, np.hypot((x - MOOR[0]) / 190, (z - MOOR[1]) / 128) + .09 * land.noise(150, 30))
MOOR_TOP = 72.0
land.h += (MOOR_TOP + .8 * land.noise(90, 25) - land.h) * moor
# Becks that come down the sides have cut gills.
gill = spline([(742, 96), (722, 168), (730, 238), (712, 300), (713, 352), (702, 420), (704, 470)])
force = spline([(372, 800), (396, 716), (372, 640), (392, 566), (378, 500), (386, 440)])
for line, deep in ((gill, 9), (force, 7)):
    d, _, at = land.beside(line, 46)
    cut = deep * smooth(0, 60, at) * smooth(len(line), len(line) - 110, at)
    land.h -= (cut * smooth(30, 2, d * (1 + .2 * land.noise(50, 12))) ** 1.5 * (d < 45)).astype(np.float32)
to_gill = np.minimum(land.distance(gill, 40), land.distance(force, 40))
land.h = land.h.astype(np.float32)
land.erode(drops=4, wear=.05)

# Beds of limestone come to light north of the beck: walls of it, with level ground on top.
lime = smooth(-.5, .2, land.noise(260, 60) + .5) * (1 - south) * smooth(2, 14, to_gill + 6) * (1 - moor)
beds = land.h + 1.8 * land.noise(190, 40) + .5 * land.noise(30, 8)
step = np.interp(beds, [0, 42, 49.5, 50.6, 57, 63, 64.0, 70, 77, 77.9, 84, 200], [0, 42, 45.6, 53.4, 57, 59.8, 67.6, 70, 73.3, 80.4, 84, 200]) - beds
land.h += (lime * step).astype(np.float32)

# The quarry has eaten three steps into the hill; the way in is level.
PIT, PIT_FLOOR = (838, 742), 47.0
turned = np.radians(28)
pu, pv = (x - PIT[0]) * np.cos(turned) + (z - PIT[1]) * np.sin(turned), (z - PIT[1]) * np.cos(turned) - (x - PIT[0]) * np.sin(turned)
to_pit = (np.hypot(pu / 1.32, pv) - 44) * 1.1 + 3.0 * land.noise(60, 12) + .7 * land.noise(14, 5)
hill = 26 * np.exp(-((x - 868) ** 2 + (z - 792) ** 2) / 105 ** 2)
land.h += hill.astype(np.float32)
stairs = PIT_FLOOR + np.interp(to_pit, [0, 1.0, 2.4, 12, 13.4, 23, 24.4, 34, 35.4, 50], [0, .9, 8.2, 8.7, 16.4, 16.9, 24.6, 25, 32.5, 48])
land.h = np.where((to_pit < 50) & (stairs < land.h), stairs, land.h)
land.h = np.where(to_pit < 0, PIT_FLOOR + .25 * land.noise(30, 8), land.h).astype(np.float32)
POOL = (860, 770)
to_pool = np.hypot((x - POOL[0]) * .8, z - POOL[1]) - 15 + 2.5 * land.noise(30, 8)
land.h -= (1.9 * smooth(3, -6, to_pool) * (to_pit < 4)).astype(np.float32)
land.slide(2.1)

# Water.
land.h = np.maximum(land.h, WATER + .95 + .22 * land.noise(50, 9))
wide = 2.6 + .8 * land.noise(70, 8)
bank = WATER - .62 + 2.2 * smooth(0, 1, (to_beck - wide) / 4.2) + .06 * land.noise(14, 2)
land.h = np.where(to_beck < 12, np.minimum(land.h, bank), land.h)
shore = WATER - 2.2 + 2.2 * smooth(-22, 0, to_mere) + np.clip(to_mere, 0, 30) * .12
land.h = np.where(to_mere < 24, np.minimum(land.h, shore), land.h).astype(np.float32)
wet = (land.blur(land.h, 1) < WATER + .3).astype(np.float32)

# ---- roads -------------------------------------------------------------------------------------
CROSSING = (430.0, 378.0)
TERRACE = 25.7
land.h += (TERRACE - land.h) * smooth(84, 42, np.hypot((x - CROSSING[0]) * .66, (z - CROSSING[1] + 2) * 1.3)) * smooth(9, 30, to_beck)
land.level(*BEACON, 13)
ways = {}


def on(name, a, b):
    """The point of a road nearest to a spot, where others join it."""
    return tuple(ways[name][index(ways[name], (a, b))])


def index(line, spot):
    return int(np.argmin(np.hypot(*(line - np.asarray(spot, float)).T)))


def lay(name, kind, line, pins=(), **more):
    usual = dict(lane=dict(half=2.7, crown=.05, grade=.11, bank=1.2), gravel=dict(half=2.5, crown=.05, grade=.13, bank=1.1, fill=1.5), track=dict(half=1.9, ruts=.05, grade=.17, bank=1.2), steps=dict(half=2.4, grade=.4, bank=.3, fill=1))[kind]
    line = even(np.asarray(line, float))
    ways[name] = land.road(kind, line, level=[(index(line, spot), height) for spot, height in pins], **{**usual, **more})


def way(*points, steep=.10, radius=13):
    return gentle(land.way(points, steep, wet), radius)


def ford(x):
    """Where a road wades through the beck: 16 m before it, the middle, and 16 m after it."""
    i = index(beck, (x, beck[np.argmin(np.abs(beck[:, 0] - x)), 1]))
    ahead = beck[i + 4] - beck[i - 4]
    square = np.array([-ahead[1], ahead[0]]) / np.hypot(*ahead)
    return tuple(beck[i] - 17 * square), tuple(beck[i]), tuple(beck[i] + 17 * square)


def through(*legs):
    """Legs one after the other, softened where they meet."""
    line = even(np.vstack([np.asarray(leg, float) for leg in legs]))
    ends = line[[0, -1]].copy()
    line = ndimage.gaussian_filter1d(line, 6, axis=0, mode='nearest')
    line[0], line[-1] = ends
    return gentle(even(line), 13)


DECK = WATER + 2.45
BRIDGE = beck[index(beck, (432, 428))]
lay('lane', 'lane', spline([(24, 470), (110, 452), (200, 424), (280, 398), (360, 381), CROSSING, (505, 379), (580, 394), (648, 407), (740, 408), (812, 396), (880, 386), (960, 356), (1004, 350)]), pins=[(CROSSING, TERRACE)])
lay('north', 'lane', spline([CROSSING, (431, 402), tuple(BRIDGE), (433, 456), (446, 500), (478, 540), (500, 586), (490, 628)]), pins=[(CROSSING, TERRACE)] + [(BRIDGE + (0, d), DECK) for d in (-6, 0, 6)])
# The old railway: dams lead to both ends of the viaduct, and slope down below its first arches.
RAIL, SPANS, SPAN = 38.0, 11, 14.0
SOUTH_END, NORTH_END = np.array([648.0, 372.0]), np.array([648.0, 372.0 + SPANS * SPAN])
before = land.h.copy()
for end, foot in ((SOUTH_END, (648, 330)), (NORTH_END, (648, 606))):
    d, _, _ = land.beside(even(np.array([end, foot], float)), 60)
    land.h = np.where(d < 58, np.maximum(land.h, RAIL - .9 - np.maximum(d - 4.5, 0) / 1.25), land.h).astype(np.float32)
rail = dict(half=2.6, crown=.03, grade=.035, bank=.9, fill=1.2)
lay('rail', 'gravel', spline([tuple(SOUTH_END - (0, .5)), (648, 352), (640, 328), (606, 315), (540, 317), (470, 324), (400, 326), (330, 338), (250, 350), (150, 372), (40, 398)]), pins=[(SOUTH_END - (0, 3), RAIL), (SOUTH_END - (0, 13), RAIL)], **rail)
lay('quarry', 'gravel', spline([tuple(NORTH_END + (0, .5)), (648, 562), (657, 602), (690, 640), (736, 664), (778, 692), (812, 720)]), pins=[(NORTH_END + (0, 3), RAIL), (NORTH_END + (0, 13), RAIL), ((812, 720), PIT_FLOOR), ((796, 707), PIT_FLOOR - .3)], **{**rail, 'grade': .08, 'fill': .8})
lay('hairpins', 'gravel', spline([CROSSING, (431, 350), (434, 328), (452, 309), (500, 302), (560, 299), (585, 281), (564, 262), (510, 261), (462, 260), (439, 241), (462, 222), (510, 222), (572, 221), (597, 202), (574, 183), (520, 182), (450, 180), (404, 166), (366, 160)]), pins=[(CROSSING, TERRACE)], grade=.14)
lay('beacon', 'gravel', even(spline([(366, 160), (330, 156), (296, 136), (BEACON[0] - 8, BEACON[1] + 10)])), grade=.2, half=2.2, bank=.8)
a, mid, b = ford(146)
lay('meadow', 'track', through(way(on('north', 444, 496), (330, 505), (230, 528), b if b[1] > a[1] else a), [mid], way(a if b[1] > a[1] else b, on('lane', 110, 452))), pins=[(mid, WATER - .36)])
fords = [('meadow', mid)]
a, mid, b = ford(990)
lay('mere', 'track', through(way(on('north', 447, 502), (560, 492), (648, 491), (740, 530), (860, 522), (950, 500), b if b[1] > a[1] else a), [mid], way(a if b[1] > a[1] else b, on('lane', 965, 354))), pins=[(mid, WATER - .34)])
fords.append(('mere', mid))
a, mid, b = ford(592)
lay('mill', 'track', through(way(on('lane', 560, 389), a if b[1] > a[1] else b), [mid], way(b if b[1] > a[1] else a, on('mere', 612, 492))), pins=[(mid, WATER - .38)])
fords.append(('mill', mid))
lay('moor', 'track', through(way(on('meadow', 190, 536), (104, 584)), spline([(104, 584), (72, 618), (54, 660), (70, 692), (112, 704), (132, 722), (110, 742), (72, 752), (58, 776), (84, 800), (140, 800)]), way((140, 800), MOOR, (318, 838))), bank=.8, fill=2.2, grade=.2)
lay('farm', 'track', way(on('north', 490, 627), (482, 654), (448, 696), (470, 770), on('moor', 316, 838), steep=.13))
lay('plateau', 'track', way(on('farm', 470, 770), (590, 752), (690, 742), (740, 708), on('quarry', 788, 699), steep=.12))
lay('ridge', 'track', through(way(on('hairpins', 450, 180), PASS, (720, 104), (800, 112), steep=.12), spline([(800, 112), (880, 128), (962, 168), (968, 196), (900, 212), (860, 232), (876, 254), (960, 270), (996, 296), (966, 326), on('lane', 930, 366)])), bank=.8, fill=1.8, grade=.2)
lay('sheep', 'track', through(way(on('beacon', 292, 134), (230, 122), (160, 130), steep=.12), spline([(160, 130), (88, 146), (62, 168), (90, 190), (160, 208), (178, 232), (150, 250), (76, 262), (52, 288), (76, 312), (140, 326), (150, 350), on('rail', 110, 382)])), half=1.6, bank=.8, fill=1.8, grade=.2)
# Ways for those who crawl: up the gill, up the quarry's steps, and straight through the cliffs.
lay('gill', 'steps', through([on('lane', 704, 408)], gill[30:-70][::-1], way(tuple(gill[30]), on('ridge', 716, 110), steep=.2)))
turn = np.linspace(np.radians(238), np.radians(398), 90)
out = np.interp(np.linspace(0, 1, 90), [0, .08, 1], [-9, -2, 45]) / 1.1 + 44
ring = np.column_stack([PIT[0] + 1.32 * out * np.cos(turn) * np.cos(turned) - out * np.sin(turn) * np.sin(turned), PIT[1] + 1.32 * out * np.cos(turn) * np.sin(turned) + out * np.sin(turn) * np.cos(turned)])
lay('benches', 'steps', even(ring), half=2.8, grade=.24, bank=.12, fill=.5)
lay('scars', 'steps', way(on('north', 499, 580), (560, 640), (604, 700), on('plateau', 640, 748), steep=.5, radius=9))
# Short cuts for those who trust their tyres, and have a winch.
lay('mire', 'track', way(on('moor', 112, 790), (152, 752), (214, 740), (268, 770), on('moor', 306, 834)), ruts=.12)
lay('reeds', 'track', way(on('meadow', 336, 504), (296, 490), (252, 492), on('meadow', 206, 532)), ruts=.12)
# Under the viaduct and the bridge there is air.
d = np.maximum(np.abs(x - SOUTH_END[0]), 0)
for end, sign in ((SOUTH_END, 1), (NORTH_END, -1)):
    out = (z - end[1]) * sign
    cone = np.maximum(RAIL - 1.3 - np.hypot(np.maximum(d - 4.5, 0), out) / 1.2, before)
    land.h = np.where((d < 44) & (out > .6) & (out < 60) & (land.near['lane'] > 7) & (land.near['track'] > 5), np.minimum(land.h, cone), land.h).astype(np.float32)
to_bridge = np.hypot(x - BRIDGE[0], z - BRIDGE[1])
under = smooth(8.4, 7, to_bridge)
land.h += (np.minimum(land.h, np.where(to_beck < 3.9, WATER - .65, DECK - .12)) - land.h) * under

# ---- where people live -------------------------------------------------------------------------
homes = []


def beside(name, metres, off, turn=0.0):
    """A spot `off` metres to the right of a road, and the heading along it."""
    line = ways[name]
    i = int(np.clip(metres, 0, len(line) - 1))
    a = np.radians(heading(line, i, 6))
    return (*(line[i] + off * np.array([np.cos(a), -np.sin(a)])), heading(line, i, 6) + turn)


def home(path, spot_, r=6.5):
    """A building on level ground."""
    a, b, turn = spot_
    d = np.hypot(x - a, z - b)
    top = float(np.median(land.h[d < r * .7]))
    land.h += ((top - land.h) * smooth(r * 1.9, r, d) * (1 - np.clip(land.core * 1.5, 0, 1))).astype(np.float32)
    homes.append((path, a, b, turn, top, r))


# Fronts look to the road: from its right side that is to the left.
AT = index(ways['lane'], CROSSING)
LEFT, RIGHT = 90, 270
for path, metres, off, r in (('CottageRow', AT - 30, 10.5, 10), ('Cottage', AT - 50, 11, 6), ('CottageBlue', AT - 20, -11, 6), ('Cottage', AT - 36, -12, 6), ('Inn', AT + 26, -11.5, 9), ('CottageRow', AT + 52, -11, 10), ('Cottage', AT + 74, -12, 6), ('CottageBlue', AT + 68, 11, 6)):
    home('Props/' + path, beside('lane', metres, off, LEFT if off > 0 else RIGHT), r)
home('Props/Church', beside('lane', AT + 32, 21, LEFT), 12)
for path, name, metres, off, r in (('Cottage', 'north', 30, -11, 6), ('Cottage', 'north', 96, 11, 6), ('FieldBarn', 'north', 248, 13, 8), ('CottageBlue', 'north', 262, -12, 7), ('FieldBarn', 'rail', 240, 13, 8), ('Cottage', 'rail', 120, 11, 6)):
    home('Props/' + path, beside(name, metres, off, LEFT if off > 0 else RIGHT), r)
for a, b, turn in ((156, 602, 20), (268, 604, 190), (566, 552, 170), (758, 596, 185), (214, 306, 350), (884, 322, 350), (556, 842, 200), (940, 560, 170)):
    home('Props/FieldBarn', (a, b, turn), 7)
RING = (372.0, 872.0)
home('', (*RING, 0), 16)
# A farm's yard beside the lane, where people meet on market days: everybody starts there.
LOT_AT = AT - 88
px, pz, FIRST = beside('lane', LOT_AT, -13.2)
ahead_, right_ = np.array([np.sin(np.radians(FIRST)), np.cos(np.radians(FIRST))]), np.array([np.cos(np.radians(FIRST)), -np.sin(np.radians(FIRST))])
u, v = (x - px) * ahead_[0] + (z - pz) * ahead_[1], (x - px) * right_[0] + (z - pz) * right_[1]
to_yard = np.maximum(np.abs(u) - 27, np.maximum(v - 8.2, -20.5 - v))
land.h += ((land.at(*ways['lane'][LOT_AT]) - land.h) * smooth(10, 1, to_yard) * (land.near['lane'] > 2.6)).astype(np.float32)
land.core = np.maximum(land.core, smooth(2, -1, to_yard)).astype(np.float32)

# ---- walls -------------------------------------------------------------------------------------
ahead = np.gradient(ndimage.gaussian_filter1d(dale, 30, axis=0, mode='nearest'), axis=0)
ahead /= np.hypot(*ahead.T)[:, None]
aside = np.column_stack([ahead[:, 1], -ahead[:, 0]])        # south of the dale's line


def spot(run, off):
    """By metres along the dale and metres south of it."""
    at = lambda line: np.stack([np.interp(run, np.arange(len(dale)), line[:, k]) for k in (0, 1)], -1)
    return at(dale) + at(aside) * np.asarray(off, float)[..., None]


lines, wobble = [], lambda n: ndimage.gaussian_filter1d(rng.standard_normal(n), 22, mode='nearest') * 22
runs = [np.cumsum(rng.uniform(62, 118, 16)) + 62 for _ in range(2)]
for side, stops in zip((1, -1), runs):
    head = lambda run: (258 if side > 0 else 196) + 16 * np.sin(run / 83 + side) + 7 * np.sin(run / 31)
    low = 62 if side > 0 else 56
    for k, run in enumerate(stops):
        off = np.arange(low if side > 0 or k % 3 == 0 else 14, head(run) + 1, 1.0)
        lines.append(spot(run + wobble(len(off)), side * off))
    run = np.arange(64, 1120, 1.0)
    lines.append(spot(run, side * head(run)))
    for a, b in zip(stops, stops[1:]):                     # walls along the slope, no two in line
        for part in ((.50,) if rng.random() < .6 else (.36, .68)):
            run, at = np.arange(a, b, 1.0), low + (head(a) - low) * (part + rng.uniform(-.07, .07))
            lines.append(spot(run, side * (at + wobble(len(run)))))
# Two go straight over the fells, and the moor has its pens.
lines += [spline([(250, 690), (262, 760), (300, 860), (312, 1012)]), spline([(560, 800), (592, 880), (612, 1012)]), spline([(330, 240), (300, 180), (262, 60), (250, 12)]), spline([(770, 230), (784, 150), (812, 12)])]
for a, b, r in ((262, 742, 7), (690, 804, 8), (838, 214, 7)):
    bow = np.linspace(.35, 2 * np.pi - .35, int(6.2 * r))
    lines.append(even(np.column_stack([a + r * np.sin(bow), b + r * np.cos(bow)])))
# A lane runs between walls, but for the village.
for name, first, last, off in (('lane', 150, 320, 5.8), ('lane', 150, 262, -5.8), ('lane', 690, 950, 5.8), ('lane', 690, 950, -5.8), ('north', 100, 258, 5.4), ('north', 100, 258, -5.4),
                              ('hairpins', 92, 236, -5.4), ('hairpins', 262, 404, 5.4), ('hairpins', 424, 566, -5.4), ('hairpins', 592, 770, 5.4)):
    road = ways[name][first:last]
    a = np.gradient(road, axis=0)
    lines.append(even(road + off * np.column_stack([a[:, 1], -a[:, 0]])))
village = np.hypot((x - CROSSING[0]) * .62, (z - CROSSING[1]) * 1.1)
# Gardens lie behind the houses.
gardens = []
for path, a, b, turn, _, r in homes:
    if path[6:9] in ('Cot', 'Inn'):
        half, t = r * .82 + 2.6, np.radians(turn)
        gardens.append(even(np.array([(a + p * np.cos(t) + q * np.sin(t), b - p * np.sin(t) + q * np.cos(t)) for p, q in ((-half, -2.6), (-half, 13), (half, 13), (half, -2.6))])))
lines += gardens
in_yard = lambda a, b: tuple(np.array([px, pz]) + a * ahead_ + b * right_)
for path, a, b, r in (('Cottage', 21.5, -15.5, 4.5), ('HayBarn', 4.5, -15.6, 7), ('FieldBarn', -13.5, -15.8, 5)):
    home('Props/' + path, (*in_yard(a, b), FIRST + RIGHT), r)
lines.append(even(np.array([in_yard(a, b) for a, b in ((31, -6), (30, -21.5), (-31, -21.5), (-31, 4))])))
free = np.minimum.reduce([np.min([np.hypot(x - a, z - b) - .72 * r for _, a, b, _, _, r in homes], 0), to_yard - .5, land.near['lane'] - 4.6, land.near['gravel'] - 4.4, land.near['track'] - 4.3, land.near['steps'] - 4.0, to_beck - 6.5, to_mere - 4, to_pit - 48,
                          np.hypot(np.maximum(np.abs(x - 648) - 9, 0), np.maximum(np.abs(z - 448) - 84, 0)) - 3, land.edge - 3,
                          np.hypot(x - 942, z - 366) - 20]).astype(np.float32)      # who misses the turn to the mere finds back
stony = land.slope(1.5)
# In tight bends and where roads meet one needs more room.
wide_bends = []
for road in ways.values():
    turning = np.abs(np.gradient(np.unwrap(np.arctan2(*np.gradient(ndimage.gaussian_filter1d(road, 3, axis=0, mode='nearest'), axis=0).T))))
    wide_bends += [road[[0, -1]], road[turning > 1 / 26]]
wide_bends = cKDTree(np.vstack(wide_bends))
built = []
for line in lines:
    line = even(line)
    line = line[(line.min(1) > 4) & (line.max(1) < 1020)]
    if len(line) > 8:
        keep = (land.at(line[:, 0], line[:, 1], free) > 0) & ((land.at(line[:, 0], line[:, 1], village) > 52) | any(line[0][0] == g[0][0] for g in (*gardens, lines[-1]))) & (land.at(line[:, 0], line[:, 1], stony) < .95) & (wide_bends.query(line)[0] > 7.5)
        if built:                                         # one of two that would run side by side
            near = cKDTree(np.vstack(built)).query(line)[0]
            keep &= ~((near < 3.2) & (ndimage.uniform_filter1d(near, 9) < 3.6))
        built += walls.split(line, keep, 9)
ends = np.array([(*line[k], *(line[k] - line[2 if k == 0 else -3])) for line in built for k in (0, -1)])

# Fields are what lies between them.
drawn = np.zeros((1024, 1024), bool)
for line in lines:
    a, b = np.clip(even(line, .5).astype(int), 0, 1023).T
    drawn[b, a] = True
fields, count = ndimage.label(~ndimage.binary_dilation(drawn))
sizes = np.bincount(fields.ravel(), minlength=count + 1)
cell = np.s_[np.clip(z[:, 0], 0, 1023).astype(int)][:, None], np.clip(x[0], 0, 1023).astype(int)[None]
use = rng.random(count + 1)
use[(sizes > 26000) | (np.arange(count + 1) == 0)] = -1
use = ndimage.maximum_filter(use[fields], 5)[cell].astype(np.float32)      # -1 on open land
fenced = land.blur((use >= 0).astype(np.float32), 1)

# ---- wet ground --------------------------------------------------------------------------------
hollows = []


def hollow(line, i, r, deep=.16):
    a, b = line[i]
    d = np.hypot(x - a, z - b) * (1 + .16 * land.noise(14, 4))
    top = land.at(a, b) - .10
    land.h += ((top - deep * smooth(r, r * .45, d) - land.h) * smooth(r * 2, r, d)).astype(np.float32)
    hollows.append((a, b, r, heading(line, i), top - .09))


def flattest(line, part, room=30):
    """Where a road is most level near that part of it."""
    heights = land.at(line[:, 0], line[:, 1])
    options = [i for i in range(max(int(len(line) * part) - room, 14), min(int(len(line) * part) + room, len(line) - 14))]
    return min(options, key=lambda i: np.ptp(heights[i - 9:i + 10]) + 3 * (heights[i] < WATER + .8) + 2 * any(np.hypot(*(line[i] - h[:2])) < 22 for h in hollows))


for name, part, r in (('meadow', .30, 6), ('meadow', .86, 6), ('mere', .16, 6.5), ('mere', .47, 7), ('mere', .62, 6), ('mere', .93, 6), ('moor', .70, 6.5), ('moor', .82, 7), ('farm', .86, 6), ('plateau', .20, 5.5), ('ridge', .36, 6), ('sheep', .12, 5.5)):
    hollow(ways[name], flattest(ways[name], part), r, .20)
for name, part, r in (('mire', .18, 9), ('mire', .44, 12), ('mire', .72, 11), ('reeds', .30, 10), ('reeds', .66, 12)):
    hollow(ways[name], flattest(ways[name], part, 12), r, .34)
# Rain stands in the yard.
for a, b, r in ((-21, -4.6, 2.6), (-8.4, .2, 1.7), (1.2, -6.6, 2.2), (11.2, .2, 1.6), (24.5, 5.6, 2.0)):
    hollow(np.array([in_yard(a, b), in_yard(a + 1, b)]), 0, r, .18)
# Gateways: where tracks pass a wall, hooves and wheels have made a mire.
gates = []
for line in lines:
    line = even(line)
    for name in ('meadow', 'mere', 'moor', 'farm', 'plateau', 'ridge', 'sheep', 'mill', 'reeds', 'mire'):
        road = ways[name]
        d, k = cKDTree(road).query(line)
        i = int(d.argmin())
        if d[i] < 1.3 and 12 < k[i] < len(road) - 12 and 6 < i < len(line) - 6 and all(np.hypot(*(road[k[i]] - g[:2])) > 14 for g in gates):
            posts = np.hypot(ends[:, 0] - road[k[i], 0], ends[:, 1] - road[k[i], 1]) < 8
            if posts.sum() >= 2:
                gates.append((*road[k[i]], name, int(k[i])))
for a, b, name, k in gates:
    line = ways[name]
    rise = np.ptp(land.at(*line[k - 5:k + 6].T))
    if rise < .55 and all(np.hypot(a - h[0], b - h[1]) > 16 for h in hollows):
        hollow(line, k, 4.2, .14)
print(len(hollows), 'hollows,', len(gates), 'gateways')
for name in ('meadow', 'mere', 'moor', 'farm', 'plateau', 'ridge', 'sheep', 'mill'):
    land.ease(ways[name][9:-13], 1.9, .19)
# What lies on the roads holds nobody who keeps going: only its middle is mud.
wet_ground = np.max([smooth(r * 1.3, r * .8, (np.hypot(x - a, z - b) + land.noise(12, 3) * .8) * (1 if r > 8 else 1.7)) for a, b, r, *_ in hollows], 0)

# ---- relief ------------------------------------------------------------------------------------
land.cobbles(ways['gill'][12:-12], 2.6, .10)
land.cobbles(ways['benches'][10:], 2.8, .07)
d, _, _ = land.beside(ways['scars'], 30)
on_rock = smooth(5, 3, d + .7 * land.noise(20, 3))
tread = (land.h + .10 * land.noise(14, 3)) / .24
land.h += (on_rock * smooth(.08, .16, land.blur(land.slope(3), 3)) * .85 * .24 * (np.floor(tread) + smooth(.5, .95, tread % 1) - tread)).astype(np.float32)
core = np.clip(land.core, 0, 1)
# Peat hags: the moor's skin is torn, black channels wind between its islands.
hag = smooth(.25, .75, np.abs(land.noise(46, 13, 1.1)) * -1 + .62) * moor * smooth(3.5, 7, land.near['track'])
land.h -= (1.05 * hag).astype(np.float32)
# Sheep have trodden steps along all steep grass.
slope = land.slope(2)
paths = smooth(.30, .42, slope) * smooth(.85, .62, slope) * smooth(76, 64, land.h) * (1 - core) * smooth(.1, .8, land.noise(130, 30) + .5)
tread = (land.h + .5 * land.noise(70, 16)) / 1.15
land.h += (paths * .38 * 1.15 * (np.floor(tread) + smooth(.45, .95, tread % 1) - tread)).astype(np.float32)
land.h += (1 - core) * land.noise(9, 1.4, .7) * (.022 + .08 * smooth(.7, 1.1, slope))
land.h = level.heights(FOLDER, land.h.astype(np.float32)).astype(np.float32)

# ---- what covers the ground --------------------------------------------------------------------
slope = land.slope()
patch, fine = land.noise(90, 8), land.noise(12, 2)
lane, gravel, trail, steps = (land.near[k] for k in ('lane', 'gravel', 'track', 'steps'))
steep = smooth(.80, 1.1, slope + .08 * fine)
damp = smooth(WATER + 3.4, WATER + 1.3, land.h + .5 * patch)
top_land = smooth(70, 88, land.h + 7 * patch) * (1 - fenced)
heath = np.clip(top_land * smooth(-.9, .5, land.noise(150, 22)) + moor * (1 - hag), 0, 1)
bed = smooth(WATER + .5, WATER - .1, land.h + .12 * fine) * (np.minimum(to_beck - 14, to_mere - 20) < 0)
in_pit = smooth(3, -2, to_pit + fine) * (land.h < PIT_FLOOR + 6)
works = smooth(47, 40, to_pit)
pavement = lime * smooth(.34, .2, slope) * smooth(.5, 1.1, land.noise(70, 14) + 1.6 * smooth(18, 4, ndimage.distance_transform_edt(steep < .5) * land.cell).astype(np.float32) - .9) * smooth(44, 52, land.h) * (1 - fenced * .7)
worn = np.clip(smooth(2.5, 1.5, trail + .25 * fine), 0, 1)
yard = smooth(.6, -.8, np.maximum(to_yard, -12.5 - v) + .6 * fine) * smooth(-2.3, -1.2, patch + .8 * fine - .5 * smooth(3, 7, np.abs(v)))
driven = yard * np.max([smooth(.45, .2, np.abs(v - k) + .1 * fine) for k in (-3.8, -2.2, 2.6, 4.2)], 0) * smooth(-1.2, .3, patch + fine)
mown = (use > .62) * (1 - damp)
weights = {
    'mud': np.maximum.reduce([7 * wet_ground, 3.2 * smooth(.35, .75, hag), 1.2 * bed * smooth(26, 6, np.abs(to_mere)) * (to_beck > 8)]),
    'dirt': np.maximum.reduce([2.1 * worn, .45 * smooth(.42, .62, slope) * smooth(.4, 1.2, fine + patch), 1.2 * smooth(4.6, 3.6, gravel + .5 * fine), 1.4 * in_pit * smooth(-.2, .8, patch), 3.2 * yard * smooth(.3, 1.2, patch + .6 * fine), 4 * driven, 4 * yard * smooth(-7, -9.5, v + fine)]),
    'gravel': np.maximum.reduce([4 * smooth(3.3, 2.5, gravel + .2 * fine), (2.6 + patch) * in_pit, 3.4 * yard, 2.4 * bed, 1.1 * smooth(4.4, 3.3, lane + .4 * fine), 2.4 * smooth(3.0, 2.0, steps + .4 * fine) * (works + .6 * smooth(-.2, .6, fine))]),
    'tarmac': 9 * smooth(2.85, 2.6, lane + .05 * fine),
    'turf': .55 + .9 * (use >= 0) * (use < .62) + 1.1 * damp + .8 * smooth(26, 10, to_gill) + .25 * patch.clip(0, 1) + 1.6 * smooth(6.5, 4.5, np.minimum(lane, gravel)) + 1.3 * smooth(70, 50, village),
    'grass': .10 + 1.9 * mown + .5 * smooth(.4, 1.5, patch + .4 * fine),
    'moor': 2.8 * heath + .5 * smooth(.6, 1.5, patch) * (1 - fenced) * smooth(40, 60, land.h),
    'limestone': np.maximum.reduce([3.4 * steep, 2.9 * pavement, 2.2 * smooth(3.4, 2.2, steps + .5 * fine) * (1 - works), 2.6 * works * smooth(.3, .6, slope)]),
}
bare = np.clip(np.maximum.reduce([steep, bed, yard, in_pit, smooth(3.1, 2.5, lane), .9 * smooth(3.3, 2.6, gravel), .9 * smooth(3.0, 2.0, steps + .4 * fine), works * smooth(.3, .6, slope), smooth(.35, .75, hag), wet_ground, .75 * pavement]), 0, 1)
for name in ('turf', 'grass', 'moor'):
    weights[name] = weights[name] * (1 - bare) * (1 - .65 * worn)
cover = dict(zip(weights, level.surfaces(FOLDER, covers(land, weights.values()))))
# Small bare patches would look like smears on a far slope: turf holds there.
patches, count = ndimage.label(cover['limestone'] > 0)
wide, leans = ndimage.sum(cover['limestone'] > .2, patches, np.arange(count + 1)) > 150, ndimage.mean(land.surface(slope), patches, np.arange(count + 1))
held = ((leans > .5) & (leans < 1.2) & ~wide)[patches] & (patches > 0)
level.surfaces(FOLDER, [np.where(held, cover['limestone'] + share if name == 'turf' else share * (name != 'limestone'), share) for name, share in cover.items()])

# ---- what grows --------------------------------------------------------------------------------
to_house = np.min([np.hypot(x - a, z - b) - 3 for _, a, b, *_ in homes], 0)
roads = np.minimum.reduce([trail + 1.2, gravel, lane, steps])
away_ = smooth(3.6, 5, roads) * (land.edge > 8) * ((land.h > WATER + .5)) * smooth(5, 9, to_house) * smooth(1, 5, to_yard) * (to_pit > 6) * (1 - np.clip(wet_ground * 2, 0, 1)) * ((np.abs(x - 648) > 6) | (np.abs(z - 449) > 88))
clear_ = away_ * smooth(5.5, 7.5, roads)
along_wall = cKDTree(np.vstack(built)).query(np.column_stack([x[::4, ::4].ravel(), z[::4, ::4].ravel()]), distance_upper_bound=12)[0].reshape(x[::4, ::4].shape)
along_wall = np.clip(ndimage.zoom(np.where(np.isfinite(along_wall), along_wall, 12), 2049 / 513, order=1), 0, 12).astype(np.float32)
off_wall = smooth(.9, 1.5, along_wall)
hedge = smooth(4.2, 2.4, along_wall) * smooth(1.3, 1.8, along_wall)
banks = smooth(16, 8, to_beck) * (to_beck > 6.5)
ravine = smooth(24, 8, to_gill) * smooth(2, 5, to_gill)
copse = np.max([smooth(r, r * .65, np.hypot((x - a) * s, z - b) + 5 * patch) for a, b, r, s in ((340, 560, 30, .8), (520, 350, 22, .7), (806, 340, 34, .7), (572, 620, 26, .9), (910, 520, 22, .6), (395, 352, 16, .8), (262, 516, 12, 1), (300, 474, 10, 1), (232, 480, 10, 1))], 0)
wood = ((np.abs(x - 246 - .12 * (z - 640)) < 46) & (np.abs(z - 648 + .1 * (x - 246)) < 40)) | ((np.abs(x - 930) < 52) & (np.abs(z - 214 - .3 * (x - 930)) < 0))
kind = land.noise(160, 25)
trees, woody = {}, []


def nature(path, density, gap, count, room=0.0, **more):
    pieces = land.scatter(np.clip(density, 0, 1).astype(np.float32), gap, count, **more)
    if room and woody:
        pieces = clear(pieces, np.vstack(woody), room)
    if room:
        woody.append(pieces[:, [0, 2]])
    trees['Nature/' + path] = pieces


# A square of spruces, planted in rows for timber.
rows = np.stack(np.meshgrid(np.arange(196, 300, 3.3), np.arange(600, 700, 2.9)), -1).reshape(-1, 2) + rng.normal(0, .28, (1, 2))
rows = rows + rng.normal(0, .25, rows.shape)
good = land.at(rows[:, 0], rows[:, 1], (wood * (clear_ > .6) * (slope < .8)).astype(np.float32)) > .6
rows = rows[good & (rng.random(len(rows)) > .04)]
size = rng.uniform(.62, .80, len(rows))
trees['Nature/Spruce'] = np.column_stack([rows[:, 0], land.at(*rows.T) - .05, rows[:, 1], rng.uniform(0, 360, len(rows)), size])
woody.append(rows)
windy = smooth(46, 66, land.h)
for path, density, gap, count, scale in (
        ('BroadleafTall', clear_ * off_wall * (.55 * copse + .05 * banks * smooth(0, .8, kind) + .10 * ravine * (1 - windy)), 6.5, 240, (.7, 1.05)),
        ('Broadleaf', clear_ * off_wall * (.6 * copse + .10 * banks + .045 * hedge * (1 - windy) + .0009 * (1 - windy) * (use >= 0) + .15 * ravine * (1 - windy)), 6, 520, (.65, 1.1)),
        ('Birch', clear_ * off_wall * (.3 * copse + .06 * banks + .35 * ravine), 4, 330, (.6, .95)),
        ('Rowan', clear_ * off_wall * (.35 * ravine + .02 * hedge + .004 * steep + .006 * lime), 5, 300, (.6, 1.05)),
        ('HawthornMay', clear_ * off_wall * (.09 * hedge * smooth(-.2, .6, kind) + .0022 * (1 - heath) * (1 - mown) + .04 * banks), 5.5, 420, (.65, 1.1)),
        ('Hawthorn', clear_ * off_wall * (.07 * hedge + .0018 * (1 - heath) * (1 - mown) + .05 * banks + .12 * copse), 5.5, 420, (.6, 1.1)),
        ('HawthornBent', clear_ * off_wall * windy * (.0035 + .03 * hedge + .02 * pavement), 8, 210, (.7, 1.15)),
        ('HawthornBentMay', clear_ * off_wall * windy * (.0028 + .025 * hedge + .02 * pavement), 8, 170, (.7, 1.15))):
    nature(path, density, gap, count, 4.2, scale=scale, sink=.06)
for path in ('HawthornBent', 'HawthornBentMay'):           # the wind comes from the south-west
    trees['Nature/' + path][:, 3] = rng.normal(315, 13, len(trees['Nature/' + path])) % 360
low = away_ * off_wall
for path, density, gap, count, room, scale in (
        ('Gorse', low * smooth(.25, .5, slope) * smooth(.95, .75, slope) * smooth(.5, 1.3, land.noise(110, 20)) * (1 - heath) + .05 * hedge * low, 2.6, 1500, 2, (.6, 1.15)),
        ('GorseLow', low * smooth(.2, .45, slope) * smooth(.3, 1.2, land.noise(110, 20)) * (1 - heath), 1.8, 1100, 1.2, (.6, 1.2)),
        ('Thicket', low * (.3 * copse + .25 * ravine + .05 * banks + .05 * hedge * (1 - windy)), 2.6, 600, 1.6, (.6, 1.0)),
        ('Ling', low * heath * smooth(-.7, .4, patch + .5 * fine), .95, 13000, 0, (.9, 1.6)),
        ('BogCotton', low * moor * smooth(.1, .7, hag + .3 * fine) * smooth(.6, .3, hag), .9, 2600, 0, (.7, 1.2)),
        ('Rushes', low * np.maximum.reduce([.9 * damp * smooth(.3, 1.1, land.noise(44, 8)), .5 * banks * smooth(0, .8, patch), .35 * smooth(14, 7, to_gill), .5 * moor * smooth(.7, 1.5, patch)]), .95, 6000, 0, (.7, 1.3)),
        ('HayGrass', low * mown * .8 * smooth(-1.2, .2, patch) + .4 * low * hedge, .95, 9000, 0, (.8, 1.2)),
        ('Buttercups', low * smooth(.1, .9, fine + .7 * land.noise(70, 16)) * (.5 * damp + .7 * mown + .25 * (use >= 0) + .3 * smooth(7, 5, np.minimum(lane, gravel))), .85, 6000, 0, (.7, 1.2)),
        ('FellBracken', low * smooth(.28, .45, slope) * smooth(.9, .7, slope) * smooth(.5, 1.1, land.noise(90, 18)) * (1 - fenced) * (1 - heath), 1.1, 5200, 0, (.7, 1.3)),
        ('Thistles', low * smooth(.9, 1.6, fine + patch) * (use >= 0) * (1 - mown), 1.2, 700, 0, (.6, 1.0)),
        ('GrassTall', low * np.maximum.reduce([.7 * hedge, .5 * smooth(6.4, 4.6, np.minimum(lane, gravel)), .5 * ravine, .5 * smooth(5.0, 3.4, trail)]), .85, 6500, 0, (.6, 1.0)),
        ('Fern', low * (.6 * ravine + .4 * steep + .3 * copse), .95, 3000, 0, (.7, 1.1))):
    nature(path, density, gap, count, room, scale=scale)
nature('Reeds', smooth(WATER - .5, WATER - .2, land.h) * smooth(WATER + .35, WATER + .05, land.h) * smooth(0, .7, patch) * (trail > 6) * (to_bridge > 9) * (np.minimum(to_beck, to_mere + 8) < 10), .9, 1100)
# Where the land breaks off stand cliffs along the beds. The walls of the quarry are the land's own.
room = np.minimum.reduce([trail - 4.2, gravel - 4.6, lane - 5, steps - 3.6, land.edge - 9, to_house - 7, along_wall - 3])
cliff, in_rock = [], []


def cliffs(along, *more):
    pieces, inside = land.cliffs(along, room, *more)
    cliff.append(pieces)
    in_rock.extend(inside)


for top in (50.05, 63.5, 77.45):
    cliffs((np.abs(beds - top) < .5) & (lime > .5) & (to_pit > 54), (('ScarLong', 6.2, 12), ('ScarBroken', 5.2, 9.5), ('ScarShort', 4.5, 8)), 3.0, 7.8)
trees = {path: clear(pieces, in_rock, 2.6) for path, pieces in trees.items()}
rocky = (land.edge > 8) * smooth(4.4, 5.8, roads) * off_wall * smooth(4, 8, to_house) * smooth(1, 4, to_yard)
foot = smooth(9, 2, ndimage.distance_transform_edt(steep < .6) * land.cell).astype(np.float32) * smooth(.75, .5, slope) * smooth(38, 44, land.h)
for path, density, gap, count, scale, sink in (
        ('CragPale', rocky * smooth(6, 9, roads) * (.10 * steep * (to_pit > 60) + .02 * foot), 9, 110, (.5, 1.0), .9), ('SlabPale', rocky * (.10 * foot + .10 * pavement + .1 * in_pit * (to_pit > -16)), 3, 520, (.5, 1.2), .2),
        ('BoulderPale', rocky * (.22 * foot + .002 * (1 - fenced) + .16 * smooth(9, 4, to_gill) + .3 * in_pit * (to_pit > -9)), 3.6, 700, (.5, 1.3), .35), ('StonePale', rocky * (.4 * foot + .35 * smooth(11, 3, to_gill) + .004 + .3 * bed + .4 * in_pit * (to_pit > -12)), 1.6, 2600, (.5, 1.4), .12),
        ('PebblePale', (land.edge > 6) * smooth(2.4, 3.2, roads) * (.5 * foot + .6 * smooth(9, 2, to_gill) + .5 * bed + .02 * lime), .7, 2800, (.7, 1.4), .05)):
    nature(path, density, gap, count, 0, scale=scale, sink=sink)

# ---- what people put there ---------------------------------------------------------------------
places, lines = [], []


def place(path, a, b, turn=0.0, y='~', scale=1):
    places.append((a, b))
    lines.append(f'{path} {a:.2f} {y} {b:.2f} {turn % 360:.0f} {scale}')


def stand(path, name, metres, off_, turn=0.0, scale=1):
    place('Props/' + path, *beside(name, metres % len(ways[name]), off_, turn), scale=scale)


def sign(path, name, metres, off_, back=False):
    stand(path, name, metres, -off_ if back else off_, 180 if back else 0)


lines.append(walls.build(land, FOLDER, built))
for k in range(SPANS):
    place('Props/Viaduct', 648, SOUTH_END[1] + SPAN * (k + .5), 0, f'{RAIL + .03:.2f}')
place('Props/Abutment', 648, SOUTH_END[1] - 1.6, 180, f'{RAIL + .02:.2f}')
place('Props/Abutment', 648, NORTH_END[1] + 1.6, 0, f'{RAIL + .02:.2f}')
place('Props/BeckBridge', *BRIDGE, heading(ways['north'], index(ways['north'], BRIDGE), 6), f'{DECK + .03:.2f}')
place('Props/Beacon', *BEACON, 200, f'{land.at(*BEACON) - .2:.2f}')
props = {}
for path, a, b, turn, top, _ in homes:
    if path:
        props.setdefault(path, []).append((a, top - .05, b, turn % 360, 1))
        places.append((a, b))
for k in range(11):
    a = k * 2 * np.pi / 11
    place('Props/' + ('Menhir', 'MenhirLow', 'Menhir')[k % 3], RING[0] + 11 * np.sin(a), RING[1] + 11 * np.cos(a), np.degrees(a) + rng.normal(0, 8), '~-0.45', round(rng.uniform(.8, 1.15), 2))
# On market evenings bulbs burn along the yard.
for path, along, off_, turn in (*(('Garland', k, -9.3, 90) for k in (-19, -5, 9)), ('Fans1', -1, -8.6, 290), ('Fans1', 13, -8.8, 270)):
    a, b = np.array([px, pz]) + along * ahead_ + off_ * right_
    props.setdefault('Props/' + path, []).append((a, land.at(a, b), b, (FIRST + turn) % 360, 1))
posts = []
for a, b, name, k in gates:
    near = ends[np.hypot(ends[:, 0] - a, ends[:, 1] - b) < 8]
    for p, q, ox, oz in near:
        posts.append((p + .35 * ox / np.hypot(ox, oz), land.at(p, q) - .05, q + .35 * oz / np.hypot(ox, oz), rng.uniform(0, 360), rng.uniform(.9, 1.1)))
    if len(near) > 1:                                      # the gate stands open, along the track
        p, q, ox, oz = near[0]
        a_ = heading(ways[name], k, 4)
        way_ = np.array([np.sin(np.radians(a_)), np.cos(np.radians(a_))])
        place('Props/Gate', *(np.array([p, q]) + 1.9 * way_ + .5 * np.array([ox, oz]) / np.hypot(ox, oz) * -1), a_ + 90)
props['Props/GatePost'] = posts
# The village.
corner = lambda a, b: (CROSSING[0] + a, CROSSING[1] + b)
place('Props/MarketCross', *corner(13, -11), 8)
place('Props/FingerPost', *corner(-8.4, 8.4), 0)
for a, b in ((9.5, -17), (8.4, 15), (-24, 6.8), (27, -6.8), (-52, -6.6), (56, 6.8)):
    place('Props/StreetLamp', *corner(a, b))
place('Props/PhoneBox', *corner(12.5, 9.2), 180)
place('Props/Trough', *corner(-17, -10.5), 0)
for a, b, turn in ((17.5, -7.2, 5), (8.6, -15, 95)):
    place('Props/PicnicBench', *corner(a, b), turn)
stand('ParkedWagon', 'lane', AT + 46, -6.2, 0)
stand('ParkedPickup', 'lane', AT - 62, 6.4, 180)
for path, a, b, turn in (('Tractor', -5.5, -10.4, 132), ('Bales', 12.8, -10.6, 94), ('RoundBale', -19.6, -10.2, 10), ('RoundBale', -21.4, -10.0, 95), ('RoundBale', -20.4, -12.0, 50), ('CrateLarge', 13.4, -13.2, 12), ('Crate', 14.6, -12.6, 40), ('Trough', -8.6, -12.4, 90), ('Floodlight', 14.6, -10.2, 180), ('TyreStack', -3.0, -11.0, 0), ('BarrelBlue', -2.2, -11.6, 0), ('BarrelRed', -1.9, -10.8, 0), ('LogPile', -24.6, -15.0, 0), ('PicnicBench', 25.2, -9.9, 12), *(('Gate', -26.6 + 3.4 * k, -10.6, 0) for k in range(1)), *(('Gate', 28.2, -12.4 - 3.4 * k, 90) for k in range(2)), ('SignTrail', 29, 6.5, 0)):
    place('Props/' + path, *in_yard(a, b), FIRST + turn)
# The quarry.
for path, a, b, turn in (('Derrick', 838, 734, 200), ('Hopper', 796, 740, 118), ('CutBlocks', 822, 762, 20), ('CutBlocks', 846, 712, 100), ('CutBlocks', 868, 738, 65), ('ContainerRed', 806, 752, 40), ('Shed', 788, 716, 130), ('WreckTruck', 880, 752, 260), ('BarrelRed', 803, 727, 0), ('BarrelRed', 803.8, 727.6, 0), ('TyreStack', 801, 730, 0),
                         ('Digger', 856, 730, 215), ('StoneHeap', 862, 722, 40), ('StoneHeap', 812, 768, 120), ('StoneHeap', 828, 776, 20), ('ParkedTruck', 846, 725, 150)):
    place('Props/' + path, a, b, turn)
# Hay waits on the fields.
hay = land.scatter((mown * (slope < .13) * (clear_ > .8) * off_wall * smooth(8, 14, np.minimum(trail, lane))).astype(np.float32), 13, 26)
for a, _, b, turn, _ in hay:
    place('Props/RoundBale', a, b, turn, '~0.05')
stand('Trough', 'north', 226, 6.4, 90)
stand('PicnicBench', 'beacon', 74, 7, 60)
place('Props/Campfire', 327.5, 107.5, 0)
place('Props/Tent', 331.5, 110.5, 250)
stand('Tent', 'ridge', 150, 9, 40)
stand('WreckWagon', 'moor', 356, 9, 130)
stand('WreckTruck', 'mere', 318, -9, 60)
for name, a in fords:
    i = index(ways[name], a)
    sign('SignFord', name, i - 30, 4.6)
    sign('SignFord', name, i + 30, 4.6, True)
for path, name, metres, off_, back in (('SignSteep', 'hairpins', 66, 4.4, False), ('SignBend', 'hairpins', 84, 4.6, False), ('SignAnimal', 'lane', 250, 4.4, False), ('SignAnimal', 'lane', -160, 4.4, True), ('SignAnimal', 'moor', 300, 4.6, False), ('SignMud', 'mire', 10, 4.6, False), ('SignMud', 'mire', -14, 4.6, True), ('SignMud', 'reeds', 8, 4.6, False), ('SignMud', 'reeds', -8, 4.6, True), ('SignMud', 'meadow', 50, 4.6, False), ('SignMud', 'mere', 60, 4.6, False),
                                           ('SignTrail', 'meadow', 8, 4.6, False), ('SignTrail', 'mere', 8, 4.6, False), ('SignTrail', 'farm', 8, 4.6, False), ('SignTrail', 'sheep', -12, 4.6, True), ('SignTrail', 'ridge', 10, 4.6, False), ('SignRocks', 'gill', 10, 4.6, False), ('SignRocks', 'scars', 8, 4.6, False), ('SignRocks', 'benches', 6, 5, False), ('SignRocks', 'quarry', 220, 4.6, False)):
    sign(path, name, metres, off_, back)
for a, b, y in ((585, 281, 60), (439, 241, 300), (597, 202, 60)):
    i = index(ways['hairpins'], (a, b))
    for m in (-9, -3, 3, 9):
        sign('SignChevron', 'hairpins', i + m, 4.6 if y == 300 else -4.6)
lines += [f'Towables/{name} {a:.2f} ~0.05 {b:.2f} {turn:.0f} 1' for name, (a, b, turn) in (('Trailer', beside('lane', AT - 140, -13)), ('Runabout', beside('mere', 430, 12, 40)), ('Pickup', beside('moor', 250, 8, 70)), ('Trailer', beside('farm', 30, 8, 10)))]
# The lane ends before the rocks at the border of the land: barriers close it.
lines += [f'Props/Barrier {a:.2f} ~ {b:.2f} {turn:.0f} 1' for metres in (2, len(ways['lane']) - 3) for off_ in (-3, -1, 1, 3) for a, b, turn in (beside('lane', metres, off_),)]
# From these places one sees far: nothing stands before them.
for a, b, turn_ in ((318.3, 401.3, 87), (439.8, 252.6, 37), (585, 447, 82), (433.5, 365, 70), (332, 93, 341), (358, 860, 36), (907, 764, 255), (560, 302.5, 262), (449, 505, 33), (912, 503, 244)):
    places += [(a + np.sin(np.radians(turn_)) * m, b + np.cos(np.radians(turn_)) * m) for m in range(0, 13, 4)]
for path in trees:
    trees[path] = clear(trees[path], places, 2.4 if len(trees[path]) > 1200 else 5)
# Ice has left a few boulders on the moor.
STRAYS = ((231.6, 787.9, 30, 1.2), (234.5, 786.1, 110, .7), (249.8, 782.9, 200, 1.4), (279.6, 781.1, 320, 1.6))
trees['Nature/BoulderPale'] = np.vstack([trees['Nature/BoulderPale'], [(a, land.at(a, b) - .35 * size_, b, turn_, size_) for a, b, turn_, size_ in STRAYS]])
trees |= {path: np.vstack([group[path] for group in cliff if path in group]) for path in dict.fromkeys(path for group in cliff for path in group)}
trees['Nature/Ling'] = gather(trees['Nature/Ling'], cover['moor'], 1024, land.at)
for path in ('BoulderPale', 'SlabPale', 'CragPale'):       # who runs a little wide meets no rock
    stones = trees['Nature/' + path]
    trees['Nature/' + path] = stones[land.at(stones[:, 0], stones[:, 2], roads) > 5.6]
level.scatter(FOLDER, {**{k: np.array(v) for k, v in props.items()}, **trees})
starts = [np.array([px, pz]) + (9.3 * (k // 2) - 17) * ahead_ + (3.4 if k % 2 else -3.0) * right_ for k in range(10)]
PUDDLE = 'WaterSurface.Shallow=#423628 WaterSurface.Deep=#271f16 WaterSurface.Clarity=0.14 WaterSurface.Waves=0.05'
BECK = 'WaterSurface.Shallow=#5d5a3e WaterSurface.Deep=#22302c WaterSurface.Clarity=1.4'
POND = 'WaterSurface.Shallow=#4fa59a WaterSurface.Deep=#1c5f68 WaterSurface.Clarity=1.1 WaterSurface.Waves=0.05'
level.text(FOLDER, f'''
# Made by art/levels/hills.py
[level]
number = 4
temperature = 10
easyRivals = 3
mediumRivals = 4
rivalTyres = 1 3 4 7
air = hills
nightAir = hillsnight
animals = Sheep Sheep Sheep Sheep Sheep
music = heather trail ford ridge
nightMusic = embers heather frost
missionMusic = lowgear heather chase
raceMusic = chase redline stadium

{light_of('Hills')}
{sections(weights, mud=dict(rut=.32), turf=dict(texture='Ground/grass'), grass=dict(texture='Ground/meadow', deform=45, rut=.10, grass=.85, grassColour='#8d8740'), moor=dict(grass=.5, grassHeight=.3, grassColour='#5c5c34'))}
[start]
''' + ''.join(f'{a:.1f} ~0.1 {b:.1f} {FIRST:.0f}\n' for a, b in starts) + f'''
[points views]

[points crossing]
{CROSSING[0]:.1f} ~ {CROSSING[1]:.1f} {heading(ways['lane'], AT, 8):.0f}

{land.road_points()}[points deer]
441 ~ 268 40
624 ~ 647 200
880 ~ 420 120
494 ~ 350 300
450 ~ 538 60
562 ~ 212 250
742 ~ 566 90
444 ~ 272 10
628 ~ 642 140
884 ~ 421 210
497 ~ 346 30
447 ~ 535 280
566 ~ 210 30
268 ~ 566 90

[water]
512 {WATER} 512 1500 4 420 0 {BECK}
{POOL[0]} {PIT_FLOOR - .42:.2f} {POOL[1]} 46 3 40 0 {POND}
''' + ''.join(f'{a:.1f} {top:.2f} {b:.1f} {r * (1.9 if r > 3 else 2.8):.1f} 0.4 {r * (1.9 if r > 3 else 2.8):.1f} {t:.0f} {PUDDLE}\n' for a, b, r, t, top in hollows) + '''
[mud]
''' + ''.join(f'{a:.1f} ~-0.03 {b:.1f} {r * 1.3:.1f} 0.6 {r * 1.3:.1f} {t:.0f}{"" if r > 8 else " WaterPhysicsManager.submersionGripMult=0.05 WaterPhysicsManager.liquidWheelDragMult=0.05"}\n' for a, b, r, t, _ in hollows if r > 3) + f'''
[zone nowinch]
{px:.1f} ~6 {pz:.1f} 19 12 70 {FIRST:.0f}

[zone edge]
857.3 ~3 702.6 3.3 6 10.5 79
866.5 ~3 705.1 3.3 6 10.5 71
874.5 ~3 708.3 3.3 6 10.5 65
883.1 ~3 712.9 3.3 6 10.5 59
890.9 ~3 718.3 3.3 6 10.5 52
898.3 ~3 724.7 3.3 6 10.5 46
904.2 ~3 731.0 3.3 6 10.5 40
910.0 ~3 738.8 3.3 6 10.5 34
914.8 ~3 747.1 3.3 6 10.5 26
918.5 ~3 755.9 3.3 6 10.5 19
920.7 ~3 764.1 3.3 6 10.5 11
921.9 ~3 773.6 3.3 6 10.5 2
921.5 ~3 783.1 3.3 6 10.5 353
919.5 ~3 792.3 3.3 6 10.5 343
916.4 ~3 800.2 3.3 6 10.5 334
911.5 ~3 808.3 3.3 6 10.5 324
905.2 ~3 815.4 3.3 6 10.5 315
897.9 ~3 821.6 3.3 6 10.5 306
889.8 ~3 826.7 3.3 6 10.5 299

[zone derby]
826 ~9 738 56 12 56 0

[place]
''' + '\n'.join(lines))
print({k.split('/')[1]: len(v) for k, v in trees.items()})
