// lumora_tables <folder of the tables> <document to write> [<folder of what ships> [<folder of the game's code>]]
#include <cstdio>
#include <filesystem>

#include "engine/platform/Files.h"
#include "refdata/join/TableJoiner.h"
#include "refdata/join/TextCheck.h"

namespace {

using Names = std::set<std::string>;

// The files of one kind below the folder, by the names under which the game asks for them.
Names NamesOf(const std::filesystem::path& folder, const std::string& ending) {
  Names names;
  for (auto& file : std::filesystem::recursive_directory_iterator(folder))
    if (file.path().extension() == ending) names.insert(file.path().lexically_relative(folder).replace_extension());
  return names;
}

Names Keys(const engine::JsonValue& drawn) {
  Names names;
  for (auto& [name, place] : drawn.items()) names.insert(name);
  return names;
}

// What only lies in bundles is found there by its whole name.
Names NamesToAskFor(const Names& shipped, const Names& fetched, const std::string& ending) {
  Names names = shipped;
  for (auto* some : {&shipped, &fetched})
    for (auto& name : *some) names.insert(name + ending);
  return names;
}

// The gallery is for the game's makers, who read English.
void AddLabels(TextCheck& texts, const std::filesystem::path& assets) {
  for (const char* folder : {"scenes", "templates"}) {
    for (auto& name : NamesOf(assets / folder, ".scene")) {
      const std::string text = *engine::ReadFile(assets / folder / (name + ".scene"));
      if (!name.starts_with("gallery/") && text.find("Gallery") == text.npos) texts.AddScene(name, text);
    }
  }
}

void AddCode(TextCheck& texts, const std::filesystem::path& code) {
  for (const char* floor : {"screens", "ui"})
    for (auto& name : NamesOf(code / floor, ".cpp"))
      texts.AddCode(name + ".cpp", *engine::ReadFile(code / floor / (name + ".cpp")));
}

}  // namespace

int main(int count, char** arguments) try {
  if (count < 3) throw std::runtime_error("give the folder of the tables and the document to write");
  TableJoiner joiner;
  TextCheck texts;
  for (auto& file : std::filesystem::directory_iterator(arguments[1])) {
    if (file.path().extension() != ".json") continue;
    const std::string text = *engine::ReadFile(file.path());
    joiner.Add(file.path().stem(), text);
    texts.AddTable(file.path().stem(), text);
  }
  if (count > 3) {
    const std::filesystem::path assets = arguments[3];
    auto shipped = engine::ParseJsonValue(*engine::ReadFile(assets / "sprites.json"))["sprites"];
    auto fetched = engine::ParseJsonValue(*engine::ReadFile(assets / "remote/art.json"));
    joiner.Know("Art", NamesToAskFor(Keys(shipped), Keys(fetched), ".png"));
    const auto fetchedSounds = assets / "remote/sound";
    joiner.Know("Sound", NamesToAskFor(NamesOf(assets / "sound", ".ogg"),
                                       exists(fetchedSounds) ? NamesOf(fetchedSounds, ".ogg") : Names(), ".ogg"));
    joiner.Know("Prefab", NamesOf(assets / "templates", ".scene"));
    AddLabels(texts, assets);
    texts.AddTable("credits", *engine::ReadFile(assets / "credits.json"));
  }
  if (count > 4) AddCode(texts, arguments[4]);
  auto complaints = joiner.Complaints();
  if (complaints.empty() && count > 3) complaints = texts.Complaints();
  for (auto& complaint : complaints) std::fprintf(stderr, "%s\n", complaint.c_str());
  if (!complaints.empty()) return 1;
  engine::SaveFile(arguments[2], joiner.Document());
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
