// Pictures of whatever a player can see, with whatever he owns. Lines from the standard input say what he does:
//
//   build/release/benchmarks/album build/album 1920x1440 <<END
//   language Korean          as RDLocalization::LanguageKey names them; first, or what is seen already may stay English
//   time 2027-01-16T12:00Z   on the servers' clock; without it, now
//   come                     to the lobby, from the start of the game
//   level 32
//   own unicorn=8
//   scene UserProfile        at once, without the way there
//   tap DauberTab            or the second of several: Tabs/Tab#2
//   picture daubers          build/album/daubers.png
//   film daubers             the next three seconds, from build/album/daubers-00.png on
//   END
//
// He also can: words WORDS (taps them; English ones, whatever he speaks), write FIELD=WORDS, pass SECONDS, until PATH
// (is there), back, close (all windows), lobby (finds the way there), connect (to others, from there), stage NAME,
// event REFERENCE (opens it), round Hand|Two|Fifteen, jackpot (wins the round's next one), find ITEM=COUNT (on the
// round's cards), play (until the summary), pieces DAUBER=COUNT (wins them and is told so). The network can be offline
// or online; the services fail PATH or hang PATH, for whatever begins so, until calm, and do what they are told:
// order /control/message {"user_ids_to": ["me"], ...}. `texts NAME` writes which words are in sight, and which are too
// long; `heard NAME` says what was played since the last time. `frames NAME` says how long the next 200 frames take;
// the first such line makes the display that the later ones have at once. Lines that begin with # are for readers.
//
// build/album/log.txt has what the game logged at each line, such as why a screen stays black. The points of a
// collection are items: own carnival_event_point_unmerged=900. Only who did `connect` stands on the boards.
//
// Several players meet on services that run already: each has an album with a LUMORA_HOME of his own, and all have
// LUMORA_SERVICES=http://127.0.0.1:8724. What such a home holds stays for the next time.
#include <chrono>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <map>
#include <thread>

#include "FrameTimes.h"
#include "assets/VexoResourceManager.h"
#include "core/scenes/CasualSceneManager.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "engine/card/Display.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "engine/letters/TextLayout.h"
#include "engine/platform/Application.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Settings.h"
#include "engine/platform/WebFetch.h"
#include "engine/ui/TextInput.h"
#include "events/live/EventDepotController.h"
#include "kit/TempHome.h"
#include "screens/lobby/EventNavigationController.h"
#include "screens/play/Player.h"
#include "screens/round/LMGameSceneController.h"
#include "services/RegularClubs.h"
#include "ui/popups/DauberUnlockPopup.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/Translate.h"

