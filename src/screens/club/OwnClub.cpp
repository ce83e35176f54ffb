#include "screens/club/OwnClub.h"

#include <algorithm>

#include "accounts/login/VexoAuth.h"
#include "accounts/social/CasualFacebook.h"
#include "accounts/social/FacebookGraph.h"
#include "bonuses/club/ClubNews.h"
#include "bonuses/club/ClubsDailyBonusController.h"
#include "competition/clubs/ClubsController.h"
#include "core/LumoraGame.h"
#include "engine/motion/Animator.h"
#include "events/leagues/LeaguesController.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/club/ClubPopups.h"
#include "screens/league/LeagueTexts.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/OthersWords.h"
#include "ui/texts/Translate.h"
#include "ui/views/CasualViewController.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(OwnClub, m_sign, m_name, m_words, m_level, m_levelBar, m_settings, m_bonus, m_laterBonus,
                 m_bonusAmount, m_laterTime, m_league, m_emblem, m_place, m_where, m_seasonTime, m_go, m_members,
                 m_rows, m_left, m_right, m_memberTemplate, m_ownTemplate, m_askerTemplate, m_friendTemplate,
                 m_freeTemplate, m_inviteTemplate, m_gems, m_waiting, m_retry)

using Code = ClubResponseCode;

static constexpr float kBetweenVisits = 30;  // seconds
static constexpr int kRowsInSight = 5;
static constexpr float kRow = 116, kListHeight = 580, kWholeHeight = 728;  // without the league's tile above it

void OwnClub::Setup(LumoraGame& game, Callbacks callbacks) {
  m_game = &game;
  m_callbacks = std::move(callbacks);
}

CasualViewController* OwnClub::Controller() const { return GetObject().GetInParents<CasualViewController>(); }

void OwnClub::ShowClub(std::shared_ptr<Club> club) {
  if (m_club != club) {
    m_people.clear();
    m_scores.clear();
    m_requests.clear();
    m_ownRole = Club::ClubRole::GUEST;
    m_isInviting = false;
  }
  m_club = std::move(club);
  m_untilNextVisit = kBetweenVisits;
  ShowHead();
  ShowBonus();
  ShowLeague();
  ShowRows();
  AskForMembers();
  AskForLeague();
}

void OwnClub::ShowHead() {
  ShowPicture(m_sign, m_club->GetIconSpritePath());
  ShowOthersWords(*m_name, m_club->Name());
  ShowOthersWords(*m_words, m_club->Description());
  const bool isAtTop = m_club->IsMaxLevel();
  const int way = m_club->IncrementalXPRequiredForNextLevel();
  const int gone = m_club->Experience() - m_club->CummulativeXPRequiredForCurrentLevel();
  m_level->ShowWords(isAtTop ? Translate("MAX") : Translate("LEVEL {0}", {std::to_string(m_club->GetCurrentLevel())}));
  m_levelBar->SetValue(isAtTop || way <= 0 ? 1 : std::clamp(float(gone) / float(way), 0.f, 1.f));
}

// ---------- the daily bonus

void OwnClub::ShowBonus() {
  const auto& bonus = *m_game->m_clubBonus;
  const int amount = bonus.CurrentBonusQuantity();
  const bool canCollect = amount > 0 && bonus.CanCollectBonus();
  m_bonus->SetActive(canCollect);
  m_go->GetObject().Get<engine::Animator>()->SetEnabled(!canCollect);  // one thing breathes
  m_laterBonus->SetActive(!canCollect && amount > 0);
  m_bonusAmount->ShowNumber(amount);
}

void OwnClub::OnCollectClicked() {
  if (!m_game->m_clubBonus->ClaimClubBonus()) return ShowBonus();
  auto* gem = engine::Object::Copy(*m_gems, m_gems->GetParent());
  gem->SetActive(true);
  const auto from = gem->GetLocalPosition();
  VexoAnim::Get()->TranslatePathBezier(gem, from, from + engine::Vec3{200, 500, 0}, from + engine::Vec3{940, 1000, 0},
                                       0.6f,
                                       {.onComplete = engine::Bind(this,
                                                                   [this, gem = engine::Handle(gem)] {
                                                                     if (gem) gem->Destroy();
                                                                     m_callbacks.onInventoryChanged();
                                                                   }),
                                        .curveType = VexoAnimEaseType::EaseInOutQuad});
  ShowBonus();
}

