"""Forest: wooded hills round a slow creek. A gravel road with a bridge, tracks with fords and mud, a climb over rock steps."""
import numpy as np
from scipy import ndimage
from land import Land, clear, covers, even, gentle, heading, smooth, spline
import level
from layers import sections
from light import sections as light_of
from wires import power_line

FOLDER = 'content/Levels/Forest'
WATER = 10.0
land = Land(11)
rng = land.rng

# The creek joins two lakes, so that one height serves all of the water.
creek = spline([(205, 300), (262, 352), (322, 338), (385, 380), (440, 436), (520, 424), (590, 452), (640, 520), (715, 512), (770, 548), (822, 610), (880, 628)])
to_creek, _, creek_at = land.beside(creek, 200)
lakes = [(165, 285, 62), (902, 640, 40)]
to_lake = np.minimum.reduce([np.hypot((land.x - x) * s, land.z - z) - r for (x, z, r), s in zip(lakes, (.8, 1.0))]) + land.noise(90, 12) * 5
to_water = np.minimum(to_creek, np.maximum(to_lake, 0))

hills = land.noise(620, 34, 1.35)
land.h = WATER + 21 + 15 * hills + 4 * (1 - 2 * np.sqrt(land.noise(260, 30, 1.1) ** 2 + .12))
for x, z, r, up in ((775, 835, 120, 46), (300, 790, 140, 24), (640, 190, 100, 14), (930, 330, 130, 22)):
    land.h += up * np.exp(-((land.x - x) ** 2 + (land.z - z) ** 2) / r ** 2)
valley = smooth(8, 190, to_water + 18 * land.noise(200, 40))
land.h = WATER + 2.2 + np.maximum(land.h - WATER - 2, 1.5) * valley + land.noise(120, 16) * .35
rim = smooth(95, 8, land.edge + 12 * land.noise(180, 30))
land.h += rim * (34 + 12 * land.noise(200, 40)) + smooth(16, 2, land.edge) * 14
land.erode()
land.crags(.5, .9)
land.h = np.maximum(land.h, WATER + 1.1 + .25 * land.noise(60, 10))


def channel(half, deep, bank):
    """Height of the creek's bed and banks."""
    wide = half + .9 * land.noise(70, 8)
    return WATER - deep + (deep + 2.4) * smooth(0, 1, (to_creek - wide) / bank) + land.noise(14, 2) * .06


land.h = np.minimum(land.h, np.where(to_creek < 14, channel(2.3, .8, 6.5), 1e9))
shore = WATER - 2.8 + 2.8 * smooth(-26, 0, to_lake) + np.clip(to_lake, 0, 30) * .16
land.h = np.minimum(land.h, np.where(to_lake < 24, shore, 1e9)).astype(np.float32)


def crossing(x):
    """The creek's point at that x, and the points 16 m before and behind it, square to the water."""
    i = int(np.argmin(np.abs(creek[:, 0] - x)))
    ahead = creek[i + 4] - creek[i - 4]
    square = np.array([-ahead[1], ahead[0]]) / np.hypot(*ahead)
    return [creek[i] - 17 * square, creek[i] + 17 * square], creek[i]


wet = (land.blur(land.h, 1) < WATER + .35).astype(np.float32)
over, bridge = crossing(548)
ford1, ford1_at = crossing(352)
ford2, ford2_at = crossing(742)
camp = (505, 150)
hill = np.where(np.hypot(land.x - 770, land.z - 815) < 75, land.blur(land.h, 9), 0)
view = tuple(float(v) for v in np.array(np.unravel_index(hill.argmax(), hill.shape))[::-1] * land.cell)

land.level(camp[0] - 10, camp[1] + 2, 30)
land.level(*view, 14, land.at(*view) - 1.5)


def lay(kind, legs, steep, **shape):
    """A way through legs; where one leg ends and the next begins the road runs straight."""
    line = np.vstack([land.way(leg, steep, wet) for leg in legs])
    ends = line[[0, -1]].copy()
    line = ndimage.gaussian_filter1d(even(line), 7, axis=0, mode='nearest')
    line[0], line[-1] = ends
    line = gentle(even(line), 20 if kind == 'gravel' else 13)
    pins = []
    for point, height in shape.pop('pins', ()):
        pins.append((int(np.argmin(np.hypot(*(line - point).T))), height))
    return land.road(kind, line, level=pins, **shape)


