#include <gtest/gtest.h>

#include "core/web/VexoTimeController.h"
#include "engine/platform/Application.h"
#include "events/schedules/EventSchedule.h"

using engine::DateTime;
using Type = RepeatingEventScheduleIterationType;

namespace {

DateTime At(const char* text) { return DateTime::Parse(text).value(); }

class EventScheduleTest : public testing::Test {
 protected:
  EventScheduleTest() { engine::HoldRealTime(0); }
  ~EventScheduleTest() override { engine::HoldRealTime({}); }
  void SetNow(const char* text) { m_time.Configure(0, 0, At(text).ToUnix()); }

  EventSchedule Make(std::vector<RDEventSchedule::TimeSlot> slots,
                     std::optional<RDRepeatingEventSchedule> repeating = {}) {
    RDEventSchedule record;
    record.timeSlots = std::move(slots);
    return {record, repeating ? std::make_shared<RDRepeatingEventSchedule>(*repeating) : nullptr, &m_time};
  }
  static std::string Describe(EventSchedule& schedule) {
    return schedule.StartTime().ToIso() + " " + schedule.EndTime().ToIso() + (schedule.IsActive() ? " active" : "");
  }

  VexoTimeController m_time{nullptr};
};

TEST_F(EventScheduleTest, FindsTheSlotOfTheMomentOrTheNextOne) {
  auto schedule = Make({{At("2026-03-05T10:00:00Z"), At("2026-03-05T12:00:00Z")},
                        {At("2026-03-03T10:00:00Z"), At("2026-03-03T12:00:00Z")},
                        {At("2026-03-03T11:00:00Z"), At("2026-03-03T14:00:00Z")},
                        {At("2026-03-04T12:00:00Z"), At("2026-03-04T10:00:00Z")}});
  struct Case {
    const char *now, *expected;
  };
  const Case cases[] = {
      {"2026-03-01T00:00:00Z", "2026-03-03T10:00:00Z 2026-03-03T12:00:00Z"},
      {"2026-03-03T10:00:00Z", "2026-03-03T10:00:00Z 2026-03-03T12:00:00Z active"},
      {"2026-03-03T12:00:00Z", "2026-03-03T10:00:00Z 2026-03-03T12:00:00Z active"},
      {"2026-03-03T12:00:01Z", "2026-03-03T11:00:00Z 2026-03-03T14:00:00Z active"},
      {"2026-03-04T11:00:00Z", "2026-03-04T12:00:00Z 2026-03-04T10:00:00Z"},  // ends before it starts
      {"2026-03-04T13:00:00Z", "2026-03-05T10:00:00Z 2026-03-05T12:00:00Z"},
      {"2026-03-06T00:00:00Z", "9999-12-31T23:59:59.9999999 0001-01-01T00:00:00"},
  };
  for (auto& [now, expected] : cases) {
    SetNow(now);
    EXPECT_EQ(Describe(schedule), expected) << now;
    EXPECT_EQ(schedule.GetCurrentIteration(), schedule.IsActive() ? schedule.StartTime().ToUnix() : -1) << now;
  }
  EXPECT_FALSE(schedule.IsValid());
  EXPECT_EQ(schedule.GetStartTimeInUnixSeconds(), INT32_MAX);
}

// The slots start on Monday the 2nd at 10:30 and end on the Friday two weeks later.
TEST_F(EventScheduleTest, CutsSlotsIntoIterations) {
  struct Case {
    Type type;
    DayOfWeek day;
    int hour, minute;
    const char *now, *expected;
  };
  const Case cases[] = {
      {Type::Hourly, {}, 10, 0, "2026-03-02T12:10:00Z", "2026-03-02T12:00:00Z 2026-03-02T13:00:00Z active"},
      {Type::Hourly, {}, 14, 40, "2026-03-02T12:10:00Z", "2026-03-02T12:40:00Z 2026-03-02T13:40:00Z"},
      {Type::Daily, {}, 5, 0, "2026-03-04T06:00:00Z", "2026-03-04T05:00:00Z 2026-03-05T05:00:00Z active"},
      {Type::Daily, {}, 5, 0, "2026-03-02T12:00:00Z", "2026-03-03T05:00:00Z 2026-03-04T05:00:00Z"},
      {Type::Daily, {}, 5, 0, "2026-03-20T09:00:00Z", "2026-03-20T05:00:00Z 2026-03-20T10:00:00Z active"},
      {Type::Daily, {}, 5, 0, "2026-03-20T10:00:00Z", "2026-03-20T05:00:00Z 0001-01-01T00:00:00"},
      {Type::Weekly, DayOfWeek::Wednesday, 0, 0, "2026-03-12T00:00:00Z",
       "2026-03-11T00:00:00Z 2026-03-18T00:00:00Z active"},
      {Type::Weekly, DayOfWeek::Sunday, 0, 0, "2026-03-09T00:00:00Z",
       "2026-03-08T00:00:00Z 2026-03-15T00:00:00Z active"},
      {Type::Monthly, DayOfWeek::Sunday, 0, 0, "2026-03-19T00:00:00Z",
       "2026-03-08T00:00:00Z 2026-03-20T10:00:00Z active"},
      {Type::None, {}, 5, 0, "2026-03-04T06:00:00Z", "2026-03-02T10:30:00Z 2026-03-20T10:00:00Z active"},
      {Type(7), {}, 5, 0, "2026-03-04T06:00:00Z", "2026-03-02T10:30:00Z 2026-03-20T10:00:00Z active"},
  };
  for (auto& [type, day, hour, minute, now, expected] : cases) {
    SetNow(now);
    RDRepeatingEventSchedule repeating;
    repeating.iterationType = type;
    repeating.weeklyIterationStartDay = day;
    repeating.startHour = hour;
    repeating.startMinute = minute;
    auto schedule = Make({{At("2026-03-02T10:30:00Z"), At("2026-03-20T10:00:00Z")}}, repeating);
    EXPECT_EQ(Describe(schedule), expected) << now << " from " << hour << ":" << minute;
    EXPECT_EQ(schedule.GetRepeatingType(), int(type) > 3 ? Type::None : type);
  }
}

TEST_F(EventScheduleTest, CutsASlotThatWasStillToCome) {
  RDRepeatingEventSchedule weekly;
  weekly.iterationType = Type::Weekly;
  weekly.weeklyIterationStartDay = DayOfWeek::Monday;
  auto schedule = Make({{At("2026-03-02T00:00:00Z"), At("2099-12-31T00:00:00Z")}}, weekly);
  SetNow("2019-10-17T00:00:00Z");  // the clock of a device, until a server tells the time
  EXPECT_EQ(Describe(schedule), "2026-03-02T00:00:00Z 2099-12-31T00:00:00Z");
  SetNow("2026-03-12T00:00:00Z");
  EXPECT_EQ(Describe(schedule), "2026-03-09T00:00:00Z 2026-03-16T00:00:00Z active");
}

TEST_F(EventScheduleTest, ATemporarySlotGoesFirstWhileItLasts) {
  SetNow("2026-03-02T12:00:00Z");
  auto schedule = Make({{At("2026-03-01T00:00:00Z"), At("2026-04-01T00:00:00Z")}});
  EXPECT_EQ(schedule.GetCurrentIteration(), At("2026-03-01T00:00:00Z").ToUnix());

  schedule.SetTemporaryTimeSlot(At("2026-03-02T12:00:00Z"), At("2026-03-02T13:00:00Z"), true);
  EXPECT_EQ(Describe(schedule), "2026-03-02T12:00:00Z 2026-03-02T13:00:00Z active");
  SetNow("2026-03-02T12:30:00Z");
  schedule.SetTemporaryTimeSlot(At("2026-03-02T12:30:00Z"), At("2026-03-02T14:00:00Z"), true);
  EXPECT_EQ(Describe(schedule), "2026-03-02T12:00:00Z 2026-03-02T14:00:00Z active");
  schedule.SetTemporaryTimeSlot(At("2026-03-02T12:30:00Z"), At("2026-03-02T14:00:00Z"), false);
  EXPECT_EQ(Describe(schedule), "2026-03-02T12:30:00Z 2026-03-02T14:00:00Z active");

  SetNow("2026-03-02T15:00:00Z");
  EXPECT_EQ(Describe(schedule), "2026-03-01T00:00:00Z 2026-04-01T00:00:00Z active");
  // One that is over isn't stretched: the time in between was not paid for.
  schedule.SetTemporaryTimeSlot(At("2026-03-02T15:00:00Z"), At("2026-03-02T16:00:00Z"), true);
  EXPECT_EQ(Describe(schedule), "2026-03-02T15:00:00Z 2026-03-02T16:00:00Z active");
}

}  // namespace
