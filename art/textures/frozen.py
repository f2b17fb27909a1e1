"""Ground of the far north: snow carved by wind, snow pressed by wheels, heath between drifts, and the ice of a glacier."""
import sys
import numpy as np
from relief import Ground, N, blur, cells, moved, smooth
from grounds import GREYS, blocks


def drift():
    """Sastrugi: ridges that the wind has cut out of old snow, steep towards it, with soft snow in their lee."""
    g = Ground(41, 8, (.885, .91, .94))
    g.height += g.noise(1, 8, 1.3) * 26
    long = blur(g.rng.standard_normal((N, N)).astype(np.float32), (5, 58))
    long = moved(long / long.std(), g.noise(1, 5, 1.5) * 9, g.noise(2, 6, 1.4) * 12)
    # Only some patches are carved, and no ridge runs far.
    cut = smooth(.2, 1.7, long) * smooth(-.1, 1.3, g.noise(2, 9)) * smooth(-1.2, .8, g.noise(8, 40))
    lee = blur(cut, (4, 18))
    g.height += 20 * cut + 14 * lee + g.noise(30, 300, .9) * 1.6 + g.noise(300, 1000, 0) * .7
    side = cut - blur(cut, (10, 6))
    g.tint((.965, .965, .96), .8 * smooth(.02, .35, side))
    g.tint((.735, .805, .895), .62 * smooth(-.02, -.3, side))
    g.tint((.82, .865, .92), .35 * smooth(.1, 1.6, g.noise(2, 10)))
    g.shade(1 + .015 * g.noise(200, 1000, -.6))
    g.rough[:] = .66 - .16 * cut
    g.finish('drift', .91, .3)


def piste():
    """Snow that many tracks have pressed: prints of lugs, clods between them, a little grit."""
    g = Ground(42, 4, (.80, .835, .87))
    g.height += g.noise(2, 14, 1.3) * 9 + g.noise(30, 300, .6) * 2
    y, x = np.mgrid[0:N, 0:N] / N
    for k, (a, b) in enumerate(((1, 0), (1, 0), (1, 1), (1, 0), (1, -1), (1, 0), (2, 1), (1, 0))):
        off = (a * x + b * y + g.rng.random() + .014 * g.noise(1, 4, 1.5)) % 1
        size = np.hypot(a, b)
        across, along = np.abs(off - .5) / size * 4000, (a * y - b * x) / size * 4000
        # Wind has filled most of them again.
        mark = smooth(155, 132, across) * smooth(.1, 1.5, g.noise(2, 9))
        lug = smooth(.26, .40, np.abs(((along + .6 * across) / (62 + 9 * (k % 3))) % 1 - .5)) * smooth(.08, .22, np.abs((across / 78) % 1 - .5))
        # Single prints would be seen again and again along a road: whole tracks are laid by the levels.
        g.height -= mark * (4 + 2 * lug)
        g.tint((.64, .71, .79), .07 * mark * lug + .10 * mark)
        edge = smooth(132, 160, across) * smooth(215, 165, across) * smooth(.1, 1.5, g.noise(2, 9))
        g.height += 3 * edge
        g.tint((.91, .925, .94), .22 * edge)
    g.stones(9000, 8, 34, [(.90, .92, .94), (.84, .88, .92), (.78, .83, .88)], sharp=.6, sunk=.25, grain=.03, rough=.7, where=smooth(-.8, 1.2, g.noise(3, 30)))
    g.tint((.56, .555, .55), .12 * smooth(.6, 2.2, g.noise(3, 26)))
    g.stones(1600, 4, 12, GREYS, sunk=.3, where=smooth(0, 1.6, g.noise(3, 20)))
    g.rough[:] = np.minimum(g.rough, .62)
    g.finish('piste', .76, .45)


