// Tweens one after another. Only the chain is added to the engine, not its members.
//
// Its duration is the sum of theirs, without their delays: what has not ended by then jumps to its end state.
#pragma once
#include <vector>

#include "ui/tweens/VexoAnimBase.h"

class VexoAnimChain : public VexoAnimBase {
 public:
  explicit VexoAnimChain(float duration = 0, float startDelay = 0);
  void Append(VexoAnimPtr anim);
  void Append(const std::vector<VexoAnimPtr>& anims);

  bool Update(float deltaTime) override;
  void OnFinalize() override;

 private:
  std::vector<VexoAnimPtr> m_chain;
  std::size_t m_index = 0;
};
