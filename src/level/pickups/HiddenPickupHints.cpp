#include "level/pickups/HiddenPickupHints.h"

#include "core/application/InjectFromLevel.h"
#include "engine/animation/tween.h"
#include "level/boxes/BoxFactory.h"
#include "level/boxes/BoxModel.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"
#include "presentation/input/InputService.h"

static constexpr float HopHeight = 1.1f;  // reaches the height of a worker's cap

Task<> HiddenPickupHints::HopNowAndThen() {
    static constexpr double secondsBetween = 2;
    for (;;) {
        co_await seconds(secondsBetween);
        HopIfHidden(_currencies->Instances());
        HopIfHidden(_chests->Instances());
        HopIfHidden(_treatBoxes->Instances());
        HopIfHidden(_boxes->Boxes());
    }
}

// Moves only the visuals, which have their own collider. So the object can be tapped both in mid-air and on its cell.
static void hop(SceneObject& art) {
    static constexpr Timing upAndDown{.seconds = 0.35, .rounds = 2, .backAndForth = true};
    const Vec3 rest = art.localPosition();
    tween(art, upAndDown, 0.f, HopHeight,
          [&art, rest](float height) { art.setLocalPosition(rest + Vec3{0, height, 0}); });
}

static const BoxInstance& instanceOf(const BoxInstance& box) { return box; }
template <class Pickup>
static const Pickup& instanceOf(const std::unique_ptr<Pickup>& pickup) {
    return *pickup;
}

template <class Things>
void HiddenPickupHints::HopIfHidden(const Things& things) const {
    for (const auto& each : things) {
        const auto& thing = instanceOf(each);
        SceneObject* art = thing.Model ? thing.Model->Art() : nullptr;
        if (art && IsHidden(thing.Pos())) hop(*art);
    }
}

bool HiddenPickupHints::IsHidden(GridVector cell) const { return _grid->TryGetMarkerAt(cell - GridVector::forward); }

// Players aim at the object in mid-air, but it may have landed by then. So the ray is lowered by the hop's height.
bool HiddenPickupHints::TakeUnderFinger() {
    const InjectFromLevel<HiddenPickupHints> level;
    if (!level) return false;
    Ray finger = level->_input->GetSearchRay();
    finger.origin.y -= HopHeight;
    ITouchable* thing = level->_input->SearchForTargetTouchable(finger, PickupTypes);
    if (!thing || !level->IsHidden(ToGridVector(dynamic_cast<Component&>(*thing).object().position()))) return false;
    thing->OnTouchDown(finger);
    thing->OnTouchUp(finger);
    return true;
}
