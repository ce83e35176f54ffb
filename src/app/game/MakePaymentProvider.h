#pragma once
#include "store/purchases/VexoPaymentProvider.h"

class CasualGame;

// Purchases at the store of the local services, which asks the player in a window of its own.
std::unique_ptr<VexoPaymentProvider> MakePaymentProvider(CasualGame& game);