void OwnClub::OnFrame(float seconds) {
  if (!m_club) return;
  if (m_laterBonus->IsActive()) {
    if (m_game->m_clubBonus->CanCollectBonus()) ShowBonus();
    m_laterTime->ShowWords(
        CountDownTimer::FormatTime(engine::TimeSpan::Seconds(m_game->m_clubBonus->SecondsUntilNextCollect())));
  }
  if (m_season) m_seasonTime->ShowWords(CountDownTimer(m_season->EndTime(), m_game->m_time).GetTimerString());
  const bool isRunning = m_season && m_season->EndTime() > m_game->m_time->UtcNow();
  if (!isRunning && (m_untilNextLook -= seconds) <= 0) AskForLeague();
  LookWhoCame(seconds);
}

// Others join, leave and decide about him while he looks. What he is about to do goes first.
void OwnClub::LookWhoCame(float seconds) {
  if (m_isInviting || PopupView::GetFrontMostPopup() || (m_untilNextVisit -= seconds) > 0) return;
  m_untilNextVisit = kBetweenVisits;  // also when nobody answers
  m_callbacks.onClubChanged();
}

// ---------- the league

void OwnClub::AskForLeague() {
  constexpr float kBetweenLooks = 10;
  m_untilNextLook = kBetweenLooks;
  const auto league = m_game->m_leagues->GetCurrentLeague(EntityType::Club);
  if (!league) return ShowLeague();
  league->QueryLeagueData(engine::Bind(this, [this, league](bool success) {
    m_season = success ? league : nullptr;
    ShowLeague();
    ShowBonus();  // a good place in the league makes it larger
    if (success)
      league->QueryInternalLeaderboardEntities(m_club->MaxMemberCount(), engine::Bind(this, [this, league](bool) {
                                                 m_scores.clear();
                                                 for (auto& row : league->GetTopScoreboardEntities())
                                                   m_scores.emplace(row.Id, row);
                                                 ShowRows();
                                               }));
  }));
}

void OwnClub::ShowLeague() {
  const auto* tier = m_season ? m_season->GetSelfTier() : nullptr;
  if (!tier) m_season = nullptr;
  m_league->SetActive(tier != nullptr);
  auto* list = m_members->GetObject().GetRect();
  list->SetSize({list->GetSize().x, tier ? kListHeight : kWholeHeight});
  if (!tier) return;
  const int rank = m_season->GetSelfEntity().Rank;
  ShowPicture(m_emblem, tier->m_tierData->iconImagePath);
  const std::string name = GetTierName(*tier);
  m_place->ShowWords(rank > 0 ? TranslateRank(rank) : name);
  m_where->ShowWords(rank > 0 ? Translate("in {0}", {name}) : Translate("{0} Points", {"0"}));
}

// ---------- who is here

void OwnClub::AskForMembers() {
  m_retry->SetActive(false);
  m_waiting->SetActive(m_people.empty());
  m_club->GetClubMembers(engine::Bind(this, [this, club = m_club](Code code,
                                                                  const std::vector<ClubMemberData>& people) {
    if (club != m_club) return;
    m_waiting->SetActive(false);
    m_retry->SetActive(code != Code::OK && m_people.empty() && !m_isInviting);
    if (code != Code::OK) return;
    m_people = people;
    const auto self = std::ranges::find(people, m_game->GetUserID(), &ClubMemberData::userId);
    m_ownRole = self == people.end() ? Club::ClubRole::GUEST
                                     : engine::EnumFromName<Club::ClubRole>(self->role).value_or(Club::ClubRole::GUEST);
    ShowRows();
    if (!IsLeader()) return;
    m_club->GetJoinRequests(engine::Bind(this, [this, club](Code, const std::vector<ClubJoinRequestData>& requests) {
      if (club != m_club) return;
      m_requests = requests;
      ShowRows();
    }));
  }));
}

