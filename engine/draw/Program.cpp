/*
 * Assembles, links and selects the shader programs that quads are drawn with. Programs share one
 * vertex shader and differ in the fragment body, which finds the texture's colour in `texel` and
 * may read one named matrix. Canvas::program() keeps them by name, and use() builds one at its
 * first call, so creating a Program needs no OpenGL context but using it does.
 */
#include "engine/draw/Program.h"

#include <GLES2/gl2.h>

#include <memory>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"

namespace engine {

constexpr const char* kVertexShader = R"(
attribute vec2 position, place;
attribute vec4 ink;
uniform vec2 perPixel;
varying vec4 tint;
varying vec2 at;
void main() {
    tint = ink;
    at = place;
    gl_Position = vec4(position * perPixel - 1.0, 0.0, 1.0);
}
)";

// High precision throughout, samplers too: processors would convert to the lower ones and back for each pixel.
constexpr const char* kFragmentHead = R"(
precision highp float;
uniform highp sampler2D image, mask;
varying vec4 tint;
varying vec2 at;
)";

static unsigned compile(unsigned program, GLenum kind, const std::string& text) {
    const unsigned shader = glCreateShader(kind);
    const char* const source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    // A failure is logged and the shader attached all the same, so the game goes on without a
    // working program.
    if (!done) {
        char complaint[1024] = "";
        glGetShaderInfoLog(shader, sizeof complaint, nullptr, complaint);
        logError("a shader cannot be compiled: %s", complaint);
    }
    glAttachShader(program, shader);
    return shader;
}

void Program::build() const {
    std::string fragment = kFragmentHead;
    if (!matrixName_.empty()) fragment += "uniform mat4 " + matrixName_ + ";\n";
    fragment += "void main() {\nvec4 texel = texture2D(image, at);\n" + fragmentBody_ + "\n}\n";

    id_ = glCreateProgram();
    const unsigned shaders[] = {compile(id_, GL_VERTEX_SHADER, kVertexShader),
                                compile(id_, GL_FRAGMENT_SHADER, fragment)};
    // Locations take effect at linking, so they are bound before it. They match the attribute
    // numbers the renderer sets its pointers for.
    glBindAttribLocation(id_, kPosition, "position");
    glBindAttribLocation(id_, kPlace, "place");
    glBindAttribLocation(id_, kTint, "ink");
    glLinkProgram(id_);
    for (const unsigned shader : shaders) glDeleteShader(shader);  // the program keeps them

    glUseProgram(id_);
    // Samplers start at unit 0, which suits `image`; `mask` has to be sent to unit 1. Uniforms go
    // to the current program, hence glUseProgram first.
    glUniform1i(glGetUniformLocation(id_, "mask"), 1);
    perPixel_ = glGetUniformLocation(id_, "perPixel");
    if (!matrixName_.empty()) matrix_ = glGetUniformLocation(id_, matrixName_.c_str());
}

void Program::use(int width, int height, const float* matrix) const {
    if (!id_) build();
    glUseProgram(id_);
    // With the shader's - 1.0 this maps pixels to -1..1: at width 800, x = 800 gives 800 * 2 / 800
    // - 1 = 1.
    glUniform2f(perPixel_, 2 / static_cast<float>(width), 2 / static_cast<float>(height));
    // The location is -1 without a matrix name, or when the shader does not use the matrix; then
    // `matrix` is not read and may be null.
    if (matrix_ >= 0) glUniformMatrix4fv(matrix_, 1, GL_FALSE, matrix);
}

const Program* Canvas::program(const std::string& name, const std::string& matrixName,
                               const std::string& fragmentBody) {
    static std::unordered_map<std::string, std::unique_ptr<Program>> programs;
    std::unique_ptr<Program>& program = programs[name];
    // A name already known returns its first program, whatever the other arguments say. The
    // pointer stays good when the map grows.
    if (!program) program = std::make_unique<Program>(matrixName, fragmentBody);
    return program.get();
}

}  // namespace engine
