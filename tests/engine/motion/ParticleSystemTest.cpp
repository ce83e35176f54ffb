/*
 * Steps particle systems and counts what is alive, then measures the mesh of a single particle.
 * Make builds the system on an object that is off, fills its fields and switches it on, which
 * starts it unless "plays" is false. Steps of 0.125 seconds add up without rounding, so eight make
 * exactly one second.
 */
#include <gtest/gtest.h>

#include "engine/card/Texture.h"
#include "engine/draw/FancyGraphics.h"
#include "engine/motion/ParticleSystem.h"
#include "engine/scene/World.h"

using namespace engine;

class TestParticles : public ParticleSystem {
  COMPONENT_HERE(TestParticles, ParticleSystem)
 public:
  Mesh Fill() {
    Mesh mesh;
    OnFillMesh(mesh);
    return mesh;
  }
};

class ParticleSystemTest : public testing::Test {
 protected:
  // Takes its fields as a scene file would set them.
  TestParticles* Make(std::initializer_list<std::pair<const char*, const char*>> fields) {
    Object* object = Object::Make("particles");
    object->SetActive(false);
    auto* particles = object->Add<TestParticles>();
    for (auto& [name, value] : fields) {
      // The values are JSON text, so a string carries quotes of its own.
      JsonIn in(value);
      particles->GetType().FindField(name)->read(in, *particles);
    }
    particles->SetSprites({MakeSprite(std::make_shared<Texture>(8, 8, [] { return Pixels(); }), {0, 0, 8, 8})});
    object->SetActive(true);
    return particles;
  }
  void Step(int frames) {
    for (int i = 0; i < frames; ++i) world.Step(0.125f);
  }
  World world;
};

TEST_F(ParticleSystemTest, BearsByItsRateUntilItIsStopped) {
  auto* particles = Make({{"rate", "8"}, {"life", "10"}});
  Step(8);
  EXPECT_EQ(particles->GetCount(), 8);
  particles->SetRate(32);
  // 32 times 0.5 makes 16 a second, which with the 8 from before gives 24.
  particles->SetRateMultiplier(0.5f);
  Step(8);
  EXPECT_EQ(particles->GetCount(), 24);
  particles->Stop();
  Step(8);
  EXPECT_EQ(particles->GetCount(), 24) << "what flies goes on";
  particles->Clear();
  EXPECT_EQ(particles->GetCount(), 0);
  particles->Play();
  Step(8);
  EXPECT_EQ(particles->GetCount(), 16);
  EXPECT_FALSE(particles->IsTouchable());
}

TEST_F(ParticleSystemTest, WhatDriftsAboutIsLeftOutWithoutFancyGraphics) {
  // The two differ only in "ahead", and that alone marks the first as something to leave out.
  auto* ambient = Make({{"rate", "8"}, {"life", "10"}, {"ahead", "2"}});
  auto* cheer = Make({{"rate", "8"}, {"life", "10"}});
  Step(8);
  SetFancyGraphics(false);
  Step(8);
  EXPECT_EQ(ambient->GetCount(), 0);
  EXPECT_EQ(cheer->GetCount(), 16);
  SetFancyGraphics(true);
  Step(8);
  EXPECT_GT(ambient->GetCount(), 4);
}

TEST_F(ParticleSystemTest, ABurstComesWithEveryPlayAndVanishesAfterItsLife) {
  auto* particles = Make({{"plays", "false"}, {"burst", "5"}, {"life", "1"}, {"lasts", "0.5"}, {"rate", "8"}});
  Step(8);
  EXPECT_EQ(particles->GetCount(), 0);
  particles->Play();
  EXPECT_EQ(particles->GetCount(), 5);
  // At 0.875 seconds the 5 of the burst still live, and the rate has added 4 in the 0.5 seconds
  // that it lasts. At 1.5 those born last have had their second, too.
  Step(7);
  EXPECT_EQ(particles->GetCount(), 9);
  Step(5);
  EXPECT_EQ(particles->GetCount(), 0);
  particles->Play();
  particles->GetObject().SetActive(false);
  particles->GetObject().SetActive(true);
  EXPECT_EQ(particles->GetCount(), 0);
}

TEST_F(ParticleSystemTest, FliesFadesAndKeepsTheColourItWasBornWith) {
  auto* particles = Make({{"burst", "1"},
                          {"life", "1"},
                          {"size", "20"},
                          {"speed", "100"},
                          {"direction", "0"},
                          {"gravity", "[0, -200]"},
                          {"growth", "\"1 linear 3@1\""},
                          {"fade", "\"White linear #FFFFFF00@1\""},
                          {"color", "\"#FF0000\""}});
  particles->GetObject().MakeRect().SetSize({0, 0});
  // Make started the system before the rect was set to no size, so the particle is born again, now
  // from a single point.
  particles->Clear();
  particles->Play();
  particles->SetColor(Color::Rgb(0x00FF00));
  Step(4);
  auto mesh = particles->Fill();
  ASSERT_EQ(mesh.vertices.size(), 4u);
  Vec2 low = mesh.vertices[3].position, high = mesh.vertices[1].position;
  // Half its life is over: size 20 has doubled to 40, 100 a second to the right makes 50, and the
  // fade has halved alpha.
  EXPECT_FLOAT_EQ(high.x - low.x, 40);
  EXPECT_FLOAT_EQ(high.y - low.y, 40);
  EXPECT_FLOAT_EQ((high.x + low.x) / 2, 50);
  EXPECT_LT(high.y + low.y, 0);
  EXPECT_EQ(mesh.vertices[0].color, (Color{1, 0, 0, 0.5f}));
}
