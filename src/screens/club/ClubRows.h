// Who stands in the rows of a club's page: members, those who want to be, and friends who could be.
#pragma once
#include "accounts/social/FacebookRecords.h"
#include "competition/clubs/Club.h"
#include "screens/leaderboard/LeaderboardEntry.h"
#include "ui/widgets/Face.h"
#include "ui/widgets/LMButton.h"

// Everybody without a face of his own has an animal, and always the same one.
void ShowAnimal(engine::Image& image, const std::string& userId);

class ClubMember : public engine::Component {
  COMPONENT(ClubMember, engine::Component)
  HANDLERS(ClubMember, OnMemberClicked)
 public:
  // Without a season there are neither ranks nor amounts.
  void Setup(const ClubMemberData& member, std::optional<LeaderboardEntity> score, std::function<void()> onClick);
  LeaderboardEntry* GetEntry() const { return m_entry.Get(); }
  void OnMemberClicked() {
    if (m_onClick) m_onClick();
  }

 private:
  engine::Linked<LeaderboardEntry> m_entry;
  engine::Linked<engine::Image> m_animal;  // until his own face has come
  engine::Linked<engine::Object> m_crown, m_star;
  std::function<void()> m_onClick;
};

class ClubAsker : public engine::Component {
  COMPONENT(ClubAsker, engine::Component)
  HANDLERS(ClubAsker, OnYesClicked, OnNoClicked)
 public:
  void Setup(const ClubJoinRequestData& request, std::function<void(bool isWelcome)> onAnswer);
  LeaderboardEntry* GetEntry() const { return m_entry.Get(); }
  void OnYesClicked() { Answer(true); }
  void OnNoClicked() { Answer(false); }

 private:
  void Answer(bool isWelcome);
  engine::Linked<LeaderboardEntry> m_entry;
  engine::Linked<engine::Image> m_animal;
  engine::Linked<LMButton> m_yes, m_no;
  std::function<void(bool)> m_onAnswer;
};

class ClubFriend : public engine::Component {
  COMPONENT(ClubFriend, engine::Component)
  HANDLERS(ClubFriend, OnInviteClicked)
 public:
  void Setup(const Casual::FacebookUserData& person, bool isInvited, std::function<void()> onInvite);
  void OnInviteClicked();

 private:
  engine::Linked<LMText> m_name;
  engine::Linked<Face> m_face;
  engine::Linked<engine::Image> m_animal;
  engine::Linked<LMButton> m_invite;
  engine::Linked<engine::Object> m_invited;
  std::function<void()> m_onInvite;
};
