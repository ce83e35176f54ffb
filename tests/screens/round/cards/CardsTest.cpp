/*
 * Runs the card area and the power-up animations over a real round, with the test class itself
 * serving as game screen and round view. Play starts the round, whose OnGameCreated callback hands
 * the cards to both views; afterwards the tests change the card data themselves and tell the area,
 * as Daub and Bingo do. Checks then look at scene objects, the sound log, or the touches and
 * balloons the callbacks collect. Daubs by hand show at once, while auto daub brings marks and
 * banners after a delay, so the flag given to Play decides how long a test must wait.
 */
#include <gmock/gmock.h>

#include "assets/VexoResourceManager.h"
#include "engine/card/Display.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/ParticleSystem.h"
#include "engine/ui/Dispatch.h"
#include "kit/CapturedLog.h"
#include "kit/RoundGame.h"
#include "kit/SoundLog.h"
#include "kit/Tap.h"
#include "screens/round/cards/LMCardAreaView.h"
#include "screens/round/powerups/LMCardObjectsAnimationController.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Cards over a real round that waits: what happens on them is done by the test.
class CardsTest : public testing::Test, public IGameScreen, public IRoundView {
 protected:
  CardsTest() {
    Input::Get().Reset();
    AddInput(game.world);
    screen = Object::Enter(std::move(ReadSceneText(R"(Screen: center
  + Canvas
  Cards = cards/area
    + LMCardAreaView TotalWinText=Win/Amount WinningsAnimation=Win
  Win = cards/total-win: right
  Powerups = powerups/presentation
)",
                                                   "test")
                                         .front()));
    area = screen->GetInChildren<LMCardAreaView>();
    powerups = screen->GetInChildren<LMCardObjectsAnimationController>();
  }

  // A call interval of 0 and cleared power-ups leave the cards to the test. What sounds during the
  // start is dropped at the end, so that counts begin at nothing.
  void Play(int cards, bool autoDaub) {
    config = game.Choose("stage_1_ref");
    config->m_totalCards = cards;
    config->m_bEnableAutoDaub = autoDaub;
    config->m_callInterval = 0;
    config->ClearPowerups();
    auto summary = std::make_shared<LMGameSummaryData>(config);
    round = std::make_unique<LMGameController>(summary, *this);
    round->NewGame(config);
    for (CasualViewBase* item : std::initializer_list<CasualViewBase*>{area, powerups})
      item->Initialize(), item->Show();
    Wait(0.1f);
    sounds.Take();
  }
  void OnGameCreated(LMGameController& controller) override {
    auto& cards = controller.GetLogic().m_gameData->m_bingoCards;
    area->SetArtAssetData(*config);
    powerups->SetArtAssetData(game->Resources(), 0.5f);
    powerups->Setup(*this);
    area->Setup(cards, config->m_callInterval, *this, &sounds);
    area->PrepareCardArea(config->m_bEnableAutoDaub);
    isReady = true;
  }
  void OnCellRewardAdded(CardCellData& cell) override { area->OnCellRewardAdded(cell); }
  void OnCellTouched(CardCellData& cell) override { touched.push_back(cell.m_callNumber); }
  void QueueUpClickableBonus(int bingos) override { balloons.push_back(bingos); }
  void PowerupCelebrationsComplete() override { area->OnPowerupEntranceComplete(*powerups); }

  void Wait(float seconds) {
    for (int i = int(std::lround(seconds / 0.05f)); i > 0; --i) game.world.Step(0.05f);
  }
  CardData& Card(int index) { return *round->GetLogic().m_gameData->m_bingoCards[std::size_t(index)]; }
  // Cells are stored by column first, then by row, both from 0: Cell(1, 3, 4) is the fifth cell in
  // the fourth column of the second card.
  CardCellData& Cell(int card, int column, int row) {
    return Card(card).m_cells[std::size_t(column)][std::size_t(row)];
  }
  int FindPlainRow() {  // of the first column: beside the hidden tile on each cell, the round may have put one of its
                        // own
    int row = 0;
    while (Cell(0, 0, row).GetCellRewards().size() > 1 || !Cell(0, 0, row).GetBingoCellRewards().empty()) ++row;
    return row;
  }
  Object& Shown(CardCellData& cell) { return area->FindCellView(cell)->GetObject(); }
  bool HasMark(CardCellData& cell) { return Shown(cell).FindChild("Daub")->IsActive(); }
  // Gives the sprite even while the mark is hidden; HasMark tells whether it is seen.
  std::string Mark(CardCellData& cell) { return Shown(cell).FindChild("Daub")->Get<Image>()->GetSprite()->name; }
  bool IsLit(CardCellData& cell) { return Shown(cell).FindChild("Called")->IsActive(); }

  // The state must be written before the area is told, because the area receives nothing but the
  // cell.
  void Daub(CardCellData& cell, CellState state = CellState::Daubbed) {
    cell.m_cellState = state;
    area->OnCellStateChanged(cell);
  }
  // Adds a whole row to the bingos of the card and reports the card. Bingos pile up from call to
  // call, so a second one on the same card makes a double. The states of the cells stay as they
  // are; a test that depends on them sets them first.
  void Bingo(int card, int row, bool instant = false) {
    BingoData bingo{{}, 0, instant};
    for (int column = 0; column < 5; ++column) bingo.m_patternCells.push_back({column, row});
    Card(card).m_validBingos.push_back(std::make_shared<BingoData>(bingo));
    area->OnCardStateChanged(Card(card));
  }
  void Tap(Object& object) {
    ::Tap(object, [this] { Wait(0.05f); });
  }
  float ResponseTime() const { return config->m_stage->m_mode->cardResponseDelay; }
  float ColumnDelay() const { return config->m_stage->m_mode->perColumnDelay; }

  RoundGame game;
  SoundLog sounds;
  Object* screen;
  LMCardAreaView* area;
  LMCardObjectsAnimationController* powerups;
  std::shared_ptr<LMGameLogicConfig> config;
  std::unique_ptr<LMGameController> round;
  std::vector<int> touched, balloons;
  bool isReady = false;
};

