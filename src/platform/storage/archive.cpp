/*
 * Walks through a tar archive block by block and writes its plain files below a folder. Unpack()
 * cuts each head and its content off the front of the view, so the rest always starts at a head.
 * Files are written as they come, so those before a damaged part remain when it throws.
 */
#include "platform/storage/archive.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/util/text.h"
#include "platform/storage/files.h"

namespace platform {
namespace {

// The size of a block in a tar archive. Each file is a block that describes it, then its bytes, filled up to whole
// blocks. A block of zeros ends the archive.
constexpr std::size_t blockSize = 512;

struct Field {
  std::size_t start, length;
  std::string_view In(std::string_view head) const {
    const std::string_view text = head.substr(start, length);
    // A text that fills its whole field has no closing zero, and is then taken entirely.
    return text.substr(0, text.find('\0'));
  }
};
constexpr Field nameField{0, 100}, sizeField{124, 12}, kindField{156, 1}, markField{257, 5}, folderField{345, 155};
constexpr std::string_view plainFile = "0";

std::filesystem::path pathOf(std::string_view head) {
  const auto path = (std::filesystem::path(folderField.In(head)) / nameField.In(head)).lexically_normal();
  // Normalizing resolves "a/../b" to "b", but "a/../../b" keeps its "..", and is refused. An
  // absolute path would replace the target folder when joined to it.
  if (path.is_absolute() || std::ranges::count(path, ".."))
    throw std::runtime_error("The archive names a place outside of itself: " + path.string());
  return path;
}

}  // namespace

void Unpack(std::string_view archive, const std::filesystem::path& folder, std::size_t mostFiles) {
  std::filesystem::create_directories(folder);
  std::size_t parts = 0;
  while (archive.size() >= blockSize) {
    const std::string_view head = archive.substr(0, blockSize);
    if (head.find_first_not_of('\0') == head.npos) return;
    archive.remove_prefix(blockSize);
    const auto size = foundation::TryParseNumber<std::size_t>(sizeField.In(head), 8);
    if (!size || markField.In(head) != "ustar") throw std::runtime_error("This is no archive, or a damaged one");
    // A file of 700 bytes takes (700 + 511) / 512 = 2 blocks, or 1024 bytes.
    const std::size_t filled = (*size + blockSize - 1) / blockSize * blockSize;
    // Leads to the exception at the end, since only a block of zeros ends an archive properly.
    if (filled > archive.size()) break;
    if (kindField.In(head) == plainFile) {
      const std::filesystem::path path = pathOf(head), file = folder / path;
      parts += std::ranges::distance(path);
      if (parts > mostFiles) throw std::runtime_error("The archive has too many files");
      std::filesystem::create_directories(file.parent_path());
      files::Write(file, archive.substr(0, *size), files::Durable::No);
    }
    archive.remove_prefix(filled);
  }
  throw std::runtime_error("The archive is cut off");
}

}  // namespace platform
