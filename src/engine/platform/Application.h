// The program as its system sees it: what it is called, when it ends, how long it has run, what it can reach.
// A test holds whatever depends on the machine.
#pragma once
#include <functional>
#include <optional>
#include <string>

namespace engine {

struct Product {
  std::string name = "Lumora";
  std::string version = "0.0.0";
};
const Product& GetProduct();
void SetProduct(Product product);  // at the start of the program, from its build settings

// Seconds since the program started. They run on while the game is paused and don't follow the device's clock.
double RealTime();
void HoldRealTime(std::optional<double> seconds);

// Ends the program when the frame that asked for it is over.
void RequestQuit();
bool IsQuitRequested();
void ForgetQuitRequest();
// Who closes the window may lose something by it, and is asked first: true says that he is, and the window stays.
void SetCloseGuard(std::function<bool()> asksFirst);
bool AsksBeforeClosing();

// For what must not happen inside a frame, such as throwing all scene objects away. The frame loop runs these calls, in
// their order, when the frame is over; a call asked for by one of them waits for the next frame.
void AfterFrame(std::function<void()> call);
void RunCallsAfterFrame();

// Shows a web or mail address in the user's browser, or a page of the store. Since addresses come from outside, any
// other kind is refused.
bool OpenLink(const std::string& url);
void SetLinkOpener(std::function<void(const std::string& url)> opener);  // none gives the system's back

// Whether this device has a network by which that address can be reached. It needs none to reach itself.
bool IsNetworkReachable(const std::string& address = "");
void HoldNetworkReachable(std::optional<bool> reachable);

}  // namespace engine
