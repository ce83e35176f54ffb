/*
 * Builds the payment provider from parts of the game: service addresses, callbacks for products
 * and rewards, and a local store that asks the player through its own window. Both send their
 * requests through the game's WebSend, but with different time limits, 10 seconds for the provider
 * and 4 for the store.
 */
#include "app/game/MakePaymentProvider.h"

#include "core/CasualGame.h"
#include "core/device/CasualEnvironment.h"
#include "core/device/VexoSettings.h"
#include "core/web/GiveUp.h"
#include "screens/store/LocalStoreWindow.h"
#include "store/catalogue/Stores.h"
#include "store/purchases/LocalStore.h"
#include "store/purchases/PlatformIAP_PaymentProvider.h"

// Seconds. The player waits for all that is asked here. The store asks again what got no answer.
static constexpr float kPatience = 10, kPatienceOfStore = 4;

std::unique_ptr<VexoPaymentProvider> MakePaymentProvider(CasualGame& game) {
  auto& environment = *game.m_environment;
  const WebSend webSend = [&game](std::shared_ptr<WebRequest> request) { game.WebSend(std::move(request)); };
  // The lambdas look up products and stores only when called, so these may be created after the
  // provider. The addresses and tallix are read here, so the environment and the analytics must be
  // there before. The game must outlive the provider.
  VexoPaymentProvider::Services services{
      .registrationURL = environment.purchaseRegistrationURL,
      .cancellationURL = environment.purchaseCancellationURL,
      .unclaimedPurchasesURL = environment.unclaimedPurchaseURL,
      .validationURL = environment.receiptValidationURL,
      .webInterface = GiveUpAfter(kPatience, webSend),
      .GetProducts = [&game] { return game.m_IAPProducts->GetAllIAPProducts(); },
      .GrantRewards = [&game](auto& transaction) { return game.m_stores->IAPGrantTransaction(transaction); },
      .FindObstacle = [&game](auto& payload) { return game.m_stores->FindObstacle(payload); },
      .IsGranted = [&game](auto& id) { return game.m_stores->IsGranted(id); },
      .IsGameReady = [&game] { return game.IsGameReady(); },
      .tallix = game.m_tallixController};
  return std::make_unique<PlatformIAP_PaymentProvider>(
      std::move(services),
      std::make_unique<LocalStore>(environment.platformStoreURL, GiveUpAfter(kPatienceOfStore, webSend),
                                   &LocalStoreWindow::Ask),
      VexoSettings::BuildPlatformAmazon() ? VexoPurchasePlatform::Amazon : VexoPurchasePlatform::Android);
}
