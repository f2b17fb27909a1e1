"""What grows in black water and on peat: bald cypresses in autumn, dead wood, sedge, lilies. Its plants have a picture of their own.

    /usr/bin/python3 art/nature/marsh.py
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, TAU, grid, hull, lathe, save, unit
import glb
import plants
import shape
import trees

FIELDS = ('cypress', 'cypressgreen', 'hanging', 'sedge', 'cattail', 'lily', 'duckweed', 'twig', 'rustfern', 'willow', 'cotton', 'heather', 'pinetuft', 'bark', 'mossbark', 'silver')
FAR, FAR_ROWS = 4, 3
for name in ('FoliageMarsh', 'FoliageMarshFar'):
    shape.MATERIALS[name] = glb.material(name, (1, 1, 1, 1), 0, .85, double=True)
plants.FIELDS = FIELDS


# ---- the picture -------------------------------------------------------------------------------

def feather(s, x, y, angle, long, tone, curl):
    """A twig of bald cypress: two rows of soft needles that lie flat, rustier towards the tip."""
    n = max(6, int(long / .012))
    for k in range(n):
        t = k / n
        angle += curl / n
        x, y = x + math.cos(angle) * long / n, y + math.sin(angle) * long / n
        reach = .036 * math.sin(math.pi * min(1, .12 + t * .92)) ** .7 + .008
        light = .62 + .55 * t
        for side in (-1, 1):
            s.blade(x, y, angle + side * s.rng.uniform(.75, 1.15), reach * s.rng.uniform(.8, 1.15), .0062, s.vary(tone, .16) * light, tip=1.25, base=.75)


def cypress_spray(s, colours):
    """A branch from its foot to its tip; soft twigs stand on both sides and sink a little, with air between them."""
    s.blade(.5, 0, math.pi / 2, .90, .013, (.27, .20, .15), tip=1.1, base=.8)
    for i in s.rng.permutation(30):
        t = .05 + .88 * i / 30
        side = 1 if i % 2 else -1
        long = (.46 * (1 - t) ** .7 + .07) * s.rng.uniform(.6, 1.12) * min(1, .55 + 2 * t)
        tone = np.array(colours[s.rng.integers(len(colours))]) * s.rng.uniform(.68, 1.05)
        a, curl = math.pi / 2 - side * s.rng.uniform(.65, 1.15), -side * s.rng.uniform(0, .5)
        feather(s, .5, t * .90, a, long, tone, curl)
        for k in range(3):
            u = .25 + .22 * k
            feather(s, .5 + math.cos(a + curl * u / 2) * long * u, t * .90 + math.sin(a + curl * u / 2) * long * u, a + (.7 if k % 2 else -.7), long * .40, tone * s.rng.uniform(.85, 1.1), 0)


def cypress(s):
    cypress_spray(s, [(.55, .35, .17), (.49, .295, .145), (.61, .435, .205), (.46, .36, .17)])


def cypressgreen(s):
    cypress_spray(s, [(.40, .385, .155), (.47, .415, .17), (.335, .365, .15), (.56, .40, .165)])


def hanging(s):
    """Beard moss from where it holds on (below) to its thin ends."""
    for k in range(300):
        x = np.clip(.5 + s.rng.normal(0, .15), .06, .94)
        long = s.rng.uniform(.25, .95) * (1 - 1.2 * abs(x - .5))
        s.blade(x, -.02, math.pi / 2 + s.rng.normal(0, .07), long, s.rng.uniform(.008, .017), s.vary((.50, .52, .415), .14) * (.62 + .42 * k / 300), curl=s.rng.normal(0, .35), tip=1.2, base=.75)


def sedge(s):
    """A tussock: last year's straw hangs down, this year's blades arch over it."""
    for i in range(230):
        old = i < 110
        x = .5 + s.rng.normal(0, .10)
        a = math.pi / 2 - (x - .5) * 2.2 + s.rng.normal(0, .30)
        tone = (.60, .49, .28) if old else (.43, .44, .185)
        s.blade(np.clip(x, .25, .75), -.02, a, s.rng.uniform(.5, .98), s.rng.uniform(.010, .018), s.vary(tone, .17) * (.6 + .45 * i / 230), curl=(a - math.pi / 2) * s.rng.uniform(1.0, 2.0), tip=1.25, base=.42)


def cattail(s):
    for i in range(46):
        x = .5 + s.rng.normal(0, .13)
        a = math.pi / 2 - (x - .5) * .5 + s.rng.normal(0, .06)
        s.blade(np.clip(x, .12, .88), -.02, a, s.rng.uniform(.62, .97), .021, s.vary((.53, .47, .22) if i % 3 else (.63, .50, .29), .14) * (.6 + .4 * i / 46), curl=s.rng.normal(0, .25), tip=1.2, base=.5)
    for k in range(8):
        x, top = .18 + .64 * (k + .5) / 8 + s.rng.uniform(-.03, .03), s.rng.uniform(.70, .95)
        s.blade(.5 + (x - .5) * .7, 0, math.atan2(top, (x - .5) * .3), top, .010, (.50, .43, .25), tip=1, base=.7)
        for side, light in ((1, .82), (-1, 1.15)):
            s.shape([(x, top - .17), (x + side * .0165, top - .155), (x + side * .0165, top - .035), (x, top - .02)], s.vary((.27, .155, .085), .08) * light)
        s.blade(x, top - .02, math.pi / 2, .05, .006, (.55, .46, .3))


def disc(s, x, y, r, colour, notch, tilt=0.0):
    """A lily's leaf: round, cut in to its middle."""
    ring = [(x + math.cos(notch + a) * r * (1 + .04 * math.sin(5 * a)), y + math.sin(notch + a) * r * (1 + .04 * math.sin(5 * a))) for a in np.linspace(.16, TAU - .16, 26)]
    s.shape([(x, y), *ring], colour)
    for k in range(9):
        a = notch + .35 + k * .7
        s.blade(x, y, a, r * .86, r * .05, np.multiply(colour, 1.16), tip=1, base=1)


