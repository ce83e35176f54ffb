/*
 * Runs the game's start-up steps in sequence on waking, then opens the asset controller for
 * packages and downloads.
 */
#include "gallery/media/GalleryGame.h"

#include "assets/AssetBundleController.h"

COMPONENT_FIELDS(GalleryGame)

void GalleryGame::OnWake() {
  LumoraGame::OnWake();
  Create();
  Initialize();
  LoadContent({});
  VexoCore::OnDataUpdated();
  m_assetController->bReadyToLoadPackages = m_assetController->bReadyToNetworkDownload = true;
}
