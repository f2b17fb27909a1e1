#!/usr/bin/python3
"""Music for the levels, for missions and races, and for the workshop. Names after the command choose some of the pieces."""

import sys

import instruments as play
from instruments import Piece, Slide, amp, echo, horn, keys, pulse, read, rolled, tone
from ring import band, high, low, peak

CALM, LIVELY, DRIVEN = 0.14, 0.158, 0.19


def frost():
    """A frozen lake: glass bowls and a felted piano in E minor, a slow three."""
    p = Piece("frost", 72, 34, 3, loose=0.014)
    piano, bowls, strings, harp = play.felt(), play.bowls(), play.strings(), play.harp()
    em, c, g, d = keys("e2 b2 g3 b3 f#4"), keys("c2 g2 e3 b3 e4"), keys("g2 d3 b3 d4 a4"), keys("d2 a2 f#3 a3 e4")
    am, b = keys("a2 e3 c4 e4 b4"), keys("b2 f#3 a3 e4 f#4")
    theme = [em, c, g, d, em, c, am, b]
    order = [em, em, c, c] + theme + theme + [am, em, c, b] + theme + [em, em]
    for bar, chord in enumerate(order):
        if bar < 4 or 20 <= bar < 24:
            p.pick("piano", piano, chord, "0.2.4." if bar % 2 else "0..3..", bar, 3, 0.5)
        elif bar < 32:
            p.pick("piano", piano, chord, "012343" if bar % 4 != 3 else "013243", bar, 2, 0.6 if bar < 24 else 0.75)
        p.play("strings", strings, [(0, chord[1:4], 3, 0.6)], bar)
        if 12 <= bar < 20 or 24 <= bar < 32:
            p.drum(bar, deep="x....." if bar % 2 else "x...o.", shaker="..-.-." if bar >= 24 else "")
    p.play("bowls", bowls, "b4?:3 | f#5?:3 | e5?:2 g5?:1 | b5?:3", 0)
    p.play("bowls", bowls, "b4:2 e5:1 | g5:2 f#5:1 | d5:3 | e5:1 f#5 a5 | g5:2 e5:1 | b4:2 d5:1 | c5:2 b4:1 | e5:2 f#5:1", 4)
    p.play("bowls", bowls, "e5:2 g5:1 | b5:2 a5:1 | g5:3 | f#5:1 e5 d5 | b4:2 g5:1 | e5:2 b5:1 | a5:2 g5:1 | f#5:3", 12)
    p.play("song", strings, "g4:3 | e4:3 | d4:3 | f#4:3 | b4:3 | g4:3 | a4:3 | f#4:3", 12)
    p.play("bowls", bowls, "c6?:2 b5?:1 | g5?:3 | e5?:2 g5?:1 | f#5?:3", 20)
    p.play(
        "harp", harp,
        "e5:.5 f#5 g5:1 b5 | a5:.5 g5 e5:2 | d5:.5 e5 g5:1 a5 | f#5:3 | g5:.5 a5 b5:1 d6 | b5:.5 g5 e5:2 | c5:.5 e5 a5:1 g5 | f#5:2 e5:1", 24,
    )  # fmt: skip
    p.play("bowls", bowls, "b5?:3 | -:3 | g5?:3 | -:3 | b5?:3 | -:3 | e6?:3 | -:3 | e5?:3 | b4?:3", 24)
    p.mix("piano", -2, -0.15, 0.35)
    p.mix("strings", -9, 0.1, 0.5, tone(low(1800, 1)))
    p.mix("song", -7, -0.35, 0.5, tone(low(2400, 1)))
    p.mix("bowls", -1, 0.3, 0.6, echo(0.625, 0.35))
    p.mix("harp", -1, -0.3, 0.45, echo(0.4167, 0.25))
    p.kit(-12, 0.4)
    p.save(CALM, 2.6, 0.6)


def heather():
    """Green hills: a jig in D for whistle and fiddle, with squeezebox, guitar and frame drum."""
    p = Piece("heather", 294, 64, 6, loose=0.006)
    whistle, fiddle, box, guitar, bass = play.whistle(), play.fiddle(), play.accordion(), play.acoustic(), play.upright()
    first = (
        "d5:2 a4:1 f#4:2 a4:1 | d5:1 e5 f#5 e5:2 d5:1 | c5:2 g4:1 e4:2 g4:1 | c5:1 d5 e5 d5:2 b4:1 | "
        "d5:2 a4:1 f#4:2 a4:1 | d5:1 e5 f#5 g5:2 e5:1 | f#5:1 e5 d5 c5 b4 g4 | a4:2 b4:1 d5:3"
    )
    second = (
        "a5:2 f#5:1 d5:2 f#5:1 | a5:1 b5 a5 f#5:2 d5:1 | g5:2 e5:1 c5:2 e5:1 | g5:1 a5 g5 e5:2 c5:1 | "
        "f#5:1 g5 a5 b5 a5 f#5 | g5:1 f#5 e5 d5:2 b4:1 | c5:1 b4 a4 b4 c5 e5 | d5:3 d5:3"
    )
    below = (
        "f#5:2 d5:1 a4:2 d5:1 | f#5:1 g5 f#5 d5:2 a4:1 | e5:2 c5:1 g4:2 c5:1 | e5:1 f#5 e5 c5:2 g4:1 | "
        "d5:1 e5 f#5 g5 f#5 d5 | b4:1 a4 g4 b4:2 g4:1 | a4:1 g4 e4 g4 a4 c5 | a4:3 f#4:3"
    )
    slow = "a4:6 | b4:3 d5:3 | e5:4 d5:2 | c5:6 | f#5:6 | g5:3 e5:3 | d5:4 c5:2 | a4:6"
    frets = {"D": "xx0232", "C": "x32010", "G": "320003", "A": "x02210"}
    roots = {"D": "d2 a2", "C": "c2 g2", "G": "g1 d2", "A": "a1 e2"}
    chords = {"a": "DDCCDGCD", "b": "DDCCDGAD", "s": "DGACDGCD"}
    for part, kind in enumerate("saabbsab"):
        for i, name in enumerate(chords[kind]):
            bar = part * 8 + i
            if part == 5:
                p.strum("guitar", guitar, frets[name], "D.....", bar, hard=0.8)
            else:
                p.strum("guitar", guitar, frets[name], "D.dUdu" if i % 4 == 3 else "D.dU.d", bar, hard=0.75 if part == 0 else 0.85)
            chord = play.shape(frets[name])[-3:]
            if part in (0, 5):
                p.play("box", box, [(0, chord, 5.8, 0.6)], bar)
            elif part > 2:
                p.play("box", box, [(0, chord, 2.6, 0.6), (3, chord, 2.4, 0.5)], bar)
            if part not in (0, 5):
                low_note, fifth = keys(roots[name])
                p.play("bass", bass, [(0, [low_note + 12], 2.6, 0.8), (3, [fifth + 12 if i % 2 else low_note + 12], 2.4, 0.6)], bar)
                p.drum(bar, skin="X-oxo-" if i % 4 != 3 else "X-oxxx", tambourine="...o.." if part > 2 else "")
            elif part == 0 and i > 3:
                p.drum(bar, skin="x..o.-")
    p.play("whistle", whistle, first, 8)
    p.play("fiddle", fiddle, first, 16)
    p.play("whistle", whistle, second, 24)
    p.play("fiddle", fiddle, second, 32)
    p.play("whistle", whistle, below, 32, 0.8)
    p.play("fiddle", fiddle, slow, 40, 0.8)
    p.play("whistle", whistle, first, 48)
    p.play("fiddle", fiddle, first, 48, up=-12, hard=0.8)
    p.play("whistle", whistle, second, 56)
    p.play("fiddle", fiddle, below, 56)
    p.mix("whistle", 0, 0.2, 0.35, tone(low(6000, 1)))
    p.mix("fiddle", -1, -0.3, 0.3, tone(lambda f: 0.3 + peak(470, 3)(f) + peak(1050, 2.5, 0.7)(f) + peak(2700, 1.6, 0.8)(f)))
    p.mix("guitar", -5, -0.5, 0.2, tone(high(130, 1)))
    p.mix("box", -9, 0.5, 0.3)
    p.mix("bass", -3, 0, 0.08)
    p.kit(-7, 0.25)
    p.save(LIVELY, 1.3, 0.5)


