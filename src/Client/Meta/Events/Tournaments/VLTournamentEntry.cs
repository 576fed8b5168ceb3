using Api;
using Client;

namespace VelMora.Core.Models;

/// <summary>A season pass, a trophy league or an event, with where the player stands in it. Times are seconds since 1970.</summary>
public sealed class VLTournamentEntry(TournamentEntry entry)
{
    public string id => entry.Id;
    public TournamentType type => (TournamentType)entry.Type;
    public string title => entry.Title;
    public long startTime => entry.StartTime;
    public long graceTime => entry.GraceTime;
    public long endTime => entry.EndTime;
    public bool isJoined => entry.IsJoined;
    public int rank => entry.Rank;
    public string dataAsJson => entry.DataAsJson;
    public Dictionary<string, VLValue> properties => field ??= entry.Properties.ToDictionary(pair => pair.Key, VLValue (pair) => new VLProtoValue(pair.Value));

    public bool HasStarted => VLSDKManager.ServerTimestamp >= startTime;
    public bool HasEnded => VLSDKManager.ServerTimestamp > endTime;
    public bool IsInCoolDown => VLSDKManager.ServerTimestamp > graceTime;
}
