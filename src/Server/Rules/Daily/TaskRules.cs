using System.Text.Json;

namespace Server;

/// <summary>A counted task, such as video ads for a crate, the free reward of the day or the piggy bank.</summary>
/// <param name="Item">The item by which the client finds the task.</param>
/// <param name="Pays">What the player gets for a completed round.</param>
/// <param name="Renews">
/// When a new round begins: "unlock" (when a crate begins to unlock), "day" or "never". With a number, the task fills by itself in so many seconds, and a new
/// round begins when the player claims the reward.
/// </param>
/// <param name="Clip">Id of the ad placement whose video ads count as steps, such as "free_crate"; null if the task advances in another way.</param>
/// <param name="AlsoAs">Another id under which the client asks for the task.</param>
/// <param name="NeedsPet">True if the player needs an equipped pet, since the pet brings the reward.</param>
[Table("tasks")]
public sealed record TaskRules(
    string Id, int Type, int Target, string Item, IReadOnlyList<Goods> Pays, JsonElement Renews, string Text, string? Clip, string? AlsoAs,
    bool NeedsPet = false)
{
    /// <summary>Seconds in which the task fills by itself; 0 if it doesn't.</summary>
    public int FillsIn => Renews.ValueKind == JsonValueKind.Number ? Renews.GetInt32() : 0;

    public bool IsDaily => Renews.ValueKind == JsonValueKind.String && Renews.GetString() == "day";
}
