#include "core/VexoController.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>
#include <typeinfo>

std::string TypeName(const VexoController& controller) {
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(typeid(controller).name(), nullptr, nullptr, &status),
                                              std::free);
  std::string text = status == 0 ? name.get() : typeid(controller).name();
  for (std::size_t at; (at = text.find("::")) != std::string::npos;) text.replace(at, 2, ".");
  return text;
}
