"""All pictures that wraps can be made of, and their list. Writes content/Wraps.

    /usr/bin/python3 art/wraps/pictures.py [SHEET.png [NAME ...]]
"""
import math
import os
import sys
import cairo
import numpy as np
from PIL import Image
from scipy.ndimage import distance_transform_edt, gaussian_filter, zoom
from pen import INK, OUT, Pen, save

WHITE = '#ffffff'
GROUPS = {}


def picture(group, wide=1.0, high=1.0, pixels=512):
    """Adds a drawing to a category. It draws with the pen, or answers pixels of its own."""
    def add(draw):
        def made():
            pen = Pen(wide, high, pixels)
            own = draw(pen)
            return pen if own is None else own
        GROUPS.setdefault(group, {})[draw.__name__] = made
        return draw
    return add


def polar(r, degrees, x=.5, y=.5):
    return x + r * math.cos(math.radians(degrees)), y + r * math.sin(math.radians(degrees))


def ring(n, *radii, x=.5, y=.5, start=-90.0):
    """Points around a middle, on each radius in turn."""
    return [polar(radii[i % len(radii)], start + 360 * i / (n * len(radii)), x, y) for i in range(n * len(radii))]


def mirrored(half, middle=.5):
    """The right half from top to bottom, and its mirror image."""
    return [(middle + x, y) for x, y in half] + [(middle - x, y) for x, y in reversed(half)]


# --- Stripes ---------------------------------------------------------------------------------------------------------

@picture('WrapStripes', 1, .25, 768)
def Rally(p):
    for y, h in ((.045, .07), (.135, .07), (.022, .01), (.218, .01)):
        p.box(0, y, 1, h).fill()


@picture('WrapStripes', 1, .34, 768)
def Sunset(p):
    # As trucks wore them in the seventies: along the side, then up behind the door.
    for i, tone in enumerate(('#ffd166', '#f7941d', '#e4572e', '#9e2a2b')):
        y = .30 - i * .042
        p.path([(0, y), (.60 - i * .017, y), (.76 - i * .017, y - .17), (1, y - .17), (1, y - .17 + .034), (.775 - i * .017, y - .17 + .034), (.615 - i * .017, y + .034), (0, y + .034)]).fill(tone)


@picture('WrapStripes', 1, .30, 768)
def Swoosh(p):
    p.blade([(0, .20), (.3, .255), (.6, .20), (.85, .09), (1, .01)], [.0, .07, .065, .035, 0]).fill()
    p.blade([(.12, .14), (.38, .185), (.62, .13), (.84, .04)], [0, .025, .022, 0]).fill()


@picture('WrapStripes', 1, .42, 768)
def Claws(p):
    for i in range(4):
        x, y = .04 + i * .05, .05 + i * .092
        p.blade([(x, y + .05), (x + .25, y + .012), (x + .55, y), (x + .80 - i * .03, y + .03)], [0, .05, .04, 0]).fill()
        p.blade([(x + .2, y + .045), (x + .42, y + .032), (x + .6, y + .035)], [0, .014, 0]).fill()


@picture('WrapStripes', 1, .22, 768)
def Chevrons(p):
    x = 0
    for i in range(9):
        w = .10 * .86 ** i
        p.path([(x, .0), (x + w, 0), (x + w + .09, .11), (x + w, .22), (x, .22), (x + .09, .11)]).fill()
        x += w + .028


@picture('WrapStripes', 1, .2, 768)
def Chequers(p):
    for i in range(20):
        for j in range(4):
            if (i + j) % 2 == 0:
                s = min(1, (20 - i) / 9)
                p.box(i * .05 + .025 * (1 - s), j * .05 + .025 * (1 - s), .05 * s, .05 * s).fill()


@picture('WrapStripes', 1, .14, 768)
def Hazard(p):
    p.box(0, 0, 1, .14, .012).fill('#f6c515')
    p.c.save()
    p.box(0, .012, 1, .116).c.clip()
    for i in range(12):
        x = i * .1 - .1
        p.path([(x, .14), (x + .05, .14), (x + .19, 0), (x + .14, 0)]).fill(INK)
    p.c.restore()


def ridge(seed, high, peaks):
    """A skyline: peak after peak, each with its own steps."""
    chance = np.random.default_rng(seed)
    x = np.linspace(0, 1, 2 * peaks + 1)
    x[1:-1] += chance.uniform(-.22, .22, len(x) - 2) / peaks
    line = np.where(np.arange(len(x)) % 2, chance.uniform(.62, 1, len(x)), chance.uniform(.05, .42, len(x)))
    for step in range(3):
        at = np.arange(1, len(line))
        line = np.insert(line, at, (line[:-1] + line[1:]) / 2 + chance.uniform(-.09, .09, len(line) - 1) * .5 ** step)
        x = np.insert(x, at, (x[:-1] + x[1:]) / 2)
    return list(zip(x, line * high))


@picture('WrapStripes', 1, .32, 768)
def Mountains(p):
    far = [(x, .25 - y) for x, y in ridge(4, .24, 4)]
    near = [(x, .31 - y) for x, y in ridge(11, .17, 6)]
    p.path([(0, .32), *far, (1, .32)]).fill('#ffffff88')
    p.path([(0, .32), *[(x, y - .014) for x, y in near], (1, .32)]).cut()
    p.path([(0, .32), *near, (1, .32)]).fill()


@picture('WrapStripes', 1, .30, 768)
def Pines(p):
    chance = np.random.default_rng(5)
    p.box(0, .285, 1, .015).fill()
    x = -.01
    while x < 1.0:
        h = chance.uniform(.10, .28)
        w = h * chance.uniform(.17, .22)
        tiers = 6
        side = [(0, .0)]
        for i in range(tiers):
            y = h * (i + 1) / tiers * .93
            side += [(w * (i + 1.3) / tiers, y), (w * (i + .6) / tiers, y - h * .012)]
        side += [(w * .12, h * .93), (w * .12, h)]
        p.path([(x + sx, .29 - h + sy) for sx, sy in side] + [(x - sx, .29 - h + sy) for sx, sy in reversed(side)]).fill()
        x += w * chance.uniform(.9, 2.0)


