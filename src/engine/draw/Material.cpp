/*
 * Adds moving light to a finished mesh or scrolls its picture, and keeps the named colours and the
 * fancy switch that all materials share. Change sends Scroll to Scrolled, which replaces the mesh,
 * and other kinds to Shine, which leaves the face as it is and appends lit triangles. For these,
 * Shine cuts the face into strips with Split and asks GetLight for the colour at each corner.
 */
#include "engine/draw/Material.h"

#include "engine/base/Record.h"
#include "engine/draw/FancyGraphics.h"

JSON_ENUM(engine::Material::Kind, (None, "none"), (Sheen, "sheen"), (Holofoil, "holofoil"), (Jackpot, "jackpot"),
          (Scroll, "scroll"))

namespace engine {
namespace {
auto& GlobalColors() {
  static std::map<std::string, Color, std::less<>> colors;
  return colors;
}
bool g_isFancy = true;

// Light goes from the upper left corner to the lower right one. Its way is the share of the width, and some of the
// height.
constexpr float kSlant = 0.45f, kLongestWay = 1 + kSlant;
constexpr float kBandReach = 0.2f;
// Runs from -0.2 to 1.7 and starts anew about every 3.2 seconds. It has to pass 1.45 + 0.2 for the
// band to leave the lower right corner entirely.
float GetBand(double seconds) { return float(std::fmod(seconds * 0.6, 1.9)) - kBandReach; }

struct LitVertex {
  Vertex vertex;
  float way;
};

// Moves what lies before a place of the way from `shape` to `before`. Both are convex.
void Split(std::vector<LitVertex>& shape, float way, std::vector<LitVertex>& before) {
  before.clear();
  std::vector<LitVertex> after;
  for (std::size_t i = 0; i < shape.size(); ++i) {
    const auto &from = shape[i], &to = shape[(i + 1) % shape.size()];
    (from.way < way ? before : after).push_back(from);
    if ((from.way < way) == (to.way < way)) continue;
    // The ends lie on different sides, so their ways differ and the divisor is not 0: from 0.2 to
    // 0.6, a cut at 0.3 has the share 0.25. Both sides get the same point, so the strips meet
    // without a gap.
    const float share = (way - from.way) / (to.way - from.way);
    const Vertex &a = from.vertex, &b = to.vertex;
    const LitVertex cut{{Lerp(a.position, b.position, share), Lerp(a.uv, b.uv, share), Lerp(a.color, b.color, share)},
                        way};
    before.push_back(cut), after.push_back(cut);
  }
  shape = std::move(after);
}

}  // namespace

bool HasFancyGraphics() { return g_isFancy; }
void SetFancyGraphics(bool on) { g_isFancy = on; }

void SetGlobalColor(std::string_view name, Color color) { GlobalColors().insert_or_assign(std::string(name), color); }
Color GetGlobalColor(std::string_view name) {
  auto found = GlobalColors().find(name);
  return found == GlobalColors().end() ? Color() : found->second;
}

float Material::GetFloat(std::string_view name) const {
  auto found = m_floats.find(name);
  return found == m_floats.end() ? 0 : found->second;
}

void Material::Change(Mesh& mesh, Rect place, double seconds) const {
  if (place.width <= 0 || place.height <= 0 || mesh.indices.empty()) return;
  if (!g_isFancy && (m_kind == Sheen || m_kind == Holofoil)) return;
  // None has to be held back by the caller, as FillWithEffects does, or it would get the white
  // band.
  m_kind == Scroll ? Scrolled(mesh) : Shine(mesh, place, seconds);
}

Color Material::GetLight(Vec2 at, double seconds) const {
  // White falls off evenly: 0.35 at the band, 0.175 at a distance of 0.1, and 0 from 0.2 on.
  const float way = at.x + at.y * kSlant,
              white = std::max(0.f, 1 - std::abs(way - GetBand(seconds)) / kBandReach) * 0.35f;
  Color light{white, white, white, 1};
  if (m_kind == Jackpot) {
    float pulse = 0.25f + 0.15f * float(std::sin(seconds * 2 * M_PI / 1.4));
    light = light + GetGlobalColor("_JackpotColor") * pulse;
  } else if (m_kind == Holofoil) {
    float turn = float(std::fmod(seconds * 0.25, 1.)) + way * 1.3f;
    auto part = [turn](float shift) { return 0.1f * (1 + std::sin(turn * 2 * float(M_PI) + shift)); };
    light = light + Color{part(0), part(2.1f), part(4.2f), 0};
  }
  light.a = 1;
  return light;
}

// Draws the face again as added light. Colours are mixed between corners, so it is cut into strips across the light's
// way, where the light turns.
void Material::Shine(Mesh& mesh, Rect place, double seconds) const {
  const float band = GetBand(seconds);
  std::vector<float> cuts{band - kBandReach, band, band + kBandReach};
  // A sheen is dark outside its three cuts, which are in order already. The others light the whole
  // way, so they need cuts from 0 to 1.45, and the holofoil 12 steps for its turning colours.
  if (m_kind != Sheen) {
    const float steps = m_kind == Holofoil ? 12 : 1;
    for (float step = 0; step <= steps; ++step) cuts.push_back(kLongestWay * step / steps);
    std::ranges::sort(cuts);
  }
  std::vector<LitVertex> shape, rest;
  // Taken before the loop, because the light's own triangles go into the same list and would be
  // lit again.
  const std::size_t end = mesh.indices.size();
  for (std::size_t i = mesh.face; i + 2 < end; i += 3) {
    rest.clear();
    for (std::size_t k = i; k < i + 3; ++k) {
      const Vertex& v = mesh.vertices[std::size_t(mesh.indices[k])];
      rest.push_back(
          {v, (v.position.x - place.x) / place.width + (place.Top() - v.position.y) / place.height * kSlant});
    }
    // What lies before the first cut is dropped, like what is left after the last.
    Split(rest, cuts.front(), shape);
    for (std::size_t cut = 1; cut < cuts.size() && !rest.empty(); ++cut) {
      Split(rest, cuts[cut], shape);
      const int first = int(mesh.vertices.size());
      // The way already includes the slanted height, so it goes in as x with a height of 0.
      for (auto& [v, way] : shape) mesh.AddVertex(v.position, v.uv, GetLight({way, 0}, seconds).Fade(v.color.a), 1);
      for (int k = 2; k < int(shape.size()); ++k) mesh.AddTriangle(first, first + k - 1, first + k);
    }
  }
}

// For a picture that is one rectangle.
void Material::Scrolled(Mesh& mesh) const {
  float by = GetFloat("_VScroll");
  by -= std::floor(by);
  if (mesh.vertices.size() != 4 || by == 0) return;
  // Copies, because Clear empties the vertices before the new quads are made from these.
  Vertex highest = mesh.vertices[0], lowest = mesh.vertices[2];  // as AddQuad makes them
  Vec2 uvSize = lowest.uv - highest.uv,
       size{lowest.position.x - highest.position.x, highest.position.y - lowest.position.y};
  // With by = 0.25 and a height of 100, the upper 25 show the picture's lowest quarter and the 75
  // below show the rest.
  float cut = highest.position.y - size.y * by;
  Color between = Lerp(highest.color, lowest.color, by);
  mesh.Clear();
  mesh.AddQuad({highest.position.x, cut, size.x, size.y * by},
               {highest.uv.x, highest.uv.y + uvSize.y * (1 - by), uvSize.x, uvSize.y * by}, highest.color, between);
  mesh.AddQuad({highest.position.x, lowest.position.y, size.x, size.y * (1 - by)},
               {highest.uv.x, highest.uv.y, uvSize.x, uvSize.y * (1 - by)}, between, lowest.color);
}

void JsonCodec<Material>::Read(JsonIn& in, Material& out) {
  Material::Kind kind{};
  ReadJson(in, kind);
  out = kind;
}

}  // namespace engine
