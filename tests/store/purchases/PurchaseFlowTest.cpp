// One purchase after the other, each with one thing that goes wrong.
#include <gmock/gmock.h>

#include "engine/scene/World.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"
#include "services/Players.h"
#include "store/purchases/Shopper.h"

using services::Trouble;
using testing::ElementsAre;
using Result = VexoPurchaseResult;

namespace {

class PurchaseFlowTest : public ServicesTest {
 protected:
  PurchaseFlowTest() : m_token(services::IssueAccessToken(m_server, "ann")) { Start(); }
  void Start() {
    m_shopper.reset();
    m_shopper = std::make_unique<Shopper>(m_server, m_home.Path(), "ann", m_token);
    m_shopper->Load();
    Pass(3);
  }
  void Pass(int seconds) {
    for (; seconds > 0; --seconds) {
      m_world.Step(1);
      m_shopper->Step(1);
      StepUntil([&] { m_shopper->Step(0); }, [&] { return !m_shopper->phone.IsWaiting(); });
    }
  }
  int Coins() { return m_shopper->phone.store->QuantityOfItem("coins"); }
  int Count(const std::string& rows) {
    return int(m_server.GetDatabase().Run("SELECT count(*) FROM " + rows)[0].Int(0));
  }

  CapturedLog m_log;
  engine::World m_world;
  VexoSubroutineController m_runner;
  std::string m_token;
  std::unique_ptr<Shopper> m_shopper;
};

}  // namespace

TEST_F(PurchaseFlowTest, TakesOneAtATime) {
  m_shopper->Buy(1);
  m_shopper->Buy(2);
  EXPECT_THAT(m_shopper->results, ElementsAre(Result::Failed)) << "the second one, at once";
  Pass(3);
  EXPECT_THAT(m_shopper->results, ElementsAre(Result::Failed, Result::Success));
  EXPECT_EQ(Coins(), 100);
}

TEST_F(PurchaseFlowTest, LetsGoOfOneThatIsPaidAllTheSame) {
  m_shopper->Buy(1, "an offer");
  m_shopper->provider->ResetSystem();
  m_shopper->Buy(1, "an offer");
  StepUntil([&] { m_shopper->Step(0); }, [&] { return Count("store_orders") == 1; });
  m_shopper->provider->ResetSystem();
  EXPECT_FALSE(m_shopper->provider->PurchaseInProgress());
  Pass(1);
  m_shopper->OpenLobby();
  Pass(1);
  m_shopper->OpenStore();
  EXPECT_EQ(Coins(), 100);
  m_shopper->Buy(1, "another");
  Pass(3);
  EXPECT_THAT(m_shopper->results, ElementsAre(Result::Success)) << "nobody hears of the others";
  EXPECT_EQ(Coins(), 200);
}

TEST_F(PurchaseFlowTest, FinalizesUntilTheServiceHasHeardIt) {
  m_server.Disturb(Trouble::Fail, "/purchases/finalize", 2);
  m_shopper->Buy(1);
  Pass(3);
  EXPECT_EQ(Count("purchases WHERE state = 'finalized'"), 0);
  Start();
  m_shopper->OpenStore();
  Pass(30);
  EXPECT_EQ(Count("purchases WHERE state = 'finalized'"), 1);
  EXPECT_EQ(Coins(), 100) << "what was listed as unclaimed had been granted";
}

TEST_F(PurchaseFlowTest, WhatWasNeverJudgedIsJudgedAgain) {
  m_server.Disturb(Trouble::Fail, "/purchases/validate");
  m_shopper->Buy(1);
  Pass(3);
  EXPECT_THAT(m_shopper->results, ElementsAre(Result::Failed));
  m_shopper->OpenLobby();
  Pass(2);
  m_shopper->OpenStore();
  EXPECT_EQ(Coins(), 100);
}

