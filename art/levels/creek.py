"""Creek: a river falls off a plateau of basalt, runs through narrows and over gravel, and ends in a lake. One drives in it, over it and along it."""
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree
from land import Land, clear, covers, even, gentle, heading, smooth, spline
import level
from layers import sections
from light import sections as light_of

FOLDER = 'content/Levels/Creek'
TOP = 50.0
land = Land(83)
x, z, rng = land.x, land.z, land.rng

# The river from its tarn to the lake: x, z, height of the water, half its width.
COURSE = ((912, 948, 46.0, 30), (892, 918, 46.0, 25), (874, 893, 45.8, 6), (860, 873, 45.2, 4.5), (858.2, 869.4, 45.0, 4.5), (853, 859, 29.3, 9), (847, 847, 29.2, 13), (836, 822, 29.0, 10), (812, 795, 28.5, 7), (770, 777, 27.5, 6.5), (735, 752, 26.6, 7.5),
          (715, 710, 25.6, 6.5), (688, 670, 24.9, 7.5), (640, 635, 23.8, 9), (602, 603, 21.4, 9), (558, 580, 18.8, 10), (500, 560, 18.0, 30), (432, 520, 17.2, 38), (390, 460, 16.5, 33), (376, 410, 15.9, 13),
          (372, 372, 15.6, 38), (364, 310, 15.6, 46), (353, 264, 15.6, 27), (347, 249, 15.55, 14), (345.5, 245.5, 14.1, 8), (330, 215, 13.4, 5), (290, 188, 12.2, 5), (240, 172, 11.0, 5.5), (206, 160, 10.5, 30), (165, 146, 10.5, 50), (128, 132, 10.5, 44))
river = spline([row[:2] for row in COURSE])
stops = [int(np.argmin(np.hypot(*(river - row[:2]).T))) for row in COURSE]
metres = np.arange(len(river))
surface = np.interp(metres, stops, [row[2] for row in COURSE])
reach = ndimage.gaussian_filter1d(np.interp(metres, stops, [row[3] for row in COURSE]), 3)
LIP, POOL, FOOT, MOUTH, PLAIN, POND, DAM, LAKE = (stops[k] for k in (4, 5, 6, 13, 16, 19, 23, 27))
# It falls in rapids, and rests in a pool above each of them.
even_fall, white = surface.copy(), np.zeros(len(river))
for first, last, parts in ((FOOT + 34, MOUTH - 6, 5), (MOUTH - 6, PLAIN - 12, 5)):
    ends = np.linspace(first, last, parts + 1)
    for a, b in zip(ends[:-1], ends[1:]):
        fall = (np.interp(b, metres, even_fall) - np.interp(a, metres, even_fall)) * .74
        long = max(6.0, -fall / .085)
        part = smooth(b - long, b, metres)
        inside = (metres >= a) & (metres < b)
        surface[inside] = (np.interp(a, metres, even_fall) + fall * part + (np.interp(b, metres, even_fall) - np.interp(a, metres, even_fall) - fall) * (metres - a) / (b - a))[inside]
        white[inside] = (smooth(b - long - 3, b - long + 1, metres) * smooth(b + 6, b, metres))[inside]
to_river, right, along = land.beside(river, 230)
water, half = np.interp(along, metres, surface), np.interp(along, metres, reach)
flutes = 1 - 2 * np.abs(land.noise(34, 7, 1.0))
patch, fine = land.noise(90, 8), land.noise(12, 2)

# A broad valley that falls to the south-west, woods on its hills.
valley = 10.5 + .028 * ((x + z) / 2 - 135)
hills = land.noise(560, 40, 1.35)
rise = smooth(50, 225, to_river + 22 * land.noise(200, 40))
land.h = (valley + 2.6 + .5 * land.noise(120, 20) + rise * (13 + 11 * hills + 5 * (1 - 2 * np.sqrt(land.noise(220, 30, 1.1) ** 2 + .1)))).astype(np.float32)
low = valley + 2.4 + .7 * land.noise(90, 22) + .25 * fine
land.h = (low + np.logaddexp(0, (land.h - low) / 1.5) * 1.5).astype(np.float32)        # no flat floors where hills end
rim = smooth(92, 8, land.edge + 12 * land.noise(180, 30))
land.h += rim * (26 + 10 * land.noise(200, 40)) * (land.h < TOP + 6) + smooth(16, 2, land.edge) * 12
land.erode(drops=8)

# The plateau ends in a wall of two tiers, with rubble at its foot.
OUT, DOWN = (0, 1.8, 6.5, 8.2, 14, 34), (0, 13, 14.6, 25, 28, 42)
mask = (x + z - 1330) / 1.414 + 30 * land.noise(330, 90) + 9 * flutes > 0
away, edge = ndimage.distance_transform_edt(~mask, return_indices=True)
away = land.blur((away * land.cell).astype(np.float32), .4)
top = TOP + 1.3 * hills + .7 * land.noise(70, 14) + 24 * smooth(70, 5, land.edge + 10 * patch)
land.h = np.maximum(np.where(mask, top, np.minimum(land.h, top)), np.interp(away, OUT, DOWN[0] - np.array(DOWN)) + top).astype(np.float32)

