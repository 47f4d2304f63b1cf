#pragma once
#include <string_view>

#include "core/types/GridVector.h"

class Driver;
class IncomeGeneratorInstance;
class SceneObject;

// Finds a view that floats over a thing of the level. The thing has a tracker for each of its views, by whose name the
// view is found, such as "Health", "Marker" or "Panel".
SceneObject& viewOver(SceneObject& thing, std::string_view tracker);
SceneObject& viewOver(const IncomeGeneratorInstance& building, std::string_view tracker);
SceneObject& viewOverGate(Driver& game, GridVector gate, std::string_view tracker);

// Taps a part of such a view, after scrolling there if need be.
void tapView(Driver& game, SceneObject& view, std::string_view path = "");
