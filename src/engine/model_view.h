#pragma once
#include "engine/scene.h"

class Thing;
class World;
struct JointPose;
struct Model;

// Shows a model of content/models/ at its object's place, as long as it is enabled. What stands still costs next to
// nothing; what hardly ever does should be lively. A model that is new to the game may come a few frames late.
class ModelView : public Component {
public:
    ~ModelView() override;

    void setModel(std::string name, Json vars = Json::object());
    void setVar(std::string_view name, const Json& value);  // a colour, a hat, a tool
    void setOutline(float width, const Color& color);       // in canvas units; 0 is none
    void setLively(bool lively);
    void setShadows(bool shadow, bool contact);  // the one that light casts, and the soft dark patch below

    const Model* model() const;  // null until it has come
    Event<> onLoaded;
    void setPose(const std::vector<JointPose>& pose);

    // Brings a world up to date, before it is drawn.
    static void showAll(World& world);

protected:
    void OnEnable() override;
    void OnDisable() override;

    std::string _model;
    Json _vars = Json::object();
    float _outline = 0;
    Color _outlineColor;
    bool _lively = false, _shadow = true, _contact = true;

private:
    void load(World& world);
    void dress();

    Thing* _thing = nullptr;
    unsigned _place = 0;  // the version of the object's place that is shown
    bool _isNew = true;   // the model or its vars have changed
};
