"""A picture for each group of challenges that tells its idea, under the last word of its category; and one for
the practice match."""

from cards import glints, placed, speed, stand
from folk import *
from kit import *
from pieces import BUILDINGS
from props import *
from scenes import save_challenge
from settings import *

OSTREL, SKERRA, FENLOW = "OstrelBryx", "SkerraDynasties", "FenlowAlliance"
VESSA, EBBLING = "VessaCult", "EbblingCompany"
FROST = "#9db8cc"


def one(faction, x, scale=0.98, flip=False, y=196, **pose):
    return stand(x, warrior(faction, **pose), scale, flip, y)


def wendrik(character, x, scale=0.98, **pose):
    return stand(x, wanderer("Wendrik", character, **pose), scale, y=196)


def row(things, y, left, step, scale):
    return "".join(at(left + place * step, y, thing, scale) for place, thing in enumerate(things))


def snowing(setting):
    flakes = "".join(oval(13 + place * 47 % 281, 42 + place * 71 % 115, 2.2) for place in range(30))
    return setting(FROST) + flat("M0 172Q150 152 300 172V210H0Z", "#f2f6f8") + flat(flakes, WHITE, 0.9)


def groups():
    mill, fierce = BUILDINGS["Sawmill"], dict(mood="fierce", raised=True)
    return {
        "late": room("#c99a62") + placed(236, barrel(), 0.9) + at(236, 100, pie(), 0.7) + placed(168, apple(), 0.4)
        + speed(16, 110) + stand(100, figure("Mouse", TEAL, striding=True), 1.05),
        "bounty": meadow("#c98f6a") + placed(150, mill, 0.95) + at(150, 82, coins(), 0.62) + one(OSTREL, 54, 0.85)
        + one(SKERRA, 250, 0.85, True, **fierce),
        "craft": room("#b98468") + placed(186, anvil(), 0.85) + at(186, 116, teapot(), 0.55)
        + placed(262, boot(), 0.6) + glints((150, 104), (226, 112))
        + one(OSTREL, 92, mood="happy", raised=True, holds=upright(hammer())),
        "armed": cave("#7d8794") + row((sword(), axe(), spear(), crossbow()), 84, 140, 42, 0.55)
        + placed(180, shield(RED, "sword"), 0.75) + placed(252, chest(), 0.75) + one(SKERRA, 62),
        "drought": riverside("#d9b060") + at(246, 76, sun(), 0.75) + placed(222, boat(), 0.8) + placed(160, rock(), 0.36)
        + one(SKERRA, 76, striding=True),
        "dominance": radiance("#8a929c") + at(222, 122, card(ORANGE, "crown"), 1.4, 10) + one(OSTREL, 96, **fierce),
        "scouts": forest("#4f7d5c") + one(OSTREL, 236, 0.7, True, 178) + placed(238, bush(), 0.9, 204)
        + one(OSTREL, 92, raised=True, holds=at(14, -14, spyglass(), 0.7, 20)) + placed(52, bush(), 0.7, 208),
        "snares": forest("#56606f") + "".join(at(x, y, head("Boar", "fierce"), 0.8) + placed(x, bush(), 0.85, y + 60)
                                              for x, y in ((46, 132), (254, 132))) + one(SKERRA, 150),
        "hospital": meadow("#86b58c") + placed(216, tent(), 1.2) + at(216, 76, heart(), 0.5)
        + one(OSTREL, 84, mood="happy", raised=True, holds=upright(teapot(), 0.5, 0, 14)),
        "timber": forest("#b98d55") + placed(186, logs(), 0.85) + placed(256, logs(), 0.85)
        + at(221, 104, logs(), 0.85) + one(OSTREL, 78, **fierce),
        "keep": storm("#7a6f92") + placed(228, tower(), 1.6) + one(SKERRA, 40, 0.66, y=182)
        + one(SKERRA, 108, 0.92, striding=True, **fierce),
        "turmoil": storm("#94607a") + at(232, 96, lightning(), 0.9) + at(212, 170, crown(), 0.72, 28)
        + one(SKERRA, 96, holds=upright(scroll(), 0.55, 0)),
        "roosts": dawn("#9a8ccf") + row([perch()] * 3, 118, 84, 66, 0.58) + row([perch()] * 4, 166, 42, 72, 0.76),
        "peace": road("#93b884") + wendrik("Mender", 96, mood="happy", holds=upright(flower(PINK), 0.55))
        + at(166, 82, heart(), 0.42) + stand(226, figure("Rabbit", BLUE, mood="happy"), 0.88, True),
        "coalition": radiance("#c9a04a") + wendrik("Pilferer", 92, mood="happy", raised=True,
                                                   holds=upright(crown(), 0.55, 12))
        + one(FENLOW, 218, 0.84, True, mood="happy"),
        "bases": dawn("#6fae86") + "".join(at(x + 10, 100, flag(SUITS[suit], suit), 0.8) + placed(x, tent(), 0.9)
                                           for x, suit in zip((58, 150, 242), CLEARING_SUITS)),
        "lastbase": night("#3f6558", (56, 70)) + placed(226, tent(), 1.2) + placed(150, campfire(), 0.55)
        + one(FENLOW, 92, 0.92, mood="fierce"),
        "north": snowing(road) + placed(244, signpost(), 0.9) + one(OSTREL, 48, 0.7, y=186, striding=True)
        + one(OSTREL, 130, striding=True, holds=upright(flag(FACTIONS[OSTREL]), 0.8)),
        "market": snowing(meadow) + placed(214, stall(RED), 1.35) + placed(148, sack(), 0.5)
        + wendrik("Salvager", 76, mood="happy", holds=upright(teapot(), 0.5, 0)),
        "workshops": room(FROST) + placed(176, drum(), 0.65) + placed(250, present(TEAL), 0.75)
        + at(250, 112, die(3), 0.45, 14) + one(OSTREL, 84, mood="happy", hat=round_cap(RED), holds=upright(hammer())),
        "partisans": snowing(forest) + one(FENLOW, 52, 0.74, y=186) + one(FENLOW, 252, 0.74, True, 186)
        + one(FENLOW, 146, holds=upright(crossbow(), 0.62), **fierce),
        "gardens": meadow("#a9b560") + "".join(placed(x, flower(colour), size) for x, colour, size in
                                               ((164, ORANGE, 0.7), (266, PINK, 0.75), (214, CREAM, 1.15)))
        + one(VESSA, 78, mood="happy", holds=upright(spade())),
        "crusade": storm("#b9763e") + one(VESSA, 44, 0.7, y=184, mood="fierce", holds=upright(torch()))
        + one(VESSA, 122, holds=upright(sword()), **fierce) + at(196, 126, burst(), 0.5) + one(OSTREL, 256, 0.8, True),
        "souls": night("#4a4a78", (40, 66)) + halo(212, 116, 84, GLOW, 0.45)
        + "".join(at(x, y, card(SUITS[suit], suit), 0.62, turn)
                  for suit, (x, y, turn) in zip(CLEARING_SUITS, ((176, 140, -18), (216, 96, 4), (256, 136, 20))))
        + one(VESSA, 92),
        "pirates": harbour("#4f7f92") + placed(226, chest(), 0.95) + at(226, 104, coins(), 0.55)
        + one(EBBLING, 96, hat=kerchief(RED), holds=upright(sword()), **fierce),
        "posts": harbour("#7fb3c4") + "".join(placed(x, stall(SUITS[suit]), 0.7)
                                              for x, suit in zip((132, 196, 260), CLEARING_SUITS))
        + one(EBBLING, 52, 0.92, mood="happy"),
    }


def make():
    for name, picture in groups().items():
        save_challenge(f"groups/{name}", picture)
    save_challenge("Practice", meadow("#9db87a") + at(150, 122, swords(), 0.85) + one(OSTREL, 58)
                   + one(SKERRA, 242, flip=True))
