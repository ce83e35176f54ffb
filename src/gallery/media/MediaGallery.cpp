/*
 * Shows tweens, texts, music, ball calls and downloads side by side on one screen. OnStart creates
 * the image cacher, the looping tweens and the countdown, and OnFrame then refreshes the counters
 * about once a second and the download display in every frame. The button handlers pass their work
 * to the controllers of the running LumoraGame, so that game must exist before this component
 * starts. Ball calls keep themselves going through a callback, with m_ball as their only state.
 */
#include "gallery/media/MediaGallery.h"

#include "assets/AssetBundleController.h"
#include "core/LumoraGame.h"
#include "core/device/CasualEnvironment.h"
#include "core/web/VexoTimeController.h"
#include "engine/platform/Files.h"
#include "ui/sound/LMSoundController.h"
#include "ui/texts/LMLocalization.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/TextHelper.h"

using engine::Object;
using EventKey = LMSoundEvents::EventKey;

COMPONENT_FIELDS(MediaGallery, m_curves, m_curve, m_straight, m_bent, m_counter, m_countdown, m_language, m_bar,
                 m_bundles, m_picture)

void MediaGallery::OnStart() {
  m_images = std::make_unique<VexoImageCacher>();
  AddCurves();
  MoveAlong(*m_straight, VexoAnimTraversalType::Linear);
  MoveAlong(*m_bent, VexoAnimTraversalType::Bezier);
  auto* clock = LumoraGame::Get()->m_time;
  // 86405 seconds are one day and five seconds, so the countdown drops below a full day soon after
  // the start. The end is reckoned on the same clock that the timer is given.
  m_timer = std::make_unique<CountDownTimer>(clock->UtcNow() + engine::TimeSpan::Seconds(86405), clock);
  m_startCount = LumoraGame::Get()->m_assetController->GetTotalPackageDownloads();
}

void MediaGallery::OnDestroy() {
  // The cacher is made in OnStart, so there is none if the object goes before that.
  if (m_images) m_images->Dispose();
}

void MediaGallery::OnFrame(float seconds) {
  m_sinceCount += seconds;
  if (m_sinceCount > 1) {
    m_sinceCount = 0;
    m_counter->SetText(TextHelper::AddThousandsSeperators(m_count += 1250), false, true);
    m_countdown->ShowWords(m_timer->GetTimerString());
  }
  auto* assets = LumoraGame::Get()->m_assetController;
  // Holds the highest number of downloads seen since the last reset. Packages that join later
  // raise it, while finished ones do not lower it, so progress is measured against the whole
  // batch: 3 left after a peak of 5 still passes 5.
  m_startCount = std::max(m_startCount, assets->GetTotalPackageDownloads());
  m_bar->SetValue(assets->GetTotalDownloadProgress(m_startCount));
  m_bundles->ShowWords(fmt::format("{} to come, {} pictures and sounds here", assets->GetTotalPackageDownloads(),
                                   assets->GetAssetPathsMatching("").size()));
}

// ---------- tweens

void MediaGallery::AddCurves() {
  for (auto& [name, type] : engine::JsonEnumNames<VexoAnimEaseType>::values) {
    // Stops at the first type beyond EaseInOutSin, which relies on the names being listed in
    // rising order of their values.
    if (type > VexoAnimEaseType::EaseInOutSin) break;
    Object* row = Object::Copy(*m_curve, m_curves.Get());
    row->SetActive(true);
    row->GetInChildren<engine::Text>()->SetText(std::string(name));
    auto there = VexoAnim::Get()->GenerateAnchoredTranslate(row->FindChild("Ball"), {300, 0}, 2, {.curveType = type});
    there->Loop(true);
    VexoAnim::Get()->AddAnimation(there);
  }
}

void MediaGallery::MoveAlong(Object& place, VexoAnimTraversalType way) {
  const std::vector<engine::Vec3> path{{-90, -110}, {-60, 120}, {90, 60}};
  auto tween = VexoAnim::Get()->GenerateAnchoredTranslate(place.FindChild("Ball"), path, 2, {}, way);
  tween->Loop(true);
  VexoAnim::Get()->AddAnimation(tween);
  for (float progress = 0; progress <= 1; progress += 0.05f) {
    Object* dot = Object::Copy(*place.FindChild("Dot"), &place, true);
    // Asks the tween itself for points on the path, in steps of 0.05, so that the dots trace the
    // line or curve on which the ball travels.
    dot->GetRect()->SetAnchoredPosition(tween->TraversePoints(path, progress).Flat());
    dot->SetActive(true);
  }
}

