#include "ui/widgets/Picture.h"

#include "assets/VexoResourceManager.h"
#include "core/CasualGame.h"
#include "economy/items/ItemController.h"
#include "engine/base/Log.h"
#include "ui/texts/LMText.h"

namespace {

// Lies beside an image and counts the pictures that it was asked to show.
class PictureCount : public engine::Component {
  COMPONENT_HERE(PictureCount, engine::Component)
 public:
  int m_asked = 0;
};

}  // namespace

void SayThatPictureIsMissing(const std::string& path) { engine::LogWarning("Could not load sprite: {}", path); }

void ShowPicture(engine::Handle<engine::Image> image, const std::string& path,
                 std::function<void(bool success)> onLoaded, std::function<void(const std::string& path)> complain) {
  const auto game = CasualGame::Get();
  auto* resources = game ? game->Resources() : nullptr;
  if (!image || !resources) return;
  auto* count = image->GetObject().Get<PictureCount>();
  if (!count) count = image->GetObject().Add<PictureCount>();
  const int asked = ++count->m_asked;
  auto show = [=](bool success, engine::Sprite sprite) {
    if (count->m_asked != asked) return;
    if (success) {
      image->SetSprite(std::move(sprite));
    } else if (!path.empty()) {
      complain(path);
    }
    if (onLoaded) onLoaded(success);
  };
  resources->LoadSprite(path, engine::Bind(count, std::move(show)));
}

void ShowReward(engine::Handle<engine::Image> image, LMText& amount, const std::string& item, std::int64_t quantity) {
  ShowPicture(image, CasualGame::Get()->m_items->Get(item)->SmallImage(), {},
              [item](auto&) { engine::LogWarning("Could not find or load image for item {}", item); });
  amount.ShowNumber(quantity);
}