@picture('WrapStripes', 1, .5, 768)
def Contours(p):
    """The lines of a map."""
    chance = np.random.default_rng(8)
    land = gaussian_filter(chance.standard_normal((384, 768)), 46) * 46 * 2.1
    lines = np.abs((land * 6) % 1 - .5)
    slope = np.hypot(*np.gradient(land * 6))
    cover = np.clip(1.6 - np.abs(.5 - lines) / np.maximum(slope, 1e-4) * 1.0, 0, 1)
    y, x = np.mgrid[0:384, 0:768]
    edge = np.clip(np.minimum.reduce([x / 90, (767 - x) / 200, y / 40, (383 - y) / 40]), 0, 1)
    return np.dstack([np.full((384, 768, 3), 255.0), 255 * cover * edge])


@picture('WrapStripes', 1, .36, 768)
def Dots(p):
    for i in range(44):
        for j in range(15):
            x, y = (i + (j % 2) * .5) * .0228 + .012, j * .0245 + .01
            r = .0135 * max(0, 1 - x) ** .8
            if r > .0012:
                p.disc(x, y, r).fill()


@picture('WrapStripes', 1, .26, 768)
def Speed(p):
    for y, a, b, h in ((.02, .30, .95, .014), (.05, 0, .78, .03), (.10, .16, 1, .045), (.165, .04, .66, .022), (.20, .34, .90, .03), (.245, .12, .52, .01)):
        p.path([(a, y + h), (a + .03, y), (b, y), (b - .03, y + h)]).fill()


@picture('WrapStripes', 1, .22, 768)
def TwoTone(p):
    # The lower half of a truck in another colour, with a line above it.
    p.box(0, .085, 1, .007).fill()
    p.box(0, .102, 1, .118).fill()


# --- Flames ----------------------------------------------------------------------------------------------------------

FIRE = ((0, 0), (1, 0), [(0, '#c8201a'), (.35, '#ef5a1c'), (.65, '#fba61c'), (1, '#ffe66b')])


def tongues(p):
    """Flames that start at the right, where a truck's nose is, and lick back; round hollows part them."""
    tips = [(.34, .03), (.02, .115), (.40, .20), (.10, .285), (.46, .375)]
    hollows = [(1.02, -.02), (.74, .085), (.82, .155), (.72, .245), (.80, .325), (1.02, .42)]
    points = [(1.02, -.02), (1.02, -.02)]
    for i, tip in enumerate(tips):
        above, below = np.array(hollows[i]), np.array(hollows[i + 1])
        t, s = np.array(tip), 1 if i % 2 else -1
        for part, off in ((.30, .004), (.55, .016 * s), (.80, .026 * s)):
            points.append(tuple(above + (t - above) * part + (0, off)))
        points += [tip, tip]
        for part, off in ((.22, .026 * s), (.45, .018 * s + .004), (.70, .008)):
            points.append(tuple(t + (below - t) * part + (0, off)))
        if i < len(tips) - 1:
            points += [(below[0] - .014, below[1] - .017), (below[0] + .006, below[1]), (below[0] - .014, below[1] + .017)]
    p.curve([*points, (1.02, .42), (1.02, .42)])


@picture('WrapFlames', 1, .40, 768)
def HotRod(p):
    tongues(p)
    p.fill(FIRE)


@picture('WrapFlames', 1, .40, 768)
def HotRodPlain(p):
    tongues(p)
    p.fill()


@picture('WrapFlames', 1, .40, 768)
def HotRodLines(p):
    tongues(p)
    cover = p.fill().picture()[..., 3]
    depth = distance_transform_edt(np.pad(cover > 127, ((0, 0), (0, 9)), mode='edge'))[:, :-9]
    line = np.clip(7.5 - depth, 0, 1) * np.clip(cover / 255, 0, 1)
    return np.dstack([np.full((*cover.shape, 3), 255.0), 255 * line])


def blaze(p, seed, tones, tall=1.0):
    """A wall of fire."""
    chance = np.random.default_rng(seed)
    for layer, tone in enumerate(tones):
        n = 11
        for i in range(n):
            x = (i + chance.uniform(.25, .75)) / n
            h = tall * (.92 - layer * .21) * chance.uniform(.62, 1) * (1 - .35 * abs(x - .5) * 2)
            lean = chance.uniform(-.05, .05)
            w = .15 * (1 - layer * .13)
            p.blade([(x, 1.03), (x + lean, 1 - h * .35), (x - lean * 1.4, 1 - h * .7), (x + lean * .8, 1 - h)], [w, w * .95, w * .5, 0])
        p.box(0, .86 + layer * .045, 1, .2)
        p.fill(tone)


@picture('WrapFlames', 1, 1)
def Blaze(p):
    blaze(p, 3, ('#b71c1c', '#ea5a1a', '#fba21b', '#ffe566'))


@picture('WrapFlames', 1, 1)
def BlueBlaze(p):
    blaze(p, 7, ('#12307a', '#1f6fd0', '#4fb6f2', '#e4f7ff'))


FLAME = [(.50, .02), (.50, .02), (.56, .16), (.70, .30), (.78, .44), (.80, .36), (.80, .36), (.90, .56), (.84, .82), (.62, .97), (.38, .97), (.17, .83), (.11, .60), (.18, .40), (.24, .30), (.24, .30), (.29, .42), (.37, .40), (.42, .26)]


@picture('WrapFlames', 1, 1, 384)
def Flame(p):
    p.curve(FLAME).fill(((0, 0), (0, 1), [(0, '#c8201a'), (.5, '#ef5a1c'), (1, '#fba61c')]))
    p.curve([(.51 + (x - .5) * .62, .99 - (1 - y) * .62) for x, y in FLAME]).fill(((0, .35), (0, 1), [(0, '#fba61c'), (1, '#ffe66b')]))


