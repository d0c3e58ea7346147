/// What the sources of this folder share about OpenGL ES 3. Nobody else includes it.
#pragma once

#include <GLES3/gl3.h>
#include <cstdint>
#include <span>

namespace engine::gl {

/// Objects of an earlier context are void: whoever keeps a name compares the number of its context.
unsigned Context(); ///< 0 while there is none
void ContextOpened();
void ContextClosing();

/// May be called on any thread and at any time; the texture goes with the next frame.
void ReleaseTexture(unsigned context, GLuint name);
void DeleteReleased();

/// How colours lie on the device, in both arguments of the texture calls: blue first where it can be had, since the
/// software rasteriser draws such textures several times faster.
GLenum ColorFormat();
/// Texels with red first become what ColorFormat says. On any thread.
void ToColorFormat(std::span<uint32_t> texels);

GLuint BuildProgram(const char* name, const char* vertex, const char* fragment); ///< 0 and a logged error on failure

} // namespace engine::gl
