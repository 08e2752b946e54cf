/*
 * Reads the JSON list of text styles into a map by name, and holds the one letter scale that the
 * whole program shares.
 */
#include "platform/ui/text_styles.h"

#include "platform/scene/scene_json.h"

namespace platform {
namespace {

float letterScale = 1;

}  // namespace

float LetterScale() { return letterScale; }
void SetLetterScale(float scale) { letterScale = scale; }

std::shared_ptr<TextStyles> ContentType<TextStyles>::Read(Content& content, const std::string& path) {
  const std::filesystem::path file = content.File(path, {".json"});
  // A list that isn't found gives nullptr, not an empty list, which is what Fallback() makes.
  if (file.empty()) return nullptr;
  auto styles = std::make_shared<TextStyles>();
  styles->styles = JSON::Parse<OrderedMap<std::string, TextStyle>>(Content::ReadFile(file));
  return styles;
}

DESCRIBE_RECORD(TextStyle, void, MEMBER(font, "font"), MEMBER(size, "size"), MEMBER(color, "color"),
                MEMBER(bold, "bold"), MEMBER(italic, "italic"), MEMBER(outline, "outline"),
                MEMBER(outlineWidth, "outlineWidth"), MEMBER(shadow, "shadow"), MEMBER(shadowOffset, "shadowOffset"))

}  // namespace platform
