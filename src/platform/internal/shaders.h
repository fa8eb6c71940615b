// The shader programs of the renderer.
#pragma once
#include <GLES3/gl3.h>

namespace tuft {

// A linked shader program, and the locations of its uniforms. shaders.cpp explains what each uniform is for.
struct Program {
    GLuint name = 0;  // 0 until the program is built
    GLint to_target = -1, to_pixels = -1, tint = -1, used_part = -1;
    GLint to_clip = -1, clip_shape = -1;   // -1 unless the program clips
    GLint sample_step = -1, weights = -1;  // -1 unless the program blurs
};

enum class ProgramKind {
    plain,  // draws textured triangles
    clip,   // draws textured triangles, clipped to a rounded rectangle
    blur,   // blurs a texture in one direction
};
// Returns false if the GPU can't run the program.
bool build(Program& program, ProgramKind kind);

}  // namespace tuft
