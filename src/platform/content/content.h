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

  // What Load() was asked for.
  const std::string& Path() const { return path; }
  // There is no such thing, or it is broken: this one stands in for it.
  bool Missing() const { return missing; }

 private:
  friend class Content;
  std::string path;
  bool missing = false;
};

// How a type of content is read. Each type has a specialisation beside its class:
//
//   template <>
//   struct ContentType<Picture> {
//     static constexpr std::string_view name = "picture";                   // for messages
//     static std::shared_ptr<Picture> Read(Content&, const std::string& path);  // none when there is no such thing;
//                                                                               // throws what is wrong with it
//     static std::shared_ptr<Picture> Fallback();
//   };
template <class T>
struct ContentType;

// All that is data: the files of one folder, found by their path in it without the extension: "ui/frame".
//
// What was loaded stays until UnloadUnused(). What is missing or broken is told once in the log, and a stand-in that
// can be seen takes its place: nobody has to check.
class Content {
 public:
  explicit Content(std::filesystem::path root);
  ~Content();

  // The folder content/ beside the program or above it, as in a checkout; else where the program was started.
  static std::filesystem::path FindFolder();

  // That of the platform that runs.
  static Content& Main();

  template <class T>
  std::shared_ptr<const T> Load(std::string_view path) {
    return std::static_pointer_cast<const T>(load(typeid(T), path, reader<T>()));
  }
  // None, and no word in the log, when there is no such thing.
  template <class T>
  std::shared_ptr<const T> Find(std::string_view path) {
    return std::static_pointer_cast<const T>(find(typeid(T), path, reader<T>()));
  }

  // Forgets what nobody holds any more.
  void UnloadUnused();

  // Has the files of another folder appear below a path, for as long as the answer is held; then what was loaded from
  // there is forgotten. Nothing else may lie below that path.
  [[nodiscard]] Subscription Mount(std::string path, std::filesystem::path folder);

  // The paths of all files whose path begins like this, in alphabetical order.
  std::vector<std::string> Paths(std::string_view prefix = {}) const;
  // The file of that path with one of these extensions (".svg"), the first that exists; else an empty path.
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
