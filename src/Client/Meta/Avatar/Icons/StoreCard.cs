namespace Client;

/// <summary>The colours of one kind of card in the shop.</summary>
public sealed class StoreCard
{
    public string Type = "";
    public StoreColorInfo ColorInfo = new();
}
