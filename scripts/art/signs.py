"""Emblems, suits, items, abilities, and the signs of buttons."""

import json

import glyphs
from folk import head, helmet
from glyphs import EMBLEMS, glyph
from kit import *
from props import *


def emblem(faction, colour):
    if faction in AUTOMATED:
        return glyph(EMBLEMS[AUTOMATED[faction]], colour, 0, 13, 0.72) + glyph("key", colour, 0, -31, 0.42)
    if faction == "SecondWendrik":
        return line(oval(0, 0, 40), colour, 6) + glyph("compass", colour, scale=0.8)
    return glyph(EMBLEMS[faction], colour)


def disc(colour, face):
    return solid(oval(0, 0, 44), colour, 4) + face


def badge(faction):
    colour = FACTIONS.get(faction, "#8a6f50")
    return disc(colour, at(0, 0, emblem(faction, legible_on(colour)), 0.7))


def suit(name):
    return disc(SUITS[name], glyph(name, INK, scale=0.72))


def marked(thing, mark):
    return at(-7, -6, thing, 0.86) + at(24, 23, mark, 0.5)


def with_fire(thing):
    return at(0, -12, flame(), 0.8) + at(0, 18, thing, 0.6)


MOVE = marked(boot(), arrow())
BUILD = marked(house(), ITEMS["Hammer"])
CRAFT = at(0, 16, anvil(), 0.85) + at(6, -20, hammer(), 0.6, -65)
DECREE = {"Recruit": marked(flag(FACTIONS["SkerraDynasties"]), plus()), "Move": MOVE, "Battle": swords(),
          "Build": marked(perch(), ITEMS["Hammer"])}
DAWN = clipped(box(-50, -50, 100, 74), at(0, 16, sun())) + rod("M-42 26H42", GREEN, 5)
EVENING = at(-3, 2, moon()) + at(24, -18, gold_star(), 0.36)


def recruit(faction):
    return marked(flag(FACTIONS[faction], EMBLEMS[faction]), plus())


ABILITIES = {
    "MarchAbility": at(-14, -12, boot(DARK_WOOD), 0.76) + at(10, 10, boot(), 0.8),
    "BattleAbility": swords(),
    "RecruitAbility": recruit("OstrelBryx"),
    "OverworkAbility": marked(logs(), plus()),
    "SpendBirdForAction": marked(card(SUITS["Bird"], "Bird"), plus()),
    "BuildAbility": BUILD,
    "MobilizeAbility": marked(card(), sprout()),
    "TrainAbility": medal(),
    "OrganizeAbility": marked(sprout(), plus(GOLD)),
    "FenlowAllianceMoveAbility": MOVE,
    "FenlowAllianceRecruitAbility": recruit("FenlowAlliance"),
    "WendrikAidAbility": marked(card(), heart()),
    "WendrikBattleAbility": swords(),
    "WendrikExploreAbility": at(-8, 2, ruin(), 0.9) + at(22, 4, torch(), 0.75, 14),
    "WendrikMoveAbility": MOVE,
    "WendrikQuestAbility": chart(),
    "WendrikRepairAbility": marked(ITEMS["Hammer"], plus()),
    "WendrikStrikeAbility": ITEMS["Crossbow"],
    "CultCrusadeBattleAbility": swords(),
    "CultCrusadeMoveAndBattleAbility": at(-10, 2, boot(), 0.86) + at(22, 0, sword(), 0.8, 18),
    "CultConvertAbility": marked(eye(), plus(GOLD)),
    "CultSanctifyAbility": marked(house(FACTIONS["VessaCult"]), flower(PINK)),
    "CultBuildAbility": marked(flower(PINK), ITEMS["Hammer"]),
    "CultRecruitAbility": recruit("VessaCult"),
    "CultScoreAbility": marked(flower(PINK), gold_star()),
    "CultSacrificeAbility": marked(candle(), suit("Bird")),
    "EbblingBattleAbility": swords(),
    "EbblingCraftAbility": CRAFT,
    "EbblingDrawAbility": marked(card(), plus()),
    "EbblingEstablishTradePostAbility": stall(),
    "EbblingExportAbility": marked(crate(), arrow()),
    "EbblingMoveAbility": marked(boat(), arrow()),
    "EbblingRecruitAbility": recruit("EbblingCompany"),
    "CraftAbility": CRAFT,
    "CardCraftAbility": CRAFT,
    "TwindrawAbility": at(-16, 0, card(), 0.85, -12) + at(16, 0, card(ORANGE), 0.85, 12),
    "DusktrekAbility": marked(boot(), moon()),
    "DawnfightAbility": marked(swords(), sun()),
    "HitguardAbility": shield(),
    "HardstrikeAbility": marked(ITEMS["Sword"], coin()),
    "HandpeekAbility": marked(cards(), eye()),
    "BackblowAbility": marked(shield(RED), burst()),
    "LevymanAbility": marked(at(0, 14, head("Boar") + helmet(IRON)[1]), card()),
    "LandtitheAbility": marked(scroll(), gold_star()),
    "PursesnatchAbility": marked(sack(PLUM), card()),
    "ActivateDominanceAbility": crown(),
    "ClaimDominanceAbility": marked(card(), crown()),
    "StealAbility": marked(card(), at(0, 0, key(), 1.1, 40)),
    "HideoutAbility": tent(GREEN),
    "SalvagerAbility": at(-12, 2, card(), 0.9, -12) + at(18, 0, spade(), 0.78, 195),
    "InstigateAbility": at(0, 0, horn(), 0.95),
    "ScorchedEarthAbility": with_fire(house(DARK_WOOD)),
    "UndoAbility": glyph("undo", INK, scale=0.9),
}


