namespace QZ.Core.Maps;

/// <summary>One layer of a room, with its tiles and props.</summary>
public sealed class RoomLayer : TileLayer
{
    public readonly record struct Painted(CellVector Position, IMapTile Tile, CellVector Rotation, bool IsHidden);

    [Field] int mFrontRow, mFirstColumn, mLastColumn;

    /// <summary>How many rows below the front row repeat it. They don't belong to the layout, but can be seen in a tall window.</summary>
    [Field] int mRunsOn;

    /// <summary>How many columns on each side of the layout repeat the outermost one.</summary>
    [Field] int mRunsAside;

    readonly Dictionary<CellVector, Painted> mCells = [];
    readonly List<Node> mProps = [];

    public MapTileType Type => MapTileManager.GetTileType(Node.Name);

    /// <summary>The painted cells, row by row from the lower left.</summary>
    public new IEnumerable<Painted> Cells => mCells.Values.OrderBy(cell => (cell.Position.z, cell.Position.y, cell.Position.x));

    public IMapTile? GetTile(CellVector position)
    {
        // Beyond the layout, the outermost columns are repeated. The front row is repeated only on the floor, whose tiles don't look at their neighbours.
        if (mRunsAside > 0) position = position with { x = Math.Clamp(position.x, mFirstColumn, mLastColumn) };
        return mCells.TryGetValue(position, out var cell) ? cell.Tile : null;
    }

    public void SetTile(CellVector position, IMapTile? tile, CellVector rotation = default)
    {
        if (tile is null) mCells.Remove(position);
        else mCells[position] = new(position, tile, rotation, IsHidden: false);
        RefreshTile(position);
        // The image of some tiles depends on their neighbours.
        for (int y = -1; y <= 1; y++)
            for (int x = -1; x <= 1; x++)
            {
                var neighbour = position with { x = position.x + x, y = position.y + y };
                if (mCells.ContainsKey(neighbour)) RefreshTile(neighbour);
            }
    }

    /// <summary>Hides the tile in a cell, but doesn't remove it.</summary>
    public void HideTile(CellVector position)
    {
        if (!mCells.TryGetValue(position, out var cell)) return;
        mCells[position] = cell with { IsHidden = true };
        RefreshTile(position);
    }

    public void ClearAllTiles()
    {
        CellVector[] painted = [.. mCells.Keys];
        mCells.Clear();
        foreach (var position in painted) RefreshTile(position);
    }

    public void PutProp(Node prop, CellVector position)
    {
        prop.SetParent(Node);
        prop.Position = new(position.x, position.y);
        prop.Scale = Vector2.One;
        foreach (var image in prop.GetAllBelow<Image>(includeInactive: true))
        {
            image.SortLayer = SortLayer;
            image.SortOrder = SortOrder;
            // All parts of a prop are sorted as if they were at its own position.
            image.SortBelow = image.Node.WorldPosition.Y - prop.WorldPosition.Y;
        }
        mProps.Add(prop);
    }

    public void RemoveProp(string? name)
    {
        if (mProps.Find(prop => prop.Name == name) is not { } named) return;
        mProps.Remove(named);
        named.Destroy();
    }

    public void RemoveProps()
    {
        foreach (var prop in mProps) prop.Destroy();
        mProps.Clear();
    }

    void RefreshTile(CellVector position)
    {
        bool isVisible = mCells.TryGetValue(position, out var cell) && !cell.IsHidden;
        Painted? seen = isVisible ? cell : null;
        // A cell at the edge is repeated beyond the layout.
        int repeatsBelow = position.y == mFrontRow ? mRunsOn : 0;
        int repeatsOnLeft = position.x == mFirstColumn ? mRunsAside : 0;
        int repeatsOnRight = position.x == mLastColumn ? mRunsAside : 0;
        for (int y = position.y; y >= position.y - repeatsBelow; y--)
            for (int x = position.x - repeatsOnLeft; x <= position.x + repeatsOnRight; x++)
            {
                var sprite = seen?.Tile.GetSprite(position with { x = x, y = y }, this);
                Set(x, y, sprite, seen?.Rotation.z ?? 0, seen?.Tile.Tint ?? Color.White);
            }
    }
}
