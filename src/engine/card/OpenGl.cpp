/*
 * Looks up the driver's functions at run time into one table, which other code reads through Gl().
 * FindOpenGl has to run first, while a context is current: until then the pointers are null.
 */
#include "engine/card/OpenGl.h"

#include <SDL.h>
#include <stdexcept>

namespace engine {

static OpenGl g_gl;

const OpenGl& Gl() { return g_gl; }

void FindOpenGl() {
#define GL_FUNCTION(name)                                                               \
  g_gl.name = reinterpret_cast<decltype(g_gl.name)>(SDL_GL_GetProcAddress("gl" #name)); \
  if (!g_gl.name) throw std::runtime_error("OpenGL lacks gl" #name);
  GL_FUNCTIONS(GL_FUNCTION)
#undef GL_FUNCTION
  int profile = 0;
  SDL_GL_GetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, &profile);
  const bool isEs = profile == SDL_GL_CONTEXT_PROFILE_ES;
  if (isEs && !SDL_GL_ExtensionSupported("GL_EXT_texture_format_BGRA8888"))
    throw std::runtime_error("OpenGL ES doesn't know our order of colours");
  // OpenGL ES wants the inner format to equal the GL_BGRA_EXT of the pixels, which desktop OpenGL
  // doesn't take there.
  g_gl.pageFormat = isEs ? GL_BGRA_EXT : GL_RGBA;
}

}  // namespace engine
