namespace Client;

/// <summary>A kind of row in a grid, and how many cells it has.</summary>
public sealed class GridShelf
{
    public Template Row = null!;
    public int InARow = 3;
    public float Height = 220;
}