engine::Object* OwnClub::AddRow(const engine::Template& row) {
  const std::size_t perColumn = std::max<std::size_t>(kRowsInSight, (std::max(m_rowCount, m_shownRows.size()) + 1) / 2);
  auto* added = engine::Object::Copy(*row, (m_shownRows.size() < perColumn ? m_left : m_right).Get());
  m_shownRows.push_back(added);
  return added;
}

void OwnClub::ShowRows() {
  if (std::string state = DescribeRows(); state == std::exchange(m_shownState, state)) return;
  for (auto& row : m_shownRows)
    if (row) row->Destroy();
  m_shownRows.clear();
  std::vector<engine::Handle<LeaderboardEntry>> entries;
  m_isInviting ? AddFriends() : AddMembers(entries);
  const int perColumn = std::max<int>(kRowsInSight, (int(m_shownRows.size()) + 1) / 2);
  m_rows->GetRect()->SetSize({m_rows->GetRect()->GetSize().x, float(perColumn) * kRow});
  LeaderboardEntry::LoadFacebookInfo(entries);
}

// All that they depend on, since answers to many questions mostly change nothing.
std::string OwnClub::DescribeRows() const {
  std::string state = m_club->ClubID() + (m_isInviting ? "!" : "") + (m_season ? "*" : "") +
                      std::to_string(int(m_ownRole)) + std::to_string(m_club->MaxMemberCount());
  for (auto& person : m_people) state += person.userId + person.role;
  for (auto& [id, score] : m_scores) state += id + std::to_string(score.Score);
  for (auto& request : m_requests) state += request.id;
  if (m_isInviting)
    for (auto& id : m_invited) state += id;
  return state + std::to_string(m_changes);
}

// By what they have brought this season. Free places follow: who wants one stands there, and the last leads to friends.
void OwnClub::AddMembers(std::vector<engine::Handle<LeaderboardEntry>>& entries) {
  const auto scoreOf = [this](const ClubMemberData& member) {
    const auto found = m_scores.find(member.userId);
    return found == m_scores.end() ? 0 : found->second.Score;
  };
  std::ranges::stable_sort(m_people, std::greater(), scoreOf);
  constexpr int kMostPlaces = 100;  // more than that is room enough, however large the service says that a club is
  const std::size_t places =
      std::max(m_people.size(), std::size_t(std::clamp(m_club->MaxMemberCount(), 0, kMostPlaces)));
  const std::size_t askers = IsLeader() ? std::min(m_requests.size(), places - m_people.size()) : 0;
  m_rowCount = m_people.empty() ? 0 : places;
  int rank = 0;
  for (auto& member : m_people) {
    ++rank;
    const bool isSelf = member.userId == m_game->GetUserID();
    auto* row = AddRow(isSelf ? m_ownTemplate : m_memberTemplate)->Get<ClubMember>();
    std::optional<LeaderboardEntity> score;
    if (m_season) score = {.entityId = member.userId, .data = {}, .score = scoreOf(member), .rank = rank};
    auto onClick = [this, member, row = engine::Handle(row)] {
      if (row) AskWhatToDo(member, row->GetEntry()->GetName());
    };
    row->Setup(member, score, isSelf || !IsLeader() ? std::function<void()>() : engine::Bind(this, onClick));
    entries.push_back(row->GetEntry());
  }
  for (std::size_t i = 0; i < askers; ++i) {
    auto* row = AddRow(m_askerTemplate)->Get<ClubAsker>();
    row->Setup(m_requests[i],
               engine::Bind(this, [this, id = m_requests[i].id](bool isWelcome) { AnswerRequest(id, isWelcome); }));
    entries.push_back(row->GetEntry());
  }
  while (m_shownRows.size() < m_rowCount) {
    const bool isInvitation = IsLeader() && m_shownRows.size() + 1 == m_rowCount;
    auto* row = AddRow(isInvitation ? m_inviteTemplate : m_freeTemplate);
    if (isInvitation)
      row->GetInChildren<LMButton>()->GetClick().AddListener(engine::Bind(this, [this] { OnInviteClicked(); }));
  }
}

