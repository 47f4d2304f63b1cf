#pragma once
#include <memory>
#include <vector>

#include "engine/canvas/backdrop.h"
#include "engine/world/drawing/still_picture.h"
#include "engine/world/look.h"

class KeptPictures;
class ModelLibrary;
class WorldPainter;
class Thing;

// Flat pictures among the things of a world, such as puffs of dust: what stands before them hides them.
class FlatPictures {
public:
    // Gets them ready for a picture of this sharpness, and adds where they lie on it, in its pixels. The z of
    // `toSurface` is the depth of a place.
    virtual void record(const Matrix& toSurface, float sharpness, std::vector<Rect>& areas) = 0;
    virtual void draw(const RenderTarget& target) = 0;

protected:
    ~FlatPictures() = default;
};

// Things on a ground, and the camera and light that show them. What stands still is drawn once and kept; each frame
// costs no more than what moves in it.
class World : public Backdrop {
public:
    // `detail` scales the steps of round shapes: 1 for a picture of 1080 x 1920 pixels, 0.7 for half of that.
    explicit World(ModelLibrary& models, float detail = 1);
    ~World();
    World(const World&) = delete;

    Camera camera;
    Light light;
    Ground ground;
    bool isVeiled = false;  // by a popup; then nothing stands in front of the interface
    // Pixels of the picture for one of the screen's, in each direction; see Sharpness. On the same screen, a picture
    // with another sharpness is made ready little by little, unseen, and only then shown.
    float sharpness = 1;

    // Draws what has changed since the last time, for a screen of this size. The rest stays in the picture from frame
    // to frame.
    void draw(int width, int height, FlatPictures* pictures = nullptr);
    void stay() { _changed.clear(); }  // instead, where the picture is good enough as it is
    const RenderTarget& picture();
    float shownSharpness() const { return _shownSharpness; }
    bool isPreparing() const { return _coming != nullptr; }  // a picture with another sharpness

    bool hasPicture(int width, int height) const;  // for a screen of this size, from an earlier frame
    std::span<const Rect> changed() const override { return _changed; }
    void show(std::span<const Rect> areas, const RenderTarget& screen) override;
    bool keepsToAreas(const RenderTarget& screen) const override;

    void prepare(int width, int height);  // a part of what `draw` will need, while something covers the screen
    void magnify(float factor, const RenderTarget& to);  // the middle of that picture
    void drawInFront(const RenderTarget& screen);        // what `draw` has prepared to stand in front of the interface
    Rect frontArea() const { return onScreen(_frontArea); }  // where that is; empty if there is nothing
    bool hasFront() const;                                   // whether there is anything like that, or was

    // For things that stand apart: whether any of them has changed since the last time, and a picture of just them, on
    // nothing. It is drawn on `picture`, which is `unitsWide` in the interface; outlines go by that.
    bool update(const std::vector<Thing*>& things);
    void drawApart(const std::vector<Thing*>& things, const CloseUp& closeUp, Light light, const RenderTarget& picture,
                   float unitsWide);

    // Between places in the world and pixels of a screen of this size: View::toScreen and View::ray.
    View view(int width, int height) const { return View(camera, width, height); }

    size_t pagesOfPictures() const;  // kept of what moves; each takes 4 MB
    ModelLibrary& models() const { return _models; }
    float detail() const { return _detail; }

private:
    friend class Thing;
    struct Coming;
    void add(Thing& thing);
    void remove(Thing& thing);
    bool update(Thing& thing);
    void changeStill(const Thing& thing);
    template <class Change>
    void eachStill(Change change);
    void sort();
    void follow(int width, int height);
    void prepareSharpness();
    void prepare(Coming& coming);
    void takeOver(Coming& coming);
    void findChanges(FlatPictures* pictures);
    void drawChanges(FlatPictures* pictures);
    void finish();
    void join(const RenderTarget& picture);
    void prepareFront();
    void keepWithin(const Rect& area);
    Rect onScreen(const Rect& area) const;
    const RenderTarget& frameFor(const RenderTarget& picture);

    ModelLibrary& _models;
    const float _detail;
    std::vector<Thing*> _things, _inFront;
    std::vector<const Thing*> _moving, _drawn;  // the second without those that kept pictures show
    std::unique_ptr<WorldPainter> _painter;
    std::unique_ptr<StillPicture> _still;
    std::unique_ptr<KeptPictures> _kept;
    RenderTarget _picture;
    int _width = 0, _height = 0;  // of the screen
    float _shownSharpness = 1;
    std::unique_ptr<Coming> _coming;
    StillPicture::Place _shown;  // in the picture
    Region _region;              // where it has to be drawn anew
    Region _lively;              // the part that will be drawn anew in the next frame, whatever happens
    std::vector<Rect> _areas, _pictureAreas;
    std::vector<Rect> _changed;  // on the screen
    RenderTarget _frame;         // what moves is drawn here, and after it what stands in front
    bool _isFinished = true;     // the picture shows what has been drawn on the frame
    RenderTarget _frontPicture;
    Rect _frontArea;                          // the rest of that picture is stale
    RenderTarget _shadowsApart, _frameApart;  // the second for pictures that are larger than the frame
};
