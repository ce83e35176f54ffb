// What the screen of a stage's mastery and the meter on its tile do alike.
#pragma once
#include <vector>

#include "engine/draw/Image.h"
#include "engine/motion/ParticleSystem.h"

// Lets a filling reach so far across its parent, from 0 to 1.
void FillAcross(engine::Object& filling, float share);
// Colours a meter like its stage; the more is filled, the more sparkles.
void PaintMeter(engine::Color stageColor, float share, engine::Image& meter,
                const engine::Handle<engine::Image>& edgeTriangle,
                const std::vector<engine::Handle<engine::ParticleSystem>>& particles);
