"""Backdrops, portraits, the pictures of challenges, the game's name, and the sprites of effects."""

import math
import random
from functools import partial
from typing import NamedTuple

import settings
import woods
from folk import *
from glyphs import glyph
from kit import *
from maps import AUTUMN, WINTER
from props import *


class Light(NamedTuple):
    sky: tuple
    land: str
    water: str
    dusk: float = 0  # how much of the night lies over everything


SUNRISE = Light(("#5d8fa6", "#b5c4b0", "#f7d79a", "#f6b877"), "#3d5c43", "#8fbcc4")
DAY = Light(("#6ea7c4", "#a9cfd6", "#e9ecd0"), "#416442", "#6aa9c2")
GOLDEN = Light(("#e69a58", "#f6c878", "#fdeebb"), "#54683a", "#a9c9c0")
SUNSET = Light(("#3f3f72", "#a8628a", "#f0a36e"), "#35493f", "#b98a98", 0.18)
MOONLIGHT = Light(("#141a38", "#27375e", "#4c6a86"), "#20393c", "#5a7ea0", 0.5)
RAIN = Light(("#39434f", "#66737c", "#98a19f"), "#34463f", "#74878f", 0.38)
FROST = Light(("#6785ab", "#b2c3d8", "#efdfd6"), "#627b91", "#4a7ba3")


# ---- A valley, 1280 by 720 from the upper left

def _swell(x, y, height, phase):
    return y + height * (math.sin(x / 190 + phase) + 0.4 * math.sin(x / 83 + 2 * phase))


def _ridge(y, height, phase, colour):
    return flat(polygon([(-10, 730), *((x, _swell(x, y, height, phase)) for x in range(-10, 1300, 10)), (1290, 730)]),
                colour)


def _far_trees(rng, y, height, phase, colour, size):
    fir, round_tree = flat("M0-40L8-22H4L13 2H-13L-4-22H-8Z", colour), flat(scallop(7, 13, 12, 0, -10), colour)
    return "".join(stamp(rng.choice((fir, fir, round_tree)), x + rng.uniform(-4, 4),
                         _swell(x, y, height, phase) + rng.uniform(1, 7), size * rng.uniform(0.7, 1.2))
                   for x in range(0, 1290, round(14 * size)))


def _mountains(light):
    stone = mix(light.sky[-2], "#4f5a86", 0.42)
    peaks = ""
    for x, y, half in ((90, 270, 230), (1190, 235, 260), (330, 225, 250), (960, 285, 230), (520, 330, 180)):
        drop = 450 - y
        cap = [(x + half * u, y + drop * v)
               for u, v in ((0, 0), (0.22, 0.26), (0.1, 0.21), (0.03, 0.31), (-0.07, 0.2), (-0.24, 0.28))]
        peaks += (flat(f"M{x - half} 450Q{x - half * 0.4} {y + drop * 0.5} {x} {y}Q{x + half * 0.4} {y + drop * 0.5} {x + half} 450Z", stone)
                  + flat(polygon(cap), mix(light.sky[-1], CREAM, 0.3))
                  + flat(f"M{x} {y}l{half * 0.08:g} {drop * 0.4:g}l-22 30L{x + 40} 450H{x + half}Q{x + half * 0.4} {y + drop * 0.5} {x} {y}Z", "#2a2850", 0.13))
    return peaks + halo(640, 450, 900, light.sky[-1], 0.85, 130)


def _heavens(rng, light, sun_at):
    sky = flat(box(0, 0, 1280, 470), fall(*light.sky))
    if light is MOONLIGHT:
        sky += "".join(stamp(sparkle(), rng.uniform(0, 1280), rng.uniform(0, 330), rng.uniform(0.03, 0.12))
                       for _ in range(130))
    if sun_at:
        sky += halo(*sun_at, 300, CREAM, 0.75) + flat(oval(*sun_at, 48), "#fff6d6")
    bank = "M-120 0Q-112-20-84-16Q-74-44-40-34Q-16-62 20-38Q52-46 62-20Q98-26 120 0Z"
    tone = mix(light.sky[-1], CREAM, 0.6 - light.dusk)
    return sky + "".join(at(x, y, flat(bank, tone, 0.5), size, flip=x > 600)
                         for x, y, size in ((210, 130, 1.1), (470, 215, 0.6), (760, 90, 0.8), (1080, 190, 1),
                                            (850, 270, 0.45)))