TEST_F(CardsTest, LieInRowsByTheirNumber) {
  // Dead places fill up the layout: 5 cards and 10 dead ones make the 15 places of three rows. Of
  // 17 cards, 15 get a view.
  const struct {
    int cards, views, dead, rows;
  } cases[] = {{1, 1, 0, 1}, {2, 2, 0, 1}, {3, 3, 0, 2}, {4, 4, 0, 2}, {5, 5, 10, 3}, {15, 15, 0, 3}, {17, 15, 0, 3}};
  for (auto& [cards, views, dead, rows] : cases) {
    SCOPED_TRACE(cards);
    // Looked up before the copy is made, so that the name cannot lead to the fresh area.
    auto* old = screen->FindChild("Cards");
    auto* fresh = Object::Copy(LoadTemplate("cards/area"), screen);
    old->Destroy();
    // Play and the callbacks go through this member, so it must point to the fresh area before the
    // round starts.
    area = fresh->Get<LMCardAreaView>();
    Play(cards, true);
    EXPECT_EQ(int(fresh->GetAllInChildren<LMBingoCardView>().size()), views);
    int shownRows = 0, places = 0;
    for (auto* grid : fresh->GetAllInChildren<LMCardGrid>()) {
      if (!grid->GetObject().IsActive()) continue;
      for (int i = 0; i < grid->GetObject().GetChildCount(); ++i) {
        shownRows += grid->GetObject().GetChild(i)->IsActive();
        // Places in hidden rows count too, so one left over there would break the sum below.
        places += grid->GetObject().GetChild(i)->GetChildCount();
      }
    }
    EXPECT_EQ(shownRows, rows);
    EXPECT_EQ(places, views + dead);
  }
}

