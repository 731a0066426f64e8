#pragma once

#include <cstddef>
#include <functional>
#include <type_traits>
#include <utility>

class Object;
template <class T> class Found;

// What is left of an object after its end: every Ref to it looks here.
struct ObjectLife {
    Object* object;
    int holders;
};

// Base of everything that others may refer to without owning it.
// A destroyed object reads as null through every Ref at once, even though its
// memory may live on until the end of the frame.
class Object {
public:
    Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    // A number that no other object of this run has.
    int InstanceId() const { return instanceId; }

protected:
    // Makes every Ref to this object read as null from now on.
    void EndLife();
    bool IsAlive() const { return life != nullptr; }

private:
    template <class T> friend class Ref;

    ObjectLife* life;
    int instanceId;
};

// Throws std::logic_error with the name of the function that was called on nothing.
[[noreturn]] void ThrowGone(const char* function);

// A weak reference: it never keeps the object alive and reads as null once the object is destroyed.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) { }
    Ref(T* object) { Hold(object); }
    Ref(const Ref& other)
        : pointer(other.pointer)
        , life(other.life)
    {
        if (life)
            ++life->holders;
    }
    Ref(Ref&& other) noexcept
        : pointer(std::exchange(other.pointer, nullptr))
        , life(std::exchange(other.life, nullptr))
    {
    }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other)
    {
        Hold(other.Get());
    }
    // Of a search for a component; see Found.
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Found<U>& found)
    {
        Hold(found.ToKeep());
    }
    ~Ref() { Release(); }

    Ref& operator=(Ref other) noexcept
    {
        std::swap(pointer, other.pointer);
        std::swap(life, other.life);
        return *this;
    }

    T* Get() const { return life && life->object ? pointer : nullptr; }
    // Using what is gone throws: that ends what was being done, not the game.
    T* operator->() const
    {
        if (T* object = Get()) [[likely]]
            return object;
        ThrowGone(__PRETTY_FUNCTION__);
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    template <class U> friend bool operator==(const Ref& a, U* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

private:
    void Hold(T* object)
    {
        if (!object)
            return;
        ObjectLife* objectLife = static_cast<const Object*>(object)->life;
        if (!objectLife)
            return;
        pointer = object;
        life = objectLife;
        ++life->holders;
    }
    void Release()
    {
        if (life && --life->holders == 0)
            delete life;
        life = nullptr;
        pointer = nullptr;
    }

    T* pointer = nullptr;
    ObjectLife* life = nullptr;
};
