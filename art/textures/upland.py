"""Ground of green hills: turf, moor and limestone. Names of kinds on the command line make only those."""
import sys
import numpy as np
from grounds import blocks
from relief import Ground, N, smooth

def turf():
    """Long grass of the fells, green and tawny. Fine patches only: wide ones would show how the picture repeats."""
    g = Ground(41, 4, (.24, .255, .13))
    g.height += g.noise(8, 40) * 7 + g.noise(30, 400, .6) * 3
    g.shade(1 + .08 * g.noise(20, 300, .4))
    dry = smooth(.2, 2.0, g.noise(8, 44))
    straw = [(.54, .48, .28), (.48, .42, .25), (.58, .53, .33)]
    green = [(.315, .415, .165), (.28, .37, .15), (.36, .45, .20), (.34, .41, .18), (.40, .47, .24)]
    g.blades(26000, (30, 90), (2.5, 5), straw + green[3:], 10)
    g.blades(64000, (35, 110), (3, 6.5), green, 26, where=1 - .5 * dry)
    g.blades(14000, (40, 120), (2.5, 5), straw + [(.45, .46, .22)], 28, where=dry)
    g.finish('turf', .295, .32, .36, 62)


def moor():
    """Heather in bloom, with bleached grass and moss between, on black peat."""
    g = Ground(42, 4, (.225, .175, .15))
    g.height += g.noise(2, 20, 1.1) * 20 + g.noise(30, 400, .6) * 4
    # Fine patches: wide ones would show how the picture repeats.
    heath = .30 + .70 * smooth(-.7, .4, g.noise(7, 36))
    g.blades(30000, (30, 90), (2, 4), [(.44, .38, .24), (.40, .36, .21), (.37, .35, .19), (.42, .37, .25)], 18, where=1 - .85 * heath)
    g.blades(60000, (10, 34), (2.5, 5), [(.30, .32, .165), (.26, .29, .14), (.35, .35, .19), (.29, .33, .15)], 26, curl=.3, where=heath)
    g.blades(110000, (9, 24), (5, 10), [(.50, .27, .46), (.45, .235, .42), (.54, .31, .50), (.52, .28, .47), (.47, .26, .42), (.33, .34, .19)], 24, where=heath * smooth(-1.9, -.3, g.noise(6, 60)))
    moss = smooth(1.2, 1.8, g.noise(5, 30))
    g.blades(26000, (7, 18), (2.5, 5), [(.37, .38, .17), (.40, .39, .20), (.33, .35, .15)], 12, where=moss)
    g.shade(1 + .07 * g.noise(2, 14))
    g.finish('moor', .36, .32, .32, 64)


def slabs(g, rows, count, warp):
    """Beds across the picture, each broken into blocks by joints: metres to the nearest gap, and each block's number."""
    rng = g.rng
    v, u = (np.mgrid[0:N, 0:N] / N).astype(np.float32)
    v = (v + g.noise(2, 9, 1.5) * warp + g.noise(10, 70, 1.1) * warp * .16) % 1
    u = u + g.noise(2, 12, 1.4) * warp * 1.2 + g.noise(12, 90, 1.1) * warp * .2
    edges = np.concatenate([[0], np.cumsum(w := rng.uniform(.35, 1.6, rows)) / w.sum()])
    row = np.clip(np.searchsorted(edges, v, 'right') - 1, 0, rows - 1)
    gap = np.minimum(v - edges[row], edges[row + 1] - v)
    block, side = np.zeros((N, N), int), np.empty((N, N), np.float32)
    for r in range(rows):
        n = int(rng.integers(*count))
        cuts = np.concatenate([[0], np.cumsum(w := rng.uniform(.4, 1.7, n)) / w.sum()])
        here = row == r
        x = (u[here] + rng.random()) % 1
        k = np.clip(np.searchsorted(cuts, x, 'right') - 1, 0, n - 1)
        block[here], side[here] = r * 40 + k, np.minimum(x - cuts[k], cuts[k + 1] - x)
    return gap, side, block