# The narrows: the same two tiers, closer together; at their end the river comes over the wall.
axis = river[FOOT:MOUTH + 25]
d, _, s = land.beside(axis, 70)
s += FOOT
floor, room = np.interp(s, metres, surface), np.interp(s, metres, reach) * (1 + .10 * flutes) + 1.2 + 1.5 * smooth(0, 1.5, land.noise(60, 20))
open_ = smooth(MOUTH - 60, MOUTH + 20, s)
wall = floor + .4 + np.interp((d - room) / (1 + 1.6 * open_), (-1, 0, 2.5, 4, 7.5, 9.2, 12, 30, 60), (0, 0, 1.6, 10, 11.2, 24, 27, 40, 90))
land.h = np.where(d < 69, np.minimum(land.h, wall), land.h).astype(np.float32)


def columns(where, wide, rough, uneven=.13):
    """Lets ground stand in columns, each with a level top: six-sided, unless they are `uneven`."""
    rows = np.arange(0, land.size, wide * .866)
    seeds = np.vstack([np.column_stack([np.arange(0, land.size, wide) + wide / 2 * (k % 2), np.full(len(np.arange(0, land.size, wide)), v)]) for k, v in enumerate(rows)])
    seeds += rng.normal(0, uneven * wide, seeds.shape)
    cells = np.flatnonzero(where > .02)
    places = np.column_stack([x.ravel()[cells], z.ravel()[cells]])
    _, k = cKDTree(seeds).query(places, workers=4)
    high = land.at(seeds[:, 0], seeds[:, 1]) + rough * rng.uniform(-1, 1, len(seeds))
    flat = land.h.ravel().copy()
    flat[cells] += (high[k] - flat[cells]) * where.ravel()[cells]
    land.h = flat.reshape(land.h.shape).astype(np.float32)


# Its bed above the fall, in the narrows, and on the gravel, where it splits round bars.
upper = land.distance(river[:LIP + 8], 60)
braid = smooth(PLAIN - 25, PLAIN + 15, along) * smooth(POND + 4, POND - 22, along)
still = np.maximum.reduce([smooth(POND, POND + 16, along) * smooth(DAM + 2, DAM - 2, along), smooth(LAKE, LAKE + 15, along), smooth(stops[1] + 14, stops[1], along)])
deep = .42 + .10 * land.noise(26, 6) + 1.1 * still * smooth(0, 16, half - to_river) + 1.0 * np.exp(-((along - POOL - 6) / 6) ** 2)
bed = water - deep * smooth(half + .6, half * .55 - 1, to_river)
thread = np.minimum(np.abs(right - 17 * np.sin(along / 31)), np.abs(right + 15 * np.sin(along / 44 + 1.2)) + 1.5)
bars = water + np.minimum(np.clip(.10 + .34 * land.noise(46, 9, 1.2), -.30, .62), -.62 + 1.2 * smooth(3.5, 10, thread + 1.5 * fine))
bed += (bars - bed) * braid * smooth(half + 3, half - 2, to_river)
over = np.maximum(to_river - half, 0)
narrow = smooth(POOL - 4, POOL, along) * smooth(MOUTH + 40, MOUTH, along)
bank = water + .10 + 1.35 * smooth(0, 4.5, over) + .03 * np.maximum(over - 5, 0) ** 1.3
natural = np.maximum(land.h, water + .9)
falls = smooth(LIP - 1, LIP, along) * smooth(POOL, POOL - 1, along)
shaped = np.where(over > 0, bank + (natural - bank) * smooth(2 + 2 * narrow, 24 - 19 * narrow, over), bed)
land.h = np.where((to_river < 229) & (falls < .5), shaped, land.h).astype(np.float32)
# It has worn a notch into the wall, with a ledge behind the water.
notch = smooth(9, 5.5, to_river + .5 * fine) * (along > LIP - 3) * (along < POOL + 4)
leaps = np.interp(metres, LIP + np.array([0, 2, 5, 7, 10]), (surface[LIP] - .45, surface[LIP] - 8.5, surface[LIP] - 9.1, surface[POOL] - .6, surface[POOL] - 1.3))
land.h = np.where(notch > 0, land.h + (np.minimum(land.h, np.interp(along, metres, leaps) + .4 * np.abs(fine) * (to_river > 5)) - land.h) * notch, land.h).astype(np.float32)
gorge = land.h.copy()


def crossing(near, far):
    """The river's point nearest to a spot, and those `far` metres to both sides of it: first the one to its right."""
    i = int(np.argmin(np.hypot(*(river - near).T)))
    ahead = river[i + 5] - river[i - 5]
    square = np.array([-ahead[1], ahead[0]]) / np.hypot(*ahead)
    return i, river[i] - far * square, river[i] + far * square


def rim(i, side):
    """Metres from the river's point to the top of the wall."""
    way = (side - river[i]) / np.hypot(*(side - river[i]))
    return way, next(m for m in np.arange(8, 60, .5) if land.at(*(river[i] + way * m)) > TOP - 3.2)


wet = smooth(half + 7, half + 3, to_river).astype(np.float32)
ways = {}


def on(name, a, b):
    """The point of a road nearest to a spot, where others join it."""
    return tuple(ways[name][int(np.argmin(np.hypot(*(ways[name] - (a, b)).T)))])


