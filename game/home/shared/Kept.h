#pragma once

class CBaseObject;

// Where the role has an item, a hero or an offer of a shop.
class KeptObject {
public:
    KeptObject() = default;
    explicit KeptObject(const CBaseObject* object);  // none for null

    int key() const { return m_key; }  // stays when the object has gone

protected:
    CBaseObject* Find() const;

private:
    enum class Place { Nowhere, Bag, Heroes, Shop, VipShop };

    Place m_place = Place::Nowhere;
    int m_bag = 0;
    int m_key = 0;
};

// What a screen holds in place of a pointer, since any message may take the object away.
//
//     Kept<CHero> m_hero;
//     if (CHero* hero = m_hero.get()) ...
template <class T> class Kept : public KeptObject {
public:
    Kept() = default;
    Kept(const T* object) : KeptObject(object) {}

    T* get() const { return dynamic_cast<T*>(Find()); }  // null when the role has it no more
};
