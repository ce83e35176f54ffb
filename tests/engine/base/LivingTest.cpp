/*
 * Checks that handles and bound calls notice when the object they belong to has ended, be it by
 * EndLife or by destruction.
 */
#include <functional>
#include <gtest/gtest.h>
#include <memory>

#include "engine/base/Living.h"

using engine::Handle;

struct Lamp : engine::Living {
  int lit = 0;
  void Leave() { EndLife(); }
};

TEST(Handle, ReadsAsAbsentFromTheMomentTheLifeEnds) {
  auto lamp = std::make_unique<Lamp>();
  Handle<Lamp> before = lamp.get(), copy = before;
  EXPECT_EQ(before, lamp.get());
  // Ends the life while the memory remains, so handles must go by the life and not by the address.
  lamp->Leave();
  Handle<Lamp> after = lamp.get();
  EXPECT_FALSE(before);
  EXPECT_FALSE(after) << "a handle made of something that has ended is absent too";
  EXPECT_EQ(copy.Get(), nullptr);
  EXPECT_THROW(copy->lit = 1, engine::AbsentError);
  lamp.reset();
  EXPECT_FALSE(copy);
}

TEST(Bind, CallsOnlyWhileTheOwnerLives) {
  auto lamp = std::make_unique<Lamp>();
  int calls = 0;
  std::function<void(int)> call = engine::Bind(lamp.get(), [&](int by) { calls += by; });
  call(2);
  lamp.reset();
  call(5);
  EXPECT_EQ(calls, 2);
}

TEST(Bind, AnOwnerMayEndDuringTheCall) {
  auto lamp = std::make_unique<Lamp>();
  // The callback destroys its own owner; the wrapper must survive that and take the second call
  // quietly.
  std::function<void()> call = engine::Bind(lamp.get(), [&] { lamp.reset(); });
  call();
  call();
  EXPECT_EQ(lamp, nullptr);
}
