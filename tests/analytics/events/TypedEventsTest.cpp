/*
 * Tests the typed events from constructor to JSON text. Apply() stamps an event with user, device
 * and session from a RuntimeContext, Validate() then writes its verdict into the event, and the
 * text is compared as it would be sent and as it comes back from storage. Stamping comes first,
 * because the rules also judge what the context supplies, such as the language. The last test
 * follows the device id through its file.
 */
#include <gmock/gmock.h>

#include "analytics/events/AdEvents.h"
#include "analytics/events/ApplicationEvents.h"
#include "analytics/events/MatchEvents.h"
#include "analytics/events/PurchaseEvents.h"
#include "analytics/events/TestEvents.h"
#include "analytics/events/TransactionEvents.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

using engine::DateTime;
using namespace Tallix;

namespace {

// In lower case, the form to which a device id read from the file is brought; the last test
// compares with it.
const std::string kMatch = "0f8fad5b-d9cb-469f-a165-70867728950e";
// The last part counts steps of 100 nanoseconds: 5'000'000 of them are half a second, written as
// 40.5 in the crash events.
const DateTime kMoment(DateTime::Parts{2026, 5, 28, 20, 26, 40, 5'000'000});

// ToAscii changes what isn't ASCII, so this is the text for the server and not the one for
// storage.
std::string Sent(const EventRecord& event) { return ToAscii(engine::ToJson(event)); }

// As it comes back from the file of unsent events.
EventRecord Kept(const EventRecord& event) {
  // A named local, so that it stays in force until both conversions below are done.
  engine::RichJson withAllMembers;
  return engine::FromJson<EventRecord>(engine::ToJson(event));
}

}  // namespace

class TypedEvents : public testing::Test {
 protected:
  template <class Event>
  Event Stamped(Event event, Text locale = "en_US") {
    // The locale reaches the event here: application/open takes its language from it. Without a
    // locale the language is left out or null, and the event is invalid.
    event.Apply(RuntimeContext({.userId = "me", .localeIdentifier = std::move(locale)}));
    event.Validate();
    return event;
  }
  TempHome m_home;
};

