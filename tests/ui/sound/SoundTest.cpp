// What is heard: the mix is read back, frame by frame.
#include <gmock/gmock.h>

#include "core/LumoraGame.h"
#include "core/VexoSubroutineController.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Selectable.h"
#include "kit/CapturedLog.h"
#include "kit/MediaGame.h"
#include "kit/TestResources.h"
#include "ui/sound/LMButtonSound.h"
#include "ui/sound/LMSoundController.h"
#include "ui/sound/LMSoundData.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using EventKey = LMSoundEvents::EventKey;

namespace {

// A steady value in place of a tone, so that loudness is read off directly.
std::string MakeWave(float seconds, float value) {
  // Builds a mono WAV file with 16 bits a sample. The value has to lie between 0 and 1, since a
  // negative one can't be cast to an unsigned number.
  auto samples = std::uint32_t(seconds * Mixer::kRate);
  std::string bytes;
  // Appends the lowest bytes of the number, the least significant first, which is the order a WAV
  // file needs.
  auto put = [&](std::uint32_t number, int size) {
    for (int i = 0; i < size; ++i) bytes += char(number >> (8 * i));
  };
  // The size after "RIFF" counts all that follows it: 36 bytes of headers and 2 for each sample.
  bytes += "RIFF", put(36 + samples * 2, 4), bytes += "WAVEfmt ", put(16, 4), put(1, 2), put(1, 2);
  put(Mixer::kRate, 4), put(Mixer::kRate * 2, 4), put(2, 2), put(16, 2), bytes += "data", put(samples * 2, 4);
  // 0.5 becomes 16383, a little less than half, which is one reason why loudness is compared with
  // a tolerance.
  for (std::uint32_t i = 0; i < samples; ++i) put(std::uint32_t(value * 32767), 2);
  return bytes;
}

// Only beep, low and high get a file. "nowhere" is there to fail, and "turns" is only read as
// data. A beep is heard at 0.25, its volume of 0.5 times the wave's 0.5.
constexpr const char* kSounds = R"({
  "Generic": {"soundEvents": {
    "beep": {"sounds": [{"audioPath": "beep", "volume": 0.5}], "delay": 0.5},
    "low": {"sounds": [{"audioPath": "low"}], "loops": true},
    "high": {"sounds": [{"audioPath": "high"}], "loops": true},
    "silent": {"sounds": []},
    "broken": {"sounds": [{"audioPath": "nowhere"}]},
    "turns": {"sounds": [{"audioPath": "a"}, {"audioPath": "b"}, {"audioPath": "c"}], "playbackType": "Sequential"}
  }}
})";

}  // namespace

// Plays through a real controller and a mixer without output. The waves are steady, so sources
// that sound together simply add up, and a test can tell from the sum which of them are playing
// and how far a fade has come.
class SoundTest : public testing::Test {
 protected:
  SoundTest() {
    resources.Ship("VexoSoundData.json", kSounds);
    resources.Ship("sound/beep.wav", MakeWave(0.95f, 0.5f));
    resources.Ship("sound/low.wav", MakeWave(2, 0.2f));
    resources.Ship("sound/high.wav", MakeWave(2, 0.4f));
    Restart();
  }
  // Replaces the controller as a new start of the game would, while the game and the mixer stay.
  // What the new one still knows must have been kept outside the old one.
  void Restart() {
    if (sound) sound->Deinitialize();
    sound = std::make_unique<VexoSoundController>(std::map<int, CategoryInitData>{{0, {}}, {1, {}}});
    sound->Initialize(game.assets.resourceManager.get());
  }
  // The loudness at the end of the last frame.
  float Step(float seconds = 0.1f, int frames = 1) {
    // Waiting for the clips first keeps loading time out of the count of frames. Both the
    // controller and the game then have to advance by the same time.
    for (; frames > 0; --frames) {
      mixer.WaitForClips();
      sound->Update(seconds);
      game.Step(seconds);
    }
    auto mix = mixer.GetLastMix();
    return mix.empty() ? 0 : mix.back();
  }
  VexoSoundController::Callback Note(const std::string& what) {
    return [this, what] { notes.push_back(what); };
  }

  CapturedLog log;
  MediaGame game;
  // Uses game.home, so it has to be declared after game.
  TestResources resources{game.home, "mystery"};
  Mixer mixer{Mixer::Output::None};
  std::unique_ptr<VexoSoundController> sound;
  std::vector<std::string> notes;
};

