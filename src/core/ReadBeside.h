// Reads beside the game what would make a frame too long, and hands it over in a later frame:
//
//   ReadBeside(this, [text] { return FromJson<Record>(text); }, [this](std::optional<Record> record) { ... });
//
// The work holds copies of all it needs, for whoever asked may be gone before it ends; then nothing is handed over.
// Work that fails is logged and hands over nothing.
#pragma once
#include <functional>
#include <future>
#include <memory>
#include <optional>

#include "core/VexoSubroutineController.h"
#include "engine/platform/SaveLater.h"

Routine CallOnceRead(std::shared_future<bool> isRead, std::function<void()> callback);

template <class Owner, class Work, class Take>
void ReadBeside(Owner* owner, Work work, Take take) {
  auto result = std::make_shared<std::optional<std::invoke_result_t<Work>>>();
  auto isRead = engine::ReadLater([result, work = std::move(work)]() mutable { result->emplace(work()); });
  auto hand = [result, take = std::move(take)]() mutable { take(std::move(*result)); };
  VexoSubroutineController::StartCoroutine(CallOnceRead(std::move(isRead), std::move(hand)), owner);
}
