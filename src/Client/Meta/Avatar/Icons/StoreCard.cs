namespace Client;

/// <summary>Colours for one type of shop card.</summary>
public sealed class StoreCard
{
    public string Type = "";
    public StoreColorInfo ColorInfo = new();
}
