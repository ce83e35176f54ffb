// The client of the support service: one letter opens one case.
#pragma once
#include <functional>
#include <string>

#include "core/VexoController.h"
#include "core/WebSend.h"

// Keeps what is the same for all letters, so that a caller gives only the player's own words.
class HDKController : public VexoController {
 public:
  using OnComplete = std::function<void(bool error, const std::string& responseText)>;
  // getUserID is called for each letter, so a changed id is picked up.
  HDKController(std::string endpoint, std::string gameName, std::string appVersion,
                std::function<std::string()> getUserID, WebSend webSend);

  // Counts from the next SendFeedback on.
  void SetHDKEndpoint(const std::string& endpoint) { m_endpoint = endpoint; }
  // onComplete may be empty. Its error is true whenever no case id came back, even if the request
  // itself went through.
  void SendFeedback(const std::string& name, const std::string& email, const std::string& feedback,
                    const std::string& category, const std::string& subject, OnComplete onComplete);

 private:
  std::string m_endpoint;
  const std::string m_GameName, m_AppVersion;
  const std::function<std::string()> m_GetUserID;
  const WebSend m_WebSend;
};
