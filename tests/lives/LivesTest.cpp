// Whole lives: a player's game is killed at any moment, again and again, and started anew over the same services.
// Whatever the moment was, what is left must be a state that he has seen, and nothing that somebody gave him may be
// lost or come twice.
//
//   LUMORA_PLAYERS=100 test_lives     // a thousand lives, by hand
#include <chrono>
#include <cstdlib>
#include <fmt/format.h>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <set>
#include <spawn.h>
#include <sys/wait.h>

#include "core/FileEncryption.h"
#include "core/VexoFile.h"
#include "engine/base/Random.h"
#include "engine/platform/WebFetch.h"
#include "kit/ServicesTest.h"
#include "lives/Life.h"
#include "services/ReferenceTables.h"

using services::Trouble;

namespace {

// One line of the journal. The numbers run on through all lives, but the history may branch: after
// a kill the next life goes on from what was saved, so two changes can name the same one before
// them.
struct Change {
  int before = 0;  // the number of the change that it was made after
  std::string frame, item;
  int quantity = 0, difference = 0;
};
// A player's items, and the number of the latest change that is in them.
struct Items {
  int change = 0;
  std::map<std::string, int> quantities;

  int CountOf(const std::string& item) const {
    const auto found = quantities.find(item);
    return found == quantities.end() ? 0 : found->second;
  }
};

int CountPlayers() {
  const char* wanted = std::getenv("LUMORA_PLAYERS");
  return wanted ? std::atoi(wanted) : 1;
}

class LivesTest : public ServicesTest, public testing::WithParamInterface<int> {
 protected:
  // Every place on a board wins something.
  LivesTest() {
    const engine::JsonValue everybody = {{{"lowerBound", 1}, {"upperBound", 1'000'000}, {"scalar", 1}}};
    for (const char* ranks : {"rank_prizes", "rank_prizes_weekly", "medals_of_the_day", "medals_of_the_week"})
      services::ReferenceTables::Change(m_server.GetDatabase(), "ScaleSets_2_1", ranks,
                                        {{"scaleSetEntries", everybody}});
  }

  // ---------- his lives

  void LiveOn(int lives) {
    // An ASSERT in a called method leaves just that method. It is HasFailure that ends the lives
    // after the first one that broke a rule.
    for (m_life = 1; m_life <= lives && !HasFailure(); ++m_life) {
      SCOPED_TRACE(fmt::format("life {}", m_life));
      if (m_life > 1) MeetFate();  // nobody can begin without the services
      Live(m_random.Int(1, 80), m_random.Int(0, 40));
      m_server.Calm();
      ReadJournal();
      Look();
    }
    // The last life has no death planned: it opens what is there and exits by itself. Only after
    // it can everything be demanded at the service, as nothing may be on its way any more.
    Live(0, 0);
    ReadJournal();
    Look();
    const Items last = ReadService();
    LookForRest(last.change);
    // Each name was given once with quantity 1, so 0 means that a gift was lost and 2 that it was
    // credited twice.
    for (auto& item : m_given) EXPECT_EQ(last.CountOf(item), 1) << item;
    const auto boards = ReadBoards();
    EXPECT_EQ(ReadPrizes(), boards);
    fmt::print("{} lives, {} changes, {} gifts, {} boards\n", lives, m_journal.size() - 1, m_given.size(),
               boards.size());
  }

  void Live(int changes, int milliseconds) {
    // Nine words in the order in which main reads them. The size of the journal is the next free
    // number, since index 0 is a placeholder: an empty journal makes the first change number 1.
    std::vector<std::string> words{"test_lives",
                                   "live",
                                   m_server.Url(),
                                   m_home.Path(),
                                   m_home.Path() / "journal",
                                   std::to_string(m_life),
                                   std::to_string(m_journal.size()),
                                   std::to_string(changes),
                                   std::to_string(milliseconds)};
    std::vector<char*> pointers;
    for (auto& word : words) pointers.push_back(word.data());
    pointers.push_back(nullptr);
    pid_t process = 0;
    // Starts this same program again; the word "live" makes its main play a life instead of
    // running tests.
    ASSERT_EQ(posix_spawn(&process, "/proc/self/exe", nullptr, nullptr, pointers.data(), environ), 0);
    int end = 0;
    waitpid(process, &end, 0);
    // A life with changes to live must die by the alarm, so an early exit, an exception or an
    // abort counts as an error. The last life must exit with 0.
    EXPECT_TRUE(changes ? WIFSIGNALED(end) && WTERMSIG(end) == SIGALRM : WIFEXITED(end) && !WEXITSTATUS(end)) << end;
  }

