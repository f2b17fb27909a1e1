"""The lines of the fishing boat, for her model and for the picture on her sides."""
import numpy as np

STERN, LONG = -15.5, 32.5          # along her keel, from her stern
LOW, HIGH = -.4, 5.3               # what the picture covers, from below the ice to above her bow


def rail(z):
    """How high her rail runs over her keel's line."""
    t = (np.asarray(z, float) - STERN) / LONG
    return 3.0 + 5.72 * np.maximum(0, t - .45) ** 2 + 1.4 * np.maximum(0, .25 - t)
