"""The one way of drawing: flat colour, a darker tone on the side away from the light, an ink outline.

A drawing is a string of SVG, and drawings are joined with +. y runs downward.
"""

import json
import math
import re
import zlib
from pathlib import Path

CONTENT = Path(__file__).resolve().parents[2] / "content"

INK, CREAM, PAPER, PARCHMENT, SAND = "#2e2420", "#fffaf0", "#f4ead6", "#e3d3b1", "#cdb78f"
WHITE, GLOW, NIGHT = "#ffffff", "#e6fbff", "#1f2d2b"
WOOD, DARK_WOOD, PALE_WOOD, LEATHER, CLOTH = "#b07c48", "#74502f", "#ecce98", "#9a5a34", "#d2ad72"
STEEL, IRON, STONE, GOLD, BRASS = "#d5dde0", "#707b84", "#a5a196", "#f2c14a", "#cf9a3e"
RED, ORANGE, PINK, GREEN, TEAL, BLUE, PLUM = "#c9412f", "#ee8433", "#eda79f", "#6da34d", "#3d9488", "#4d8fc0", "#86507f"

FACTIONS = {
    "OstrelBryx": "#b5372b", "SkerraDynasties": "#5d47ad", "FenlowAlliance": "#2f9155", "Wendrik": "#4d565e",
    "SecondWendrik": "#e8e2d4", "VessaCult": "#c79412", "EbblingCompany": "#1f84b8",
}
# Whom each automated opponent is modelled on.
AUTOMATED = {"MechanicalOstrel": "OstrelBryx", "ElectricSkerra": "SkerraDynasties",
             "AutomatedAlliance": "FenlowAlliance", "Wendbot": "Wendrik"}
FACTIONS |= {automaton: FACTIONS[model] for automaton, model in AUTOMATED.items()}
SUITS = {"Fox": "#d9692b", "Rabbit": "#e8c04f", "Mouse": "#c9a9a0", "Bird": "#5fa3bd"}
CLEARING_SUITS = ("Fox", "Rabbit", "Mouse")


# ---- Colours

def mix(colour, other, share):
    channels = ((int(colour[i:i + 2], 16), int(other[i:i + 2], 16)) for i in (1, 3, 5))
    return "#" + "".join(f"{round(a + (b - a) * share):02x}" for a, b in channels)


def dark(colour, share=0.22):
    return mix(colour, "#2a1830", share)


def pale(colour, share=0.4):
    return mix(colour, CREAM, share)


def legible_on(colour):
    red, green = int(colour[1:3], 16), int(colour[3:5], 16)
    return INK if red + green > 320 else CREAM


# ---- Outlines, as path data

def n(number):
    return f"{round(number, 1) + 0:g}"


def oval(x, y, rx, ry=None):
    ry = ry or rx
    return f"M{n(x - rx)} {n(y)}a{n(rx)} {n(ry)} 0 1 0 {n(2 * rx)} 0a{n(rx)} {n(ry)} 0 1 0 {n(-2 * rx)} 0Z"


def box(x, y, width, height, r=0):
    if not r:
        return f"M{n(x)} {n(y)}h{n(width)}v{n(height)}h{n(-width)}Z"
    w, h, arc = width - 2 * r, height - 2 * r, f"a{r} {r} 0 0 1 "
    return (f"M{n(x + r)} {n(y)}h{n(w)}{arc}{r} {r}v{n(h)}{arc}{-r} {r}"
            f"h{n(-w)}{arc}{-r} {-r}v{n(-h)}{arc}{r} {-r}Z")


def polygon(points, closed=True):
    return "M" + "L".join(f"{n(x)} {n(y)}" for x, y in points) + "Z" * closed


def smooth(points):
    """A closed curve that rounds every corner of the points."""
    following = points[1:] + points[:1]
    middles = [((x + u) / 2, (y + v) / 2) for (x, y), (u, v) in zip(points, following)]
    return f"M{n(middles[-1][0])} {n(middles[-1][1])}" + "".join(
        f"Q{n(x)} {n(y)} {n(u)} {n(v)}" for (x, y), (u, v) in zip(points, middles)) + "Z"


def polar(degrees, radius):
    """0 is up, and angles run clockwise."""
    return radius * math.sin(math.radians(degrees)), -radius * math.cos(math.radians(degrees))


def star(tips, outer, inner):
    return polygon([polar(180 * i / tips, inner if i % 2 else outer) for i in range(2 * tips)])


def gear(teeth, outer, inner):
    profile = ((-0.3, inner), (-0.19, outer), (0.19, outer), (0.3, inner))
    return polygon([polar(360 * (i + at) / teeth, radius) for i in range(teeth) for at, radius in profile])


def scallop(lobes, rx, ry, x=0, y=0, bulge=0.6):
    """A ring of round lobes: a bush, a cloud, a crown of leaves."""
    points = [(x + rx * u, y + ry * v) for u, v in (polar(360 * (i + 0.3 * math.sin(i * 2.4)) / lobes, 1)
                                                    for i in range(lobes))]
    d = f"M{n(points[0][0])} {n(points[0][1])}"
    for start, end in zip(points, points[1:] + points[:1]):
        r = n(math.dist(start, end) * bulge)
        d += f"A{r} {r} 0 0 1 {n(end[0])} {n(end[1])}"
    return d + "Z"


# ---- Drawings

_definitions = {}


def define(tag, body, attributes=""):
    """The id of something that drawings refer to. A file gets the definitions that it uses."""
    key = f"d{zlib.crc32((tag + body + attributes).encode()):08x}"
    _definitions[key] = f'<{tag} id="{key}"{attributes}>{body}</{tag}>'
    return key


