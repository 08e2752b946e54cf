"""Things in colour, of which signs, pieces and cards are put together. Each is about 90 across and centred."""

from glyphs import area, glyph
from kit import *


# ---- Items

def sword(blade=STEEL):
    return (rod("M0 24V42", LEATHER, 6) + solid("M0-54L10-40V20H-10V-40Z", blade, 9)
            + inked(box(-20, 18, 40, 9, 4), GOLD)
            + inked(oval(0, 46, 6), GOLD))


def boot(colour=LEATHER, cuff=CLOTH):
    return (solid("M-27-30H9L8 2Q14 8 28 9Q42 12 40 30H-29Q-33 14-26 2Z", colour, 7,
                  line("M-2-12H8M-2-3H8M4 9L11 4", PALE_WOOD, 3))
            + solid(box(-32, -40, 46, 17, 5), cuff, 5) + inked("M-30 29H41V38H-4L-8 34L-12 38H-30Z", dark(DARK_WOOD)))


def sack(colour=CLOTH, pattern=""):
    return (solid("M-10-20L-21-39Q-10-34-5-41Q3-34 10-41Q14-36 22-38L10-20Z", colour, 4)
            + solid("M-11-20H11Q38 0 37 24Q36 41 0 41Q-36 41-37 24Q-38 0-11-20Z", colour, 9,
                    line("M-8-14Q-15-6-16 2M6-14Q10-8 11-3", dark(colour, 0.4)) + pattern) + rod("M-12-20H12", RED, 3))


def crossbow():
    return (line("M-42-6L0 16L42-6", INK, 3) + solid(box(-6, -30, 12, 76, 4), WOOD, 4)
            + rod("M-42-6Q0-46 42-6", DARK_WOOD, 6)
            + line("M0 14V-36", CREAM, 3) + inked("M0-52L9-34H-9Z", STEEL))


def hammer():
    steel = pale(IRON, 0.25)
    return (solid(box(-6, -46, 12, 92, 5), WOOD, 4, line("M-8 26H8M-8 34H8", DARK_WOOD, 3))
            + solid(box(-22, -39, 44, 25, 2), steel, 5)
            + mirrored(solid(box(19, -42, 11, 31, 3), steel, 3)))


def teapot(colour=TEAL):
    return (rod("M-26-6C-50-14-48 22-24 20", colour, 5) + solid("M22 2Q32 2 34-16H47Q44 24 22 26Z", colour, 3)
            + inked(oval(-2, -29, 6), GOLD)
            + solid("M-18-16H14Q34-2 29 18Q26 30 16 35H-20Q-30 30-33 18Q-38-2-18-16Z", colour, 8,
                    line("M-40 10Q0 20 40 10", CREAM, 6, dashes="0 11"))
                    + solid("M-20-15Q-2-35 16-15Z", pale(colour), 3))


def flame():
    return (inked("M2-44Q4-26 18-14Q22-20 22-26Q38-4 31 16Q24 38 0 38Q-26 38-31 14Q-33-2-20-16Q-18-8-13-5Q-18-28 2-44Z", ORANGE)
            + flat("M1-10Q20 10 16 22Q12 34 0 34Q-14 34-16 21Q-15 8 1-10Z", "#ffe08a"))


def torch():
    return solid("M-8-4H8L4 48H-4Z", WOOD, 4) + at(0, -27, flame(), 0.62) + solid("M-14-8H14L10 7H-10Z", IRON, 4)


def coin():
    return solid(oval(0, 0, 34), GOLD, 6, line(oval(0, 0, 24), BRASS, 3) + flat(star(4, 16, 6), BRASS))


def coins():
    def pile(x, y, count):
        return "".join(solid(f"M{x - 21} {y - 11 * i}v10a21 8 0 0 0 42 0v-10Z", GOLD, 7) for i in range(count)) + inked(
            oval(x, y - 11 * (count - 1), 21, 8), pale(GOLD))
    return pile(-16, 14, 5) + pile(20, 22, 3) + at(-14, 24, coin(), 0.52)


ITEMS = {"Sack": sack(), "Boot": boot(), "Crossbow": at(0, 2, crossbow(), 0.98, 35),
         "Hammer": at(0, 0, hammer(), 1, 30),
         "Sword": at(0, 0, sword(), 1.05, 45), "TeaPot": at(-2, 0, teapot(), 0.96),
         "Torch": at(0, 2, torch(), 0.95, 20),
         "GoldStack": coins()}


# ---- Arms and tools

