// Many small things that are born within its rectangle, fly, and vanish: sparkles, confetti, coins.
//
//   + ParticleSystem sprites=[ui/spark] rate=6 life=1,2 size=30,60 growth="0 1@0.5 0@1" glow=1
//
// Two numbers are a range from which each particle draws. The sprites must lie on one page: all of ui/ and icons/ do.
#pragma once
#include "engine/base/Random.h"
#include "engine/draw/Graphic.h"
#include "engine/motion/Curve.h"

namespace engine {

class ParticleSystem : public Graphic {
  COMPONENT(ParticleSystem, Graphic)
  HANDLERS(ParticleSystem, Play, Stop, Clear)
 public:
  ParticleSystem();
  void Play();                 // begins anew; what flies goes on
  void Stop() { m_left = 0; }  // no more are born; what flies goes on
  void Clear();                // nothing flies any more
  void SetRate(float rate) { m_rate = rate; }
  float GetRateMultiplier() const { return m_rateMultiplier; }
  void SetRateMultiplier(float multiplier) { m_rateMultiplier = multiplier; }
  void SetSprites(std::vector<Sprite> sprites) { m_sprites = std::move(sprites); }
  // Its own colour is the one with which they start.
  int GetCount() const { return int(m_particles.size()); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnAnimate(float seconds) override;
  void OnFillMesh(Mesh& mesh) override;
  const Texture* GetTexture() const override;

 private:
  struct Particle {
    Vec2 place, speed;
    float age = 0, life, size;
    float turn, spin, flip, flipSpeed;  // degrees, and degrees in a second
    Color color;
    const SpriteData* sprite;
  };
  float Draw(Vec2 range) { return m_random.Float(range.x, range.y); }
  void Bear();
  void Move(float seconds);

  std::vector<Sprite> m_sprites;
  bool m_plays = true;   // as soon as it is switched on
  float m_ahead = 0;     // seconds that seem to have passed by then
  float m_rate = 0;      // born in a second
  int m_burst = 0;       // born at once with every Play
  float m_lasts = 0;     // seconds until it stops by itself; 0: never
  bool m_round = false;  // born within the ellipse of its rectangle
  Vec2 m_life{1, 1};
  Vec2 m_speed;                          // units in a second
  float m_direction = 90, m_spread = 0;  // degrees: 90 is up, and how far it may differ to both sides
  Vec2 m_gravity;
  float m_drag = 0;  // how much of its speed it loses in a second, at first
  Vec2 m_size{32, 32};
  AnimationCurve m_growth{1};  // over its life, times its size
  std::vector<Color> m_tints;  // one of them for each
  ColorGradient m_fade{Color()};
  Vec2 m_turn, m_spin;  // degrees at first, and in a second
  Vec2 m_flip;          // degrees in a second around its own upright axis, as paper and coins do
  float m_glow = 0;

  std::vector<Particle> m_particles;
  float m_rateMultiplier = 1;
  float m_left = 0;    // seconds in which more are born
  float m_owed = 0;    // parts of one that is still to be born
  float m_passed = 0;  // seconds in which nothing has moved yet
  int m_frame;
  SeededRandom m_random;  // its own, so that no game depends on what sparkles
};

}  // namespace engine
