// A button for each sound that ships in a folder.
#pragma once
#include "engine/sound/AudioSource.h"
#include "engine/ui/Dropdown.h"

class SoundBoard : public engine::Component {
  COMPONENT(SoundBoard, engine::Component)
 protected:
  void OnWake() override;

 private:
  std::string m_folder;
  engine::Template m_button;
  engine::Handle<engine::AudioSource> m_source;  // of the screen that the board is put into
  bool m_replaces = false;  // what the source plays, as music does; otherwise sounds are heard over each other
};

// Calls the balls of a bingo in the language that its drop-down names.
class CallerBoard : public engine::Component {
  COMPONENT(CallerBoard, engine::Component)
 protected:
  void OnWake() override;

 private:
  engine::Linked<engine::Dropdown> m_languages;
  engine::Template m_button;
  engine::Linked<engine::AudioSource> m_source;
};
