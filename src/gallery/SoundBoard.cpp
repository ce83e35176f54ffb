/*
 * Builds boards of sound buttons from a template as they wake. SoundBoard makes one for each
 * resource in its folder and finds the clip in advance, while CallerBoard makes 75 and looks up
 * the clip on each click.
 */
#include "gallery/SoundBoard.h"

#include <fmt/format.h>

#include "engine/draw/Image.h"
#include "engine/platform/Files.h"

using namespace engine;

COMPONENT_FIELDS(SoundBoard, m_folder, m_button, m_source, m_replaces)
COMPONENT_FIELDS(CallerBoard, m_languages, m_button, m_source)

namespace {

Object& AddButton(Object& board, const Template& form, const std::string& text, const std::function<void()>& click) {
  Object* button = Object::Copy(*form, &board);
  if (auto* label = button->GetInChildren<Text>()) label->SetText(text);
  button->GetInChildren<Button>()->GetClick().AddListener(click);
  return *button;
}

}  // namespace

void SoundBoard::OnWake() {
  const std::string folder = "sound/" + m_folder + "/";
  for (const std::string& file : ListResources(folder)) {
    // Cuts off the folder and the ending: in folder "sound/effects/", a file
    // "sound/effects/button.ogg" gives "button".
    std::string name = file.substr(folder.size(), file.rfind('.') - folder.size());
    AddButton(GetObject(), m_button, name, Bind(this, [this, clip = FindClip(m_folder + "/" + name)] {
                if (!m_replaces) return m_source->PlayOnce(clip);
                m_source->SetClip(clip);
                m_source->Play();
              }));
  }
}

void CallerBoard::OnWake() {
  for (int ball = 1; ball <= 75; ++ball) {
    // Fifteen balls share a letter: 1 to 15 give index 0, "b", ball 16 gives "i", and 75 gives
    // index 4, "o".
    char letter = "bingo"[(ball - 1) / 15];
    auto& button = AddButton(GetObject(), m_button, std::to_string(ball), Bind(this, [this, letter, ball] {
                               // Read at the click, so a new choice of language applies to buttons
                               // already made.
                               std::string language = m_languages->GetOptions()[std::size_t(m_languages->GetIndex())];
                               m_source->SetClip(FindClip(fmt::format("caller/{}/{}{}", language, letter, ball)));
                               m_source->Play();
                             }));
    button.GetInChildren<Image>()->SetSprite(FindSprite(fmt::format("round/ball-{}", letter)));
  }
}