def _grove(rng, season, places):
    def tree(x, y, size):
        stand = season.stands[int(2 + 1.5 * math.sin(x / 95 + y / 40) + rng.uniform(-0.5, 0.49))]
        return stamp(rng.choice(stand), x, y, size * rng.uniform(0.85, 1.15))
    return "".join(tree(*place) for place in sorted(places, key=lambda place: place[1]))


def _great_tree(rng, season):
    """Leans in from the left edge."""
    bark, winter = "#4a372b", season is WINTER
    trunk = solid("M-30 730V-10H62Q56 70 74 110Q130 70 196 40L206 56Q130 110 80 176Q56 400 76 590Q90 670 150 700L60 730Z", bark, 16,
                  line("M22 200Q10 320 24 420M46 460Q44 560 62 630M10 520V640", dark(bark, 0.4), 3))
    leaves = ("#93a9ba", "#a9bccb") if winter else ("#8a4d33", "#a8682f", "#b98a36")
    crowns = ""
    for x, y, size in ((250, 6, 0.9), (20, 96, 1), (190, 50, 0.85), (100, 20, 1.2), (340, -22, 0.7), (0, 0, 1)):
        colour = rng.choice(leaves)
        crowns += at(x, y, solid(scallop(13, 84, 48), colour, 10,
                                 line("M-40 6q7 9 15 2M10-10q7 9 15 2M16 22q7 9 15 2", dark(colour, 0.3), 2.4)), size)
    return trunk + crowns


def _meadow(rng, season, top):
    growth = sorted((rng.uniform(top + 20, 720), rng.uniform(0, 1280)) for _ in range(90))
    tufts = "".join(stamp(woods.tuft(pale(season.verge, 0.15)), x, y, 1.3) for y, x in growth)
    small = "".join(stamp(rng.choice(season.undergrowth), x, y, 1.7) for y, x in growth if abs(x - 640) > 470)
    return (_ridge(top, 7, 4, season.glade) + flat(oval(640, top + 105, 520, 70), season.verge)
            + flat(oval(640, top + 108, 420, 52), season.path, 0.55) + tufts + small)


def valley(light, season=AUTUMN, sun_at=None, people="", framed=True):
    rng, haze = random.Random(3), light.sky[-1]
    drawing = _heavens(rng, light, sun_at) + _mountains(light)
    for y, height, phase, share, size in ((420, 12, 1, 0.58, 0.5), (452, 15, 3.4, 0.38, 0.7)):
        colour = mix(light.land, mix(haze, light.sky[0], 0.5), share)
        drawing += _ridge(y, height, phase, colour) + _far_trees(rng, y, height, phase, colour, size)
    distant = mix(light.land, mix(haze, light.sky[0], 0.5), 0.38)
    drawing += glyph("building", distant, 405, 412, 0.62) + glyph("flag", distant, 410, 379, 0.22)
    drawing += _ridge(492, 8, 5.3, mix(season.glade, haze, 0.2)) + _ridge(530, 6, 2, mix(season.glade, light.land, 0.5))
    river = "M690 482Q610 496 680 512Q740 528 600 548Q500 566 520 620H800Q700 580 790 552Q860 522 724 506Q660 496 712 482Z"
    drawing += flat(river, light.water) + line("M690 520h50M660 552h70M590 572h50M690 580h40", CREAM, 2, 0.5)
    for y, size, gap in ((488, 0.4, 40), (505, 0.55, 95), (530, 0.8, 150), (562, 1.15, 205), (598, 1.6, 340)):
        drawing += _grove(rng, season, [(x, y + rng.uniform(-9, 9), size) for x in range(0, 1300, round(27 * size))
                                        if abs(x - 680) > gap])
        drawing += halo(640, y - 10, 900, haze, 0.13, 50) if y < 590 else ""
    drawing += _meadow(rng, season, 596)
    if framed:
        drawing += _great_tree(rng, season) + at(1280, 0, _great_tree(rng, season), flip=True)
    return drawing + (flat(box(0, 0, 1280, 720), "#141a38", light.dusk * 0.8) if light.dusk else "") + people


