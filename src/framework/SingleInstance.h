#pragma once

#include <stdexcept>

// What becomes of a second instance of a class that should have one.
struct RefuseSecond {
    const char* message; // of the exception that its construction throws
};
struct KeepFirst { };
struct TakeNewest { };

// Base of a class whose one instance the program reaches as T::Instance(). The constructor names the rule:
//     DialogManager::DialogManager() : SingleInstance(RefuseSecond { "…" }) { }
// The owner makes and destroys the instance; before and after, Instance() is null.
template <class T> class SingleInstance {
public:
    SingleInstance(const SingleInstance&) = delete;
    SingleInstance& operator=(const SingleInstance&) = delete;

    static T* Instance() { return static_cast<T*>(instance); }

protected:
    explicit SingleInstance(RefuseSecond rule)
    {
        if (instance)
            throw std::logic_error(rule.message);
        instance = this;
    }
    explicit SingleInstance(KeepFirst)
    {
        if (!instance)
            instance = this;
    }
    explicit SingleInstance(TakeNewest) { instance = this; }
    ~SingleInstance()
    {
        if (instance == this)
            instance = nullptr;
    }

private:
    static inline SingleInstance* instance = nullptr;
};
