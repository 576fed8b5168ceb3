namespace Client;

/// <summary>A type of row in a grid, with its number of cells and its height.</summary>
public sealed class GridShelf
{
    public Template Row = null!;
    public int InARow = 3;
    public float Height = 220;
}
