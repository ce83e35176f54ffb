// No memory is left for another thread, as on a computer that is short of it.
#pragma once
#include <cstddef>
#include <pthread.h>

struct NoThreads {
  NoThreads() {
    pthread_getattr_default_np(&before);
    pthread_attr_t huge = before;
    pthread_attr_setstacksize(&huge, std::size_t(1) << 50);
    pthread_setattr_default_np(&huge);
  }
  ~NoThreads() { pthread_setattr_default_np(&before); }
  pthread_attr_t before;
};
