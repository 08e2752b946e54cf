#pragma once

#include <optional>
#include <string>

#include "platform/ui/graphic.h"
#include "platform/ui/layout.h"
#include "platform/ui/text_layout.h"

namespace platform {

// A text on a canvas, with the tags that rich_text.h lists. It is laid out when its lines are needed, and again only
// after a change that affects them. Moving, fading or coloring a label isn't such a change.
class Label final : public Graphic, public LayoutSource {
 public:
  const std::string& Text() const { return text; }
  void SetText(std::string newText);  // cuts off a text that is longer than `longest`
  // Whether tags have an effect. Turn this off for texts that players typed, to show them exactly as they are.
  bool RichText() const { return rich; }
  void SetRichText(bool on);

  // The name of a style in content/ui/text_styles.json, which gives font, size and color. The label's own font, size
  // and color take precedence.
  const std::string& Style() const { return style; }
  void SetStyle(std::string name);
  void SetFont(FontPtr newFont);
  float FontSize() const;
  void SetFontSize(float size);

  // Whether the label uses the largest font size within its limits at which the whole text fits the rectangle.
  bool AutoSize() const { return autoSize; }
  void SetAutoSize(bool on);
  void SetSizeLimits(float smallest, float largest);

  Alignment Aligned() const { return alignment; }
  void SetAligned(Alignment where);
  bool Wraps() const { return wraps; }
  void SetWraps(bool on);
  const Margin& Margins() const { return margins; }
  void SetMargins(const Margin& around);
  float LineSpacing() const { return lineSpacing; }
  void SetLineSpacing(float factor);

  // Whether three dots replace what doesn't fit the rectangle, for example in names that players chose.
  bool Ellipsis() const { return ellipsis; }
  void SetEllipsis(bool on);

  // An outline or a shadow makes the text readable on a busy background. A value of nullopt means that the label's text
  // style decides. There is no outline if neither the label nor its style has a color for it, and likewise for the
  // shadow.
  void SetOutline(std::optional<Color> color);
  void SetOutlineWidth(std::optional<float> width);
  void SetShadow(std::optional<Color> color);
  void SetShadowOffset(std::optional<vec2> offset);

  // Pictures that <sprite> tags in the text can name, besides those of the folder ui/icons.
  void SetIcons(std::shared_ptr<const PictureSheet> sheet);

  // Returns the lines for the current size of the rectangle.
  const TextLayout& Lines();
  // Returns the size of the laid out text, without the margins.
  vec2 RenderedSize() { return Lines().size; }
  // Returns the size that the text needs if it isn't wrapped, with the margins.
  vec2 PreferredSize();
  // Returns the height that the text needs in this width, with the margins.
  float PreferredHeight(float width);

  // Returns the target of the link under a point of the screen, or nullopt if there is no link.
  std::optional<std::string> LinkAt(vec2 screenPoint);

  // The upper left corner of the text's area, in the object's space: the origin of Lines().
  vec2 TextOrigin();

  LayoutSizes SizesAlong(Axis axis) override;

  RECORD(Label);

 private:
  void draw(Painter& painter) override;
  Color usualTint() const override;
  void changed();
  TextLook look(float size) const;
  void readStyle(std::string name);
  TextLayout layOut(vec2 area, float size, bool wrap, bool shorten = false) const;
  float fittingSize(vec2 area) const;
  vec2 aroundText() const { return {margins.left + margins.right, margins.top + margins.bottom}; }
  const FontPtr& font() const { return ownFont; }
  const float& size() const { return ownSize; }
  const std::shared_ptr<const PictureSheet>& iconSheet() const { return icons; }
  const float& smallest() const { return smallestSize; }
  const float& largest() const { return largestSize; }
  const std::optional<Color>& outline() const { return ownOutline; }
  const std::optional<float>& outlineWidth() const { return ownOutlineWidth; }
  const std::optional<Color>& shadow() const { return ownShadow; }
  const std::optional<vec2>& shadowOffset() const { return ownShadowOffset; }
  void setSmallest(float size) { SetSizeLimits(size, largestSize); }
  void setLargest(float size) { SetSizeLimits(smallestSize, size); }

  // The maximum length of the text, in characters. A longer text is cut off. Hardly any screen shows more, and a
  // service may send texts of any length.
  int longest = 20'000;
  std::string text;
  std::string style = "body";
  FontPtr ownFont;
  float ownSize = 0;
  float smallestSize = 10;
  float largestSize = 72;
  float lineSpacing = 1;
  Margin margins;
  Alignment alignment = Alignment::TopLeft;
  bool rich = true;
  bool wraps = true;
  bool autoSize = false;
  bool ellipsis = false;
  std::optional<Color> ownOutline;
  std::optional<float> ownOutlineWidth;
  std::optional<Color> ownShadow;
  std::optional<vec2> ownShadowOffset;
  std::shared_ptr<const PictureSheet> icons;

  // What follows is computed from the above.
  std::optional<TextLayout> lines;
  vec2 linesFor{0};  // the rectangle's size times LetterScale() when `lines` was computed
  std::optional<vec2> preferredSize;
  vec2 heightFor{-1};  // the width and the LetterScale() that `height` was computed for
  float height = 0;
};

}  // namespace platform
