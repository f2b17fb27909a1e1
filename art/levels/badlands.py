"""Badlands: painted beds of rock, cut by rain into mesas, slots, ledges and chimneys round a dry basin."""
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree
from land import Land, clear, covers, even, heading, smooth, spline
import level
from layers import sections
from light import sections as light_of
from missions import Level, way_of

FOLDER = 'content/Levels/Badlands'
FLOOR = 20.0
land = Land(71)
x, z, rng = land.x, land.z, land.rng

# The beds from the top down: thickness, and how far out the foot of each stands from the one above. Hard ones are walls, soft ones slopes.
BEDS = [(16, 2.4), (4, 5), (8, 1.8), (5, 7), (6, 1.5), (8, 13), (4, 1.3), (7, 14), (4, 18)]
OUT = np.concatenate([[0], np.cumsum([out for _, out in BEDS])])
TOP = FLOOR + sum(high for high, _ in BEDS)
DOWN = TOP - np.concatenate([[0], np.cumsum([high for high, _ in BEDS])])

# Spurs stand out in points, the hollows between them are round.
spurs = 1 - 2.2 * np.abs(land.noise(170, 44, 1.3))
flutes = 1 - 2 * np.abs(land.noise(34, 7, 1.0))
broad = land.noise(300, 90, 1.3)
rills = 1 - 2 * np.abs(land.noise(15, 5, .8))


def inside(ax, az, rx, rz, power=2.6):
    """Metres from the outline of a mesa, above 0 within it."""
    return (1 - (np.abs((x - ax) / rx) ** power + np.abs((z - az) / rz) ** power) ** (1 / power)) * min(rx, rz)


def mesa(within, top, rough=1.0):
    """Rock up to `top`, and the beds below it all round; ribs run down the slopes from its edge."""
    rock = ndimage.binary_fill_holes(within + rough * (13 * spurs + 3 * flutes + 14 * broad) > 0)
    away, edge = ndimage.distance_transform_edt(~rock, return_indices=True)
    away = land.blur((away * land.cell).astype(np.float32), .45)
    ribs = land.blur((flutes + .5 * rills)[edge[0], edge[1]], 1.2)
    begin = np.interp(TOP - top, TOP - DOWN, OUT)
    out = begin + away * (1 - .15 * ribs) + .3 * flutes * smooth(0, 3, away)
    return np.minimum(np.interp(np.maximum(out, begin), OUT, DOWN), top).astype(np.float32)


gate = spline([(540, 232), (610, 238), (682, 214), (745, 170), (806, 186), (818, 248), (770, 296), (700, 286), (640, 306), (575, 350), (552, 405)])
chute = spline([(262, 128), (180, 165), (140, 240), (165, 318), (205, 385)])
stairs = spline([(590, 770), (612, 830), (592, 890), (640, 950)])
back = spline([(820, 762), (905, 770), (965, 820), (930, 895), (850, 905), (770, 935)])
climb = spline([(700, 588), (770, 590), (828, 625), (880, 590), (850, 530), (890, 490)])
slot = spline([(352, 440), (290, 452), (262, 500), (214, 492), (178, 538), (206, 588), (176, 640), (186, 690)])
side = spline([(214, 492), (172, 480), (138, 452), (104, 470), (96, 520)])
exit_ = spline([(118, 590), (110, 625), (122, 668), (112, 712)])


def canyon(line, floors, half, steep):
    """Cuts down to a floor of the given heights; its walls show the same beds, only steeper."""
    d, _, along = land.beside(line, 90)
    d = d * (1 + .22 * np.clip(spurs, -1.2, 1)) - .22 * half * flutes
    floor = np.interp(along, np.linspace(0, len(line), len(floors)), floors)
    foot = np.interp(TOP - floor, TOP - DOWN, OUT)
    up = np.interp(np.maximum(foot - steep * np.maximum(d - half, 0), 0), OUT, DOWN)
    wall = np.where(d < half, floor, np.maximum(up, floor))
    land.h = np.where((along > 0) & (foot > steep * (d - half)) & (wall < land.h), wall, land.h).astype(np.float32)


