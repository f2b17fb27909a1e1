"""People: set down as groups that stand about, and photographed in rows for the crowd on the stands. `bodies.py` models them, `looks.py` paints what they wear.

    blender -b --factory-startup -P art/props/people.py -- [looks] [groups] [Marshal ...] [crowd]
"""
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'forge'), os.path.join(HERE, '..', 'nature')]
import attire  # noqa: E402
import looks  # noqa: E402
import props  # noqa: E402
from bodies import Body  # noqa: E402
from props import Prop, Shape  # noqa: E402
from shape import rotation  # noqa: E402

OUT = os.path.join(HERE, '..', '..', 'content', 'Props')
# The crowd's picture: rows of people who sit, shown from the knees up, then a row of people who stand, and the same ones from behind, mirrored: their outlines are those of the row above.
# All in metres; a row closes at its sides.
PAGE, SEATS, SIT, PLACES, STAND = 9.0, 16, 1.2, 14, 2.1

# Things in plain colours share a palette: what is of one material is drawn at once.
PLAIN = {'PropSteel': (.22, .23, .24), 'PropBoards': (.20, .125, .07), 'PropPaleWood': (.36, .27, .17), 'PropDark': (.045, .047, .05), 'PropWhite': (.70, .69, .65), 'PropRed': (.46, .045, .03), 'PropBlue': (.04, .12, .27),
         'PropYellow': (.62, .38, .035), 'PropGreen': (.08, .17, .09), 'TyreTread': (.024, .023, .022), 'tyreDetail': (.020, .020, .020), 'black1s': (.016, .016, .018), 'Chromes01': (.36, .365, .37), 'PlateMain': (.62, .60, .50),
         'RedGlassMain': (.32, .012, .010), 'CanvasRed': (.50, .035, .025), 'CanvasWhite': (.72, .71, .67), 'CanvasYellow': (.72, .42, .04), 'CanvasBlue': (.04, .13, .30), 'CanvasOrange': (.60, .17, .022), 'CanvasGrey': (.20, .22, .22),
         'SawnWood': (.47, .34, .20), 'SawnRing': (.34, .23, .125), 'Scales': (.072, .070, .045), 'Plumes': (.34, .37, .41)}
COLOURS = [tuple(c) for c in dict.fromkeys(PLAIN.values())]
CELLS = 5                  # of the palette's sides


