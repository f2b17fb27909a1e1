"""Ground of the far north: snow carved by wind, snow pressed by wheels, heath between drifts, and the ice of a glacier."""
import sys
import numpy as np
from relief import Ground, N, blur, moved, smooth
from grounds import GREYS, cracks, ripples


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
        off = (a * x + b * y + g.rng.random() + .03 * g.noise(1, 4, 1.5)) % 1
        size = np.hypot(a, b)
        across, along = np.abs(off - .5) / size * 4000, (a * y - b * x) / size * 4000
        mark = smooth(155, 132, across) * smooth(-.7, .6, g.noise(2, 9))
        lug = smooth(.26, .40, np.abs(((along + .6 * across) / (62 + 9 * (k % 3))) % 1 - .5)) * smooth(.08, .22, np.abs((across / 78) % 1 - .5))
        g.height -= mark * (7 + 13 * lug)
        g.tint((.60, .68, .77), .55 * mark * lug + .14 * mark)
        edge = smooth(132, 160, across) * smooth(215, 165, across) * smooth(-.7, .6, g.noise(2, 9))
        g.height += 6 * edge
        g.tint((.91, .925, .94), .6 * edge)
    g.stones(9000, 8, 34, [(.90, .92, .94), (.84, .88, .92), (.78, .83, .88)], sharp=.6, sunk=.25, grain=.03, rough=.7, where=smooth(-.8, 1.2, g.noise(3, 30)))
    g.tint((.56, .555, .55), .22 * smooth(.6, 2.2, g.noise(3, 26)))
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


def glacier():
    """Old ice where it has broken off: beds of blue and of white, dark lines of dust, and wind-polished hollows."""
    g = Ground(44, 12, (.50, .70, .80))
    y = np.mgrid[0:N, 0:N][0] / N
    bend = g.noise(1, 6, 1.5)
    layer = y * 26 + bend * 1.2 + .3 * g.noise(5, 30, 1.2)
    number, part = np.floor(layer).astype(int) % 26, (layer % 1).astype(np.float32)
    tones = np.asarray([(.55, .76, .86), (.70, .85, .91), (.46, .70, .83), (.80, .90, .94), (.60, .80, .88), (.40, .64, .80), (.85, .92, .95)])[g.rng.integers(7, size=26)].astype(np.float32)
    g.colour += (tones[number] - g.colour) * (.8 * smooth(0, .25, part) * smooth(1, .8, part))[..., None]
    hollow = np.abs(moved(g.noise(7, 26, 1.0), g.noise(3, 12) * 22, g.noise(3, 12) * 12))
    g.height += 70 * smooth(0, 1.5, hollow) + g.noise(2, 10, 1.3) * 60 + g.noise(60, 600, .7) * 3
    g.tint((.86, .925, .95), .7 * smooth(.28, 0, hollow))
    g.tint((.33, .57, .75), .4 * smooth(.7, 1.9, hollow))
    dirty = (g.rng.random(26) < .2)[number] * smooth(.0, .08, part) * smooth(.28, .12, part)
    g.tint((.33, .37, .40), .55 * dirty * smooth(-.8, .6, g.noise(4, 40)))
    for count, wide, share in ((9, 22, .7), (60, 7, .5)):
        line = cracks(g, count, wide, 50, .6)
        g.tint((.16, .38, .58), share * line)
        g.height -= 22 * line
    crust = smooth(.7, 1.6, g.noise(3, 26, .9))
    g.tint((.93, .95, .965), .9 * crust)
    g.height += 22 * crust
    g.rough[:] = .26 + .08 * g.noise(8, 90, .6)
    g.rough += (.65 - g.rough) * crust
    g.finish('glacier', .74, .4)


KINDS = (drift, piste, heath, glacier)
if __name__ == '__main__':
    for kind in KINDS:
        if len(sys.argv) < 2 or kind.__name__ in sys.argv[1:]:
            kind()
