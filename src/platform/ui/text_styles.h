#pragma once

#include <optional>
#include <string>

#include "foundation/json/json.h"
#include "platform/content/content.h"
#include "platform/content/font.h"
#include "platform/geometry.h"

namespace platform {

// How a kind of text looks. If a style is used for a part of a text with a <style> tag, members without a value change
// nothing. If it is used for a whole label, they have default values.
struct TextStyle {
  FontPtr font;
  std::optional<float> size;
  std::optional<Color> color;
  std::optional<bool> bold;
  std::optional<bool> italic;
  // These apply only to whole labels, not to a part of a text with a <style> tag.
  std::optional<Color> outline;
  std::optional<float> outlineWidth;
  std::optional<Color> shadow;
  std::optional<vec2> shadowOffset;

  RECORD(TextStyle);
};

// The text styles of the whole program by name, from content/ui/text_styles.json. A label names its style, and a tag in
// a text can change to another one: "<style=ai>Marmot</style>".
class TextStyles final : public Resource {
 public:
  OrderedMap<std::string, TextStyle> styles;

  static std::shared_ptr<const TextStyles> Main() { return Content::Main().Load<TextStyles>("ui/text_styles"); }
};

// The largest font size. Anything above it must be a mistake, or malice.
constexpr float LargestLetters = 1000;

// The factor by which all labels enlarge their letters. A label enlarges them less if its rectangle has no room for
// that. Layouts give enlarged texts more height, but no more width. After a call of SetLetterScale(), call Redraw() and
// InvalidateLayout() for all labels.
float LetterScale();
void SetLetterScale(float scale);

template <>
struct ContentType<TextStyles> {
  static constexpr std::string_view name = "list of text styles";
  static std::shared_ptr<TextStyles> Read(Content& content, const std::string& path);
  static std::shared_ptr<TextStyles> Fallback() { return std::make_shared<TextStyles>(); }
};

}  // namespace platform
