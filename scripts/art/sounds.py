"""The effects, the music, and the library that names them. Each file is decoded again and measured."""

import subprocess
from typing import NamedTuple

import numpy as np

from instruments import *
from kit import CONTENT, write_table

D4, E4, F4, FS4, G4, A4, B4, D5, E5, FS5, A5, B5, D6 = 62, 64, 65, 66, 67, 69, 71, 74, 76, 78, 81, 83, 86


def _dice(seed):
    rng = np.random.default_rng(seed)
    bounces = np.cumsum([0, 0.035, 0.09, 0.04, 0.075, 0.04, 0.06, 0.035, 0.04, 0.03] * rng.uniform(0.8, 1.3, 10))
    return together(*((start, knock(rng.uniform(77, 85), 0.012), 0.86 ** i) for i, start in enumerate(bounces)))


def _fanfare(melody, chord, gap):
    end = gap * (len(melody) - 1)
    return together((0, run(marimba, melody, gap), 0.7), (end, flute(melody[-1], 1.3), 0.4),
                    (end, run(lambda pitch: harp(pitch, 0.5), chord, 0.05), 0.45))


# A sound with several takes is never heard the same twice running.
CONTROLS = {
    "Button": [knock(pitch) for pitch in (74, 75)],
    "Select": [marimba(A5, 0.04)],
    "Back": [run(knock, (74, 69), 0.06)],
    "Refuse": [run(lambda pitch: marimba(pitch, 0.05), (57, 57), 0.11)],
    "Open": [together((0, rustle(0.16, 1100), 1), (0.08, marimba(D5, 0.04), 0.4))],
    "Close": [together((0, rustle(0.14, 800), 1), (0.07, marimba(A4, 0.04), 0.4))],
    "Undo": [run(lambda pitch: marimba(pitch, 0.05), (E5, D5, A4), 0.055)],
}
TABLE = {
    "Piece": [together((0, knock(pitch, 0.03), 1), (0.045, knock(pitch + 2), 0.25)) for pitch in (64, 66, 67)],
    "Move": [together((0, knock(pitch), 0.7), (0.1, knock(pitch + 3), 0.6), (0.2, knock(pitch, 0.03), 1))
             for pitch in (62, 64)],
    "Remove": [together((0, knock(62), 1), (0.02, rustle(0.22, 600), 0.7), (0.09, knock(57, 0.03), 0.6))],
    "Build": [together((0, knock(69), 0.8), (0.13, knock(69), 0.8), (0.28, knock(57, 0.05), 1),
                       (0.28, marimba(D4), 0.4))],
    "Craft": [together((0, knock(79), 0.8), (0.12, knock(79), 0.8), (0.25, chime(A5, 0.16), 0.6))],
    "CardDraw": [rustle(0.2, 1900 + 200 * seed, seed) for seed in range(3)],
    "CardPlay": [together((0, rustle(0.13, 1500, seed), 1), (0.1, knock(57 + seed), 0.6)) for seed in range(2)],
    "Shuffle": [together(*((0.05 * i, rustle(0.06, 1500 + 90 * i, i), 1) for i in range(10)))],
    "Coins": [run(lambda pitch: chime(pitch, 0.045), (D6, 90, 88, 93), 0.05)],
    "Dice": [_dice(seed) for seed in range(3)],
    "Battle": [together((0, drum(50), 0.8), (0.16, drum(50), 0.6), (0.32, drum(45, 0.12), 1),
                        (0.32, marimba(57), 0.4))],
    "Hit": [together((0, drum(pitch, 0.045), 1), (0, knock(pitch + 15), 0.7), (0, rustle(0.07, 1300), 0.8))
            for pitch in (48, 50)],
    "Ambush": [together((0, rustle(0.25, 2200), 1), (0.2, drum(50), 1), (0.2, run(marimba, (D5, 77), 0.07), 0.5))],
    "Points": [run(lambda pitch: chime(pitch, 0.14), (A5, D6), 0.08)],
    "PointsLost": [run(marimba, (A4, F4, D4), 0.11)],
    "Phase": [run(lambda pitch: harp(pitch, 0.25), (D4, A4), 0.07)],
    "YourTurn": [run(chime, (D5, FS5, A5), 0.13)],
    "Notice": [run(lambda pitch: chime(pitch, 0.18), (B5, FS5), 0.12)],
}
AMBIENCE = {"Rain": [rain(12)]}
ENDINGS = {
    "Victory": [_fanfare((D4, FS4, A4, D5, A4, D5, E5, FS5), (50, 57, D4, FS4, A4, D5), 0.15)],
    "Defeat": [_fanfare((A4, G4, F4, E4, D4), (50, 57, D4, F4), 0.32)],
}


