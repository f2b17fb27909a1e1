"""Rims/Thumbnails: the pictures from which players choose rims, cut out of what `dotnet run -c Release --project bench -- rims DIR` took. Usage: rims.py DIR"""
import glob
import os
import sys

import numpy as np
from PIL import Image

SIDE = 128
out = os.path.join(os.path.dirname(__file__), '../../content/Rims/Thumbnails')
os.makedirs(out, exist_ok=True)
for dark in glob.glob(sys.argv[1] + '/*-0.png'):
    black, white = (np.asarray(Image.open(f).convert('RGB')).astype(np.float32) for f in (dark, dark.replace('-0.png', '-1.png')))
    # What lets the background through differs.
    alpha = 1 - (white - black).mean(2) / (white - black)[0, 0].mean()
    alpha = np.clip(alpha, 0, 1)[..., None]
    colour = np.clip(black / np.maximum(alpha, .02), 0, 255)
    cut = Image.fromarray(np.concatenate([colour, 255 * alpha], 2).astype(np.uint8), 'RGBA')
    # Halved with its own weight, so that no dark rim is left around it.
    small = np.array(cut.convert('RGBa').resize((SIDE, SIDE), Image.LANCZOS).convert('RGBA'))
    small[small[..., 3] < 4] = 0
    Image.fromarray(small, 'RGBA').save(os.path.join(out, os.path.basename(dark)[:-6] + '.webp'), quality=84, method=6)
