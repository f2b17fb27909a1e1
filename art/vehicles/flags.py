"""Flags that fly: on a whip, which dune buggies must carry so that others see them behind a crest, and on a pole.

    /usr/bin/python3 art/vehicles/flags.py

The whip stands on its mount and leans back; wind (blue) says how freely the game lets each point of it move.
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
from shape import Shape, box, grid, lathe, node, save, tube  # noqa: E402

LONG, THICK = 1.55, .008
HIGH, WIDE, ROWS, COLUMNS = .30, .44, 6, 10

# Where whips stand on a vehicle: x, y, z. One on each side makes a pair.
MOUNTS = {15: [(.62, 1.00, -1.48)], 18: [(.535, 1.07, -1.03)], 24: [(.53, 1.30, -1.53), (-.53, 1.30, -1.53)], 29: [(.63, 1.675, -1.80)]}


def whip():
    """A rod of glass fibre in a spring, and the flag at its top."""
    sleeve = np.linspace(LONG - HIGH - .01, LONG - .01, ROWS + 1)
    heights = np.concatenate([np.linspace(.10, sleeve[0], 8)[:-1], sleeve, [LONG]])
    rod = tube([(0, y, 0) for y in heights], np.linspace(THICK, THICK * .65, len(heights)), 5, up=(0, 0, 1), material='PlateMain')
    # A rod bends more the farther it is from its foot.
    bend = lambda p: .43 * np.clip((p[:, 1] - .08) / (LONG - .08), 0, 1) ** 1.25  # noqa: E731
    rod = rod.paint(wind=bend)
    tip = lathe([(0, 0), (.008, .004), (.008, .012), (0, .018)], 8, 'y', material='flagRed').solid().move(0, LONG - .004, 0).paint(wind=.43)
    foot = lathe([(0, 0), (.013, 0), (.013, .012), *((.010 if i % 2 else .0125, .014 + i * .0045) for i in range(14)), (.009, .08), (.009, .10), (0, .105)], 10, 'y', material='black1s', crease=40).solid().paint(wind=0)
    rows = [[(0, y, -WIDE * u) for u in np.linspace(0, 1, COLUMNS + 1)] for y in sleeve]
    cloth = grid(rows, material='flagOrange', crease=180)
    cloth.c[:, 2] = np.where(cloth.p[:, 2] > -1e-6, bend(cloth.p), 1)
    # A dark band along the mast.
    cloth.m[cloth.p[cloth.f].mean(1)[:, 2] > -WIDE * .3] = 'flagDark'
    return rod + tip + foot + cloth


def mount(x, y, z):
    """A clamp around a tube of the cage, with a plate that the whip stands on."""
    return (box((.05, .010, .05), bevel=.003, material='black1s').move(x, y - .004, z) + box((.014, .07, .034), bevel=.003, material='black1s').move(x - np.sign(x) * .022, y - .035, z))


def flagpole(high=6.4, wide=1.9, tall=1.15, rows=8, columns=15):
    """A white pole on a foot of concrete, and the flag: arrows that point the way."""
    pole = tube([(0, y, 0) for y in (0, high / 2, high)], (.055, .045, .034), 12, material='PlateMain') + lathe([(0, 0), (.06, .02), (.075, .07), (.05, .13), (0, .15)], 12, 'y', material='ChrMirror', crease=60).solid().move(0, high - .01, 0)
    pole += lathe([(0, 0), (.30, 0), (.30, .10), (.26, .14), (0, .14)], 20, 'y', material='medGrey', crease=40).solid().move(0, -.04, 0)
    u, v = np.meshgrid(np.linspace(0, 1, columns + 1), np.linspace(0, 1, rows + 1))
    # The weave bends along the arrows, so that colours meet in clean lines; the flag's ends stay straight.
    bent = u + .16 * np.sin(np.pi * u) ** .7 * (.5 - np.abs(2 * v - 1))
    cloth = grid(np.stack([np.zeros_like(u), high - .12 - tall * (1 - v), -.05 - wide * bent], -1), crease=180)
    column = (cloth.f % (columns + 1)).min(1)
    cloth.m[:] = np.where((column < 4) | (column == 5) | (column == 7), 'flagDark', 'flagOrange')
    cloth.c[:, 2] = np.where((cloth.p[:, 2] > -.051) & np.isin(np.arange(len(cloth.p)) // (columns + 1), (0, rows // 2, rows)), 0, 1)
    return pole, cloth


def main():
    pole, cloth = flagpole()
    save('Props/Flagpole', [node('Pole', pole), node('Flag', cloth), node('Flag_LOD2'), node('Box_Pole', box((.14, 6.4, .14)).move(0, 3.2, 0))], '''[Flag]
Cloth.enabled = true''')
    save('Vehicles/Whip', [node('Flag', whip())], '''# The flag begins to fly when the vehicle stands.
[.]
ClothEnabler.myCloth = Flag

[Flag]
Cloth.enabled = false
NoDamage.marker = true''')
    for model, places in MOUNTS.items():
        # Whips lean back a little.
        save(f'Vehicles/{model}/Mid9', [node('Mid9', sum((mount(*p) for p in places), Shape())), node('Mid9_LOD1')], f'''# A whip stands at each of these places.
[.]
TransformContainer.count = {len(places)}
TransformContainer.positions = {', '.join('{:g} {:g} {:g}'.format(*p) for p in places)}
TransformContainer.rotations = {', '.join('-7 0 0' for _ in places)}
CommonModel.path = Vehicles/Whip''')


if __name__ == '__main__':
    main()
