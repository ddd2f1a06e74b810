// Interrupts the writing of files, for tests.
#pragma once

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

// While such an object exists, this process cannot write beyond the first `size` bytes of any file,
// as if the disk were full.
class FullDisk {
public:
    explicit FullDisk(rlim_t size) : m_handler(std::signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &m_before);
        const rlimit small{size, m_before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &m_before);
        std::signal(SIGXFSZ, m_handler);
    }

private:
    void (*m_handler)(int);
    rlimit m_before;
};

// Calls the function again and again in a child process, and kills the child after `microseconds`.
template <class Function> void RunAndKill(int microseconds, Function function) {
    const pid_t child = fork();
    if (child == 0)
        for (int round = 0;; ++round) function(round);
    usleep(microseconds);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
}
