#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/shader.h"
#include "engine/draw/vertices.h"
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
    // What follows is drawn through this matrix, from the world to -1…1. Outlines are as many pixels wide as `unit`
    // says.
    void setSurface(const Matrix& toSurface, int width, int height, float unit = 1);
    // `toShadows` leads from the world to the map's place (0…1) and depth.
    void setShadows(const Texture& map, const Matrix& toShadows);

    // In this order:
    enum class ShadowEdges { Soft, Hard };  // of the shadows that fall on things; hard ones are quicker
    void beginThings(ShadowEdges edges);
    void drawThing(const Thing& thing);
    void drawGround(const Rect& area);  // x and z
    // What follows darkens the ground and hides behind things.
    void addContact(const Thing& thing);
    void drawContacts();                            // all that were added
    static float contactReach(const Thing& thing);  // beyond its foot
    void beginFlatShadows();                        // once per pixel, however many meet there
    void drawFlatShadow(const Thing& thing);
    void beginOutlines();
    void drawOutline(const Thing& thing);

    void keepWithin(int x, int y, int width, int height);  // in pixels, until `end`
    void clear();                                          // to nothing, not even a colour
    void drawPicture(const Texture& picture);              // over all that is there, where it is not empty
    void magnify(const Texture& picture, float factor);    // so that its middle fills the surface

    // To the same places of a surface that may be smaller. The driver's own way to do that has to be compiled at each
    // start, which takes as long as several frames; shaders are kept.
    void joinSamples(const RenderTarget& frame, const std::vector<Rect>& areas);
    // RenderTarget::copy with colour and depth of all samples, where the stencil is empty.
    void copySamples(const RenderTarget& from, int x, int y, int width, int height, const RenderTarget& to, int toX,
                     int toY);

    // Where the processor draws, its threads begin with what there is, while more is being prepared.
    void handOver();

    void beginShadowMap();
    void drawIntoShadowMap(const Thing& thing);
    void end();  // leaves nothing set that others would not expect

private:
    // A shader and where it keeps the values that differ from thing to thing.
    struct Program {
        Shader shader;
        int joints, occlusion, flash, area, push, lineColor;
        Program(const char* name, const char* vertex, const char* pixel, const std::string& settings = "");
    };
    void start(const Program& program);
    void draw(const Program& program, const Thing& thing, const Model& model, size_t indexCount);
    void drawCopies(const Thing& thing);
    void drawOuter(const Program& program, const Thing& thing);  // only what makes its outline

    // The std140 block `Scene` of all shaders.
    struct Scene {
        float toSurface[16], toShadows[16];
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
    Vec3 _outlinePush;  // of one canvas unit, on the surface
    ShaderBlock _block;
    Program _softThing, _hardThing, _copies, _ground, _contact, _flat, _outline, _map, _picture, _join;
    std::optional<Program> _copySample;  // made only for the few drivers that need it
    // What the shader is told at each corner of a contact patch.
    struct ContactCorner {
        Vec2 corner;
        Color foot, soft;
    };
    std::vector<ContactCorner> _contacts;
    std::vector<uint32_t> _order;
    Vertices _square, _patches;
    const Texture* _shadowMap = nullptr;
    const Program* _thing = nullptr;  // the one in use
    size_t _prepared = 0;             // indexes in the present portion
};
