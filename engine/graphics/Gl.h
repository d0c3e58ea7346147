/// Functions for OpenGL ES 3. Only for use in this folder.
#pragma once

#include <GLES3/gl3.h>
#include <cstdint>
#include <span>

namespace engine::gl {

/// Returns the number of the current context, or 0 if there is none. The objects of a context are deleted with it, so
/// code that keeps the name of an object must also keep this number and compare it before each use.
unsigned Context();
void ContextOpened();
void ContextClosing();

/// Deletes the texture in the next frame. May be called on any thread and at any time.
void ReleaseTexture(unsigned context, GLuint name);
void DeleteReleased();

/// Returns the order of colours on the device, for both format arguments of the texture calls. It is blue first if the
/// device supports that, because the software rasteriser draws such textures several times faster.
GLenum ColorFormat();
/// Converts texels with red first to ColorFormat. May be called on any thread.
void ToColorFormat(std::span<uint32_t> texels);

GLuint BuildProgram(const char* name, const char* vertex, const char* fragment); ///< 0 and a logged error on failure

} // namespace engine::gl
