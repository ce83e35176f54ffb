// The local services as a child of the game: started when the build's environment names them and nobody answers there,
// ended with the game, however that ends.
#pragma once
#include <string>
#include <sys/types.h>

class LocalServices {
 public:
  explicit LocalServices(const std::string& address);  // "http://127.0.0.1:8723/status"; nothing happens for another host
  ~LocalServices();
  LocalServices(const LocalServices&) = delete;

 private:
  pid_t m_child = 0;
};
