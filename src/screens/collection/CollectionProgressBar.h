// How far the player has come on the whole path: every mountain has the same part of the bar, and a dot at its end.
#pragma once
#include "engine/scene/SceneFile.h"
#include "engine/ui/Slider.h"
#include "events/collections/CollectionPath.h"

class CollectionProgressDot : public engine::Component {
  COMPONENT(CollectionProgressDot, engine::Component)
 public:
  void SetComplete(bool complete);

 private:
  engine::Linked<engine::Object> m_emptyDot, m_fullDot;
};

class CollectionProgressBar : public engine::Component {
  COMPONENT(CollectionProgressBar, engine::Component)
 public:
  void Setup(const CollectionPath& path, int currentPoints);
  void OnPointsChanged(int points);  // the bar follows by itself

 protected:
  void OnFrame(float seconds) override;

 private:
  float ConvertPointsToPercentage(int points) const;
  void SetFill(float fill);

  engine::Linked<engine::Slider> m_barFill;
  engine::Linked<engine::Object> m_DotContainer;
  engine::Template m_DotTemplate;
  engine::Handle<engine::Object> m_GlowTransform;  // at the end of what is filled, while it moves

  std::optional<CollectionPath> m_path;
  std::vector<engine::Handle<CollectionProgressDot>> m_dots;  // of each mountain
  float m_targetPercentage = 0;
};
