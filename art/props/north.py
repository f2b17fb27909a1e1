"""Who travels and works in the far north: a team of dogs with its sled, anglers at their hole in the ice, and those who wait for the lights in the sky.

    blender -b --factory-startup -P art/props/north.py -- [NAME ...]
"""
import math
import os
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, '..', 'nature')]
import looks  # noqa: E402
import props  # noqa: E402
from animals import pale_below, rings  # noqa: E402
from people import card, chair, cup, dyed, who  # noqa: E402
from bodies import Body  # noqa: E402
from props import Prop, Shape, TAU, ball, bar, box, lathe, loft, plain_box, rod, tube  # noqa: E402


def dog(pose, coat, seed, near=True):
    """A sled dog that looks to -z, 0.6 m at its shoulders: it stands, sits or lies."""
    r = np.random.default_rng(seed)
    n, between = (12, 2) if near else (6, 1)
    body = rings([(0, .44, -.40, .045, .07), (0, .455, -.35, .095, .125), (0, .445, -.12, .105, .130), (0, .435, .14, .118, .158), (0, .46, .29, .100, .145), (0, .52, .385, .070, .095)], n, between, material=coat)
    body = pale_below(body, 'PropWhite', -.25)
    legs = Shape()
    for x in (-.072, .072):
        legs = legs + tube([(x, .43, .27), (x, .22, .255), (x, .035, .265), (x, .02, .315)], [.050, .028, .022, .026], 6 if near else 4, up=(1, 0, 0), material='PropWhite')
        legs = legs + tube([(x, .45, -.28), (x, .27, -.24), (x, .16, -.345), (x, .035, -.32), (x, .02, -.27)], [.078, .046, .024, .021, .025], 6 if near else 4, up=(1, 0, 0), material='PropWhite')
    if pose == 'lies':
        # Folded below it: paws before the chest, thighs beside the tail.
        legs = sum((tube([(x, .07, .20), (x, .035, .36), (x, .03, .50)], [.045, .030, .028], 6, up=(0, 1, 0), material='PropWhite') + ball(.10, 7, 5, material=coat).scale(.6, .85, 1.25).move(x * 1.5, .09, -.24) + tube([(x * 1.7, .03, -.25), (x * 1.7, .03, -.06)], [.026, .026], 5, up=(0, 1, 0), material='PropWhite') for x in (-.075, .075)), Shape())
        body = body.move(0, -.305, 0)
    turned, nod = r.uniform(-38, 38), r.uniform(-4, 14)
    neck = rings([(0, 0, -.10, .080, .125), (0, .06, .0, .075, .105), (0, .13, .08, .060, .080)], n, 1, material=coat)
    skull = rings([(0, .02, -.075, .045, .05), (0, .025, -.03, .078, .078), (0, .012, .045, .066, .066), (0, -.012, .090, .036, .040), (0, -.022, .155, .029, .031), (0, -.024, .185, .018, .020)], n, 1, material=coat)
    # A pale face below a dark brow.
    front = skull.p[skull.f].mean(1)
    skull.m[(front[:, 2] > .03) & (front[:, 1] < .045)] = 'PropWhite'
    skull = skull + ball(.017, 6, 4, material='PropDark').move(0, -.012, .190)
    for x in (-1, 1):
        skull = skull + loft([[(-.030, 0, 0), (0, 0, .014), (.030, 0, 0), (0, 0, -.014)], [(-.004, .085, 0), (0, .085, .003), (.004, .085, 0), (0, .085, -.003)]], material=coat, crease=50).turn('z', -x * 12).move(x * .048, .078, -.03)
        if near:
            skull = skull + ball(.010, 5, 3, material='PropDark').move(x * .040, .035, .068)
    head = neck + skull.turn('x', nod).turn('y', turned).move(0, .175, .10)
    tail = tube([(0, 0, 0), (0, .12, -.09), (0, .21, -.03), (0, .19, .07)], [.034, .045, .040, .014], 6, up=(1, 0, 0), material=coat)
    collar = tube([(.086 * math.cos(a), .07 + .105 * math.sin(a), .015 - .05 * math.sin(a)) for a in np.arange(9) * TAU / 9], .013, 4, True, material='CanvasRed')
    if pose == 'lies':
        return (body + legs + (head + collar).turn('x', -8).move(0, .235, .36) + tail.turn('x', -95).move(.05, .12, -.38)).turn('y', 180)
    if pose == 'sits':
        # Up on its forelegs.
        trunk = (body + (head + collar).turn('x', 42).move(0, .545, .36)).move(0, -.445, .28).turn('x', -42).move(0, .17, -.20)
        feet = sum((tube([(x, .44, .18), (x, .22, .21), (x, .03, .22), (x, .02, .27)], [.046, .028, .022, .026], 6, up=(1, 0, 0), material='PropWhite') + ball(.105, 7, 5, material=coat).scale(.6, .9, 1.2).move(x * 1.5, .11, -.10) + tube([(x * 1.6, .03, -.10), (x * 1.6, .025, .09)], [.028, .026], 5, up=(0, 1, 0), material='PropWhite') for x in (-.072, .072)), Shape())
        return (trunk + feet + tube([(0, .06, -.26), (.07, .04, -.42), (.20, .045, -.46)], [.036, .046, .018], 6, up=(0, 1, 0), material=coat)).turn('y', 180)
    return (body + legs + (head + collar).move(0, .545, .36) + tail.move(0, .50, -.38)).turn('y', 180)