def lily(s):
    """A patch of lilies as seen from above."""
    taken = []
    for _ in range(900):
        r = s.rng.uniform(.035, .085)
        a, d = s.rng.uniform(0, TAU), .44 * math.sqrt(s.rng.random())
        x, y = .5 + math.cos(a) * d, .5 + math.sin(a) * d
        if d + r > .47 or any(math.hypot(x - u, y - v) < (r + q) * .82 for u, v, q in taken):
            continue
        taken.append((x, y, r))
        tone = ((.27, .36, .14), (.34, .40, .15), (.46, .37, .15), (.38, .23, .12))[int(s.rng.choice(4, p=(.45, .3, .15, .1)))]
        disc(s, x, y, r, s.vary(tone, .12), s.rng.uniform(0, TAU))
    for x, y, r in taken[3::19]:
        for k in range(14):
            s.leaf(x, y, k * TAU / 14, .030, .014, s.vary((.88, .85, .80), .04) * (.85 if k % 2 else 1.05))
        s.leaf(x - .007, y, 0, .014, .014, (.82, .62, .16))


def duckweed(s):
    """Thousands of tiny leaves that wind has driven together."""
    rng = s.rng
    waves = [(rng.uniform(3, 9), rng.uniform(0, TAU), rng.uniform(0, TAU)) for _ in range(7)]
    for _ in range(15000):
        a, d = rng.uniform(0, TAU), .49 * math.sqrt(rng.random())
        x, y = .5 + math.cos(a) * d, .5 + math.sin(a) * d
        thick = sum(math.sin(f * 2 * (math.cos(t) * x + math.sin(t) * y) * math.pi + p) for f, t, p in waves) / 7
        if thick * 1.3 + .60 - (d / .49) ** 3 * .9 < rng.uniform(0, .45):
            continue
        s.leaf(x, y, rng.uniform(0, TAU), .0125, .0105, s.vary((.37, .43, .15) if rng.random() < .8 else (.52, .46, .2), .16), fold=.05)


def twig(s):
    """Bare wood, grey, with rags of beard moss."""
    def grow(x, y, a, long, wide, depth):
        s.blade(x, y, a, long, wide, s.vary((.47, .445, .41), .1), curl=s.rng.uniform(-.35, .35), tip=1.1, base=.82)
        if depth:
            for k in range(4):
                t = .25 + .2 * k + s.rng.uniform(-.05, .05)
                grow(x + math.cos(a) * long * t, y + math.sin(a) * long * t, a + (1 if k % 2 else -1) * s.rng.uniform(.45, .95), long * (1 - t * .55) * .56, wide * .62, depth - 1)
    grow(.5, 0, math.pi / 2, .95, .032, 3)
    for _ in range(60):
        x, y = .5 + s.rng.normal(0, .16), s.rng.uniform(.2, .85)
        s.blade(x, y, -math.pi / 2 + s.rng.normal(0, .5), s.rng.uniform(.04, .10), .007, s.vary((.49, .51, .40), .12), curl=s.rng.normal(0, .5))


