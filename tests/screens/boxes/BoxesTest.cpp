// Surprise boxes as a player opens them.
#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include "engine/platform/Application.h"
#include "kit/CapturedLog.h"
#include "kit/ScreenGame.h"
#include "refdata/records/SettingRecords.h"
#include "screens/boxes/DuplicateRewardPopup.h"
#include "screens/boxes/FancyGachaAnimationPopup.h"
#include "screens/boxes/GachaRewardSummaryView.h"
#include "screens/boxes/GachaStoreView.h"
#include "screens/store/FullStoreView.h"
#include "screens/topbar/HUDMenuView.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/TextHelper.h"

using testing::ElementsAre;

namespace {

// Opens boxes from the store in the lobby with a wallet that pays for one pull of each kind: 20 of
// the 25 tokens for the first box and the ticket for the second. What comes out is drawn at
// random, so the tests compare the cards with the wallet's transactions instead of fixed prizes.
class BoxesTest : public testing::Test {
 protected:
  BoxesTest() {
    game.Own("tokens", 25);
    game.Own("gacha_ticket", 1);
    // A box waits for the answer about its picture, and that for the disk, which takes its own time.
    std::vector<RDGachaBox> boxes;
    // emplace_back copies the record, so only the copy loses its picture, and the game sees the
    // change when SetDocuments hands over the whole list.
    for (auto& box : game.Data().GachaBoxes_2_4->GetDocuments()) boxes.emplace_back(*box).imageURL = "";
    game.Data().GachaBoxes_2_4->SetDocuments(boxes);
  }
  void OpenStore() {
    game.Open("Lobby");
    game.Tap("Bottom/Boxes");
    game.Pass(1);
    // Cleared when the store is open, so that the first line after a pull is its price.
    game->transactions.clear();
  }
  template <class T>
  T* See() {
    // A view may be found though it is switched off. That counts as not seen, so nullptr means
    // closed as well as never opened.
    auto* seen = game.world.GetActiveScene().GetRoots().front()->GetInChildren<T>();
    return seen && seen->GetObject().IsRunning() ? seen : nullptr;
  }
  void Pull(std::size_t box) {
    std::vector<GachaStoreItemView*> boxes;
    // Items that are switched off are left out, so `box` counts what the player sees from the
    // left; at() throws when there are fewer.
    for (auto* item : See<GachaStoreView>()->GetObject().GetAllInChildren<GachaStoreItemView>())
      if (item->GetObject().IsRunning()) boxes.push_back(item);
    game.Tap(*engine::FindInScope(boxes.at(box)->GetObject(), "Pull"));
    game.Pass(2);
  }
  std::string Message() { return See<OkPopup>() ? See<OkPopup>()->GetObject().GetInChildren<LMText>()->GetText() : ""; }
  // What the cards of the summary say, such as "parrot Level 2 1/3" and "Coins x40".
  int CountCards() {
    // A piece too many is told of before, when the draw brings one.
    for (int i = 0; i < 3 && See<DuplicateRewardPopup>(); ++i) See<DuplicateRewardPopup>()->ClosePopup(), game.Pass(2);
    auto* summary = See<GachaRewardSummaryView>();
    return summary ? int(summary->GetObject().GetAllInChildren<GachaRewardView>().size()) : 0;
  }
  // The wallet's changes but for the price.
  std::size_t CountGains() {
    // A gain is written as "coins +40" and a price as "tokens -20", so the plus after a space
    // tells them apart.
    return std::size_t(
        std::ranges::count_if(game->transactions, [](auto& line) { return line.find(" +") != line.npos; }));
  }
  std::shared_ptr<GachaBox> MakeBox(int numRolls, const std::string& picture = "") {
    // The record is copied, so another number of rolls or another picture stays with this box and
    // the game's own one keeps its values.
    RDGachaBox record = *game->m_gachaBoxes->Get("surprise_box")->m_gachaBox;
    record.numRolls = numRolls;
    record.imageURL = picture;
    return std::make_shared<GachaBox>(*game.game, std::make_shared<RDGachaBox>(record));
  }
  ScreenGame game;
};

}  // namespace

