// The tween engine: moves, fades and turns things on the screen, one step each frame.
//
//   VexoAnim::Get()->Scale(button, {1, 1, 1}, {1.2f, 1.2f, 1}, 0.3f, {.curveType = VexoAnimEaseType::BounceOut});
//   VexoAnim::Get()->AnchoredTranslate(coin, {0, 200}, 0.5f, {.onComplete = engine::Bind(this, [this] { Land(); })});
//
// What begins with Generate only makes the tween: put it into a chain, or hand it to AddAnimation. Where a tween starts
// is read when it is made, not when its delay is over.
#pragma once
#include "core/VexoController.h"
#include "ui/tweens/VexoAnimChain.h"
#include "ui/tweens/VexoAnimColor.h"
#include "ui/tweens/VexoAnimFloat.h"
#include "ui/tweens/VexoAnimTransform.h"

struct VexoAnimOptions {
  VexoAnimBase::Callback onComplete;
  float startDelay = 0;
  VexoAnimEaseType curveType = VexoAnimEaseType::Linear;
  VexoAnimBase::Callback onStart;
};

class VexoAnim : public VexoController {
 public:
  using ObjectRef = const engine::Handle<engine::Object>&;  // an absent one raises an error
  using Options = VexoAnimOptions;
  using Path = std::vector<engine::Vec3>;
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;
  using Color = engine::Color;

  VexoAnim();
  ~VexoAnim() override;
  static VexoAnim* Get() { return self; }

  void Initialize() override;
  void Update(float deltaTime) override;
  void AddAnimation(VexoAnimPtr animation);  // none is ignored

  // ---------- positions seen from the parent's pivot; the object goes to the start at once, also with a delay
  void Translate(ObjectRef ob, Vec2 fromPosition, Vec2 toPosition, float duration, Options options = {});
  void TranslateTo(ObjectRef ob, Vec2 toPosition, float duration, Options options = {});
  void TranslateFrom(ObjectRef ob, Vec2 fromPosition, float duration, Options options = {});
  void TranslatePath(ObjectRef ob, Path path, float durationOfEach, Options options = {});  // of each point
  void TranslatePathBezier(ObjectRef ob, Vec3 startPoint, Vec3 controlPoint, Vec3 endPoint, float duration,
                           Options options = {});
  VexoAnimPtr GenerateTranslate(ObjectRef ob, Vec2 toPosition, float duration, Options options = {});
  VexoAnimPtr GenerateTranslate(ObjectRef ob, Vec2 fromPosition, Vec2 toPosition, float duration, Options options = {});
  VexoAnimPtr GenerateTranslate(ObjectRef ob, Path path, float duration, Options options = {},
                                VexoAnimTraversalType traversalType = VexoAnimTraversalType::Linear);

  // ---------- positions seen from the anchors
  void AnchoredTranslate(ObjectRef ob, Vec2 toPosition, float duration, Options options = {});
  void AnchoredTranslatePath(ObjectRef ob, Path path, float durationOfAll, Options options = {});
  VexoAnimPtr GenerateAnchoredTranslate(ObjectRef ob, Vec2 toPosition, float duration, Options options = {});
  VexoAnimPtr GenerateAnchoredTranslate(ObjectRef ob, Path path, float duration, Options options = {},
                                        VexoAnimTraversalType traversalType = VexoAnimTraversalType::Linear);

  // ---------- scale, and turns by degrees
  void Scale(ObjectRef ob, Vec3 fromScale, Vec3 toScale, float duration, Options options = {});  // the start at once
  VexoAnimPtr GenerateScale(ObjectRef ob, Vec3 fromScale, Vec3 toScale, float duration, Options options = {});
  void Rotate(ObjectRef ob, Vec3 rotation, float duration, Options options = {});  // by so much
  void RotateTo(ObjectRef ob, Vec3 rotation, float duration,
                Options options = {});  // also by so much, as wheels count on
  VexoAnimPtr GenerateRotate(ObjectRef ob, Vec3 fromRotation, Vec3 toRotation, float duration, Options options = {});

  // ---------- colours: from the present one, or from a start that shows in the first running frame
  using ImageRef = const engine::Handle<engine::Image>&;
  using OutlineRef = const engine::Handle<engine::Outline>&;
  using TextRef = const engine::Handle<engine::Text>&;
  void ChangeColor(ImageRef img, Color endColor, float duration, Options options = {});
  void ChangeColor(ImageRef img, Color startColor, Color endColor, float duration, Options options = {});
  void ChangeColor(OutlineRef outline, Color startColor, Color endColor, float duration, Options options = {});
  void ChangeColor(TextRef text, Color endColor, float duration, Options options = {});
  VexoAnimPtr GenerateChangeColor(ImageRef img, Color endColor, float duration, Options options = {});
  VexoAnimPtr GenerateChangeColor(ImageRef img, Color startColor, Color endColor, float duration, Options options = {});
  VexoAnimPtr GenerateChangeColor(OutlineRef outline, Color startColor, Color endColor, float duration,
                                  Options options = {});
  VexoAnimPtr GenerateChangeColor(TextRef text, Color endColor, float duration, Options options = {});
  void FillImage(ImageRef img, float endFill, float duration, Options options = {});
  VexoAnimPtr GenerateFillImage(ImageRef img, float endFill, float duration, Options options = {});

  // ---------- any number
  void AnimateFloat(float startValue, float endValue, float duration, VexoAnimFloat::OnUpdate onUpdate = {},
                    Options options = {});
  VexoAnimPtr GenerateFloatAnimation(float startValue, float endValue, float duration, VexoAnimFloat::OnUpdate onUpdate,
                                     Options options = {});

 private:
  static VexoAnim* self;
  std::vector<VexoAnimPtr> animationList;  // none where one has ended during the present walk
};
