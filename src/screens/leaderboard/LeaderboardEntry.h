// One player on a leaderboard.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "events/boards/Leaderboard.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/Face.h"

struct FacebookUserData;

class LeaderboardEntry : public engine::Component {
  COMPONENT(LeaderboardEntry, engine::Component)
 public:
  // None: says that nobody has played yet.
  void Setup(const LeaderboardEntity* leader, bool hasScore = true);

  const std::string& GetName() const { return m_NameText->GetText(); }

  // The player himself, who has played and won nothing there so far. None before his first round.
  static std::optional<LeaderboardEntity> GetSelfWithoutWin();

  // Asks for the names and pictures of all rows at once.
  static void LoadFacebookInfo(const std::vector<engine::Handle<LeaderboardEntry>>& entries);

 private:
  void ShowDauber(const std::string& reference);
  void ShowSelf();
  void ShowPerson(const FacebookUserData& person);

  engine::Linked<LMText> m_NameText;
  engine::Handle<LMText> m_HintText;  // for who hasn't played, where the name has little room
  engine::Handle<LMText> m_RankingText, m_CoinsText;
  engine::Handle<engine::Image> m_medal;  // in place of the number, for the first ranks
  std::vector<engine::Sprite> m_medals;
  engine::Linked<Face> m_ProfileImage;
  engine::Handle<engine::Image> m_DauberImage;
  std::string m_entityId;  // empty for nobody
};
