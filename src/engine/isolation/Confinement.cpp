/*
 * Gives up the rights of the calling process in an order that matters. The limits come first, then
 * the files are closed, and the filter for system calls comes last, because it forbids the very
 * calls that the earlier steps need. Only the steps for closing and filtering decide the result of
 * Confine.
 */
#include "engine/isolation/Confinement.h"

#include <sched.h>
#include <seccomp.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <fstream>
#include <memory>
#include <set>

namespace Engine {
namespace {

// All that is left.
constexpr int AllowedCalls[] = {
    SCMP_SYS(read), SCMP_SYS(readv), SCMP_SYS(recvmsg), SCMP_SYS(write), SCMP_SYS(writev), SCMP_SYS(sendto),
    SCMP_SYS(lseek), SCMP_SYS(close),
    // Memory
    SCMP_SYS(brk), SCMP_SYS(munmap), SCMP_SYS(mremap), SCMP_SYS(mprotect), SCMP_SYS(madvise),
    // Threads
    SCMP_SYS(futex), SCMP_SYS(set_robust_list), SCMP_SYS(rseq), SCMP_SYS(sched_yield),
    SCMP_SYS(sched_getaffinity), SCMP_SYS(getpid), SCMP_SYS(gettid), SCMP_SYS(exit), SCMP_SYS(exit_group),
    // Signals within the process
    SCMP_SYS(rt_sigaction), SCMP_SYS(rt_sigprocmask), SCMP_SYS(rt_sigreturn), SCMP_SYS(sigaltstack),
    SCMP_SYS(restart_syscall),
    // Time and chance
    SCMP_SYS(clock_gettime), SCMP_SYS(gettimeofday), SCMP_SYS(time), SCMP_SYS(nanosleep),
    SCMP_SYS(clock_nanosleep), SCMP_SYS(getrandom)};

bool FilterCalls() {
  // What no rule names fails with EPERM instead of ending the process, so a library can handle the
  // refusal.
  std::unique_ptr<void, decltype(&seccomp_release)> filter(seccomp_init(SCMP_ACT_ERRNO(EPERM)),
                                                           seccomp_release);
  if (!filter) return false;
  bool isComplete = true;
  auto add = [&](uint32_t action, int call, std::initializer_list<scmp_arg_cmp> ifs = {}) {
    // One rule that can't be added makes the whole filter count as failed, and it isn't loaded.
    isComplete &= seccomp_rule_add_array(filter.get(), action, call, unsigned(ifs.size()), ifs.begin()) == 0;
  };
  for (int call : AllowedCalls) add(SCMP_ACT_ALLOW, call);
  // Not the kinds of memory that the limit doesn't count.
  for (int kind : {MAP_ANONYMOUS, MAP_SHARED}) {
    // The masked flags must equal one kind exactly. Private anonymous memory and shared mappings
    // of files pass; shared anonymous memory has both bits and matches neither rule.
    constexpr int kinds = MAP_ANONYMOUS | MAP_SHARED | MAP_GROWSDOWN;
    add(SCMP_ACT_ALLOW, SCMP_SYS(mmap), {SCMP_A3(SCMP_CMP_MASKED_EQ, kinds, scmp_datum_t(kind))});
  }
  // The number is fixed when the filter is built, so this has to run in the process that is to be
  // confined. The C library needs the call for `abort` and `raise`.
  add(SCMP_ACT_ALLOW, SCMP_SYS(tgkill), {SCMP_A0(SCMP_CMP_EQ, scmp_datum_t(getpid()))});
  // Threads, but no processes. A filter can't look into what `clone3` gets: the C library does without it.
  add(SCMP_ACT_ALLOW, SCMP_SYS(clone), {SCMP_A0(SCMP_CMP_MASKED_EQ, CLONE_THREAD, CLONE_THREAD)});
  // ENOSYS makes the C library fall back to `clone`; with EPERM, starting a thread would fail.
  add(SCMP_ACT_ERRNO(ENOSYS), SCMP_SYS(clone3));
  return isComplete && seccomp_load(filter.get()) == 0;
}

// Closes the gaps between the kept numbers, which the set yields in ascending order. For 0 and 5
// these are 1 to 4 and everything from 6 on.
bool CloseAllBut(const std::set<int>& kept) {
  auto closeFrom = [](unsigned first, unsigned last) {
    // Neighbouring kept files leave an empty gap, which the system call would reject as an error.
    return first > last || syscall(SYS_close_range, first, last, 0) == 0;
  };
  unsigned first = 0;
  for (unsigned file : kept) {
    // For file 0 there is nothing below, and `file - 1` would wrap around to the largest number.
    if (file > 0 && !closeFrom(first, file - 1)) return false;
    first = file + 1;
  }
  return closeFrom(first, ~0u);
}

void LimitMemory(size_t more) {
  size_t pages[6] = {};  // the sixth number is the data that the process has now
  std::ifstream state("/proc/self/statm");
  for (size_t& count : pages) state >> count;
  // The limit counts all data of the process, so what it has already is added: 1000 pages of 4096
  // bytes are 4096000 bytes, plus `more`.
  rlim_t limit = pages[5] * sysconf(_SC_PAGESIZE) + more;
  // With the hard limit lowered as well, an unprivileged process can't raise it again.
  rlimit limits{limit, limit};
  setrlimit(RLIMIT_DATA, &limits);
  rlimit written{more, more};  // files may be memory, too
  setrlimit(RLIMIT_FSIZE, &written);
}

}  // namespace

bool Confine(std::initializer_list<int> keptFiles, size_t memory) {
  prctl(PR_SET_PDEATHSIG, SIGKILL);
  // A crash then leaves no copy of the memory on the disk.
  rlimit noDump{0, 0};
  setrlimit(RLIMIT_CORE, &noDump);
  LimitMemory(memory);
  return CloseAllBut(keptFiles) && FilterCalls();
}

}  // namespace Engine
