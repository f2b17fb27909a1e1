"""Yard: the terrace in front of the garage where the menu shows the player's vehicles, high above a valley with a lake."""
import numpy as np
from land import Land, clear, covers, heading, smooth
import level
from layers import sections

FOLDER = 'content/Levels/Yard'
land = Land(31, 1025)
x, z = land.x, land.z
CX, CZ, TOP = 512, 440, 60.0
# Vehicles' shadows hang at fixed heights below the spawner: each stand has to lie that deep below it.
SPAWNER = TOP + 2.52
SHOP, SHOW, DAILY, TUTORIAL = (SPAWNER + h - .01 for h in (-41.897, 114.454, -2.348, -2.418))
WATER = TOP - 47
# The workshop's inside is a room in the air, where no land is in its way.
INSIDE = TOP + 40

# The terrace juts out into a valley; high hills stand all round it.
far = np.hypot((x - 545) * .62, z - 665) + 26 * land.noise(260, 50)
land.h = TOP - 42 + 14 * land.noise(520, 40, 1.35) + 3 * land.noise(90, 14)
land.h = WATER + 3.5 + (land.h - WATER).clip(1) * smooth(20, 190, far) + 104 * smooth(120, 420, far) ** 1.5
land.h += 70 * np.exp(-((x - 800) ** 2 + (z - 905) ** 2) / 110 ** 2) + 46 * np.exp(-((x - 300) ** 2 + (z - 960) ** 2) / 150 ** 2)
land.h += smooth(70, 0, land.edge) * 30 + 9 * np.abs(land.noise(240, 30, 1.1)) * smooth(160, 330, far)
# The sun comes over the south-east, and the show has a mountain of its own in the south-west.
low = TOP + 3 + .27 * (np.hypot(x - CX, z - CZ) - 30).clip(0)
land.h = np.where(z < CZ + 60, np.minimum(land.h, low + 8 * np.tanh((land.h - low) / 60).clip(0)), land.h)
show = (250, 205)
land.h = np.maximum(land.h, SHOW + 5 - 150 * smooth(20, 330, np.hypot(x - show[0], z - show[1]) + 30 * land.noise(200, 30)))
land.erode(drops=14)
land.crags(.8, 1.15, .7)
off = np.hypot(x - show[0], z - show[1])
land.h = np.where((z > show[1] - 10) & (off < 260), np.minimum(land.h, SHOW - .5 - .38 * (off - 27).clip(0)), land.h)
lake = np.hypot((x - 500) * .7, z - 690) + 16 * land.noise(160, 30)
land.h = np.minimum(land.h, WATER - 4 + 5 * smooth(30, 88, lake) + 400 * smooth(90, 330, lake) ** 1.6)

spur = np.hypot(x - CX + 12, (z - CZ) * 1.15) - 4
land.h = (land.h + (TOP - land.h) * smooth(66, 36, spur)).astype(np.float32)
land.h = np.where(spur < 36, TOP, land.h).astype(np.float32)
shop = (640, 585)
land.level(*shop, 20, SHOP)
land.level(*show, 24, SHOW)
land.h = land.h.astype(np.float32)

shape = dict(half=2.9, crown=.07, ditch=.3, grade=.15)
gate = (CX + 34, CZ - 20)
wet = (land.h < WATER + .5).astype(np.float32)
down = land.road('gravel', land.way([gate, (shop[0] - 4, shop[1] - 14), (690, 690), (560, 790), (360, 760), (300, 620)], .09, wet), **shape)
track = land.road('track', land.way([(300, 620), (250, 500), (350, 380), (CX - 42, CZ - 26)], .12, wet), half=1.9, ruts=.07, grade=.2)

# Stands, exactly level; the two special ones are low platforms.
flat = smooth(35, 32, spur)
land.h += (TOP - land.h) * flat
daily, race, crawl = (CX + 19, CZ - 17), (CX - 6, CZ - 22), (CX + 3, CZ - 22)
for (a, b), height, r in ((daily, DAILY, 4.5), (race, TUTORIAL, 3.9), (crawl, TUTORIAL, 3.9), (shop, SHOP, 15), (show, SHOW, 20)):
    d = np.maximum(np.abs(x - a), np.abs(z - b))
    land.h += (height - land.h) * smooth(r + 2.2, r + .2, d)