road = dict(half=2.9, crown=.09, ditch=.38, grade=.13)
track = dict(half=1.9, ruts=.035, grade=.15)
DECK = WATER + 1.55
main = lay('gravel', [[camp, over[0]], [over[1], (425, 770), (300, 862), (520, 905), view]], .07, **road, pins=[(bridge, DECK), (over[0] * .7 + bridge * .3, DECK), (over[1] * .7 + bridge * .3, DECK)])
fork = tuple(main[int(np.argmin(np.hypot(*(main - (440, 690)).T)))])
# A level lot where the gravel road begins; everybody starts there, nose down the road.
first = heading(main, 14, 10)
ahead = np.array([np.sin(np.radians(first)), np.cos(np.radians(first))])
right = np.array([ahead[1], -ahead[0]])


def lot(along, aside):
    return main[8] + along * ahead + aside * right


forward = (land.x - main[8][0]) * ahead[0] + (land.z - main[8][1]) * ahead[1]
aside = (land.x - main[8][0]) * right[0] + (land.z - main[8][1]) * right[1]
off = np.maximum(np.maximum(forward - 1, -50 - forward), np.abs(aside) - 9)
land.h = (land.h + (land.at(*main[12]) - land.h) * smooth(11, 1.5, off)).astype(np.float32)
land.core = np.maximum(land.core, smooth(2, -1, off)).astype(np.float32)

# The view point lies open: what stood higher round it goes.
pad = land.at(*view)
land.h = np.minimum(land.h, np.where(land.core > .05, 1e9, pad + .10 * (np.hypot(land.x - view[0], land.z - view[1]) - 14).clip(0) ** 1.2)).astype(np.float32)
land.level(*view, 12, pad)
west = lay('track', [[lot(-12, -7), (330, 190), ford1[0]], [ford1[1], (230, 560), (300, 640), fork]], .10, **track, pins=[(ford1_at, WATER - .34)])
east = lay('track', [[lot(-12, 7), (760, 160), (880, 300), (800, 420), ford2[0]], [ford2[1], (640, 640), fork]], .10, **track, pins=[(ford2_at, WATER - .38)])
north = lay('track', [[ford2[1] + (ford2[1] - ford2[0]) * .2, (905, 735), (900, 880), view]], .10, **track)
link = lay('track', [[(560, 300), (690, 330), (800, 420)]], .10, **track)


def on(line, x, z):
    """The point of a road nearest to a spot, where others join it."""
    return tuple(line[int(np.argmin(np.hypot(*(line - (x, z)).T)))])


lake = lay('track', [[(330, 190), (160, 175), (80, 330), (130, 480), (215, 565), on(west, 262, 545)]], .10, **track)
# Through the crags: boulders to crawl over between the two eastern tracks.
garden = lay('track', [[on(link, 655, 310), (684, 256), (730, 290), (758, 240), on(east, 800, 229)]], .14, **{**track, 'grade': .18, 'half': 2.3})
# A round of loose earth with jumps, in the open ground before the creek.
PIT = (438, 212)
land.level(*PIT, 12)
pit = even(np.vstack([spline([PIT, (500, 226), (531, 270), (500, 318), (518, 358), (470, 384), (430, 350), (448, 305), (406, 262), PIT]), [PIT]]))
land.road('pit', pit, half=3.3, grade=.08)
lay('track', [[on(pit, 531, 270), on(main, 575, 300)]], .14, **track)
land.jumps(pit, 3.3, [(27, 1.3, 7, 0, 11), (118, 1.2, 9, 4, 12), (143, 1.4, 7, 0, 11), (182, .5, 4, 0, 4), (192, .5, 4, 0, 4), (202, .5, 4, 0, 4), (285, 1.0, 8, 5, 10), (345, .8, 7, 0, 9), (405, 1.4, 7, 0, 11)])
_, outward, _ = land.beside(pit, 9)
bend = ndimage.gaussian_filter1d(np.gradient(np.unwrap(np.arctan2(*np.gradient(pit, axis=0).T))), 6, mode='wrap')
d_pit, _, along_pit = land.beside(pit, 9)
land.h -= (np.interp(along_pit, np.arange(len(pit)), bend) * outward * 1.7 * smooth(8.5, 3.5, d_pit) * (d_pit < 8.9) * smooth(2.5, 7, land.near['track'])).astype(np.float32)

