/*
 * Exercises TornelController without a network: the controller hands its requests to a lambda that
 * collects them, and Query answers the newest one at once. The tests follow the replies for player
 * and club into one set of test groups, into the saved file and back out of it by a second
 * controller. They also check what remains when a reply, the file or the address is of no use, and
 * the forms of dates and requests.
 */
#include <gmock/gmock.h>

#include "core/FileEncryption.h"
#include "core/VexoFile.h"
#include "core/web/WebRequest.h"
#include "engine/platform/Application.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"
#include "refdata/TornelController.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class TornelControllerTest : public testing::Test {
 protected:
  using Texts = TornelController::Texts;

  // Each controller starts without saved groups until LoadContent is called. The lambdas hold the
  // fixture and not its values, so a change of club takes effect at the next query, also for a
  // controller made before.
  TornelController Make(const std::string& url = "host") {
    return TornelController(url,
                            {.GetEntityID = [this](TornelEntityType type) -> std::optional<std::string> {
                               return type == TornelEntityType::USER ? "ann" : club;
                             },
                             .GetVersion = [] { return "1.5"; },
                             .GetPlatform = [] { return "android"; },
                             .GetUserCreatedAt = [] { return 1'700'000'000; }},
                            [this](auto request) { requests.push_back(request); });
  }
  // A reply without a value stands for a request that failed.
  void Query(TornelController& tornel, TornelEntityType type, const std::optional<std::string>& reply) {
    tornel.QueryTornelTests(type, [this](bool success) { told.push_back(success); });
    // A query may be skipped without sending anything, and back() on an empty vector would be
    // undefined.
    if (requests.empty()) return;
    requests.back()->OnComplete(WebResponse(reply.has_value(), reply, ""), *requests.back());
  }

  TempHome home;
  CapturedLog log;
  // No value means that the player is in no club.
  std::optional<std::string> club;
  std::vector<std::shared_ptr<WebRequest>> requests;
  std::vector<bool> told;
  // Stands below home because members are initialised in the order of their declaration, so the
  // temporary home exists when this path is worked out.
  std::string file = FileEncryption::PrivatePersistentPath() + "/tornel_4_6";
};

}  // namespace

TEST_F(TornelControllerTest, AsksForThePlayerAndTheClubAndKeepsWhatWasSaid) {
  auto tornel = Make();
  // The slash has to be escaped in the address, or it would split the ID into two path segments.
  // In the parameters it stays as it is.
  club = "night/owls";
  // Two of these groups don't survive: the controller's own platform value wins over the one sent,
  // and a test without a name can't become a key.
  Query(tornel, TornelEntityType::USER, R"([{"testName": "coins", "groupName": "more", "state": "RUNNING"},
    {"testName": "platform", "groupName": "x"}, {"testName": null, "groupName": "y"}])");
  Query(tornel, TornelEntityType::CLUB,
        R"([{"testName": "coins", "groupName": "less"}, {"testName": "chat", "groupName": "on"}])");
  EXPECT_THAT(told, ElementsAre(true, true));
  EXPECT_EQ(requests[0]->endpointUrl, "host/assignments/roll_all/entities/USER/ann");
  EXPECT_EQ(requests[1]->endpointUrl, "host/assignments/roll_all/entities/CLUB/night%2Fowls");
  EXPECT_EQ(engine::JsonText(requests[1]->m_parameters),
            R"({"filter_criteria":{"app_version":")" + engine::GetProduct().version +
                R"(","created_at_seconds":"1700000000","user_id":"night/owls"}})");
  // "coins" comes in both replies and the player's "more" wins over the club's "less", whatever
  // came last. The version and platform are added by the controller.
  const Texts drivers = {{"coins", "more"}, {"platform", "android"}, {"chat", "on"}, {"app_version", "1.5"}};
  EXPECT_EQ(tornel.GetTestGroups(), drivers);
  EXPECT_THAT(log.Take(), ElementsAre("error: Invalid test"));
  std::vector<std::string> names;
  // This list still has the nameless test, which the groups above leave out with an error. "coins"
  // stands in it once, though both replies name it.
  for (auto& group : tornel.GetABTestGroups()) names.push_back(group.testName.value_or("none"));
  EXPECT_THAT(names, ElementsAre("coins", "platform", "none", "chat"));

  // A second controller has seen no reply, so what it knows after LoadContent comes from the file.
  auto next = Make();
  EXPECT_TRUE(next.LoadContent());
  EXPECT_EQ(next.GetTestGroups(), drivers);
  EXPECT_THAT(VexoFile::ReadAllText(file).value(),
              testing::StartsWith(R"({"USER":[{"testName":"coins","groupName":"more","state":"RUNNING",)"
                                  R"("assignedGroup":null},)"));
  club.reset();
  Query(next, TornelEntityType::CLUB, {});
  EXPECT_EQ(requests.size(), 2u) << "there is no club to ask for";
  EXPECT_EQ(next.GetTestGroups().at("chat"), "on");
  // An empty list is a valid answer and clears the player's groups. With "more" gone, the club's
  // "less" for the same test shows through.
  Query(next, TornelEntityType::USER, "[]");
  EXPECT_EQ(next.GetTestGroups().at("coins"), "less");
}

