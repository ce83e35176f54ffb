/*
 * Registers steps with a CasualGameLoader, starts it with LoadNext and compares the order of the
 * steps, the reported events, the log and the notes on disk. Each step gets a completion, and
 * calling it ends the step and starts the next. Some steps complete at once, while others leave
 * their completion to the test, which can then answer late, twice or after a cancel. Real time is
 * held still, so the seconds in the events are exact.
 */
#include <gmock/gmock.h>

#include "core/CasualGameLoader.h"
#include "core/VexoFile.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class CasualGameLoaderTest : public testing::Test {
 protected:
  // The held clock and the log are shared with code outside the fixture, so the destructor has to
  // let the clock go again, or later tests would find it standing still.
  CasualGameLoaderTest() {
    engine::HoldRealTime(10);
    loader.RegisterOnLoadComplete([this](bool success) { told.push_back(success ? "all well" : "not all well"); });
  }
  ~CasualGameLoaderTest() override { engine::HoldRealTime({}); }
  void Add(std::string name, bool success) {
    // Name and result are captured by copy, because the step runs in LoadNext, long after Add has
    // returned.
    loader.RegisterLoadingEvent(name, [=, this](auto complete) {
      told.push_back(name);
      complete(success);
    });
  }
  // Its completion is called by the test.
  void AddWaiting(std::string name) {
    loader.RegisterLoadingEvent(name, [=, this](auto complete) {
      told.push_back(name);
      waiting[name] = complete;
    });
  }
  template <class T>
  static T Take(T& list) {
    // Leaves the list empty, so that the next check sees just what came since.
    return std::exchange(list, {});
  }

  std::vector<std::string> told, events;
  std::map<std::string, CasualGameLoader::Completion> waiting;
  TempHome home;
  CapturedLog log;
  // Comes after the lists its function and the steps write to, so they outlive the loader.
  CasualGameLoader loader{"disk", [this](auto& type, auto& name, engine::JsonValue data) {
                            events.push_back(type + " " + name + " " + engine::JsonText(data));
                          }};
};

}  // namespace

TEST_F(CasualGameLoaderTest, RunsEveryStepAndReportsTheFailedOnes) {
  Add("one", true);
  Add("two", false);
  // A step that throws never calls its completion. The loader has to count it as failed and go on
  // by itself, or "four" would not run. It logs two lines, the exception and then the failure.
  loader.RegisterLoadingEvent("three", [](auto) { throw std::runtime_error("broken"); });
  Add("four", true);
  EXPECT_FALSE(loader.IsGameReady());
  loader.LoadNext();
  EXPECT_THAT(told, ElementsAre("one", "two", "four", "not all well"));
  // Ready means that all steps have ended, not that all went well: two of the four failed here.
  EXPECT_TRUE(loader.IsGameReady());
  EXPECT_EQ(loader.LoadSequenceFailures, 2);
  // Each event has the failures counted up to that moment, so the two failing steps report 1 and 2
  // while the number of queries stays 4.
  EXPECT_THAT(
      events,
      ElementsAre(
          R"(application load_bar_start {"load_type":"disk","total_seconds":0,"total_queries":4,"total_failures":0,"load_source":""})",
          R"(loading_query_fail two {"load_type":"disk","total_seconds":0,"total_queries":4,"total_failures":1,"load_source":""})",
          R"(loading_query_fail three {"load_type":"disk","total_seconds":0,"total_queries":4,"total_failures":2,"load_source":""})",
          R"(application load_bar_finished {"load_type":"disk","total_seconds":0,"total_queries":4,"total_failures":2,"load_source":""})"));
  EXPECT_THAT(log.Take(), ElementsAre("error: Warning critial loading function failed: two", "error: three: broken",
                                      "error: Warning critial loading function failed: three"));
  // The notes are written later, so they have to be finished before the file is read.
  engine::FinishSaving();
  EXPECT_THAT(*VexoFile::ReadAllText((engine::FolderPath(engine::Folder::Persistent) / "crash_reports.txt").string()),
              testing::ContainsRegex("Z two_fail\n.*Z three_fail\n"));
}

