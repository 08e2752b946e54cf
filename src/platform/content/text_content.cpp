/*
 * Loads a text file whole and unparsed; when the lookup finds no file, the result is nullptr, not
 * an empty text.
 */
#include "platform/content/text_content.h"

namespace platform {

std::shared_ptr<TextContent> ContentType<TextContent>::Read(Content& content, const std::string& path) {
  const std::filesystem::path file = content.File(path, {".txt", ".json", ".csv", ".xml"});
  if (file.empty()) return nullptr;
  auto read = std::make_shared<TextContent>();
  read->text = Content::ReadFile(file);
  return read;
}

}  // namespace platform
