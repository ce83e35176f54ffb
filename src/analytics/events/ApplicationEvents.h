// The program's own life: installed, opened, crashed, loading, signed in.
#pragma once
#include "analytics/events/EventValidator.h"
#include "analytics/events/RuntimeContext.h"

namespace Tallix {

// Constructed without a language; Apply fills it in from the context on the way out, so
// getLanguage has none to give before that.
class ApplicationInstall : public BaseEvent {
 public:
  ApplicationInstall() : BaseEvent("application", "install", {IfSet("language")}) {}
  Text getLanguage() const { return GetText("language"); }

 private:
  void ApplyCustomData(const RuntimeContext& context) override { Set("language", context.locale_identifier); }
  bool ValidateChild() override { return EventValidator::IsApplicationInstallValid(*this); }
};

// The three account ids are optional and independent: an id that isn't set, or is set to none,
// doesn't appear in the JSON.
class ApplicationOpen : public BaseEvent {
 public:
  ApplicationOpen()
      : BaseEvent("application", "open",
                  {IfSet("language"), IfSet("facebook_id"), IfSet("googleplayservices_id"), IfSet("gamecenter_id")}) {}
  ApplicationOpen& SetFacebookId(const Text& id) { return Set("facebook_id", id), *this; }
  ApplicationOpen& SetGoogleplayservicesId(const Text& id) { return Set("googleplayservices_id", id), *this; }
  ApplicationOpen& SetGamecenterId(const Text& id) { return Set("gamecenter_id", id), *this; }
  Text getLanguage() const { return GetText("language"); }

 private:
  // Runs as the last step of Apply, and so before Validate, which can then check the language.
  void ApplyCustomData(const RuntimeContext& context) override { Set("language", context.locale_identifier); }
  bool ValidateChild() override { return EventValidator::IsApplicationOpenValid(*this); }
};

// All seven texts are always written. One that is unknown goes out as null, so the service sees
// the same keys every time.
class ApplicationTagInstallSource : public BaseEvent {
 public:
  ApplicationTagInstallSource(const Text& sourceType, const Text& trackerName, const Text& network,
                              const Text& campaign, const Text& adGroup, const Text& creative, const Text& clickLabel)
      : BaseEvent("application", "tag_install_source",
                  {{"source_type", sourceType},
                   {"tracker_name", trackerName},
                   {"network", network},
                   {"campaign", campaign},
                   {"adgroup", adGroup},
                   {"creative", creative},
                   {"click_label", clickLabel}}) {}
  Text GetSourceType() const { return GetText("source_type"); }
  Text GetTrackerName() const { return GetText("tracker_name"); }
  Text GetNetwork() const { return GetText("network"); }
  Text GetCampaign() const { return GetText("campaign"); }
  Text GetAdGroup() const { return GetText("adgroup"); }
  Text GetCreative() const { return GetText("creative"); }
  Text GetClickLabel() const { return GetText("click_label"); }

 private:
  bool ValidateChild() override { return EventValidator::IsApplicationTagInstallSourceValid(*this); }
};

// Language is declared as always written, unlike in the install and open events, so it appears as
// null if the context yields none. The old id is left out unless it is set.
class ApplicationUpdateUserId : public BaseEvent {
 public:
  explicit ApplicationUpdateUserId(bool newUser)
      : BaseEvent("application", "update_user_id", {{"new_user", newUser}, {"language", {}}, IfSet("old_user_id")}) {}
  ApplicationUpdateUserId& SetOldUserId(const Text& id) { return Set("old_user_id", id), *this; }
  Text GetLanguage() const { return GetText("language"); }

 private:
  void ApplyCustomData(const RuntimeContext& context) override { Set("language", context.locale_identifier); }
  bool ValidateChild() override { return EventValidator::IsApplicationUpdateUserIdValid(*this); }
};

// The crash time is handed in, because the event's own time is stamped when it is sent, which for
// a recovery is after the crash. EventValue turns the date into ISO text.
class AppCrashRecovery : public BaseEvent {
 public:
  AppCrashRecovery(engine::DateTime crashDateTime, const Text& lastSceneView)
      : BaseEvent("app_crash", "recovery", {{"crash_datatime", crashDateTime}, {"last_sceneview", lastSceneView}}) {}
};

// Uses the same key for the crash time as AppCrashRecovery, so the two can be compared. It has no
// check of its own: ValidateChild of the base accepts it, and only the common checks count.
class AppCrashSignal : public BaseEvent {
 public:
  AppCrashSignal(engine::DateTime crashDateTime, const Text& stackTrace)
      : BaseEvent("app_crash", "signal", {{"crash_datatime", crashDateTime}, {"stack_trace", stackTrace}}) {}
};

// Start and end are separate events with no shared id; the name is the one member they have in
// common, so both need the same one to be paired.
class EventLoadStart : public BaseEvent {
 public:
  explicit EventLoadStart(const Text& name) : BaseEvent("event_load", "start", {{"name", name}}) {}
};

// Carries no duration. How long the loading took can only be worked out from the times stamped on
// the two events.
class EventLoadEnd : public BaseEvent {
 public:
  explicit EventLoadEnd(const Text& name) : BaseEvent("event_load", "end", {{"name", name}}) {}
};

// Holds personal details, all of them given at construction and written even when they are null.
// The lowest age is a text like the others, not a number. There are no getters, so a reader has to
// go through the written record.
class FacebookConnect : public BaseEvent {
 public:
  FacebookConnect(const Text& firstName, const Text& lastName, const Text& name, const Text& gender, const Text& id,
                  const Text& locale, const Text& ageRangeMin, const Text& email, const Text& timezone)
      : BaseEvent("facebook_connect", "data",
                  {{"fb_first_name", firstName},
                   {"fb_last_name", lastName},
                   {"fb_name", name},
                   {"fb_gender", gender},
                   {"fb_id", id},
                   {"fb_locale", locale},
                   {"fb_age_range_min", ageRangeMin},
                   {"fb_email", email},
                   {"fb_timezone", timezone}}) {}
};

}  // namespace Tallix
