// The large pictures by which events show in the lobby.
#pragma once
#include "refdata/DepotController.h"
#include "refdata/records/LobbyRecords.h"

class LobbyBanner {
 public:
  explicit LobbyBanner(RDLobbyBanner data) : m_data(std::move(data)) {}
  const RDLobbyBanner m_data;

  // How often the player has seen it with that event. The device remembers this of twenty events; the first question
  // about another one makes it forget the one that ends first.
  static int GetShowCount(const std::string& gameEventReference, int resourceEndTime);
  static void IncrementShowCount(const std::string& gameEventReference);  // only of an event that it remembers
  static void ResetShowCount(const std::string& gameEventReference);

 private:
  static constexpr int MAX_BANNER_PREFS = 20;
  static int FindSlot(const std::string& gameEventReference);  // -1: none
};

class LobbyBanners : public DepotController {
 public:
  explicit LobbyBanners(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDLobbyBanner>) {}
  std::shared_ptr<const LobbyBanner> Get(const std::string& lobbyBannerReference) const;  // none without a record
};
