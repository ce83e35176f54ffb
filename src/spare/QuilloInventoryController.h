// The inventory for a service that counts versions instead of handing out tokens. The versions stand where the tokens
// would, as texts, so that everything else works alike.
#pragma once
#include "economy/inventory/InventoryController.h"

namespace QuilloInventory {

class InventoryController : public Inventory::InventoryController {
 public:
  static constexpr int InitialClientInventoryVersion = 1;
  static constexpr int BadInventoryVersion = -1;

  InventoryController(string softCurrencyName, string hardCurrencyName, GetUserIDFunc userIDFunc,
                      LogItemTransaction tallix, GetCurrentTimeFuc currentTime, WebSend webInterface,
                      IncrementCounter metrics);

  void Initialize() override;
  bool LoadContent() override;
  void RunTheTerribleDefaultInitHack();  // sends everything while the service has nothing

  int InventoryVersion() const { return _localversion; }
  int ServerInventoryVersion() const { return _serverversion; }
  void SetServerVersion(int serverVersion);
  bool IsInventoryOutOfDate() const override { return _localversion < _serverversion; }
  void SetServerToken(const Token& serverToken) override;  // refused
  void SetBaseURL(const string& baseURL) override { m_QueryURL = baseURL; }
  void QueryInventoryToken(OnComplete onComplete) override;
  engine::JsonValue GetSaveStorageDict() const override;
  engine::OrderedMap<string, int> GetInventoryState() const;  // what there is any of

 protected:
  void SendInventoryRequest(std::shared_ptr<WebRequest> request) override;
  void OnSendComplete(bool success, const string& jsonText) override;
  bool parseJson(const string& json, bool fromServer) override;

 private:
  void SetInventoryVersion(int version);
  void SetServerInventoryVersion(int version);
  int _localversion = InitialClientInventoryVersion;
  int _serverversion = BadInventoryVersion;
};

}  // namespace QuilloInventory
