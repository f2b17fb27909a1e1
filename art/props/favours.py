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
from props import Prop, Shape, ball, grid, lathe, plain_box, rod, round_, tube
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


THINGS = {'FavourGearbox': gearbox, 'FavourRadiator': radiator, 'FavourDriveshaft': driveshaft, 'FavourSheepskin': sheepskin, 'FavourMirrors': mirrors, 'FavourLetter': letter}

if __name__ == '__main__':
    for name in (sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else None) or THINGS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        Prop(*(dyed(stands(THINGS[name](n))) for n in (22, 9)), reach=.4).save(name)
