using Api;
using Client;

namespace VelMora.Core.Models;

/// <summary>A row of a leaderboard.</summary>
public class VLLeaderboardEntry
{
    /// <summary>The public part of the player's data.</summary>
    public virtual VLPlayerGame? Game { get; set; }
    public virtual int Position { get; set; }
    public virtual int Score { get; set; }
    public virtual Dictionary<string, VLValue>? Properties { get; set; }
    public virtual PlayerReference? CurrPlayerReference { get; set; }
    public virtual double WinRatio { get; set; }

    public string PlayerId => Game?.playerId ?? "";

    /// <summary>The player's name. The local player's comes from their profile, which may be newer than the leaderboard.</summary>
    public string DisplayName => (IsMine ? VLSDKManager.CurrentPlayer?.displayName : CurrPlayerReference?.DisplayName) ?? "";
    public string UserName => (IsMine ? VLSDKManager.CurrentPlayer?.username : CurrPlayerReference?.Username) ?? "";

    bool IsMine => VLSDKManager.IsMe(Game?.playerId);

    public virtual VLValue? GetPropertyValue(string key) => Properties?.GetValueOrDefault(key);
}
