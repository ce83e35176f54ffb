// The signs that a club of some level may have, one in sight.
#pragma once
#include <string>
#include <vector>

#include "engine/draw/Image.h"

class SignChooser {
 public:
  // Begins with that sign, or with the first.
  void Setup(engine::Image& image, int clubLevel, const std::string& sign);
  void Turn(int steps);
  const std::string& GetReference() const { return m_signs[m_place].reference; }

 private:
  struct Sign {
    std::string reference, picture;
  };
  engine::Handle<engine::Image> m_image;
  std::vector<Sign> m_signs{{}};  // never empty
  std::size_t m_place = 0;
};