def rustfern(s):
    for k in range(12):
        a = math.pi / 2 + (k - 5.5) * .22 + s.rng.uniform(-.06, .06)
        long, curl, x, y = s.rng.uniform(.62, .9), (5.5 - k) * -.13, .5, .02
        tone = s.vary((.50, .29, .13) if k % 4 else (.47, .41, .17), .18)
        for i in range(26):
            a += curl / 26
            x, y = x + math.cos(a) * long / 26, y + math.sin(a) * long / 26
            size = .125 * math.sin(math.pi * min(1, (i + 3) / 26 * .95)) ** .8
            for side in (-1, 1):
                s.leaf(x, y, a + side * 1.05, size, size * .30, tone * (.55 + .6 * i / 26))


def willow(s):
    """Alder and willow scrub, half its leaves gone."""
    for k in range(34):
        a = math.pi / 2 + s.rng.normal(0, .55)
        s.blade(.5, .04, a, s.rng.uniform(.5, .85), .010, (.33, .25, .20), curl=s.rng.uniform(-.5, .5), tip=1, base=.8)
    for i in range(950):
        a, r = math.pi / 2 + np.clip(s.rng.normal(0, .6), -1.25, 1.25), .24 + .62 * s.rng.random() ** .7
        x, y = .5 + math.cos(a) * r * .58, .05 + math.sin(a) * r
        s.leaf(x, y, a + s.rng.normal(0, .8), .062, .019, s.vary(((.47, .435, .17), (.60, .48, .185), (.39, .40, .18))[i % 3], .13) * (.52 + .5 * r) * (.85 + .25 * i / 950))


def cotton(s):
    """Cotton grass: thin straw with white tufts."""
    for i in range(120):
        x = .5 + s.rng.normal(0, .15)
        a = math.pi / 2 - (x - .5) * .8 + s.rng.normal(0, .16)
        s.blade(np.clip(x, .1, .9), -.02, a, s.rng.uniform(.3, .72), .009, s.vary((.52, .45, .24) if i % 3 else (.42, .42, .19), .16), curl=(a - math.pi / 2) * .8, tip=1.2, base=.5)
    for k in range(15):
        x, y = .5 + s.rng.normal(0, .19), s.rng.uniform(.55, .88)
        s.blade(.5 + (x - .5) * .4, .02, math.atan2(y, (x - .5) * .6), y, .006, (.46, .43, .24), tip=1, base=.7)
        for p in range(26):
            s.blade(x, y, math.pi / 2 + s.rng.normal(0, 1.0), s.rng.uniform(.025, .055), .011, s.vary((.86, .85, .80), .05), tip=1.1, base=.85)


def heather(s):
    for i in range(170):
        x = s.rng.uniform(.08, .92)
        a = math.pi / 2 - (x - .5) * .7 + s.rng.normal(0, .3)
        long = s.rng.uniform(.4, .9) * (1 - 1.1 * abs(x - .5))
        s.blade(.5 + (x - .5) * .8, -.02, a, long, .010, (.30, .22, .17), tip=1, base=.7)
        for k in range(15):
            t = .35 + .65 * k / 15
            px, py = .5 + (x - .5) * .8 + math.cos(a) * long * t, math.sin(a) * long * t
            tone = (.47, .30, .33) if t > .66 and i % 3 else (.33, .30, .18)
            s.leaf(px, py, a + s.rng.choice((-1, 1)) * s.rng.uniform(.5, 1.1), .026, .014, s.vary(tone, .16))