TEST_F(SoundTest, AnEventIsHeardAfterItsDelayAndTellsItsEndByTheClip) {
  sound->FireSoundEvent("beep", -1, 0, -1, Note("over"));
  // 0.4 seconds are still within the delay of 0.5.
  EXPECT_EQ(Step(0.1f, 4), 0);
  EXPECT_NEAR(Step(0.1f, 2), 0.25, 0.005);
  EXPECT_THAT(notes, IsEmpty());
  // Now 1.1 seconds have passed. The end is told 0.95 seconds after the call, the length of the
  // clip, though the sound itself goes on until 1.45.
  Step(0.1f, 5);
  EXPECT_THAT(notes, ElementsAre("over")) << "the delay isn't counted";
  EXPECT_EQ(Step(0.1f, 5), 0);
  EXPECT_TRUE(game.world.Find("beep"));
  // The object outlasts its sound for a while and is gone by 2.8 seconds.
  Step(0.1f, 12);
  EXPECT_FALSE(game.world.Find("beep")) << "it cleans up after itself";
}

TEST_F(SoundTest, WhoWaitsHearsOfEveryFailure) {
  std::tuple<const char*, int, const char*> cases[] = {{"unheard of", 0, ""},
                                                       {"silent", 0, ""},
                                                       {"beep", 7, "Invalid sound category: 7"},
                                                       {"broken", 0, "Could not load audio clip: nowhere"}};
  for (auto& [event, category, complaint] : cases) {
    log.Take();
    notes.clear();
    // No frame is stepped before the check, so a failure has to be told within the call itself; a
    // caller who waits would otherwise never go on.
    sound->FireSoundEvent(event, -1, category, -1, Note("told"));
    EXPECT_THAT(notes, ElementsAre("told")) << event;
    if (*complaint) EXPECT_THAT(log.Take(), testing::Contains(HasSubstr(complaint)));
  }
  VexoSoundController deaf({{0, {}}});
  // Initialized without a resource manager, so it has no sounds to look in.
  deaf.Initialize();
  notes.clear();
  deaf.FireSoundEvent("beep", -1, 0, -1, Note("told"));
  EXPECT_THAT(notes, ElementsAre("told")) << "before anything can be loaded";
}

TEST_F(SoundTest, MusicComesAndGoesSlowly) {
  // The last number is the fade in seconds, here one second up to 0.2.
  sound->FireSoundEvent("low", -1, 1, 1);
  Step(0.1f, 5);
  float half = Step();
  EXPECT_NEAR(half, 0.1, 0.04);
  EXPECT_NEAR(Step(0.1f, 10), 0.2, 0.005);
  sound->StopAudio("low", 1, 1);
  sound->FireSoundEvent("high", -1, 1, 1);
  Step(0.1f, 5);
  // 0.6 seconds into both fades, low is down to about 0.08 and high up to about 0.24. The sum of
  // 0.32 lies between the loudness of either alone.
  float both = Step();
  EXPECT_GT(both, 0.2);
  EXPECT_LT(both, 0.4);
  EXPECT_NEAR(Step(0.1f, 10), 0.4, 0.005) << "the old music is gone";
  // Without a fade the music is silent by the next frame.
  sound->StopAudio("high", 1);
  EXPECT_EQ(Step(), 0);
}

TEST_F(SoundTest, MusicThatIsStoppedWhileItComesOnlyGetsQuieter) {
  sound->FireSoundEvent("high", -1, 1, 2);
  float before = Step(0.1f, 10);
  EXPECT_NEAR(before, 0.2, 0.04);
  // Half of the two seconds have passed, so the music is at 0.2 and not at its full 0.4. The fade
  // out has to start from there and end the fade in, or the loudness would jump up.
  sound->StopAudio("high", 1, 1);
  for (int i = 0; i < 12; ++i) {
    const float now = Step();
    EXPECT_LE(now, before + 0.001f) << i;
    before = now;
  }
  EXPECT_EQ(before, 0);
}

TEST_F(SoundTest, AStopTakesTheNewestOfItsName) {
  // Two loops of the same name add up to 0.4, and each stop takes away just one of them.
  sound->FireSoundEvent("low", -1, 1);
  sound->FireSoundEvent("low", -1, 1);
  EXPECT_NEAR(Step(0.1f, 2), 0.4, 0.005);
  sound->StopAudio("low", 1);
  EXPECT_NEAR(Step(), 0.2, 0.005);
  sound->StopAudio("low", 1);
  EXPECT_EQ(Step(), 0);
}

