"""Paints the picture of single sprigs from which the finer trees and bushes are built: small leaves on a twig, with air between them.

    /usr/bin/python3 art/nature/sprigs.py
"""
import math
import os
import numpy as np
import foliage
from foliage import FIELD, OUT, Sheet, spread, write

FIELDS = ('broad', 'birch', 'small', 'rowan', 'spruce', 'pine', 'larch', 'aspen', 'cottonwood', 'may', 'sage', 'dogwood', 'bark', 'birchbark', 'deadbark', 'twig')
WOOD = (.25, .20, .15)


def sprig(s, tones, leaf, wide, twigs=9, leaves=11, hang=0.0, wood=WOOD, flowers=None):
    """A twig from its foot (below) to its tip, with finer twigs on both sides; leaves stand along all of them.

    `tones` are the leaves' colours, `leaf` and `wide` their size, `hang` how far side twigs sink.
    """
    bow = s.rng.uniform(-.25, .25)
    stem = lambda t: (.5 + bow * .35 * math.sin(t * 2.6), .93 * t)  # noqa: E731
    paths = [(stem(.0), math.pi / 2 - bow * .8, .93, bow * 1.5, 1.5)]
    for i in range(twigs):
        t = .10 + .78 * (i + s.rng.uniform(-.3, .3)) / twigs
        side = 1 if i % 2 else -1
        long = (.56 - .30 * t) * s.rng.uniform(.78, 1.12) * min(1, .6 + 2 * t)
        paths.append((stem(t), math.pi / 2 - side * s.rng.uniform(.75, 1.20) * (1 - .25 * t), long, side * s.rng.uniform(-.1, .5) - side * hang, 1))
    for (x, y), a, long, curl, thick in paths:
        s.blade(x, y, a, long, .008 * thick, wood, curl=curl, tip=1.15, base=.85)
    # Lower leaves first: those above lie over them and catch more light.
    all_ = []
    for (x, y), a, long, curl, _ in paths:
        n = max(4, round(leaves * long / .40))
        tone = tones[s.rng.integers(len(tones))]
        for k in range(n):
            t = (k + .6) / n
            b = a + curl * t
            u, v = x + math.cos(a + curl * t / 2) * long * t, y + math.sin(a + curl * t / 2) * long * t
            out = b + (1 if k % 2 else -1) * s.rng.uniform(.45, 1.2) if k < n - 1 else b
            all_.append((s.rng.random(), u, v, out, s.vary(tone, .13), t))
    for depth, u, v, out, tone, t in sorted(all_, key=lambda one: one[0]):
        grow = s.rng.uniform(.75, 1.12) * (1.05 - .25 * t)
        s.leaf(u, v, out, leaf * grow, wide * grow, np.array(tone) * (.66 + .38 * depth), .09)
    for _ in range(flowers or 0):
        (x, y), a, long, curl, _ = paths[s.rng.integers(1, len(paths))]
        t = s.rng.uniform(.2, 1)
        u, v = x + math.cos(a + curl * t / 2) * long * t, y + math.sin(a + curl * t / 2) * long * t
        for _ in range(3):
            fu, fv, turn = u + s.rng.normal(0, .020), v + s.rng.normal(0, .018), s.rng.uniform(0, 6)
            tone = s.vary((.80, .80, .78), .04) * s.rng.uniform(.76, 1.04)
            for p in range(5):
                s.leaf(fu, fv, p * 1.2566 + turn, .0125, .012, tone, fold=.04)


def broad(s):
    sprig(s, np.array([(.235, .315, .185), (.215, .300, .190), (.260, .325, .180)]), .066, .046, 15, 19)


def birch(s):
    sprig(s, np.array([(.275, .345, .205), (.255, .335, .210), (.305, .360, .200)]), .062, .046, 14, 15, .4, (.22, .16, .13))


def small(s):
    sprig(s, np.array([(.225, .300, .185), (.205, .285, .180), (.255, .315, .190)]), .058, .038, 15, 17)


def rowan(s):
    """Leaves like feathers, and red berries."""
    for i in range(11):
        t = .08 + .84 * i / 11
        side = 1 if i % 2 else -1
        a, long = math.pi / 2 - side * s.rng.uniform(.55, 1.1), .36 - .12 * t
        x, y, tone = .5, .92 * t, s.vary((.245, .325, .185), .13)
        s.blade(x, y, a, long, .006, WOOD)
        for k in range(8):
            u, v = x + math.cos(a) * long * (k + 1.5) / 9, y + math.sin(a) * long * (k + 1.5) / 9
            for turn in (-1, 1):
                s.leaf(u, v, a + turn * 1.05, .072, .024, np.array(tone) * s.rng.uniform(.85, 1.12))
    for _ in range(2):
        x, y = .5 + s.rng.normal(0, .13), s.rng.uniform(.45, .85)
        for _ in range(22):
            s.leaf(x + s.rng.normal(0, .028), y + s.rng.normal(0, .02), s.rng.uniform(0, 6), .019, .019, s.vary((.60, .17, .09), .15))
    s.blade(.5, 0, math.pi / 2, .92, .012, WOOD)


