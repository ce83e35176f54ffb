/*
 * Plays the inventory service against a store and checks what the store keeps, what it sends and
 * what it gives up. The store gets its player, clock and request sender as callbacks, so a test
 * changes m_player and m_time at will, finds requests in m_requests and replies with Answer.
 * Replies must come in the order of the questions: the token, a new token if the first is not the
 * one held, the inventory, then gifts. Restart begins a new run on the same saved state, so
 * whatever a test expects after it must have been saved before.
 */
#include "economy/inventory/InventoryController.h"
#include "economy/inventory/MetadataItem.h"
#include "economy/inventory/TestStore.h"
#include "engine/platform/Files.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {
// Gives the store callbacks that do nothing but record, so transactions, requests and counters can
// be compared as plain lists.
class InventoryTest : public StoreTest<Inventory::InventoryController> {
 protected:
  std::unique_ptr<Store> Make() override {
    // Player and time are handed over as functions, not values: a change of m_player or m_time
    // reaches a store that already exists, which the tests on players and on expiry need.
    return std::make_unique<Store>(
        "coins", "tokens", [this] { return m_player; }, [this] { return m_time; },
        [this](auto& event, auto& item, int delta, int previous, auto& source, auto& sequence) {
          // The order is event, item, delta, previous quantity, source, sequence; a transaction
          // without a sequence ends in "-".
          m_transactions.push_back(
              fmt::format("{} {} {} {} {} {}", event, item, delta, previous, source, sequence.value_or("-")));
        },
        [this](auto request) { m_requests.push_back(request); },
        [this](auto& name, int delta) { m_counted.push_back(name + " " + std::to_string(delta)); });
  }
};
}  // namespace

TEST_F(InventoryTest, ChangesQuantitiesWithinTheirBounds) {
  // A change by zero is refused and must not create the item as a side effect.
  EXPECT_FALSE(store->Transaction("coins", 0, "e", "s"));
  EXPECT_FALSE(store->HasItem("coins"));
  EXPECT_TRUE(store->Transaction("coins", -5, "round", "stage"));
  EXPECT_EQ(store->QuantityOfItem("coins"), -5);
  EXPECT_TRUE(store->SetItem("coins", 2147483600, "round", "stage", "7"));
  m_transactions.clear();
  EXPECT_TRUE(store->Transaction("coins", 100, "round", "stage"));
  EXPECT_EQ(store->QuantityOfItem("coins"), 2147483647);
  // The log gets the change that took effect, not the one asked for: 2147483647 - 2147483600 = 47
  // of the 100.
  EXPECT_THAT(m_transactions, ElementsAre("round coins 47 2147483600 stage -"));
  EXPECT_THAT(m_log.Take(), ElementsAre("warning: Transaction causes integer overflow"));

  store->GetItem("ticket")->SetItemTrait("max_quantity", 5);
  // Reaching a bound still counts as success as long as something changes: 0 + 10 is cut to 5. The
  // next call changes nothing and so returns false.
  EXPECT_TRUE(store->Transaction("ticket", 10, "e", "s"));
  EXPECT_FALSE(store->Transaction("ticket", 1, "e", "s")) << "it is full";
  EXPECT_EQ(store->QuantityOfItem("ticket"), 5);
  store->GetItem("ticket")->SetItemTrait("min_quantity", 8);
  // With a maximum of 5 and a minimum of 8 the bounds contradict each other: 5 - 1 = 4 is under
  // the maximum, then raised to 8.
  EXPECT_TRUE(store->Transaction("ticket", -1, "e", "s"));
  EXPECT_EQ(store->QuantityOfItem("ticket"), 8) << "the lower bound wins";
}