# The camp and the first bit of road lie right at the edge, with the whole land below.
to_camp = land.distance(gate[:150], 90)
parts = [mesa(np.maximum(222 + 26 * np.sin(x / 95 + 1) - z, 10.5 - to_camp), TOP, 1 - .97 * smooth(75, 30, to_camp)), mesa(z - 852 + 28 * np.sin(x / 80), TOP), mesa(inside(885, 560, 120, 130), TOP - 5), mesa(inside(180, 535, 118, 112), FLOOR + 25, .8)]
for a, b, r, s, top in ((520, 590, 26, 18, 50), (640, 690, 12, 24, 42), (448, 712, 16, 13, 36), (676, 440, 20, 12, 36), (405, 440, 12, 18, 30), (735, 775, 12, 22, 46), (480, 500, 7, 7, 30)):
    parts.append(mesa(inside(a, b, r, s, 2), FLOOR + top, .3))
# The basin between them: low swells, and in the north-west soft hills of painted clay, round on top and cut by rills.
soft = smooth(1.05, .6, np.hypot((x - 250) / 215, (z - 752) / 92) + .10 * land.noise(120, 20))
large = np.abs(land.noise(95, 30, 1.2))
billow = large * 8.5 + np.abs(land.noise(30, 8, 1.0)) * 2.6 * smooth(.1, .9, large)
swell = 1.4 * land.noise(300, 60) + .5 * land.noise(60, 12)
land.h = (FLOOR + 1.6 + swell + soft * billow).astype(np.float32)
land.h = np.maximum.reduce([land.h, *parts]).astype(np.float32)
# Bare rock on top is no table: low domes, and thin beds that end in steps.
high = smooth(11, 20, to_camp) * smooth(.6, .05, land.slope(2)) * smooth(FLOOR + 20, FLOOR + 24, land.h)
slick = smooth(FLOOR + 32, FLOOR + 28, land.h) * high * (x < 330)
land.h += high * (1.3 * swell + .5) + slick * (4.6 * np.sqrt(np.abs(land.noise(60, 18, 1.2))) - 2.6)
thin = (land.h + .5 * land.noise(40, 8)) / .8
land.h += (high * .8 * .7 * (np.floor(thin) + smooth(.6, .95, thin % 1) - thin)).astype(np.float32)
before = smooth(90, 60, to_camp) * smooth(-4, 4, z - 226 - .04 * (x - 540))
land.h = np.where(land.h > TOP - 5, land.h + (np.minimum(land.h, TOP + .1 - .035 * np.maximum(to_camp - 8, 0)) - land.h) * before, land.h)
land.h = (land.h + (TOP + .3 - land.h) * smooth(31, 22, to_camp) * smooth(12, -5, to_camp - 15 * (z < 226)) * (land.h > TOP - 6)).astype(np.float32)
canyon(gate[130:], np.concatenate([[TOP, TOP - 1], np.linspace(TOP - 3, FLOOR + 3, 25)]), 7, 1.3)
canyon(chute, np.concatenate([[TOP, TOP], np.linspace(TOP - 3, FLOOR + 3, 18), [FLOOR + 2]]), 4.5, 1.7)
canyon(back, np.concatenate([[FLOOR + 3], np.linspace(FLOOR + 4, TOP - 2, 16), [TOP]]), 6, 1.5)
canyon(climb, np.concatenate([[FLOOR + 4], np.linspace(FLOOR + 6, TOP - 6, 14), [TOP - 5]]), 4.5, 1.7)
canyon(stairs, np.concatenate([[FLOOR + 4], np.linspace(FLOOR + 6, TOP - 2, 14), [TOP]]), 6, 1.4)
canyon(slot, [FLOOR + 2, FLOOR + 1.5, FLOOR + 2.5, FLOOR + 2, FLOOR + 3, FLOOR + 3], 3.7, 7)
canyon(side, [FLOOR + 2.4, FLOOR + 6, FLOOR + 12, FLOOR + 18, FLOOR + 24, FLOOR + 25.5], 3.4, 7)
canyon(exit_, [FLOOR + 25.5, FLOOR + 22, FLOOR + 13, FLOOR + 5, FLOOR + 3], 4, 4)
land.erode(drops=3, wear=.04)
land.slide(5)

