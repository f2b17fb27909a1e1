"""Tundra: a frozen lake below a glacier's front, drifts that give way, ground in polygons, and springs that never freeze."""
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree
from land import Land, clear, covers, even, gentle, heading, smooth, spline
import level
from layers import sections
from light import sections as light_of

FOLDER = 'content/Levels/Tundra'
LAKE = 20.0                 # open water; the ice on it lies a hand higher
ICE = LAKE + .17
land = Land(37)
x, z, rng = land.x, land.z, land.rng
TOWED = (('Runabout', 432, 470, 30), ('Trailer', 704, 184, 100), ('Pickup', 244, 418, 350))
WIND = np.array([np.sin(np.radians(62)), np.cos(np.radians(62))])       # the way it blows


def ellipse(ax, az, rx, rz, turn=0.0):
    """Metres from an ellipse's edge, above 0 within it."""
    c, s = np.cos(np.radians(turn)), np.sin(np.radians(turn))
    u, v = (x - ax) * c - (z - az) * s, (x - ax) * s + (z - az) * c
    return (1 - np.hypot(u / rx, v / rz)) * min(rx, rz)


broad, middle, small = land.noise(420, 90, 1.3), land.noise(90, 22, 1.2), land.noise(24, 6, 1.0)
# Low swells, and mountains along the borders.
land.h = (LAKE + 9 + 4.5 * broad + 1.1 * middle).astype(np.float32)
rim = smooth(120, 15, land.edge + 16 * land.noise(160, 30))
land.h += rim * (26 + 13 * land.noise(170, 40))
ridges = 1 - np.abs(land.noise(150, 16, 1.15))
PEAKS = ((905, 610, 92, 64), (955, 480, 70, 44), (100, 905, 120, 62), (905, 905, 110, 56), (640, 905, 44, 46), (70, 120, 70, 30), (940, 90, 90, 42))
for ax, az, r, up in PEAKS:
    far = np.hypot(x - ax, z - az) * (1 + .16 * middle)
    land.h += up * smooth(r * 1.25, 0, far) * (.55 + .55 * ridges)

over = land.h - LAKE - 1.8
land.h = (LAKE + 1.8 + .5 * (over + np.sqrt(over ** 2 + 14))).astype(np.float32)      # nothing lies lower than the lake

# The glacier comes down from the north and breaks off where it meets the lake.
flute = 1 - 2 * np.abs(land.noise(26, 7, 1.0))
front = 716 + 24 * np.sin(x / 83 + .6) + 10 * middle
within = np.minimum.reduce([z - front, (x - 322) * .8 + 10 * middle, (812 - x) * .8 + 10 * middle]) + 2.6 * flute + 1.2 * small
top = LAKE + 25 + .085 * land.blur(np.clip(within, 0, 330), 9) + 1.8 * broad
# Crevasses open where it bends down towards its front.
behind = z - 716 - 24 * np.sin(x / 83 + .6)
bands = np.abs(((behind + 7 * broad + 2.2 * middle) / 15) % 1 - .5) * 15
torn = smooth(7, 12, within) * smooth(84, 60, behind) * smooth(-.1, .5, land.noise(70, 26)) + smooth(.9, 1.3, land.noise(100, 30)) * smooth(8, 14, within)
crevasses = np.clip(torn, 0, 1) * smooth(1.7, .6, bands + .25 * small)
ice_body = np.minimum(LAKE - 1 + 3.1 * np.maximum(within, 0), top + .5 * middle)
is_glacier = smooth(-1, 1, within) * (ice_body > land.h - 3)
land.h = np.where((within > 0) & (ice_body > land.h), ice_body, land.h).astype(np.float32)
land.h -= 9 * crevasses
# The nunatak in its middle stands clear of the ice.
land.crags(.55, .95, .8, where=1 - smooth(-4, 2, within) * smooth(60, 40, np.hypot(x - 640, z - 905)))

# The lake: an oval with an arm to the springs.
arm = spline([(700, 470), (735, 420), (742, 360), (790, 300), (846, 262)])
to_arm, _, arm_at = land.beside(arm, 90)
shore = np.maximum.reduce([ellipse(560, 590, 262, 132, 4), ellipse(660, 500, 120, 70, 30), ellipse(420, 520, 110, 60, -20)]) + 7 * middle
shore = land.blur(shore, 6)
on_lake = smooth(-1, 1.5, shore + .8 * small) * smooth(1, -1, within)
ashore = np.maximum(-shore, 0)
bank = ICE + .10 * ashore + .0055 * ashore ** 2 + .12 * small * smooth(0, 6, ashore)
land.h = np.where((shore > -60) & (within < 1), np.minimum(land.h, bank), land.h).astype(np.float32)

