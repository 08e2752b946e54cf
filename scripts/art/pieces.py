"""What stands and lies on the board, its glows, and the same things as icons for texts."""

import math

from folk import CHARACTERS, feathered_skerra, wanderer, warrior
from glyphs import glyph
from kit import *
from props import *
from signs import disc, emblem, suit

# Half the width and height of a clearing, as it lies on the ground.
CLEARING = (140, 88)
TILE, TOKEN = box(-40, -40, 80, 80, 13), oval(0, 0, 39)
FIGURE = dict(width=140, height=170, origin=(70, 156), weight=4)
FIGURE_GLOW = dict(width=180, height=210, origin=(90, 176), weight=4)
GLOW_EDGE = "#0f9fd0"  # White alone is lost on the sand of a clearing.


def clearing_points(rx, ry, count=24):
    """Fuller than an ellipse, so that two rows of pieces fit."""
    def swell(value):
        return math.copysign(abs(value) ** 0.8, value)
    return [(rx * swell(x), ry * swell(y)) for x, y in (polar(360 * i / count, 1) for i in range(count))]


def _plate(outline, colour, face, scale):
    return (at(2, 5, flat(outline, "#1a1420", 0.3)) + solid(outline, colour, 5)
            + at(-1, -1, face, scale))


def building(faction, face):
    return _plate(TILE, FACTIONS[faction], face, 0.76)


def token(faction, face):
    return _plate(TOKEN, FACTIONS[faction], face, 0.68)


def _of_suit(plate, name):
    return plate + at(24, 24, suit(name), 0.52)