TEST_F(CardsTest, ATapAnswersAtOnceAndOnlyTheRoundDaubs) {
  Play(2, false);
  auto& cell = Cell(1, 3, 4);
  Tap(Shown(cell));
  EXPECT_THAT(touched, ElementsAre(cell.m_callNumber));
  EXPECT_GT(Shown(cell).FindChild("Number")->GetScale().x, 1) << "the number jumps";
  EXPECT_FALSE(HasMark(cell));

  const BallData ball{cell.m_callNumber, 0, 3};
  area->OnBallCalled(std::span(&ball, 1));
  Wait(0.2f);
  EXPECT_FALSE(IsLit(cell)) << "players who daub by hand look for themselves";
  // No wait follows, because by hand the mark has to be there at once.
  Daub(cell);
  EXPECT_TRUE(HasMark(cell));
  EXPECT_EQ(sounds.Count("OnCellDaubbed"), 1);
  Tap(Shown(cell));
  EXPECT_EQ(touched.size(), 1u) << "a daubed cell";
}

TEST_F(CardsTest, FifteenCardsAreDrawnTogether) {
  AddDrawing(game.world);
  Display display({.width = 640, .height = 360});
  Play(15, true);
  Daub(Cell(0, 2, 2), CellState::FreeDaub);
  EXPECT_TRUE(HasMark(Cell(0, 2, 2))) << "free daubs wait for nothing";
  EXPECT_EQ(sounds.Count("OnCellDaubbed"), 0);
  Bingo(0, 0);
  Wait(ResponseTime() + 0.4f);
  EXPECT_LT(display.GetDrawCalls(), 8) << "not one for each card";
}

TEST_F(CardsTest, DaubsRunOverTheCardsFromLeftToRight) {
  Play(15, true);
  // Fifteen cards lie in three rows of five, so card 7 has place 7 - 5 = 2 in its row, counted
  // from 0.
  CardCellData *left = &Cell(0, 1, 1), *right = &Cell(7, 4, 0);  // the third card of its row
  const BallData balls[] = {{left->m_callNumber, 0, 1}, {right->m_callNumber, 1, 4}};
  area->OnBallCalled(balls);
  Wait(0.1f);
  EXPECT_TRUE(IsLit(*left));
  EXPECT_FALSE(IsLit(*right)) << "the second ball comes later";
  Wait(config->m_stage->m_mode->perBallDelay);
  EXPECT_TRUE(IsLit(*right));

  Daub(*left);
  Daub(*right);
  // The looks lie close around the delay: 0.1 seconds before the response time the left mark is
  // missing, 0.15 after it the left one is there without the right, and two column delays later
  // the right one has followed.
  Wait(ResponseTime() - 0.1f);
  EXPECT_FALSE(HasMark(*left));
  Wait(0.25f);
  EXPECT_TRUE(HasMark(*left));
  EXPECT_FALSE(HasMark(*right));
  Wait(2 * ColumnDelay());
  EXPECT_TRUE(HasMark(*right));
  EXPECT_FALSE(IsLit(*right));
  Tap(Shown(Cell(3, 0, 0)));
  EXPECT_TRUE(touched.empty());
}

TEST_F(CardsTest, AHurryingPlayerWaitsForNothing) {
  Play(15, true);
  Daub(Cell(0, 0, 0));
  area->OnCallInterrupted();
  Wait(0.1f);
  EXPECT_TRUE(HasMark(Cell(0, 0, 0)));
  area->OnCallInterrupted();  // with nothing pending it counts for the next
  // This daub uses up the interrupt kept from above, so the one in row 3 has to wait again.
  Daub(Cell(0, 0, 1));
  Wait(0.1f);
  EXPECT_TRUE(HasMark(Cell(0, 0, 1)));
  Daub(Cell(0, 0, 3));
  Wait(0.1f);
  EXPECT_FALSE(HasMark(Cell(0, 0, 3)));
}

TEST_F(CardsTest, ABurstOfBingosShowsOneBannerWithTheFinalCount) {
  Play(15, true);
  Bingo(0, 0);
  Wait(0.5f);
  Bingo(0, 1);
  // The second bingo comes half a second after the first, while the banner of the first is still
  // held back, so one banner can speak for both.
  Wait(ResponseTime() + 0.3f);
  EXPECT_EQ(sounds.Count("OnCardSingleBingo"), 0);
  EXPECT_EQ(sounds.Count("OnCardDoubleBingo"), 1);
  EXPECT_THAT(balloons, ElementsAre(2, 2)) << "one for each change";
  EXPECT_EQ(Mark(Cell(0, 4, 0)), "round/bingo-2");
  // A new dauber changes plain marks, while cells in a bingo keep the sprite of their bingo.
  area->SetDauberSprite(FindSprite("round/power"));
  EXPECT_EQ(Mark(Cell(0, 4, 0)), "round/bingo-2");
  EXPECT_EQ(Mark(Cell(0, 2, 2)), "round/power");
}

