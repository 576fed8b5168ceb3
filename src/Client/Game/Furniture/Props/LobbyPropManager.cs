/*
 * Answers questions about props from one shared list, which is loaded when Instance is first used
 * and again on RefreshLevelData. Lookups scan that list and give null, or an empty name, if
 * nothing matches. Lists by category leave out props that the client doesn't support, and the
 * unlocked list narrows them further by player level.
 */
using Client;

namespace QZ.Core.Maps;

/// <summary>Finds props, and tells which of them the player owns or has unlocked.</summary>
public sealed class LobbyPropManager
{
    const string kOffer = "offer";

    readonly LobbyPropConfigData mData = new();

    LobbyPropManager() => RefreshLevelData();

    public static LobbyPropManager Instance => field ??= new LobbyPropManager();

    public LobbyPropConfigData GetLobbyPropConfigData() => mData;

    /// <summary>Despite its name, reads the list of props.</summary>
    public void RefreshLevelData() => mData.Load();

    public LobbyPropInfo? GetLobbyPropInfoFor(string? id) => mData.GetLobbyPropInfoFor(id);
    public LobbyPropInfo? GetLobbyPropInfoForShortName(string? shortName) => mData.GetLobbyPropInfoForShortName(shortName);
    /// <summary>
    /// Props can share a category code; this returns the first in list order.
    /// </summary>
    public LobbyPropInfo? GetLobbyPropInfoForCode(string? code) => Array.Find(mData.LobbyPropData, prop => prop.CategoryCode == code);
    public string GetPropName(string? id) => GetLobbyPropInfoFor(id)?.Name ?? "";
    public bool IsOfferProp(string? id) => GetLobbyPropInfoFor(id)?.Type == kOffer;
    /// <summary>
    /// Counts as not owned while there is no current player record.
    /// </summary>
    public bool IsLobbyPropItemOwned(string itemId) => VLSDKManager.CurrentPlayerGame?.IsItemOwned(itemId) ?? false;

    public List<LobbyPropInfo> GetLobbyPropInfoForType(string? category) =>
        [.. mData.LobbyPropData.Where(prop => prop.Category == category && prop.IsSupportedByClient)];

    /// <summary>
    /// Id can't be null here: a prop without one has no game element, so the support check has
    /// already dropped it.
    /// </summary>
    public List<LobbyPropInfo> GetUnlockedLobbyPropInfoForType(string? category) =>
        GetLobbyPropInfoForType(category).FindAll(prop => LevelManager.Instance.IsItemUnlockedForPlayerLevel(prop.Id!));

    public string GetPropTypeNameFor(string? type) => ScriptLocalization.Get(type switch
    {
        "floor" => "FLOOR",
        "wall" => "WALL",
        "floorprop" => "FLOOR PROP",
        "wallprop" => "WALL PROP",
        "furniture" => "FURNITURE",
        "lobbyprop" => "LOBBY PROP",
        kOffer => "DECOR PACK",
        _ => "",
    });
}
