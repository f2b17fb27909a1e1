"""Desert: dunes in the west, slick rock and a canyon in the east, a dry river between them and a long straight road."""
import numpy as np
from scipy import ndimage
from land import Land, clear, covers, even, heading, smooth, soft_rim, spline
import level
from layers import sections
from light import sections as light_of
from wires import power_line

FOLDER = 'content/Levels/Desert'
FLOOR = 20.0
land = Land(23)
rng = land.rng
x, z = land.x, land.z

river = spline([(1005, 905), (930, 850), (858, 842), (800, 770), (742, 742), (690, 650), (600, 610), (560, 520), (470, 470), (410, 380), (300, 330), (210, 300), (150, 262)])
to_river, _, river_at = land.beside(river, 300)
canyon = spline([(742, 742), (800, 770), (858, 842), (930, 850), (1005, 905)])
straight = np.array([(60.0, 118.0), (964.0, 118.0)])

# Plain with low swells; all of the water there ever was ran to the pool in the west.
land.h = FLOOR + 4 + 2.6 * land.noise(420, 60, 1.3) + 1.0 * land.noise(70, 12) + smooth(60, 240, to_river + 20 * land.noise(150, 30)) * 5

# Dunes: long backs to windward, steep lee sides, all turned to the north-east.
wind = (x * .80 + z * .60)
across = (z * .80 - x * .60)
sands = smooth(1.0, .45, np.hypot((x - 265) / 255, (z - 700) / 260) + .10 * land.noise(160, 30))
phase = (wind + 17 * land.noise(260, 60, 1.4) + 9 * np.sin(across / 33 + land.noise(300, 90))) / 66
tooth = phase % 1
back = np.where(tooth < .76, (tooth / .76) ** 1.35, 1 - smooth(.76, 1.04, tooth)).clip(0, 1)
tall = (13 + 5 * land.noise(330, 60)).clip(2.5)
dunes = ndimage.gaussian_filter(back * tall, .8 / land.cell) + land.noise(90, 25) * .4
land.h += sands * 4

# A high table of rock in the north-east, cut by the canyon; its walls step down in hard and soft layers.
table = smooth(.0, .16, (1 - np.hypot((x - 905) / 300, (z - 800) / 330)) + .12 * land.noise(230, 24, 1.1))
to_canyon, _, canyon_at = land.beside(canyon, 120)
cut = smooth(17, 62, to_canyon + 9 * land.noise(80, 12))
up = table * cut * (44 + 8 * land.noise(300, 60))
mesas = np.max([smooth(1.12, .92, np.hypot((x - a) / r, (z - b) / r * 1.2) + .16 * land.noise(110, 12)) * t for a, b, r, t in
                ((520, 905, 62, 34), (610, 820, 26, 21), (905, 350, 58, 30), (120, 420, 38, 26), (985, 480, 40, 38))], 0)
up = np.maximum(up, mesas)
rim = smooth(78, 26, land.edge + 14 * land.noise(170, 20))
up = np.maximum(up, rim * (33 + 9 * land.noise(220, 60)))
# Thick hard beds stand upright, the soft ones between them lie as slopes of rubble.
layer = 9.0
part = (up + 1.3 * land.noise(140, 20) + .5 * land.noise(22, 5)) / layer
within = part % 1
stepped = (np.floor(part) + np.where(within < .50, .22 * within / .50, np.where(within < .72, .22 + .50 * smooth(.50, .62, within), .72 + .28 * smooth(.74, .90, within)))) * layer
walls = smooth(1.5, 5, up)
land.h += up + (stepped - up) * walls * .92

# Slick rock: bald domes with soft hollows between them.
slick = smooth(1.0, .62, np.hypot((x - 705) / 175, (z - 400) / 135) + .12 * land.noise(120, 20))
domes = np.abs(land.noise(120, 34, 1.2))
land.h += slick * (13.5 * np.sqrt(1.5 * np.tanh(domes / 1.5)) - 3 + 1.2 * np.sin(land.h * 2.4) * .2)
land.erode(drops=5, wear=.05)
land.h += sands * dunes        # wind builds them anew after every rain