@picture('WrapFlames', 1, .34, 768)
def Tribal(p):
    for line, widths in (
            ([(.99, .17), (.75, .10), (.5, .15), (.27, .06), (.02, .09)], [0, .075, .05, .055, 0]),
            ([(.97, .20), (.72, .25), (.46, .20), (.24, .28), (.06, .25)], [0, .06, .055, .045, 0]),
            ([(.80, .12), (.66, .04), (.46, .05), (.30, .01)], [.02, .04, .03, 0]),
            ([(.78, .23), (.62, .32), (.42, .29), (.30, .335)], [.02, .035, .03, 0]),
            ([(.60, .17), (.42, .19), (.28, .155), (.15, .18)], [0, .03, .03, 0]),
            ([(.90, .17), (.86, .08), (.92, .02)], [.03, .03, 0]), ([(.90, .17), (.87, .27), (.94, .32)], [.03, .03, 0])):
        p.blade(line, widths).fill()


@picture('WrapFlames', .7, 1, 384)
def Smoke(p):
    chance = np.random.default_rng(2)
    high, wide = 384, 269
    soft = sum(gaussian_filter(chance.standard_normal((high, wide)), s) * s for s in (4, 9, 20, 40))
    y, x = np.mgrid[0:high, 0:wide]
    y, x = y / high, x / wide
    plume = 1 - np.abs(x - .5 - .12 * np.sin(y * 7)) / (.12 + .36 * (1 - y)) + soft * .55
    cover = np.clip(plume * 1.1, 0, 1) * np.clip(y * 3, 0, 1) * np.clip((1 - y) * 8, 0, 1) * .85 * np.clip(np.minimum(x, 1 - x) * 9, 0, 1)
    return np.dstack([np.full((high, wide, 3), 255.0), 255 * cover])


# --- Camouflage ------------------------------------------------------------------------------------------------------

def noise(seed, size, stretch=(1, 1), side=512):
    chance = np.random.default_rng(seed)
    n = gaussian_filter(chance.standard_normal((side, side)), (size * stretch[1], size * stretch[0]))
    return (n - n.mean()) / n.std()


def ragged(seed, cell=1):
    """Camouflage ends in patches, not in a straight edge."""
    y, x = np.mgrid[0:512, 0:512] / 511
    edge = np.minimum.reduce([x, 1 - x, y, 1 - y])
    keep = edge * 9 - .55 + noise(seed, 11) * .4
    return np.clip(keep * (14 if cell == 1 else 99), 0, 1) * np.clip(edge * 60, 0, 1)


def patches(tones, seed, size, stretch=(1, 1), levels=(.1, .55, .9), cell=1):
    out = np.tile(np.array([int(tones[0][i:i + 2], 16) for i in (1, 3, 5)], float), (512, 512, 1))
    for i, (tone, level) in enumerate(zip(tones[1:], levels)):
        n = noise(seed + i, size * (1 - .12 * i), stretch) + .35 * noise(seed + 20 + i, size * .35, stretch)
        if cell > 1:
            n = np.kron(n[::cell, ::cell], np.ones((cell, cell)))[:512, :512]
        cover = np.clip((n - level) * (14 if cell == 1 else 99), 0, 1)[..., None]
        out = out * (1 - cover) + np.array([int(tone[i:i + 2], 16) for i in (1, 3, 5)]) * cover
    keep = ragged(seed + 50, cell)
    if cell > 1:
        keep = np.kron((keep[::cell, ::cell] > .5).astype(float), np.ones((cell, cell)))[:512, :512]
    return np.dstack([out, 255 * keep])


@picture('WrapCamouflage')
def Woodland(p):
    return patches(('#5d6b3a', '#3a4527', '#6b5233', '#1e211b'), 3, 26, (1.5, .8))


@picture('WrapCamouflage')
def Dunes(p):
    return patches(('#c9ab7c', '#a98556', '#8a6a45', '#ded0ac'), 14, 30, (2, .7))


@picture('WrapCamouflage')
def Snow(p):
    return patches(('#eceff1', '#b6bfc5', '#7d888f', '#ffffff'), 23, 27, (1.4, .9))


@picture('WrapCamouflage')
def NightSea(p):
    return patches(('#33475b', '#1c2733', '#5e7689', '#0e141a'), 33, 26, (1.6, .8))


@picture('WrapCamouflage')
def Pixels(p):
    return patches(('#77806a', '#4c5540', '#a3a68f', '#2a2f26'), 42, 22, (1.3, .8), cell=8)


@picture('WrapCamouflage')
def PixelSand(p):
    return patches(('#c8b58e', '#a08a63', '#e0d4b4', '#735f44'), 47, 22, (1.3, .8), cell=8)


@picture('WrapCamouflage')
def Tiger(p):
    return patches(('#7d8351', '#1d1f18', '#4d5a2c'), 52, 13, (5, .75), levels=(.45, .75))


def splinters(p, tones, seed):
    chance = np.random.default_rng(seed)
    p.path([(.04, .1), (.3, .02), (.62, .07), (.93, .03), (.98, .4), (.94, .7), (.99, .93), (.7, .97), (.4, .93), (.06, .98), (.01, .6)]).c.clip()
    p.box(0, 0, 1, 1).fill(tones[0])
    for i in range(34):
        x, y, a = chance.uniform(0, 1), chance.uniform(0, 1), chance.uniform(0, 360)
        r = chance.uniform(.09, .24)
        p.path([polar(r * k, a + t, x, y) for t, k in ((0, 1.5), (70, .6), (150, 1.1), (200, .5), (290, .8))]).fill(tones[1 + i % (len(tones) - 1)])


