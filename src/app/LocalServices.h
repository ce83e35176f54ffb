// The local services as a child of the game: started when the build's environment names them, ended with the game,
// however that ends. They say themselves where the player is known (src/services/README.md). When they end before, as
// on a full disk, they are started again and again: the game finds them when it next looks for the network.
#pragma once
#include <chrono>
#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <string>
#include <sys/types.h>
#include <thread>

class LocalServices {
 public:
  // Such as "http://127.0.0.1:8723/status". Nothing happens for another host.
  explicit LocalServices(const std::string& address);
  LocalServices(const std::string& address, std::filesystem::path program,
                std::chrono::milliseconds pause = std::chrono::seconds(10));
  ~LocalServices();
  LocalServices(const LocalServices&) = delete;
  // Waits until they have said where they are, and leads the game there. Without them it begins offline. Mostly they
  // answer while the window opens.
  void Find(int patience = 10'000);  // milliseconds

 private:
  void Start(int output);
  void Keep(const std::stop_token& ending);

  const std::filesystem::path m_program;
  const std::chrono::milliseconds m_pause;  // before they are started again
  int m_answer = -1;                        // stays open: late ones answer, too
  std::mutex m_lock;                        // for what follows
  std::condition_variable_any m_wait;
  pid_t m_child = 0;
  int m_port = 0;  // that they are asked to take
  std::jthread m_keeper;
};
