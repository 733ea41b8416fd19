// Names of things that the data holds. An empty id is valid everywhere: it draws, plays and does nothing.
#pragma once

template <class Tag>
struct AssetId {
    int index = -1;
    constexpr explicit operator bool() const { return index >= 0; }
    friend constexpr bool operator==(AssetId, AssetId) = default;
};

using SpriteId = AssetId<struct SpriteTag>;
using SoundId = AssetId<struct SoundTag>;
using FontId = AssetId<struct FontTag>;
using ShaderId = AssetId<struct ShaderTag>;
using RoomId = AssetId<struct RoomTag>;
using TypeId = AssetId<struct TypeTag>;
