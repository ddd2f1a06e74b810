// Messages that have something in every field.
#pragma once

#include <memory>

#include "protocols/Message.h"

namespace dravel::gsp {

// Gives every field a value of its own, and every container two elements.
class Filler {
public:
    template <class... Fields> void operator()(Fields&... fields) { (fill(fields), ...); }

private:
    template <class T> void fill(T& value) {
        if constexpr (std::is_arithmetic_v<T>) {
            value = T(next());
        } else {
            value.fields(*this);
        }
    }
    void fill(std::wstring& text) { text = L"名" + std::to_wstring(next()); }
    void fill(ZERU::Octets& bytes) { *bytes.extend(1) = uint8_t(next()); }
    template <class A, class B> void fill(std::pair<A, B>& entry) {
        fill(entry.first);
        fill(entry.second);
    }
    template <class T> void fill(std::list<T>& list) { fillContainer(list); }
    template <class T> void fill(std::vector<T>& vector) { fillContainer(vector); }
    template <class T> void fill(std::set<T>& set) { fillContainer(set); }
    template <class K, class T> void fill(std::map<K, T>& map) { fillContainer(map); }
    template <class Container> void fillContainer(Container& container) {
        for (int i = 0; i < 2; ++i) {
            ZERU::wire::Element<typename Container::value_type> element{};
            fill(element);
            container.insert(container.end(), element);
        }
    }

    // Fits every type and passes every check.
    int next() { return last_ = last_ % 120 + 1; }

    int last_ = 0;
};

template <class Message> Message filled() {
    Message message;
    Filler filler;
    message.fields(filler);
    return message;
}

// All messages of the game server, filled.
std::vector<std::unique_ptr<aio::Protocol>> filledMessages();

}  // namespace dravel::gsp
