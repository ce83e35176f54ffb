// Who plays, and on what: the facts that every event is stamped with. The game's own context answers the getters with
// what is true at that moment.
#pragma once
#include <map>

#include "analytics/events/EventRecord.h"

namespace Tallix {

// What is fixed for the run stands in const members; what may change goes through virtual getters
// and setters, which by default work on the private members. The const members also keep the
// object from being assigned to.
class RuntimeContext {
 public:
  // The values at the start. The setters below change the context's own copy, not the caller's.
  struct Facts {
    App::GameName game = App::zentaro;
    App::EnvironmentName environment = App::production;
    Text userId;
    std::string appVersion;
    int level = 0;
    std::int64_t xp = 0, softCurrency = 0, hardCurrency = 0;
    Text userAgent;
    Text localeIdentifier;  // "en_US"; empty when the device names none
    Text adid, idfa, ifv, android_id;
    std::map<std::string, std::string> abTests;
  };
  using Context = std::shared_ptr<const engine::JsonValue>;

  explicit RuntimeContext(Facts facts);
  virtual ~RuntimeContext() = default;

  const App::GameName game;
  const App::EnvironmentName environment;
  const PlatformName platform;
  const std::string schemaVersion = "1";
  const std::string appVersion;
  const Text userAgent;
  const Text locale_identifier;
  const std::string deviceId;   // of this installation
  const std::string sessionId;  // of this run

  // Hands out the same map that SetContext writes to, but as const: who keeps the pointer sees
  // keys that are added later and can't add any through it.
  virtual Context GetContext() const { return m_context; }
  virtual void SetContext(const std::string& key, const EventValue& value);  // a key can be set once
  virtual Text GetAdid() const { return m_facts.adid; }
  virtual Text GetIdfa() const { return m_facts.idfa; }
  virtual Text GetIfv() const { return m_facts.ifv; }
  virtual Text GetAndroidId() const { return m_facts.android_id; }
  // An empty text that is set, whereas GetKova gives an unset one.
  virtual Text GetAdjustId() const { return ""; }
  virtual Text GetKova() const { return {}; }
  virtual Text GetUserId() const { return m_facts.userId; }
  virtual void SetUserId(Text userId) { m_facts.userId = std::move(userId); }
  virtual int GetLevel() const { return m_facts.level; }
  virtual void SetLevel(int level) { m_facts.level = level; }
  virtual std::int64_t GetXP() const { return m_facts.xp; }
  virtual void SetXP(std::int64_t xp) { m_facts.xp = xp; }
  virtual std::int64_t GetSoftCurrency() const { return m_facts.softCurrency; }
  virtual void SetSoftCurrency(std::int64_t amount) { m_facts.softCurrency = amount; }
  virtual std::int64_t GetHardCurrency() const { return m_facts.hardCurrency; }
  virtual void SetHardCurrency(std::int64_t amount) { m_facts.hardCurrency = amount; }
  virtual bool IsOnline() const { return m_isOnline; }
  virtual void SetOnline(bool isOnline) { m_isOnline = isOnline; }
  // Returns a copy; a change takes effect through SetABTests, which replaces the whole map.
  virtual std::map<std::string, std::string> GetABTests() const { return m_facts.abTests; }
  virtual void SetABTests(std::map<std::string, std::string> tests) { m_facts.abTests = std::move(tests); }

 private:
  // Must stay below the const members: members are made in the order of their declaration, and the
  // constructor copies from its facts before it moves them here.
  Facts m_facts;
  // Starts as an empty object, not null.
  std::shared_ptr<engine::JsonValue> m_context = std::make_shared<engine::JsonValue>(engine::JsonValue::object());
  // False until SetOnline says otherwise.
  bool m_isOnline = false;
};

}  // namespace Tallix
