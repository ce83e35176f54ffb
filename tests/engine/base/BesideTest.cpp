/*
 * Checks that work meant for another thread still runs, or hands on its exception, through a ready
 * future when no thread can be started.
 */
#include <gtest/gtest.h>
#include <stdexcept>

#include "engine/base/Beside.h"
#include "kit/NoThreads.h"

TEST(Beside, IsDoneAtOnceWhereNoThreadIsLeft) {
  const NoThreads none;
  auto result = engine::RunBeside([] { return 7; });
  EXPECT_EQ(result.wait_for(std::chrono::seconds(0)), std::future_status::ready);
  EXPECT_EQ(result.get(), 7);
  auto failure = engine::RunBeside([] { throw std::runtime_error("damaged"); });
  EXPECT_THROW(failure.get(), std::runtime_error);
}
