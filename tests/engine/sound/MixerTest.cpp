/*
 * Checks sounds by the numbers in the mix instead of by ear. Clips are files that hold one steady
 * value, a step of the world moves the sound on by that time, and the last pair of samples then
 * says how loud each side is. Most tests use a mixer without an output. SpeakersTest opens the
 * sound library on a silent driver and uses a replaced library function to make the speakers seem
 * to vanish.
 */
#include <AL/alc.h>
#include <AL/alext.h>
#include <cstdlib>
#include <dlfcn.h>
#include <gmock/gmock.h>
#include <sndfile.h>
#include <thread>

#include "engine/platform/Application.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/World.h"
#include "engine/sound/Mixer.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

using namespace engine;

// Speakers that nobody hears. The sound library asks for their name once.
static const int g_silentSpeakers = setenv("ALSOFT_DRIVERS", "null", true);
// Read by alcGetIntegerv below. While it is true, a device that is asked whether it is connected
// says no.
static bool g_haveSpeakersGone = false;

// Stands before the library's own.
extern "C" void alcGetIntegerv(ALCdevice* device, ALCenum what, ALCsizei size, ALCint* values) {
  // RTLD_NEXT finds the next function of this name behind this one, which is the library's; a
  // plain call would come back here for ever. It is looked up once.
  static const auto ask = reinterpret_cast<LPALCGETINTEGERV>(dlsym(RTLD_NEXT, "alcGetIntegerv"));
  ask(device, what, size, values);
  // The library has answered already, and its answer is replaced just for this one question, so
  // other queries stay true.
  if (what == ALC_CONNECTED && g_haveSpeakersGone) *values = ALC_FALSE;
}

class MixerTest : public testing::Test {
 protected:
  explicit MixerTest(Mixer::Output output = Mixer::Output::None) : mixer(output) {}
  struct Heard {
    float left = 0, right = 0;
  };

  // A steady value in place of a tone, so that loudness is read off directly.
  AudioClip MakeClip(const std::string& name, float seconds, int channels = 1, float value = 0.25f) {
    auto path = home.Path() / (name + ".wav");
    // The first field, the number of frames, stays 0 because the library counts them itself while
    // writing.
    SF_INFO info{0, Mixer::kRate, channels, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 0, 0};
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    // Samples of the channels lie alternately, so there are seconds times rate of them for each
    // channel. All have the same value, whichever side they belong to.
    std::vector<float> samples(std::size_t(seconds * Mixer::kRate) * channels, value);
    // This call counts single samples and not frames, so the size of the whole vector is right for
    // two channels as well.
    sf_write_float(file, samples.data(), sf_count_t(samples.size()));
    // Has to come before LoadClip: closing completes the file, and the clip is read from it by its
    // path.
    sf_close(file);
    return LoadClip(path);
  }
  // Every source gets an object of its own, so that a test can destroy it or switch it off without
  // touching another sound.
  AudioSource* MakeSource(const AudioClip& clip) {
    auto* source = Object::Make("source")->Add<AudioSource>();
    source->SetClip(clip);
    return source;
  }
  // What is heard at the end of the next frame.
  Heard Step(float seconds = 0.1f) {
    // Clips are made ready beside the game. Without waiting, what is heard would depend on how
    // fast that goes.
    mixer.WaitForClips();
    world.Step(seconds);
    auto mix = mixer.GetLastMix();
    // Left and right alternate, so the last two values are the last moment of the frame. The mix
    // mustn't be empty here, which is why tests that expect an empty one step the world
    // themselves.
    return {mix[mix.size() - 2], mix.back()};
  }
  // For how many frames of 0.1 s something is heard, from the first on that is.
  int CountFramesHeard() {
    // Silence before the sound isn't counted, and the first silence after it ends the count. A
    // clip of 0.55 s is heard at the ends of the frames at 0.1 to 0.5 s and no more at 0.6, which
    // makes 5. A sound without an end gives 40.
    int frames = 0;
    for (int i = 0; i < 40; ++i) {
      if (Step().left > 0.01f) {
        ++frames;
      } else if (frames) {
        break;
      }
    }
    return frames;
  }

