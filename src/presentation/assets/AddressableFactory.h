#pragma once
#include "engine/base/task.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/assets/Material.h"

struct Sprite;

// The one place where the game loads content by its address. What is loaded is counted, and released together when the
// game changes its mode. Instances of templates come from pools and go back to them:
//
//     DynamicMonoManager* crate = co_await AddressableFactory::AsyncLoadAsset("objects/Crate", *_scope, &object());
//     …
//     AddressableFactory::ReturnPooledAsset(crate);
//
// Content lies on the device by then (see AddressableGroups), so these tasks are done at once.
class AddressableFactory {
public:
    // An asset: T is a class derived from AssetObject, or const Sprite. Null, and a line in the log, if there is none.
    template <class T>
    static Task<T*> AsyncLoadObjectAsset(std::string_view address) {
        return done(load<T>(address));
    }
    static Task<Material*> AsyncLoadMaterialAsset(const AssetReferenceMaterial& reference);
    // Readies what will be needed soon: an asset, or a template.
    template <class T>
    static void PreLoadAsset(std::string_view address) {
        load<T>(address);
    }
    static void PreLoadAsset(const AssetReference& reference);

    // Instances of templates, active and in their place; null, and a line in the log, if there can be none. Their
    // services come from the scope. Without a parent they hang among the pools.
    static Task<DynamicMonoManager*> AsyncLoadAsset(std::string_view address, Scope& scope,
                                                    SceneObject* parent = nullptr, Vec3 newPosition = {});
    static Task<DynamicMonoManager*> AsyncLoadAsset(const AssetReference& reference, Scope& scope,
                                                    SceneObject* parent = nullptr);
    static DynamicMonoManager* GetPooledAsset(std::string_view address, Scope& scope, SceneObject* parent = nullptr,
                                              Vec3 newPosition = {});
    static void PreSpawnAsset(std::string_view address, Scope& scope, int spawnAmounts = 1);
    // From inside a parent that is switched off, it can be had again from the next frame on, unless that is forced.
    static void ReturnPooledAsset(DynamicMonoManager* instance, bool forceInstantReturn = false);

    // Gives back one count of an asset, or of the template that an instance was made from.
    static void ReleaseAddressable(const Living* assetOrInstance);
    static void ReleaseAddressable(const Sprite* sprite);
    static void ReleaseAllAddressables();
    static int AssetReferenceCount(std::string_view address);

private:
    struct Tables;
    static Tables& tables();
    static AssetObject* loadObject(std::string_view address);
    static const Sprite* loadSprite(std::string_view address);
    static bool loadTemplate(std::string_view address);
    static void logWrongType(const AssetObject& asset, const char* wanted);

    template <class T>
    static T* load(std::string_view address) {
        if constexpr (std::is_same_v<T, const Sprite>) {
            return loadSprite(address);
        } else {
            AssetObject* object = loadObject(address);
            T* asset = dynamic_cast<T*>(object);
            if (object && !asset) logWrongType(*object, typeName<T>());
            return asset;
        }
    }

    struct Finisher : Living {
        template <class T>
        Task<T*> finish(T* result) {
            co_return result;
        }
    };
    static Finisher& finisher();
    template <class T>
    static Task<T*> done(T* result) {
        return finisher().finish(result);
    }
};
