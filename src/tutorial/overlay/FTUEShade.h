#pragma once
#include <span>

#include "engine/canvas/graphic.h"
#include "engine/draw/color8.h"
#include "engine/draw/texture.h"

// Covers the whole screen in its colour, except for holes with soft, round edges. Holes may overlap, as all are drawn
// into one small picture that is stretched over the screen.
class FTUEShade : public Graphic {
public:
    void SetHoles(std::span<const Rect> holes);  // in pixels
    const std::vector<Rect>& Holes() const { return _holes; }
    float CoverAt(Vec2 point) const;  // returns how dark the point is, from 0 in a hole to 1

protected:
    void paint(Painter& painter) override;

    float _softness = 48;  // the width of an edge, in canvas units

private:
    void FillPicture(Vec2 screen);

    std::vector<Rect> _holes;
    std::vector<Color8> _pixels;
    Texture _picture;
    float _edge = 1;  // in pixels
};