# Springs: a basin of warm ground, and the stream that leaves it.
basin = ellipse(838, 262, 72, 52, -20) + 5 * middle
warm = np.maximum(smooth(-6, 16, basin), smooth(15, 5, to_arm + 2 * small))
floor = LAKE + .75 + .06 * np.maximum(-basin, 0) + .004 * np.maximum(-basin, 0) ** 2
land.h = np.where(basin > -70, np.minimum(land.h, floor), land.h)
valley = LAKE + .7 + .10 * np.maximum(to_arm - 8, 0) + .002 * np.maximum(to_arm - 8, 0) ** 2
land.h = np.where(to_arm < 89, np.minimum(land.h, valley), land.h).astype(np.float32)
land.erode(drops=3, wear=.05)
land.slide(3.2)
bed = LAKE - .52 + .5 * smooth(2.6, 4.4, to_arm + .8 * small) + .35 * smooth(4, 8, to_arm)
land.h = np.where(to_arm < 7, np.minimum(land.h, bed), land.h).astype(np.float32)

# A hill that ice has pushed up from below, torn open at its top.
PINGO = (168, 640)
off = np.hypot(x - PINGO[0], (z - PINGO[1]) * 1.08) + 2.2 * middle
cone = 27 * smooth(74, 6, off) ** 1.25
cone -= 8.5 * smooth(19, 5, off)
spoke = np.abs(np.sin(np.arctan2(z - PINGO[1], x - PINGO[0]) * 2.5 + .7)) * off
cone -= 3.2 * smooth(3.4, .8, spoke) * smooth(34, 20, off) * smooth(5, 12, off)
flat_west = smooth(110, 85, off)
land.h += (LAKE + 8.5 + .6 * middle - land.h) * flat_west
land.h = (land.h + cone).astype(np.float32)

# Frost has cracked the western plain into polygons with raised rims; snow fills the cracks.
plain = smooth(55, 95, x + 20 * middle) * smooth(360, 320, x + 18 * middle) * smooth(395, 430, z + 14 * broad) * smooth(800, 765, z + 14 * broad) * smooth(64, 76, off) * smooth(-10, -22, shore) * smooth(12, 26, np.hypot(x - 140, z - 566))
land.h += (land.blur(land.h, 14) - land.h) * plain * .8
seeds = np.stack(np.meshgrid(np.arange(30, 400, 17.0), np.arange(360, 830, 17.0)), -1).reshape(-1, 2)
seeds += rng.uniform(-6.5, 6.5, seeds.shape)
area = np.s_[700:1680, 80:760]
near2, _ = cKDTree(seeds).query(np.stack([x[area] + 1.6 * small[area], z[area] + 1.6 * middle[area]], -1).reshape(-1, 2), k=2, workers=2)
seam = np.full_like(x, 9)
seam[area] = ((near2[:, 1] - near2[:, 0]) / 2).reshape(x[area].shape)
crack = plain * smooth(1.25, .35, seam)
land.h += (plain * (.42 * np.exp(-((seam - 2.1) / 1.0) ** 2) - .62 * smooth(1.3, .2, seam))).astype(np.float32)

# Drifts lie across the wind on the southern plain: long backs, steep lee sides.
drifts = smooth(345, 400, x + 20 * middle) * smooth(745, 690, x + 20 * middle) * smooth(95, 130, z + 12 * middle) * smooth(365, 325, z + 14 * middle)
phase = ((x * WIND[0] + z * WIND[1]) / 31 + .62 * land.noise(230, 60, 1.2) + .07 * land.noise(50, 18)) % 1
wave = np.where(phase < .76, smooth(0, .76, phase), smooth(1, .76, phase))
crests = smooth(-1.3, .9, land.noise(110, 34))
land.h += (drifts * (2.9 * wave * crests - .5)).astype(np.float32)
lee = drifts * smooth(.70, .80, phase) * crests

