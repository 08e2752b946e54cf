"""Signs of one colour, about 84 across and centred. Each is an area, lines 10 wide, or both."""

from kit import at, box, flat, gear, line, oval, star

_BUST = oval(0, -20, 19) + "M-32 40Q-32 4 0 4Q32 4 32 40Z"

_GLYPHS = {
    # Emblems
    "cog": (gear(8, 43, 31) + oval(0, 0, 13), ""),
    "crown": ("M-42-24L-20-2L0-36L20-2L42-24L34 20H-34Z" + box(-34, 25, 68, 10, 3), ""),
    "sprout": ("M-2 6Q-42 8-42-28Q-4-30-2 6ZM3-4Q0-42 42-40Q44-2 3-4Z", "M0 38Q-3 14 2-6"),
    "compass": (star(4, 46, 15) + oval(0, 0, 6), "M-19-19l-2-2M19-19l2-2M-19 19l-2 2M19 19l2 2"),
    "boat": ("M-44 14H44Q36 38 20 38H-20Q-36 38-44 14ZM-3-44Q30-24 33 7H-3ZM-10-28V7H-33Z", ""),
    "moon_eye": ("M-28-44Q0-20 28-44Q26-12 0-12Q-26-12-28-44ZM-44 17Q0-25 44 17Q0 59-44 17Z" + oval(0, 17, 15)
                 + oval(0, 17, 8), ""),
    # Suits
    "Fox": ("M-36-40L-12-19H12L36-40L37-4L44 8L14 26L0 41L-14 26L-44 8L-37-4Z"
            "M-25-1L-9 6L-13 12Q-24 10-25-1ZM25-1L9 6L13 12Q24 10 25-1Z", ""),
    "Rabbit": ("M-17-4Q-34-44-18-46Q-3-46-3-8H3Q3-46 18-46Q34-44 17-4Q31 4 31 20Q29 42 0 42Q-29 42-31 20Q-31 4-17-4Z"
               + oval(-12, 16, 4.5) + oval(12, 16, 4.5) + "M-5 26H5L0 32Z", ""),
    "Mouse": ("M-7-14A20 20 0 1 0-26 3Q-24 22 0 40Q24 22 26 3A20 20 0 1 0 7-14Z" + oval(-10, 9, 4.5) + oval(10, 9, 4.5)
              + oval(-26, -17, 9) + oval(26, -17, 9), ""),
    "Bird": ("M-44-18L-16-4Q-2-2 0-16Q4-34 20-33Q32-32 35-21L47-15L35-9Q38 32 0 32Q-34 32-44-18Z" + oval(21, -19, 4.5)
             + "M-16 7Q2 26 18 4Q2 14-16 7Z", ""),
    # The match
    "undo": ("M-42-12L-10-40V16Z", "M-12-12H8A23 23 0 0 1 8 34H-12"),
    "log": (oval(-33, -26, 7) + oval(-33, 0, 7) + oval(-33, 26, 7), "M-13-26H36M-13 0H36M-13 26H22"),
    "settings": (gear(6, 43, 30) + oval(0, 0, 15), ""),
    "card": (box(-28, -40, 56, 80, 8) + "M0-17L12 0L0 17L-12 0Z", ""),
    "cards": (box(-12, -36, 52, 74, 8) + "M14-14L25 1L14 16L3 1ZM-19-31V36L-27 37L-44-20Q-44-26-38-27Z", ""),
    "discard": (box(-28, -40, 56, 80, 8) + "M-6-22H6V0H17L0 22L-17 0H-6Z", ""),
    "points": ("M-26-40H26Q30 6 6 12V26H20V40H-20V26H-6V12Q-30 6-26-40Z", "M-27-28H-38Q-38-6-22-2M27-28H38Q38-6 22-2"),
    "warrior": (oval(0, -23, 19) + "M-29 41Q-27 8-13 0H13Q27 8 29 41Z", ""),
    "building": ("M-32-38H-17V-26H-8V-38H8V-26H17V-38H32V-12L24-5L29 40H10V20A10 10 0 0 0-10 20V40H-29L-24-5L-32-12Z",
                 ""),
    "token": (oval(0, 0, 38) + oval(0, 0, 28) + oval(0, 0, 21), ""),
    "wood": ("".join(oval(x, y, 21) + oval(x, y, 11) + oval(x, y, 5) for x, y in ((-22, 19), (22, 19), (0, -19))), ""),
    "sword": ("M41-41L37-20L-2 18L-18 2L20-37Z", "M-27-1L1 27M-14 14L-33 33"),
    "shield": ("M0-42Q16-31 35-31Q39 24 0 43Q-39 24-35-31Q-16-31 0-42Z", ""),
    "flag": ("M-24-36H40L24-15L40 6H-24Z", "M-27-37V38"),
    "heart": ("M0 38Q-42 8-41-14A21 21 0 0 1 0-20A21 21 0 0 1 41-14Q42 8 0 38Z", ""),
    "star": (star(5, 45, 21), ""),
    "key": ("M-5-6C-14-44-46-32-44-10C-44 10-14 16-5 4V38H5V4C14 16 44 10 44-10C46-32 14-44 5-6Z"
            + oval(-27, -11, 8) + oval(27, -11, 8), ""),
    # Menus
    "check": ("", "M-32 2L-10 25L33-25"),
    "cross": ("", "M-27-27L27 27M27-27L-27 27"),
    "plus": ("", "M-31 0H31M0-31V31"),
    "minus": ("", "M-31 0H31"),
    "left": ("", "M14-31L-17 0L14 31"),
    "right": ("", "M-14-31L17 0L-14 31"),
    "up": ("", "M-31 14L0-17L31 14"),
    "info": (oval(0, 0, 42) + oval(0, -21, 7) + box(-6, -8, 12, 35, 3), ""),
    "question": (oval(0, 34, 8), "M-20-18C-20-44 22-44 21-18C20-4 0-4 0 13"),
    "warning": ("M0-41L45 36H-45Z" + box(-5, -15, 10, 28, 4) + oval(0, 24, 6), ""),
    "lock": (box(-31, -8, 62, 48, 8) + "M-4 28V17A8 8 0 1 1 4 17V28Z", "M-18-10V-18A18 18 0 0 1 18-18V-10"),
    "eye": ("M-45 0Q0-54 45 0Q0 54-45 0Z" + oval(0, 0, 19) + oval(0, 0, 10), ""),
    "chat": ("M-28-34H28Q41-34 41-21V7Q41 20 28 20H-2L-26 40V20Q-41 20-41 7V-21Q-41-34-28-34Z"
             + oval(-19, -7, 5) + oval(0, -7, 5) + oval(19, -7, 5), ""),
    "person": (_BUST, ""),
    "people": (oval(-17, -17, 16) + "M-44 34Q-44 4-17 4Q10 4 10 34Z" + oval(22, -13, 13)
               + "M10 8Q44-4 44 34H17Q17 18 10 8Z", ""),
    "computer": (box(-35, -20, 70, 58, 13) + oval(-15, 1, 8) + oval(15, 1, 8) + box(-14, 20, 28, 7, 3)
                 + oval(0, -37, 7), "M0-32V-22"),
    "book": ("M-3-24Q-20-38-43-31V28Q-20 22-3 35ZM3-24Q20-38 43-31V28Q20 22 3 35Z", ""),
    "music": (oval(-24, 26, 15, 12) + oval(20, 18, 15, 12), "M-14 24V-26L30-35V16"),
    "search": ("", oval(-9, -9, 25) + "M11 11L34 34"),
    "pencil": ("M-38 38L-32 14L10-28L28-10L-14 32ZM15-33L24-42L42-24L33-15Z", ""),
    "refresh": ("M40-40V-4H4Z", "M30 14A32 32 0 1 1 22-22"),
    "play": ("M-24-36L36 0L-24 36Z", ""),
    "pause": (box(-27, -33, 19, 66, 4) + box(8, -33, 19, 66, 4), ""),
    "fast": ("M-38-28L2 0L-38 28ZM4-28L44 0L4 28Z", ""),
    "globe": ("", oval(0, 0, 37) + oval(0, 0, 15, 37) + "M-36 0H36"),
    "mail": ("M-41-30H41L0 4ZM-41-20L0 14L41-20V30H-41Z", ""),
}
_GLYPHS["trophy"] = _GLYPHS["points"]
_GLYPHS["points"] = (star(12, 45, 38) + star(5, 27, 12.5), "")

_PARTS_OF_OTHERS = ("moon_eye", "Fox", "Rabbit", "Mouse", "Bird", "building", "heart", "key", "question", "music")
NAMES = tuple(name for name in _GLYPHS if name not in _PARTS_OF_OTHERS)
EMBLEMS = {"OstrelBryx": "cog", "SkerraDynasties": "crown", "FenlowAlliance": "sprout", "Wendrik": "compass",
           "SecondWendrik": "compass", "VessaCult": "moon_eye", "EbblingCompany": "boat", "Invalid": "question"}


def glyph(name, colour, x=0, y=0, scale=1):
    area, lines = _GLYPHS[name]
    return at(x, y, (area and flat(area, colour)) + (lines and line(lines, colour, 10)), scale)


def area(name):
    return _GLYPHS[name][0]
