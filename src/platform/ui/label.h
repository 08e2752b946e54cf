#pragma once

#include <optional>
#include <string>

#include "platform/ui/graphic.h"
#include "platform/ui/layout.h"
#include "platform/ui/text_layout.h"

namespace platform {

// A text on a canvas, with the tags that rich_text.h lists. Its lines are made when somebody needs them, and only when
// something changed that matters to them: moving, fading and colouring it cost nothing.
class Label final : public Graphic, public LayoutSource {
 public:
  const std::string& Text() const { return text; }
  void SetText(std::string newText);  // of an endless one only the beginning is kept
  // Off for what players typed: it is shown as it stands.
  bool RichText() const { return rich; }
  void SetRichText(bool on);

  // One of content/ui/text_styles.json, which gives font, size and colour. Where the label has a size or a font of its
  // own, that counts.
  const std::string& Style() const { return style; }
  void SetStyle(std::string name);
  void SetFont(FontPtr newFont);
  float FontSize() const;
  void SetFontSize(float size);

  // Takes the largest size within these limits at which all of it fits the rectangle.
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

  // What doesn't fit the rectangle is left out, and three dots say so: for names that players chose.
  bool Ellipsis() const { return ellipsis; }
  void SetEllipsis(bool on);

  // What sets it off from a busy background. None: as its style says; without a colour there is no such thing.
  void SetOutline(std::optional<Color> color);
  void SetOutlineWidth(std::optional<float> width);
  void SetShadow(std::optional<Color> color);
  void SetShadowOffset(std::optional<vec2> offset);

  // The pictures that the text can name.
  void SetIcons(std::shared_ptr<const PictureSheet> sheet);

  // The lines for the rectangle as it is now; and what they cover, without the margins.
  const TextLayout& Lines();
  vec2 RenderedSize() { return Lines().size; }
  // How large it would be without a limit, or in so much width; with the margins.
  vec2 PreferredSize();
  float PreferredHeight(float width);

  // What the link under a point of the screen leads to; none where there is no link.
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

  // In characters. Hardly a screen shows more of one text, and any service can send a name or a story without end.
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
  vec2 linesFor{0};  // the size of the rectangle
  std::optional<vec2> preferredSize;
  vec2 heightFor{-1};  // the width and the scale of letters that this is the height for
  float height = 0;
};

}  // namespace platform