# The wash comes down from the north-east and leaves in the south-east, round the great mesa.
wash = spline([(1000, 742), (900, 748), (815, 735), (720, 700), (672, 610), (618, 520), (612, 425), (700, 362), (800, 338), (900, 330), (1005, 322)])
to_wash, _, wash_at = land.beside(wash, 90)
bed = np.interp(wash_at, [0, len(wash)], [FLOOR + 2.2, FLOOR - 1.2])
wide = 7.5 + 2.5 * land.noise(110, 24) + .8 * land.noise(16, 5)
bank = bed + np.where(to_wash < wide, .25 * land.noise(26, 8), 1.5 * smooth(0, 2.2, to_wash - wide) + .02 * np.maximum(to_wash - wide - 3, 0) ** 2)
land.h = np.where((to_wash < 89) & (land.h > bank), bank, land.h).astype(np.float32)
land.h = np.where(to_wash < wide, bank, land.h).astype(np.float32)

ways = {}
wet = smooth(wide + 6, wide, to_wash) * .25


def on(name, x, z):
    """The point of a road nearest to a spot, where others join it."""
    return tuple(ways[name][int(np.argmin(np.hypot(*(ways[name] - (x, z)).T)))])


def join(*legs):
    """Ways and canyons one after the other as one soft line."""
    line = even(np.vstack([np.asarray(leg, float) for leg in legs]))
    ends = line[[0, -1]].copy()
    line = ndimage.gaussian_filter1d(line, 6, axis=0, mode='nearest')
    line[0], line[-1] = ends
    return even(line)


def lay(name, line, **more):
    ways[name] = land.road('track', line, **{**dict(half=2.1, ruts=.03, grade=.16, bank=.12, fill=1.5), **more})


ways['gate'] = land.road('gravel', join(gate, land.way([gate[-1], (585, 520), (560, 660), stairs[0]], .09, wet)[4:]), half=2.9, crown=.06, ditch=0, grade=.13, bank=.25, fill=1.5, level=[(m, TOP + .3) for m in range(0, 121, 6)])
lay('rim', join(land.way([gate[0], (400, 160), chute[0]], .10), chute), grade=.26)
lay('south', join(land.way([on('gate', 548, 400), (400, 360), chute[-1]], .10, wet)))
lay('slot', join(land.way([on('south', 380, 375), slot[0]], .10, wet), slot, land.way([slot[-1], (150, 750), (300, 770), on('gate', 570, 740)], .12, wet)[4:]))
lay('wash', wash[25:-25], half=2.4, ruts=0, grade=.10)
lay('climb', join([on('wash', *climb[0])], climb), grade=.24)
lay('back', join([on('wash', *back[0])], back, land.way([back[-1], stairs[-1]], .10)), grade=.2)
lay('stairs', join([on('gate', *stairs[0])], stairs), grade=.42)
lay('shelf', join(land.way([on('climb', 768, 590), (748, 500), (800, 425), on('wash', 838, 336)], .07)), half=1.9, grade=.2)
lay('domes', join(side, land.way([side[-1], exit_[0]], .3), exit_, land.way([exit_[-1], on('slot', 150, 750)], .15)), ruts=0, grade=.36)

# Room for a second vehicle, where somebody waits with a sack of letters.
ahead = np.radians(heading(ways['gate'], 104, 6))
LOT = ways['gate'][104] + 13 * np.array([np.cos(ahead), -np.sin(ahead)])
land.h += (land.at(*ways['gate'][104]) - land.h) * smooth(17, 11, np.hypot(x - LOT[0], z - LOT[1])) * smooth(2.5, 4.5, land.near['gravel'])
# A low bank keeps who brakes too late on the road.
d, _, along = land.beside(ways['gate'], 12)
drop = land.h - land.blur(land.h, 9)
land.h += (.55 * np.exp(-((d - 4.5) / .55) ** 2) * smooth(.6, 2.5, drop) * smooth(105, 125, along) * smooth(620, 600, along) * (d < 11)).astype(np.float32)

