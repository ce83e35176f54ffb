// How a round plans its power-ups: not at all, the cells of all of them, or only those of daubs and instant bingos.
#pragma once
#include "engine/base/Record.h"

enum class RNGPowerups { Off, On, Alt };
JSON_ENUM(RNGPowerups, Off, On, Alt)
