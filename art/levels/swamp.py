"""Swamp: black water between cypresses, a lake with a drowned chapel, a moss where peat was cut, and roads that sink."""
import numpy as np
from scipy import ndimage
from land import Land, clear, covers, even, heading, smooth, spline
import level
from layers import sections
from light import sections as light_of

FOLDER = 'content/Levels/Swamp'
WATER = 10.0
land = Land(83)
x, z, rng = land.x, land.z, land.rng


def spot(ax, az, r, soft=.45, rough=0.0):
    """1 within a round place, 0 outside."""
    return smooth(r, r * soft, np.hypot(x - ax, z - az) + rough * broad)


broad, humps, fine = land.noise(190, 50, 1.2), land.noise(60, 14), land.noise(14, 3)
# The Mere fills the south-west, a wood drowned east of it; the moss lies open in the north-east, firm ground only along the north and west.
mere = np.max([spot(*place, .35, 13) for place in ((395, 268, 175), (300, 175, 120), (500, 215, 120), (420, 20, 170))], 0)
drowned = np.max([spot(*place, .55, 20) for place in ((790, 250, 215), (930, 120, 170), (960, 400, 130))], 0)
moss = np.max([spot(*place, .72, 14) for place in ((800, 800, 200), (650, 850, 130), (930, 700, 110))], 0)
rim = np.maximum(smooth(105, 15, land.size - z + 16 * broad), smooth(95, 12, x + 14 * broad) * smooth(40, 260, z))
hards = sum(up * np.exp(-((x - a) ** 2 + (z - b) ** 2) / r ** 2) for a, b, r, up in (
    (135, 880, 95, 13), (262, 935, 80, 12), (70, 690, 60, 9), (420, 950, 90, 9), (60, 470, 45, 8), (640, 985, 90, 10), (905, 960, 100, 9), (985, 840, 60, 7),
    (566, 420, 30, 8.5), (205, 590, 24, 7.5), (690, 90, 34, 8.5), (905, 268, 27, 7.5), (640, 715, 25, 7), (118, 208, 34, 8), (985, 545, 30, 7)))
land.h = WATER + .62 + .30 * humps + .10 * fine + hards * (1 + .16 * humps) + rim * (13 + 5 * broad)
# Bayous wind through the low ground and join.
vein = np.minimum(np.abs(land.noise(330, 60, 1.35)), 1.35 * np.abs(land.noise(210, 40, 1.3)))
bayou = smooth(.20, .045, vein + .012 * fine) * smooth(2.6, 1.2, hards + 6 * rim) * (1 - moss)
land.h -= bayou * (2.1 + .25 * humps)
puddled = smooth(.85, 1.25, land.noise(44, 13, 1.1))
land.h += moss * (WATER + .80 + .17 * humps + .05 * fine - 1.5 * puddled - land.h) * smooth(4, 1.5, hards + 6 * rim)
land.h += drowned * (WATER - .48 + .34 * humps + .12 * fine - .7 * bayou - land.h) * smooth(3.5, 1, hards + 6 * rim)
land.h += mere * (WATER - 2.7 + .5 * humps - land.h) * smooth(3.5, 1, hards + 6 * rim)
# The canal that was dug to drain it all runs straight to the east.
CANAL, END = 598.0, 566.0
off_canal = np.maximum(np.abs(z - CANAL), END - x)
land.h += (np.minimum(land.h, WATER - 2.3) - land.h) * smooth(8.5, 5.2, off_canal + .5 * fine)
# Peat was cut in long trenches.
CUT = (838, 862)
turn = np.radians(24)
cu, cv = (x - CUT[0]) * np.cos(turn) - (z - CUT[1]) * np.sin(turn), (x - CUT[0]) * np.sin(turn) + (z - CUT[1]) * np.cos(turn)
field = smooth(0, 3, 58 - np.abs(cu)) * smooth(0, 3, 46 - np.abs(cv))
trench = field * smooth(3.6, 2.9, np.abs((cv + 46) % 15.3 - 7.6) + .12 * fine) * smooth(0, 2, 52 - np.abs(cu))
land.h += field * (WATER + .95 + .05 * fine - land.h)
land.h -= trench * 1.55
land.h = land.h.astype(np.float32)

