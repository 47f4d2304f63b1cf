#pragma once

// Properties of the graphics driver. Some OpenGL ES 3.1 drivers lack optional features: frames then take longer, or
// edges are less smooth.
struct GraphicsCapabilities {
    static constexpr int mostSamples = 4;

    bool rendersInSoftware = false;
    bool masksSamples = false;   // whether shaders can choose which samples of a pixel they write (gl_SampleMask)
    bool copiesPixels = false;   // whether pixels can be copied between render targets, with all their samples
    bool flipsSurfaces = false;  // whether render targets can store the top row first; see TargetOptions::forWindow
    int samples = mostSamples;   // maximum number of MSAA samples per pixel; 1 means no anti-aliasing

    static const GraphicsCapabilities& current();  // returns the defaults above until there is a working Device
};
