/*
 * Tells how a season ended: whether the club rose or fell, its rank, the player's own and the
 * prizes. Create compares the tier played in with the present one, and Setup fills the popup from
 * both before it is shown. When the tier has changed, TurnEmblem swaps the emblem in an animation.
 * OnGoClicked leads to the inbox or to the league, depending on m_hasPrize.
 */
#include "screens/league/SeasonResultPopup.h"

#include "accounts/login/VexoAuth.h"
#include "competition/clubs/ClubsController.h"
#include "core/LumoraGame.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/league/LeagueRows.h"
#include "screens/league/LeagueTexts.h"
#include "ui/sound/LMSoundController.h"
#include "ui/texts/OthersWords.h"
#include "ui/tweens/VexoAnim.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(SeasonResultPopup, m_rays, m_confetti, m_emblem, m_title, m_club, m_clubName, m_clubSign, m_ownPanel,
                 m_player, m_face, m_prize, m_prizes, m_go)

SeasonResultPopup* SeasonResultPopup::Create(LMCasualViewController& controller, const SeasonResult& result,
                                             const League& league) {
  const auto* before = league.GetTierByIndex(result.tier);
  // For a club that isn't the player's own, the old tier stands for both, so the popup shows
  // neither a rise nor a fall.
  const auto* now = IsOfOwnClub(result) ? league.GetSelfTier() : before;
  if (!before || !now) return nullptr;
  auto* popup = PopupView::Create<SeasonResultPopup>("SeasonResultPopup", &controller, &controller.GetObject());
  if (!popup) return nullptr;
  popup->Setup(result, *before, *now);
  popup->Show();
  // The sound comes with a rise or an unchanged tier, not with a fall.
  if (now->Index >= before->Index)
    LumoraGame::Get()->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnResult, 0);
  return popup;
}

// A result without a club ID counts as one of the player's own club.
bool SeasonResultPopup::IsOfOwnClub(const SeasonResult& result) {
  return result.clubId.empty() || result.clubId == LumoraGame::Get()->GetClubID();
}

void SeasonResultPopup::Setup(const SeasonResult& result, const League::Tier& before, const League::Tier& now) {
  const auto game = LumoraGame::Get();
  // A higher index means a higher tier: 4 to 5 is a rise and 5 to 4 a fall, while 4 to 4 leaves
  // just the tier's name as the title.
  const bool isRise = now.Index > before.Index, isFall = now.Index < before.Index;
  const std::string name = GetTierName(now);
  m_title->ShowWords(isRise ? Translate("Up to {0}!", {name}) : isFall ? Translate("Down to {0}", {name}) : name);
  m_rays->SetActive(!isFall);
  // The emblem starts as that of the old tier even after a change; the turn brings the new one.
  ShowPicture(m_emblem, before.m_tierData->iconImagePath);
  if (now.Index != before.Index) TurnEmblem(now.m_tierData->iconImagePath, isRise);

  m_club->ShowWords(TranslateRank(result.clubRank));
  // The own club shows its present name and sign, another one those that came with the result.
  const ClubLook look = ClubLook::Of(IsOfOwnClub(result) ? game->m_clubs->GetScoreboardClubData() : result.clubData);
  ShowOthersWords(*m_clubName, look.name);
  ShowPicture(m_clubSign, look.sign);
  m_ownPanel->SetActive(result.ownRank > 0);
  m_player->ShowWords(result.ownRank > 0 ? TranslateRank(result.ownRank) : "");
  if (game->m_authenticator->IsConnectedToFacebook()) m_face->Show(game->m_authenticator->FacebookID());
  ShowPrizes(result);
}

void SeasonResultPopup::ShowPrizes(const SeasonResult& result) {
  // Kept for OnGoClicked, so that the button leads where its text says.
  m_hasPrize = !result.prizes.empty();
  m_prize->SetActive(m_hasPrize);
  m_go->SetText(m_hasPrize ? "Inbox" : "Let's Go!", true);
  RewardGroup won;
  for (auto& prize : result.prizes) won.AddReward(prize.item, prize.quantity);
  RewardAmount::ShowAll(m_prizes, won.Rewards);
}

// It turns on its edge, and comes back as the new one.
void SeasonResultPopup::TurnEmblem(const std::string& picture, bool isRise) {
  constexpr float kFirstLook = 0.8f, kHalf = 0.3f;
  const engine::Handle<engine::Object> emblem = &m_emblem->GetObject();
  const engine::Vec3 whole{1, 1, 1}, edge{0.02f, 1, 1};
  auto comeBack = [=, this] {
    // The emblem widens again only when ShowPicture calls back, so the new picture isn't awaited
    // in full view. Confetti and sound follow at that moment, and only for a rise.
    ShowPicture(m_emblem, picture, engine::Bind(this, [=, this](bool) {
                  VexoAnim::Get()->Scale(emblem, edge, whole, kHalf, {.curveType = VexoAnimEaseType::EaseOutQuad});
                  if (!isRise) return;
                  m_confetti->SetActive(true);
                  LumoraGame::Get()->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnDauberUnlock);
                }));
  };
  // The old emblem rests for 0.8 seconds and then narrows for 0.3, so the picture changes after
  // about 1.1 seconds, when just 0.02 of its width is left to see.
  VexoAnim::Get()->Scale(emblem, whole, edge, kHalf,
                         {.onComplete = engine::Bind(this, comeBack),
                          .startDelay = kFirstLook,
                          .curveType = VexoAnimEaseType::EaseInQuad});
}

void SeasonResultPopup::OnGoClicked() {
  // Controller and scene are taken along by value, so the callback needs nothing from the popup
  // once it is hidden.
  Hide([controller = engine::Handle(dynamic_cast<LMCasualViewController*>(GetParentController())),
        scene = m_hasPrize ? Scenes::Inbox : Scenes::League] {
    if (controller) controller->LeaveFor(scene);
  });
}
