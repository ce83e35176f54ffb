/*
 * Builds the requests to the scoreboard service and turns its replies into answers for the
 * callers. Posts wait in a queue that Update drives, while queries go straight to the web handler.
 * Both share one cache for each entity: queries fill it, and an answered post expires the boards
 * it touched. PostEvent, QueryScoreboards and QueryResults refuse with a failed answer until
 * LoadSaveData has run.
 */
#include "competition/scoreboards/ScoreboardController.h"

#include <algorithm>

#include "core/JSONHelper.h"
#include "core/VexoMath.h"
#include "core/web/WebAnswer.h"
#include "core/web/WebRequest.h"
#include "engine/base/Log.h"

// A caller's trouble stops neither the queue nor the next question.
template <class Callback, class... Answer>
static void Tell(const Callback& onComplete, const Answer&... answer) {
  if (onComplete) engine::Guard("scoreboard answer", [&] { onComplete(answer...); });
}

template <class T>
static engine::JsonValue ToValue(const T& record) {
  // Goes through JSON text and back, which gives a value that can be nested in a request's
  // parameters.
  return engine::ParseJsonValue(engine::ToJson(record));
}

ScoreboardController::ScoreboardController(WebSend webHandler, const std::string& baseURL, SaveDataFunc saveDataFunc,
                                           LoadDataFunc loadDataFunc, GetCurrentUnixTime getUnixTimeFunc)
    : m_webHandler(std::move(webHandler)),
      m_baseURL(baseURL),
      m_saveData(std::move(saveDataFunc)),
      m_loadData(std::move(loadDataFunc)),
      m_getCurrentUnixTime(std::move(getUnixTimeFunc)) {}

void ScoreboardController::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  // Asked again on each update, so posts that are held back stay queued until CanPost agrees.
  if (!CanPost || CanPost()) m_posts.Send();
}

void ScoreboardController::LoadSaveData() {
  m_lastResultTime = m_loadData().m_lastResultTime;
  bReadyForUse = true;
}

bool ScoreboardController::IsScoreboardReadyForUse() const {
  if (!bReadyForUse) engine::LogError("Scoreboard data has not been loaded.");
  return bReadyForUse;
}

// ---------- posts

void ScoreboardController::PostEvent(const Definitions& scoreboards, const std::string& entityID,
                                     const std::string& entityData, int value, OnPosted onComplete, bool absolute,
                                     const Ids& segments, const std::string& key) {
  if (!IsScoreboardReadyForUse()) return Tell(onComplete, false, ScoreboardPostScoreResponse());
  auto post = std::make_shared<WebRequest>(
      m_baseURL + "/score", engine::Bind(this, [=, this](const WebResponse& response, const WebRequest&) {
        OnPostAnswered(entityID, response, onComplete);
      }));
  post->SetKey(key);
  post->m_parameters["leaderboards"] = ToValue(scoreboards);
  post->m_parameters["entity"] = ToValue(ScoreboardEntity{.entityId = entityID, .data = entityData, .score = value});
  post->m_parameters["score"] = value;
  post->m_parameters["absolute"] = absolute;
  post->m_parameters["segments"] = segments;
  m_posts.Add(std::move(post));
}

void ScoreboardController::OnPostAnswered(const std::string& entityID, const WebResponse& response,
                                          const OnPosted& onComplete) {
  // The queue hears of every answer, failed ones too, and before the caller does.
  m_posts.OnAnswered();
  auto posted = response.Success ? JSONHelper::Parse<ScoreboardPostScoreResponse>(response.ResponseText)
                                 : ScoreboardPostScoreResponse();
  posted.delivery = ReadDelivery(response);
  // A reply that names no board doesn't show that the score was counted, so the delivery is left
  // open. The success flag isn't changed by this.
  if (posted.delivery == Delivery::Arrived && posted.scoreboards.empty()) posted.delivery = Delivery::Unknown;
  Tell(onComplete, response.Success, posted);
  // The cached ranks of this entity are outdated by its new score. Other entities keep their
  // copies until those run out. A board that came back as null has no name to expire.
  if (const auto cache = m_queryCache.find(entityID); cache != m_queryCache.end())
    for (auto& post : posted.scoreboards)
      if (post.leaderboard) cache->second.Expire(post.leaderboard->name);
}

