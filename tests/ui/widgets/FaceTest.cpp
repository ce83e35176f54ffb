/*
 * Drives a face card through a fake network that is answered by hand, so a picture can arrive
 * after the card has moved on to somebody else. A counter follows the callbacks, which tell when a
 * picture was really put up.
 */
#include <gtest/gtest.h>

#include "accounts/social/FacebookGraph.h"
#include "kit/FakeSocialNetwork.h"
#include "kit/MediaGame.h"
#include "ui/widgets/Face.h"

TEST(Face, IsThatOfWhoWasAskedForLastAndAnAnimalUntilThen) {
  MediaGame game;
  FakeSocialNetwork network;
  network.token = {"secret", "7"};
  FacebookGraph graph(network, *game->m_time, nullptr);
  game->m_facebookGraph = &graph;

  auto& object = *engine::Object::Copy(engine::LoadTemplate("friends/face"), nullptr);
  auto& face = *object.Get<Face>();
  const auto* photo = engine::FindInScope(object, "Ground/Photo");
  const auto* animal = engine::FindInScope(object, "Ground/Animal");
  const auto picture = [] { return std::make_shared<engine::Texture>(128, 128, [] { return engine::Pixels{}; }); };
  const auto shown = [&] {
    // Exactly one of the two is active, so a null result means that the animal is showing.
    EXPECT_NE(photo->IsActive(), animal->IsActive());
    return photo->IsActive() ? photo->Get<engine::Image>()->GetSprite()->texture : nullptr;
  };
  int comings = 0;
  const auto note = [&] { ++comings; };

  const auto first = picture(), second = picture();
  face.Show("1", note);
  face.Show("2", note);
  network.Answer("", first);
  EXPECT_EQ(shown(), nullptr) << "the card shows somebody else by now";
  network.Answer("", second);
  EXPECT_EQ(shown(), second);
  // No answer is given this time: the picture that came too late for the card was kept.
  face.Show("1", note);
  EXPECT_EQ(shown(), first);
  EXPECT_EQ(comings, 2);

  face.Show("3", note);
  EXPECT_EQ(shown(), nullptr) << "until it has come";
  network.Answer("", nullptr, "there is none");
  for (const char* nobody : {"0", ""}) {
    // Puts a kept photo up first, so that the next call has something to take down.
    face.Show("1");
    face.Show(nobody, note);
    EXPECT_EQ(shown(), nullptr);
  }
  EXPECT_EQ(comings, 2);
  EXPECT_TRUE(network.waiting.empty()) << "nobody is asked about who plays without the network";
}