void OwnClub::AskWhatToDo(const ClubMemberData& member, const std::string& name) {
  auto* controller = Controller();
  const auto answer = engine::Bind(this, [this](Code code) { OnAnswer(code); });
  if (auto* popup =
          ClubMemberPopup::Create(controller, m_club, member, name, m_ownRole == Club::ClubRole::OWNER, answer))
    popup->Show();
}

void OwnClub::AnswerRequest(const std::string& id, bool isWelcome) {
  m_club->RespondToJoinRequest(id, isWelcome ? Club::ClubJoinAction::ACCEPT : Club::ClubJoinAction::REJECT,
                               engine::Bind(this, [this](Code code) { OnAnswer(code); }));
}

void OwnClub::OnAnswer(Code code) {
  ++m_changes;  // buttons that were pressed can be pressed again
  if (code != Code::OK) SayWhatWasRefused(*Controller(), code);
  m_callbacks.onClubChanged();  // which shows this one again if it is the same
}

void OwnClub::OnSettingsClicked() {
  auto* controller = Controller();
  const auto leave = engine::Bind(this, [this] {
    m_club->LeaveClub(engine::Bind(this, [this](Code code) {
      if (code == Code::OK) m_game->m_clubNews->OnClubChosen();
      OnAnswer(code);
    }));
  });
  const std::function<void()> ask = engine::Bind(this, [this, controller, leave] {
    OkPopup::CreateWithOkCancel(controller, &controller->GetObject(), Translate("Leave {0}?", {m_club->Name()}), "",
                                leave, {});
  });
  if (!IsLeader()) return ask();
  const auto answer = engine::Bind(this, [this](Code code) { OnAnswer(code); });
  if (auto* popup = ClubSettingsPopup::Create(controller, m_club, answer, ask)) popup->Show();
}

// ---------- friends

bool OwnClub::CloseInvitations() {
  if (!std::exchange(m_isInviting, false)) return false;
  ShowRows();
  return true;
}

void OwnClub::OnInviteClicked() {
  if (!m_game->IsFacebookConnected()) {
    auto* controller = dynamic_cast<LMCasualViewController*>(Controller());
    if (!controller) return;
    return controller->FacebookConnect(engine::Bind(this, [this](bool success) {
      if (success) OnInviteClicked();
    }));
  }
  m_game->m_facebook->QueryFriendsWhoPlay(
      engine::Bind(this, [this](bool success, const std::vector<Casual::FacebookUserData>& friends) {
        if (!success) return SayWhatWasRefused(*Controller(), Code::Unknown);
        m_friends = friends;
        if (m_friends.empty()) return SayThatNobodyIsThere();
        m_isInviting = true;
        ShowRows();
      }));
}

void OwnClub::SayThatNobodyIsThere() {
  auto* controller = Controller();
  OkPopup::CreateWithOk(controller, &controller->GetObject(), "None of your friends plays yet.", "", {}, "OK");
}

void OwnClub::AddFriends() {
  m_rowCount = m_friends.size();
  for (auto& person : m_friends)
    AddRow(m_friendTemplate)
        ->Get<ClubFriend>()
        ->Setup(person, m_invited.contains(person.id), engine::Bind(this, [this, person] { Invite(person); }));
}

// He gets a letter, too, which leads him to the club's page.
void OwnClub::Invite(const Casual::FacebookUserData& person) {
  m_club->InviteUser(person.id, engine::Bind(this, [this, person](Code code) {
                       if (code == Code::OK)
                         m_game->m_clubs->SendInboxClubInvites({person.id}, "Club Invitation",
                                                               Translate("Join us in {0}!", {m_club->Name()}), {});
                       ++m_changes;
                       if (code == Code::OK || code == Code::DuplicateInvitation) {
                         m_invited.insert(person.id);
                       } else {
                         SayWhatWasRefused(*Controller(), code);
                       }
                       ShowRows();
                     }));
}