// ---------- scores

struct ScoreboardController::ScoreQuery {
  // Copied, because the reply may come when the caller's list is long gone.
  Ids entityIDs;
  ScoreboardRows rows;
  double cacheDuration;
  std::vector<std::size_t> asked = {};                       // the places of the boards that weren't known
  std::vector<std::vector<ScoreboardScoreData>> table = {};  // for each entity, all boards
  ScoreboardScoreQueryResponse response = {};
};

void ScoreboardController::QueryScoreboards(const Definitions& scoreboards, const Ids& entityIDs, ScoreboardRows rows,
                                            OnScores onComplete, double cacheDuration) {
  if (!onComplete) return;
  if (!IsScoreboardReadyForUse()) return Tell(onComplete, false, ScoreboardScoreQueryResponse());
  // Shared with the request's callback, which fills it in after this call has returned.
  auto query = std::make_shared<ScoreQuery>(ScoreQuery{entityIDs, rows, cacheDuration});
  query->response.entityResults.emplace();
  // Every place exists from the start, so that cache and reply can both write by index: 2 entities
  // and 3 boards give 2 rows of 3.
  query->table.assign(entityIDs.size(), std::vector<ScoreboardScoreData>(scoreboards.size()));
  Definitions unknown;
  for (std::size_t i = 0; i < scoreboards.size(); ++i) {
    // A board counts as known only if the cache has it for every entity; otherwise it is asked for
    // again for all of them.
    if (cacheDuration > 0 && TakeFromCache(*query, i, scoreboards[i].name)) continue;
    // Both lists grow in step. With boards A, B and C, of which B is cached, asked is {0, 2} and
    // unknown is {A, C}, so the second board of the reply belongs in place 2.
    query->asked.push_back(i);
    unknown.push_back(scoreboards[i]);
  }
  if (unknown.empty()) {
    for (std::size_t i = 0; i < entityIDs.size(); ++i) (*query->response.entityResults)[entityIDs[i]] = query->table[i];
    return Tell(onComplete, true, query->response);
  }
  auto request = std::make_shared<WebRequest>(
      m_baseURL + "/getscore", engine::Bind(this, [=, this](const WebResponse& response, const WebRequest&) {
        // After a partial reply the caller gets false, yet also the entities that were complete.
        const bool success = response.Success && TakeReply(*query, response);
        Tell(onComplete, success, query->response);
      }));
  request->m_parameters["leaderboards"] = ToValue(unknown);
  request->m_parameters["entityIDs"] = entityIDs;
  request->m_parameters["top"] = rows.top;
  request->m_parameters["above"] = rows.above;
  request->m_parameters["below"] = rows.below;
  m_webHandler(std::move(request));
}

bool ScoreboardController::TakeFromCache(ScoreQuery& query, std::size_t place, const std::string& name) {
  for (std::size_t i = 0; i < query.entityIDs.size(); ++i) {
    // The rows must match exactly; an entry for other rows is dropped by Get and has to be fetched
    // anew.
    const auto* known = m_queryCache[query.entityIDs[i]].Get(name, m_getCurrentUnixTime(), query.rows);
    // Places already filled for earlier entities do no harm: the board is now asked for, and the
    // reply overwrites them.
    if (!known) return false;
    query.table[i][place] = *known;
  }
  return true;
}

