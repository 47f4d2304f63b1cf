#pragma once

// What drivers of OpenGL ES 3.1 differ in. Whoever lacks some of it sees the same picture, but a little later, or with
// less smooth edges.
struct GraphicsDriver {
    static constexpr int mostSamples = 4;

    bool drawsOnProcessor = false;
    bool masksSamples = false;   // a shader can choose which samples of a pixel it draws on
    bool copiesPixels = false;   // between surfaces, with all their samples
    bool turnsSurfaces = false;  // can keep their rows as a window does; see TargetOptions::forWindow
    int samples = mostSamples;   // that a pixel of a surface can have; one does not smooth

    static const GraphicsDriver& current();  // of the program; before a Device works, nobody knows it
};
