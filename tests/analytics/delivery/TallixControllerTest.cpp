/*
 * Tests the road of events to the server. QueueLog() puts them in the queue, a dispatch moves a
 * batch in flight, and from there it vanishes on success or returns to the front on failure; the
 * file of unsent events carries both groups to the next controller. FakePost holds the requests,
 * so a test decides when and how they end, and time passes through Update(). PostTest at the end
 * sends real requests to the local server instead.
 */
#include <csignal>
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include "analytics/delivery/MetricsController.h"
#include "analytics/delivery/Tallix.h"
#include "analytics/delivery/TallixController.h"
#include "analytics/events/RuntimeContext.h"
#include "core/VexoSubroutineController.h"
#include "engine/platform/Application.h"
#include "engine/scene/World.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"

using Tallix::TallixController;
using testing::HasSubstr;

namespace {

// Keeps the requests; what becomes of them is the test's to say.
struct FakePost {
  std::vector<PostRequest> requests;
  bool isBroken = false;
  PostSend Send() {
    return [this](PostRequest request) {
      // Thrown before the request is kept, so its onDone never runs and the controller must notice
      // by the exception alone.
      if (isBroken) throw std::runtime_error("no memory");
      requests.push_back(std::move(request));
    };
  }
  // Removes the request before onDone, which may send again and so change the list. Requests lie
  // in the order they were sent; 0 is the oldest.
  void Finish(const PostResult& result, std::size_t which = 0) {
    auto request = requests.at(which);
    requests.erase(requests.begin() + std::ptrdiff_t(which));
    request.onDone(result);
  }
};

Tallix::EventRecord Event(const std::string& id) {
  Tallix::EventRecord event;
  event.event_id = id;
  return event;
}

// Also checks that the Count sent along agrees with the number of events.
std::vector<std::string> Ids(const std::string& body) {
  std::vector<std::string> ids;
  auto batch = engine::ParseJsonValue(body);
  for (auto& event : batch["events"]) ids.push_back(event["event_id"]);
  EXPECT_EQ(batch["Count"], ids.size());
  return ids;
}

}  // namespace

class TallixControllerTest : public testing::Test {
 protected:
  TallixControllerTest() { Begin(m_controller); }
  // Initialize() comes first, as a controller takes no events before it, and without an address
  // nothing is sent.
  static void Begin(TallixController& controller) {
    controller.Initialize();
    controller.SetServerEndpoint("http://somewhere");
  }
  // Ids run on through the whole test, "0", "1", "2", so a batch shows by its ids which events it
  // took and in what order.
  void Queue(int count) {
    for (int i = 0; i < count; ++i) m_controller.QueueLog(Event(std::to_string(m_count++)));
  }
  // Queued and in flight.
  std::pair<int, int> Counts() {
    return {m_controller.GetEventQueue().NumLogsQueued(), m_controller.GetEventQueue().NumLogsInFlight()};
  }
  using Two = std::pair<int, int>;

  // Declared before the controller, so the temporary home is there before it and is removed after
  // it.
  TempHome m_home;
  CapturedLog m_log;
  FakePost m_post;
  TallixController m_controller{nullptr, m_post.Send()};
  int m_count = 0;
};

TEST_F(TallixControllerTest, SendsTwentyAtOnceAndFewerAfterFifteenSeconds) {
  // One Update() sends one batch of 20, so 40 events need two calls even though no time passes.
  Queue(40);
  m_controller.Update(0);
  EXPECT_EQ(Counts(), Two(20, 20));
  m_controller.Update(0);
  EXPECT_EQ(Counts(), Two(0, 40));
  EXPECT_EQ(Ids(m_post.requests[1].body).front(), "20");
  // The second batch may end before the first: 20 remain in flight, whichever was answered.
  m_post.Finish({}, 1);
  EXPECT_EQ(Counts(), Two(0, 20));
  m_post.Finish({});
  EXPECT_EQ(Counts(), Two(0, 0));

  // Four steps make 14.99996 seconds, just short of 15, and the fifth passes it. If a new event
  // restarted the wait, 3.75 seconds would never be enough.
  for (int i = 0; i < 5; ++i) {
    EXPECT_EQ(Counts(), Two(i, 0));
    Queue(1);
    m_controller.Update(3.74999f);
  }
  EXPECT_EQ(Counts(), Two(0, 5)) << "counted from the first, not the last";
}

