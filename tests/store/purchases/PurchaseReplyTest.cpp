// Answers that come with the status 200 and are none.
#include <gmock/gmock.h>

#include "kit/CapturedLog.h"
#include "store/purchases/LocalStore.h"
#include "store/purchases/PlatformIAP_PaymentProvider.h"
#include "store/purchases/PurchaseReply.h"

TEST(PurchaseReplyTest, ARefusalIsNoAnswerWhateverItsStatus) {
  const auto isAnswer = [](const char* text) { return ReadPurchaseReply(WebResponse(true, text, "")).has_value(); };
  for (auto* text : {"{}", R"({"status": 200})", R"({"status": "ok", "error": null})"})
    EXPECT_TRUE(isAnswer(text)) << text;
  for (auto* text : {"", "<html>", "[]", R"({"status": 503})", R"({"status": "403"})", R"({"error": "busy"})"})
    EXPECT_FALSE(isAnswer(text)) << text;
}

TEST(PurchaseReplyTest, AListThatIsDamagedReplacesNothing) {
  CapturedLog log;
  std::string reply = R"({"unclaimed_purchases": [{"platform": "android", "vendor_id": "price_1", "transaction_id": "1",
                          "custom_payload": "{\"reference\": \"coins\"}"}], "unprocessed_purchases": []})";
  const WebSend web = [&](auto request) { request->OnComplete(WebResponse(true, reply, ""), *request); };
  PlatformIAP_PaymentProvider provider({.registrationURL = "",
                                        .cancellationURL = "",
                                        .unclaimedPurchasesURL = "unclaimed",
                                        .validationURL = "",
                                        .webInterface = web,
                                        .GetProducts = [] { return VexoPaymentProvider::Products(); },
                                        .GrantRewards = {},
                                        .FindObstacle = {},
                                        .IsGranted = {},
                                        .IsGameReady = [] { return true; }},
                                       std::make_unique<LocalStore>("", web, LocalStore::AskBuyer()),
                                       VexoPurchasePlatform::Android);
  const auto count = [&] {
    provider.QueryServer([](bool) {});
    return provider.GetUnclaimedPurchases().size();
  };
  EXPECT_EQ(count(), 1u);
  for (auto* damaged :
       {R"({"unclaimed_purchases": [], "unprocessed_purchases": "none"})", R"({"unclaimed_purchases": ["none"]})"}) {
    log.Take();
    reply = damaged;
    EXPECT_EQ(count(), 1u);
    EXPECT_THAT(log.Take(), testing::Contains(testing::HasSubstr("Invalid json recieved")));
  }
}
