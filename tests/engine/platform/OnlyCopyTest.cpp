/*
 * Checks which of several OnlyCopy objects on one path counts as the first, how a later one calls
 * it, and what follows when the first is killed or no lock can be had.
 */
#include <csignal>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

#include "engine/platform/OnlyCopy.h"
#include "kit/TempHome.h"

using engine::OnlyCopy;

TEST(OnlyCopy, ASecondOneCallsTheFirst) {
  TempHome home;
  OnlyCopy first(home.Path() / "running"), second(home.Path() / "running");
  EXPECT_TRUE(first.IsFirst());
  EXPECT_FALSE(second.IsFirst());
  EXPECT_FALSE(first.WasCalled());
  int calls = 0;
  bool isHeard = false;
  // The call succeeds only if the first one asks WasCalled meanwhile, so it gets its own thread.
  // Later nobody asks, and the same call returns false.
  std::thread caller([&] { isHeard = second.CallFirst(); });
  while (calls == 0) calls += first.WasCalled();
  caller.join();
  EXPECT_TRUE(isHeard);
  EXPECT_FALSE(first.WasCalled()) << "it called once";
  EXPECT_FALSE(second.CallFirst()) << "the first one hangs";
}

TEST(OnlyCopy, AKilledOneLocksNobodyOut) {
  TempHome home;
  int ready[2];
  ASSERT_EQ(pipe(ready), 0);
  const pid_t child = fork();
  if (child == 0) {
    OnlyCopy copy(home.Path() / "running");
    if (write(ready[1], "", 1) == 1) pause();
    _exit(0);
  }
  char sign;
  ASSERT_EQ(read(ready[0], &sign, 1), 1);
  OnlyCopy next(home.Path() / "running");
  EXPECT_FALSE(next.IsFirst());
  kill(child, SIGKILL);
  // The killed process can't answer, so the call fails, but afterwards this copy has taken its
  // place.
  EXPECT_FALSE(next.CallFirst());
  EXPECT_TRUE(next.IsFirst()) << "the other one was still ending when this one began";
  waitpid(child, nullptr, 0);
}

TEST(OnlyCopy, PlaysWhereNothingCanBeLocked) {
  OnlyCopy copy("/proc/no/such/folder");
  EXPECT_TRUE(copy.IsFirst());
  EXPECT_FALSE(copy.WasCalled());
}
