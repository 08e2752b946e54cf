"""Where the scenes of cards take place: 300 by 210 from the upper left, in one colour. Things stand at y 192."""

import random

from kit import *
from props import boat, cloud, moon, sparkle, sun

WHOLE = box(0, 0, 300, 210)


def firs(colour, places):
    return "".join(at(x, y, flat("M0-70L15-42H8L21-18H12L26 6H-26L-12-18H-21L-8-42H-15Z", colour), size)
                   for x, y, size in places)


def _floor(colour):
    return (flat("M0 168Q150 150 300 168V210H0Z", dark(colour, 0.2))
            + line("M18 192l-3-7M23 192v-9M276 198l3-7M271 198v-9M150 205l-3-6M155 205v-7", dark(colour, 0.4), 2))


def _sky(colour):
    return flat(WHOLE, fall(pale(colour, 0.12), pale(colour, 0.6)))


def _hills(colour):
    return (flat("M0 120Q60 78 130 122Q220 70 300 112V210H0Z", pale(colour, 0.14))
            + flat("M0 150Q90 118 170 146Q240 124 300 138V210H0Z", colour))


def meadow(colour):
    clouds = flat(scallop(7, 30, 9, 38, 38) + scallop(6, 22, 7, 246, 22), CREAM, 0.55)
    return _sky(colour) + clouds + _hills(colour) + _floor(colour)


def forest(colour):
    return (_sky(colour) + firs(pale(colour, 0.14), [(x, 150, 1.5 + x % 7 / 12) for x in range(30, 300, 58)])
            + firs(dark(colour, 0.08), [(4, 165, 2.2), (296, 165, 2.1), (58, 165, 1.1), (240, 165, 1.2)])
            + _floor(colour))


def road(colour):
    return meadow(colour) + flat("M40 210Q190 170 168 146H180Q250 170 225 210Z", pale(colour, 0.55))


def dawn(colour, x=150):
    rays = "".join(flat(polygon([(x, 130), *((x + u, 130 + v) for u, v in (polar(a, 400), polar(a + 11, 400)))]),
                        CREAM, 0.3) for a in range(-94, 94, 22))
    return _sky(colour) + rays + at(x, 104, sun(), 1.3) + _hills(colour) + _floor(colour)


def night(colour, moon_at=(250, 44)):
    rng, deep = random.Random(colour), mix(colour, "#23245c", 0.8)
    stars = "".join(at(rng.uniform(8, 292), rng.uniform(8, 100), sparkle(), rng.uniform(0.07, 0.16)) for _ in range(16))
    return (flat(WHOLE, fall(deep, mix(colour, "#8a4a78", 0.4), colour)) + stars + at(*moon_at, moon(), 0.62)
            + firs(dark(colour, 0.38), [(x, 165, 0.9 + x % 7 / 10) for x in range(10, 300, 40)]) + _floor(colour))


def room(colour, window=236):
    boards = line("".join(f"M{x} 0V165" for x in range(22, 300, 43)), dark(colour, 0.08), 2)
    pane = "M-26 30V-6A26 26 0 0 1 26-6V30Z"
    light = (at(window, 62, flat(pane, pale(colour, 0.75)) + line(pane + "M0-32V30M-26 2H26", dark(colour, 0.35), 4))
             if window else "")
    return (flat(WHOLE, colour) + boards + halo(150, 110, 150, CREAM, 0.5) + light
            + flat(box(0, 165, 300, 45), dark(colour, 0.25))
            + line("M0 165H300M0 186H300", dark(colour, 0.38), 2))


def cave(colour):
    return (flat(WHOLE, colour) + flat("M20 175Q10 30 150 16Q290 30 284 175Z", dark(colour, 0.45))
            + flat("M90 175Q90 60 180 54Q262 66 258 175Z", dark(colour, 0.7))
            + flat("M70 26l12 34l12-40ZM196 14l12 36l14-28ZM130 10l8 26l10-28Z", colour) + _floor(colour))


def riverside(colour):
    return (_sky(colour) + _hills(colour) + flat("M0 150Q150 138 300 152V210H0Z", "#5c9fc0")
            + line("M20 170q6 6 12 0q6 6 12 0M240 166q6 6 12 0q6 6 12 0M60 198q6 6 12 0q6 6 12 0M220 196q6 6 12 0q6 6 12 0", CREAM, 2.4, 0.7))


def harbour(colour):
    planks = line("".join(f"M{x} 168l{(x - 150) // 8} 42" for x in range(10, 300, 28)), DARK_WOOD, 1.5)
    return at(0, -14, riverside(colour)) + at(208, 128, boat(), 0.4) + solid(box(-10, 168, 320, 50), WOOD, 0, planks)


def radiance(colour):
    rays = "".join(flat(polygon([(150, 120), *((150 + u, 120 + v) for u, v in (polar(a, 300), polar(a + 12, 300)))]),
                        pale(colour, 0.22)) for a in range(0, 360, 24))
    return flat(WHOLE, colour) + rays + halo(150, 110, 130, CREAM, 0.55) + _floor(colour)


def storm(colour):
    return (flat(WHOLE, fall(dark(colour, 0.65), colour)) + "".join(at(x, y, cloud(dark(colour, 0.5)), 1.5)
                                                                    for x, y in ((30, 4), (270, 4), (150, -6)))
            + _floor(dark(colour, 0.2)))