# Where water seeps into the wash its bed never dries: holes that hold on to whatever stops in them.
pools = []
for part, r in ((.17, 8.5), (.335, 7), (.50, 9.5), (.655, 7.5), (.80, 10)):
    i = int(part * len(ways['wash']))
    px, pz = ways['wash'][i]
    top = land.at(px, pz) - .10
    d = np.hypot(x - px, z - pz) * (1 + .16 * land.noise(16, 4))
    land.h += ((top - .34 * smooth(r, r * .5, d)) - land.h) * smooth(r * 1.7, r, d)
    pools.append((px, pz, r, heading(ways['wash'], i), top - .12))
land.h = land.h.astype(np.float32)
wet_bed = np.max([smooth(r * 1.3, r * .8, np.hypot(x - px, z - pz) + .8 * land.noise(12, 3)) for px, pz, r, *_ in pools], 0)


# Ledges for those who crawl: in the steep canyons the beds lie bare.
def ledges(name, rise, half=3.4, first=0, last=None):
    line = ways[name][first:last]
    d, _, along = land.beside(line, 30)
    part = smooth(half + 2, half - .3, d + .7 * land.noise(20, 3)) * smooth(.05, .12, land.blur(land.slope(3), 3))
    tread = (land.h + .35 * rise * land.noise(14, 3)) / rise
    land.h += (part * .85 * rise * (np.floor(tread) + smooth(.5, .95, tread % 1) - tread)).astype(np.float32)
    return part


on_rock = np.maximum.reduce([ledges('stairs', .30), ledges('rim', .22, first=300), ledges('climb', .17, first=60), ledges('domes', .24)])
land.cobbles(ways['slot'][150:330], 2.6, .07)

slope = land.slope()
free = 1 - np.clip(land.core, 0, 1)
rock_top = smooth(FLOOR + 18, FLOOR + 23, land.h) * smooth(.8, .4, slope)
land.h += free * land.noise(7, 1.2, .6) * (.018 + .05 * smooth(.5, .9, slope) + .03 * rock_top)
land.h = level.heights(FOLDER, land.h.astype(np.float32)).astype(np.float32)

slope = land.slope()
patch, fine = land.noise(90, 8), land.noise(12, 2)
gravel, trail = land.near['gravel'], land.near['track']
# Every bed keeps its colour all over the land.
bed_at = (land.h + 1.1 * land.noise(400, 120) + .22 * fine) * .5
stripe = np.interp(bed_at % 14, [0, .9, 1.1, 2.5, 2.7, 3.7, 3.9, 5.1, 5.3, 6.8, 7.0, 8.5, 8.7, 10.3, 10.5, 11.2, 11.4, 14],
                   [0, 0, 1, 1, 0, 0, 2, 2, 0, 0, 1, 1, 2, 2, 0, 0, 1, 0])
pale, dark = smooth(.5, 0, np.abs(stripe - 1)), smooth(.5, 0, np.abs(stripe - 2))
wall = smooth(1.05, 1.4, slope + .06 * fine)
talus = smooth(.30, .48, slope) * (1 - wall)
clay = soft * (land.h > FLOOR + 2) * smooth(.10, .2, slope + .08 * patch)
in_wash = smooth(wide + 1.5, wide - 1, to_wash + .5 * fine)
rocky = np.clip(rock_top * (1 - wall) + on_rock * 1.5, 0, 1)
weights = {
    'redmud': 7 * wet_bed + 2 * in_wash * smooth(1.5, 2.2, land.noise(60, 14)),
    'redearth': .75 + .25 * patch.clip(-1, 1) + 1.6 * smooth(2.5, 1.5, trail + .2 * fine),
    'redsand': 3.2 * in_wash + .7 * smooth(.5, 1.6, land.noise(50, 10)) * smooth(.25, .1, slope),
    'ledge': 2.6 * rocky * (.65 + .35 * smooth(-.8, .2, patch + .5 * fine)),
    'strata': 4 * wall,
    'palebed': 4.2 * pale * np.maximum(wall * .85, np.maximum(1.1 * talus, 1.2 * clay)),
    'darkbed': 4.2 * dark * np.maximum(wall * .85, np.maximum(1.1 * talus, 1.2 * clay)),
    'scree': np.maximum.reduce([1.7 * talus, 3.4 * smooth(3.6, 2.6, gravel + .2 * fine), .8 * smooth(.3, 1.2, land.noise(40, 6)) * (1 - rocky)]),
}
flat = smooth(2.0, 1.2, trail) + smooth(3.4, 2.8, gravel)
for name in ('palebed', 'darkbed', 'strata'):
    weights[name] = weights[name] * (1 - np.clip(flat, 0, 1))