TEST_F(BoxesTest, DealsACardForEachTapAndShowsWhatTheWalletGot) {
  OpenStore();
  // The flag is static and outlives a game, so one set by an earlier test would make the check
  // below pass for nothing.
  HUDMenuView::HasNewProfileStuff = false;
  Pull(0);
  EXPECT_EQ(game->transactions.front(), "tokens -20 gacha_box gacha_cost");
  // The label counts the cards that are left, the next one included. Of the two taps in each round
  // only the first may deal, otherwise the count would fall by two.
  for (const char* left : {"x3", "x2", "x1"}) {
    EXPECT_EQ(game.Text("Deck/Count/Label"), left);
    EXPECT_TRUE(game.Find("Opening/Hand"));
    EXPECT_TRUE(game.Find("Opening/Skip"));
    game.Tap("Opening");
    game.Tap("Opening");  // while the card is on its way, a tap does nothing
    game.Pass(1.5f);
  }
  EXPECT_FALSE(game.Find("Deck"));
  EXPECT_TRUE(game.Find("Opening/Continue"));
  EXPECT_FALSE(game.Find("Opening/Skip"));
  ASSERT_TRUE(See<FancyGachaAnimationPopup>()) << "the last card wants to be seen, too";
  EXPECT_FALSE(See<GachaRewardSummaryView>());
  // The third card has been dealt, but the opening stays until this further tap, and only then
  // comes the summary.
  game.Tap("Opening");
  game.Pass(1);
  EXPECT_FALSE(See<FancyGachaAnimationPopup>());
  // Each gain has its card, so the two counts agree whatever was drawn.
  EXPECT_EQ(std::size_t(CountCards()), CountGains());
  EXPECT_EQ(game.Text("TopBar/Gems/Amount"), "25") << "until all has been seen";
  // The price was taken at the pull, but the bar goes on showing 25 until the cards are collected.
  // Then it falls to 25 - 20 = 5.
  game.Tap("Summary/Collect");
  game.Pass(1.5f);
  EXPECT_EQ(CountCards(), 0);
  EXPECT_TRUE(HUDMenuView::HasNewProfileStuff);
  EXPECT_EQ(game.Text("TopBar/Gems/Amount"), "5");

  // The 5 tokens that are left don't reach for 20, so a message comes instead of the cards, and
  // its OK leads to the store's panel for gems.
  Pull(0);
  EXPECT_EQ(Message(), "You do not have enough Gems");
  See<OkPopup>()->OnOkButtonPressed();
  game.Pass(1);
  EXPECT_EQ(See<FullStoreView>()->GetActivePanelName(), "gem_store") << "where there are some";
}

TEST_F(BoxesTest, SkipsToTheSummary) {
  OpenStore();
  Pull(1);
  EXPECT_EQ(game->transactions.front(), "gacha_ticket -1 gacha_box gacha_cost");
  // Not one card has been dealt yet; skipping must still show everything that the wallet got.
  game.Tap("Opening/Skip");
  game.Pass(1);
  EXPECT_EQ(std::size_t(CountCards()), CountGains());
  See<GachaRewardSummaryView>()->ClosePopup();
  game.Pass(1);
  game.Tap("TopBar/Back");
  game.Pass(1);
  EXPECT_FALSE(See<GachaStoreView>());
}

TEST_F(BoxesTest, DealNoCardsWhenTheGameIsToldSo) {
  // A record with nothing but its reference is enough to switch the feature on. OnDataUpdated
  // comes after the documents are replaced and before the store opens, so that the pull already
  // finds it.
  RDFeature feature;
  feature.reference = "SkipFancyGacha";
  game.Data().Features_2_1->SetDocuments({feature});
  game->m_features->OnDataUpdated();
  OpenStore();
  Pull(0);
  EXPECT_FALSE(See<FancyGachaAnimationPopup>());
  EXPECT_EQ(std::size_t(CountCards()), CountGains());
}