# The station stands on a rise that the wind sweeps clean.
STATION = (214, 236)
land.level(*STATION, 46, LAKE + 14)

# Meltwater has cut a gorge from the top of the ice down to the lake.
gorge = spline([(470, 900), (520, 872), (560, 838), (548, 796), (506, 772), (498, 738), (524, 700)])
d, _, along = land.beside(gorge, 60)
cut = np.interp(along, np.linspace(0, len(gorge), 8), [land.at(*gorge[0]) + .5, LAKE + 31, LAKE + 24, LAKE + 18, LAKE + 11.5, LAKE + 5, LAKE + .9, ICE])
half = 4.6 + .8 * flute + .5 * small
wall = cut + 4.2 * np.maximum(d - half, 0)
land.h = np.where((d < 59) & (wall < land.h) & (z > 695), wall, land.h).astype(np.float32)

ways = {}
wet = np.maximum.reduce([smooth(LAKE + .1, LAKE - .1, land.h), smooth(.3, .7, crevasses), smooth(15, 9, d) * smooth(12, 30, along)])


def on(name, ax, az):
    """The point of a road nearest to a spot, where others join it."""
    return tuple(ways[name][int(np.argmin(np.hypot(*(ways[name] - (ax, az)).T)))])


def join(*legs, bend=12):
    """Ways and lines one after the other as one soft line."""
    line = even(np.vstack([np.asarray(leg, float) for leg in legs]))
    ends = line[[0, -1]].copy()
    line = ndimage.gaussian_filter1d(line, 6, axis=0, mode='nearest')
    line[0], line[-1] = ends
    return gentle(even(line), bend)


def lay(name, line, kind='track', **more):
    ways[name] = land.road(kind, line, **{**dict(half=2.1, ruts=.04, grade=.13, bank=1.4, fill=2), **more})


piste = dict(kind='piste', half=3.0, ruts=0, crown=.05, grade=.11, bank=2.2, fill=2.5)
first = spline([(150, 212), (185, 224), (222, 238), (262, 262), (300, 305), (345, 372), (392, 440)])
lay('ice', join(first, spline([first[-1], (440, 500), (476, 560), (560, 612), (660, 640), (770, 600), (830, 560)])[2:]), **piste)
lay('drifts', join(land.way([on('ice', 255, 256), (350, 232), (470, 215), (600, 200), (715, 190), (800, 205)], .08, wet)), **piste)
ford = (744, 372)
lay('springs', join(land.way([ways['drifts'][-1], (900, 235), (905, 300), (840, 335), (790, 345)], .10, wet), [ford, (700, 398), (690, 440)], land.way([(690, 440), (770, 470), on('ice', 828, 560)], .10, wet)[3:]))
lay('pass', join(land.way([on('ice', 792, 591), (838, 640), (858, 700), (845, 790), (770, 880), (690, 846), (606, 862), (540, 892), gorge[0]], .09, wet), land.way([gorge[0], (380, 905), (290, 880), (250, 800)], .09, wet)[3:], bend=24), half=2.6, grade=.13)
lay('gorge', gorge, half=2.4, ruts=0, grade=.22, bank=.12, fill=.3)
lay('mouth', land.way([gorge[-1], (500, 660), on('ice', 490, 575)], .1, wet), half=2.4, ruts=0, bank=.2)
lay('plain', join(land.way([ways['pass'][-1], (110, 760), (80, 640), (100, 520), (230, 470), (264, 458)], .10, wet), land.way([(264, 458), (270, 400), on('ice', 290, 292)], .10, wet)[3:]))
spiral = [(PINGO[0] + r * np.sin(np.radians(a)), PINGO[1] + r * np.cos(np.radians(a))) for r, a in zip(np.linspace(78, 22, 16), np.linspace(200, 600, 16))]
lay('pingo', join([on('plain', *spiral[0])], spline(spiral)), grade=.2, bank=.8, fill=.9)
lay('lee', join(land.way([on('drifts', 430, 220), (470, 300), (560, 330), (640, 290), (660, 120), (540, 110), (420, 130), on('drifts', 352, 232)], .10, wet)), ruts=0, grade=.2)