level.surfaces(FOLDER, covers(land, weights.values()))

# What stands and grows.
away = smooth(3.4, 4.6, trail) * smooth(4.6, 6, gravel) * (land.edge > 8)
clear_way = smooth(5.5, 7.5, trail) * smooth(6.5, 8.5, gravel) * (land.edge > 12)
plain = away * smooth(.4, .2, slope) * (1 - in_wash)
banks = smooth(26, 12, to_wash) * smooth(wide + 1, wide + 3, to_wash)
# Chimneys stand in crowds where rain eats its way into the northern wall, and alone on the shoulders of the mesas.
crowd = np.max([smooth(r, r * .55, np.hypot(x - a, (z - b) * 1.2)) for a, b, r in ((585, 850, 95), (430, 815, 75), (330, 835, 60), (690, 800, 50), (800, 250, 60))], 0)
shoulder = smooth(.16, .3, slope) * smooth(.85, .55, slope) * smooth(FLOOR + 4, FLOOR + 8, land.h)
pieces = {}
taken = []


def nature(path, density, gap, count, scale=(.8, 1.2), sink=0.0, room=0.0):
    found = land.scatter(np.clip(density, 0, 1).astype(np.float32), gap, count, scale=scale, sink=sink)
    if room and taken:
        found = clear(found, np.vstack(taken), room)
    if room:
        taken.append(found[:, [0, 2]])
    pieces['Nature/' + path] = found


def downhill(path):
    """Rows of chimneys run down the slope, as what was left between two gullies."""
    found = pieces['Nature/' + path]
    gz, gx = np.gradient(land.blur(land.h, 5), land.cell)
    found[:, 3] = np.degrees(np.arctan2(land.at(found[:, 0], found[:, 2], gx), land.at(found[:, 0], found[:, 2], gz))) % 360 + 90 + rng.normal(0, 9, len(found))


nature('ChimneyRow', clear_way * (crowd * shoulder + .02 * shoulder) * smooth(12, 14, np.minimum(trail, gravel)), 10, 90, (.75, 1.15), 1.2, 7)
nature('ChimneyTall', clear_way * (.7 * crowd + .05 * shoulder) * smooth(.75, .5, slope), 9, 75, (.75, 1.35), .8, 6)
nature('ChimneyPair', clear_way * (.6 * crowd + .05 * shoulder) * smooth(.75, .5, slope), 9, 70, (.7, 1.3), .8, 6)
nature('Chimney', clear_way * (.8 * crowd + .08 * shoulder) * smooth(.75, .5, slope), 7, 140, (.6, 1.35), .7, 5)
nature('ChimneySmall', clear_way * (crowd + .15 * shoulder) * smooth(.75, .5, slope), 5, 170, (.6, 1.4), .5, 4)
downhill('ChimneyRow')
foot = smooth(.18, .34, slope) * smooth(.75, .5, slope)
garden = smooth(1.2, 1.9, land.noise(80, 22)) * plain * (land.h < FLOOR + 16) * smooth(6, 9, np.minimum(trail, gravel))        # what a wall that is gone has left
for path, density, gap, count, scale, sink in (
        ('Juniper', away * (.30 * rock_top * smooth(.5, .25, slope) * smooth(-.3, .8, patch) + .5 * banks + .015 * plain), 7, 760, (.55, 1.15), .08),
        ('DeadTree', plain * (.3 * banks + .012) + .03 * rock_top * away, 14, 130, (.5, .85), .1),
        ('DesertBush', plain * (.2 + .7 * banks + .3 * smooth(0, 1, patch)) * (1 - soft), 2.8, 2400, (.5, 1.2), .03),
        ('Sagebrush', plain * (1 - .8 * soft) * (.35 + .6 * banks) * smooth(-.8, .6, patch + .4 * fine), 1.2, 10000, (.7, 1.5), .02),
        ('DryGrass', plain * (1 - .8 * soft) * smooth(-.4, .9, land.noise(60, 10)), .8, 9000, (.6, 1.2), .02),
        ('Pinyon', away * (.25 * rock_top * smooth(.5, .25, slope) * smooth(.3, -.8, patch) + .2 * banks + .3 * smooth(.5, .3, slope) * smooth(.15, .25, slope) * (1 - soft)), 7, 420, (.6, 1.15), .08),
        ('Yucca', plain * (1 - soft) * smooth(0, .9, fine - patch) * .6 + .15 * rock_top * away, 3, 1500, (.6, 1.2), .03),
        ('BlockLarge', clear_way * (.25 * foot + .3 * garden), 10, 300, (.6, 1.6), .9),
        ('BlockFlat', clear_way * (.2 * foot + .02 * rock_top), 8, 260, (.6, 1.3), .3),
        ('Block', away * (.5 * foot + .012 * plain + .04 * in_wash + .6 * garden), 4, 1700, (.6, 1.7), .3),
        ('BlockSmall', away * (.6 * foot + .05 * plain + .10 * in_wash + .04 * rocky + .7 * garden), 1.7, 4900, (.5, 1.4), .12),
        ('PebbleRed', (land.edge > 8) * smooth(1.9, 2.5, trail) * smooth(2.9, 3.4, gravel) * (.5 * foot + .12 * plain + .3 * in_wash), .7, 3600, (.6, 1.5), .04)):
    nature(path, density, gap, count, scale, sink)
