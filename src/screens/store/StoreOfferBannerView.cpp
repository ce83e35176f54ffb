/*
 * Offers the player a video for coins and pays once it has been watched to the end. Setup decides
 * whether the banner is seen, then a refresh about once a second swaps the button and its coins
 * for the time until the next view. A click checks the limit again, since what is on screen may be
 * up to a second old, and leaves payment to a callback that runs when the video closes.
 */
#include "screens/store/StoreOfferBannerView.h"

#include "core/LumoraGame.h"
#include "economy/items/ItemView.h"
#include "screens/base/LMCasualViewController.h"
#include "store/videos/AdConfigs.h"
#include "store/videos/AdsController.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/CountDownTimer.h"

COMPONENT_FIELDS(StoreOfferBannerView, m_button, m_timeRemainingText, m_coins, m_coinAmountText)

void StoreOfferBannerView::Setup(LMCasualViewController& controller, LumoraGame& game, std::function<void()> onPaid) {
  m_controller = &controller;
  m_game = &game;
  m_onPaid = std::move(onPaid);
  GetObject().SetActive(game.m_adConfigs->GetAvailableAdConfig(false) != nullptr);
  RefreshAdState();
}

void StoreOfferBannerView::OnFrame(float seconds) {
  m_fRefreshTime -= seconds;
  if (m_fRefreshTime <= 0) RefreshAdState();
}

void StoreOfferBannerView::RefreshAdState() {
  m_fRefreshTime = 1;
  const auto config = m_game->m_adConfigs->GetAvailableAdConfig(false);
  // With a maximum of 3, a count of 2 still shows the button, while a count of 3 shows the waiting
  // time.
  const bool isAvailable = config && config->GetAdViewCount() < config->MaxAdViews();
  m_button->GetObject().SetActive(isAvailable);
  m_coins->SetActive(isAvailable);
  m_timeRemainingText->GetObject().SetActive(!isAvailable);
  if (!config) return;
  m_coinAmountText->ShowNumber(config->PayoutQuantity());
  // A next view at 1000 and a clock at 940 give 60 seconds; once the moment has passed the text is
  // blank, not negative.
  const int seconds = config->GetNextViewTime() - m_game->GetTime();
  m_timeRemainingText->ShowWords(seconds > 0 ? CountDownTimer::FormatTime(engine::TimeSpan::Seconds(seconds)) : "");
}

void StoreOfferBannerView::OnClick() {
  auto config = m_game->m_adConfigs->GetAvailableAdConfig(false);
  if (!config || config->GetAdViewCount() >= config->MaxAdViews()) return;
  // What was watched is paid, also when the store has been left meanwhile.
  m_game->m_adController->DisplayVideoAd(
      [game = m_game, config, screen = m_controller, onPaid = m_onPaid](AdsController::AdShowState state,
                                                                        const std::string& item, int amount) {
        if (state != AdsController::AdShowState::Finished || !game) return;
        RewardGroup reward;
        reward.AddReward(item, amount);
        game->Transaction(reward, "ads", "store_view");
        config->TrackWatchedAd();
        // onPaid is run through the popup, so it is skipped together with it when the screen is
        // gone.
        if (!screen) return;
        OkPopup::CreateWithOk(screen.Get(), &screen->GetObject(),
                              "Thanks for watching! You will receive your items momentarily.",
                              "PopupContents/SuccessContent", onPaid, "OK");
      },
      m_game->SoftCurrencyName(), config->PayoutQuantity());
}
