"""The people of the wood. A figure stands on (0, 0), is about 140 tall, and looks to the right.

Heads and hats are drawn about the middle of the face.
"""

from typing import NamedTuple

import props
from glyphs import EMBLEMS, glyph
from kit import *

ROUND_HEAD = "M0-26Q28-26 31 2Q32 25 0 25Q-32 25-31 2Q-28-26 0-26Z"
TUFTED_HEAD = "M0-26Q26-26 29-2L37 9L28 12Q18 26 0 26Q-18 26-28 12L-37 9L-29-2Q-26-26 0-26Z"


class Species(NamedTuple):
    fur: str
    ear: str = ""       # the right one; the left is its mirror image
    ear_inside: str = ""
    markings: str = ""
    muzzle: str = ""
    tail: str = ""
    head: str = ROUND_HEAD


def _nose(colour=INK):
    return flat("M-1 6H9Q9 11 4 12Q-1 11-1 6Z", colour) + line("M-2 16Q2 18 4 13Q6 18 10 16", INK, 1.8)


def _beak(colour):
    return inked("M-3 5Q6 0 17 8Q8 17-3 13Z", colour)


def _brush(fur):
    return solid("M-18-10Q-58-6-54-56Q-26-50-16-28Z", fur, 4, flat("M-62-62H-30L-38-42L-46-44L-48-34L-62-36Z", CREAM))


_FANGS = "M-3 17h5l-2 6ZM7 17h5l-3 6Z"
_BIB = flat(oval(4, 17, 18, 13), CREAM)
_SMALL_EAR = oval(26, -17, 10)

SPECIES = {
    "Fox": Species("#e27a35", "M8-22L30-48Q36-28 28-8Z", "M18-24L28-37L28-19Z",
                   flat("M-40 4Q-10 0 4 11Q16 0 40 4V30H-40Z", CREAM),
                   _nose(), _brush("#e27a35"), TUFTED_HEAD),
    "Rabbit": Species("#ecd9b4", "M5-22Q0-66 17-68Q32-62 21-18Z", "M12-28Q9-56 17-59Q23-54 17-28Z", _BIB,
                      fine(inked(box(1, 15, 6, 7, 1), WHITE)) + _nose("#c96f6f"),
                      inked(scallop(6, 9, 9, -30, -14), CREAM)),
    "Mouse": Species("#b5a49c", oval(27, -23, 18), oval(28, -24, 11), _BIB,
                     _nose("#c96f6f") + line("M20 10l17-2M20 14l16 4M-14 10l-20-2M-14 14l-19 4", INK, 1.3),
                     rod("M-22-10Q-52-6-46-30T-54-48", PINK, 1.5)),
    "Bird": Species("#4f9ccc", "M0-22Q0-42 13-40Q8-32 9-22Z", "", flat(oval(4, 22, 24, 17), CREAM), _beak(GOLD),
                    solid("M-18-12L-52-22L-44-28L-50-38L-16-30Z", "#3c7cab", 3)),
    "Boar": Species("#e0b394", "M22-14L42-16Q42 0 28 2Z", "", "",
                    fine(inked("M-9 22Q-21 20-20 8Q-15 15-7 15ZM17 22Q29 20 28 8Q23 15 15 15Z", WHITE)
                    + inked(oval(4, 14, 11, 8), "#e98f88")) + flat(oval(0, 14, 1.8, 2.8) + oval(8, 14, 1.8, 2.8), INK)),
    "Bat": Species("#c3b2cf", "M12-20Q24-42 43-42Q46-16 28 0Z", "M24-18Q30-32 38-34Q38-18 29-9Z", _BIB,
                   flat(_FANGS, WHITE) + line(_FANGS, INK, 0.8) + _nose(), head=TUFTED_HEAD),
    "Hedgehog": Species("#f0d7ac", "", "",
                        flat("M-34-30H34V-4L26-12L21-5L15-14L8-7L3-15L-4-7L-10-14L-17-5L-22-12L-34 0Z", DARK_WOOD),
                        _nose()),
    "Duck": Species("#fbf3df", "", "", "", inked("M-8 9Q4 1 14 7Q28 8 27 14Q20 22 2 21Q-10 19-8 9Z", "#f39a30")
                    + line("M-3 14Q10 17 22 14", INK, 1.5)),
    "Owl": Species("#8d6c52", "", "", flat(oval(-9, 0, 13, 15), CREAM) + flat(oval(16, 0, 13, 15), CREAM),
                   inked("M-1 7H9L4 18Z", ORANGE)),
    "Stoat": Species("#c9955e", _SMALL_EAR, oval(27, -17, 5), _BIB, _nose()),
    "Mole": Species("#aaa1b0", "", "", "", line(oval(-9, -1, 9) + oval(16, -1, 9), GOLD, 2.6)
                    + inked(oval(4, 13, 7, 5.5), PINK)),
    "Ferret": Species("#f2e3c4", _SMALL_EAR, oval(27, -17, 5), flat(box(-34, -8, 68, 14, 6), "#cdb08a"),
                      _nose("#c96f6f")),
    "Goat": Species("#e9e2d6", "M24-10Q44-12 46 6Q32 8 26 2Z", "", "", inked("M-3 23H11L4 38Z", CREAM) + _nose()),
    "Frog": Species("#8dbb5a", "", "", flat(oval(3, 26, 30, 14), "#e4ecb0"), line("M-16 10Q4 22 22 10", INK, 2.2)),
    "Bear": Species("#94643f", _SMALL_EAR, oval(27, -17, 5), flat(oval(4, 14, 14, 11), PALE_WOOD), _nose()),
    "Squirrel": Species("#c75b32", "M16-20L34-40L30-8Z", "", _BIB, _nose(),
                        solid("M-18-8Q-56-10-48-46Q-62-50-56-64Q-42-82-26-62Q-18-46-16-30Z", "#c75b32", 5),
                        TUFTED_HEAD),
}


