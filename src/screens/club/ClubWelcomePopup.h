// The player has founded a club, or has come into one: its sign stands in light, with whoever is there already. Then it
// flies to its place on the club's page.
#pragma once
#include "competition/clubs/Club.h"
#include "engine/draw/Image.h"
#include "engine/motion/ParticleSystem.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/Face.h"

class ClubWelcomePopup : public PopupView {
  COMPONENT(ClubWelcomePopup, PopupView)
 public:
  // Over the page that has the sign at that place. Already being shown.
  static ClubWelcomePopup* Create(CasualViewController& controller, std::shared_ptr<Club> club, engine::Object& place);
  void ClosePopup() override;

 protected:
  void OnShowStart(Done onShowComplete) override;
  void OnShowFinished(Done onShowComplete) override;
  void OnHideFinished(Done onHideComplete) override;

 private:
  void Setup(engine::Object& place);
  void ShowMembers(const std::vector<ClubMemberData>& members);

  engine::Linked<engine::Object> m_sign;  // what flies
  engine::Linked<engine::Image> m_picture;
  engine::Linked<LMText> m_name;
  engine::Linked<Face> m_face;
  engine::Linked<engine::Object> m_crown;
  engine::Linked<engine::ParticleSystem> m_confetti;
  std::vector<engine::Handle<Face>> m_faces;  // of the other members, as many as there is room for
  std::vector<engine::Handle<engine::Image>> m_animals;
  std::shared_ptr<Club> m_club;
  engine::Handle<engine::Object> m_place;
};
