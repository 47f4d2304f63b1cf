#include "engine/draw/shader.h"

#include <GLES3/gl3.h>

#include <string>
#include <utility>

#include "engine/base/log.h"

// Compiles a vertex or fragment shader. Logs errors, and returns 0 if there are any.
static unsigned compile(std::string_view name, GLenum kind, std::string_view source) {
    // Samplers are highp, too. Otherwise Mesa's software renderer would not use its fast path for shaders that just
    // draw a texture.
    static constexpr std::string_view start =
        "#version 310 es\n#extension GL_OES_sample_variables : enable\nprecision highp float;\nprecision highp int;\n"
        "precision highp sampler2D;\nprecision highp sampler2DShadow;\n#line 1\n";
    unsigned id = glCreateShader(kind);
    const char* texts[] = {start.data(), source.data()};
    const GLint sizes[] = {GLint(start.size()), GLint(source.size())};
    glShaderSource(id, 2, texts, sizes);
    glCompileShader(id);
    GLint works = 0;
    glGetShaderiv(id, GL_COMPILE_STATUS, &works);
    if (works) return id;
    char message[2000] = "";
    glGetShaderInfoLog(id, sizeof message, nullptr, message);
    logError("Shader {}: {}", name, static_cast<const char*>(message));
    glDeleteShader(id);
    return 0;
}

Shader::Shader(std::string_view name, std::string_view vertexSource, std::string_view pixelSource) {
    const unsigned vertex = compile(name, GL_VERTEX_SHADER, vertexSource);
    const unsigned pixel = vertex ? compile(name, GL_FRAGMENT_SHADER, pixelSource) : 0;
    if (!pixel) {
        glDeleteShader(vertex);
        return;
    }
    _id = glCreateProgram();
    glAttachShader(_id, vertex);
    glAttachShader(_id, pixel);
    glLinkProgram(_id);
    glDeleteShader(vertex);
    glDeleteShader(pixel);
    GLint works = 0;
    glGetProgramiv(_id, GL_LINK_STATUS, &works);
    if (works) return;
    char message[2000] = "";
    glGetProgramInfoLog(_id, sizeof message, nullptr, message);
    logError("Shader {}: {}", name, static_cast<const char*>(message));
    glDeleteProgram(std::exchange(_id, 0));
}

Shader::Shader(Shader&& other) noexcept : _id(std::exchange(other._id, 0)) {}

Shader& Shader::operator=(Shader&& other) noexcept {
    std::swap(_id, other._id);
    return *this;
}

Shader::~Shader() {
    if (_id) glDeleteProgram(_id);
}

void Shader::releaseCompiler() { glReleaseShaderCompiler(); }

void Shader::use() const { glUseProgram(_id); }

int Shader::find(const char* name) const { return _id ? glGetUniformLocation(_id, name) : -1; }

void Shader::set(int location, int value) { glUniform1i(location, value); }
void Shader::set(int location, float value) { glUniform1f(location, value); }
void Shader::set(int location, Vec2 value) { glUniform2f(location, value.x, value.y); }
void Shader::set(int location, Vec3 value) { glUniform3f(location, value.x, value.y, value.z); }
void Shader::set(int location, const Color& value) { glUniform4f(location, value.r, value.g, value.b, value.a); }

void Shader::set(int location, const Matrix* values, int count) {
    static_assert(sizeof(Matrix) == 12 * sizeof(float));
    glUniformMatrix4x3fv(location, count, GL_FALSE, &values->x.x);
}

void Shader::connect(const char* block, int unit) const {
    const GLuint index = _id ? glGetUniformBlockIndex(_id, block) : GL_INVALID_INDEX;
    if (index != GL_INVALID_INDEX) glUniformBlockBinding(_id, index, GLuint(unit));
}

UniformBuffer::UniformBuffer(int unit) : _unit(unit) { glGenBuffers(1, &_id); }

UniformBuffer::UniformBuffer(UniformBuffer&& other) noexcept { *this = std::move(other); }

UniformBuffer& UniformBuffer::operator=(UniformBuffer&& other) noexcept {
    std::swap(_id, other._id);
    std::swap(_unit, other._unit);
    return *this;
}

UniformBuffer::~UniformBuffer() {
    if (_id) glDeleteBuffers(1, &_id);
}

void UniformBuffer::write(const void* values, size_t bytes) {
    glBindBufferBase(GL_UNIFORM_BUFFER, GLuint(_unit), _id);
    // Discard the old values first (orphan the buffer). Otherwise newer versions of Mesa's software renderer would
    // overwrite them in place, and stall until all draw calls that use them have finished.
    glBufferData(GL_UNIFORM_BUFFER, 0, nullptr, GL_STREAM_DRAW);
    glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(bytes), values, GL_STREAM_DRAW);
}