@picture('WrapCamouflage')
def Splinter(p):
    splinters(p, ('#7c8676', '#54604f', '#3a4038', '#a7a78c'), 61)


@picture('WrapCamouflage')
def SplinterRed(p):
    splinters(p, ('#b3261e', '#1b1c1f', '#e8e8e6', '#4a4d52'), 65)


@picture('WrapCamouflage')
def Dazzle(p):
    chance = np.random.default_rng(7)
    p.box(0, 0, 1, 1).fill('#f2f2ee')
    for x, y, a, w, n in ((.1, .1, 20, .05, 12), (.6, -.1, 70, .045, 14), (.1, .7, -35, .05, 12), (.75, .75, 10, .06, 9)):
        p.c.save()
        p.path([polar(.52, a + t, x + .15, y + .2) for t in (0, 75, 170, 250)]).c.clip()
        p.box(0, 0, 1, 1).fill('#f2f2ee')
        p.c.translate(x, y)
        p.c.rotate(math.radians(a))
        for i in range(-n, n):
            p.box(i * w * 2, -1, w, 2).fill(INK)
        p.c.restore()


# --- Mud and splashes ------------------------------------------------------------------------------------------------

MUD = '#5a4027'


def drops(p, chance, x, y, way, fan, count, reach, size, tone):
    for _ in range(count):
        far = reach * chance.beta(1.3, 2.2)
        a = way + chance.normal(0, fan)
        r = size * chance.lognormal(-.9, .65) * (1.25 - far / reach)
        px, py = polar(far, a, x, y)
        p.disc(px, py, max(r, .0015), chance.uniform(.45, 1) if far > reach * .2 else 1, a + 90).fill(tone)


@picture('WrapSplashes', 1, .7, 640)
def MudSpray(p):
    chance = np.random.default_rng(4)
    for tone, n, size in ((MUD, 620, .019), ('#6f5233', 240, .011), ('#3d2b1a', 160, .009)):
        drops(p, chance, .93, .66, 202, 13, n, .98, size, tone)


@picture('WrapSplashes')
def MudSplat(p):
    chance = np.random.default_rng(9)
    p.curve(ring(17, .23, .17, .27, .15)).fill(MUD)
    for i in range(26):
        a, r = chance.uniform(0, 360), chance.uniform(.26, .46)
        x, y = polar(r, a)
        s = chance.uniform(.008, .03)
        p.blade([polar(.15, a), polar(r * .7, a), (x, y)], [.05, .012, s]).fill(MUD)
        p.disc(x, y, s * .8).fill(MUD)
    drops(p, chance, .5, .5, 0, 120, 150, .49, .010, MUD)
    for i in range(40):
        x, y = polar(chance.uniform(0, .17), chance.uniform(0, 360))
        p.disc(x, y, chance.uniform(.004, .018), .7, chance.uniform(0, 180)).fill('#6f5233' if i % 2 else '#47311d')


@picture('WrapSplashes', 1, .5, 640)
def MudLine(p):
    """What a deep puddle leaves along the sills."""
    chance = np.random.default_rng(12)
    x = np.linspace(0, 1, 60)
    y = .34 + .05 * np.sin(x * 9) + chance.normal(0, .014, 60)
    p.path([(0, .5), *zip(x, y), (1, .5)]).fill(MUD)
    for _ in range(520):
        px = chance.uniform(0, 1)
        py = .34 - chance.exponential(.075)
        p.disc(px, max(py, .01), .011 * chance.lognormal(-.7, .6), chance.uniform(.6, 1), 90).fill(MUD if chance.uniform() < .7 else '#6f5233')
    for _ in range(240):
        p.disc(chance.uniform(0, 1), chance.uniform(.38, .5), chance.uniform(.003, .014), .6, chance.uniform(0, 180)).fill('#6f5233' if chance.uniform() < .5 else '#47311d')


@picture('WrapSplashes', 1, .8)
def Drips(p):
    chance = np.random.default_rng(15)
    p.box(0, 0, 1, .10).fill()
    for i in range(17):
        x, w = .03 + i * .0588, chance.uniform(.018, .034)
        low = chance.uniform(.16, .74)
        p.blade([(x, .06), (x, .14), (x, low * .7 + .05), (x, low)], [w * 2.8, w * 1.5, w * .8, w]).fill()
        p.disc(x, low, w * .72, 1.25).fill()


@picture('WrapSplashes')
def PaintSplat(p):
    chance = np.random.default_rng(21)
    p.curve(ring(13, .25, .19, .22, .16)).fill()
    for i in range(19):
        a, r = i * 19 + chance.uniform(-6, 6), chance.uniform(.28, .46)
        s = chance.uniform(.012, .035)
        p.blade([polar(.17, a), polar(r * .72, a), polar(r, a)], [.07, .014, s]).fill()
        p.disc(*polar(r, a), s * .85).fill()
    drops(p, chance, .5, .5, 0, 120, 60, .49, .012, WHITE)


@picture('WrapSplashes', 1, .36, 768)
def TyrePrint(p):
    chance = np.random.default_rng(3)
    for i in range(17):
        x = i * .06 - .02
        for top in (True, False):
            s = 1 if top else -1
            m = .18
            p.path([(x, m - s * .165), (x + .038, m - s * .165), (x + .05, m - s * .10), (x + .075, m - s * .03), (x + .04, m - s * .018), (x + .012, m - s * .09)]).fill()
            p.path([(x + .048, m - s * .165), (x + .056, m - s * .13), (x + .05, m - s * .165)]).fill()
    picture_ = p.picture()
    worn = zoom(gaussian_filter(chance.standard_normal((70, 192)), 1.1), 4, order=1)[:picture_.shape[0], :picture_.shape[1]]
    worn = np.pad(worn, ((0, max(0, picture_.shape[0] - worn.shape[0])), (0, max(0, picture_.shape[1] - worn.shape[1]))), mode='edge')
    picture_[..., 3] *= np.clip(1.25 - 2.4 * np.clip(worn, 0, 1), 0, 1)
    return picture_


