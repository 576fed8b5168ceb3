namespace Server;

/// <summary>A purchase that was paid and handed over, in case its buyer has not heard of it and asks again.</summary>
public sealed record SettledPurchase(string Order, string Item, List<Goods> Brought)
{
    /// <summary>So many are remembered; who asks again does so at once.</summary>
    public const int Kept = 20;
}