def lay(name, kind, legs, steep=.10, pins=(), **shape):
    """A way through legs; where one leg ends and the next begins it runs straight."""
    line = even(np.vstack([land.way(leg, steep, wet) for leg in legs]))
    ends = line[[0, -1]].copy()
    line = ndimage.gaussian_filter1d(line, 6, axis=0, mode='nearest')
    line[0], line[-1] = ends
    line = gentle(even(line), 20 if kind != 'track' else 13)
    level_ = [(int(np.argmin(np.hypot(*(line - point).T))), height) for point, height in pins]
    ways[name] = land.road(kind, line, level=level_, **{**dict(track=dict(half=2.0, ruts=.035, grade=.17, bank=.7), gravel=dict(half=2.9, crown=.08, ditch=.3, grade=.13, bank=1.2), rail=dict(half=2.7, crown=.03, ditch=.25, grade=.085, bank=.5, fill=1.4))[kind], **shape})


def wade(name, line):
    """A way through water, that nobody built."""
    ways[name] = line
    d = land.distance(line, 40)
    land.near['wade'] = np.minimum(land.near.get('wade', np.full_like(d, 40)), d)
    land.roads.append(('wade', line, land.at(line[:, 0], line[:, 1])))


# The ore railway: over the narrows it still stands, over the lower river it has come down.
high, north, south = crossing((706, 694), 30)
(to_north, a), (to_south, b) = rim(high, north), rim(high, south)
NARROW = min(a, b)
BAYS = int(np.ceil((a + b + 3) / 8))
middle = river[high] + (to_north * a + to_south * b) / 2
north, south = middle + to_north * BAYS * 4, middle + to_south * BAYS * 4
HIGH = round(float(min(land.at(*north), land.at(*south))), 2)
gone, gap_north, gap_south = crossing((262, 180), 33)
BROKEN = float(surface[gone]) + 8.6
over, over_north, over_south = crossing((585, 594), 12.6)
LOGS = float(even_fall[over]) + 3.1       # trucks pass below it
less, less_north, less_south = crossing((316, 205), 7)
PLANKS = float(surface[less]) + 1.55
top_, top_north, top_south = crossing((868, 886), 7)
SOURCE = float(surface[top_]) + 1.4
CAMP, RING = (498, 486), (640, 462)
land.level(*RING, 30)
land.level(*CAMP, 24, float(water[int(CAMP[1] / land.cell), int(CAMP[0] / land.cell)]) + 2.3)


def straight(end, other, metres=26):
    """Where a road has to be before a bridge, so that it meets it head on."""
    return tuple(end + (end - other) / np.hypot(*(end - other)) * metres)


def pinned(end, other, height, far=14):
    return [(end, height), (straight(end, other, far / 2), height), (straight(end, other, far), height)]


lay('main', 'gravel', [[(470, 440), CAMP, straight(over_south, over_north, 30)], [straight(over_north, over_south, 30), (540, 690), (430, 690), (312, 610), (275, 470), (286, 330), straight(less_north, less_south, 24)], [straight(less_south, less_north, 24), (425, 215), (474, 330), (470, 440)]],
    .08, pins=pinned(over_south, over_north, LOGS) + pinned(over_north, over_south, LOGS) + pinned(less_north, less_south, PLANKS) + pinned(less_south, less_north, PLANKS))
lay('west', 'rail', [[tuple(north), straight(north, south), (560, 830), (420, 850), (240, 800), (110, 680), (100, 480), (120, 330), straight(gap_north, gap_south, 40), tuple(gap_north)]], .045, pins=pinned(north, south, HIGH) + pinned(gap_north, gap_south, BROKEN, 24))
lay('east', 'rail', [[tuple(south), straight(south, north), (850, 570), (925, 430), (850, 250), (700, 130), (480, 110), straight(gap_south, gap_north, 36), tuple(gap_south)]], .045, pins=pinned(south, north, HIGH) + pinned(gap_south, gap_north, BROKEN, 24))
lay('tarn', 'track', [[on('west', 600, 790), (740, 870), straight(top_north, top_south, 24)], [straight(top_south, top_north, 24), (925, 780), (900, 680), on('east', 840, 580)]], pins=pinned(top_north, top_south, SOURCE) + pinned(top_south, top_north, SOURCE))
# Out of the narrows a gully leads up to the plateau.
in_narrows = river[int(np.argmin(np.hypot(*(river - (806, 790)).T)))]
gully = spline([tuple(in_narrows), (838, 772), (868, 742), (892, 716), on('tarn', 905, 690)])
ways['gully'] = land.road('track', gully, half=2.1, grade=.27, bank=.12, fill=1.2, level=[(0, float(surface[FOOT]) - 1.0)])
lay('woods', 'track', [[on('main', 478, 345), (600, 300), (740, 385), (705, 510), on('main', 560, 540)]])
lay('bog', 'track', [[on('east', 483, 157), (590, 95), (720, 78), (840, 120), on('east', 880, 270)]])
lay('link', 'track', [[on('east', 872, 266), (815, 320), on('woods', 757, 346)]])
lay('hill', 'track', [[on('main', 312, 610), (215, 590), (190, 470), on('main', 275, 470)]])
lay('wall', 'track', [[on('main', 540, 690), (480, 770), (350, 770), on('west', 240, 800)]])
ford, ford_north, ford_south = crossing((452, 534), 47)
lay('ford', 'track', [[on('main', *CAMP), tuple(ford_south)]], ruts=0, pins=[(ford_south, surface[ford] + 1.1)])
lay('shore', 'track', [[tuple(ford_north), on('main', 430, 690)]], ruts=0, pins=[(ford_north, surface[ford] + 1.1)])
wade('crossing', even(np.array([ford_south, ford_north])))
# Who drives in the river passes beside the bridge's pier and the car that lies there.
flow = np.gradient(river, axis=0)
beside_ = 6.2 * np.exp(-((metres - over) / 13) ** 2) + 3.6 * np.exp(-((metres - high - 30) / 12) ** 2)
wade('river', even((river + np.column_stack([flow[:, 1], -flow[:, 0]]) / np.hypot(*flow.T)[:, None] * beside_[:, None])[FOOT + 4:POND][::-1]))