TEST_F(CardsTest, CoinsSpringFromABingoOnly) {
  Play(2, false);
  auto flying = [&] {
    int coins = 0;
    for (auto* burst : area->GetObject().GetAllInChildren<ParticleSystem>()) coins += burst->GetCount();
    return coins;
  };
  EXPECT_EQ(flying(), 0) << "nobody has won anything yet";
  Bingo(0, 0);
  int most = 0;
  // Takes the peak over two seconds, since a burst may come and go between two looks.
  for (int i = 0; i < 20; ++i) Wait(0.1f), most = std::max(most, flying());
  EXPECT_GT(most, 0);
}

TEST_F(CardsTest, BingosMarkTheirCellsByTheirCount) {
  Play(2, false);
  const char* marks[] = {"round/bingo-1", "round/bingo-2", "round/bingo-3", "round/bingo-4"};
  const char* events[] = {"OnCardSingleBingo", "OnCardDoubleBingo", "OnCardTripleBingo", "OnCardMegaBingo"};
  for (int i = 0; i < 4; ++i) {
    // Each pass adds another row to the same card, so the cell in the first row must change its
    // mark as the count grows, although its own row was won in the first pass.
    Bingo(0, i);
    EXPECT_EQ(Mark(Cell(0, 0, 0)), marks[i]);
    EXPECT_EQ(sounds.Count(events[i]), 1);
  }
  // An instant bingo takes the fourth mark although it is the first on this card.
  Bingo(1, 0, true);
  EXPECT_EQ(Mark(Cell(1, 0, 0)), "round/bingo-4") << "a bingo by itself";
}

TEST_F(CardsTest, AJackpotMakesItsCardShineAlsoInGold) {
  Play(2, false);
  area->OnJackpotWon(Cell(1, 0, 0));
  auto shines = [&](int card, const char* ground) {
    // The area is asked for a cell, and the card is found by going up from there.
    Object& view = area->FindCellView(Cell(card, 0, 0))->GetObject().GetInParents<LMBingoCardView>()->GetObject();
    return view.FindChild(ground)->Get<Image>()->GetMaterial().GetKind() == Material::Holofoil;
  };
  EXPECT_TRUE(shines(1, "Ground") && shines(1, "Won"));
  EXPECT_FALSE(shines(0, "Ground") || shines(0, "Won"));
}

TEST_F(CardsTest, CardsWithoutAPlaceDoNoHarm) {
  area->OnBallCalled({});  // nor does anything before there are cards
  area->OnCallInterrupted();
  Play(17, true);
  ASSERT_TRUE(isReady);
  EXPECT_EQ(area->FindCellView(Cell(16, 0, 0)), nullptr);
  area->OnJackpotWon(Cell(16, 0, 0));
  Daub(Cell(16, 0, 0));
  // Cards 15 and 16 have no view, yet a bingo on one of them must still send its balloon.
  Bingo(16, 0);
  Wait(ResponseTime() + 1);
  EXPECT_THAT(balloons, ElementsAre(1));
}

TEST_F(CardsTest, WinningsFollowTheCards) {
  Play(15, true);
  auto* amount = screen->FindChild("Amount")->Get<NumberSpinner>();
  area->UpdateTotalWinText(0);
  // The 100 is still held back when 250 replaces it a second later, so the amount rolls up once,
  // straight to 250, and each sound is logged once.
  area->UpdateTotalWinText(100);
  Wait(1);
  area->UpdateTotalWinText(250);
  EXPECT_EQ(amount->GetValue(), 0);
  Wait(6);
  EXPECT_EQ(amount->GetDisplayedValue(), 250);
  EXPECT_THAT(sounds.Take(), ElementsAre("OnCoinRollUp", "stop OnCoinRollUp", "OnCoinRollUpComplete"));
}