  // Members go in reverse order: first the mixer, then the world, and last the folder with the
  // clips.
  TempHome home;
  World world;
  Mixer mixer;
};
struct SpeakersTest : MixerTest {
  SpeakersTest() : MixerTest(Mixer::Output::Speakers) {}
  // The flag belongs to the whole program, so it is put back even when a test breaks off halfway.
  ~SpeakersTest() override { g_haveSpeakersGone = false; }
};

TEST_F(MixerTest, SettingsShapeWhatIsAlreadySounding) {
  // Panning keeps the power of the sound: the squares of both sides add up to about 0.125, whether
  // as twice 0.25, as 0.354 and 0, or as 0.124 and 0.331.
  struct Case {
    const char* name;
    void (*set)(AudioSource&);
    Heard heard;
  } cases[] = {
      {"as it is", [](AudioSource&) {}, {0.25f, 0.25f}},
      {"half as loud", [](AudioSource& source) { source.SetVolume(0.5f); }, {0.125f, 0.125f}},
      {"never louder than the clip", [](AudioSource& source) { source.SetVolume(3); }, {0.25f, 0.25f}},
      {"left", [](AudioSource& source) { source.SetPan(-1); }, {0.354f, 0}},
      {"half right", [](AudioSource& source) { source.SetPan(0.5f); }, {0.124f, 0.331f}},
      {"muted", [](AudioSource& source) { source.SetMuted(true); }, {0, 0}},
  };
  // The same numbers must come out of one channel and of two.
  for (int channels : {1, 2}) {
    AudioClip clip = MakeClip("tone" + std::to_string(channels), 5, channels);
    for (auto& [name, set, expected] : cases) {
      AudioSource* source = MakeSource(clip);
      source->Play();
      // The sound is already under way when the setting changes, so the change has to reach it and
      // not merely the next Play.
      Step();
      set(*source);
      Heard heard = Step();
      EXPECT_NEAR(heard.left, expected.left, 0.005) << name;
      EXPECT_NEAR(heard.right, expected.right, 0.005) << name;
      // Otherwise it would sound on into the next case and add to its loudness.
      source->GetObject().Destroy();
    }
  }
}

TEST_F(MixerTest, AllGivesWayToWhoSpeaks) {
  auto* music = MakeSource(MakeClip("music", 5));
  music->SetLooping(true);
  music->Play();
  EXPECT_NEAR(Step().left, 0.25, 0.005);
  auto* caller = MakeSource(MakeClip("call", 1, 1, 0.5f));
  caller->SetSpeaking(true);
  caller->Play();
  // Leaves the music one frame to go down before it is measured.
  Step();
  EXPECT_NEAR(Step().left, 0.5 + 0.25 * Mixer::kBehindSpeech, 0.005);
  // These are two seconds, and the call lasts one.
  for (int i = 0; i < 20; ++i) Step();
  EXPECT_NEAR(Step().left, 0.25, 0.005) << "he has finished";
  caller->SetMuted(true);
  caller->Play();
  Step();
  EXPECT_NEAR(Step().left, 0.25, 0.005) << "nobody hears him";
}

TEST_F(MixerTest, SoundsBeginAndEndOnTime) {
  AudioClip clip = MakeClip("short", 0.55f);
  EXPECT_FLOAT_EQ(clip->length, 0.55f);
  AudioSource* source = MakeSource(clip);
  source->Play();
  EXPECT_EQ(CountFramesHeard(), 5);
  source->SetPitch(2);
  source->Play();
  // At twice the pitch 0.55 s last 0.275 s, so the sound is there at 0.1 and 0.2 s and gone at
  // 0.3.
  EXPECT_EQ(CountFramesHeard(), 2);
  source->SetPitch(1);
  source->SetLooping(true);
  source->PlayAfter(0.35f);
  // The frames end at 0.1, 0.2 and 0.3 s, all before the 0.35 s are over.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(Step().left, 0);
  EXPECT_EQ(CountFramesHeard(), 40) << "as long as they are counted";
  source->Stop();
  EXPECT_EQ(Step().left, 0);
}

TEST_F(MixerTest, MusicIsDecodedWhileItPlaysAndHasNoGaps) {
  AudioSource* source = MakeSource(MakeClip("music", 10.35f, 2));
  source->Play();
  // One long step leaves 0.35 s of the clip, which are three more frames.
  Step(10);
  EXPECT_EQ(CountFramesHeard(), 3);
  source->SetLooping(true);
  source->Play();
  Step(10);
  // Goes from 10 s to 40 s and so passes the clip's end at 10.35, 20.7 and 31.05 s. Each sample of
  // the last mix is then compared, as a gap could be far shorter than a frame.
  Step(30);
  for (float sample : mixer.GetLastMix()) ASSERT_NEAR(sample, 0.25, 0.005);
}