def bayou():
    """The swamp: a slow shuffle in E. Harmonica and a slide on a steel guitar take a chorus each, boots keep time."""
    p = Piece("bayou", 92, 32, swing=0.65, loose=0.012)
    harp, steel, guitar, bass = play.harmonica(), Slide(play.dobro()), play.acoustic(), play.upright()
    blues = "EAEEAAEEBAEB"
    order = "EEEE" + blues + blues + "EAEB"
    boogie = {
        "E": "e2+b2:.5 e2+b2 e2+c#3 e2+b2 e2+d3 e2+b2 e2+c#3 e2+b2", "A": "a2+e3:.5 a2+e3 a2+f#3 a2+e3 a2+g3 a2+e3 a2+f#3 a2+e3",
        "B": "b2+f#3:.5 b2+f#3 b2+g#3 b2+f#3 b2+a3 b2+f#3 b2+g#3 b2+f#3",
    }  # fmt: skip
    walk = {"E": "e2 g#2 b2 c#3", "A": "a2 c#3 e3 f#3", "B": "b2 a2 f#2 d#2"}
    for bar, name in enumerate(order):
        if bar < 4:
            p.play("guitar", guitar, "e2+b2:1.5 e2+b2:.5 e2+d3:1 e2+c#3" if bar % 2 else "e2+b2:1.5 e2+b2:.5 e2+b2:2", bar, 0.7)
        else:
            p.play("guitar", guitar, boogie[name], bar, 0.8, 0.006)
            p.play("bass", bass, walk[name] if bar % 4 != 3 else walk[name].split()[0] + ":2 " + walk[name].split()[2] + ":1 g2:1", bar)
        if 4 <= bar < 28:
            p.drum(bar, brush="-.o.-.o-" if bar < 16 else "-.x.-ox.", soft="x...o..." if bar % 2 else "x......-")
        p.drum(bar, boots="x...x..." if bar < 28 else "x...x.x.", hands="..o...o." if 16 <= bar < 28 else "")
    p.play("steel", steel, "e3:1.5 g3:.5 a3:1 b3 | d4:1.5 b3:.5 a3:1 g3 | e3:2 b3:1 d4 | e4!:3 -:1", 0)
    p.play(
        "harp", harp,
        "-:1 b4:.5 d5 e5!:1.5 d5:.5 | e5:.5 d5 b4 a4 g4:1 a4 | b4:2 -:1 g4:.5 a4 | b4:.5 a4 g4 e4 -:2 | "
        "-:1 e5:.5 g5 a5!:1 g5 | e5:.5 g5 e5 d5 c#5:1 a4 | b4:1.5 d5:.5 b4:1 a4:.5 g4 | e4:2 -:1 d5:.5 e5 | "
        "f#5!:1.5 e5:.5 d5:1 b4 | e5:1.5 d5:.5 c#5:1 a4 | b4:.5 d5 b4 a4 g4 a4 g4 e4 | e4:1 -:1 b4:.5 a4 b4:1", 4,
    )  # fmt: skip
    # He answers where the other breathes.
    p.play("steel", steel, "-:4 | -:4 | -:2 e4:.5 d4 b3:1 | -:2 e4:.5 g4 e4:1", 4, 0.75)
    p.play("steel", steel, "-:2 b3:1 d4 | e4:2 -:2", 11, 0.75)
    p.play(
        "steel", steel,
        "e4!:1.5 g4:.5 g#4:1 e4 | a4:1.5 g4:.5 e4:1 c#4 | b3:.5 d4 e4:1 g4:.5 e4 d4:1 | e4:2 -:2 | "
        "a4!:1 c5:.5 a4 g4:1 a4 | e4:1 g4:.5 e4 d4:1 c#4 | b3:1 d4:.5 e4:1.5 g4:1 | g#4:1 e4 -:2 | "
        "b4!:1.5 a4:.5 f#4:1 d#4 | a4:1.5 g4:.5 e4:1 c#4 | e4:.5 g4 e4 d4 b3:1 d4:.5 d#4 | e4:1 -:1 b3:2", 16,
    )  # fmt: skip
    p.play("harp", harp, "-:2 g4:.5 a4 b4:1", 19, 0.7)
    p.play("harp", harp, "-:2 d5:.5 b4 a4:1", 23, 0.7)
    p.play("harp", harp, "b4:1 d5 e5!:2 | a4:1 c#5 e5:2 | b4:.5 a4 g4 e4 g4:1 e4 | e4:3 -:1", 28)
    p.play("steel", steel, "-:2 b3:.5 d4 e4:1 | e4:2 c#4 | -:2 e4:1 d4 | b3:3 -:1", 28, 0.8)
    p.mix("harp", 0, 0.2, 0.25, amp(1.2, 3800), echo(0.13, 0.2))
    p.mix("steel", -0.5, -0.25, 0.3)
    p.mix("guitar", -6, 0.4, 0.15, tone(low(3200, 1)))
    p.mix("bass", -3, 0, 0.08)
    p.kit(-6, 0.2)
    p.save(LIVELY, 0.9, 0.4)


