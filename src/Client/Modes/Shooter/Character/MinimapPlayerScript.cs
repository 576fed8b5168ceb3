using Protocol.Rooms;

namespace Client;

/// <summary>The icon of a character on the minimap: one for the local player, one for allies and one for enemies.</summary>
public sealed class MinimapPlayerScript : Component
{
    [Field] Sprite mMe = null!;
    [Field] Sprite mFriend = null!;
    [Field] Sprite mEnemy = null!;

    public Sprite? Mark { get; private set; }
    public bool IsFriend => Mark != mEnemy;

    /// <param name="player">Null for the local player in a scene without a room.</param>
    public void SetMinimapPlayer(Actor? player)
    {
        if (player is null || player.IsMe()) Mark = mMe;
        else Mark = player.IsOnMySide() ? mFriend : mEnemy;
    }
}