  // ---------- what happens to him

  void MeetFate() {
    // Gifts come before each life but the first. The draw then adds to them: 0 to 2 choose a
    // trouble for the service, 3 empties its items, 4 to 7 add nothing, and a higher one moves its
    // clock on by a day, so that boards can end.
    Give();
    const int draw = m_random.Int(0, 12);
    if (draw < 3) m_server.Disturb(std::array{Trouble::Fail, Trouble::LoseReply, Trouble::Rubbish}[draw], "/", 3);
    if (draw == 3) LoseItems();
    if (draw > 7) m_server.SetTime(m_server.Time() + 86'400);
  }
  void Control(const char* order, const engine::JsonValue& body) {
    engine::WebFetch fetch({m_server.Url("/control/") + order, engine::JsonText(body), {{"Lumora-Control", "1"}}});
    while (!fetch.IsDone()) std::this_thread::yield();
    ASSERT_FALSE(fetch.Error()) << *fetch.Error();
  }
  // Each gift is an item of its own, so that it can be told from all others.
  void Give() {
    // In life 2 the names are letter_2, gift_2 and payment_2. Making a name also enters it in
    // m_given, from which LiveOn counts at the end.
    auto name = [this](const char* kind) { return m_given.emplace_back(fmt::format("{}_{}", kind, m_life)); };
    const engine::JsonValue rewards = {{{"itemReference", name("letter")}, {"quantity", 1}},
                                       {{"itemReference", "coins"}, {"quantity", 3000}}};
    Control("message", {{"user_ids_to", {Player()}},
                        {"type", "reward_data"},
                        {"subject", "For you"},
                        {"data", engine::JsonText({{"legacyRewards", rewards}})},
                        {"ttl", 60 * 86'400}});
    Control("revision", {{"player", Player()}, {"item_reference", name("gift")}, {"value", 1}, {"reason", 0}});
    Control("revision", {{"player", Player()}, {"item_reference", name("payment")}, {"value", 1}, {"reason", 1}});
  }
  // The service then knows change 0, which Look accepts, as every history begins there. What the
  // player had must be back at the service by the end, or the count of gifts in LiveOn fails.
  void LoseItems() {
    for (const char* table : {"items", "inventories", "runs"})
      m_server.GetDatabase().Run(std::string("DELETE FROM ") + table);
  }

  // ---------- what must hold

  std::string Player() {
    const auto rows = m_server.GetDatabase().Run("SELECT player FROM credentials WHERE player != ''");
    return rows.empty() ? "" : rows[0].Text(0);
  }
  void ReadJournal() {
    std::ifstream file(m_home.Path() / "journal");
    // Keeps just the placeholder and reads the whole file anew, so that index and number agree.
    // The check in the loop finds gaps and doubles.
    m_journal.resize(1);
    int number = 0;
    for (Change change;
         file >> number >> change.before >> change.frame >> change.item >> change.quantity >> change.difference;) {
      ASSERT_EQ(number, int(m_journal.size()));
      m_journal.push_back(change);
    }
  }
  // Whoever has a score on these wins something when they are over.
  std::multiset<std::string> ReadBoards() {
    std::multiset<std::string> boards;
    for (auto& row : m_server.GetDatabase().Run(
             "SELECT name FROM scores JOIN scoreboards ON name = scores.board WHERE entity = ? AND ends <= ?"
             " AND scoreboards.board ->> 'source' IN ('global', 'stage_user')",
             {Player(), m_server.Time()}))
      boards.insert(row.Text(0));
    return boards;
  }
  // Each thing that a board pays comes in a letter of its own.
  std::multiset<std::string> ReadPrizes() {
    std::multiset<std::string> boards;
    // Counts the letters for each pair of board and item and takes the highest count of a board.
    // One that pays coins and a medal has counts 1 and 1 and is entered once; had the coins come
    // twice, it would be entered twice and differ from ReadBoards.
    for (auto& row : m_server.GetDatabase().Run(
             "SELECT src, max(count) FROM (SELECT data ->> 'src' AS src, count(*) AS count FROM messages"
             " WHERE player = ? AND type = 'inbox_reward_message' GROUP BY src, data ->> 'item') JOIN scoreboards"
             " ON name = src AND board ->> 'source' IN ('global', 'stage_user') GROUP BY src",
             {Player()}))
      for (int count = 0; count < row.Int(1); ++count) boards.insert(row.Text(0));
    return boards;
  }
  static void Add(Items& items, const std::string& reference, const engine::JsonValue& traits) {
    // Whatever lacks a number counts as 0, so a state without the item "life" stands at the
    // beginning of the history.
    items.quantities[reference] = traits.value("quantity", 0);
    if (reference == "life") items.change = traits.value("change", 0);
  }
  Items ReadService() {
    Items items;
    for (auto& row : m_server.GetDatabase().Run("SELECT reference, traits FROM items"))
      Add(items, row.Text(0), engine::ParseJsonValue(row.Text(1)));
    return items;
  }
  Items ReadDevice() {
    Items items;
    const auto text = VexoFile::ReadAllText(*FileEncryption::PlayerFilePath(Player(), "Inventory.json"));
    if (!text) return items;
    const auto saved = engine::ParseJsonValue(*text);
    for (auto& item : saved["items"]) Add(items, item["reference"], item);
    return items;
  }

  const Change& At(int number) const { return m_journal[std::size_t(number)]; }
  // Walks back from the later change until it meets the earlier one or passes it. If 5 was made
  // after 2 because a kill lost 3 and 4, then 2 is in 5, but 4 is not: the walk goes from 5
  // straight to 2.
  bool IsIn(int earlier, int later) const {
    while (later > earlier) later = At(later).before;
    return later == earlier;
  }
  void Look() {
    const Items device = ReadDevice(), service = ReadService();
    EXPECT_TRUE(IsIn(m_kept, device.change)) << "the device has lost what it had when it was started";
    EXPECT_TRUE(IsIn(service.change, device.change)) << "the service knows more than the device";
    m_kept = device.change;
    std::map<std::string, int> quantities;
    // Goes from the latest change back to the first. As emplace leaves an existing entry alone,
    // the newest quantity of an item stands.
    for (int change = device.change; change > 0; change = At(change).before)
      quantities.emplace(At(change).item, At(change).quantity);
    for (auto& [item, quantity] : quantities) EXPECT_EQ(device.CountOf(item), quantity) << item;
    // The frame is written with its life, as in "2.417", so equal texts mean the same frame of the
    // same life. Changes in it after the saved one were torn off by the death.
    for (int next = device.change + 1; device.change > 0 && next < int(m_journal.size()); ++next)
      if (At(next).frame == At(device.change).frame) m_torn.emplace_back(device.change, next);
  }
  // What belongs together happens in one frame. Where death has parted it, the rest must come later.
  void LookForRest(int last) {
    // Searches the final history from its end down to the lost number for a change of the same
    // item by the same difference. If coins were saved as spent in 7 and the thing bought in 8 was
    // lost, a later change must bring that thing.
    for (auto& [kept, lost] : m_torn) {
      int change = last;
      const auto isAnother = [&, lost = lost] {
        return At(change).item != At(lost).item || At(change).difference != At(lost).difference;
      };
      while (change > lost && isAnother()) change = At(change).before;
      EXPECT_GT(change, lost) << fmt::format("{:+} {} was saved, and {:+} {} of the same frame is lost",
                                             At(kept).difference, At(kept).item, At(lost).difference, At(lost).item);
    }
  }

  // The player's number is the seed, so his fates are drawn alike in each run, though where the
  // alarm strikes still depends on the clock.
  engine::SeededRandom m_random{std::uint64_t(GetParam())};
  std::vector<Change> m_journal{Change()};  // by number
  int m_life = 0, m_kept = 0;
  std::vector<std::pair<int, int>> m_torn;  // the last change of a frame that was saved, and one that wasn't
  std::vector<std::string> m_given;
};

}  // namespace

TEST_P(LivesTest, LoseNothingAndPayNothingTwice) { LiveOn(CountPlayers() > 1 ? 10 : 2); }

INSTANTIATE_TEST_SUITE_P(Players, LivesTest, testing::Range(1, 1 + CountPlayers()));

int main(int count, char** words) {
  // Asked before GoogleTest sees the words, as a life must not run any tests.
  if (count == 9 && std::string_view(words[1]) == "live") {
    engine::SetHomeFolder(words[3]);
    return Live({.services = words[2],
                 .journal = words[4],
                 .life = std::atoi(words[5]),
                 .firstChange = std::atoi(words[6]),
                 .changesToLive = std::atoi(words[7]),
                 .millisecondsToLive = std::atoi(words[8])});
  }
  testing::InitGoogleTest(&count, words);
  return RUN_ALL_TESTS();
}
