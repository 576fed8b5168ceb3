using Api;
using Client;

namespace VelMora.Core.Models;

/// <summary>A tournament. Our backend only has two types: the season pass and the trophy league. Times are in seconds since 1970.</summary>
public class VLTournamentEntry
{
    public virtual string id { get; set; } = "";
    public virtual TournamentType type { get; set; }
    public virtual string title { get; set; } = "";
    public virtual VLMultilineText? description { get; set; }
    public virtual long startTime { get; set; }

    /// <summary>End of a grace time after the season. Unused at present, as is <see cref="IsInCoolDown"/>.</summary>
    public virtual long graceTime { get; set; }
    public virtual long endTime { get; set; }
    public virtual bool isJoined { get; set; }
    public virtual int rank { get; set; }
    public virtual Dictionary<string, VLValue> properties { get; set; } = [];
    public virtual List<VLLeaderboardReward> rewards { get; set; } = [];
    public virtual string dataAsJson { get; set; } = "";

    public bool HasStarted => VLSDKManager.ServerTimestamp >= startTime;
    public bool HasEnded => VLSDKManager.ServerTimestamp > endTime;
    public bool IsInCoolDown => VLSDKManager.ServerTimestamp > graceTime;
}
