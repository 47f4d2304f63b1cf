#pragma once
#include <memory>

#include "engine/canvas/rectangle.h"

class Drawing;
class Painter;
class Region;

ENUM(CanvasSpace, Screen, World)

// A surface of the interface: the elements below it are laid out, pressed and drawn together, and drawn anew only
// when one of them changes. On the screen it covers the interface's area, 1080 x 1920 units scaled to it; in the
// world it lies where its object is. A canvas inside another one is ordered within that one: behind it with
// a negative order, else in front of it, and never past its neighbours.
class Canvas : public Component {
public:
    Canvas();
    ~Canvas() override;

    // What is drawn later lies in front and is pressed first: canvases of the screen after those of the world, then by
    // layer (canvas_layers.json names them, the hindmost first), then by order.
    CanvasSpace space() const { return _space; }
    const std::string& layer() const { return _layer; }
    int order() const { return _order; }
    void setLayer(std::string layer);
    void setOrder(int order);
    bool coversAll() const { return _coversAll; }  // nothing behind it can be seen
    void setCoversAll(bool covers) { _coversAll = covers; }
    bool takesPresses() const { return _takesPresses; }
    void setTakesPresses(bool takes) { _takesPresses = takes; }

    float unit() const;                                // the size of a canvas unit in pixels
    float restingUnit() const;                         // the same, but for what scales it within the outermost canvas
    const Matrix& view() const;                        // from world positions to pixels
    void layOut() { object().rectangle()->layOut(); }  // now, instead of before the next drawing
    void setChanged() { _isChanged = true; }

    // What a finger at this point would touch, the front-most first; also small controls that it only comes near.
    struct Hit {
        SceneObject* object;
        bool isExact;
    };
    void findHits(Vec2 screenPoint, std::vector<Hit>& hits) const { findHits(object(), screenPoint, hits); }

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    CanvasSpace _space = CanvasSpace::Screen;
    std::string _layer = "Default";
    int _order = 0;
    bool _isLandscape = false;  // 1920 x 1080 units
    bool _isScaled = true;      // else a unit is a pixel
    float _matchHeight = 0.5f;  // 0: as wide as its units say, 1: as high
    bool _coversAll = false;
    bool _takesPresses = true;

private:
    friend class Lift;
    friend class Screen;
    void setMerged(bool merged);
    bool isOutermost() const;
    const Canvas* outer() const;
    bool liesBehind(const Canvas& other) const;
    bool isChanged() const { return _isChanged || _drawnPlace != object().placeVersion(); }
    void fitToScreen();
    void findHits(SceneObject& object, Vec2 screenPoint, std::vector<Hit>& hits) const;
    bool owns(const SceneObject& object) const;
    void foresee(Painter& painter);
    void record(Painter& painter, bool isCovered, Region& changes);
    float shownAlpha() const;  // the opacity of all that the canvas stands in
    void paint(Painter& painter, const SceneObject& object, float alpha, Rect window);

    std::unique_ptr<Drawing> _drawing;
    unsigned _drawnPlace = 0;  // the version of the object's place that was drawn
    int _layerPlace = 0;
    int _number = 0;  // of equal ones, the one made last lies in front
    bool _isChanged = true, _isRecorded = false;
    bool _isVeil = false;     // darkens all that lies behind it, as a popup does
    Ref<const Canvas> _host;  // while it is lifted; see Lift
    bool _isMerged = false;   // its elements belong to the canvas around it, as if it were not there
};

// Keeps its element inside the part of the screen that no notch and no round corner covers.
class SafeArea : public Component {
protected:
    void Awake() override;

private:
    void fit();
};
