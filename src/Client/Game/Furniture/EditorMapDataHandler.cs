using Client;

namespace QZ.Core.Maps;

/// <summary>Keeps track of the slots of a room that is being designed, which contains sample props. Not in use: no room is opened in edit mode.</summary>
public sealed class EditorMapDataHandler(LobbyPropConfigData configData) : BaseMapDataHandler(configData)
{
    const string kSmall = "lobbyprop", kFurniture = "furniture";

    public override void Init(TileMapping tileMapping)
    {
        base.Init(tileMapping);
        AssetDLCManager.Initialize();
    }

    public override List<MapTileDetails> GetEquippedTiles(bool shouldResetMapCollection)
    {
        if (shouldResetMapCollection || MapTiles.Count == 0) MapTiles = SampleRoom();
        // MapTileManager.SaveMap leaves out cells that aren't set.
        foreach (var cell in MapTiles) cell.isSet = false;
        return MapTiles;
    }

    static List<MapTileDetails> SampleRoom() =>
    [
        Sample(MapTileType.Floor, itemType: null, "flr", "flr1", slot: -1),
        Sample(MapTileType.Wall, itemType: null, "wlp", "wallp1", slot: -1),
        Sample(MapTileType.PropItems, kSmall, "pgybk", "pgybk1"),
        Sample(MapTileType.PropItems, kSmall, "clndr", "clndr"),
        Sample(MapTileType.PropItems, kSmall, "tblt", "tblt"),
        Sample(MapTileType.PropItems, kSmall, "bleye", "bleye1"),
        Sample(MapTileType.Prop, kFurniture, "tble", "tble1"),
        Sample(MapTileType.Prop, kFurniture, "tble", "tble1", slot: 2),
        Sample(MapTileType.PropItems, kSmall, "furni", "rbx"),
    ];

    /// <param name="slot">Number of the slot within its group, from 1; -1 for the floor and the walls, which have none.</param>
    static MapTileDetails Sample(MapTileType tileType, string? itemType, string categoryCode, string itemId, int slot = 1) =>
        new() { tileType = tileType, itemType = itemType, categoryCode = categoryCode, itemId = itemId, slot = slot };
}
