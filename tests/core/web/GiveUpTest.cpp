#include <gmock/gmock.h>

#include "core/VexoSubroutineController.h"
#include "core/web/GiveUp.h"
#include "core/web/WebRequest.h"
#include "engine/platform/Application.h"

TEST(GiveUp, AnswersOnceWhateverTheServiceDoes) {
  VexoSubroutineController runner;
  std::vector<std::shared_ptr<WebRequest>> sent;
  std::vector<bool> answers;
  const WebSend send = GiveUpAfter(10, [&](auto request) { sent.push_back(std::move(request)); });
  auto ask = [&] {
    send(std::make_shared<WebRequest>("http://service",
                                      [&](auto& response, auto&) { answers.push_back(response.Success); }));
  };
  auto answer = [&](int request) {
    sent[std::size_t(request)]->OnComplete(WebResponse(true, "", ""), *sent[std::size_t(request)]);
  };
  auto passUntil = [&](double time) {
    engine::HoldRealTime(time);
    runner.Update(0);
  };
  passUntil(100);
  ask();
  ask();
  passUntil(101);
  answer(0);
  EXPECT_THAT(answers, testing::ElementsAre(true));
  passUntil(110.9);
  EXPECT_EQ(answers.size(), 1u);
  passUntil(111.1);
  EXPECT_THAT(answers, testing::ElementsAre(true, false));
  answer(1);
  EXPECT_EQ(answers.size(), 2u) << "it comes too late";
  engine::HoldRealTime({});
}
