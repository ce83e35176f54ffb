// The game, for tests of what its screens show and play.
//
//   MediaGame game;
//   game.store.Data().Localizations_2_1->SetDocuments({...});
//   game.texts.OnDataUpdated();
#pragma once
#include "assets/AssetBundleController.h"
#include "engine/ui/Dispatch.h"
#include "kit/RealGame.h"
#include "refdata/Features.h"
#include "ui/texts/Localizations.h"
#include "ui/tweens/VexoAnim.h"

class MediaGame : public RealGame {
 public:
  MediaGame() { engine::AddInput(world); }

  LMDataStoreController& store = static_cast<LMDataStoreController&>(*game->m_dataStoreController);
  Features& features = *game->m_features;
  AssetBundleController& assets = *game->m_assetController;
  VexoAnim& anim = *game->m_vexoAnim;
  Localizations& texts = *game->m_localization;
};