def swords():
    return mirrored(at(0, 0, sword(), 1, 42))


def shield(colour=BLUE, sign=None):
    device = (glyph(sign, legible_on(colour), 0, -2, 0.5) if sign
              else flat("M-6-50H6V50H-6ZM-40-12H-6V0H-40ZM6-12H40V0H6Z", CREAM))
    return solid(area("shield"), colour, 8, device + line(area("shield"), STEEL, 11))


def spear():
    return rod("M0-30V62", WOOD, 4) + solid("M0-62Q15-38 0-26Q-15-38 0-62Z", STEEL, 5)


def axe():
    return rod("M0-46V56", WOOD, 5) + solid("M-7-40H4Q14-40 22-50Q34-30 22-8Q14-20 4-22H-7Z", STEEL, 5)


def oar():
    return rod("M0-20V60", WOOD, 4) + solid("M-10-54Q0-64 10-54Q13-22 0-12Q-13-22-10-54Z", PALE_WOOD, 5,
                                            line("M-14-44H14", BLUE, 5))


def pitchfork():
    return rod("M0-24V60", WOOD, 4) + rod("M-12-52V-36Q0-18 12-36V-52M0-56V-26", STEEL, 3)


def spade():
    return rod("M0-14V50M-9 52H9", WOOD, 5) + solid("M-16-14V-36Q-12-50 0-56Q12-50 16-36V-14Z", STEEL, 12)


def needle():
    return (solid("M0 54Q-9-10-8-44Q0-60 8-44Q9-10 0 54Z", STEEL, 4) + flat(oval(0, -39, 3, 8), INK)
            + line("M0-40C26-52 28-22 16-12S14 12 24 14", RED, 4))


def key():
    return rod("M0-12V42M0 38H15M0 24H11", GOLD, 6) + rod(oval(0, -28, 15), GOLD, 6)


def broom():
    return rod("M0-56V14", WOOD, 5) + solid("M-9 10H9L24 52Q0 60-24 52Z", GOLD, 6,
                                            line("M-6 26L-11 54M6 26L11 54M0 30V56", BRASS)) + rod("M-10 16H10", RED, 3)


def anvil(colour=IRON):
    return solid("M-46-22H40V-8Q18-6 16 10Q18 20 30 24V34H-24V24Q-10 20-10 8Q-12-2-22-4Q-40-8-46-22Z", colour, 6,
                 line("M-40-18H36", STEEL, 4))


def horn():
    return (solid("M-42 8Q2 14 26-30L42 10Q4 34-42 17Z", GOLD, 4, line("M-10 4L-7 28", RED, 6))
            + at(34, -10, inked(oval(0, 0, 8, 23), dark(BRASS)), turn=-22) + inked(box(-47, 5, 8, 15, 3), BRASS))


def drum():
    return (solid("M-32-10V26Q0 44 32 26V-10Z", RED, 8, line("M-32-2L-20 32L-8 2L4 36L16 2L28 28", CREAM, 3))
            + inked(oval(0, -10, 32, 12), CREAM) + mirrored(rod("M8-16L34-40", WOOD, 3)))


def spyglass():
    return (solid(box(-44, -7, 30, 14, 2), BRASS, 2) + solid(box(-20, -10, 34, 20, 2), LEATHER, 4)
            + solid(box(10, -14, 32, 28, 3), GOLD, 5) + inked(oval(42, 0, 5, 14), pale(BLUE)))


def lantern():
    return (rod(oval(0, -36, 8), IRON, 2) + inked(box(-19, -18, 38, 50, 4), "#ffe9a6") + at(0, 10, flame(), 0.34)
            + solid("M-24-16L-10-31H10L24-16Z", IRON, 4) + solid(box(-24, 29, 48, 9, 3), IRON, 3))


def candle():
    return (solid(box(-11, -10, 22, 44, 3), CREAM, 6) + at(0, -27, flame(), 0.4)
            + solid("M-28 30H28Q24 42 0 42Q-24 42-28 30Z", BRASS, 4))


def scales():
    pan = line("M32-24L19 10M32-24L45 10") + solid("M16 10H48Q44 23 32 23Q20 23 16 10Z", GOLD, 3)
    return rod("M0-36V36M-16 38H16M-32-25H32", BRASS, 4) + mirrored(pan)


def bell():
    return (inked(oval(0, 32, 9), BRASS) + rod(oval(0, -35, 6), BRASS, 2)
            + solid("M-35 28Q-23 14-23-8Q-20-32 0-32Q20-32 23-8Q23 14 35 28Z", GOLD, 9))


