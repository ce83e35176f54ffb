/*
 * Builds tweens and moves them on frame by frame. Calls such as Scale and FillImage get their
 * tween from a Generate method and hand it to AddAnimation. The Generate methods only build, so a
 * tween can also go into a chain, as in BounceScale. Make sets the timing, the curve and the
 * calls, and the Generate method then adds the target and its values. Update moves what is in
 * animationList and lets go of what is complete.
 */
#include "ui/tweens/VexoAnim.h"

#include <utility>

using engine::Color;
using engine::Vec2;
using engine::Vec3;

namespace {

// Both calls are moved out of the caller's options, so one set of options serves one tween.
template <class Kind>
std::shared_ptr<Kind> Make(float duration, VexoAnimOptions& options) {
  auto tween = std::make_shared<Kind>(duration, options.startDelay);
  tween->SetInterpolationMode(options.curveType);
  tween->SetOnStart(std::move(options.onStart));
  tween->SetOnComplete(std::move(options.onComplete));
  return tween;
}

// The common start of tweens that move, scale or turn an object. What the tween does to it is set
// by the Generate method afterwards.
std::shared_ptr<VexoAnimTransform> MakeTransform(VexoAnim::ObjectRef ob, float duration, VexoAnimOptions& options) {
  auto tween = Make<VexoAnimTransform>(duration, options);
  tween->SetTransform(&*ob);
  return tween;
}

// A flat place says nothing about depth, so z gets the default of Vec3.
Vec3 Deep(Vec2 flat) { return {flat.x, flat.y}; }

}  // namespace

// ---------- the engine

VexoAnim* VexoAnim::self = nullptr;

// The instance built last is the one that self points to.
VexoAnim::VexoAnim() { self = this; }
VexoAnim::~VexoAnim() {
  // An older instance may go after a newer one was built, and must not clear the pointer to it.
  if (self == this) self = nullptr;
}

void VexoAnim::Initialize() {
  // Running tweens are dropped where they are, without a last Update that would bring them to
  // their end.
  animationList.clear();
  VexoController::Initialize();
}

void VexoAnim::AddAnimation(VexoAnimPtr animation) {
  // A null pointer is left out here, because an empty slot in the list means a tween that has
  // ended.
  if (animation) animationList.push_back(std::move(animation));
}

void VexoAnim::Update(float deltaTime) {
  // Newest first. What is added meanwhile lies behind the walk and waits a frame.
  bool anyEnded = false;
  // Walks by index, since a call from a tween may add another, and the list may then move in
  // memory. The test comes before the step down, so index 0 is visited and the unsigned number is
  // not used below it.
  for (std::size_t i = animationList.size(); i-- > 0;) {
    VexoAnimBase* tween = animationList[i].get();
    if (tween) tween->Update(deltaTime);
    if (tween && !tween->IsComplete()) continue;
    // The slot is emptied rather than erased, so the places still to be visited keep their index.
    auto ended = std::exchange(animationList[i], nullptr);  // goes at once, as its calls may hold a lot
    anyEnded = true;
  }
  // Erased in one go after the walk; the others keep their order.
  if (anyEnded) std::erase(animationList, nullptr);
}

// ---------- positions

