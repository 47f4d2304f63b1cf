#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/mesh.h"
#include "engine/draw/shader.h"
#include "engine/world/look.h"

class RenderTarget;
class Texture;
class Thing;
struct Model;

// Draws the things and the ground of a world on the bound render target.
class WorldPainter {
public:
    WorldPainter();

    void setLook(const Light& light, const Ground& ground, const Vec3& forward);
    // Sets the matrix that transforms world space to clip space in the following calls. An outline of width 1 is `unit`
    // pixels wide.
    void setProjection(const Matrix& toClip, int width, int height, float unit = 1);
    // `toShadows` transforms world space to texture coordinates on the map (0…1) and depth.
    void setShadows(const Texture& map, const Matrix& toShadows);

    // These functions are the steps of drawing a picture.

    enum class ShadowEdges { Soft, Hard };  // the edges of shadows that fall on things; hard edges are faster
    void beginThings(ShadowEdges edges);
    void drawThing(const Thing& thing);
    void drawGround(const Rect& area);  // draws an area of the ground, given by x and z
    void addContactShadow(const Thing& thing);
    void drawContactShadows();                            // draws the added shadows, and clears the list
    static float contactShadowReach(const Thing& thing);  // how far the shadow reaches beyond the thing's footprint
    void beginFlatShadows();                              // overlapping shadows darken a pixel only once
    void drawFlatShadow(const Thing& thing);
    void beginOutlines();
    void drawOutline(const Thing& thing);

    void setScissor(int x, int y, int width, int height);  // limits the drawing to this area, in pixels, until `end`
    void clear();                                          // clears colour (to transparent), depth and stencil
    void drawPicture(const Texture& picture);              // blends the picture over what is there
    // Draws the picture enlarged by `factor`, so that its middle fills the surface.
    void magnify(const Texture& picture, float factor);

    // Resolves these areas of the multisampled `frame` to the same areas of the bound surface, which may be smaller.
    // The driver could do this itself, but would compile a shader each time the game starts, which takes as long as
    // several frames.
    void resolveSamples(const RenderTarget& frame, const std::vector<Rect>& areas);
    // Copies the colour and depth of an area between multisampled surfaces. The stencil of `from` must be empty there.
    void copySamples(const RenderTarget& from, int x, int y, int width, int height, const RenderTarget& to, int toX,
                     int toY);

    // Flushes the draw calls so far. The software renderer's threads start on them while more are being prepared.
    void flush();

    void beginShadowMap();
    void drawIntoShadowMap(const Thing& thing);
    void end();  // restores the OpenGL state that other code expects

private:
    // A shader, with the locations of uniforms that change between draw calls.
    struct Program {
        Shader shader;
        int joints, occlusion, flash, area, push, lineColor;
        Program(const char* name, const char* vertex, const char* pixel, const std::string& settings = "");
    };
    void start(const Program& program);
    void draw(const Program& program, const Thing& thing, const Model& model, size_t indexCount);
    void drawInstanced(const Thing& thing);
    void drawOuter(const Program& program, const Thing& thing);  // draws only the outer triangles of the model

    // Mirrors the std140 uniform block `Scene` of the shaders.
    struct Scene {
        float toClip[16], toShadows[16];
        float light[4], shadowLight[4], toCamera[4], halfway[4];
        Color key, sky, bounce, haze;
        Color strengths;  // strength of rim light and shadows; first and last row of the haze
        Color tileA, tileB, seam, bank;
        Color movingShadow, contact;
        Color pale;
        float paleColumns[4];
    };
    Scene _scene{};
    bool _sceneChanged = true;
    Vec3 _outlinePush;  // clip-space offset of an outline of width 1: sideways, upwards and back
    UniformBuffer _sceneBuffer;
    Program _softThing, _hardThing, _copies, _ground, _contactShadow, _flatShadow, _outline, _map, _picture, _resolve;
    std::optional<Program> _copySample;  // created only for drivers that cannot copy multisampled surfaces
    // A vertex of a contact shadow's quad.
    struct ContactShadowCorner {
        Vec2 corner;
        Color foot, soft;
    };
    std::vector<ContactShadowCorner> _contactShadows;
    std::vector<uint32_t> _order;
    Mesh _square, _contactShadowMesh;
    const Texture* _shadowMap = nullptr;
    const Program* _thing = nullptr;  // the program that currently draws things, with soft or hard shadows
    size_t _prepared = 0;             // the number of indexes since the last `flush`
};
