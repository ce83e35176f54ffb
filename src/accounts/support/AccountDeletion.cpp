/*
 * Starts two requests, one to unlink the login and one to remove the data, and joins their answers
 * in GoOn, which runs after each and acts when both are in. Two flags in the device settings
 * outlast the process: one says that the login is already gone, so that a later Start skips the
 * unlinking, the other keeps a note that is taken once.
 */
#include "accounts/support/AccountDeletion.h"

#include "accounts/login/VexoAuth.h"
#include "core/web/WebAnswer.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"

namespace {
constexpr const char *kUnlinked = "account_unlinked", *kDeleted = "account_deleted";
}

AccountDeletion::AccountDeletion(VexoAuth& authenticator, Address address, WebSend webSend,
                                 std::function<void()> deleteAllUserData)
    : m_authenticator(authenticator),
      m_address(std::move(address)),
      m_webSend(std::move(webSend)),
      m_deleteAllUserData(std::move(deleteAllUserData)) {}

bool AccountDeletion::IsUnfinished() { return engine::DeviceSettings().GetInt(kUnlinked) > 0; }

void AccountDeletion::NoteEnd() { engine::DeviceSettings().SetInt(kDeleted, 1); }

bool AccountDeletion::TakeEnd() {
  const bool hasEnded = engine::DeviceSettings().GetInt(kDeleted) > 0;
  if (hasEnded) engine::DeviceSettings().SetInt(kDeleted, 0);
  return hasEnded;
}

void AccountDeletion::Start(std::function<void()> onFailed) {
  m_onFailed = std::move(onFailed);
  // A Start during a running one only replaces the callback.
  if (std::exchange(m_isRunning, true)) return;
  m_isLastTry = IsUnfinished();
  // A last try sends no unlink request, so its answer is filled in here; GoOn would wait for it
  // forever otherwise.
  m_isUnlinked = m_isLastTry ? std::optional(true) : std::nullopt;
  // Cleared before the requests leave, or GoOn would take the answer of an earlier try for the new
  // one.
  m_isScrubbed.reset();
  if (!m_isLastTry) Unlink();
  Scrub();
}

void AccountDeletion::Unlink() {
  auto onUnlinked = engine::Bind(this, [this](bool success) {
    m_isUnlinked = success;
    if (success) {
      // Written before GoOn, so that IsUnfinished already holds if the player tries again from the
      // failure callback.
      engine::DeviceSettings().SetInt(kUnlinked, 1);
      engine::DeviceSettings().FlushLater();
    }
    GoOn();
  });
  m_authenticator.IsConnectedToFacebook() ? m_authenticator.UnlinkFacebook(onUnlinked)
                                          : m_authenticator.UnlinkGuest(onUnlinked);
}

void AccountDeletion::Scrub() {
  auto request = std::make_shared<WebRequest>(
      m_address.scrubRequestURL, engine::Bind(this, [this](const WebResponse& response, const WebRequest&) {
        m_isScrubbed = IsAccepted(response);
        if (*m_isScrubbed) {
          engine::LogInfo("Successfully requested data removal");
        } else {
          engine::LogError("Scrub request failed: {}", response.ResponseText.value_or(""));
        }
        GoOn();
      }));
  request->m_parameters["game_id"] = m_address.gameID;
  m_webSend(std::move(request));
}

void AccountDeletion::GoOn() {
  if (!m_isRunning || !m_isUnlinked || !m_isScrubbed) return;
  m_isRunning = false;
  // With the login gone but the scrub refused, a first try ends in m_onFailed; the next one is a
  // last try and deletes, whatever the scrub answers. A failed unlink never deletes.
  if (*m_isUnlinked && (*m_isScrubbed || m_isLastTry)) return m_deleteAllUserData();
  if (m_onFailed) m_onFailed();
}
