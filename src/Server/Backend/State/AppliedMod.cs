using System.Text.Json.Serialization;

namespace Server;

/// <summary>An item at work on another one: an upgrade of a weapon, a rented outfit, a booster that runs out.</summary>
public sealed class AppliedMod
{
    /// <summary>Seconds by which a date may go back without anybody gaining from it.</summary>
    const int kTrifle = 3600;

    public required string Item { get; init; }
    public string AppliedTo { get; init; } = "";

    /// <summary>When it ends; 0 means never.</summary>
    public long Expires { get; set; }

    /// <summary>Seconds that it had when it began or was last made longer. More are never left; 0 says nothing.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public long Lasts { get; set; }

    /// <summary>When it ended before the date was put back; else 0.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public long EndedBefore { get; set; }

    /// <summary>Hundredths for upgrades.</summary>
    public int Quantity { get; set; }

    /// <summary>What had to make room for a rented thing, by slot, and comes back after it.</summary>
    public Dictionary<string, string> MadeRoom { get; init; } = [];

    /// <summary>Where it was worn when it ended, with what is worn there since.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public Dictionary<string, string>? MadeWay { get; set; }

    public long SecondsLeft(long now) => Lasts > 0 ? Math.Min(Lasts, Expires - now) : Expires - now;

    /// <summary>One that was begun by a date that was ahead lasts no longer for it, and none gets shorter by a date that was behind.</summary>
    public void Follow(long now)
    {
        if (EndedBefore > 0 && now >= EndedBefore - Lasts)
            (Expires, EndedBefore) = (EndedBefore, 0);
        if (Lasts == 0 || Expires <= now + Lasts + kTrifle)
            return;
        EndedBefore = EndedBefore > 0 ? EndedBefore : Expires;
        Expires = now + Lasts;
    }
}
