#pragma once

#include <string_view>

namespace runtime {

class SceneObject;

// Returns the object at this path of names below `parent`, such as "Panel/Title", or nullptr if there is none. Inactive
// objects are found, too. If several objects match, the first one in the tree is returned.
SceneObject* FindChild(const SceneObject& parent, std::string_view path);

// Returns an active object at this path of names, in the loaded scenes or among the persistent objects; nullptr if
// there is none. "Title" and "Panel/Title" are found at any depth, "/Menu/Panel" only from the top. This searches all
// scenes, so don't call it in every frame.
SceneObject* FindObject(std::string_view path);

}  // namespace runtime
