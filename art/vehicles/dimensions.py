"""Where the bodies of the twelve vehicles end: what parts and wheels have to fit.

Metres in the game's space; the origin lies on the ground half-way between the axles. Heights are at rest on
stock tyres. `side(id, y, z)` is the half width of the body's skin at a height and place along it.

nose, tail      front and rear end of the sheet metal (bumpers go beyond)
half            half the width at the widest place, without flares
sill, belt      lower edge of the doors, lower edge of the side windows
hood            height of the bonnet at its front and at the windscreen
cowl, screen    foot of the windscreen and front edge of the roof along z
roof, back      height of the roof; rear edge of the roof, and of the cab at window height
top             half the width of the roof
doors           z of the door gaps from the front to the rear
arch            radius of the wheel openings, front and rear; they lie round the wheel's centre
rail            height and half distance of the frame rails
bed             front end, floor and top edge of the load bed, or None
seat            the driver's hip: x, y, z
belly           what is solid below the sills of a body that stands high over its wheels: z, half width and lower edge from front to rear
press           creases along the flanks: height and how far the sheet stands out there; straight in between
rake            how much these creases climb towards the rear, per metre
blister         how far the sheet stands out round the wheel openings, how wide that is, and how wide its slope
"""
import numpy as np
from specs import VEHICLES


def body(**values):
    values.setdefault('bed', None)
    values.setdefault('square', 2.4)        # 2 is a round wheel opening, 4 nearly a square one
    values.setdefault('crown', .035)        # how far sides bulge between sill and window
    values.setdefault('taper', (.05, .03))  # how much the body narrows on each side at nose and tail
    values.setdefault('press', ((0, 0), (9, 0)))
    values.setdefault('rake', 0)
    values.setdefault('blister', (0, .1, .1))
    values.setdefault('rise', (0, 0))       # room for tyres that are pressed in, front and rear: how far the openings are higher than round
    values.setdefault('lock', None)         # steering angle that the footwell leaves room for, if not the vehicle's
    values.setdefault('belly', ())
    values.setdefault('tops', ())            # further points of the roof's line between its edges, as (z, height) from front to rear
    values.setdefault('rear_roof', None)     # height of the roof's rear edge, if not the front's
    values.setdefault('arch_y', None)       # height of the wheel openings' middle, if not the wheel's
    return values


