/*
 * Shows a tag or its translation, and can bounce when it changes. SetText stores the tag and both
 * choices, and UpdateText turns them into the words on the screen. OnStart does the same for a
 * text that hasn't been updated yet, and UpdateAll repeats it for localized texts.
 */
#include "ui/texts/LMText.h"

#include "core/CasualGame.h"
#include "core/device/CasualEnvironment.h"
#include "engine/scene/World.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/TextHelper.h"
#include "ui/tweens/LMAnimationExtensions.h"

COMPONENT_FIELDS(LocalizedText, (m_key, "TranslationKey"))
COMPONENT_FIELDS(LMText, (m_LocalizedTag, "localizedTag"), isLocalized, bounceTextOnUpdate, textScaleFactor,
                 durationOfAnimIntro, easeOfAnimIntro, durationOfAnimOutro, easeOfAnimOutro)

void LMText::SetText(const std::string& newLocalizationTag, bool bNeedsLocalization, bool bounce) {
  m_LocalizedTag = newLocalizationTag;
  isLocalized = bNeedsLocalization;
  bounceTextOnUpdate = bounce;
  UpdateText();
}

void LMText::OnStart() {
  if (bDirtyText) UpdateText();
}

void LMText::ShowNumber(std::int64_t number) { ShowWords(TextHelper::AddThousandsSeperators(number)); }

void LMText::UpdateText() {
  // Cleared here, so a text that was set before OnStart isn't set and bounced a second time.
  bDirtyText = false;
  if (!isLocalized) {
    Text::SetText(m_LocalizedTag);
  } else if (!m_LocalizedTag.empty()) {
    auto game = CasualGame::Get();
    std::string text;
    if (game && game->m_localization) text = game->m_localization->TranslateString(m_LocalizedTag);
    // TranslateString gives an empty text for an unknown reference. With the debug choice on, such
    // a tag shows in magenta.
    if (text.empty() && game && game->m_environment && game->m_environment->DebugLocalizationText) {
      SetColor({1, 0, 1, 1});
    }
    Text::SetText(text.empty() ? m_LocalizedTag : text);
  }
  if (bounceTextOnUpdate) ApplyBounceAnimation();
}

void LMText::UpdateAll() {
  if (!engine::World::Exists()) return;
  for (auto* object : engine::World::Get().GetAllObjects())
    if (auto* text = object->Get<LMText>(); text && text->isLocalized) text->UpdateText();
}

void LMText::FixBadAnimationCurves() {
  if (easeOfAnimIntro > VexoAnimEaseType::count) easeOfAnimIntro = VexoAnimEaseType::BounceIn;
  if (easeOfAnimOutro > VexoAnimEaseType::count) easeOfAnimOutro = VexoAnimEaseType::BounceOut;
}

void LMText::ApplyBounceAnimation() {
  auto* anim = VexoAnim::Get();
  if (!anim) return;
  // The running bounce has to end first, since the scale read below counts as the normal one. Read
  // at 1.1 in mid-bounce, it would give a peak of 1.21, and the text would grow with each change.
  if (m_chain && !m_chain->IsComplete()) m_chain->SkipAnimation();
  FixBadAnimationCurves();
  engine::Vec3 scale = GetObject().GetScale();
  engine::Vec3 peak{textScaleFactor.x * scale.x, textScaleFactor.y * scale.y, 1};
  m_chain =
      LMAnimationExtensions::BounceScale(*anim, &GetObject(), scale, peak, durationOfAnimIntro, durationOfAnimOutro,
                                         {.UpCurveType = easeOfAnimIntro, .SettleCurveType = easeOfAnimOutro});
}
