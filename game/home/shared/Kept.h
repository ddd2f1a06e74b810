#pragma once

class CBaseObject;

// Remembers an item, a hero or a shop's offer by its key, and by the list in which the role has it.
class KeptObject {
public:
    KeptObject() = default;
    explicit KeptObject(const CBaseObject* object);  // null: no object

    int key() const { return m_key; }  // also known after the object has gone

protected:
    CBaseObject* Find() const;

private:
    enum class Place { Nowhere, Bag, Heroes, Shop, VipShop };

    Place m_place = Place::Nowhere;
    int m_bag = 0;
    int m_key = 0;
};

// Screens keep this in place of a pointer, because messages of the server can delete the object.
//
//     Kept<CHero> m_hero;
//     if (CHero* hero = m_hero.get()) ...
template <class T> class Kept : public KeptObject {
public:
    Kept() = default;
    Kept(const T* object) : KeptObject(object) {}

    // Null when the role no longer has the object.
    T* get() const { return dynamic_cast<T*>(Find()); }
};
