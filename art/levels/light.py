"""The light of all levels by day and by night, in one table.

    python3 art/levels/light.py        writes it into content/Levels/*/level.txt

Sunlit ground is `ratio` times as bright as shaded ground. The strength of the sun and of the sky's light follow from
that, from the sun's height, and from `lit`: how bright white, level ground in the sun appears on the picture.
"""
import math
import pathlib
import re

# Sun: heading and height in degrees, and its colour. Then the sky above and at the horizon, light from the ground, the air.
LIGHT = {
    # Late morning between spruces: warm patches on the road, cool green shade.
    ('Forest', 'day'): dict(
        sun=(262, 24), colour=(1, .80, .50), zenith=(.06, .19, .52), horizon=(.54, .65, .74), ground=(.20, .20, .12),
        fog=(.52, .60, .62), density=.0017, base=10, fade=26, clouds=.34, cloudShade=.4, lit=1.62, ratio=4.5, exposure=1.2),
    ('Forest', 'night'): dict(
        sun=(152, 18), colour=(.84, .93, 1), zenith=(.002, .008, .030), horizon=(.026, .070, .140), ground=(.014, .028, .040),
        fog=(.014, .038, .072), density=.0024, base=10, fade=18, clouds=.3, cloudShade=.3, stars=1,
        lit=.66, ratio=2.7, exposure=1.8, lamp=2.8),
    # The late sun in clear air: every cactus throws a long shadow, warm sand lies beside blue shade.
    ('Desert', 'day'): dict(
        sun=(240, 21), colour=(1, .76, .50), zenith=(.045, .17, .54), horizon=(.42, .57, .80), ground=(.22, .18, .14),
        fog=(.55, .58, .62), density=.0009, base=20, fade=90, clouds=.3, cloudShade=.3, lit=1.05, ratio=4.0, exposure=1),
    ('Desert', 'night'): dict(
        sun=(262, 34), colour=(.92, .94, 1), zenith=(.003, .010, .032), horizon=(.034, .070, .130), ground=(.020, .019, .016),
        fog=(.018, .040, .076), density=.0010, base=20, fade=60, clouds=.16, stars=1, lit=.42, ratio=3, exposure=1.5, lamp=2.1),
    # Blue cold, and a low sun that hardly warms.
    ('Tundra', 'day'): dict(
        sun=(214, 15), colour=(1, .80, .58), zenith=(.04, .15, .46), horizon=(.46, .60, .86), ground=(.22, .32, .50),
        fog=(.48, .60, .82), density=.0014, base=20, fade=24, clouds=.36, cloudShade=.4, lit=.73, ratio=4.4, exposure=.8),
    ('Tundra', 'night'): dict(
        sun=(128, 22), colour=(.74, .86, 1), zenith=(.002, .008, .026), horizon=(.026, .060, .105), ground=(.016, .028, .048),
        fog=(.014, .034, .062), density=.0012, base=20, fade=24, clouds=.12, stars=1, aurora=1.3,
        lit=.19, ratio=3.4, exposure=1.9, lamp=.75, lamps=(1, .56, .20)),
    # Between two showers: patches of sun wander over the slopes.
    ('Hills', 'day'): dict(
        sun=(234, 17), colour=(1, .79, .50), zenith=(.055, .17, .48), horizon=(.54, .61, .71), ground=(.20, .18, .10),
        fog=(.57, .60, .65), density=.0015, base=20, fade=45, clouds=.42, cloudShade=.5, lit=1.2, ratio=4.6, exposure=1.05),
    ('Hills', 'night'): dict(
        sun=(16, 17), colour=(.86, .93, 1), zenith=(.004, .013, .046), horizon=(.032, .082, .160), ground=(.010, .020, .036),
        fog=(.018, .044, .086), density=.0014, base=20, fade=24, clouds=.42, cloudShade=.4, stars=1,
        lit=.62, ratio=2.7, exposure=1.9, lamp=2.6),
    # A dry evening at the races: the sun stands low beyond the runway's left side, and dust hangs in its light.
    ('Arena', 'day'): dict(
        sun=(348, 15), colour=(1, .76, .47), zenith=(.05, .17, .48), horizon=(.55, .60, .64), ground=(.24, .18, .10),
        fog=(.66, .57, .45), density=.0013, base=30, fade=34, clouds=.36, lit=1.12, ratio=4.3, exposure=1),
    ('Arena', 'night'): dict(
        sun=(186, 40), colour=(.90, .95, 1), zenith=(.002, .007, .024), horizon=(.045, .092, .185), ground=(.024, .026, .030),
        fog=(.030, .052, .098), density=.0010, base=30, fade=60, stars=1, unlit=.8, lit=.78, ratio=2.4, exposure=1.5, lamp=1.7),
    # Golden fog of the early morning, in which the trees stand as silhouettes.
    ('Swamp', 'day'): dict(
        sun=(238, 15), colour=(1, .745, .477), zenith=(.16, .27, .42), horizon=(.76, .68, .50), ground=(.26, .20, .12),
        fog=(.70, .59, .41), density=.0050, base=10, fade=12, clouds=.25, lit=1.25, ratio=4.4, exposure=1.1),
    ('Swamp', 'night'): dict(
        sun=(130, 24), colour=(.86, 1, .97), zenith=(.002, .007, .013), horizon=(.026, .066, .088), ground=(.020, .038, .040),
        fog=(.018, .044, .058), density=.0062, base=10, fade=11, stars=1, lit=.70, ratio=3.4, exposure=2, lamp=3.6),
    # The sun breaks in below a thunderstorm: red rock glows before slate-grey clouds.
    ('Badlands', 'day'): dict(
        sun=(248, 24), colour=(1, .90, .74), zenith=(.040, .105, .260), horizon=(.33, .44, .62), ground=(.17, .16, .17),
        fog=(.36, .42, .53), density=.0014, base=20, fade=55, clouds=.48, cloudShade=.3, lit=1.0, ratio=2.8, exposure=1),
    ('Badlands', 'night'): dict(
        sun=(185, 36), colour=(.76, .89, 1), zenith=(.002, .009, .034), horizon=(.030, .076, .145), ground=(.014, .022, .033),
        fog=(.015, .038, .072), density=.0016, base=20, fade=45, clouds=.38, stars=1, lit=.40, ratio=2.8, exposure=1.6, lamp=2.3),
    # A bright day in the gold of autumn.
    ('Creek', 'day'): dict(
        sun=(212, 24), colour=(1, .80, .52), zenith=(.06, .19, .54), horizon=(.58, .68, .78), ground=(.26, .20, .11),
        fog=(.60, .66, .70), density=.0016, base=18, fade=34, clouds=.3, lit=1.32, ratio=4.6, exposure=1.05),
    ('Creek', 'night'): dict(
        sun=(200, 27), colour=(.82, .90, 1), zenith=(.002, .007, .025), horizon=(.030, .062, .120), ground=(.017, .024, .037),
        fog=(.016, .034, .066), density=.0028, base=16, fade=18, stars=1, lit=.60, ratio=2.7, exposure=1.7, lamp=2.4),
}