def sled():
    """Of ash, lashed together, with a load under canvas; it glides to -z."""
    s = Shape()
    for x in (-.26, .26):
        s = s + bar([(x, .03, 1.35), (x, .03, -.75), (x, .10, -1.05), (x, .28, -1.25), (x, .42, -1.27)], .045, .030, (1, 0, 0), material='PropPaleWood')
        s = s + sum((rod((x, .04, z), (x * .92, .34, z), .017, 5, material='PropPaleWood') for z in (-.70, -.15, .45)), Shape())
        s = s + rod((x * .92, .34, .62), (x * .92, .34, -1.22), .017, 5, material='PropPaleWood') + rod((x, .04, .45), (x * .92, 1.02, .78), .017, 5, material='PropPaleWood') + rod((x * .92, .34, -1.1), (x * .92, .62, .62), .013, 5, material='PropPaleWood')
    s = s + sum((plain_box((.50, .015, .07), (0, .355, z), material='PropPaleWood') for z in np.linspace(-1.1, .55, 10)), Shape())
    s = s + tube([(-.24, .98, .77), (-.20, 1.07, .80), (0, 1.09, .81), (.20, 1.07, .80), (.24, .98, .77)], .018, 5, material='PropPaleWood') + tube([(-.26, .40, -1.25), (-.18, .42, -1.42), (0, .43, -1.48), (.18, .42, -1.42), (.26, .40, -1.25)], .016, 5, material='PropPaleWood')
    # What they carry: a canvas that bulges over bags, tied down.
    rows = []
    for k, z in enumerate(np.linspace(-1.02, .50, 9)):
        high = .30 * math.sin(math.pi * (k + .6) / 9.2) ** .5 * (1 + .16 * math.sin(k * 2.1))
        rows.append([(.235 * math.cos(a), .36 + high * max(math.sin(a), 0) ** .7, z) for a in np.linspace(0, math.pi, 9)])
    load = props.grid(rows, material='CanvasOrange', crease=40)
    s = s + (load if load.corners()[:, 1].mean() > 0 else load.flip())
    s = s + sum((tube([(p[0] * 1.03, p[1] + .008, p[2]) for p in rows[k]], .008, 4, material='PropDark') for k in (2, 4, 6)), Shape())
    return s + tube([(-.20, .44, .30), (-.14, .64, .34), (.14, .64, .34), (.20, .44, .30)], .045, 6, True, material='CanvasBlue') + plain_box((.42, .04, .26), (0, .06, 1.18), material='PropDark')