TEST_F(MixerTest, PlayBeginsAnewAndPlayOnceSoundsOverIt) {
  AudioSource* source = MakeSource(MakeClip("long", 5));
  source->Play();
  // Were the first Play still sounding, the two would add up to 0.5.
  source->Play();
  EXPECT_NEAR(Step().left, 0.25, 0.005);
  source->SetLooping(true);  // holds for its own clip only
  source->PlayOnce(MakeClip("other", 0.35f, 1, 0.5f));
  // An empty clip is accepted and adds nothing.
  source->PlayOnce(AudioClip());
  // The other clip adds its 0.5 to the 0.25 for the three frames that 0.35 s cover, and then the
  // first goes on alone.
  for (float loudness : {0.75f, 0.75f, 0.75f, 0.25f, 0.25f}) EXPECT_NEAR(Step().left, loudness, 0.005);
}

TEST_F(MixerTest, ACopyTakesTheSettingsAndNotThePlaying) {
  AudioSource* source = MakeSource(MakeClip("tone", 5));
  source->SetVolume(0.4f);
  source->Play();
  AudioSource* copy = Object::Copy(*source);
  // The volume makes 0.1 of 0.25. It would be 0.2 if the copy had begun to play as well.
  EXPECT_NEAR(Step().left, 0.1, 0.005);
  source->GetObject().SetActive(false);
  EXPECT_EQ(Step().left, 0);
  source->GetObject().SetActive(true);
  EXPECT_EQ(Step().left, 0) << "switching off ends what plays";
  copy->Play();
  EXPECT_NEAR(Step().left, 0.1, 0.005);
  copy->GetObject().Destroy();
  EXPECT_EQ(Step().left, 0);
}

TEST_F(MixerTest, TheLeastImportantGivesWayWhenTooMuchPlays) {
  AudioSource* music = MakeSource(MakeClip("music", 5));
  music->SetPriority(10);
  music->Play();
  AudioClip silence = MakeClip("silence", 5, 1, 0);
  // Twice as many sources as there are voices. Their clip is silent, so the loudness shows whether
  // the music has kept its place. Each begins a second after the one before, since many that begin
  // together count as one.
  for (std::size_t i = 0; i < Mixer::kMaxVoices * 2; ++i) MakeSource(silence)->PlayAfter(float(i));
  EXPECT_NEAR(Step().left, 0.25, 0.005);
  AudioSource* unimportant = MakeSource(MakeClip("chatter", 5));
  // A lower number is more important: the music has 10, and this one with 200 finds no place among
  // the others.
  unimportant->SetPriority(200);
  unimportant->Play();
  EXPECT_NEAR(Step().left, 0.25, 0.005);
}

TEST_F(MixerTest, ManyOfAKindAtOnceAreHeardAsOneAndNeverDropTheMusic) {
  AudioSource* music = MakeSource(MakeClip("music", 5));
  music->SetLooping(true);
  music->Play();
  AudioClip chime = MakeClip("chime", 0.45f, 1, 0.1f), silence = MakeClip("silence", 5, 1, 0);
  for (int i = 0; i < 20; ++i) MakeSource(chime)->Play();
  // Twenty chimes begin in the same frame but add 0.1 once; one by one they would add 2.
  EXPECT_NEAR(Step().left, 0.35, 0.005);
  MakeSource(chime)->Play();
  EXPECT_NEAR(Step().left, 0.45, 0.005) << "one that comes later is another one";
  for (std::size_t i = 0; i < Mixer::kMaxVoices * 2; ++i) MakeSource(silence)->PlayAfter(float(i));
  // Two seconds are enough for the chimes of 0.45 s to end, so that the music is left alone to be
  // measured.
  for (int i = 0; i < 20; ++i) Step();
  EXPECT_NEAR(Step().left, 0.25, 0.005) << "the music was there first, and all are equally important";
}

