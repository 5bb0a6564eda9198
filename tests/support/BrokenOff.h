#pragma once
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/ptrace.h>
#include <sys/syscall.h>
#include <sys/user.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstddef>
#include <functional>

namespace Mokura {

// Work on files that ends in the middle, in a process of its own: it is killed, or the disk refuses. How to
// refuse is known for x86 only; elsewhere the work goes on.
enum class Break { Kill, Refuse };

struct BrokenOff {
  bool isBroken = false;      // else it had come to its end before
  bool hasSucceeded = false;  // as `work` says itself
};

// `step`: before which change of the disk, or reading of a folder, from 1 on.
inline BrokenOff BreakOff(Break how, int step, const std::function<bool()>& work) {
  constexpr long changes[] = {
      SYS_openat, SYS_write,    SYS_renameat,        SYS_unlinkat,   SYS_mkdirat,
      SYS_linkat, SYS_sendfile, SYS_copy_file_range, SYS_getdents64,
#ifdef __x86_64__  // the older forms
      SYS_rename, SYS_unlink,   SYS_rmdir,           SYS_mkdir,      SYS_link,
#endif
  };
  pid_t child = fork();
  if (child == 0) {
    ptrace(PTRACE_TRACEME, 0, nullptr, nullptr);
    raise(SIGSTOP);
    _exit(work() ? 0 : 1);
  }
  int status = 0, seen = 0;
  waitpid(child, &status, 0);
  if (ptrace(PTRACE_SETOPTIONS, child, nullptr, PTRACE_O_TRACESYSGOOD | PTRACE_O_EXITKILL) != 0) {
    ADD_FAILURE() << "processes can't be watched here";
    return {};
  }
  BrokenOff result;
  int signal = 0;
  while (ptrace(PTRACE_SYSCALL, child, nullptr, signal) == 0 && waitpid(child, &status, 0) == child) {
    if (!WIFSTOPPED(status)) break;
    signal = WSTOPSIG(status) == (SIGTRAP | 0x80) ? 0 : WSTOPSIG(status);
    __ptrace_syscall_info info{};
    ptrace(PTRACE_GET_SYSCALL_INFO, child, sizeof info, &info);
    if (signal != 0 || info.op != PTRACE_SYSCALL_INFO_ENTRY) continue;
    auto& arguments = info.entry.args;
    bool isRead = info.entry.nr == SYS_openat && !(arguments[2] & O_CREAT);
    bool isMessage = info.entry.nr == SYS_write && arguments[0] <= 2;
    if (isRead || isMessage || std::ranges::find(changes, long(info.entry.nr)) == std::end(changes)) continue;
    if (++seen != step) continue;
    result.isBroken = true;
    if (how == Break::Kill) kill(child, SIGKILL);
#ifdef __x86_64__
    if (how == Break::Refuse) ptrace(PTRACE_POKEUSER, child, offsetof(user, regs.orig_rax), -1);
#endif
  }
  result.hasSucceeded = WIFEXITED(status) && WEXITSTATUS(status) == 0;
  return result;
}

}  // namespace Mokura
