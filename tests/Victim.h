#pragma once

#include <fcntl.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <map>
#include <optional>
#include <string>

namespace hearth {

// A process of its own that runs one disabled test of this program, until it is killed. It can tell numbers.
class Victim {
public:
    static constexpr int toldTo = 3;  // the file descriptor, in the victim

    // Texts reach the victim by its environment.
    explicit Victim(const std::string& test, const std::map<std::string, std::string>& texts = {}) {
        int ends[2];
        if (pipe2(ends, O_CLOEXEC) != 0) return;
        const std::string filter = "--gtest_filter=" + test;
        process_ = fork();
        if (process_ == 0) {
            dup2(ends[1], toldTo);
            // The one test may be in another part than we are.
            unsetenv("GTEST_TOTAL_SHARDS");
            unsetenv("GTEST_SHARD_INDEX");
            for (const auto& [name, text] : texts) setenv(name.c_str(), text.c_str(), 1);
            execl("/proc/self/exe", "victim", filter.c_str(), "--gtest_also_run_disabled_tests", "--gtest_brief=1",
                  nullptr);
            _exit(1);
        }
        close(ends[1]);
        told_ = ends[0];
    }
    ~Victim() {
        Kill();
        close(told_);
    }
    Victim(const Victim&) = delete;
    Victim& operator=(const Victim&) = delete;

    // The next number that it tells; none when it has ended.
    std::optional<int> Hear() {
        int number = 0;
        if (read(told_, &number, sizeof(number)) != sizeof(number)) return std::nullopt;
        return number;
    }
    // What it has told before stays to be heard.
    void Kill() {
        if (process_ <= 0) return;
        kill(process_, SIGKILL);
        waitpid(process_, nullptr, 0);
        process_ = -1;
    }

    // In the victim. False when nobody listens any more.
    static bool Tell(int number) { return write(toldTo, &number, sizeof(number)) == sizeof(number); }

private:
    pid_t process_ = -1;
    int told_ = -1;
};

}  // namespace hearth
