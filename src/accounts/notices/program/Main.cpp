// Shows the game's notices while nobody plays. The game starts it with the file that lists them.
#include <sys/wait.h>
#include <unistd.h>

#include "accounts/notices/NoticeList.h"

// False when the system has no program for it, or nobody is signed in any more.
static bool Show(const Notice& notice) {
  const pid_t child = fork();
  if (child == 0) {
    // The name of the game's entry among the programs: for its icon, and so that a click opens it.
    execlp("notify-send", "notify-send", "--app-name=Lumora", "--hint=string:desktop-entry:lumora", "--",
           notice.title.c_str(), notice.message.c_str(), nullptr);
    _exit(1);
  }
  int result = 1;
  return child > 0 && waitpid(child, &result, 0) == child && result == 0;
}

int main(int count, char** words) {
  if (count != 2) return 2;
  ShowWhenDue(words[1], Show);
}
