#pragma once
#include <memory>

#include "engine/scene/scene.h"

struct Clip;
class Thing;
class World;
struct JointPose;
struct Model;

// Shows a model of content/models/ at its object's place, as long as it is enabled. What stands still costs next to
// nothing; what hardly ever does should be lively. A model that is new to the game may come a few frames late.
class ModelView : public Component, private Placer {
public:
    ModelView();
    ~ModelView() override;

    void setModel(std::string_view name, const Json& vars = Json::object());
    const std::string& name() const { return _model; }
    const Json& vars() const { return _vars; }
    void setVars(const Json& vars) { setModel(_model, vars); }
    void setVar(std::string_view name, const Json& value);  // a colour, a hat, a tool
    void setOutline(float width, const Color& color);       // in canvas units; 0 is none
    float outline() const { return _outline; }
    const Color& outlineColor() const { return _outlineColor; }
    void setLively(bool lively);
    void setShadows(bool shadow, bool contact);  // the one that light casts, and the soft dark patch below

    const Model* model() const;  // null until it has come
    Event<> onLoaded;
    bool findBox(Vec3& low, Vec3& high) const;  // around it in the world, as it was drawn last; false before that
    void setPose(const std::vector<JointPose>& pose);
    // It has another pose by now. `pose` sets it, before somebody sees the model or asks where a joint is.
    void poseLater(const Callback<>& pose);

    // On top of what an animator does, the model stands as a clip of content/models/ has it at a time; at 0 it rests.
    void setShape(std::string_view clip, float time);
    float shape(std::string_view clip) const;
    static bool hasShape(std::string_view clip);  // whether there is such a clip
    void setFlash(float share);                   // how white it is, from 0 to 1
    void setInFront(bool inFront);                // of the interface

    // An object that moves with a part of the model, for things to hang on; null if no part has this name.
    SceneObject* joint(std::string_view name);

    // Brings a world up to date, before it is drawn; whether no model is missing any more.
    static bool showAll(World& world, bool isCovered);
    // The next picture waits for every new model, as does the first one and that after something has covered the world.
    static void awaitAll();

protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual void placeThing(Thing& thing);  // before each drawing

    std::string _model;
    Json _vars = Json::object();
    float _outline = 0;
    Color _outlineColor;
    bool _lively = false, _shadow = true, _contact = true;

private:
    friend class Showcase;
    void load(World& world);
    void followShowcase();
    void dress();
    const Model* modelToBe();
    void placeNow() override;
    void pose();
    void moveJoints(const std::vector<JointPose>& pose);

    std::unique_ptr<Thing> _thing;
    unsigned _place = 0;                // the version of the object's place that is shown
    bool _isNew = true;                 // the model or its vars have changed
    const Model* _modelToBe = nullptr;  // once somebody needs it before it is shown
    float _flash = 0;
    bool _inFront = false;
    bool _isClaimed = false;  // by a showcase, for this frame
    float _detailApart = 0;   // while it stands in one

    struct Shape {
        const Clip* clip;
        float time;
    };
    struct JointObject {
        std::string joint;
        Ref<SceneObject> object;
    };
    std::vector<JointPose> _animated;
    Callback<> _pose;  // that is still to be called
    bool _isPoseDue = false;
    std::vector<Shape> _shapes;
    std::vector<JointObject> _joints;
};