# Straight up to the view point: ledges of rock instead of a road.
steps = land.way([(660, 660), (700, 760), view], .30, wet)[:-22]
ledge, _, along = land.beside(steps, 40)
on_rock = smooth(5.5, 3.2, ledge + land.noise(20, 3) * .7)
land.road('steps', steps, half=2.6, grade=.30)
rise = .13      # more, and long trucks sit on their bellies
tread = (land.h + land.noise(16, 2) * .16) / rise
flat = (np.floor(tread) + smooth(.55, .95, tread % 1)) * rise
climb = smooth(.08, .16, land.blur(land.slope(4), 3))
land.h += (flat - land.h) * on_rock * climb * (1 - smooth(.3, .9, land.near['gravel'] < 6)) * .8

cobbled = land.cobbles(garden[34:-30], 2.3, .055)
on_rock = np.maximum(on_rock, cobbled)

# Under the bridge the creek runs through.
to_bridge = np.hypot(land.x - bridge[0], land.z - bridge[1])
gap = smooth(7, 5.5, to_bridge) * smooth(3.5, 3.0, to_creek)
land.h += (np.minimum(land.h, WATER - .7) - land.h) * gap

# Hollows in the tracks where water gathers.
hollows = []
for line, part, r in ((west, .47, 6.5), (west, .82, 5), (east, .30, 7), (east, .62, 5.5), (north, .35, 6), (lake, .40, 8), (lake, .8, 5.5), (link, .40, 7)):
    room = range(int(len(line) * part) - 45, int(len(line) * part) + 45)
    heights = land.at(line[:, 0], line[:, 1])
    i = min((i for i in room if 20 < i < len(line) - 20), key=lambda i: np.ptp(heights[i - 9:i + 10]) + 3 * (heights[i] < WATER + .9))
    x, z = line[i]
    d = np.hypot(land.x - x, land.z - z) * (1 + .16 * land.noise(14, 4))
    level_ = land.at(x, z) - .12
    land.h += (level_ - .16 * smooth(r, r * .45, d) - land.h) * smooth(r * 2, r, d)
    hollows.append((x, z, r, heading(line, i), level_ - .10))
# Where the boulders' way leaves the eastern track, its ditch would cut that off.
land.level(792.5, 226.2, 6.5, 56.45)
for line, half, grade in ((west, 1.9, .16), (east, 1.9, .16), (north, 1.9, .16), (link, 1.9, .16), (lake, 1.9, .16), (garden, 3.4, .19)):
    land.ease(line, half, grade, east if line is garden else None)
for line in (west, east, north, link, lake):
    land.verge(line, 2.2)
for x, z, r, turn, top in hollows:
    land.hold(x, z, r * 2, turn, top)
mud = np.max([smooth(r * 1.25, r * .8, np.hypot(land.x - x, land.z - z) + land.noise(12, 3) * .8) for x, z, r, *_ in hollows], 0)

# A power line, and the lane that was cut for it.
power = even(np.array([(648, 52), (606, 250), (586, 470), (548, 660), (596, 965)], float))
to_power = land.distance(power, 30)

# Fine relief, less on what wheels have pressed flat.
slope = land.slope()
wild = 1 - np.clip(land.core, 0, 1)
land.h += wild * (land.noise(9, 1.2, .7) * (.035 + .10 * smooth(.55, .95, slope)))
land.h = land.h.astype(np.float32)
land.h = level.heights(FOLDER, land.h).astype(np.float32)

# What covers the ground.
slope = land.slope()
patch, fine = land.noise(90, 8), land.noise(12, 2)
gravel, trail = land.near['gravel'], land.near['track']
glades = np.max([smooth(r, r * .6, np.hypot(land.x - x, land.z - z) + 9 * patch) for x, z, r in
                 ((505, 150, 44), (*view, 34), (*fork, 34), (230, 560, 30), (880, 300, 30), (640, 640, 34), (300, 862, 26), (905, 735, 26), (165, 285, 105))], 0)