ways = {}


def on(name, ax, az):
    """The point of a road nearest to a spot, where others join it."""
    return tuple(ways[name][int(np.argmin(np.hypot(*(ways[name] - (ax, az)).T)))])


def lay(name, kind, points, low, ford=None, **shape):
    """A road whose middle lies `low` metres above the water at least; in channels it dips to `ford`."""
    line = spline(points)
    line[0], line[-1] = points[0], points[-1]
    now = land.at(line[:, 0], line[:, 1], land.blur(land.h, 2.5))
    pins = []
    for i in range(0, len(line), 6):
        if now[i] < WATER + low:
            pins.append((i, WATER + (ford if ford is not None and now[i] < WATER - .25 else low)))
    ways[name] = land.road(kind, line, level=pins, **shape)


dyke = dict(half=3.0, crown=.07, grade=.11, bank=1.2, fill=1.35)
soft = dict(half=2.2, ruts=.05, grade=.15, bank=1.4, fill=1.8)
CAMP = (172, 838)
land.level(*CAMP, 26, WATER + 7.5)
lay('dyke', 'gravel', [(150, 872), (162, 842), (184, 800), (232, 742), (292, 712), (352, 668), (430, 642), (510, 626), (585, 617), (660, 616), (740, 616), (820, 616), (900, 616), (962, 622)], 1.35, **dyke)
lay('causeway', 'gravel', [on('dyke', 184, 800), (146, 752), (118, 690), (128, 610), (112, 530), (126, 450), (170, 385), (232, 340), (300, 318), (370, 306), (440, 304), (510, 310), (576, 322), (640, 345), (712, 352), (790, 372), (852, 420), (890, 480), (905, 545), on('dyke', 915, 616)], 1.25, **dyke)
lay('swallow', 'track', [on('dyke', 292, 712), (262, 655), (288, 598), (262, 545), (300, 492), (365, 470), (402, 512), (462, 520), (496, 566), on('dyke', 520, 624)], .42, -.34, **soft)
lay('planks', 'track', [on('causeway', 640, 345), (662, 290), (700, 240), (764, 214), (830, 205), (880, 226), (905, 300), (868, 362), on('causeway', 842, 411)], .50, **soft)
lay('moss', 'track', [on('dyke', 790, 616), (806, 668), (772, 722), (716, 752), (742, 806), (792, 826), (845, 818), (902, 856), (868, 918), (786, 922), (712, 888), (640, 862), (560, 838), (478, 822), (400, 842), (318, 822), (262, 790), on('dyke', 222, 752)], .55, -.30, **soft)
lay('wallow', 'track', [on('moss', 560, 838), (538, 786), (560, 736), (532, 690), on('dyke', 548, 621)], .40, -.30, **soft)
lay('shore', 'track', [on('causeway', 112, 530), (72, 420), (84, 310), (112, 232), (138, 130), (225, 72), (322, 92), (420, 70), (512, 96), (600, 82), (676, 120), on('planks', 700, 240)], .55, **soft)
lay('heron', 'track', [on('swallow', 365, 470), (432, 452), (500, 438), (556, 424), (600, 398), on('causeway', 606, 332)], .42, -.34, **soft)
lay('island', 'track', [on('swallow', 262, 545), (222, 566), (196, 602), (150, 618), on('causeway', 128, 610)], .42, -.34, **{**soft, 'grade': .22})

# A ring of old tyres on a firm spot, for those who would rather ram each other.
RING = (474, 884)
land.level(*RING, 35, WATER + 1.5)
lay('ring', 'track', [on('moss', 478, 822), (470, 836), (474, 852), (474, 868)], .8, **soft)

# Room for everybody to start, on the only firm place.
first = ways['dyke']
begin, a = first[26], np.radians(heading(first, 26, 16))
ahead = np.array([np.sin(a), np.cos(a)])
right = np.array([ahead[1], -ahead[0]])
forward, aside = (x - begin[0]) * ahead[0] + (z - begin[1]) * ahead[1], (x - begin[0]) * right[0] + (z - begin[1]) * right[1]
off_lot = np.maximum(np.abs(forward) - 30, np.abs(aside) - 10)
land.h = (land.h + (land.at(*begin) - land.h) * smooth(13, 1, off_lot)).astype(np.float32)


