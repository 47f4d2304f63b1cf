#pragma once

// Abilities that some drivers of OpenGL ES 3.1 lack. Without them the picture is the same, but takes a little longer or
// has less smooth edges.
struct GraphicsCapabilities {
    static constexpr int mostSamples = 4;

    bool rendersInSoftware = false;
    bool masksSamples = false;   // whether a shader can choose which samples of a pixel it draws on
    bool copiesPixels = false;   // whether pixels can be copied between surfaces, with all their samples
    bool flipsSurfaces = false;  // whether surfaces can have the row order of a window; see TargetOptions::forWindow
    int samples = mostSamples;   // how many samples a pixel of a surface can have; with one, edges are not smoothed

    static const GraphicsCapabilities& current();  // a Device must work before this is called
};
