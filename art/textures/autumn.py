"""Ground of a river valley in autumn: columns of basalt, washed stones, fallen leaves, tawny grass. Names of kinds on the command line make only those."""
import sys
import numpy as np
from grounds import blocks
from relief import Ground, N, blur, smooth

WASHED = [(.66, .65, .62), (.56, .57, .57), (.74, .72, .67), (.47, .49, .51), (.62, .56, .50), (.40, .42, .44), (.82, .80, .76), (.55, .50, .47)]


def basalt():
    """A cliff, 8 m high and wide, for walls only: six-sided columns, each broken across in places of its own."""
    g = Ground(41, 8, (.30, .295, .285))
    y, x = (v.astype(np.float32) / N for v in np.mgrid[0:N, 0:N])
    wide = g.rng.uniform(.7, 1.3, 17)
    edges = np.concatenate([[0], np.cumsum(wide) / wide.sum()])
    lean = (x + .006 * g.noise(1, 5, 1.5) + .0012 * g.noise(8, 60, 1.0)) % 1
    column = np.clip(np.searchsorted(edges, lean, 'right') - 1, 0, 16)
    part = ((lean - edges[column]) / (edges[column + 1] - edges[column])).astype(np.float32)
    # Of each column one sees two or three flat sides.
    turn = g.rng.uniform(.25, .75, 17).astype(np.float32)[column]
    side = np.where(part < turn, part / turn, (1 - part) / (1 - turn))
    g.height += 110 * side * g.rng.uniform(.7, 1.2, 17).astype(np.float32)[column] + g.rng.uniform(0, 60, 17).astype(np.float32)[column]
    # Weather evens columns out: only where pieces fell off lately do they differ much.
    fresh = smooth(-.8, 1.2, g.noise(1, 8, 1.2))
    tone = g.rng.uniform(-.13, .13, 17).astype(np.float32)
    g.shade(1 + (.35 + .65 * fresh) * tone[column] + np.where(part < turn, .04, -.05))
    for k in range(17):
        mine = column == k
        cuts = np.sort(g.rng.random(g.rng.integers(7, 17)))
        gap = np.min([np.abs((y + .004 * np.sin(part * 5 + k) - c + .5) % 1 - .5) for c in cuts], 0) * 8000
        block = g.rng.uniform(-1, 1, len(cuts) + 1)[np.searchsorted(cuts, y)]
        g.height += mine * (block * 26 - 20 * smooth(30, 4, gap))
        g.shade(np.where(mine, (1 + .09 * block * (.4 + .6 * fresh)) * (1 - .28 * smooth(30, 4, gap)), 1))
    joint = np.minimum(part, 1 - part)
    g.shade(1 - (.18 + .30 * fresh) * smooth(.13, .0, joint))
    slope, lift, _, _ = blocks(g, 160, 16, .07)
    g.height += slope * g.mm + lift * 9
    g.shade(1 + .05 * lift)
    g.height += g.noise(10, 200, 1.0) * 7 + g.noise(80, 900, .4) * 2
    g.shade(1 + .07 * g.noise(3, 40) + .08 * g.noise(60, 900, .0))
    g.tint((.44, .335, .235), .45 * smooth(.5, 2.1, g.noise(2, 24)))                    # rust
    g.tint((.55, .56, .47), .5 * smooth(1.0, 1.5, g.noise(8, 90, .7)) * smooth(-.3, .8, g.noise(2, 9)))
    g.tint((.62, .47, .14), .6 * smooth(1.5, 1.9, g.noise(9, 110, .7)) * smooth(0, 1, g.noise(2, 9)))
    g.tint((.20, .25, .10), .5 * smooth(1.1, 1.8, g.noise(4, 60, .8)))
    g.finish('basalt', .255, .42, .8)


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
    g.blades(26000, (30, 90), (2.5, 5), straw, 12, where=thick)
    g.blades(62000, (35, 120), (3, 6), straw, 34, where=thick)
    g.blades(34000, (35, 100), (3, 6), green, 30, where=lush * .8)
    g.leaves(260, 34, 62, [(.84, .60, .15), (.70, .40, .13)], 36)
    g.shade(1 + .08 * g.noise(2, 16))
    g.finish('meadow', .37, .45, .7)


KINDS = (basalt, cobble, litter, meadow)
if __name__ == '__main__':
    for kind in KINDS:
        if len(sys.argv) < 2 or kind.__name__ in sys.argv[1:]:
            kind()
