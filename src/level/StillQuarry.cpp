#include "level/StillQuarry.h"

#include "engine/world/clip.h"
#include "engine/world/library.h"
#include "engine/world/model.h"
#include "engine/world_view.h"

void StillQuarry::Awake() {
    Json scene;
    ContentFiles::readJson("scenes/still", scene);
    for (const Json& thing : scene["things"].items()) {
        const auto tilt = [&](size_t axis) { return float(thing["tilt"][axis].asReal()); };
        for (const Json& place : thing["places"].items()) {
            const float size = place.size() > 3 ? float(place[3].asReal()) : 1;
            SceneObject& object = this->object().addChild(thing["model"].asText());
            object.setLocalPosition(
                {float(place[0].asReal()), float(thing["lift"].asReal()), float(place[1].asReal())});
            object.setLocalRotation(Quat::fromEuler({-tilt(0), -tilt(1) - float(place[2].asReal()), tilt(2)}));
            object.setLocalScale(Vec3{1, 1, 1} * size);
            auto& view = object.add<ModelView>();
            view.setModel(thing["model"].asText(), thing["vars"].isObject() ? thing["vars"] : Json::object());
            view.setShadows(thing["shadow"].asBool(true), thing["contact"].asBool(true));
            if (thing["outline"].size()) view.setOutline(float(thing["outline"][0].asReal()), Color::hex(0xfffaf0));
            if (const Clip* clip = modelLibrary().clip(thing["clip"].asText())) {
                view.setLively(true);
                on(view.onLoaded, &StillQuarry::ShowMoving);
                _moving.push_back({view, *clip, thing["time"].asReal()});
            }
        }
    }
}

void StillQuarry::Update() {
    for (Moving& moving : _moving) moving.time += Game::current().frameTime();
    ShowMoving();
}

void StillQuarry::ShowMoving() {
    std::vector<JointPose> pose;
    for (const Moving& moving : _moving) {
        if (!moving.view.model()) continue;  // it has not come yet
        poseClip(*moving.view.model(), moving.clip, moving.time, pose);
        moving.view.setPose(pose);
    }
}