meadow = np.maximum(glades, smooth(.95, 1.35, land.noise(210, 30)))
to_pit = land.near['pit']
meadow = np.maximum(meadow, np.maximum(smooth(34, 16, np.hypot(land.x - 468, land.z - 298) - 62), .8 * smooth(10, 6, to_power)))
steep = smooth(.70, 1.0, slope + .10 * fine)
woods = np.clip(1 - meadow, 0, 1) * smooth(WATER + 1.4, WATER + 3.2, land.h)
rock = np.maximum(steep * 1.5, on_rock * 2.5 * (gravel > 4))
dirt = np.maximum(1.9 * smooth(2.4, 1.3, trail + .25 * fine), .5 * smooth(.42, .6, slope) + .25 * smooth(.9, 1.6, patch))
bed = smooth(WATER + .55, WATER - .1, land.h + .12 * fine)
weights = {
    'mud': 6 * mud + 1.3 * bed * smooth(30, 4, np.abs(to_lake)) * (to_creek > 9),
    'dirt': np.maximum.reduce([dirt, .9 * smooth(5.2, 3.9, gravel + .5 * fine), 4 * smooth(5.2, 3.6, to_pit + .6 * fine), 2.2 * smooth(.6, -1, off + .7 * fine)]),
    'gravel': np.maximum.reduce([(2.4 + 2 * patch) *  smooth(.6, -1, off + .7 * fine), 4 * smooth(3.5, 2.6, gravel + .2 * fine), 2.2 * bed]),
    'grass': .28 + meadow + .5 * smooth(WATER + 4, WATER + 1, land.h) + .3 * smooth(.5, 1.5, fine) + 3.4 * smooth(.9, .3, trail) * smooth(-.6, .3, patch + .5 * fine) * (1 - np.clip(mud, 0, 1)) + .9 * smooth(7.5, 5.5, gravel) * smooth(-1, 2, off),
    'forest': .95 * woods * (1 + .3 * patch),
    'rock': rock,
}
# All who come and go have worn the same way round the yard, and rain stands in it.
yard = smooth(.6, -1, off + .7 * fine)
round_ = np.abs(np.hypot((forward + 24) / 2.1, aside + .8 * patch) - 5.2)
weights['dirt'] = np.maximum(weights['dirt'], 8 * yard * smooth(1.5, .5, round_))
weights['grass'] = np.maximum(weights['grass'], 7 * smooth(-2.6, -.4, off + 1.3 * fine) * smooth(2, 0, off) * smooth(3.8, 5, gravel))
for name in ('grass', 'forest'):
    weights[name] = weights[name] * (1 - smooth(.35, .9, np.clip(bed + steep + on_rock + 1.2 * smooth(3.6, 2.7, gravel) + 1.2 * smooth(1.2, -.5, off + .5 * fine), 0, 1)))
level.surfaces(FOLDER, covers(land, weights.values()))

# What grows and lies there.
# Woods grow in thick stands with thin places between them.
thick = smooth(-1.1, -.3, land.noise(75, 14)) * .9 + .1
free = smooth(3.4, 4.6, trail) * smooth(5.6, 7, gravel) * smooth(4.5, 6, ledge) * (land.edge > 6) * (land.h > WATER + .5) * (1 - np.clip(mud * 2, 0, 1)) * smooth(3, 7, off) * smooth(6, 8, to_pit)
high = smooth(WATER + 16, WATER + 42, land.h + 6 * patch)
damp = smooth(WATER + 9, WATER + 2, land.h + 3 * patch)
stand = free * woods * thick * smooth(1.05, .8, slope) * smooth(4.8, 6, trail) * smooth(7, 8.5, gravel) * smooth(8, 10, to_power)      # crowns leave roads and wires free
kind = land.noise(160, 25)
trees = {}


def plant(path, density, gap, count, others=(), room=0, **more):
    pieces = land.scatter(np.clip(density, 0, 1).astype(np.float32), gap, count, **more)
    for other in others:
        pieces = clear(pieces, trees[other][:, [0, 2]] if len(trees[other]) else [], room)
    trees[path] = pieces


def nature(path, *a, **k):
    plant('Nature/' + path, *a, **k)


