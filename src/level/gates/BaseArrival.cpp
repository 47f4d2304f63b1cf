#include "engine/animation/tween.h"
#include "engine/base/task.h"
#include "engine/canvas/rectangle.h"
#include "engine/scene/prefab.h"
#include "level/api/GateMessages.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/launcher/SpawnerModel.h"
#include "presentation/worldui/WorldUITrackingFactory.h"
#include "ui/TollmarkUIPanelService.h"

// Attached to objects in the workers' base, such as the launcher. When the base moves to a newly opened checkpoint,
// hides the object until no popup covers the level, and then scales the object up.
class BaseArrival : public Component {
protected:
    void Awake() override {
        _size = object().localScale();
        on([this](const GateOpenedEvent& gate) {
            if (gate.PlayTransition && !gate.IsFinalGate && running()) _arrival = Arrive();
        });
    }

    Timing _timing;

private:
    Task<> Arrive() {
        constexpr float unseen = 0.001f;
        _growth.stop();
        Resize(unseen);
        co_await TollmarkUIPanelService::WaitUntilLevelIsSeen(object().scope());
        _growth = tween(*this, _timing, unseen, 1.f, [this](float share) { Resize(share); });
    }

    void Resize(float share) {
        object().setLocalScale(_size * share);
        const IWorldSpaceUIInterpreter* view = View();
        if (!view) return;
        view->RectTransform()->object().setLocalScale({share, share, share});
        // The view has changed its size, so its parts must be repositioned to keep clear of the HUD.
        if (auto* tracking = object().scope().find<WorldUITrackingFactory>())
            tracking->ForceUpdatePosition(view->RectTransform());
    }

    // Returns the view that floats above the object, or null.
    const IWorldSpaceUIInterpreter* View() const {
        if (const auto* building = object().getAbove<IncomeGeneratorModel>()) return building->IncomeGeneratorUi();
        const auto* launcher = object().getAbove<SpawnerModel>();
        return launcher ? launcher->SpawnerUI() : nullptr;
    }

    Vec3 _size;
    Motion _growth;
    Task<> _arrival;
};
CONTENT(BaseArrival, _timing)
