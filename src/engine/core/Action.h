#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

// A call to be made later. Copies are equal, and so are two made from the same object and member,
// so that a listener can be removed by value. Calling an empty one does nothing.
template <class... Args> class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) { }

    template <class F>
        requires(!std::is_base_of_v<Callback, std::decay_t<F>> && std::is_invocable_v<F&, Args...>)
    Callback(F function)
        : target(std::make_shared<Function<F>>(std::move(function)))
    {
    }

    template <class T, class R, class M>
        requires std::is_base_of_v<M, T>
    Callback(T* object, R (M::*member)(Args...))
        : target(std::make_shared<Member<T, R (M::*)(Args...)>>(object, member))
    {
    }

    explicit operator bool() const { return target != nullptr; }

    void operator()(Args... args) const
    {
        // Held by value: the callback may replace the very field that it is called through.
        if (std::shared_ptr<Target> held = target)
            held->Invoke(args...);
    }

    friend bool operator==(const Callback& a, const Callback& b)
    {
        return a.target == b.target || (a.target && b.target && a.target->Equals(*b.target));
    }

private:
    struct Target {
        virtual ~Target() = default;
        virtual void Invoke(Args... args) = 0;
        virtual bool Equals(const Target& other) const = 0;
    };

    template <class F> struct Function final : Target {
        explicit Function(F&& call)
            : function(std::move(call))
        {
        }
        void Invoke(Args... args) override { function(args...); }
        bool Equals(const Target& other) const override { return this == &other; }
        F function;
    };

    template <class T, class M> struct Member final : Target {
        Member(T* owner, M call)
            : object(owner)
            , member(call)
        {
        }
        void Invoke(Args... args) override { (object->*member)(args...); }
        bool Equals(const Target& other) const override
        {
            auto* same = dynamic_cast<const Member*>(&other);
            return same && same->object == object && same->member == member;
        }
        T* object;
        M member;
    };

    std::shared_ptr<Target> target;
};

using Action = Callback<>;

// A list of listeners, called in the order in which they were added. Listeners may be added and removed
// while it runs: a run calls those that were there when it began.
template <class... Args> class Event {
public:
    using Listener = Callback<Args...>;

    void Add(Listener listener)
    {
        if (listener)
            Own().push_back(std::move(listener));
    }

    // Takes out the newest listener that equals this one.
    void Remove(const Listener& listener)
    {
        if (!listeners)
            return;
        for (std::size_t i = listeners->size(); i-- > 0;) {
            if ((*listeners)[i] == listener) {
                Own().erase(Own().begin() + static_cast<std::ptrdiff_t>(i));
                return;
            }
        }
    }

    void Clear() { listeners = nullptr; }
    std::size_t Count() const { return listeners ? listeners->size() : 0; }

    void operator()(Args... args) const
    {
        if (auto running = listeners)
            for (const Listener& listener : *running)
                listener(args...);
    }

private:
    // A run in progress keeps its own list, so a change works on a copy.
    std::vector<Listener>& Own()
    {
        if (!listeners)
            listeners = std::make_shared<std::vector<Listener>>();
        else if (listeners.use_count() > 1)
            listeners = std::make_shared<std::vector<Listener>>(*listeners);
        return *listeners;
    }

    std::shared_ptr<std::vector<Listener>> listeners;
};
