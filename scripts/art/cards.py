"""The frames of cards, and the scene on each card, under the name that the catalogue gives it."""

from folk import *
from glyphs import area, glyph
from kit import *
from props import *
from settings import *
from signs import suit

FOX, RABBIT, MOUSE, BIRD = SUITS.values()
_COATS = {"Fox": TEAL, "Rabbit": BLUE, "Mouse": RED, "Bird": PLUM}


def stand(x, drawing, scale=1.12, flip=False, y=194, turn=0):
    return at(x, y, drawing, scale, turn, flip)


def villager(species, x, scale=1.1, flip=False, y=194, turn=0, coat=None, **pose):
    return stand(x, figure(species, coat or _COATS[species], **pose), scale, flip, y, turn)


def placed(x, thing, scale=1, y=192):
    """A thing set down on the ground."""
    return shadow(x + 4, y - 2, 42 * scale, 8 * scale) + at(x, y - 39 * scale, thing, scale)


def glints(*places):
    return "".join(at(x, y, sparkle(), 0.3) for x, y in places)


def speed(x, y):
    return line(f"M{x} {y}h38M{x - 12} {y + 18}h40M{x + 4} {y + 36}h28", CREAM, 5, 0.85)


def notes(x, y):
    return glyph("music", CREAM, x, y, 0.34) + glyph("music", CREAM, x + 28, y - 22, 0.24)


def table(x, width=130):
    half = width / 2
    return (rod(f"M{x - half + 14} 160V194M{x + half - 14} 160V194", DARK_WOOD, 7)
            + solid(box(x - half, 148, width, 14, 4), WOOD, 3))


def peeking(species, x, y, scale=1.2, mood="fierce", flip=False):
    return at(x, y, head(species, mood), scale, flip=flip)


def bed(patient):
    return (solid(box(14, 104, 13, 92, 5), WOOD, 3) + solid(box(26, 124, 56, 30, 13), CREAM)
            + at(62, 120, head(patient, "asleep"), 0.85, -14)
            + solid("M26 150H70Q100 122 160 144V182H26Z", TEAL, 5,
                    line("M90 120V190M126 120V190M20 164H170", CREAM, 3, 0.6))
                    + solid(box(156, 134, 13, 62, 5), WOOD, 3))


def hill(x, colour, height=70):
    return solid(f"M{x - 110} 215Q{x - 60} {200 - height} {x} {200 - height}T{x + 110} 215Z", colour, 14)


def sweeping(species, colour, rubbish):
    gust = line("M200 176Q262 176 276 116M190 136Q236 124 232 76M172 112Q186 96 180 72", CREAM, 6, 0.75)
    flying = "".join(at(x, y, thing, 0.62, turn)
                     for thing, (x, y, turn) in zip(rubbish, ((205, 48, -30), (262, 84, 35), (245, 150, 70))))
    return (radiance(colour) + gust + flying + at(222, 188, cloud(), 0.7)
            + villager(species, 84, 1.2, mood="fierce", hat=kerchief(CREAM), holds=at(22, 6, broom(), 0.8, -72)))


def reigning(species, colour, seat):
    standards = (at(50, 122, flag(dark(colour, 0.3), species), 1.3, flip=True)
                 + at(250, 122, flag(dark(colour, 0.3), species), 1.3))
    return radiance(colour) + standards + seat + villager(species, 150, 1.08, y=180, coat=CREAM, hat=crowned(),
                                                          mood="happy",
                                                         back=solid("M-22-60H22L44-2H-44Z", RED),
                                                         holds=upright(rod("M0-30V50", GOLD, 4)
                                                                       + at(0, -38, gold_star(), 0.4)))


_PATCHES = (at(-12, 16, inked(box(-10, -9, 20, 18, 2), TEAL) + line("M-13-3h6M-13 3h6M7-3h6M7 3h6", INK, 1.5),
               turn=-12) + at(17, 4, inked(box(-7, -7, 14, 14, 2), RED), turn=15))
_WING = "".join(at(-24, -8, at(0, -30, feather()), 0.62, turn) for turn in (-105, -75, -45))
_STEPS = solid(box(84, 190, 132, 24, 3), STONE) + solid(box(102, 174, 96, 17, 3), pale(STONE))