@picture('WrapSplashes', 1, .6)
def Dust(p):
    chance = np.random.default_rng(8)
    n = sum(gaussian_filter(chance.standard_normal((307, 512)), (s * .5, s * 2)) * s for s in (2, 6, 16))
    y, x = np.mgrid[0:307, 0:512]
    cover = np.clip((y / 306) ** 1.6 * 1.15 + n * .14 * (y / 306), 0, .92) * np.clip(np.minimum(x, 511 - x) / 60, 0, 1)
    return np.dstack([np.tile(np.array([150.0, 122, 88]), (307, 512, 1)), 255 * cover])


@picture('WrapSplashes', 1, .55, 640)
def Scratches(p):
    chance = np.random.default_rng(18)
    for _ in range(70):
        x, y, l = chance.uniform(0, .7), chance.uniform(.02, .53), chance.uniform(.08, .3)
        p.blade([(x, y), (x + l * .5, y + chance.normal(0, .012)), (x + l, y + chance.normal(0, .03))], [0, chance.uniform(.001, .0045), 0]).fill()


# --- Numbers ---------------------------------------------------------------------------------------------------------

def number(n):
    def draw(p):
        p.text(str(n), .38, .5, .98, .16, .92)
        p.line(.085, INK, True)
        p.fill()
    draw.__name__ = f'Number{n}'
    return draw


for digit in range(10):
    picture('WrapNumbers', .76, 1, 320)(number(digit))


@picture('WrapNumbers')
def Roundel(p):
    p.disc(.5, .5, .49).fill(INK)
    p.disc(.5, .5, .455).fill()


@picture('WrapNumbers', 1, .62)
def NumberPlate(p):
    p.box(.01, .01, .98, .60, .06).fill(INK)
    p.box(.035, .035, .93, .55, .04).fill()


# --- Badges ----------------------------------------------------------------------------------------------------------

@picture('WrapBadges')
def Summit(p):
    shield = mirrored([(0, .02), (0, .02), (.22, .07), (.43, .06), (.43, .06), (.45, .40), (.33, .74), (0, .98), (0, .98)])
    p.curve(shield).fill()
    p.curve([(.5 + (x - .5) * .90, .49 + (y - .49) * .90) for x, y in shield]).cut()
    p.c.save()
    p.curve([(.5 + (x - .5) * .84, .49 + (y - .49) * .84) for x, y in shield]).c.clip()
    p.box(0, 0, 1, 1).fill()
    p.disc(.68, .26, .075).cut()
    p.path([(.0, .72), (.34, .27), (.47, .47), (.56, .37), (1, .85), (1, 1), (0, 1)]).cut()
    p.path([(.34, .31), (.42, .43), (.37, .47), (.33, .42), (.28, .47), (.25, .435)]).fill()
    for i in range(3):
        p.blade([(.1, .74 + i * .075), (.35, .70 + i * .075), (.6, .76 + i * .075), (.9, .71 + i * .075)], [.022] * 4).fill()
    p.c.restore()


@picture('WrapBadges')
def Compass(p):
    p.disc(.5, .5, .42).disc(.5, .5, .385).fill(holes=True)
    for i in range(72):
        a = i * 5
        p.path([polar(.372, a - .5), polar(.372, a + .5), polar(.345 if i % 6 else .325, a + .5), polar(.345 if i % 6 else .325, a - .5)]).fill()
    for start, long in ((45, .27), (0, .49)):
        for i in range(4):
            a = start + i * 90
            p.path([polar(long, a), polar(.085, a + 45), (.5, .5)]).fill()
            p.path([polar(long, a), polar(.085, a - 45), (.5, .5)]).cut()
            p.path([polar(long, a), polar(.085, a - 45), (.5, .5)]).line(.009)


def cog(p, teeth, r, x=.5, y=.5):
    points = []
    for i in range(teeth):
        a = 360 * i / teeth
        w = 360 / teeth
        points += [polar(r * .83, a - w * .30, x, y), polar(r, a - w * .20, x, y), polar(r, a + w * .20, x, y), polar(r * .83, a + w * .30, x, y)]
    return p.path(points)


@picture('WrapBadges')
def Garage(p):
    cog(p, 14, .49).fill()
    p.disc(.5, .5, .34).cut()
    for s in (1, -1):
        p.c.save()
        p.c.translate(.5, .5)
        p.c.rotate(math.radians(45 * s))
        p.box(-.035, -.27, .07, .54, .03).fill()
        if s == 1:
            p.disc(0, -.27, .085).disc(0, .27, .07).fill()
            p.box(-.03, -.38, .06, .115).cut()
            p.disc(0, .27, .032).cut()
        else:
            p.box(-.095, -.335, .19, .11, .02).fill()
        p.c.restore()


@picture('WrapBadges')
def Star(p):
    p.disc(.5, .5, .49).disc(.5, .5, .44).fill(holes=True)
    p.path(ring(5, .43, .165)).fill()


@picture('WrapBadges', 1, .5, 640)
def Wings(p):
    for s in (1, -1):
        for i in range(7):
            y = .10 + i * .042
            far = .48 - i * .048
            p.blade([(.5 + s * .10, .22 + i * .012), (.5 + s * far * .6, y + .005), (.5 + s * far, y - .05 + i * .012)], [.05, .040, 0]).fill()
    p.disc(.5, .27, .155).cut()
    cog(p, 18, .145, .5, .27).fill()
    p.disc(.5, .27, .085).cut()
    p.disc(.5, .27, .066).fill()
    p.disc(.5, .27, .03).cut()


@picture('WrapBadges', 1, .46, 640)
def FourByFour(p):
    p.text('4X4', .49, .19, .42, .2, .95).fill()
    p.path([(.07, .39), (.93, .39), (.90, .45), (.04, .45)]).fill()
    p.path([(.30, .385), (.34, .385), (.31, .455), (.27, .455)]).cut()


