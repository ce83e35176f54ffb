/*
 * Fetches each voice bundle whose name ends with the language code; "de" finds caller_default_de,
 * while "en" finds none.
 */
#include "ui/texts/LMLocalization.h"

#include "assets/AssetBundleController.h"
#include "core/CasualGame.h"

void LMLocalization::DownloadCulture(std::string_view lang) {
  auto game = CasualGame::Get();
  if (!game || !game->m_assetController) return;
  for (auto bundle : m_languageBundles)
    if (bundle.ends_with(lang)) game->m_assetController->DownloadAssetBundle(std::string(bundle));
}
