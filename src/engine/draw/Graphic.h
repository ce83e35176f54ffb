// The base of everything that is drawn: fills a mesh in its rectangle when it has changed.
#pragma once
#include "engine/draw/Mesh.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace engine {

class Graphic : public Component {
  COMPONENT(Graphic, Component, m_color, m_touchable)
 public:
  Color GetColor() const { return m_color; }
  void SetColor(Color color);
  bool IsTouchable() const { return m_touchable; }  // whether it catches the pointer
  void SetTouchable(bool touchable) { m_touchable = touchable; }

  void MarkForRebuilding();  // shows in the next drawn frame

 protected:
  // The plain rectangle in the graphic's colour, unless an heir knows better.
  virtual void OnFillMesh(Mesh& mesh);
  virtual std::shared_ptr<Texture> GetTexture() const { return nullptr; }  // none: plain colour

  Color m_color;
  bool m_touchable = true;
};

}  // namespace engine