def conifer(s, green, young):
    """A flat spray of needles with side twigs, as it hangs from a bough."""
    for i in s.rng.permutation(24):
        t = .03 + .90 * i / 24
        side = 1 if i % 2 else -1
        long = (.50 * (1 - t) ** .75 + .06) * s.rng.uniform(.7, 1.1) * min(1, .55 + 2 * t)
        needles(s, .5, t * .93, math.pi / 2 - side * s.rng.uniform(.75, 1.15), long, s.vary(green, .16), young, -side * s.rng.uniform(-.1, .5))
    needles(s, .5, .02, math.pi / 2, .92, green, young, 0)


def needles(s, x, y, a, long, tone, young, curl, reach=1.0):
    n = max(5, int(long / .012))
    s.blade(x, y, a, long, .009, WOOD, curl=curl)
    for k in range(n):
        t = k / n
        a += curl / n
        x, y = x + math.cos(a) * long / n, y + math.sin(a) * long / n
        colour = (tone * (.74 + .36 * t)) * (1 - .5 * t * t) + np.array(young) * (.5 * t * t)
        for turn in (-1, 1):
            s.blade(x, y, a + turn * s.rng.uniform(.55, 1.0), s.rng.uniform(.034, .050) * reach * (1 - .25 * t), .0090, s.vary(colour, .16), tip=1.25, base=.75)


def spruce(s):
    conifer(s, np.array((.205, .268, .195)), (.29, .36, .235))


def larch(s):
    conifer(s, np.array((.50, .35, .11)), (.68, .50, .18))


def pine(s):
    """A branch's end with shoots all along, each a brush of long needles."""
    green = np.array((.225, .280, .185))
    for i in s.rng.permutation(15):
        t = .10 + .80 * i / 15
        side = 1 if i % 2 else -1
        long = (.44 * (1 - t) ** .6 + .10) * s.rng.uniform(.65, 1.1) * min(1, .5 + 2 * t)
        needles(s, .5, t * .88, math.pi / 2 - side * s.rng.uniform(.55, 1.05), long, s.vary(green, .18), (.31, .37, .22), side * s.rng.uniform(0, .6), 2.1)
    needles(s, .5, .02, math.pi / 2, .86, green, (.31, .37, .22), 0, 2.1)


def aspen(s):
    sprig(s, np.array([(.60, .42, .12), (.68, .51, .17), (.54, .41, .14), (.43, .39, .16)]), .066, .056, 13, 14, .25, (.36, .31, .24))


def cottonwood(s):
    sprig(s, np.array([(.58, .34, .11), (.65, .44, .15), (.50, .27, .09), (.44, .37, .15)]), .080, .060, 13, 14)


def may(s):
    sprig(s, np.array([(.235, .310, .180), (.255, .325, .185)]), .052, .036, 15, 17, flowers=85)


def sage(s):
    sprig(s, np.array([(.37, .385, .285), (.33, .35, .265), (.41, .41, .31)]), .052, .024, 17, 24, wood=(.33, .28, .23))


def dogwood(s):
    sprig(s, np.array([(.40, .115, .085), (.52, .18, .11), (.36, .16, .09)]), .066, .042, 14, 15, wood=(.38, .10, .07))


def bark(rng):
    return foliage.bark(rng)


def birchbark(rng):
    return foliage.birchbark(rng)


def deadbark(rng):
    return foliage.deadbark(rng)


def twig(s):
    foliage.twig(s)


if __name__ == '__main__':
    whole = np.zeros((FIELD * 4, FIELD * 4, 4))
    for i, name in enumerate(FIELDS):
        paint = globals()[name]
        if 12 <= i < 15:
            field = paint(np.random.default_rng(i))
        else:
            sheet = Sheet(700 + i)
            paint(sheet)
            field = spread(sheet.image())
        whole[i // 4 * FIELD:i // 4 * FIELD + FIELD, i % 4 * FIELD:i % 4 * FIELD + FIELD] = field
    write(os.path.join(OUT, 'sprigs.webp'), whole)
    alpha = whole[..., 3].reshape(4, FIELD, 4, FIELD).mean((1, 3))
    print('covered:', ' '.join(f'{name} {alpha[i // 4, i % 4]:.2f}' for i, name in enumerate(FIELDS)))
