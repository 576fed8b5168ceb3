namespace QZ.Core.Maps;

/// <summary>Number of slots that a room has for a prop, and how many of them are free.</summary>
public readonly record struct TileAvailabilityDetails(int maxSlot, int vacantSlot, LobbyPropInfo? lobbyPropInfo)
{
    /// <summary>False for loose furniture, which has several slots. If none is free, the player has to agree before a piece is replaced.</summary>
    public bool CanReplaceWithoutSlotCheck => !IsLooseFurniture;

    bool IsLooseFurniture => lobbyPropInfo is { IsTiledAsset: false, CategoryCode: "flri" or "furni" };
}
