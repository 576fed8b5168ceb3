/*
 * Keeps a round current from partial messages: WithSFS assigns only properties whose key is
 * present, and the others keep their values.
 */
namespace Protocol.Rooms;

/// <summary>One round of a marbles duel.</summary>
public sealed class RoundData
{
    public const string WONBY = "wb";
    public const string TARGET_DISTANCE = "td";
    public const string TURNS = "trnd";

    public string WonBy { get; set; } = "";
    public double TargetDistance { get; set; }
    public List<TurnData> Turns { get; set; } = [];

    public RoundData WithSFS(KeyValues sfsObj)
    {
        if (sfsObj.Has(WONBY)) WonBy = sfsObj.GetText(WONBY) ?? "";
        if (sfsObj.Has(TARGET_DISTANCE)) TargetDistance = sfsObj.GetDouble(TARGET_DISTANCE);
        // Replaces the whole list, so a message must carry the earlier turns too.
        if (sfsObj.Has(TURNS)) Turns = [.. (sfsObj.GetObjects(TURNS) ?? []).Select(o => new TurnData().WithSFS(o))];
        return this;
    }
}
