#include "economy/wallet/PlayerSummary.h"

#include "core/DictionaryExtensions.h"
#include "core/web/WebAnswer.h"
#include "economy/levels/ExpUtils.h"
#include "economy/wallet/LMInventoryController.h"
#include "refdata/rewards/Currencies.h"

using Fields = DictionaryExtensions;

PlayerSummary PlayerSummary::Of(LMInventoryController& inventory) {
  return {.level = inventory.GetUserLevel(),
          .coins = inventory.QuantityOfItem(kSoftCurrency),
          .gems = inventory.QuantityOfItem(kHardCurrency)};
}

std::optional<PlayerSummary> PlayerSummary::Read(const WebResponse& response) {
  const auto answer = ReadAnswer(response);
  if (!answer || !Fields::ContainsKeyAndValueNotNull(*answer, "items")) return {};
  PlayerSummary player;
  for (auto& item : Fields::AsList(*answer, "items")) {
    const std::string reference = Fields::AsString(item, "reference");
    const int quantity = Fields::AsInt(item, "quantity");
    if (reference == kSoftCurrency) player.coins = quantity;
    if (reference == kHardCurrency) player.gems = quantity;
    if (reference == kExperience) player.level = ExpUtils::CurrentLevel(quantity);
  }
  return player;
}