def leaf(colour=ORANGE):
    return solid("M0 34Q-42 8 0-44Q42 8 0 34Z", colour) + line("M0 46V-16M0 14l13-12M0 2l-11-11")


def _strewn(things, count, size, bottom=600):
    rng = random.Random(5)
    return "".join(at(rng.uniform(0, 1280), rng.uniform(0, bottom), rng.choice(things), size * rng.uniform(0.6, 1.2),
                      rng.uniform(0, 360)) for _ in range(count))


def _company(*places):
    return "".join(at(x, y, warrior(faction), size, flip=x > 640) for faction, x, y, size in places)


def _backdrops():
    leaves = _strewn([flat("M0 34Q-42 8 0-44Q42 8 0 34Z", colour) for colour in ("#d9893a", "#b9592f", GOLD)], 26, 0.16)
    rivals = _company(("VessaCult", 370, 664, 1), ("FenlowAlliance", 915, 664, 1), ("EbblingCompany", 270, 682, 1.1),
                      ("Wendrik", 1020, 682, 1.1),
                      ("OstrelBryx", 160, 704, 1.25), ("SkerraDynasties", 1135, 704, 1.25))
    camp = at(230, 628, tent(PARCHMENT), 1.5) + halo(1010, 650, 190, GOLD, 0.55) + at(1010, 660, campfire(), 0.8)
    lanterns = "".join(line(f"M{x} {top}V{y - 20}", INK, 2) + halo(x, y, 60, GOLD, 0.6) + at(x, y, lantern(), 0.55)
                       for u, top, y in ((130, 86, 230), (215, 90, 170), (305, 36, 116)) for x in (u, 1280 - u))
    fireflies = _strewn([halo(0, 0, 12, "#f3f59a", 1)], 22, 0.8, 220)
    confetti = _strewn([flat(box(-8, -4, 16, 8), colour) for colour in (RED, CREAM, TEAL, GOLD, PLUM)], 150, 0.8)
    cheering = "".join(at(x, y, figure(species, coat, mood="happy", raised=True, holds=at(18, -20, flag(GOLD), 0.7)),
                          1.1, flip=x > 640)
                       for species, coat, x, y in (("Fox", TEAL, 150, 700), ("Mouse", RED, 290, 684),
                                                   ("Rabbit", BLUE, 1130, 700), ("Bird", PLUM, 990, 684)))
    rain = line("".join(f"M{x * 97 % 1300} {x * x * 13 % 700}l-7 24" for x in range(260)), "#cfdde6", 1.4, 0.4)
    lost = at(230, 630, flag(IRON), 1.3, 24) + at(1040, 650, sword(), 0.9, 168) + at(985, 680, shield(IRON), 0.6, -70)
    return {
        "Title": valley(SUNRISE, sun_at=(730, 345), people=leaves + rivals),
        "Lobby": valley(SUNSET, sun_at=(730, 392), people=lanterns + camp),
        "Night": valley(MOONLIGHT, people=halo(940, 130, 170, "#dfe8ff", 0.3) + at(940, 130, moon(), 1.1)
                        + at(0, 460, fireflies) + camp + at(1110, 690, warrior("Wendrik", mood="asleep"), 0.95,
                                                            flip=True)),
        "Victory": valley(GOLDEN, sun_at=(700, 330), people=confetti + cheering),
        "Defeat": valley(RAIN, people=lost + rain),
    }


