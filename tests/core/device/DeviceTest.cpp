#include <gmock/gmock.h>

#include "core/device/CasualEnvironment.h"
#include "core/device/Device.h"
#include "core/device/VexoDevice.h"
#include "core/device/VexoSettings.h"
#include "engine/platform/Application.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Device.h"
#include "kit/CapturedLog.h"
#include "kit/TestResources.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class DeviceTest : public testing::Test {
 protected:
  DeviceTest() {
    engine::HoldDeviceFacts(engine::DeviceFacts{"Samsung Co", "SM G930F", "aarch64", "Android", "8.0.0", "device-1",
                                                "en", "US", "America/New_York", -18000});
  }
  ~DeviceTest() override { engine::HoldDeviceFacts({}); }
  TempHome home;
};

}  // namespace

TEST_F(DeviceTest, DescribesItselfInTheFormsThatServicesRead) {
  auto before = engine::GetProduct();
  engine::SetProduct({"Game", "1.2.3"});
  VexoSettings::Instance().buildVersion = "1.2.4";
  Device device;
  EXPECT_EQ(device.UserAgent,
            "Game/1.2.3 (Model: 8.0.0; System: Android; Locale: en_US; TimeOffset: -18000 (America/New_York); "
            "Platform: android/Samsung Co/SM G930F; Jailbroken: false)");
  EXPECT_EQ(device.Identifiers().at("android_id"), "device-1");
  std::string first = VexoDevice::UserAgentString();
  EXPECT_EQ(
      first,
      "Game/1.2.4 (Model: SamsungCoSMG930F; System: Android 8.0.0; enUS; Samsung Co Build/SM G930F; Locale: enUS; "
      "TimeOffset: -18000 (America/New_York); Platform: Android)");
  engine::HoldDeviceFacts(engine::DeviceFacts{});
  EXPECT_EQ(VexoDevice::UserAgentString(), first) << "the same for the whole run";
  engine::SetProduct(before);
}

TEST_F(DeviceTest, LeavesOutAttributesThatSayNothing) {
  VexoDevice device;
  device.Attributes = {{"a", "0"}, {"b", "(null)"}, {"c", ""}, {"d", nullptr}, {"e", 0}, {"f", 5}};
  EXPECT_EQ(device.ToJson(), R"({"f":5})");
  EXPECT_EQ(device.VsysDeviceInfoParam(), engine::Base64Encode(R"({"f":5})"));
}

TEST_F(DeviceTest, ShipsFullAddressesOnThisMachineAndNoSecrets) {
  CapturedLog log;
  auto environment = VexoEnvironment::LoadCurrent();
  ASSERT_TRUE(environment);
  EXPECT_THAT(log.Take(), IsEmpty());
  auto record = engine::ParseJsonValue(engine::ToJson(*environment));
  for (auto& [name, value] : record.items()) {
    bool isAddress = name.ends_with("URL") || name.ends_with("Url");
    if (isAddress) {
      EXPECT_THAT(value.get<std::string>(), testing::StartsWith("http://127.0.0.1:")) << name;
    }
    if (name.ends_with("APIKey")) {
      EXPECT_EQ(value, "local") << "the key of the local services, which opens nothing else";
    }
  }
  EXPECT_EQ(VexoSettings::Instance().androidKeystorePassword, "");
}

TEST_F(DeviceTest, ChoosesTheEnvironmentByItsName) {
  TestResources resources(home, "none of them");
  CapturedLog log;
  EXPECT_FALSE(VexoEnvironment::LoadCurrent());
  EXPECT_THAT(log.Take(), ElementsAre("error: Could not load vexo environment"));

  resources.Ship("ScriptableObjects/VexoConfig/staging.json", R"({"logLevel": 2})");
  EXPECT_EQ(VexoEnvironment::LoadCurrent()->GetVexoLogType(), VexoLogger::Warning) << "staging is the default";
  resources.Ship("environment.txt", " production\n");
  resources.Ship("ScriptableObjects/VexoConfig/production.json",
                 R"({"logLevel": 7, "assetHost": "https://cdn", "assetRemoteURL": "https://elsewhere"})");
  log.Take();
  auto production = VexoEnvironment::LoadCurrent();
  EXPECT_EQ(production->GetVexoLogType(), VexoLogger::None);
  EXPECT_EQ(production->assetRemoteURL, "https://cdn/lumora/asset_bundles/")
      << "the game's own, whatever the record says";
  EXPECT_THAT(log.Take(), IsEmpty());

  resources.Ship("ScriptableObjects/VexoConfig/production.json", R"({"logLevle": 3})");
  EXPECT_FALSE(VexoEnvironment::LoadCurrent());
  EXPECT_THAT(log.Take(), ElementsAre("error: the environment \"production\": logLevle: there is no such field"));
}
