"""Ground of a river valley in autumn: columns of basalt, washed stones, fallen leaves, tawny grass. Names of kinds on the command line make only those."""
import sys
import numpy as np
from relief import Ground, N, blur, smooth
from scipy import ndimage
from scipy.spatial import cKDTree

WASHED = [(.66, .65, .62), (.56, .57, .57), (.74, .72, .67), (.47, .49, .51), (.62, .56, .50), (.40, .42, .44), (.82, .80, .76), (.55, .50, .47)]


def prisms(g, count, tall, warp, tilt, shift):
    """Pieces of rock `tall` times as high as wide, each a plane of its own. `shift` (pixels) moves them aside, so that those of one bed don't go on in the next."""
    seeds = g.rng.random((count, 2)) * (N / tall, N)
    y, x = np.mgrid[0:N, 0:N].astype(np.float32)
    y, x = (y + g.noise(3, 40, 1) * warp) / tall, x + shift + g.noise(3, 50, 1.1) * warp * .6
    places = np.stack([y % (N / tall), x % N], -1).reshape(-1, 2)
    d, k = cKDTree(seeds, boxsize=(N / tall, N)).query(places, k=2, workers=4)
    d, k = d.reshape(N, N, 2).astype(np.float32), k.reshape(N, N, 2)[..., 0]
    dy, dx = (y - seeds[k, 0] + N / tall / 2) % (N / tall) - N / tall / 2, (x - seeds[k, 1] + N / 2) % N - N / 2
    lean, lift = g.rng.normal(0, tilt, (count, 2)), g.rng.normal(0, 1, count)
    return (lean[k, 0] * dy + lean[k, 1] * dx).astype(np.float32), lift[k].astype(np.float32), (d[..., 1] - d[..., 0]) / 2


def streaks(g, long, wide):
    """Stripes that run down a wall: mean 0, deviation 1."""
    s = ndimage.gaussian_filter(g.rng.standard_normal((N, N)).astype(np.float32), (long, wide), mode='wrap')
    return s / s.std()


def basalt():
    """A cliff, 12 m high and wide, for walls only: flows of lava one over the other, split into upright blocks; moss on the ledges between them, stripes where rain runs down."""
    g = Ground(41, 12, (.43, .41, .385))
    y = (np.mgrid[0:N, 0:N][0] / N).astype(np.float32)          # grows upwards on the wall
    layer = (y + .016 * g.noise(1, 6, 1.4) + .004 * g.noise(6, 50, 1.1)) % 1
    thick = np.array([1.0, .4, 1.7, .7, 1.4])
    edges = np.concatenate([[0], np.cumsum(thick) / thick.sum()])
    bed = np.clip(np.searchsorted(edges, layer, 'right') - 1, 0, 4)
    up = (layer - edges[bed]).astype(np.float32) * 12            # metres above the bed's foot
    down = (edges[bed + 1] - layer).astype(np.float32) * 12      # and below its top
    shift = g.rng.uniform(0, N, 5).astype(np.float32)[bed]
    worn = smooth(-1.1, .9, g.noise(2, 9, 1.2))
    # Where a bed ends it stands back for the next one, here more, there less.
    ledge = smooth(-.9, .9, g.noise(2, 12, 1.2))
    g.height += np.array([40, 0, 55, 10, 30], np.float32)[bed] * (.4 + .6 * ledge) - 120 * ledge * smooth(.45, 0, down) ** 2
    g.shade(np.array([1.0, .93, 1.06, .95, 1.02], np.float32)[bed])
    for count, tall, warp, tilt, high, tone in ((26, 2.2, 26, .16, 46, .10), (170, 1.9, 14, .15, 16, .06), (1500, 1.5, 7, .09, 3, .03)):
        slope, lift, edge = prisms(g, count, tall, warp, tilt, shift)
        some = 1 if count < 100 else worn
        g.height += (slope * g.mm + lift * high) * some
        g.shade(1 + tone * lift * some)
        if count < 1000:
            open_ = smooth((34 if count < 100 else 15) / g.mm, 2 / g.mm, edge) * smooth(*((-.7, .8) if count < 100 else (-.2, 1.3)), g.noise(2, 22, 1.1)) * some
            g.height -= 22 * open_
            g.tint((.17, .16, .15), .55 * open_)
    g.height = blur(g.height, 1.6) + g.noise(3, 30, 1.2) * 16 + g.noise(60, 900, .6) * 1.8
    # Faces that look up are pale with dust and light, those that look down are dark.
    rise = blur(np.roll(g.height, 1, 0) - np.roll(g.height, -1, 0), 1.5) / (2 * g.mm)
    aside = blur(np.roll(g.height, 1, 1) - np.roll(g.height, -1, 1), 1.5) / (2 * g.mm)
    g.shade(1 + np.clip(.55 * rise + .38 * aside, -.36, .26))
    g.shade(1 + .06 * g.noise(3, 40) + .06 * g.noise(80, 1000, -.1))
    g.tint((.50, .385, .27), .46 * smooth(.3, 2.0, g.noise(2, 20)))                     # rust
    g.tint((.25, .25, .265), .50 * smooth(.5, 1.9, g.noise(2, 16)))
    g.tint((.19, .185, .18), .62 * smooth(.5, 2.2, streaks(g, 230, 13)) * smooth(-.5, 1, g.noise(1, 6)))
    g.tint((.68, .66, .60), .34 * smooth(.9, 2.6, streaks(g, 150, 9)) * smooth(-.3, 1, g.noise(1, 7)))
    g.tint((.62, .62, .52), .45 * smooth(1.1, 1.6, g.noise(10, 110, .7)) * smooth(-.3, .8, g.noise(2, 9)))
    g.tint((.64, .49, .17), .45 * smooth(1.8, 2.2, g.noise(12, 130, .7)) * smooth(0, 1, g.noise(2, 9)))
    moss = smooth(.42, .06, down) * ledge * smooth(-1.3, .5, g.noise(6, 60, .9)) + .8 * smooth(1.2, 2.0, g.noise(4, 60, .8))
    g.tint((.27, .31, .12), .72 * np.clip(moss, 0, 1))
    g.tint((.13, .125, .12), .5 * smooth(.5, .02, up) * ledge)             # below the next bed's edge
    g.finish('basalt', .33, .40, .8)


