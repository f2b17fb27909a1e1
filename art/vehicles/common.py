"""Things to mount that are the same on every truck: they are stored once, and each truck's part says where they stand.

    blender -b --factory-startup -P art/vehicles/common.py

Their origin is the foot that they stand on. What moves has its own space at its joint, and lies back along -z when nobody uses it.
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge')]
import shape  # noqa: E402
from kit import block, only  # noqa: E402
from outfits import horn_pipe  # noqa: E402
from panels import Detail, by_level  # noqa: E402
from parts import BLACK, STEEL  # noqa: E402
from shape import Shape, ball, box, hull, lathe, levels, node, rod, save, tube  # noqa: E402

TURNED = (0, 1, 0, 0)       # half a turn about y: from there +z leads to the rear


def crane():
    """A small crane for the corner of a bed, with a hook on its rope. Each piece: (joint, shape)."""
    post = lathe([(0, 0), (.11, 0), (.11, .018), (.062, .022), (.062, .50), (.075, .505), (.075, .54), (0, .54)], by_level(14, 8, 5), 'y', material=BLACK, crease=40).solid()
    post += only(1, lambda: sum((lathe([(0, .016), (.012, .016), (.012, .030), (0, .030)], 6, 'y', material=STEEL).solid().move(np.cos(a) * .088, 0, np.sin(a) * .088) for a in np.arange(4) * np.pi / 2 + .8), Shape()))
    arm = block((.13, .20, .14), (0, .10, 0), .012, 'redmain') + only(2, lambda: rod((-.08, .155, 0), (.08, .155, 0), .022, 8, material=STEEL)) + rod((0, .05, -.07), (0, .10, -.40), .022, by_level(8, 5, 3), material=STEEL)
    boom = block((.085, .11, 1.06), (0, 0, -.50), .010, 'redmain') + only(1, lambda: block((.089, .03, .30), (0, .0, -.62), 0, 'medDarkGrey2s'))
    jib = block((.060, .080, .98), (0, 0, .52), .006, 'RoughMetal') + only(2, lambda: lathe([(0, -.022), (.045, -.022), (.045, .022), (0, .022)], 12, 'x', material=BLACK).solid().move(0, .01, 1.04))
    hook = rod((0, 0, 0), (0, -.20, 0), .005, 5, material=BLACK) + ball(.026, 8, 5, material='redmain').move(0, -.20, 0)
    hook += only(2, lambda: tube([(0, -.20 - .05 + np.cos(a) * .036, np.sin(a) * .036) for a in np.linspace(.2, 4.2, 8)], .009, 6, up=(1, 0, 0), material=STEEL))
    return {'Post': post, 'Arm': arm, 'Boom': boom, 'Jib': jib, 'Hook': hook}


CRANE = '''[.]
AuxController.Controls.0.transformToMove = Arm
AuxController.Controls.0.type = Rotation
AuxController.Controls.0.Axis = Y
AuxController.Controls.0.speed = 0.12
AuxController.Controls.0.minValue = 0
AuxController.Controls.0.maxValue = 170
AuxController.Controls.1.transformToMove = Arm/Boom
AuxController.Controls.1.type = Rotation
AuxController.Controls.1.Axis = X
AuxController.Controls.1.speed = 0.2
AuxController.Controls.1.minValue = 0
AuxController.Controls.1.maxValue = 64
AuxController.Controls.1.additionalControls.0.transformToMove = Arm/Boom/Rail/Jib/Hook
AuxController.Controls.1.additionalControls.0.type = Rotation
AuxController.Controls.1.additionalControls.0.Axis = X
AuxController.Controls.1.additionalControls.0.minValue = 0
AuxController.Controls.1.additionalControls.0.maxValue = 64
AuxController.Controls.2.transformToMove = Arm/Boom/Rail/Jib
AuxController.Controls.2.type = Position
AuxController.Controls.2.Axis = Z
AuxController.Controls.2.speed = 0.3
AuxController.Controls.2.minValue = 0
AuxController.Controls.2.maxValue = 0.8'''


def light_mast():
    """Four lamps on a mast that lies along the roof and stands up when it gets dark."""
    foot = block((.20, .022, .16), (0, .010, 0), .005, BLACK) + only(2, lambda: sum((block((.018, .09, .10), (x, .055, 0), .005, BLACK) for x in (-.050, .050)), Shape())) + rod((-.065, .075, 0), (.065, .075, 0), .014, by_level(8, 5, 3), material=STEEL)
    outer = tube([(0, 0, .03), (0, 0, -.60)], .026, by_level(10, 6, 4), up=(0, 1, 0), material=BLACK) + only(1, lambda: tube([(0, 0, -.57), (0, 0, -.605)], .032, 10, material=STEEL))
    inner = tube([(0, 0, .05), (0, 0, .66)], .018, by_level(8, 5, 3), material=STEEL) + block((.50, .030, .030), (0, 0, .665), .005, BLACK)
    # They look up while the mast lies, and ahead when it stands.
    lamps = sum((block((.120, .050, .085), (x, .040, .665), .010, BLACK) + only(2, lambda: block((.102, .006, .067), (x, .065, .665), 0, 'lights Emissive')) for x in (-.195, -.065, .065, .195)), Shape())
    # What can be added on top: a second row, or one lamp that reaches far.
    row = block((.50, .030, .030), (0, 0, .775), .005, BLACK) + sum((rod((x, 0, .67), (x, 0, .77), .009, by_level(6, 4, 3), material=STEEL) for x in (-.22, .22)), Shape())
    row = row + sum((block((.120, .050, .085), (x, .040, .775), .010, BLACK) + only(2, lambda: block((.102, .006, .067), (x, .065, .775), 0, 'lights Emissive')) for x in (-.195, -.065, .065, .195)), Shape())
    n = by_level(18, 10, 6)
    search = rod((0, 0, .67), (0, 0, .74), .014, by_level(8, 5, 3), material=STEEL) + lathe([(0, -.055), (.070, -.040), (.100, .030), (.100, .050), (.088, .050), (0, .046)], n, 'y', material=BLACK).solid().move(0, .02, .83)
    search = search + only(2, lambda: lathe([(.088, 0), (0, .006)], n, 'y', material='lights Emissive').move(0, .071, .83))
    return {'Foot': foot, 'Mast': outer, 'Inner': inner + lamps, 'Row': row, 'Search': search}


MAST = '''[.]
AuxController.Controls.0.transformToMove = Mast
AuxController.Controls.0.type = Rotation
AuxController.Controls.0.Axis = X
AuxController.Controls.0.speed = 0.3
AuxController.Controls.0.minValue = 0
AuxController.Controls.0.maxValue = 90
AuxController.Controls.1.transformToMove = Mast/Rail/Inner
AuxController.Controls.1.type = Position
AuxController.Controls.1.Axis = Z
AuxController.Controls.1.speed = 0.3
AuxController.Controls.1.minValue = 0
AuxController.Controls.1.maxValue = 0.5

[Mast/Rail/Inner]
LightManager.Models = Mast/Rail/Inner/Row, Mast/Rail/Inner/Search

[Mast/Rail/Inner/Row]
active = false

[Mast/Rail/Inner/Search]
active = false'''


def horns():
    """Two long trumpets on short feet."""
    s = horn_pipe(.52, .070).move(.085, .085, -.26) + horn_pipe(.40, .062).move(-.085, .085, -.20)
    return {'Horns': s + only(2, lambda: sum((block((.028, .085, .024), (x, .035, z), 0, BLACK) for x, z in ((.085, -.18), (.085, .10), (-.085, -.14), (-.085, .08))), Shape()))}


def made(build):
    """All pieces at their three levels of detail, lit where they stand."""
    out = {}
    for Detail.level in (0, 1, 2):
        for name, s in build().items():
            s = shape.shade(s.move(0, 1, 0), by_level(28, 18, 12), .4, floor=.2).move(0, -1, 0).paint(dirt=.35)
            out.setdefault(name, []).append(s)
    return out


def piece(pieces, name, children=(), **pose):
    """A node with its forms for distance, at its joint."""
    own = levels(name, pieces[name], children)
    for key, value in pose.items():
        setattr(own[0], key, value)
    return own


def main():
    p = made(crane)
    rail = node('Rail', children=piece(p, 'Jib', piece(p, 'Hook', position=(0, -.05, 1.04))), rotation=TURNED)
    boom = piece(p, 'Boom', [rail], position=(0, .155, 0))
    save('Vehicles/Common/Crane', [*piece(p, 'Post', [hull('Post', box((.16, .54, .16)).move(0, .27, 0))]), *piece(p, 'Arm', boom, position=(0, .54, 0))], CRANE)
    p = made(light_mast)
    rail = node('Rail', children=piece(p, 'Inner', piece(p, 'Row') + piece(p, 'Search')), rotation=TURNED)
    save('Vehicles/Common/LightMast', [*piece(p, 'Foot', [hull('Foot', box((.20, .10, .16)).move(0, .05, 0))]), *piece(p, 'Mast', [rail], position=(0, .075, 0))], MAST)
    save('Vehicles/Common/AirHorns', levels('Horns', made(horns)['Horns'], [hull('Horns', box((.30, .15, .5)).move(0, .08, 0))]), '''[.]
AirHorn = true''')


if __name__ == '__main__':
    main()
