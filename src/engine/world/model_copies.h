#pragma once
#include <span>

#include "engine/world/model_view.h"

// Shows one model at many places, in a single instanced draw call. All copies have the same pose, which an Animator or
// setShape changes. A crowd that should not march in step needs a few ModelCopies. Copies have no shadows or outlines.
class ModelCopies : public ModelView {
public:
    // These functions handle the places of the copies. They are places in the world, wherever this object is.

    void clear();
    void add(const Matrix& place);
    size_t count() const { return _places.size(); }
    Matrix place(size_t copy) const { return flipHandedness(_places[copy]); }

protected:
    void placeThing(Thing& thing) override;

private:
    std::vector<Matrix> _places;  // in the renderer's space
    bool _changed = false;
};

// Shows a model at its object's place, and is drawn in one call with the other copies of this model. It is meant for
// things that come in hundreds, like coins.
class ModelCopy : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override;

    std::string _model;

private:
    Ref<class SharedCopies> _shared;
};

// A line through points of the world. The model is one piece of the line: it is 1 wide and reaches from the origin to a
// height of 1.
class LineView : public ModelCopies {
public:
    void setPoints(std::span<const Vec3> points);

protected:
    float _width = 0.1f;
};