woody = []
edge = smooth(13, 6, np.minimum(trail, gravel)) * woods          # young trees and brush close the woods at the roadside
for path, density, gap, count in (
        ('SpruceOld', stand * (.25 + .5 * high) * smooth(-.6, .6, kind), 6.5, 1500),
        ('BroadleafTall', stand * damp * smooth(.3, -.5, kind), 7, 700),
        ('Pine', stand * (.15 + .6 * high) * smooth(.4, -.6, kind), 5.2, 2400),
        ('Broadleaf', stand * (.12 + damp) * smooth(.4, -.5, kind) + .05 * free * glades, 6.5, 800),
        ('Spruce', stand * smooth(-.9, .5, kind), 3.7, 7600),
        ('PineBroad', stand * high + .03 * free * meadow, 6.2, 420),
        ('Birch', stand * (.12 + .7 * damp) * smooth(.8, -.3, kind) + .06 * free * meadow, 3.6, 2300),
        ('SpruceYoung', free * smooth(.95, .7, slope) * smooth(4, 7, to_power) * (.10 * woods + .12 * meadow * (1 - glades) + .8 * edge), 2.3, 2300),
        ('BirchYoung', free * (.3 * damp + .05 * meadow + .4 * edge * smooth(.5, -.3, kind)), 2.6, 1100),
        ('DeadTree', stand * .2, 14, 170)):
    nature(path, density, gap, count, woody, 3.4 if 'Young' not in path else 2.0, sink=.05)
    woody.append('Nature/' + path)
under = free * smooth(.9, .6, slope)
for path, density, gap, count in (
        ('Thicket', under * (.15 * damp + .5 * edge * smooth(.2, -.6, kind)), 2.6, 900),
        ('Bush', under * (.10 * meadow + .2 * damp + .35 * edge), 2.6, 1100),
        ('Fern', under * woods * (.15 + .7 * damp + .8 * edge) * smooth(-.8, .5, patch + .6 * fine), .85, 14000),
        ('Flowers', under * (meadow + .4 * smooth(9, 6, gravel)) * smooth(.2, 1, fine + patch), .8, 2600),
        ('GrassTall', under * np.maximum.reduce([meadow * .6 * smooth(-.3, .8, patch), damp * .6 * smooth(-.5, .7, patch), smooth(8, 5, gravel), .8 * smooth(5.5, 3.6, trail)]), .75, 8500),
        ('Log', stand * .25, 11, 260),
        ('LogThin', stand * .25, 9, 300),
        ('Stump', stand * .3, 9, 300)):
    nature(path, density, gap, count, woody if path in ('Bush', 'Log', 'Thicket') else (), 1.6)
nature('Reeds', smooth(WATER - .55, WATER - .2, land.h) * smooth(WATER + .3, WATER + .05, land.h) * smooth(-.2, .6, patch) * (trail > 6) * (to_bridge > 9), .9, 1500)
bare = (land.edge > 6) * smooth(4.2, 5.5, trail) * smooth(6, 7, gravel)
for path, density, gap, count, sink in (
        ('CragGrey', bare * steep * .35 * (ledge > 9) * smooth(6, 8, trail), 9, 130, .7),
        ('OutcropGrey', bare * (.4 * steep + .02 * high) * (ledge > 12) * smooth(7, 9, trail), 12, 90, .8),
        ('BoulderGrey', bare * (.30 * steep + .015 * woods + .10 * bed) * (ledge > 6), 4, 420, .25),
        ('SlabGrey', bare * (.2 * steep + .25 * smooth(9, 5, ledge) * (ledge > 4.5)), 3, 260, .15),
        ('StoneGrey', bare * (.2 * steep + .02 + .5 * bed * (to_bridge > 8)) + .0 * ledge, 1.6, 1500, .12),
        ('PebbleGrey', (land.edge > 6) * (.05 + bed + .3 * steep) * smooth(1.9, 2.6, trail) * smooth(3.4, 4, gravel) * smooth(3, 4, ledge), .7, 2600, .05)):
    nature(path, density, gap, count, woody if path != 'PebbleGrey' else (), 1.8, scale=(.7, 1.35), sink=sink)

# Things people put there.
places = []


def place(path, x, z, turn=0.0, y='~', scale=1):
    places.append((path, x, z))
    return f'{path} {x:.2f} {y} {z:.2f} {turn % 360:.0f} {scale}'


