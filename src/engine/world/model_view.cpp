#include "engine/world/model_view.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/animation/pose.h"
#include "engine/world/models/clip.h"
#include "engine/world/models/library.h"
#include "engine/world/showcase.h"
#include "engine/world/thing.h"
#include "engine/world/world_view.h"

CONTENT(ModelView, "model", _model, "vars", _vars, "outline", _outline, "outlineColor", _outlineColor, "lively",
        _lively, "shadow", _shadow, "contact", _contactShadow)

static PerGame<std::vector<ModelView*>> enabledViews;

ModelView::ModelView() = default;
ModelView::~ModelView() = default;

void ModelView::setModel(std::string_view name, const Json& vars) {
    if (name == _model && vars == _vars) return;
    _model = name;
    _vars = vars;
    _isNew = true;
    _modelToBe = nullptr;
}

void ModelView::setVar(std::string_view name, const Json& value) {
    if (_vars[name] == value) return;
    _vars.set(name, value);
    _isNew = true;
    _modelToBe = nullptr;
}

void ModelView::setOutline(float width, const Color& color) {
    _outline = width;
    _outlineColor = color;
    dress();
}

void ModelView::setLively(bool lively) {
    _lively = lively;
    dress();
}

void ModelView::setShadows(bool shadow, bool contact) {
    _shadow = shadow;
    _contactShadow = contact;
    dress();
}

bool ModelView::findBox(Vec3& low, Vec3& high) const {
    if (!_thing) return false;
    low = flipHandedness(_thing->low());
    high = flipHandedness(_thing->high());
    std::swap(low.z, high.z);
    return true;
}

void ModelView::dress() {
    if (!_thing) return;
    _thing->setOutline(_outline, _outlineColor);
    _thing->setLively(_lively);
    _thing->setShadow(_shadow);
    _thing->setContactShadow(_contactShadow);
    _thing->setFlash(_flash);
    _thing->setInFront(_inFront);
}

const Model* ModelView::model() const { return _thing ? &_thing->model() : nullptr; }

void ModelView::setPose(const std::vector<JointPoseOffset>& pose) {
    _animated = pose;
    this->pose();
}

void ModelView::poseLater(const Callback<>& pose) {
    if (_isPoseDue && _pose == pose) return;
    _isPoseDue = true;
    _pose = pose;
    for (const JointObject& each : _joints) {
        if (each.object) each.object->placeLater();
    }
}

void ModelView::placeNow() {
    if (std::exchange(_isPoseDue, false)) _pose();
}

void ModelView::setFlash(float share) {
    _flash = share;
    if (_thing) _thing->setFlash(share);
}

void ModelView::setInFront(bool inFront) {
    _inFront = inFront;
    if (_thing) _thing->setInFront(inFront);
}

bool ModelView::hasShape(std::string_view clip) { return modelLibrary().clip(clip); }

float ModelView::shape(std::string_view name) const {
    const Clip* clip = modelLibrary().clip(name);
    const auto found = std::ranges::find(_shapes, clip, &Shape::clip);
    return found == _shapes.end() ? 0 : found->time;
}

void ModelView::setShape(std::string_view name, float time) {
    const Clip* clip = modelLibrary().clip(name);
    if (!clip) return;
    std::erase_if(_shapes, [clip](const Shape& each) { return each.clip == clip; });
    if (time != 0) _shapes.push_back({clip, time});
    pose();
}

const Model* ModelView::modelToBe() {
    if (_thing && !_isNew) return &_thing->model();
    if (!_modelToBe && !_model.empty()) _modelToBe = &modelLibrary().model(_model, _vars, WorldView::detail());
    return _modelToBe;
}

