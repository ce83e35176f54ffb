// Every scene, template and motion that ships must load. This program has the components of all rooms, so that the
// screens of each are read as the game reads them; a complaint names file, line, object and field.
#include <gtest/gtest.h>

#include "engine/motion/Motion.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneFile.h"

using namespace engine;

namespace {

// Calls for "ui/button", when templates/ui/button.scene ships.
void ForAll(const std::string& folder, const std::string& ending, void (*load)(const std::string&)) {
  auto files = ListResources(folder + "/");
  EXPECT_FALSE(files.empty()) << folder;
  for (const std::string& file : files) {
    if (!file.ends_with(ending)) continue;
    std::string name = file.substr(folder.size() + 1, file.size() - folder.size() - 1 - ending.size());
    try {
      load(name);
    } catch (const std::exception& error) {
      ADD_FAILURE() << file << ": " << error.what();
    }
  }
}

}  // namespace

TEST(ShippedFilesTest, EveryTemplateCanBeCopied) {
  ForAll("templates", ".scene", [](const std::string& name) {
    const Object& original = LoadTemplate(name);
    int objects = 0, copied = 0;
    original.Visit([&](auto&) { ++objects; });
    Object::CopyAsTemplate(original)->Visit([&](auto&) { ++copied; });
    EXPECT_EQ(copied, objects) << name;
  });
}

TEST(ShippedFilesTest, EverySceneLoads) {
  ForAll("scenes", ".scene", [](const std::string& name) {
    auto text = ReadResource("scenes/" + name, {".scene"});
    EXPECT_FALSE(ReadSceneText(text.value(), "scenes/" + name).empty()) << name;
  });
}

TEST(ShippedFilesTest, EveryMotionLoads) {
  ForAll("motion", ".motion", [](const std::string& name) { LoadMotion(name); });
}
