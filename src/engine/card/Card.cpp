/*
 * Opens an SDL window with an OpenGL context and draws lists of coloured, textured triangles into
 * it or into a page. The constructor tries one kind of context after the other with Open, which
 * compiles the shaders and tests a page. A caller then picks a target with DrawOnWindow or
 * DrawOnPage, which resets the clip to the whole target, and may narrow it with SetClip before it
 * clears and draws. Buffer, attributes and blend function are set once in Prepare and stay bound,
 * so Draw relies on nobody else changing them.
 */
#include "engine/card/Card.h"

#include <SDL.h>
#include <algorithm>
#include <cstddef>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/card/OpenGl.h"

namespace engine {
namespace {

// Drivers that draw in software have a fast way for numbers of full precision only.
constexpr const char* kPrecision = R"(
#ifdef GL_ES
precision highp float;
precision highp sampler2D;
#endif
)";
// All three programs share this, so one vertex layout and one scaleAndShift serve whichever of
// them Draw picks.
constexpr const char* kVertexShader = R"(
uniform vec4 scaleAndShift;
attribute vec2 position;
attribute vec4 color;
attribute vec2 uv;
varying vec4 vertexColor;
varying vec2 vertexUv;
void main() {
  gl_Position = vec4(position * scaleAndShift.xy + scaleAndShift.zw, 0.0, 1.0);
  vertexColor = color;
  vertexUv = uv;
}
)";
constexpr const char* kPixelShader = R"(
uniform sampler2D page;
varying vec4 vertexColor;
varying vec2 vertexUv;
void main() { gl_FragColor = texture2D(page, vertexUv) * vertexColor; }
)";
// For pictures without a tint: drivers that draw in software copy their pixels faster than they multiply them.
constexpr const char* kCopyingPixelShader = R"(
uniform sampler2D page;
varying vec2 vertexUv;
void main() { gl_FragColor = texture2D(page, vertexUv); }
)";

// And three times as fast what has no picture.
constexpr const char* kPlainPixelShader = R"(
varying vec4 vertexColor;
void main() { gl_FragColor = vertexColor; }
)";

// One field of ScreenVertex. Its index in kAttributes is also its location in each program:
// Compile binds the names to it, and Prepare describes the buffer by it.
struct Attribute {
  const char* name;
  int size;
  GLenum type;
  std::size_t offset;
};
constexpr Attribute kAttributes[]{{"position", 2, GL_FLOAT, offsetof(ScreenVertex, x)},
                                  {"color", 4, GL_UNSIGNED_BYTE, offsetof(ScreenVertex, r)},
                                  {"uv", 2, GL_FLOAT, offsetof(ScreenVertex, u)}};

}  // namespace

// ---------- the window

Card::Card(const std::string& title, int width, int height, unsigned flags) {
  // Each failed attempt is cleaned up here, since no destructor runs for an object whose
  // constructor throws. The message of the last attempt is the one that gets out.
  std::string trouble;
  for (int profile : {SDL_GL_CONTEXT_PROFILE_ES, SDL_GL_CONTEXT_PROFILE_COMPATIBILITY}) {
    try {
      if (Open(title, width, height, flags, profile)) return;
      trouble = SDL_GetError();
    } catch (const std::runtime_error& error) {
      // A shader that doesn't link throws from Compile; that counts as a failed attempt, so a
      // profile that is left still gets its turn.
      trouble = error.what();
    }
    if (m_context) SDL_GL_DeleteContext(std::exchange(m_context, nullptr));
    if (m_window) SDL_DestroyWindow(std::exchange(m_window, nullptr));
  }
  throw std::runtime_error("the display can't be drawn on: " + trouble);
}

Card::~Card() {
  SDL_GL_DeleteContext(m_context);  // with all pages
  SDL_DestroyWindow(m_window);
}