TEST_F(SoundTest, AStopReachesWhatIsStillBeingLoaded) {
  // Low is packed into a bundle, which takes some frames to open. That gives the stop a chance to
  // come before the clip does.
  AssetBundle::Writer writer;
  writer.Add({.name = "assets/bundles/auto/low", .kind = AssetKind::audioClip}, MakeWave(2, 0.2f));
  resources.Ship("android/music", writer.Finish());
  RDRemoteBundle record;
  record.reference = record.name = "music";
  record.isShippedWithBuild = true;
  game.store.Data().RemoteBundles_2_1->SetDocuments({record});
  game.assets.RefreshAssetBundles();
  game.assets.bReadyToLoadPackages = true;
  while (!game.assets.IsBundleDownloaded("music")) Step();
  auto bundle = game.assets.GetBundle("music");
  sound->FireSoundEvent("low", -1, 1);
  // There is nothing to silence yet, so the stop has to be remembered until the clip arrives.
  sound->StopAudio("low", 1);
  while (!bundle->IsOpen()) Step();
  EXPECT_EQ(Step(0.1f, 3), 0);
  // The remembered stop is used up by the first event and must not swallow this one.
  sound->FireSoundEvent("low", -1, 1);
  EXPECT_NEAR(Step(0.1f, 2), 0.2, 0.005) << "the next one plays";
}

TEST_F(SoundTest, MutedMusicStaysMutedAfterARestart) {
  sound->FireSoundEvent("low", -1, 1);
  EXPECT_GT(Step(0.1f, 2), 0);
  sound->SetCategoryMuted(1, true);
  EXPECT_EQ(Step(), 0) << "at once";
  Restart();
  EXPECT_TRUE(sound->CategoryMuted(1));
  EXPECT_FALSE(sound->CategoryMuted(0));
  // Music fired while muted runs on unheard, so it is there as soon as the category is unmuted.
  // 0.2 and not 0.4 also shows that the loop from before the restart is gone.
  sound->FireSoundEvent("low", -1, 1);
  EXPECT_EQ(Step(0.1f, 2), 0);
  sound->SetCategoryMuted(1, false);
  EXPECT_NEAR(Step(), 0.2, 0.005);
}

TEST_F(SoundTest, LoopsOfACategoryCrossFadeAndAMissingOneLeavesItUsable) {
  sound->PlayLoopingAudioSource("low", 1, false);
  EXPECT_NEAR(Step(0.1f, 2), 0.2, 0.005);
  sound->PlayLoopingAudioSource("high", 1, true, 1);
  // After half of the fade the old loop is still at 0.2, and the new one has reached half of its
  // 0.4.
  EXPECT_NEAR(Step(0.1f, 5), 0.2 + 0.2, 0.05) << "the old one keeps its loudness meanwhile";
  EXPECT_NEAR(Step(0.1f, 17), 0.4, 0.005);
  sound->PlayLoopingAudioSource("nowhere", 1, false);
  EXPECT_THAT(log.Take(), testing::Contains(HasSubstr("couldn't find asset: nowhere")));
  // The loop before it is stopped even though its successor can't be found.
  EXPECT_EQ(Step(), 0);
  sound->PlaySound(std::string("low"), 1);
  EXPECT_NEAR(Step(0.1f, 2), 0.2, 0.005);
}

TEST_F(SoundTest, SoundsThatTakeTurnsBeginWithTheSecond) {
  VexoSoundData data;
  data.Read(kSounds);
  std::string played;
  // The event moves on before it answers, so the first sound comes last in the round. The position
  // is kept in the event, which therefore has to be the same one at each call.
  for (int i = 0; i < 4; ++i) played += data.GetSoundEvent("turns")->GetCurrentSound()->audioPath;
  EXPECT_EQ(played, "bcab");
}

TEST_F(SoundTest, AStageBringsItsOwnSoundsWithTheSettingsOfTheGames) {
  // Each name is given the clips that replace those of the game's event. "new" is refused, as the
  // game has no such event whose settings it could take.
  auto stage = sound->BuildRemoteSoundData<VexoSoundData>({{"low", {"high", ""}}, {"beep", {""}}, {"new", {"low"}}});
  auto& events = stage->soundBanks.at("Generic").soundEvents;
  EXPECT_EQ(events.size(), 2);
  // Taken over from the game's "low"; the stage names only clips.
  EXPECT_TRUE(events.at("low").loops);
  EXPECT_THAT(log.Take(), testing::Contains("error: null sound event: new"));
  sound->AddRemoteSounds("0", stage);
  sound->FireRemoteSoundEvent("0", "low", -1, 1);
  // The stage's "low" plays the high clip, hence 0.4.
  EXPECT_NEAR(Step(0.1f, 2), 0.4, 0.005);
  // Sounds of a stage are stopped by the event's name, as the game's own are.
  sound->StopAudio("low", 1);
  sound->FireRemoteSoundEvent("1", "low", -1, 1);
  EXPECT_NEAR(Step(0.1f, 2), 0.2, 0.005) << "a stage without sounds has the game's";
}

