#include "engine/world/model_copies.h"

#include <cmath>
#include <map>
#include <utility>

#include "engine/world/thing.h"

CONTENT(ModelCopies, "model", _model, "vars", _vars)
CONTENT(ModelCopy, "model", _model)
CONTENT(LineView, "model", _model, "vars", _vars, "width", _width)

void ModelCopies::clear() {
    _places.clear();
    _changed = true;
}

void ModelCopies::add(const Matrix& place) {
    _places.push_back(flipHandedness(place));
    _changed = true;
}

void ModelCopies::placeThing(Thing& thing) {
    if (std::exchange(_changed, false) || !thing.copies()) thing.setCopies(_places);
}

// Draws all the enabled ModelCopy components of one model and scope.
class SharedCopies : public ModelCopies {
public:
    static SharedCopies& of(Scope& scope, const std::string& model) {
        static PerGame<std::map<std::pair<Scope*, std::string>, Ref<SharedCopies>>> all;
        Ref<SharedCopies>& shared = (*all)[{&scope, model}];
        if (!shared) {
            shared = &(new SceneObject(scope, model))->add<SharedCopies>();
            shared->setModel(model);
        }
        return *shared;
    }

    std::vector<const SceneObject*> objects;

protected:
    void placeThing(Thing& thing) override {
        clear();
        for (const SceneObject* each : objects) add(each->toWorld());
        ModelCopies::placeThing(thing);
    }
};

void ModelCopy::OnEnable() {
    _shared = &SharedCopies::of(object().scope(), _model);
    _shared->objects.push_back(&object());
}

void ModelCopy::OnDisable() {
    if (_shared) std::erase(_shared->objects, &object());
}

void LineView::setPoints(std::span<const Vec3> points) {
    clear();
    for (size_t i = 1; i < points.size(); ++i) {
        const Vec3 along = points[i] - points[i - 1];
        if (length(along) < 1e-5f) continue;
        const Vec3 way = normalized(along);
        const Vec3 side = normalized(cross(way, std::abs(way.z) < 0.9f ? Vec3{0, 0, 1} : Vec3{1, 0, 0}));
        add({side * _width, along, cross(side, way) * _width, points[i - 1]});
    }
}
