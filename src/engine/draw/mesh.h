#pragma once
#include <cstddef>
#include <cstdint>
#include <initializer_list>

#include "engine/math/math.h"

// One value of each vertex. The shader reads it as `layout(location = n)`, where n is its place in the list of fields.
enum class VertexField : uint8_t {
    Float1,
    Float2,
    Float3,
    Float4,
    Color,   // four bytes, read as numbers from 0 to 1
    Bytes,   // four bytes, read as whole numbers (uvec4)
    Normal,  // x, y and z with ten bits each, -1 to 1; see packNormal
};

// Triangles on the graphics card: vertices of one layout and the indexes that join them.
class Mesh {
public:
    Mesh() = default;
    explicit Mesh(std::initializer_list<VertexField> fields);
    static Mesh unitSquare();  // from (0, 0) to (1, 1), as one Float2 for each corner
    Mesh(Mesh&& other) noexcept;
    Mesh& operator=(Mesh&& other) noexcept;
    ~Mesh();

    // Replaces all vertices and indexes. Set `often` if they will be replaced again in the next frames.
    void write(const void* vertices, size_t bytes, const uint32_t* indexes, size_t indexCount, bool often = false);
    void draw() const { draw(0, _indexCount); }
    void draw(size_t firstIndex, size_t indexCount) const;
    // Draws an instance at each place. The shader reads the place as a mat4x3 at the location after the last field.
    void drawInstanced(const Matrix* places, size_t count) const;
    size_t indexCount() const { return _indexCount; }

private:
    unsigned _array = 0, _vertices = 0, _indexes = 0, _fieldCount = 0;
    mutable unsigned _places = 0;
    size_t _indexCount = 0;
};

uint32_t packNormal(Vec3 normal);
Vec3 unpackNormal(uint32_t packed);