def lot(along, side):
    return begin + along * ahead + side * right


# Where the dams are open the water runs through below planks: (road, metre, sections of 6 m).
SPANS = (('dyke', 330, 3), ('causeway', 560, 9), ('causeway', 688, 4), ('causeway', 905, 3), ('planks', 118, 12), ('planks', 262, 6), ('heron', 128, 5), ('shore', 560, 5))
spans = []
for name, at, count in SPANS:
    line = ways[name]
    at = int(min(at, len(line) - 6 * count - 12))
    deck = max(land.at(*line[at - 2]), land.at(*line[at + 6 * count + 2]), WATER + .75)
    d, _, along = land.beside(line, 26)
    inside = np.minimum(along - at, at + 6 * count - along)
    # The banks on both sides come up to the deck, then the ground drops away below it.
    ramp = smooth(9, 0, -inside) * smooth(6.5, 3.0, d) * (inside < 0)
    land.h += (np.maximum(land.h, deck) - land.h) * ramp
    gap = smooth(.5, 5, inside) * smooth(15, 9, d)
    land.h += (np.minimum(land.h, WATER - 1.25 + .2 * humps) - land.h) * gap
    spans.append((name, at, count, deck))
land.h = land.h.astype(np.float32)

# Ground that gives way: (road, from, to, half its width). Everything there stands a hand above the water. Where it is long, somebody
# has thrown logs into it: there one gathers way again.
MUD = (('swallow', 66, 106, 4.2), ('swallow', 171, 196, 5.0), ('swallow', 210, 236, 5.0), ('swallow', 334, 364, 4.0), ('wallow', 48, 76, 5.2), ('wallow', 90, 118, 5.4), ('wallow', 132, 160, 5.2), ('moss', 220, 246, 3.8), ('moss', 640, 706, 4.4),
       ('moss', 812, 850, 3.8), ('planks', 402, 446, 4.0), ('shore', 198, 234, 4.2), ('shore', 446, 504, 4.4), ('heron', 74, 104, 4.0))
LOGS = (('swallow', 203), ('wallow', 83), ('wallow', 125))
mud = np.zeros_like(land.h)
for name, first_, last, half in MUD:
    d, _, along = land.beside(ways[name], half + 9)
    part = smooth(0, 5, along - first_) * smooth(0, 5, last - along) * smooth(half + 1.6, half - .6, d + .5 * fine)
    bed = WATER + .13 + .055 * fine + .05 * humps
    land.h += (bed - land.h) * part
    mud = np.maximum(mud, part)
for name, at in LOGS:
    d, _, along = land.beside(ways[name], 12)
    land.h += (WATER + .40 - land.h) * smooth(6.5, 4, np.abs(along - at)) * smooth(6, 3, d)
land.h = land.h.astype(np.float32)

free = 1 - np.clip(land.core, 0, 1)
land.h += free * land.noise(6, 1.2, .6) * .035
land.h = level.heights(FOLDER, land.h.astype(np.float32)).astype(np.float32)

