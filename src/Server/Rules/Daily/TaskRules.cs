using System.Text.Json;

namespace Server;

/// <summary>A counted task: clips for a crate, the free gift of the day, the piggy bank.</summary>
/// <param name="Item">The item by which the client finds the task.</param>
/// <param name="Pays">What its claim gives.</param>
/// <param name="Renews">"unlock", "day", "never", or the seconds that it takes to fill.</param>
/// <param name="Clip">Where the clip plays that makes a step; none for tasks that the server counts itself.</param>
/// <param name="AlsoAs">A second id under which the client asks for it.</param>
/// <param name="NeedsPet">The player's pet brings it, so he must have one with him.</param>
[Table("tasks")]
public sealed record TaskRules(
    string Id, int Type, int Target, string Item, IReadOnlyList<Goods> Pays, JsonElement Renews, string Text, string? Clip, string? AlsoAs,
    bool NeedsPet = false)
{
    /// <summary>A task that fills by itself in this time; 0 for all others.</summary>
    public int FillsIn => Renews.ValueKind == JsonValueKind.Number ? Renews.GetInt32() : 0;

    public bool IsDaily => Renews.ValueKind == JsonValueKind.String && Renews.GetString() == "day";
}