DECK = {
    "fox_foxsweep": sweeping("Fox", FOX, (tower(), shield(), sword())),
    "mouse_mousesweep": at(300, 0, sweeping("Mouse", MOUSE, (tent(), barrel(), axe())), flip=True),
    "bunny_rabbitsweep": sweeping("Rabbit", RABBIT, (flag(), house(), drum())),

    "bunny_homeboots": room(RABBIT, 250) + inked(oval(150, 190, 130, 15), RED) + placed(222, boot(), 1.3)
        + at(96, 78, head("Rabbit", "asleep"), 1.05, -10) + placed(112, boot(), 1.3)
        + glyph("heart", CREAM, 160, 46, 0.3),
    "mouse_roadboots": road(MOUSE) + placed(250, signpost(), 1.3) + peeking("Mouse", 104, 54, 1, "happy")
        + placed(120, boot(TEAL, CREAM), 1.6, 198),
    "fox_roadboots": road(FOX) + speed(18, 70) + at(112, 128, boot(DARK_WOOD, GOLD), 1.3, 24)
        + at(204, 122, boot(DARK_WOOD, GOLD), 1.45, -20) + at(52, 186, cloud(), 0.6),
    "bird_fleetboots": meadow(BIRD) + speed(26, 116) + at(170, 112, _WING + boot(RED, GOLD), 1.65, -14)
        + at(250, 184, cloud(), 0.8) + at(96, 190, cloud(), 0.6),
    "bunny_coinjar": room(RABBIT, None) + placed(190, jar(), 1.65) + at(190, 32, coin(), 0.55)
        + villager("Rabbit", 70, 1.05, mood="happy", raised=True, holds=at(6, -14, coin(), 0.42)) + glints((262, 62)),
    "mouse_coinhoard": cave(MOUSE) + halo(150, 140, 130, GOLD, 0.6) + peeking("Mouse", 150, 66, 1.05, "happy")
        + placed(150, chest(), 1.45) + placed(50, coins(), 0.95) + placed(252, coins(), 0.85)
        + glints((70, 84), (236, 80)),
    "fox_coinlevy": room(FOX, None) + villager("Fox", 70, 1.15, hat=round_cap(PLUM), coat=PLUM,
        holds=upright(scroll(), 0.5)) + table(208, 160) + placed(186, coins(), 1.25, 154)
        + placed(264, sack(), 0.6, 152) + glints((246, 60)),
    "bunny_hiddenbag": night(RABBIT) + solid("M70 200Q92 150 88-8H204Q200 150 228 200Z", DARK_WOOD, 20,
                                             line("M106 10V50M186 30V80", dark(DARK_WOOD, 0.4)))
        + inked(oval(146, 122, 50, 68), INK) + at(146, 132, sack(), 1.2) + peeking("Rabbit", 44, 146, 0.9, "calm")
        + placed(50, bush(), 1, 210) + placed(246, mushroom(), 0.7),
    "bird_featherbag": meadow(BIRD) + "".join(at(150 + turn, 62, feather(colour), 1, turn)
        for turn, colour in ((-28, RED), (28, GOLD), (0, CREAM))) + placed(150, sack(), 1.5, 198)
        + at(48, 110, feather(), 0.7, -60) + at(254, 96, feather(PINK), 0.7, 50),
    "fox_patchedbag": room(FOX, 52) + placed(140, sack(CLOTH, _PATCHES), 1.85, 198) + at(238, 112, needle(), 1.25, 22),
    "mouse_stowbag": room(MOUSE, None) + placed(44, barrel(), 1.15) + peeking("Mouse", 262, 110, 0.8, "happy", True)
        + placed(262, crate(), 1.05, 200) + at(126, 58, wheat(), 0.9, -22) + at(172, 62, apple(), 0.62, 14)
        + placed(148, sack(GREEN), 1.6, 200),
    "bunny_brewpot": meadow(RABBIT) + placed(112, teapot(BLUE), 1.75, 198) + placed(240, cup(), 1, 202)
        + placed(22, flower(), 0.6) + at(214, 62, cloud(), 0.5),
    "mouse_brewpot": room(MOUSE, None) + at(206, 76, teapot(), 1.45, -24, True)
        + line("M136 88Q118 100 116 140", INK, 9) + line("M136 88Q118 100 116 140", BRASS, 5)
        + peeking("Mouse", 76, 126, 0.9, "happy")
        + placed(92, solid("M-30-10H30Q30 36 0 36Q-30 36-30-10Z", CREAM, 7, line("M-34 4H34", RED, 5)), 1.3, 204),
    "fox_brewpot": night(FOX, (44, 40)) + rod("M84 194L100 30H220L236 194", DARK_WOOD, 5) + line("M158 30V60", INK, 4)
        + halo(160, 170, 90, GOLD) + placed(160, campfire(), 0.95, 202) + at(160, 92, teapot(IRON), 1.3),
    "mouse_sword": forest(MOUSE) + halo(176, 80, 90, CREAM, 0.9) + at(180, 92, sword(), 1.55, 180)
        + placed(182, rock(), 1.35, 214) + villager("Mouse", 70, 0.95, raised=True) + glints((226, 50), (140, 36)),
    "fox_temperedblade": room(FOX, None) + halo(150, 100, 120, GOLD) + placed(150, anvil(), 1.5, 208)
        + at(150, 98, sword("#ffd98a"), 2.1, 80) + glints((196, 46), (232, 130), (120, 50))
        + at(260, 170, flame(), 0.6),
    "bird_bladedealer": meadow(BIRD) + "".join(at(x, 104, sword(), 1.25, turn)
        for x, turn in ((166, -10), (210, 0), (254, 10))) + solid(box(138, 150, 146, 46, 4), WOOD, 8,
                                                                  line("M138 172H284", DARK_WOOD))
        + villager("Bird", 70, 1.15, hat=wide_hat(RED, GOLD), raised=True, holds=at(0, -14, coin(), 0.36)),
    "fox_forgehammer": room(FOX, None) + halo(150, 100, 120, "#ffe9a6") + placed(96, anvil(), 1.2, 204)
        + at(96, 122, burst(), 0.62) + at(186, 104, hammer(), 1.85, -36) + glints((44, 92), (74, 58), (252, 60)),
    "bird_crossbow": meadow(BIRD) + rod("M236 130L220 192M244 130L262 192", WOOD, 4) + at(240, 100, target(), 1.15)
        + at(104, 110, crossbow(), 1.75, 84),
    "mouse_crossbow": forest(MOUSE) + villager("Mouse", 78, 1.15, mood="fierce", hat=kerchief(GREEN))
        + at(166, 126, crossbow(), 1.4, 66) + at(258, 58, apple(), 0.7),

    "mouse_ambushguard": night(MOUSE, (40, 40)) + flat("M176 116L300 60V200Z", "#ffe9a6", 0.55)
        + villager("Mouse", 112, 1.25, hat=helmet(IRON), raised=True, holds=at(6, 16, lantern(), 0.66))
        + peeking("Fox", 256, 140, 0.7, "worried", True) + placed(256, bush(), 1, 206),
    "bunny_duskmove": night(RABBIT) + speed(40, 110) + villager("Rabbit", 150, 1.15, turn=8, striding=True,
        back=at(-40, -46, sack(), 0.6, -20), holds=at(4, 14, lantern(), 0.5)) + placed(262, signpost(), 0.8),
    "bunny_dawnbattle": dawn(RABBIT, 214) + villager("Rabbit", 92, 1.15, mood="fierce", raised=True, coat=RED,
                                                     holds=upright(sword(), 0.9, 24, 34)) + placed(250, drum(), 0.8),
    "bunny_shareddraw": meadow(RABBIT) + villager("Rabbit", 68, mood="happy", raised=True)
        + villager("Mouse", 234, 1.05, True, mood="happy", raised=True) + at(130, 96, card(), 0.8, -10)
        + at(174, 104, card(RED), 0.8, 12),
    "fox_warriortithe": road(FOX) + placed(244, house(TEAL), 1.25, 180) + at(46, 132, spear(), 1.05, -8)
        + at(52, 206, helmet(IRON)[1], 0.8) + villager("Fox", 140, 1.15, mood="happy", striding=True, raised=True,
                                                       holds=at(10, -24, card(), 0.7, 12)),
    "mouse_handpeek": room(MOUSE, None) + at(226, 116, cards(), 1.45, 6) + villager("Mouse", 70, 1.2)
        + at(128, 98, spyglass(), 0.95, -4),
    "bird_ruletally": room(BIRD, None) + at(204, 104,
        scroll("M-16-22V-6M-8-22V-6M0-22V-6M8-22V-6M-20-9L13-19M-16 2V18M-8 2V18M0 2V18"), 1.9)
        + villager("Bird", 72, 1.15, hat=crowned(), raised=True, holds=upright(feather(), 0.7, 24)),
    "fox_cardsnatch": night(FOX, (36, 36)) + speed(30, 110) + villager("Fox", 150, 1.25, turn=10, coat=IRON,
        hat=kerchief(INK), mood="fierce", striding=True, raised=True, holds=at(14, -20, card(GOLD), 0.72, 14))
        + at(60, 176, card(), 0.45, -60),
    "bird_counterhit": meadow(BIRD) + villager("Bird", 76, 1.15, mood="fierce") + at(176, 104, burst(), 0.95)
        + at(138, 128, shield(RED), 1.1, -8) + at(244, 70, bolt(), 1, -30)
        + line("M280 160L206 122", CREAM, 5, dashes="10 12"),
    "bird_hitward": forest(BIRD) + peeking("Bird", 150, 54, 1.1, "calm") + at(150, 134, shield(GOLD, "Bird"), 1.6)
        + at(66, 116, bolt(), 1, 14) + at(236, 140, bolt(), 1, 8, True) + at(232, 84, bolt(), 0.9, -24, True),
    "bird_pricedhit": radiance(BIRD) + placed(150, scales(), 2.1, 198) + at(83, 100, sword(), 0.85, -12)
        + at(217, 108, coins(), 0.8),

    "bunny_ambush": meadow(RABBIT) + inked(oval(150, 182, 92, 20), INK) + at(226, 108, sword(), 1.25, 20)
        + peeking("Rabbit", 140, 136, 1.6) + solid(scallop(12, 100, 11, 150, 198), WOOD) + at(52, 112, burst(RED), 0.6),
    "fox_ambush": forest(FOX) + at(232, 96, axe(), 1.2, 18) + peeking("Fox", 140, 100, 1.6)
        + placed(90, bush(), 1.6, 220) + placed(208, bush(dark(GREEN, 0.1)), 1.7, 224) + at(46, 108, burst(RED), 0.6),
    "mouse_ambush": room(MOUSE, None) + at(226, 100, spear(), 1.3, 24) + placed(146, barrel(), 1.75, 246)
        + peeking("Mouse", 146, 86, 1.35) + at(146, 36, solid(oval(0, 0, 44, 10), WOOD), turn=-10)
        + at(50, 112, burst(RED), 0.6),
    "bird_ambush": meadow(BIRD) + at(222, 92, spear(), 1.25, 22) + peeking("Bird", 140, 102, 1.75)
        + at(96, 166, cloud(), 1.9) + at(206, 172, cloud(), 1.9) + at(46, 108, burst(RED), 0.6),

    "fox_dominance": reigning("Fox", FOX, solid("M104 196V50Q150-14 196 50V196Z", GOLD, 10) + _STEPS),
    "mouse_dominance": reigning("Mouse", MOUSE, solid(box(84, 176, 132, 40, 8), GOLD, 8,
        flat(oval(108, 194, 8) + oval(156, 200, 10) + oval(190, 188, 6), BRASS))),
    "bunny_dominance": reigning("Rabbit", RABBIT, hill(150, GREEN, 28) + placed(88, flower(), 0.5, 208)
                                + placed(214, flower(PINK), 0.5, 208)),
    "bird_dominance": reigning("Bird", BIRD, at(150, 192, cloud(), 2)),
}


