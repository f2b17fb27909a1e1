"""Ground of the far north: snow carved by wind, snow pressed by wheels, heath between drifts, and the ice of a glacier."""
import sys
import numpy as np
from scipy.spatial import cKDTree
from relief import Ground, N, blur, moved, smooth
from grounds import GREYS, blocks, combed


def drift():
    """Deep soft snow, with the low ridges that the wind leaves on it."""
    g = Ground(41, 8, (.90, .92, .945))
    g.height += g.noise(1, 8, 1.3) * 26
    ridge = combed(g, 15, .22, .3) * smooth(-.5, 1.3, g.noise(2, 9))
    g.height += 16 * ridge + g.noise(30, 300, .9) * 1.6 + g.noise(300, 1000, 0) * .7
    g.tint((.965, .965, .96), .5 * ridge)
    g.tint((.84, .88, .93), .35 * smooth(.1, 1.6, g.noise(2, 10)) * (1 - ridge))
    g.shade(1 + .015 * g.noise(200, 1000, -.6))
    g.rough[:] = .66
    g.finish('drift', .92, .2)


def piste():
    """Snow that many tracks have pressed: prints of lugs, clods between them, a little grit."""
    g = Ground(42, 4, (.87, .895, .92))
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
        g.tint((.72, .785, .86), .07 * mark * lug + .10 * mark)
        edge = smooth(132, 160, across) * smooth(215, 165, across) * smooth(.1, 1.5, g.noise(2, 9))
        g.height += 3 * edge
        g.tint((.91, .925, .94), .22 * edge)
    g.stones(9000, 8, 34, [(.90, .92, .94), (.84, .88, .92), (.78, .83, .88)], sharp=.6, sunk=.25, grain=.03, rough=.7, where=smooth(-.8, 1.2, g.noise(3, 30)))
    g.tint((.80, .84, .885), .35 * smooth(.2, 1.9, g.noise(3, 26)))
    g.stones(300, 4, 12, GREYS, sunk=.3, where=smooth(0, 1.6, g.noise(3, 20)))
    g.rough[:] = np.minimum(g.rough, .62)
    g.finish('piste', .855, .35)


def heath():
    """Low shrubs in their autumn red, moss and pale lichen, in cushions that stand out of old snow."""
    g = Ground(43, 5, (.36, .30, .23))
    cushions = .80 * g.noise(6, 60, .9) + .75 * g.noise(2, 6)
    g.height += cushions * 14 + g.noise(30, 160, .7) * 5 + g.noise(40, 400, .6) * 2
    g.shade(1 + .08 * g.noise(20, 300, .5))
    reds = [(.50, .33, .24), (.54, .37, .26), (.46, .30, .22), (.57, .43, .30), (.45, .34, .25)]
    green = [(.42, .40, .27), (.47, .44, .30), (.52, .47, .33)]
    hue = smooth(-.5, .5, g.noise(3, 14))
    g.blades(52000, (14, 46), (3, 6.5), reds, 14, where=.05 + .95 * hue)
    g.blades(42000, (14, 50), (2.6, 5), green, 13, where=1 - .95 * hue)
    g.stones(40, 50, 150, GREYS[:4], sharp=.7, sunk=.5)
    # An even sheet of snow fills what lies low; the tufts wear a little of it, and only twigs at their feet break through.
    twigs = np.clip((g.height - blur(g.height, 12)) / 11, -1, 1.6)
    snow = smooth(2.3, 1.1, cushions + .25 * twigs)
    g.tint((.84, .86, .885), .42 * smooth(.5, -.5, twigs) + .18)
    g.tint((.90, .92, .945), .99 * snow)
    g.height += (blur(g.height, 20) + 6 - g.height) * snow
    g.rough += (.66 - g.rough) * snow
    g.finish('heath', .83, .28, .7)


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


def shards(g, count, tall, warp, tilt):
    """Faces that ice broke along, `tall` times as high as they are wide: how each leans, how far it stands out, metres to its edge and its number."""
    wy, wx = g.noise(3, 40, 1) * warp, g.noise(3, 40, 1) * warp
    seeds = g.rng.random((count, 2)) * (N / tall, N)
    y, x = np.mgrid[0:N, 0:N].astype(np.float32)
    y, x = (y + wy) / tall, x + wx
    d, n = cKDTree(seeds, boxsize=(N / tall, N)).query(np.stack([y % (N / tall), x % N], -1).reshape(-1, 2), k=2, workers=4)
    d, k = d.reshape(N, N, 2), n.reshape(N, N, 2)[..., 0]
    dy, dx = ((y - seeds[k, 0] + N / tall / 2) % (N / tall) - N / tall / 2) * tall, (x - seeds[k, 1] + N / 2) % N - N / 2
    lean, lift = g.rng.normal(0, 1, (count, 2)) * tilt * (.45, 1), g.rng.normal(0, 1, count)
    return (lean[k, 0] * dy + lean[k, 1] * dx).astype(np.float32) * g.mm, lift[k].astype(np.float32), ((d[..., 1] - d[..., 0]) / 2 * g.mm / 1000).astype(np.float32), k


