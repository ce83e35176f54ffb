// Light that only pleases: holofoil, sheen, and particles that drift about by themselves. All of it comes and goes at
// once.
#pragma once

namespace engine {

bool HasFancyGraphics();
void SetFancyGraphics(bool on);

}  // namespace engine
