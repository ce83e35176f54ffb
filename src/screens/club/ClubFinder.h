// For who has no club: those that he could join, whoever invites him, and a club of his own.
#pragma once
#include <vector>

#include "competition/clubs/ClubsController.h"
#include "engine/ui/TextInput.h"
#include "screens/club/SignChooser.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/LMButton.h"

class CasualViewController;
class LumoraGame;

class FoundClub : public engine::Component {
  COMPONENT(FoundClub, engine::Component)
  HANDLERS(FoundClub, OnJoinClicked)
 public:
  void Setup(Club& club, bool isAsked, std::function<void()> onJoin);
  void OnJoinClicked();

 private:
  engine::Linked<engine::Image> m_sign;
  engine::Linked<LMText> m_name, m_count;
  engine::Linked<engine::Object> m_lock, m_asked;
  engine::Linked<LMButton> m_join;
  std::function<void()> m_onJoin;
};

class ClubFinder : public engine::Component {
  COMPONENT(ClubFinder, engine::Component)
  HANDLERS(ClubFinder, OnSearchClicked, OnAcceptClicked, OnRefuseClicked, OnSignBefore, OnSignAfter, OnCreateClicked)
 public:
  using OnAnswer = std::function<void(ClubResponseCode code)>;  // to what the player wanted; he may have a club now
  void Setup(LumoraGame& game, OnAnswer onAnswer);
  void ShowClubs();          // asks anew
  void AskForInvitations();  // and what has become of requests; the list stays as it is below a finger
  void OnSearchClicked() { Search(true); }
  void OnAcceptClicked() { AnswerInvitation(true); }
  void OnRefuseClicked() { AnswerInvitation(false); }
  void OnSignBefore() { m_signs.Turn(-1); }
  void OnSignAfter() { m_signs.Turn(1); }
  void OnCreateClicked();

 private:
  using Clubs = std::vector<std::shared_ptr<Club>>;
  void Search(bool isPlayer);  // otherwise the page does, and tries again by itself
  void ShowList(const Clubs& clubs);
  void Join(const std::shared_ptr<Club>& club);
  void ShowInvitation();
  void AnswerInvitation(bool accept);
  // A request tells no club, so the device remembers which ones were asked.
  std::vector<std::string> ReadAsked() const;
  void WriteAsked(const std::vector<std::string>& clubs) const;
  CasualViewController* Controller() const;

  engine::Linked<engine::TextInput> m_search;
  engine::Linked<engine::Object> m_clubs;  // rows
  engine::Template m_clubTemplate;
  engine::Linked<engine::Object> m_nothing;
  engine::Linked<engine::Object> m_invitation, m_benefits;  // one at a time
  engine::Linked<engine::Image> m_inviteSign;
  engine::Linked<LMText> m_inviteName, m_inviteWords;
  engine::Linked<engine::Image> m_ownSign;
  engine::Linked<engine::TextInput> m_ownName;
  engine::Linked<LMButton> m_create;

  engine::Handle<LumoraGame> m_game;
  OnAnswer m_onAnswer;
  SignChooser m_signs;
  Clubs m_found;
  std::vector<ClubInviteData> m_invites;
  int m_question = 0;  // answers to older ones come too late
  std::string m_shownInvitation;
};
