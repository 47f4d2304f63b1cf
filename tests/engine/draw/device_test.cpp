#include "engine/draw/device.h"

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include "engine/draw/graphics_capabilities.h"
#include "engine/draw/mesh.h"
#include "engine/draw/shader.h"
#include "engine/world/drawing/world_painter.h"
#include "support/log_recorder.h"

TEST(Device, AShaderWithAMistakeIsOneErrorAndDrawsNothing) {
    const Device device(Device::Kind::Offscreen, 8, 8);
    const char* const good = "layout(location = 0) in vec2 at; void main() { gl_Position = vec4(at, 0, 1); }";
    for (const auto& [vertex, pixel] :
         {std::pair(good, "void main() { nonsense }"), std::pair("nonsense", "nonsense")}) {
        const LogRecorder log;
        const Shader shader("broken", vertex, pixel);
        EXPECT_FALSE(shader);
        EXPECT_EQ(log.text().find("Shader broken"), log.text().rfind("Shader broken"));
        EXPECT_TRUE(log.has("Shader broken"));
        shader.use();
        Shader::set(shader.find("color"), Color{1, 0, 0});
        Mesh triangle({VertexField::Float2});
        const Vec2 corners[] = {{-1, -1}, {3, -1}, {-1, 3}};
        const uint32_t order[] = {0, 1, 2};
        triangle.write(corners, sizeof corners, order, 3);
        device.screen().bind();
        glClearColor(0, 0, 1, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        triangle.draw();
        EXPECT_EQ(device.read().at(4, 4)[2], 255);
    }
}

// Even a wide window must show the image upright and unscaled, however the driver presents it.
TEST(Device, AWindowShowsWhatWasDrawn) {
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    Device device(Device::Kind::Window, 1920, 1080);
    unsetenv("SDL_VIDEODRIVER");
    ASSERT_TRUE(device.works());
    ASSERT_EQ(device.width(), 1920);
    const auto fill = [](Rect area, Color color) {
        glEnable(GL_SCISSOR_TEST);
        glScissor(int(area.x), int(area.y), int(area.width), int(area.height));
        glClearColor(color.r, color.g, color.b, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
    };
    device.screen().bind();
    fill({0, 0, 1920, 1080}, {0, 0, 1});
    fill({7, 5, 1, 1}, {1, 0, 0});
    EXPECT_EQ(device.read().at(7, 1080 - 1 - 5)[0], 255);
    device.present();
    // hardware drivers may discard an image after presenting it
    if (!GraphicsCapabilities::current().rendersInSoftware) return;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    const auto redAt = [](int x, int y) {
        unsigned char color[4];
        glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, color);
        return color[0];
    };
    EXPECT_EQ(redAt(7, 5), 255);
    for (const auto& [x, y] : {std::pair(6, 5), {8, 5}, {7, 4}, {7, 6}, {7, 1080 - 1 - 5}}) EXPECT_EQ(redAt(x, y), 0);
}

// Draws a multisampled triangle over the lower left half, and reads it back.
TEST(Device, DrawsWithoutADisplay) {
    Device device(Device::Kind::Offscreen, 40, 40);
    ASSERT_TRUE(device.works());

    Shader shader("test", "layout(location = 0) in vec2 at; void main() { gl_Position = vec4(at, 0, 1); }",
                  "uniform vec4 color; out vec4 result; void main() { result = color; }");
    Mesh triangle({VertexField::Float2});
    const Vec2 corners[] = {{-1, -1}, {1, -1}, {-1, 1}};
    const uint32_t order[] = {0, 1, 2};
    triangle.write(corners, sizeof corners, order, 3);

    RenderTarget smooth(40, 40, {.samples = 4, .depth = true});
    RenderTarget copy(40, 40, {.samples = 4, .depth = true});
    smooth.bind();
    glClearColor(0, 0, 1, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    shader.use();
    Shader::set(shader.find("color"), Color{1, 0, 0});
    triangle.draw();
    smooth.copy(0, 0, 40, 40, copy, 0, 0);
    device.screen().bind();
    WorldPainter().resolveSamples(copy, {{0, 0, 40, 40}});

    Picture picture = device.read();
    EXPECT_EQ(picture.at(2, 37)[0], 255) << "lower left is red";
    EXPECT_EQ(picture.at(37, 2)[2], 255) << "upper right is blue";
    int edge = picture.at(20, 20)[0];
    EXPECT_TRUE(edge > 0 && edge < 255) << "the edge is smooth, not " << edge;
}