def heath():
    """Low shrubs in their autumn red, moss and pale lichen; snow lies in every hollow between them."""
    g = Ground(43, 5, (.40, .325, .25))
    tuft = g.noise(5, 44, 1.0)
    g.height += tuft * 12 + g.noise(2, 9, 1.2) * 10 + g.noise(30, 160, .5) * 9 + g.noise(40, 400, .6) * 3
    g.shade(1 + .14 * g.noise(20, 300, .3))
    reds = [(.55, .29, .19), (.62, .36, .21), (.49, .25, .18), (.68, .46, .26), (.46, .30, .21)]
    green = [(.40, .40, .23), (.46, .44, .26), (.52, .46, .28)]
    g.blades(46000, (14, 46), (3, 6.5), reds, 16, where=smooth(-.5, .8, g.noise(3, 18) + .5 * tuft))
    g.blades(26000, (14, 50), (2.6, 5), green, 14, where=smooth(.0, 1.1, g.noise(3, 16)))
    g.stones(2600, 10, 46, [(.72, .72, .62), (.64, .66, .55), (.78, .77, .68)], sharp=.1, sunk=.3, grain=.16, where=smooth(.5, 1.6, g.noise(4, 22)))
    g.blades(8000, (40, 130), (2, 3.4), [(.66, .55, .33), (.57, .46, .27)], 26, where=smooth(.2, 1.5, g.noise(3, 14)))
    g.stones(70, 50, 170, GREYS[:4], sharp=.7, sunk=.6)
    low = (g.height - blur(g.height, 90)) / 22
    snow = smooth(.75, -.65, low * .55 + .20 * g.noise(3, 12) + .42 * g.noise(30, 300, .4) - .16)
    g.tint((.90, .92, .945), .96 * snow)
    g.height += 9 * snow
    g.rough += (.66 - g.rough) * snow
    g.finish('heath', .66, .42, .7)


def clefts(g, count, wide, long):
    """Cracks that run up through ice, open in their middle and closed at both ends: 1 in their depth. `wide` in mm, `long` as a share of the picture."""
    y, x = np.mgrid[0:N, 0:N].astype(np.float32) / N
    bend = .012 * g.noise(2, 12, 1.4) + .0009 * g.noise(20, 120, 1.1)
    gape = np.clip(.7 + .45 * g.noise(4, 50, .9), .12, 1.8)
    deep = np.zeros((N, N), np.float32)
    for _ in range(count):
        cx, cy, lean, size = *g.rng.random(2), g.rng.normal(0, .28), g.rng.uniform(.4, 1)
        down = (y - cy + .5) % 1 - .5
        aside = np.abs((x - cx - lean * down + bend + .5) % 1 - .5) * N * g.mm
        open_ = size * wide * np.clip(1 - (down / (size * long / 2)) ** 2, 0, 1) * gape
        deep = np.maximum(deep, np.clip(1.4 - 1.4 * aside / np.maximum(open_, 1), 0, 1) * smooth(0, .3, open_ / wide))
    return deep


