// The interface of objects that draw sprites of a collection. They are notified when the sprites' material is loaded. A
// class with this interface must also derive from Object, because VtKit2dMaterialInfo keeps Refs to these objects.
#pragma once

class kit2dSpriteCollectionData;
class VtKit2dMaterialInfo;

class IKit2dMaterialUser {
public:
    virtual ~IKit2dMaterialUser() = default;

    // A name for diagnostics.
    virtual std::string GetMeterialUserName() const = 0;
    // This object's id, under which it is registered.
    virtual int32_t GetInstanceID() const = 0;
    // Called during the registration if the sprite's material was loaded already.
    virtual void OnMaterialSetting(kit2dSpriteCollectionData& collection, std::string_view spriteName,
                                   VtKit2dMaterialInfo& info) = 0;
    // Called when the sprite's material has been loaded. This can be during the registration or later.
    virtual void OnMaterialLoaded(kit2dSpriteCollectionData& collection, VtKit2dMaterialInfo& info) = 0;
    virtual bool IsDebug() const { return false; }
};
