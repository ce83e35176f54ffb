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
  m_kind == Scroll ? Scrolled(mesh) : Shine(mesh, place, seconds);
}

Color Material::GetLight(Vec2 at, double seconds) const {
  float band = 1 - 5 * std::abs(at.x + at.y * 0.45f - float(std::fmod(seconds * 0.6, 1.9)) + 0.2f);
  float white = std::max(0.f, band) * 0.35f;
  Color light{white, white, white, 1};
  if (m_kind == Jackpot) {
    float pulse = 0.25f + 0.15f * float(std::sin(seconds * 2 * M_PI / 1.4));
    light = light + GetGlobalColor("_JackpotColor") * pulse;
  } else if (m_kind == Holofoil) {
    float turn = float(std::fmod(seconds * 0.25, 1.)) + at.x * 1.3f + at.y;
    auto part = [turn](float shift) { return 0.1f * (1 + std::sin(turn * 2 * float(M_PI) + shift)); };
    light = light + Color{part(0), part(2.1f), part(4.2f), 0};
  }
  light.a = 1;
  return light;
}

// Draws the face again as added light. Colours are mixed between corners, so large triangles are cut into small ones.
void Material::Shine(Mesh& mesh, Rect place, double seconds) const {
  constexpr float kSteps = 16;
  float longest = std::max(place.width, place.height) / kSteps;
  struct Triangle {
    Vertex a, b, c;
  };
  std::vector<Triangle> waiting;
  for (std::size_t i = mesh.face; i + 2 < mesh.indices.size(); i += 3) {
    auto corner = [&](std::size_t at) { return mesh.vertices[std::size_t(mesh.indices[at])]; };
    waiting.push_back({corner(i), corner(i + 1), corner(i + 2)});
  }
  auto middle = [](const Vertex& p, const Vertex& q) {
    return Vertex{(p.position + q.position) * 0.5f, (p.uv + q.uv) * 0.5f, (p.color + q.color) * 0.5f, 0};
  };
  while (!waiting.empty()) {
    auto [a, b, c] = waiting.back();
    waiting.pop_back();
    // Its longest side comes first.
    float ab = (a.position - b.position).Length(), bc = (b.position - c.position).Length(),
          ca = (c.position - a.position).Length();
    if (bc >= ab && bc >= ca) {
      Vertex first = a;
      a = b, b = c, c = first, ab = bc;
    } else if (ca > ab) {
      Vertex first = c;
      c = b, b = a, a = first, ab = ca;
    }
    if (ab > longest) {
      Vertex half = middle(a, b);
      waiting.push_back({a, half, c});
      waiting.push_back({half, b, c});
      continue;
    }
    int first = int(mesh.vertices.size());
    for (const Vertex& v : {a, b, c}) {
      Vec2 share{(v.position.x - place.x) / place.width, (place.Top() - v.position.y) / place.height};
      mesh.AddVertex(v.position, v.uv, GetLight(share, seconds).Fade(v.color.a), 1);
    }
    mesh.AddTriangle(first, first + 1, first + 2);
  }
}

// For a picture that is one rectangle.
void Material::Scrolled(Mesh& mesh) const {
  float by = GetFloat("_VScroll");
  by -= std::floor(by);
  if (mesh.vertices.size() != 4 || by == 0) return;
  Vertex highest = mesh.vertices[0], lowest = mesh.vertices[2];  // as AddQuad makes them
  Vec2 uvSize = lowest.uv - highest.uv,
       size{lowest.position.x - highest.position.x, highest.position.y - lowest.position.y};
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
