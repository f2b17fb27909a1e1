"""What people elsewhere give for the stories: small things that are photographed for the results of missions, and lie beside the truck that they are for until they are built in.

    blender -b --factory-startup -P art/props/favours.py -- [NAME ...]
    blender -b --factory-startup -P art/interface/favours.py -- [NAME ...]

The second command takes their pictures. A thing is named after its text.
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, HERE)
import props
from props import TAU, Prop, Shape, ball, grid, lathe, plain_box, rod, round_, tube
from people import dyed
from salvage import stands


def ring_of(count, radius, thing):
    """Copies of a thing around the x axis."""
    return sum((thing.move(0, radius, 0).turn('x', 360 * i / count) for i in range(count)), Shape())


def wire(points, radius, material, n=8):
    """A hose or cable that bends softly."""
    p = np.asarray(points, float)
    t = np.linspace(0, len(p) - 1, 6 * len(p) - 5)
    p = np.stack([np.interp(t, range(len(p)), p[:, i]) for i in range(3)], -1)
    for _ in range(5):
        p[1:-1] = (p[:-2] + 2 * p[1:-1] + p[2:]) / 4
    return tube(p, radius, n, up=(.31, .02, .95), material=material)


def bolt(x, size=.016, high=.02):
    return lathe([(0, 0), (size, 0), (size, high), (0, high)], 6, 'x', material='Chromes01').move(x, 0, 0)


def gearbox(n):
    """A bell, a ribbed box and the long tail with the lever on it."""
    s = lathe([(0, -.52), (.27, -.52), (.27, -.48), (.25, -.47), (.17, -.22), (.15, -.20), (0, -.20)], n, 'x', material='RoughMetal', crease=35)
    s = s + plain_box((.42, .34, .30), (0, 0, 0), .04, material='RoughMetal') + sum((plain_box((.018, .37, .33), (x, 0, 0), .03, material='RoughMetal') for x in (-.12, -.04, .04, .12)), Shape())
    s = s + lathe([(0, .20), (.14, .20), (.09, .30), (.07, .58), (.10, .59), (.10, .63), (0, .63)], n, 'x', material='RoughMetal', crease=35) + lathe([(0, .62), (.035, .62), (.035, .72), (0, .72)], n, 'x', material='Chromes01')
    s = s + ring_of(10, .245, bolt(-.485)) + rod((.10, .17, 0), (.16, .50, 0), .014, 8, material='Chromes01') + ball(.045, n, 8, material='PropRed').move(.165, .53, 0)
    return s + plain_box((.20, .02, .16), (0, .185, 0), .008, material='Chromes01')


def radiator(n):
    """Cores between two tanks, with a cap and a hose."""
    s = plain_box((.84, .52, .05), (0, .38, 0), material='PropDark')
    fins = sum((plain_box((.010, .52, .072), (x, .38, 0), material='PropSteelLight') for x in np.linspace(-.40, .40, 27)), Shape())
    rows = sum((plain_box((.82, .006, .066), (0, y, 0), material='PropSteel') for y in np.linspace(.15, .61, 12)), Shape())
    s = s + fins + rows + sum((plain_box((.92, .11, .13), (0, y, 0), .03, material='CanvasYellow') for y in (.07, .69)), Shape())
    s = s + sum((plain_box((.035, .56, .10), (x, .38, 0), .008, material='PropDark') for x in (-.44, .44)), Shape())
    s = s + round_([(.05, .74), (.05, .78), (.065, .78), (.065, .81), (0, .81)], n, material='Chromes01').move(-.22, 0, 0)
    return s + wire([(.28, .68, .05), (.28, .70, .17), (.30, .80, .22), (.34, .94, .22)], .042, 'PropDark', n)


def driveshaft(n):
    """A long tube with a joint and a flange at each end."""
    s = lathe([(0, -.62), (.075, -.62), (.085, -.58), (.085, .58), (.075, .62), (0, .62)], n, 'x', material='PropRed', crease=35)
    for side in (-1, 1):
        end = plain_box((.14, .035, .12), (.68, .07, 0), .012, material='RoughMetal') + plain_box((.14, .035, .12), (.68, -.07, 0), .012, material='RoughMetal')
        end = end + rod((.73, -.11, 0), (.73, .11, 0), .032, n, material='Chromes01') + rod((.73, 0, -.11), (.73, 0, .11), .032, n, material='Chromes01')
        end = end + plain_box((.12, .12, .035), (.77, 0, .07), .012, material='RoughMetal') + plain_box((.12, .12, .035), (.77, 0, -.07), .012, material='RoughMetal')
        end = end + lathe([(0, .82), (.14, .82), (.14, .86), (0, .86)], n, 'x', material='RoughMetal', crease=35) + ring_of(6, .11, bolt(.86))
        s = s + (end if side > 0 else end.turn('y', 180))
    return s


def paint(n):
    """An open pot, blue down its sides, with the brush across it."""
    s = round_([(0, 0), (.20, 0), (.20, .015), (.19, .02), (.19, .38), (.205, .385), (.205, .405), (.18, .405), (.175, .36)], n, material='PropSteelLight')
    s = s + round_([(.178, .355), (0, .36)], n, material='CanvasBlue') + round_([(.193, .10), (.193, .29)], n, material='CanvasWhite') + round_([(.195, .15), (.195, .24)], n, material='CanvasBlue')
    runs = sum((wire([(.200 * np.cos(a), .405, .200 * np.sin(a)), (.208 * np.cos(a), .36, .208 * np.sin(a)), (.196 * np.cos(a), .36 - long, .196 * np.sin(a))], wide, 'CanvasBlue') for a, long, wide in ((-1.2, .16, .016), (-1.6, .09, .020), (-1.95, .21, .013), (-.8, .07, .015), (1.4, .12, .016))), Shape())
    handle = tube([(.21 * np.cos(a), .36 - .30 * np.sin(a), .02 - .21 * np.sin(a)) for a in np.linspace(0, np.pi, 15)], .006, 6, material='PropDark')
    brush = plain_box((.30, .022, .045), (.12, 0, 0), .01, material='PropRed') + plain_box((.06, .028, .085), (-.06, 0, 0), .004, material='Chromes01') + plain_box((.11, .024, .080), (-.14, 0, 0), .008, material='CanvasBlue')
    return s + runs + handle + brush.turn('y', 20).move(.05, .422, .03)


def coil(n):
    """A red can in its clamp, with its black head and the thick wire."""
    s = round_([(0, 0), (.085, 0), (.095, .015), (.095, .34), (.10, .345), (.10, .36), (0, .365)], n, material='PropRed')
    s = s + round_([(.085, .36), (.075, .41), (.040, .43), (.036, .50), (.022, .51), (0, .51)], n, material='PropDark')
    s = s + round_([(.098, .13), (.104, .135), (.104, .225), (.098, .23)], n, material='Chromes01') + plain_box((.05, .10, .07), (0, .18, -.125), .008, material='Chromes01')
    s = s + sum((round_([(.014, .38), (.014, .44), (0, .44)], 8, material='Chromes01').move(x, 0, .0) for x in (-.062, .062)), Shape())
    return s + wire([(0, .48, 0), (0, .60, 0), (.10, .64, .02), (.19, .50, .06), (.18, .24, .12), (.15, .018, .20), (.02, .018, .24), (-.16, .018, .20)], .016, 'PropDark')


def carburettor(n):
    """Two throats on a body full of screws, with a float chamber beside it."""
    s = plain_box((.40, .05, .26), (0, .025, 0), .015, material='RoughMetal') + plain_box((.34, .20, .20), (0, .15, 0), .03, material='CanvasYellow')
    for x in (-.085, .085):
        s = s + round_([(.060, .24), (.066, .27), (.085, .37), (.095, .40), (.088, .405), (.060, .35), (.050, .26), (0, .26)], n, material='Chromes01').move(x, 0, 0)
    s = s + round_([(0, .05), (.075, .05), (.085, .07), (.085, .22), (.095, .225), (.095, .25), (.05, .27), (0, .27)], n, material='CanvasYellow').move(.25, 0, .02)
    s = s + rod((-.24, .13, .07), (.24, .13, .07), .012, 8, material='Chromes01') + plain_box((.018, .15, .05), (-.23, .18, .07), .006, material='Chromes01')
    s = s + sum((lathe([(0, .10), (.018, .10), (.018, .125), (0, .125)], 8, 'z', material='Chromes01').move(x, y, 0) for x in (-.12, 0, .12) for y in (.10, .21)), Shape())
    return s + wire([(.25, .26, .02), (.25, .34, .02), (.31, .38, .02), (.39, .35, .02)], .018, 'PropRed')


def sheepskin(n):
    """A fleece, thick and curly, with four corners where the legs were."""
    fine = n > 10
    long, wide = (56, 38) if fine else (18, 12)
    x, z = np.meshgrid(np.linspace(-1, 1, long), np.linspace(-1, 1, wide), indexing='ij')
    rng = np.random.default_rng(2)
    curls = rng.uniform(-1, 1, (260, 2))
    near = np.min(np.hypot(x[..., None] - curls[:, 0], .7 * (z[..., None] - curls[:, 1])), -1)
    edge = np.clip(5 * (1 - np.maximum(np.abs(x), np.abs(z))), 0, 1) ** .5
    high = edge * (.10 - .55 * near) + .012
    across = .36 * (.68 + .42 * np.abs(x) ** 3 - .08 * np.cos(6 * x))
    top = grid(np.stack([.62 * x * (1 - .10 * z ** 2), high + .05 * np.sin(2.2 * x + .8) ** 2, z * across], -1), material='CanvasWhite', crease=180)
    if np.mean(np.cross(top.p[top.f[:, 1]] - top.p[top.f[:, 0]], top.p[top.f[:, 2]] - top.p[top.f[:, 0]])[:, 1]) < 0:
        top = top.flip()
    return top


def mirrors(n):
    """Two round mirrors on their arms."""
    def one():
        s = lathe([(0, -.055), (.08, -.045), (.145, 0), (.150, .012), (.138, .018)], n, 'z', material='Chromes01', crease=50) + lathe([(.138, .016), (0, .017)], n, 'z', material='CanvasBlue')
        s = s + lathe([(.132, .0175), (0, .0185)], n, 'z', material='PropSteelLight')
        return s.move(0, .40, 0) + wire([(0, .40, -.05), (0, .30, -.10), (0, .10, -.09), (0, .02, -.02)], .014, 'Chromes01') + plain_box((.10, .025, .12), (0, .0125, 0), .008, material='PropDark')
    return one().turn('y', 14).move(-.19, 0, 0) + one().turn('y', -16).move(.19, 0, -.08)


def letter(n):
    """A letter that has been on its way for long, with a stamp and a red seal."""
    s = plain_box((.58, .012, .38), (0, 0, 0), .004, material='CanvasWhite')
    flap = [(-.285, .0075, -.185), (.285, .0075, -.185), (0, .0100, .05)]
    s = s + sum((rod(end, flap[2], .003, 5, material='SawnRing') for end in flap[:2]), Shape())
    s = s + round_([(.050, 0), (.048, .012), (.034, .014), (.030, .010), (0, .010)], n, material='PropRed').move(0, .008, .05)
    s = s + plain_box((.09, .004, .11), (.22, .008, .11), material='CanvasBlue') + plain_box((.065, .004, .085), (.22, .0095, .11), material='CanvasYellow')
    return s.turn('x', 55)


def banner(n):
    """What the people in the stands hold up."""
    wave = lambda t: .05 * np.sin(5 * t)
    rows = np.linspace(0, .55, 3)
    cloth = grid([[(x, .45 + y, wave(x)) for x in np.linspace(-.62, .62, 17)] for y in rows], material='CanvasOrange', crease=80)
    s = cloth.move(0, 0, .004) + cloth.flip().move(0, 0, -.004) + sum((rod((x, 0, wave(x)), (x, 1.08, wave(x)), .018, 8, material='PropPaleWood') for x in (-.64, .64)), Shape())
    t = np.linspace(0, TAU, 25)[:-1]
    heart = np.stack([.0125 * 16 * np.sin(t) ** 3, .74 + .0125 * (13 * np.cos(t) - 5 * np.cos(2 * t) - 2 * np.cos(3 * t) - np.cos(4 * t))], -1)
    for z in (-1, 1):
        sign = Shape([(x, y, wave(x) + z * .012) for x, y in [(0, .74), *heart]], [(0, i + 1, (i + 1) % 24 + 1) for i in range(24)], 'CanvasWhite')
        s = s + (sign if z < 0 else sign.flip())
    return s


def bumper(n):
    """A bumper with the dent that the pit talks about."""
    def bent(p):
        q = p.copy()
        near = np.exp(-((p[:, 0] - .14) / .13) ** 2)
        q[:, 2] -= .11 * near * (1 - .3 * (p[:, 1] - .2) / .1) + .16 * np.maximum(np.abs(p[:, 0]) - .5, 0) ** 1.5 * 3
        q[:, 1] -= .025 * near
        return q
    x = np.linspace(-.72, .72, 41)
    # Seen from its end: a lip below and above, and a broad band between them.
    profile = ((.09, -.03), (.085, .02), (.115, .035), (.135, .015), (.265, .015), (.285, .035), (.315, .02), (.31, -.03))
    inside = [(y + (.2 - y) * .08, z - .014) for y, z in reversed(profile)]
    s = grid([[(a, y, z) for y, z in (*profile, *inside, profile[0])] for a in x], material='Chromes01', crease=30)
    if np.cross(s.p[s.f[:, 1]] - s.p[s.f[:, 0]], s.p[s.f[:, 2]] - s.p[s.f[:, 0]])[np.ptp(s.p[s.f][:, :, 2], 1) == 0][0, 2] < 0:
        s = s.flip()
    s = s + sum((lathe([(0, .0), (.055, .0), (.055, .05), (.035, .065), (0, .065)], n, 'z', material='PropDark').move(a, .20, .015) for a in (-.40, .48)), Shape())
    return s.map(bent) + sum((plain_box((.06, .08, .24), (a, .20, -.15), .01, material='PropRust') for a in (-.40, .48)), Shape())


def horns(n):
    """Two ship's horns, a long one and a short one, on the bottle of air that blows them."""
    def one(long, wide):
        s = lathe([(0, -.08), (.075, -.08), (.085, -.06), (.085, .05), (.075, .07), (.030, .08), (.034, .35 * long), (.052, .62 * long), (.085, .82 * long), (.72 * wide, .95 * long), (wide, long), (.97 * wide, long + .012), (.66 * wide, .94 * long), (.070, .80 * long), (0, .60 * long)], n, 'z', material='CanvasYellow', crease=40)
        s = s + lathe([(.088, -.045), (.094, -.04), (.094, .03), (.088, .035)], n, 'z', material='Chromes01', crease=40)
        return s + sum((rod((0, -.30, z), (0, -.03, z), .018, 8, material='Chromes01') for z in (0, .38 * long)), Shape())
    s = one(1.05, .22).move(-.20, .56, -.45) + one(.72, .17).move(.22, .56, -.45)
    bottle = lathe([(0, -.47), (.06, -.46), (.12, -.42), (.14, -.36), (.14, .36), (.12, .42), (.06, .46), (0, .47)], n, 'x', material='PropRed', crease=50) + sum((lathe([(.141, x - .025), (.150, x - .02), (.150, x + .02), (.141, x + .025)], n, 'x', material='Chromes01', crease=40) for x in (-.25, .25)), Shape())
    s = s + bottle.move(0, .16, -.33) + plain_box((.74, .035, .56), (0, .29, -.28), .01, material='PropDark') + sum((plain_box((.07, .05, .34), (x, .025, -.33), .01, material='PropDark') for x in (-.25, .25)), Shape())
    return s + sum((wire([(.46 * side, .16, -.33), (.56 * side, .22, -.40), (.50 * side, .50, -.62), (.21 * side, .56, -.53)], .016, 'PropDark') for side in (-1, 1)), Shape())


