#include "engine/draw/mesh.h"

#include <GLES3/gl3.h>

#include <cmath>
#include <iterator>
#include <utility>

namespace {
struct FieldLayout {
    GLint count;
    GLenum type;
    int bytes;
};
}  // namespace

static FieldLayout layoutOf(VertexField field) {
    switch (field) {
        case VertexField::Float1: return {1, GL_FLOAT, 4};
        case VertexField::Float2: return {2, GL_FLOAT, 8};
        case VertexField::Float3: return {3, GL_FLOAT, 12};
        case VertexField::Float4: return {4, GL_FLOAT, 16};
        case VertexField::Color:
        case VertexField::Bytes: return {4, GL_UNSIGNED_BYTE, 4};
        case VertexField::Normal: return {4, GL_INT_2_10_10_10_REV, 4};
    }
    return {};
}

Mesh::Mesh(std::initializer_list<VertexField> fields) : _fieldCount(unsigned(fields.size())) {
    glGenVertexArrays(1, &_array);
    glGenBuffers(1, &_vertices);
    glGenBuffers(1, &_indexes);
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indexes);
    int stride = 0;
    for (VertexField field : fields) stride += layoutOf(field).bytes;
    GLuint place = 0;
    size_t bytes = 0;
    for (VertexField field : fields) {
        FieldLayout layout = layoutOf(field);
        const void* offset = reinterpret_cast<const void*>(bytes);
        if (field == VertexField::Bytes)
            glVertexAttribIPointer(place, layout.count, layout.type, stride, offset);
        else
            glVertexAttribPointer(place, layout.count, layout.type, layout.type != GL_FLOAT, stride, offset);
        glEnableVertexAttribArray(place++);
        bytes += layout.bytes;
    }
    glBindVertexArray(0);
}

Mesh Mesh::unitSquare() {
    static constexpr Vec2 corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    static constexpr uint32_t order[] = {0, 1, 2, 0, 2, 3};
    Mesh square({VertexField::Float2});
    square.write(corners, sizeof corners, order, std::size(order));
    return square;
}

Mesh::Mesh(Mesh&& other) noexcept { *this = std::move(other); }

Mesh& Mesh::operator=(Mesh&& other) noexcept {
    std::swap(_array, other._array);
    std::swap(_vertices, other._vertices);
    std::swap(_indexes, other._indexes);
    std::swap(_fieldCount, other._fieldCount);
    std::swap(_places, other._places);
    std::swap(_indexCount, other._indexCount);
    return *this;
}

Mesh::~Mesh() {
    if (!_array) return;
    glDeleteVertexArrays(1, &_array);
    glDeleteBuffers(1, &_vertices);
    glDeleteBuffers(1, &_indexes);
    glDeleteBuffers(1, &_places);
}

void Mesh::write(const void* vertices, size_t bytes, const uint32_t* indexes, size_t indexCount, bool often) {
    GLenum use = often ? GL_STREAM_DRAW : GL_STATIC_DRAW;
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes), vertices, use);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indexCount * sizeof *indexes), indexes, use);
    _indexCount = indexCount;
}

void Mesh::draw(size_t firstIndex, size_t indexCount) const {
    glBindVertexArray(_array);
    glDrawElements(GL_TRIANGLES, GLsizei(indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)));
}

void Mesh::drawInstanced(const Matrix* places, size_t count) const {
    glBindVertexArray(_array);
    if (!_places) glGenBuffers(1, &_places);
    glBindBuffer(GL_ARRAY_BUFFER, _places);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(count * sizeof *places), places, GL_STREAM_DRAW);
    for (GLuint column = 0; column < 4; ++column) {
        const void* offset = reinterpret_cast<const void*>(column * sizeof(Vec3));
        glVertexAttribPointer(_fieldCount + column, 3, GL_FLOAT, GL_FALSE, sizeof *places, offset);
        glVertexAttribDivisor(_fieldCount + column, 1);
        glEnableVertexAttribArray(_fieldCount + column);
    }
    glDrawElementsInstanced(GL_TRIANGLES, GLsizei(_indexCount), GL_UNSIGNED_INT, nullptr, GLsizei(count));
}

uint32_t packNormal(Vec3 normal) {
    const auto bits = [](float v) { return uint32_t(std::lround(v * 511)) & 1023; };
    return bits(normal.x) | bits(normal.y) << 10 | bits(normal.z) << 20;
}

Vec3 unpackNormal(uint32_t packed) {
    const auto part = [packed](int shift) { return float(int32_t(packed << (22 - shift)) >> 22) / 511; };
    return {part(0), part(10), part(20)};
}