TEST_F(InventoryTest, ReadsTraitsThroughTheirText) {
  struct Case {
    engine::JsonValue value;
    int whole;
    float real;
  };
  auto item = store->GetItem("thing");
  // Columns are the stored value, then what the whole and the real getter return with -1 as the
  // default. Text that is no whole number gives the default for int, yet "none" gives 0 and not -1
  // as float. A comma works as a decimal point, blanks around a number are ignored, and a number
  // too large for int is cut to the largest one. Null counts as absent for both.
  for (auto& [value, whole, real] : std::vector<Case>{{"12.5", -1, 12.5f},
                                                      {"1,5", -1, 1.5f},
                                                      {"none", -1, 0},
                                                      {"99999999999", 2147483647, 99999999999.f},
                                                      {" 7 ", 7, 7},
                                                      {5.0, 5, 5},
                                                      {nullptr, -1, -1}}) {
    item->SetItemTrait("trait", value);
    EXPECT_EQ(item->GetTraitInt("trait", -1), whole) << value;
    EXPECT_EQ(item->GetTraitFloat("trait", -1), real) << value;
  }
  // Only the word true counts, whatever its case or surrounding blanks; "1" is false.
  for (auto& [value, isTrue] :
       std::vector<std::pair<engine::JsonValue, bool>>{{true, true}, {" TRUE ", true}, {"1", false}, {false, false}}) {
    item->SetItemTrait("trait", value);
    EXPECT_EQ(item->GetTraitBool("trait"), isTrue) << value;
  }
}

TEST_F(InventoryTest, TakesOverWhatTheServiceHolds) {
  // No service has answered yet, so these two show both outcomes: coins is in the document and
  // takes its 50, only_here is not in it and stays.
  store->Transaction("only_here", 3, "e", "s");
  store->Transaction("coins", 3, "e", "s");
  // An item_exp of 0 means no end, while 1000 is long past on the test's clock. The second entry
  // also shows that "ref" is read like "reference" and that a quantity may be text; the third has
  // no name at all and must not spoil the others.
  Connect(R"([{"reference":"coins","quantity":50,"max_quantity":60,"item_exp":0},
              {"ref":"old_ticket","quantity":"2","item_exp":1000,"dirty_traits":["quantity"]},
              {"quantity":1}])");
  EXPECT_EQ(store->QuantityOfItem("coins"), 50);
  EXPECT_FALSE(store->HasItem("old_ticket")) << "it ran out";
  EXPECT_FALSE(store->itemIsDirty("coins"));
  store->Transaction("coins", 100, "e", "s");
  EXPECT_EQ(store->QuantityOfItem("coins"), 150) << "bounds don't come from documents";

  // Made before the service was ever asked, so it was sent nowhere yet.
  store->SendInventory();
  EXPECT_THAT(Sent("updates"), HasSubstr(R"("only_here":{"quantity":3)"));
  EXPECT_EQ(Sent("deletes"), R"(["old_ticket"])");
}

TEST_F(InventoryTest, GivesBackWhatWasBoughtWhileAnotherDevicePlayed) {
  Connect(R"([{"reference":"gems","quantity":20},{"reference":"level","quantity":2}])");
  // The price and the goods change together, so the download has to undo both: keeping the parrot
  // while the 20 gems return would give it away for free.
  store->Transaction("gems", -20, "e", "s");
  store->Transaction("parrot", 1, "e", "s");
  store->Save();
  Restart();
  store->QueryInventoryToken([&](bool) { store->QueryInventory([](bool) {}); });
  // A token other than the saved one means another device has played since. The store then asks
  // for a token of its own and takes the inventory that comes with it in place of its unsent
  // changes.
  Answer(R"({"token":"theirs"})");
  Answer(R"({"token":"ours"})");
  Answer(R"({"token":"ours","items":[{"reference":"gems","quantity":20},{"reference":"level","quantity":3}]})");
  EXPECT_EQ(store->QuantityOfItem("gems"), 20);
  EXPECT_EQ(store->QuantityOfItem("parrot"), 0);
  EXPECT_FALSE(store->itemIsDirty("parrot"));
}

TEST_F(InventoryTest, SendsASecondAfterTheLastChangeOrFiveAfterTheFirst) {
  Connect();
  // Makes a change before every pause and returns the seconds that had passed when a request
  // appeared, or 0 if none did. The pauses of 0.5 and 0.25 are exact in binary, so the sums can be
  // compared with ==.
  auto isSentAfter = [&](int changes, float pause) {
    for (int i = 0; i < changes; ++i) {
      store->Transaction("coins", 1, "e", "s");
      store->Update(pause);
      FinishSending();
      if (!m_requests.empty()) return (i + 1) * pause;
    }
    return 0.f;
  };
  // Changes every half second never leave a quiet second, so the limit of five seconds decides:
  // the tenth change, 10 * 0.5 = 5.
  EXPECT_EQ(isSentAfter(20, 0.5f), 5);
  Answer("{}");
  // The last change is now 0.25 seconds old. Another 0.5 makes 0.75, still too early, and the
  // final 0.25 completes the second. The quantity is 10 + 3 = 13.
  EXPECT_EQ(isSentAfter(3, 0.25f), 0);
  store->Update(0.5f);
  FinishSending();
  EXPECT_THAT(m_requests, IsEmpty());
  store->Update(0.25f);
  EXPECT_EQ(Sent("updates"), R"({"coins":{"quantity":13}})");
  EXPECT_EQ(Sent("token"), R"("mine")");
  store->Update(10);
  FinishSending();
  EXPECT_EQ(m_requests.size(), 1u) << "one batch at a time";
}

