namespace Server;

/// <summary>One payment in the pretend store.</summary>
public sealed class PaidOrder
{
    public string Id { get; init; } = "";
    public string Product { get; init; } = "";
    public string Item { get; init; } = "";

    /// <summary>Whoever shows it gets the goods, once.</summary>
    public string Token { get; init; } = "";

    public long At { get; init; }

    /// <summary>The goods that it brought; none as long as they are owed.</summary>
    public List<Goods>? Brought { get; set; }
}
