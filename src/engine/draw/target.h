#pragma once
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/math/math.h"

struct TargetOptions {
    int samples = 1;     // above 1, edges are smoothed as far as the driver can; see WorldPainter::joinSamples
    bool depth = false;  // depth and stencil, where there are several samples
    bool bytes = false;  // TextureFormat::Bytes, where there is one sample
    // Its rows lie in memory as those of a window, if the driver can turn them: to show it there is no more than a
    // copy, where the processor would else draw each pixel once more. Its texture() is upside down then.
    bool forWindow = false;
    bool shadow = false;  // nothing but depth, which texture() gives to a sampler2DShadow; it repeats
};

// A surface to draw on that is not the window's own. Its first row is the lowest one.
class RenderTarget {
public:
    RenderTarget() = default;
    RenderTarget(int width, int height, TargetOptions options = {});
    // Two surfaces that are drawn on at once, as the first and the second result of a shader.
    RenderTarget(const RenderTarget& first, const RenderTarget& second);
    RenderTarget(RenderTarget&& other) noexcept;
    RenderTarget& operator=(RenderTarget&& other) noexcept;
    ~RenderTarget();

    int width() const { return _width; }
    int height() const { return _height; }
    unsigned id() const { return _id; }
    bool isTurned() const { return _isTurned; }  // made for a window, by a driver that can do so
    // What has been drawn; empty when the target has several samples.
    const Texture& texture() const { return _texture; }

    void bind() const;                                     // draws go here from now on, over its whole size
    void bindSamples(int colorUnit, int depthUnit) const;  // for shaders, which read each as a sampler2DMS
    // Copies colour, depth and stencil of an area to another place or target of the same options. Several samples go
    // by WorldPainter::copySamples, as not every driver copies them.
    void copy(int x, int y, int width, int height, const RenderTarget& to, int toX, int toY) const;
    void copy(const Rect& area, const RenderTarget& to) const;  // whole pixels, to the same place
    // Only the depth and stencil of several samples, where the driver copies pixels.
    void copyDepth(int x, int y, int width, int height, const RenderTarget& to, int toX, int toY) const;
    void show(int width, int height) const;  // in the window, which has this size
    Picture read() const;

private:
    unsigned _id = 0, _colors = 0, _depth = 0;
    Texture _texture;
    int _width = 0, _height = 0;
    bool _isTurned = false;
};
