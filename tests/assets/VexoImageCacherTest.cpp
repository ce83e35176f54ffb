// Pictures from the network.
#include <gmock/gmock.h>

#include "assets/VexoImageCacher.h"
#include "core/VexoSubroutineController.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class VexoImageCacherTest : public ServicesTest {
 protected:
  VexoImageCacherTest() {
    m_server.On(
        "GET", "/picture/{side}",
        [this](const services::Call& call) -> services::Reply {
          ++fetches;
          int side = std::stoi(call.Field("side"));
          if (!side) return std::string("no picture");
          return EncodePng({side, side, std::vector<std::uint32_t>(std::size_t(side * side), 0xFFFFFFFF)});
        },
        services::Server::Access::Open);
  }
  ~VexoImageCacherTest() override { images->Dispose(); }

  void Ask(const std::string& name, const std::string& url) {
    images->DownloadImage(url, [this, name](bool success, Sprite sprite) {
      EXPECT_EQ(success, bool(sprite));
      last = sprite;
      answers.push_back(name + (success ? fmt::format(" {}", sprite->size.x) : " nothing"));
      if (name == "bad") throw std::runtime_error("oops");
    });
  }
  void WaitForAnswers(std::size_t count) {
    StepUntil([&] { runner.Update(0.01f); }, [&] { return answers.size() >= count; });
  }
  void WaitForFetches(int count) {
    StepUntil([&] { runner.Update(0.01f); }, [&] { return fetches >= count; });
  }

  CapturedLog log;
  VexoSubroutineController runner;
  std::unique_ptr<VexoImageCacher> images = std::make_unique<VexoImageCacher>();
  std::vector<std::string> answers;
  Sprite last;
  std::atomic<int> fetches = 0;
};

TEST_F(VexoImageCacherTest, AllWhoAskShareOneDownloadAndAFailingOneCostsNobodyThePicture) {
  std::string url = m_server.Url("/picture/16");
  for (const char* name : {"bad", "good", "late"}) Ask(name, url);
  EXPECT_THAT(answers, IsEmpty());
  WaitForAnswers(3);
  EXPECT_THAT(answers, ElementsAre("bad 16", "good 16", "late 16"));
  EXPECT_THAT(log.Take(), ElementsAre("warning: Error processing URL image request: oops"));
  Ask("again", url);
  EXPECT_EQ(answers.back(), "again 16") << "within the call";
  EXPECT_EQ(fetches, 1);
  images->Dispose();
  images->Dispose();
  EXPECT_TRUE(last->texture->IsFreed());
}

TEST_F(VexoImageCacherTest, FailuresAnswerEverybodyAndAreTriedAnewWhenAskedAgain) {
  Ask("empty", "");
  EXPECT_THAT(answers, ElementsAre("empty nothing"));
  Ask("gone", m_server.Url("/nowhere"));
  WaitForAnswers(2);
  for (const char* side : {"0", "8"}) {
    fetches = 0;
    log.Take();
    answers.clear();
    Ask("corrupt", m_server.Url(std::string("/picture/") + side));
    WaitForAnswers(1);
    EXPECT_THAT(answers, ElementsAre("corrupt nothing"));
    EXPECT_EQ(fetches, 3);
    EXPECT_THAT(log.Take().back(), HasSubstr("Too many corrupt download attempts for: "));
  }
}

TEST_F(VexoImageCacherTest, WhatArrivesAfterTheScreenHasGoneIsDropped) {
  Ask("screen", m_server.Url("/picture/16"));
  WaitForFetches(1);
  images->Dispose();
  for (int i = 0; i < 20; ++i) runner.Update(0.01f);
  EXPECT_THAT(answers, IsEmpty());
  Ask("after", m_server.Url("/picture/16"));
  EXPECT_THAT(answers, ElementsAre("after nothing"));
}

TEST_F(VexoImageCacherTest, ForgottenAndAskedForAgainOnePictureIsKept) {
  std::string url = m_server.Url("/picture/16");
  Ask("first", url);
  images->DestroyImage(url);
  Ask("second", url);
  WaitForAnswers(1);
  Sprite kept = last;
  WaitForFetches(2);
  for (int i = 0; i < 50; ++i) runner.Update(0.01f);
  EXPECT_THAT(answers, ElementsAre("second 16")) << "the first one was told to forget it";
  Ask("third", url);
  EXPECT_EQ(last, kept);
  EXPECT_FALSE(kept->texture->IsFreed());
}

TEST_F(VexoImageCacherTest, ComplainsWhenItIsNotDisposedOf) {
  images = std::make_unique<VexoImageCacher>();
  EXPECT_THAT(log.Take(), ElementsAre("error: Vexo images memory leak, dispose not called on image cacher"));
}
