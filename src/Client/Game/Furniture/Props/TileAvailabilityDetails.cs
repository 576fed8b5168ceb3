namespace QZ.Core.Maps;

/// <summary>How many places a room has for a prop, and how many of them are free.</summary>
public readonly record struct TileAvailabilityDetails(int maxSlot, int vacantSlot, LobbyPropInfo? lobbyPropInfo)
{
    /// <summary>Only loose furniture has so many places that the player must say which one he means.</summary>
    public bool CanReplaceWithoutSlotCheck => lobbyPropInfo is not { IsTiledAsset: false, CategoryCode: "flri" or "furni" };
}