TEST_F(InventoryTest, KeepsAFailedBatchForTheNextOne) {
  Connect(R"([{"reference":"gone","quantity":1}])");
  // GetItem creates the cup with quantity 0, and setting a trait is enough to have it sent.
  store->GetItem("cup")->SetItemTrait("level", 3);
  store->DeleteItems({"gone"});
  store->SendInventory();
  EXPECT_EQ(Sent("updates"), R"({"cup":{"quantity":0,"level":3}})");
  // Changes the cup while its first batch is still unanswered; the retry must carry the new
  // quantity together with the old level.
  store->Transaction("cup", 1, "e", "s");
  // A reply can be a failure although the request succeeded: a page that is no JSON, an error
  // field, or a status of 503. Each must keep updates and deletes for the next batch and raise the
  // counter once.
  for (auto [text, success] :
       {std::pair("no", false), std::pair("<html>Log in to this network", true), std::pair(R"({"error":"busy"})", true),
        std::pair(R"({"status":"503","message":"busy"})", true)}) {
    Answer(text, success);
    store->Update(1);
    EXPECT_EQ(Sent("updates"), R"({"cup":{"quantity":1,"level":3}})");
    EXPECT_EQ(Sent("deletes"), R"(["gone"])");
  }
  EXPECT_THAT(m_counted, testing::AllOf(testing::SizeIs(4), testing::Each("inventory_dispatch_failure 1")));
  // This answers the batch sent by the last turn of the loop. Once it is accepted nothing may be
  // left over, so another SendInventory has nothing to send.
  Answer("{}");
  store->SendInventory();
  FinishSending();
  EXPECT_THAT(m_requests, IsEmpty());
}

TEST_F(InventoryTest, SurvivesAKillWhileABatchIsOnItsWay) {
  Connect(R"([{"reference":"gone","quantity":1}])");
  // The token is valid here, so the question is about gifts and not about the whole inventory.
  store->QueryInventory([](bool) {});
  Answer(R"({"revisions":[{"id":"gift","item_reference":"coins","value":5,"reason":0}]})");
  ASSERT_EQ(store->GetUnProcessedRevisions().size(), 1u);
  store->ConsumeRevision("gift");  // and nothing else: that alone is worth a batch
  store->Update(1);
  EXPECT_EQ(Sent("revision_ids"), R"(["gift"])");
  Answer("no", false);
  store->GetItem("cup")->SetItemTrait("level", 3);
  store->DeleteItems({"gone"});
  // This batch gets no answer before the restart, and Save is not called. Updates, deletes and
  // consumed gifts must all come back from what the store wrote on its own.
  store->SendInventory();
  store->Transaction("coins", 7, "e", "s");
  store->SendInventory();

  Restart();
  EXPECT_EQ(store->QuantityOfItem("coins"), 7);
  store->QueryInventoryToken([](bool) {});
  // The same token as before proves that nobody else has played, so the leftovers of both runs may
  // go out as one batch.
  Answer(R"({"token":"mine"})");
  store->SendInventory();
  EXPECT_EQ(Sent("updates"), R"({"cup":{"quantity":0,"level":3},"coins":{"quantity":7}})");
  EXPECT_EQ(Sent("deletes"), R"(["gone"])");
  EXPECT_EQ(Sent("revision_ids"), R"(["gift"])");

  store->Transaction("coins", 2, "e", "s");  // while the service takes its time
  // The batch before is still unanswered, so this change can't leave yet, but it must reach the
  // disk: 7 + 2 = 9.
  store->Update(1);
  Restart();
  EXPECT_EQ(store->QuantityOfItem("coins"), 9);
}

