#include "net/Poller.h"

#include <sys/eventfd.h>
#include <unistd.h>

#include <utility>

#include "platform/Guard.h"

namespace ZERU {

Poller::Poller() : epoll_(epoll_create1(EPOLL_CLOEXEC)), alarm_(eventfd(0, EFD_CLOEXEC)) {
    epoll_event event{EPOLLIN, {nullptr}};
    epoll_ctl(epoll_, EPOLL_CTL_ADD, alarm_, &event);
}

Poller::~Poller() {
    CloseAll();
    close(alarm_);
    close(epoll_);
}

void Poller::Register(std::unique_ptr<PollIO> io) {
    std::lock_guard lock(lock_);
    noteChange(*io);
    objects_.emplace(io.get(), std::move(io));
}

void Poller::WakeUp() {
    eventfd_write(alarm_, 1);
}

void Poller::change(PollIO& io, uint32_t interest, bool closing) {
    std::lock_guard lock(lock_);
    if (io.closing_ || (io.interest_ == interest && !closing)) return;
    io.interest_ = interest;
    io.closing_ = closing;
    noteChange(io);
}

void Poller::noteChange(PollIO& io) {
    if (io.changed_) return;
    io.changed_ = true;
    changed_.push_back(&io);
    if (std::exchange(waiting_, false)) WakeUp();
}

void Poller::applyChanges() {
    std::vector<std::unique_ptr<PollIO>> closed;  // deleted only after the lock is released
    std::lock_guard lock(lock_);
    for (PollIO* io : changed_) {
        io->changed_ = false;
        if (io->closing_) {
            closed.push_back(std::move(objects_.extract(io).mapped()));
            continue;
        }
        epoll_event event{io->interest_, {io}};
        epoll_ctl(epoll_, io->watched_ ? EPOLL_CTL_MOD : EPOLL_CTL_ADD, io->descriptor_, &event);
        io->watched_ = true;
    }
    changed_.clear();
    waiting_ = true;
}

void Poller::Poll(int milliseconds) {
    applyChanges();
    epoll_event events[16];
    int count = epoll_wait(epoll_, events, std::size(events), milliseconds);
    {
        std::lock_guard lock(lock_);
        waiting_ = false;
    }
    for (int n = 0; n < count; ++n) {
        if (auto* io = static_cast<PollIO*>(events[n].data.ptr)) {
            io->handle(events[n].events);
        } else {
            eventfd_t ignored;
            eventfd_read(alarm_, &ignored);
        }
    }
}

void Poller::CloseAll() {
    decltype(objects_) closed;
    std::lock_guard lock(lock_);
    closed.swap(objects_);
    changed_.clear();
}

PollIO::PollIO(Poller& poller, int descriptor, uint32_t interest)
    : poller_(poller), descriptor_(descriptor), interest_(interest) {}

PollIO::~PollIO() {
    // A closed socket stays in epoll while a child process has a copy of the descriptor. So
    // release() removes it first.
    if (descriptor_ >= 0) close(release());
}

int PollIO::release() {
    epoll_ctl(poller_.epoll_, EPOLL_CTL_DEL, descriptor_, nullptr);
    return std::exchange(descriptor_, -1);
}

void PollIO::handle(uint32_t events) {
    const bool works = platform::guarded("a socket", [&] {
        if (events & (EPOLLIN | EPOLLERR | EPOLLHUP)) PollIn();
        if (events & EPOLLOUT) PollOut();
        PollClose();
    });
    if (!works) Close();
}

}  // namespace ZERU