TEST_F(CasualGameLoaderTest, NoStepWaitsForTheDiskToNoteThatOneHasFailed) {
  std::promise<void> disk;
  // Blocks the saving queue until the promise is kept. If a step wrote its note directly or waited
  // for the queue, LoadNext would not return.
  engine::KeepLater([&] { disk.get_future().wait(); });
  for (const char* step : {"one", "two"}) Add(step, false);
  loader.LoadNext();
  EXPECT_THAT(told, ElementsAre("one", "two", "not all well"));
  const auto notes = engine::FolderPath(engine::Folder::Persistent) / "crash_reports.txt";
  EXPECT_FALSE(engine::ReadFile(notes));
  // Has to come before FinishSaving, which would otherwise wait for a job that can't end.
  disk.set_value();
  engine::FinishSaving();
  EXPECT_THAT(engine::ReadFile(notes).value_or(""), testing::ContainsRegex("Z one_fail\n.*Z two_fail\n"));
}

TEST_F(CasualGameLoaderTest, AnAnswerThatComesTwiceEndsOnlyItsOwnStep) {
  AddWaiting("one");
  AddWaiting("two");
  AddWaiting("three");
  loader.LoadNext();
  waiting["one"](true);
  // The second answer says the opposite of the first. It must neither end "two", which is running
  // by now, nor count as a failure, so the end is still "all well".
  waiting["one"](false);
  EXPECT_THAT(Take(told), ElementsAre("one", "two"));
  waiting["two"](true);
  waiting["three"](true);
  EXPECT_THAT(told, ElementsAre("three", "all well"));
}

TEST_F(CasualGameLoaderTest, NamesSlowStepsAndShowsItsProgress) {
  for (const char* name : {"one", "two", "three", "four"}) AddWaiting(name);
  EXPECT_EQ(loader.PercentComplete(), 0);
  loader.LoadNext();
  // A step counts as soon as it starts: one of four gives 0.25 although none has ended.
  EXPECT_EQ(loader.PercentComplete(), 0.25f);
  // Drops the event of the start, which LoadNext has sent.
  events.clear();
  // "one" takes 0.9 seconds and gives no event. "two" starts at 10.9 and is answered at 11.9, a
  // second later, and is named in load_source.
  engine::HoldRealTime(10.9);
  waiting["one"](true);
  EXPECT_THAT(events, IsEmpty());
  engine::HoldRealTime(11.9);
  waiting["two"](true);
  EXPECT_THAT(
      events,
      ElementsAre(
          R"(application load_function_finished {"load_type":"disk","total_seconds":1,"total_queries":4,"total_failures":0,"load_source":"two"})"));
  waiting["three"](true);
  EXPECT_EQ(loader.PercentComplete(), 1);
  EXPECT_EQ(loader.StepsRemaining(), 0);
  EXPECT_FALSE(loader.IsGameReady()) << "the last one still runs";
}

// The late answer is logged and goes no further: "two" doesn't start, and the listener is told
// neither success nor failure.
TEST_F(CasualGameLoaderTest, ACancelledLoadStaysWhereItIs) {
  AddWaiting("one");
  Add("two", true);
  loader.LoadNext();
  loader.Cancel();
  waiting["one"](true);
  EXPECT_THAT(told, ElementsAre("one"));
  EXPECT_THAT(log.Take(), ElementsAre("Skipping cancelled loading function"));
  EXPECT_FALSE(loader.IsGameReady());
}

TEST_F(CasualGameLoaderTest, TheLateAnswerOfACancelledLoadEndsNoStepOfTheNext) {
  AddWaiting("old");
  loader.LoadNext();
  loader.Cancel();
  AddWaiting("new");
  Add("last", true);
  loader.LoadNext();
  // "new" is running when the old step answers. The answer must not end it, and its failure must
  // not be counted against the second load, which ends "all well".
  waiting["old"](false);
  EXPECT_THAT(Take(told), ElementsAre("old", "new"));
  waiting["new"](true);
  EXPECT_THAT(told, ElementsAre("last", "all well"));
}

// The listener isn't told either, so whoever waits for the end of an empty load gets no call.
TEST_F(CasualGameLoaderTest, WithoutStepsItOnlyWarns) {
  loader.LoadNext();
  EXPECT_THAT(told, IsEmpty());
  EXPECT_THAT(log.Take(), ElementsAre("warning: Warning loading function went null!"));
}
