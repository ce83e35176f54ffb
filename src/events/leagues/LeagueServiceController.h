// The client of the league service, which ranks clubs against each other, season after season. LeaguesController owns
// and drives it.
#pragma once
#include <functional>

#include "core/VexoController.h"
#include "core/web/RequestQueue.h"
#include "core/web/WebAnswer.h"
#include "engine/base/JsonValue.h"
#include "events/leagues/LeagueServiceRecords.h"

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
  using OnPosted = std::function<void(Delivery delivery)>;
  void PostScore(const std::string& entityId, const std::optional<std::string>& entityData, int value,
                 OnPosted onComplete, const std::string& key = "");

 private:
  using Steps = std::vector<std::string>;
  template <class Answer>
  void Ask(VexoRequestType type, const Steps& path, engine::JsonValue parameters, OnAnswer<Answer> onComplete);

  const WebSend m_webHandler;
  const std::string m_baseURL;
  RequestQueue m_posts{m_webHandler, MAX_ACTIVE_POSTS};
  bool m_isAskingForResults = false;
};
