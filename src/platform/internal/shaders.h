// The programs that the GPU runs for every pixel. For the renderer alone.
#pragma once
#include <GLES3/gl3.h>

namespace tuft {

struct Program {
    GLuint name = 0;
    GLint view = -1, place = -1, tint = -1, reach = -1;  // where its uniforms are
    GLint to_frame = -1, frame = -1;                     // with CUT: a rounded frame cuts what is drawn
    GLint stride = -1, weights = -1;                     // with BLUR: softens a texture in one direction
};

// `define` is "" or a line that defines CUT or BLUR. False, with a line in the log, where the GPU can't run it.
bool build(Program& program, const char* define);

}  // namespace tuft
