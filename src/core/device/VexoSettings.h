// What the build decides: the version, the store, and what its pipeline needs. Ships as the resource "VexoSettings".
#pragma once
#include <string>
#include <vector>

#include "engine/base/Record.h"

struct VexoSettings {
  std::string androidKeystoreName;
  std::string androidKeystorePassword;  // the pipeline's secret: never in a record that ships
  std::string androidKeyaliasName;
  std::vector<std::string> scenesToBuild;
  std::string buildVersion = "0.0.0";
  std::string applicationId;  // by which the store knows the game
  bool buildPlatformAmazon = false;
  bool buildPlatformAmazonSandbox = false;
  std::string googlePlayPublicKey;
  std::string iOSSKU;
  bool iOSPushNotifications = false;
  std::string macSKU;
  bool webGLDebugAllowMemoryGrowth = false;
  bool webGLDebugDevelopmentBuild = false;
  bool supportsPlatformiOS = true;
  bool supportsPlatformMac = false;
  bool supportsPlatformAndroid = false;
  bool supportsPlatformAmazon = false;
  bool supportsPlatformWebGL = false;
  bool supportsFacebook = false;
  bool supportsPurchases = false;
  JSON_RECORD(VexoSettings, androidKeystoreName, androidKeystorePassword, androidKeyaliasName, scenesToBuild,
              buildVersion, applicationId, buildPlatformAmazon, buildPlatformAmazonSandbox, googlePlayPublicKey, iOSSKU,
              iOSPushNotifications, macSKU, webGLDebugAllowMemoryGrowth, webGLDebugDevelopmentBuild,
              supportsPlatformiOS, supportsPlatformMac, supportsPlatformAndroid, supportsPlatformAmazon,
              supportsPlatformWebGL, supportsFacebook, supportsPurchases)

  static VexoSettings& Instance();  // read at its first use, kept for the run

  static const std::string& BuildVersion() { return Instance().buildVersion; }
  static bool BuildPlatformAmazon() { return Instance().buildPlatformAmazon; }
  static bool BuildPlatformAmazonSandbox() { return Instance().buildPlatformAmazonSandbox; }
};
