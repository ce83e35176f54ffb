// Shows the game's notices while nobody plays. The game starts it with the file that lists them.
#include <filesystem>
#include <string>
#include <sys/wait.h>
#include <unistd.h>

#include "accounts/notices/NoticeList.h"

// Stays as long as the notice does, and opens the game when the player clicks on it.
[[noreturn]] static void ShowAndWait(const Notice& notice) {
  const std::string game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "lumora";
  int answer[2];
  if (pipe(answer) != 0) _exit(1);
  if (fork() == 0) {
    dup2(answer[1], STDOUT_FILENO);
    close(answer[0]);
    close(answer[1]);
    execlp("notify-send", "notify-send", "--app-name=Lumora", "--icon=" LUMORA_ICON,
           "--hint=string:desktop-entry:lumora", "--action=default=Lumora", "--", notice.title.c_str(),
           notice.message.c_str(), nullptr);
    _exit(1);
  }
  close(answer[1]);
  char word;
  if (read(answer[0], &word, 1) == 1) execl(game.c_str(), game.c_str(), nullptr);
  int result = 1;
  _exit(wait(&result) > 0 && result == 0 ? 0 : 1);
}

// False when the system has no program for it, or nobody is signed in any more: that shows at once.
static bool Show(const Notice& notice) {
  const pid_t child = fork();
  if (child == 0) ShowAndWait(notice);
  int result = 0;
  for (int i = 0; i < 20 && waitpid(child, &result, WNOHANG) == 0; ++i) usleep(50'000);
  return child > 0 && result == 0;
}

int main(int count, char** words) {
  if (count != 2) return 2;
  ShowWhenDue(words[1], Show);
}
