/*
 * Shows what the last round brought and leads on to a replay, the setup screen or the goals. Setup
 * fills in texts and pictures and sets which panels are active; once the view has finished
 * showing, AnimateResult in CountUp.cpp reads those panels to time the count. m_readyToAnimate
 * holds back the count, the skip and the goals toaster until then, and m_isLeaving ends pending
 * steps when the view hides. The extra coins grow in m_extraCoinValue from tiles, the bonus round
 * and mastery pieces.
 */
#include "screens/summary/GameSummaryView.h"

#include <fmt/format.h>
#include <set>

#include "bingo/round/BonusRoundSummaryData.h"
#include "bingo/round/LMGameSummaryData.h"
#include "core/LumoraGame.h"
#include "economy/inventory/InventoryController.h"
#include "refdata/Features.h"
#include "refdata/rewards/Currencies.h"
#include "screens/summary/GameSummaryViewController.h"
#include "ui/sound/LMSoundController.h"
#include "ui/texts/Translate.h"
#include "ui/tweens/VexoAnim.h"
#include "ui/widgets/Picture.h"

using Key = LMSoundEvents::EventKey;

COMPONENT_FIELDS(GameSummaryView, BingoTierCounts, BingoTierPayouts, JackpotPayoutPanel, m_jackpotName, JackpotPayouts,
                 TotalBingoPayouts, XPPayouts, CoinPayouts, m_CoinIconTemplate, GemPanel, GemPayouts, CollectionPanel,
                 CollectionIcon, CollectionPayouts, m_mysteryBoxText, m_masteryTierImages, m_masterySummaries,
                 m_MysteryBoxAnimator, m_MysteryRewardAnimator, m_RewardImage, m_CoinParticles, m_BGOverlay,
                 m_overlayGroup, m_skipOverlay, m_stageName, m_stageImage, m_stageHero, m_replay,
                 m_GoalsToasterAnimator, m_GoalsNameText, m_toasterOverlay, m_Leaderboards)

static constexpr float kRollDelay = 1, kOverlayFade = 0.3f;  // seconds
static constexpr float kDimmed = 0.55f;                      // what the round didn't bring

// Keeps the colour itself, so that a fade to or from it changes only the alpha.
static engine::Color Clear(engine::Color color) { return {color.r, color.g, color.b, 0}; }

// ---------- what is filled in at once

static void ShowPictureOrHide(engine::Handle<engine::Image> image, const std::string& path) {
  // Visibility is settled when the load reports back, so a path that fails leaves no blank image
  // behind.
  ShowPicture(image, path, [image](bool success) { image->GetObject().SetActive(success); });
}

void GameSummaryView::Setup(GameSummaryViewController& controller, LumoraGame& game) {
  m_summaryViewController = &controller;
  m_game = &game;
  m_audio = game.audioController;
  m_toasterOverlay->SetActive(false);
  if (m_overlayGroup) m_overlayGroup->MoveToFront();
  m_SummaryData = game.m_lastGameSummary;
  // Without a finished round the rows and panels are left as they are; AnimateResult makes the
  // same test.
  if (!m_SummaryData) return;

  const auto& stage = *m_SummaryData->m_lastGameConfig->m_stage;
  if (m_stageName) m_stageName->SetText(stage.m_stage->name, true);
  ShowPictureOrHide(m_stageImage, stage.m_assets->stageTitleAssetPath);
  ShowPictureOrHide(m_stageHero, stage.m_assets->stageIntroAssetPath);
  m_replay->Setup(controller, m_SummaryData->m_lastGameConfig);
  SetupCollection();
  SetupPayouts();
  SetupMastery();
  m_Leaderboards->Setup(game, stage, true);
}

