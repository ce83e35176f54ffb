/*
 * A table from class names to makers, built at its first use, so static initialisers in other
 * files can register in whatever order they run.
 */
#include "engine/motion/StateHook.h"

#include <map>

namespace engine {
namespace {
auto& Makers() {
  static std::map<std::string_view, StateHookMaker> makers;  // filled before main() starts
  return makers;
}
}  // namespace

bool RegisterStateHook(std::string_view name, StateHookMaker make) { return Makers().emplace(name, make).second; }

StateHookMaker FindStateHook(std::string_view name) {
  auto found = Makers().find(name);
  return found == Makers().end() ? nullptr : found->second;
}

}  // namespace engine
