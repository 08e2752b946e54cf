/*
 * Lays out and draws text, and tells the layout how much room it needs. Values come from the label
 * itself, then from its named style, then from the defaults here. Setters that affect the layout
 * call changed(), which drops the cached lines and sizes; those for outline and shadow only
 * redraw. Lines() and the preferred sizes are computed again when next asked for, and draw() and
 * LinkAt() both work from the same lines.
 */
#include "platform/ui/label.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "foundation/util/text.h"
#include "platform/drawing/painter.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/text_styles.h"

namespace platform {
namespace {

// These apply when neither the label nor its style gives a value.
constexpr float usualSize = 24;
constexpr float usualOutlineWidth = 2;
constexpr vec2 usualShadowOffset{2, -2};
// The upper limit for the member `longest`, which is the maximum length of a label's text. Without this limit, labels
// in downloaded content could allow texts of any length.
constexpr int longestOfAll = 500'000;

// Returns a copy. An unknown name gives an empty style, so callers fall back to their defaults
// instead of failing.
TextStyle styleNamed(const std::string& name) {
  const auto styles = TextStyles::Main();
  const TextStyle* style = styles->styles.Find(name);
  return style ? *style : TextStyle();
}

// Sets a member and returns whether its value has changed.
template <class T>
bool replace(T& member, T value) {
  if (member == value) return false;
  member = std::move(value);
  return true;
}

bool operator==(const Margin& one, const Margin& other) {
  return one.left == other.left && one.right == other.right && one.top == other.top && one.bottom == other.bottom;
}

}  // namespace

void Label::changed() {
  lines.reset();
  preferredSize.reset();
  // No real width and scale equal -1, so the next PreferredHeight() that needs wrapped lines
  // measures them again.
  heightFor = vec2(-1);
  Redraw();
  InvalidateLayout(*this);
}

void Label::SetText(std::string newText) {
  // A negative `longest` counts as 0, and 600,000 as 500,000. The limit is compared with size(),
  // which counts bytes, not characters. It is applied only here, so changing `longest` leaves the
  // present text as it is.
  const std::size_t most = std::clamp(longest, 0, longestOfAll);
  if (newText.size() > most) newText = Ellipsify(newText, most, "…");
  if (replace(text, std::move(newText))) changed();
}
void Label::SetRichText(bool on) {
  if (replace(rich, on)) changed();
}
void Label::SetStyle(std::string name) {
  if (replace(style, std::move(name))) changed();
}
// The setter for records. Unlike SetStyle(), it rejects unknown names, except the one that is
// already set.
void Label::readStyle(std::string name) {
  if (name != style && !TextStyles::Main()->styles.Find(name))
    throw std::invalid_argument("There is no text style \"" + name + "\"");
  SetStyle(std::move(name));
}
void Label::SetFont(FontPtr newFont) {
  if (replace(ownFont, std::move(newFont))) changed();
}
void Label::SetFontSize(float size) {
  if (replace(ownSize, size)) changed();
}
void Label::SetAutoSize(bool on) {
  if (replace(autoSize, on)) changed();
}
void Label::SetSizeLimits(float smallest, float largest) {
  const bool other = replace(smallestSize, smallest);
  // replace() must come first: with `other` in front, a changed lower limit would end the
  // evaluation and the upper one wouldn't be stored.
  if (replace(largestSize, largest) || other) changed();
}
void Label::SetAligned(Alignment where) {
  if (replace(alignment, where)) changed();
}
void Label::SetWraps(bool on) {
  if (replace(wraps, on)) changed();
}
void Label::SetMargins(const Margin& around) {
  // Compared here because replace() wouldn't find the operator for Margin, which is declared after
  // it in an unnamed namespace.
  if (margins == around) return;
  margins = around;
  changed();
}
void Label::SetLineSpacing(float factor) {
  if (replace(lineSpacing, factor)) changed();
}
void Label::SetEllipsis(bool on) {
  if (replace(ellipsis, on)) changed();
}
void Label::SetOutline(std::optional<Color> color) {
  if (replace(ownOutline, color)) Redraw();
}
void Label::SetOutlineWidth(std::optional<float> width) {
  if (replace(ownOutlineWidth, width)) Redraw();
}
void Label::SetShadow(std::optional<Color> color) {
  if (replace(ownShadow, color)) Redraw();
}
void Label::SetShadowOffset(std::optional<vec2> offset) {
  if (replace(ownShadowOffset, offset)) Redraw();
}
void Label::SetIcons(std::shared_ptr<const PictureSheet> sheet) {
  if (replace(icons, std::move(sheet))) changed();
}

float Label::FontSize() const {
  // A size of 0 or less means that the label has none of its own.
  return std::min(ownSize > 0 ? ownSize : styleNamed(style).size.value_or(usualSize), LargestLetters);
}
Color Label::usualTint() const { return styleNamed(style).color.value_or(Color()); }

TextLook Label::look(float size) const {
  const TextStyle named = styleNamed(style);
  // The color is left out, so that draw() can tell runs with their own color from those that take
  // the label's tint.
  TextLook look{.font = ownFont ? ownFont : named.font, .size = size};
  if (!look.font) look.font = Content::Main().Load<Font>("fonts/body");
  look.style = {named.bold.value_or(false), named.italic.value_or(false)};
  return look;
}

TextLayout Label::layOut(vec2 area, float size, bool wrap, bool shorten) const {
  const TextLook usual = look(size);
  const std::vector<TextPiece> pieces =
      rich ? ParseRichText(text, usual, icons.get())
           : std::vector<TextPiece>(text.empty() ? 0 : 1, TextPiece{.text = text, .look = usual});
  return {pieces, usual, {area.x, area.y, wrap, alignment, lineSpacing, shorten}};
}

// Returns the largest size, to within 0.5, at which the text fits, found by halving the range.
// From 10 to 40 it tries 40, then 25; if 25 fits, 32.5 is next, else 17.5. The lower limit itself
// is never tried, so it is returned even if the text is too large for it. Without automatic
// sizing, the range runs from FontSize() to its enlarged value.
float Label::fittingSize(vec2 area) const {
  const auto fits = [&](float size) {
    const vec2 needed = layOut(area, size, wraps).size;
    return needed.x <= area.x + 0.01f && needed.y <= area.y + 0.01f;
  };
  float fitting = autoSize ? std::clamp(smallestSize, 0.0f, LargestLetters) : FontSize();
  float beyond = (autoSize ? std::clamp(largestSize, 0.0f, LargestLetters) : FontSize()) * LetterScale();
  if (fits(beyond)) return beyond;
  while (beyond - fitting > 0.5f) {
    const float between = (fitting + beyond) / 2;
    (fits(between) ? fitting : beyond) = between;
  }
  return fitting;
}

const TextLayout& Label::Lines() {
  // The lines depend on the size of the rectangle and on LetterScale().
  const vec2 size = RectOf(*this).Size();
  // One key covers both values: 200 x 50 at a scale of 1.5 is kept as 300 x 75, so a change of
  // either normally leads to a new layout.
  if (const vec2 shown = size * LetterScale(); !lines || linesFor != shown) {
    const vec2 area = size - aroundText();
    lines = layOut(area, autoSize || LetterScale() > 1 ? fittingSize(area) : FontSize(), wraps, ellipsis);
    linesFor = shown;
  }
  // Refers to the cache, which changed() empties, so callers mustn't keep it across a setter.
  return *lines;
}

// The size without wrapping, with margins but without LetterScale(), which PreferredHeight() adds
// where it applies.
vec2 Label::PreferredSize() {
  if (!preferredSize) preferredSize = layOut(vec2(0), FontSize(), false).size + aroundText();
  return *preferredSize;
}

float Label::PreferredHeight(float width) {
  const vec2 line = PreferredSize();
  // LetterScale() enlarges the letters. But if the rectangle is exactly as wide as the text, larger letters would wrap
  // the text, so they keep their size.
  const float scale = wraps && std::abs(width - line.x) > 0.5f ? LetterScale() : 1;
  // If the text fits on its unwrapped lines, no new layout is needed. For a text 100 wide at a
  // scale of 1.5, a width of 160 ends here, while 120 is less than 150 and has to be wrapped.
  if (!wraps || width >= line.x * scale) return line.y * scale;
  // Only the last width and scale are remembered.
  if (heightFor != vec2(width, scale)) {
    height = layOut({width - aroundText().x, 0}, FontSize() * scale, true).size.y + aroundText().y;
    heightFor = {width, scale};
  }
  return height;
}

LayoutSizes Label::SizesAlong(Axis axis) {
  if (axis == Axis::Horizontal) return {0, PreferredSize().x, -1};
  // The height follows from the present width, so a layout has to set the width before it asks for
  // the vertical sizes.
  const float needed = PreferredHeight(RectOf(*this).Size().x);
  return {needed, needed, -1};
}

// The upper left corner inside the margins, in the object's own space. The baselines of lines and
// runs are relative to it, and y points up.
vec2 Label::TextOrigin() {
  const Rect area = RectOf(*this).Area();
  return {area.x + margins.left, area.y + area.height - margins.top};
}

std::optional<std::string> Label::LinkAt(vec2 screenPoint) {
  const std::optional<vec2> point = ScreenToLocal(Object(), screenPoint);
  if (!point) return std::nullopt;
  const vec2 place = *point - TextOrigin();
  // Calling Lines() also fills `lines`, which the loop body reads directly. `endRun` is one past
  // the line's last run.
  for (const TextLayout::Line& line : Lines().lines)
    for (std::size_t i = line.firstRun; i < line.endRun; ++i) {
      const TextLayout::Run& run = lines->runs[i];
      // As high as the whole line, even for a run with smaller letters. A baseline at -20 with
      // descent 5 and ascent 18 gives an area from -25 to -2.
      const Rect area{run.baseline.x, line.baseline.y - line.descent, run.width, line.ascent + line.descent};
      if (!run.link.empty() && area.Contains(place)) return run.link;
    }
  return std::nullopt;
}

void Label::draw(Painter& painter) {
  const vec2 origin = TextOrigin();
  const Color ink = Tint();
  const TextStyle named = styleNamed(style);
  const std::optional<Color> edge = ownOutline ? ownOutline : named.outline;
  // Stays 0 without an outline. The shadow uses it too, so that it is as thick as the outlined
  // letters.
  const float thickening = edge ? ownOutlineWidth.value_or(named.outlineWidth.value_or(usualOutlineWidth)) : 0;
  // Shadows and outlines are drawn for all runs before any letters, so that none covers the letters of its neighbor.
  const auto underlay = [&](Color color, vec2 offset) {
    for (const TextLayout::Run& run : Lines().runs)
      painter.Text(run.look.font, run.text, origin + offset + run.baseline, run.look.size, color.WithOpacity(ink.a),
                   run.look.style, thickening);
  };
  // The shadow comes before the outline, which therefore covers it where they overlap.
  if (const std::optional<Color> shade = ownShadow ? ownShadow : named.shadow)
    underlay(*shade, ownShadowOffset.value_or(named.shadowOffset.value_or(usualShadowOffset)));
  if (edge) underlay(*edge, vec2(0));

  for (const TextLayout::Run& run : Lines().runs) {
    const vec2 baseline = origin + run.baseline;
    if (run.picture) {
      const float height = run.look.size * TextLayout::PictureHeight;
      // Pictures reach below the baseline by this much, so the rectangle starts there and not at
      // the baseline.
      const float below = run.look.size * TextLayout::PictureDescent;
      painter.Draw(run.picture, {baseline.x, baseline.y - below, run.width, height}, Color().WithOpacity(ink.a));
    } else {
      // A run's own color replaces the tint but takes over its opacity, so fading the label fades
      // all its runs.
      const Color color = run.look.color ? run.look.color->WithOpacity(ink.a) : ink;
      painter.Text(run.look.font, run.text, baseline, run.look.size, color, run.look.style);
    }
  }
}

// "style" is set through readStyle(), so a record that names an unknown style causes an exception
// instead of silently showing the defaults.
DESCRIBE_RECORD(Label, Graphic, PROPERTY(Text, SetText, "text"), PROPERTY(RichText, SetRichText, "richText"),
                PROPERTY(Style, readStyle, "style"), PROPERTY(font, SetFont, "font"),
                PROPERTY(size, SetFontSize, "fontSize"), PROPERTY(AutoSize, SetAutoSize, "autoSize"),
                PROPERTY(smallest, setSmallest, "minSize"), PROPERTY(largest, setLargest, "maxSize"),
                PROPERTY(Aligned, SetAligned, "alignment"), PROPERTY(Wraps, SetWraps, "wraps"),
                PROPERTY(Margins, SetMargins, "margins"), PROPERTY(LineSpacing, SetLineSpacing, "lineSpacing"),
                PROPERTY(iconSheet, SetIcons, "icons"), PROPERTY(Ellipsis, SetEllipsis, "ellipsis"),
                PROPERTY(outline, SetOutline, "outline"), PROPERTY(outlineWidth, SetOutlineWidth, "outlineWidth"),
                PROPERTY(shadow, SetShadow, "shadow"), PROPERTY(shadowOffset, SetShadowOffset, "shadowOffset"),
                MEMBER(longest, "longest"))

}  // namespace platform
