#include "ui/tweens/VexoAnimChain.h"

#include "engine/base/Log.h"

VexoAnimChain::VexoAnimChain(float duration, float startDelay) : VexoAnimBase(duration, startDelay) {}

void VexoAnimChain::Append(VexoAnimPtr anim) {
  SetDuration(GetDuration() + anim->GetDuration());
  m_chain.push_back(std::move(anim));
}

void VexoAnimChain::Append(const std::vector<VexoAnimPtr>& anims) {
  for (auto& anim : anims) Append(anim);
}

bool VexoAnimChain::Update(float deltaTime) {
  if (!VexoAnimBase::Update(deltaTime)) return false;
  if (m_chain.empty()) {
    engine::LogWarning("Warning: an empty VexoAnimChain was added!");
    SkipAnimation();
    return false;
  }
  VexoAnimPtr member = m_chain[m_index];  // held, since its calls may end the chain
  bool running = member->Update(deltaTime);
  if (!member->IsComplete() || IsComplete()) return running;
  if (member->HasBeenSkipped()) {
    OnFinalize();
    return running;
  }
  if (++m_index < m_chain.size()) return running;
  if (!IsLooping()) {
    OnFinalize();
    return running;
  }
  m_index = 0;
  for (auto& each : m_chain) each->ResetAnimation();
  return true;
}

void VexoAnimChain::OnFinalize() {
  // All of them, also those that have ended: of two that move the same thing, the later one must have the last word.
  for (auto& member : std::exchange(m_chain, {})) member->SkipAnimation();
  VexoAnimBase::OnFinalize();
}