TEST_F(TypedEvents, HaveTheirDataInOrderAndTheirVerdict) {
  struct Case {
    // Holds just the base part of a typed event. What a case checks must therefore lie in
    // EventRecord by the time Stamped() returns, the verdict included.
    EventRecord event;
    std::string info;     // type, name, data
    // Names the check that failed and then the rule of the event that called it. An invalid event
    // still has all its data.
    std::string problem;  // none: the event is valid
  };
  // An assignment with no values is written as four nulls and is still valid, and so is an empty
  // list: the rule for assignments doesn't ask for content. Joining an experiment without a group,
  // in contrast, is refused.
  Assignment assignment{"colours", "blue", "blue_1", "RUNNING"};
  // Without an explicit type the sign decides: -50 becomes a debit of 50, and 0 is a credit.
  // INT32_MIN gives 2147483648, which needs 64 bits. With the type given the number isn't turned
  // round, so a credit of -1 stays -1 and is invalid.
  std::string spent = R"("type":"debit","quantity":50,)", item = R"("item":"xp","type":"credit","quantity":)";
  // Optional ad fields appear once they are set, even when set to 0 or an empty text, and in the
  // order of the event, not of the setter calls. A response has its reward quantity from the
  // start, as 0.
  std::string ads = R"("type":"rewarded","provider":"house","vexo_ad_id":"ad1")";
  // Prices are floats written with the digits of a double, so 4.99f becomes 4.989999771118164 and
  // 100 becomes 100.0. NaN has no form in JSON: it is written as null and the event is invalid.
  std::string price = R"("product_id":"com.coins","usd_price":)";
  // A missing text is not treated alike everywhere, and the cases pin this down: a transaction
  // leaves out a missing source but writes a missing tx_seq as an empty text, while other events
  // write null. An empty source is kept as it is. Names may begin with a digit, as in 1abc.
  // Comparing whole texts also fixes the order of the members.
  for (
      auto& c : std::vector<Case>{
          {Stamped(ABAssignment({assignment, {}})),
           R"(ab_test/assignment{"experiment_assignments":[{"experiment_name":"colours","assigned_group":"blue","session_treatment":"blue_1","test_state":"RUNNING"},)"
           R"({"experiment_name":null,"assigned_group":null,"session_treatment":null,"test_state":null}]})"},
          {Stamped(ABAssignment({})), R"(ab_test/assignment{"experiment_assignments":[]})"},
          {Stamped(ABAssignment({assignment})),
           R"(ab_test/assignment{"experiment_assignments":[{"experiment_name":"colours","assigned_group":"blue","session_treatment":"blue_1","test_state":"RUNNING"}]})"},
          {Stamped(ABJoin("colours", "blue")),
           R"(ab_test/join_experiment{"experiment_name":"colours","experiment_group":"blue"})"},
          {Stamped(ABJoin("colours", {})),
           R"(ab_test/join_experiment{"experiment_name":"colours","experiment_group":null})",
           "ValidateStringNotEmpty deemed log invalid, IsABJoinValid deemed log invalid"},
          {Stamped(AdRequest(AdType::rewarded, "house", "ad1")), "ad/request{" + ads + "}"},
          {Stamped(AdRequest(AdType::rewarded, "house", "ad1")
                       .SetProviderPlacementId("p2")
                       .SetRewardQuantity(0)
                       .SetRewardType("coins")
                       .SetPlacement("lobby")),
           "ad/request{" + ads +
               R"(,"reward_type":"coins","reward_quantity":0,"placement":"lobby","provider_placement_id":"p2"})"},
          {Stamped(AdRequest(AdType::interstitial, "", {})),
           R"(ad/request{"type":"interstitial","provider":"","vexo_ad_id":null})",
           "ValidateStringNotEmpty deemed log invalid, IsAdRequestValid deemed log invalid"},
          {Stamped(AdResponse(AdType::rewarded, "house", AdStatus::cancel, "ad1")),
           R"(ad/response{"type":"rewarded","provider":"house","status":"cancel","vexo_ad_id":"ad1","reward_quantity":0})"},
          {Stamped(AdResponse(AdType::rewarded, "house", AdStatus::success, "ad1")
                       .SetEstUsdRevenue(0)
                       .SetPlacement("lobby")
                       .SetProviderPlacementId("p2")
                       .SetRewardType("coins")
                       .SetMessage("")
                       .SetRewardQuantity(25)),
           R"(ad/response{"type":"rewarded","provider":"house","status":"success","vexo_ad_id":"ad1","reward_quantity":25,)"
           R"("message":"","reward_type":"coins","provider_placement_id":"p2","placement":"lobby","est_usd_revenue":0})"},
          {Stamped(AdResponse(AdType::rewarded, {}, AdStatus::fail, "ad1")),
           R"(ad/response{"type":"rewarded","provider":null,"status":"fail","vexo_ad_id":"ad1","reward_quantity":0})",
           "ValidateStringNotEmpty deemed log invalid, IsAdResponseValid deemed log invalid"},
          {Stamped(AppCrashRecovery(kMoment, "Lobby")),
           R"(app_crash/recovery{"crash_datatime":"2026-05-28T20:26:40.5Z","last_sceneview":"Lobby"})"},
          {Stamped(AppCrashSignal(kMoment, {})),
           R"(app_crash/signal{"crash_datatime":"2026-05-28T20:26:40.5Z","stack_trace":null})"},
          {Stamped(ApplicationInstall()), R"(application/install{"language":"en_US"})"},
          {Stamped(ApplicationInstall(), "BRZ"), R"(application/install{"language":"BRZ"})",
           "ValidateLanguage deemed log invalid, IsApplicationInstallValid deemed log invalid"},
          {Stamped(ApplicationInstall(), {}), "application/install{}",
           "ValidateLanguage deemed log invalid, IsApplicationInstallValid deemed log invalid"},
          {Stamped(ApplicationOpen()), R"(application/open{"language":"en_US"})"},
          {Stamped(ApplicationOpen().SetGamecenterId("g").SetGoogleplayservicesId("p").SetFacebookId("f")),
           R"(application/open{"language":"en_US","facebook_id":"f","googleplayservices_id":"p","gamecenter_id":"g"})"},
          {Stamped(ApplicationOpen(), "e1"), R"(application/open{"language":"e1"})",
           "ValidateLanguage deemed log invalid, IsApplicationOpenValid deemed log invalid"},
          {Stamped(ApplicationTagInstallSource("s", "t", "n", "c", "a", "r", "l")),
           R"(application/tag_install_source{"source_type":"s","tracker_name":"t","network":"n","campaign":"c","adgroup":"a","creative":"r","click_label":"l"})"},
          {Stamped(ApplicationTagInstallSource("s", "t", "n", "c", "a", "r", "")),
           R"(application/tag_install_source{"source_type":"s","tracker_name":"t","network":"n","campaign":"c","adgroup":"a","creative":"r","click_label":""})",
           "ValidateStringNotEmpty deemed log invalid, IsApplicationTagInstallSourceValid deemed log invalid"},
          {Stamped(ApplicationUpdateUserId(false).SetOldUserId("old")),
           R"(application/update_user_id{"new_user":false,"language":"en_US","old_user_id":"old"})"},
          {Stamped(ApplicationUpdateUserId(true), {}), R"(application/update_user_id{"new_user":true,"language":null})",
           "ValidateLanguage deemed log invalid, EventValidator.IsApplicationUpdateUserIdValid deemed log invalid"},
          {Stamped(CurrencyTransaction("bingo", -50, Currency::soft_currency, "shop", "7")),
           "currency_transaction/bingo{" + spent + R"("currency":"soft_currency","source":"shop","tx_seq":"7"})"},
          {Stamped(CurrencyTransaction("bingo", 0, Currency::hard_currency, {}, {})),
           R"(currency_transaction/bingo{"type":"credit","quantity":0,"currency":"hard_currency","tx_seq":""})"},
          {Stamped(CurrencyTransaction("bingo", std::int64_t(INT32_MIN), Currency::hard_currency, "", {})),
           R"(currency_transaction/bingo{"type":"debit","quantity":2147483648,"currency":"hard_currency","source":"","tx_seq":""})"},
          {Stamped(CurrencyTransaction("bingo", TransactionType::credit, -1, Currency::hard_currency, {}, {})),
           R"(currency_transaction/bingo{"type":"credit","quantity":-1,"currency":"hard_currency","tx_seq":""})",
           "ValidatePositiveNumber deemed log invalid, IsCurrencyTransactionValid deemed log invalid"},
          {Stamped(EventLoadStart("bar")), R"(event_load/start{"name":"bar"})"},
          {Stamped(EventLoadEnd({})), R"(event_load/end{"name":null})"},
          {Stamped(FacebookConnect("Ann", "Lee", {}, "f", "123", "en", "21", "", "1")),
           R"(facebook_connect/data{"fb_first_name":"Ann","fb_last_name":"Lee","fb_name":null,"fb_gender":"f","fb_id":"123","fb_locale":"en","fb_age_range_min":"21","fb_email":"","fb_timezone":"1"})"},
          {Stamped(GenericEvent("event_type", "event_name")), "event_type/event_name{}"},
          {Stamped(GenericEvent("1abc", "a")), "1abc/a{}"},
          {Stamped(IAPRequest("Vexo_1", "offer", "com.coins", 4.99f)),
           R"(iap/request{"vexo_transaction_id":"Vexo_1","product_name":"offer",)" + price + "4.989999771118164}"},
          {Stamped(IAPRequest("Vexo_1", {}, "com.coins", 100)
                       .SetTransactionId("t")
                       .SetLocalPrice(5)
                       .SetLocalCurrency("EUR")),
           R"(iap/request{"vexo_transaction_id":"Vexo_1","product_name":null,)" + price +
               R"(100.0,"local_currency":"EUR","local_price":5.0,"transaction_id":"t"})"},
          {Stamped(IAPRequest("Vexo_1", "offer", "com.coins", NAN)),
           R"(iap/request{"vexo_transaction_id":"Vexo_1","product_name":"offer",)" + price + "null}",
           "ValidatePositiveNumber deemed log invalid, IsIAPRequestValid deemed log invalid"},
          {Stamped(IAPResponse("Vexo_1", "offer", "com.coins", 100, IAPResponse::Status::server_fail)),
           R"(iap/response{"vexo_transaction_id":"Vexo_1","product_name":"offer",)" + price +
               R"(100.0,"status":"server_fail"})"},
          {Stamped(IAPResponse("Vexo_1", "", "com.coins", 100, IAPResponse::Status::success)),
           R"(iap/response{"vexo_transaction_id":"Vexo_1","product_name":"",)" + price + R"(100.0,"status":"success"})",
           "ValidateStringNotEmpty deemed log invalid, IsIAPResponseValid deemed log invalid"},
          {Stamped(ItemTransaction("level_up", "xp", 10, 90, {}, {})),
           "item_transaction/level_up{" + item + R"(10,"amount_before_event":90,"tx_seq":""})"},
          {Stamped(ItemTransaction("level_up", "xp", 10, 90, "round", "7").SetSource("gift")),
           "item_transaction/level_up{" + item +
               R"(10,"amount_before_event":90,"source":"round","tx_seq":"7","source":"gift"})"},
          {Stamped(ItemTransaction("level_up", "xp", 10, -1, {}, {})),
           "item_transaction/level_up{" + item + R"(10,"amount_before_event":-1,"tx_seq":""})",
           "ValidatePositiveNumber deemed log invalid, IsItemTransactionValid deemed log invalid"},
          {Stamped(MatchAction(kMatch, "pause")),
           R"(match/action{"match_id":")" + kMatch + R"(","action_name":"pause"})"},
          {Stamped(MatchStart(kMatch)), R"(match/start{"match_id":")" + kMatch + "\"}"},
          {Stamped(MatchEnd(kMatch)), R"(match/end{"match_id":")" + kMatch + "\"}"}}) {
    auto& info = c.event.event_info;
    // The data is compared before the trip through storage, with type and name in front, so a
    // failure shows at once which event it was.
    EXPECT_EQ(info.type + "/" + info.name + engine::ToJson(info.data), c.info);
    EXPECT_EQ(c.event.log_validation.client_error_message.value_or(""), c.problem) << c.info;
    EXPECT_EQ(c.event.log_validation.valid_on_client, c.problem.empty()) << c.info;
    // A stored event must later be sent exactly as it would have been at first, with its verdict
    // and the order of its data.
    EXPECT_EQ(Sent(Kept(c.event)), Sent(c.event));
  }
}

