// Texts in the player's language, and the text that shows them.
#include <gmock/gmock.h>

#include "engine/letters/Font.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "kit/CapturedLog.h"
#include "kit/MediaGame.h"
#include "ui/texts/LMText.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/Translate.h"

using enum RDLocalization::LanguageKey;
using LanguageKey = RDLocalization::LanguageKey;

// Holds a game with two texts: "play" in English and German, and one that has no English to fall
// back on.
class LocalizationsTest : public testing::Test {
 protected:
  LocalizationsTest() {
    game.store.Data().Localizations_2_1->SetDocuments({
        Record("play", {{English, "Play"}, {German, "Spielen"}}),
        Record("only_german", {{German, "Nur deutsch"}}),
    });
    // Setting the documents isn't enough here; the texts are told to take them in.
    texts.OnDataUpdated();
  }
  ~LocalizationsTest() override {
    // The device facts and the text language are global and outlast the game, so they are put back
    // for the tests that follow.
    engine::HoldDeviceFacts({});
    engine::SetTextLanguage("en");
  }
  static RDLocalization Record(const std::string& reference, engine::OrderedMap<LanguageKey, std::string> texts) {
    RDLocalization record;
    record.reference = reference;
    record.translationData = std::move(texts);
    return record;
  }
  LMText* MakeText() {
    auto* object = engine::Object::Make("text");
    object->MakeRect();
    return object->Add<LMText>();
  }

  CapturedLog log;
  MediaGame game;
  Localizations& texts = game.texts;
};

TEST_F(LocalizationsTest, TheFirstStartFollowsTheDeviceAndLaterOnesThePlayer) {
  auto& settings = engine::DeviceSettings();
  struct Case {
    const char *language, *country;
    LanguageKey expected;
  } cases[] = {{"fr", "CA", French},
               {"nl", "NL", English},
               {"zh", "HK", TraditionalChinese},
               {"zh", "SG", SimplifiedChinese},
               {"zh", "", SimplifiedChinese},
               {"", "", English}};
  for (auto& [language, country, expected] : cases) {
    // Without settings LoadContent acts as on a first start: it takes the device's language, or
    // English if that isn't supported, and stores the choice. For Chinese the country decides, so
    // HK gives traditional and SG simplified signs.
    settings.DeleteAll();
    engine::HoldDeviceFacts(engine::DeviceFacts{.language = language, .country = country});
    texts.LoadContent();
    EXPECT_EQ(texts.GetActiveLanguage(), expected) << language << country;
    EXPECT_EQ(settings.GetInt("com.vexo.framework.selected_culture_i", -1), int(expected));
  }
  engine::HoldDeviceFacts(engine::DeviceFacts{.language = "de"});
  // The settings still hold English from the last case, so the German device has no say.
  texts.LoadContent();
  EXPECT_EQ(texts.GetActiveLanguage(), English) << "it was settled by the first start";
  for (auto& [code, expected] : {std::pair("zh-CN", SimplifiedChinese), std::pair("ZH-CN", English)}) {
    settings.DeleteAll();
    // The choice may also be stored as a text code, which has to match exactly. "ZH-CN" isn't
    // recognized and gives English, not the German of the device.
    settings.SetText("com.vexo.framework.selected_culture", code);
    texts.LoadContent();
    EXPECT_EQ(texts.GetActiveLanguage(), expected) << code;
  }
}