def _item_tile(thing):
    return solid(box(-44, -44, 88, 88, 15), PAPER, 4) + at(0, 0, thing, 0.8)


def make():
    everybody = [*FACTIONS, "Invalid"]
    families = {
        "emblems": {faction: emblem(faction, WHITE) for faction in everybody},
        "badges": {faction: badge(faction) for faction in everybody},
        "suits": {name: suit(name) for name in SUITS} | {"Invalid": disc(PARCHMENT, "")},
        "items": ITEMS,
        "item_tiles": {name: _item_tile(thing) for name, thing in ITEMS.items()} | {
            "Empty": flat(box(-44, -44, 88, 88, 15), INK, 0.1) + line(box(-42, -42, 84, 84, 14), INK, 3, 0.35, "8 8"),
            "Damaged": flat(box(-44, -44, 88, 88, 15), RED, 0.3) + rod("M12-42L-6-14L12 2L-10 22L-4 42", RED, 4),
            "Exhausted": flat(box(-44, -44, 88, 88, 15), NIGHT, 0.5) + at(23, -23, moon(), 0.42)},
        "abilities": {name: at(0, 0, picture, 0.96) for name, picture in ABILITIES.items()},
        "phases": {"Setup": chart(), "Birdsong": DAWN, "Daylight": sun(), "Evening": EVENING},
        "decree": DECREE,
        "services": {"HandCard": cards(), "Riverboats": at(0, 0, boat(), 0.96),
                     "Mercenaries": marked(swords(), coin())},
        "outcast": {"Outcast": disc(PAPER, glyph("moon_eye", INK, scale=0.7)),
                    "Hated": inked(star(12, 46, 36), RED) + glyph("moon_eye", CREAM, scale=0.62)},
        "signs": {name: glyph(name, WHITE) for name in glyphs.NAMES},
    }
    for family, pictures in families.items():
        for name, picture in pictures.items():
            save(f"art/{family}/{name}", picture, 96, weight=4)

    palette = json.loads((CONTENT / "ui/palette.json").read_text())
    write_table("ui/palette.json", palette | FACTIONS | SUITS | {"glow": GLOW})
