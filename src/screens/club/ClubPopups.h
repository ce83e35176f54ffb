// What opens over a club's page.
#pragma once
#include "competition/clubs/Club.h"
#include "engine/ui/TextInput.h"
#include "screens/club/SignChooser.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"

void SayWhatWasRefused(CasualViewController& controller, ClubResponseCode code);

// What a leader may do with a member. Whatever he chooses, the service has the last word.
class ClubMemberPopup : public PopupView {
  COMPONENT(ClubMemberPopup, PopupView)
  HANDLERS(ClubMemberPopup, OnRoleClicked, OnOwnerClicked, OnRemoveClicked, OnBlockClicked)
 public:
  static ClubMemberPopup* Create(CasualViewController* controller, std::shared_ptr<Club> club,
                                 const ClubMemberData& member, const std::string& name, bool isOwner,
                                 Club::OnComplete onAnswer);  // not shown yet
  void OnRoleClicked();
  void OnOwnerClicked();
  void OnRemoveClicked();
  void OnBlockClicked();

 private:
  engine::Linked<LMText> m_name, m_roleText;
  engine::Linked<engine::Object> m_role, m_owner;
  std::shared_ptr<Club> m_club;
  std::string m_userId, m_userName;
  bool m_isAdmin = false;
  Club::OnComplete m_onAnswer;
};

class ClubSettingsPopup : public PopupView {
  COMPONENT(ClubSettingsPopup, PopupView)
  HANDLERS(ClubSettingsPopup, OnSignBefore, OnSignAfter, OnLeaveClicked, OnSaveClicked)
 public:
  static ClubSettingsPopup* Create(CasualViewController* controller, std::shared_ptr<Club> club,
                                   Club::OnComplete onAnswer, Done onLeave);  // not shown yet
  void OnSignBefore() { m_signs.Turn(-1); }
  void OnSignAfter() { m_signs.Turn(1); }
  void OnLeaveClicked() { Hide(m_onLeave); }
  void OnSaveClicked();

 private:
  engine::Linked<engine::Image> m_sign;
  engine::Linked<engine::TextInput> m_words;
  engine::Linked<engine::Toggle> m_isPrivate;
  std::shared_ptr<Club> m_club;
  SignChooser m_signs;
  Club::OnComplete m_onAnswer;
  Done m_onLeave;
};
