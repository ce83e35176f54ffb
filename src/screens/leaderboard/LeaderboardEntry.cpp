/*
 * Fills a leaderboard row in two steps. Setup shows what the board itself knows, such as rank,
 * score and dauber, with "Guest" for a name. LoadFacebookInfo then asks for the people of all rows
 * in one query and matches them to the rows by entity ID, which is why each row must have been
 * through Setup before. The player's own row is also looked up by his Facebook ID.
 */
#include "screens/leaderboard/LeaderboardEntry.h"

#include "accounts/login/VexoAuth.h"
#include "accounts/social/People.h"
#include "core/LumoraGame.h"
#include "economy/daubers/Daubers.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Log.h"
#include "ui/texts/OthersWords.h"
#include "ui/texts/TextHelper.h"
#include "ui/widgets/OfRank.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(LeaderboardEntry, m_RankingText, m_NameText, m_HintText, m_CoinsText, m_medal, m_medals,
                 m_ProfileImage, m_DauberImage)

void LeaderboardEntry::Setup(const LeaderboardEntity* leader, bool hasScore) {
  m_entityId = leader ? leader->entityId.value_or("") : "";
  const int rank = leader ? leader->rank : 0;
  const bool hasMedal = m_medal && ShowOfRank(*m_medal, m_medals, rank);
  // The number gives way to a medal, and is left out for rank 0.
  if (m_RankingText) m_RankingText->ShowWords(rank > 0 && !hasMedal ? TextHelper::AddThousandsSeperators(rank) : "");
  if (m_CoinsText) m_CoinsText->ShowWords(leader && hasScore ? TextHelper::AddThousandsSeperators(leader->score) : "");
  // Remains for anyone whose profile isn't found or has no first name.
  m_NameText->SetText(leader ? "Guest" : "", true);
  if (m_HintText) m_HintText->ShowWords("");
  // Has to follow the lines above, which empty both texts. A row without a hint text says it in
  // place of the name.
  if (!leader) (m_HintText ? m_HintText.Get() : m_NameText.Get())->SetText("Play a game first!", true);
  // Nobody: the player himself, who is invited to play.
  m_ProfileImage->Show(leader ? "" : LumoraGame::Get()->m_authenticator->FacebookID());
  if (!m_DauberImage) return;
  // Hidden until the picture has loaded. It stays hidden if there is no data, the dauber is
  // unknown or loading fails.
  m_DauberImage->GetObject().SetActive(false);
  const std::string data = leader ? leader->data.value_or("") : "";
  if (!data.empty()) ShowDauber(UserScoreboardData::Deserialize(data).m_dauberName);
}

std::optional<LeaderboardEntity> LeaderboardEntry::GetSelfWithoutWin() {
  const auto game = LumoraGame::Get();
  if (game->m_inventory->QuantityOfItem("games_played") == 0) return {};
  // Only the ID and the data are given; rank and score keep their defaults.
  return LeaderboardEntity{.entityId = game->GetUserID(), .data = game->GetScoreboardUserData()};
}

void LeaderboardEntry::ShowDauber(const std::string& reference) {
  const auto dauber = LumoraGame::Get()->m_daubers->Get(reference);
  if (!dauber) return;
  // Captures the image's handle and not the row, so an answer that comes after the image is gone
  // does nothing.
  ShowPicture(m_DauberImage, dauber->image_large(), [image = m_DauberImage](bool success) {
    if (image) image->GetObject().SetActive(success);
  });
}

void LeaderboardEntry::LoadFacebookInfo(const std::vector<engine::Handle<LeaderboardEntry>>& entries) {
  std::vector<std::string> ids;
  // All entries must exist at this point; only the later answers check for rows that have gone.
  for (auto& entry : entries) {
    if (!entry->m_entityId.empty()) ids.push_back(entry->m_entityId);
    if (entry->m_entityId == LumoraGame::Get()->GetUserID()) entry->ShowSelf();
  }
  if (ids.empty()) return;
  // Each row's ID is read when the answer comes, not when it was asked for. A row set up for
  // somebody else in the meantime takes only that person's name.
  const auto show = [entries](const UserAnalyticsController::UserProfiles& profiles) {
    for (auto& entry : entries)  // without those of a list that has been filled anew since
      if (entry && profiles.contains(entry->m_entityId)) entry->ShowPerson(FindPerson(profiles, entry->m_entityId));
  };
  // One stranger among them may keep the answer waiting, or without success.
  auto& people = *LumoraGame::Get()->m_userAnalyticsController;
  // Runs twice: at once for the profiles already known, then for what the query brings, whether it
  // succeeded or not.
  show(people.GetKnownProfiles());
  people.QueryUserProfile(ids, [show](bool, auto& profiles) { show(profiles); });
}

// Who has connected a moment ago isn't known to the service yet.
void LeaderboardEntry::ShowSelf() {
  const auto game = LumoraGame::Get();
  const std::string id = game->m_authenticator->FacebookID();
  // With this ID nothing is asked, and the row keeps what it shows.
  if (id == "0") return;
  game->m_facebookGraph->GetUserData(id, engine::Bind(this, [this](const FacebookUserData* user) {
                                       if (user) ShowPerson(*user);
                                     }));
}

void LeaderboardEntry::ShowPerson(const FacebookUserData& person) {
  if (!person.m_id) return engine::LogWarning("INVALID: Facebook id");  // plays without one
  // Without a first name the old text stays, but the picture still changes.
  if (!person.m_firstName.empty()) ShowOthersWords(*m_NameText, person.ShortName("."));
  m_ProfileImage->Show(*person.m_id);
}