# The dry river: a wide flat bed with old channels in it.
bed = FLOOR + 1.2 + np.interp(river_at, [0, len(river)], [9, 0])
wide = 9 + 3 * land.noise(120, 20)
grooves = .35 * np.abs(land.noise(30, 9)) - .3
part = smooth(wide + 15, wide, to_river)
land.h = np.where(part > 0, land.h + (np.minimum(land.h, bed + grooves + 1.2 * smooth(wide * .4, wide + 6, to_river)) - land.h) * part, land.h)
pool = np.hypot((x - 135) * .8, z - 262) + 5 * land.noise(50, 10)
WATER = FLOOR + .7
land.h = np.where(pool < 60, np.minimum(land.h, WATER - 1.7 + 2.0 * smooth(4, 27, pool) + 5 * smooth(27, 60, pool)), land.h).astype(np.float32)
land.slide(2.5)
wet = (land.h < WATER + .2).astype(np.float32)

STATION = (492, 137)
land.level(*STATION, 15, land.at(492, 118) + .02)
road = land.road('tarmac', even(straight), half=3.6, crown=.08, ditch=.22, grade=.05)
track = dict(half=2.1, ruts=.03, grade=.16)
ways = {
    'canyon': land.way([(548, 118), (570, 300), (600, 600), (742, 742), (858, 842), (965, 878)], .09, wet),
}
land.road('gravel', ways['canyon'], half=2.7, crown=.06, ditch=0, grade=.13)


def on(name, x, z):
    """The point of a road nearest to a spot, where others join it."""
    return tuple(ways[name][int(np.argmin(np.hypot(*(ways[name] - (x, z)).T)))])


def lay(name, points, steep=.10, **more):
    ways[name] = land.road('track', land.way(points, steep, wet), **{**track, **more})


lay('pool', [(240, 118), (170, 205), (190, 330), (300, 420), (420, 560), on('canyon', 600, 600)])
lay('dunes', [on('pool', 190, 330), (95, 560), (170, 800), (330, 905), (470, 800), (520, 700), on('canyon', 600, 600)], .14, ruts=.035)
lay('slick', [on('canyon', 560, 300), (650, 330), (720, 400), (800, 470), (860, 560), on('canyon', 742, 742)], .18, grade=.22, ruts=0, half=2.6)
lay('east', [(850, 118), (880, 240), on('slick', 800, 470)], .10)
# Down the dry river itself, where there is no road but the bed.
lay('wash', [on('canyon', 742, 742), (690, 650), (600, 610), (560, 520), (470, 470), on('pool', 400, 540)], .12, grade=.14, half=2.6)

# Fine relief: ripples on sand, ledges on rock.
slope = land.slope()
free = 1 - np.clip(land.core, 0, 1)
rocky = np.clip(np.maximum.reduce([smooth(.46, .66, slope), slick, smooth(6, 9, up) * .75]) * (1 - sands), 0, 1)
land.h += free * (land.noise(8, 1.2, .6) * (.02 + .06 * rocky))
# The station's lot lies level with the road.
lot = np.maximum(np.abs(x - STATION[0]) - 13, np.abs(z - STATION[1]) - 12)
GROUND = land.at(492, 123) + .05
# The road is level where vehicles start: none may roll off while its driver looks around.
off = np.maximum(x - 462, (414 - x) * .45)
land.h += (land.at(438, 118) - land.at(x, np.full_like(x, 118))) * smooth(38, 0, off) * smooth(18, 6, np.abs(z - 118))
land.h += (GROUND - .08 - land.h) * smooth(13, 0, lot) * smooth(121.8, 123.5, z)
land.h = level.heights(FOLDER, land.h.astype(np.float32)).astype(np.float32)

slope = land.slope()
patch, fine = land.noise(90, 8), land.noise(12, 2)
tarmac, gravel, trail = (land.near[k] for k in ('tarmac', 'gravel', 'track'))
stream = smooth(wide + 5, wide - 1, to_river + 1.5 * fine)
silt = smooth(WATER + .9, WATER + .1, land.h + .15 * fine) * (pool < 75)
weights = {
    'mud': 4 * silt + 1.1 * smooth(1.1, 1.8, land.noise(50, 10)) * stream * (river_at > len(river) * .55),
    'dirt': (.50 + .30 * patch.clip(-1, 1)) * smooth(2, 3.2, trail + .2 * fine),
    'gravel': np.maximum.reduce([1.1 * smooth(.5, 1.3, patch) * (1 - sands) * (1 - rocky), 1.6 * smooth(2.3, 1.3, trail + .2 * fine) * (1 - sands) * (1 - slick), 5 * smooth(1.5, -.5, lot + .6 * fine) * (tarmac > 4), .9 * smooth(.2, 1.1, land.noise(40, 6)) * (1 - sands) * (1 - rocky), 4.5 * smooth(3.4, 2.4, gravel + .2 * fine) * (tarmac > 4.2), 1.2 * stream, 1.4 * smooth(6, 4.2, tarmac), .5 * smooth(.3, .45, slope) * (1 - sands)]),
    'sand': (tarmac > 8) * np.maximum(3.5 * sands, .62 - .22 * patch.clip(-1, 1) + .8 * smooth(.4, 1.4, fine) * rocky * smooth(.3, .1, slope)),
    'redrock': 3.4 * rocky * (tarmac > 8),
    'tarmac': 9 * smooth(3.7, 3.3, tarmac),
    'strata': 0 * patch,               # `strewn.py` lays it on all walls
}
level.surfaces(FOLDER, soft_rim(covers(land, weights.values()), list(weights).index('mud')))