TEST_F(PurchaseFlowTest, TakesNoMoneyForWhatTheServiceMayNotKnow) {
  m_server.Disturb(Trouble::Rubbish, "/purchases/register");
  m_shopper->Buy(1);
  Pass(2);
  EXPECT_THAT(m_shopper->results, ElementsAre(Result::Failed));
  EXPECT_EQ(Count("store_orders"), 0);
}

TEST_F(PurchaseFlowTest, APaidPurchaseThatNobodyWaitsForPaysForTheNext) {
  m_server.Disturb(Trouble::LoseReply, "/platformstore/buy");
  m_shopper->Buy(1);
  StepUntil([&] { m_shopper->Step(0); }, [&] { return Count("store_orders") == 1 && !m_shopper->phone.IsWaiting(); });
  Start();  // the game was killed before it asked again
  m_shopper->Buy(1);
  Pass(3);
  EXPECT_THAT(m_shopper->results, ElementsAre(Result::Success));
  EXPECT_EQ(Count("store_orders"), 1);
  EXPECT_EQ(Coins(), 100);
}

TEST_F(PurchaseFlowTest, WhatWasPaidAndNeverJudgedComesWithTheNextTap) {
  m_server.Disturb(Trouble::LoseReply, "/purchases/validate");
  m_shopper->Buy(1);
  Pass(3);
  m_shopper->Buy(1);
  Pass(3);
  EXPECT_THAT(m_shopper->results, ElementsAre(Result::Failed, Result::Success));
  EXPECT_EQ(Coins(), 100);
  EXPECT_EQ(Count("store_orders"), 1) << "nobody pays twice for what he wants once";
  EXPECT_EQ(Count("store_orders WHERE open = 1"), 0);
}

TEST_F(PurchaseFlowTest, WhatWasPaidForOneThingPaysForNoOther) {
  m_server.Disturb(Trouble::LoseReply, "/purchases/validate");
  m_shopper->Buy(1, "an offer");
  Pass(3);
  m_shopper->Buy(1, "less for the same price");
  Pass(3);
  EXPECT_THAT(m_shopper->results, ElementsAre(Result::Failed, Result::Success));
  EXPECT_EQ(Count("store_orders"), 2);
  EXPECT_EQ(Coins(), 100);
  ASSERT_EQ(m_shopper->provider->GetUnclaimedPurchases().size(), 1u);
  EXPECT_EQ(m_shopper->provider->GetUnclaimedPurchases().begin()->second.m_customPayload->reference, "an offer");
  m_shopper->OpenStore();
  EXPECT_EQ(Coins(), 200);
}

TEST_F(PurchaseFlowTest, WhatWasPaidBeforeTheGameWasKilledPaysForNothingElse) {
  m_server.Disturb(Trouble::LoseReply, "/platformstore/buy");
  m_shopper->Buy(1, "an offer");
  StepUntil([&] { m_shopper->Step(0); }, [&] { return Count("store_orders") == 1 && !m_shopper->phone.IsWaiting(); });
  Start();
  m_shopper->Buy(1, "less for the same price");
  Pass(3);
  EXPECT_THAT(m_shopper->results, ElementsAre(Result::Success));
  EXPECT_EQ(Count("store_orders"), 2);
  m_shopper->OpenStore();
  EXPECT_EQ(Coins(), 200);
}

TEST_F(PurchaseFlowTest, AnOldReceiptStandsInNobodysWay) {
  m_server.Disturb(Trouble::Fail, "/platformstore/confirm", 100);
  m_shopper->Buy(1);
  Pass(3);
  EXPECT_EQ(Coins(), 100);
  m_server.Calm();
  Start();  // the store delivers again what was never confirmed
  m_shopper->Buy(1);
  Pass(3);
  EXPECT_THAT(m_shopper->results, ElementsAre(Result::Success));
  EXPECT_EQ(Coins(), 200);
  EXPECT_EQ(Count("store_orders"), 2);
}
