#pragma once

#include <string_view>

namespace runtime {

class SceneObject;

// The object that a way of names leads to from here: "Panel/Title". Inactive objects count; of several the first in the
// tree. None when there is no such way.
SceneObject* FindChild(const SceneObject& parent, std::string_view path);

// An active object of the loaded scenes, or one that persists: "Title" or "Panel/Title" may stand at any depth,
// "/Menu/Panel" begins at the top of a scene. It walks all scenes, so it is not for each frame.
SceneObject* FindObject(std::string_view path);

}  // namespace runtime