lay('moraine', join(land.way([on('ice', 452, 520), (372, 584), (314, 640), (298, 740), on('pass', 288, 850)], .12, wet)), ruts=0, grade=.2)
lay('ring', even(np.vstack([spline([(516, 589), (585, 622), (668, 638), (762, 606), (802, 560), (776, 516), (700, 494), (615, 506), (545, 526), (498, 552), (516, 589)]), [(516, 589)]])), **{**piste, 'half': 4})
stony = land.cobbles(ways['moraine'][150:-25], 3.2, .075)

# Wind heaps snow up on the ice, and the ice pushes itself up into a ridge from shore to shore.
land.h += (on_lake * (1 - np.clip(land.core, 0, 1)) * .3 * np.maximum(land.noise(46, 12) - .5, 0)).astype(np.float32)
ridge = even(np.vstack([spline([(356, 650), (400, 626), (452, 640), (496, 672)]), spline([(548, 682), (622, 668), (700, 672), (776, 648)])]))
d, _, ridge_at = land.beside(ridge, 14)
land.h += (.75 * np.exp(-(d / 1.6) ** 2) * (.75 + .35 * small) * (1 - np.clip(land.core, 0, 1)) * (d < 13)).astype(np.float32)

# Where snow lies soft over the ways: hollows that hold on to whatever stops in them.
soft = []
for name, part, r in (('lee', .14, 8), ('lee', .30, 9), ('lee', .50, 8), ('lee', .68, 9), ('lee', .84, 7), ('plain', .30, 7), ('plain', .66, 8), ('plain', .86, 7)):
    line = ways[name]
    room = range(int(len(line) * part) - 30, int(len(line) * part) + 30)
    heights = land.at(line[:, 0], line[:, 1])
    i = min((i for i in room if 20 < i < len(line) - 20), key=lambda i: np.ptp(heights[i - 9:i + 10]))
    # One side of the way stays firm, for those who look.
    a = np.radians(heading(line, i))
    px, pz = line[i] + (5.2 if len(soft) % 2 else -5.2) * np.array([np.cos(a), -np.sin(a)]) * (.8 if name == 'lee' else 1)
    d = np.hypot(x - px, z - pz) * (1 + .14 * small)
    high = land.at(px, pz)
    land.h += (high - .05 - land.h) * smooth(r * 1.9, r * .8, d) * (1 - .9 * on_lake)
    soft.append((px, pz, r, heading(line, i)))
# Its middle lies higher than what is around: there its edge would hold low vehicles.
humped = 2
in_soft = np.max([smooth(r * 1.25, r * .85, np.hypot(x - a, z - b) + .9 * small) for a, b, r, _ in soft], 0)
for name in ('drifts', 'springs', 'pass', 'plain', 'lee'):
    land.ease(ways[name], 2.1, .15)

RING = (322, 166)
land.level(*RING, 30)

slope = land.slope()
wild = 1 - np.clip(land.core, 0, 1)
land.h += (wild * (1 - on_lake) * .085 * land.noise(22, 6, 1.0)).astype(np.float32)
land.h += wild * (1 - .9 * on_lake) * land.noise(8, 1.2, .7) * (.018 + .07 * smooth(.55, .95, slope))
land.h = level.heights(FOLDER, land.h.astype(np.float32)).astype(np.float32)