away = smooth(3.4, 4.6, trail) * smooth(4.6, 6, gravel) * smooth(7, 9, tarmac) * (land.edge > 8)
# On sharp crests they would float from afar, where the land is drawn smoother.
away = away * smooth(3.2, 1.6, land.h - land.blur(land.h, 14))
plain = away * (1 - rocky) * (1 - sands) * (land.h > WATER + .5) * smooth(.4, .2, slope)
oasis = smooth(66, 34, pool) * (land.h > WATER + .25) * away
banks = smooth(26, 14, to_river) * smooth(7, 11, to_river)
# What grows keeps together, where a little water stays.
groups = smooth(.35, 1.2, land.noise(70, 14))
trees = {}
for path, density, gap, count, scale, sink in (
        ('Palm', oasis * .9, 4.0, 110, (.7, 1.2), .1),
        ('Juniper', away * (1 - sands) * (.5 * smooth(5, 9, up) * smooth(.5, .25, slope) + .10 * slick * smooth(.4, .2, slope) + .35 * banks) + .02 * plain, 7, 620, (.6, 1.15), .08),
        ('Saguaro', plain * (.12 + .4 * patch.clip(0, 1)), 9, 640, (.7, 1.2), .05),
        ('DeadTree', plain * banks * .5 + .01 * plain, 14, 90, (.6, .9), .1),
        ('DesertBush', plain * (.06 + .6 * banks + .9 * groups), 2.2, 5200, (.5, 1.5), .03),
        ('Sagebrush', (plain + .10 * away * smooth(.5, .2, slope) * smooth(.6, 1.2, fine)) * (.16 + .5 * banks + .8 * groups), 1.1, 10500, (.7, 1.4), .02),
        ('DryGrass', plain * np.maximum(smooth(-.2, .9, land.noise(60, 10)), .8 * smooth(13, 8, tarmac))  + .05 * away * sands * smooth(.2, .1, slope) + .6 * oasis, 0.8, 11000, (.6, 1.25), .02),
        ('Prickly', plain * .3, 5, 620, (.7, 1.3), .03),
        ('Reeds', smooth(WATER - .5, WATER - .2, land.h) * smooth(WATER + .35, WATER + .1, land.h) * (pool < 60) * smooth(-.6, .3, patch), .8, 420, (.8, 1.2), .05),
        ('GrassTall', oasis * .8, .8, 700, (.7, 1.1), .02),
        ('HoodooRed', away * (.30 * smooth(.12, .25, slope) * smooth(.55, .40, slope) * smooth(1, 4, up) * smooth(16, 11, up) * smooth(.2, .9, land.noise(120, 30)) + .04 * slick * smooth(.3, .2, slope)), 10, 120, (.6, 1.5), 1.2),
        ('CragRed', away * (.35 * smooth(.5, .8, slope) * smooth(3, 8, up)), 11, 240, (.8, 1.8), .9),
        ('OutcropRed', away * (.14 * smooth(3, 8, up) + .05 * plain * groups), 16, 130, (.7, 1.3), .9),
        ('BoulderRed', away * (.35 * smooth(.35, .6, slope) * (1 - sands) + .035 * plain * groups + .12 * stream), 3.6, 1300, (.6, 1.8), .3),
        ('SlabRed', away * (.12 * rocky + .05 * stream), 5, 300, (.6, 1.4), .2),
        ('StoneRed', away * (.3 * stream + .05 * plain + .25 * rocky * smooth(.3, .5, slope)), 1.6, 2600, (.6, 1.4), .12),
        ('PebbleRed', (land.edge > 8) * smooth(1.9, 2.5, trail) * smooth(2.9, 3.4, gravel) * smooth(5, 6, tarmac) * (.7 * stream + .12 * plain + .1 * rocky), .7, 2800, (.6, 1.5), .04)):
    trees['Nature/' + path] = land.scatter(np.clip(density, 0, 1).astype(np.float32), gap, count, scale=scale, sink=sink)
