using System.Text.Json.Serialization;

namespace Server;

/// <summary>A completed purchase or sale, kept in case the client has missed the answer and asks again.</summary>
/// <param name="Sold">How many items the player gave away in a sale; 0 for a purchase.</param>
public sealed record SettledPurchase(
    string Order, string Item, List<Goods> Brought, [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] int Sold = 0)
{
    /// <summary>Greatest number of orders kept for each player. A client that asks again does so soon.</summary>
    public const int Kept = 20;
}