def pinetuft(s):
    """Dark needles in tufts round the middle."""
    for i in range(26):
        a, d = i * 2.39996, .30 * math.sqrt((i + .3) / 26)
        x, y = .5 + math.cos(a) * d, .5 + math.sin(a) * d
        tone = s.vary((.255, .315, .165), .16) * (.7 + .4 * i / 26)
        s.blade(.5, .5, a, d, .012, (.30, .22, .16), tip=1, base=.8)
        for _ in range(60):
            b = a + s.rng.normal(0, 1.15)
            s.blade(x, y, b, s.rng.uniform(.09, .17), .0095, tone * s.rng.uniform(.75, 1.15), curl=s.rng.uniform(-.3, .3), tip=1.3, base=.62)


def bark(rng):
    """Stringy strips that run up the trunk, of fibres that fray; between them dark furrows."""
    from foliage import noise, surface
    strip = np.abs(noise(rng, 3, 34) * .6 + noise(rng, 7, 74) * .4 - .5) * 3.0
    fibre = noise(rng, 16, 250) * .55 + noise(rng, 44, 170) * .45
    image = surface(np.clip(strip, 0, 1) * .55 + noise(rng, 40, 150) * .15 + (fibre - .5) * .9 + .16, (.165, .130, .112), (.535, .445, .38), 2.2)
    furrow = np.clip(1 - np.abs(noise(rng, 5, 40) * .7 + noise(rng, 20, 90) * .3 - .5) * 22, 0, 1) * np.clip(noise(rng, 9, 24) * 3 - .9, 0, 1)
    image[:, :, :3] *= (1 - .62 * furrow)[:, :, None]
    algae = np.clip((noise(rng, 9, 14) * .45 + noise(rng, 40, 90) * .55 - .52) * 3.5, 0, .34)[:, :, None]
    image[:, :, :3] = image[:, :, :3] * (1 - algae) + np.array((.36, .39, .22)) * (.7 + .6 * fibre[:, :, None]) * algae
    return image


def mossbark(rng):
    """Wood that always is wet."""
    from foliage import noise, surface
    image = surface(np.clip(noise(rng, 4, 36) * .55 + noise(rng, 12, 80) * .45, 0, 1), (.085, .068, .055), (.33, .27, .215), 2.5)
    moss = np.clip((noise(rng, 6, 9) * .6 + noise(rng, 34, 44) * .4 - .50) * 6, 0, .92)[:, :, None]
    pile = noise(rng, 110, 130)[:, :, None]
    image[:, :, :3] = image[:, :, :3] * (1 - moss) + np.array((.335, .385, .13)) * (.55 + .75 * pile) * moss
    return image


def silver(rng):
    from foliage import noise, surface
    crack = np.clip(1 - np.abs(noise(rng, 2, 26) - .5) * 26, 0, 1)
    image = surface(np.clip(noise(rng, 4, 44) * .5 + noise(rng, 9, 110) * .5, 0, 1), (.34, .32, .295), (.735, .71, .665), 1.8)
    image[:, :, :3] *= 1 - .6 * crack[:, :, None]
    return image