# On buttes and along rims, where they stand against the sky, trees stay as small as shrubs.
below = ndimage.minimum_filter(land.h, int(50 / land.cell))
for path in ('Juniper', 'Pinyon'):
    found = pieces['Nature/' + path]
    found[:, 4] *= np.where(found[:, 1] - land.at(found[:, 0], found[:, 2], below) > 12, .45, 1)

places, lines = [], []


def place(path, px, pz, turn=0.0, y='~', scale=1):
    places.append((px, pz))
    lines.append(f'{path} {px:.2f} {y} {pz:.2f} {turn % 360:.0f} {scale}')


def across(path, name, near, scale=1.0, sink=.5):
    """An arch over a road; a negative `sink` lifts it on to the walls beside it."""
    line = ways[name]
    i = int(np.clip(np.argmin(np.hypot(*(line - near).T)), 6, len(line) - 7))
    place('Nature/' + path, *line[i], heading(line, i, 6), f'{land.at(*line[i]) - sink:.2f}', scale)


def stand(path, name, metres, aside, turn=0.0, scale=1):
    """Beside a road, `aside` metres to its right; turned away from the way the road runs."""
    line = ways[name]
    a = np.radians(heading(line, metres, 6))
    place(path, *(line[metres] + aside * np.array([np.cos(a), -np.sin(a)])), heading(line, metres, 6) + turn, '~', scale)


def sign(path, name, metres, aside, back=False):
    stand('Props/' + path, name, metres % len(ways[name]), -aside if back else aside, 180 if back else 0)


across('Window', 'gate', (556, 462), 1.1)
across('ArchSlim', 'wash', (618, 505))
across('ArchSlim', 'slot', (300, 770), .8)
for spot in ((246, 497), (203, 560), (178, 628)):           # what is left of the roof over the slots
    across('BridgeRock', 'slot', spot, .9, -15.5)
stand('Nature/BalancedRock', 'gate', 470, 17, 40)
stand('Nature/BalancedRock', 'south', 150, -16, 200, 1.2)
stand('Nature/BalancedRock', 'back', 430, 15, 100)
stand('Nature/BalancedRock', 'wash', 660, -19, 20, .9)
# Those who made it to the top have left things there.
for path, name, metres, aside, turn in (
        ('PicnicBench', 'climb', 352, 5.5, 40), ('Campfire', 'climb', 346, 8.5, 0), ('SignCamp', 'climb', 340, -4.5, 180), ('Tent', 'climb', 356, 10.5, 70), ('PicnicBench', 'back', 556, 6, 100), ('Campfire', 'back', 548, 8.8, 0),
        ('SignCamp', 'back', 540, -4.4, 180), ('Crate', 'back', 553, 9.5, 30), ('BarrelBlue', 'slot', 70, 6.5, 0), ('TyreStack', 'slot', 66, 6.2, 0), ('Shed', 'south', 90, 10, 270), ('WaterTower', 'south', 100, 13, 0), ('FuelPump', 'south', 84, 7.6, 270)):
    stand('Props/' + path, name, metres, aside, turn)
