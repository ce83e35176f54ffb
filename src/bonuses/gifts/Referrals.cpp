/*
 * Works out which invitation gifts the player is still owed, and sends them to his own inbox.
 * PerformReferralUpdates posts the code he came with, then lets the referrer's half compare the
 * service's count of guests with the gifts he has, and then the referee's half report his own
 * arrival. The halves run one after the other through callbacks, with m_isWorking held until the
 * second is done. The referral in force is named by a game setting; without one no gift is sent,
 * and the getters for gifts give nothing or 0.
 */
#include "bonuses/gifts/Referrals.h"

#include "analytics/CasualTallix.h"
#include "core/CasualGame.h"
#include "refdata/GameSettings.h"

Referrals::Referrals(CasualGame& game, CasualDataStoreController* dataStoreController, ReferralService& referralService,
                     const Gifts& gifts, Translate translate)
    : DepotController(dataStoreController, kRecordName<RDReferral>),
      m_game(game),
      m_referralService(referralService),
      m_gifts(gifts),
      m_translate(std::move(translate)) {}

std::shared_ptr<const RDReferral> Referrals::GetCurrentReferral() const {
  const std::string reference = m_game.m_gameSettings->GetString(ACTIVE_REFERRAL_GAME_SETTING).value_or("");
  const auto table = Data().Referrals();
  return reference.empty() || !table ? nullptr : table->Get(reference);
}

// ---------- the code that the player came with

bool Referrals::WasCurrentUserReferred() const {
  const auto item = m_game.m_inventory->GetItem(REFERRAL_CODE_ITEM_REFERENCE);
  return item && !item->GetTraitString(REFEREE_REFERRAL_CODE).empty();
}

void Referrals::SaveReferralCode(const std::string& newReferralCode) {
  const auto referral = GetCurrentReferral();
  if (newReferralCode.empty() || !referral) return;
  // The level itself still counts: with a completion level of 10, a player at level 10 can bring a
  // code, one at level 11 can't.
  if (m_game.m_inventory->GetUserLevel() > referral->refereeCompletionLevel || WasCurrentUserReferred()) return;
  const auto item = m_game.m_inventory->GetItem(REFERRAL_CODE_ITEM_REFERENCE);
  if (!item) return;
  item->SetItemTrait(REFEREE_REFERRAL_CODE, newReferralCode);
  // The code is in the item by now. Should this post fail, PerformReferralUpdates finds it there
  // and tries again.
  PostReferralCode();
}

void Referrals::PostReferralCode() {
  // The flag is set by a successful answer, not by sending, so a post that failed is repeated at
  // the next call.
  if (m_isReferralCodePosted || !WasCurrentUserReferred()) return;
  const std::string code =
      m_game.m_inventory->GetItem(REFERRAL_CODE_ITEM_REFERENCE)->GetTraitString(REFEREE_REFERRAL_CODE);
  m_referralService.PostReferralCode(code, engine::Bind(this, [this, code](bool success) {
                                       // Two posts can be under way before the first answer comes.
                                       // The exchange lets just the first success through, so the
                                       // event is logged once.
                                       if (!success || std::exchange(m_isReferralCodePosted, true)) return;
                                       m_game.m_tallixController->BadLegacyLogGenericEvent(
                                           "referral", "installed_via_referral", {{"referral_code", code}});
                                     }));
}

// ---------- gifts

void Referrals::PerformReferralUpdates() {
  PostReferralCode();
  const auto referral = GetCurrentReferral();
  // The flag is taken last, since an earlier return would otherwise leave it set. From here on
  // each path through both halves has to call its onComplete: one that forgot it would stop the
  // updates for the rest of the run.
  if (!referral || !CanCount() || std::exchange(m_isWorking, true)) return;
  ProcessReferrerRewards(*referral, engine::Bind(this, [this, referral] {
    ProcessRefereeRewards(*referral, engine::Bind(this, [this] { m_isWorking = false; }));
  }));
}

// Until the inventory and the inbox have come, every gift of the past seems to be missing.
bool Referrals::CanCount() const {
  return m_game.m_inventory->HasServiceAnswered() && m_game.m_platformInbox->IsComplete();
}

void Referrals::ProcessReferrerRewards(const RDReferral& referral, std::function<void()> onComplete) {
  // Looked up before the service is asked, which spares a request whose answer could lead to no
  // gift.
  if (!m_gifts.Get(referral.referrerGift)) return onComplete();
  m_referralService.QueryCompletions(engine::Bind(
      this, [this, reference = std::string(referral.referrerGift), onComplete](std::optional<int> completions) {
        // The answer comes later, so the gift is looked up afresh by a copy of its reference, and
        // the conditions are checked once more.
        const auto gift = m_gifts.Get(reference);
        if (!gift || !completions || !CanCount()) return onComplete();
        // Gifts that wait in the inbox count like those received, or each update would send them
        // again. With 7 guests, 4 gifts received and 1 unclaimed, 2 are owed; if the gift has only
        // 1 left, 1 is sent. A result below zero sends nothing.
        const int owed = *completions - gift->GetNumGiftsReceieved() - gift->GetNumGiftsUnclaimed();
        SendToSelf(*gift,
                   {"referrer_gift_subject", "A bonus gift for inviting them!", "referrer_gift_message",
                    "You have received a bonus for inviting someone to play. Invite more friends to get additional "
                    "bonuses!",
                    "referrer_gift_sender", "Someone You Referred"},
                   std::min(owed, gift->GetNumGiftsLeft()), onComplete);
      }));
}

