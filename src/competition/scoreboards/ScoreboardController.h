// The client of the scoreboard service, which ranks players, clubs and teams on boards that last for a while. It knows
// no game: whoever asks brings the definitions of the boards.
//
//   scoreboards->PostEvent({daily}, userId, data, coins);
//   scoreboards->QueryScoreboards({daily, weekly}, {userId}, {.top = 20}, Bind(this, [](bool success, auto& reply) {
//     ... reply.entityResults->at(userId)[0].topEntities
//   }));
//
// Nothing goes out before the saved state was loaded.
#pragma once
#include <functional>

#include "competition/scoreboards/QueryCache.h"
#include "core/VexoController.h"
#include "core/web/RequestQueue.h"

struct WebResponse;

class ScoreboardController : public VexoController {
 public:
  static constexpr double DefaultCacheDuration = 120;  // seconds
  static constexpr int MaxActivePosts = 3;

  using SaveDataFunc = std::function<void(const ScoreboardSaveData& dataToSave)>;
  using LoadDataFunc = std::function<ScoreboardSaveData()>;
  using GetCurrentUnixTime = std::function<int()>;
  using Definitions = std::vector<ScoreboardDefinition>;
  using Ids = std::vector<std::string>;

  ScoreboardController(WebSend webHandler, const std::string& baseURL, SaveDataFunc saveDataFunc,
                       LoadDataFunc loadDataFunc, GetCurrentUnixTime getUnixTimeFunc);
  void Update(float deltaTime) override;

  void LoadSaveData();
  bool IsScoreboardReadyForUse() const;
  int GetLastResultTime() const { return m_lastResultTime; }
  int GetTime() const { return m_getCurrentUnixTime(); }

  std::function<bool()> CanPost;  // asked before each post is sent; without it, they can always go
  // Adds the value to the entity's score, or replaces it. Waits in a queue, and is sent once: a post that fails is
  // lost, unless its owner sends it once more with the same key.
  using OnPosted = std::function<void(bool success, const ScoreboardPostScoreResponse& response)>;
  void PostEvent(const Definitions& scoreboards, const std::string& entityID, const std::string& entityData, int value,
                 OnPosted onComplete = {}, bool absolute = false, const Ids& segments = {},
                 const std::string& key = "");

  bool IsPosting() const { return m_posts.IsBusy(); }

  // Each entity's boards come in the order in which they were asked for; without success some entities lack.
  // What is known well enough answers inside the call.
  using OnScores = std::function<void(bool success, const ScoreboardScoreQueryResponse& response)>;
  void QueryScoreboards(const Definitions& scoreboards, const Ids& entityIDs, ScoreboardRows rows, OnScores onComplete,
                        double cacheDuration = DefaultCacheDuration);

  // The boards that have ended since the last such question. The new time is saved after the call, and with all that it
  // has changed.
  using OnResults = std::function<void(bool success, const ScoreboardResultResponse& response)>;
  void QueryResults(const Ids& entityIDs, OnResults onComplete);

  using OnTotals = std::function<void(bool success, const std::map<std::string, int>& scoreboardEntityTotals)>;
  void QueryTotalEntities(const Definitions& scoreboards, OnTotals onComplete);

 private:
  struct ScoreQuery;
  void OnPostAnswered(const std::string& entityID, const WebResponse& response, const OnPosted& onComplete);
  bool TakeFromCache(ScoreQuery& query, std::size_t place, const std::string& name);
  bool TakeReply(ScoreQuery& query, const WebResponse& response);
  void Cache(const std::string& entityID, const ScoreboardScoreData& scoreData, const ScoreQuery& query);

  const WebSend m_webHandler;
  const std::string m_baseURL;
  const SaveDataFunc m_saveData;
  const LoadDataFunc m_loadData;
  const GetCurrentUnixTime m_getCurrentUnixTime;
  std::map<std::string, QueryCache> m_queryCache;  // by entity id
  RequestQueue m_posts{m_webHandler, MaxActivePosts};
  int m_lastResultTime = 0;
  bool m_isAskingForResults = false;
  bool bReadyForUse = false;
};
