#pragma once
#include <cstddef>
#include <cstdint>
#include <initializer_list>

#include "engine/math/math.h"

// A vertex attribute. The shader reads it at `layout(location = n)`, where n is its index in the list of fields.
enum class VertexField : uint8_t {
    Float1,
    Float2,
    Float3,
    Float4,
    Color,   // four bytes, normalised to 0…1
    Bytes,   // four bytes, read as integers (uvec4)
    Normal,  // x, y and z with 10 bits each, normalised to -1…1; see packNormal
};

// Triangles on the graphics card: a vertex buffer and an index buffer.
class Mesh {
public:
    Mesh() = default;
    explicit Mesh(std::initializer_list<VertexField> fields);
    static Mesh unitSquare();  // a quad from (0, 0) to (1, 1), with one Float2 per vertex
    Mesh(Mesh&& other) noexcept;
    Mesh& operator=(Mesh&& other) noexcept;
    ~Mesh();

    // Replaces all vertices and indexes. Set `often` if they will be replaced again in the next frames.
    void write(const void* vertices, size_t bytes, const uint32_t* indexes, size_t indexCount, bool often = false);
    void draw() const { draw(0, _indexCount); }
    void draw(size_t firstIndex, size_t indexCount) const;
    // Draws an instance for each transform, which the shader reads as a mat4x3 at the location after the last field.
    void drawInstanced(const Matrix* places, size_t count) const;
    size_t indexCount() const { return _indexCount; }

private:
    unsigned _array = 0, _vertices = 0, _indexes = 0, _fieldCount = 0;
    mutable unsigned _places = 0;
    size_t _indexCount = 0;
};

uint32_t packNormal(Vec3 normal);
Vec3 unpackNormal(uint32_t packed);
