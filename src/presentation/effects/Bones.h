#pragma once
#include <string_view>

class SceneObject;

// Returns the bone with this name: the first object with that name at or below `root`, otherwise a joint of a model
// there. Skips pooled instances that are attached below `root`. Returns null if there is no such bone.
SceneObject* FindBone(SceneObject& root, std::string_view name);
