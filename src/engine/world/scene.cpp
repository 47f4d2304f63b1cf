#include "engine/world/scene.h"

#include "engine/format.h"
#include "engine/world/library.h"
#include "engine/world/mistakes.h"
#include "engine/world/node.h"
#include "engine/world/world.h"

static Camera readCamera(const Json& text, Mistakes& mistakes) {
    NodeReader reader(text, {}, mistakes);
    Camera camera;
    camera.column = reader.number("column", camera.column);
    camera.row = reader.number("row", camera.row);
    camera.tilt = clamp(reader.number("tilt", camera.tilt), 10.f, 89.f);
    camera.halfHeight = std::max(0.1f, reader.number("halfHeight", camera.halfHeight));
    return camera;
}

static Light readLight(const Json& text, Mistakes& mistakes) {
    NodeReader reader(text, {}, mistakes);
    Light light;
    light.direction = reader.vector("direction", light.direction);
    light.shadowDirection = reader.vector("shadowDirection", light.shadowDirection);
    light.key = reader.color("key", light.key);
    light.sky = reader.color("sky", light.sky);
    light.bounce = reader.color("bounce", light.bounce);
    light.haze = reader.color("haze", light.haze);
    light.movingShadow = reader.color("movingShadow", light.movingShadow);
    light.contact = reader.color("contact", light.contact);
    light.skyStrength = reader.number("skyStrength", light.skyStrength);
    light.bounceStrength = reader.number("bounceStrength", light.bounceStrength);
    light.rimStrength = reader.number("rimStrength", light.rimStrength);
    light.shadowStrength = reader.number("shadowStrength", light.shadowStrength);
    const std::vector<float> rows = reader.numbers("hazeRows");
    if (rows.size() == 2) light.hazeStart = rows[0], light.hazeEnd = rows[1];
    return light;
}

static Ground readGround(const Json& text, Mistakes& mistakes) {
    NodeReader reader(text, {}, mistakes);
    Ground ground;
    ground.tileA = reader.color("tileA", ground.tileA);
    ground.tileB = reader.color("tileB", ground.tileB);
    ground.seam = reader.color("seam", ground.seam);
    ground.bank = reader.color("bank", ground.bank);
    ground.seamStrength = reader.number("seamStrength", 0);
    return ground;
}

Scene::Scene(World& world, const std::string& path) {
    Mistakes mistakes;
    const Json text = mistakes.read(path);
    if (text.isNull()) return;
    NodeReader reader(text, {}, mistakes);
    world.camera = readCamera(reader.member("camera"), mistakes);
    world.light = readLight(reader.member("light"), mistakes);
    world.ground = readGround(reader.member("ground"), mistakes);
    for (const Json& item : reader.member("things").items()) {
        NodeReader thing(item, {}, mistakes);
        const std::string model = thing.text("model"), clipName = thing.text("clip");
        const Json& variables = thing.member("vars");
        const Vec3 tilt = thing.vector("tilt");
        const float lift = thing.number("lift", 0), time = thing.number("time", 0);
        const bool shadow = thing.flag("shadow", true), contact = thing.flag("contact", true);
        const Clip* clip = clipName.empty() ? nullptr : world.models().clip(clipName);
        if (!clip && !clipName.empty()) thing.mistake(thing.member("clip"), format("there is no clip '{}'", clipName));
        const Json& outline = thing.member("outline");
        Color outlineColor;
        if (!outline.isNull() && !readModelColor(outline[1].asText(), outlineColor))
            thing.mistake(outline, "'outline' must be [width, colour]");
        for (const Json& place : thing.member("places").items()) {
            const float column = float(place[0].asReal()), row = float(place[1].asReal());
            const float yaw = float(place[2].asReal()), size = float(place[3].asReal(1));
            things.push_back(std::make_unique<Thing>(world, model, variables));
            Thing& made = *things.back();
            made.setPlace(
                Matrix::of({column, lift, -row}, Quat::fromEuler(tilt + Vec3{0, yaw, 0}), {size, size, size}));
            made.setShadow(shadow);
            made.setContact(contact);
            made.setOutline(float(outline[0].asReal()), outlineColor);
            if (!clip) continue;
            made.setLively(true);
            _moving.push_back({&made, clip, time});
        }
    }
    animate(0);
}

void Scene::animate(double seconds) {
    for (const Moving& moving : _moving) {
        poseClip(moving.thing->model(), *moving.clip, moving.time + seconds, _pose);
        moving.thing->setPose(_pose);
    }
}
