#pragma once
#include <string_view>

class SceneObject;

// The first object of a name, of an object and all below it, or else a part of their models. What came from the pools
// later and hangs there is left out. Null if there is none.
SceneObject* FindBone(SceneObject& root, std::string_view name);