land.h += (1 - np.clip(land.core + flat, 0, 1)) * (np.hypot(x - shop[0], z - shop[1]) > 20) * (np.hypot(x - show[0], z - show[1]) > 26) * land.noise(12, 3, .7) * .08
# Rain stands in the gravel.
PUDDLES = [(CX + .5, CZ + 6.2, 2.6), (CX + 4.5, CZ - 3, 3.4), (CX - 4, CZ - 12, 2.8), (CX + 14, CZ + 6, 3.0)]
for a, b, r in PUDDLES:
    land.h -= .13 * smooth(r, r * .4, np.hypot(x - a, z - b) * (1 + .22 * land.noise(9, 4)))
land.h = level.heights(FOLDER, land.h).astype(np.float32)

slope = land.slope()
patch, fine = land.noise(90, 8), land.noise(14, 3)
gravel, trail = land.near['gravel'], land.near['track']
# The garage looks to the south-east, so that it stands behind the vehicles from both sides.
garage, facing = (CX - 23, CZ + 21.5), 130
out = np.array([np.sin(np.radians(facing)), np.cos(np.radians(facing))])
along = np.array([out[1], -out[0]])


def before(metres, aside):
    """A spot so far before the garage's middle; `aside` counts to its left as one looks at its doors."""
    return garage[0] + out[0] * metres - along[0] * aside, garage[1] + out[1] * metres - along[1] * aside


ahead = (x - garage[0]) * out[0] + (z - garage[1]) * out[1]
aside = (x - garage[0]) * along[0] + (z - garage[1]) * along[1]
apron = (ahead > -6) & (ahead < 13.5) & (np.abs(aside) < 8.5)
# Rows of stands, two of which are in the menu's first picture, lie on old concrete.
row = {0: (CX - 9.7, CZ + 7.2, 108), 3: (CX - 11.4, CZ + .6, 102), 4: (CX - 13, CZ - 6, 98),
       1: (CX - 4.7, CZ + 13, 165), 2: (CX + 1.7, CZ + 15, 170), 5: (CX + 8, CZ + 17, 175)}


def stall(a, b, turn, long=3.9, wide=2.9):
    c, d = np.cos(np.radians(turn)), np.sin(np.radians(turn))
    return (np.abs((x - a) * d + (z - b) * c) < long) & (np.abs((x - a) * c - (z - b) * d) < wide)


stalls = np.max([stall(*s) for s in row.values()], 0)
squares = ((daily, 4), (race, 3.4), (crawl, 3.4), (shop, 12), (show, 17))
pads = np.max([(np.maximum(np.abs(x - a), np.abs(z - b)) < r) for (a, b), r in squares], 0)
lot = smooth(30, 27, spur + 1.5 * fine)
steep = smooth(.82, 1.12, slope + .05 * fine)
meadow = np.clip(smooth(.8, 1.5, land.noise(240, 40)) + smooth(44, 34, spur) + smooth(WATER + 8, WATER + 3, land.h), 0, 1)
shore = smooth(WATER + .8, WATER, land.h + .2 * fine)
# Wheels have worn bare lines from the gate to the bays.
worn = np.exp(-(aside + 1.5 + 2 * np.sin(ahead / 9)) ** 2 / 7) * (ahead > 0) + np.exp(-((np.hypot(x - CX - 4, z - CZ - 3) - 13) / 2.2) ** 2)
weights = {
    'mud': .8 * shore * smooth(.5, 1.5, patch),
    'dirt': 2.1 * smooth(-.2, .9, patch * .6 + fine * .5 + .8 * worn) * lot + 2 * smooth(2.4, 1.4, trail) + .2 * smooth(1, 2, patch),
    'gravel': np.maximum.reduce([1.6 * lot, 4 * smooth(3.6, 2.6, gravel), 2 * shore]),
    'grass': (.25 + meadow) * (1 - lot) * (1 - steep),
    'forest': 1.1 * (1 - meadow) * (1 - lot) * (1 - steep),
    'rock': 1.8 * steep,
    'concrete': 9.0 * (apron | pads | stalls),
}
level.surfaces(FOLDER, covers(land, weights.values()))