def _battlefield(light, season):
    rng = random.Random(9)
    far = mix(light.land, light.sky[-1], 0.45)
    drawing = at(0, -150, _heavens(rng, light, None) + _mountains(light) + _ridge(420, 12, 1, far)
                 + _far_trees(rng, 420, 12, 1, far, 1))
    drawing += _ridge(300, 6, 2, season.ground)
    for y, size in ((318, 1.2), (352, 1.7)):
        drawing += (_grove(rng, season, [(x, y + rng.uniform(-8, 8), size) for x in range(0, 1300, round(28 * size))])
                    + halo(640, y - 40, 800, light.sky[-1], 0.3, 110))
    drawing += (_ridge(362, 4, 4, season.glade) + flat(oval(640, 462, 640, 96), season.verge)
                + flat(oval(640, 462, 570, 80), dark(season.floor, 0.1))
                + flat(oval(630, 460, 500, 64), season.floor)
                + flat("".join(oval(rng.uniform(200, 1080), rng.uniform(420, 505), rng.uniform(3, 7), 2)
                               for _ in range(40)), dark(season.floor, 0.14)))
    drawing += _grove(rng, season, [(20, 440, 3.6), (1262, 446, 3.6)])
    return drawing + "".join(stamp(rng.choice(season.undergrowth), x, 566 - abs(x - 640) / 22, 2.3)
                             for x in range(10, 1280, 60) if abs(x - 640) > 330)


# ---- The game's name

def logo():
    letters = ("M-330-62L-262 84L-194-62" + oval(-82, 12, 64, 72)
               + "M56 84V-60H104C166-60 166 16 104 16H60M104 16L152 84M222 84V-60L326 84V-60")
    serifs = "M-350-64h44M-216-64h44M36 86h44M134 86h44M36-64h30M202 86h44M202-64h30M304-64h44"
    sprig = "".join(at(x, y, leaf(colour), size, turn) for x, y, colour, size, turn in (
        (-128, -96, GREEN, 0.75, -52), (-36, -96, "#c9582f", 0.75, 52), (-82, -118, ORANGE, 0.95, 0)))
    flourish = (mirrored(rod("M26 134Q150 118 290 134", GOLD, 4) + at(308, 134, leaf(GREEN), 0.42, 96))
                + at(0, 134, inked(star(4, 20, 8), GOLD)))

    def lettered(colour, width):
        return line(letters, colour, width) + line(serifs, colour, width - 14)
    return (sprig + flourish + at(4, 9, lettered(INK, 50)) + lettered(INK, 50) + lettered(BRASS, 35)
            + at(-2, -3, lettered("#fbe7b0", 28)))


def icon():
    tile = box(-120, -120, 240, 240, 52)
    return solid(tile, "#f0b24c", 8, settings.firs("#dd8a38", ((-84, 110, 2), (86, 110, 2.2)))
                 + at(-2, 208, warrior("FenlowAlliance", holds=""), 2.2))


# ---- Portraits and challenges

def _home(faction):
    """The setting of a faction's people, and what they build."""
    model = AUTOMATED.get(faction, faction)
    colour = "#7f9a94" if "Wendrik" in model else pale(FACTIONS[model], 0.35)
    setting, work = {"OstrelBryx": (settings.meadow, tower()),
                     "SkerraDynasties": (partial(settings.dawn, x=20), perch()),
                     "FenlowAlliance": (settings.forest, tent()),
                     "Wendrik": (settings.road, signpost()), "SecondWendrik": (settings.forest, campfire()),
                     "VessaCult": (partial(settings.night, moon_at=(252, 58)), flower()),
                     "EbblingCompany": (settings.harbour, stall())}[model]
    return (settings.radiance if faction in AUTOMATED else setting)(colour), work


def portrait(faction, figure=None):
    if faction == "Invalid":
        return at(-86, 0, settings.radiance(SAND), 1.91) + at(200, 158,
            glyph("question", INK, 2, 2, 1) + glyph("question", CREAM), 2.4)
    return at(-172, 0, _home(faction)[0], 1.91) + at(192, 448, figure or warrior(faction), 2.9)


def faces(faction):
    """Portraits side by side: calm, with closed eyes, and happy."""
    setting = define("g", at(-172, 0, _home(faction)[0], 1.91))
    return "".join(at(400 * i, 0, clipped(box(0, 0, 400, 400), f'<use href="#{setting}"/>'
                                          + at(192, 448, warrior(faction, mood=mood), 2.9)))
                   for i, mood in enumerate(("calm", "asleep", "happy")))


def save_wide(path, picture):
    """Of a scene in one of the settings, whose sky is cut short."""
    save(path, at(0, -70, picture, 2), 600, 340, (0, 0), weight=4.2)