def sofa(n):
    """A sofa that two people have sat on for very long: a hollow for each, and one cushion that isn't of the family."""
    def cushion(size, material):
        """Square, but stuffed."""
        return ball(1, n + 2, n // 2 + 3, material=material, crease=70).map(lambda p: np.sign(p) * np.abs(p) ** (.30, .55, .30) * np.asarray(size) / 2)

    s = plain_box((1.50, .16, .68), (0, .20, 0), .03, material='CanvasRed') + sum((round_([(0, 0), (.022, 0), (.036, .13), (0, .13)], 8, material='SawnWood').move(x, 0, z) for x in (-.66, .66) for z in (-.27, .27)), Shape())
    s = s + sum((cushion((.62, .20, .60), 'PropRed').move(x, .36, .05) for x in (-.305, .305)), Shape())
    s = s + sum((cushion((.62, .20, .52), 'PropRed').turn('x', 80).move(x, .66, -.23) for x in (-.305, .305)), Shape())
    s = s + plain_box((1.40, .66, .10), (0, .52, -.34), .04, material='CanvasRed')
    for side in (-1, 1):
        s = s + plain_box((.15, .34, .70), (.70 * side, .38, 0), .04, material='CanvasRed') + lathe([(0, -.36), (.085, -.36), (.098, -.345), (.098, .345), (.085, .36), (0, .36)], n, 'z', material='CanvasRed', crease=50).move(.71 * side, .56, 0)
        s = s + lathe([(.05, .361), (.045, .372), (0, .375)], n, 'z', material='SawnWood', crease=50).move(.71 * side, .56, 0)
    return s + cushion((.38, .15, .38), 'CanvasYellow').turn('x', 66).turn('z', 16).move(.40, .62, .02)


def fireworks(n):
    """An open crate of rockets in all colours."""
    w, d, h = .74, .46, .34
    s = plain_box((w, .025, d), (0, .0125, 0), material='PropPaleWood')
    for y in (.065, .175, .285):
        s = s + sum((plain_box((w, .095, .022), (0, y, side * d / 2), .004, material='SawnWood') + plain_box((.022, .095, d), (side * w / 2, y, 0), .004, material='SawnWood') for side in (-1, 1)), Shape())
    s = s + sum((plain_box((.05, h, .03), (x * (w / 2 - .03), h / 2, z * (d / 2 + .02)), .004, material='PropPaleWood') for x in (-1, 1) for z in (-1, 1)), Shape())
    colours = ('CanvasRed', 'CanvasBlue', 'CanvasYellow', 'CanvasWhite', 'CanvasOrange', 'PropGreen')
    rng = np.random.default_rng(5)
    for i, (x, z) in enumerate([(x, z) for z in (-.13, .0, .13) for x in (-.27, -.135, 0, .135, .27)]):
        body, tip = colours[i * 5 % 6], colours[(i * 5 + 2) % 6]
        r, long = ((.045, .30), (.055, .36), (.038, .26))[i % 3]
        rocket = round_([(0, 0), (r, 0), (r, long), (0, long)], n // 2, material=body) + round_([(r * 1.25, long), (0, long + 2.6 * r)], n // 2, material=tip)
        rocket = rocket + round_([(r * 1.02, long * .40), (r * 1.04, long * .42), (r * 1.04, long * .62), (r * 1.02, long * .64)], n // 2, material=tip) + rod((r * 1.1, -.16, 0), (r * 1.1, long * .6, 0), .008, 5, material='PropPaleWood')
        s = s + rocket.turn('y', float(rng.uniform(0, 360))).turn('z', float(rng.uniform(-9, 9) - 22 * x)).turn('x', float(rng.uniform(-5, 5) + 45 * z)).move(x, .19 + float(rng.uniform(0, .10)), z)
    return s


def sausages(n):
    """A wooden tub full of fat sausages, and a string of them that wants to get out."""
    fine = 9 if n > 10 else 5

    def one(a, b, sinks=.05, radius=.058):
        a, b = np.asarray(a, float), np.asarray(b, float)
        t = np.linspace(0, 1, fine)[:, None]
        thick = radius * np.maximum(np.sin(np.pi * np.linspace(.03, .97, fine)), 0) ** .33
        s = tube(a + (b - a) * t - 4 * t * (1 - t) * (0, sinks, 0), thick, max(n // 2, 6), up=(.31, .02, .95), material='RedGlassMain', crease=70)
        return s + sum((ball(.020, 6, 4, material='CanvasWhite').move(*end) for end in (a, b)), Shape())

    s = round_([(0, 0), (.30, 0), (.36, .30), (.335, .30), (.32, .22), (0, .22)], n, material='SawnWood')
    s = s + sum((round_([(r, y), (r + .010, y + .004), (r + .020, y + .036), (r + .008, y + .04)], n, material='PropDark') for r, y in ((.308, .05), (.344, .22))), Shape())
    for high, lie, turn in ((.27, (-.22, -.11, 0, .11, .22), 8), (.345, (-.17, -.055, .06, .175), 70), (.425, (-.10, .01, .12), -28), (.50, (0,), 35)):
        s = s + sum((one((-w, 0, z), (w, 0, z), -.035).turn('y', turn).move(0, high, 0) for z in lie for w in (min(.155, np.sqrt(.32 ** 2 - z * z)),)), Shape())
    string = [(.10, .46, .16), (.22, .41, .34), (.25, .18, .42), (.20, .06, .60), (-.02, .055, .70)]
    return s + sum((one(a, b, sinks) for a, b, sinks in zip(string, string[1:], (-.05, -.02, .0, .0))), Shape())


THINGS = {'FavourGearbox': gearbox, 'FavourRadiator': radiator, 'FavourDriveshaft': driveshaft, 'FavourPaint': paint, 'FavourCoil': coil, 'FavourCarburettor': carburettor,
          'FavourSheepskin': sheepskin, 'FavourMirrors': mirrors, 'FavourLetter': letter, 'FavourStands': banner, 'FavourPit': bumper, 'FavourHorns': horns, 'FavourSofa': sofa,
          'FavourFireworks': fireworks, 'FavourSausages': sausages}

if __name__ == '__main__':
    for name in (sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else None) or THINGS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        Prop(*(dyed(stands(THINGS[name](n))) for n in (22, 9)), reach=.4).save(name)
