#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "engine/data/json.h"
#include "engine/draw/bounding_box.h"
#include "engine/math/math.h"
#include "engine/world/models/model.h"

class World;

// A model in a world. The constructor adds it to the world, and the destructor removes it.
//
// A thing that has not changed for a moment usually joins the static cache, and is no longer drawn every frame. Call
// setLively for things that hardly ever rest, to keep them out of the cache.
class Thing {
public:
    Thing(World& world, std::string_view model, const Json& variables = {}, float detailApart = 0);
    ~Thing();
    Thing(const Thing&) = delete;

    void setModel(std::string_view model, const Json& variables = {});
    void setPlace(const Matrix& place);
    // Draws an instance of the thing for each of these transforms. Instances have no shadows or outline.
    void setCopies(const std::vector<Matrix>& places);
    void setPose(const std::vector<JointPoseOffset>& pose);  // one offset per joint; see poseClip in clip.h
    void setVisible(bool visible);
    void setOutline(float width, Color color);  // the width is in canvas units; 0 is no outline
    void setShadow(bool shadow);
    void setContactShadow(bool contact);  // whether there is a soft dark patch below the thing
    void setLively(bool lively);
    void setFlash(float share);     // blends the thing to white, from 0 (not at all) to 1
    void setInFront(bool inFront);  // whether the thing is drawn in front of the interface
    // Excludes the thing from the world's picture, so that a showcase can draw it. The next setModel builds its model
    // with this detail. A detail of 0 undoes both.
    void setApart(float detail);

    const Model& model() const { return *_model; }
    const Matrix& place() const { return _place; }
    const std::vector<Matrix>& joints() const { return _joints; }  // the joints' world transforms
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
    // The minimum and maximum corners of the thing's bounding box, in world space.
    Vec3 low() const { return _extent.low; }
    Vec3 high() const { return _extent.high; }

private:
    friend class World;
    void update();  // recalculates the joints and the bounding box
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
    bool _isContactShadowChanged = true;  // set by changes that may affect the contact shadow; a new pose does not
    bool _isContactShadowStill = false;   // whether the contact shadow of a moving thing is in the static cache
    int _standing = 0;                    // for a lively thing: frames without a change of its contact shadow
    bool _fresh = true;                   // whether the thing is new, or was just shown or hidden
    bool _still = false;
    int _resting = 0;  // frames without a change; a fresh thing needs none to join the static cache
};
