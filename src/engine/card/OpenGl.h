// The functions of OpenGL ES 2 that we use. OpenGL 2 has the same ones, for machines without ES.
#pragma once
#define SDL_USE_BUILTIN_OPENGL_DEFINITIONS
#include <SDL_opengles2.h>

#define GL_FUNCTIONS(USE)      \
  USE(AttachShader)            \
  USE(BindAttribLocation)      \
  USE(BindBuffer)              \
  USE(BindFramebuffer)         \
  USE(BindTexture)             \
  USE(BlendFunc)               \
  USE(BufferData)              \
  USE(CheckFramebufferStatus)  \
  USE(Clear)                   \
  USE(ClearColor)              \
  USE(CompileShader)           \
  USE(CreateProgram)           \
  USE(CreateShader)            \
  USE(DeleteFramebuffers)      \
  USE(DeleteTextures)          \
  USE(Disable)                 \
  USE(DrawArrays)              \
  USE(Enable)                  \
  USE(EnableVertexAttribArray) \
  USE(Finish)                  \
  USE(Flush)                   \
  USE(FramebufferTexture2D)    \
  USE(GenBuffers)              \
  USE(GenFramebuffers)         \
  USE(GenTextures)             \
  USE(GetError)                \
  USE(GetProgramiv)            \
  USE(GetUniformLocation)      \
  USE(LinkProgram)             \
  USE(PixelStorei)             \
  USE(ReadPixels)              \
  USE(Scissor)                 \
  USE(ShaderSource)            \
  USE(TexImage2D)              \
  USE(TexParameteri)           \
  USE(TexSubImage2D)           \
  USE(Uniform4f)               \
  USE(UseProgram)              \
  USE(VertexAttribPointer)     \
  USE(Viewport)

namespace engine {

struct OpenGl {
#define GL_FUNCTION(name) decltype(&gl##name) name;
  GL_FUNCTIONS(GL_FUNCTION)
#undef GL_FUNCTION
  GLenum pageFormat;  // how it keeps pages whose pixels come as they are
};

// Throws when the current context lacks something.
void FindOpenGl();
const OpenGl& Gl();

}  // namespace engine