def glacier():
    """Old ice where it has broken off: tall faces that lean every way, blue where one sees into them, white along their edges, and beds of grit from long ago."""
    g = Ground(44, 12, (.70, .81, .86))
    clear = np.zeros((N, N), np.float32)
    rime = np.zeros((N, N), np.float32)
    for count, tall, warp, tilt, out, blue, edge in ((30, 2.8, 12, .13, 26, .42, .05), (170, 2.5, 8, .17, 10, .26, .025), (1300, 1.8, 5, .13, 2, .13, .010)):
        slope, lift, far, k = shards(g, count, tall, warp, tilt)
        g.height += slope + lift * out
        clear += blue * g.rng.normal(0, 1, count).astype(np.float32)[k] * smooth(0, 2.5 * edge, far)
        rime = np.maximum(rime, smooth(edge, .1 * edge, far) * smooth(-.2, 1.1, g.noise(4, 60)))
    g.height = blur(g.height, 2.2) + 26 * g.noise(2, 9, 1.4) + 5 * g.noise(12, 90, .9) + 1.6 * g.noise(100, 800, .5)
    clear += .42 * g.noise(2, 8, 1.3) + .10 * g.noise(12, 120, .8)
    g.tint((.50, .72, .82), .85 * smooth(-.5, .6, clear))
    g.tint((.36, .64, .80), .85 * smooth(.35, 1.3, clear))
    g.tint((.20, .48, .70), .7 * smooth(1.0, 2.0, clear))
    low = smooth(-.1, -1.2, (g.height - blur(g.height, 30)) / 24)
    g.tint((.20, .50, .72), .5 * low)
    # Beds of snow that fell in one year, pressed and tilted, and the dust of summers between them.
    y = np.mgrid[0:N, 0:N][0] / N
    bed = (y * 9 + .45 * g.noise(1, 4, 1.6) + .05 * g.noise(5, 40, 1.1)) % 1
    g.tint((.86, .91, .93), .35 * smooth(.55, .95, bed) * smooth(1, .96, bed))
    g.tint((.38, .42, .44), .42 * smooth(.0, .02, bed) * smooth(.07, .03, bed) * smooth(-.3, 1, g.noise(3, 50)))
    # Air in strings along the beds.
    air = blur(g.rng.standard_normal((N, N)).astype(np.float32), (1.1, 5))
    g.tint((.93, .955, .965), .5 * smooth(1.9, 2.9, air / air.std()) * smooth(0, 1, clear))
    g.tint((.88, .93, .95), .5 * rime)
    for count, wide, long, share in ((40, 20, .24, .5), (7, 70, .42, .8)):
        deep = clefts(g, count, wide, long)
        g.tint((.30, .60, .79), .8 * share * np.clip(2.2 * blur(deep, wide * .16), 0, 1))
        g.tint((.07, .25, .43), .9 * share * smooth(.25, 1, deep))
        g.height -= wide * .8 * deep
    # Water has run down in the sun, and hoar clings to what stands out.
    runs = blur(g.rng.standard_normal((N, N)).astype(np.float32), (34, 7))
    runs = moved(runs / runs.std(), 14 * g.noise(2, 14), 0) * smooth(.2, 1.4, g.noise(3, 12))
    g.height += 5 * runs
    g.shade(1 + .02 * runs)
    crust = smooth(1.0, 2.6, (g.height - blur(g.height, 46)) / 22 + .5 * g.noise(20, 300, .5) - .5 * clear)
    g.tint((.92, .94, .955), .4 * crust)
    g.height += 6 * crust
    g.shade(1 + .016 * g.noise(100, 900, -.2))
    g.rough[:] = .55 - .25 * smooth(0, 1.3, clear)
    g.rough += (.75 - g.rough) * np.maximum(crust, rime)
    g.finish('glacier', .67, .12, quality=70)


def gneiss():
    """Cold rock that frost has broken along planes which lean every way; hoar lies in whatever is hollow."""
    g = Ground(45, 8, (.405, .415, .435))
    for count, warp, tilt, tall, tone in ((8, 30, .07, 14, .13), (46, 18, .12, 9, .065), (620, 8, .10, 1, .012)):
        slope, lift, _, _ = blocks(g, count, warp, tilt)
        bare = smooth(-1.0, .8, g.noise(2, 12, 1.2)) if count > 20 else 1
        g.height += (slope * g.mm + lift * tall) * bare
        g.shade(1 + tone * lift * bare)
    g.height = blur(g.height, 2.0) + g.noise(6, 90, 1.1) * 11 + g.noise(60, 900, .6) * 1.2
    g.shade(1 + .08 * g.noise(3, 30) + .035 * g.noise(60, 900, .0))
    g.tint((.50, .455, .42), .34 * smooth(.4, 2, g.noise(2, 18)))            # iron stains
    g.tint((.255, .265, .29), .45 * smooth(.3, 1.9, g.noise(2, 24)))
    low = smooth(-.3, -1.6, (g.height - blur(g.height, 60)) / 20)
    g.tint((.20, .205, .225), .45 * low)
    g.tint((.80, .835, .88), .5 * low * smooth(.5, 1.6, g.noise(2, 14)))
    g.finish('gneiss', .37, .22, .55, quality=70)


KINDS = (drift, piste, heath, glacier, gneiss)
if __name__ == '__main__':
    for kind in KINDS:
        if len(sys.argv) < 2 or kind.__name__ in sys.argv[1:]:
            kind()