def _eyes(mood):
    if mood in ("happy", "asleep"):
        bend = -7 if mood == "happy" else 6
        return line(f"M-14 0q5 {bend} 10 0M11 0q5 {bend} 10 0", INK, 2.8)
    eyes = "".join(flat(oval(x, -1, 4, 5), INK) + flat(oval(x - 1.3, -3, 1.5), WHITE) for x in (-9, 16))
    brows = {"calm": "", "fierce": "M-16-11L-3-6M23-11L10-6", "worried": "M-16-8L-5-12M23-8L12-12"}[mood]
    return eyes + (brows and line(brows, INK, 2.8))


def _tin_face(mood):
    lamp = "#ff7a55" if mood == "fierce" else "#ffe36e"
    lamps = "".join(inked(oval(x, -1, 6.5), lamp) + flat(oval(x, -1, 2), INK) for x in (-10, 17))
    return (_eyes(mood) if mood == "asleep" else lamps) + flat(oval(-23, 11, 2) + oval(-17, 18, 2), INK)


def head(species, mood="calm", tin=False):
    kind = SPECIES[species]
    fur = "#bcc7cc" if tin else kind.fur
    ears = kind.ear and mirrored(inked(kind.ear, fur) + (kind.ear_inside
                                                         and flat(kind.ear_inside, IRON if tin else PINK)))
    if tin:
        return ears + solid(box(-30, -25, 60, 50, 13), fur, 5) + _tin_face(mood) + kind.muzzle
    cheeks = flat(oval(-18, 9, 5, 3.4) + oval(24, 9, 4, 3.4), "#e8705f", 0.4)
    return ears + solid(kind.head, fur, 4, kind.markings + cheeks) + _eyes(mood) + kind.muzzle


# ---- Hats: each is what lies behind the head, and what lies over it

def helmet(colour):
    rivets = line("M-24-23H26", STEEL, 4, dashes="0 12")
    return "", (inked(box(-6, -47, 12, 10, 3), GOLD) + solid("M-30-17L-27-34Q-26-40-18-40H18Q26-40 27-34L30-17Z",
                                                             colour, 7, rivets)
                + solid("M-31-19H31L43-9H-43Z", pale(IRON, 0.3), 4))


def crest(colour):
    plumes = "".join(at(0, -22, solid("M0 0Q-14-20 0-40Q14-20 0 0Z", colour, 4), size, turn)
                     for turn, size in ((-32, 0.85), (32, 0.85), (0, 1.05)))
    return ("", plumes + solid("M-26-12Q-22-32 0-32Q22-32 26-12Q12-18 3-9Q-8-18-26-12Z", colour, 5)
            + inked(oval(2, -22, 4.5), GOLD))


def hood(colour):
    return (solid("M-22-54Q22-52 36-14Q46 22 22 32H-22Q-46 22-37-12Q-32-28-20-36Q-30-42-40-38Q-36-52-22-54Z", colour,
                  6),
            solid("M-33 4Q-34-32 0-32Q34-32 33 4Q26-18 2-20Q-26-18-33 4Z", pale(colour, 0.18), 2))


def cowl(colour):
    return (solid("M0-60Q22-60 27-30Q44 10 34 32H-34Q-44 10-27-30Q-22-60 0-60Z", colour, 8)
            + at(0, -41, flat("M-10-6Q0 3 10-6Q9 7 0 7Q-9 7-10-6Z", legible_on(colour))),
            inked("M-32 2Q-30-30 0-29Q30-30 32 2Q26-22 3-13Q-24-22-32 2Z", dark(colour, 0.1)))


def round_cap(colour):
    return "", (inked(oval(0, -43, 7), CREAM) + solid("M-31-16Q-32-41 0-41Q32-41 31-16Z", colour, 7)
                + solid(box(-33, -20, 66, 10, 5), pale(colour, 0.35), 2))