bool Card::Open(const std::string& title, int width, int height, unsigned flags, int profile) {
  // SDL reads these attributes when it creates the window and the context, so they come first. The
  // reset keeps the first attempt's wishes out of the second.
  SDL_GL_ResetAttributes();
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, profile);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, profile == SDL_GL_CONTEXT_PROFILE_ES ? 0 : 1);
  for (auto color : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE}) SDL_GL_SetAttribute(color, 8);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  m_window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              flags | SDL_WINDOW_OPENGL);
  if (m_window) m_context = SDL_GL_CreateContext(m_window);
  if (!m_context) return false;
  FindOpenGl();
  Prepare();
  // A page of one pixel shows whether this context can draw into textures at all, before anything
  // depends on it.
  const Page page = MakePage(1, 1);
  const bool works = DrawOnPage(page, 1, 1);
  DeletePage(page);
  return works;
}

// Compile errors aren't asked for one by one: a shader that failed to compile makes the link fail,
// and that throws.
Card::Shader Card::Compile(const char* pixelShader) {
  const unsigned program = Gl().CreateProgram();
  for (auto [kind, text] : {std::pair{GL_VERTEX_SHADER, kVertexShader}, {GL_FRAGMENT_SHADER, pixelShader}}) {
    const unsigned shader = Gl().CreateShader(GLenum(kind));
    const char* texts[]{kPrecision, text};
    Gl().ShaderSource(shader, 2, texts, nullptr);
    Gl().CompileShader(shader);
    Gl().AttachShader(program, shader);
  }
  // Locations take effect at the next link, so this has to stand before LinkProgram.
  for (unsigned i = 0; i < std::size(kAttributes); ++i) Gl().BindAttribLocation(program, i, kAttributes[i].name);
  Gl().LinkProgram(program);
  int works = 0;
  Gl().GetProgramiv(program, GL_LINK_STATUS, &works);
  if (!works) throw std::runtime_error("OpenGL doesn't take our shader");
  return {program, Gl().GetUniformLocation(program, "scaleAndShift")};
}

void Card::Prepare() {
  m_tinting = Compile(kPixelShader);
  m_copying = Compile(kCopyingPixelShader);
  m_plain = Compile(kPlainPixelShader);
  // Drivers that draw in software keep 3 MB for the next shader otherwise.
  if (void* release = SDL_GL_GetProcAddress("glReleaseShaderCompiler"))
    reinterpret_cast<decltype(&glReleaseShaderCompiler)>(release)();
  unsigned buffer = 0;
  Gl().GenBuffers(1, &buffer);
  Gl().BindBuffer(GL_ARRAY_BUFFER, buffer);
  for (unsigned i = 0; i < std::size(kAttributes); ++i) {
    const auto& [name, size, type, offset] = kAttributes[i];
    Gl().EnableVertexAttribArray(i);
    // Bytes are normalised, so a colour of 255 arrives as 1.0. The last argument is an offset into
    // the bound buffer, not an address.
    Gl().VertexAttribPointer(i, size, type, type == GL_UNSIGNED_BYTE, sizeof(ScreenVertex),
                             reinterpret_cast<const void*>(offset));
  }
  Gl().GenFramebuffers(1, &m_painting);
  // The scissor limits glClear as well, which is how Clear keeps to the clip.
  Gl().Enable(GL_SCISSOR_TEST);
  // Colours are premultiplied, so light that is added is the same blend with an alpha of 0.
  Gl().BlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// ---------- a frame

void Card::DrawOnWindow(const Area& area) {
  int height = 0;
  SDL_GL_GetDrawableSize(m_window, nullptr, &height);
  Gl().BindFramebuffer(GL_FRAMEBUFFER, 0);
  // OpenGL counts from below: in a window 1,080 high, an area whose bottom is 1,000 begins at 80.
  SetViewport(area.left, height - area.bottom, area.right - area.left, area.bottom - area.top);
}

bool Card::DrawOnPage(Page page, int width, int height) {
  Gl().BindFramebuffer(GL_FRAMEBUFFER, m_painting);
  Gl().FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, page, 0);
  if (Gl().CheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) return false;
  SetViewport(0, 0, width, height);
  return true;
}

