using Api;
using Client;

namespace VelMora.Core.Models;

/// <summary>One row of a ranking.</summary>
public class VLLeaderboardEntry
{
    /// <summary>What everybody may know of the player.</summary>
    public virtual VLPlayerGame? Game { get; set; }
    public virtual int Position { get; set; }
    public virtual int Score { get; set; }
    public virtual Dictionary<string, VLValue>? Properties { get; set; }
    public virtual PlayerReference? CurrPlayerReference { get; set; }
    public virtual double WinRatio { get; set; }

    public string PlayerId => Game?.playerId ?? "";

    /// <summary>His own names the player sees as they are now.</summary>
    public string DisplayName => (IsMine ? VLSDKManager.CurrentPlayer?.displayName : CurrPlayerReference?.DisplayName) ?? "";
    public string UserName => (IsMine ? VLSDKManager.CurrentPlayer?.username : CurrPlayerReference?.Username) ?? "";

    bool IsMine => VLSDKManager.IsMe(Game?.playerId);

    public virtual VLValue? GetPropertyValue(string key) => Properties?.GetValueOrDefault(key);
}
