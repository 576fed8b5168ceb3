namespace Client;

/// <summary>Ring and name in the colour of the side on which somebody stands; mine in my own.</summary>
public sealed class LobbySeatLook : Component
{
    [Field] Image mRing = null!;
    [Field] Label mName = null!;
    [Field] Node? mArrow;
    [Field] Color mMine, mLeft, mRight, mOther;

    public Color Color { get; private set; } = Color.White;

    /// <summary>Whose side of the room that place is on, or "plain" if nobody's.</summary>
    public static string SideOf(int seat) =>
        MatchTraits.Current.LobbySides() is { Length: > 0 } sides ? sides[LobbyRules.SideOf(seat) % sides.Length] : "plain";

    public void Show(int seat, bool isMine)
    {
        string side = seat < 0 ? "plain" : SideOf(seat);
        Color = isMine ? mMine : side switch
        {
            "blue" => mLeft,
            "red" => mRight,
            _ => mOther,
        };
        mName.Color = Color;
        mRing.Enabled = seat >= 0;
        mArrow?.Active = isMine && seat >= 0;
        mRing.Sprite = Content.Get<Sprite>("foot_ring_" + (isMine ? "me" : side == "plain" ? "sP" : side));
    }
}