slope = land.slope()
patch, fine = land.noise(90, 8), land.noise(12, 2)
trail, groomed = land.near['track'], land.near['piste']
on_ice = smooth(-1.5, .5, within) * smooth(45, 60, np.hypot(x - 640, z - 905) + 8 * middle)
wall = smooth(.75, 1.15, slope + .07 * fine)
stone = smooth(.66, .95, land.slope(4) + .10 * fine + .08 * patch) * smooth(-22, -42, within)
stone = np.maximum(stone, smooth(.6, .8, slope) * smooth(60, 45, np.hypot(x - 640, z - 905) + 8 * middle))
# Snow lies in the gullies and on the ledges of all but the steepest walls.
stone *= 1 - .85 * smooth(-.1, .8, land.noise(34, 6) + .5 * middle) * smooth(1.5, 1.0, slope)
swept = smooth(-.2, -1.5, land.blur(land.h, 5) - land.h + .9 * middle - 1)        # what stands out is blown bare
bare = np.clip(smooth(.7, 1.5, patch + .5 * broad + 6 * (land.h - land.blur(land.h, 8)) + .35 * fine) * (1 - on_lake) * (1 - on_ice) * (1 - drifts), 0, 1)
bare = np.maximum(bare, smooth(16, 4, basin) * smooth(-26, -8, basin) * .9)
rims = plain * np.exp(-((seam - 2.1) / .9) ** 2)
thaw = warm * smooth(LAKE + 2.6, LAKE + 1.1, land.h + .25 * fine) * (1 - on_lake)
glaze = on_lake * smooth(2, 7, shore) * smooth(.16, .06, land.slope(1)) * smooth(5, 7.5, np.minimum(trail, groomed - 1) + .6 * fine) * smooth(-.35, .35, land.noise(70, 14) + .25 * fine)
bed_of = smooth(3.0, 2.0, np.minimum(trail, groomed - .6) + .2 * fine)
weights = {
    'drift': (1 - .9 * stony) * (1 - .6 * smooth(3, 2.2, trail + .3 * fine)) * 1.9 * np.maximum.reduce([drifts * (.35 + .65 * lee), crack * 1.3, on_ice * .4]) * (1 - stone) + 7 * in_soft,
    'snow': (.75 + .2 * patch.clip(-1, 1)) * (1 - .75 * glaze) * (1 - .85 * thaw),
    'ice': 2.4 * glaze + .0 * stone,
    'piste': np.maximum(4.2 * smooth(5.0, 4.0, groomed + .35 * fine), 2.0 * smooth(3.2, 2.3, trail + .35 * fine) * (1 - thaw)) * (1 - in_soft),
    'glacier': 4.5 * wall * on_ice + 1.2 * on_ice * smooth(.6, 1.5, land.noise(34, 7)) * smooth(.35, .6, slope),
    'rock': 2.6 * stone + 3.4 * stony * smooth(-.9, .1, patch + fine),
    'peat': 3.4 * thaw * smooth(LAKE + 1.7, LAKE + .5, land.h + .3 * fine),
    'heath': 1.7 * np.maximum(bare, .8 * rims) * (1 - stone) + 1.2 * thaw,
}
for name in ('ice', 'glacier', 'rock'):
    weights[name] = weights[name] * (1 - bed_of * (1 - stony))
for name in ('heath', 'drift', 'snow'):
    weights[name] = weights[name] * (1 - smooth(.4, .9, np.clip(smooth(3.2, 2.7, groomed), 0, 1)) * (1 - in_soft))
level.surfaces(FOLDER, covers(land, weights.values()))

# What stands and grows.
near_way = np.minimum(trail, groomed - 2)
away = smooth(3.2, 4.4, near_way) * (land.edge > 8)
clear_way = smooth(6, 8, near_way) * (land.edge > 14)
dry = (1 - on_lake) * smooth(-1.5, -4, shore) * smooth(6, 8, to_arm)
ground = away * dry * (1 - on_ice) * smooth(.5, .3, slope)
# Trees hold out where hills keep the wind off: round the springs, and in the corners of the land.
shelter = np.clip(np.max([smooth(r, r * .45, np.hypot(x - a, z - b) + 10 * middle) for a, b, r in ((800, 150, 120), (915, 330, 90), (330, 130, 70), (80, 470, 62), (250, 860, 70), (880, 770, 70), (735, 480, 52), (300, 420, 46), (60, 210, 60))], 0), 0, 1)
copse = ground * shelter * smooth(-.7, .5, land.noise(34, 9)) * (1 - drifts * .6) * smooth(16, 26, np.hypot(x - 214, z - 236))
foot = smooth(.16, .34, slope) * smooth(.85, .5, slope) * (1 - on_ice)
toe = smooth(38, 50, np.hypot(x - 518, z - 694)) * smooth(-34, -3, within) * smooth(1, -2, within) * smooth(8, 14, near_way)        # what has fallen from the glacier's front
pieces, woody = {}, []


def nature(path, density, gap, count, scale=(.8, 1.2), sink=0.0, room=0.0):
    found = land.scatter(np.clip(density, 0, 1).astype(np.float32), gap, count, scale=scale, sink=sink)
    if room and woody:
        found = clear(found, np.vstack(woody), room)
    if room:
        woody.append(found[:, [0, 2]])
    pieces['Nature/' + path] = found


