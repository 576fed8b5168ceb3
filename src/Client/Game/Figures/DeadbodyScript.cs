using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>What a player leaves on the floor who is out, in his colour and his clothes.</summary>
public sealed class DeadbodyScript : Component
{
    [Field] Skeleton PlayerAnim = null!;
    [Field] Image? mStand;

    const float kFaded = 0.25f, kFadedFor = 12, kInTheWay = 5;

    public string PlayerId { get; private set; } = "";

    protected override void OnEnabled()
    {
        if (MatchFamilies.Current is { ClearsBodies: true }) Schedule(HideDeadBody, kInTheWay);
    }

    public void Show(Player player, Direction looks)
    {
        PlayerId = player.Id;
        PlayerAnim.ScaleX = looks == Direction.RIGHT ? -1 : 1;
        mStand?.Color = ClassicFigure.ColorOf(player);
        PlayerAnim.Show(player, "death", false).Forget();
        if (MatchTraits.Current.Hunters != HunterKind.Seekers) return;
        // nobody takes a body for somebody who still has to be found
        PlayerAnim.Alpha = kFaded;
        Schedule(ReSetAlpha, kFadedFor);
    }

    void ReSetAlpha() => PlayerAnim.Alpha = 1;

    void HideDeadBody() => Node.Active = false;
}
