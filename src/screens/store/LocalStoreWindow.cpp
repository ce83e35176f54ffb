#include "screens/store/LocalStoreWindow.h"

#include <fmt/format.h>

#include "core/scenes/CasualSceneManager.h"
#include "engine/draw/Canvas.h"

COMPONENT_FIELDS(LocalStoreWindow, m_productText, m_priceText)

void LocalStoreWindow::Ask(const PlatformStore::Product& product, OnAnswer onAnswer) {
  auto* canvas = CasualSceneManager::GetCanvas();
  auto* window = canvas ? PopupView::Create<LocalStoreWindow>("store/payment", nullptr, &canvas->GetObject()) : nullptr;
  if (!window) return onAnswer(Answer::Cancel);
  window->m_onAnswer = std::move(onAnswer);
  window->m_productText->SetText(product.localizedTitle, true);
  window->m_priceText->ShowWords(fmt::format("{:.2f} {}", product.localizedPrice, product.isoCurrencyCode));
  window->Show();
}

void LocalStoreWindow::End(Answer answer) {
  if (auto onAnswer = std::exchange(m_onAnswer, nullptr)) Hide([=] { onAnswer(answer); });
}

// The screen went before the player had answered.
void LocalStoreWindow::OnDestroy() {
  PopupView::OnDestroy();
  if (auto onAnswer = std::exchange(m_onAnswer, nullptr)) onAnswer(Answer::Cancel);
}