TEST_F(TypedEvents, CarryWhoPlaysOnWhat) {
  // Values that are easily damaged on the way: an xp beyond 32 bits, and a user agent with an
  // umlaut, a line separator and quotes.
  RuntimeContext context({.userId = "me",
                          .appVersion = "0.1.0",
                          .level = 3,
                          .xp = 5'000'000'000,
                          .softCurrency = 70,
                          .hardCurrency = 1,
                          .userAgent = "Jörg's\u2028 \"phone\"",
                          .adid = "ad"});
  GenericEvent event("lobby", "open");
  // The same number as int, float, double and text: the first stays whole, the next two get .0,
  // and the text keeps its quotes.
  event.AddEventData("n", 123).AddEventData("f", 123.f).AddEventData("d", 123.0).AddEventData("t", "123");
  // Adding n again replaces 123 by null but keeps its place at the front. A discarded JSON value,
  // which couldn't be written as such, becomes null too.
  event.AddEventData("n", Text()).AddEventData("bad", engine::JsonValue(engine::JsonValue::value_t::discarded));
  event.Apply(context);
  EXPECT_TRUE(event.Validate());
  auto firstId = event.event_id;
  // The id differs with each stamping, so it is kept for the check further down and replaced by a
  // fixed one, to make the whole text comparable.
  event.event_id = "id";
  // Event time and delta are still empty, as stamping doesn't set them. The umlaut is sent as "?",
  // while the line separator survives as an escape. Device and session id are generated, so they
  // are taken from the context.
  EXPECT_EQ(
      Sent(event),
      R"({"event_time":"","server_time":false,"delta_time":0.0,"schema_version":"1",)"
      R"("log_validation":{"valid_on_client":true,"client_error_message":null},"event_id":"id","log_source":"client",)"
      R"("app":{"version":"0.1.0","name":"zentaro","environment":"production"},)"
      R"("device":{"adid":"ad","idfa":null,"ifv":null,"android_id":null,"user_agent":"J?rg's\u2028 \"phone\"","device_id":")" +
          context.deviceId +
          R"(","adjust_id":"","kova":null,"platform":"android"},"user":{"id":"me","state":{"session_id":")" +
          context.sessionId +
          R"(","level":3,"xp":5000000000,"soft_currency":70,"hard_currency":1,"context":{}}},"offline":true,)"
          R"("event_info":{"type":"lobby","name":"open","data":{"n":null,"f":123.0,"d":123.0,"t":"123","bad":null}}})");

  // Numbers are copied at stamping, so the event keeps its xp. The context map isn't copied: a key
  // added later shows in events stamped before, also in those that still wait to be sent.
  context.SetXP(200);
  context.SetContext("club", "c1");
  EXPECT_EQ(event.user.state.xp, 5'000'000'000) << "a snapshot";
  EXPECT_THAT(Sent(event), testing::HasSubstr(R"("context":{"club":"c1"})")) << "but this map is shared";
  // Stamping again makes it a new event with a new id and the present xp, in the same session.
  event.Apply(context);
  EXPECT_NE(event.event_id, firstId);
  EXPECT_EQ(event.user.state.session_id, context.sessionId);
  EXPECT_EQ(event.user.state.xp, 200);
}