# Ten stand here before they set off.
lot = ways['main'][(start := int(np.argmin(np.hypot(*(ways['main'] - CAMP).T)))) - 14:start + 48]
d, _, s = land.beside(lot, 14)
flat = ndimage.gaussian_filter1d(land.at(lot[:, 0], lot[:, 1]), 5, mode='nearest')
lot_near = d + 3 * (smooth(6, 0, s) + smooth(len(lot) - 7, len(lot) - 1, s))
land.h += ((np.interp(s, np.arange(len(lot)), flat) - land.h) * smooth(9.5, 5.6, lot_near)).astype(np.float32)

# Hollows where the tracks stay wet, the deepest where the bog begins.
hollows = []
for name, part, r in (('woods', .22, 6.5), ('woods', .63, 7), ('bog', .25, 9), ('bog', .47, 10), ('bog', .68, 8), ('hill', .45, 6), ('wall', .4, 7), ('wall', .75, 6)):
    line = ways[name]
    heights = land.at(line[:, 0], line[:, 1])
    room_ = range(max(int(len(line) * part) - 40, 20), min(int(len(line) * part) + 40, len(line) - 20))
    i = min(room_, key=lambda k: np.ptp(heights[k - 9:k + 10]) + 9 * (land.at(*line[k], land.near['rail']) < 14))
    px, pz = line[i]
    d = np.hypot(x - px, z - pz) * (1 + .16 * land.noise(14, 4))
    flat = land.at(px, pz) - .12
    land.h += (flat - (.34 if name == 'bog' else .2) * smooth(r, r * .45, d) - land.h) * smooth(r * 2, r, d)
    hollows.append((px, pz, r, heading(line, i), flat - .10))
land.h = land.h.astype(np.float32)
mud = np.max([smooth(r * 1.25, r * .8, np.hypot(x - px, z - pz) + .8 * land.noise(12, 3)) for px, pz, r, *_ in hollows], 0)
for name, grade in (('woods', .17), ('bog', .16), ('link', .17), ('hill', .17), ('wall', .17), ('tarn', .17)):
    land.ease(ways[name], 2.0, grade)

# What roads have filled up below the bridges is free again.
spare = smooth(46, 40, np.hypot(x - river[high][0], z - river[high][1])) * smooth(NARROW + .5, NARROW - 1.5, to_river)
land.h += (np.minimum(land.h, gorge) - land.h) * spare
for i, r in ((over, 10.5), (less, 5.2), (top_, 5.2), (high, 30), (gone, 26)):
    here = np.hypot(x - river[i][0], z - river[i][1])
    free = smooth(r + 1, r - 1, here) * smooth(half + 1.5, half - .5, to_river)
    land.h += (np.minimum(land.h, bed) - land.h) * free
land.h = land.h.astype(np.float32)

for name in ('river', 'crossing'):
    land.ease(ways[name], 2.0, .14)
# Rapids are shallow: wheels find hold in them.
shallow = np.interp(along, metres, ndimage.gaussian_filter1d(white, 3)).astype(np.float32) * smooth(half + 1, half - 1, to_river)
land.h += np.maximum(water - .27 - land.h, 0) * shallow

# Walls stand in blocks; at the mouth of the narrows stumps of columns lie bare, like a pavement of giants.
road_core = np.clip(land.core, 0, 1)
causeway = smooth(34, 22, np.hypot(x - 618, z - 648) + 5 * patch) * smooth(half + .5, half + 3, to_river) * smooth(1.2, .6, land.slope(2))
cliffs = smooth(.9, 1.5, land.blur(land.slope(1.0), 1.0)) * smooth(20, 25, land.h)
dry = smooth(half - .5, half + 1.5, to_river) * smooth(.5, .05, road_core) * (1 - notch)
columns(np.clip(cliffs * dry, 0, 1), 4.2, .9, .30)
columns(np.clip(causeway * dry, 0, 1), 1.25, .17)
slope = land.slope()
free = 1 - road_core
land.h += free * land.noise(9, 1.2, .7) * (.03 + .05 * smooth(.55, .95, slope)) * (1 - causeway)
rapid = smooth(MOUTH - 20, MOUTH + 10, along) * smooth(PLAIN, PLAIN - 25, along) * smooth(half, half - 3, to_river)
steps = np.interp(along, metres, white).astype(np.float32)
land.h += rapid * np.clip(land.noise(5, 2, .6) - .2, 0, 1.6) * (.06 + .09 * smooth(1.5, 3, land.near['wade']))
# The trestle's last legs come down beside a column that would hide where they stand.
for foot in ((712.4, 683.8), (711, 682.4)):
    land.h += (np.minimum(land.h, 26.6) - land.h) * smooth(2.5, 1.8, np.hypot(x - foot[0], z - foot[1]))
