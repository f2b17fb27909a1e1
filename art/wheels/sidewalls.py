"""Pictures for the sides of tyres: moulded lettering, ridges and stripes. One picture goes half around.
The strip at the lower border is plain rubber, for the tread."""
import math
import os
import subprocess
import sys
import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, '..', 'nature'))
OUT = os.path.join(HERE, '..', '..', 'content', 'TireTextures')
WIDE, HIGH = 1024, 192

# name: (text, its colour or None for black on black, height of the letters, stripe colour, outlined only)
WHITE, CREAM = (.80, .79, .76), (.72, .66, .52)
LOOKS = {
    # This one is never mirrored for left wheels: the word reads the same in a mirror.
    'Plain': ('AMOTOMA', None, 84, None, False),
    'Relief': ('RIDGEMAW  A/T', None, 78, None, False),
    'WhiteLetter': ('GRITSTONE', WHITE, 84, None, False),
    'WhiteWall': ('strider', None, 40, (WHITE, .42, .74), False),
    'RedLine': ('RIDGEMAW', None, 56, ((.62, .05, .04), .71, .745), False),
    'YellowLetter': ('MUDHORN  M/T', (.85, .58, .05), 80, None, False),
    'BigLetter': ('MUDHORN', WHITE, 112, None, False),
    'WhiteLine': ('strider', None, 50, (WHITE, .70, .75), False),
    'BlueLine': ('GRITSTONE', None, 56, ((.05, .2, .62), .71, .745), False),
    'OrangeLetter': ('RIDGEMAW', (.86, .30, .04), 84, None, False),
    'Cream': ('strider', None, 40, (CREAM, .30, .80), False),
    'Outline': ('GRITSTONE  R/T', WHITE, 78, None, True),
}


def lettering(text, height):
    """Text as a grid of coverage, in the middle of the picture."""
    raw = subprocess.run(['convert', '-size', f'{WIDE}x{HIGH}', 'xc:black', '-fill', 'white', '-font', 'DejaVu-Sans-Bold', '-pointsize',
                          str(height), '-kerning', str(height * .06), '-gravity', 'center', '-annotate', '+0+9', text, '-depth', '8', 'gray:-'],
                         check=True, capture_output=True).stdout
    return np.frombuffer(raw, np.uint8).reshape(HIGH, WIDE) / 255


def soft(a, n):
    for _ in range(n):
        a = (a + np.roll(a, 1, 0) + np.roll(a, -1, 0) + np.roll(a, 1, 1) + np.roll(a, -1, 1)) / 5
    return a


def draw(name):
    text, colour, size, stripe, outline = LOOKS[name]
    rng = np.random.default_rng(len(name))
    v, u = np.mgrid[0:HIGH, 0:WIDE] / np.array([HIGH, WIDE])[:, None, None]
    height = np.zeros((HIGH, WIDE))
    for at, wide, high in ((.13, .014, 1), (.20, .012, 1), (.80, .012, .8), (.90, .016, 1.3)):
        height += high * np.exp(-((v - at) / wide) ** 2)
    letters = lettering(text, size)
    # Small bars between the words, and fine ribs that run down to the rim.
    height += 1.1 * (np.abs(v - .55) < .17) * ((v * 22 % 1) < .5) * (np.minimum(u, 1 - u) < .10)
    height += .7 * ((u * 120 % 1) < .5) * ((v > .825) & (v < .875))
    height += .9 * ((u * 60 % 1) < .45) * ((v > .03) & (v < .115))
    height += 2.0 * letters
    height = soft(height, 2)
    light = np.roll(height, 2, 0) - np.roll(height, -2, 0)       # lit from the shoulder
    deep = soft(height, 14) - height                             # and dark beside whatever stands out
    grey = .225 + .016 * soft(rng.standard_normal((HIGH, WIDE)), 2) - .12 * np.clip(light, -1, 1) + .10 * height - .07 * np.clip(deep, 0, 1)
    grey = np.clip(grey, .06, 1)
    image = np.repeat(grey[:, :, None], 3, 2) * (1, .99, .97)
    if stripe:
        paint, low, high = stripe
        mask = soft(((v > 1 - high) & (v < 1 - low)).astype(float), 1)[:, :, None]
        image = image * (1 - mask) + mask * np.array(paint) * (.95 + .05 * height[:, :, None])
    if colour:
        mask = soft(letters, 1)
        if outline:
            inner = letters.copy()
            for _ in range(4):
                inner = np.minimum.reduce([inner] + [np.roll(inner, s, a) for s in (1, -1) for a in (0, 1)])
            mask = np.clip(mask - soft(inner, 1), 0, 1)
        mask = mask[:, :, None]
        image = image * (1 - mask) + mask * np.array(colour)
    image[int(HIGH * .94):] = (.275, .268, .256)
    data = (np.clip(image, 0, 1) * 255).astype(np.uint8).tobytes()
    subprocess.run(['convert', '-size', f'{WIDE}x{HIGH}', '-depth', '8', 'rgb:-', '-quality', '82', os.path.join(OUT, name + '.webp')],
                   input=data, check=True)


if __name__ == '__main__':
    os.makedirs(OUT, exist_ok=True)
    for name in LOOKS:
        draw(name)
    # Clods that stick between the blocks; pale, because mud and snow tint it.
    from foliage import noise, write
    rng = np.random.default_rng(3)
    clod = noise(rng, 6, 6, 256) * .5 + noise(rng, 18, 18, 256) * .35 + noise(rng, 60, 60, 256) * .15
    tone = .62 + .9 * (clod - .5) + .25 * (noise(rng, 90, 90, 256) - .5)
    write(os.path.join(OUT, 'clods.webp'), np.dstack([np.clip(tone, 0, 1)] * 3 + [np.clip((clod - .40) * 9, 0, 1)]), 80)
