#pragma once

#include <sys/resource.h>

#include <csignal>

/// From now on, in this process, every file ends after so many bytes.
inline void FillDisk(rlim_t bytes = 100) {
  std::signal(SIGXFSZ, SIG_IGN);
  const rlimit limit{bytes, bytes};
  setrlimit(RLIMIT_FSIZE, &limit);
}
