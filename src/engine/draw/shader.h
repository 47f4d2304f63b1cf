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
    // Returns the location of a uniform, for `set`. Ask once and remember it. It is -1 if there is no such uniform, and
    // `set` then does nothing.
    int find(const char* name) const;
    // Connects the std140 block of this name with the UniformBuffer that is bound to `unit`.
    void connect(const char* block, int unit) const;

    // These set uniforms of the shader in use.
    static void set(int location, int value);
    static void set(int location, float value);
    static void set(int location, Vec2 value);
    static void set(int location, Vec3 value);
    static void set(int location, const Color& value);
    static void set(int location, const Matrix& value) { set(location, &value, 1); }
    static void set(int location, const Matrix* values, int count);  // for an array of mat4x3

private:
    unsigned _id = 0;
};

// Values that several shaders share, laid out as std140.
class UniformBuffer {
public:
    UniformBuffer() = default;
    explicit UniformBuffer(int unit);
    UniformBuffer(UniformBuffer&& other) noexcept;
    UniformBuffer& operator=(UniformBuffer&& other) noexcept;
    ~UniformBuffer();

    void write(const void* values, size_t bytes);

private:
    unsigned _id = 0;
    int _unit = 0;
};