# A ring of scrap in the quiet south-west, for those who would rather ram each other.
RING = (225, 315)
for k in range(14):
    a = np.radians(k * 360 / 14 + 8)
    place('Props/' + ('TyreStack', 'TyreStack', 'BarrelRed', 'TyreStack', 'WreckWagon', 'TyreStack', 'Bales')[k % 7], RING[0] + 31 * np.sin(a), RING[1] + 31 * np.cos(a), np.degrees(a) + 80 + 25 * (k % 3))
# The old post station stands at the edge, where the road begins to go down.
for k in range(36):
    if k % 9 != 6:
        stand('Props/FenceRail', 'gate', 4 + int(3.1 * k), -7.9, 90)
for path, metres, aside, turn in (
        ('Cabin', 34, 14.5, 270), ('Shed', 16, 13.5, 262), ('WaterTower', 50, 17.5, 20), ('PicnicBench', 44, 9.4, 95), ('Campfire', 48, 11.6, 0), ('Floodlight', 24, 8.8, 90), ('SignCamp', 62, 5.6, 0), ('BarrelRed', 20.4, 10.6, 0), ('BarrelBlue', 21.2, 10.9, 0),
        ('Crate', 26.5, 10.6, 20), ('CrateLarge', 25.1, 11.2, 70), ('Pallet', 27.5, 12, 10), ('TyreStack', 12, 9.8, 0), ('TyreLoose', 13.4, 9.5, 0), ('WreckTruck', 8, 17, 120), ('FuelPump', 10, 8.4, 270), ('Tent', 58, 13, 200)):
    stand('Props/' + path, 'gate', int(metres), aside, turn)
sign('SignSteep', 'gate', 158, 3.9)
sign('SignBend', 'gate', 215, 4.6)
for metres in (262, 271, 280, 289):
    sign('SignChevron', 'gate', metres, -4.4)
sign('SignTrail', 'rim', 14, 3.8)
sign('SignRocks', 'rim', 330, 3.6)
sign('SignTrail', 'slot', 12, 3.6)
sign('SignRocks', 'slot', 118, 3.6)
sign('SignMud', 'wash', 30, 4.2)
sign('SignMud', 'wash', -30, 4.2, True)
sign('SignSteep', 'climb', 20, 3.8)
sign('SignRocks', 'stairs', 8, 4.6)
sign('SignSteep', 'stairs', 12, -4.6)
sign('SignRocks', 'domes', 5, 2.7)
stand('Props/WreckWagon', 'wash', 430, 14, 130)
stand('Props/WreckTruck', 'slot', 700, 8, 40)
# What a winch can pull: somebody's trailer by the pump road, and a car that the wash has kept.
lines += [f'Towables/{name} {px:.2f} ~0.05 {pz:.2f} {turn} 1' for name, px, pz, turn in (('Trailer', 538.0, 389.0, 20), ('Runabout', 641.0, 452.0, 200), ('Pickup', 413.4, 361.0, 95))]
places += [(538, 389), (641, 452), (412, 366)]
# From these places one sees far: nothing stands before them.
for px, pz, turn in ((553, 236, 80), (600, 241, 12), (556, 425, 5), (770, 290, 120), (205, 488, 260), (610, 775, 345), (600, 400, 30), (420, 800, 80), (652, 470, 330), (800, 222, 320)):
    places += [(px + np.sin(np.radians(turn)) * m, pz + np.cos(np.radians(turn)) * m) for m in (2, 5, 8, 11, 14)]
for path in pieces:
    pieces[path] = clear(clear(pieces[path], [LOT], 13), [RING], 29)
    pieces[path] = clear(pieces[path], places, 5 if 'Chimney' not in path else 9)
