#pragma once
#include <memory>

#include "engine/canvas/rectangle.h"

class Drawing;
class Painter;
class PixelRegion;

ENUM(CanvasSpace, Screen, World)

// A surface of the interface. The elements below it in the tree are laid out, pressed and drawn together, and are drawn
// anew when one of them changes. A canvas on the screen covers the interface's area, which has room for about 1080 x
// 1920 of its units. A canvas in the world lies where its object is.
//
// A canvas may lie inside another. Unless it has a layer of its own, it lies in front of the outer canvas, or behind it
// if its order is negative. No canvas from elsewhere comes between the two.
class Canvas : public Component {
public:
    Canvas();
    ~Canvas() override;

    // These values decide which canvas is drawn first: one in the world comes before one on the screen; then the layer
    // counts (canvas_layers.json names the layers, the hindmost first), then the order. What is drawn later lies in
    // front and is pressed first.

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
    const Matrix& view() const;                        // turns positions in the world into pixels
    void layOut() { object().rectangle()->layOut(); }  // lays out its elements now, instead of before the next drawing
    void setChanged() { _isChanged = true; }

    // An object that a finger at some point would touch.
    struct Hit {
        SceneObject* object;
        bool isExact;  // true on a graphic that takes presses; false anywhere else in a control's touch area
    };
    // Adds the objects of this canvas that a finger at this point would touch, the front-most first.
    void findHits(Vec2 screenPoint, std::vector<Hit>& hits) const { findHits(object(), screenPoint, hits); }

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    CanvasSpace _space = CanvasSpace::Screen;
    std::string _layer = "Default";
    int _order = 0;
    bool _isLandscape = false;  // whether it has 1920 x 1080 units
    bool _isScaled = true;      // whether its units grow with the screen; if not, a unit is a pixel
    float _matchHeight = 0.5f;  // 0: its units fit the width of the area, 1: its height; between: a mean of both
    bool _coversAll = false;
    bool _takesPresses = true;

private:
    friend class RaisedElement;
    friend class Screen;
    void setMerged(bool merged);
    bool isOutermost() const;
    const Canvas* outer() const;
    bool liesBehind(const Canvas& other) const;
    bool isChanged() const { return _isChanged || _drawnPlace != object().placeVersion(); }
    void fitToScreen();
    void findHits(SceneObject& object, Vec2 screenPoint, std::vector<Hit>& hits) const;
    bool owns(const SceneObject& object) const;
    void prefetch(Painter& painter);
    void record(Painter& painter, bool isCovered, PixelRegion& changes);
    float shownAlpha() const;  // the opacity that the groups around the canvas give it
    void paint(Painter& painter, const SceneObject& object, float alpha, Rect window);

    std::unique_ptr<Drawing> _drawing;
    unsigned _drawnPlace = 0;  // the version of the object's place that was drawn
    int _layerPlace = 0;
    int _number = 0;  // grows with each new canvas: of two with the same order, the later one lies in front
    bool _isChanged = true, _isRecorded = false;
    bool _isVeil = false;     // whether it darkens all that lies behind it, as a popup does
    Ref<const Canvas> _host;  // the canvas that a RaisedElement has put this one into
    bool _isMerged = false;   // whether its elements belong to the canvas around it, as if this one were not there
};

// Keeps its element inside the part of the screen that no notch and no round corner covers.
class SafeArea : public Component {
protected:
    void Awake() override;

private:
    void fit();
};
