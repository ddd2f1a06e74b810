// Makes messages and sets all their fields.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <limits>
#include <memory>

#include "protocols/Message.h"

namespace dravel::gsp {

// Chooses a new value for each field. A derived class can use the present value for this. This
// class gives the numbers from 1 to 120 in turn, which fit every type, and two elements to each
// container. A message that a new FieldValues fills is valid.
class FieldValues {
public:
    virtual ~FieldValues() = default;
    virtual int64_t number(int64_t /*present*/, int64_t /*least*/, int64_t /*most*/) {
        return next();
    }
    virtual double fraction(double /*present*/) { return next(); }
    virtual std::wstring text(const std::wstring& /*present*/) {
        return L"名" + std::to_wstring(next());
    }
    // How many elements a container gets; the depth is the number of containers around it.
    virtual size_t count(size_t /*present*/, int /*depth*/) { return 2; }

private:
    int next() { return last_ = last_ % 120 + 1; }

    int last_ = 0;
};

// Visits all fields of a message, and gives them the values that FieldValues chooses.
class Filler {
public:
    explicit Filler(FieldValues& values) : values_(values) {}

    template <class... Fields> void operator()(Fields&... fields) {
        expectOrder({&fields...});
        (fill(fields), ...);
    }

private:
    // Expects that a message writes its fields in the order in which it declares them. Two
    // exchanged fields of one type could go unnoticed otherwise.
    static void expectOrder(std::initializer_list<const void*> fields) {
        EXPECT_TRUE(std::is_sorted(fields.begin(), fields.end())) << "written as they are declared";
    }
    template <class T> void fill(T& value) {
        using Limits = std::numeric_limits<T>;
        if constexpr (std::is_floating_point_v<T>) {
            value = T(values_.fraction(value));
        } else if constexpr (std::is_integral_v<T>) {
            value = T(values_.number(value, Limits::min(), Limits::max()));
        } else {
            value.fields(*this);
        }
    }
    void fill(std::wstring& text) { text = values_.text(text); }
    void fill(ZERU::Octets& bytes) {
        std::vector<uint8_t> each(bytes.begin(), bytes.end());
        fill(each);
        bytes = ZERU::Octets(each.data(), each.size());
    }
    template <class A, class B> void fill(std::pair<A, B>& entry) {
        fill(entry.first);
        fill(entry.second);
    }
    template <class T> void fill(std::list<T>& list) { fillContainer(list); }
    template <class T> void fill(std::vector<T>& vector) { fillContainer(vector); }
    template <class T> void fill(std::set<T>& set) { fillContainer(set); }
    template <class K, class T> void fill(std::map<K, T>& map) { fillContainer(map); }
    // Replaces the elements. The new ones begin as copies of the old ones, if there are any.
    template <class Container> void fillContainer(Container& container) {
        using Element = ZERU::wire::Element<typename Container::value_type>;
        const std::vector<Element> former(container.begin(), container.end());
        container.clear();
        const size_t count = values_.count(former.size(), depth_++);
        for (size_t i = 0; i < count; ++i) {
            Element element = former.empty() ? Element{} : former[i % former.size()];
            fill(element);
            container.insert(container.end(), element);
        }
        --depth_;
    }

    FieldValues& values_;
    int depth_ = 0;
};

template <class Message> Message filled() {
    Message message;
    FieldValues values;
    Filler filler(values);
    message.fields(filler);
    return message;
}

// One class of messages.
struct MessageKind {
    bool isRequest() const { return name[name.rfind(':') + 1] == 'C'; }
    bool isFromServer() const { return name[name.rfind(':') + 1] == 'S'; }

    std::string name;  // with its namespaces
    uint32_t type;
    // Makes a message and fills its fields. The message begins as a copy of `sample`, which must be
    // of the same class. If `sample` is null, the message begins empty.
    std::unique_ptr<aio::Protocol> (*make)(FieldValues& values, const aio::Protocol* sample);
};

// All kinds of messages that protocols/ defines, and one filled message of each kind.
const std::vector<MessageKind>& messageKinds();
std::vector<std::unique_ptr<aio::Protocol>> filledMessages();

}  // namespace dravel::gsp
