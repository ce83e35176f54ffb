/*
 * Fills two tiles with the level, coins and gems of two players, and passes the choice between
 * them to the callback once the popup has hidden.
 */
#include "screens/base/WhichPlayerPopup.h"

#include "engine/scene/SceneFile.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(WhichPlayerPopup, m_own, m_other)

WhichPlayerPopup* WhichPlayerPopup::Create(CasualViewController* controller, engine::Object* parent,
                                           const PlayerSummary& own, const PlayerSummary& other, OnChosen onChosen) {
  auto* popup = PopupView::Create<WhichPlayerPopup>("WhichPlayerPopup", controller, parent);
  if (!popup) return nullptr;
  // Both tiles are built alike, so the same paths serve for each.
  for (auto& [tile, player] : {std::pair(popup->m_own.Get(), own), std::pair(popup->m_other.Get(), other)}) {
    const auto write = [&tile = *tile](const char* path, const std::string& words) {
      engine::FindInScope(tile, path)->Get<LMText>()->ShowWords(words);
    };
    write("Level/Amount", Translate("LEVEL {0}", {std::to_string(player.level)}));
    write("Coins/Amount", TextHelper::AddThousandsSeperators(player.coins));
    write("Gems/Amount", TextHelper::AddThousandsSeperators(player.gems));
  }
  popup->m_onChosen = std::move(onChosen);
  popup->Show();
  return popup;
}

// Taking the callback out of m_onChosen makes the first choice final: a second tap finds it empty
// and does nothing. The lambda holds its own copy for the time after hiding.
void WhichPlayerPopup::Choose(bool goesOver) {
  if (const auto onChosen = std::exchange(m_onChosen, nullptr)) Hide([=] { onChosen(goesOver); });
}
