#pragma once
#include <string_view>

class SceneObject;

// Finds a bone by its name: the first object of that name at or below `root`, or else a part of that name in the models
// there. Instances from the pools that hang below `root` are left out. Returns null if there is no such bone.
SceneObject* FindBone(SceneObject& root, std::string_view name);