def hero(x, holds="", scale=1.08, flip=False, y=194, **pose):
    return stand(x, warrior("Wendrik", holds=holds, **pose), scale, flip, y)


_TORCH = halo(16, -36, 36, "#ffe9a6", 0.9) + upright(torch(), 0.8, 20)
_BUNTING = line("M0 14Q150 56 300 14") + "".join(at(x, 35 - (x - 150) ** 2 / 1070,
    inked("M-11 0H11L0 22Z", (RED, CREAM, TEAL)[i % 3])) for i, x in enumerate(range(22, 300, 32)))
_GLARE = "".join(flat(oval(x, 0, 7, 9), GOLD) + flat(oval(x - 1, 0, 2, 6), INK) for x in (-13, 13))
_CART = (solid(box(-50, -10, 100, 34, 3), WOOD, 6, line("M-50 7H50", DARK_WOOD))
         + rod(oval(0, 30, 17) + "M-17 30H17M0 13V47", DARK_WOOD, 2))

QUESTS = {
    "fox_quest_torchhammer": room(FOX, None) + solid("M160 196V90L188 56V-6H250V56L280 90V196Z", STONE, 12)
        + inked("M182 180V136A38 38 0 0 1 258 136V180Z", INK) + at(220, 146, flame(), 0.85) + hero(80, _TORCH)
        + at(148, 180, hammer(), 0.55, 60),
    "mouse_quest_bootpair": dawn(MOUSE, 150) + solid("M200 200L262 74L330 200Z", STONE, 20)
        + solid("M130 200L196 56L212 44L286 200Z", pale(STONE, 0.2), 26,
                flat("M170 30H260L238 96L220 80L208 100L196 82L178 94Z", CREAM)) + hill(240, dark(GREEN, 0.1), 22)
                + hill(70, GREEN, 30) + hero(76, upright(rod("M0-50V70", WOOD, 4)), 1.05, y=178, striding=True),
    "fox_quest_teagold": room(FOX, None) + _BUNTING + hero(150, scale=1, y=182, mood="happy", raised=True,
        holds=at(4, -12, cup(), 0.45)) + table(150, 280) + placed(56, pie(), 1, 160) + placed(252, teapot(), 0.8, 152),
    "mouse_quest_torchcrossbow": night(MOUSE) + hero(84, at(14, -6, crossbow(), 0.8, 86), mood="fierce")
        + placed(238, bush(dark(GREEN, 0.5)), 1.35, 204) + at(234, 158, _GLARE),
    "bunny_quest_torchcrossbow": night(RABBIT, (46, 42)) + hero(214, _TORCH, flip=True,
                                                                back=at(-36, -50, crossbow(), 0.7, -30)) + "".join(
        at(x, y, flat(oval(0, 0, 10, 7) + oval(-12, -8, 4) + oval(-3, -13, 4) + oval(7, -12, 4), INK))
        for x, y in ((128, 196), (92, 180), (56, 196), (24, 178))),
    "bunny_quest_swordpair": meadow(RABBIT) + _BUNTING + hero(72, upright(sword(), 0.85, 42, 34), mood="fierce")
        + villager("Rabbit", 228, 1.02, True, hat=helmet(IRON), holds=upright(sword(), 0.85, 46, 34))
        + at(152, 104, burst(), 0.35),
    "mouse_quest_swordpair": radiance(MOUSE) + at(228, 136, swords(), 1.1) + _STEPS
        + hero(140, at(6, -22, solid(area("trophy"), GOLD), 0.62), 1.05, y=178, raised=True, mood="happy")
        + villager("Mouse", 44, 0.7, mood="happy", raised=True),
    "mouse_quest_torchsword": cave(MOUSE) + at(214, 112, _GLARE, 1.4)
        + hero(84, _TORCH, mood="worried", back=at(-36, -50, sword(), 0.7, -24)),
    "bunny_quest_torchsword": cave(RABBIT) + placed(96, chest(), 1) + at(52, 140, sword(), 0.9, 166)
        + hero(214, _TORCH, flip=True, mood="happy") + glints((110, 92)),
    "mouse_quest_bootsackhelp": meadow(MOUSE) + "".join(placed(x, wheat(), size) for x, size in ((226, 1.3), (274, 1)))
        + hero(126, striding=True, back=at(-50, -62, sack(), 1.15, -24)),
    "fox_quest_bootsackhelp": road(FOX) + rod("M130 150L190 146", WOOD, 4)
        + "".join(at(x, y, apple(), 0.52) for x, y in ((70, 96), (104, 92), (50, 120), (86, 118), (122, 120)))
        + at(86, 140, _CART, 1.15) + hero(218, striding=True, mood="happy"),
    "fox_quest_teaboot": room(FOX, 120) + bed("Fox") + hero(238, at(12, -8, teapot(), 0.6), flip=True),
    "bunny_quest_teaboot": at(300, 0, room(RABBIT, 140) + bed("Rabbit"), flip=True)
        + hero(60, at(8, -14, cup(), 0.55), mood="happy"),
    "bunny_quest_torchtea": dawn(RABBIT, 220) + hero(80, at(6, -14, cup(), 0.5), mood="happy")
        + placed(178, campfire(), 0.7, 202),
    "fox_quest_torchtea": night(FOX) + placed(70, tent(), 1.4) + hero(170, mood="asleep", scale=1)
        + halo(250, 160, 70, GOLD) + placed(252, campfire(), 0.75, 200) + placed(112, teapot(), 0.45, 204),
}


