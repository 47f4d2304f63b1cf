#pragma once
#include "engine/canvas/graphic.h"
#include "engine/draw/target.h"
#include "engine/world/look.h"

class Thing;
class World;

// Shows a close-up of the models in its object's hierarchy. They appear in the interface instead of in the world, with
// their own camera and light, and a transparent background. Place the object anywhere outside the canvases; see
// content/views/Showcase.json. A ShowcaseImage displays the models, and redraws them only after a change.
class Showcase : public Component {
public:
    static constexpr float detail = 2;  // the tessellation detail of models in a showcase

    CloseUpCamera camera;  // its `middle` is relative to this object's position
    Light light;

    // Called every frame: claimAllModels before the models are updated, drawAll afterwards.
    static bool claimAllModels();  // returns whether any showcase is enabled
    static void drawAll(World& world);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class ShowcaseImage;
    void gatherThings(World& world);

    std::vector<Thing*> _things, _thingsBefore;
    CloseUpCamera _drawnCamera;
    Light _drawnLight;
    bool _isChanged = true;  // whether something in the showcase has changed in this frame
};

// Displays what a showcase's camera sees. The render target is freed while the image or its showcase is disabled.
class ShowcaseImage : public Graphic {
public:
    ShowcaseImage() { _takesPresses = false; }
    Showcase* showcase() const { return _showcase.get(); }
    void setShowcase(Showcase* showcase);  // null shows nothing

protected:
    void OnEnable() override;
    void OnDisable() override;
    void paint(Painter& painter) override;

private:
    friend class Showcase;
    void draw(World& world);
    void freePicture();

    Ref<Showcase> _showcase;
    RenderTarget _picture;
};
