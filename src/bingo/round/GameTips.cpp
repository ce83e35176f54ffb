/*
 * Joins each tip's record with its user segment, and picks one at random among the tips whose
 * segment lets this player in.
 */
#include "bingo/round/GameTips.h"

#include "core/ListHelper.h"

std::shared_ptr<const GameTip> GameTips::Get(const std::string& reference) {
  return m_gameTips.Get(reference, [&]() -> std::shared_ptr<GameTip> {
    auto record = Data().GameTips_2_1->Get(reference);
    if (!record) return nullptr;
    auto segment = m_userSegments->Get(record->userSegement);
    return std::make_shared<GameTip>(std::move(record), std::move(segment), *m_userProfiler);
  });
}

std::shared_ptr<const GameTip> GameTips::GetRandomGameTip() {
  std::vector<std::shared_ptr<const GameTip>> eligible;
  for (auto& record : Data().GameTips_2_1->GetDocuments())
    if (auto tip = Get(record->reference); tip->CanShowUser()) eligible.push_back(std::move(tip));
  auto* tip = ListHelper::TrySelectRandom(eligible);
  // None when no tip suits the player, so callers must be ready for null.
  return tip ? *tip : nullptr;
}