def close_up(setting, drawing, x=146):
    return setting + at(x, 232, drawing, 1.5)


_SKERRA = pale(FACTIONS["SkerraDynasties"], 0.3)
_SLATE = "#7f9a94"


def _leader(hat, holds, mood):
    return warrior("SkerraDynasties", hat=hat, holds=holds, mood=mood, raised=True)


LEADERS = {
    "Artificer": close_up(room(_SKERRA, None) + at(40, 60, cog(), 0.8) + at(44, 134, cog(STEEL), 0.6)
                          + placed(262, anvil(), 0.7), _leader(kerchief(TEAL), upright(hammer(), 0.7, 18), "calm")),
    "Rallier": close_up(meadow(_SKERRA) + notes(250, 62), _leader(crest(GOLD), at(4, -10, horn(), 0.66, -24), "happy"),
                        120),
    "Vanguard": close_up(radiance(_SKERRA) + at(40, 130, flag(FACTIONS["SkerraDynasties"], "crown"), 1.2, flip=True),
                         _leader(crest(RED), upright(sword(), 0.85, 20, 34), "fierce")),
    "Wrecker": close_up(storm(_SKERRA) + at(40, 100, flame(), 0.9) + placed(42, ruin(), 0.95),
                        _leader(helmet(INK), upright(torch(), 0.8, 18), "fierce"), 156),
    "SwornVizier": room(BIRD, 50) + stand(160, warrior("SkerraDynasties", hat=round_cap(CREAM),
                                                       holds=at(14, -14, scroll(), 0.7), mood="asleep"), 1.3, y=202),
}