def wide_hat(colour, band=RED):
    return "", (solid("M-50-14Q-30-28 0-27Q30-28 50-16Q30-6 0-11Q-30-5-50-14Z", colour, 3)
                + solid("M-23-22Q-22-50-6-49Q2-44 10-50Q22-46 23-22Q0-16-23-22Z", colour, 6,
                        line("M-26-27Q0-20 26-27", band, 8)))


def crowned():
    return "", at(0, -35, props.crown(), 0.52)


def kerchief(colour):
    return "", inked("M-28-12L-44-18L-40-4Z", colour) + solid("M-30-9Q-26-31 0-30Q26-31 30-9Q0-18-30-9Z", colour, 4)


# ---- Whole figures

def figure(species, coat, hat=("", ""), holds="", mood="calm", sign=None, tin=False, back="", raised=False,
           striding=False,
           grounded=True):
    """`holds` is drawn about the hand, which may be `raised`; `back` behind the body."""
    kind = SPECIES[species]
    fur = "#bcc7cc" if tin else kind.fur
    x, y = (44, -62) if raised else (39, -36)
    feet = (at(-24, -9, inked(oval(0, 0, 12, 6), dark(fur, 0.4)), turn=35)
            + at(22, -5, inked(oval(0, 0, 12, 6), dark(fur, 0.4)), turn=-20)
            if striding else inked(oval(-12, -4, 11, 6) + oval(15, -4, 11, 6), dark(fur, 0.4)))
    trim = line("M-34-11Q0-1 34-11", pale(coat, 0.45), 4)
    trim += (glyph(sign, legible_on(coat), 1, -31, 0.33) if sign else line("M-34-27Q0-21 34-27", DARK_WOOD, 6)
             + flat(box(-1, -29, 9, 9, 2), GOLD))
    return (shadow(3, -1, 38, 9) * grounded + (at(-42, -46, props.wind_up_key(), 0.5, -90) if tin else kind.tail)
            + back + feet
            + rod(f"M20-50L{x - 3} {y}", coat, 9) + solid("M-19-62H19Q32-36 32-10Q0 2-32-10Q-32-36-19-62Z", coat, 8,
                                                          trim)
            + rod("M-22-50Q-31-42-32-34", coat, 8) + inked(oval(-32, -29, 6), fur)
            + at(0, -80, hat[0] + head(species, mood, tin) + hat[1]) + at(x, y, holds) + inked(oval(x, y, 6.5), fur))


def upright(thing, scale=0.75, turn=6, grip=26):
    """A thing held in the hand, `grip` below its middle."""
    return at(0, 0, at(0, -grip, thing), scale, turn)


def _wings(colour):
    return mirrored(solid("M14-60Q44-66 50-24Q42-30 38-16Q32-22 24-12Z", dark(colour, 0.3), 3))


_WARRIORS = {
    "OstrelBryx": ("Boar", helmet, props.axe()),
    "SkerraDynasties": ("Bat", crest, props.spear()),
    "FenlowAlliance": ("Hedgehog", hood, props.pitchfork()),
    "Wendrik": ("Stoat", wide_hat, props.lantern()),
    "SecondWendrik": ("Stoat", wide_hat, props.lantern()),
    "VessaCult": ("Owl", cowl, props.candle()),
    "EbblingCompany": ("Duck", round_cap, props.oar()),
}


def warrior(faction, **pose):
    model, colour = AUTOMATED.get(faction, faction), FACTIONS[faction]
    species, hat, tool = _WARRIORS[model]
    held = upright(tool, 0.5, 0, -30) if species == "Stoat" else upright(tool, 0.55 if species == "Owl" else 0.75)
    looks = dict(hat=hat(colour), holds=held, sign=EMBLEMS[model], tin=faction in AUTOMATED,
                 back=_wings(colour) if faction == "SkerraDynasties" else "")
    return figure(species, colour, **looks | pose)


def feathered_skerra():
    """The other look of the dynasties."""
    colour = FACTIONS["SkerraDynasties"]
    return figure("Bird", colour, hat=crest(colour), holds=upright(props.spear()), sign=EMBLEMS["SkerraDynasties"])


# Species, the band of the hat, and the tool.
CHARACTERS = {
    "Mender": ("Mole", TEAL, upright(props.needle(), 0.7, 0)),
    "Pilferer": ("Ferret", PLUM, upright(props.key(), 0.62, 14)),
    "Salvager": ("Goat", GOLD, upright(props.spade(), 0.72)),
    "Agitator": ("Frog", RED, at(4, -12, props.horn(), 0.5, -35)),
    "Warden": ("Bear", BLUE, at(-2, 2, props.shield(), 0.6)),
    "Firebrand": ("Squirrel", ORANGE, upright(props.torch(), 0.68, 12)),
}


def wanderer(faction, character, **pose):
    species, band, tool = CHARACTERS[character]
    colour = FACTIONS[faction]
    return figure(species, colour, **dict(hat=wide_hat(colour, band), holds=tool, sign="compass",
                                          tin=faction in AUTOMATED) | pose)