def flag(colour=RED, sign=None):
    return (rod("M-26-44V46", DARK_WOOD, 4) + solid("M-24-40Q-6-46 10-40T44-40L33-17L44 4Q26 10 10 4T-24 4Z", colour, 4,
                                                  glyph(sign, legible_on(colour), 4, -18, 0.4) if sign else "")
                                                  + inked(oval(-26, -46, 5), GOLD))


def target():
    return solid(oval(0, 0, 38), CREAM, 5, line(oval(0, 0, 26), RED, 9) + flat(oval(0, 0, 11), RED))


def bolt():
    return rod("M-38 0H30", WOOD, 3) + inked("M48 0L28-9V9Z", STEEL) + inked("M-48-10H-34L-26 0L-34 10H-48L-41 0Z", RED)


# ---- Goods

def card(colour=TEAL, sign=None):
    return solid(box(-28, -39, 56, 78, 7), CREAM, 3, flat(box(-21, -32, 42, 64, 4), colour)
                 + (glyph(sign, INK, scale=0.44) if sign else flat(star(4, 18, 7), CREAM)))


def cards():
    return (at(-17, 3, card(SUITS["Fox"]), 0.82, -18) + at(0, -2, card(SUITS["Rabbit"]), 0.82)
            + at(17, 3, card(SUITS["Bird"]), 0.82, 18))


def logs():
    return "".join(solid(oval(x, y, 21), pale(PALE_WOOD, 0.3), 3, line(oval(x, y, 11) + oval(x, y, 2), WOOD, 3))
                   for x, y in ((-21, 17), (21, 17), (0, -18)))


def scroll(marks="M-14-16H14M-14-4H14M-14 8H4"):
    return (solid(box(-26, -32, 52, 64), PAPER, 5, line(marks, DARK_WOOD, 3))
            + solid(box(-33, -42, 66, 13, 6), PARCHMENT, 3)
            + solid(box(-33, 29, 66, 13, 6), PARCHMENT, 3) + inked(oval(15, 19, 7), RED))


def chart():
    return solid("M-42-28L-14-35L14-28L42-35V28L14 35L-14 28L-42 35Z", PAPER, 3,
                 flat("M-14-35L14-28V35L-14 28Z", PARCHMENT)
                 + line("M-31 20Q-20-16-2 4T18-6", DARK_WOOD, 3, dashes="4 6") + line("M21-21L34-8M34-21L21-8", RED, 5))


def chest():
    return (solid("M-36-8L-30-38H30L36-8Z", DARK_WOOD, 4) + solid(scallop(9, 28, 16, 0, -4), GOLD, 4)
            + solid(box(-39, -2, 78, 40, 4), WOOD, 8, line("M-24-2V40M24-2V40", IRON, 7))
            + inked(box(-7, 2, 14, 16, 3), GOLD))


def crate():
    return solid(box(-32, -30, 64, 62, 3), WOOD, 6, line(box(-23, -21, 46, 44) + "M-23 23L23-21", DARK_WOOD, 3))


def barrel():
    return solid("M-24-36H24Q38 0 24 38H-24Q-38 0-24-36Z", WOOD, 9,
                 line("M-9-36Q-14 0-9 38M9-36Q14 0 9 38", DARK_WOOD, 2) + line("M-36-19H36M-36 21H36", IRON, 6))


def jar():
    inside = "".join(at(x, y, coin(), 0.36) for x, y in ((-14, 4), (12, 0), (-18, 26), (2, 20), (21, 26)))
    return solid("M-17-30H17V-22Q34-14 33 8V30Q32 40 20 40H-20Q-32 40-33 30V8Q-34-14-17-22Z", "#cfe6e2", 6,
                 inside + line("M-24-6V16", WHITE, 4, 0.8)) + solid(box(-21, -41, 42, 13, 4), WOOD, 4)


def cup(colour=CREAM):
    return (line("M-8-18q-8-8 0-14t0-14M8-18q-8-8 0-14", WHITE, 4, 0.8) + rod("M22 0C42-4 40 22 18 20", colour, 3)
            + solid("M-26-10H26Q26 32 0 32Q-26 32-26-10Z", colour, 7, line("M-30 2H30", RED, 5)))


def apple():
    return (solid("M0-20C34-40 46 20 14 34Q0 30-14 34C-46 20-34-40 0-20Z", RED, 8)
            + inked("M0-20Q2-42 22-38Q20-22 0-20Z", GREEN))