namespace {

constexpr int kPatience = 40;  // looks, a tenth of a second apart

void Own(const std::string& item, int quantity) {
  auto& inventory = *Player::Game().m_inventory;
  inventory.Transaction(item, quantity - inventory.QuantityOfItem(item), "album", "album");
}

void Speak(const std::string& language) {
  for (auto& [name, key] : engine::JsonEnumNames<Localizations::LanguageKey>::values) {
    if (name != language) continue;
    engine::DeviceSettings().SetInt("com.vexo.framework.selected_culture_i", int(key));
    if (auto game = LumoraGame::Get(); game && game->m_localization) game->m_localization->SetCurrentLanguage(key);
    return;
  }
  throw std::runtime_error("nobody speaks that");
}

// What it names, or with "#2" at the end the second one beside it.
engine::Object* Find(Player& player, const std::string& what) {
  const auto mark = std::min(what.find('#'), what.size());
  auto* object = player.Find(what.substr(0, mark));
  if (!object || mark == what.size()) return object;
  for (int i = 0, left = std::stoi(what.substr(mark + 1)); i < object->GetParent()->GetChildCount(); ++i) {
    auto* beside = object->GetParent()->GetChild(i);
    if (beside->GetName() == object->GetName() && beside->IsRunning() && --left == 0) return beside;
  }
  return nullptr;
}

void Tap(Player& player, const std::string& what) {
  for (int look = 0; look < kPatience && !Find(player, what); ++look) player.Pass(0.1f);
  if (!Find(player, what)) throw std::runtime_error("it isn't there:" + player.WordsInSight());
  player.Tap(*Find(player, what));
}

void TapWords(Player& player, const std::string& words) {
  for (auto* text : player.FindAll<engine::Text>())
    if (text->GetText() == words) return player.Tap(text->GetObject());
  throw std::runtime_error("nobody says that:" + player.WordsInSight());
}

// "me" stands for the player.
void Order(const std::string& services, std::string what) {
  const auto space = what.find(' ');
  if (const auto me = what.find("\"me\""); me != std::string::npos)
    what.replace(me, 4, '"' + Player::Game().GetUserID() + '"');
  engine::WebFetch fetch({services + what.substr(0, space), what.substr(space + 1), {{"Lumora-Control", "1"}}});
  while (!fetch.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  if (fetch.Error()) throw std::runtime_error(*fetch.Error() + " " + fetch.Body());
}

void Disturb(const std::string& services, const char* kind, const std::string& path) {
  Order(services, fmt::format(R"(/control/trouble {{"kind": "{}", "path": "{}", "times": 1000}})", kind, path));
}

void SetTime(const std::string& services, int time) {
  Order(services, fmt::format(R"(/control/clock {{"time": {}}})", time));
  const auto game = LumoraGame::Get();
  if (game && game->m_time) game->m_time->Configure(0, 0, time);
}

void Write(Player& player, const std::string& field, const std::string& words) {
  if (!player.Find(field)) throw std::runtime_error("it isn't there:" + player.WordsInSight());
  player.Find(field)->Get<engine::TextInput>()->SetText(words);
}

void WinPieces(Player& player, const std::string& dauber, int count) {
  Own(dauber, Player::Game().m_inventory->QuantityOfItem(dauber) + count);
  auto* screen = player.FindAll<HUDMenuView>().at(0)->GetObject().GetInParents<CasualViewController>();
  const Reward pieces{.ItemName = dauber, .QuantityMin = count, .QuantityMax = count};
  if (auto* news = DauberUnlockPopup::Announce(screen, &screen->GetObject(), pieces, {})) news->Show();
}

void WinJackpot(Player& player) {
  auto* scene = player.FindAll<LMGameSceneController>().at(0);
  auto* view = player.FindAll<LMGameViewController>().at(0);
  const int index = scene->GetSummary()->GetJackpotTileCount();
  scene->GetSummary()->RecordJackpotTile(1);
  auto& card = *scene->GetGameController()->GetLogic().m_gameData->m_bingoCards.at(0);
  view->OnJackpotWon(index, view->GetConfig().m_jackpots, card.m_cells[0][0]);
}

// As on a tile of the cards: experience brings as many levels as it takes.
void FindOnCards(Player& player, const std::string& item, int count) {
  auto tile = std::make_shared<CardCellReward>(CardCellReward::PowerupTile);
  tile->m_rewards.AddReward(item, count);
  player.FindAll<LMGameSceneController>().at(0)->GetSummary()->AddCardCellRewards(0, {tile});
}

// Each text in sight, and how much smaller than meant it stands; "CUT" when it is too long even so.
void ReadTexts(Player& player, const std::filesystem::path& file) {
  struct Open : engine::Text {  // what only scene files set
    using engine::Text::m_shrink, engine::Text::m_wrap, engine::Text::m_font, engine::Text::m_rich,
        engine::Text::m_lineHeight, engine::Text::m_align;
  };
  player.Pass(0.2f);
  std::string lines;
  for (auto* text : player.FindAll<engine::Text>()) {
    if (text->GetText().empty() || !Player::IsInSight(text->GetObject())) continue;
    const auto room = text->GetRect().Size();
    const engine::TextLayout layout({text->GetText(), text->*&Open::m_font, text->*&Open::m_rich, text->GetSize(),
                                     text->*&Open::m_shrink, text->*&Open::m_lineHeight, room.x, room.y,
                                     text->*&Open::m_wrap, text->*&Open::m_align});
    const bool isCut = layout.room.x > room.x + 1 || layout.room.y > room.y + layout.size * 0.3f;
    std::string path;
    for (auto* object = &text->GetObject(); object; object = object->GetParent()) path = "/" + object->GetName() + path;
    std::string words = text->GetText();
    std::ranges::replace(words, '\n', '|');
    lines += fmt::format("{}\t{:.0f}%{}\t{}\n", path, 100 * layout.size / text->GetSize(), isCut ? " CUT" : "", words);
  }
  engine::SaveFile(file, lines);
}

// What was played since the last question: each moment of `VexoSoundData.json` by its name.
class Ears {
 public:
  void Listen(Player& player) {
    std::erase_if(m_known, [](auto& sound) { return !sound; });
    for (engine::Object* object : player.world.GetAllObjects()) {
      const auto* holder = object->GetParent();
      if (!holder || holder->GetName() != "Vexo_AudioObjects" || object->GetName().starts_with("_source_")) continue;
      if (std::ranges::any_of(m_known, [&](auto& sound) { return sound == object; })) continue;
      m_known.emplace_back(object);
      m_heard += " " + object->GetName();
    }
  }
  std::string Tell() { return std::exchange(m_heard, {}); }

 private:
  std::vector<engine::Handle<engine::Object>> m_known;
  std::string m_heard;
};

void OpenEvent(const std::string& reference) {
  for (auto* depot : Player::Game().GetEventDepots())
    for (auto& event : depot->GetAllGameEvents())
      if (event->m_reference == reference) return Player::Game().m_eventNavigation->OpenEvent(event, "Lobby");
  throw std::runtime_error("there is no such event");
}

// They open in real time, however fast the player's goes by.
void WaitForBundles(Player& player) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
  const auto game = LumoraGame::Get();
  while (game && game->Resources()->IsOpeningBundles() && std::chrono::steady_clock::now() < end) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    player.Pass(0.01f);
  }
}

