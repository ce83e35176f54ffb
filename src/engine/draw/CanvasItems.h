// What a canvas remembers of its last frame, so that only what changed is made anew.
#pragma once
#include <vector>

#include "engine/draw/Canvas.h"
#include "engine/draw/Display.h"

namespace engine {

struct CanvasItems {
  struct Group {
    const CanvasGroup* group;
    int parent;
    float alpha, shade;
  };
  struct Clip {
    const Mask* mask;
    int parent;
    std::vector<Vec2> outline;  // on the screen, convex, clockwise as seen there
  };
  struct Item {
    Graphic* graphic;
    int group, clip;
    Matrix place;
    Vec2 size;
    float alpha = -1, shade = 1;
    SDL_Texture* page = nullptr;
    std::vector<ScreenVertex> vertices;
    std::vector<int> indices;
    std::size_t firstVertex = 0, firstIndex = 0;  // in the lists below
    int offset = 0;                               // from its batch's first vertex
  };
  struct Batch {
    SDL_Texture* page;
    std::size_t firstVertex, firstIndex, vertexCount, indexCount;
  };

  // Answers whether anything looks different.
  bool Update(Canvas& canvas);
  bool FindItems(Canvas& canvas);  // when the tree has changed

  std::vector<Group> groups;
  std::vector<Clip> clips;
  std::vector<Item> items;
  std::vector<ScreenVertex> vertices;
  std::vector<int> indices;
  std::vector<Batch> batches;

 private:
  void Visit(const Object& object, int group, int clip);
  void UpdateGroups();
  bool UpdateClips(const Canvas& canvas);
  enum class Change { None, InPlace, Size };
  Change UpdateItem(Item& item, const Canvas& canvas, bool all);
  void Project(Item& item, const Canvas& canvas) const;
  void Gather();

  long m_treeChanges = -1, m_changes = -1, m_rebuilds = -1;
  float m_scale = 0;
  bool m_moving = false;  // something changes by itself
};

}  // namespace engine
