/*
 * Opens the popups, rewards, toasts and moving widgets of the gallery, each from its own button
 * handler. OnStart gives the scene its game and activates it, then initializes the views with that
 * scene; the toast comes after them because it needs the active view. Popups are created with
 * m_views and m_popups, and most report their outcome through Answer, which writes it on the
 * screen.
 */
#include "gallery/views/ViewsGallery.h"

#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "core/device/CasualEnvironment.h"
#include "economy/items/ItemController.h"
#include "engine/ui/Input.h"
#include "ui/popups/CarouselPopup.h"
#include "ui/popups/NoButtonPopup.h"
#include "ui/popups/OkPopup.h"
#include "ui/popups/URLImagePopup.h"

COMPONENT_FIELDS(ViewsGallery, m_scene, m_views, m_popups, m_wallet, m_badge, m_list, m_answer, m_toast, m_toastText)

void ViewsGallery::OnStart() {
  m_scene->SetActiveGame(LumoraGame::Get().Get());
  m_scene->GetObject().SetActive(true);
  m_views->Initialize(*m_scene);
  m_wallet->SpinToValue(1'284'500, false);
  m_toast->Initialize(*m_views->GetActiveView());
  m_toasters = std::make_unique<ToasterManager>(*LumoraGame::Get()->m_features);
}

void ViewsGallery::OnFrame(float) {
  if (!engine::Input::Get().WentBackDown()) return;
  // One press closes the front popup alone, so stacked popups take one press each; without a popup
  // nothing happens.
  if (auto* popup = PopupView::GetFrontMostPopup()) popup->ClosePopup();
}

void ViewsGallery::Ask() {
  OkPopup::CreateWithOkCancel(m_views.Get(), m_popups.Get(), "Quit Game?", "",
                              engine::Bind(this, [this] { Answer("OK"); }),
                              engine::Bind(this, [this] { Answer("Cancel"); }));
}

void ViewsGallery::Tell() {
  OkPopup::CreateWithOk(m_views.Get(), m_popups.Get(),
                        "Transaction Successful. You will receive your items momentarily.",
                        "PopupContents/SuccessContent", engine::Bind(this, [this] { Answer("OK"); }), "OK");
}

void ViewsGallery::Retry() {
  NetworkErrorPopup::Create(m_views.Get(), m_popups.Get(), engine::Bind(this, [this] { Answer("Retry"); }), "",
                            "Network connection not found", "Retry");
}

void ViewsGallery::Wait() {
  NoButtonPopup::Create(m_views.Get(), m_popups.Get(), "Please wait while we contact the store.", "", 3);
}

void ViewsGallery::Picture() {
  URLImagePopup::Create(m_views.Get(), m_popups.Get(),
                        LumoraGame::Get()->m_environment->assetHost + "/lumora/images/beach.png",
                        engine::Bind(this, [this] { Answer("Closed"); }), false);
}

void ViewsGallery::Carousel() {
  CarouselPopup::Create(m_views.Get(), m_popups.Get(),
                        {"stages/coconut-cove/tile", "stages/castle-dream/tile", "stages/magma-peak/tile"})
      ->Show();
}

void ViewsGallery::Rewards() {
  auto game = LumoraGame::Get();
  // Every call starts a fresh queue in place of the earlier one. It is kept in a member because
  // the callback comes after this method has returned.
  m_rewards = std::make_unique<LMRewardWindowQueue>(m_views.Get());
  m_rewards->AddReward(game->m_items->Get("tokens")->GetFinalRewards(50), "gallery", "gems", 1);
  m_rewards->ShowNext(engine::Bind(this, [this] { Answer("Collected"); }));
}

void ViewsGallery::Queue() {
  // Receives whether more popups wait, which picks the text of the answer.
  m_queue = std::make_unique<PopupQueue>([this](bool hasMore) { Answer(hasMore ? "More to come" : "That's all"); });
  for (const char* message : {"One after", "the other"}) {
    auto* popup = PopupView::Create<OkPopup>("OkPopupTemplate", m_views.Get(), m_popups.Get());
    // Closing a popup reports to the queue, which is how the queue learns that it may move on. The
    // lambda looks up m_queue at that time, so the member must still hold the queue.
    popup->Setup(message, nullptr, engine::Bind(this, [this] { m_queue->CloseCallback(); }), {});
    m_queue->Add(popup);
  }
  // Comes after both have been added, so the first popup already has a successor.
  m_queue->ShowNext();
}

void ViewsGallery::Toast() {
  // One number serves the badge, the text and the key, so that each call makes a new key:
  // "gallery_1", then "gallery_2".
  const std::string count = std::to_string(++m_news);
  m_badge->SetBadge(true, count);
  m_toasters->AddNotification("Goal reached", "Call number " + count, "gallery_" + count);
  auto notice = m_toasters->GetLatestNotification();
  // There may be no notification to show, and then the toast stays as it is.
  if (!notice) return;
  m_toastText->ShowWords(notice->m_title + ": " + notice->m_text);
  m_toast->Show();
  VexoTimer::SetTimeout(m_toast.Get(), 2, [toast = m_toast.Get()] { toast->Hide(); });
}

// Adds to the value that the spinner reports: from 1,284,500, a win of 48,250 leads to 1,332,750.
void ViewsGallery::Spin(int by) { m_wallet->SpinToValue(m_wallet->GetValue() + by, true); }

void ViewsGallery::ScrollOn() {
  constexpr int kPlaces = 8, kStep = 440;
  // Places run from 0 to 7 and then start over. Place 1 gives the target -440, place 7 gives
  // -3080, and the next step returns to 0.
  m_place = (m_place + 1) % kPlaces;
  m_list->SetAutoScrollTarget(float(-m_place * kStep), 0, false);
}
