// The banks of this game's sounds.
#pragma once
#include "ui/sound/VexoSoundData.h"

class LMSoundBankData : public VexoSoundBankData {
 public:
  Info GetSoundBankInfo() const override;
};

class LMSoundData : public VexoSoundData {
 protected:
  std::unique_ptr<VexoSoundBankData> InitializeSoundBankData() const override {
    return std::make_unique<LMSoundBankData>();
  }
};