def paint():
    from foliage import FIELD, OUT, Sheet, spread, write
    whole = np.zeros((FIELD * 4, FIELD * 4, 4))
    for i, name in enumerate(FIELDS):
        if i < 13:
            sheet = Sheet(100 + i)
            globals()[name](sheet)
            part = spread(sheet.image())
        else:
            part = globals()[name](np.random.default_rng(100 + i))
        whole[i // 4 * FIELD:i // 4 * FIELD + FIELD, i % 4 * FIELD:i % 4 * FIELD + FIELD] = part
    write(os.path.join(OUT, 'marsh.webp'), whole)


# ---- the plants --------------------------------------------------------------------------------

def flare(q, begin, tall, high, ribs, deep, rng):
    """Folds the foot of the trunk that was added last into buttresses."""
    p = q.shape.p[begin:]
    a = np.arctan2(p[:, 2], p[:, 0])
    low = np.clip(1 - p[:, 1] / high, 0, 1) ** 1.1
    wave = np.cos(ribs * a + rng.uniform(0, 6)) * .75 + np.cos((ribs - 2) * a + rng.uniform(0, 6)) * .35
    p[:, [0, 2]] *= (1 + deep * wave * low)[:, None]


def swamp_tree(seed, tall, fine, spread, leaf, limbs=15, low=.42, beard=14, thick=1.0, bare=.0):
    """A trunk that swells towards the water, and a flat crown of level limbs from which moss hangs."""
    q = trees.Tree(seed, leaf)
    r = q.rng
    limbs = round(limbs * 1.5)
    q.crown((0, tall * .74, 0), (spread * 1.15, tall * .34, spread * 1.15))
    sway = r.uniform(-.03, .03, 2) * tall
    trunk = lambda t: np.array((sway[0] * math.sin(t * 2.6), tall * t, sway[1] * math.sin(t * 2.2 + .4)))
    stops = (0, .012, .04, .09, .16, .30, .55, .80, .97)
    radii = np.array((.082, .074, .056, .040, .0285, .0205, .0155, .0090, .002)) * tall * thick
    if not fine:
        stops, radii = stops[::2], radii[::2]
    begin = len(q.shape.p)
    q.wood([trunk(t) - (0, 1.3 * (t == 0), 0) for t in stops], radii, 14 if fine else 5, 'bark', 3.2, .85)
    if fine:
        flare(q, begin, tall, tall * .17, 7, .24, r)
    for i in range(limbs):
        t = low + (.96 - low) * max(0, (i + r.uniform(-.25, .25)) / (limbs - 1)) ** .85
        t = float(np.clip(t, low, .965))
        a = i * 2.39996 + r.uniform(-.35, .35)
        long = spread * (.50 + .62 * math.sin(math.pi * min(1, (t - low) / (1 - low) * .62 + .28))) * r.uniform(.72, 1.08) * (1 - .45 * max(0, t - .86) / .14)
        rise = .10 + .30 * (t - low)
        way = np.array((math.cos(a), rise, math.sin(a)))
        foot = trunk(t)
        elbow = foot + way * long * .5 + (0, -.02 * tall, 0)
        end = foot + way * long + (0, .012 * tall, 0)
        if fine:
            q.wood([foot, elbow, end], np.array((.0075, .0045, .0012)) * tall * (1.25 - .6 * t), 3, 'bark', 3, .6)
            for k in range(max(1, round(beard / limbs * r.uniform(.4, 1.8)))):
                at = foot + (end - foot) * r.uniform(.3, .95)
                drop = tall * r.uniform(.05, .10)
                b = r.uniform(0, math.pi)
                q.card('hanging', at + (0, .02, 0), (0, -1, 0), (math.cos(b), 0, math.sin(b)), drop, drop * .40, rows=2, columns=2, tone=r.uniform(.6, .85), wind=1.5)
        if r.random() >= bare:
            # Twigs lie on the limbs in flat layers, which close to a crown.
            for part, wide in ((.50, .30), (.90, .36)):
                wide *= long * r.uniform(.85, 1.3)
                q.lobe(foot + (end - foot) * part + (0, wide * .1, 0), (wide, wide * .50, wide), 8 if fine else 2, spread * (.31 if fine else .5))
    q.lobe(trunk(.93), (spread * .26, spread * .34, spread * .26), 14 if fine else 3, spread * (.29 if fine else .5))
    return q.finish(.42)


def snag(seed, tall, fine, top=.010, limbs=7, lean=.0, beard=5):
    """A drowned tree: silver, broken, with a few arms left."""
    q = plants.Plant(seed)
    r = q.rng
    q.crown((0, tall * .55, 0), (tall * .35, tall * .5, tall * .35))
    bow = r.uniform(-.04, .04, 2) * tall
    path = lambda t: np.array((bow[0] * math.sin(t * 3) + lean * tall * t, tall * t, bow[1] * math.sin(t * 2.4)))
    stops = (0, .02, .06, .13, .30, .6, .86, 1)
    radii = np.interp(stops, (0, .02, .06, .13, .3, 1), np.array((.070, .062, .046, .034, .026, top / 1))) * tall
    radii[-1] = top * tall
    begin = len(q.shape.p)
    q.wood([path(t) - (0, 1.2 * (t == 0), 0) for t in (stops if fine else stops[::2] + (1,))], radii if fine else np.append(radii[::2], top * tall), 11 if fine else 5, 'silver', 3.5, .95)
    if fine:
        flare(q, begin, tall, tall * .16, 6, .22, r)
        for k in range(7):                                   # splinters where it broke
            a = k * TAU / 7
            foot = path(1) + np.array((math.cos(a), 0, math.sin(a))) * top * tall * .6 - (0, .05, 0)
            q.wood([foot, foot + (r.normal(0, .05), r.uniform(.15, .6) * (.4 + 30 * top), r.normal(0, .05))], [top * tall * .42, .004], 3, 'mossbark', 1.5, .95)
    for i in range(limbs):
        t = .34 + .58 * (i + r.uniform(-.2, .2)) / limbs
        a = i * 2.4 + r.uniform(-.5, .5)
        out = unit(np.array((math.cos(a), r.uniform(.05, .7), math.sin(a))))
        long = tall * .34 * (1.15 - t) * r.uniform(.5, 1.15)
        foot = path(t)
        end = foot + out * long + (0, .12 * long, 0)
        if fine:
            q.wood([foot, foot + out * long * .5, end], np.array((.0105, .0068, .0022)) * tall * (1.15 - .5 * t), 5, 'silver', 2.5, .9)
        for m in range(2 if fine else 1):
            way = unit(end - foot + r.normal(0, .4, 3) * long)
            q.card('twig', foot + (end - foot) * (.45 + .35 * m if fine else .1), way, r.normal(0, 1, 3), long * (.7 if fine else 1.1), long * (.6 if fine else .9), wind=.3)
        if fine and i < beard:
            at, drop, b = foot + (end - foot) * r.uniform(.35, .9), tall * r.uniform(.09, .17), r.uniform(0, 3)
            q.card('hanging', at, (0, -1, 0), (math.cos(b), 0, math.sin(b)), drop, drop * .45, tone=r.uniform(.8, 1.05), wind=1.5)
    return q


def bog_pine(seed, tall, fine):
    """A hundred years old and no higher than a hut."""
    q = plants.Plant(seed)
    r = q.rng
    q.crown((.2 * tall, tall * .7, 0), (tall * .42, tall * .34, tall * .42))
    bow = lambda t: np.array((.24 * tall * math.sin(t * 2.6), tall * t * .92, .10 * tall * math.sin(t * 4)))
    q.wood([bow(t) - (0, .4 * (t == 0), 0) for t in (0, .2, .4, .6, .8, .96)], np.array((.038, .030, .024, .018, .011, .003)) * tall, 7 if fine else 4, 'bark', 2, .9)
    for i in range(11 if fine else 6):
        t = .30 + .68 * (i + .5) / (11 if fine else 6)
        a = i * 2.39996 + r.uniform(-.4, .4)
        out = unit(np.array((math.cos(a), .16, math.sin(a))))
        long = tall * .33 * (1.15 - .55 * t) * r.uniform(.6, 1.1)
        foot = bow(t)
        end = foot + out * long
        if fine:
            q.wood([foot, foot + out * long * .5 - (0, .04 * long, 0), end], np.array((.012, .009, .003)) * tall, 4, 'bark', 2, .7)
        for k in range(4 if fine else 2):
            c = foot + (end - foot) * (.5 + .17 * k)
            lobe = tall * r.uniform(.085, .13) * (1 if fine else 1.5)
            for _ in range(3 if fine else 1):
                face = unit(np.array((r.normal(0, .6), 1, r.normal(0, .6))))
                way = unit(out + r.normal(0, .5, 3))
                q.card('pinetuft', c, way, np.cross(way, face), lobe * 2.5, lobe * 2.5, centred=True, fold=.2, tone=r.uniform(.8, 1.1), lobe=(c, np.full(3, lobe * 1.4)))
    return q


def knees(seed, fine):
    """Roots that come up for air."""
    q = plants.Plant(seed)
    r = q.rng
    q.crown((0, .2, 0), (1.6, .9, 1.6))
    for k in range(9 if fine else 5):
        a, d, h = k * 2.4, .25 + 1.15 * math.sqrt((k + .3) / 9), r.uniform(.28, .95)
        x, z, lean = math.cos(a) * d, math.sin(a) * d, r.normal(0, .07, 2)
        q.wood([(x, -.5, z), (x, .0, z), (x + lean[0] * .6, h * .55, z + lean[1] * .6), (x + lean[0], h * .93, z + lean[1]), (x + lean[0], h, z + lean[1])], np.array((.21, .15, .088, .062, .012)) * (.7 + .5 * h), 7 if fine else 4, 'mossbark' if k % 3 else 'bark', 1.3, .85)
    return q


def fallen(seed, long, fine):
    """A tree that went over with its roots: the plate stands up, the trunk lies along x."""
    q = plants.Plant(seed)
    r = q.rng
    q.crown((long * .4, .3, 0), (long * .6, 2.2, 2.2))
    n = 12 if fine else 5
    q.wood([(-.1, .75, 0), (.8, .62, 0), (long * .4, .42, .15), (long * .8, .28, -.1), (long, .22, .1)], [.62, .43, .36, .27, .16], n, 'mossbark', 2.6, .9)
    for k in range(17 if fine else 7):
        a = k * 2.39996
        reach = r.uniform(.9, 1.9)
        end = np.array((r.uniform(-.5, .25), .75 + math.sin(a) * reach, math.cos(a) * reach))
        end[1] = max(end[1], -.3)
        q.wood([(.05, .75, 0), (r.uniform(-.35, -.05), .75 + math.sin(a) * reach * .5, math.cos(a) * reach * .5), end], [.21, .12, .02], 5 if fine else 3, 'mossbark', 1.8, .7)
    disc_ = lathe([(0, .18), (.75, .14), (1.15, .0), (.85, -.12), (0, -.16)], 11 if fine else 7, 'x', material='Foliage', crease=80)
    disc_ = disc_.solid().move(0, .75, 0)
    disc_.uv = plants.field('mossbark', .5 + disc_.p[:, 2] * .3, .5 + disc_.p[:, 1] * .3)
    disc_.c[:, 0], disc_.c[:, 2] = .55, 0
    q.shape = q.shape + disc_
    for k in range(6 if fine else 2):
        x = long * r.uniform(.35, .95)
        way = unit(np.array((r.uniform(.2, .8), r.uniform(.3, 1), r.choice((-1, 1)) * r.uniform(.3, 1))))
        h = r.uniform(.8, 1.9)
        q.wood([(x, .35, 0), np.array((x, .35, 0)) + way * h], [.075, .015], 4, 'silver', 2, .9)
    q.shape.c[:, 2] = 0
    return q


def floating(name, size, tone=.62):
    """A patch that lies on the water. Seen from the bank, wet leaves are darker than those of a crown."""
    p = np.array([[(x * size / 2, 0, z * size / 2) for x in (-1, 1)] for z in (-1, 1)])
    u, v = np.meshgrid((0, 1), (0, 1))
    colour = np.tile((tone, .1, 0, 1), (4, 1)).astype(float)
    s = grid(p, material='Foliage', uv=plants.field(name, u, v).reshape(-1, 2), colour=colour, normal=np.tile((0.0, 1.0, 0.0), (4, 1)))
    a, b, c = s.p[s.f[0]]
    if np.cross(b - a, c - a)[1] < 0:
        s.f = s.f[:, ::-1]
    return s


def far(index, q):
    p = q.shape.p
    p = p[p[:, 1] > -.05]
    wide, tall = np.abs(p[:, [0, 2]]).max(), p[:, 1].max()
    size = max(2 * wide, tall)
    u, v = np.array([(-wide, 0), (wide, 0), (-wide, tall), (wide, tall)]).T
    uv = np.stack([(index % FAR + .5 + u / size * .98) / FAR, (index // FAR + .99 - v / size * .98) / FAR_ROWS], -1)
    colour, up = np.tile((1, .2, 0, 1), (4, 1)).astype(float), np.tile((0.0, 1.0, 0.0), (4, 1))
    return Shape(np.stack([u, v, 0 * u], -1), [(0, 2, 3), (0, 3, 1)], 'FoliageMarshFar', uv, colour, normal=up)


# name: (build(fine), trunk's radius and height or None)
PLANTS = {
    'Cypress': (lambda f: swamp_tree(1, 15, f, 3.9, 'cypress', 15, .40), (.52, 13)),
    'CypressGreen': (lambda f: swamp_tree(2, 17, f, 4.2, 'cypressgreen', 16, .45), (.56, 14)),
    'CypressOld': (lambda f: swamp_tree(3, 22, f, 6.6, 'cypress', 19, .46, 26, 1.45), (1.05, 18)),
    'CypressYoung': (lambda f: swamp_tree(4, 7.5, f, 1.9, 'cypress', 12, .26, 3), (.22, 6)),
    'CypressBare': (lambda f: swamp_tree(5, 14, f, 3.7, 'cypress', 13, .38, 24, bare=.72), (.48, 12)),
    'SnagTall': (lambda f: snag(6, 13, f), (.40, 12)),
    'SnagBroken': (lambda f: snag(7, 5.2, f, .030, 3, beard=1), (.25, 5)),
    'SnagLean': (lambda f: snag(8, 9, f, .012, 6, .20), (.30, 8)),
    'PineBog': (lambda f: bog_pine(10, 5.2, f), (.15, 4.5)),
    'BirchGold': (lambda f: plants.leafy(11, 9.5, f, 'willow', 'silver', 15, .24, 1.6, 1.0, .5, 1.1, .02, 1.2), (.15, 8)),
    'Alder': (lambda f: plants.shrub(9, 'willow', 2.6, 8, f), None),
}
# Small things by the thousand: a few standing cards.
GROUND = {
    'Sedge': ('sedge', 1.5, 1.0, 4), 'Cattails': ('cattail', 1.5, 2.1, 4), 'FernRust': ('rustfern', 1.2, .8, 3), 'CottonGrass': ('cotton', .9, .65, 3), 'Heather': ('heather', .95, .5, 3),
}


def dress(s):
    """From the shared painter's name to this picture."""
    s.m[(s.m == 'Foliage') | (s.m == 'FoliageSprigs')] = 'FoliageMarsh'
    s.c[:, :3] = s.c[:, :3].clip(0, 1)
    return s


def grow():
    for i, (name, (build, trunk)) in enumerate(PLANTS.items()):
        near = build(True)
        last = far(i, near)
        mid = last if trunk else dress(build(False).shape)
        children, text = [], None
        if trunk:
            r, h = trunk
            children = [hull('Trunk', lathe([(r, -.2), (r * .5, h * .8)], 6, 'y'))]
            text = f'[.]\nPhysicalTree.isRock = false\n\n[Tree]\nDestructibleTree.scaleMult = {h / 10 * {"CypressOld": 1.6, "Snag": .6}.get(name[:4] if name[:4] == "Snag" else name, 1):g}'
        save(f'Nature/{name}', shape.levels('Tree' if trunk else 'Plant', [dress(near.shape), mid, last], children), text)
        size = np.ptp(near.shape.p, axis=0)
        print(f'Nature/{name}: {near.shape.triangles} {mid.triangles} {last.triangles}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m')
    for k, (name, (picture, wide, tall, count)) in enumerate(GROUND.items()):
        near, mid, last = (dress(plants.bush(60 + k, picture, wide, tall, n, True).shape) for n in (count, 2, 1))
        save(f'Nature/{name}', shape.levels('Plant', [near, mid, last]))
        print(f'Nature/{name}: {near.triangles} {mid.triangles} {last.triangles}  {wide:.1f} x {tall:.1f} m')
    for name, picture, size in (('Lilies', 'lily', 3.4), ('Duckweed', 'duckweed', 7.0)):
        s = dress(floating(picture, size))
        save(f'Nature/{name}', shape.levels('Plant', [s, s, s]))
        print(f'Nature/{name}: {s.triangles} {s.triangles} {s.triangles}  {size:.1f} x {size:.1f} m')
    for name, build, body in (('Knees', knees, None), ('FallenTree', lambda seed, f: fallen(seed, 9.5, f), [lathe([(.50, -.1), (.42, 4), (.20, 9.4)], 6, 'x').move(0, .45, 0), lathe([(1.5, -.35), (1.5, .25)], 8, 'x').move(0, .75, 0)])):
        forms = [dress(build(40, fine).shape) for fine in (True, False)]
        save(f'Nature/{name}', shape.levels('Wood', [forms[0], forms[1], forms[1]], [hull(f'{name}{i}', s) for i, s in enumerate(body or ())]))
        size = np.ptp(forms[0].p, axis=0)
        print(f'Nature/{name}: {forms[0].triangles} {forms[1].triangles} {forms[1].triangles}  {size[0]:.1f} x {size[1]:.1f} x {size[2]:.1f} m')


if __name__ == '__main__':
    import far as pictures
    paint()
    grow()
    pictures.take({name: build for name, (build, _) in PLANTS.items()}, FAR, FAR_ROWS, 'marshfar.webp', 384, {'PineBog': 1.5, 'SnagTall': .5, 'SnagBroken': .5, 'SnagLean': .5})
