/*
 * Takes the outcome of operations such as sign-in, avatar loading or score submission from the hub
 * that was given this object. The hub updates its own state before it calls, so an override can
 * read the new state or start the next step.
 */
using VelMora.Core;

namespace Tarsel.GameHub;

/// <summary>
/// Base class for receivers of the results that an <see cref="AbstractGameHub"/> reports. Subclasses override only the methods that they need.
/// </summary>
public abstract class AbstractGameHubCallback
{
    public virtual void ProcessInit(bool success) { }
    public virtual void ProcessAuthentication(bool success) { }
    public virtual void ProcessLoadUserDetails(bool success) { }
    public virtual void ProcessLoadUserAvatar(bool success, GameHubUserProfile? user) { }
    public virtual void ProcessShare(bool success) { }
    public virtual void ProcessGetFriends(bool success) { }
    public virtual void ProcessInviteFriend(bool success) { }
    /// <summary>
    /// The hub has already dropped its user here, even if success is false.
    /// </summary>
    public virtual void ProcessLogout(bool success) { }
    public virtual void ProcessShowLeaderboard(bool success) { }
    public virtual void ProcessShowAchievements(bool success) { }
    public virtual void ProcessSubmitLeaderboardScore(bool success, string leaderboardID) { }
    public virtual void ProcessSubmitAchievementProgress(bool success) { }
    public virtual void ProcessLoadScoreForLeaderboard(bool success, string leaderboardID, VLLeaderboardEntry? score) { }
    /// <summary>
    /// An empty result arrives as success false with a null list.
    /// </summary>
    public virtual void ProcessLoadAchievements(bool success, IReadOnlyList<IMission>? arrAchievements) { }
}
