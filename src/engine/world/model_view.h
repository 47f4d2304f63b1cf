#pragma once
#include <memory>

#include "engine/scene/scene.h"

class Thing;
class World;
struct Clip;
struct JointPoseOffset;
struct Model;

// Shows a model at its object's position while enabled. A model at rest costs next to nothing; call setLively for one
// that hardly ever rests. A new model may appear a few frames late, because loading is spread over several frames.
class ModelView : public Component, private Placer {
public:
    ModelView();
    ~ModelView() override;

    void setModel(std::string_view name, const Json& vars = Json::object());
    const std::string& name() const { return _model; }
    const Json& vars() const { return _vars; }
    void setVars(const Json& vars) { setModel(_model, vars); }
    void setVar(std::string_view name, const Json& value);  // changes one variable, such as a colour, a hat or a tool
    void setOutline(float width, const Color& color);       // the width is in canvas units; 0 is no outline
    float outline() const { return _outline; }
    const Color& outlineColor() const { return _outlineColor; }
    void setLively(bool lively);
    void setShadows(bool shadow, bool contact);  // `contact` is a soft dark patch below the model

    const Model* model() const;  // null until the model is loaded
    Event<> onLoaded;
    // Finds the model's bounding box in world space, as it was most recently drawn. Returns false until the model is
    // loaded.
    bool findBox(Vec3& low, Vec3& high) const;
    void setPose(const std::vector<JointPoseOffset>& pose);
    // Sets the pose lazily: `pose` is called before the model is drawn or the position of a joint is read.
    void poseLater(const Callback<>& pose);

    // Adds a clip's pose at this time on top of the animator's pose. A time of 0 removes it again.
    void setShape(std::string_view clip, float time);
    float shape(std::string_view clip) const;
    static bool hasShape(std::string_view clip);  // whether there is a clip of this name
    void setFlash(float share);                   // blends the model to white, from 0 (not at all) to 1
    void setInFront(bool inFront);                // whether the model is drawn in front of the interface

    // Returns an object that follows the joint of this name, so that other objects can be attached to it. Returns null
    // if there is no such joint.
    SceneObject* joint(std::string_view name);

    // Updates the things of all enabled views, before the world is drawn. Returns whether all their models are loaded.
    static bool updateAll(World& world, bool isCovered);
    // Makes the next frame that shows the world wait until all new models are loaded. Otherwise, they may appear a few
    // frames late.
    static void awaitAll();

protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual void placeThing(Thing& thing);  // called every frame, before the world is drawn

    std::string _model;
    Json _vars = Json::object();
    float _outline = 0;
    Color _outlineColor;
    bool _lively = false, _shadow = true, _contactShadow = true;

private:
    friend class Showcase;
    void load(World& world);
    void followShowcase();
    void dress();
    const Model* modelToBe();
    void placeNow() override;
    void pose();
    void moveJoints(const std::vector<JointPoseOffset>& pose);

    std::unique_ptr<Thing> _thing;
    unsigned _place = 0;                // the object's placeVersion when the thing was last placed
    bool _isNew = true;                 // whether the model must be loaded, for the first time or after a change
    const Model* _modelToBe = nullptr;  // the new model, if its joints are needed before it is shown
    float _flash = 0;
    bool _inFront = false;
    bool _isClaimed = false;  // whether a showcase has claimed the model for this frame
    float _detailApart = 0;   // the model's detail while a showcase shows it; else 0

    struct Shape {
        const Clip* clip;
        float time;
    };
    struct JointObject {
        std::string joint;
        Ref<SceneObject> object;
    };
    std::vector<JointPoseOffset> _animated;
    Callback<> _pose;  // the latest function passed to `poseLater`
    bool _isPoseDue = false;
    std::vector<Shape> _shapes;
    std::vector<JointObject> _joints;
};
