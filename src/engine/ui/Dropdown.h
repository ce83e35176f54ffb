// One of several texts. A tap opens the list over the whole screen; a tap beside it or the back key closes it.
#pragma once
#include "engine/draw/Text.h"
#include "engine/ui/Selectable.h"

namespace engine {

class Dropdown : public Selectable {
  COMPONENT(Dropdown, Selectable)
 public:
  const std::vector<std::string>& GetOptions() const { return m_options; }
  void SetOptions(std::vector<std::string> options);  // the first one is chosen
  int GetIndex() const { return m_index; }
  void SetIndex(int index);
  void Clear();                                   // until a choice the index is -1, and the caption a prompt
  Event<int>& GetChanged() { return m_changed; }  // also when code has changed it

  void Open();
  void Close();
  bool IsOpen() const { return bool(m_open); }
  void OnPointerClick(const PointerEvent&) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Show();
  std::vector<std::string> m_options;
  int m_index = 0;
  std::string m_prompt;
  Linked<Text> m_caption;
  Linked<Object> m_list;  // switched off; its copy is opened where it stands
  Linked<Toggle> m_item;  // in the list, for one option
  Event<int> m_changed;
  Handle<Object> m_open;
};

}  // namespace engine
