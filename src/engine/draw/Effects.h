// What an image or a text gets on top of itself: an edge or a shadow in a colour of its own.
#pragma once
#include "engine/draw/Graphic.h"

namespace engine {

class Shadow : public Component, public MeshEffect {
  COMPONENT(Shadow, Component)
 public:
  Color GetEffectColor() const { return m_effectColor; }
  void SetEffectColor(Color color);
  void Change(Mesh& mesh) const override;  // puts copies behind what is drawn

 protected:
  void OnEnable() override;
  void OnDisable() override;
  Color m_effectColor{0, 0, 0, 0.5f};
  Vec2 m_distance{1, -1};
};

// Around an image; a text draws its own edge in this colour.
class Outline : public Shadow {
  COMPONENT(Outline, Shadow)
 public:
  void Change(Mesh& mesh) const override;
  bool IsOutline() const override { return true; }
};

}  // namespace engine
