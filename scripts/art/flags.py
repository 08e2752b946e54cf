"""The flags that stand for the languages of the texts."""

from kit import *

WIDTH, HEIGHT = 84, 56
LEFT, TOP = -WIDTH / 2, -HEIGHT / 2
RED, WHITE, BLUE, YELLOW = "#b5372b", "#fbf6ea", "#2b4a86", "#e8c04f"


def field(colour):
    return flat(box(LEFT, TOP, WIDTH, HEIGHT), colour)


def rows(*colours):
    height = HEIGHT / len(colours)
    return "".join(flat(box(LEFT, TOP + i * height, WIDTH, height), colour) for i, colour in enumerate(colours))


def columns(*colours):
    width = WIDTH / len(colours)
    return "".join(flat(box(LEFT + i * width, TOP, width, HEIGHT), colour) for i, colour in enumerate(colours))


FLAGS = {
    "en_US": rows(*(RED, WHITE) * 3, RED) + flat(box(LEFT, TOP, 38, 32), BLUE)
             + "".join(at(x, y, flat(star(5, 5, 2.2), WHITE)) for x in (-34, -23, -12) for y in (-20, -6)),
    "fr_FR": columns(BLUE, WHITE, RED),
    "it_IT": columns("#2f9155", WHITE, RED),
    "de_DE": rows(INK, RED, YELLOW),
    "es_ES": rows(RED, YELLOW, YELLOW, RED),
    "zh_CN": field(RED) + at(-26, -12, flat(star(5, 11, 4.6), YELLOW))
             + "".join(at(x, y, flat(star(5, 4, 1.7), YELLOW)) for x, y in ((-10, -22), (-4, -15), (-4, -6), (-10, 1))),
    "pl_PL": rows(WHITE, RED),
    "cs_CZ": rows(WHITE, RED) + flat(polygon([(LEFT, TOP), (0, 0), (LEFT, -TOP)]), BLUE),
    "ru_RU": rows(WHITE, BLUE, RED),
    "ja_JP": field(WHITE) + flat(oval(0, 0, 16), RED),
}


def make():
    edge = box(LEFT, TOP, WIDTH, HEIGHT, 5)
    for locale, cloth in FLAGS.items():
        save(f"art/flags/{locale}", clipped(edge, cloth) + line(edge, INK, 4), 96, 64)