_HAUNTS = {
    "Mender": forest(_SLATE) + placed(44, tent(GREEN), 1),
    "Pilferer": night(_SLATE, (40, 40)) + placed(40, chest(), 0.8),
    "Salvager": meadow(_SLATE) + placed(40, crate(), 0.9) + placed(40, teapot(), 0.55, 134) + placed(266, boot(), 0.6),
    "Agitator": radiance(_SLATE) + at(40, 70, swords(), 0.7) + at(264, 60, burst(RED), 0.55),
    "Warden": dawn(_SLATE, 252) + placed(36, tower(), 1.3),
    "Firebrand": storm(mix(_SLATE, ORANGE, 0.6)) + placed(268, flame(), 0.9) + placed(24, flame(), 0.7),
}
CHARACTER_CARDS = {name: close_up(setting, wanderer("Wendrik", name)) for name, setting in _HAUNTS.items()}
CHARACTER_CARDS |= {"Wendbot" + name: close_up(setting + placed(266, thing, 0.75), wanderer("Wendbot", name), 150)
                    for name, setting, thing in (("Mender", room(pale(TEAL), 40), cog()),
                                                 ("Pilferer", cave(pale(PLUM)), coins()),
                                                 ("Salvager", riverside(BRASS), barrel()))}


# ---- Automated opponents