nature('IcebergLarge', smooth(38, 50, np.hypot(x - 518, z - 694)) * (toe * .5 + .035 * on_lake * smooth(-130, -30, within)) * smooth(11, 14, near_way), 24, 34, (.55, 1.15), .8, 9)
nature('Iceberg', (toe * .6 + .06 * on_lake * smooth(-170, -30, within)) * smooth(9, 12, near_way), 13, 90, (.5, 1.2), .5, 6)
for path, density, gap, count, scale, sink in (
        ('SpruceSnowTall', copse * clear_way * .5, 4.6, 620, (.75, 1.15), .15),
        ('SpruceSnow', copse * clear_way * .9 + .004 * ground * clear_way, 3.2, 1500, (.6, 1.2), .15),
        ('SpruceSnowYoung', ground * (.5 * shelter * smooth(-1, .3, patch) + .012), 2.4, 1500, (.5, 1.25), .15),
        ('DeadTree', copse * .12 * clear_way + .002 * ground * clear_way, 16, 60, (.45, .8), .1)):
    nature(path, density, gap, count, scale, sink, 2.2)
for path, density, gap, count, scale, sink in (
        ('Willow', ground * (.35 * smooth(15, 6, to_arm) + .5 * smooth(20, 4, np.abs(basin)) * smooth(.0, .8, patch + .4 * fine) + .10 * shelter + .03 * bare), 2.2, 1700, (.6, 1.3), .08),
        ('WillowLow', ground * (.5 * bare * smooth(-.2, .8, fine) + .5 * warm + .25 * rims + .02), 1.0, 6500, (.6, 1.3), .05),
        ('GrassFrost', ground * (.6 * bare + .7 * smooth(20, 5, np.abs(basin)) + .5 * rims + .05 * smooth(.4, 1.2, patch)), .8, 11000, (.6, 1.3), .04),
        ('SnowCrag', clear_way * dry * (.22 * foot + .003), 11, 260, (.6, 1.7), .9),
        ('SnowBoulder', smooth(5, 7, near_way) * away * dry * (.3 * foot + .012 * (1 - on_ice)), 4.5, 900, (.6, 1.5), .3),
        ('SnowStone', smooth(5, 6.5, near_way) * away * dry * (.35 * foot + .03 * bare + .01) * (1 - on_ice), 1.8, 2100, (.6, 1.5), .14),
        ('PebbleGrey', (land.edge > 8) * smooth(2, 2.7, near_way) * dry * (.4 * bare + .5 * thaw), .8, 2600, (.6, 1.5), .04),
        ('IceBlock', smooth(6, 8, near_way) * away * (.55 * toe + .004 * on_lake + .02 * on_ice * smooth(10, 2, within)), 4.2, 620, (.5, 1.4), .3),
        ('IceBlockSmall', smooth(6, 8, near_way) * away * (.8 * toe + .012 * on_lake), 1.8, 1600, (.5, 1.4), .12)):
    nature(path, density, gap, count, scale, sink)

# The glacier's front is a wall of pillars.
fronts, in_ice = land.cliffs((np.abs(within - 4) < .7) & (behind < 30), np.minimum.reduce([trail, groomed, land.edge]) - 8, (('IceFront', 23.5, 19), ('IceFrontLow', 16, 14)), 9, 13.5, (4.6, 5.5), 9)
pieces = {path: clear(rows, in_ice, 7 if 'Ice' in path else 3) for path, rows in pieces.items()} | fronts
peaks, in_peaks = [], []
for high in range(38, 110, 24):                            # buttresses stand out of the mountains' sides
    rows, inside = land.cliffs((np.abs(land.h - high) < 1) & (within < -20) & (land.slope(4) > .95), np.minimum.reduce([trail, groomed, land.edge]) - 10, (('PeakWall', 20, 23), ('PeakWall', 20, 23), ('PeakRib', 17, 15)), 9, 21, (5, 7), 10)
    peaks.append(rows)
    in_peaks += inside
pieces = {path: clear(rows, in_peaks, 5) for path, rows in pieces.items()}
fronts |= {path: np.vstack([rows[path] for rows in peaks]) for path in peaks[0]}
pieces |= fronts
print({path: len(rows) for path, rows in fronts.items()})
places, lines = [], []


def place(path, px, pz, turn=0.0, y='~', scale=1):
    places.append((px, pz))
    lines.append(f'{path} {px:.2f} {y} {pz:.2f} {turn % 360:.0f} {scale}')