TEST_F(BoxesTest, WaitForNoPictureThatNeverComes) {
  // The system completes the connection for a listening socket though nobody accepts it. The
  // request for the picture is therefore neither refused nor answered, which is the case that
  // could hold up the opening for long.
  const int silent = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in place{};
  socklen_t size = sizeof place;
  ASSERT_EQ(listen(silent, 9), 0);  // at a port of the system's choice
  // Reads back the port that the system chose. It comes in network byte order, hence the ntohs
  // below.
  getsockname(silent, reinterpret_cast<sockaddr*>(&place), &size);
  OpenStore();
  See<GachaStoreView>()->PurchaseGachaItem(
      *MakeBox(1, "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port)) + "/box.png"));
  game.Pass(3);
  EXPECT_TRUE(game.Find("Opening/Hand")) << "the first card waits for a tap";
  // Closed at the very end: an earlier close would break the connection and so give the opening an
  // answer.
  close(silent);
}

TEST_F(BoxesTest, ShowsTheOnlyCardBeforeItCloses) {
  OpenStore();
  // With one roll the first card is also the last. The tap that deals it must not end the opening
  // too; that takes a second tap.
  See<GachaStoreView>()->PurchaseGachaItem(*MakeBox(1));
  game.Pass(2);
  game.Tap("Opening");
  game.Pass(2);
  ASSERT_TRUE(See<FancyGachaAnimationPopup>());
  EXPECT_NE(game.Text("Face/Rarity/Label"), "");
  game.Tap("Opening");
  game.Pass(1);
  EXPECT_EQ(CountCards(), 1);
}

TEST_F(BoxesTest, TurnsPiecesBeyondTheLastLevelIntoCoins) {
  // Gives the player just as many pieces of each dauber in the box as the last level needs, so
  // every piece drawn is one too many.
  for (auto& member : GachaBoxes::GetGachaContent(*MakeBox(1), false))
    game.Own(member.reward.ItemName, game->m_daubers->Get(member.reward.ItemName)->PiecesRequiredForMaxLevel());
  OpenStore();
  game->m_features->OnDataUpdated();
  Pull(0);
  game.Tap("Opening");
  game.Pass(1.5f);
  EXPECT_EQ(game.Text("Face/Level/Number"), "MAX");
  EXPECT_EQ(game.Text("Face/Count"), "MAX");
  const int coins = game.Owned("coins");
  // The player had 1'000'000 coins before. What lies above that came from the three draws, at
  // least 5000 for each.
  EXPECT_GE(coins, 1'000'000 + 3 * 5000);
  game.Tap("Opening/Skip");
  game.Pass(1);
  ASSERT_TRUE(See<DuplicateRewardPopup>()) << "the daubers beside their coins";
  EXPECT_TRUE(game.Find("Drawn/Dauber"));
  // The popup shows the sum for the whole pull, which is all that the wallet gained.
  EXPECT_EQ(game.Text("Given/Other/Title"), "x" + TextHelper::AddThousandsSeperators(coins - 1'000'000));
  game.Tap(*engine::FindInScope(See<DuplicateRewardPopup>()->GetObject(), "Ok"));
  game.Pass(1);
  // Three draws have ended as coins, and the summary joins them on a single card.
  EXPECT_EQ(CountCards(), 1);
  EXPECT_EQ(game.Text("Rewards/Top/Card/Other/Title"), "x" + TextHelper::AddThousandsSeperators(coins - 1'000'000));
}

TEST_F(BoxesTest, SaysWhatItRefusedToGive) {
  // Refuses every item, so each draw has to fall back on the alternative of its tier, whatever was
  // drawn.
  struct Refusing : GachaBox {
    using GachaBox::GachaBox;
    bool CanAwardItem(const std::string&, const Rolls&) const override { return false; }
  };
  RDGachaBox record = *MakeBox(2)->m_gachaBox;
  // All tiers get the same alternative, so the outcome doesn't depend on which tier is drawn.
  for (auto& tier : record.prizeTiers) tier.alternateReward = "goal_gems";
  Refusing box(*game.game, std::make_shared<RDGachaBox>(record));
  OpenStore();
  See<GachaStoreView>()->PurchaseGachaItem(box);
  game.Pass(2);
  game.Tap("Opening/Skip");
  game.Pass(1);
  // Each of the two refused draws has its own popup with 3 gems, one after the other, and the
  // summary adds them up to 6.
  for (int duplicate = 0; duplicate < 2; ++duplicate) {
    ASSERT_TRUE(See<DuplicateRewardPopup>());
    EXPECT_TRUE(game.Find("Drawn/Dauber"));
    EXPECT_EQ(game.Text("Given/Other/Title"), "x3");
    game.Tap(*engine::FindInScope(See<DuplicateRewardPopup>()->GetObject(), "Ok"));
    game.Pass(1);
  }
  EXPECT_EQ(game.Text("Rewards/Top/Card/Other/Title"), "x6");
  EXPECT_EQ(game.Text("Rewards/Top/Card/Other/Name"), "Gems");
  // The std::string makes this a comparison of texts; two char pointers would be compared by
  // address.
  for (const char* item : {"parrot", "coins"})
    EXPECT_EQ(DuplicateRewardPopup::IsLevelledReward({.ItemName = item}, *game.game), item == std::string("parrot"));
}

TEST_F(BoxesTest, TellWhatMayComeOutOfThem) {
  OpenStore();
  const auto boxes = See<GachaStoreView>()->GetObject().GetAllInChildren<GachaStoreItemView>();
  // Collects the texts of one name in the order in which they stand in the box, leaving out labels
  // that are switched off. The rarities and their chances can then be compared row by row, and the
  // chances make 100%.
  const auto read = [&](std::size_t box, const char* name) {
    std::vector<std::string> texts;
    for (auto* text : boxes.at(box)->GetObject().GetAllInChildren<LMText>())
      if (text->GetObject().GetName() == name && text->GetObject().IsRunning()) texts.push_back(text->GetText());
    return texts;
  };
  EXPECT_THAT(read(0, "Rarity"), ElementsAre("Common", "Uncommon", "Rare", "Epic"));
  EXPECT_THAT(read(0, "Chance"), ElementsAre("50%", "32%", "14%", "4%"));
  EXPECT_EQ(game.Text("Draws"), "x3");
  const auto* sure = engine::FindInScope(boxes.at(1)->GetObject(), "Sure/Plate/Label");
  EXPECT_EQ(sure->Get<LMText>()->GetText(), "1 Rare Guaranteed");
  // The plate exists in a box without a guarantee too, only switched off, so finding it isn't
  // enough.
  EXPECT_FALSE(engine::FindInScope(boxes.at(0)->GetObject(), "Sure/Plate")->IsRunning());
}

TEST_F(BoxesTest, TellsOfAnEmptyBox) {
  OpenStore();
  // A box with no rolls is noticed before the price is taken, so there is a message and not one
  // transaction.
  See<GachaStoreView>()->PurchaseGachaItem(*MakeBox(0));
  game.Pass(1);
  EXPECT_EQ(Message(), "This box is empty, so you have paid nothing.");
  EXPECT_TRUE(game->transactions.empty());
}

TEST_F(BoxesTest, StandThreeOrFourOnAPage) {
  std::vector<RDGachaEvent> events;
  std::vector<RDGachaBox> boxes;
  // Each price is the number of its box, so the prices read one after another tell which boxes
  // stand on the page and in which order.
  for (int i = 1; i <= 7; ++i) {
    auto& box = boxes.emplace_back(*MakeBox(1)->m_gachaBox);
    box.reference = "box_" + std::to_string(i);
    box.cost = i;
    auto& event = events.emplace_back();
    // The event points to its box by this reference, so both have to get the same one.
    event.reference = event.GachaBoxReference = box.reference;
    event.EventSchedule = "always";
  }
  game.Data().GachaBoxes_2_4->SetDocuments(boxes);
  game.Data().GachaEvents_2_2->SetDocuments(events);
  OpenStore();
  const auto prices = [&] {
    game.Pass(0.1f);
    std::string all;
    // Boxes of the other page stay in the tree switched off, so only running items count.
    for (auto* item : See<GachaStoreView>()->GetObject().GetAllInChildren<GachaStoreItemView>())
      if (item->GetObject().IsRunning())
        all += engine::FindInScope(item->GetObject(), "Pull/Content/Label")->Get<LMText>()->GetText();
    return all;
  };
  auto& page = See<GachaStoreView>()->GetObject();
  const auto press = [&](const char* button) { game.Tap(*engine::FindInScope(page, button)); };
  EXPECT_EQ(prices(), "123");
  // The pages don't go round: Left on the first one and Right on the last one change nothing.
  // Seven boxes make a page of three and one of four.
  press("Left");
  EXPECT_EQ(prices(), "123");
  press("Right");
  EXPECT_EQ(prices(), "4567");
  press("Right");
  EXPECT_EQ(prices(), "4567");
  press("Left");
  EXPECT_EQ(prices(), "123");
}

TEST_F(BoxesTest, AreMarkedInTheLobbyForWhoHasManyGems) {
  // The mark begins above 650 gems: exactly 650 doesn't show it yet.
  for (int gems : {650, 651}) {
    game.Own("tokens", gems);
    game.Open("Lobby");
    // The mark is always in the tree and shown by its alpha, so finding it would prove nothing.
    EXPECT_EQ(game.Find("Bottom/Boxes/News")->Get<engine::CanvasGroup>()->GetAlpha() > 0, gems == 651);
  }
}
