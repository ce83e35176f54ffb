// Somebody's face from the social network. Until it has come, and where there is none, an animal stands for him.
//
//   m_face->Show(person.id);
//
// `friends/face` is a template that has one.
#pragma once
#include <functional>
#include <string>

#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"

class Face : public engine::Component {
  COMPONENT(Face, engine::Component)
 public:
  // Of who plays without the network ("" or "0") the animal is shown. `onCome` follows the face, if it comes.
  void Show(const std::string& facebookId, std::function<void()> onCome = {});

 private:
  void Uncover(bool hasCome);
  engine::Linked<engine::Image> m_photo;
  engine::Handle<engine::Object> m_animal;  // none: the photo itself shows something until the face has come
  std::string m_facebookId;
};
