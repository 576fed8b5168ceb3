using Protocol.Rooms;

namespace Client;

/// <summary>A player on the tower of their team, with the name below.</summary>
public sealed class TW_TeamReveal : Component
{
    const int kNameLength = 11;
    const float kPlateGap = 6, kRiseTime = 0.25f;

    [Field] Skeleton mHumanFace = null!;
    [Field] Label mImposterName = null!;
    [Field] Node mPlate = null!;
    /// <summary>Marks the local player.</summary>
    [Field] Node Arrow = null!;

    /// <param name="side">-1 on the left tower, 1 on the right one.</param>
    /// <param name="room">Width that is available for the player.</param>
    public void ShowHumanFace(Player playerInfo, string animKey, int side, float room)
    {
        mHumanFace.ScaleX = side;
        mHumanFace.ShowPlain(playerInfo, animKey);
        mImposterName.Text = ClassicLooks.NameOf(playerInfo, kNameLength);
        var plate = mPlate.Rect!;
        plate.Size = plate.Size with { X = MathF.Min(plate.Size.X, room - kPlateGap) };
        Arrow.Active = playerInfo.IsMe;
        Node.Scale = new(1, 0.2f);
        Node.ScaleTo(1, 1, kRiseTime).With(Ease.OutBack);
    }
}