@picture('WrapBadges')
def Laurel(p):
    for s in (1, -1):
        for i in range(11):
            a = 90 - s * (14 + i * 13.5)
            x, y = polar(.37, a)
            for turn in (38, -30):
                tip = polar(.105, a - s * (90 - turn), x, y)
                middle = polar(.055, a - s * (90 - turn * 1.5), x, y)
                p.blade([(x, y), middle, tip], [.012, .042, 0]).fill()
    p.path(ring(5, .20, .08, y=.47)).fill()


@picture('WrapBadges')
def Hook(p):
    p.disc(.5, .5, .49).fill()
    p.disc(.5, .5, .445).cut()
    p.disc(.5, .20, .075).disc(.5, .20, .035).fill(holes=True)
    p.box(.468, .255, .064, .13).fill()
    p.blade([(.5, .37), (.60, .46), (.655, .58), (.60, .715), (.47, .755), (.35, .69), (.325, .57), (.36, .50)], [.06, .085, .10, .115, .115, .10, .07, .01]).fill()
    p.path([(.30, .60), (.36, .46), (.43, .575)]).fill()


@picture('WrapBadges')
def Skull(p):
    p.curve(mirrored([(0, .03), (.24, .08), (.40, .30), (.38, .52), (.29, .63), (.28, .73), (.27, .74), (.27, .74), (.245, .95), (.245, .95), (0, .97), (0, .97)])).fill()
    for s in (1, -1):
        p.curve([(.5 + s * .07, .47), (.5 + s * .13, .36), (.5 + s * .27, .38), (.5 + s * .29, .50), (.5 + s * .18, .57)]).cut()
        for i in range(3):
            p.box(.5 + s * (.045 + i * .075) - .009, .80, .018, .18).cut()
    p.path([(.5, .55), (.555, .68), (.5, .66), (.445, .68)]).cut()
    p.box(.25, .745, .5, .022).cut()


@picture('WrapBadges')
def Trail(p):
    """A round patch with a truck before the hills."""
    p.disc(.5, .5, .49).disc(.5, .5, .455).fill(holes=True)
    p.c.save()
    p.disc(.5, .5, .43).c.clip()
    p.box(0, 0, 1, 1).fill()
    p.path([(0, .62), (.20, .40), (.33, .53), (.55, .26), (.80, .53), (.88, .46), (1, .60), (1, 1), (0, 1)]).cut()
    p.path([(.55, .30), (.64, .40), (.59, .43), (.55, .39), (.50, .43), (.455, .41)]).fill()
    p.box(0, .80, 1, .2).fill()
    p.path([(.20, .72), (.20, .60), (.33, .595), (.40, .49), (.59, .49), (.63, .60), (.79, .615), (.80, .72)]).fill()
    p.path([(.42, .595), (.455, .52), (.505, .52), (.505, .595)]).path([(.525, .595), (.525, .52), (.575, .52), (.595, .595)]).cut()
    for x in (.33, .68):
        p.disc(x, .735, .088).cut()
        p.disc(x, .735, .074).disc(x, .735, .03).fill(holes=True)
    p.c.restore()


# --- Animals ---------------------------------------------------------------------------------------------------------

@picture('WrapAnimals', 1, .52, 640)
def Shark(p):
    """For the nose: an eye above a mouth full of teeth."""
    upper = [(.02, .24), (.25, .20), (.50, .21), (.75, .17), (.98, .10)]
    lower = [(.98, .10), (.93, .30), (.72, .44), (.45, .46), (.20, .38), (.02, .24)]
    p.curve([upper[0], *upper, *lower[:-1], upper[0]]).line(.022, INK, True).fill('#c0271d')
    for line, s in ((upper, 1), (lower[::-1], -1)):
        q = np.array(line)
        t = np.linspace(0, 1, 25)
        x = np.interp(t, np.linspace(0, 1, len(q)), q[:, 0])
        y = np.interp(t, np.linspace(0, 1, len(q)), q[:, 1])
        for i in range(1, 23, 2):
            h = .085 * math.sin(math.pi * (i + 1) / 25) ** .6
            p.path([(x[i], y[i]), (x[i + 2] if i + 2 < 25 else x[-1], y[i + 2] if i + 2 < 25 else y[-1]), ((x[i] + x[min(i + 2, 24)]) / 2, (y[i] + y[min(i + 2, 24)]) / 2 + s * h)]).fill()
    p.curve([(.52, .12), (.52, .12), (.64, .03), (.79, .06), (.79, .06), (.70, .135)]).line(.016, INK, True).fill()
    p.disc(.675, .085, .030).fill(INK)


@picture('WrapAnimals')
def Wolf(p):
    p.path(mirrored([(0, .30), (.10, .25), (.25, .02), (.335, .30), (.44, .52), (.36, .55), (.40, .66), (.29, .66), (.25, .76), (.15, .78), (.10, .94), (0, .985)])).fill()
    for s in (1, -1):
        def at(*points):
            return [(.5 + s * x, y) for x, y in points]
        p.path(at((.235, .12), (.285, .31), (.17, .29))).cut()
        p.path(at((.08, .505), (.235, .425), (.215, .50), (.13, .535))).cut()
        p.path(at((.035, .40), (.07, .56), (.10, .75), (.055, .70), (.02, .56))).cut()
        p.path(at((.27, .56), (.34, .60), (.235, .625))).cut()
        p.path(at((.20, .64), (.235, .70), (.135, .735))).cut()
    p.path(mirrored([(0, .80), (.062, .805), (.04, .865), (0, .89)])).cut()