TEST_F(TallixControllerTest, PutsAFailedBatchBackAndWaitsLongerEachTime) {
  Queue(21);
  m_controller.Update(0);
  std::vector<float> pauses;
  // Doubles from 0.1; after 6.4 would come 12.8, which is cut to 10.
  for (float pause : {0.1f, 0.2f, 0.4f, 0.8f, 1.6f, 3.2f, 6.4f, 10.f, 10.f}) {
    m_post.Finish({.error = "500 Internal Server Error", .reply = "busy"});
    EXPECT_EQ(Counts(), Two(21, 0));
    EXPECT_FLOAT_EQ(m_controller.DispatchBackoff(), pause);
    // 0.9 and then 0.2 of the pause make 1.1, so rounding can't decide on which side of the end a
    // step falls.
    m_controller.Update(pause * 0.9f);
    EXPECT_EQ(Counts(), Two(21, 0));
    m_controller.Update(pause * 0.2f);
    // 21 events are one more than a batch: one stays queued, and "0" in front proves that the
    // failed batch went back before it.
    ASSERT_EQ(Counts(), Two(1, 20));
    EXPECT_EQ(Ids(m_post.requests[0].body).front(), "0") << "the oldest first";
  }
  EXPECT_THAT(
      m_log.Take(),
      testing::Contains("error: Tallix: Tallix - Error sending batch to server: 500 Internal Server Error\nbusy"));
  m_post.Finish({.timedOut = true});
  EXPECT_THAT(m_log.Take(), testing::Contains(HasSubstr("error: Tallix: Tallix - Request timeout")));
  // A dispatch by hand doesn't wait for the pause to end. Its success sets the pause back to 0.
  m_controller.DispatchBatch();
  m_post.Finish({});
  EXPECT_EQ(m_controller.DispatchBackoff(), 0);
}

TEST_F(TallixControllerTest, LosesNothingWhenARequestCannotEvenBegin) {
  Queue(20);
  m_post.isBroken = true;
  // The batch returns to the queue and the throw counts as a failure, so the next try waits 0.1
  // seconds; a step of 0.2 passes that.
  m_controller.Update(0);
  EXPECT_EQ(Counts(), Two(20, 0));
  m_post.isBroken = false;
  m_controller.Update(0);
  EXPECT_EQ(Counts(), Two(20, 0)) << "it waits first";
  m_controller.Update(0.2f);
  EXPECT_EQ(Counts(), Two(0, 20));
}

TEST_F(TallixControllerTest, CountsWhatItDropsAndWhatFails) {
  FakePost post;
  MetricsController metrics("http://metrics", "key", post.Send());
  metrics.Initialize();
  TallixController controller(&metrics, m_post.Send());
  Begin(controller);
  controller.SetMaxEventQueueSize(20);
  for (int i = 0; i < 10; ++i) controller.QueueLog(Event("a"));
  controller.DispatchBatch();
  // The limit is 20 and 10 are in flight, so 10 of these 12 fit and 2 are dropped.
  for (int i = 0; i < 12; ++i) controller.QueueLog(Event("b"));
  EXPECT_EQ(controller.GetEventQueue().NumLogsQueued(), 10) << "those in flight count too";
  m_post.Finish({.timedOut = true});
  metrics.Update(4);
  EXPECT_EQ(post.requests.at(0).body,
            R"({"gauge_list":[],"counter_list":[{"metric":"tallix_dropped_logs","delta":2.0},)"
            R"({"metric":"tallix_dispatch_failure","delta":1.0}]})");
}

TEST_F(TallixControllerTest, SavesAtMostOnceInItsIntervalAndGoesOnFromThere) {
  m_controller.SetMinimumSaveInterval(60);
  Queue(1);
  m_controller.DispatchBatch();
  Queue(1);
  // Shows what the file holds by letting a second controller load it and send. Its request is the
  // newest, so taking the last leaves those of m_controller alone.
  auto restored = [&] {
    TallixController next(nullptr, m_post.Send());
    Begin(next);
    next.LoadContent();
    next.DispatchBatch();
    auto request = m_post.requests.back();
    m_post.requests.pop_back();
    return Ids(request.body);
  };
  // 14 seconds are under the save interval of 60 and also under the 15 after which a small batch
  // goes out.
  m_controller.Update(14);
  EXPECT_THAT(restored(), testing::IsEmpty());
  // Now 60 seconds are full and the save happens. The second event has waited long enough too,
  // hence two requests to finish below.
  m_controller.Update(46);
  EXPECT_THAT(restored(), testing::ElementsAre("0", "1")) << "those in flight come first";
  m_post.Finish({});
  m_post.Finish({});
  EXPECT_EQ(Counts(), Two(0, 0));
  // 59 seconds after that save the file is still the old one; 6 more bring the next save, now with
  // nothing in it.
  m_controller.Update(59);
  EXPECT_THAT(restored(), testing::SizeIs(2)) << "delivered, but not yet known to the file";
  m_controller.Update(6);
  EXPECT_THAT(restored(), testing::IsEmpty());
}

