using Protocol.Rooms;

namespace Client;

/// <summary>Shows a head icon for each seat of a classic room, in the colour of the player who has taken it.</summary>
public sealed class ColoredHeads : Component
{
    const float kPopScale = 1.25f, kPopTime = 0.2f;

    [Field] Template mHead = null!;
    [Field] Sprite mTaken = null!, mFree = null!;

    readonly List<Image> mHeads = [];

    public void Show(List<Player> players, int seatCount)
    {
        while (mHeads.Count < seatCount) mHeads.Add(mHead.Make(Node).Get<Image>()!);
        foreach (var (seat, head) in mHeads.Index())
        {
            var player = players.ElementAtOrDefault(seat);
            bool isNewlyTaken = player != null && head.Sprite != mTaken;
            if (isNewlyTaken)
            {
                head.Node.Scale = new(kPopScale);
                head.Node.ScaleTo(1, 1, kPopTime);
            }
            head.Node.Active = seat < seatCount;
            head.Sprite = player is null ? mFree : mTaken;
            head.Color = player is null ? Color.White : ClassicFigure.ColorOf(player);
        }
    }
}
