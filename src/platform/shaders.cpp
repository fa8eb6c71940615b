/*
 * Builds the renderer's three GPU programs from one vertex and one fragment shader text. The kind
 * of program picks a macro, which switches the clipping or blurring code on before the GPU's
 * driver compiles the text. Both stages are then linked, and the uniforms' locations are stored
 * for the renderer to set before it draws. All of this needs a current OpenGL context.
 */
#include "platform/internal/shaders.h"

#include <string>

#include "platform/files.h"

namespace tuft {
namespace {

// The attribute locations are fixed here, so all programs can draw the same vertex arrays. For a
// target 800 pixels wide that starts at x = 0, the scale is 2/800 and the offset -1, so pixel 400
// lands at 0, the middle.
constexpr const char* VERTEX_SHADER = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 texture_position;
layout(location = 2) in vec4 colour;
uniform vec4 to_target;    // scale (xy) and offset (zw) from device pixels to the target's coordinates, -1 to 1
uniform mat3x2 to_pixels;  // from the triangles' coordinates to device pixels
uniform vec4 tint;
uniform vec2 used_part;    // how much of the texture's width and height the texture positions 0 to 1 stand for
out vec2 texel;
out vec4 shade;
void main() {
    gl_Position = vec4((to_pixels * vec3(position, 1.0)) * to_target.xy + to_target.zw, 0.0, 1.0);
    texel = texture_position * used_part;
    shade = colour * tint;
})";

// With CLIP, coverage() says which share of a pixel is inside the clip. Pixels less than half a pixel away from the
// clip's edge are partly covered, so that the edge looks smooth.
constexpr const char* FRAGMENT_SHADER = R"(
precision highp float;
uniform sampler2D picture;
in vec2 texel;
in vec4 shade;
out vec4 result;
#ifdef CLIP
uniform mat3x2 to_clip;   // from the target's pixels to the clip's coordinates, with its centre at (0, 0)
uniform vec4 clip_shape;  // half its width, half its height, its radius, and pixels per unit
// Returns how much of this pixel is inside the clip, 0 to 1, by the pixel's distance from its edge.
float coverage() {
    vec2 q = abs(to_clip * vec3(gl_FragCoord.xy, 1.0)) - clip_shape.xy + clip_shape.z;
    float distance_outside = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - clip_shape.z;
    return clamp(0.5 - distance_outside * clip_shape.w, 0.0, 1.0);
}
#endif
#ifdef BLUR
uniform vec2 sample_step;   // between neighbouring samples
uniform float weights[10];  // first that of the middle sample, then those of its neighbours on both sides
#endif
void main() {
#ifdef BLUR
    vec4 sum = texture(picture, texel) * weights[0];
    for (int i = 1; i < 10; i++) {
        vec2 offset = sample_step * float(i);
        sum += (texture(picture, texel + offset) + texture(picture, texel - offset)) * weights[i];
    }
    result = sum;
#else
    result = texture(picture, texel) * shade;
#endif
#ifdef CLIP
    result *= coverage();
#endif
})";

const char* definition(ProgramKind kind) {
    switch (kind) {
        case ProgramKind::plain: return "";
        // A pixel whose centre is on the clip's edge gets a coverage of 0.5. With 2 pixels per
        // unit, one that is 0.1 units outside gets 0.5 - 0.2 = 0.3.
        case ProgramKind::clip: return "#define CLIP\n";
        case ProgramKind::blur: return "#define BLUR\n";
    }
    return "";
}

// Returns 0 and logs the compiler's message if the shader doesn't compile.
GLuint compile(GLenum stage, const char* definition, const char* source) {
    const GLuint shader = glCreateShader(stage);
    // The version has to come before everything else in a shader, and the macro before the
    // `#ifdef` lines that test it.
    const char* parts[] = {"#version 300 es\n", definition, source};
    glShaderSource(shader, 3, parts, nullptr);
    glCompileShader(shader);
    GLint has_compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &has_compiled);
    if (has_compiled) return shader;
    std::string message(1000, '\0');
    GLsizei length = 0;
    glGetShaderInfoLog(shader, GLsizei(message.size()), &length, message.data());
    // The length excludes the terminating zero, so this cuts off the unused rest. Longer messages
    // are truncated.
    message.resize(size_t(length));
    log_line("the GPU can't use a shader: " + message);
    glDeleteShader(shader);
    return 0;
}

}  // namespace

bool build(Program& program, ProgramKind kind) {
    const GLuint vertex_shader = compile(GL_VERTEX_SHADER, definition(kind), VERTEX_SHADER);
    const GLuint fragment_shader = compile(GL_FRAGMENT_SHADER, definition(kind), FRAGMENT_SHADER);
    if (!vertex_shader || !fragment_shader) return false;
    program.name = glCreateProgram();
    glAttachShader(program.name, vertex_shader);
    glAttachShader(program.name, fragment_shader);
    glLinkProgram(program.name);
    // An attached shader is only marked for deletion here, and lives on as long as the program
    // needs it.
    glDeleteShader(vertex_shader);
    glDeleteShader(fragment_shader);
    GLint has_linked = 0;
    glGetProgramiv(program.name, GL_LINK_STATUS, &has_linked);
    if (!has_linked) return false;
    // Locations exist only after linking. A uniform that the program doesn't use gets -1, and
    // OpenGL ignores values set there. `picture` keeps its initial value 0, the texture unit that
    // the renderer's sampler is bound to.
    const auto location = [&program](const char* uniform) { return glGetUniformLocation(program.name, uniform); };
    program.to_target = location("to_target");
    program.to_pixels = location("to_pixels");
    program.tint = location("tint");
    program.used_part = location("used_part");
    program.to_clip = location("to_clip");
    program.clip_shape = location("clip_shape");
    program.sample_step = location("sample_step");
    program.weights = location("weights");
    return true;
}

}  // namespace tuft