TEST_F(TallixControllerTest, KeepsTheOldFileWhenASaveFailsAndSetsADamagedOneAside) {
  Queue(1);
  m_controller.Update(1);
  engine::FinishSaving();
  auto file = m_home.Path() / "data" / "unsent_tallixs.bin";
  auto before = engine::ReadFile(file);
  // A directory where the new file would be written makes the save fail before the old file is
  // touched.
  std::filesystem::create_directory(file.string() + ".new");
  Queue(1);
  m_log.Take();
  m_controller.Update(1);
  engine::FinishSaving();
  EXPECT_THAT(m_log.Take(), testing::Contains(HasSubstr("warning: Tallix: Failed to save local logs:")));
  EXPECT_EQ(engine::ReadFile(file), before);
  std::filesystem::remove(file.string() + ".new");

  // Cut in half, JSON without the content, and empty: with each, loading goes on, the 2 events
  // already queued stay, and the file is moved aside unchanged.
  for (std::string damaged : {before->substr(0, before->size() / 2), std::string("{}"), std::string()}) {
    engine::SaveFile(file, damaged);
    EXPECT_TRUE(m_controller.LoadContent());
    EXPECT_EQ(Counts(), Two(2, 0));
    EXPECT_THAT(m_log.Take(), testing::Contains(HasSubstr("error: Tallix: Error creating log stream. ")));
    EXPECT_EQ(engine::ReadFile(file.string() + ".damaged"), damaged);
  }
}

TEST_F(TallixControllerTest, KilledInASaveLeavesTheOldFileOrTheNew) {
  for (int kill = 0; kill < 50; ++kill) {
    pid_t child = fork();
    if (child == 0) {
      // The child saves without end until it is killed. In every seventh round it also shuts down
      // and starts again, so that a kill can fall into that as well.
      for (int count = 1;; ++count) {
        Queue(1 + count % 3);
        m_controller.Update(1);
        if (count % 7 == 0) m_controller.Cleanup(), m_controller.Initialize();
      }
    }
    // Between 0.5 and 5.4 milliseconds, to hit the child at different points of its work.
    usleep(useconds_t(500 + kill * 100));
    ::kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    m_log.Take();
    EXPECT_TRUE(m_controller.LoadContent());
    EXPECT_THAT(m_log.Take(), testing::Not(testing::Contains(testing::StartsWith("error")))) << "kill " << kill;
    // Empties the queue again, so the loaded events don't pile up from kill to kill.
    m_controller.Cleanup();
    m_controller.Initialize();
  }
}

TEST_F(TallixControllerTest, IgnoresWhatComesTooLateOrTooEarly) {
  // Without Initialize() loading is refused and events are dropped.
  TallixController fresh(nullptr, m_post.Send());
  EXPECT_FALSE(fresh.LoadContent());
  fresh.QueueLog(Event("a"));
  EXPECT_EQ(fresh.GetEventQueue().NumLogsQueued(), 0);

  Queue(20);
  m_controller.Update(0);
  // The batch is in flight at Cleanup(); its late timeout must not bring the events back.
  m_controller.Cleanup();
  m_log.Take();
  m_post.Finish({.timedOut = true});
  EXPECT_EQ(m_controller.DispatchBatch(), "");
  EXPECT_EQ(Counts(), Two(0, 0));
  m_controller.Initialize();
  m_controller.OnSuccess("unknown");
  m_controller.OnFailure("unknown");
  EXPECT_THAT(m_log.Take(),
              testing::IsSupersetOf({HasSubstr("error: Tallix: Tallix - Received success response without any"),
                                     HasSubstr("error: Tallix: Tallix - Received failure response without any")}));
  {
    // Here the controller itself dies before the answer comes, and onDone must not touch it then.
    // By hand even an empty batch is sent, which gives the request needed.
    TallixController gone(nullptr, m_post.Send());
    Begin(gone);
    gone.DispatchBatch();
  }
  EXPECT_EQ(m_post.requests.back().body, R"({"events":[],"Count":0})");
  m_post.Finish({}, m_post.requests.size() - 1);
}