// ---------- the game's own sounds

TEST(LMSoundDataTest, EveryMomentHasASoundThatExists) {
  CapturedLog log;
  World world;
  LMSoundData data;
  data.Read(ReadResource("VexoSoundData", {".json"}).value());
  std::set<std::string> banked;
  for (auto& [bank, names] : LMSoundBankData().GetSoundBankInfo()) {
    for (auto& name : names) {
      // insert reports false for a name that is already there, which is how a name in two banks is
      // noticed.
      EXPECT_TRUE(banked.insert(name).second) << name << " is in two banks";
      EXPECT_TRUE(data.soundBanks.at(bank).soundEvents.contains(name)) << name;
    }
  }
  // The other direction: each key in the code needs a bank and an event with at least one sound,
  // or firing it would stay silent.
  for (auto& [name, key] : JsonEnumNames<EventKey>::values) {
    EXPECT_TRUE(banked.contains(std::string(name))) << name;
    auto* event = data.GetSoundEvent(std::string(name));
    ASSERT_TRUE(event) << name;
    EXPECT_FALSE(event->sounds.empty()) << name;
    for (auto& sound : event->sounds) {
      // The file of a localized sound depends on the language, so its path alone can't be looked
      // up here.
      if (!sound.localized) EXPECT_TRUE(FindClip(sound.audioPath)) << sound.audioPath;
    }
  }
}

TEST(LMSoundControllerTest, TheCallerCallsAllBallsOneAfterTheOther) {
  CapturedLog log;
  MediaGame game;
  LMSoundController& sound = *game->audioController;
  for (auto [language, folder] :
       {std::pair(RDLocalization::LanguageKey::English, "en"), std::pair(RDLocalization::LanguageKey::German, "de"),
        std::pair(RDLocalization::LanguageKey::Korean, "en")}) {
    game.texts.SetCurrentLanguage(language);
    int ball = 0;
    // Each call starts one ball and hands itself on as the callback, so the next ball waits for
    // the end of the last. It is held by reference and has to outlive the loop below.
    std::function<void()> next = [&] {
      if (ball == 75) return;
      sound.FireSoundEvent(EventKey::OnBallCalled, ball++, SoundCategory::BingoCaller, -1, [&] { next(); });
      auto* holder = game.world.Find("Vexo_AudioObjects");
      // The newest source is the last child, so it has to be looked at right after the event is
      // fired.
      auto* source = holder->GetChild(holder->GetChildCount() - 1)->Get<AudioSource>();
      // ball is already one ahead here. The first gives letter 0 and "b1", the sixteenth 15 / 15 =
      // 1 and "i16", the last 74 / 15 = 4 and "o75".
      EXPECT_EQ(source->GetClip()->path.stem(), fmt::format("{}{}", "bingo"[(ball - 1) / 15], ball));
      EXPECT_EQ(source->GetClip()->path.parent_path().filename(), folder);
      EXPECT_TRUE(source->IsSpeaking()) << "or effects drown him";
    };
    next();
    // The limit of 1000 frames makes a callback that never comes a failure and not an endless
    // loop.
    for (int i = 0; i < 1000 && ball < 75; ++i) game.Step(0.5f);
    EXPECT_EQ(ball, 75);
  }
}

TEST(LMButtonSoundTest, ClicksAreHeardUntilItGoes) {
  MediaGame game;
  LMSoundController sound;
  // There is no resource manager, so each sound that is asked for leaves an error in the log, and
  // that shows that the click arrived.
  sound.Initialize();
  game->audioController = &sound;
  auto* object = Object::Make("button");
  auto* button = object->Add<Button>();
  auto* click = object->Add<LMButtonSound>();
  auto* toggle = Object::Make("switch")->Add<Toggle>();
  (*toggle)->Add<LMButtonSound>();
  // A frame runs before the log is captured, so that only what the clicks cause is found in it.
  game.Step();
  CapturedLog log;
  button->GetClick().Raise();
  EXPECT_THAT(log.Take(), ElementsAre("error: Can't load files without resource loader")) << "it tried to";
  toggle->SetOn(true);
  EXPECT_THAT(log.Take(), ElementsAre("error: Can't load files without resource loader"));
  // Only the sound goes while the button stays, so it must no longer be listening to the button's
  // clicks.
  object->Remove(click);
  button->GetClick().Raise();
  EXPECT_THAT(log.Take(), IsEmpty());
}
