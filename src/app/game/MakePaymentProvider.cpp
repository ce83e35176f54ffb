#include "app/game/MakePaymentProvider.h"

#include "core/CasualGame.h"
#include "core/device/CasualEnvironment.h"
#include "core/device/VexoSettings.h"
#include "screens/store/LocalStoreWindow.h"
#include "store/catalogue/Stores.h"
#include "store/purchases/LocalStore.h"
#include "store/purchases/PlatformIAP_PaymentProvider.h"

std::unique_ptr<VexoPaymentProvider> MakePaymentProvider(CasualGame& game) {
  auto& environment = *game.m_environment;
  const WebSend webSend = [&game](std::shared_ptr<WebRequest> request) { game.WebSend(std::move(request)); };
  VexoPaymentProvider::Services services{
      .registrationURL = environment.purchaseRegistrationURL,
      .cancellationURL = environment.purchaseCancellationURL,
      .unclaimedPurchasesURL = environment.unclaimedPurchaseURL,
      .validationURL = environment.receiptValidationURL,
      .webInterface = webSend,
      .GetProducts = [&game] { return game.m_IAPProducts->GetAllIAPProducts(); },
      .GrantRewards = [&game](auto& transaction) { return game.m_stores->IAPGrantTransaction(transaction); },
      .IsGameReady = [&game] { return game.IsGameReady(); },
      .tallix = game.m_tallixController};
  return std::make_unique<PlatformIAP_PaymentProvider>(
      std::move(services), std::make_unique<LocalStore>(environment.platformStoreURL, webSend, &LocalStoreWindow::Ask),
      VexoSettings::BuildPlatformAmazon() ? VexoPurchasePlatform::Amazon : VexoPurchasePlatform::Android);
}
