// Shows a picture by its path:
//
//   ShowPicture(m_icon, m_stageData->m_assets->stageIconPath);
//
// The image stays as it is until the picture has come, and when there is none, which the log then says. Of several
// calls for one image the last counts, whichever answer comes last.
#pragma once
#include <functional>
#include <string>

#include "engine/draw/Image.h"

class LMText;

void SayThatPictureIsMissing(const std::string& path);

// `onLoaded` follows the picture, for what must wait for it, or learn that there is none. `complain` writes to the log.
void ShowPicture(engine::Handle<engine::Image> image, const std::string& path,
                 std::function<void(bool success)> onLoaded = {},
                 std::function<void(const std::string& path)> complain = SayThatPictureIsMissing);

// What an item looks like, and how much of it there is.
void ShowReward(engine::Handle<engine::Image> image, LMText& amount, const std::string& item, std::int64_t quantity);