@picture('WrapAnimals')
def Bear(p):
    for s in (1, -1):
        p.disc(.5 + s * .30, .19, .135).fill()
    p.curve(mirrored([(0, .10), (.22, .13), (.37, .30), (.42, .53), (.36, .66), (.36, .66), (.26, .74), (.20, .88), (0, .95)])).fill()
    for s in (1, -1):
        p.disc(.5 + s * .30, .19, .065).cut()
        p.curve([(.5 + s * .10, .45), (.5 + s * .10, .45), (.5 + s * .17, .405), (.5 + s * .245, .43), (.5 + s * .245, .43), (.5 + s * .17, .475)]).cut()
        p.blade([(.5 + s * .15, .60), (.5 + s * .21, .72), (.5 + s * .15, .85)], [0, .022, 0]).cut()
    p.curve(mirrored([(0, .595), (.10, .60), (.115, .64), (.05, .71), (0, .725)])).cut()
    p.blade([(.5, .72), (.5, .80)], [.018, .018]).cut()
    p.blade([(.40, .80), (.45, .825), (.5, .80), (.55, .825), (.60, .80)], [0, .016, .016, .016, 0]).cut()


@picture('WrapAnimals', 1, .86)
def Bull(p):
    for s in (1, -1):
        p.blade([(.5 + s * .13, .235), (.5 + s * .29, .225), (.5 + s * .42, .13), (.5 + s * .475, .01)], [.12, .105, .065, 0]).fill()
        p.blade([(.5 + s * .17, .31), (.5 + s * .27, .335), (.5 + s * .34, .31)], [.05, .075, 0]).fill()
    p.curve(mirrored([(0, .15), (.14, .17), (.20, .29), (.185, .42), (.13, .62), (.13, .62), (.155, .70), (.12, .80), (0, .845)])).fill()
    for s in (1, -1):
        p.path([(.5 + s * .07, .415), (.5 + s * .155, .365), (.5 + s * .145, .42)]).cut()
        p.disc(.5 + s * .065, .725, .024, .7, -25 * s).cut()
        p.blade([(.5 + s * .05, .45), (.5 + s * .06, .55), (.5 + s * .035, .64)], [0, .02, 0]).cut()
    p.disc(.5, .80, .052).disc(.5, .80, .036).fill(holes=True)


@picture('WrapAnimals', 1, .72, 640)
def Eagle(p):
    p.c.translate(.105, .05)
    p.c.scale(.79, .79)
    for s in (1, -1):
        for i in range(10):
            x0, y0 = .5 + s * (.05 + i * .030), .24 - i * .010
            a = 100 - i * 11.5
            long = .30 - abs(i - 6) * .012
            tip = (x0 + s * long * math.cos(math.radians(a)) * 1.12, y0 + long * math.sin(math.radians(a)))
            p.blade([(x0, y0 - .02), ((x0 + tip[0]) / 2 + s * .012, (y0 + tip[1]) / 2 - .02), tip], [.04, .045, 0]).fill()
        p.blade([(.5, .25), (.5 + s * .16, .13), (.5 + s * .34, .10), (.5 + s * .47, .02)], [.11, .10, .07, 0]).fill()
    for i in range(-3, 4):
        p.blade([(.5 + i * .012, .42), (.5 + i * .035, .58), (.5 + i * .05, .70 - abs(i) * .018)], [.03, .045, 0]).fill()
    p.curve(mirrored([(0, .10), (.07, .16), (.085, .30), (.06, .46), (0, .56)])).fill()
    p.curve([(.44, .16), (.45, .07), (.52, .035), (.59, .07), (.645, .125), (.645, .125), (.58, .125), (.56, .17)]).fill()
    p.disc(.545, .082, .011).cut()


@picture('WrapAnimals')
def Stag(p):
    for s in (1, -1):
        p.blade([(.5 + s * .06, .47), (.5 + s * .16, .36), (.5 + s * .30, .28), (.5 + s * .36, .14), (.5 + s * .31, .01)], [.045, .042, .038, .03, 0]).fill()
        for a, b, c in (((.13, .385), (.12, .28), (.075, .20)), ((.235, .315), (.215, .19), (.17, .10)), ((.31, .265), (.41, .22), (.46, .12)), ((.355, .16), (.41, .10), (.42, .03))):
            p.blade([(.5 + s * x, y) for x, y in (a, b, c)], [.032, .026, 0]).fill()
        p.blade([(.5 + s * .08, .52), (.5 + s * .20, .50), (.5 + s * .28, .53)], [.04, .075, 0]).fill()
    p.curve(mirrored([(0, .44), (.08, .46), (.115, .56), (.09, .70), (.065, .82), (.075, .90), (.04, .97), (0, .985)])).fill()
    for s in (1, -1):
        p.disc(.5 + s * .07, .625, .017, .6, 40 * s).cut()
    p.curve(mirrored([(0, .895), (.04, .90), (.025, .935), (0, .945)])).cut()


@picture('WrapAnimals', 1, .5, 640)
def Snake(p):
    p.blade([(.02, .43), (.14, .36), (.24, .13), (.38, .13), (.44, .37), (.57, .40), (.66, .17), (.80, .115)], [0, .05, .075, .085, .085, .08, .07, .06]).fill()
    p.curve([(.77, .09), (.84, .055), (.92, .085), (.955, .125), (.91, .165), (.83, .17), (.77, .145)]).fill()
    p.blade([(.95, .125), (.985, .12)], [.01, .008]).fill()
    p.disc(.875, .10, .012, .6, 20).cut()
    for x, y in ((.20, .215), (.26, .125), (.32, .105), (.385, .15), (.415, .235), (.44, .335), (.50, .395), (.57, .385), (.61, .30), (.64, .215), (.70, .155)):
        p.path([(x, y - .018), (x + .016, y), (x, y + .018), (x - .016, y)]).cut()


