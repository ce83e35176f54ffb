// The game with what its screens show and play: texts, tweens, bundles. Tables are filled by the test.
//
//   MediaGame game;
//   game.store.Data().Localizations_2_1->SetDocuments({...});
//   game.texts.OnDataUpdated();
#pragma once
#include "assets/AssetBundleController.h"
#include "assets/RemoteBundles.h"
#include "kit/TestGame.h"
#include "refdata/Features.h"
#include "refdata/LMDataStoreController.h"
#include "ui/texts/Localizations.h"
#include "ui/tweens/VexoAnim.h"

class MediaGame : public TestGame {
 public:
  explicit MediaGame(const std::string& remoteURL = "") : assets(remoteURL, &bundles) {
    store.Initialize();
    assets.Initialize();
    anim.Initialize();
    game->m_features = &features;
    game->m_remoteBundles = &bundles;
    game->m_assetController = &assets;
    game->m_vexoAnim = &anim;
    game->m_localization = &texts;
  }

  void Step(float seconds = 0.1f, int frames = 1) {
    for (; frames > 0; --frames) {
      TestGame::Step(seconds);
      anim.Update(seconds);
      assets.Update(seconds);
    }
  }

  LMDataStoreController store{{.currentVersion = Version(1, 5)}};
  Features features{&store};
  RemoteBundles bundles{&store};
  AssetBundleController assets;
  VexoAnim anim;
  Localizations texts{&store};
};
