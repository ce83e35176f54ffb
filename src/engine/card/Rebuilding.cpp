/*
 * Raises a counter and calls World::NoteChange for each rebuild.
 */
#include "engine/card/Rebuilding.h"

#include "engine/scene/World.h"

namespace engine {

static long g_rebuilds = 0;

void RebuildAll() {
  ++g_rebuilds;
  World::NoteChange();
}
long GetRebuildCount() { return g_rebuilds; }

}  // namespace engine
