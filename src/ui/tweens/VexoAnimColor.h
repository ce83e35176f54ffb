// Colours that go from one to another, and how much of an image is shown.
#pragma once
#include "engine/draw/Effects.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "ui/tweens/VexoAnimBase.h"

// What the three kinds share. Each channel follows the curve by itself.
class VexoAnimColor : public VexoAnimBase {
 public:
  using VexoAnimBase::VexoAnimBase;
  void SetColor(engine::Color destinationColor);  // from the present one; needs the target first
  void SetColor(engine::Color beginColor, engine::Color destinationColor);

  bool Update(float deltaTime) override;
  void OnFinalize() override;

 protected:
  virtual bool HasTarget() const = 0;
  virtual engine::Color GetTargetColor() const = 0;
  virtual void SetTargetColor(engine::Color color) = 0;
  virtual const char* GetTargetKind() const = 0;  // as the log calls it
  void WarnOfNoTarget() const;

  std::string m_assetName;  // of the target's object, for the log

 private:
  engine::Color m_start, m_change, m_destination;
  bool m_changesColor = false;
};

class VexoAnimImage : public VexoAnimColor {
 public:
  using VexoAnimColor::VexoAnimColor;
  void SetImageTarget(const engine::Handle<engine::Image>& image);
  void SetFill(float fill);  // from the present one; needs the target first

  bool Update(float deltaTime) override;
  void OnFinalize() override;

 private:
  bool HasTarget() const override { return bool(m_target); }
  engine::Color GetTargetColor() const override { return m_target->GetColor(); }
  void SetTargetColor(engine::Color color) override { m_target->SetColor(color); }
  const char* GetTargetKind() const override { return "Image"; }

  engine::Handle<engine::Image> m_target;
  float m_startFill = 0, m_endFill = 0;
  bool m_changesFill = false;
};

class VexoAnimOutline : public VexoAnimColor {
 public:
  using VexoAnimColor::VexoAnimColor;
  void SetOutlineTarget(const engine::Handle<engine::Outline>& outline);

 private:
  bool HasTarget() const override { return bool(m_target); }
  engine::Color GetTargetColor() const override { return m_target->GetEffectColor(); }
  void SetTargetColor(engine::Color color) override { m_target->SetEffectColor(color); }
  const char* GetTargetKind() const override { return "Outline"; }

  engine::Handle<engine::Outline> m_target;
};

class VexoAnimText : public VexoAnimColor {
 public:
  using VexoAnimColor::VexoAnimColor;
  void SetTextTarget(const engine::Handle<engine::Text>& text);
  bool Update(float deltaTime) override;

 private:
  bool HasTarget() const override { return bool(m_target); }
  engine::Color GetTargetColor() const override { return m_target->GetColor(); }
  void SetTargetColor(engine::Color color) override { m_target->SetColor(color); }
  const char* GetTargetKind() const override { return "Text"; }

  engine::Handle<engine::Text> m_target;
};
