#include "net/Protocol.h"

#include <gtest/gtest.h>

#include <memory>

#include "tests/net/Bytes.h"

namespace {

struct Purchase : aio::Message<Purchase, 0xC0045, 8, 12> {
    int16_t item = 0;
    std::wstring note;

    template <class Archive> void fields(Archive& a) { a(item, note); }
    bool _validator_() const { return item > 0; }
    void Process(aio::Manager*, unsigned) override {}
};

struct Ping : aio::Message<Ping, 9> {
    template <class Archive> void fields(Archive&) {}
    void Process(aio::Manager*, unsigned) override {}
};

TEST(Protocol, EncodesTypeLengthAndFields) {
    Purchase purchase;
    purchase.item = 3;
    purchase.note = L"A";
    EXPECT_EQ(toHex(purchase.encode()), "C0 0C 00 45 05 00 03 02 41 00");
    EXPECT_EQ(toHex(Ping().encode()), "09 00");
    EXPECT_EQ(purchase.WaitingProtocol(), 12);
    EXPECT_EQ(Ping().WaitingProtocol(), -1);
}

TEST(Protocol, TooLargeBodyIsNotEncoded) {
    Purchase purchase;
    purchase.item = 1;
    purchase.note = L"ab";
    EXPECT_EQ(purchase.encode().size(), 12u);
    purchase.note = L"abc";
    EXPECT_EQ(purchase.encode().size(), 0u);
}

TEST(Protocol, ValidatorHoldsInBothDirections) {
    Purchase purchase;
    EXPECT_THROW(purchase.encode(), ZERU::Marshal::Exception);
    ZERU::Marshal::OctetsStream body(fromHex("00 00 00"));
    EXPECT_THROW(purchase.unmarshal(body), ZERU::Marshal::Exception);
}

TEST(Protocol, RegistryMakesWhatIsRegistered) {
    aio::Protocol::TStub<Purchase> stub;
    aio::Protocol::AddStub(stub);
    std::unique_ptr<aio::Protocol> made(aio::Protocol::Create(Purchase::TYPE));
    EXPECT_TRUE(dynamic_cast<Purchase*>(made.get()));
    EXPECT_DEATH(aio::Protocol::AddStub(stub), "");

    aio::Protocol::DelStub(stub);
    aio::Protocol::DelStub(stub);
    EXPECT_EQ(aio::Protocol::Create(Purchase::TYPE), nullptr);
}

}  // namespace
