#include "engine/world/model_scene.h"

#include <algorithm>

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

struct PlaceText {
    float column = 0, row = 0, turn = 0, size = 1;  // `turn` (in degrees) and `size` are optional
    Json toJson() const { return {}; }
    bool fromJson(const Json& json) {
        column = float(json[0].asReal());
        row = float(json[1].asReal());
        turn = float(json[2].asReal());
        size = float(json[3].asReal(1));
        const size_t count = json.items().size();
        return count >= 2 && count <= 4 && std::ranges::all_of(json.items(), &Json::isNumber);
    }
};

struct ThingText {
    std::string model, clip;
    VariablesText vars;
    std::vector<PlaceText> places;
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
    // If above 0, copies of each thing appear this many columns to its left and right.
    float every = 0;
    FIELDS(camera, light, ground, things, every)
};

}  // namespace

ModelScene::ModelScene(World& world, std::string_view address) {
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
        std::vector<PlaceText> places = text.places;
        if (scene.every > 0) {
            for (const PlaceText& place : text.places)
                for (const float way : {-scene.every, scene.every}) places.emplace_back(place).column += way;
        }
        for (const PlaceText& place : places) {
            Thing& thing = *_things.emplace_back(std::make_unique<Thing>(world, text.model, text.vars.values));
            const Quat turned = Quat::fromEuler(text.tilt + Vec3{0, place.turn, 0});
            thing.setPlace(Matrix::of({place.column, text.lift, -place.row}, turned, Vec3{1, 1, 1} * place.size));
            thing.setShadow(text.shadow);
            thing.setContactShadow(text.contact);
            thing.setOutline(text.outline.width, text.outline.color);
            thing.setLively(clip);
            if (clip) _moving.push_back({&thing, clip, text.time});
        }
    }
    animate(0);
}

void ModelScene::animate(double seconds) {
    for (const Moving& moving : _moving) {
        poseClip(moving.thing->model(), *moving.clip, moving.time + seconds, _pose);
        moving.thing->setPose(_pose);
    }
}
