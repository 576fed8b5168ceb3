using System.Text.Json.Serialization;

namespace Server;

/// <summary>A purchase that was paid and handed over, or a sale, in case the player has not heard of it and asks again.</summary>
/// <param name="Sold">How many of the item he gave away; none where he bought it.</param>
public sealed record SettledPurchase(
    string Order, string Item, List<Goods> Brought, [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] int Sold = 0)
{
    /// <summary>So many are remembered; who asks again does so at once.</summary>
    public const int Kept = 20;
}
