"""The two landscapes, and where their clearings, forests, paths and rivers lie.

All is laid out in pixels of a screen of 1920 by 1080 at rest, then stretched by what the camera's tilt takes away.
"""

import math
import random
from typing import NamedTuple

import woods
from kit import *
from pieces import CLEARING, clearing_points

WIDTH, HEIGHT = 3200, 2000
TILT = math.sin(math.radians(65))
LEFT, TOP = 960 - WIDTH / 2, 540 - HEIGHT / 2 * TILT
RX, RY = CLEARING[0], CLEARING[1] * TILT


class Season(NamedTuple):
    ground: str
    glade: str
    verge: str
    floor: str
    path: str
    water: str
    bank: str
    stands: list  # of trees that grow together
    undergrowth: list
    roof: str


class Map(NamedTuple):
    season: Season
    clearings: list
    forests: list
    paths: dict   # from a pair of clearings to how far the path bows out
    rivers: dict  # from a pair of clearings to the points that the river passes between them
    beyond: list  # the river outside the board: its points, from a clearing on
    lakes: list
    cottages: list


AUTUMN = Season(
    "#3c5538", "#5d7845", "#70854a", "#dfcea2", "#c0a577", "#4a8aa6", "#2c4a4c",
    [[woods.pine("#35604a"), woods.pine("#3f6b4b"), woods.pine("#2f5646")],
     [woods.oak("#55783f"), woods.oak("#4a6e41", 9), woods.pine("#3f6b4b"), woods.oak("#6b7f3c", 7)],
     [woods.oak("#8d8039"), woods.birch("#a58a3a"), woods.oak("#6b7f3c", 7), woods.birch("#878a3e")],
     [woods.oak("#9a6233"), woods.oak("#8a4d33", 9), woods.birch("#a58a3a"), woods.oak("#a0732f", 7)]],
    [woods.shrub("#55783f"), woods.shrub("#6b7f3c", "#b5533c"), woods.shrub("#8d7036"), woods.shrub("#4a6e41"),
     woods.boulder(),
     woods.toadstools(), woods.stump(), woods.tuft("#7d9455"), woods.tuft("#7d9455")],
    "#80503a")

WINTER = Season(
    "#627b91", "#8ca3b5", "#a3b6c4", "#dcd5c4", "#b3a189", "#2d5f88", "#a9c3d3",
    [[woods.pine("#2b4a4f", True), woods.pine("#31545a", True), woods.pine("#27424b")],
     [woods.pine("#31545a", True), woods.pine("#3a5f5f", True)],
     [woods.pine("#3a5f5f", True), woods.bare_tree(), woods.pine("#2b4a4f", True)],
     [woods.bare_tree(), woods.oak("#869cb0"), woods.birch("#92a7b8")]],
    [woods.shrub("#93a9ba"), woods.shrub("#31545a", "#b5483c"), woods.boulder(woods.SNOW), woods.stump(woods.SNOW),
     woods.tuft("#46596a"), woods.tuft("#46596a")],
    woods.SNOW)