class Tune(NamedTuple):
    """Strains of eight bars, in degrees of the scale from 1. In a melody "-" holds a note and "." is a rest."""
    tonic: int
    beat: float
    picking: tuple  # for each half beat of a bar, how many degrees above the chord's bass the harp plays
    strains: dict   # the chords, and the melody
    form: tuple     # a strain, and who plays its melody; rests between them let the ear go


def _mallets(pitch, seconds):
    return marimba(pitch, 0.3 + seconds / 10)


def _bells(pitch, seconds):
    return 0.8 * chime(pitch, 0.55 + seconds / 10)


TUNES = {
    "MusicMenu": Tune(62, 0.66, (0, 4, 7, 9, 7, 4), {
        "a": ("1 6 4 5 1 6 5 1", "3 - 5  6 - 8  6 - 4  5 - -  3 - 5  8 - 6  5 - 2  1 - -"),
        "b": ("4 1 2 6 4 1 5 5", "6 - 8  8 - 5  6 - 4  3 - -  4 6 8  10 - 8  9 - 7  5 - -")},
        (("a", _mallets), ("a", flute), ("b", flute), ("a", _bells), ("b", None), ("b", _mallets), ("a", flute))),
    "MusicFall": Tune(55, 0.86, (0, None, 4, 7, 9, None, 7, None), {
        "a": ("1 4 1 5 6 4 5 1", "8 - 10 12  13 - - .  12 - 10 8  9 - - .  10 - 8 6  8 - 11 -  9 - 5 -  8 - - ."),
        "b": ("6 3 4 1 2 6 4 5", "13 - - 10  12 - - .  11 - 13 11  10 - - .  9 - 11 13  10 - 8 -  8 - 6 8  9 - - ."),
        "c": ("4 4 1 1 2 2 5 5", ". . 6 8  11 - - -  . . 12 10  8 - - -  . . 9 11  13 - - -  12 - 9 -  . . . .")},
        (("a", None), ("a", _mallets), ("b", flute), ("c", _bells), ("b", None), ("a", flute), ("c", _mallets))),
    "MusicWinter": Tune(62, 1.0, (0, None, 4, None, 9, 7), {
        "a": ("6 4 1 5 6 4 3 6", "6 - 10  8 - -  8 5 3  5 - .  6 8 10  11 - 8  7 - 5  6 - ."),
        "b": ("2 6 4 1 2 6 5 3", "9 - 6  8 - .  6 - 4  3 - .  4 6 9  10 - 8  9 - 5  7 - .")},
        (("a", None), ("a", _bells), ("b", _bells), ("b", None), ("a", flute), ("b", _mallets), ("a", _bells))),
}


# How often a phase has a melody over the harp, and who plays it. All versions of a tune are as long and have the same
# chords, so one takes over from another in the middle.
HUSHED = {"Birdsong": (2, _bells), "Evening": (4, _mallets)}


def _hushed(tune, every, voice):
    return tune._replace(form=tuple((strain, voice if i % every == 1 else None)
                                    for i, (strain, _) in enumerate(tune.form)))


