namespace Client;

/// <summary>Ring and name in the colour of the side on which somebody stands; mine in my own.</summary>
public sealed class LobbySeatLook : Component
{
    [Field] Image mRing = null!;
    [Field] Label mName = null!;
    [Field] Color mMine, mLeft, mRight, mOther;

    public Color Color { get; private set; } = Color.White;

    /// <summary>The left half of the room is blue: even places, from 0.</summary>
    public static string SideOf(int seat) => !MatchTraits.Current.SeatsTeams ? "plain" : seat % 2 == 0 ? "blue" : "red";

    public void Show(int seat, bool isMine)
    {
        string side = SideOf(seat);
        Color = isMine ? mMine : side == "blue" ? mLeft : side == "red" ? mRight : mOther;
        mName.Color = Color;
        mRing.Enabled = seat >= 0;
        mRing.Sprite = Content.Get<Sprite>("foot_ring_" + (isMine ? "me" : side == "plain" ? "sP" : side));
    }
}