engine::Display::Options GetOptions() {
  return {.width = engine::TheScreen().width, .height = engine::TheScreen().height};
}

void TakePicture(Player& player, const std::filesystem::path& file) {
  std::optional<engine::Display> own;
  if (!engine::Display::Get()) own.emplace(GetOptions());
  player.Pass(0.2f);
  WaitForBundles(player);
  engine::SaveFile(file, engine::EncodePng(engine::TakePicture(*engine::Display::Get())));
}

void TakeFilm(Player& player, const std::filesystem::path& file) {
  for (int i = 0; i < 15; ++i) TakePicture(player, file.string() + fmt::format("-{:02}.png", i));
}

void MeasureFrames(Player& player, const std::string& name) {
  FrameTimes times;
  for (int i = 0; i < 200; ++i) times.MeasureInTime([&] { player.Step(0.02f); });
  std::printf("%-22s median %4.1f ms, all cores %4.1f, 99 of 100 below %4.1f, longest %4.1f\n", name.c_str(),
              times.At(0.5), times.GetWork(0.5), times.At(0.99), times.At(1));
}

}  // namespace

int main(int count, char** words) {
  if (count < 2) return std::fputs("album FOLDER [WxH]\n", stderr), 2;
  const std::filesystem::path album = words[1];
  std::filesystem::create_directories(album);
  auto& screen = engine::TheScreen();
  screen.width = 1920, screen.height = 1080;
  if (count > 2) std::sscanf(words[2], "%dx%d", &screen.width, &screen.height);

  const char* running = std::getenv("LUMORA_SERVICES");
  std::optional<TempHome> home;
  if (!std::getenv("LUMORA_HOME")) home.emplace();
  std::optional<services::Server> own;
  if (!running) services::FoundClubsOfRegulars(own.emplace());
  const std::string services = running ? running : own->Url();
  std::optional<engine::Display> display;  // for as long as frames are measured
  Player player(services);
  Ears ears;
  player.onFrame = [&] { ears.Listen(player); };
  using What = const std::string&;
  const std::map<std::string, std::function<void(What)>> deeds{
      {"time", [&](What what) { SetTime(services, int(engine::DateTime::Parse(what).value().ToUnix())); }},
      {"come", [&](What) { player.ComeToLobby(); }},
      {"language", [&](What what) { Speak(what); }},
      {"level", [&](What what) { Own("xp", int(ExpUtils::TotalExpForLevel(std::stoi(what)))); }},
      {"own", [&](What what) { Own(what.substr(0, what.find('=')), std::stoi(what.substr(what.find('=') + 1))); }},
      {"scene", [&](What what) { Player::Game().m_sceneManager->LoadScene(what), player.Pass(3); }},
      {"tap", [&](What what) { Tap(player, what); }},
      {"words", [&](What what) { TapWords(player, Translate(what)); }},
      {"write", [&](What what) { Write(player, what.substr(0, what.find('=')), what.substr(what.find('=') + 1)); }},
      {"until", [&](What what) { player.WaitFor(what, [&] { return player.Find(what) != nullptr; }); }},
      {"pass", [&](What what) { player.Pass(std::stof(what)); }},
      {"back", [&](What) { player.PressBack(), player.Pass(1); }},
      {"close", [&](What) { player.ClosePopups(); }},
      {"lobby", [&](What) { player.FindWayToLobby(); }},
      {"stage", [&](What what) { player.ChooseStage(Translate(what)); }},
      {"event", [&](What what) { OpenEvent(what), player.Pass(3); }},
      {"round",
       [&](What what) {
         player.StartRound(what == "Hand" ? Cards::ByHand : what == "Two" ? Cards::Two : Cards::Fifteen);
       }},
      {"play",
       [&](What) {
         if (player.Scene() != "Game") throw std::runtime_error("no round is on");
         player.PlayRound();
       }},
      {"pieces",
       [&](What what) {
         WinPieces(player, what.substr(0, what.find('=')), std::stoi(what.substr(what.find('=') + 1)));
       }},
      {"jackpot", [&](What) { WinJackpot(player); }},
      {"find",
       [&](What what) {
         FindOnCards(player, what.substr(0, what.find('=')), std::stoi(what.substr(what.find('=') + 1)));
       }},
      {"connect", [&](What) { player.Connect(); }},
      {"order", [&](What what) { Order(services, what); }},
      {"offline", [&](What) { engine::HoldNetworkReachable(false); }},
      {"online", [&](What) { engine::HoldNetworkReachable({}); }},
      {"fail", [&](What what) { Disturb(services, "fail", what); }},
      {"hang", [&](What what) { Disturb(services, "hang", what); }},
      {"calm", [&](What) { Order(services, "/control/calm "); }},
      {"texts", [&](What what) { ReadTexts(player, album / (what + ".txt")); }},
      {"heard", [&](What what) { std::printf("%s:%s\n", what.c_str(), ears.Tell().c_str()); }},
      {"frames",
       [&](What what) {
         if (!display) {
           display.emplace(GetOptions());
           display->GetTextures().SetLoadsAhead(true);
           player.Pass(1);
         }
         MeasureFrames(player, what);
       }},
      {"picture", [&](What what) { TakePicture(player, album / (what + ".png")); }},
      {"film", [&](What what) { TakeFilm(player, album / what); }},
  };
  std::ofstream log(album / "log.txt");
  for (std::string line; std::getline(std::cin, line);) {
    if (line.starts_with('#')) continue;
    const auto space = std::min(line.find(' '), line.size());
    const auto deed = deeds.find(line.substr(0, space));
    try {
      if (deed == deeds.end()) throw std::runtime_error("nobody can do that");
      deed->second(space < line.size() ? line.substr(space + 1) : "");
    } catch (const std::exception& error) {
      std::fprintf(stderr, "%s: %s\n", line.c_str(), error.what());
    }
    log << "\n" << line << "\n";
    for (auto& told : player.log.Take()) log << "  " << told << "\n";
    log.flush();
  }
}
