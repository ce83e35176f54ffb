/*
 * Checks the analytics front end from the call in the game to the row in the service's database. A
 * report becomes an event with a type, a name, data and the state of the player; events wait in a
 * file until a batch of them is delivered. The fixture steps the game and the front end together
 * and collects the batches that the server received. A batch whose reply was lost is sent again
 * with the same event IDs, by which the service keeps each event once.
 */
#include <gmock/gmock.h>

#include "analytics/CasualTallix.h"
#include "analytics/LMTallixContext.h"
#include "analytics/attribution/AttributionSdk.h"
#include "analytics/records/ReportRecords.h"
#include "engine/platform/SaveLater.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"
#include "kit/TestGame.h"
#include "refdata/TornelController.h"

using engine::JsonValue;
using services::Trouble;
using testing::ElementsAre;
using testing::HasSubstr;

// The front end of a running game, with its events on the real road to the local services.
class CasualTallixTest : public ServicesTest {
 protected:
  CasualTallixTest() {
    auto environment = std::make_shared<CasualEnvironment>();
    environment->tallixServiceUrl = m_server.Url("/events");
    environment->tallixAPIKey = "key";
    // The address and the key are in place before Restart builds the front end.
    m_game->m_environment = environment;
    Restart();
  }
  void Restart() {
    // The old front end has to be gone before the new one is made; a plain assignment would build
    // the new one while the old one still exists.
    m_tallix.reset();
    m_tallix = std::make_unique<CasualTallix>(
        *m_game.game,
        std::make_unique<LMTallixContext>(
            m_game.game, [this] { return m_player; }, Tallix::RuntimeContext::Facts{.userId = "default"}),
        "coins", "tokens", nullptr, [this](const std::string& transaction, double amount, const std::string& currency) {
          // The callback notes the revenue and then throws, to show that a failing attribution
          // neither stops the event nor makes the revenue count again.
          m_revenue.push_back(fmt::format("{} {} {}", transaction, amount, currency));
          throw std::runtime_error("no attribution here");
        });
  }
  void Step(float seconds) {
    m_game.Step(seconds);
    m_tallix->Update(seconds);
  }
  // All events that the service was sent, once that many have come.
  std::vector<JsonValue> Arrived(std::size_t count) {
    std::vector<JsonValue> events;
    // Steps of a millisecond let the requests proceed while hardly any game time passes, so
    // waiting doesn't set off timed work by itself.
    StepUntil([this] { Step(0.001f); },
              [&] {
                // Taking the calls empties the server's list, so the events are gathered across
                // several rounds. There may be more than were asked for, as a batch is taken
                // whole.
                for (auto& call : m_server.TakeCalls()) {
                  auto batch = engine::ParseJsonValue(call.body);
                  for (auto& event : batch["events"]) events.push_back(event);
                }
                return events.size() >= count;
              });
    return events;
  }
  // Type, name and data of what the call reports.
  std::string Reported(const std::function<void(CasualTallix&)>& report) {
    report(*m_tallix);
    // Without this the event would wait for the next regular batch.
    m_tallix->ForceDispatch();
    auto info = Arrived(1)[0]["event_info"];
    return info["type"].get<std::string>() + "/" + info["name"].get<std::string>() + engine::JsonText(info["data"]);
  }
  static bool Logged(CapturedLog& log, const std::string& text) {
    // Take empties the log, so a line that was looked at once can't satisfy a later search.
    return std::ranges::any_of(log.Take(), [&](auto& line) { return line.find(text) != line.npos; });
  }
  std::int64_t Stored(const std::string& what) {
    // The argument goes into the query as it is: "*" counts all rows.
    return m_server.GetEvents().Run("SELECT count(" + what + ") FROM events")[0].Int(0);
  }

  TestGame m_game;
  // The front end asks for the player through a callback, so a test can change this at any time
  // and later events show it.
  LMTallixContext::Player m_player{"me", 3, 250, 70, 1};
  std::vector<std::string> m_revenue;
  std::unique_ptr<CasualTallix> m_tallix;
};