void Referrals::ProcessRefereeRewards(const RDReferral& referral, std::function<void()> onComplete) {
  // Gives the gift while it has been neither received nor left waiting, otherwise null. It is
  // asked twice, before the completion is reported and again after the answer, as the inbox may
  // have changed in between.
  const auto isOwed = [this, reference = std::string(referral.refereeGift)] {
    const auto gift = m_gifts.Get(reference);
    return gift && CanCount() && gift->GetNumGiftsReceieved() + gift->GetNumGiftsUnclaimed() == 0 ? gift : nullptr;
  };
  // Unlike the referrer's gift this one comes once, so as soon as it is counted the service isn't
  // told again.
  if (!WasCurrentUserReferred() || m_game.m_inventory->GetUserLevel() < referral.refereeCompletionLevel || !isOwed())
    return onComplete();
  m_referralService.PostCompletion(engine::Bind(this, [this, isOwed, onComplete](bool success) {
    const auto gift = success ? isOwed() : nullptr;
    if (!gift) return onComplete();
    SendToSelf(*gift,
               {"referee_gift_subject", "Bonus Gift", "referee_gift_message",
                "You received a bonus because you joined from a Friend invite. Invite more friends to get additional "
                "bonuses!",
                "referee_gift_sender", "Your Referrer"},
               1, onComplete);
  }));
}

void Referrals::SendToSelf(const Gift& gift, const Letter& letter, int count, std::function<void()> onComplete) const {
  if (count <= 0) return onComplete();
  // Holds the answers still to come, shared by all the letters. It starts at the full count, so
  // that an answer arriving while the loop still runs can't end the work early. With 3 letters,
  // the third answer calls onComplete.
  auto left = std::make_shared<int>(count);
  for (int i = 0; i < count; ++i)
    gift.Send(
        {m_game.GetUserID()}, m_translate(letter.subject, letter.subjectText),
        m_translate(letter.message, letter.messageText),
        [left, onComplete](bool) {
          // A failed letter counts as answered, too. It isn't sent again here: the next update
          // finds the gift still owed.
          if (!--*left) onComplete();
        },
        m_translate(letter.sender, letter.senderText));
}

// ---------- inviting

std::shared_ptr<const Gift> Referrals::GetGift(Ref<RDGift> RDReferral::*which) const {
  // The pointer to a member picks which of the referral's two gifts is meant, so one lookup serves
  // both sides.
  const auto referral = GetCurrentReferral();
  return referral ? m_gifts.Get((*referral).*which) : nullptr;
}

std::optional<RewardGroup> Referrals::GetRefereeGift() const {
  const auto gift = GetGift(&RDReferral::refereeGift);
  return gift ? gift->GetScaledRewardGroup(m_game.m_inventory->GetUserLevel()) : std::nullopt;
}

std::optional<RewardGroup> Referrals::GetReferrerGift() const {
  const auto gift = GetGift(&RDReferral::referrerGift);
  return gift ? gift->GetScaledRewardGroup(m_game.m_inventory->GetUserLevel()) : std::nullopt;
}

int Referrals::GetMaxReferrerRewards() const {
  const auto gift = GetGift(&RDReferral::referrerGift);
  return gift ? gift->GetReceiveLimit() : 0;
}

int Referrals::GetNumReferrerRewards() const {
  const auto gift = GetGift(&RDReferral::referrerGift);
  // The same sum that ProcessReferrerRewards takes off the guests, so what is shown agrees with
  // what is paid.
  return gift ? gift->GetNumGiftsReceieved() + gift->GetNumGiftsUnclaimed() : 0;
}

void Referrals::QueryCompletions(std::function<void(std::optional<int>)> onComplete) {
  m_referralService.QueryCompletions(std::move(onComplete));
}

void Referrals::QueryReferralLink(std::function<void(bool success)> onComplete) {
  // Only a link that has come is kept. After a failure the cache stays as it was, and the next
  // call asks again.
  if (!m_cachedReferralLink.link.empty()) return onComplete(true);
  m_referralService.QueryReferralLink(engine::Bind(this, [this, onComplete = std::move(onComplete)](auto& reply) {
    if (reply) m_cachedReferralLink = *reply;
    onComplete(reply.has_value());
  }));
}

std::string Referrals::GetReferralMessage() const {
  // Empty until QueryReferralLink has brought a link, so that no invitation goes out without one.
  if (GetReferralLink().empty()) return "";
  return m_translate("referral_request_message", "Come Play! Get a reward for playing!") + " " + GetReferralLink();
}
