// The base of everything that is drawn: fills a mesh in its rectangle when it has changed.
//
//   class Diamond : public engine::Graphic {
//     COMPONENT(Diamond, engine::Graphic)
//    protected:
//     void OnFillMesh(engine::Mesh& mesh) override;   // in the space of the object, GetRect() says where
//   };
#pragma once
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace engine {

// A component beside a graphic that adds to its mesh.
class MeshEffect {
 public:
  virtual void Change(Mesh& mesh) const = 0;
  virtual bool IsOutline() const { return false; }

 protected:
  ~MeshEffect() = default;
};

class Graphic : public Component {
  COMPONENT(Graphic, Component)
 public:
  Color GetColor() const { return m_color; }
  void SetColor(Color color);
  // What the colour is multiplied with at the upper and the lower edge.
  void SetGradient(Color top, Color bottom);
  Color GetColorAt(float height) const {  // 0 is the lower edge
    const Color color = m_color * Lerp(m_bottom, m_top, height);
    return Lerp(color, {m_deep.r, m_deep.g, m_deep.b, color.a}, (1 - height) * m_deep.a);
  }
  void SetDeep(Color color);  // what all of that turns into towards the lower edge, as far as it does
  bool IsOutOfView() const { return m_isOutOfView; }  // far beyond the edge of a mask or the screen
  bool IsTouchable() const { return m_touchable; }    // whether it catches the pointer
  void SetTouchable(bool touchable) { m_touchable = touchable; }

  const Material& GetMaterial() const { return m_material; }
  void SetMaterial(Material material);                        // Material() for none
  void SetMaterialFloat(std::string_view name, float value);  // of this graphic only

  void LoadAhead() const;    // its picture, before it is drawn
  void MarkForRebuilding();  // shows in the next drawn frame

  Rect GetRect() const;
  virtual Vec2 GetPreferredSize() const { return {}; }

 protected:
  // The plain rectangle in the graphic's colour, unless an heir knows better.
  virtual void OnFillMesh(Mesh& mesh);
  virtual const Texture* GetTexture() const { return nullptr; }  // none: plain colour
  virtual bool DrawsOwnOutline() const { return false; }
  virtual bool StandsOnPixels() const { return false; }  // for what blurs between them

  void OnEnable() override { MarkForRebuilding(); }

  Color m_color, m_top, m_bottom;
  Color m_deep{1, 1, 1, 0};  // its alpha is how far the lower edge has turned into it
  bool m_touchable = true;
  Material m_material;
  float m_glow = 0;  // 1: it is added to what lies below, as light

 private:
  friend struct CanvasItems;
  void FillWithEffects();
  Mesh m_mesh;
  bool m_stale = true, m_isOutOfView = false;
  int m_seat = -1;  // among the items of its canvas
};

}  // namespace engine
