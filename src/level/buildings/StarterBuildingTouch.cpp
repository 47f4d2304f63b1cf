#include "engine/base/need.h"
#include "engine/scene/prefab.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "presentation/input/ITouchable.h"

namespace {
// Lets the starter building answer touches. Other buildings need no such component: the obstacle that covered them
// passes touches on.
class StarterBuildingTouch : public Component, public ITouchable {
public:
    WorldSpaceTouchableTypes TouchableType() const override { return WorldSpaceTouchableTypes::UI; }
    bool CanBeTouchedByPlayer() const override { return true; }
    void OnTouchDown(const Ray&) override {}
    void OnTouchUp(const Ray&) override { need(object().get<IncomeGeneratorModel>()).PressFloatingView(); }
};
}  // namespace
CONTENT(StarterBuildingTouch)