BUILDINGS = {
    "Sawmill": building("OstrelBryx", solid(polygon([polar(30 * (i // 2) + i % 2 * 2, 44 if i % 2 else 32)
                                                     for i in range(24)]), CREAM, 4)
                        + inked(oval(0, 0, 10), IRON)),
    "Workshop": building("OstrelBryx", at(2, -4, anvil(CREAM))),
    "Recruiter": building("OstrelBryx", at(-4, 3, flag(CREAM), 0.92)),
    "Roost": building("SkerraDynasties", perch()),
    "Base": building("FenlowAlliance", tent()),
    "Garden": building("VessaCult", flower()),
    "Ruin": _plate(TILE, "#6f6a62", ruin(), 0.76),
    "None": flat(TILE, "#5f4a36", 0.16) + line(TILE, "#5f4a36", 4, 0.55, "11 9"),
}
TOKENS = {
    "Wood": token("OstrelBryx", at(0, -3, logs())),
    "Keep": token("OstrelBryx", tower(CREAM)),
    "Sympathy": token("FenlowAlliance", glyph("sprout", CREAM, 0, 4, 0.92)),
    "TradePost": token("EbblingCompany", stall(GOLD)),
}
for _suit in CLEARING_SUITS:
    BUILDINGS |= {kind + _suit: _of_suit(BUILDINGS[kind], _suit) for kind in ("Base", "Garden")}
    TOKENS["TradePost" + _suit] = _of_suit(TOKENS["TradePost"], _suit)


def banner(faction):
    colour = FACTIONS[faction]
    cloth = solid("M0-92Q16-97 32-92T64-92L57-68L64-44Q48-39 32-44T0-44Z", colour, 3,
                  at(29, -68, emblem(faction, legible_on(colour)), 0.44))
    return shadow(2, 0, 9, 4) + cloth + rod("M0-94V-2", PALE_WOOD, 2.5) + inked(oval(0, -96, 4.5), GOLD)


def wreath():
    leaves = "".join(at(*polar(angle, 39), inked(oval(0, 0, 10, 5), GOLD), turn=angle - 25)
                     for angle in range(165, 20, -22))
    return solid(oval(0, 0, 37), CREAM, 3) + mirrored(leaves)


def _face(colour, mouth):
    return disc(colour, flat(oval(-14, -10, 5, 7) + oval(14, -10, 5, 7), INK) + line(mouth, INK, 5))


def plaster():
    strip = solid(box(-44, -15, 88, 30, 14), CREAM, 4)
    return at(0, 0, strip, turn=45) + at(0, 0, strip, turn=-45) + at(0, 0, flat(box(-9, -9, 18, 18, 3), PINK), turn=45)


MARKERS = {
    "Count": flat(oval(0, 0, 49), INK) + flat(oval(0, 0, 42), CREAM),
    "Points": wreath(),
    "Scorched": flat(scallop(9, 42, 14, 0, 28), INK, 0.85) + at(-24, 12, flame(), 0.45) + at(25, 14, flame(), 0.4)
        + at(0, -4, flame(), 0.9),
    "Present": present(),
    "Priority": solid(polygon([polar(60 * i, 45) for i in range(6)]), PARCHMENT, 4),
    "Hit": burst(RED),
    "Injured": plaster(),
    "Target": target(),
    "Surrender": flag(WHITE),
    "Pointer": at(0, 0, arrow(), turn=90),
    "Hostile": _face("#dd6a55", "M-16 22Q0 8 16 22M-24-25L-7-18M24-25L7-18"),
    "Indifferent": _face(PARCHMENT, "M-14 17H14"),
    "Friendly": _face("#a9cf86", "M-18 12Q0 30 18 12"),
    "Allied": disc(GOLD, at(0, 2, heart(), 0.66)),
    "Officer": medal(),
    "Supporter": card(FACTIONS["FenlowAlliance"], "sprout"),
    "Acolyte": candle(),
    "Funds": coins(),
} | {"Fish" + name: at(0, -6, fish(colour)) + at(0, 25, suit(name), 0.48) for name, colour in SUITS.items()}


def _glowing(d, reach=9, filled=0):
    rings = "".join(line(d, GLOW, 2 * reach * share, opacity)
                    for share, opacity in ((1, 0.16), (0.82, 0.22), (0.66, 0.35), (0.5, 1)))
    return (flat(d, GLOW, filled) if filled else "") + rings


def _glowing_piece(d):
    return line(d, GLOW_EDGE, 24, 0.35) + line(d, GLOW_EDGE, 16) + flat(d, GLOW) + line(d, GLOW, 5)


def _feet(names, frame):
    return {name: {"pivot": [0.5, round(1 - frame["origin"][1] / frame["height"], 3)]} for name in names}


def _figures(family, figures, rimmed=False):
    """A pale rim sets off those who also stand in the dark of a forest."""
    for name, drawing in figures.items():
        save(f"art/{family}/{name}", aura(drawing, 5, PARCHMENT) * rimmed + drawing, **FIGURE)
        glow = aura(drawing, 26, GLOW_EDGE, 0.35) + aura(drawing, 20, GLOW_EDGE) + aura(drawing, 12)
        save(f"art/glows/{family}/{name}", glow, **FIGURE_GLOW)
    write_table(f"art/{family}/sheet.json", _feet(figures, FIGURE))
    write_table(f"art/glows/{family}/sheet.json", _feet(figures, FIGURE_GLOW))


def _bust(faction):
    colour = FACTIONS[faction]
    key = at(-31, 28, wind_up_key(), 0.42, -45) if faction in AUTOMATED else ""
    return solid(oval(0, 0, 44), colour, 4, at(-1, 74, warrior(faction, holds=""), 0.82)) + key


def _icons():
    """Under the names that the log gives them."""
    warriors = {"ostrel": "OstrelBryx", "skerra": "SkerraDynasties", "alliance": "FenlowAlliance", "wendrik": "Wendrik",
                "secondwendrik": "SecondWendrik", "cult": "VessaCult", "ebbling": "EbblingCompany",
                "botostrel": "MechanicalOstrel",
                "botskerra": "ElectricSkerra", "botalliance": "AutomatedAlliance", "botwendrik": "Wendbot"}
    items = {"bag": "Sack", "boot": "Boot", "crossbow": "Crossbow", "hammer": "Hammer", "sword": "Sword",
             "teapot": "TeaPot",
             "torch": "Torch", "coinstack": "GoldStack"}
    plates = {"Cat" + name: BUILDINGS[name] for name in ("Sawmill", "Workshop", "Recruiter")}
    plates |= {name: BUILDINGS[name] for name in ("BaseFox", "BaseRabbit", "BaseMouse", "Roost", "Garden")}
    plates |= {"ruin": BUILDINGS["Ruin"], "wood": TOKENS["Wood"], "KeepToken": TOKENS["Keep"],
               "Sympathy": TOKENS["Sympathy"],
               "TradePost": TOKENS["TradePost"]}
    icons = (plates | {name: _bust(faction) for name, faction in warriors.items()}
             | {name: ITEMS[item] for name, item in items.items()} | {"Clearing" + name: suit(name) for name in SUITS}
             | {"birdicon": suit("Bird"), "points": gold_star(), "card": card(), "hit": burst(RED), "coin": coin(),
                "warrior": solid(area("warrior"), SAND)})
    for name, picture in icons.items():
        save(f"ui/icons/{name}", at(0, 0, picture, 0.5), 48, weight=3)
    # Not a file of its own: some file systems can't tell it from "wood".
    write_table("ui/icons/sheet.json", {"Wood": {"file": "wood.svg", "crop": [0, 0, 48, 48]}})


def make():
    _figures("warriors", {faction: warrior(faction) for faction in FACTIONS}
             | {"SkerraDynastiesCosmetic": feathered_skerra()})
    wanderers = ("Wendrik", "SecondWendrik", "Wendbot")
    _figures("wanderers", {faction + character: wanderer(faction, character) for faction in wanderers
                           for character in CHARACTERS}
             | {faction + "Unknown": warrior(faction) for faction in wanderers}, rimmed=True)
    dice = {pips: die(pips) for pips in range(4)}
    for family, pictures in (("buildings", BUILDINGS), ("tokens", TOKENS), ("markers", MARKERS), ("dice", dice)):
        for name, picture in pictures.items():
            save(f"art/{family}/{name}", picture, 100, weight=4)
    for faction in FACTIONS:
        save(f"art/banners/{faction}", banner(faction), 80, 110, (12, 104))
    write_table("art/banners/sheet.json", {faction: {"pivot": [0.15, 0.055]} for faction in FACTIONS})

    rx, ry = CLEARING
    ring = smooth(clearing_points(rx, ry))
    for name, colour in (SUITS | {"Invalid": SAND}).items():
        save(f"art/clearings/{name}", line(ring, INK, 12, 0.85) + line(ring, colour, 8), 340, 240)
    save("art/clearings/Wash", f'<path d="{ring}" fill="#ffffff" fill-opacity="0.45" stroke="none"/>', 340, 240)
    save("art/glows/Clearing", _glowing(smooth(clearing_points(rx + 11, ry + 11)), 12, 0.14), 340, 240)
    save("art/glows/Forest", _glowing(oval(0, 0, 54, 34), 9, 0.25), 140, 100)
    save("art/glows/Building", _glowing(box(-42, -42, 84, 84, 15), 8, 0.5), 100)
    save("art/glows/Tile", _glowing_piece(box(-37, -37, 74, 74, 15)), 100)
    save("art/glows/Token", _glowing_piece(oval(0, 0, 37)), 100)
    save("art/glows/Disc", _glowing(oval(0, 0, 42), 8), 100)
    _icons()
