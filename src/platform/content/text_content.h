#pragma once

#include "platform/content/content.h"

namespace platform {

// A plain text of content/: a .txt, .json, .csv or .xml file as it stands.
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
