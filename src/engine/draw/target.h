#pragma once
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/math/math.h"

struct TargetOptions {
    int samples = 1;     // above 1, edges are smoothed as far as the driver can; see WorldPainter::resolveSamples
    bool depth = false;  // adds depth and stencil; needs several samples
    bool bytes = false;  // has TextureFormat::Bytes; needs a single sample
    // Keeps the highest row first, as a window does, if the driver can. This makes copying into the window faster with
    // software rendering. But texture() is then upside down.
    bool forWindow = false;
    bool shadow = false;  // has only a depth, which texture() offers to a sampler2DShadow; the texture repeats
};

// A surface to draw on that is not the window's own. Its first row is the lowest one.
class RenderTarget {
public:
    RenderTarget() = default;
    RenderTarget(int width, int height, TargetOptions options = {});
    // Multiple render targets: a shader's first output goes to `first`, its second to `second`.
    RenderTarget(const RenderTarget& first, const RenderTarget& second);
    RenderTarget(RenderTarget&& other) noexcept;
    RenderTarget& operator=(RenderTarget&& other) noexcept;
    ~RenderTarget();

    int width() const { return _width; }
    int height() const { return _height; }
    unsigned id() const { return _id; }
    bool isFlipped() const { return _isFlipped; }  // the highest row is the first one; see TargetOptions::forWindow
    // The texture with the drawn picture; empty when the target has several samples.
    const Texture& texture() const { return _texture; }

    void bind() const;                                     // makes this the target of all drawing that follows
    void bindSamples(int colorUnit, int depthUnit) const;  // lets shaders read colour and depth, each as a sampler2DMS
    // Copies colour, depth and stencil of an area to another place, or to a target with the same options. Use
    // WorldPainter::copySamples for several samples, as not all drivers can copy them.
    void copy(int x, int y, int width, int height, const RenderTarget& to, int toX, int toY) const;
    void copy(const Rect& area, const RenderTarget& to) const;  // copies whole pixels to the same place
    // Copies only depth and stencil, between targets with several samples. Needs GraphicsCapabilities::copiesPixels.
    void copyDepth(int x, int y, int width, int height, const RenderTarget& to, int toX, int toY) const;
    void show(int width, int height) const;  // shows the picture in the window, which has this size
    Picture read() const;

private:
    unsigned _id = 0, _colors = 0, _depth = 0;
    Texture _texture;
    int _width = 0, _height = 0;
    bool _isFlipped = false;
};