land.h = level.heights(FOLDER, land.h.astype(np.float32)).astype(np.float32)

# What covers the ground.
slope = land.slope()
gravel, trail, rail, wading = (land.near[k] for k in ('gravel', 'track', 'rail', 'wade'))
trail = np.minimum(trail, land.distance(ways['crossing'], 40))
steep = smooth(.80, 1.15, slope + .06 * fine)
steep = np.maximum(steep, smooth(1.2, 1.9, ndimage.maximum_filter(land.slope(.4), 5)) * smooth(20, 24, land.h))     # nothing lies on the brink of a block
above = land.h - water
washed = np.maximum(smooth(half + 4.5, half + 1, to_river + fine) * smooth(2.0, .9, above), smooth(half + 1, half - 1, to_river)) * (1 - notch) * (1 - .9 * still * smooth(half - 4, half - 9, to_river))
high_ground = smooth(TOP - 5, TOP - 2, land.h)
bare = high_ground * smooth(.55, 1.25, land.noise(120, 18) + .3 * fine)
groves = smooth(-.45, .35, land.noise(150, 26))
woods = np.clip(groves * (1 - .65 * high_ground) * smooth(.9, 2.4, above + 20 * (to_river > 60)), 0, 1)
camp = smooth(34, 26, np.hypot(x - CAMP[0], z - CAMP[1]) + 4 * patch)
weights = {
    'mud': 6 * mud + 1.6 * still * smooth(half + 1, half - 6, to_river) * smooth(stops[1], FOOT, along),
    'dirt': np.maximum.reduce([2.0 * smooth(2.5, 1.4, trail + .25 * fine), .5 * smooth(5.2, 3.9, gravel + .5 * fine), .45 * smooth(.45, .65, slope), .8 * camp * smooth(-.3, .9, patch + fine)]),
    'gravel': np.maximum.reduce([4 * smooth(6.6, 5.4, lot_near + .4 * fine), 4 * smooth(3.5, 2.6, gravel + .2 * fine), 3.4 * smooth(3.4, 2.6, rail + .2 * fine)]),
    'meadow': .35 + 1.1 * (1 - woods) + 2.4 * smooth(.8, .3, trail) * smooth(-.6, .3, patch + .5 * fine) * (1 - np.clip(mud, 0, 1)),
    'litter': 1.15 * woods * (1 + .25 * patch),
    'cobble': 4.2 * washed * (1 - steep),
    'basalt': 5 * np.maximum(steep, notch),
    'rock': np.maximum(2.6 * causeway * dry, 1.6 * bare * (1 - steep)),
}
keep = 1 - smooth(.3, .9, np.clip(washed + steep + 1.2 * smooth(3.6, 2.7, np.minimum(np.minimum(gravel, rail), lot_near - 3)), 0, 1))
for name in ('meadow', 'litter'):
    weights[name] = weights[name] * keep
level.surfaces(FOLDER, covers(land, weights.values()))

# What grows and lies there.
ways_near = np.minimum(trail + 1.2, np.minimum(gravel, rail))
free = smooth(4.6, 6, ways_near) * smooth(29, 33, np.hypot(x - RING[0], z - RING[1])) * (land.edge > 6) * smooth(half + 2, half + 5, to_river) * (1 - np.clip(mud * 2, 0, 1)) * (1 - camp)
stand = free * woods * smooth(1.0, .75, slope) * smooth(7, 8.6, ways_near)
kind = land.noise(170, 30)
banks = smooth(half + 34, half + 8, to_river + 6 * patch) * smooth(.8, 1.8, above) * (1 - narrow)
lower = smooth(40, 28, land.h)
trees = {}


def nature(path, density, gap, count, others=(), room=0, **more):
    pieces = land.scatter(np.clip(density, 0, 1).astype(np.float32), gap, count, **more)
    for other in others:
        pieces = clear(pieces, trees[other][:, [0, 2]] if len(trees[other]) else [], room)
    trees['Nature/' + path] = pieces


# In the pond the trees have drowned.
drowned = smooth(POND + 8, POND + 25, along) * smooth(DAM - 12, DAM - 25, along) * smooth(half + 2, half - 3, to_river) * smooth(half * .25, half * .6, to_river)
woody = []
for path, density, gap, count in (
        ('Cottonwood', free * banks * lower * .55 * smooth(7.5, 9.5, ways_near) + .05 * stand * lower, 11, 260),
        ('Aspen', stand * smooth(.35, -.35, kind) * (.5 + .4 * lower), 3.8, 3300),
        ('Larch', stand * smooth(-.1, .7, kind) * .35, 5.5, 1100),
        ('SpruceOld', stand * smooth(-.2, .6, kind) * .6 + .15 * stand, 6.5, 1100),
        ('Spruce', stand * (.2 + .7 * smooth(-.2, .6, kind)), 4, 3900),
        ('Pine', free * high_ground * (.05 + .3 * woods) * smooth(.8, .5, slope) * smooth(7, 8.6, ways_near), 7, 420),
        ('AspenYoung', free * smooth(.95, .7, slope) * (.10 * lower + .8 * woods * smooth(13, 7, ways_near) * smooth(.6, -.3, kind)), 2.4, 1700),
        ('LarchYoung', free * smooth(.95, .7, slope) * (.03 + .5 * woods * smooth(13, 7, ways_near) * smooth(-.2, .6, kind)), 2.6, 900),
        ('DeadTree', .30 * drowned + .01 * stand, 6, 170)):
    nature(path, density, gap, count, woody, 3.2 if 'Young' not in path else 1.9, sink=.05)
    woody.append('Nature/' + path)