def glacier():
    """Old ice where it has broken off: snow pressed into beds, white where sun and wind have worn it, blue only where one sees into it."""
    g = Ground(44, 12, (.76, .85, .89))
    y = np.mgrid[0:N, 0:N][0] / N
    layer = y * 17 + .55 * g.noise(1, 4, 1.6) + .10 * g.noise(5, 40, 1.1)
    number, part = np.floor(layer).astype(int) % 17, (layer % 1).astype(np.float32)
    tones = np.asarray([(.79, .87, .90), (.68, .81, .87), (.84, .89, .91), (.56, .75, .84), (.73, .84, .885)])[g.rng.integers(5, size=17)].astype(np.float32)
    hard = g.rng.uniform(-1, 1, 17).astype(np.float32)
    bed = smooth(0, .16, part) * smooth(1, .84, part)
    g.colour += (tones[number] - g.colour) * (.85 * bed)[..., None]
    # Faces as they broke, each a little askew, and beds that stand out over softer ones.
    d, n, _ = cells(g.rng, 420, (g.noise(4, 40, 1) * 26, g.noise(4, 40, 1) * 26))
    askew = g.rng.normal(0, 1, (420, 2)).astype(np.float32)[n[..., 0]]
    shard = (d[..., 1] - d[..., 0]) * .42 * askew[..., 0]
    g.shade(1 + .0006 * blur(shard, 3).clip(-60, 60))
    g.height += blur(shard, 3) + 16 * hard[number] * bed + 34 * g.noise(2, 9, 1.4) + 6 * g.noise(12, 90, .9) + 1.6 * g.noise(100, 800, .5)
    # Clear ice, without air in it: that is what is blue.
    clear = smooth(-.3, 2.2, g.noise(2, 10, 1.2) + .55 * hard[number] * bed + .12 * g.noise(12, 120, .8))
    g.tint((.34, .65, .82), .85 * clear)
    # Air in strings along the beds.
    air = blur(g.rng.standard_normal((N, N)).astype(np.float32), (1.1, 5))
    g.tint((.93, .955, .965), .55 * smooth(1.9, 2.9, air / air.std()) * (.35 + .65 * clear))
    dust = (g.rng.random(17) < .3)[number] * smooth(.0, .04, part) * smooth(.13, .05, part) * smooth(-.6, 1, g.noise(4, 60))
    g.tint((.47, .48, .48), .45 * dust)
    for count, wide, long, share in ((46, 20, .30, .25), (4, 60, .45, .34)):
        deep = clefts(g, count, wide, long)
        g.tint((.36, .63, .79), .8 * share * np.clip(2.2 * blur(deep, wide * .16), 0, 1))
        g.tint((.20, .45, .62), .85 * share * smooth(.25, 1, deep))
        g.height -= wide * .8 * deep
    # Water has run down in the sun.
    runs = blur(g.rng.standard_normal((N, N)).astype(np.float32), (34, 7))
    runs = moved(runs / runs.std(), 14 * g.noise(2, 14), 0) * smooth(.2, 1.4, g.noise(3, 12))
    g.height += 5 * runs
    g.shade(1 + .012 * runs)
    crust = smooth(.4, 2.4, g.noise(3, 26, .9) + .3 * g.noise(40, 400, .5) - .8 * clear)
    g.tint((.92, .94, .95), .8 * crust)
    g.height += 8 * crust
    g.shade(1 + .016 * g.noise(100, 900, -.2))
    g.rough[:] = .55 - .25 * clear
    g.rough += (.75 - g.rough) * crust
    g.finish('glacier', .715, .42, quality=74)


def gneiss():
    """Cold rock that frost has broken along planes which lean every way; hoar lies in whatever is hollow."""
    g = Ground(45, 8, (.405, .415, .435))
    for count, warp, tilt, tall, tone in ((8, 30, .07, 14, .085), (46, 18, .12, 9, .065), (620, 8, .14, 2, .025)):
        slope, lift, _, _ = blocks(g, count, warp, tilt)
        bare = smooth(-1.0, .8, g.noise(2, 12, 1.2)) if count > 20 else 1
        g.height += (slope * g.mm + lift * tall) * bare
        g.shade(1 + tone * lift * bare)
    g.height = blur(g.height, 2.0) + g.noise(6, 90, 1.1) * 11 + g.noise(60, 900, .6) * 2.2
    g.shade(1 + .08 * g.noise(3, 30) + .06 * g.noise(60, 900, .0))
    g.tint((.50, .455, .42), .34 * smooth(.4, 2, g.noise(2, 18)))            # iron stains
    g.tint((.255, .265, .29), .45 * smooth(.3, 1.9, g.noise(2, 24)))
    low = smooth(-.3, -1.6, (g.height - blur(g.height, 60)) / 20)
    g.tint((.20, .205, .225), .45 * low)
    g.tint((.80, .835, .88), .62 * low * smooth(-.1, 1.3, g.noise(4, 40) + .4 * g.noise(60, 500, .3)))
    g.finish('gneiss', .37, .32, quality=70)


KINDS = (drift, piste, heath, glacier, gneiss)
if __name__ == '__main__':
    for kind in KINDS:
        if len(sys.argv) < 2 or kind.__name__ in sys.argv[1:]:
            kind()
