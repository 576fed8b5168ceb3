namespace QZ.Core.Maps;

/// <summary>A tile that chooses among several pictures, which are shown as they are drawn.</summary>
public abstract class ChoosingTile : MapTile
{
    [Field] public Color editModeColor = Color.White;

    public override Color EditModeColor => editModeColor;
    public override Color Tint => Color.White;
}
