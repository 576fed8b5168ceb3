namespace QZ.Core.Maps;

/// <summary>Base class for a tile that chooses among several images, and shows them without a tint.</summary>
public abstract class ChoosingTile : MapTile
{
    [Field] public Color editModeColor = Color.White;

    public override Color EditModeColor => editModeColor;
    public override Color Tint => Color.White;
}
