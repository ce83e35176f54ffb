/*
 * Numbers the kinds of power-up and gives them their names in JSON.
 */
#pragma once
#include "engine/base/Record.h"

enum class PowerupType : std::int32_t {
  /* Being -1, it lets ExtraDaub start at 0; the JSON names below leave it out. */
  Unset = -1,
  ExtraDaub,
  DoubleDaub,
  InstantBingo,
  XpTile,
  CoinTile,
  GemTile,
  MasteryTile,
  BonusRoundTile
};
JSON_ENUM(PowerupType, ExtraDaub, DoubleDaub, InstantBingo, XpTile, CoinTile, GemTile, MasteryTile, BonusRoundTile)
