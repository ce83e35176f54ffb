// What follows each load: first steps of a new player, repairs of what older versions left, and who is told.
//
// Each step may run again after the next load and then changes nothing. One that fails stops no other, since whoever
// waits on the splash screen must get into the game.
#include "accounts/login/GoogleGameServices.h"
#include "analytics/CasualTallix.h"
#include "bonuses/PlayerBonusController.h"
#include "core/LumoraGame.h"
#include "economy/player/UserProfiler.h"
#include "economy/wallet/InventoryDefaults.h"
#include "economy/wallet/LMInventoryController.h"
#include "economy/wallet/PlayerItems.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "refdata/TornelController.h"
#include "ui/sound/LMSoundController.h"

bool LumoraGame::LoadContent(const std::function<void()>& onLoadComplete) {
  m_eLoadState = ELoadingState::LoadingContent;
  const bool isStarted = CasualGame::LoadContent(onLoadComplete);

  m_eLoadState = ELoadingState::PostLoadSetup;
  m_googleGameServices->DoAutoLoginToGoogleGameServices();
  audioController->Initialize(Resources());
  audioController->StartLobbyMusic();
  m_eLoadState = ELoadingState::Login;
  return isStarted;
}

void LumoraGame::LoadInventoryDefaults(OnDone onComplete) {
  // Without the service's word nobody knows whether this player is new.
  if (lumoraInventory->HasServiceAnswered() && !m_inventory->HasItem(PlayerDataItem::mc_sReference)) {
    for (auto& item : m_inventoryDefaults->GetInventoryItems())
      m_inventory->Transaction(item->item_reference, item->quantity, "inventory_default", "inventory_default");
    m_inventory->Transaction(PlayerDataItem::mc_sReference, 1, "inventory_default", "inventory_default");
  }
  CasualGame::LoadInventoryDefaults(std::move(onComplete));
}

void LumoraGame::OnLoadComplete(bool success) {
  using engine::Guard;
  Guard("load completion", [&] { CasualGame::OnLoadComplete(success); });
  Guard("inventory revisions", [&] { ProcessInventoryRevisions(); });
  Guard("experience", [&] { MigrateXPTo2Point2Curve(); });
  Guard("analytics", [&] { m_tallixController->LogApplicationOpen(); });
  Guard("analytics", [&] { LogTornelTests(); });
  Guard("bonuses", [&] { m_playerBonus->UpdateFromInventory(); });
  Guard("login time", [&] {
    if (m_userProfiler && m_userProfiler->m_bInitialized) m_userProfiler->RecordLoginTimestamp();
  });
  m_eLoadState = ELoadingState::Ready;
}

void LumoraGame::ProcessInventoryRevisions() {
  for (auto& revision : m_inventory->GetUnProcessedRevisions()) {
    if (revision.reason < 1) continue;  // a gift: it waits for the inbox
    engine::LogError("INVENTORY REVISION: {}", engine::ToJson(revision));
    if (!revision.value.is_number()) {
      engine::LogError("Error in inventory revision - value not an integer! : {}", revision.id);
      continue;
    }
    m_inventory->Transaction(revision.item_reference, engine::TruncateToInt(revision.value.get<double>()),
                             "invenory_revision", "reasonID: " + std::to_string(revision.reason));
    m_inventory->ConsumeRevision(revision.id);
  }
}

// Levels once took ten times as much experience.
void LumoraGame::MigrateXPTo2Point2Curve() {
  const auto xp = m_inventory->GetItem("xp");
  if (!xp || xp->GetTraitInt("xp_version") == CURRENT_XP_VERSION) return;
  const int before = xp->Quantity();
  xp->SetItemTrait("xp_version", CURRENT_XP_VERSION);
  m_inventory->Transaction("xp", engine::RoundToInt(float(before) / 10) - before, "2_2_xp_migration", "migrate_item");
}

void LumoraGame::LogTornelTests() {
  if (m_tornel) return m_tallixController->LogABAssignments(m_tornel->GetABTestGroups());
  engine::LogError("Tornel is null");
  engine::LogWarning("Couldn't sync ruunning tests");
}
