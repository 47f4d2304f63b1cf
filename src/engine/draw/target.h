#pragma once
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/math/math.h"

struct TargetOptions {
    int samples = 1;  // MSAA samples per pixel, limited to what the driver supports; see WorldPainter::resolveSamples
    bool depth = false;  // adds a depth and stencil buffer; requires `samples` above 1
    bool bytes = false;  // uses TextureFormat::Bytes; requires `samples` to be 1
    // Stores the top row first, like a window, if the driver supports it. Copying to the window is then faster with
    // software rendering, but texture() is upside down.
    bool forWindow = false;
    // Makes a shadow map: only depth, in a repeating texture that shaders read as a sampler2DShadow.
    bool shadow = false;
};

// An off-screen render target. Its first row is the bottom one, unless isFlipped() is true.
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
    bool isFlipped() const { return _isFlipped; }  // whether the top row comes first; see TargetOptions::forWindow
    // Returns the texture that is drawn into. It is empty if the target is multisampled or combines two others.
    const Texture& texture() const { return _texture; }

    void bind() const;                                     // makes this the target of the following draw calls
    void bindSamples(int colorUnit, int depthUnit) const;  // binds colour and depth, which shaders read as sampler2DMS
    // Copies an area, with its depth and stencil, to another target with the same options; only `forWindow` may differ.
    // Use WorldPainter::copySamples for targets with several samples per pixel, which some drivers cannot copy.
    void copy(int x, int y, int width, int height, const RenderTarget& to, int toX, int toY) const;
    void copy(const Rect& area, const RenderTarget& to) const;  // copies whole pixels to the same position
    // Copies only depth and stencil, between targets with several samples. Needs GraphicsCapabilities::copiesPixels.
    void copyDepth(int x, int y, int width, int height, const RenderTarget& to, int toX, int toY) const;
    void show(int width, int height) const;  // copies the image to the window, which has this size
    Picture read() const;

private:
    unsigned _id = 0, _colors = 0, _depth = 0;
    Texture _texture;
    int _width = 0, _height = 0;
    bool _isFlipped = false;
};
