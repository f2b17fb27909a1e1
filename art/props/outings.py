"""Who spends a day outdoors: anglers by the water, two with a telescope, others who read a map, and the lamps that they set down.

    blender -b --factory-startup -P art/props/outings.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'nature')]
import looks  # noqa: E402
import props  # noqa: E402
from people import card, chair, cooler, cup, dyed, who  # noqa: E402
from bodies import Body  # noqa: E402
from props import Prop, Shape, TAU, box, lathe, plain_box, rod, tube  # noqa: E402


def lamp(x, y, z):
    """A storm lamp that stands on something: its metal, its glass, and where its flame burns."""
    metal = sum((lathe(ring, 9, 'y', material='PropRed').solid() for ring in ([(.070, 0), (.074, .055), (.045, .065), (0, .065)], [(.062, .205), (.050, .235), (.022, .275), (0, .28)])), Shape())
    metal = metal + tube([(-.068, .05, 0), (-.082, .14, 0), (-.060, .22, 0)], .007, 4, material='PropSteel') + tube([(.068, .05, 0), (.082, .14, 0), (.060, .22, 0)], .007, 4, material='PropSteel')
    metal = metal + tube([(-.062, .21, 0), (-.055, .33, .02), (0, .365, .03), (.055, .33, .02), (.062, .21, 0)], .004, 3, material='PropSteel')
    return metal.move(x, y, z), lathe([(.040, .065), (.055, .12), (.046, .205), (0, .205)], 9, 'y', material='PropPane').solid().move(x, y, z), (x, y + .135, z)


def outing(things, glass, people, reach, light, chairs=(), boxes=()):
    """People (x, z, which way they look, who), the things round them, and a lamp that burns by night."""
    forms = [dyed(things) + glass] * 2
    for k, (x, z, look, one) in enumerate(people):
        body = Body(seed=k * 5 + len(people) + round(abs(x * 100)), **one)
        forms = [f + body.shape(near).turn('y', 180 + look).move(x, 0, z) for f, near in zip(forms, (True, False))]
    for seat in chairs:
        forms = [f + looks.coloured(c) for f, c in zip(forms, seat)]
    left = min(x for x, *_ in people) - .35
    burning = props.night_lamp(light, reach)
    burning['text'] = burning['text'].replace('Intensity = 0.7', 'Intensity = 0.4')      # it stands close to faces
    return Prop(*forms, card(left, 2, 0, people[0][1], 0, True, at=7), boxes, reach=.6, **burning)


def anglers():
    """One has cast his line, the other sits and watches a rod on its rest."""
    s = Shape()
    for butt, tip, sag in (((-.765, 1.02, .05), (-.72, 2.15, -2.6), .10), ((.95, .34, -.30), (1.12, 1.75, -2.85), .06)):
        butt, tip = np.array(butt), np.array(tip)
        way = [butt + (tip - butt) * t - (0, sag * 4 * (t - .5) ** 2 * t, 0) for t in np.linspace(0, 1, 5)]
        s = s + tube(way, [.013, .010, .008, .006, .004], 5, material='PropDark') + rod(tuple(way[0]), tuple(butt + (tip - butt) * .13), .019, 6, material='PropBoards')
        s = s + lathe([(0, -.022), (.036, -.022), (.036, .022), (0, .022)], 8, 'x', material='PropSteel').solid().move(*(butt + (tip - butt) * .17 - (0, .055, 0)))
        s = s + rod(tuple(way[-1]), (tip[0] + .2, -1.1, tip[2] - 3.2), .0028, 3, material='PropWhite')
    s = s + rod((1.02, -.3, -1.0), (1.02, .78, -1.0), .012, 5, material='PropSteel') + tube([(.96, .86, -1.0), (1.02, .76, -1.0), (1.08, .86, -1.0)], .009, 4, material='PropSteel')
    # What they brought: a bucket, tackle, a net.
    bucket = lathe([(.115, 0), (.145, .27), (.138, .27), (.110, .02), (0, .02)], 12, 'y', material='PropBlue', crease=40).solid()
    tackle = box((.46, .20, .24), (0, .10, 0), 'PropGreen', .02) + plain_box((.47, .025, .25), (0, .155, 0), material='PropDark') + tube([(-.09, .20, 0), (-.07, .25, 0), (.07, .25, 0), (.09, .20, 0)], .009, 4, material='PropDark')
    hoop = tube([(.20 * math.cos(a), .025 + .02 * math.sin(2 * a), .26 * math.sin(a)) for a in np.arange(12) * TAU / 12], .008, 4, True, material='PropSteel')
    net = hoop + rod((0, .03, .26), (0, .05, 1.15), .013, 5, material='PropPaleWood') + sum((tube([(.19 * math.cos(a), .03, .25 * math.sin(a)), (.08 * math.cos(a), .008, .10 * math.sin(a)), (-.19 * math.cos(a), .03, -.25 * math.sin(a))], .003, 3, material='PropDark') for a in np.arange(5) * TAU / 10), Shape())
    metal, glass, flame = lamp(.15, .20, -.75)
    s = s + bucket.move(-.15, 0, -.42) + tackle.turn('y', 12).move(.15, 0, -.75) + net.turn('y', -64).move(-1.45, 0, .35) + metal
    people = ((-.60, 0, 4, who('otto', 'field shirt', 'cargo', hat='bush', right='cup', left='hold', belly=.03)), (1.25, .20, 10, who('ruth', 'check green', 'khaki', hat='straw', legs='sit', right='cup', left='knee', holds={1: cup('PropWhite')}, nod=.05)))
    return outing(s, glass, people, 10, flame, [chair('CanvasBlue', 1.25, .20, 10)])


def spotters():
    """A telescope on three legs: one looks through it, the other knows where to look."""
    s = Shape()
    for k in range(3):
        a = k * TAU / 3 + .5
        s = s + rod((.46 * math.cos(a), -.05, .46 * math.sin(a)), (.22 * math.cos(a), .66, .22 * math.sin(a)), .014, 5, material='PropPaleWood') + rod((.25 * math.cos(a), .56, .25 * math.sin(a)), (.04 * math.cos(a), 1.26, .04 * math.sin(a)), .019, 5, material='PropPaleWood')
    s = s + lathe([(.055, 1.24), (.055, 1.30), (.025, 1.32), (.025, 1.42), (0, 1.42)], 9, 'y', material='PropDark').solid()
    eye = lathe([(0, .34), (.020, .34), (.020, .25), (.030, .25), (.030, .18), (.052, .16), (.056, -.50), (.070, -.50), (.070, -.70), (.060, -.70), (.055, -.60), (0, -.60)], 14, 'z', material='PropWhite', crease=30).solid()
    middle = eye.p[eye.f].mean(1)
    eye.m[(middle[:, 2] > .17) | (middle[:, 2] < -.49)] = 'PropDark'
    s = s + eye.turn('x', 7).move(0, 1.49, 0)
    bag = box((.34, .42, .22), (0, .21, 0), 'CanvasRed', .05) + plain_box((.28, .06, .24), (0, .43, 0), material='PropDark') + plain_box((.22, .16, .05), (0, .15, -.12), material='PropDark')
    metal, glass, flame = lamp(.75, 0, .95)
    s = s + bag.turn('y', 25).move(1.35, 0, .55) + metal
    people = ((.042, .588, 2, who('maya', 'shell', 'khaki', 'trainers', 'cap sand', right='hold', left='hip', legs='wide', sway=.5, size=.91, lean=.26, nod=-.14, tilt=0)), (-.95, .25, -22, who('abel', 'check red', 'dark jeans', hat='felt', right='point', left='pocket', legs='wide')))
    return outing(s, glass, people, 10, flame)


def map_table():
    """Where are we? A folding table with a map on it, water, and what else belongs to a long way."""
    s = sum((rod((x, 0, -.26), (x, .72, .26), .013, 5, material='PropSteel') + rod((x, 0, .26), (x, .72, -.26), .013, 5, material='PropSteel') for x in (-.46, .46)), Shape()) + box((1.10, .03, .64), (0, .735, 0), 'PropPaleWood', .008)
    # The map hangs over the edge a little; land, a river and a road are on it.
    s = s + plain_box((.66, .006, .50), (-.14, .754, -.03), material='PropWhite') + plain_box((.30, .003, .40), (-.27, .758, -.03), material='PropGreen') + plain_box((.035, .003, .44), (-.05, .758, -.03), material='CanvasBlue') + plain_box((.27, .003, .018), (.03, .759, -.10), material='PropRed') + plain_box((.018, .003, .26), (.09, .759, .02), material='PropRed')
    s = s + sum((lathe([(.036, 0), (.040, .095), (.034, .095), (.032, .02), (0, .02)], 9, 'y', material=m, crease=50).solid().move(x, .75, z) for x, z, m in ((.30, -.20, 'PropWhite'), (-.46, .20, 'CanvasRed'))), Shape())
    can = box((.17, .40, .33), (0, .20, 0), 'PropGreen', .03) + tube([(0, .40, -.10), (0, .455, -.06), (0, .455, .08), (0, .40, .12)], .013, 5, material='PropGreen') + lathe([(.028, 0), (.028, .05), (0, .05)], 8, 'y', material='PropDark').solid().move(0, .39, -.13)
    crate = box((.56, .30, .38), (0, .15, 0), 'PropDark', .02) + plain_box((.58, .04, .40), (0, .31, 0), material='PropYellow')
    metal, glass, flame = lamp(.42, .75, .12)
    s = s + can.turn('y', 14).move(.86, 0, .12) + can.turn('y', -8).move(1.12, 0, .20) + crate.turn('y', -18).move(-.95, 0, .42) + metal
    people = ((-.38, .66, 4, who('tom', 'field shirt', 'cargo', hat='cap navy', right='show', left='pocket', lean=.20, nod=.25, look=.1)), (.62, .72, 26, who('lena', 'hoodie rust', 'jeans', 'trainers', right='cup', left='pocket', holds={1: cup('PropSteelLight')}, nod=.18)))
    return outing(s, glass, people, 12, flame, boxes=[((1.1, .76, .64), (0, .38, 0))])


def storm_lamp():
    """Somebody has set it down on a flat stone."""
    metal, glass, flame = lamp(0, .11, 0)
    stone = props.skin(lathe([(.24, -.10), (.25, .06), (.19, .115), (0, .12)], 8, 'y', material='PropStones', crease=30).solid(), .9)
    return Prop(stone.turn('y', 20) + dyed(metal) + glass, dyed(metal) + glass, reach=.4, **props.night_lamp(flame, 11))


THINGS = {'Anglers': anglers, 'Spotters': spotters, 'MapTable': map_table, 'StormLamp': storm_lamp}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
