#pragma once
#include <memory>

#include "engine/scene/scene.h"

class Thing;
class World;
struct Clip;
struct JointPoseOffset;
struct Model;

// Shows a model at its object's place, as long as it is enabled. A model that stands still costs next to nothing; use
// setLively for one that hardly ever stands still. A new model may come a few frames late.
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
    void setShadows(bool shadow, bool contact);  // the shadow that light casts, and the soft dark patch below

    const Model* model() const;  // null until the model is loaded
    Event<> onLoaded;
    // Finds the box around the model in the world, as it was drawn last. Returns false until the model is loaded.
    bool findBox(Vec3& low, Vec3& high) const;
    void setPose(const std::vector<JointPoseOffset>& pose);
    // Changes the pose later: `pose` is called to set it before somebody sees the model or asks where a joint is.
    void poseLater(const Callback<>& pose);

    // Adds the pose that a clip has at this time to what an animator does; time 0 takes it away again.
    void setShape(std::string_view clip, float time);
    float shape(std::string_view clip) const;
    static bool hasShape(std::string_view clip);  // whether there is a clip of this name
    void setFlash(float share);                   // how white the model is, from 0 to 1
    void setInFront(bool inFront);                // whether the model is drawn in front of the interface

    // Returns an object that moves with this part of the model, for things to hang on. Returns null if no part has this
    // name.
    SceneObject* joint(std::string_view name);

    // Brings the things of all enabled views up to date, before the world is drawn. Returns whether all their models
    // are loaded.
    static bool updateAll(World& world, bool isCovered);
    // Makes the next picture wait until every new model is loaded, as the first picture does. Otherwise models may
    // appear some frames late.
    static void awaitAll();

protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual void placeThing(Thing& thing);  // called before each drawing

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
    unsigned _place = 0;                // the version of the object's place that is shown
    bool _isNew = true;                 // whether the model or its vars have changed
    const Model* _modelToBe = nullptr;  // the new model, if somebody has needed it before it is shown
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
    Callback<> _pose;  // the last function that was given to `poseLater`
    bool _isPoseDue = false;
    std::vector<Shape> _shapes;
    std::vector<JointObject> _joints;
};
