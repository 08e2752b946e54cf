#pragma once

#include <functional>
#include <memory>

#include "platform/content/content.h"
#include "runtime/scene_object.h"

namespace platform {

// A tree of objects, as a file of content/ describes it. The README of this room has the format.
class Template final : public Resource {
 public:
  // The file, taken apart; none for one that is missing.
  std::shared_ptr<const class SceneText> parsed;

  // Called with a copy before its components awake: to place it, or to fill members.
  using Prepare = std::function<void(SceneObject&)>;

  // Creates the objects at the end of the parent's children, or at the top of the active scene. Their components have
  // awoken when this returns. What is wrong with the file is told in the log, with file, object and member; the rest of
  // the tree is there all the same.
  SceneObject& Instantiate(SceneObject* parent = nullptr, const Prepare& prepare = {}) const;
};
using TemplatePtr = std::shared_ptr<const Template>;

// Copies an object with all that is below it: the members that its components describe. What refers to a part of the
// original refers to the same part of the copy.
SceneObject& Copy(const SceneObject& original, SceneObject* parent = nullptr, const Template::Prepare& prepare = {});

template <>
struct ContentType<Template> {
  static constexpr std::string_view name = "template";
  static std::shared_ptr<Template> Read(Content& content, const std::string& path);
  static std::shared_ptr<Template> Fallback();
};

}  // namespace platform
