/*
 * Keeps a hidden window and a second context that shares textures with the one current at
 * construction. Run's thread holds that context only while a Context object lives.
 */
#include "engine/card/PageMaker.h"

#include <SDL.h>
#include <fmt/format.h>

#include "engine/card/OpenGl.h"

namespace engine {

PageMaker::PageMaker() {
  SDL_Window* const window = SDL_GL_GetCurrentWindow();
  const SDL_GLContext context = SDL_GL_GetCurrentContext();
  SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
  m_window = SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
  if (m_window) m_context = SDL_GL_CreateContext(m_window);
  // Read at once, since later SDL calls may replace the message.
  const std::string trouble = m_context ? "" : SDL_GetError();
  SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
  // Creating a context also makes it current, so the caller's is put back, after a failure too.
  SDL_GL_MakeCurrent(window, context);
  if (m_context) return;
  if (m_window) SDL_DestroyWindow(m_window);
  throw std::runtime_error(fmt::format("pages are made on the game's thread: {}", trouble));
}

PageMaker::~PageMaker() {
  SDL_GL_DeleteContext(m_context);
  SDL_DestroyWindow(m_window);
}

PageMaker::Context::Context(const PageMaker& maker) {
  if (SDL_GL_MakeCurrent(maker.m_window, maker.m_context)) throw std::runtime_error(SDL_GetError());
}
PageMaker::Context::~Context() {
  // Waits until the card is done, so that the other context finds the page complete.
  Gl().Finish();
  SDL_GL_MakeCurrent(nullptr, nullptr);
  SDL_TLSCleanup();  // of a thread that SDL didn't make
}

}  // namespace engine