TEST_F(CasualTallixTest, TurnsEachReportIntoItsEvent) {
  using VexoPaymentValidationResult::Pending, VexoPaymentValidationResult::Valid;
  VexoPurchasePayload payload{{{{"coins", 500}}}, "offer", 1};
  VexoPaymentProduct product{"com.coins", payload, "EUR", 4.5f, "Vexo_1", true, "store_1"};
  // The product data is JSON inside a string, hence the escaped quotes.
  std::string data = R"("product_data":"{\"items\":{\"coins\":500},\"reference\":\"offer\",\"type\":1}")";
  std::string none = R"("product_name":"","product_data":"")";
  std::string ad = R"("provider":"house",)", adEnd = R"("vexo_ad_id":"ad1","reward_quantity":0,"placement_state":)";
  constexpr auto kRewarded = Tallix::AdType::rewarded;
  // The rows with transactions depend on the names given in Restart: "coins" is the soft currency
  // and "tokens" the hard one, while "xp" is neither and becomes an item transaction with the
  // amount before it. The sign turns into the type, so -50 is a debit of 50. INT32_MIN gives
  // 2147483648, which doesn't fit into 32 signed bits, so it has to be widened before it's
  // negated.
  struct Case {
    std::function<void(CasualTallix&)> report;
    std::string event;
  };
  CapturedLog log;
  // For a finished ad, "click" counts as success, "ad_aborted" as cancel and an empty outcome as
  // fail. Coins are repeated as earned_cash and tokens as earned_tokens, but xp has no such field
  // and loses its quantity as well.
  for (
      auto& c : std::vector<Case>{
          {[](auto& t) { t.LogGenericEvent("lobby", "open_leaderboard"); }, "lobby/open_leaderboard{}"},
          {[](auto& t) { t.LogSceneLoad(CLogSceneLoaded("Lobby", {})); },
           R"(application/scene_load{"next_scene":"Lobby","current_scene":null})"},
          {[](auto& t) { t.LogAssetDownloaded(CLogAssetBundle("url", 5)); },
           R"(assets/bundle_download{"asset_url":"url","bytes_downloaded":5})"},
          {[](auto& t) { t.LogUserIDChange("old"); },
           R"(application/update_user_id{"new_user":false,"language":null,"old_user_id":"old"})"},
          {[](auto& t) { t.LogUserIDChange(""); },
           R"(application/update_user_id{"new_user":true,"language":null,"old_user_id":""})"},
          {[](auto& t) { t.LogGameStart("id", CLogStringData("k", "v")); }, R"(match/start{"match_id":"id","k":"v"})"},
          {[](auto& t) {
             // The second value is reported as the treatment of the session and the last one as
             // the assigned group.
             t.LogABAssignments({{"test", "group", "RUNNING", "assigned"}});
           },
           R"(ab_test/assignment{"experiment_assignments":[{"experiment_name":"test","assigned_group":"assigned",)"
           R"("session_treatment":"group","test_state":"RUNNING"}]})"},
          {[](auto& t) { t.LogItemTransaction("bingo_game_reward", "coins", -50, 200, "s", "7"); },
           R"(currency_transaction/bingo_game_reward{"type":"debit","quantity":50,"currency":"soft_currency","source":"s","tx_seq":"7"})"},
          {[](auto& t) { t.LogItemTransaction("a", "tokens", INT32_MIN, 0, {}, {}); },
           R"(currency_transaction/a{"type":"debit","quantity":2147483648,"currency":"hard_currency","tx_seq":""})"},
          {[](auto& t) { t.LogItemTransaction("a", "xp", 10, 90, {}, {}); },
           R"(item_transaction/a{"item":"xp","type":"credit","quantity":10,"amount_before_event":90,"tx_seq":""})"},
          {[](auto& t) { t.LogAdStart("ad1", "house", kRewarded, "Ready", "ad_started"); },
           R"(ad/request{"type":"rewarded",)" + ad + R"("vexo_ad_id":"ad1","placement_state":"Ready"})"},
          {[](auto& t) { t.LogAdComplete("ad1", "house", kRewarded, "Ready", "click", "coins", "25"); },
           R"(ad/response{"type":"rewarded",)" + ad + R"("status":"success",)" + adEnd +
               R"("Ready","currency":"coins","quantity":"25","earned_cash":"25"})"},
          {[](auto& t) { t.LogAdComplete("ad1", "house", kRewarded, "NoFill", "ad_aborted", "tokens", "2"); },
           R"(ad/response{"type":"rewarded",)" + ad + R"("status":"cancel",)" + adEnd +
               R"("NoFill","currency":"tokens","quantity":"2","earned_tokens":"2"})"},
          {[](auto& t) { t.LogAdComplete("ad1", "house", kRewarded, "NoFill", {}, "xp", "2"); },
           R"(ad/response{"type":"rewarded",)" + ad + R"("status":"fail",)" + adEnd + R"("NoFill","currency":"xp"})"},
          {[&](auto& t) { t.LogPurchaseRequest("Vexo_1", "com.coins", &payload, 4.5); },
           R"(iap/request{"vexo_transaction_id":"Vexo_1","product_name":"offer","product_id":"com.coins","usd_price":4.5})"},
          {[&](auto& t) {
             // The extra pairs are added at the end of the data. The rows after this one have no
             // product: the names become empty and the price -1, and the result decides the
             // status, with Started as client_fail and Failed as server_fail.
             t.LogPurchaseComplete(VexoPurchaseResult::Success, &product, {{"more", "x"}});
           },
           R"(iap/response{"vexo_transaction_id":"Vexo_1","product_name":"offer","product_id":"com.coins","usd_price":4.5,"status":"success","more":"x"})"},
          {[](auto& t) { t.LogPurchaseComplete(VexoPurchaseResult::Success, nullptr); },
           R"(iap/response{"vexo_transaction_id":"","product_name":"","product_id":"","usd_price":-1.0,"status":"success"})"},
          {[](auto& t) { t.LogPurchaseComplete(VexoPurchaseResult::Started, nullptr); },
           R"(iap/response{"vexo_transaction_id":"","product_name":"","product_id":"","usd_price":-1.0,"status":"client_fail"})"},
          {[](auto& t) { t.LogPurchaseComplete(VexoPurchaseResult::Failed, nullptr); },
           R"(iap/response{"vexo_transaction_id":"","product_name":"","product_id":"","usd_price":-1.0,"status":"server_fail"})"},
          {[](auto& t) { t.LogPurchaseFailure("UserCancelled", "s", nullptr); },
           R"(iap/iap_provider_purchase_failure{"reason":"UserCancelled","provider_transaction_id":"s","vexo_transaction_id":"",)" +
               none + R"(,"vendor_id":"","currency_code":"","usd_price":0.0})"},
          {[&](auto& t) { t.LogIAPProviderPurchaseRequest(&product); },
           R"(iap/iap_provider_purchase_request{"vexo_transaction_id":"Vexo_1","product_name":"offer",)" + data +
               R"(,"vendor_id":"com.coins","currency_code":"EUR","usd_price":4.5})"},
          {[&](auto& t) { t.LogIAPProviderPurchaseComplete(Valid, &product); },
           R"(iap/iap_provider_purchase_complete{"vexo_transaction_id":"Vexo_1","provider_transaction_id":"store_1","product_name":"offer",)" +
               data +
               R"(,"vendor_id":"com.coins","currency_code":"EUR","usd_price":4.5,"result":"Valid","is_retry":"True"})"},
          {[](auto& t) { t.LogIAPProviderPurchaseComplete(Pending, nullptr); },
           R"(iap/iap_provider_purchase_complete{"vexo_transaction_id":"","provider_transaction_id":"",)" + none +
               R"(,"vendor_id":"","currency_code":"","usd_price":-1.0,"result":"Pending","is_retry":""})"},
          {[](auto& t) { t.LogIAPOrphanedProduct("s", "r", "na"); },
           R"(iap/unable_to_recover_purchase{"provider_transaction_id":"s","receipt":"r","vendor_id":"na"})"},
          {[](auto& t) { t.LogPaymentValidationStart("v", nullptr, "t", "r", false); },
           R"(iap/validate_purchase_start{"vendor_id":"v",)" + none +
               R"(,"transaction_id":"t","receipt":"r","is_retry":"False"})"},
          {[](auto& t) { t.LogPaymentValidationCompleted(Pending, "v", nullptr, "t", "r", true); },
           R"(iap/validation_failed{"result":"Pending","vendor_id":"v",)" + none +
               R"(,"transaction_id":"t","receipt":"r","is_retry":"True"})"},
          {[](auto& t) { t.LogPaymentValidationCompleted(Valid, "v", nullptr, "t", "r", true); },
           R"(iap/validation_success{"result":"Valid","vendor_id":"v",)" + none +
               R"(,"transaction_id":"t","receipt":"r","is_retry":"True"})"}}) {
    EXPECT_EQ(Reported(c.report), c.event);
  }
  // The successes without a product add no revenue.
  EXPECT_THAT(m_revenue, ElementsAre("Vexo_1 4.5 EUR")) << "once, although the attribution failed";
}

