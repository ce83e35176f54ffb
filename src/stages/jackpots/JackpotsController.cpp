/*
 * Looks up a jackpot's record and wraps it in an object that shares ownership of the record.
 */
#include "stages/jackpots/JackpotsController.h"

std::shared_ptr<Jackpot> JackpotsController::Get(const std::string& reference) const {
  auto record = Data().Jackpots()->Get(reference);
  return record ? std::make_shared<Jackpot>(m_game, std::move(record)) : nullptr;
}