free = smooth(39, 44, spur) * smooth(3.5, 5, trail) * smooth(5.5, 7, gravel) * (land.h > WATER + .7) * (land.edge > 5) * (np.hypot(x - shop[0], z - shop[1]) > 21) * ((np.hypot(x - show[0], z - show[1]) > 29) & ((z < show[1]) | (np.hypot(x - show[0], z - show[1]) > 75)))
# Nothing tall may stand between the terrace and its view.
view = (z > CZ + 20) & (np.abs(x - CX - 10) < (z - CZ) * .8 + 16) & (land.h > TOP - 22) & (z < CZ + 110)
# Nor may trees throw their morning shadows over it.
shade = (np.abs(np.degrees(np.arctan2(x - CX + 6, z - CZ)) - 146) < 40) & (spur < 190)
free = free * ~shade
woods = free * (1 - meadow * .94) * smooth(1.0, .75, slope) * ~view
kind = land.noise(160, 25)
trees, woody = {}, []
for path, density, gap, count, scale, sink in (
        ('SpruceOld', woods * smooth(-.4, .5, kind), 6, 1800, (.85, 1.2), .05),
        ('Pine', woods * smooth(.5, -.5, kind), 5.2, 2600, (.85, 1.2), .05),
        ('Spruce', woods * smooth(-1, .4, kind), 3.8, 6500, (.8, 1.2), .05),
        ('Broadleaf', (woods + .10 * free * ~view) * smooth(TOP, TOP - 35, land.h), 7, 700, (.85, 1.2), .05),
        ('Birch', (woods * .5 + .2 * free * meadow * ~view) * smooth(TOP + 25, TOP - 30, land.h), 3.8, 1500, (.85, 1.2), .05),
        ('SpruceYoung', free * ~view * smooth(1, .7, slope), 3, 1200, (.7, 1.2), .05),
        ('Bush', free * smooth(.9, .6, slope), 3.2, 900, (.7, 1.2), .03),
        ('Fern', woods * (spur < 140), 1.2, 700, (.8, 1.2), .02),
        ('Flowers', free * meadow * (spur < 110), .9, 900, (.7, 1.2), .02),
        ('GrassTall', smooth(31, 34, spur) * (spur < 120) * smooth(4, 6, gravel) * smooth(2.5, 4, trail) * (.4 + meadow), .75, 4200, (.7, 1.1), .02),
        ('Reeds', smooth(WATER - .6, WATER - .2, land.h) * smooth(WATER + .3, WATER, land.h) * smooth(-.4, .5, patch), 1, 600, (.8, 1.2), .05),
        ('CragGrey', free * steep, 11, 160, (.8, 1.9), .8),
        ('OutcropGrey', free * (steep + .02), 16, 90, (.8, 1.4), .9),
        ('BoulderGrey', free * (steep * .5 + .03 + .3 * shore), 6, 300, (.6, 1.5), .25),
        ('StoneGrey', free * (.05 + .5 * steep + shore) * (spur < 200), 2.5, 420, (.6, 1.4), .12)):
    pieces = land.scatter(np.clip(density, 0, 1).astype(np.float32), gap, count, scale=scale, sink=sink)
    if path not in ('Fern', 'Flowers', 'GrassTall', 'Reeds'):
        for other in woody:
            pieces = clear(pieces, trees[other][:, [0, 2]], 2.6)
        woody.append('Nature/' + path)
    trees['Nature/' + path] = pieces

places, lines = [], []


def place(path, a, b, turn=0.0, y='~'):
    places.append((a, b))
    lines.append(f'Props/{path} {a:.2f} {y} {b:.2f} {turn % 360:.0f} 1')


# Trees that frame the valley, just behind the rail.
for path, a, b, size in (('Birch', -16.5, 35.5, 1.05), ('Birch', -13.5, 37, .9), ('Pine', 22, 33.5, .95), ('SpruceOld', 27.5, 29, .85), ('Birch', 17.5, 35, .7), ('Bush', -11, 35.2, 1), ('Bush', 20, 34, 1.2), ('Broadleaf', -36, 27, 1.0)):
    trees['Nature/' + path] = np.vstack([trees['Nature/' + path], [CX + a, land.at(CX + a, CZ + b) - .08, CZ + b, 40 * a % 360, size]])
place('Garage', *garage, facing + 180)
# An old wagon on the lift outdoors, and all that mends it.
for path, a, b, turn in (('WheelLift', -6.5, 24.5, 160), ('ToolChest', -9.8, 22.4, 140), ('EngineHoist', -3.2, 25.2, 20), ('TyreStack', 1.6, 26.4, 0), ('TyreStack', 2.5, 27.0, 50), ('TyreLoose', 1.4, 25.0, 0),
                         ('BarrelBlue', 4.4, 27.2, 0), ('BarrelRed', 5.1, 26.8, 0), ('Pallet', 7.6, 27.4, 12), ('CrateLarge', 7.5, 27.3, 20), ('PressureWasher', -13.4, 13.2, 210), ('ToolChest', -15.6, 11.8, 120), ('LogPile', 16.5, 26.5, 60),
                         ('Bales', 24, 20.5, 30), ('WreckTruck', -34, -7.2, 75), ('Campfire', 17.5, 21.5, 0), ('Flagpole', -13.5, 17.5, 0)):
    place(path, CX + a, CZ + b, turn)