TEST_F(CasualTallixTest, APurchaseSucceedsOnceHoweverOftenItIsTold) {
  const VexoPaymentProduct product{.m_vendorID = "com.coins", .m_transactionID = "Vexo_1"};
  // The first result gets an event of its own. The two successes share one event ID, so that the
  // service can tell the second is a repeat.
  for (auto result : {VexoPurchaseResult::InProgress, VexoPurchaseResult::Success, VexoPurchaseResult::Success})
    m_tallix->LogPurchaseComplete(result, &product);
  m_tallix->ForceDispatch();
  const auto events = Arrived(3);
  EXPECT_NE(events[0]["event_id"], events[1]["event_id"]);
  EXPECT_EQ(events[1]["event_id"], events[2]["event_id"]);
}

TEST_F(CasualTallixTest, SaysWhoPlaysAtThatMoment) {
  AttributionSdk::Get().getAdid = [] { return "ad-5"; };
  m_tallix->LogApplicationOpen();
  // An SDK that throws must not cost the event; its adjust_id is then empty.
  AttributionSdk::Get().getAdid = []() -> std::string { throw std::runtime_error("no attribution here"); };
  m_player.coins = 20;
  // The second event is reported offline but delivered online. It has to keep the state of the
  // moment it was reported, with 20 coins and the offline mark.
  m_game.SetOnline(false);
  m_tallix->LogAppInstall();
  m_game.SetOnline(true);
  // The SDK's callbacks are shared by the whole program, so they are put back for the tests that
  // follow.
  AttributionSdk::Get() = {};
  auto events = Arrived(2);
  EXPECT_EQ(events[0]["event_time"], "2026-05-28T20:26:40Z");
  EXPECT_EQ(events[0]["server_time"], true);
  EXPECT_EQ(events[0]["offline"], false);
  EXPECT_EQ(events[0]["user"]["id"], "me");
  auto state = events[0]["user"]["state"];
  EXPECT_THAT((std::vector<int>{state["level"], state["xp"], state["soft_currency"], state["hard_currency"]}),
              ElementsAre(3, 250, 70, 1));
  EXPECT_EQ(state["context"], JsonValue::object());
  EXPECT_TRUE(events[0]["device"]["android_id"].is_string());
  EXPECT_TRUE(events[0]["device"]["idfa"].is_null());
  EXPECT_EQ(events[0]["device"]["adjust_id"], "ad-5");
  EXPECT_EQ(events[1]["device"]["adjust_id"], "");
  EXPECT_EQ(events[1]["user"]["state"]["soft_currency"], 20);
  EXPECT_EQ(events[1]["offline"], true);
}

