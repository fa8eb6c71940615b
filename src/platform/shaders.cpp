#include "platform/internal/shaders.h"

#include <string>

#include "platform/files.h"

namespace tuft {
namespace {

// One source for everything that is drawn; CUT and BLUR add to it.
constexpr const char* VERTEX_SHADER = R"(
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 colour;
uniform vec4 view;      // scale and offset to the target
uniform mat3x2 place;
uniform vec4 tint;
uniform vec2 reach;     // the texture's share that is in use
out vec2 texel;
out vec4 shade;
void main() {
    gl_Position = vec4((place * vec3(at, 1.0)) * view.xy + view.zw, 0.0, 1.0);
    texel = uv * reach;
    shade = colour * tint;
})";

constexpr const char* PIXEL_SHADER = R"(
precision highp float;
uniform sampler2D picture;
in vec2 texel;
in vec4 shade;
out vec4 shown;
#ifdef CUT
uniform mat3x2 to_frame;  // from the target's pixels to the frame's middle
uniform vec4 frame;       // half its size, its radius, pixels a unit
float covered() {
    vec2 q = abs(to_frame * vec3(gl_FragCoord.xy, 1.0)) - frame.xy + frame.z;
    return clamp(0.5 - (length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - frame.z) * frame.w, 0.0, 1.0);
}
#endif
#ifdef BLUR
uniform vec2 stride;      // between two samples
uniform float weights[10];
#endif
void main() {
#ifdef BLUR
    vec4 sum = texture(picture, texel) * weights[0];
    for (int i = 1; i < 10; i++)
        sum += (texture(picture, texel + stride * float(i)) + texture(picture, texel - stride * float(i))) * weights[i];
    shown = sum;
#else
    shown = texture(picture, texel) * shade;
#endif
#ifdef CUT
    shown *= covered();
#endif
})";

GLuint compile(GLenum kind, const char* define, const char* source) {
    const GLuint shader = glCreateShader(kind);
    const char* parts[] = {"#version 300 es\n", define, source};
    glShaderSource(shader, 3, parts, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (fine) return shader;
    std::string why(1000, '\0');
    GLsizei length = 0;
    glGetShaderInfoLog(shader, GLsizei(why.size()), &length, why.data());
    why.resize(size_t(length));
    log_line("The GPU refused a shader: " + why);
    glDeleteShader(shader);
    return 0;
}

}  // namespace

bool build(Program& p, const char* define) {
    const GLuint vertex = compile(GL_VERTEX_SHADER, define, VERTEX_SHADER), pixel = compile(GL_FRAGMENT_SHADER, define, PIXEL_SHADER);
    if (!vertex || !pixel) return false;
    p.name = glCreateProgram();
    glAttachShader(p.name, vertex);
    glAttachShader(p.name, pixel);
    glLinkProgram(p.name);
    glDeleteShader(vertex);
    glDeleteShader(pixel);
    GLint fine = 0;
    glGetProgramiv(p.name, GL_LINK_STATUS, &fine);
    if (!fine) return false;
    auto at = [&p](const char* uniform) { return glGetUniformLocation(p.name, uniform); };
    p.view = at("view"), p.place = at("place"), p.tint = at("tint"), p.reach = at("reach");
    p.to_frame = at("to_frame"), p.frame = at("frame"), p.stride = at("stride"), p.weights = at("weights");
    return true;
}

}  // namespace tuft
