#include "ui/popups/LevelledRewardVis.h"

#include <fmt/format.h>

#include "core/LumoraGame.h"
#include "economy/daubers/Daubers.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(LevelledRewardVis, m_LvlDescription, m_LvlLevelText, m_ProgressBarText, m_ProgressFill)
COMPONENT_FIELDS(LevelledRewardPopup)

void LevelledRewardVis::SetupRewardVis(const Reward& reward, CasualGame& game) {
  BaseRewardVis::SetupRewardVis(reward, game);
  const auto dauber = LumoraGame::Get()->m_daubers->Get(reward.ItemName);
  if (!dauber || !dauber->HasLevels()) return;
  const int level = dauber->GetLevel();
  if (m_LvlDescription) {
    const std::string description = game.m_localization->TranslateString(dauber->GetModifierDescriptionKey());
    m_LvlDescription->ShowWords(Translate(dauber->GetModifierDescriptionForLevel(level, description)));
  }
  m_LvlLevelText->ShowWords(std::to_string(level));
  const auto steps = dauber->GetStepsWith(dauber->GetQuantity());
  m_ProgressBarText->ShowWords(steps.needed > 0 ? fmt::format("{}/{}", steps.made, steps.needed) : "Max");
  m_ProgressFill->SetValue(steps.Share());
}
