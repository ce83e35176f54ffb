/*
 * Checks file and folder controllers that keep their content in memory. VexoFile passes calls to a
 * replaceable static controller, so the test swaps in the memory one and puts the old one back at
 * the end.
 */
#include <gmock/gmock.h>

#include "core/VexoFile.h"
#include "kit/CapturedLog.h"
#include "spare/WebFileControllers.h"

using testing::ElementsAre;

TEST(WebFiles, LieInMemory) {
  CapturedLog log;
  std::string kept;
  // The callback receives the path and text of a write, which lets the test see what would be
  // kept.
  auto disk = std::exchange(VexoFile::fileController, std::make_unique<WebFileController>([&](auto& path, auto text) {
                              kept = path + "=" + std::string(text);
                            }));
  VexoFile::WriteAllText("save", "{}");
  EXPECT_EQ(kept, "save={}");
  VexoFile::WriteAllBytes("x/a", "12");
  VexoFile::SaveStream(std::stringstream("345"), "x/y/b");
  VexoFile::Copy("x/a", "x/c");
  VexoFile::Move("x/a", "x/d");
  // The first move removed "x/a", so there is no longer a source.
  EXPECT_ANY_THROW(VexoFile::Move("x/a", "x/d"));
  EXPECT_EQ(VexoFile::ReadAllText("x/d"), "12");
  EXPECT_EQ(VexoFile::GetFileLength("x/y/b"), 3);
  EXPECT_FALSE(VexoFile::OpenRead("x/a"));
  EXPECT_FALSE(VexoFile::Create("x/c")) << "it is there already";
  for (auto [path, parent] : {std::pair{"x/y/b", "x/y"}, {"x/y/", "x"}, {"x\\y", "x"}, {"x", ""}})
    EXPECT_EQ(VexoFile::GetParent(path), parent);
  WebDirectoryController folders;
  // Only direct children are listed, so "x/y/b" is absent, while deleting the folder removes it
  // too.
  EXPECT_THAT(folders.GetFiles("x"), ElementsAre("x/c", "x/d"));
  folders.DeleteDirectory("x/");
  EXPECT_FALSE(VexoFile::Exists("x/y/b"));
  EXPECT_THAT(log.Take(),
              ElementsAre("VexoFile:OpenRead File not found [x/a]", "VexoFile:Create Error, File already exists x/c"));
  VexoFile::fileController = std::move(disk);
}