TEST_F(CardsTest, RewardsShowUntilTheyAreCollected) {
  Play(2, false);
  auto make = [](const char* icon, CardCellReward::ActivationType kind) {
    auto reward = std::make_shared<CardCellReward>(CardCellReward::CollectionTile);
    reward->m_IconPath = icon;
    reward->m_ActivationType = kind;
    return reward;
  };
  // A reward placed by the round could show its own icon here, so the test needs a cell that has
  // none.
  const int row = FindPlainRow();
  auto& cell = Cell(0, 0, row);
  cell.AddReward(make("icons/small/coin", CardCellReward::ActivationType::Daub));
  cell.AddBingoReward(make("icons/small/star", CardCellReward::ActivationType::AnyBingo));
  area->OnCellRewardAdded(cell);
  area->OnCellRewardAdded(cell);  // told twice, shown once
  auto& icon = *Shown(cell).FindChild("Icon")->Get<Image>();
  EXPECT_EQ(icon.GetSprite()->name, "icons/small/coin");
  EXPECT_TRUE(Shown(cell).FindChild("Border")->IsActive());

  Daub(cell);
  Wait(1);
  EXPECT_EQ(icon.GetSprite()->name, "icons/small/star") << "what only a bingo brings is left";
  EXPECT_EQ(icon.GetColor().a, 1);
  // A long second look: the collected coin must not come back in turn with the star.
  Wait(7);
  EXPECT_EQ(icon.GetSprite()->name, "icons/small/star");
  Bingo(0, row);
  Wait(1);
  EXPECT_EQ(icon.GetColor().a, 0);
  EXPECT_FALSE(Shown(cell).FindChild("Border")->IsActive());
}

TEST_F(CardsTest, AFoundStoneFlashesOverItsCard) {
  Play(1, true);
  auto* card = screen->GetInChildren<LMBingoCardView>();
  card->PlayMasteryCollectAnimation();
  Wait(0.3f);
  auto& prize = *card->GetObject().FindChild("Prize");
  EXPECT_EQ(prize.Get<Image>()->GetSprite()->name, "mastery/common");
  EXPECT_GT(prize.Get<CanvasGroup>()->GetAlpha(), 0);
}

TEST_F(CardsTest, PowerupsFlyToTheirCells) {
  Play(15, true);
  auto tile = std::make_shared<CardCellReward>(CardCellReward::BonusRoundTile, true);
  tile->m_IconPath = "icons/small/coin";
  CardCellData *left = &Cell(0, 0, FindPlainRow()), *right = &Cell(4, 0, 0);
  // This state holds the mark back until a power-up brings it, so the response time alone must
  // pass without one.
  for (auto* cell : {left, right}) Daub(*cell, CellState::PowerupDaub);
  left->AddReward(tile);
  area->OnCellRewardAdded(*left);
  Wait(ResponseTime() + 0.2f);
  EXPECT_FALSE(HasMark(*left));
  EXPECT_EQ(Shown(*left).FindChild("Icon"), nullptr);

  // Also a power-up whose picture is missing brings what it gives.
  CapturedLog log;
  for (auto* picture : {"power-ups/extra-daub", "power-ups/none"}) {
    PowerupData powerup;
    powerup.m_imagePath = picture;
    powerups->OnPowerupActivated(powerup);
    Wait(0.6f);
    EXPECT_FALSE(HasMark(*left));
    // The left cell is reached between 0.6 and 1.75 seconds after the start, the right one between
    // 1.75 and 2.75.
    Wait(1.15f);
    EXPECT_TRUE(HasMark(*left));
    EXPECT_NE(Shown(*left).FindChild("Icon"), nullptr);
    EXPECT_FALSE(HasMark(*right)) << "later by its column";
    Wait(1);
    EXPECT_TRUE(HasMark(*right));
    EXPECT_EQ(powerups->CountSprites(), 3u) << "two daubs and a tile, used again";
    for (auto* cell : {left, right}) {
      // Sets both cells back for the second picture. The flying sprites are not touched, so their
      // count stays at 3 only if the second flight uses them again.
      Shown(*cell).FindChild("Daub")->SetActive(false);
      Daub(*cell, CellState::PowerupDaub);
    }
    left->AddReward(tile);
    Wait(ResponseTime() + 0.2f);
  }
}

