#include "level/pickups/HiddenThings.h"

#include "engine/animation/tween.h"
#include "level/boxes/BoxFactory.h"
#include "level/boxes/BoxModel.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"

Task<> HiddenThings::HopNowAndThen() {
    static constexpr double secondsBetween = 2;
    for (;;) {
        co_await seconds(secondsBetween);
        HopIfHidden(_currencies->Instances());
        HopIfHidden(_chests->Instances());
        HopIfHidden(_treatBoxes->Instances());
        HopIfHidden(_boxes->Boxes());
    }
}

// Only the looks of the thing hop. A finger finds it up there, and still where it lies.
static void hop(SceneObject& art) {
    static constexpr float toCaps = 1.1f;
    static constexpr Timing upAndDown{.seconds = 0.35, .rounds = 2, .backAndForth = true};
    const Vec3 rest = art.localPosition();
    tween(art, upAndDown, 0.f, toCaps, [&art, rest](float height) { art.setLocalPosition(rest + Vec3{0, height, 0}); });
}

static const BoxInstance& instanceOf(const BoxInstance& box) { return box; }
template <class Pickup>
static const Pickup& instanceOf(const std::unique_ptr<Pickup>& pickup) {
    return *pickup;
}

template <class Things>
void HiddenThings::HopIfHidden(const Things& things) const {
    for (const auto& each : things) {
        const auto& thing = instanceOf(each);
        SceneObject* art = thing.Model ? thing.Model->Art() : nullptr;
        if (art && IsHidden(thing.Pos())) hop(*art);
    }
}

bool HiddenThings::IsHidden(GridVector cell) const { return _grid->TryGetMarkerAt(cell - GridVector::forward); }

// Touches the thing as a finger would.
template <class Things>
bool HiddenThings::TakeAt(const Things& things, GridVector cell) const {
    for (const auto& each : things) {
        const auto& thing = instanceOf(each);
        if (thing.Pos() != cell || !thing.Model || !thing.Model->CanBeTouchedByPlayer()) continue;
        ITouchable& model = *thing.Model;
        model.OnTouchDown({});
        model.OnTouchUp({});
        return true;
    }
    return false;
}

bool HiddenThings::TakeBefore(GridVector obstacle) const {
    const GridVector cell = obstacle - GridVector::forward;
    return IsHidden(cell) && (TakeAt(_currencies->Instances(), cell) || TakeAt(_chests->Instances(), cell) ||
                              TakeAt(_treatBoxes->Instances(), cell) || TakeAt(_boxes->Boxes(), cell));
}
