#include "screens/collection/CollectionProgressBar.h"

#include "core/VexoMath.h"

COMPONENT_FIELDS(CollectionProgressDot, m_emptyDot, m_fullDot)
COMPONENT_FIELDS(CollectionProgressBar, m_barFill, m_DotContainer, m_DotTemplate, m_GlowTransform)

void CollectionProgressDot::SetComplete(bool complete) {
  m_fullDot->SetActive(complete);
  m_emptyDot->SetActive(!complete);
}

void CollectionProgressBar::Setup(const CollectionPath& path, int currentPoints) {
  m_path.emplace(path);
  const int mountains = path.GetNumberOfMountains();
  for (int mountain = 0; mountain < mountains; ++mountain) {
    auto* dot = engine::Object::Copy(*m_DotTemplate, m_DotContainer.Get());
    const float end = float(mountain + 1) / float(mountains);
    dot->GetRect()->SetAnchors({end, 0.5f}, {end, 0.5f});
    if (mountain + 1 == mountains) dot->SetScale({2, 2, 2});
    m_dots.push_back(dot->Get<CollectionProgressDot>());
  }
  OnPointsChanged(currentPoints);
  SetFill(m_targetPercentage);
}

void CollectionProgressBar::OnPointsChanged(int points) {
  m_targetPercentage = ConvertPointsToPercentage(points);
  for (int mountain = 0; mountain < int(m_dots.size()); ++mountain)
    m_dots[mountain]->SetComplete(points >= m_path->GetTierCost(m_path->GetFinalTierInMountain(mountain)));
}

float CollectionProgressBar::ConvertPointsToPercentage(int points) const {
  const int mountain = m_path->GetCurrentMountain(points);
  const float start = mountain > 0 ? float(m_path->GetTierCost(m_path->GetFinalTierInMountain(mountain - 1))) : 0;
  const float whole = float(m_path->GetTierCost(m_path->GetFinalTierInMountain(mountain))) - start;
  const float share = whole > 0 ? std::clamp((float(points) - start) / whole, 0.f, 1.f) : 1;
  return (float(mountain) + share) / float(m_path->GetNumberOfMountains());
}

void CollectionProgressBar::SetFill(float fill) {
  m_barFill->SetValue(fill);
  if (!m_GlowTransform) return;
  m_GlowTransform->SetActive(!VexoMath::AlmostEqual(fill, m_targetPercentage));
  m_GlowTransform->GetRect()->SetAnchors({fill, 0.5f}, {fill, 0.5f});
}

void CollectionProgressBar::OnFrame(float seconds) {
  const float fill = m_barFill->GetValue();
  if (!VexoMath::AlmostEqual(fill, m_targetPercentage))
    SetFill(engine::Lerp(fill, m_targetPercentage, std::min(seconds, 1.f)));
}
