#pragma once
#include <cstddef>
#include <string_view>

#include "engine/math/math.h"

// A shader program. Both sources are GLSL ES 3.10 without the #version and precision lines.
class Shader {
public:
    Shader() = default;
    // If the sources do not compile or link, logs the errors under `name`. The shader then draws nothing.
    Shader(std::string_view name, std::string_view vertexSource, std::string_view pixelSource);
    Shader(Shader&& other) noexcept;
    Shader& operator=(Shader&& other) noexcept;
    ~Shader();
    explicit operator bool() const { return _id != 0; }

    // Frees the 6 MB that the driver keeps for its shader compiler. Call this once all shaders have been compiled.
    static void releaseCompiler();

    void use() const;
    // Returns the location of a uniform, for `set`. Cache the result. It is -1 if there is no such uniform, and `set`
    // then does nothing.
    int find(const char* name) const;
    // Binds the std140 uniform block of this name to the UniformBuffer at `unit`.
    void connect(const char* block, int unit) const;

    // These functions set uniforms of the shader in use.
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

// A uniform buffer: values that several shaders share, in std140 layout.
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