def dog_team():
    """Six dogs before a sled, and who drives them. Some have lain down: it's a rest."""
    poses = (('stands', 'sits'), ('lies', 'stands'), ('sits', 'stands'))
    coats = ('CanvasGrey', 'PropDark', 'PropBoards', 'CanvasGrey', 'PropWhite', 'PropDark')
    forms = [sled(), sled()]
    for row, pair in enumerate(poses):
        for k, pose in enumerate(pair):
            x, z = (k - .5) * .92, -2.5 - 1.35 * row
            at = props.rng.uniform(-12, 12)
            forms = [f + dog(pose, coats[row * 2 + k], row * 2 + k + 3, near).turn('y', at).move(x, 0, z) for f, near in zip(forms, (True, False))]
            line = tube([(x, .42 if pose == 'stands' else .20, z + .05), (x * .6, .10, z + .45), (0, .03, z + .75)], .007, 3, material='CanvasBlue')
            forms[0] = forms[0] + line
    forms[0] = forms[0] + tube([(0, .36, -1.45), (0, .06, -2.0), (.03, .025, -3.6), (0, .025, -5.0)], .010, 4, material='CanvasBlue')
    # A lantern hangs from the handle.
    glass = lathe([(.045, .84), (.05, .95), (0, .95)], 8, 'y', material='PropPane').solid().move(-.17, 0, .84)
    forms = [f + lathe([(.06, .80), (.06, .84), (0, .84)], 8, 'y', material='PropRed').solid().move(-.17, 0, .84) + lathe([(.055, .95), (.02, 1.04), (0, 1.04)], 8, 'y', material='PropRed').solid().move(-.17, 0, .84) for f in forms]
    driver = Body(**who('karl', 'down orange', 'snow', 'dark boots', 'wool red', right='hip', left='shade'), seed=4)
    forms = [dyed(f) + glass + driver.shape(near).turn('y', 160).move(.72, 0, .95) for f, near in zip(forms, (True, False))]
    light = props.night_lamp((-.17, .895, .84), 12)
    light['text'] = '[.]\nGroundRest.size = 1.6 7\n\n' + light['text']
    return Prop(*forms, card(.35, 1, 0, .95, 0, True, at=3), [((.6, .7, 2.6), (0, .35, 0))], reach=.5, **light)


def fish(x, z, turn):
    body = loft([[(w * math.cos(a), .028 + .026 * math.sin(a) * (w > .01), z0) for a in np.arange(7) * TAU / 7] for z0, w in ((-.21, .008), (-.15, .038), (-.03, .052), (.10, .030), (.165, .012), (.21, .045))], material='Chromes01', crease=70)
    return body.turn('y', turn).move(x, 0, z)


