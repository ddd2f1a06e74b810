#include "net/Protocol.h"

#include <gtest/gtest.h>

#include <memory>

#include "net/LoginProtocols.h"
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

TEST(Protocol, LoginMessagesOnTheWire) {
    zeru::KeepAlive keepAlive;
    keepAlive.tick = 1000;
    EXPECT_EQ(toHex(keepAlive.encode()), "64 04 00 00 03 E8");

    zeru::Challenge challenge;
    challenge.nonce = fromHex("AA BB");
    challenge.version = 5;
    challenge.server = {1, 2, {{3, 4}}};
    EXPECT_EQ(toHex(challenge.encode()),
              "65 15 02 AA BB 00 00 00 05 00 00 00 01 02 01 00 00 00 03 00 00 00 04");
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
    aio::setStubs<Purchase>(true);
    std::unique_ptr<aio::Protocol> made(aio::Protocol::Create(Purchase::TYPE));
    EXPECT_TRUE(dynamic_cast<Purchase*>(made.get()));
    EXPECT_DEATH(aio::setStubs<Purchase>(true), "");

    aio::setStubs<Purchase>(false);
    aio::setStubs<Purchase>(false);
    EXPECT_EQ(aio::Protocol::Create(Purchase::TYPE), nullptr);
}

}  // namespace
