#include "ui/widgets/Face.h"

#include "accounts/social/FacebookGraph.h"
#include "core/LumoraGame.h"

COMPONENT_FIELDS(Face, m_photo, m_animal)

void Face::Show(const std::string& facebookId, std::function<void()> onCome) {
  if (std::exchange(m_facebookId, facebookId) != facebookId) Uncover(false);
  if (facebookId.empty() || facebookId == "0") return;
  LumoraGame::Get()->m_facebookGraph->DownloadFacebookProfileImage(
      facebookId, engine::Bind(this, [=, this](bool success, engine::Sprite face) {
        if (!success || facebookId != m_facebookId) return;  // somebody else is shown by now
        m_photo->SetSprite(std::move(face));
        Uncover(true);
        if (onCome) onCome();
      }));
}

void Face::Uncover(bool hasCome) {
  if (!m_animal) return;
  m_photo->GetObject().SetActive(hasCome);
  m_animal->SetActive(!hasCome);
}
