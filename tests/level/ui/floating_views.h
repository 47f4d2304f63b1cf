#pragma once
#include <string_view>

#include "core/types/GridVector.h"

class Driver;
class IncomeGeneratorInstance;
class SceneObject;

// Finds what floats over the things of a level. A thing has a tracker for each of its views, by whose name they are
// told: "Health", "Covered", "Marker", "Panel", "Badge".
SceneObject& viewOver(SceneObject& thing, std::string_view tracker);
SceneObject& viewOver(const IncomeGeneratorInstance& building, std::string_view tracker);
SceneObject& viewOverGate(Driver& game, GridVector gate, std::string_view tracker);

// Taps a part of such a view, after scrolling there if need be.
void tapView(Driver& game, SceneObject& view, std::string_view path = "");
