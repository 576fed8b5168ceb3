using Protocol.Rooms;

namespace Client;

/// <summary>What a caught player leaves on the floor, in his colour and his clothes.</summary>
public sealed class DeadbodyScript : Component
{
    [Field] Skeleton PlayerAnim = null!;
    [Field] Image mStand = null!;

    public string PlayerId { get; private set; } = "";

    public void Show(Player player, Direction looks)
    {
        PlayerId = player.Id;
        PlayerAnim.ScaleX = looks == Direction.RIGHT ? -1 : 1;
        mStand.Color = ClassicFigure.ColorOf(player);
        PlayerAnim.Show(player, "death", false).Forget();
    }
}
