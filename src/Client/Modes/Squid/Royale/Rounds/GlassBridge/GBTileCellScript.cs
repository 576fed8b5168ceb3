namespace Client;

/// <summary>Two panes side by side, of which one holds.</summary>
public sealed class GBTileCellScript(GBTileScript top, GBTileScript bottom)
{
    public GBTileScript gBTileScriptTop { get; } = top;
    public GBTileScript gBTileScriptBottom { get; } = bottom;

    /// <param name="tile">0 for the upper pane, 1 for the lower one.</param>
    public GBTileScript Tile(int tile) => tile == 0 ? gBTileScriptTop : gBTileScriptBottom;

    public void SetGlowForBothTile()
    {
        gBTileScriptTop.SetGlow();
        gBTileScriptBottom.SetGlow();
    }

    public void SetNormalForBothTile()
    {
        gBTileScriptTop.ReSetGlow();
        gBTileScriptBottom.ReSetGlow();
    }

    public void SetBreckForBothTile()
    {
        gBTileScriptTop.SetBreakTile();
        gBTileScriptBottom.SetBreakTile();
    }
}