def beside(line, metres, side, path, turn=180, scale=1):
    """A thing at the road's edge that faces who comes along (a model's front looks to its -z)."""
    i = int(metres) % len(line)
    a = np.radians(heading(line, i))
    x, z = line[i] + side * np.array([np.cos(a), -np.sin(a)])
    return place('Props/' + path, x, z, heading(line, i) + turn + 180, scale=scale)


def reach(line, point):
    return int(np.argmin(np.hypot(*(line - point).T)))


lines, guests = [], {}
a = heading(main, reach(main, bridge))
# Wide enough for a monster truck between its rails.
lines.append(place('Props/Bridge', *bridge, a, f'{DECK:.2f}', 1.2))
for line, spot in ((west, ford1_at), (east, ford2_at)):
    i = reach(line, spot)
    lines += [beside(line, i - 32, 4.6, 'SignFord'), beside(line, i + 32, -4.6, 'SignFord', 0)]
for x, z, r, turn, _ in hollows[::2]:
    line = min((west, east, north, lake, link), key=lambda l: np.hypot(*(l - (x, z)).T).min())
    lines.append(beside(line, max(reach(line, (x, z)) - 24, 2), 4.6, 'SignMud'))
lines += [beside(main, reach(main, fork) - 14, 4.6, 'SignTrail'), beside(west, 22, 4.2, 'SignTrail'), beside(east, 22, -4.2, 'SignTrail'),
          beside(steps, 6, 4.2, 'SignRocks'), beside(steps, 10, -4.2, 'SignSteep'), beside(main, 18, -5, 'SignCamp'),
          beside(main, reach(main, bridge) - 45, 4.4, 'SignAnimal'), beside(main, len(main) - 90, 4.4, 'SignBend')]
for path, along, side, turn in (('Shed', -38, -12, 90), ('Cabin', -17.4, -20.1, 90), ('PicnicBench', -47, -13, 20), ('Campfire', -49.5, -16.5, 75), ('Tent', -53, -14, 100), ('Tent', -53.5, -18.5, 70), ('CrateLarge', -43.5, -12.5, 12), ('Crate', -43.4, -11.2, 40),
                                ('Pallet', -45, -11.6, 5), ('BarrelBlue', -34.3, -9.8, 0), ('BarrelRed', -33.5, -10.2, 0), ('ContainerRed', -42, 14, 8), ('TyreStack', -36, 11.6, 0), ('TyreStack', -35, 12.2, 30),
                                ('Floodlight', -30, 11.5, 270), ('LogPile', -25, 14.3, 4), ('LogPile', -31.5, 14.6, 358), ('WreckWagon', -49, 15.5, 215), ('PressureWasher', -31.5, -8.9, 90), ('Billboard', 3, -13, 295)):
    lines.append(place('Props/' + path, *lot(along, side), first + turn))
# Weekends bring guests: bulbs hang over the yard, tents and trucks stand round it, beside the roads that leave it. What can't fall is drawn together.
for path, along, side, turn in (*(('Garland', k, 0, 0) for k in (-40, -33.5, -10.2)), ('ParkedTruck', -19, 12.2, 265), ('ParkedPickup', -5, 12.8, 274), ('ParkedPickup', .2, 13.8, 88),
                                ('Fans1', -2.6, -9.6, 200), ('Fans1', -10, -16, 120), ('Fans1', -3, 9.8, 70),
                                ('FeatherYellow', -1, 10.2, 90), ('FeatherYellow', -1, -10.2, 90), ('FeatherYellow', -31, -6.9, 90), ('FeatherYellow', -22.5, 10.6, 90)):
    px, pz = lot(along, side)
    places.append(('', px, pz))
    guests.setdefault('Props/' + path, []).append((px, land.at(px, pz), pz, (first + turn) % 360, 1.65 if path == 'Garland' else 1))
for path, along, side, turn in (('Tent', -9, -13.5, 100), ('Tent', -4.5, -14.5, 80), ('Campfire', -8.5, -17.2, 0), ('PicnicBench', -12, -13.4, 15), ('PicnicBench', -1.5, -11.8, 100)):
    lines.append(place('Props/' + path, *lot(along, side), first + turn))
