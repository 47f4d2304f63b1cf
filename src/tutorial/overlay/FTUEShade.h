#pragma once
#include <span>

#include "engine/canvas/graphic.h"
#include "engine/draw/color8.h"
#include "engine/draw/texture.h"

// Dims the whole screen except for holes with soft, rounded edges. All holes are drawn into one small texture that is
// stretched over the screen, so they may overlap.
class FTUEShade : public Graphic {
public:
    void SetHoles(std::span<const Rect> holes);  // in pixels
    const std::vector<Rect>& Holes() const { return _holes; }
    float CoverAt(Vec2 point) const;  // returns the shade's relative opacity at this point, from 0 in a hole to 1

protected:
    void paint(Painter& painter) override;

    float _softness = 48;  // the width of the soft edges, in canvas units

private:
    void FillPicture(Vec2 screen);

    std::vector<Rect> _holes;
    std::vector<Color8> _pixels;
    Texture _picture;
    float _edge = 1;  // the width of the soft edges, in pixels
};