TEST_F(InventoryTest, PlaysOnWithoutTheServiceAndSendsNothingWithoutAToken) {
  // The callback expects success even though the service is down: the player goes on with what the
  // device holds.
  store->QueryInventoryToken([this](bool) { store->QueryInventory([](bool success) { EXPECT_TRUE(success); }); });
  Answer("down", false);
  EXPECT_THAT(m_requests, IsEmpty()) << "gifts can wait until the service says whose turn it is";
  EXPECT_FALSE(store->HasServiceAnswered());
  EXPECT_TRUE(store->Transaction("coins", 5, "e", "s"));
  // Five seconds would be enough to send a batch, but without a confirmed token the store asks for
  // the token first.
  store->Update(5);
  EXPECT_EQ(m_requests.front()->endpointUrl, "http://service/inventory/token");

  // A service that knows nobody, and whose new token gets lost, must not make the coins vanish either.
  Restart();
  store->QueryInventoryToken([](bool) {});
  // An empty token is a valid answer from a service that has none, so the store asks for a new
  // one, and that request fails.
  Answer(R"({"token":""})");
  Answer("lost", false);
  Restart();
  Connect();
  EXPECT_TRUE(store->HasServiceAnswered());
  store->SendInventory();
  EXPECT_THAT(Sent("updates"), HasSubstr(R"("coins":{"quantity":5)"));
}

TEST_F(InventoryTest, BelievesNoClockButTheServicesWhenItemsRunOut) {
  // Set directly and not through SetItemExpiration, which would add a week and keep the ticket
  // beyond the 2000 seconds.
  store->GetItem("ticket")->SetItemTrait("item_exp", m_time + 1000);
  m_time += 2000;
  store->QueryInventoryToken([this](bool) { store->QueryInventory([](bool) {}); });
  Answer("down", false);
  EXPECT_TRUE(store->HasItem("ticket"));
  // The same clock, 1000 seconds past the end, removes the ticket only now that the service has
  // answered.
  Connect();
  EXPECT_FALSE(store->HasItem("ticket"));
}

TEST_F(InventoryTest, KeepsNoTokenThatAnotherDeviceAskedFor) {
  struct Case {
    const char* created;  // none: the request fails
    const char* downloaded;
    bool isOurs;
  };
  for (auto [created, downloaded, isOurs] :
       {Case{"ours", "ours", true}, Case{"ours", "theirs", false}, Case{nullptr, "theirs", false}}) {
    // Each case starts with a token the service no longer agrees with, so that a new one is
    // requested.
    store->SetServerToken({});
    store->InventoryToken = "old";
    store->QueryInventoryToken([&](bool) { store->QueryInventory([](bool) {}); });
    Answer(R"({"token":"theirs"})");
    Answer(created ? fmt::format(R"({{"token":"{}"}})", created) : "no", created != nullptr);
    Answer(fmt::format(R"({{"token":"{}","items":[{{"reference":"coins","quantity":70}}]}})", downloaded));
    // Gifts are asked for only when a new token was created; without one the download is the last
    // request.
    if (created) Answer(R"({"revisions":[]})");
    EXPECT_EQ(store->QuantityOfItem("coins"), 70);
    EXPECT_EQ(store->IsTokenValid(), isOurs);
    auto isMismatch = HasSubstr("mismatched token");
    // Take empties the log, so each case sees its own messages. A failed creation is no mismatch,
    // as there was no token to compare.
    EXPECT_EQ(testing::Value(m_log.Take(), Contains(isMismatch)), created && !isOurs) << "no error but this one";
    store->Transaction("coins", 1, "e", "s");
    store->SendInventory();
    EXPECT_EQ(Sent("token"), isOurs ? R"("ours")" : "nothing");
    Restart();
    // A rejected token must be gone from the saved state too, or the next run would send with it.
    EXPECT_EQ(store->InventoryToken, isOurs ? std::optional<std::string>("ours") : std::nullopt);
  }
}