slope = land.slope()
gravel, trail = land.near['gravel'], land.near['track']
patch = land.noise(90, 10)
depth = WATER - land.h
high = smooth(WATER + 1.5, WATER + 3.4, land.h + .5 * patch)
shore = smooth(.38, .12, land.h - WATER + .10 * fine)
open_moss = moss * (1 - high)
ford = smooth(3.6, 2.4, trail + .3 * fine) * smooth(-.25, .05, depth) * (1 - mud)      # somebody has tipped stones there
weights = {
    'bog': 9 * mud + 2.2 * shore * smooth(-.8, .5, patch + .5 * fine) + 2.0 * (depth > .05) + 1.6 * trench,
    'peat': .35 + 3.4 * smooth(2.7, 1.7, trail + .25 * fine) + 3 * field * (1 - trench) + 3 * spot(*RING, 33, .85, 1) + .9 * smooth(5.4, 4.0, gravel + .4 * fine) + .5 * smooth(.5, 1.4, humps) * (1 - high),
    'gravel': np.maximum.reduce([4.5 * smooth(3.5, 2.6, gravel + .2 * fine), 3.5 * smooth(.6, -1, off_lot + .7 * fine), 6 * ford]),
    'sphagnum': 1.15 * open_moss + .55 * smooth(-.3, .9, patch) * (1 - high) * (1 - shore),
    'needles': (.75 + .25 * patch) * (1 - open_moss) * (1 - .6 * shore) * (1 - .5 * high),
    'grass': .95 * high * smooth(-.9, .6, patch + .4 * fine) + .7 * smooth(7.5, 5.5, gravel) * smooth(3.5, 4.5, gravel),
}
bare = np.clip(mud + ford + smooth(3.4, 2.7, gravel) + smooth(2.0, 1.4, trail) + smooth(1, -.5, off_lot), 0, 1)
for name in ('sphagnum', 'needles', 'grass'):
    weights[name] = np.maximum(weights[name], 0) * (1 - bare)
level.surfaces(FOLDER, covers(land, weights.values()))

# What grows.
away = smooth(30, 34, np.hypot(x - RING[0], z - RING[1])) * smooth(3.3, 4.6, trail) * smooth(4.8, 6.2, gravel) * (1 - np.clip(2 * mud, 0, 1)) * smooth(2, 6, off_lot) * (land.edge > 5)
for name, at, count, _ in spans:
    d, _, along = land.beside(ways[name], 9)
    away *= 1 - smooth(7, 4.5, d) * (along > at - 6) * (along < at + 6 * count + 6)
crown = away * smooth(4.8, 6.4, trail) * smooth(6.5, 8.5, gravel) * smooth(12, 16, np.abs(z - CANAL) + 40 * (x < END))
wade = smooth(1.5, 1.0, depth)                       # trees stand in water up to their knees
stand = smooth(-1.0, .2, land.noise(85, 18)) * (1 - open_moss) * (1 - .93 * mere) * (1 - field)
pieces, taken = {}, []


def nature(path, density, gap, count, scale=(.8, 1.2), sink=0.05, room=0.0):
    found = land.scatter(np.clip(density, 0, 1).astype(np.float32), gap, count, scale=scale, sink=sink)
    if room and taken:
        found = clear(found, np.vstack(taken), room)
    if room:
        taken.append(found[:, [0, 2]])
    pieces['Nature/' + path] = found


def float_on(path, density, gap, count, scale):
    """Lies on the water."""
    nature(path, density, gap, count, scale)
    pieces['Nature/' + path][:, 1] = WATER + .02 + .012 * rng.random(len(pieces['Nature/' + path]))