// ---------- texts

void MediaGallery::NextLanguage() {
  auto* texts = LumoraGame::Get()->m_localization;
  constexpr int kCount = int(engine::JsonEnumNames<Localizations::LanguageKey>::values.size());
  // Steps to the next value and wraps from the last to 0. This needs the language keys to be
  // numbered from 0 without gaps, as the count of names serves as the limit.
  texts->SetCurrentLanguage(Localizations::LanguageKey((int(texts->GetActiveLanguage()) + 1) % kCount));
  m_language->SetText(std::string(engine::EnumName(texts->GetActiveLanguage())), false, true);
}

// ---------- sounds

void MediaGallery::StopMusic() {
  auto* audio = LumoraGame::Get()->audioController;
  audio->StopLobbyMusic();
  audio->StopGameMusic();
  audio->StopBonusMusic();
}
void MediaGallery::LobbyMusic() {
  StopMusic();
  LumoraGame::Get()->audioController->StartLobbyMusic();
}
void MediaGallery::RoundMusic() {
  StopMusic();
  LumoraGame::Get()->audioController->StartGameMusic("0");
}
void MediaGallery::BonusMusic() {
  StopMusic();
  LumoraGame::Get()->audioController->StartBonusMusic();
}
void MediaGallery::CallBalls() {
  // 75 means that no run is under way, and only then is a first call needed. In the middle of a
  // run, say at 30, setting m_ball to 0 is enough: the pending callback goes on from the first
  // ball.
  bool isCalling = m_ball < 75;
  m_ball = 0;
  if (!isCalling) CallNextBall();
}
void MediaGallery::CallNextBall() {
  if (m_ball >= 75) return;
  // The event receives 0 to 74. m_ball already holds the next number when the callback comes, and
  // the check above ends the chain at 75.
  LumoraGame::Get()->audioController->FireSoundEvent(EventKey::OnBallCalled, m_ball++, SoundCategory::BingoCaller, -1,
                                                     engine::Bind(this, [this] { CallNextBall(); }));
}
void MediaGallery::MuteMusic() {
  auto* audio = LumoraGame::Get()->audioController;
  audio->SetCategoryMuted(SoundCategory::BGM, !audio->CategoryMuted(SoundCategory::BGM));
}
void MediaGallery::MuteCaller() {
  auto* audio = LumoraGame::Get()->audioController;
  audio->SetCategoryMuted(SoundCategory::BingoCaller, !audio->CategoryMuted(SoundCategory::BingoCaller));
}

// ---------- what comes from the network

void MediaGallery::FetchVoices() {
  // Forgets the peak of earlier downloads; OnFrame builds it up anew from this batch.
  m_startCount = 0;
  LMLocalization::DownloadCulture("");  // of every language
}
void MediaGallery::FetchAgain() {
  std::filesystem::remove_all(engine::FolderPath(engine::Folder::Cache) / "bundles");
  m_startCount = 0;
  for (auto& name : {"portraits", "store_art"}) {
    // The files were deleted above, so the bundle's status is set back before it is requested
    // again.
    LumoraGame::Get()->m_assetController->GetBundle(name)->status = AssetBundleData::Status::NotInitialized;
    LumoraGame::Get()->m_assetController->DownloadAssetBundle(name);
  }
}
void MediaGallery::ShowPicture() {
  m_images->DownloadImage(LumoraGame::Get()->m_environment->assetHost + "/lumora/images/beach.png",
                          engine::Bind(this, [this](bool success, const engine::Sprite& sprite) {
                            // After a failed download the picture keeps the sprite it had.
                            if (!success) return;
                            m_picture->SetSprite(sprite);
                            VexoAnim::Get()->ChangeColor(m_picture, engine::Color(), 0.3f);
                          }));
}
