#pragma once
#include <cstddef>
#include <string_view>

#include "engine/math/math.h"

// A program that draws triangles. Both sources are OpenGL ES 3.1 without the #version and precision lines.
class Shader {
public:
    Shader() = default;
    // Logs the first mistake in the sources under `name`; a shader with a mistake draws nothing.
    Shader(std::string_view name, std::string_view vertexSource, std::string_view pixelSource);
    Shader(Shader&& other) noexcept;
    Shader& operator=(Shader&& other) noexcept;
    ~Shader();
    explicit operator bool() const { return _id != 0; }

    // Gives up the 6 MB that the driver keeps for making shaders. Call this when all shaders have been made.
    static void releaseCompiler();

    void use() const;
    // Finds the place of a value, for `set`. Ask once and remember the place. It is -1 if there is no such value, and
    // `set` then does nothing.
    int find(const char* name) const;
    // Connects the std140 block of this name with the ShaderBlock that is bound to `unit`.
    void connect(const char* block, int unit) const;

    // These change values of the shader in use.
    static void set(int place, int value);
    static void set(int place, float value);
    static void set(int place, Vec2 value);
    static void set(int place, Vec3 value);
    static void set(int place, const Color& value);
    static void set(int place, const Matrix& value) { set(place, &value, 1); }
    static void set(int place, const Matrix* values, int count);  // for an array of mat4x3

private:
    unsigned _id = 0;
};

// Values that several shaders share, laid out as std140.
class ShaderBlock {
public:
    ShaderBlock() = default;
    explicit ShaderBlock(int unit);
    ShaderBlock(ShaderBlock&& other) noexcept;
    ShaderBlock& operator=(ShaderBlock&& other) noexcept;
    ~ShaderBlock();

    void write(const void* values, size_t bytes);

private:
    unsigned _id = 0;
    int _unit = 0;
};