under = free * smooth(.9, .6, slope)
for path, density, gap, count in (
        ('WillowGold', under * banks * (.5 + .5 * patch.clip(-1, 1)) * .5, 3.6, 700),
        ('Dogwood', under * (.45 * banks * smooth(0, 1, patch) + .05 * (1 - woods) + .10 * high_ground * smooth(.2, 1.2, patch)), 2.4, 1300),
        ('Bracken', under * woods * (.25 + .8 * smooth(-.3, .8, patch + .6 * fine)), .9, 9000),
        ('TawnyGrass', under * (1 - .6 * woods) * smooth(-.7, .8, patch + .5 * fine) + .5 * smooth(5.6, 4.2, ways_near) * smooth(3.4, 4, ways_near) * (1 - camp), .85, 11000),
        ('Log', stand * .2, 11, 220), ('Stump', stand * .25 + .12 * free * smooth(DAM + 70, DAM, along) * smooth(POND - 10, POND, along) * smooth(half + 30, half + 10, to_river), 5, 380)):
    nature(path, density, gap, count, woody if path in ('WillowGold', 'Dogwood', 'Log') else (), 1.6)
nature('Cattail', smooth(-.75, -.35, above) * smooth(.25, .05, above) * still * smooth(-.4, .5, patch) * (ways_near > 6) * (along > MOUTH), .85, 2600)
dry_way = smooth(4.4, 5.6, ways_near) * (land.edge > 6)
lane = smooth(3.5, 4.7, wading)
under_wall = smooth(.28, .5, slope) * smooth(1.0, .8, slope) * smooth(22, 26, land.h)
for path, density, gap, count, scale, sink in (
        ('RiverBoulder', dry_way * lane * (.30 * rapid * (.4 + 1.2 * steps) * smooth(4.5, 6, wading) + .03 * washed * (1 - still) * smooth(4, 6, wading)), 6, 120, (.5, 1.1), .6),
        ('RiverRock', dry_way * lane * (rapid * (.2 + .9 * steps) + .7 * narrow * steps * smooth(half + 1, half - 1, to_river) + .10 * washed * (1 - still) * smooth(-.3, .7, patch) + .25 * narrow * smooth(half - 2, half, to_river) * smooth(half + 2, half + 1, to_river)), 2.8, 620, (.6, 1.2), .25),
        ('RiverStone', dry_way * lane * (.6 * rapid + .14 * washed * (1 - still)), 1.5, 1800, (.6, 1.4), .12),
        ('RiverPebble', dry_way * lane * washed * (1 - still) * .8, .8, 3600, (.7, 1.7), .05),
        ('ColumnsStanding', dry_way * (.12 * under_wall + .10 * causeway * smooth(6, 9, wading)), 9, 90, (.6, 1.1), .4),
        ('ColumnsFallen', dry_way * .3 * under_wall * smooth(5, 8, wading), 6, 260, (.7, 1.3), .3),
        ('ColumnBlock', dry_way * lane * (.55 * under_wall + .12 * causeway), 2.2, 1700, (.6, 1.3), .15),
        ('Driftwood', dry_way * .30 * braid * washed * smooth(.15, .4, above) * smooth(6, 8, wading), 12, 46, (.7, 1.2), .12),
        ('DriftwoodSmall', dry_way * lane * (.3 * braid * washed * smooth(.05, .3, above) + .12 * washed * (1 - still)), 6, 190, (.7, 1.3), .08)):
    nature(path, density, gap, count, (), 0, scale=scale, sink=sink)
    if path.startswith('River'):                           # what the water has rounded doesn't hang on walls
        pieces = trees['Nature/' + path]
        trees['Nature/' + path] = pieces[land.at(pieces[:, 0], pieces[:, 2], slope) < 1]

# Things people and beavers put there.
places, lines = [], []


def place(path, px, pz, turn=0.0, y='~', scale=1):
    places.append((px, pz))
    lines.append(f'{path} {px:.2f} {y} {pz:.2f} {turn % 360:.1f} {scale}')


def beside(name, metres_, aside, path, turn=0.0, scale=1):
    """A thing `aside` metres to the right of a road, turned away from the way the road runs."""
    line = ways[name]
    i = int(metres_) % len(line)
    a = np.radians(heading(line, i, 6))
    place('Props/' + path, *(line[i] + aside * np.array([np.cos(a), -np.sin(a)])), heading(line, i, 6) + turn, '~', scale)


def reach_(name, point):
    return int(np.argmin(np.hypot(*(ways[name] - point).T)))


def towards(a, b):
    return float(np.degrees(np.arctan2(b[0] - a[0], b[1] - a[1])))


