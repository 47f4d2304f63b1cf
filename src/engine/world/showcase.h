#pragma once
#include "engine/canvas/graphic.h"
#include "engine/draw/target.h"
#include "engine/world/look.h"

class Thing;
class World;

// Takes the models below its object out of the world, and shows them close up in the interface: on a clear background,
// with a camera and a light of their own. A showcase stands anywhere outside the canvases; see
// content/views/Showcase.json. Nothing is drawn while no ShowcaseImage shows it, or while nothing in it changes.
class Showcase : public Component {
public:
    static constexpr float detail = 2;  // the detail of the models in a showcase

    CloseUpCamera camera;  // its `middle` counts from the place of this object
    Light light;

    // Called in each frame: claimAllModels before the models are brought up to date, drawAll after that.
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

// Shows what a showcase's camera sees, with as many pixels as its element has. The picture is freed while the element
// is hidden.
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
