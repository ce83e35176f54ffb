// The client of the league service, which ranks clubs against each other, season after season. LeaguesController owns
// and drives it.
#pragma once
#include <deque>
#include <functional>
#include <initializer_list>
#include <string_view>

#include "core/VexoController.h"
#include "core/WebSend.h"
#include "engine/base/JsonValue.h"
#include "events/leagues/LeagueServiceRecords.h"

struct WebRequest;
enum class VexoRequestType;

class LeagueServiceController : public VexoController {
 public:
  static constexpr int MAX_ACTIVE_POSTS = 3;
  // None: the service didn't answer, or nothing that can be read.
  template <class Answer>
  using OnAnswer = std::function<void(const std::optional<Answer>& answer)>;
  using OnSeason = OnAnswer<LeagueServiceGetSeasonResponse>;

  LeagueServiceController(WebSend webHandler, std::string baseURL)
      : m_webHandler(std::move(webHandler)), m_baseURL(std::move(baseURL)) {}
  void Update(float deltaTime) override;

  // The league with the entity's own tier, and the first of that tier.
  void QueryLeague(const std::string& entityId, const std::string& leagueId, int top,
                   OnAnswer<LeagueServiceGetLeagueResponse> onComplete);
  void QueryTier(const std::string& entityId, const std::string& leagueId, int tierIndex, int top,
                 OnAnswer<LeagueServiceGetTierResponse> onComplete);
  void QuerySeason(const std::string& entityId, const std::string& leagueId, OnSeason onComplete);  // this one
  // The one before, or an older one, by its end in Unix seconds. A service that doesn't know older ones tells of the
  // last.
  void QueryResults(const std::string& entityId, const std::string& leagueId, std::optional<int> seasonEnd,
                    OnSeason onComplete);
  // Adds to the entity's points. Waits in a queue, and is sent once: whoever wants to try again needs a key.
  enum class Posted { Yes, Refused, Unknown };  // Unknown: it may have arrived
  using OnPosted = std::function<void(Posted posted)>;
  void PostScore(const std::string& entityId, const std::optional<std::string>& entityData, int value,
                 OnPosted onComplete, const std::string& key = "");

 private:
  using Steps = std::initializer_list<std::string_view>;
  template <class Answer>
  void Ask(VexoRequestType type, Steps path, engine::JsonValue parameters, OnAnswer<Answer> onComplete);
  void ProcessPostQueue();

  const WebSend m_webHandler;
  const std::string m_baseURL;
  std::deque<std::shared_ptr<WebRequest>> m_postQueue;
  int m_activePosts = 0;
  bool m_isAskingForResults = false;
};
