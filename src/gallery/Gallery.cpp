/*
 * Wires up the gallery screen and runs its page tabs, top bar, menu and player picture. OnWake
 * attaches the click sounds and tab listeners first, then opens page 0 and writes the starting
 * amounts. A tab that turns on leads to Open, which sets every tab and page from one index.
 * Closing the menu takes two steps, since its object is switched off only when the hide animation
 * reports its end.
 */
#include "gallery/Gallery.h"

#include <fmt/format.h>

#include "engine/motion/AnimViewBehaviours.h"

using namespace engine;

COMPONENT_FIELDS(Gallery, m_tabs, m_pages, m_menu, m_coins, m_gems, m_player, m_faces, m_music, m_sounds)

namespace {

void ShowAmount(Text& text, int amount) {
  std::string digits = fmt::format("{}", amount);
  // Works from the right, so an inserted comma does not shift the places still to come: 1284500
  // gets one at 4, then at 1, and reads 1,284,500. Three digits or fewer skip the loop.
  for (int at = int(digits.size()) - 3; at > 0; at -= 3) digits.insert(std::size_t(at), ",");
  text.SetText(digits);
  if (auto* animator = text.GetObject().Get<Animator>()) animator->SetTrigger("Jump");
}

}  // namespace

void Gallery::OnWake() {
  for (auto* button : GetObject().GetAllInChildren<Button>())
    button->GetClick().AddListener(Bind(this, [this] { m_sounds->PlayOnce(FindClip("effects/button")); }));
  for (auto* toggle : m_pages->GetAllInChildren<Toggle>())
    toggle->GetChanged().AddListener(Bind(this, [this](bool) { m_sounds->PlayOnce(FindClip("effects/toggle")); }));
  for (int i = 0; i < m_tabs->GetChildCount(); ++i) {
    auto* tab = m_tabs->GetChild(i)->Get<Toggle>();
    tab->GetChanged().AddListener(Bind(this, [this, i](bool on) {
      if (on) Open(i);
    }));
  }
  Open(0);
  ShowAmount(*m_coins, m_coinCount);
  ShowAmount(*m_gems, m_gemCount);
}

void Gallery::OnStart() { m_music->Play(); }

void Gallery::Open(int page) {
  for (int i = 0; i < m_tabs->GetChildCount(); ++i) {
    auto* tab = m_tabs->GetChild(i)->Get<Toggle>();
    tab->SetOn(i == page);
    tab->SetInteractable(i != page);  // the open page stays open
    m_pages->GetChild(i)->SetActive(i == page);
  }
}

void Gallery::OpenMenu() {
  (*m_menu)->SetActive(true);
  m_menu->SetBool("Visible", true);
  // Once it is gone, it must not stand in the pointer's way.
  m_menu->GetHook<AnimViewBaseHideBehaviour>()->OnHideFinished = Bind(this, [this] { (*m_menu)->SetActive(false); });
}
void Gallery::CloseMenu() { m_menu->SetBool("Visible", false); }

void Gallery::AddCoins() { ShowAmount(*m_coins, m_coinCount += 500); }
void Gallery::AddGems() { ShowAmount(*m_gems, m_gemCount += 5); }

void Gallery::ChangeFace() {
  // With three faces this shows 0, 1, 2 and then 0 again; an empty list must not reach the modulo.
  if (!m_faces.empty()) m_player->SetSprite(m_faces[m_face++ % m_faces.size()]);
}
