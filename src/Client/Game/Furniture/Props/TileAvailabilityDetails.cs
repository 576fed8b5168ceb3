namespace QZ.Core.Maps;

/// <summary>Number of slots that a room has for a prop, and how many of them are free.</summary>
public readonly record struct TileAvailabilityDetails(int maxSlot, int vacantSlot, LobbyPropInfo? lobbyPropInfo)
{
    /// <summary>False for loose furniture. It has so many slots that the player has to choose the one to replace.</summary>
    public bool CanReplaceWithoutSlotCheck => lobbyPropInfo is not { IsTiledAsset: false, CategoryCode: "flri" or "furni" };
}