def limestone():
    """Pale beds, cut by rain along their joints. Lying they are a pavement with grass in its clefts, standing a cliff."""
    g = Ground(43, 8, (.655, .645, .605))
    metres = N * g.mm / 1000
    bed, joint, block = slabs(g, 7, (1, 5), .016)
    lift = g.rng.normal(0, 1, block.max() + 1).astype(np.float32)[block]
    # Many joints are closed: there the beds run on.
    open_ = smooth(-.3, 1.1, g.noise(2, 9, 1.2))
    g.height += lift * 14 * open_
    fine_bed, fine_joint, part = slabs(g, 19, (2, 12), .013)
    lift2 = g.rng.normal(0, 1, part.max() + 1).astype(np.float32)[part]
    broken = smooth(-.6, .9, g.noise(3, 14, 1.1))
    g.height += lift2 * 10 * broken
    for count, warp, tall in ((70, 20, 10), (700, 8, 3)):
        slope, chip, _, _ = blocks(g, count, warp, .07)
        g.height += (slope * g.mm + chip * tall) * (1 - .6 * open_)
        g.shade(1 + .035 * chip * (1 - .6 * open_))
    g.height += g.noise(3, 24, 1.3) * 22 + g.noise(60, 900, .5) * 1.8
    runnel = np.abs(g.noise(14, 60, 1.0))
    g.height -= 9 * smooth(.34, .0, runnel) * smooth(-.4, .9, g.noise(2, 9))
    g.shade(1 + .055 * lift + .03 * lift2 + .07 * g.noise(3, 40) + .05 * g.noise(80, 1000, -.1))
    g.tint((.52, .51, .47), .55 * smooth(.1, 1.8, g.noise(3, 30)))
    g.tint((.80, .79, .745), .45 * smooth(.6, 1.9, g.noise(5, 60)))
    g.tint((.60, .55, .38), .45 * smooth(1.2, 2.0, g.noise(9, 90, .7)))
    lichen = smooth(1.2, 1.6, g.noise(20, 130, .7))
    g.tint((.85, .845, .81), .5 * lichen)
    wide = .036 + .012 * g.noise(4, 30).clip(-1.6, 1.6)
    cleft = np.maximum(smooth(wide, wide * .3, bed * metres), smooth(wide * .8, wide * .2, joint * metres)) * open_ * smooth(-.6, .8, g.noise(3, 20))
    thin = np.maximum(smooth(.012, .003, fine_bed * metres), .8 * smooth(.010, .003, fine_joint * metres)) * broken * smooth(-.2, 1.1, g.noise(3, 22))
    g.height -= cleft * 24 + thin * 3
    g.tint((.30, .29, .235), np.maximum(.6 * cleft, .25 * thin))
    rim = smooth(.16, .05, np.minimum(bed, joint) * metres) * smooth(.4, 1.2, g.noise(5, 40))
    g.tint((.36, .38, .17), .55 * rim)
    # Centuries of rain have greyed it, and moss holds where it stays wet; fresh stone would blind in a low sun.
    g.shade(.76 + .06 * g.noise(4, 30).clip(-1.5, 1.5))
    g.tint((.43, .37, .26), .42 * smooth(.1, 1.7, g.noise(5, 40)))
    g.tint((.25, .28, .14), .55 * smooth(.7, 1.9, g.noise(6, 90, .7)))
    green = [(.30, .40, .15), (.37, .45, .19), (.26, .35, .13)]
    g.blades(12000, (30, 90), (4, 8), green, 44, where=cleft * smooth(0, .9, g.noise(4, 30)))
    g.stones(700, 20, 110, [(.52, .50, .45), (.46, .44, .39), (.58, .56, .50)], sharp=.9, sunk=.4, where=smooth(.3, 1.5, g.noise(3, 16)))
    g.finish('limestone', .36, .42)


KINDS = (turf, moor, limestone)
if __name__ == '__main__':
    for kind in KINDS:
        if len(sys.argv) < 2 or kind.__name__ in sys.argv[1:]:
            kind()