_WORDS = {"mechOstrel": "MechanicalOstrel", "electricSkerra": "ElectricSkerra",
          "automatedAlliance": "AutomatedAlliance", "wendbot": "Wendbot"}
OSTREL, SKERRA, ALLIANCE = (pale(FACTIONS[faction], 0.35) for faction in list(_WORDS.values())[:3])
WENDBOT = _SLATE


def _stranger(**pose):
    return figure("Stoat", "#8a6f50", tin=True, sign="question", **pose)


def _difficulties(word, automaton, colour):
    def rank(count):
        return "".join(at(268, 32 + 40 * i, cog(GOLD), 0.42) for i in range(count))
    return {
        f"{word}_easy": meadow(colour) + stand(140, automaton(mood="asleep", holds=upright(flower(), 0.6)), 1.05,
                                               turn=-6) + placed(40, mushroom(), 0.6) + rank(1),
        f"{word}_normal": forest(colour) + stand(136, automaton(), 1.2) + rank(2),
        f"{word}_challenging": radiance(colour)
        + stand(132, automaton(mood="fierce", raised=True, holds=upright(sword(), 0.85, 16, 34)), 1.25, y=200)
        + at(98, 164, shield(IRON), 0.72) + rank(3),
        f"{word}_nightmare": close_up(storm(colour) + at(34, 84, lightning(), 1.2) + halo(136, 120, 120, RED, 0.8)
                                      + placed(30, flame(), 0.8, 212),
                                      automaton(mood="fierce", raised=True, holds=upright(torch(), 0.8, 14)), 134)
                                      + rank(4),
    }