def stand(path, name, metres, aside, turn=0.0, scale=1, y='~'):
    """Beside a road, `aside` metres to its right; turned away from the way the road runs."""
    line = ways[name]
    a = np.radians(heading(line, metres, 6))
    place(path, *(line[metres] + aside * np.array([np.cos(a), -np.sin(a)])), heading(line, metres, 6) + turn, y, scale)


def built(path, px, pz, turn=0.0, up=0.0, scale=1.0):
    """Large things are seen as far as the land."""
    places.append((px, pz))
    pieces.setdefault('Props/' + path, []).append((px, land.at(px, pz) + up, pz, turn, scale))


# The station: cabins in a row on their legs, joined by passages, and what it needs around it.
row = np.array([np.sin(np.radians(62)), np.cos(np.radians(62))])
for path, far in (('PolarBlue', -25.6), ('PolarPassage', -18.6), ('PolarRed', -10.6), ('PolarPassage', -2.6), ('PolarBlue', 4.4), ('PolarPassage', 11.3), ('PolarBlue', 18.2)):
    built(path, *(np.array((188, 262)) + row * far), -28)
for far in (-10.6, 4.4, 18.2, -25.6):
    side = np.array([row[1], -row[0]])
    wall_ = 3.3 if far == -10.6 else 2.68
    px, pz = np.array((188, 262)) + row * far + side * wall_
    lines.append(f'Props/PolarLights {px:.2f} ~{5.25 if far == -10.6 else 4.8} {pz:.2f} 332 1')
built('PolarStairs', *(np.array((188, 262)) + row * 4.4 + np.array([row[1], -row[0]]) * 3.7), -28 + 0)
built('PolarDome', 236, 292, 20)
built('PolarMast', 158, 286, 0)
built('FuelTank', 251, 230, 62)
built('FuelTank', 254.5, 223.4, 62)
built('ContainerRed', 237.5, 224, 62)
built('ContainerBlue', 240.6, 217.6, 66)
built('PolarRed', 226, 284, 62)
place('Props/CrateLarge', 227, 223, 20)
for a, b, turn in ((424.5, 571.5, 30), (403, 577, 30), (213.5, 243.5, 62), (224.5, 225.4, 242), (236, 262, 62)):      # somebody looks after the ship, too
    place('Props/Lantern', a, b, turn)
built('Trawler', 420, 585, 118, -1.35)
for path, metres, aside, turn in (('Floodlight', 34, 8.5, 90), ('Floodlight', 88, -8, 270), ('FuelPump', 78, 8.2, 270), ('BarrelRed', 82, 9.4, 0), ('BarrelBlue', 82.8, 9.9, 0), ('BarrelBlue', 83.4, 9.2, 0), ('CrateLarge', 24, -8.4, 20), ('Crate', 25.4, -8.0, 50),
                                  ('Pallet', 27, -8.8, 10), ('SignTrail', 108, 5.2, 0), ('Crate', 73, 10, 12)):
    stand('Props/' + path, 'ice', int(metres), aside, turn)
# What the snow has kept, and who camps where one sees farthest.
for path, name, metres, aside, turn, sunk in (('WreckTruck', 'drifts', 330, 15, 40, .8), ('WreckWagon', 'plain', 250, -13, 130, .5), ('Tent', 'pass', 690, 14, 70, 0), ('Tent', 'pass', 695, 17, 120, 0), ('Campfire', 'pass', 684, 14, 0, 0), ('Crate', 'pass', 688, 18, 20, 0)):
    stand('Props/' + path, name, metres, aside, turn, 1, f'~{-sunk}' if sunk else '~')
# Canes with flags lead over the ice and through the drifts, orange on the right and blue on the left.
for name, gap in (('ice', 42), ('drifts', 46), ('pass', 52), ('mouth', 40), ('plain', 60)):
    for k, metres in enumerate(range(130 if name == 'ice' else 16, len(ways[name]) - 12, gap)):
        aside = (5 if k % 2 else -5) * (1.25 if name in ('ice', 'drifts') else 1)
        a = np.radians(heading(ways[name], metres, 6))
        px, pz = ways[name][metres] + aside * np.array([np.cos(a), -np.sin(a)])
        if land.at(px, pz, near_way) > 3.7:         # never on another way
            place('Props/Marker' + ('Orange' if k % 2 else 'Blue'), px, pz, heading(ways[name], metres))
