#include "broken_disk.h"

#include <dlfcn.h>
#include <sys/uio.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <utility>

namespace {

const Accident* accident = nullptr;
int calls_left = 0;
bool happened = false, broken = false;

bool works() {
    if (accident && --calls_left == 0) {
        happened = true;
        const Accident& now = *std::exchange(accident, nullptr);  // it may write, too
        broken = !now();
    }
    if (broken) errno = ENOSPC;
    return !broken;
}

template <class Function>
Function* real(const char* name) {
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

}  // namespace

extern "C" {

FILE* fopen(const char* path, const char* mode) {
    static const auto open = real<FILE*(const char*, const char*)>("fopen");
    return works() ? open(path, mode) : nullptr;
}
FILE* fopen64(const char* path, const char* mode) { return fopen(path, mode); }

ssize_t write(int file, const void* bytes, size_t size) {
    static const auto put = real<ssize_t(int, const void*, size_t)>("write");
    if (!accident && !broken) return put(file, bytes, size);
    // In pieces, so that it can end in the midst of them.
    const size_t piece = std::max<size_t>(size / 16, 1);
    size_t done = 0;
    while (done < size && works()) {
        const ssize_t more = put(file, static_cast<const char*>(bytes) + done, std::min(piece, size - done));
        if (more < 0) return more;
        done += static_cast<size_t>(more);
    }
    return done > 0 || size == 0 ? static_cast<ssize_t>(done) : -1;
}

ssize_t writev(int file, const iovec* parts, int count) {
    ssize_t done = 0;
    for (int i = 0; i < count; ++i) {
        const ssize_t more = write(file, parts[i].iov_base, parts[i].iov_len);
        if (more < 0) return done > 0 ? done : more;
        done += more;
        if (static_cast<size_t>(more) < parts[i].iov_len) break;
    }
    return done;
}

int fclose(FILE* file) {
    static const auto close = real<int(FILE*)>("fclose");
    const bool well = works();
    const int result = close(file);
    return well ? result : EOF;
}

int fsync(int file) {
    static const auto flush = real<int(int)>("fsync");
    return works() ? flush(file) : -1;
}

int rename(const char* from, const char* to) {
    static const auto move = real<int(const char*, const char*)>("rename");
    return works() ? move(from, to) : -1;
}
}

bool with_accident(int call, const Accident& what, const std::function<void()>& work) {
    calls_left = call;
    happened = broken = false;
    accident = &what;
    work();
    accident = nullptr;
    broken = false;
    return happened;
}

bool in_another_game(const std::function<void()>& work) {
    const pid_t game = fork();
    if (game == 0) {
        work();
        _exit(0);
    }
    int end = 0;
    return waitpid(game, &end, 0) == game && WIFEXITED(end) && WEXITSTATUS(end) == 0;
}
