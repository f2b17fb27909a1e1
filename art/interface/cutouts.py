"""Pictures of things that players choose from, cut out of what `dotnet run -c Release --project art/makers -- rims DIR` (or `parts DIR`) took. Usage: cutouts.py rims|parts DIR"""
import glob
import os
import sys

import numpy as np
from PIL import Image

CONTENT = os.path.join(os.path.dirname(__file__), '../../content')


def cut(dark):
    """Without its background, at the size it was taken."""
    black, white = (np.asarray(Image.open(f).convert('RGB')).astype(np.float32) for f in (dark, dark.replace('-0.png', '-1.png')))
    # What lets the background through differs.
    alpha = 1 - (white - black).mean(2) / (white - black)[0, 0].mean()
    alpha = np.clip(alpha, 0, 1)[..., None]
    colour = np.clip(black / np.maximum(alpha, .02), 0, 255)
    return Image.fromarray(np.concatenate([colour, 255 * alpha], 2).astype(np.uint8), 'RGBA')


def lit(picture):
    """What is all black, such as a cage, gets more light: the cards that show it are dark too."""
    a = np.asarray(picture).astype(np.float32) / 255
    weight = a[..., 3]
    mean = (a[..., :3].mean(2) * weight).sum() / max(weight.sum(), 1)
    if mean < .30:
        a[..., :3] = a[..., :3] ** .72 * .89 + .11
    return Image.fromarray((a * 255).astype(np.uint8), 'RGBA')


def save(picture, size, path):
    # Made smaller with its own weight, so that no dark rim is left around it.
    small = np.array(picture.convert('RGBa').resize(size, Image.LANCZOS).convert('RGBA'))
    small[small[..., 3] < 4] = 0
    Image.fromarray(small, 'RGBA').save(path, quality=84, method=6)


def framed(picture, wide=3, high=2):
    """As large as fits into a frame of these proportions."""
    box = picture.getchannel('A').point(lambda a: 255 if a > 8 else 0).getbbox() or (0, 0, *picture.size)
    picture = picture.crop(box)
    unit = max(picture.width / wide, picture.height / high) * 1.04
    out = Image.new('RGBA', (round(unit * wide), round(unit * high)))
    out.paste(picture, ((out.width - picture.width) // 2, (out.height - picture.height) // 2))
    return out


kind, folder = sys.argv[1:]
out = os.path.join(CONTENT, {'rims': 'Rims/Thumbnails', 'parts': 'Vehicles/Thumbnails'}[kind])
os.makedirs(out, exist_ok=True)
for dark in glob.glob(folder + '/*-0.png'):
    path = os.path.join(out, os.path.basename(dark)[:-6] + '.webp')
    save(cut(dark), (128, 128), path) if kind == 'rims' else save(framed(lit(cut(dark))), (144, 96), path)
