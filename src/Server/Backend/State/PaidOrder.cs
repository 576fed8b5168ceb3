namespace Server;

/// <summary>A payment in the pretend store.</summary>
public sealed class PaidOrder
{
    public string Id { get; init; } = "";
    public string Product { get; init; } = "";
    public string Item { get; init; } = "";

    /// <summary>A secret with which the client gets the goods, once.</summary>
    public string Token { get; init; } = "";

    public long At { get; init; }

    /// <summary>The goods that were delivered; null while they are still owed.</summary>
    public List<Goods>? Brought { get; set; }
}
