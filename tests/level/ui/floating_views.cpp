#include "level/ui/floating_views.h"

#include "engine/base/error.h"
#include "engine/canvas/screen.h"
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

void tapView(Driver& game, SceneObject& view, std::string_view path) {
    SceneObject& part = path.empty() ? view : *view.child(path);
    const float height = part.position().y / Screen::current().size().y;
    const bool isClearOfTheHud = height > 0.34f && height < 0.7f;
    if (!isClearOfTheHud) {
        const TrackedUI& element = *view.getAbove<UIWorldTrackingManager>()->Find(view.rectangle());
        game.lookAt(element.WorldSpaceTransform->position());
    }
    game.tap(part);
}