TEST_F(LocalizationsTest, WhatIsMissingFallsBack) {
  struct Case {
    LanguageKey language;
    const char *reference, *fallback, *text;
  } cases[] = {
      {German, "play", "", "Spielen"},
      {French, "play", "Jouer", "Play"},
      {French, "only_german", "", "only_german"},
      {French, "only_german", "else", "else"},
      {German, "unknown", "", ""},
      {German, "unknown", "else", "else"},
      {German, "QL#Play", "", "Spielen"},
      {German, "", "else", "else"},
  };
  // The language itself comes first, then English, then the fallback: in French "play" gives
  // "Play" although "Jouer" is offered. "QL#Play" finds the record "play", so neither the prefix
  // nor the capital letter stands in the way.
  for (auto& [language, reference, fallback, text] : cases) {
    texts.SetCurrentLanguage(language);
    EXPECT_EQ(texts.TranslateString(reference, fallback), text) << reference;
  }
  // This feature turns every language into English, except where the last argument asks for the
  // player's own.
  RDFeature feature;
  feature.reference = "english_only";
  game.store.Data().Features_2_1->SetDocuments({feature});
  game.features.OnDataUpdated();
  texts.SetCurrentLanguage(German);
  EXPECT_EQ(texts.TranslateString("play"), "Play");
  EXPECT_EQ(texts.TranslateString("play", "", true), "Spielen") << "a voice keeps its language";
}

TEST_F(LocalizationsTest, ASentenceIsTranslatedWholeAndThenFilled) {
  game.store.Data().Localizations_2_1->SetDocuments({
      Record("Unlock at Level {0}", {{German, "Ab Level {0} offen"}}),
      Record("{0} of {1}", {{German, "{0} von {2}"}}),
  });
  texts.SetCurrentLanguage(German);
  // The lookup comes before the filling; "Unlock at Level 4" would find no record.
  EXPECT_EQ(Translate("Unlock at Level {0}", {"4"}), "Ab Level 4 offen");
  // The German text asks for {2}, but the two arguments only reach {1}. The English sentence is
  // filled instead.
  EXPECT_EQ(Translate("{0} of {1}", {"1", "2"}), "1 of 2") << "a translation with a place too many";
  EXPECT_EQ(Translate("{0} left", {"27"}), "27 left") << "not translated yet";
}

TEST_F(LocalizationsTest, TheCallersVoiceIsFetchedForTheLanguage) {
  EXPECT_FALSE(game.assets.IsBundleQueued("caller_default_de"));
  // Changing the language is enough to queue the bundle with the voice.
  texts.SetCurrentLanguage(German);
  EXPECT_TRUE(game.assets.IsBundleQueued("caller_default_de"));
}

TEST_F(LocalizationsTest, ATextShowsItsTagInTheLanguageOfTheMoment) {
  LMText* text = MakeText();
  // The second argument says whether the text is a tag to be translated or is shown as it stands.
  text->SetText("play", true);
  LMText* plain = MakeText();
  plain->SetText("play", false);
  LMText* unknown = MakeText();
  unknown->SetText("1,250", true);
  // Texts that are already there follow the change without being set again. A tag without a
  // record, such as a number, is shown itself.
  texts.SetCurrentLanguage(German);
  EXPECT_EQ(text->GetText(), "Spielen") << "on the spot";
  EXPECT_EQ(plain->GetText(), "play");
  EXPECT_EQ(unknown->GetText(), "1,250");
  text->SetText("", true);
  EXPECT_EQ(text->GetText(), "Spielen") << "an empty tag changes nothing";
  // As plain text, on the other hand, an empty string does clear it.
  text->SetText("", false);
  EXPECT_EQ(text->GetText(), "");
}

TEST_F(LocalizationsTest, ATextBouncesAndEndsAtItsSize) {
  LMText* text = MakeText();
  text->SetText("1", false, true);
  game.Step(0.1f);
  EXPECT_FLOAT_EQ(text->GetObject().GetScale().x, 1.1f);
  // A new bounce starts from the normal size, not from the 1.1 reached so far, or quick changes
  // would make the text grow.
  text->SetText("2", false, true);
  EXPECT_EQ(text->GetObject().GetScale().x, 1) << "the first bounce is cut short";
  game.Step(0.05f, 10);
  // Compared exactly, so the end of the bounce has to restore the size without leaving a
  // remainder.
  EXPECT_EQ(text->GetObject().GetScale(), (engine::Vec3{1, 1, 1}));
}
