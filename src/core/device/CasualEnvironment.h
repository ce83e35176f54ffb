// Where the game's servers are, and what is switched on for whoever works on the game. A build ships one record or more
// below "ScriptableObjects/VexoConfig/"; the text "environment" names the one in use.
//
// Every address is a full URL. Keys come from the build's own record and are never logged.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/VexoLogger.h"
#include "engine/base/Record.h"

struct BingoEnvironment;

struct VexoEnvironment {
  std::string AndroidHome = "/Vexo/AndroidSDK";  // of the machine that builds
  JSON_RECORD(VexoEnvironment, AndroidHome)

  static constexpr std::string_view mc_sDefaultEnvironment = "staging";
  static std::string CurrentName();
  // None when the build ships no such record. LUMORA_SERVICES names another place for the local services that the
  // shipped record speaks to, such as "http://127.0.0.1:40123".
  static std::shared_ptr<const BingoEnvironment> LoadCurrent();
  static void FindLocalServicesAt(std::string address);  // from now on: they may have had to take another port
};

// What the framework reads.
struct CasualEnvironment : VexoEnvironment {
  std::string gameID;
  std::string inventoryServiceURL;
  std::string refDataServiceURL;
  std::string authServiceURL;
  std::string socialNetworkURL;  // of the local stand-in; a maker's SDK knows its own
  std::string assetLocalPath;    // set when the record is read, as is the next one
  std::string assetRemoteURL;
  std::string assetHost;  // where that remote address lies
  std::string assetBucketKey = "bingo/asset_bundles/";
  std::string tallixServiceUrl;
  std::string tallixAPIKey;
  std::string clientMetricsServiceUrl;
  std::string clientMetricsAPIKey;
  std::string networkStatusURL;
  std::string requestSigningKey;
  std::string tornelURL;
  std::string tornelRunningTestsURL;
  std::string scoreboardURL = "scoreboard/api";
  std::string hdkURL;
  std::string clubsURL = "club/api";
  std::string teamsURL = "team/api";
  std::string userAnalyticsURL = "userprofile";
  std::string leagueURL = "league/api";
  std::string scrubRequestURL;
  std::string inboxURL = "inbox";
  std::string platformInboxURL;
  std::string referralURL = "referral/api";
  int logLevel = 0;  // 0 errors, 2 warnings too, 3 everything
  std::string purchaseRegistrationURL;
  std::string purchaseCancellationURL;
  std::string receiptValidationURL;
  std::string finalizePurchaseURL;
  std::string unclaimedPurchaseURL;
  std::string iapDefinitionURL;
  std::string platformStoreURL;  // of the local stand-in, as socialNetworkURL
  std::string legalPagesURL;     // before "/privacy/" and "/terms-of-service/"
  int DebugNumberOfCalls = 70;
  bool DebugOverrideNumberOfCalls = false;
  bool DebugLocalizationText = false;  // a text without a translation turns magenta
  bool DebugSimulateiPhoneX = false;
  bool DebugUseLocalRefData = false;
  bool LoadBundlesLocally = false;
  bool EnableLocalNotifications = true;
  bool EnableRefdsChecksum = false;
  JSON_RECORD_FROM(CasualEnvironment, VexoEnvironment, gameID, inventoryServiceURL, refDataServiceURL, authServiceURL,
                   socialNetworkURL, assetLocalPath, assetRemoteURL, assetHost, assetBucketKey, tallixServiceUrl,
                   tallixAPIKey, clientMetricsServiceUrl, clientMetricsAPIKey, networkStatusURL, requestSigningKey,
                   tornelURL, tornelRunningTestsURL, scoreboardURL, hdkURL, clubsURL, teamsURL, userAnalyticsURL,
                   leagueURL, scrubRequestURL, inboxURL, platformInboxURL, referralURL, logLevel,
                   purchaseRegistrationURL, purchaseCancellationURL, receiptValidationURL, finalizePurchaseURL,
                   unclaimedPurchaseURL, iapDefinitionURL, platformStoreURL, legalPagesURL, DebugNumberOfCalls,
                   DebugOverrideNumberOfCalls, DebugLocalizationText, DebugSimulateiPhoneX, DebugUseLocalRefData,
                   LoadBundlesLocally, EnableLocalNotifications, EnableRefdsChecksum)

  VexoLogger::LogLevel GetVexoLogType() const;
};

struct DebugABTest {
  std::string testName;
  std::string groupName;
  JSON_RECORD(DebugABTest, testName, groupName)
};

// This game's record.
struct BingoEnvironment : CasualEnvironment {
  bool DebugEnableLogicTest = false;
  bool DebugEnableInventoryTest = false;
  bool DebugEnableMessagingTest = false;
  bool DebugGooglePlay = false;
  bool DebugDisableTutorial = false;
  bool DebugBonusRoundButton = false;
  bool DebugDisableTallixSpam = false;
  bool DebugForceABTests = false;
  std::vector<DebugABTest> DebugABTests;
  bool DebugFastFalls = false;
  bool DebugAccelMastery = false;
  JSON_RECORD_FROM(BingoEnvironment, CasualEnvironment, DebugEnableLogicTest, DebugEnableInventoryTest,
                   DebugEnableMessagingTest, DebugGooglePlay, DebugDisableTutorial, DebugBonusRoundButton,
                   DebugDisableTallixSpam, DebugForceABTests, DebugABTests, DebugFastFalls, DebugAccelMastery)
};
