/*
 * Does the matrix arithmetic for places in space and reads vectors and colours from JSON. A Matrix
 * holds its axes with the scale multiplied in, so inverting it needs no separate angles or scale.
 */
#include "engine/scene/Geometry.h"

#include <charconv>

#include "engine/scene/Colors.h"

namespace engine {
namespace {

Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

// Reads up to `count` numbers; answers how many there were.
int ReadNumbers(JsonIn& in, float* numbers, int count) {
  // A bare number counts as a list of one, so 5 and [5] read alike.
  if (!in.IsArray()) {
    numbers[0] = float(in.Real());
    return 1;
  }
  int i = 0;
  in.BeginArray();
  while (in.NextElement()) {
    if (i == count) in.Fail("there are too many numbers");
    numbers[i++] = float(in.Real());
  }
  return i;
}

}  // namespace

Matrix Matrix::Of(Vec3 position, Vec3 degrees, Vec3 scale) {
  Matrix m;
  // Without a turn the axes are the bare scale, with exact zeros and no sines to work out.
  if (degrees == Vec3()) {
    m.right = {scale.x, 0, 0}, m.up = {0, scale.y, 0}, m.forward = {0, 0, scale.z};
  } else {
    constexpr float kRadians = float(M_PI) / 180;
    float sx = std::sin(degrees.x * kRadians), cx = std::cos(degrees.x * kRadians);
    float sy = std::sin(degrees.y * kRadians), cy = std::cos(degrees.y * kRadians);
    float sz = std::sin(degrees.z * kRadians), cz = std::cos(degrees.z * kRadians);
    m.right = Vec3{cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz} * scale.x;
    m.up = Vec3{-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz} * scale.y;
    m.forward = Vec3{sy * cx, -sx, cy * cx} * scale.z;
  }
  m.origin = position;
  return m;
}

// The cross products of the axes, divided by the volume, are the rows of the inverse, hence the
// transposed layout of m. With scale 2 and origin x = 10 the axes become 0.5 and the origin -5, so
// 14 goes back to 14 * 0.5 - 5 = 2.
Matrix Matrix::Inverse() const {
  float volume = Dot(right, Cross(up, forward));
  if (std::abs(volume) < 1e-12f) volume = 1e-12f;
  Vec3 a = Cross(up, forward) * (1 / volume), b = Cross(forward, right) * (1 / volume),
       c = Cross(right, up) * (1 / volume);
  Matrix m{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
  // Turn uses the inverted axes, so they must be set before the origin.
  m.origin = m.Turn(origin) * -1;
  return m;
}

// Looks straight along z and solves from = right * x + up * y by Cramer's rule. With right (2, 0),
// up (0, 4) and from (6, 8) the area is 8 and the answer (3, 2).
Vec2 Matrix::SeenAt(Vec2 place) const {
  Vec2 from = place - origin.Flat();
  float area = right.x * up.y - right.y * up.x;
  if (std::abs(area) < 1e-9f) return {1e9f, 1e9f};
  return {(from.x * up.y - from.y * up.x) / area, (right.x * from.y - right.y * from.x) / area};
}

void JsonCodec<Vec2>::Read(JsonIn& in, Vec2& out) {
  float n[2];
  int count = ReadNumbers(in, n, 2);
  out = {n[0], count == 1 ? n[0] : n[1]};
}

void JsonCodec<Vec3>::Read(JsonIn& in, Vec3& out) {
  // The zeros supply z when the list is only [x, y].
  float n[3] = {};
  int count = ReadNumbers(in, n, 3);
  out = count == 1 ? Vec3{n[0], n[0], n[0]} : Vec3{n[0], n[1], n[2]};
}

void JsonCodec<Color>::Read(JsonIn& in, Color& out) {
  std::string text = in.Text();
  if (!text.starts_with('#')) {
    auto named = FindColor(text);
    if (!named) in.Fail("there is no colour \"" + text + "\"");
    return void(out = *named);
  }
  unsigned value = 0;
  auto end = text.data() + text.size();
  // The whole text must be used up, so "#12G456" is refused although its first digits can be read.
  bool read = (text.size() == 7 || text.size() == 9) && std::from_chars(text.data() + 1, end, value, 16).ptr == end;
  if (!read) in.Fail("\"" + text + "\" is no colour like #RRGGBB or #RRGGBBAA");
  // "#FF000080" gives the colour FF0000 from the upper bits and alpha 128 / 255 from the lowest
  // eight.
  out = text.size() == 7 ? Color::Rgb(int(value)) : Color::Rgb(int(value >> 8), float(value & 255) / 255);
}

}  // namespace engine