# Along the ways: what the woods are used for, and what was left behind in them.
lines += [beside(main, 330, 12, 'LogPile', 90), beside(main, 338, 12.3, 'LogPile', 84), beside(main, 1010, -8, 'LogPile', 90), beside(east, 320, 7, 'LogPile', 75), beside(lake, 190, -11, 'Cabin', 90), beside(lake, 205, -9, 'Campfire'),
          beside(west, 150, 8, 'WreckTruck', 40), beside(north, 260, 7, 'WreckWagon', 115), beside(lake, 420, 9, 'WreckWagon', 300), beside(east, 900, -9, 'Cabin', -90), beside(link, 205, 8, 'Shed', 90)]
lines += [beside(pit, 9, 0, 'ArchStart', scale=2)] + [beside(pit, m, a, path, t) for m, a, path, t in ((62, -7.8, 'TyreStack', 0), (66, -7.8, 'TyreStack', 20), (70, -7.7, 'TyreStack', 50), (150, 7.6, 'Bales', 90), (156, 7.7, 'Bales', 80), (232, -7.8, 'Bales', 90), (238, -7.8, 'Bales', 95),
                                                                                         (312, 7.7, 'TyreStack', 0), (318, 7.7, 'TyreStack', 0), (404, -7.8, 'Bales', 90), (16, 8, 'Floodlight', 90), (20, -9, 'PicnicBench', 0), (4, -11.5, 'Shed', 90))]
poles, spots = power_line(land, FOLDER, power)
lines += poles
places += [('', *spot) for spot in spots]
lines += [place('Props/FenceRail', *lot(-52, 3.1 * k), first) for k in range(-3, 4)]
vx, vz = view
lines += [place('Props/Tent', vx - 9, vz - 9, 30), place('Props/Campfire', vx - 5, vz - 10), place('Props/PicnicBench', vx + 9, vz - 8, 40), place('Props/PicnicBench', vx + 13, vz - 3, 70), place('Props/SignCamp', vx + 6, vz + 6, 200)]
lines += [place('Props/FenceRail', vx + 3 * k - 4, vz - 14 - .25 * abs(k - 3), 0) for k in range(7)]
# From these places one sees far: x, height, z, heading, pitch. No tree stands in the way.
before_bridge = reach(main, bridge) - 38
views = [(*main[before_bridge] + (-2.6, 0), 2.2, heading(main, before_bridge, 12) + 3, 0), (*ford1[0] + (1, 0), 2, heading(west, reach(west, ford1_at)) - 4, 9), (vx, vz, 3, 215, 0), (*lot(-44, -5), 3, first + 3, 3), (120.5, 207, 2.2, 143, 2)]
for a, b, _, turn, _ in views:
    t = np.radians(turn)
    places += [('', a + np.sin(t) * d, b + np.cos(t) * d) for d in (0, 4, 8, 12, 16)]
for path in trees:
    trees[path] = clear(trees[path], [(x, z) for _, x, z in places], 4.5 if path in woody else 2.2)
# Two short cuts through the wet valley, for those who have mud tyres or a winch.
posts, soft = [], []
for seed, line, stretches in ((1, spline([on(main, 575, 345), (618, 372), (668, 402), (720, 428), (766, 442), on(east, 806, 470)]), ((42, 78), (104, 146), (172, 206))),
                              (2, spline([on(west, 372, 440), (330, 446), (286, 470), (240, 482), (190, 500), on(lake, 148, 520)]), ((46, 84), (112, 150), (172, 200)))):
    d, sunk, stakes = land.mire(line, 2.3, stretches, seed)
    weights['mire'] = np.maximum(weights.get('mire', 0), 9 * sunk)
    weights['dirt'] = np.maximum(weights['dirt'], 2.6 * smooth(2.9, 1.7, d))
    for name in ('grass', 'forest', 'gravel', 'rock'):
        weights[name] = weights[name] * (1 - np.clip(sunk + .8 * smooth(2.4, 1.5, d), 0, 1))
    for path in trees:
        trees[path] = clear(trees[path], line, 4.6 if path in woody else 2.4)
        trees[path] = clear(trees[path], stakes[:, [0, 2]], 2)
    posts.append(stakes)
    soft += [line[max(a - 14, 0):b + 19:10] for a, b in stretches]
    i = stretches[0][0] - 16
    lines.append(beside(line, i, 4.6, 'SignMud'))