in_water = smooth(-.1, .25, depth)
nature('CypressOld', crown * stand * wade * (1 - drowned) * smooth(.8, 1.5, patch + .4 * humps) * (1 - high), 17, 90, (.8, 1.15), .2, 8)
nature('Cypress', crown * stand * wade * (1 - .93 * drowned) * (1 - .85 * high) * (.45 + .5 * in_water) * smooth(-1, .3, patch), 4.8, 2700, (.7, 1.2), .1, 3.6)
nature('CypressGreen', crown * stand * wade * (1 - .95 * drowned) * (1 - .6 * high) * smooth(.9, -.3, patch), 5.0, 1900, (.7, 1.15), .1, 3.6)
nature('CypressBare', crown * wade * (.13 * stand * (1 - high) + .25 * smooth(.05, .5, drowned) * smooth(.95, .5, drowned)), 7, 420, (.75, 1.15), .1, 4)
nature('SnagTall', crown * wade * (.42 * drowned * smooth(-1, .3, patch) + .03 * stand + .05 * open_moss * puddled), 6, 620, (.6, 1.25), .15, 3.4)
nature('SnagLean', crown * wade * (.28 * drowned * smooth(-1, .3, patch) + .02 * stand), 7, 300, (.6, 1.2), .15, 3.4)
nature('SnagBroken', crown * wade * (.34 * drowned + .03 * stand + .02 * open_moss), 5, 460, (.55, 1.3), .15, 2.6)
nature('Pine', crown * high * .6 * smooth(-.2, .7, patch), 5.4, 700, (.7, 1.15), .05, 4)
nature('PineBog', crown * open_moss * (1 - field) * .11 * smooth(-.8, .6, patch) * (depth < -.3), 6, 420, (.55, 1.25), .05, 3)
nature('BirchGold', crown * (.45 * high + .05 * open_moss * (1 - puddled)) * smooth(.6, -.5, patch) * (depth < -.4), 4.6, 520, (.5, 1.05), .05, 3)
nature('CypressYoung', away * stand * smooth(.7, .2, depth) * (1 - drowned) * (.10 + .5 * smooth(13, 7, np.minimum(trail, gravel))) * (1 - high), 3.4, 900, (.5, 1.15), .05, 2.2)
low = away * (depth < -.12)
nature('Alder', low * (.22 * shore + .25 * smooth(14, 7, np.minimum(trail, gravel)) + .08 * high + .03 * open_moss) * smooth(-.6, .6, patch + .4 * fine), 3.4, 1300, (.55, 1.15), .05, 1.8)
nature('Knees', crown * stand * smooth(.75, .2, depth) * smooth(-.55, .05, depth) * (1 - moss) * .5, 4.5, 700, (.6, 1.25), .05, 1.7)
nature('FallenTree', crown * smooth(.9, .3, depth) * (.10 * stand + .12 * drowned) * smooth(8, 10, np.minimum(trail, gravel)), 17, 110, (.75, 1.2), .1, 5)
nature('Log', crown * smooth(.4, .1, depth) * .12 * (1 - moss), 11, 170, (.8, 1.2), .08, 2.5)
edge_of_water = smooth(.55, .15, depth) * smooth(-.45, -.05, depth)
nature('Cattails', away * edge_of_water * smooth(-.1, .8, land.noise(50, 9)) * (1 - .5 * drowned), .95, 7000, (.75, 1.2))
nature('Reeds', away * edge_of_water * smooth(.3, -.6, land.noise(50, 9)), .95, 3800, (.8, 1.25))
nature('Sedge', away * smooth(.25, .0, depth) * (1 - high) * (.22 * open_moss + .6 * shore + .26 * stand * smooth(.2, 1, fine + .5 * humps) + .35 * drowned), 1.2, 12000, (.6, 1.2))
nature('FernRust', low * stand * (1 - open_moss) * smooth(-.7, .6, patch + .5 * fine) * .9, .95, 11000, (.7, 1.3))
nature('CottonGrass', low * open_moss * smooth(0, 1, land.noise(40, 8)), .9, 6500, (.7, 1.25))
nature('Heather', low * np.maximum(open_moss * (1 - field) * smooth(.4, -.5, patch + .3 * fine), .5 * high * smooth(.2, 1, fine)), .9, 6000, (.7, 1.3))
still = smooth(.25, .5, depth) * (land.edge > 3)
near_land = ndimage.maximum_filter(land.h[::8, ::8], 9).repeat(8, 0).repeat(8, 1)
near_land = np.pad(near_land, ((0, 8), (0, 8)), mode='edge')[:land.side, :land.side] > WATER + .1
float_on('Lilies', still * near_land * smooth(.1, .9, land.noise(70, 16)) * smooth(5, 7, trail), 2.7, 1500, (.55, 1.3))
float_on('Duckweed', still * near_land * smooth(.2, 1.0, land.noise(90, 24)) * (1 - .6 * drowned) * smooth(4, 6, trail), 4.4, 1100, (.6, 1.35))

# What people left.
places, lines = [], []
# Good places for pictures: x, metres above the ground, z, heading, pitch.
OPEN = ((300, 318, 80), (470, 312, 234), (690, 245, 110), (262, 560, 178), (395, 520, 160), (600, 617, 215), (600, 330, 75), (752, 214, 100), (706, 772, 70), (900, 868, 250), (160, 842, 150))


def place(path, px, pz, turn_=0.0, y='~', scale=1):
    places.append((px, pz))
    lines.append(f'{path} {px:.2f} {y} {pz:.2f} {turn_ % 360:.0f} {scale}')