@picture('WrapAnimals')
def Scorpion(p):
    p.blade([(.5, .66), (.5, .76), (.57, .86), (.70, .86), (.78, .74), (.74, .60), (.66, .54)], [.13, .11, .09, .08, .07, .055, .05]).fill()
    p.blade([(.67, .555), (.615, .50), (.60, .43)], [.06, .035, 0]).fill()
    p.curve(mirrored([(0, .30), (.075, .33), (.10, .45), (.09, .58), (.06, .68), (0, .70)])).fill()
    for s in (1, -1):
        for i in range(4):
            y = .42 + i * .065
            p.blade([(.5 + s * .07, y), (.5 + s * .20, y - .045 + i * .03), (.5 + s * .275, y + .05 + i * .035)], [.03, .024, 0]).fill()
        p.blade([(.5 + s * .05, .345), (.5 + s * .18, .335), (.5 + s * .27, .24)], [.035, .04, .05]).fill()
        p.blade([(.5 + s * .27, .255), (.5 + s * .31, .15), (.5 + s * .25, .04)], [.06, .085, 0]).fill()
        p.blade([(.5 + s * .265, .24), (.5 + s * .21, .16), (.5 + s * .215, .06)], [.05, .045, 0]).fill()
    for y in (.44, .52, .60):
        p.blade([(.41, y), (.5, y + .014), (.59, y)], [.013, .013, .013]).cut()
    for x, y in ((.5, .715), (.535, .81), (.635, .862), (.745, .80), (.765, .68)):
        p.disc(x, y, .012).cut()


@picture('WrapAnimals')
def Paw(p):
    p.curve(mirrored([(0, .46), (.13, .50), (.23, .66), (.25, .80), (.15, .88), (0, .84)])).fill()
    for s in (1, -1):
        p.disc(.5 + s * .115, .245, .085, 1.5, 8 * s).fill()
        p.disc(.5 + s * .315, .40, .075, 1.5, 26 * s).fill()
        p.path([(.5 + s * .085, .10), (.5 + s * .145, .11), (.5 + s * .135, .015)]).fill()
        p.path([(.5 + s * .335, .27), (.5 + s * .39, .295), (.5 + s * .415, .195)]).fill()


# --- Arrows and signs ------------------------------------------------------------------------------------------------

@picture('WrapSigns', 1, .5)
def Arrow(p):
    p.path([(.02, .15), (.58, .15), (.58, .01), (.98, .25), (.58, .49), (.58, .35), (.02, .35), (.12, .25)]).fill()


@picture('WrapSigns', 1, .62)
def DoubleChevron(p):
    for x in (.02, .36):
        p.path([(x, .02), (x + .24, .02), (x + .60, .31), (x + .24, .60), (x, .60), (x + .36, .31)]).fill()


@picture('WrapSigns')
def TurnArrow(p):
    p.c.set_line_cap(cairo.LINE_CAP_BUTT)
    p.c.arc(.46, .62, .29, math.radians(130), math.radians(350))
    p.line(.15)
    x, y = polar(.29, 350, .46, .62)
    p.path([(x - .23, y + .01), (x + .22, y - .03), (x + .03, y + .30)]).fill()


@picture('WrapSigns', .62, 1)
def Bolt(p):
    p.path([(.36, .01), (.03, .56), (.27, .56), (.17, .99), (.59, .38), (.34, .38), (.54, .01)]).fill()


@picture('WrapSigns')
def FivePoints(p):
    p.path(ring(5, .49, .20, y=.53)).fill()


@picture('WrapSigns')
def Target(p):
    p.disc(.5, .5, .40).disc(.5, .5, .34).disc(.5, .5, .22).disc(.5, .5, .17).fill(holes=True)
    for i in range(4):
        p.path([polar(.49, i * 90 - 3), polar(.49, i * 90 + 3), polar(.08, i * 90 + 14), polar(.08, i * 90 - 14)]).fill()


@picture('WrapSigns', 1, .9)
def Caution(p):
    p.path([(.5, .04), (.96, .84), (.04, .84)]).line(.08, INK, True).fill('#f6c515')
    p.blade([(.5, .30), (.5, .60)], [.10, .045]).fill(INK)
    p.disc(.5, .71, .042).fill(INK)


@picture('WrapSigns', 1, .34, 640)
def Tow(p):
    p.path([(.01, .17), (.20, .01), (.20, .10), (.36, .10), (.36, .24), (.20, .24), (.20, .33)]).fill('#d92b1f')
    p.text('TOW', .69, .17, .30, 0, .68).fill('#d92b1f')


@picture('WrapSigns', 1, .92)
def Heart(p):
    p.curve(mirrored([(0, .22), (0, .22), (.12, .06), (.31, .03), (.46, .16), (.45, .38), (.28, .64), (0, .90), (0, .90)])).fill()


@picture('WrapSigns')
def Dot(p):
    p.disc(.5, .5, .49).fill()


@picture('WrapSigns', 1, 1, 64)
def Square(p):
    p.box(0, 0, 1, 1).fill()


if __name__ == '__main__':
    only = sys.argv[2:]
    sheet = []
    os.makedirs(OUT, exist_ok=True)
    with open(os.path.join(OUT, 'catalogue.txt'), 'w') as out:
        out.write('# Pictures for wraps, written by art/wraps/pictures.py: a category each, named by its text id. Builds keep an item by its place here.\n')
        for group, items in GROUPS.items():
            out.write(f'\n[{group}]\n')
            for name, draw in items.items():
                if not only or name in only:
                    save(name, draw())
                out.write(name + '\n')
                sheet.append(name)
        out.write('\n# Typefaces below Fonts/.\n[Fonts]\nInter\nRussoOne\nOswald\nPacifico\n')
    if len(sys.argv) > 1:
        cell, columns = 170, 11
        page = Image.new('RGBA', (cell * columns, cell * -(-len(sheet) // columns)), '#4b6f8c')
        for i, name in enumerate(sheet):
            tile = Image.open(os.path.join(OUT, name + '.webp')).convert('RGBA')
            tile.thumbnail((cell - 12, cell - 12))
            page.alpha_composite(tile, (i % columns * cell + 6, i // columns * cell + 6))
        page.save(sys.argv[1])