place('WreckWagon', CX - 6.5, CZ + 24.5, 160, f'{TOP + 1.25:.2f}')
for path, metres, side, turn in (
        ('TyreStack', 6.6, 7.2, 0), ('TyreStack', 6.4, 8.3, 40), ('TyreLoose', 7.7, 7.9, 0), ('BarrelRed', 6.3, -7.4, 0), ('BarrelBlue', 6.9, -8.2, 0), ('BarrelBlue', 6.1, -8.9, 50),
        ('FuelPump', 12, -13.5, 200), ('Floodlight', 7, -10.5, 140), ('CrateLarge', 3, 9.4, 12), ('Crate', 4.4, 9.2, 40), ('Pallet', 2, 11, 8)):
    place(path, *before(metres, side), turn)
for path, a, b, turn in (
        ('Shed', -31, -3, 270), ('WaterTower', -39, 5, 30), ('ContainerBlue', -33, -13, 92), ('ContainerRed', -32, -17.5, 84), ('PicnicBench', 21, 21, 12), ('Floodlight', 25, 15, 245),
        ('Cone', 24, -16, 0), ('Cone', 25.6, -18.4, 0), ('Cone', 27, -20.6, 0), ('SignTrail', 31.5, -13.5, 300)):
    place(path, CX + a, CZ + b, turn)
for k in range(14):      # a rail along the edge, with the valley behind it
    a = np.radians(4 + 5 * k)
    place('FenceRail', CX - 12 + 36.5 * np.sin(a), CZ + 36.5 / 1.15 * np.cos(a), np.degrees(a))
place('ArchStart', show[0], show[1] - 18, 0)
for a, b, turn in ((-16, 14, 135), (16, 14, 225)):
    place('Floodlight', show[0] + a, show[1] + b, turn)
# Flags between the show's stands, people who look at the trucks, and something to eat.
for path, degrees, out in (
        ('FeatherRed', -60, 3), ('FeatherYellow', -30, 3), ('FeatherRed', 0, 3), ('FeatherYellow', 30, 3), ('FeatherRed', 60, 3),
        ('Friends4', -31, 0), ('Friends2', 1, 1), ('Friends1', 29, -1), ('Friends3', 58, 0), ('FoodVan', 24, 9), ('ParasolRed', 8, 8), ('ParasolBlue', -6, 8)):
    a = np.radians(degrees)
    place(path, show[0] + (13 + out) * np.sin(a), show[1] + (11 + out) * np.cos(a), degrees + 180)
# Only shown in winter's holidays.
fir = f'{CX - 9.5:.2f} ~ {CZ + 18:.2f} 320'
for what in (f'Nature/SpruceYoung {fir}', f'Props/TreeLights {fir}', f'Props/GarageLights {garage[0]:.2f} ~ {garage[1]:.2f} {facing + 180}'):
    lines.append(f'{what} 1 tag=WinterHoliday')
# Only in July's: flags before the valley and beside the garage's door.
flags = [(CX - 12 + 35.5 * np.sin(a), CZ + 35.5 / 1.15 * np.cos(a), np.degrees(a)) for a in np.radians(np.arange(6.5, 72, 10))]
flags += [(*(garage + 6.5 * out + side * np.array([-out[1], out[0]])), facing) for side in (-8.2, 8.2, 11.2, 14.2)]
july = [f'Props/Feather{("Red", "Yellow")[k % 2]} {a:.2f} ~ {b:.2f} {turn:.0f}' for k, (a, b, turn) in enumerate(flags)]
for what in (*july, f'Props/GarageLights {garage[0]:.2f} ~ {garage[1]:.2f} {facing + 180}'):
    lines.append(f'{what} 1 tag=JulyHoliday')
for path in trees:
    trees[path] = clear(trees[path], places, 2.6 if path != 'Nature/Fern' else 1.2)
    # Nothing grows through concrete.
    for (a, b), r in squares:
        trees[path] = trees[path][np.maximum(np.abs(trees[path][:, 0] - a), np.abs(trees[path][:, 2] - b)) > r + .5]
level.scatter(FOLDER, trees)


def point(a, b, turn, height=0.0, pitch=None, base=TOP):
    return f'{a:.2f} {base + height:.3f} {b:.2f} {turn % 360:.1f}' + (f' {pitch}' if pitch is not None else '') + '\n'