def stand_by(path, name, metres, aside_, turn_=0.0, y='~', scale=1):
    """Beside a road, so many metres to its right; turned away from the way the road runs."""
    line = ways[name]
    i = metres % len(line)
    b = np.radians(heading(line, i, 6))
    place('Props/' + path, *(line[i] + aside_ * np.array([np.cos(b), -np.sin(b)])), heading(line, i, 6) + turn_, y, scale)


def sign(path, name, metres, aside_, back=False):
    stand_by(path, name, metres, -aside_ if back else aside_, 180 if back else 0)


for name, at, count, deck in spans:
    line = ways[name]
    for k in range(count):
        i = at + 6 * k + 3
        b = line[min(i + 3, len(line) - 1)] - line[i - 3]
        lines.append(f'Props/PlankRoad {line[i][0]:.2f} {deck + .02:.2f} {line[i][1]:.2f} {np.degrees(np.arctan2(*b)) % 360:.1f} 1')
    places += [tuple(line[i]) for i in range(at, at + 6 * count, 4)]

for name, at in LOGS:
    line, i = ways[name], at
    lines.append(f'Props/Corduroy {line[i][0]:.2f} {max(land.at(*line[i]), WATER + .16) + .03:.2f} {line[i][1]:.2f} {heading(line, i):.1f} 1')
CHAPEL = (432, 268)
place('Props/Steeple', *CHAPEL, 118, f'{WATER:.2f}')
place('Props/Dredger', 584, CANAL, 90, f'{WATER:.2f}')
for path, along, side, turn_ in (('Cabin', -14, 15, 270), ('Shed', 6, 16.5, 262), ('WaterTower', 22, 17, 0), ('PicnicBench', -4, 12.6, 95), ('Campfire', -1, 15, 0), ('Floodlight', -22, 12, 90), ('Floodlight', 20, -12.5, 270), ('BarrelRed', 11, 13, 0), ('BarrelBlue', 12, 13.4, 0),
                                 ('Crate', 14.5, 13, 20), ('CrateLarge', 15.8, 14, 70), ('LogPile', -12, -14.5, 4), ('LogPile', -18, -14.8, 356), ('TyreStack', 0, -12.4, 0), ('WreckWagon', 12, -16, 130), ('FuelPump', -24, 13.5, 270), ('Tent', -30, 17, 200), ('SignCamp', 31, 6.4, 0), ('PeatStack', 4, -15.5, 84)):
    place('Props/' + path, *lot(along, side), np.degrees(a) + turn_)
for name, at, side, turn_ in (('causeway', 520, 15, 270), ('swallow', 292, -14, 90), ('planks', 196, 13, 270), ('shore', 268, 14, 270), ('heron', 108, -13, 90)):
    line, i = ways[name], at
    b = np.radians(heading(line, i, 6))
    spot_ = line[i] + side * np.array([np.cos(b), -np.sin(b)])
    place('Props/StiltHut', *spot_, heading(line, i, 6) + turn_, f'{max(land.at(*spot_), WATER) + .05:.2f}')
    there = line[i] + side * .62 * np.array([np.cos(b), -np.sin(b)])
    place('Props/Punt', *(there + 4 * np.array([np.sin(b), np.cos(b)])), heading(line, i) + 25, f'{max(land.at(*there), WATER):.2f}')
for name, at, side in (('causeway', 520, 6.6), ('planks', 196, 5.6), ('heron', 108, -5.6)):
    line = ways[name]
    b = np.radians(heading(line, at, 6))
    for k in (0, 1):
        spot_ = line[at] + (side + np.sign(side) * 2.6 * k) * np.array([np.cos(b), -np.sin(b)])
        if k == 0 or abs(side) < 6:
            place('Props/Footbridge', *spot_, heading(line, at, 6) + 90, f'{WATER + .62:.2f}')
