#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "foundation/json/reader.h"
#include "platform/scene/template.h"
#include "runtime/scene.h"

namespace platform {

// The parsed text of a scene or template file, from which its objects can be built again and again.
class SceneText {
 public:
  struct Part {
    std::string type;
    std::size_t place;  // where its members are in the text
  };
  struct Setting {
    std::string path;
    std::size_t place;  // where its value is in the text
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

  // `file` is the name of the text in error messages. Throws a JsonError if the text isn't a scene or a template.
  SceneText(std::string file, std::string text, bool isPublished = false);
  SceneText(const SceneText&) = delete;

  std::string file;
  std::string text;
  JsonReader reader;
  // The objects at the top. A template has one.
  std::vector<Node> objects;
  bool isScene = false;
  // Whether the file comes from a bundle. Its components and calls are restricted: see AllowInBundles().
  const bool isPublished;
};

// What copied objects refer to. While objects are copied, references are indices into these lists, not paths.
struct CopyTable {
  std::vector<const SceneObject*> originals;  // in the order in which they are written and copied
  std::vector<SceneObject*> outside;
  std::vector<std::shared_ptr<const Resource>> resources;
};

// Build the objects of a text: first all objects, then the members of their components, which may refer to any of them.
// The components awake last.
SceneObject& BuildTemplate(const SceneText& text, SceneObject* parent, const Template::Prepare& prepare,
                           const CopyTable* copied = nullptr);
void BuildScene(const SceneText& text, Scene& scene);

// Returns whether the file that is being read may connect an event to this operation of a component. Only files from
// downloaded bundles, and the templates that these use, are restricted: see AllowInBundles().
bool MayCall(std::string_view component, std::string_view operation);

// Returns the text of a template file for an object. If `copied` is given, the text can only be used to copy the
// object: it refers to objects and resources by their indices in the lists of `copied`, which this function fills.
std::string WriteObjects(const SceneObject& object, CopyTable* copied = nullptr);

}  // namespace platform