trees['Props/WinchPost'] = np.vstack(posts)
land.h = level.heights(FOLDER, land.h).astype(np.float32)
level.surfaces(FOLDER, covers(land, weights.values()))
SOFT = ''.join(f'[points soft{k}]\n' + ''.join(f'{a:.1f} ~ {b:.1f} {heading(part, i, 1):.0f}\n' for i, (a, b) in enumerate(part)) + '\n' for k, part in enumerate(soft))
trees.update({path: np.array(pieces) for path, pieces in guests.items()})
level.scatter(FOLDER, trees)

# Where the boulder track ends, a slab's edge would stand up before a wide truck's wheel.
end = land.distance(even(np.array([(786, 231.5), (800, 228.5)], float)), 10)
land.h += (land.blur(land.h, 1.4) - land.h) * smooth(3.8, 2.2, end)
# Where it leaves the other track, and behind the lake track's mud, one side would fall away below the wheels.
land.widen(garden, (668, 312), 12, 2.4)
land.widen(lake, (154, 516), 16, 2.6)
# Two tracks run into one along a bend: between them wheels would follow a groove off the road.
land.widen(east, (316, 680), 42, 3.4)
# The round of loose earth ends lower than it began: over its last metres it rises to its start.
d_pit, _, along_pit = land.beside(pit, 9)
land.h += (land.at(*pit[5]) - land.at(*pit[-6])) * smooth(len(pit) - 24, len(pit) - 3, along_pit) * smooth(8, 5, d_pit)
land.h = level.heights(FOLDER, land.h)

starts = [lot(-3, 0)] + [lot(-12 - 8.5 * (k // 2), (k % 2) * 6 - 3) for k in range(9)]
PUDDLE = 'WaterSurface.Shallow=#443527 WaterSurface.Deep=#2a2017 WaterSurface.Clarity=0.15 WaterSurface.Waves=0.06'
CREEK = 'WaterSurface.Shallow=#55563c WaterSurface.Deep=#1e2c28 WaterSurface.Clarity=1.5 WaterSurface.Leaves=0.12'
# What a winch can pull stands on level ground beside a road, where nothing grows.
lines += [f'Towables/{name} {x:.2f} ~0.05 {z:.2f} {turn} 1' for name, x, z, turn in (('Pickup', 512.0, 151.9, 104), ('Trailer', 537.0, 256.7, 13), ('Runabout', 351.4, 256.7, 348), ('Trailer', 355.9, 378.2, 43))]
ROADS = land.road_points()
level.text(FOLDER, f'''
# Made by art/levels/forest.py
[level]
number = 1
temperature = 23
easyRivals = 0
mediumRivals = 1
rivalTyres = 1 3 4 7
music = trail ford heather ridge

{light_of('Forest')}
{sections(weights, mud=dict(rut=.13), dirt=dict(rut=.08), grass=dict(rut=.10), forest=dict(rut=.12))}
[start]
''' + ''.join(f'{x:.1f} ~0.1 {z:.1f} {first:.0f}\n' for x, z in starts) + f'''
[points first]
342 ~0.1 258.3 10

[points views]

{ROADS}{SOFT}[points deer]
640 ~ 640 40
300 ~ 862 120
230 ~ 560 300

[water]
512 {WATER} 465 1000 4 560 0 {CREEK}
''' + ''.join(f'{x:.1f} {top:.2f} {z:.1f} {r * 2:.1f} 0.4 {r * 2:.1f} {t:.0f} {PUDDLE}\n' for x, z, r, t, top in hollows) + '''

[mud]
''' + ''.join(f'{x:.1f} ~-0.03 {z:.1f} {r * .85:.1f} 0.5 {r * .85:.1f} {t:.0f}\n' for x, z, r, t, _ in hollows) + '''
[zone nowinch]
500 ~6 138 26 12 46 14

[zone derby]
424 ~9 252 50 12 50 0

[place]
''' + '\n'.join(lines))
print({k[7:]: len(v) for k, v in trees.items()}, 'trees:', sum(len(trees[k]) for k in woody))