def anglers():
    """A hut on runners, the hole before it, and two who wait for a bite: a flag will tell them."""
    hut, w, d, h = Shape(), 1.9, 2.2, 2.05
    hut = hut + sum((bar([(x, .06, d / 2 + .25), (x, .06, -d / 2 - .1), (x, .22, -d / 2 - .4)], .09, .09, (1, 0, 0), material='PropPaleWood') for x in (-.7, .7)), Shape())
    for k in range(9):
        hut = hut + sum((plain_box((w / 9 - .012, h, .03), ((k - 4) * w / 9, .12 + h / 2, z), material='PropRed') for z in (-d / 2, d / 2)), Shape())
    for k in range(10):
        hut = hut + sum((plain_box((.03, h - .02 + .16 * (x > 0), d / 10 - .012), (x * w / 2, .12 + h / 2, (k - 4.5) * d / 10), material='PropRed') for x in (-1, 1)), Shape())
    hut = hut + plain_box((.72, 1.66, .05), (-.36, .98, -d / 2 - .025), material='PropBoards') + plain_box((.05, .05, .05), (-.10, .95, -d / 2 - .06), material='Chromes01') + sum((plain_box((.68, .09, .03), (-.36, y, -d / 2 - .055), material='PropPaleWood') for y in (.42, 1.52)), Shape())
    hut = hut + sum((plain_box(size, at, material='PropWhite') for size, at in (((.56, .05, .05), (.45, 1.62, -d / 2 - .02)), ((.56, .05, .05), (.45, 1.10, -d / 2 - .02)), ((.05, .57, .05), (.17, 1.36, -d / 2 - .02)), ((.05, .57, .05), (.73, 1.36, -d / 2 - .02)), ((.03, .50, .04), (.45, 1.36, -d / 2 - .02)),
                                                                          ((.07, h, .07), (-w / 2, .12 + h / 2, -d / 2)), ((.07, h, .07), (w / 2, .12 + h / 2, -d / 2)), ((.07, h, .07), (w / 2, .12 + h / 2, d / 2)))), Shape())
    pane = plain_box((.52, .50, .03), (.45, 1.36, -d / 2 - .008), material='PropPane')
    roof = plain_box((w + .34, .06, d + .4), (0, h + .24, 0), material='PropDark').turn('z', 4)
    white = props.skin(props.grid([[((t - .5) * (w + .30), h + .265 + .12 * (1 - abs(2 * t - 1) ** 5) * (1 - abs(u) ** 5) + .07 * (t - .5) * 2, u * (d / 2 + .18)) for t in np.linspace(0, 1, 7)] for u in np.linspace(-1, 1, 7)], material='StoneSnow', crease=60), 4)
    white = white if white.corners()[:, 1].mean() > 0 else white.flip()
    pipe = rod((.55, h, .5), (.55, h + .95, .5), .055, 8, material='PropSteel') + lathe([(.10, 0), (0, .09)], 8, 'y', material='PropDark').solid().move(.55, h + .98, .5)
    house = [dyed(hut + roof + pipe) + white + pane, dyed(plain_box((w, h, d), (0, .12 + h / 2, 0), material='PropRed') + roof) + white + pane]
    house = [f.turn('y', 24).move(.9, 0, 1.9) for f in house]

    # The hole, slush round it, and the flag on its stand.
    r, gear = np.random.default_rng(8), Shape()
    hx, hz = -.55, -1.25
    ring = [[(hx + (q + .03 * math.sin(5 * a)) * math.cos(a), y * (1 + .3 * math.sin(3 * a)), hz + (q + .03 * math.sin(5 * a)) * math.sin(a)) for a in np.arange(15) * TAU / 14] for q, y in ((.13, .012), (.17, .050), (.26, .040), (.40, -.01))]
    slush = props.grid(ring, material='StoneSnow', crease=70)
    slush = props.skin(slush if slush.corners()[:, 1].mean() > 0 else slush.flip(), 4)
    hole = lathe([(.15, .014), (0, .014)], 12, 'y', material='black1s').solid().move(hx, 0, hz)
    gear = gear + (hole if hole.corners()[:, 1].mean() > 0 else hole.flip())
    gear = gear + sum((rod((hx + .32 * math.cos(a), 0, hz + .32 * math.sin(a)), (hx, .42, hz), .010, 4, material='PropPaleWood') for a in (0, 2.1, 4.2)), Shape()) + rod((hx, .42, hz), (hx, .02, hz), .003, 3, material='PropDark') + rod((hx, .42, hz), (hx + .05, .95, hz), .006, 4, material='PropSteel')
    gear = gear + sum((plain_box((.20, .13, .006), (hx + .15, .88, hz), material='CanvasOrange'),), Shape())
    gear = gear + sum((fish(-1.35 + r.uniform(-.2, .2), -1.35 + .13 * k, r.uniform(50, 120)) for k in range(5)), Shape())
    # An ice drill stands in the ice.
    drill = rod((0, 0, 0), (0, 1.25, 0), .018, 5, material='PropSteel') + tube([(.075 * math.cos(a), .04 + a * .021, .075 * math.sin(a)) for a in np.arange(0, 26, .8)], .013, 4, material='CanvasOrange') + tube([(0, 1.25, 0), (.16, 1.27, 0), (.16, 1.45, 0), (0, 1.47, 0)], .014, 5, material='PropDark')
    gear = gear + drill.turn('x', 9).move(2.15, -.16, .55)
    crate = box((.46, .34, .36), (0, .17, 0), 'PropBlue', .02)
    gear = gear + crate.turn('y', 15).move(-1.45, 0, -.62)
    gear = [dyed(gear) + slush, slush]

    people = ((-1.15, -.35, -16, who('otto', 'down blue', 'snow', 'dark boots', 'wool', legs='sit', right='cup', left='knee', holds={1: cup()}, lean=.05, nod=.12)), (.35, -.50, 42, who('ana', 'down orange', 'snow', 'dark boots', 'wool red', right='fold', look=-.2)))
    forms = [h + g for h, g in zip(house, gear)]
    for k, (x, z, look, one) in enumerate(people):
        body = Body(seed=k + 5, **one)
        forms = [f + body.shape(near).turn('y', 180 + look).move(x, 0, z) for f, near in zip(forms, (True, False))]
    seat = chair('CanvasRed', -1.15, -.35, -16)
    forms = [f + looks.coloured(s) for f, s in zip(forms, seat)]
    solid = loft([[(x, y, z) for x, z in ((-w / 2, -d / 2), (w / 2, -d / 2), (w / 2, d / 2), (-w / 2, d / 2))] for y in (0, h + .2)]).turn('y', 24).move(.9, 0, 1.9)
    return Prop(*forms, dyed(plain_box((w, h, d), (0, .12 + h / 2, 0), material='PropRed') + roof).turn('y', 24).move(.9, 0, 1.9), hulls=[solid], reach=.8, **props.night_lamp((.75, 1.9, .3), 11))


