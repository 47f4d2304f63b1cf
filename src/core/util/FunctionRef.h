#pragma once
#include <type_traits>

// A non-owning reference to a lambda, for parameters. It allocates nothing, and must not be kept after the call
// returns:
//     bool TryFind(FunctionRef<bool(GridVector)> accept);
template <class Signature>
class FunctionRef;
template <class Result, class... Args>
class FunctionRef<Result(Args...)> {
public:
    FunctionRef() = default;  // refers to no function
    template <class F>
        requires std::is_invocable_r_v<Result, const F&, Args...>
    FunctionRef(const F& function)
        : _function(&function), _call([](const void* own, Args... args) -> Result {
              return (*static_cast<const F*>(own))(static_cast<Args&&>(args)...);
          }) {}

    Result operator()(Args... args) const { return _call(_function, static_cast<Args&&>(args)...); }
    explicit operator bool() const { return _call; }

private:
    const void* _function = nullptr;
    Result (*_call)(const void* function, Args... args) = nullptr;
};
