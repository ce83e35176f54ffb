// What a canvas remembers of its last frame, so that only what changed is made anew.
#pragma once
#include <climits>
#include <span>
#include <vector>

#include "engine/card/Damage.h"
#include "engine/card/Look.h"
#include "engine/draw/Canvas.h"

namespace engine {

struct CanvasItem {
  Graphic* graphic;
  int group, clip;
  int part = -1;               // below a sheet
  const Mask* mask = nullptr;  // the innermost one
  Matrix matrix;
  Vec2 size;
  float alpha = 1, shade = 1;
  bool isNew = true;  // its look has yet to be made
  Look look;
};

class Sheet;

struct CanvasItems {
  struct Group {
    const CanvasGroup* group;
    int parent;
    float alpha, shade;
  };
  struct Clip {
    const Mask* mask;
    int parent;
    std::vector<Vec2> outline;     // on the screen, convex, clockwise as seen there
    bool isNew = false;            // in this frame
    std::pair<Vec2, Vec2> around;  // the corners of a rectangle
    int part = -1;                 // that it lies in
    Matrix matrix;
    Rect rect;
    bool hasMoved = false;  // otherwise than its part
  };
  struct Part {
    Sheet* sheet;
    int first, end;  // of the items
    int clip;        // which it lies in itself
    bool hasChanged = false, shines = false;
    std::span<const CanvasItem> GetItems(const std::vector<CanvasItem>& all) const {
      return std::span(all).subspan(std::size_t(first), std::size_t(end - first));
    }
  };
  using Item = CanvasItem;

  void Update(Canvas& canvas, Damage& damage, int firstRank);
  bool FindItems(Canvas& canvas);  // when the tree has changed

  std::vector<Group> groups;
  std::vector<Clip> clips;
  std::vector<Item> items;
  std::vector<Part> parts;  // side by side

  // Makes its shape as it is seen through the masks inside of a clip. False while its picture is on the way.
  bool Project(Item& item, const Canvas& canvas, int clip = -1) const;
  void Cut(Shape& shape, int clip, int until = -1) const;
  bool PaintSheet(Display& display, const Canvas& canvas, int firstRank);  // one that wants it; whether there was one
  // All there is to see, from the back, with its rank among all canvases'.
  void AppendSeen(std::vector<Seen>& seen, int firstRank, bool withSheets) const;

 private:
  void Visit(const Object& object, int group, int clip, int part);
  void TakeOver(std::vector<Item>& before);
  void UpdateGroups();
  void UpdateClips(const Canvas& canvas);
  // Parts are drawn as a whole, so all of one has the same rank.
  int FindRank(int item) const {
    const int part = item < int(items.size()) ? items[std::size_t(item)].part : -1;
    return part < 0 ? item : parts[std::size_t(part)].first;
  }
  bool IsFarOutside(int clip, const Canvas& canvas, const Matrix& matrix, Rect rect) const;
  void UpdateItem(Item& item, const Canvas& canvas, bool refillsAll, Damage& damage);

  long m_treeChanges = -1, m_changes = -1, m_rebuilds = -1;
  float m_scale = 0;
  Vec2 m_screenSize;
  int m_same = INT_MAX;       // how many of the first ones the tree has left as they were
  int m_sameBehind = 0;       // and of the last ones
  int m_countBefore = 0;      // of all, then
  bool m_moving = false;      // something changes by itself
  std::vector<Shape> m_gone;  // since the last frame
  Shape m_before;             // kept for its memory
};

}  // namespace engine