def _perform(tune):
    rng, beats = np.random.default_rng(1), len(tune.picking) // 2
    bar = beats * tune.beat

    def pitch(degree):
        octave, step = divmod(degree - 1, 7)
        return tune.tonic + 12 * octave + (0, 2, 4, 5, 7, 9, 11)[step]

    events = []
    for index, (strain, voice) in enumerate(tune.form):
        start, (chords, melody) = index * 8 * bar, (text.split() for text in tune.strains[strain])
        for i, chord in enumerate(map(int, chords)):
            bass = chord - (14 if pitch(chord - 14) >= 43 else 7)
            events.append((start + i * bar, hum(pitch(bass), bar), 0.1))
            events += [(start + i * bar + half * tune.beat / 2 + rng.uniform(0, 0.014), harp(pitch(bass + above)),
                        rng.uniform(0.24, 0.33))
                       for half, above in enumerate(tune.picking) if above is not None]
        for i, note in enumerate(melody):
            if voice and note.isdigit():
                held = next(k for k, later in enumerate(melody[i + 1:] + ["."], 1) if later != "-")
                events.append((start + i * tune.beat, voice(pitch(int(note)), held * tune.beat), 0.26
                               if voice is flute else 0.42))
    return looped(together(*events), len(tune.form) * 8 * bar)


# ---- Measuring

def _decibels(amplitude):
    return 20 * np.log10(amplitude)


def _loudness(sound):
    """Of the loudest fifth of a second, with the low notes counted less, as the ear does."""
    window = RATE // 5
    mono = np.pad(sound.reshape(len(sound), -1).mean(axis=1), window)
    hertz = np.fft.rfftfreq(len(mono), 1 / RATE)
    energy = np.cumsum(np.fft.irfft(np.fft.rfft(mono) * hertz / np.hypot(hertz, 150), len(mono)) ** 2)
    return _decibels(np.sqrt((energy[window:] - energy[:-window]).max() / window))


def _record(clip, sound, loudness, loops):
    file, channels = CONTENT / f"sound/{clip}.ogg", sound.ndim
    file.parent.mkdir(exist_ok=True)
    samples = np.round(sound * 10 ** ((loudness - _loudness(sound)) / 20) * 32767).clip(-32767, 32767).astype("<i2")
    subprocess.run(["oggenc", "-Q", "-r", "-C", str(channels), "-q", "2"
                    if loops else "5", "--serial", "1", "-o", file, "-"], input=samples.tobytes(), check=True)

    heard = np.frombuffer(subprocess.run(["sox", file, "-t", "f32", "-"], capture_output=True, check=True).stdout,
                          "<f4").reshape(-1, channels)
    peak, level = _decibels(abs(heard).max()), _loudness(heard.astype(float))
    # A loop steps from its end to its beginning; any other sound from and to silence.
    step = abs(heard[0] - heard[-1]).max() if loops else abs(heard[[0, -1]]).max()
    print(f"{clip:14}{len(heard) / RATE:7.2f} s  peak {peak:5.1f} dB  loudness {level:5.1f} dB  step at the ends {step:.4f}")
    if peak > -3 or abs(level - loudness) > 0.7 or step > 0.004 or len(heard) != len(sound):
        raise ValueError(f"{clip} clips, clicks, or is not as loud as its family")


def make():
    music = {name: [_perform(tune)] for name, tune in TUNES.items()}
    quiet_music = {name + phase: [_perform(_hushed(TUNES[name], *manner))]
                   for name in ("MusicFall", "MusicWinter") for phase, manner in HUSHED.items()}
    items = []
    for family, category, loudness in ((CONTROLS, "UI", -28), (TABLE, "UI", -23),
                                       (ENDINGS, "WinLoseLevelUpChallenge", -19), (AMBIENCE, "2DAmbience", -38),
                                       (music, "Music", -27), (quiet_music, "Music", -30)):
        loops = category in ("Music", "2DAmbience")
        for name, takes in family.items():
            clips = [name if len(takes) == 1 else f"{name}{i + 1}" for i in range(len(takes))]
            for clip, take in zip(clips, takes):
                _record(clip, take if loops else np.pad(take, (256, 1024)), loudness, loops)
            items.append({"name": name, "category": category}
                         | ({"loop": "Loop"} if loops else {"volume": 0.6})
                         | {"subItems": [{"clip": clip} for clip in clips]})
    categories = [{"name": name} for name in ("Music", "2DAmbience", "UI", "WinLoseLevelUpChallenge")]
    write_table("sound/library.json", {"categories": categories, "items": items})
