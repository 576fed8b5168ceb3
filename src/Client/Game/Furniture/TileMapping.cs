using System.Globalization;

namespace QZ.Core.Maps;

/// <summary>The slots of a room by layer and category, such as "104_tble". A copy shares the lists and slots of the original.</summary>
public sealed class TileMapping : Dictionary<string, List<MapTileDetails>>
{
    public TileMapping() { }

    public TileMapping(TileMapping shared) : base(shared) { }

    public static string KeyOf(MapTileType type, string? categoryCode) => string.Create(CultureInfo.InvariantCulture, $"{(int)type}_{categoryCode}");

    public static MapTileType LayerOf(string key) =>
        int.TryParse(key.Split('_')[0], CultureInfo.InvariantCulture, out int type) ? (MapTileType)type : MapTileType.None;
}