def dyed(s):
    """The same shape with all its plain materials taken from the palette."""
    s = s.copy()
    corner = s.f.reshape(-1)
    s.p, s.n, s.uv, s.c, s.f = s.p[corner], s.n[corner], s.uv[corner], s.c[corner], np.arange(len(corner)).reshape(-1, 3)
    for name, colour in PLAIN.items():
        at, some = COLOURS.index(colour), s.m == name
        s.uv[some.repeat(3)] = (at % CELLS + .5) / CELLS, (at // CELLS + .5) / CELLS
        s.m[some] = 'PropPeople'
    return s


def palette():
    from foliage import write
    picture = np.ones((CELLS * 16, CELLS * 16, 4))
    for i, colour in enumerate(COLOURS):
        x, y = i % CELLS * 16, i // CELLS * 16
        picture[y:y + 16, x:x + 16, :3] = np.sqrt(colour)
    write(f'{OUT}/people.webp', picture, 95)


# ---- what they hold and wear --------------------------------------------------------------------

# In the right hand's space, for a left hand mirrored: the fingers point along y, the thumb along x, the palm looks along z.
def cup(colour='CanvasRed'):
    return props.lathe([(0, -.046), (.034, -.046), (.038, .046), (.033, .046), (.031, .030), (0, .030)], 10, 'x', material=colour, crease=50).move(.004, .062, .046)


def can():
    return props.lathe([(0, -.060), (.026, -.060), (.032, -.052), (.032, .050), (.026, .060), (0, .060)], 10, 'x', material='CanvasBlue', crease=50).move(.006, .062, .042)


def phone():
    return props.plain_box((.150, .074, .009), (.012, .078, .030), material='PropDark')


def torch():
    """A microphone."""
    return props.lathe([(0, -.085), (.011, -.085), (.015, .060), (0, .060)], 7, 'x', material='PropDark').move(.02, .055, .034) + props.lathe([(0, .060), (.020, .064), (.026, .086), (.018, .108), (0, .114)], 8, 'x', material='PropSteel').move(.02, .055, .034)


def envelope():
    """Held up, so that all see that there is post."""
    return props.plain_box((.25, .165, .004), (.02, .150, .020), material='PropWhite') + props.plain_box((.034, .042, .002), (.118, .205, .023), material='PostRed')


def spanner():
    return props.plain_box((.26, .020, .010), (.07, .058, .036), material='PropSteelLight') + props.plain_box((.045, .050, .012), (.215, .058, .036), material='PropSteelLight')


def flagpole(colour):
    """A flag that flies from the hand."""
    cloth = props.grid([[(.40 + .55 * h, .060 + t * .80, .036 + .07 * np.sin(4.4 * t + 2 * h) * t) for t in np.linspace(0, 1, 7)] for h in (0, .5, 1)], material=colour, crease=80)
    return props.rod((-.14, .060, .036), (.98, .060, .036), .011, 5, material='PropPaleWood') + cloth + cloth.flip()


def chair(colour, x, z, look):
    """A folding one, for whoever sits there and looks that way: its cloth, and a plain form for afar."""
    seat = props.plain_box((.50, .03, .44), (0, .43, .10), material=colour) + props.plain_box((.50, .42, .03), (0, 0, 0), material=colour).turn('x', -14).move(0, .68, -.17)
    legs = sum((props.rod((a, 0, -.12), (a, .62, .30), .012, 4, material='PropSteel') + props.rod((a, 0, .30), (a, .86, -.20), .012, 4, material='PropSteel') + props.plain_box((.05, .02, .40), (a, .64, .08), material='PropDark') for a in (-.27, .27)), Shape())
    return [f.turn('y', 180 + look).move(x, 0, z) for f in (seat + legs, seat)]


def flag(x, y, z, lean, colour):
    """In the hands of who stands at a place: they hold its stick before their chest."""
    cloth = props.grid([[(t * .66, 1.36 - h - .08 * t, .06 * np.sin(4 * t + 2 * h)) for t in np.linspace(0, 1, 5)] for h in (0, .44)], material=colour, crease=80)
    # Sticks are widened from afar as wires are, or the cloth would fly alone.
    stick = props.rod((0, -.12, 0), (0, 1.40, 0), .014, 4, material='PropPaleWood', crease=180).paint(free=0)
    return (stick + cloth + cloth.flip()).turn('z', lean).move(x, y + 1.12, z - .06)


def cooler(x, z, look):
    """A box for cold drinks, which also is a seat."""
    s = props.box((.62, .34, .38), (0, .18, 0), 'CanvasBlue', .02) + props.box((.65, .07, .41), (0, .385, 0), 'PropWhite', .02) + props.rod((-.20, .30, -.215), (.20, .30, -.215), .012, 4, material='PropWhite')
    return [f.turn('y', 180 + look).move(x, 0, z) for f in (s, props.plain_box((.64, .42, .40), (0, .21, 0), material='CanvasBlue'))]


def easel():
    """A picture that is being painted: a viaduct over ripe fields."""
    s = sum((props.rod((x, 0, z), (x * .25, 1.75, .02), .014, 5, material='PropPaleWood') for x, z in ((-.38, -.08), (.38, -.08), (0, .52))), Shape()) + props.plain_box((.80, .03, .07), (0, .86, -.06), material='PropPaleWood')
    canvas = props.plain_box((.86, .62, .022), (0, 0, 0), material='PropWhite')
    paint = ((.82, .30, 0, .14, 'CanvasBlue'), (.44, .09, -.12, .20, 'PropWhite'), (.82, .29, 0, -.15, 'PropPaleWood'), (.82, .05, 0, .055, 'PropSteel'), *((.035, .15, x, -.02, 'PropSteel') for x in (-.34, -.17, 0, .17, .34)), (.82, .06, 0, -.21, 'CanvasYellow'), (.16, .13, .27, -.06, 'PropPaleWood'))
    canvas = canvas + sum((props.plain_box((w, h, .004), (x, y, -.012 - .0008 * k), material=m) for k, (w, h, x, y, m) in enumerate(paint)), Shape())
    return (s + canvas.turn('x', 8).move(0, 1.20, -.05)).turn('y', 180)


def log(a, b, thick):
    """One that was felled long enough ago to be a bench."""
    a, b = np.array(a), np.array(b)
    out = (b - a) / np.linalg.norm(b - a)
    s = props.rod(tuple(a), tuple(b), thick, 13, material='PropBoards')
    for k, (share, m) in enumerate(((.88, 'SawnWood'), (.62, 'SawnRing'), (.54, 'SawnWood'), (.22, 'SawnRing')), 1):
        s = s + props.rod(tuple(a - out * .006 * k), tuple(b + out * .006 * k), thick * share, 11, material=m)
    return s


# ---- groups that stand about ---------------------------------------------------------------------

def group(*people, things=(), logs=(), cards=()):
    """People at x, z who look that way (0 is -z, 90 is -x), with what stands between them, and what shows of them from afar. `up` sets one on another's shoulders, `eyes` says at whom one looks. Each of `cards` is where the first stands, how many there are, and who the first is in `CAST`; who sits is half in the ground."""
    forms = [Shape(), Shape()]
    mood, bodies, faces = np.random.default_rng([len(people), round(abs(people[0][2]) * 10)]), [], []
    for k, (x, z, look, who) in enumerate(people):
        up = who.pop('up', 0)
        if not up and len(people) > 1:
            # Nobody holds his head and his back quite like the next.
            turned, bowed, bent, swayed = mood.uniform((-.34, -.05, -.03, .7), (.34, .12, .04, 1.15))
            who = dict(look=turned, nod=bowed, lean=.01 + bent, sway=swayed) | who
        target, turn = who.pop('eyes', None), rotation('y', 180 + look)
        body, at = Body(seed=k * 7 + len(people) + round(abs(x * 100)), **who), np.array((x, up, z)) + turn @ (0, 0, -.085 * bool(up))
        bodies.append((body, at, turn, target))
        faces.append(turn @ body.eyes() + at)
    for (body, at, turn, target), face in zip(bodies, faces):
        if target is not None:
            # Heads turn only so far.
            x, y, z = turn.T @ (faces[target] - face)
            body.look, body.nod = np.clip(np.arctan2(x, z), -1.1, 1.1), np.clip(np.arctan2(-y, np.hypot(x, z)), -.5, .4) - body.lean
        forms = [f + body.shape(near).turn('y', np.degrees(np.arctan2(turn[0, 2], turn[2, 2]))).move(*at) for f, near in zip(forms, (True, False))]
    for thing in things:
        forms = [f + looks.coloured(t) for f, t in zip(forms, thing)]
    forms = [f + dyed(log(*ends)) for f in forms for ends in logs] if logs else forms
    # They sway a little, the head most.
    forms = [f.paint(wind=lambda p: .4 * np.clip(p[:, 1] / 1.8, 0, 1) ** 1.5) for f in forms]
    return Prop(*forms, sum((card(x - PAGE / PLACES / 2, count, -.45 * bool(sits), z, 0, True, at=at) for x, z, count, at, *sits in cards), Shape()) if cards else None, reach=.6)


def who(face, top, bottom, shoes='boots', hat=None, **more):
    return dict(face=face, top=top, bottom=bottom, shoes=shoes, hat=hat, **more)


def fans(*people, at=10):
    """Six who have stopped wherever there was room, and look at different things."""
    spots = ((-1.52, .34, -38), (-.66, -.26, 14), (.22, .46, -16), (1.50, .06, 40), (-.98, 1.22, -8), (.92, 1.04, 22))
    return group(*((x, z, look, p) for (x, z, look), p in zip(spots, people)), cards=((-1.15, 0, 4, at), (-.82, .85, 3, 17 - at)))


def friends(a, b, at=7):
    return group((-.52, 0, -46, a), (.46, .06, 34, b), cards=((-.35, 0, 2, at),))


def alone(one, at):
    return group((0, 0, 0, one), cards=((0, 0, 1, at),))


def camp(a, b, c, at=(9, 13, 7), seats=('CanvasBlue', 'CanvasRed')):
    """By a fire: two have chairs, the third tells them something."""
    return group((-.75, .1, -24, a), (.25, .35, 12, b), (1.25, -.40, 66, c), things=(chair(seats[0], -.75, .1, -24), chair(seats[1], .25, .35, 12)), cards=((-.75, .1, 1, at[0], True), (.25, .35, 1, at[1], True), (1.25, -.4, 1, at[2])))


def crew(a, b, at=0):
    """One works on the ground, the other watches."""
    return group((-.6, .1, -78, a), (.62, .2, 52, b), cards=((-.6, .1, 1, at), (.62, .2, 1, at + 1)))


def ines(**pose):
    return group((0, 0, 0, who('ines', 'field shirt', None, hat='sun', attire=(attire.skirt('SkirtBrick', 'SkirtHem'), attire.scarf('ScarfTeal')), **pose)))


def marta(**pose):
    return group((0, 0, 0, who('marta', 'post coat', None, 'dark boots', 'post', holds={1: envelope()}, attire=(attire.skirt('SkirtGrey', 'PostRed', tucked=False), attire.tie('PostRed'), attire.satchel('Leather', 'PropDark')), **pose)))


def bruno(**pose):
    return group((0, 0, 0, who('bruno', 'red jacket', 'jeans', 'dark boots', belly=.035, broad=1.06, holds={1: torch()}, attire=(attire.lapels('RibRed', 'CanvasYellow'),), **pose)))


SITS = dict(legs='sit', right='cup', left='knee', holds={1: cup()}, lean=-.06)
KNEELS = dict(legs='crouch', right='work', lean=.26, nod=.25, holds={1: spanner()})
THINGS = {
    'Fans0': lambda: fans(who('tom', 'team red', 'jeans', 'trainers', right='up', left='fist', legs='wide'), who('maya', 'striped', 'dark jeans', 'white', right='wave', left='hip', weight=-1), who('abel', 'team blue', 'khaki', 'white', 'cap red', right='fist', left='hang', legs='ease'),
                          who('otto', 'check green', 'khaki', belly=.045, hat='cap sand', right='fold', legs='wide'), who('lena', 'hoodie rust', 'black', 'white', right='clap', eyes=1, legs='close'), who('luca', 'tee', 'jeans shorts', 'trainers', right='point', left='pocket', legs='ease', weight=-1, size=1.04)),
    'Fans1': lambda: fans(who('kim', 'hoodie', 'jeans', 'white', right='phone', legs='close', holds={1: phone()}), who('jon', 'team red', 'cargo', right='tell', left='cup', holds={-1: can()}, size=1.05, broad=1.06, eyes=2), who('ana', 'tee', 'dark jeans', 'trainers', right='heart', left='belt', weight=-1, legs='ease', eyes=1),
                          who('boy', 'team red', 'shorts', 'trainers', right='up', left='wave', legs='wide'), who('rico', 'leather', 'jeans', right='fist', left='pocket', legs='ease'), who('wei', 'team blue', 'black', 'trainers', 'cap navy', right='clap', weight=-1), at=8),
    # They wait and talk.
    'Fans2': lambda: fans(who('omar', 'team blue', 'jeans', right='tell', left='pocket', eyes=1, legs='ease'), who('ruth', 'check red', 'dark jeans', 'white', right='fold', eyes=0, weight=-1), who('karl', 'hoodie', 'khaki', belly=.05, hat='cap red', right='hip', left='pocket', legs='wide'),
                          who('luca', 'team red', 'jeans shorts', 'white', right='read', left='belt', legs='ease', nod=.42, look=-.12, holds={1: phone()}), who('tom', 'check green', 'dark jeans', 'trainers', 'cap sand', right='pocket', left='nape', weight=-1), who('lena', 'striped', 'jeans shorts', 'white', right='cup', left='belt', legs='close', eyes=4, holds={1: can()}), at=7),
    # One sits on the box with the drinks, another tells them how it was.
    'Friends0': lambda: group((-.62, 0, -66, who('rico', 'check red', 'jeans', hat='felt', right='cup', left='pocket', legs='ease', holds={1: can()}, eyes=1)), (.68, .05, 58, who('jon', 'tee', 'cargo', right='tell', left='belt', weight=-1, size=1.04, eyes=0)),
                              (.05, .85, -4, who('luca', 'hoodie', 'khaki', 'trainers', 'cap navy', legs='sit', right='lap', lean=.16, eyes=1)), things=(cooler(.05, .92, -4),), cards=((-.62, 0, 1, 9), (.68, .05, 1, 10))),
    'Friends1': lambda: friends(who('wei', 'shell', 'khaki', hat='bush', right='cup', left='tell', legs='ease', holds={1: cup('PropSteelLight')}, eyes=1), who('ruth', 'check green', 'jeans', right='fold', weight=-1, hat='straw', eyes=0)),
    # She takes his picture.
    'Friends2': lambda: group((-1.0, .05, -78, who('lena', 'striped', 'dark jeans', 'trainers', right='phone', legs='wide', holds={1: phone()}, look=0, lean=-.05)), (1.05, .15, 56, who('luca', 'tee', 'jeans shorts', 'white', 'cap sand', right='hip', left='wave', legs='cross', eyes=0)), cards=((-1.0, .05, 1, 5), (1.05, .15, 1, 10))),
    # A rest on a log, and who wants to go on.
    'Friends3': lambda: group((-.45, .25, -14, who('omar', 'hoodie', 'khaki', hat='wool', legs='sit', right='cup', left='knee', holds={1: cup('PropSteelLight')}, lean=.20, eyes=1)), (.80, -.25, 62, who('maya', 'shell', 'cargo', 'trainers', right='hip', left='cup', weight=-1, legs='ease', eyes=0, holds={-1: can()})),
                              logs=(((-1.25, .21, .46), (.45, .24, .34), .19),), cards=((-.45, .25, 1, 4, True), (.80, -.25, 1, 7))),
    # A hand on the girl's shoulder, and a laugh for the one who sits highest.
    'Family': lambda: group((-.35, 0, -8, who('omar', 'check green', 'jeans', size=1.03, right='carry', legs='wide', sway=0, lean=0)), (-.35, 0, -8, who('kid', 'team red', 'shorts', 'trainers', legs='ride', right='point', left='crown', up=.92, sway=0, lean=.05, look=.2)),
                            (.42, .1, 14, who('maya', 'striped', 'dark jeans', 'white', right='hip', left='child', weight=1, eyes=1)), (.88, -.10, 6, who('girl', 'tee', 'jeans shorts', 'white', right='hang', left='point', legs='ease')), cards=((-.35, 0, 3, 4),)),
    'Campers': lambda: camp(who('otto', 'check red', 'cargo', belly=.04, eyes=2, **SITS), who('lena', 'hoodie rust', 'jeans', 'trainers', legs='sit', right='lap', lean=.10, eyes=2), who('abel', 'leather', 'dark jeans', right='tell', left='cup', legs='ease', eyes=0, holds={-1: cup('PropSteelLight')})),
    # Other levels have other campers.
    'Campers1': lambda: camp(who('ruth', 'shell', 'jeans', hat='straw', legs='sit', right='read', left='knee', nod=.35, holds={1: phone()}), who('omar', 'hoodie', 'khaki', legs='sit', right='tell', left='cup', lean=.12, eyes=2, holds={-1: can()}),
                             who('kid', 'tee', 'shorts', 'trainers', right='up', left='point', legs='wide', eyes=1), at=(8, 4, 6), seats=('PropSteel', 'CanvasYellow')),
    'Campers2': lambda: camp(who('jon', 'tee', 'jeans shorts', 'white', 'cap navy', legs='lounge', right='nape', left='cup', lean=-.10, holds={-1: can()}), who('kim', 'striped', 'dark jeans', 'white', legs='sit', right='clap', lean=.08, eyes=2),
                             who('rico', 'leather', 'black', right='tell', left='tell', legs='ease', eyes=1), at=(10, 5, 9), seats=('CanvasYellow', 'CanvasBlue')),
    'Campers3': lambda: group((-.95, .25, -28, who('karl', 'field shirt', 'cargo', hat='felt', legs='sit', right='cup', left='knee', lean=.16, eyes=1, holds={1: cup('PropWhite')})), (-.20, .30, 4, who('ana', 'check red', 'jeans', 'trainers', legs='sit', right='point', left='lap', lean=.14, eyes=2)),
                              (1.30, -.55, 74, who('wei', 'hoodie rust', 'khaki', 'trainers', 'bush', legs='crouch', right='work', lean=.22, nod=.2, holds={1: props.rod((-.30, .06, .036), (.55, .06, .036), .008, 4, material='PropPaleWood')})),
                              logs=(((-1.75, .21, .30), (.65, .24, .44), .19),), cards=((-.95, .25, 1, 9, True), (-.20, .30, 1, 13, True), (1.30, -.55, 1, 0))),
    'Campers4': lambda: group((-.80, .10, -30, who('maya', 'team blue', 'jeans shorts', 'white', 'cap sand', legs='sit', right='up', left='cup', eyes=2, holds={-1: can()})), (.35, .85, 2, who('luca', 'check green', 'dark jeans', 'trainers', right='fold', legs='wide', eyes=0)),
                              (1.20, .00, 52, who('tom', 'striped', 'khaki', hat='felt', right='drink', left='hip', weight=-1, legs='ease', holds={1: can()})), things=(chair('CanvasYellow', -.80, .10, -30), cooler(.95, .95, 20)), cards=((-.80, .10, 1, 5, True), (.35, .85, 1, 8), (1.20, 0, 1, 11))),
    # Arm in arm for a picture, and the dog's owner who waits.
    'Friends4': lambda: group((-.36, 0, -6, who('abel', 'team red', 'khaki', 'white', right='hug', left='fist', legs='wide', sway=.3)), (.34, .02, 6, who('ana', 'shell', 'jeans', 'trainers', right='heart', left='hip', weight=-1, legs='close')), cards=((-.36, 0, 2, 11),)),
    'Friends5': lambda: group((-.55, 0, -58, who('karl', 'check green', 'cargo', hat='cap red', belly=.05, right='point', left='pocket', legs='wide')), (.50, .15, 40, who('kim', 'hoodie rust', 'black', 'white', right='shade', left='belt', legs='ease')),
                              (.02, .95, 0, who('otto', 'leather', 'jeans', hat='felt', right='fold', legs='ease', weight=-1, eyes=0)), cards=((-.55, 0, 1, 7), (.50, .15, 1, 8))),
    'Crew': lambda: crew(who('wei', 'vest', 'work', **KNEELS), who('tom', 'vest', 'work', hat='cap navy', right='hip', left='cup', holds={-1: cup('PropWhite')}, weight=-1, legs='ease', eyes=0)),
    # Who paints, and who says what is missing.
    'Painters': lambda: group((0, 0, 0, who('ruth', 'striped', 'dark jeans', 'white', 'straw', right='point', left='hold', holds={1: props.rod((-.04, .06, .036), (.20, .06, .036), .005, 4, material='PropPaleWood')})), (-1.0, .55, -34, who('otto', 'field shirt', 'khaki', hat='felt', right='fold', legs='ease')), things=([easel().move(.22, 0, -.95)] * 2,), cards=((0, 0, 1, 5), (-1.0, .55, 1, 7))),
    'Marshal': lambda: alone(who('omar', 'vest', 'work', hat='cap sand', right='flag', left='hip', legs='wide', sway=.3, holds={1: flagpole('CanvasYellow')}), 1),
    # Who stands about in snow.
    'FriendsCold': lambda: friends(who('jon', 'down blue', 'snow', 'dark boots', 'wool', right='cup', left='tell', legs='ease', holds={1: cup('PropSteelLight')}, eyes=1), who('kim', 'down orange', 'snow', 'dark boots', 'wool red', right='fold', weight=-1, eyes=0), at=2),
    'HikersCold': lambda: group((-.50, .05, -16, who('omar', 'shell', 'snow', 'dark boots', 'wool red', right='point', left='pocket', legs='wide')), (.48, -.05, 10, who('maya', 'down orange', 'snow', 'dark boots', 'wool', right='shade', left='hip', legs='ease', weight=-1)), cards=((-.35, 0, 2, 2),)),
    'CampersCold': lambda: camp(who('karl', 'down blue', 'snow', 'dark boots', 'wool red', eyes=2, **SITS), who('ana', 'down orange', 'snow', 'dark boots', 'wool', legs='sit', right='lap', lean=.10, eyes=2), who('abel', 'down blue', 'snow', 'dark boots', 'wool', right='tell', left='hip', legs='ease', eyes=1), at=(2, 3, 2)),
    'CrewCold': lambda: crew(who('wei', 'down orange', 'snow', 'dark boots', 'wool', **KNEELS), who('jon', 'down orange', 'snow', 'dark boots', 'wool red', right='hip', left='cup', holds={-1: cup('PropWhite')}, weight=-1, legs='ease', eyes=0), at=2),
    # Who gives the stories' missions, dressed as in `interface/portraits.py`. Nobody in the crowd's picture looks like them: from afar they stay as they are.
    'Ines': lambda: ines(right='hail', left='hip', legs='ease', weight=-1, sway=1.35, lean=0, look=.10, tilt=.10),
    'Marta': lambda: marta(right='hail', left='hip', legs='ease', sway=1.3, lean=0, tilt=-.08),
    'Bruno': lambda: bruno(right='cup', left='up', legs='wide', sway=1.5, lean=-.03, tilt=.08),
    # They don't stand there in the same way each time.
    'Ines1': lambda: ines(right='tell', left='belt', legs='close', weight=1, sway=1.1, lean=.02, look=-.12, tilt=-.08),
    'Ines2': lambda: ines(right='shade', left='hip', legs='ease', weight=1, sway=1.2, lean=0, look=.05, tilt=.06),
    'Marta1': lambda: marta(right='cup', left='wave', legs='wide', weight=-1, sway=1.1, lean=.02, tilt=.08),
    'Marta2': lambda: marta(right='tell', left='belt', legs='ease', weight=1, sway=1.2, lean=0, tilt=.05),
    'Bruno1': lambda: bruno(right='up', left='hip', legs='ease', weight=-1, sway=1.3, lean=-.04, tilt=-.06),
    'Bruno2': lambda: bruno(right='cup', left='tell', legs='ease', weight=1, sway=1.2, lean=.04, tilt=.10),
}


# ---- photographed for the stands, and for groups that are far away --------------------------------

# Who stands in the picture's row, none of them wider than his place. The first four aren't seen on stands.
CAST = (
    who('wei', 'vest', 'work', legs='crouch', right='work', lean=.26, nod=.25), who('tom', 'vest', 'work', hat='cap navy', right='hang', left='cup', weight=-1),
    who('jon', 'down blue', 'snow', 'dark boots', 'wool', right='cup', left='pocket'), who('kim', 'down orange', 'snow', 'dark boots', 'wool red', right='fold', weight=-1),
    who('omar', 'check green', 'jeans', right='pocket', left='cup', legs='wide'), who('maya', 'striped', 'dark jeans', 'white', right='hang', left='heart'), who('girl', 'tee', 'jeans shorts', 'white', right='hang', left='tell'),
    who('wei', 'shell', 'khaki', hat='bush', right='cup', left='pocket'), who('ruth', 'check green', 'jeans', hat='straw', right='fold', weight=-1),
    who('rico', 'check red', 'jeans', hat='felt', right='cup', left='pocket'), who('jon', 'tee', 'cargo', right='tell', left='pocket', weight=-1),
    who('tom', 'team red', 'jeans', 'trainers', right='fist', left='pocket'), who('abel', 'team blue', 'khaki', 'white', 'cap red', right='fold', weight=-1), who('lena', 'hoodie rust', 'black', 'white', right='clap', legs='close'))
STRANGERS = 4


def card(x0, count, y0, z, row, standing=False, wind=.3, back=True, at=None):
    """Some people next to each other, cut out of a row of the picture, from a given place on or by chance. Those who stand have a back, too."""
    places, tall = (PLACES, STAND) if standing else (SEATS, SIT)
    if at is None:
        at = STRANGERS + props.rng.integers(places - STRANGERS - count + 1) if standing else props.rng.integers(places)
    at, wide = at / places, count / places
    x1, s = x0 + PAGE * wide, Shape()
    for side, deep, up in ((0, 0, -.66), (1, .12, .66))[:1 + back] if standing else ((row, 0, -.66),):
        low = (4 * SIT if standing else 0) + side * tall
        top, bottom = (low + .02) / PAGE, (low + tall - .02) / PAGE
        uv = [(at, bottom), (at, top), (at + wide, top), (at + wide, bottom)]
        s = s + Shape([(x0, y0, z + deep), (x0, y0 + tall, z + deep), (x1, y0 + tall, z + deep), (x1, y0, z + deep)], [(0, 1, 2), (0, 2, 3)], 'PropCrowd', uv, normal=[(0, .75, up)] * 4)
    return s.paint(sky=1, dirt=0, wind=lambda p: wind * (p[:, 1] > y0 + .1))


def somebody(rng, **more):
    """Drawn by chance."""
    pick = lambda some: some[int(rng.integers(len(some)))]
    face = pick([name for name, f in looks.FACES.items() if name not in ('ines', 'marta', 'bruno')])
    hat = pick(('cap red', 'cap navy', 'cap sand', 'bush', 'straw', 'felt')) if rng.random() < .35 else None
    top = pick(('team red', 'team blue', 'tee', 'tee', 'tee', 'striped', 'check red', 'check green', 'hoodie', 'hoodie', 'hoodie rust', 'leather', 'shell', 'field shirt', 'post coat'))
    return Body(face, top, pick(('jeans', 'dark jeans', 'black', 'khaki', 'cargo')), pick(('boots', 'white', 'trainers')), hat, look=rng.uniform(-.4, .4), broad=rng.uniform(.95, 1.05), belly=max(0, rng.normal(0, .02)), seed=int(rng.integers(999)), **more)


def photograph(side=512):
    """Half the usual size: drivers see stands from the track, and each level with people on them holds the picture unpacked."""
    import bpy
    from foliage import write
    from PIL import Image
    rng = np.random.default_rng(21)
    for o in list(bpy.data.objects):
        bpy.data.objects.remove(o)
    scene = bpy.context.scene
    # Blender's own reader knows no WebP everywhere.
    Image.open(f'{OUT}/folk.webp').convert('RGB').save(bpy.app.tempdir + 'folk.png')
    picture = bpy.data.images.load(bpy.app.tempdir + 'folk.png')

    def cloth(hue=.5, strength=1.0, light=1.0):
        """The folks' picture, as it is or dyed."""
        made = bpy.data.materials.new('cloth')
        made.use_nodes = True
        tree = made.node_tree
        colour, dye = tree.nodes.new('ShaderNodeTexImage'), tree.nodes.new('ShaderNodeHueSaturation')
        colour.image = picture
        for name, value in (('Hue', hue), ('Saturation', strength), ('Value', light)):
            dye.inputs[name].default_value = value
        tree.links.new(colour.outputs[0], dye.inputs['Color'])
        tree.links.new(dye.outputs[0], tree.nodes['Principled BSDF'].inputs['Base Color'])
        tree.nodes['Principled BSDF'].inputs['Roughness'].default_value = .9
        return made

    plain = cloth()

    def on_top(uv):
        """Which points of the folks' picture show what is worn above: a large crowd would look like confetti if it had only its few colours."""
        x, y = uv[:, 0] * looks.WIDE, uv[:, 1] * looks.TALL
        return np.any([(x > r.left) & (x < r.left + r.wide * (.75 if top.short else 1)) & (y > r.top) & (y < r.top + r.high) for top in looks.TOPS.values() for r in (top.room,)], 0)

    def dyed_cloth():
        return cloth(rng.uniform(), rng.choice((.10, .3, .55, .8)), rng.choice((.5, .8, 1, 1.3))) if rng.random() < .6 else plain

    def stand(s, x, y, above):
        m = bpy.data.meshes.new('person')
        m.from_pydata((s.p[:, [0, 2, 1]] * (-1, -1, 1) + (x, 0, y)).tolist(), [], s.f.tolist())
        m.polygons.foreach_set('use_smooth', np.ones(len(s.f), bool))
        m.uv_layers.new(name='own').data.foreach_set('uv', (s.uv[s.f.reshape(-1)] * (1, -1) + (0, 1)).reshape(-1))
        m.materials.append(plain)
        m.materials.append(above)
        m.polygons.foreach_set('material_index', on_top(s.uv[s.f].mean(1)).astype(np.int32))
        for a in (-PAGE, 0, PAGE) if x < .8 or x > PAGE - .8 else (0,):
            o = bpy.data.objects.new('person', m)
            o.location = (a, 0, 0)
            scene.collection.objects.link(o)

    sitting = ['knee', 'knee', 'lap', 'clap', 'fold', 'phone', 'up', 'fist', 'wave', 'tell']
    for row in range(4):
        for k in range(SEATS):
            if rng.random() < .96:
                one = somebody(rng, legs='sit', right=str(rng.choice(sitting)), left=str(rng.choice(sitting[:2])), size=rng.uniform(.84, 1.03))
                one.size *= .72 if one.child else 1
                # Children sit as high as the others: their feet hang.
                s = one.shape(False).move(0, .13 * one.child, 0)
                s.f = s.f[s.p[s.f][:, :, 1].min(1) > .375]
                stand(s.turn('y', rng.uniform(-20, 20)), (k + .5 + rng.uniform(-.08, .08)) * PAGE / SEATS, PAGE - (row + 1) * SIT - .365, dyed_cloth())
    for k, one in enumerate(CAST):
        s, x = Body(seed=k, **one).shape(False).turn('y', rng.uniform(-25, 25)), (k + .5) * PAGE / PLACES
        s = s.move(-(s.p[:, 0].min() + s.p[:, 0].max()) / 2, 0, 0)
        # These also stand for the groups that are far away, so they keep their colours.
        stand(s, x, PAGE - 4 * SIT - STAND + .03, plain)
        stand(s.turn('y', 180), PAGE - x, PAGE - 4 * SIT - 2 * STAND + .03, plain)
    world = bpy.data.worlds.new('sky')
    scene.world = world
    world.use_nodes = True
    world.node_tree.nodes['Background'].inputs[0].default_value = (.92, .96, 1, 1)
    world.node_tree.nodes['Background'].inputs[1].default_value = .75
    lamp = bpy.data.lights.new('sun', 'SUN')
    lamp.energy, lamp.angle = 2.6, .6
    sun = bpy.data.objects.new('sun', lamp)
    sun.rotation_euler = (.70, .35, 0)
    eye = bpy.data.cameras.new('eye')
    eye.type, eye.ortho_scale = 'ORTHO', PAGE
    camera = bpy.data.objects.new('eye', eye)
    camera.location, camera.rotation_euler = (PAGE / 2, -8, PAGE / 2), (np.pi / 2, 0, 0)
    for o in (sun, camera):
        scene.collection.objects.link(o)
    scene.camera = camera
    r = scene.render
    r.engine, r.film_transparent, r.resolution_x, r.resolution_y, r.filepath = 'CYCLES', True, side, side, bpy.app.tempdir + 'crowd.png'
    r.threads_mode, r.threads = 'FIXED', 3
    scene.cycles.samples, scene.cycles.use_denoising, scene.view_settings.view_transform = 40, False, 'Standard'
    bpy.ops.render.render(write_still=True)
    from PIL import Image
    picture = np.asarray(Image.open(r.filepath).convert('RGBA')).astype(float) / 255
    backs = round((4 * SIT + STAND) / PAGE * side)
    picture[backs:] = picture[backs:, ::-1]
    # Below what is see-through lies the colour of cloth, so that edges don't turn black.
    picture[..., :3] = np.where(picture[..., 3:] > .02, picture[..., :3], .2)
    write(f'{OUT}/crowd.webp', picture, 80)


if __name__ == '__main__':
    chosen = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else ['looks', 'groups', 'crowd']
    if 'looks' in chosen:
        looks.paint()
    for name, make in THINGS.items():
        if 'groups' in chosen or name in chosen:
            props.rng = np.random.default_rng(sum(map(ord, name)))
            make().save(name)
    if 'crowd' in chosen:
        photograph()
        palette()
