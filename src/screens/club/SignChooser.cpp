#include "screens/club/SignChooser.h"

#include "competition/clubs/ClubIcons.h"
#include "core/CasualGame.h"
#include "ui/widgets/Picture.h"

void SignChooser::Setup(engine::Image& image, int clubLevel, const std::string& sign) {
  m_image = &image;
  m_signs.clear();
  for (auto& icon : CasualGame::Get()->m_clubIcons->GetAllClubIcons())
    if (icon.MinClubLevel() <= std::max(clubLevel, 1)) m_signs.push_back({icon.Reference(), icon.GetIconImagePath()});
  if (m_signs.empty()) m_signs.emplace_back();
  m_place = 0;
  for (std::size_t i = 0; i < m_signs.size(); ++i)
    if (m_signs[i].reference == sign) m_place = i;
  Turn(0);
}

void SignChooser::Turn(int steps) {
  const int count = int(m_signs.size());
  m_place = std::size_t((int(m_place) + steps + count) % count);
  ShowPicture(m_image, m_signs[m_place].picture);
}
