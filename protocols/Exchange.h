// Purchases for real money: the offers, the bill for a purchase and the receipts of the platforms'
// stores. Do not log receipts or order numbers.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::exchange {

struct GoodInfo {
    int16_t goodsId = 0;
    float price = 0;
    int16_t gold = 0;
    // Extra gold. Below 0, the offer is a week or month card, and the five digits describe it:
    // first: 1 for a month card, 2 for a week card
    // second: 1 if the card runs
    // third: 1 if the card cannot be bought now
    // last two: the days left
    int16_t bonus = 0;
    int8_t firstTopUp = 0;

    template <class A> void fields(A& a) { a(goodsId, price, gold, bonus, firstTopUp); }
};

struct GoodType : Constants {};

struct BeanImport : Message<BeanImport, 1701, 32> {};

struct CRequestGoods : Message<CRequestGoods, 1702, UsualBody, AnyReply> {};

struct SReplyGoods : Message<SReplyGoods, 1703> {
    int8_t extra = 0;
    std::list<GoodInfo> goods;

    template <class A> void fields(A& a) { a(extra, goods); }
};

struct CRequestExchangeBill : Message<CRequestExchangeBill, 1710, UsualBody, 1711> {
    int32_t goodsId = 0;
    int32_t count = 0;

    template <class A> void fields(A& a) { a(goodsId, count); }
};

struct SReplyExchangeBill : Message<SReplyExchangeBill, 1711> {
    std::wstring orderNumber;
    int32_t itemId = 0;
    std::wstring itemName;
    int32_t itemNum = 0;
    std::wstring price;  // a decimal number
    int32_t serviceId = 0;

    template <class A> void fields(A& a) {
        a(orderNumber, itemId, itemName, itemNum, price, serviceId);
    }
};

struct CCancelExchangeBill : Message<CCancelExchangeBill, 1712> {
    std::wstring orderNumber;

    template <class A> void fields(A& a) { a(orderNumber); }
};

struct CResponseExchangeBill : Message<CResponseExchangeBill, 1713> {
    std::wstring orderNumber;
    int8_t extra = 0;

    template <class A> void fields(A& a) { a(orderNumber, extra); }
};

struct CSendAppStoreRceipt : Message<CSendAppStoreRceipt, 1714, ReceiptBody> {
    std::wstring extra1;
    std::wstring extra2;

    template <class A> void fields(A& a) { a(extra1, extra2); }
};

struct SReplyAppStoreRceipt : Message<SReplyAppStoreRceipt, 1715, ReceiptBody> {
    std::wstring extra;

    template <class A> void fields(A& a) { a(extra); }
};

struct CSendGooglePlayRceipt : Message<CSendGooglePlayRceipt, 1716, ReceiptBody> {
    std::wstring orderId;
    std::wstring packageName;
    std::wstring productId;
    std::wstring purchaseToken;

    template <class A> void fields(A& a) { a(orderId, packageName, productId, purchaseToken); }
};

struct SReplyGooglePlayRceipt : Message<SReplyGooglePlayRceipt, 1717, ReceiptBody> {
    std::wstring orderId;

    template <class A> void fields(A& a) { a(orderId); }
};

struct CBuyMonthCard : Message<CBuyMonthCard, 1718, 32> {};

using Messages =
    MessageList<BeanImport, CRequestGoods, SReplyGoods, CRequestExchangeBill, SReplyExchangeBill,
                CCancelExchangeBill, CResponseExchangeBill, CSendAppStoreRceipt,
                SReplyAppStoreRceipt, CSendGooglePlayRceipt, SReplyGooglePlayRceipt, CBuyMonthCard>;

}  // namespace dravel::gsp::exchange