def _bot(word, x, scale=1.1, flip=False, y=194, turn=0, **pose):
    return stand(x, warrior(_WORDS[word], **pose), scale, flip, y, turn)


_WALL = solid("M20 214V128H56V146H84V128H120V146H180V128H216V146H244V128H280V214Z", STONE, 10,
              line("M20 168H280M20 192H280M80 168V192M150 168V192M220 168V192", dark(STONE, 0.35), 2))
_CANOPY = (line("M-52 0L-10 60M52 0L10 60", INK, 2)
           + solid("M-56 0Q-50-40 0-40Q50-40 56 0Q38-10 19 0Q0-10-19 0Q-38-10-56 0Z", CREAM, 6,
                   line("M-19 0Q-19-28 0-42Q19-28 19 0", RED, 6)))

AUTOMATA = {
    "vornbot_randomTrait": radiance(SAND) + at(96, 128, die(3), 1.05, -14)
        + at(204, 106, card(BRASS, "question"), 1.6, 10) + at(50, 46, cog(), 0.6),
    "mechOstrel_quickMarch": road(OSTREL) + speed(24, 100) + at(76, 184, cloud(), 0.7)
        + _bot("mechOstrel", 166, 1.2, turn=12, striding=True),
    "mechOstrel_sturdy": meadow(OSTREL) + _bot("mechOstrel", 150, 1.15, y=176) + _WALL + at(40, 80, bolt(), 0.7, 40),
    "mechOstrel_infirmary": meadow(OSTREL) + placed(212, tent(), 1.8) + at(212, 106, heart(), 0.3)
        + _bot("mechOstrel", 80, mood="asleep", hat=kerchief(CREAM), holds=upright(rod("M0 0V70M-12 0H12", WOOD, 5))),
    "mechOstrel_doubleMuster": radiance(OSTREL) + _bot("mechOstrel", 84, 1.08) + _bot("mechOstrel", 216, 1.08),
    "electricSkerra_turmoilGain": storm(SKERRA) + at(228, 80, crown(), 0.8, 34) + at(254, 150, gold_star(), 0.6)
        + at(196, 164, gold_star(), 0.42) + at(30, 80, lightning(), 0.8)
        + _bot("electricSkerra", 112, raised=True, holds=""),
    "electricSkerra_pursuit": road(SKERRA) + speed(6, 70) + _bot("electricSkerra", 96, turn=12, striding=True,
        mood="fierce", holds=at(10, 0, spear(), 0.8, 74)) + villager("Mouse", 250, 0.8, turn=10, striding=True,
                                                                     mood="worried"),
    "electricSkerra_dropIn": meadow(SKERRA) + at(110, 50, _CANOPY, 1.1)
        + _bot("electricSkerra", 110, 0.85, y=196, grounded=False) + at(232, 42, _CANOPY, 0.65)
        + _bot("electricSkerra", 232, 0.5, y=128, grounded=False),
    "electricSkerra_pointToll": road(SKERRA) + _bot("electricSkerra", 74) + rod("M156 196V120", DARK_WOOD, 9)
        + rod("M144 132L296 96", CREAM, 9) + line("M150 131L296 96", RED, 9, dashes="12 26")
        + placed(230, coins(), 0.8, 202),
    "automatedAlliance_lookouts": forest(ALLIANCE) + _bot("automatedAlliance", 110, 1.25, holds="")
        + at(182, 92, spyglass(), 1.05, -6) + placed(110, bush(), 1.7, 238),
    "automatedAlliance_noBounty": room(ALLIANCE, None) + _bot("automatedAlliance", 76) + at(214, 104, coin(), 1.3)
        + rod(oval(214, 104, 56) + "M175 65L253 143", RED, 8),
    "automatedAlliance_highGround": meadow(ALLIANCE) + hill(130, STONE, 62)
        + _bot("automatedAlliance", 130, 0.92, y=144, raised=True) + at(246, 78, die(3), 0.72, 14),
    "automatedAlliance_eveningSpread": night(ALLIANCE) + _bot("automatedAlliance", 76,
        holds=at(4, 10, sack(), 0.45, 50)) + "".join(placed(x, sprout(), size)
                                                     for x, size in ((160, 0.5), (204, 0.72), (260, 0.95))),
    "wendbot_seeker": road(WENDBOT) + _bot("wendbot", 84, holds="", raised=True) + at(198, 104, chart(), 1.55, 8),
    "wendbot_rampage": storm(mix(WENDBOT, RED, 0.5)) + at(248, 150, crate(), 0.75, 30)
        + at(252, 72, barrel(), 0.55, 60) + at(210, 124, burst(), 0.8)
        + _bot("wendbot", 104, 1.2, turn=10, mood="fierce", striding=True, raised=True, holds=upright(axe(), 0.85, 24)),
    "wendbot_doubleAid": meadow(WENDBOT) + _bot("wendbot", 80, holds="", raised=True) + placed(186, present(), 0.9)
        + placed(256, present(TEAL), 0.8) + at(214, 72, heart(), 0.6),
    "wendbot_sharpshot": forest(WENDBOT) + _bot("wendbot", 76, holds=at(12, -6, crossbow(), 0.75, 84))
        + at(250, 124, target(), 1) + at(212, 126, bolt(), 0.75),
} | _difficulties("randomVornbot", _stranger, SAND)
for _word, _colour in zip(_WORDS, (OSTREL, SKERRA, ALLIANCE, WENDBOT)):
    AUTOMATA |= _difficulties(_word, lambda **pose: warrior(_WORDS[_word], **pose), _colour)


