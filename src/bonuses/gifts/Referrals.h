// Invitations. A player who came by somebody's link brings his code along; once he has reached a certain level, both
// get a gift. What is still owed follows from the gifts received and waiting, so nothing else is written down.
#pragma once
#include "bonuses/gifts/Gifts.h"
#include "bonuses/gifts/ReferralService.h"

class Referrals : public DepotController {
 public:
  using Translate = std::function<std::string(const std::string& reference, const std::string& fallback)>;
  Referrals(CasualGame& game, CasualDataStoreController* dataStoreController, ReferralService& referralService,
            const Gifts& gifts, Translate translate);

  std::shared_ptr<const RDReferral> GetCurrentReferral() const;  // none: nobody is rewarded for inviting
  void SaveReferralCode(const std::string& newReferralCode);     // the first one stays
  void PostReferralCode();                                       // once a run
  bool WasCurrentUserReferred() const;

  void PerformReferralUpdates();  // sends the player what he is owed

  // ---------- for inviting: what it brings, and the player's own link
  std::optional<RewardGroup> GetRefereeGift() const;   // at the player's level
  std::optional<RewardGroup> GetReferrerGift() const;  // likewise, for each who comes
  int GetMaxReferrerRewards() const;
  int GetNumReferrerRewards() const;  // so many have been paid or wait in the inbox
  void QueryCompletions(std::function<void(std::optional<int> guests)> onComplete);  // who have come far enough
  void QueryReferralLink(std::function<void(bool success)> onComplete);  // first: until then the others are empty
  std::string GetReferralLink() const { return m_cachedReferralLink.link; }
  std::string GetReferrersReferralCode() const { return m_cachedReferralLink.code; }
  std::string GetReferralMessage() const;  // to send to a friend, with the link

 private:
  static constexpr const char* REFERRAL_CODE_ITEM_REFERENCE = "referral_code_item";
  static constexpr const char* REFEREE_REFERRAL_CODE = "referee_referral_code";
  static constexpr const char* ACTIVE_REFERRAL_GAME_SETTING = "active_referral";
  struct Letter {
    const char *subject, *subjectText, *message, *messageText, *sender, *senderText;
  };
  using GiftPtr = std::shared_ptr<const Gift>;
  GiftPtr GetGift(Ref<RDGift> RDReferral::*which) const;
  void ProcessReferrerRewards(const RDReferral& referral, std::function<void()> onComplete);
  void ProcessRefereeRewards(const RDReferral& referral, std::function<void()> onComplete);
  bool CanCount() const;
  void SendToSelf(const Gift& gift, const Letter& letter, int count, std::function<void()> onComplete) const;

  CasualGame& m_game;
  ReferralService& m_referralService;
  const Gifts& m_gifts;
  const Translate m_translate;
  GetReferralLinkResponse m_cachedReferralLink;
  bool m_isReferralCodePosted = false;
  bool m_isWorking = false;  // a gift on its way isn't counted anywhere yet
};