bool ScoreboardController::TakeReply(ScoreQuery& query, const WebResponse& response) {
  const auto reply = JSONHelper::Parse<ScoreboardScoreQueryResponse>(response.ResponseText);
  constexpr const char* kInvalid = "Received Invalid Scoreboard Query Response: ";
  if (!reply.entityResults) {
    engine::LogError("{}Response could not be parsed or was missing critical fields!", kInvalid);
    return false;
  }
  // The reply is a map by id, so the ids must be distinct: one id given twice would yield 1 entry
  // against 2.
  if (reply.entityResults->size() != query.entityIDs.size()) {
    engine::LogError("{}Missing data for requested entities!", kInvalid);
    return false;
  }
  bool isWhole = true;
  for (std::size_t i = 0; i < query.entityIDs.size(); ++i) {
    const std::string& entityID = query.entityIDs[i];
    const auto found = reply.entityResults->find(entityID);
    // Only this entity is left out; the others are still taken and cached.
    if (found == reply.entityResults->end() || found->second.size() != query.asked.size()) {
      engine::LogError("{}Response entity did not contain data for all requested scoreboards!", kInvalid);
      isWhole = false;
      continue;
    }
    for (std::size_t j = 0; j < query.asked.size(); ++j) {
      // Boards are matched by position alone, so the reply has to keep the order of the question.
      query.table[i][query.asked[j]] = found->second[j];
      Cache(entityID, found->second[j], query);
    }
    (*query.response.entityResults)[entityID] = query.table[i];
  }
  return isWhole;
}

void ScoreboardController::Cache(const std::string& entityID, const ScoreboardScoreData& scoreData,
                                 const ScoreQuery& query) {
  if (!scoreData.leaderboard) return;
  QueryCache& cache = m_queryCache[entityID];
  // A query that bypasses the cache also removes the older entry, or a later query could be
  // answered with data older than this.
  if (query.cacheDuration <= 0) return cache.Expire(scoreData.leaderboard->name);
  // With a duration of 120, an answer from time 1000 expires at 1120 and is no longer used from
  // that second on.
  cache.Cache(scoreData.leaderboard->name, scoreData, m_getCurrentUnixTime() + query.cacheDuration, query.rows);
}

// ---------- results and sizes

void ScoreboardController::QueryResults(const Ids& entityIDs, OnResults onComplete) {
  if (!onComplete) return;
  if (!IsScoreboardReadyForUse()) return Tell(onComplete, false, ScoreboardResultResponse());
  // A second question would start from the same time and could bring the same results, and their
  // prizes, twice.
  if (m_isAskingForResults) {
    engine::LogInfo("Prevented duplicate QueryResults request.");
    return Tell(onComplete, false, ScoreboardResultResponse());
  }
  m_isAskingForResults = true;
  auto request = std::make_shared<WebRequest>(
      m_baseURL + "/getresult", engine::Bind(this, [=, this](const WebResponse& response, const WebRequest&) {
        const auto results = response.Success
                                 ? JSONHelper::Parse<std::optional<ScoreboardResultResponse>>(response.ResponseText)
                                 : std::nullopt;
        // Without a time the old one stands: otherwise all prizes of the past would come again.
        if (results && results->lastResultTime) m_lastResultTime = VexoMath::ToInt(*results->lastResultTime);
        Tell(onComplete, results.has_value(), results.value_or(ScoreboardResultResponse()));
        if (results) m_saveData({.m_lastResultTime = m_lastResultTime});  // with what they have brought
        // Cleared last and after failures too, so a QueryResults from inside the callback is still
        // refused.
        m_isAskingForResults = false;
      }));
  request->m_parameters["entityIDs"] = entityIDs;
  request->m_parameters["lastResultTime"] = double(m_lastResultTime);
  m_webHandler(std::move(request));
}

void ScoreboardController::QueryTotalEntities(const Definitions& scoreboards, OnTotals onComplete) {
  Ids names;
  std::map<std::string, int> totals;
  for (auto& scoreboard : scoreboards) {
    names.push_back(scoreboard.name);
    // Each board starts at 0 and keeps it if the request fails or the reply doesn't mention it.
    totals[scoreboard.name] = 0;
  }
  // The callback works on its own copy of the totals and uses no member, so it isn't bound to the
  // controller as the others are.
  auto request = std::make_shared<WebRequest>(
      m_baseURL + "/get_leaderboard_size", [=](const WebResponse& response, const WebRequest&) mutable {
        if (response.Success)
          for (auto& scoreboard : JSONHelper::Parse<ScoreboardTotalEntitiesData>(response.ResponseText).leaderboards)
            if (const auto total = totals.find(scoreboard.name); total != totals.end())
              total->second = scoreboard.numberOfEntities;
        Tell(onComplete, response.Success, totals);
      });
  request->m_parameters["leaderboardNames"] = names;
  m_webHandler(std::move(request));
}
