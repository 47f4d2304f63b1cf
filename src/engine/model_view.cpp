#include "engine/model_view.h"

#include <chrono>

#include "engine/world/thing.h"

CONTENT(ModelView, "model", _model, "vars", _vars, "outline", _outline, "outlineColor", _outlineColor, "lively",
        _lively, "shadow", _shadow, "contact", _contact)

static PerGame<std::vector<ModelView*>> enabledViews;

ModelView::~ModelView() { delete _thing; }

void ModelView::setModel(std::string name, Json vars) {
    if (name == _model && vars == _vars) return;
    _model = std::move(name);
    _vars = std::move(vars);
    _isNew = true;
}

void ModelView::setVar(std::string_view name, const Json& value) {
    if (_vars[name] == value) return;
    _vars.set(name, value);
    _isNew = true;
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
    _contact = contact;
    dress();
}

void ModelView::dress() {
    if (!_thing) return;
    _thing->setOutline(_outline, _outlineColor);
    _thing->setLively(_lively);
    _thing->setShadow(_shadow);
    _thing->setContact(_contact);
}

const Model* ModelView::model() const { return _thing ? &_thing->model() : nullptr; }

void ModelView::setPose(const std::vector<JointPose>& pose) {
    if (_thing) _thing->setPose(pose);
}

void ModelView::OnEnable() {
    enabledViews->push_back(this);
    if (_thing) _thing->setVisible(true);
}

void ModelView::OnDisable() {
    std::erase(*enabledViews, this);
    if (_thing) _thing->setVisible(false);
}

void ModelView::load(World& world) {
    if (_thing) {
        _thing->setModel(_model, _vars);
    } else {
        _thing = new Thing(world, _model, _vars);
        dress();
    }
    _isNew = false;
    _place = ~0u;
    onLoaded();
}

void ModelView::showAll(World& world) {
    // Making a model takes some milliseconds. The first picture waits for all of them, later ones only for a few.
    static constexpr std::chrono::milliseconds loadingTime(4);
    static PerGame<bool> hasShown;
    const auto start = std::chrono::steady_clock::now();
    bool hasTime = true;
    for (size_t i = 0; i < enabledViews->size(); ++i) {
        ModelView& view = *(*enabledViews)[i];
        if (view._isNew && hasTime) {
            view.load(world);
            hasTime = !*hasShown || std::chrono::steady_clock::now() - start < loadingTime;
        }
        const unsigned place = view.object().placeVersion();
        if (!view._thing || view._place == place) continue;
        view._place = place;
        view._thing->setPlace(otherSpace(view.object().toWorld()));
    }
    hasShown = true;
}