void GameSummaryView::SetupPayouts() {
  for (int tier = 0; tier < int(BingoTierCounts.size()); ++tier) {
    const int count = m_SummaryData->GetBingoTierCount(tier);
    BingoTierCounts[tier]->ShowWords(std::to_string(count));
    if (auto* row = BingoTierCounts[tier]->GetObject().GetInParents<engine::CanvasGroup>())
      row->SetAlpha(count > 0 ? 1 : kDimmed);
  }
  // Put to 0 without rolling, so that AnimateResult later has a start to roll up from.
  for (auto& payout : BingoTierPayouts) payout->SpinToValue(0, false);
  TotalBingoPayouts->SpinToValue(0, false);
  JackpotPayoutPanel->SetActive(m_SummaryData->m_JackpotTileCount > 0);
  if (const std::string name = m_SummaryData->GetJackpotName(); !name.empty())
    m_jackpotName->ShowWords(Translate("{0} Jackpot", {Translate(name)}));

  int xp = m_SummaryData->GetFromTiles(kExperience), gems = m_SummaryData->GetFromTiles(kHardCurrency);
  // Assigned here and only added to afterwards, so a new Setup starts afresh: 200 coins from tiles
  // and 150 from the bonus round give 350, and extra mastery pieces come on top during the count.
  m_extraCoinValue = m_SummaryData->GetFromTiles(kSoftCurrency);
  const auto bonus = m_game->m_lastBonusRoundSummary;
  if (bonus) {
    xp += bonus->GetXPPayout();
    gems += bonus->GetGemPayout();
    m_extraCoinValue += bonus->GetCoinPayout();
  }
  // Gems stay hidden while their feature is off, even if the round brought some.
  GemPanel->SetActive(gems > 0 && m_game->m_features->GetValue("gemCurrency"));
  XPPayouts->SpinToValue(xp, true, kRollDelay);
  GemPayouts->SpinToValue(gems, true, kRollDelay);
  ShowExtraCoins(true);
  ShowTileIcons(bonus && bonus->GetCoinPayout() > 0);
}

// Called at setup and again whenever an extra piece pays, so the panel may first appear in the
// middle of the count. Before the view is ready the roll waits a second; after that it starts at
// once.
void GameSummaryView::ShowExtraCoins(bool rollsUp) {
  CoinPayouts->GetObject().SetActive(m_extraCoinValue > 0);
  CoinPayouts->SpinToValue(m_extraCoinValue, rollsUp, m_readyToAnimate ? 0 : kRollDelay);
}

void GameSummaryView::SetupCollection() {
  const std::string& image = m_SummaryData->m_collectionImage;
  const int points = m_SummaryData->GetCollectionPoints();
  CollectionPanel->SetActive(!image.empty() && points > 0);
  // A hidden panel needs no values, and AnimateResult gives it no place in the row.
  if (!CollectionPanel->IsActive()) return;
  ShowPictureOrHide(CollectionIcon, image);
  CollectionPayouts->SpinToValue(points, true, kRollDelay);
}

void GameSummaryView::ShowTileIcons(bool withBonusGame) {
  // The original serves only as a hidden pattern; the icons that are seen are copies beside it.
  auto& original = m_CoinIconTemplate->GetObject();
  original.SetActive(false);
  std::vector<PowerupType> types{PowerupType::CoinTile};
  if (withBonusGame) types.push_back(PowerupType::BonusRoundTile);
  std::set<std::string> shown;
  for (const PowerupType type : types) {
    for (auto& powerup : m_SummaryData->m_lastGameConfig->m_purchasedPowerups) {
      // The type is tested first, so that a powerup of another type doesn't claim its picture in
      // the set. Two coin tiles with the same picture give one icon, also when a bonus round tile
      // shares it.
      if (powerup.m_powerupType != type || !shown.insert(powerup.m_imagePath).second) continue;
      auto* icon = engine::Object::Copy(original, original.GetParent());
      ShowPictureOrHide(icon->Get<engine::Image>(), powerup.m_imagePath);
    }
  }
}