void VexoAnim::Translate(ObjectRef ob, Vec2 fromPosition, Vec2 toPosition, float duration, Options options) {
  // Put at the start at once, so the object doesn't stand at its old place until the first Update
  // or during a delay.
  ob->SetLocalPosition(Deep(fromPosition));
  AddAnimation(GenerateTranslate(ob, fromPosition, toPosition, duration, std::move(options)));
}
void VexoAnim::TranslateTo(ObjectRef ob, Vec2 toPosition, float duration, Options options) {
  // The start is where the object is at this call, not where it is after a delay.
  Translate(ob, ob->GetLocalPosition().Flat(), toPosition, duration, std::move(options));
}
void VexoAnim::TranslateFrom(ObjectRef ob, Vec2 fromPosition, float duration, Options options) {
  // The present place becomes the end. It is read before Translate runs, which moves the object to
  // fromPosition.
  Translate(ob, fromPosition, ob->GetLocalPosition().Flat(), duration, std::move(options));
}
void VexoAnim::TranslatePath(ObjectRef ob, Path path, float durationOfEach, Options options) {
  // The time grows with the number of points: 4 points at 0.5 make 2. The size has to be read
  // before the path is moved away in the next line.
  float duration = float(path.size()) * durationOfEach;
  AddAnimation(GenerateTranslate(ob, std::move(path), duration, std::move(options)));
}
void VexoAnim::TranslatePathBezier(ObjectRef ob, Vec3 startPoint, Vec3 controlPoint, Vec3 endPoint, float duration,
                                   Options options) {
  // The middle point bends the curve from the first to the last; with the Bezier type it is not a
  // stop on the way.
  AddAnimation(GenerateTranslate(ob, {startPoint, controlPoint, endPoint}, duration, std::move(options),
                                 VexoAnimTraversalType::Bezier));
}
VexoAnimPtr VexoAnim::GenerateTranslate(ObjectRef ob, Vec2 toPosition, float duration, Options options) {
  auto tween = MakeTransform(ob, duration, options);
  // Only the end is given here. The form with two places below also fixes the start.
  tween->TranslateLocal(Deep(toPosition));
  return tween;
}
VexoAnimPtr VexoAnim::GenerateTranslate(ObjectRef ob, Vec2 fromPosition, Vec2 toPosition, float duration,
                                        Options options) {
  auto tween = MakeTransform(ob, duration, options);
  tween->TranslateLocal(Deep(fromPosition), Deep(toPosition));
  return tween;
}
VexoAnimPtr VexoAnim::GenerateTranslate(ObjectRef ob, Path path, float duration, Options options,
                                        VexoAnimTraversalType traversalType) {
  auto tween = MakeTransform(ob, duration, options);
  tween->TranslateLocal(std::move(path), traversalType);
  return tween;
}

void VexoAnim::AnchoredTranslate(ObjectRef ob, Vec2 toPosition, float duration, Options options) {
  AddAnimation(GenerateAnchoredTranslate(ob, toPosition, duration, std::move(options)));
}
void VexoAnim::AnchoredTranslatePath(ObjectRef ob, Path path, float durationOfAll, Options options) {
  // The duration is for the whole path and is passed on as it is, whereas TranslatePath multiplies
  // its own by the number of points.
  AddAnimation(GenerateAnchoredTranslate(ob, std::move(path), durationOfAll, std::move(options)));
}
VexoAnimPtr VexoAnim::GenerateAnchoredTranslate(ObjectRef ob, Vec2 toPosition, float duration, Options options) {
  auto tween = MakeTransform(ob, duration, options);
  tween->TranslateAnchored(Deep(toPosition));
  return tween;
}
VexoAnimPtr VexoAnim::GenerateAnchoredTranslate(ObjectRef ob, Path path, float duration, Options options,
                                                VexoAnimTraversalType traversalType) {
  auto tween = MakeTransform(ob, duration, options);
  tween->TranslateAnchored(std::move(path), traversalType);
  return tween;
}

// ---------- scale and turns

void VexoAnim::Scale(ObjectRef ob, Vec3 fromScale, Vec3 toScale, float duration, Options options) {
  // Like Translate, this shows the first value at once. GenerateScale leaves the object as it is,
  // so a later step of a chain doesn't change the scale too early.
  ob->SetScale(fromScale);
  AddAnimation(GenerateScale(ob, fromScale, toScale, duration, std::move(options)));
}
VexoAnimPtr VexoAnim::GenerateScale(ObjectRef ob, Vec3 fromScale, Vec3 toScale, float duration, Options options) {
  auto tween = MakeTransform(ob, duration, options);
  tween->ScaleLocal(fromScale, toScale);
  return tween;
}
void VexoAnim::Rotate(ObjectRef ob, Vec3 rotation, float duration, Options options) {
  // The turn is added to the present one: 90 from 30 ends at 120. The start is read at this call,
  // also when the options hold a delay.
  Vec3 from = ob->GetRotation();
  AddAnimation(GenerateRotate(ob, from, from + rotation, duration, std::move(options)));
}
void VexoAnim::RotateTo(ObjectRef ob, Vec3 rotation, float duration, Options options) {
  Rotate(ob, rotation, duration, std::move(options));
}
VexoAnimPtr VexoAnim::GenerateRotate(ObjectRef ob, Vec3 fromRotation, Vec3 toRotation, float duration,
                                     Options options) {
  auto tween = MakeTransform(ob, duration, options);
  tween->RotateLocal(fromRotation, toRotation);
  return tween;
}

