#pragma once

#include <sched.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <functional>
#include <iostream>

/// Runs `test` in a child process that may change its own disks (`CLONE_NEWNS`) or network
/// (`CLONE_NEWNET`) without anybody else noticing. Returns what it returns: 0 for success; -1 where
/// this isn't allowed.
inline int inPrivateWorld(int flags, const std::function<int()>& test) {
    constexpr int notAllowed = 77;
    constexpr int thrown = 78;
    const uid_t user = getuid();
    const gid_t group = getgid();
    const pid_t child = fork();
    if (child == 0) {
        if (unshare(CLONE_NEWUSER | flags) != 0) _exit(notAllowed);
        std::ofstream("/proc/self/uid_map") << "0 " << user << " 1";
        std::ofstream("/proc/self/setgroups") << "deny";
        std::ofstream("/proc/self/gid_map") << "0 " << group << " 1";
        try {
            _exit(test());
        } catch (const std::exception& error) {
            std::cerr << error.what() << std::endl;
            _exit(thrown);
        }
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (!WIFEXITED(status)) return thrown;
    return WEXITSTATUS(status) == notAllowed ? -1 : WEXITSTATUS(status);
}