def cobble():
    """What a river leaves where it slows: round stones of every colour, sand between them."""
    g = Ground(42, 4, (.56, .53, .48))
    g.height += g.noise(2, 16) * 12 + g.noise(60, 600, .3) * 1.5
    g.shade(1 + .06 * g.noise(60, 800, -.2))
    fine = smooth(-1.8, .7, g.noise(2, 14))
    g.stones(16000, 8, 26, WASHED, sharp=.1, sunk=.15, grain=.05, rough=.75)
    g.stones(7200, 26, 80, WASHED, sharp=.06, sunk=.2, grain=.05, rough=.7, where=fine)
    g.stones(1100, 80, 210, WASHED, sharp=.05, sunk=.3, flat=.62, grain=.05, rough=.7, where=fine, skew=1.8)
    silt = smooth(.3, -1.0, (g.height - blur(g.height, 40)) / 18)
    g.tint((.60, .56, .49), .4 * silt)
    g.leaves(130, 40, 75, [(.80, .58, .14), (.70, .42, .12)], 5)
    g.finish('cobble', .50, .55)


def litter():
    """Below golden trees."""
    g = Ground(43, 4, (.27, .205, .13))
    g.height += g.noise(2, 24) * 12 + g.noise(30, 500, .7) * 3
    g.shade(1 + .15 * g.noise(30, 500, .4))
    gold = [(.86, .62, .15), (.78, .52, .12), (.90, .70, .24), (.66, .40, .13), (.56, .34, .14), (.74, .36, .12), (.48, .33, .18), (.60, .50, .20)]
    g.blades(30000, (18, 60), (1.6, 2.6), [(.40, .31, .19), (.34, .26, .16), (.47, .37, .23)], 5, curl=.25, dark=.8)
    g.leaves(9500, 34, 66, gold[3:7], 5)
    g.leaves(6800, 34, 72, gold, 9, where=smooth(-1.6, .8, g.noise(3, 20)))
    g.blades(160, (110, 420), (5, 12), [(.36, .30, .24), (.44, .39, .33)], 10, curl=.3, dark=.85)
    g.blades(9000, (40, 120), (2.5, 4.5), [(.62, .52, .26), (.46, .45, .20), (.40, .42, .18)], 26, where=smooth(.1, 1.2, g.noise(4, 24)))
    g.finish('litter', .32, .5, .8)


def meadow():
    """Grass that the first cold nights have dried."""
    g = Ground(44, 4, (.33, .265, .16))
    g.height += g.noise(2, 24) * 10 + g.noise(30, 400, .6) * 3
    g.shade(1 + .12 * g.noise(20, 300, .4))
    thick = .3 + .7 * smooth(-2.4, -.6, g.noise(6, 60))
    lush = smooth(.2, 1.6, g.noise(2, 12, .8))
    straw = [(.70, .57, .31), (.62, .48, .26), (.77, .66, .40), (.56, .43, .23), (.68, .60, .32)]
    green = [(.42, .43, .20), (.36, .39, .18), (.50, .50, .25)]
    g.blades(40000, (30, 100), (1.8, 3.4), straw, 12, curl=.2, where=thick)
    g.blades(90000, (40, 130), (1.9, 3.8), straw, 34, curl=.2, where=thick)
    g.blades(50000, (35, 110), (1.9, 3.8), green, 30, curl=.2, where=lush * .8)
    g.leaves(260, 34, 62, [(.84, .60, .15), (.70, .40, .13)], 36)
    g.shade(1 + .08 * g.noise(2, 16))
    g.finish('meadow', .37, .45, .7)


KINDS = (basalt, cobble, litter, meadow)
if __name__ == '__main__':
    for kind in KINDS:
        if len(sys.argv) < 2 or kind.__name__ in sys.argv[1:]:
            kind()
