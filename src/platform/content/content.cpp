#include "platform/content/content.h"

#include <algorithm>
#include <fstream>
#include <ranges>
#include <stdexcept>

#include "foundation/json/reader.h"
#include "foundation/json/strict_reading.h"
#include "platform/content/bundle.h"
#include "runtime/log.h"

namespace platform {
namespace {

// Set by a Content that is created while this is null, and cleared by its destructor. Another
// Content that still exists doesn't take its place.
Content* mainContent = nullptr;

}  // namespace

Content::Content(std::filesystem::path folder) : root(std::move(folder)) {
  enlist("", root);
  if (files.empty()) LogError("There is no content in {}", root.string());
  if (!mainContent) mainContent = this;
}

Content::~Content() {
  if (mainContent == this) mainContent = nullptr;
}

std::filesystem::path Content::FindFolder() {
  std::error_code error;
  for (const std::filesystem::path& start :
       {std::filesystem::read_symlink("/proc/self/exe", error).parent_path(), std::filesystem::current_path(error)})
    for (std::filesystem::path folder = start; !folder.empty(); folder = folder.parent_path()) {
      if (std::filesystem::is_directory(folder / "content", error)) return folder / "content";
      // The parent of "/" is "/" itself, so without this the loop would never end.
      if (folder == folder.parent_path()) break;
    }
  return "content";
}

Content& Content::Main() {
  if (!mainContent) throw std::logic_error("Content is used before there is any");
  return *mainContent;
}

Content::ResourcePtr Content::find(std::type_index type, std::string_view path, const Reader& reader) {
  const Key key{type, std::string(path)};
  if (auto known = loaded.find(key); known != loaded.end()) return known->second->missing ? nullptr : known->second;
  const StrictReading strict;
  ResourcePtr resource = reader.read(*this, key.path);
  if (!resource) return nullptr;
  resource->path = key.path;
  // Reading may load other content and so change `loaded`, so no iterator from before is reused.
  loaded.emplace(key, resource);
  return resource;
}

Content::ResourcePtr Content::load(std::type_index type, std::string_view path, const Reader& reader) {
  const Key key{type, std::string(path)};
  if (auto known = loaded.find(key); known != loaded.end()) return known->second;
  try {
    if (ResourcePtr resource = find(type, path, reader)) return resource;
    LogError("There is no {} \"{}\" in {}", reader.type, path, root.string());
  } catch (const JsonError& error) {
    LogError("The {} \"{}\" can't be read: {} (line {})", reader.type, path, error.what(), error.line);
  } catch (const std::exception& error) {
    LogError("The {} \"{}\" can't be read: {}", reader.type, path, error.what());
  }
  ResourcePtr fallback = reader.fallback();
  fallback->path = key.path;
  fallback->missing = true;
  loaded.emplace(key, fallback);
  return fallback;
}

void Content::UnloadUnused() {
  // Unloading a resource may release others that only it used, so this is repeated until nothing is left to unload.
  while (std::erase_if(loaded, [](const auto& entry) { return entry.second.use_count() == 1; })) {
  }
}

void Content::enlist(const std::string& prefix, const std::filesystem::path& folder) {
  std::error_code error;
  for (std::filesystem::recursive_directory_iterator entry(folder, error), end; entry != end; entry.increment(error)) {
    if (!entry->is_regular_file()) continue;
    const std::string path = prefix + entry->path().lexically_relative(folder).generic_string();
    const bool isText = !path.ends_with(".png") && !path.ends_with(".jpg");
    // If the size can't be read, file_size() returns the largest number, so the file counts as too
    // long.
    if (IsPublished(path) && isText && entry->file_size(error) > PublishedLimits::File)
      LogError("{} is too long", path);
    else
      files[path] = *entry;
  }
}

void Content::forget(const std::string& prefix) {
  std::erase_if(files, [&](const auto& file) { return file.first.starts_with(prefix); });
  // `prefix` ends with a slash. A picture sheet has the path of its folder, without a slash at the end. It must be
  // found, too, so a slash is added to each path before the comparison.
  std::erase_if(loaded, [&](const auto& entry) { return (entry.first.path + "/").starts_with(prefix); });
}

Subscription Content::Mount(std::string path, std::filesystem::path folder) {
  // The slash keeps "mods/a" from also matching "mods/ab".
  const std::string prefix = std::move(path) + "/";
  if (!Paths(prefix).empty()) throw std::logic_error("There is content below " + prefix + " already");
  // Forgets the stand-ins for missing content, because the new files may contain it.
  forget(prefix);
  enlist(prefix, folder);
  return {this, [prefix](Content* content) { content->forget(prefix); }};
}

std::vector<std::string> Content::Paths(std::string_view prefix) const {
  std::vector<std::string> paths;
  // The map is sorted, so the paths with this prefix follow each other from lower_bound() on.
  for (auto file = files.lower_bound(prefix); file != files.end() && file->first.starts_with(prefix); ++file)
    paths.push_back(file->first.substr(0, file->first.rfind('.')));
  const auto [first, last] = std::ranges::unique(paths);
  paths.erase(first, last);
  return paths;
}

std::filesystem::path Content::File(std::string_view path, std::initializer_list<std::string_view> extensions) const {
  for (std::string_view extension : extensions) {
    const auto file = files.find(std::string(path) + std::string(extension));
    if (file != files.end()) return file->second;
  }
  return {};
}

std::string Content::ReadFile(const std::filesystem::path& file) {
  std::ifstream stream(file, std::ios::binary);
  std::string text{std::istreambuf_iterator<char>(stream), {}};
  // Stream buffer iterators don't change the stream's state, so reaching the end isn't taken for
  // an error. A file that couldn't be opened is.
  if (!stream) throw std::runtime_error("The file " + file.string() + " can't be read");
  return text;
}

}  // namespace platform
