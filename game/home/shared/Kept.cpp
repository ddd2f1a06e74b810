/*
 * Stores where an object is listed and under which key, and searches that list anew at each
 * Find(), so no pointer is kept that could dangle.
 */
#include "game/home/shared/Kept.h"

#include "game/role/CMainRoleDataManager.h"

KeptObject::KeptObject(const CBaseObject* object) {
    if (!object) return;
    m_key = object->m_nKey;
    // The shops' offers are CItems too, so their types must be tested before CItem; otherwise they
    // would be sought in a bag.
    if (dynamic_cast<const CHero*>(object)) {
        m_place = Place::Heroes;
    } else if (dynamic_cast<const CShopItem*>(object)) {
        m_place = Place::Shop;
    } else if (dynamic_cast<const CVipShopItem*>(object)) {
        m_place = Place::VipShop;
    } else if (const auto* item = dynamic_cast<const CItem*>(object)) {
        m_place = Place::Bag;
        m_bag = item->m_nBag;
    }
}

CBaseObject* KeptObject::Find() const {
    auto* const role = CMainRoleDataManager::GetInstance();
    if (!role) return nullptr;
    switch (m_place) {
        case Place::Bag:
            return role->GetItemByKey(m_bag, m_key);
        case Place::Heroes:
            return role->GetHeroColumn().GetHeroByKey(m_key);
        case Place::Shop:
            return role->GetShopItemColumn().GetItemByKey(m_key);
        case Place::VipShop:
            return role->GetVipShopItemColumn().GetItemByKey(m_key);
        // Reached for a null object or one of another type.
        case Place::Nowhere:
            break;
    }
    return nullptr;
}
