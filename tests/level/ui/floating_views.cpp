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

// Returns a point where the button can be tapped: its centre or, if something covers that, another point. Returns
// nullopt if there is none.
static std::optional<Vec2> freePlaceOn(const Control& button) {
    const Rectangle& area = *button.object().rectangle();
    for (const float y : {0.f, -0.4f, 0.4f}) {
        for (const float x : {0.f, -0.4f, 0.4f}) {
            const Vec2 point = area.toScreen(area.rect().center() + area.size() * Vec2{x, y});
            const SceneObject* touched = touchedAt(point);
            if (touched && touched->getAbove<Control>() == &button) return point;
        }
    }
    return {};
}

void tapView(Driver& game, SceneObject& view, std::string_view path) {
    SceneObject& part = path.empty() ? view : *view.child(path);
    const Vec3 place = view.getAbove<UIWorldTrackingManager>()->Find(view.rectangle())->WorldSpaceTransform->position();
    const float height = part.position().y / Screen::current().size().y;
    const bool isClearOfTheHud = height > 0.34f && height < 0.7f;
    if (!isClearOfTheHud) game.lookAt(place);

    const Control* button = part.activeInHierarchy() ? part.getBelow<Control>(false) : nullptr;
    if (!button || !button->usable()) return game.tap(part);  // waits until the button can be tapped
    for (const float rows : {0.f, 2.f, -2.f, 4.f}) {
        if (freePlaceOn(*button)) break;
        game.lookAt(place + Vec3{0, 0, rows});
    }
    game.frame();
    const auto point = freePlaceOn(*button);
    if (!point) return game.tap(part);  // fails, and reports what is in the way
    game.note("tap " + part.path());
    game.tapScreen(*point);
}