TEST_F(TornelControllerTest, GoesOnWithWhatItHas) {
  struct {
    std::string url;
    std::optional<std::string> reply;
    bool success;
    std::vector<std::string> complaints;
  } cases[] = {
      {"", {}, true, {"warning: Warning: TornelURL is empty, query skipped"}},
      {"host", {}, false, {"error: TornelController -- Request error. Using saved data!", "error: "}},
      {"host",
       "<html>",
       false,
       {"Invalid JSON:Invalid value. (at byte 0)",
        "error: TornelController -- Error parsing json data. Using saved data!"}},
      {"host", "[]", true, {}},
  };
  // A new controller for each case, so nothing is left from the one before and just its own two
  // values remain. An empty address counts as success, as there was nothing to ask.
  for (auto& c : cases) {
    auto tornel = Make(c.url);
    Query(tornel, TornelEntityType::USER, c.reply);
    // The exchange also empties the list for the next case.
    EXPECT_THAT(std::exchange(told, {}), ElementsAre(c.success)) << c.url;
    EXPECT_EQ(log.Take(), c.complaints);
    EXPECT_EQ(tornel.GetTestGroups(), (Texts{{"app_version", "1.5"}, {"platform", "android"}}));
  }
  auto tornel = Make();
  Query(tornel, TornelEntityType::CLUB, {});
  EXPECT_THAT(told, ElementsAre(true));
  // As a path segment it would climb out of the CLUB folder. It is treated as a missing ID: an
  // error is logged, but the caller is told of success.
  club = "..";  // leads elsewhere
  Query(tornel, TornelEntityType::CLUB, {});
  EXPECT_THAT(told, ElementsAre(true, true));
  EXPECT_THAT(log.Take(), ElementsAre("error: Error null entity ID for CLUB")) << "to have no club is no error";

  // An unreadable file isn't fatal: loading succeeds and leaves no groups.
  VexoFile::WriteAllText(file, "rubbish");
  EXPECT_TRUE(tornel.LoadContent());
  EXPECT_THAT(tornel.GetABTestGroups(), IsEmpty());
  VexoFile::Delete(file);
  // A directory in the place of the file makes the next write fail.
  VexoDirectory::CreateDirectory(file);
  log.Take();
  Query(tornel, TornelEntityType::USER, R"([{"testName": "coins", "groupName": "more"}])");
  // Waits for the write, so that its error is in the log before the log is read. The new groups
  // hold in memory all the same.
  engine::FinishSaving();
  EXPECT_THAT(log.Take(), ElementsAre(testing::StartsWith("error: TornelController -- Error saving to disk: \n")));
  EXPECT_EQ(tornel.GetTestGroups().at("coins"), "more");
}

TEST_F(TornelControllerTest, KnowsTheFormsOfItsService) {
  // Times are converted to UTC and lose their fraction: 14:00:05.25 at +02:00 becomes 12:00:05. A
  // date without a zone is taken as midnight UTC, and text that is no date gives an empty string.
  for (auto [raw, written] : {std::pair("2026-12-31T14:00:05.25+02:00", "2026-12-31T12:00:05+00:00"),
                              {"12/31/2026", "2026-12-31T00:00:00+00:00"},
                              {"soon", ""}})
    EXPECT_EQ(TornelController::GetFormattedDateTimeString(raw), written);
  const TornelRunningTestsRequest running("host/tests", {});
  EXPECT_EQ(running.sendType, VexoRequestType::GET);
  EXPECT_TRUE(running.m_parameters.empty());
}
