// Makes every service. The order is binding: it is the order in which services are initialised, loaded, updated and
// told of fresh data, and each is handed those made before it.
#include <clocale>

#include "analytics/CasualTallix.h"
#include "analytics/UserAnalyticsController.h"
#include "analytics/delivery/MetricsController.h"
#include "analytics/events/RuntimeContext.h"
#include "core/CasualGame.h"
#include "core/device/CasualEnvironment.h"
#include "core/device/Device.h"
#include "core/scenes/CasualSceneManager.h"
#include "core/web/NetworkStatusCentre.h"
#include "core/web/VexoTimeController.h"
#include "core/web/VexoWebController.h"
#include "engine/base/Log.h"
#include "refdata/CasualDataStoreModel.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "refdata/TornelController.h"
#include "refdata/records/PlayerRecords.h"

void CasualGame::Create() {
  std::setlocale(LC_ALL, "C");  // numbers and dates are written one way, whatever the device's language
  VexoCore::Create();
  // The leading colons pick the function type, since plain WebSend names the game's own method
  // here. Services get copies of this call, and it holds a bare pointer to the game, so it must
  // not be called once the game is gone.
  const ::WebSend webSend = [this](std::shared_ptr<WebRequest> request) { WebSend(std::move(request)); };

  m_vexoDevice = Own(std::make_unique<Device>());
  m_environment = CreateEnvironment();
  if (!m_environment) {
    engine::LogError("The build ships no environment record, so no service can be reached");
    m_environment = std::make_shared<CasualEnvironment>();
  }
  // Being online is asked through a call, so the answer is that of the moment and not of start-up.
  m_vexoWebController = Own(std::make_unique<VexoWebController>(GetWebConfig(), [this] { return IsOnline(); }));

  m_time = Register(std::make_unique<VexoTimeController>(webSend));
  // Takes the time controller by reference, so that one must be made first.
  m_networkStatus = Register(std::make_unique<NetworkStatusCentre>(*m_time));

  // Owning and registering are separate steps here, which lets the callback for the test groups be
  // in place before the controller is registered. The scene manager below gets its parent game in
  // the same way.
  m_dataStoreController = Own(CreateDataStoreController());
  m_dataStoreController->GetBaseDataStore().SetTestGroupCallback([this] { return GetAltValueDrivers(); });
  RegisterController(*m_dataStoreController);

  m_sceneManager = Own(CreateSceneManager());
  m_sceneManager->SetParentGame(this);
  RegisterController(*m_sceneManager);

  // Comes before the Tallix controller, which is handed the pointer to it.
  m_metricsController = Register(
      std::make_unique<MetricsController>(m_environment->clientMetricsServiceUrl, m_environment->clientMetricsAPIKey));
  m_tallixController = Register(std::make_unique<CasualTallix>(*this, CreateTallixContext(), SoftCurrencyName(),
                                                               HardCurrencyName(), m_metricsController));

  // The player's id, the version, the platform and the creation time are handed over as calls, not
  // values, so nothing has to be known yet while the services are being made.
  m_tornel = Register(std::make_unique<TornelController>(
      m_environment->tornelURL,
      TornelController::Callbacks{.GetEntityID = [this](TornelEntityType type) { return GetEntityID(type); },
                                  .GetVersion = [this] { return GetVersion(); },
                                  .GetPlatform = [this] { return GetPlatform(); },
                                  .GetUserCreatedAt = [this] { return GetUserCreatedAt(); }},
      webSend));
  m_features = Register(std::make_unique<Features>(m_dataStoreController));
  // Collects the names anew at each call, so it follows the data that is there at that time.
  // Without data the list is empty.
  auto profileFields = [this] {
    std::vector<std::string> names;
    if (auto* data = CasualData())
      for (auto& field : data->UserProfileFields()->GetDocuments()) names.push_back(field->fieldName);
    return names;
  };
  m_userAnalyticsController = Register(std::make_unique<UserAnalyticsController>(
      m_environment->userAnalyticsURL, [this] { return GetUserID(); }, [this] { return m_time->CurrentUnixTime(); },
      webSend, profileFields));
  m_gameSettings = Register(std::make_unique<Casual::GameSettings>(m_dataStoreController));
}