MAPS = {
    "Fall": Map(
        AUTUMN,
        clearings=[(515, 185), (1255, 195), (1725, 205), (905, 330), (500, 450), (855, 532), (1335, 455), (1735, 465),
                   (1730, 725), (1355, 725), (1005, 762), (505, 718)],
        forests=[(775, 212), (712, 408), (1530, 355), (596, 578), (745, 735), (1195, 556), (1658, 590)],
        paths={(0, 1): -62, (0, 3): 12, (0, 4): 14, (1, 2): -18, (2, 3): -34, (2, 7): -16, (3, 5): 6, (4, 5): 8,
               (4, 11): 30,
               (5, 6): -16, (5, 9): -30, (5, 11): -2, (6, 7): -14, (6, 8): 22, (7, 8): -30, (8, 9): -14, (9, 10): -10,
               (10, 11): -48},
        rivers={(1, 3): [(1110, 205), (1010, 186), (920, 215)], (3, 6): [(1060, 375), (1170, 400)],
                (6, 9): [(1368, 555), (1338, 630)],
                (9, 11): [(1215, 712), (1100, 640), (940, 645), (790, 668), (660, 692)]},
        beyond=[(1, [(1310, 70), (1250, -60), (1340, -210), (1290, -420)]),
                (11, [(330, 690), (170, 640), (0, 690), (-200, 620), (-430, 690), (-700, 640)])],
        lakes=[(-230, 640, 190, 85), (2190, 980, 170, 70)],
        cottages=[(215, 770), (2040, 330), (760, 10), (1180, 1130), (-160, 210)]),
    "Winter": Map(
        WINTER,
        clearings=[(515, 190), (915, 200), (1320, 195), (1725, 205), (1735, 465), (1320, 468), (915, 460), (500, 455),
                   (510, 722), (915, 752), (1320, 733), (1730, 725)],
        forests=[(610, 345), (1130, 330), (1672, 350), (1672, 585), (1432, 610), (1120, 610), (805, 632), (598, 578)],
        paths={(0, 1): -20, (0, 6): -14, (0, 7): 24, (1, 2): 16, (2, 3): -20, (3, 4): -26, (3, 5): 24, (4, 11): -26,
               (5, 10): 16,
               (5, 11): -4, (6, 8): 4, (6, 9): -18, (7, 8): 24, (8, 9): 20, (9, 10): -14, (10, 11): 20},
        rivers={(4, 5): [(1600, 482), (1500, 458)], (5, 6): [(1180, 492), (1080, 445)],
                (6, 7): [(760, 445), (665, 472)]},
        beyond=[(4, [(1930, 440), (2080, 510), (2300, 430), (2620, 500)]),
                (7, [(330, 500), (180, 610), (0, 590), (-200, 680), (-430, 600), (-700, 660)])],
        lakes=[(2220, 460, 180, 85), (700, 1130, 200, 75)],
        cottages=[(230, 760), (2040, 760), (1130, 10), (1500, 1140), (-160, 260)]),
}


# ---- Courses

def _winding(start, end, bow):
    (x, y), (u, v) = start, end
    length = math.dist(start, end)
    points = []
    for step in range(41):
        t = step / 40
        aside = (bow + 11 * math.sin(t * length / 42 + x)) * math.sin(math.pi * t)
        points.append((x + (u - x) * t - (v - y) / length * aside, y + (v - y) * t + (u - x) / length * aside))
    return points


def _flowing(points):
    """The line through the points, with its corners cut until it is round."""
    for _ in range(3):
        cuts = [(x + (u - x) * t, y + (v - y) * t) for (x, y), (u, v) in zip(points, points[1:]) for t in (0.25, 0.75)]
        points = [points[0], *cuts, points[-1]]
    return points


def _outside(point, clearings, margin=0):
    return all(abs((point[0] - x) / (RX + margin)) ** 2.5 + abs((point[1] - y) / (RY + margin)) ** 2.5 > 1
               for x, y in clearings)


def _blob(rng, x, y, rx, ry, roughness=0.2, corners=11):
    reaches = (polar(360 * i / corners, 1 + rng.uniform(-roughness, roughness)) for i in range(corners))
    return smooth([(x + rx * u, y + ry * v) for u, v in reaches])


# ---- Layers, from the ground up

def _anywhere(rng):
    return rng.uniform(LEFT, LEFT + WIDTH), rng.uniform(TOP, TOP + HEIGHT * TILT)


def _ground(rng, season):
    patches = "".join(flat(_blob(rng, *_anywhere(rng), rng.uniform(60, 170), rng.uniform(30, 70)),
                           rng.choice((season.glade, NIGHT)), 0.2)
                      for _ in range(260))
    return flat(box(LEFT, TOP, WIDTH, HEIGHT), season.ground) + patches


def _water(rng, season, courses, lakes):
    stream = "".join(polygon(course, closed=False) for course in courses)
    shores = [_blob(rng, *lake, 0.12) for lake in lakes]
    drawing = ""
    for colour, width in ((season.bank, 48), (dark(season.water, 0.18), 38), (season.water, 26)):
        drawing += line(stream, colour, width) + "".join(line(shore, colour, width) + flat(shore, colour)
                                                         for shore in shores)
    spots = [point for course in courses for point in course[::3]]
    spots += [(x + rx * rng.uniform(-0.7, 0.7), y + ry * rng.uniform(-0.6, 0.6)) for x, y, rx, ry in lakes
              for _ in range(14)]
    ripples = "".join(f"M{x - 8:.0f} {y + rng.uniform(-8, 6):.0f}q4 4 8 0q4 4 8 0" for x, y in spots)
    return drawing + line(ripples, pale(season.water, 0.45), 1.8, 0.8)


