"""Trees and undergrowth, for maps and scenes. Each stands on (0, 0); a tree is about 70 tall.

They are quieter than pieces: their outline is a darker tone of their colour. A map holds thousands: none is clipped.
"""

from kit import *

SNOW = "#b9cbd8"


def _edged(d, colour, width=1.8):
    return f'<path d="{d}" fill="{colour}" stroke="{mix(colour, "#101c1c", 0.5)}" stroke-width="{width}"/>'


def _foot(radius):
    return flat(oval(5, 0, radius, radius * 0.33), "#0d1618", 0.25)


def _trunk(height, colour="#54402f"):
    return _edged(f"M-5 1Q-2-6-3 {-height}H3Q2-6 5 1Z", colour)


def oak(leaves, lobes=8):
    return (_foot(23) + _trunk(24) + _edged(scallop(lobes, 22, 19, 0, -39), dark(leaves, 0.2))
            + flat(scallop(lobes - 1, 17, 14, -4, -43), leaves)
            + flat(scallop(5, 7, 5, -9, -49), mix(leaves, "#f0dc96", 0.17))
            + line("M3-38q3 4 7 1M-10-35q3 4 7 1", dark(leaves, 0.2), 1.5))


def birch(leaves):
    return (_foot(16) + _trunk(26, "#b5b09c") + line("M-2-7h2M0-13h2", "#3d3a33", 1.5)
            + _edged("M0-72Q17-58 17-37Q15-19 0-19Q-15-19-17-37Q-17-58 0-72Z", dark(leaves, 0.2))
            + flat("M0-70Q10-56 8-38Q6-24-4-22Q-15-25-15-38Q-15-57 0-70Z", leaves)
            + line("M0-20V-46M0-30l6-7M0-36l-6-7", dark(leaves, 0.38), 1.4))


def pine(needles, snowy=False):
    def tier(top, half, height):
        foot = top + height
        drawing = (_edged(f"M0 {top}Q{half * 0.4:g} {foot - 9} {half} {foot}Q0 {foot + 7} {-half} {foot}Q{-half * 0.4:g} {foot - 9} 0 {top}Z", needles)
                   + flat(f"M0 {top + 1}Q{half * 0.4:g} {foot - 9} {half - 1} {foot}L4 {foot + 3}Z",
                          dark(needles, 0.22)))
        cap = polygon([(0, top), (half * 0.6, foot - 7), (half * 0.2, foot - 9), (-2, foot - 4),
                       (-half * 0.35, foot - 8), (-half * 0.75, foot - 4)])
        return drawing + (flat(cap, SNOW) if snowy else "")
    return _foot(20) + _trunk(14) + tier(-44, 22, 32) + tier(-59, 17, 29) + tier(-73, 12, 25)


def bare_tree():
    boughs = "M0 0V-34M0-20Q-14-26-17-44M0-27Q13-32 16-50M0-34Q-5-46-2-60M-13-32L-23-34M12-38L22-39M-2-46L6-55"
    return (_foot(15) + line(boughs, "#2c2f38", 4.6) + at(-0.8, -1, line(boughs, "#6b625f", 2))
            + line("M-22-37l7 1M14-41h7", SNOW, 2.4))


def shrub(leaves, berries=None):
    return (_foot(13) + _edged(scallop(6, 12, 7, 0, -7), dark(leaves, 0.15), 1.5)
            + flat(scallop(5, 8, 4, -2, -9), leaves)
            + (flat(oval(-6, -8, 1.8) + oval(2, -12, 1.8) + oval(6, -6, 1.8), berries) if berries else ""))


def boulder(top="#8b9084"):
    return _foot(13) + _edged("M-13 1L-10-10L-1-15L10-10L14 1Z", "#666d69", 1.5) + flat("M-9-9L-1-14L8-10L0-6Z", top)


def toadstools():
    one = (_edged(box(-2, -6, 4, 7, 1), "#cfc4a8", 1) + _edged("M-7-5Q0-17 7-5Z", "#a8503a", 1.2)
           + flat(oval(-2, -8, 1.2) + oval(3, -7, 1), PARCHMENT))
    return one + at(10, 3, one, 0.7)


def stump(top="#b39a6c"):
    return (_foot(11) + _edged("M-11 2Q-7-3-8-11H8Q7-3 11 2Q0 6-11 2Z", "#5f4833", 1.5)
            + _edged(oval(0, -11, 8, 3.5), top, 1.2))


def tuft(colour):
    return line("M-4 0L-7-6M0 0V-9M4 0L7-6", colour, 1.8)


def reeds():
    return line("M-4 0L-7-15M0 0V-20M4 0L8-13", "#7f9152", 1.6) + line("M-7-15l-1-4M0-20v-4", "#5a3d28", 3.4)


def cottage(roof):
    return (_foot(32) + _edged(box(9, -52, 8, 18), "#77716a") + _edged(box(-23, -24, 46, 25), "#b3a382")
            + _edged("M-30-21L-18-45H18L30-21Z", roof) + _edged("M-15 1V-11A5 5 0 0 1-5-11V1Z", "#54402f", 1.2)
            + _edged(box(5, -16, 10, 9, 1), "#f0c765", 1.2) + flat(oval(15, -60, 4) + oval(20, -69, 5)
                                                                   + oval(29, -78, 6), CREAM, 0.25))