palms = trees['Nature/Palm']
young = palms[:, 4] < .9
trees['Nature/Palm'], trees['Nature/PalmYoung'] = palms[~young], palms[young] * (1, 1, 1, 1, 1.2)

places, lines = [], []


def place(path, x, z, turn=0.0, y='~', scale=1):
    places.append((x, z))
    lines.append(f'{path} {x:.2f} {y} {z:.2f} {turn % 360:.0f} {scale}')


def sign(line, metres, side, path):
    i = int(np.clip(metres, 3, len(line) - 4))
    a = np.radians(heading(line, i))
    place('Props/' + path, *(line[i] + side * np.array([np.cos(a), -np.sin(a)])), heading(line, i))


for metres in (120, 760):
    sign(road, metres, 5.4, 'SignAnimal')
sign(ways['canyon'], 14, 4.4, 'SignTrail')
sign(ways['canyon'], int(np.argmin(np.hypot(*(ways['canyon'] - (742, 742)).T))) - 20, 4.4, 'SignRocks')
sign(ways['pool'], 12, 3.8, 'SignTrail')
sign(ways['dunes'], 40, 3.8, 'SignSteep')
sign(ways['slick'], 16, 3.8, 'SignRocks')
sign(ways['east'], 12, 3.8, 'SignTrail')
for i in range(3):
    sign(ways['canyon'], int(np.argmin(np.hypot(*(ways['canyon'] - (800, 770)).T))) + 9 * i, -4.2, 'SignChevron')
sx, sz = STATION
places += [(sx + a, sz + b) for a in range(-9, 10, 3) for b in range(-9, 9, 3)]
place('Props/FuelStation', sx, sz, 0, f'{GROUND:.2f}')
for dx in (-1.5, 1.5):
    place('Props/FuelPump', sx + dx, sz - 4.2, 0, f'{GROUND + .20:.2f}')
for path, dx, dz, turn in (('SignTall', 15.5, -12.4, 90), ('WaterTower', 16, 9, 20), ('ContainerBlue', 13.5, 1, 84), ('TyreStack', 9.8, 1.5, 0), ('TyreStack', 10.4, 2.6, 30), ('BarrelRed', 7.0, 3.2, 0), ('BarrelBlue', 7.6, 2.6, 0),
                           ('Pallet', 8.6, 5.2, 15), ('Crate', 8.5, 5.3, 30), ('PicnicBench', -10.5, 4, 95), ('Floodlight', -11.5, 6.4, 140), ('WreckWagon', 17, -2, 205), ('BarrelRed', 15.2, -3.6, 0), ('TyreLoose', 15.6, -.4, 0)):
    place('Props/' + path, sx + dx, sz + dz, turn)


def stand(path, name, near, aside, turn, far=0, scale=1):
    """Beside a road, `aside` metres to its right."""
    line = ways.get(name, road)
    i = int(np.clip(np.argmin(np.hypot(*(line - near).T)) + far, 3, len(line) - 4))
    a = np.radians(heading(line, i))
    place(path, *(line[i] + aside * np.array([np.cos(a), -np.sin(a)])), heading(line, i) + turn, '~' if 'Arch' not in path else f'{land.at(*line[i]) - .6:.2f}', scale)


for near, aside, turn in (((250, 118), 10, 200), ((700, 118), -11, 160)):
    stand('Props/Billboard', '', near, aside, turn)
stand('Props/WreckTruck', '', (640, 118), 11, 35)
stand('Props/WreckWagon', 'wash', (600, 610), 7, 130)
stand('Props/WreckTruck', 'dunes', (120, 640), 12, 250)
stand('Props/Shed', 'pool', (300, 420), -11, 100)
# Somebody still lives out here.
for path, aside, turn, far in (('Adobe', -15, 270, 0), ('WaterTower', -22, 20, 12), ('Shed', -16, 250, 17), ('WreckTruck', -12, 200, 27), ('Campfire', -9, 0, -8), ('PicnicBench', -9.5, 30, -13), ('Floodlight', -8.5, 90, 9), ('BarrelRed', -11, 0, 11), ('BarrelBlue', -11.6, 0, 12), ('LogPile', -20, 95, -9)):
    stand('Props/' + path, 'dunes', (470, 800), aside, turn, far)
for k in range(-7, 11):
    if k not in (0, 1):
        stand('Props/FenceRail', 'dunes', (470, 800), -6, 90, 3 * k)