TEST_F(TypedEvents, WithABadBaseSayNothingOfTheirOwnRule) {
  // When the common part is invalid, the rule of the event itself isn't reached. The message ends
  // with the base rule and names nothing more.
  std::string base = ", IsBaseValid deemed log invalid";
  // An underscore at either end, a punctuation mark and capital letters break the rule for names.
  // The empty type fails an earlier check and so has another message.
  for (auto& [type, problem] :
       std::vector<std::pair<std::string, std::string>>{{"event_", "ValidateEventTypeOrName deemed log invalid"},
                                                        {"_event", "ValidateEventTypeOrName deemed log invalid"},
                                                        {"event!_type", "ValidateEventTypeOrName deemed log invalid"},
                                                        {"QueryClubData", "ValidateEventTypeOrName deemed log invalid"},
                                                        {"", "ValidateStringNotEmpty deemed log invalid"}}) {
    EXPECT_EQ(Stamped(GenericEvent(type, "a")).log_validation.client_error_message, problem + base);
    // The quantity -1 would break the transaction's own rule as well, yet the message is the same
    // as for the generic event.
    EXPECT_EQ(Stamped(CurrencyTransaction(type, TransactionType::debit, -1, Currency::hard_currency, {}, {}))
                  .log_validation.client_error_message,
              problem + base);
  }
  ApplicationInstall install;
  // Two faults at once: the level of -1 belongs to the common part and is reported, the bad locale
  // belongs to the install event and isn't.
  install.Apply(RuntimeContext({.level = -1, .localeIdentifier = "rubbish"}));
  EXPECT_FALSE(install.Validate());
  EXPECT_EQ(install.log_validation.client_error_message, "ValidatePositiveNumber deemed log invalid" + base);
}