def _trails(rng, season, courses):
    trails = "".join(polygon(course, closed=False) for course in courses)
    pebbles = "".join(oval(x + rng.uniform(-6, 6), y + rng.uniform(-5, 5), rng.uniform(1.5, 3.2), 1.5)
                      for course in courses for x, y in course)
    return (line(trails, season.verge, 38, 0.55) + line(trails, dark(season.path, 0.45), 24)
            + line(trails, season.path, 20)
            + line(trails, pale(season.path, 0.2), 9, dashes="40 18 16 22") + flat(pebbles, dark(season.path, 0.2)))


def _clearing(rng, season, x, y):
    def edge(margin, roughness):
        return smooth([(x + u + rng.uniform(-roughness, roughness), y + v + rng.uniform(-roughness, roughness))
                       for u, v in clearing_points(RX + margin, RY + margin)])
    specks = "".join(oval(x + rng.uniform(-0.8, 0.8) * RX, y + rng.uniform(-0.7, 0.7) * RY, rng.uniform(1.5, 4), 1.4)
                     for _ in range(16))
    tufts = "".join(stamp(woods.tuft(dark(season.floor, 0.2)), x + u, y + v + 4, 0.8)
                    for u, v in rng.sample(clearing_points(RX - 17, RY - 15), 8))
    return (flat(edge(0, 0), dark(season.floor, 0.1)) + flat(edge(-13, 5), season.floor)
            + flat(edge(-42, 8), pale(season.floor, 0.18))
            + flat(specks, dark(season.floor, 0.12)) + tufts)


def _glade(rng, season, x, y):
    stones = "".join(stamp(woods.boulder(pale(season.verge, 0.2)), x + 45 * u, y + 26 * v + 2, rng.uniform(0.3, 0.45))
                     for u, v in (polar(angle + rng.uniform(-8, 8), 1) for angle in range(0, 360, 36)))
    camp = stamp(woods.stump(), x - 27, y - 4, 0.9) + "".join(stamp(woods.tuft(season.ground), x + u, y + v)
                                                              for u, v in ((22, -4), (8, 12), (-12, 14)))
    return (flat(_blob(rng, x, y, 56, 34, 0.08), season.glade)
            + flat(_blob(rng, x - 2, y - 1, 36, 19, 0.1), season.verge, 0.7) + stones + camp)


