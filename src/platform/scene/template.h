#pragma once

#include <functional>
#include <memory>

#include "platform/content/content.h"
#include "runtime/scene_object.h"

namespace platform {

// A tree of objects, as a file of content/ describes it:
//
//   {"name": "Notice", "tag": "FastFind", "layer": 5, "active": true,            all may be left out
//    "position": [0, 1, 0], "rotation": [0, 0, 45], "scale": [1, 1, 1],          relative to the parent; of an object
//                                                                                with a "rect" only the position's z
//    "rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "offsetMin": [8, 8]},    on a canvas: see scene_file.cpp
//    "components": [{"type": "Image", "picture": "ui/frame"}],                   with their members
//    "children": [{"name": "Title", ...},
//                 {"template": "ui/button", "name": "Ok",                        another file's tree in this place, ...
//                  "components": [{"type": "Button", "interactable": false}],    ... with other members,
//                  "children": [{"name": "Label", "components": [...]}]}]}       ... down to any depth
//
// Without a name of its own, a template that stands within another has that of its file.
//
// In place of a template's own: a component of a class that the template has there, and a child of a name that it has,
// change that one; others are added.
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
  static std::shared_ptr<Template> StandIn();
};

}  // namespace platform
