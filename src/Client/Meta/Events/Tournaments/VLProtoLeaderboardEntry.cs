/*
 * Presents one protobuf leaderboard message as the leaderboard row model. Position and player go
 * straight to and from the message, while score and win ratio are looked up among the row's
 * properties.
 */
using Api;

namespace VelMora.Core.Models;

/// <summary>A leaderboard row that reads its data from a protobuf message.</summary>
public sealed class VLProtoLeaderboardEntry(LeaderboardEntry entry) : VLLeaderboardEntry
{
    const string ScoreKey = "sc", WinRatioKey = "wnr";

    public override VLPlayerGame? Game
    {
        get => field ??= entry.Player?.PlayerForGame is { } game ? new VLProtoPlayerGame(game) : null;
        set;
    }

    public override int Position { get => entry.Position; set => entry.Position = value; }
    /// <summary>
    /// Gives 0 if the property is missing or its boxed value isn't exactly an int: a long 5 would
    /// also read as 0.
    /// </summary>
    public override int Score => GetPropertyValue(ScoreKey)?.valueObject as int? ?? 0;
    public override double WinRatio => GetPropertyValue(WinRatioKey)?.valueObject as double? ?? 0;

    public override Dictionary<string, VLValue>? Properties
    {
        get => field ??= entry.Properties.ToDictionary(pair => pair.Key, VLValue (pair) => new VLProtoValue(pair.Value));
        set;
    }

    public override PlayerReference? CurrPlayerReference { get => entry.Player; set => entry.Player = value; }
}