class _Taken:
    """The ground that must stay in sight, in cells."""

    CELL = 6

    def __init__(self):
        self.cells = set()

    def add(self, x, y, rx, ry):
        self.cells |= {(int((x + u) // self.CELL), int((y + v) // self.CELL)) for u in range(-rx, rx + 1, 3)
                       for v in range(-ry, ry + 1, 3)
                       if (u / rx) ** 2 + (v / ry) ** 2 <= 1}

    def add_course(self, course, radius):
        for (x, y), (u, v) in zip(course, course[1:]):
            for t in (0, 0.33, 0.67):
                self.add(x + (u - x) * t, y + (v - y) * t, radius, radius)

    def __contains__(self, point):
        return (int(point[0] // self.CELL), int(point[1] // self.CELL)) in self.cells


def _growth(rng, layout, taken, rivers):
    season = layout.season

    def fits(x, y, half, height):
        outline = [(x + half * u, y - height * v)
                   for u, v in ((0, -0.05), (0, 0.25), (-1, 0.3), (1, 0.3), (0, 0.5), (-1, 0.6), (1, 0.6), (0, 0.75),
                                (0, 0.95))]
        return all(point not in taken and _outside(point, layout.clearings, 7) for point in outline)

    things = [(y, stamp(woods.cottage(season.roof), x, y, 1.25)) for x, y in layout.cottages]
    trunks = _Taken()
    # Large trees first; smaller ones fill what they leave.
    for size, tries in ((1.3, 2500), (1.05, 9000), (0.82, 14000), (0.66, 14000)):
        for _ in range(tries):
            x, y = _anywhere(rng)
            inside = 330 < x < 1930 and 90 < y < 880
            if (size > 1.2 if inside else size < 1) or (x, y) in trunks or not fits(x, y, 19 * size, 66 * size):
                continue
            trunks.add(x, y, round(38 * size), round(29 * size))
            drift = math.sin(x / 210 + 2 * math.sin(y / 170)) + math.sin(y / 140 + x / 390) + rng.uniform(-0.7, 0.7)
            stand = season.stands[min(3, max(0, int(drift * 1.1 + 1.8)))]
            things.append((y, stamp(rng.choice(stand), x, y, size * rng.uniform(0.93, 1.07))))
    for _ in range(16000):
        x, y = _anywhere(rng)
        if (x, y) not in trunks and fits(x, y, 10, 14):
            trunks.add(x, y, 24, 16)
            things.append((y, stamp(rng.choice(season.undergrowth), x, y, rng.uniform(0.8, 1.15))))
    for x, y in (point for course in rivers for point in course[::5]):
        if _outside((x, y + 16), layout.clearings, 16) and (x, y + 34) not in taken:
            things.append((y + 24, stamp(woods.reeds(), x, y + 24)))
    return "".join(drawing for _, drawing in sorted(things))


def _landscape(layout, paths, rivers):
    rng, season = random.Random(7), layout.season
    rivers = rivers + [_flowing([layout.clearings[start], *points]) for start, points in layout.beyond]
    taken = _Taken()
    for courses, radius in ((paths, 12), (rivers, 19)):
        for course in courses:
            taken.add_course(course, radius)
    for x, y in layout.forests:
        taken.add(x, y, 48, 28)
    for x, y in layout.cottages:
        taken.add(x, y - 14, 60, 44)
    for x, y, rx, ry in layout.lakes:
        taken.add(x, y, rx + 18, ry + 18)
    verges = "".join(flat(_blob(rng, x, y, RX + 28, RY + 26, 0.05, 20), season.verge, 0.6) for x, y in layout.clearings)
    return (_ground(rng, season) + verges + "".join(_glade(rng, season, *place) for place in layout.forests)
            + _water(rng, season, rivers, layout.lakes) + _trails(rng, season, paths)
            + "".join(_clearing(rng, season, *place) for place in layout.clearings)
            + _growth(rng, layout, taken, rivers))


def _places(layout, paths, rivers):
    def on_picture(point):
        return [round(point[0] - LEFT), round((point[1] - TOP) / TILT)]

    def segments(courses):
        seen = {ends: [point for point in course if _outside(point, layout.clearings)]
                for ends, course in courses.items()}
        return [{"from": a, "to": b, "middle": on_picture(points[len(points) // 2])} for (a, b), points in seen.items()]

    return {"size": [WIDTH, HEIGHT], "view": [*on_picture((0, 0)), 1920, round(1080 / TILT)],
            "clearingSize": [2 * half for half in CLEARING],
            "nodes": [{"index": index, "position": on_picture(place)}
                      for index, place in enumerate(layout.clearings + layout.forests)],
            "paths": segments(paths), "rivers": segments(rivers)}


def canopy(season):
    """Six kinds of trees side by side, for the forests that open around a wanderer."""
    conifers, mixed, turning = season.stands[:3]
    kinds = [conifers[0], mixed[0], turning[0], conifers[1], mixed[1], turning[1]]
    return "".join(at(32 + 64 * i, 82, tree) for i, tree in enumerate(kinds))


def make():
    for name, layout in MAPS.items():
        save(f"art/trees/{name}", canopy(layout.season), 6 * 64, 88, (0, 0))
        where = layout.clearings
        paths = {(a, b): _winding(where[a], where[b], bow) for (a, b), bow in layout.paths.items()}
        rivers = {(a, b): _flowing([where[a], *points, where[b]]) for (a, b), points in layout.rivers.items()}
        landscape = _landscape(layout, list(paths.values()), list(rivers.values()))
        save(f"art/maps/{name}", f'<g transform="scale(1 {1 / TILT:.4f})">{landscape}</g>', WIDTH, HEIGHT,
             (-LEFT, -TOP / TILT))
        write_table(f"art/maps/{name}_places.json", _places(layout, paths, rivers))
