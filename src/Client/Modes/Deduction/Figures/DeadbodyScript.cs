using Protocol.Rooms;

namespace Client;

/// <summary>What a caught player leaves on the floor, in his colour and his clothes.</summary>
public sealed class DeadbodyScript : Component
{
    [Field] Skeleton PlayerAnim = null!;
    [Field] Image mStand = null!;

    const float kFaded = 0.25f, kFadedFor = 12;

    public string PlayerId { get; private set; } = "";

    public void Show(Player player, Direction looks)
    {
        PlayerId = player.Id;
        PlayerAnim.ScaleX = looks == Direction.RIGHT ? -1 : 1;
        mStand.Color = ClassicFigure.ColorOf(player);
        PlayerAnim.Show(player, "death", false).Forget();
        if (GameManager.GetInstance().Mode != GameMode.HIDE_N_SEEK) return;
        // nobody takes a body for somebody who still has to be found
        PlayerAnim.Alpha = kFaded;
        Schedule(ReSetAlpha, kFadedFor);
    }

    void ReSetAlpha() => PlayerAnim.Alpha = 1;
}
