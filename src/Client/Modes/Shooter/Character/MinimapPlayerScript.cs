using Protocol.Rooms;

namespace Client;

/// <summary>A character's mark on the small map: me, a friend or an enemy.</summary>
public sealed class MinimapPlayerScript : Component
{
    [Field] Sprite mMe = null!;
    [Field] Sprite mFriend = null!;
    [Field] Sprite mEnemy = null!;

    public Sprite? Mark { get; private set; }
    public bool IsFriend => Mark != mEnemy;

    /// <param name="player">None: me in a scene without a room.</param>
    public void SetMinimapPlayer(Actor? player) => Mark = player is null || player.IsMe() ? mMe : player.IsOnMySide() ? mFriend : mEnemy;
}
