#include "gallery/media/GalleryGame.h"

#include "core/device/CasualEnvironment.h"
#include "engine/platform/Application.h"
#include "refdata/LMDataStoreController.h"
#include "ui/resources/AssetBundleController.h"
#include "ui/resources/RemoteBundles.h"
#include "ui/sound/LMSoundController.h"
#include "ui/texts/Localizations.h"
#include "ui/tweens/VexoAnim.h"

void GalleryGame::OnWake() {
  LumoraGame::OnWake();
  Create();
  VexoCore::Initialize();  // without the way through the splash screen
  VexoCore::LoadContent({});
  OnDataUpdated();
  audioController->Initialize(Resources());
  m_assetController->bReadyToLoadPackages = m_assetController->bReadyToNetworkDownload = true;
}

void GalleryGame::Create() {
  LumoraGame::Create();
  if (!m_remoteBundles) m_remoteBundles = Register(std::make_unique<RemoteBundles>(m_dataStoreController));
  if (!m_assetController) {
    m_assetController =
        Register(std::make_unique<AssetBundleController>(m_environment->assetRemoteURL, m_remoteBundles));
  }
  if (!m_vexoAnim) m_vexoAnim = Register(std::make_unique<VexoAnim>());
  if (!m_localization) m_localization = Register(std::make_unique<Localizations>(m_dataStoreController));
  if (!audioController) audioController = Register(std::make_unique<LMSoundController>());
}

std::unique_ptr<CasualDataStoreController> GalleryGame::CreateDataStoreController() {
  return std::make_unique<LMDataStoreController>(DataStoreController::Settings{
      .webSend = [this](std::shared_ptr<WebRequest> request) { WebSend(std::move(request)); },
      .currentVersion = Version::Parse(engine::GetProduct().version).value_or(Version())});
}