turn = towards(north, south)
for k in range(BAYS):
    place('Props/Trestle', *(north + (south - north) * (k + .5) / BAYS), turn, f'{HIGH + .04:.2f}')
place('Props/TrestleEnd', *south, turn, f'{HIGH + .04:.2f}')
place('Props/LogBridge', *river[over], towards(over_north, over_south), f'{LOGS + .03:.2f}')
place('Props/LogBridgeShort', *river[less], towards(less_north, less_south), f'{PLANKS + .03:.2f}')
place('Props/LogBridgeShort', *river[top_], towards(top_north, top_south), f'{SOURCE + .03:.2f}')
for one, other in ((gap_north, gap_south), (gap_south, gap_north)):
    a = towards(one, other)
    way = (other - one) / np.hypot(*(other - one))
    place('Props/TrestleStub', *(one + way * 4), a, f'{BROKEN + .04:.2f}')
    place('Props/TrestleFallen', *(one + way * 17), a + 8, f'{land.at(*(one + way * 17)) - .2:.2f}')
    side = np.array([way[1], -way[0]])
    for k in (-1, 0, 1):
        place('Props/Barrier', *(one - way * 7 + side * 1.9 * k), a + 90 + 90)
place('Props/OreCarFallen', *(river[gone] + (8, -3)), 35, f'{surface[gone] - .45:.2f}')
place('Props/OreCarFallen', *(river[high + 30] + (2.8, 1.5)), 200, f'{surface[high + 30] - .55:.2f}')
beside('west', 66, -6.5, 'OreCar', 2)
beside('west', 74, -6.5, 'OreCar', 0)
beside('east', 60, 6.5, 'OreCar', 1)
lines.append('Levels/Creek/Rails 0 0 0 0 1')           # from rails.py
# The beavers' dam lies in a bow across the pond's end.
dam, ahead = river[DAM], river[DAM + 4] - river[DAM - 4]
ahead /= np.hypot(*ahead)
for k in range(-3, 4):
    at = dam + np.array([ahead[1], -ahead[0]]) * 5.6 * k - ahead * .33 * k * k
    place('Props/BeaverDam', *at, towards((0, 0), -ahead) - 7 * k, f'{surface[DAM] - .12:.2f}')
for part, aside in ((.55, 17), (.30, -20)):
    i = int(POND + (DAM - POND) * part)
    side = np.array([river[i + 3][1] - river[i - 3][1], river[i - 3][0] - river[i + 3][0]])
    place('Props/BeaverLodge', *(river[i] + aside * side / np.hypot(*side)), 40 * part, f'{surface[i] - .25:.2f}', 1 if part > .5 else .8)
# The fishing camp.
camp_at = reach_('main', CAMP)
for path, m, aside, t in (('Cabin', 4, 15.5, 270), ('Cabin', -15, 17, 255), ('FishRack', 16, 10, 20), ('FishRack', 19.5, 11.5, 40), ('Campfire', -5, 10, 0), ('PicnicBench', -9, 8.2, 30), ('PicnicBench', -1, 7.8, 95), ('Tent', 20, 17, 200), ('Tent', 25, 15, 230),
                          ('LogPile', -24, 12, 5), ('BarrelBlue', 9, 9.6, 0), ('Crate', 10.4, 9.9, 25), ('WaterTower', -28, 19, 0), ('SignCamp', -38, 5.2, 180), ('Canoe', -17, -9, 75), ('Canoe', -20, -9.6, 95), ('Floodlight', -18, 7.6, 270), ('SignTrail', 54, -5, 0)):
    beside('main', camp_at + m, aside, path, t)

# A jetty by the beavers' pond, from which one fishes.
JETTY = (325.8, 327.2)
place('Props/Jetty', *JETTY, 76, f'{surface[POND + 60] + .55:.2f}')
place('Props/Friends1', JETTY[0] + 2.6, JETTY[1] + .5, 70, f'{surface[POND + 60] + .55:.2f}')

# Good places for pictures; nothing stands before them.
def look(name, m, to, up, pitch=0, aside=0.0):
    """From beside a road towards a spot."""
    line = ways[name]
    m = int(m) % len(line)
    a = np.radians(heading(line, m, 6))
    px, pz = line[m] + aside * np.array([np.cos(a), -np.sin(a)])
    return px, pz, towards((px, pz), to) % 360, up, pitch


