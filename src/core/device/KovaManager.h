// The id by which the game's publisher knows this install. The publisher's plug-in makes it; it is asked again after
// each update of the game.
#pragma once
#include <functional>
#include <memory>
#include <string>

// The plug-in. This one is for systems that have none of the publisher's: it draws an id once and remembers it.
class IKova {
 public:
  enum Status { FromCache = 0, Generated = 1 };  // all others: generated after an error
  virtual ~IKova() = default;
  virtual std::string GetID();
  virtual int GetStatus() { return m_status; }

 private:
  int m_status = Generated;
};

class KovaManager {
 public:
  static std::string GetKOVA();
  static std::string GenerateKova();
  static void Forget() { KOVA.clear(); }  // the stored one goes with the device's settings
  static std::function<std::unique_ptr<IKova>()> MakePlugin;

 private:
  static std::string KOVA;
};
