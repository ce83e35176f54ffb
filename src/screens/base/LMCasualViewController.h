// The base of the view controllers of all main screens: asks whether the player may play, connects the social network,
// and leaves a screen that needs the network once it is gone.
#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "ui/views/CasualViewController.h"

class LumoraGame;
class OkPopup;
class StageData;
struct FinalizedReward;
struct RDVIPTier;
struct RewardGroup;
struct StoreItem;
enum class Scenes : int;
enum class StorePurchaseResult : int;

struct BoughtThing {
  std::string picture, icon;  // the second stands beside the amount of a single thing
  int amount = 0;
};
std::vector<BoughtThing> ListBoughtThings(const std::vector<FinalizedReward>& granted);  // all that can be seen

class LMCasualViewController : public CasualViewController {
  COMPONENT(LMCasualViewController, CasualViewController)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void SetActiveGame(CasualGame* casualGame);

  // The way to another screen: the view hides first, and the background stays in sight while the screens change. Once
  // on the way, nothing else that is tapped leads elsewhere. Where there is no such screen, this one stays.
  void LeaveFor(Scenes scene, engine::Sprite background = {}, std::optional<SceneParameters> parameters = {});
  bool IsLeaving() const { return m_isLeaving; }
  virtual void OnMenuBack() {}  // the back key leads there, too
  void SetPreviousScene(const std::string& scene) { m_previousScene = scene; }
  // For what can be opened before a round and from the lobby, which is the way back from everything else.
  bool IsFromSetup() const;
  // Whether a window that nobody asked for may open here now. Each yes uses up one of those that a visit allows.
  virtual bool AdmitWindow() { return true; }
  // With something that he has opened: what comes by itself waits until then, or doesn't come at all.
  virtual bool IsPlayerBusy() const;

  // Whether the player may play and buy. If not, a popup already says why.
  bool CheckGameStatus();
  // Says once that what is won would go with the game, if that is so. What is handed over follows when he has read it.
  bool TellIfUnkept(std::function<void()> onRead = {});
  // Whether the purse has room for what he wants to collect. If not, a popup already says so, and it waits for him.
  bool CheckRoomFor(const RewardGroup& prize);
  bool CanPayAnyBet(const StageData& stage) const;  // so that a lower one is a way out
  void SayThatCoinsAreShort(const StageData& stage);
  // Buys for real money what the player was shown, if he may: waits with him for the store, and says what came of it.
  // What was bought comes into sight when he has read that, so the last call comes then.
  void StartPurchaseFlow(const StoreItem& storeItem, const RewardGroup& rewards,
                         std::function<void(bool success, StorePurchaseResult result)> onComplete = {},
                         std::function<void()> onResultRead = {});
  void ShowPurchaseResultPopup(StorePurchaseResult result, std::function<void()> onResultRead = {},
                               const std::vector<BoughtThing>& things = {});  // that a success has brought
  // Shows a message once when the network is gone; its button does what is handed over.
  void SetViewAsOnlineOnly(std::function<void()> offlineExitCallback);

  using OnDone = std::function<void(bool success)>;
  void FacebookConnect(OnDone onComplete = {});
  // Where the social account belongs to another player: whether to go over to him. Who has nothing here isn't asked.
  // None when nobody can say what the other one has; that is told already.
  void ChoosePlayer(std::function<void(std::optional<bool> goesOver)> onChosen);
  // Hides the screen and goes over to the account that the social network belongs to. The answer only comes when that
  // failed, since the game starts anew otherwise.
  void OnFacebookRestart(OnDone onComplete);
  static void OpenStoreApp();
  OkPopup* ShowForcedUpdate();  // the way to the store, for a version that is too old to play

 protected:
  void OnFrame(float seconds) override;

  engine::Handle<LumoraGame> m_Lumora;

 private:
  void CheckEventTickets();
  std::shared_ptr<const RDVIPTier> FindNewVIPTier();  // that a purchase has just brought; else none

  static constexpr float m_NETWORKCHECK = 1;  // seconds between two looks
  std::string m_previousScene;
  std::function<void()> m_offlineExitCallback;
  float m_offlineCounter = 0;
  bool m_tracknetwork = true;
  bool m_isLeaving = false;
  int m_vipTier = 0;  // as the player knows it; 0 without one
};