// ---------- colours

void VexoAnim::ChangeColor(ImageRef img, Color endColor, float duration, Options options) {
  AddAnimation(GenerateChangeColor(img, endColor, duration, std::move(options)));
}
void VexoAnim::ChangeColor(ImageRef img, Color startColor, Color endColor, float duration, Options options) {
  // Unlike Scale, this sets nothing on the picture itself; both colours go to the tween.
  AddAnimation(GenerateChangeColor(img, startColor, endColor, duration, std::move(options)));
}
void VexoAnim::ChangeColor(OutlineRef outline, Color startColor, Color endColor, float duration, Options options) {
  AddAnimation(GenerateChangeColor(outline, startColor, endColor, duration, std::move(options)));
}
void VexoAnim::ChangeColor(TextRef text, Color endColor, float duration, Options options) {
  AddAnimation(GenerateChangeColor(text, endColor, duration, std::move(options)));
}
VexoAnimPtr VexoAnim::GenerateChangeColor(ImageRef img, Color endColor, float duration, Options options) {
  auto tween = Make<VexoAnimImage>(duration, options);
  tween->SetImageTarget(img);
  tween->SetColor(endColor);
  return tween;
}
VexoAnimPtr VexoAnim::GenerateChangeColor(ImageRef img, Color startColor, Color endColor, float duration,
                                          Options options) {
  auto tween = Make<VexoAnimImage>(duration, options);
  tween->SetImageTarget(img);
  tween->SetColor(startColor, endColor);
  return tween;
}
VexoAnimPtr VexoAnim::GenerateChangeColor(OutlineRef outline, Color startColor, Color endColor, float duration,
                                          Options options) {
  auto tween = Make<VexoAnimOutline>(duration, options);
  // Outlines and texts have tween kinds of their own, each with its own call for the target.
  // Pictures share one kind for colour and fill.
  tween->SetOutlineTarget(outline);
  tween->SetColor(startColor, endColor);
  return tween;
}
VexoAnimPtr VexoAnim::GenerateChangeColor(TextRef text, Color endColor, float duration, Options options) {
  auto tween = Make<VexoAnimText>(duration, options);
  tween->SetTextTarget(text);
  tween->SetColor(endColor);
  return tween;
}

void VexoAnim::FillImage(ImageRef img, float endFill, float duration, Options options) {
  AddAnimation(GenerateFillImage(img, endFill, duration, std::move(options)));
}
VexoAnimPtr VexoAnim::GenerateFillImage(ImageRef img, float endFill, float duration, Options options) {
  auto tween = Make<VexoAnimImage>(duration, options);
  tween->SetImageTarget(img);
  // The same kind of tween as for a picture's colour, but given a fill instead, so each call
  // changes one of the two.
  tween->SetFill(endFill);
  return tween;
}

// ---------- numbers

void VexoAnim::AnimateFloat(float startValue, float endValue, float duration, VexoAnimFloat::OnUpdate onUpdate,
                            Options options) {
  AddAnimation(GenerateFloatAnimation(startValue, endValue, duration, std::move(onUpdate), std::move(options)));
}
VexoAnimPtr VexoAnim::GenerateFloatAnimation(float startValue, float endValue, float duration,
                                             VexoAnimFloat::OnUpdate onUpdate, Options options) {
  auto tween = Make<VexoAnimFloat>(duration, options);
  // There is no target object here; the values go out through onUpdate, so what that call refers
  // to must last as long as the tween runs.
  tween->SetFloats(startValue, endValue, std::move(onUpdate));
  return tween;
}