def mesa():
    """Red desert: a deep twanging guitar and a man who whistles, A minor at a gallop."""
    p = Piece("mesa", 104, 36, loose=0.007)
    twang, lips, guitar, nylon, strings, bass = play.baritone(), play.lips(), play.acoustic(), play.nylon(), play.strings(), play.upright()
    frets = {"Am": "x02210", "G": "320003", "F": "133211", "C": "x32010", "E": "022100", "Dm": "xx0231"}
    roots = {"Am": "a2 e2", "G": "g2 d3", "F": "f2 c3", "C": "c3 g2", "E": "e2 b2", "Dm": "d3 a2"}
    first, second = "Am Am G Am F C E E".split(), "Am F C G Dm Am E Am".split()
    order = ["Am"] * 4 + first + second + ["E", "F", "E", "E"] + second + ["Am"] * 4
    for bar, name in enumerate(order):
        root, fifth = keys(roots[name])
        if 4 <= bar < 20 or 24 <= bar < 32:
            p.strum("guitar", guitar, frets[name], "D.dud.duD.dud.du" if bar % 2 else "D.dud.dud.duD.du", bar, hard=0.8)
            p.play("bass", bass, [(0, [root], 1.4, 0.8), (1.5, [root], 0.4, 0.5), (2, [fifth], 1.4, 0.7), (3.5, [fifth], 0.4, 0.5)], bar)
            p.drum(bar, soft="x..ox..o" if bar < 24 else "x..xx..x", stick="..x...x.", shaker="-o-o-o-o" if bar >= 12 else "")
        else:
            p.play("bass", bass, [(0, [root], 2.4, 0.7), (2.5, [fifth], 1.4, 0.5)], bar)
            p.strum("guitar", guitar, frets[name], "D.....d.", bar, hard=0.7)
            p.play("strings", strings, "a3+e4:4" if name == "Am" else "b3+e4:4" if name == "E" else "a3+f4:4", bar, 0.7)
            p.drum(bar, block="x..xx.x." if bar % 2 else "x...x...", deep="x......." if bar >= 20 else "")
        if 24 <= bar < 32:
            p.play("strings", strings, [(0, [k + 12 for k in play.shape(frets[name])[-3:]], 4, 0.7)], bar)
            p.drum(bar, snare="..x...xo" if bar % 4 == 3 else "..x...x.")
    p.play("nylon", nylon, "a3:.5 e4 a4 b4 c5:1 b4:.5 a4 | e4:3 f4:.5 e4 | a3:.5 e4 a4 b4 c5 d5 c5 b4 | a4:3 -:1", 0)
    p.play("lips", lips, "e5:3 a4:1 | c5:2 b4:1 a4 | b4:3 d5:1 | c5:1 b4 a4:2 | a4:1 c5 f5:2 | e5:2 g5:1 e5 | g#4:2 b4:1 d5 | e5:3.5 -:.5", 4)
    p.play("twang", twang, "a2:2 e3 | -:4 | g2:2 d3 | a2:4 | f2:2 c3 | c3:4 | e2:2 g#2 | b2:1 g#2 f2 e2", 4, 0.8)
    song = "a3:1.5 b3:.5 c4:1 e4 | f3:1.5 a3:.5 c4:2 | g3:1.5 a3:.5 g3:1 e3 | d3:1 g3 b3:2 | d4:1.5 c4:.5 a3:1 f3 | e3:1.5 a3:.5 c4:2 | b3:1 g#3 f3 e3 | a3:4"
    p.play("twang", twang, song, 12)
    p.play("nylon", nylon, "e4:.5 f4 g#4 a4 b4:1 a4:.5 g#4 | a4:.5 c5 b4 a4 f4:2 | e4:.25 f4 e4 d4 e4:.5 g#4 b4 d5 e5:1 | f5:.5 e5 d5 b4 g#4 f4 e4:1", 20, 1.1)
    p.play("lips", lips, "e5:2 a5 | a5:1 g5 f5:2 | e5:1 g5 c6:2 | b5:2 g5 | f5:1 a5 d6:2 | c6:1 b5 a5:2 | g#5:1 a5 b5:2 | a5:3.5 -:.5", 24)
    p.play("twang", twang, song, 24, 0.9)
    p.play("twang", twang, "a2:1 e3 a3:2 | c4:1 b3 a3:2 | a2:1 e3 a3:2 | a2:4", 32)
    p.play("nylon", nylon, "-:4 | -:2 e4:.5 f4 e4:1 | -:4 | e4:3 -:1", 32, 0.8)
    p.mix("lips", -1, 0.15, 0.6, echo(0.288, 0.25))
    p.mix("twang", 0, -0.2, 0.4, amp(0.7, 5200), pulse(5.8, 0.45), echo(0.19, 0.3))
    p.mix("guitar", -7, 0.5, 0.2, tone(high(160, 1)))
    p.mix("nylon", -1, -0.35, 0.35)
    p.mix("strings", -8, 0.3, 0.5)
    p.mix("bass", -4, 0, 0.1)
    p.kit(-7, 0.35)
    p.save(LIVELY, 2.0, 0.2)


