// One program at a time serves a folder. The games that share it start one each; the others wait, and when the one that
// serves ends with its game, the next one takes its place and its port.
#pragma once
#include <filesystem>
#include <functional>

class Turn {
 public:
  // Returns when it is this program's turn. If it has to wait, it says first at which port the one before it serves.
  Turn(const std::filesystem::path& file, const std::function<void(int port)>& onOthersServe);
  ~Turn();
  Turn(const Turn&) = delete;

  int GetPort() const { return m_port; }  // of the one before; 0 when there was none
  void NotePort(int port);

 private:
  int m_file;  // locked by whoever serves; names the port
  int m_port = 0;
};
