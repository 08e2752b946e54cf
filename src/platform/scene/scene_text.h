#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "foundation/json/reader.h"
#include "platform/scene/template.h"
#include "runtime/scene.h"

namespace platform {

// The text of a scene or template file, taken apart once so that its objects can be built again and again.
class SceneText {
 public:
  struct Part {
    std::string type;
    std::size_t place;  // of its members in the text
  };
  struct Setting {
    std::string path;
    std::size_t place;  // of its value
  };
  struct Node {
    std::string name;
    std::string base;  // the path of the template that stands here, or empty
    std::size_t place = 0;
    bool hasRect = false;
    std::vector<Part> components;
    std::vector<Node> children;
    std::vector<Node> added;
    std::vector<Setting> settings;
  };

  // `file` is for messages. Throws a JsonError when the text has another form.
  SceneText(std::string file, std::string text, bool isPublished = false);
  SceneText(const SceneText&) = delete;

  std::string file;
  std::string text;
  JsonReader reader;
  // One for a template.
  std::vector<Node> objects;
  bool isScene = false;
  // Somebody else wrote it: see AllowInBundles().
  const bool isPublished;
};

// What an object refers to that is not a path: where objects are copied, references go by number.
struct CopyTable {
  std::vector<const SceneObject*> originals;  // in the order in which they are written, and their copies are made
  std::vector<SceneObject*> outside;
  std::vector<std::shared_ptr<const Resource>> resources;
};

// Builds the objects of a text: first all of them, then their members, which may refer to each other; last they awake.
SceneObject& BuildTemplate(const SceneText& text, SceneObject* parent, const Template::Prepare& prepare,
                           const CopyTable* copied = nullptr);
void BuildScene(const SceneText& text, Scene& scene);

// Whether listeners in the text that is just being read may call this operation.
bool MayCall(std::string_view component, std::string_view operation);

// The text of a template file for an object. With a table the text is for a copy.
std::string WriteObjects(const SceneObject& object, CopyTable* copied = nullptr);

}  // namespace platform