void ModelView::pose() {
    if (_shapes.empty() && _joints.empty()) {
        if (_thing) _thing->setPose(_animated);
        return;
    }
    // The new model is not loaded yet; `load` calls this function again.
    if (_joints.empty() && (!_thing || _isNew)) return;
    const Model* model = modelToBe();
    if (!model) return;
    static PerGame<Pose> buffers[2];  // static, so that their memory is reused
    Pose &all = buffers[0], &shape = buffers[1];
    all.joints = _animated;
    for (const Shape& each : _shapes) {
        poseClip(*model, *each.clip, each.time, shape.joints);
        all.add(shape);
    }
    if (_thing) _thing->setPose(all.joints);
    moveJoints(all.joints);
}

SceneObject* ModelView::joint(std::string_view name) {
    for (const JointObject& each : _joints) {
        if (each.joint == name && each.object) return each.object.get();
    }
    const Model* model = modelToBe();
    if (!model || std::ranges::none_of(model->joints, [name](const Joint& each) { return each.name == name; }))
        return nullptr;
    SceneObject& object = this->object().addChild(std::string(name));
    _joints.push_back({object.name, Ref<SceneObject>(&object)});
    pose();
    object.setPlacer(this);
    return &object;
}

void ModelView::moveJoints(const std::vector<JointPoseOffset>& pose) {
    std::erase_if(_joints, [](const JointObject& each) { return !each.object; });
    if (_joints.empty()) return;
    const Model& model = *modelToBe();
    static thread_local std::vector<Matrix> places;  // static, so that its memory is reused
    placeJoints(model, pose, places);
    for (const JointObject& each : _joints) {
        const auto joint = std::ranges::find(model.joints, each.joint, &Joint::name);
        if (joint == model.joints.end()) continue;  // the new model has no joint of this name
        const Matrix place = flipHandedness(places[size_t(joint - model.joints.begin())]);
        each.object->setLocalPosition(place.at);
        each.object->setLocalRotation(Quat::lookAt(place.z, place.y));
        each.object->setLocalScale({length(place.x), length(place.y), length(place.z)});
    }
}

void ModelView::OnEnable() {
    enabledViews->push_back(this);
    if (_thing) _thing->setVisible(true);
}

void ModelView::OnDisable() {
    std::erase(*enabledViews, this);
    if (_thing) _thing->setVisible(false);
}

void ModelView::followShowcase() {
    const float detail = std::exchange(_isClaimed, false) ? Showcase::detail : 0;
    if (detail == _detailApart) return;
    _detailApart = detail;
    _isNew = true;
    if (_thing) _thing->setApart(detail);
}

void ModelView::load(World& world) {
    if (_thing) {
        _thing->setModel(_model, _vars);
    } else {
        _thing = std::make_unique<Thing>(world, _model, _vars, _detailApart);
        dress();
    }
    _isNew = false;
    _place = ~0u;
    pose();
    onLoaded();
}

void ModelView::placeThing(Thing& thing) {
    if (_place == object().placeVersion()) return;
    thing.setPlace(flipHandedness(object().toWorld()));
    _place = object().placeVersion();  // read after `toWorld`, which may change the version
}

static PerGame<bool> hasShown;

void ModelView::awaitAll() { hasShown = false; }

bool ModelView::updateAll(World& world, bool isCovered) {
    // Building a model takes a few milliseconds, so loading usually has a time limit per frame.
    const std::chrono::milliseconds loadingTime(isCovered ? 10 : 4);
    const auto start = std::chrono::steady_clock::now();
    const bool hasAllTime = !isCovered && !*hasShown;
    std::chrono::steady_clock::duration longest{};
    bool hasTime = true, hasAll = true;
    for (size_t i = 0; i < enabledViews->size(); ++i) {
        ModelView& view = *(*enabledViews)[i];
        view.followShowcase();
        if (view._isNew && hasTime) {
            const auto begin = std::chrono::steady_clock::now();
            view.load(world);
            const auto end = std::chrono::steady_clock::now();
            longest = std::max(longest, end - begin);
            // Whether there is time for another model, even if it takes as long as the slowest so far.
            hasTime = hasAllTime || end - start + longest < loadingTime;
        }
        hasAll &= !view._isNew;
        view.placeNow();
        if (view._thing) view.placeThing(*view._thing);
    }
    hasShown = !isCovered;
    return hasAll;
}
