"""Tools for sounds that repeat: everything works on a ring, so that a loop's end runs on into its start."""

import subprocess
import zlib
from pathlib import Path

import numpy as np

RATE = 48000
OUT = Path(__file__).resolve().parents[2] / "content" / "Sounds"


def chance(name):
    """The same random numbers for the same sound each time."""
    return np.random.default_rng(zlib.crc32(name.encode()))


def seconds(length):
    return np.arange(int(length * RATE)) / RATE


def ring(x, response):
    """Filters a loop by a function of frequency (hertz) that may be complex."""
    f = np.fft.rfftfreq(len(x), 1 / RATE)
    return np.fft.irfft(np.fft.rfft(x) * response(f), len(x))


def low(cutoff, order=2):
    return lambda f: 1 / (1 + 1j * f / cutoff) ** order


def high(cutoff, order=2):
    return lambda f: (1j * f / cutoff / (1 + 1j * f / cutoff)) ** order


def peak(centre, q, gain=1.0):
    """A resonance that rings at one frequency; 1 at its centre."""
    return lambda f: gain / (1 + 1j * q * (f / centre - centre / np.maximum(f, 1e-3)))


def band(lowest, highest, order=2):
    return lambda f: high(lowest, order)(f) * low(highest, order)(f)


def pipe(length, back, damping):
    """A pipe open at its far end: part of each wave comes back inverted, its high tones weaker."""
    sound = 480  # metres a second in hot exhaust gas
    return lambda f: 1 / (1 + back / (1 + 1j * f / damping) * np.exp(-2j * np.pi * f * 2 * length / sound))


def noise(count, random, response=None):
    x = random.standard_normal(count)
    return x if response is None else level(ring(x, response))


def level(x, rms=1.0):
    return x * (rms / max(1e-9, np.sqrt(np.mean(x * x))))


def loudness(x):
    """Root mean square after the ear's own weighting: deep tones count less."""
    ear = lambda f: (f / (f + 120)) ** 2 * 1 / (1 + (f / 9000) ** 2)
    y = ring(x, ear)
    return np.sqrt(np.mean(y * y))


def even(x, loud, crest=0.93):
    """Sets a sound's loudness; peaks bend softly below full scale."""
    x = x * (loud / max(1e-9, loudness(x)))
    # A deep sound would need more than full scale to be as loud.
    x *= min(1, 0.3 / np.sqrt(np.mean(x * x)))
    return np.tanh(x / crest) * crest


def quiet_start(x):
    """Turns a loop so that it begins where it moves least."""
    step = np.abs(x) + 8 * np.abs(x - np.roll(x, 1))
    calm = ring(step, lambda f: np.exp(-((f / 200) ** 2)))
    return np.roll(x, -int(np.argmin(calm)))


def fade(x, begin=0.002, end=0.02):
    """Lets a sound that plays once start and end at zero."""
    x = x.copy()
    a, b = max(1, int(begin * RATE)), max(1, int(end * RATE))
    shape = (slice(None),) + (None,) * (x.ndim - 1)
    x[:a] *= (0.5 - 0.5 * np.cos(np.pi * np.arange(a) / a))[shape]
    x[-b:] *= (0.5 + 0.5 * np.cos(np.pi * (np.arange(b) + 1) / b))[shape]
    return x


def save(name, x, quality=3):
    """Writes an Ogg Vorbis file below content/Sounds, the same bytes each time."""
    path = OUT / f"{name}.ogg"
    path.parent.mkdir(parents=True, exist_ok=True)
    top = np.max(np.abs(x))
    if not np.isfinite(top) or top > 1:
        raise ValueError(f"{name} is louder than full scale: {top}")
    channels = 1 if x.ndim == 1 else x.shape[1]
    data = np.round(x * 32767).astype("<i2").tobytes()
    subprocess.run(
        ["oggenc", "-Q", "-r", "-B16", f"-C{channels}", f"-R{RATE}", "-s1", f"-q{quality}", "-o", path, "-"],
        input=data,
        check=True,
    )