def save_challenge(name, picture):
    save_wide(f"art/challenges/{name}", picture)


def challenges():
    pictures = {}
    for faction in FACTIONS:
        setting, work = _home(faction)
        if "Wendrik" in faction:
            followers = at(70, 186, wanderer(faction, "Warden"), 0.66) + at(26, 176, wanderer(faction, "Mender"), 0.5)
        else:
            followers = at(40, 178, warrior(faction), 0.6) + at(84, 186, warrior(faction), 0.7)
        pictures[faction] = (setting + at(252, 144, work, 0.95) + followers
                             + at(140, 196, warrior(faction, mood="fierce", raised=True), 0.98))
    gifts = "".join(at(x, y, present(colour), size) for x, y, colour,
                    size in ((190, 166, RED, 0.7), (246, 170, TEAL, 0.6), (216, 120, PLUM, 0.55)))
    angler = warrior("EbblingCompany", mood="happy", holds=rod("M-6 8L86-74", WOOD, 2)
                     + line("M86-74Q126-70 134-34", INK, 1.5))
    return pictures | {
        "Invalid": (settings.radiance(SAND) + at(150, 126, swords(), 1.4)
                    + at(150, 132, shield(RED, "question"), 0.95)),
        "Presents": (settings.forest("#9db8cc") + gifts
                     + at(100, 196, warrior("SkerraDynasties", hat=round_cap(RED), mood="happy",
                                            holds=upright(bell(), 0.4, 0, -26)))),
        "Fishing": (settings.riverside("#8fc0b5") + at(84, 180, angler, 0.95)
                    + solid("M20 164H156Q144 196 116 196H56Q30 196 20 164Z", WOOD)
                    + at(240, 146, fish(ORANGE), 0.72, -72)),
    }


EFFECTS = {
    "Puff": flat(scallop(8, 42, 36), "#d4d4d4") + flat(scallop(7, 34, 28, -5, -6), WHITE),
    "Flash": halo(0, 0, 62, WHITE, 0.8) + flat(star(8, 60, 17), WHITE),
    "Spark": halo(0, 0, 36, WHITE, 0.6) + at(0, 0, sparkle(WHITE), 1.5),
    "Ring": line(oval(0, 0, 52), WHITE, 16, 0.3) + line(oval(0, 0, 52), WHITE, 7),
    "Confetti": flat("M-40-18Q0-34 40-18V18Q0 2-40 18Z", WHITE),
    "Leaf": at(0, 0, leaf(), 1.25, 30),
    "Snow": "".join(at(0, 0, line("M0 0V-54M-14-44L0-30L14-44", WHITE, 7), turn=turn) for turn in range(0, 360, 60)),
    "Flame": at(0, 0, flame(), 1.35),
}


def make():
    for name, scene in _backdrops().items():
        save(f"art/scenes/{name}", at(0, 0, scene, 2), 2560, 1440, (0, 0), weight=4.4)
    for name, light, season in (("Fall", DAY, AUTUMN), ("Winter", FROST, WINTER)):
        save(f"art/scenes/Battle{name}", at(0, 0, _battlefield(light, season), 1.25), 1600, 700, (0, 0))
    save("art/scenes/Logo", logo(), 900, 360, weight=5)
    save("art/icon", icon(), 256, weight=5)
    for faction in (*FACTIONS, "Invalid"):
        save(f"art/portraits/{faction}", portrait(faction), 400, origin=(0, 0), weight=4.4)
    looks = {"SkerraDynastiesCosmetic": portrait("SkerraDynasties", feathered_skerra())}
    for character in ("Salvager", "Pilferer", "Mender"):
        looks["Wendbot" + character] = portrait("Wendbot", wanderer("Wendbot", character))
    for name, picture in looks.items():
        save(f"art/portraits/{name}", picture, 400, origin=(0, 0), weight=4.4)
    for faction in FACTIONS:
        save(f"art/faces/{faction}", faces(faction), 1200, 400, (0, 0), weight=4.4)
    for name, picture in challenges().items():
        save_challenge(name, picture)
    for name, sprite in EFFECTS.items():
        save(f"art/effects/{name}", sprite, 128)
