#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "platform/platform.h"
#include "runtime/event.h"

namespace platform {

class Content;

// Something that was read from content/: a picture, a font, a template. It doesn't change.
class Resource {
 public:
  virtual ~Resource() = default;

  // Returns the path for which Load() was called.
  const std::string& Path() const { return path; }
  // Returns whether this is a stand-in for content that doesn't exist or is broken.
  bool Missing() const { return missing; }

 private:
  friend class Content;
  std::string path;
  bool missing = false;
};

// Describes how a type of content is read. Each type has a specialization next to its class:
//
//   template <>
//   struct ContentType<Picture> {
//     static constexpr std::string_view name = "picture";                       // for messages
//     static std::shared_ptr<Picture> Read(Content&, const std::string& path);  // nullptr if it doesn't exist;
//                                                                               // throws if it is broken
//     static std::shared_ptr<Picture> Fallback();
//   };
template <class T>
struct ContentType;

// Loads pictures, texts and all other data from the files of one folder. They are identified by their path in it,
// without the extension: "ui/frame".
//
// Loaded content stays in memory until UnloadUnused(). Missing or broken content is logged once and replaced by a
// stand-in, so callers don't have to check.
class Content {
 public:
  explicit Content(std::filesystem::path root);
  ~Content();

  // Looks for a folder named "content", first in the program's own folder and in those above it, then in the current
  // folder and in those above it. Returns the first one that exists, or the relative path "content" if there is none.
  static std::filesystem::path FindFolder();

  // Returns the Content that was created first, normally that of the Platform.
  static Content& Main();

  template <class T>
  std::shared_ptr<const T> Load(std::string_view path) {
    return std::static_pointer_cast<const T>(load(typeid(T), path, reader<T>()));
  }
  // Like Load(), but returns nullptr, and logs nothing, if there is no such content. Throws if it is broken.
  template <class T>
  std::shared_ptr<const T> Find(std::string_view path) {
    return std::static_pointer_cast<const T>(find(typeid(T), path, reader<T>()));
  }

  // Unloads all content that nobody uses any more.
  void UnloadUnused();

  // Makes the files of another folder available below `path` while the returned Subscription exists. Afterwards,
  // everything that was loaded from there is unloaded. Throws if there already are files below `path`.
  [[nodiscard]] Subscription Mount(std::string path, std::filesystem::path folder);

  // Returns the paths, without extensions, of all files whose paths begin with `prefix`: each once, in alphabetical
  // order.
  std::vector<std::string> Paths(std::string_view prefix = {}) const;
  // Tries the extensions, such as ".svg", in their order, and returns the first file that exists with this path.
  // Returns an empty path if there is none.
  std::filesystem::path File(std::string_view path, std::initializer_list<std::string_view> extensions) const;
  // The whole of a file. Throws when it can't be read.
  static std::string ReadFile(const std::filesystem::path& file);

  const std::filesystem::path& Root() const { return root; }

 private:
  using ResourcePtr = std::shared_ptr<Resource>;
  struct Reader {
    std::string_view type;
    ResourcePtr (*read)(Content&, const std::string& path);
    ResourcePtr (*fallback)();
  };
  struct Key {
    std::type_index type;
    std::string path;
    friend bool operator==(const Key&, const Key&) = default;
  };
  struct KeyHash {
    std::size_t operator()(const Key& key) const {
      return std::hash<std::string>()(key.path) ^ std::hash<std::type_index>()(key.type);
    }
  };

  template <class T>
  static Reader reader() {
    return {
        ContentType<T>::name,
        [](Content& content, const std::string& path) -> ResourcePtr { return ContentType<T>::Read(content, path); },
        []() -> ResourcePtr { return ContentType<T>::Fallback(); }};
  }
  ResourcePtr load(std::type_index type, std::string_view path, const Reader& reader);
  ResourcePtr find(std::type_index type, std::string_view path, const Reader& reader);
  void enlist(const std::string& prefix, const std::filesystem::path& folder);
  void forget(const std::string& prefix);

  std::filesystem::path root;
  std::map<std::string, std::filesystem::path, std::less<>> files;  // by their paths, with the extension
  std::unordered_map<Key, ResourcePtr, KeyHash> loaded;
};

}  // namespace platform
