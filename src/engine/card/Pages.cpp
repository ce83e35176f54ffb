/*
 * Makes, fills and deletes textures through the table of Gl(), so FindOpenGl has to come first.
 * Both MakePage and PutPixels leave their page bound.
 */
#include "engine/card/Pages.h"

#include <stdexcept>

#include "engine/card/OpenGl.h"

namespace engine {

Page MakePage(int width, int height) {
  auto& gl = Gl();
  Page page = 0;
  gl.GenTextures(1, &page);
  gl.BindTexture(GL_TEXTURE_2D, page);
  for (auto filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) gl.TexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
  for (auto way : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) gl.TexParameteri(GL_TEXTURE_2D, way, GL_CLAMP_TO_EDGE);
  // Drops errors of earlier calls, so that the check below speaks only of TexImage2D.
  while (gl.GetError() != GL_NO_ERROR) {
  }
  // The null pointer reserves room without copying, so the contents are undefined until PutPixels.
  gl.TexImage2D(GL_TEXTURE_2D, 0, GLint(gl.pageFormat), width, height, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
  if (gl.GetError() != GL_NO_ERROR) throw std::runtime_error("there is no room for a texture");
  return page;
}

void PutPixels(Page page, int x, int y, int width, int height, const std::uint32_t* argb) {
  Gl().BindTexture(GL_TEXTURE_2D, page);
  Gl().TexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_BGRA_EXT, GL_UNSIGNED_BYTE, argb);
}

void DeletePage(Page page) { Gl().DeleteTextures(1, &page); }

}  // namespace engine
