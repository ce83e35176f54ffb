// The gallery's pages, and what its top bar and its menu do.
#pragma once
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Selectable.h"

class Gallery : public engine::Component {
  COMPONENT(Gallery, engine::Component)
  HANDLERS(Gallery, OpenMenu, CloseMenu, AddCoins, AddGems, ChangeFace, SwitchMusic, SwitchSounds)
 public:
  void OpenMenu();
  void CloseMenu();
  void AddCoins();
  void AddGems();
  void ChangeFace();
  void SwitchMusic() { m_music->SetMuted(!m_music->IsMuted()); }
  void SwitchSounds() { m_sounds->SetMuted(!m_sounds->IsMuted()); }

 protected:
  void OnWake() override;
  void OnStart() override;

 private:
  void Open(int page);

  engine::Linked<engine::Object> m_tabs, m_pages;  // each tab belongs to the page in the same place
  engine::Linked<engine::Animator> m_menu;
  engine::Linked<engine::Text> m_coins, m_gems;
  engine::Linked<engine::Image> m_player;
  std::vector<engine::Sprite> m_faces;
  engine::Linked<engine::AudioSource> m_music, m_sounds;
  int m_coinCount = 1284500, m_gemCount = 325;
  std::size_t m_face = 0;
};
