#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "engine/data/json.h"
#include "engine/draw/bounding_box.h"
#include "engine/math/math.h"
#include "engine/world/models/model.h"

class World;

// Shows a model in a world, from the construction of this object to its end.
//
// A thing that changes is drawn anew in each frame. A thing that has rested for a moment becomes part of the static
// cache. This happens by itself, but setLively should be called for things that hardly ever rest.
class Thing {
public:
    Thing(World& world, std::string_view model, const Json& variables = {}, float detailApart = 0);
    ~Thing();
    Thing(const Thing&) = delete;

    void setModel(std::string_view model, const Json& variables = {});
    void setPlace(const Matrix& place);
    // From now on the thing stands at all of these places, without shadows and outline, and is drawn instanced.
    void setCopies(const std::vector<Matrix>& places);
    void setPose(const std::vector<JointPoseOffset>& pose);  // as poseClip gives it; see clip.h
    void setVisible(bool visible);
    void setOutline(float width, Color color);  // the width is in canvas units; 0 is no outline
    void setShadow(bool shadow);
    void setContactShadow(bool contact);  // whether a soft dark patch lies below the thing
    void setLively(bool lively);
    void setFlash(float share);     // how white the thing is, from 0 to 1
    void setInFront(bool inFront);  // whether the thing is drawn in front of the interface
    // Takes the thing out of the world's picture. From the next setModel on, its model is made with this detail. A
    // detail of 0 undoes both.
    void setApart(float detail);

    const Model& model() const { return *_model; }
    const Matrix& place() const { return _place; }
    const std::vector<Matrix>& joints() const { return _joints; }  // the joints' places in the world
    const std::optional<std::vector<Matrix>>& copies() const { return _copies; }
    bool visible() const { return _visible && !(_copies && _copies->empty()); }
    bool shadow() const { return _shadow && !_copies; }
    bool contactShadow() const { return _contactShadow && !_copies; }
    float outlineWidth() const { return _copies ? 0 : _outlineWidth; }
    Color outlineColor() const { return _outlineColor; }
    float flash() const { return _flash; }
    bool inFront() const { return _inFront; }

    bool still() const { return _still; }  // whether the thing is part of the static cache
    // For a moving thing: whether its contact shadow is drawn together with it, and not in the static cache.
    bool movesContactShadow() const { return contactShadow() && !_isContactShadowStill; }
    // The corners of the box around the thing, in the world.
    Vec3 low() const { return _extent.low; }
    Vec3 high() const { return _extent.high; }

private:
    friend class World;
    void update();  // brings the joints and the box up to date after changes
    void includeCopies();

    World& _world;
    const Model* _model = nullptr;
    Matrix _place;
    std::optional<std::vector<Matrix>> _copies;
    std::vector<JointPoseOffset> _pose;
    float _outlineWidth = 0, _flash = 0, _detailApart = 0;
    Color _outlineColor;
    bool _visible = true, _shadow = true, _contactShadow = true, _lively = false, _inFront = false;

    std::vector<Matrix> _joints;
    BoundingBox _extent{{}, {}};

    bool _changed = true;
    bool _isContactShadowChanged = true;  // a new pose does not change it
    bool _isContactShadowStill = false;   // whether it is part of the static cache, as it has stood there for a while
    int _standing = 0;                    // frames without a change of the contact shadow
    bool _fresh = true;                   // whether the thing has just come into sight
    bool _still = false;
    int _resting = 0;  // frames without a change
};
