/*
 * Lets particles be born, fly and age, and draws each as a textured rectangle. Play sets how long
 * births go on and bears the first burst; OnAnimate then hands the passed time to Move, which
 * moves what flies, removes what is too old and bears what is due. OnFillMesh works out size,
 * colour and tilt from each particle's age whenever the mesh is rebuilt.
 */
#include "engine/motion/ParticleSystem.h"

#include <cmath>
#include <limits>

#include "engine/draw/FancyGraphics.h"

namespace engine {

COMPONENT_FIELDS(ParticleSystem, m_sprites, m_plays, m_ahead, m_rate, m_burst, m_lasts, m_round, m_life, m_speed,
                 m_direction, m_spread, m_gravity, m_drag, m_size, m_growth, m_tints, m_fade, m_turn, m_spin, m_flip,
                 m_glow)

namespace {

constexpr std::size_t kMost = 1000;
constexpr float kRadians = float(M_PI) / 180;

int g_made = 0;

// Particles that fly as soon as a screen opens are mere decoration, which slow machines do without.
bool IsLeftOut(float ahead) { return ahead > 0 && !HasFancyGraphics(); }

}  // namespace

// The running number gives each system its own random sequence, and a different start for the
// count of frames in OnAnimate, so that they don't all change in the same one.
ParticleSystem::ParticleSystem() : m_frame(++g_made), m_random(std::uint64_t(m_frame)) { m_touchable = false; }

void ParticleSystem::Play() {
  // Infinity stays infinity however much is taken from it, so Move needs no special case for
  // births without end.
  m_left = m_lasts > 0 ? m_lasts : std::numeric_limits<float>::infinity();
  m_owed = 0;
  for (int i = 0; i < m_burst; ++i) Bear();
  MarkForRebuilding();
}

void ParticleSystem::Clear() {
  m_particles.clear();
  MarkForRebuilding();
}

void ParticleSystem::OnEnable() {
  Graphic::OnEnable();
  if (!m_plays) return;
  Play();
  // In small steps, so that births are spread over the time. A single step would bear them all at
  // its end, with age 0 and in one place of their flight.
  for (float passed = 0; passed < m_ahead; passed += 0.05f) Move(0.05f);
}

void ParticleSystem::OnDisable() {
  Stop();
  m_particles.clear();
}

void ParticleSystem::OnAnimate(float seconds) {
  if (m_particles.empty() && m_left <= 0) return;
  if (IsLeftOut(m_ahead) && !m_particles.empty()) return Clear();
  // Endless ones can pause unseen. One that ends must go on, or it would still be at it when it
  // comes back into view.
  if (IsOutOfView() && std::isinf(m_left)) return;
  // What only twinkles on changes in every third frame, each in its turn, so that less is painted anew.
  m_passed += seconds;
  // Skipped time isn't lost but gathers in m_passed: three frames of 0.02 become one Move of 0.06.
  if (m_ahead > 0 && ++m_frame % 3) return;
  Move(std::exchange(m_passed, 0.f));
  MarkForRebuilding();
}

void ParticleSystem::Move(float seconds) {
  // The exponential makes drag independent of the frame rate: two steps of 0.05 slow as much as
  // one of 0.1.
  float slower = std::exp(-m_drag * seconds);
  for (Particle& particle : m_particles) {
    particle.age += seconds;
    particle.speed = particle.speed * slower + m_gravity * seconds;
    particle.place = particle.place + particle.speed * seconds;
    particle.turn += particle.spin * seconds;
    particle.flip += particle.flipSpeed * seconds;
  }
  std::erase_if(m_particles, [](const Particle& particle) { return particle.age >= particle.life; });

  // Only the time in which births still go on counts. At a rate of 6, 0.1 seconds owe 0.6; after
  // the next 0.1 it is 1.2, one is born and 0.2 remains.
  m_owed += std::min(seconds, m_left) * m_rate * m_rateMultiplier;
  m_left = std::max(m_left - seconds, 0.f);
  for (; m_owed >= 1; --m_owed) Bear();
}

void ParticleSystem::Bear() {
  // A birth refused here is dropped, not put off, since Move has counted it as paid.
  if (m_sprites.empty() || m_particles.size() >= kMost || IsLeftOut(m_ahead)) return;
  Rect area = GetRect();
  Vec2 place{m_random.Float(-1, 1), m_random.Float(-1, 1)};
  if (m_round) {
    // The root spreads them evenly over the area: half the radius encloses a quarter of the
    // circle, and 0.25 gives just 0.5. Scaling by the rectangle below makes the circle an ellipse.
    float angle = place.x * float(M_PI), distance = std::sqrt(std::abs(place.y));
    place = {distance * std::cos(angle), distance * std::sin(angle)};
  }
  Particle particle;
  particle.place = area.Center() + place * area.Size() * 0.5f;
  float direction = (m_direction + m_random.Float(-m_spread, m_spread)) * kRadians;
  particle.speed = Vec2{std::cos(direction), std::sin(direction)} * Draw(m_speed);
  particle.life = Draw(m_life);
  particle.size = Draw(m_size);
  particle.turn = Draw(m_turn);
  particle.spin = Draw(m_spin);
  particle.flip = m_flip == Vec2() ? 0 : m_random.Float(0, 360);
  particle.flipSpeed = Draw(m_flip);
  particle.color = m_color;
  if (!m_tints.empty()) particle.color = m_color * m_tints[std::size_t(m_random.Int(0, int(m_tints.size())))];
  particle.sprite = m_sprites[std::size_t(m_random.Int(0, int(m_sprites.size())))].operator->();
  m_particles.push_back(particle);
}

void ParticleSystem::OnFillMesh(Mesh& mesh) {
  for (const Particle& particle : m_particles) {
    float share = particle.age / particle.life;
    // Both are half extents, and the size means the full height: a sprite of 60 by 30 at size 30
    // gets 15 and 30.
    float height = particle.size * m_growth.At(share) / 2,
          width = height * particle.sprite->size.x / particle.sprite->size.y;
    float facing = std::cos(particle.flip * kRadians);
    // The sign is kept so that the back stays mirrored: -0.05 becomes -0.12.
    facing = std::copysign(std::max(std::abs(facing), 0.12f), facing);  // nothing is as thin as to vanish
    float cos = std::cos(particle.turn * kRadians), sin = std::sin(particle.turn * kRadians);
    Vec2 right = Vec2{cos, sin} * (width * facing), up = Vec2{-sin, cos} * height;
    Color color = particle.color * m_fade.At(share);
    // What turns away from the light darkens.
    float light = 0.75f + 0.25f * std::abs(facing);
    color = {color.r * light, color.g * light, color.b * light, color.a};

    const Rect &uv = particle.sprite->uv, &seen = particle.sprite->seen;
    // x and y run from 0 to 1 over the whole sprite, with y upwards, while the texture's v runs
    // downwards. Only the corners of the seen part are added, so the sprite keeps its place and
    // size although less is painted.
    const auto add = [&](float x, float y) {
      return mesh.AddVertex(particle.place + right * (2 * x - 1) + up * (2 * y - 1),
                            {uv.x + uv.width * x, uv.y + uv.height * (1 - y)}, color, m_glow);
    };
    // Goes around from the top left, and both triangles share the diagonal from there. The indexes
    // below count on the four vertices following one another.
    const int first = add(seen.x, seen.Top());
    add(seen.Right(), seen.Top());
    add(seen.Right(), seen.y);
    add(seen.x, seen.y);
    mesh.AddTriangle(first, first + 1, first + 2);
    mesh.AddTriangle(first, first + 2, first + 3);
  }
}

const Texture* ParticleSystem::GetTexture() const { return m_sprites.empty() ? nullptr : m_sprites[0]->texture.get(); }

}  // namespace engine
