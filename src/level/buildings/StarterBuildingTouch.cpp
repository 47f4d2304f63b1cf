#include "engine/base/need.h"
#include "engine/scene/template.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "presentation/input/ITouchable.h"

namespace {
// Lets the starter building answer a touch as others do, which hear of it through the obstacle that they stood under.
class StarterBuildingTouch : public Component, public ITouchable {
public:
    WorldSpaceTouchableTypes TouchableType() const override { return WorldSpaceTouchableTypes::UI; }
    bool CanBeTouchedByPlayer() const override { return true; }
    void OnTouchDown(const Ray&) override {}
    void OnTouchUp(const Ray&) override { need(object().get<IncomeGeneratorModel>()).PressSign(); }
};
}  // namespace
CONTENT(StarterBuildingTouch)
