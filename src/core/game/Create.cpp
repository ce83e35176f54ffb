// Makes every service. The order is binding: it is the order in which services are initialised, loaded, updated and told
// of fresh data, and each is handed those made before it.
#include <clocale>

#include "core/CasualGame.h"
#include "core/device/CasualEnvironment.h"
#include "core/device/Device.h"
#include "core/scenes/CasualSceneManager.h"
#include "core/web/NetworkStatusCentre.h"
#include "core/web/VexoTimeController.h"
#include "core/web/VexoWebController.h"
#include "engine/base/Log.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "refdata/TornelController.h"

void CasualGame::Create() {
  std::setlocale(LC_ALL, "C");   // numbers and dates are written one way, whatever the device's language
  VexoCore::Create();
  const ::WebSend webSend = [this](std::shared_ptr<WebRequest> request) { WebSend(std::move(request)); };

  m_vexoDevice = Own(std::make_unique<Device>());
  m_environment = CreateEnvironment();
  if (!m_environment) {
    engine::LogError("The build ships no environment record, so no service can be reached");
    m_environment = std::make_shared<CasualEnvironment>();
  }
  m_vexoWebController = Own(std::make_unique<VexoWebController>(GetWebConfig(), [this] { return IsOnline(); }));

  m_time = Register(std::make_unique<VexoTimeController>(webSend));
  m_networkStatus = Register(std::make_unique<NetworkStatusCentre>(*m_time));

  m_dataStoreController = Own(CreateDataStoreController());
  m_dataStoreController->GetBaseDataStore().SetTestGroupCallback([this] { return GetAltValueDrivers(); });
  RegisterController(*m_dataStoreController);

  m_sceneManager = Own(CreateSceneManager());
  m_sceneManager->SetParentGame(this);
  RegisterController(*m_sceneManager);

  m_tornel = Register(std::make_unique<TornelController>(
      m_environment->tornelURL,
      TornelController::Callbacks{.GetEntityID = [this](TornelEntityType type) { return GetEntityID(type); },
                                  .GetVersion = [this] { return GetVersion(); },
                                  .GetPlatform = [this] { return GetPlatform(); },
                                  .GetUserCreatedAt = [this] { return GetUserCreatedAt(); }},
      webSend));
  m_features = Register(std::make_unique<Features>(m_dataStoreController));
  m_gameSettings = Register(std::make_unique<Casual::GameSettings>(m_dataStoreController));
}