TEST_F(CardsTest, ABingoShowsWhenTheDaubThatCompletesItArrives) {
  Play(2, true);
  for (int column = 0; column < 4; ++column) Daub(Cell(0, column, 0));
  // The last cell of the row gets its mark from the power-up, and the banner must wait for it even
  // after the response time.
  Daub(Cell(0, 4, 0), CellState::PowerupDaub);
  Bingo(0, 0);
  Wait(ResponseTime() + 0.2f);
  powerups->OnPowerupActivated({});
  // The looks at 1.3 and 1.7 seconds after the start enclose the arrival that releases the banner.
  Wait(1.3f);
  EXPECT_EQ(sounds.Count("OnCardSingleBingo"), 0);
  Wait(0.4f);
  EXPECT_EQ(sounds.Count("OnCardSingleBingo"), 1);
  EXPECT_EQ(Mark(Cell(0, 4, 0)), "round/bingo-1");
}

TEST_F(CardsTest, ABingoByHandWaitsForNoPowerup) {
  Play(2, false);
  for (int column = 0; column < 4; ++column) Daub(Cell(0, column, 0));
  // Written without telling the area, so the state in the card data alone must hold back the first
  // banner.
  Cell(0, 4, 0).m_cellState = CellState::PowerupDaub;
  Bingo(0, 0);
  EXPECT_EQ(sounds.Count("OnCardSingleBingo"), 0);
  Cell(0, 0, 1).m_cellState = CellState::Daubbed;
  // This row holds no cell that waits for a power-up, so its bingo shows at once, and as a double
  // because the first one counts as well.
  Bingo(0, 1);
  EXPECT_EQ(sounds.Count("OnCardDoubleBingo"), 1);
}

TEST_F(CardsTest, ATileThatComesAfterItsDaubBurstsAtOnce) {
  Play(2, true);
  auto tile = std::make_shared<CardCellReward>(CardCellReward::PowerupTile, true);
  tile->m_IconPath = "icons/small/coin";
  CardCellData *daubed = &Cell(0, 0, 0), *open = &Cell(0, 1, 0);
  // The open cell serves as comparison: its tile must stay while the one on the daubed cell
  // bursts.
  for (auto* cell : {daubed, open}) cell->ClearRewards(), cell->AddReward(tile);
  daubed->ClearRewards();  // paid
  Daub(*daubed);
  // Brings the mark within 0.2 seconds instead of after the response time, so that the daub is
  // there before the tile flies.
  area->OnCallInterrupted();
  Wait(0.2f);
  powerups->OnPowerupActivated({});
  Wait(1.7f);
  auto picture = [&](CardCellData& cell) { return Shown(cell).FindChild("Icon")->Get<Image>()->GetColor().a; };
  EXPECT_EQ(picture(*daubed), 1) << "it is seen to arrive";
  Wait(1);
  EXPECT_EQ(picture(*daubed), 0);
  EXPECT_EQ(picture(*open), 1);
}

TEST_F(CardsTest, WhatIsOnItsWayEndsWithTheScreen) {
  Play(15, true);
  // From here on highlights, a ball, a daub, a bingo, a winning amount and a power-up are started,
  // so that much is under way when the screen goes.
  area->QueueCardHighlights();
  const BallData ball{Cell(0, 0, 0).m_callNumber, 0, 0};
  area->OnBallCalled(std::span(&ball, 1));
  Daub(Cell(0, 0, 0));
  Bingo(4, 0);
  area->UpdateTotalWinText(100);
  powerups->OnPowerupActivated({});
  Wait(ResponseTime() + 0.1f);
  // Opened before the screen is destroyed, so that errors from the destruction itself count as
  // well as later ones.
  CapturedLog log;
  screen->Destroy();
  // Drops what sounded up to now, including stops logged by the destruction, so that the next Take
  // holds later sounds alone.
  sounds.Take();
  Wait(10);
  EXPECT_THAT(sounds.Take(), ElementsAre());
  for (auto& line : log.Take()) EXPECT_FALSE(line.starts_with("error")) << line;
}

}  // namespace
