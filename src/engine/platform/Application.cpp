/*
 * Keeps program-wide state in file-level variables and answers from it what concerns time,
 * quitting, links and the network. A held time or network answer takes precedence over the
 * machine's own until an empty optional is handed in. The quit flag and the queued calls are only
 * stored here: the frame loop has to ask for the one and run the others.
 */
#include "engine/platform/Application.h"

#include <algorithm>
#include <ctime>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/platform/Url.h"

namespace engine {

namespace {

Product g_product;

// The usual clock stands still while the computer sleeps, and the game's time must go on.
double SecondsSinceBoot() {
  timespec time{};
  clock_gettime(CLOCK_BOOTTIME, &time);
  return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

const double g_start = SecondsSinceBoot();
std::optional<double> g_heldTime;
std::optional<bool> g_heldReachable;
bool g_quit = false;
std::function<bool()> g_closeGuard;
std::vector<std::function<void()>> g_afterFrame;
std::function<void(const std::string&)> g_opener;

// The browser is a grandchild, so that nobody has to wait for its end.
void OpenInBrowser(const std::string& url) {
  pid_t child = fork();
  if (child == 0) {
    if (setsid() >= 0 && fork() == 0) execlp("xdg-open", "xdg-open", url.c_str(), nullptr);
    // _exit() skips the exit handlers and the buffered output that the child inherited from the
    // game.
    _exit(0);
  }
  // The first child ends at once, so this wait is short and leaves no zombie behind.
  if (child > 0) waitpid(child, nullptr, 0);
}

bool IsUsable(const ifaddrs& network) {
  // An interface without an address has a null ifa_addr.
  const int family = network.ifa_addr ? network.ifa_addr->sa_family : AF_UNSPEC;
  return (family == AF_INET || family == AF_INET6) &&
         (network.ifa_flags & (IFF_UP | IFF_RUNNING | IFF_LOOPBACK)) == (IFF_UP | IFF_RUNNING);
}

// Asked in every frame, so it looks only once a second.
bool HasNetwork() {
  static double nextLook = 0;
  static bool hasNetwork = true;
  if (SecondsSinceBoot() < nextLook) return hasNetwork;
  // Set before looking, so a failed look also waits a second for the next.
  nextLook = SecondsSinceBoot() + 1;
  ifaddrs* networks = nullptr;
  if (getifaddrs(&networks) != 0) return hasNetwork = true;  // nobody can tell, so it is tried
  hasNetwork = false;
  for (auto* network = networks; network; network = network->ifa_next) hasNetwork |= IsUsable(*network);
  freeifaddrs(networks);
  return hasNetwork;
}

}  // namespace

const Product& GetProduct() { return g_product; }
void SetProduct(Product product) { g_product = std::move(product); }

double RealTime() { return g_heldTime ? *g_heldTime : SecondsSinceBoot() - g_start; }
void HoldRealTime(std::optional<double> seconds) { g_heldTime = seconds; }

void RequestQuit() { g_quit = true; }
bool IsQuitRequested() { return g_quit; }
void ForgetQuitRequest() { g_quit = false; }

void SetCloseGuard(std::function<bool()> asksFirst) { g_closeGuard = std::move(asksFirst); }
bool AsksBeforeClosing() {
  bool asks = false;
  if (g_closeGuard) Guard("closing the window", [&] { asks = g_closeGuard(); });
  return asks;
}

void AfterFrame(std::function<void()> call) { g_afterFrame.push_back(std::move(call)); }
void RunCallsAfterFrame() {
  // The queue is emptied before the first call runs. A call that uses AfterFrame() thus fills a
  // new vector and doesn't disturb the one being walked through.
  for (auto& call : std::exchange(g_afterFrame, {})) Guard("after the frame", call);
}

bool OpenLink(const std::string& url) {
  constexpr std::string_view kKinds[]{"https://", "http://", "mailto:", "market://"};
  if (std::none_of(std::begin(kKinds), std::end(kKinds), [&](auto kind) { return url.starts_with(kind); })) {
    LogWarning("This is no address to show: {}", url);
    return false;
  }
  g_opener ? g_opener(url) : OpenInBrowser(url);
  // True means that the kind of address was accepted, not that a browser really opened.
  return true;
}
void SetLinkOpener(std::function<void(const std::string&)> opener) { g_opener = std::move(opener); }

bool IsNetworkReachable(const std::string& address) {
  // A held answer replaces both checks. Otherwise the address matters only when no network is
  // found.
  return g_heldReachable ? *g_heldReachable : HasNetwork() || IsOnThisMachine(address);
}
void HoldNetworkReachable(std::optional<bool> reachable) { g_heldReachable = reachable; }

}  // namespace engine
