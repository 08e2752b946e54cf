#pragma once

#include "platform/content/content.h"

namespace platform {

// The unparsed text of a .txt, .json, .csv or .xml file in content/.
class TextContent final : public Resource {
 public:
  std::string text;
};

template <>
struct ContentType<TextContent> {
  static constexpr std::string_view name = "text";
  static std::shared_ptr<TextContent> Read(Content& content, const std::string& path);
  static std::shared_ptr<TextContent> Fallback() { return std::make_shared<TextContent>(); }
};

}  // namespace platform
