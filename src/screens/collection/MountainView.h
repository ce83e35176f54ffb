// A mountain whose picture fills from its foot, with the prizes beside it.
#pragma once
#include "screens/collection/CollectionTierList.h"
#include "screens/collection/CollectionView.h"

class MountainView : public CollectionView {
  COMPONENT(MountainView, CollectionView)
 public:
  void Setup(std::shared_ptr<CollectionEvent> event, CollectionViewController& controller) override;

 protected:
  void SetMountainFillAmount(float percent) override;
  void OnMountainCelebrationComplete() override;
  void SetEventComplete() override;
  virtual void LoadMountainSprites(int mountainIndex);
  const std::string& GetMountainImage(int mountainIndex) const;  // the last one for all that follow it

  engine::Linked<engine::Image> m_mountainBGImage, m_mountainFillImage;

 private:
  void SetupMountain();
  void ShowEdge(const std::string& mountain);

  engine::Linked<engine::Image> m_mountainBurnLineImage;  // at the upper edge of what is filled
  engine::Handle<engine::Image> m_nextImage;              // in the distance, while there is another one
  engine::Linked<VerticalTierList> m_verticalTierList;
};

// Something that is built: each picture grows over the one before, the first one over its plan. Who builds it stands
// where it ends.
class BuilderView : public MountainView {
  COMPONENT(BuilderView, MountainView)
 protected:
  void SetMountainFillAmount(float percent) override;
  void LoadMountainSprites(int mountainIndex) override;
  void SetEventComplete() override;

 private:
  engine::Linked<engine::Object> m_scaffold;
};
