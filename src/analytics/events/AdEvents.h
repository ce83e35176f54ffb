// Video ads: asked for, and how they ended.
#pragma once
#include "analytics/events/EventValidator.h"

namespace Tallix {

// EventValue writes a choice as its name, so AdType::rewarded goes out as "rewarded"; renaming a
// value here changes what the service receives.
enum class AdType { interstitial, rewarded };
enum class AdStatus { success, cancel, fail };

}  // namespace Tallix

JSON_ENUM(Tallix::AdType, interstitial, rewarded)
JSON_ENUM(Tallix::AdStatus, success, cancel, fail)

namespace Tallix {

// Type, provider and ad id are always written, as null if they have no value; the IfSet members
// are left out until a setter fills them. A setter can reach only members listed in the
// constructor, because SetMember throws for any other name.
class AdRequest : public BaseEvent {
 public:
  AdRequest(AdType type, const Text& provider, const Text& adId)
      : BaseEvent("ad", "request",
                  {{"type", type},
                   {"provider", provider},
                   {"vexo_ad_id", adId},
                   IfSet("reward_type"),
                   IfSet("reward_quantity"),
                   IfSet("placement"),
                   IfSet("provider_placement_id")}) {}
  AdRequest& SetRewardType(const Text& type) { return Set("reward_type", type), *this; }
  // Passing no quantity sets the member back to null, which leaves it out again.
  AdRequest& SetRewardQuantity(std::optional<int> quantity) { return Set("reward_quantity", quantity), *this; }
  AdRequest& SetPlacement(const Text& placement) { return Set("placement", placement), *this; }
  AdRequest& SetProviderPlacementId(const Text& id) { return Set("provider_placement_id", id), *this; }
  Text getProvider() const { return GetText("provider"); }

 private:
  // Called by Validate, and only after the checks common to all events have passed.
  bool ValidateChild() override { return EventValidator::IsAdRequestValid(*this); }
};

// Answers to an AdRequest can be matched by the vexo_ad_id both carry. The reward quantity differs
// from the request's: it starts at 0 and is always written, so an ad without a reward reports 0
// rather than nothing.
class AdResponse : public BaseEvent {
 public:
  AdResponse(AdType type, const Text& provider, AdStatus status, const Text& adId)
      : BaseEvent("ad", "response",
                  {{"type", type},
                   {"provider", provider},
                   {"status", status},
                   {"vexo_ad_id", adId},
                   {"reward_quantity", 0},
                   IfSet("message"),
                   IfSet("reward_type"),
                   IfSet("provider_placement_id"),
                   IfSet("placement"),
                   IfSet("est_usd_revenue")}) {}
  // Each setter returns the event itself, so calls can be chained before it is sent.
  AdResponse& SetMessage(const Text& message) { return Set("message", message), *this; }
  AdResponse& SetRewardType(const Text& type) { return Set("reward_type", type), *this; }
  AdResponse& SetRewardQuantity(int quantity) { return Set("reward_quantity", quantity), *this; }
  AdResponse& SetProviderPlacementId(const Text& id) { return Set("provider_placement_id", id), *this; }
  AdResponse& SetPlacement(const Text& placement) { return Set("placement", placement), *this; }
  AdResponse& SetEstUsdRevenue(std::optional<int> revenue) { return Set("est_usd_revenue", revenue), *this; }
  Text getProvider() const { return GetText("provider"); }

 private:
  bool ValidateChild() override { return EventValidator::IsAdResponseValid(*this); }
};

}  // namespace Tallix
