namespace Client;

/// <summary>Colours of a shop card: the background from top to bottom, and the texts.</summary>
public sealed class StoreColorInfo
{
    public Color TopColor, MiddleColor, BottomColor, TextColor, SubTextColor;
}
