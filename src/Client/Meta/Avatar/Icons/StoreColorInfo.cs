namespace Client;

/// <summary>The colours of a card in the shop, from top to bottom, and of its words.</summary>
public sealed class StoreColorInfo
{
    public Color TopColor, MiddleColor, BottomColor, TextColor, SubTextColor;
}
