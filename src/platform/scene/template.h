#pragma once

#include <functional>
#include <memory>

#include "platform/content/content.h"
#include "runtime/scene_object.h"

namespace platform {

// A tree of objects that was read from a file in content/. src/platform/README.md describes the format of the file.
class Template final : public Resource {
 public:
  // The parsed file; nullptr if it is missing or broken.
  std::shared_ptr<const class SceneText> parsed;

  // Called with the new object before its components awake, to place it or to fill members.
  using Prepare = std::function<void(SceneObject&)>;

  // Creates the objects at the end of the parent's children, or at the top of the active scene. If they are active,
  // their components are awake when this returns. Mistakes in the file are logged with file, object and member, and the
  // rest of the tree is created all the same.
  SceneObject& Instantiate(SceneObject* parent = nullptr, const Prepare& prepare = {}) const;
};
using TemplatePtr = std::shared_ptr<const Template>;

// Copies an object with everything below it. A member of a component is only copied if the component's DESCRIBE_RECORD
// lists it. References to a part of the original become references to the same part of the copy.
SceneObject& Copy(const SceneObject& original, SceneObject* parent = nullptr, const Template::Prepare& prepare = {});

template <>
struct ContentType<Template> {
  static constexpr std::string_view name = "template";
  static std::shared_ptr<Template> Read(Content& content, const std::string& path);
  static std::shared_ptr<Template> Fallback();
};

}  // namespace platform
