#include "screens/club/ClubRows.h"

#include "accounts/social/FacebookGraph.h"
#include "core/LumoraGame.h"
#include "ui/texts/OthersWords.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(ClubMember, m_entry, m_animal, m_crown, m_star)
COMPONENT_FIELDS(ClubAsker, m_entry, m_animal, m_yes, m_no)
COMPONENT_FIELDS(ClubFriend, m_name, m_face, m_animal, m_invite, m_invited)

void ShowAnimal(engine::Image& image, const std::string& id) {
  static constexpr const char* kAnimals[] = {"bear", "chipmunk", "frog",    "hamster", "koala",
                                             "lion", "octopus",  "penguin", "raccoon", "tiger-face"};
  if (id == LumoraGame::Get()->GetUserID()) return ShowPicture(&image, "avatars/fox");  // as everywhere else
  unsigned number = 0;
  for (const char letter : id) number = number * 31 + std::uint8_t(letter);
  ShowPicture(&image, std::string("avatars/") + kAnimals[number % std::size(kAnimals)]);
}

void ClubMember::Setup(const ClubMemberData& member, std::optional<LeaderboardEntity> score,
                       std::function<void()> onClick) {
  m_onClick = std::move(onClick);
  ShowAnimal(*m_animal, member.userId);
  const LeaderboardEntity entity =
      score.value_or(LeaderboardEntity{.entityId = member.userId, .data = {}, .score = 0, .rank = 0});
  m_entry->Setup(&entity, score.has_value());
  const auto role = engine::EnumFromName<Club::ClubRole>(member.role);
  m_crown->SetActive(role == Club::ClubRole::OWNER);
  m_star->SetActive(role == Club::ClubRole::ADMIN);
}

void ClubAsker::Setup(const ClubJoinRequestData& request, std::function<void(bool)> onAnswer) {
  m_onAnswer = std::move(onAnswer);
  ShowAnimal(*m_animal, request.userId);
  const LeaderboardEntity entity{.entityId = request.userId, .data = {}, .score = 0, .rank = 0};
  m_entry->Setup(&entity, false);
}

void ClubAsker::Answer(bool isWelcome) {
  for (auto* button : {m_yes.Get(), m_no.Get()}) button->SetInteractable(false);
  m_onAnswer(isWelcome);
}

void ClubFriend::Setup(const Casual::FacebookUserData& person, bool isInvited, std::function<void()> onInvite) {
  m_onInvite = std::move(onInvite);
  ShowAnimal(*m_animal, person.id);
  m_invite->GetObject().SetActive(!isInvited);
  m_invited->SetActive(isInvited);
  ShowOthersWords(*m_name,
                  FacebookUserData{.m_firstName = person.first_name, .m_lastName = person.last_name}.ShortName("."));
  m_face->Show(person.id);
}

void ClubFriend::OnInviteClicked() {
  m_invite->SetInteractable(false);
  m_onInvite();
}
