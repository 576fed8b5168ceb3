using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>The body of an eliminated player, in the player's colour and skin.</summary>
public sealed class DeadbodyScript : Component
{
    [Field] Skeleton PlayerAnim = null!;
    [Field] Image? mStand;

    const float kFadedAlpha = 0.25f, kFadedTime = 12, kHideDelay = 5;

    public string PlayerId { get; private set; } = "";

    protected override void OnEnabled()
    {
        if (MatchFamilies.Current is { ClearsBodies: true }) Schedule(HideDeadBody, kHideDelay);
    }

    public void Show(Player player, Direction facing)
    {
        PlayerId = player.Id;
        PlayerAnim.ScaleX = facing == Direction.RIGHT ? -1 : 1;
        mStand?.Color = ClassicFigure.ColorOf(player);
        PlayerAnim.Show(player, "death", loop: false).Forget();
        if (MatchTraits.Current.Hunters != HunterKind.Seekers) return;
        // In hide and seek, a new body is transparent for a while, so that nobody takes it for a player who still has to be found.
        PlayerAnim.Alpha = kFadedAlpha;
        Schedule(ReSetAlpha, kFadedTime);
    }

    void ReSetAlpha() => PlayerAnim.Alpha = 1;

    void HideDeadBody() => Node.Active = false;
}