TEST_F(InventoryTest, TakesAGiftAgainWhenADownloadTookItBack) {
  constexpr const char* kGifts = R"({"revisions":[{"id":"a","item_reference":"coins","value":5,"reason":1},
      {"id":"b","item_reference":"new_item","value":5,"reason":1},
      {"id":"c","item_reference":"coins","value":5,"reason":0}]})";
  // Answers the question about gifts, then accepts each one offered and returns their ids. Only a
  // reason above 0 changes a quantity here.
  auto take = [&] {
    Answer(kGifts);
    std::string taken;
    for (auto& gift : store->GetUnProcessedRevisions()) {
      taken += gift.id;
      if (gift.reason > 0) store->Transaction(gift.item_reference, 5, "revision", "gift");
      store->ConsumeRevision(gift.id);
    }
    return taken;
  };
  Connect(R"([{"reference":"coins","quantity":50}])");
  store->QueryInventory([](bool) {});
  EXPECT_EQ(take(), "abc");
  store->Save();
  Restart();
  store->QueryInventoryToken([&](bool) { store->QueryInventory([](bool) {}); });
  Answer(R"({"token":"theirs"})");
  Answer(R"({"token":"ours"})");
  // The download replaces 50 + 5 coins by 60, so the 5 of gift a are lost and it is offered again:
  // 60 + 5 = 65. Gift b's item is still there, and c never changed a quantity.
  Answer(R"({"token":"ours","items":[{"reference":"coins","quantity":60}]})");
  EXPECT_EQ(take(), "a") << "the others are still here, or in the inbox";
  EXPECT_EQ(store->QuantityOfItem("coins"), 65);
  EXPECT_EQ(store->QuantityOfItem("new_item"), 5);
  store->SendInventory();
  // Gift a was taken anew, so it comes after the two that were still waiting to be sent.
  EXPECT_EQ(Sent("revision_ids"), R"(["b","c","a"])");
  EXPECT_THAT(Sent("updates"), HasSubstr(R"("new_item":{"quantity":5)"));
}

TEST_F(InventoryTest, TakesOnlyATokenForAnAnswerAboutTokens) {
  Connect();
  // None of these has a token field, unlike an empty token, which does lead to a new one.
  // Replacing the token here would lock out the inventory over a busy service.
  for (auto reply : {R"({"error":"busy"})", "[]", "7"}) {
    store->QueryInventoryToken([](bool) {});
    Answer(reply);
    EXPECT_THAT(m_requests, IsEmpty()) << "no new one is asked for";
    EXPECT_EQ(store->InventoryToken, "mine");
  }
}

TEST_F(InventoryTest, AsksForTheTokenAgainBeforeItSendsWhatWasDoneOffline) {
  Connect();
  store->Save();
  for (auto& [token, isOurs] : std::vector<std::pair<std::string, bool>>{{"mine", true}, {"another's", false}}) {
    Restart();
    store->QueryInventoryToken([](bool) {});
    Answer("down", false);
    store->Transaction("coins", 5, "e", "s");
    // The first question fails, the second is answered. Ten seconds pass before each, yet there
    // may be just one request, and it must be a GET and not a batch.
    for (bool isBack : {false, true}) {
      store->Update(5);
      store->Update(5);
      ASSERT_EQ(m_requests.size(), 1u);
      EXPECT_EQ(m_requests.front()->sendType, VexoRequestType::GET);
      Answer(engine::JsonText({{"token", token}}), isBack);
    }
    store->Update(5);
    EXPECT_EQ(Sent("updates") != "nothing", isOurs);
    EXPECT_EQ(store->IsTokenValid(), isOurs);
  }
}

TEST_F(InventoryTest, AsksLessAndLessOftenWhileTheAnswersAreRubbish) {
  Connect();
  store->QueryInventoryToken([](bool) {});
  Answer("<html>");
  store->Transaction("coins", 5, "e", "s");
  int questions = 0;
  for (int second = 0; second < 600; ++second) {
    store->Update(1);
    if (m_requests.empty()) continue;
    ++questions;
    Answer("<html>");
  }
  // The waits must grow, as one question a second would make 600, but they must not grow so far
  // that the store gives up.
  EXPECT_THAT(questions, testing::AllOf(testing::Gt(15), testing::Lt(30)));
  store->SendInventory();
  EXPECT_EQ(m_requests.size(), 1u) << "the end of a round doesn't wait";
  Answer(R"({"token":"mine"})");
  store->Update(1);
  EXPECT_THAT(Sent("updates"), HasSubstr("coins"));
}

TEST_F(InventoryTest, ChangesNothingForAReplyThatIsNoInventory) {
  Connect();
  store->Transaction("coins", 5, "e", "s");
  // Makes the token invalid, so QueryInventory asks for the whole inventory, whose reply could
  // overwrite the coins.
  store->SetServerToken("other");
  for (auto text : {"<html>Log in to this network", R"({"message":"hello"})", R"({"items":7})"}) {
    // Starts as true so that a callback that never runs fails the test as well.
    bool isGood = true;
    store->QueryInventory([&](bool success) { isGood = success; });
    Answer(text);
    EXPECT_FALSE(isGood);
    EXPECT_THAT(m_log.Take(), Contains("error: Invalid json for inventory? : "));
  }
  EXPECT_TRUE(store->itemIsDirty("coins"));
  EXPECT_EQ(store->InventoryToken, "mine");
}