# ---- Frames

_CARD, _WINDOW = box(2, 2, 296, 416, 20), box(16, 70, 268, 188, 10)

# The colour of the rim, and the sign that tells the kind without it.
_KINDS = {
    "Plain": (SAND, None), "OneTime": (SAND, None), "Persistent": ("#6d8a7a", "refresh"), "Favor": (PLUM, "star"),
        "Ambush": ("#8f2f28", "sword"),
    "Dominance": (BRASS, "crown"), "Quest": ("#6c7780", "compass"), "Leader": (FACTIONS["SkerraDynasties"], "crown"),
    "Character": (FACTIONS["Wendrik"], "compass"), "Difficulty": ("#8a6f50", "cog"), "Trait": (IRON, "key"),
}


def frame(colour, sign):
    corners = "".join(at(x, 398, flat(star(4, 8, 3), colour)) for x in (22, 278))
    seal = inked(oval(260, 236, 17), colour) + glyph(sign, CREAM, 260, 236, 0.26) if sign else ""
    return (flat(_CARD + _WINDOW, fall(CREAM, pale(colour, 0.86), PAPER))
            + line(box(6.5, 6.5, 287, 407, 16), colour, 8) + corners
            + inked(_WINDOW) + inked(_CARD) + seal)


def back(colour, device):
    lattice = "".join(at(30 + 48 * column + 24 * (row % 2), 14 + 36 * row,
                         flat("M0-13Q10 0 0 13Q-10 0 0-13Z", pale(colour, 0.12)), turn=30 - 60 * (row % 2))
                      for row in range(12) for column in range(-1, 6))
    return (flat(_CARD, colour) + clipped(box(16, 16, 268, 388, 10), lattice)
            + line(box(16, 16, 268, 388, 10), GOLD, 3) + inked(_CARD)
            + at(150, 210, inked(star(16, 104, 90), GOLD) + solid(oval(0, 0, 80), dark(colour)) + device))


def make():
    for name, scene in (DECK | QUESTS | LEADERS | CHARACTER_CARDS | AUTOMATA).items():
        save(f"art/cards/{name}", scene, 300, 210, (0, 0))
    frames = {kind: frame(*looks) for kind, looks in _KINDS.items()}
    frames["Back"] = back("#33574a", "".join(at(*polar(90 * i, 44), suit(name), 0.62) for i, name in enumerate(SUITS)))
    frames["QuestBack"] = back(FACTIONS["Wendrik"], glyph("compass", CREAM, scale=1.45))
    for kind, drawing in frames.items():
        save(f"art/frames/{kind}", drawing, 300, 420, (0, 0))