LAMPS = (1, .68, .38)


def bright(colour):
    return .25 * colour[0] + .6 * colour[1] + .15 * colour[2]


def words(colour):
    return ' '.join(f'{c:.3f}' for c in colour)


def section(level, time):
    """The lines of a level's light at a time of day."""
    row = LIGHT[level, time]
    (heading, height), colour = row['sun'], row['colour']
    zenith, horizon = row['zenith'], row['horizon']
    white = row['lit'] / row['exposure']
    shaded = white / row['ratio']
    strength = (white - shaded) / math.sin(math.radians(height)) / bright(colour)
    sun = [strength * c for c in colour]
    # As the game adds them up: see Renderer.FillValues.
    sky = [(.6 * z + .4 * h) * .78 + .05 * s for z, h, s in zip(zenith, horizon, sun)]
    adapted = min(max((sum(sun + list(zenith) + list(horizon)) / 3) ** -.42, 1), 3.2)
    lines = [
        f'[light {time}]', f'sunHeading = {heading}', f'sunHeight = {height}', f'sun = {words(sun)}',
        f'zenith = {words(zenith)}', f'horizon = {words(horizon)}', f'ground = {words(row["ground"])}',
        f'fog = {words(row["fog"])}', f'fogDensity = {row["density"]}', f'fogBase = {row["base"]}', f'fogFade = {row["fade"]}',
    ]
    lines += [f'{key} = {row[key]}' for key in ('clouds', 'cloudShade', 'stars', 'aurora', 'unlit') if key in row]
    if 'lamp' in row:
        # Lamps appear equally bright however far the picture is opened to the dark.
        strength = row['lamp'] / row['exposure'] * adapted ** .5
        lines.append(f'lamps = {words(strength * c for c in row.get("lamps", LAMPS))}')
    lines += [f'shade = {shaded / bright(sky):.3f}', f'exposure = {row["exposure"] / adapted:.3f}']
    return '\n'.join(lines) + '\n'


def sections(level):
    return section(level, 'day') + '\n' + section(level, 'night')


if __name__ == '__main__':
    for folder in sorted({level for level, _ in LIGHT}):
        path = pathlib.Path(__file__).parents[2] / 'content/Levels' / folder / 'level.txt'
        text = path.read_text()
        path.write_text(re.sub(r'\[light day\].*?(?=\n\[layer)', lambda _: sections(folder), text, flags=re.S))