for name, at, side in (('causeway', 552, 4.6), ('causeway', 620, -4.4), ('causeway', 682, 4.6), ('causeway', 716, -4.4), ('planks', 112, 3.6), ('planks', 194, -3.4), ('planks', 256, 3.6), ('dyke', 324, 4.8), ('swallow', 140, 6.6), ('swallow', 250, -6.0), ('wallow', 36, 5.4), ('wallow', 170, -5.4), ('heron', 124, 3.6), ('shore', 430, 5.6), ('shore', 555, 3.6), ('causeway', 900, 4.6), ('moss', 634, 5.4)):
    stand_by('Lantern', name, at, side, 180 if side > 0 else 0)
place('Props/Lookout', 704, 770, 140)
for k in range(16):
    b = np.radians(k * 360 / 16 + 8)
    place('Props/' + ('TyreStack', 'TyreStack', 'LogPile', 'TyreStack', 'Bales', 'TyreStack', 'WreckWagon', 'TyreStack')[k % 8], RING[0] + 30 * np.sin(b), RING[1] + 30 * np.cos(b), np.degrees(b) + (0 if k % 8 == 2 else 85))
# Beavers build where a stream is as narrow as their dam is long.
rays = np.radians(np.arange(0, 180, 15))
found = 0
for i in rng.permutation(np.flatnonzero((bayou > .9)[::6, ::6].ravel())):
    bx, bz = i % len(bayou[::6, ::6]) * 3.0, i // len(bayou[::6, ::6]) * 3.0
    if not 60 < bx < 960 or not 60 < bz < 960 or land.at(bx, bz, np.minimum(trail, gravel)) < 16 or min(np.hypot(bx - a_, bz - b_) for a_, b_ in places) < 30:
        continue
    reach = [[next((d for d in np.arange(1, 14, .5) if land.at(bx + s_ * d * np.cos(r), bz + s_ * d * np.sin(r)) > WATER + .1), 14) for s_ in (-1, 1)] for r in rays]
    k = int(np.argmin([sum(pair) for pair in reach]))
    if not 8 < sum(reach[k]) < 10.5 or min(sum(reach[(k + 5) % 12]), sum(reach[(k + 7) % 12])) < 15:
        continue
    off = (reach[k][1] - reach[k][0]) / 2
    place('Props/StickDam', bx + off * np.cos(rays[k]), bz + off * np.sin(rays[k]), -np.degrees(rays[k]), f'{WATER - .55:.2f}')
    up = rays[k] + np.pi / 2
    lodge = max(((bx + d * np.cos(up), bz + d * np.sin(up)) for d in (9, 12, 15, -9, -12, -15)), key=lambda p: -land.at(*p))
    place('Props/StickLodge', *lodge, 30, f'{WATER - .25:.2f}')
    found += 1
    if found == 6:
        break
