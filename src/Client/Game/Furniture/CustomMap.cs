using System.Globalization;

namespace QZ.Core.Maps;

/// <summary>
/// The cells of one layer of a decorated room. As text, each cell consists of eight fields with colons between them, and ends with a semicolon.
/// </summary>
public struct CustomMap
{
    public List<MapTileDetails>? AllTiles;

    /// <param name="excludeMaps">Types of the tiles to leave out; null for none.</param>
    public readonly string Serialize(List<MapTileType>? excludeMaps)
    {
        var tiles = AllTiles ?? [];
        if (excludeMaps != null) tiles = tiles.FindAll(tile => !excludeMaps.Contains(tile.tileType));
        return string.Concat(tiles.Select(Write));
    }

    /// <exception cref="FormatException">A field that has to be a number isn't one.</exception>
    public void Deserialize(string? tileMapString)
    {
        if (tileMapString is null || !tileMapString.Contains(';') || !tileMapString.Contains(':')) return;
        var records = tileMapString.Split(';').Select(record => record.Split(':'));
        AllTiles = [.. records.Where(fields => fields.Length > 1).Select(Read)];
    }

    public void AddTile(MapTileType tileType, IMapTile mapTile, CellVector cellPosition, string? itemId)
    {
        var tile = MapTileDetails.Of(mapTile, tileType, cellPosition);
        tile.itemId = itemId;
        AddTile(tile);
    }

    public void AddTile(MapTileDetails serializedMapTile) => (AllTiles ??= []).Add(serializedMapTile);

    static string Write(MapTileDetails tile)
    {
        string? color = tile.color == MapTileDetails.kUntinted ? "" : tile.color;
        return string.Create(CultureInfo.InvariantCulture,
            $"{(int)tile.tileType}:{tile.cellPosition}:{tile.cellRotation}:{tile.itemType}:{tile.categoryCode}:{color}:{tile.tileId}:{tile.itemId};");
    }

    static MapTileDetails Read(string[] fields) => new()
    {
        tileType = (MapTileType)int.Parse(fields[0], CultureInfo.InvariantCulture),
        cellPosition = CellVector.Parse(fields[1]),
        cellRotation = fields.Length > 2 ? CellVector.Parse(fields[2]) : default,
        itemType = fields.ElementAtOrDefault(3),
        categoryCode = fields.ElementAtOrDefault(4),
        color = fields.ElementAtOrDefault(5),
        tileId = fields.ElementAtOrDefault(6),
        itemId = fields.ElementAtOrDefault(7),
    };
}
