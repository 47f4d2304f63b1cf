#pragma once
#include <span>

#include "engine/world/model_view.h"

// Draws many copies of a model in a single instanced draw call. All copies share one pose, which an Animator or
// setShape can change. Use several ModelCopies for a crowd that should not move in lockstep. Copies have no shadows or
// outlines.
class ModelCopies : public ModelView {
public:
    // These functions manage the copies, which are placed in world space. This object's own transform has no effect.

    void clear();
    void add(const Matrix& place);
    size_t count() const { return _places.size(); }
    Matrix place(size_t copy) const { return flipHandedness(_places[copy]); }

protected:
    void placeThing(Thing& thing) override;

private:
    std::vector<Matrix> _places;  // in the renderer's right-handed space
    bool _changed = false;
};

// Shows a model at its object's position. All copies of a model in one scope share a draw call, so use this for things
// that appear by the hundred, like coins.
class ModelCopy : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override;

    std::string _model;

private:
    Ref<class SharedCopies> _shared;
};

// Draws a line through world positions. The model is stretched along each segment; it must be 1 wide, and reach from
// the origin up to a height of 1.
class LineView : public ModelCopies {
public:
    void setPoints(std::span<const Vec3> points);

protected:
    float _width = 0.1f;
};