def _opacity(opacity, name):
    return "" if opacity == 1 else f' {name}-opacity="{opacity:.2g}"'


def flat(d, colour, opacity=1):
    return f'<path d="{d}" fill="{colour}"{_opacity(opacity, "fill")} stroke="none"/>'


def inked(d, colour="none"):
    return f'<path d="{d}" fill="{colour}"/>'


def line(d, colour=INK, width=2.5, opacity=1, dashes=""):
    dashes = dashes and f' stroke-dasharray="{dashes}"'
    return f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="{width:g}"{_opacity(opacity, "stroke")}{dashes}/>'


def clipped(d, drawing):
    key = define("clipPath", f'<path d="{d}"/>')
    return f'<g clip-path="url(#{key})">{drawing}</g>'


def solid(d, colour, depth=6, pattern=""):
    """A body with its shaded side. `pattern` is painted on it, and ends at its edge."""
    lit = f'<path d="{d}" fill="{colour}" stroke="none" transform="translate({-depth} {n(-depth * 0.5)})"/>'
    return flat(d, dark(colour)) + clipped(d, lit + pattern) + inked(d)


def rod(d, colour, width=6):
    """A thick line with an outline: a handle, an arm, a rope."""
    return line(d, INK, width + 6) + line(d, colour, width)


def at(x, y, drawing, scale=1, turn=0, flip=False):
    transform = f"translate({n(x)} {n(y)})" + (f" rotate({n(turn)})" if turn else "")
    if scale != 1 or flip:
        transform += f" scale({-scale if flip else scale:.3g} {scale:.3g})"
    return f'<g transform="{transform}" zoom="{scale:.3g}">{drawing}</g>'


def fine(drawing):
    """With a thinner outline, for the small things of a face."""
    return f'<g stroke-width="2">{drawing}</g>'


def mirrored(drawing):
    return drawing + at(0, 0, drawing, flip=True)


def stamp(drawing, x, y, scale=1):
    """A drawing that stands in a picture many times, and in its file once."""
    return f'<use href="#{define("g", drawing)}" transform="translate({x:.0f} {y:.0f}) scale({scale:.2f})"/>'


def shadow(x, y, rx, ry=None):
    return flat(oval(x, y, rx, ry or rx * 0.26), "#1a1420", 0.24)


def fall(*colours):
    """A colour that changes from top to bottom."""
    stops = "".join(f'<stop offset="{i / (len(colours) - 1):.2f}" stop-color="{c}"/>' for i, c in enumerate(colours))
    return "url(#" + define("linearGradient", stops, ' x2="0" y2="1"') + ")"


def halo(x, y, radius, colour, opacity=0.7, ry=None):
    stops = (f'<stop stop-color="{colour}" stop-opacity="{opacity}"/>'
             f'<stop offset="1" stop-color="{colour}" stop-opacity="0"/>')
    return flat(oval(x, y, radius, ry), f"url(#{define('radialGradient', stops)})")


def aura(drawing, width, colour=GLOW, opacity=1):
    """The drawing's silhouette in one colour, grown by `width`."""
    bare = re.sub(r'<path [^>]*stroke="none"[^>]*/>| (zoom|fill|stroke|stroke-width)="[^"]*"', "", drawing)
    return f'<g opacity="{opacity}" fill="{colour}" stroke="{colour}" stroke-width="{2 * width}">{bare}</g>'


# ---- Files

def _even_outlines(drawing, weight):
    """Keeps the ink nearly one weight, however the things in a picture are scaled."""
    zooms = [1]

    def visit(tag):
        if tag[0] == "</g>":
            zooms.pop()
            return tag[0]
        zoom = re.search(r' zoom="([^"]*)"', tag[0])
        factor = float(zoom[1]) if zoom else 1
        zooms.append(zooms[-1] * factor)
        width = "" if factor == 1 else f' stroke-width="{weight / zooms[-1] ** 0.6:.2f}"'
        return tag[0].replace(zoom[0], width) if zoom else tag[0]

    return re.sub(r"<g[ >][^>]*>|</g>", visit, drawing)


def write(path, text):
    file = CONTENT / path
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text(text)


def write_table(path, table):
    """JSON, with a line for each entry and for each record of a list."""
    def entry(value):
        if isinstance(value, list) and isinstance(value[0], dict):
            return "[\n" + ",\n".join("    " + json.dumps(record) for record in value) + "\n  ]"
        return json.dumps(value)

    write(path, "{\n" + ",\n".join(f'  "{key}": {entry(value)}' for key, value in table.items()) + "\n}\n")


def save(path, drawing, width, height=None, origin=None, weight=3.4):
    """Writes content/<path>.svg. `origin` is where the drawing's (0, 0) lies; by default in the middle."""
    height = height or width
    x, y = origin or (width / 2, height / 2)
    used, unread = {}, [drawing]
    while unread:
        for key in re.findall(r"#(d[0-9a-f]{8})", unread.pop()):
            if key not in used:
                used[key] = _definitions[key]
                unread.append(used[key])
    definitions = re.sub(r' zoom="[^"]*"', "", "".join(used.values()))
    write(f"{path}.svg",
          f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
          f'viewBox="{n(-x)} {n(-y)} {width} {height}" stroke="{INK}" stroke-width="{weight}" stroke-linejoin="round" '
          f'stroke-linecap="round" fill-rule="evenodd">\n<defs>{definitions}</defs>\n'
          f"{_even_outlines(drawing, weight)}\n</svg>\n")