void GameSummaryView::SetupMastery() {
  totalPiecesEarned = 0;
  const auto& objects = m_SummaryData->m_lastGameConfig->m_stage->m_stageMastery.m_masteryObjects;
  for (std::size_t i = 0; i < m_masterySummaries.size(); ++i) {
    // The view has a fixed row of slots; those beyond the stage's mastery objects are hidden, and
    // SkipAnimation passes over them.
    m_masterySummaries[i]->GetObject().SetActive(i < objects.size());
    if (i >= objects.size()) continue;
    auto& [item, tier] = objects[i];
    // Null when there is no progress for this item; it then adds nothing to the pieces, but its
    // slot is still set up.
    const auto* progress = m_SummaryData->m_masteryProgressData.Find(item);
    if (progress) totalPiecesEarned += progress->totalPieces;
    m_masterySummaries[i]->Setup(tier.totalPieces, m_game->m_inventory->QuantityOfItem(item), progress,
                                 std::string(RDStage::MasteryStoneImage(tier.rarity)));
  }
  ShowPiecesLeft(totalPiecesEarned);
}

void GameSummaryView::ShowPiecesLeft(int count) {
  m_mysteryBoxText->ShowWords(std::to_string(count));
  // Hides the parent, so that what surrounds the number goes with it at 0.
  m_mysteryBoxText->GetObject().GetParent()->SetActive(count > 0);
}

// ---------- coming and going

void GameSummaryView::OnShowStart(Done onShowComplete) {
  if (m_BGOverlay) {
    // Read before the overlay is cleared, since it is where the fade has to end.
    const engine::Color color = m_BGOverlay->GetColor();
    m_BGOverlay->SetColor(Clear(color));
    VexoAnim::Get()->ChangeColor(m_BGOverlay, Clear(color), color, kOverlayFade);
  }
  m_audio->FireSoundEvent(Key::OnGameSummaryUISlideIn);
  m_audio->StartLobbyMusic();
  CasualView::OnShowStart(std::move(onShowComplete));
}

void GameSummaryView::OnShowFinished(Done onShowComplete) {
  // Must come before the calls below: the toaster does nothing without it, and ShowExtraCoins uses
  // it to drop its delay.
  m_readyToAnimate = true;
  AnimateResult();
  m_replay->StartCountdown();
  TryAnimateGoalsToaster();
  CasualView::OnShowFinished(std::move(onShowComplete));
}

void GameSummaryView::OnHideStart(Done onHideComplete) {
  // Set first, so that timers of the count that are still waiting do nothing when they fire.
  m_isLeaving = true;
  if (m_BGOverlay) {
    const engine::Color color = m_BGOverlay->GetColor();
    VexoAnim::Get()->ChangeColor(m_BGOverlay, color, Clear(color), kOverlayFade);
  }
  m_audio->FireSoundEvent(Key::OnGameSummaryUISlideOut);
  m_audio->StopSoundEvent(Key::OnPayoutNumberSpin);
  CasualView::OnHideStart(std::move(onHideComplete));
}

void GameSummaryView::OnBackButtonPressed() { m_summaryViewController->GoToSetup(); }

// ---------- goals that the round completed

void GameSummaryView::SetupGoalsToaster(const std::vector<std::string>& completedGoals) {
  // Goals may arrive before or after the view has finished showing. Both moments call
  // TryAnimateGoalsToaster, and it acts only once both conditions hold.
  m_hasCompletedGoals = !completedGoals.empty() && m_game->m_features->GetValue("enable_goals_toaster");
  m_toasterOverlay->SetActive(m_hasCompletedGoals);
  if (!m_hasCompletedGoals) return;
  // A single goal is shown by its own text, three of them as "3 Goals".
  m_GoalsNameText->SetText(completedGoals.size() > 1 ? Translate("{0} Goals", {std::to_string(completedGoals.size())})
                                                     : completedGoals.front(),
                           true);
  TryAnimateGoalsToaster();
}

void GameSummaryView::TryAnimateGoalsToaster() {
  if (!m_readyToAnimate || !m_hasCompletedGoals) return;
  m_GoalsToasterAnimator->SetBool("IsVisible", true);
  m_audio->FireSoundEvent(Key::OnGoalToaster);
}

void GameSummaryView::OnToasterOverlayClicked() {
  m_GoalsToasterAnimator->SetBool("IsVisible", false);
  m_toasterOverlay->SetActive(false);
}

void GameSummaryView::OnGoalToasterClicked() {
  // The count is brought to its end before leaving; if it was skipped already, this does nothing.
  SkipAnimation();
  OnToasterOverlayClicked();
  m_summaryViewController->GoToGoals();
}
