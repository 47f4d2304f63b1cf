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

// Draws things and the ground with the light of a world, on whatever surface is bound.
class WorldPainter {
public:
    WorldPainter();

    void setLook(const Light& light, const Ground& ground, const Vec3& forward);
    // Sets the matrix through which all that follows is drawn; it leads from the world to clip space. An outline of
    // width 1 is `unit` pixels wide.
    void setProjection(const Matrix& toClip, int width, int height, float unit = 1);
    // `toShadows` leads from the world to a place on the map (0…1) and the depth there.
    void setShadows(const Texture& map, const Matrix& toShadows);

    // These functions are the steps in which a picture is drawn.

    enum class ShadowEdges { Soft, Hard };  // the edges of the shadows that fall on things; hard ones are quicker
    void beginThings(ShadowEdges edges);
    void drawThing(const Thing& thing);
    void drawGround(const Rect& area);  // draws an area of the ground, given by x and z
    void addContactShadow(const Thing& thing);
    void drawContactShadows();                            // draws all that were added
    static float contactShadowReach(const Thing& thing);  // how far it reaches beyond the thing's foot
    void beginFlatShadows();                              // darkens a pixel only once, however many shadows meet there
    void drawFlatShadow(const Thing& thing);
    void beginOutlines();
    void drawOutline(const Thing& thing);

    void setScissor(int x, int y, int width, int height);  // limits the drawing to this area, in pixels, until `end`
    void clear();                                          // makes pixels transparent, and forgets their depth
    void drawPicture(const Texture& picture);  // draws over what is there, except where the picture is empty
    // Draws the picture `factor` times as large as the surface, so that its middle fills the surface.
    void magnify(const Texture& picture, float factor);

    // Resolves the samples of `frame` in these areas and draws the result at the same places of the bound surface,
    // which may be smaller. The driver could do this itself, but would compile a shader at each start, which takes as
    // long as several frames.
    void resolveSamples(const RenderTarget& frame, const std::vector<Rect>& areas);
    // Copies an area between surfaces that have several samples a pixel, with its colour and depth. `from` must have an
    // empty stencil there.
    void copySamples(const RenderTarget& from, int x, int y, int width, int height, const RenderTarget& to, int toX,
                     int toY);

    // Flushes what has been prepared so far. The software renderer's threads begin with that, while more is being
    // prepared.
    void flush();

    void beginShadowMap();
    void drawIntoShadowMap(const Thing& thing);
    void end();  // switches off the graphics settings that other code does not expect

private:
    // A shader and the locations of the uniforms that differ from thing to thing.
    struct Program {
        Shader shader;
        int joints, occlusion, flash, area, push, lineColor;
        Program(const char* name, const char* vertex, const char* pixel, const std::string& settings = "");
    };
    void start(const Program& program);
    void draw(const Program& program, const Thing& thing, const Model& model, size_t indexCount);
    void drawInstanced(const Thing& thing);
    void drawOuter(const Program& program, const Thing& thing);  // draws only the triangles that make its outline

    // The std140 block `Scene` of all shaders.
    struct Scene {
        float toClip[16], toShadows[16];
        float light[4], shadowLight[4], toCamera[4], halfway[4];
        Color key, sky, bounce, haze;
        Color strengths;  // rim, shadow, first and last row of the haze
        Color tileA, tileB, seam, bank;
        Color movingShadow, contact;
        Color pale;
        float paleColumns[4];
    };
    Scene _scene{};
    bool _sceneChanged = true;
    Vec3 _outlinePush;  // how far an outline of width 1 reaches beyond its thing, and lies behind it, on the surface
    UniformBuffer _sceneBuffer;
    Program _softThing, _hardThing, _copies, _ground, _contactShadow, _flatShadow, _outline, _map, _picture, _resolve;
    std::optional<Program> _copySample;  // made only for the few drivers that need it
    // What the shader is told at each corner of a contact shadow.
    struct ContactShadowCorner {
        Vec2 corner;
        Color foot, soft;
    };
    std::vector<ContactShadowCorner> _contactShadows;
    std::vector<uint32_t> _order;
    Mesh _square, _contactShadowMesh;
    const Texture* _shadowMap = nullptr;
    const Program* _thing = nullptr;  // the program that draws things now, with soft or hard shadows
    size_t _prepared = 0;             // the number of indexes since the last `flush`
};