def watchers():
    """A camera on its tripod, and two who wait for the lights in the sky: one behind it, one in a sleeping bag on a mat."""
    s = Shape()
    for k in range(3):
        a = k * TAU / 3 + .4
        s = s + rod((.42 * math.cos(a), 0, .42 * math.sin(a)), (.03 * math.cos(a), 1.18, .03 * math.sin(a)), .014, 5, material='PropDark') + rod((.24 * math.cos(a), .50, .24 * math.sin(a)), (0, .62, 0), .008, 4, material='PropSteel')
    eye = plain_box((.15, .10, .07), material='PropDark') + lathe([(.038, 0), (.040, -.10), (.046, -.14), (.036, -.14), (0, -.10)], 10, 'z', material='black1s').solid() + plain_box((.05, .03, .05), (0, .06, 0), material='PropDark') + plain_box((.12, .07, .004), (0, 0, .037), material='PropPane')
    s = s + rod((0, 1.18, 0), (0, 1.30, 0), .020, 6, material='PropSteel') + eye.turn('x', -28).move(0, 1.37, 0)
    bag = box((.34, .36, .22), (.62, .18, .45), 'CanvasOrange', .05) + plain_box((.28, .05, .24), (.62, .37, .45), material='PropDark')
    flask = lathe([(.045, 0), (.045, .24), (.032, .26), (.032, .31), (0, .31)], 9, 'y', material='PropSteel').solid().move(-1.05, 0, -.35)
    # A lantern on the ground, so that nobody stumbles over the legs.
    at = -.55, 0, .1
    glass = lathe([(.045, .05), (.05, .16), (0, .16)], 8, 'y', material='PropPane').solid().move(*at)
    lamp = lathe([(.06, 0), (.06, .05), (0, .05)], 8, 'y', material='PropRed').solid().move(*at) + lathe([(.055, .16), (.03, .21), (0, .21)], 8, 'y', material='PropRed').solid().move(*at)
    forms = [dyed(s + bag + flask + lamp) + glass, dyed(s + lamp) + glass]
    people = ((.10, .42, 4, who('kim', 'down blue', 'snow', 'dark boots', 'wool red', right='held', left='held', nod=-.05, lean=.10)), (-1.45, .35, -24, who('luca', 'down orange', 'snow', 'dark boots', 'wool', legs='lounge', right='point', left='cup', lean=-.22, nod=-.35, holds={-1: cup('PropSteelLight')})))
    for k, (x, z, look, one) in enumerate(people):
        body = Body(seed=k + 9, **one)
        forms = [f + body.shape(near).turn('y', 180 + look).move(x, 0, z) for f, near in zip(forms, (True, False))]
    forms = [f + looks.coloured(c) for f, c in zip(forms, chair('CanvasBlue', -1.45, .35, -24))]
    return Prop(*forms, card(-.2, 1, 0, .42, 0, True, at=2) + card(-1.8, 1, -.45, .35, 0, True, at=3), reach=.6, **props.night_lamp((-.55, .105, .1), 9))


THINGS = {'DogTeam': dog_team, 'IceAnglers': anglers, 'SkyWatchers': watchers}

if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else THINGS:
        props.rng = np.random.default_rng(sum(map(ord, name)))
        THINGS[name]().save(name)