TEST_F(TypedEvents, ShowTheirFreeKeysAsTextsAndNumbers) {
  GenericEvent event("a", "b");
  event.AddEventData("one", 1).AddEventData("two", 2.0).AddEventData("word", "two");
  auto& info = event.event_info;
  // Numbers are turned into text on request. A missing key gives an empty text or -1, without a
  // warning.
  EXPECT_EQ(EventValidator::AsString(info, "one"), "1");
  EXPECT_EQ(EventValidator::AsString(info, "none"), "");
  EXPECT_EQ(EventValidator::AsDouble(info, "two"), 2);
  EXPECT_EQ(EventValidator::AsInt(info, "two"), 2);
  EXPECT_EQ(EventValidator::AsInt(info, "none"), -1);
  CapturedLog log;
  // A key that is there but holds no number gives 0 and a warning, so it can be told from a
  // missing one, which gives -1.
  EXPECT_EQ(EventValidator::AsInt(info, "word"), 0);
  EXPECT_THAT(log.Take(), testing::ElementsAre("warning: Error parsing data: word"));
}

TEST_F(TypedEvents, KnowTheInstallationByOneIdForEver) {
  // Makes a new context at each call, so the id has to come from the file and not from an earlier
  // object.
  auto deviceId = [] { return RuntimeContext({}).deviceId; };
  std::string first = deviceId();
  EXPECT_EQ(deviceId(), first);
  auto path = m_home.Path() / "data" / "tallix_device_id.txt";
  EXPECT_EQ(engine::ReadFile(path), first + "\n");

  // Blanks, capitals and a Windows line end, as an editor might leave them, don't cost the
  // installation its id.
  engine::SaveFile(path, " 0F8FAD5B-d9cb-469f-a165-70867728950e \r\n");
  EXPECT_EQ(deviceId(), kMatch);
  CapturedLog log;
  // No id at all, an empty file, and an id with one character too many: none of them is repaired
  // or cut to fit.
  for (std::string rubbish : {"garbage\n", "", "0f8fad5b-d9cb-469f-a165-70867728950e0"}) {
    engine::SaveFile(path, rubbish);
    std::string made = deviceId();
    // The second call finds the new id in the file, which is why the warning comes once for the
    // two calls.
    EXPECT_EQ(deviceId(), made) << "it was saved";
    EXPECT_THAT(log.Take(), testing::Contains(testing::HasSubstr("Generating a new one.")).Times(1));
  }
  std::filesystem::remove(path);
  // A directory in place of the file can be neither read nor overwritten. The context still gets
  // an id of the usual 36 characters, but it can't be kept.
  std::filesystem::create_directories(path / "in the way");
  EXPECT_EQ(deviceId().size(), 36u);
  // Waits for the saving to end, so that its complaint is in the log before the log is read.
  engine::FinishSaving();
  EXPECT_FALSE(log.Take().empty());
}
