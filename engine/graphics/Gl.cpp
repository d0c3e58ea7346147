#include "engine/graphics/Gl.h"

#include "engine/base/Log.h"

#include <mutex>
#include <vector>

namespace engine::gl {

namespace {

unsigned opened = 0;
bool open = false;
std::mutex releasedLock;
std::vector<GLuint> released;

GLuint Compile(const char* name, GLenum kind, const char* source)
{
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good)
        return shader;
    char text[1000] = "";
    glGetShaderInfoLog(shader, sizeof text, nullptr, text);
    LogError("shader {} does not compile: {}", name, text);
    glDeleteShader(shader);
    return 0;
}

} // namespace

unsigned Context() { return open ? opened : 0; }

void ContextOpened()
{
    open = true;
    ++opened;
}

void ContextClosing()
{
    DeleteReleased();
    open = false;
}

void ReleaseTexture(unsigned context, GLuint name)
{
    std::lock_guard guard(releasedLock);
    if (name && context == Context())
        released.push_back(name);
}

void DeleteReleased()
{
    std::lock_guard guard(releasedLock);
    if (!released.empty())
        glDeleteTextures(GLsizei(released.size()), released.data());
    released.clear();
}

GLuint BuildProgram(const char* name, const char* vertex, const char* fragment)
{
    GLuint vertexShader = Compile(name, GL_VERTEX_SHADER, vertex);
    GLuint fragmentShader = Compile(name, GL_FRAGMENT_SHADER, fragment);
    GLuint program = 0;
    if (vertexShader && fragmentShader) {
        program = glCreateProgram();
        glAttachShader(program, vertexShader);
        glAttachShader(program, fragmentShader);
        glLinkProgram(program);
        GLint good = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &good);
        if (!good) {
            char text[1000] = "";
            glGetProgramInfoLog(program, sizeof text, nullptr, text);
            LogError("shader {} does not link: {}", name, text);
            glDeleteProgram(program);
            program = 0;
        }
    }
    glDeleteShader(vertexShader);
    glDeleteShader(fragmentShader);
    return program;
}

} // namespace engine::gl
