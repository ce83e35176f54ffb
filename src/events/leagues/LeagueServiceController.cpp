/*
 * Turns questions about leagues, tiers and seasons, and points for a club, into web requests.
 * Questions run through Ask, which sends at once and hands the parsed answer, or none, to the
 * callback. Points take another way: PostScore puts them into a queue that Update works off, and
 * its caller learns how the delivery went. One flag, shared by all callers, lets only a single
 * question for past results be open at a time.
 */
#include "events/leagues/LeagueServiceController.h"

#include <algorithm>

#include "core/JSONHelper.h"
#include "core/web/WebRequest.h"
#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/platform/Url.h"

using engine::JsonValue;

namespace {

std::shared_ptr<WebRequest> MakeRequest(std::string url, VexoRequestType type, JsonValue parameters,
                                        WebRequest::Callback onComplete) {
  auto request = std::make_shared<WebRequest>(std::move(url), std::move(onComplete));
  request->sendType = type;
  request->m_parameters = std::move(parameters);
  request->m_parameters["invalid_timestamp"] = engine::DeviceUtcNow().ToLocal().Ticks();  // no cache shall answer
  return request;
}

// QueryLeague passes true at the end to get the rows of the entity's own tier; QueryTier passes
// false, because its path already names the tier.
JsonValue Rows(const std::string& entityId, const std::string& leagueId, int top, bool isOfOwnTierOnly) {
  return {{"above", 0},
          {"below", 0},
          {"top", top},
          {"entityId", entityId},
          {"leagueId", leagueId},
          {"previous", false},
          {"queryOverallRank", false},
          {"topQueryForSelfTierOnly", isOfOwnTierOnly},
          {"withEntityData", true}};
}

}  // namespace

// ---------- questions

template <class Answer>
void LeagueServiceController::Ask(VexoRequestType type, const Steps& steps, JsonValue parameters,
                                  OnAnswer<Answer> onComplete) {
  if (!onComplete) return;
  const auto url = engine::UrlOf(m_baseURL, steps);
  // Without a URL the callback runs before Ask returns, so callers must be ready for an answer
  // within their own call.
  if (!url) return onComplete({});
  m_webHandler(MakeRequest(*url, type, std::move(parameters),
                           engine::Bind(this, [onComplete](const WebResponse& response, const WebRequest&) {
                             // A failed request and an unreadable text both become none, so the
                             // callback can't tell them apart.
                             const auto answer = response.Success
                                                     ? JSONHelper::Parse<std::optional<Answer>>(response.ResponseText)
                                                     : std::nullopt;
                             engine::Guard("league answer", [&] { onComplete(answer); });
                           })));
}

void LeagueServiceController::QueryLeague(const std::string& entityId, const std::string& leagueId, int top,
                                          OnAnswer<LeagueServiceGetLeagueResponse> onComplete) {
  Ask(VexoRequestType::POST, {"leagues", leagueId}, Rows(entityId, leagueId, top, true), std::move(onComplete));
}

void LeagueServiceController::QueryTier(const std::string& entityId, const std::string& leagueId, int tierIndex,
                                        int top, OnAnswer<LeagueServiceGetTierResponse> onComplete) {
  Ask(VexoRequestType::POST, {"leagues", leagueId, "tiers", std::to_string(tierIndex)},
      Rows(entityId, leagueId, top, false), std::move(onComplete));
}

void LeagueServiceController::QuerySeason(const std::string& entityId, const std::string& leagueId,
                                          OnSeason onComplete) {
  Ask(VexoRequestType::GET, {"leagues", leagueId, "entities", entityId},
      {{"leagueId", leagueId}, {"entityId", entityId}, {"previous", false}}, std::move(onComplete));
}

// Uses the path of QuerySeason, with "previous" set to true. While one question is open, a second
// gets none at once, whatever club or season it is about, so none doesn't prove that there are no
// results.
void LeagueServiceController::QueryResults(const std::string& entityId, const std::string& leagueId,
                                           std::optional<int> seasonEnd, OnSeason onComplete) {
  // Has to come before the flag is set: returning after that would leave it set, and later
  // questions would all get none.
  if (!onComplete) return;
  if (std::exchange(m_isAskingForResults, true)) return onComplete({});
  JsonValue parameters{{"leagueId", leagueId}, {"entityId", entityId}, {"previous", true}};
  if (seasonEnd) parameters["seasonEndTime"] = *seasonEnd;
  Ask<LeagueServiceGetSeasonResponse>(VexoRequestType::GET, {"leagues", leagueId, "entities", entityId},
                                      std::move(parameters), [this, onComplete](auto& season) {
                                        // Cleared before the callback runs, so that the callback
                                        // may ask for another season right away.
                                        m_isAskingForResults = false;
                                        // An answer without a league counts as none here, while
                                        // QuerySeason passes it on and leaves that check to its
                                        // caller.
                                        onComplete(season && season->league ? season : std::nullopt);
                                      });
}

// ---------- points

void LeagueServiceController::PostScore(const std::string& entityId, const std::optional<std::string>& entityData,
                                        int value, OnPosted onComplete, const std::string& key) {
  const auto url = engine::UrlOf(m_baseURL, {"entities", entityId});
  // Unlike a question, a post goes out without a callback too, as the points matter even if nobody
  // listens.
  const auto tell = [onComplete](Delivery delivery) {
    if (onComplete) engine::Guard("league points", [&] { onComplete(delivery); });
  };
  if (!url) return tell(Delivery::Refused);
  const JsonValue data = entityData ? JsonValue(*entityData) : JsonValue();
  const auto post =
      MakeRequest(*url, VexoRequestType::POST, {{"entityId", entityId}, {"entityData", data}, {"point", value}},
                  engine::Bind(this, [this, tell](const WebResponse& response, const WebRequest&) {
                    // The queue hears of the answer before the caller, whose callback may add the
                    // next post.
                    m_posts.OnAnswered();
                    tell(ReadDelivery(response));
                  }));
  post->SetKey(key);
  m_posts.Add(post);
}

void LeagueServiceController::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  m_posts.Send();
}
