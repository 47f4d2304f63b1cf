#pragma once
#include <memory>

#include "engine/canvas/rectangle.h"

class Drawing;
class Painter;
class PixelRegion;

ENUM(CanvasSpace, Screen, World)

// The root of a group of interface elements. The elements below it in the tree are laid out, hit-tested and drawn
// together, and are redrawn when one of them changes. An outermost canvas on the screen covers the interface's area,
// which is 1080 x 1920 canvas units on a 9:16 screen. A canvas in the world is positioned by its object's transform.
//
// Canvases can be nested. An inner canvas without a layer of its own is in front of the outer one, or behind it if its
// order is negative. Unrelated canvases are never drawn between the two.
class Canvas : public Component {
public:
    Canvas();
    ~Canvas() override;

    // These values determine the draw order. Canvases in the world are drawn before those on the screen. After that,
    // they are sorted by layer (canvas_layers.json lists the layers from back to front), then by order. Canvases drawn
    // later are in front and receive touches first.

    CanvasSpace space() const { return _space; }
    const std::string& layer() const { return _layer; }
    int order() const { return _order; }
    void setLayer(std::string layer);
    void setOrder(int order);

    bool coversAll() const { return _coversAll; }  // whether it hides everything behind it
    void setCoversAll(bool covers) { _coversAll = covers; }
    bool takesPresses() const { return _takesPresses; }
    void setTakesPresses(bool takes) { _takesPresses = takes; }

    float unit() const;                                // the size of a canvas unit in pixels
    float restingUnit() const;                         // the unit() of the outermost canvas to which this one belongs
    const Matrix& view() const;                        // transforms world positions to pixels
    void layOut() { object().rectangle()->layOut(); }  // lays out its elements now instead of before the next draw
    void setChanged() { _isChanged = true; }

    // An object that a touch would hit.
    struct Hit {
        SceneObject* object;
        bool isExact;  // true on a graphic that takes presses; false if the point is only in a control's hit area
    };
    // Adds the objects of this canvas that a touch at this point would hit, from front to back.
    void findHits(Vec2 screenPoint, std::vector<Hit>& hits) const { findHits(object(), screenPoint, hits); }

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    CanvasSpace _space = CanvasSpace::Screen;
    std::string _layer = "Default";
    int _order = 0;
    bool _isLandscape = false;  // whether it is designed for 1920 x 1080 units instead of 1080 x 1920
    bool _isScaled = true;      // whether it scales with the screen; if not, a unit is one pixel
    float _matchHeight = 0.5f;  // 0: scales with the area's width, 1: with its height; values in between blend the two
    bool _coversAll = false;
    bool _takesPresses = true;

private:
    friend class RaisedElement;
    friend class Screen;
    void setMerged(bool merged);
    bool isOutermost() const;
    const Canvas* outer() const;
    bool liesBehind(const Canvas& other) const;
    bool isChanged() const { return _isChanged || _drawnVersion != object().placeVersion(); }
    void fitToScreen();
    void findHits(SceneObject& object, Vec2 screenPoint, std::vector<Hit>& hits) const;
    bool owns(const SceneObject& object) const;
    void prefetch(Painter& painter);
    void record(Painter& painter, bool isCovered, PixelRegion& changes);
    float shownAlpha() const;  // the combined alpha of the groups around the canvas
    void paint(Painter& painter, const SceneObject& object, float alpha, Rect window);

    std::unique_ptr<Drawing> _drawing;
    unsigned _drawnVersion = 0;  // the object's placeVersion() when the canvas was last updated
    int _layerIndex = 0;
    int _number = 0;  // creation number, a tie-breaker: of two canvases with the same order, the newer one is in front
    bool _isChanged = true, _isRecorded = false;
    bool _isVeil = false;     // whether it darkens everything behind it, as a popup does
    Ref<const Canvas> _host;  // the canvas that a RaisedElement has put this one into
    bool _isMerged = false;   // if true, this canvas is ignored, and its elements belong to the enclosing canvas
};

// Makes its element fill the screen's safe area, clear of notches and rounded corners.
class SafeArea : public Component {
protected:
    void Awake() override;

private:
    void fit();
};