TEST_F(MixerTest, StandsStillWhileTheGameIsHidden) {
  AudioSource* source = MakeSource(MakeClip("short", 0.35f));
  source->Play();
  Step();
  mixer.SetPaused(true);
  // Steps the world directly, because there is no mix while paused and Step would read its last
  // two samples. A whole second passes, but of the 0.35 s just the first frame is used up, which
  // leaves two.
  for (int i = 0; i < 10; ++i) world.Step(0.1f);
  EXPECT_TRUE(mixer.GetLastMix().empty());
  mixer.SetPaused(false);
  EXPECT_EQ(CountFramesHeard(), 2);
}

TEST_F(SpeakersTest, MusicGoesOnWhenTheyHaveGoneAndWhenTheyAreBack) {
  // With speakers the library does the mixing and the last mix stays empty. There is one when the
  // mixer has to carry the music on by itself.
  const auto step = [&] {  // whether the game mixes for nobody
    mixer.WaitForClips();
    world.Step(0.1f);
    return !mixer.GetLastMix().empty();
  };
  AudioSource* source = MakeSource(MakeClip("tone", 5));
  source->SetLooping(true);
  source->Play();
  // The second round shows that speakers which have come back can go away again.
  for (int i = 0; i < 2; ++i) {
    EXPECT_FALSE(step());
    g_haveSpeakersGone = true;
    EXPECT_TRUE(step());
    g_haveSpeakersGone = false;
    // The flag is down again, but the mixer hasn't found the speakers yet and still mixes itself,
    // so there are samples to read.
    EXPECT_NEAR(Step().left, 0.25, 0.005);
    // Puts the clock a minute ahead, so that the next search for speakers is due without the test
    // having to wait for it.
    HoldRealTime(RealTime() + 60);
    while (step()) std::this_thread::sleep_for(std::chrono::milliseconds(1));  // they are looked for beside the game
  }
  // Lets the clock run by itself again for the tests that follow.
  HoldRealTime({});
}

TEST_F(MixerTest, ReadsWhatAFileHasAndNotWhatItClaims) {
  auto path = home.Path() / "bell.flac";
  SF_INFO info{0, Mixer::kRate, 1, SF_FORMAT_FLAC | SF_FORMAT_PCM_16, 0, 0};
  SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
  const std::vector<short> samples(10'000, 77);
  sf_write_short(file, samples.data(), sf_count_t(samples.size()));
  sf_close(file);
  std::string bytes = *ReadFile(path);
  bytes.replace(22, 4, "\xFF\xFF\xFF\xFF");  // how many samples there are

  // The header now promises over four billion samples, but the 10,000 that are there decide. One
  // channel becomes two, so each value comes twice and 20,000 are expected. FLAC loses nothing,
  // hence the exact comparison.
  EXPECT_EQ(DecodeClip({.name = "bell", .path = {}, .bytes = bytes}).values, std::vector<short>(20'000, 77));
}

TEST_F(MixerTest, FindsShippedClipsByNameAndRefusesWhatIsNone) {
  MakeClip("sound", 1);
  std::filesystem::create_directories(home.Path() / "shipped/sound/effects");
  // The file is called Daub.wav, while it is asked for below in other letters and with another
  // ending.
  std::filesystem::rename(home.Path() / "sound.wav", home.Path() / "shipped/sound/effects/Daub.wav");
  SaveFile(home.Path() / "shipped/sound/effects/broken.ogg", "no sound at all");
  SetResourceFolder(home.Path() / "shipped");
  CapturedLog log;

  EXPECT_TRUE(FindClip("Effects/daub.mp3")) << "an old table's name";
  EXPECT_FALSE(FindClip("effects/doub"));
  // A name that isn't there gives an empty clip without a word in the log. A file that is there
  // but can't be read gives one line.
  EXPECT_THAT(log.Take(), testing::IsEmpty());
  EXPECT_FALSE(FindClip("effects/broken"));
  EXPECT_THAT(log.Take(), testing::SizeIs(1));
  auto bell = ReadSceneText("Bell\n  + AudioSource clip=effects/daub volume=0.5 loop", "bell");
  EXPECT_EQ(bell[0]->Get<AudioSource>()->GetClip(), FindClip("effects/daub"));
  // In a scene the same unknown name is an error, though FindClip merely returns nothing.
  EXPECT_THROW(ReadSceneText("Bell\n  + AudioSource clip=effects/doub", "bell"), SceneError);

  SetResourceFolder({});
}