BODIES = {
    0: body(nose=1.63, tail=-1.60, half=.725, sill=.43, belt=1.04, hood=(.985, 1.03), cowl=.62, screen=.36, roof=1.71, back=(-1.50, -1.57), top=.635,
            doors=(.57, -.44), arch=(.43, .43), rise=(.07, .10), rail=(.42, .36), seat=(-.33, .74, -.28), taper=(.015, .015), square=3.4, crown=.008,
            press=((.40, -.03), (.56, 0), (.90, 0), (.925, .014), (1.00, .014), (1.03, .004)), blister=(.022, .05, .04)),
    1: body(nose=1.60, tail=-1.56, half=.735, sill=.52, belt=.96, hood=(.97, 1.01), cowl=.40, screen=.36, roof=1.66, back=(-1.50, -1.56), top=.66,
            doors=(.24, -.44), arch=(.45, .45), rise=(0, .06), rail=(.50, .34), seat=(-.33, .80, -.42), taper=(.0, .0), crown=.0),
    5: body(nose=2.88, tail=-3.30, half=1.03, sill=1.00, belt=1.78, hood=(1.70, 1.76), cowl=1.20, screen=1.10, roof=2.52, back=(-.12, -.16), top=.96,
            doors=(1.04, .02), arch=(.74, .74), rail=(.95, .42), seat=(-.48, 1.48, .22), bed=(-.36, 1.36, 1.95), taper=(.0, .0), crown=.012,
            press=((1.0, -.02), (1.10, 0), (1.60, 0), (1.62, -.012), (1.74, -.012))),
    7: body(nose=2.26, tail=-2.32, half=1.075, sill=.64, belt=1.30, hood=(1.20, 1.28), cowl=.98, screen=.76, roof=1.90, back=(-1.12, -2.12), top=.90,
            doors=(.90, -.08, -1.04), arch=(.57, .57), rise=(.06, .07), rail=(.62, .45), seat=(-.62, .98, .10), taper=(.01, .01), crown=.01, square=4.2,
            press=((.60, -.05), (.74, 0), (.98, 0), (1.0, -.022), (1.27, -.022), (1.29, 0)), blister=(.0, .03, .05)),
    11: body(nose=2.52, tail=-2.94, half=.975, sill=.47, belt=1.17, hood=(1.09, 1.16), cowl=1.04, screen=.60, roof=1.86, back=(-.36, -.44), top=.77,
             doors=(.98, -.28), arch=(.47, .46), rise=(.035, .02), rail=(.52, .42), seat=(-.42, .90, .02), bed=(-.50, .78, 1.19), taper=(.02, .015), square=3.0, crown=.008,
             press=((.45, -.045), (.60, -.004), (.735, 0), (.755, .015), (.985, .015), (1.005, -.001), (1.09, -.001), (1.13, -.012)), blister=(.026, .03, .05)),
    15: body(nose=1.82, tail=-1.72, half=.67, sill=.36, belt=.95, hood=(.78, .93), cowl=.88, screen=.30, roof=1.46, back=(-.64, -.74), top=.55,
             doors=(.74, -.34), arch=(.46, .50), rise=(.05, .03), lock=34, rail=(.32, .30), seat=(-.30, .62, -.12), taper=(.16, .10), crown=.008, square=3.6, rake=.03,
             press=((.34, -.05), (.50, -.012), (.70, .012), (.715, -.006), (.95, -.014))),
    16: body(nose=2.66, tail=-2.90, half=1.0, sill=.60, belt=1.32, hood=(1.27, 1.36), cowl=1.30, screen=.56, roof=1.96, back=(-.90, -1.06), top=.75,
             doors=(1.24, .20, -.82), arch=(.555, .545), rise=(.11, .14), rail=(.58, .42), seat=(-.42, 1.00, .32), bed=(-1.09, .92, 1.44), taper=(.07, .02), square=2.9, crown=.02, rake=.022,
             press=((.55, -.05), (.76, .010), (.80, -.012), (1.12, -.018), (1.145, .012), (1.26, .012), (1.33, 0)), blister=(.06, .05, .10)),
    17: body(nose=2.40, tail=-2.66, half=.86, sill=.52, belt=1.20, hood=(1.10, 1.25), cowl=.92, screen=.58, roof=1.87, back=(-.36, -.48), top=.67,
             doors=(.84, -.28), arch=(.52, .47), rail=(.52, .40), seat=(-.36, .92, .00), bed=(-.56, .80, 1.16), taper=(.13, .02), crown=.05, square=2.0,
             press=((.50, -.02), (.60, 0), (1.06, 0), (1.085, .016), (1.12, .016), (1.15, 0))),
    18: body(nose=1.58, tail=-1.56, half=.66, sill=.46, belt=.90, hood=(.80, 1.02), cowl=.66, screen=.30, roof=1.68, back=(-.55, -.80), top=.52,
             doors=(.62, -.42), arch=(.46, .46), rail=(.40, .28), seat=(-.30, .62, -.30), taper=(.16, .14), crown=.03),
    19: body(nose=1.60, tail=-1.70, half=.98, sill=1.62, belt=1.86, hood=(1.72, 1.84), cowl=1.10, screen=.94, roof=2.52, back=(-1.52, -1.62), top=.84,
             doors=(.60, -.30), arch=(.86, .86), rail=(.86, .40), seat=(-.275, 1.42, .32), taper=(.06, .02), crown=.01,
             belly=((1.50, .34, 1.24), (1.40, .46, .92), (1.05, .55, .66), (0, .56, .60), (-1.05, .55, .62), (-1.62, .50, .86))),
    24: body(nose=1.76, tail=-1.74, half=.62, sill=.66, belt=1.12, hood=(1.10, 1.22), cowl=.62, screen=.30, roof=1.92, back=(-.72, -.96), top=.56,
             doors=(.52, -.50), arch=(.62, .62), rail=(.62, .36), seat=(-.32, .92, -.28), taper=(.16, .12), crown=.015),
    25: body(nose=2.20, tail=-2.30, half=.88, sill=1.56, belt=2.16, hood=(2.06, 2.18), cowl=.94, screen=.56, roof=2.72, back=(-.34, -.50), top=.72,
             doors=(.88, -.28), arch=(.82, .86), rail=(1.20, .42), seat=(0, 1.86, -.02), bed=(-.56, 1.74, 2.17), taper=(.21, .05), square=2.1, crown=.05, arch_y=1.16,
             belly=((2.14, .45, 1.36), (1.70, .45, 1.12), (-1.70, .45, 1.12), (-2.14, .45, 1.36)),
             press=((1.54, -.03), (1.64, 0), (2.03, 0), (2.05, .015), (2.09, .015), (2.11, 0)), blister=(.025, .06, .16)),
    30: body(nose=2.46, tail=-2.78, half=.95, sill=.46, belt=1.15, hood=(1.00, 1.13), cowl=1.16, screen=.46, roof=1.77, back=(-.74, -.92), top=.72,
             doors=(1.04, -.20), arch=(.476, .455), rise=(.095, .095), rail=(.50, .41), seat=(-.41, .87, .12), bed=(-.95, .74, 1.16), taper=(.07, .03), square=2.3, crown=.03, rake=.012,
             press=((.44, -.04), (.62, 0), (.80, .004), (.815, -.010), (.90, -.012), (1.06, 0), (1.08, .010), (1.14, .004)), blister=(.028, .02, .10)),
}


