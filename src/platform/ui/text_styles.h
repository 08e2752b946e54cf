#pragma once

#include <optional>
#include <string>

#include "foundation/json/json.h"
#include "platform/content/content.h"
#include "platform/content/font.h"
#include "platform/geometry.h"

namespace platform {

// How a kind of text looks. What is left out stays as it is around it, or as in the style "body".
struct TextStyle {
  FontPtr font;
  std::optional<float> size;
  std::optional<Color> color;
  std::optional<bool> bold;
  std::optional<bool> italic;
  // For labels as a whole: a tag doesn't change these.
  std::optional<Color> outline;
  std::optional<float> outlineWidth;
  std::optional<Color> shadow;
  std::optional<vec2> shadowOffset;

  RECORD(TextStyle);
};

// The text styles of the whole program by their names: content/ui/text_styles.json. Labels name theirs, and rich texts
// change to another one: "<style=ai>Marmot</style>".
class TextStyles final : public Resource {
 public:
  OrderedMap<std::string, TextStyle> styles;

  static std::shared_ptr<const TextStyles> Main() { return Content::Main().Load<TextStyles>("ui/text_styles"); }
};

// More than that is a slip of the pen, or malice.
constexpr float LargestLetters = 1000;

// How much larger than usual labels draw their letters, as far as these have room in the label's rectangle. Layouts
// give texts more height, but no more width. Whoever sets it has the labels laid out and drawn anew.
float LetterScale();
void SetLetterScale(float scale);

template <>
struct ContentType<TextStyles> {
  static constexpr std::string_view name = "list of text styles";
  static std::shared_ptr<TextStyles> Read(Content& content, const std::string& path);
  static std::shared_ptr<TextStyles> Fallback() { return std::make_shared<TextStyles>(); }
};

}  // namespace platform
