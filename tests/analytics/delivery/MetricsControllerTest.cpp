/*
 * Tests how metrics are gathered, sent and sent again. Time passes just through Update(), and the
 * posts wait in m_requests until Finish() says how they ended.
 */
#include <gmock/gmock.h>

#include "analytics/delivery/MetricsController.h"
#include "kit/CapturedLog.h"

class MetricsControllerTest : public testing::Test {
 protected:
  MetricsControllerTest() { m_metrics.Initialize(); }
  void Finish(const PostResult& result) {
    // Taken out of the list before onDone runs, since a callback that posts again would change the
    // list.
    auto request = m_requests.back();
    m_requests.pop_back();
    request.onDone(result);
  }
  PostSend Post() {
    return [this](PostRequest request) { m_requests.push_back(std::move(request)); };
  }
  CapturedLog m_log;
  std::vector<PostRequest> m_requests;
  MetricsController m_metrics{"http://somewhere", "key", Post()};
};

TEST_F(MetricsControllerTest, SumsCountersAndSendsThemAfterThreeSeconds) {
  // Time without metrics doesn't count: the wait starts with the first one. 2 + 1 is exactly 3 and
  // not enough, the next 0.5 sends. Counters are summed, 1 + 2 = 3.0, while both gauge values are
  // kept in order.
  m_metrics.Update(100);
  m_metrics.IncrementCounter("a", 1);
  m_metrics.SetGauge("g", 1.5);
  m_metrics.Update(2);
  m_metrics.IncrementCounter("a", 2);
  m_metrics.SetGauge("g", 2);
  m_metrics.Update(1);
  EXPECT_TRUE(m_requests.empty()) << "it takes more than 3 seconds";
  m_metrics.Update(0.5f);
  ASSERT_EQ(m_requests.size(), 1u);
  EXPECT_EQ(m_requests[0].body, R"({"gauge_list":[{"metric":"g","gauge_value":1.5},{"metric":"g","gauge_value":2.0}],)"
                                R"("counter_list":[{"metric":"a","delta":3.0}]})");
  EXPECT_EQ(m_requests[0].headers,
            (engine::OrderedMap<std::string, std::string>{{"content-type", "application/json"}, {"x-api-key", "key"}}));
  EXPECT_THAT(m_log.Take(), testing::ElementsAre("error: Metrics - dispatching"));
}

TEST_F(MetricsControllerTest, KeepsWhatFailedAndTriesAgainLaterEachTime) {
  m_metrics.IncrementCounter("a", 1);
  m_metrics.Update(4);
  m_metrics.IncrementCounter("a", 5);
  // The pause doubles from 2 and stops at 10. Half a second before its end nothing may go out.
  for (float pause : {2.f, 4.f, 8.f, 10.f, 10.f}) {
    Finish({.error = "500"});
    m_metrics.Update(pause - 0.5f);
    ASSERT_TRUE(m_requests.empty()) << pause;
    m_metrics.Update(0.5f);
    ASSERT_EQ(m_requests.size(), 1u) << pause;
  }
  // What was counted during the flight isn't merged with the batch that came back: 5 stands before
  // 1.
  EXPECT_THAT(m_requests[0].body, testing::HasSubstr(R"([{"metric":"a","delta":5.0},{"metric":"a","delta":1.0}])"));
  Finish({});
  m_metrics.IncrementCounter("a", 1);
  m_metrics.Update(2.5f);
  EXPECT_TRUE(m_requests.empty()) << "back to the first rule";
  m_metrics.Update(1);
  // The request is still in flight at Cleanup(), so its failure arrives late and must not fill the
  // next run with old metrics.
  m_metrics.Cleanup();
  Finish({.timedOut = true});
  m_metrics.Initialize();
  m_metrics.Update(100);
  EXPECT_TRUE(m_requests.empty()) << "what came after the end was dropped";
}

TEST_F(MetricsControllerTest, CollectsNothingWithoutAnAddressOrAKey) {
  for (auto& [url, key] : std::vector<std::pair<std::string, std::string>>{{"", "key"}, {"http://somewhere", ""}}) {
    MetricsController metrics(url, key, Post());
    metrics.Initialize();
    metrics.IncrementCounter("a", 1);
    metrics.Update(100);
  }
  // An address and a key aren't enough: what is counted before Initialize() is dropped too.
  MetricsController early("http://somewhere", "key", Post());
  early.IncrementCounter("a", 1);
  early.Initialize();
  early.Update(100);
  EXPECT_TRUE(m_requests.empty());
}