# Other bodies of the same vehicles by model and number: what differs. They keep wheels, nose and tail, so that most parts fit all.
BODIES |= {(model, variant): {**BODIES[model], **changes} for (model, variant), changes in {
    (11, 1): {'back': (-.98, -1.06), 'bed': (-1.12, .78, 1.19)},                                                    # long cab
    (11, 2): {'doors': (.98, -.08, -1.00), 'back': (-1.06, -1.14), 'bed': (-1.20, .78, 1.19)},                      # four doors
    (11, 3): {'roof': 2.04, 'screen': .66, 'back': (-.36, -.44), 'top': .80},                                       # high cab
    (11, 4): {'back': (-2.72, -2.86), 'bed': None, 'top': .80},                                                     # estate
    (15, 1): {'roof': 1.36, 'screen': .36, 'back': (-.58, -.74)},                                                    # low soft top
    (30, 1): {'back': (-.28, -.40), 'bed': (-.46, .74, 1.16)},                                                      # short cab
    (30, 2): {'doors': (1.04, .04, -.88), 'back': (-.98, -1.10), 'bed': (-1.16, .74, 1.16)},                        # four doors
    (30, 3): {'roof': 1.98, 'screen': .54, 'top': .76},                                                             # high cab
    (30, 4): {'back': (-.28, -.40), 'bed': (-.46, .74, 1.16), 'roof': 1.68, 'screen': .36},                         # low short cab
    (30, 5): {'doors': (1.04, .04, -.88), 'back': (-.98, -1.10), 'bed': (-1.16, .74, 1.16), 'roof': 1.94, 'top': .76},
    (30, 6): {'back': (-2.56, -2.70), 'bed': None, 'top': .75},                                                     # estate
}.items()}
BODIES[18, 1] = BODIES[18]                                                                                          # with a windscreen and a box
SPECS = {key: VEHICLES[key if isinstance(key, int) else key[0]] for key in BODIES}


def wheels(number):
    """Wheel centres at rest by name."""
    s = SPECS[number]
    x, z = s.track / 2, s.base / 2
    return {f'Wheel{end}{hand}': (sign * x, tyre[0], at) for end, at, tyre in (('F', z, s.tyre), ('R', -z, s.rear_tyre)) for hand, sign in (('L', -1), ('R', 1))}


def arch_height(number, i):
    b, s = BODIES[number], SPECS[number]
    return b['arch_y'] or (s.tyre, s.rear_tyre)[i][0]


def side(number, y, z, own=None):
    """Half the body's width at a height and place along it; `own` are measures that differ from the vehicle's."""
    b, base = own or BODIES[number], SPECS[number].base
    y, z = np.asarray(y, float), np.asarray(z, float)
    front, rear = base / 2 - .35, -base / 2 + .1
    bend = b['taper'][0] * np.clip((z - front) / (b['nose'] - front), 0, 1.2) ** 2 + b['taper'][1] * np.clip((rear - z) / (rear - b['tail']), 0, 1.2) ** 2
    door = b['belt'] - b['sill']
    low = np.clip((b['belt'] - y) / door, 0, 1.4)
    above = y - b['belt']
    above = (above + np.sqrt(above * above + .0006)) / 2 - .012
    lean = (b['half'] - b['top'] - .03) / (b['roof'] - b['belt'])
    x = b['half'] - bend - b['crown'] * ((low - .4) / .6) ** 2 - np.maximum(above, 0) * lean * (.85 + .15 * above / (b['roof'] - b['belt']))
    heights, out = np.array(b['press']).T
    x = x + np.interp(y + b['rake'] * z, heights, out)
    bulge, flat, slope = b['blister']
    if bulge:
        for i, at in enumerate((base / 2, -base / 2)):
            far = (np.abs(z - at) ** b['square'] + np.maximum(y - arch_height(number, i), 0) ** b['square']) ** (1 / b['square']) - b['arch'][i]
            t = np.clip(1 - (far - flat) / slope, 0, 1)
            x = x + bulge * t * t * (3 - 2 * t)
    return x


def creases(number):
    """Where the flanks bend sharply, as lines of (z, y)."""
    b, base = BODIES[number], SPECS[number].base
    ends = np.array((b['tail'] - .5, b['nose'] + .5))
    out = [np.column_stack([ends, h - b['rake'] * ends]) for h, _ in b['press'] if 0 < h < 9]
    bulge, flat, slope = b['blister']
    if bulge:
        t = np.linspace(0, np.pi, 19)
        c, s = np.cos(t), np.sin(t)
        for i, at in enumerate((base / 2, -base / 2)):
            for r in (b['arch'][i] + flat, b['arch'][i] + flat + slope * .5, b['arch'][i] + flat + slope):
                arc = np.column_stack([at + r * np.sign(c) * np.abs(c) ** (2 / b['square']), arch_height(number, i) + r * np.abs(s) ** (2 / b['square'])])
                out.append(np.vstack([(arc[0, 0], .1), arc, (arc[-1, 0], .1)]))
    return out
