"""Crates with rewards, one for each rarity and holiday. A lamp on each shows from afar how good it is.

    blender -b --factory-startup -P art/props/crates.py -- [NAME ...]
"""
import os
import sys
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import props
from props import Prop, Shape, TAU, ball, box, plank, round_, skin
from shape import box as plain_box, fan, grid, lathe, spread, tube
import glb
import shape

# How strongly each lamp glows stands here; the colours are those of the markers on the map.
GLOW = {'CrateCommon': (.74, .85, .95), 'CrateUncommon': (1, .83, .10), 'CrateRare': (.66, .38, 1), 'CrateHoliday': (1, .16, .08), 'CratePumpkin': (1, .50, .05)}
for name, glow in GLOW.items():
    shape.MATERIALS[name] = glb.material(name, (*glow, 1), 0, .3, tuple(1.25 * g for g in glow))
for name, colour, metal, rough in (('CrateOlive', (.17, .19, .10), .1, .55), ('CrateViolet', (.085, .055, .13), .45, .38), ('CrateGold', (.78, .52, .16), .9, .32),
                                   ('CratePaper', (.55, .035, .035), 0, .35), ('CrateNavy', (.04, .075, .20), .1, .45), ('CrateSkin', (.80, .27, .02), 0, .45), ('CrateStem', (.16, .20, .06), 0, .8)):
    shape.MATERIALS[name] = glb.material(name, (*colour, 1), metal, rough)

W = 1.0


def corners(size, thick, material, w=W):
    """Metal caps on the eight corners."""
    cap = sum((box(tuple(size if k != a else thick for k in range(3)), tuple((w - (size if k != a else -thick)) / 2 for k in range(3)), material, .004) for a in range(3)), Shape())
    top = sum((cap.turn('y', 90 * k) for k in range(4)), Shape())
    return top.move(0, w / 2, 0) + top.turn('x', 180).move(0, w / 2, 0)


def lamp(glow, height=W):
    """A caged beacon on the lid."""
    cage = spread(tube([(.085, 0, 0), (.085, .10, 0), (.04, .14, 0), (0, .145, 0)], .008, 4, False, material='PropDark'), 4, 'y')
    return (round_([(.12, 0), (.12, .022), (0, .022)], 16, material='PropDark') + round_([(.066, .02), (.066, .09), (.04, .12), (0, .13)], 12, material=glow) + cage).move(0, height, 0)


def strap(x, material, wide=.07, proud=.012, w=W):
    """Once around the crate, across its x axis."""
    return box((wide, w + 2 * proud, w + 2 * proud), (x, w / 2, 0), material, .003)


def plain(material, height=W, at=0.0):
    return skin(plain_box((W, height, W), (0, at + height / 2, 0), material=material), 1.1)


def light(glow, height=W):
    return lathe([(.07, 0), (.07, .10), (0, .13)], 6, 'y', material=glow).move(0, height, 0)


def caps(material, size=.19):
    return sum((plain_box((size, size, size), (x * (W - size + .03) / 2, y, z * (W - size + .03) / 2), material=material) for x in (-1, 1) for y in (size / 2 - .01, W - size / 2 + .01) for z in (-1, 1)), Shape())


def finish(s, mid, flat, rarity, mass=45, height=W):
    """`mid` is what one sees from some metres on."""
    return Prop(s, mid, plain(flat, height), [((W + .02, height, W + .02), (0, height / 2, 0))], text=f'[.]\ntag = Crate\nRigidBody.mass = {mass}\nCrate.myRarity = {rarity}')


def common():
    """Pale boards in a steel frame."""
    s = Shape()
    for k in range(5):
        x = -W / 2 + W * (k + .5) / 5
        for z in (-1, 1):
            s = s + plank((W / 5 * .93, W * .97, .03), (x, W / 2, z * (W / 2 - .03))) + plank((.03, W * .97, W / 5 * .93), (z * (W / 2 - .03), W / 2, x))
        s = s + plank((W / 5 * .93, .03, W * .98), (x, W - .03, 0))
    for a in range(4):
        frame = plank((W, .10, .035), (0, .05, W / 2), 'PropPaleWood', .004) + plank((W, .10, .035), (0, W - .05, W / 2), 'PropPaleWood', .004)
        frame = frame + plank((.10, W - .20, .035), (-W / 2 + .05, W / 2, W / 2), 'PropPaleWood', .004) + plank((.10, W - .20, .035), (W / 2 - .05, W / 2, W / 2), 'PropPaleWood', .004)
        grip = tube([(-.16, .60, W / 2 + .02), (-.15, .52, W / 2 + .07), (0, .47, W / 2 + .09), (.15, .52, W / 2 + .07), (.16, .60, W / 2 + .02)], .014, 6, False, material='PropPaleWood')
        s = s + (frame + (grip if a % 2 else Shape())).turn('y', a * 90)
    s = s + strap(-.22, 'PropSteel', .05, .022) + strap(.22, 'PropSteel', .05, .022) + corners(.16, .012, 'PropSteel', W + .03) + lamp('CrateCommon')
    mid = plain('PropBoards') + strap(-.22, 'PropSteel', .05, .022) + strap(.22, 'PropSteel', .05, .022) + caps('PropSteel', .16) + light('CrateCommon')
    return finish(s, mid, 'PropBoards', 'Common')


