// What the game asks of the attribution service's SDK. A build that has one sets these calls; this one has none.
#pragma once
#include <functional>
#include <string>

#include "engine/base/OrderedMap.h"

struct AttributionEvent {
  using Texts = engine::OrderedMap<std::string, std::string>;
  std::string token;
  double revenue = 0;
  std::string currency;       // none: no revenue
  std::string transactionId;  // by which the service drops what comes twice
  Texts callbackParameters;
  Texts partnerParameters;
};

struct AttributionSdk {
  struct Config {
    std::string appToken;
    bool isProduction = true;
    bool sendInBackground = false;
    bool eventBuffering = false;
    bool launchDeferredDeeplink = true;
    std::function<void(const AttributionEvent::Texts& attribution)> onAttributionChanged;
  };
  std::function<void(const Config&)> start;
  std::function<void(const AttributionEvent&)> trackEvent;
  std::function<void()> forgetMe;
  std::function<std::string()> getAdid;  // the id by which the service knows this device

  static AttributionSdk& Get() {
    static AttributionSdk sdk;
    return sdk;
  }
};
