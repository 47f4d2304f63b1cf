#include "engine/base/need.h"
#include "engine/scene/prefab.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "presentation/input/ITouchable.h"

namespace {
// Makes the starter building respond to taps. Other buildings do not need this component: the obstacle that covered
// them still receives taps after it has been destroyed, and forwards them.
class StarterBuildingTouch : public Component, public ITouchable {
public:
    WorldSpaceTouchableTypes TouchableType() const override { return WorldSpaceTouchableTypes::UI; }
    bool CanBeTouchedByPlayer() const override { return true; }
    void OnTouchDown(const Ray&) override {}
    void OnTouchUp(const Ray&) override { need(object().get<IncomeGeneratorModel>()).PressFloatingView(); }
};
}  // namespace
CONTENT(StarterBuildingTouch)