arches = [(float(words[1]), float(words[3])) for words in map(str.split, lines) if words[0].startswith('Nature/')]
for path in pieces:
    pieces[path] = clear(pieces[path], arches, 27 if 'Chimney' in path or 'Large' in path else 14)
# Seen from afar the land has no needles: what stands on one would float.
needle = land.h - land.blur(land.h, 5)
for path in pieces:
    pieces[path] = pieces[path][land.at(pieces[path][:, 0], pieces[path][:, 2], needle) < 1.5]
level.scatter(FOLDER, pieces)
first = ways['gate']
starts = [tuple(first[52 - 9 * (k // 2)] + (0, 2.2 if k % 2 else -2.2)) + (heading(first, 52 - 9 * (k // 2)),) for k in range(10)]
# Mud tyres get a truck out of the wash's holes, those that it came with don't.
MIRE = 'WaterPhysicsManager.submersionGripMult=0.05 WaterPhysicsManager.liquidWheelDragMult=0.05'
PUDDLE = 'WaterSurface.Shallow=#4c3c27 WaterSurface.Deep=#281f15 WaterSurface.Clarity=0.12 WaterSurface.Waves=0.04'
ROADS = land.road_points()
# A level way between the canyon's road and the wash. Who is led from one to the other crosses here, not over the cliffs.
CROSSING = np.linspace((575.8, 568.3), (631.3, 548.2), 7)
LANE = '[points lane0]\n' + ''.join(f'{a:.1f} ~ {b:.1f} 110\n' for a, b in CROSSING) + '\n'
level.text(FOLDER, f'''
# Made by art/levels/badlands.py
[level]
number = 7
temperature = 35
mudRate = 0.3
dusty = true
stony = true
rivalTyres = 3 6 7
air = badlands
nightAir = badlandsnight
animals = Bighorn Bighorn Bighorn
music = mesa bayou trail ridge
nightMusic = ridge mesa embers
missionMusic = lowgear mesa chase
raceMusic = chase redline stadium

{light_of('Badlands')}
{sections(weights)}
[start]
''' + ''.join(f'{a:.1f} ~0.1 {b:.1f} {t:.0f}\n' for a, b, t in starts) + f'''
[points views]

{ROADS}{LANE}[points deer]
600 ~ 372 40
330 ~ 345 120
470 ~ 655 300
880 ~ 775 200

[water]
''' + ''.join(f'{a:.1f} {top:.2f} {b:.1f} {r * 1.9:.1f} 0.4 {r * 1.9:.1f} {t:.0f} {PUDDLE}\n' for a, b, r, t, top in pools) + '''
[mud]
''' + ''.join(f'{a:.1f} ~-0.03 {b:.1f} {r * 1.3:.1f} 0.6 {r * 1.3:.1f} {t:.0f} {MIRE}\n' for a, b, r, t, _ in pools) + f'''
[zone nowinch]
575 ~6 236 90 12 26 88

[zone derby]
{RING[0]} ~9 {RING[1]} 60 12 60 0

[place]
''' + '\n'.join(lines))
print({k[7:]: len(v) for k, v in pieces.items()})

# Where races run on a dam, its sides fall by one in five at most: who slides off it drives up again. What grows there rises with them.
finished = Level('Badlands')
race, flat = way_of(finished, ('0:80-104', '3:102-54')), finished.h.copy()
top = ndimage.gaussian_filter1d(land.at(*race.T, flat), 4, mode='nearest')
d, along = (a.reshape(flat.shape) for a in cKDTree(race).query(np.column_stack([x.ravel(), z.ravel()]), distance_upper_bound=17))
along = np.minimum(along, len(race) - 1)
for first, last in ((160, 345), (70, 625)):                 # round the bend the sides are laid twice, so that their edges are soft
    dam = top[along] - .06 - .2 * np.maximum(np.minimum(d, 17) - 3.6, 0)
    finished.h += np.maximum(dam - finished.h, 0) * smooth(3.2, 4.6, d) * smooth(17, 14, d) * smooth(first, first + 12, along) * smooth(last, last - 15, along)
for path in pieces:
    pieces[path][:, 1] += land.at(pieces[path][:, 0], pieces[path][:, 2], finished.h - flat)
level.heights(FOLDER, finished.h)
level.scatter(FOLDER, pieces)