def ford():
    """The river: banjo rolls in G, fiddle, chopped mandolin; in the middle a steel guitar lets the water run."""
    p = Piece("ford", 202, 72, loose=0.005)
    banjo, fiddle, mandolin, steel, bass = play.banjo(), play.fiddle(), play.mandolin(), Slide(play.dobro(), 1.5), play.upright()
    rolls = {"G": "d3 g3 b3 d4 g4", "C": "e3 g3 c4 e4 g4", "D": "d3 a3 d4 f#4 a4", "E": "e3 g3 b3 e4 g4"}
    chops = {"G": "b3 d4 g4 b4", "C": "c4 e4 g4 c5", "D": "a3 d4 f#4 a4", "E": "b3 e4 g4 b4"}
    roots = {"G": "g2 d2", "C": "c3 g2", "D": "d3 a2", "E": "e2 b2"}
    first, second, water = "GGCGGGDG", "EECGCGDG", "CGDGCGDG"
    order = first + first + first + second + second + water + first + second + "CGDGCDGG"
    patterns = ("12343213", "23423423", "12341234", "13243214")
    for bar, name in enumerate(order):
        chord = keys(rolls[name])
        still = 40 <= bar < 48
        if bar < 71:
            p.pick("banjo", banjo, chord, "1.3.2.4." if still else patterns[(bar * 3 + bar // 8) % 4], bar, 1.2, 0.5 if still else 0.8 if bar < 8 or bar >= 64 else 0.65)
        else:
            p.play("banjo", banjo, "g3+b3+d4+g4!:4", bar)
        if bar >= 8:
            root, fifth = keys(roots[name])
            p.play("bass", bass, [(0, [root], 1.7, 0.8), *([] if still or bar == 71 else [(2, [fifth], 1.6, 0.65)])], bar)
            if not still and bar < 71:
                p.play("mandolin", mandolin, [(1, keys(chops[name]), 0.3, 0.7), (3, keys(chops[name]), 0.3, 0.8)], bar, spread=0.005)
                if bar >= 24:
                    p.drum(bar, brush="--o---o-", soft="x...o...")
    one = (
        "b4:1 d5 g5:2 | f#5:.5 g5 f#5 e5 d5:2 | e5:1 g5 e5 c5 | d5:1 b4 g4:2 | "
        "b4:1 d5 g5:2 | a5:.5 g5 f#5 e5 d5:1 b4 | a4:.5 b4 c5 d5 f#5:1 e5 | d5:1 b4 g4:2"
    )
    two = (
        "g5:1 e5 b4:2 | e5:.5 f#5 g5 e5 b4:2 | c5:1 e5 g5:1.5 a5:.5 | b5:1 a5 g5:2 | "
        "e5:.5 g5 e5 c5 e5:2 | d5:.5 g5 d5 b4 d5:2 | f#5:1 e5:.5 d5 c5:1 a4 | g4:3 -:1"
    )
    p.play("fiddle", fiddle, one, 8)
    p.play("lead", mandolin, rolled(read(one), 0.5), 16)
    p.play("fiddle", fiddle, two, 24)
    p.play("steel", steel, two, 32, up=-12)
    p.play("steel", steel, "e4:2 g4 | d4:3 b3:1 | a3:2 d4 | b3:4 | c4:2 e4 | d4:2 g4 | f#4:2 a4 | g4:4", 40, 0.8)
    p.play("fiddle", fiddle, "-:4 | g4:4 | f#4:4 | g4:4 | g4:4 | b4:4 | c5:4 | b4:4", 40, 0.55)
    p.play("fiddle", fiddle, one, 48)
    p.play("steel", steel, "d4:4 | b3:4 | c4:4 | b3:4 | d4:4 | b3:4 | a3:4 | g3:4", 48, 0.6)
    p.play("fiddle", fiddle, two, 56)
    p.play("lead", mandolin, rolled(read(two), 0.5), 56, 0.7, up=-12)
    p.play("fiddle", fiddle, "e5:1 g5 e5:2 | d5:1 b4 g4:2 | a4:1 d5 f#5:2 | g5:4 | e5:1 c5 g4:2 | a4:1 c5 f#5:2 | g5:4 | -:4", 64, 0.9)
    p.mix("banjo", -2.5, -0.3, 0.15)
    p.mix("fiddle", -0.5, 0.25, 0.3, tone(lambda f: 0.3 + peak(470, 3)(f) + peak(1050, 2.5, 0.7)(f) + peak(2700, 1.6, 0.8)(f)))
    p.mix("mandolin", -9, 0.5, 0.15)
    p.mix("lead", -2, 0.4, 0.2)
    p.mix("steel", -1, -0.1, 0.35)
    p.mix("bass", -3, 0, 0.08)
    p.kit(-12, 0.15)
    p.save(LIVELY, 0.8, 0)


def stadium():
    """The arena: driven guitars in A, an organ, and a crowd that stamps and claps."""
    p = Piece("stadium", 106, 36, loose=0.006, ends=False)
    guitar, bass, keyboard = play.electric_guitar(), play.bass_guitar(), play.organ(8, 6, 8, 6, 2, 0, 0, 0, 3)
    lead = Slide(guitar, 0.8, 0.03, 0.25)
    riff = "a2+e3!:.5 a2+e3 -:.5 a2+e3 c3+g3!:1 d3+a3 | a2+e3!:.5 -:.5 g2+d3:1 a2+e3!:1.5 -:.5"
    lift = (
        "f2+c3!:1.5 f2+c3:.5 f2+c3:1 f2+c3 | g2+d3!:1.5 g2+d3:.5 g2+d3:1 g2+d3 | a2+e3!:2 c3+g3 | d3+a3!:2 e3+b3 | "
        "f2+c3!:1.5 f2+c3:.5 f2+c3:1 f2+c3 | g2+d3!:1.5 g2+d3:.5 g2+d3:1 g2+d3 | a2+e3!:1 a2+e3:.5 a2+e3 g2+d3:1 a2+e3 | a2+e3!:4"
    )
    deep = lambda line: " ".join(word.split("+")[0] + (":" + word.split(":")[1] if "+" in word and ":" in word else "") for word in line.split())
    for bar in (4, 6, 8, 10, 12, 14, 32, 34):
        for side in "lr":
            p.play("guitar " + side, guitar, riff if bar < 34 else "a2+e3!:.5 a2+e3 -:.5 a2+e3 c3+g3!:1 d3+a3 | a2+e3!:4", bar, spread=0.004)
    for bar in (16, 24):
        for side in "lr":
            p.play("guitar " + side, guitar, lift if bar == 24 else lift.split(" | a2+e3!:2")[0] + " | a2+e3!:4 | a2+e3!:2 g2+d3:2", bar, spread=0.004)
    for bar in range(0, 16, 2):
        p.play("bass", bass, deep(riff), bar, up=-12 if bar > 2 else 0)
    p.play("bass", bass, deep(lift.split(" | a2+e3!:2")[0] + " | a2+e3!:4 | a2+e3!:2 g2+d3:2"), 16, up=-12)
    p.play("bass", bass, "a2:1 -:1 a2:.5 c3 d3:1 | a2:1 -:1 g2:1 a2 | a2:1 -:1 a2:.5 c3 d3:1 | e3:2 f#2:1 g#2", 20)
    p.play("bass", bass, deep(lift), 24, up=-12)
    p.play("bass", bass, deep(riff), 32, up=-12)
    p.play("bass", bass, "a2:.5 a2 -:.5 a2 c3:1 d3 | a2!:4", 34, up=-12)
    for bar in range(36):
        p.drum(bar, boots="X.X...X." if bar % 2 else "X...X.X.", hands="..X...X." if bar < 35 else "..X.....")
        if bar >= 4 and not 20 <= bar < 24 and bar < 35:
            p.drum(bar, kick="x..xx..." if bar % 2 else "x..x..x.", snare="..x...x.", hat="xoxoxoxo" if bar < 16 else "", wide="x.x.x.x." if bar >= 16 else "")
        if bar in (3, 11, 19, 23, 31):
            p.drum(bar, tom1="........x.x.....", tom2="..........xx....", tom3="............xxxx", hard=0.9)
        if bar in (4, 12, 16, 24, 28, 32, 35):
            p.drum(bar, crash="x...")
    hook = "a4!:1.5 c5:.5 d5:1 e5 | g5:1 e5 d5:.5 c5 a4:1 | a4:1.5 c5:.5 d5:1 e5 | d5:1 c5:.5 d5 a4:2"
    p.play("lead", lead, hook, 8)
    p.play("lead", lead, "a4:1.5 c5:.5 d5:1 e5 | g5!:1 a5 g5:.5 e5 d5:1 | e5:1.5 g5:.5 a5:1 c6 | a5!:3 -:1", 12)
    p.play("lead", lead, "c5!:2 a4 | d5:2 b4 | e5!:3 g5:1 | e5:2 d5 | c5:1 f5 a5:2 | b5:1 g5 d5:2 | e5:.5 g5 a5 c6 a5 g5 e5 g5 | a5!:4", 24)
    for bar, chord in ((16, "a3 c4 f4"), (17, "b3 d4 g4"), (18, "a3 c#4 e4"), (19, "a3 c#4 e4"), (20, "a3 c4 e4"), (21, "g3 c4 e4"), (22, "a3 d4 f#4"), (23, "g#3 b3 e4")):
        p.play("organ", keyboard, [(0, keys(chord), 3.9, 0.8)], bar)
    p.play("organ", keyboard, "e5:1.5 g5:.5 a5:2 | g5:1 e5 d5:2 | d5:1.5 e5:.5 f#5:2 | e5:1 g#5 b5:2", 20)
    for bar, chord in enumerate(("a3 c4 f4", "b3 d4 g4", "a3 c4 e4", "a3 d4 f#4", "a3 c4 f4", "b3 d4 g4", "a3 c4 e4", "a3 c#4 e4")):
        p.play("organ", keyboard, [(0, keys(chord), 3.9, 0.7)], 24 + bar)
    p.mix("guitar l", -4, -0.85, 0.1, amp(4.5))
    p.mix("guitar r", -4, 0.85, 0.1, amp(3.6, 3700))
    p.mix("bass", -3.5, 0, 0.03, amp(1.1, 2500))
    p.mix("lead", -1, 0.1, 0.3, amp(5, 5000), echo(0.283, 0.25))
    p.mix("organ", -6, 0, 0.25, amp(0.8, 5200), horn)
    p.kit(-0.5, 0.3, 1.6)
    p.save(DRIVEN, 1.5, 0.2)


def embers():
    """Night: a nylon guitar by the fire in C, a quiet harmonica, brushes and an old double bass."""
    p = Piece("embers", 76, 28, swing=0.57, loose=0.014)
    guitar, harp, lips, bass, piano = play.nylon(), play.harmonica(), play.lips(), play.upright(), play.piano()
    shapes = {
        "C": "c3 g3 d4 e4", "Am": "a2 g3 c4 e4", "Dm": "d3 a3 c4 f4", "G": "g2 f3 b3 e4", "F": "f2 c3 g3 a3", "Em": "e2 d3 g3 b3", "Fm": "f2 d3 ab3 c4", "Cg": "g2 g3 c4 e4",
        "end": "c3 g3 b3 d4",
    }  # fmt: skip
    theme = ["C", "Am", "Dm", "G", "C", "Am", "Dm", "G"]
    order = theme[:4] + theme + ["F", "Em", "Dm", "C", "F", "Fm", "Cg", "G"] + theme[:6] + ["Fm", "end"]
    for bar, name in enumerate(order):
        chord = keys(shapes[name])
        p.pick("guitar", guitar, chord, "0.1.2.3." if bar == 27 else ("01231232" if bar % 2 else "02312321"), bar, 2.5, 0.6)
        if 4 <= bar:
            fifth = chord[0] + 7 if chord[0] < 46 else chord[0] - 5
            p.play("bass", bass, [(0, [chord[0]], 2.3, 0.7), *([] if bar == 27 else [(2.5, [fifth], 1.3, 0.5)])], bar)
        if 8 <= bar < 27:
            p.drum(bar, brush="-.o.-.o." if bar % 4 != 3 else "-.o.-.oo", soft="o....-..")
        if 12 <= bar < 20:
            p.play("piano", piano, [(0.5, [k + 12 for k in chord[1:]], 2.5, 0.4)], bar)
    song = "e5:2 d5:.5 c5 b4:1 | c5:3 e4:.5 g4 | a4:1.5 c5:.5 e5:1 d5 | b4:3 -:1 | e5:2 g5:.5 e5 d5:1 | c5:2 b4:1 a4 | f4:1 a4 c5 e5 | d5:3 -:1"
    p.play("harp", harp, song, 4, 0.75)
    p.play("lips", lips, "a4:1.5 c5:.5 f5:2 | e5:1 d5 b4:2 | f4:1 a4 d5:1.5 c5:.5 | c5:3 -:1 | a4:1 c5 e5:2 | ab4:1 c5 d5:2 | e5:1.5 c5:.5 g4:2 | b4:1 d5 e5 d5", 12)
    p.play("song", guitar, "e4:2 d4:.5 c4 b3:1 | c4:2 e4:.5 g4 c5:1 | a4:1.5 g4:.5 f4:1 e4 | d4:2 b3:.5 d4 f4 g4 | e4:2 g4:.5 e4 d4:1 | c4:2 b3:1 a3 | ab3:1 c4 f4:2 | e4:4", 20, 1.1, up=12)
    p.play("harp", harp, "-:4 | -:2 g4:1 e4 | -:4 | -:4 | g4:4 | e4:4 | d5:2 c5 | b4:3 -:1", 20, 0.5)
    p.mix("guitar", -3, -0.3, 0.3)
    p.mix("harp", -0.5, 0.25, 0.4, tone(low(2600, 1)), echo(0.395, 0.2))
    p.mix("lips", -2, 0.2, 0.55, echo(0.395, 0.25))
    p.mix("song", 0, 0.1, 0.35)
    p.mix("piano", -9, 0.45, 0.35)
    p.mix("bass", -4, 0, 0.08)
    p.kit(-14, 0.2)
    p.save(CALM, 1.5, 0.1)


def redline():
    """For races: a picked guitar that never rests, D minor, fast; later it all goes up a tone."""
    p = Piece("redline", 170, 56, loose=0.004, ends=False)
    guitar, bass, keyboard, twang = play.electric_guitar(), play.bass_guitar(), play.organ(6, 8, 8, 4, 0, 4, 0, 0, 0), play.baritone()
    roots = {"D": 38, "B": 46, "C": 48, "G": 43, "A": 45, "F": 41}
    thirds = {"D": "d4 f4 a4", "B": "d4 f4 bb4", "C": "e4 g4 c5", "G": "d4 g4 bb4", "A": "c#4 e4 a4", "F": "c4 f4 a4"}
    theme, bridge = "DDBCDDGA", "FCGDBFGA"
    order = "DDDDDDAA" + theme + theme + bridge + "DDDA" + theme + theme + "DDAA"
    for bar, name in enumerate(order):
        up = 2 if 36 <= bar < 52 else 0
        root = roots[name] + up
        if bar < 2 or 32 <= bar < 34:
            p.drum(bar, tom3="x.xxx.xx", tom2="..x...x.", kick="x...x...")
            continue
        stop = bar == 55
        for side in "lr":
            line = [(0, [root, root + 7], 3.5, 1)] if stop else [(i / 2, [root, root + 7], 0.22 if i not in (3, 6) else 0.45, 0.95 if i in (0, 3, 6) else 0.6) for i in range(8)]
            if not 24 <= bar < 32:
                p.play("rhythm " + side, guitar, line, bar, spread=0.003)
        walk = (0, 0, 7, 0, 10, 0, 7, 5) if bar % 2 else (0, 0, 12, 0, 7, 0, 5, 3 if name in "DGA" else 4)
        p.play("bass", bass, [(0, [root - 12 if root > 42 else root], 3, 0.9)] if stop else [(i / 2, [(root - 12 if root > 42 else root) + s], 0.45, 0.85 if i % 2 == 0 else 0.65) for i, s in enumerate(walk)], bar)
        if not stop:
            fill = bar % 8 == 7
            p.drum(bar, kick="x...x.x." if bar % 2 else "x.x.x...", snare="..x..xxx" if fill else "..xo..x.", hat="" if 24 <= bar < 32 else "xoxoxoxo", ride="x.xox.xo" if 24 <= bar < 32 else "")
        if bar % 8 == 0 or stop:
            p.drum(bar, crash="x...")
        if bar >= 16:
            chord = [k + up for k in keys(thirds[name])]
            p.play("organ", keyboard, [(0, chord, 3.8, 0.7)] if 24 <= bar < 32 or stop else [(0.5, chord, 0.3, 0.7), (1.5, chord, 0.3, 0.7), (2.5, chord, 0.3, 0.7), (3.5, chord, 0.3, 0.7)], bar)
    one = "d4!:1 f4 a4 d5 | f5!:1 e5 d5:2 | bb4:1 d5 f5 d5 | e5:1 g5 e5 c5 | a4:2 f4 | d4:1 e4 f4 a4 | bb4:2 g4:1 bb4 | a4:3 c#5:1"
    two = "d5!:2 a4 | f5:1 e5 d5 a4 | bb4:1 d5 f5 bb5 | g5:2 e5:1 c5 | f5!:2 d5 | a5:1 g5 f5 e5 | d5:1 bb4 g5:2 | e5:2 c#5"
    p.play("pick", twang, rolled(read("d3:4 | d3:2 f3 | g3:2 a3 | c4:2 a3 | c#4:4 | e4:2 a3"), 0.25), 2, 0.9)
    p.play("pick", twang, rolled(read(one), 0.25), 8)
    p.play("pick", twang, rolled(read(two), 0.25), 16)
    p.play("song", keyboard, "f5:3 a5:1 | g5:2 e5 | d5:1 bb4 g4:2 | a4:4 | d5:3 f5:1 | c5:2 a4 | bb4:1 d5 g5:2 | a5:2 e5", 24)
    p.play("pick", twang, "f3:2 a3 | e3:2 g3 | g3:1 bb3 d4:2 | d4:1 a3 f3:2 | bb2:2 d3 | a3:2 f3 | g3:1 a3 bb3:2 | a3:1 c#4 e4:2", 24, 0.8)
    p.play("pick", twang, rolled(read("d3:2 f3 | a3:2 c#4"), 0.25), 34)
    p.play("pick", twang, rolled(read(one), 0.25), 36, up=2)
    p.play("pick", twang, rolled(read(two), 0.25), 44, up=2)
    p.play("pick", twang, rolled(read("d5:1 c5 a4 f4 | d4:1 f4 a4 d5"), 0.25) + read("-:4 | -:4 | c#5!:1 e5 a5:2 | a4!:4"), 52)
    p.mix("rhythm l", -5, -0.8, 0.08, amp(3))
    p.mix("rhythm r", -5, 0.8, 0.08, amp(3.6, 3900))
    p.mix("bass", -4, 0, 0.02, amp(0.8, 2600))
    p.mix("pick", 0, 0.1, 0.4, amp(1.0, 5600), echo(0.11, 0.3))
    p.mix("organ", -10, -0.2, 0.2, horn)
    p.mix("song", -3, 0.1, 0.3, amp(0.8, 5200), horn)
    p.kit(-1.5, 0.18, 1.4)
    p.save(DRIVEN, 1.0, 0.1)


def lowgear():
    """For missions: patient and exact, a groove in D with a clavinet, a round bass and an electric piano."""
    p = Piece("lowgear", 96, 34, swing=0.5, loose=0.005, ends=False)
    bass, clavinet, piano, guitar, keyboard = play.bass_guitar(), play.clavinet(), play.piano(), play.electric_guitar(), play.organ(8, 8, 6, 0, 0, 0, 0, 0, 2)
    groove = "d2!:.75 d2:.25 -:.5 f2 g2 a2 c3 a2 | d2!:.75 d2:.25 -:1 c3:.5 a2 g2 f2"
    other = "bb1!:.75 bb1:.25 -:.5 d2 f2:1 g2 | a1!:.75 a1:.25 -:.5 c2 e2:1 g2 | g1!:.75 g1:.25 -:.5 bb1 d2:1 f2 | a1!:.75 a1:.25 -:.5 c#2 e2:.5 g2 a2 c#3"
    chop = "-:.5 f4+a4+c5!:.25 - - f4+a4+c5 -:.5 - f4+a4+d5!:.25 f4+a4+d5? -:.5 g4+b4:.25 - | -:.5 f4+a4+c5!:.25 - - f4+a4+c5 f4+a4+c5? - -:1 g4+b4+d5!:.25 - g4+b4+d5 -"
    for bar in (*range(2, 14, 2), 22, 24, 30):
        p.play("bass", bass, groove, bar)
    p.play("bass", bass, "d2!:.75 d2:.25 -:.5 f2 g2 a2 c3 a2 | d2!:3 -:1", 32)
    for bar in (14, 26):
        p.play("bass", bass, other, bar)
    p.play("bass", bass, "d2:4 | -:4 | f2:4 | a2:3 a1:1", 18, 0.8)
    for bar in (0, 2, 4, 6, 8, 10, 12, 22, 24, 30):
        p.play("clavinet", clavinet, chop, bar, spread=0.002)
    for start in (14, 26):
        for i, chord in enumerate(("a3 d4 f4", "g3 c4 e4", "f3 bb3 d4", "g3 c#4 e4")):
            p.play("piano", piano, [(0, keys(chord), 1.4, 0.8), (1.5, keys(chord), 0.5, 0.5), (2.75, keys(chord), 1, 0.7)], start + i)
    for i, chord in enumerate(("f3 a3 c4 e4", "g3 b3 d4 f4", "a3 c4 e4 g4", "g3 c#4 e4 bb4")):
        p.play("piano", piano, [(0, keys(chord), 3.8, 0.7)], 18 + i)
    for bar in range(34):
        if 18 <= bar < 22:
            p.drum(bar, kick="x...............", stick="....x.......x...", hat="-.-.-.-.-.-.-.-.")
        elif bar == 33:
            p.drum(bar, kick="x...", crash="o...")
        else:
            p.drum(bar, hat="x-o-x-o-x-o-x-o-" if bar % 4 != 3 else "x-o-x-o-x-o-x-..", wide="" if bar % 4 != 3 else "..............o.")
            if bar >= 2:
                p.drum(bar, kick="x..x......x.....", snare="....x..-.-..x..-" if bar % 4 != 3 else "....x..-.-..x-xx")
        if bar >= 22 and bar < 33:
            p.drum(bar, tambourine="..x...x.", shaker="-o-o-o-o")
    p.play("piano", piano, "a4:.5 c5 d5:1 -:.5 f5 d5:1 | c5:.5 a4 g4:1 a4:2 | a4:.5 c5 d5:1 -:.5 g5 f5:1 | d5:1.5 c5:.5 d5:2", 6)
    p.play("piano", piano, "f5:.5 d5 c5:1 -:.5 a4 c5:1 | d5:.5 c5 a4:1 g4:2 | f4:.5 g4 a4:1 c5:.5 d5 f5:1 | g5:1 f5:.5 e5 d5:2", 10)
    p.play("organ", keyboard, "f5:3 d5:1 | e5:2 c5 | d5:2 bb4:1 d5 | c#5:2 e5", 14, 0.8)
    lead = Slide(guitar, 0.6, 0.03, 0.2)
    p.play("lead", lead, "-:1 d5:.5 f5 g5!:1 f5:.5 d5 | c5:1 a4:.5 c5 d5:2 | -:1 a4:.5 c5 d5:1 f5:.5 g5 | a5!:1.5 g5:.5 f5:1 d5", 22)
    p.play("lead", lead, "d5:2 f5:1 g5 | e5:2 c5:1 e5 | d5:1 bb4 g4:2 | a4:1 c#5 e5 g5", 26)
    p.play("organ", keyboard, "d4+f4:4 | c4+e4:4 | bb3+d4:4 | c#4+e4:4", 26, 0.7)
    p.play("piano", piano, "a4:.5 c5 d5:1 -:.5 f5 d5:1 | c5:.5 a4 g4:1 a4:2 | a4:.5 c5 d5:1 -:2 | d4+f4+a4+c5:4", 30)
    p.mix("bass", -1.5, 0, 0.03, amp(0.6, 3000))
    p.mix("clavinet", -5, -0.45, 0.12, amp(0.8, 5200), tone(lambda f: 0.4 + peak(1300, 1.2)(f)))
    p.mix("piano", -1.5, 0.3, 0.25, pulse(4.8, 0.25))
    p.mix("organ", -6, -0.2, 0.25, horn)
    p.mix("lead", -2, 0.1, 0.3, amp(2.2, 4600), echo(0.3125, 0.25))
    p.kit(-2, 0.12, 1.2)
    p.save(LIVELY, 0.8, 0.2)


def workshop():
    """The workshop's radio: an organ trio with a guitar that swings through a blues in F."""
    p = Piece("workshop", 118, 40, swing=0.63, loose=0.009)
    keyboard, guitar, bass, rhythm = play.organ(8, 8, 8, 2, 0, 0, 0, 0, 0), play.electric_guitar(), play.upright(), play.acoustic()
    walks = {
        "F": ("f2 a2 c3 d3", "f3 eb3 c3 a2"), "Bb": ("bb2 d3 f3 e3", "bb2 ab2 f2 d2"), "Bo": ("b2 d3 f3 ab3",) * 2, "D": ("d3 c3 a2 f#2",) * 2,
        "Gm": ("g2 bb2 d3 b2", "g2 a2 bb2 b2"), "C": ("c3 bb2 g2 e2", "c3 d3 e3 c3"),
    }  # fmt: skip
    voices = {"F": "eb4 a4 d5", "Bb": "d4 ab4 c5", "Bo": "d4 ab4 b4", "D": "c4 f#4 b4", "Gm": "f4 bb4 d5", "C": "e4 bb4 d5"}
    blues = "F Bb F F Bb Bb F D Gm C F C".split()
    order = ["F", "D", "Gm", "C"] + blues + blues + "Bb Bo F D Gm C F F".split() + "F D Gm C".split()
    for bar, name in enumerate(order):
        held = 28 <= bar < 32
        if bar >= 2:
            p.play("bass", bass, walks[name][bar % 2] if not held else walks[name][0].split()[0] + ":4", bar)
        if not held:
            p.drum(bar, ride="x.xox.xo", hat="..o...o." if bar >= 2 else "", soft="-.-.-.-." if bar >= 4 else "")
        if bar >= 4 and not held:
            p.drum(bar, brush="..o...o." if bar % 4 != 3 else "..o..-o-", stick="......o." if bar % 2 and bar >= 16 else "")
            for beat in range(4):
                p.play("rhythm", rhythm, [(beat, [k - 12 for k in keys(voices[name])], 0.35, 0.7 if beat % 2 else 0.5)], bar, spread=0.005)
    head = (
        "-:.5 c5 eb5 f5:1 c5:.5 a4:1 | -:.5 c5 eb5 f5:1 d5:.5 bb4:1 | -:.5 c5 eb5 f5:1 g5:.5 a5:1 | f5:.5 d5 c5 a4 c5:2 | "
        "-:.5 d5 f5 ab5:1 f5:.5 d5:1 | -:.5 d5 f5 ab5:1 g5:.5 f5:1 | eb5:.5 c5 a4:1 c5:.5 d5 c5:1 | f#4:1 a4:.5 c5 eb5:1 d5 | "
        "bb4:.5 d5 f5:1.5 d5:.5 bb4:1 | c5:.5 bb4 g4:1 e4:.5 g4 bb4:1 | a4:.5 c5 f5:1 -:.5 c5 a4:1 | g4:1 bb4 c5:2"
    )
    p.play("organ", keyboard, "c5+eb5+a5:1.5 c5+eb5+a5:.5 -:2 | c5+f#5+a5:1.5 c5+f#5+a5:.5 -:2 | bb4+d5+f5:1.5 bb4+d5+f5:.5 -:2 | bb4+d5+e5:1 -:1 c5:.5 d5 eb5 e5", 0)
    p.play("organ", keyboard, head, 4)
    for i, name in enumerate(blues):
        stabs = [(0, 1.4, 0.6), (1.5, 0.4, 0.7)] if i % 2 else [(1.5, 0.4, 0.7), (3.5, 0.4, 0.6)]
        p.play("organ", keyboard, [(place, keys(voices[name]), long, hard * 0.7) for place, long, hard in stabs], 16 + i)
    p.play(
        "guitar", guitar,
        "-:1 a4:.5 c5 d5 f5 eb5 c5 | d5:1 bb4:.5 ab4 f4:2 | -:.5 f4 a4 c5 eb5 d5 c5 a4 | ab4:.5 a4 c5:1 -:2 | "
        "-:1 f5:.5 d5 ab5!:1 f5 | g5:.5 f5 d5 bb4 ab4:1 f4 | a4:.5 c5 d5 eb5 e5 f5 d5 c5 | a4:.5 c5 f#4 a4 eb5:1 d5 | "
        "-:.5 bb4 d5 f5 a5!:1 g5:.5 f5 | e5:.5 d5 bb4 g4 bb4:1 c5 | a4:.5 f4 a4 c5 f5:1 -:1 | -:4", 16,
    )  # fmt: skip
    for i, name in enumerate(order[28:36]):
        p.play("organ", keyboard, [(0, keys(voices[name]), 3.8, 0.6)] if i < 4 else [(0, keys(voices[name]), 1, 0.6), (2.5, keys(voices[name]), 0.5, 0.7)], 28 + i)
    p.play("guitar", guitar, "f5:3 d5:1 | d5:3 ab4:1 | c5:2 a4:1 c5 | d5:1 c5:.5 a4 f#4:2 | bb4:.5 d5 f5 a5 g5:1 d5 | e5:.5 d5 bb4 g4 c5:2 | a4:.5 c5 f5:1 eb5:.5 c5 a4:1 | f4:2 -:2", 28)
    p.play("organ", keyboard, "c5+eb5+a5:1.5 c5+eb5+a5:.5 -:2 | c5+f#5+a5:1.5 c5+f#5+a5:.5 -:2 | bb4+d5+f5:1.5 bb4+d5+f5:.5 -:2 | bb4+d5+e5:3 -:1", 36)
    p.mix("organ", -1, 0.25, 0.2, amp(0.6, 5500), horn)
    p.mix("guitar", -0.5, -0.3, 0.25, tone(lambda f: low(1900, 2)(f) * high(110, 1)(f)), amp(0.4, 4200))
    p.mix("rhythm", -10, -0.5, 0.15, tone(band(200, 3000, 1)))
    p.mix("bass", -2, 0, 0.08)
    p.kit(-8, 0.18)
    p.save(LIVELY, 0.8, 0.3)


SONGS = (frost, heather, bayou, mesa, ford, stadium, embers, redline, lowgear, workshop)

if __name__ == "__main__":
    for song in SONGS:
        if len(sys.argv) == 1 or song.__name__ in sys.argv:
            song()