TEST_F(CasualTallixTest, LosesAndDoublesNothingWhileTheServiceAndTheGameComeAndGo) {
  CapturedLog log;
  m_server.Stop();
  for (int i = 0; i < 25; ++i) m_tallix->LogGenericEvent("round", "n" + std::to_string(i));
  // A hundred seconds of game time are enough for a batch to be tried and to fail.
  for (int second = 0; second < 100; ++second) Step(1);
  EXPECT_THAT(log.Take(), testing::Contains(HasSubstr("Error sending batch to server")));

  // The new front end knows the 25 events only from what the old one saved.
  Restart();
  m_server.Disturb(Trouble::LoseReply, "/events");
  m_server.Start();
  // This will hold 45 events: the first 20 twice, because the reply to them was lost, and then the
  // other 5.
  std::vector<JsonValue> events;
  // The service takes the first batch, but the game doesn't hear of it.
  for (auto& [count, outcome] : {std::pair(20, "bumping the exponential"), {20, "successfully"}, {5, "successfully"}}) {
    // The step has to be long enough for the next batch to fall due, also after the failed one.
    Step(16);
    for (auto& event : Arrived(std::size_t(count))) events.push_back(event);
    // The server has the batch before the game has dealt with the reply, so the log is awaited
    // before time moves on.
    StepUntil([this] { Step(0.001f); }, [&] { return Logged(log, outcome); });
  }
  m_server.Stop();
  // Of the 45 events that arrived, the service stored each one once.
  EXPECT_EQ(Stored("*"), 25);
  for (int i = 0; i < 20; ++i) EXPECT_EQ(events[std::size_t(i)], events[std::size_t(i) + 20]) << "the same, id and all";
  // From index 20 on, the repeated batch and the last one together give n0 to n24 in the order
  // they were reported.
  for (int i = 0; i < 25; ++i) EXPECT_EQ(events[std::size_t(i) + 20]["event_info"]["name"], "n" + std::to_string(i));
}

TEST_F(CasualTallixTest, IsSafeWhileTheGameGoes) {
  // From here on the front end outlives its game object, and neither a report nor an update may
  // rely on it.
  m_game.game->GetObject().Destroy();
  m_tallix->LogGenericEvent("late", "word");
  m_tallix->Update(61);
  // Files are written later in the background, so the saving has to finish before the file is
  // read.
  engine::FinishSaving();
  EXPECT_THAT(engine::ReadFile(m_game.home.Path() / "data" / "unsent_tallixs.bin").value_or(""), HasSubstr("late"));
}
