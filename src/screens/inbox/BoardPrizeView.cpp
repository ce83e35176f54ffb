#include "screens/inbox/BoardPrizeView.h"

#include <algorithm>

#include "accounts/inbox/MessageData.h"
#include "core/JSONHelper.h"
#include "core/LumoraGame.h"
#include "events/boards/GlobalLeaderboards.h"
#include "stages/StagesController.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/OfRank.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(BoardPrizeView, m_board, m_medal, m_medals, m_rank, m_period, m_gift)

static std::string FindBoardPicture(const LumoraGame& game, const std::string& owner) {
  if (game.m_globalLeaderboards->Get(owner)) return "boards/tile";
  for (auto& stage : game.m_stages->GetAllStages())
    if (stage->reference() == owner) return stage->m_assets->stageIconPath;
  return "";
}

std::optional<BoardPrizeView::Prize> BoardPrizeView::Find(const LumoraGame& game, const PlatformInboxMessage& message) {
  if (message.msgData.type != BoardPrizeMessageData::dataType) return {};
  const auto data = JSONHelper::Parse<BoardPrizeMessageData>(message.msgData.data);
  const LeaderboardDefinition board(data.src, "");
  const std::string period = board.Key() == "daily" ? "Daily" : board.Key() == "weekly" ? "Weekly" : "";
  const std::string picture = period.empty() ? "" : FindBoardPicture(game, board.ParentReference());
  if (picture.empty()) return {};
  return Prize{picture, period, data.item, data.qty, data.rank};
}

void BoardPrizeView::Show(const Prize& prize) {
  ShowPicture(m_board, prize.boardPicture);
  const bool hasMedal = ShowOfRank(*m_medal, m_medals, prize.rank);
  m_rank->GetObject().SetActive(prize.rank > 0 && !hasMedal);
  m_rank->ShowWords(TranslateRank(prize.rank));
  m_period->SetText(prize.period, true);
  m_gift->SetItem(prize.item, prize.quantity);
}
