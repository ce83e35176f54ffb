/*
 * Shows the player's experience as a level, a text and a slider. Set only stores the new total;
 * Refresh brings the display up to it, called directly or by OnFrame once the stored and the
 * displayed totals differ. Animated changes run through FillTo, whose counter silences an older
 * filling when a newer one starts.
 */
#include "screens/topbar/LevelBar.h"

#include "economy/levels/ExpUtils.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/tweens/VexoAnim.h"

COMPONENT_FIELDS(LevelBar, m_userLevelText, m_userXPText, m_userExpSlider, m_userExpVis, m_userExpMotion, m_particles,
                 m_userXPInfo, m_XPBarFillRate, m_XPBarFillRatePartial)

static constexpr float kSparksInASecond = 20;

void LevelBar::Refresh(bool animate) {
  const int before = ExpUtils::CurrentLevel(m_userExpTotalForDisplay), after = ExpUtils::CurrentLevel(m_userExpTotal);
  // Taken over at once and not at the end of the filling, or OnFrame would see a difference and
  // start anew on every frame.
  m_userExpTotalForDisplay = m_userExpTotal;
  // The share of the current level: if it starts at 300 and takes 200 to complete, a total of 350
  // gives 50 / 200 = 0.25.
  const float progress =
      float(m_userExpTotal - ExpUtils::TotalExpForLevel(after)) / float(ExpUtils::ExpRequiredToLevelUp(after));
  if (m_userXPText) {
    m_userXPText->ShowWords(TextHelper::AddThousandsSeperators(m_userExpTotal) + "/" +
                            TextHelper::AddThousandsSeperators(ExpUtils::TotalExpForLevel(after + 1)));
  }
  if (!animate) {
    // Makes the calls of a running animation void, which would otherwise go on moving the slider
    // away from the value set below.
    ++m_filling;
    EndFilling();
    m_userExpSlider->SetValue(progress);
    return ShowLevel(after, false);
  }
  if (m_userExpVis) m_userExpVis->SetActive(true);
  if (m_particles) m_particles->SetRate(kSparksInASecond);
  if (before == after) {
    ShowLevel(after, false);
    return FillTo(progress, m_XPBarFillRate, [this] { EndFilling(); });
  }
  // However many levels were gained, the bar fills up once: from level 3 to 5 it runs to the end,
  // drops to 0, shows 5 and fills to the new share.
  FillTo(1, m_XPBarFillRatePartial, [this, after, progress] {
    m_userExpSlider->SetValue(0);
    ShowLevel(after, true);
    FillTo(progress, m_XPBarFillRatePartial, [this] { EndFilling(); });
  });
}

void LevelBar::FillTo(float progress, float duration, std::function<void()> onComplete) {
  const int filling = ++m_filling;
  auto ifNewest = [this, filling](auto call) {
    return engine::Bind(this, [this, filling, call](auto... value) {
      if (filling == m_filling) call(value...);
    });
  };
  // Starts where the slider stands, so a filling that replaces another goes on without a jump. The
  // older one's `onComplete` is dropped too and can't switch off the effects early.
  VexoAnim::Get()->AnimateFloat(m_userExpSlider->GetValue(), progress, duration,
                                ifNewest([this](float value) { m_userExpSlider->SetValue(value); }),
                                {.onComplete = ifNewest(std::move(onComplete))});
}

void LevelBar::EndFilling() {
  if (m_userExpVis) m_userExpVis->SetActive(false);
  if (m_particles) m_particles->SetRate(0);
}

void LevelBar::ShowLevel(int level, bool bounce) {
  m_userLevelText->SetText(Translate("LEVEL {0}", {std::to_string(level)}), false, bounce);
}

void LevelBar::OnXPBarTapped() {
  if (m_userXPInfo) m_userXPInfo->SetActive(!m_userXPInfo->IsActive());
}

void LevelBar::OnFrame(float) {
  if (m_userExpTotal != m_userExpTotalForDisplay) Refresh(true);
  if (!m_userExpMotion || !m_userExpVis || !m_userExpVis->IsActive()) return;
  auto position = m_userExpMotion->GetLocalPosition();
  const auto bar = m_userExpSlider->GetObject().GetRect()->GetRect();
  // A bar from x = -100 with a width of 200 and a slider at 0.25 gives -100 + 50 = -50.
  position.x = bar.x + bar.width * m_userExpSlider->GetValue();
  m_userExpMotion->SetLocalPosition(position);
}
