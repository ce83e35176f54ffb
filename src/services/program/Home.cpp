/*
 * Decides which home this process uses and changes LUMORA_HOME to match. The first run may ask the
 * running services for their home and save the answer as a note; later runs follow the note
 * without asking. It has to run before the folder of the services is worked out.
 */
#include "services/program/Home.h"

#include <chrono>
#include <cstdlib>
#include <fmt/format.h>
#include <optional>
#include <string>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/Record.h"
#include "engine/platform/Files.h"
#include "engine/platform/Listener.h"
#include "engine/platform/WebFetch.h"

namespace {

struct Answer {
  std::optional<std::string> home;
  JSON_RECORD(Answer, home)
};

// None where something else listens.
std::optional<std::string> AskForHome(int port) {
  engine::WebFetch fetch({.url = fmt::format("http://127.0.0.1:{}/control/home", port),
                          .headers = {{"Lumora-Control", "1"}},
                          .patience = 3});
  while (!fetch.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  Answer answer;
  // A failed fetch leaves the answer without a home, so no note is written.
  if (!fetch.Error()) engine::Guard("asking for a home", [&] { answer = engine::FromJson<Answer>(fetch.Body()); });
  return answer.home;
}

}  // namespace

void GoToServicesHome(int port) {
  if (!std::getenv("LUMORA_HOME")) return;  // the user's own home lasts, and others may not
  const auto home = engine::FolderPath(engine::Folder::Private).parent_path(), note = home / "services_home";
  // Once a services folder or a note exists, nobody is asked again.
  if (!exists(home / "services") && !exists(note) && engine::IsOwnListener(port))
    if (const auto found = AskForHome(port)) engine::SaveFile(note, *found);
  const auto joined = engine::ReadFile(note);
  // A noted home that is gone is not followed.
  if (!joined || (!joined->empty() && !std::filesystem::exists(*joined))) return;
  // An empty note stands for services that run without LUMORA_HOME.
  joined->empty() ? unsetenv("LUMORA_HOME") : setenv("LUMORA_HOME", joined->c_str(), 1);
}
