#pragma once
#include "events/leagues/League.h"
#include "ui/texts/Translate.h"

// "Gold II" in the player's language.
inline std::string GetTierName(const League::Tier& tier) {
  return Translate(tier.m_divisionData->displayName) + " " +
         League::Tier::ToRomanNumeral(tier.m_tierData->displayNumber);
}