TEST_F(TallixControllerTest, WaitsForAnAddressAndReplacesItsKey) {
  m_controller.SetServerEndpoint("");
  // A full batch waits as long as the address is empty, and goes out once there is one.
  Queue(20);
  m_controller.Update(0);
  EXPECT_EQ(Counts(), Two(20, 0));
  m_controller.SetApiKey("first");
  m_controller.SetApiKey("second");
  m_controller.SetServerEndpoint("http://somewhere");
  m_controller.Update(0);
  EXPECT_EQ(m_post.requests.at(0).headers, (engine::OrderedMap<std::string, std::string>{
                                               {"Content-Type", "application/json"}, {"x-api-key", "second"}}));
  EXPECT_EQ(m_controller.GetApiKey(), "second");
}

TEST_F(TallixControllerTest, StampsEventsWithTheDeviceClockWhenThereIsNoOther) {
  auto zone = std::getenv("TZ") ? std::string(std::getenv("TZ")) : std::string();
  // In TZ the sign is reversed: -5:30 lies east of Greenwich, so the epoch reads 05:30 with the
  // offset +05:30.
  setenv("TZ", "XXX-5:30", 1);
  tzset();
  engine::HoldDeviceClock(engine::DateTime::FromUnix(0));
  engine::HoldRealTime(12.5);
  Tallix::Tallix tallix(std::make_unique<Tallix::RuntimeContext>(Tallix::RuntimeContext::Facts{}), true, m_controller,
                        "http://somewhere", "key", 100);
  // The capital letter makes the type invalid.
  Tallix::GenericEvent event("Bad", "name");
  tallix.Send(event);
  m_controller.DispatchBatch();
  EXPECT_THAT(m_post.requests.at(0).body,
              HasSubstr(R"({"event_time":"1970-01-01T05:30:00+05:30","server_time":false,"delta_time":12.5,)"));
  EXPECT_THAT(m_log.Take(), testing::Contains("error: Tallix: Invalid Event Log: ")) << "but it is sent";
  // The held clocks and the zone belong to the whole process, so later tests would get them if
  // they weren't given back.
  engine::HoldRealTime({});
  engine::HoldDeviceClock({});
  zone.empty() ? unsetenv("TZ") : setenv("TZ", zone.c_str(), 1);
  tzset();
}

// ---------- the real road

class PostTest : public ServicesTest {
 protected:
  PostTest() {
    m_server.On(
        "POST", "/sink", [](const services::Call&) -> services::Reply { return {}; }, services::Server::Access::Open);
  }
  // Steps world and subroutines until onDone has spoken. With frame 0 no game time passes and a
  // timeout can't come; with 0.5 a timeout of 15 takes about 30 steps, not 15 real seconds.
  PostResult Result(float timeout, float frame) {
    std::optional<PostResult> result;
    Post({.url = m_server.Url("/sink"), .body = "{}", .timeout = timeout, .owner = &m_owner, .onDone = [&](auto& r) {
            result = r;
          }});
    StepUntil([&] { m_world.Step(frame), m_subroutines.Update(frame); }, [&] { return result.has_value(); });
    return *result;
  }
  engine::World m_world;
  VexoSubroutineController m_subroutines;
  VexoController m_owner;
};

TEST_F(PostTest, TellsHowItEnded) {
  EXPECT_EQ(Result(1e9f, 0).error, std::nullopt);
  m_server.Disturb(services::Trouble::Fail);
  auto refused = Result(1e9f, 0);
  EXPECT_EQ(refused.error, "500 Internal Server Error");
  EXPECT_THAT(refused.reply, HasSubstr("told to fail"));
  m_server.Disturb(services::Trouble::Hang);
  EXPECT_TRUE(Result(15, 0.5f).timedOut);
  // With nobody listening there is no reply to quote, so just the presence of an error is checked.
  m_server.Stop();
  EXPECT_NE(Result(1e9f, 0).error, std::nullopt);
}
