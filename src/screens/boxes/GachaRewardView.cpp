/*
 * Fills a card with one reward, in one of two layouts. A dauber with levels goes to ShowDauber,
 * which works out level, progress and news from the piece counts that the caller passes; anything
 * else gets a quantity and a name. As the owned counts aren't read here, a screen can show a state
 * in between, such as after the first of several cards. FancyGachaRewardView sends daubers with or
 * without levels to ShowDauber, and for other items logs an error and leaves the card as it was.
 */
#include "screens/boxes/GachaRewardView.h"

#include <fmt/format.h>

#include "core/LumoraGame.h"
#include "economy/daubers/Daubers.h"
#include "economy/items/ItemController.h"
#include "engine/base/Log.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(GachaRewardView, m_RewardIcon, m_dauberName, m_news, m_newsText, m_RewardLevel, m_levelWord,
                 m_RewardProgress, m_RewardProgressBar, m_RarityTag, m_LevelledItemEffect, m_TitleText,
                 m_StandardItemName, LevelledArea, StandardArea, m_colors)
COMPONENT_FIELDS(FancyGachaRewardView)

void GachaRewardView::SetupReward(const Reward& reward, DauberPieces pieces, LumoraGame& game) {
  const auto dauber = game.m_daubers->Get(reward.ItemName);
  const bool isLevelled = dauber && dauber->HasLevels();
  LevelledArea->SetActive(isLevelled);
  StandardArea->SetActive(!isLevelled);
  if (isLevelled) return ShowDauber(*dauber, pieces, game);
  // A card may be set up again, and the badge of an earlier dauber must not stay on it.
  m_news->SetActive(false);
  const auto item = game.m_items->Get(reward.ItemName);
  const int quantity = reward.GetQuantity();
  ShowIcon(item->LargeImage());
  m_TitleText->ShowWords("x" + TextHelper::AddThousandsSeperators(quantity));
  m_StandardItemName->SetText(item->GetName(quantity), true);
  m_colors->Paint(LMColorPallettes::LMButton_Yellow);
}

void GachaRewardView::ShowDauber(const Dauber& dauber, DauberPieces pieces, LumoraGame& game) {
  const int level = dauber.GetLevelWith(pieces.now);
  const auto steps = dauber.GetStepsWith(pieces.now);
  // No pieces needed means that there is no further level: level and progress both read MAX, and
  // the word before the number is hidden. Otherwise 3 pieces made of 10 read 3/10.
  const bool isAtTop = steps.needed == 0;
  m_dauberName->SetText(game.m_items->Get(dauber.reference)->GetName(1), true);
  ShowNews(dauber, pieces);
  m_levelWord->SetActive(!isAtTop);
  m_RewardLevel->SetText(isAtTop ? "MAX" : std::to_string(level), true);
  m_RewardProgress->ShowWords(isAtTop ? "MAX" : fmt::format("{}/{}", steps.made, steps.needed));
  m_RewardProgressBar->SetValue(steps.Share());
  m_RarityTag->SetText(std::string(engine::EnumName(dauber.rarity())), true);
  m_colors->SetRarityColors(dauber.rarity());
  if (m_LevelledItemEffect) {
    // The description is translated first, because the text for the level is made from it.
    const std::string description = game.m_localization->TranslateString(dauber.GetModifierDescriptionKey());
    m_LevelledItemEffect->ShowWords(Translate(dauber.GetModifierDescriptionForLevel(level, description)));
  }
  ShowIcon(dauber.image_large());
}

void GachaRewardView::ShowNews(const Dauber& dauber, DauberPieces pieces) {
  // Being new goes before a level gained: from 0 pieces the badge says "New!" whatever the level.
  // Equal counts above zero, as for a duplicate, leave it off.
  const bool isNew = pieces.before == 0;
  m_news->SetActive(isNew || dauber.GetLevelWith(pieces.now) > dauber.GetLevelWith(pieces.before));
  m_newsText->SetText(isNew ? "New!" : "dauber_level_up", true);
}

void GachaRewardView::ShowIcon(const std::string& picture) {
  // The answer may come after the icon has gone, so the lambda holds a handle and checks it. A
  // picture that fails to load hides the icon.
  ShowPicture(m_RewardIcon, picture, [icon = engine::Handle(m_RewardIcon)](bool success) {
    if (icon) icon->GetObject().SetActive(success);
  });
}

void FancyGachaRewardView::SetupReward(const Reward& reward, DauberPieces pieces, LumoraGame& game) {
  if (const auto dauber = game.m_daubers->Get(reward.ItemName)) return ShowDauber(*dauber, pieces, game);
  engine::LogError("Error only daubers are supported on this screen");
}
