#include "level/ui/floating_views.h"

#include "engine/base/error.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/control.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/gates/GateModel.h"
#include "presentation/worldui/UIWorldTrackingManager.h"
#include "support/driver.h"

SceneObject& viewOver(SceneObject& thing, std::string_view tracker) {
    for (SceneObject* root : sceneRoots()) {
        const auto* manager = root->get<UIWorldTrackingManager>();
        if (!manager) continue;
        for (const TrackedUI& element : manager->Elements) {
            if (element.WorldSpaceTransform.get() == thing.child(tracker)) return element.UIRect->object();
        }
    }
    throw Error("No {} floats over {}", tracker, thing.path());
}

SceneObject& viewOver(const IncomeGeneratorInstance& building, std::string_view tracker) {
    return viewOver(building.Model()->object(), tracker);
}

SceneObject& viewOverGate(Driver& game, GridVector gate, std::string_view tracker) {
    return viewOver(game.service<GateFactory>().TryGetGateAtPosition(gate)->Model()->object(), tracker);
}

// Where another view lies over the middle of a button, a person taps what is left of it.
static std::optional<Vec2> placeBesideAnotherView(SceneObject& part) {
    const Control* button = part.getBelow<Control>(false);
    if (!button || !button->usable()) return {};
    const Rectangle& area = *button->object().rectangle();
    const auto pointAt = [&](float x, float y) {
        return area.toScreen(area.rect().center() + area.size() * Vec2{x, y});
    };
    const auto pressedAt = [](Vec2 point) {
        const SceneObject* touched = touchedAt(point);
        return touched ? touched->getAbove<Control>() : nullptr;
    };
    const Control* inTheMiddle = pressedAt(pointAt(0, 0));
    if (!inTheMiddle || inTheMiddle == button || !inTheMiddle->object().getAbove<UIWorldTrackingManager>()) return {};
    for (const float y : {-0.4f, 0.4f, 0.f}) {
        for (const float x : {0.f, -0.4f, 0.4f}) {
            if (pressedAt(pointAt(x, y)) == button) return pointAt(x, y);
        }
    }
    return {};
}

void tapView(Driver& game, SceneObject& view, std::string_view path) {
    SceneObject& part = path.empty() ? view : *view.child(path);
    const float height = part.position().y / Screen::current().size().y;
    const bool isClearOfTheHud = height > 0.34f && height < 0.7f;
    if (!isClearOfTheHud) {
        const TrackedUI& element = *view.getAbove<UIWorldTrackingManager>()->Find(view.rectangle());
        game.lookAt(element.WorldSpaceTransform->position());
    }
    if (const auto place = placeBesideAnotherView(part)) return game.tapScreen(*place);
    game.tap(part);
}