def wheat():
    ear = rod("M0 44V-10", BRASS, 1) + solid("M0-48Q14-26 0-4Q-14-26 0-48Z", GOLD, 3,
                                             line("M-8-32L0-26L8-32M-8-22L0-16L8-22", BRASS, 2))
    return "".join(at(0, 14, at(0, -14, ear), turn=turn) for turn in (-28, 28, -14, 14, 0)) + rod("M-7 16H7", RED, 4)


def pie():
    return solid("M-40 8H40L32 28H-32Z", IRON, 4) + solid("M-42 10Q-36-22 0-22Q36-22 42 10Z", "#e6ad5c", 5,
                                                          line("M-16-8l-4 8M0-10V0M16-8l4 8", RED, 4))


def feather(colour=CREAM):
    return solid("M0 30Q-26 0-12-28Q-6-42 6-50Q24-20 14 2L6 4L12 10Q8 22 0 30Z", colour, 6) + line("M-2 46Q0 0 3-28")


def present(colour=RED):
    ribbon = line("M0-24V44", GOLD, 12)
    return (mirrored(inked("M0-20Q10-48 26-38Q32-24 0-20Z", GOLD)) + solid(box(-30, -8, 60, 46, 3), colour, 8, ribbon)
            + solid(box(-35, -21, 70, 16, 3), colour, 5, ribbon))


def fish(colour=BLUE):
    return (inked("M-22 0L-46-20Q-39 0-46 20Z", dark(colour)) + inked("M-8-18Q2-38 18-20Z", dark(colour))
            + solid("M-30 0Q-4-32 24-20Q40-12 45 2Q32 26 4 24Q-16 20-30 0Z", colour, 5, line("M18-14Q10 0 18 16"))
            + flat(oval(30, -4, 4), INK))


def crown():
    return solid("M-40-22L-20-2L0-32L20-2L40-22L32 28H-32Z", GOLD, 7, line("M-36 18H36", BRASS, 4)) + "".join(
        inked(oval(x, y, 6), RED) for x, y in ((-40, -24), (0, -34), (40, -24)))


def medal():
    return mirrored(inked("M2 0L8-44H28L16 0Z", GREEN)) + solid(oval(0, 14, 27), GOLD, 5,
                                                                at(0, 15, flat(star(5, 18, 8), BRASS)))


def die(pips):
    spots = {0: (), 1: ((0, 0),), 2: ((-16, -16), (16, 16)), 3: ((-20, -20), (0, 0), (20, 20))}[pips]
    face = "".join(flat(oval(x - 2, y - 2, 9.5), INK) for x, y in spots) or line(oval(-2, -2, 13, 18), INK, 6, 0.55)
    return solid(box(-42, -42, 84, 84, 17), CREAM, 7, face)


# ---- Buildings

def tower(colour=STONE):
    return solid("M-30-42H-16V-32H-7V-42H7V-32H16V-42H30V-18L23-11L27 40H-27L-23-11L-30-18Z", colour, 9,
                 line("M-23-11H23M-22 8h9M12 2h10", dark(colour, 0.4), 2)) + flat("M-9 40V20A9 9 0 0 1 9 20V40Z", INK)


def perch(colour=CREAM, roof=GOLD):
    return (solid("M-24-8H24L28 42H-28Z", colour, 6) + flat("M-10 30V14A10 10 0 0 1 10 14V30Z", INK)
            + solid("M-42-2Q-14-14 0-46Q14-14 42-2Z", roof, 6))


def tent(colour=CREAM):
    pennant = line("M0-26V-46", INK, 4) + inked("M0-46L20-40L0-33Z", GOLD)
    return (pennant + solid("M0-28Q12-10 34-4L42 34H-42L-34-4Q-12-10 0-28Z", colour, 9)
            + flat("M0 0Q5 22 16 34H-16Q-5 22 0 0Z", INK))


def house(roof=RED):
    return (inked(box(14, -38, 12, 26), STONE) + solid(box(-32, -4, 64, 44), PAPER, 8)
            + solid("M-44 2Q-20-14 0-38Q20-14 44 2Z", roof, 6)
            + inked("M-21 40V22A9 9 0 0 1-3 22V40Z", DARK_WOOD) + inked(box(8, 12, 14, 14, 2), "#ffe08a"))