# Two rows that meet before the garage: one looks east, one south with the valley behind it.
spare = [(CX + 21, CZ + 10 - 6 * k, 262) for k in range(3)] + [(CX - 22 + 5 * k, CZ - 22, 20) for k in range(3)]
projects = [(CX - 27 + 1.0 * k, CZ + 4 - 6.2 * k, 100) for k in range(3)]
# Vehicles stand askew on them: the menu's camera then sees the front and the sunny side.
askew = [80, 205, 208, 77, 74, 211]
stands = [(*row[k][:2], askew[k]) for k in range(6)] + spare + projects
arc = [(show[0] + 13 * np.sin(a), show[1] + 11 * np.cos(a), np.degrees(a) + 180) for a in np.radians(np.linspace(-75, 75, 6))]
level.text(FOLDER, f'''
# Made by art/levels/yard.py
[level]
temperature = 25
music = workshop trail ford heather
nightMusic = workshop ridge embers

[light day]
sunHeading = 146
sunHeight = 25
sun = 1.55 1.22 0.84
zenith = 0.12 0.25 0.52
horizon = 0.70 0.72 0.74
ground = 0.17 0.15 0.11
fog = 0.62 0.68 0.75
fogDensity = 0.0006
fogBase = {WATER:.0f}
fogFade = 45
clouds = 0.35

[light night]
sunHeading = 170
sunHeight = 30
sun = 0.40 0.45 0.54
zenith = 0.004 0.010 0.030
horizon = 0.048 0.078 0.125
ground = 0.022 0.032 0.048
fog = 0.024 0.040 0.064
fogDensity = 0.0013
fogBase = {WATER:.0f}
fogFade = 40
stars = 1
exposure = 2.0

# Inside the building: lamps along the whole roof, which shine like a mild sun from above.
[light Workshop]
sunHeading = 128
sunHeight = 58
sun = 0.85 0.82 0.76
zenith = 0.44 0.44 0.44
horizon = 0.30 0.30 0.31
ground = 0.15 0.145 0.14
exposure = 1.05

[light ShowRoom]
sunHeading = 40
sunHeight = 68
sun = 1.10 1.05 0.96
zenith = 0.36 0.37 0.40
horizon = 0.16 0.17 0.19
ground = 0.08 0.08 0.09
exposure = 1.1

{sections(weights)}
[start]
{point(*row[0])}
[points spawnPositions]
''' + ''.join(point(*s) for s in stands) + f'''
[points garagePosition]
{point(*shop, 82, base=INSIDE)}
[points spawner]
{point(CX, CZ, 0, 0, base=SPAWNER)}
[points dailySpawnPosition]
{point(*daily, 125, base=DAILY - .01)}
[points ftuePositionRace]
{point(*race, 25, base=TUTORIAL - .01)}
[points ftuePositionCrawl]
{point(*crawl, 335, base=TUTORIAL - .01)}
[points shopPosition]
{point(*shop, 60, base=SHOP - .01)}
[points showPositions]
''' + ''.join(point(*s, base=SHOW - .01) for s in arc) + f'''
[points camReturnPositions]
{point(row[0][0], row[0][1], 0, 1)}
[points MainMenuPos]
{point(row[0][0] + 5.2, row[0][1] - 4.3, 296, 1.45, 1.5)}
[points MainMenuPosSec]
{point(CX - 5.6, CZ + 1.2, 330, 1.45, 1.5)}
[points MapMenuPos]
{point(CX - 1.5, CZ + 5.5, 0, 1.8, 2)}
[points CarShowPos]
{point(show[0] + 8, show[1] - 8, 348, 1.9, 3, base=SHOW)}
[points ftueCrawlOrRacePos]
{point((race[0] + crawl[0]) / 2, race[1] + 7.8, 180, 1.8, 4)}
[points views]
{point(CX + 9, CZ - 13, 322, 2.4)}{point(CX + 6, CZ + 34, 8, 3.2)}{point(show[0] - 4, show[1] - 14, 16, 2.5, base=SHOW)}
[water]
505 {WATER} 690 420 6 320 0
''' + ''.join(f'{a} {TOP - .055:.3f} {b} {2 * r:.1f} 0.2 {2 * r:.1f} 0 WaterSurface.Shallow=#5c5040 WaterSurface.Deep=#3c3226 WaterSurface.Clarity=0.1 WaterSurface.Waves=0.04\n' for a, b, r in PUDDLES) + '''
[place]
''' + '\n'.join(lines))
print({k[7:]: len(v) for k, v in trees.items()})
