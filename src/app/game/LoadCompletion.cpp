// What follows each load: first steps of a new player, repairs of what older versions left, and who is told.
//
// Each step may run again after the next load and then changes nothing. One that fails stops no other, since whoever
// waits on the splash screen must get into the game.
#include "accounts/login/GoogleGameServices.h"
#include "accounts/social/FacebookGraph.h"
#include "analytics/CasualTallix.h"
#include "bonuses/PlayerBonusController.h"
#include "bonuses/gifts/MessageRewards.h"
#include "core/DictionaryExtensions.h"
#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "core/scenes/CasualSceneManager.h"
#include "economy/player/UserProfiler.h"
#include "economy/wallet/InventoryDefaults.h"
#include "economy/wallet/LMInventoryController.h"
#include "economy/wallet/PlayerItems.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/draw/Canvas.h"
#include "events/collections/CollectionEvents.h"
#include "events/collections/OldCollectionItems.h"
#include "refdata/Features.h"
#include "refdata/TornelController.h"
#include "screens/store/LocalVideos.h"
#include "ui/popups/OkPopup.h"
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

// Its quantity tells, not whether it is there: asking for an item makes it.
bool LumoraGame::HasStartingItems() const { return m_inventory->QuantityOfItem(PlayerDataItem::mc_sReference) > 0; }

void LumoraGame::QueryInventory(OnDone onComplete) { AskForInventory(std::move(onComplete), 3); }

// Who has played here before can go on without the service. Who is new, or whose file can't be read, has nothing to
// play with until it answers.
void LumoraGame::AskForInventory(OnDone onComplete, int tries) {
  CasualGame::QueryInventory(engine::Bind(this, [this, onComplete, tries](bool success) {
    if (lumoraInventory->HasServiceAnswered() || HasStartingItems()) return onComplete(success);
    auto askAgain = [this, onComplete](int times) {
      return engine::Bind(this, [this, onComplete, times] { AskForInventory(onComplete, times); });
    };
    if (tries > 1) return VexoTimer::SetTimeout(1, askAgain(tries - 1));
    auto* canvas = CasualSceneManager::GetCanvas();
    if (!canvas) return VexoTimer::SetTimeout(1, askAgain(1));
    NetworkErrorPopup::Create(nullptr, &canvas->GetObject(), askAgain(3), "",
                              lumoraInventory->IsUnread()
                                  ? "Your saved game can't be read right now. Try again, or connect to the network."
                                  : "You need a network connection to collect your first coins",
                              "Retry");
  }));
}

void LumoraGame::LoadInventoryDefaults(OnDone onComplete) {
  // Without the service's word nobody knows whether this player is new.
  if (lumoraInventory->HasServiceAnswered() && !HasStartingItems()) {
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
  Guard("old collections", [&] {
    for (auto& event : m_collectionEvents->GetAllCollections()) TakeOldCollectionItems(*event, *m_inventory);
  });
  Guard("analytics", [&] { m_tallixController->LogApplicationOpen(); });
  Guard("analytics", [&] { LogTornelTests(); });
  Guard("social network", [&] { m_facebookGraph->QueryOwnData(); });
  Guard("bonuses", [&] { m_playerBonus->UpdateFromInventory(); });
  Guard("login time", [&] {
    if (m_userProfiler && m_userProfiler->m_bInitialized) m_userProfiler->RecordLoginTimestamp();
  });
  Guard("videos", [&] {
    if (m_features->GetValue("platform_video_ads"))
      m_adController->SetExternalProvider(std::make_unique<LocalVideos>(IsOnlineAndTimeValid()));
  });
  m_eLoadState = ELoadingState::Ready;
}

void LumoraGame::ProcessInventoryRevisions() {
  for (auto& revision : m_inventory->GetUnProcessedRevisions()) {
    engine::LogError("INVENTORY REVISION: {}", engine::ToJson(revision));
    if (revision.IsGift()) {
      m_messageRewards->PassOn(revision);
      continue;
    }
    const auto delta = DictionaryExtensions::ToInt(revision.value);
    if (!delta) {
      engine::LogError("Error in inventory revision - value not an integer! : {}", revision.id);
      continue;
    }
    m_inventory->Transaction(revision.item_reference, *delta, "invenory_revision",
                             "reasonID: " + std::to_string(revision.reason));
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
