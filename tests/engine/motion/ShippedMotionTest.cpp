/*
 * Loads each motion and particle template that the resources list, and names those that fail.
 */
#include <gtest/gtest.h>

#include "engine/motion/Animator.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneFile.h"

using namespace engine;

TEST(ShippedMotionTest, EveryMotionAndParticleTemplateLoads) {
  auto check = [](const std::string& folder, const std::string& ending, auto load) {
    auto names = ListResources(folder);
    // With an empty list the loop would pass without loading anything.
    EXPECT_FALSE(names.empty()) << folder;
    for (auto& name : names) {
      // Drops the first folder and the ending: "templates/particles/x.scene" becomes
      // "particles/x".
      std::string bare = name.substr(folder.find('/') + 1, name.size() - ending.size() - folder.find('/') - 1);
      EXPECT_NO_THROW(load(bare)) << name;
    }
  };
  check("motion/", ".motion", [](const std::string& name) { LoadMotion(name); });
  check("templates/particles/", ".scene", [](const std::string& name) { LoadTemplate(name); });
}
