/*
 * Checks two support popups inside a simulated game. The first is a contact form, tried through
 * its bare rule check and then on screen from an empty submit to the server's answer. The second
 * is a rating prompt that appears, or stays away, each time the lobby opens. Both popups are found
 * as the front-most one, so time has to pass between opening or closing a popup and looking for
 * it.
 */
#include <gtest/gtest.h>

#include "core/CasualGameLoader.h"
#include "core/scenes/CasualSceneController.h"
#include "kit/ScreenGame.h"
#include "refdata/Features.h"
#include "refdata/records/SettingRecords.h"
#include "screens/support/FeedbackPopup.h"
#include "screens/support/StoreRatingPrompt.h"
#include "ui/views/CasualViewController.h"

TEST(FeedbackPopup, SaysWhatIsMissing) {
  // Each message ends in a line break, because the problems are joined into one text in a fixed
  // order: name, category, email, letter.
  const std::string badEmail = "A valid email is required.\n",
                    shortLetter = "A message longer than 5 characters is required.\n";
  struct Case {
    std::string name, email, letter, category, problems;
  };
  // The last part of an address may have two to eight letters here: "de" and "museumxx" pass, "c"
  // and "ninechars" don't. Letters are counted as characters, not bytes: "ÄÖÜäö" takes ten bytes
  // in UTF-8 and is still too short.
  for (auto& [name, email, letter, category, problems] : std::vector<Case>{
           {"", "", "", "", "A name is required.\nA category is required.\nAn email is required.\n" + shortLetter},
           {"A", "a@b.de", "123456", "7", ""},
           {"A", "a@b.de", "12345", "7", shortLetter},
           {"A", "a@b.de", "ÄÖÜäö", "7", shortLetter},
           {"A", "a@b.c", "123456", "7", badEmail},
           {"A", "a.b+c@d.museumxx", "123456", "7", ""},
           {"A", "a@b.ninechars", "123456", "7", badEmail},
           {"A", "a.b.de", "123456", "7", badEmail},
           {"A", std::string(100'000, 'a') + "@b.de", "123456", "7", badEmail}}) {
    EXPECT_EQ(FeedbackPopup::FindProblems(name, email, letter, category), problems) << email.substr(0, 30);
  }
}

TEST(FeedbackPopup, SendsTheLetterOnce) {
  ScreenGame game;
  game.Open("Lobby");
  auto& scene = game->m_sceneManager->m_ActiveSceneController->GetObject();
  game->ShowContactUs(*scene.GetInChildren<CasualViewController>());
  game.Pass(1);
  auto* form = dynamic_cast<FeedbackPopup*>(PopupView::GetFrontMostPopup());
  ASSERT_TRUE(form);
  form->OnSubmitClicked();
  game.Pass(1);
  // The message lies over the form, which stays open beneath it; the pointer is used again below.
  ASSERT_NE(PopupView::GetFrontMostPopup(), form) << "it says what is missing";
  PopupView::GetFrontMostPopup()->ClosePopup();
  game.Pass(1);
  const auto write = [&](const char* field, const char* text) {
    form->GetObject().FindChild(field)->GetInChildren<engine::TextInput>()->SetText(text);
  };
  write("Name", "Amara");
  write("Email", "a@b.de");
  write("Letter", "It's great!");
  form->GetObject().FindChild("Category")->GetInChildren<engine::Dropdown>()->SetIndex(4);
  // Leaves only what submitting sends, so the count and index 0 below mean the letter.
  game->requests.clear();
  form->OnSubmitClicked();
  // A second click before the answer must send nothing more.
  form->OnSubmitClicked();
  ASSERT_EQ(game->requests.size(), 1u);
  // The entry at index 4 sends "7": its position in the list is not the category.
  EXPECT_EQ(game->requests[0]->m_parameters["category"], "7");
  game.Answer("", R"({"caseId": "5", "userId": "player"})");
  game.Pass(1);
  EXPECT_NE(PopupView::GetFrontMostPopup(), form);
}

TEST(StoreRatingPrompt, AsksWhoComesAgainAndAgain) {
  ScreenGame game;
  RDFeature feature;
  feature.reference = "rate_us";
  game.Data().Features_2_1->SetDocuments({feature});
  game->m_features->OnDataUpdated();
  auto& loader = *game->m_casualNetworkLoader;
  loader.RegisterLoadingEvent("step", [](auto onComplete) { onComplete(true); });
  loader.RegisterOnLoadComplete([](bool) {});
  loader.LoadNext();

  const auto open = [&] {
    game.Open("Lobby");
    return dynamic_cast<StoreRatingPrompt*>(PopupView::GetFrontMostPopup());
  };
  // Puts the first use a number of whole days before now, so no test has to wait.
  const auto setUses = [](int uses, int days) {
    engine::DeviceSettings().SetInt("rating_uses", uses);
    engine::DeviceSettings().SetInt("rating_since", engine::DeviceUtcNow().ToUnix() - days * 86400);
  };
  EXPECT_FALSE(open());
  setUses(10, 2);
  EXPECT_FALSE(open());
  setUses(10, 3);
  auto* prompt = open();
  ASSERT_TRUE(prompt);
  prompt->AskLater();
  EXPECT_FALSE(open());
  RDGameSetting days;
  days.reference = "ratingPromptDaysUntilPrompt";
  days.value = "1.5";
  game.Data().GameSettings_2_1->SetDocuments({days});
  game->m_settings->OnDataUpdated();
  // The setting now asks for 1.5 days, so one day is too few and two are enough.
  setUses(10, 1);
  EXPECT_FALSE(open());
  setUses(10, 2);
  prompt = open();
  ASSERT_TRUE(prompt);
  prompt->NeverAsk();
  // Three days would be plenty, but a refusal outlasts them.
  setUses(10, 3);
  EXPECT_FALSE(open());
}