def stall(colour=BLUE):
    stripes = line("M-17-38L-22-4M17-38L22-4M0-38V-4", CREAM, 9)
    return (rod("M-30-10V36M30-10V36", WOOD, 3) + solid(box(-36, 16, 72, 22, 2), WOOD, 5)
            + solid("M-30-36H30L42-10Q32 2 21-8Q10 2 0-8Q-10 2-21-8Q-32 2-42-10Z", colour, 3, stripes))


def ruin():
    stone = pale(STONE, 0.55)
    flutes = line("M-19-24V30M19 0V30", STONE, 3)
    return (solid(box(-31, -28, 24, 60), stone, 5, flutes) + solid("M-39-42H10L4-35L8-28H-39Z", stone, 3)
            + solid("M7 32V-8L15 0L22-10L31 2V32Z", stone, 5, flutes) + solid(box(-42, 29, 84, 12, 2), stone, 3)
            + inked(scallop(6, 10, 6, 2, 30), GREEN))


def boat():
    return (rod("M-2-44V16", DARK_WOOD, 2) + solid("M2-42Q36-22 34 8H2Z", CREAM, 5) + inked("M-7-28V8H-32Z", BLUE)
            + solid("M-46 14H46Q38 38 20 38H-20Q-38 38-46 14Z", WOOD, 5))


def signpost():
    return (rod("M0-40V44", DARK_WOOD, 6) + solid("M-24-36H26L38-25L26-14H-24Z", PALE_WOOD, 3)
            + solid("M22-8H-26L-38 3L-26 14H22Z", WOOD, 3))


def campfire():
    return mirrored(rod("M-30 38L28 24", DARK_WOOD, 8)) + at(0, -4, flame(), 0.85)


# ---- Nature

def sprout():
    return rod("M0 40Q-3 14 2-6", GREEN, 5) + solid(area("sprout"), pale(GREEN, 0.15), 5)


def flower(colour=CREAM):
    return (rod("M0 0V42", GREEN, 3) + mirrored(inked("M0 40Q6 16 32 18Q28 42 0 40Z", GREEN))
            + solid(scallop(6, 20, 20, 0, -15, 0.52), colour, 4) + inked(oval(0, -15, 9), GOLD))


def mushroom():
    return solid("M-10 0H10L14 36H-14Z", CREAM, 5) + solid("M-38 6Q-34-34 0-34Q34-34 38 6Z", RED, 7,
        flat(oval(-16, -10, 7) + oval(8, -20, 6) + oval(20, -4, 5), CREAM))


def bush(colour=GREEN):
    return solid(scallop(9, 40, 24, 0, 8), colour, 7, line("M-22 2q4 6 9 1M6-4q4 6 9 1M-4 16q4 6 9 1",
                                                           dark(colour, 0.4), 2))


def rock(colour=STONE):
    return solid("M-42 30L-32-6L-10-24L20-18L38 6L42 30Z", colour, 14)


def sun():
    return inked(star(10, 45, 31), ORANGE) + solid(oval(0, 0, 26), GOLD, 5)


def moon():
    return solid("M8-39A39 39 0 1 0 38 14A31 31 0 0 1 8-39Z", "#f6e7ae", 4)


def cloud(colour=CREAM):
    return solid(scallop(7, 36, 16), colour, 5)


# ---- Marks

def arrow(colour=GOLD):
    return solid("M-40-13H6V-32L43 0L6 32V13H-40Z", colour, 4)


def plus(colour=GREEN):
    return inked("M-12-36H12V-12H36V12H12V36H-12V12H-36V-12H-12Z", colour)


def heart(colour=RED):
    return solid(area("heart"), colour, 7)


def burst(colour=ORANGE):
    return inked(star(9, 45, 25), colour) + flat(star(9, 26, 14), "#ffe9a6")


def sparkle(colour=CREAM):
    return flat("M0-40Q5-5 40 0Q5 5 0 40Q-5 5-40 0Q-5-5 0-40Z", colour)


def gold_star():
    return solid(star(5, 44, 22), GOLD, 6)


def cog(colour=BRASS):
    return solid(area("cog"), colour, 4)


def lightning():
    return inked("M12-46L-26 8H-4L-12 46L28-12H4Z", GOLD)


def eye():
    return solid("M-45 0Q0-52 45 0Q0 52-45 0Z", CREAM, 3, inked(oval(0, 0, 18), TEAL) + flat(oval(0, 0, 9), INK)
                 + flat(oval(-6, -6, 4), WHITE))


def wind_up_key():
    return solid(area("key"), GOLD, 4)