TEST_F(InventoryTest, KeepsPlayersApart) {
  Connect();
  store->Transaction("coins", 5, "e", "s");
  store->SendInventory();
  FinishSending();
  m_player = "bob";
  // The store still holds ann's items, so this coin is hers: 5 + 1 = 6 further down. It is
  // QueryInventoryToken that brings in bob's.
  store->Transaction("coins", 1, "e", "s");
  store->SendInventory();
  FinishSending();
  EXPECT_EQ(m_requests.size(), 1u) << "ann's coins don't go to bob";
  store->QueryInventoryToken([](bool) {});
  EXPECT_FALSE(store->HasItem("coins"));
  Answer("no", false);
  EXPECT_FALSE(store->itemIsDirty("coins")) << "the reply came for ann";
  store->Transaction("coins", 100, "e", "s");
  store->Save();

  m_player = "ann";
  Restart();
  EXPECT_EQ(store->QuantityOfItem("coins"), 6);
  EXPECT_TRUE(store->itemIsDirty("coins"));

  // A name that would lead out of the folder can be played with, but Save has to refuse it.
  m_player = "../../ann";
  Restart();
  store->Transaction("coins", 100, "e", "s");
  EXPECT_FALSE(store->Save());
}

TEST_F(InventoryTest, SetsADamagedFileAside) {
  auto file = engine::FolderPath(engine::Folder::Private) / "ann_Inventory.json";
  // Cut off in the middle of a key, as a write that was interrupted would leave it.
  engine::SaveFile(file, "{\"token\":\"mine\",\"ite");
  Restart();
  EXPECT_TRUE(store->IsReadyForUse());
  EXPECT_FALSE(std::filesystem::exists(file));
  EXPECT_TRUE(std::filesystem::exists(file.string() + ".damaged"));
}

TEST_F(InventoryTest, KeepsItemsAWeekLongerThanTheyAreNeeded) {
  auto item = store->GetItem("ticket");
  // A week is 604800 seconds, so 1000 gives 605800. An earlier end never shortens it: 900 would
  // give 605700. The last pair would overflow and stops at the largest int.
  for (auto [given, end] : {std::pair(1000, 605800), std::pair(900, 605800), std::pair(605800, 1210600),
                            std::pair(2147483000, 2147483647)}) {
    item->SetItemExpiration(given);
    EXPECT_EQ(item->GetTraitInt("item_exp"), end);
  }
  store->DeleteItems({"ticket", "never_there"});
  item->SetItemTrait("level", 3);
  EXPECT_FALSE(store->itemIsDirty("ticket")) << "what is deleted stays so, whoever still holds it";
}

TEST_F(InventoryTest, KeepsWhatFeaturesRemember) {
  auto gifts = store->GetItem<ReceivedGiftsInventoryItem>("gifts");
  gifts->Refresh(100, 200);
  gifts->IncrementTotal();
  // The count holds until the 200 of the first call has passed: 150 keeps it and 250 clears it,
  // although the call with 150 already named 300.
  gifts->Refresh(150, 300);
  EXPECT_EQ(gifts->GetTotal(), 1);
  gifts->Refresh(250, 300);
  EXPECT_EQ(gifts->GetTotal(), 0);

  auto facts = store->GetItem<MetadataItem>("facts");
  EXPECT_EQ(facts->ActivatedAt(), -1);
  EXPECT_EQ(facts->LastClaimTime(), std::nullopt);
  facts->SetActivatedAt(1'700'000'000);
  EXPECT_EQ(facts->ActivatedAt(), 1'700'000'000);

  // Digits alone count steps of 100 nanoseconds from the start of year 1. A time with an offset is
  // turned into UTC, and unreadable text gives the earliest date and no error.
  for (auto [text, date] : {std::pair("637500000000000000", "2021-02-27T05:20:00"),
                            {"2026-12-31T14:00:05+02:00", "2026-12-31T12:00:05Z"},
                            {"soon", "0001-01-01T00:00:00"}}) {
    facts->SetTraitValue("since", text);
    EXPECT_EQ(facts->GetTraitDateTime("since").ToIso(), date);
  }
  EXPECT_EQ(facts->GetLegacyCatagory(), "");
}
