"""Soft, wooden voices. A sound is an array of samples; pitches are MIDI numbers, times are seconds."""

import numpy as np

RATE = 44100


def _time(seconds):
    return np.arange(round(seconds * RATE)) / RATE


def _hertz(pitch):
    return 440 * 2 ** ((pitch - 69) / 12)


def _eased(sound, attack, release):
    t = np.arange(len(sound)) / RATE
    return sound * np.sin(np.pi / 2 * np.minimum(1, t / attack)) ** 2 * np.sin(np.pi / 2 * np.minimum(1,
        t[::-1] / release)) ** 2


def _struck(pitch, ring, partials, attack):
    """Each partial is its multiple of the pitch, its strength, and how much faster it dies."""
    t = _time(ring * 6)
    sound = sum(strength * np.sin(2 * np.pi * _hertz(pitch) * multiple * t) * np.exp(-t * faster / ring)
                for multiple, strength, faster in partials)
    return _eased(sound, attack, ring)


def knock(pitch, ring=0.022):
    return _struck(pitch, ring, ((1, 1, 1), (1.58, 0.5, 1.5), (2.57, 0.35, 2.2), (4.1, 0.15, 3.5)), 0.0015)


def marimba(pitch, ring=0.16):
    return _struck(pitch, ring, ((1, 1, 1), (4, 0.16, 4), (9.9, 0.02, 9)), 0.004)


def chime(pitch, ring=0.3):
    return _struck(pitch, ring, ((1, 1, 1), (2, 0.2, 1.8), (3, 0.07, 3)), 0.005)


def harp(pitch, ring=0.8):
    return _struck(pitch, ring, [(k, 1 / k ** 1.9, k ** 0.8) for k in range(1, 8)], 0.009)


def drum(pitch, ring=0.07):
    t = _time(ring * 6)
    phase = 2 * np.pi * _hertz(pitch) * (t + 0.012 * (1 - np.exp(-t / 0.02)))
    return _eased((np.sin(phase) + 0.3 * np.sin(2 * phase)) * np.exp(-t / ring), 0.003, ring)


def flute(pitch, seconds):
    t = _time(seconds + 0.15)
    phase = 2 * np.pi * _hertz(pitch) * t + 0.3 * np.minimum(1, t) * np.sin(2 * np.pi * 4.8 * t)
    return _eased((np.sin(phase) + 0.16 * np.sin(2 * phase) + 0.06 * np.sin(3 * phase)) * np.exp(-t / 3), 0.09, 0.25)


def hum(pitch, seconds):
    t = _time(seconds + 0.5)
    phase = 2 * np.pi * _hertz(pitch) * t
    return _eased(np.sin(phase) + 0.25 * np.sin(2 * phase) + 0.08 * np.sin(3 * phase), 0.6, 0.9)


def _noise(count, seed, middle, octaves):
    hertz = np.maximum(np.fft.rfftfreq(count, 1 / RATE), 1)
    spectrum = np.fft.rfft(np.random.default_rng(seed).normal(size=count)) * np.exp(-(np.log2(hertz / middle) / octaves) ** 2)
    noise = np.fft.irfft(spectrum, count)
    return noise / noise.std()


def rustle(seconds, middle, seed=0):
    """Paper, leaves or air, about `middle` hertz."""
    return _eased(0.25 * _noise(round(seconds * RATE), seed, middle, 1), seconds * 0.35, seconds * 0.65)


def together(*events):
    """Each event is a time, a sound and its strength."""
    whole = np.zeros(max(round(start * RATE) + len(sound) for start, sound, _ in events))
    for start, sound, strength in events:
        first = round(start * RATE)
        whole[first:first + len(sound)] += strength * sound
    return whole


def run(voice, pitches, gap):
    return together(*((i * gap, voice(pitch), 1) for i, pitch in enumerate(pitches)))


def looped(sound, seconds):
    """In stereo and in a hall. What rings on past the end is heard at the beginning, so there is no seam."""
    count = round(seconds * RATE)
    dry = np.pad(sound, (0, -len(sound) % count)).reshape(-1, count).sum(axis=0)
    t = _time(2.4)

    def hall(seed):
        echo = _noise(len(t), seed, 600, 2.5) * np.exp(-t / 0.42) * (t > 0.02)
        wet = np.fft.irfft(np.fft.rfft(dry) * np.fft.rfft(echo, count), count)
        return dry + wet * 0.38 * dry.std() / wet.std()

    return np.stack([hall(1), hall(2)], axis=1)


def rain(seconds):
    """On leaves, and in a loop as it is."""
    rng = np.random.default_rng(1)
    drops = [(rng.uniform(0, seconds), knock(rng.uniform(84, 100), 0.006), rng.uniform(0.05, 0.4))
             for _ in range(round(20 * seconds))]
    return looped(together((0, _noise(round(seconds * RATE), 1, 1500, 1.4), 0.08), *drops), seconds)
