#include <gtest/gtest.h>

#include "core/device/KovaManager.h"
#include "core/device/VexoSettings.h"
#include "engine/platform/Settings.h"
#include "kit/TestResources.h"

TEST(KovaManager, AsksThePluginOnceAndAgainAfterAnUpdate) {
  TempHome home;
  int asked = 0;
  struct Plugin : IKova {
    int& asked;
    explicit Plugin(int& count) : asked(count) {}
    std::string GetID() override { return "id-" + std::to_string(++asked); }
  };
  const auto before = std::exchange(KovaManager::MakePlugin, [&] { return std::make_unique<Plugin>(asked); });
  const auto nextRun = [](const char* version) {
    KovaManager::Forget();
    VexoSettings::Instance().buildVersion = version;
  };

  nextRun("1.0.0");
  EXPECT_EQ(KovaManager::GetKOVA(), "id-1");
  EXPECT_EQ(KovaManager::GetKOVA(), "id-1");
  nextRun("1.0.0");
  EXPECT_EQ(KovaManager::GetKOVA(), "id-1");
  nextRun("1.0.1");
  EXPECT_EQ(KovaManager::GetKOVA(), "id-2");
  engine::DeviceSettings().SetText("qx.kova", "");
  nextRun("1.0.1");
  EXPECT_EQ(KovaManager::GetKOVA(), "id-3");

  KovaManager::MakePlugin = before;
  nextRun("1.0.2");
  const std::string own = KovaManager::GetKOVA();
  nextRun("1.0.3");
  EXPECT_EQ(KovaManager::GetKOVA(), own);
  KovaManager::Forget();
}
