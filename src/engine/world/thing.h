#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "engine/data/json.h"
#include "engine/draw/box_around.h"
#include "engine/math/math.h"
#include "engine/world/models/model.h"

class World;

// A model that stands in a world from its construction to its end.
//
// What changes is drawn anew in each frame; what has rested for a moment becomes part of the still picture. Nobody
// needs to care, but things that hardly ever rest should be told to be lively.
class Thing {
public:
    Thing(World& world, std::string_view model, const Json& variables = {}, float detailApart = 0);
    ~Thing();
    Thing(const Thing&) = delete;

    void setModel(std::string_view model, const Json& variables = {});
    void setPlace(const Matrix& place);
    // From now on it stands at all of these places, without shadows and outline, and is drawn in one call.
    void setCopies(const std::vector<Matrix>& places);
    void setPose(const std::vector<JointPose>& pose);  // as poseClip gives it; see clip.h
    void setVisible(bool visible);
    void setOutline(float width, Color color);  // in canvas units; 0 is none
    void setShadow(bool shadow);
    void setContact(bool contact);  // the soft dark patch below
    void setLively(bool lively);
    void setFlash(float share);     // how white it is, from 0 to 1
    void setInFront(bool inFront);  // of the interface
    // It is no part of the world's picture, and made with a detail of its own from the next setModel on; 0 undoes that.
    void setApart(float detail);

    const Model& model() const { return *_model; }
    const Matrix& place() const { return _place; }
    const std::vector<Matrix>& joints() const { return _joints; }  // where they are in the world
    const std::optional<std::vector<Matrix>>& copies() const { return _copies; }
    bool visible() const { return _visible && !(_copies && _copies->empty()); }
    bool shadow() const { return _shadow && !_copies; }
    bool contact() const { return _contact && !_copies; }
    float outlineWidth() const { return _copies ? 0 : _outlineWidth; }
    Color outlineColor() const { return _outlineColor; }
    float flash() const { return _flash; }
    bool inFront() const { return _inFront; }

    bool still() const { return _still; }                              // is part of the still picture
    bool movesContact() const { return contact() && !_isPatchStill; }  // else the still picture has its patch, too
    // The box around all of it.
    Vec3 low() const { return _extent.low; }
    Vec3 high() const { return _extent.high; }

private:
    friend class World;
    void update();  // after changes: the joints and the box
    void includeCopies();

    World& _world;
    const Model* _model = nullptr;
    Matrix _place;
    std::optional<std::vector<Matrix>> _copies;
    std::vector<JointPose> _pose;
    float _outlineWidth = 0, _flash = 0, _detailApart = 0;
    Color _outlineColor;
    bool _visible = true, _shadow = true, _contact = true, _lively = false, _inFront = false;

    std::vector<Matrix> _joints;
    BoxAround _extent{{}, {}};

    bool _changed = true;
    bool _isPatchChanged = true;  // the contact patch below it, which a new pose does not change
    bool _isPatchStill = false;   // is part of the still picture, as the thing has stood there for a while
    int _standing = 0;            // frames without a change of the patch
    bool _fresh = true;           // has just come into sight
    bool _still = false;
    int _resting = 0;  // frames without a change
};
