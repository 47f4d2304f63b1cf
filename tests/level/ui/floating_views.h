#pragma once
#include <string_view>

#include "core/types/GridVector.h"

class Driver;
class IncomeGeneratorInstance;
class SceneObject;

// Returns a view that floats above an object of the level. `tracker` is the name of the object's child that the view
// follows, such as "Health", "Marker" or "Panel".
SceneObject& viewOver(SceneObject& thing, std::string_view tracker);
SceneObject& viewOver(const IncomeGeneratorInstance& building, std::string_view tracker);
SceneObject& viewOverGate(Driver& game, GridVector gate, std::string_view tracker);

// Taps a part of a floating view. Scrolls there first if necessary.
void tapView(Driver& game, SceneObject& view, std::string_view path = "");
