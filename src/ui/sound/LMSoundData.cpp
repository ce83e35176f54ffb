#include "ui/sound/LMSoundData.h"

#include "ui/sound/LMSoundEvents.h"

#define SOUND_NAME_(name) #name,

VexoSoundBankData::Info LMSoundBankData::GetSoundBankInfo() const {
  Info info = VexoSoundBankData::GetSoundBankInfo();
  info["MenuGeneral"] = {FOR_EACH(SOUND_NAME_, LM_MENU_SOUNDS)};
  info["Music"] = {FOR_EACH(SOUND_NAME_, LM_MUSIC_SOUNDS)};
  info["GameGeneral"] = {FOR_EACH(SOUND_NAME_, LM_GAME_SOUNDS)};
  info["BonusGeneral"] = {FOR_EACH(SOUND_NAME_, LM_BONUS_SOUNDS)};
  info["CollectionEvents"] = {"OnCollectionPointMerge"};
  info["ProcedurallyGenerated"] = {"OnBallCalled"};
  return info;
}
