using System.Text.Json.Serialization;

namespace Server;

/// <summary>Something of a player's that time has ended. It comes back should the date have been wrong.</summary>
public sealed class Lapsed
{
    /// <summary>How often the date had become another for him by then.</summary>
    public int Turn { get; init; }

    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public AppliedMod? Mod { get; init; }

    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public HeldReward? Reward { get; init; }

    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public MissionProgress? Mission { get; init; }
}