def case(skin_, rim, glow, ribs):
    """A moulded case with a lid, latches and ribs; light leaks from under the lid."""
    lid = .72
    s = box((W * .96, lid, W * .96), (0, lid / 2, 0), skin_, .05) + box((W * .96, W - lid - .03, W * .96), (0, (W + lid + .03) / 2, 0), skin_, .05)
    s = s + box((W * .90, .05, W * .90), (0, lid + .015, 0), glow, 0)
    for a in range(4):
        side = Shape()
        for x in np.linspace(-.30, .30, ribs):
            side = side + box((.07, lid - .18, .035), (x, lid / 2, W * .48), skin_, .012)
        side = side + box((W * .98, .05, .03), (0, lid - .035, W * .485), rim, .008) + box((W * .98, .05, .03), (0, lid + .065, W * .485), rim, .008)
        if a % 2 == 0:
            for x in (-.26, .26):
                side = side + box((.10, .17, .035), (x, lid + .02, W * .50), rim, .01) + box((.055, .055, .03), (x, lid - .03, W * .525), 'PropDark', .006)
        else:
            side = side + tube([(-.17, .44, W * .49), (-.17, .44, W * .56), (.17, .44, W * .56), (.17, .44, W * .49)], .018, 6, False, material='PropDark')
        s = s + side.turn('y', a * 90)
    return s + corners(.19, .016, rim, W * .99) + lamp(glow, W - .005)


def far_case(skin_, rim, glow):
    return plain(skin_, .70) + plain(glow, .045, .715).scale(.95, 1, .95) + plain(skin_, .24, .76) + plain(rim, .05, .66).scale(1.01, 1, 1.01) + caps(rim) + light(glow)


def uncommon():
    looks = 'CrateOlive', 'PropYellow', 'CrateUncommon'
    return finish(case(*looks, 3), far_case(*looks), 'CrateOlive', 'Uncommon', 60)


def rare():
    looks = 'CrateViolet', 'CrateGold', 'CrateRare'
    return finish(case(*looks, 5), far_case(*looks), 'CrateViolet', 'Rare', 75)


def bow(material):
    loop = Shape()
    for turn, x, y, wide in ((38, .11, .075, .25), (-8, .28, .15, .14), (-62, .335, .085, .13), (0, .20, .025, .27)):
        loop = loop + box((wide, .022, .13), (0, 0, 0), material, .004).turn('z', turn).move(x, y, 0)
    tail = box((.34, .016, .10), (.19, .012, 0), material, .003)
    return loop + loop.turn('y', 180) + tail.turn('y', 50) + tail.turn('y', 115) + ball(.075, 8, 5, material=material).move(0, .05, 0)


def xmas():
    """A parcel with a ribbon, and bulbs along its lid."""
    s = box((W * .95, W * .80, W * .95), (0, W * .40, 0), 'CratePaper', .02) + box((W, .20, W), (0, W * .88, 0), 'CratePaper', .02)
    s = s + strap(0, 'CrateGold', .15, .008) + strap(0, 'CrateGold', .15, .008).turn('y', 90) + bow('CrateGold').move(0, W + .01, 0)
    bulbs = sum((ball(.028, 6, 4, material='CrateCommon' if k % 2 else 'CrateHoliday').move(x, W * .775, W * .49) for k, x in enumerate(np.linspace(-.42, .42, 8))), Shape())
    ribbon = strap(0, 'CrateGold', .15, .012) + strap(0, 'CrateGold', .15, .012).turn('y', 90)
    knot = sum((plain_box((.26, .05, .13), (0, 0, 0), material='CrateGold').turn('z', 38).move(.15, .08, 0).turn('y', a) for a in (0, 180)), Shape()).move(0, W, 0)
    return finish(s + spread(bulbs, 4, 'y'), plain('CratePaper') + ribbon + knot, 'CratePaper', 'Xmas', 40)


