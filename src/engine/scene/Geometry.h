// Points, colours, rectangles and places in space. y points up, as in every layout of the game.
#pragma once
#include <algorithm>
#include <cmath>

#include "engine/base/Record.h"

namespace engine {

struct Vec2 {
  float x = 0, y = 0;
  friend bool operator==(Vec2, Vec2) = default;
  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend Vec2 operator*(Vec2 a, float by) { return {a.x * by, a.y * by}; }
  float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  friend bool operator==(Vec3, Vec3) = default;
  friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend Vec3 operator*(Vec3 a, float by) { return {a.x * by, a.y * by, a.z * by}; }
  Vec2 Flat() const { return {x, y}; }
};

template <class V>
V Lerp(V a, V b, float t) {
  return a + (b - a) * t;
}

// Parts from 0 to 1; in files "#RRGGBB", "#RRGGBBAA" or a name (Colors.h).
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  static constexpr Color Rgb(int rgb, float alpha = 1) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
  }
  constexpr Color Fade(float alpha) const { return {r, g, b, a * alpha}; }
  friend constexpr Color operator*(Color p, Color q) { return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a}; }
  friend constexpr Color operator+(Color p, Color q) { return {p.r + q.r, p.g + q.g, p.b + q.b, p.a + q.a}; }
  friend constexpr Color operator-(Color p, Color q) { return {p.r - q.r, p.g - q.g, p.b - q.b, p.a - q.a}; }
  friend constexpr Color operator*(Color p, float by) { return {p.r * by, p.g * by, p.b * by, p.a * by}; }
  friend constexpr bool operator==(Color, Color) = default;
};

// x and y are the lower left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  float Right() const { return x + width; }
  float Top() const { return y + height; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  Vec2 Size() const { return {width, height}; }
  bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
  friend bool operator==(Rect, Rect) = default;
};

// Turns, stretches and moves: local points to those of the parent or the world.
struct Matrix {
  Vec3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1}, origin;

  // Turned around z, then x, then y, by degrees.
  static Matrix Of(Vec3 position, Vec3 degrees, Vec3 scale);
  Vec3 Turn(Vec3 v) const { return right * v.x + up * v.y + forward * v.z; }
  Vec3 operator*(Vec3 point) const { return Turn(point) + origin; }
  Matrix operator*(const Matrix& inner) const {
    return {Turn(inner.right), Turn(inner.up), Turn(inner.forward), *this * inner.origin};
  }
  Matrix Inverse() const;  // of what is pressed flat: the best that can be said
  // The point of the local plane that is seen at a place of the world's; far away when one looks at its edge.
  Vec2 SeenAt(Vec2 place) const;
  friend bool operator==(const Matrix&, const Matrix&) = default;
};

template <>
struct JsonCodec<Vec2> {
  static void Read(JsonIn& in, Vec2& out);  // [x, y], or one number for both
};
template <>
struct JsonCodec<Vec3> {
  static void Read(JsonIn& in, Vec3& out);  // [x, y, z], [x, y], or one number for all
};
template <>
struct JsonCodec<Color> {
  static void Read(JsonIn& in, Color& out);
};

}  // namespace engine
