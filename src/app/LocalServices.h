// The local services as a child of the game: started when the build's environment names them, ended with the game,
// however that ends. They say themselves where the player is known (src/services/README.md).
#pragma once
#include <filesystem>
#include <string>
#include <sys/types.h>

class LocalServices {
 public:
  // Such as "http://127.0.0.1:8723/status". Nothing happens for another host.
  explicit LocalServices(const std::string& address);
  LocalServices(const std::string& address, const std::filesystem::path& program);
  ~LocalServices();
  LocalServices(const LocalServices&) = delete;
  // Waits until they have said where they are, and leads the game there. Without them it begins offline. Mostly they
  // answer while the window opens.
  void Find(int patience = 10'000);  // milliseconds

 private:
  pid_t m_child = 0;
  int m_answer = -1;  // stays open: late ones answer, too
  int m_port = 0;     // that they were asked to take
};