stand('Nature/ArchRed', 'canyon', (700, 700), 0, 0, 0, 1.05)
stand('Nature/ArchRed', 'slick', (760, 440), 0, 0, 0, .8)
poles, spots = power_line(land, FOLDER, [(66, 133.5), (455, 133.5 + 22), (530, 133.5 + 22), (958, 133.5)], 44)
lines += poles
places += spots
# From these places one sees far: nothing stands before them.
for a, b, turn in ((690, 665, 48), (214, 222, 297), (455, 118, 80)):
    places += [(a + np.sin(np.radians(turn)) * m, b + np.cos(np.radians(turn)) * m) for m in (2, 5, 8, 11, 14)]
for path in trees:
    trees[path] = clear(trees[path], places, 3.5)
# Below the crust of the clay pan it never dries.
line = spline([on('pool', 300, 430), (352, 398), (408, 372), (462, 340), (510, 318), on('canyon', 556, 290)])
d, sunk, stakes = land.mire(line, 2.5, ((48, 84), (116, 158), (192, 226)), 1, joins=False)
weights['mud'] = np.maximum(weights['mud'] * 1.0, 9 * sunk)
weights['dirt'] = np.maximum(weights['dirt'], 2.6 * smooth(3, 1.8, d))
for name in weights:
    if name not in ('mud', 'dirt'):
        weights[name] = weights[name] * (1 - np.clip(sunk + .8 * smooth(2.4, 1.5, d), 0, 1))
for path in trees:
    trees[path] = clear(clear(trees[path], line, 4), stakes[:, [0, 2]], 2)
trees['Props/WinchPost'] = stakes
land.h = level.heights(FOLDER, land.h).astype(np.float32)
level.surfaces(FOLDER, soft_rim(covers(land, weights.values()), list(weights).index('mud')))
SOFT = ''.join(f'[points soft{k}]\n' + ''.join(f'{line[i][0]:.1f} ~ {line[i][1]:.1f} {heading(line, i):.0f}\n' for i in range(a - 14, b + 19, 10)) + '\n' for k, (a, b) in enumerate(((48, 84), (116, 158), (192, 226))))
level.scatter(FOLDER, trees)

starts = [(455 - 9 * (k // 2), 118 + (1.65 if k % 2 else -1.65)) for k in range(10)]
# In the two tightest bends of the slick rock a wheel that cuts in would hang over the edge.
land.widen(ways['slick'], (800, 430), 24, 4)
land.widen(ways['slick'], (811, 575), 18, 3.6)
land.h = level.heights(FOLDER, land.h).astype(np.float32)
# Edges run true only now: what grows keeps its place, and follows the ground.
rough = land.h.copy()
land.hone()
land.h = level.heights(FOLDER, land.h).astype(np.float32)
for path in trees:
    trees[path][:, 1] += land.at(trees[path][:, 0], trees[path][:, 2], land.h - rough)
level.scatter(FOLDER, trees)
# What a winch can pull stands on level ground beside a road, where nothing grows.
lines += [f'Towables/{name} {x:.2f} ~0.05 {z:.2f} {turn} 1' for name, x, z, turn in (('Runabout', 501.0, 124.5, 102), ('Trailer', 557.5, 217.8, 52), ('Trailer', 176.4, 660.8, 58))]
ROADS = land.road_points()

BOWL = land.ring(211, 640, 32)
level.text(FOLDER, f'''
# Made by art/levels/desert.py
[level]
number = 2
temperature = 35
easyRivals = 1
mediumRivals = 2
rivalTyres = 3 6 7
air = desert
nightAir = desertnight
animals = Bighorn Bighorn Bighorn
music = mesa trail bayou ridge
nightMusic = embers mesa ridge
missionMusic = chase lowgear mesa
raceMusic = chase redline stadium

{light_of('Desert')}
{sections(weights, mud=dict(deform=170, rut=.32), sand=dict(rut=.14), tarmac=dict(texture='Ground/highway', tile=8), dirt=dict(texture='Ground/hardpan', tile=5, dust='#c09a70', grass=.62, grassHeight=.30, grassColour='#857648'), gravel=dict(dust='#c0a888'))}
[start]
''' + ''.join(f'{a:.1f} ~0.1 {b:.1f} 90\n' for a, b in starts) + f'''
[points views]

{ROADS}{SOFT}[points deer]
560 ~ 300 40
300 ~ 420 120
912 ~ 286 300

[water]
135 {WATER:.2f} 262 120 3 100 0

[zone nowinch]
433 ~6 118 12 12 52 90

[zone derby]
211 ~9 640 64 12 64 0

[place]
''' + '\n'.join(lines) + '\n\n[place dustbowl]\n' + '\n'.join(BOWL))
print({k[7:]: len(v) for k, v in trees.items()})