// A page is filled from below, as the window is, so that both round alike. The room around what is seen keeps OpenGL
// from cutting triangles at its edges; a power of two makes that exact.
void Card::SetViewport(int left, int bottom, int width, int height) {
  m_left = left, m_bottom = bottom, m_height = height;
  int size = 1024;
  while (size < 2 * std::max(width, height)) size *= 2;
  // For 1,920 by 1,080 the size becomes 4,096, and the viewport begins 1,024 pixels left of and
  // below the target. Pixel 0 is then at -0.5, a quarter of the way across, which is the target's
  // left edge again. The negative scale turns y over, so that it counts downwards from the top.
  Gl().Viewport(left - size / 4, bottom - size / 4, size, size);
  const float scale = 2 / float(size);
  // A uniform belongs to the program in use, so each one gets it now and Draw can switch between
  // them freely.
  for (auto& shader : {m_tinting, m_copying, m_plain}) {
    Gl().UseProgram(shader.program);
    Gl().Uniform4f(shader.scale, scale, -scale, -0.5f, scale * float(height) - 0.5f);
  }
  SetClip({0, 0, width, height});
}

void Card::SetClip(const Area& area) {
  Gl().Scissor(m_left + area.left, m_bottom + m_height - area.bottom, area.right - area.left, area.bottom - area.top);
}

void Card::Clear(float alpha) {
  Gl().ClearColor(0, 0, 0, alpha);
  Gl().Clear(GL_COLOR_BUFFER_BIT);
}

void Card::Draw(Page page, std::span<const ScreenVertex> vertices, bool blends) {
  blends ? Gl().Enable(GL_BLEND) : Gl().Disable(GL_BLEND);
  Gl().BindTexture(GL_TEXTURE_2D, page);
  // The bits of all four channels stay set only if each is 255: an alpha of 128 alone makes the
  // result 128, and the picture counts as tinted.
  const bool isTinted = std::ranges::any_of(vertices, [](auto& v) { return (v.r & v.g & v.b & v.a) != 255; });
  Gl().UseProgram((HasNoPicture(vertices) ? m_plain : isTinted ? m_tinting : m_copying).program);
  Gl().BufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
  // Drivers that draw in software split calls after 4,096 vertices, in the middle of a pair of triangles.
  constexpr int kAtOnce = 4092;
  // 4,092 vertices are 682 whole pairs. A list of 5,000 is drawn as 4,092 and then 908.
  const int count = int(vertices.size());
  for (int first = 0; first < count; first += kAtOnce)
    Gl().DrawArrays(GL_TRIANGLES, first, std::min(count - first, kAtOnce));
}

void Card::Present() { SDL_GL_SwapWindow(m_window); }
void Card::Flush() const { Gl().Flush(); }
void Card::Finish() const { Gl().Finish(); }

// Writes width times height pixels, the top row first, though OpenGL delivers the lowest row
// first; hence the loop from the last row back. Alpha is set to 255 whatever the window holds. The
// window's framebuffer stays bound afterwards, so drawing on a page needs DrawOnPage again.
void Card::Read(const Area& area, std::uint32_t* argb) const {
  int windowHeight = 0;
  SDL_GL_GetDrawableSize(m_window, nullptr, &windowHeight);
  const int width = area.right - area.left, height = area.bottom - area.top;
  std::vector<std::uint8_t> pixels(std::size_t(width) * std::size_t(height) * 4);
  Gl().BindFramebuffer(GL_FRAMEBUFFER, 0);
  Gl().ReadPixels(area.left, windowHeight - area.bottom, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  for (int y = height - 1; y >= 0; --y) {
    const std::uint8_t* from = &pixels[std::size_t(y) * std::size_t(width) * 4];
    for (int x = 0; x < width; ++x, from += 4) *argb++ = 0xFF000000u | from[0] << 16 | from[1] << 8 | from[2];
  }
}

}  // namespace engine