stand('Nature/IceGate', 'mouth', 62, 0, 0, 1, '~-0.6')
stand('Props/WhaleRibs', 'springs', 560, 0, 0, 1.7)
place('Props/Igloo', 590, 561, 40)
place('Props/Igloo', 598, 554, 10)
place('Props/Campfire', 594, 565)
place('Props/Tent', 603, 562, 120)
for k, m in enumerate(range(6, len(ridge) - 4, 8)):
    if land.at(*ridge[m], land.core) < .1 and land.at(*ridge[m], near_way) > 12:
        place('Nature/IcePlates', *ridge[m], heading(ridge, m) + 90 + 12 * (k % 3 - 1), '~-0.1', round(1 + .16 * (k % 4), 2))
# A ring of ice and tyres behind the station, for those who would rather ram each other.
for k in range(16):
    a = np.radians(k * 22.5 + 8)
    place(('Nature/IceBlock', 'Props/TyreStack', 'Nature/IceBlockSmall', 'Props/BarrelRed')[k % 4], RING[0] + 31 * np.sin(a), RING[1] + 31 * np.cos(a), 40 * k, '~-0.2' if k % 2 == 0 else '~')
lines += [f'Towables/{name} {px:.2f} ~0.05 {pz:.2f} {turn} 1' for name, px, pz, turn in TOWED]
places += [(px, pz) for _, px, pz, _ in TOWED]
houses = [(px, pz) for name in ('Trawler', 'PolarRed', 'PolarBlue', 'PolarDome') for px, _, pz, *_ in pieces['Props/' + name]]
for path in pieces:
    if path.startswith('Nature'):
        pieces[path] = clear(clear(clear(pieces[path], houses, 15), places, 4.5), [RING], 33)
        # Where the ice lets go of who turns off it too fast, and where a crawl begins.
        pieces[path] = clear(pieces[path], [(808, 626), (310, 664)], 19)
# The glacier's walls are smoothed last: what grows and stands keeps its place, and only follows the ground.
rough = land.h.copy()
land.hone()
land.h = rough + (land.h - rough) * smooth(-9, -5, within) * smooth(4, 7, near_way)
land.h = level.heights(FOLDER, land.h).astype(np.float32)
for path in pieces:
    rows = np.array(pieces[path], float).reshape(-1, 5)
    rows[:, 1] += land.at(rows[:, 0], rows[:, 2], land.h - rough)
    pieces[path] = rows
level.scatter(FOLDER, pieces)

starts = [tuple(ways['ice'][58 - 9 * (k // 2)] + (0, 2.4 if k % 2 else -2.4)) + (heading(ways['ice'], 58 - 9 * (k // 2)),) for k in range(10)]
ROADS = land.road_points()
level.text(FOLDER, f'''
# Made by art/levels/tundra.py
[level]
number = 3
temperature = -10
snowy = true
easyRivals = 1
mediumRivals = 2
rivalTyres = 1 2
air = tundra
nightAir = tundranight
animals = Reindeer Reindeer Reindeer Reindeer Reindeer
music = frost ridge heather embers
nightMusic = frost embers ridge
missionMusic = lowgear frost chase

{light_of('Tundra')}
{sections(weights, rock=dict(tile=16, texture='Ground/gneiss', dust='#8a8886'))}
[start]
''' + ''.join(f'{a:.1f} ~0.1 {b:.1f} {t:.0f}\n' for a, b, t in starts) + f'''
[points views]

{ROADS}[points deer]
250 ~ 150 40
560 ~ 300 120
870 ~ 330 300
110 ~ 560 200

[water]
790 {LAKE} 330 260 3 330 0 WaterSurface.Shallow=#3f7f86 WaterSurface.Deep=#0f3c4c WaterSurface.Clarity=1.3 WaterSurface.Waves=0.04

[mud]
''' + ''.join(f'{a:.1f} ~{-.17 if k == humped else -.03:.2f} {b:.1f} {r * 1.3:.1f} 0.5 {r * 1.3:.1f} {t:.0f}\n' for k, (a, b, r, t) in enumerate(soft)) + f'''
[zone nowinch]
230 ~6 243 64 12 24 62

[zone derby]
{RING[0]} ~9 {RING[1]} 60 12 60 0

[place]
''' + '\n'.join(lines))
print({k[7:]: len(v) for k, v in pieces.items()})