fall = river[(LIP + POOL) // 2]
views = [look('river', reach_('river', river[high + 62]), river[high], 2.4, -14), look('river', reach_('river', river[POOL + 46]), fall, 1.8, -13), look('crossing', 30, river[MOUTH], 1.8, 0), look('river', reach_('river', river[over + 34]), river[over], 1.9, 0),
         look('main', reach_('main', (300, 330)), river[(POND + DAM) // 2 - 6], 2.4, 3, -15), look('main', reach_('main', river[less]), river[gone], 4.2, 3), look('tarn', reach_('tarn', river[top_]), river[LIP + 60], 4.6, 13), look('main', camp_at - 34, CAMP, 2.6, 2),
         (*river[gone - 33], towards(river[gone - 33], river[gone + 4]) % 360, 2.6, -3)]
views.append((*(middle - .2 * (south - north) / BAYS), towards(river[high - 20], river[high + 60]), HIGH + 2.6 - land.at(*(middle - .2 * (south - north) / BAYS)), 9))
for a, b, t, *_ in views:
    places += [(a + np.sin(np.radians(t)) * d, b + np.cos(np.radians(t)) * d) for d in (2, 6, 10, 14, 18, 23, 28)]
for path in trees:
    trees[path] = clear(trees[path], places, 5 if path in woody else 2.6)
first = camp_at + 36
line = ways['main']
starts = []
for k in range(10):
    m = first - 9 * (k // 2)
    a = np.radians(heading(line, m, 6))
    starts.append((*(line[m] + (2.5 if k % 2 else -2.5) * np.array([np.cos(a), -np.sin(a)])), heading(line, m, 6)))
# The fallen trestle is seen from both banks.
for path in [*woody, 'Nature/WillowGold', 'Nature/RiverBoulder']:
    trees[path] = clear(trees[path], [tuple(gap_north + (gap_south - gap_north) * t) for t in (0, .2, .4, .6, .8, 1)], 13)
for path in woody:
    trees[path] = clear(trees[path], [(a, b) for a, b, _ in starts] + [tuple(line[first + m]) for m in (8, 16, 24)], 12)
level.scatter(FOLDER, trees)

# The river's surface: a row each 8 m, closer where it falls.
rows, lowest = [], 99.0
for i in [k for k in range(0, len(river)) if k == len(river) - 1 or (LIP - 2 <= k <= POOL + 2 or DAM - 2 <= k <= DAM + 6 or k % (2 if white[k] > .5 else 7) == 0)]:
    high_ = float(surface[i])
    wide = 2 * (reach[i] + (1.2 if LIP - 2 <= i <= POOL else 4.5))
    if LIP <= i <= LIP + 8:        # one arc from the lip, clear of the rock's ledge
        gone_ = i - LIP
        high_, wide = max(float(surface[POOL]), float(surface[LIP]) - .95 * gone_ - .1266 * gone_ ** 2), 12.3 + .2 * gone_
    if LIP - 2 <= i <= LIP:        # it already runs faster and white
        high_ -= (.04, .11, .20)[i - LIP + 2]
    lowest = min(lowest, high_)
    rows.append(f'{river[i][0]:.1f} {lowest:.2f} {river[i][1]:.1f} {wide:.1f}')
rows[0] += ' WaterSurface.Shallow=#5f7f72 WaterSurface.Deep=#123d42 WaterSurface.Clarity=1.5 WaterSurface.Waves=0.3 WaterSurface.Leaves=0.45'
PUDDLE = 'WaterSurface.Shallow=#443527 WaterSurface.Deep=#2a2017 WaterSurface.Clarity=0.15 WaterSurface.Waves=0.06'
NEWLINE = '\n'
ROADS = land.road_points()
# In two fast bends, wheels run beside the middle of the road as it was laid: there its points follow the wheels.
for laid, driven in (('586.9 ~ 567.2 28', '588.6 ~ 567.0 22'), ('589.3 ~ 576.8 2', '592.3 ~ 576.8 358'), ('588.1 ~ 586.7 343', '588.7 ~ 586.8 335'),
                     ('686.2 ~ 347.7 49', '686.5 ~ 347.3 49'), ('694.0 ~ 354.0 53', '694.4 ~ 353.4 53'), ('702.1 ~ 359.9 55', '702.5 ~ 359.3 55'),
                     ('710.4 ~ 365.5 56', '710.8 ~ 364.9 56'), ('718.6 ~ 371.2 54', '718.9 ~ 370.8 54')):
    assert laid in ROADS, f'The bend at {laid} was laid anew: drive it and put its points right'
    ROADS = ROADS.replace(laid, driven)
level.text(FOLDER, f'''
# Made by art/levels/creek.py
[level]
number = 8
temperature = 18
rivalTyres = 1 3 4 7
air = creek
nightAir = creeknight
music = ford trail heather bayou
nightMusic = embers ford ridge
missionMusic = lowgear ford chase

{light_of('Creek')}
{sections(weights)}
[start]
''' + ''.join(f'{a:.1f} ~0.1 {b:.1f} {t:.0f}\n' for a, b, t in starts) + f'''
[points views]

{ROADS}[points deer]
640 ~ 470 40
600 ~ 250 120
230 ~ 520 300
420 ~ 770 200
880 ~ 640 90
250 ~ 400 150

[river]
{NEWLINE.join(rows)}

[water]
''' + ''.join(f'{a:.1f} {flat:.2f} {b:.1f} {r * 2:.1f} 0.4 {r * 2:.1f} {t:.0f} {PUDDLE}\n' for a, b, r, t, flat in hollows) + '''
[mud]
''' + ''.join(f'{a:.1f} ~-0.03 {b:.1f} {r * 1.25:.1f} 0.6 {r * 1.25:.1f} {t:.0f}\n' for a, b, r, t, _ in hollows) + f'''
[zone nowinch]
{starts[4][0]:.0f} ~6 {starts[4][1]:.0f} 24 12 60 {starts[4][2]:.0f}

[zone derby]
{RING[0]} ~9 {RING[1]} 56 12 56 0

[place]
''' + '\n'.join(lines))
print({k[7:]: len(v) for k, v in trees.items()}, 'trees:', sum(len(trees[k]) for k in woody))
