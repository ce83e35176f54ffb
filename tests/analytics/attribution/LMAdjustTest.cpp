/*
 * Tests how game events and install facts pass between LMAdjust and the attribution SDK. The
 * fixture fills the global SDK table with lambdas: start keeps the config, through which a test
 * can play the SDK's callback, and trackEvent turns an event into one line of m_sent.
 */
#include <gmock/gmock.h>

#include "analytics/attribution/LMAdjust.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/World.h"
#include "kit/CapturedLog.h"

using testing::ElementsAre;

class LMAdjustTest : public testing::Test {
 protected:
  LMAdjustTest() {
    AttributionSdk::Get() = {.start = [this](const AttributionSdk::Config& config) { m_config = config; },
                             .trackEvent =
                                 [this](const AttributionEvent& event) {
                                   // at() throws when user_id is missing, so an event without it
                                   // can't slip through.
                                   std::string text = event.token + " " + event.callbackParameters.at("user_id");
                                   for (auto& [name, value] : event.partnerParameters) text += " " + name + "=" + value;
                                   if (!event.currency.empty())
                                     text +=
                                         fmt::format(" {} {} {}", event.revenue, event.currency, event.transactionId);
                                   m_sent.push_back(text);
                                 }};
    m_adjust->Initialize([this] { return m_user; });
  }
  // The table outlives the fixture and its lambdas hold this, so it must be emptied here.
  ~LMAdjustTest() override { AttributionSdk::Get() = {}; }

  engine::World m_world;
  std::string m_user = "me";
  AttributionSdk::Config m_config;
  std::vector<std::string> m_sent;
  // The tokens come from the scene text. m_adjust is copied from this object, so m_scene has to be
  // declared first.
  std::vector<std::unique_ptr<engine::Object>> m_scene = engine::ReadSceneText(
      "Attribution: 0x0\n  + LMAdjust levelThreeToken=t4kq9w revenueToken=m7rz2p\n", "attribution");
  LMAdjust* m_adjust = engine::Object::Copy(*m_scene[0]->Get<LMAdjust>());
};

TEST_F(LMAdjustTest, SendsItsEventsOnceThePlayerHasAnId) {
  // The empty club is left out of what is sent.
  m_adjust->SendAdjustEvent(0, {{"stage", "paris"}, {"club", ""}});
  m_adjust->SendAdjustRevenueEvent("Vexo_1", 4.5, "EUR");
  // Without a user id nothing goes out: m_sent still has two lines.
  m_user = "";
  m_adjust->SendAdjustEvent(0);
  EXPECT_THAT(m_sent, ElementsAre("t4kq9w me stage=paris", "m7rz2p me 4.5 EUR Vexo_1"));

  CapturedLog log;
  m_adjust->SendAdjustEvent(7);
  m_adjust->SendAdjustRevenueEvent("Vexo_1", 4.5, "");
  m_adjust->RegisterEvent(0, "other");
  EXPECT_THAT(log.Take(), ElementsAre("warning: Couldn't find definition for AdjustEvent: 7",
                                      "error: Failed To Send Adjust Revenue Event due to incomplete transaction data.",
                                      "error: Error adjust eventID already exists: 0 other"));
}

TEST_F(LMAdjustTest, KeepsWhatItHeardFirstAboutTheInstall) {
  // The first text for a key wins: campaign stays A, while network, new in the second call, is
  // added. Empty texts and the key "other" are not kept.
  m_config.onAttributionChanged({{"campaign", "A"}, {"creative", ""}, {"other", "x"}});
  m_config.onAttributionChanged({{"campaign", "B"}, {"network", "N"}});
  EXPECT_EQ(m_adjust->GetAttributionDictionary(), (VexoAdjust::Texts{{"campaign", "A"}, {"network", "N"}}));
  // m_config still holds the callback after the object is gone, and calling it then must do no
  // harm.
  m_adjust->GetObject().Destroy();
  m_world.Step(0);
  m_config.onAttributionChanged({{"campaign", "C"}});
}
