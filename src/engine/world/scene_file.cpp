#include "engine/world/scene_file.h"

#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/world/models/library.h"
#include "engine/world/models/node.h"
#include "engine/world/world.h"

namespace {

// Scene files are only read and never written, so `toJson` returns nothing here.

struct OutlineText {
    float width = 0;
    Color color;
    Json toJson() const { return {}; }
    bool fromJson(const Json& json) {
        width = float(json[0].asReal());
        return json.size() == 2 && json[0].isNumber() && readModelColor(json[1].asText(), color);
    }
};

struct VariablesText {
    Json values;
    Json toJson() const { return {}; }
    bool fromJson(const Json& json) {
        values = json;
        return json.isObject();
    }
};

struct ThingText {
    std::string model, clip;
    VariablesText vars;
    std::vector<std::vector<float>> places;  // column, row, turn, size
    Vec3 tilt;
    float lift = 0, time = 0;
    OutlineText outline;
    bool shadow = true, contact = true;
    FIELDS(model, clip, vars, places, tilt, lift, time, outline, shadow, contact)
};

struct SceneText {
    Camera camera;
    Light light;
    Ground ground;
    std::vector<ThingText> things;
    // If this is above 0, a copy of each thing stands this far to its left, and another one this far to its right.
    float every = 0;
    FIELDS(camera, light, ground, things, every)
};

}  // namespace

SceneFile::SceneFile(World& world, std::string_view address) {
    Json json;
    SceneText scene;
    if (!ContentFiles::readJson(address, json)) return;
    fromJson(scene, json, {address});
    world.camera = scene.camera;
    world.light = scene.light;
    world.ground = scene.ground;
    for (const ThingText& text : scene.things) {
        const Clip* clip = text.clip.empty() ? nullptr : world.models().clip(text.clip);
        if (!clip && !text.clip.empty()) logError("{}: there is no clip '{}'", address, text.clip);
        std::vector<std::vector<float>> places = text.places;
        if (scene.every > 0) {
            for (const std::vector<float>& place : text.places)
                for (const float way : {-scene.every, scene.every}) places.emplace_back(place)[0] += way;
        }
        for (std::vector<float>& place : places) {
            const float missing[] = {0, 0, 0, 1};
            while (place.size() < 4) place.push_back(missing[place.size()]);
            Thing& thing = *_things.emplace_back(std::make_unique<Thing>(world, text.model, text.vars.values));
            const Quat turned = Quat::fromEuler(text.tilt + Vec3{0, place[2], 0});
            thing.setPlace(Matrix::of({place[0], text.lift, -place[1]}, turned, Vec3{1, 1, 1} * place[3]));
            thing.setShadow(text.shadow);
            thing.setContact(text.contact);
            thing.setOutline(text.outline.width, text.outline.color);
            thing.setLively(clip);
            if (clip) _moving.push_back({&thing, clip, text.time});
        }
    }
    animate(0);
}

void SceneFile::animate(double seconds) {
    for (const Moving& moving : _moving) {
        poseClip(moving.thing->model(), *moving.clip, moving.time + seconds, _pose);
        moving.thing->setPose(_pose);
    }
}