def july():
    """A box of fireworks: what will go up looks out of it."""
    s = box((W, .62, W), (0, .31, 0), 'CrateNavy', .02)
    for a in range(4):
        band = box((W * 1.01, .09, .02), (0, .54, W / 2), 'PropWhite', .004) + box((W * 1.01, .09, .02), (0, .08, W / 2), 'PropRed', .004)
        ring = np.stack([np.cos(np.arange(10) * TAU / 10 + TAU / 4), np.sin(np.arange(10) * TAU / 10 + TAU / 4), np.zeros(10)], -1) * np.where(np.arange(10) % 2, .42, 1)[:, None] * .15
        s = s + (band + fan(ring, (0, 0, .03), material='CrateGold', crease=5).move(0, .31, W / 2 + .008)).turn('y', a * 90)
    mid = plain('CrateNavy', .62) + plain('PropWhite', .08, .50).scale(1.01, 1, 1.01) + plain('PropRed', .08, .04).scale(1.01, 1, 1.01)
    for k, (x, z) in enumerate([(-.28, -.26), (0, -.30), (.29, -.24), (-.30, .05), (.02, .02), (.30, .08), (-.24, .31), (.05, .30), (.30, .33)]):
        tall = .26 + .10 * (k * 5 % 3)
        colour = ('PropRed', 'PropWhite', 'PropYellow')[k % 3]
        mid = mid + lathe([(.065, 0), (.065, tall), (0, tall + .15)], 5, 'y', material=colour).move(x, .58, z)
        s = s + (round_([(.06, 0), (.06, tall), (.075, tall), (0, tall + .15)], 10, material=colour) + round_([(.064, tall * .4), (.064, tall * .6)], 10, material='CrateNavy')).move(x, .58, z)
    s = s + ball(.05, 8, 5, material='CrateHoliday').move(.02, .58 + .26 + .10 + .20, .02) + corners(.14, .012, 'CrateGold', W * 1.0).scale(1, .62, 1)
    return finish(s, mid, 'CrateNavy', 'July', 40, .62)


def halloween():
    """A pumpkin with a light in it, on a few boards."""
    n, rings = 60, 18
    t = np.linspace(.02, np.pi - .02, rings)
    profile = [(max(.002, .56 * np.sin(a) ** .85), .50 - .44 * np.cos(a)) for a in t]
    body = lathe(profile, n, 'y', material='CrateSkin', crease=70)
    angle = np.arctan2(body.p[:, 2], body.p[:, 0])
    body.p[:, [0, 2]] *= (1 - .085 * np.abs(np.cos(5 * angle)) ** 6)[:, None]
    s = body + round_([(.10, .90), (.055, .97), (.045, 1.06), (.06, 1.12), (0, 1.12)], 7, material='CrateStem')

    def cut(points, out):
        """A lit opening that follows the round skin."""
        p = np.array([(x, y, 0) for x, y in points], float)
        f = fan(p, (p[:, 0].mean(), p[:, 1].mean(), .0), material='CratePumpkin', crease=5)
        f.p[:, 2] = out - .55 * f.p[:, 0] ** 2 - .55 * (f.p[:, 1] - .50) ** 2
        return f
    eye = [(-.27, .55), (-.17, .74), (-.07, .57)]
    face = Shape()
    for points in (eye, [(-x, y) for x, y in eye[::-1]], [(-.05, .50), (0, .57), (.05, .50)]):
        ring = points if sum((b[0] - a[0]) * (b[1] + a[1]) for a, b in zip(points, points[1:] + points[:1])) < 0 else points[::-1]
        face = face + cut(ring, .565)
    x = np.linspace(-.30, .30, 9)
    teeth = np.array([[.40, .35, .42, .33, .40, .33, .42, .35, .40], [.40, .25, .27, .19, .24, .19, .27, .25, .40]])
    out = lambda y: .565 - .55 * x ** 2 - .55 * (y - .50) ** 2
    face = face + grid([np.stack([x, y, out(y)], -1) for y in teeth[::-1]], material='CratePumpkin', crease=5)
    s = s + face + face.turn('y', 180)
    for k in range(5):
        s = s + plank((W / 5 * .9, .035, W), (-W / 2 + W * (k + .5) / 5, .018, 0))
    mid = lathe(profile[::3] + profile[-1:], 14, 'y', material='CrateSkin', crease=70) + lathe([(.07, .9), (.05, 1.12), (0, 1.12)], 5, 'y', material='CrateStem') + face + face.turn('y', 180)
    return finish(s, mid, 'CrateSkin', 'Halloween', 40)


CRATES = {'Easy': common, 'Medium': uncommon, 'Hard': rare, 'Xmas': xmas, 'July': july, 'Halloween': halloween}

if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else CRATES
    for name in chosen:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        CRATES[name]().save(f'Crate_{name}', 'Crates')