print(found, 'dams of beavers')
for k in range(9):
    place('Props/PeatStack', *(np.array(CUT) + (k % 3 - 1) * 34 * np.array([np.cos(turn), -np.sin(turn)]) + (k // 3 - 1) * 15.3 * np.array([np.sin(turn), np.cos(turn)])), 24 + 4 * (k % 4))
place('Props/Sluice', END - 1, CANAL, 90, f'{WATER:.2f}')
sign('SignMud', 'swallow', 46, 3.8)
sign('SignMud', 'swallow', -30, 3.8, True)
sign('SignMud', 'wallow', 20, 3.8)
sign('SignMud', 'wallow', -24, 3.8, True)
sign('SignMud', 'shore', 182, 3.8)
sign('SignFord', 'heron', 12, 3.8)
sign('SignTrail', 'moss', 12, 3.8)
sign('SignTrail', 'planks', 12, 3.8)
sign('SignAnimal', 'dyke', 150, 4.6)
sign('SignBend', 'causeway', 24, 4.6)
for a_, b_, t_ in OPEN:                   # from here one sees far
    places += [(a_ + np.sin(np.radians(t_)) * d, b_ + np.cos(np.radians(t_)) * d) for d in (2, 5, 8, 11)]
for path in pieces:
    if path[7:] not in ('Sedge', 'FernRust', 'Heather', 'CottonGrass'):
        pieces[path] = clear(pieces[path], places, 4.5 if 'Cypress' in path or 'Snag' in path or 'Pine' in path or 'Birch' in path else 2.6)
# Posts to winch oneself from, on both sides by turns; two stand where the ground is firm again. Between them more have been set since.
MORE = (
    (259.53, 642.24), (276.92, 632.45), (273.70, 618.35), (257.50, 551.03), (268.27, 541.91), (273.13, 510.75), (287.20, 510.70), (383.42, 478.59), (383.33, 498.89), (533.27, 784.28),
    (547.95, 772.69), (546.58, 755.21), (562.58, 747.85), (563.43, 728.70), (547.26, 707.19), (539.63, 696.94), (526.72, 684.69), (737.41, 792.69), (735.74, 807.01), (722.19, 898.69),
    (714.14, 883.16), (697.06, 887.75), (685.86, 872.17), (673.75, 879.05), (560.69, 843.65), (547.86, 829.31), (536.47, 837.23), (522.92, 833.74), (903.81, 320.12), (887.41, 326.66),
    (886.33, 345.51), (74.68, 328.45), (88.08, 316.03), (79.49, 305.90), (161.85, 98.01), (179.46, 98.19), (185.78, 81.90), (204.87, 84.12), (446.57, 443.37), (464.37, 450.62))
posts = []
for name, first_, last, half in MUD:
    line = ways[name]
    for k, i in enumerate([*range(first_ + 4, last - 8, 14), last + 7, last + 19]):
        i = min(i, len(line) - 2)
        b, side = np.radians(heading(line, i, 6)), (half + .9) * (1 if k % 2 else -1)
        p = line[i] + side * np.array([np.cos(b), -np.sin(b)])
        posts.append((p[0], land.at(*p), p[1], rng.uniform(0, 360), 1))
posts += [(a, land.h[int(round(b / land.cell)), int(round(a / land.cell))], b, t, 1) for (a, b), t in zip(MORE, np.random.default_rng(4).uniform(0, 360, len(MORE)))]
for path in pieces:
    pieces[path] = clear(pieces[path], np.array(posts)[:, [0, 2]], 1.6)
pieces['Props/WinchPost'] = np.array(posts)
ROADS = land.road_points()
# The stretches that give way, from firm ground to firm ground.
SOFT = ''
for k, (name, first_, last, _) in enumerate(MUD):
    line = ways[name]
    stops = [min(max(i, 0), len(line) - 1) for i in range(first_ - 14, last + 19, 10)]
    SOFT += f'[points soft{k}]\n' + ''.join(f'{line[i][0]:.1f} ~ {line[i][1]:.1f} {heading(line, i):.0f}\n' for i in stops) + '\n'
level.scatter(FOLDER, pieces)
starts = [tuple(lot(18 - 9 * (k // 2), 2.6 if k % 2 else -2.6)) for k in range(10)]
BLACK = 'WaterSurface.Shallow=#4a3a14 WaterSurface.Deep=#28250a WaterSurface.Clarity=0.75 WaterSurface.Waves=0.09'
level.text(FOLDER, f'''
# Made by art/levels/swamp.py
[level]
number = 6
temperature = 12
mudRate = 2
dusty = true
rivalTyres = 3 4 7
air = swamp
nightAir = swampnight
music = bayou ridge ford mesa
nightMusic = bayou embers mesa
missionMusic = bayou lowgear chase

{light_of('Swamp')}
{sections(weights)}
[start]
''' + ''.join(f'{p:.1f} ~0.1 {q:.1f} {np.degrees(a) % 360:.0f}\n' for p, q in starts) + f'''
[points views]

{ROADS}{SOFT}[points deer]
330 ~ 790 40
760 ~ 860 120
480 ~ 470 300
880 ~ 740 200
120 ~ 560 20

[water]
512 {WATER} 512 2400 6 2400 0 {BLACK}

[zone nowinch]
{begin[0]:.0f} ~6 {begin[1]:.0f} 26 12 66 {np.degrees(a) % 360:.0f}

[zone derby]
{RING[0]} ~9 {RING[1]} 58 12 58 0

[place]
''' + '\n'.join(lines))
print({k[7:]: len(v) for k, v in pieces.items()}, sum(len(v) for v in pieces.values()))
